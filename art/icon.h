// The icon of the game's program file and window: a car and its road, as players see them.
#pragma once
#include "art/lib/sprite.h"

// Writes icon.png, 256 px wide, and icon.ico with all the sizes that Windows shows.
void write_icon(const std::filesystem::path& folder, const std::vector<SpriteRow>& rows,
                const std::vector<PaintedSprite>& sprites);
