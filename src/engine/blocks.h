// Pictures as graphics cards like to read them: in blocks of 4 x 4 pixels that take 16 bytes, a quarter of
// what the pixels would (BC7). Each block has one or two lines through the space of colours, and every pixel
// lies on one of them.
#pragma once
#include <array>
#include <cstdint>
#include <span>

using Block = std::array<std::uint64_t, 2>;
using BlockPixels =
    std::array<std::uint32_t, 16>;  // rows from the top; red is the lowest byte, alpha the highest

Block pack_block(const BlockPixels& pixels);
BlockPixels unpack_block(const Block& block);  // only what pack_block made
