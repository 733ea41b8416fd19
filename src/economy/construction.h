// What players have built.
#pragma once

#include "world/entity.h"

void place_construction(Instance& ghost, int column, int row);  // where it stands, as chosen from the menu
void construction_changes_owner(GameObject& old, GameObject& now);

class objBuild;
void send_builder(objBuild& site, bool fast);  // flies in and calls finish_construction() when it is done
