// Who plays, with what, and what the settings page offers. All of it outlives a game and ends with the
// program.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "world/countdown.h"
#include "world/entity.h"

inline constexpr int maxPlayers = 4;

enum class Device : unsigned char { keyboard, gamepad };

struct Player {
    Ref<GameObject> obj;  // the person, vehicle, mech or ship in this player's hands
    Ref<GameObject> car;  // the vehicle that he has got out of last
    Device device = Device::gamepad;
    int pad = -1;   // number of the gamepad
    int prof = 0;   // profile that keeps the player's progress
    int quiet = 0;  // steps since he touched anything, in menus, too
    int idle = 0;   // of these, those in which his figure could have moved
    int held = 0;   // steps for which he steers nothing, see hold_player

    struct {
        Ref<GameObject> forWhom;
        Countdown shown;
        bool in_danger = false;
    } waits;                   // at the edge of the picture
    bool left_behind = false;  // the picture goes on without him: see game/together.h
    bool sits_out = false;     // has put his controls down while a friend plays
    bool covered = false;      // all friends live: he is to fall late, see objHuman::lose_health()
    bool waits_for(const GameObject* other) const {
        return other && waits.shown.running() && get(waits.forWhom) == other;
    }
    bool is_followed() const { return !left_behind && !sits_out; }  // by the camera

    bool has_fallen() const { return !instance_alive(obj); }  // who sits in a burning car has not
    bool lives() const {
        const GameObject* body = get(obj);
        return body && body->keeps_player_alive();
    }
};

struct Players {
    int count = 1;         // how many play
    bool hurried = false;  // the clock of a quest runs: friends wait for nobody long
    std::array<Player, maxPlayers> slot{
        {{.device = Device::keyboard}, {.prof = 1}, {.prof = 2}, {.prof = 3}}};

    Player& operator[](int n) { return slot[n]; }
    auto begin() { return slot.begin(); }  // the players of this game
    auto end() { return slot.begin() + count; }
};

Players& players();

// What marks a player wherever friends have to tell each other apart: panel, map, the ring under his feet.
Color player_colour(int slot);
std::string player_name(int slot);  // as it is written there: "P1"
Color words_for(int slot);          // what he alone has to read: white for who plays without friends

// The players whom this body is or carries, who steers first.
std::vector<int> players_in(const GameObject& body);
bool waits_for(const GameObject& body, const GameObject& other);  // at the edge of the picture

// For this step and the next one. Whatever needs all his attention, such as an open panel, says so in each of
// its steps: so nobody is held for longer than it is there, whatever body he has by then.
void hold_player(int slot);
bool is_held(int slot);

int get_gamepad_count();  // connected ones
int most_players();       // so many can play with what is connected

// Notices who touches anything. The first player may change between keyboard and gamepad at any moment: what
// was touched last counts. Friends keep their gamepads, and he his: only if he has none, he gets one that is
// nobody's.
void follow_devices();

// As a game begins, everybody keeps his gamepad. Who has none gets the first one that is free.
void set_gamepad_order();

struct Settings {
    double music = 0.2;  // volumes
    double sfx = 0.1;
    bool normalMap = true;  // light on the ground's relief
};

Settings& settings();
