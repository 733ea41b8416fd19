// What all things in the world share: how fast time goes, where there is room, where roads run, what was
// found.
#include <gtest/gtest.h>

#include "engine/room.h"
#include "sprites/effects.h"
#include "whole_game.h"
#include "world/biome.h"
#include "world/game_speed.h"
#include "world/objectives.h"
#include "world/placement.h"
#include "world/road_tiles.h"
#include "world/sfx.h"

namespace {

// An objAllPar with nothing of its own. It needs its own type so that the suite can register it
// and give it a sprite, before a test creates one.
struct Box : objAllPar {};

// The game is loaded once for the whole suite, while the field is set up anew before each test.
// The game speed is shared by everything, so it is put back after each test, or slow motion would
// leak into the next one.
class World : public WholeGame {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        add_type<Box, objAllPar>("WorldTestBox", {.sprite = spr::px_centre});
    }
    void SetUp() override { start_on_empty_field(); }
    void TearDown() override { game_speed() = {}; }

    // The scale serves as the width in pixels, centred on the place: a box of 100 at x 3000
    // reaches from 2950 to 3050.
    static Box& box(Vec2 at, double width) {
        auto& one = instance_create<Box>(at.x, at.y);
        one.image_xscale = one.image_yscale = width;
        return one;
    }
};

}  // namespace

TEST_F(World, SlowMotionHoldsAllForItsTimeThenPlayersAtOnceAndTheWorldSoon) {
    GameObject &thing = box({100, 100}, 10), &friend_of_all = box({200, 100}, 10);
    friend_of_all.player = 1;
    for (const double hz : {30, 60, 144}) {
        GameSpeed& speed = game_speed();
        // Runs the clock for so many seconds at the current rate, then updates both things once.
        // Multiplying gs by hz / 60 makes rates comparable: full speed is a gs of 2 at 30 Hz and 1
        // at 60 Hz, and both come out as 1.
        const auto after = [&](double seconds) {
            for (int step = 0; step < std::lround(seconds * hz); ++step) speed.step();
            gs_step(thing), gs_step_driven(friend_of_all);
            return std::pair{thing.gs * hz / 60, friend_of_all.gs * hz / 60};
        };
        // Drops the hold that the round with the previous rate ended in.
        speed = {};
        speed.set_hz(hz);
        // The 60 is counted in sixtieths of a second, whatever the rate: the hold is still on
        // after 0.9 seconds and is over at 1.3.
        speed.hold(0.1, 60);
        const auto [held, held_player] = after(0.9);
        EXPECT_NEAR(held, 0.1, 1e-9) << hz;
        EXPECT_NEAR(held_player, 0.1, 1e-9) << hz;
        const auto [eases, free_player] = after(0.4);
        EXPECT_NEAR(eases, 0.5, 0.05) << hz;
        EXPECT_NEAR(free_player, 1, 1e-9) << hz;
        EXPECT_NEAR(after(2).first, 1, 0.03) << hz;
        gs_step_driven(thing);
        speed.hold(0.1, 60, false);
        EXPECT_NEAR(after(0.5).second, 1, 1e-9) << "their keys do at once what they mean";
        // after() has just updated this thing by gs_step. Going through the players' function
        // instead changes nothing, because what exempts from the hold is the player number, and
        // this thing was given none.
        gs_step_driven(thing);
        EXPECT_NEAR(thing.gs * hz / 60, 0.1, 1e-9) << "others are no players";
    }
}

// Cars drive in the middle of a street, round its bends and to its ends. Pavements are for people.
TEST_F(World, CarriagewaysFollowTheRoad) {
    struct {
        // 2 leads both ways, 1 right or down, -1 left or up, and 0 nowhere on that axis. So {1, 1}
        // is a bend that joins the middle to the right and the lower place.
        int across, down;  // where the road of the cell leads
        const char* map;   // of nine places there, row by row
    } const roads[] = {{2, 0, "...###..."},  {0, 2, ".#..#..#."}, {2, 2, ".#.###.#."}, {1, 1, "....##.#."},
                       {-1, 1, "...##..#."}, {1, 0, "....##..."}, {0, -1, ".#..#...."}};
    Cell& cell = world_grid().at(10, 12);
    EXPECT_FALSE(on_carriageway(cell_pos(10), cell_pos(12))) << "no road";
    // Any number from 0 up makes the cell a road; below 0 there is none.
    cell.roadSpr = 0;
    for (const auto& road : roads) {
        cell.roadH = static_cast<signed char>(road.across);
        cell.roadV = static_cast<signed char>(road.down);
        std::string map;
        for (const double y : {-106, 0, 106})
            for (const double x : {-106, 0, 106})
                map += on_carriageway(cell_pos(10) + x, cell_pos(12) + y) ? '#' : '.';
        EXPECT_EQ(map, road.map) << road.across << ", " << road.down;
        // Index 4 is the middle of the map, so right is 5, left 3, down 7 and up 1. For {1, 1}
        // only 5 and 7 are '#', and road_leads must agree.
        for (const auto& [right, down] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})  // what is drawn, too
            EXPECT_EQ(road_leads(cell, right, down), map[4 + right + 3 * down] == '#')
                << right << ", " << down;
    }
}

TEST_F(World, IsClosedBeyondItsBorderAndGoesOnAsItWas) {
    WorldGrid& grid = world_grid();
    const int last = grid.gridSz - 1;
    const SpawnRule somebody{};
    for (const auto& [i, j, di, dj] :
         {std::tuple{0, 9, -1, 0}, {last, 9, 1, 0}, {9, 0, 0, -1}, {9, last, 0, 1}}) {
        grid.at(i, j) = {
            .biomeSpawn = &somebody, .roadSpr = 1, .roadH = 2, .path = 1, .floorEf = FloorEf::asphalt};
        // The border cell itself is open, so the block found beyond it can't have been copied from
        // here.
        grid.at(i, j).block = false;
        // Three cells out, the look still gives the floor of the nearest border cell, but none of
        // its road, path or spawn rule.
        const Cell beyond = grid.look(i + 3 * di, j + 3 * dj);
        EXPECT_TRUE(beyond.block);
        EXPECT_EQ(beyond.floorEf, FloorEf::asphalt);
        EXPECT_FALSE(beyond.biomeSpawn || beyond.roadSpr >= 0 || beyond.path || beyond.roadH)
            << i << ", " << j;
        EXPECT_TRUE(grid.inside(i, j));
        EXPECT_FALSE(grid.inside(i + di, j + dj));
        EXPECT_EQ(gget_road(i, j), 1);
        EXPECT_EQ(gget_road(i + di, j + dj), -1);
        EXPECT_FALSE(gget_floor(i + di, j + dj));
    }
}

TEST_F(World, TheNearestRoadIsFound) {
    WorldGrid& grid = world_grid();
    for (const CellIndex at : {CellIndex{10, 10}, {17, 10}, {12, 13}}) grid.at(at.i, at.j).roadSpr = 0;
    // The number of cells is no radius: with 4, the road three cells right of (14, 10) is missed.
    // With 9, a road four cells up is found from (12, 17), but one four cells to the right is not
    // found from (6, 10). {-1, -1} means no road.
    struct {
        int i, j, cells;
        CellIndex road;
    } const cases[] = {{13, 10, 8, {10, 10}}, {14, 10, 8, {17, 10}}, {13, 11, 8, {12, 13}},
                       {6, 10, 9, {-1, -1}},  {14, 10, 4, {-1, -1}}, {12, 17, 9, {12, 13}}};
    for (const auto& one : cases)
        EXPECT_EQ(get_nearest_road(cell_pos(one.i) + 100, cell_pos(one.j) - 100, one.cells), one.road)
            << one.i << ", " << one.j;
}

// What stands in something solid is put beside it, on the side where it is least far.
TEST_F(World, ThingsArePutBesideWhatIsInTheirWay) {
    objAllPar& house = box({3000, 3000}, 100);
    // Gives how far the move has shifted a fresh box, and destroys the box so that it can't stand
    // in the way of the next one.
    const auto moved = [](Vec2 at, auto move) {
        Box& thing = box(at, 10);
        move(thing);
        const double way = point_distance(at, thing.position());
        instance_destroy(thing);
        return way;
    };
    const auto rest = [&](PassesThrough passes = {}) {
        return moved({3040, 3000}, [&](Box& thing) { move_outside(thing, 30, 16, 4, passes); });
    };
    const auto bump = [&](PassesThrough passes = {}) {
        return moved({3040, 3000}, [&](Box& thing) { move_outside_ev(thing, house, 30, 16, 3, passes); });
    };
    // The house ends at 3050 and the thing is 5 wide to each side, so from 3040 it must go at
    // least 15 to the right, against 95 to the left. The tolerance allows 15 to 19, as the search
    // may overshoot a little.
    EXPECT_NEAR(rest(), 17, 2);
    EXPECT_NEAR(bump(), 17, 2);
    house.typePar = TypePar::creature;
    EXPECT_NEAR(rest(), 17, 2);
    // Passing through needs both the house to be a creature and the caller to ask for it; the line
    // before shows that the type alone changes nothing.
    EXPECT_EQ(rest({.creatures = true}), 0);
    EXPECT_EQ(bump({.creatures = true}), 0);
    house.typeCollision = false;
    EXPECT_EQ(rest(), 0);
    EXPECT_EQ(bump(), 0);

    // Only (3, 4) is marked, so the second creation, at (4, 3), would fail if row and column were
    // mixed up.
    world_grid().at(3, 4).clear = true;
    EXPECT_FALSE(instance_create_clear<Box>(cell_pos(3), cell_pos(4)));
    EXPECT_TRUE(instance_create_clear<Box>(cell_pos(4), cell_pos(3)));
    // With y growing downwards, a turn by 90 takes right to up and down to right: (10, 5) becomes
    // (5, -10).
    const Vec2 roof = rot_cord(10, 5, 90);
    EXPECT_NEAR(roof.x, 5, 1e-9);
    EXPECT_NEAR(roof.y, -10, 1e-9);
}

TEST_F(World, OnlyWhatReachesAsHighIsMet) {
    GameObject &mover = box({100, 100}, 10), &other = box({200, 100}, 10);
    // What counts is whether an end of the mover lies within the other's span. 0 to 6 meets 5 to 9
    // because 6 is inside, but 0 to 20 does not, as it sticks out at both ends. Swapping the two
    // can therefore change the answer.
    struct {
        double z, height, other_z, other_height;
        bool meet;
    } const cases[] = {{0, 4, 0, 4, true}, {5, 4, 0, 4, false}, {0, 4, 5, 4, false},  {3, 4, 0, 4, true},
                       {0, 6, 5, 4, true}, {2, 1, 0, 9, true},  {0, 20, 5, 4, false}, {12, 4, 0, 9, false}};
    for (const auto& one : cases) {
        mover.z = one.z, mover.zheight = one.height;
        other.z = one.other_z, other.zheight = one.other_height;
        EXPECT_EQ(height_check(mover, other), one.meet) << one.z << ", " << one.other_z;
    }
}

TEST_F(World, PlayersAreHeldNoLongerThanSomebodySaysSo) {
    for (int i = 0; i < 5; ++i) {
        // A hold outlasts one step but not three, so whoever holds a player has to say so again in
        // every step.
        hold_player(0);
        EXPECT_TRUE(is_held(0));
        game_step();
        EXPECT_TRUE(is_held(0));
    }
    game_step(), game_step();
    EXPECT_FALSE(is_held(0));

    players().count = 3;
    // Slots 0 and 2 sit in the lorry and slot 1 elsewhere. As lorry.player names slot 2, it comes
    // before 0 despite the order of slots.
    Box& lorry = box({500, 500}, 10);
    lorry.player = 2;
    for (const int slot : {0, 2}) players()[slot].obj = lorry;
    players()[1].obj = box({600, 500}, 10);
    EXPECT_EQ(players_in(lorry), (std::vector{2, 0})) << "who steers comes first";
    // The players are shared too, and TearDown resets only the speed.
    players() = {};
}

TEST_F(World, WhatIsFoundIsCountedAndLeavesTheMaps) {
    Objectives all;
    all.totPearl = {{1000, 1000}, {5000, 1000}};
    all.totCrystal.resize(3), all.totHiddenPack.resize(4), all.totDig.resize(5), all.totBase.resize(9);
    all.count();
    const auto shown = [&all] {
        std::string text;
        for (const Objective& row : all.totOb)
            text += std::to_string(row.done) + '/' + std::to_string(row.total) + ' ';
        return text;
    };
    // Nine bases exist but only three are asked for.
    EXPECT_EQ(shown(), "0/2 0/3 0/4 0/5 0/3 ");
    EXPECT_TRUE(all.is_near_nest({1800, 1000}));
    EXPECT_FALSE(all.is_near_nest({2000, 1000}));
    // With a list and an index the find also leaves the list, which is why this nest is no longer
    // near below. With -1, or without a list, it is only counted.
    all.find(Objectives::pearls, all.totPearl, 0);
    all.find(Objectives::crystals, all.totCrystal, -1);  // a visitor has brought it
    // Five finds against a total of three: the count stops at 3.
    for (int base = 0; base < 5; ++base) all.find(Objectives::bases);
    EXPECT_EQ(shown(), "1/2 1/3 0/4 0/5 3/3 ");
    EXPECT_TRUE(all.bases_to_take().empty()) << "the others aren't asked for";
    EXPECT_FALSE(all.is_near_nest({1000, 1000}));
    EXPECT_TRUE(all.is_near_nest({5000, 1000}));
    // What is still missing after the finds above, such as 3 - 1 = 2 crystals. The bases are full
    // already, so the last dig area completes all.
    for (const auto& [row, left] : {std::pair{Objectives::pearls, 1},
                                    {Objectives::crystals, 2},
                                    {Objectives::hidden_packages, 4},
                                    {Objectives::dig_areas, 5}})
        for (int i = 0; i < left; ++i) {
            EXPECT_FALSE(all.is_complete());
            all.find(row);
        }
    EXPECT_TRUE(all.is_complete());
    EXPECT_TRUE(all.found.empty()) << "all counters tell that they are full";
}

TEST_F(World, ANoiseThatIsRepeatedGrowsQuietUntilItRests) {
    Repeated crashes;
    // Asking for the gain counts as making the noise, so after(0) is a repetition within the same
    // step.
    const auto after = [&crashes](int steps) {
        while (steps-- > 0) game_step();
        return crashes.gain();
    };
    EXPECT_EQ(after(0), 1);
    EXPECT_NEAR(after(0), 0.6, 1e-9);
    for (int i = 0; i < 20; ++i) EXPECT_GT(after(0), 0.1) << "but not silent";
    // A rest of 60 steps brings back only part of the loudness, and this call counts as a noise
    // again. The 120 steps that follow are enough for all of it.
    EXPECT_NEAR(after(60), 0.36, 0.05);
    EXPECT_EQ(after(120), 1);
}
