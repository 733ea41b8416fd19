// Creatures of the visitors and their nests, on an empty meadow.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "combat/bullets.h"
#include "combat/explosion.h"
#include "combat/strike.h"
#include "enemies/charge.h"
#include "enemies/crystal.h"
#include "enemies/line.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/slime_bomb.h"
#include "enemies/swarm.h"
#include "enemies/swimming_egg.h"
#include "enemies/syndi.h"
#include "enemies/triangle.h"
#include "enemies/worm.h"
#include "engine/room.h"
#include "people/persons.h"
#include "players/drops.h"
#include "players/profiles.h"
#include "readable.h"
#include "sprites/people.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/objectives.h"

namespace {

// Sets creatures, nests and the swarm on a small meadow, lets the game run step by step and
// compares what they did with measured numbers. Prey is the victim that adds up the damage dealt
// to it, and Shot is the blow that remembers whether it was stopped. SetUp fixes random numbers,
// speed, land and swarm before it enters the room, and tests with several cases call it again for
// a fresh start. TearDown leaves players, profiles and objectives alone, which is why several
// tests reset those at their end.
struct Prey final : objAllPar {
    double taken = 0;
    void hurt(GameObject& by) override {
        taken += by.dmg;
        objAllPar::hurt(by);
    }
};
// The base is not called, so the shot outlives its strike and a test can strike with it again.
// Nothing sets ended back, so it tells whether any strike so far has ended the shot.
struct Shot final : GameObject {
    bool ended = false;
    void death(GameObject&) override { ended = true; }
};

class VisitorsTest : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Prey, objAllPar, objVisPreyPar>("VisitorsPrey", {.sprite = spr::mask_human});
        add_type<Shot, GameObject>("VisitorsShot");
        meadow = add_room("meadow", {.width = 1920, .height = 1080});
    }
    void SetUp() override {
        random_fix(1);
        game_speed().set_hz(60);
        land(8);
        swarm() = {};
        game_flow().ready = true;
        room_goto(meadow);
        steps(2);
    }
    void TearDown() override {
        game_speed() = {};
        game_flow() = {};
        world_grid().resize(150);
    }
    // Columns are 256 wide and those from the given number on are blocked: 8 leaves the whole
    // meadow open, 4 blocks it from x 1024 on, and 0 leaves no open ground.
    static void land(int columns) {
        for (int i = 0; i < 8; ++i)
            for (int j = 0; j < 8; ++j) world_grid().at(i, j).block = i >= columns;
    }
    // Says whether the shot ended there.
    static bool shoot(GameObject& target, double dmg, double direction = 0) {
        // The shot starts on the target and strike is called at once, so neither aim nor flight
        // plays a part. Its speed just tells which side it comes from: with direction 180 it flies
        // left and meets the front of whoever faces right.
        auto& shot = instance_create<Shot>(target.x, target.y);
        const Vec2 flight = polar(10, direction);
        shot.hs = flight.x;
        shot.vs = flight.y;
        shot.dmg = dmg;
        strike(shot, target);
        return shot.ended;
    }

    static inline RoomId meadow;
};

}  // namespace

// What each does within eight seconds to a player who stands still, what it takes to end it, and what that
// brings.
TEST_F(VisitorsTest, EachHurtsAndWithstandsItsMeasure) {
    // Here hurts is the health lost in 500 steps, withstands is how many shots of damage 1 end the
    // creature, and experience is what the profile holds afterwards.
    struct Case {
        TypeId type;
        double hurts, withstands, experience;
        bool counts;  // among the deeds of who did it
    };
    // The crystal has to stay last: the room is not reset after the final case, and the checks
    // below the loop look for what the crystal left behind.
    for (const Case& c :
         {Case{type_of<objVisSlime>(), 14, 20, 20, true}, Case{type_of<objVisCharge>(), 3, 10, 10, true},
          Case{type_of<objVisLine>(), 0, 20, 20, true}, Case{type_of<objVisTri>(), 15, 30, 30, true},
          Case{type_of<objVisRunner>(), 14, 10, 5, false}, Case{type_of<objEgg>(), 0, 40, 40, false},
          Case{type_of<objVisCrystal>(), 0, 100, 0, false}}) {
        SCOPED_TRACE(object_get_name(c.type));
        SetUp();
        // Profiles outlive the room, so without this the experience of one case would be added to
        // the next.
        prof_init();
        auto& hunter = instance_create<objHumanPlayer>(960, 540);
        human_extract(hunter, human_load(0));
        // The hunter takes slot 1, which is the slot held still and the profile read below.
        make_second_player(hunter);
        steps(2);
        // Enough health to live through each case, so that the loss can be read off as 1000 minus
        // what is left.
        hunter.hp = 1000;
        // Held by Ref, since the creature is gone after the last shot and a plain reference could
        // not be asked whether it lives.
        const Ref<GameObject> one = static_cast<GameObject&>(instance_create(c.type, 1060, 540));
        for (int i = 0; i < 500; ++i) {
            hold_player(1);
            steps(1);
        }
        // A zero in the table means that the loss is not checked. Otherwise a third or so either
        // way is allowed: 14 passes from 9.1 to 18.9.
        if (c.hurts > 0) {
            EXPECT_NEAR(1000 - hunter.hp, c.hurts, c.hurts * 0.35);
        }
        int shots = 0;
        for (; instance_alive(one) && shots < 200; ++shots) {
            auto& shot = instance_create<Shot>(get(one)->x, get(one)->y);
            // The flight leads from the creature towards the hunter it faces, so it strikes the
            // back. A charger would stop shots from the front with its shield and spoil the count.
            const Vec2 flight = polar(10, point_direction(shot.position(), hunter.position()));
            shot.hs = flight.x;  // from behind
            shot.vs = flight.y;
            shot.dmg = 1;
            shot.shooter = hunter;
            strike(shot, *get(one));
        }
        EXPECT_EQ(shots, c.withstands);
        EXPECT_EQ(profile_of(1).profXp, c.experience);
        // The flag is compared as a number: true asks for one deed, false for none.
        EXPECT_EQ(profile_of(1).profStat[Stat::visitorsWasted], c.counts);
    }
    EXPECT_EQ(instance_number<objItemCell>(), 1) << "of the crystal";
    EXPECT_EQ(profile_of(1).profStat[Stat::crystalsShattered], 1);
    players() = {};
    prof_init();
}

// Who leans against them for two seconds.
TEST_F(VisitorsTest, SomeHurtWhoTouchesThem) {
    struct Case {
        TypeId type;
        double hurts;
    };
    for (const Case& c :
         {Case{type_of<objEgg>(), 12}, Case{type_of<objVisLine>(), 4}, Case{type_of<objVisTri>(), 0},
          Case{type_of<objVisSlimeBombFloor>(), 12}, Case{type_of<objVisPearlVine>(), 8}}) {
        SetUp();
        auto& one = static_cast<GameObject&>(instance_create(c.type, 960, 540));
        auto& prey = instance_create<Prey>(300, 540);
        prey.team = Team::police;
        // At 60 steps a second, 120 turns make the two seconds. The two stand 660 apart and
        // contact is called by hand, so the damage does not depend on their meeting in the room.
        for (int i = 0; i < 120; ++i) {
            steps(1);
            one.contact(prey);
        }
        EXPECT_EQ(prey.taken, c.hurts) << object_get_name(c.type);
    }
}

TEST_F(VisitorsTest, EggsHatchOneByOne) {
    auto& egg = instance_create<objEgg>(960, 540);
    egg.spawnObj1 = type_of<objVisTri>();
    egg.spawnObj2 = type_of<objVisSlime>();
    std::vector<int> births;
    int slimes = 0;
    // Notes in which step of this wait a creature was born. The birth number is taken before the
    // step, so whatever has that number or a higher one came into being during it. Older creatures
    // are skipped.
    const auto wait = [&](int count) {
        for (int step = 0; step < count; ++step) {
            const Birth before = next_birth();
            steps(1);
            for (const objVisPar& one : instances<objVisPar>()) {
                if (one.core.birth < before) continue;
                births.push_back(step);
                slimes += is<objVisSlime>(one);
            }
        }
    };
    // Five creatures near the egg are enough to keep it from hatching.
    for (int i = 0; i < 5; ++i) instance_create<objVisRunner>(960, 300);
    wait(500);
    EXPECT_TRUE(births.empty()) << "the meadow is full";
    for (objVisRunner& one : instances<objVisRunner>()) instance_destroy(one);
    // At one birth in about 200 steps there would be time for more than five, so the count also
    // shows that hatching stops there.
    wait(2000);
    ASSERT_EQ(births.size(), 5u) << "then it is empty";
    // Five births in turn hold two slimes if a spitter comes first, and three if a slime does.
    EXPECT_TRUE(slimes == 2 || slimes == 3) << "in turn";
    for (std::size_t n = 1; n < births.size(); ++n) EXPECT_NEAR(births[n] - births[n - 1], 200, 3) << n;

    auto& shooter = instance_create<Prey>(300, 540);
    auto& shot = instance_create<Shot>(960, 540);
    shot.shooter = shooter;
    // Forty is the whole strength of an egg, so this one blow bursts it. The earlier runners are
    // destroyed by now, so the ones counted below came out of the egg and go for the shooter.
    shot.dmg = 40;
    strike(shot, egg);
    EXPECT_GE(instance_number<objVisRunner>(), 4);
    for (const objVisRunner& one : instances<objVisRunner>()) EXPECT_EQ(get(one.target), &shooter);
}

TEST_F(VisitorsTest, VisitorsHuntWhoIsAwakeAndTheSwarmHuntsPlayers) {
    // From the creatures at 960 the sleeper is 60 away, the next prey 160 and the player 560. The
    // lone one passes over the sleeper and takes the nearest awake, while the one of the swarm
    // picks the player although he is farthest.
    auto &asleep = instance_create<Prey>(900, 540), &near = instance_create<Prey>(800, 540),
         &player = instance_create<Prey>(400, 540);
    asleep.active = false;
    players()[0].obj = player;
    auto &lone = instance_create<objVisTri>(960, 540), &one_of_many = instance_create<objVisTri>(960, 540);
    one_of_many.isSwarm = true;
    steps(80);
    EXPECT_EQ(get(lone.target), &near);
    EXPECT_EQ(get(one_of_many.target), &player);
    players() = {};
}

// In a hundred steps.
TEST_F(VisitorsTest, EachComesAsFastAsItCan) {
    // The spitter has to stay last, because the part after the loop goes on with the one left in
    // the room.
    for (const auto& [type, way] : {std::pair{type_of<objVisSlime>(), 135},
                                    {type_of<objVisRunner>(), 200},
                                    {type_of<objVisTri>(), 200}}) {
        SetUp();
        auto& prey = instance_create<Prey>(1500, 540);
        auto& one = static_cast<GameObject&>(instance_create(type, 800, 540));
        one.acting().target = prey;
        // The first 20 steps are left out of the measure, so that a slow start does not count. A
        // way of 135 in the next hundred means 1.35 a step.
        steps(20);
        const double from = one.x;
        steps(100);
        EXPECT_NEAR(one.x - from, way, way * 0.15) << object_get_name(type);
    }
    const objVisTri& spitter = *instance_nearest<objVisTri>(0, 0);
    double distance = 0, bolts = 0;
    for (int i = 0; i < 1400; ++i) {
        const Birth before = next_birth();
        steps(1);
        // The first 1000 steps let the spitter find its distance. Over the last 400 each step adds
        // a 400th of the distance, which gives the mean, and only bolts born in those steps are
        // counted: five of them make one in about 80 steps.
        if (i >= 1000) distance += point_distance(spitter.position(), {1500, 540}) / 400;
        for (const objVisTriBullet& bolt : instances<objVisTriBullet>()) {
            EXPECT_NEAR(std::hypot(bolt.hs, bolt.vs), 4, 0.01);
            bolts += i >= 1000 && bolt.core.birth >= before;
        }
    }
    EXPECT_NEAR(distance, 306, 50) << "it keeps away";
    EXPECT_NEAR(bolts, 5, 1);
}

TEST_F(VisitorsTest, TheSyndicateWantsItsCrystals) {
    auto& crystal = instance_create<objVisCrystal>(960, 540);
    auto& thief = instance_create<objHumanPlayer>(300, 540);
    human_extract(thief, human_load(0));
    auto& shot = instance_create<Shot>(960, 540);
    shot.shooter = thief;
    shot.dmg = 1;
    strike(shot, crystal);
    EXPECT_FALSE(thief.syndiEnemy.running()) << "nobody has seen it";
    // Somebody of the syndicate now stands about 362 away from the crystal. The same shot strikes
    // again, so the witness is all that has changed.
    instance_create<objSyndi>(1000, 900);
    strike(shot, crystal);
    EXPECT_TRUE(thief.syndiEnemy.running());
}

TEST_F(VisitorsTest, RunnersAreRunOverBySpeed) {
    struct Case {
        double speed, loses;
    };
    // From some speed above 0.9 on, the loss is 0.8 of the speed: 5 costs 4 and 9 costs 7.2. That
    // stays below the runner's strength of 10, so it lives to be measured.
    for (const Case& c : {Case{0.9, 0}, Case{2, 1.6}, Case{5, 4}, Case{9, 7.2}}) {
        SetUp();
        auto& runner = instance_create<objVisRunner>(960, 540);
        auto& car = instance_create<Prey>(300, 300);
        car.typeObj = TypeObj::vehicle;
        car.hs = c.speed;
        // The car touches the runner ten times at full speed, yet the loss must be that of a
        // single hit. Setting the speed anew keeps the later touches as strong as the first.
        for (int i = 0; i < 10; ++i) {
            runner.contact(car);
            car.hs = c.speed;
            steps(1);
        }
        EXPECT_DOUBLE_EQ(runner.maxHp - runner.hp, c.loses) << "once";
    }
}

// Each round adds a runner, its prey and a shot, then removes them so that the next runner starts
// alone. The random numbers are not fixed again between rounds, or all sixty would decide alike.
TEST_F(VisitorsTest, OneRunnerInThreeLeapsOutOfTheWayOfShots) {
    int leapt = 0;
    constexpr int runners = 60;
    for (int i = 0; i < runners; ++i) {
        auto& runner = instance_create<objVisRunner>(900, 500);
        auto& prey = instance_create<Prey>(1500, 500);
        auto& shot = instance_create<objBullet>(1020, 500);
        // In 12 steps the shot comes from 120 to 96 away, so it threatens the runner without
        // reaching it. The prey stands at the same height, so a shift of more than 30 in y is a
        // leap and not the hunt.
        shot.hs = -2;
        runner.target = prey;
        steps(12);
        leapt += std::abs(runner.y - 500) > 30;
        instance_destroy(runner);
        instance_destroy(prey);
        instance_destroy(shot);
    }
    // Twenty of sixty are expected, and 10 to 30 pass.
    EXPECT_NEAR(leapt, runners / 3, runners / 6);
}

TEST_F(VisitorsTest, ARunnerLetsGoOfWhoHasRunAway) {
    auto& hunted = instance_create<Prey>(900, 540);
    auto& runner = instance_create<objVisRunner>(200, 540);
    runner.target = hunted;
    steps(10);
    EXPECT_EQ(get(runner.target), &hunted);
    // The hunt holds at 700 and ends when the prey is suddenly about 900 away.
    hunted.x += 200;
    steps(10);
    EXPECT_TRUE(runner.target.empty());
    const double there = runner.x;
    // A hunting runner would cover about 400 in this time, so staying within 120 shows that it has
    // given up.
    steps(200);
    EXPECT_NEAR(runner.x, there, 120) << "it stays about";
}

TEST_F(VisitorsTest, ARunnerTurnsOnWhoShootsIt) {
    auto& runner = instance_create<objVisRunner>(960, 540);
    // The shooter is 460 away and the old target 140, so being shot at counts for more than
    // nearness.
    Prey &near = instance_create<Prey>(1100, 540), &shooter = instance_create<Prey>(500, 540);
    runner.target = near;
    auto& shot = instance_create<Shot>(runner.x, runner.y);
    shot.dmg = 1;
    shot.shooter = shooter;
    strike(shot, runner);
    EXPECT_EQ(get(runner.target), &shooter);

    auto& spitter = instance_create<objVisTri>(960, 540);
    // The shot has no speed of its own; the throw to the right comes from the shooter standing on
    // the left.
    strike(shot, spitter);
    steps(5);
    EXPECT_GT(spitter.x, 980) << "is thrown away from him";
}

TEST_F(VisitorsTest, TheWormSpitsAtEveryPlayer) {
    players().count = 2;
    Prey* both[] = {&instance_create<Prey>(300, 300), &instance_create<Prey>(1600, 900)};
    for (const int slot : {0, 1}) players()[slot].obj = *both[slot];
    // Eight worms make it likely that both players are aimed at soon, and the loop ends once they
    // have been.
    for (int i = 0; i < 8; ++i) instance_create<objGigaWorm>(960, 540);
    std::set<const Prey*> aimed_at;
    for (int i = 0; i < 1000 && aimed_at.size() < 2; ++i) {
        steps(1);
        for (const objVisSlimeBomb& bomb : instances<objVisSlimeBomb>())
            for (const Prey* one : both)
                if (bomb.goal == one->position()) aimed_at.insert(one);
    }
    EXPECT_EQ(aimed_at.size(), 2U);
    players() = {};
}

TEST_F(VisitorsTest, ABombCanBeSeenComing) {
    auto& bomb = instance_create<objVisSlimeBomb>(300, 540);
    bomb.goal = {900, 540};
    // The bomb ends itself at its goal, so the loop watches it through a Ref. It covers 600 in
    // about 105 steps, which leaves a player a good second and a half to step aside.
    const Ref<objVisSlimeBomb> flying = bomb;
    int flies = 0;
    while (instance_alive(flying) && flies < 999) steps(1), ++flies;
    EXPECT_NEAR(flies, 105, 5);
}

TEST_F(VisitorsTest, AVineOutlivesItsOwnerForAWhile) {
    auto& line = instance_create<objVisLine>(500, 500);
    instance_create<Prey>(1200, 500);
    const auto vines = [] { return instance_number<objVisLineVine>(); };
    // The line needs time to grow its vines, with the prey at 1200 to draw it. Two must stand
    // before the test goes on.
    for (int i = 0; i < 600 && vines() < 2; ++i) steps(1);
    auto& victim = instance_create<Prey>(900, 900);
    (*instances<objVisLineVine>().begin()).contact(victim);
    steps(2);
    EXPECT_GT(victim.taken, 0) << "it bites";
    auto& runner = instance_create<objHumanPlayer>(100, 100);
    human_extract(runner, human_load(0));
    const double health = runner.hp;
    // Running comes first because it must cost nothing; then standing costs 1. The term !runs is 0
    // and 1 in turn, so both rounds compare with the same starting health.
    for (const bool runs : {true, false}) {
        runner.run = runs;
        auto& vine = instance_create<objVisLineVine>(900, 900);
        vine.contact(runner);
        EXPECT_EQ(runner.hp, health - !runs) << "who runs leaps over it";
        instance_destroy(vine);
    }
    instance_destroy(runner);
    // With the owner gone the vines are counted until the last one fades, which takes about 510
    // steps or eight and a half seconds.
    instance_destroy(line);
    int lasts = 0;
    while (vines() > 0 && lasts < 5000) steps(1), ++lasts;
    EXPECT_NEAR(lasts, 510, 10);
}

TEST_F(VisitorsTest, ASpitterThatIsHitWhileItGlowsSwallowsItsBolt) {
    instance_create<Prey>(960, 300);
    auto& spitter = instance_create<objVisTri>(960, 540);
    // Strong enough to outlive the hits, which are there to disturb it and not to kill it.
    spitter.maxHp = spitter.hp = 1000;
    const auto bolts = [] { return instance_number<objVisTriBullet>(); };
    for (int i = 0; i < 300 && bolts() == 0; ++i) steps(1);
    ASSERT_EQ(bolts(), 1);
    // A spitter left in peace spits about once in 80 steps. A hit after each 60 breaks off the
    // bolt in the making, so no new one may appear during these 240 steps.
    for (int i = 0; i < 4; ++i) {
        steps(60);
        shoot(spitter, 2);
    }
    // Bolts in flight are counted, and the first may have landed by now, so none is fine too.
    EXPECT_LE(bolts(), 1);
    steps(90);
    EXPECT_EQ(bolts(), 1) << "then it spits again";
}

TEST_F(VisitorsTest, SpittersTakeTurnsAtAPlayerOnFoot) {
    auto& prey = instance_create<Prey>(960, 300);
    prey.hp = prey.maxHp = 1000;
    // With a player number and a human type the prey passes for a player on foot, for whom the
    // spitters take turns.
    prey.player = 0;
    prey.typeObj = TypeObj::human;
    for (const double x : {700, 900, 1100}) instance_create<objVisTri>(x, 540);
    // Since starts at 1000, so the first bolt does not count as a short pause. Two bolts in one
    // step would bring least down to 0 and fail the test.
    int spat = 0, since = 1000, least = 1000;
    for (int i = 0; i < 900; ++i) {
        const Birth before = next_birth();
        steps(1);
        ++since;
        for (const objVisTriBullet& bolt : instances<objVisTriBullet>()) {
            if (bolt.core.birth < before) continue;
            least = std::min(least, since);
            since = 0;
            ++spat;
        }
    }
    EXPECT_GT(spat, 5);
    // Three spitters on their own would spit about every 27 steps between them, so a pause of at
    // least 40 shows that they wait for each other.
    EXPECT_GE(least, 40);
}

TEST_F(VisitorsTest, BoltsCanBeShotDown) {
    auto& bolt = instance_create<objVisTriBullet>(700, 540);
    bolt.hs = 4;
    // One shot strikes twice and only its team changes in between, so the team alone decides
    // whether the bolt falls.
    const Ref<objVisTriBullet> flying = bolt;
    auto& shot = instance_create<Shot>(700, 540);
    shot.team = Team::visitors;
    strike(shot, bolt);
    EXPECT_TRUE(instance_alive(flying)) << "not by their own";
    shot.team = Team::police;
    strike(shot, bolt);
    EXPECT_FALSE(instance_alive(flying));
}

TEST_F(VisitorsTest, ThePearlsArmourOpensWhenEveryEggIsGoneOrCutOff) {
    auto& pearl = instance_create<objVisPearl>(960, 540);
    // The nest lays out its eggs and its eight plates in the first steps, so nothing can be looked
    // up before.
    steps(3);
    ASSERT_GE(pearl.eggsSpawned, 3);
    ASSERT_EQ(instance_number<objVisPearlShield>(), 8);
    auto& plate = *instance_nearest<objVisPearlShield>(960, 540);
    const double whole = plate.hp;
    // The plate stops the shot but loses nothing while the armour is closed.
    EXPECT_TRUE(shoot(plate, 5));
    EXPECT_EQ(plate.hp, whole);
    auto& mine = instance_create<Shot>(plate.x, plate.y);
    // A shot that belongs to a player brings up the message with the number of eggs left.
    mine.player = 0;
    strike(mine, plate);
    EXPECT_TRUE(can_read(std::to_string(pearl.eggsSpawned) + " left"))
        << "who shoots at it learns why it holds";

    auto& blast = instance_create<objExplosion>(500, 540);
    blast.dmg = 10;
    pearl.explosion = true;
    pearl.hurt(blast);
    EXPECT_EQ(pearl.hp, pearl.maxHp) << "the armour lies between";

    // Every second egg is cut off by its vine before it is shot, so both ways of losing an egg are
    // tried in one nest.
    bool cut = true;
    for (objEgg& egg : instances<objEgg>()) {
        EXPECT_FALSE(plate.mortal);
        const int gone = pearl.eggsDestroyed;
        // A vine withstands 300: after 299 the egg still counts as alive, and one more cuts it
        // off.
        if (cut) shoot(*get(egg.vine), 299);
        EXPECT_EQ(pearl.eggsDestroyed, gone);
        if (cut) shoot(*get(egg.vine), 1);  // and then the egg: it counts once
        // For an egg that was cut off the count rises here, and shooting it afterwards must not
        // raise it again. For the others it rises with the shot below, which the total after the
        // loop confirms.
        EXPECT_EQ(pearl.eggsDestroyed, gone + cut);
        shoot(egg, 40);
        cut = !cut;
    }
    EXPECT_EQ(pearl.eggsDestroyed, pearl.eggsSpawned);
    EXPECT_TRUE(plate.mortal);
    // Counts the plates by strength: four weak ones with 10 and four strong ones with 100.
    std::map<double, int> strengths;
    for (const objVisPearlShield& one : instances<objVisPearlShield>()) ++strengths[one.hp];
    EXPECT_EQ(strengths, (std::map<double, int>{{10, 4}, {100, 4}}));
    EXPECT_TRUE(can_read("Now break its armour"));
    EXPECT_GE(instance_number<objVisRunner>(), 4);

    // The blow lands on the pearl itself, so the plates need not be broken first. Its end starts a
    // swarm of five, takes the remaining plates away and calls up a worm.
    shoot(pearl, 30);
    EXPECT_EQ(swarm().visSwarmLeft, 5);
    steps(60);
    EXPECT_EQ(instance_number<objVisPearlShield>(), 0);
    EXPECT_EQ(instance_number<objGigaWorm>(), 1);
}

TEST_F(VisitorsTest, APearlIsFoundOnceItsWormIsDead) {
    prof_init();
    players().count = 3;
    Objectives& found = objectives();
    found = {};
    // Two pearls are to be found, and clearId 1 means the second. The first must remain open to
    // the end.
    found.totPearl = {{}, {}};
    found.count();
    auto& pearl = instance_create<objVisPearl>(960, 540);
    // Without its fort the pearl has no armour and can be broken at once.
    pearl.spawnFort = false;
    pearl.clearId = 1;
    steps(3);
    auto& blow = instance_create<Shot>(960, 540);
    blow.dmg = 30;
    blow.player = 1;
    strike(blow, pearl);
    // Three players take part, and the deed goes only to slot 1, who struck the blow.
    for (const int slot : {0, 1, 2})
        EXPECT_EQ(profile_of(slot).profStat[Stat::pearlsShattered], slot == 1) << slot;
    // The worm has to come up and put its blades away before it can be hurt. Until it dies the
    // pearl does not count as found.
    steps(460);
    EXPECT_FALSE(found.totPearl[1].done);
    shoot(*instance_nearest<objGigaWorm>(960, 540), 300);
    // The dying worm needs time to sink before the pearl is marked and the cell lies there.
    steps(200);
    EXPECT_TRUE(found.totPearl[1].done);
    EXPECT_FALSE(found.totPearl[0].done);
    EXPECT_EQ(instance_number<objItemCell>(), 1);
    found = {};
    players() = {};
    prof_init();
}

TEST_F(VisitorsTest, NothingOfANestLiesOnARoad) {
    constexpr int road = 4;
    for (int j = 0; j < 8; ++j) world_grid().at(road, j).path = 1;
    // Where the eggs land is left to chance, so five nests are tried. Each is cleared away, or its
    // eggs would be counted with the next.
    for (int nest = 0; nest < 5; ++nest) {
        auto& pearl = instance_create<objVisPearl>(700, 1000);
        steps(3);
        EXPECT_GE(pearl.eggsSpawned, 3);
        // The road begins at x 1024, and the eggs must also keep 32 clear of it, so they lie left
        // of 992.
        for (const objEgg& egg : instances<objEgg>()) EXPECT_LT(egg.x, road * 256 - 32);
        for (objEgg& egg : instances<objEgg>()) instance_destroy(egg);
        instance_destroy(pearl);
    }
    // Clearing the land touches only the blocks, so the road is taken out by hand.
    for (int j = 0; j < 8; ++j) world_grid().at(road, j).path = 0;
}

TEST_F(VisitorsTest, WithoutRoomForEggsTheArmourIsOpen) {
    // With no open ground no egg finds a place. None spawned and none destroyed are equal, so the
    // armour is open from the start.
    land(0);
    instance_create<objVisPearl>(960, 540);
    steps(3);
    EXPECT_EQ(instance_number<objEgg>(), 0);
    EXPECT_TRUE(instance_nearest<objVisPearlShield>(0, 0)->mortal);
}

TEST_F(VisitorsTest, TheWormCanBeHurtOnlyWhileItsBladesAreAway) {
    auto& worm = instance_create<objGigaWorm>(960, 540);
    steps(100);
    // At 100 steps the blades are out and the shot passes without being stopped; 300 steps later
    // it is stopped and hurts.
    EXPECT_FALSE(shoot(worm, 10));
    EXPECT_EQ(worm.hp, worm.maxHp);
    steps(300);
    EXPECT_TRUE(shoot(worm, 10));
    EXPECT_EQ(worm.hp, worm.maxHp - 10);
    const Ref<objGigaWorm> sinking = worm;
    // Its death leaves ten of the swarm to come. The body sinks for a while, hence the wait before
    // it is gone.
    shoot(worm, 300);
    EXPECT_EQ(swarm().visSwarmLeft, 10);
    steps(200);
    EXPECT_FALSE(instance_alive(sinking));
    EXPECT_EQ(instance_number<objGigaWormAtk>(), 0);
}

// Its blades spiral out and hurry back; then it rests behind them.
TEST_F(VisitorsTest, TheWormSpitsAndShowsItselfInItsTime) {
    auto& worm = instance_create<objGigaWorm>(960, 540);
    auto& victim = instance_create<Prey>(960, 700);
    int open = 0, bombs = 0;
    for (int i = 0; i < 4000; ++i) {
        const Birth before = next_birth();
        steps(1);
        // A shot without damage merely asks in each step whether the worm can be hit. It is open
        // for about 2380 of 4000 steps, some 60 in a hundred.
        open += shoot(worm, 0);
        for (const objVisSlimeBomb& one : instances<objVisSlimeBomb>()) bombs += one.core.birth >= before;
    }
    EXPECT_NEAR(open, 2380, 150);
    EXPECT_NEAR(bombs, 14, 1);
    EXPECT_NEAR(victim.taken, 72, 12);
    // The damage comes in threes, so 72 stands for 24 hits.
    EXPECT_EQ(std::fmod(victim.taken, 3), 0);
}

TEST_F(VisitorsTest, AChargerIsCoveredInFrontRamsThroughPeopleAndReelsBeforeWalls) {
    auto& person = instance_create<objHumanPlayer>(100, 1000);  // older than the charger: steps aside first
    human_extract(person, human_load(0));
    hold_player(person.player);
    // Visitors do not hunt whoever is not active, so the charger aims at the prey behind and the
    // person is merely in the way.
    person.active = false;
    const double health = person.hp;
    auto& wall = instance_create<Prey>(1300, 540);
    auto& charger = instance_create<objVisCharge>(900, 540);
    steps(150);
    // The charger faces the prey on its right, so a shot flying left meets the shield and one
    // flying right the back.
    shoot(charger, 3, 180);
    EXPECT_EQ(charger.hp, 10) << "from the front";
    shoot(charger, 3, 0);
    EXPECT_EQ(charger.hp, 7) << "from behind";

    person.x = 1100;
    // Five off the charger's line, so still in its path.
    person.y = 545;
    steps(100);
    EXPECT_EQ(person.hp, health - 3) << "once in each charge";
    EXPECT_NEAR(person.x, 1100, 40) << "and is not carried along";
    EXPECT_GT(wall.taken, 0);
    // It has struck the prey and reels, so the same shot from the front that cost nothing before
    // now takes 7 down to 4.
    shoot(charger, 3, 180);
    EXPECT_EQ(charger.hp, 4) << "it has no shield now";
}

TEST_F(VisitorsTest, AChargerRushesReelsAndGathersStrength) {
    instance_create<Prey>(1700, 540);
    auto& charger = instance_create<objVisCharge>(300, 540);
    // Counts how many steps in a row the charger rushes or does not, a rush being more than 8 to
    // the right in one step. The step that breaks the row has been played but is not counted.
    const auto lasts = [&](bool rushes) {
        int count = 0;
        for (double before = charger.x; count < 999; before = charger.x, ++count) {
            steps(1);
            if ((charger.x > before + 8) != rushes) break;
        }
        return count;
    };
    // Waits for the rush to begin. It covers about 500 in 50 steps, or 10 a step, and ends well
    // short of the prey.
    lasts(false);
    const double from = charger.x;
    EXPECT_NEAR(lasts(true), 50, 2);
    EXPECT_NEAR(charger.x - from, 500, 20);
    EXPECT_TRUE(charger.typeCollision);
    auto& car = instance_create<Prey>(300, 300);
    car.typeObj = TypeObj::vehicle;
    car.hs = 10;
    const double whole = charger.hp;
    charger.contact(car);
    EXPECT_DOUBLE_EQ(whole - charger.hp, 3) << "now it can be run down";
    // Takes away the push of the car, which could otherwise pass for a new rush in the count that
    // follows.
    charger.hsadd = 0;
    EXPECT_NEAR(lasts(false), 300, 5);
}

TEST_F(VisitorsTest, AChargersShieldGrowsBackWhileItReels) {
    instance_create<Prey>(1300, 540);
    auto& charger = instance_create<objVisCharge>(900, 540);
    steps(60);
    for (const double left : {10, 9}) {
        // The shield soaks up twenty shots and the twenty-first costs 1, so health goes from 10 to
        // 9. After 120 steps the shield takes another twenty, the last of which is checked after
        // the loop.
        for (int hit = 0; hit < 20; ++hit) {
            EXPECT_EQ(charger.hp, left) << hit;
            shoot(charger, 1, 180);
        }
        if (left == 9) break;
        shoot(charger, 1, 180);
        EXPECT_EQ(charger.hp, 9) << "it is broken";
        steps(120);
    }
    EXPECT_EQ(charger.hp, 9);
}

TEST_F(VisitorsTest, AChargerDoesNotLeaveThroughTheVinesOfItsNest) {
    auto& prey = instance_create<Prey>(1200, 540);
    auto& vine = instance_create<objVisPearlVine>(1000, 450);
    // The vine runs from y 450 to 630 at x 1000, right across the way from the charger to its
    // prey.
    vine.targetAt = {1000, 630};
    instance_create<objVisCharge>(900, 540);
    steps(600);
    EXPECT_EQ(prey.taken, 0);
    // With the vine gone the same charger reaches the prey in the same time, so it was the vine
    // that held it.
    instance_destroy(vine);
    steps(600);
    EXPECT_GT(prey.taken, 0);
}

TEST_F(VisitorsTest, AClawHurtsAlikeAtEveryFrameRateAndDrivesItsVictimAway) {
    for (const double hz : {30, 60, 144}) {
        game_speed().set_hz(hz);
        // A new room clears away the person and the runner of the last rate.
        room_goto(meadow);
        steps(2);
        auto& person = instance_create<objHumanPlayer>(960, 540);
        human_extract(person, human_load(0));
        hold_player(person.player);
        const double health = person.hp;
        instance_create<objVisRunner>(1000, 540);
        for (int i = 0; i < 1000 && person.hp == health; ++i) steps(1);
        // A tenth of a second more, which is 3, 6 or 14 steps. It lets the push show, and a second
        // hurt would show as well.
        steps(static_cast<int>(hz / 10));
        EXPECT_EQ(person.hp, health - 2) << hz;
        EXPECT_LT(person.x, 960) << hz;
    }
}

TEST_F(VisitorsTest, SlimesRideWhoIsSlowAndLeaveSmallOnesOnTheGround) {
    auto& fast = instance_create<Prey>(960, 540);
    // At speed 20 the prey is too fast for the slime to bite, and at 3 it is slow enough.
    fast.hs = 20;
    auto& slime = instance_create<objVisSlime>(900, 540);
    steps(100);
    EXPECT_EQ(fast.taken, 0);
    fast.hs = 3;
    steps(100);
    EXPECT_GT(fast.taken, 0);
    EXPECT_EQ(fast.moveM, 0.5) << "it slows down whom it bites";
    // The prey is moved 200 at once. A slime that crawls 1.35 a step could not follow in two
    // steps, so being near shows that it rides.
    fast.x += 200;
    steps(2);
    EXPECT_LT(point_distance(slime.position(), fast.position()), 60);
    shoot(slime, 20);
    EXPECT_EQ(instance_number<objVisSlime>(), 0) << "it rode";

    auto& other = instance_create<objVisSlime>(300, 300);
    other.isSwarm = true;
    // The parent is the last of the swarm. Its death takes one off and each small one adds one, so
    // the number left equals the number of small ones.
    swarm().visSwarmLeft = 1;
    shoot(other, 20);
    const int small = instance_number<objVisSlime>();
    EXPECT_TRUE(small == 1 || small == 2) << small;
    EXPECT_EQ(swarm().visSwarmLeft, small);
    steps(3);
    auto& child = *instance_nearest<objVisSlime>(300, 300);
    EXPECT_EQ(child.dmg, 1) << "half as much as its parent";
    const Ref<objVisSlime> last = child;
    // A small one bears 4 and falls at 5, a quarter of the 20 that end its parent.
    shoot(child, 4);
    EXPECT_TRUE(instance_alive(last));
    shoot(child, 1);
    EXPECT_FALSE(instance_alive(last));
}

TEST_F(VisitorsTest, WhoRunsAwayIsRidOfTheSwarm) {
    auto& runs = instance_create<Prey>(960, 540);
    players()[0].obj = runs;
    swarm().visSwarmLeft = 2;
    for (const int left : {1, 0}) {
        // The spitter is 2040 away from the player. It vanishes and still counts as one less of
        // the swarm, so the swarm does not wait for those left behind.
        const Ref<objVisPar> behind = instance_create<objVisTri>(3000, 540);
        get(behind)->isSwarm = true;
        steps(2);
        EXPECT_FALSE(instance_alive(behind));
        EXPECT_EQ(swarm().visSwarmLeft, left);
    }
    players() = {};
}

TEST_F(VisitorsTest, FastVehiclesShakeSlimesOff) {
    auto& car = instance_create<Prey>(960, 540);
    auto& slime = instance_create<objVisSlime>(900, 540);
    car.typeObj = TypeObj::vehicle;
    steps(100);
    // Moves the car at least 200 and sees whether the slime came along. Each call therefore
    // changes where the car is.
    const auto rides = [&] {
        car.x = car.x > 900 ? 700 : 1100;
        steps(2);
        return point_distance(slime.position(), car.position()) < 60;
    };
    car.hs = 6;
    // At speed 6 the slime still holds on after two seconds and has let go about a second later.
    steps(120);
    EXPECT_TRUE(rides());
    steps(70);
    EXPECT_FALSE(rides());
}

TEST_F(VisitorsTest, EggsFromTheSeaLeapAshoreAndBringTheSwarm) {
    land(4);  // sea to the right of 1024
    spawn_water_visitor(3, 4);
    const int eggs = instance_number<objEggSwim>();
    EXPECT_GE(eggs, 1);
    EXPECT_LE(eggs, 6);
    for (objEggSwim& egg : instances<objEggSwim>()) instance_destroy(egg);
    // Thirty creatures on land are enough to keep new eggs from coming.
    for (int i = 0; i < 30; ++i) instance_create<objVisRunner>(500, 500);
    spawn_water_visitor(3, 4);
    EXPECT_EQ(instance_number<objEggSwim>(), 0) << "there are enough";
    for (objVisRunner& one : instances<objVisRunner>()) instance_destroy(one);

    auto& egg = instance_create<objEggSwim>(1500, 540);
    // It has 476 to swim to the shore, about 95 steps at 5 a step. The rest of the 160 is for the
    // leap and the hatching.
    egg.hs = -5;
    steps(160);
    ASSERT_EQ(instance_number<objVisPar>(), 1);
    const objVisPar& creature = *instance_nearest<objVisPar>(0, 0);
    EXPECT_TRUE(creature.isSwarm);
    EXPECT_LT(creature.x, 1024);
}
