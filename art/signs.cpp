// Signs of menus, maps and markers. Most are coloured by the game: three greys and a dark line tell their
// parts apart. Each is one thing that reads at half its size.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

// Builds small pictures from distance shapes: a painter combines circles, boxes, polygons and
// strokes and puts them on a Canvas with a Material, and the Family at the end ties painters to
// picture names and a look. Later puts lie over earlier ones, so the order of calls is the order
// of layers, back to front. Here y grows downwards and box sizes are half sizes. Painters that
// leave their int unnamed give the same picture for every frame; the others choose or move parts
// by it. The materials light, half and dark are shared, so a change to one shows in many icons.
const Material light{grey(1), 12, 1.6f, 2.2f, .9f}, half{grey(.72f), 10, 1.6f, 2.2f, .9f},
    dark{grey(.42f), 8, 1.4f, 2, .9f};

// ---- On maps: seen only a few pixels large

void disc(Canvas& canvas, int) { canvas.put(circle(0, 0, 79), {white}); }

// The eye is the lens where two circles overlap: with centres 42 off the middle and radius 70 it
// reaches 70 - 42 = 28 up and down, and sqrt(70 * 70 - 42 * 42) = 56 to each side.
void hidden_eye(Canvas& canvas, int) {
    const Shape eye = circle(0, 42, 70) & circle(0, -42, 70);
    canvas.put(rim(grow(eye, -4), 5), {white});
    canvas.put(circle(0, 0, 15), {white});
    // The gap lies along the stroke that is put last: from (-42, 38) to (42, -38) is a slope of
    // about -42 degrees. It is 11 to each side of the middle and the stroke 6, which leaves 5
    // clear on both sides.
    const Shape gap = box(0, 0, 72, 11, 0, -42);
    // Cutting multiplies the alpha already there, so it works on what has been put so far. The
    // stroke must come after it, or it would be cut away as well.
    canvas.each([&](float x, float y, Sample& s) { s.alpha *= 1 - canvas.cover(gap.distance(x, y)); });
    canvas.put(capsule({-42, 38}, {42, -38}, 6), {white});
}

// The tip is at -1 and the shaft runs to -124, so a turn about the origin swings the tail and
// leaves the tip where it points.
void pointer(Canvas& canvas, int) {
    canvas.put(polygon({{-1, 0}, {-54, -34}, {-44, -8}, {-124, -8}, {-124, 8}, {-44, 8}, {-54, 34}}, .6f),
               {white});
}

void player_arrow(Canvas& canvas, int) {
    canvas.put(polygon({{29, 0}, {-24, -25}, {-13, 0}, {-24, 25}}, 2), {white});
}

void person_dot(Canvas& canvas, int) {
    canvas.put(melt(circle(-8, 0, 50), polygon({{20, -34}, {62, 0}, {20, 34}}, 1), 8), {white});
}

// The box spans -78 to 62 and the ellipse -6 to 78, so the union is centred on 0 although neither
// part is. The round end on the right is the front.
void car_box(Canvas& canvas, int) { canvas.put(box(-8, 0, 70, 44, 8) | ellipse(36, 0, 42, 44), {white}); }

void quest_dot(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 18.5f), {white});
    canvas.paint(box(0, -4.4f, 3.2f, 7.4f, 1.4f) | circle(0, 9.4f, 3.4f), grey(.06f));
}

// ---- Goals round the map

void pearl(Canvas& canvas, int) {
    canvas.put(star(0, 0, 26, 20, 8, 22, 1.4f), dark);
    canvas.put(circle(0, 0, 17.5f), {grey(.86f), 16, 15, 10, 1.1f, .7f});
    canvas.paint(rim(circle(0, 0, 13.5f), 1.6f), white, {.soft = 1});
    canvas.paint(ellipse(-5, -6, 6, 4, -40), white);
}

void crystal(Canvas& canvas, int) {
    struct Shard {
        float x, y, half_width, height, degrees;
    };
    // The middle shard comes last because it has to lie over the feet of the two that lean aside.
    constexpr Shard shards[] = {{-12, 7, 6, 14, -28}, {13, 8, 5.4f, 12, 30}, {0, -2, 9, 23, 0}};
    for (const Shard& shard : shards) {
        // The corners of body and facets are fractions of these two, so shards of different sizes
        // keep one form. For the middle one, 9 and 23, the shoulders are at y = -9.2 and the lower
        // corners at 16.1.
        const float w = shard.half_width, h = shard.height;
        const auto part = [&](std::vector<Point> corners) {
            return placed(polygon(std::move(corners)), shard.x, shard.y, shard.degrees);
        };
        canvas.put(part({{0, -h}, {w, -h * .4f}, {w, h * .7f}, {0, h}, {-w, h * .7f}, {-w, -h * .4f}}),
                   {grey(.62f), 12, 0, 0, 1.1f});
        // The bright and the grey facet share the ridge from (w * .2, -h * .3) to (w * .2, h *
        // .8); in the middle shard that is x = 1.8 from -6.9 to 18.4. Move it in both or a crack
        // opens between them.
        canvas.paint(part({{0, -h + 2},
                           {w * .2f, -h * .3f},
                           {w * .2f, h * .8f},
                           {-w + 1.4f, h * .6f},
                           {-w + 1.4f, -h * .4f}}),
                     white);
        canvas.paint(
            part({{w * .2f, -h * .3f}, {w - 1.2f, -h * .38f}, {w - 1.2f, h * .64f}, {w * .2f, h * .8f}}),
            grey(.44f));
    }
}

void parcel(Canvas& canvas, int) {
    canvas.put(box(0, 2, 22, 20, 3), half);
    canvas.put(box(0, 2, 5, 20), light);
    canvas.put(box(0, -8, 22, 2, .6f), dark);
    canvas.put(rim(ellipse(-7, -21, 6.4f, 4.4f, 20), 1.8f) | rim(ellipse(7, -21, 6.4f, 4.4f, -20), 1.8f),
               light);
}

void shovels(Canvas& canvas, int) {
    for (const float side : {-1.f, 1.f}) {
        // Each shovel is drawn upright round the origin and then turned as a whole, so handle,
        // grip and blade stay in line and the two cross near the middle. The second one lies on
        // top.
        const auto part = [side](const Shape& shape) { return placed(shape, 0, 0, side * 42); };
        canvas.put(part(box(0, -4, 2.4f, 18, 1)), half);
        canvas.put(part(box(0, -23, 6, 2.6f, 1.4f)), light);
        canvas.put(part(polygon({{-7.4f, 8}, {7.4f, 8}, {6, 20}, {0, 26}, {-6, 20}}, .8f)), light);
    }
}

void tower(Canvas& canvas, int) {
    canvas.put(polygon({{-13, 24}, {-9, -4}, {9, -4}, {13, 24}}, 1), half);
    // The battlements reach down to -3 and the wall up to -4, an overlap of 1 that keeps a crack
    // from showing between them.
    canvas.put(polygon({{-14, -3},
                        {-14, -12},
                        {-8, -12},
                        {-8, -8},
                        {-3, -8},
                        {-3, -12},
                        {3, -12},
                        {3, -8},
                        {8, -8},
                        {8, -12},
                        {14, -12},
                        {14, -3}},
                       .4f),
               light);
    canvas.put(box(0, 16, 4.4f, 8, 3), dark);
    canvas.put(box(0, -18, 1.4f, 8, .6f), light);
    canvas.put(polygon({{1, -26}, {17, -21}, {1, -16}}, .4f), light);
}

// ---- The build menu

void spanner(Canvas& canvas, float x, float y, float degrees, float size, const Material& material) {
    // Jaw and eye are cut out of their heads before the union with the shank. The slot of the jaw
    // starts at 22 - 7 = 15, just where the shank ends, so the union does not fill it again.
    const Shape shape = box(0, 0, 15, 3.4f, 2) | (circle(17, 0, 8) - box(22, 0, 7, 3.2f, .6f)) |
                        (circle(-17, 0, 6.6f) - circle(-17, 0, 2.6f));
    canvas.put(placed(shape, x, y, degrees, size), material);
}

void repair(Canvas& canvas, int) {
    canvas.put(box(0, 8, 21, 13, 3), dark);
    canvas.put(rim(box(0, 8, 16.5f, 8.5f, 2), 1), half);
    spanner(canvas, 0, -2, -40, .92f, light);
}

void house(Canvas& canvas, int) {
    canvas.put(box(13, -10, 3, 7), dark);
    canvas.put(box(0, 9, 15, 12, 1), half);
    canvas.put(polygon({{0, -21}, {22, 0}, {18, 4}, {0, -13}, {-18, 4}, {-22, 0}}, .8f), light);
    // The gable comes after the roof but stays about 1 below its inner edge, (0, -12) under (0,
    // -13), so the light band of the roof keeps its full width.
    canvas.put(polygon({{0, -12}, {15, 2}, {-15, 2}}), half);
    canvas.put(box(-5, 13, 4, 8, .8f), dark);
    canvas.put(box(7, 9, 4, 4, .6f), light);
}

void little_car(Canvas& canvas, float x, float y, float size) {
    const auto part = [&](const Shape& shape) { return placed(shape, x, y, 0, size); };
    canvas.put(part(polygon({{-14, 6}, {-14, 0}, {-9, -1}, {-6, -7}, {6, -7}, {9, -1}, {14, 0}, {14, 6}}, 1)),
               light);
    canvas.paint(part(polygon({{-5.5f, -1}, {-4, -5}, {4, -5}, {5.5f, -1}})), grey(.3f));
    for (const float wheel : {-8.f, 8.f}) canvas.put(part(circle(wheel, 7, 3.4f)), dark);
}

void garage(Canvas& canvas, int) {
    canvas.put(polygon({{-21, 21}, {-21, -8}, {0, -20}, {21, -8}, {21, 21}}, 1), half);
    canvas.put(box(0, 7, 16.5f, 14, 1), dark);
    // Two slats of a rolled-up door, at -5 and -.6. The lower one ends at .8, and the roof of the
    // car begins at 12 - 7 * .9 = 5.7, so the two stay apart.
    for (int i = 0; i < 2; ++i) canvas.put(box(0, -5 + float(i) * 4.4f, 16, 1.4f, .4f), light);
    little_car(canvas, 0, 12, .9f);
}

void bricks(Canvas& canvas, int) {
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i < 3; ++i) {
            const float x = row % 2 ? -14 + float(i) * 14 : -21 + float(i) * 16 + 5;
            const float w = row % 2 ? 6.2f : i == 1 ? 7.2f : 6.6f;
            // One brick in each row is light: the middle one in row 0, then the left, the right
            // and the middle again. The bricks differ a little in width, so the ends of the rows
            // are stepped.
            canvas.put(box(x, -15 + float(row) * 10, w, 4.4f, 1), (row + i) % 3 == 1 ? light : half);
        }
}

void cartridges(Canvas& canvas, int) {
    for (int i = -1; i <= 1; ++i) {
        // The middle cartridge stands 4 higher. The other parts hang on x and y: bullet and case
        // meet at y - 4, and the base, 5.8 to each side, leaves 1.9 to its neighbour at a spacing
        // of 13.5.
        const float x = float(i) * 13.5f, y = i == 0 ? -2.f : 2.f;
        canvas.put(
            polygon(
                {{x - 4.6f, y - 4}, {x - 3.6f, y - 12}, {x, y - 18}, {x + 3.6f, y - 12}, {x + 4.6f, y - 4}},
                .6f),
            light);
        canvas.put(box(x, y + 7, 5, 11, .8f), half);
        canvas.put(box(x, y + 17.6f, 5.8f, 2.2f, .8f), dark);
    }
}

void flash_of_power(Canvas& canvas, float x, float y, float size, const Material& material) {
    canvas.put(placed(polygon({{3, -14}, {-8, 2}, {-1, 2}, {-4, 14}, {8, -3}, {1, -3}}, .4f), x, y, 0, size),
               material);
}

void pylon(Canvas& canvas, int) {
    canvas.put(polygon({{-12, 21}, {-5, -14}, {5, -14}, {12, 21}, {6, 21}, {3, 4}, {-3, 4}, {-6, 21}}, .4f),
               half);
    canvas.put(circle(0, -15, 6.4f), light);
    for (const float side : {-1.f, 1.f})
        canvas.put(stroke({{side * 11, -21}, {side * 14.4f, -15}, {side * 11, -9}}, 1.5f), light);
    flash_of_power(canvas, 14, 10, .72f, light);
    flash_of_power(canvas, -14, 10, .72f, light);
}

void porter(Canvas& canvas, int) {
    canvas.put(rim(ellipse(0, 0, 14, 19), 3.2f), half);
    canvas.put(ellipse(0, 0, 9.4f, 14.4f), dark);
    // One arrow is drawn pointing right and used twice, the left one turned by 180 degrees. They
    // also sit 7 above and below the middle, so they pass each other and do not read as one double
    // arrow.
    for (const float side : {-1.f, 1.f})
        canvas.put(placed(polygon({{-10, -3}, {0, -3}, {0, -8}, {10, 0}, {0, 8}, {0, 3}, {-10, 3}}, .5f),
                          side * 11, side * 7, side > 0 ? 0.f : 180.f, .9f),
                   light);
}

// Also the aim on the ground; its nose points to the right.
void air_strike(Canvas& canvas, int) {
    canvas.put(rim(circle(-2, 0, 16), 2.2f), light);
    for (int i = 0; i < 4; ++i)
        if (i != 0) canvas.put(placed(box(16, 0, 5, 1.8f, .6f), -2, 0, float(i) * 90), light);
    canvas.put(polygon({{22.5f, 0}, {11, -7}, {14, 0}, {11, 7}}, .5f), light);
    canvas.put(circle(-2, 0, 4), half);
}

// ---- Skills

void tough(Canvas& canvas, int) {
    canvas.put(
        polygon({{0, -21}, {18, -15}, {17, 4}, {10, 15}, {0, 22}, {-10, 15}, {-17, 4}, {-18, -15}}, .8f),
        half);
    canvas.put(
        melt(circle(-5, -4, 6.6f) | circle(5, -4, 6.6f), polygon({{-10.6f, -1}, {10.6f, -1}, {0, 12}}), 1),
        light);
}

void plus(Canvas& canvas, float x, float y, float size) {
    canvas.put(placed(box(0, 0, 8, 2.8f, .6f) | box(0, 0, 2.8f, 8, .6f), x, y, 0, size), light);
}

void magazine(Canvas& canvas, int) {
    canvas.put(polygon({{-15, -20}, {3, -20}, {5, -2}, {10, 17}, {-7, 21}, {-13, 1}}, 1), half);
    // The grooves follow the bend of the magazine: with each step of 8 down, the left end moves
    // 1.4 and the right end 2 to the right, from (-11, -11) to (-6.8, 13) for the last left end.
    for (int i = 0; i < 4; ++i)
        canvas.line({-11 + float(i) * 1.4f, -11 + float(i) * 8}, {1 + float(i) * 2, -12 + float(i) * 8}, 1, 1,
                    .5f);
    plus(canvas, 14, -11, 1);
}

void cog(Canvas& canvas, int) {
    canvas.put(star(-5, 6, 16, 11.4f, 8, 10, 1), half);
    canvas.put(circle(-5, 6, 5), dark);
    spanner(canvas, 6, -6, -45, .82f, light);
}

void crane(Canvas& canvas, int) {
    canvas.put(box(-9, 4, 3.4f, 17, .6f), half);
    canvas.put(box(-9, 20, 11, 2.6f, .8f), half);
    canvas.put(polygon({{-21, -15}, {22, -15}, {22, -10}, {-21, -10}}, .6f), light);
    canvas.put(polygon({{-9, -22}, {-5, -15}, {-13, -15}}, .6f), light);
    canvas.put(box(-18, -7, 3.6f, 3.6f, .6f), dark);
    // The rope runs from -10, the underside of the arm, to 2, the top of the load. Moving arm or
    // load means moving the rope too.
    canvas.put(box(14, -4, 1, 6), light);
    canvas.put(box(14, 8, 7, 6, 1), light);
}

void diver(Canvas& canvas, int) {
    canvas.put(circle(-12, -8, 6), light);
    canvas.put(capsule({-5, -4}, {9, 2}, 4.4f, 3.4f), half);
    canvas.put(stroke({{9, 2}, {17, -2}, {22, -9}}, 2.2f), half);
    canvas.put(stroke({{-4, -3}, {-14, 6}, {-21, 4}}, 2), light);
    for (int row = 0; row < 2; ++row) {
        std::vector<Point> wave;
        // Nine points 5 apart from -20 to 20, going 1.8 up and down in turn. The points are
        // collected anew for each row, since the stroke takes them over by move.
        for (int i = 0; i <= 8; ++i)
            wave.push_back({-20 + float(i) * 5, 13 + float(row) * 7 + (i % 2 ? -1.8f : 1.8f)});
        canvas.put(stroke(std::move(wave), 1.6f), light);
    }
}

void padlock(Canvas& canvas, int) {
    // This is a closed ring from -19 to 5. The body put after it starts at -5 and hides the lower
    // end, and what is left reads as a shackle.
    canvas.put(rim(box(0, -7, 8.4f, 12, 8), 2.8f), half);
    canvas.put(box(0, 8, 15.4f, 13, 3), light);
    canvas.put(circle(0, 6, 3.4f) | box(0, 11, 1.6f, 5, .6f), {grey(.25f), 13});
}

// Its top points to the right: menus turn it.
void point_badge(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 14.6f), dark);
    canvas.put(star(0, 0, 12, 5.4f, 5, 0, .6f), light);
}

void bed(Canvas& canvas, int) {
    canvas.put(box(0, 10, 21, 9, 2), {hex(0xA5673A), 8, 1.6f, 2.2f, .9f});
    canvas.put(box(4, 7, 16, 7.4f, 3), {hex(0x4F86E0), 12, 2.4f, 3, .9f});
    canvas.put(box(-13, 6, 5.4f, 5.6f, 2.4f), {hex(0xF4F5F2), 13, 2.4f, 3, .9f});
    canvas.put(circle(9, -11, 9) - circle(13, -14, 8), {hex(0xFFDE6A), 10, 1.6f, 2, .9f});
    canvas.put(text("Z", -10, -10, 8, .14f), {white, 10, .8f, 1, .5f});
}

void flag(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 22), {hex(0x2B7A4B), 6, 2, 3, 1});
    canvas.put(rim(circle(0, 0, 19.4f), 1.2f), {hex(0xC9F5C6), 8, .8f, 1});
    canvas.put(box(-7, 0, 1.8f, 14, .8f), {hex(0xE9EEF2), 11, 1.4f, 2, .7f, .4f});
    canvas.put(polygon({{-5, -13}, {13, -7}, {-5, 0}}, .6f), {hex(0xFFD34D), 11, 1.4f, 2, .9f});
}

// ---- The ship's menu

void panel_lines(Canvas& canvas, int) {
    constexpr float size = 256;
    canvas.each([&](float x, float y, Sample& s) {
        const auto to_line = [](float at, float distance, float shift) {
            return std::fabs(std::remainder(at - shift, distance));
        };
        // Plates of two sizes; every line comes round again at the picture's end.
        const int row = int(std::floor(y / 64)) & 3;
        // Even rows have joints every 64, odd rows every 128, and rows 2 and 3 are moved by 32.
        // These distances divide 256, and the noise repeats after 8 cells, which is also 256. A
        // new distance has to divide it as well, or a seam shows.
        const float joint =
            std::min(to_line(y, 64, 0), to_line(x, row % 2 ? 128.f : 64.f, row > 1 ? 32.f : 0.f));
        float value = .62f + .05f * repeating_noise(x / size * 8, y / size * 8, 8, 4, 3);
        if (joint < 1.1f)
            value = .34f;
        else if (joint < 2.4f)
            value = .80f;
        else if (row == 1 && to_line(x, 128, 64) < 38 && to_line(y, 64, 32) < 14)
            value = to_line(y, 7, 0) < 1.4f ? .40f : .66f;
        s = {grey(value), 1, 1, 0, 1};
    });
}

// Asphalt whose ends have crumbled away, with lines along its edges and the marks of somebody in a hurry.
void title_road(Canvas& canvas, int) {
    constexpr float half_width = 570, half_height = 104;
    canvas.each([&](float x, float y, Sample& s) {
        const float crumbs = fractal_noise(x * .03f, y * .03f, 7, 4) - .5f;
        // Less than 0 is road. The noise moves the ends by 110 times its value and the sides by
        // only 9: at .2 an end draws in by 22, a side by 1.8. The share of y rounds the ends, 10
        // shorter at y = 100.
        const float edge = std::max(std::fabs(x) - half_width + 110 * crumbs + .10f * std::fabs(y),
                                    std::fabs(y) - half_height + 9 * crumbs);
        const float covered = canvas.cover(edge);
        // Samples off the road stay as they were, and the noise below is not worked out for them.
        if (covered <= 0) return;
        const float grain = fractal_noise(x * .35f, y * .35f, 3, 2),
                    patch = fractal_noise(x * .012f, y * .02f, 9, 3);
        Colour colour = hex(0x2F333D) * (.72f + .30f * grain + .28f * patch);
        // Each mark mixes into the colour so far, so the tyres, which come after the edge lines,
        // darken these too.
        const auto mark = [&](float distance, Colour paint, float strength) {
            colour = mix(colour, paint, canvas.cover(distance) * strength);
        };
        const float worn = fractal_noise(x * .05f, y * .05f, 5, 3) < .40f ? .25f : .8f;
        // Taking the size of y twice gives both lines at once, centred on 104 - 18 = 86 and
        // reaching 3.4 to each side.
        mark(std::fabs(std::fabs(y) - half_height + 18) - 3.4f, hex(0xE9EBE6), worn);
        for (const float tyre : {-13.f, 13.f}) {  // it came from the left, and slid
            const float path = 52 + tyre - 120 * smoothstep(-480, 380, x) + 16 * std::sin(x * .012f);
            // The 2000 keeps the first number above 0 along the whole road. fmod keeps the sign of
            // that number, and a negative rest would always be less than 6.4, so the tread would
            // lose its gaps on the left.
            const float tread = std::fmod(x + 2000, 9.f) < 6.4f ? .62f : .34f;
            // The tracks fade in from -540 to -380 and out from 300 to 560. With its limits the
            // other way round, smoothstep falls instead of rising.
            mark(std::fabs(y - path) - 7, hex(0x0D0E12),
                 tread * smoothstep(-540, -380, x) * smoothstep(560, 300, x));
        }
        if (edge > -4) colour = colour * .45f;
        s = {colour, 6, covered, 0, 1};
    });
}

// Each frame is a sign of its own: shield, double arrow, battery, bar, and a star for 4 and above.
// The order is the numbering by which a frame is asked for.
void stats(Canvas& canvas, int frame) {
    if (frame == 0) {
        canvas.put(polygon({{0, -14}, {12, -10}, {11, 3}, {0, 14}, {-11, 3}, {-12, -10}}, .6f), half);
        canvas.paint(polygon({{0, -11}, {0, 11}, {-8.6f, 2}, {-9.4f, -8}}), white);
    } else if (frame == 1) {
        for (const float x : {-11.f, -1.f})
            canvas.put(polygon({{x, -10}, {x + 5, -10}, {x + 13, 0}, {x + 5, 10}, {x, 10}, {x + 7, 0}}, .4f),
                       light);
    } else if (frame == 2) {
        canvas.put(box(0, -12, 4, 2, .6f), half);
        canvas.put(box(0, 1.4f, 9.4f, 12, 2), half);
        flash_of_power(canvas, 0, 2, .66f, light);
    } else if (frame == 3) {
        canvas.put(box(0, 0, 13, 6.4f, 1.4f), {white, 8, 1, 1.2f, .7f});
    } else {
        canvas.put(star(0, 0, 14, 7, 8, 0, .6f), light);
        canvas.put(circle(0, 0, 3.4f), half);
    }
}

void paint_pot(Canvas& canvas, int) {
    canvas.put(box(0, 0, 28, 12, 6), {grey(.86f), 10, 4, 4, .8f, .8f});
    canvas.paint(box(-6, -6, 16, 1.8f, 1.6f), white, {.strength = .6f});
}

void tab(Canvas& canvas, int frame) {
    // This square fills the whole 64 by 64 cell, provided that the origin is in its middle; the
    // recipe at the end sees to that.
    canvas.put(box(0, 0, 32, 32), {hex(0x2B3242), 4});
    canvas.put(box(0, 0, 29, 29, 4), {hex(0x3B4559), 8, 1.6f, 2, .9f});
    const Material steel{hex(0xD5DEE8), 14, 2, 3, 1, .5f}, shadow{hex(0x8795A8), 12, 2, 3, 1, .3f},
        accent{hex(0xFFC24A), 15, 1.4f, 2, .8f, .3f};
    if (frame == 0) {  // turret
        canvas.put(box(0, -12, 3.4f, 12, 1), shadow);
        canvas.put(circle(0, 5, 13.4f), steel);
        canvas.put(circle(0, 5, 6), accent);
    } else if (frame == 1) {  // twin guns
        for (const float x : {-9.f, 9.f}) {
            canvas.put(box(x, -8, 3, 14, 1), shadow);
            canvas.put(box(x, 9, 6.4f, 9, 1.6f), steel);
        }
        canvas.put(box(0, 10, 5, 3, .8f), accent);
    } else if (frame == 2) {  // hull
        canvas.put(polygon({{0, -22}, {8, -6}, {22, 12}, {8, 13}, {0, 20}, {-8, 13}, {-22, 12}, {-8, -6}}, 1),
                   steel);
        canvas.put(ellipse(0, -4, 3.6f, 8), accent);
    } else {  // module
        canvas.put(box(0, 0, 14, 14, 2), steel);
        // Three pins for one side, turned to all four. They begin at 18 - 4 = 14, the edge of the
        // module.
        for (int i = -1; i <= 1; ++i)
            for (int side = 0; side < 4; ++side)
                canvas.put(placed(box(18, float(i) * 8, 4, 1.8f, .6f), 0, 0, float(side) * 90), shadow);
        canvas.put(box(0, 0, 7, 7, 1), accent);
    }
}

void empty_slot(Canvas& canvas, int) {
    canvas.put(rim(circle(0, 0, 25), 4), light);
    for (int i = 0; i < 3; ++i) {
        const Shape gap = placed(box(25, 0, 7, 7), 0, 0, float(i) * 120 + 30);
        // Only the samples within the bounds of the gap are visited. The three gaps are 120
        // degrees apart, at 30, 150 and 270, and cut just the ring: they start 18 from the middle,
        // while the plus ends at 12.
        canvas.each(gap.bounds,
                    [&](float x, float y, Sample& s) { s.alpha *= 1 - canvas.cover(gap.distance(x, y)); });
    }
    canvas.put(box(0, 0, 12, 3.4f, 1) | box(0, 0, 3.4f, 12, 1), light);
}

void fitted_slot(Canvas& canvas, int) {
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            canvas.put(polygon({{x * 54, y * 30}, {x * 54, y * 54}, {x * 30, y * 54}}, .1f),
                       {white, 10, 1, 1.4f, .6f});
}

// ---- Over players

// Toward who hurt them: a part of a circle, as it is drawn.
void hurt_mark(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        // y counts a quarter as much as x, so the arc is stretched upwards: it passes x = 85 in
        // the middle and about (67, 208) at its end. It becomes round when the picture is drawn
        // with its height reduced to a quarter against its width.
        const float u = x * .8f, v = y * .2f, aside = std::fabs(std::atan2(v, u));
        // The strength is full within .1 radians of the middle and gone at .66. It also sets the
        // thickness, 12 in the middle and 3 at the ends, so the arc tapers as it fades.
        const float strong = smoothstep(.66f, .1f, aside), from = (std::hypot(u, v) - 68) / (3 + 9 * strong);
        // Brightest where from is 0. The light fades over one thickness inwards but over half of
        // one outwards, which gives a sharper outer edge.
        return from < 0 ? strong * smoothstep(-1, 0, from) : strong * smoothstep(.5f, 0, from);
    });
}

// A wing of light that waves, from the middle to the upper right; after 12 frames it is where it began.
void rise(Canvas& canvas, int frame) {
    // The waves use this turn once, without a factor, so frame 12 equals frame 0. A factor that is
    // not whole would make the loop jump.
    const float turn = float(frame) / 12 * 2 * pi;
    canvas.light([turn](float x, float y) {
        const float u = x / 46, v = -y / 62;
        float sum = 0;
        for (int i = 0; i < 4; ++i) {
            // Each of the four rays climbs more steeply than the last, with slopes from .45 to
            // 1.29, and is shorter, from 1.02 down to .63. Adding i inside the sine keeps them
            // from waving in step.
            const float bend = u * (.45f + .28f * float(i)) + .10f * std::sin(turn + u * 4 + float(i));
            const float reach = 1.02f - .13f * float(i) + .06f * std::sin(turn + float(i) * 1.6f);
            sum += smoothstep(.075f, .01f, std::fabs(v - bend - u * u * .3f)) *
                   smoothstep(reach, reach - .4f, u) * smoothstep(0, .1f, u) * .9f;
        }
        // Rays and glow overlap near the middle and can add up to more than 1, hence the saturate.
        // The last factor, like the one in the rays, is 0 at x = 0 and left of it, so that half
        // stays dark.
        return saturate(sum + .5f * smoothstep(.42f, 0, std::hypot(u, v)) * smoothstep(0, .08f, u));
    });
}

// Places on the minimap: a badge, and what one gets there.
void place_badge(Canvas& canvas, int frame) {
    const Material plate{.colour = white, .glow = 1}, picture{.colour = ink, .glow = 1};
    canvas.put(circle(0, 0, 31), picture);
    canvas.put(circle(0, 0, 27), plate);
    if (frame == 0) {  // a spanner
        const Shape heads = circle(-11, 11, 9) | circle(11, -11, 9);
        const Shape gaps = placed(box(0, 0, 3.4f, 6), -16, 16, 45) | placed(box(0, 0, 3.4f, 6), 16, -16, 45);
        // The gaps are taken from the finished union. They lie along the shaft and reach past the
        // round heads, so both jaws open outwards.
        canvas.put((heads | capsule({-10, 10}, {10, -10}, 4.4f)) - gaps, picture);
    } else if (frame == 1) {  // a pistol
        canvas.put(box(1, -7, 19, 5.4f, 1) | polygon({{-17, -3}, {-5, -3}, {-9, 17}, {-19, 17}}, 1) |
                       (circle(1, 1, 7) - circle(1, 1, 3.6f)),
                   picture);
    } else {  // fork and knife
        Shape cutlery = capsule({-8, -2}, {-8, 19}, 2.8f) | box(-8, -3, 7, 2.8f, 1) |
                        capsule({9, 4}, {9, 19}, 2.8f) | ellipse(8, -6, 4.8f, 13);
        // Three tines 5.2 apart and 3.4 wide leave gaps of 1.8. They join the same shape, so fork
        // and knife are put once, as one picture.
        for (const float x : {-13.2f, -8.f, -2.8f}) cutlery = cutlery | box(x, -11, 1.7f, 8, .6f);
        canvas.put(cutlery, picture);
    }
}

}  // namespace

static const Family signs("signs.cpp", [](Recipes& recipes) {
    // Name and painter stand side by side, and the name is what the picture is registered under.
    // Helpers such as spanner and little_car are not listed, because other painters call them.
    const std::pair<const char*, void (*)(Canvas&, int)> flat[] = {
        {"marker_disc", disc},        {"marker_hidden", hidden_eye}, {"map_arrow", pointer},
        {"map_player", player_arrow}, {"map_person", person_dot},    {"map_car", car_box},
        {"map_place", place_badge},   {"map_dot", quest_dot},        {"menu_pattern", panel_lines},
        {"title_road", title_road},   {"fx_hurt_mark", hurt_mark},   {"fx_level_up", rise}};
    for (const auto& [name, paint] : flat) recipes.paint(name, looks::flat, paint);
    const std::pair<const char*, void (*)(Canvas&, int)> icons[] = {{"icon_pearl", pearl},
                                                                    {"icon_crystal", crystal},
                                                                    {"icon_package", parcel},
                                                                    {"icon_dig", shovels},
                                                                    {"icon_base", tower},
                                                                    {"icon_con_repair", repair},
                                                                    {"icon_con_house", house},
                                                                    {"icon_con_garage", garage},
                                                                    {"icon_con_wall", bricks},
                                                                    {"icon_con_ammo", cartridges},
                                                                    {"icon_con_pylon", pylon},
                                                                    {"icon_con_porter", porter},
                                                                    {"icon_con_airstrike", air_strike},
                                                                    {"icon_skill_tough", tough},
                                                                    {"icon_skill_mag", magazine},
                                                                    {"icon_skill_mechanic", cog},
                                                                    {"icon_skill_builder", crane},
                                                                    {"icon_skill_swim", diver},
                                                                    {"icon_locked", padlock},
                                                                    {"icon_point", point_badge},
                                                                    {"ship_stats", stats},
                                                                    {"paint_pot", paint_pot},
                                                                    {"slot_empty", empty_slot},
                                                                    {"slot_fitted", fitted_slot}};
    // These painters use only greys and white, which fits looks::grey. Bed, flag and the tabs
    // bring their own colours and go to looks::prop.
    for (const auto& [name, paint] : icons) recipes.paint(name, looks::grey, paint);
    recipes.paint("icon_sleep", looks::prop, bed);
    recipes.paint("icon_respawn", looks::prop, flag);
    // The other recipes are handed a canvas, but this one makes its own, because tab draws round
    // the middle. The row is const, so the origin is moved on a copy.
    recipes.compose("ship_tabs", [](const SpriteRow& row, int frame) {
        SpriteRow centred = row;  // its origin is the upper left corner
        centred.origin_x = centred.origin_y = 32;
        Canvas canvas(centred);
        tab(canvas, frame);
        return shade(canvas, looks::prop).picture;
    });
});
