// Pairs of portals, between which players fly their ship.
#pragma once

#include "world/grid.h"

void gen_transport_cell(CellIndex from, CellIndex to);
