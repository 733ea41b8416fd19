#include "game/start.h"

void add_types_and_rooms() {}

void choose_players(const std::vector<int>&) {}

bool start_game(std::string_view) { return false; }

void game_state(Json&) {}
