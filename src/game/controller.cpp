#include "world/grid.h"

WorldGrid& world_grid() {
    static WorldGrid grid;
    return grid;
}
