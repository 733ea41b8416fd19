/*
 * Makes a world or the home base in two halves that share the session, the grid and the generation
 * record. First gen_world or gen_base lays a grid of closed cells, and gen_world goes on to load a
 * level or to carve, paint and join a new one. gen_final2 follows when the placed things stand,
 * and adds shores, roads, ground meshes and the map. In both halves an empty session().loadLv
 * means a new level, so the name has to last until gen_final2 clears it.
 */
#include "making/generation/world.h"

#include <chrono>

#include "economy/base/rooms.h"
#include "effects/camera.h"
#include "effects/ground_meshes.h"
#include "enemies/strongholds.h"
#include "engine/log.h"
#include "environment/tree.h"
#include "making/biomes/cell_frame.h"
#include "making/biomes/landmarks.h"
#include "making/biomes/street_marks.h"
#include "making/generation/carver.h"
#include "making/generation/collectibles.h"
#include "making/generation/districts.h"
#include "making/generation/forest_map.h"
#include "making/generation/gates.h"
#include "making/generation/road_joints.h"
#include "making/generation/shores.h"
#include "making/level_save.h"
#include "making/yard.h"
#include "picture/world_map.h"
#include "quests/races.h"
#include "sounds/environment.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/objectives.h"
#include "world/weather.h"

namespace {

// Tells developers how long each part took.
class Stopwatch {
public:
    void lap(std::string what) {
        const auto now = Clock::now();
        const std::chrono::duration<double, std::milli> taken = now - start;
        show_debug_message(what + ": " + string(taken.count()));
        // The next lap starts at the time read above, before the message, so showing the message
        // counts towards the next part.
        start = now;
    }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point start = Clock::now();
};

// All chance in the making of a world comes from its number.
void fix_chance() { random_set_seed(session().inYard ? 0 : session().lvSeed); }

// Every cell alike and closed, to be changed by what follows.
void clear_grid(int size, const Cell& cell) {
    WorldGrid& grid = world_grid();
    grid.resize(size);
    grid.pathGrid = mp_grid_create(0, 0, size, size, 256, 256);
    for (int j = 0; j < size; ++j)
        for (int i = 0; i < size; ++i) {
            // Blocks the cell for path finding; lay_roads opens the road cells again.
            mp_grid_add_cell(grid.pathGrid, i, j);
            Cell& here = grid.at(i, j) = cell;
            // In gen_world these two choices for each cell, 45000 on a grid of 150 by 150, come
            // out of the seeded chance first. Adding or dropping one changes the world that a
            // given number stands for.
            here.xs = static_cast<signed char>(choose(1, -1));
            here.ys = static_cast<signed char>(choose(1, -1));
        }
}

void paint_cells() {
    const int size = world_grid().gridSz;
    for (int j = 0; j < size; ++j)
        for (int i = 0; i < size; ++i) {
            const CellFrame at(i, j);
            at.biome.paint(at);
        }
    // After the loop, so that both find the whole grid painted.
    even_out_roads();
    lay_border_decals();
}

std::vector<RoadPiece> lay_roads(bool as_saved) {
    std::vector<RoadPiece> pieces;
    for (const CellIndex at : world_grid().road) {
        pieces.push_back(road_tile(at.i, at.j, as_saved));
        // Opens the cell for path finding. The far edge lies 255 on and not 256, so cell 3 covers
        // 768 to 1023 and the cell beside it stays as it was.
        mp_grid_clear_rectangle(world_grid().pathGrid, at.i * 256, at.j * 256, at.i * 256 + 255,
                                at.j * 256 + 255);
    }
    return pieces;
}

}  // namespace

void gen_world() {
    Stopwatch watch;
    randomize();
    // randomize above gives irandom a new start, so a number that nobody asked for differs from
    // run to run; a wanted one is taken once and then forgotten.
    session().lvSeed = session().lvSeedWanted ? *session().lvSeedWanted : irandom(999999999);
    session().lvSeedWanted.reset();
    fix_chance();
    show_debug_message(std::to_string(session().lvSeed));
    generation() = {};
    clear_grid(
        150,
        {.biome = &bio_ocean, .amb = snd::amb_default, .ambN = snd::amb_default, .ambR = snd::rain_open});
    watch.lap("gen_world gridloop");

    draw_world_colours();
    // Needs the closed grid from above, as load_all compares the level's size with it. A failed
    // load clears the name, so the tests of loadLv below and in gen_final2 treat the world as a
    // new one.
    if (session().loadLv.empty() || !load_all()) {
        session().loadLv.clear();
        objectives() = {};
        if (session().inYard) {
            lay_out_yard();
        } else {
            carve_forest_map();
            even_out_districts();
            watch.lap("gen main path");
            paint_cells();
            clear_doorways();
        }
    }
    watch.lap("gen paint");

    if (session().loadLv.empty()) {
        clear_path(world_grid().sidePath);
        clear_path(world_grid().mainPath);
        join_dead_ends();
        if (!session().inYard) open_gates();
    }
    watch.lap("gen_final");
}

// A dark cave of closed cells, of which the rooms will be dug out.
void gen_base() {
    Generation& world = generation();
    world.floorCol = make_colour_rgb(100, 50, 20);
    clear_grid(50, {.amb = snd::amb_default,
                    .ambN = snd::amb_default,
                    .ambR = snd::rain_soft,
                    .col = world.floorCol,
                    .overCol = make_colour_rgb(50, 20, 10),
                    .spr = 0,
                    .no = 0,
                    .water = false});
    const double middle = cell_pos(world_grid().midGrid);
    if (objCamera* eye = camera()) eye->x = eye->y = middle;
    weather().cloud = weather().noCloud = 0;  // and none will come

    DayClock& light = day_clock();
    light.elight = {0.5, 0.3, 0.2, 0.3};
    light.edark = {0, 0, 0, 0.3};
    light.darkAm = light.darkAmG = 0;
    light.darkCol = c_black;
    light.ambCol = make_colour_rgb(64, 38, 25);
}

void gen_final2() {
    Stopwatch watch;
    const bool is_world = game_flow().gameMode == GameMode::world, is_new = session().loadLv.empty();
    if (is_world) fix_chance();  // what happened since the first half does not count
    if (is_new && is_world) place_collectibles();
    if (is_new && !is_world) lay_out_base();
    gen_shores();

    const std::vector<CellIndex>& roads = world_grid().road;
    std::vector<RoadPiece> pieces = lay_roads(!is_new);
    if (is_new && is_world) lay_street_marks();
    // Every fifth road cell from index 5 on: 12 cells give 5 and 10, and five or fewer give none.
    if (is_world)
        for (std::size_t n = 5; n < roads.size(); n += 5) q_load_races(roads[n].i, roads[n].j);
    watch.lap("PREPARE QUESTS");
    std::vector<Vec2> trees;
    for (const objTreeTop& tree : instances_all<objTreeTop>()) trees.push_back(tree.position());
    build_ground_meshes(std::move(pieces), trees);
    watch.lap("DRAW WORLD BUFFER");
    paint_world_map();
    watch.lap("CREATE MINIMAP");

    if (is_new && is_world) {
        objectives().totBase = find_bases();
        objectives().count();
    }
    session().loadLv.clear();
    if (is_world) random_set_seed(session().lvSeed);  // the same play, however much chance its making took
    game_flow().ready = true;
}
