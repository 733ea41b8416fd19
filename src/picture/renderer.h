// The picture of the world, and how it reaches the window.
#pragma once

void draw_all();        // the whole world, pass by pass
void draw_to_window();  // the finished picture: glow, streaks of light, grain, and a tint while it rains
void draw_SHADER_heatDistortion(bool enabled);  // Spare: the same picture, as through hot air
