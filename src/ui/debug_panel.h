// F2 and F3: lines to click on, for developers and the curious. One column changes how the game runs and
// looks, the other puts things into the middle of the picture.
#pragma once

#include <initializer_list>

void draw_debug_panel(double titles);  // so clearly are those of closed lists written
void click_debug_panel();              // the left mouse button went down

void step_through(double& value, std::initializer_list<double> values);  // to the next one, round and round
