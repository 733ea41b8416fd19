#include "render/ground_meshes.h"

#include <vector>

#include "render/look.h"
#include "world/grid.h"

namespace {

struct Tile {
    int column, row;  // in an atlas of 8 x 8 tiles, each with its relief to the right
    int xs, ys;       // -1 mirrors it
    Color colour;
};

// A tile is cut one texel inside its edges, or its neighbour shows there.
void add_tile(std::vector<Vertex>& triangles, int i, int j, const Tile& tile) {
    constexpr double side = 1 / 8.0, half = side / 2 - 1 / 2048.0;
    const double u = side * (tile.column + 0.5), v = side * (tile.row + 0.5);
    const auto corner = [&](int right, int down) {
        return Vertex((i + right) * 256, (j + down) * 256, u + half * tile.xs * (right ? 1 : -1),
                      v + half * tile.ys * (down ? 1 : -1), tile.colour);
    };
    const Vertex top_right = corner(1, 0), bottom_left = corner(0, 1);
    triangles.insert(triangles.end(),
                     {corner(0, 0), top_right, bottom_left, bottom_left, top_right, corner(1, 1)});
}

struct Layer {
    std::vector<Vertex> colours, relief;

    void add(int i, int j, Tile tile) {
        add_tile(colours, i, j, tile);
        tile.column += 1;
        tile.colour = c_white;
        add_tile(relief, i, j, tile);
    }
};

}  // namespace

void build_ground_meshes(std::span<const RoadPiece> road_pieces) {
    const WorldGrid& grid = world_grid();
    Layer floor, over, roads;
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) {
            const Cell& cell = grid.at(i, j);
            if (cell.block) continue;
            if (cell.spr >= 0)
                floor.add(i, j, {cell.spr % 4 * 2, cell.spr / 4, cell.xs, cell.ys, cell.col});
            if (cell.over >= 0)
                over.add(i, j, {cell.over % 4 * 2, cell.over / 4, cell.overXs, cell.overYs, cell.overCol});
        }
    for (std::size_t n = 0; n < road_pieces.size(); ++n) {
        const auto [i, j] = grid.road[n];
        const RoadPiece& piece = road_pieces[n];
        const Cell& cell = grid.at(i, j);
        roads.add(i, j, {piece.column * 2, cell.roadSpr * 2 + piece.row, piece.xs, piece.ys, cell.roadCol});
    }

    Look& meshes = look();
    meshes.vbuff = Mesh(floor.colours);
    meshes.vbuffnormal = Mesh(floor.relief);
    meshes.vbuffover = Mesh(over.colours);
    meshes.vbuffovernormal = Mesh(over.relief);
    meshes.vbuffroad = Mesh(roads.colours);
    meshes.vbuffroadnormal = Mesh(roads.relief);
}
