// A street with people and cars put together as the game does, to judge sprites where they belong.
#pragma once
#include "art/lib/sprite.h"

Picture paint_scene(const std::vector<SpriteRow>& rows, const std::vector<PaintedSprite>& sprites, float zoom,
                    bool night);

// The same for the houses of one district: city, suburb, villas, industry, ruins, farm or syndicate.
bool is_district(const std::string& name);
Picture paint_district(const std::string& name, const std::vector<SpriteRow>& rows,
                       const std::vector<PaintedSprite>& sprites, float zoom, bool night);
