// For tests of what friends share: the real game in the yard, with two players who do nothing by themselves.
#pragma once

#include <gtest/gtest.h>

#include "effects/camera.h"
#include "engine/input.h"
#include "people/persons.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

// Stands in for a player's figure: it can aim and be aimed at, but has no step of its own, so it
// stays where a test puts it.
struct Traveller : objAllPar, Acting {
    Acting& acting() override { return *this; }
};

class FriendsAtOneScreen : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        // Several suites in one program may build on this fixture, and this runs for each of them;
        // the type may be added once.
        if (!registered_type<Traveller>) add_type<Traveller, objAllPar>("Traveller");
    }
    void SetUp() override {
        input_reset();
        random_fix(4);
        choose_players({keyboard_and_mouse, input_gamepad_connect()});
        start_game("yard");
        game_step();
        while (!game_flow().ready) game_step();
        game_flow().watched = true;  // nobody else arrives
        for (Player& player : players()) player.obj = instance_create<Traveller>(19200, 19200);
        camera()->show_place({19200, 19200});
    }
    // Only for a slot that still has its Traveller: after on_foot the figure is of another type
    // and the cast would be wrong.
    static Traveller& traveller(int slot) { return static_cast<Traveller&>(*get(players()[slot].obj)); }
    static objHumanPlayer& on_foot(int slot, Vec2 at = {19200, 19200}) {
        auto& person = instance_create<objHumanPlayer>(at.x, at.y);
        human_extract(person, human_load(slot));
        players()[slot].obj = person;
        return person;
    }
    // Dry land everywhere, and nothing on it.
    static void clear_ground() {
        // The players' own figures go as well, so a test has to make new ones afterwards.
        for (objAllPar& thing : instances_all<objAllPar>()) instance_destroy(thing);
        WorldGrid& grid = world_grid();
        grid.resize(grid.gridSz);
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).block = grid.at(i, j).water = false;
    }
    // Returns 0 if it is so already, and 200 if it never came to be.
    static int steps_until(const std::function<bool()>& done) {
        int count = 0;
        while (!done() && count < 200) game_step(), ++count;
        return count;
    }
};
