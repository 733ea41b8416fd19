// Packs painted sprites and letters onto texture pages and writes the game's data folder.
#pragma once
#include <filesystem>
#include <vector>

#include "art/lib/font.h"
#include "art/lib/sprite.h"

void write_data(const std::filesystem::path& folder, const std::vector<SpriteRow>& rows,
                const std::vector<PaintedSprite>& sprites, const std::vector<PaintedFont>& fonts);
