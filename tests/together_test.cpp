// Friends whom nobody waits for are brought along, on foot, in whatever they sit in, and in races.
#include <gtest/gtest.h>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/input.h"
#include "environment/wall.h"
#include "friends_at_one_screen.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "ship/ship.h"
#include "sprites/environment.h"
#include "vehicles/vehicle.h"
#include "world/players.h"

namespace {

// Checks how friends are kept in one picture when one of them is idle, lost or slow. A test places
// the players on foot or in vehicles, moves one of them by hand before each game_step and then
// measures how far apart they are. The counter `idle` tells who is there: tests set it to 0 to
// keep somebody present and to 3000 to make him absent. The race tests build on the same fixture
// with a course of rings. Where several cases share a test, SetUp is called again to begin afresh.
class TogetherTest : public FriendsAtOneScreen {
protected:
    // The seat, car.player and players()[slot].obj have to name the same slot, since player and
    // car are bound from both ends.
    static objVehiclePar& at_the_wheel(int slot, double heading) {
        objVehiclePar& car = put_vehicle(car_adel, {19200, 19200}, heading);
        put_aboard(car, human_load(slot));
        car.player = slot;
        players()[slot].obj = car;
        return car;
    }
    static void lay_roads() {  // everywhere
        WorldGrid& grid = world_grid();
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) grid.at(i, j).path = 1;
    }
};

}  // namespace

// Who has put his controls down, or is behind in a race, is set down beside the others.
TEST_F(TogetherTest, NobodyWaitsForWhoIsNotThere) {
    // Returns how far the second player was carried while the first one set off with 400 * 12 =
    // 4800 pixels to go. The traveller is used again, so he is put back first, and the other one
    // is removed at the end. With a menu open, an idle of 600 still counts as present and 3000
    // does not.
    const auto meet = [](int idle) {
        objHumanPlayer& away = on_foot(1);
        Traveller& leaves = traveller(0);
        leaves.x = leaves.y = 19200;
        camera()->show_place({19200, 19200});
        steps(10);
        players()[1].idle = idle;
        hud()[1].hudMenuG = HudMenu::build;
        const Vec2 stood = away.position();
        for (int step = 0; step < 400; ++step) leaves.x += 12, game_step();
        const double moved = point_distance(away.position(), stood);
        instance_destroy(away);
        return moved;
    };
    clear_ground();
    players()[0].obj = instance_create<Traveller>(19200, 19200);
    EXPECT_LT(meet(600), 1) << "he reads a menu";
    EXPECT_GT(meet(3000), 1000) << "he has left it open";
}

TEST_F(TogetherTest, WhoEndsUpFarFromHisFriendIsBroughtToHim) {
    clear_ground();
    players()[0].obj = instance_create<Traveller>(19200, 19200);
    objHumanPlayer& lost = on_foot(1);
    steps(10);
    lost.x += 5000;
    steps(2);
    EXPECT_LT(point_distance(lost.position(), {19200, 19200}), 500);
    const Vec2 brought = lost.position();
    steps(60);
    EXPECT_LT(point_distance(lost.position(), brought), 10) << "and does not walk back";
}

TEST_F(TogetherTest, WhoIsNotThereStaysWithTheFriendBesideHim) {
    clear_ground();
    players().count = 3;
    for (const int slot : {0, 1}) players()[slot].obj = instance_create<Traveller>(19200, 19200);
    objHumanPlayer& away = on_foot(2, {19260, 19200});
    players()[2].idle = 3000;
    for (const int leaves : {1, 0, 1, 0})
        for (int step = 0; step < 300; ++step) {
            for (const int slot : {0, 1}) players()[slot].idle = 0;
            // The two take turns: the second goes up to 300 * 12 pixels to the right, then the
            // first 300 * 2 to the left. The idle one has to stay with the slow one and not follow
            // whoever moves fastest.
            traveller(leaves).x += leaves ? 12 : -2;
            game_step();
            ASSERT_LT(point_distance(away.position(), {19260, 19200}), 5) << step;
        }
    EXPECT_GT(traveller(1).x, 19200 + 700);
}

// A car needs more room than people: each time that it was set down beside the upper one he got further up.
TEST_F(TogetherTest, WhoIsBroughtAlongDrawsNobodyOutOfThePicture) {
    clear_ground();
    lay_roads();
    players().count = 3;
    objHumanPlayer* const walking[] = {&on_foot(0), &on_foot(1, {19200, 18800})};
    objVehiclePar& car = at_the_wheel(2, 0);
    players()[2].idle = 3000;
    for (int step = 0; step < 1500; ++step) {
        // Both walk 6 pixels to the left in a step, and the upper one 3 up as well. The driver is
        // absent, so the car has to be fetched after them again and again.
        for (objHumanPlayer* person : walking) {
            players()[person->player].idle = 0;
            person->x -= 6;
            person->stay_here();
        }
        walking[1]->y -= 3;
        game_step();
    }
    EXPECT_LT(car.x, 19200 - 5000);
    // The height between the two, with a rim above and below, has to fit into the widest picture.
    // Setting the car down must not stretch it by more than 5 pixels.
    EXPECT_LT(walking[0]->y - walking[1]->y + 2 * camera_rim(*walking[0]), widest_room().y + 5);
}

TEST_F(TogetherTest, AFriendAboardSteersForWhoIsNotThere) {
    clear_ground();
    objVehiclePar& car = put_vehicle(car_adel, {19200, 19200}, 0);
    for (const int slot : {0, 1}) {
        put_aboard(car, human_load(slot));
        players()[slot].obj = car;
    }
    car.player = 0;
    // The first round hands the wheel from slot 0 to slot 1, the second one hands it back.
    for (const int away : {0, 1}) {
        for (int step = 0; step < 5; ++step) {
            players()[away].idle = 3000;
            players()[1 - away].idle = 0;
            game_step();
        }
        EXPECT_EQ(car.player, 1 - away);
    }
}

TEST_F(TogetherTest, WhoIsNotThereComesAlongWithWhatHeIsIn) {
    const std::function<GameObject&()> bodies[] = {
        []() -> GameObject& {
            return put_vehicle(car_adel, {19200, 19200}, 0);
        },
        []() -> GameObject& {
            return put_vehicle(heli_normo, {19200, 19200}, 0);
        },
        []() -> GameObject& { return instance_create<objShip>(19200, 19200); }};
    for (const auto& put : bodies) {
        SetUp();
        clear_ground();
        lay_roads();
        // The body is made after clear_ground, or it would be cleared away too.
        GameObject& body = put();
        body.crew()->human.push_back({.record = human_load(1)});
        body.player = 1;
        players()[0].obj = instance_create<Traveller>(19200, 19200);
        players()[1].obj = body;
        players()[1].idle = 3000;
        for (int step = 0; step < 400; ++step) traveller(0).x += 12, game_step();
        EXPECT_GT(body.x, 19200 + 1000) << body.object_name();
        EXPECT_EQ(get(players()[1].obj), &body) << body.object_name();
    }
}

TEST_F(TogetherTest, WhoHangsOnAWallComesAlongButNotIntoHarm) {
    // Returns how near the two get after the first 200 steps. The driver holds the gas towards the
    // left, where a wall may stop him, while his friend walks off to the right. His idle stays at
    // 0, so he is not fetched for being absent.
    const auto comes_so_near = [this](bool hangs, bool hunted) {
        SetUp();
        clear_ground();
        lay_roads();
        objVehiclePar& car = at_the_wheel(1, 180);
        car.active = true;
        objHumanPlayer& leaves = on_foot(0, {19200, 19300});
        if (hangs) {
            auto& wall = instance_create<objWall>(18950, 19200);
            wall.sprite_index = spr::wall_cage;
            wall.image_xscale = 6;
            wall.image_angle = 90;
        }
        input_gamepad_button(players()[1].pad, gp::face1, true);
        double nearest = 1e9;
        for (int step = 0; step < 600; ++step) {
            players()[1].idle = 0;
            if (hunted) wanted_add(&leaves, 0, 1);
            leaves.x += 6;
            game_step();
            // They start 100 pixels apart, and that would remain the nearest if the first steps
            // counted.
            if (step > 200) nearest = std::min(nearest, point_distance(car.position(), leaves.position()));
        }
        input_gamepad_button(players()[1].pad, gp::face1, false);
        return nearest;
    };
    EXPECT_LT(comes_so_near(true, false), 400);
    // With his friend hunted he may come no nearer than 700 pixels, though he hangs on the wall as
    // before.
    const double half_way = comes_so_near(true, true);
    EXPECT_GT(half_way, 700);
    EXPECT_LT(half_way, 1300);
    EXPECT_GT(comes_so_near(false, false), 1300) << "both pull at the edge of the picture";
}

// A race of two cars. lead() drives the first one and runs one game step, and gas() says whether
// the second player drives.
class FriendsRace : public TogetherTest {
protected:
    // From left to right, then down.
    void SetUp() override {
        TogetherTest::SetUp();
        clear_ground();
        lay_roads();
        Race& race = quests().race;
        race.check.clear();
        // 20 rings to the right and 19 down from the last of them, 256 pixels apart, so the corner
        // is ring 19. The cars start at ring 0, and ring 1 is the next one.
        for (int ring = 0; ring < 20; ++ring) race.check.push_back(start + Vec2{ring * 256.0, 0});
        for (int ring = 1; ring < 20; ++ring) race.check.push_back(start + Vec2{19 * 256, ring * 256.0});
        race.stage = Race::Stage::running;
        race.curCheck = 1;
        for (const int slot : {0, 1}) {
            car[slot] = &put_vehicle(car_adel, start + Vec2{0, 60.0 * slot - 30}, 0);
            put_aboard(*car[slot], human_load(slot));
            car[slot]->player = static_cast<signed char>(slot);
            car[slot]->active = true;
            players()[slot].obj = *car[slot];
        }
    }
    void TearDown() override {
        quests().race = {};
        TogetherTest::TearDown();
    }
    // The first one, who passes one ring after the other.
    void lead() {
        Race& race = quests().race;
        const auto ring = static_cast<std::size_t>(race.curCheck);
        const bool passed = point_distance(car[0]->position(), race.check[ring]) < Race::checkDis;
        // Adds 1 when the ring is passed, but stays at the last one, so that the index remains
        // within the course.
        race.curCheck += passed && ring + 1 < race.check.size();
        car[0]->image_angle = car[0]->dir = car[0]->x >= start.x + 19 * 256 ? 270 : 0;
        car[0]->spd = 10;
        game_step();
    }
    void gas(bool held) { input_gamepad_button(players()[1].pad, gp::face1, held); }
    double apart() const { return point_distance(car[0]->position(), car[1]->position()); }

    static constexpr Vec2 start{75 * 256 + 128, 75 * 256 + 128};
    std::array<objVehiclePar*, 2> car{};
};

TEST_F(FriendsRace, WhoFallsBehindIsMovedUpOnlyBeforeTheFirstOneWouldHaveToWait) {
    gas(true);
    double farthest = 0;
    int moved = 0;
    for (int step = 0; step < 800; ++step) {
        car[1]->spd = std::min(car[1]->spd, 5.0);
        const double before = apart();
        lead();
        farthest = std::max(farthest, before);
        // A step of driving changes the gap by a few pixels. If it shrinks by 100 or more at once,
        // the second car was set down further on.
        if (apart() > before - 100) continue;
        ++moved;
        EXPECT_GT(before, 900);
        EXPECT_LT(apart(), 400);
        EXPECT_GE(car[1]->spd, 9) << "as fast as the first one";
        const double way = car[1]->x > start.x + 19 * 256 - 100 ? 270 : 0;
        // 46 degrees leave room for a car that is set down slantwise at the corner.
        EXPECT_LT(std::abs(angle_difference(car[1]->image_angle, way)), 46);
    }
    EXPECT_GT(farthest, 1500);
    // At 5 against 10 he loses 5 pixels a step, 4000 in 800 steps, which calls for a few moves and
    // not for a constant pull.
    EXPECT_GE(moved, 2);
    EXPECT_LE(moved, 5);
    EXPECT_GT(car[0]->y, start.y + 2500) << "and the first one waits for nobody";
}

TEST_F(FriendsRace, WhoHasStrayedIsSetDownOnTheCourseAndFacesTheNextRing) {
    quests().race.curCheck = 8;
    car[0]->x = start.x + 7 * 256;
    car[0]->y = start.y - 400;
    car[0]->image_angle = 130;
    car[1]->x = start.x + 7 * 256;
    car[1]->y = start.y + 1500;
    gas(true);
    steps(3);
    // He is put on the line of the rings and turned to the next one on the right. Neither the 400
    // pixels by which the first car is off the course nor its angle of 130 may be copied.
    EXPECT_NEAR(car[1]->y, start.y + 32, 40);
    EXPECT_LT(std::abs(angle_difference(car[1]->image_angle, 0)), 5);
}

TEST_F(FriendsRace, WhoTouchesNothingIsLeftUntilHeDrives) {
    players()[1].idle = 100;
    const Vec2 from = car[1]->position();
    for (int step = 0; step < 400; ++step) lead();
    EXPECT_LT(point_distance(car[1]->position(), from), 50) << "nobody carries him along";
    EXPECT_TRUE(players()[1].left_behind);
    EXPECT_GT(car[0]->x, start.x + 3500) << "nor waits for him";
    gas(true);
    players()[1].idle = 0;
    steps(5);
    EXPECT_FALSE(players()[1].left_behind);
    EXPECT_LT(apart(), 400);
}

TEST_F(FriendsRace, WhoHasNoCarIsBroughtOnFoot) {
    for (const bool in_boat : {true, false}) {
        SetUp();
        if (in_boat) {
            objVehiclePar& boat = put_vehicle(boat_jet, start - Vec2{100, 0}, 0);
            put_aboard(boat, human_load(1));
            players()[1].obj = boat;
        } else {
            on_foot(1, start - Vec2{100, 0});
        }
        // Removed after the player has been given his boat or his feet. From here on car[1] points
        // to nothing, so apart() must not be called and the player is looked up through his slot.
        instance_destroy(*car[1]);
        for (int step = 0; step < 400; ++step) {
            players()[1].idle = 0;
            lead();
        }
        const GameObject& friends = *get(players()[1].obj);
        EXPECT_TRUE(is<objHuman>(friends));
        EXPECT_LT(point_distance(friends.position(), car[0]->position()), 2300);
        EXPECT_GT(car[0]->x, start.x + 3500);
    }
}

// At home somebody drops in where all began, while his friend flies about.
TEST_F(TogetherTest, WhoeverFallsInFarAwayHasHisFriendBeside) {
    clear_ground();
    lay_roads();
    objVehiclePar& car = at_the_wheel(0, 0);
    players()[1].obj = drop_player(new_life(1), {19200 + 3000, 19200});
    // Just the distance counts, whichever of the two is moved.
    steps(3);
    EXPECT_LT(point_distance(car.position(), get(players()[1].obj)->position()), 900);
}

// As long as his friends are hunted he stays where he is safe. Then he is one of them again.
TEST_F(TogetherTest, WhoWasLeftBehindJoinsTheFriendsWhoComeBack) {
    clear_ground();
    objHumanPlayer& away = on_foot(1);
    players()[1].idle = 3000;
    objHumanPlayer& hunted = on_foot(0, {19200, 19250});
    steps(5);
    wanted_add(&hunted, 2, 2);
    const auto go = [&](double speed) {
        for (int step = 0; step < 400; ++step) {
            players()[0].idle = 0;
            hunted.x += speed;
            hunted.stay_here();
            game_step();
        }
    };
    // 400 steps of 8 pixels lead 3200 pixels away, and the same way back follows. The idle of the
    // other one is not reset in between, so it is the nearness of his friend that ends his being
    // left behind.
    go(8);
    EXPECT_TRUE(players()[1].left_behind);
    EXPECT_LT(point_distance(away.position(), {19200, 19200}), 50);
    EXPECT_NEAR(camera()->x, hunted.x, 300);
    go(-8);
    EXPECT_FALSE(players()[1].left_behind);
}

// And not in the farthest corner, under his own panel.
TEST_F(TogetherTest, WhoRestsOutOfThePictureComesBackBesideHisFriend) {
    clear_ground();
    objHumanPlayer& rests = on_foot(1);
    objHumanPlayer& goes_on = on_foot(0, {19200 - 900, 19200 - 100});
    players()[1].idle = 3000;
    for (int step = 0; step < 200; ++step) {
        players()[0].idle = 0;
        game_step();
    }
    // Both have to hold before he wakes, or the last check would prove nothing: he is out of the
    // picture and nobody has moved him.
    ASSERT_FALSE(world_view().rect().contains(rests.position()));
    ASSERT_EQ(rests.x, 19200);
    players()[0].idle = players()[1].idle = 0;
    steps(3);
    EXPECT_LT(point_distance(rests.position(), goes_on.position()), 400);
}

// Nor does the picture go to and fro between the two.
TEST_F(TogetherTest, WhoRestsWhileAFriendIsHuntedDoesSoUntilHeTouchesSomething) {
    clear_ground();
    on_foot(0);
    on_foot(1);
    players()[0].idle = 0;
    // 400 is far below the 3000 used elsewhere, yet he counts as away while his friend's wait is
    // set. He has to stay so after it has run out, until his idle is back at 0.
    players()[1].idle = 400;
    players()[0].waits = {players()[1].obj, 30, true};
    steps(2);
    EXPECT_TRUE(is_away(1));
    steps(60);
    EXPECT_FALSE(players()[0].waits.shown.running());
    EXPECT_TRUE(is_away(1));
    players()[1].idle = 0;
    steps(2);
    EXPECT_FALSE(is_away(1));
    EXPECT_FALSE(players()[1].sits_out);
}

TEST_F(TogetherTest, ADriverPicksUpWhoRunsAfterHim) {
    const struct {
        double runs;
        bool hunted, picked_up;
    } cases[] = {{1, true, true}, {1, false, true}, {-1, true, false}, {-1, false, false}};
    for (const auto& [runs, hunted, picked_up] : cases) {
        SetUp();
        clear_ground();
        lay_roads();
        objVehiclePar& car = at_the_wheel(0, 0);
        on_foot(1, {19200, 19300});
        if (hunted) wanted_add(&car, 2, 2);
        // The stick stays pushed for the whole run. He starts 100 pixels below the car, which
        // heads right, so 1 runs after it and -1 away from it.
        input_gamepad_axis(players()[1].pad, gp::axislh, runs);
        for (int step = 0; step < 500; ++step) {
            car.spd = 10;
            game_step();
        }
        EXPECT_EQ(get(players()[1].obj) == &car, picked_up) << runs << hunted;
    }
}
