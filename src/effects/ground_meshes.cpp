#include "effects/ground_meshes.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "effects/look.h"
#include "effects/world_view.h"
#include "sprites/effects.h"
#include "sprites/world.h"
#include "world/generation.h"
#include "world/soft_ground.h"

namespace {

struct Tile {
    int column, row;  // in an atlas of 8 x 8 tiles, each with its relief to the right
    int xs, ys;       // -1 mirrors it
    Color colour;
    Rect holds{0, 0, 1, 1};  // the rest of the cell stays empty: as shares of its sides
};

// A tile is cut one texel inside its edges, or its neighbour shows there. `parts` a side, each of whose
// corners has a colour of its own: colour_at(right, down), from 0 to 1.
template <class ColourAt>
void add_tile(std::vector<Vertex>& triangles, int i, int j, const Tile& tile, int parts, ColourAt colour_at) {
    constexpr double side = 1 / 8.0, half = side / 2 - 1 / 2048.0;
    const double u = side * (tile.column + 0.5), v = side * (tile.row + 0.5);
    const auto corner = [&](double right, double down) {
        return Vertex((i + right) * 256, (j + down) * 256, u + half * tile.xs * (right * 2 - 1),
                      v + half * tile.ys * (down * 2 - 1), colour_at(right, down));
    };
    static std::vector<Vertex> corners;  // kept for its memory only
    corners.clear();
    for (int down = 0; down <= parts; ++down)
        for (int right = 0; right <= parts; ++right)
            corners.push_back(corner(std::clamp(double(right) / parts, tile.holds.left, tile.holds.right),
                                     std::clamp(double(down) / parts, tile.holds.top, tile.holds.bottom)));
    for (int down = 0; down < parts; ++down)
        for (int right = 0; right < parts; ++right) {
            const Vertex *above = &corners[static_cast<std::size_t>(down * (parts + 1) + right)],
                         *below = above + parts + 1;
            triangles.insert(triangles.end(), {above[0], above[1], below[0], below[0], above[1], below[1]});
        }
}

// The same number for a place whenever it is asked.
int number_of_place(int i, int j, int seed, int below) {
    std::uint32_t mixed = static_cast<std::uint32_t>((i * 1024 + j) * 4 + seed);
    for (const std::uint32_t factor : {0x7feb352du, 0x846ca68bu}) mixed = (mixed ^ mixed >> 16) * factor;
    return static_cast<int>((mixed >> 16) % static_cast<std::uint32_t>(below));
}

bool is_meadow(int i, int j) {  // of forest, flower forest, farm or swamp
    const WorldGrid& grid = world_grid();
    if (!grid.inside(i, j) || grid.at(i, j).block) return false;
    const int spr = grid.at(i, j).spr;
    return spr == 1 || spr == 2 || spr == 7;
}

// Meadows have sixteen tiles, one for every choice between two looks of each border. Along a row or a column
// the looks come in pairs, so that a tile never lies beside its like; where the pairs begin is another chance
// for each. What lies beside a meadow joins the first look only, and the next border then has the second.
int meadow_tile(int i, int j) {
    const auto look = [](bool before, bool joined, bool after, int pair) {
        return !joined ? 0 : before && after ? pair / 2 % 2 : 1;
    };
    const auto upright = [&](int column, int row) {
        const auto joined = [row](int at) { return is_meadow(at - 1, row) && is_meadow(at, row); };
        return look(joined(column - 1), joined(column), joined(column + 1),
                    column + number_of_place(0, row, 0, 4));
    };
    const auto level = [&](int column, int row) {
        const auto joined = [column](int at) { return is_meadow(column, at - 1) && is_meadow(column, at); };
        return look(joined(row - 1), joined(row), joined(row + 1), row + number_of_place(column, 0, 1, 4));
    };
    return 16 + upright(i, j) + 2 * upright(i + 1, j) + 4 * level(i, j) + 8 * level(i, j + 1);
}

Tile floor_tile(const Cell& cell, int i, int j) {
    constexpr int cave[] = {0, 1, 2, 8}, ruins[] = {6, 7, 10, 11};  // earth: any of them beside any
    constexpr int hall = 15;
    const auto soft = [&](int number) { return Tile{number % 4 * 2, number / 4, 1, 1, cell.col}; };
    switch (cell.spr) {
        case 0:  // the home base: earth, or the floor of its halls
            return soft(cell.col == generation().floorCol ? cave[number_of_place(i, j, 2, 4)] : hall);
        case 6:
            return soft(ruins[number_of_place(i, j, 2, 4)]);
        default:
            if (is_meadow(i, j)) return soft(meadow_tile(i, j));
            return {cell.spr % 4 * 2, cell.spr / 4, cell.xs, cell.ys, cell.col};
    }
}

struct Layer {
    std::vector<Vertex> triangles;

    void add(int i, int j, const Tile& tile) {
        add_tile(triangles, i, j, tile, 1, [&](double, double) { return tile.colour; });
    }
    // `colour_at` any place, in cells: one that runs into that of the next tile.
    template <class ColourAt>
    void add_mixed(int i, int j, const Tile& tile, ColourAt colour_at) {
        add_tile(triangles, i, j, tile, 4, [&](double right, double down) {
            return colour_at(i + right, j + down).value_or(tile.colour);
        });
    }
};

// Is a cell around it like it, but of another colour?
template <class Alike>
bool has_other_beside(int i, int j, Color Cell::*colour, Alike alike) {
    const WorldGrid& grid = world_grid();
    const Cell& cell = grid.at(i, j);
    if (!alike(cell)) return false;
    for (int column = i - 1; column <= i + 1; ++column)
        for (int row = j - 1; row <= j + 1; ++row)
            if (grid.inside(column, row))
                if (const Cell& by = grid.at(column, row); alike(by) && by.*colour != cell.*colour)
                    return true;
    return false;
}

// A street hides all of its cell's ground.
bool is_paved(const Cell& cell) { return cell.roadSpr > 0; }

// What lies within so many pixels of one side of a cell.
Rect along_side(int right, int down, double pixels) {
    const double far = pixels / 256;
    return {right > 0 ? 1 - far : 0, down > 0 ? 1 - far : 0, right < 0 ? far : 1, down < 0 ? far : 1};
}

// A track is no wider than this on both sides of its middle, ragged edges included: grass fills the rest.
Rect held_by_track(const Cell& cell) {
    constexpr double half = 80.0 / 256;
    if (cell.roadH == 0 && cell.roadV == 0) return {0, 0, 1, 1};
    return {road_leads(cell, -1, 0) ? 0 : 0.5 - half, road_leads(cell, 0, -1) ? 0 : 0.5 - half,
            road_leads(cell, 1, 0) ? 1 : 0.5 + half, road_leads(cell, 0, 1) ? 1 : 0.5 + half};
}

// Where a track goes on, the last stones of a street, and earth that tyres have carried on to it.
void end_street(Layer& roads, int i, int j) {
    constexpr int ends = 4, track = 0;  // row of the atlas, and a style of its own
    const WorldGrid& grid = world_grid();
    const Cell& street = grid.at(i, j);
    const bool crossing = street.roadH == 2 && street.roadV == 2;  // its zebras stay clean
    for (const auto& [right, down] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const Cell next = grid.look(i + right, j + down);
        if (next.roadSpr != track || !road_leads(street, right, down)) continue;
        const int below = down != 0, xs = right < 0 ? -1 : 1, ys = down < 0 ? -1 : 1;
        // Behind the stones it hides the middle line.
        const Rect end = along_side(right, down, crossing ? 9 : 54);
        roads.add_mixed(i, j, {below * 2, ends, xs, ys, street.roadCol, end},
                        [&](double x, double y) { return road_colour(x, y, street.roadSpr); });
        if (!crossing)
            roads.add(i, j, {4 + below * 2, ends, xs, ys, next.roadCol, along_side(right, down, 96)});
    }
}

// How much trees shade the ground, measured where the corners of mixed tiles lie. None at a coast, whose
// beach lies in the sun, or on any floor.
class TreeShade {
public:
    explicit TreeShade(const std::vector<Vec2>& trees) {
        if (trees.empty()) return;
        shade.resize(static_cast<std::size_t>(side * side));
        for (const Vec2 tree : trees) cast(tree);
        const WorldGrid& grid = world_grid();
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j)
                if (grid.at(i, j).water || !is_soft(grid.at(i, j)))
                    for (int row = 0; row <= parts; ++row) std::fill_n(corner(i, j, row), parts + 1, 0.0f);
    }
    double at(double i, double j) const {  // a place in cells. Little below a single tree
        if (shade.empty()) return 0;
        const double here = 0.75 * shade[place(std::lround(i * parts), std::lround(j * parts))];
        return std::min(1.0, here * here);
    }
    bool falls_on(int i, int j) {
        for (int row = 0; row <= parts && !shade.empty(); ++row)
            if (std::any_of(corner(i, j, row), corner(i, j, row) + parts + 1, [](float s) { return s > 0; }))
                return true;
        return false;
    }

private:
    void cast(Vec2 tree) {
        constexpr double reach = 230, step = 256.0 / parts;
        const auto first = [](double at) { return std::max(0L, std::lround((at - reach) / step)); };
        for (long i = first(tree.x); i < side && i * step < tree.x + reach; ++i)
            for (long j = first(tree.y); j < side && j * step < tree.y + reach; ++j)
                shade[place(i, j)] += static_cast<float>(
                    std::max(0.0, 1 - point_distance(i * step, j * step, tree.x, tree.y) / reach));
    }
    std::size_t place(long i, long j) const { return static_cast<std::size_t>(i * side + j); }
    float* corner(int i, int j, int row) { return &shade[place(i * parts + row, j * parts)]; }

    static constexpr int parts = 4;  // of a cell's side
    const long side = world_grid().gridSz * parts + 1;
    std::vector<float> shade;
};

Color in_shade(Color colour, double by_trees) {
    return make_colour_rgb(colour_get_red(colour) * (1 - 0.46 * by_trees),
                           colour_get_green(colour) * (1 - 0.58 * by_trees),
                           colour_get_blue(colour) * (1 - 0.66 * by_trees));
}

void add_floor(Layer& floor, int i, int j, TreeShade& trees) {
    const Cell& cell = world_grid().at(i, j);
    if (cell.spr < 0) return;
    const Tile tile = floor_tile(cell, i, j);
    const bool mixed = has_other_beside(i, j, &Cell::col, is_soft),
               shaded = is_soft(cell) && trees.falls_on(i, j);
    if (!mixed && !shaded) return floor.add(i, j, tile);
    floor.add_mixed(i, j, tile, [&](double x, double y) {
        const Color colour =
            mixed ? soft_ground_colour(x, y, shore_of(cell)).value_or(tile.colour) : tile.colour;
        const double shade = shaded ? trees.at(x, y) : 0;
        return std::optional(in_shade(colour, shade));
    });
}

// Grass grows over the edge of a pavement, also from a bank or where a track goes on, and over that of a
// yard: in the very colours of the lawn beside it. So does the earth of the ruins.
void add_verges(std::vector<Look::Verge>& verges, int i, int j, const TreeShade& trees) {
    const WorldGrid& grid = world_grid();
    const Cell& cell = grid.at(i, j);
    const auto is_lawn = [](const Cell& by) {
        return !by.water && is_soft(by) && (by.floorEf == FloorEf::grass || shore_of(by) == spr::shore_earth);
    };
    if (cell.water || cell.roadSpr == 0 ||
        (cell.roadSpr < 0 && (cell.floorEf == FloorEf::grass || is_soft(cell))))
        return;
    const auto beside_side = [&](int side) {
        const Vec2 out = polar(1, 90 * side);
        return grid.look(i + static_cast<int>(std::lround(out.x)), j + static_cast<int>(std::lround(out.y)));
    };
    const auto is_bank = [&](const Cell& by) { return by.water && is_paved(cell) && cell.shoreSpr; };
    const auto overgrown = [&](const Cell& by) { return is_bank(by) || (is_lawn(by) && by.roadSpr <= 0); };
    const auto leads = [&cell](Vec2 way) {
        return road_leads(cell, static_cast<int>(std::lround(way.x)), static_cast<int>(std::lround(way.y)));
    };
    for (int side = 0; side < 4; ++side) {
        const Vec2 out = polar(1, 90 * side), along{-out.y, out.x};
        const Cell beside = beside_side(side);
        if (!overgrown(beside)) continue;
        const bool track = beside.roadSpr == 0 && leads(out), bank = is_bank(beside);
        const Vec2 border = Vec2{i + 0.5, j + 0.5} * 256 + out * 128;
        for (const int half : {-1, 1}) {
            constexpr double middle = 64, lawn = -14, edge = -7;  // places in the picture
            constexpr double beside_track = 60;
            const bool turns = leads(along * half),  // there the pavement goes round the corner
                goes_on = overgrown(beside_side(side + (half > 0 ? 3 : 1)));
            // Beside a track it grows far over the pavement, unless that would end at a bare yard.
            const bool far = track && (turns || goes_on);
            const double road = far ? 64 : 13;
            const Vec2 size = track && turns ? Vec2{0.95, 0.25} : Vec2{1, 1};
            const double first = track ? beside_track : 0, last = 128;
            const double round = goes_on ? 10 : 0;  // at the corner
            Look::Verge verge{.frame = static_cast<double>(number_of_place(i, j, side, 2) + 2 * far),
                              .sprite = spr::decal_verge};
            const Vec2 part[] = {{first, lawn}, {last, lawn}, {last, road}, {first, road}};
            for (std::size_t n = 0; n < std::size(part); ++n) {
                const Vec2 foot = border + along * (half * (last - (last - part[n].x) * size.x));
                const double x = foot.x / 256, y = foot.y / 256;
                verge.part[n] = {part[n].x - middle, part[n].y};
                verge.corners[n] = foot - out * ((part[n].y - edge) * size.y + (n == 2 ? round : 0));
                verge.colours[n] =
                    bank ? beach_colour(x, y)
                         : in_shade(soft_ground_colour(x, y, spr::shore_grass).value_or(beside.col),
                                    trees.at(x, y));
            }
            verges.push_back(verge);
        }
    }
}

void add_mark(Layer& over, int i, int j) {
    const Cell& cell = world_grid().at(i, j);
    if (cell.over >= 0)
        over.add(i, j, {cell.over % 4 * 2, cell.over / 4, cell.overXs, cell.overYs, cell.overCol});
}

void add_road(Layer& roads, int i, int j, const RoadPiece& piece) {
    const Cell& cell = world_grid().at(i, j);
    const Tile tile{piece.column * 2, cell.roadSpr * 2 + piece.row,
                    piece.xs,         piece.ys,
                    cell.roadCol,     is_paved(cell) ? Rect{0, 0, 1, 1} : held_by_track(cell)};
    const auto alike = [&](const Cell& by) { return by.roadSpr == cell.roadSpr; };
    if (!has_other_beside(i, j, &Cell::roadCol, alike)) return roads.add(i, j, tile);
    roads.add_mixed(i, j, tile, [&](double x, double y) { return road_colour(x, y, cell.roadSpr); });
}

}  // namespace

void build_ground_meshes(std::vector<RoadPiece> road_pieces, const std::vector<Vec2>& trees) {
    const WorldGrid& grid = world_grid();
    TreeShade shade(trees);
    Layer floor, streets, over, roads;
    std::vector<Look::Verge> verges;
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) {
            if (!grid.at(i, j).block) add_verges(verges, i, j, shade);
            if (grid.at(i, j).block || is_paved(grid.at(i, j))) continue;
            add_floor(floor, i, j, shade);
            add_mark(over, i, j);
        }
    for (std::size_t n = 0; n < road_pieces.size(); ++n) {
        const auto [i, j] = grid.road[n];
        add_road(is_paved(grid.at(i, j)) ? streets : roads, i, j, road_pieces[n]);
    }
    for (const CellIndex at : grid.road)
        if (is_paved(grid.at(at.i, at.j))) end_street(roads, at.i, at.j);

    Look& meshes = look();
    meshes.vbuff = Mesh(floor.triangles);
    meshes.vbuffstreet = Mesh(streets.triangles);
    meshes.vbuffover = Mesh(over.triangles);
    meshes.vbuffroad = Mesh(roads.triangles);
    meshes.verges = std::move(verges);
    meshes.roadPieces = std::move(road_pieces);
}

void wear_layby(Vec2 at, double to_track) {
    constexpr double half = 127, up = -63, down = 63, car = 14;  // places in the picture
    const Vec2 track = polar(1, to_track), along{-track.y, track.x};
    Look::Verge ground{.part = {{-half, up}, {half, up}, {half, down}, {-half, down}},
                       .sprite = spr::decal_layby};
    for (std::size_t n = 0; n < std::size(ground.part); ++n) {
        const Vec2 corner = at + along * ground.part[n].x - track * (ground.part[n].y - car);
        ground.corners[n] = corner;
        ground.colours[n] =
            road_colour(corner.x / 256, corner.y / 256, 0).value_or(world_grid().look_at(at.x, at.y).roadCol);
    }
    look().verges.push_back(ground);
}

std::vector<CellIndex> draw_grid_base() {
    const CellRange& view = world_view().floor;
    std::vector<CellIndex> drawn;
    TreeShade none({});
    Layer floor, over;
    for (int j = view.row; j < view.row + view.rows; ++j)
        for (int i = view.column; i < view.column + view.columns; ++i) {
            if (world_grid().at(i, j).block) {
                add_mark(over, i, j);
                continue;
            }
            add_floor(floor, i, j, none);
            drawn.push_back({i, j});
        }
    draw_mesh(Mesh(floor.triangles), sprite_get_texture(spr::atlas_floor, 0));
    look().overSlots = std::move(over.triangles);
    return drawn;
}

std::vector<CellIndex> draw_grid_world() {
    const CellRange& view = world_view().floor;
    std::vector<CellIndex> drawn;
    Layer roads;
    for (std::size_t n = 0; n < look().roadPieces.size(); ++n) {
        const auto [i, j] = world_grid().road[n];
        const bool seen =
            i >= view.column && i < view.column + view.columns && j >= view.row && j < view.row + view.rows;
        if (!seen || !is_paved(world_grid().at(i, j))) continue;
        add_road(roads, i, j, look().roadPieces[n]);
        drawn.push_back({i, j});
    }
    draw_mesh(Mesh(roads.triangles), sprite_get_texture(spr::atlas_road, 0));
    return drawn;
}
