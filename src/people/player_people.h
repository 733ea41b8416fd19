// The people whom players control.
#pragma once

#include "engine/maths.h"
#include "people/human_record.h"
#include "world/entity.h"

HumanRecord new_life(int slot);  // with what players begin with, at home empty-handed

// A player's person comes from the sky and lands under the player's steering. Gives who falls; when that one
// lands, the player's new person takes its place.
Ref<GameObject> drop_player(const HumanRecord& record, Vec2 at);

void bring_back_the_fallen(Vec2 to);  // all players who have died, while others live on
