#include "making/generation/road_joints.h"

#include "engine/collision.h"
#include "environment/traffic_light.h"
#include "world/entity.h"

namespace {

// Mirrors a piece across its own road, so that a long street does not repeat itself.
int either_way() { return choose(1, -1); }

}  // namespace

bool joint_is_cut(CellIndex from, CellIndex to) {
    const objAllPar* across =
        collision_line<objAllPar>(cell_pos(from.i), cell_pos(from.j), cell_pos(to.i), cell_pos(to.j));
    return across && across->creationClear;
}

RoadPiece road_tile(int i, int j, bool as_saved) {
    WorldGrid& grid = world_grid();
    if (i <= 0 || j <= 0 || i >= grid.gridSz - 1 || j >= grid.gridSz - 1) return {};

    Cell& cell = grid.at(i, j);
    const auto joined = [&](int di, int dj) {
        if (as_saved) return road_leads(cell, di, dj);
        return grid.at(i + di, j + dj).roadSpr >= 0 && !joint_is_cut({i, j}, {i + di, j + dj});
    };
    const bool right = joined(1, 0), left = joined(-1, 0), up = joined(0, -1), down = joined(0, 1);
    const int across = right + left, along = up + down;
    if (across + along == 0) return {};

    cell.roadH = static_cast<signed char>(across == 2 ? 2 : right - left);
    cell.roadV = static_cast<signed char>(along == 2 ? 2 : down - up);

    if (across == 2 && along == 2) {
        const double x = cell_pos(i), y = cell_pos(j);
        if (!collision_circle<objRoadLightC>(x, y, 32)) {
            objRoadLightC& lights = instance_create<objRoadLightC>(x, y);
            lights.r = lights.l = lights.u = lights.d = true;
        }
        const int xs = either_way();
        return {2, 1, xs, either_way()};
    }
    if (across == 2) return along ? RoadPiece{1, 1, 1, up ? 1 : -1} : RoadPiece{0, 0, either_way(), 1};
    if (along == 2) return across ? RoadPiece{0, 1, right ? 1 : -1, 1} : RoadPiece{1, 0, 1, either_way()};
    if (across && along) return {2, 0, left ? 1 : -1, down ? 1 : -1};
    if (across) return {3, 1, right ? 1 : -1, either_way()};
    return {3, 0, either_way(), down ? 1 : -1};
}
