// What must hold in every world, whatever its seed.
#include <gtest/gtest.h>

#include "whole_game.h"
#include "world/game_flow.h"
#include "world/generation/generation.h"

namespace {

void make_world(int seed) {
    load_whole_game();
    lvSeedWanted = seed;
    start_game("world");
    do game_step();
    while (!game_flow().ready);
}

}  // namespace

TEST(Generation, EveryWorldIsSound) {
    for (int seed = 0; seed < 100; ++seed) {
        SCOPED_TRACE(seed);
        make_world(seed);
        EXPECT_GT(world_grid().road.size(), 100u);
    }
}
