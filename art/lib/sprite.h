// A sprite as the tools pass it on: painted, cut to what is opaque, with its shape. Ready to be packed or
// stored.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <vector>

#include "art/lib/picture.h"
#include "art/lib/table.h"
#include "engine/sprite_data.h"

struct PaintedFrame {
    int width = 0, height = 0;  // texels, with the clear margin
    int left = 0, top = 0;      // where this cut-out begins in the frame, below 0 inside the margin
    std::vector<std::uint8_t> pixels;
    MaskShape mask;
};

using PaintedSprite = std::vector<PaintedFrame>;

// The picture covers the frame and its margin.
PaintedFrame finish_frame(const SpriteRow& row, const Picture& picture);
// What the game shows until somebody draws the sprite: a plain card with the right size and shape.
PaintedSprite stand_in(const SpriteRow& row);
