// Who changes into another body keeps everybody who was after the old one: pursuers, followers, the police.
#pragma once

#include "world/entity.h"

void update_targets(GameObject& old, GameObject& now);

// From now on this is the body in a player's hands, and on the player's panel. Slot -1: nobody's.
void give_to_player(int slot, GameObject& body);
