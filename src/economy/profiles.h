// What players keep from game to game, in 16 slots with a file each.
#pragma once

#include <string_view>

#include "world/entity.h"

inline constexpr int profile_count = 16;

void prof_init();          // every slot as new
void prof_load(int slot);  // from its file, if that exists
enum class Skill : unsigned char { toughSkin, extraMag, swimPro, builder, mechanic };
bool skill_learned(int player, Skill skill);
void stat_add(std::string_view name, double amount, int player);
double level_progress(int player);                         // the share of the way to the next level
void xp_add(int player, double amount, GameObject& body);  // a new level shows on the body
