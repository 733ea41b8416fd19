// The visitors: wet, thorny, glowing. The game colours them, mostly violet, so they are painted grey; the
// brightest parts stay white.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

// Wet skin. Bone, claws and thorns (from .84 on) stay bright in any colour.
Material skin(float value, float height, float bevel, float drop, float ink_line = .9f) {
    // The cut at .84 is a hard step. A value of .83 gives grey .83 * 1.08 = .896, while .84 and
    // everything above it gives full white, so .88 and .95 come out the same. To darken a thorn,
    // go below .84 and lose the bone treatment as well.
    const bool bone = value >= .84f;
    return {grey(bone ? 1 : value * 1.08f), height, bevel, drop, ink_line, .9f, bone ? .55f : 0};
}

// A part that shines by itself.
void glow(Canvas& canvas, const Shape& shape, float value = 1, float soft = 0) {
    canvas.paint(shape, grey(value), {.soft = soft, .gloss = 0, .glow = .9f});
}

// ---- small creatures -------------------------------------------------------------------------------------

void blob(Canvas& canvas, int frame) {
    // Eight frames make one turn: frame 8 would give 2 pi, the same as frame 0. The loop closes
    // without a jump as long as phase goes only into sines and cosines, and with whole multiples.
    const float phase = float(frame) / 8 * 2 * pi;
    Shape body = circle(0, 0, 14);
    // Replaces the circle's distance by one with a wavy radius. The two waves run round in
    // opposite directions because phase has opposite signs. The factors 3 and 5 on the angle must
    // stay whole, or the outline would break where atan2 jumps from pi to -pi.
    body.distance = [phase](float x, float y) {
        const float angle = std::atan2(y, x);
        return std::hypot(x, y) - 13.4f - .9f * std::sin(angle * 3 + phase) -
               .6f * std::sin(angle * 5 - phase);
    };
    // Goes with the distance above: the radius reaches at most 13.4 + .9 + .6 = 14.9, which the
    // circle's own 14 would not cover. Larger waves need a larger box.
    body.bounds = {-16, -16, 16, 16};
    canvas.put(body, skin(.70f, 14, 9, 10, 1));
    canvas.paint(ellipse(2.4f * std::cos(phase), 2.4f * std::sin(phase), 7, 7), grey(.88f),
                 {.strength = .8f, .soft = 3});
    for (int i = 0; i < 5; ++i) {  // veins
        const float angle = float(i) * 2 * pi / 5 + .25f * std::sin(phase + float(i));
        // The outer end at 11.4 stays inside the body even where both waves pull in: 13.4 - .9 -
        // .6 = 11.9.
        canvas.paint(
            stroke({on_circle(4, angle), on_circle(8, angle + .3f), on_circle(11.4f, angle + .12f)}, .65f),
            grey(.42f), {.strength = .8f});
    }
    canvas.paint(ellipse(-4.4f, -5, 2.6f, 1.8f, -35), white, {.strength = .8f});
}

// It rams: a wedge of plates behind the eye, and horns that bend forward round it.
void ram(Canvas& canvas, int frame) {
    const float sway = std::sin(float(frame) / 8 * 2 * pi);
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i) {  // from the brow to the tip
            // Five points give four pieces, so bend[i + 1] ends exactly on the last point. A
            // change in the number of points needs the same change in the loop.
            static constexpr Point bend[] = {{4, 10}, {11, 14.5f}, {17.5f, 13}, {21.5f, 8.6f}, {23.5f, 4.5f}};
            const Point from = bend[i], to = bend[i + 1];
            // Each piece starts as thick as the one before ended: 4.4 to 3.4, 3.4 to 2.4, and so
            // on down to .4 at the tip. Only the first piece gets the strong ink line, so the
            // joints do not show as cuts across the horn.
            const float thick = 4.4f - float(i);
            canvas.put(capsule({from.x, side * from.y}, {to.x, side * to.y}, thick, thick - 1),
                       skin(.9f, 10 + float(i), 3, 5, i ? .25f : .9f));
        }
    canvas.put(circle(0, 0, 12.5f), skin(.62f, 12, 8, 10, 1));
    for (int plate = 0; plate < 3; ++plate) {  // each lies over the next one further back
        // The rear plate sways by a full unit, since .5 * 2 = 1, the middle one by half a unit and
        // the front one not at all, so the plates slide under each other. The front plate is 13.9
        // wide to each side and stands out over the head, whose radius is 12.5.
        const float back = -11.5f + float(plate) * 5.2f + .5f * sway * float(2 - plate),
                    half = 9.5f + 2.2f * float(plate);
        const Shape scale = polygon({{back + 8, -half},
                                     {back + 1, -half * .72f},
                                     {back - 5.5f, 0},
                                     {back + 1, half * .72f},
                                     {back + 8, half},
                                     {back + 5, 0}});
        canvas.put(scale, skin(plate % 2 ? .58f : .74f, 15 + 2 * float(plate), 3, 4, 1));
    }
}

// Looks along +x, the direction the other creatures face too. It brings its own colours instead of
// grey, which is why it is registered with looks::prop.
void eye(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 7), {hex(0xF4F2FA), 8, 5, 4, .9f, .8f});
    canvas.paint(circle(2.4f, 0, 3.7f), hex(0x37D9C0), {.glow = .6f});
    canvas.paint(ellipse(3, 0, 1.4f, 2.8f), hex(0x1A0B33), {.glow = .5f});
    canvas.paint(circle(1, -2.4f, 1), white, {.glow = .9f});
}

void spike_wheel(Canvas& canvas, int) {
    // Must be even: long and short spikes alternate, and with an odd count two short ones would
    // meet where the circle closes.
    constexpr int count = 22;
    for (int i = 0; i < count; ++i) {
        const float angle = float(i) * 2 * pi / count, reach = i % 2 ? 78.f : 66.f;
        const Point foot = on_circle(34, angle), tip = on_circle(reach, angle + .10f);
        canvas.put(capsule(foot, tip, 5.4f, .9f), skin(i % 2 ? .78f : .60f, i % 2 ? 12 : 9, 4, 5));
    }
    // Put last and higher than the spikes, so that it covers their feet at radius 34.
    canvas.put(rim(circle(0, 0, 36), 5), skin(.66f, 14, 4, 5));
}

void three_cornered(Canvas& canvas, int frame) {
    const float pulse = std::sin(float(frame) / 8 * 2 * pi);
    std::vector<Point> corners;
    for (int i = 0; i < 3; ++i) {
        const float angle = float(i) * 2 * pi / 3;
        // Tips and notches are added in turn, in order of angle, so the outline never crosses
        // itself. They move against each other: at pulse 1 the tips are at 15.8 and the notches at
        // 4.8, at pulse -1 they are at 14.2 and 6.
        corners.push_back(on_circle(15 + pulse * .8f, angle));
        corners.push_back(on_circle(5.4f - pulse * .6f, angle + pi / 3));
    }
    const Shape body = polygon(corners, 1);
    canvas.put(body, skin(.72f, 13, 6, 8, 1));
    for (int i = 0; i < 3; ++i) {
        const float angle = float(i) * 2 * pi / 3;
        canvas.line(on_circle(4, angle), on_circle(12.6f, angle), .6f, 1.2f, .45f);
    }
    // Grows with the pulse while the notches close in. At the narrowest moment its radius is 4.7
    // and the notches are at 4.8, so a larger core would break through the outline.
    canvas.put(circle(0, 0, 4.2f + pulse * .5f), {white, 14, 2, 2, .7f, 0, .9f});
    canvas.paint(ellipse(0, 0, 1, 3), grey(.1f), {.glow = .6f});
}

void charge_shield(Canvas& canvas, int frame) {
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y), angle = std::fabs(std::atan2(y, x));
        // Frame 0 is the narrow, thin shield; any other frame gives the wide, thick one. The angle
        // is half the opening, measured from +x to either side.
        const float wide = frame == 0 ? .85f : 1.15f, thick = frame == 0 ? 7.f : 12.f;
        // The limits run backwards on purpose, so the result falls as the angle grows: for frame 0
        // it is 1 up to .47 and 0 from .85 on.
        const float edge = smoothstep(wide, wide * .55f, angle);
        const float off = (54 - radius) / thick;  // 0 at the front
        // Outside the front the light dies within .35 of the thickness; behind it, it trails off
        // over twice the thickness, with a brighter band in the first half. Both branches give 1
        // at the front, so no seam shows there. For frame 0 the light runs from radius 40 to about
        // 56.5.
        float opacity = off < 0 ? smoothstep(-.35f, 0, off)
                                : smoothstep(2, 0, off) * (.55f + .45f * smoothstep(.5f, 0, off));
        opacity *= edge * (.8f + .2f * std::sin(angle * 26 + radius * .4f));
        s = {white, 1, saturate(opacity), 0, 1};
    });
}

void bolt(Canvas& canvas, int) {
    for (int i = 0; i < 3; ++i) {
        const float angle = float(i) * 2 * pi / 3;
        canvas.put(polygon({on_circle(2, angle - 1), on_circle(11, angle), on_circle(8, angle + .75f),
                            on_circle(3, angle + 1)},
                           .5f),
                   skin(.82f, 8, 2.4f, 3));
    }
    canvas.put(circle(0, 0, 3.4f), {white, 10, 2, 2, .6f, 0, .9f});
}

void vine(Canvas& canvas, int frame) {
    const float phase = float(frame) / 8 * 2 * pi;
    // The wave is faded to nothing over the first and last 30 units, so y is 0 at x = 0 and x =
    // 256 in every frame. Strand, thorns and lights all take their height from here and so move
    // together.
    const auto middle = [phase](float x) {  // both ends stay where they are
        return 4.2f * std::sin(x * .060f + phase) * smoothstep(0, 30, x) * smoothstep(256, 226, x);
    };
    // The distance is measured straight up and down, which is too long where the strand slopes;
    // .93 takes some of that back. Middle and half thickness together reach at most 4.2 + 4.9 =
    // 9.1, which keeps inside the bounds of 10.
    const Shape strand{{0, -10, 256, 10}, [=](float x, float y) {
                           return (std::fabs(y - middle(x)) - 4.2f - .7f * std::sin(x * .35f)) * .93f;
                       }};
    // Thorns go on before the strand, which then hides their feet: these start 2 from the middle
    // line, and the strand is at least 3.5 thick to each side. The last tip lies at x = 254, just
    // short of the end.
    for (int i = 0; i < 21; ++i) {
        const float x = 7 + float(i) * 12, side = i % 2 ? 1.f : -1.f, y = middle(x);
        canvas.put(polygon({{x - 3, y + side * 2}, {x + 7, y + side * 9.6f}, {x + 3.6f, y + side * 2}}, .4f),
                   skin(.88f, 9, 1.6f, 2, .6f));
    }
    // The strand's distance measures only across it and knows no ends; the box supplies them.
    canvas.put(strand & box(128, 0, 128, 14), skin(.66f, 11, 3.8f, 5, .9f));
    for (int i = 0; i < 15; ++i)
        glow(canvas, ellipse(14 + float(i) * 16, middle(14 + float(i) * 16), 3, 1.1f), .92f);
}

// ---- the runner ------------------------------------------------------------------------------------------

// A pale rim tells runners apart from their pack and their egg.
void pale_rim(Canvas& canvas) {
    // The rim is 2.4 pixels wide at any sampling rate, and never less than one sample.
    const int reach = std::max(1, int(2.4f * canvas.samples_per_pixel));
    std::vector<float> solid(canvas.samples.size());
    for (std::size_t i = 0; i < solid.size(); ++i) solid[i] = canvas.samples[i].alpha;
    // Everything beyond the canvas counts as empty. This keeps the index in range for the probes
    // below, and gives a rim to a shape that touches the border too.
    const auto empty = [&](int x, int y) {
        return x < 0 || y < 0 || x >= canvas.width || y >= canvas.height ||
               solid[std::size_t(y) * std::size_t(canvas.width) + std::size_t(x)] < .5f;
    };
    for (int y = 0; y < canvas.height; ++y)
        for (int x = 0; x < canvas.width; ++x) {
            if (empty(x, y)) continue;
            // About reach / sqrt(2), so the diagonal probes look as far as the straight ones: a
            // reach of 10 gives 7 and 7, a distance of 9.9. With a reach of 1 it rounds down to 0
            // and only the four straight probes count.
            const int slant = reach * 7 / 10;
            if (empty(x - reach, y) || empty(x + reach, y) || empty(x, y - reach) || empty(x, y + reach) ||
                empty(x - slant, y - slant) || empty(x + slant, y - slant) || empty(x - slant, y + slant) ||
                empty(x + slant, y + slant)) {
                // Only colour and glow change. The alpha stays, so the rim lies inside the
                // silhouette and does not make it larger.
                Sample& s = canvas.samples[std::size_t(y) * std::size_t(canvas.width) + std::size_t(x)];
                s.colour = white;
                s.glow = 1;
            }
        }
}

// Faces +x. The skull goes on after jaw and teeth and covers their roots; it ends at x = 10 while
// the jaw goes on to 14.4, which leaves the mouth open in front.
void runner_head(Canvas& canvas, int) {
    canvas.put(ellipse(8, 0, 6.4f, 5.4f), skin(.48f, 8, 3, 4));  // open jaw
    for (const float side : {-1.f, 1.f}) {
        canvas.put(stroke({{2, side * 7}, {9, side * 6.6f}, {14.4f, side * 2.6f}}, 1.9f),
                   skin(.80f, 12, 1.6f, 2));
        for (int i = 0; i < 3; ++i)
            canvas.put(polygon({{7 + float(i) * 2.6f, side * (6 - float(i))},
                                {9 + float(i) * 2.6f, side * (2.4f - float(i) * .4f)},
                                {9.4f + float(i) * 2.4f, side * (5.6f - float(i))}}),
                       {white, 13, .6f, .8f, .3f});
    }
    canvas.put(melt(ellipse(-2, 0, 10, 8.6f), ellipse(4, 0, 6, 6), 4), skin(.74f, 17, 7, 8, 1));
    for (int i = 0; i < 4; ++i)
        canvas.line({-9 + float(i) * 3.6f, -6}, {-10.5f + float(i) * 3.6f, 6}, .55f, 1.1f, .35f);
    for (const float side : {-1.f, 1.f})
        canvas.put(capsule({-7, side * 5}, {-14, side * 8.4f}, 1.8f, .6f), skin(.62f, 13, 1.6f, 2, .6f));
}

// The wrist lies at the given angle and reach from the shoulder. The elbow is set at .52 of the
// reach and turned aside by .5, so the arm stays bent: at 0 degrees and reach 20 the wrist is at
// (20, 0) and the elbow near (9.1, 5) from the shoulder.
void claw_arm(Canvas& canvas, Point shoulder, float degrees, float reach) {
    const float angle = degrees * pi / 180, hand_angle = angle - .35f;
    const Point elbow{shoulder.x + reach * .52f * std::cos(angle + .5f),
                      shoulder.y + reach * .52f * std::sin(angle + .5f)};
    const Point wrist{shoulder.x + reach * std::cos(angle), shoulder.y + reach * std::sin(angle)};
    canvas.put(capsule(shoulder, elbow, 6.4f, 5), skin(.62f, 11, 4, 5));
    canvas.put(capsule(elbow, wrist, 5.2f, 6), skin(.70f, 13, 4, 5));
    // Three claws fan out from a hand that is turned back by .35. Each tip is turned .22 further
    // than its root, which hooks the claws. They end 17 beyond the wrist, so a larger reach also
    // needs room for them.
    for (int i = -1; i <= 1; ++i) {
        const float blade = hand_angle + float(i) * .42f;
        const Point root{wrist.x + 4 * std::cos(blade), wrist.y + 4 * std::sin(blade)};
        const Point tip{wrist.x + 17 * std::cos(blade + .22f), wrist.y + 17 * std::sin(blade + .22f)};
        canvas.put(capsule(root, tip, 2.8f, .5f), skin(.94f, 15, 2, 2.6f, .7f));
    }
}

// Built from the bottom up, with heights rising from 9 for the small arm to 21 for the spine. The
// torso comes after both arms and covers the shoulders. A pain of 0 leaves the wounds out; above
// that it scales them.
void runner_body(Canvas& canvas, float claw_degrees, float reach, float pain) {
    canvas.put(stroke({{0, -14}, {8, -19}, {15, -15}}, 3), skin(.60f, 9, 2.6f, 3));  // the small arm
    canvas.put(capsule({14, -15}, {19, -11}, 1.8f, .6f), skin(.9f, 10, 1.4f, 1.6f, .5f));
    claw_arm(canvas, {1, 14}, claw_degrees, reach);
    canvas.put(melt(ellipse(-2, 0, 9, 17.5f), ellipse(-8, 0, 8, 8), 5), skin(.72f, 17, 7, 7, 1));
    for (int i = 0; i < 4; ++i)  // ribs
        for (const float side : {-1.f, 1.f})
            canvas.put(
                stroke({{-5, side * (3 + float(i) * 3.4f)}, {3, side * (4.4f + float(i) * 3.4f)}}, 1.1f),
                skin(.88f, 18.4f, .9f, 1.2f, .4f));
    for (int i = 0; i < 5; ++i)
        canvas.put(circle(-15 + float(i) * 4.2f, 0, 2.3f), skin(.92f, 21, 1.8f, 2.2f, .6f));  // spine
    if (pain > 0)
        for (const Point& wound : {Point{-3, -9}, Point{1, 6}, Point{-7, 4}})
            canvas.paint(star(wound.x, wound.y, 4.4f * pain, 1.6f * pain, 6, 20), white, {.glow = .8f});
    // Has to come last, because it reads the finished silhouette. A part added after it would
    // cover the rim and have none itself.
    pale_rim(canvas);
}

void runner_torso(Canvas& canvas, int frame) {
    // One entry for each frame, 0 to 3, in all three lists; a further frame needs a further entry
    // in each. Frames 1 and 2 show pain, frame 3 stretches the arm forward.
    constexpr float angles[] = {38, 52, 60, 8}, reaches[] = {17, 15, 14, 21}, pains[] = {0, .8f, 1.2f, 0};
    runner_body(canvas, angles[frame], reaches[frame], pains[frame]);
}

void runner_strike(Canvas& canvas, int frame) {
    const float t = float(frame) / 7;  // drawn back, then through to the other side
    // Draws back from 32 to 42 degrees over frames 0 to 3, then sweeps through about 22 and -14 to
    // -34 at frame 6, where it stays for frame 7. Both halves give 42 at frame 3, so the arm does
    // not jump.
    const float degrees = frame < 4 ? mix(32, 42, smoothstep(0, 3, float(frame)))
                                    : mix(42, -34, smoothstep(3, 6, float(frame)));
    // Squaring t delays the longest reach. With t alone it would come between frames 3 and 4; t *
    // t * pi is closest to pi / 2 at frame 5, in the middle of the sweep, where the reach is 23.
    // It begins and ends at 16.
    runner_body(canvas, degrees, 16 + 7 * std::sin(t * t * pi), 0);
}

void runner_legs(Canvas& canvas, int) {
    for (const float side : {-1.f, 1.f}) {
        // The sign puts one leg 9 forward and the other 9 back.
        const float stride = side * 9;
        canvas.put(stroke({{0, side * 6}, {-9 + stride, side * 13}, {4 + stride, side * 12}}, 3.6f),
                   skin(.60f, 8, 3, 4));
        canvas.put(stroke({{0, side * 6}, {-8 + stride, side * 12.6f}}, 4.4f), skin(.68f, 10, 3.6f, 4.4f));
        for (int i = -1; i <= 1; ++i)
            canvas.put(
                capsule({5 + stride, side * 12}, {12 + stride, side * 12 + float(i) * 3.4f}, 1.8f, .6f),
                skin(.88f, 7, 1.4f, 1.6f, .5f));
    }
    pale_rim(canvas);
}

void slashes(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        float opacity = 0;
        for (int i = 0; i < 3; ++i) {
            // The arcs are centred 14 behind the middle of the canvas. Dividing by 1.05 makes the
            // angle 1 or -1 at the ends of a cut.
            const float radius = std::hypot(x + 14, y), angle = std::atan2(y, x + 14) / 1.05f;
            // The cuts lie at radius 30, 42 and 54. They are widest in front and taper to nothing
            // at both ends; max keeps the width from going negative behind them.
            const float path = 30 + float(i) * 12, width = 4.6f * std::max(0.f, 1 - angle * angle);
            // The test on the width drops the hair-thin ends and keeps the two limits of
            // smoothstep apart, as they would both be 0 at zero width. Taking the maximum keeps
            // the strongest cut rather than adding them up.
            opacity = std::max(opacity,
                               width > .2f ? smoothstep(width, width * .35f, std::fabs(radius - path)) : 0);
        }
        s = {mix(hex(0xB980FF), white, smoothstep(.5f, 1, opacity)), 1, opacity, 0, 1};
    });
}

// ---- slime, fog, eggs ------------------------------------------------------------------------------------

void puddle(Canvas& canvas, int) {
    Shape pool = circle(0, 0, 86);
    // The waves add at most 4.4 + 3 + 2 = 9.4 to 76, which makes 85.4, so the bounds of the circle
    // of 86 still hold. The factors on the angle are whole for the same reason as in the blob.
    pool.distance = [](float x, float y) {
        const float angle = std::atan2(y, x);
        return std::hypot(x, y) - 76 - 4.4f * std::sin(angle * 5 + 1) - 3 * std::sin(angle * 9) -
               2 * std::sin(angle * 14 + 2);
    };
    canvas.put(pool, skin(.56f, 5, 7, 4, 1.6f));
    canvas.paint(grow(pool, -12), grey(.68f), {.soft = 4});
    Random random(9);
    for (int i = 0; i < 26; ++i) {
        // The square root spreads the bubbles evenly over the area; a plain random radius would
        // crowd them in the middle.
        const Point at = on_circle(66 * std::sqrt(random()), random(0, 2 * pi));
        const float radius = random(2, 7.5f);
        // Height, bevel and drop all grow with the radius, so small bubbles lie flatter than large
        // ones.
        canvas.put(circle(at.x, at.y, radius), skin(.78f, 5 + radius * .7f, radius * .9f, radius * .7f, .7f));
        canvas.paint(circle(at.x - radius * .3f, at.y - radius * .35f, radius * .28f), white,
                     {.strength = .9f});
    }
}

void fog(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y) / 62, angle = std::atan2(y, x);
        const float twist = angle + radius * 2.2f;
        // The noise is read at a point on a circle, not at the angle itself, so it has no seam
        // where atan2 jumps. Adding the radius to the angle winds the wisps into a spiral.
        const float wisps = fractal_noise(3 + 2.4f * radius * std::cos(twist) + 4,
                                          3 + 2.4f * radius * std::sin(twist), 12, 4);
        const float arms = .5f + .5f * std::sin(twist * 3);
        // Fades to nothing at radius 62. A base of .25 remains between the wisps; at its strongest
        // the sum is 1.15, which saturate cuts to 1.
        s = {white, 1,
             saturate(smoothstep(1, .35f, radius) *
                      (.25f + .9f * smoothstep(.35f, .68f, wisps) * (.55f + .45f * arms))),
             0, 1};
    });
}

void egg_leaves(Canvas& canvas, int) {
    for (int ring = 0; ring < 2; ++ring)
        for (int i = 0; i < 8; ++i) {
            // The second ring is turned by half a step, so its shorter, higher leaves fall between
            // the long ones below.
            const float angle = (float(i) + float(ring) * .5f) * pi / 4, reach = ring ? 31.f : 39.f;
            const Point left = on_circle(17, angle - .40f), right = on_circle(17, angle + .40f),
                        tip = on_circle(reach, angle);
            canvas.put(polygon({on_circle(10, angle), left, on_circle(reach * .72f, angle - .17f), tip,
                                on_circle(reach * .72f, angle + .17f), right},
                               .8f),
                       skin(ring ? .66f : .50f, ring ? 12 : 8, 4, 5, 1));
            canvas.line(on_circle(15, angle), on_circle(reach - 4, angle), .55f, 1.2f, .35f);
        }
}

void egg(Canvas& canvas, int frame) {
    const float swollen = float(frame) * .4f;
    canvas.put(circle(0, 0, 27.5f + swollen), skin(.68f, 26, 22, 22, 1.2f));
    Random spots(4);
    for (int i = 0; i < 16; ++i) {
        const Point at = on_circle(22 * std::sqrt(spots()), spots(0, 2 * pi));
        canvas.paint(circle(at.x, at.y, spots(1, 2.6f)), grey(.50f), {.strength = .7f});
    }
    canvas.paint(ellipse(-8, -9, 7, 4.4f, -40), white, {.strength = .45f, .soft = 2});
    // The fixed seed and five draws for each crack give crack i the same bends in every frame. Old
    // cracks therefore stay where they are and only grow, while each frame adds two. An extra draw
    // inside the loop that depends on the frame would make them jump.
    Random random(21);
    for (int i = 0; i < frame * 2; ++i) {  // light falls through more and more cracks
        // Steps of 2.4 radians are close to the golden angle, so each new crack falls into a gap
        // between the earlier ones, however many there are.
        const float angle = float(i) * 2.4f + .4f;
        std::vector<Point> crack;
        for (int k = 0; k < 5; ++k)
            crack.push_back(
                on_circle(4 + float(k) * (3.6f + float(frame) * .3f), angle + random(-.22f, .22f)));
        canvas.emboss(stroke(crack, 1.5f), -2, 1, .5f);
        glow(canvas, stroke(crack, .5f + float(frame) * .12f));
    }
}

// ---- pearl -----------------------------------------------------------------------------------------------

void pearl_ball(Canvas& canvas, float radius, int damage) {
    canvas.put(circle(0, 0, radius), skin(.78f, radius, radius * .85f, radius * .7f, 1.4f));
    canvas.paint(circle(0, 0, radius * .72f), grey(.90f), {.soft = radius * .2f});
    canvas.each(circle(0, 0, radius * .86f).bounds, [&](float x, float y, Sample& s) {  // clouds inside
        const float r = std::hypot(x, y) / radius;
        // The bounds are a square, so its corners have to be left out here.
        if (r > .86f) return;
        const float angle = std::atan2(y, x) + r * 3;
        const float cloud =
            fractal_noise(4 + 2.2f * r * std::cos(angle), 4 + 2.2f * r * std::sin(angle), 6, 3);
        // Multiplies the colour already there, so the shading of the ball shows through the
        // clouds. Noise between .44 and .55 changes nothing.
        s.colour = s.colour * (cloud > .55f ? 1.06f : cloud < .44f ? .84f : 1.f);
    });
    canvas.paint(ellipse(-radius * .34f, -radius * .38f, radius * .22f, radius * .13f, -42), white,
                 {.soft = radius * .03f, .glow = .9f});
    canvas.paint(circle(-radius * .08f, -radius * .58f, radius * .05f), white, {.glow = .9f});
    Random random(33);
    for (int i = 0; i < damage * 2; ++i) {
        const float angle = float(i) * 2.4f;
        std::vector<Point> crack{on_circle(radius * .96f, angle)};
        // Cracks run inwards from the rim, deeper with more damage: the last point is at .56 of
        // the radius for damage 1 and .16 for damage 6. At 8 they would meet in the centre, and
        // beyond that the radius turns negative.
        for (int k = 1; k < 5; ++k)
            crack.push_back(on_circle(radius * (.96f - float(k) * (.08f + .02f * float(damage))),
                                      angle + random(-.2f, .2f)));
        canvas.emboss(stroke(crack, radius * .028f), -2.4f, 1, .65f);
    }
}

void shattering(Canvas& canvas, int frame) {
    // The first two frames still show the whole pearl, at damage 5 and 6, so the break follows on
    // from a cracked ball.
    if (frame < 2) {
        pearl_ball(canvas, 31, 5 + frame);
        return;
    }
    const float t = float(frame - 1) / 10;
    // Each shard draws the same number of values in every frame, so it keeps its size, shape and
    // speed while only t moves it. A draw that depends on the frame would make all later shards
    // flicker.
    Random random(7);
    for (int i = 0; i < 22; ++i) {
        const float angle = float(i) * 2.4f, size = random(3, 8) * (1 - t * .75f);
        // Shards start spread evenly over the disc of 31 that the pearl filled, and drift towards
        // 38. The random factor lets some lag behind. They also turn with t and shrink to a
        // quarter of their size at t = 1, which is frame 11.
        const Point at = on_circle(mix(31 * std::sqrt(float(i) / 22), 38, t * random(.6f, 1)), angle);
        std::vector<Point> shard;
        for (int k = 0; k < 4; ++k) {
            const Point corner = on_circle(size * random(.7f, 1.2f), angle + t * 5 + float(k) * pi / 2);
            shard.push_back({at.x + corner.x, at.y + corner.y});
        }
        canvas.put(polygon(shard, .4f), skin(random(.6f, .95f), 10, 2, 2.4f, .7f));
    }
    // The flash shrinks from 23.4 at frame 2 to 13 at frame 6 and is then gone.
    if (frame < 7) canvas.put(star(0, 0, 26 * (1 - t), 10 * (1 - t), 8), {white, 16, 0, 0, 0, 0, 1});
}

void spiral_mist(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y) / 126, twist = std::atan2(y, x) - radius * 5.5f;
        const float arms = std::pow(.5f + .5f * std::sin(twist * 3), 1.6f);
        const float grain =
            fractal_noise(6 + 3 * radius * std::cos(twist), 6 + 3 * radius * std::sin(twist), 5, 3);
        // Two fades make a ring of mist: nothing inside .12 of the radius, about 15 units, and
        // nothing beyond 126.
        s = {white, 1,
             saturate(smoothstep(1, .3f, radius) * smoothstep(.12f, .36f, radius) * arms * (.35f + grain)), 0,
             1};
    });
}

void armour_plate(Canvas& canvas, int frame) {
    // A piece of a ring: the larger of the two distances keeps only what lies inside both the band
    // and the angle. Multiplying the angle by the radius turns it into a length, so the two can be
    // compared. It covers a quarter circle less a narrow gap at each end.
    const Shape arc{{0, -90, 90, 90}, [](float x, float y) {
                        const float radius = std::hypot(x, y), angle = std::fabs(std::atan2(y, x));
                        return std::max(std::fabs(radius - 77) - 10.4f, (angle - pi / 4 + .02f) * radius) -
                               .4f;
                    }};
    canvas.put(arc, skin(frame ? .62f : .76f, 18, 5, 6, 1.3f));
    for (int i = -3; i <= 3; ++i)
        canvas.line(on_circle(68, float(i) * .22f), on_circle(87, float(i) * .22f), .6f, 1.4f, .4f);
    for (int i = -2; i <= 2; ++i) {
        const float angle = float(i) * .29f;
        // Frame 0 is the pale plate with lights; any other frame is the darker one with spikes,
        // which end at 91 and so stand out over the edge near 88.
        if (frame)
            canvas.put(capsule(on_circle(80, angle), on_circle(91, angle), 4.4f, .8f),
                       skin(.94f, 24, 3.4f, 4, .9f));
        else
            glow(canvas, circle(on_circle(77, angle).x, on_circle(77, angle).y, 2.2f));
    }
}

// ---- worm ------------------------------------------------------------------------------------------------

void worm_ring(Canvas& canvas, int) {
    constexpr int spines = 20;
    for (int i = 0; i < spines; ++i) {
        const float angle = float(i) * 2 * pi / spines;
        canvas.put(capsule(on_circle(118, angle), on_circle(i % 2 ? 156.f : 144.f, angle + .07f), 10, 1.5f),
                   skin(.95f, 20, 8, 10, 2));
    }
    canvas.put(circle(0, 0, 128), skin(.44f, 60, 70, 50, 3));
    canvas.paint(rim(circle(0, 0, 122), 4), grey(.95f), {.soft = 3});
    for (int ring = 0; ring < 5; ++ring)
        canvas.emboss(rim(circle(0, 0, 112 - float(ring) * 20), 2.4f), -7, 2.4f, .35f);
    for (int i = 0; i < 32; ++i) {
        // With the golden angle and the square root, the 32 knobs cover the disc evenly. The .5
        // keeps the first one off the exact centre.
        const float angle = float(i) * 2.4f, radius = 110 * std::sqrt((float(i) + .5f) / 32);
        const Point at = on_circle(radius, angle);
        // The height drops from the middle outwards, 62 - 110 * .3 = 29 near the edge, to follow
        // the domed body.
        canvas.put(circle(at.x, at.y, 5.4f), skin(.84f, 62 - radius * .3f, 4.6f, 5, 1.4f));
    }
}

void worm_mouth(Canvas& canvas, int frame) {
    const float turn = float(frame) / 8 * 2 * pi / 14;  // one tooth a loop
    canvas.put(circle(0, 0, 76), skin(.50f, 40, 26, 26, 2));
    for (int i = 0; i < 14; ++i) {
        const float angle = float(i) * 2 * pi / 14 + turn;
        canvas.put(capsule(on_circle(66, angle), on_circle(74, angle), 6, 3), skin(.78f, 42, 4, 5, 1));
    }
    canvas.put(circle(0, 0, 55), {grey(.30f), 26, 6, 4, 2, .6f});
    for (int ring = 0; ring < 3; ++ring)
        for (int i = 0; i < 14; ++i) {
            // Odd rings turn the other way and all rings start half a step apart. Each ring has 14
            // equal teeth, so a turn of one tooth in either direction brings back the first
            // picture.
            const float angle = (float(i) + float(ring) * .5f) * 2 * pi / 14 + turn * (ring % 2 ? -1.f : 1.f);
            // Roots lie at 54, 40 and 26, tips at 39, 27 and 15. Each ring ends about where the
            // next begins, and the last stops short of the throat, whose radius is 12. Further in,
            // the teeth also get lower and darker.
            const float root = 54 - float(ring) * 14, tip = root - 15 + float(ring) * 2;
            canvas.put(
                polygon({on_circle(root, angle - .16f), on_circle(tip, angle), on_circle(root, angle + .16f)},
                        .6f),
                {grey(.97f - float(ring) * .12f), 34 - float(ring) * 5, 3, 4, 1, .7f});
        }
    canvas.put(circle(0, 0, 12), {grey(.08f), 8, 3, 2});
}

void blade_star(Canvas& canvas, int) {
    for (int i = 0; i < 9; ++i) {
        const float angle = float(i) * 2 * pi / 9;
        canvas.put(
            polygon({on_circle(20, angle - .35f), on_circle(54, angle - .10f), on_circle(78, angle + .26f),
                     on_circle(48, angle + .22f), on_circle(20, angle + .35f)},
                    .8f),
            skin(i % 2 ? .94f : .80f, 14 + float(i % 2) * 3, 5, 7, 1.4f));
    }
    canvas.put(circle(0, 0, 26), skin(.60f, 24, 12, 12, 1.6f));
    glow(canvas, rim(circle(0, 0, 14), 2.2f));
}

// ---- crystals --------------------------------------------------------------------------------------------

void crystals(Canvas& canvas, int frame) {
    // The seed depends on the frame, so frames are different crystals and not steps of a movement.
    Random random(frame * 7 + 3);
    for (int ring = 0; ring < 2; ++ring) {
        const int count = ring ? 4 : 7;
        for (int i = 0; i < count; ++i) {
            const float angle = (float(i) + random(-.2f, .2f) + float(ring) * .4f) * 2 * pi / float(count);
            const float reach = (ring ? 19.f : 29.f) * random(.82f, 1), width = ring ? 6.4f : 5.6f;
            const float c = std::cos(angle), s = std::sin(angle);
            // Turns a position along and across the crystal into one on the canvas, so each face
            // can be written as if the crystal pointed along +x.
            const auto at = [&](float along, float across) {
                return Point{along * c - across * s, along * s + across * c};
            };
            const float height = ring ? 24.f : 14.f, value = random(.66f, .80f);
            // Two faces that meet in a ridge.
            canvas.put(polygon({at(0, 0), at(1, -width), at(reach * .72f, -width * .85f), at(reach, 0)}, .3f),
                       {grey(value), height, 0, 0, 1, .3f});
            // The other half, mirrored across the ridge. It shares the edge from (0, 0) to the
            // tip, and its grey is .62 of the first, which makes the pair read as two slopes.
            canvas.put(polygon({at(0, 0), at(reach, 0), at(reach * .72f, width * .85f), at(1, width)}, .3f),
                       {grey(value * .62f), height, 0, 0, 1, .3f});
            canvas.paint(capsule(at(3, -.4f), at(reach - 1.5f, -.2f), .7f), white,
                         {.strength = .95f, .glow = .7f});
        }
    }
    // Covers the place where all the crystals meet, higher than both rings.
    canvas.put(star(0, 0, 6.5f, 4.4f, 5, 10), {grey(.95f), 28, 2, 2, .9f, .8f});
}

void star_of_rays(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y) / 94, angle = std::atan2(y, x);
        // Eight strong rays and five weaker ones, so the star does not look regular. The powers
        // narrow the rays, and whole factors on the angle avoid a seam.
        const float rays = std::pow(.5f + .5f * std::cos(angle * 8), 6.f) +
                           .6f * std::pow(.5f + .5f * std::cos(angle * 5 + 1), 10.f);
        s = {white, 1, saturate(smoothstep(1, 0, radius) * smoothstep(1, .1f, radius) * (.30f + .8f * rays)),
             0, 1};
    });
}

void crystal_dust(Canvas& canvas, int) {
    Random random(5);
    for (int i = 0; i < 130; ++i) {
        // A power of .5 would spread the grains evenly; .8 gathers them towards the middle, where
        // they are also largest: 7 at the centre, 1.2 at the edge, before the random factor.
        const float reach = std::pow(random(), .8f), angle = random(0, 2 * pi);
        const Point at = on_circle(74 * reach, angle);
        const float size = mix(7, 1.2f, reach) * random(.6f, 1.2f);
        canvas.put(star(at.x, at.y, size, size * .5f, 4, random(0, 90)),
                   {grey(random(.6f, 1)), 3, 1, 1, .4f});
    }
}

}  // namespace

static const Family visitors("visitors.cpp", [](Recipes& recipes) {
    // The painter is a plain function pointer, so a lambda given here must not capture anything.
    // Painters that set every sample of the canvas themselves, such as fog and slashes, go with
    // looks::flat.
    const auto add = [&](const char* name, const Look& look, void (*draw)(Canvas&, int)) {
        recipes.paint(name, look, draw);
    };
    add("visitor_blob", looks::grey, blob);
    add("visitor_ram", looks::grey, ram);
    add("visitor_eye", looks::prop, eye);
    add("visitor_spikes", looks::grey, spike_wheel);
    add("visitor_tri", looks::grey, three_cornered);
    add("visitor_charge_shield", looks::flat, charge_shield);
    add("visitor_bolt", looks::grey, bolt);
    add("visitor_vine", looks::grey, vine);
    add("runner_head", looks::grey, runner_head);
    add("runner_torso", looks::grey, runner_torso);
    add("runner_torso_attack", looks::grey, runner_strike);
    add("runner_legs", looks::grey, runner_legs);
    add("claw_slash", looks::flat, slashes);
    add("slime_puddle", looks::grey, puddle);
    add("fog_circle", looks::flat, fog);
    add("egg_shell", looks::grey, egg_leaves);
    add("egg_body", looks::grey, egg);
    // Fixes the radius and passes the frame on as the damage, so frame 0 is the whole pearl.
    add("pearl", looks::grey, [](Canvas& canvas, int frame) { pearl_ball(canvas, 60, frame); });
    add("pearl_shatter", looks::grey, shattering);
    add("pearl_cloud", looks::flat, spiral_mist);
    add("pearl_shield", looks::grey, armour_plate);
    add("worm_segment", looks::grey, worm_ring);
    add("worm_head", looks::grey, worm_mouth);
    add("worm_attack", looks::grey, blade_star);
    add("crystal", looks::grey, crystals);
    add("crystal_glow", looks::flat, star_of_rays);
    add("crystal_splat", looks::grey, crystal_dust);
});
