// Stains, tracks and rubble that stay on the ground for the whole game.
#pragma once

#include <array>
#include <vector>

#include "engine/draw.h"

struct Decals {
    static constexpr int decGridCellSz = 1920;  // pixels
    static constexpr int decGridSz = 20;        // cells a side
    std::array<std::vector<DrawRecord>, decGridSz * decGridSz> cells;

    std::vector<DrawRecord>& at(int i, int j) { return cells[i * decGridSz + j]; }
};

Decals& decals();

void add_decal(const DrawRecord& decal);  // nothing outside the world or without a sprite
