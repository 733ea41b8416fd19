/*
 * Collects sprites in four layers and turns them into one picture. draw() and pull() map stage
 * pixels back into a frame and lay the sampled colour over what the layer already holds, so the
 * order of calls decides what covers what. finish() works on a copy, stacks the layers from the
 * floor up with shadows and edges, applies the lamps and adds the lettering last. Colours in a
 * Texel are already multiplied by alpha, which the blending here relies on.
 */
#include "art/lib/stage.h"

#include "art/lib/parallel.h"
#include "art/lib/shade.h"

namespace {

// Close to length 1, so multiplying it by a height gives the length of the shadow.
constexpr Point sun{.5f, .87f};  // where shadows fall

Texel sample(const PaintedFrame& frame, float x, float y) {
    // Texel centres lie at .5, so after this shift the whole part picks the upper left of four
    // neighbours and the fraction gives their shares. Neighbours outside the frame add nothing,
    // which softens its border.
    x -= .5f;
    y -= .5f;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    Texel sum;
    for (int j = 0; j < 2; ++j)
        for (int i = 0; i < 2; ++i) {
            const int u = left + i, v = top + j;
            if (u < 0 || v < 0 || u >= frame.width || v >= frame.height) continue;
            const std::uint8_t* p = &frame.pixels[(std::size_t(v) * frame.width + u) * 4];
            const float share =
                (i ? x - float(left) : 1 - x + float(left)) * (j ? y - float(top) : 1 - y + float(top));
            const float alpha = float(p[3]) / 255 * share;
            // The stored bytes are not multiplied by alpha. Doing so before summing keeps the
            // colour of clear texels from bleeding in.
            sum = sum + Texel{Colour{float(p[0]), float(p[1]), float(p[2])} * (alpha / 255), alpha};
        }
    return sum;
}

// As the game tints: highlights stay brighter than a plain multiply leaves them.
Texel tinted(Texel texel, Colour tint, bool shine) {
    Texel result{texel.colour * tint, texel.alpha};
    if (!shine || texel.alpha <= 0) return result;
    // Dividing by alpha recovers the real brightness. A white opaque texel under the tint (1, .2,
    // .2) gets half the missing .8 back and ends at (1, .6, .6).
    const float bright = smoothstep(.90f, 1, luminance(texel.colour) / texel.alpha) * texel.alpha * .5f;
    const float most = std::max({tint.r, tint.g, tint.b});
    result.colour = result.colour + Colour{most - tint.r, most - tint.g, most - tint.b} * bright;
    return result;
}

}  // namespace

Stage::Stage(int width, int height, float z, Colour ground)
    : zoom(z),
      layers{Picture(width, height, {ground, 1}), Picture(width, height), Picture(width, height),
             Picture(width, height)},
      writing(width, height) {}

void Stage::draw(Layer layer, const SpriteRow& row, const PaintedFrame& frame, float x, float y,
                 const Pose& pose) {
    if (frame.pixels.empty()) return;
    Picture& target = layers[std::size_t(layer)];
    const float cosine = std::cos(pose.degrees * pi / 180), sine = std::sin(pose.degrees * pi / 180);
    // The sprite's diagonal suffices for every angle while the origin lies within the sprite.
    const float reach = std::hypot(float(row.width), float(row.height)) * pose.scale + 16;
    const int left = std::max(0, int((x - reach) * zoom)),
              right = std::min(target.width, int((x + reach) * zoom));
    const int top = std::max(0, int((y - reach) * zoom)),
              bottom = std::min(target.height, int((y + reach) * zoom));
    // Each call writes to a single line of the target, so the calls do not touch each other's
    // pixels.
    parallel_for(std::max(0, bottom - top), [&](int line) {
        for (int i = left, j = top + line; i < right; ++i) {
            const float dx = ((float(i) + .5f) / zoom - x) / pose.scale,
                        dy = ((float(j) + .5f) / zoom - y) / pose.scale;
            // Turns the pixel back, moves from the origin to the frame's corner, converts to
            // texels and allows for the part cut away.
            const float u = (dx * cosine + dy * sine + row.origin_x) * row.texels_x - float(frame.left);
            const float v = (dy * cosine - dx * sine + row.origin_y) * row.texels_y - float(frame.top);
            if (u < 0 || v < 0 || u > float(frame.width) || v > float(frame.height)) continue;
            Texel& to = target.at(i, j);
            to = over(tinted(sample(frame, u, v), pose.tint, row.shine) * pose.alpha, to);
        }
    });
}

void Stage::pull(Layer layer, const SpriteRow& row, const PaintedFrame& frame,
                 const std::array<Point, 4>& part, const std::array<Point, 4>& corners,
                 const std::array<Colour, 4>& tints) {
    if (frame.pixels.empty()) return;
    Picture& target = layers[std::size_t(layer)];
    // Two triangles share the diagonal from corner 0 to corner 2, so the corners must follow one
    // another round the outline.
    for (const auto& [a, b, c] : {std::array<std::size_t, 3>{0, 1, 2}, {0, 2, 3}}) {
        const Point p = corners[a], q = corners[b], r = corners[c];
        const float twice_area = (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
        // Nearly flat triangles are skipped, as the area is a divisor below. Its sign cancels out
        // there, so mirrored parts work too.
        if (std::fabs(twice_area) < .01f) continue;
        const auto pixel = [&](float at, int end) { return std::clamp(int(std::floor(at * zoom)), 0, end); };
        const int left = pixel(std::min({p.x, q.x, r.x}), target.width),
                  right = pixel(std::max({p.x, q.x, r.x}) + 1, target.width),
                  top = pixel(std::min({p.y, q.y, r.y}), target.height),
                  bottom = pixel(std::max({p.y, q.y, r.y}) + 1, target.height);
        for (int j = top; j < bottom; ++j)
            for (int i = left; i < right; ++i) {
                const float x = (float(i) + .5f) / zoom, y = (float(j) + .5f) / zoom;
                // The shares of the corners add up to 1. With p = (0, 0), q = (10, 0), r = (0, 10)
                // and the point (2, 3), to_q is .2, to_r .3 and to_p .5. A share below 0 means
                // outside.
                const float to_q = ((x - p.x) * (r.y - p.y) - (y - p.y) * (r.x - p.x)) / twice_area,
                            to_r = ((q.x - p.x) * (y - p.y) - (q.y - p.y) * (x - p.x)) / twice_area;
                const float to_p = 1 - to_q - to_r;
                if (to_p < 0 || to_q < 0 || to_r < 0) continue;
                const float u = part[a].x * to_p + part[b].x * to_q + part[c].x * to_r + row.origin_x,
                            v = part[a].y * to_p + part[b].y * to_q + part[c].y * to_r + row.origin_y;
                const Colour tint = tints[a] * to_p + tints[b] * to_q + tints[c] * to_r;
                Texel& to = target.at(i, j);
                to = over(tinted(sample(frame, u * row.texels_x - float(frame.left),
                                        v * row.texels_y - float(frame.top)),
                                 tint, row.shine),
                          to);
            }
    }
}

void Stage::write(const std::string& letters, float x, float y, float height, Colour colour) {
    // A letter advances by 5.6 / 6 = .933 of the height, so .95 leaves room. The height is not
    // multiplied by zoom, only the position is.
    Canvas canvas(float(letters.size()) * height * .95f + height, height * 1.6f, 1);
    canvas.put(text(letters, 0, 0, height, .085f), {.colour = colour});
    lay(writing, shade(canvas, looks::flat).picture, int(x * zoom) - canvas.width / 4,
        int(y * zoom) - canvas.height / 4);
}

Colour Stage::light_at(float x, float y) const {
    Colour sum;
    for (const Light& light : lights) {
        const float distance = std::hypot(x - light.x, y - light.y) / light.radius;
        // Falls smoothly from 1 at the lamp to 0 at its radius; halfway it is .75 * .75 = .5625.
        // Overlapping lamps add up.
        if (distance < 1) sum = sum + light.colour * ((1 - distance * distance) * (1 - distance * distance));
    }
    return sum;
}

Picture Stage::finish(bool night) const {
    Picture result = layers[0];
    constexpr std::array<float, 4> heights{0, 12, 20, 32};
    const float outline = 3 * zoom;
    std::array<Point, 24> ring;
    for (std::size_t i = 0; i < ring.size(); ++i) {
        // The split at 16 appears again where the outline is drawn below; change both together.
        const float angle = float(i) * pi / 8, radius = i < 16 ? outline * .55f : outline;
        ring[i] = {radius * std::cos(angle), radius * std::sin(angle)};
    }
    for (std::size_t number = 1; number < layers.size(); ++number) {
        const Picture& layer = layers[number];
        const auto alpha = [&](float x, float y) {
            const int i = int(std::lround(x)), j = int(std::lround(y));
            return layer.holds(i, j) ? layer.at(i, j).alpha : 0;
        };
        parallel_for(result.height, [&](int y) {
            for (int x = 0; x < result.width; ++x) {
                // The shadow darkens what the lower layers left, before this layer's own texel
                // covers it. On layer 2 at zoom 2 it falls 20 * 2 = 40 pixels away, which is 20
                // right and 34.8 down.
                const float fall = heights[number] * zoom;
                Texel& to = result.at(x, y);
                to.colour = to.colour * (1 - .55f * alpha(float(x) - sun.x * fall, float(y) - sun.y * fall));
            }
        });
        parallel_for(result.height, [&](int y) {
            for (int x = 0; x < result.width; ++x) {
                const Texel own = layer.at(x, y);
                Texel& to = result.at(x, y);
                if (own.alpha < 1) {
                    float line = 0;
                    for (std::size_t i = 0; i < ring.size(); ++i)
                        line = std::max(
                            line, alpha(float(x) + ring[i].x, float(y) + ring[i].y) * (i < 16 ? 1 : .42f));
                    to.colour = to.colour * (1 - line * .9f * (1 - own.alpha));
                }
                if (own.alpha <= 0) continue;
                // An edge is lit if the layer is clear one world pixel towards the light, and dark
                // if it is clear on the far side. saturate() drops the negative differences.
                const float lit = own.alpha - alpha(float(x) - sun.x * zoom, float(y) - sun.y * zoom);
                const float dark = own.alpha - alpha(float(x) + sun.x * zoom, float(y) + sun.y * zoom);
                Texel edged = own;
                edged.colour = mix(edged.colour, Colour{1, .98f, .85f} * own.alpha, saturate(lit) * .35f);
                edged.colour = edged.colour * (1 - saturate(dark) * .6f);
                to = over(edged, to);
            }
        });
    }
    // Comes after the layers are joined, so ground, shadows and sprites dim alike. Without a lamp,
    // white becomes the bluish first colour.
    if (night)
        parallel_for(result.height, [&](int y) {
            for (int x = 0; x < result.width; ++x) {
                const Colour lamps = light_at((float(x) + .5f) / zoom, (float(y) + .5f) / zoom);
                Texel& texel = result.at(x, y);
                texel.colour = texel.colour * (Colour{.30f, .32f, .50f} + lamps);
            }
        });
    // Laid on last, so neither shadows nor night touch the lettering.
    lay(result, writing, 0, 0);
    return result;
}
