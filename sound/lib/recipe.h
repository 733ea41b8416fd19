// A recipe makes one sound of the table:
//
//     SOUND(door_close) {
//         Signal out = silence(0.5);
//         ...
//         return out;
//     }
//
// It starts in the first column. The builder makes a sound again only if the text of its recipe changed, or
// what stands outside all recipes of that source, or the library. `random` is seeded by name and take, so all
// that a recipe leaves to chance differs from take to take; `take` counts from 0.
#pragma once
#include <map>
#include <string>

#include "sound/lib/bodies.h"
#include "sound/lib/signal.h"
#include "sound/lib/voice.h"

using Recipe = Sound (*)(Dice& random, int take);
std::map<std::string, Recipe>& recipes();

struct RecipeEntry {
    RecipeEntry(const char* name, Recipe recipe);  // a second one for the same sound ends the program
};

#define SOUND(name)                                            \
    static Sound make_##name(Dice& random, int take);          \
    static const RecipeEntry entry_##name(#name, make_##name); \
    static Sound make_##name([[maybe_unused]] Dice& random, [[maybe_unused]] int take)
