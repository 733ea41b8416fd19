// What the sources of the quests share, and people who wait for players.
#pragma once

#include "economy/quests.h"

class objHuman;

inline constexpr Color quest_orange = make_colour_rgb(255, 160, 64),
                       quest_purple = make_colour_rgb(128, 0, 128);

// ---- One step of each kind
void race_step();
void taxi_step();

bool out_of_time();  // the clock of the quest runs on

// ---- Races
void join_race(objHuman& giver);
void race_results();  // over the racers' heads
void disband_race();

// ---- People
void forget_quest(HumanTraits& person, AiState then);  // it is like everybody else again
struct TextBox;
TextBox quest_words(const objHuman& speaker, const char* text);  // as a giver speaks
void turn_down(objHuman& giver);                                 // the players have another quest
