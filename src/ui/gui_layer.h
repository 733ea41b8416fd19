// All that lies on the screen and not in the world: panels, maps, help, the texts of a quest.
#pragma once

void draw_gui_layer();
