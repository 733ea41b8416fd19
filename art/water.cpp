// The sea and the sky: seamless pictures that repeat without mirroring, and what glitters on the water.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

Picture seamless(const SpriteRow& row, const std::function<Texel(float u, float v)>& texel) {
    Picture picture(row.width, row.height);
    for (int y = 0; y < row.height; ++y)
        for (int x = 0; x < row.width; ++x)
            picture.at(x, y) =
                texel((float(x) + .5f) / float(row.width), (float(y) + .5f) / float(row.height));
    return picture;
}

Texel opaque(Colour colour) { return {colour, 1}; }
Texel veil(float alpha) { return {white * alpha, alpha}; }

// Bright thin ripples: the lines where warped noise crosses its middle, broken into strokes.
float ripple(float u, float v, int cells, int seed, float width) {
    const float cell = float(cells);
    const float bend_x = 1.1f * repeating_noise(u * cell, v * cell, cells, seed + 1, 2);
    const float bend_y = 1.1f * repeating_noise(u * cell, v * cell, cells, seed + 2, 2);
    const float line = std::fabs(repeating_noise(u * cell + bend_x, v * cell + bend_y, cells, seed, 1) - .5f);
    const float gaps =
        smoothstep(.47f, .62f, repeating_noise(u * cell * .5f, v * cell * .5f, cells / 2, seed + 3, 2));
    return 1 - smoothstep(width * gaps * .7f, width * gaps + .004f, line);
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
            const float deep = repeating_noise(u * 4, v * 4, 4, 23, 3);
            float value = .28f + (deep > .57f ? .07f : deep < .43f ? -.07f : 0);
            value += .55f * ripple(u, v, 10, 31, .05f) + .22f * ripple(u, v, 6, 37, .05f);
            return opaque(grey(value));
        });
    });
    recipes.compose("swamp_cover", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            const float scum = repeating_noise(u * 6, v * 6, 6, 43, 4);
            return veil(scum > .56f ? .9f : scum > .52f ? .55f : .12f);
        });
    });
    recipes.compose("cloud_tile", [](const SpriteRow& row, int) {
        return seamless(row, [](float u, float v) {
            return veil(smoothstep(.50f, .66f, repeating_noise(u * 4, v * 4, 4, 53, 5)));
        });
    });
    recipes.paint("water_glint", looks::flat, [](Canvas& canvas, int frame) {
        const float open = std::sin(pi * (float(frame) + .7f) / 8.4f);
        canvas.put(star(0, 0, 2 + 9 * open, .6f + 1.1f * open, 4), {.colour = white, .glow = 1});
    });
});

}  // namespace
