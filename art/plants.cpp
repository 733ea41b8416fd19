// Bushes, fields, mushrooms and rocks.
#include <algorithm>

#include "art/lib/greenery.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

// ---- Bushes: two are laid over each other, the upper one smaller

// Leaves in rings from the rim inward, each ring higher and lighter.
void rosette(Canvas& canvas, Random& random, float radius, float length, float width) {
    // A dark disc goes under the leaves, so the gaps between them read as depth in the bush. It
    // stops at .86 of the radius, so the rim is made of leaf tips.
    canvas.put(circle(0, 0, radius * .86f), {grey(.40f), 3, 8, 3});
    constexpr int rings = 6;
    for (int ring = 0; ring < rings; ++ring) {
        // The share falls from 1 to 1/6 and never to 0, so the innermost ring keeps a width. With
        // radius 34 and length 5.6 the rings run from 29.5 down to 4.9.
        const float share = 1 - float(ring) / rings, out = (radius - length * .8f) * share;
        // One leaf for every 1.75 leaf widths of the ring's girth. At width 3.4 that gives 31
        // leaves on the outer ring and 5 on the inner one. The floor of 4 also keeps the divisor
        // two lines below away from zero.
        const int count = std::max(4, int(2 * pi * out / (width * 1.75f)));
        const float start = random(0, 6);
        for (int i = 0; i < count; ++i) {
            const float angle = start + (float(i) + random(-.25f, .25f)) / float(count) * 2 * pi;
            leaf(canvas, on_circle(out * random(.93f, 1.05f), angle), angle + random(-.3f, .3f),
                 length * random(.85f, 1.15f), width * random(.85f, 1.15f),
                 6 + float(ring) * 4 + random(0, 1.5f), .56f + float(ring) * .07f + random(-.04f, .04f));
        }
    }
}

void leafy(Canvas& canvas, int frame) {
    // The seed hangs on the frame alone, and all draws come from this one generator in turn. One
    // draw more or less therefore changes everything drawn after it.
    Random random(600 + frame);
    rosette(canvas, random, 34, 5.6f, 3.4f);
}

void flowering(Canvas& canvas, int frame) {
    Random random(620 + frame);
    rosette(canvas, random, 34, 5.4f, 3.3f);
    constexpr Colour petals[] = {{1, .60f, .78f}, {1, .93f, .96f}, {1, .84f, .45f}, {.80f, .72f, 1}};
    for (int i = 0; i < 15; ++i) {
        // The golden angle, 2.399 radians, with a square root for the distance spreads the flowers
        // evenly over the disc without rows. The first lies 5.8 from the middle, the last 28.6.
        // Adding the frame turns the whole pattern.
        const Point at = on_circle(29 * std::sqrt((float(i) + .6f) / 15), float(i) * 2.399f + float(frame));
        flower(canvas, random, at, random(1.7f, 2.4f), petals[frame % 4], 34);
    }
}

void reeds(Canvas& canvas, int frame) {
    Random random(640 + frame);
    canvas.put(circle(0, 0, 25), {grey(.36f), 2, 8, 2});
    for (int i = 0; i < 9; ++i) {  // broad leaves below
        // Each leaf has a ninth of the circle and strays by at most a fifth of that, so neighbours
        // can't change places.
        const float angle = (float(i) + random(-.2f, .2f)) / 9 * 2 * pi, reach = random(19, 23);
        const Point at = on_circle(reach, angle);
        leaf(canvas, at, angle, 12, 6.2f, 6 + random(0, 3), .56f + random(-.05f, .05f));
        // The midrib runs through the middle of the leaf, 9 to either side along the same angle.
        canvas.line(on_circle(reach - 9, angle), on_circle(reach + 9, angle), .5f, .9f, .25f);
    }
    for (int i = 0; i < 22; ++i) {  // blades above
        const float angle = float(i) * 2.399f, length = random(17, 33), bend = random(-.25f, .25f);
        // A blade is two capsules that meet at .6 of its length. Both use the same point and the
        // thickness 1.7 there, so the bend shows no step. The first part takes .4 of the bend, the
        // second the rest. Each blade lies .5 higher than the one before, which settles their
        // overlaps.
        canvas.put(capsule(on_circle(3, angle), on_circle(length * .6f, angle + bend * .4f), 2, 1.7f),
                   {grey(random(.66f, .90f)), 14 + float(i) * .5f, 1.6f, 2, .4f});
        canvas.put(
            capsule(on_circle(length * .6f, angle + bend * .4f), on_circle(length, angle + bend), 1.7f, .6f),
            {grey(random(.72f, .95f)), 14 + float(i) * .5f, 1.4f, 1.8f, .4f});
    }
}

// Clipped: small leaves in an even outline, laid from the rim to the top.
void clipped(Canvas& canvas, const Shape& outline, int seed) {
    Random random(seed);
    // Growing by a negative amount shrinks the outline, so this dark base stays 3 inside the edge
    // and the leaves, which begin 2 inside, hide its rim.
    canvas.put(grow(outline, -3), {grey(.38f), 4, 8, 3});
    // A spot for one leaf and its depth within the outline, which decides both its turn in the
    // drawing and its height.
    struct Place {
        Point at;
        float inside;
    };
    std::vector<Place> places;
    constexpr float step = 4.1f;
    // The grid reaches 9 * 4.1 = 36.9 from the middle, which is enough for the outlines of 33 and
    // 32 used below. A wider outline would stay bare at its edge unless these bounds grow too.
    for (int i = -9; i <= 9; ++i)
        for (int j = -9; j <= 9; ++j) {
            const Point at{(float(i) + random(-.4f, .4f)) * step, (float(j) + random(-.4f, .4f)) * step};
            // Distances are negative inside a shape, so the sign is turned to count inward from
            // the edge.
            const float inside = -outline.distance(at.x, at.y);
            if (inside > 2) places.push_back({at, inside});
        }
    // The rim comes first, so that leaves nearer the top are laid over those further out.
    std::sort(places.begin(), places.end(),
              [](const Place& a, const Place& b) { return a.inside < b.inside; });
    for (const Place& place : places) {
        // The bush is rounded at the edge and flat on top: a leaf 8.5 inside has a rise of .5 and
        // so a base height of 15, and from 17 inward the height grows no more.
        const float rise = smoothstep(0, 17, place.inside);
        leaf(canvas, place.at, std::atan2(place.at.y, place.at.x) + random(-.5f, .5f), random(3, 3.8f),
             random(2.1f, 2.7f), 6 + 18 * rise + random(0, 2), .56f + .42f * rise + random(-.06f, .05f));
    }
}

// The frame is ignored and nothing is random, so all frames are alike. The stalk is laid first and
// the leaf last, over the fruit's upper edge.
void fruit(Canvas& canvas, int) {
    canvas.put(capsule({4, -10}, {8, -3}, 1.2f), {grey(.45f), 8, 1, 1.2f, .6f});
    canvas.put(circle(10, 5, 8.5f), {grey(.86f), 14, 8, 7, .9f, .8f});
    canvas.paint(ellipse(7.5f, 1.5f, 2.4f, 1.6f, -35), white, {.soft = .8f});
    canvas.put(ellipse(4, -5, 5, 2.4f, -25), {grey(.70f), 15, 2, 2, .7f});
}

// ---- What grows on the ground between them

// Ferns and young shoots on a drift of fallen leaves, which runs out into the grass.
void undergrowth(Canvas& canvas, int frame) {
    constexpr Colour litter{1, .64f, .34f};
    Random random(780 + frame);
    // How far a place lies inside the drift, in canvas units, negative outside. The noise moves
    // the edge: a value of .5 puts it 62 * .85 = 52.7 from the middle.
    const auto drift = [frame](float x, float y) {
        return 62 * (.45f + .8f * fractal_noise(x * .035f + 40, y * .035f + 40, 17 + frame, 3)) -
               std::hypot(x, y);
    };
    canvas.each([&](float x, float y, Sample& s) {
        // The second term holds the drift within a circle of 66, since high noise alone could
        // carry the edge to 77.5.
        const float inside = std::min(drift(x, y), 66 - std::hypot(x, y));
        if (inside > 0) s = {litter * .80f, 1, .50f * smoothstep(0, 26, inside), 0, 0, 1};
    });
    for (int i = 0; i < 240; ++i) {
        // The square root spreads the leaves evenly by area; without it they would crowd in the
        // middle.
        const Point at = on_circle(62 * std::sqrt(random()), random(0, 2 * pi));
        // The random threshold thins the leaves towards the edge instead of ending them at a line:
        // 9 inside, about half are kept, and from 16 inward all of them.
        if (drift(at.x, at.y) < random(2, 16)) continue;
        const float length = random(2, 3.6f);
        canvas.put(ellipse(at.x, at.y, length, length * .5f, random(0, 180)),
                   {litter * random(.72f, 1.15f), 2, .8f, .7f, 0, 0, 0, 1});
    }
    if (frame == 1) {  // a mossy trunk
        canvas.put(capsule({-38, 14}, {34, -20}, 8, 6), {Colour{1, .72f, .48f} * .9f, 9, 6, 6, 1, 0, 0, 1});
        canvas.put(circle(-38, 14, 5.5f), {{1, .90f, .66f}, 10, 1, 1, .5f, 0, 0, 1});
        canvas.put(rim(circle(-38, 14, 2.6f), .5f), {Colour{1, .72f, .48f} * .8f, 10, 0, 0, 0, 0, 0, 1});
        // The grooves and the growths after them follow the trunk by its own numbers: 72 and -34
        // are its end less its start. If the trunk is moved, these must move with it.
        for (int i = 0; i < 6; ++i) {
            const float along = random(.15f, .95f);
            canvas.line({-38 + 72 * along, 12 - 34 * along}, {-30 + 72 * along, 8 - 34 * along}, .5f, .8f,
                        .3f);
        }
        for (const float along : {.35f, .62f, .70f})
            canvas.put(ellipse(-38 + 72 * along, 12 - 34 * along, 7, 3.6f, -25), {grey(.95f), 11, 2, 2, .4f});
    }
    const int ferns = 4 + frame;
    for (int i = 0; i < ferns; ++i) {
        // The first fern stands near the middle and the others share a ring, hence the division by
        // one less than their number. Frame 0 has four ferns, three of them on the ring a third of
        // a turn apart.
        const Point at =
            on_circle(i ? random(30, 42) : 5, float(i) * 2 * pi / float(ferns - 1) + float(frame));
        // The middle fern is the largest, except in frame 1, where it is kept small so that it
        // doesn't hide the trunk.
        const float length = i ? random(12, 21) : frame == 1 ? 13.f : 25.f;
        star_of_leaves(canvas, random, at, 7 + random.below(3), length, 3.2f, random(.9f, 1.05f));
        // A second, shorter star on the same spot fills the heart of the fern.
        star_of_leaves(canvas, random, at, 5, length * .55f, 2.9f, 1.1f);
    }
}

// Trunks that fell long ago, on leaves that the wind has blown against them.
void lying_trunk(Canvas& canvas, Random& random, Point from, Point to, float thick) {
    constexpr Colour bark = hex(0x7A5A3C), cut = hex(0xB08C5C), moss = hex(0x6E9440);
    const float length = std::hypot(to.x - from.x, to.y - from.y),
                angle = std::atan2(to.y - from.y, to.x - from.x);
    // Turns a place on the trunk into canvas coordinates: along is a share of its length, 0 at the
    // cut end, while aside is a distance in canvas units across it. The two ends must differ, as
    // the length is a divisor below.
    const auto at = [&](float along, float aside) {
        return Point{from.x + length * along * std::cos(angle) - aside * std::sin(angle),
                     from.y + length * along * std::sin(angle) + aside * std::cos(angle)};
    };
    // The stubs are laid before the trunk, which then covers their roots. Dividing the reach by
    // the length turns it into a share, so that each stub leans towards the thin end.
    for (const float along : {.30f, .55f, .78f}) {  // stubs of boughs
        const float side = random() < .5f ? -1.f : 1.f, reach = thick * random(1.7f, 2.6f);
        canvas.put(capsule(at(along, 0), at(along + reach / length * .6f, side * reach), thick * .34f, 1.2f),
                   {bark * .85f, 6, 2, 3, 1.1f});
    }
    canvas.put(capsule(from, to, thick, thick * .72f), {bark, 10, thick * .8f, 7, 1.5f});
    for (int i = 0; i < 16; ++i) {
        const float along = random(.05f, .85f), aside = random(-.7f, .7f) * thick;
        // The far end of a groove lies a little nearer the axis, as the trunk itself narrows.
        canvas.line(at(along, aside), at(along + random(.06f, .16f), aside * .95f), .6f, .9f, .38f);
    }
    for (int i = 0; i < 5; ++i) {
        const Point spot = at(random(.12f, .92f), random(-.5f, .5f) * thick);
        canvas.paint(ellipse(spot.x, spot.y, random(5, 11), thick * random(.3f, .55f), angle * 180 / pi),
                     moss * random(.85f, 1.1f), {.strength = .85f, .soft = 1.4f});
    }
    // The cut is narrower along the trunk than across it, as a round face seen at a slant.
    // Ellipses take their angle in degrees, hence the conversion from radians.
    canvas.put(ellipse(from.x, from.y, thick * .62f, thick * .92f, angle * 180 / pi), {cut, 12, 1, 1, 1});
    canvas.paint(rim(ellipse(from.x, from.y, thick * .34f, thick * .52f, angle * 180 / pi), .7f), cut * .7f);
}

void windfall(Canvas& canvas, int frame) {
    constexpr Colour litter = hex(0x4C3A22), caps = hex(0xD9824A);
    Random random(1780 + frame);
    // Measured in shares of an ellipse, not in canvas units as in the undergrowth, so the
    // thresholds below are small. Noise of .5 puts the edge at .875, which is 73.5 across and 52.5
    // down.
    const auto drift = [frame](float x, float y) {
        const float edge = fractal_noise(x * .03f + 40, y * .03f + 40, 1817 + frame, 3);
        return 1.25f - std::hypot(x / 84, y / 60) - .75f * (1 - edge);
    };
    canvas.each([&](float x, float y, Sample& s) {
        // Whatever the noise gives, the litter ends at an ellipse of 86 by 62.
        const float inside = std::min(drift(x, y), 1 - std::hypot(x / 86, y / 62));
        if (inside > 0) s = {litter, 1, .62f * smoothstep(0, .45f, inside)};
    });
    for (int i = 0; i < 190; ++i) {
        const float out = std::sqrt(random()), turn = random(0, 2 * pi);
        const Point at{82 * out * std::cos(turn), 58 * out * std::sin(turn)};
        if (drift(at.x, at.y) < random(.02f, .25f)) continue;
        const float length = random(2.2f, 4);
        canvas.put(ellipse(at.x, at.y, length, length * .5f, random(0, 180)),
                   {mix(hex(0x6B4E2A), hex(0xA87A3C), random()), 2, .8f, .7f});
    }
    // Each of the frames 0 to 3 has its own piece of wood, laid over the leaves and under the
    // mushrooms.
    if (frame == 0) lying_trunk(canvas, random, {-66, 18}, {64, -20}, 11);
    if (frame == 1) {
        lying_trunk(canvas, random, {-62, -14}, {-8, -4}, 12);
        lying_trunk(canvas, random, {14, 6}, {66, 22}, 10);
    }
    if (frame == 2) {
        lying_trunk(canvas, random, {-58, -26}, {50, 30}, 8);
        lying_trunk(canvas, random, {-40, 34}, {60, -24}, 9);
    }
    if (frame == 3) {
        // Seven roots at steps of .9 make 6.3, almost exactly a full turn. They start 10 from the
        // middle, so the stump of 19 laid next covers their inner ends.
        for (int i = 0; i < 7; ++i) {
            const float angle = float(i) * .9f + random(-.2f, .2f);
            canvas.put(capsule(on_circle(10, angle), on_circle(random(26, 36), angle), 6, 1.4f),
                       {hex(0x6E5034), 5, 3, 4, 1.2f});
        }
        canvas.put(circle(0, 0, 19), {hex(0x7A5A3C), 12, 4, 7, 1.5f});
        canvas.put(circle(0, 0, 15), {hex(0xB08C5C), 14, 1, 1, .8f});
        for (const float ring : {4.f, 8.f, 11.5f}) canvas.paint(rim(circle(1, 0, ring), .6f), hex(0x866438));
    }
    for (int i = 0; i < 5; ++i) {
        const Point at{random(-46, 46), random(-34, 34)};
        // Mushrooms keep well inside the drift. Places that fail are dropped and not drawn again,
        // so there are five at most.
        if (drift(at.x, at.y) < .3f) continue;
        canvas.put(circle(at.x, at.y, random(2.6f, 4.2f)), {caps, 15, 2.4f, 3, 1});
    }
}

void wild_flowers(Canvas& canvas, int frame) {
    // Indexed by the frame without wrapping, so this recipe must have no more than four frames.
    constexpr Colour petals[] = {hex(0xFFF6F8), hex(0xFF8FBC), hex(0xFFC843), hex(0xC9B4FF)};
    Random random(790 + frame);
    for (int i = 0; i < 8; ++i) {
        const Point at =
            on_circle(19 * std::sqrt((float(i) + .4f) / 8), float(i) * 2.399f + random(-.3f, .3f));
        const float size = random(1.7f, 2.5f);
        // A dark spot, larger than the flower and a little off its centre, lifts it from the
        // grass.
        canvas.put(circle(at.x + .6f, at.y + .8f, size * 1.55f), {hex(0x35502A), 1, 1, 1});
        flower(canvas, random, at, size, petals[frame], 5);
    }
}

// Mud that runs out into the grass, and water that stands in it under some mist. Several make one marsh.
void puddle(Canvas& canvas, int frame) {
    constexpr Colour mud = hex(0x43371F), shallow = hex(0x3C4A2E), deep = hex(0x1C3E3A), sky = hex(0x7FA79C),
                     mist = hex(0xC9D8CE), weed = hex(0x7C9A3E);
    // Five noises use this seed and the four after it. The step of 7 keeps the frames apart: 810
    // to 814, then 817 to 821.
    const int seed = 810 + 7 * frame;
    const auto inside = [seed](float x, float y) {  // 0 at the rim of the mud
        const float bays = fractal_noise(x * .022f + 40, y * .022f + 40, seed, 3) - .5f;
        // The first term is a plain ellipse that the mud can't leave; the second is a wider one
        // into which the noise cuts bays. The smaller of the two counts.
        return std::min(1.02f - std::hypot(x / 104, y / 80),
                        .84f - std::hypot(x / 112, y / 88) + 2.1f * bays);
    };
    // Mud lies where the value is between 0 and .30, water above that. With neutral noise, along
    // the x axis, the water reaches about 60 from the middle and the mud 94.
    constexpr float shore = .30f;
    canvas.each([&](float x, float y, Sample& s) {
        const float rim = inside(x, y), water = rim - shore;
        if (rim <= 0) return;
        // The mud darkens by up to 30 per cent as it nears the water, as if soaked.
        Colour colour = mud * (1 - .30f * smoothstep(-.10f, 0, water));
        const float reflected =
            smoothstep(.52f, .68f, fractal_noise(x * .026f + 9, y * .030f + 9, seed + 1, 2));
        const Colour wet = mix(mix(shallow, deep, smoothstep(.02f, .25f, water)), sky, .26f * reflected);
        colour = mix(colour, wet, smoothstep(0, .025f, water));
        const float wisps =
            smoothstep(.50f, .80f, fractal_noise(x * .016f + 70, y * .024f + 70, seed + 2, 3));
        // The cover is full at .22, before the water begins at .30, so only mud fades into the
        // grass.
        s = {mix(colour, mist, .34f * wisps), 1, smoothstep(0, .22f, rim) * .9f};
    });
    Random random(815 + frame);
    for (int i = 0; i < 420; ++i) {  // duckweed drifts together
        const Point at{random(-100, 100), random(-76, 76)};
        const bool drift = fractal_noise(at.x * .04f + 20, at.y * .04f + 20, seed + 3, 2) > .56f;
        if (drift && inside(at.x, at.y) > shore + .03f)
            canvas.paint(circle(at.x, at.y, random(1, 2.2f)), weed * random(.75f, 1.1f), {.strength = .85f});
    }
    for (int i = 0; i < 150; ++i) {  // reeds in clumps along the water
        const Point at{random(-96, 96), random(-70, 70)};
        const float water = inside(at.x, at.y) - shore;
        // Reeds stand in a narrow band on both sides of the waterline, and the noise leaves gaps
        // between the clumps.
        if (water > .05f || water < -.10f ||
            fractal_noise(at.x * .03f + 5, at.y * .03f + 5, seed + 4, 2) < .48f)
            continue;
        // Five blades fan out: their feet are 1 apart and their tips 4.
        for (int blade = -2; blade <= 2; ++blade)
            canvas.put(capsule({at.x + float(blade), at.y}, {at.x + float(blade) * 4, at.y - random(9, 17)},
                               1.5f, .5f),
                       {mix(hex(0x55753A), hex(0x9DB35C), random()), 6, 1, 1, .5f});
        // This counts tries, not clumps that were kept, so roughly a third of the clumps get a
        // head.
        if (i % 3 == 0)
            canvas.put(capsule({at.x, at.y - 13}, {at.x + 1, at.y - 19}, 1.9f),
                       {hex(0x6B4426), 8, 1, 1, .6f});
    }
}

// ---- Fields

// How far a field reaches at a place near its edge: a little over that of its neighbour, and never straight.
float ragged(float x, float y, int seed, float depth) {
    // Built once and shared by all fields. The result is positive inside; noise of .5 with a depth
    // of 8 moves the edge 4 inward.
    static const Shape field = box(0, 0, 70, 70, 9);
    return -field.distance(x, y) - depth * fractal_noise(x * .07f + 30, y * .07f + 30, seed, 2);
}

// In drills, as it was sown: bright ears, and between them one sees down to the ground.
void wheat(Canvas& canvas, int frame) {
    constexpr Colour ripe{1, .95f, .70f}, stalks{.62f, .54f, .30f}, ground{.36f, .32f, .18f};
    // Seven drills fill 128 units, and the waves of 32 below fit in four times, so the pattern
    // meets itself again after 128.
    constexpr float apart = 128 / 7.f;
    Random random(700 + frame);
    canvas.each([&](float x, float y, Sample& s) {
        // The seed and depth must match those used for the ears, or the ears would stand off their
        // ground. The ears' limit is 1 lower, so they reach slightly over its edge.
        if (ragged(x, y, 700 + frame, 8) < 2) return;
        // The remainder is taken to the nearest drill, on either side and for negative y too, so
        // the distance runs from 0 to half a gap, about 9.1.
        const float from_drill = std::fabs(std::remainder(y + 1.4f * std::sin(x * 2 * pi / 32), apart));
        s = {mix(stalks, ground, smoothstep(4.5f, 8, from_drill)), 2, 1};
    });
    for (int row = -4; row <= 4; ++row)
        for (int i = 0; i < 92; ++i) {
            const float off = random(-7.6f, 7.6f);
            const Point at{-67 + float(i) * 1.47f + random(-1.2f, 1.2f), float(row) * apart + off};
            if (ragged(at.x, at.y, 700 + frame, 8) < 1) continue;
            // Ears far from the middle of their drill are darker and lower, which rounds the row:
            // at 7.6 off they lose .15 in value and 3 in height.
            const float value = random(.86f, 1) - .02f * std::fabs(off);
            canvas.put(ellipse(at.x, at.y, random(3.4f, 4.4f), 2.2f, -60 + random(-34, 34)),
                       {ripe * value, 10 - .4f * std::fabs(off) + random(0, 2), .9f, .5f, .28f});
        }
}

// Bare with stubble, or with young plants in rows. It runs out into the grass around it.
void ploughed(Canvas& canvas, int frame) {
    constexpr Colour soil = hex(0x8C6240);
    canvas.each([frame, soil](float x, float y, Sample& s) {
        const float inside = ragged(x, y, 720 + frame, 10);
        if (inside < 0) return;
        const float inner = inside_tile(x, y, 14, 64);
        // A furrow repeats every 16 units, with ridges where the sine is 1, as at y = -60. The
        // noise bends the lines a little.
        const float furrow = std::sin(
            (y + 2.4f * inner * (fractal_noise(x * .05f + 9, y * .05f + 9, 11 + frame, 2) - .5f)) * pi / 8);
        const float clods = fractal_noise(x * .12f + 9, y * .12f + 9, 15 + frame, 3);
        const float value = .94f + .09f * furrow + (clods > .6f ? .05f : clods < .4f ? -.05f : 0);
        s = {soil * value, 2 + 1.4f * furrow + clods, smoothstep(0, 4, inside)};
    });
    Random random(720 + frame);
    for (int i = 0; i < 60; ++i) {  // stubble stands on the ridges
        // Rows at -60 plus multiples of 16 fall on the ridges. The young plants below use the same
        // numbers, so all three must change together.
        const float x = random(-58, 58), y = -60 + float(random.below(8)) * 16 + random(-2, 2);
        canvas.put(capsule({x, y}, {x + random(-2, 2), y - random(2, 4)}, .9f, .6f),
                   {mix(hex(0xD9B66A), hex(0xB08E54), random()), 5, .8f, 1});
    }
    if (frame == 0) return;
    for (int row = 0; row < 8; ++row)
        for (float x = -54; x < 60; x += 15) {
            // About one plant in eight is missing, so that the rows don't look set by machine.
            if (random() < .12f) continue;
            const Point at{x + random(-2, 2), -60 + float(row) * 16 + random(-1.4f, 1.4f)};
            const float size = random(3.4f, 5), start = random(0, 6);
            const Colour green = mix(hex(0x5E9140), hex(0x8DB552), random());
            for (int i = 0; i < 6; ++i) {
                // Six leaves at 1.047 radians, a sixth of a turn each, in two shades by turns.
                const Point off = on_circle(size * .7f, start + float(i) * 1.047f);
                canvas.put(ellipse(at.x + off.x, at.y + off.y, size * .7f, size * .42f,
                                   (start + float(i) * 1.047f) * 180 / pi),
                           {green * (i % 2 ? 1.f : .86f), 7, 1.4f, 1.4f, .5f});
            }
        }
}

// ---- Mushrooms

void mushroom(Canvas& canvas, int frame) {
    // One colour for each frame, with no wrapping, so frames must stay within 0 to 3.
    constexpr Colour caps[] = {hex(0xD8503C), hex(0xE08A34), hex(0xC94A5C), hex(0xB9683C)};
    const Colour cap = caps[frame];
    Random random(740 + frame);
    // Two equal circles, one pushed off by up to 4 each way, melt into an outline that is not
    // quite round.
    const Shape outline = melt(circle(0, 0, 22), circle(random(-4, 4), random(-4, 4), 22), 4);
    canvas.put(outline, {cap * .72f, 8, 3, 4, 1.2f});
    // Drawn 2.5 smaller over the darker shape, which remains as a rim.
    canvas.put(grow(outline, -2.5f), {cap, 24, 19, 14, 0, .35f});
    for (int i = 0; i < 11; ++i) {
        const float out = 18.5f * std::sqrt((float(i) + .3f) / 11);
        const Point at = on_circle(out, float(i) * 2.399f + float(frame));
        // Spots shrink and sit lower towards the edge, as the cap curves away: the outermost, at
        // 17.9, has three quarters of its size and lies about 6 below the top.
        const float size = random(2, 3.7f) * (1 - out * .014f);
        canvas.put(ellipse(at.x, at.y, size, size * .85f, random(0, 180)),
                   {hex(0xF6EAD2), 27 - out * .35f, 1.6f, 1.6f, .5f});
    }
}

void mushroom_chip(Canvas& canvas, int frame) {
    Random random(760 + frame);
    const Shape piece = chip(random, 6.4f, 6);
    canvas.put(piece, {hex(0xEBDCC0), 4, 1.4f, 2, .7f});
    // The skin covers only the part of the chip that the box cuts out. The box turns by 70 degrees
    // with each frame, so the skin shows on another side.
    canvas.put(piece & placed(box(0, -5, 9, 5), 0, 0, float(frame) * 70), {hex(0xD8603C), 6, 1.4f, 2, .5f});
}

// ---- Rocks: broken faces, each flat; the lowest of several slopes is the surface

void boulder(Canvas& canvas, float radius, int seed, bool cracked) {
    Random random(seed);
    std::vector<Point> corners;
    constexpr int count = 10;
    for (int i = 0; i < count; ++i)
        corners.push_back(
            on_circle(radius * random(.86f, 1.06f), (float(i) + random(-.25f, .25f)) / count * 2 * pi));
    const Shape outline = polygon(corners, radius * .06f);
    // A plane: its height at a place is x and y times the slopes, plus the height at the middle.
    // The value is its grey.
    struct Face {
        float x, y, height, value;
    };
    std::vector<Face> faces{{0, 0, 22, .92f}};  // the top
    // Nine sides falling outward. Each starts above the top's 22 in the middle and drops below it
    // 13 to 18 out, so the top stays a flat patch with broken edges.
    for (int i = 0; i < 9; ++i) {
        const float angle = (float(i) + random(-.3f, .3f)) / 9 * 2 * pi, steep = random(.7f, 1.2f);
        faces.push_back({-std::cos(angle) * steep, -std::sin(angle) * steep, 22 + steep * random(13, 18),
                         random(.54f, .74f)});
    }
    // Two nearly level faces take a slice off the top, so that it isn't one even plane.
    for (int i = 0; i < 2; ++i) {
        const float angle = random(0, 2 * pi), steep = random(.14f, .30f);
        faces.push_back(
            {-std::cos(angle) * steep, -std::sin(angle) * steep, random(21, 23), random(.80f, .88f)});
    }
    // The faces are laid out for a radius of 28, and dividing the height by the scale brings it
    // back to size. The top is 17.6 high at radius 28 and about 46.5 at 74.
    const float scale = 28 / radius;
    canvas.each(outline.bounds, [&](float x, float y, Sample& s) {
        const float cover = canvas.cover(outline.distance(x, y));
        if (cover <= 0) return;
        // The list always holds the top, and any face lies below the starting height, so this is
        // set before it is read.
        const Face* lowest = nullptr;
        float height = 1e6f;
        for (const Face& face : faces) {
            const float here = (face.x * x + face.y * y) * scale + face.height;
            if (here < height) height = here, lowest = &face;
        }
        const float grain = fractal_noise(x * .09f + 20, y * .09f + 20, seed, 3);
        const float value = lowest->value * (grain < .40f ? .92f : grain > .62f ? 1.06f : 1);
        // The floor of 2 keeps steep faces from sinking to the ground or below it at the rim.
        s = {grey(value), std::max(2.f, height) * .8f / scale, cover};
    });
    const int cracks = cracked ? 6 : 1;
    for (int i = 0; i < cracks; ++i) {
        // A cracked rock has six cracks that start around the middle and head outward; a whole one
        // has a single short crack somewhere on its face.
        Point at = cracked ? on_circle(radius * .12f, float(i) * 1.05f + random(-.2f, .2f))
                           : on_circle(radius * .4f, random(0, 6));
        float angle = cracked ? std::atan2(at.y, at.x) : random(0, 6);
        for (int j = 0; j < (cracked ? 5 : 3); ++j) {
            const Point to{at.x + radius * .17f * std::cos(angle), at.y + radius * .17f * std::sin(angle)};
            // A crack ends before it comes within 1 of the outline, so it never runs off the rock.
            if (outline.distance(to.x, to.y) > -1) break;
            canvas.line(at, to, cracked ? .9f : .6f, 1.8f, .5f);
            at = to;
            angle += random(-.8f, .8f);
        }
    }
}

const Family plants("plants.cpp", [](Recipes& recipes) {
    const Look leaves = looks::leaves({.86f, 1, .80f});
    recipes.paint("bush_default", leaves, leafy);
    recipes.paint("bush_flower", leaves, flowering);
    recipes.paint("bush_swamp", looks::leaves({.76f, 1, .74f}), reeds);
    recipes.paint("bush_garden", leaves,
                  [](Canvas& canvas, int frame) { clipped(canvas, circle(0, 0, 33), 660 + frame); });
    // Shares its drawing with the garden bush; only the outline and the seeds differ.
    recipes.paint("bush_hedge", leaves,
                  [](Canvas& canvas, int frame) { clipped(canvas, box(0, 0, 32, 32, 5), 680 + frame); });
    recipes.paint("bush_fruit", looks::grey, fruit);
    recipes.paint("fx_leaf", looks::grey, [](Canvas& canvas, int frame) {
        canvas.put(ellipse(0, 0, 2.9f, 1.4f, float(frame) * 43), {grey(.84f), 3, 1, 1});
        // The vein must turn with the leaf: the ellipse takes degrees and the circle radians, and
        // 43 degrees are .75 radians. A negative radius gives the opposite point.
        canvas.line(on_circle(-2, float(frame) * .75f), on_circle(2, float(frame) * .75f), .25f, .5f, .3f);
    });
    recipes.paint("fx_chaff", looks::grey, [](Canvas& canvas, int frame) {
        const float angle = float(frame) * .8f + .2f;
        canvas.put(capsule(on_circle(-2.3f, angle), on_circle(2.3f, angle), .9f, .5f),
                   {grey(.9f), 3, .8f, .8f});
    });
    recipes.paint("decal_undergrowth", leaves, undergrowth);
    recipes.paint("decal_windfall", looks::prop, windfall);
    recipes.paint("decal_flower", looks::prop, wild_flowers);
    recipes.paint("decal_puddle", looks::flat, puddle);
    recipes.paint("wheat", Look{.50f, .75f, .4f, 6, .40f, 0, 1.12f}, wheat);
    recipes.paint("decal_field", looks::ground, ploughed);
    recipes.paint("shroom", looks::prop, mushroom);
    recipes.paint("shroom_chip", looks::prop, mushroom_chip);
    // Frames 3 to 5 use the seeds of 0 to 2 again. The cracks are drawn last, so each cracked rock
    // has the same shape as its whole one.
    recipes.paint("rock", looks::grey,
                  [](Canvas& canvas, int frame) { boulder(canvas, 28, 800 + frame % 3, frame > 2); });
    recipes.paint("rock_big", looks::grey,
                  [](Canvas& canvas, int frame) { boulder(canvas, 74, 820 + frame, false); });
});

}  // namespace
