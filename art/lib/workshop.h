// Paints all sprites of the table on all cores. What has not changed since the last time comes from the
// cache.
#pragma once
#include "art/lib/sprite.h"

struct Workshop {
    std::filesystem::path art;    // the folder with the tables and the families' sources
    std::filesystem::path cache;  // may be deleted at any time

    // Throws with its name if a sprite of the table is not drawn, or a recipe fits no row.
    void check(const std::vector<SpriteRow>& table) const;
    std::vector<PaintedSprite> paint(const std::vector<SpriteRow>& rows) const;
};
