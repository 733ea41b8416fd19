// Lights a canvas. Things turn in the game, so nothing here comes from one side: tilted faces darken, edges
// catch light, crevices are dark, gloss is a ring that looks the same from everywhere. The game adds the sun.
#pragma once
#include "art/lib/canvas.h"

struct Look {
    float slope = .55f;      // how much tilted faces darken
    float crevice = 1;       // how dark hollows and the feet of high parts are
    float edge = 1;          // how bright raised edges are
    float steps = 7;         // soft steps of light, as a painter lays them
    float step_share = .5f;  // how much of the light is stepped
    float cool_shadows = 0;  // shadows lean blue; 0 for grey art that the game tints
    float lift = 1;          // brightness of the whole
    float foliage = 0;       // lights lean yellow, darks blue, for tinted leaves
    Colour hue{1, 1, 1};     // tells two kinds of leaves apart under one tint
};

namespace looks {
inline constexpr Look person{.60f, 1.25f, .9f, 6, .50f, .75f, 1.10f};
inline constexpr Look car{.55f, 1.05f, 1.0f, 7, .35f, .18f, 1.10f};
inline constexpr Look prop{.58f, 1.15f, 1.0f, 6, .50f, .55f, 1.10f};  // creatures and icons too
inline constexpr Look grey{.58f, 1.15f, 1.0f, 6, .50f, 0, 1.10f};     // a prop that the game tints
inline constexpr Look roof{.50f, 1.15f, .8f, 7, .45f, 0, 1.08f};
inline constexpr Look ground{.35f, .80f, .5f, 7, .30f, 0, 1};
inline constexpr Look flat{0, 0, 0, 7, 0, 0, 1};  // colours exactly as painted: signs, walls, effects
// Crowns, bushes and grass: broadleaf by default.
constexpr Look leaves(Colour hue = {.90f, 1, .80f}) {
    return {.50f, .62f, 1.1f, 6, .45f, 0, 1.45f, .7f, hue};
}
// Worlds tint their meadows from yellow to blue: this lean keeps all of them grass.
constexpr Look grass() { return {.35f, .80f, .5f, 7, .30f, 0, 1, .8f, {.94f, 1, .60f}}; }
}  // namespace looks

struct Lit {
    Picture picture;
    Picture normals;  // slope to the right and down as red and green, half is level; blue is the art's value
    std::vector<float> tint;  // for each texel: the share that the game colours
};

Lit shade(const Canvas& canvas, const Look& look);

// The two frames of a thing that is only partly coloured by the game: its grey paint, and all the rest.
Picture tinted_part(const Lit& lit);
Picture plain_part(const Lit& lit);
