// People in the real game: players move as quickly at every frame rate, fall and come back.
#include <algorithm>

#include "economy/car_key.h"
#include "effects/camera.h"
#include "effects/decals.h"
#include "effects/text_boxes.h"
#include "engine/input.h"
#include "people/corpse.h"
#include "people/human_eject.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/player_people.h"
#include "people_in_the_yard.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "readable.h"
#include "sprites/effects.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"

using PeopleTest = PeopleInTheYard;

TEST_F(PeopleTest, MovementIsTheSameAtEveryFrameRate) {
    struct Way {
        double walked, run, slid, turned, swum, drifted;
    };
    // Starts over at the given rate, then takes all measures in one go, each from where the last
    // one ended.
    const auto measure = [&](double hz) {
        begin(hz);
        Way way{};
        const double start = me->x;
        hold(1, 'D');
        way.walked = me->x - start;
        seconds(1);
        way.slid = me->x - start - way.walked;
        hold(1, 'A', vk::shift);
        // He runs back to the left, so the way is where the slide ended less where he is now,
        // which keeps it positive.
        way.run = start + way.walked + way.slid - me->x;
        input_key('W', true);
        seconds(0.2);
        // Read after only 0.2 s, so that a turn whose speed hangs on the frame rate would show.
        way.turned = me->headDir;
        input_reset();
        me->x = me->y = 3000;  // out in the sea
        camera()->show_place(me->position());
        hold(1, 'D');
        // The first second in the water only brings him up to speed and is not counted.
        const double swims_from = me->x;
        hold(1, 'D');
        way.swum = me->x - swims_from;
        seconds(1);
        way.drifted = me->x - swims_from - way.swum;
        return way;
    };
    const Way usual = measure(60);
    // Speeds are in pixels per step at 60 Hz: 3 a step make 180 px in a second, and 5.5 make 330.
    EXPECT_NEAR(usual.walked, 3 * 60, 5);
    EXPECT_NEAR(usual.run, 5.5 * 60, 15);
    EXPECT_LT(usual.slid, 6);
    EXPECT_NEAR(usual.swum, 120, 10);
    EXPECT_NEAR(usual.drifted, 31, 3);
    for (const double hz : {30, 144}) {
        const Way way = measure(hz);
        EXPECT_NEAR(way.walked, usual.walked, 3) << hz;
        EXPECT_NEAR(way.run, usual.run, 8) << hz;
        EXPECT_NEAR(way.slid, usual.slid, 1) << hz;
        EXPECT_NEAR(way.turned, usual.turned, 15) << hz;
        EXPECT_NEAR(way.swum, usual.swum, 2) << hz;
    }
}

TEST_F(PeopleTest, WalksAsFastInEachDirection) {
    const Vec2 home = me->position() + Vec2{60, 0};  // past the traffic lights
    // Angles run counterclockwise from the right, so up and right is 45. The straight way names
    // its key twice because hold is given two keys here.
    for (const auto& [one, other, way] :
         {std::tuple{'D', 'D', 0}, {'W', 'D', 45}, {'W', 'A', 135}, {'S', 'A', 225}, {'S', 'D', 315}}) {
        me->x = home.x;
        me->y = home.y;
        hold(1, one, other);
        // A slanted way must be no longer than a straight one. Full speed along both axes would
        // give about 255 px, far outside the 25 allowed.
        EXPECT_NEAR(point_distance(home, me->position()), 3 * 60, 25) << way;
        EXPECT_NEAR(angle_difference(point_direction(home, me->position()), way), 0, 20) << way;
        // Lets the slide die out, or it would carry over into the next direction.
        seconds(0.5);
    }
}

TEST_F(PeopleTest, LearnedSkillsAreFelt) {
    // Writes the skill straight into the first player's profile, so no points have to be earned
    // for it.
    const auto learn = [](Skill skill) {
        profile_of(0).skills[0][static_cast<std::size_t>(skill)] = SkillState::learned;
    };
    me->x = me->y = 3000;  // out in the sea
    camera()->show_place(me->position());
    hold(1, 'D');
    const auto swum = [this] {
        const double from = me->x;
        hold(1, 'D', vk::shift);
        return me->x - from;
    };
    const double usual = swum();
    learn(Skill::swimPro);
    EXPECT_GT(swum(), usual * 1.4);

    me->wep = Weapon::pistol;
    // Two of them, one for each use below. The backup is emptied before each, so that it shows
    // what a single use gives: 36 rounds, then 48 with the skill.
    me->item[0] = {ItemId::ammunition, 2};
    me->backup = 0;
    use_item(*me, ItemId::ammunition, ItemUse::pressed);
    EXPECT_EQ(me->backup, 36);
    learn(Skill::extraMag);
    me->backup = 0;
    use_item(*me, ItemId::ammunition, ItemUse::pressed);
    EXPECT_EQ(me->backup, 48);
    // The profiles are not reset by the fixture, and what was learned here must not reach later
    // tests.
    prof_init();
}

TEST_F(PeopleTest, TheActionKeyReachesAsFarOnAllSides) {
    for (const double way : {0, 90, 180, 270}) {
        double reach = 0;
        // Tries a new button every 4 px and keeps the largest distance that still worked. With 44
        // expected and 5 allowed, that may be 40, 44 or 48.
        for (double distance = 4; distance < 200; distance += 4) {
            const Vec2 at = me->position() + polar(distance, way);
            auto& button = instance_create<Button>(at.x, at.y);
            hold(1.0 / 60, 'E');
            // Gives the game time to see the key let go, so that the next round counts as a new
            // press.
            steps(2);
            if (button.pressed) reach = distance;
            instance_destroy(button);
        }
        EXPECT_NEAR(reach, 44, 5) << way;
    }
}

TEST_F(PeopleTest, WhatTheActionKeyWouldDoIsToldAtOnce) {
    // Gives the first player's text, or an empty one while there are no texts at all.
    const auto told = [] { return text_boxes().stext.empty() ? std::string() : text_boxes().stext[0].text; };
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 60}, 0);
    steps(3);
    EXPECT_EQ(told(), "") << "not to who only passes by";
    // Together with the three steps before, this makes 15, a quarter of a second at 60 Hz.
    steps(12);
    EXPECT_EQ(told(), "E - Drive");
    car.doorsLocked = true;
    steps(30);
    EXPECT_EQ(told(), "") << "its door would only rattle";
    instance_destroy(car);
    steps(30);
    EXPECT_EQ(told(), "");
}

TEST_F(PeopleTest, WhoHasEmptyHandsLooksWhereItWalksAndAtTheMouseAsSoonAsItStands) {
    me->wepEquip = false;
    // The mouse lies opposite to the way he walks, so the two directions are 180 degrees apart and
    // can't be mistaken for each other.
    input_mouse_move(100, 540);  // to the left
    hold(1, 'D');
    EXPECT_NEAR(angle_difference(me->headDir, 0), 0, 5);
    steps(10);
    EXPECT_NEAR(angle_difference(me->aimDir, 180), 0, 5);
}

TEST_F(PeopleTest, NobodyGetsThroughALockedDoor) {
    objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 80}, 0);
    // Locked comes first, because the unlocked round ends with him in the seat.
    for (const bool locked : {true, false}) {
        car.doorsLocked = locked;
        hum_enterveh(*me, car);
        seconds(3);
        EXPECT_EQ(car.human.empty(), locked);
    }
}

TEST_F(PeopleTest, WhoLeavesAFastCarIsThrownDown) {
    // One speed on each side of the limit of 5 above which he falls.
    for (const double speed : {3, 8}) {
        begin(60);
        objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{0, 200}, 0);
        take_seat(*me, car);
        steps(2);
        // Set right before he gets out, so the car has no time to slow down.
        car.spd = speed;
        vehicle_human_exit(car, 0);
        steps(3);
        // Getting in and out may leave me pointing at nobody, so the person is taken from the
        // player's entry.
        auto* person = as<objHuman>(get(players()[0].obj));
        ASSERT_TRUE(person);
        EXPECT_EQ(person->off_its_feet(), speed > 5);
        const Vec2 from = person->position();
        const double hp = person->hp;
        seconds(0.5);
        EXPECT_EQ(person->hp, hp) << "his own car spares him";
        EXPECT_LT(point_distance(person->position(), from), 100);
    }
}

TEST_F(PeopleTest, WhoStandsIsNotPushedAboutByWhoWalks) {
    objCivilian& walker = civilian(me->position() + Vec2{100, 0});
    const Vec2 place = me->position();
    for (int i = 0; i < 100; ++i) {
        // Moved by hand, 150 px in all from 100 px to the right, so the walker goes right through
        // the player and ends 50 px beyond him.
        walker.x -= 1.5;
        steps(1);
    }
    EXPECT_EQ(me->position(), place);
}

TEST_F(PeopleTest, NobodyWhoStandsThereKeepsAPlayerFromAGap) {
    const Vec2 place = me->position();
    objCivilian& other = civilian(place + Vec2{120, 0});
    // Two lorries, 50 px above and below the line he walks on, leave a gap with the civilian in
    // its middle.
    for (const int side : {-1, 1}) put_vehicle(car_lorry, place + Vec2{120, 50.0 * side}, 0);
    other.aiState = AiState::idle;
    other.idle.at = other.position();
    hold(4, 'D');
    // The gap is 120 px away, so this is well past both the lorries and the civilian.
    EXPECT_GT(me->x, place.x + 250);
}

TEST_F(PeopleTest, WhoIsKeptFromGettingOutStandsStill) {
    me->walk_off(*me, me->position() + Vec2{200, 0});
    steps(5);
    me->stay_here();  // as at the edge of a shared picture
    steps(1);
    // Read one step after he was stopped, so only what moves him from then on counts.
    const double x = me->x;
    steps(30);
    EXPECT_EQ(me->x, x);
}

TEST_F(PeopleTest, HitsTakeTheVestFirstAndPushAndKillOnce) {
    objCivilian& one = civilian(me->position() + Vec2{200, 0});
    // Less than the damage of 3 below: the vest is used up, and the 1 left over is not taken from
    // his life.
    one.armor = 2;
    const double hp = one.hp;
    EXPECT_TRUE(hit(one, 3, me).spent);
    EXPECT_EQ(one.armor, 0);
    EXPECT_EQ(one.hp, hp);
    EXPECT_GT(one.hsadd, 0);
    EXPECT_EQ(get(one.target), me);

    hit(one, 3, me);
    EXPECT_TRUE(one.off_its_feet());
    const double push = one.hsadd;
    hit(one, 3, me);
    EXPECT_EQ(one.hsadd, push) << "the dead feel nothing";

    const auto marks = [] {
        std::size_t count = 0;
        for (const auto& cell : decals().cells) count += cell.size();
        return count;
    };
    const std::size_t before = marks();
    // The body is destroyed within the next seconds, after which the plain reference must not be
    // touched. A Ref can still be asked.
    const Ref<objHuman> body = one;
    seconds(3);
    EXPECT_FALSE(instance_alive(body));
    EXPECT_EQ(marks(), before + 5) << "a pool, legs, torso, the stain on it and head";
    seconds(60);
    EXPECT_EQ(marks(), before + 5) << "in sight";
    // A minute changed nothing while the player was near. The marks go only once he is far away.
    me->x += 2500;
    seconds(3);
    EXPECT_EQ(marks(), before);
}

TEST_F(PeopleTest, ThePanelTellsHowMuchLifeIsLeft) {
    hit(*me, 5);
    steps(2);
    // He starts with 15, so a hit of 5 leaves two thirds. The second one leaves a third, which
    // turns the rim red.
    EXPECT_NEAR(hud()[0].hudHpP, 10.0 / 15, 1e-9);
    EXPECT_EQ(hud()[0].rim(), player_colour(0));
    EXPECT_GT(hud()[0].hudShake, 3);
    EXPECT_TRUE(hud()[0].lostTmr.running()) << "what was lost shows for a moment";
    // The share of life he had before the hit, here a full bar.
    EXPECT_EQ(hud()[0].lostFrom, 1);
    hit(*me, 5);
    steps(2);
    EXPECT_EQ(hud()[0].rim(), c_red);
    seconds(2);
    EXPECT_LT(hud()[0].hudShake, 0.1);
    EXPECT_FALSE(hud()[0].lostTmr.running());
    EXPECT_NEAR(me->hp, 5, 1e-9) << "nobody heals by waiting";
}

TEST_F(PeopleTest, ThePanelTellsWhatHeCarries) {
    me->wep = Weapon::pistol, me->wep2 = Weapon::uzi;
    me->ammo = 3, me->backup = 7, me->ammo2 = 5, me->backup2 = 9;
    me->armor = 2;
    me->item = {{{ItemId::grenade, 4}, {ItemId::vest, 1}}};
    me->itemCur = 1;
    steps(2);
    const PlayerHud& panel = hud()[0];
    EXPECT_EQ((std::array{panel.hudAmmo1, panel.hudBackup1, panel.hudItmCur, panel.hudItm[0].count}),
              (std::array{3, 7, 1, 4}));
    EXPECT_EQ(panel.hudWep1, static_cast<int>(Weapon::pistol));
    EXPECT_EQ(panel.hudWep2, static_cast<int>(Weapon::uzi));
    // An armour of 2 fills two fifths of the bar.
    EXPECT_DOUBLE_EQ(panel.hudArmorP, 0.4);
    me->wep = Weapon::sawedOff, me->ammo = 56, me->backup = 168;
    steps(2);
    // A shot of this gun takes 8 pellets: 56 / 8 = 7 in the gun and 168 / 8 = 21 in reserve.
    EXPECT_EQ((std::array{panel.hudAmmo1, panel.hudBackup1}), (std::array{7, 21})) << "shots, not pellets";
}

TEST_F(PeopleTest, OneInThreeHasMoneyOnHim) {
    constexpr int people = 60;
    for (int i = 0; i < people; ++i) hit(civilian(me->position() + Vec2{300, 0}), 100, me);
    // Both divisions are whole, so between 13 and 27 of the 60 may leave money.
    EXPECT_NEAR(instance_number<objItemCash>(), people / 3, people / 8);
}

TEST_F(PeopleTest, WhoOpensHisSkillsNeedsNoWordsThatLeadThere) {
    for (int level = 0; level < 2; ++level) xp_add(0, 1e6, *me);
    EXPECT_TRUE(is_shown(hud()[0].lesson));
    // Opened without its key, so it is the open menu itself that takes the lesson away.
    hud()[0].hudMenuG = HudMenu::skills;
    steps(10);
    EXPECT_FALSE(is_shown(hud()[0].lesson));
    prof_init();
}

TEST_F(PeopleTest, AHitClosesTheMenuAndWhoFallsLeavesTheKeyOfHisCar) {
    hud()[0].hudMenuG = HudMenu::skills;
    hit(*me, 1);
    steps(3);
    EXPECT_EQ(hud()[0].hudMenuG, HudMenu::none);
    const objVehiclePar& car = put_vehicle(car_adel, me->position() + Vec2{300, 0}, 0);
    // Given by hand, so he need not have driven the car to leave its key.
    me->carKey = car;
    hit(*me, 100);
    steps(3);
    EXPECT_EQ(instance_number<objItemCarKey>(), 1);
}

TEST_F(PeopleTest, WhoIsStunnedOrSitsStaysThere) {
    // Each countdown of 70 steps outlasts the first second of 60. In the next one he is free after
    // 10 steps and walks for about 50, at 3 px each some 150 px.
    for (Countdown* holds : {&me->stunned, &me->sitTmr}) {
        const double from = me->x;
        *holds = 70;
        hold(1, 'D');
        EXPECT_NEAR(me->x, from, 1);
        hold(1, 'D');
        EXPECT_GT(me->x, from + 100);
        seconds(0.5);
    }
}

TEST_F(PeopleTest, WhoIsKnockedDownGetsUpAgain) {
    me->knock_down(90, 6, 15);
    seconds(0.1);
    EXPECT_TRUE(me->off_its_feet());
    me->wepEquip = false;
    // Pressed while he lies there. The wish has to be kept until he is up again, since a weapon
    // can be seen in his hands only later.
    hold(0.1, 'Q');
    seconds(4);
    EXPECT_TRUE(me->wepEquip) << "he asked for it on the ground";
    EXPECT_FALSE(me->off_its_feet());
    EXPECT_FALSE(me->sits());
    // The fall takes these from him for a while, and each has to be given back, or he would be
    // left unable to walk, aim or swim, or without collisions.
    EXPECT_TRUE(me->canMove && me->canAim && me->canSwim && me->collide);
    const double from = me->x;
    hold(0.5, 'D');
    EXPECT_GT(me->x, from + 50);
    // Falls again and again, to see that nothing left over from one changes the time or the
    // distance of the next.
    for (int falls = 0; falls < 4; ++falls) {
        const Vec2 place = me->position();
        me->knock_down(90, 6, 15);
        // Counts the steps until he stands. The limit of 999 turns a fall without end into a
        // failed check instead of a test that hangs.
        int lies = 0;
        while ((me->off_its_feet() || me->sits()) && lies < 999) steps(1), ++lies;
        EXPECT_NEAR(lies, 95, 25);
        EXPECT_NEAR(point_distance(place, me->position()), 265, 40);
    }
}

TEST_F(PeopleTest, OnlyAHeldKeyPullsWhoCantWalk) {
    objHuman& patient = civilian(me->position() + Vec2{30, 0});
    patient.cripple();
    input_key('E', true);
    steps(2);
    // Makes a press of two steps look like a long one. With the key up, a high count alone must
    // not start the pulling.
    players()[0].held = 1000;  // and does not see that the key is let go
    input_key('E', false);
    seconds(1);
    players()[0].held = 0;
    seconds(1);
    EXPECT_TRUE(me->dragging.empty());

    // Long enough to take hold, where the short press above was not. The 0.1 s further down is
    // enough to let go.
    hold(0.7, 'E');
    steps(2);
    EXPECT_EQ(get(me->dragging), &patient) << "also when the key is up again";
    const double from = patient.x;
    // The patient lay to his right, so walking left draws him along behind.
    hold(1, 'A');
    EXPECT_LT(patient.x, from - 50) << "he comes along";
    hold(0.1, 'E');
    steps(2);
    EXPECT_TRUE(me->dragging.empty()) << "the next press lets go";
}

TEST_F(PeopleTest, LifeIsOverWithThePlayersPersonAndBeginsAgainInTheAir) {
    // Fewer than a new life brings, so the 5 found later can't be left over from this one.
    me->item[0].count = 1;
    // Leaves a trace of life above zero, which still has to count as dead.
    hit(*me, me->hp - 1e-12);  // as little is left of sums of tenths
    seconds(1);
    ASSERT_TRUE(game_flow().allDead);
    steps(400);                  // until there is something to choose from
    input_key(vk::enter, true);  // "Retry"
    game_step();
    input_key(vk::enter, false);
    while (!instance_number<objHumanEject>()) game_step();
    EXPECT_FALSE(game_flow().allDead);
    // Put over the place where he will land while he is still in the air, and doubled in size, so
    // that landing straight down would hide him.
    auto& house = instance_create<House>(start_point().x, start_point().y);
    house.image_xscale = house.image_yscale = 2;
    steps(2);
    EXPECT_EQ(hud()[0].hudItm[0].count, 5) << "of those that he brings";
    EXPECT_EQ(hud()[0].hudHpP, 1);
    EXPECT_EQ(hud()[0].rim(), player_colour(0));
    EXPECT_EQ(hud().hudA, 1) << "the panels are back";
    EXPECT_EQ(instance_number<objHCorpse>(), 0) << "nobody lies beside himself";
    while (!instance_number<objHumanPlayer>()) game_step();
    seconds(2);
    EXPECT_FALSE(house.place_meeting(house.x, house.y, *get(players()[0].obj))) << "unseen under its roof";
}

TEST_F(PeopleTest, TheDeadLieBesideWhatIsSolid) {
    auto& wall = instance_create<House>(me->x + 120, me->y);
    objCivilian& dead = civilian(wall.position());
    // civilian runs two steps, in which the wall may push him out. He is set back into its middle
    // so that the corpse really starts inside something solid.
    dead.x = wall.x;
    dead.y = wall.y;
    leave_corpse(dead);
    for (objHCorpse& corpse : instances<objHCorpse>()) {
        EXPECT_LT(point_distance(corpse.position(), wall.position()), 70);
        for (std::size_t part = 1; part < corpse.parts.size(); ++part)
            EXPECT_FALSE(wall.collision_point(corpse.parts[part].x, corpse.parts[part].y, wall)) << part;
    }
}

TEST_F(PeopleTest, AFriendDropsInAsHimself) {
    players().count = 2;
    players()[1].obj = drop_player(new_life(1), me->position() + Vec2{200, 0});
    // Waits at most 600 steps, ten seconds, until the entry of the second player no longer holds
    // what falls but the person who landed.
    for (int i = 0; i < 600 && !is<objHumanPlayer>(*get(players()[1].obj)); ++i) game_step();
    const auto* person = as<objHumanPlayer>(get(players()[1].obj));
    ASSERT_TRUE(person);
    EXPECT_EQ(person->player, 1);
    EXPECT_NE(person->looks.headInd, me->looks.headInd);
    EXPECT_EQ(person->wep, Weapon::silencedPistol);
    EXPECT_EQ(person->item[0].count, 5);
}

TEST_F(PeopleTest, WhoseFriendsAllLiveFallsLate) {
    enum Does { stands, walks, gets_out };
    // Each row is one situation with the number of blows of 14 that it takes. Only a covered
    // player who is on the move, with a friend in play, lasts for six; change any one of these and
    // the second blow fells him.
    const struct {
        int friends;
        bool covered;
        Does does;
        int blows;  // that fell him, one every three seconds
    } cases[] = {{2, true, walks, 6},
                 {2, true, gets_out, 6},  // of a car: he can't steer yet
                 {2, true, stands, 2},
                 {2, false, walks, 2},
                 {1, false, walks, 2}};
    for (const auto& [friends, covered, does, blows] : cases) {
        players().count = friends;
        players()[1].covered = covered;
        auto& falls = instance_create<objHumanPlayer>(me->x + 200, me->y);
        human_extract(falls, human_load(1));
        players()[1].obj = falls;
        int count = 0;
        for (; gt(falls.hp, 0) && count < 20; ++count) {
            // No steps run in this loop, so the movement is set by hand before each blow.
            falls.hmove = does == walks;
            if (does == gets_out) falls.walk_off(*me, falls.position());
            hit(falls, 14);
            const double left = falls.hp;
            // A weak hit right after the blow must take nothing at all.
            if (gt(left, 0)) hit(falls, 0.1);
            EXPECT_EQ(falls.hp, left) << "he has a moment to get away";
            // Ends the moment of grace at once, in place of the seconds between two blows.
            falls.respite = 0;
        }
        EXPECT_EQ(count, blows) << friends << covered << does;
    }
}

TEST_F(PeopleTest, WhoPlaysOnReadsWhatFelledAFriend) {
    objHuman& mate = bring_friend(me->position() + Vec2{200, 0});
    auto& officer = instance_create<objGov>(me->x + 300, me->y);
    officer.police = true;
    // Leaves him 1 life, so that the hit surely fells him, and clears the texts first, so that
    // news of an earlier death can't be taken for this one.
    const auto told_after = [](objHuman& falls, objHuman* by, std::string_view how) {
        falls.hp = 1;
        text_boxes().stext.clear();
        hit(falls, 99, by);
        EXPECT_TRUE(falls.off_its_feet());
        return can_read(" has died: " + std::string(how));
    };
    EXPECT_TRUE(told_after(mate, &officer, "shot by the police"));
    EXPECT_TRUE(told_after(bring_friend(me->position() + Vec2{200, 90}), nullptr, "shot"))
        << "who fired is dead by now";
    // Both friends have fallen by now, so there is no one left to read it.
    EXPECT_FALSE(told_after(*me, &officer, "shot by the police")) << "nobody plays on";
}

TEST_F(PeopleTest, RecordsKeepAPersonAndRefuseDamage) {
    HumanRecord record = new_human(human_enfo);
    EXPECT_TRUE(record.wep2 != Weapon::none && record.wep2 != record.wep);
    // These values differ from those of a new person, so one that got lost on the way through the
    // text would show.
    record.item[2] = {ItemId::ammunition, 3};
    record.quest = QuestKind::lostItem;
    record.escortNo = 2;
    record.hp = 2;
    const std::string text = human_to_text(record);
    const auto again = human_from_text(text);
    ASSERT_TRUE(again);
    // Comparing the texts checks everything that is written in one go.
    EXPECT_EQ(human_to_text(*again), text);
    EXPECT_EQ(again->type, type_of<objGov>());

    human_extract(*me, *again);
    EXPECT_EQ(me->hp, 2);
    EXPECT_EQ(me->maxHp, record.maxHp);
    // Rounds are not taken from what me had before: each weapon comes with the full magazine and
    // backup of its kind.
    EXPECT_EQ(me->ammo, hwep(record.wep).magazine);
    EXPECT_EQ(me->backup2, hwep(record.wep2).backup);
    EXPECT_EQ(human_compress(*me).item[2].count, 3);

    // In turn: nothing, a list of something else, a text cut in half, one wrapped in braces, one
    // in brackets, one with a value too many, and one with a number where a name belongs. The last
    // needs the quest set above: its name with both quotes is 11 characters, and without it find
    // would give npos and replace would throw.
    for (const std::string& damaged :
         {std::string(), std::string("[1,2]"), text.substr(0, text.size() / 2), "{" + text + "}",
          "[" + text + "]", std::string(text).replace(text.find(','), 1, ",0,"),
          std::string(text).replace(text.find("\"Lost Item\""), 11, "0")})
        EXPECT_FALSE(human_from_text(damaged)) << damaged;
}
