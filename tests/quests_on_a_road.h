// For tests of quests: an empty field with one straight road through it, and one player beside the road.
#pragma once
#include <gtest/gtest.h>

#include "engine/room.h"
#include "people/hand_over.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

// Sets up a field with a road along row 75, from column 40 to 110, and a player 200 below its
// middle, and gives tests the steps that quests share. A test usually gets somebody who asks from
// giver, accepts with ask_twice and goes on by stepping the game. The quests, the grid and the
// players are global, so SetUp prepares them anew and TearDown takes back the empty streets and
// the slow motion.
class QuestsOnARoad : public WholeGame {
protected:
    void SetUp() override {
        session().emptyStreets = true;
        start_on_empty_field();
        WorldGrid& grid = world_grid();
        grid.pathGrid = mp_grid_create(0, 0, grid.gridSz, grid.gridSz, 256, 256);
        for (int i = 40; i <= 110; ++i) {
            Cell& cell = grid.at(i, 75);
            cell.roadSpr = 0;
            cell.roadH = 2;
            cell.path = 1;
            grid.road.push_back({i, 75});
        }
        quests().race.routes.clear();
        me = &instance_create<objHumanPlayer>(road.x, road.y + 200);
        human_extract(*me, human_load(0));
        players()[0].obj = *me;
        steps(2);
    }
    void TearDown() override {
        session().emptyStreets = false;
        game_speed() = {};  // some end in slow motion
    }

    static constexpr Vec2 road{75 * 256 + 128, 75 * 256 + 128};

    // He appears 50 to the right of whatever player 0 is now, so this works after drive too. The
    // two steps let him settle on what he wants.
    objHuman& giver(QuestKind kind) {
        const Vec2 player = get(players()[0].obj)->position();  // on foot or in a car
        auto& one = instance_create<objCivilian>(player.x + 50, player.y);
        human_extract(one, new_human(human_civi_farm));
        one.quest = kind;
        one.aiState = AiState::quest;
        one.destOutsideView = false;
        steps(2);
        return one;
    }
    void ask_twice(objHuman& one) {
        quests_apply(one, *me);
        EXPECT_FALSE(quests().inQuest) << "the first time it only tells what it wants";
        quests_apply(one, *me);
        EXPECT_FALSE(instance_alive(one.myQuest)) << "its sign goes";
    }
    objHuman& begin_escort() {
        objHuman& client = giver(QuestKind::escort);
        client.questGoal = road + Vec2{1500, 200};
        ask_twice(client);
        return client;
    }
    // The driver is stored as a record in the car before his instance is destroyed. From then on
    // me points at nothing usable, and players()[0].obj is the car.
    objCarPlain& drive(const VehicleKind& kind, Vec2 at) {
        auto& car = static_cast<objCarPlain&>(put_vehicle(kind, at, 0));
        car.seat_taken(*me);
        update_targets(*me, car);
        car.human.push_back({.record = human_compress(*me)});
        car.player = 0;
        players()[0].obj = car;
        instance_destroy(*me);
        return car;
    }
    // A spot 32 off the middle of the road, on the customer's side.
    static Vec2 road_beside_customer() {
        const objHuman* customer = instance_nearest<objCivilian>(road.x, road.y);
        return {customer->x, road.y + (customer->y < road.y ? -32 : 32)};
    }
    static double level(QuestKind kind) { return quests().level[kind]; }

    objHuman* me = nullptr;
};
