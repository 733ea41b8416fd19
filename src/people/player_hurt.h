// Tells players that what they control was hurt, and from where. Nothing for all others.
#pragma once

#include "world/entity.h"

void player_hurt(GameObject& hurt);  // by its `io`
