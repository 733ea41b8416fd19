// How long players look at a black screen before a new world is ready: 20 worlds, one after the other.
#include <benchmark/benchmark.h>

#include "engine/game_loop.h"
#include "engine/instance.h"
#include "played_game.h"
#include "world/game_flow.h"
#include "world/generation.h"

namespace {

void new_world(benchmark::State& state) {
    load_whole_game();
    int seed = 0;
    for (auto _ : state) {
        session().lvSeedWanted = ++seed;
        start_game("world");
        do game_step();
        while (!game_flow().ready);
    }
    state.counters["things"] = all_instances().count();
}
BENCHMARK(new_world)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
