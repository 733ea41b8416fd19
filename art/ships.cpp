// The flyable ships and what is built into them, nose to the right.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

// In the player's colours.
Material hull(float value, float height, float bevel = 4, float drop = 5) {
    // The brightness is scaled by .86 first, so a value of .90 ends as grey .774.
    return {grey(value * .86f), height, bevel, drop, 1, .8f, 0, 1};
}
// Bare, the same on all ships.
Material metal(Colour colour, float height, float bevel = 2, float drop = 3) {
    return {colour, height, bevel, drop, 1, .6f};
}
constexpr Colour dark_metal = hex(0x2E3440), gunmetal = hex(0x525A69);

// Built up from a dark frame, 2 larger and .5 lower than the glass, then the glass, then two
// painted glints. It sits on the centre line, and the ships pass a height above that of their
// hull, such as 26 over 25.
void cockpit(Canvas& canvas, float x, float length, float width, float height) {
    canvas.put(ellipse(x, 0, length + 2, width + 2), metal(dark_metal, height - .5f, 1, 1));
    canvas.put(ellipse(x, 0, length, width), {hex(0x1D4B6E), height, 4, 3, 0, 1});
    canvas.paint(ellipse(x + length * .25f, 0, length * .55f, width * .7f), hex(0x4FA8D8),
                 {.strength = .7f, .soft = 3});
    canvas.paint(ellipse(x - length * .2f, -width * .35f, length * .5f, width * .18f, -8), white,
                 {.strength = .85f, .glow = .6f});
}

// The exhaust is centred on the rear edge of the casing, so half of it sticks out. For size 7 at x
// -45 the casing ends at -55.5 and the glow at -59.7.
void engine(Canvas& canvas, float x, float y, float size) {
    canvas.put(box(x, y, size * 1.5f, size, size * .5f), metal(gunmetal, 13, 2.4f, 3.4f));
    canvas.put(box(x - size * .3f, y, size * .3f, size, 0), metal(dark_metal, 14, 1, 1.4f));
    canvas.put(ellipse(x - size * 1.5f, y, size * .6f, size * .85f), {hex(0x9FE8FF), 13, 0, 0, .7f, 0, .9f});
}

// The place is the same for the three ships, so a hull has to cover x 42.6 to 53.4 on the centre
// line.
void hatch(Canvas& canvas) {  // on the nose: that is where people get in
    canvas.put(rim(circle(48, 0, 5.4f), 1), hull(.95f, 21, 1, 1.4f));
    canvas.line({44, 0}, {52, 0}, .5f, 1, .45f);
}

// Takes one half of the pattern and mirrors it over the centre line. A seam that starts at y 0,
// like the one from {-6, 0} to {-6, 13}, becomes one line right across the hull.
void seams(Canvas& canvas, std::initializer_list<std::pair<Point, Point>> lines) {
    for (const auto& [from, to] : lines)
        for (const float side : {-1.f, 1.f})
            canvas.line({from.x, side * from.y}, {to.x, side * to.y}, .5f, 1, .42f);
}

// Wide wings far back and a long bright nose: one sees at once where it flies.
void freighter(Canvas& canvas) {
    for (const float side : {-1.f, 1.f}) {
        engine(canvas, -45, side * 22, 7);
        engine(canvas, -51, side * 8, 6);
        // The inner corners at y 10 and 12 lie within the body, which is put later and hides the
        // joint. Multiplying by the side also reverses the order of the corners, so the polygon
        // comes in both windings.
        canvas.put(polygon({{22, side * 10},
                            {4, side * 22},
                            {-20, side * 45},
                            {-44, side * 45},
                            {-36, side * 30},
                            {-40, side * 12}},
                           2),
                   hull(.70f, 15, 4, 5));
        canvas.put(polygon({{0, side * 22}, {-20, side * 40}, {-34, side * 40}, {-14, side * 20}}, 1),
                   hull(.98f, 17, 1.6f, 2));
        canvas.put(capsule({-50, side * 44}, {-12, side * 44}, 2.6f), metal(gunmetal, 18, 2, 3));
        canvas.put(polygon({{46, side * 5}, {36, side * 16}, {28, side * 17}, {30, side * 7}}, 1),
                   hull(.70f, 15, 2, 3));  // small ones at the nose
    }
    canvas.put(
        polygon({{-46, -14}, {6, -15}, {36, -11}, {60, -3.6f}, {60, 3.6f}, {36, 11}, {6, 15}, {-46, 14}}, 4),
        hull(.90f, 25, 7, 9));
    canvas.put(box(-26, 0, 15, 8, 3), metal(dark_metal, 26, 2.4f, 3));
    seams(canvas, {{{-42, 11}, {4, 11}}, {{-6, 0}, {-6, 13}}});
    cockpit(canvas, 27, 13, 7, 26);
    hatch(canvas);
}

void fighter(Canvas& canvas) {
    for (const float side : {-1.f, 1.f}) {
        engine(canvas, -43, side * 10, 6.4f);
        canvas.put(polygon({{18, side * 7},
                            {-12, side * 16},
                            {-43, side * 44},
                            {-54, side * 43},
                            {-45, side * 15},
                            {-34, side * 6}},
                           1.6f),
                   hull(.68f, 15, 4, 5));
        canvas.put(polygon({{-20, side * 22}, {-43, side * 41}, {-49, side * 40.6f}, {-33, side * 21}}, .8f),
                   metal(gunmetal, 16, 1, 1));
        canvas.put(capsule({-48, side * 43}, {-26, side * 43}, 2), metal(dark_metal, 17, 1.6f, 2.4f));
    }
    // Body and nose overlap from x 8 to 40 and are joined into a single shape, so one bevel runs
    // round both. The fins, seams and cockpit come after it because they lie on top.
    canvas.put(melt(ellipse(-6, 0, 46, 13.5f), ellipse(36, 0, 28, 7), 7), hull(.86f, 25, 8, 10));
    for (const float side : {-1.f, 1.f})
        canvas.put(polygon({{-44, side * 3}, {-24, side * 5}, {-38, side * 12}, {-50, side * 11}}, .6f),
                   metal(dark_metal, 27, 1.4f, 2));
    seams(canvas, {{{-20, 0}, {-20, 12}}, {{34, 0}, {34, 7}}, {{-16, 9}, {20, 7}}});
    cockpit(canvas, 13, 14, 6.4f, 27);
    hatch(canvas);
}

void disc(Canvas& canvas) {
    for (const float side : {-1.f, 1.f}) engine(canvas, -43, side * 17, 6.4f);
    canvas.put(circle(0, 0, 46), metal(gunmetal, 17, 12, 11));
    // The disc ends at x 46, so without this wedge the outer part of the hatch would hang in the
    // air. Its root at x 30 goes under the inner disc of 33, which is put next.
    canvas.put(polygon({{30, -14}, {55, -9}, {61, -4}, {61, 4}, {55, 9}, {30, 14}}, 2.4f),
               hull(.80f, 18, 4, 5));
    canvas.put(circle(0, 0, 33), hull(.86f, 23, 7, 6));
    for (int i = 0; i < 12; ++i) {
        // The half step puts the twelve lamps at 15, 45, 75 degrees and so on, so the nose at 0
        // falls between two of them.
        const float angle = (float(i) + .5f) * pi / 6, c = std::cos(angle), s = std::sin(angle);
        canvas.line({34.5f * c, 34.5f * s}, {44 * c, 44 * s}, .6f, 1.2f, .42f);
        canvas.put(circle(39.5f * c, 39.5f * s, 1.9f), {white, 19, 1, 1, .6f, 0, .85f});
    }
    cockpit(canvas, 0, 15, 15, 27);
    hatch(canvas);
}

// Changes a finished drawing, so it runs after the ship's shapes and before the shading, which
// then sees the lowered spots. The pattern hangs on place and seed alone, and so stays the same
// from one run to the next.
void wrecked(Canvas& canvas, int seed) {
    canvas.each([&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float hole = fractal_noise(x * .055f + 3, y * .055f, seed, 3),
                    soot = fractal_noise(x * .03f, y * .03f, seed + 4, 3);
        s.glow = 0;
        // The commas keep all three changes under the one condition: a hole is dark, 9 deeper and
        // without gloss.
        if (hole > .62f) s.colour = grey(.09f), s.height -= 9, s.gloss = 0;
        // Soot darkens holes and whole plates alike, from .85 of the colour down to .34. Halfway,
        // at a soot of .52, the factor is .595.
        s.colour = s.colour * mix(.85f, .34f, smoothstep(.42f, .62f, soot));
    });
}

// A look for each row of the ship's menu. The muzzle keeps its place.
void turret(Canvas& canvas, int look) {
    // The parts are taken from the look with different periods, so neighbours differ in several of
    // them. Look 7 has muzzle 3, two rings, breech 0 and a thickness of 3.2; look 3 has muzzle 3,
    // one ring, breech 1 and two barrels.
    const int muzzle = look % 4, rings = 1 + look % 3, breech = look / 2 % 3;
    const float thick = 3.2f + float(look * 5 % 7) * .5f;
    if (look % 5 == 3) {  // two barrels
        for (const float side : {-1.f, 1.f})
            canvas.put(capsule({8, side * 4.6f}, {64, side * 4.6f}, 2.8f, 2.4f), hull(.64f, 14, 2.4f, 3.4f));
    } else {
        canvas.put(capsule({8, 0}, {62, 0}, thick + .8f, thick), hull(.64f, 14, 3.4f, 4.4f));
    }
    const Material head = hull(.84f, 15, 2.4f, 3.4f);
    // The four muzzles differ in shape but end between x 70 and 71.4. A new one should end there
    // too, to keep that place.
    if (muzzle == 0) canvas.put(box(65, 0, 6.4f, 5.2f, 1.8f), head);
    if (muzzle == 1) canvas.put(polygon({{54, -4}, {70, -10}, {70, 10}, {54, 4}}, 1), head);
    if (muzzle == 2)
        canvas.put(circle(62, 0, 8.4f), head), canvas.put(circle(62, 0, 3.4f), metal(dark_metal, 15));
    if (muzzle == 3)
        for (const float side : {-1.f, 1.f})
            canvas.put(
                polygon({{52, side * 3}, {58, side * 9}, {71, side * 6}, {71, side * 3}, {60, side * 2}},
                        .8f),
                head);
    for (int i = 0; i < rings; ++i)
        canvas.put(rim(ellipse(26 + float(i) * 10, 0, 1.6f, thick + 2), 1), hull(.95f, 16, .8f, 1));
    // Put after the barrels to hide their rear ends, which begin at x 8. The three forms reach
    // past that point, to 13.4, 12.6 and 16.
    canvas.put(breech == 0   ? circle(0, 0, 13.4f)
               : breech == 1 ? box(0, 0, 12.6f, 12.6f, 4)
                             : polygon({{-14, 0}, {-7, -13}, {9, -13}, {16, 0}, {9, 13}, {-7, 13}}, 1.4f),
               hull(.76f, 20, 5, 6));
    canvas.put(circle(0, 0, 5.4f), {white, 22, 3, 2.4f, .9f, 0, .75f});
}

void repeater(Canvas& canvas, int look) {
    // Look 0 has the full length of 24. The others take 15, 18, 21 or 24, so look 4 is short
    // though it too divides by four.
    const float thick = 2.2f + float(look * 3 % 5) * .5f, length = look == 0 ? 24 : 15 + float(look % 4) * 3;
    for (const float side : {-1.f, 1.f}) {
        if (look % 3 == 2)  // with a second, shorter barrel
            canvas.put(capsule({-6, side * 10}, {length - 6, side * 10}, 2, 1.8f), hull(.62f, 12, 2, 3));
        canvas.put(capsule({-6, side * 17}, {length, side * 17}, thick + .4f, thick),
                   hull(.62f, 13, 2.4f, 3.4f));
        canvas.put(look % 2 ? circle(length - 1, side * 17, thick + 1.6f)
                            : box(length - 2, side * 17, 4.4f, thick + 1.2f, 1.2f),
                   hull(.84f, 14, 1.8f, 2.4f));
        canvas.put(box(-4, side * 13, 7, 6, 2), hull(.76f, 16, 2.4f, 3.4f));
    }
    // Ties the two sides together. The side boxes begin at y 7, and both the disc of 9 and the bar
    // of 15 reach under them.
    canvas.put(look % 4 == 3 ? circle(-5, 0, 9) : box(-5, 0, 6, 15, 2.4f), hull(.56f, 14, 2.4f, 3));
}

// Icons stand on the panel's rim: 0, 0 is the middle of their upper edge.
void cannon_icon(Canvas& canvas, int frame) {
    if (frame == 0) {
        // The barrel is laid along x, turned by 35 degrees about its own rear end and then moved
        // to 2, 26, where the round housing put next covers that end.
        canvas.put(placed(capsule({0, 0}, {26, 0}, 5, 3.6f), 2, 26, -35), hull(.74f, 10, 3, 4));
        canvas.put(circle(-4, 29, 12), hull(.86f, 14, 5, 6));
        canvas.put(circle(-4, 29, 4.6f), {grey(.25f), 14, 0, 0, .8f});
        canvas.put(box(-4, 43, 20, 4, 1.6f), hull(.62f, 9, 2, 3));
        return;
    }
    const Shape shield = polygon({{-17, 7}, {0, 3}, {17, 7}, {15, 28}, {0, 44}, {-15, 28}}, 1.6f);
    canvas.put(shield, hull(.88f, 12, 4, 5));
    // Shrinking the same shape by 5 keeps the border even all round, also if the outline is
    // changed.
    canvas.put(grow(shield, -5), {grey(.36f), 10, 1, 1});
    canvas.put(polygon({{3, 11}, {-8, 25}, {-1, 25}, {-4, 37}, {8, 21}, {1, 21}}, .4f),
               {white, 13, 1, 1, .8f, 0, .8f});
}

void repeater_icon(Canvas& canvas, int) {
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(side * 11, 19, 4, 15, 1.6f), hull(.72f, 10, 2.6f, 3.4f));
        canvas.put(box(side * 11, 6.4f, 5.4f, 3.6f, 1.2f), hull(.95f, 11, 2, 2.4f));
        canvas.line({side * 11, 12}, {side * 11, 30}, .8f, 1.4f, .45f);
    }
    canvas.put(box(0, 36, 21, 7, 2.4f), hull(.84f, 13, 2.6f, 3.4f));
    canvas.put(circle(0, 36, 3), {grey(.25f), 13, 0, 0, .7f});
}

void module(Canvas& canvas, int look) {
    constexpr Colour lights[] = {hex(0x38C6F0), hex(0xFFB03A), hex(0x6BE06A), hex(0xF0605A), hex(0xB58CFF)};
    // The remainder by five picks the light and the quotient the sign, which gives 20 modules.
    // Look 7 is the third colour with the walls, and look 20 is look 0 again.
    const Colour light = lights[look % 5];
    canvas.put(box(0, 0, 27, 27, 6), {hex(0x39424F), 10, 3, 4, 1.3f, .5f});
    for (int i = -2; i <= 2; ++i)
        for (const float side : {-1.f, 1.f})
            canvas.put(box(side * 29, float(i) * 9, 2.4f, 2.2f, .8f), {hex(0xE9B44A), 7, 1, 1.4f, .6f, .8f});
    canvas.put(box(0, 0, 20, 20, 4), {hex(0x232A34), 9, 1, 1, .6f});
    const Material shine{light, 12, 3, 3, 1, .6f, .4f};
    const int sign = look / 5 % 4;
    if (sign == 0) {
        const Shape shield = polygon({{-12, -12}, {0, -15}, {12, -12}, {10.5f, 4}, {0, 15}, {-10.5f, 4}}, 1);
        canvas.put(shield, shine);
        // Lightens the part left of x 0, where the shield and the box overlap.
        canvas.paint(shield & box(-8, 0, 8, 20), white, {.strength = .28f});
    }
    if (sign == 1)  // walls behind each other
        for (const float y : {-10.f, 0.f, 10.f}) canvas.put(box(0, y, 13, 3.4f, 1), shine);
    if (sign == 2) canvas.put(rim(circle(0, 0, 11), 3), shine), canvas.put(circle(0, 0, 4), shine);
    if (sign == 3)
        canvas.put(polygon({{0, -15}, {13, -7.5f}, {13, 7.5f}, {0, 15}, {-13, 7.5f}, {-13, -7.5f}}, 1),
                   shine);
}

// A wall of energy that bulges forward. It sways, so its pattern is soft.
void energy_wall(Canvas& canvas, float width, float height, float thick, float strength) {
    canvas.each([&](float x, float y, Sample& s) {
        // The crest of the wall is a parabola. For a width of 64 it lies at x 20.5 in the middle
        // and falls back to -19.2 at both ends, where along is -1 and 1.
        const float along = y / (height / 2), middle = width * .32f - width * .62f * along * along;
        // Off is the distance from the crest in units of thick, positive in front. The edges of
        // smoothstep are given high to low, so the wall fades out over the last fifth of each
        // half.
        const float off = (x - middle) / thick, end = smoothstep(1, .8f, std::fabs(along));
        // Ahead of the crest the light ends within one thick, behind it trails off over three.
        // Full strength lies between .3 and .45.
        const float front = smoothstep(1, .45f, off) * smoothstep(-3, .3f, off);
        const float cells = .74f + .26f * std::sin(y * .42f) * std::sin((x - middle) * .7f + y * .21f);
        const float edge = .5f * smoothstep(.5f, .1f, std::fabs(off - .3f)),
                    rear = smoothstep(-width * .6f, -width * .35f, x);
        // Replaces the whole sample, so anything put before would be lost. The colour is plain
        // white and the pattern lives in the alpha. Before the strength, cells and edge can add up
        // to 1.25, hence the clamp.
        s = {white, 1, saturate((front * cells * .75f + edge) * end * rear * strength), 0, 1};
    });
}

}  // namespace

static const Family ships("ships.cpp", [](Recipes& recipes) {
    const std::pair<const char*, void (*)(Canvas&)> hulls[] = {
        {"ship_hull_a", freighter}, {"ship_hull_b", fighter}, {"ship_hull_c", disc}};
    // One drawing serves three frames: 0 is the ship, 1 the wreck and 2 the plain part taken from
    // the shaded result. The function pointer is copied into the recipe, so it does not depend on
    // the local table of hulls.
    for (const auto& [name, draw] : hulls)
        recipes.compose(name, [draw = draw](const SpriteRow& row, int frame) {
            Canvas canvas(row);
            draw(canvas);
            if (frame == 1) wrecked(canvas, 6);
            const Lit lit = shade(canvas, looks::grey);
            return frame == 2 ? plain_part(lit) : lit.picture;
        });
    recipes.paint("ship_turret", looks::grey, turret);
    recipes.paint("ship_repeater", looks::grey, repeater);
    recipes.paint("ship_turret_icon", looks::grey, cannon_icon);
    recipes.paint("ship_repeater_icon", looks::grey, repeater_icon);
    recipes.paint("ship_module", looks::prop, module);
    recipes.paint("force_shield", looks::flat,
                  [](Canvas& canvas, int) { energy_wall(canvas, 64, 128, 9, 1); });
    // The weaker wall is wider and longer, with a softer crest: 24 thick instead of 9, at .6 of
    // the strength.
    recipes.paint("force_shield_light", looks::flat,
                  [](Canvas& canvas, int) { energy_wall(canvas, 70, 160, 24, .6f); });
});
