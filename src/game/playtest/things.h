// What scenes find in the world, put into it and change there.
#pragma once

#include "game/playtest/words.h"

class GameObject;
class Instance;

// ---- Each takes the rest of its line; docs/playtest.md tells what they do
void look(Words& words);
void put(Words& words);
void put_quest_giver(Words& words);
void hurt(Words& words);
void carry(Words& words);
void keep_weather(const std::string& kind);
void make_rich();

const Instance& nearest_to_view(const std::string& type);  // that is not a player
GameObject& first_player_alive();
