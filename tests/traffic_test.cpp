// Streets that live: traffic keeps to its lane and keeps moving, ambulances and the police do their work.
#include <gtest/gtest.h>

#include <map>

#include "combat/explosion.h"
#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/input.h"
#include "engine/view.h"
#include "game/start.h"
#include "people/danger.h"
#include "people/kinds.h"
#include "people/markers.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "vehicles/guns.h"
#include "vehicles/kinds.h"
#include "vehicles/traffic.h"
#include "vehicles/wreck.h"
#include "whole_game.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/road_tiles.h"

namespace {

// Runs the whole game from a fixed seed and watches what cars do around one crossing. begin() has
// to come first: it loads the game, sets the speed and finds `middle`, from which the tests reckon
// their places. steps() keeps the player beside that point and heals him, and until() steps on to
// an event. Streets are full of chance, so many tests count over thousands of steps and several
// seeds and compare sums with limits, while others clear the road and set up one meeting.
class TrafficTest : public testing::Test {
protected:
    // The speed that begin() sets is global and would reach the next test.
    void TearDown() override { game_speed() = {}; }

    // The player stands beside a crossing with traffic lights, and nothing hurts him.
    void begin(int seed, double hz = 60) {
        load_whole_game();
        random_fix(seed);
        input_reset();
        game_speed().set_hz(hz);
        choose_players({keyboard_and_mouse});
        middle = start_in_yard().position();
    }
    void steps(int count) {
        while (count-- > 0) {
            // Looked up anew in each step, since he may be gone. He is put 110 pixels right of
            // `middle` and as far below it, so a test can move him by changing `middle`. He is
            // healed before the step, so harm can be seen until the next one.
            if (GameObject* me = get(players()[0].obj)) {
                me->x = middle.x + 110;
                me->y = middle.y + 110;
                me->hp = me->maxHp;
            }
            game_step();
        }
    }
    // Asks `done` before each step and once more at the end, so at most `most` steps run, and none
    // if it holds already. After a success it is asked twice in a row, which a predicate that
    // counts or collects has to bear.
    template <class Done>
    bool until(int most, const Done& done) {
        while (most-- > 0 && !done()) steps(1);
        return done();
    }

    Vec2 middle;
};

}  // namespace

TEST(Lanes, EachGoesOnWhereTheLastOneEnds) {
    for (const int in : {0, 90, 180, 270})
        for (const int out : {0, 90, 180, 270})
            for (const double aside : {Lane::right, Lane::left, 58.0}) {
                SCOPED_TRACE(testing::Message() << in << " to " << out << ", " << aside);
                const Lane lane{{10, 10}, in, out};
                const double end = lane.length(aside);
                // The end of a lane is 128 pixels from the middle of the cell, on the edge towards
                // `out`, and moved aside to the right of that heading. For out = 0 this is 128 to
                // the right and `aside` down, where the next cell's lane begins.
                const Vec2 border =
                    Vec2{cell_pos(10), cell_pos(10)} + polar(128, out) + polar(aside, out + 270);
                EXPECT_LT(point_distance(lane.at(end, aside), border), 0.01);
                // passed() has to undo at(): a point `way` pixels along the lane gives back `way`,
                // in turns as well.
                for (double way = 1; way < end; way += 20)
                    EXPECT_NEAR(lane.passed(lane.at(way, aside), aside), way, 0.01);
            }
}

TEST_F(TrafficTest, NobodyTakesABlockedRoad) {
    begin(1);
    const CellIndex crossing{pos_cell(middle.x), pos_cell(middle.y)};
    ASSERT_EQ(road_exits(crossing).size(), 4);
    instance_create<objRouteBlocker>(middle.x + 100, middle.y);  // a bar that leads away to the right
    const std::vector<int> exits = road_exits(crossing);
    EXPECT_EQ(exits, (std::vector{90, 180, 270}));
}

TEST_F(TrafficTest, FlowsInItsLanes) {
    int driving = 0, beside = 0, all = 0;  // of all seeds: one corner may be slow
    for (const int seed : {2, 3, 4, 5}) {
        SCOPED_TRACE(seed);
        begin(seed);
        steps(300);
        // Steps for which each car has stood without a break. A new car begins at 0, and moving
        // sets it back to 0.
        std::map<const objCarParent*, int> stands;
        for (int i = 0; i < 4000; ++i) {
            steps(1);
            for (const objCarParent& car : instances<objCarParent>()) {
                if (!car.ai) continue;
                ++all;
                driving += car.spd > 1;
                beside += !car.police && !on_carriageway(car.x, car.y);  // hunts lead anywhere
                int& still = stands[&car];
                still = car.spd < 0.3 ? still + 1 : 0;
                EXPECT_LT(still, 1500) << car.kind->carName << " at " << car.x << ", " << car.y;
            }
        }
        for (const objCarWreck& wreck : instances<objCarWreck>())
            EXPECT_FALSE(wreck.createSmoke) << "a car has blown up";
    }
    // `all` adds up cars over 4 seeds of 4000 steps. Between 32000 and 96000 therefore means two
    // to six cars about in a step on average.
    EXPECT_GT(all, 4 * 4000 * 2);
    EXPECT_LT(all, 4 * 4000 * 6) << "streets are not to fill up";
    EXPECT_GT(driving, all * 0.65);
    EXPECT_LT(beside, all * 0.02);
}

// One turns left, and somebody comes towards him over the same crossing.
TEST_F(TrafficTest, WhoTurnsLeftHitsNobodyWhoComesTowardsHim) {
    constexpr int straight = 270, left = 0, right = 180;
    // Distances are from the middle of the crossing, whose cell reaches 128 pixels from there: at
    // 110 a car is already on it, at 210 still before it.
    const struct {
        double turns, comes, speed;  // so far before the middle
    } cases[] = {{210, 210, 0},      // both set off at a green light
                 {110, 220, 0},      // he waits on the crossing
                 {260, 200, 6}, {260, 260, 6}, {260, 320, 6}, {260, 380, 6}};
    for (const auto& [before, from, speed] : cases)
        for (const int way : {straight, left, right, -1}) {  // -1: a player drives straight on
            SCOPED_TRACE(testing::Message() << before << " and " << from << " px away, heading " << way);
            begin(3);
            steps(1);
            for (objAllPar& thing : instances_all<objAllPar>())
                if (thing.player < 0) instance_destroy(thing);
            const CellIndex crossing{pos_cell(middle.x), pos_cell(middle.y)};
            // Fixes the way by hand, which would otherwise be left to chance. Who stands on the
            // crossing already gets no lane before it, just the one over it.
            const auto drives = [&](objVehiclePar& car, int in, int out) {
                const CellIndex here{pos_cell(car.x), pos_cell(car.y)};
                if (here != crossing) car.aiLane = lane_at(here, in);
                car.aiNextLane = {crossing, in, out, true};
                car.spd = speed;
            };
            const Vec2 place = middle + Vec2{-32, -from};
            objVehiclePar& turns = put_manned_vehicle(car_adel, middle + Vec2{32, before}, 90, nullptr);
            objVehiclePar& comes = way < 0 ? put_vehicle(car_adel, place, 270)
                                           : put_manned_vehicle(car_adel, place, 270, nullptr);
            drives(turns, 90, 180);
            if (way < 0) {
                take_seat(static_cast<objHuman&>(*get(players()[0].obj)), comes);
                comes.spd = speed;
                input_key('W', true);
            } else {
                drives(comes, 270, way);
            }
            // Not steps(), which would put the player, and here the car he sits in, back beside
            // the crossing each time.
            for (int step = 0; step < 130; ++step) game_step();
            EXPECT_EQ(turns.hp, turns.maxHp);
            EXPECT_EQ(comes.hp, comes.maxHp);
            // Let go here, so that the key is not still held after the last run.
            input_key('W', false);
        }
}

TEST_F(TrafficTest, DrivesRoundACarLeftAcrossTheRoad) {
    int passed = 0, late = 0, stood = 0;
    for (const int seed : {2, 3, 4, 5, 6, 7}) {
        begin(seed);
        const Vec2 place = middle + Vec2{600, 0};
        const Ref<objVehiclePar> left = put_vehicle(car_taxi, place, 90);
        std::map<const objCarParent*, int> stays;  // steps beside it
        for (int i = 0; i < 4000; ++i) {
            steps(1);
            // Traffic would push the car aside or wreck it in time, so it is put back and mended
            // after each step.
            if (objVehiclePar* car = get(left)) car->x = place.x, car->y = place.y, car->hp = car->maxHp;
            for (const objCarParent& car : instances<objCarParent>()) {
                const bool near = car.ai && point_distance(car.position(), place) < 250;
                int& stay = stays[&car];
                // One passing is counted when a car that was within 250 pixels no longer is. Being
                // late counts once as well, at the step when its stay reaches exactly 1000.
                passed += !near && stay > 0;
                stay = near ? stay + 1 : 0;
                late += stay == 1000;
                stood += near && lt(std::abs(car.spd), 0.3);
            }
        }
    }
    EXPECT_GT(passed, 50);
    // Of 100 passings at most 5 may take 1000 steps or more, and a passing may cost fewer than 18
    // steps of standing on average.
    EXPECT_LE(late, passed / 20);
    EXPECT_LT(stood, passed * 18);
}

// His nose at one, with another one beside him: he has to back out and turn.
TEST_F(TrafficTest, GetsOutFromBetweenCarsThatWereLeft) {
    for (const double angle : {60, 90, 120}) {
        begin(3);
        traffic().civCarMax = 0;
        for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
        const Vec2 place = middle + Vec2{450, Lane::right};
        objVehiclePar& car = put_manned_vehicle(car_adel, place, 0, nullptr);
        // Two empty cars shut him in, 95 pixels ahead and 70 to his left. Waiting does not help,
        // so he has to find a way round within 900 steps.
        put_vehicle(car_taxi, place + Vec2{95, 0}, angle);
        put_vehicle(car_taxi, place + Vec2{20, -70}, 0);
        EXPECT_TRUE(until(900, [&] { return car.x > place.x + 250; })) << angle;
    }
}

TEST_F(TrafficTest, NobodyWaitsForLongBehindAPlayerWhoStandsInHisCar) {
    int stood = 0;
    for (const int seed : {2, 3, 4}) {
        begin(seed);
        const Vec2 place = middle + Vec2{600, Lane::right};
        take_seat(static_cast<objHuman&>(*get(players()[0].obj)), put_vehicle(car_taxi, place, 0));
        // steps() adds 110 both ways to `middle`, so taking them off first holds the taxi exactly
        // at `place`. This comes after `place` is worked out, which needs the old middle.
        middle = place - Vec2{110, 110};  // where he is kept
        for (int i = 0; i < 3000; ++i) {
            players()[0].idle = 0;  // he looks about
            steps(1);
            for (const objCarParent& car : instances<objCarParent>())
                stood += car.ai && lt(std::abs(car.spd), 0.3) && point_distance(car.position(), place) < 250;
        }
    }
    // 2250 in 9000 steps: on average one car may stand near him for a quarter of the time.
    EXPECT_LT(stood, 3 * 3000 / 4);
}

TEST_F(TrafficTest, WhoHearsShotsAheadTurnsRound) {
    for (const bool fight : {false, true})
        for (const int from : {0, 90, 180, 270}) {
            SCOPED_TRACE(testing::Message() << (fight ? "fight, " : "quiet, ") << from);
            begin(3);
            steps(1);
            for (objAllPar& thing : instances_all<objAllPar>())
                if (thing.player < 0) instance_destroy(thing);
            // 640 pixels out in the direction `from`, and in the right lane for one who drives
            // back to the middle. From 0 he heads for 180, and his right is then at 90.
            const Vec2 place = middle + polar(640, from) + polar(Lane::right, from + 90);
            Ref<objVehiclePar> car = put_manned_vehicle(car_adel, place, wrap_angle(from + 180), nullptr);
            double nearest = 640;
            for (int i = 0; i < 500 && !car.empty() && get(car); ++i) {
                // An alarm in the first step and every 60 steps after, at the crossing and with a
                // reach of 700, so it is heard from where he starts.
                if (fight && i % 60 == 0) alarm_people(middle, 700, nullptr);
                steps(1);
                if (get(car)) nearest = std::min(nearest, point_distance(get(car)->position(), middle));
            }
            // Without a fight he has to come within 250 pixels, which shows that it is the noise
            // that turns him back.
            EXPECT_EQ(nearest > 250, fight) << nearest;
        }
}

// Three cars in a row, while he looks about or does nothing at all.
TEST_F(TrafficTest, WhoStandsOnTheRoadHearsTheHornAndIsDrivenRound) {
    for (const VehicleKind* kind : {&car_adel, &car_popo})
        for (const bool looks_about : {false, true}) {
            begin(3);
            traffic().civCarMax = 0;
            for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
            const Vec2 place = middle + Vec2{900, Lane::right};
            middle = place - Vec2{110, 110};  // where he is kept
            steps(1);
            std::vector<Ref<objVehiclePar>> row;
            for (const double behind : {300, 470, 640})
                row.push_back(put_manned_vehicle(*kind, place - Vec2{behind, 0}, 0, nullptr));
            bool hooted = false;
            // A car that is gone counts as past, or the wait could not end.
            const auto has_passed = [&](Ref<objVehiclePar> car) {
                return !get(car) || get(car)->x > place.x + 150;
            };
            EXPECT_TRUE(until(1300,
                              [&] {
                                  if (looks_about) players()[0].idle = 0;
                                  const GameObject& me = *get(players()[0].obj);
                                  // Asked between two steps. The next one heals him first, so a
                                  // look at the end would miss that he had been hit.
                                  EXPECT_EQ(me.hp, me.maxHp);
                                  // Collected over the whole run, as a horn sounds for a short
                                  // time and need not be heard when the last car is past.
                                  for (const Ref<objVehiclePar> car : row)
                                      hooted |= get(car) && get(car)->honk.left.running();
                                  return std::ranges::all_of(row, has_passed);
                              }))
                << kind->carName << looks_about;
            EXPECT_TRUE(hooted);
        }
}

TEST_F(TrafficTest, WhoLiesOnTheRoadIsDrivenRoundAtOnce) {
    begin(3);
    // Without ambulances too, or one might fetch the person before the car has driven round.
    traffic().civCarMax = traffic().ambuCarMax = 0;
    for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
    const Vec2 place = middle + Vec2{900, Lane::right};
    middle = place;  // the player looks on from the pavement
    steps(1);
    auto& person = instance_create<objCivilian>(place.x, place.y);
    human_extract(person, new_human(human_civi_suburb));
    person.crippled = true;
    const Ref<objVehiclePar> car = put_manned_vehicle(car_adel, place - Vec2{300, 0}, 0, nullptr);
    EXPECT_TRUE(until(250, [&] { return get(car)->x > place.x + 100; }));
    EXPECT_EQ(person.hp, person.maxHp);
}

TEST_F(TrafficTest, TheKindOfCarThatSomebodyWantsComesAlong) {
    begin(6);
    const auto is_there = [] {
        for (const objCarParent& car : instances<objCarParent>())
            if (car.kind == &car_eraser) return true;
        return false;
    };
    // The same streets first run for 3000 steps without the wish. If the car came by chance, the
    // second half would prove nothing.
    EXPECT_FALSE(until(3000, is_there)) << "none drives here";
    quests().inQuest = true;
    quests().curQuest = QuestKind::vehicleDelivery;
    quests().vehBring = &car_eraser;
    EXPECT_TRUE(until(3000, is_there));
}

TEST_F(TrafficTest, AnAmbulanceTakesWhoCantWalk) {
    begin(4);
    traffic().civCarMax = 0;
    for (objVehiclePar& car : instances<objVehiclePar>())
        if (car.ai) instance_destroy(car);
    auto& patient = instance_create<objCivilian>(middle.x - 300, middle.y + 90);
    human_extract(patient, new_human(human_civi_farm));
    patient.destOutsideView = false;
    patient.cripple();
    // None may come for 200 steps, then one.
    traffic().ambuCarMax = 0;
    steps(200);  // he has lain there for a while
    traffic().ambuCarMax = 1;
    bool heard = false;
    const auto rescued = [&heard] {
        // A siren with no patient aboard means that it is on its way to him. This is noted before
        // anything is returned, so that the last call does not lose it.
        for (const objCarAmbu& car : instances<objCarAmbu>()) heard |= car.sirens && car.patients() == 0;
        for (const objCarAmbu& car : instances<objCarAmbu>())
            for (const Occupant& one : car.human)
                if (one.record.crippled) return car.humans() == 3 && car.spd > 3 && car.sirens;
        return false;
    };
    EXPECT_TRUE(until(6000, rescued));
    EXPECT_EQ(instance_number<objCrippled>(), 0);
    EXPECT_TRUE(heard) << "on its way it sounds its siren";
}

TEST_F(TrafficTest, ThePoliceStopsCloseByAndItsCrewGoesOn) {
    begin(6);
    GameObject& me = *get(players()[0].obj);
    wanted_add(&me, 0, 1);
    ASSERT_TRUE(until(1500, [] { return instance_number<objPopoPar>() > 0; }));
    // An officer counts once he has a car to go back to and the player for his target, so he has
    // come with one of the cars.
    const auto crew_is_out = [&me] {
        for (const objGov& officer : instances<objGov>())
            if (get(officer.returnVeh) && get(officer.target) == &me) return true;
        return false;
    };
    EXPECT_TRUE(until(3000, crew_is_out));
    EXPECT_TRUE(until(3000, [] {
        for (const objBullet& shot : instances<objBullet>())
            if (as<objGov>(get(shot.shooter))) return true;
        return false;
    }));

    // Whoever drives and shoots stays aboard.
    objVehiclePar& jeep = put_manned_vehicle(car_mili, middle + Vec2{-32, -150}, 270, nullptr);
    hunt(jeep, me);
    const Ref<objVehiclePar> there = jeep;
    // The others get out and one stays, and the jeep has to remain active with him.
    EXPECT_TRUE(until(300, [&] { return get(there) && jeep.humans() == 1; }));
    EXPECT_TRUE(jeep.active);
    EXPECT_TRUE(until(600, [&there] {
        for (const objBullet& shot : instances<objBullet>())
            if (get(there) && get(shot.shooter) == get(there)) return true;
        return false;
    })) << "and fires";
}

TEST_F(TrafficTest, NightsAreQuieter) {
    // The average number of cars in a step at that hour. Both hours use the same seed, and noon
    // has to bring more than 1.4 times as many as one at night.
    const auto about = [this](double hour) {
        begin(5);
        tod_set(hour);
        int all = 0;
        for (int i = 0; i < 3000; ++i) {
            steps(1);
            for (const objCarParent& car : instances<objCarParent>()) all += car.ai;
        }
        return all / 3000.0;
    };
    EXPECT_GT(about(12), 1.4 * about(1));
}

TEST_F(TrafficTest, NoMorePoliceJoinsAHuntThanTheStarsTell) {
    begin(8);
    for (auto& area : generation().areaInfo) area.police = 10;  // half of all cars that come
    wanted_add(get(players()[0].obj), 0, 1);
    int most = 0;
    EXPECT_FALSE(until(1000, [&most] {
        // Keeps the highest number, since a car may have left again by the end. The run stops
        // early if two are there at once, and the check below makes sure that one did come.
        most = std::max(most, instance_number<objPopoPar>());
        return most > 1;
    }));
    EXPECT_EQ(most, 1);
}

TEST_F(TrafficTest, MoreStarsBringMoreAndHeavierPolice) {
    using Fleet = std::map<const VehicleKind*, int>;
    // By stars, from one to five: 1, 2, 3, 4 and 7 cars.
    const Fleet expected[] = {{{&car_popo, 1}},
                              {{&car_popo, 2}},
                              {{&car_popo, 1}, {&car_enforcer, 2}},
                              {{&car_popo, 1}, {&car_enforcer, 3}},
                              {{&car_enforcer, 3}, {&car_mili, 3}, {&car_panzer, 1}}};
    for (int stars = 1; stars <= 5; ++stars) {
        begin(4);
        for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
        set_stars(*get(players()[0].obj), stars);
        for (int i = 0; i < 50; ++i) {
            // Both waits are set to 0 in each round, so that only the limits on the number of cars
            // can hold one back. The game itself does not step here.
            traffic().popoCarSpawnTmr = wanted().popoSpawnCool = 0;
            if (i == 20) {
                EXPECT_EQ(instance_number<objPopoPar>(), 1) << "looks for him, the others wait";
                // Until round 20 he has not been seen, and one car is enough however many stars he
                // has. From here on the rest of the fleet may come.
                wanted().wanted[0].seen = 60;
            }
            spawn_popo_cars();
            for (objPopoPar& car : instances<objPopoPar>()) car.x = car.y = 0;  // room for the next one
        }
        Fleet came;
        for (const objPopoPar& car : instances<objPopoPar>()) {
            ++came[car.kind];
            EXPECT_LT(point_distance(car.aiHunt.searchAt, middle), 300) << "it looks for him where he is";
        }
        EXPECT_EQ(came, expected[stars - 1]) << stars;
    }
}

TEST_F(TrafficTest, NewPoliceCarsComeAsLongAsSomebodyIsWanted) {
    begin(4);
    for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
    traffic().civCarMax = 0;
    set_stars(*get(players()[0].obj), 2);
    const auto one_comes = [this](int most) {
        return until(most, [] { return instance_number<objPopoPar>() > 0; });
    };
    EXPECT_FALSE(one_comes(90)) << "he has a moment to get away";
    for (int i = 0; i < 5; ++i) {
        // Kept up in each round, or his stars could run out before the next car is due.
        wanted().wanted[0].timer = 1000;
        wanted().wanted[0].seen = 1;  // by the last one, from which he got away
        EXPECT_TRUE(one_comes(450)) << i;
        for (objPopoPar& car : instances<objPopoPar>()) instance_destroy(car);
    }
    wanted() = {};
    // 600 steps are more than the 450 within which a car had to come above, so its absence means
    // that the hunt is over.
    EXPECT_FALSE(one_comes(600));
}

TEST_F(TrafficTest, AsManyFallenCrewsAreReplacedAsFriendsAreHunted) {
    for (const int friends : {1, 2, 4}) {
        begin(4);
        for (objVehiclePar& car : instances<objVehiclePar>()) instance_destroy(car);
        set_stars(*get(players()[0].obj), 1);
        // A copy and not a reference: the list grows below, which may move its entries.
        const WantedEntry first = wanted().wanted[0];
        while (static_cast<int>(wanted().wanted.size()) < friends) {
            wanted().wanted.push_back(first);
            wanted().wanted.back().player = static_cast<int>(wanted().wanted.size()) - 1;
        }
        for (int i = 0; i < 50; ++i) {
            traffic().popoCarSpawnTmr = wanted().popoSpawnCool = 0;
            for (WantedEntry& entry : wanted().wanted) entry.seen = 60;
            spawn_popo_cars();
            for (objPopoPar& car : instances<objPopoPar>()) {
                car.x = car.y = 0;  // room for the next one
                car.human.clear();
            }
        }
        // Each crew is taken away as soon as its car is there, so 50 rounds could bring car after
        // car. There must be no more than 1, 2 or 4, one for each friend who is hunted.
        EXPECT_EQ(instance_number<objPopoPar>(), friends);
    }
}

TEST_F(TrafficTest, TankShellsBurstAfter690Pixels) {
    for (const double hz : {30, 60, 144}) {
        begin(7, hz);
        for (objAllPar& thing : instances_all<objAllPar>())
            if (thing.player < 0) instance_destroy(thing);
        traffic().civCarMax = 0;
        const Vec2 muzzle = middle - Vec2{300, 0};
        objVehiclePar& tank = put_vehicle(car_panzer, muzzle - Vec2{200, 0}, 0);
        tank_shoot(tank, muzzle, 0);
        // The second shot follows at once and has to be refused, so one shell is in the air.
        tank_shoot(tank, muzzle, 0);
        ASSERT_EQ(instance_number<objTankCannon>(), 1) << "it has to cool down";
        ASSERT_TRUE(until(200, [] { return instance_number<objExplosion>() > 0; }));
        // The shell flies on by whole steps, which are longer at a low rate, so the burst may be
        // off by 50 pixels at 30 Hz, 30 at 60 and about 18 at 144.
        for (const objExplosion& blast : instances<objExplosion>())
            EXPECT_NEAR(blast.x - muzzle.x, 690, 10 + 1200 / hz) << hz;
    }
}
