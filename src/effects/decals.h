// Stains, tracks and rubble that stay on the ground. Where very many come together, the oldest go; what was
// laid with the world stays for the whole game.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/draw.h"
#include "world/countdown.h"

struct Decals {
    static constexpr int decGridCellSz = 1920;  // pixels
    static constexpr int decGridSz = 20;        // cells a side
    static constexpr std::size_t most = 1500;   // in a cell, besides the world's own
    static constexpr int most_bodies = 24;      // likewise
    std::array<std::vector<DrawRecord>, decGridSz * decGridSz> cells;
    std::array<std::size_t, decGridSz * decGridSz> worlds_own{};  // so many are the first of each cell

    struct Body {
        double x = 0, y = 0;
        Countdown lies = 3600;
    };
    std::vector<Body> bodies;

    std::vector<DrawRecord>& at(int i, int j) { return cells[i * decGridSz + j]; }
};

Decals& decals();

void add_decal(const DrawRecord& decal);  // nothing outside the world or without a sprite

// Somebody who lies where he fell, for a minute and as long as he is seen: his pool of blood, then the rest.
constexpr int body_parts = 5;
void add_body(std::span<const DrawRecord, body_parts> parts);
void carry_bodies_away(double gs);
