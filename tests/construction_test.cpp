// What players order from the build menu, from the preview to the finished building, and what it is good for.
#include <gtest/gtest.h>

#include "combat/explosion.h"
#include "combat/item_weapon.h"
#include "economy/construction/builder.h"
#include "economy/construction/con_menu.h"
#include "economy/construction/delivery.h"
#include "economy/construction/placement.h"
#include "economy/construction/repair_station.h"
#include "economy/construction/structures.h"
#include "economy/event_trigger.h"
#include "economy/garage_door.h"
#include "economy/hud_menus.h"
#include "economy/menus/store.h"
#include "economy/menus/time_skip.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "enemies/triangle.h"
#include "engine/input.h"
#include "environment/rock.h"
#include "people/human.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "players/resources.h"
#include "readable.h"
#include "sprites/economy.h"
#include "sprites/ui.h"
#include "sprites/world.h"
#include "vehicles/parking.h"
#include "vehicles/traffic.h"
#include "vehicles/vehicle.h"
#include "whole_game.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/shore.h"

namespace {

// The index for resources(), hud(), profile_of() and the keys. The tests reach the other player as
// 0 or as 1 - mine, so both ways of writing it agree as long as this is 1.
constexpr int mine = 1;  // what the second player has

// A meadow with him on it.
class Construction : public WholeGame {
protected:
    // The order matters: the player must exist before middle can be reckoned from him, 4 * 256 =
    // 1024 to the right and down of the yard, and the camera follows once he stands there.
    // Resources come last, so each test starts with the usual stock; the tests count on 20 cash
    // and 10 wood in it.
    void SetUp() override {
        random_fix(3);
        session().emptyStreets = true;
        player = &start_in_yard();
        make_second_player(*player);
        middle = player->position() + Vec2{4 * 256, 4 * 256};
        player->x = middle.x;
        player->y = middle.y;
        player->stay_here();
        player->chassiDir = 0;
        camera()->show_place(middle);
        resources() = {};
    }

    // Session, players and profiles outlive the fixture. What a test leaves in them, such as a
    // learned skill or a count of 2, would otherwise reach the next one.
    void TearDown() override {
        session().emptyStreets = false;
        players() = {};
        prof_init();
    }

    // Asks before each step, so a condition that already holds costs no time. With most = 2 it
    // makes at most two steps and still accepts a condition that came true in the second.
    template <class Test>
    static void steps_until(const Test& test, int most = 3000) {
        while (!test() && most-- > 0) game_step();
        // The loop ends either way, so the condition is asked once more to tell success from lost
        // patience; it must therefore bear being called twice in the same state. The exception
        // ends the whole test, even from within a lambda.
        if (!test()) throw std::runtime_error("it did not come so far");
    }

    static void hold(Control control, bool down) { input_key(control_key(mine, control), down); }
    // In an open menu.
    void press(Control control, void (*menu)(GameObject&)) {
        // The menu's step is called directly and no game step runs, so a press costs no game time.
        // Beginning an input step after the key goes down and again after it is released makes two
        // presses in a row count as two, not as one long one.
        hold(control, true);
        input_begin_step();
        menu(*player);
        hold(control, false);
        input_begin_step();
    }

    // As from the open menu.
    objConPar& place(int row, int column) {
        // Both menu fields must say build, since a preview vanishes with its menu. The one step
        // afterwards gives the preview its place, angle and colour. The reference holds only until
        // the preview is confirmed or goes away.
        hud()[mine].hudMenu = hud()[mine].hudMenuG = HudMenu::build;
        place_construction(*player, con_entry(row, column));
        objConPar& placed = *get(player->constructing);
        placed.step();
        return placed;
    }

    // Points to an instance that the game keeps. One test puts another human in its place, so
    // lambdas should go through this field and not hold on to the first one.
    objHuman* player = nullptr;
    Vec2 middle;
};

// Null for none and also for two or more. As a condition it waits for exactly one; where the
// result is dereferenced at once, a second instance in the world would break the test.
template <class T>
T* only() {
    return instance_number<T>() == 1 ? &*instances<T>().begin() : nullptr;
}

}  // namespace

TEST_F(Construction, CostsAreTakenWholeOrNotAtAll) {
    const Cost cost = {{Resource::itmCash, 20}, {Resource::itmTools, 10}};
    // Cash suffices but one tool is missing, so the refused call must leave the 20 cash alone.
    // need_check also pays: the passing call takes cash from 20 to 0, and the other player keeps
    // his 20.
    resources()[mine][Resource::itmTools] = 9;
    EXPECT_FALSE(need_check(mine, cost));
    EXPECT_EQ(resources()[mine][Resource::itmCash], 20);
    resources()[mine][Resource::itmTools] = 10;
    EXPECT_TRUE(need_check(mine, cost)) << "exactly enough";
    EXPECT_EQ(resources()[mine][Resource::itmCash], 0);
    EXPECT_EQ(resources()[0][Resource::itmCash], 20);
}

TEST_F(Construction, APreviewKnowsWhereItMayStand) {
    objConPar& house = place(0, 1);
    EXPECT_EQ(house.image_blend, c_aqua);
    // The middle of a 64 grid: a house lies at 64 * n + 32.
    EXPECT_EQ(std::fmod(house.x, 64), 32);
    // One degree past the half way between 0 and 90, so the quarter turn must round up to 90.
    player->chassiDir = 46;
    house.step();
    EXPECT_EQ(house.image_angle, 90);
    // Back from style 0 goes round to the last one, 4. The choice changes at once but the sprite
    // follows in the next step, which is why the old sprite is noted before it.
    house.next_style(-1);
    EXPECT_EQ(house.spriteCSel, 4);
    const SpriteId first = house.sprite_index;
    house.step();
    EXPECT_NE(house.sprite_index, first);

    // Five by five cells around the middle, from -2 to 2 each way. Flooding one cell would not do,
    // as the preview would slide to a dry place nearby.
    const auto flood = [this](bool water) {
        for (int i = -2; i <= 2; ++i)
            for (int j = -2; j <= 2; ++j)
                world_grid().at(pos_cell(middle.x) + i, pos_cell(middle.y) + j).water = water;
    };
    flood(true);
    house.step();
    EXPECT_EQ(house.image_blend, c_red) << "nobody builds on water";
    EXPECT_EQ(house.advice, "Not in the water");
    Cell& ground = world_grid().at(pos_cell(middle.x), pos_cell(middle.y));
    // One cell of the flooded ground becomes shore, and its old floor is kept to be put back
    // below. The water flag stays set, so it is the shore and its edge that make building possible
    // here.
    const FloorEf usual = std::exchange(ground.floorEf, FloorEf::shore);
    // The offset is 110 times the scale given in the next line, so the two have to change
    // together.
    auto& bank = instance_create<objShoreEdge>(house.x + 3 * 110, house.y);  // it lies at the left of a cell
    bank.image_xscale = bank.image_yscale = 3;
    house.step();
    EXPECT_EQ(house.image_blend, c_aqua) << "its bank is dry";
    instance_destroy(bank);
    ground.floorEf = usual;
    flood(false);
    house.step();
    EXPECT_EQ(house.image_blend, c_aqua);

    // Rocks 128 apart, eleven by eleven, reach 640 to each side. That is farther than a preview
    // slides, which the next test limits to 350, so no room is left to find.
    for (int across = -5; across <= 5; ++across)
        for (int down = -5; down <= 5; ++down)
            instance_create<objRockBig>(house.x + 128 * across, house.y + 128 * down);
    house.step();
    EXPECT_EQ(house.image_blend, c_red);
    EXPECT_EQ(house.advice, "A rock is in the way");
    // Confirming a red preview must do nothing at all: it stays, nothing is paid and no shipment
    // sets out.
    house.confirm();
    EXPECT_TRUE(instance_exists(house));
    EXPECT_EQ(resources()[mine][Resource::itmCash], 20) << "nothing is ordered";
    EXPECT_EQ(instance_number<objOrderShipment>(), 0);
}

TEST_F(Construction, APreviewSlidesToWhereThereIsRoom) {
    objConPar& house = place(0, 1);
    const Vec2 here = house.position();
    // More than 0 shows that it left its place, less than 350 that it stayed near. Both are
    // measured from the first place, so one slide doesn't add to the next.
    const auto expect_aside = [&](const char* why) {
        house.step();
        EXPECT_EQ(house.image_blend, c_aqua) << why;
        const double way = point_distance(house.position(), here);
        EXPECT_TRUE(way > 0 && way < 350) << why << ": " << way;
    };
    objRockBig& rock = instance_create<objRockBig>(here.x + 180, here.y);
    expect_aside("its door needs room");
    instance_destroy(rock);
    objVehiclePar& car = park_car(car_adel, here, 0);
    expect_aside("a car stands there");
    instance_destroy(car);
    Cell& ground = world_grid().at(pos_cell(here.x), pos_cell(here.y));
    // 0 or more makes the cell a road, -1 makes it none.
    ground.roadSpr = 0;
    expect_aside("it is a road");
    ground.roadSpr = -1;
    house.step();
    // With nothing in the way it is back exactly where it began: each step looks anew from the
    // player's place and not from where it last slid to.
    EXPECT_EQ(house.position(), here);
}

TEST_F(Construction, TheMenuShowsAPreviewOfWhatCanBePaid) {
    // From column 0 the first three presses reach 3, the fourth goes round to 0, and the rest show
    // that the second round is like the first.
    for (const int column : {1, 2, 3, 0, 1, 2, 3}) {
        press(Control::right, con_step_build);
        EXPECT_EQ(hud()[mine].hudMenuSelW, column) << "round at its end, past what is locked";
    }
    // The column is still 3 here, and a row above may have nothing to order there, so the column
    // has to move along with the row. One full round of rows would end at 0; ending at the last
    // row shows that up stops there.
    for (int i = 0; i < conMenuRows; ++i) {
        press(Control::up, con_step_build);
        EXPECT_NE(con_entry(hud()[mine].hudMenuSelH, hud()[mine].hudMenuSelW).order, Order::locked);
    }
    EXPECT_EQ(hud()[mine].hudMenuSelH, conMenuRows - 1);
    hud()[mine].hudMenuSelH = 0;
    hud()[mine].hudMenuSelW = 1;  // a house
    // A house needs 10 wood. With 9 the menu refuses before any preview appears.
    for (const int wood : {9, 10}) {
        resources()[mine][Resource::itmWood] = wood;
        press(Control::action, con_step_build);
        EXPECT_EQ(!player->constructing.empty(), wood == 10);
    }
    // The same menu function now serves the preview: itemRight changes its style, and a second
    // action confirms it instead of making another.
    press(Control::itemRight, con_step_build);
    EXPECT_EQ(get(player->constructing)->spriteCSel, 1);
    press(Control::action, con_step_build);
    EXPECT_EQ(instance_number<objOrderShipment>(), 1);
}

TEST_F(Construction, APreviewGoesWithItsMenu) {
    // Held as a Ref because the preview is destroyed meanwhile, and the Ref can still be asked
    // about it.
    const Ref<objConPar> left = place(0, 1);
    player->set_alarm(Acting::close_menu, 1);
    steps(12);
    EXPECT_FALSE(instance_exists(left));
    // The wood is all there because a preview costs nothing; payment comes with the confirming.
    EXPECT_EQ(resources()[mine][Resource::itmWood], 10);
}

TEST_F(Construction, ABecomeTooDearOrderIsRefused) {
    objConPar& house = place(0, 1);
    // The preview was made while he could pay. Since stock may shrink in between, confirm has to
    // check again, and the missing piece of wood must keep the cash from being taken, too.
    resources()[mine][Resource::itmWood] = 9;
    house.confirm();
    EXPECT_TRUE(instance_exists(house));
    EXPECT_EQ(resources()[mine][Resource::itmCash], 20);
}

TEST_F(Construction, AHouseIsFlownInBuiltAndLivedIn) {
    player->chassiDir = 180;
    place(0, 1).confirm();
    // Paid on ordering and not on delivery: 20 - 2 = 18 cash and 10 - 10 = 0 wood. The mask then
    // marks the site until the house is finished.
    EXPECT_EQ(resources()[mine][Resource::itmCash], 18);
    EXPECT_EQ(resources()[mine][Resource::itmWood], 0);
    EXPECT_TRUE(only<objBuildTempMask>());
    steps_until([] { return only<objConHouse>(); }, 320);
    objConHouse& house = *only<objConHouse>();
    EXPECT_EQ(house.image_angle, 180) << "as he turned it";
    EXPECT_EQ(house.player, mine);
    EXPECT_FALSE(house.constructed);
    EXPECT_FALSE(house.typeCollision);
    const objConStartBuild& builder = *only<objConStartBuild>();
    EXPECT_EQ(builder.arcs, 30);

    // 500 steps are too few and 500 + 140 = 640 must be enough, so the building time is held
    // between the two.
    steps(500);
    EXPECT_FALSE(house.constructed);
    steps_until([&house] { return house.constructed; }, 140);
    // The house collides only once it is finished. Until then the player can stand on the site,
    // and by the end he has to be out of the walls.
    EXPECT_TRUE(house.typeCollision);
    EXPECT_FALSE(house.place_meeting(house.x, house.y, *player)) << "who ordered it stood in its middle";
    EXPECT_EQ(house.hp, 45);
    // The finished house brings its own trigger, the door, whose inside leads to the house.
    EXPECT_EQ(only<objEventTrigger>()->inside, house.position());
    EXPECT_EQ(instance_number<objBuildTempMask>(), 0);

    steps_until([] { return can_read("Your house: sleep heals, Set Respawn brings you back"); }, 60);

    // Whoever chooses it comes back to life here, until it falls.
    auto& older = instance_create<objConHouse>(middle.x + 500, middle.y);
    // Created without finish_construction, so it brings no door. The uses of
    // only<objEventTrigger>() below need the new house's door to be the only one.
    older.spawnHere = true;
    player->x = house.x;
    player->y = house.y;
    // Choice 0 is sleeping; one press to the right reaches the respawn choice.
    hud()[mine].hudHomeSel = 0;
    press(Control::right, con_step_home);
    press(Control::action, con_step_home);
    steps(2);
    EXPECT_TRUE(house.spawnHere);
    EXPECT_FALSE(older.spawnHere);
    EXPECT_EQ(start_point(), house.position());

    // The visit is written by hand, as if he had already walked in, so the test need not steer him
    // through the door.
    player->visit = {.service = objHuman::Visit::Service::home,
                     .spot = *only<objEventTrigger>(),
                     .inside = house.position(),
                     .door = only<objEventTrigger>()->position()};
    hud()[mine].hudMenuG = HudMenu::home;
    // The menu stays open while the house stands. Without this check, its closing further down
    // could have had another cause.
    steps(5);
    EXPECT_EQ(hud()[mine].hudMenuG, HudMenu::home);
    instance_destroy(house);
    EXPECT_EQ(session().respawn_point, Vec2{});
    EXPECT_EQ(instance_number<objEventTrigger>(), 0) << "its door is gone, too";
    steps(5);
    EXPECT_EQ(hud()[mine].hudMenuG, HudMenu::none) << "nobody sleeps in ruins";
    // Losing the house closes the menu first; the visit itself needs some more steps to end.
    steps_until([this] { return player->visit.service == objHuman::Visit::Service::none; }, 200);
}

TEST_F(Construction, SleepLastsSixHoursAndEnds) {
    players().count = 1;
    tod_set(21);
    // One car without a driver, one with a stranger at the wheel and one driven by player 0.
    // Sleeping clears away only the stranger's, so the record's player is what tells the last two
    // apart.
    const Ref<objVehiclePar> parked = park_car(car_adel, middle + Vec2{300, 0}, 0),
                             passing = put_manned_vehicle(car_adel, middle + Vec2{300, 300}, 0, nullptr),
                             friends = put_manned_vehicle(car_adel, middle + Vec2{-300, 300}, 0, nullptr);
    get(friends)->human[0].record.player = 0;
    steps(1);
    hud()[0].hudHomeSel = 1;  // a friend had other plans
    hud()[mine].hudHomeSel = 0;
    press(Control::action, con_step_home);
    press(Control::action, con_step_home);  // a friend in the same moment
    int lasts = 0;
    // The first step is exempt, as the hold and the slow motion need not be there yet. The limit
    // of 500 keeps a fade that doesn't end from hanging the test.
    for (; instance_number<objFadeTimeOfDay>() > 0 && lasts < 500; ++lasts) {
        steps(1);
        EXPECT_TRUE(lasts < 1 || is_held(0)) << lasts;
        EXPECT_TRUE(lasts < 1 || lt(game_speed().gs, 0.1)) << "nobody may die in the dark";
    }
    EXPECT_NEAR(lasts, 122, 3);
    // 21 + 6 = 27, which is 3 o'clock on the next day and still night.
    EXPECT_EQ(day_clock()._hour, 3);
    EXPECT_TRUE(day_clock().night);
    EXPECT_TRUE(instance_alive(parked));
    EXPECT_FALSE(instance_alive(passing));
    EXPECT_TRUE(instance_alive(friends));
    steps(3);
    EXPECT_FALSE(is_held(0));

    // Friends have a minute of the day to play before it is dark for them again.
    const auto sleeps = [this] {
        // Tells whether the darkness came, and waits until it is over so that calls can follow one
        // another. After a refusal there is no fade and the wait ends at once.
        press(Control::action, con_step_home);
        steps(1);
        const bool dark = instance_number<objFadeTimeOfDay>() > 0;
        steps_until([] { return instance_number<objFadeTimeOfDay>() == 0; });
        return dark;
    };
    EXPECT_TRUE(sleeps()) << "alone";
    players().count = 2;
    // Cleared because being hunted is itself a reason for refusal, as shown further down.
    wanted() = {};
    player->syndiEnemy = syndiEnemyTmrDef;
    // A null object stands for a friend who has died; sleeping has to bring him back near the
    // sleeper.
    players()[1 - mine].obj = nullptr;
    EXPECT_TRUE(sleeps());
    steps(200);
    const objHuman* friend_ = as<objHuman>(get(players()[1 - mine].obj));
    ASSERT_TRUE(friend_) << "who had died is back";
    EXPECT_LT(point_distance(friend_->position(), player->position()), 200);
    EXPECT_FALSE(player->syndiEnemy.running()) << "it has looked for him in vain";
    EXPECT_FALSE(sleeps());
    // The 200 steps above were too few since the last shared sleep; with these 3600 more it is
    // allowed again.
    steps(3600);
    EXPECT_TRUE(sleeps());
    // Asks the clock first, since sleeps() moves it on. At night a second sleep may follow without
    // the wait.
    EXPECT_TRUE(day_clock().night && sleeps()) << "on until the morning";
    // Midnight, so that the hour is no reason to refuse. Only the friend's notorAm differs between
    // the refused call and the one that succeeds after it.
    tod_set(0);
    wanted().notorAm[0] = 1;
    EXPECT_FALSE(sleeps()) << "a friend is hunted";
    wanted() = {};
    EXPECT_TRUE(sleeps());
    tod_set(12);
}

TEST_F(Construction, AllWakeWell) {
    // A friend in a car has no body of his own in the world: he is a record in the car, and
    // players()[0].obj is the car. Healing has to reach that record as well as the player on foot.
    const Ref<objVehiclePar> car = put_manned_vehicle(car_adel, middle + Vec2{-300, 300}, 0, nullptr);
    HumanRecord& friend_ = get(car)->human[0].record;
    friend_.player = 0;
    players()[0].obj = car;
    steps(1);
    player->hp = friend_.hp = 1;
    press(Control::action, con_step_home);
    // Two waits are needed. Waiting only for no fade could succeed before it has begun.
    steps_until([] { return instance_number<objFadeTimeOfDay>() > 0; });
    steps_until([] { return instance_number<objFadeTimeOfDay>() == 0; });
    EXPECT_EQ(player->hp, player->maxHp);
    EXPECT_EQ(friend_.hp, friend_.maxHp);
}

TEST_F(Construction, WallsJoin) {
    const Vec2 ordered = place(0, 3).position();
    get(player->constructing)->confirm();
    steps_until([] { return only<objConRockWall>() && only<objConRockWall>()->constructed; });
    EXPECT_EQ(only<objConRockWall>()->position(), ordered);
    // The first wall has used up 10 tools and 10 stone; without a new stock no further preview
    // would be made.
    resources() = {};
    // Walls are 64 apart when they stand side by side, so exactly 64 on either side must count as
    // free.
    for (const double way : {64, -64}) {
        player->x = ordered.x + way;
        player->y = ordered.y;
        EXPECT_EQ(place(0, 3).image_blend, c_aqua) << way;
    }
    // Half a wall's width overlaps the first one. Moving 32 farther, from 32 to 64 beside it, is
    // the kind of slide expected here.
    player->x = ordered.x + 32;
    const objConPar& next = place(0, 3);
    EXPECT_EQ(next.image_blend, c_aqua);
    EXPECT_EQ(point_distance(next.position(), ordered + Vec2(32, 0)), 32) << "it slides off the other one";
}

TEST_F(Construction, LearnedBuildersAreFast) {
    for (const auto& [skill, needs] : {std::pair{SkillState::available, 610}, {SkillState::learned, 155}}) {
        profile_of(mine).skills[0][3] = skill;
        resources() = {};
        place(0, 3).confirm();
        // Counts steps instead of only waiting, and gives up at 3000, a number that then fails the
        // comparison.
        const auto lasts = [](const auto& ends) {
            int count = 0;
            while (!ends() && count < 3000) steps(1), ++count;
            return count;
        };
        // The flight takes as long with the skill as without. Only the building gets faster, from
        // about 610 steps to 155.
        EXPECT_NEAR(lasts([] { return only<objConStartBuild>(); }), 286, 10) << "until it is flown in";
        EXPECT_NEAR(lasts([] { return only<objConRockWall>()->constructed; }), needs, 20);
        // Removed for the next round, where a second wall would make only<objConRockWall>() null.
        // The 200 steps let the builder leave; if it were still there, the first count would end
        // at 0.
        instance_destroy(*only<objConRockWall>());
        steps(200);
    }
    profile_of(mine).skills[0][3] = SkillState::available;
}

TEST_F(Construction, PortersShareThePylonsAroundThem) {
    const auto put = [this](double x, double y) -> objConPylon& {
        auto& pylon = instance_create<objConPylon>(middle.x + x, middle.y + y);
        pylon.finish_construction();
        return pylon;
    };
    // Judged by look: a rail that isn't drawn as an arc at scale 2 doesn't count, even if the
    // instance is still there.
    const auto live_beams = [] {
        int beams = 0;
        for (const objElecRail& one : instances<objElecRail>())
            beams += one.sprite_index == spr::rail_arc && one.image_yscale == 2;
        return beams;
    };
    // The farther pylon is made first, about 261 from the porter's middle against 215 for the
    // other, so taking the oldest one wouldn't pass for taking the nearest.
    objConPylon& far = put(-260, -20);
    objConPylon& near = put(-200, -80);
    auto& porter = instance_create<objConPorter>(middle.x, middle.y);
    porter.image_angle = 0;
    porter.finish_construction();
    EXPECT_EQ(get(near.myPorter), &porter) << "the nearest one for the upper left corner";
    EXPECT_EQ(get(far.myPorter), &porter) << "and the other one for the lower left one";
    EXPECT_EQ(live_beams(), 2);

    // A destroyed pylon takes its beam along and leaves one cell behind; the other beam keeps
    // going.
    instance_destroy(near);
    EXPECT_EQ(live_beams(), 1);
    EXPECT_EQ(instance_number<objItemCell>(), 1);
    // The porter must let go of its pylon when it is destroyed, or the next porter would find it
    // taken.
    instance_destroy(porter);
    EXPECT_EQ(live_beams(), 0);
    auto& next = instance_create<objConPorter>(middle.x - 150, middle.y);
    next.finish_construction();
    EXPECT_EQ(get(far.myPorter), &next) << "free again";
}

TEST_F(Construction, AGarageRepairsAndHides) {
    auto& garage = put_building<objBuildModule>(middle + Vec2{500, 60},
                                                {.sprite = spr::build_garage, .layers = 3, .angle = 180});
    hang_garage_door(garage);
    const objGarageDoor& door = *only<objGarageDoor>();
    // At the garage's height and facing it, so driving straight ahead leads through the door,
    // which lies on the left side.
    objVehiclePar& car = put_vehicle(car_adel, middle + Vec2{0, 60}, 0);
    steps(1);
    hum_enterveh(*player, car);
    steps_until([&car] { return !car.human.empty(); }, 200);
    wanted_add(&car, 30, 30);
    // get_wanted gives an index, and a negative one means not wanted. Without this check, the
    // later proof that the garage hides the car would mean nothing.
    ASSERT_GE(get_wanted(&car), 0);
    car.hp = 10;

    // In through the door, which opens for it.
    hold(Control::up, true);
    hold(Control::run, true);
    steps_until([&] { return car.x > garage.x - 10; }, 600);
    hold(Control::up, false);
    car.spd = 0;
    steps(50);
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext.back().text, "GET OUT!!!");
    // At most 10 and not exactly 10, since the fire goes on taking health while the car waits.
    EXPECT_LE(car.hp, 10) << "it burns and is not let in";
    car.hp = 30;
    steps_until([&car] { return car.hp == car.maxHp; }, 300);
    // The wanted entry may go a little after the last bit of health is back.
    steps(3);
    EXPECT_LT(get_wanted(&car), 0);
    EXPECT_FALSE(door.typeCollision) << "the way out is open";
    // Also releases run, which has been held since the drive in; only up was let go before.
    input_reset();
    // The floor of the garage and of the way out to the left is made alike, so the rolling doesn't
    // depend on what the generated world has there.
    for (const double way : {0, 256, 512})
        world_grid().at(pos_cell(garage.x - way), pos_cell(garage.y)).floorEf = FloorEf::grass;
    steps(150);
    EXPECT_LT(car.x, door.x) << "it rolls out";

    // Along a side wall, as deep in as it just fits.
    car.x = garage.x - 600;
    // The garage has to see the car gone. Moving it out and in again within one step would leave
    // it inside as far as the garage can tell.
    steps(5);
    car.x = door.x + 30;
    car.y = garage.y + 24;
    car.spd = 0;
    car.hp = 30;
    steps_until([&car] { return car.hp == car.maxHp; }, 300);
    EXPECT_EQ(car.hp, car.maxHp) << "it need not stand in the middle";

    // Far away, and in again without a stop before the door.
    car.x = garage.x - 600;
    steps(5);
    car.x = garage.x;
    car.spd = 0;
    car.hp = 30;
    wanted_add(&car, 30, 30);
    // Stands 300 from the garage while the car goes in. The car is mended as before, but this time
    // it stays wanted.
    auto& officer = instance_create<objCivilian>(garage.x, garage.y - 300);
    human_extract(officer, new_human(human_popo));
    steps_until([&car] { return car.hp == car.maxHp; }, 300);
    steps(3);
    EXPECT_GE(get_wanted(&car), 0) << "an officer saw it go in";

    car.x = garage.x - 600;
    steps(5);
    car.dress(car_popo);
    car.x = garage.x;
    car.spd = 0;
    car.hp = 30;
    // As long as the earlier visits had for a whole repair, so unchanged health means that it was
    // not begun.
    steps(300);
    EXPECT_LE(car.hp, 30) << "no police";
}

TEST_F(Construction, AnOrderedGarageGetsItsDoor) {
    auto& garage = instance_create<objConGarage>(middle.x + 500, middle.y);
    garage.finish_construction();
    const objGarageDoor* door = only<objGarageDoor>();
    ASSERT_TRUE(door);
    // Time for the door to close; otherwise its opening below would prove nothing.
    steps(60);
    EXPECT_TRUE(door->typeCollision);
    // Put back before each step, so that he stays inside whatever moves him in the meantime.
    for (int i = 0; i < 60; ++i) {
        player->x = garage.x;
        player->y = garage.y;
        steps(1);
    }
    EXPECT_FALSE(door->typeCollision) << "nobody is locked in";
}

TEST_F(Construction, AStationMendsOneVehicle) {
    auto& droid = instance_create<objRepairTop>(middle.x, middle.y);
    steps_until([] { return only<objRepairBot>(); }, 60);
    objRepairBot& pad = *only<objRepairBot>();
    objVehiclePar& car = put_vehicle(car_adel, middle + Vec2{20, 0}, 90);
    steps(2);
    EXPECT_TRUE(pad.repair.empty()) << "nothing to mend";
    car.hp = 20;
    car.add_dent(car.position(), 1);
    // Calls the pad directly without a game step, so each refusal is tried alone, before the pad
    // can act by itself.
    const auto ask = [&](GameObject& who) { pad.use(who, act_around(who)); };
    ask(*player);
    EXPECT_TRUE(pad.repair.empty()) << "people are no vehicles";
    car.spd = 3;
    ask(car);
    EXPECT_TRUE(pad.repair.empty()) << "too fast";
    objVehiclePar& heli = put_vehicle(heli_normo, middle, 0);
    ask(heli);
    EXPECT_TRUE(pad.repair.empty()) << "only what has wheels or legs";
    instance_destroy(heli);  // or it would dent the car
    car.spd = 0;
    // No ask this time: within one step the pad takes the standing car by itself.
    steps(1);
    ASSERT_EQ(get(pad.repair), &car) << "it has only to park there";
    objVehiclePar& next = put_vehicle(car_adel, middle + Vec2{300, 0}, 90);
    ask(next);
    EXPECT_EQ(get(pad.repair), &car) << "one after the other";
    instance_destroy(next);
    steps(30);
    EXPECT_LT(car.hp, 0.9 * car.maxHp) << "it takes a while";
    // The station is gone in the end, so the wait needs a Ref; the plain reference would then
    // point to nothing.
    const Ref<objRepairTop> working = droid;
    steps_until([&] { return !instance_exists(working); }, 900);
    EXPECT_NEAR(car.hp, car.maxHp, 1e-6);
    EXPECT_TRUE(car.dents.empty());
    // The link on the car's side has to be cleared as well, not only the pad that it led to.
    EXPECT_TRUE(car.repair.empty());
    EXPECT_EQ(instance_number<objRepairBot>(), 0);
}

TEST_F(Construction, AirStrikesFallAhead) {
    place(1, 1).confirm();
    EXPECT_EQ(resources()[mine][Resource::itmCash], 10);
    const objOrderAirStrike& strike = *only<objOrderAirStrike>();
    // He faces direction 0, so 256 ahead is to the right.
    EXPECT_EQ(strike.goal, player->position() + Vec2(256, 0));
    // Moved after ordering: the goal must stay where it was set, and at 400 + 256 = 656 away he is
    // clear of the blasts, which lie in a ring of 96 around it.
    player->x -= 400;
    steps_until([] { return instance_number<objExplosion>() == 8; }, 210);
    for (const objExplosion& blast : instances<objExplosion>()) {
        EXPECT_EQ(get(blast.shooter), player);
        EXPECT_EQ(blast.player, mine);
        EXPECT_EQ(blast.dmg, 7);
        EXPECT_NEAR(point_distance(blast.position(), strike.goal), 96, 0.1);
    }
}

TEST_F(Construction, ShopsFillFreeHandsFirst) {
    EXPECT_EQ(weapon_store().size(), 12U) << "ten weapons, ammunition and grenades";
    player->wep = Weapon::pistol;
    player->wep2 = Weapon::none;
    resources()[mine][Resource::itmCash] = 12;
    // The store opens at the first thing that he lacks and not at its first entry.
    open_store(*player, weapon_store());  // at the revolver: he has the pistol
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->wep, Weapon::pistol);
    EXPECT_EQ(player->wep2, Weapon::revolver);
    EXPECT_EQ(player->ammo2, 0) << "rounds are not sold with it";
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->wep, Weapon::pistol);
    // 12 - 5 = 7 for the revolver; the second press takes nothing and only moves the choice.
    EXPECT_EQ(resources()[mine][Resource::itmCash], 7) << "nobody pays for what he has";
    EXPECT_EQ(weapon_store()[static_cast<std::size_t>(hud()[mine].hudWepStoreSel)], sells(ItemId::ammunition))
        << "but is led to the rounds that it lacks";
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->item[static_cast<std::size_t>(find_item(*player, ItemId::ammunition))].count, 1);
    open_store(*player, weapon_store());
    // The revolver again, which he still has. With ammunition in his pocket the choice is not
    // moved.
    hud()[mine].hudWepStoreSel = 1;
    press(Control::action, con_step_wep);
    EXPECT_EQ(hud()[mine].hudWepStoreSel, 1) << "he has some now";
    resources()[mine][Resource::itmCash] = 12;
    // Known numbers, so it can be seen later where the pistol's rounds went.
    player->ammo = 12;
    player->backup = 120;
    press(Control::right, con_step_wep);
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->wep, Weapon::pistol) << "he keeps the one in his hands";
    // Both hands are full, so the uzi replaces the revolver in the second one and costs 12 - 10 =
    // 2.
    EXPECT_EQ(player->wep2, Weapon::uzi);
    EXPECT_EQ(player->ammo2 + player->backup2, 0) << "rounds are not sold with it";
    EXPECT_EQ(resources()[mine][Resource::itmCash], 2);
    press(Control::right, con_step_wep);
    press(Control::action, con_step_wep);
    EXPECT_EQ(resources()[mine][Resource::itmCash], 2) << "too dear";
    resources()[mine][Resource::itmCash] = 12;
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->wep, Weapon::assault) << "but not for a better one";
    EXPECT_EQ(player->wep2, Weapon::uzi);
    EXPECT_EQ(player->ammo + player->backup, 0) << "the pistol's rounds are still in it";
    // Both weapons lie there in the order in which they were replaced, the pistol with the 12
    // rounds that were in it. The 120 in reserve appear neither in its ammo nor in the new weapon.
    std::vector<std::pair<Weapon, int>> dropped;
    for (const objItemWep& old : instances<objItemWep>()) dropped.emplace_back(old.wep, old.ammo);
    EXPECT_EQ(dropped, (std::vector{std::pair{Weapon::revolver, 0}, {Weapon::pistol, 12}}));

    resources()[mine][Resource::itmCash] = 12;
    player->item = {};
    player->item[0] = {ItemId::shovel, 1};
    open_store(*player, tool_store);
    // The shovel is passed over, so the first press buys the grenade for 12 - 2 = 10.
    press(Control::action, con_step_wep);
    EXPECT_EQ(player->item[1].id, ItemId::grenade) << "everybody has a shovel";
    EXPECT_EQ(resources()[mine][Resource::itmCash], 10);
    press(Control::left, con_step_wep);
    press(Control::action, con_step_wep);
    EXPECT_EQ(resources()[mine][Resource::itmCash], 10) << "a second one is of no use";
}

// A friend who came in first stands at the same place.
TEST_F(Construction, EachShopSellsItsGoodsAtTheirPricesToWhoPays) {
    // The old player becomes the friend in slot 0 and a new human takes slot 1 at the same spot. A
    // shop that looked up its customer by place could serve or charge the wrong one.
    objHuman& friendly = *player;
    player = &instance_create<objHumanPlayer>(middle.x, middle.y);
    make_second_player(*player);
    friendly.player = 0;
    players()[0].obj = friendly;
    human_extract(*player, human_load(mine));
    const struct {
        std::span<const StoreEntry> stock;
        std::vector<int> prices;
    } shops[] = {{weapon_store(), {5, 5, 10, 10, 15, 15, 5, 10, 20, 30, 5, 2}},
                 {tool_store, {5, 2, 5, 5}},
                 {usual_store, {10, 20, 2, 5}}};
    for (const auto& [stock, prices] : shops) {
        ASSERT_EQ(stock.size(), prices.size());
        // The store passes over what he already has, so he must come with nothing for it to open
        // at entry 0 and keep in step with i.
        player->wep = player->wep2 = Weapon::none;
        player->item = {};
        open_store(*player, stock);
        for (std::size_t i = 0; i < stock.size(); ++i) {
            SCOPED_TRACE(i);
            player->wep = player->wep2 = Weapon::none;
            player->item = friendly.item = {};
            // A card in the first pocket makes goods land in the second, and shows whether buying
            // changes the pocket that he had chosen.
            player->item[0] = {ItemId::syndicard, 1};
            player->itemCur = 0;
            resources()[mine][Resource::itmCash] = 100;
            press(Control::action, con_step_wep);
            steps(3);
            EXPECT_EQ(resources()[mine][Resource::itmCash], 100 - prices[i]);
            const bool weapon = stock[i].kind == StoreEntry::weapon;
            // Weapons and items share one id field, so kind decides where to look; the other place
            // must stay at 0.
            EXPECT_EQ(static_cast<int>(player->wep), weapon ? stock[i].id : 0);
            EXPECT_EQ(static_cast<int>(player->item[1].id), weapon ? 0 : stock[i].id);
            EXPECT_EQ(player->itemCur, 0) << "what he had chosen";
            if (!weapon) {
                // Every pocket is taken by something else, so the purchase has to be refused
                // before the cash is touched.
                player->item.fill({ItemId::silverKey, 10});
                press(Control::action, con_step_wep);
                EXPECT_EQ(resources()[mine][Resource::itmCash], 100 - prices[i]) << "no pocket is free";
            }
            press(Control::right, con_step_wep);
        }
    }
}

TEST_F(Construction, EachOrderHasItsPriceAndBuildingsWithstandTheirMeasure) {
    struct Case {
        int row, column;
        int cash, tools, wood, stone, cells;
        double withstands;
    };
    // The second entry reads as row 0, column 1: 2 cash, 5 tools, 10 wood, 10 stone, no cells and
    // 45 health. The last number is compared only for orders of the building kind.
    for (const Case& c :
         {Case{0, 0, 5, 10, 0, 0, 0, 0}, Case{0, 1, 2, 5, 10, 10, 0, 45}, Case{0, 2, 5, 5, 20, 0, 0, 45},
          Case{0, 3, 0, 10, 0, 10, 0, 120}, Case{1, 0, 2, 0, 0, 0, 0, 0}, Case{1, 1, 10, 0, 0, 0, 0, 0},
          Case{2, 0, 10, 10, 10, 10, 1, 75}, Case{2, 1, 10, 30, 30, 30, 0, 75}}) {
        const ConEntry& entry = con_entry(c.row, c.column);
        SCOPED_TRACE(entry.name);
        auto& has = resources()[mine];
        // From 100 of everything, what is missing afterwards is the price, and each order can be
        // paid whatever the one before has cost.
        for (int& one : has) one = 100;
        objConPar& placed = place(c.row, c.column);
        const Vec2 at = placed.position();
        placed.confirm();
        const std::array paid = {100 - has[Resource::itmCash], 100 - has[Resource::itmTools],
                                 100 - has[Resource::itmWood], 100 - has[Resource::itmStone],
                                 100 - has[Resource::itmCells]};
        EXPECT_EQ(paid, (std::array{c.cash, c.tools, c.wood, c.stone, c.cells}));
        // Each order is placed at the same spot, so no site may be left there for the next
        // preview.
        for (objBuildTempMask& site : instances<objBuildTempMask>()) instance_destroy(site);
        if (entry.order != Order::building) continue;
        // Built directly from the menu entry. The test makes no game steps, so the ordered flights
        // don't arrive.
        auto& building = static_cast<objBuild&>(instance_create(entry.delivery, at.x, at.y));
        building.finish_construction();
        EXPECT_EQ(building.hp, c.withstands);
        instance_destroy(building);
    }
}

TEST_F(Construction, AHouseWithstandsTwoCarsThatBurnOutBesideIt) {
    const Vec2 at = middle + Vec2{300, 0};
    const Ref<objConHouse> house = instance_create<objConHouse>(at.x, at.y);
    get(house)->finish_construction();
    // The house has 45 health and must fall to the third car but not to the second. If all do
    // equal damage, that is at least 15 and less than 22.5 for each.
    for (const bool stands : {true, true, false}) {
        objVehiclePar& car = park_car(car_popo, at + Vec2{110, 0}, 90);
        car.hp = 0;
        car.death(car);
        steps(60);
        EXPECT_EQ(instance_alive(house), stands);
    }
}

TEST_F(Construction, VisitorsLoseWhoIsAtHome) {
    auto& house = instance_create<objConHouse>(middle.x + 300, middle.y);
    house.finish_construction();
    for (const int aside : {0, 100, 200}) instance_create<objVisTri>(middle.x - 200, middle.y + aside);
    // There is one finished house, so this is its door.
    objEventTrigger& door = *only<objEventTrigger>();
    player->visit = {.service = objHuman::Visit::Service::home,
                     .spot = door,
                     .inside = house.position(),
                     .door = door.position()};
    hud()[mine].hudMenuG = HudMenu::home;
    steps_until([this] { return player->indoors(); }, 150);
    steps(100);  // bolts that were on their way
    const double health = player->hp, walls = house.hp;
    // Long enough for three visitors to do harm if they still aimed at him or at the walls. Health
    // is compared exactly, so a single hit would show.
    steps(1200);
    EXPECT_EQ(player->hp, health);
    EXPECT_EQ(house.hp, walls);
    for (objVisTri& one : instances<objVisTri>()) EXPECT_NE(get(one.target), player);
}

// It is painted only when something has changed.
TEST_F(Construction, ThePanelShowsWhatWasPaid) {
    player->wep = player->wep2 = Weapon::none;
    resources()[mine][Resource::itmCash] = 99;
    profile_of(mine).profAb = 2;
    open_store(*player, weapon_store());
    objConPar& house = place(0, 1);
    const std::pair<const char*, std::function<void()>> purchases[] = {
        {"a weapon", [&] { press(Control::action, con_step_wep); }},
        {"a skill", [&] { press(Control::action, con_step_skills); }},
        {"a house", [&] { house.confirm(); }},
    };
    for (const auto& [what, buy] : purchases) {
        // Each call hands out one part that needs painting, and a negative result means that none
        // is left. The panel must be clean before buying, or an older change would pass for this
        // one.
        while (hud().next_to_paint() >= 0) {
        }
        buy();
        EXPECT_GE(hud().next_to_paint(), 0) << what;
    }
}

TEST_F(Construction, SkillsAreLearnedOnce) {
    Profile& own = profile_of(mine);
    own.profAb = 2;
    hud()[mine].hudMenuSkSelW = hud()[mine].hudMenuSkSelH = 0;
    press(Control::action, con_step_skills);
    // The second press on the same skill must not take the other point: 2 - 1 = 1.
    press(Control::action, con_step_skills);
    EXPECT_EQ(own.profAb, 1);
    EXPECT_TRUE(skill_learned(mine, Skill::toughSkin));
    EXPECT_EQ(player->maxHp, 30);
    EXPECT_EQ(player->hp, 30) << "learning doesn't hurt";
    // A point is still left here, so only the lock can be what refuses.
    press(Control::up, con_step_skills);
    press(Control::action, con_step_skills);
    EXPECT_EQ(own.profAb, 1) << "the row above is locked";
    own.profAb = 0;
    // Back in the open row at a skill that he hasn't learned, so the empty account is the only
    // thing against it.
    hud()[mine].hudMenuSkSelW = 1;
    hud()[mine].hudMenuSkSelH = 0;
    press(Control::action, con_step_skills);
    EXPECT_FALSE(skill_learned(mine, Skill::extraMag)) << "for nothing";
}
