// What years of use leave on streets: covers, drains, cracks, patches, oil, and leaves that the wind brings.
#include "art/lib/greenery.h"
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Paints flat marks to lay over streets and yards, each drawn round the point 0, 0 of its canvas.
// A painter gets the canvas and a frame number; the frame picks the variant, and the painters that
// need chance seed it with a constant plus the frame. Shapes go on in order, later ones over
// earlier ones, so a pass that fades what is there has to follow the shapes it acts on. The list
// at the end ties sprite names to painters; street_mark and verge hand frames on to helpers.
const Colour cast_iron = hex(0x3A3D47), asphalt = hex(0x3B3F4A);

void cover(Canvas& canvas) {
    canvas.put(circle(0, 0, 13), {cast_iron * .62f, 1, .8f, 1, .4f});
    canvas.put(circle(0, 0, 11.4f), {cast_iron * 1.25f, 2, 1, 1, .5f, .2f});
    for (int i = -3; i <= 3; ++i) {
        // Cuts the bar to a circle of radius 9: half its length is the root of 81 - d * d, where d
        // = 3 * i is its distance from the middle. For i = 2 that is 6.7, for i = 3 it is 0, so
        // the outermost bars shrink to dots. The max keeps the root from a negative number should
        // the loop be widened.
        const float half = std::sqrt(std::max(0.f, 81.f - float(i * i) * 9));
        canvas.put(box(0, float(i) * 3, half, .7f, .6f), {cast_iron * .7f, 1.4f});
        canvas.put(box(float(i) * 3, 0, .7f, half, .6f), {cast_iron * .7f, 1.4f});
    }
}

// Lies along the kerb.
void drain(Canvas& canvas) {
    canvas.put(box(0, 0, 17, 6, 1), {cast_iron * 1.2f, 2, .8f, 1, .5f, .2f});
    // Nine slots in steps of 3.4: the outermost reach 4 * 3.4 + 1 = 14.6, inside the frame's 17.
    for (int i = -4; i <= 4; ++i) canvas.put(box(float(i) * 3.4f, 0, 1, 4, .6f), {ink, 0});
}

// Walks to the right in short steps that bend a little and fork on the way. The walk is handed to
// itself as "again", since a lambda cannot use the name it is being assigned to.
void crack(Canvas& canvas, int seed) {
    Random random(seed);
    const auto run = [&](auto&& again, Point from, float way, float length, float width) -> void {
        while (length > 0) {
            way += random(-.8f, .8f);
            const float step = random(5, 10);
            const Point to{from.x + step * std::cos(way), from.y + step * std::sin(way)};
            // Ends this run alone at the first step that would leave a circle of radius 30; the
            // run it forked from goes on. The start has to lie inside, and does: at most hypot(26,
            // 8) = 27.2.
            if (std::hypot(to.x, to.y) > 30) return;
            canvas.put(capsule(from, to, width, width * .8f), {ink, 1});
            // About three steps in ten send out a fork, one radian to either side, with half the
            // length still left. It is drawn to its end before this run goes on, and both draw on
            // one random sequence, so a change here alters the rest of the crack.
            if (random() < .3f)
                again(again, to, way + (random() < .5f ? 1.f : -1.f), length * .5f, width * .7f);
            from = to;
            length -= step;
            width *= .93f;
        }
    };
    run(run, {-26, random(-8, 8)}, 0, 64, .75f);
    // Fades the whole crack at once, after the last stroke. If each stroke were half clear by
    // itself, the places where they overlap would show darker.
    canvas.each([](float, float, Sample& s) { s.alpha *= .62f; });
}

// Mended asphalt is darker, with a line of tar round it.
void patch(Canvas& canvas) {
    canvas.put(box(0, 0, 27, 17, 2), {asphalt * .50f, 1});
    canvas.put(box(0, 0, 25.6f, 15.6f, 1.4f), {asphalt * .84f, 1});
    canvas.each([](float x, float y, Sample& s) {
        // Where the noise is .5 the patch covers .40 + .175 = .575, so the street below shows
        // through unevenly.
        s.alpha *= .40f + .35f * fractal_noise(x * .2f + 40, y * .2f + 40, 71, 3);
    });
}

void oil(Canvas& canvas, int seed) {
    canvas.each([seed](float x, float y, Sample& s) {
        // Noise pushes the outline in and out: at .5 the spot is an ellipse of 25 by 17, at .7 it
        // reaches 1.26 times as far.
        const float rim = 1 + 1.3f * (fractal_noise(x * .07f + 30, y * .07f + 30, seed, 3) - .5f);
        // With its larger edge first, smoothstep falls instead of rising: full strength up to .35
        // of the way out, nothing from the outline on. The samples are overwritten, not blended,
        // so oil needs a canvas to itself.
        s = {ink, 1, .50f * smoothstep(1, .35f, std::hypot(x / 25, y / 17) / rim), 0, 1};
    });
}

// Frames 2 to 4 are cracks with seeds 52 to 54. Whatever comes after 5 is oil, so a further kind
// of mark needs its test before the last line.
void street_mark(Canvas& canvas, int frame) {
    if (frame == 0) return cover(canvas);
    if (frame == 1) return drain(canvas);
    if (frame <= 4) return crack(canvas, 50 + frame);
    if (frame == 5) return patch(canvas);
    oil(canvas, 60 + frame);
}

// They lie in drifts, a few astray.
void leaves(Canvas& canvas, int frame) {
    // The call random.below(5) counts on five entries here.
    static constexpr std::uint32_t colours[] = {0xD99A2B, 0xC9762A, 0xE3BC4A, 0xA9552A, 0x8E8A3A};
    Random random(90 + frame);
    for (int i = 0; i < 15; ++i) {
        // The first ten keep within 22 by 14.3 px of the middle, the other five within 40 by 26.
        const float spread = i < 10 ? .55f : 1.f;
        const float x = random(-40, 40) * spread, y = random(-26, 26) * spread, turn = random(0, 360);
        const Colour colour = hex(colours[random.below(5)]) * random(.62f, .85f);
        canvas.put(placed(ellipse(0, 0, 2.9f, 1.5f), x, y, turn),
                   {colour, 2 + float(i) * .1f, .6f, .8f, .45f});
    }
}

void corner(Canvas& canvas, int frame) {
    canvas.each([=](float x, float y, Sample& s) {
        // The rim is an arc of about 61 px round the point 64, -7, so along y = -7 the grass
        // starts near x = 3. For smaller y the max drops the vertical part, and the rim runs on
        // straight instead of curving back.
        const float in = y + 7, out = std::hypot(64 - x, std::max(in, 0.f));
        const float ragged = 15 * (fractal_noise(x * .05f + 9, y * .05f + 30, 88 + frame, 3) - .5f) +
                             4 * (fractal_noise(x * .28f + 60, y * .28f + 60, 84, 2) - .5f);
        const float edge = 61 + ragged * smoothstep(-8, 6, in) - out;
        lay_grass(s, x, y, .5f);
        if (edge < 3) s.colour = s.colour * .8f;
        // The second factor is the fade that verge uses, told from y = -7: -10 and -2 are y = -17
        // and -9. Change both together, or the two kinds of frame no longer begin alike.
        s.alpha = smoothstep(-1, 1, edge) * smoothstep(-10, -2, in);
    });
}

// Grass that creeps over the edge of a road, which lies below. It begins 8 px outside, like the grass there.
// The last two end at the left, where a track comes out on to the street, and grow far over its corner: so it
// gets as narrow as the track.
void verge(Canvas& canvas, int frame) {
    if (frame >= 2) return corner(canvas, frame);
    canvas.each([=](float x, float y, Sample& s) {
        const float at = x * .035f + 30 + 20 * float(frame), ends = smoothstep(66, 50, std::fabs(x));
        // How far the grass grows in. With noise at .5 it gets to -11 + 13 = 2 in the middle and
        // to -11 + 7.8 = -3.2 at the ends, where the max holds the factor at .6 so that the strip
        // thins but does not stop.
        const float reach = -11 + 26 * std::max(ends, .6f) * fractal_noise(at, 4, 80 + frame, 3);
        const float blades = 7 * (fractal_noise(x * .30f + 60, y * .10f + 9, 84, 2) - .5f);
        lay_grass(s, x, y, .5f);
        s.alpha = smoothstep(1, -1, y - reach - blades) * smoothstep(-17, -9, y);
    });
}

// Where cars leave the street: two ruts.
void ruts(Canvas& canvas, int frame) {
    canvas.light([frame](float x, float y) {
        // The distance to the nearer of two lines, 15 px to each side of the bending middle. A
        // point 20 px from the middle is 5 off, where the rut has half its strength.
        const float bend = 5 * std::sin(x * .03f + float(frame)), off = std::fabs(std::fabs(y - bend) - 15);
        const float worn = fractal_noise(x * .05f + 20, y * .16f + 20, 96 + frame, 3);
        return smoothstep(7, 3, off) * smoothstep(64, 30, std::fabs(x)) * smoothstep(.28f, .6f, worn);
    });
}

// Paint on the ground of a yard, worn by wheels: a bay, an arrow, a corner to keep clear.
void yard_lines(Canvas& canvas, int frame) {
    // Keeps the stronger of old and new paint instead of adding them, so lines that cross or
    // overlap show no denser spot.
    const auto paint = [&canvas](const Shape& shape, Colour colour, bool striped = false) {
        canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
            const float worn = smoothstep(.34f, .50f, fractal_noise(x * .11f + 40, y * .11f + 40, 75, 3));
            // fmod keeps the sign of its first argument, so 512 is added to keep the sum positive
            // and the stripes even across the middle. In the gaps the cover is 0, which leaves the
            // sample as it was.
            const bool off = striped && std::fmod(x + y + 512, 18.f) < 9;
            const float cover = off ? 0 : canvas.cover(shape.distance(x, y)) * (.22f + .60f * worn);
            if (cover > s.alpha) s = {colour, 1, cover};
        });
    };
    const Colour yellow_paint = hex(0xC9973A), white_paint = hex(0xAEB4B4);
    if (frame == 0) {
        paint(rim(box(0, 0, 58, 36, 1), 1.8f), yellow_paint);
        paint(box(0, 0, 52, 30), yellow_paint * .9f, true);
    } else if (frame == 1) {
        paint(box(-14, 0, 34, 4), white_paint);
        paint(polygon({{16, -16}, {48, 0}, {16, 16}}), white_paint);
    } else {
        for (const float x : {-54.f, 0.f, 54.f}) paint(box(x, 0, 1.8f, 38), yellow_paint);
        // Its half length of 56 just spans the outer lines, which end at 54 + 1.8 = 55.8.
        paint(box(0, -38, 56, 1.8f), yellow_paint);
    }
}

// What is left of a pavement: slabs, some of them gone, none quite straight.
void paving(Canvas& canvas, int frame) {
    Random random(120 + frame);
    for (int row = -2; row <= 2; ++row)
        for (int column = -2; column <= 2; ++column) {
            // The slab's look is drawn before the test that may skip it, so each place uses up the
            // same count of random numbers. Changing the odds of a gap then leaves the other slabs
            // as they were.
            const float x = float(column) * 20, y = float(row) * 20, value = random(.55f, .8f);
            // Twelve values, of which the four below 360 name a corner to break off: one slab in
            // three.
            const float turn = random(-5, 5), aside = random(-1.4f, 1.4f),
                        corner = float(random.below(12)) * 90;
            // The middle slab stays, as nothing drawn is below -.3. Next to it the chance of a gap
            // is .7 / 3.2 = .22, at the far corners about .79.
            if (random() * 3.2f < std::hypot(float(column), float(row)) - .3f) continue;
            const Shape slab = placed(box(0, 0, 9, 9, 1.2f), x + aside, y - aside, turn);
            const Shape missing = placed(placed(box(11, 9, 9, 6), 0, 0, 38), 0, 0, corner);
            canvas.put(corner < 360 ? slab - placed(missing, x, y) : slab, {grey(value), 3, 1, 1.2f, .7f});
        }
}

// What people keep on their paving: a bed of flowers, a box of vegetables, a sandpit, a game in chalk.
void yard_corner(Canvas& canvas, int frame) {
    Random random(140 + frame);
    const Colour earth = hex(0x4E3A2A);
    if (frame == 0) {
        for (int i = 0; i < 22; ++i) {
            const float angle = float(i) * 2 * pi / 22;
            canvas.put(ellipse(33 * std::cos(angle), 22 * std::sin(angle), random(4, 5.4f), random(3, 4),
                               random(0, 180)),
                       {hex(0x9A948A) * random(.7f, .95f), 5, 2, 3, .8f});
        }
        canvas.put(ellipse(0, 0, 30, 19), {earth, 3, 2, 1, .5f});
        constexpr Colour petals[] = {hex(0xE8B23C), hex(0xD8587A), hex(0xE9E2D4)};
        for (int i = 0; i < 26; ++i) {
            // Each plant turns on by 2.399 radians, the golden angle, and moves out with the root
            // of i, which spreads them evenly without rows. The last sits at .99 of 26 by 15,
            // still within the earth.
            const float out = std::sqrt((float(i) + .4f) / 26), angle = float(i) * 2.399f;
            const Point at{26 * out * std::cos(angle), 15 * out * std::sin(angle)};
            for (int j = 0; j < 4; ++j)
                leaf(canvas, {at.x + random(-3, 3), at.y + random(-3, 3)}, random(0, 6), 3.6f, 1.8f, 5, .5f);
            canvas.paint(circle(at.x, at.y, 5), hex(0x4F7A38), {.strength = .8f});
            if (i % 2) flower(canvas, random, at, 1.9f, petals[i % 3], 8);
        }
    } else if (frame == 1) {
        canvas.put(box(0, 0, 38, 22, 2), {hex(0x8A623E), 8, 1.6f, 3, 1});
        canvas.put(box(0, 0, 34, 18, 1), {earth, 4, 1, 1, .6f});
        for (int row = 0; row < 3; ++row)
            for (int i = 0; i < 6; ++i) {
                const Point at{-28 + float(i) * 11.2f, -11.5f + float(row) * 11.5f};
                const Colour green = row == 1 ? hex(0x7FA048) : hex(0x56803C);
                for (int j = 0; j < 6; ++j) {
                    // Six leaves, 1.047 radians or 60 degrees apart, make the full circle.
                    const Point off = on_circle(2.6f, float(j) * 1.047f + random(-.2f, .2f));
                    canvas.put(circle(at.x + off.x, at.y + off.y, 2.3f),
                               {green * random(.8f, 1.1f), 8, 1.6f, 2, .5f});
                }
                if (row == 2) canvas.put(circle(at.x, at.y, 1.8f), {hex(0xD2502E), 10, 1.4f, 1.4f, .4f});
            }
    } else if (frame == 2) {
        canvas.put(box(0, 0, 27, 27, 2), {hex(0xA0714A), 7, 1.6f, 3, 1});
        canvas.put(box(0, 0, 23, 23, 1), {hex(0xCDB27A) * .86f, 3, 1, 1, .6f});
        canvas.put(circle(-8, 6, 7), {hex(0xCDB27A), 7, 6, 4, .3f});
        canvas.put(circle(10, -8, 4.5f), {hex(0xC8483C), 8, 1.4f, 2, .8f});
        // Lower than the disc it lies on, 6 against 8, so it reads as a hollow with a rim.
        canvas.put(circle(10, -8, 2.8f), {hex(0x7A2A24), 6, 0, 0, .4f});
        canvas.put(capsule({4, 12}, {15, 8}, 1.5f), {hex(0x3E78A8), 7, 1, 1.4f, .6f});
    } else {
        const auto chalk = [&](const Shape& shape, Colour colour) {
            canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
                const float worn = smoothstep(.36f, .52f, fractal_noise(x * .2f + 40, y * .2f + 40, 145, 3));
                const float cover = canvas.cover(shape.distance(x, y)) * (.15f + .4f * worn);
                if (cover > s.alpha) s = {colour, 1, cover};
            });
        };
        constexpr Colour colours[] = {hex(0xE8E4DA), hex(0xE3B7C4), hex(0xB9D3E0)};
        for (int i = 0; i < 6; ++i) {
            const float x = -37 + float(i) * 14.8f;
            // Every third place holds two squares side by side, the others one: six places, eight
            // squares.
            if (i % 3 == 2)
                for (const float y : {-7.4f, 7.4f}) chalk(rim(box(x, y, 7, 7, 1), .9f), colours[i % 3]);
            else
                chalk(rim(box(x, 0, 7, 7, 1), .9f), colours[i % 3]);
        }
    }
}

const Family marks("street_marks.cpp", [](Recipes& recipes) {
    recipes.paint("decal_street", looks::flat, street_mark);
    recipes.paint("decal_leaves", looks::flat, leaves);
    recipes.paint("decal_verge", looks::grass(), verge);
    recipes.paint("decal_ruts", looks::flat, ruts);
    recipes.paint("decal_yard_lines", looks::flat, yard_lines);
    recipes.paint("decal_paving", looks::flat, paving);
    recipes.paint("decal_yard_corner", looks::prop, yard_corner);
});

}  // namespace
