// The home base under the ground, and what players have built above it.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"
#include "art/lib/trace.h"

namespace {

using namespace palette;

void part(Canvas& canvas, const Shape& shape, Colour colour, float height = 10, float bevel = 2.4f,
          float gloss = .4f) {
    canvas.put(shape, {colour, height, bevel, bevel * 1.2f, 1, gloss});
}

// Slanted warning stripes over what is there.
void stripes(Canvas& canvas, const Shape& shape, Colour light, Colour dark, float width = 8) {
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float covered = canvas.cover(shape.distance(x, y));
        const bool on = std::fmod(x + y + 4096, 2 * width) < width;
        s.colour = mix(s.colour, on ? light : dark, covered);
    });
}

// Where a floor ends at rock that nobody has dug out: the rock, at the left, stands over the floor. It joins
// itself above and below.
void rock_edge(Canvas& canvas, int) {
    canvas.each([](float x, float y, Sample& s) {
        if (std::fabs(y) > 128) return;
        const float v = (y + 128) / 256;
        const float rim_at = 3 + 20 * (repeating_noise(v * 10, .5f, 10, 31, 3) - .5f), from = x - rim_at;
        const float grain = repeating_noise(v * 32, (x + 48) / 8, 32, 32, 3);
        if (from > 0)
            s = {grey(0), 1, .62f * smoothstep(34, 0, from), 0, 1};
        else if (from > -2.2f)
            s = {hex(0x07080B), 1, 1, 0, 1};
        else
            s = {hex(0x5A4636) * (.45f + .75f * grain) * smoothstep(-40, -3, from), 1,
                 smoothstep(-44, -14, from), 0, 1};
    });
}

// ---- rooms -----------------------------------------------------------------------------------------------

constexpr float thick = 16, edge = 128, doorway = 64;  // doorway: half its width

// Strips at the very edge of the cell, as half boxes: where each wall stands.
struct Strip {
    float x, y, half_width, half_height;
};

std::vector<Strip> walls(int frame) {
    constexpr float at = edge - thick / 2, rest = (edge - doorway) / 2, off = doorway + rest;
    const Strip left{-at, 0, thick / 2, edge}, right{at, 0, thick / 2, edge}, top{0, -at, edge, thick / 2},
        bottom{0, at, edge, thick / 2};
    switch (frame) {
        case 2:
            return {left, top, bottom};
        case 6:
            return {right, top};
        case 7:
            return {{-at, -off, thick / 2, rest}, {-at, off, thick / 2, rest}};
        case 9:
            return {{-off, -at, rest, thick / 2},
                    {off, -at, rest, thick / 2},
                    {-off, at, rest, thick / 2},
                    {off, at, rest, thick / 2}};
        default:
            return {left};
    }
}

void room_walls(Canvas& canvas, int frame) {
    for (const Strip& w : walls(frame))
        canvas.put(box(w.x, w.y, w.half_width + .5f, w.half_height + .5f), {grey(.62f), 20});
    for (const Strip& w : walls(frame)) {
        const bool along_x = w.half_width > w.half_height;
        canvas.put(box(w.x, w.y, w.half_width - (along_x ? 0 : 4), w.half_height - (along_x ? 4 : 0)),
                   {grey(.82f), 24, 2, 2});
        for (float t = -112; t <= 112; t += 32) {
            const float u = along_x ? t : w.x, v = along_x ? w.y : t;
            if (std::fabs(u - w.x) > w.half_width || std::fabs(v - w.y) > w.half_height) continue;
            canvas.line({u - (along_x ? 0 : 7.f), v - (along_x ? 7.f : 0)},
                        {u + (along_x ? 0 : 7.f), v + (along_x ? 7.f : 0)}, .8f, 1.4f, .4f);
        }
    }
}

void map_table_floor(Canvas& canvas, int) {
    for (int i = 0; i < 8; ++i) {  // cables run to the rim
        const float angle = (float(i) + .5f) * pi / 4;
        part(canvas, stroke({on_circle(60, angle), on_circle(84, angle + .16f), on_circle(109, angle)}, 3),
             i % 2 ? orange : hex(0x3D6CB0), 6, 2.4f);
    }
    part(canvas, circle(0, 0, 78), dark_steel, 9, 4);
    canvas.put(circle(0, 0, 68), {black, 8, 0, 0, 1});
    for (int i = 0; i < 5; ++i)
        canvas.paint(rim(circle(0, 0, 14 + float(i) * 12), .8f), energy, {.strength = .55f, .glow = .7f});
    for (int i = 0; i < 4; ++i)
        canvas.paint(placed(box(0, 0, 67, .7f), 0, 0, float(i) * 45), energy, {.strength = .4f, .glow = .7f});
    for (int i = 0; i < 16; ++i)
        part(canvas, placed(box(73, 0, 2, 5, 1), 0, 0, float(i) * 22.5f), i % 4 ? steel : yellow, 11, 1.2f);
}

// What lies flat in the corners of the hangar, where walls stand on the right and upper sides.
void oil(Canvas& canvas, float x, float y, float radius, int seed) {
    canvas.each({x - radius * 1.6f, y - radius * 1.6f, x + radius * 1.6f, y + radius * 1.6f},
                [&](float u, float v, Sample& s) {
                    const float wide = std::hypot(u - x, (v - y) * 1.2f) / radius,
                                drops = fractal_noise(u * .09f, v * .09f, seed, 3);
                    const float dark = .46f * smoothstep(1.3f, .6f, wide + 1.1f * (drops - .5f));
                    if (dark > s.alpha) s = {hex(0x0B0C10), 1, dark, 0, 1};
                });
}

// Soft and dark all round: it holds whichever way the thing is turned.
void contact_shade(Canvas& canvas, const Shape& foot, float reach = 9) {
    canvas.each(grow(foot, reach).bounds, [&](float x, float y, Sample& s) {
        const float dark = .5f * smoothstep(reach, 0, foot.distance(x, y));
        if (s.alpha < .02f)
            s = {hex(0x0B0C10), 1, dark, 0, 1};
        else
            s.colour = s.colour * (1 - dark);
    });
}

// Scratches and dirt on what is there.
void wear(Canvas& canvas, const Shape& shape, int seed, float strength = .45f) {
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float dirt = smoothstep(.45f, .75f, fractal_noise(x * .07f, y * .07f, seed, 4));
        s.colour = s.colour * (1 - strength * dirt * canvas.cover(shape.distance(x, y)));
    });
}

// Leaves its socket upright, and ends in a plug.
void cable(Canvas& canvas, Point from, Point to, Colour colour) {
    std::vector<Point> way;
    for (float t = 0; t <= 1.01f; t += .05f)
        way.push_back({mix(from.x, to.x, smoothstep(0, 1, t)) + 7 * std::sin(t * 11), mix(from.y, to.y, t)});
    contact_shade(canvas, stroke(way, 3), 6);
    part(canvas, stroke(way, 3.4f), colour * .7f, 7, 3.4f, .5f);
    canvas.paint(stroke(way, .7f), colour * 1.25f, {.strength = .7f});  // light along its back
    part(canvas, circle(way.back().x, way.back().y, 7), dark_steel, 9, 3, .5f);
    part(canvas, circle(way.back().x, way.back().y, 3.4f), steel, 12, 1.4f, .7f);
}

void engine_in_parts(Canvas& canvas) {
    oil(canvas, -46, 40, 34, 3);
    oil(canvas, 10, 66, 16, 8);
    const auto on_sheet = [&](const Shape& shape, Colour colour, float height = 8) {
        part(canvas, placed(shape, 36, -38, 7), colour, height, 2, .5f);
    };
    const Shape sheet = placed(box(0, 0, 64, 56, 3), 36, -38, 7);
    contact_shade(canvas, sheet);
    on_sheet(box(0, 0, 64, 56, 3), hex(0x34505E), 6);
    on_sheet(box(0, 0, 58, 50, 2), hex(0x2C4450), 4);
    wear(canvas, sheet, 5);
    contact_shade(canvas, placed(box(-22, -14, 26, 24, 5), 36, -38, 7), 7);
    on_sheet(box(-22, -14, 26, 24, 5), steel * .62f, 12);
    on_sheet(box(-22, -14, 21, 20, 3), steel * .8f, 16);
    for (int i = 0; i < 4; ++i) {  // cylinders: a bore with a piston in it
        const float x = -33 + float(i % 2) * 22, y = -24 + float(i / 2) * 20;
        on_sheet(circle(x, y, 8), steel, 19);
        on_sheet(circle(x, y, 5.6f), black, 10);
        on_sheet(circle(x, y, 3.4f), steel * .7f, 13);
    }
    wear(canvas, placed(box(-22, -14, 26, 24, 5), 36, -38, 7), 9, .35f);
    for (int i = 0; i < 3; ++i) on_sheet(box(24 + float(i) * 12, -24, 4, 12, 2), hex(0xB9C2CC), 9);
    on_sheet(rim(circle(32, 14, 13), 3.4f), dark_steel, 9);
    on_sheet(capsule({-48, 34}, {-12, 38}, 2.6f) | circle(-50, 34, 5), hex(0xD5DEE8), 7);
    on_sheet(capsule({2, 40}, {26, 38}, 2.4f) | box(-4, 40, 8, 4, 1), red, 7);
}

void supplies(Canvas& canvas) {
    for (int pallet = 0; pallet < 2; ++pallet) {
        const float x = pallet ? 60.f : -26.f, y = pallet ? -30.f : -68.f;
        contact_shade(canvas, box(x, y, 38, 38, 2));
        for (const float side : {-32.f, 0.f, 32.f})  // bearers
            part(canvas, box(x + side, y, 4, 37, 1), wood * .4f, 3, 1, 0);
        for (int i = 0; i < 5; ++i)
            part(canvas, box(x, y - 32 + float(i) * 16, 38, 6, 1), wood * (.55f + .07f * float(i * 2 % 5)), 7,
                 1.2f, .1f);
        wear(canvas, box(x, y, 38, 38), 14 + pallet, .5f);
        contact_shade(canvas, box(x - 12, y - 8, 20, 24, 3) | box(x + 20, y - 4, 9, 16, 2), 6);
        part(canvas, box(x - 12, y - 8, 20, 24, 3), pallet ? hex(0x6F7F46) : orange, 14, 3);
        part(canvas, box(x + 20, y - 4, 9, 16, 2), pallet ? hex(0x8C97A4) : hex(0x4B6FA8), 11, 2.4f);
        canvas.line({x - 31, y - 8}, {x + 7, y - 8}, 1.6f, 1.4f, .5f);
    }
    for (int i = 0; i < 4; ++i)
        part(canvas, rim(circle(44, 58, 9 + float(i) * 5.4f), 2.4f), hex(0xC8922E), 6, 1.8f, .4f);
    part(canvas, capsule({68, 62}, {92, 84}, 2.4f, 4), hex(0xC8922E), 6, 1.8f, .4f);
}

void power(Canvas& canvas) {
    oil(canvas, -30, 58, 22, 12);
    cable(canvas, {36, -70}, {-84, 44}, hex(0x22262E));
    cable(canvas, {54, -70}, {-48, 84}, hex(0xB8452E));
    cable(canvas, {72, -70}, {66, 62}, hex(0x3D6CB0));
    part(canvas, box(54, -86, 36, 24, 3), dark_steel, 14, 3);
    stripes(canvas, box(54, -66, 34, 4), yellow, black, 7);
    for (int i = 0; i < 3; ++i)
        canvas.put(circle(36 + float(i) * 18, -90, 4.6f),
                   {i ? hex(0x6BE48A) : hex(0xFFB340), 16, 1.4f, 2, 1, 0, .9f});
}

void safety_zone(Canvas& canvas) {
    const Shape zone = box(38, -38, 66, 66);
    canvas.each(zone.bounds, [&](float x, float y, Sample& s) {
        const float line = std::fabs(zone.distance(x, y) + 5) - 5;
        const bool hatch = std::fmod(x - y + 4096, 34.f) < 8;
        const float worn = fractal_noise(x * .1f, y * .1f, 6, 3) < .42f ? .3f : .85f;
        const float cover =
            std::max(canvas.cover(line), hatch && line > 0 ? .45f * canvas.cover(zone.distance(x, y)) : 0.f);
        if (cover > 0) s = {yellow * .9f, 1, cover * worn, 0, 1};
    });
    for (int i = 0; i < 3; ++i) {  // gas, in bottles
        const float x = 78, y = -78 + float(i) * 30;
        part(canvas, circle(x, y, 12.4f), i == 1 ? red : hex(0x5E8FB8), 18, 5, .8f);
        part(canvas, circle(x, y, 4), hex(0xD5DEE8), 22, 1.6f, .8f);
    }
    part(canvas, box(14, -76, 26, 16, 3), red, 13, 3, .6f);  // a tool box
    canvas.line({-10, -76}, {38, -76}, 1, 1.4f, .5f);
    part(canvas, box(14, -76, 9, 2.6f, 1.4f), steel, 17, 1.2f, .8f);
    oil(canvas, -60, 40, 26, 21);
}

void rubble(Canvas& canvas, float x, float y, float size, int seed) {
    for (int i = 0; i < 14; ++i) {
        const float turn = float(i * 137 + seed * 40) * pi / 180, way = size * std::sqrt(float(i) / 14);
        const float stone = 6 + float((i * 7 + seed) % 5) * 1.8f;
        part(
            canvas,
            star(x + way * std::cos(turn), y + way * std::sin(turn), stone, stone * .8f, 5, float(i * 31), 2),
            hex(0x7A6A58) * (.8f + .07f * float(i % 4)), 12, 4, .4f);
    }
}

// A room that is being dug: barrow and tools beside what was broken out.
void barrow(Canvas& canvas) {
    rubble(canvas, -50, -46, 38, 1);
    for (const float side : {-1.f, 1.f})
        part(canvas, capsule({14, 34 + side * 14}, {84, 34 + side * 20}, 2.6f), wood, 9, 1.6f, .5f);
    part(canvas, polygon({{-24, 16}, {34, 10}, {34, 58}, {-24, 52}}, 4), hex(0x3F7F5A), 14, 3, .6f);
    part(canvas, polygon({{-17, 22}, {27, 17}, {27, 51}, {-17, 46}}, 3), hex(0x5A4632), 12, 3);
    part(canvas, capsule({-38, 34}, {-30, 34}, 7), dark_steel, 11, 2, .5f);
    part(canvas, capsule({22, -84}, {78, -30}, 2.6f), wood * 1.1f, 8, 1.6f, .5f);
    part(canvas, polygon({{8, -72}, {18, -88}, {34, -92}, {22, -80}}, 1), steel, 10, 1.6f, .5f);
}

// And a drill on its tripod, with planks for the walls.
void drill(Canvas& canvas) {
    rubble(canvas, 58, 52, 34, 4);
    for (int i = 0; i < 4; ++i)
        part(canvas, box(-62, -70 + float(i) * 13, 40, 5, 1), wood * (i % 2 ? .8f : 1.f), 6 + float(i), 1.2f,
             .3f);
    for (const float turn : {30.f, 150.f, 270.f})
        part(canvas, placed(capsule({0, 0}, {44, 0}, 3, 2), 8, 0, turn), dark_steel, 8, 1.6f, .5f);
    part(canvas, circle(8, 0, 16), orange, 16, 4, .7f);
    part(canvas, circle(8, 0, 7), steel, 19, 2, .5f);
    part(canvas, box(-44, 62, 20, 13, 3), red, 12, 3, .6f);
    cable(canvas, {-26, 58}, {0, 12}, hex(0x2B3038));
}

// The way in, painted on the floor.
void lane(Canvas& canvas) {
    const Material paint{hex(0xC79A34), 1, 0, 0, 0};
    for (const float side : {-1.f, 1.f}) canvas.put(box(0, side * 62, 110, 3), paint);
    for (const float x : {-72.f, 0.f, 72.f})
        canvas.put(polygon({{x - 16, -22}, {x - 4, -22}, {x + 14, 0}, {x - 4, 22}, {x - 16, 22}, {x + 2, 0}}),
                   paint);
}

void clutter(Canvas& canvas, int frame) {
    constexpr void (*kinds[])(Canvas&) = {engine_in_parts, supplies, power, safety_zone, barrow, drill, lane};
    kinds[frame](canvas);
}

void door_leaf(Canvas& canvas, int) {
    canvas.put(box(32, 0, 32, 7.4f, 1), {grey(.74f), 16, 2, 3, 1});
    canvas.put(box(31, 0, 26, 3.4f, 1), {grey(.90f), 18, 1.2f, 1.4f, .6f});
    stripes(canvas, box(57, 0, 5.4f, 6.2f), grey(.95f), grey(.24f), 4);
}

void crane_rail(Canvas& canvas, int frame) {
    for (const float side : {-1.f, 1.f})
        canvas.put(box(0, side * 16, 130, 4), {dark_steel * 1.15f, 12, 2, 2.6f, 1, .5f});
    for (int i = -4; i <= 4; ++i)
        canvas.put(box(float(i) * 32, 0, 3, 13), {dark_steel * .8f, 8, 1, 1.4f, .8f});
    for (int i = -8; i < 8; ++i) {
        const bool on = ((i + 8) % 8) == frame % 8;  // one lamp in eight, running along
        for (const float side : {-1.f, 1.f})
            canvas.put(circle(float(i) * 16 + 8, side * 16, 2.2f),
                       {on ? yellow : black, 13, 1, 1, .5f, 0, on ? .9f : 0.f});
    }
}

void lift_platform(Canvas& canvas, int) {
    canvas.put(box(0, 0, 127.5f, 127.5f, 3), {grey(.62f), 8, 3, 4, 1.6f});
    canvas.put(box(0, 0, 118, 118, 2), {grey(.72f), 9, 1, 1, .8f});
    for (int i = -3; i <= 3; ++i)
        canvas.line({float(i) * 34, -117}, {float(i) * 34, 117}, .7f, 1.2f, .22f),
            canvas.line({-117, float(i) * 34}, {117, float(i) * 34}, .7f, 1.2f, .22f);
    canvas.paint(rim(circle(0, 0, 88), 4), grey(.96f));
    canvas.paint(polygon({{52, 0}, {10, -30}, {10, -12}, {-50, -12}, {-50, 12}, {10, 12}, {10, 30}}, 1),
                 grey(.96f));
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) {
            stripes(canvas, polygon({{x * 117, y * 117}, {x * 78, y * 117}, {x * 117, y * 78}}), grey(.95f),
                    grey(.28f), 9);
            canvas.put(circle(x * 106, y * 106, 4), {white, 11, 2, 2, 1, 0, .8f});
        }
}

// Two halves that slide into the walls; the last frame leaves the middle free.
void hatch_lid(Canvas& canvas, int frame) {
    const float open = smoothstep(0, 11, float(frame)) * 112;
    for (const float side : {-1.f, 1.f}) {
        const float inner = open, outer = 127.5f, middle = side * (inner + outer) / 2,
                    half = (outer - inner) / 2;
        canvas.put(box(middle, 0, half, 127.5f, 2), {grey(.70f), 12, 2.4f, 3, 1.4f, .3f});
        const Shape leaf = box(middle, 0, std::max(1.f, half - 4), 122);
        for (int i = 0; i < 5; ++i) {
            const Shape panel = box(side * (inner + 62), -96 + float(i) * 48, 46, 19, 2) & leaf;
            canvas.put(panel, {grey(.80f), 14, 1.6f, 2, .8f, .3f});
        }
        stripes(canvas, box(side * (inner + 7), 0, 6, 126) & grow(leaf, 3.4f), grey(.95f), grey(.24f), 10);
    }
}

// ---- built by players ------------------------------------------------------------------------------------

void rock_wall(Canvas& canvas, int frame, bool cut) {
    Random random(cut ? 5 : frame + 11);
    const float value = frame == 2 ? .58f : .46f;
    canvas.put(box(0, 0, 31.5f, 14, 4), {grey(value * .5f), 8, 2, 2, 1});
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < 4; ++i) {
            const float x = -24 + float(i) * 16 + (cut ? float(row) * 4 - 2 : random(-2, 2)),
                        y = row ? 7.f : -7.f, tone = value * random(.86f, 1.1f);
            if (cut) {
                canvas.put(box(x, y, 7.4f, 6.2f, 1), {grey(tone), 14, 1.6f, 2.4f, .9f});
            } else {
                std::vector<Point> corners;
                for (int k = 0; k < 7; ++k) {
                    const Point p = on_circle(random(6.8f, 9), float(k) * 2 * pi / 7);
                    corners.push_back({x + p.x, y + p.y * .86f});
                }
                canvas.put(polygon(corners, .8f), {grey(tone), 15, 4.4f, 5, .9f});
            }
        }
}

// Its walls hang at the rim, 46 px from the middle.
void pylon(Canvas& canvas, int frame) {
    if (frame == 1)
        canvas.put(star(0, 0, 46, 41, 6, 0, 2), {grey(.52f), 10, 3, 4, 1.2f});
    else
        canvas.put(circle(0, 0, 46), {grey(frame == 2 ? .56f : .5f), 10, 3, 4, 1.2f});
    if (frame == 0) canvas.put(rim(circle(0, 0, 44), 3), {grey(.8f), 12, 1.4f, 2, .8f});
    for (int i = 0; i < 6 && frame == 2; ++i)
        part(canvas, circle(on_circle(38, float(i) * pi / 3).x, on_circle(38, float(i) * pi / 3).y, 3.4f),
             grey(.86f), 12);
    canvas.put(circle(0, 0, 31), {grey(.42f), 14, 4, 5, 1.2f});
    for (int i = 0; i < 3; ++i)
        canvas.put(rim(circle(0, 0, 27 - float(i) * 7), 2.4f),
                   {grey(.92f - float(i) * .08f), 18 + float(i) * 4, 2.2f, 3, .9f, .8f});
    if (frame == 2) canvas.put(circle(0, 0, 9), {white, 34, 6, 6, 1.2f, 0, .7f});
}

void porter_frame(Canvas& canvas, int frame) {
    const float value = frame == 2 ? .86f : .62f;
    canvas.put(rim(box(0, 0, 66, 66, 4), 5), {grey(value * .8f), 12, 4, 5, 1.2f});
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) {
            canvas.put(box(x * 63, y * 63, 14, 14, 4), {grey(value), 18, 4, 6, 1.2f, .4f});
            if (frame == 2) canvas.put(circle(x * 63, y * 63, 6), {white, 20, 4, 4, 1, 0, .75f});
        }
    for (int i = 0; i < 4; ++i)
        canvas.put(placed(box(63, 0, 7, 12, 2), 0, 0, float(i) * 90), {grey(value * .94f), 16, 2.4f, 3, 1});
}

void porter_plate(Canvas& canvas, int) {
    canvas.put(box(0, 0, 62, 62, 6), {hex(0x263044), 4, 3, 3, 1.2f, .4f});
    for (int i = 0; i < 5; ++i)
        canvas.paint(rim(box(0, 0, 12 + float(i) * 11, 12 + float(i) * 11, 4), 1.2f + float(i) * .3f),
                     mix(white, hex(0x38C6F0), float(i) / 4), {.strength = .9f, .glow = .9f});
    for (int i = 0; i < 4; ++i)
        canvas.paint(placed(polygon({{20, -8}, {36, 0}, {20, 8}}, .6f), 0, 0, float(i) * 90 + 180),
                     hex(0x9DEBFF), {.glow = .9f});
}

void pad(Canvas& canvas, int frame) {
    const float out = smoothstep(0, 13, float(frame));
    part(canvas, box(0, 0, 52, 52, 10), hex(0x5B6675), 8, 4);
    stripes(canvas, rim(box(0, 0, 46, 46, 7), 3.4f), yellow, black, 9);
    canvas.put(circle(0, 0, 34), {black, 8, 0, 0, 1});
    const Shape spanner = (box(0, 0, 17, 4, 1) | circle(-17, 0, 8) | circle(17, 0, 9)) - box(24, 0, 7, 4) -
                          circle(-17, 0, 3.4f);
    part(canvas, placed(spanner, 0, 0, -45), paper, 10, 1.6f);
    for (int i = 0; i < 4; ++i) {  // clamps swing out of the corners
        const float turn = 45 + float(i) * 90, reach = mix(38, 66, out);
        part(canvas, placed(capsule({34, 0}, {reach, 0}, 5), 0, 0, turn), steel, 14, 3.4f, .7f);
        part(canvas, placed(box(reach, 0, 5, mix(6, 12, out), 2.4f), 0, 0, turn), orange, 17, 2.6f);
        canvas.put(placed(circle(reach, 0, 2), 0, 0, turn),
                   {out > .95f ? hex(0x7FF09A) : hex(0xE8493A), 19, 1, 1, .6f, 0, .85f});
    }
}

void flying_robot(Canvas& canvas, Colour shell, bool welder) {
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) {
            part(canvas, capsule({x * 5, y * 5}, {x * 13, y * 15}, 1.8f), dark_steel, 8, 1.4f);
            canvas.put(circle(x * 13, y * 15, 6.4f), {hex(0xC9D6E2), 9, 0, 0, .8f, 0, .3f});
            canvas.paint(placed(box(0, 0, 5.6f, .9f, .4f), x * 13, y * 15, x * 35 + y * 20), dark_steel);
        }
    if (welder) {
        part(canvas, stroke({{6, 0}, {15, 3}, {21, 0}}, 2.2f), steel, 10, 1.8f, .8f);
        canvas.put(star(23, 0, 3.6f, 1.6f, 6), {white, 12, 0, 0, .5f, 0, 1});
    } else {
        for (const float y : {-5.f, 5.f}) {
            part(canvas, stroke({{6, y}, {15, y * 1.3f}, {20, y * .5f}}, 1.9f), steel, 10, 1.6f, .8f);
            part(canvas, circle(20, y * .5f, 2.2f), orange, 11, 1.4f);
        }
    }
    part(canvas, ellipse(0, 0, 10.6f, 9.4f), shell, 17, 6, .7f);
    canvas.put(ellipse(5.4f, 0, 3, 4.4f), {hex(0x1B2733), 17, 2, 2, .8f, 1});
    canvas.paint(circle(6.2f, 0, 1.8f), energy, {.glow = .95f});
    canvas.paint(box(-4.4f, 0, 1.6f, 6), dark_steel);
}

void air_crate(Canvas& canvas, int frame) {
    const float open = smoothstep(0, 7, float(frame));
    for (int i = 0; i < 4; ++i) {  // its four sides fall outward
        const float reach = mix(27, 34, open), half = mix(1.6f, 6, open);
        part(canvas, placed(box(reach - half + 1, 0, half + 1, 25, 1), 0, 0, float(i) * 90), wood * .84f,
             8 - open * 4, 1.2f, .1f);
    }
    canvas.put(box(0, 0, 26, 26, 2), {hex(0x5E4327), 5, 0, 0, 1});
    for (int i = 0; i < 4; ++i)
        part(canvas, box(-12 + float(i % 2) * 24, -12 + float(i / 2) * 24, 10, 10, 3),
             i % 3 ? hex(0x7C8C4E) : hex(0x3D6CB0), 10, 3);
    if (open > .98f) return;
    const float lid = 27 * (1 - open);
    canvas.put(box(0, 0, lid, 27, 2), {wood, 18, 2, 2.6f, 1.1f});
    for (int i = -2; i <= 2; ++i) canvas.line({-lid, float(i) * 10}, {lid, float(i) * 10}, .6f, 1, .35f);
    part(canvas, box(0, 0, lid, 4, .6f) | box(0, 0, 4 * (1 - open), 27, .6f), orange, 20, 1, .2f);
}

// Four carry the crate between them, so that it can be seen from above.
void balloons(Canvas& canvas, int) {
    constexpr float radius = 18.5f;
    for (int i = 0; i < 4; ++i) {
        const Point middle = on_circle(29, pi / 4 + float(i) * pi / 2);
        part(canvas, capsule({middle.x * .3f, middle.y * .3f}, middle, 1.3f), hex(0x8A6A42), 6, 1);
        const Shape skin = circle(middle.x, middle.y, radius);
        const Colour stripe = i % 2 ? hex(0xF0583C) : hex(0xF2B035);
        canvas.each(skin.bounds, [&](float x, float y, Sample& s) {
            const float covered = canvas.cover(skin.distance(x, y));
            if (covered <= 0) return;
            const float from = std::hypot(x - middle.x, y - middle.y),
                        turn = (std::atan2(y - middle.y, x - middle.x) / (2 * pi) + .5f) * 8,
                        seam = std::fabs(turn - std::floor(turn) - .5f);
            const float white_part = saturate(.5f + (int(turn) % 2 ? 1 : -1) * (.5f - seam) * from * 1.6f);
            const Colour colour =
                mix(stripe, paper, white_part) * (1 - .5f * smoothstep(radius - 2, radius, from));
            s = {colour, 20 + std::sqrt(std::max(0.f, radius * radius - from * from)),
                 std::max(covered, s.alpha), .5f};
        });
        part(canvas, circle(middle.x, middle.y, 3), dark_steel, 42, 1.4f);
    }
}

void bomb(Canvas& canvas, int) {
    for (const float side : {-1.f, 1.f})
        part(canvas, polygon({{-30, side * 10}, {-24, side * 11}, {-12, side * 3}, {-26, side * 2}}, .8f),
             hex(0x4E5A38), 8, 1.6f);
    part(canvas, melt(ellipse(4, 0, 25, 8.4f), box(-18, 0, 10, 4, 2), 6), hex(0x74864A), 14, 6, .5f);
    canvas.paint(box(14, 0, 1.6f, 8) | box(-6, 0, 1.2f, 8), yellow);
    part(canvas, ellipse(26, 0, 4, 4), hex(0xE2483A), 13, 2.6f, .7f);
    part(canvas, box(-29, 0, 2.2f, 10, 1), hex(0x4E5A38), 10, 1.4f);
}

void roller_door(Canvas& canvas, int frame) {
    const float shut = 1 - smoothstep(0, 7, float(frame)), half = mix(3, 48, shut);
    const float middle = -48 + half;  // it rolls away to one side
    canvas.put(box(0, middle, 3.8f, half, .8f), {grey(.78f), 12, 1.6f, 2.4f, .8f, .4f});
    for (float y = -44; y < 48; y += 8)
        if (y < middle + half - 1) canvas.line({-4, y}, {4, y}, .6f, 1.2f, .42f);
}

void blown_dust(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float along = x / 64, width = 1.4f + 6.4f * along, across = std::fabs(y) / width;
        const float grain = fractal_noise(x * .12f, y * .35f, 4, 3);
        const float opacity = smoothstep(1, .3f, across) * smoothstep(0, .1f, along) *
                              smoothstep(1, .45f, along) * smoothstep(.28f, .62f, grain);
        s = {hex(0xE4D6BC), 1, saturate(opacity), 0, 1};
    });
}

}  // namespace

static const Family base("base.cpp", [](Recipes& recipes) {
    const auto add = [&](const char* name, void (*draw)(Canvas&, int), const Look& look) {
        recipes.paint(name, look, draw);
    };
    add("base_wall", room_walls, looks::grey);
    recipes.shape("base_wall", [](const SpriteRow&, int frame) {
        std::vector<MaskPolygon> mask;
        for (const Strip& w : walls(frame))
            mask.push_back(largest_inside({{w.x - w.half_width, w.y - w.half_height},
                                           {w.x + w.half_width, w.y - w.half_height},
                                           {w.x + w.half_width, w.y + w.half_height},
                                           {w.x - w.half_width, w.y + w.half_height}}));
        return mask;
    });
    add("base_rock_edge", rock_edge, looks::flat);
    add("base_embark_end", map_table_floor, looks::prop);
    add("base_clutter", clutter, looks::prop);
    add("base_door_leaf", door_leaf, looks::grey);
    add("base_rail", crane_rail, looks::prop);
    add("base_hatch_platform", lift_platform, looks::grey);
    add("base_hatch_lid", hatch_lid, looks::grey);

    add(
        "con_rockwall_1", [](Canvas& canvas, int frame) { rock_wall(canvas, frame, false); }, looks::grey);
    add(
        "con_rockwall_2", [](Canvas& canvas, int frame) { rock_wall(canvas, frame, true); }, looks::grey);
    add("con_pylon", pylon, looks::grey);
    add("con_porter", porter_frame, looks::grey);
    add("porter_floor", porter_plate, looks::prop);
    add("repair_pad", pad, looks::prop);
    add(
        "repair_droid", [](Canvas& canvas, int) { flying_robot(canvas, hex(0xE9EDF2), false); }, looks::prop);
    add(
        "con_helper", [](Canvas& canvas, int) { flying_robot(canvas, yellow, true); }, looks::prop);
    add("crate_delivery", air_crate, looks::prop);
    add("delivery_balloon", balloons, looks::prop);
    add("airstrike_bomb", bomb, looks::prop);
    add("garage_door", roller_door, looks::grey);
    add("fx_ground_streak", blown_dust, looks::flat);
});
