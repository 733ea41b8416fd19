// The players' ship in the real game, on an emptied world: it flies alike at every frame rate, takes hits,
// leaves a wreck that can be mended, and crosses everything between portals.
#include "sprites/ship.h"
#include "combat/bullets.h"
#include "combat/explosion.h"
#include "economy/construction/repair_station.h"
#include "effects/particle_systems.h"
#include "enemies/runner.h"
#include "environment/plants.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "ship/flight.h"
#include "ship/portal.h"
#include "ship/turrets.h"
#include "ship/wreck.h"
#include "vehicles/mech.h"
#include "vehicles/mech_eject.h"
#include "vehicles_world.h"

namespace {

// The tests share one pattern: begin() starts a world at a chosen frame rate and number of
// players, my_ship() puts the first player aboard, input calls hold keys or buttons, and steps()
// or seconds() lets the game run before its state is read. Input stays down until it is released,
// so a forgotten release would steer the rest of the test. The helpers board through the game's
// own entering code instead of filling fields, so pilot, passengers and owner come out as they do
// in play.
class ShipTest : public VehiclesWorld {
protected:
    // The ship appears just below the player, who then gets up to 300 steps to climb in. If nobody
    // does, the check after the loop fails instead of the test hanging. The reference is good only
    // while that ship instance lives, so not after it has become a wreck.
    objShip& my_ship() {
        auto& ship = instance_create<objShip>(me->x, me->y + 90);
        steps(2);
        hum_enterveh(*me, ship);
        for (int i = 0; i < 300 && ship.human.empty(); ++i) game_step();
        EXPECT_EQ(get(players()[me->player].obj), &ship);
        return ship;
    }
    // The other player gets in, too.
    static void friend_boards(objShip& ship) {
        // Needs a world begun with two players and the second one on foot, as the object is taken
        // for an objHuman.
        auto& other = *as<objHuman>(get(players()[1].obj));
        other.x = ship.x;
        other.y = ship.y + 90;
        steps(2);
        hum_enterveh(other, ship);
        // Waits for this player's own entry to become the ship, because ship.human may already
        // hold the pilot.
        for (int i = 0; i < 300 && get(players()[1].obj) != &ship; ++i) game_step();
        ASSERT_EQ(get(players()[1].obj), &ship);
    }
    // Hands the shot straight to hurt(), so damage is tested without aim or collision. A player of
    // -1 means that no player fired it. The shot must be spent even when it does no damage, and it
    // is destroyed here so that it can't strike again in later steps.
    static void hit(objShip& ship, double dmg, int player = -1) {
        auto& shot = instance_create<Shot>(ship.x, ship.y);
        shot.dmg = dmg;
        shot.player = static_cast<signed char>(player);
        ship.shooter = nullptr;
        ship.hurt(shot);
        EXPECT_TRUE(shot.spent);
        instance_destroy(shot);
    }
};

TEST_F(ShipTest, FliesAsFarAtEveryFrameRate) {
    double way[2], glides[2], turned[2];
    for (const int fast : {0, 1}) {
        begin(fast ? 144 : 30);
        objShip& ship = my_ship();
        const double from = ship.x;
        input_key('D', true);
        seconds(2);
        input_key('D', false);
        way[fast] = ship.x - from;
        seconds(4);
        glides[fast] = ship.x - from - way[fast];
        // The turn is caught on its way: the ship has flown towards 0 and W asks for 90, so half a
        // second brings it to about 70. A longer wait would end at 90 at any rate and show
        // nothing.
        input_key('W', true);
        seconds(0.5);
        turned[fast] = ship.chassiDir;
        input_key('W', false);
    }
    // Both runs are held against the same fixed numbers, so a change that slows all frame rates
    // alike fails too.
    for (const int fast : {0, 1}) {
        EXPECT_NEAR(way[fast], 858, 20);
        EXPECT_NEAR(glides[fast], 152, 8);
        EXPECT_NEAR(turned[fast], 70, 5);
    }
}

TEST_F(ShipTest, ABoostIsPaidWithStrengthThatComesBack) {
    objShip& ship = my_ship();
    input_key(vk::space, true);
    seconds(0.2);
    input_key(vk::space, false);
    // Energy counts what has been used up: 0 is a rested ship, and the number climbs while it
    // boosts.
    EXPECT_EQ(ship.energy, 0) << "who stands pays nothing";
    input_key('D', true);
    seconds(2);
    EXPECT_NEAR(ship.spd, 8, 0.3);
    EXPECT_EQ(ship.energy, 0);
    input_key(vk::space, true);
    steps(5);
    EXPECT_GT(ship.spd, 10) << "it leaps ahead";
    steps(115);
    EXPECT_NEAR(ship.spd, 13, 0.3);
    // The boost has lasted 5 + 115 = 120 steps, so 36 means about 0.3 a step.
    EXPECT_NEAR(ship.energy, 36, 2);
    EXPECT_GT(hud()[0].hudEnergyP, 0.1) << "the panel tells it";
    // Starts at the 120 steps already flown. At 0.3 a step, 667 steps come to about 200, which is
    // where overCharge sets in. The limit of 1000 ends the loop if it never does.
    int lasts = 120;
    while (!ship.overCharge.running() && lasts < 1000) steps(1), ++lasts;
    EXPECT_NEAR(lasts, 667, 5);
    // The turret draws on the same strength, so holding its button now must not raise its level
    // either.
    input_mouse_button(mb_right, true);
    steps(18);
    input_mouse_button(mb_right, false);
    EXPECT_EQ(ship.turrUseLv, 0);
    EXPECT_EQ(ship.energy, 0) << "nothing works for a while";
    // Space is still down, so the count climbs again as soon as the pause is over, without a new
    // press.
    steps(5);
    EXPECT_GT(ship.energy, 0) << "then it goes on";
    input_key(vk::space, false);
    seconds(1);
    EXPECT_EQ(ship.energy, 0);
    EXPECT_EQ(hud()[0].hudEnergyP, 0);
    EXPECT_LT(ship.spd, 8.5);
    input_key('D', false);
    seconds(3);
    EXPECT_LT(ship.spd, 1) << "it glides to a stop";
    // Each key starts from near rest, because the glide before it has run out, so the two speeds
    // don't help each other.
    for (const int key : {'S', 'W'}) {
        input_key(key, true);
        seconds(1.5);
        EXPECT_NEAR(ship.spd, 8, 0.3);
        input_key(key, false);
        seconds(3);
        EXPECT_LT(ship.spd, 1);
    }
}

// The longer its trigger is held, the more a shot costs and does.
TEST_F(ShipTest, TheCannonGathersStrength) {
    struct Case {
        double held;  // seconds
        double energy, damage, blast;
    };
    // Each further level adds 30 energy, 8.4 damage and 0.42 blast: 50, 80, 110. The last case
    // holds longer but expects the same as 2.2 seconds, since the third level is the highest.
    for (const Case& c : {Case{0.1, 50, 14.4, 1.12}, Case{1.2, 80, 22.8, 1.54}, Case{2.2, 110, 31.2, 1.96},
                          Case{4, 110, 31.2, 1.96}}) {
        SCOPED_TRACE(c.held);
        begin(60);
        // This makes the pilot player 1, so the check of the shell's player below can't pass
        // merely because a field was left at 0.
        make_second_player(*me);
        profile_of(0).profShip.turret = 0;
        objShip& ship = my_ship();
        ship.energyChargeAm = 0;  // to see what it has cost
        ship.energy = 0;
        input_mouse_button(mb_right, true);
        seconds(c.held);
        // With recovery switched off above, the energy is exactly the sum of the costs, so it
        // needs no tolerance.
        EXPECT_EQ(ship.energy, c.energy);
        input_mouse_button(mb_right, false);
        steps(2);
        ASSERT_EQ(instance_number<objECannon>(), 1);
        EXPECT_DOUBLE_EQ(instance_nearest<objECannon>(ship.x, ship.y)->dmg, c.damage);
        EXPECT_EQ(instance_nearest<objECannon>(ship.x, ship.y)->player, 1);
        int flies = 0;
        // Steps one at a time to catch the explosion in the step it appears, before its size can
        // be read too late. The count is needed again below.
        for (; instance_number<objExplosion>() == 0; ++flies) {
            ASSERT_LT(flies, 100);
            steps(1);
        }
        EXPECT_NEAR(instance_nearest<objExplosion>(ship.x, ship.y)->image_xscale, c.blast, 0.01);
        // Fills the flight up to 40 steps, so the cool-down is looked at equally late in each
        // case: 2 + 40 + 5 = 47 steps after the release the button does nothing, and 10 steps
        // later it raises the level.
        steps(40 - flies);
        input_mouse_button(mb_right, true);
        steps(5);
        EXPECT_EQ(ship.turrUseLv, 0) << "it cools down";
        steps(10);
        EXPECT_EQ(ship.turrUseLv, 1);
        input_mouse_button(mb_right, false);
        steps(2);
    }
    prof_init();
}

TEST_F(ShipTest, AShieldIsThrownTheHarderTheLongerItWasHeld) {
    for (const auto& [held, damage] : {std::pair{0.1, 3}, {1.2, 4}, {2.2, 5}}) {
        SCOPED_TRACE(held);
        begin(60);
        profile_of(0).profShip.turret = 1;
        const objShip& ship = my_ship();
        seconds(2);
        // Points to the right of the ship, where the victim will stand; the second after it gives
        // the turret time to turn.
        input_mouse_move(1900, 540);
        seconds(1);
        input_mouse_button(mb_right, true);
        seconds(held);
        EXPECT_EQ(instance_number<objTurrShield>(), 1);
        // The victim comes in only now, so that it can't wander off while the shield is held. With
        // 100 hp it outlives the throw, and its loss can be read.
        auto& victim = instance_create<objVisRunner>(ship.x + 200, ship.y);
        victim.hp = victim.maxHp = 100;
        input_mouse_button(mb_right, false);
        steps(2);
        EXPECT_EQ(instance_number<objTurrShield>(), 0);
        ASSERT_EQ(instance_number<objTurrShieldBullet>(), 1);
        EXPECT_EQ((*instances<objTurrShieldBullet>().begin()).dmg, damage);
        // Pressing again at once tests the cool-down: 2 + 95 = 97 steps after the throw the level
        // is still 0, and at 107 it has begun to rise. The button then stays down, so the shield
        // must vanish by itself.
        input_mouse_button(mb_right, true);
        steps(95);
        EXPECT_LT(victim.hp, 100);
        instance_destroy(victim);
        EXPECT_EQ(ship.turrUseLv, 0) << "it cools down";
        steps(10);
        EXPECT_EQ(ship.turrUseLv, 1);
        seconds(4);
        EXPECT_EQ(instance_number<objTurrShield>(), 0) << "it does not last for ever";
        input_mouse_button(mb_right, false);
        steps(2);
    }
    prof_init();
}

// To the left, past bushes, which stop neither.
TEST_F(ShipTest, BoltsAndShellsFlyAsFarAsTheyMay) {
    const struct {
        int button;
        // The bolt has one fixed reach, while the shell's reach and damage both grow with the time
        // held.
        double held, reach, damage;  // seconds, pixels
    } cases[] = {{mb_left, 0.02, 700, 2}, {mb_right, 0.1, 588, 14.4}, {mb_right, 2.2, 798, 31.2}};
    for (const auto& [button, held, reach, damage] : cases) {
        begin(60);
        profile_of(0).profShip.turret = 0;
        const objShip& ship = my_ship();
        seconds(2);
        input_mouse_move(20, 540);
        seconds(1);
        // Stands 250 pixels out, well inside the shortest reach of 588, so a shot stopped by it
        // would fail the distance check.
        instance_create<objBush>(ship.x - 250, ship.y);
        input_mouse_button(button, true);
        seconds(held);
        input_mouse_button(button, false);
        // Keeps the greatest distance seen in 120 steps, because a shot is gone once it ends. If
        // nothing was fired it stays 0, and the check below fails.
        double farthest = 0;
        for (int i = 0; i < 120; ++i) {
            steps(1);
            for (const objBulletPar& shot : instances<objBulletPar>()) {
                farthest = std::max(farthest, ship.x - shot.x);
                EXPECT_DOUBLE_EQ(shot.dmg, damage);
            }
        }
        EXPECT_NEAR(farthest, reach, reach * 0.1) << held;
    }
    prof_init();
}

TEST_F(ShipTest, NeitherMechsNorPeopleHoldIt) {
    objShip& ship = my_ship();
    // The mech is put right on the ship, so the ship would be stuck from the first step if mechs
    // held it.
    park_mech(mech_load(0), ship.position(), 0);
    const double from = ship.x;
    // Held by Ref, because the civilian should die on the way and a plain reference could not be
    // asked about afterwards.
    const Ref<objCivilian> victim = instance_create<objCivilian>(ship.x + 300, ship.y);
    human_extract(*get(victim), new_human(human_civi_farm));
    input_key('D', true);
    seconds(2);
    input_key('D', false);
    // Free flight covers about 858 pixels in this time, so 700 leaves room for the start but not
    // for being stopped.
    EXPECT_GT(ship.x, from + 700);
    EXPECT_FALSE(get_alive(victim));
}

TEST_F(ShipTest, ItIsAsFastInEachDirection) {
    for (const auto& [keys, way] : {std::pair{"D", 0}, {"WD", 45}, {"WA", 135}, {"SA", 225}, {"SD", 315}}) {
        begin(60);
        const objShip& ship = my_ship();
        for (const char* key = keys; *key; ++key) input_key(*key, true);
        seconds(3);
        input_reset();
        // Two keys at once must not add up: 8 along both axes would give about 11.3. The speeds
        // are read right after the keys are released, with no step between, so they are still
        // those of full flight.
        EXPECT_NEAR(std::hypot(ship.hs, ship.vs), 8, 0.3) << keys;
        EXPECT_NEAR(angle_difference(point_direction({}, {ship.hs, ship.vs}), way), 0, 3) << keys;
    }
}

TEST_F(ShipTest, WallsStopItOnEachSide) {
    for (const auto& [key, way] : {std::pair{'D', 0}, {'W', 90}, {'A', 180}, {'S', 270}}) {
        begin(60);
        objShip& ship = my_ship();
        // The wall's middle lies 400 pixels away and its near side 300. The ship must therefore
        // get more than 100 pixels along but never 300, while two seconds of free flight would
        // carry it far beyond.
        const Vec2 from = ship.position(), middle = from + polar(400, way);
        wall(middle.x - 100, middle.y - 100, 200, 200);
        input_key(key, true);
        seconds(2);
        input_key(key, false);
        const Vec2 gone = ship.position() - from;
        EXPECT_GT(point_distance({}, gone), 100) << key;
        EXPECT_LT(point_distance({}, gone), 300) << key;
        EXPECT_LT(std::hypot(ship.hs, ship.vs), 2) << key;
    }
}

TEST_F(ShipTest, ItStaysTheFirstPilotsWhoeverLeavesFirst) {
    begin(60, 2);
    objShip& ship = my_ship();
    // Takes the mech out of the hold, so that people alone are aboard when the first one leaves.
    ship.mech.clear();
    friend_boards(ship);
    EXPECT_TRUE(ship.is_full());
    EXPECT_EQ(ship.player, 0);
    vehicle_human_exit(ship, 0);
    EXPECT_EQ(ship.player, 0);
}

TEST_F(ShipTest, WhoGetsInFirstFliesIt) {
    begin(60, 2);
    // Placed 400 pixels from the first player, who stays on foot while the second boards.
    auto& ship = instance_create<objShip>(me->x + 400, me->y);
    friend_boards(ship);
    EXPECT_EQ(ship.player, 1);
    EXPECT_EQ(get(players()[0].obj), me);
}

TEST_F(ShipTest, APassengerGetsOutInFlight) {
    begin(60, 2);
    objShip& ship = my_ship();
    friend_boards(ship);
    const int pad = input_gamepad_connect();
    // Pressed and released with steps between, so the game sees one whole press. The pad belongs
    // to the second player, and only that one may leave.
    for (const bool down : {true, false}) {
        input_gamepad_button(pad, gp::face1, down);
        steps(2);
    }
    EXPECT_TRUE(is<objHuman>(*get(players()[1].obj)));
    EXPECT_EQ(get(players()[0].obj), &ship);
    EXPECT_TRUE(ship.active);
}

TEST_F(ShipTest, WhenItLandsEverybodyGetsOut) {
    begin(60, 2);
    objShip& ship = my_ship();
    friend_boards(ship);
    // One press of E, then four seconds for the ship to come down and let people out.
    const auto tap = [] {
        for (const bool down : {true, false}) {
            input_key('E', down);
            steps(2);
        }
        seconds(4);
    };
    hud()[0].hudMenuG = HudMenu::build;
    tap();
    EXPECT_TRUE(ship.active) << "the key was the menu's";
    hud()[0].hudMenuG = HudMenu::none;
    seconds(1);
    tap();
    EXPECT_FALSE(ship.active);
    // The first player comes out in the mech that the ship carried; the second has none there and
    // comes out on foot.
    EXPECT_TRUE(is<objMech>(*get(players()[0].obj)));
    EXPECT_TRUE(is<objHuman>(*get(players()[1].obj)));
}

TEST_F(ShipTest, AMechAboardTakesNobodyFromElsewhere) {
    begin(60, 2);
    auto& ship = instance_create<objShip>(me->x + 400, me->y);  // carries a mech of the first player
    steps(2);
    MechRecord mine = mech_load(1);
    mine.human = {human_load(1)};
    // The second player's body goes first, because the same person returns inside the mech
    // released below.
    instance_destroy(players()[1].obj);
    objMech& walker = release_mech(*me, mine, ship.position() + Vec2{0, 100});
    walker.cameFrom = nullptr;
    // Sends the mech to the ship as if its pilot had chosen to enter. The loop then waits for the
    // second mech in the hold.
    walker.enterVeh = ship;
    for (int i = 0; i < 200 && ship.mech.size() < 2; ++i) game_step();
    ASSERT_EQ(get(players()[1].obj), &ship);
    const int pad = input_gamepad_connect();
    for (const bool down : {true, false}) {
        input_gamepad_button(pad, gp::face1, down);
        steps(2);
    }
    seconds(2);
    EXPECT_TRUE(is<objMech>(*get(players()[1].obj)));
    // The first player's mech is still aboard, but its owner stands outside and must not be pulled
    // into it.
    EXPECT_EQ(get(players()[0].obj), me);
}

TEST_F(ShipTest, OnlyEnemiesHurtItAndABlastHitsOnce) {
    objShip& ship = my_ship();
    hit(ship, 30, 0);
    EXPECT_EQ(ship.hp, 80);
    hit(ship, 10);
    EXPECT_EQ(ship.hp, 70);
    // Gives the panel time to settle before it is compared exactly: 70 / 80 is 0.875.
    seconds(1);
    EXPECT_EQ(hud()[0].hudHpP, 70.0 / 80);
    ship.shield = 25;
    hit(ship, 10);
    EXPECT_EQ(ship.shield, 15);
    // Only 15 of the shield is left against a hit of 30, yet the other 15 does not reach the hull,
    // and the shield is used up for the blast that follows.
    hit(ship, 30);
    EXPECT_EQ(ship.hp, 70) << "the shield takes a hit as a whole";

    auto& blast = instance_create<objExplosion>(ship.x, ship.y);
    blast.dmg = 4;
    blast.player = -1;
    steps(1);
    // One hit of 4 leaves 66; being struck in both roles would leave 62.
    EXPECT_EQ(ship.hp, 66) << "though it is two things for a blast: an entity, and something to enter";
}

TEST_F(ShipTest, ItSmokesOnlyWhenItIsNearlyLost) {
    objShip& ship = my_ship();
    // The limit lies between 0.25 and 0.35 of full strength. The last case mends the ship again,
    // to show that the smoke stops as well.
    for (const auto& [left, smokes] : {std::pair{1.0, false}, {0.35, false}, {0.25, true}, {1.0, false}}) {
        ship.hp = ship.maxHp * left;
        seconds(10);  // what was in the air is gone
        EXPECT_EQ(part_system_count(particle_systems().psMid) > 0, smokes) << left;
    }
}

TEST_F(ShipTest, ThePilotLeavesTheWreckInAMechAndTheWreckCanBeMended) {
    make_second_player(*me);
    objShip& ship = my_ship();
    // 100 damage against 80 hp destroys the ship, so its reference must not be used from here on.
    hit(ship, 100);
    steps(1);
    EXPECT_EQ(instance_number<objShip>(), 0);
    ASSERT_EQ(instance_number<objShipWreck>(), 1);
    EXPECT_TRUE(as<objMechEject>(get(players()[1].obj)));
    // The pilot is first an objMechEject; the mech takes its place within these seconds.
    seconds(2.5);
    objMech* mech = as<objMech>(get(players()[1].obj));
    ASSERT_TRUE(mech);
    EXPECT_EQ(mech->humans(), 1);

    objShipWreck& wreck = *instance_nearest<objShipWreck>(0, 0);
    wreck.hp = wreck.maxHp * 0.9;
    steps(3);
    EXPECT_EQ(instance_number<objShip>(), 0) << "not before it is whole";
    wreck.hp = wreck.maxHp;
    steps(3);
    EXPECT_EQ(instance_number<objShipWreck>(), 0);
    ASSERT_EQ(instance_number<objShip>(), 1);
    // This is a new instance, so the test fetches it and leaves the old references alone. It keeps
    // its player, but the hold is empty because the pilot left in the mech.
    const objShip& mended = *instance_nearest<objShip>(0, 0);
    EXPECT_FALSE(mended.active);
    EXPECT_EQ(mended.player, 1);
    EXPECT_TRUE(mended.mech.empty());
}

TEST_F(ShipTest, AStationMendsItsWreck) {
    auto& droid = instance_create<objRepairTop>(me->x + 300, me->y);
    seconds(1);
    // No ship was lost for this wreck, so the test gives it a hull sprite itself.
    instance_create<objShipWreck>(droid.x + 10, droid.y).sprite_index = spr::ship_hull_a;
    for (int i = 0; i < 1500 && instance_number<objShip>() == 0; ++i) game_step();
    EXPECT_EQ(instance_number<objShip>(), 1);
}

TEST_F(ShipTest, BetweenPortalsNothingStopsIt) {
    objShip& ship = my_ship();
    const Vec2 goal = ship.position() + Vec2{1200, 0};
    // Stretched across the whole straight way, half-way to the goal, so the ship can't get round
    // it.
    auto& wall = instance_create<Wall>(ship.x + 600, ship.y);
    wall.image_xscale = 40;
    wall.image_yscale = 2000;
    fly_ship_to(ship, goal);
    seconds(1);
    EXPECT_LT(point_distance(ship.position(), goal), 1201) << "it rises first";
    int flies = 0;
    while (point_distance(ship.position(), goal) > 60 && flies < 999) steps(1), ++flies;
    // At most about 1140 pixels in 63 steps is some 18 a step, more than twice its normal speed of
    // 8.
    EXPECT_NEAR(flies, 63, 5);
    steps(20);
    EXPECT_FALSE(hud()[0].flyReady);
    EXPECT_TRUE(ship.mask_index) << "it can be touched again";
}

TEST_F(ShipTest, PortalsLeadThereAndBack) {
    objShip& ship = my_ship();
    const CellIndex here{pos_cell(ship.x), pos_cell(ship.y)}, there{here.i + 4, here.j};
    gen_transport_cell(here, there);
    for (const CellIndex goal : {there, here, there}) {
        // Copied before the search, because the loop moves the ship and the distances must still
        // be measured from where it stood.
        const Vec2 before = ship.position();
        for (objPortalTo& portal : instances<objPortalTo>())
            if (lt(point_distance(portal.position(), before), 256)) ship.x = portal.x, ship.y = portal.y;
        steps(2);
        input_key('E', true);
        steps(2);
        input_key('E', false);
        seconds(6);
        EXPECT_LT(point_distance(ship.position(), {cell_pos(goal.i), cell_pos(goal.j)}), 80);
    }
}

TEST_F(ShipTest, AtAPortalItWaitsForAllPlayers) {
    begin(60, 2);
    objShip& ship = my_ship();
    const Vec2 from = ship.position(), goal = from + Vec2{900, 0};
    fly_ship_to(ship, goal);
    seconds(3);
    // Exact on purpose: while it waits it must not even drift.
    EXPECT_EQ(ship.position(), from);
    EXPECT_TRUE(hud()[0].flyReady);
    input_key('E', true);  // its player does not want to wait
    steps(1);
    input_key('E', false);
    EXPECT_FALSE(hud()[0].flyReady);

    steps(10);
    fly_ship_to(ship, goal);
    seconds(2);
    // Stands in for the second player being ready. Now both are, and the ship leaves within the
    // two steps.
    hud()[1].flyReady = true;
    steps(2);
    hud()[1].flyReady = false;  // the other one has arrived already
    seconds(3);
    EXPECT_LT(point_distance(ship.position(), goal), 80);

    instance_destroy(players()[1].obj);  // nobody waits for who has fallen
    fly_ship_to(ship, from);
    seconds(5);
    EXPECT_LT(point_distance(ship.position(), from), 80);
}

TEST_F(ShipTest, TheForceShieldSendsShotsBack) {
    objShip& ship = my_ship();
    const Vec2 place = ship.position() + Vec2{300, 0};
    auto& wall = instance_create<objTurrShield>(place.x, place.y);
    // These fields are filled by hand because the shield was not raised by a turret; the shot is
    // expected to take over its player and team.
    wall.owner = ship;
    wall.shooter = ship;
    wall.player = ship.player;
    wall.team = ship.team;
    Wall& enemy = instance_create<Wall>(place.x + 200, place.y);
    auto& shot = instance_create<objEBullet>(place.x + 60, place.y);
    shot.hs = -10;
    shot.shooter = enemy;
    shot.team = Team::syndicate;
    // The shot starts 60 pixels away at 10 a step, so about six steps bring it to the shield. The
    // loop ends when a player's number replaces the -1.
    for (int i = 0; i < 12 && shot.player < 0; ++i) game_step();
    ASSERT_TRUE(instance_alive(shot));
    EXPECT_EQ(shot.player, 0);
    EXPECT_EQ(shot.team, ship.team) << "it hurts those who fired it";
    EXPECT_GT(shot.hs, 0);
    EXPECT_LT(wall.hp, 20);
    EXPECT_GT(wall.hp, 15) << "it takes many";
}

}  // namespace
