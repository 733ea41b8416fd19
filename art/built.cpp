// What players build, how it is brought to them, and who builds it.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// The fourth material number is taken as 1.2 times the bevel and the fifth is fixed at 1, so a
// caller tunes only height, bevel and gloss. Shapes that need other proportions or a glow call
// canvas.put directly.
void part(Canvas& canvas, const Shape& shape, Colour colour, float height = 10, float bevel = 2.4f,
          float gloss = .4f) {
    canvas.put(shape, {colour, height, bevel, bevel * 1.2f, 1, gloss});
}

void rock_wall(Canvas& canvas, int frame, bool cut) {
    // Cut stone uses one seed for every frame, so its tones keep the same pattern and only the
    // base grey changes. Rough rock is seeded by frame, so each frame gets its own stones.
    Random random(cut ? 5 : frame + 11);
    const float value = frame == 2 ? .58f : .46f;
    canvas.put(box(0, 0, 31.5f, 14, 4), {grey(value * .5f), 8, 2, 2, 1});
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < 4; ++i) {
            // Centres fall at -24, -8, 8 and 24. Cut rows shift by -2 and +2 so their joints don't
            // line up, while rough stones jitter at random. The draws from random happen in order,
            // x before tone, so adding or reordering one changes every later stone.
            const float x = -24 + float(i) * 16 + (cut ? float(row) * 4 - 2 : random(-2, 2)),
                        y = row ? 7.f : -7.f, tone = value * random(.86f, 1.1f);
            if (cut) {
                canvas.put(box(x, y, 7.4f, 6.2f, 1), {grey(tone), 14, 1.6f, 2.4f, .9f});
            } else {
                std::vector<Point> corners;
                // Seven corners at even angles but random radii give an irregular lump whose
                // outline can't cross itself. The .86 squashes it vertically.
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
    // The frame test sits in the loop condition, so the studs appear on frame 2 and the loop runs
    // zero times on the others.
    for (int i = 0; i < 6 && frame == 2; ++i)
        part(canvas, circle(on_circle(38, float(i) * pi / 3).x, on_circle(38, float(i) * pi / 3).y, 3.4f),
             grey(.86f), 12);
    canvas.put(circle(0, 0, 31), {grey(.42f), 14, 4, 5, 1.2f});
    // Rings of radius 27, 20 and 13 rise through heights 18, 22 and 26 while darkening slightly,
    // so the top steps up towards the middle.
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
    // One block on the right edge is turned by 0, 90, 180 and 270 degrees to mark the middle of
    // each side.
    for (int i = 0; i < 4; ++i)
        canvas.put(placed(box(63, 0, 7, 12, 2), 0, 0, float(i) * 90), {grey(value * .94f), 16, 2.4f, 3, 1});
}

void porter_plate(Canvas& canvas, int) {
    canvas.put(box(0, 0, 62, 62, 6), {hex(0x263044), 4, 3, 3, 1.2f, .4f});
    // Half-sizes run 12, 23, 34, 45, 56, inside the plate's 62. Dividing by 4 takes the last
    // square to full blue.
    for (int i = 0; i < 5; ++i)
        canvas.paint(rim(box(0, 0, 12 + float(i) * 11, 12 + float(i) * 11, 4), 1.2f + float(i) * .3f),
                     mix(white, hex(0x38C6F0), float(i) / 4), {.strength = .9f, .glow = .9f});
    for (int i = 0; i < 4; ++i)
        canvas.paint(placed(polygon({{20, -8}, {36, 0}, {20, 8}}, .6f), 0, 0, float(i) * 90 + 180),
                     hex(0x9DEBFF), {.glow = .9f});
}

void pad(Canvas& canvas, int frame) {
    // Frame 0 is fully closed and frame 13 fully open; the clamps' reach, their heads and the
    // lamps all follow this one value.
    const float out = smoothstep(0, 13, float(frame));
    part(canvas, box(0, 0, 52, 52, 10), hex(0x5B6675), 8, 4);
    stripes(canvas, rim(box(0, 0, 46, 46, 7), 3.4f), yellow, black, 9);
    canvas.put(circle(0, 0, 34), {black, 8, 0, 0, 1});
    // The holes are cut after the joins. Cutting the ring first would let the bar, which reaches x
    // = -17, fill half of it again.
    const Shape spanner = (box(0, 0, 17, 4, 1) | circle(-17, 0, 8) | circle(17, 0, 9)) - box(24, 0, 7, 4) -
                          circle(-17, 0, 3.4f);
    part(canvas, placed(spanner, 0, 0, -45), paper, 10, 1.6f);
    for (int i = 0; i < 4; ++i) {  // clamps swing out of the corners
        const float turn = 45 + float(i) * 90, reach = mix(38, 66, out);
        part(canvas, placed(capsule({34, 0}, {reach, 0}, 5), 0, 0, turn), steel, 14, 3.4f, .7f);
        part(canvas, placed(box(reach, 0, 5, mix(6, 12, out), 2.4f), 0, 0, turn), orange, 17, 2.6f);
        // The lamp turns green only near the end: out is about .94 at frame 11 and .98 at frame
        // 12, so frame 12 is the first green one.
        canvas.put(placed(circle(reach, 0, 2), 0, 0, turn),
                   {out > .95f ? hex(0x7FF09A) : hex(0xE8493A), 19, 1, 1, .6f, 0, .85f});
    }
}

// The robot faces +x. Arms and tools are drawn before the shell, which covers their inner ends.
void flying_robot(Canvas& canvas, Colour shell, bool welder) {
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) {
            part(canvas, capsule({x * 5, y * 5}, {x * 13, y * 15}, 1.8f), dark_steel, 8, 1.4f);
            canvas.put(circle(x * 13, y * 15, 6.4f), {hex(0xC9D6E2), 9, 0, 0, .8f, 0, .3f});
            // The angles come to -55, -15, 15 and 55 degrees, so no two rotors show their blade at
            // the same turn.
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
        // The box's outer edge works out at reach + 2, moving from 29 to 36, while the inner edge
        // stays near 23. Each side thus seems to widen as it falls flat.
        const float reach = mix(27, 34, open), half = mix(1.6f, 6, open);
        part(canvas, placed(box(reach - half + 1, 0, half + 1, 25, 1), 0, 0, float(i) * 90), wood * .84f,
             8 - open * 4, 1.2f, .1f);
    }
    canvas.put(box(0, 0, 26, 26, 2), {hex(0x5E4327), 5, 0, 0, 1});
    for (int i = 0; i < 4; ++i)
        part(canvas, box(-12 + float(i % 2) * 24, -12 + float(i / 2) * 24, 10, 10, 3),
             i % 3 ? hex(0x7C8C4E) : hex(0x3D6CB0), 10, 3);
    // At frame 7 the lid's width has shrunk to nothing, so it must not be drawn. Frame 6 still
    // shows a sliver, as open is about .94 there.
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
        // Centres lie 29 out on the diagonals, so neighbours are about 41 apart. With a radius of
        // 18.5 that leaves a gap of 4 between them and a clear middle of radius 10.5.
        const Point middle = on_circle(29, pi / 4 + float(i) * pi / 2);
        part(canvas, capsule({middle.x * .3f, middle.y * .3f}, middle, 1.3f), hex(0x8A6A42), 6, 1);
        const Shape skin = circle(middle.x, middle.y, radius);
        const Colour stripe = i % 2 ? hex(0xF0583C) : hex(0xF2B035);
        canvas.each(skin.bounds, [&](float x, float y, Sample& s) {
            const float covered = canvas.cover(skin.distance(x, y));
            if (covered <= 0) return;
            // The angle is scaled to 0..8, one unit per panel. seam is 0 along the middle of a
            // panel and .5 at its edges.
            const float from = std::hypot(x - middle.x, y - middle.y),
                        turn = (std::atan2(y - middle.y, x - middle.x) / (2 * pi) + .5f) * 8,
                        seam = std::fabs(turn - std::floor(turn) - .5f);
            // Odd panels go white and even ones keep the stripe colour; both give .5 at a seam, so
            // they meet without a jump. Multiplying by from keeps the blend equally narrow at any
            // distance from the centre. At the very centre everything is half white, which the
            // dark cap hides.
            const float white_part = saturate(.5f + (int(turn) % 2 ? 1 : -1) * (.5f - seam) * from * 1.6f);
            const Colour colour =
                mix(stripe, paper, white_part) * (1 - .5f * smoothstep(radius - 2, radius, from));
            // The height follows a half sphere, 20 at the rim and 38.5 on top, below the cap's 42.
            // The max stops a rim sample just past the radius from taking the root of a negative
            // number. Keeping the larger alpha stops a thin rim from making what is already drawn
            // there more transparent.
            s = {colour, 20 + std::sqrt(std::max(0.f, radius * radius - from * from)),
                 std::max(covered, s.alpha), .5f};
        });
        part(canvas, circle(middle.x, middle.y, 3), dark_steel, 42, 1.4f);
    }
}

void bomb(Canvas& canvas, int) {
    // side mirrors one fin across the long axis. The body is drawn afterwards and hides the fin
    // roots.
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
    // The edge at -48 stays put: shut, the door spans -48 to 48; at frame 7 it spans -48 to -42.
    const float middle = -48 + half;  // it rolls away to one side
    canvas.put(box(0, middle, 3.8f, half, .8f), {grey(.78f), 12, 1.6f, 2.4f, .8f, .4f});
    // Slat lines keep fixed places, and those beyond the door's moving edge are left out, so none
    // is drawn over the opening.
    for (float y = -44; y < 48; y += 8)
        if (y < middle + half - 1) canvas.line({-4, y}, {4, y}, .6f, 1.2f, .42f);
}

void blown_dust(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        // The streak starts at x = 0 and runs to x = 64, its half-width growing from 1.4 to 7.8.
        // across is 0 on the axis and 1 at the edge.
        const float along = x / 64, width = 1.4f + 6.4f * along, across = std::fabs(y) / width;
        // The lower frequency along x stretches the grain about three times along the streak.
        const float grain = fractal_noise(x * .12f, y * .35f, 4, 3);
        // Reversed edges make smoothstep fall instead of rise. The factors multiply, so any one at
        // zero clears the sample: past the sides, at either end, or where the grain is thin.
        const float opacity = smoothstep(1, .3f, across) * smoothstep(0, .1f, along) *
                              smoothstep(1, .45f, along) * smoothstep(.28f, .62f, grain);
        s = {hex(0xE4D6BC), 1, saturate(opacity), 0, 1};
    });
}

}  // namespace

static const Family built("built.cpp", [](Recipes& recipes) {
    // draw is a plain function pointer, so a lambda passed here can't capture anything. Painters
    // that ignore the frame still need the int parameter to match.
    const auto add = [&](const char* name, void (*draw)(Canvas&, int), const Look& look) {
        recipes.paint(name, look, draw);
    };
    // Painters with extra arguments are wrapped so that these are fixed per recipe: here the cut
    // flag, further down the robot's shell colour and tool.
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
