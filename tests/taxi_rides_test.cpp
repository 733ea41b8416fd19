// Customers of taxis: where they wait, how they get in, and the ride they want.

#include "economy/cash_reward.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "environment/fence.h"
#include "environment/wall.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/marks.h"
#include "quests/quests.h"
#include "quests_on_a_road.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"

using TaxiRidesTest = QuestsOnARoad;

// Plays the taxi quest from a customer at the roadside to the fare. A test puts somebody beside a
// road cell with place_taxi_customer, brings a car and steps the game until quests().inQuest, when
// he has accepted, or until two are aboard, the driver and he. From then on quests() tells his
// kind, the goal, the time left and the patience used up. This state is global, so a test with
// several rounds has to remove its customer before the next one can come.
TEST_F(TaxiRidesTest, ACustomerLeapsOverAFenceToTheTaxiAndWaitsIfItDrivesRound) {
    place_taxi_customer(75, 75, nullptr);
    ASSERT_TRUE(taxi_customer());
    objHuman& customer = *taxi_customer();
    const double away = customer.y < road.y ? -300 : 300;  // from the road
    // Nine pieces, 256 pixels apart, reach 1024 pixels to both sides of him and lie half way to
    // the taxi, so the short way leads over the fence and not round it.
    for (int i = -4; i <= 4; ++i)
        put_fence({customer.x + i * 256, customer.y + away / 2}, 0, spr::fence_farm, c_white);
    objCarPlain& taxi = drive(car_taxi, customer.position() + Vec2{0, away});
    me = nullptr;
    taxi.honk.left = 3;
    ASSERT_TRUE(until([] { return quests().inQuest; }, 30));
    const Vec2 called_from = taxi.position();
    // He has accepted but is not aboard yet. The quest has to outlast 60 steps with the taxi 2500
    // pixels away.
    taxi.x += 2500;
    camera()->show_place(taxi.position());
    steps(60);
    EXPECT_TRUE(quests().inQuest);
    taxi.x = called_from.x;
    camera()->show_place(taxi.position());
    EXPECT_TRUE(until([&] { return taxi.humans() == 2; }, 900));
}

TEST_F(TaxiRidesTest, NobodyWaitsForATaxiBehindAWallOrAtTheWater) {
    const auto customers = [] {
        int came = 0;
        for (int tries = 0; tries < 20; ++tries) {
            place_taxi_customer(75, 75, nullptr);
            if (!taxi_customer()) continue;
            ++came;
            instance_destroy(*taxi_customer());
        }
        return came;
    };
    EXPECT_EQ(customers(), 20);
    // A customer may stand on either side of the road, so both neighbouring cells have to be
    // spoiled before nobody comes. They are made dry again below, or the walls would prove
    // nothing.
    for (const int side : {-1, 1}) world_grid().at(75, 75 + side).water = true;
    EXPECT_EQ(customers(), 0);
    for (const int side : {-1, 1}) world_grid().at(75, 75 + side).water = false;
    for (const int side : {-1, 1}) {
        auto& wall = instance_create<objWall>(road.x, road.y + side * 90);
        wall.sprite_index = spr::wall_cage;
        wall.image_xscale = 4;
    }
    steps(1);
    EXPECT_EQ(customers(), 0);
}

TEST_F(TaxiRidesTest, CalmCustomersWantToGoSlowlyAndOthersQuickly) {
    place_taxi_customer(75, 75, nullptr);
    objCarPlain& taxi = drive(car_taxi, road_beside_customer());
    ASSERT_TRUE(until([&] { return taxi.humans() == 2; }, 600));
    Quests& ride = quests();
    const double x = taxi.x;
    // Holds the taxi in one place at a steady speed for `time` steps and returns the patience used
    // up by then. More is worse, and 100 ends a ride. Place and speed are set again before each
    // step, or the taxi would drive off and change its pace.
    const auto used = [&](TaxiType type, double speed, double before = 0, int time = 50) {
        ride.taxi.type = type;
        ride.taxi.patience = before;
        for (int i = 0; i < time; ++i) {
            taxi.x = x;
            taxi.spd = speed;
            steps(1);
        }
        return ride.taxi.patience;
    };
    EXPECT_NEAR(ride.taxi.patience, -90, 5) << "the driver still reads what was said";
    // He starts at about -90. At the right speed this climbs back to 0, but not beyond.
    EXPECT_NEAR(used(TaxiType::calm, 6, -90, 200), 0, 0.5) << "but no longer";
    EXPECT_NEAR(used(TaxiType::fast, 9, -90, 320), 0, 0.5);
    EXPECT_EQ(used(TaxiType::calm, 6), 0);
    // 50 steps too fast cost a calm one 25, half a point a step, so about 200 steps would end the
    // ride. Being too slow annoys the other kind less: 15 in the same time.
    EXPECT_NEAR(used(TaxiType::calm, 9), 25, 1);
    EXPECT_NEAR(used(TaxiType::fast, 6), 15, 1);
    EXPECT_EQ(used(TaxiType::fast, 9), 0);

    // Nor do they like to see people run over.
    for (const auto& [type, costs] : {std::pair{TaxiType::calm, 50}, {TaxiType::fast, 0}}) {
        ride.taxi.type = type;
        ride.taxi.patience = 0;
        auto& victim = instance_create<objCivilian>(taxi.x + 300, taxi.y);
        human_extract(victim, new_human(human_civi_farm));
        victim.io = taxi;
        quest_loses(victim);
        EXPECT_EQ(ride.taxi.patience, costs);
        instance_destroy(victim);
    }
    // Nor a crash, slow as it may be.
    for (const auto& [type, costs] : {std::pair{TaxiType::calm, 10}, {TaxiType::fast, 0}}) {
        for (const bool into_fence : {false, true}) {
            used(TaxiType::calm, 5);  // the last one is over
            const Vec2 ahead = taxi.position() + Vec2{into_fence ? 60.0 : 110.0, 0};
            Ref<objAllPar> hit;
            if (into_fence)
                hit = put_fence(ahead, 90, spr::fence_farm, c_white);
            else
                hit = put_vehicle(car_adel, ahead, 0);
            ride.taxi.type = type;
            ride.taxi.patience = 0;
            // Each kind is driven at a speed it likes, 5 or 9, so what remains is the cost of the
            // crash. It counts once, 10 in all, though the taxi is pushed on for five steps.
            for (int i = 0; i < 5; ++i) taxi.spd = type == TaxiType::calm ? 5 : 9, steps(1);
            EXPECT_EQ(ride.taxi.patience, costs) << into_fence;
            if (objAllPar* left = get(hit)) instance_destroy(*left);
            taxi.x = x;
        }
    }
}

TEST_F(TaxiRidesTest, CustomersAreOfBothKinds) {
    objCarPlain& taxi = drive(car_taxi, road + Vec2{0, 32});
    int calm = 0;
    constexpr int rides = 30;
    for (int i = 0; i < rides; ++i) {
        place_taxi_customer(75, 75, nullptr);
        taxi.x = road_beside_customer().x;
        taxi.y = road_beside_customer().y;
        ASSERT_TRUE(until([] { return quests().inQuest; }, 60));
        calm += quests().taxi.type == TaxiType::calm;
        quest_fail("");
        EXPECT_FALSE(taxi_customer()) << "or no other one would ever come";
        for (objCivilian& customer : instances<objCivilian>()) instance_destroy(customer);
        quests() = {};
    }
    // Which kind comes is left to chance. In whole numbers this is 15 give or take 7, so 8 to 22
    // calm ones out of 30 will do.
    EXPECT_NEAR(calm, rides / 2, rides / 4);
}

// The better the driver, the farther they want to go. The road is straight.
TEST_F(TaxiRidesTest, CalmCustomersGoLessFarAndGiveTwiceAsMuchTime) {
    struct Ride {
        TaxiType type;
        double way, minutes;  // share of the usual way; for each pixel
    };
    for (const Ride& wish : {Ride{TaxiType::calm, 0.8, 0.012}, {TaxiType::fast, 1, 0.006}})
        for (const int tier : {0, 1, 2}) {
            SetUp();
            quests().level[QuestKind::taxi] = tier;
            place_taxi_customer(45, 75, nullptr);
            const objHuman& customer = *instance_nearest<objCivilian>(road.x - 30 * 256, road.y);
            const double from = customer.x;
            objCarPlain& taxi = drive(car_taxi, {from, road.y + (customer.y < road.y ? -32 : 32)});
            camera()->show_place(taxi.position());
            ASSERT_TRUE(until([] { return quests().inQuest; }, 60));
            // The kind has to be set between the two waits: after he has accepted, which brings a
            // kind of its own, and before the goal and the time are chosen by it.
            quests().taxi.type = wish.type;
            ASSERT_TRUE(until([] { return quests().questTimer > 0; }, 600));
            const double way = std::abs(quests().goal.x - from);
            // The time is 20 and a share for the way. On tier 0 a calm one goes about 2500 * 0.8 =
            // 2000 pixels and gives 20 + 2000 * 0.012 = 44, the other one 2500 pixels and 20 + 15
            // = 35.
            EXPECT_NEAR((quests().questTimer - 20) / way, wish.minutes, wish.minutes * 0.2);
            EXPECT_NEAR(way, (2500 + 1500 * tier) * wish.way, 500 * wish.way + 181);
        }
}

TEST_F(TaxiRidesTest, AFullTaxiIsLeftAlone) {
    place_taxi_customer(75, 75, nullptr);
    objCarPlain& taxi = drive(car_taxi, road_beside_customer());
    while (!taxi.is_full()) put_aboard(taxi, human_load(1));
    taxi.honk.left = 3;
    steps(30);
    EXPECT_FALSE(quests().inQuest);
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext.back().text, "No seat for me");
    taxi.human.pop_back();
    EXPECT_TRUE(until([] { return quests().inQuest; }, 30));
}

TEST_F(TaxiRidesTest, WhoSoundsTheHornOfAnotherCarReadsWhatIsWanted) {
    place_taxi_customer(75, 75, nullptr);
    objCarPlain& car = drive(car_adel, road_beside_customer() + Vec2{150, 0});
    me = nullptr;
    // Old texts go first, so that an earlier answer is not read again. Silence gives an empty
    // string, as back() must not be asked of an empty list.
    const auto says_after_horn = [] {
        text_boxes().stext.clear();
        input_key('F', true);
        steps(3);
        input_key('F', false);
        const std::string says = text_boxes().stext.empty() ? "" : text_boxes().stext.back().text;
        steps(100);
        return says;
    };
    for (const VehicleKind* kind : {&car_adel, &car_popo}) {
        car.dress(*kind);
        EXPECT_EQ(says_after_horn(), "Only a yellow taxi") << kind->carName;
    }
    quests().inQuest = true;
    EXPECT_EQ(says_after_horn(), "You seem busy");
    EXPECT_FALSE(taxi_customer()->questStart);
}

TEST_F(TaxiRidesTest, ACustomerOnTheMapWaitsWhilePlayersFetchATaxi) {
    const auto go = [&](double far) {
        me->x = road.x + far;
        camera()->show_place(me->position());
        steps(30);
        return taxi_customer() != nullptr;
    };
    for (const auto& [far, waits] : {std::pair{3500, true}, {4500, false}}) {
        go(750);  // out of the picture
        place_taxi_customer(75, 75, nullptr);
        ASSERT_TRUE(taxi_customer());
        EXPECT_EQ(go(far), waits) << far;
        EXPECT_EQ(instance_number<objQuestIcon>(), waits) << "on the map";
        EXPECT_EQ(wanted_vehicle().kind == &car_taxi, waits);
        if (objHuman* customer = taxi_customer()) instance_destroy(customer);
    }
    go(750);
    players().count = 2;
    auto& mate = instance_create<objHumanPlayer>(road.x - 5000, road.y);
    human_extract(mate, human_load(1));
    // He is 5000 pixels away, more than the 4500 that lose a customer above, so only his being
    // left behind can keep this one waiting.
    players()[1].obj = mate;
    players()[1].idle = 1000000;
    players()[1].left_behind = true;
    wanted_add(me, 0, 1);  // nobody is brought into danger
    place_taxi_customer(75, 75, nullptr);
    EXPECT_TRUE(go(1500)) << "a friend who was left behind sends nobody away";
    players() = {};
}

TEST_F(TaxiRidesTest, WhoWaitsForATaxiLeapsOutOfItsWay) {
    objCarPlain& taxi = drive(car_taxi, road);
    for (const double speed : {3, 6, 9})
        for (const double off : {-20, 0, 20}) {
            quests().met = {};  // or nobody would wait for the next one
            place_taxi_customer(75, 75, nullptr);
            objHuman& customer = *taxi_customer();
            const double hp = customer.hp;
            // Nine passes, three speeds by three offsets, from 500 pixels before him to 100
            // behind. The speed is set anew before each step, so the taxi does not brake for him.
            taxi.x = customer.x - 500;
            taxi.y = customer.y + off;
            while (taxi.x < customer.x + 100) {
                taxi.spd = speed;
                steps(1);
            }
            EXPECT_EQ(customer.hp, hp) << speed << ' ' << off;
            instance_destroy(customer);
        }
}

TEST_F(TaxiRidesTest, ACustomerGetsInNamesAPlaceAndPaysThere) {
    place_taxi_customer(75, 75, nullptr);
    place_taxi_customer(76, 75, nullptr);
    EXPECT_EQ(instance_number<objCivilian>(), 1) << "one at a time";
    objCarPlain& taxi = drive(car_taxi, road_beside_customer());
    ASSERT_TRUE(until([&] { return taxi.humans() == 2; }, 600));
    Quests& ride = quests();
    EXPECT_FALSE(taxi_customer());
    const TextBox& said = text_boxes().stext.back();
    EXPECT_LT(point_distance({said.x, said.y}, taxi.position()), 100) << said.text;
    const double way = point_distance(taxi.position(), ride.goal);
    // His kind is left open here, so the limits take in both: about 2000 pixels for a calm one and
    // 2500 for the other, with 44 or 35 on the timer.
    EXPECT_GT(way, 1200);
    EXPECT_LT(way, 3300);
    EXPECT_GT(ride.questTimer, 5);
    EXPECT_LT(ride.questTimer, 55);
    // Three stops try the two conditions in turn: 250 pixels off and standing, in the middle but
    // moving, then 100 pixels off and standing. The last one ends the ride, so the edge of the
    // ring lies between 100 and 250 pixels.
    taxi.x = ride.goal.x + 250;
    taxi.y = ride.goal.y;
    taxi.spd = 0;
    steps(1);
    EXPECT_TRUE(ride.inQuest) << "that is not in the ring";
    taxi.x = ride.goal.x;
    ride.taxi.patience = 200;  // forgotten on arrival
    taxi.spd = 5;
    steps(1);
    EXPECT_TRUE(ride.inQuest) << "nobody gets out of a moving car";
    taxi.x = ride.goal.x + 100;
    taxi.spd = 0;
    steps(1);
    EXPECT_FALSE(ride.inQuest);
    EXPECT_EQ(taxi.humans(), 1);
    EXPECT_EQ(level(QuestKind::taxi), 0.5);
    EXPECT_EQ(instance_number<objSprayCash>(), 1) << "the fare";
    for (const objHuman& customer : instances<objCivilian>())
        EXPECT_NE(customer.aiState, AiState::flee) << "nobody runs from a good ride";

    steps(200);
    place_taxi_customer(pos_cell(taxi.x), 75, nullptr);
    // The first passenger may still be about, so the new one is known by his quest.
    for (objHuman& customer : instances<objCivilian>())
        if (customer.quest == QuestKind::taxi) taxi.x = customer.x, taxi.y = customer.y + 90;
    ASSERT_TRUE(until([&] { return taxi.humans() == 2; }, 900));
    for (const auto& [patience, goes_on] : {std::pair{95, true}, {100, false}}) {
        ride.taxi.patience = patience;
        steps(1);
        EXPECT_EQ(ride.inQuest, goes_on) << patience;
    }
    EXPECT_EQ(ride.card.col, c_red);
    EXPECT_EQ(taxi.humans(), 1);
}
