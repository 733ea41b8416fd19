// Houses that players visit for a service.
#include "economy/event_trigger.h"
#include "effects/text_boxes.h"
#include "environment/plants.h"
#include "people/player_hurt.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/resources.h"
#include "quests/quests.h"
#include "vehicles_world.h"

class ServicesTest : public VehiclesWorld {
protected:
    void begin() {
        VehiclesWorld::begin(60);
        make_second_player(*me);
    }
    // Where he stands, and he asks to be let in.
    objEventTrigger& knock_at(Opens place) { return knock_at(place, me->position()); }
    objEventTrigger& knock_at(Opens place, Vec2 at) {
        auto& door = instance_create<objEventTrigger>(at.x, at.y);
        door.trigger = place;
        door.inside = at + Vec2{0, -90};
        steps(3);
        input_key(control_key(1, Control::action), true);
        steps(2);
        input_key(control_key(1, Control::action), false);
        return door;
    }
};

TEST_F(ServicesTest, WhoIsHurtAndCanPayIsHealed) {
    for (const Opens place : {Opens::hospital, Opens::restaurant}) {
        struct Visitor {
            double hp;
            int cash;
            bool served;
        };
        for (const Visitor one : {Visitor{2, 3, true}, {15, 3, false}, {2, 0, false}}) {
            begin();
            ASSERT_EQ(me->maxHp, 15);
            me->hp = one.hp;
            resources()[1][Resource::itmCash] = one.cash;
            const objEventTrigger& door = knock_at(place);
            steps(5);
            EXPECT_EQ(me->visit.service != objHuman::Visit::Service::none, one.served) << "let in";
            const auto by_door = [&door](const TextBox& box) {
                return get(box.follow) == &door && box.yOffset < 0;
            };
            EXPECT_NE(std::ranges::any_of(text_boxes().stext, by_door), one.served) << "or told why not";
            seconds(4);
            EXPECT_EQ(me->hp, one.served ? 15 : one.hp);
            EXPECT_EQ(resources()[1][Resource::itmCash], one.cash - one.served);
            EXPECT_LT(point_distance(me->position(), door.position()), 17) << "out at the door again";
            EXPECT_FALSE(me->frozen());
            EXPECT_TRUE(me->collidesWithSolids);
        }
    }
}

TEST_F(ServicesTest, WhoIsNearlyDeadReadsTheWayToTheNearestHealerFromWhereHeIs) {
    begin();
    resources()[1][Resource::itmCash] = 1;
    const Vec2 here = me->position();
    instance_create<objEventTrigger>(here.x, here.y + 300).trigger = Opens::restaurant;
    instance_create<objEventTrigger>(here.x - 500, here.y).trigger = Opens::hospital;
    player_in_danger(*me);
    for (const auto& [runs, words] :
         {std::pair{0, "Restaurant below"}, {300, "Hospital left"}, {480, "Hospital here"}}) {
        me->x = here.x - runs;
        lead_to_healers();
        ASSERT_FALSE(text_boxes().stext.empty());
        EXPECT_EQ(text_boxes().stext.back().text, std::string("Nearly dead! ") + words);
    }
}

TEST_F(ServicesTest, ShopsSellWhatTheirSignsPromise) {
    for (const auto& [place, guns] : {std::pair{Opens::weaponStore, 10}, {Opens::toolStore, 0}}) {
        begin();
        resources()[1][Resource::itmCash] = 20;
        const auto cash_after_press = [] {
            input_key(control_key(1, Control::action), true);
            steps(2);
            input_key(control_key(1, Control::action), false);
            return resources()[1][Resource::itmCash];
        };
        knock_at(place);
        until([] { return hud()[1].hudMenu == HudMenu::weaponStore; }, 60);
        EXPECT_EQ(cash_after_press(), 20) << "he is still on his way in";
        seconds(2);
        EXPECT_EQ(hud()[1].hudMenu, HudMenu::weaponStore);
        EXPECT_LT(cash_after_press(), 20);
        const auto is_gun = [](const StoreEntry& one) { return one.kind == StoreEntry::weapon; };
        EXPECT_EQ(std::ranges::count_if(hud()[1].hudWepStore, is_gun), guns);
        EXPECT_GT(hud()[1].hudWepStore.size(), 1U);
    }
}

TEST_F(ServicesTest, AFriendAtTheDoorMayFollowWhoIsInside) {
    VehiclesWorld::begin(60, 2);
    objHuman& other = *as<objHuman>(get(players()[1].obj));
    auto& door = instance_create<objEventTrigger>(me->x, me->y);
    door.trigger = Opens::weaponStore;
    door.inside = me->position() - Vec2{0, 90};
    other.x = me->x + 56;
    other.y = me->y;
    other.stay_here();
    steps(3);
    ASSERT_EQ(answer_around(other).by, &door);
    objVehiclePar& car = put_vehicle(car_adel, other.position() + Vec2{60, 0}, 90);
    other.aimDir = 0;
    steps(3);
    EXPECT_EQ(answer_around(other).by, &car) << "it is his friend who stands at the door";
    instance_destroy(car);
    input_key(control_key(0, Control::action), true);
    steps(2);
    input_key(control_key(0, Control::action), false);
    seconds(2);
    ASSERT_EQ(hud()[0].hudMenu, HudMenu::weaponStore);
    EXPECT_EQ(answer_around(other).by, &door);
}

TEST_F(ServicesTest, ACarParkedOnTheDoorstepKeepsNobodyOut) {
    for (const bool own : {false, true}) {
        begin();
        objVehiclePar& car = put_vehicle(car_adel, me->position() - Vec2{0, 50}, 0);
        players()[1].car = own ? Ref<GameObject>(car) : Ref<GameObject>();
        auto& door = instance_create<objEventTrigger>(car.x, car.y - 10);
        door.trigger = Opens::weaponStore;
        steps(3);
        EXPECT_EQ(answer_around(*me).by, own ? static_cast<GameObject*>(&car) : &door);
    }
}

// Until he steps into the middle of the ring.
TEST_F(ServicesTest, WhoStandsAtACarThatWaitsForHimGetsIn) {
    VehiclesWorld::begin(60, 2);
    objVehiclePar& car = put_vehicle(car_ambu, me->position() - Vec2{0, 80}, 0);
    const Vec2 beside = car.position() + Vec2{0, 48};
    auto& door = instance_create<objEventTrigger>(beside.x, beside.y + 36);
    door.trigger = Opens::toolStore;
    const auto answers = [&](Vec2 at) {
        me->x = at.x;
        me->y = at.y;
        me->stay_here();
        steps(3);
        return answer_around(*me);
    };
    EXPECT_EQ(answers(beside).by, &door) << "one of many";
    quests().inQuest = true;
    quests().curQuest = QuestKind::vehicleDelivery;
    quests().vehBring = &car_ambu;
    EXPECT_EQ(answers(beside).by, &car);
    EXPECT_EQ(answers(door.position()).by, &door);
    quests() = {};
    take_seat(*as<objHuman>(get(players()[1].obj)), car);
    EXPECT_EQ(answers(beside).deed, "Ride along");
    EXPECT_EQ(answers(door.position()).by, &door);
}

TEST_F(ServicesTest, NobodyIsServedOnceHeHasGoneOn) {
    begin();
    auto& door = instance_create<objEventTrigger>(me->x, me->y);
    door.trigger = Opens::home;
    steps(3);
    me->x += 100;
    steps(5);
    door.use(*me, instance_create<objPlayerAction>(0, 0));
    EXPECT_TRUE(me->visit.service == objHuman::Visit::Service::none);
}

TEST_F(ServicesTest, AStepFromADoorHeGetsWhatHeFacesTheDoorOrAStrangersCar) {
    for (const auto& [to_door, to_car] : {std::pair{50, 60}, {80, 70}}) {
        begin();
        auto& door = instance_create<objEventTrigger>(me->x, me->y - to_door);
        door.trigger = Opens::hospital;
        objVehiclePar& car = put_vehicle(car_ambu, me->position() + Vec2{0, 1.0 * to_car}, 0);
        steps(3);
        for (const auto& [faces, answers] : {std::pair<double, GameObject*>{90, &door}, {270, &car}}) {
            me->aimDir = faces;
            EXPECT_EQ(answer_around(*me).by, answers) << faces << ' ' << to_door;
        }
    }
}

TEST_F(ServicesTest, WhatHealsComesBeforeAnyCarForWhoIsHurt) {
    begin();
    resources()[1][Resource::itmCash] = 1;
    objVehiclePar& car = put_vehicle(car_ambu, me->position() + Vec2{0, 56}, 0);
    auto& door = instance_create<objEventTrigger>(car.x, car.y + 94);  // as one waits before a hospital
    door.trigger = Opens::hospital;
    const auto answer = [this](double health) {
        me->hp = health;
        steps(3);
        return answer_around(*me).by;
    };
    EXPECT_EQ(answer(8), &door) << "behind the ambulance";
    EXPECT_EQ(answer(10), &car);
    resources()[1][Resource::itmCash] = 0;
    EXPECT_EQ(answer(8), &car) << "he can't pay";
    instance_destroy(door);
    auto& bush = instance_create<objBushFruit>(me->x, me->y - 60);
    me->aimDir = 270;  // towards the car
    EXPECT_EQ(answer(8), &bush);
    EXPECT_EQ(answer(10), &car);

    instance_destroy(bush);
    resources()[1][Resource::itmCash] = 1;
    me->hp = 2;
    knock_at(Opens::hospital, {car.x, car.y + 94});
    seconds(6);
    EXPECT_EQ(me->hp, 15) << "he gets past the ambulance";
}

// The key that he has got out with means the car again only after a while.
TEST_F(ServicesTest, WhoHasJustGotOutOfACarMeansWhateverElseIsThere) {
    begin();
    objVehiclePar& car = put_vehicle(car_ambu, me->position(), 0);
    auto& door = instance_create<objEventTrigger>(me->x, me->y - 20);  // he has parked on it
    door.trigger = Opens::hospital;
    take_seat(*me, car);
    steps(3);
    const objHuman& out = vehicle_human_exit(car, 0);
    steps(40);
    const auto answer = [&] { return answer_around(*get(players()[1].obj)).by; };
    EXPECT_EQ(answer(), &door);
    instance_destroy(door);
    put_vehicle(car_popo, car.position() - Vec2{0, 130}, 0);  // on his other side, a little farther
    EXPECT_EQ(answer(), &car) << "rather than a stranger's";
    EXPECT_TRUE(out.justOut.running());
    seconds(3);
    EXPECT_FALSE(out.justOut.running());
}

TEST_F(ServicesTest, WhoStandsAtADoorMeansTheDoorAndElsewhereWhomHeFaces) {
    begin();
    auto& door = instance_create<objEventTrigger>(me->x, me->y);
    door.trigger = Opens::home;
    auto& person = instance_create<objCivilian>(me->x + 40, me->y);
    human_extract(person, new_human(human_civi_farm));
    person.quest = QuestKind::lostItem;
    const auto answers = [&](double faces) {
        steps(3);
        me->aimDir = faces;
        return answer_around(*me).by;
    };
    EXPECT_EQ(answers(0), &door);
    instance_destroy(door);
    EXPECT_EQ(answers(180), &person) << "who wants something is heard from behind";
    person.quest = QuestKind::none;
    EXPECT_EQ(answers(0), &person);
    EXPECT_FALSE(answers(180)) << "nobody greets who runs past";
}

TEST_F(ServicesTest, AtHomeHeChoosesWhatToDo) {
    begin();
    knock_at(Opens::home);
    seconds(2);
    EXPECT_EQ(hud()[1].hudMenu, HudMenu::home);
}

TEST_F(ServicesTest, WhoeverIsKeptFromGettingInIsFreeAgain) {
    begin();
    knock_at(Opens::restaurant);
    steps(5);
    me->moveM = 0;  // something holds him on the way
    seconds(6);
    EXPECT_FALSE(me->frozen());
    EXPECT_TRUE(me->visit.service == objHuman::Visit::Service::none);
}
