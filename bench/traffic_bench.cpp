// A step at a crossing, with so much traffic around. Parked cars and people are the same in all rows.
#include <benchmark/benchmark.h>

#include "effects/camera.h"
#include "engine/game_loop.h"
#include "played_game.h"
#include "vehicles/car.h"
#include "vehicles/traffic.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

void traffic_step(benchmark::State& state) {
    load_whole_game();
    random_fix(3);
    session().fastStart = true;
    start_game("world");
    do game_step();
    while (!game_flow().ready);
    camera()->x = camera()->y = cell_pos(world_grid().midGrid);
    game_flow().watched = true;  // nobody arrives to play
    traffic().civCarMax = static_cast<int>(state.range(0));
    for (int i = 0; i < 1500; ++i) game_step();
    double driving = 0, standing = 0;
    for (auto _ : state) {
        game_step();
        for (const objCarParent& car : instances<objCarParent>())
            driving += car.ai, standing += car.ai && car.spd < 0.3;
    }
    state.counters["standing"] = standing / static_cast<double>(state.iterations());
    state.counters["cars"] = driving / static_cast<double>(state.iterations());
}
BENCHMARK(traffic_step)->Arg(0)->Arg(10)->Arg(40)->Unit(benchmark::kMillisecond)->Iterations(3000);

}  // namespace
