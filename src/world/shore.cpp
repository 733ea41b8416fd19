#include "world/shore.h"

#include "render/look.h"
#include "vehicles/boats.h"
#include "world/grid.h"

void objShoreBridge::step() {
    const auto& wave = look().sinn;
    image_xscale = 1 + wave[2] * 0.01;
    image_yscale = 1 + wave[1] * 0.02;
    image_angle = angStart + wave[3];
}

namespace {

// A pier needs water ahead and on both sides. Beyond the edge of the world there is enough of it.
void build_bridge(const objShoreEdge& edge) {
    const double dir = edge.image_angle;
    for (const double side : {dir, dir + 90, dir - 90}) {
        const Vec2 there = edge.position() + polar(256, side);
        if (gget_floor(pos_cell(there.x), pos_cell(there.y))) return;
    }
    const Vec2 start = edge.position() - polar(128, dir);
    auto& bridge = instance_create<objShoreBridge>(start.x, start.y);
    bridge.image_angle = bridge.angStart = dir;
    for (const double side : {dir - 90, dir + 90})
        if (choose(0, 0, 1)) {
            const Vec2 berth = edge.position() + polar(64, dir) + polar(64, side);
            moor_boat(berth.x, berth.y, dir);
        }
}

// How the beach towards one neighbour lies. Corners fill the gap between the beaches of two others.
struct Piece {
    int di, dj;
    int angle, aimDir;
    bool corner = false;
};
constexpr Piece pieces[] = {{1, 0, 180, 180},        {-1, 0, 0, 0},           {0, -1, 270, 270},
                            {0, 1, 90, 90},          {-1, -1, 90, 315, true}, {-1, 1, 180, 45, true},
                            {1, 1, 270, 135, true}, {1, -1, 0, 225, true}};

}  // namespace

void gen_shores() {
    const WorldGrid& grid = world_grid();
    for (const CellIndex at : grid.shoreCell)
        for (const Piece& piece : pieces) {
            const int i = at.i + piece.di, j = at.j + piece.dj;
            if (!gget_floor(i, j) || !grid.at(i, j).shoreSpr) continue;
            if (piece.corner && (gget_floor(i, at.j) || gget_floor(at.i, j))) continue;
            const Vec2 place = Vec2{cell_pos(at.i), cell_pos(at.j)} - polar(2, piece.aimDir);
            auto& edge = instance_create<objShoreEdge>(place.x, place.y);
            edge.sprite_index = grid.at(i, j).shoreSpr;
            edge.image_blend = grid.at(i, j).col;
            edge.image_angle = piece.angle;
            edge.aimDir = piece.aimDir;
            edge.image_index = piece.corner ? 6 : choose(0, 2, 4);
            if (!piece.corner && choose(false, true)) build_bridge(edge);
        }
}
