// For tests of what players drive: the real game on an emptied world, with players on foot.
#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "engine/input.h"
#include "engine/room.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "sprites/effects.h"
#include "vehicles/boat.h"
#include "vehicles/heli.h"
#include "vehicles/motorbike.h"
#include "vehicles/parking.h"
#include "vehicles/spare/car_parked.h"
#include "vehicles/traffic.h"
#include "vehicles/wreck.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"

// Puts the player on bare asphalt, so that a test meets just the vehicles and walls it places. The
// helper types are registered once, and before each test begin resets random numbers, input and
// speed, chooses the players and clears away what belongs to none of them. It also sets me, which
// car_for_me needs, so begin has to run first. Time passes by steps, or by seconds at the speed
// given to begin.
struct Wall : objAllPar {};
struct House : objAllPar {};
struct Shot : GameObject {
    bool spent = false;
    void death(GameObject&) override { spent = true; }
};

class VehiclesWorld : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        // Suites built on this class run this again, so the type of Wall stands for all three.
        if (registered_type<Wall>) return;
        add_type<Wall, objAllPar>("VehicleTestWall", {.sprite = spr::px_centre});
        add_type<House, objAllPar, objObstaclePar>("VehicleTestHouse", {.sprite = spr::px_centre});
        add_type<Shot, GameObject>("VehicleTestShot");
    }
    void SetUp() override { begin(60); }
    void TearDown() override {
        game_speed() = {};
        players() = {};
    }

    // Nothing is left of the world but its ground, and the player stands on it.
    void begin(double hz, int count = 1) {
        random_fix(3);
        input_reset();
        game_speed().set_hz(hz);
        std::vector devices{keyboard_and_mouse};
        // The first player has the keyboard and the others pads from 0 on: a count of 3 gives pads
        // 0 and 1.
        for (int pad = 0; pad < count - 1; ++pad) devices.push_back(pad);
        choose_players(devices);
        me = &start_in_yard();
        for (objAllPar& thing : instances_all<objAllPar>())
            if (thing.player < 0) instance_destroy(thing);
        for (int i = 0; i < world_grid().gridSz; ++i)
            for (int j = 0; j < world_grid().gridSz; ++j) {
                world_grid().at(i, j).floorEf = FloorEf::asphalt;
                world_grid().at(i, j).water = world_grid().at(i, j).syndi = false;
                world_grid().at(i, j).biomeSpawn = nullptr;
            }
        traffic().civCarMax = 0;
        me->stay_here();
    }
    // Rounded, because a product such as 0.29 * 100 falls just below 29 and would be cut to 28.
    static void seconds(double time) { steps(static_cast<int>(std::lround(time * game_speed().hz))); }

    objVehiclePar& car_for_me(const VehicleKind& kind = car_adel, double angle = 0) {
        objVehiclePar& car = put_vehicle(kind, me->position() + Vec2{0, 60}, angle);
        car.doorsLocked = false;
        steps(1);
        hum_enterveh(*me, car);
        // Getting in takes a while, so it waits up to 200 steps for somebody to sit in the car.
        for (int i = 0; i < 200 && car.human.empty(); ++i) game_step();
        EXPECT_EQ(get(players()[0].obj), &car);
        return car;
    }
    // With somebody at the wheel who does nothing: it keeps the speed that it gets.
    static objVehiclePar& put_rolling(const VehicleKind& kind, Vec2 at, double angle) {
        objVehiclePar& car = put_vehicle(kind, at, angle);
        car.human.push_back({.record = new_human(human_civi_farm)});
        return car;
    }
    static void flood() {
        for (int i = 0; i < world_grid().gridSz; ++i)
            for (int j = 0; j < world_grid().gridSz; ++j) world_grid().at(i, j).water = true;
    }
    static objAllPar& wall(double left, double top, double width, double height) {
        // Instances are placed by their centre: left 100 and width 40 give x 120.
        auto& one = instance_create<Wall>(left + width / 2, top + height / 2);
        one.image_xscale = width;
        one.image_yscale = height;
        return one;
    }

    objHuman* me = nullptr;
};
