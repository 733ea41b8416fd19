// What stands in streets and woods: what breaks it, and what it does then.
#include <gtest/gtest.h>

#include <map>

#include "combat/explosion.h"
#include "combat/strike.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "engine/names.h"
#include "engine/room.h"
#include "environment/crate.h"
#include "environment/explode_decor.h"
#include "environment/fence.h"
#include "environment/hydrant.h"
#include "environment/plants.h"
#include "environment/rock.h"
#include "environment/shroom.h"
#include "environment/street_light.h"
#include "environment/traffic_light.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "people/persons.h"
#include "players/action_probe.h"
#include "players/drops.h"
#include "players/profiles.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "whole_game.h"
#include "world/game_speed.h"

namespace {

// Whoever moves into things or shoots at them, and whatever a falling tree may hit.
struct Passer final : objAllPar {
    // Counts the blows and takes their damage, but never dies of them: hp may fall below zero.
    int hits = 0;
    bool spent = false;  // as a shot
    void hurt(GameObject& by) override { ++hits, hp -= by.dmg; }
    // Only notes the end and destroys nothing, so a test can still read the shot after strike.
    void death(GameObject&) override { spent = true; }
};

class StreetTest : public WholeGame {
protected:
    // Runs once for all tests here. Passer has to be a known type before a test can create one.
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Passer, objAllPar>("Passer", {.sprite = spr::crate_wood});
        street = add_room("street", {.width = 2000, .height = 2000});
    }
    // Runs before each test, and some tests call it again in a loop to begin with an empty street
    // and the same random numbers.
    void SetUp() override {
        random_fix(1);
        game_speed() = {};
        room_goto(street);
        steps(2);
    }

    // The base of person and shot too. It lies apart from the things under test, as most tests
    // call contact themselves and need no real collision.
    static Passer& vehicle(double speed, double x = 100, double y = 100) {
        auto& car = instance_create<Passer>(x, y);
        car.typeObj = TypeObj::vehicle;
        car.typePar = TypePar::solid;
        car.hs = car.spd = speed;
        return car;
    }
    static Passer& person(double speed) {
        Passer& someone = vehicle(speed);
        someone.typeObj = TypeObj::human;
        someone.typePar = TypePar::creature;
        return someone;
    }
    // It stands still where it is put and hits only when a test passes it to strike or hurt. Its
    // place says where the blow comes from: at x 400 it meets a thing at 500 from the left.
    static Passer& shot(double dmg, double x, double y) {
        Passer& bullet = vehicle(0, x, y);
        bullet.dmg = dmg;
        bullet.xprevious = x;
        bullet.yprevious = y;
        return bullet;
    }

    static inline RoomId street;
};

}  // namespace

// One thing gets up to three contacts in turn: a vehicle it must withstand, a person, and the
// vehicle that breaks it. The first two must leave it alive, since the last needs it.
TEST_F(StreetTest, RamsBreakWhatIsLightEnough) {
    struct Case {
        const char* type;
        double holds, breaks;  // speeds of a vehicle; 0: nothing breaks it
    };
    const Case cases[] = {{"objFloorDecor", 5, 5.01},  {"objHydrant", 5, 5.01}, {"objStreetLight", 6, 6.01},
                          {"objBasketGoal", 7.5, 7.6}, {"objCrate", 3, 3.01},   {"objFence", 0.5, 5.01},
                          {"objFenceTop", 0.5, 5.01},  {"objRoadLight", 50, 0}, {"objRock", 50, 0},
                          {"objRockBig", 50, 0},       {"objTreeTop", 50, 0}};
    for (const Case& one : cases) {
        const TypeId type = asset_get_index<TypeId>(one.type);
        // A Ref, unlike a plain reference, can still be asked whether the thing lives after a
        // contact has destroyed it.
        const Ref<GameObject> thing = static_cast<GameObject&>(instance_create(type, 500, 500));
        steps(2);
        get(thing)->contact(vehicle(one.holds));
        EXPECT_TRUE(instance_alive(thing)) << one.type;
        get(thing)->contact(person(4.5));
        EXPECT_TRUE(instance_alive(thing)) << one.type << " met by a person";
        // A contact at speed 0 would be that of a standing vehicle, so things that nothing breaks
        // stop here.
        if (one.breaks == 0) continue;
        get(thing)->contact(vehicle(one.breaks));
        EXPECT_FALSE(instance_alive(thing)) << one.type;
    }
}

TEST_F(StreetTest, NoPostHoldsAPlayerWhoDrivesGently) {
    for (const char* type : {"objStreetLight", "objRoadLight"}) {
        const Ref<GameObject> post =
            static_cast<GameObject&>(instance_create(asset_get_index<TypeId>(type), 500, 500));
        steps(2);
        // Turns anyone into the first player, lets him touch the post and tells whether it gave
        // way. Only the last of the three calls may say so, as the others still need the post.
        const auto meets = [&post](Passer& one) {
            one.player = 0;
            get(post)->contact(one);
            return !instance_alive(post);
        };
        EXPECT_FALSE(meets(person(5.5))) << type;
        EXPECT_FALSE(meets(vehicle(2))) << type << ", parking";
        // The player's car breaks at 5 what others don't: the test above lets a street light stand
        // at 6 and a road light at 50.
        EXPECT_TRUE(meets(vehicle(5))) << type;
    }
    const Ref<objRock> stone = instance_create<objRock>(500, 500);
    // At 2, the speed at which both posts stood, a rock must already give way to a player, though
    // it holds against others at 50.
    Passer& car = vehicle(2);
    car.player = 0;
    get(stone)->contact(car);
    EXPECT_FALSE(instance_alive(stone)) << "nor a small stone, beside which he may be stuck";
}

TEST_F(StreetTest, EachThingWithstandsItsShotsAndLeavesWhatItIsMadeOf) {
    struct Case {
        const char* type;
        int withstands;  // shots of 1
        // Resource::count is no kind of pickup, so a row without this must leave nothing: any
        // piece found fails.
        Resource leaves = Resource::count;
        int least = 0, most = 0;
        bool metal = false;
    };
    const Case cases[] = {{"objCrate", 6, Resource::itmTools, 1, 3},
                          {"objCrate", 16, Resource::itmTools, 1, 3, true},
                          {"objRock", 15, Resource::itmStone, 2, 3},
                          {"objTreeFloor", 50, Resource::itmWood, 3, 3},
                          {"objTreeTop", 20},
                          {"objFence", 6},
                          {"objHydrant", 5},
                          {"objStreetLight", 2},
                          {"objFloorDecor", 2},
                          {"objBasketGoal", 2}};
    // Twelve runs for each row, as i / 12 stays the same that long: 0 to 11 are the wooden crate,
    // 12 to 23 the metal one. Each run has its own random numbers, to try the range from least to
    // most.
    for (int i = 0; i < 12 * static_cast<int>(std::size(cases)); ++i) {
        const Case& one = cases[i / 12];
        SCOPED_TRACE(one.type);
        // Empties the street, so that the pickups counted below come from this run alone. As it
        // also fixes the random numbers to 1, random_fix(i) has to come after it.
        SetUp();
        random_fix(i);
        const Ref<GameObject> thing =
            static_cast<GameObject&>(instance_create(asset_get_index<TypeId>(one.type), 500, 500));
        // Changed before the first steps of the crate. The metal one takes 16 shots where the
        // wooden one takes 6.
        if (one.metal) as<objCrate>(get(thing))->typ = CrateKind::metal;
        steps(2);
        int shots = 0;
        // The limit of 100 ends the loop for a thing that never breaks, and the count then fails
        // against withstands.
        for (; instance_alive(thing) && shots < 100; ++shots) {
            // A new shot each time, since spent stays true once it is set.
            Passer& bullet = shot(1, 400, 500);
            strike(bullet, *get(thing));
            EXPECT_TRUE(bullet.spent) << "it flies no further";
        }
        EXPECT_EQ(shots, one.withstands);
        int left = 0;
        for (const ResourcePickup& piece : instances<ResourcePickup>()) {
            EXPECT_EQ(piece.kind.id, one.leaves);
            // Adds up amounts, not pieces: three pickups of 1 and one of 3 are the same to this
            // test.
            left += piece.getam;
            EXPECT_LT(point_distance(piece.position(), {500, 500}), 120);
        }
        EXPECT_GE(left, one.least);
        EXPECT_LE(left, one.most);
        EXPECT_EQ(instance_number<objLight>(), 0) << "it went out";
    }
}

TEST_F(StreetTest, LampsShineUntilTheyBreak) {
    auto& lamp = instance_create<objStreetLight>(500, 500);
    steps(2);
    EXPECT_GT(lamp.brightness(), 0.5);
    EXPECT_EQ(instance_number<objLight>(), 1);
    // After this blow the lamp is no longer touched; whether it went out shows in the number of
    // lights.
    strike(shot(9, 400, 500), lamp);
    EXPECT_EQ(instance_number<objLight>(), 0);
}

TEST_F(StreetTest, WhoeverBreaksSomethingIsCredited) {
    for (const auto& [type, deed] : {std::pair{"objTreeTop", Stat::treesFallen},
                                     {"objRock", Stat::rocksSmashed},
                                     {"objRockBig", Stat::rocksSmashed}}) {
        // Sets the counts back before each type, so that both rocks, which share one count, can
        // each expect exactly 1.
        prof_init();
        // A damage of 100 fells each of them at once, so there is one deed and one culprit.
        Passer& bullet = shot(100, 400, 500);
        bullet.player = 1;
        strike(bullet, static_cast<GameObject&>(instance_create(asset_get_index<TypeId>(type), 500, 500)));
        // The slot is also the expected count: the shot belongs to player 1, so slot 0 must have 0
        // and slot 1 must have 1.
        for (const int slot : {0, 1}) EXPECT_EQ(profile_of(slot).profStat[deed], slot) << type;
    }
    // Profiles outlive the room, so the deeds are cleared for the tests that follow.
    prof_init();
}

TEST_F(StreetTest, ATreeFallsAwayFromTheBlowAndItsCrownHitsOnce) {
    auto& tree = instance_create<objTreeTop>(500, 500);
    steps(2);
    // 19 of the 20 that a tree withstands. The next shot of 1 fells it, and a trunk takes the
    // place of the standing tree.
    tree.hurt(shot(19, 400, 500));
    EXPECT_EQ(instance_number<objTreeTop>(), 1);
    tree.hurt(shot(1, 400, 500));
    EXPECT_EQ(instance_number<objTreeTop>(), 0);
    ASSERT_EQ(instance_number<objTreeFloor>(), 1);
    const Ref<objTreeFloor> trunk = *instances<objTreeFloor>().begin();
    // The blow came from the left, so the tree falls to the right, which is angle 0.
    EXPECT_NEAR(get(trunk)->image_angle, 0, 0.001);

    // The first lies 180 pixels along the line of the fall, the second 150 on the other side of
    // the stump, the third as far along as the first but 90 beside the line.
    Passer &below = vehicle(0, 680, 500), &behind = vehicle(0, 350, 500), &aside = vehicle(0, 680, 590);
    int falls = 0;
    while (below.hits == 0 && falls < 999) steps(1), ++falls;
    EXPECT_NEAR(falls, 71, 5) << "one can still run";
    // Time enough for a second blow, if the crown gave one while it lies there: the counts below
    // must still be 1.
    steps(60);
    EXPECT_EQ(aside.hits, 1) << "its crown is wide";
    EXPECT_EQ(below.hits, 1);
    // Whoever stands behind is never hit and so shows the full health, from which the crown takes
    // 10.
    EXPECT_EQ(below.hp, behind.hp - 10);
    EXPECT_EQ(behind.hits, 0);
    EXPECT_NEAR(get(trunk)->image_xscale, 2.5 * 70, 10);

    Passer& climber = person(2);
    get(trunk)->contact(climber);
    EXPECT_EQ(climber.moveM, 0.6);
    get(trunk)->hurt(shot(50, 400, 500));
    EXPECT_FALSE(instance_alive(trunk));
}

TEST_F(StreetTest, ARingWarnsThePlayerBelowAFallingTree) {
    // Player 0 stands either 150 pixels in front of the tree or 150 behind it; only in front may a
    // ring appear.
    for (const bool stands_there : {true, false}) {
        SetUp();
        players()[0].obj = vehicle(0, stands_there ? 650 : 350, 500);
        auto& tree = instance_create<objTreeTop>(500, 500);
        steps(2);
        tree.hurt(shot(20, 400, 500));
        steps(3);
        ASSERT_EQ(instance_number<objFadeEfFloor>() > 0, stands_there);
        // The ring marks the place where the crown comes down and not the player at 650: 500 + 175
        // = 675, with the same 175 that the trunk measures in the test above.
        for (const objFadeEfFloor& ring : instances<objFadeEfFloor>()) EXPECT_NEAR(ring.x, 675, 1);
        // With the 3 steps before, this is longer than the fall, which takes about 71.
        steps(120);
        EXPECT_EQ(instance_number<objFadeEfFloor>(), 0) << "it lies";
    }
    // The players outlast the room, so the link to a Passer in it must not stay behind.
    players()[0].obj = nullptr;
}

TEST_F(StreetTest, ATreeFallsBackFromWhatStandsInItsWay) {
    auto& tree = instance_create<objTreeTop>(500, 500);
    // The rock is 100 pixels to the right, where the tree would fall after this blow, so it goes
    // to 180 instead.
    instance_create<objRockBig>(600, 500);
    steps(2);
    tree.hurt(shot(20, 400, 500));
    EXPECT_NEAR((*instances<objTreeFloor>().begin()).image_angle, 180, 0.001);
}

// The first barrel burns from its first hit. After 12 + 85 = 97 steps it still stands, and after
// 102 it is gone. Had the second hit started the time anew, only 90 steps would have passed since
// then. Its neighbour, 100 pixels away, goes sooner: it stands at 104 and is gone by 116.
TEST_F(StreetTest, ABarrelSetsOffTheNextAndItsBreakerIsToBlame) {
    auto &first = instance_create<objExplodeDecor>(500, 500),
         &next = instance_create<objExplodeDecor>(600, 500);
    const Ref<objExplodeDecor> both[] = {first, next};
    steps(2);
    Passer& culprit = person(0);
    Passer& bullet = shot(1, 400, 500);
    // Whom the shot belongs to must pass through the first explosion to the next barrel, whose
    // shooter is compared below.
    bullet.shooter = culprit;
    first.hurt(bullet);
    steps(12);
    EXPECT_TRUE(instance_alive(both[0]));
    first.hurt(bullet);
    steps(85);
    EXPECT_TRUE(instance_alive(both[0])) << "burns first, so that one can run";
    first.hurt(bullet);  // which puts nothing off
    steps(5);
    EXPECT_FALSE(instance_alive(both[0]));
    steps(2);
    ASSERT_TRUE(instance_alive(both[1]));
    EXPECT_EQ(get(next.shooter), &culprit);
    steps(12);
    EXPECT_FALSE(instance_alive(both[1]));
}

TEST_F(StreetTest, ABarrelBurstsWhenItIsRammed) {
    // 7 is withstood and 8 is not. The ramming vehicle is created far off at 100, so only the one
    // beside, 40 pixels away, feels the blast.
    for (const double speed : {7, 8}) {
        auto& barrel = instance_create<objExplodeDecor>(500, 500);
        const Ref<objExplodeDecor> standing = barrel;
        const Passer& beside = vehicle(0, 540, 500);
        const double whole = beside.hp;
        barrel.contact(vehicle(speed));
        steps(94);
        EXPECT_EQ(instance_alive(standing), speed == 7);
        EXPECT_EQ(whole - beside.hp, speed == 7 ? 0 : 30);
        // Removes the barrel that withstood 7, so that the second round has only its own.
        instance_destroy(standing);
    }
}

TEST_F(StreetTest, ATankBurstsAllAroundAndFarther) {
    auto& tank = instance_create<objExplodeDecor>(500, 500);
    tank.explos = 4;
    tank.explosDsAdd = 16;
    // Sets off the explosion in the next step, with no need to hit the tank and wait while it
    // burns.
    tank.set_alarm(0, 1);
    steps(1);
    // Keyed by the rounded distance: two explosions equally far away would share an entry, so a
    // size of 4 shows four different distances. Each lies 16 farther out, and the direction makes
    // a quarter turn from 32 to 48 and a half turn from 32 to 64.
    std::map<double, double> away;  // and in which direction
    for (const objExplosion& one : instances<objExplosion>())
        away[std::round(point_distance(one.position(), {500, 500}))] =
            point_direction({500, 500}, one.position());
    ASSERT_EQ(away.size(), 4U);
    EXPECT_NEAR(std::abs(angle_difference(away.at(32), away.at(48))), 90, 1);
    EXPECT_NEAR(std::abs(angle_difference(away.at(32), away.at(64))), 180, 1);
}

TEST_F(StreetTest, AFenceIsVaultedAndBreaksOnce) {
    auto& fence = instance_create<objFence>(500, 500);
    EXPECT_TRUE(fence.typeJumpOver);
    steps(2);
    fence.contact(vehicle(1));
    // Damage goes by speed without its sign: 6 - 1 - 3 leaves 2, where a signed speed would have
    // added 3.
    fence.contact(vehicle(-3));
    EXPECT_EQ(fence.hp, 2) << "backward, too";
    EXPECT_TRUE(instance_alive(fence));
    fence.contact(vehicle(9));
    // No step lies between the two contacts, so this one meets a fence that has just broken and
    // must not scatter pieces again.
    fence.contact(vehicle(9));
    EXPECT_EQ(instance_number<objFadeEfGround>(), 1) << "pieces";

    // The syndicate's withstand vehicles, and hold shots against those who fired them.
    auto& guarded = instance_create<objFence>(500, 700);
    // This alone keeps a vehicle at 20 from doing harm; shots still count, as 40 - 5 = 35 shows
    // below.
    guarded.vehicleColBreak = false;
    guarded.syndi = true;
    guarded.hp = 40;
    guarded.contact(vehicle(20));
    EXPECT_EQ(guarded.hp, 40);
    guarded.hurt(shot(5, 400, 700));
    EXPECT_EQ(guarded.hp, 35);
    for (const bool syndi : {false, true}) {
        // A new attacker each round, so that no time left from an earlier one can be mistaken for
        // this one's. Only the fence with syndi set may start it.
        auto& attacker = instance_create<objCivilian>(900, 900);
        guarded.syndi = syndi;
        Passer& bullet = shot(1, 400, 700);
        bullet.shooter = attacker;
        strike(bullet, guarded);
        EXPECT_EQ(attacker.syndiEnemy.running(), syndi);
    }
}

TEST_F(StreetTest, PlantsHideWhoIsLowEnough) {
    for (const char* type : {"objBush", "objBushFruit", "objWheat"}) {
        auto& plant = static_cast<GameObject&>(instance_create(asset_get_index<TypeId>(type), 500, 500));
        // Both are new for each plant, so that cover given by the last one doesn't count. A bush
        // hides person and car, wheat only the person.
        GameObject &hider = instance_create<objCivilian>(900, 900),
                   &car = instance_create<objCarPlain>(900, 1200);
        plant.contact(hider);
        plant.contact(car);
        EXPECT_TRUE(hider.acting().cover.hides()) << type;
        EXPECT_EQ(car.acting().cover.hides(), !is<objWheat>(plant)) << type;
        instance_destroy(plant);
    }
}

TEST_F(StreetTest, WheatHidesAndOnlyABlastFlattensIt) {
    auto& wheat = instance_create<objWheat>(500, 500);
    const Ref<objWheat> standing = wheat;
    steps(2);
    Passer& someone = person(2);
    Passer& car = vehicle(5);
    for (Passer* one : {&someone, &car}) {
        wheat.contact(*one);
        EXPECT_EQ(one->moveM, 0.6);
    }
    // A shot of 100 does nothing; the same one flattens the wheat once explosion is set. So the
    // kind of blow decides, not its strength.
    Passer& bullet = shot(100, 400, 500);
    wheat.hurt(bullet);
    EXPECT_TRUE(instance_alive(standing));
    EXPECT_TRUE(instance_alive(bullet)) << "it flies on";
    bullet.explosion = true;
    wheat.hurt(bullet);
    EXPECT_FALSE(instance_alive(standing));
}

TEST_F(StreetTest, MushroomsPushPeopleAsideAndAreCrushedByVehicles) {
    auto& shroom = instance_create<objShroom>(500, 500);
    const Ref<objShroom> standing = shroom;
    steps(2);
    Passer& someone = person(2);
    for (const double side : {0, 90, 180, 270}) {
        // Stands 20 pixels from the middle on the given side. Y grows downward, hence the minus:
        // for 90 that is 500 and 480, straight above.
        someone.x = 500 + 20 * dcos(side), someone.y = 500 - 20 * dsin(side);
        // Cleared so that each side shows its own push and not the sum of those before.
        someone.hsadd = someone.vsadd = 0;
        shroom.contact(someone);
        // Read as a way from the origin, the push must point to the side where the person stands,
        // away from the mushroom.
        EXPECT_NEAR(angle_difference(point_direction({}, {someone.hsadd, someone.vsadd}), side), 0, 1);
        EXPECT_NEAR(std::hypot(someone.hsadd, someone.vsadd), 2, 0.1);
    }
    shroom.contact(vehicle(0.5));
    EXPECT_TRUE(instance_alive(standing));
    shroom.contact(vehicle(0.6));
    EXPECT_FALSE(instance_alive(standing));
}

TEST_F(StreetTest, AFruitHealsOneWhoIsHurt) {
    auto& bush = instance_create<objBushFruit>(500, 500);
    Passer& someone = person(0);
    someone.maxHp = 10;
    const auto pick = [&] {
        // A new probe for each try, as actionUsed would stay true from the last one.
        auto& probe = instance_create<objPlayerAction>(0, 0);
        bush.use(someone, probe);
        return probe.actionUsed;
    };
    someone.hp = 10;
    EXPECT_TRUE(pick()) << "nobody eats without need, but the bush answers";
    EXPECT_TRUE(bush.hasFruit);
    for (const double hp : {4, 8}) {
        bush.hasFruit = true;
        someone.hp = hp;
        EXPECT_TRUE(pick());
        // A fruit gives 3 but no more than maxHp: 4 becomes 7, and 8 becomes 10 instead of 11.
        EXPECT_EQ(someone.hp, std::min(hp + 3, 10.0));
        // The first pick took the fruit, so the bush no longer answers until hasFruit is set
        // again.
        EXPECT_FALSE(pick());
    }
}

TEST_F(StreetTest, AHydrantIsClosedThenSpoutsThenBreaks) {
    const auto splashes = [] { return instance_number<objFadeEfHigh>(); };
    auto& hydrant = instance_create<objHydrant>(500, 500);
    steps(30);
    // However fast a person is, he opens nothing, and a vehicle must be faster than 2.5.
    hydrant.contact(person(9));
    hydrant.contact(vehicle(2.5));
    EXPECT_FALSE(hydrant.open());
    EXPECT_EQ(splashes(), 0);

    hydrant.contact(vehicle(2.6));
    EXPECT_TRUE(hydrant.open());
    steps(100);
    EXPECT_GT(splashes(), 0) << "still";

    // Counted just before the hydrant breaks, at 4 + 1 = 5 damage, so that the one mark added
    // afterwards comes from the breaking.
    const std::size_t marks = decals().at(0, 0).size();
    hydrant.hurt(shot(4, 400, 500));
    EXPECT_TRUE(instance_alive(hydrant));
    hydrant.hurt(shot(1, 400, 500));
    EXPECT_FALSE(instance_alive(hydrant));
    EXPECT_EQ(decals().at(0, 0).size(), marks + 1);
    // Long enough for the last splashes to fade, so any still there would mean that water keeps
    // coming.
    steps(100);
    EXPECT_EQ(splashes(), 0);
}

TEST_F(StreetTest, ABigRockBreaksIntoSmallOnesThatAreCracked) {
    auto& rock = instance_create<objRockBig>(500, 500);
    rock.hurt(shot(49, 400, 500));
    steps(3);
    EXPECT_EQ(instance_number<objRock>(), 0);
    rock.hurt(shot(1, 400, 500));
    // Comes in the same step as the blow that broke the rock at 49 + 1 = 50. It must not break it
    // again, which would leave eight small ones instead of four.
    rock.hurt(shot(1, 400, 500));
    steps(3);
    EXPECT_EQ(instance_number<objRockBig>(), 0);
    ASSERT_EQ(instance_number<objRock>(), 4);
    for (const objRock& small : instances<objRock>()) EXPECT_GE(small.image_index, 3);
}

TEST_F(StreetTest, ACrossingNeverLetsBothRoadsGo) {
    auto& crossing = instance_create<objRoadLightC>(500, 500);
    crossing.r = crossing.l = crossing.u = crossing.d = true;
    steps(3);
    ASSERT_EQ(instance_number<objRoadBlock>(), 4);
    ASSERT_EQ(instance_number<objLightPlx>(), 2);

    // Steps in which both lines of a road are open, counted for each of the two roads.
    int turns[2] = {0, 0};
    std::map<double, int> greens;  // of each head
    for (int i = 0; i < 1200; ++i) {
        game_step();
        // Index 1 is the road whose lines have an image_angle of 90, index 0 the other. Each has
        // two lines, so 2 means that the whole road may go.
        int open[2] = {0, 0}, green = 0;
        for (const objRoadBlock& line : instances<objRoadBlock>())
            open[line.image_angle == 90] += line.typePar == TypePar::roadblock1;
        for (const objLightPlx& light : instances<objLightPlx>()) green += light.image_blend == c_lime;
        for (const objRoadLight& head : instances<objRoadLight>()) {
            const int lines = open[head.image_angle == 180];  // of the road that sees it
            greens[head.image_angle] += head.shown() == c_lime;
            // Green needs both lines open and red needs both shut. For any other colour lines is
            // compared with itself, so the change between them may be in any state.
            ASSERT_EQ(lines, head.shown() == c_lime ? 2 : head.shown() == c_red ? 0 : lines) << "step " << i;
        }
        ASSERT_LE(green, 1) << "step " << i;
        ASSERT_FALSE(open[0] && open[1]) << "step " << i;
        for (const int road : {0, 1}) turns[road] += open[road] == 2;
    }
    for (objRoadLight& head : instances<objRoadLight>()) strike(shot(50, head.x, head.y), head);
    EXPECT_EQ(instance_number<objRoadLight>(), 2) << "only blasts break it";
    for (objRoadLight& head : instances<objRoadLight>()) {
        Passer& blast = shot(50, head.x, head.y);
        blast.explosion = true;
        strike(blast, head);
    }
    EXPECT_EQ(instance_number<objRoadLight>(), 0);
    for (const auto& [head, green] : greens) EXPECT_GT(green, 300) << head;
    // Of 1200 steps about 480 belong to one road and 524 to the other. In the remaining 196 or so
    // neither is wholly open, which lets the crossing clear.
    EXPECT_NEAR(turns[0], 480, 10);
    EXPECT_NEAR(turns[1], 524, 10);
}
