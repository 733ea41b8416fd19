// What must hold in every world, whatever its seed.
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/room.h"
#include "game/types.h"
#include "world/generation/generation.h"

namespace {

void make_world(int seed) {
    static const RoomId room = [] {
        register_types();
        return add_room("generation_test", {.width = 150 * 256, .height = 150 * 256});
    }();
    room_goto(room);
    frame_update();
    lvSeedWanted = seed;
    gen_world();
    frame_update();
    frame_update();
    gen_final2();
}

}  // namespace

TEST(Generation, EveryWorldIsSound) {
    for (int seed = 0; seed < 100; ++seed) {
        SCOPED_TRACE(seed);
        make_world(seed);
        EXPECT_GT(world_grid().road.size(), 100u);
    }
}
