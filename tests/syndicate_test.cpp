// The syndicate's guns, gates and barriers, on an empty field.
#include <gtest/gtest.h>

#include <map>
#include <utility>

#include "combat/bullets.h"
#include "combat/explosion.h"
#include "combat/strike.h"
#include "economy/item_pickup.h"
#include "effects/text_boxes.h"
#include "enemies/cannon.h"
#include "enemies/electric.h"
#include "enemies/strongholds.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/triangle.h"
#include "enemies/turret.h"
#include "enemies/who_shoots.h"
#include "engine/room.h"
#include "environment/wall.h"
#include "people/items.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "sprites/enemies.h"
#include "sprites/people.h"
#include "vehicles/car.h"
#include "whole_game.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/objectives.h"

namespace {

// Tests re-enter one shared 2000 by 2000 room through begin(), place guns and people, let the game
// run with steps() and then read its state. begin() may be called again inside a test, so that
// each case of a loop starts anew. Globals such as wanted(), players() and objectives() are not
// reset by this class, so the tests that change them clear them themselves.
class SyndicateTest : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        field = add_room("field", {.width = 2000, .height = 2000});
    }
    void SetUp() override { begin(); }
    // Game speed and the world grid are global. Without this, a frame rate of 144 or a cell marked
    // as syndicate ground could reach the tests that run afterwards.
    void TearDown() override {
        game_speed() = {};
        world_grid().resize(150);
    }

    static void begin(double hz = 60) {
        // A fixed seed makes the random outcomes, such as which gun turns on its attacker or who
        // drops a card, the same on each run.
        random_fix(4);
        game_speed().set_hz(hz);
        game_speed().gs = game_speed().gsDef;
        // Cells are 256 wide, as columns 2 and 4 lie 512 apart in the tests below. Eight of them
        // span 2048 and so cover the whole room, which leaves no water under anything a test
        // places.
        for (int i = 0; i < 8; ++i)
            for (int j = 0; j < 8; ++j) world_grid().at(i, j).water = false;
        room_goto(field);
        steps(2);
    }
    // Returns how many steps passed before the condition held, or 0 if it held at once. It gives
    // up after 3000 steps without failing, so callers must compare the result with a bound of
    // their own to notice that nothing happened.
    template <class Condition>
    static int steps_until(Condition condition) {
        int count = 0;
        while (!condition() && count < 3000) steps(1), ++count;
        return count;
    }

    // The grudge goes into syndiEnemy, a countdown during which the syndicate treats the person as
    // an enemy. Pass 0 for somebody who has done nothing yet; by default he is an enemy from the
    // start.
    static objHumanPlayer& person(Vec2 at, double grudge = syndiEnemyTmrDef) {
        auto& one = instance_create<objHumanPlayer>(at.x, at.y);
        human_extract(one, human_load(0));
        hold_player(one.player);  // nobody at the controls
        // Tests measure harm by the hp that is lost, so the person has to outlast the shots.
        one.canDie = false;
        one.syndiEnemy = grudge;
        return one;
    }
    // A bare obstacle with a human's mask at twice its size. A low one is marked as something that
    // can be jumped over, and the tower cases rely on this to tell what it can shoot across.
    static void wall(Vec2 at, bool low = false) {
        auto& one = instance_create<objAllPar>(at.x, at.y);
        one.sprite_index = spr::mask_human;
        one.image_xscale = one.image_yscale = 2;
        one.typeJumpOver = low;
    }
    // Hands a made-up shot straight to strike(), so damage, attacker and kind of hit are exact and
    // no flight or aim is involved. The attacker may be null when it doesn't matter who fired.
    static void hit(GameObject& target, double damage, GameObject* attacker, bool blast = false) {
        auto& shot = instance_create<GameObject>(target.x, target.y);
        shot.dmg = damage;
        shot.shooter = attacker;
        shot.explosion = blast;
        strike(shot, target);
    }

    // Set once by SetUpTestSuite() and shared by the tests, as a static member has to be, since
    // gtest builds a new fixture object for each test.
    static inline RoomId field;
};

constexpr Vec2 post{500, 500};

}  // namespace

TEST_F(SyndicateTest, GunsShootAtEnemiesInReachAndInSight) {
    enum Between { nothing, low, high };
    struct Case {
        const char* what;
        bool tower;
        double distance, grudge;
        Between between;
        bool shoots;
    };
    // The distances enclose each gun's reach: a turret fires at 400 but not at 810, a tower at 400
    // but not at 510. The wall cases stay at 400, so that the wall alone decides.
    for (const Case& c : {Case{"an enemy", false, 400, 1500, nothing, true},
                          Case{"a passer-by", false, 400, 0, nothing, false},
                          Case{"far away", false, 810, 1500, nothing, false},
                          Case{"behind a wall", false, 400, 1500, high, false},
                          Case{"an enemy below a tower", true, 400, 1500, nothing, true},
                          Case{"far from a tower", true, 510, 1500, nothing, false},
                          Case{"behind a low wall", true, 400, 1500, low, true},
                          Case{"behind a high wall", true, 400, 1500, high, false}}) {
        begin();
        c.tower ? place_syndi_tower(post.x, post.y) : place_syndi_turret(post.x, post.y);
        // The wall stands halfway to the person, who is 400 away in each case that has one.
        if (c.between != nothing) wall(post + Vec2{200, 0}, c.between == low);
        person(post + Vec2{c.distance, 0}, c.grudge);
        // A gun that holds its fire makes this run to the limit of 3000, which fails the
        // comparison with 400 below and so counts as not shooting.
        const int shot = steps_until([] { return instance_number<objBulletPar>() > 0; });
        EXPECT_EQ(shot < 400, c.shoots) << c.what;
    }
}

TEST_F(SyndicateTest, NobodyOnFootIsShotAtFromOutsideThePicture) {
    for (const bool tower : {true, false})
        for (const double edge : {-100, 100}) {
            // The lower edge of the picture is at 1080. At 980 the gun is inside and fires, at
            // 1180 it is outside and must not. The person is 350 above it both times, well within
            // the 400 at which both kinds of gun are known to shoot.
            begin();
            const Vec2 gun{500, 1080 + edge};
            tower ? place_syndi_tower(gun.x, gun.y) : place_syndi_turret(gun.x, gun.y);
            person(gun - Vec2{0, 350});
            const int shot = steps_until([] { return instance_number<objBulletPar>() > 0; });
            EXPECT_EQ(shot < 400, edge < 0) << tower;
        }
    begin();
    auto& gun = instance_create<objSyndiTurrStation>(500, 980);
    person(gun.position() - Vec2{0, 350});
    steps_until([&gun] { return gun.charged() > 0.5; });
    // Moved to 10 pixels inside the edge while more than half charged. One step there must drop
    // the whole charge, not merely stop it from growing.
    gun.y = 1070;
    steps(1);
    EXPECT_EQ(gun.charged(), 0) << "nor does it go on aiming from the very edge";
}

TEST_F(SyndicateTest, GunsMindAllKindsOfEnemies) {
    // A person, a car and a triangle all keep their grudge behind acting(), so one gun has to find
    // each of them by the same rule.
    for (const TypeId type : {type_of<objCivilian>(), type_of<objCarPlain>(), type_of<objVisTri>()}) {
        begin();
        auto& gun = instance_create<objSyndiTurrStation>(post.x, post.y);
        auto& enemy = static_cast<GameObject&>(instance_create(type, post.x + 300, post.y));
        // The same 45 steps pass before and after the grudge is set. The first wait shows that
        // nearness alone is no reason to aim, so the target found in the second comes from the
        // grudge.
        steps(45);
        EXPECT_TRUE(gun.target.empty()) << "it has done nothing";
        enemy.acting().syndiEnemy = syndiEnemyTmrDef;
        steps(45);
        EXPECT_EQ(get(gun.target), &enemy) << object_get_name(type);
    }
}

TEST_F(SyndicateTest, PlayersAreWarnedBeforeTheyAreEnemies) {
    for (const double hz : {30, 60}) {
        begin(hz);
        wanted() = {};
        world_grid().at(2, 2).syndi = true;
        const Vec2 red{cell_pos(2), cell_pos(2)}, green = red + Vec2{512, 0};
        objHumanPlayer& player = person(green, 0);
        // He has slot 1, while the warning set below belongs to slot 0. A friend's warning must
        // not use up his own time to leave.
        player.player = 1;
        players().count = 2;
        wanted().syndiWarned[0] = 300;  // a friend was here just now
        objHuman& stranger = instance_create<objCivilian>(red.x, red.y);
        // Puts the player somewhere for a number of seconds and tells whether he is an enemy at
        // the end. Seconds are turned into steps by the frame rate, so 2.3 seconds are about 69
        // steps at 30 and 138 at 60, and the same limits must hold for both.
        const auto enemy_after = [&player, hz](Vec2 place, double seconds) {
            player.x = place.x;
            player.y = place.y;
            for (int i = 0; i < seconds * hz; ++i) game_step(), wanted_step();
            return player.syndiEnemy.running();
        };
        // Together with the 2.7 seconds tried further down, this places the end of the grace
        // period between 2.3 and 2.7 seconds.
        EXPECT_FALSE(enemy_after(red, 2.3));
        EXPECT_TRUE(stranger.syndiEnemy.running()) << "nobody warns him";
        EXPECT_FALSE(enemy_after(green, 1));
        // A fifth of a second is far less than the grace period, so this can hold only if the
        // earlier warning outlasted his second on free ground.
        EXPECT_TRUE(enemy_after(red, 0.2)) << "he knew it";
        // Forgets the warning, so the next stay is again a first visit with its full grace period.
        wanted() = {};
        player.syndiEnemy = 0;
        EXPECT_TRUE(enemy_after(red, 2.7)) << "he stays";
        EXPECT_FALSE(enemy_after(green, 1.5)) << "he has done nothing but that";
        player.syndiEnemy = 0;
        // A cell with a road sprite is open to everybody even on syndicate ground. Sprite 0 counts
        // as a road here and -1 as none.
        world_grid().at(2, 2).roadSpr = 0;
        EXPECT_FALSE(enemy_after(red, 2.7)) << "its roads are everybody's";
        world_grid().at(2, 2).roadSpr = -1;
    }
    players() = {};
}

TEST_F(SyndicateTest, WhoHasShotAndRunsToTheRoadOrOffItsGroundIsSoonLetGo) {
    world_grid().at(2, 2).syndi = world_grid().at(4, 2).syndi = true;
    world_grid().at(4, 2).roadSpr = 0;
    // The meadow lies 1024 to the right, in column 6, which is not marked as syndicate ground. The
    // road is in column 4, which is marked but has a road through it.
    const Vec2 red{cell_pos(2), cell_pos(2)}, road = red + Vec2{512, 0}, meadow = red + Vec2{1024, 0};
    objHumanPlayer& player = person(red);
    players()[0].obj = player;
    for (const Vec2 place : {red, road, meadow}) {
        player.x = place.x;
        player.y = place.y;
        // Each place starts with a full grudge and gets the same 300 steps, five seconds at 60 a
        // second. On the road and on the meadow it has to be cut short in that time, while on the
        // red cell it must still run.
        player.syndiEnemy = syndiEnemyTmrDef;
        for (int i = 0; i < 300; ++i) game_step(), wanted_step();
        EXPECT_EQ(player.syndiEnemy.running(), place == red) << place.x;
    }
    players() = {};
}

TEST_F(SyndicateTest, GuardsFightWhoHarmedThemUntilTheyHaveLostHimAndWarnHimNoMore) {
    struct Case {
        const char* what;
        double grudge;
        bool stays, followed, fought;
    };
    // In the last case player and guard both move by 1000, so they remain 300 apart, and the
    // grudge must end nonetheless. In the second one the 60 steps must simply run out, because
    // being near a guard doesn't renew them.
    for (const Case& c : {Case{"has shot at them", syndiEnemyTmrDef, true, false, true},
                          Case{"has only left the road", 60, true, false, false},
                          Case{"has shot, and is gone", syndiEnemyTmrDef, false, false, false},
                          Case{"has shot, and is followed", syndiEnemyTmrDef, false, true, false}}) {
        begin();
        wanted() = {};
        objSyndi& guard = place_syndi_guard(post.x, post.y, 0);
        objHumanPlayer& player = person(post + Vec2{300, 0}, c.grudge);
        // The guard may fire for the whole 320 steps, and a dead player would end the case early.
        player.hp = player.maxHp = 9999;
        players()[0].obj = player;
        const auto pass = [](int count) {
            for (int i = 0; i < count; ++i) game_step(), wanted_step();
        };
        pass(20);
        if (!c.stays) player.x += 1000;
        if (c.followed) guard.x += 1000;
        pass(300);
        EXPECT_EQ(player.syndiEnemy.running(), c.fought) << c.what;
        // The second half brings both back together whatever happened before. The grudge is 0
        // again and the pistol is drawn, so what makes him an enemy within five steps is that the
        // guards remember him and skip the warning.
        guard.x = post.x;
        guard.y = player.y = post.y;
        player.x = post.x + 200;
        player.syndiEnemy = 0;
        player.wep = Weapon::pistol;
        player.wepEquip = true;
        // Target and search are emptied so that the guard has to notice him afresh and doesn't
        // just carry on with the old chase.
        guard.target = nullptr;
        guard.search.left = 0;
        pass(5);
        EXPECT_TRUE(player.syndiEnemy.running()) << c.what << ": he knows them";
    }
    players() = {};
}

TEST_F(SyndicateTest, WhoIsForgivenIsShotAtNoMore) {
    for (const TypeId type :
         {type_of<objSyndi>(), type_of<objSyndiTower>(), type_of<objSyndiTurrStation>()}) {
        begin();
        auto& gun = static_cast<GameObject&>(instance_create(type, post.x, post.y));
        // The grudge of 250 ends between the two checks, at 200 and at 350 steps. If the gun's own
        // fire renewed it, the target would still be there at the second one.
        objHumanPlayer& player = person(post + Vec2{300, 0}, 250);
        gun.acting().target = player;
        steps(200);
        EXPECT_EQ(get(gun.acting().target), &player) << object_get_name(type);
        steps(150);
        EXPECT_TRUE(gun.acting().target.empty()) << object_get_name(type) << " minds its own shots";
    }
}

TEST_F(SyndicateTest, FriendsWhoComeTogetherReadOneWarning) {
    begin();
    wanted() = {};
    text_boxes().stext.clear();
    world_grid().at(2, 2).syndi = world_grid().at(6, 2).syndi = true;
    players().count = 3;
    // Slots 0 and 1 enter the same ground and share one text. Slot 2 enters ground four columns
    // away, which is a different place and adds a second text.
    for (const auto& [slot, column, warnings] : {std::tuple{0, 2, 1U}, {1, 2, 1U}, {2, 6, 2U}}) {
        auto& one = instance_create<objHumanPlayer>(cell_pos(column) + 40 * slot, cell_pos(2));
        one.player = slot;
        players()[slot].obj = one;
        enter_syndicate_ground(one);
        EXPECT_FALSE(one.syndiEnemy.running());
        EXPECT_EQ(text_boxes().stext.size(), warnings) << slot;
    }
    attack_base();
    EXPECT_TRUE(text_boxes().stext.empty()) << "who attacks it knows where he is";
    // Two players are aimed at by a tower each, and the third has just been threatened. The
    // outcome must still be a single text: the news of shooting replaces the threat and isn't
    // repeated for the second player.
    for (const int slot : {0, 1}) {
        objHumanPlayer& one = static_cast<objHumanPlayer&>(*get(players()[slot].obj));
        one.syndiEnemy = syndiEnemyTmrDef;
        instance_create<objSyndiTower>(post.x, post.y).target = one;
    }
    threaten_guard(*get(players()[2].obj));
    EXPECT_EQ(text_boxes().stext.size(), 1U);
    tell_who_shoots();
    ASSERT_EQ(text_boxes().stext.size(), 1U) << "what it may shoot at, nor twice that it does";
    EXPECT_TRUE(text_boxes().stext[0].text.starts_with("The syndicate shoots"));
    players().count = 1;
}

TEST_F(SyndicateTest, WhoIsShotAtBesideABaseReadsItAndWhereToRun) {
    begin();
    wanted() = {};
    text_boxes().stext.clear();
    auto& gun = instance_create<objSyndiTower>(post.x, post.y);
    objHumanPlayer& player = person(post + Vec2{300, 0});
    players()[0].obj = player;
    tell_who_shoots();
    EXPECT_TRUE(text_boxes().stext.empty()) << "nobody aims at him yet";
    player.syndiEnemy = 0;
    threaten_guard(player);
    EXPECT_EQ(text_boxes().stext.size(), 1U);
    gun.target = player;
    player.syndiEnemy = syndiEnemyTmrDef;
    // Called twice, because the game asks again and again while he is under fire and the text must
    // not pile up.
    for (int i = 0; i < 2; ++i) tell_who_shoots();
    ASSERT_EQ(text_boxes().stext.size(), 1U) << "in place of what he read before";
    // The gun stands 300 to his left, so the way out is to the right.
    EXPECT_EQ(text_boxes().stext[0].text, "The syndicate shoots at you: run to the right!");

    // A guard 800 to his right now stands on the way named before, so that direction must no
    // longer be given.
    place_syndi_guard(player.x + 800, player.y, 0);
    // Forgets what has been told, otherwise the earlier message could keep the new one from
    // appearing.
    wanted() = {};
    text_boxes().stext.clear();
    tell_who_shoots();
    ASSERT_EQ(text_boxes().stext.size(), 1U);
    EXPECT_EQ(text_boxes().stext[0].text.find("right"), std::string::npos) << "there are more of them";

    player.x = post.x + 200;
    // Walls close three of the four ways. The one left leads back past the gun, 200 to his left,
    // so the text gives no direction at all.
    for (const double way : {0, 90, 270}) {
        const Vec2 beside = player.position() + polar(400, way);
        instance_create<objWall>(beside.x, beside.y);
    }
    wanted() = {};
    text_boxes().stext.clear();
    tell_who_shoots();
    ASSERT_EQ(text_boxes().stext.size(), 1U);
    EXPECT_EQ(text_boxes().stext[0].text, "The syndicate shoots at you: run!") << "not past the gun";
    players()[0].obj = nullptr;
}

TEST_F(SyndicateTest, GunsFireAsOftenAtEveryFrameRate) {
    for (const double hz : {30, 60, 144}) {
        begin(hz);
        place_syndi_turret(post.x, post.y);
        objHuman& enemy = person(post + Vec2{400, 0});
        enemy.hp = 1e6;  // outlives all of it
        // Waits until no shell is in the air and returns the steps from then until the next one
        // appears. The time a shell was still flying is not part of the result, which is why the
        // flight is measured separately below.
        const auto next = [] {
            steps_until([] { return instance_number<objSyndiCannon>() == 0; });
            return steps_until([] { return instance_number<objSyndiCannon>() > 0; });
        };
        // The first shot is left out, since it also contains the time the turret needs to notice
        // somebody.
        next();
        const int flight = steps_until([] { return instance_number<objSyndiCannon>() == 0; });
        // Flight and pause add up to the time from one shell to the next. Multiplying by 60 / hz
        // turns it into sixtieths of a second, so about 100 steps at 30 and 482 at 144 both come
        // to 201.
        EXPECT_NEAR((next() + flight) * 60 / hz, 201, 6) << hz;
        EXPECT_EQ(instance_number<objChargeGlow>(), 0);
        steps_until([] { return instance_number<objChargeGlow>() > 0; });
        // The target vanishes in the middle of charging, and the glow must go with it.
        instance_destroy(enemy);
        steps(2);
        EXPECT_EQ(instance_number<objChargeGlow>(), 0) << "it charges for nobody";
    }
    begin();
    place_syndi_tower(post.x, post.y);
    objHuman& enemy = person(post + Vec2{400, 0});
    int shots = 0;
    for (int i = 0; i < 600; ++i) {
        // Whatever is born from here on belongs to this step. Comparing births counts each bullet
        // once, though it stays in the room for many steps.
        const Birth before = next_birth();
        // Distance and health are put back each step, so that neither a push nor a wound changes
        // how the tower behaves.
        enemy.x = post.x + 400;
        enemy.hp = enemy.maxHp;
        steps(1);
        for (const objAboveBullet& one : instances<objAboveBullet>()) shots += one.core.birth >= before;
    }
    // Ten seconds at two a second would make 20; the rest goes to the time before the first shot.
    EXPECT_NEAR(shots, 18, 2) << "two a second from a tower";
}

// Their shots and shells never come all at once, and most shots go by.
TEST_F(SyndicateTest, SeveralGunsSpareAPlayerOnFoot) {
    // The gun to place four times, the fewest steps allowed between any two shots of the group,
    // and the most damage that may be done in ten seconds.
    struct Case {
        TypeId gun;
        int apart, most;
    };
    for (const Case& c :
         {Case{type_of<objSyndiTower>(), 19, 48}, Case{type_of<objSyndiTurrStation>(), 59, 110}}) {
        SCOPED_TRACE(object_get_name(c.gun));
        begin();
        for (const double y : {-150, -50, 50, 150}) instance_create(c.gun, post.x, post.y + y);
        objHuman& enemy = person(post + Vec2{400, 0});
        enemy.hp = 1e6;
        // With last so far back, the first shot yields a gap of at least 1000 and leaves closest
        // untouched. Two shots in the same step yield 0 and fail the test.
        int last = -1000, closest = 1000, shots = 0, ready = 0;
        for (int i = 0; i < 600; ++i) {
            const Birth before = next_birth();
            enemy.x = post.x + 400;
            steps(1);
            for (const objBulletPar& one : instances<objBulletPar>())
                if (one.core.birth >= before)
                    ++shots, closest = std::min(closest, i - std::exchange(last, i));
            // Adds one for each step that a turret spends fully charged. If turrets queued with a
            // full charge, this would soon exceed the number of shots. For towers it stays 0.
            for (const objSyndiTurrStation& one : instances<objSyndiTurrStation>())
                ready += one.charged() >= 1;
        }
        EXPECT_LE(ready, shots + 1) << "who has charged fires, and doesn't wait for the others";
        EXPECT_GE(closest, c.apart);
        // The lower bound makes sure the guns still do harm: at least a third of the maximum, so
        // more than 16 for towers and more than 36 for turrets.
        EXPECT_GT(1e6 - enemy.hp, c.most / 3);
        EXPECT_LE(1e6 - enemy.hp, c.most);
    }
}

TEST_F(SyndicateTest, GunsTurnOnSomeOfThoseWhoAttackThem) {
    for (const auto& [type, turns] :
         {std::pair{type_of<objSyndiTower>(), 25}, {type_of<objSyndiTurr>(), 50}}) {
        SCOPED_TRACE(object_get_name(type));
        begin();
        auto& gun = static_cast<GameObject&>(instance_create(type, post.x, post.y));
        objHuman &first = person(post + Vec2{300, 0}, 0), &next = person(post - Vec2{300, 0}, 0);
        int turned = 0;
        for (int i = 0; i < 100; ++i) {
            // Each round aims at the first person again, so that the hundred hits are separate
            // tries and the count can be read as a percentage. At 0.01 a hit they hardly scratch
            // the gun.
            gun.acting().target = first;
            hit(gun, 0.01, &next);
            turned += get(gun.acting().target) == &next;
        }
        EXPECT_NEAR(turned, turns, 12);
        EXPECT_EQ(next.syndiEnemy.steps(), syndiEnemyTmrDef);
        gun.acting().target = nullptr;
        GameObject& comrade = instance_create<objSyndi>(900, 900);
        // One hit would prove little, since a tower turns only one time in four. Over nine hits, a
        // tower that did mind its comrades would stay without a target in about 0.75 to the ninth,
        // or 8 percent of runs.
        for (int i = 0; i < 9; ++i) hit(gun, 0.01, &comrade);
        EXPECT_TRUE(gun.acting().target.empty());
    }
}

// To whom it hits once, after how long, and what its own end does to who stands beside it.
TEST_F(SyndicateTest, EachMachineHurtsItsMeasure) {
    // Damage of one hit, steps until it lands, distance at which the person stands when the
    // machine blows up, and damage he takes from that. A machine with hurts 0 has no gun, and the
    // first half is skipped for it.
    struct Case {
        TypeId type;
        double hurts;
        int after;
        double beside, blast;
    };
    for (const Case& c :
         {Case{type_of<objSyndiTurrStation>(), 10, 170, 60, 20}, Case{type_of<objSyndiTurr>(), 5, 87, 60, 20},
          Case{type_of<objSyndiTower>(), 3, 90, 60, 0}, Case{type_of<objSyndiElecGen>(), 0, 0, 35, 5}}) {
        SCOPED_TRACE(object_get_name(c.type));
        begin();
        auto& machine = static_cast<GameObject&>(instance_create(c.type, post.x, post.y));
        objHuman& enemy = person(post + Vec2{300, 0});
        steps(1);
        enemy.hp = 1000;
        if (c.hurts > 0) {
            const int after = steps_until([&] { return enemy.hp < 1000; });
            EXPECT_NEAR(after, c.after, 20);
            // One more step gives a shell that hurt twice the chance to show it; the exact
            // comparison below would then fail.
            steps(1);
            EXPECT_EQ(1000 - enemy.hp, c.hurts);
        }
        enemy.x = machine.x + c.beside;
        enemy.y = machine.y;
        enemy.hp = 1000;
        // Far more than any of these machines can take, and as a blast, so that it surely goes
        // down.
        hit(machine, 1000, &enemy, true);
        steps(8);
        EXPECT_EQ(1000 - enemy.hp, c.blast);
    }
}

TEST_F(SyndicateTest, BlastsHurtMachinesMoreThanShots) {
    for (const auto& [type, shot, blast] : {std::tuple{type_of<objSyndiTurrStation>(), 4, 4},
                                            {type_of<objSyndiTurr>(), 4, 4},
                                            {type_of<objSyndiTower>(), 2, 4},
                                            {type_of<objSyndiElecGen>(), 4, 4}}) {
        auto& machine = static_cast<GameObject&>(instance_create(type, post.x, post.y));
        steps(2);
        // Both hits land on the same machine, so the loss is taken from the hp just before each. A
        // tower given 4 loses 2 to a shot and 4 to a blast.
        for (const bool explodes : {false, true}) {
            const double before = machine.hp;
            hit(machine, 4, nullptr, explodes);
            EXPECT_EQ(before - machine.hp, explodes ? blast : shot) << object_get_name(type) << explodes;
        }
        instance_destroy(machine);
    }
}

TEST_F(SyndicateTest, ABaseIsTakenWithItsLastGunAndWordsTellWhichOne) {
    // Columns 1 to 4 are syndicate ground, but the path in column 3 splits them into two bases.
    // The guns at 300 and 600 stand in columns 1 and 2 and form one base, those at 1100 and 1200
    // share column 4 and form the other.
    for (const int i : {1, 2, 3, 4}) world_grid().at(i, 1).syndi = true;
    world_grid().at(3, 1).path = 1;  // a road parts them
    objectives() = {};
    const auto gun = [](double x) -> GameObject& { return instance_create<objSyndiTurrStation>(x, 300); };
    GameObject* guns[] = {&gun(300), &gun(1100), &gun(1200), &instance_create<objSyndiTower>(600, 300)};
    // Bases are looked for once ground, path and guns are all in place, as each of them decides
    // what counts as one.
    objectives().totBase = find_bases();
    objectives().count();
    EXPECT_EQ(objectives().totOb[Objectives::bases].total, 2);
    const auto taken = [] { return objectives().totOb[Objectives::bases].done; };
    // The order alternates between the bases: gun 0 leaves one standing in the first, gun 1 one in
    // the second, then gun 3 finishes the first and gun 2 the second.
    const struct {
        int gun, taken;
        const char* words;
    } falls[] = {{0, 0, "Guns left in this base: 1"},
                 {1, 0, "Guns left in another base: 1"},
                 {3, 1, "The base has fallen: 1 of 2"},
                 {2, 2, "The base has fallen: 2 of 2"}};
    for (const auto& fall : falls) {
        // The place is copied before the hit, since the gun is gone by the time the ground is
        // checked.
        const Vec2 stood = guns[fall.gun]->position();
        hit(*guns[fall.gun], 1000, nullptr);
        const std::size_t told = text_boxes().stext.size();
        steps_until([told] { return text_boxes().stext.size() != told; });
        EXPECT_EQ(taken(), fall.taken) << fall.gun;
        EXPECT_EQ(objectives().bases_to_take().size(), 2u - static_cast<unsigned>(fall.taken)) << fall.gun;
        EXPECT_EQ(text_boxes().stext.back().text, fall.words);
        steps(10);
        // Ground stays forbidden while its base has a gun left, so after the first two falls, and
        // is free once the base has fallen.
        EXPECT_EQ(is_forbidden(stood), std::string_view(fall.words).starts_with("Guns"))
            << "nobody is told to leave what has fallen";
    }
    EXPECT_TRUE(std::ranges::count(text_boxes().stext, falls[2].words, &TextBox::text))
        << "it can still be read";
    objectives() = {};
}

TEST_F(SyndicateTest, AShellSparesSoldiersAndBurstsWhenItsTimeIsUp) {
    auto& soldier = instance_create<objSyndi>(700, 500);
    soldier.aiState = AiState::idle;
    // The soldier is 100 to the right, straight in the path of the shell, which must pass him
    // without bursting or harming him.
    auto& shell = instance_create<objSyndiCannon>(600, 500);
    shell.hs = 13;
    steps(50);
    EXPECT_TRUE(instance_alive(shell));
    EXPECT_EQ(soldier.hp, soldier.maxHp);
    // A Ref can still be asked whether its object lives after that object is gone, which a plain
    // reference could not.
    const Ref<objSyndiCannon> flying = shell;
    // Alive after 50 steps and burst less than three later, so its time is up between those two.
    EXPECT_LT(steps_until([] { return instance_number<objExplosion>() > 0; }), 3);
    EXPECT_FALSE(instance_alive(flying));
}

TEST_F(SyndicateTest, ATurretBurnsDownOnceItIsBadlyHit) {
    auto& turret = instance_create<objSyndiTurrStation>(post.x, post.y);
    objHuman& attacker = person(post + Vec2{300, 0}, 0);
    hit(turret, 50, &attacker);
    EXPECT_EQ(turret.image_index, 0);
    EXPECT_EQ(attacker.syndiEnemy.steps(), syndiEnemyTmrDef);
    // The second hit waits until the turret is charging, so that the test also shows the glow
    // going out when it burns.
    steps_until([] { return instance_number<objChargeGlow>() > 0; });
    // After 50 damage the picture is unchanged; 95 in all set it on fire. It then burns for about
    // 125 steps and ends in a single explosion.
    hit(turret, 45, &attacker);
    EXPECT_EQ(turret.image_index, 2);
    const Ref<objSyndiTurrStation> burning = turret;
    steps(120);
    EXPECT_TRUE(instance_alive(burning));
    EXPECT_NEAR(steps_until([&] { return !instance_alive(burning); }), 5, 3);
    EXPECT_EQ(instance_number<objChargeGlow>(), 0);
    EXPECT_EQ(instance_number<objExplosion>(), 1);
}

TEST_F(SyndicateTest, ATowerShootsFromWhatIsLeftOfIt) {
    auto& tower = instance_create<objSyndiTower>(post.x, post.y);
    const Ref<objSyndiTower> standing = tower;
    objHuman& attacker = person(post + Vec2{300, 0}, 0);
    steps(20);
    hit(tower, 20, &attacker);
    steps(30);
    EXPECT_EQ(tower.layers, 2);
    // The head must have come down onto the shortened stack, as the tower goes on shooting from
    // there.
    EXPECT_EQ(tower.slices.back().spr, spr::syndi_tower_head);
    EXPECT_LT(steps_until([] { return instance_number<objAboveBullet>() > 0; }), 60);
    hit(tower, 10, &attacker);
    steps(5);
    EXPECT_FALSE(instance_alive(standing));
}

TEST_F(SyndicateTest, ATowerAimsAheadOfWhoRuns) {
    auto& tower = instance_create<objSyndiTower>(post.x, post.y);
    steps(20);  // it wakes up
    for (const double side : {0, 90, 180, 270}) {
        objHuman& enemy = person(post + polar(300, side));
        tower.target = enemy;
        // Steps the tower alone, so the person has a speed but never leaves his spot. Any change
        // of aim thus comes from the speed and not from where he stands.
        const auto aim_at_speed = [&](double along) {
            const Vec2 way = polar(along, side + 90);
            enemy.x = post.x + polar(300, side).x;
            enemy.y = post.y + polar(300, side).y;
            enemy.hs = way.x;
            enemy.vs = way.y;
            tower.step();
            return tower.aimDir;
        };
        const double still = aim_at_speed(0);
        // At a distance of 300, 7 degrees are about 37 pixels to the side, or some seven steps of
        // running at speed 5. Running the other way must turn the aim equally far back.
        EXPECT_NEAR(angle_difference(aim_at_speed(5), still), 7, 3) << side;
        EXPECT_NEAR(angle_difference(aim_at_speed(-5), still), -7, 3) << side;
        instance_destroy(enemy);
    }
}

// Who has come close is not rid of it where it would not have noticed him.
TEST_F(SyndicateTest, ATowerFollowsFartherThanItSees) {
    auto& tower = instance_create<objSyndiTower>(post.x, post.y);
    objHuman& enemy = person(post + Vec2{450, 0});
    // The order matters. It notices him at 450 and keeps him at 650, but loses him at 760. At 560
    // he is nearer than when it still followed him, yet too far to be noticed anew, until he is
    // back at 450.
    for (const auto& [distance, aims] :
         {std::pair{450, true}, {650, true}, {760, false}, {560, false}, {450, true}}) {
        enemy.x = post.x + distance;
        steps(60);
        EXPECT_EQ(get(tower.target) == &enemy, aims) << distance;
    }
}

TEST_F(SyndicateTest, ADrivingGunCirclesAroundItsTarget) {
    auto& gun = instance_create<objSyndiTurr>(post.x, post.y);
    const Vec2 place{900, 500};
    gun.target = person(place);
    // Stands between gun and target, so the gun must also cope with an obstacle on its way.
    wall(post + Vec2{150, 8});
    double way = 0, fastest = 0, distance = 0;
    for (int i = 0; i < 1500; ++i) {
        const Vec2 before = gun.position();
        steps(1);
        const double step = point_distance(before, gun.position());
        way += step;
        fastest = std::max(fastest, step);
        distance += point_distance(gun.position(), place) / 1500;
    }
    EXPECT_GT(way, 500);
    // No single step may be long, which rules out that it jumps to its circle or through the wall.
    EXPECT_LT(fastest, 6);
    EXPECT_NEAR(distance, 300, 80);

    auto& other = instance_create<objSyndiTurr>(post.x, post.y + 300);
    wall(other.position() + Vec2{0, 70});
    other.hs = 0;
    other.vs = 6;
    EXPECT_LT(steps_until([&] { return other.vs < 0; }), 20) << "bounces off what is below it";
}

TEST_F(SyndicateTest, SoldiersMindDrawnWeaponsOnly) {
    auto& soldier = instance_create<objSyndi>(post.x, post.y);
    for (const bool armed : {false, true})
        for (const bool drawn : {false, true}) {
            // A new person for each of the four combinations, so that a grudge from one can't show
            // up in the next.
            objHuman& other = person({900, 900}, 0);
            other.wep = armed ? Weapon::pistol : Weapon::none;
            other.wepEquip = drawn;
            soldier.contact(other);
            EXPECT_EQ(other.syndiEnemy.running(), armed && drawn);
        }
}

TEST_F(SyndicateTest, WhoHasTheKeyCardDropsItAndOneInFourOfTheOthers) {
    // Destroys a hundred soldiers and counts the cards they leave. All items are removed while
    // counting, so the second call starts from an empty field.
    const auto cards_of_100 = [&](bool keepers) {
        for (int i = 0; i < 100; ++i) {
            auto& soldier = instance_create<objSyndi>(post.x, post.y);
            soldier.keyCard = keepers;
            instance_destroy(soldier);
        }
        int cards = 0;
        for (objItemItem& one : instances<objItemItem>()) {
            cards += one.getitem == ItemId::syndicard;
            instance_destroy(one);
        }
        return cards;
    };
    EXPECT_NEAR(cards_of_100(false), 25, 12);
    EXPECT_EQ(cards_of_100(true), 100);
}

TEST_F(SyndicateTest, AGateTakesOneCardAndAnswersOnce) {
    auto& gate = instance_create<objSyndiWall>(post.x, post.y);
    const Ref<objSyndiWall> closed = gate;
    objHuman& visitor = person({700, 500}, 0);
    // Takes a fresh probe each time, so that actionUsed tells about this knock alone.
    const auto knock = [&] {
        auto& probe = instance_create<objPlayerAction>(1500, 1500);
        gate.use(visitor, probe);
        return probe.actionUsed;
    };
    // The loaded person may carry things of his own, and a card among them would open the gate too
    // early.
    visitor.item = {};
    steps(2);
    EXPECT_TRUE(knock());
    EXPECT_FALSE(visitor.syndiEnemy.running()) << "it only asks for a card";
    // Two cards in two slots show that one knock takes a single card: slot 2 is emptied and slot 1
    // keeps its own.
    visitor.item[1] = visitor.item[2] = {ItemId::syndicard, 1};
    EXPECT_TRUE(knock());
    EXPECT_FALSE(knock()) << "open by now";
    EXPECT_EQ(visitor.item[1].id, ItemId::syndicard);
    EXPECT_EQ(visitor.item[2].id, ItemId::none);
    EXPECT_EQ(visitor.syndiEnemy.steps(), syndiEnemyTmrDef);
    EXPECT_NEAR(steps_until([&] { return !instance_alive(closed); }), 23, 2);
}

TEST_F(SyndicateTest, ABeamThrowsPeopleBackUntilItsGeneratorIsGone) {
    auto& generator = instance_create<objSyndiElecGen>(post.x, post.y);
    generator.typ = true;
    steps(3);
    auto* beam = instance_nearest<objSyndiElec>(post.x, post.y);
    ASSERT_TRUE(beam);
    objHuman& intruder = person(beam->position(), 0);
    intruder.canDie = true;
    // Switched on by hand, since a beam of this kind comes and goes by itself.
    beam->on = true;
    for (const double side : {0, 90, 180, 270}) {
        // The beam lies across the way he comes from, and he touches it 20 pixels out on that
        // side. The push has to point back along the same angle, for instance to 90 when he came
        // from 90.
        beam->image_angle = side + 90;
        const Vec2 at = beam->position() + polar(20, side);
        intruder.x = at.x;
        intruder.y = at.y;
        intruder.hp = intruder.maxHp;
        // Pushes would otherwise add up from one side to the next and bend the measured direction.
        intruder.hsadd = intruder.vsadd = 0;
        beam->contact(intruder);
        EXPECT_EQ(intruder.hp, intruder.maxHp - 1);
        const double thrown = point_direction({}, {intruder.hsadd, intruder.vsadd});
        EXPECT_NEAR(angle_difference(thrown, side), 0, 1) << "to where he came from";
    }
    beam->on = false;
    beam->contact(intruder);
    EXPECT_EQ(intruder.hp, intruder.maxHp - 1);

    hit(generator, 40, &intruder);
    EXPECT_EQ(generator.hp, 30) << "only blasts reach it";
    hit(generator, 40, &intruder, true);
    steps(10);
    EXPECT_EQ(instance_number<objSyndiElec>(), 0);
}

// Each in a rhythm of its own, but mostly there is time to slip through.
TEST_F(SyndicateTest, SomeBeamsComeAndGo) {
    constexpr int beams = 40, time = 2000;
    for (int i = 0; i < beams; ++i) instance_create<objSyndiElecGen>(post.x, 40 * i).typ = true;
    steps(3);
    double on = 0, changes = 0;
    std::map<const objSyndiElec*, bool> before;
    for (int i = 0; i < time; ++i) {
        steps(1);
        for (const objSyndiElec& beam : instances<objSyndiElec>()) {
            on += beam.on;
            // Counts each switch in either direction. A beam seen for the first time starts out as
            // off in the map, so one that is already on counts as a switch.
            changes += std::exchange(before[&beam], beam.on) != beam.on;
        }
    }
    EXPECT_NEAR(on / beams / time, 0.375, 0.05);
    // Twenty switches are ten rounds in 2000 steps, so a round takes about 200. With the share of
    // 0.375 above, a beam is on for some 75 of them and off for 125.
    EXPECT_NEAR(changes / beams, 20, 2);
}

TEST_F(SyndicateTest, ASquadAppearsInFormation) {
    auto& squad = instance_create<objSyndiGroup>(post.x, post.y);
    squad.groupFormation = objSyndiGroup::Formation::grid;
    steps(2);
    ASSERT_EQ(instance_number<objSyndi>(), 12);
    // The starting place is compared, as the soldiers may have moved since they appeared. The
    // corners at 404 and 596 across and 404 and 532 down fit twelve soldiers in four columns and
    // three rows, 64 apart.
    EXPECT_EQ(instance_nearest<objSyndi>(404, 404)->xstart, 404);
    EXPECT_EQ(instance_nearest<objSyndi>(596, 532)->ystart, 532);
}
