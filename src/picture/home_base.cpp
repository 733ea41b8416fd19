// The home base lies in rock that is cut open as high as its walls stand: one looks down into its rooms.
#include <algorithm>
#include <cmath>
#include <vector>

#include "economy/base/pieces.h"
#include "picture/pass.h"
#include "sprites/economy.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

constexpr Color stone = make_colour_rgb(150, 116, 92);

bool is_room(int i, int j) {
    const WorldGrid& grid = world_grid();
    return grid.inside(i, j) && !grid.at(i, j).block;
}

// Where the cut lies over a place on the floor.
Vec2 at_the_cut(Vec2 at) { return at + (at - frame.eye) * (base_wall_height / frame.zoom); }

std::vector<CellIndex> rooms;  // close enough to light what is in the view; kept for its memory only

constexpr int reach = 3;  // of their light into the dark, in cells

void find_rooms() {
    rooms.clear();
    for (int j = pos_cell(frame.view.top) - reach; j <= pos_cell(frame.view.bottom) + reach; ++j)
        for (int i = pos_cell(frame.view.left) - reach; i <= pos_cell(frame.view.right) + reach; ++i)
            if (is_room(i, j)) rooms.push_back({i, j});
}

// A place in cells.
Color lit_stone(double column, double row) {
    double nearest = reach * reach;
    for (const CellIndex room : rooms) {
        const double right = std::max({room.i - column, column - room.i - 1, 0.0}),
                     down = std::max({room.j - row, row - room.j - 1, 0.0});
        nearest = std::min(nearest, right * right + down * down);
    }
    const double light = 1 - std::sqrt(nearest) / reach;
    return merge_colour(c_black, stone, lerp(0.16, 0.62, light * light));
}

void rock(int i, int j) {
    constexpr int parts = 2;
    constexpr double side = 256.0 / parts;
    for (int right = 0; right < parts; ++right)
        for (int down = 0; down < parts; ++down) {
            const Vec2 from{(i & 1) * 256 - 256 + right * side, (j & 1) * 256 - 256 + down * side};
            Vec2 part[4], corners[4];
            Color colours[4];
            for (int n = 0; n < 4; ++n) {
                const Vec2 corner{n == 1 || n == 2 ? 1.0 : 0.0, n / 2 * 1.0};
                const double column = i + (right + corner.x) / parts, row = j + (down + corner.y) / parts;
                part[n] = from + corner * side;
                corners[n] = at_the_cut(Vec2{column, row} * 256);
                colours[n] = lit_stone(column, row);
            }
            draw_sprite_quad(spr::base_rock, 0, part, corners, colours, 1);
        }
}

// The side of a room that has no wall there.
void cliff(Vec2 middle, int way) {
    const Vec2 out = polar(1, way), along = polar(128, way + 90);
    if ((middle.x - frame.eye.x) * out.x + (middle.y - frame.eye.y) * out.y <= 0) return;
    const Color foot = merge_colour(c_black, stone, 0.2), top = merge_colour(c_black, stone, 0.7);
    draw_sprite_quad(spr::base_rock, 0, {{-128, -24}, {128, -24}, {128, 24}, {-128, 24}},
                     {at_the_cut(middle - along), at_the_cut(middle + along), middle + along, middle - along},
                     {top, top, foot, foot}, 1);
}

void brink(int frame_number, Vec2 at, double angle) {
    const Vec2 there = at_the_cut(at);
    const double size = 1 + base_wall_height / frame.zoom;
    draw_sprite_ext(spr::base_rock_edge, frame_number, there.x, there.y, size, size, angle,
                    merge_colour(c_black, stone, 0.78), 1);
}

// All places in the view where rock borders on a room, with the way there.
template <class Draw>
void each_brink(Draw draw) {
    for (int j = pos_cell(frame.view.top) - 1; j <= pos_cell(frame.view.bottom) + 1; ++j)
        for (int i = pos_cell(frame.view.left) - 1; i <= pos_cell(frame.view.right) + 1; ++i)
            for (int way = 0; is_room(i, j) && way < 360; way += 90)
                if (!is_room(i + static_cast<int>(lx(way)), j + static_cast<int>(ly(way))))
                    draw(CellIndex{i, j}, way);
}

void draw_cliffs() {
    each_brink([](CellIndex room, int way) {
        cliff(Vec2{cell_pos(room.i), cell_pos(room.j)} + polar(128, way), way);
    });
}

void draw_rock() {
    find_rooms();
    for (int j = pos_cell(frame.view.top); j <= pos_cell(frame.view.bottom); ++j)
        for (int i = pos_cell(frame.view.left); i <= pos_cell(frame.view.right); ++i)
            if (!is_room(i, j)) rock(i, j);
}

void draw_brinks() {
    each_brink([](CellIndex room, int way) {
        brink(0, Vec2{cell_pos(room.i), cell_pos(room.j)} + polar(128, way), way + 180);
    });
    each_brink([](CellIndex room, int way) {
        const int next = way + 90;
        if (!is_room(room.i + static_cast<int>(lx(next)), room.j + static_cast<int>(ly(next))))
            brink(1, Vec2{cell_pos(room.i), cell_pos(room.j)} + polar(128, way) + polar(128, next), way - 90);
    });
}

}  // namespace

// What is higher hides what is lower: so first all sides, then all that lies at the cut.
void draw_home_base() {
    const bool below_ground = game_flow().gameMode == GameMode::base;
    if (below_ground) draw_cliffs();
    each<objBaseDoor>([](const objBaseDoor& leaf) { draw_wall(leaf); });
    each<objBaseWall>([](const objBaseWall& wall) { draw_wall_ends(wall); });
    each<objBaseWall>([](const objBaseWall& wall) { draw_wall_fronts(wall); });
    if (below_ground) draw_rock();
    each<objBaseWall>([](const objBaseWall& wall) { draw_wall_top(wall); });
    if (below_ground) draw_brinks();
}
