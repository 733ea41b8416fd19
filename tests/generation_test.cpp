// What must hold in every world, whatever its seed.
#include <gtest/gtest.h>

#include "world/biomes/biomes.h"
#include "world/generation/generation.h"

TEST(Generation, Probe) {
    for (int seed = 0; seed < 200; ++seed) {
        lvSeedWanted = seed;
        generation() = {};
        gen_world();
        EXPECT_GT(world_grid().road.size(), 100u);
    }
}
