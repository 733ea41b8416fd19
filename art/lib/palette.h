// Colours that things have in common: one steel, one wood, one glass for the whole game.
#pragma once
#include "art/lib/colour.h"

namespace palette {
inline constexpr Colour steel = hex(0xA9B4C2), dark_steel = hex(0x4A5260), iron = hex(0x343A44),
                        black = hex(0x23272F);
inline constexpr Colour chrome = hex(0xC3CAD3), rubber = hex(0x171A20), wood = hex(0xB56F35),
                        olive = hex(0x76864A);
inline constexpr Colour brass = hex(0xF0B840), yellow = hex(0xF6C232), orange = hex(0xF08A2A),
                        red = hex(0xE2483A);
inline constexpr Colour blue = hex(0x3E8FE0), energy = hex(0x59D8FF), paper = hex(0xF4EDDA);
inline constexpr Colour glass_low = hex(0x172330), glass_high = hex(0x6690AA);
inline constexpr Colour head_lamp = hex(0xF4F6DA), tail_lamp = hex(0xE0322B);
}  // namespace palette
