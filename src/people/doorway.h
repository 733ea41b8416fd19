// People who come out of houses.
#pragma once

#include "people/human_record.h"

class objEntrance;

// Someone appears in a doorway, takes some steps out of it towards `dir`, and lives on in the street: on the
// way to the door `goal`, if there is one.
void walk_out_of_door(Vec2 door, double dir, const HumanRecord& person, objEntrance* goal);
