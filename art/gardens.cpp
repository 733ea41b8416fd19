// Gardens and small parks, seen from above: what makes villas rich and the yards of suburbs lived in. They
// keep their own colours and lie flat: people walk over all of it, so nothing here may be higher than a knee.
#include "art/lib/greenery.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Paints flat garden and park pictures into a canvas, one picture per frame number. Four painters,
// registered at the end, choose a layout by frame and build it from shared helpers for grass,
// gravel, paving, beds, hedges and furniture. Order is what makes the layers: ground goes down
// first, then edgings, then planting and furniture on top. Helpers that scatter plants take the
// painter's random generator by reference, so an extra draw in one of them shifts whatever is
// scattered after it in that frame.
constexpr Colour grass = hex(0x557C42), leafy = hex(0x3F7A34), earth = hex(0x4E3A2A),
                 sandstone = hex(0xC9B894), gravel_stone = hex(0xBDAE8E);

// Mown in stripes, with a ragged edge.
void lawn(Canvas& canvas, const Shape& shape, float degrees, int seed) {
    // The unit vector across the stripes. At 0 degrees brightness changes along x, so the stripes
    // run up and down; at 90 they lie across.
    const float c = std::cos(degrees * pi / 180), d = std::sin(degrees * pi / 180);
    // The bounds are 3 px wider than the shape because the ragged edge can push grass up to 2 px
    // outside it, given noise from 0 to 1.
    canvas.each(grow(shape, 3).bounds, [&](float x, float y, Sample& s) {
        const float ragged = 4 * (fractal_noise(x * .25f + 60, y * .25f + 60, seed, 2) - .5f);
        const float covered = canvas.cover(shape.distance(x, y) + ragged);
        if (covered <= 0) return;
        // Stripes are 16 px wide. fmod keeps the sign of its first argument, so without the 400
        // the negative half would count as light throughout. With c = 1 and d = 0, x = -120 gives
        // 280, remainder 24, dark; x = -130 gives 270, remainder 14, light.
        const bool light = std::fmod((x * c + y * d) + 400, 32.f) < 16;
        const float patch = .08f * (fractal_noise(x * .03f + 60, y * .03f + 60, seed, 3) - .5f);
        const float grain = .10f * (random_at(int(x * 1.2f + 400), int(y * 1.2f + 400), seed) - .5f);
        // Distance is negative inside a shape. The grass has 78% of its brightness at the border
        // and reaches full brightness 5 px further in.
        const float edge = smoothstep(0, -5, shape.distance(x, y));
        const Colour colour = grass * ((light ? 1.04f : .95f) + patch + grain) * mix(.78f, 1, edge);
        // Alpha takes the larger value, so a half-covered edge pixel can't make something already
        // painted there more transparent.
        s = {mix(s.colour, colour, covered), 2, std::max(s.alpha, covered)};
    });
}

// Raked, between two rows of small stones.
void gravel(Canvas& canvas, const Shape& shape, int seed) {
    // The darker stones go down first and 2.6 px wider; the gravel then covers their middle and
    // leaves a margin. Callers join crossing walks into one shape with |, so that no margin cuts
    // through a junction.
    canvas.put(grow(shape, 2.6f), {hex(0x8E8676), 3, 1.4f, 1.6f, .7f});
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float covered = canvas.cover(shape.distance(x, y));
        if (covered <= 0) return;
        // The 400 keeps both cell numbers positive. Truncation rounds towards zero, so without it
        // the cells on either side of zero would merge into a double-width one.
        const float grain = random_at(int(x * .9f + 400), int(y * .9f + 400), seed);
        const float rut = .06f * (fractal_noise(x * .05f + 60, y * .05f + 60, seed, 3) - .5f);
        s = {mix(s.colour, gravel_stone * (.90f + .22f * grain + rut), covered), 2,
             std::max(s.alpha, covered)};
    });
}

// Paving in rows, each moved by half a stone against the next. The dark base shows as a border,
// since stones start 1.2 px inside it, and only its colour is changed afterwards: height and alpha
// stay as put.
void flags(Canvas& canvas, const Shape& shape, float side, int seed) {
    canvas.put(shape, {sandstone * .55f, 3, 1, 1.4f, .8f});
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        if (shape.distance(x, y) > -1.2f) return;
        // With a side of 16, y = 0 falls in row 32, which is even and unmoved; y = -8 falls in row
        // 31, which is moved by 8 px.
        const int row = int((y + 512) / side);
        const float moved = x + 512 + (row % 2 ? side / 2 : 0);
        // remainder gives the signed distance to the nearest multiple of the side, so its absolute
        // value is the distance to the nearest joint. Below .7 on both sides makes a joint 1.4 px
        // wide.
        const float joint =
            std::min(std::fabs(std::remainder(moved, side)), std::fabs(std::remainder(y + 512, side)));
        // The column comes from the moved position, so a stone's own shade changes exactly at its
        // joints and not halfway across it.
        const float own = random_at(int(moved / side), row, seed);
        s.colour = sandstone * (joint < .7f ? .62f : .92f + .14f * own);
    });
}

// Scatters leaves by trial: one try for 20 square pixels of the bounding box, and misses are
// dropped, not repeated. So round beds grow as densely as square ones. A box of half sizes 12 by
// 12 gets 576 / 20, that is 28 tries.
void bed(Canvas& canvas, Random& random, const Shape& shape, Colour petals) {
    canvas.put(shape, {earth, 3, 1.4f, 1, .8f});
    const Bounds& b = shape.bounds;
    const int count = int((b.right - b.left) * (b.bottom - b.top) / 20);
    for (int i = 0; i < count; ++i) {
        const Point at{random(b.left, b.right), random(b.top, b.bottom)};
        // Leaves have a radius of at most 3, so this margin keeps them whole within the earth.
        if (shape.distance(at.x, at.y) > -3) continue;
        canvas.put(circle(at.x, at.y, random(2, 3)), {leafy * random(.8f, 1.2f), 5, 1.6f, 1.6f, .3f});
        if (random() < .6f) flower(canvas, random, at, 1.6f, petals, 8);
    }
}

// A round cushion of lavender or heather.
void mound(Canvas& canvas, Random& random, Point at, float radius, Colour blossom) {
    canvas.put(circle(at.x, at.y, radius), {leafy * .7f, 5, radius * .8f, 3, .7f});
    // The number grows with the square of the radius, as the area does, which keeps large and
    // small mounds equally dense: radius 10 gets 40 tufts.
    for (int i = 0; i < int(radius * radius * .4f); ++i) {
        // The square root spreads the tufts evenly over the disc; without it they would crowd in
        // the middle. At radius 10 the furthest reach 8.5 + 1.7 = 10.2 and just break the outline.
        const Point off = on_circle(radius * .85f * std::sqrt(random()), random(0, 2 * pi));
        canvas.put(ellipse(at.x + off.x, at.y + off.y, 1.7f, 1.2f, random(0, 180)),
                   {(random() < .45f ? blossom : leafy) * random(.8f, 1.2f), 8, 1, 1, .15f});
    }
}

// Embers in a stone ring, and cushions round it.
void fire_bowl(Canvas& canvas, float x, float y) {
    // Six cushions share three colours, so those opposite each other match. They reach 17 + 5 = 22
    // px from the middle, which is the room a caller must leave for the whole group.
    constexpr Colour cushions[] = {hex(0xE2674A), hex(0x3E8FC0), hex(0xF2C23C)};
    for (int i = 0; i < 6; ++i) {
        const Point off = on_circle(17, float(i) * pi / 3);
        canvas.put(circle(x + off.x, y + off.y, 5), {cushions[i % 3], 5, 2.4f, 2, .8f});
    }
    canvas.put(circle(x, y, 9), {grey(.62f), 6, 1.4f, 2, .9f});
    // Laid over the stone disc of radius 9, this leaves a ring 3 px wide.
    canvas.put(circle(x, y, 6), {grey(.14f), 4, 0, 0, .5f});
    for (int i = 0; i < 5; ++i) {
        // 1.257 is about a fifth of a full turn in radians, so the five embers stand evenly.
        const Point off = on_circle(2.8f, float(i) * 1.257f);
        canvas.paint(circle(x + off.x, y + off.y, 1.4f), hex(0xFF8A3C), {.glow = .8f});
    }
}

// Everything on the blanket is given in the blanket's own coordinates and goes through the same
// placing, so the pattern and the things on it turn and move together.
void blanket(Canvas& canvas, float x, float y, float degrees, Colour colour) {
    canvas.put(placed(box(0, 0, 19, 14, 1), x, y, degrees), {colour, 3, .8f, .8f, .7f});
    for (int i = -2; i <= 2; ++i) {
        canvas.paint(placed(box(float(i) * 7.6f, 0, 1.6f, 13.4f), x, y, degrees), paper, {.strength = .7f});
        canvas.paint(placed(box(0, float(i) * 5.4f, 18.4f, 1.2f), x, y, degrees), paper, {.strength = .5f});
    }
    canvas.put(placed(box(8, -4, 4.4f, 3.4f, 1), x, y, degrees), {wood, 6, 1.4f, 1.6f, .8f});  // a basket
    canvas.put(placed(circle(-6, 4, 2.6f), x, y, degrees), {white, 5, 1, 1, .6f});
    canvas.put(placed(circle(-6, 4, 1.4f), x, y, degrees), {red, 6, .8f, .8f, .3f});
}

// Knee-high and clipped.
void box_hedge(Canvas& canvas, Random& random, const Shape& shape) {
    canvas.put(shape, {leafy * .62f, 7, 2, 3, .9f});
    const Bounds& b = shape.bounds;
    // One try for 5 square pixels of the bounds, worked out once before counting down. For a rim
    // many tries fall in the hollow middle and are dropped; the density on the hedge itself stays
    // the same.
    for (int i = int((b.right - b.left) * (b.bottom - b.top) / 5); i > 0; --i) {
        const Point at{random(b.left, b.right), random(b.top, b.bottom)};
        // Leaves reach 1.8 px from their middle, so some stick out by up to .4 px and roughen the
        // clipped edge.
        if (shape.distance(at.x, at.y) < -1.4f)
            canvas.put(ellipse(at.x, at.y, 1.8f, 1.2f, random(0, 180)),
                       {leafy * random(.85f, 1.35f), 8 + random(0, 1), 1, 1});
    }
}

// The coloured part ends at 7 + 2.6 = 9.6, flush with the pale mattress. At 0 degrees that end
// points to the right.
void sunbed(Canvas& canvas, float x, float y, float degrees, Colour colour) {
    canvas.put(placed(box(0, 0, 11, 5, 1.6f), x, y, degrees), {wood, 6, 1, 1.4f, .9f});
    canvas.put(placed(box(0, 0, 9.6f, 3.8f, 1.2f), x, y, degrees), {hex(0xF4EDDA), 8, 1.2f, 1.2f, .4f});
    canvas.put(placed(box(7, 0, 2.6f, 3.4f, 1.2f), x, y, degrees), {colour, 9, 1.2f, 1.2f, .4f});
}

// ---- Before and behind a villa: 28 px to the left stands the house, as far to the right the fence

void villa_garden(Canvas& canvas, int frame) {
    Random random(300 + frame);
    constexpr Colour rose = hex(0xE8587A), gold = hex(0xF2C23C), pale = hex(0xF4EDDA), lilac = hex(0xB77BE0);
    // The strip leads across the garden, and a crossbar at the house end reaches 22 px further to
    // both sides. For a half width of 24 it ends at 46, so beds beside it must start beyond that
    // and its stone margin.
    const auto drive = [&](float half_width) {
        gravel(canvas, box(0, 0, 27, half_width, 2) | box(-20, 0, 14, half_width + 22, 8), 31 + frame);
    };
    // Mirrors positions only. The random sequence runs on from one side to the other, so the
    // leaves differ.
    const auto both = [](auto draw) {
        for (const float side : {-1.f, 1.f}) draw(side);
    };
    const auto hedged_square = [&](float y) {
        box_hedge(canvas, random, rim(box(2, y, 20, 20, 1), 2.6f));
        bed(canvas, random, box(2, y, 12, 12, 4), pale);
    };
    switch (frame) {
        case 0:  // a wide drive between beds
            drive(24);
            both([&](float side) {
                bed(canvas, random, box(-19, side * 84, 6, 30, 2), rose);
                mound(canvas, random, {14, side * 44}, 9, lilac);
                mound(canvas, random, {14, side * 104}, 10, lilac);
            });
            break;
        case 1:  // hedges lead to the door
            drive(18);
            both([&](float side) {
                box_hedge(canvas, random, box(4, side * 28, 21, 3.4f, 1));
                hedged_square(side * 92);
            });
            break;
        case 2:  // stepping stones
            // Middles are 13 px apart and stones 10 px wide before turning, which leaves steps of
            // about 3 px.
            for (int i = 0; i < 4; ++i)
                canvas.put(box(-20 + float(i) * 13, i % 2 ? 2.f : -2.f, 5, 9, 2, random(-8, 8)),
                           {sandstone * random(.9f, 1), 4, 1.2f, 1.6f, .8f});
            both([&](float side) { bed(canvas, random, box(-18, side * 66, 7, 48, 2), gold); });
            break;
        case 3:  // a paved forecourt
            flags(canvas, box(-2, 0, 25, 40, 2), 16, 50);
            both([&](float side) {
                bed(canvas, random, box(-2, side * 64, 22, 10, 3), side > 0 ? rose : pale);
            });
            break;
        case 4:  // a terrace in the evening sun
            flags(canvas, box(0, 0, 25, 80, 2), 16, 51);
            for (const float y : {14.f, 32.f, 50.f}) sunbed(canvas, 2, y, 0, hex(0xE2674A));
            fire_bowl(canvas, 1, -40);
            break;
        case 5:  // a place to sit in a corner
            // Radius 26 holds the fire bowl and its cushions, which need 22. The bed ends at y =
            // 54, clear of the paving that starts at 66.
            flags(canvas, circle(0, 92, 26), 12, 53);
            fire_bowl(canvas, 0, 92);
            bed(canvas, random, box(16, -30, 7, 84, 3), rose);
            break;
        case 6:  // lavender along the fence
            // Seven mounds, from -60 to 60, with gaps of 4 px between them.
            for (float y = -60; y < 70; y += 20) mound(canvas, random, {14, y}, 8, lilac);
            both([&](float side) { hedged_square(side * 98); });
            break;
        default:  // roses
            bed(canvas, random, box(17, 0, 7, 112, 3), gold);
            both([&](float side) { mound(canvas, random, {-8, side * 102}, 11, rose); });
    }
}

// Green strips between the plots of a suburb, with a kerb.
void strips(Canvas& canvas, int frame) {
    Random random(380 + frame);
    const Shape shape = box(0, 0, 104, 11.5f, 3);
    // The kerb must stay wider than the 2 px by which the lawn's ragged edge can spill over, or
    // grass would hide it in places.
    canvas.put(grow(shape, 2.4f), {hex(0x8F8878), 4, 1.2f, 1.6f, .8f});
    lawn(canvas, shape, 0, 44 + frame);
    if (frame == 0)
        for (float x = -90; x < 96; x += random(22, 40))
            mound(canvas, random, {x, random(-3, 3)}, random(6, 8.5f), hex(0xF2C23C));
    else if (frame == 1)
        box_hedge(canvas, random, box(0, 0, 96, 4, 1));
    else
        bed(canvas, random, box(-20, 0, 70, 7, 3), hex(0xE8587A));
}

// Two of these lie beside each other.
void yard_mark(Canvas& canvas, int frame) {
    Random random(360 + frame);
    const Shape place = box(0, 0, 30, 21, 3);
    if (frame == 0) {
        box_hedge(canvas, random, rim(box(0, 0, 27, 18, 3), 2.6f));
        bed(canvas, random, box(0, 0, 23, 14, 2), hex(0xE8587A));
    } else if (frame == 1) {
        flags(canvas, place, 14, 55);
        sunbed(canvas, 0, -8, 0, hex(0x3E8FC0));
        sunbed(canvas, 0, 8, 0, hex(0x3E8FC0));
    } else {
        canvas.put(place, {sandstone * .9f, 5, 1.4f, 2, .9f});
        bed(canvas, random, box(0, 0, 26, 17, 2), hex(0xF4EDDA));
        // At a radius of 7 and 14 px apart, the three cushions just touch.
        for (const float x : {-14.f, 0.f, 14.f}) mound(canvas, random, {x, 0}, 7, hex(0xB77BE0));
    }
}

// ---- Whole plots without a house: 0 to 3 among villas, 4 to 7 in suburbs

void round_bed(Canvas& canvas, Random& random, float radius, Colour petals) {
    canvas.put(circle(0, 0, radius + 4), {sandstone * .95f, 6, 1.6f, 2.4f, 1});
    bed(canvas, random, circle(0, 0, radius), petals);
}

// Before a filling station: asphalt that has seen much oil, and the islands on which the pumps stand.
void forecourt(Canvas& canvas) {
    const Shape ground = box(62, 0, 62, 116, 5);
    canvas.put(grow(ground, 2.6f), {hex(0x9A958A), 4, 1.2f, 1.6f, .8f});
    canvas.each(ground.bounds, [&](float x, float y, Sample& s) {
        // Recolours what was just put, so the surface comes from there and the 2.6 px beyond the
        // asphalt remain as a kerb.
        if (ground.distance(x, y) > 0) return;
        const float grain = .10f * random_at(int(x + 400), int(y + 400), 81);
        const float stains = smoothstep(.56f, .72f, fractal_noise(x * .04f + 60, y * .04f + 60, 82, 3));
        s.colour = hex(0x4A4F59) * (.90f + grain - .28f * stains);
    });
    for (const float side : {-1.f, 1.f}) {
        const Shape island = box(72, side * 64, 44, 13, 7);
        canvas.put(island, {hex(0xB5B0A2), 7, 1.6f, 2.4f, .9f});
        canvas.each(island.bounds, [&](float x, float y, Sample& s) {
            // Warning stripes on the two ends alone: the island is 44 px long from its middle, and
            // the first 33 stay plain. Adding x and y makes the stripes slant, 5 px of each
            // colour.
            if (island.distance(x, y) < -1 && std::fabs(x - 72) > 33)
                s.colour = std::fmod(x + y + 512, 10.f) < 5 ? yellow : hex(0x2A2D33);
        });
    }
    // Arrows pointing left, at heights that pass between and outside the islands, which cover 51
    // to 77 on either side.
    for (const float y : {-100.f, 0.f, 100.f}) {  // this way
        canvas.paint(box(60, y, 14, 1.8f), paper, {.strength = .7f});
        canvas.paint(polygon({{38, y}, {50, y - 6}, {50, y + 6}}), paper, {.strength = .7f});
    }
}

void park(Canvas& canvas, int frame) {
    // Leaves before the lawn is laid, as the forecourt brings its own ground and covers just the
    // right half of the plot.
    if (frame == 8) return forecourt(canvas);
    Random random(320 + frame);
    const Shape plot = box(0, 0, 118, 118, 6);
    lawn(canvas, plot, float(frame * 45), 61 + frame);
    const auto each_corner = [](auto draw) {
        for (const float x : {-1.f, 1.f})
            for (const float y : {-1.f, 1.f}) draw(x, y);
    };
    switch (frame) {
        case 0:  // two walks that cross at a bed
            // The walks run to 120, past the lawn's edge at 118, so that they don't end in grass.
            gravel(canvas, box(0, 0, 120, 13) | box(0, 0, 13, 120) | circle(0, 0, 40), 71);
            round_bed(canvas, random, 20, hex(0xE8587A));
            // The sign of x * y pairs corners diagonally, so beds of one colour face each other
            // across the middle.
            each_corner([&](float x, float y) {
                box_hedge(canvas, random, rim(box(x * 72, y * 72, 34, 34, 2), 3));
                bed(canvas, random, box(x * 72, y * 72, 16, 16, 8),
                    x * y > 0 ? hex(0xF2C23C) : hex(0xB77BE0));
            });
            break;
        case 1:  // a terrace for summer evenings
            flags(canvas, box(10, 0, 74, 60, 3), 20, 72);
            fire_bowl(canvas, -28, 0);
            for (const float y : {-30.f, -10.f, 10.f, 30.f}) sunbed(canvas, 48, y, 0, hex(0x3E8FC0));
            for (const float y : {-84.f, 84.f}) bed(canvas, random, box(10, y, 74, 9, 4), hex(0xF4EDDA));
            for (float y = -88; y < 100; y += 22) mound(canvas, random, {-94, y}, 9, hex(0xB77BE0));
            break;
        case 2:  // a winding walk between flowers
            gravel(canvas, stroke({{-120, -64}, {-60, -56}, {-6, -10}, {24, 44}, {70, 62}, {120, 58}}, 12),
                   73);
            for (const Point at :
                 {Point{-70, 44}, Point{-36, 76}, Point{46, -52}, Point{84, -24}, Point{78, -80}})
                mound(canvas, random, at, random(10, 14), at.x > 0 ? hex(0xB77BE0) : hex(0xE8587A));
            // Two patches in one call: the tries cover the bounds of both, and those that land
            // between them are dropped.
            bed(canvas, random, ellipse(-12, 64, 26, 15, 20) | ellipse(44, -78, 22, 13), hex(0xF2C23C));
            blanket(canvas, 6, -62, -24, red);
            break;
        case 3:  // clipped in rings
            // The outer hedge is cut by an upright cross into four openings, the inner by one
            // slanting bar into two. The bars must reach beyond their ring, 130 against 96 and 80
            // against 66, or the hedge would stay closed.
            for (const float half : {96.f, 66.f}) {
                const Shape gates =
                    half > 90 ? box(0, 0, 130, 14) | box(0, 0, 14, 130) : box(0, 0, 80, 14, 0, 45);
                box_hedge(canvas, random, rim(circle(0, 0, half), 4) - gates);
            }
            each_corner([&](float x, float y) {
                mound(canvas, random, {x * 96, y * 96}, 13, hex(0xB77BE0));
            });
            gravel(canvas, circle(0, 0, 42), 76);
            round_bed(canvas, random, 20, hex(0xF2C23C));
            break;
        case 4:  // a lawn with a path that everybody takes
            gravel(canvas, stroke({{-120, -100}, {-40, -30}, {30, 30}, {120, 100}}, 9), 74);
            for (const Point at : {Point{-74, 56}, Point{-52, 82}, Point{62, -60}})
                mound(canvas, random, at, random(9, 13), hex(0xF2C23C));
            blanket(canvas, 66, 6, 30, hex(0x3E8FC0));
            break;
        case 5: {  // where children play
            const Shape sand = ellipse(-26, 6, 62, 56);
            canvas.put(grow(sand, 4), {wood * .8f, 6, 1.4f, 2.4f, 1});
            canvas.put(sand, {hex(0xC9AE78), 3, 1, 1, .5f});
            canvas.put(circle(-44, -14, 13), {hex(0xD6BC86), 8, 9, 5, .3f});  // a castle
            for (int i = 0; i < 4; ++i) {
                // The four towers stand 12 px out on a mound of radius 13, so they bulge over its
                // rim.
                const Point off = on_circle(12, float(i) * pi / 2 + .6f);
                canvas.put(circle(-44 + off.x, -14 + off.y, 4), {hex(0xDCC48E), 10, 2.4f, 3, .5f});
            }
            canvas.put(circle(-10, 24, 5), {red, 8, 1.4f, 2, .8f});
            canvas.put(circle(-10, 24, 3.4f), {red * .5f, 6, 0, 0, .4f});
            canvas.put(capsule({-24, 34}, {-13, 40}, 1.8f), {blue, 7, 1, 1.4f, .6f});
            canvas.put(circle(6, -18, 6), {yellow, 9, 5, 4, .8f, .4f});  // a ball
            constexpr Colour colours[] = {red, yellow, blue};
            for (int i = 0; i < 6; ++i)  // stones to hop on
                canvas.put(circle(72 + (i % 2 ? 14.f : -4.f), -84 + float(i) * 32, 9),
                           {colours[i % 3] * .85f, 4, 1.6f, 2, .8f});
            break;
        }
        case 6: {  // gardens that neighbours share
            for (int row = 0; row < 3; ++row)
                for (int column = 0; column < 2; ++column) {
                    const float x = column ? 54.f : -54.f, y = float(row - 1) * 68;
                    canvas.put(box(x, y, 40, 24, 2), {wood * .85f, 7, 1.4f, 2.6f, 1});
                    canvas.put(box(x, y, 36, 20, 1), {earth, 4, .8f, 1, .6f});
                    // Drawn once for a whole bed, so that it looks like one crop; the plants then
                    // vary a little around it.
                    const Colour green = leafy * random(.9f, 1.35f);
                    for (int i = 0; i < 21; ++i) {
                        // Three rows of seven. Plant 10 has column 3 and row 1, which is the
                        // middle of the bed.
                        const float u = x - 30 + float(i % 7) * 10, v = y - 12 + float(i / 7) * 12;
                        canvas.put(circle(u, v, random(3, 4)),
                                   {green * random(.85f, 1.1f), 8, 2.4f, 2.4f, .5f});
                        // True for two of the six beds, at opposite corners. Odd plants there bear
                        // fruit, and as seven is odd the fruit alternates from row to row.
                        if ((row + column) % 3 == 0 && i % 2)
                            canvas.put(circle(u, v, 1.7f), {hex(0xD8402F), 11, 1.2f, 1.4f, .4f});
                    }
                }
            break;
        }
        default:  // two ways that meet
            flags(canvas, box(0, 0, 120, 16) | box(0, 0, 44, 44, 4), 22, 75);
            round_bed(canvas, random, 17, hex(0xF2C23C));
            each_corner([&](float x, float y) {
                // The beds begin at 40 and the paved square ends at 44, so they must come after
                // the paving to lie on top of it.
                bed(canvas, random, box(x * 76, y * 34, 36, 8, 4), x * y > 0 ? hex(0xE8587A) : hex(0xF4EDDA));
                mound(canvas, random, {x * 88, y * 88}, 12, hex(0xB77BE0));
            });
    }
}

// Ties the sprite names to their painters when this object is constructed at program start. Frame
// numbers without a case of their own fall to the last layout of their painter.
const Family gardens("gardens.cpp", [](Recipes& recipes) {
    recipes.paint("decal_garden", looks::prop, villa_garden);
    recipes.paint("decal_park", looks::prop, park);
    recipes.paint("decal_strips", looks::prop, strips);
    recipes.paint("decal_yard", looks::prop, yard_mark);
});

}  // namespace
