// The round map in the upper right corner: what lies around the camera, and who is about.
#pragma once

#include "players/hud.h"

void draw_minimap();
