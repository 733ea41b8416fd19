#include "making/generation/carver.h"

#include <algorithm>

#include "engine/collision.h"
#include "engine/log.h"
#include "making/generation/road_joints.h"
#include "ship/portal.h"

namespace {

int wrap_dir(int dir) { return ((dir % 360) + 360) % 360; }

// A path never turns back towards its start: it goes its base direction or to one side of it.
std::array<int, 3> headings(int base_dir) {
    return {wrap_dir(base_dir + 90), wrap_dir(base_dir), wrap_dir(base_dir - 90)};
}

bool is_road(CellIndex at) { return gget_road(at.i, at.j) > 0; }

// Would the way on lie right beside another road? Neighbouring road cells are joined, so the two would look
// like a ladder.
bool runs_beside_road(CellIndex at, int dir) {
    const CellIndex next = ahead(at, dir);
    const auto flanked = [&](int side) { return is_road(ahead(at, side)) && is_road(ahead(next, side)); };
    return !is_road(next) && (flanked(dir + 90) || flanked(dir - 90));
}

// Another way on that does not.
std::optional<int> way_around(CellIndex at, int dir, int base_dir) {
    return draw_dir(headings(base_dir),
                    [&](int to) { return to != wrap_dir(dir + 180) && !runs_beside_road(at, to); });
}

}  // namespace

// ---- Biomes

void Carver::open_area(const Biome* biome) {
    std::vector<Area>& areas = generation().areaInfo;
    area = static_cast<int>(areas.size());
    areas.push_back({.biome = biome});
}

void Carver::change_biome(PathKind kind, bool landed) {
    const BiomeRun* previous = run;
    do run = &runs[irandom(runs.size() - 1.0)];
    while (run == previous || run->banned == kind || (run->no_landing && landed));
    fuel = run->length();
    open_area(run->biome);
}

// Whoever fills the land beyond a biome's reach does so until the biome is back.
const Biome* Carver::filler() {
    for (int draw = 0; !filling && draw < 100; ++draw) {
        const BiomeRun& drawn = runs[irandom(runs.size() - 1.0)];
        if (drawn.filler) filling = drawn.biome;
    }
    return filling ? filling : run->biome;
}

// ---- Cells

void Carver::start_step() {
    reached = 0;
    beyond = false;
}

void Carver::claim(CellIndex at, PathKind kind, bool road, int no) {
    if (road)
        beyond = false;
    else if (reached > run->reach())
        beyond = true;
    if (beyond && !run->filled) return;

    WorldGrid& grid = world_grid();
    Cell& cell = grid.at(at.i, at.j);
    cell.no = static_cast<short>(no);
    cell.block = cell.water = false;
    cell.col = generation().floorCol;
    if (beyond) {
        cell.biome = filler();
    } else {
        filling = nullptr;
        cell.biome = run->biome;
        if (Area& here = generation().areaInfo[area]; here.biome == run->biome) {
            cell.myArea = static_cast<short>(area);
            here.cells.push_back(at);
        }
    }
    grid.area.push_back(at);
    if (kind == PathKind::main) grid.mainArea.push_back(at);
    if (!road) return;

    fuel -= 1;
    (kind == PathKind::main ? grid.mainPath : grid.sidePath).push_back(at);
    cell.path = kind == PathKind::main ? 1 : 2;
    grid.road.push_back(at);
}

// Land grows out of the road until it would touch other land: one cell of sea stays between them.
void Carver::widen(CellIndex centre, int dir, int thickness, Flanks flanks, int no, PathKind kind) {
    constexpr int off_road = 3;  // from here on every cell is quiet enough to hide something
    const WorldGrid& grid = world_grid();
    std::vector<SidestepEnd>& ends = generation().sidestepEnd;
    if (run->always_thick) thickness = run->thickness();

    struct Flank {
        int dir;
        bool open;
        CellIndex last;
    } both[] = {{dir + 90, flanks != Flanks::right, centre}, {dir - 90, flanks != Flanks::left, centre}};
    for (int distance = 1; distance <= thickness; ++distance)
        for (Flank& flank : both) {
            if (!flank.open) continue;
            const CellIndex cell = ahead(centre, flank.dir, distance), next = ahead(cell, flank.dir);
            if (!grid.inside(next.i, next.j)) continue;
            if (!grid.at(cell.i, cell.j).block || !grid.at(next.i, next.j).block) {
                ends.push_back({flank.last, distance});
                flank.open = false;
                continue;
            }
            const bool left = &flank == both;  // counts itself already, so both sides reach equally far
            reached += left;
            claim(cell, kind, false, no);
            reached += !left;
            if (distance >= off_road) ends.push_back({cell, distance});
            flank.last = cell;
        }
}

// ---- Paths

void Carver::main_path(CellIndex start, int steps, int base_dir, const PathStyle& style) {
    const WorldGrid& grid = world_grid();
    run = &runs[0];
    fuel = run->length();
    open_area(nullptr);

    CellIndex at = start;
    int dir = wrap_dir(base_dir), thickness = style.thickness, last_drawn = 0;
    int to_turn = 5, to_side = style.sideEvery();
    Flanks flanks = choose(Flanks::left, Flanks::right, Flanks::both);
    bool at_edge = false, landed = false;
    for (int step = 0; step < steps; ++step) {
        start_step();
        widen(at, dir, thickness, flanks, step, PathKind::main);

        if (--to_turn <= 0) {
            thickness = last_drawn == style.thickness ? run->thickness() : style.thickness;
            last_drawn = thickness;
            flanks = Flanks::both;
            to_turn = style.turn();
            dir =
                *draw_dir(headings(base_dir), [&](int to) { return to != dir && to != wrap_dir(dir + 180); });
        }

        if (at_edge) {
            const std::optional<CellIndex> goal = landing(at, dir);
            if (!goal) {
                show_debug_message("A main path ends early: no free ground to go on");
                return;
            }
            gen_transport_cell(at, *goal);
            claim(at, PathKind::main, true, step);
            at = *goal;
            change_biome(PathKind::main, true);
            claim(at, PathKind::main, true, step);
            at_edge = false;
            landed = true;
        } else {
            if (!landed) claim(at, PathKind::main, true, step);
            landed = false;
            if (step > 0 && runs_beside_road(at, dir)) dir = way_around(at, dir, base_dir).value_or(dir);
            const CellIndex next = ahead(at, dir);
            at_edge = !grid.inside(next.i, next.j);
            if (!at_edge) at = next;
        }

        if (--to_side <= 0) {
            const int side_dir = dir + choose(90, -90);
            if (!gcheck_thickline_for_floor_pid(at.i, at.j, side_dir, 5, 3, step, 5) &&
                !runs_beside_road(at, side_dir))
                side_path(at, style.sideLength(), side_dir, style, step);
            to_side = style.sideEvery();
        }
        if (fuel <= 0) change_biome(PathKind::main, false);
    }
}

// Where a path that has reached the edge of the world goes on: the nearest free ground, searched in circles.
std::optional<CellIndex> Carver::landing(CellIndex from, int& dir) const {
    constexpr int free = 5;  // cells around it
    const int last = world_grid().gridSz - 1;
    for (int radius = 5; radius < 205; ++radius) {
        double angle = choose(0, 90, 180, 270);
        const double turn = choose(22.5, -22.5);
        for (int i = 0; i < 16; ++i, angle += turn) {
            const Vec2 away = polar(radius, angle);
            const CellIndex at{static_cast<int>(clamp(std::floor(from.i + away.x), 0, last)),
                               static_cast<int>(clamp(std::floor(from.j + away.y), 0, last))};
            if (gcheck_rect_for_floor(at.i - free, at.j - free, at.i + free, at.j + free)) continue;
            dir = wrap_dir(static_cast<int>(round_even(angle / 90)) * 90);
            return at;
        }
    }
    return {};
}

// `no` is the step of the main path where it branches off.
void Carver::side_path(CellIndex at, int steps, int base_dir, const PathStyle& style, int no) {
    const WorldGrid& grid = world_grid();
    open_area(nullptr);
    int dir = wrap_dir(base_dir), thickness = 0, to_turn = 5;
    Flanks flanks = choose(Flanks::left, Flanks::right, Flanks::both);
    CellIndex last = at;
    for (int step = 0; step < steps; ++step) {
        last = at;
        start_step();
        const bool on_main_path = grid.at(at.i, at.j).path == 1;
        if (!on_main_path) widen(at, dir, thickness, flanks, no, PathKind::side);

        if (--to_turn <= 0) {
            thickness = thickness == style.thickness ? style.sideThickness() : style.thickness;
            flanks = Flanks::both;
            to_turn = style.turn();
            const int back = wrap_dir(dir + 180);
            const auto is_free = [&](int to) {
                return to != back && !gcheck_thickline_for_floor_pid(at.i, at.j, to, to_turn + 1, 4, no, 10);
            };
            // Best a free turn, else free ground straight on, else through whatever lies there.
            const auto ways = headings(base_dir);
            std::optional<int> to = draw_dir(ways, [&](int way) { return way != dir && is_free(way); });
            if (!to) to = draw_dir(ways, is_free);
            dir = to ? *to : ways[irandom(2)];
        }

        if (!on_main_path) claim(at, PathKind::side, true, no);
        if (runs_beside_road(at, dir)) {
            const std::optional<int> around = way_around(at, dir, base_dir);
            if (!around) break;  // it leads into that road
            dir = *around;
        }
        const CellIndex next = ahead(at, dir);
        at = {std::clamp(next.i, 0, grid.gridSz - 1), std::clamp(next.j, 0, grid.gridSz - 1)};
        if (fuel <= 0) change_biome(PathKind::side, false);
    }
    generation().gridEnd.push_back(last);
}

// Removes what stands across the way between two cells of a road, like the fences of districts.
static void clear_way(CellIndex from, CellIndex to) {
    constexpr double side = 70;  // lamps and hydrants stand further out
    const double x1 = cell_pos(std::min(from.i, to.i)), x2 = cell_pos(std::max(from.i, to.i));
    const double y1 = cell_pos(std::min(from.j, to.j)), y2 = cell_pos(std::max(from.j, to.j));
    const double wide = from.i == to.i ? side : 0, high = from.j == to.j ? side : 0;
    for (objAllPar& thing :
         collision_rectangle_list<objAllPar>(x1 - wide, y1 - high, x2 + wide, y2 + high, {.exact = true}))
        if (thing.creationClear) instance_destroy(thing);
}

void clear_path(const std::vector<CellIndex>& path) {
    for (std::size_t n = 1; n < path.size(); ++n) {
        const CellIndex from = path[n - 1], to = path[n];
        const int apart = std::abs(from.i - to.i) + std::abs(from.j - to.j);
        // A side path has no cell of its own where it crosses a main road.
        const bool crosses = apart == 2 && (from.i == to.i || from.j == to.j) &&
                             is_road({(from.i + to.i) / 2, (from.j + to.j) / 2});
        if (apart == 1 || crosses) clear_way(from, to);  // else another path begins
    }
}

void join_dead_ends() {
    for (const CellIndex at : world_grid().road) {
        std::optional<CellIndex> shut;
        int open = 0;
        for (const int dir : {0, 90, 180, 270}) {
            const CellIndex next = ahead(at, dir);
            if (!is_road(next)) continue;
            if (joint_is_cut(at, next))
                shut = next;
            else
                ++open;
        }
        if (open < 2 && shut) clear_way(at, *shut);
    }
}
