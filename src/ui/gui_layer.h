// All that lies on the screen and not in the world: panels, maps, help, the texts of a quest.
#pragma once

void draw_gui_layer();

// Its parts that have a source of their own.
void draw_controls_help(double row);  // what the first player's keys do; `row`: height of a line
