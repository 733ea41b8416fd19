// People in the real game: players move as quickly at every frame rate, leap, swim, fall and come back.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "combat/bullets.h"
#include "combat/item_weapon.h"
#include "economy/car_key.h"
#include "effects/camera.h"
#include "effects/decals.h"
#include "effects/text_boxes.h"
#include "engine/input.h"
#include "engine/room.h"
#include "people/corpse.h"
#include "people/human_eject.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "players/action_probe.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/shore.h"

namespace {

struct Fence : objAllPar {
    void create() override {
        objAllPar::create();
        typeJumpOver = true;
    }
};
struct House : objAllPar {};
struct Button : objAllPar {
    int pressed = 0;
    void use(GameObject&, objPlayerAction& probe) override { probe.actionUsed = ++pressed; }
};
struct Shot : GameObject {
    bool spent = false;
    void death(GameObject&) override { spent = true; }
};

class PeopleTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Fence, objAllPar>("TestedFence", {.sprite = spr::fence_city});
        add_type<House, objAllPar>("TestedHouse", {.sprite = spr::fence_city});
        add_type<Button, objAllPar>("TestedButton", {.sprite = spr::px_centre});
        add_type<Shot, GameObject>("TestedShot");
    }
    static void TearDownTestSuite() {
        game_end();
        game_step();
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
    static void steps(int count) {
        while (count-- > 0) game_step();
    }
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
    static Shot& hit(objHuman& person, double dmg, GameObject* shooter = nullptr) {
        auto& shot = instance_create<Shot>(person.x - 20, person.y);
        shot.hs = 30;
        shot.dmg = dmg;
        shot.shooter = shooter;
        person.hurt(shot);
        return shot;
    }

    objHuman* me = nullptr;
};

}  // namespace

TEST_F(PeopleTest, MovementIsTheSameAtEveryFrameRate) {
    struct Way {
        double walked, run, slid, turned, swum, drifted;
    };
    const auto measure = [&](double hz) {
        begin(hz);
        Way way{};
        const double start = me->x;
        hold(1, 'D');
        way.walked = me->x - start;
        seconds(1);
        way.slid = me->x - start - way.walked;
        hold(1, 'A', vk::shift);
        way.run = start + way.walked + way.slid - me->x;
        input_key('W', true);
        seconds(0.2);
        way.turned = me->headDir;
        input_reset();
        me->x = me->y = 3000;  // out in the sea
        camera()->show_place(me->position());
        hold(1, 'D');
        const double swims_from = me->x;
        hold(1, 'D');
        way.swum = me->x - swims_from;
        seconds(1);
        way.drifted = me->x - swims_from - way.swum;
        return way;
    };
    const Way usual = measure(60);
    EXPECT_NEAR(usual.walked, 3 * 60, 5);
    EXPECT_NEAR(usual.run, 5.5 * 60, 15);
    EXPECT_LT(usual.slid, 6);
    EXPECT_NEAR(usual.swum, 120, 10);
    EXPECT_NEAR(usual.drifted, 31, 3);
    for (const double hz : {30, 144}) {
        const Way way = measure(hz);
        EXPECT_NEAR(way.walked, usual.walked, 3) << hz;
        EXPECT_NEAR(way.run, usual.run, 8) << hz;
        EXPECT_NEAR(way.slid, usual.slid, 1) << hz;
        EXPECT_NEAR(way.turned, usual.turned, 15) << hz;
        EXPECT_NEAR(way.swum, usual.swum, 2) << hz;
    }
}

// In a second, at a run, with what he has in his hands.
TEST_F(PeopleTest, WeaponsSlowDownWhoUsesThem) {
    struct {
        Weapon weapon;
        bool fires, reloads;
        double way, sees_ahead;
    } const cases[] = {{Weapon::none, false, false, 330, 0},   {Weapon::pistol, false, false, 270, 16},
                       {Weapon::pistol, true, false, 265, 16}, {Weapon::repeater, true, false, 180, 32},
                       {Weapon::pistol, false, true, 177, 16}, {Weapon::sniper, false, false, 270, 96}};
    for (const auto& one : cases) {
        begin(60);
        me->wep = one.weapon;
        me->wepEquip = true;
        me->ammo = 5, me->backup = 90;
        hold(1, 'D', vk::shift);
        const double from = me->x;
        input_mouse_button(mb_left, one.fires);
        if (one.reloads)
            hold(1, 'D', vk::shift, 'R');
        else
            hold(1, 'D', vk::shift);
        EXPECT_NEAR(me->x - from, one.way, 10) << hwep(one.weapon).name << one.fires << one.reloads;
        EXPECT_NEAR(me->cam.lookAhead, one.sees_ahead, 1) << hwep(one.weapon).name;
        input_mouse_button(mb_left, false);
    }
}

TEST_F(PeopleTest, WalksAsFastInEachDirection) {
    const Vec2 home = me->position() + Vec2{60, 0};  // past the traffic lights
    for (const auto& [one, other, way] :
         {std::tuple{'D', 'D', 0}, {'W', 'D', 45}, {'W', 'A', 135}, {'S', 'A', 225}, {'S', 'D', 315}}) {
        me->x = home.x;
        me->y = home.y;
        hold(1, one, other);
        EXPECT_NEAR(point_distance(home, me->position()), 3 * 60, 25) << way;
        EXPECT_NEAR(angle_difference(point_direction(home, me->position()), way), 0, 20) << way;
        seconds(0.5);
    }
}

TEST_F(PeopleTest, LearnedSkillsAreFelt) {
    const auto learn = [](Skill skill) {
        profile_of(0).skills[0][static_cast<std::size_t>(skill)] = SkillState::learned;
    };
    me->x = me->y = 3000;  // out in the sea
    camera()->show_place(me->position());
    hold(1, 'D');
    const auto swum = [this] {
        const double from = me->x;
        hold(1, 'D', vk::shift);
        return me->x - from;
    };
    const double usual = swum();
    learn(Skill::swimPro);
    EXPECT_GT(swum(), usual * 1.4);

    me->wep = Weapon::pistol;
    me->item[0] = {ItemId::ammunition, 2};
    me->backup = 0;
    use_item(*me, ItemId::ammunition, ItemUse::pressed);
    EXPECT_EQ(me->backup, 36);
    learn(Skill::extraMag);
    me->backup = 0;
    use_item(*me, ItemId::ammunition, ItemUse::pressed);
    EXPECT_EQ(me->backup, 48);
    prof_init();
}

TEST_F(PeopleTest, TheActionKeyReachesAsFarOnAllSides) {
    for (const double way : {0, 90, 180, 270}) {
        double reach = 0;
        for (double distance = 4; distance < 200; distance += 4) {
            const Vec2 at = me->position() + polar(distance, way);
            auto& button = instance_create<Button>(at.x, at.y);
            hold(1.0 / 60, 'E');
            steps(2);
            if (button.pressed) reach = distance;
            instance_destroy(button);
        }
        EXPECT_NEAR(reach, 44, 5) << way;
    }
}

TEST_F(PeopleTest, WhatTheActionKeyWouldDoIsToldAtOnce) {
    const auto told = [] { return text_boxes().stext.empty() ? std::string() : text_boxes().stext[0].text; };
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 60}, 0);
    steps(3);
    EXPECT_EQ(told(), "") << "not to who only passes by";
    steps(12);
    EXPECT_EQ(told(), "E - Enter");
    car.doorsLocked = true;
    steps(30);
    EXPECT_EQ(told(), "") << "its door would only rattle";
    instance_destroy(car);
    steps(30);
    EXPECT_EQ(told(), "");
}

TEST_F(PeopleTest, OnlyTheBankKeepsPeopleDryInACellOfTheShore) {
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

TEST_F(PeopleTest, WhoHasEmptyHandsLooksWhereItWalksAndAtTheMouseAsSoonAsItStands) {
    me->wepEquip = false;
    input_mouse_move(100, 540);  // to the left
    hold(1, 'D');
    EXPECT_NEAR(angle_difference(me->headDir, 0), 0, 5);
    steps(10);
    EXPECT_NEAR(angle_difference(me->aimDir, 180), 0, 5);
}

// Whatever the hands are busy with, the first shot leaves when they are done.
TEST_F(PeopleTest, NoPullOfTheTriggerIsLost) {
    enum class First : unsigned char { nothing, draws, changes, reloads };
    const auto shots_after = [this](First first, int later, int held) {
        begin(60);
        me->wep = Weapon::pistol, me->wep2 = Weapon::revolver;
        me->equip();
        me->wepEquip = first == First::changes || first == First::reloads;
        me->ammo = first == First::reloads ? 0 : 6, me->ammo2 = 6;
        me->backup = 12;
        const int key = first == First::draws ? 'Q' : first == First::changes ? '1' : 'R';
        if (first != First::nothing) hold(1.0 / 60, key);
        steps(later);
        input_mouse_button(mb_left, true);
        steps(held);
        input_mouse_button(mb_left, false);
        steps(120 - held);
        return (first == First::reloads ? 12 : 6) - me->ammo;
    };
    EXPECT_EQ(shots_after(First::nothing, 0, 4), 1) << "a click draws it and shoots";
    EXPECT_EQ(shots_after(First::nothing, 0, 100), 1) << "a pistol shoots once for each click";
    for (const int later : {0, 5, 10, 15}) EXPECT_EQ(shots_after(First::draws, later, 30), 1) << later;
    EXPECT_EQ(shots_after(First::changes, 3, 30), 1);
    EXPECT_EQ(shots_after(First::reloads, 10, 80), 1);
    EXPECT_EQ(shots_after(First::reloads, 0, 4), 0) << "he has thought better of it";
}

TEST_F(PeopleTest, WhoIsShotHasAMomentAndLeavesHisWeaponsWhereHeFalls) {
    me->wep2 = Weapon::uzi;
    me->ammo2 = 7;
    const auto get_shot = [this] {
        auto& shot = instance_create<objBullet>(me->x - 10, me->y);
        shot.dmg = 2;
        me->hurt(shot);
        instance_destroy(shot);
    };
    for (int i = 0; i < 20; ++i) get_shot();
    EXPECT_EQ(me->hp, 5) << "time to get away";
    steps(70);
    for (int i = 0; i < 3; ++i) get_shot();
    steps(2);
    int lost = 0;
    for (const objItemWep& one : instances<objItemWep>()) {
        if (one.lostBy < 0) continue;  // a pistol, as he gets anew
        ++lost;
        EXPECT_EQ(one.wep, Weapon::uzi);
        EXPECT_EQ(one.ammo, 7);
        EXPECT_LT(point_distance(one.position(), me->position()), 60);
    }
    EXPECT_EQ(lost, 1);
}

TEST_F(PeopleTest, KeysChangePutAwayAndDropWeapons) {
    me->wep = Weapon::pistol;
    me->wep2 = Weapon::uzi;
    me->wepEquip = true;
    const auto after = [this](int key, double held) {
        hold(held, key);
        seconds(0.8);
        return std::pair{me->wep, me->wepEquip};
    };
    me->ammo = 1;
    hold(0.05, 'R');
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::uzi, true})) << "who is in a hurry gives up a reload";
    EXPECT_EQ(after('1', 0.05), (std::pair{Weapon::pistol, true}));
    me->ammo = 1, me->backup = 30;
    after('R', 0.05);
    seconds(1);
    EXPECT_EQ(me->ammo, 12);
    EXPECT_EQ(after('Q', 0.1), (std::pair{Weapon::pistol, false}));
    EXPECT_EQ(after('Q', 0.1), (std::pair{Weapon::pistol, true}));
    EXPECT_EQ(after('Q', 0.5), (std::pair{Weapon::none, true})) << "held, it lets go";
    EXPECT_EQ(instance_number<objItemWep>(), 1);
}

TEST_F(PeopleTest, WhoHasFiredHisLastRoundReadsHowToGoOn) {
    const auto told = [this] {
        text_boxes().stext.clear();
        me->wepCool = 0;
        hum_shoot(*me);
        return text_boxes().stext.empty() ? std::string() : text_boxes().stext[0].text;
    };
    me->wepEquip = true;
    me->ammo = me->backup = 0;
    EXPECT_EQ(told(), "Out of ammunition: buy more");
    place_weapon(Weapon::uzi, me->position() + Vec2{200, 0});
    EXPECT_EQ(told(), "Out of ammunition: fetch a gun");
    me->wep2 = Weapon::uzi;
    me->ammo2 = 5;
    EXPECT_EQ(told(), "1 - Other weapon");
}

TEST_F(PeopleTest, NobodyGetsThroughALockedDoor) {
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 80}, 0);
    for (const bool locked : {true, false}) {
        car.doorsLocked = locked;
        hum_enterveh(*me, car);
        seconds(3);
        EXPECT_EQ(car.human.empty(), locked);
    }
}

TEST_F(PeopleTest, WhoLeavesAFastCarIsThrownDown) {
    for (const double speed : {3, 8}) {
        begin(60);
        objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 200}, 0);
        take_seat(*me, car);
        steps(2);
        car.spd = speed;
        vehicle_human_exit(car, 0);
        steps(3);
        auto* person = as<objHuman>(get(players()[0].obj));
        ASSERT_TRUE(person);
        EXPECT_EQ(person->off_its_feet(), speed > 5);
        const Vec2 from = person->position();
        const double hp = person->hp;
        seconds(0.5);
        EXPECT_EQ(person->hp, hp) << "his own car spares him";
        EXPECT_LT(point_distance(person->position(), from), 100);
    }
}

TEST_F(PeopleTest, TheAimLocksOnWhoFightsPlayersAndNeverOnWhatLiesBehind) {
    const objCivilian &near = civilian(me->position() + Vec2{200, 0}),
                      &behind = civilian(me->position() - Vec2{50, 0});
    objCivilian& enemy = civilian(me->position() + Vec2{400, 50});
    const auto lock = [this] {
        input_mouse_move(1900, 540);
        steps(2);
        input_mouse_button(mb_right, true);
        steps(2);
        const GameObject* found = get(me->lockOn);
        const Vec2 goal = found ? found->position() : Vec2{mouse_x(), mouse_y()};
        EXPECT_NEAR(angle_difference(me->aimDir, point_direction(me->position(), goal)), 0, 1);
        input_mouse_button(mb_right, false);
        steps(2);
        return found;
    };
    me->wepEquip = true;
    objCivilian& mate = civilian(me->position() + Vec2{120, 0});
    mate.player = 1;
    EXPECT_EQ(lock(), &near);
    for (objHuman* attacked : {static_cast<objHuman*>(me), static_cast<objHuman*>(&mate)}) {
        enemy.target = *attacked;
        EXPECT_EQ(lock(), &enemy);
    }
    objVehiclePar& left =
        put_vehicle(car_popo, me->position() + Vec2{300, 0}, 90);  // its crew stands beside it
    left.target = *me;
    EXPECT_EQ(lock(), &enemy);
    instance_destroy(enemy);
    EXPECT_EQ(lock(), &near);
    EXPECT_NE(lock(), &behind);
}

TEST_F(PeopleTest, WhoStandsIsNotPushedAboutByWhoWalks) {
    objCivilian& walker = civilian(me->position() + Vec2{100, 0});
    const Vec2 place = me->position();
    for (int i = 0; i < 100; ++i) {
        walker.x -= 1.5;
        steps(1);
    }
    EXPECT_EQ(me->position(), place);
}

TEST_F(PeopleTest, RunningPeopleLeapOverFencesAndWalkingOnesStop) {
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
    EXPECT_FALSE(me->leaps());
    EXPECT_FALSE(me->frozen());
    EXPECT_DOUBLE_EQ(me->image_xscale, me->looks.scaleDef);
}

TEST_F(PeopleTest, ALeapIsShortAndTheNextOneCanFollow) {
    const double from = me->x;
    for (const double away : {100, 260}) instance_create<Fence>(me->x + away, me->y).image_angle = 90;
    input_key('D', true);
    input_key(vk::shift, true);
    for (const int fence : {0, 1}) {
        int runs = 0, leaps = 0;
        while (!me->leaps() && runs < 200) steps(1), ++runs;
        const double takes_off = me->x;
        while (me->leaps() && leaps < 200) steps(1), ++leaps;
        EXPECT_NEAR(takes_off - from, fence == 0 ? 81 : 240, 8);
        EXPECT_NEAR(leaps, 14, 2);
        EXPECT_NEAR(me->x - takes_off, 50, 8);
    }
}

TEST_F(PeopleTest, WhoRunsAtACarLeapsBeforeHeTouchesItAndStraightOver) {
    const Vec2 from = me->position();
    auto& car = instance_create<objCarPlain>(from.x, from.y + 200);
    car.dress(car_taxi);
    input_key('S', true);
    input_key(vk::shift, true);
    for (int i = 0; i < 100 && !me->leaps(); ++i) steps(1);
    ASSERT_TRUE(me->leaps());
    EXPECT_FALSE(me->place_meeting(me->x, me->y, car));
    for (int i = 0; i < 100 && me->leaps(); ++i) steps(1);
    EXPECT_GT(me->y, car.y + 40);
    EXPECT_NEAR(me->x, from.x, 1) << "the lines where cars wait at a crossing are in nobody's way";
}

TEST_F(PeopleTest, WhoLeapsMovesSmoothlyHoweverLongTheWayOver) {
    struct Case {
        const char* name;
        double angle, drives;  // pixels in each step
    };
    struct Body {
        Vec2 shoulders, head, feet;
    };
    const auto body = [this] {  // walking feet are below it
        const double reach = me->leg == me->looks.legDefSpr ? 0 : me->legOut + 19 * me->legXs;
        return Body{me->torsoAt, me->headAt, polar(reach, me->legDir)};
    };
    const Vec2 start = me->position();
    for (const Case& one : {Case{"narrow", 90, 0}, Case{"long", 0, 0}, Case{"long, comes closer", 0, -8},
                            Case{"long, drives off", 0, 2}}) {
        SCOPED_TRACE(one.name);
        me->x = start.x;
        auto& below = instance_create<Fence>(me->x + 250 - 20 * one.drives, me->y);
        below.image_angle = one.angle;
        below.hs = one.drives;
        input_key('D', true);
        input_key(vk::shift, true);
        Body was = body();
        int leapt = 0;
        for (int i = 0; i < 120; ++i) {
            below.x += below.hs;
            steps(1);
            leapt += me->leaps();
            const Body now = body();
            EXPECT_LT(point_distance(was.shoulders, now.shoulders), 8) << i;
            EXPECT_LT(point_distance(was.head, now.head), 10) << i;
            EXPECT_LT(point_distance(was.feet, now.feet), 24) << i;
            was = now;
        }
        EXPECT_GT(leapt, 10);
        input_key('D', false);
        input_key(vk::shift, false);
        instance_destroy(below);
        seconds(1);
    }
}

TEST_F(PeopleTest, WhoPressesAgainstAFenceLeapsOverItAndNotAlongIt) {
    auto& fence = instance_create<Fence>(me->x + 60, me->y);
    fence.image_angle = 90;
    fence.image_xscale = 10;
    hold(1, 'D');
    ASSERT_LT(me->x, fence.x);
    hold(0.5, 'W', vk::shift);
    hold(1, 'D', 'W', vk::shift);
    EXPECT_GT(me->x, fence.x);
}

TEST_F(PeopleTest, WhoIsKeptFromGettingOutStandsStill) {
    me->walk_off(*me, me->position() + Vec2{200, 0});
    steps(5);
    me->stay_here();  // as at the edge of a shared picture
    steps(1);
    const double x = me->x;
    steps(30);
    EXPECT_EQ(me->x, x);
}

TEST_F(PeopleTest, NobodyStaysBetweenHousesForEver) {
    for (objAllPar& thing : instances_all<objAllPar>())
        if (&thing != me) instance_destroy(thing);
    const Vec2 start = me->position();
    const auto build = [&](Vec2 place, double angle, double length) {
        auto& house = instance_create<House>(start.x + place.x, start.y + place.y);
        house.image_angle = angle;
        house.image_xscale = length / house.sprite_width();
    };
    build({150, 0}, 90, 600);
    hold(6, 'D');
    EXPECT_LT(me->x, start.x + 150) << "one that he can walk round";
    me->x = start.x;
    me->y = start.y;
    build({-80, 180}, 90, 300);
    build({-80, -180}, 90, 300);
    build({0, 80}, 0, 600);
    build({0, -80}, 0, 600);
    civilian(start + Vec2{-80, 0});  // waits in the only gap
    hold(6, 'D');
    EXPECT_GT(me->x, start.x + 150);
}

TEST_F(PeopleTest, TheSeaIsEnteredByALeapAndLeftAtTheBank) {
    // From land over a cell of beach out to the sea.
    const WorldGrid& grid = world_grid();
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

    input_reset();
    hold(4, 'A');
    EXPECT_FALSE(me->swim);

    objVehiclePar& boat = put_vehicle(boat_jet, me->position(), 0);
    take_seat(*me, boat);
    leapt = false;
    for (int out = -100; out < 300; out += 5) {
        boat.x = cell_pos(found->i) + out;
        game_step();
        leapt |= me->leaps();
    }
    EXPECT_TRUE(me->onWater);
    EXPECT_FALSE(leapt) << "he keeps his seat";
}

TEST_F(PeopleTest, HitsTakeTheVestFirstAndPushAndKillOnce) {
    objCivilian& one = civilian(me->position() + Vec2{200, 0});
    one.armor = 2;
    const double hp = one.hp;
    EXPECT_TRUE(hit(one, 3, me).spent);
    EXPECT_EQ(one.armor, 0);
    EXPECT_EQ(one.hp, hp);
    EXPECT_GT(one.hsadd, 0);
    EXPECT_EQ(get(one.target), me);

    hit(one, 3, me);
    EXPECT_TRUE(one.off_its_feet());
    const double push = one.hsadd;
    hit(one, 3, me);
    EXPECT_EQ(one.hsadd, push) << "the dead feel nothing";

    const auto marks = [] {
        std::size_t count = 0;
        for (const auto& cell : decals().cells) count += cell.size();
        return count;
    };
    const std::size_t before = marks();
    const Ref<objHuman> body = one;
    seconds(3);
    EXPECT_FALSE(instance_alive(body));
    EXPECT_EQ(marks(), before + 5) << "a pool, legs, torso, the stain on it and head";
}

TEST_F(PeopleTest, ThePanelTellsHowMuchLifeIsLeft) {
    hit(*me, 5);
    steps(2);
    EXPECT_NEAR(hud()[0].hudHpP, 10.0 / 15, 1e-9);
    EXPECT_EQ(hud()[0].rim(), player_colour(0));
    EXPECT_GT(hud()[0].hudShake, 3);
    EXPECT_TRUE(hud()[0].lostTmr.running()) << "what was lost shows for a moment";
    EXPECT_EQ(hud()[0].lostFrom, 1);
    hit(*me, 5);
    steps(2);
    EXPECT_EQ(hud()[0].rim(), c_red);
    seconds(2);
    EXPECT_LT(hud()[0].hudShake, 0.1);
    EXPECT_FALSE(hud()[0].lostTmr.running());
    EXPECT_NEAR(me->hp, 5, 1e-9) << "nobody heals by waiting";
}

TEST_F(PeopleTest, ThePanelTellsWhatHeCarries) {
    me->wep = Weapon::pistol, me->wep2 = Weapon::uzi;
    me->ammo = 3, me->backup = 7, me->ammo2 = 5, me->backup2 = 9;
    me->armor = 2;
    me->item = {{{ItemId::grenade, 4}, {ItemId::vest, 1}}};
    me->itemCur = 1;
    steps(2);
    const PlayerHud& panel = hud()[0];
    EXPECT_EQ((std::array{panel.hudAmmo1, panel.hudBackup1, panel.hudItmCur, panel.hudItm[0].count}),
              (std::array{3, 7, 1, 4}));
    EXPECT_EQ(panel.hudWep1, static_cast<int>(Weapon::pistol));
    EXPECT_EQ(panel.hudWep2, static_cast<int>(Weapon::uzi));
    EXPECT_DOUBLE_EQ(panel.hudArmorP, 0.4);
    me->wep = Weapon::sawedOff, me->ammo = 56, me->backup = 168;
    steps(2);
    EXPECT_EQ((std::array{panel.hudAmmo1, panel.hudBackup1}), (std::array{7, 21})) << "shots, not pellets";
}

TEST_F(PeopleTest, OneInThreeHasMoneyOnHim) {
    constexpr int people = 60;
    for (int i = 0; i < people; ++i) hit(civilian(me->position() + Vec2{300, 0}), 100, me);
    EXPECT_NEAR(instance_number<objItemCash>(), people / 3, people / 8);
}

TEST_F(PeopleTest, KeysChooseTheNextThingAndTheOneBefore) {
    me->item = {{{ItemId::grenade, 1}, {ItemId::sonido, 1}, {ItemId::vest, 1}}};
    me->itemCur = 0;
    for (const auto& [key, chosen] : {std::pair{'3', 1}, {'3', 2}, {'3', 0}, {'2', 2}, {'2', 1}}) {
        hold(0.05, key);
        seconds(0.2);
        EXPECT_EQ(me->itemCur, chosen);
    }
}

TEST_F(PeopleTest, OnePressUsesOneThing) {
    me->wep = Weapon::pistol;
    const struct {
        std::array<ItemId, 2> carried;
        int chosen;
    } cases[] = {{{ItemId::grenade, ItemId::ammunition}, 1},
                 {{ItemId::ammunition, ItemId::sonido}, 0},
                 {{ItemId::vest, ItemId::grenade}, 0}};
    for (const auto& [carried, chosen] : cases) {
        me->backup = 0;
        me->armor = 0;
        me->item = {{{carried[0], 1}, {carried[1], 1}}};
        me->itemCur = chosen;
        hold(0.3, 'F');
        seconds(0.3);
        EXPECT_EQ(me->item[0].id, carried[static_cast<std::size_t>(1 - chosen)]) << "thrown by itself";
        hold(0.3, 'F');
        seconds(0.3);
        EXPECT_EQ(me->item[0].id, ItemId::none) << "its own press throws it";
        seconds(1);
    }
    me->item = {{{ItemId::shovel, 1}, {ItemId::grenade, 1}}};
    me->itemCur = 0;
    input_key('F', true);
    seconds(0.2);
    hold(0.1, '3');
    hold(0.3, 'F');
    EXPECT_EQ(me->item[1].id, ItemId::grenade) << "chosen while the key was down";
}

TEST_F(PeopleTest, AHitClosesTheMenuAndWhoFallsLeavesTheKeyOfHisCar) {
    hud()[0].hudMenuG = HudMenu::skills;
    hit(*me, 1);
    steps(3);
    EXPECT_EQ(hud()[0].hudMenuG, HudMenu::none);
    const objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{300, 0}, 0);
    me->carKey = car;
    hit(*me, 100);
    steps(3);
    EXPECT_EQ(instance_number<objItemCarKey>(), 1);
}

TEST_F(PeopleTest, WhoIsStunnedOrSitsStaysThere) {
    for (Countdown* holds : {&me->stunned, &me->sitTmr}) {
        const double from = me->x;
        *holds = 70;
        hold(1, 'D');
        EXPECT_NEAR(me->x, from, 1);
        hold(1, 'D');
        EXPECT_GT(me->x, from + 100);
        seconds(0.5);
    }
}

TEST_F(PeopleTest, WhoIsKnockedDownGetsUpAgain) {
    me->knock_down(90, 6, 15);
    seconds(0.1);
    EXPECT_TRUE(me->off_its_feet());
    me->wepEquip = false;
    hold(0.1, 'Q');
    seconds(4);
    EXPECT_TRUE(me->wepEquip) << "he asked for it on the ground";
    EXPECT_FALSE(me->off_its_feet());
    EXPECT_FALSE(me->sits());
    EXPECT_TRUE(me->canMove && me->canAim && me->canSwim && me->collide);
    const double from = me->x;
    hold(0.5, 'D');
    EXPECT_GT(me->x, from + 50);
    for (int falls = 0; falls < 4; ++falls) {
        const Vec2 place = me->position();
        me->knock_down(90, 6, 15);
        int lies = 0;
        while ((me->off_its_feet() || me->sits()) && lies < 999) steps(1), ++lies;
        EXPECT_NEAR(lies, 95, 25);
        EXPECT_NEAR(point_distance(place, me->position()), 265, 40);
    }
}

TEST_F(PeopleTest, OnlyAHeldKeyPullsWhoCantWalk) {
    objHuman& patient = civilian(me->position() + Vec2{30, 0});
    patient.cripple();
    input_key('E', true);
    steps(2);
    players()[0].held = 1000;  // and does not see that the key is let go
    input_key('E', false);
    seconds(1);
    players()[0].held = 0;
    seconds(1);
    EXPECT_TRUE(me->dragging.empty());

    hold(0.7, 'E');
    steps(2);
    EXPECT_EQ(get(me->dragging), &patient) << "also when the key is up again";
    const double from = patient.x;
    hold(1, 'A');
    EXPECT_LT(patient.x, from - 50) << "he comes along";
    hold(0.1, 'E');
    steps(2);
    EXPECT_TRUE(me->dragging.empty()) << "the next press lets go";
}

TEST_F(PeopleTest, LifeIsOverWithThePlayersPersonAndBeginsAgainInTheAir) {
    me->item[0].count = 1;
    hit(*me, me->hp - 1e-12);  // as little is left of sums of tenths
    seconds(1);
    ASSERT_TRUE(game_flow().allDead);
    steps(400);                  // until there is something to choose from
    input_key(vk::enter, true);  // "Retry"
    game_step();
    input_key(vk::enter, false);
    while (!instance_number<objHumanEject>()) game_step();
    EXPECT_FALSE(game_flow().allDead);
    auto& house = instance_create<House>(start_point().x, start_point().y);
    house.image_xscale = house.image_yscale = 2;
    steps(2);
    EXPECT_EQ(hud()[0].hudItm[0].count, 5) << "of those that he brings";
    EXPECT_EQ(hud()[0].hudHpP, 1);
    EXPECT_EQ(hud()[0].rim(), player_colour(0));
    EXPECT_EQ(hud().hudA, 1) << "the panels are back";
    EXPECT_EQ(instance_number<objHCorpse>(), 0) << "nobody lies beside himself";
    while (!instance_number<objHumanPlayer>()) game_step();
    seconds(2);
    EXPECT_FALSE(house.place_meeting(house.x, house.y, *get(players()[0].obj))) << "unseen under its roof";
}

TEST_F(PeopleTest, TheDeadLieBesideWhatIsSolid) {
    auto& wall = instance_create<House>(me->x + 120, me->y);
    objCivilian& dead = civilian(wall.position());
    dead.x = wall.x;
    dead.y = wall.y;
    leave_corpse(dead);
    for (objHCorpse& corpse : instances<objHCorpse>()) {
        EXPECT_LT(point_distance(corpse.position(), wall.position()), 70);
        for (std::size_t part = 1; part < corpse.parts.size(); ++part)
            EXPECT_FALSE(wall.collision_point(corpse.parts[part].x, corpse.parts[part].y, wall)) << part;
    }
}

TEST_F(PeopleTest, AFriendDropsInAsHimself) {
    players().count = 2;
    players()[1].obj = drop_player(1, me->position() + Vec2{200, 0});
    for (int i = 0; i < 600 && !is<objHumanPlayer>(*get(players()[1].obj)); ++i) game_step();
    const auto* person = as<objHumanPlayer>(get(players()[1].obj));
    ASSERT_TRUE(person);
    EXPECT_EQ(person->player, 1);
    EXPECT_NE(person->looks.headInd, me->looks.headInd);
    EXPECT_EQ(person->wep, Weapon::silencedPistol);
    EXPECT_EQ(person->item[0].count, 5);
}

TEST_F(PeopleTest, WhoPlaysOnReadsThatTheFallenComesBack) {
    auto& mate = instance_create<objHumanPlayer>(me->x + 200, me->y);
    human_extract(mate, human_load(1));
    players().count = 2;
    players()[1].obj = mate;
    const auto told_after = [](objHuman& falls) {
        text_boxes().stext.clear();
        hit(falls, 99);
        EXPECT_TRUE(falls.off_its_feet());
        return std::ranges::any_of(text_boxes().stext, [](const TextBox& box) {
            return box.text.ends_with("is back when all have died");
        });
    };
    EXPECT_TRUE(told_after(mate));
    EXPECT_FALSE(told_after(*me)) << "nobody plays on";
}

TEST_F(PeopleTest, RecordsKeepAPersonAndRefuseDamage) {
    HumanRecord record = new_human(human_enfo);
    EXPECT_TRUE(record.wep2 != Weapon::none && record.wep2 != record.wep);
    record.item[2] = {ItemId::ammunition, 3};
    record.quest = QuestKind::lostItem;
    record.escortNo = 2;
    record.hp = 2;
    const std::string text = human_to_text(record);
    const auto again = human_from_text(text);
    ASSERT_TRUE(again);
    EXPECT_EQ(human_to_text(*again), text);
    EXPECT_EQ(again->type, type_of<objGov>());

    human_extract(*me, *again);
    EXPECT_EQ(me->hp, 2);
    EXPECT_EQ(me->maxHp, record.maxHp);
    EXPECT_EQ(me->ammo, hwep(record.wep).magazine);
    EXPECT_EQ(me->backup2, hwep(record.wep2).backup);
    EXPECT_EQ(human_compress(*me).item[2].count, 3);

    for (const std::string& damaged :
         {std::string(), std::string("[1,2]"), text.substr(0, text.size() / 2), "{" + text + "}",
          "[" + text + "]", std::string(text).replace(text.find(','), 1, ",0,"),
          std::string(text).replace(text.find("\"Lost Item\""), 11, "0")})
        EXPECT_FALSE(human_from_text(damaged)) << damaged;
}
