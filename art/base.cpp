// The home base under the ground.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"
#include "art/lib/trace.h"

namespace {

using namespace palette;

// Lays one solid piece. The values that rarely change are fixed here, and one follows the bevel,
// so that callers name shape, colour and, where it matters, height, bevel and gloss.
void part(Canvas& canvas, const Shape& shape, Colour colour, float height = 10, float bevel = 2.4f,
          float gloss = .4f) {
    canvas.put(shape, {colour, height, bevel, bevel * 1.2f, 1, gloss});
}

// ---- rock ------------------------------------------------------------------------------------------------

// Boulders, cut through, with earth between them. It repeats itself.
void cut_rock(Canvas& canvas, int) {
    // Seven cells of about 73 px span the 512 px of the picture, each with one middle in it. A
    // sample belongs to the nearest middle, and the difference to the second nearest tells how
    // close it is to an edge.
    constexpr int across = 7;
    constexpr float size = 512.f / across;
    canvas.each([](float x, float y, Sample& s) {
        // The noise bends u and v a little, so that edges are not straight. It repeats after 16
        // steps of 32 px, that is 512, and so its two ends meet.
        const float u = (x + 256) / size +
                        .5f * (repeating_noise((x + 256) / 32, (y + 256) / 32, 16, 71, 3) - .5f),
                    v = (y + 256) / size +
                        .5f * (repeating_noise((x + 256) / 32, (y + 256) / 32, 16, 72, 3) - .5f);
        float nearest = 9, second = 9, tone = 0;
        for (int i = int(std::floor(u)) - 1; i <= int(std::floor(u)) + 1; ++i)
            for (int j = int(std::floor(v)) - 1; j <= int(std::floor(v)) + 1; ++j) {
                // Cells beyond an edge take the random values of those on the opposite side, which
                // makes the stones join there. Adding across first keeps the remainder from going
                // negative: column -1 becomes 6.
                const int column = (i + across) % across, row = (j + across) % across;
                const float away = std::hypot(u - float(i) - .15f - .7f * random_at(column, row, 73),
                                              v - float(j) - .15f - .7f * random_at(column, row, 74));
                // Must come before nearest changes. From nearest .5 and second .8, a distance of
                // .3 moves .5 into second and then sets nearest to .3, while .6 merely lowers
                // second to .6.
                second = std::min(second, std::max(away, nearest));
                if (away < nearest) nearest = away, tone = random_at(column, row, 75);
            }
        const float inside = (second - nearest) * size,  // about twice the way to the edge of the boulder
            grain = repeating_noise((x + 256) / 16, (y + 256) / 16, 32, 76, 3);
        const bool earth = tone < .3f;
        float value = earth ? .30f + .10f * grain : .42f + .16f * tone + .10f * (grain - .5f);
        // Boulders darken over a wide band towards their edge, and the line below this adds a
        // narrow dark seam for earth too. The strip from 5 to 8.5 is lightened again, so each
        // stone has a bright rim inside the seam.
        if (!earth) value *= mix(.74f, 1, smoothstep(5, 22, inside));
        value *= mix(.45f, 1, smoothstep(1.5f, 5, inside));
        if (!earth && inside > 5 && inside < 8.5f) value *= 1.16f;
        s = {grey(saturate(value * 1.5f)), 1, 1, 0, 1};
    });
}

// The brink of the rock, which lies at the left: 0 goes straight on and joins itself above and below, 1 fills
// a corner of a room.
void rock_edge(Canvas& canvas, int frame) {
    canvas.each([frame](float x, float y, Sample& s) {
        if (std::fabs(y) > 128) return;
        // v runs from 0 to 1 down the 256 px, and the noise repeats after 10 steps of v * 10, so
        // the ragged line ends where it began.
        const float v = (y + 128) / 256, ragged = repeating_noise(v * 10, .5f, 10, 31, 3) - .5f;
        // from is measured outwards from the brink: positive over the open floor at the right,
        // negative in the rock.
        float from = x - 2 - 10 * ragged, earth = 12;  // so far back it is loose, at least
        float own = 1;  // where a corner runs into what is straight it has no edge
        if (frame == 1) {
            constexpr float round = 36;
            if (x > round || y > round) return;
            // The corner is an arc about (36, 36). middle is 1 on its diagonal, where the loose
            // earth is 12 + 16 = 28 deep, and falls to 0 where the arc meets the straight edges;
            // there own fades the edge out.
            const float turn = std::atan2(y - round, x - round), middle = std::fabs(std::sin(2 * turn));
            from = round + 1.6f * std::sin(turn * 16) - std::hypot(x - round, y - round);
            earth += 16 * middle;
            own = smoothstep(.25f, .5f, middle);
        }
        const float grain = repeating_noise(v * 32, (x + 48) / 8, 32, 32, 3);
        if (from > 0)
            s = {grey(0), 1, own * .6f * smoothstep(9, 0, from), 0, 1};
        else if (from > -2.2f)
            s = {grey(.05f), 1, own, 0, 1};
        else
            s = {grey((.62f + .5f * grain) * mix(1, .72f, smoothstep(-5, -7, from))), 1,
                 smoothstep(-18 - earth, -earth, from) * std::max(own, smoothstep(-4, -9, from)), 0, 1};
    });
}

// ---- rooms -----------------------------------------------------------------------------------------------

constexpr float thick = 16, edge = 128, doorway = 64;  // doorway: half its width

// Strips at the very edge of the cell, as half boxes: where each wall stands.
struct Strip {
    // The middle of the strip and half its size, in pixels of a cell that runs from -128 to 128.
    float x, y, half_width, half_height;
};

MaskPolygon mask_of_box(const Strip& box, float margin = 0) {
    const float left = box.x - box.half_width - margin, right = box.x + box.half_width + margin,
                top = box.y - box.half_height - margin, bottom = box.y + box.half_height + margin;
    return largest_inside({{left, top}, {right, top}, {right, bottom}, {left, bottom}});
}

// Each frame as it is seen from above has its sides in another one.
constexpr int sides_of[] = {2, 6, -1, 7, 8, 9};
// Frames 0, 1, 3, 4 and 5 paint the sides of the walls which frames 2, 6, 7, 8 and 9 show from
// above. Frame 2 is left out since it is such a view itself; its -1 in the table is never looked
// up.
constexpr bool shows_sides(int frame) { return frame < 6 && frame != 2; }

std::vector<Strip> walls(int frame) {
    // With a wall 16 thick and a doorway of 128 the middle of a wall lies at 120, and each piece
    // beside a doorway is 64 long with its middle at 96, so it covers 64 to 128.
    constexpr float at = edge - thick / 2, rest = (edge - doorway) / 2, off = doorway + rest;
    // top and bottom begin at -112, where left ends, so that the strips meet in the corner without
    // overlapping.
    const Strip left{-at, 0, thick / 2, edge}, right{at, 0, thick / 2, edge},
        top{thick / 2, -at, edge - thick / 2, thick / 2}, bottom{thick / 2, at, edge - thick / 2, thick / 2};
    // A frame of sides is first turned into its view from above, so picture and mask of both come
    // from the same strips. Frame 8 falls to the default, one unbroken wall at the left.
    switch (shows_sides(frame) ? sides_of[frame] : frame) {
        case 2:
            return {left, top, bottom};
        case 6:
            return {right, {-thick / 2, -at, edge - thick / 2, thick / 2}};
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

// Panels between ribs, a stripe along them and a dark foot. The game stretches these 16 px to the height of
// the room; the foot lies towards its middle.
void room_sides(Canvas& canvas, const Strip& w) {
    const bool along_x = w.half_width > w.half_height;
    canvas.each({w.x - w.half_width, w.y - w.half_height, w.x + w.half_width, w.y + w.half_height},
                [along_x](float x, float y, Sample& s) {
                    // Height on the wall, taken from the larger coordinate because each strip lies
                    // at an edge of the cell: 0 at 112, the side of the room, and 16 at 128.
                    const float up = std::max(std::fabs(x), std::fabs(y)) - (edge - thick);
                    const float t = along_x ? x : y, rib = std::fabs(std::remainder(t, 64.f));
                    float v = up < 3 ? .34f : up < 4 ? .2f : .66f;
                    if (up > 13.6f) v = .9f;
                    if (up >= 4 && rib < 3) v = .74f;
                    if (up >= 4 && std::fabs(rib - 3.6f) < .8f) v *= .6f;
                    v *= .86f + .28f * fractal_noise(t * .05f, up * .1f, 12, 3);
                    // The stripe breaks off 4.4 px from a rib's middle, just where the shade
                    // beside the rib ends. Its colour is scaled with v, so that dirt shows on it
                    // as well.
                    const bool striped = up > 7 && up < 10 && rib >= 4.4f;
                    s = {striped ? hex(0xF0A93C) * (.4f + v) : grey(v), 1, 1, 0, 1};
                });
}

void room_walls(Canvas& canvas, int frame) {
    for (const Strip& w : walls(frame)) {
        if (shows_sides(frame)) {
            room_sides(canvas, w);
            continue;
        }
        canvas.put(box(w.x, w.y, w.half_width + .5f, w.half_height + .5f), {grey(.5f), 20});
        const bool along_x = w.half_width > w.half_height;
        // The light cap is 3.4 px narrower on both sides, which leaves the darker box as a rim,
        // but 1 px longer at the ends, so that it runs on into the next cell.
        canvas.put(box(w.x, w.y, w.half_width + (along_x ? 1 : -3.4f), w.half_height + (along_x ? -3.4f : 1)),
                   {grey(.86f), 24, 2, 2});
        for (float t = -96; t <= 96; t += 64) {
            const float u = along_x ? t : w.x, v = along_x ? w.y : t;
            // Seams are due at -96, -32, 32 and 96 along the whole cell. Those in a doorway or
            // beyond the end of this strip are dropped: a piece covering 64 to 128 keeps the one
            // at 96.
            if (std::fabs(u - w.x) > w.half_width || std::fabs(v - w.y) > w.half_height) continue;
            canvas.line({u - (along_x ? 0 : 5.f), v - (along_x ? 5.f : 0)},
                        {u + (along_x ? 0 : 5.f), v + (along_x ? 5.f : 0)}, .8f, 1.4f, .4f);
        }
    }
}

// What lies flat in the corners of the hangar, where walls stand on the right and upper sides.
void oil(Canvas& canvas, float x, float y, float radius, int seed) {
    canvas.each({x - radius * 1.6f, y - radius * 1.6f, x + radius * 1.6f, y + radius * 1.6f},
                [&](float u, float v, Sample& s) {
                    const float wide = std::hypot(u - x, (v - y) * 1.2f) / radius,
                                drops = fractal_noise(u * .09f, v * .09f, seed, 3);
                    const float dark = .46f * smoothstep(1.3f, .6f, wide + 1.1f * (drops - .5f));
                    // Oil replaces a sample just where it covers more than what is there, so it
                    // neither adds up with another puddle nor paints over solid things.
                    if (dark > s.alpha) s = {hex(0x0B0C10), 1, dark, 0, 1};
                });
}

// Soft and dark all round: it holds whichever way the thing is turned.
void contact_shade(Canvas& canvas, const Shape& foot, float reach = 9) {
    canvas.each(grow(foot, reach).bounds, [&](float x, float y, Sample& s) {
        // Half dark within the outline and at its edge, fading to nothing at reach. As the ground
        // under the thing is darkened too, call this before laying the thing itself.
        const float dark = .5f * smoothstep(reach, 0, foot.distance(x, y));
        // Bare canvas gets a see-through dark sample; anything already painted keeps its alpha and
        // height and has its colour dimmed.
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
        // Dims colour and nothing else, and fades out at the outline. It has to follow the pieces
        // it is meant to dirty, since later ones would lie on it unworn.
        s.colour = s.colour * (1 - strength * dirt * canvas.cover(shape.distance(x, y)));
    });
}

// Leaves its socket upright, and ends in a plug.
void cable(Canvas& canvas, Point from, Point to, Colour colour) {
    std::vector<Point> way;
    // y moves evenly while x eases in and out under a wave of 7 px. The limit of 1.01 lets the
    // last step, t = 1, through despite rounding.
    for (float t = 0; t <= 1.01f; t += .05f)
        way.push_back({mix(from.x, to.x, smoothstep(0, 1, t)) + 7 * std::sin(t * 11), mix(from.y, to.y, t)});
    contact_shade(canvas, stroke(way, 3), 6);
    part(canvas, stroke(way, 3.4f), colour * .7f, 7, 3.4f, .5f);
    canvas.paint(stroke(way, .7f), colour * 1.25f, {.strength = .7f});  // light along its back
    // The wave is not back at zero at the end: 7 * sin(11) is about -7, so the cable stops some 7
    // px left of to. The plug is therefore set on the last point of the way.
    part(canvas, circle(way.back().x, way.back().y, 7), dark_steel, 9, 3, .5f);
    part(canvas, circle(way.back().x, way.back().y, 3.4f), steel, 12, 1.4f, .7f);
}

// An island in light, with its roads, under a grid.
void map_in_light(Canvas& canvas, float radius) {
    const auto land = [](float x, float y) {
        // What is left above 0 is land. The last term sinks it towards the rim: at 67 px it takes
        // off another .23, so land gets rarer outwards.
        return fractal_noise(x * .034f + 3.3f, y * .034f + 7.1f, 44, 4) - .36f - .0034f * std::hypot(x, y);
    };
    canvas.each(circle(0, 0, radius).bounds, [&](float x, float y, Sample& s) {
        // Recolours samples and sets their glow, but gives them no alpha. Something must lie under
        // it, such as the glass that world_in_light puts down first.
        const float inside = canvas.cover(std::hypot(x, y) - radius);
        if (inside <= 0) return;
        const float height = land(x, y), coast = smoothstep(.012f, .004f, std::fabs(height)),
                    hills =
                        height > 0 ? smoothstep(.010f, .003f, std::fabs(std::remainder(height, .055f))) : 0;
        // Two winding roads cross on the island. They stop at .02, a little above the sea, so as
        // not to run over the coast line.
        const float road = height > .02f
                               ? std::max(smoothstep(1.5f, .6f, std::fabs(x - 8 * std::sin(y * .06f))),
                                          smoothstep(1.5f, .6f, std::fabs(y + 6 - 9 * std::sin(x * .05f))))
                               : 0;
        const float light = .10f + (height > 0 ? .24f : 0) + .8f * coast + .22f * hills;
        s.colour = mix(mix(s.colour, energy, light * inside), hex(0xFFE9A8), .8f * road * inside);
        s.glow = .8f;
    });
}

// On dark glass, under a grid of rings and rays.
void world_in_light(Canvas& canvas, float radius) {
    canvas.put(circle(0, 0, radius + 1), {hex(0x0E1A26), 8, 0, 0, 1});
    map_in_light(canvas, radius);
    for (int i = 1; i < 4; ++i)
        canvas.paint(rim(circle(0, 0, float(i) * 17), .5f), energy, {.strength = .35f, .glow = .7f});
    for (int i = 0; i < 4; ++i)
        canvas.paint(placed(box(0, 0, radius, .5f), 0, 0, float(i) * 45), energy,
                     {.strength = .25f, .glow = .7f});
}

void map_table(Canvas& canvas, int) {
    for (int i = 0; i < 8; ++i) {  // cables run to the rim
        const float angle = (float(i) + .5f) * pi / 4;
        // The way bends by .16 radians halfway out. It starts at 60, well inside the table's 78,
        // so the table, laid later, covers its inner end.
        const Shape way =
            stroke({on_circle(60, angle), on_circle(84, angle + .16f), on_circle(106, angle)}, 3.2f);
        const Colour colour = i % 2 ? orange : hex(0x3D6CB0);
        contact_shade(canvas, way, 6);
        part(canvas, way, colour * .75f, 6, 3.2f, .5f);
        canvas.paint(stroke({on_circle(60, angle), on_circle(84, angle + .16f), on_circle(106, angle)}, .7f),
                     colour * 1.2f, {.strength = .6f});
        part(canvas, placed(box(106, 0, 5, 6, 1.4f), 0, 0, (float(i) + .5f) * 45), dark_steel, 9, 1.8f, .5f);
    }
    contact_shade(canvas, circle(0, 0, 78), 14);
    part(canvas, circle(0, 0, 78), dark_steel, 12, 5, .5f);
    world_in_light(canvas, 67);
    for (int i = 0; i < 16; ++i)
        part(canvas, placed(box(73, 0, 2, 5, 1), 0, 0, float(i) * 22.5f), i % 4 ? steel : yellow, 14, 1.2f);
    wear(canvas, rim(circle(0, 0, 74), 4), 51, .35f);
}

void engine_in_parts(Canvas& canvas) {
    oil(canvas, -46, 40, 34, 3);
    oil(canvas, 10, 66, 16, 8);
    // Places a piece given in the sheet's own coordinates, so all of them share its shift to (36,
    // -38) and its turn of 7 degrees. Shade and wear do not go through here and must repeat these
    // three numbers.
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

// Of sheet metal, with a rim, ribs and a strap across its lid.
void crate(Canvas& canvas, float x, float y, float half_width, float half_height, Colour colour) {
    const Shape all = box(x, y, half_width, half_height, 2);
    contact_shade(canvas, all, 7);
    part(canvas, all, colour * .7f, 14, 2.4f, .3f);
    part(canvas, box(x, y, half_width - 3, half_height - 3, 1.4f), colour, 17, 1.6f, .3f);
    for (float v = -half_height + 8; v < half_height - 5; v += 6)
        canvas.line({x - half_width + 5, y + v}, {x + half_width - 5, y + v}, .7f, 1.2f, .3f);
    part(canvas, box(x, y, half_width + .6f, 2.2f, .4f), hex(0x2E3138), 19, .8f, .2f);
    part(canvas, box(x + half_width * .5f, y, 3, 3.4f, .6f), steel, 21, 1, .8f);
    // The label reaches from 2 to 14 px left of the middle, so a crate with just 9 px to each side
    // has no room for it.
    if (half_width > 12) canvas.paint(box(x - 8, y - half_height * .55f, 6, 4), paper, {.strength = .85f});
    wear(canvas, all, int(x) + 90, .4f);
}

// A line of rope: dark beside its neighbours, light along its back, with twisted strands.
void strand(Canvas& canvas, const std::vector<Point>& way, float height) {
    constexpr Colour hemp = hex(0xD0A050);
    contact_shade(canvas, stroke(way, 2.6f), 4);
    part(canvas, stroke(way, 3.4f), hemp * .78f, height, 3.4f, .1f);
    // Length since the last twist, carried over from one piece of the way to the next. With pieces
    // of 3 px the first twist is set when 6 px have gathered, 1.6 remain, and the next follows at
    // 4.6, so the spacing stays 4.4 however short the pieces are.
    float since = 0;
    for (std::size_t i = 1; i < way.size(); ++i) {
        const Point a = way[i - 1], b = way[i];
        // Divides by the length, so two points in a row must not coincide.
        const float length = std::hypot(b.x - a.x, b.y - a.y), x = (b.x - a.x) / length,
                    y = (b.y - a.y) / length;
        for (since += length; since > 4.4f; since -= 4.4f) {
            const Point at{b.x - x * since, b.y - y * since};
            canvas.paint(capsule({at.x - x * 1.6f - y * 2.2f, at.y - y * 1.6f + x * 2.2f},
                                 {at.x + x * 1.6f + y * 2.2f, at.y + y * 1.6f - x * 2.2f}, .7f),
                         hemp * .42f, {.strength = .75f});
        }
    }
    canvas.paint(stroke(way, .7f), hemp * 1.25f, {.strength = .4f});
}

// Coiled up in two layers, with its end and a hook on the floor.
void rope(Canvas& canvas, float x, float y) {
    contact_shade(canvas, circle(x, y, 29), 10);
    canvas.put(circle(x, y, 27), {black, 3, 0, 0, 1});
    const auto coil = [&](float first, float last, float height, float start) {
        std::vector<Point> way;
        // 6.6 px from turn to turn against a rope 6.8 wide, so the turns just touch: from 11 to 29
        // makes about 2.7 turns.
        const float turns = (last - first) / 6.6f;
        for (float t = 0; t <= 1.001f; t += .008f) {
            const Point p = on_circle(mix(first, last, t), start + t * turns * 2 * pi);
            way.push_back({x + p.x, y + p.y});
        }
        strand(canvas, way, height);
        return way.back();
    };
    const Point end = coil(11, 29, 6, .6f);
    coil(14, 24, 11, 3.4f);
    strand(canvas, {end, {end.x + 12, end.y + 13}, {end.x + 15, end.y + 25}}, 6);
    const Point tip{end.x + 15, end.y + 27};
    part(canvas, rim(circle(tip.x, tip.y + 5, 5.4f), 2) - box(tip.x + 6, tip.y + 2, 4, 3), steel, 9, 1.6f,
         .8f);
}

void supplies(Canvas& canvas) {
    for (int pallet = 0; pallet < 2; ++pallet) {
        const float x = pallet ? 60.f : -26.f, y = pallet ? -30.f : -68.f;
        contact_shade(canvas, box(x, y, 38, 38, 2));
        for (const float side : {-32.f, 0.f, 32.f})  // bearers
            part(canvas, box(x + side, y, 4, 37, 1), wood * .4f, 3, 1, 0);
        // i * 2 % 5 gives 0, 2, 4, 1, 3, so tones vary from slat to slat instead of rising evenly.
        for (int i = 0; i < 5; ++i)
            part(canvas, box(x, y - 32 + float(i) * 16, 38, 6, 1), wood * (.55f + .07f * float(i * 2 % 5)), 7,
                 1.2f, .1f);
        wear(canvas, box(x, y, 38, 38), 14 + pallet, .5f);
        contact_shade(canvas, box(x - 12, y - 8, 20, 24, 3) | box(x + 20, y - 4, 9, 16, 2), 6);
        crate(canvas, x - 12, y - 8, 20, 24, pallet ? hex(0x6F7F46) : orange * .92f);
        crate(canvas, x + 20, y - 4, 9, 16, pallet ? hex(0x8C97A4) : hex(0x4B6FA8));
    }
    rope(canvas, 44, 58);
}

void power(Canvas& canvas) {
    oil(canvas, -30, 58, 22, 12);
    // The cables start at y = -70, and the box laid after them reaches down to -62, which hides
    // their upper ends.
    cable(canvas, {36, -70}, {-84, 44}, hex(0x22262E));
    cable(canvas, {54, -70}, {-48, 84}, hex(0xB8452E));
    cable(canvas, {72, -70}, {66, 62}, hex(0x3D6CB0));
    part(canvas, box(54, -86, 36, 24, 3), dark_steel, 14, 3);
    stripes(canvas, box(54, -66, 34, 4), yellow, black, 7);
    for (int i = 0; i < 3; ++i)
        canvas.put(circle(36 + float(i) * 18, -90, 4.6f),
                   {i ? hex(0x6BE48A) : hex(0xFFB340), 16, 1.4f, 2, 1, 0, .9f});
}

// Open: a tray of tools between the two halves of its lid.
void tool_box(Canvas& canvas, float x, float y) {
    const Shape all = box(x, y, 34, 22, 3);
    contact_shade(canvas, all, 11);
    part(canvas, all, red * .62f, 9, 3, .5f);
    for (const float side : {-1.f, 1.f}) {
        const Shape lid = box(x, y + side * 17, 34, 6, 2);
        part(canvas, lid, red * .92f, 17, 2.4f, .7f);
        canvas.paint(box(x, y + side * 17, 30, 1), hex(0xFF9A84), {.strength = .6f});
        for (const float latch : {-20.f, 20.f})
            part(canvas, box(x + latch, y + side * 21.4f, 3, 2, .6f), steel, 19, .8f, .8f);
    }
    canvas.put(box(x, y, 30, 9.4f, 1), {hex(0x2A1A1C), 4, 0, 0, 1});
    for (int i = 0; i < 4; ++i) {  // screwdrivers and a spanner
        const float u = x - 25 + float(i) * 6.4f;
        part(canvas, capsule({u, y + 5}, {u, y - 7}, .9f), chrome, 8, .8f, .8f);
        part(canvas, capsule({u, y + 6}, {u, y + 1}, 2), i % 2 ? yellow : blue, 11, 1.6f, .5f);
    }
    part(canvas,
         capsule({x + 4, y + 4}, {x + 23, y - 3}, 1.7f) |
             (circle(x + 25, y - 4, 4) - circle(x + 27, y - 5, 2)),
         chrome, 10, 1.2f, .8f);
    part(canvas, capsule({x - 27, y}, {x + 27, y}, 1.7f), steel, 21, 1.6f, .8f);  // the handle
    wear(canvas, all, 33, .4f);
}

void safety_zone(Canvas& canvas) {
    const Shape zone = box(38, -38, 66, 66);
    canvas.each(zone.bounds, [&](float x, float y, Sample& s) {
        // The distance is negative within the zone, so this is a band along its edge, 10 px wide:
        // 5 px in it is -5, at the middle of the band, and 12 px in it is 2, outside it.
        const float line = std::fabs(zone.distance(x, y) + 5) - 5;
        // 4096 keeps the value positive; std::fmod follows the sign of its first argument, and
        // negative results would all count as less than 8.
        const bool hatch = std::fmod(x - y + 4096, 34.f) < 8;
        const float worn = fractal_noise(x * .1f, y * .1f, 6, 3) < .42f ? .3f : .85f;
        const float cover =
            std::max(canvas.cover(line), hatch && line > 0 ? .45f * canvas.cover(zone.distance(x, y)) : 0.f);
        if (cover > 0) s = {yellow * .9f, 1, cover * worn, 0, 1};
    });
    contact_shade(canvas, box(78, -48, 13, 43, 12));
    for (int i = 0; i < 3; ++i) {  // gas, in bottles
        const float x = 78, y = -78 + float(i) * 30;
        part(canvas, circle(x, y, 12.4f), i == 1 ? red : hex(0x5E8FB8), 18, 5, .8f);
        part(canvas, circle(x, y, 4), hex(0xD5DEE8), 22, 1.6f, .8f);
    }
    tool_box(canvas, 12, -76);
    oil(canvas, -60, 40, 26, 21);
}

// A heap: the largest stones lie on top, in its middle.
void rubble(Canvas& canvas, float x, float y, float size, int seed) {
    contact_shade(canvas, circle(x, y, size), 12);
    canvas.put(circle(x, y, size - 5), {hex(0x3A2E24), 4, 4, 3, 0});
    Random random(seed);
    constexpr int stones = 19;
    // Runs from the outermost stone to the first, so the big ones are laid last. i = 0 has share
    // 0: right in the middle, 14 px before the random factor and at height 22.
    for (int i = stones - 1; i >= 0; --i) {
        // The square root spreads the stones evenly over the area instead of crowding them in the
        // middle, and 2.4 radians a step keep stones that follow each other apart.
        const float share = float(i) / stones, turn = float(i) * 2.4f + random(-.4f, .4f),
                    way = size * std::sqrt(share) * random(.85f, 1.05f);
        const float stone = mix(14, 6, share) * random(.8f, 1.2f), u = x + way * std::cos(turn),
                    v = y + way * std::sin(turn);
        std::vector<Point> corners;
        for (int k = 0; k < 6; ++k) {
            const Point p = on_circle(stone * random(.82f, 1.12f), float(k) * 2 * pi / 6 + turn);
            corners.push_back({u + p.x, v + p.y * .9f});
        }
        contact_shade(canvas, polygon(corners, 1), 5);
        part(canvas, polygon(corners, 1), hex(0x8C7B66) * random(.7f, 1.05f), mix(22, 8, share), 4.4f, .1f);
    }
}

// Sawn wood, with its grain and the nails at its ends.
void board(Canvas& canvas, float x, float y, float half_length, float degrees, float height, int seed) {
    constexpr float half = 6.4f;
    const Colour colour = wood * (.82f + .3f * random_at(seed, 0, 5));
    const Shape shape = box(x, y, half_length, half, 1, degrees);
    contact_shade(canvas, shape, 6);
    part(canvas, shape, colour, height, 1.6f, .1f);
    // From the board's own axes to the canvas, with the same turn as the box, so grain and nails
    // stay on a slanted board.
    const auto at = [&](float along, float across) {
        const float c = std::cos(degrees * pi / 180), s = std::sin(degrees * pi / 180);
        return Point{x + along * c - across * s, y + along * s + across * c};
    };
    for (int i = 0; i < 5; ++i) {
        const float across = -4 + float(i) * 2 + random_at(seed, i, 6) * 1.4f,
                    from = (random_at(seed, i, 7) * 1.4f - 1) * half_length,
                    to = std::min(from + half_length * (.5f + random_at(seed, i, 8)), half_length - 3);
        canvas.paint(capsule(at(from, across), at(to, across), .45f), colour * .5f, {.strength = .7f});
    }
    for (const float end : {-1.f, 1.f}) {
        canvas.paint(capsule(at(end * (half_length - 1.4f), -5), at(end * (half_length - 1.4f), 5), 1),
                     hex(0xE8B87C), {.strength = .7f});
        for (const float side : {-3.f, 3.f}) {
            const Point nail = at(end * (half_length - 7), side);
            canvas.paint(circle(nail.x, nail.y, 1.1f), black);
        }
    }
}

// With a candle's worth of oil, where no cable leads yet.
void lantern(Canvas& canvas, float x, float y) {
    contact_shade(canvas, circle(x, y, 9), 8);
    part(canvas, circle(x, y, 9), hex(0x8E5A2A), 9, 3, .5f);
    canvas.put(circle(x, y, 6), {hex(0xFFD27A), 12, 2, 2, .8f, 0, 1});
    part(canvas, circle(x, y, 2.6f), dark_steel, 17, 1.6f, .6f);
    part(canvas, rim(circle(x, y, 10.4f), 1) - box(x, y + 8, 14, 8), steel, 14, .8f, .6f);
}

// A room that is being dug: barrow and tools beside what was broken out.
void barrow(Canvas& canvas) {
    rubble(canvas, -50, -46, 36, 1);
    lantern(canvas, -88, 12);

    const Shape tub = polygon({{-30, 18}, {34, 6}, {34, 62}, {-30, 50}}, 5);
    contact_shade(canvas, tub | capsule({-46, 34}, {-34, 34}, 8), 12);
    // Handles go down before the tub, which lies over their middle. They spread from 6 to 24 px
    // off the axis; at x = 70 that is 21.8, where the grips begin.
    for (const float side : {-1.f, 1.f}) {
        const Point from{-44, 34 + side * 6}, to{86, 34 + side * 24};
        contact_shade(canvas, capsule(from, to, 2.6f), 6);
        part(canvas, capsule(from, to, 2.8f), wood * .95f, 9, 2, .2f);
        part(canvas, capsule({70, 34 + side * 21.8f}, to, 3.8f), rubber * 2, 11, 2.4f, .3f);  // grips
    }
    part(canvas, box(-42, 34, 12, 4.6f, 4), rubber * 1.6f, 12, 3, .2f);  // the wheel, from above
    part(canvas, box(-42, 34, 3, 7, 1), steel, 10, 1.4f, .7f);
    part(canvas, tub, hex(0x3F8F62), 17, 2.4f, .5f);
    const Shape inside = polygon({{-24, 22}, {28, 12}, {28, 56}, {-24, 46}}, 4);
    canvas.put(inside, {hex(0x1E3A2C), 7, 0, 0, 1});
    const Shape load = polygon({{-18, 25}, {8, 18}, {25, 20}, {24, 50}, {0, 48}, {-19, 43}}, 7);
    contact_shade(canvas, load, 4);
    part(canvas, load, hex(0x6A5138), 15, 9, 0);
    for (int i = 0; i < 9; ++i) {
        const float x = -11 + 30 * random_at(i, 1, 3), y = 25 + 18 * random_at(i, 2, 3);
        part(canvas, star(x, y, 4.6f, 3.8f, 5, float(i * 31), 1), hex(0x8E7A62) * (.8f + .06f * float(i % 5)),
             19, 2, .1f);
    }
    wear(canvas, tub - inside, 17, .4f);

    const Shape shaft = capsule({24, -84}, {84, -28}, 2.8f);  // a pickaxe
    contact_shade(canvas, shaft | capsule({6, -64}, {44, -100}, 3), 7);
    part(canvas, shaft, wood * 1.1f, 9, 2, .3f);
    part(canvas, stroke({{4, -60}, {16, -76}, {30, -90}, {46, -100}}, 3.2f), steel * .9f, 13, 2.2f, .8f);
    part(canvas, placed(box(0, 0, 5, 5.4f, 1), 24, -84, 43), dark_steel, 16, 1.6f, .6f);
}

// And a drill on its tripod, with planks for the walls.
void drill(Canvas& canvas) {
    rubble(canvas, 58, 54, 32, 4);
    lantern(canvas, 88, 4);
    // Four planks 14.4 px apart and 12.8 wide lie side by side at height 6, tilted by -1, 0, 1 and
    // -1 degrees. The two after them lie on top, at height 12.
    for (int i = 0; i < 4; ++i)
        board(canvas, -60 + float(i % 2) * 5, -84 + float(i) * 14.4f, 42, float(i % 3) - 1, 6, i);
    board(canvas, -64, -70, 38, 4, 12, 7);
    board(canvas, -56, -52, 40, -7, 12, 9);

    contact_shade(canvas, circle(8, 0, 17), 12);
    for (const float turn : {30.f, 150.f, 270.f}) {
        const Shape leg = placed(capsule({0, 0}, {44, 0}, 3.4f, 2.4f), 8, 0, turn);
        contact_shade(canvas, leg, 6);
        part(canvas, leg, steel * .6f, 9, 2, .6f);
        part(canvas, placed(circle(44, 0, 5), 8, 0, turn), dark_steel, 6, 2, .4f);
    }
    part(canvas, circle(8, 0, 17), orange * .8f, 15, 4, .6f);
    for (int i = 0; i < 8; ++i)  // ribs that cool it
        part(canvas, placed(box(13, 0, 3.4f, 1.4f, .6f), 8, 0, float(i) * 45 + 22), orange, 19, 1, .5f);
    part(canvas, circle(8, 0, 9), dark_steel, 21, 2.4f, .6f);
    part(canvas, circle(8, 0, 5), chrome, 26, 2, .9f);

    const Shape engine = box(-46, 62, 26, 18, 4);  // it gives the drill its air
    contact_shade(canvas, engine, 11);
    part(canvas, engine, red * .8f, 13, 3.4f, .6f);
    part(canvas, box(-52, 62, 15, 12, 6), red, 19, 6, .8f);
    for (int i = 0; i < 4; ++i)
        canvas.line({-33 + float(i) * 3.4f, 51}, {-33 + float(i) * 3.4f, 73}, .8f, 1.6f, .6f);
    part(canvas, circle(-52, 62, 4.4f), paper, 22, 1.2f, .6f);
    canvas.paint(capsule({-52, 62}, {-50, 59.6f}, .6f), red);
    wear(canvas, engine, 29, .4f);
    cable(canvas, {-22, 58}, {0, 14}, hex(0x3A424E));
}

// The way in, painted on the floor.
void lane(Canvas& canvas) {
    const Material paint{hex(0xC79A34), 1, 0, 0, 0};
    for (const float side : {-1.f, 1.f}) canvas.put(box(0, side * 62, 110, 3), paint);
    for (const float x : {-72.f, 0.f, 72.f})
        canvas.put(polygon({{x - 16, -22}, {x - 4, -22}, {x + 14, 0}, {x - 4, 22}, {x - 16, 22}, {x + 2, 0}}),
                   paint);
}

// Stands at the foot of a wall, which is above it.
void wall_lamp(Canvas& canvas) {
    contact_shade(canvas, box(0, 0, 26, 4, 2), 6);
    part(canvas, box(0, 0, 27, 5, 2), dark_steel, 8, 2, .5f);
    canvas.put(box(0, 1, 22, 2.4f, 1.6f), {hex(0xFFF0CC), 10, 1, 1, .6f, 0, 1});
    for (const float x : {-11.f, 0.f, 11.f}) part(canvas, box(x, 0, 1.2f, 5, .4f), steel, 12, .6f, .6f);
}

void floor_lamp(Canvas& canvas) {
    part(canvas, circle(0, 0, 25), dark_steel, 5, 2.4f, .5f);
    canvas.put(circle(0, 0, 18), {hex(0xFFE2A8), 4, 1, 1, 1, 0, .95f});
    canvas.paint(circle(0, 0, 9), hex(0xFFF8E6), {.strength = .9f, .soft = 6, .glow = 1});
    // Three bars through the middle make six spokes; the screws are turned by 30 degrees and so
    // sit between them.
    for (int i = 0; i < 3; ++i)
        part(canvas, placed(box(0, 0, 18, 1.4f), 0, 0, float(i) * 60), dark_steel, 6, .8f, .5f);
    for (int i = 0; i < 6; ++i)
        part(canvas, placed(circle(21.6f, 0, 1.5f), 0, 0, float(i) * 60 + 30), steel, 7, .8f, .6f);
}

// Rock has come down behind a door; so a trestle bars it.
void barrier(Canvas& canvas) {
    rubble(canvas, -6, -38, 15, 7);
    rubble(canvas, -4, 30, 20, 3);
    rubble(canvas, 0, -4, 11, 12);
    const Shape bar = box(26, 0, 5.4f, 60, 1.4f);
    for (const float y : {-46.f, 46.f}) {
        contact_shade(canvas, box(26, y, 15, 3, 1), 6);
        part(canvas, box(26, y, 15, 3, 1), dark_steel, 8, 1.4f, .5f);
    }
    contact_shade(canvas, bar, 8);
    part(canvas, bar, yellow, 17, 2, .4f);
    stripes(canvas, grow(bar, -1), yellow, black, 9);
    wear(canvas, bar, 61, .35f);
    for (const float y : {-54.f, 54.f}) {
        part(canvas, circle(26, y, 6), dark_steel, 20, 2, .5f);
        canvas.put(circle(26, y, 4), {hex(0xFF5A3C), 23, 2, 2, .6f, .6f, .95f});
    }
}

// Soot of four engines, which are at the right.
void scorch(Canvas& canvas) {
    canvas.each([](float x, float y, Sample& s) {
        // 0 at x = 100, by the engines, and 1 at x = -90, where the soot ends. On the way each
        // trail grows from 9 to 25 px to a side and drifts outwards by a quarter.
        const float far = (100 - x) / 190;
        if (far < 0 || far > 1) return;
        float dark = 0;
        for (const float engine : {-45.f, -15.f, 15.f, 45.f}) {
            const float across = std::fabs(y - engine * (1 + .25f * far)) / (9 + 16 * far);
            // The larger value, not the sum, so trails that run together are no darker than one.
            dark = std::max(dark, smoothstep(1, .1f, across));
        }
        dark *= smoothstep(1, .3f, far) * smoothstep(0, .08f, far) *
                (.4f + fractal_noise(x * .03f, y * .11f, 23, 4));
        s = {hex(0x0C0D12), 1, saturate(.46f * dark), 0, 1};
    });
}

void clutter(Canvas& canvas, int frame) {
    // The order here is the meaning of the frame, and solid_parts uses the same numbers: a change
    // in one needs the same in the other. frame must lie from 0 to 10.
    constexpr void (*kinds[])(Canvas&) = {engine_in_parts, supplies, power, safety_zone,
                                          barrow,          drill,    lane,  wall_lamp,
                                          floor_lamp,      barrier,  scorch};
    kinds[frame](canvas);
}

// What nobody walks over, with room for elbows.
std::vector<Strip> solid_parts(int frame) {
    // Frame 1 shows the margin: pallets 38 px to each side are barred for 43. In frame 0 the
    // engine block alone is solid, so one can walk over the sheet and its loose parts. Lane, lamps
    // and scorch fall to the default and bar nothing.
    switch (frame) {
        case 0:
            return {{16, -55, 32, 30}};
        case 1:
            return {{-26, -68, 43, 43}, {60, -30, 43, 43}};
        case 2:
            return {{54, -86, 42, 30}};
        case 3:
            return {{12, -78, 40, 28}, {80, -48, 20, 52}};
        case 4:
            return {{-50, -46, 36, 36}, {2, 34, 40, 30}};
        case 5:
            return {{58, 54, 32, 32}, {8, 0, 20, 20}, {-46, 62, 30, 22}, {-60, -62, 46, 34}};
        case 9:
            return {{10, 0, 26, 64}};
        default:
            return {};
    }
}

void door_leaf(Canvas& canvas, int) {
    // The leaf starts at the origin and is 64 long, half of a doorway, with its warning stripes at
    // the far end.
    canvas.put(box(32, 0, 32, 7.4f, 1), {grey(.74f), 16, 2, 3, 1});
    canvas.put(box(31, 0, 26, 3.4f, 1), {grey(.90f), 18, 1.2f, 1.4f, .6f});
    stripes(canvas, box(57, 0, 5.4f, 6.2f), grey(.95f), grey(.24f), 4);
}

void crane_rail(Canvas& canvas, int frame) {
    for (const float side : {-1.f, 1.f})
        canvas.put(box(0, side * 16, 130, 4), {dark_steel * 1.15f, 12, 2, 2.6f, 1, .5f});
    for (int i = -4; i <= 4; ++i)
        canvas.put(box(float(i) * 32, 0, 3, 13), {dark_steel * .8f, 8, 1, 1.4f, .8f});
    // i + 8 keeps the remainder from being negative. Frame 0 lights -120 and 8, frame 1 the lamps
    // 16 px further right; as lit ones are 128 apart, the run goes on across the joint of two 256
    // px pieces and starts anew after eight frames.
    for (int i = -8; i < 8; ++i) {
        const bool on = ((i + 8) % 8) == frame % 8;  // one lamp in eight, running along
        for (const float side : {-1.f, 1.f})
            canvas.put(circle(float(i) * 16 + 8, side * 16, 2.2f),
                       {on ? yellow : black, 13, 1, 1, .5f, 0, on ? .9f : 0.f});
    }
}

// Of the crane, from above: a foot bolted to the floor, and the column on it.
void crane_post(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 127), {grey(.72f), 30, 14, 18, 6, .3f});
    for (int i = 0; i < 8; ++i) {
        const Point p = on_circle(104, (float(i) + .5f) * pi / 4);
        canvas.put(circle(p.x, p.y, 11), {grey(.95f), 50, 6, 9, 4, .6f});
    }
    canvas.put(circle(0, 0, 80), {grey(.85f), 70, 14, 22, 6, .4f});
    canvas.put(circle(0, 0, 52), {grey(.55f), 60, 8, 10, 4, .4f});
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
    // Each half opens by 112 of its 127.5 px, slowly at both ends of the motion: 0 in frame 0, 56
    // halfway between 5 and 6, 112 in frame 11. A strip of 15.5 stays in view.
    const float open = smoothstep(0, 11, float(frame)) * 112;
    for (const float side : {-1.f, 1.f}) {
        const float inner = open, outer = 127.5f, middle = side * (inner + outer) / 2,
                    half = (outer - inner) / 2;
        canvas.put(box(middle, 0, half, 127.5f, 2), {grey(.70f), 12, 2.4f, 3, 1.4f, .3f});
        const Shape leaf = box(middle, 0, std::max(1.f, half - 4), 122);
        for (int i = 0; i < 5; ++i) {
            // Panels are placed by the inner edge and travel with it, and are cut off by leaf
            // where they pass its outer side, as if sliding into the wall.
            const Shape panel = box(side * (inner + 62), -96 + float(i) * 48, 46, 19, 2) & leaf;
            canvas.put(panel, {grey(.80f), 14, 1.6f, 2, .8f, .3f});
        }
        stripes(canvas, box(side * (inner + 7), 0, 6, 126) & grow(leaf, 3.4f), grey(.95f), grey(.24f), 10);
    }
}

}  // namespace

static const Family base("base.cpp", [](Recipes& recipes) {
    const auto add = [&](const char* name, void (*draw)(Canvas&, int), const Look& look) {
        recipes.paint(name, look, draw);
    };
    add("base_wall", room_walls, looks::grey);
    // Mask and picture both come from walls, so what blocks the way matches what is seen.
    recipes.shape("base_wall", [](const SpriteRow&, int frame) {
        std::vector<MaskPolygon> mask;
        for (const Strip& w : walls(frame)) mask.push_back(mask_of_box(w));
        return mask;
    });
    // The same strips with another mask: each 16 px wall is widened by 11 on both sides, to 38.
    add("base_wall_foot", room_walls, looks::flat);
    recipes.shape("base_wall_foot", [](const SpriteRow&, int frame) {
        constexpr float elbow = 11;  // so far people reach out from their bodies
        std::vector<MaskPolygon> mask;
        for (const Strip& w : walls(frame)) mask.push_back(mask_of_box(w, elbow));
        return mask;
    });
    add("base_rock", cut_rock, looks::flat);
    add("base_rock_edge", rock_edge, looks::flat);
    add("base_embark_end", map_table, looks::prop);
    add(
        "base_world_map", [](Canvas& canvas, int) { world_in_light(canvas, 67); }, looks::flat);
    recipes.shape("base_embark_end", [](const SpriteRow&, int) {
        std::vector<MaskPoint> rim;
        // An eight-sided outline with its corners at 82 px and its sides at about 76, close to the
        // table's round edge at 78.
        for (int i = 0; i < 8; ++i) {
            const Point p = on_circle(82, (float(i) + .5f) * pi / 4);
            rim.push_back({p.x, p.y});
        }
        return std::vector{largest_inside(rim)};
    });
    add("base_clutter", clutter, looks::prop);
    recipes.shape("base_clutter", [](const SpriteRow&, int frame) {
        std::vector<MaskPolygon> mask;
        for (const Strip& s : solid_parts(frame)) mask.push_back(mask_of_box(s));
        return mask;
    });
    add("base_door_leaf", door_leaf, looks::grey);
    add(
        "base_ship_foot", [](Canvas& canvas, int) { canvas.put(box(0, 0, 90, 70), {white}); }, looks::flat);
    recipes.shape("base_ship_foot", [](const SpriteRow&, int) {
        // The whole outline bends inwards at (20, -30) and (20, 30). It is cut along the line
        // between them into two pieces without such bends, which share that edge.
        return std::vector{
            largest_inside({{-92, -76}, {-14, -76}, {20, -30}, {20, 30}, {-14, 76}, {-92, 76}}),
            largest_inside({{20, -30}, {104, -20}, {104, 20}, {20, 30}})};
    });
    add("base_rail", crane_rail, looks::prop);
    add("base_post", crane_post, looks::grey);
    add("base_hatch_platform", lift_platform, looks::grey);
    add("base_hatch_lid", hatch_lid, looks::grey);
});
