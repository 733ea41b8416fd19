#include "economy/base/rooms.h"

#include "economy/base/hangar.h"
#include "economy/base/pieces.h"
#include "economy/event_trigger.h"
#include "sprites/economy.h"
#include "world/generation.h"
#include "world/players.h"

namespace {

Vec2 centre(CellIndex at) { return {cell_pos(at.i), cell_pos(at.j)}; }

template <class Piece>
void remove_near(Vec2 middle) {
    const Rect around = square_around(middle, 64);
    for (Piece& piece : instances<Piece>())
        if (around.contains(piece.position())) instance_destroy(piece);
}

// All rock that borders on the cell stands up as a wall.
void bare_rock_around(CellIndex cell) {
    for (int i = cell.i - 1; i <= cell.i + 1; ++i)
        for (int j = cell.j - 1; j <= cell.j + 1; ++j) {
            const Vec2 there = centre({i, j});
            if (gget_block(i, j) == 0 || collision_point<objBaseRock>(there.x, there.y)) continue;
            instance_create<objBaseRock>(there.x, there.y);
        }
}

void open_cell(CellIndex at, short floor, Color colour) {
    WorldGrid& grid = world_grid();
    mp_grid_clear_rectangle(grid.pathGrid, at.i * 256, at.j * 256, at.i * 256 + 255, at.j * 256 + 255);
    Cell& cell = grid.at(at.i, at.j);
    cell.block = false;
    cell.spr = floor;
    cell.col = colour;
    remove_near<objBaseRock>(centre(at));
    bare_rock_around(at);
}

// Two leaves that meet in the middle of the cell's side towards `side`.
void hang_door(CellIndex at, int side) {
    const Vec2 middle = centre(at) + polar(120, side);
    for (const int turn : {90, -90}) {
        const Vec2 hinge = middle + polar(64, side + turn);
        instance_create<objBaseDoor>(hinge.x, hinge.y).image_angle = wrap_angle(side - turn);
    }
}

void hang_lamp(Vec2 at, double size, Color colour, bool bare = false) {
    auto& lamp = instance_create<objBaseLamp>(at.x, at.y);
    lamp.image_xscale = lamp.image_yscale = size;
    lamp.image_blend = colour;
    lamp.bare = bare;
}

constexpr Color warm = make_colour_rgb(255, 196, 120), cold = make_colour_rgb(120, 200, 255);

enum Walls { dead_end = 2, corner = 6, doorway = 7, side_wall = 8, passage = 9 };

// Frames of `base_clutter`; those below are for the corners of the hangar.
enum Clutter { dug_left = 4, dug_right, lane, wall_lamp, floor_lamp, barred_way, scorch };

// `solid`: as far as its mask says.
void lay_down(SpriteId sprite, int frame, Vec2 at, double angle, bool solid = true) {
    auto& thing = instance_create<objBaseDecor>(at.x, at.y);
    thing.sprite_index = sprite;
    thing.image_index = frame;
    thing.image_speed = 0;
    thing.image_angle = wrap_angle(angle);
    thing.typeCollision = thing.typeBCollision = solid;
}

// On the floor, at the wall of a cell that lies towards `way`.
void light_wall(CellIndex cell, int way) {
    const Vec2 foot = centre(cell) + polar(105, way);
    lay_down(spr::base_clutter, wall_lamp, foot, way - 90, false);
    hang_lamp(foot, 1.7, warm, true);
}

// Three cells wide, closed all around but for the door at its entrance.
void lay_hall(CellIndex entrance, int facing, int depth, Color floor, Color left_paint, Color right_paint) {
    hang_door(entrance, facing + 180);
    for (int side = -1; side <= 1; ++side)
        for (int row = 0; row < depth; ++row) {
            BaseCell cell{.colour = floor};
            const auto wall = [&](int frame, int turn) {
                cell.walls = frame;
                cell.angle = facing + turn;
            };
            const bool front = row == 0, back = row == depth - 1;
            if (side != 0 && front) {
                wall(corner, side < 0 ? 90 : 180);
                cell.paint = side < 0 ? left_paint : right_paint;
            } else if (side != 0 && back) {
                wall(corner, side < 0 ? 0 : 270);
            } else if (side != 0) {
                wall(side_wall, side < 0 ? 270 : 90);
            } else if (front) {
                wall(doorway, 0);
            } else if (back) {
                wall(side_wall, 180);
            }
            const CellIndex at = ahead(ahead(entrance, facing, row), facing + 270, side);
            set_base_generic(at, cell);
            const bool beside_corner = row > 0 && !back;
            if (side != 0 && beside_corner) light_wall(at, facing + (side < 0 ? 90 : 270));
            if (side == 0 && back) light_wall(at, facing);
        }
}

}  // namespace

void set_base_generic(CellIndex at, const BaseCell& cell) {
    const Vec2 middle = centre(at);
    if (cell.walls >= 0) {
        auto& walls = instance_create<objBaseWall>(middle.x, middle.y);
        walls.image_index = cell.walls;
        walls.image_angle = wrap_angle(cell.angle);
        walls.image_blend = cell.paint;
    }
    if (cell.decor) lay_down(cell.decor, 0, middle, 0);
    open_cell(at, cell.floor, cell.colour);
}

void set_base_empty(CellIndex at, short floor, Color colour) {
    remove_near<objBaseDecor>(centre(at));
    remove_near<objBaseWall>(centre(at));
    open_cell(at, floor, colour);
}

void set_base_embark(CellIndex middle, int facing) {
    for (const int side : {facing, facing + 180}) hang_door(middle, side);
    const CellIndex left = ahead(middle, facing + 90), right = ahead(middle, facing + 270);
    set_base_generic(middle, {.walls = passage, .angle = facing + 270.0});
    set_base_generic(left, {.walls = dead_end, .angle = facing + 270.0, .decor = spr::base_embark_end});
    set_base_generic(right, {.walls = dead_end, .angle = facing + 90.0, .decor = spr::base_embark_end});
    lay_down(spr::base_clutter, barred_way, centre(middle) + polar(104, facing + 180), facing);
    for (const CellIndex table : {left, right}) hang_lamp(centre(table), 0.8, cold);
    auto& map = instance_create<objEventTrigger>(cell_pos(right.i), cell_pos(right.j));
    map.trigger = Opens::map;
    map.image_xscale = map.image_yscale = 1.8;
}

void set_base_garage(CellIndex entrance, int facing) {
    const int bays = players().count;
    lay_hall(entrance, facing, bays + 2, make_colour_rgb(100, 100, 150), c_white, c_white);
    for (int player = 0; player < bays; ++player) {
        const Vec2 middle = centre(ahead(entrance, facing, player + 1));
        set_up_bay(middle, facing, player);
        hang_lamp(middle, 1.1, c_white);
    }
    lay_down(spr::base_clutter, lane, centre(entrance), facing, false);
    lay_down(spr::base_clutter, scorch, centre(entrance) + polar(48, facing), facing, false);
    for (int corner = 0; corner < 4; ++corner) {  // where work goes on: left, then right, from the door
        const int side = corner < 2 ? -1 : 1, row = corner % 2 ? bays + 1 : 0;
        const int turn = side < 0 ? (row ? 0 : 90) : (row ? 270 : 180);
        lay_down(spr::base_clutter, corner, centre(ahead(ahead(entrance, facing, row), facing + 270, side)),
                 facing + turn);
    }
}

void set_base_rectroom(CellIndex entrance, int facing) {
    lay_hall(entrance, facing, 4, make_colour_rgb(230, 230, 255), c_red, c_lime);
}

void set_base_main(int facing) {
    const int middle = world_grid().midGrid;
    const CellIndex start{middle, middle}, corridor = ahead(start, facing);
    const Color earth = generation().floorCol;
    set_base_embark(start, facing);
    set_base_generic(corridor, {.floor = 9,
                                .colour = make_colour_rgb(64, 64, 64),
                                .walls = passage,
                                .angle = static_cast<double>(facing)});
    lay_down(spr::base_clutter, floor_lamp, centre(corridor), facing, false);
    hang_lamp(centre(corridor), 1.6, warm, true);
    for (const int side : {90, 270}) {  // rooms that are still being dug
        const CellIndex room = ahead(corridor, facing + side);
        set_base_empty(room, 0, earth);
        lay_down(spr::base_clutter, side == 90 ? dug_left : dug_right, centre(room), facing);
        hang_lamp(centre(room) + polar(side == 90 ? -88 : 88, facing), 1.2, warm, true);  // its lantern
    }
    set_base_garage(ahead(corridor, facing), facing);
}

void lay_out_base() {
    const int middle = world_grid().midGrid;
    set_base_empty({middle, middle}, 0, generation().floorCol);
    set_base_main(0);
}
