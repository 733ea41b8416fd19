// Quests from the first word to the reward: who asks, what happens on the way, how they end.
#include "quests/quests.h"

#include <gtest/gtest.h>

#include "combat/bullets.h"
#include "economy/cash_reward.h"
#include "effects/camera.h"
#include "effects/hud_note.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "engine/input.h"
#include "engine/room.h"
#include "environment/fence.h"
#include "environment/wall.h"
#include "people/danger.h"
#include "people/hand_over.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "quests/kinds.h"
#include "quests/marks.h"
#include "quests/races.h"
#include "sprites/environment.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/parking.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

namespace {

// An empty field with one straight road through it, and one player beside the road.
class QuestsTest : public testing::Test {
protected:
    static void SetUpTestSuite() { load_whole_game(); }
    static void TearDownTestSuite() {
        game_end();
        game_step();
    }
    void SetUp() override {
        session().emptyStreets = true;
        start_on_empty_field();
        WorldGrid& grid = world_grid();
        grid.pathGrid = mp_grid_create(0, 0, grid.gridSz, grid.gridSz, 256, 256);
        for (int i = 40; i <= 110; ++i) {
            Cell& cell = grid.at(i, 75);
            cell.roadSpr = 0;
            cell.roadH = 2;
            cell.path = 1;
            grid.road.push_back({i, 75});
        }
        quests().race.routes.clear();
        me = &instance_create<objHumanPlayer>(road.x, road.y + 200);
        human_extract(*me, human_load(0));
        players()[0].obj = *me;
        steps(2);
    }
    void TearDown() override {
        session().emptyStreets = false;
        game_speed() = {};  // some end in slow motion
    }

    static constexpr Vec2 road{75 * 256 + 128, 75 * 256 + 128};

    objHuman& giver(QuestKind kind) {
        const Vec2 player = get(players()[0].obj)->position();  // on foot or in a car
        auto& one = instance_create<objCivilian>(player.x + 50, player.y);
        human_extract(one, new_human(human_civi_farm));
        one.quest = kind;
        one.aiState = AiState::quest;
        one.destOutsideView = false;
        steps(2);
        return one;
    }
    void ask_twice(objHuman& one) {
        quests_apply(one, *me);
        EXPECT_FALSE(quests().inQuest) << "the first time it only tells what it wants";
        quests_apply(one, *me);
        EXPECT_FALSE(instance_alive(one.myQuest)) << "its sign goes";
    }
    objCarPlain& drive(const VehicleKind& kind, Vec2 at) {
        auto& car = static_cast<objCarPlain&>(put_vehicle(kind, at, 0));
        car.seat_taken(*me);
        update_targets(*me, car);
        car.human.push_back({.record = human_compress(*me)});
        car.player = 0;
        players()[0].obj = car;
        instance_destroy(*me);
        return car;
    }
    static Vec2 road_beside_customer() {
        const objHuman* customer = instance_nearest<objCivilian>(road.x, road.y);
        return {customer->x, road.y + (customer->y < road.y ? -32 : 32)};
    }
    static void steps(int count) {
        while (count-- > 0) game_step();
    }
    template <class Condition>
    static bool until(Condition condition, int most) {
        while (most-- > 0 && !condition()) game_step();
        return condition();
    }
    static double level(QuestKind kind) { return quests().level[kind]; }

    objHuman* me = nullptr;
};

}  // namespace

TEST_F(QuestsTest, RoutesFollowThePathsAndNeverTurnBack) {
    q_load_races(50, 75);
    ASSERT_EQ(quests().race.routes.size(), 1U);
    const std::vector<Vec2> route = quests().race.routes[0];
    EXPECT_GE(route.size(), 30U);
    EXPECT_LE(route.size(), 40U);
    for (std::size_t i = 0; i < route.size(); ++i)
        EXPECT_EQ(route[i], (Vec2{cell_pos(51 + static_cast<double>(i)), road.y}));
    q_load_races(100, 75);
    EXPECT_EQ(quests().race.routes.size(), 1U) << "ends too soon";
}

TEST_F(QuestsTest, RacersWaitAtARoadWithALoadedWeapon) {
    objHuman& lonely = giver(QuestKind::race);
    lonely.ammo = lonely.backup = 0;
    ASSERT_TRUE(quest_rules(QuestKind::race).suits(lonely));
    EXPECT_GT(lonely.ammo, 0);
    EXPECT_GT(lonely.backup, 0);
    lonely.y += 640;
    EXPECT_FALSE(quest_rules(QuestKind::race).suits(lonely));
}

TEST_F(QuestsTest, WhoWinsTheRaceIsPaidAndEverybodyDrivesOn) {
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
    car.image_angle = car.chassiDir = car.dir = 170;
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::countDown; }, 3000))
        << "the other one comes to the start";
    EXPECT_LT(std::abs(angle_difference(car.image_angle, 0)), 20)
        << "nobody begins with his back to the course";
    ASSERT_EQ(quests().race.racer.size(), 2U);
    const Ref<GameObject> rival = quests().race.racer[1];
    input_key('W', true);
    steps(150);
    input_key('W', false);
    EXPECT_LT(std::max(get_alive(rival)->spd, car.spd), 2) << "nobody starts before the signal";
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 100));
    ASSERT_TRUE(until([&] { return get_alive(rival)->spd > 5; }, 200));
    ASSERT_EQ(as<objVehiclePar>(get_alive(rival))->raceCurCheck, quests().race.curCheck);
    const auto drive_to = [&car](Vec2 next) {
        car.x = next.x;
        car.y = next.y;
        steps(1);
    };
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
    drive_to(start + Vec2{2048, 0});
    EXPECT_TRUE(quests().inQuest) << "by way of the checkpoints";
    for (const double way : {0, 1024, 2048}) drive_to(start + Vec2{way, 0});
    EXPECT_FALSE(quests().inQuest);
}

TEST_F(QuestsTest, TheFriendAheadIsTheFirstOfTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    players().count = 2;
    objCarPlain& behind = drive(car_lux, start + Vec2{300, 0});
    objVehiclePar& ahead = put_vehicle(car_lux, start + Vec2{0, 60}, 0);
    put_aboard(ahead, human_load(1));
    ahead.player = 1;
    players()[1].obj = ahead;
    steps(2);
    const std::vector<Ref<GameObject>> found = quests().race.racer;
    quests().race.stage = Race::Stage::running;
    EXPECT_EQ(place_in_race(ahead), 1);
    EXPECT_EQ(place_in_race(behind), 2);
    players().count = 1;
    ASSERT_EQ(found.size(), 3U);
    EXPECT_EQ(get(found[0]), &ahead);
    EXPECT_EQ(get(found[1]), &behind);
}

TEST_F(QuestsTest, ARaceNamesTheFriendItWaitsForUnlessHeIsAway) {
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
    EXPECT_FALSE(until(starts, 1000));
    EXPECT_NE(quests().card.next.find("P2"), std::string::npos) << quests().card.next;
    EXPECT_EQ(quests().card.next.find("P1"), std::string::npos) << quests().card.next;
    players()[1].idle = 20 * 60;
    EXPECT_TRUE(until(starts, 5));
    players().count = 1;
}

TEST_F(QuestsTest, ARivalWhoFinishesFirstEndsTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    for (const bool astray : {false, true}) {
        camera()->show_place(start + Vec2{700, astray ? 2000.0 : 0.0});
        steps(1);
        EXPECT_EQ(quests().arrow.alphaG, astray) << "the arrow leads back to the course";
        EXPECT_EQ(quests().card.next.find("follow the arrow") != std::string::npos, astray);
    }
    ASSERT_TRUE(until([] { return quests().card.next.starts_with("Place 2 of 2,"); }, 300));
    const Ref<GameObject> rival = quests().race.racer[1];
    double fastest = 0;
    const auto is_over = [&] {
        if (get(rival)) fastest = std::max(fastest, get(rival)->spd);
        return !quests().inQuest;
    };
    EXPECT_TRUE(until(is_over, 1500));
    EXPECT_NEAR(fastest, 7.5, 0.4) << "against beginners nobody drives as hard as he could";
    EXPECT_EQ(quests().card.col, c_red);
    EXPECT_EQ(level(QuestKind::race), 0);
}

TEST_F(QuestsTest, WhoLeavesHisCarLeavesTheRace) {
    const Vec2 start = road + Vec2{512, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}, start + Vec2{2048, 0}}};
    ask_twice(giver(QuestKind::race));
    objCarPlain& car = drive(car_lux, start + Vec2{0, 60});
    ASSERT_TRUE(until([] { return quests().race.stage == Race::Stage::running; }, 3000));
    steps(5);
    EXPECT_TRUE(quests().inQuest);
    vehicle_human_exit(car, 0);
    steps(2);
    EXPECT_FALSE(quests().inQuest);
}

TEST_F(QuestsTest, ARivalComesWhateverHappensInTheStreet) {
    const Vec2 start = road + Vec2{5000, 0};
    quests().race.routes = {{start, start + Vec2{1024, 0}}};
    objHuman& rival = giver(QuestKind::race);
    const Ref<GameObject> car = rival.returnVeh;
    ask_twice(rival);
    steps(2);
    auto& blast = instance_create<objCivilian>(rival.x, rival.y);
    blast.dmg = 100;
    rival.hurt(blast);
    instance_destroy(blast);
    ASSERT_TRUE(until([&] { return rival.boards(); }, 1200));
    EXPECT_TRUE(is_shut(*get(car), *me)) << "players can't take it from him";
    drive(car_lux, start + Vec2{0, 60});
    rival.knock_down(0, 5, 10);
    EXPECT_TRUE(until([] { return quests().race.stage == Race::Stage::countDown; }, 3000));
}

TEST_F(QuestsTest, TheBetterPlayersAreTheFartherAwayLostThingsLie) {
    for (const int tier : {0, 1, 2}) {
        quests().level[QuestKind::lostItem] = tier;
        objHuman& owner = giver(QuestKind::lostItem);
        const double way = point_distance(owner.position(), owner.questGoal);
        EXPECT_GT(way, 1000 + 2000 * tier);
        EXPECT_LT(way, 2000 + 2000 * tier);
        instance_destroy(owner);
    }
}

// Of the one that runs. Who else has something to ask for waits, and shows no sign of it.
TEST_F(QuestsTest, TheCardComesWithAQuestAndGoesWithIt) {
    const Quests& now = quests();
    ask_twice(giver(QuestKind::lostItem));
    objHuman& other = giver(QuestKind::escort);
    steps(100);
    EXPECT_GE(now.card.black, 1);
    EXPECT_LT(now.questIconA, 0.1);
    text_boxes().stext.clear();
    quests_apply(other, *me);
    ASSERT_EQ(text_boxes().stext.size(), 1U);
    EXPECT_EQ(text_boxes().stext[0].text, "You seem busy");

    EXPECT_GT(now.card.solid, 0.9);
    for (int i = 0; i < 30; ++i) {
        const Rect view = world_view().rect();
        me->x = (view.left + view.right) / 2;
        me->y = view.top + 30;
        steps(1);
    }
    EXPECT_LT(now.card.solid, 0.5) << "a player stands under it";

    quest_fail("");
    steps(100);
    EXPECT_LE(now.card.black, 0);
    EXPECT_GT(now.questIconA, 0.9);
}

TEST_F(QuestsTest, WhoAsksForSomethingIsHeardFromFartherAway) {
    objHuman& owner = giver(QuestKind::lostItem);
    for (const auto& [away, heard] : {std::pair{130, false}, {85, true}}) {
        owner.x = me->x + away;
        act_around(*me);
        steps(2);
        EXPECT_EQ(instance_exists(me->question), heard) << away;
    }
}

TEST_F(QuestsTest, NobodyAcceptsWhatAnotherOneHasOffered) {
    objHuman& first = giver(QuestKind::lostItem);
    objHuman& second = giver(QuestKind::vehicleDelivery);
    quests_apply(first, *me);
    EXPECT_STREQ(quest_deed(first, *me), "Accept");
    EXPECT_STREQ(quest_deed(second, *me), "Talk");
    quests_apply(second, *me);
    EXPECT_FALSE(quests().inQuest) << "it only tells what it wants";
    quests_apply(second, *me);
    EXPECT_EQ(quests().curQuest, QuestKind::vehicleDelivery);
}

TEST_F(QuestsTest, NoTwoWhoAskForSomethingStandCloseToEachOther) {
    const auto givers = [this](double away) {
        objHuman& first = giver(QuestKind::lostItem);
        int more = 0;
        for (int i = 0; i < 40; ++i) {
            auto& next = instance_create<objCivilian>(first.x - away, first.y);
            human_extract(next, new_human(human_civi_farm));
            offer_quest(next);
            more += next.quest != QuestKind::none;
            instance_destroy(next);
        }
        instance_destroy(first);
        return more;
    };
    EXPECT_EQ(givers(900), 0);
    EXPECT_GT(givers(1100), 5);
}

TEST_F(QuestsTest, ALostThingIsBroughtBackInTimeOrAskedForAgain) {
    objHuman& owner = giver(QuestKind::lostItem);
    const double way = point_distance(owner.position(), owner.questGoal);
    EXPECT_GT(way, 1000);
    EXPECT_LT(way, 2000);
    ask_twice(owner);
    EXPECT_EQ(quests().questTimer, 20 + std::floor(way * 0.03));
    const Ref<Instance> first = quests().lost.item;
    ASSERT_TRUE(instance_alive(first));
    const bool ring = get_alive(first)->image_index == 1;
    steps(1);
    EXPECT_EQ(quests().card.next, ring ? "Follow the arrow to the Ring" : "Follow the arrow to the Necklace");
    quests().questTimer = 0.01;
    steps(1);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_FALSE(instance_alive(first));

    steps(100);  // the question is forgotten
    ask_twice(owner);
    objItemLost& item = *as<objItemLost>(get_alive(quests().lost.item));
    item.contact(owner);
    EXPECT_FALSE(quests().lost.get) << "only players bring it back";
    quests_apply(owner, *me);
    EXPECT_TRUE(quests().inQuest);

    const auto go = [this](Vec2 to) {
        me->x = to.x;
        me->y = to.y;
        camera()->show_place(to);
        steps(2);
    };
    const Vec2 home = me->position(), lost_at = item.position();
    go(lost_at + Vec2{0, 150});
    EXPECT_EQ(quests().arrow.alphaG, 0) << "it is in sight";
    const double left = quests().questTimer;
    go(lost_at + Vec2{0, 50});
    EXPECT_FALSE(quests().lost.get);
    EXPECT_STREQ(answer_around(*me).deed, "Take");
    act_around(*me);
    steps(1);
    EXPECT_TRUE(quests().lost.get) << "nobody has to step on it";
    steps(10);
    EXPECT_EQ(quests().arrow.alphaG, 1) << "now the arrow leads back";
    owner.x += 70;
    steps(1);
    EXPECT_LT(point_distance(quests().goal, owner.position()), 20) << "wherever he has gone";
    owner.x -= 70;
    EXPECT_EQ(quests().card.next, "Bring it back");
    EXPECT_LT(quests().questTimer, left) << "and the clock runs on";
    go(home);
    quests_apply(owner, *me);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(owner.quest, QuestKind::none);
    EXPECT_EQ(level(QuestKind::lostItem), 0.5);
    steps(5);
    EXPECT_LT(owner.gs, 0.1) << "the world celebrates";
    EXPECT_EQ(me->gs, 1) << "but keys still do at once what they mean";
}

TEST_F(QuestsTest, EscortsRideAlongAndHaveToArriveOnFoot) {
    objHuman& client = giver(QuestKind::escort);
    client.questGoal = road + Vec2{1500, 200};
    ask_twice(client);
    objCarPlain& car = drive(car_lux, client.position() + Vec2{0, -100});
    EXPECT_TRUE(until([] { return quests().card.next == "Wait until everybody is in"; }, 10));
    ASSERT_TRUE(until([&] { return car.humans() == 2; }, 600));
    EXPECT_EQ(get(quests().escort[0]), &car);
    EXPECT_TRUE(until([] { return quests().card.next == "Follow the arrow"; }, 10));
    EXPECT_EQ(quests().goal, quests().escortGoal);
    for (objEscortHunters& hunter : instances<objEscortHunters>()) instance_destroy(hunter);
    car.x = quests().goal.x;
    car.y = quests().goal.y;
    steps(5);
    EXPECT_TRUE(quests().inQuest) << "still in the car";
    objHuman& out = vehicle_human_exit(car, 1);
    EXPECT_EQ(get(quests().escort[0]), &out);
    out.canDie = false;
    EXPECT_TRUE(until([] { return !quests().inQuest; }, 300));
    EXPECT_EQ(level(QuestKind::escort), 0.5);
    EXPECT_EQ(out.aiState, AiState::wander) << "and goes its way";

    objHuman& doomed = giver(QuestKind::escort);
    quests_accept(doomed, car);
    quests().escortGoal = doomed.position() + Vec2{150, 0};
    steps(2);
    ASSERT_TRUE(quests().inQuest) << "they are not there yet";
    car.x -= 3000;
    EXPECT_TRUE(until([] { return quests().card.next == "Go back for the person you escort"; }, 100));
    EXPECT_LT(point_distance(quests().goal, doomed.position()), 20);
    car.x += 3000;
    EXPECT_TRUE(until([] { return quests().goal == quests().escortGoal; }, 100));
    doomed.hp = 0;
    doomed.death(car);
    steps(1);
    EXPECT_FALSE(quests().inQuest);
}

TEST_F(QuestsTest, HuntersComeSoonButNeverManyAtOnce) {
    objHuman& client = giver(QuestKind::escort);
    client.questGoal = road + Vec2{1500, 200};
    ask_twice(client);
    int first = 0, most = 0;
    for (int i = 0; i < 900; ++i) {
        me->hp = client.hp = 1000;
        steps(1);
        const int hunters = instance_number<objEscortHunters>();
        if (hunters > most) {
            for (const objEscortHunters& hunter : instances<objEscortHunters>())
                EXPECT_TRUE(get(hunter.target)) << "they know whom they hunt";
        }
        first += hunters == 0 && most == 0;
        most = std::max(most, hunters);
    }
    EXPECT_NEAR(first, 240, 5) << "players can be at a car by then";
    EXPECT_GE(most, 3);
    EXPECT_LE(most, 4);
    EXPECT_GT(instance_number<objHudNote>(), 0);
    objHuman& hunter = *instance_nearest<objEscortHunters>(me->x, me->y);
    hunter.hp = 0;
    hunter.shooter = *me;
    hunter.death(*me);
    EXPECT_EQ(wanted_level(*me), 0) << "who protects somebody from them is no criminal";
    quest_fail("");
    steps(60);
    EXPECT_EQ(instance_number<objHudNote>(), 0) << "nobody is led to them any more";
    for (const objEscortHunters& one : instances<objEscortHunters>())
        EXPECT_TRUE(one.target.empty()) << "they have given up";
}

TEST_F(QuestsTest, AHornSaysYesToTheNearestOfThoseWhoWait) {
    objCarPlain& car = drive(car_lux, road + Vec2{0, 200});
    me = nullptr;
    objHuman& farther = giver(QuestKind::lostItem);
    farther.x = car.x + 350;
    for (const QuestKind kind : {QuestKind::lostItem, QuestKind::escort, QuestKind::vehicleDelivery}) {
        auto& waits = instance_create<objCivilian>(car.x + 300, car.y);
        human_extract(waits, new_human(human_civi_farm));
        waits.quest = kind;
        waits.aiState = AiState::quest;
        steps(3);
        for (int tries = kind == QuestKind::escort ? 1 : 2; tries > 0;
             --tries) {  // who has failed is asked again
            EXPECT_FALSE(quests().inQuest);
            flee_from(waits, waits.position() + Vec2{50, 0}, 500, 400);  // the horn calms him
            waits.reeling = 20;                                          // though somebody has just hit him
            car.honk.left = 3;
            steps(5);
            EXPECT_EQ(quests().curQuest, kind);
            EXPECT_EQ(get(quests().questGiver), &waits);
            quest_fail("");
            steps(100);
        }
        instance_destroy(waits);
        steps(2);
    }
}

TEST_F(QuestsTest, APoliceCarCallsWhoeverWaitsAndElseSoundsItsSiren) {
    objCarPlain& car = drive(car_popo, road + Vec2{0, 200});
    me = nullptr;
    const auto press = [] {
        input_key('F', true);
        steps(2);
        input_key('F', false);
        steps(5);
    };
    press();
    EXPECT_TRUE(car.sirens);
    giver(QuestKind::escort);
    press();
    EXPECT_EQ(quests().curQuest, QuestKind::escort);
    EXPECT_TRUE(car.sirens) << "it goes on";
    press();
    EXPECT_FALSE(car.sirens);
}

TEST_F(QuestsTest, AHornHandsOverWhatWasFoundThoughSomebodyElseIsNearer) {
    objHuman& owner = giver(QuestKind::lostItem);
    ask_twice(owner);
    objCarPlain& car = drive(car_lux, owner.position() + Vec2{300, 0});
    me = nullptr;
    auto& passer_by = instance_create<objCivilian>(car.x + 100, car.y);
    human_extract(passer_by, new_human(human_civi_farm));
    passer_by.quest = QuestKind::taxi;
    passer_by.aiState = AiState::quest;
    car.honk.left = 3;
    steps(5);
    EXPECT_TRUE(quests().inQuest) << "nothing was found yet";
    steps(30);
    quests().lost.get = true;
    car.honk.left = 3;
    steps(5);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(level(QuestKind::lostItem), 0.5);
}

TEST_F(QuestsTest, OnlyAnUntouchedCarOfTheRightKindIsTaken) {
    objHuman& buyer = giver(QuestKind::vehicleDelivery);
    ask_twice(buyer);
    const bool taxi = quests().vehBring == &car_taxi;
    objVehiclePar& wrong = put_vehicle(taxi ? car_vann : car_taxi, buyer.position() + Vec2{0, 150}, 0);
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest);
    instance_destroy(wrong);
    objVehiclePar& car = put_vehicle(taxi ? car_taxi : car_vann, buyer.position() + Vec2{0, 150}, 0);
    car.hp = car.maxHp - 1.2;
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest);
    car.hp = car.maxHp - 0.8;  // nobody sees that
    car.y += 150;
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest) << "too far away";
    EXPECT_FALSE(quest_awaits(buyer));
    car.y -= 150;
    EXPECT_TRUE(quest_awaits(buyer));
    steps(1);
    EXPECT_EQ(quests().card.next, "Talk to the customer") << "not to take the car again";
    quests_apply(buyer, *me);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(get(buyer.returnVeh), &car);
}

TEST_F(QuestsTest, ACarThatIsWantedStandsNearByAndAnotherOneIfThatIsDamaged) {
    ask_twice(giver(QuestKind::vehicleDelivery));
    for (int damaged = 0; damaged < 2; ++damaged) {
        ASSERT_TRUE(until([] { return instance_alive(quests().vehReady); }, 150));
        GameObject& car = *get(quests().vehReady);
        EXPECT_TRUE(wanted_vehicle().is(car));
        EXPECT_FALSE(world_view().rect().contains(car.position())) << "it doesn't appear before their eyes";
        EXPECT_LT(point_distance(car.position(), me->position()), 1600);
        steps(1);
        EXPECT_EQ(quests().goal, car.position());
        car.hp = car.maxHp / 2;
        EXPECT_TRUE(until([&] { return get(quests().vehReady) != &car; }, 150));
    }
}

TEST_F(QuestsTest, PlayersBulletsFlyPastWhomTheirQuestIsAbout) {
    objHuman& client = giver(QuestKind::escort);
    const auto hurts = [&](GameObject& shooter) {
        auto& shot = instance_create<objBullet>(client.x, client.y);
        shot.shooter = shooter;
        shot.dmg = 0.5;
        const double before = client.hp;
        steps(2);
        return client.hp < before;
    };
    client.canDie = true;
    client.quest = QuestKind::escort;
    quests_accept(client, *me);
    EXPECT_FALSE(hurts(*me));
    auto& hunter = instance_create<objEscortHunters>(client.x + 300, client.y);
    EXPECT_TRUE(hurts(hunter));
    quest_fail("");
    EXPECT_TRUE(hurts(*me));
}

TEST_F(QuestsTest, WhoAsksForSomethingRunsOnlyFromShotsCloseToHim) {
    objHuman& waits = giver(QuestKind::lostItem);
    for (const bool close : {false, true}) {
        alarm_people(waits.position() + Vec2{close ? 100.0 : 400.0, 0}, 700, me);
        steps(3);
        EXPECT_EQ(waits.aiState == AiState::flee, close);
    }
}

TEST_F(QuestsTest, WhoHasACarReadyWantsThatOne) {
    objHuman& buyer = giver(QuestKind::vehicleDelivery);
    park_car(car_panzer, buyer.position() + Vec2{500, 0}, 0).carOwner = buyer;
    ask_twice(buyer);
    EXPECT_EQ(quests().vehBring, &car_panzer);
}

// Whoever comes along owns a car that is parked near by, but not who needs one.
TEST_F(QuestsTest, WhatSomebodyWantsDeliveredDoesntStandBesideHim) {
    for (const VehicleKind* kind : {&car_taxi, &car_vann}) {
        SetUp();
        park_car(car_ambu, me->position() + Vec2{-200, 0}, 0);
        park_car(*kind, me->position() + Vec2{200, 200}, 0);
        ask_twice(giver(QuestKind::vehicleDelivery));
        EXPECT_EQ(quests().vehBring, kind == &car_taxi ? &car_vann : &car_taxi);
    }
}

TEST_F(QuestsTest, ACustomerLeapsOverAFenceToTheTaxiAndWaitsIfItDrivesRound) {
    place_taxi_customer(75, 75, nullptr);
    ASSERT_TRUE(taxi_customer());
    objHuman& customer = *taxi_customer();
    const double away = customer.y < road.y ? -300 : 300;  // from the road
    for (int i = -4; i <= 4; ++i)
        put_fence({customer.x + i * 256, customer.y + away / 2}, 0, spr::fence_farm, c_white);
    objCarPlain& taxi = drive(car_taxi, customer.position() + Vec2{0, away});
    me = nullptr;
    taxi.honk.left = 3;
    ASSERT_TRUE(until([] { return quests().inQuest; }, 30));
    const Vec2 called_from = taxi.position();
    taxi.x += 2500;
    camera()->show_place(taxi.position());
    steps(60);
    EXPECT_TRUE(quests().inQuest);
    taxi.x = called_from.x;
    camera()->show_place(taxi.position());
    EXPECT_TRUE(until([&] { return taxi.humans() == 2; }, 900));
}

TEST_F(QuestsTest, NobodyWaitsForATaxiBehindAWallOrAtTheWater) {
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

TEST_F(QuestsTest, CalmCustomersWantToGoSlowlyAndOthersQuickly) {
    place_taxi_customer(75, 75, nullptr);
    objCarPlain& taxi = drive(car_taxi, road_beside_customer());
    ASSERT_TRUE(until([&] { return taxi.humans() == 2; }, 600));
    Quests& ride = quests();
    const double x = taxi.x;
    const auto used = [&](TaxiType type, double speed) {
        ride.taxi.type = type;
        ride.taxi.patience = 0;
        for (int i = 0; i < 50; ++i) {
            taxi.x = x;
            taxi.spd = speed;
            steps(1);
        }
        return ride.taxi.patience;
    };
    EXPECT_NEAR(ride.taxi.patience, -90, 5) << "the driver still reads what was said";
    EXPECT_EQ(used(TaxiType::calm, 6), 0);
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
    // Nor a crash.
    for (const auto& [type, costs] : {std::pair{TaxiType::calm, 10}, {TaxiType::fast, 0}}) {
        steps(10);  // the last one is over
        ride.taxi.type = type;
        ride.taxi.patience = 0;
        objVehiclePar& other = put_vehicle(car_adel, taxi.position() + Vec2{60, 0}, 0);
        taxi.touch(other);
        EXPECT_EQ(ride.taxi.patience, costs);
        instance_destroy(other);
    }
}

TEST_F(QuestsTest, CustomersAreOfBothKinds) {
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
    EXPECT_NEAR(calm, rides / 2, rides / 4);
}

// The better the driver, the farther they want to go. The road is straight.
TEST_F(QuestsTest, CalmCustomersGoLessFarAndGiveTwiceAsMuchTime) {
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
            quests().taxi.type = wish.type;
            ASSERT_TRUE(until([] { return quests().questTimer > 0; }, 600));
            const double way = std::abs(quests().goal.x - from);
            EXPECT_NEAR((quests().questTimer - 20) / way, wish.minutes, wish.minutes * 0.2);
            EXPECT_NEAR(way, (2500 + 1500 * tier) * wish.way, 500 * wish.way + 181);
        }
}

// The better players are at a kind of quest, the more it brings. The world stands still for a moment.
TEST_F(QuestsTest, ASuccessIsPaidByLevelAndTimeGoesOnAgain) {
    struct Case {
        double level;
        int cash;
        double after;
    };
    for (const Case& c : {Case{0, 5, 0.5}, {0.5, 5, 1}, {1, 10, 1.5}, {2, 15, 2}}) {
        Quests& now = quests();
        now.curQuest = QuestKind::lostItem;
        now.inQuest = true;
        now.level[QuestKind::lostItem] = c.level;
        quest_complete();
        EXPECT_FALSE(now.inQuest);
        EXPECT_EQ(now.level[QuestKind::lostItem], c.after);
        ASSERT_EQ(instance_number<objSprayCash>(), 1);
        objSprayCash& spray = *instance_nearest<objSprayCash>(me->x, me->y);
        EXPECT_EQ(spray.am, c.cash);
        instance_destroy(spray);
        EXPECT_LT(game_speed().gs, 0.1);
        steps(75);
        EXPECT_LT(game_speed().gs, 0.1);
        steps(150);
        EXPECT_GT(game_speed().gs, 0.95);
    }
}

TEST_F(QuestsTest, TheArrowLeadsDriversAlongTheRoadsAndOthersStraight) {
    WorldGrid& grid = world_grid();
    mp_grid_add_rectangle(grid.pathGrid, 0, 0, grid.gridSz * 256.0, grid.gridSz * 256.0);
    const auto open = [&grid](int i, int j) {
        grid.at(i, j).roadSpr = 0;
        mp_grid_clear_rectangle(grid.pathGrid, i * 256, j * 256, i * 256 + 255, j * 256 + 255);
    };
    for (int i = 40; i <= 110; ++i) open(i, 75);
    for (int j = 76; j <= 85; ++j) open(85, j);  // the goal lies at the end of a side road
    objHuman& client = giver(QuestKind::escort);
    client.questGoal = {cell_pos(85), cell_pos(85) + 100};
    ask_twice(client);
    steps(60);
    const auto arrow = [] { return std::fmod(quests().arrow.dir + 360, 360); };
    GameObject* his_car = instance_nearest<objCarParent>(client.x, client.y);
    ASSERT_TRUE(his_car) << "who wants to be brought away has one";
    EXPECT_EQ(quests().goal, his_car->position());
    instance_destroy(*his_car);
    steps(60);
    EXPECT_NEAR(arrow(), 315, 10);
    objCarPlain& car = drive(car_lux, road);
    me = nullptr;
    ASSERT_TRUE(until([&] { return car.humans() == 2; }, 600));
    const auto arrow_at = [&](Vec2 place) {
        car.x = place.x;
        car.y = place.y;
        steps(60);
        return arrow();
    };
    EXPECT_LT(std::fabs(angle_difference(arrow_at(road), 0)), 5);
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(95), road.y}), 180)), 5) << "went too far";
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(85), cell_pos(78)}), 270)), 5);
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(83), cell_pos(84) + 100}), 333)), 5)
        << "straight to what is in sight, though the road is elsewhere";
}

TEST_F(QuestsTest, AMinuteOfAQuestLastsHalfASecond) {
    objHuman& owner = giver(QuestKind::lostItem);
    ask_twice(owner);
    quests().questTimer = 10;
    steps(290);
    EXPECT_TRUE(quests().inQuest);
    steps(20);
    EXPECT_FALSE(quests().inQuest);
    ask_twice(owner);  // it begins from the start
    EXPECT_TRUE(quests().inQuest);
}

TEST_F(QuestsTest, AFullTaxiIsLeftAlone) {
    place_taxi_customer(75, 75, nullptr);
    objCarPlain& taxi = drive(car_taxi, road_beside_customer());
    while (!taxi.is_full()) put_aboard(taxi, human_load(1));
    taxi.honk.left = 3;
    steps(30);
    EXPECT_FALSE(quests().inQuest);
    taxi.human.pop_back();
    EXPECT_TRUE(until([] { return quests().inQuest; }, 30));
}

TEST_F(QuestsTest, ACustomerWhomPlayersHaveSeenWaitsWhileTheyFetchATaxi) {
    const auto go = [&](double far) {
        me->x = road.x + far;
        camera()->show_place(me->position());
        steps(30);
        return taxi_customer() != nullptr;
    };
    for (const auto& [seen, far, waits] :
         {std::tuple{true, 3500, true}, {true, 4500, false}, {false, 1700, false}}) {
        go(seen ? 0 : 750);
        place_taxi_customer(75, 75, nullptr);
        ASSERT_TRUE(taxi_customer());
        taxi_customer()->x = taxi_customer()->idle.at.x = road.x;
        ASSERT_TRUE(go(seen ? 0 : 750));
        EXPECT_EQ(go(far), waits) << seen << ' ' << far;
        EXPECT_EQ(instance_number<objQuestIcon>(), waits) << "on the map";
        EXPECT_EQ(wanted_vehicle().kind == &car_taxi, waits);
        go(0);
        if (objHuman* customer = taxi_customer()) instance_destroy(customer);
    }
}

TEST_F(QuestsTest, WhoWaitsForATaxiLeapsOutOfItsWay) {
    objCarPlain& taxi = drive(car_taxi, road);
    for (const double speed : {3, 6, 9})
        for (const double off : {-20, 0, 20}) {
            place_taxi_customer(75, 75, nullptr);
            objHuman& customer = *taxi_customer();
            const double hp = customer.hp;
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

TEST_F(QuestsTest, ACustomerGetsInNamesAPlaceAndPaysThere) {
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
    EXPECT_GT(way, 1200);
    EXPECT_LT(way, 3300);
    EXPECT_GT(ride.questTimer, 5);
    EXPECT_LT(ride.questTimer, 55);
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
