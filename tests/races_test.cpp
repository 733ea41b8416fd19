// Races: their routes, rivals and checkpoints.

#include "quests/races.h"
#include "effects/camera.h"
#include "engine/input.h"
#include "people/persons.h"
#include "quests/kinds.h"
#include "quests/quests.h"
#include "quests_on_a_road.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"

using RacesTest = QuestsOnARoad;

// Plays races from the offer to their end on a road world, mostly through the state in
// quests().race. The usual path is to put a course into its routes, take the quest with ask_twice,
// set a car near the first checkpoint, and let steps or until run the game through gathering,
// countdown and running. The course has to be in place before a giver is asked for, since without
// one he gets no quest. Cars are mostly moved by writing their position, so a step must pass
// before the quest notices. What is checked is the stage, the card, the racers and whether the
// quest goes on.
TEST_F(RacesTest, RoutesFollowThePathsAndNeverTurnBack) {
    q_load_races(50, 75);
    ASSERT_EQ(quests().race.routes.size(), 1U);
    const std::vector<Vec2> route = quests().race.routes[0];
    EXPECT_GE(route.size(), 30U);
    EXPECT_LE(route.size(), 40U);
    // Point i lies in cell 51 + i, so the route starts one cell after the start at 50 and each
    // point is one cell further. With 30 to 40 points it ends between cell 80 and cell 90.
    for (std::size_t i = 0; i < route.size(); ++i)
        EXPECT_EQ(route[i], (Vec2{cell_pos(51 + static_cast<double>(i)), road.y}));
    // From cell 100 too little road is left for a course, so the count stays at 1 instead of
    // growing to 2.
    q_load_races(100, 75);
    EXPECT_EQ(quests().race.routes.size(), 1U) << "ends too soon";
}

TEST_F(RacesTest, RacersWaitAtARoadWithALoadedWeapon) {
    objHuman& lonely = giver(QuestKind::race);
    // Both are emptied first, so the rounds found afterwards can only come from suits(), which
    // arms the person it accepts as well as judging him.
    lonely.ammo = lonely.backup = 0;
    ASSERT_TRUE(quest_rules(QuestKind::race).suits(lonely));
    EXPECT_GT(lonely.ammo, 0);
    EXPECT_GT(lonely.backup, 0);
    lonely.y += 640;
    EXPECT_FALSE(quest_rules(QuestKind::race).suits(lonely));
}

TEST_F(RacesTest, WhoWinsTheRaceIsPaidAndEverybodyDrivesOn) {
    // Asked for before any course exists, so he stays without a quest. He is removed before the
    // course is set and a new giver is called for.
    objHuman& lonely = giver(QuestKind::race);
    EXPECT_EQ(lonely.quest, QuestKind::none) << "no route in this world";
    instance_destroy(lonely);

    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    ASSERT_EQ(quests().curQuest, QuestKind::race);
    steps(1);
    EXPECT_EQ(quests().card.next, "Take the car in the blue ring") << "who has none finds one there";
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    // Turned well away from the course on purpose: the later check for angle 0 then shows that the
    // race itself lines the cars up.
    car.image_angle = car.chassiDir = car.dir = 100;
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::countDown; }, 3000))
        << "the other one comes to the start";
    ASSERT_EQ(quests().race.racer.size(), 2U);
    // Three cells along the course from the start. It is closed during the countdown and must be
    // open again once the race runs.
    const CellIndex beside{pos_cell(start.x) + 3, pos_cell(start.y)};
    EXPECT_TRUE(quests().race.closes(beside)) << "nobody else stands in their way";
    const Ref<GameObject> rival = quests().race.racer[1];
    // Parked 30 below the middle of the course. By the start of the race it must be more than 80
    // below it, so it has to be moved by over 50.
    const objVehiclePar& left_there = put_vehicle(car_taxi, start + Vec2{220, 30}, 30);
    input_key('W', true);
    // The key is held for 150 steps of the countdown, and the race must then run within 100 more.
    // This also pins the length of the countdown, which the second race below checks again.
    steps(150);
    input_key('W', false);
    EXPECT_LT(std::max(get_alive(rival)->spd, car.spd), 2) << "nobody starts before the signal";
    for (const Ref<GameObject> one : quests().race.racer)
        EXPECT_NEAR(angle_difference(get_alive(one)->image_angle, 0), 0, 1) << "all face the course";
    // The start is itself the first checkpoint, so the goal shown is already the second.
    EXPECT_EQ(quests().goal, start + Vec2(1024, 0)) << "and are shown where it goes";
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 100));
    EXPECT_FALSE(quests().race.closes(beside));
    EXPECT_GT(left_there.y, start.y + 80) << "it was in their way";
    ASSERT_TRUE(until([&] { return get_alive(rival)->spd > 5; }, 200));
    // The rival keeps his own checkpoint count, which must agree with the player's while both head
    // for the same ring.
    ASSERT_EQ(as<objVehiclePar>(get_alive(rival))->raceCurCheck, quests().race.curCheck);
    const auto drive_to = [&car](Vec2 next) {
        car.x = next.x;
        car.y = next.y;
        steps(1);
    };
    // The card names the ring ahead, counted from 1. At 800 the second ring, at 1024, is still to
    // come; at 1024 and 100 to the side it counts as taken, so ring 3 follows.
    for (const auto& [lead, ring] :
         {std::pair{Vec2{800, 0}, "2"}, {Vec2{1024, 100}, "3"}}) {  // near it, then past it
        drive_to(start + lead);
        EXPECT_TRUE(quests().card.next.starts_with("Place 1 of 2, "));
        EXPECT_TRUE(quests().card.next.ends_with(std::string("ring ") + ring + " of 3"));
    }
    drive_to(start + Vec2{2048, 0});
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(level(QuestKind::race), 0.5);
    EXPECT_EQ(as<objVehiclePar>(get_alive(rival))->aiDriveState, Drive::civil);

    // The next race is a whole one again.
    steps(200);
    drive_to(start + Vec2{0, 60});
    car.spd = 0;
    steps(100);  // the picture follows
    quests_accept(giver(QuestKind::race), car);
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::countDown; }, 3000));
    steps(150);
    EXPECT_EQ(quests().race.stage, Race::Stage::countDown);
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 100));
    // Progress must start afresh: a jump from the start straight to the last ring ends nothing,
    // because rings count only in their order.
    drive_to(start + Vec2{2048, 0});
    EXPECT_TRUE(quests().inQuest) << "by way of the checkpoints";
    for (const double way : {0, 1024, 2048}) drive_to(start + Vec2{way, 0});
    EXPECT_FALSE(quests().inQuest);
}

// Wherever cars were left, also side by side, where each could make way to the same place.
TEST_F(RacesTest, NobodyStartsBehindAParkedCar) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    drive(car_lux, start + Vec2{-60, 60});
    std::vector<const GameObject*> left_there;
    // The first two stand exactly where the racers are lined up, 65 ahead and 45 to either side,
    // and the other two block the way in front of them.
    for (const Vec2 at : {Vec2{65, -45}, Vec2{65, 45}, Vec2{200, -60}, Vec2{200, -15}})
        left_there.push_back(&put_vehicle(car_taxi, start + at, 0));
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    ASSERT_EQ(quests().race.racer.size(), 2U);
    for (const Ref<GameObject> racer : quests().race.racer) {
        EXPECT_NEAR(get(racer)->x, start.x + 65, 2);
        // The distance is taken without its sign, since either racer may get either side.
        EXPECT_NEAR(std::fabs(get(racer)->y - start.y), 45, 2);
    }
    for (const GameObject* one : left_there) EXPECT_GT(std::fabs(one->y - start.y), 80) << one->x - start.x;
}

TEST_F(RacesTest, TheFriendAheadIsTheFirstOfTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    players().count = 2;
    // He is further along the road but 300 away from the first ring, while the other car is only
    // 60 from it. Nearness to the next ring decides the place, not the x position or the player's
    // number.
    objCarPlain& behind = drive(car_lux, start + Vec2{300, 0});
    objVehiclePar& ahead = put_vehicle(car_lux, start + Vec2{0, 60}, 0);
    // A second player at the wheel takes three links: a person aboard, the player's number on the
    // car, and the car as that player's object.
    put_aboard(ahead, human_load(1));
    ahead.player = 1;
    players()[1].obj = ahead;
    steps(2);
    const std::vector<Ref<GameObject>> found = quests().race.racer;
    // Set by hand to skip the countdown, so that places can be asked for at once. The racers were
    // copied before this.
    quests().race.stage = Race::Stage::running;
    EXPECT_EQ(place_in_race(ahead), 1);
    EXPECT_EQ(place_in_race(behind), 2);
    // Put back before the next ASSERT, which would leave the test at once if it failed.
    players().count = 1;
    ASSERT_EQ(found.size(), 3U);
    EXPECT_EQ(get(found[0]), &ahead);
    EXPECT_EQ(get(found[1]), &behind);
}

TEST_F(RacesTest, ARaceNamesTheFriendItWaitsForUnlessHeIsAway) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}}};
    ask_twice(giver(QuestKind::race));
    players().count = 2;
    auto& late = instance_create<objHumanPlayer>(start.x, start.y + 100);
    human_extract(late, human_load(1));
    players()[1] = {.obj = late, .device = Device::keyboard, .prof = 1};
    late.hp = 1000;  // racers arrive beside him
    drive(car_lux, start + Vec2{0, 60});
    const auto starts = [] { return quests().race.stage == Race::Stage::countDown; };
    EXPECT_FALSE(until(starts, 600));
    EXPECT_NE(quests().card.next.find("P2"), std::string::npos) << quests().card.next;
    EXPECT_EQ(quests().card.next.find("P1"), std::string::npos) << quests().card.next;
    // Twenty seconds without input at 60 steps a second. The friend then counts as away and the
    // race stops waiting for him.
    players()[1].idle = 20 * 60;
    EXPECT_TRUE(until(starts, 5));
}

// Whatever happens to the others.
TEST_F(RacesTest, NobodyStandsInTheRingForLongerThanFifteenSeconds) {
    // One way to hold up the gathering. The function runs on each check while the stage lasts and
    // may get null for a person or car that is gone; begins tells whether the race must still
    // start afterwards.
    struct Case {
        const char* what;
        void (*in_each_step)(objHuman* rival, GameObject* car);
        bool begins = true;
    };
    const Vec2 start = road + Vec2{512, 0};
    const Case cases[] = {
        {"a rival's car is wedged in",
         [](objHuman*, GameObject* his) { his->spd = 0, his->x = road.x - 3000; }},
        {"he never gets to it",
         [](objHuman* rival, GameObject*) {
             if (rival) rival->x = road.x - 3000;
         }},
        {"he fights",
         [](objHuman* rival, GameObject*) {
             if (rival) rival->aiState = AiState::soldier;
         }},
        {"he flees",
         [](objHuman* rival, GameObject*) {
             if (rival) rival->aiState = AiState::flee;
         }},
        {"the player is pushed about",
         [](objHuman* rival, GameObject*) {
             // The player's car is never at rest, and the rival never arrives. The wait must run
             // out all the same.
             if (rival) rival->x = road.x - 3000;
             get(players()[0].obj)->spd = 3;
         }},
        {"his car is gone",
         [](objHuman* rival, GameObject* his) {
             if (rival) rival->aiState = AiState::soldier;
             if (his) instance_destroy(*his);
         },
         false},
    };
    for (const Case& c : cases) {
        // The framework calls this once per test, so each case calls it again to begin with a new
        // world.
        SetUp();
        quests().race.routes = {{start, start + Vec2{1024, 0}}};
        objHuman& rival = giver(QuestKind::race);
        // Held as references because the person or his car may vanish during the wait; get_alive
        // is asked anew each time.
        const Ref<objHuman> person = rival;
        const Ref<GameObject> his = rival.returnVeh;
        ask_twice(rival);
        objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
        const auto is_over = [&] {
            // Checked before anything is disturbed, so the meddling ends with the gathering and
            // cannot spoil the countdown.
            if (quests().race.stage != Race::Stage::gathering) return true;
            car.x = start.x;
            c.in_each_step(get_alive(person), get_alive(his));
            return false;
        };
        // Fifteen seconds are 900 steps; five more are allowed for the change of stage.
        EXPECT_TRUE(until(is_over, 905)) << c.what;
        EXPECT_EQ(quests().inQuest, c.begins) << c.what;
        if (!c.begins) continue;
        ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 300)) << c.what;
        ASSERT_EQ(quests().race.racer.size(), 2U) << c.what;
        // Even a rival who was put back 3000 behind the road's point at each step must be at the
        // start by now, so the race brings him there itself.
        EXPECT_LT(point_distance(get(quests().race.racer[1])->position(), start), 160) << c.what;
    }
}

TEST_F(RacesTest, WhoGoesElsewhereGivesTheRaceUp) {
    const Vec2 start = road + Vec2{2000, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}}};
    ask_twice(giver(QuestKind::race));
    drive(car_lux, road);
    // The car stays 2000 short of the ring, and after 61 seconds the card must warn.
    steps(60 * 61);
    EXPECT_TRUE(quests().card.next.starts_with("To the ring, or the race is off: ")) << quests().card.next;
    get(players()[0].obj)->x += 200;
    steps(2);
    EXPECT_EQ(quests().card.next, "Stop in the ring") << "he comes after all";
    // Coming closer buys new time: the quest survives another 80 seconds of standing still, then
    // ends within the 11 after them.
    EXPECT_FALSE(until([] { return !quests().inQuest; }, 80 * 60));
    EXPECT_TRUE(until([] { return !quests().inQuest; }, 11 * 60));
}

// Nobody has anything to touch there.
TEST_F(RacesTest, WhoWaitsInTheRingStaysAtTheWheel) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}}};
    objHuman& rival = giver(QuestKind::race);
    const Ref<objHuman> person = rival;
    ask_twice(rival);
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    objHuman& mate = bring_friend(start);
    take_seat(mate, car);
    // The driver looks idle for fifteen seconds while his mate's idle time is kept at 0 below.
    // That must not hand the wheel to the mate while they wait for the rival.
    players()[0].idle = 15 * 60;
    const auto begins = [&] {
        if (objHuman* late = get_alive(person)) late->x = road.x - 3000;
        players()[1].idle = 0;
        return quests().race.stage != Race::Stage::gathering;
    };
    ASSERT_TRUE(until(begins, 905));
    EXPECT_EQ(car.player, 0);
    players().count = 1;
}

TEST_F(RacesTest, ARivalWhoFinishesFirstEndsTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    for (const bool astray : {false, true}) {
        // Only the view is moved, 700 along the course and then also 2000 to its side. The arrow
        // must show in the second case alone.
        camera()->show_place(start + Vec2{700, astray ? 2000.0 : 0.0});
        steps(1);
        EXPECT_EQ(quests().arrow.alphaG, astray) << "the arrow leads back to the course";
    }
    ASSERT_TRUE(until([] { return quests().card.next.starts_with("Place 2 of 2,"); }, 300));
    const Ref<GameObject> rival = quests().race.racer[1];
    double fastest = 0;
    const auto is_over = [&] {
        // The top speed is gathered on each check, since the rival may be gone once the race is
        // over.
        if (get(rival)) fastest = std::max(fastest, get(rival)->spd);
        return !quests().inQuest;
    };
    EXPECT_TRUE(until(is_over, 1500));
    EXPECT_NEAR(fastest, 7.5, 0.4) << "against beginners nobody drives as hard as he could";
    EXPECT_EQ(quests().card.col, c_red);
    EXPECT_EQ(level(QuestKind::race), 0);
}

TEST_F(RacesTest, NobodyIsGivenTheRingsRoundABlockInItsMiddle) {
    const Vec2 start = road + Vec2{512, 0}, middle = start + Vec2{256, 256};
    std::vector<Vec2> round;
    for (const Vec2 way : {Vec2{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}})
        round.push_back(middle + way * 256);
    std::vector<Vec2> course = round;
    // Two laps of the same eight places make 16 rings, so each place comes up twice in the course.
    course.insert(course.end(), round.begin(), round.end());
    quests().race.routes = {course};
    ask_twice(giver(QuestKind::race));
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    const auto passed_at = [&car](Vec2 place) {
        car.x = place.x;
        car.y = place.y;
        steps(3);
        return quests().race.curCheck;
    };
    EXPECT_EQ(passed_at(start), 1);
    // Two full turns, 48 stops 130 from the middle. The ring in the middle of a side is 256 out,
    // so it comes within 126 and is taken; a corner is about 362 out and stays 232 away. The count
    // therefore goes from 1 to 2 and stops there.
    for (int angle = 90; angle > -630; angle -= 15) passed_at(middle + polar(130, angle));
    EXPECT_EQ(quests().race.curCheck, 2) << "the next one is at a corner";
    for (std::size_t ring = 2; ring < 8; ++ring)
        EXPECT_EQ(passed_at(round[ring]), static_cast<int>(ring) + 1);
}

TEST_F(RacesTest, WhoCutsACornerTakesItsRingAndWhoMissesOneIsToldAtOnce) {
    const Vec2 start = road + Vec2{512, 0}, corner = start + Vec2{512, 0};
    quests().race.routes = {
        {start, start + Vec2{256, 0}, corner, corner + Vec2{0, 256}, corner + Vec2{0, 512}}};
    ask_twice(giver(QuestKind::race));
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    // The corner ring is taken from about 181 away, cutting inside it. The next ring, on a
    // straight, is not taken from 180 away, and it counts as missed once the car is well past it.
    // Going back to it brings ring 5.
    for (const auto& [place, ring] : {std::pair{start, "ring 2 of 5"},
                                      {start + Vec2{256, 0}, "ring 3 of 5"},
                                      {corner + Vec2{-128, 128}, "ring 4 of 5"},
                                      {corner + Vec2{-180, 256}, "ring 4 of 5"},
                                      {corner + Vec2{-180, 720}, "Missed ring 4: follow the arrow"},
                                      {corner + Vec2{0, 256}, "ring 5 of 5"}}) {
        car.x = place.x;
        car.y = place.y;
        camera()->show_place(place);
        steps(2);
        EXPECT_TRUE(quests().card.next.ends_with(ring)) << quests().card.next << ", not " << ring;
        // The view follows the car in this loop, so the arrow depends on the missed ring alone.
        EXPECT_EQ(quests().arrow.alphaG, quests().card.next.starts_with("Missed"));
    }
}

TEST_F(RacesTest, WhoLeavesHisCarLeavesTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    // The race goes on while the car merely stands, so what ends it below is the driver getting
    // out.
    steps(5);
    EXPECT_TRUE(quests().inQuest);
    vehicle_human_exit(car, 0);
    steps(2);
    EXPECT_FALSE(quests().inQuest);
}

TEST_F(RacesTest, ARivalComesWhateverHappensInTheStreet) {
    const Vec2 start = road + Vec2{5000, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}}};
    objHuman& rival = giver(QuestKind::race);
    const Ref<GameObject> car = rival.returnVeh;
    ask_twice(rival);
    steps(2);
    // A bystander made only to deal the damage. The rival must still reach his car within 1200
    // steps after being hurt.
    auto& blast = instance_create<objCivilian>(rival.x, rival.y);
    blast.dmg = 100;
    rival.hurt(blast);
    instance_destroy(blast);
    ASSERT_TRUE(until([&] { return rival.boards(); }, 1200));
    EXPECT_TRUE(is_shut(*get(car), *me)) << "players can't take it from him";
    drive(car_lux, start + Vec2{0, 60});
    // A second mishap, after he has reached his car: knocked down, he must still get to the start
    // for the countdown.
    rival.knock_down(0, 5, 10);
    EXPECT_TRUE(until([] { return quests().race.stage == Race::Stage::countDown; }, 3000));
}
