/*
 * Builds one cell of the maze for each call: ground, walls, and then guards or an electric barrier
 * in the corridor, or a coloured marker in the other parts. Cells share the walls on the sides
 * where they meet, so each call replaces what it finds there, and the result depends on the order
 * in which cells are built.
 */
#include "making/spare/syndimaze.h"

#include "effects/decals.h"
#include "enemies/electric.h"
#include "enemies/syndi.h"
#include "environment/wall.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

constexpr Color steel = make_colour_rgb(128, 0, 0);

objWall& put_wall(const CellFrame& at, int side) {
    const Vec2 place = at.to(side);
    auto& wall = instance_create<objWall>(place.x, place.y);
    wall.sprite_index = spr::wall_maze;
    wall.image_angle = side - 90;
    wall.image_blend = steel;
    wall.image_index = 0;
    wall.topIsSecondInd = true;
    return wall;
}

// On all sides but the one that leads on, in place of what a cell before it has built there. When the
// corridor is finished, the way through it is cleared.
void wall_in(const CellFrame& at, int dir) {
    for (const int side : {0, 90, 180, 270}) {
        const Vec2 place = at.to(side);
        if (objWall* old = collision_point<objWall>(place.x, place.y)) instance_destroy(*old);
        if (side != dir) put_wall(at, side);
    }
}

void post_guards(const CellFrame& at) {
    const int first = any_side(), count = choose(1, 2);
    for (int n = 0; n < count; ++n) {
        // Spreads the guards evenly: two with first at 270 stand at 270 and, wrapped from 450, at
        // 90.
        const double dir = wrap_angle(first + n * 360.0 / count);
        const Vec2 post = at.to(dir, 96);
        place_syndi_guard(post.x, post.y, dir);
    }
}

void put_barrier(const CellFrame& at, int dir) {
    const int aslant = choose(0, 45);
    const double size = aslant ? 1.2 : 1;
    // Half the picks turn it by 180. With dir 90, aslant 45 and that turn, side is 315 and the
    // generator's angle 135, back across the middle.
    const double side = wrap_angle(dir + aslant + choose(0, 180, 90, 180));
    const Vec2 place = at.to(side, 64 * size);
    auto& generator = instance_create<objSyndiElecGen>(place.x, place.y);
    generator.image_angle = wrap_angle(side + 180);
    generator.elecLengthM = size;
    generator.typ = choose(false, true);
}

void put_spinning_barrier(const CellFrame& at) {
    auto& generator = instance_create<objSyndiElecSpin>(at.cellX, at.cellY);
    generator.image_angle = random(360);
    generator.elecLengthM = 1.5;
}

}  // namespace

void bio_syndimaze_cell(const CellFrame& at, int dir, MazePart part) {
    lay_ground(at, {.floor = static_cast<short>(choose(14, 14, 13)),
                    .colour = c_red,
                    .effect = FloorEf::concrete,
                    .day = snd::amb_syndi,
                    .night = snd::amb_syndi});
    at.cell.syndi = true;
    name_area(at, "Syndicate Maze");
    wall_in(at, dir);
    // Two times in three the side that leads on is closed as well, until the way through is
    // cleared.
    if (choose(0, 1, 1)) put_wall(at, dir);

    if (part != MazePart::corridor) {
        const bool in = part == MazePart::entrance;
        add_decal({.sprite = spr::maze_marker,
                   .x = at.cellX,
                   .y = at.cellY,
                   .angle = static_cast<double>(dir),
                   .colour = in ? c_lime : c_red,
                   .alpha = 0.5});
        return;
    }
    count_down_modules();
    // On average one cell in two gets the barrier, one in four guards, and one in four the
    // spinning barrier.
    switch (choose(0, 1, 1, 2)) {
        case 0:
            return post_guards(at);
        case 1:
            return put_barrier(at, dir);
        default:
            put_spinning_barrier(at);
    }
}
