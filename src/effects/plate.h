// The dark plate that words lie on, so that they are read on any ground: as large as they need, with the same
// corners everywhere. Paler ones mark what is chosen, and a bright rim shows it from afar.
#pragma once

#include "engine/color.h"
#include "engine/maths.h"

inline constexpr Color plate_niche{0x585858}, plate_chosen{0xC0C0C0};  // on a darker one

void draw_plate(const Rect& place, double alpha, Color tone = Color{0x404040});
void draw_dot(Vec2 at, double size, double alpha);  // one to four of them number the players, in any colours
void draw_key(const Rect& place, double alpha, Color tone);  // its name is written on it
void draw_rim(const Rect& place, double alpha, Color tone);
