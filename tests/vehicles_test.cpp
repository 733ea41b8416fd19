// Vehicles in the real game, on an emptied world: they drive alike at every frame rate, carry their crews,
// and take damage.
#include <gtest/gtest.h>

#include <cmath>

#include "engine/input.h"
#include "engine/room.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "vehicles/motorbike.h"
#include "vehicles/parking.h"
#include "vehicles/traffic.h"
#include "vehicles/wreck.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"

namespace {

struct Wall : objAllPar {};
struct Shot : GameObject {
    bool spent = false;
    void death(GameObject&) override { spent = true; }
};

class VehiclesTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Wall, objAllPar>("VehicleTestWall", {.sprite = spr::px_centre});
        add_type<Shot, GameObject>("VehicleTestShot");
    }
    static void TearDownTestSuite() {
        game_end();
        game_step();
    }
    void SetUp() override { begin(60); }
    void TearDown() override {
        game_speed() = {};
        fastStart = false;
    }

    // Nothing is left of the world but its ground, and the player stands on it.
    void begin(double hz, int count = 1) {
        random_fix(3);
        input_reset();
        game_speed().set_hz(hz);
        fastStart = true;
        choose_players(count == 1 ? std::vector{keyboard_and_mouse} : std::vector{keyboard_and_mouse, 0});
        for (Player& player : players()) player.obj = nullptr;
        start_game("world");
        for (int i = 0; i < 3000 && !as<objHuman>(get(players()[0].obj)); ++i) game_step();
        me = as<objHuman>(get(players()[0].obj));
        ASSERT_TRUE(me);
        for (objAllPar& thing : instances_all<objAllPar>())
            if (thing.player < 0) instance_destroy(thing);
        for (int i = 0; i < world_grid().gridSz; ++i)
            for (int j = 0; j < world_grid().gridSz; ++j) {
                world_grid().at(i, j).floorEf = FloorEf::asphalt;
                world_grid().at(i, j).water = world_grid().at(i, j).syndi = false;
                world_grid().at(i, j).biomeSpawn = nullptr;
            }
        traffic().civCarMax = 0;
        me->exitVeh = false;
    }
    static void steps(int count) {
        while (count-- > 0) game_step();
    }
    static void seconds(double time) { steps(static_cast<int>(std::lround(time * game_speed().hz))); }

    objVehiclePar& car_for_me(const VehicleKind& kind = car_adel, double angle = 0) {
        objVehiclePar& car = put_vehicle(kind, me->position() + Vec2{0, 60}, angle);
        steps(1);
        hum_enterveh(*me, car);
        for (int i = 0; i < 200 && car.human.empty(); ++i) game_step();
        EXPECT_EQ(get(players()[0].obj), &car);
        return car;
    }
    static void wall(double left, double top, double width, double height) {
        auto& one = instance_create<Wall>(left + width / 2, top + height / 2);
        one.image_xscale = width;
        one.image_yscale = height;
    }

    objHuman* me = nullptr;
};

}  // namespace

TEST_F(VehiclesTest, CarsDriveAlikeAtEveryFrameRate) {
    struct Drive {
        double speed, way, turned, drifted, stopped;
    };
    const auto measure = [&](double hz) {
        begin(hz);
        objVehiclePar& car = car_for_me();
        const double from = car.x;
        Drive drive{};
        input_key('W', true);
        seconds(1.5);
        drive.speed = car.spd;
        drive.way = car.x - from;
        input_key('D', true);
        seconds(0.5);
        drive.turned = angle_difference(0, car.dir);
        input_key(vk::space, true);
        seconds(0.5);
        drive.drifted = angle_difference(-drive.turned, car.image_angle);
        input_key('D', false);
        input_key(vk::space, false);
        input_key('W', false);
        const Vec2 here = car.position();
        input_key('S', true);
        for (int i = 0; i < 1000 && car.spd > 0; ++i) game_step();
        drive.stopped = point_distance(here, car.position());
        return drive;
    };
    const Drive usual = measure(60);
    EXPECT_NEAR(usual.speed, 9, 0.2);
    EXPECT_GT(usual.turned, 40);
    EXPECT_GT(usual.drifted, 50) << "the handbrake turns it further";
    for (const double hz : {30, 144}) {
        const Drive drive = measure(hz);
        EXPECT_NEAR(drive.speed, usual.speed, 0.05) << hz;
        EXPECT_NEAR(drive.way, usual.way, usual.way * 0.02) << hz;
        EXPECT_NEAR(drive.turned, usual.turned, 3) << hz;
        EXPECT_NEAR(drive.drifted, usual.drifted, 8) << hz;
        EXPECT_NEAR(drive.stopped, usual.stopped, usual.stopped * 0.1) << hz;
    }
}

// Whatever the direction, a parked car flies off along the blow, and both are the worse for it.
TEST_F(VehiclesTest, WhoIsRammedIsThrownAlong) {
    for (const double way : {0, 90, 180, 270}) {
        objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 300}, way);
        objVehiclePar& parked = put_vehicle(car_adel, car.position() + polar(300, way), way + 90);
        steps(2);
        const Vec2 stood = parked.position();
        car.spd = 10;
        steps(60);
        const Vec2 moved = parked.position() - stood;
        EXPECT_GT(moved.x * dcos(way) - moved.y * dsin(way), 50) << way;
        EXPECT_LT(parked.hp, parked.maxHp - 1) << way;
        EXPECT_LT(car.hp, car.maxHp) << way;
        EXPECT_FALSE(parked.dents.empty()) << way;
        EXPECT_LT(car.spd, 8) << way;
        instance_destroy(car);
        instance_destroy(parked);
    }
}

TEST_F(VehiclesTest, WallsStopCarsAndCornersDont) {
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 300}, 0);
    steps(2);
    wall(car.x + 200, car.y + 20, 50, 200);  // 3 px of the car would touch it
    car.spd = 10;
    steps(40);
    EXPECT_GT(car.x, me->x + 250);
    EXPECT_DOUBLE_EQ(car.hp, car.maxHp);
    wall(car.x + 100, car.y - 100, 50, 200);
    const double at = car.x;
    car.spd = 10;
    steps(60);
    EXPECT_LT(car.x, at + 60);
    EXPECT_LT(car.hp, car.maxHp);
}

TEST_F(VehiclesTest, AStolenCarLosesItsCrewAndPassesToTheNextPlayerAboard) {
    begin(60, 2);
    objHuman* friend_of_mine = as<objHuman>(get(players()[1].obj));
    ASSERT_TRUE(friend_of_mine);
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 80}, 0);
    for (int i = 0; i < 3; ++i) car.human.push_back({.record = new_human(human_civi_farm)});
    car.ai = car.active = true;
    hum_enterveh(*me, car);
    for (int i = 0; i < 300 && car.player != 0; ++i) game_step();
    EXPECT_EQ(car.humans(), 1);
    EXPECT_EQ(instance_number<objCivilian>(), 3) << "each gets out once";
    hum_enterveh(*friend_of_mine, car);
    for (int i = 0; i < 300 && car.humans() < 2; ++i) game_step();
    EXPECT_EQ(car.player, 0);

    input_key('E', true);
    steps(1);
    input_key('E', false);
    steps(2);
    EXPECT_TRUE(as<objHuman>(get(players()[0].obj)));
    EXPECT_EQ(car.player, 1);
    EXPECT_TRUE(car.active);
    vehicle_human_exit(car, 0);
    EXPECT_FALSE(car.active);
    EXPECT_EQ(car.player, -1);
}

TEST_F(VehiclesTest, ACrashThrowsPlayersOffTheMotorbike) {
    auto& bike = static_cast<objMoto&>(car_for_me(mc_moto));
    ASSERT_EQ(get(bike.human[0].rider), me);
    bike.human.push_back({.record = new_human(human_civi_farm)});
    wall(bike.x + 100, bike.y - 100, 50, 200);
    bike.spd = 10.5;
    for (int i = 0; i < 30 && !bike.onGround; ++i) game_step();
    EXPECT_TRUE(bike.onGround);
    EXPECT_EQ(bike.humans(), 1) << "who is no player holds on";
    EXPECT_TRUE(me->die);
    EXPECT_EQ(get(players()[0].obj), me);
    seconds(3);
    EXPECT_FALSE(me->die);
    EXPECT_TRUE(me->canMove);
    hum_enterveh(*me, bike);
    for (int i = 0; i < 300 && bike.humans() < 2; ++i) game_step();
    EXPECT_FALSE(bike.onGround);
}

TEST_F(VehiclesTest, AnEndInFire) {
    objVehiclePar& car = put_vehicle(car_lux, me->position() + Vec2{0, 400}, 0);
    auto& shot = instance_create<Shot>(car.x - 60, car.y);
    shot.hs = 30;
    shot.dmg = car.maxHp - car.burnHp() + 1;
    shot.shooter = *me;
    car.hurt(shot);
    EXPECT_TRUE(shot.spent);
    EXPECT_TRUE(car.glassBroken);
    EXPECT_EQ(get(car.igniter), me);
    const Ref<objVehiclePar> burning = car;
    seconds(3);
    EXPECT_TRUE(instance_alive(burning));
    seconds(3);
    EXPECT_FALSE(instance_alive(burning));
    EXPECT_EQ(instance_number<objCarWreck>(), 1);
}
