// People who go about their day: past walls, over streets, to each other and home, and to who can't walk.
#include <set>

#include "effects/club_light.h"
#include "effects/text_boxes.h"
#include "environment/rock.h"
#include "people/crowd.h"
#include "people/danger.h"
#include "people/doorway.h"
#include "people/entrance.h"
#include "people/kinds.h"
#include "people/markers.h"
#include "people/persons.h"
#include "people_on_a_field.h"
#include "players/action_probe.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/day_clock.h"
#include "world/grid.h"
#include "world/road_tiles.h"

using EverydayTest = PeopleOnAField;

// Walls on three sides: from the middle of the one in the back they reach so far to the right.
static void build_courtyard(Vec2 back, double reach) {
    // Eleven rocks to a wall, 40 apart at the back and a tenth of reach apart at the sides. A
    // negative reach builds the sides to the left, so the open end is on the left as well.
    for (int i = 0; i <= 10; ++i)
        for (const Vec2 at : {Vec2{0, i * 40.0 - 200}, Vec2{i * reach / 10, -200}, Vec2{i * reach / 10, 200}})
            instance_create<objRockBig>(back.x + at.x, back.y + at.y);
}

// The back wall stands 100 left of the middle and the sides run on to 500 left of it, with him
// between them at 200. His goal is just behind the back wall, so he has to walk away from it
// first, out at the far left and round.
TEST_F(EverydayTest, WhoIsHeldByWallsFindsAWayRound) {
    objHuman& person = civilian({-200, 0});
    build_courtyard(middle - Vec2{100, 0}, -400);
    steps(2);
    // The goal is kept as a copy, as what he has in idle.at may change on his way.
    const Vec2 goal = person.idle.at = middle + Vec2{0, 60};
    EXPECT_TRUE(until([&] { return point_distance(person.position(), goal) < 20; }, 1500));
}

// The only way out leads towards the danger.
TEST_F(EverydayTest, WhoFleesAndIsHemmedInFindsTheWayOut) {
    // The back wall is 400 left of the middle and the open end lies at the middle itself, which is
    // what he flees from. Running straight away from it would only press him against the back
    // wall.
    objHuman& person = civilian({-250, 0});
    build_courtyard(middle - Vec2{400, 0}, 400);
    steps(2);
    EXPECT_TRUE(until(
        [&] {
            // The condition has an effect of its own: it gives the order to flee again whenever it
            // is asked, as a lasting danger would.
            flee_from(person, middle, 700, 400);
            return point_distance(person.position(), middle) > 600;
        },
        1500));
}

// Between a house and the car that it got out of.
TEST_F(EverydayTest, WhoIsShutInByAParkedCarLeapsOverIt) {
    // Rocks stand behind him and on both sides, and two cars close the fourth side. His goal lies
    // 250 below, beyond the cars, so there is no way round for him to find.
    objHuman& person = civilian({0, 0});
    for (int i = -3; i <= 3; ++i)
        for (const Vec2 at : {Vec2{i * 40.0, -50}, Vec2{-120, i * 40.0}, Vec2{120, i * 40.0}})
            instance_create<objRockBig>(middle.x + at.x, middle.y + at.y);
    for (const double x : {-70.0, 70.0}) put_vehicle(car_vann, middle + Vec2{x, 60}, 0);
    steps(2);
    person.aiState = AiState::escort;
    const Vec2 goal = quests().escortGoal = middle + Vec2{0, 250};
    EXPECT_TRUE(until([&] { return point_distance(person.position(), goal) < 20; }, 1500));
}

// Two obstacles without any way round, one after the other with the same client: first water, then
// a closed ring of rocks. An escort that could be stuck for good would make the quest impossible
// to finish.
TEST_F(EverydayTest, NothingKeepsWhoIsEscortedFromHisFriend) {
    objHuman& client = civilian({-300, 0});
    client.aiState = AiState::escort;
    client.escortNo = 0;
    client.follow = *me;
    const auto comes = [&] {
        return until([&] { return point_distance(client.position(), me->position()) < 80; }, 1000);
    };
    // A whole column of the grid becomes water, from the first row to the last, between the client
    // on the left and the friend on the right.
    for (int row = 0; row < world_grid().gridSz; ++row)
        world_grid().at(pos_cell(middle.x) - 1, row).water = true;
    me->x = middle.x + 200;
    EXPECT_TRUE(comes()) << "through water";

    client.x = middle.x + 600;
    client.y = middle.y;
    // Twelve rocks in a circle of 90 around him stand about 47 apart, so the ring has no gap to
    // walk through.
    for (int way = 0; way < 360; way += 30) {
        const Vec2 at = client.position() + polar(90, way);
        instance_create<objRockBig>(at.x, at.y);
    }
    EXPECT_TRUE(comes()) << "out of where nothing leads out";
}

TEST_F(EverydayTest, PeopleWaitForCarsAndHurryAcross) {
    // The result is how far below the middle the street runs; places beside it are given from
    // there, 110 to either side.
    const double street = lay_street();
    objHuman& person = civilian({0, street + 110});
    me->x += 300;  // out of his way
    steps(2);
    person.idle.at = middle + Vec2{0, street - 110};
    objVehiclePar& car = put_vehicle(car_adel, middle + Vec2{0, street + 50}, 0);
    for (int i = 0; i < 100; ++i) {
        // The car is put back before each step but keeps its speed, so for the one who waits there
        // is a car driving past all the time. A car that really drove on would leave the street
        // free after a moment.
        car.x = middle.x;
        car.spd = 5;
        steps(1);
        ASSERT_FALSE(on_carriageway(person.x, person.y)) << i;
    }
    // With the car gone he must set out by himself; nobody gives him his goal again.
    instance_destroy(car);
    int on_the_road = 0;
    for (int i = 0; i < 200; ++i) steps(1), on_the_road += on_carriageway(person.x, person.y);
    EXPECT_LT(point_distance(person.position(), person.idle.at), 20);
    // 168 units of carriageway at 3 a step are 56 steps. Strolling across or stopping on the way
    // would take more.
    EXPECT_NEAR(on_the_road, 2 * 84 / 3, 6);
}

TEST_F(EverydayTest, WhoStrollsStaysOnLandAndOffTheRoad) {
    const double street = lay_street();
    std::vector<objHuman*> people;
    for (int i = 0; i < 8; ++i) {
        // Even ones start above the street and odd ones below, 60 apart, so a stroll to the other
        // side tempts both groups.
        people.push_back(&civilian({60.0 * i - 240, street + (i % 2 ? 110 : -110)}));
        people.back()->aiState = AiState::wander;
    }
    people.front()->x = middle.x, people.front()->y = middle.y + street;  // one begins in the middle of it
    int on_the_road = 0;
    for (int i = 0; i < 1500; ++i) {
        steps(1);
        for (const objHuman* one : people) on_the_road += on_carriageway(one->x, one->y);
    }
    // Crossing is allowed, and one starts on the road, so the limit is a share: at most a tenth of
    // the 12000 steps that the eight walk together.
    EXPECT_LT(on_the_road, 1500 * 8 * 0.1);

    objHuman& walker = civilian({0, 300});
    const int column = pos_cell(middle.x) + 1;
    // The water runs through all rows, so the goal beyond it can't be reached dry. He is expected
    // to stay behind, not to arrive.
    for (int row = 0; row < world_grid().gridSz; ++row) world_grid().at(column, row).water = true;
    steps(2);
    walker.idle.at = middle + Vec2{900, 300};
    for (int i = 0; i < 300; ++i) {
        steps(1);
        ASSERT_FALSE(walker.onWater) << i;
    }
}

// A chain of three: the guard protects the friend, who follows the player. The player walks 600
// units away, so both have to come along, and whom the friend aims at must become the guard's
// target too.
TEST_F(EverydayTest, CompanyKeepsUpAndShares) {
    me->canDie = false;
    objHuman &friend_ = civilian({-300, 0}), &guard = civilian({-50, 60}), &enemy = civilian({300, 200});
    friend_.aiState = AiState::follow;
    friend_.follow = *me;
    guard.aiState = AiState::protect;
    guard.protect = friend_;
    guard.wep = Weapon::pistol;
    for (int i = 0; i < 300; ++i) {
        me->x += 2;
        steps(1);
    }
    EXPECT_LT(point_distance(friend_.position(), me->position()), 200);
    EXPECT_LT(point_distance(guard.position(), friend_.position()), 320);
    // Only the friend is told about the enemy. The guard has two steps to take the target over
    // from him.
    friend_.target = enemy;
    steps(2);
    EXPECT_EQ(get(guard.target), &enemy);
}

TEST_F(EverydayTest, PeopleChatOnThePavementAndGoOn) {
    const Vec2 pavement{30, lay_street() + 106};
    // Makes sure that the street really lies where the pavement is reckoned from; otherwise the
    // rest would test people on a field.
    EXPECT_TRUE(on_carriageway(middle.x, middle.y + pavement.y - 106));
    objHuman &one = civilian(pavement), &other = civilian(pavement + Vec2{40, 0});
    EXPECT_TRUE(until([&] { return one.aiState == AiState::talk; }, 800));
    // Asked at the very moment the first one begins: a chat starts for both at once, so nobody
    // talks to someone who walks on.
    EXPECT_EQ(other.aiState, AiState::talk);
    steps(40);  // no chat is shorter
    // The other one stands 40 to the right, so the first looks towards 0 degrees and the other
    // back towards 180.
    EXPECT_LT(std::abs(angle_difference(one.headDir, 0)), 30) << "they look at each other";
    EXPECT_LT(std::abs(angle_difference(other.headDir, 180)), 30);
    // Both must come out of it; if only one did, the other would stand there talking to nobody.
    EXPECT_TRUE(until([&] { return one.aiState == AiState::idle && other.aiState == AiState::idle; }, 800));
}

TEST_F(EverydayTest, WhoIsSpokenToAnswersOnceForEachTime) {
    objHuman& one = civilian({60, 0});
    steps(2);
    int answers = 0;
    // He is spoken to at 0, 5, 10 and 30 steps. The first three come so close together that they
    // count as one time, the last is a new one: two answers.
    for (const int pause : {5, 5, 20, 20}) {
        const int before = text_boxes().latest;
        me->aimDir = point_direction(me->position(), one.position());
        one.use(*me, instance_create<objPlayerAction>(middle.x, middle.y + 500));
        // latest grows with a new text, so a comparison before and after tells whether he
        // answered, whatever he said.
        answers += text_boxes().latest > before;
        steps(pause);
    }
    EXPECT_EQ(answers, 2);
}

TEST_F(EverydayTest, WhoWandersAboutGoesHomeInTheEnd) {
    for (const double side : {-300, 300}) instance_create<objEntrance>(middle.x + side, middle.y);
    constexpr int people = 6;
    for (int i = 0; i < people; ++i) {
        objHuman& one = civilian({60.0 * i - 150, 100});
        one.aiState = AiState::wander;
        one.destOutsideView = false;
    }
    // Fewer than 3 of 6 are left, so at least four have gone. Not all are waited for, as chance
    // decides who goes home when.
    EXPECT_TRUE(until([] { return instance_number<objCivilian>() < people / 2; }, 8000));
}

TEST_F(EverydayTest, AtNightPeopleGatherAtClubsAndLamps) {
    // Plays one evening from the start and returns how far people were from the place on average.
    // Night and day get the same seed, so the hour is the only thing that differs between the two
    // runs of a pair.
    const auto mean_way = [this](int hour, bool club, int evening) {
        SetUp();
        random_fix(evening);
        tod_set(hour);
        const Vec2 place = middle + Vec2{300, lay_street()};
        if (club)
            instance_create<objLightClub>(place.x, place.y);
        else
            instance_create<objLight>(place.x, place.y);
        constexpr int people = 12, time = 3000;
        for (int i = 0; i < people; ++i) {
            // All begin about 600 from the light, on the other side of the middle, so coming near
            // it is their own choice.
            objHuman& one = civilian({-300, 30.0 * i - 160});
            one.aiState = AiState::wander;
            one.destOutsideView = false;
        }
        double sum = 0;
        for (int step = 0; step < time; ++step) {
            steps(1);
            for (const objCivilian& one : instances<objCivilian>())
                sum += point_distance(one.position(), place) / people / time;
        }
        return sum;
    };
    for (const bool club : {false, true}) {
        double by_night = 0, by_day = 0;
        // A single evening depends much on chance, so eight are added up before night and day are
        // compared.
        for (int evening = 1; evening <= 8; ++evening) {
            by_night += mean_way(23, club, evening);
            by_day += mean_way(12, club, evening);
        }
        EXPECT_LT(by_night, 0.9 * by_day) << (club ? "club" : "lamp");
    }
    // The hour outlives a test, so the next one would otherwise begin at the time set last.
    day_clock() = {};
}

TEST_F(EverydayTest, SomeOfThosePassingByNeedHelp) {
    random_fix(5);
    start_in_yard();
    std::set<int> all, asks;
    for (int i = 0; i < 3000; ++i) {
        steps(1);
        for (const objHuman& one : instances<objHuman>()) {
            // Players are humans as well, but don't count as passers-by.
            if (one.player >= 0) continue;
            // Kept by charId in a set, so someone who is in sight for many steps counts once.
            all.insert(one.charId);
            // Those who want a taxi or a race are left out: they are customers, not people in
            // need.
            const bool customer = one.quest == QuestKind::taxi || one.quest == QuestKind::race;
            if (one.quest != QuestKind::none && !customer) asks.insert(one.charId);
        }
    }
    EXPECT_GT(all.size(), 15U);
    EXPECT_GT(asks.size(), 1U);
}

TEST_F(EverydayTest, HousesFillAStreetAndNoMore) {
    for (int i = 0; i < 12; ++i)
        instance_create<objEntrance>(middle.x + 60 * i - 360, middle.y).spawnObj = {&human_civi_farm};
    // The highest number ever seen is compared from both sides: twelve doors must fill the street
    // up to civMax, and must not go on far beyond it.
    int most = 0;
    for (int i = 0; i < 3000; ++i) {
        steps(1);
        most = std::max(most, instance_number<objCivilian>());
    }
    EXPECT_NEAR(most, crowd().civMax, 5);
}

// Someone in a doorway is an objHumanEnter and becomes an objCivilian outside; going home is the
// same change backwards. What makes him the same person, such as charId, has to come through it.
TEST_F(EverydayTest, PeopleLeaveTheirHousesAndGoHome) {
    auto& door = instance_create<objEntrance>(middle.x + 200, middle.y);
    const HumanRecord inhabitant = new_human(human_civi_farm);
    walk_out_of_door(door.position(), 90, inhabitant, nullptr);
    objHuman& figure = *instance_nearest<objHumanEnter>(door.x, door.y);
    hit(figure, *me);
    EXPECT_EQ(figure.hp, inhabitant.hp) << "nobody is hurt in a doorway";
    EXPECT_TRUE(until([] { return instance_number<objCivilian>() == 1; }, 100));
    EXPECT_EQ(instance_number<objHumanEnter>(), 0);

    objHuman& person = *instance_nearest<objCivilian>(door.x, door.y);
    // Angle 90 is up, where y is smaller, so he comes out 32 above the door.
    EXPECT_NEAR(person.y, door.y - 32, 3);
    EXPECT_EQ(person.charId, inhabitant.charId);
    person.wander.type = HumanMind::Wander::toEntrance;
    person.wander.entrance = door;
    person.wander.giveUp = 100;
    // He still stands just before the door, so one step is enough to turn him into the figure that
    // goes in.
    steps(1);
    EXPECT_EQ(instance_number<objCivilian>(), 0);
    EXPECT_TRUE(until([] { return instance_number<objHumanEnter>() == 0; }, 100));
}

class ParamedicsTest : public EverydayTest {
protected:
    // He has come in the ambulance, and drags the patient there.
    void SetUp() override {
        // First, as it makes the field with its middle and the player that the lines below need.
        EverydayTest::SetUp();
        ambulance = &instance_create<objCarPlain>(middle.x - 300, middle.y);
        ambulance->dress(car_ambu);
        medic = &add<objCivilian>({-200, 60}, new_human(human_ambu));
        // Without this he would have no vehicle to bring the patient to.
        medic->returnVeh = *ambulance;
        objHuman& patient = civilian({200, 0});
        patient.cripple();
        // The tests below start while he is dragging. A failed ASSERT here keeps them from running
        // at all.
        ASSERT_TRUE(until([&] { return get(medic->dragging) == &patient; }, 400));
    }
    objCarPlain* ambulance = nullptr;
    objHuman* medic = nullptr;
};

TEST_F(ParamedicsTest, BringTheWoundedAndDriveOn) {
    EXPECT_TRUE(until([&] { return ambulance->humans() == 2; }, 1000)) << "the patient and the paramedic";
    // Who sits where doesn't matter: the two must differ, so one is the patient and the other the
    // paramedic.
    EXPECT_NE(ambulance->human[0].record.crippled, ambulance->human[1].record.crippled);
}

TEST_F(ParamedicsTest, BringNobodyIntoAnAmbulanceThatAPlayerHasTaken) {
    take_seat(*me, *ambulance);
    EXPECT_TRUE(until([&] { return !get(medic->dragging); }, 30));
    // Nobody may join for the whole 1000 steps, so this waits all of them when it goes well.
    EXPECT_FALSE(until([&] { return ambulance->humans() > 1; }, 1000)) << "his friends want to get in";
}

TEST_F(EverydayTest, ParamedicsGoOnWithoutWhomTheyCantReach) {
    auto& ambulance = instance_create<objCarPlain>(middle.x - 300, middle.y);
    ambulance.dress(car_ambu);
    civilian({200, 0}).cripple();
    WorldGrid& grid = world_grid();
    const int i = pos_cell(middle.x + 200), j = pos_cell(middle.y);
    // Eight cells of water around a dry one: the patient lies on an island, as no paramedic will
    // swim.
    for (int di = -1; di <= 1; ++di)
        for (int dj = -1; dj <= 1; ++dj) grid.at(i + di, j + dj).water = di != 0 || dj != 0;
    objHuman& medic = add<objCivilian>({-250, 60}, new_human(human_ambu));
    medic.returnVeh = ambulance;
    EXPECT_TRUE(until([&] { return ambulance.humans() == 1; }, 2500)) << "drives on alone";
    // The patient must be gone too. If he still lay there, the next ambulance would send its
    // people to the same shore.
    EXPECT_EQ(instance_number<objCrippled>(), 0) << "others don't try either";
}
