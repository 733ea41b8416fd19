// People who act by themselves: whom they flee, fight, talk to and forget.
#include <set>

#include "combat/explosion.h"
#include "combat/grenade.h"
#include "combat/item_weapon.h"
#include "effects/camera.h"
#include "effects/club_light.h"
#include "effects/text_boxes.h"
#include "enemies/runner.h"
#include "enemies/syndi.h"
#include "enemies/turret.h"
#include "environment/plants.h"
#include "environment/rock.h"
#include "people/crowd.h"
#include "people/danger.h"
#include "people/doorway.h"
#include "people/entrance.h"
#include "people/human_weapons.h"
#include "people/kinds.h"
#include "people/markers.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "people_on_a_field.h"
#include "players/action_probe.h"
#include "players/profiles.h"
#include "quests/quests.h"
#include "ship/ship.h"
#include "vehicles/car.h"
#include "vehicles/traffic.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/road_tiles.h"

using MindsTest = PeopleOnAField;

// Half a life at a time.
TEST_F(MindsTest, AWeaponOfTheDeadLiesThereUntilEverybodyHasLeft) {
    objHuman& fallen = officer({150, 0}, 0);
    fallen.hp = 0.1;
    hit(fallen, *me);
    steps(60);
    EXPECT_EQ(instance_number<objItemWep>(), 1);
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
    me->canDie = false;
    for (const double way : {1700, -1700}) {
        me->x += way;
        camera()->show_place(me->position());
        steps(30);
    }
    EXPECT_EQ(instance_number<objSyndi>(), 13);
    EXPECT_EQ(instance_number<objGov>(), 0) << "others have gone on";
}

TEST_F(MindsTest, DangerScaresWhoIsNearAndTheyCalmDownAgain) {
    objHuman &near = civilian({200, 0}), &far = civilian({0, -340});
    alarm_people(middle, 300, me);
    steps(2);
    EXPECT_EQ(near.aiState, AiState::flee);
    EXPECT_EQ(far.aiState, AiState::idle);
    const double from = near.x;
    steps(20);
    EXPECT_NEAR(near.x - from, 54, 6) << "as fast as he can";
    EXPECT_TRUE(until([&] { return near.aiState == AiState::idle; }, 400));
    EXPECT_GE(point_distance(near.position(), middle), 300);
    const Vec2 post = middle + Vec2{200, 0};
    EXPECT_TRUE(until([&] { return point_distance(near.position(), post) < 16; }, 600)) << "goes back";
    alarm_people(middle, 9000, me);
    int runs = 0;
    for (int i = 0; i < 500; ++i) {
        near.x = post.x;  // can't get away
        near.y = post.y;
        steps(1);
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
    for (const bool guilty : {false, true}) {
        objHuman& person = civilian({150, 0});
        auto& officer = add<objGov>({150, 200}, new_human(human_popo));
        person.wep = Weapon::pistol;
        hit(person, guilty ? static_cast<GameObject&>(*me) : officer);
        EXPECT_EQ(person.aiState, AiState::soldier);
        instance_destroy(officer);
        person.target = nullptr;
        bool fights = false;
        for (int i = 0; i < 60; ++i) steps(1), fights |= get(person.target) == me;
        EXPECT_EQ(fights, guilty);
        instance_destroy(person);
    }
}

TEST_F(MindsTest, ASonidoScaresPeopleAndLuresVisitors) {
    const objHuman &near = civilian({150, 0}), &far = civilian({700, 0});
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
    const auto hides_after = [&](const std::function<void()>& deed) {
        steps(60);
        EXPECT_TRUE(me->cover.hides());
        EXPECT_LT(me->moveM, 0.7) << "it slows him down";
        deed();
        steps(3);
        return me->cover.hides();
    };
    EXPECT_TRUE(hides_after([&] { me->contact(civilian({200, 0})); }));
    EXPECT_FALSE(hides_after([&] { me->contact(officer({200, 0}, 0)); }));
    EXPECT_FALSE(hides_after([&] {
        me->wep = Weapon::pistol;
        me->wepEquip = true;
        me->ammo = 5;
        hum_shoot(*me);
    }));
    EXPECT_FALSE(hides_after([&] { bush.x += 300; })) << "he has left it";
}

TEST_F(MindsTest, AShotIsHeardFarAway) {
    const objHuman &near = civilian({-640, 0}), &far = civilian({-760, 0});
    me->wep = Weapon::pistol;
    me->wepEquip = true;
    me->ammo = 5;
    me->headDir = me->aimDir = 0;
    hum_shoot(*me);
    steps(3);
    EXPECT_EQ(near.aiState, AiState::flee);
    EXPECT_EQ(far.aiState, AiState::idle);
}

TEST_F(MindsTest, SoldiersFightOnlyWhoHasProvokedThem) {
    for (const double grudge : {0, 1000}) {
        SetUp();
        const objHuman& guard = add<objSyndi>({200, 0}, new_human(human_syndi));
        me->syndiEnemy = grudge;
        steps(60);
        EXPECT_EQ(get(guard.target) == me, grudge > 0);
        EXPECT_TRUE(guard.wepEquip);
    }
    for (objSyndi& guard : instances<objSyndi>()) instance_destroy(guard);
    steps(60);  // their last shots
    me->syndiEnemy = 50;
    steps(55);
    EXPECT_FALSE(me->syndiEnemy.running()) << "in the end they forget";
}

TEST_F(MindsTest, GuardsFightWhoBlowsSomethingUpBesideThem) {
    for (const double away : {200, 600}) {
        SetUp();
        objHuman& guard = add<objSyndi>({350, 0}, new_human(human_syndi));
        instance_create<objVisRunner>(middle.x - 1500, middle.y);  // other enemies elsewhere
        auto& blast = instance_create<objExplosion>(guard.x, guard.y + away);
        blast.shooter = *me;
        steps(60);
        EXPECT_EQ(get(guard.target) == me, away < 400) << away;
        EXPECT_EQ(guard.hp, guard.maxHp);
    }
}

TEST_F(MindsTest, GuardsWatchWhoComesArmedAndWarnHim) {
    std::vector<objHuman*> guards;
    for (const double y : {-48, -16, 16, 48})
        guards.push_back(&place_syndi_guard(middle.x + 400, middle.y + y, 0));
    steps(60);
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
    me->x += 250;
    steps(140);
    EXPECT_FALSE(me->syndiEnemy.running()) << "he is warned first";
    me->wepEquip = false;
    steps(200);
    EXPECT_FALSE(me->syndiEnemy.running());
    for (const objHuman* one : guards) EXPECT_LT(point_distance(one->position(), one->idle.at), 17);
    me->wepEquip = true;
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
    gun.target = *me;
    steps(5);
    EXPECT_EQ(get(guard.target), me);
}

TEST_F(MindsTest, SoldiersFireInTurnAndNotWellAtFirst) {
    std::vector<objHuman*> guards;
    for (const double y : {-150, -50, 50, 150})
        guards.push_back(&place_syndi_guard(middle.x + 350, middle.y + y, 180));
    me->hp = me->maxHp = 9999;
    int shots = 0, first = 0, busy = 0;
    for (int i = 0; i < 1200; ++i) {
        const Birth before = next_birth();
        me->syndiEnemy = 9999;  // as if he shot back
        steps(1);
        for (const objBulletPar& one : instances<objBulletPar>()) shots += one.core.birth >= before;
        if (first == 0 && me->hp < me->maxHp) first = shots;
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
    const auto aims = [&guard] { return guard.soldier.aiming.running() && !guard.reload.running(); };
    int aimed = 0;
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
    for (int i = 0; i < 600 && !aims(); ++i) steps(1);
    EXPECT_EQ(instance_number<objBulletPar>(), 0);
    EXPECT_GE(steps_to_shot(), 25);
    hit(guard, *me);
    EXPECT_GE(steps_to_shot(), 45);

    for (int shot = 0; shot < 40; ++shot) {
        guard.ammo = std::min(guard.ammo, 3);
        guard.backup = 90;
        me->syndiEnemy = 9999;
        aimed = 0;
        EXPECT_TRUE(steps_to_shot() < 40 || aimed >= 25) << "also after he has reloaded";
    }
}

TEST_F(MindsTest, PassersByAimInSightAndSpareAFriendWhoHasDoneNothing) {
    objHuman& person = civilian({300, 0});
    objHuman& mate = add<objHumanPlayer>({}, human_load(1));
    players().count = 2;
    players()[1].obj = mate;
    person.canDie = me->canDie = false;
    person.wep = Weapon::ak47;
    person.criminal = true;
    person.equip();
    hit(person, *me);
    int aimed = 0;
    bool shots_seen = true;  // before they come
    const auto hurts_friend = [&](Vec2 at) {
        mate.hp = mate.maxHp = 1000;
        for (int i = 0; i < 600; ++i) {
            person.x = middle.x + 300, person.y = middle.y;
            mate.x = middle.x + at.x, mate.y = middle.y + at.y;
            person.soldier.ranging = 13;  // its shots go 60 px past him, on one side or the other
            const int rounds = person.ammo;
            steps(1);
            aimed += person.soldier.aiming.running();
            shots_seen &= person.ammo >= rounds || aimed >= 25;
        }
        return mate.hp < mate.maxHp;
    };
    EXPECT_FALSE(hurts_friend({-150, 90})) << "behind whom he fights";
    EXPECT_TRUE(shots_seen);
    hit(person, mate);
    fight(person, *me);
    EXPECT_TRUE(hurts_friend({-150, 90})) << "he has hurt him, too";
    players().count = 1;
}

TEST_F(MindsTest, ABurstBeginsBehindWhoRunsPast) {
    for (const double down : {4, -4})
        for (const double side : {90, -90}) {  // where the last one began
            SetUp();
            objSyndi& guard = place_syndi_guard(middle.x + 350, middle.y, 180);
            guard.soldier.beside = side;
            me->syndiEnemy = 9999;
            const auto runs = [this, down] {
                me->vs = down;
                me->y = middle.y;  // beside him all the time
                steps(1);
            };
            for (int i = 0; i < 600 && instance_number<objBulletPar>() == 0; ++i) runs();
            ASSERT_GT(instance_number<objBulletPar>(), 0);
            EXPECT_GT(-down * (*instances<objBulletPar>().begin()).vs, 0);
        }
}

TEST_F(MindsTest, PeopleStayAwayFromShotsForAWhile) {
    alarm_people(middle, 700, me);
    steps(300);
    const auto runs = [] {
        objHuman& passer_by = add<objCivilian>({600, 0}, new_human(human_civi_industry));
        steps(2);
        return passer_by.aiState == AiState::flee;
    };
    EXPECT_TRUE(runs()) << "he comes along later";
    steps(700);
    EXPECT_FALSE(runs());
}

TEST_F(MindsTest, MostPeopleRunFromAGrenadeInTime) {
    int alive = 0;
    constexpr int crowd = 30;
    for (int i = 0; i < crowd; ++i) {
        SetUp();
        random_fix(i);
        const objHuman& soldier = place_syndi_guard(middle.x + 400, middle.y, 0);
        instance_create<objGrenade>(soldier.x + 70, soldier.y).shooter = *me;
        steps(110);
        alive += soldier.hp == soldier.maxHp;
    }
    EXPECT_NEAR(alive, crowd * 2 / 3, 8);
}

TEST_F(MindsTest, EachKeepsTheDistanceThatItsWeaponLikes) {
    for (const double from : {60, 800}) {
        SetUp();
        objHuman& guard = add<objSyndi>({from, 0}, new_human(human_syndi));
        guard.wep = Weapon::pistol;  // from 250 to 350
        guard.equip();
        guard.headDir = guard.aimDir = 180;
        double sum = 0;
        for (int i = 0; i < 900; ++i) {
            me->hp = me->maxHp;
            me->x = middle.x, me->y = middle.y;
            me->syndiEnemy = 1000;
            if (guard.target.empty()) fight(guard, *me);
            steps(1);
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
        police.x = middle.x + 70;
        police.y = middle.y;
        police.headDir = police.aimDir = police.chassiDir = 180;
        police.wepEquip = true;
        steps(1);
        police.headDir = 180;
        police.target = *me;
        me->hp = me->maxHp;
        hum_shoot(police);
        police.target = nullptr;
        steps(20);
        const double lost = me->maxHp - me->hp;
        EXPECT_GT(lost, least);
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
        car.vs = speed;
        racer.contact(car);
        car.vs = 0;
        return racer.aiState;
    };
    EXPECT_EQ(after_touch(-1, 5), AiState::idle);
    EXPECT_EQ(after_touch(0, 3), AiState::idle) << "no more than a brush";
    EXPECT_EQ(after_touch(0, 5), AiState::soldier);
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
        for (int touch = 0; touch < 10; ++touch) {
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
    EXPECT_TRUE(car.syndiEnemy.running());
}

TEST_F(MindsTest, WhoRunsIntoTheSideOfACarIsNotRunOver) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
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
    const double nose = car.sprite_width() / 2 + 10, flank = car.sprite_height() / 2 + 10;
    EXPECT_EQ(harm({0, flank}, {6, 0}), 0);
    EXPECT_GT(harm({nose, 0}, {6, 0}), 3);
    EXPECT_GT(harm({0, flank}, {0, 6}), 3) << "it slides";
}

// They walk beside the car that one of them drives, and stand in the way of his ship.
TEST_F(MindsTest, FriendsSurviveEachOthersVehicles) {
    objVehiclePar& car = put_vehicle(car_adel, middle - Vec2{0, 300}, 0);
    auto& ship = instance_create<objShip>(middle.x, middle.y - 600);
    const auto harm = [&](GameObject& by, int driver, double speed, int victim) {
        objHuman& person = civilian({});
        person.player = static_cast<signed char>(victim);
        person.x = by.x;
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
        person.player = -1;
        instance_destroy(person);
        return lost / hp;
    };
    EXPECT_EQ(harm(car, 0, 12, 1), 0);
    EXPECT_GT(harm(car, 0, 3, -1), 0);
    EXPECT_GT(harm(car, -1, 3, 1), 0);
    EXPECT_EQ(harm(ship, 0, 8, 1), 0);
    EXPECT_EQ(harm(ship, 0, 8, -1), 1);
}

TEST_F(MindsTest, WhoWasHurtGoesBackToWhatItDid) {
    objHuman& racer = civilian({100, 0});
    racer.wep = Weapon::pistol;
    racer.returnVeh = put_vehicle(car_adel, racer.position() + Vec2{0, 200}, 0);
    hit(racer, *me);
    EXPECT_EQ(racer.aiState, AiState::soldier);
    racer.target = nullptr;
    me->team = racer.team;  // there is nobody to fight
    const Vec2 post = racer.position();
    EXPECT_TRUE(until([&] { return racer.aiState == AiState::idle; }, 400));
    EXPECT_LT(point_distance(racer.position(), post), 50);
}

// Walls on three sides: from the middle of the one in the back they reach so far to the right.
static void build_courtyard(Vec2 back, double reach) {
    for (int i = 0; i <= 10; ++i)
        for (const Vec2 at : {Vec2{0, i * 40.0 - 200}, Vec2{i * reach / 10, -200}, Vec2{i * reach / 10, 200}})
            instance_create<objRockBig>(back.x + at.x, back.y + at.y);
}

TEST_F(MindsTest, WhoIsHeldByWallsFindsAWayRound) {
    objHuman& person = civilian({-200, 0});
    build_courtyard(middle - Vec2{100, 0}, -400);
    steps(2);
    const Vec2 goal = person.idle.at = middle + Vec2{0, 60};
    EXPECT_TRUE(until([&] { return point_distance(person.position(), goal) < 20; }, 1500));
}

// The only way out leads towards the danger.
TEST_F(MindsTest, WhoFleesAndIsHemmedInFindsTheWayOut) {
    objHuman& person = civilian({-250, 0});
    build_courtyard(middle - Vec2{400, 0}, 400);
    steps(2);
    EXPECT_TRUE(until(
        [&] {
            flee_from(person, middle, 700, 400);
            return point_distance(person.position(), middle) > 600;
        },
        1500));
}

// Between a house and the car that it got out of.
TEST_F(MindsTest, WhoIsShutInByAParkedCarLeapsOverIt) {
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

TEST_F(MindsTest, NothingKeepsWhoIsEscortedFromHisFriend) {
    objHuman& client = civilian({-300, 0});
    client.aiState = AiState::escort;
    client.escortNo = 0;
    client.follow = *me;
    const auto comes = [&] {
        return until([&] { return point_distance(client.position(), me->position()) < 80; }, 1000);
    };
    for (int row = 0; row < world_grid().gridSz; ++row)
        world_grid().at(pos_cell(middle.x) - 1, row).water = true;
    me->x = middle.x + 200;
    EXPECT_TRUE(comes()) << "through water";

    client.x = middle.x + 600;
    client.y = middle.y;
    for (int way = 0; way < 360; way += 30) {
        const Vec2 at = client.position() + polar(90, way);
        instance_create<objRockBig>(at.x, at.y);
    }
    EXPECT_TRUE(comes()) << "out of where nothing leads out";
}

TEST_F(MindsTest, PeopleWaitForCarsAndHurryAcross) {
    const double street = lay_street();
    objHuman& person = civilian({0, street + 110});
    me->x += 300;  // out of his way
    steps(2);
    person.idle.at = middle + Vec2{0, street - 110};
    objVehiclePar& car = put_vehicle(car_adel, middle + Vec2{0, street + 50}, 0);
    for (int i = 0; i < 100; ++i) {
        car.x = middle.x;
        car.spd = 5;
        steps(1);
        ASSERT_FALSE(on_carriageway(person.x, person.y)) << i;
    }
    instance_destroy(car);
    int on_the_road = 0;
    for (int i = 0; i < 200; ++i) steps(1), on_the_road += on_carriageway(person.x, person.y);
    EXPECT_LT(point_distance(person.position(), person.idle.at), 20);
    EXPECT_NEAR(on_the_road, 2 * 84 / 3, 6);
}

TEST_F(MindsTest, WhoStrollsStaysOnLandAndOffTheRoad) {
    const double street = lay_street();
    std::vector<objHuman*> people;
    for (int i = 0; i < 8; ++i) {
        people.push_back(&civilian({60.0 * i - 240, street + (i % 2 ? 110 : -110)}));
        people.back()->aiState = AiState::wander;
    }
    people.front()->x = middle.x, people.front()->y = middle.y + street;  // one begins in the middle of it
    int on_the_road = 0;
    for (int i = 0; i < 1500; ++i) {
        steps(1);
        for (const objHuman* one : people) on_the_road += on_carriageway(one->x, one->y);
    }
    EXPECT_LT(on_the_road, 1500 * 8 * 0.1);

    objHuman& walker = civilian({0, 300});
    const int column = pos_cell(middle.x) + 1;
    for (int row = 0; row < world_grid().gridSz; ++row) world_grid().at(column, row).water = true;
    steps(2);
    walker.idle.at = middle + Vec2{900, 300};
    for (int i = 0; i < 300; ++i) {
        steps(1);
        ASSERT_FALSE(walker.onWater) << i;
    }
}

TEST_F(MindsTest, CompanyKeepsUpAndShares) {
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
    friend_.target = enemy;
    steps(2);
    EXPECT_EQ(get(guard.target), &enemy);
}

TEST_F(MindsTest, PeopleChatOnThePavementAndGoOn) {
    const Vec2 pavement{30, lay_street() + 106};
    EXPECT_TRUE(on_carriageway(middle.x, middle.y + pavement.y - 106));
    objHuman &one = civilian(pavement), &other = civilian(pavement + Vec2{40, 0});
    EXPECT_TRUE(until([&] { return one.aiState == AiState::talk; }, 800));
    EXPECT_EQ(other.aiState, AiState::talk);
    steps(40);  // no chat is shorter
    EXPECT_LT(std::abs(angle_difference(one.headDir, 0)), 30) << "they look at each other";
    EXPECT_LT(std::abs(angle_difference(other.headDir, 180)), 30);
    EXPECT_TRUE(until([&] { return one.aiState == AiState::idle && other.aiState == AiState::idle; }, 800));
}

TEST_F(MindsTest, WhoIsSpokenToAnswersOnceForEachTime) {
    objHuman& one = civilian({60, 0});
    steps(2);
    int answers = 0;
    for (const int pause : {5, 5, 20, 20}) {
        const int before = text_boxes().latest;
        me->aimDir = point_direction(me->position(), one.position());
        one.use(*me, instance_create<objPlayerAction>(middle.x, middle.y + 500));
        answers += text_boxes().latest > before;
        steps(pause);
    }
    EXPECT_EQ(answers, 2);
}

TEST_F(MindsTest, WhoWandersAboutGoesHomeInTheEnd) {
    for (const double side : {-300, 300}) instance_create<objEntrance>(middle.x + side, middle.y);
    constexpr int people = 6;
    for (int i = 0; i < people; ++i) {
        objHuman& one = civilian({60.0 * i - 150, 100});
        one.aiState = AiState::wander;
        one.destOutsideView = false;
    }
    EXPECT_TRUE(until([] { return instance_number<objCivilian>() < people / 2; }, 8000));
}

TEST_F(MindsTest, AtNightPeopleGatherAtClubsAndLamps) {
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
        for (int evening = 1; evening <= 8; ++evening) {
            by_night += mean_way(23, club, evening);
            by_day += mean_way(12, club, evening);
        }
        EXPECT_LT(by_night, 0.9 * by_day) << (club ? "club" : "lamp");
    }
    day_clock() = {};
}

TEST_F(MindsTest, SomeOfThosePassingByNeedHelp) {
    random_fix(5);
    start_in_yard();
    std::set<int> all, asks;
    for (int i = 0; i < 3000; ++i) {
        steps(1);
        for (const objHuman& one : instances<objHuman>()) {
            if (one.player >= 0) continue;
            all.insert(one.charId);
            const bool customer = one.quest == QuestKind::taxi || one.quest == QuestKind::race;
            if (one.quest != QuestKind::none && !customer) asks.insert(one.charId);
        }
    }
    EXPECT_GT(all.size(), 15U);
    EXPECT_GT(asks.size(), 1U);
}

TEST_F(MindsTest, HousesFillAStreetAndNoMore) {
    for (int i = 0; i < 12; ++i)
        instance_create<objEntrance>(middle.x + 60 * i - 360, middle.y).spawnObj = {&human_civi_farm};
    int most = 0;
    for (int i = 0; i < 3000; ++i) {
        steps(1);
        most = std::max(most, instance_number<objCivilian>());
    }
    EXPECT_NEAR(most, crowd().civMax, 5);
}

TEST_F(MindsTest, PeopleLeaveTheirHousesAndGoHome) {
    auto& door = instance_create<objEntrance>(middle.x + 200, middle.y);
    const HumanRecord inhabitant = new_human(human_civi_farm);
    walk_out_of_door(door.position(), 90, inhabitant, nullptr);
    objHuman& figure = *instance_nearest<objHumanEnter>(door.x, door.y);
    hit(figure, *me);
    EXPECT_EQ(figure.hp, inhabitant.hp) << "nobody is hurt in a doorway";
    EXPECT_TRUE(until([] { return instance_number<objCivilian>() == 1; }, 100));
    EXPECT_EQ(instance_number<objHumanEnter>(), 0);

    objHuman& person = *instance_nearest<objCivilian>(door.x, door.y);
    EXPECT_NEAR(person.y, door.y - 32, 3);
    EXPECT_EQ(person.charId, inhabitant.charId);
    person.wander.type = HumanMind::Wander::toEntrance;
    person.wander.entrance = door;
    person.wander.giveUp = 100;
    steps(1);
    EXPECT_EQ(instance_number<objCivilian>(), 0);
    EXPECT_TRUE(until([] { return instance_number<objHumanEnter>() == 0; }, 100));
}

class ParamedicsTest : public MindsTest {
protected:
    // He has come in the ambulance, and drags the patient there.
    void SetUp() override {
        MindsTest::SetUp();
        ambulance = &instance_create<objCarPlain>(middle.x - 300, middle.y);
        ambulance->dress(car_ambu);
        medic = &add<objCivilian>({-200, 60}, new_human(human_ambu));
        medic->returnVeh = *ambulance;
        objHuman& patient = civilian({200, 0});
        patient.cripple();
        ASSERT_TRUE(until([&] { return get(medic->dragging) == &patient; }, 400));
    }
    objCarPlain* ambulance = nullptr;
    objHuman* medic = nullptr;
};

TEST_F(ParamedicsTest, BringTheWoundedAndDriveOn) {
    EXPECT_TRUE(until([&] { return ambulance->humans() == 2; }, 1000)) << "the patient and the paramedic";
    EXPECT_NE(ambulance->human[0].record.crippled, ambulance->human[1].record.crippled);
}

TEST_F(ParamedicsTest, BringNobodyIntoAnAmbulanceThatAPlayerHasTaken) {
    take_seat(*me, *ambulance);
    EXPECT_TRUE(until([&] { return !get(medic->dragging); }, 30));
    EXPECT_FALSE(until([&] { return ambulance->humans() > 1; }, 1000)) << "his friends want to get in";
}

TEST_F(MindsTest, ParamedicsGoOnWithoutWhomTheyCantReach) {
    auto& ambulance = instance_create<objCarPlain>(middle.x - 300, middle.y);
    ambulance.dress(car_ambu);
    civilian({200, 0}).cripple();
    WorldGrid& grid = world_grid();
    const int i = pos_cell(middle.x + 200), j = pos_cell(middle.y);
    for (int di = -1; di <= 1; ++di)
        for (int dj = -1; dj <= 1; ++dj) grid.at(i + di, j + dj).water = di != 0 || dj != 0;
    objHuman& medic = add<objCivilian>({-250, 60}, new_human(human_ambu));
    medic.returnVeh = ambulance;
    EXPECT_TRUE(until([&] { return ambulance.humans() == 1; }, 2500)) << "drives on alone";
    EXPECT_EQ(instance_number<objCrippled>(), 0) << "others don't try either";
}

// It was saved while it still waited, and another one brings the players into the level.
TEST_F(MindsTest, ACarThatHasBroughtThePlayersBringsNobodyElse) {
    world_grid().mainPath = {{pos_cell(middle.x), pos_cell(middle.y)}};
    objVehiclePar& car = put_vehicle(car_vus, middle + Vec2{100, 0}, 90);
    put_aboard(car, new_human(human_enfo));
    car.ai = car.active = true;
    car.aiDriveState = Drive::start;
    game_flow().startReady = 0;
    steps(100);
    EXPECT_EQ(game_flow().startReady, 0);
    EXPECT_EQ(car.humans(), 1);
}
