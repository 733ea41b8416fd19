// The sea and the sky: seamless pictures that repeat without mirroring, and what glitters on the water.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

// Registers the water and sky recipes through one Family object. The tiles are computed texel by
// texel: seamless walks the picture and gives a callback the texel centres as fractions u and v
// between 0 and 1. A tile meets itself at its edges because the callbacks scale u and v by a whole
// number of cells and pass that same number to repeating_noise; change one without the other and a
// seam shows. The last two recipes paint on a Canvas instead and do not tile.
Picture seamless(const SpriteRow& row, const std::function<Texel(float u, float v)>& texel) {
    Picture picture(row.width, row.height);
    for (int y = 0; y < row.height; ++y)
        for (int x = 0; x < row.width; ++x)
            picture.at(x, y) =
                texel((float(x) + .5f) / float(row.width), (float(y) + .5f) / float(row.height));
    return picture;
}

Texel opaque(Colour colour) { return {colour, 1}; }
// The colour is already multiplied by alpha: at alpha .5 the white is stored as .5 too.
// Multiplying once more would darken it.
Texel veil(float alpha) { return {white * alpha, alpha}; }

// Light on moving water: a net of thin bent lines, each the border between two cells, here strong, there
// gone.
float light_net(float u, float v, int cells, int seed, float width) {
    const float cell = float(cells);
    const float x = u * cell + .9f * (repeating_noise(u * cell, v * cell, cells, seed + 1, 2) - .5f);
    const float y = v * cell + .9f * (repeating_noise(u * cell, v * cell, cells, seed + 2, 2) - .5f);
    const int column = int(std::floor(x)), row = int(std::floor(y));
    float nearest = 9, second = 9;
    for (int j = row - 1; j <= row + 1; ++j)
        for (int i = column - 1; i <= column + 1; ++i) {
            // Cells past the edge take their random point from the opposite side: with 7 cells, -1
            // becomes 6 and 7 becomes 0. Adding cells first matters, as % keeps the sign of a
            // negative number. The distance below uses the unwrapped i and j, so the neighbour
            // stays next door.
            const int wrapped_i = (i + cells) % cells, wrapped_j = (j + cells) % cells;
            const float from = std::hypot(float(i) + random_at(wrapped_i, wrapped_j, seed) - x,
                                          float(j) + random_at(wrapped_i, wrapped_j, seed + 7) - y);
            // This must come before nearest changes, so that a closer point pushes the old nearest
            // into second. With .3 and .6 held, a distance of .2 gives second .3, then nearest .2.
            second = std::min(second, std::max(nearest, from));
            nearest = std::min(nearest, from);
        }
    const float strength = smoothstep(.40f, .64f, repeating_noise(u * cell, v * cell, cells, seed + 3, 2));
    // The difference is 0 on a border and grows away from it. At strength 1 and width .055 the
    // line is full up to .0275 and gone at .075. The .02 keeps the two limits apart when strength
    // is 0.
    return strength * (1 - smoothstep(width * strength * .5f, width * strength + .02f, second - nearest));
}

const Family water("water.cpp", [](Recipes& recipes) {
    recipes.compose("tex_noise", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            return opaque({repeating_noise(u * 8, v * 8, 8, 3), repeating_noise(u * 8, v * 8, 8, 4),
                           repeating_noise(u * 8, v * 8, 8, 5)});
        });
    });
    recipes.compose("tex_water_bend", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            return opaque(
                {repeating_noise(u * 6, v * 6, 6, 13, 3), repeating_noise(u * 6, v * 6, 6, 14, 3), .5f});
        });
    });
    recipes.compose("water_surface", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            const float deep = repeating_noise(u * 5, v * 5, 5, 23, 3);
            float value = .24f + (deep > .56f ? .05f : deep < .44f ? -.05f : 0);
            value += .52f * light_net(u, v, 7, 31, .055f) + .12f * light_net(u, v, 11, 47, .07f);
            return opaque(grey(value));
        });
    });
    recipes.compose("cloud_tile", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            return veil(smoothstep(.50f, .66f, repeating_noise(u * 4, v * 4, 4, 53, 5)));
        });
    });
    recipes.paint("swamp_cover", looks::flat, [](Canvas& canvas, int) {
        canvas.light([](float x, float y) {
            // The second term thins the cover towards the rim: noise of .7 gives .9 in the middle,
            // but beyond 126 it drops to .4 and leaves nothing.
            const float scum = fractal_noise(x * .028f + 40, y * .028f + 40, 43, 4) -
                               .3f * smoothstep(60, 126, std::hypot(x, y));
            return scum > .54f ? .9f : scum > .50f ? .55f : 0;
        });
    });
    recipes.paint("water_glint", looks::flat, [](Canvas& canvas, int frame) {
        // Opens and closes evenly over frames 0 to 7: about .26 in frames 0 and 7, .98 in 3 and 4.
        // From frame 8 on the sine is negative.
        const float open = std::sin(pi * (float(frame) + .7f) / 8.4f);
        canvas.put(ellipse(0, 0, 1 + 8 * open, .4f + .9f * open, 0), {.colour = white, .glow = 1});
    });
});

}  // namespace
