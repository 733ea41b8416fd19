// Where vehicles end up that are driven like this: what hands on a wheel would notice first.
#include "vehicles_world.h"
#include "world/weather.h"

namespace {

class SteeringTest : public VehiclesWorld {
protected:
    // E is held for four seconds and let go. Tests call this once the helicopter exists and before
    // they note where it starts, so that the climb counts neither as way nor as turn.
    static void take_off() {
        input_key('E', true);
        seconds(4);
        input_key('E', false);
    }
};

// Y grows downward in a room, so a positive down is a move to the driver's right. An image_angle
// grows to the left, so a positive turned is a turn to the left.
struct Way {
    double right, down, turned;  // from where it stood, looking to the right; turned to the left
};

}  // namespace

TEST_F(SteeringTest, EveryOneGoesWhereItIsSteered) {
    struct Drive {
        const char* what;
        std::vector<int> keys;
        Way least, most;
    };
    // A bound of far or of 360 leaves that side open, so only the sign and the smallest amount
    // count there. A drive that should go straight may stray 3 pixels or 3 degrees.
    constexpr double far = 3000, straight = 3;
    // Each row gives the lowest and the highest Way allowed. With S and D the car ends at least 3
    // pixels lower while its nose has turned at least 5 degrees to the left, as a real car does in
    // reverse.
    const Drive drives[] = {
        {"ahead", {'W'}, {80, -straight, -straight}, {far, straight, straight}},
        {"back", {'S'}, {-far, -straight, -straight}, {-30, straight, straight}},
        {"ahead to the right", {'W', 'D'}, {-far, 10, -360}, {far, far, -10}},
        {"ahead to the left", {'W', 'A'}, {-far, -far, 10}, {far, -10, 360}},
        {"back to the right", {'S', 'D'}, {-far, 3, 5}, {far, far, 360}},
        {"back to the left", {'S', 'A'}, {-far, -far, -360}, {far, -3, -5}},
    };
    // Four kinds, three step rates and six drives make 72 runs. The bounds are the same at each
    // rate, so steering must go by time and not by the number of steps.
    for (const VehicleKind* kind : {&car_adel, &car_lorry, &car_taxi, &mc_moto})
        for (const double hz : {30, 60, 144})
            for (const Drive& drive : drives) {
                SCOPED_TRACE(std::string(kind->name) + " " + drive.what + " at " + std::to_string(hz));
                begin(hz);
                const objVehiclePar& car = car_for_me(*kind);
                // A copy, taken before any key goes down: car is a reference and reads differently
                // once it has moved.
                const Vec2 start = car.position();
                for (const int key : drive.keys) input_key(key, true);
                seconds(1);
                input_reset();
                const Way way{car.x - start.x, car.y - start.y, -angle_difference(0, car.image_angle)};
                // Pointers to members compare each field of way with the same field of least and
                // most.
                for (const auto part : {&Way::right, &Way::down, &Way::turned}) {
                    EXPECT_GE(way.*part, drive.least.*part);
                    EXPECT_LE(way.*part, drive.most.*part);
                }
            }
}

TEST_F(SteeringTest, PlayersTurnRoundWithinAStreet) {
    for (const VehicleKind* kind : {&car_adel, &car_oso, &car_vann, &car_taxi}) {
        begin(60);
        const objVehiclePar& car = car_for_me(*kind);
        const double from = car.y;
        input_key('W', true);
        input_key('A', true);
        seconds(1.1);
        input_reset();
        // The difference wraps at 180 degrees, so the car must have turned between 120 and 240:
        // after 250 it would read as 110 and fail.
        EXPECT_GT(std::fabs(angle_difference(car.image_angle, 0)), 120) << kind->carName;
        // Up is a smaller y, so this is how far up the street the car is when the time is over,
        // not the highest point of its curve.
        EXPECT_LT(from - car.y, 230) << kind->carName;
    }
}

TEST_F(SteeringTest, HalfAStickIsHalfATurn) {
    // Gives the degrees that a car turns in 30 steps with the stick held at push sideways and
    // askew along the other axis.
    const auto turned = [this](double push, double askew = 0) {
        begin(60);
        objVehiclePar& car = car_for_me(car_adel);
        players()[0].device = Device::gamepad;
        const int pad = players()[0].pad = input_gamepad_connect();
        input_gamepad_axis(pad, gp::axislh, push);
        input_gamepad_axis(pad, gp::axislv, askew);
        for (int step = 0; step < 30; ++step) {
            // The speed is set again before each step, so that the turns differ by the stick alone
            // and not by how fast the car has become.
            car.spd = 6;
            steps(1);
        }
        input_reset();
        return std::fabs(angle_difference(car.image_angle, 0));
    };
    const double whole = turned(1);
    // Without this a car that doesn't turn at all would pass the comparisons below, as their
    // tolerances shrink with whole.
    EXPECT_GT(whole, 40);
    for (const double push : {0.25, 0.5}) EXPECT_NEAR(turned(push), whole * push, 0.15 * whole) << push;
    // Pushed to 0.7 on both axes the stick is about 0.99 from its centre, and that has to turn the
    // car like a whole push, not like 0.7 of one.
    for (const double askew : {0.7, -0.7}) EXPECT_NEAR(turned(0.7, askew), whole, 0.1 * whole) << askew;
}

// Within a second, in pixels and degrees. Backward the helm works the same way, unlike the wheel of a car.
TEST_F(SteeringTest, BoatsAndHelicoptersObeyTheirHelm) {
    const struct {
        // A reference, as the kinds are told apart by address below. With a copy, &kind would
        // never equal &heli_normo, and the helicopter would not take off.
        const VehicleKind& kind;
        double ahead, back, turns, turns_back;
    } cases[] = {
        {boat_jet, 411, 120, 158, 142}, {boat_shoss, 274, 112, 103, 52}, {heli_normo, 366, 202, 157, 157}};
    for (const auto& [kind, ahead, back, turns, turns_back] : cases)
        for (const int gas : {'W', 'S'})
            for (const int helm : {'N', 'A', 'D'}) {  // N does nothing
                // The keys appear as character codes: W with A ends in 8765.
                SCOPED_TRACE(std::string(kind.name) + " " + std::to_string(gas) + std::to_string(helm));
                begin(60);
                if (&kind != &heli_normo) flood();
                const objVehiclePar& craft = car_for_me(kind);
                if (&kind == &heli_normo) take_off();
                const Vec2 start = craft.position();
                input_key(gas, true);
                input_key(helm, true);
                seconds(1);
                input_reset();
                const double way = gas == 'W' ? ahead : -back;
                // Only a straight run is measured, since a turning craft leaves the line along
                // which ahead and back are given.
                if (helm == 'N') {
                    EXPECT_NEAR(craft.x - start.x, way, std::fabs(way) * 0.1);
                }
                // A turns to the left and D to the right with either gas key. For boat_shoss with
                // S and D that is 52 * -1 = -52, and -60 to -44 passes.
                const double turned =
                    helm == 'N' ? 0 : (gas == 'W' ? turns : turns_back) * (helm == 'A' ? 1 : -1);
                EXPECT_NEAR(angle_difference(craft.image_angle, 0), turned, 8);
            }
}

// At a walking pace, too, a car stands where its driver lets go of the keys.
TEST_F(SteeringTest, ASlowCarSoonStands) {
    for (const double speed : {1, 2, -2}) {
        begin(60);
        objVehiclePar& car = car_for_me(car_adel);
        const double from = car.x;
        car.spd = speed;
        seconds(0.6);
        // Exactly 0, so the speed may neither creep towards it nor swing past it, from -2 as
        // little as from 2.
        EXPECT_EQ(car.spd, 0) << speed;
        EXPECT_LT(std::fabs(car.x - from), 30) << speed;
    }
}

// In three seconds without gas, from a speed of 8; and with the brake.
TEST_F(SteeringTest, HowFarEachRollsOn) {
    const struct {
        const VehicleKind& kind;
        double rolls, brakes;
    } cases[] = {{car_adel, 331, 209},
                 {mc_moto, 331, 156},
                 {boat_jet, 669, 156},
                 {boat_shoss, 669, 156},
                 {heli_normo, 951, 103}};
    for (const auto& [kind, rolls, brakes] : cases)
        for (const bool brake : {false, true}) {
            SCOPED_TRACE(std::string(kind.name) + (brake ? " brakes" : ""));
            begin(60);
            if (kind.vehType == VehType::boat) flood();
            objVehiclePar& one = car_for_me(kind);
            if (&kind == &heli_normo) take_off();
            const double from = one.x;
            one.spd = 8;
            // Without brake this leaves the key up, and the craft rolls freely.
            input_key('S', brake);
            // Stops as soon as the speed is gone, as S held any longer could drive it backward and
            // shorten the way. What still rolls after 180 steps is measured where it is then.
            for (int i = 0; i < 180 && one.spd > 0; ++i) steps(1);
            input_reset();
            EXPECT_NEAR(one.x - from, brake ? brakes : rolls, (brake ? brakes : rolls) * 0.1);
        }
}

TEST_F(SteeringTest, StormsPushWhatFliesAndFloats) {
    for (const auto& [kind, way] : {std::pair{&heli_normo, 150}, {&boat_jet, 150}, {&car_adel, 0}}) {
        begin(60);
        if (kind == &boat_jet) flood();
        const objVehiclePar& one = car_for_me(*kind);
        if (kind == &heli_normo) take_off();
        const Vec2 from = one.position();
        for (int i = 0; i < 180; ++i) {
            // Set anew before each step, so that the weather's own changes can't weaken the storm.
            // No key is held: the wind alone moves the craft, and towards 90 means up, to a
            // smaller y.
            weather().windSpd = 5;
            weather().windA = 1;
            weather().windDir = 90;
            steps(1);
        }
        EXPECT_NEAR(from.y - one.y, way, 15) << kind->name;
    }
}

// How fast each is after five seconds, how soon it has half of that, and what it withstands.
TEST_F(SteeringTest, EachKindHasItsPaceAndStrength) {
    struct Case {
        const VehicleKind& kind;
        double fastest;
        int half;  // steps
        double life;
    };
    for (const Case& c : {Case{car_adel, 10, 50, 60}, Case{car_lux, 14, 20, 60}, Case{car_lorry, 8, 80, 90},
                          Case{mc_moto, 11, 24, 60}}) {
        SCOPED_TRACE(c.kind.name);
        begin(60);
        const objVehiclePar& car = car_for_me(c.kind);
        EXPECT_EQ(car.maxHp, c.life);
        input_key('W', true);
        int half = 0;
        for (int i = 0; i < 300; ++i) {
            steps(1);
            // Counts the steps spent below half of fastest: for car_adel those slower than 5, of
            // which 45 to 55 may occur. A car that never gets there counts all 300.
            half += car.spd < c.fastest / 2;
        }
        EXPECT_NEAR(car.spd, c.fastest, 0.2);
        EXPECT_NEAR(half, c.half, 5);
        input_reset();
    }
}

TEST_F(SteeringTest, WallsStopAndHurtOnEachSide) {
    constexpr double length = 600, away = 700;
    for (const VehicleKind* kind : {&car_adel, &car_lorry, &car_taxi})
        for (const double dir : {0, 90, 180, 270})
            for (const int key : {'W', 'S'}) {
                SCOPED_TRACE(std::string(kind->name) + " towards " + std::to_string(dir) +
                             (key == 'W' ? "" : ", back"));
                begin(60);
                // To back towards dir the car has to face the other way: for dir 90 and S it looks
                // to 270.
                const objVehiclePar& car = car_for_me(*kind, key == 'W' ? dir : dir + 180);
                const Vec2 start = car.position(), middle = start + polar(away, dir);
                // The wall lies across the path with its centre at middle. For dir 0 it starts 10
                // to the left of middle and 300 above it, and is 20 wide and 600 high; for dir 90
                // the sides are swapped.
                wall(middle.x - (dir == 0 || dir == 180 ? 10 : length / 2),
                     middle.y - (dir == 0 || dir == 180 ? length / 2 : 10),
                     dir == 0 || dir == 180 ? 20 : length, dir == 0 || dir == 180 ? length : 20);
                const double health = car.hp;
                input_key(key, true);
                seconds(3);
                input_reset();
                const double way = point_distance(start, car.position());
                EXPECT_GT(way, 40);
                EXPECT_LT(way, away) << "through the wall";
                // Health must drop only when driving ahead; after backing into the wall any value
                // passes.
                EXPECT_TRUE(key == 'S' || car.hp < health);
            }
}

TEST_F(SteeringTest, WallsTurnWhoHoldsTheGas) {
    struct {
        double dir;
        int key;  // beside W
    } drives[] = {{60, 0}, {35, 0}, {-35, 0}, {0, 'A'}, {0, 'D'}};
    for (const auto& [dir, key] : drives) {
        SCOPED_TRACE(std::to_string(dir) + " " + std::to_string(key));
        begin(60);
        const objVehiclePar& car = car_for_me(car_adel, dir);
        // It begins 100 pixels to the right and reaches 1500 up and down, too far to drive round
        // its end in three seconds.
        wall(car.x + 100, car.y - 1500, 50, 3000);
        input_key('W', true);
        seconds(1.5);
        // By now the car has met the wall. The way counts from here, so one that stays stuck there
        // fails, however far it drove before.
        const Vec2 at = car.position();
        // For 0 no second key goes down, and the slanted car has to come free by W alone.
        if (key) input_key(key, true);
        seconds(1.5);
        input_reset();
        EXPECT_GT(point_distance(at, car.position()), 150);
    }
}
