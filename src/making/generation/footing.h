// Where people get to on foot once everything stands. Whatever is to be found in a world asks here for its
// place.
#pragma once

#include "engine/path_grid.h"

class Footing {
public:
    Footing();

    // Does a way from some road lead there, over fences if need be?
    bool reaches(Vec2 at) const;
    // And is the cell free, or laid out for cars or games?
    bool is_free(Vec2 at) const;

private:
    PathGrid ground;  // all that nobody gets to is blocked
};
