// For tests of people in the real game: the yard, with one player and nobody else who comes along.
#pragma once
#include <gtest/gtest.h>

#include <cmath>
#include <utility>

#include "engine/input.h"
#include "engine/room.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "players/action_probe.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

// Each test starts in a fresh yard at 60 steps a second. A test may call begin again to start over
// at another rate, which also replaces me.
class PeopleInTheYard : public WholeGame {
protected:
    struct Fence : objAllPar {
        void create() override {
            objAllPar::create();
            typeJumpOver = true;
        }
    };
    struct House : objAllPar {};
    struct Button : objAllPar {
        int pressed = 0;
        // Counts before it reports, so the first use already gives the probe a 1 instead of zero.
        void use(GameObject&, objPlayerAction& probe) override { probe.actionUsed = ++pressed; }
    };
    // Its death only sets a flag, so a test can read from the shot whether the hit used it up.
    struct Shot : GameObject {
        bool spent = false;
        void death(GameObject&) override { spent = true; }
    };

    static void SetUpTestSuite() {
        load_whole_game();
        static bool known = false;  // to the tests before these
        // GoogleTest calls this once for each suite on the fixture, but exchange gives false only
        // the first time, so the types are added once.
        if (std::exchange(known, true)) return;
        add_type<Fence, objAllPar>("TestedFence", {.sprite = spr::fence_city});
        add_type<House, objAllPar>("TestedHouse", {.sprite = spr::fence_city});
        add_type<Button, objAllPar>("TestedButton", {.sprite = spr::px_centre});
        add_type<Shot, GameObject>("TestedShot");
    }
    void SetUp() override { begin(60); }
    void TearDown() override {
        game_speed() = {};
        session().emptyStreets = false;
    }

    void begin(double hz) {
        random_fix(3);
        input_reset();
        game_speed().set_hz(hz);
        session().emptyStreets = true;
        choose_players({keyboard_and_mouse});
        me = &start_in_yard();
    }
    // Rounds to whole steps: 0.2 s at 144 Hz is 28.8 and runs 29.
    static void seconds(double time) { steps(static_cast<int>(std::lround(time * game_speed().hz))); }
    template <class... Keys>
    static void hold(double time, Keys... keys) {
        (input_key(keys, true), ...);
        seconds(time);
        (input_key(keys, false), ...);
    }
    static objCivilian& civilian(Vec2 at, const HumanKind& kind = human_civi_industry) {
        auto& one = instance_create<objCivilian>(at.x, at.y);
        human_extract(one, new_human(kind));
        one.aiState = AiState::idle;
        steps(2);
        return one;
    }
    // Calls hurt directly, so the hit lands at once, without any flight.
    static Shot& hit(objHuman& person, double dmg, GameObject* shooter = nullptr) {
        auto& shot = instance_create<Shot>(person.x - 20, person.y);
        shot.hs = 30;
        shot.dmg = dmg;
        shot.shooter = shooter;
        person.hurt(shot);
        return shot;
    }

    // Set by begin. After a ride or a new life, look the person up through players()[0].obj.
    objHuman* me = nullptr;
};
