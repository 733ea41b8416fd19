// From a recipe to what the game's file holds.
#pragma once
#include <string>
#include <vector>

#include "sound/lib/check.h"
#include "sound/lib/pack.h"
#include "sound/lib/recipe.h"

struct Take {
    Sound sound;
    Measures measures;  // and how far it differs from the takes before it
    Opening opening;
};
// Chance deals a bad hand now and then: a take that fails its measures is dealt again, a few times.
std::vector<Take> make_takes(const SoundRow& row);

struct MadeSound {
    PackedSound packed;
    std::vector<Opening> openings;    // of each take
    std::vector<std::string> faults;  // "name what: figure, limit"
};
MadeSound make_sound(const SoundRow& row);

// Channels interleaved, 16 bits.
std::vector<int16_t> to_samples(const Sound& sound);
void write_wav(const std::string& path, const Sound& sound);
