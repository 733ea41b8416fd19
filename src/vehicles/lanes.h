// Roads as drivers see them: from cell to cell, on the right-hand side.
#pragma once

#include <optional>
#include <vector>

#include "engine/instance.h"
#include "world/grid.h"

// The way over one road cell. It is straight, or bends round a corner of the cell, or turns back in the
// middle of it.
struct Lane {
    static constexpr double right = 32, left = -32;  // from the middle of the road
    CellIndex cell{-1, -1};
    int in = 0, out = 0;  // headings at its two ends: 0, 90, 180, 270
    bool crossing = false;

    bool known() const { return cell.i >= 0; }
    bool bends() const { return in != out; }
    double turn_begins() const;                 // after so many pixels, and ends as many before the next cell
    double radius(double aside = right) const;  // of a bend
    double length(double aside = right) const;
    double passed(Vec2 at, double aside = right) const;  // how much of it lies behind who is here
    Vec2 at(double way, double aside = right) const;     // the place after so many pixels
};

// Drivers take no road whose middle runs through one of these.
class objRouteBlocker : public Instance {};

// Where roads lead from this cell: headings, none for a cell without a road.
std::vector<int> road_exits(CellIndex cell);

// Drives on over the next cell: by chance, never back unless the road ends, or the short way to a goal.
Lane lane_after(const Lane& lane, std::optional<Vec2> goal = {});
Lane lane_from(CellIndex cell, int in, std::optional<Vec2> goal = {});

// For who comes onto the road somewhere, facing `heading` or on the way to a goal.
Lane lane_at(CellIndex cell, double heading, std::optional<Vec2> goal = {});
