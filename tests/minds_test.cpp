// People who act by themselves: whom they flee, fight and forget.
#include "combat/explosion.h"
#include "combat/grenade.h"
#include "combat/item_weapon.h"
#include "effects/camera.h"
#include "enemies/runner.h"
#include "enemies/syndi.h"
#include "enemies/turret.h"
#include "environment/plants.h"
#include "people/danger.h"
#include "people/human_weapons.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "people_on_a_field.h"
#include "players/profiles.h"
#include "ship/ship.h"
#include "vehicles/car.h"

using MindsTest = PeopleOnAField;

// Half a life at a time.
TEST_F(MindsTest, AWeaponOfTheDeadLiesThereUntilEverybodyHasLeft) {
    objHuman& fallen = officer({150, 0}, 0);
    // So little that a single hit is sure to kill.
    fallen.hp = 0.1;
    hit(fallen, *me);
    steps(60);
    EXPECT_EQ(instance_number<objItemWep>(), 1);
    // He walks out of sight and comes back, so the last count is taken where the weapon lay.
    for (const double way : {6000, -6000}) {
        me->x += way;
        camera()->show_place(me->position());
        steps(60);
    }
    EXPECT_EQ(instance_number<objItemWep>(), 0);
}

TEST_F(MindsTest, GuardsStayAtTheirPostWhenNobodySeesThem) {
    place_syndi_guard(middle.x + 200, middle.y, 0);
    instance_create<objSyndiGroup>(middle.x, middle.y + 300);
    officer({150, 0}, 0);
    steps(5);
    // Keeps him alive among guards and police for as long as the test runs.
    me->canDie = false;
    for (const double way : {1700, -1700}) {
        me->x += way;
        camera()->show_place(me->position());
        steps(30);
    }
    // The one posted guard and the twelve that the group brings.
    EXPECT_EQ(instance_number<objSyndi>(), 13);
    EXPECT_EQ(instance_number<objGov>(), 0) << "others have gone on";
}

TEST_F(MindsTest, DangerScaresWhoIsNearAndTheyCalmDownAgain) {
    // With a radius of 300, one stands inside at 200 and the other just outside at 340.
    objHuman &near = civilian({200, 0}), &far = civilian({0, -340});
    alarm_people(middle, 300, me);
    steps(2);
    EXPECT_EQ(near.aiState, AiState::flee);
    EXPECT_EQ(far.aiState, AiState::idle);
    const double from = near.x;
    steps(20);
    // 54 px in 20 steps are 2.7 px a step.
    EXPECT_NEAR(near.x - from, 54, 6) << "as fast as he can";
    EXPECT_TRUE(until([&] { return near.aiState == AiState::idle; }, 400));
    // He stops running no earlier than outside the radius of the alarm.
    EXPECT_GE(point_distance(near.position(), middle), 300);
    const Vec2 post = middle + Vec2{200, 0};
    EXPECT_TRUE(until([&] { return point_distance(near.position(), post) < 16; }, 600)) << "goes back";
    // So wide that no distance he could run ends the flight; together with the pinning below, only
    // the time limit is left to stop him.
    alarm_people(middle, 9000, me);
    int runs = 0;
    for (int i = 0; i < 500; ++i) {
        near.x = post.x;  // can't get away
        near.y = post.y;
        steps(1);
        // Adds 1 for each step in flight: about 400 of the 500.
        runs += near.aiState == AiState::flee;
    }
    EXPECT_NEAR(runs, 400, 5) << "nobody runs for ever";
}

TEST_F(MindsTest, WhoSeesSomebodyHitRunsAndWhoWasHitReels) {
    objHuman &victim = civilian({100, 0}), &witness = civilian({400, 0});
    steps(2);
    hit(victim, *me);
    EXPECT_NEAR(victim.reeling.steps(), 20, 1);
    steps(3);
    EXPECT_EQ(witness.aiState, AiState::flee);
}

TEST_F(MindsTest, PassersByFightOnlyPlayersWhoHaveHurtThem) {
    // The same blow comes once from an officer and once from the player; the difference must lie
    // in who struck.
    for (const bool guilty : {false, true}) {
        objHuman& person = civilian({150, 0});
        auto& officer = add<objGov>({150, 200}, new_human(human_popo));
        person.wep = Weapon::pistol;
        // The cast gives both branches a common type, which the conditional needs to yield a
        // reference.
        hit(person, guilty ? static_cast<GameObject&>(*me) : officer);
        EXPECT_EQ(person.aiState, AiState::soldier);
        instance_destroy(officer);
        // Drops the target that the blow may have given him, so that the loop shows whom he picks
        // by himself. The officer is gone by then.
        person.target = nullptr;
        bool fights = false;
        // The step is taken first, then the check; once he has aimed at the player, the flag stays
        // set.
        for (int i = 0; i < 60; ++i) steps(1), fights |= get(person.target) == me;
        EXPECT_EQ(fights, guilty);
        instance_destroy(person);
    }
}

TEST_F(MindsTest, ASonidoScaresPeopleAndLuresVisitors) {
    const objHuman &near = civilian({150, 0}), &far = civilian({700, 0});
    // It stands 150 px from the middle and about 155 from the charge, so nearness alone would not
    // make it choose the charge.
    const auto& runner = instance_create<objVisRunner>(middle.x, middle.y + 150);
    const auto& charge = instance_create<objSonicGren>(middle.x + 40, middle.y);
    steps(10);
    EXPECT_EQ(near.aiState, AiState::flee);
    EXPECT_EQ(far.aiState, AiState::idle);
    EXPECT_EQ(get(runner.target), &charge);
    steps(140);
    EXPECT_GT(point_distance(near.position(), charge.position()), 350) << "and he runs far";
}

TEST_F(MindsTest, ABushHidesWhomNobodyStumblesOver) {
    auto& bush = instance_create<objBush>(me->x, me->y);
    // Waits 60 steps in the bush first, so that each deed starts from full cover even if the one
    // before gave him away, then tells whether he is still hidden three steps after it.
    const auto hides_after = [&](const std::function<void()>& deed) {
        steps(60);
        EXPECT_TRUE(me->cover.hides());
        EXPECT_LT(me->moveM, 0.7) << "it slows him down";
        deed();
        steps(3);
        return me->cover.hides();
    };
    EXPECT_TRUE(hides_after([&] { me->contact(civilian({200, 0})); }));
    // An officer who bumps into him finds him, while the passer-by above does not.
    EXPECT_FALSE(hides_after([&] { me->contact(officer({200, 0}, 0)); }));
    EXPECT_FALSE(hides_after([&] {
        me->wep = Weapon::pistol;
        me->wepEquip = true;
        me->ammo = 5;
        hum_shoot(*me);
    }));
    // Has to come last, as the bush is no longer there for another try.
    EXPECT_FALSE(hides_after([&] { bush.x += 300; })) << "he has left it";
}

TEST_F(MindsTest, AShotIsHeardFarAway) {
    // Hearing ends somewhere between 640 and 760 px.
    const objHuman &near = civilian({-640, 0}), &far = civilian({-760, 0});
    me->wep = Weapon::pistol;
    me->wepEquip = true;
    me->ammo = 5;
    // He fires to the right while both stand on the left, so they run from the sound and not from
    // a bullet.
    me->headDir = me->aimDir = 0;
    hum_shoot(*me);
    steps(3);
    EXPECT_EQ(near.aiState, AiState::flee);
    EXPECT_EQ(far.aiState, AiState::idle);
}

TEST_F(MindsTest, SoldiersFightOnlyWhoHasProvokedThem) {
    for (const double grudge : {0, 1000}) {
        // Starts the field afresh for each grudge; objects of the round before must not be used
        // after it.
        SetUp();
        const objHuman& guard = add<objSyndi>({200, 0}, new_human(human_syndi));
        me->syndiEnemy = grudge;
        steps(60);
        EXPECT_EQ(get(guard.target) == me, grudge > 0);
        // They draw their weapons in both rounds; just the target depends on the grudge.
        EXPECT_TRUE(guard.wepEquip);
    }
    // With the soldiers gone nobody can renew the grudge, so its 50 steps simply run out within
    // the 55.
    for (objSyndi& guard : instances<objSyndi>()) instance_destroy(guard);
    steps(60);  // their last shots
    me->syndiEnemy = 50;
    steps(55);
    EXPECT_FALSE(me->syndiEnemy.running()) << "in the end they forget";
}

TEST_F(MindsTest, GuardsFightWhoBlowsSomethingUpBesideThem) {
    // The limit of their attention lies between these two distances.
    for (const double away : {200, 600}) {
        SetUp();
        objHuman& guard = add<objSyndi>({350, 0}, new_human(human_syndi));
        instance_create<objVisRunner>(middle.x - 1500, middle.y);  // other enemies elsewhere
        auto& blast = instance_create<objExplosion>(guard.x, guard.y + away);
        blast.shooter = *me;
        steps(60);
        EXPECT_EQ(get(guard.target) == me, away < 400) << away;
        // Unhurt, so he fights because of where the blast was and not because of a wound.
        EXPECT_EQ(guard.hp, guard.maxHp);
    }
}

TEST_F(MindsTest, GuardsWatchWhoComesArmedAndWarnHim) {
    std::vector<objHuman*> guards;
    // The guards stand 32 px apart; once they watch him, they must have spread to more than 60.
    for (const double y : {-48, -16, 16, 48})
        guards.push_back(&place_syndi_guard(middle.x + 400, middle.y + y, 0));
    steps(60);
    // They face right, away from him, until he draws a weapon.
    for (const objHuman* one : guards) EXPECT_NEAR(one->aimDir, 0, 1) << "nobody minds empty hands";
    me->wep = Weapon::pistol;
    me->wepEquip = true;
    steps(100);
    for (const objHuman* one : guards) {
        EXPECT_NEAR(angle_difference(one->aimDir, point_direction(one->position(), middle)), 0, 1);
        for (const objHuman* other : guards)
            EXPECT_TRUE(one == other || point_distance(one->position(), other->position()) > 60);
    }
    EXPECT_FALSE(me->syndiEnemy.running());
    // Brings him from about 400 to about 150 px, and still he has more than two seconds' worth of
    // steps to obey.
    me->x += 250;
    steps(140);
    EXPECT_FALSE(me->syndiEnemy.running()) << "he is warned first";
    me->wepEquip = false;
    steps(200);
    EXPECT_FALSE(me->syndiEnemy.running());
    // With the weapon put away, each guard returns to within 17 px of his own post.
    for (const objHuman* one : guards) EXPECT_LT(point_distance(one->position(), one->idle.at), 17);
    me->wepEquip = true;
    // Drawn a second time: three steps are enough to make him an enemy, with no new warning.
    steps(3);
    EXPECT_TRUE(me->syndiEnemy.running()) << "he knew it";
}

// Who stands still has time to see from where he is shot at.
TEST_F(MindsTest, GuardsFightWhomTheGunsBesideThemShootAt) {
    const objHuman& guard = place_syndi_guard(middle.x + 450, middle.y, 0);  // too far away to see him
    auto& gun = instance_create<objSyndiTurrStation>(middle.x + 450, middle.y + 200);
    steps(60);
    EXPECT_TRUE(guard.target.empty());
    me->canDie = false;
    me->syndiEnemy = syndiEnemyTmrDef;
    // Given by hand, so what is tested is that the gun's target passes on to the guard 200 px
    // away.
    gun.target = *me;
    steps(5);
    EXPECT_EQ(get(guard.target), me);
}

TEST_F(MindsTest, SoldiersFireInTurnAndNotWellAtFirst) {
    std::vector<objHuman*> guards;
    for (const double y : {-150, -50, 50, 150})
        guards.push_back(&place_syndi_guard(middle.x + 350, middle.y + y, 180));
    // Enough health to take every hit of 1200 steps, so that the harm can be added up at the end.
    me->hp = me->maxHp = 9999;
    int shots = 0, first = 0, busy = 0;
    for (int i = 0; i < 1200; ++i) {
        // Birth numbers grow, so bullets with this number or a higher one were made during the
        // coming step. Each is counted once, however long it flies.
        const Birth before = next_birth();
        me->syndiEnemy = 9999;  // as if he shot back
        steps(1);
        for (const objBulletPar& one : instances<objBulletPar>()) shots += one.core.birth >= before;
        // Keeps how many shots had been fired when the first one hit; the ones before it went past
        // him.
        if (first == 0 && me->hp < me->maxHp) first = shots;
        // The greatest number of guards who saw him and were shooting in the same step. It must be
        // exactly 1, as they take turns.
        busy = std::max(busy, static_cast<int>(std::ranges::count_if(guards, [](const objHuman* one) {
                            return one->soldier.shoots && one->soldier.sees;
                        })));
    }
    EXPECT_GT(first, 2);
    EXPECT_EQ(busy, 1);
    const double hurt = me->maxHp - me->hp;
    EXPECT_GT(hurt, 30) << "but who stays there dies";
    EXPECT_LT(hurt, 150);
}

TEST_F(MindsTest, ASoldierAimsBeforeHeFiresAndAHitCostsHimHisBurst) {
    objSyndi& guard = place_syndi_guard(middle.x + 350, middle.y, 180);
    guard.hp = guard.maxHp = 9999;
    me->syndiEnemy = 9999;
    me->hp = me->maxHp = 9999;
    // Aiming while he reloads doesn't count.
    const auto aims = [&guard] { return guard.soldier.aiming.running() && !guard.reload.running(); };
    int aimed = 0;
    // Runs until a new bullet appears and returns the steps that took, or 601 if none came. On the
    // way it adds up the steps he spent aiming.
    const auto steps_to_shot = [&] {
        for (int i = 0;; ++i) {
            const Birth before = next_birth();
            steps(1);
            aimed += aims();
            for (const objBulletPar& one : instances<objBulletPar>())
                if (one.core.birth >= before) return i;
            if (i > 600) return i;
        }
    };
    // Waits for the aiming to begin, so that the 25 steps below are measured from its start.
    for (int i = 0; i < 600 && !aims(); ++i) steps(1);
    EXPECT_EQ(instance_number<objBulletPar>(), 0);
    EXPECT_GE(steps_to_shot(), 25);
    hit(guard, *me);
    // The blow throws him back: at least 45 steps instead of 25.
    EXPECT_GE(steps_to_shot(), 45);

    for (int shot = 0; shot < 40; ++shot) {
        // Few rounds in the weapon make him reload often during the 40 shots, and the backup is
        // refilled so that he can go on.
        guard.ammo = std::min(guard.ammo, 3);
        guard.backup = 90;
        me->syndiEnemy = 9999;
        aimed = 0;
        // Either the shot follows soon, or it comes after a longer break and then he must have
        // aimed for 25 steps.
        EXPECT_TRUE(steps_to_shot() < 40 || aimed >= 25) << "also after he has reloaded";
    }
}

TEST_F(MindsTest, PassersByAimInSightAndSpareAFriendWhoHasDoneNothing) {
    objHuman& person = civilian({300, 0});
    objHuman& mate = bring_friend(middle);
    person.canDie = me->canDie = false;
    person.wep = Weapon::ak47;
    person.criminal = true;
    person.equip();
    hit(person, *me);
    int aimed = 0;
    bool shots_seen = true;  // before they come
    // Holds the shooter and the friend in place for 600 steps and tells whether the friend has
    // lost health.
    const auto hurts_friend = [&](Vec2 at) {
        mate.hp = mate.maxHp = 1000;
        for (int i = 0; i < 600; ++i) {
            person.x = middle.x + 300, person.y = middle.y;
            mate.x = middle.x + at.x, mate.y = middle.y + at.y;
            person.soldier.ranging = 13;  // its shots go 60 px past him, on one side or the other
            const int rounds = person.ammo;
            steps(1);
            aimed += person.soldier.aiming.running();
            // Fewer rounds than before the step mean a shot; it fails the test if he has not yet
            // aimed for 25 steps in all.
            shots_seen &= person.ammo >= rounds || aimed >= 25;
        }
        return mate.hp < mate.maxHp;
    };
    // A shot that passes 60 px beside the player, 300 px away, is 90 px aside after 450. That is
    // where the friend stands, so the shots do cross him.
    EXPECT_FALSE(hurts_friend({-150, 90})) << "behind whom he fights";
    EXPECT_TRUE(shots_seen);
    hit(person, mate);
    // Turns him back to the player, so that the same shots fly as before; what has changed is that
    // the friend has now struck him.
    fight(person, *me);
    EXPECT_TRUE(hurts_friend({-150, 90})) << "he has hurt him, too";
}

TEST_F(MindsTest, ABurstBeginsBehindWhoRunsPast) {
    for (const double down : {4, -4})
        for (const double side : {90, -90}) {  // where the last one began
            SetUp();
            objSyndi& guard = place_syndi_guard(middle.x + 350, middle.y, 180);
            // Tried from both sides, so that the outcome does not hang on where an earlier burst
            // began.
            guard.soldier.beside = side;
            me->syndiEnemy = 9999;
            const auto runs = [this, down] {
                // He has the speed of a runner but is put back each time, so the aim reacts to his
                // speed while the distance stays the same.
                me->vs = down;
                me->y = middle.y;  // beside him all the time
                steps(1);
            };
            for (int i = 0; i < 600 && instance_number<objBulletPar>() == 0; ++i) runs();
            ASSERT_GT(instance_number<objBulletPar>(), 0);
            // The bullet must go the other way than he runs: when he moves down at 4, its vs is
            // negative.
            EXPECT_GT(-down * (*instances<objBulletPar>().begin()).vs, 0);
        }
}

TEST_F(MindsTest, PeopleStayAwayFromShotsForAWhile) {
    alarm_people(middle, 700, me);
    // The newcomer appears 300 steps after the alarm and 600 px away, inside its radius; he runs
    // because the place is still remembered.
    steps(300);
    const auto runs = [] {
        objHuman& passer_by = add<objCivilian>({600, 0}, new_human(human_civi_industry));
        steps(2);
        return passer_by.aiState == AiState::flee;
    };
    EXPECT_TRUE(runs()) << "he comes along later";
    // Now about 1000 steps have passed since the alarm.
    steps(700);
    EXPECT_FALSE(runs());
}

TEST_F(MindsTest, MostPeopleRunFromAGrenadeInTime) {
    int alive = 0;
    constexpr int crowd = 30;
    for (int i = 0; i < crowd; ++i) {
        SetUp();
        // Each round has its own fixed luck, so the count comes out the same in every run.
        random_fix(i);
        const objHuman& soldier = place_syndi_guard(middle.x + 400, middle.y, 0);
        instance_create<objGrenade>(soldier.x + 70, soldier.y).shooter = *me;
        steps(110);
        // Whoever is hurt at all does not count as having got away.
        alive += soldier.hp == soldier.maxHp;
    }
    // About 20 of 30, give or take 8: most escape, but not everybody does.
    EXPECT_NEAR(alive, crowd * 2 / 3, 8);
}

TEST_F(MindsTest, EachKeepsTheDistanceThatItsWeaponLikes) {
    // One start is too near and one too far; both must end at the same distance.
    for (const double from : {60, 800}) {
        SetUp();
        objHuman& guard = add<objSyndi>({from, 0}, new_human(human_syndi));
        guard.wep = Weapon::pistol;  // from 250 to 350
        guard.equip();
        guard.headDir = guard.aimDir = 180;
        double sum = 0;
        for (int i = 0; i < 900; ++i) {
            // Healed, put back and made an enemy again in each step, so that nothing but the
            // guard's own movement changes the distance.
            me->hp = me->maxHp;
            me->x = middle.x, me->y = middle.y;
            me->syndiEnemy = 1000;
            if (guard.target.empty()) fight(guard, *me);
            steps(1);
            // The first 500 steps are for getting there; the last 400 make the average.
            if (i >= 500) sum += point_distance(guard.position(), middle) / 400;
        }
        EXPECT_NEAR(sum, 300, 100) << from;
    }
}

TEST_F(MindsTest, ASearchLeadsToWhereSomebodyWasSeen) {
    objHuman& police = officer({300, 0}, 180);
    search_around(police, middle + Vec2{300, 200});  // all of it within the picture: nobody sleeps
    EXPECT_TRUE(until([&] { return point_distance(police.position(), middle + Vec2{300, 200}) < 70; }, 250));
    EXPECT_TRUE(police.wepEquip);
    EXPECT_TRUE(until([&] { return !police.search.left.running(); }, 800)) << "in the end it gives up";

    wanted_add(me, 5, 5);
    fight(police, *me);
    me->cover.take(1e6);
    // When he loses sight of the player his target goes empty, and the timer of the search starts
    // again.
    EXPECT_TRUE(until([&] { return police.target.empty(); }, 420));
    EXPECT_TRUE(police.search.left.running()) << "for whom he has lost";
}

// From so near that all pellets of the better one meet.
TEST_F(MindsTest, NoPlayerFallsToTheFirstBlastOfPellets) {
    for (const auto& [weapon, least] : {std::pair{Weapon::sawedOff, 2}, {Weapon::tacShotgun, 6}}) {
        objHuman& police = officer({70, 0}, 180);
        police.wep = weapon;
        police.equip();
        police.aiState = AiState::idle;
        steps(60);
        // He may have moved or turned during the 60 steps, so place and directions are set again
        // just before the shot.
        police.x = middle.x + 70;
        police.y = middle.y;
        police.headDir = police.aimDir = police.chassiDir = 180;
        police.wepEquip = true;
        steps(1);
        // Set once more, as the step in between may have turned his head.
        police.headDir = 180;
        police.target = *me;
        me->hp = me->maxHp;
        hum_shoot(police);
        // Taken away at once, so that he does not fire a second blast while the pellets of the
        // first are flying.
        police.target = nullptr;
        steps(20);
        const double lost = me->maxHp - me->hp;
        EXPECT_GT(lost, least);
        // Even at this distance, a full blast must leave the player more than two fifths of his
        // health.
        EXPECT_LT(lost, me->maxHp * 0.6);
        instance_destroy(police);
    }
}

// Otherwise a racer would drive off, and bystanders pay for what traffic does.
TEST_F(MindsTest, OnlyPlayersWhoKnockThemDownAreFoughtByWhomTheyRunOver) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
    const auto after_touch = [&](int player, double speed) {
        objHuman& racer = civilian({100, 0});
        racer.wep = Weapon::pistol;
        car.player = static_cast<signed char>(player);
        // The speed is there for the contact alone. No step passes meanwhile, so the car stays
        // where it is.
        car.vs = speed;
        racer.contact(car);
        car.vs = 0;
        return racer.aiState;
    };
    EXPECT_EQ(after_touch(-1, 5), AiState::idle);
    // The limit between a brush and being knocked down lies between 3 and 5.
    EXPECT_EQ(after_touch(0, 3), AiState::idle) << "no more than a brush";
    EXPECT_EQ(after_touch(0, 5), AiState::soldier);
    // Clears the statistics, so that the touches above don't count; the call at the end leaves
    // none behind for other tests.
    prof_init();
    after_touch(0, 30);
    EXPECT_EQ(profile_of(0).profStat[Stat::peopleRanOver], 1);
    prof_init();
}

TEST_F(MindsTest, ACarHurtsOnceAndCripplesNoPlayer) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
    for (int i = 0; i < 8; ++i) {
        me->hp = me->maxHp;
        const double speed = i % 2 ? 6 : 3;  // the faster ones throw him down
        // Ten contacts in a row are one accident: 1.8 lost at speed 3 and 3.6 at speed 6, not ten
        // times that.
        for (int touch = 0; touch < 10; ++touch) {
            // Set anew before each contact, as the step may slow the car.
            car.vs = speed;
            me->contact(car);
            steps(1);
        }
        EXPECT_NEAR(me->maxHp - me->hp, 0.6 * speed, 0.01);
        EXPECT_GT(me->vsadd, 0) << "it shoves him along";
        car.vs = 0;
        steps(240);
        EXPECT_FALSE(me->off_its_feet() || me->crippled || me->sits()) << i;
    }
    objHuman& soldier = add<objSyndi>({200, 0}, new_human(human_syndi));
    car.vs = 3;
    soldier.contact(car);
    // The grudge goes to the car, for that is what ran into him.
    EXPECT_TRUE(car.syndiEnemy.running());
}

TEST_F(MindsTest, WhoRunsIntoTheSideOfACarIsNotRunOver) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
    // Puts a person at a place relative to the car's middle, lets them touch at the given speed
    // and returns the health lost.
    const auto harm = [&](Vec2 place, Vec2 speed) {
        objHuman& person = civilian({});
        person.x = car.x + place.x;
        person.y = car.y + place.y;
        const double hp = person.hp;
        car.hs = speed.x;
        car.vs = speed.y;
        person.contact(car);
        return hp - person.hp;
    };
    // Half the car's length or width and 10 px more: the car faces right, so the nose is to the
    // right and the flank below.
    const double nose = car.sprite_width() / 2 + 10, flank = car.sprite_height() / 2 + 10;
    // The car moves along him and not towards him, so he is unharmed; below, it slides sideways
    // into the same spot and hurts him.
    EXPECT_EQ(harm({0, flank}, {6, 0}), 0);
    EXPECT_GT(harm({nose, 0}, {6, 0}), 3);
    EXPECT_GT(harm({0, flank}, {0, 6}), 3) << "it slides";
}

// They walk beside the car that one of them drives, and stand in the way of his ship.
TEST_F(MindsTest, FriendsSurviveEachOthersVehicles) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
    auto& ship = instance_create<objShip>(middle.x, middle.y - 600);
    // Returns the share of his health that is lost, so 1 means all of it. The car touches him
    // through contact, the ship through touch_interactive.
    const auto harm = [&](GameObject& by, int driver, double speed, int victim) {
        objHuman& person = civilian({});
        person.player = static_cast<signed char>(victim);
        person.x = by.x;
        // At the lower edge, where a vehicle with a positive vs is moving towards him, so that he
        // counts as run into.
        person.y = by.y + by.sprite_height() / 2;
        const double hp = person.hp = 15;  // a player's
        by.player = static_cast<signed char>(driver);
        by.vs = speed;
        if (&by == &ship)
            person.touch_interactive(by);
        else
            person.contact(by);
        by.vs = 0;
        by.player = -1;
        const double lost = hp - person.hp;
        // Given back first, so that the person destroyed belongs to no player.
        person.player = -1;
        instance_destroy(person);
        return lost / hp;
    };
    // Friends are spared even at 12, while a stranger is hurt at 3, and so is a player by a car
    // without a driver.
    EXPECT_EQ(harm(car, 0, 12, 1), 0);
    EXPECT_GT(harm(car, 0, 3, -1), 0);
    EXPECT_GT(harm(car, -1, 3, 1), 0);
    EXPECT_EQ(harm(ship, 0, 8, 1), 0);
    EXPECT_EQ(harm(ship, 0, 8, -1), 1);
}

TEST_F(MindsTest, WhoWasHurtGoesBackToWhatItDid) {
    objHuman& racer = civilian({100, 0});
    racer.wep = Weapon::pistol;
    // His car stands 200 px away, yet he must be back within 50 px of where he was hit.
    racer.returnVeh = put_vehicle(car_adel, racer.position() + Vec2{0, 200}, 0);
    hit(racer, *me);
    EXPECT_EQ(racer.aiState, AiState::soldier);
    racer.target = nullptr;
    // In the same team the player is no enemy, so with the target cleared he has nobody left to
    // fight and can calm down.
    me->team = racer.team;  // there is nobody to fight
    const Vec2 post = racer.position();
    EXPECT_TRUE(until([&] { return racer.aiState == AiState::idle; }, 400));
    EXPECT_LT(point_distance(racer.position(), post), 50);
}
