// The frames that cars, boats, bikes and helicopters share. One picture of the whole vehicle is painted, its
// coloured paint marked with tint 1; these are its layers.
#pragma once
#include "art/lib/shade.h"

// What shows through the body's holes and dents: glass, lamps, trim, and bare metal below the paint.
Picture floor_pan(const Lit& lit);
// The paint alone: grey for the game to colour, or in its own colours.
Picture body(const Lit& lit, bool own_colours = false);
Picture burnt_wreck(const Lit& lit, int seed);
// It has stood there for years: faded paint, rust and weeds.
Picture old_wreck(const SpriteRow& row, const Lit& lit);
