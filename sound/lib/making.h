// From a recipe to what the game's file holds.
#pragma once
#include <string>
#include <vector>

#include "sound/lib/check.h"
#include "sound/lib/pack.h"
#include "sound/lib/recipe.h"

// Follows the recipe for one take and finishes it.
Sound make_take(const SoundRow& row, int take);
// Channels interleaved, 16 bits.
std::vector<int16_t> to_samples(const Sound& sound);
void write_wav(const std::string& path, const Sound& sound);

struct MadeSound {
    PackedSound packed;
    std::vector<Opening> openings;    // of each take
    std::vector<std::string> faults;  // "name what: figure, limit"
};
MadeSound make_sound(const SoundRow& row);
