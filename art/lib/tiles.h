// Pages of ground tiles: 256 x 256 texels each, eight columns, the relief of a tile to the right of its
// colour. Such tiles lie mirrored beside each other; the game cuts them one texel inside their edges.
#pragma once
#include <functional>

#include "art/lib/shade.h"

struct Tile {
    int number;  // counted in pairs, four to a row
    Look look;
    std::function<void(Canvas& canvas)> paint;  // 0, 0 is the middle of the tile
    float sheen = 1;  // above 1, lamps and the sky show better on it than its paint says
};

Picture tile_page(const SpriteRow& row, const std::vector<Tile>& tiles);
