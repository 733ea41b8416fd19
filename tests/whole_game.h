// For tests that play the real game: makes its types, rooms and data known, once for all of them.
#pragma once
#include <gtest/gtest.h>

#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/sprite_data.h"
#include "game/start.h"
#include "people/persons.h"
#include "world/entity.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

inline void load_whole_game() {
    [[maybe_unused]] static const bool loaded = (game_load(false), add_types_and_rooms(), true);
    load_sprite_data(program_data_folder());  // other tests bring pictures of their own
}

// A fixture that leaves no game, no players and no pressed key to the tests after it.
class WholeGame : public testing::Test {
protected:
    static void SetUpTestSuite() { load_whole_game(); }
    static void TearDownTestSuite() {
        game_end();
        game_step();
        input_reset();
        players() = {};
    }

    static void steps(int count) {
        while (count-- > 0) game_step();
    }
    // Steps until it holds, at most so many. Tells whether it does.
    template <class Condition>
    static bool until(Condition condition, int most) {
        while (most-- > 0 && !condition()) game_step();
        return condition();
    }
};

// In the small world that is always the same, with all players on foot. Gives the first one's person.
inline objHuman& start_in_yard() {
    start_game("yard");
    do game_step();
    while (!game_flow().spawned);
    game_step(), game_step();  // things have set themselves up
    return *as<objHuman>(get(players()[0].obj));
}

// Of two players, the first one has fallen: whatever somebody does or owns must be the second one's.
inline void make_second_player(objHuman& person) {
    person.player = 1;
    players().count = 2;
    players()[0].obj = nullptr;
    players()[1].obj = person;
    players()[1].device = Device::keyboard;
}

// A friend who plays along from here on, until another game begins.
inline objHumanPlayer& bring_friend(Vec2 at) {
    auto& mate = instance_create<objHumanPlayer>(at.x, at.y);
    human_extract(mate, human_load(1));
    players().count = 2;
    players()[1].obj = mate;
    return mate;
}

// A new world of dry ground, with nothing on it and nobody there yet.
inline void start_on_empty_field() {
    random_fix(5);
    choose_players({keyboard_and_mouse});
    start_in_yard();
    for (objAllPar& thing : instances_all<objAllPar>()) instance_destroy(thing);
    WorldGrid& grid = world_grid();
    grid.resize(grid.gridSz);
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).block = grid.at(i, j).water = false;
}
