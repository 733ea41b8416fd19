// What the police remembers of players, and how its officers hunt them.
#include "combat/bullets.h"
#include "combat/item_weapon.h"
#include "combat/strike.h"
#include "effects/draw_lists.h"
#include "effects/world_view.h"
#include "enemies/drawn_fire.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/strongholds.h"
#include "enemies/syndi.h"
#include "enemies/tower.h"
#include "environment/rock.h"
#include "environment/wall.h"
#include "people/behaviour/behaviour.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "people_on_a_field.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "vehicles/car.h"
#include "vehicles/traffic.h"

using PoliceTest = PeopleOnAField;

// The amount is added to what somebody is already wanted for; the start counts for one who isn't
// wanted yet. A result of -1 stands for nobody being after him, which is not the same as 0 stars.
// The test goes through one life of this: rise, limit, good deeds, and the end by time.
TEST_F(PoliceTest, EachStarAsksForMoreAndGoodDeedsTakeThemAway) {
    const auto add = [&](double amount, double start = 1) { wanted_add(me, amount, start); };
    add(-2, -1);
    EXPECT_EQ(stars(), -1) << "a good deed of somebody whom nobody is after";
    add(0, 1);
    EXPECT_EQ(stars(), 1);
    add(100);
    EXPECT_EQ(stars(), 2) << "one star at a time";
    // The 100 from before still works: these calls add nothing, and yet each lifts him by one
    // star, until he stays at 5.
    for (const int level : {3, 4, 5, 5}) {
        add(0);
        EXPECT_EQ(stars(), level);
    }
    add(-100);
    EXPECT_EQ(stars(), 5) << "only time ends this";
    objHuman& offender = civilian({-300, 0});
    objHuman& hunter = officer({-200, 0}, 180);
    wanted_add(&offender, 0, 1);
    hunter.target = offender;
    wanted_add(&offender, -2, -1);
    wanted_add(&offender, -2, -1);
    EXPECT_TRUE(hunter.target.empty()) << "the police has nothing against him any more";
    // His entry is still at the end of the list, though he has no stars. It is taken off so that
    // the size of 1 below and wanted[0] mean the player.
    wanted().wanted.pop_back();
    instance_destroy(hunter);

    wanted_add(&officer({300, 0}, 0), 5, 5);
    EXPECT_EQ(wanted().wanted.size(), 1U) << "officers are never wanted";

    steps(1);
    EXPECT_EQ(popoCarMax(), 7);
    // Makes the memory run out in the next steps, instead of waiting for the whole time that five
    // stars last.
    wanted().wanted[0].timer = 1;
    steps(2);
    EXPECT_EQ(stars(), -1);
    EXPECT_EQ(wanted().notorAm[0], 5) << "but it is remembered";
    EXPECT_EQ(popoCarMax(), 0);
}

TEST_F(PoliceTest, TheMoreStarsTheLongerThePoliceRemembers) {
    for (const int level : {1, 3, 5}) {
        // Begins each level on a fresh field, since the checks count steps from the first deed.
        SetUp();
        players().count = 2;
        wanted().notorAm[1] = 20;  // of a friend whom nobody hunts
        wanted_add(me, 0, 1);
        // The first star came from the start value, so level - 1 calls are left; one call can't
        // give more than one star, however large its amount.
        for (int more = 1; more < level; ++more) wanted_add(me, 100, 0);
        // Gives 1000 steps for one star, 1400 for three and 1800 for five. The check five steps
        // before and the one five steps after enclose the moment.
        const int forgotten = 800 + 200 * level;
        steps(forgotten - 5);
        EXPECT_EQ(stars(), level);
        players()[0].idle = 0;  // or life is over for the friend who isn't there
        steps(10);
        EXPECT_EQ(stars(), -1);
        EXPECT_EQ(wanted().notorAm[0], level);
        // A name loses one star at the beginning and one for every 300 full steps. With 1000 steps
        // the division gives 3, so 16 of 20 are left; with 1800 it gives 6, so 13 are left.
        EXPECT_EQ(wanted().notorAm[1], 19 - forgotten / 300);
        // Wanted again for a single star, he keeps the worse name he had. The timer then ends the
        // hunt at once, so that the 310 steps are enough for just one star to fade.
        wanted_add(me, 0, 1);  // he has not become better for it
        wanted().wanted[0].timer = 1;
        steps(310);
        EXPECT_EQ(wanted().notorAm[0], level - 1) << "what is left of his name fades star by star";
    }
}

TEST_F(PoliceTest, WhoIsFarFromThePictureStaysWanted) {
    objHuman& offender = civilian({5000, 0});
    // Otherwise he would be removed for being so far outside the view, and there would be nobody
    // left to ask about.
    offender.destOutsideView = false;
    wanted_add(&offender, 0, 1);
    steps(20);
    // The two differ here: he lives on, but instance_exists no longer finds him. His stars have to
    // be kept for just this state.
    ASSERT_TRUE(instance_alive(offender) && !instance_exists(offender));
    EXPECT_EQ(wanted_level(offender), 1);
}

TEST_F(PoliceTest, ThePoliceForgetsNobodyWhomItSees) {
    me->canDie = false;
    objHuman& police = officer({200, 0}, 180);
    police.ammo = 0;  // who is hit is wanted anew
    wanted_add(me, 0, 1);
    const Vec2 post = police.position();
    // Does more than ask: it puts the officer back on his post first, so that he can't walk up to
    // the player or lose sight of him. So the loop below calls it for that and drops the answer.
    const auto is_seen = [&] {
        police.x = post.x;
        police.y = post.y;
        return wanted().wanted[0].seen.running();
    };
    ASSERT_TRUE(until(is_seen, 300));
    // 50 steps are over long before the 300 that follow. So the star that is left is owed to the
    // officer's eyes and not to the time.
    wanted().wanted[0].timer = 50;
    for (int i = 0; i < 300; ++i) is_seen(), steps(1);
    EXPECT_EQ(stars(), 1) << "his time is over, but not while they stand before him";
    instance_destroy(police);
    steps(150);
    EXPECT_EQ(stars(), -1);
}

// He runs on behind a rock: they look for him where they saw him last, and he reads that nobody sees him.
TEST_F(PoliceTest, WhoIsOutOfSightIsSoughtWhereHeWasSeenLast) {
    objHuman& police = officer({300, 0}, 180);
    police.ammo = 0;
    wanted_add(me, 0, 1);
    // Holds the officer in his place and renews the time at every step. So he can't walk around
    // the rock, and the hunt doesn't end while the search is looked at.
    const auto goes_on = [&](int count) {
        for (int i = 0; i < count; ++i) {
            police.x = middle.x + 300, police.y = middle.y;
            wanted().wanted[0].timer = 1000;
            steps(1);
        }
    };
    goes_on(100);
    ASSERT_FALSE(is_out_of_sight(*me));
    EXPECT_TRUE(draw_lists().hidden.empty());
    // Stands halfway between the two. The player then goes 200 further left behind it, so the
    // place where he was seen last and the place where he is are clearly apart.
    instance_create<objRockBig>(middle.x + 150, middle.y);
    goes_on(100);
    me->x -= 200;
    goes_on(10);
    EXPECT_TRUE(is_out_of_sight(*me));
    EXPECT_EQ(draw_lists().hidden.size(), 1U);
    // Somebody else who sees him is enough to end the sign that he is hidden, though the police
    // still doesn't know where he is.
    auto& gun = instance_create<objSyndiTower>(me->x, me->y + 200);
    gun.target = *me;
    me->syndiEnemy = 100;
    goes_on(1);
    EXPECT_TRUE(draw_lists().hidden.empty()) << "the syndicate sees him";
    instance_destroy(gun);
    me->syndiEnemy = 0;
    goes_on(500);
    EXPECT_TRUE(police.target.empty());
    // They look around the middle, which he left 200 ago, and not around the place where he stands
    // now.
    EXPECT_LT(point_distance(police.search.middle, middle), 30);
}

TEST_F(PoliceTest, WhoIsSeenGoingIntoAHouseIsAwaitedOutside) {
    for (const bool seen : {true, false}) {
        SetUp();
        auto& door = instance_create<GameObject>(middle.x, middle.y);
        instance_create<objRockBig>(middle.x + 150, middle.y);
        // He looks to the right, away from the player, and a rock stands between them. So he knows
        // of the house only if the next lines tell him. It is a Ref because he is destroyed later
        // while the lambda still asks for him.
        const Ref<objHuman> police = officer({300, 0}, 0);
        wanted_add(me, 0, 1);
        if (seen) police_sees(*get(police), *me);
        me->visit = {
            .service = objHuman::Visit::Service::weapons, .spot = door, .inside = middle, .door = middle};
        hud()[0].hudMenuG = HudMenu::weaponStore;
        const auto shops = [&](int count) {
            for (int i = 0; i < count; ++i) {
                if (objHuman* one = get(police)) one->x = middle.x + 300, one->y = middle.y;
                steps(1);
            }
        };
        // One star is forgotten after 1000 steps, so 1500 are more than enough. If he still has
        // it, somebody must be waiting for him outside.
        shops(1500);
        EXPECT_EQ(stars(), seen ? 1 : -1);
        instance_destroy(police);
        shops(1500);
        EXPECT_EQ(stars(), -1) << "nobody waits any more";
    }
    hud()[0].hudMenuG = HudMenu::none;
}

TEST_F(PoliceTest, OfficersTakeTurnsAtWhoHasFewerThanFiveStars) {
    me->canDie = false;
    std::vector<objHuman*> crew;
    for (int i = 0; i < 6; ++i) {
        // Six officers on a circle of 250 around the player, 60 degrees apart and facing him, so
        // none stands in another's way.
        const Vec2 at = polar(250, 60 * i);
        crew.push_back(&officer(at, point_direction(at, {})));
        crew.back()->canDie = false;
    }
    wanted_add(me, 15, 15);
    for (objHuman* one : crew) fight(*one, *me);
    // The number of stars, and how many may shoot at the same time. With five stars there is no
    // limit for these six.
    for (const auto& [stars, most] : {std::pair{2, 1}, {3, 2}, {5, 6}}) {
        int at_once = 0;
        for (int i = 0; i < 2000; ++i) {
            // Set again at each step, as the officers' own fire and the time would otherwise
            // change the stars or end the hunt within the 2000 steps.
            wanted().wanted[0].level = stars;
            wanted().wanted[0].timer = 100;
            me->hp = me->maxHp;
            steps(1);
            const auto fire = std::ranges::count_if(crew, [](objHuman* one) { return one->soldier.shoots; });
            // Takes the highest number seen in one step. The first 300 are left out, because
            // bursts begun under the number of stars before may still go on.
            if (i > 300) at_once = std::max(at_once, static_cast<int>(fire));  // the last bursts are over
        }
        EXPECT_LE(at_once, most);
        // Without this a crew that didn't shoot at all would pass. At five stars three at once
        // will do, since all six needn't happen to fire in the same step.
        EXPECT_GE(at_once, std::min(most, 3)) << stars;
    }
}

TEST_F(PoliceTest, PoliceCarsStopBehindThoseThatStandThere) {
    const objVehiclePar& first = put_manned_vehicle(car_popo, middle - Vec2{420, 0}, 0, nullptr);
    me->canDie = false;
    wanted_add(me, 0, 1);
    ASSERT_TRUE(until([&] { return first.human.empty(); }, 300));
    steps(30);
    const Vec2 stood = first.position();
    const objVehiclePar& second = put_manned_vehicle(car_popo, stood - Vec2{500, 0}, 0, nullptr);
    // The player is healed and wanted anew before each look at the car, so the second crew doesn't
    // lose its reason to come during up to 900 steps.
    ASSERT_TRUE(until([&] { return me->hp = me->maxHp, wanted_add(me, 0, 1), second.human.empty(); }, 900));
    steps(60);
    EXPECT_LT(point_distance(first.position(), stood), 40) << "touched at most, not rammed";
}

// Runs one killing for each kind of victim and compares what it costs and earns: stars, the
// syndicate's anger, experience, the count in the profile and the weapon left behind. Then it
// counts how many more are needed for three stars.
TEST_F(PoliceTest, EachVictimCountsAndCostsItsStars) {
    struct Case {
        Stat deed;
        double stars;
        int for_third;  // victims until he has three
        std::function<objHuman&()> victim;
    };
    // Three stars take nine civilians but four officers. For the syndicate the 0 means that the
    // count isn't made, as such victims bring no stars at all.
    for (const Case& c : {Case{Stat::civiliansWasted, 1, 9,
                               []() -> objHuman& {
                                   return civilian({60, 0});
                               }},
                          Case{Stat::governmentsWasted, 2, 4,
                               []() -> objHuman& {
                                   return officer({60, 0}, 0);
                               }},
                          Case{Stat::syndicatesWasted, -1, 0, []() -> objHuman& {
                                   return add<objSyndi>({60, 0}, new_human(human_syndi));
                               }}}) {
        SetUp();
        prof_init();
        objHuman& victim = c.victim();
        steps(2);
        victim.armor = 0;
        // With one round left in his weapon, a full magazine in what he drops can't be simply what
        // he had.
        victim.ammo = 1;
        while (victim.hp > 0) hit(victim, *me);
        EXPECT_EQ(stars(), c.stars);
        EXPECT_EQ(me->syndiEnemy.running(), c.deed == Stat::syndicatesWasted);
        EXPECT_EQ(profile_of(0).profXp > 0, c.deed == Stat::syndicatesWasted);
        // The comparison gives 1 for his own kind and 0 for the others, so a deed that is counted
        // twice fails as well as one under the wrong heading.
        for (const Stat deed : {Stat::civiliansWasted, Stat::governmentsWasted, Stat::syndicatesWasted})
            EXPECT_EQ(profile_of(0).profStat[deed], deed == c.deed);
        int weapons = 0;
        for (const objItemWep& left : instances<objItemWep>()) {
            EXPECT_EQ(left.ammo, hwep(left.wep).magazine);
            ++weapons;
        }
        EXPECT_EQ(weapons, c.deed != Stat::civiliansWasted);

        int victims = 1;
        // Starts at one for the victim above. For the syndicate the second condition keeps the
        // loop from running, since three stars would never be reached, and the number stays 1, as
        // the max expects.
        for (; stars() < 3 && c.for_third > 0; ++victims) {
            objHuman& next = c.victim();
            steps(2);
            next.armor = 0;
            while (next.hp > 0) hit(next, *me);
        }
        EXPECT_EQ(victims, std::max(1, c.for_third));
    }
    prof_init();
}

TEST_F(PoliceTest, WhomThePoliceSendsWithstandsMoreEachTime) {
    for (const auto& [kind, hits] : {std::pair{&human_civi_industry, 6},
                                     {&human_popo, 12},
                                     {&human_enfo, 16},
                                     {&human_mili, 20},
                                     {&human_syndi, 30}}) {
        SetUp();
        // All are the same class and have no armor; just the record differs. So the number of hits
        // comes from the record and not from the class.
        objHuman& victim = add<objCivilian>({60, 0}, new_human(*kind));
        steps(2);
        victim.armor = 0;
        int taken = 0;
        while (victim.hp > 0) hit(victim, *me), ++taken;
        EXPECT_EQ(taken, hits) << kind->name;
    }
}

TEST_F(PoliceTest, WhoShootsVisitorsIsForgiven) {
    wanted_add(me, 0, 1);
    auto& shot = instance_create<objBullet>(middle.x + 100, middle.y);
    auto& slime = instance_create<objVisSlime>(middle.x + 100, middle.y);
    // The bullet is made in place and handed to strike by hand, so neither its flight nor his aim
    // plays a part.
    shot.shooter = me;
    shot.dmg = 50;
    strike(shot, slime);
    // Not -1: the star is gone, but he is still on the list.
    EXPECT_EQ(stars(), 0);
}

TEST_F(PoliceTest, NobodyIsWantedForShootingHunters) {
    objHuman& hunter = add<objEscortHunters>({60, 0}, new_human(human_hunters));
    steps(2);
    hit(hunter, *me);
    EXPECT_EQ(stars(), -1);
    // The check that a hit does count here, so that the result above is owed to the hunters and
    // not to a field without police.
    hit(civilian({-60, 0}), *me);
    EXPECT_GE(stars(), 0);
}

TEST_F(PoliceTest, NobodyIsWantedForAStrayShotWhileHeDefendsHimself) {
    me->aimDir = 0;
    place_syndi_turret(middle.x + 400, middle.y);
    for (objHuman* one : {&civilian({200, 30}), &officer({250, -30}, 180)})
        for (const bool defends : {true, false}) {
            me->syndiEnemy = defends ? 100 : 0;
            hit(*one, *me);
            EXPECT_EQ(stars() < 0, defends) << one->police;
            EXPECT_EQ(get(one->target) != me, defends) << "nor do they turn on him";
            wanted() = {};
        }
}

TEST_F(PoliceTest, NobodyIsWantedForTheShotsThatFollowHisLast) {
    for (const bool at_once : {true, false}) {
        auto& slime = instance_create<objVisSlime>(middle.x + 100, middle.y);
        slime.small = true;  // nothing crawls out of it
        auto& shot = instance_create<objBullet>(slime.x, slime.y);
        shot.shooter = me;
        shot.dmg = 50;
        strike(shot, slime);
        // Hit at once, the officer counts as caught by shots meant for the slime. After 60 steps
        // that excuse is over and the hit costs him his good name.
        if (!at_once) steps(60);
        hit(officer({250, 0}, 180), *me);
        EXPECT_EQ(stars() < 0, at_once);
    }
}

// He may have turned away before it arrives, and others may end the car.
TEST_F(PoliceTest, NobodyIsWantedForThePoliceCarThatDroveIntoHisFire) {
    place_syndi_turret(middle.x + 400, middle.y);
    for (const bool defends : {false, true}) {
        auto& car = put_vehicle(car_popo, middle + Vec2{300, 60}, 0);
        car.active = car.police = true;
        // The car still has him as target from before. This alone mustn't excuse the shot, which
        // is why the round without an enemy has to end with stars.
        car.target = me;  // from an earlier hunt: nobody is aboard
        me->syndiEnemy = defends ? 100 : 0;
        // Looks away from the turret and from the car, so an excuse that depends on where he aims
        // when the shot arrives would fail.
        me->aimDir = 180;
        auto& shot = instance_create<objBullet>(car.x, car.y);
        shot.shooter = me;
        shot.hs = 30;
        strike(shot, car);
        EXPECT_EQ(stars() < 0, defends);
        // Clears the blame for the shot, so that the second check answers for the end of the car
        // alone, which comes without any shot of his.
        wanted() = {};
        car.hp = 0;
        car.death(car);
        steps(30);
        EXPECT_EQ(stars() < 0, defends);
        wanted() = {};
    }
}

TEST_F(PoliceTest, NobodyIsWantedForWhatTheCarDidThatBringsHim) {
    objVehiclePar& car = put_vehicle(car_vus, middle + Vec2{300, 0}, 0);
    // Somebody sits in it, but the car belongs to no player yet, so what it did is written to
    // nobody's account. The line that gives it player 0 is the whole difference between the two
    // checks.
    car.human.push_back({.record = human_load(0)});
    wanted_add(&car, 1, 1);
    EXPECT_EQ(get_wanted(&car), -1);
    car.player = 0;
    wanted_add(&car, 1, 1);
    EXPECT_GE(get_wanted(&car), 0) << "now he drives";
}

TEST_F(PoliceTest, OfficersHuntWhomTheySeeAndSearchWhoGetsAway) {
    objHuman& police = officer({300, 0}, 180);
    steps(60);
    EXPECT_TRUE(police.target.empty()) << "of a player who did nothing";
    objHuman& victim = civilian({-60, 0});
    hit(victim, *me);
    EXPECT_EQ(stars(), 1);
    EXPECT_TRUE(until([&] { return get(police.target) == me; }, 200));
    EXPECT_TRUE(until([&] { return instance_number<objBullet>() > 0; }, 600)) << "and opens fire";

    me->canDie = false;
    me->x -= 5000;  // out of sight, and of the picture
    // Taking his entry away is what makes the officer let go; being far away is not needed for
    // that but keeps him from being seen again.
    wanted().wanted.clear();
    steps(3);
    EXPECT_TRUE(police.target.empty()) << "forgotten by the police";
}

TEST_F(PoliceTest, WhoStandsBeforeAStationFightsOffendersAndComesBack) {
    objHuman& guard = officer({300, 0}, 180);
    const Vec2 post = guard.position();
    guard.aiState = AiState::idle;
    // His post and the direction he faces there, noted down so that he can come back to them when
    // the hunt is over.
    guard.idle = {.at = post, .aim = 180};
    me->canDie = false;
    steps(60);
    EXPECT_TRUE(guard.target.empty());
    wanted_add(me, 0, 1);
    EXPECT_TRUE(until([&] { return get(guard.target) == me; }, 120));
    steps(60);
    wanted() = {};
    EXPECT_TRUE(until([&] { return guard.aiState == AiState::idle; }, 1500));
    // To be idle again is not the same as to have arrived; these steps leave him time for the rest
    // of the way.
    steps(300);
    EXPECT_LT(point_distance(guard.position(), post), 20);
}

TEST_F(PoliceTest, OfficersFireLessAtWhoHasFewStars) {
    objHuman& police = officer({250, 0}, 180);
    wanted_add(me, 0, 1);
    const auto shots_at = [&](int level) {
        int shots = 0;
        for (int i = 0; i < 6000; ++i) {
            wanted().wanted[0].level = level;
            wanted().wanted[0].timer = 100;
            me->hp = me->maxHp;
            me->x = middle.x;
            me->y = middle.y;
            // The number the next newborn will get. A bullet from this number on was fired during
            // this step, so one that flies for many steps is counted once.
            const Birth before = next_birth();
            steps(1);
            for (const objBullet& shot : instances<objBullet>()) shots += shot.core.birth >= before;
        }
        return shots;
    };
    fight(police, *me);
    // The same officer fires at both, first at one star and then at five. All else is held the
    // same in the loop: place, health and time.
    const int few = shots_at(1), many = shots_at(5);
    EXPECT_GT(few, 30) << "but he fires";
    EXPECT_GT(many, 2 * few);
}

// Whoever stands there is shot at, unless the officer doesn't see him, or he couldn't see the officer.
TEST_F(PoliceTest, OfficersFireAtWhomTheySeeFromWhereTheyAreSeen) {
    enum Where { there, hides_in_his_sight, hidden, behind_a_rock, out_of_reach, out_of_the_picture };
    for (const Where where :
         {there, hides_in_his_sight, hidden, behind_a_rock, out_of_reach, out_of_the_picture}) {
        SCOPED_TRACE(where);
        SetUp();
        // The weapon he comes with is tried at 250 and at 560; the latter is meant to be too far
        // for it.
        const double away = where == out_of_reach ? 560 : 250;
        objHuman& police = officer({away, 0}, 180);
        if (where == out_of_the_picture) police.wep = Weapon::repeater;  // reaches 800
        if (where == behind_a_rock) instance_create<objRockBig>(middle.x + 120, middle.y);
        wanted_add(me, 5, 5);
        fight(police, *me);
        int shots = 0;
        for (int i = 0; i < 500; ++i) {
            // One has been hidden since the first step and isn't shot at. The other hides after
            // 100 steps before the officer's eyes, which doesn't help him. The cover is taken anew
            // at each step so that it doesn't run out.
            if (where == hidden || (where == hides_in_his_sight && i > 100)) me->cover.take();
            me->hp = me->maxHp;
            me->x = middle.x, me->y = middle.y;
            police.x = middle.x + away, police.y = middle.y;
            if (where == out_of_the_picture) {
                police.x = middle.x;
                // Just below the edge of the view. The check after it makes sure that the player
                // is still within the 800 of his weapon, so that it is the edge and not the
                // distance that stops him.
                police.y = world_view().rect().bottom + 30;
                ASSERT_LT(police.y, middle.y + 780);
            }
            wanted().wanted[0].timer = 100;
            steps(1);
            // Counts from step 201 on, which is 100 steps after the one has hidden, so bullets
            // fired at him before that are no longer in the air.
            shots += i > 200 && instance_number<objBulletPar>() > 0;
        }
        EXPECT_EQ(shots > 0, where == there || where == hides_in_his_sight);
    }
}

// What they did is forgotten, but not who they are.
TEST_F(PoliceTest, PlayersWithABadNameAreKnownByTheirWeapon) {
    for (const bool drawn : {false, true}) {
        SetUp();
        objHuman& police = officer({200, 0}, 180);
        wanted().notorAm[0] = 3;
        me->wep = Weapon::pistol;
        me->wepEquip = drawn;
        for (int i = 0; i < 60; ++i) {
            // Keeps his eyes on the player, so that he has every chance to see him. Without a
            // drawn weapon that must still not be enough.
            police.headDir = police.aimDir = 180;
            steps(1);
        }
        EXPECT_EQ(stars() > 0, drawn);
    }
}

TEST_F(PoliceTest, OfficersSpreadOutToFight) {
    // Makes chance the same in each run, as where they go depends on it.
    random_fix(1);
    std::vector<objHuman*> crew;
    for (int i = 0; i < 6; ++i) {
        // They begin about 8 apart, so the more than 60 that are asked for below between any two
        // of them must come from their own moves.
        crew.push_back(&officer({300.0 + i, 8.0 * i}, 180));
        crew.back()->canDie = false;
    }
    me->canDie = false;
    wanted_add(me, 5, 5);
    for (objHuman* one : crew) fight(*one, *me);
    steps(140);  // then the police forgets him
    for (const objHuman* one : crew)
        for (const objHuman* other : crew)
            EXPECT_TRUE(one == other || point_distance(one->position(), other->position()) > 60);
}

TEST_F(PoliceTest, SoldiersFireNoRocketsAtTheirComrades) {
    for (const bool comrade : {true, false}) {
        SetUp();
        objHuman& soldier = add<objGov>({350, 0}, new_human(human_mili));
        soldier.headDir = soldier.aimDir = 180;
        soldier.wep = Weapon::rpg;
        soldier.wep2 = Weapon::ak47;
        // Longer than the 100 steps of the test, so the timer can't make him change weapons; if
        // the launcher is put away, the comrade is the reason.
        soldier.soldier.swapTmr = 1000;
        // He stands beside the player and not in the line of fire, so it is the blast that would
        // reach him, not the rocket on its way. Without ammo he has no part in the fight.
        if (comrade) officer({0, 120}, 90).ammo = 0;
        me->canDie = false;
        wanted_add(me, 5, 5);
        fight(soldier, *me);
        steps(100);
        EXPECT_EQ(soldier.wep == Weapon::rpg, !comrade);
    }
}

TEST_F(PoliceTest, OfficersShareOutTheirFireAmongFriends) {
    auto& mate = bring_friend(middle + Vec2{0, 150});
    std::vector<objHuman*> crew;
    // They stand in a row from the height of the player upwards, while the friend is 150 below
    // him. If the distance alone decided, none would choose the friend.
    for (int i = 0; i < 6; ++i) crew.push_back(&officer({300.0, -60.0 * i}, 180));
    for (objHuman* one : {me, static_cast<objHuman*>(&mate)}) {
        one->canDie = false;
        wanted_add(one, 0, 1);
    }
    steps(1);
    int at_mate = 0;
    for (objHuman* one : crew) {
        // One after the other, and the choice is stored at once, so that the next one can see whom
        // those before him have taken.
        one->target = ai_police_find_target(*one);
        at_mate += get(one->target) == &mate;
    }
    EXPECT_TRUE(at_mate == 2 || at_mate == 3) << "though he is farther away from each: " << at_mate;
}

// A crew that came for one of them, with a parked car between it and the other, who is nearer.
TEST_F(PoliceTest, OfficersSeeAndHuntAllWhoAreWanted) {
    auto& mate = bring_friend(middle + Vec2{150, 0});
    put_vehicle(car_adel, middle + Vec2{220, 0}, 90);
    objHuman& police = officer({300, 0}, 180);
    police.ammo = 0;
    for (objHuman* one : {me, static_cast<objHuman*>(&mate)}) {
        one->canDie = false;
        wanted_add(one, 5, 5);
    }
    fight(police, *me);
    int unseen = 0, hunted = 0;
    for (int i = 0; i < 400; ++i) {
        police.x = middle.x + 300, police.y = middle.y;
        steps(1);
        // The first 30 steps are left for the officer to notice him; after that he mustn't get
        // lost from sight, though a car stands between them.
        unseen += i > 30 && is_out_of_sight(mate);
        hunted += get(police.target) == &mate;
    }
    EXPECT_EQ(unseen, 0);
    EXPECT_GT(hunted, 200);
}

TEST_F(PoliceTest, WhoeverAimsAtABadlyHurtPlayerTurnsToAFriend) {
    auto& mate = bring_friend(middle + Vec2{0, 150});
    objHuman& police = officer({300, 0}, 180);
    objHuman& guard = add<objSyndi>({-300, 0}, new_human(human_syndi));
    objVehiclePar& car = put_vehicle(car_popo, middle + Vec2{300, 300}, 0);
    auto& beast = instance_create<objVisRunner>(middle.x - 300, middle.y + 300);
    auto& slime = instance_create<objVisSlime>(middle.x, middle.y);
    car.police = true;
    // The limit lies between 5 and 6 of health. A case says whether the hunters turn away; three
    // of the five fail in just one condition each: the friend is as badly hurt, not hunted, or not
    // playing.
    const struct {
        const char* what;
        int friends;
        double health, mates;
        bool hunted, turn;  // his friend is, and they do
    } cases[] = {{"badly hurt", 2, 5, 15, true, true},
                 {"well", 2, 6, 15, true, false},
                 {"both badly hurt", 2, 5, 5, true, false},
                 {"nobody is after his friend", 2, 5, 15, false, false},
                 {"alone", 1, 5, 15, true, false}};
    for (const auto& [what, friends, health, mates, hunted, turn] : cases) {
        players().count = friends;
        me->hp = health;
        mate.hp = mates;
        wanted().wanted.clear();
        if (hunted) wanted_add(&mate, 1, 1);
        mate.syndiEnemy = hunted ? 100 : 0;
        for (objAllPar* one : {static_cast<objAllPar*>(&police), static_cast<objAllPar*>(&guard),
                               static_cast<objAllPar*>(&car), static_cast<objAllPar*>(&beast)}) {
            // The target is set back to the player before each call, as the call before has
            // already moved those of the others.
            one->acting().target = *me;
            draw_fire_off_wounded();
            const bool turns = turn || (one == &beast && !hunted);  // visitors hunt everybody
            EXPECT_EQ(get(one->acting().target), turns ? &mate : me)
                << what << ", " << one->vis << one->police;
        }
        slime.stick = *me;
        draw_fire_off_wounded();
        // The slime is no hunter that changes sides: it lets go of him and its stick becomes
        // empty, instead of pointing to the friend.
        EXPECT_EQ(get(slime.stick), turn || !hunted ? nullptr : me) << what << ", off his back";
    }
    players().count = 2;
    // Exactly halfway between the beast at -300, 300 and the friend at 0, 150. The check after it
    // makes sure that the wall really blocks the view.
    instance_create<objWall>(middle.x - 150, middle.y + 225);
    ASSERT_FALSE(has_view_of(beast, mate));
    beast.target = *me;
    draw_fire_off_wounded();
    EXPECT_EQ(get(beast.target), &mate) << "visitors find him behind a wall, too";
}

TEST_F(PoliceTest, NobodyFiresWhereAStrayShotWouldHitAPlayer) {
    objHuman& guard = add<objSyndi>({-400, 0}, new_human(human_syndi));
    objHuman& police = officer({-100, 0}, 180);
    guard.canDie = police.canDie = false;
    const double hp = me->hp;
    const auto fight_on = [&](double y) {
        int shots = 0;
        for (int i = 0; i < 1000; ++i) {
            guard.y = middle.y + y;
            // Moves between 40 above and 40 below the guard's height every 30 steps, so the line
            // of fire keeps sweeping across the player who stands behind him.
            police.y = guard.y + (i % 60 < 30 ? 40 : -40);  // runs to and fro before the player
            police.x = middle.x - 100;
            if (guard.target.empty()) fight(guard, police);
            game_step();
            // Adds up the bullets in the air at each step, so one bullet counts several times.
            // That is enough here, as only whether there are any is asked.
            shots += instance_number<objBulletPar>();
        }
        return shots;
    };
    fight_on(0);
    EXPECT_EQ(me->hp, hp);
    // Without this, a guard who never fires would pass the check before. Here the two fight 200
    // below the player, so that no shot goes his way.
    EXPECT_GT(fight_on(200), 0) << "past him they do";
}

TEST_F(PoliceTest, APoliceCrewSearchesForWhoHidesAndFrightensNobodyWhenItReturns) {
    objVehiclePar& car = put_manned_vehicle(car_popo, middle - Vec2{250, 0}, 0, nullptr);
    const int crew = car.humans();
    const objHuman& passer_by = civilian({-250, 150});
    wanted_add(me, 1, 1);
    hunt(car, *me);
    me->cover = {};
    // Long enough that the cover doesn't end during the test, so the crew has to search and can't
    // simply find him.
    me->cover.take(1e6);
    ASSERT_TRUE(until([&] { return car.human.empty(); }, 200));
    me->x += 600;  // or they would stumble over him
    steps(60);
    for (const objGov& officer : instances<objGov>()) EXPECT_GT(officer.search.left.steps(), 600);
    // All are back in the car, not just the first, before the passer-by is looked at; whoever he
    // had feared on their way would show in his state.
    ASSERT_TRUE(until([&] { return car.humans() == crew; }, 2500));
    steps(3);
    EXPECT_EQ(passer_by.aiState, AiState::idle);
}

TEST_F(PoliceTest, APoliceCrewGetsInAgainAndStaysAtWhoDrivesAway) {
    objVehiclePar& mine = put_vehicle(car_adel, middle, 0);
    objHuman& hunter = civilian({400, 300});
    hunter.target = *me;
    take_seat(*me, mine);
    // The target goes over to the car together with the player, so who hunted him on foot now
    // hunts what he drives.
    EXPECT_EQ(get(hunter.target), &mine) << "getting in deceives nobody";
    instance_destroy(hunter);
    wanted_add(&mine, 0, 1);
    objVehiclePar& car = put_manned_vehicle(car_popo, middle - Vec2{350, 0}, 0, nullptr);
    // Keeps the hunt and the car alive and sets its speed anew. It is called before each look, as
    // otherwise the car would slow down or the police lose interest.
    const auto goes_on = [&](double speed) {
        wanted_add(&mine, 0, 1);
        mine.hp = mine.maxHp;
        mine.spd = speed;
    };
    // While the car stands, the crew gets out and turns the sirens off. Both are asked for,
    // because the sirens are what shows below that it has taken up the chase again.
    ASSERT_TRUE(until([&] { return goes_on(0), car.human.empty() && !car.sirens; }, 400)) << "all get out";
    EXPECT_TRUE(until([&] { return goes_on(5), car.sirens; }, 600));
    for (int i = 0; i < 600; ++i) goes_on(5), steps(1);
    EXPECT_LT(point_distance(car.position(), mine.position()), 300);
    EXPECT_FALSE(car.human.empty());
}
