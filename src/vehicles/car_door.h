// Doors that swing open: of vehicles and of houses.
#pragma once

#include "engine/instance.h"

// The leaf of a house door: it opens by itself, softly, and shuts again. `hinge` turns with the owner.
void open_house_door(Instance& owner, Vec2 hinge, Color colour);
