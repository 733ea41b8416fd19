// What players have built.
#pragma once

#include "world/entity.h"

void place_construction(Instance& ghost, int column, int row);  // where it stands, as chosen from the menu
void construction_changes_owner(GameObject& old, GameObject& now);
