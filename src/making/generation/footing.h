// Where people get to on foot, or also swimming, once everything stands. Whatever is to be found in a world
// asks here for its place.
#pragma once

#include <vector>

#include "world/grid.h"

class Footing {
public:
    explicit Footing(bool swimming = false);

    // Does a way from some road lead there, over fences if need be?
    bool reaches(Vec2 at) const { return steps_to(place_of(at)) > 0; }
    // And still, once something fills this square?
    bool reaches_past(Vec2 at, Vec2 middle, double half) const;
    // And is the cell free, or laid out for cars or games?
    bool is_free(Vec2 at) const;

private:
    CellIndex place_of(Vec2 at) const;
    int steps_to(CellIndex place) const;

    PathGrid ground;
    std::vector<std::uint16_t> steps;  // from the nearest road, which has 1; 0 where nobody gets to
};
