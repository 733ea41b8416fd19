// Mechs in the real game, on an emptied world: boarding, walking and dashing, the hook, the ride in a ship,
// and what becomes of the pilot.
#include "combat/bullets.h"
#include "combat/explosion.h"
#include "combat/strike.h"
#include "effects/lights.h"
#include "effects/particle_systems.h"
#include "environment/rock.h"
#include "environment/tree.h"
#include "people/human_eject.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "sprites/vehicles.h"
#include "vehicles/mech.h"
#include "vehicles/mech_eject.h"
#include "vehicles/mech_hook.h"
#include "vehicles_world.h"

namespace {

// The least that a ship needs to take a mech aboard: it answers for its own crew and bays, and
// belongs to player 0 like the mech that walks into it.
struct Carrier : objAllPar, Crew, MechBays {
    Crew* crew() override { return this; }
    MechBays* mech_bays() override { return this; }
    void create() override {
        typeObj = TypeObj::ship;
        typePar = TypePar::solid;
        player = 0;
    }
};

class MechsTest : public VehiclesWorld {
protected:
    static void SetUpTestSuite() {
        VehiclesWorld::SetUpTestSuite();
        // The type stays registered for the whole process, so a suite that is set up again must
        // not add it twice.
        if (!registered_type<Carrier>)
            add_type<Carrier, objAllPar, objInterPar>("MechTestCarrier", {.sprite = spr::car_body_lorry});
    }

    // Boards one by the action key, as players do, and waits until it works.
    objMech& my_mech() {
        objMech& mech = park_mech(mech_load(0), me->position() + Vec2{0, 42}, 0);
        seconds(0.2);  // who has just got out of a car does nothing for a moment
        tap('E');
        // Boarding takes a number of steps that is not fixed here. The loop waits for the player's
        // object to become the mech, and the limit of 200 turns a failure into a failed check
        // instead of a hang.
        for (int i = 0; i < 200 && get(players()[0].obj) != &mech; ++i) game_step();
        EXPECT_EQ(get(players()[0].obj), &mech);
        // Two seconds counted in steps of the current rate, so that the mech is ready at 30 and
        // 144 steps a second as well.
        steps(static_cast<int>(2 * game_speed().hz));
        return mech;
    }
    // The step before the release lets the game see the key down, the one after it lets it see the
    // key up, so that the next tap is a new press. A tap thus costs two steps, which the counts in
    // the tests include.
    static void tap(int key) {
        input_key(key, true);
        steps(1);
        input_key(key, false);
        steps(1);
    }
};

}  // namespace

TEST_F(MechsTest, APilotBoardsAndGetsOutAsTheSamePerson) {
    // An unusual health marks the person, so that the one who gets out can be told from a fresh
    // one.
    me->hp = 7;
    objMech& mech = my_mech();
    EXPECT_EQ(mech.humans(), 1);
    EXPECT_EQ(instance_number<objHuman>(), 0) << "inside, nobody is to be seen";
    // A second player's person beside the mech, whose one seat is taken: he is still offered a
    // ride.
    auto& friendly = instance_create<objHumanPlayer>(mech.x, mech.y + 42);
    human_extract(friendly, human_load(1));
    EXPECT_EQ(answer_around(friendly).deed, "Ride along (no seat left)");
    instance_destroy(friendly);
    const double from = mech.x;
    input_key('D', true);
    steps(30);
    input_key('D', false);
    EXPECT_GT(mech.x, from + 80);

    tap('E');
    steps(1);
    // The cast gives null if the player still controls the mech, hence the ASSERT before the
    // person is used.
    const objHuman* out = as<objHuman>(get(players()[0].obj));
    ASSERT_TRUE(out);
    EXPECT_EQ(out->hp, 7);
    EXPECT_FALSE(mech.active);
    EXPECT_EQ(mech.player, 0) << "it stays its player's";
    const double stood = mech.x;
    // The same key now moves the person who got out; the mech must stay where it is.
    input_key('D', true);
    steps(30);
    input_key('D', false);
    EXPECT_NEAR(mech.x, stood, 1) << "a parked one does not obey";
}

TEST_F(MechsTest, TheyWalkAndDashAlikeAtEveryFrameRate) {
    // Starts the world anew at the given rate and returns two ways in px: x is one second of
    // walking, y the half second after it, with the dash key held and the walking key still down.
    const auto measure = [&](double hz) {
        begin(hz);
        objMech& mech = my_mech();
        const double start = mech.x;
        input_key('D', true);
        seconds(1);
        const double walked = mech.x - start;
        input_key(vk::space, true);
        seconds(0.5);
        input_key(vk::space, false);
        input_key('D', false);
        return Vec2{walked, mech.x - start - walked};
    };
    const Vec2 usual = measure(60);
    EXPECT_NEAR(usual.x, 235, 10);
    // Walking alone would make about 118 px in this half second.
    EXPECT_GT(usual.y, 250);
    for (const double hz : {30, 144}) {
        const Vec2 way = measure(hz);
        // Walking may differ by 5%, about 12 px. The dash gets 10%, since a step more or less
        // weighs more in so short a time.
        EXPECT_NEAR(way.x, usual.x, usual.x * 0.05) << hz;
        EXPECT_NEAR(way.y, usual.y, usual.y * 0.1) << hz;
    }
}

TEST_F(MechsTest, TheyWalkAsFastInEachDirection) {
    // Directions in degrees, with 90 upwards. Each one gets a new world, so the mech has to be
    // fetched again in every round.
    for (const auto& [key, way] : {std::pair{'D', 0}, {'W', 90}, {'A', 180}, {'S', 270}}) {
        begin(60);
        const objMech& mech = my_mech();
        const Vec2 from = mech.position();
        input_key(key, true);
        seconds(1);
        input_key(key, false);
        EXPECT_NEAR(point_distance(from, mech.position()), 235, 15) << key;
        // Compared as a difference of angles, so that 359.5 counts as half a degree from 0.
        EXPECT_NEAR(angle_difference(point_direction(from, mech.position()), way), 0, 3) << key;
    }
}

TEST_F(MechsTest, ADashHitsWhateverItMeetsOnAllSides) {
    const Vec2 start = me->position();
    // One car is made before the mech and one after it, so that the hit is tried with both orders
    // of creation.
    objVehiclePar& older = put_vehicle(car_adel, start + Vec2{0, 600}, 0);
    objMech& mech = my_mech();
    objVehiclePar& younger = put_vehicle(car_adel, start + Vec2{0, 900}, 0);
    const struct {
        int key;
        double way;
    } sides[] = {{'D', 0}, {'W', 90}, {'A', 180}, {'S', 270}};
    for (objVehiclePar* car : {&older, &younger})
        for (const auto [key, way] : sides)
            for (const double away : {110, 114, 118}) {
                // Three distances, 4 px apart, let the dash meet the car at different points of
                // its steps.
                const Vec2 stood = mech.position() + polar(away, way);
                car->x = stood.x;
                car->y = stood.y;
                // The same car is used for all twelve tries, so its health is filled up before
                // each.
                car->hp = car->maxHp;
                input_key(key, true);
                // The direction is held for a step before the dash key, so that the dash is
                // already steered when it begins.
                steps(1);
                tap(vk::space);
                steps(15);
                input_key(key, false);
                const Vec2 moved = car->position() - stood;
                EXPECT_LE(car->hp, car->maxHp - 8) << way << " from " << away;
                // The part of the car's movement that lies along the dash. The sine is subtracted
                // as y grows downwards: at 90 degrees a car pushed from y 0 to -60 gives 60.
                EXPECT_GT(moved.x * dcos(way) - moved.y * dsin(way), 50) << way << " from " << away;
                // Takes the car out of the way while the mech finishes its dash and the pause
                // after it.
                car->y += 600;
                steps(40);
            }
}

TEST_F(MechsTest, RubbleHoldsNobody) {
    // Rings the body with eight things, 45 degrees apart and 110 px away, breaks them all and then
    // walks up for three seconds. The second argument serves just for its type; fresh instances
    // are made from it.
    const auto gets_on = [](GameObject& body, const auto& thing) {
        const Vec2 from = body.position();
        for (int way = 0; way < 360; way += 45) {
            const Vec2 at = from + polar(110, way);
            auto& one = instance_create<std::remove_cvref_t<decltype(thing)>>(at.x, at.y);
            steps(2);
            one.hp = 0;
            one.death(body);
        }
        seconds(2);
        input_key('W', true);
        seconds(3);
        input_key('W', false);
        return point_distance(from, body.position()) > 200;
    };
    EXPECT_TRUE(gets_on(my_mech(), objRockBig{}));
    // Starts over, so that the next body is not helped or hindered by what the last one left.
    begin(60);
    EXPECT_TRUE(gets_on(car_for_me(car_lorry), objRockBig{}));
    begin(60);
    EXPECT_TRUE(gets_on(car_for_me(car_lorry), objTreeTop{}));
}

TEST_F(MechsTest, ADashCountsOnce) {
    const objMech& mech = my_mech();
    // The distances shift the moment of contact within the dash. The dash may touch a tree during
    // several steps, yet it must cost the tree 8 once.
    for (const double away : {90, 100, 110, 120}) {
        // A new tree each time, placed from where the last dash has left the mech.
        auto& tree = instance_create<objTreeTop>(mech.x + away, mech.y);
        steps(2);
        input_key('D', true);
        tap(vk::space);
        steps(15);
        input_key('D', false);
        EXPECT_EQ(tree.hp, tree.maxHp - 8) << away;
        instance_destroy(tree);
        steps(40);
    }
}

TEST_F(MechsTest, ADashIsPaidWithStrengthThatComesBack) {
    objMech& mech = my_mech();
    tap(vk::space);
    // Energy counts what has been spent: a dash adds 10, and rest brings it back to 0.
    EXPECT_EQ(mech.energy, 10);
    // This tap falls into the dash that is still running; if it counted, there would be 20.
    tap(vk::space);
    EXPECT_EQ(mech.energy, 10) << "one at a time";
    // With the two taps, 39 steps have gone by here and the dash is still unpaid for; ten more
    // bring the strength back.
    steps(35);
    EXPECT_EQ(mech.energy, 10);
    steps(10);
    EXPECT_EQ(mech.energy, 0);
}

TEST_F(MechsTest, ADashGoesWhereItIsSteeredAndNeedsAPause) {
    objMech& mech = my_mech();
    for (const auto& [key, way] : {std::pair{'N', 0}, {'W', 90}, {'A', 180}}) {  // N does nothing
        SCOPED_TRACE(way);
        // Faces right in every round. With the idle key the dash follows the facing; the other two
        // show that a held direction outweighs it.
        mech.face(0);
        const Vec2 from = mech.position();
        input_key(key, true);
        tap(vk::space);
        input_key(key, false);
        while (mech.is_dashing()) steps(1);
        EXPECT_NEAR(point_distance(from, mech.position()), 160, 10);
        EXPECT_NEAR(angle_difference(point_direction(from, mech.position()), way), 0, 3);
        int pause = 0;
        // Keeps tapping until the next dash begins. Each tap takes two steps, so the pause is
        // known to within two; the limit ends the loop if no dash comes.
        for (; !mech.is_dashing() && pause < 200; pause += 2) tap(vk::space);
        EXPECT_NEAR(pause, 32, 2);
        // The loop above has started another dash, which has to end and be rested from before the
        // next round.
        steps(60);
    }
}

TEST_F(MechsTest, HowFarTheHookReachesAndHowHardItPulls) {
    objMech& mech = my_mech();
    throw_hook(mech);
    double reach = 0;
    int back = 0;
    // With nothing to catch, the hook flies out and returns. The loop notes its greatest distance
    // and counts the steps until it is gone: 810 px each way in 70 steps is about 23 px a step.
    for (; instance_number<objMechHook>() > 0 && back < 200; ++back) {
        for (const objMechHook& hook : instances<objMechHook>())
            reach = std::max(reach, point_distance(hook.position(), mech.position()));
        steps(1);
    }
    EXPECT_NEAR(reach, 810, 30);
    EXPECT_NEAR(back, 70, 4);

    for (const auto& [away, steps_needed] : {std::pair{200, 20}, {600, 68}}) {
        mech.face(0);
        objAllPar& rock = wall(mech.x + away, mech.y - 100, 50, 200);
        throw_hook(mech);
        // Counts from the throw until the hook lets go, so it holds the hook's flight as well as
        // the pull: 400 px more cost about 48 steps more.
        int ride = 0;
        for (; get(mech.myHook) && ride < 200; ++ride) steps(1);
        EXPECT_NEAR(ride, steps_needed, 4);
        steps(60);
        // The wall is 50 px wide, so rock.x - 25 is its near side; the middle of the mech stops
        // about 40 px before it.
        EXPECT_NEAR(rock.x - 25 - mech.x, 40, 5) << "in front of it";
        instance_destroy(rock);
    }
}

TEST_F(MechsTest, ItsStateIsSeen) {
    objMech& mech = my_mech();
    EXPECT_EQ(mech.armTurn, 0) << "it works";
    for (const auto& [left, smokes] : {std::pair{1.0, false}, {0.4, false}, {0.2, true}}) {
        // Empties the particle system, so that the count below holds only what this round adds.
        particle_systems().psMid = {};
        mech.hp = mech.maxHp * left;
        steps(40);
        // Smoke begins somewhere between 0.4 and 0.2 of full health. A few stray particles, up to
        // five, don't count as smoke.
        EXPECT_EQ(part_system_count(particle_systems().psMid) > 5, smokes) << left;
        EXPECT_NEAR(hud()[0].hudHpP, left, 1e-9);
        EXPECT_EQ(lights().light.size(), 1U) << "its headlight";
    }
    tap('E');
    steps(40);
    EXPECT_EQ(mech.armTurn, -90) << "its arms hang down";
    EXPECT_TRUE(lights().light.empty());
}

TEST_F(MechsTest, ItsGunsFireUntilTheyAreOverchargedAndThenHaveToRest) {
    objMech& mech = my_mech();
    input_mouse_button(mb_left, true);
    int shots = 0, fires = 0, rests = 0;
    double damage = 0;
    // The button stays down all the time. Each bullet is destroyed as soon as it is counted, so
    // that it can't be counted again in the next step.
    for (; !mech.overCharge.running() && fires < 1000; ++fires) {
        steps(1);
        for (objEBullet& bullet : instances<objEBullet>()) {
            damage += bullet.dmg;
            ++shots;
            instance_destroy(bullet);
        }
    }
    EXPECT_EQ(shots, 100);
    // A hundred shots of 2 each on average.
    EXPECT_EQ(damage, 200);
    EXPECT_NEAR(fires, 381, 10);
    // The button is still held, so the first new bullet marks the end of the rest.
    for (; instance_number<objEBullet>() == 0 && rests < 1000; ++rests) steps(1);
    EXPECT_NEAR(rests, 50, 3);
}

TEST_F(MechsTest, AnOverchargedMechNeitherFiresNorDashes) {
    objMech& mech = my_mech();
    input_mouse_button(mb_left, true);
    for (int i = 0; i < 1000 && !mech.overCharge.running(); ++i) game_step();
    EXPECT_TRUE(mech.overCharge.running());
    // No strength has been spent, so if the dash fails to come, the overcharge is the reason.
    EXPECT_EQ(mech.energy, 0);
    // Clears shots still in the air; any bullet found later would be a new one.
    for (objEBullet& bullet : instances<objEBullet>()) instance_destroy(bullet);
    const double from = mech.x;
    input_key('D', true);
    input_key(vk::space, true);
    steps(20);
    EXPECT_EQ(instance_number<objEBullet>(), 0);
    // At about 235 px a second, 20 steps of walking make some 78 px; a dash would go well beyond
    // 85.
    EXPECT_LT(mech.x - from, 85);
}

TEST_F(MechsTest, TheHookPullsToWallsAndDragsPeople) {
    objMech& mech = my_mech();
    wall(mech.x + 400, mech.y - 100, 50, 200);
    mech.aimDir = 0;
    const double from = mech.x;
    throw_hook(mech);
    steps(60);
    EXPECT_GT(mech.x, from + 250);
    EXPECT_FALSE(get(mech.myHook)) << "it lets go on arrival";

    steps(60);
    // Throws the hook and holds it before each of the 60 steps. The wall above needed no holding;
    // people and cars are drawn in this way.
    const auto drag = [&mech](double way) {
        mech.aimDir = way;
        throw_hook(mech);
        for (int i = 0; i < 60; ++i) {
            hold_hook(mech);
            steps(1);
        }
    };
    auto& victim = instance_create<objCivilian>(mech.x - 300, mech.y);
    human_extract(victim, new_human(human_civi_farm));
    victim.aiState = AiState::idle;
    const double stood = mech.x;
    drag(180);
    EXPECT_GT(victim.x, stood - 200);

    steps(60);
    objVehiclePar& car = put_vehicle(car_adel, mech.position() + Vec2{0, 350}, 0);
    const double parked = car.y;
    drag(270);
    // The car stood below the mech, so being pulled closer means a smaller y.
    EXPECT_LT(car.y, parked - 150);

    mech.aimDir = 90;
    // The mech goes while its hook is out; the hook must not outlive it.
    throw_hook(mech);
    instance_destroy(mech);
    steps(2);
    EXPECT_EQ(instance_number<objMechHook>(), 0) << "it ends with its mech";
}

TEST_F(MechsTest, ItsShipCarriesItWithItsPilot) {
    objMech& mech = my_mech();
    // Lowered so that the one released later can be seen to be the same mech and not a new one.
    mech.hp = 20;
    auto& ship = instance_create<Carrier>(mech.x + 90, mech.y);
    input_key('D', true);
    for (int i = 0; i < 200 && ship.mech.empty(); ++i) game_step();
    input_key('D', false);
    ASSERT_EQ(ship.mech.size(), 1U);
    // Aboard, the mech is no longer an object but a record in the ship, and the player controls
    // the ship. The old reference must not be used from here on.
    EXPECT_EQ(get(players()[0].obj), &ship);
    EXPECT_EQ(instance_number<objMech>(), 0);

    // Releasing builds a new object from the record, 40 px from the ship's middle and thus close
    // enough to be taken in again. The test empties the bay itself.
    objMech& again = release_mech(ship, ship.mech[0], ship.position() + Vec2{40, 0});
    ship.mech.clear();
    steps(30);
    EXPECT_TRUE(ship.mech.empty()) << "it does not walk straight back";
    EXPECT_EQ(get(players()[0].obj), &again);
    EXPECT_EQ(again.hp, 20);
    EXPECT_EQ(again.maxHp, 50);
    EXPECT_EQ(again.humans(), 1);
    EXPECT_EQ(again.looks.headCol, mech_load(0).looks.headCol);
}

// As the edge of the picture does with several players.
TEST_F(MechsTest, WhatKeepsItFromItsShipNeverKeepsItForGood) {
    objMech& mech = my_mech();
    auto& ship = instance_create<Carrier>(mech.x + 90, mech.y);
    // The mech starts 90 px from the ship's middle and is held back at 60, so it can come closer
    // by 30 px and no more.
    const double edge = ship.x - 60;
    input_key('D', true);
    for (int i = 0; i < 300; ++i) {
        game_step();
        // Applied after every step, against whatever moved the mech towards the ship, its own legs
        // or the boarding.
        mech.x = std::min(mech.x, edge);
    }
    input_key('D', false);
    EXPECT_TRUE(ship.mech.empty());
    input_key('A', true);
    steps(60);
    input_key('A', false);
    // The mech must obey again after 300 steps of trying in vain, rather than hang between walking
    // and boarding.
    EXPECT_LT(mech.x, edge - 50);
}

TEST_F(MechsTest, APodLandsAsItsMechUnlessTheGroundIsClosed) {
    objMech& mech = my_mech();
    for (const bool closed : {false, true}) {
        MechRecord record = mech_load(0);
        // The loaded record has no pilot; without this the landed mech would be empty.
        record.human.push_back(human_load(0));
        objMechEject& pod = eject_mech(mech, record);
        EXPECT_EQ(get(players()[0].obj), &pod);
        // Set while the pod is already on its way, so it is the state of the ground at landing
        // that counts.
        world_grid().at(pos_cell(pod.x), pos_cell(pod.y)).block = closed;
        steps(110);
        const objMech* landed = as<objMech>(get(players()[0].obj));
        EXPECT_EQ(landed != nullptr, !closed);
        if (landed) {
            EXPECT_EQ(landed->humans(), 1);
        }
    }
}

TEST_F(MechsTest, OnlyForeignShotsHurtAndTheEndThrowsThePilotOut) {
    me->hp = 9;
    objMech& mech = my_mech();
    auto& shot = instance_create<Shot>(mech.x, mech.y);
    shot.dmg = 20;
    // Player 1 is a friend of the mech's pilot: the shot is used up but takes nothing.
    shot.player = 1;
    strike(shot, mech);
    EXPECT_EQ(mech.hp, 50);
    EXPECT_TRUE(shot.spent);
    explode(shot, 1);
    steps(5);
    EXPECT_EQ(mech.hp, 50) << "nor do blasts of friends";
    // -1 belongs to no player, so the same shot now hurts: 50 - 20 leaves 30, and the next one
    // with 40 ends the mech.
    shot.player = -1;
    strike(shot, mech);
    EXPECT_EQ(mech.hp, 30);
    shot.dmg = 40;
    strike(shot, mech);
    EXPECT_FALSE(instance_alive(mech));
    // The pilot is first an object in flight and becomes a person again on landing, with the
    // health he boarded with.
    EXPECT_TRUE(as<objHumanEject>(get(players()[0].obj)));
    steps(200);
    const objHuman* landed = as<objHuman>(get(players()[0].obj));
    ASSERT_TRUE(landed);
    EXPECT_EQ(landed->hp, 9);
}
