// Quests from the first word to the reward: who asks, what happens on the way, how they end.

#include "quests/quests.h"
#include "combat/bullets.h"
#include "economy/cash_reward.h"
#include "economy/event_trigger.h"
#include "economy/garage_door.h"
#include "effects/camera.h"
#include "effects/hud_note.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "engine/input.h"
#include "environment/floor_decor.h"
#include "environment/plants.h"
#include "environment/rock.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "people/danger.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/resources.h"
#include "quests/footpath.h"
#include "quests/marks.h"
#include "quests_on_a_road.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/parking.h"
#include "world/game_speed.h"

using QuestsTest = QuestsOnARoad;

// Tier 0 puts the thing 1000 to 2000 away, tier 2 puts it 5000 to 6000 away. The level has to be
// set before giver is called, because the goal is already chosen when that returns.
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
    // Emptied so that the one text found below must be the answer to the second person's request.
    text_boxes().stext.clear();
    quests_apply(other, *me);
    ASSERT_EQ(text_boxes().stext.size(), 1U);
    EXPECT_EQ(text_boxes().stext[0].text, "You seem busy");

    EXPECT_GT(now.card.solid, 0.9);
    // The view is read anew in each round because it may move with the player. He is held 30 below
    // its upper edge, and within 30 steps the card must fade from above 0.9 to below 0.5.
    for (int i = 0; i < 30; ++i) {
        const Rect view = world_view().rect();
        me->x = (view.left + view.right) / 2;
        me->y = view.top + 30;
        steps(1);
    }
    EXPECT_LT(now.card.solid, 0.5) << "a player stands under it";

    quest_fail("");
    steps(100);
    EXPECT_LE(now.card.black, 0) << "first one reads why";
    // A fight of 250 still holds the card back after 240 steps. Another 100 steps later it is
    // there, and after 300 more it has gone again and the icon is back.
    wanted().fight = 250;
    steps(240);
    EXPECT_LE(now.card.black, 0) << "nobody looks for work in a fight";
    steps(100);
    EXPECT_GE(now.card.black, 1) << "it tells who else has work";
    EXPECT_TRUE(instance_alive(static_cast<objHuman*>(get(now.questGiver))->myQuest))
        << "he may be asked again";
    steps(300);
    EXPECT_LE(now.card.black, 0);
    EXPECT_GT(now.questIconA, 0.9);
}

// The owner is put level with the player, so that away is practically the whole distance. At 130
// he can only be talked to, at 85 his offer can be accepted.
TEST_F(QuestsTest, WhoAsksForSomethingIsHeardFromFartherAway) {
    objHuman& owner = giver(QuestKind::lostItem);
    for (const auto& [away, heard] : {std::pair{130, false}, {85, true}}) {
        owner.x = me->x + away;
        act_around(*me);
        steps(2);
        EXPECT_STREQ(quest_deed(owner, *me), heard ? "Accept" : "Talk") << away;
    }
}

// An offer belongs to the one who made it. After the first person's offer the second still has to
// be asked twice, and the quest that starts is the second one's.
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

TEST_F(QuestsTest, AnOfferStandsAsLongAsFriendsReadItAndAnyOfThemMayAccept) {
    objHuman& owner = giver(QuestKind::lostItem);
    objHuman& mate = bring_friend(owner.position() + Vec2{60, 0});
    quests_apply(owner, *me);
    const int offer = text_boxes().latest;
    // The first player leaves, but his friend stays close to the owner. That alone keeps the offer
    // open for 600 steps, and the friend may accept what he didn't ask for himself.
    me->x -= 1000;
    steps(600);
    EXPECT_TRUE(is_shown(offer));
    EXPECT_STREQ(quest_deed(owner, mate), "Accept");
    // With both of them 1000 away nobody reads the text any more, so within 120 steps it goes and
    // the offer with it.
    mate.x += 1000;
    steps(120);
    EXPECT_FALSE(is_shown(offer));
    EXPECT_STREQ(quest_deed(owner, mate), "Talk") << "they have gone";
    // Two presses at the same moment, one from each player, count as asking and not as asking and
    // accepting. Only a press 40 steps later accepts.
    quests_apply(owner, *me);
    quests_apply(owner, mate);
    EXPECT_FALSE(quests().inQuest) << "both have pressed the key to hear it";
    steps(40);
    quests_apply(owner, mate);
    EXPECT_TRUE(quests().inQuest);
}

// Of so many who come along there.
static int who_ask_for_something(int people, Vec2 at) {
    int some = 0;
    while (people-- > 0) {
        auto& next = instance_create<objCivilian>(at.x, at.y);
        human_extract(next, new_human(human_civi_farm));
        offer_quest(next);
        some += next.quest != QuestKind::none;
        instance_destroy(next);
    }
    return some;
}

// The limit lies between 900 and 1100. Not everybody who comes along has a wish, so 40 are tried:
// none may ask at 900, while more than 5 must at 1100.
TEST_F(QuestsTest, NoTwoWhoAskForSomethingStandCloseToEachOther) {
    const auto givers = [this](double away) {
        objHuman& first = giver(QuestKind::lostItem);
        const int more = who_ask_for_something(40, first.position() - Vec2{away, 0});
        instance_destroy(first);
        return more;
    };
    EXPECT_EQ(givers(900), 0);
    EXPECT_GT(givers(1100), 5);
}

TEST_F(QuestsTest, NobodyWaitsWhereHeCannotBeSeen) {
    // The cover is created 20 beside the place where people are tried, and removed again before
    // the next kind of cover.
    const auto givers = [](TypeId cover) {
        constexpr Vec2 at = road + Vec2{1500, 150};
        GameObject& above = static_cast<GameObject&>(instance_create(cover, at.x + 20, at.y));
        const int some = who_ask_for_something(20, at);
        instance_destroy(above);
        return some;
    };
    for (const TypeId cover : {type_of<objTreeTop>(), type_of<objBush>(), type_of<objWheat>()})
        EXPECT_EQ(givers(cover), 0) << object_get_name(cover);
    // The counter-check: floor decor hides nobody, so the place itself is fit for a quest and the
    // zeros above come from the cover.
    EXPECT_GT(givers(type_of<objFloorDecor>()), 3);
}

TEST_F(QuestsTest, WhatPlayersHaveMetLatelyIsNotOfferedAgain) {
    // Three kinds are remembered. After taxi, race and escort, the sight of somebody with a lost
    // item pushes the taxi out, which makes it news again. Nobody has to accept a quest for it to
    // count as met.
    for (const QuestKind kind : {QuestKind::taxi, QuestKind::race, QuestKind::escort}) quests().meet(kind);
    objHuman& seen = giver(QuestKind::lostItem);
    steps(2);
    instance_destroy(seen);
    EXPECT_FALSE(quests().is_news(QuestKind::lostItem));
    EXPECT_TRUE(quests().is_news(QuestKind::taxi)) << "three others came since";
    // Chance decides who gets a quest, hence 40 tries. With lost item and escort met lately, a
    // delivery or nothing at all is what may come up.
    for (int i = 0; i < 40; ++i) {
        auto& next = instance_create<objCivilian>(road.x, road.y + 150);
        human_extract(next, new_human(human_civi_farm));
        offer_quest(next);
        EXPECT_TRUE(next.quest == QuestKind::none || next.quest == QuestKind::vehicleDelivery);
        instance_destroy(next);
    }
}

TEST_F(QuestsTest, ALostThingIsBroughtBackInTimeOrAskedForAgain) {
    objHuman& owner = giver(QuestKind::lostItem);
    const double way = point_distance(owner.position(), owner.questGoal);
    EXPECT_GT(way, 1000);
    EXPECT_LT(way, 2000);
    ask_twice(owner);
    // The time grows with the way: for a thing 1500 away it is 40 + 45 = 85.
    EXPECT_EQ(quests().questTimer, 40 + std::floor(way * 0.03));
    const Ref<Instance> first = quests().lost.item;
    ASSERT_TRUE(instance_alive(first));
    // Which thing it is must be read now, since the item is destroyed when the time runs out.
    const bool ring = get_alive(first)->image_index == 1;
    steps(1);
    EXPECT_EQ(quests().card.next, ring ? "Follow the arrow to the Ring" : "Follow the arrow to the Necklace");
    // So little time is used up by the next step. The quest ends and takes its item along, so the
    // second round gets a new one.
    quests().questTimer = 0.01;
    steps(1);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_FALSE(instance_alive(first));

    steps(100);  // the question is forgotten
    ask_twice(owner);
    objItemLost& item = *as<objItemLost>(get_alive(quests().lost.item));
    item.contact(owner);
    EXPECT_FALSE(quests().lost.get) << "only players bring it back";
    // Asking the owner while nothing has been found must neither end the quest nor start it again.
    quests_apply(owner, *me);
    EXPECT_TRUE(quests().inQuest);

    const auto go = [this](Vec2 to) {
        me->x = to.x;
        me->y = to.y;
        camera()->show_place(to);
        steps(12);
    };
    const Vec2 home = me->position(), lost_at = item.position();
    // Just beyond the edge of the picture, 570 at a zoom of 1. It is worked out at each call
    // because the zoom may change in between.
    const auto just_outside = [] { return camera()->zoom * 540 + 30; };
    go(lost_at + Vec2{0, 150});
    EXPECT_EQ(quests().arrow.alphaG, 0) << "it is in sight";
    // The same distance is tried twice with different answers. Coming from the thing, the arrow
    // stays hidden; coming back from 900 away, it stays shown. A single limit would make it
    // flicker at the edge.
    go(lost_at + Vec2{0, just_outside()});
    EXPECT_EQ(quests().arrow.alphaG, 0) << "nothing comes and goes at the edge of the picture";
    go(lost_at + Vec2{0, 900});
    EXPECT_EQ(quests().arrow.alphaG, 1) << "who has seen it finds it again";
    go(lost_at + Vec2{0, just_outside()});
    EXPECT_EQ(quests().arrow.alphaG, 1);
    // Kept to show later that finding the thing gives no new time.
    const double left = quests().questTimer;
    go(lost_at + Vec2{0, 50});
    EXPECT_FALSE(quests().lost.get);
    EXPECT_EQ(answer_around(*me).deed, "Take");
    act_around(*me);
    steps(1);
    EXPECT_TRUE(quests().lost.get) << "nobody has to step on it";
    steps(10);
    EXPECT_EQ(quests().arrow.alphaG, 1) << "now the arrow leads back";
    EXPECT_EQ(who_has_the_load(), get(players()[0].obj)) << "from who carries it";
    // The goal on the way back is the owner himself and not the place where he asked, so moving
    // him by 70 has to move it too.
    owner.x += 70;
    steps(1);
    EXPECT_LT(point_distance(quests().goal, owner.position()), 20) << "wherever he has gone";
    owner.x -= 70;
    EXPECT_EQ(quests().card.next, "Bring it back");
    EXPECT_LT(quests().questTimer, left) << "and the clock runs on";
    go(home);
    // The finder stands beside the owner and his friend 1000 away, with the camera between them.
    // For the friend the card names who has the thing, and the arrow is hidden.
    objHuman& mate = bring_friend(home + Vec2{1000, 0});
    camera()->show_place(home + Vec2{500, 0});
    steps(1);
    EXPECT_EQ(quests().arrow.alphaG, 0) << "it would point away from the owner";
    EXPECT_EQ(quests().card.next, "P1 has it: bring it back") << "his friends go on looking";
    // The friend is removed and the count set back to 1, so that the ending is that of a single
    // player again.
    instance_destroy(mate);
    players().count = 1;
    steps(1);
    // A fight that is still going on would keep the success from slowing the world, which is
    // checked below.
    wanted().fight = 0;  // which took him
    quests_apply(owner, *me);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(owner.quest, QuestKind::none);
    EXPECT_EQ(level(QuestKind::lostItem), 0.5);
    steps(5);
    EXPECT_LT(owner.gs, 0.1) << "the world celebrates";
    EXPECT_EQ(me->gs, 1) << "but keys still do at once what they mean";
}

TEST_F(QuestsTest, OnFootTheArrowLeadsPastWhatNobodyCanLeapOver) {
    // Nothing stands in the way yet, so the path is a single point, the goal. The start is not
    // part of a path.
    const Vec2 from = road + Vec2{0, 200}, to = from + Vec2{600, 0};
    EXPECT_EQ(find_footpath(from, to).size(), 1U) << "straight on";
    // Nine rocks from 200 above to 200 below the straight line, 50 apart, make a wall halfway.
    for (int y = -200; y <= 200; y += 50) instance_create<objRockBig>(from.x + 300, from.y + y);
    const std::vector<Vec2> way = find_footpath(from, to);
    ASSERT_GT(way.size(), 1U);
    // Checking begins at from, because the path leaves out its start. Each leg must be clear of
    // obstacles, not only the points between legs.
    Vec2 last = from;
    for (const Vec2 next : way) {
        EXPECT_FALSE(collision_line<objObstaclePar>(last.x, last.y, next.x, next.y));
        last = next;
    }
}

TEST_F(QuestsTest, TheArrowLeadsBoatsAndSwimmersByWater) {
    WorldGrid& grid = world_grid();
    // The water runs down column 80 from row 80 to 84, then right along row 84 to column 84. The
    // goal in column 85 lies on land.
    for (int i = 80; i <= 84; ++i) grid.at(80, i).water = grid.at(i, 84).water = true;  // round a corner
    const Vec2 from{cell_pos(80), cell_pos(80)}, to{cell_pos(85), cell_pos(83)}, corner{from.x, cell_pos(84)};
    const std::vector<Vec2> way = find_waterway(from, to);
    // Three points: one near the bend, the last water cell, where he goes ashore, and the goal
    // itself.
    ASSERT_EQ(way.size(), 3U);
    EXPECT_LT(point_distance(way[0], corner), 300);
    EXPECT_EQ(way[1], Vec2(cell_pos(84), corner.y)) << "where he lands";
    EXPECT_EQ(way[2], to);
    EXPECT_EQ(find_waterway(way[1], to).size(), 1U) << "he is there";
    // A walker's path must not begin on water, so it is empty. With the third argument true the
    // same way is allowed and goes straight.
    EXPECT_TRUE(find_footpath(from, to).empty()) << "who walks can't begin out there";
    EXPECT_EQ(find_footpath(from, to, true).size(), 1U) << "who swims goes straight to the bank";
}

TEST_F(QuestsTest, EscortsRideAlongAndHaveToArriveOnFoot) {
    objHuman& client = begin_escort();
    objCarPlain& car = drive(car_lux, client.position() + Vec2{0, -100});
    EXPECT_TRUE(until([] { return quests().card.next == "Wait until everybody is in"; }, 10));
    ASSERT_TRUE(until([&] { return car.humans() == 2; }, 600));
    EXPECT_EQ(get(quests().escort[0]), &car);
    EXPECT_TRUE(until([] { return quests().card.next == "Follow the arrow"; }, 10));
    EXPECT_EQ(quests().goal, quests().escortGoal);
    // The hunters present at this moment are removed, so that they can't harm the car or the
    // client before he arrives.
    for (objEscortHunters& hunter : instances<objEscortHunters>()) instance_destroy(hunter);
    car.x = quests().goal.x;
    car.y = quests().goal.y;
    steps(5);
    EXPECT_TRUE(quests().inQuest) << "still in the car";
    // Seat 0 holds the driver whom drive put in, so seat 1 is the client. The quest has to follow
    // him from the car to the person that he becomes outside.
    objHuman& out = vehicle_human_exit(car, 1);
    EXPECT_EQ(get(quests().escort[0]), &out);
    // He may need up to 300 steps to walk to the goal, and nothing may kill him on the way.
    out.canDie = false;
    EXPECT_TRUE(until([] { return !quests().inQuest; }, 300));
    EXPECT_EQ(level(QuestKind::escort), 0.5);
    EXPECT_EQ(out.aiState, AiState::wander) << "and goes its way";

    objHuman& doomed = giver(QuestKind::escort);
    // Accepted directly, without the two talks, and with the car as the one who accepts.
    quests_accept(doomed, car);
    // A goal 150 away is not yet reached; otherwise the quest would end before its next part
    // begins.
    quests().escortGoal = doomed.position() + Vec2{150, 0};
    steps(2);
    ASSERT_TRUE(quests().inQuest) << "they are not there yet";
    // With the car 3000 off, the goal turns from the destination to the person left behind, and
    // turns back once the car has returned.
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

// The driver and his friend fill the van, so the client finds no seat. One player has to get out,
// the client takes his place, and the arrow leads on once that player sits in another car.
TEST_F(QuestsTest, WhoFindsNoSeatBesideTheEscortedIsTold) {
    objHuman& client = begin_escort();
    client.canDie = false;
    objCarPlain& van = drive(car_vann, client.position() + Vec2{0, -100});
    auto& fellow = instance_create<objHumanPlayer>(van.x + 20, van.y + 20);
    make_second_player(fellow);
    players()[0].obj = van;
    take_seat(fellow, van);
    EXPECT_TRUE(until([] { return quests().card.next == "No seat left: one of you gets out"; }, 10));
    // The van is made to be driven by player 1, so that it is the friend who leaves and player 0
    // who stays with the client.
    van.player = 1;  // who gets out has driven
    objHuman& out = vehicle_human_exit(van, van.player_get_human(1));
    EXPECT_TRUE(until([] { return quests().card.next == "Who has no seat takes another car"; }, 300));
    EXPECT_EQ(get(quests().escort[0]), &van) << "the quest hangs on him";
    take_seat(out, put_vehicle(car_vann, out.position(), 0));
    EXPECT_TRUE(until([] { return quests().card.next == "Follow the arrow"; }, 10));
}

// The client follows a player on foot who doesn't get in. The van must still reach two people, its
// driver and the client, so a leader outside may not keep him from the free seat.
TEST_F(QuestsTest, WhoIsEscortedTakesTheSeatThatHisLeaderLeavesHim) {
    objHuman& client = begin_escort();
    client.canDie = false;
    objCarPlain& van = drive(car_vann, client.position() + Vec2{0, -100});
    auto& leader = instance_create<objHumanPlayer>(client.x + 20, client.y - 40);
    make_second_player(leader);
    players()[0].obj = van;
    client.follow = leader;
    EXPECT_TRUE(until([&] { return van.humans() == 2; }, 300));
}

TEST_F(QuestsTest, HuntersComeSoonButNeverManyAtOnce) {
    objHuman& client = begin_escort();
    int first = 0, most = 0;
    for (int i = 0; i < 900; ++i) {
        // Both are healed in every step, or the hunters might end the quest long before the 900
        // steps are over.
        me->hp = client.hp = 1000;
        steps(1);
        const int hunters = instance_number<objEscortHunters>();
        if (hunters > most) {
            for (const objEscortHunters& hunter : instances<objEscortHunters>())
                EXPECT_TRUE(get(hunter.target)) << "they know whom they hunt";
        }
        // Counts the steps before the first hunter comes. Asking for most == 0 too keeps later
        // pauses without hunters out of the sum, which should be 240, give or take 5.
        first += hunters == 0 && most == 0;
        most = std::max(most, hunters);
    }
    EXPECT_NEAR(first, 240, 5) << "players can be at a car by then";
    EXPECT_GE(most, 3);
    EXPECT_LE(most, 4);
    EXPECT_GT(instance_number<objHudNote>(), 0);
    objHuman& hunter = *instance_nearest<objEscortHunters>(me->x, me->y);
    hunter.hp = 0;
    // The player has to be named as the shooter, or a wanted level of 0 would prove nothing.
    hunter.shooter = *me;
    hunter.death(*me);
    EXPECT_EQ(wanted_level(*me), 0) << "who protects somebody from them is no criminal";
    // When the quest ends, its hunters lose their target and their notes vanish within 60 steps.
    // They themselves may stay.
    quest_fail("");
    steps(60);
    EXPECT_EQ(instance_number<objHudNote>(), 0) << "nobody is led to them any more";
    for (const objEscortHunters& one : instances<objEscortHunters>())
        EXPECT_TRUE(one.target.empty()) << "they have given up";
}

TEST_F(QuestsTest, WhoWasPushedAwayFromTheRoadComesBackSoFarThatACarCanStopBesideHim) {
    objHuman& buyer = giver(QuestKind::vehicleDelivery);
    // At 180 from the middle of the road he already stands well and must not come nearer, give or
    // take 1. From 350 he has to return to within 218, which is half a cell of road, 128, and 90
    // beside it.
    for (const double kerb : {180, 350}) {
        buyer.y = road.y + kerb;
        steps(300);
        EXPECT_LE(buyer.y, road.y + 128 + 90);
        EXPECT_GE(buyer.y, road.y + 180 - 1) << "nor farther";
    }
}

TEST_F(QuestsTest, WhoSeesAJobGoWithItsGiverReadsWhy) {
    objHuman& waits = giver(QuestKind::lostItem);
    // His sign has to be up first; it shows that the players could know of the job that is about
    // to be lost.
    ASSERT_TRUE(until([&] { return instance_alive(waits.myQuest); }, 30));
    text_boxes().stext.clear();
    quest_loses(waits);
    ASSERT_FALSE(text_boxes().stext.empty());
    EXPECT_EQ(text_boxes().stext.back().text, "The person with this job has died");
}

TEST_F(QuestsTest, AHornSaysYesToTheNearestOfThoseWhoWait) {
    objCarPlain& car = drive(car_lux, road + Vec2{0, 200});
    me = nullptr;
    objHuman& farther = giver(QuestKind::lostItem);
    // The place where he idles is moved along with him, so that he belongs at 350. He stays there
    // through all rounds as the wrong choice, since those called stand at 300.
    farther.x = farther.idle.at.x = car.x + 350;
    for (const QuestKind kind : {QuestKind::lostItem, QuestKind::escort, QuestKind::vehicleDelivery}) {
        auto& waits = instance_create<objCivilian>(car.x + 300, car.y);
        human_extract(waits, new_human(human_civi_farm));
        waits.quest = kind;
        waits.aiState = AiState::quest;
        steps(3);
        // An escort is tried once, the other kinds twice, to show that a failed quest can be
        // called for again.
        for (int tries = kind == QuestKind::escort ? 1 : 2; tries > 0;
             --tries) {  // who has failed is asked again
            EXPECT_FALSE(quests().inQuest);
            // He is made to flee and to reel just before the horn sounds, and has to accept in
            // spite of both.
            flee_from(waits, waits.position() + Vec2{50, 0}, 500, 400);  // the horn calms him
            waits.reeling = 20;                                          // though somebody has just hit him
            car.honk.left = 3;
            steps(5);
            EXPECT_EQ(quests().curQuest, kind);
            // In the first round both people have lost something, so the kind of quest proves
            // nothing: only the giver tells who was called.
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
    // The key is held for two steps and released for five, so that each call is one separate
    // press.
    const auto press = [] {
        input_key('F', true);
        steps(2);
        input_key('F', false);
        steps(5);
    };
    // The same key has two uses. With nobody waiting it turns the siren on; with somebody waiting
    // it accepts his quest and leaves the siren alone; with the quest running it turns the siren
    // off.
    press();
    EXPECT_TRUE(car.sirens);
    giver(QuestKind::escort);
    press();
    EXPECT_EQ(quests().curQuest, QuestKind::escort);
    EXPECT_TRUE(car.sirens) << "it goes on";
    press();
    EXPECT_FALSE(car.sirens);
}

// The horn sounds on in the slow motion of the success.
TEST_F(QuestsTest, AHornHandsOverWhatWasFoundAndAsksNobodyElseWhoIsNearer) {
    objHuman& owner = giver(QuestKind::lostItem);
    ask_twice(owner);
    objCarPlain& car = drive(car_lux, owner.position() + Vec2{300, 0});
    me = nullptr;
    // He wants something too and stands 100 from the car, while the owner is 300 away. A horn that
    // looked only for the nearest would pick him.
    auto& passer_by = instance_create<objCivilian>(car.x + 100, car.y);
    human_extract(passer_by, new_human(human_civi_farm));
    passer_by.quest = QuestKind::lostItem;
    passer_by.aiState = AiState::quest;
    car.honk.left = 3;
    steps(5);
    EXPECT_TRUE(quests().inQuest) << "nothing was found yet";
    steps(30);
    // The thing is marked as found by hand. The first horn had to leave the quest running, this
    // one ends it with the owner and earns his half level.
    quests().lost.get = true;
    car.honk.left = 3;
    steps(5);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(level(QuestKind::lostItem), 0.5);
}

TEST_F(QuestsTest, OnlyAnUntouchedCarOfTheRightKindIsTaken) {
    objHuman& buyer = giver(QuestKind::vehicleDelivery);
    ask_twice(buyer);
    // The buyer wants either a taxi or a van, so the other of the two serves as the wrong car.
    const bool taxi = quests().vehBring == &car_taxi;
    objVehiclePar& wrong = put_vehicle(taxi ? car_vann : car_taxi, buyer.position() + Vec2{0, 150}, 0);
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest);
    instance_destroy(wrong);
    objVehiclePar& car = put_vehicle(taxi ? car_taxi : car_vann, buyer.position() + Vec2{0, 150}, 0);
    // Damage of 1.2 is refused and 0.8 is let pass, so the limit lies in between. The car has to
    // pass this before distance is tried.
    car.hp = car.maxHp - 1.2;
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest);
    car.hp = car.maxHp - 0.8;  // nobody sees that
    // At 300 the car is too far away, at 150 it is near enough. quest_awaits and
    // have_wanted_vehicle must agree with what the buyer accepts.
    car.y += 150;
    quests_apply(buyer, *me);
    EXPECT_TRUE(quests().inQuest) << "too far away";
    EXPECT_FALSE(quest_awaits(buyer));
    EXPECT_FALSE(have_wanted_vehicle());
    car.y -= 150;
    EXPECT_TRUE(quest_awaits(buyer));
    EXPECT_TRUE(have_wanted_vehicle()) << "no other one is marked";
    steps(1);
    EXPECT_EQ(quests().card.next, "Give it to the customer") << "not to take the car again";
    quests_apply(buyer, *me);
    EXPECT_FALSE(quests().inQuest);
    EXPECT_EQ(get(buyer.returnVeh), &car);
}

TEST_F(QuestsTest, ACarThatIsWantedStandsNearByAndAnotherOneIfThatIsDamaged) {
    ask_twice(giver(QuestKind::vehicleDelivery));
    // The second round repeats the checks with the replacement, so that this car too appears out
    // of sight but less than 1600 away.
    for (int damaged = 0; damaged < 2; ++damaged) {
        ASSERT_TRUE(until([] { return instance_alive(quests().vehReady); }, 150));
        GameObject& car = *get(quests().vehReady);
        EXPECT_TRUE(wanted_vehicle().is(car));
        EXPECT_FALSE(world_view().rect().contains(car.position())) << "it doesn't appear before their eyes";
        EXPECT_LT(point_distance(car.position(), me->position()), 1600);
        steps(1);
        EXPECT_EQ(quests().goal, car.position());
        car.hp = car.maxHp / 2;
        // Half its strength is far too little for the customer, so another car must take its place
        // within 150 steps.
        EXPECT_TRUE(until([&] { return get(quests().vehReady) != &car; }, 150));
    }
}

// Until that is gone, or another one is much nearer.
TEST_F(QuestsTest, WhoNeedsACarIsLedToOneThatWaitsAndToNoOther) {
    ask_twice(giver(QuestKind::vehicleDelivery));
    const VehicleKind& kind = *quests().vehBring;
    instance_destroy(get(quests().vehReady));
    // The car provided by the quest is destroyed and its timer set far ahead, so that only the
    // cars parked here can be aimed at.
    quests().vehReadyTmr = 10000;
    const auto park = [&](double right) {
        return Ref<objVehiclePar>(park_car(kind, road + Vec2{right, 118}, 0));
    };
    const auto aim = [] {
        steps(1);
        return get(quests().vehAim);
    };
    const Ref<objVehiclePar> first = park(1300);
    EXPECT_EQ(aim(), get(first));
    // At 1100 it is only a little nearer than the first at 1300, and the aim stays where it was.
    // Changing for so little would send players back and forth.
    const Ref<objVehiclePar> nearer = park(-1100);
    EXPECT_EQ(aim(), get(first));
    instance_destroy(get(first));
    EXPECT_EQ(aim(), get(nearer));
    EXPECT_TRUE(quests().card.next.starts_with("Another ")) << quests().card.next;
    // 330 instead of 1100 is near enough to change the aim, even though the other car is still
    // fine.
    const Ref<objVehiclePar> beside = park(-330);
    EXPECT_EQ(aim(), get(beside));
    get(beside)->hp -= 5;
    // With 5 damage the near car is no longer acceptable, so the aim goes back to the one at 1100.
    EXPECT_EQ(aim(), get(nearer));
}

TEST_F(QuestsTest, WhoDamagesTheCarThatHeBringsReadsItAtOnceAndIsLedToAGarageIfThatIsNearer) {
    ask_twice(giver(QuestKind::vehicleDelivery));
    objCarPlain& car = drive(*quests().vehBring, road + Vec2{-400, 0});
    const auto warnings = [&] {
        return std::ranges::count_if(text_boxes().stext,
                                     [](const TextBox& box) { return box.text == "Damaged!"; });
    };
    steps(2);
    // A loss of 0.5 only earns advice on the card. One more makes it 1.5, which is beyond what a
    // customer accepts, so the warning comes, and comes once.
    car.hp -= 0.5;
    steps(2);
    EXPECT_EQ(quests().card.next, "A dent already: drive gently");
    EXPECT_EQ(warnings(), 0);
    car.hp -= 1;
    steps(2);
    EXPECT_EQ(warnings(), 1);
    EXPECT_EQ(quests().card.next, "Damaged: the arrow leads to another");
    // The door is about 224 from the car and is entered in the list of garages by hand. From the
    // next step on, the arrow leads to it instead of to another car.
    auto& door = instance_create<objGarageDoor>(car.x - 100, car.y - 200);
    quests().garages.push_back(door);
    steps(1);
    EXPECT_EQ(quests().card.next, "Damaged: the arrow leads to a garage");
    EXPECT_EQ(quests().goal, door.position());
}

TEST_F(QuestsTest, WhoHasGotOutReadsThatHisCarIsDamagedAndWhyHeIsLedAway) {
    ask_twice(giver(QuestKind::vehicleDelivery));
    objCarPlain& car = drive(*quests().vehBring, road + Vec2{-400, 0});
    steps(2);
    // The driver of seat 0 gets out, so the damage is done to a car in which no player sits. He
    // must still be told.
    vehicle_human_exit(car, 0);
    steps(2);
    car.hp -= 5;
    steps(2);
    EXPECT_TRUE(quests().card.next.starts_with("Damaged: ")) << quests().card.next;
}

TEST_F(QuestsTest, PlayersBulletsFlyPastWhomTheirQuestIsAbout) {
    objHuman& client = giver(QuestKind::escort);
    // Creates a bullet right on the client and reports whether it cost him anything. At 0.5 damage
    // each, he outlives the few shots fired here.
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
    // While the quest runs, the player's own bullets do nothing to the client. Those of a hunter
    // hurt him, and once the quest has failed the player's do so again.
    EXPECT_FALSE(hurts(*me));
    auto& hunter = instance_create<objEscortHunters>(client.x + 300, client.y);
    EXPECT_TRUE(hurts(hunter));
    quest_fail("");
    EXPECT_TRUE(hurts(*me));
}

TEST_F(QuestsTest, WhoAsksForSomethingRunsOnlyFromShotsCloseToHim) {
    objHuman& waits = giver(QuestKind::lostItem);
    // Tried both before and after the quest is accepted, as he must stay within reach in either
    // case.
    for (const bool agreed : {false, true}) {
        if (agreed) ask_twice(waits);
        for (const bool close : {false, true}) {
            // Set back each time, or he would still be fleeing from the round before.
            waits.aiState = AiState::quest;
            // The alarm reaches 700, so he hears the shots at 400 as well as those at 100. Only
            // the near ones may drive him off.
            alarm_people(waits.position() + Vec2{close ? 100.0 : 400.0, 0}, 700, me);
            steps(3);
            EXPECT_EQ(waits.aiState == AiState::flee, close) << agreed;
        }
    }
}

TEST_F(QuestsTest, WhoHasACarReadyWantsThatOne) {
    objHuman& buyer = giver(QuestKind::vehicleDelivery);
    // The car has to be his before he is asked. A tank is neither of the two kinds otherwise
    // wanted, so it can't come up by chance.
    park_car(car_panzer, buyer.position() + Vec2{500, 0}, 0).carOwner = buyer;
    ask_twice(buyer);
    EXPECT_EQ(quests().vehBring, &car_panzer);
}

// Whoever comes along owns a car that is parked near by, but not who needs one.
TEST_F(QuestsTest, WhatSomebodyWantsDeliveredDoesntStandBesideHim) {
    for (const VehicleKind* kind : {&car_taxi, &car_vann}) {
        // Called again by hand so that the second round starts on a new field, without the cars
        // and the quest of the first.
        SetUp();
        park_car(car_ambu, me->position() + Vec2{-200, 0}, 0);
        park_car(*kind, me->position() + Vec2{200, 200}, 0);
        ask_twice(giver(QuestKind::vehicleDelivery));
        // With a taxi near by he must want a van, and with a van a taxi. The ambulance must not be
        // taken for a car of his that he wants delivered.
        EXPECT_EQ(quests().vehBring, kind == &car_taxi ? &car_vann : &car_taxi);
    }
}

// The card leads on to the next thing that the cash will buy, and says so once that has arrived.
TEST_F(QuestsTest, ARewardNamesTheGunThatItBringsNearer) {
    // Puts a running quest of level 0 in place, completes it and asks for the card's advice twice:
    // with the cash he had, and with the reward added by hand as if it had been collected.
    const auto earn = [](int had) {
        Quests& now = quests();
        now.curQuest = QuestKind::lostItem;
        now.inQuest = true;
        now.level[QuestKind::lostItem] = 0;
        resources()[0][Resource::itmCash] = had;
        quest_complete();
        const std::string at_first = tell_what_cash_buys();
        resources()[0][Resource::itmCash] += now.card.earned;
        return at_first + ", then " + tell_what_cash_buys();
    };
    EXPECT_EQ(earn(20), "Buy it: Rpg, then Buy it: Rpg") << "it was within reach, and he has none";
    // Level 0 pays 5. The gun is chosen by the 30 that he will have, but as he still has 25 it is
    // called the next gun at first, and only then one to buy.
    EXPECT_EQ(earn(25), "Next gun: Multi-Rpg, then Buy it: Multi-Rpg");
    EXPECT_EQ(earn(7), "Next gun: Uzi, then Buy it: Uzi");
    me->wep2 = Weapon::multiRpg;
    EXPECT_EQ(earn(30), "Spend it in shops, or build: Z, then Spend it in shops, or build: Z");
    me->wep2 = Weapon::uzi;
    EXPECT_EQ(earn(7), "Next gun: Assault, then Buy it: Assault") << "he has an Uzi";
    me->wep2 = Weapon::ak47;
    EXPECT_EQ(earn(0), "Next gun: Sniper, then Next gun: Sniper") << "nothing cheaper than what he has";
    auto& fellow = instance_create<objHumanPlayer>(me->x, me->y);
    fellow.wep = Weapon::pistol;
    objCarPlain& car = drive(car_adel, road);
    make_second_player(fellow);
    players()[0].obj = car;
    // Player 1 is rich, but the advice stays "Next gun": the cash of one player doesn't count as
    // that of the other.
    resources()[1][Resource::itmCash] = 1000;
    take_seat(fellow, car);
    EXPECT_EQ(earn(0), "Next gun: Sniper, then Next gun: Sniper") << "nor than what his friend has";
    // A weapon store 500 to the right of the camera changes the advice for a gun within reach: it
    // now names the store and the side on which it lies.
    instance_create<objEventTrigger>(camera()->x + 500, camera()->y).trigger = Opens::weaponStore;
    EXPECT_EQ(earn(20), "Rpg: weapon store right, then Rpg: weapon store right");
}

// The better players are at a kind of quest, the more it brings. The world stands still for a moment.
TEST_F(QuestsTest, ASuccessIsPaidByLevelAndTimeGoesOnAgain) {
    struct Case {
        double level;
        int cash;
        double after;
    };
    // Each full level adds 5 to the first 5, so 0.5 still pays 5, while 1 pays 10 and 2 pays 15. A
    // success adds half a level, but 2 is the highest.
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
        // Removed so that the next round finds exactly one spray, its own.
        instance_destroy(spray);
        EXPECT_LT(game_speed().gs, 0.1);
        // The slow motion still holds after 75 steps and is over 150 steps later. The next round
        // needs the speed back to show that its own success slows the world.
        steps(75);
        EXPECT_LT(game_speed().gs, 0.1);
        steps(150);
        EXPECT_GT(game_speed().gs, 0.95);
    }
}

TEST_F(QuestsTest, TheWorldDoesNotCelebrateInAFight) {
    // Returns the speed right after the success, before any step could change it.
    const auto succeed = [] {
        quests().curQuest = QuestKind::lostItem;
        quests().inQuest = true;
        quest_complete();
        return game_speed().gs;
    };
    EXPECT_LT(succeed(), 0.1);
    steps(5);
    // A drawn weapon that has just been fired, as wepCool shows, breaks off the celebration. The
    // fight it starts also keeps the second success from slowing the world.
    me->wepEquip = true;
    me->wepCool = 10;
    steps(2);
    EXPECT_GT(game_speed().gs, 0.95) << "he shoots";
    EXPECT_GT(succeed(), 0.95) << "the fight isn't over";
}

TEST_F(QuestsTest, OfFriendsTheArrowLeadsWhoIsNearest) {
    objHuman& owner = giver(QuestKind::lostItem);
    ask_twice(owner);
    const auto leads = [this](double behind) {  // so far the friend is behind the first player
        // The friend is set on the line through the player and the goal, so behind is exactly how
        // much farther from the goal he is. Negative values put him ahead.
        const Vec2 ahead = lxy(point_direction(me->position(), quests().goal));
        objHuman& mate = bring_friend(me->position() - ahead * behind);
        steps(1);
        const GameObject* leader = get(quests().arrow.leader);
        instance_destroy(mate);
        return leader == me ? 0 : 1;
    };
    EXPECT_EQ(leads(500), 0);
    // A lead of 200 isn't enough to take the arrow over, one of 500 is. Two who walk side by side
    // thus don't pass it to and fro.
    EXPECT_EQ(leads(-200), 0) << "they go side by side";
    EXPECT_EQ(leads(-500), 1);
    players().count = 1;

    // At the edge of the picture it stands beside him, once it has glided there.
    steps(60);
    for (const double way : {0, 90, 180}) {
        const Rect view = world_view().rect();
        // The camera is shifted so that the player stands 100 from the edge towards which the
        // arrow points. At its usual distance of 128 straight ahead the arrow would be outside the
        // picture.
        camera()->show_place(me->position() - Vec2{polar(1, way).x * ((view.right - view.left) / 2 - 100),
                                                   polar(1, way).y * ((view.bottom - view.top) / 2 - 100)});
        // The view has to be read again after the camera has moved, or the arrow would be placed
        // by the old picture.
        world_view().read();
        quests().arrow.dir = way;
        EXPECT_TRUE(world_view().rect().grown(-20).contains(quest_arrow_at())) << way;
        EXPECT_NEAR(point_distance(quest_arrow_at(), me->position()), 128, 1) << way;
    }
}

TEST_F(QuestsTest, TheArrowLeadsDriversAlongTheRoadsAndOthersStraight) {
    WorldGrid& grid = world_grid();
    // First the whole path grid is blocked, then open clears the cells of roads one by one.
    // Drivers can therefore be led only where a road was opened.
    mp_grid_add_rectangle(grid.pathGrid, 0, 0, grid.gridSz * 256.0, grid.gridSz * 256.0);
    const auto open = [&grid](int i, int j) {
        grid.at(i, j).roadSpr = 0;
        // Ends at 255 so that the next cell stays blocked: cell 75 covers 19200 to 19455.
        mp_grid_clear_rectangle(grid.pathGrid, i * 256, j * 256, i * 256 + 255, j * 256 + 255);
    };
    for (int i = 70; i <= 90; ++i)
        for (int j = 70; j <= 90; ++j) grid.at(i, j).shoreSpr = spr::shore_grass;  // fields
    for (int i = 40; i <= 110; ++i) open(i, 75);
    for (int j = 76; j <= 85; ++j) open(85, j);  // the goal lies at the end of a side road
    objHuman& client = giver(QuestKind::escort);
    client.questGoal = {cell_pos(85), cell_pos(85) + 100};
    ask_twice(client);
    steps(60);
    // Brings the direction into 0 to 360, so that -45 reads as 315. Near 0 it may still read 359,
    // which is why such checks use angle_difference.
    const auto arrow = [] { return std::fmod(quests().arrow.dir + 360, 360); };
    GameObject* his_car = instance_nearest<objCarParent>(client.x, client.y);
    ASSERT_TRUE(his_car) << "who wants to be brought away has one";
    EXPECT_EQ(quests().goal, his_car->position());
    instance_destroy(*his_car);
    steps(60);
    // With his car gone the player on foot is led straight to the goal, about 2560 right and 2460
    // down. As y grows downwards, that is about 316 degrees.
    EXPECT_NEAR(arrow(), 315, 10);
    // A single cell of water on the straight line is enough to turn the arrow aside. It is dried
    // again before the driving begins.
    grid.at(80, 80).water = true;
    steps(60);
    EXPECT_NEAR(arrow(), 38, 10) << "nobody has to swim";
    grid.at(80, 80).water = false;
    objCarPlain& car = drive(car_lux, road);
    me = nullptr;
    ASSERT_TRUE(until([&] { return car.humans() == 2; }, 600));
    const auto arrow_at = [&](Vec2 place) {
        car.x = place.x;
        car.y = place.y;
        steps(60);
        return arrow();
    };
    // On the road the arrow follows it to the right; at column 95, past the turn, it points back;
    // on the side road it points down.
    EXPECT_LT(std::fabs(angle_difference(arrow_at(road), 0)), 5);
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(95), road.y}), 180)), 5) << "went too far";
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(85), cell_pos(78)}), 270)), 5);
    // The goal is two cells to the right and one down, 512 by 256, which gives about 333 degrees.
    EXPECT_LT(std::fabs(angle_difference(arrow_at({cell_pos(83), cell_pos(84) + 100}), 333)), 5)
        << "straight to what is in sight, though the road is elsewhere";
    const double across = arrow_at({cell_pos(78), cell_pos(80)});
    ASSERT_FALSE(quest_way().empty());
    EXPECT_NEAR(point_direction(car.position(), quest_way().front()), across, 5) << "as on the small map";
    const Vec2 astray{cell_pos(80), cell_pos(77)};
    EXPECT_NEAR(arrow_at(astray), 310, 10) << "across the fields to the side road";
    // The lake covers columns 78 to 84 in rows 78 and 79 and leaves the side road in column 85
    // dry. From the same spot the arrow must now point right instead of across the field.
    for (int i = 78; i < 85; ++i) grid.at(i, 79).water = grid.at(i, 78).water = true;
    EXPECT_LT(std::fabs(angle_difference(arrow_at(astray), 0)), 10) << "round a lake";
    camera()->x = car.x - 128;
    EXPECT_GT(point_distance(quest_arrow_at(), car.position()), 100) << "it doesn't lie on the car";
    bring_friend(car.position() - Vec2{600, 0});
    EXPECT_NEAR(point_distance(quest_arrow_at(), car.position()), 128, 1) << "friends are apart: at the load";
}

TEST_F(QuestsTest, AMinuteOfAQuestLastsHalfASecond) {
    objHuman& owner = giver(QuestKind::lostItem);
    ask_twice(owner);
    // 10 on the timer lasts about 300 steps, so the quest must still run after 290 and be over
    // after 310. That is 30 steps for each, half a second at 60 steps a second.
    quests().questTimer = 10;
    steps(290);
    EXPECT_TRUE(quests().inQuest);
    steps(20);
    EXPECT_FALSE(quests().inQuest);
    ask_twice(owner);  // it begins from the start
    EXPECT_TRUE(quests().inQuest);
}
