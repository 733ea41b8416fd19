// What players keep from game to game, in 16 slots with a file each.
#pragma once

#include "world/entity.h"

inline constexpr int profile_count = 16;

void prof_init();                                          // every slot as new
void prof_load(int slot);                                  // from its file, if that exists
void xp_add(int player, double amount, GameObject& body);  // a new level shows on the body
