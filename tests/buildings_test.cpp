// Houses that are shot at, furnished and built.
#include <gtest/gtest.h>

#include "effects/camera.h"
#include "effects/lights.h"
#include "effects/particle_emitter.h"
#include "environment/street_light.h"
#include "making/buildings/blueprints.h"
#include "people/entrance.h"
#include "people/human.h"
#include "players/profiles.h"
#include "sprites/world.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/generation.h"

namespace {

// An empty place, in view.
class Buildings : public WholeGame {
protected:
    void SetUp() override { middle = start_in_yard().position(); }

    static void hit(objBuild& house, double damage, bool blast, GameObject* by = nullptr) {
        GameObject& shot = instance_create<GameObject>(house.x, house.y);
        shot.shooter = by;
        shot.player = by ? by->player : static_cast<signed char>(-1);
        shot.dmg = damage;
        shot.explosion = blast;
        house.hurt(shot);
    }

    Vec2 middle;
};

constexpr BuildingLooks offices{.sprite = spr::build_office_1, .layers = 6, .angle = 0};

}  // namespace

TEST_F(Buildings, FallStoreyByStorey) {
    auto& house = put_building<objBuildPlain>(middle, offices);
    auto& lamp = instance_create<objLightPlx>(middle.x, middle.y);
    lamp.plx = 0.2;
    house.attach(lamp);
    const Ref<objBuild> standing = house;
    const Ref<Instance> shining = lamp;

    hit(house, 10, false);  // bullets count half: a third of a storey each
    hit(house, 10, false);
    steps(5);
    EXPECT_EQ(house.layers, 6);
    hit(house, 10, false);
    steps(1);
    EXPECT_EQ(house.layers, 5);
    EXPECT_EQ(house.slices.size(), 5u);
    EXPECT_EQ(house.slices.front().ind, 1);
    EXPECT_EQ(house.slices.back().ind, 2);
    EXPECT_NEAR(lamp.plx, 0.17, 0.001);

    hit(house, 30, true);  // two more, one after the other
    steps(12);
    EXPECT_EQ(house.layers, 4);
    steps(10);
    EXPECT_EQ(house.layers, 3);
    hit(house, 60, true);
    steps(40);
    EXPECT_FALSE(instance_alive(standing));
    EXPECT_FALSE(instance_alive(shining));
}

TEST_F(Buildings, WhoRazesOneAnswersForIt) {
    prof_init();
    objHuman& me = *as<objHuman>(get(players()[0].obj));
    me.player = 1;
    for (const bool guarded : {false, true}) {
        auto& house = put_building<objBuildPlain>(middle + Vec2{500, 0}, offices);
        house.syndi = guarded;
        me.syndiEnemy = 0;
        hit(house, 200, true, &me);
        EXPECT_EQ(me.syndiEnemy.running(), guarded);
        steps(60);
    }
    EXPECT_EQ(profile_of(1).profStat[Stat::structuresRazed], 2);
    EXPECT_EQ(profile_of(0).profStat[Stat::structuresRazed], 0);
    prof_init();
}

TEST_F(Buildings, OnlyPlayersRazeTheShopsThatTheyNeed) {
    auto& officer = instance_create<GameObject>(0, 0);
    const Ref<objBuild> kitchen = put_building<objRestau>(middle, {.layers = 4}),
                        home = put_building<objBuildPlain>(middle + Vec2{500, 0}, {.layers = 4});
    for (GameObject* by : {&officer, static_cast<GameObject*>(nullptr)})
        for (const Ref<objBuild> house : {kitchen, home})
            if (get_alive(house)) hit(*get(house), 200, true, by);
    steps(60);
    EXPECT_FALSE(instance_alive(home));
    ASSERT_TRUE(instance_alive(kitchen));
    EXPECT_EQ(get(kitchen)->layers, 2) << "it has suffered";
    hit(*get(kitchen), 15, true, get(players()[0].obj));
    steps(60);
    EXPECT_FALSE(instance_alive(kitchen));
}

TEST_F(Buildings, LampsAtTheWallsFallWithTheHouse) {
    auto& house = put_building<objBuildPlain>(middle, offices);
    const Rect walls = house.bbox();
    const Ref<Instance> at_the_wall = instance_create<objStreetLight>(walls.right + 4, middle.y),
                        at_the_street = instance_create<objStreetLight>(walls.right + 60, middle.y);
    hit(house, 60, true);
    steps(30);
    EXPECT_GT(house.battered(), 0.5);
    EXPECT_TRUE(instance_alive(at_the_wall));
    hit(house, 30, true);
    steps(40);
    EXPECT_FALSE(instance_alive(at_the_wall));
    EXPECT_TRUE(instance_alive(at_the_street));
}

// From close by it leans out further.
TEST_F(Buildings, TheRoofOfAFallingOneSmokes) {
    objCamera& eye = *camera();
    eye.zoom = eye.zoomG = 0.5;
    auto& house = put_building<objBuildPlain>(eye.position() + Vec2{200, 0}, offices);
    const double roof = house.x + (house.x - eye.x) * house.layerDisM * 5 / 0.5;
    hit(house, 15, true);
    steps(1);
    EXPECT_EQ(house.layers, 5);
    int clouds = 0;
    for (const objPartEmit& cloud : instances<objPartEmit>())
        if (cloud.psys == &particle_systems().psAbove) {
            ++clouds;
            EXPECT_NEAR(cloud.out.x, roof, 10);
        }
    EXPECT_EQ(clouds, 1);
}

TEST_F(Buildings, ApartmentsHaveADoorAndAYard) {
    BuildingLooks looks = offices;
    looks.sprite = spr::build_apartment_1;
    looks.blueprint = &bp_appartment;
    auto& house = put_building<objBuildTall>(middle, looks);
    steps(2);
    int doors = 0;
    for (const objEntrance& door : instances_all<objEntrance>())
        if (get_alive(door.owner) == &house) {
            ++doors;
            EXPECT_EQ(door.image_angle, wrap_angle(house.image_angle));
            const Vec2 out = door.position() - house.position();
            EXPECT_NEAR(point_distance(door.position(), house.position()), 80, 12);
            EXPECT_NEAR(angle_difference(point_direction({}, out), door.image_angle), 0, 1);
        }
    EXPECT_EQ(doors, 1);
    EXPECT_GE(collision_circle_list<objAllPar>(middle.x, middle.y, 200).size(), 2u);
    const int all = instance_number<objEntrance>();
    instance_destroy(house);
    EXPECT_EQ(instance_number<objEntrance>(), all - 1);  // nobody comes out of the rubble
}

TEST_F(Buildings, OrderedOnesAreSolidWhenTheyAreFinished) {
    auto& house = put_building<objBuildPlain>(middle, offices);
    const Color roof = house.image_blendTop;
    const double height = house.layerDisM;
    house.constructed = false;
    house.start_construction();
    EXPECT_FALSE(house.typeCollision);
    EXPECT_LT(house.layerDisM, height / 2) << "it has to rise";
    EXPECT_EQ(house.slices.back().ind, 0) << "no roof yet";
    house.finish_construction();
    EXPECT_TRUE(house.typeCollision && house.constructed);
    EXPECT_EQ(house.slices.back().col, roof);
    EXPECT_EQ(house.layerDisM, height);
}
