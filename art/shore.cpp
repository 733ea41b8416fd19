// The coast, seen from above: grass, sand, and the waterline. Pools have banks of mud with reeds.
#include "art/lib/greenery.h"
#include "art/lib/recipe.h"
#include "art/lib/trace.h"

namespace {

constexpr float half = 128;
constexpr float waterline = -52;  // where it meets the side of the cell: enough water is left for a boat

// Which sides of a cell of water have land. All pieces meet at the waterline, so any two join.
enum class Coast { first, second, third, corner, inner_corner, inlet, pond };
constexpr int coasts = 7;
enum class Water { sea, pool };

// Bends of the waterline; none at the ends, where the next piece joins. They are wide, or one would see the
// grid of the coast, and go further into the land than out: boats pass between two beaches.
float bends(float along, int look) {
    const float way = along / half * pi;
    const float bay = look == 0 ? -38 : look == 1 ? 28 * std::sin(way) - 10 : look == 2 ? 12 : 0;
    return smoothstep(2, 90, half - std::fabs(along)) *
           (bay + 16 * (fractal_noise(along * .022f + 30, float(look) * 9, 5, 3) - .5f) +
            3 * std::sin(along * .09f + float(look) * 2));
}

// Distance into a room of water with round corners, below 0 in the water.
float out_of(float left, float top, float right, float bottom, float corner, float x, float y) {
    const float u = std::max(left - x, x - right) + corner, v = std::max(top - y, y - bottom) + corner;
    return std::hypot(std::max(u, 0.f), std::max(v, 0.f)) + std::min(std::max(u, v), 0.f) - corner;
}

// Below 0 on land. Pools are ragged: nothing has washed their banks smooth.
float to_water(Coast coast, float x, float y, Water water = Water::sea) {
    if (water == Water::pool) {
        const float inner = inside_tile(x, y, 52);
        const float bays = fractal_noise(x * .021f + 60, y * .021f + 60, 31 + int(coast), 2) - .5f,
                    nooks = fractal_noise(x * .07f + 60, y * .07f + 60, 37, 2) - .5f;
        return to_water(coast, x, y) + inner * (62 * bays + 15 * nooks - 3);
    }
    constexpr float far = 1000;
    const float ripple =
        5 * (fractal_noise(x * .05f + 40, y * .05f + 40, 9, 2) - .5f) * inside_tile(x, y, 40);
    switch (coast) {
        case Coast::corner: {  // land at the upper right
            const float angle = std::atan2(y + half, half - x) / (pi / 2) - .5f;
            return std::hypot(half - x, y + half) - (half + waterline) - .3f * bends(angle * 2 * half, 4);
        }
        case Coast::inner_corner:  // land at the left and above
            return ripple - out_of(waterline, waterline, far, far, 136, x, y);
        case Coast::inlet:  // and below
            return ripple - out_of(waterline, waterline, far, -waterline, 50, x, y);
        case Coast::pond:
            return ripple - out_of(waterline, waterline, -waterline, -waterline, 48, x, y);
        default:
            return x - waterline - bends(y, int(coast));
    }
}

// How far a point lies beyond the cell, over the land beside it, where grass hides the seam.
float beyond_cell(float x, float y) { return std::max(std::fabs(x), std::fabs(y)) - half; }

// A piece goes on a little over the next one, so that no gap shows, and fades out: further over the land,
// in tongues.
float shown(Coast coast, float x, float y, Water water) {
    const float beyond = beyond_cell(x, y);
    const bool onto_land =
        to_water(coast, std::clamp(x, -half, half), std::clamp(y, -half, half), water) < -30;
    if (!onto_land) return smoothstep(5, 1, beyond);
    const float tongues = fractal_noise(x * .06f + 90, y * .06f + 90, 33, 3);
    return smoothstep(0, 7, 8 + 40 * std::max(tongues - .34f, 0.f) - beyond) * smoothstep(24, 18, beyond);
}

enum class Land { meadow, ruins };
constexpr Colour as_grass{.90f, .97f, .42f};  // so that sand has one colour where earth and grass meet

// As bright and as rough as earth beside it, which has its relief lit by the sky.
float trodden(float x, float y, float patch) {
    const float bumps = fractal_noise(x * .05f + 40, y * .09f + 40, 27, 4) - .5f;
    return .81f + .16f * (patch - .5f) + .30f * bumps +
           .03f * (random_at(int(x + 400), int(y + 400), 3) - .5f);
}

void lay_land(Sample& s, float x, float y, Land land, float patch) {
    if (land == Land::meadow)
        lay_grass(s, x, y, patch);
    else
        s = {as_grass * trodden(x, y, patch), 3, 1};
}

void shore(Canvas& canvas, int number, Land land) {
    const auto coast = Coast(number);
    const Colour sand = Colour{1, .80f, .70f};
    canvas.each([&](float x, float y, Sample& s) {
        const float d = to_water(coast, x, y);
        const float cover = canvas.cover(d) * shown(coast, x, y, Water::sea);
        if (cover <= 0) return;
        const float patch = calm_noise(x, y, 3 + number, .022f);
        lay_land(s, x, y, land, patch);
        const float inner = inside_tile(x, y, 40);
        const float width = 34 + 7 * std::sin((x - y) * .07f + float(number)) * inner;
        if (-d < width) {
            const float dune = fractal_noise(x * .04f + 40, y * .04f + 40, 7, 3);
            s.colour = sand * (dune > .56f && inner > .5f ? .95f : .91f);
            s.height = 2;
            s.tint = 1;  // no leaves: keeps its hue
            if (-d > width - 3.5f) s.colour = s.colour * .76f;
            if (-d < 12 + 3 * inner * std::sin((x + y) * .06f)) s.colour = s.colour * .84f;
        }
        s.height *= saturate(-d / 9);
        s.alpha = cover;
    });
    Random random(60 + number);
    for (int i = 0; i < 90; ++i) {
        const float x = random(-122, 122), y = random(-122, 122), radius = random(1.2f, 3.2f);
        const float inland = -to_water(coast, x, y);
        if (inland > 6 && inland < 28)
            canvas.put(ellipse(x, y, radius, radius * .8f, random(0, 180)),
                       {sand * random(.6f, 1.02f), 4, radius * .9f, radius, 0, 0, 0, 1});
        else if (inland > 42 && i % 5 == 0 && land == Land::meadow)
            tuft(canvas, random, {x, y}, random(5, 8));
    }
}

// Blades from one foot, seen from above, with a brown head here and there.
void reed(Canvas& canvas, Random& random, Point foot) {
    const int blades = 5 + random.below(3);
    const float turn = random(0, 6);
    for (int i = 0; i < blades; ++i) {
        const float angle = turn + (float(i) + random(-.3f, .3f)) / float(blades) * 2 * pi,
                    length = random(7, 14);
        const Point off = on_circle(length, angle), tip{foot.x + off.x, foot.y + off.y};
        canvas.put(capsule(foot, tip, 2.1f, .7f), {grey(random(.84f, 1.1f)), 9 + random(0, 3), 1.3f, 1.2f});
        if (i % 3 == 0)
            canvas.put(capsule({foot.x + off.x * .55f, foot.y + off.y * .55f},
                               {foot.x + off.x * .9f, foot.y + off.y * .9f}, 2),
                       {{1, .62f, .40f}, 13, 1.6f, 1.8f, .3f, 0, 0, 1});
    }
}

// The bank of a pool: mud that runs out into the grass, and reeds that stand together.
void bank(Canvas& canvas, int number, Land land) {
    const auto coast = Coast(number);
    const Colour mud = Colour{1, .77f, .58f} * (land == Land::ruins ? as_grass : white);
    canvas.each([&](float x, float y, Sample& s) {
        const float d = to_water(coast, x, y, Water::pool);
        const float cover = canvas.cover(d) * shown(coast, x, y, Water::pool);
        if (cover <= 0) return;
        lay_land(s, x, y, land, calm_noise(x, y, 3 + number, .022f));
        const float inner = inside_tile(x, y, 40);
        const float tongues = fractal_noise(x * .045f + 40, y * .045f + 40, 41 + number, 3) - .5f;
        const float lumps = fractal_noise(x * .10f + 40, y * .10f + 40, 43, 2);
        const float muddy = smoothstep(24, 6, -d - 80 * inner * tongues + 10 * (lumps - .5f));
        const float wet = smoothstep(9, 3, -d);
        s.colour =
            mix(s.colour, mud * (.80f + .10f * (lumps - .5f)), std::max(muddy, wet)) * (1 - .20f * wet);
        s.tint = std::max(muddy, wet);
        s.height = mix(s.height, 1.6f + lumps, s.tint) * saturate(-d / 12);
        s.alpha = cover * smoothstep(0, 3, -d);
    });
    Random random(160 + number);
    for (int i = 0; i < 420; ++i) {
        const Point at{random(-116, 116), random(-116, 116)};
        const float inland = -to_water(coast, at.x, at.y, Water::pool);
        const bool bed = fractal_noise(at.x * .022f + 70, at.y * .022f + 70, 47 + number, 2) > .54f;
        if (inland > 1 && inland < 15 && bed)
            reed(canvas, random, at);
        else if (inland > 16 && inland < 70 && i % 14 == 0 && land == Land::meadow)
            tuft(canvas, random, at, random(6, 10));
    }
}

void beach(Canvas& canvas, int number, Land land) {
    number < coasts ? shore(canvas, number, land) : bank(canvas, number - coasts, land);
}

// Shallow water along it in two steps. The game gives them the colour of its sea.
float shallow_water(Coast coast, float x, float y) {
    const float inner = inside_tile(x, y, 40), d = to_water(coast, x, y);
    const float swell = 8 * (fractal_noise(x * .04f + 40, y * .04f + 40, 15, 2) - .5f) * inner;
    const auto step = [&](float width) { return smoothstep(width + 1, width - 1, d + swell); };
    // A small pool is shallow all over.
    const float widest = coast == Coast::pond || coast == Coast::inlet ? 999.f : 48.f;
    return d < -6 ? 0 : .20f * step(widest) + .18f * step(24) + .34f * step(4);
}

// A ragged line of foam, full of holes, so far out from the waterline. Ponds are calm.
float foam(Coast coast, float out, float x, float y) {
    if (coast == Coast::pond) return 0;
    const float inner = inside_tile(x, y, 40), d = to_water(coast, x, y);
    const float wander = 9 * (fractal_noise(x * .05f + 40, y * .05f + 40, 21 + int(out), 2) - .5f) * inner;
    const float lace = fractal_noise(x * .16f + 40, y * .16f + 40, 23 + int(out), 2) - .5f;
    const float off = std::fabs(d + wander - out) + 18 * lace * inner;
    return d < -6 ? 0 : smoothstep(3.4f, 1.6f, off);
}

// The ground shows through the shallow water along the banks of a pool. In its middle it doesn't, so all
// pieces join.
float murk(Coast coast, float x, float y) {
    const float d = to_water(coast, x, y, Water::pool), inner = inside_tile(x, y, 40);
    const float off = d + 16 * inner * (fractal_noise(x * .05f + 40, y * .05f + 40, 51, 2) - .5f);
    return d < -6 ? 0 : .46f * smoothstep(40, 2, off) + .20f * smoothstep(9, 6, off);
}

// Weed at the bottom, as a soft dark shape.
void weed(Canvas& canvas, Random& random, Point foot) {
    for (int i = 5 + random.below(5); i > 0; --i) {
        const Point off = on_circle(random(8, 20), random(0, 2 * pi));
        const Shape blade = capsule(foot, {foot.x + off.x, foot.y + off.y}, 3, 1);
        canvas.each(blade.bounds, [&](float x, float y, Sample& s) {
            const float cover = .34f * smoothstep(1.5f, -1.5f, blade.distance(x, y));
            if (cover > s.alpha) s = {hex(0x1C4A3C), 1, cover};
        });
    }
}

void lily_pads(Canvas& canvas, Coast coast) {
    Random random(260 + int(coast));
    for (int i = 0; i < 30; ++i) {
        const Point foot{random(-100, 100), random(-100, 100)};
        if (to_water(coast, foot.x, foot.y, Water::pool) > 24) weed(canvas, random, foot);
    }
    canvas.each([&](float x, float y, Sample& s) {  // where the water ends it catches the sky
        const float gaps = fractal_noise(x * .06f + 40, y * .06f + 40, 55, 2);
        const float rim = .38f * smoothstep(2.2f, .8f, std::fabs(to_water(coast, x, y, Water::pool) - 2.2f)) *
                          smoothstep(.38f, .52f, gaps);
        if (rim > s.alpha && beyond_cell(x, y) < 0) s = {hex(0xCFEBE2), 1, rim};
    });
    for (int group = 0; group < 26; ++group) {
        const Point middle{random(-112, 112), random(-112, 112)};
        const float out = to_water(coast, middle.x, middle.y, Water::pool);
        if (out < 10 || out > 52) continue;
        for (int i = 1 + random.below(4); i > 0; --i) {
            const Point off = on_circle(random(0, 15), random(0, 6));
            const float x = middle.x + off.x, y = middle.y + off.y, radius = random(4.5f, 8.5f);
            if (to_water(coast, x, y, Water::pool) < radius) continue;
            const float notch = random(0, 2 * pi);
            const Point far = on_circle(radius * 1.3f, notch), left = on_circle(radius * 1.3f, notch + .45f);
            const Shape leaf =
                circle(x, y, radius) - polygon({{x, y}, {x + far.x, y + far.y}, {x + left.x, y + left.y}});
            canvas.put(leaf, {hex(0x5E8A3A) * random(.80f, 1.15f), 3, 1, 1, 1});
            canvas.paint(circle(x, y, radius * .55f) & leaf, hex(0x7FA64B), {.strength = .5f});
            if (random() < .16f) {
                for (int petal = 0; petal < 6; ++petal) {
                    const Point at = on_circle(2.6f, float(petal) * 1.047f);
                    canvas.put(circle(x + at.x, y + at.y, 1.9f), {hex(0xF4D9E6), 6, 1, 1, .3f});
                }
                canvas.put(circle(x, y, 1.5f), {hex(0xF2C14A), 8, 1, 1});
            }
        }
    }
}

// The sea has its shallows, its foam at the waterline, and a wave that has yet to reach it; a pool its murk
// and what floats on it.
void shallows(Canvas& canvas, int number) {
    const auto coast = Coast(number % coasts);
    if (number >= 4 * coasts) return lily_pads(canvas, coast);
    canvas.light([&](float x, float y) {
        const float beyond = beyond_cell(x, y);
        if (beyond > 1) return 0.f;
        const float share = beyond > 0 ? .15f : 1;  // so that no dark line shows where two pieces meet
        if (number >= 3 * coasts) return share * murk(coast, x, y);
        return share * (number < coasts ? shallow_water(coast, x, y)
                                        : foam(coast, number < 2 * coasts ? 2.f : 13.f, x, y));
    });
}

// Its four banks, with the water left open between them.
std::vector<MaskPolygon> around_pond() {
    std::vector<MaskPolygon> banks;
    constexpr float out = half + 20, in = -waterline - 2;
    std::vector<MaskPoint> bank{{-out, -out}, {out, -out}, {in, -in}, {-in, -in}};
    for (int i = 0; i < 4; ++i) {
        banks.push_back(largest_inside(bank));
        for (MaskPoint& corner : bank) corner = {-corner.y, corner.x};
    }
    return banks;
}

void pier(Canvas& canvas, int) {
    const Colour wood = hex(0x9A6E46);
    Random random(3);
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 4; ++i)
            canvas.put(circle(24 + float(i) * 68, side * 23, 4.6f), {hex(0x6B4526), 6, 2, 3});
        canvas.put(box(128, side * 15, 127, 2.4f), {wood * .6f, 5, 1, 1});
    }
    for (int i = 0; i < 27; ++i) {
        const float x = 4.8f + float(i) * 9.45f;
        canvas.put(box(x, random(-1.2f, 1.2f), 4.2f, 22.5f + random(-1.5f, 1), .8f, random(-.8f, .8f)),
                   {wood * random(.84f, 1.12f), 9, 1, 1.6f, .7f});
        for (const float side : {-1.f, 1.f}) canvas.paint(circle(x, side * 15, .9f), hex(0x4A2E18));
    }
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i) {
            canvas.put(circle(24 + float(i) * 68, side * 22.5f, 4.4f), {hex(0x8E5F36), 16, 2, 3, .8f});
            canvas.put(circle(24 + float(i) * 68, side * 22.5f, 2.6f), {hex(0xD9B183), 16.6f, 1, .8f});
        }
    for (int i = 0; i < 3; ++i)
        canvas.put(rim(circle(236, -10, 6.4f - float(i) * 2), 1),
                   {hex(0xE9D9B0), 11 + float(i) * .6f, .9f, 1});
}

const Family coast("shore.cpp", [](Recipes& recipes) {
    recipes.paint("shore_grass", looks::grass(),
                  [](Canvas& canvas, int number) { beach(canvas, number, Land::meadow); });
    recipes.paint("shore_earth", looks::ground,
                  [](Canvas& canvas, int number) { beach(canvas, number, Land::ruins); });
    for (const char* beach : {"shore_grass", "shore_earth"})
        recipes.shape(beach, [](const SpriteRow&, int frame) {
            return Coast(frame % coasts) == Coast::pond ? around_pond() : std::vector<MaskPolygon>();
        });
    recipes.paint("shore_shallows", looks::flat, shallows);
    recipes.paint("shore_bridge", looks::prop, pier);
});

}  // namespace
