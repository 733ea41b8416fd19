// What breaking things leave: bits that fly, and marks on the ground.
#include "art/lib/greenery.h"
#include "art/lib/recipe.h"

namespace {

void scorch(Canvas& canvas, int frame) {
    canvas.light([=](float x, float y) {
        const float angle = std::atan2(y, x), reach = std::hypot(x, y) / 46;
        const float flames =
            fractal_noise(std::cos(angle) * 3.2f + 9, std::sin(angle) * 3.2f + 9, 21 + frame, 3);
        const bool round = frame >= 3;  // it smouldered, rather than burst
        const float rim = round ? .62f + .35f * (flames - .5f) : .50f + .62f * (flames - .30f),
                    soot = fractal_noise(x * .11f + 9, y * .11f + 9, 31 + frame, 3);
        return smoothstep(rim + .12f, rim - .28f, reach) * (soot > .6f ? .72f : 1);
    });
}

void dent(Canvas& canvas, int frame) {
    Random random(50 + frame);
    const Shape hole = chip(random, 26, 9), outer = chip(random, 40, 13);
    canvas.light([&](float x, float y) {
        const float cracks =
            outer.distance(x, y) < 0 && fractal_noise(x * .12f + 9, y * .12f + 9, 60 + frame, 2) > .57f;
        return std::max(saturate(.5f - hole.distance(x, y)),
                        .7f * cracks * smoothstep(0, -8, outer.distance(x, y)));
    });
}

// Trodden earth, thickest along the seam and lost in clumps to both sides. Its halves are alike when turned.
void biome_border(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        if (std::fabs(y) > 128) return 0.f;
        const float u = x > 0 ? x : -x, v = x > 0 ? y : -y;
        const float clumps = fractal_noise(v * .09f + 40, u * .09f + 3, 71, 3) + .5f - .035f * u;
        return .18f * smoothstep(10, 0, u) + .30f * smoothstep(.56f, .62f, clumps) * smoothstep(20, 8, u);
    });
}

// Rafters over the dark of the attic, and tiles that slipped.
void roof_hole(Canvas& canvas, int frame) {
    Random random(140 + frame);
    const float size = 10.f + 3.5f * float(frame);
    const Shape hole = chip(random, size, 9, .8f), torn = chip(random, size + 4, 12, .85f);
    canvas.put(torn | hole, {grey(.30f), 4, 1, 1, .4f});
    canvas.put(hole, {grey(.045f), 2});
    for (float y = -18; y < 20; y += 9)
        canvas.put(hole & box(0, y + random(-1, 1), size + 2, 1.5f), {grey(.42f), 3, 1, 1, .4f});
    for (int i = 0; i < 6 + 2 * frame; ++i) {
        const float angle = random(0, 2 * pi), reach = size + random(-1, 2);
        canvas.put(box(reach * std::cos(angle), reach * std::sin(angle), random(2.4f, 4), random(1.8f, 2.6f),
                       .3f, random(0, 180)),
                   {grey(random(.55f, .8f)), 6, 1, 1.2f, .5f});
    }
}

void scrap(Canvas& canvas, int frame) {
    Random random(80 + frame);
    const Shape sheet = chip(random, 9.5f, 6, .8f);
    canvas.put(sheet, {grey(.78f), 5, 1, 1.4f, .8f, .5f});
    canvas.paint(sheet & placed(box(0, 12, 20, 12), 0, 0, 25.f + float(frame) * 50), grey(.52f));
    canvas.line({-6, -2}, {5, 4});
}

void rubble(Canvas& canvas, int frame) {
    Random random(90 + frame);
    if (frame % 2 == 0) {  // half a brick with mortar
        const float turn = float(frame) * 35 + 12;
        const Shape brick = box(0, 0, frame ? 9 : 11, 7, 1, turn) - placed(chip(random, 7, 6), 10, 4);
        canvas.put(brick, {grey(.74f), 9, 2, 2.5f, .9f});
        canvas.paint(brick & placed(box(0, -5.4f, 12, 1.9f), 0, 0, turn), grey(.97f));
        for (int i = 0; i < 9; ++i)  // it is rough where it broke
            canvas.paint(brick & circle(random(-9, 9), random(-5, 6), random(.6f, 1.3f)),
                         grey(i % 3 ? .58f : .88f));
        return;
    }
    for (int i = 0; i < 4; ++i) {
        const float angle = float(i) * 1.9f + float(frame), reach = i ? random(6, 9) : 0;
        canvas.put(placed(chip(random, i ? random(2.6f, 4) : 6.5f, 7), reach * std::cos(angle),
                          reach * std::sin(angle)),
                   {grey(random(.66f, .88f)), i ? 5.f : 8.f, 2.4f, 3, .8f});
    }
}

void splinter(Canvas& canvas, int frame) {
    const float turn = float(frame) * 41, width = 1.8f + .5f * float(frame % 3),
                length = 10.5f - float(frame % 2) * 2;
    canvas.put(placed(polygon({{-length, 0},
                               {-length * .4f, -width},
                               {length * .6f, -width * .8f},
                               {length, -.4f},
                               {length * .5f, width * .9f},
                               {-length * .6f, width}},
                              .2f),
                      0, 0, turn),
               {grey(.86f), 5, 1, 1.4f, .7f});
    canvas.paint(placed(box(0, .2f, length * .6f, .45f), 0, 0, turn), grey(.6f));
}

void shard(Canvas& canvas, int frame) {
    Random random(110 + frame);
    const Shape glass = chip(random, 10, 4 + frame % 2, .7f);
    canvas.put(glass, {hex(0xBFE3EC), 4, 1, 1, .7f, .8f});
    canvas.paint(glass & placed(box(0, -9, 20, 9), 0, 0, 40), hex(0xF1FBFD), {.strength = .8f});
}

// A puddle and the drops that flew from it. Round drops melt together.
void splat(Canvas& canvas, int frame) {
    Random random(120 + frame);
    Shape wet = circle(0, 0, 13);
    std::vector<Shape> drops;
    for (int i = 0; i < 9; ++i) {
        const float angle = (float(i) + random(-.35f, .35f)) / 9 * 2 * pi, reach = random(14, 24);
        const Point way{std::cos(angle), std::sin(angle)};
        wet = melt(
            wet,
            capsule({way.x * 8, way.y * 8}, {way.x * reach, way.y * reach}, random(3, 5), random(1.2f, 3)),
            5);
        if (i % 2) drops.push_back(circle(way.x * (reach + 5), way.y * (reach + 5), random(1.1f, 2.4f)));
    }
    drops.push_back(wet);
    for (const Shape& drop : drops) canvas.put(drop, {grey(.80f), 3, 4, 2.4f, 0, .8f});
    canvas.paint(grow(wet, -5), grey(.66f), {.soft = 2});
}

// It bursts where it hits: fingers all round, and a few drops that got further.
void drop(Canvas& canvas, int frame) {
    Random random(130 + frame);
    Shape blob = circle(0, 0, 4.2f);
    std::vector<Shape> astray;
    for (int i = 0; i < 7; ++i) {
        const float angle = (float(i) + random(-.3f, .3f)) / 7 * 2 * pi, reach = random(3.6f, 6.4f);
        const Point way{std::cos(angle), std::sin(angle)};
        blob = melt(blob, capsule({}, {way.x * reach, way.y * reach}, 2.6f, random(1.1f, 2)), 2.6f);
        if (i % 3 == 0) astray.push_back(circle(way.x * 8.8f, way.y * 8.8f, random(.6f, 1.1f)));
    }
    for (const Shape& one : astray) canvas.put(one, {grey(.80f), 3, 1, 1, 0, .7f});
    canvas.put(blob, {grey(.66f), 4, 3, 2, 0, .7f});
    canvas.paint(grow(blob, -1.5f), grey(.94f), {.soft = 1.2f});
}

// Round drops that ran together, and some that fell beside them.
Shape drops(int seed) {
    Random random(seed);
    Shape wet = circle(0, 0, 8);
    for (int i = 0; i < 6; ++i) {
        const float angle = (float(i) + random(-.5f, .5f)) / 6 * 2 * pi;
        const bool apart = i % 3;
        const float reach = apart ? random(11, 16) : random(5, 9),
                    size = apart ? random(1, 2.8f) : random(2.5f, 4.5f);
        const Shape drop = circle(reach * std::cos(angle), reach * std::sin(angle), size);
        wet = apart ? wet | drop : melt(wet, drop, 2.5f);
    }
    return wet;
}

// It ran out from under somebody, this way and that.
Shape pool(int seed) {
    Random random(seed);
    Shape wet = ellipse(0, 0, 25, 20);
    for (int i = 0; i < 9; ++i) {
        const float angle = (float(i) + random(-.4f, .4f)) / 9 * 2 * pi, reach = random(14, 25);
        wet = melt(wet, circle(reach * std::cos(angle), reach * std::sin(angle), random(5, 10)), 6);
    }
    for (int i = 0; i < 3; ++i) {
        const float angle = random(0, 2 * pi), reach = random(31, 35);
        wet = wet | circle(reach * std::cos(angle), reach * std::sin(angle), random(1, 2.2f));
    }
    return wet;
}

// The first half of the frames stands on hard ground: dark where it is deep, with a thin wet rim that mirrors
// the sky. In the second half grass or cloth has drunk it, and shows through.
void blood(Canvas& canvas, const Shape& wet, int seed, bool soaked, float depth) {
    canvas.each([&](float x, float y, Sample& sample) {
        const float grain = fractal_noise(x * .35f + 40, y * .35f + 40, seed, 3) - .5f,
                    sheen = fractal_noise(x * .10f + 40, y * .10f + 40, seed + 9, 2);
        const float edge = wet.distance(x, y) + (soaked ? 7.f : 1.2f) * grain,
                    deep = smoothstep(0, -depth, edge);
        const float damp = (soaked ? .45f : .3f) * smoothstep(soaked ? 4.f : 2.5f, 0, edge);
        const float filled = smoothstep(.5f, -.5f, edge) * (soaked ? .76f + .16f * deep : .93f);
        Colour colour = mix(hex(soaked ? 0x64080C : 0x5E0A0C), hex(0x340507), deep);
        if (!soaked) {
            const float leans = .6f * (wet.distance(x + .5f, y) - wet.distance(x - .5f, y)) +
                                .8f * (wet.distance(x, y + .5f) - wet.distance(x, y - .5f));
            const float rim =
                smoothstep(.12f, 0, std::fabs(edge / depth + .45f)) * smoothstep(.45f, .9f, leans);
            colour = mix(colour, hex(0x6A1A1E), .5f * smoothstep(.5f, .62f, sheen) * deep);
            colour = mix(colour, hex(0xD9A3A0), .7f * rim);
        }
        sample = {colour, 1, std::max(damp, filled), 0, 1};
    });
}

const Family debris("debris.cpp", [](Recipes& recipes) {
    recipes.paint("decal_scorch", looks::flat, scorch);
    recipes.paint("decal_roof_hole", looks::grey, roof_hole);
    recipes.paint("decal_dent", looks::flat, dent);
    recipes.paint("decal_biome_border", looks::flat, biome_border);
    recipes.paint("fx_scrap", looks::grey, scrap);
    recipes.paint("fx_rubble", looks::grey, rubble);
    recipes.paint("fx_splinter", looks::grey, splinter);
    recipes.paint("fx_glass", looks::prop, shard);
    recipes.paint("fx_splat", looks::grey, splat);
    recipes.paint("fx_drop", looks::grey, drop);
    recipes.paint("fx_blood", looks::flat, [](Canvas& canvas, int frame) {
        blood(canvas, drops(160 + frame % 4), 170 + frame, frame >= 4, 5);
    });
    recipes.paint("decal_blood", looks::flat, [](Canvas& canvas, int frame) {
        blood(canvas, pool(180 + frame % 4), 190 + frame, frame >= 4, 9);
    });
    recipes.paint("debug_marker", looks::flat, [](Canvas& canvas, int) {
        canvas.put(rim(box(0, 0, 14, 14), 1), {.colour = white, .glow = 1});
        canvas.put(box(0, 0, 8, 1) | box(0, 0, 1, 8), {.colour = white, .glow = 1});
    });
});

}  // namespace
