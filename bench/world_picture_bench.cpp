// What the picture of the world costs, at fixed places of one world: draw calls, changes of the target,
// vertices and allocations of each picture. docs/benchmarks.md tells how to time our own work without the
// painting.
#include <benchmark/benchmark.h>

#include "count_allocations.h"
#include "effects/camera.h"
#include "engine/activation.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/graphics.h"
#include "engine/instance.h"
#include "engine/sprite_data.h"
#include "engine/view.h"
#include "making/biomes/biomes.h"
#include "played_game.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

// The first scene pays for loading; later ones find graphics and world ready and return at once,
// so all of them picture the same world. The fixed random numbers come before start_game, so that
// they rule its making.
void enter_world() {
    if (graphics_running() && game_flow().ready) return;
    load_whole_game();
    if (!graphics_running()) graphics_start_hidden(program_data_folder());
    reckon_painting();
    random_fix(1);
    start_game("world");
    while (!game_flow().ready) game_step();
    for (int i = 0; i < 20; ++i) game_step();
}

// The road cell of the district that has most things around it.
Vec2 busiest_street(const Biome& district) {
    const WorldGrid& grid = world_grid();
    // Things counted per cell in one flat list: cell (i, j) lies at i * gridSz + j. Things outside
    // the grid are left out, as their index would be wrong.
    std::vector<int> things(static_cast<std::size_t>(grid.gridSz * grid.gridSz));
    for (const objAllPar& thing : instances_all<objAllPar>()) {
        const int i = pos_cell(thing.x), j = pos_cell(thing.y);
        if (grid.inside(i, j)) ++things[static_cast<std::size_t>(i * grid.gridSz + j)];
    }
    Vec2 best;
    int most = -1;
    for (const auto [i, j] : grid.road) {
        // Two cells of margin keep the 5 by 5 block below inside the grid, and so each index
        // valid.
        if (grid.at(i, j).biome != &district || !grid.inside(i - 2, j - 2) || !grid.inside(i + 2, j + 2))
            continue;
        int near = 0;
        for (int a = i - 2; a <= i + 2; ++a)
            for (int b = j - 2; b <= j + 2; ++b)
                near += things[static_cast<std::size_t>(a * grid.gridSz + b)];
        // Strictly more, so the first of equal cells wins and the place stays fixed. Starting from
        // -1 lets even an empty street be chosen.
        if (near > most) most = near, best = {cell_pos(i), cell_pos(j)};
    }
    return best;
}

void world_picture(benchmark::State& state, const Biome& district, double zoom, double hour) {
    enter_world();
    DayClock& clock = day_clock();
    clock._hour = hour;
    // No hour equals -1, so the step that follows sees an hour different from the previous one.
    clock._hourprev = -1;
    game_step();
    const Vec2 place = busiest_street(district);
    camera_set_view_size(gui_width * zoom, gui_height * zoom);
    camera_set_view_pos(place.x - gui_width * zoom / 2, place.y - gui_height * zoom / 2);
    std::vector<Ref<Instance>> running;  // the game itself and its eye
    for (const Instance& one : instances_all<Instance>())
        if (one.object_name() == "objMain" || one.object_name() == "objCamera") running.push_back(one);
    // Grown from a single point, the square reaches half the view's width plus 768 units to each
    // side. It therefore widens with the zoom.
    activate_region(Rect{place.x, place.y, place.x, place.y}.grown(gui_width * zoom / 2 + 768), running);
    // Pictures drawn before counting, so that what is set up at the first drawing does not weigh
    // on the average.
    for (int i = 0; i < 3; ++i) game_draw();

    const long before = allocation_count();
    for (auto _ : state) game_draw();
    const auto pictures = static_cast<double>(state.iterations());
    // Allocations are a difference over the whole loop and so are divided by the pictures. The
    // draw counters below are taken as they stand after the last one.
    state.counters["allocations"] = static_cast<double>(allocation_count() - before) / pictures;
    state.counters["calls"] = draw_counters().draw_calls;
    state.counters["targets"] = draw_counters().target_changes;
    state.counters["vertices"] = draw_counters().vertices;
    // One gui-sized screen is the unit: painted = 2 means twice its area, at any zoom.
    constexpr double screen = gui_width * gui_height;
    state.counters["painted"] = draw_counters().painted / screen;
    state.counters["cleared"] = draw_counters().cleared / screen;
    state.counters["MB"] = draw_counters().megabytes;
}

constexpr double noon = 11, midnight = 0;
// The arguments after the name go to world_picture as district, zoom and hour.
#define SCENE(name, ...) \
    BENCHMARK_CAPTURE(world_picture, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)->Iterations(10)
SCENE(city, bio_city, 1, noon);
SCENE(city_at_night, bio_city, 1, midnight);
SCENE(city_from_above, bio_city, 4, noon);
SCENE(forest, bio_forest, 1, noon);

}  // namespace
