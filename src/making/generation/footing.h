// Where people get to on foot, or also swimming, once everything stands. Whatever is to be found in a world
// asks here for its place.
#pragma once

#include <vector>

#include "engine/path_grid.h"

class Footing {
public:
    explicit Footing(bool swimming = false);

    // Does a way from some road lead there, over fences if need be? How far it is, in steps; 0 if there is
    // none.
    int way_to(Vec2 at) const;
    bool reaches(Vec2 at) const { return way_to(at) > 0; }
    // And is the cell free, or laid out for cars or games?
    bool is_free(Vec2 at) const;

private:
    PathGrid ground;
    std::vector<std::uint16_t> steps;
};
