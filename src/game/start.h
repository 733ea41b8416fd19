// How the game comes up, and what can be asked about it. The program itself and played scenes both begin
// here.
#pragma once
#include <string_view>
#include <vector>

#include "engine/json.h"

class GameObject;
class objVehiclePar;

inline constexpr const char* game_title = "Backroads";

// Makes all object types and rooms known. Once, before the first room.
void add_types_and_rooms();

// Who plays, as chosen in the menu: for each player a gamepad's number, or the keyboard with the mouse.
constexpr int keyboard_and_mouse = -1;
void choose_players(const std::vector<int>& devices);

// Goes straight to a place, as if a player had chosen it: "splash", "menu", "world", "base", "example". False
// if there is no such place.
bool start_game(std::string_view place);

// For one step: presses the keys that lead a player's vehicle along the roads, as fast as they allow.
void drive_by_keys(objVehiclePar& vehicle);
void let_go_of_wheel();

// The police is after somebody, with so many stars, as if he had just done something.
void set_stars(GameObject& offender, int stars);

// Adds what scenes may ask about: players, clock, world and whatever else is worth an expectation. Runs at
// any moment, also in the menu, and changes nothing.
void game_state(Json& state);
