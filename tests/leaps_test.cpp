// Over fences and cars, into the sea and out of it.
#include <algorithm>

#include "combat/grenade.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "engine/input.h"
#include "environment/fence.h"
#include "environment/wall.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people_in_the_yard.h"
#include "readable.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "world/grid.h"
#include "world/shore.h"

using LeapsTest = PeopleInTheYard;

// He counts as being on water unless two things hold together: the floor is shore and an
// objShoreBridge lies where he stands. The three rows try this: shore with a bank is dry, shore
// without one is wet, and ocean stays wet even with a bank.
TEST_F(LeapsTest, OnlyTheBankKeepsPeopleDryInACellOfTheShore) {
    Cell& cell = world_grid().at(pos_cell(me->x), pos_cell(me->y));
    cell.water = true;
    for (const auto& [ground, bank, swims] : {std::tuple{FloorEf::shore, true, false},
                                              {FloorEf::shore, false, true},
                                              {FloorEf::ocean, true, true}}) {
        cell.floorEf = ground;
        Instance& sand = instance_create<objShoreBridge>(me->x, me->y);
        if (!bank) instance_destroy(sand);
        EXPECT_EQ(is_on_water(*me), swims);
        instance_destroy(sand);
    }
    cell.water = false;
}

TEST_F(LeapsTest, RunningPeopleLeapOverFencesAndWalkingOnesStop) {
    // Tells whether he got past a fence that stands across his way, 100 pixels to his right. The
    // answer is taken before the fence goes, as it needs the fence's place. The second that
    // follows lets him finish what he began, so the next call starts with him at rest, wherever
    // this one left him.
    const auto meet_fence = [&](bool running) {
        auto& fence = instance_create<Fence>(me->x + 100, me->y);
        fence.image_angle = 90;
        if (running)
            hold(1, 'D', vk::shift);
        else
            hold(1, 'D');
        const bool over = me->x > fence.x;
        instance_destroy(fence);
        seconds(1);
        return over;
    };
    EXPECT_FALSE(meet_fence(false));
    EXPECT_TRUE(meet_fence(true));
    // A leap must leave nothing behind. After the second of rest in meet_fence he is neither
    // leaping nor frozen, and his scale is exactly the one of his looks again.
    EXPECT_FALSE(me->leaps());
    EXPECT_FALSE(me->frozen());
    EXPECT_DOUBLE_EQ(me->image_xscale, me->looks.scaleDef);
}

TEST_F(LeapsTest, WhoWalksAgainstALowFenceReadsTheKeyThatLeadsOver) {
    put_fence<objFence>(me->position() + Vec2{60, 0}, 90, spr::fence_city, c_white);
    // He walks, as shift is not held, so the fence stops him and the key is offered instead of a
    // leap by itself.
    hold(1, 'D');
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext.back().text, "SPACE - Vault");
    // A tenth of a second is short enough that the leap is still going on at the check below. The
    // text must be gone by then too, and not just after the landing.
    hold(0.1, 'D', vk::space);
    EXPECT_TRUE(me->leaps());
    EXPECT_TRUE(text_boxes().stext.empty());
}

TEST_F(LeapsTest, OnlyWhoRunsAgainstAHighFenceReadsThatItIsTooHigh) {
    // Runs to the right for 0.7 seconds with a high fence at the given place and tells whether the
    // warning can be read. Each reading has its own begin(60), because the second one expects no
    // warning and must not find that of the first.
    const auto reads = [this](Vec2 place, double angle) {
        begin(60);
        put_fence<objFenceTop>(me->position() + place, angle, spr::fence_industry, c_white);
        hold(0.7, 'D', vk::shift);
        return can_read("too high");
    };
    // Turned by 90 and 100 pixels ahead, the fence bars his way. With angle 0 and 20 pixels to the
    // side it lies parallel to his run, and passing it must not bring up the text.
    EXPECT_TRUE(reads({100, 0}, 90));
    EXPECT_FALSE(reads({100, 20}, 0)) << "along it";
}

TEST_F(LeapsTest, ALeapIsShortAndTheNextOneCanFollow) {
    const double from = me->x;
    // The fences are 160 pixels apart and the keys stay down from here to the end, so the second
    // leap has to follow from running on, without a new press.
    for (const double away : {100, 260}) instance_create<Fence>(me->x + away, me->y).image_angle = 90;
    input_key('D', true);
    input_key(vk::shift, true);
    for (const int fence : {0, 1}) {
        // Counts the steps of one run and the leap after it. The limit of 200 steps for each keeps
        // the test from hanging if he does not take off or does not land.
        int runs = 0, leaps = 0;
        while (!me->leaps() && runs < 200) steps(1), ++runs;
        const double takes_off = me->x;
        while (me->leaps() && leaps < 200) steps(1), ++leaps;
        // He takes off about 20 pixels ahead of either fence: 100 - 81 = 19 and 260 - 240 = 20.
        // With about 50 pixels in the air he lands near 131, which leaves some 109 pixels to run
        // before the second leap at 240.
        EXPECT_NEAR(takes_off - from, fence == 0 ? 81 : 240, 8);
        EXPECT_NEAR(leaps, 14, 2);
        EXPECT_NEAR(me->x - takes_off, 50, 8);
    }
}

TEST_F(LeapsTest, WhoRunsAtACarLeapsBeforeHeTouchesItAndStraightOver) {
    const Vec2 from = me->position();
    // The car stands 200 pixels below him, as y grows downwards, and 'S' takes him straight
    // towards it.
    auto& car = instance_create<objCarPlain>(from.x, from.y + 200);
    car.dress(car_taxi);
    input_key('S', true);
    input_key(vk::shift, true);
    for (int i = 0; i < 100 && !me->leaps(); ++i) steps(1);
    ASSERT_TRUE(me->leaps());
    // Asked at the first step of the leap: his mask at his own place must not touch the car yet,
    // or he would have run into it before taking off.
    EXPECT_FALSE(me->place_meeting(me->x, me->y, car));
    for (int i = 0; i < 100 && me->leaps(); ++i) steps(1);
    // The leap has to carry him more than 40 pixels past the middle of the car, so he does not
    // come down on it.
    EXPECT_GT(me->y, car.y + 40);
    EXPECT_NEAR(me->x, from.x, 1) << "the lines where cars wait at a crossing are in nobody's way";
}

// He runs at it, and would leap over it.
TEST_F(LeapsTest, WhoPressesForACarGetsInAlsoFromTheAir) {
    for (const bool in_the_air : {false, true}) {
        SCOPED_TRACE(in_the_air);
        begin(60);
        objVehiclePar& car = put_vehicle(car_taxi, me->position() + Vec2{0, 200}, 90);
        input_key('S', true);
        input_key(vk::shift, true);
        // The moment to press the key. On the ground it comes when his prompt shows this very car,
        // in the air as soon as he has taken off.
        const auto is_time = [&] { return in_the_air ? me->leaps() : me->prompt.shown() == &car; };
        for (int i = 0; i < 100 && !is_time(); ++i) steps(1);
        ASSERT_TRUE(is_time());
        // Four steps more take him away from the ground, so the key falls into the leap and not
        // onto its first step.
        if (in_the_air) steps(4);
        input_key('E', true);
        steps(6);
        input_key('E', false);
        // Getting in takes time. When it is done the player's obj is the car instead of the
        // person, which the last line checks.
        seconds(2);
        EXPECT_EQ(get(players()[0].obj), &car);
    }
}

TEST_F(LeapsTest, WhoLeapsMovesSmoothlyHoweverLongTheWayOver) {
    // One fence to leap over. Its angle decides whether he crosses it or leaps along its whole
    // length, and a negative drives brings it towards him.
    struct Case {
        const char* name;
        double angle, drives;  // pixels in each step
    };
    struct Body {
        Vec2 shoulders, head, feet;
    };
    // Where the parts of his body are in this step, to be compared with the step before. With the
    // default leg sprite the feet count as being right at his place. Otherwise they reach out
    // along legDir: a legOut of 5 and a legXs of 1 give 5 + 19 = 24 pixels.
    const auto body = [this] {  // walking feet are below it
        const double reach = me->leg == me->looks.legDefSpr ? 0 : me->legOut + 19 * me->legXs;
        return Body{me->torsoAt, me->headAt, polar(reach, me->legDir)};
    };
    const Vec2 start = me->position();
    for (const Case& one : {Case{"narrow", 90, 0}, Case{"long", 0, 0}, Case{"long, comes closer", 0, -8},
                            Case{"long, drives off", 0, 2}}) {
        SCOPED_TRACE(one.name);
        me->x = start.x;
        // Moving fences start farther away or nearer, so that each of them is 250 pixels from his
        // start after 20 steps. At -8 it begins at 410 and has come 160 closer by then, at 2 it
        // begins at 210 and has gone 40 farther.
        auto& below = instance_create<Fence>(me->x + 250 - 20 * one.drives, me->y);
        below.image_angle = one.angle;
        below.hs = one.drives;
        input_key('D', true);
        input_key(vk::shift, true);
        Body was = body();
        int leapt = 0;
        for (int i = 0; i < 120; ++i) {
            // The test moves the fence itself, and before the step, so he meets it at its new
            // place.
            below.x += below.hs;
            steps(1);
            leapt += me->leaps();
            const Body now = body();
            // The most that a part may move in one step, whether he runs, takes off, flies or
            // lands. A sudden jump of a part between two poses would go over these limits. The
            // number printed is the step where it happened.
            EXPECT_LT(point_distance(was.shoulders, now.shoulders), 8) << i;
            EXPECT_LT(point_distance(was.head, now.head), 10) << i;
            EXPECT_LT(point_distance(was.feet, now.feet), 24) << i;
            was = now;
        }
        // Without enough steps in the air the limits above would have been tried on running alone
        // and would prove nothing about leaping.
        EXPECT_GT(leapt, 10);
        input_key('D', false);
        input_key(vk::shift, false);
        instance_destroy(below);
        // He comes to rest before the next case sets him back to the start. The fence of this case
        // is gone by then, so he cannot leap over it again.
        seconds(1);
    }
}

// On a gamepad one button does both.
TEST_F(LeapsTest, WhoAimsPastAFenceThrowsAndLeapsOverNothing) {
    for (const bool aims : {false, true}) {
        begin(60);
        players()[0].device = Device::gamepad;
        players()[0].pad = input_gamepad_connect();
        put_fence(me->position() - Vec2{0, 40}, 0, spr::fence_farm, c_white);
        me->item = {{{ItemId::grenade, 1}}};
        // He looks to the left while the fence is above him, and the stick at -1 points the same
        // way. So his aim goes past the fence and not over it.
        me->aimDir = 180;
        input_gamepad_axis(0, gp::axisrh, aims ? -1 : 0);
        steps(2);
        input_gamepad_button(0, gp::triggerr, true);
        steps(10);
        // The trigger does one or the other. With the stick at rest he leaps and no grenade exists
        // afterwards. When he aims he stays on the ground and exactly one is in the world.
        EXPECT_EQ(me->leaps(), !aims);
        input_gamepad_button(0, gp::triggerr, false);
        steps(2);
        EXPECT_EQ(instance_number<objGrenade>(), aims);
    }
}

TEST_F(LeapsTest, WhoRunsAtAFenceThrowsNothingHoweverEarlyOrLateHePresses) {
    // How far the fence is from him when he presses. The last one is negative: he is already 20
    // pixels past its middle.
    for (const double away : {95.0, 30.0, 10.0, -20.0}) {
        SCOPED_TRACE(away);
        begin(60);
        players()[0].device = Device::gamepad;
        players()[0].pad = input_gamepad_connect();
        const double fence = me->x + 200;
        put_fence({fence, me->y}, 90, spr::fence_farm, c_white);
        me->item = {{{ItemId::grenade, 1}}};
        input_gamepad_axis(0, gp::axislh, 1);
        steps(2);
        // The stick alone moves him, and runToggle stands in for the shift key of the other tests.
        me->runToggle = true;
        // Runs on until the wanted distance is reached. With 95 it stops about 105 pixels after
        // the start, as the fence is 200 away.
        for (int i = 0; i < 100 && fence - me->x > away; ++i) steps(1);
        input_gamepad_button(0, gp::triggerr, true);
        // The trigger is held for 20 steps and 20 more follow its release, so a throw that came at
        // either moment would show in the count below.
        steps(20);
        input_gamepad_button(0, gp::triggerr, false);
        steps(20);
        EXPECT_GT(me->x, fence);
        // The grenade is still in his slot, so the press was not taken as a throw before, during
        // or after the leap.
        EXPECT_EQ(me->item[0].count, 1);
    }
}

TEST_F(LeapsTest, BesideAHighFenceAGamepadThrowsOverIt) {
    players()[0].device = Device::gamepad;
    players()[0].pad = input_gamepad_connect();
    const double fence = me->y - 40;
    put_fence<objFenceTop>({me->x, fence}, 0, spr::fence_syndi_tall, c_white, high_fence);
    me->item = {{{ItemId::grenade, 1}}};
    me->aimDir = me->headDir = 90;
    steps(2);
    // Standing beside it is not enough for the hint. He has to push against the fence, which the
    // next lines do: -1 on the vertical axis is upwards, where the fence is.
    EXPECT_FALSE(is_shown(me->hint)) << "he doesn't run against it";
    input_gamepad_axis(0, gp::axislv, -1);
    me->runToggle = true;
    steps(30);
    // The stick is let go before the hint is checked, so the hint has to outlast the push.
    input_gamepad_axis(0, gp::axislv, 0);
    ASSERT_TRUE(is_shown(me->hint));
    EXPECT_EQ(text_boxes().stext.back().text, "This fence is too high: RT throws over it");
    input_gamepad_button(0, gp::triggerr, true);
    steps(10);
    input_gamepad_button(0, gp::triggerr, false);
    steps(60);
    ASSERT_EQ(instance_number<objGrenade>(), 1);
    // Up is towards smaller y, so the grenade is more than 50 pixels beyond the fence. Counted
    // from where he first stood, 40 below the fence, that is over 90 pixels.
    EXPECT_LT((*instances<objGrenade>().begin()).y, fence - 50);
}

TEST_F(LeapsTest, WhoPressesAgainstAFenceLeapsOverItAndNotAlongIt) {
    auto& fence = instance_create<Fence>(me->x + 60, me->y);
    fence.image_angle = 90;
    // Ten times as long, so that he does not come past its end while he runs along it.
    fence.image_xscale = 10;
    hold(1, 'D');
    // If he were over it already, the rest would prove nothing.
    ASSERT_LT(me->x, fence.x);
    hold(0.5, 'W', vk::shift);
    // Now he presses towards the fence and along it at once, while still running along it. The
    // leap has to take the way across.
    hold(1, 'D', 'W', vk::shift);
    EXPECT_GT(me->x, fence.x);
}

TEST_F(LeapsTest, NobodyStaysBetweenHousesForEver) {
    // The yard is emptied except for him, so the houses built below are the only things in his
    // way.
    for (objAllPar& thing : instances_all<objAllPar>())
        if (&thing != me) instance_destroy(thing);
    const Vec2 start = me->position();
    // Puts up a house at a place relative to his start. The length is in pixels and becomes a
    // scale: for a sprite 200 pixels wide, 600 gives 3.
    const auto build = [&](Vec2 place, double angle, double length) {
        auto& house = instance_create<House>(start.x + place.x, start.y + place.y);
        house.image_angle = angle;
        house.image_xscale = length / house.sprite_width();
    };
    // Turned upright, this house reaches 300 pixels up and down from his height. In six seconds of
    // pressing against it he must not get through.
    build({150, 0}, 90, 600);
    hold(6, 'D');
    EXPECT_LT(me->x, start.x + 150) << "one that he can walk round";
    me->x = start.x;
    me->y = start.y;
    // The two houses on the left cover 30 to 330 pixels above and below his height, which leaves a
    // gap of 60 between them. The next two, 80 pixels above and below him, close the sides, and
    // the first house still bars the right.
    build({-80, 180}, 90, 300);
    build({-80, -180}, 90, 300);
    build({0, 80}, 0, 600);
    build({0, -80}, 0, 600);
    civilian(start + Vec2{-80, 0});  // waits in the only gap
    hold(6, 'D');
    // With no way out on foot, the same key for the same time has to bring him past the house that
    // held him before.
    EXPECT_GT(me->x, start.x + 150);
}

TEST_F(LeapsTest, WhoSwimsAgainstAQuayGetsUpWhereHeCanStand) {
    const CellIndex at{pos_cell(me->x), pos_cell(me->y)};
    Cell& cell = world_grid().at(at.i, at.j);
    cell.water = true;
    cell.floorEf = FloorEf::ocean;
    const Vec2 left{cell_pos(at.i) - 128, cell_pos(at.j)};
    auto& wall = instance_create<objWall>(left.x, left.y);
    wall.sprite_index = spr::wall_built;
    wall.image_angle = 90;
    me->x = left.x + 100;
    me->y = left.y;
    hold(0.5, 'W');
    EXPECT_TRUE(me->swim);
    // This house stands close behind the wall and leaves no place to get up, so two seconds of
    // pressing keep him in the water.
    auto& house = instance_create<House>(left.x - 60, me->y);
    house.image_yscale = 8;
    hold(2, 'A');
    EXPECT_TRUE(me->swim);
    // The place in the water beside the wall, kept so that the last part can start from it again.
    const Vec2 below = me->position();
    instance_destroy(house);
    hold(1, 'A');
    EXPECT_FALSE(me->swim);
    EXPECT_LT(me->x, left.x);
    hold(1, 'D');
    EXPECT_FALSE(me->swim);
    EXPECT_EQ(text_boxes().stext.back().text, "SPACE - Vault") << "and into the water again";
    hold(0.1, 'D', vk::space);
    EXPECT_TRUE(until([this] { return me->swim; }, 60));
    me->x = below.x, me->y = below.y;
    EXPECT_TRUE(until([this] { return me->swim; }, 120));
    // The middle of this house is 80 pixels farther from the wall than that of the first, and it
    // is longer. He has three seconds to get up instead of one.
    instance_create<House>(left.x - 140, below.y).image_yscale = 20;
    hold(3, 'A');
    EXPECT_FALSE(me->swim) << "at the end of a house that stands on it";
}

TEST_F(LeapsTest, TheSeaIsEnteredByALeapAndLeftAtTheBank) {
    // From land over a cell of beach out to the sea.
    const WorldGrid& grid = world_grid();
    // Finds a cell of the shore between land and sea: the neighbour against the given direction
    // has a floor and a shore sprite, the one along it is ocean. With (1, 0) land is on the left
    // and sea on the right, so 'D' leads straight into the water.
    const auto sea_is = [&](CellIndex at, int di, int dj) {
        return gget_floor(at.i - di, at.j - dj) && grid.look(at.i - di, at.j - dj).shoreSpr &&
               grid.look(at.i + di, at.j + dj).floorEf == FloorEf::ocean;
    };
    const auto found = std::ranges::find_if(grid.shoreCell, [&](CellIndex at) { return sea_is(at, 1, 0); });
    ASSERT_NE(found, grid.shoreCell.end());
    me->x = cell_pos(found->i) - 100;  // on the sand
    me->y = cell_pos(found->j) + 60;
    camera()->show_place(me->position());
    steps(30);
    EXPECT_FALSE(me->swim);

    input_key('D', true);
    bool leapt = false;
    for (int i = 0; i < 300 && !me->swim; ++i) {
        game_step();
        // Remembers a leap seen in any step of the way, as he need not be in the air any more when
        // the loop ends.
        leapt |= me->leaps();
    }
    EXPECT_TRUE(me->swim);
    EXPECT_TRUE(leapt);
    input_key(vk::shift, true);
    seconds(0.5);
    EXPECT_FALSE(me->run) << "only learned swimmers are quick";
    EXPECT_EQ(me->legA, 0) << "they lie under the water";

    EXPECT_FALSE(me->cover.hides());
    input_key(vk::space, true);
    seconds(0.5);
    EXPECT_TRUE(me->cover.hides()) << "he dives";

    // 'D', shift and space are still down from the steps before. Without this 'D' would work
    // against the 'A' that takes him back to the bank.
    input_reset();
    hold(4, 'A');
    EXPECT_FALSE(me->swim);

    objVehiclePar& boat = put_vehicle(boat_jet, me->position(), 0);
    take_seat(*me, boat);
    leapt = false;
    // The boat is pushed by hand over the same border that he crossed on foot, 5 pixels in each of
    // 80 steps.
    for (int out = -100; out < 300; out += 5) {
        boat.x = cell_pos(found->i) + out;
        game_step();
        leapt |= me->leaps();
    }
    // Proves that the boat did come out to the sea, without which the missing leap would mean
    // nothing.
    EXPECT_TRUE(me->onWater);
    EXPECT_FALSE(leapt) << "he keeps his seat";
}
