// The people whom players control.
#pragma once

#include "engine/maths.h"
#include "world/entity.h"

// A player's person comes from the sky with what players begin with, at home empty-handed, and lands under
// the player's steering. Gives who falls; when that one lands, the player's new person takes its place.
Ref<GameObject> drop_player(int slot, Vec2 at);
