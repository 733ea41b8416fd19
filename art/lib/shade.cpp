/*
 * Turns the fine samples of a canvas into a lit picture, a normal map and a tint share for each
 * texel. The heights are blurred at three radii: the narrowest gives the slopes, the wider ones
 * tell hollows and raised edges. Each sample is lit and coloured by itself, then averaged into its
 * texel, and the last two functions split the result by its tint.
 */
#include "art/lib/shade.h"

namespace {

using Field = std::vector<float>;

// Running mean over 2 * reach + 1 values of each row and then of each column; the border repeats.
void box_blur(Field& field, Field& scratch, int width, int height, int reach) {
    const float share = 1 / float(2 * reach + 1);
    for (int y = 0; y < height; ++y) {
        const float* from = &field[std::size_t(y) * width];
        float* to = &scratch[std::size_t(y) * width];
        float sum = 0;
        for (int i = -reach; i <= reach; ++i) sum += from[std::clamp(i, 0, width - 1)];
        for (int x = 0; x < width; ++x) {
            to[x] = sum * share;
            // Slides the window by one instead of adding it up afresh. With reach 1, the sum at x
            // = 0 is f0 + f0 + f1; adding f2 and dropping one f0 gives the window of x = 1.
            sum += from[std::min(width - 1, x + reach + 1)] - from[std::max(0, x - reach)];
        }
    }
    // One running sum for each column lets this pass walk the memory row by row too.
    Field sums(std::size_t(width), 0.f);
    const auto row = [&](int y) { return &scratch[std::size_t(std::clamp(y, 0, height - 1)) * width]; };
    for (int i = -reach; i <= reach; ++i)
        for (int x = 0; x < width; ++x) sums[std::size_t(x)] += row(i)[x];
    for (int y = 0; y < height; ++y) {
        float* to = &field[std::size_t(y) * width];
        const float *enters = row(y + reach + 1), *leaves = row(y - reach);
        for (int x = 0; x < width; ++x) {
            to[x] = sums[std::size_t(x)] * share;
            sums[std::size_t(x)] += enters[x] - leaves[x];
        }
    }
}

void blur(Field& field, Field& scratch, int width, int height, float radius) {
    // At least 1, so even a tiny radius blurs a little; a radius of 5 gives a reach of 3. Running
    // the box twice turns its flat weights into a tent, which is smoother.
    const int reach = std::max(1, int(radius * .6f + .5f));
    box_blur(field, scratch, width, height, reach);
    box_blur(field, scratch, width, height, reach);
}

// Mean heights round each sample. What is empty does not count, or every outline would look like a cliff.
class SmoothHeights {
public:
    SmoothHeights(const Canvas& from)
        : canvas(from), solid(from.samples.size()), scratch(from.samples.size()) {
        for (std::size_t i = 0; i < solid.size(); ++i) solid[i] = canvas.samples[i].alpha > .01f ? 1.f : 0.f;
    }
    Field within(float pixels) {
        // Heights and weights are blurred alike and then divided, which cancels the empty share:
        // at height 10 with half the surroundings empty, 5 / .5 is 10 again. The two blurs share
        // scratch, so they must run one after the other.
        Field heights(solid.size()), weights = solid;
        for (std::size_t i = 0; i < solid.size(); ++i) heights[i] = canvas.samples[i].height * solid[i];
        blur(heights, scratch, canvas.width, canvas.height, pixels * canvas.samples_per_pixel);
        blur(weights, scratch, canvas.width, canvas.height, pixels * canvas.samples_per_pixel);
        for (std::size_t i = 0; i < solid.size(); ++i)
            heights[i] = weights[i] > 1e-4f ? heights[i] / weights[i] : 0;
        return heights;
    }

private:
    const Canvas& canvas;
    Field solid, scratch;
};

Colour lit_colour(const Sample& s, const Look& look, float light, float tilt) {
    const float dark = saturate(1 - light) * look.cool_shadows;
    // At full darkness and cool_shadows 1, red keeps .45 and green .65 of the lit value while blue
    // gains to 1.45. With cool_shadows 0 all three factors are 1.
    Colour colour = s.colour * light * Colour{1 - dark * .55f, 1 - dark * .35f, 1 + dark * .45f};
    // Light beyond 1 pales the painted colour instead of multiplying it, which would clip strong
    // channels and shift the hue. Light 1.5 mixes in .45 of white.
    if (light > 1) colour = mix(s.colour, white, saturate((light - 1) * .9f));
    if (look.foliage > 0) {
        // Where the game tints fully, share is 0 and the hue turns white, so the lean does not add
        // to the game's colour.
        const float share = look.foliage * (1 - s.tint),
                    bright = smoothstep(.25f, .95f, saturate(luminance(colour)));
        const Colour shadow{1 - .26f * share, 1 - .06f * share, 1 + .10f * share};
        const Colour sunny{1 + .05f * share, 1 + .02f * share, 1 - .42f * share};
        colour = colour * mix(shadow, sunny, bright) * mix(look.hue, white, s.tint);
    }
    // The mirror image of a soft lamp overhead: a ring on every rounded glossy part.
    const float ring = smoothstep(.10f, .24f, tilt) * (1 - smoothstep(.34f, .55f, tilt));
    colour = mix(colour, white, s.gloss * ring * .42f);
    // Comes last so that glow overrides light, shadow and gloss: at glow 1 the painted colour
    // passes unchanged.
    return mix(colour, s.colour, s.glow);
}

}  // namespace

Lit shade(const Canvas& canvas, const Look& look) {
    constexpr int n = Canvas::samples_per_texel;
    const int width = canvas.width / n, height = canvas.height / n;
    Lit lit{Picture(width, height), Picture(width, height), std::vector<float>(std::size_t(width) * height)};

    SmoothHeights smooth(canvas);
    const Field surface = smooth.within(.7f), near = smooth.within(1.8f), wide = smooth.within(5);
    const auto surface_at = [&](int x, int y, std::size_t self) {
        const std::size_t i = std::size_t(std::clamp(y, 0, canvas.height - 1)) * canvas.width +
                              std::clamp(x, 0, canvas.width - 1);
        // An empty neighbour lends the sample's own height, so that side adds no slope.
        return canvas.samples[i].alpha > .01f ? surface[i] : surface[self];
    };

    constexpr float share = 1.f / (n * n);
    for (int y = 0; y < canvas.height; ++y)
        for (int x = 0; x < canvas.width; ++x) {
            const std::size_t i = std::size_t(y) * canvas.width + x;
            const Sample& s = canvas.samples[i];
            if (s.alpha <= 0) continue;
            // The differences below span two samples; this factor turns them into rise per pixel,
            // whatever the resolution.
            const float per_step = canvas.samples_per_pixel / 2;
            const float slope_x = (surface_at(x + 1, y, i) - surface_at(x - 1, y, i)) * per_step;
            const float slope_y = (surface_at(x, y + 1, i) - surface_at(x, y - 1, i)) * per_step;
            const float up = 1 / std::sqrt(1 + slope_x * slope_x + slope_y * slope_y);
            const float normal_x = -slope_x * up, normal_y = -slope_y * up;

            // Only surroundings higher than the sample darken it. Lying 2 below the near mean and
            // 4 below the wide one gives .64 + .44 = 1.08, which at crevice 1 leaves about a third
            // of the light.
            const float hollow =
                std::max(0.f, near[i] - s.height) * .32f + std::max(0.f, wide[i] - s.height) * .11f;
            // The .04 swallows small bumps: a sample must stand about .11 above its near mean
            // before it shines.
            const float edge = saturate((s.height - near[i]) * .35f - .04f) * look.edge;
            float light = mix(1 - look.slope, 1, up) * std::exp(-hollow * look.crevice) + edge * .32f;
            // With 6 steps, light .6 is level 3.6; the soft step lifts it to about 3.91, or .65,
            // and a step_share of .5 settles at about .63. steps must be above 0 even where
            // step_share is 0, since the division still runs.
            const float level = light * look.steps, below = std::floor(level);
            light = mix(light, (below + smoothstep(.34f, .66f, level - below)) / look.steps, look.step_share);
            const Colour colour = lit_colour(s, look, light * look.lift, std::hypot(normal_x, normal_y));

            const std::size_t texel = std::size_t(y / n) * width + x / n;
            // A texel whose samples are all opaque adds up to alpha 1; empty samples were skipped,
            // so outlines come out partly clear.
            const float weight = s.alpha * share;
            Texel& to = lit.picture.texels[texel];
            to.colour =
                to.colour + Colour{saturate(colour.r), saturate(colour.g), saturate(colour.b)} * weight;
            to.alpha += weight;
            lit.tint[texel] += s.tint * weight;
            Texel& normal = lit.normals.texels[texel];
            normal.colour =
                normal.colour + Colour{normal_x / 2 + .5f, normal_y / 2 + .5f, luminance(colour)} * weight;
            normal.alpha += weight;
        }
    for (std::size_t i = 0; i < lit.tint.size(); ++i)
        if (lit.picture.texels[i].alpha > 0)
            lit.tint[i] = saturate(lit.tint[i] / lit.picture.texels[i].alpha);
    return lit;
}

Picture tinted_part(const Lit& lit) {
    Picture part = lit.picture;
    for (std::size_t i = 0; i < part.texels.size(); ++i) {
        Texel& texel = part.texels[i];
        // Colour and alpha shrink together, keeping the texel multiplied by its alpha. At tint .3
        // an opaque texel gets alpha .3 here and .7 in plain_part.
        texel = Texel{grey(luminance(texel.colour)), texel.alpha} * lit.tint[i];
    }
    return part;
}

Picture plain_part(const Lit& lit) {
    Picture part = lit.picture;
    for (std::size_t i = 0; i < part.texels.size(); ++i) part.texels[i] = part.texels[i] * (1 - lit.tint[i]);
    return part;
}
