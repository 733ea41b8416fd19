// All that lies on the screen and not in the world: panels, maps, help, the texts of a quest.
#pragma once

void draw_gui_layer();

// Its parts that have a source of their own.
void draw_hud();            // the panels of all players, with what lies around them
void draw_controls_help();  // what the first player's keys do

void paint_next_panel();  // one in a step, if what it shows has changed
