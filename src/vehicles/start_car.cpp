#include "vehicles/start_car.h"

#include <algorithm>
#include <span>

#include "vehicles/kinds.h"
#include "vehicles/lanes.h"
#include "vehicles/vehicle.h"
#include "world/players.h"

namespace {

// From the middle of the world down the main road that leaves it southward.
std::span<const CellIndex> way_in() {
    const std::vector<CellIndex>& path = world_grid().mainPath;
    constexpr std::size_t cells = 5;
    for (std::size_t first = 0; first + cells <= path.size(); ++first)
        if (path[first] == path[0] && path[first + 1] == CellIndex{path[0].i, path[0].j + 1})
            return {&path[first], cells};
    return {};
}

Lane lane_in(std::size_t cells) {
    const std::span<const CellIndex> way = way_in();
    if (way.empty()) return {};
    const CellIndex from = way[cells], to = way[cells - 1];
    return lane_at(from, point_direction(from.i, from.j, to.i, to.j));
}

}  // namespace

void spawn_start_car(bool near) {
    const CellIndex middle = world_grid().mainPath[0];
    const std::size_t cells = near ? 2 : 4;
    Vec2 at{cell_pos(middle.i) + Lane::right, cell_pos(middle.j) + cells * 256.0};
    double heading = 90;
    if (const Lane lane = lane_in(cells); lane.known()) {
        at = lane.at(lane.length() / 2);
        heading = point_direction(at, lane.at(lane.length() / 2 + 10));
    }
    objVehiclePar& car = put_vehicle(car_vus, at, heading);
    car.image_blend = make_colour_rgb(64, 64, 64);
    car.spd = car.maxSpdA;
    car.ai = car.active = true;
    car.borderDest = false;
    car.aiDriveState = Drive::start;
    car.maxHumans = std::max(car.maxHumans, players().count);  // it takes on whom it has brought
    for (int slot = 0; slot < players().count; ++slot) car.human.push_back({.record = human_load(slot)});
}

bool is_beside_way_in(CellIndex cell) {
    constexpr double safe = 8;  // cells
    return std::ranges::any_of(
        way_in(), [cell](CellIndex at) { return point_distance(cell.i, cell.j, at.i, at.j) < safe; });
}
