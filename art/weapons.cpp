// Weapons: from above, as people hold them, and from the side: on the ground, in the shop, in the HUD and
// while reloading. The barrel points right. Both views have the same name.
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// A bar along x: barrels, stocks, receivers.
void bar(Canvas& canvas, float from, float to, float y, float half_width, Colour colour, float height,
         float gloss = .5f) {
    // Callers give the two ends, while box takes a centre and half sizes: 4 to 27 becomes centre
    // 15.5 and half length 11.5. Keep from below to, or the half length turns negative.
    canvas.put(box((from + to) / 2, y, (to - from) / 2, half_width, half_width * .5f),
               {colour, height, half_width * .9f, half_width, .5f, gloss});
}

// The first line is at from and the last at from + (count - 1) * step: 6, 1.6 and 3 give lines at
// 6, 7.6 and 9.2. They run evenly to both sides of y = 0, so this suits parts that lie on the
// axis.
void ribs(Canvas& canvas, float from, float step, int count, float half_width) {
    for (int i = 0; i < count; ++i) {
        const float x = from + float(i) * step;
        canvas.line({x, -half_width}, {x, half_width}, .4f, .8f, .4f);
    }
}

// ---- in the hand: 0, 0 is 22 px before the body, the hands are at 5 to 9 ----------------------------------

void pistol(Canvas& canvas, int) {
    bar(canvas, 3, 11, 1.4f, 2.6f, black, 4, .1f);
    bar(canvas, 4, 27, 0, 2.9f, dark_steel, 7);
    bar(canvas, 20, 29, 0, 1.6f, black, 6);
    canvas.paint(box(15, 0, 2.8f, 1.2f, .4f), chrome, {.strength = .85f});
    ribs(canvas, 6, 1.6f, 3, 2.2f);
}

void revolver(Canvas& canvas, int) {
    bar(canvas, 1, 11, 1.2f, 2.8f, wood, 4, .2f);
    bar(canvas, 8, 33, 0, 2.1f, chrome, 7, .8f);
    canvas.put(box(13, 0, 4.4f, 4, 1.4f), {hex(0x9AA4B0), 8, 1.8f, 2, .5f, .8f});
    // Three lines at y -2.1, 0 and 2.1. They end at 9.6 and 16.4, inside the box that runs from
    // 8.6 to 17.4.
    for (int i = -1; i <= 1; ++i)
        canvas.line({9.6f, float(i) * 2.1f}, {16.4f, float(i) * 2.1f}, .4f, .9f, .45f);
    canvas.put(box(31.5f, 0, 1, .9f), {black, 8});
}

void silenced(Canvas& canvas, int) {
    // The whole pistol is drawn first, so a change to it shows here as well. The 0 is a frame that
    // pistol ignores.
    pistol(canvas, 0);
    // Starts at 27 although the pistol's barrel ends at 29: the overlap leaves no gap at the
    // joint.
    bar(canvas, 27, 44, 0, 2.7f, black, 7.4f, .35f);
    canvas.line({30, -2.6f}, {30, 2.6f}, .4f, .8f, .5f);
    canvas.line({41, -2.6f}, {41, 2.6f}, .4f, .8f, .5f);
}

void uzi(Canvas& canvas, int) {
    bar(canvas, -6, 5, 0, 1.2f, black, 4);
    bar(canvas, 4, 25, 0, 3.7f, dark_steel, 7);
    bar(canvas, 24, 32, 0, 1.5f, black, 6);
    // Covers y 1.2 to 8.8. It begins within the body, whose edge is at 3.7, so about 5 px stand
    // out to one side.
    canvas.put(box(14, 5, 2, 3.8f, .6f), {hex(0x6A7380), 5, 1, 1, .5f, .3f});
    canvas.paint(box(15, 0, 5.4f, .9f), black);
    canvas.put(circle(8.5f, 0, 1.4f), {chrome, 8, 1, 1, 0, .6f});
}

// The main bars follow each other from stock to muzzle and overlap by 1 px: -13 to 1, 0 to 22, 21
// to 38, 37 to 50. When one end moves, move its neighbour too, or the rounded corners open a gap.
void assault(Canvas& canvas, int) {
    bar(canvas, -13, 1, 0, 3, black, 5, .1f);
    bar(canvas, 0, 22, 0, 3.4f, dark_steel, 7);
    bar(canvas, 21, 38, 0, 2.8f, hex(0x343B46), 6.5f, .2f);
    bar(canvas, 37, 50, 0, 1.3f, black, 6);
    canvas.put(box(15, 5.4f, 2.4f, 3.6f, .7f, -12), {hex(0x6A7380), 4.6f, 1, 1, .5f, .3f});
    bar(canvas, 6, 17, 0, 1.7f, black, 9.2f, .8f);
    canvas.paint(circle(16, 0, 1.1f), energy, {.glow = .6f});
    ribs(canvas, 25, 3.2f, 4, 2.5f);
    bar(canvas, 47, 51, 0, 1.9f, dark_steel, 6.6f);
}

void repeater(Canvas& canvas, int) {
    bar(canvas, -13, 1, 0, 3.4f, hex(0x59626E), 5, .3f);
    bar(canvas, 0, 28, 0, 4.6f, hex(0xDDE3EA), 8, .6f);
    canvas.put(box(14, 0, 7, 2.3f, 1), {energy, 8.4f, 1, 1, .5f, 0, .8f});
    canvas.paint(box(14, 0, 5.6f, .8f, .4f), white, {.glow = .9f});
    // Two bars whose near edges are 1.1 from the axis, which leaves a slit of 2.2 px. The wider
    // bar after them reaches 4.2 to each side and so spans both, whose outer edges are at 4.1.
    for (const float side : {-1.f, 1.f}) bar(canvas, 26, 48, side * 2.6f, 1.5f, hex(0x59626E), 7, .6f);
    bar(canvas, 40, 50, 0, 4.2f, hex(0x3B424D), 7.6f, .5f);
}

void ak(Canvas& canvas, int) {
    bar(canvas, -13, 2, .2f, 3.1f, wood, 5, .25f);
    bar(canvas, 1, 22, 0, 3.2f, dark_steel, 7);
    bar(canvas, 21, 35, 0, 3, wood, 6.5f, .2f);
    bar(canvas, 34, 51, 0, 1.3f, black, 6);
    // The upper corners at y 2 lie inside the receiver, which reaches 3.2, so the piece seems to
    // come out from under it.
    canvas.put(polygon({{13, 2}, {18, 2}, {23, 9}, {18.6f, 11}}), {hex(0x5A626E), 4.6f, 1, 1, .5f, .3f});
    canvas.put(box(46, 0, 1.1f, 2, .4f), {dark_steel, 7});
    canvas.line({4, 0}, {20, 0}, .35f, .6f, .35f);
}

void sniper(Canvas& canvas, int) {
    bar(canvas, -18, 1, 0, 3.1f, olive, 5, .1f);
    bar(canvas, 0, 24, 0, 2.9f, olive * .9f, 6.6f, .2f);
    bar(canvas, 23, 58, 0, 1.4f, black, 6.4f);
    bar(canvas, 57, 63, 0, 2.2f, dark_steel, 6.8f);
    bar(canvas, 2, 21, 0, 2.3f, black, 10, .8f);
    canvas.put(circle(21, 0, 2.9f), {hex(0x2A2F38), 10.4f, 1, 1, .4f, .6f});
    // Set .4 px ahead of the ring's centre, so the ring looks thicker behind the lens than before
    // it.
    canvas.paint(circle(21.4f, 0, 1.7f), energy, {.glow = .6f});
}

void blaster(Canvas& canvas, int) {
    bar(canvas, -9, 4, 0, 3.2f, hex(0x59626E), 5, .4f);
    canvas.put(ellipse(14, 0, 13, 6.4f), {hex(0xF2F4F0), 9, 5, 5, .7f, .7f});
    canvas.put(ellipse(11, 0, 6, 3), {hex(0xFF8A2A), 10, 2, 2, .5f, .5f});
    bar(canvas, 25, 33, 0, 2.4f, hex(0x59626E), 8, .6f);
    // The narrow end is 2.4 to each side, the same as the bar it grows from, and the wide end 7.6.
    // The glowing rim sits on the wide end at x 41, so the two have to move together.
    canvas.put(polygon({{32, -2.4f}, {41, -7.6f}, {41, 7.6f}, {32, 2.4f}}, .8f),
               {hex(0x3E4654), 8.5f, 1, 1.4f, .6f, .6f});
    canvas.put(rim(ellipse(41, 0, 1.4f, 6.6f), .8f), {energy, 9, 0, 0, 0, 0, .8f});
}

void sawedoff(Canvas& canvas, int) {
    bar(canvas, -5, 10, .6f, 3.1f, wood, 5, .25f);
    // At 1.8 from the axis with a half width of 1.9, each barrel passes the middle by .1 px, so no
    // slit is left between them.
    for (const float side : {-1.f, 1.f}) bar(canvas, 9, 36, side * 1.8f, 1.9f, hex(0x6A7380), 7, .8f);
    bar(canvas, 18, 27, 0, 3.8f, wood * .92f, 6.2f, .2f);
    // With radius 1 around x 35 the dark bores end at 36, exactly where the barrels do.
    for (const float side : {-1.f, 1.f}) canvas.paint(circle(35, side * 1.8f, 1), black);
    bar(canvas, 8, 12, 0, 3.6f, chrome * .8f, 7.4f, .6f);
}

void tactical_shotgun(Canvas& canvas, int) {
    bar(canvas, -13, 3, 0, 3, black, 5, .1f);
    bar(canvas, 2, 20, 0, 3.3f, hex(0x3B424D), 7, .5f);
    bar(canvas, 19, 45, 0, 1.7f, dark_steel, 7, .6f);
    bar(canvas, 24, 35, 0, 3.2f, black, 6.4f, .2f);
    ribs(canvas, 26, 2.4f, 4, 2.8f);
    // The shells are 2.6 px long and 3.6 apart, so 1 px stays free between them. They cover y -4.9
    // to -1.9 and thus straddle the receiver's edge at -3.3.
    for (int i = 0; i < 4; ++i)
        canvas.put(box(5 + float(i) * 3.6f, -3.4f, 1.3f, 1.5f, .4f), {hex(0xD8402F), 8, .8f, .8f, .25f});
}

void grenade_launcher(Canvas& canvas, int) {
    bar(canvas, -13, 4, 0, 3.1f, wood, 5, .2f);
    bar(canvas, 3, 20, 0, 3, dark_steel, 7);
    canvas.put(circle(16, 0, 7.6f), {olive, 9, 2, 2.4f, .6f, .3f});
    // Six chambers, 60 degrees apart. Their centres are 4.6 from the drum's centre and so also 4.6
    // from each other: with radius 1.7 they stay 1.2 apart and reach 6.3, inside the drum's 7.6.
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * pi / 3;
        canvas.paint(circle(16 + 4.6f * std::cos(angle), 4.6f * std::sin(angle), 1.7f), hex(0x2A3020));
    }
    bar(canvas, 23, 41, 0, 3.6f, dark_steel, 7.6f, .6f);
    canvas.put(rim(circle(41, 0, 2.6f), 1), {black, 8});
}

// x, y is the middle of the rear edge, and the head extends 15 * size forward from there: at x 31
// and size 1.05 the tip is at 46.75. The band moves with the size, but its thickness does not
// change.
void rocket_head(Canvas& canvas, float x, float y, float size) {
    canvas.put(polygon({{x, y - 3.6f * size},
                        {x + 6 * size, y - 4.6f * size},
                        {x + 15 * size, y},
                        {x + 6 * size, y + 4.6f * size},
                        {x, y + 3.6f * size}}),
               {hex(0xD0502E), 11, 4 * size, 4 * size, .6f, .4f});
    canvas.paint(box(x + 4 * size, y, .9f, 4.6f * size), hex(0xF4D35E));
}

// Of the painters for held weapons this is the one that reads its frame. held passes the frame
// through, so the tube is empty while the recoil frames 3, 2 and 1 show.
void rocket_launcher(Canvas& canvas, int frame) {
    bar(canvas, -44, 31, 0, 4, hex(0x66775A), 8, .3f);
    canvas.put(polygon({{-40, -3.6f}, {-47, -6.6f}, {-47, 6.6f}, {-40, 3.6f}}),
               {dark_steel, 8, 1, 1.4f, .6f, .3f});
    bar(canvas, -14, 0, 0, 4.7f, wood, 8.7f, .2f);
    bar(canvas, 4, 10, 5, 1.7f, black, 6);
    if (frame == 0) rocket_head(canvas, 31, 0, 1.05f);  // gone until the next one is in
}

void rocket_battery(Canvas& canvas, int) {
    canvas.put(box(-4, 0, 42, 14, 3), {hex(0x5B6B46), 6, 2, 3, .8f, .2f});
    for (int i = 0; i < 4; ++i) {
        // Subtracting 1.5 centres the four tubes on the axis: y is -10.05, -3.35, 3.35 and 10.05.
        // Each is 6 px wide, so .7 px stays free between them, and the outer edges at 13.05 stay
        // within the box's 14.
        const float y = (float(i) - 1.5f) * 6.7f;
        bar(canvas, -42, 36, y, 3, hex(0x7C8C5E), 9, .4f);
        rocket_head(canvas, 35, y, .66f);
    }
    for (const float x : {-30.f, -4.f, 22.f})
        canvas.put(box(x, 0, 1.8f, 14.4f, 1), {hex(0x39402C), 11, 1, 1, .4f});
}

// Light that bursts from the muzzle in rays: the longest one ahead, short ones to the sides. It is largest in
// frame 3.
void flash(Canvas& canvas, int strength) {
    // The frame number serves as strength, so size is 1/3, 2/3 or 1. Frame 0 has to stay empty:
    // size would be 0, and the light below divides by it.
    const float size = float(strength) / 3;
    if (strength > 0)
        canvas.light([size, strength](float x, float y) {
            // The soft glow under the rays. The factor .35 on x stretches it along the barrel: at
            // full size it falls to about a third some 6 px to the side, but only after 10 px
            // ahead.
            float light = std::exp(-(x * x * .35f + y * y) / (38 * size * size));
            const auto ray = [&](float degrees, float length, float width) {
                // The turn of 3 degrees for each step of strength makes the burst rotate as it
                // shrinks: the first ray points to 9, then 6, then 3 degrees. along is the share
                // of the ray's length that the point has covered.
                const float angle = (degrees + float(strength) * 3) * pi / 180, c = std::cos(angle),
                            s = std::sin(angle), along = (x * c + y * s) / (length * size);
                // Leaves just this ray; the light found so far stays. It also guards the next
                // lines: at along 1 half would be 0 and divide by zero, and beyond 1 pow would get
                // a negative base.
                if (along <= 0 || along >= 1) return;
                // A ray starts at .35 of its width, swells over roughly the first fifth of its
                // length and then tapers to a point.
                const float half = width * size * std::pow(1 - along, .8f) * std::min(1.f, .35f + 3 * along);
                // Full light over the inner third of the half width, then a fade to 0 at the edge.
                // Taking the maximum instead of the sum keeps the middle, where the rays meet,
                // from adding up.
                light = std::max(light, saturate(1.5f - 1.5f * std::fabs(y * c - x * s) / half));
            };
            ray(0, 60, 7);
            ray(-19, 40, 5);
            ray(15, 44, 5);
            ray(58, 21, 4.4f);
            ray(-62, 19, 4.4f);
            return light;
        });
}

// After a shot frame 3 shows, then 2, 1 and 0: the weapon jumps back.
void held(Recipes& recipes, const std::string& weapon, void (*paint)(Canvas&, int)) {
    // The captures are copies, so the recipe holds no reference to this call's arguments. The
    // origin has to move before paint runs, as the painters draw relative to it: frame 3 sits 3.9
    // px back, frame 2 2.6, frame 1 1.3 and frame 0 at rest.
    recipes.paint("wep_held_" + weapon, looks::person, [=](Canvas& canvas, int frame) {
        const float recoil = float(frame) * 1.3f;
        canvas.origin_x -= recoil;
        paint(canvas, frame);
    });
}

// ---- from the side ----------------------------------------------------------------------------------------

void part(Canvas& canvas, const Shape& shape, Colour colour, float height = 6, float gloss = .4f) {
    // The edge values are the same for each part drawn this way, which gives the side views one
    // look. Details that need other edges call canvas.put themselves.
    canvas.put(shape, {colour, height, 2, 2, .9f, gloss});
}

// x, y is the upper end. The extra 1 in the half length adds a pixel at both ends: y 0 and length
// 10 reach from -1 to 11 before the lean, so the top is tucked into the body above.
void grip(Canvas& canvas, float x, float y, float length, Colour colour, float lean = 14) {
    part(canvas, box(x, y + length / 2, 2.6f, length / 2 + 1, 1.2f, lean), colour, 4, .1f);
}

void guard(Canvas& canvas, float x, float y) {
    canvas.put(rim(ellipse(x, y, 3, 2.6f), .7f), {black, 3, .6f, .6f});
}

// The counterpart of ribs for the side views, where parts are seldom centred on y = 0, so the
// middle height is passed in. Four slots from -12 with step 1.8 end at -6.6.
void slots(Canvas& canvas, float x, float y, int count, float step, float half_height) {
    for (int i = 0; i < count; ++i)
        canvas.line({x + float(i) * step, y - half_height}, {x + float(i) * step, y + half_height}, .45f, .8f,
                    .5f);
}

// From here on y grows downwards: grips hang at positive y, and slides, barrels and sights lie at
// negative y. These painters share their names with the ones above and differ by having no frame.
void pistol(Canvas& canvas) {
    grip(canvas, -10, 0, 10, black);
    guard(canvas, -4, 2.6f);
    part(canvas, box(1, 0, 12, 2.2f, .8f), dark_steel, 5);
    part(canvas, box(1, -4.4f, 15, 3.4f, 1.2f), steel, 7, .7f);
    slots(canvas, -12, -4.4f, 4, 1.8f, 2.2f);
    canvas.paint(box(5, -5, 3.4f, 1.1f, .5f), black);
    canvas.put(box(14.4f, -8, 1, .8f), {black, 7});
}

void revolver(Canvas& canvas) {
    part(canvas, polygon({{-16, 9}, {-10, 10}, {-5, -2}, {-11, -4}}, 1.4f), wood, 5, .3f);
    guard(canvas, -3.4f, 2.6f);
    part(canvas, box(8, -4.6f, 11, 2, .8f), steel, 6, .8f);
    part(canvas, box(7, -1.4f, 8, 1.2f, .6f), dark_steel, 5);
    part(canvas, box(-2, -3, 5.6f, 4.4f, 1.6f), steel * .92f, 8, .8f);
    // The grooves lie at y -5.3, -3 and -.7, evenly around -3, the middle of the cylinder they are
    // drawn on. If the cylinder moves, this -3 has to move too.
    for (int i = -1; i <= 1; ++i)
        canvas.line({-6, -3 + float(i) * 2.3f}, {2, -3 + float(i) * 2.3f}, .5f, .9f, .45f);
    part(canvas, polygon({{-10, -6}, {-12, -9.5f}, {-8, -7}}, .6f), black, 6);
    canvas.put(box(17.6f, -7.2f, 1, .9f), {black, 7});
}

void silenced(Canvas& canvas) {
    grip(canvas, -14, 0, 8, black);
    guard(canvas, -8.4f, 2);
    part(canvas, box(-7, -3.4f, 12, 3, 1.2f), dark_steel, 7, .6f);
    slots(canvas, -17, -3.4f, 3, 1.8f, 2);
    part(canvas, box(12.4f, -3.4f, 9, 3.2f, 1.4f), black * 1.3f, 8, .5f);
    // Two slots with a step of 12 make rings at x 6 and 18, near the ends of the tube, which runs
    // from 3.4 to 21.4.
    slots(canvas, 6, -3.4f, 2, 12, 2.6f);
    canvas.paint(box(12, -4.4f, 6, .7f, .4f), steel, {.strength = .6f});
}

void uzi(Canvas& canvas) {
    // Reaches from y -.4 to 11.6. The body's lower edge is at 1.2, so the top is inside it and no
    // gap shows.
    part(canvas, box(-4, 5.6f, 2.4f, 6, 1), black * 1.25f, 4, .1f);
    part(canvas, box(-16, -2, 3, 1.3f, .6f), black, 4);
    part(canvas, box(-1, -3, 13.4f, 4.2f, 1.4f), dark_steel, 7, .5f);
    part(canvas, box(14.6f, -2.6f, 3.6f, 1.4f, .6f), black * 1.3f, 6);
    guard(canvas, 1.6f, 2.8f);
    canvas.paint(box(2, -3.4f, 6, 1.1f, .5f), black);
    part(canvas, box(-3, -7.4f, 2, 1.2f, .5f), steel, 8, .7f);
    slots(canvas, -12, -3, 3, 1.8f, 2.6f);
}

void assault(Canvas& canvas) {
    part(canvas, polygon({{-26, -4}, {-14, -3}, {-14, 2}, {-26, 6}}, 1.2f), black * 1.2f, 5, .2f);
    grip(canvas, -8, 1, 6.4f, black);
    // Before its turn it covers y .4 to 9.6. The body ends at 1.8, which leaves some overlap for
    // the slanted upper edge.
    part(canvas, box(1, 5, 2.6f, 4.6f, .8f, -10), dark_steel * 1.15f, 4);
    part(canvas, box(-3, -1.4f, 12.4f, 3.2f, 1), dark_steel, 7, .5f);
    part(canvas, box(14.6f, -1.6f, 7, 2.6f, .9f), black * 1.25f, 6.4f, .2f);
    slots(canvas, 9.6f, -1.6f, 4, 2.8f, 1.8f);
    part(canvas, box(24, -2, 3.6f, 1, .4f), steel, 6, .7f);
    part(canvas, box(-3, -6, 6, 1.7f, .8f), black * 1.3f, 8, .8f);
    canvas.paint(circle(2.6f, -6, 1), energy, {.glow = .8f});
}

void repeater(Canvas& canvas) {
    part(canvas, polygon({{-26, -4}, {-13, -6}, {-13, 4}, {-26, 6}}, 1.2f), dark_steel, 5, .4f);
    grip(canvas, -9, 3, 6, black);
    part(canvas, box(-1, -1, 14, 5.4f, 2), hex(0xE9EDF2), 8, .8f);
    canvas.put(box(-1, -1, 8, 2.4f, 1.2f), {energy, 8.5f, 1, 1, .7f, 0, .85f});
    canvas.paint(box(-1, -1.6f, 6, .7f, .4f), white, {.glow = .9f});
    for (const float y : {-3.4f, 1.6f}) part(canvas, box(17, y, 7, 1.5f, .6f), steel, 7, .7f);
    // Spans y -6 to 4 and so ties together both barrels, whose outer edges are at -4.9 and 3.1.
    part(canvas, box(24.4f, -1, 2.2f, 5, 1), dark_steel, 8, .6f);
}

void ak(Canvas& canvas) {
    part(canvas, polygon({{-26, -2}, {-13, -4}, {-12, 1}, {-25, 6}}, 1.2f), wood, 5, .3f);
    grip(canvas, -7.4f, 1, 6, wood * .8f);
    part(canvas, polygon({{0, 1}, {5.4f, 1}, {10, 7.4f}, {6, 9.4f}}, 1), dark_steel * 1.15f, 4);
    part(canvas, box(-2, -2, 11.4f, 3, 1), dark_steel, 7, .5f);
    part(canvas, box(13, -2, 6, 2.5f, 1), wood, 6.4f, .3f);
    part(canvas, box(22.6f, -2.4f, 5, 1, .4f), black * 1.4f, 6, .5f);
    part(canvas, box(22, -5, .9f, 1.8f, .4f), black * 1.4f, 6);
    canvas.line({-11, -2}, {7, -2}, .4f, .7f, .35f);
}

void sniper(Canvas& canvas) {
    part(canvas, polygon({{-26, -1}, {-12, -2}, {-10, 3}, {-25, 6}}, 1), olive, 5, .2f);
    grip(canvas, -9, 2, 3.4f, olive * .8f);
    part(canvas, box(-2, .4f, 11, 2.2f, .8f), olive, 6.6f, .2f);
    part(canvas, box(16.6f, -.4f, 9, .9f, .4f), black * 1.5f, 6, .6f);
    // Covers x 23.3 to 26.7 and so hides the barrel's end at 25.6. Both are centred on y -.4 and
    // need to stay so.
    part(canvas, box(25, -.4f, 1.7f, 1.7f, .6f), steel, 7, .7f);
    part(canvas, box(-3, -4.6f, 7, 1.6f, .8f), black * 1.35f, 8, .8f);
    part(canvas, box(5, -4.6f, 2, 2.2f, .8f), dark_steel, 8.4f, .7f);
    canvas.paint(box(6.2f, -4.6f, .7f, 1.3f, .3f), energy, {.glow = .8f});
    canvas.put(capsule({9, 2}, {6, 6.6f}, .8f), {black * 1.4f, 4, .6f, .6f, .3f});
}

void blaster(Canvas& canvas) {
    grip(canvas, -12, 3, 8, dark_steel);
    part(canvas, ellipse(-3, -2, 16, 7.4f), hex(0xF4F6F2), 9, .8f);
    part(canvas, ellipse(-6, -3, 6, 3), hex(0xFF8A2A), 10, .6f);
    // Lamps at x 2.4, 5.8 and 9.2. The first begins at 1.25, just past the orange ellipse, which
    // ends at 0, and the last ends at 10.35, within the body's 13.
    for (int i = 0; i < 3; ++i)
        canvas.paint(circle(2.4f + float(i) * 3.4f, -2, 1.15f), energy, {.glow = .8f});
    part(canvas, box(14, -2, 3.4f, 2.8f, 1), dark_steel, 8, .6f);
    // Both ends of the horn are centred on y -2, the axis of the body: -5 to 1 at the back, -11 to
    // 7 in front. The glowing rim uses the same axis and sits at the front edge, x 24.
    part(canvas, polygon({{16, -5}, {24, -11}, {24, 7}, {16, 1}}, 1), dark_steel * 1.2f, 8.6f, .7f);
    canvas.put(rim(ellipse(24, -2, 1.2f, 8), .8f), {energy, 9, 0, 0, 0, 0, .85f});
}

void sawedoff(Canvas& canvas) {
    part(canvas, polygon({{-21, 4}, {-17, 7.6f}, {-6, 1}, {-8, -4}}, 1.4f), wood, 5, .3f);
    guard(canvas, -4, 2.8f);
    // The barrels overlap by .4 px, the upper one ending at -2.2 and the lower one starting at
    // -2.6. The test y < -2 picks out the upper one; the lower gets .8 of the brightness, so that
    // the two can be told apart.
    for (const float y : {-4.f, -.8f})
        part(canvas, box(8, y, 12.6f, 1.8f, .6f), steel * (y < -2 ? 1 : .8f), 7, .8f);
    part(canvas, box(5, .8f, 6, 2.2f, 1), wood, 7.4f, .3f);
    part(canvas, box(-6, -2.2f, 3, 3.4f, 1), dark_steel, 8, .6f);
    part(canvas, polygon({{-9, -5}, {-11, -7.4f}, {-7, -6}}, .4f), black, 6);
}

void tactical_shotgun(Canvas& canvas) {
    part(canvas, polygon({{-26, -2}, {-13, -3}, {-12, 1.4f}, {-25, 5}}, 1.2f), black * 1.2f, 5, .2f);
    grip(canvas, -8, 1, 5, black);
    part(canvas, box(-3, -1.6f, 10, 3, 1), dark_steel, 7, .5f);
    part(canvas, box(16, -3, 10.6f, 1.4f, .5f), steel, 6.6f, .8f);
    part(canvas, box(14, .2f, 7.4f, 1.9f, .9f), black * 1.25f, 7.4f, .2f);
    slots(canvas, 9, .2f, 5, 2.4f, 1.3f);
    // Shells at x -8.4, -5.4, -2.4 and .6, with 1 px between them. They stay inside the receiver,
    // which runs from -13 to 7.
    for (int i = 0; i < 4; ++i)
        canvas.put(box(-8.4f + float(i) * 3, -1.8f, 1, 1.9f, .4f), {hex(0xE2483A), 8.4f, .8f, .8f, .35f});
}

void grenade_launcher(Canvas& canvas) {
    part(canvas, polygon({{-24, -3}, {-12, -4}, {-11, 1}, {-23, 6}}, 1.2f), wood, 5, .3f);
    grip(canvas, -8, 2, 7, black);
    part(canvas, box(14, -3.6f, 9.4f, 3.2f, 1), dark_steel, 7, .6f);
    part(canvas, box(23.2f, -3.6f, 1.6f, 4, .8f), steel, 7.6f, .7f);
    part(canvas, circle(0, 0, 8.4f), olive, 9, .4f);
    // The .4 radians turn the ring by about 23 degrees, so no chamber lies exactly level with the
    // axis. They reach 6.8 from the centre, inside the drum's 8.4. The drum is at 0, 0, so the
    // chambers need no offset; if it moves, they need one.
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * pi / 3 + .4f;
        canvas.put(circle(4.9f * std::cos(angle), 4.9f * std::sin(angle), 1.9f),
                   {hex(0x3A4226), 8, .6f, -.6f, .3f});
    }
    canvas.put(circle(0, 0, 1.4f), {steel, 10, 1, 1, .3f, .8f});
    part(canvas, box(-6, -8, 3, 1.3f, .5f), black * 1.3f, 9);
}

// Placed like rocket_head, by the middle of its rear edge, but shorter: 11 px at size 1 instead of
// 15. Its band too keeps one thickness at each size.
void warhead(Canvas& canvas, float x, float y, float size) {
    part(canvas,
         polygon({{x, y - 3 * size},
                  {x + 4 * size, y - 4.2f * size},
                  {x + 11 * size, y},
                  {x + 4 * size, y + 4.2f * size},
                  {x, y + 3 * size}},
                 .4f),
         hex(0xD8502E), 9, .5f);
    canvas.paint(box(x + 3 * size, y, .8f, 4 * size), hex(0xF4D35E));
}

void rocket_launcher(Canvas& canvas) {
    grip(canvas, 1, 2, 5.6f, black, 8);
    grip(canvas, -7, 2, 4.6f, wood * .8f, 8);
    // A side painter gets no frame, so this view is always loaded. The rear edge at 15 lies just
    // inside the tube, which ends at 15.4.
    warhead(canvas, 15, -1.6f, 1);
    part(canvas, polygon({{-20, -4.4f}, {-26, -7}, {-26, 4}, {-20, 1.2f}}, .6f), dark_steel, 6, .5f);
    part(canvas, box(-3, -1.6f, 18.4f, 3, 1), olive, 7.4f, .4f);
    part(canvas, box(-5, -1.6f, 6, 3.6f, 1), wood, 8, .3f);
    part(canvas, box(5, -6.4f, 2.4f, 1.7f, .6f), black * 1.4f, 8, .7f);
}

void rocket_battery(Canvas& canvas) {
    grip(canvas, 0, 9, 5, black, 8);
    for (int i = 0; i < 4; ++i) {
        // Tubes at y -10.6, -4.2, 2.2 and 8.6, 5.4 px thick with 1 px between them. Their middle
        // is -1, which is where the straps below are centred; the straps reach from -14 to 12 and
        // so pass the outer tubes by .7 on both sides.
        const float y = -10.6f + float(i) * 6.4f;
        warhead(canvas, 17, y, .72f);
        // Odd tubes are darker than even ones, which keeps neighbours apart. The tube ends at x
        // 17, where its warhead begins.
        part(canvas, box(-4, y, 21, 2.7f, .8f), olive * (i % 2 ? .9f : 1.05f), 7, .4f);
    }
    for (const float x : {-20.f, -3.f, 13.f}) part(canvas, box(x, -1, 1.7f, 13, .8f), dark_steel, 9, .5f);
}

}  // namespace

// The painters above are reached through this object: its function receives the recipe book and
// enters each picture by name. It stands outside the unnamed namespace, so static is what keeps it
// local to the file.
static const Family weapons("weapons.cpp", [](Recipes& recipes) {
    // flash takes the frame as its strength, so frame 0 of this recipe is empty and frame 3 the
    // brightest.
    recipes.paint("wep_flash", looks::flat, flash);
    recipes.paint("fx_case", looks::prop, [](Canvas& canvas, int) {
        canvas.put(box(0, 0, 3.4f, 1.5f, .5f), {hex(0xF0B840), 3, 1.2f, 1.6f, .4f, .9f});
        canvas.paint(box(-2.9f, 0, .5f, 1.5f), hex(0x8A5A20));
    });
    // One row for each weapon. The names become the ends of the recipe names, so they need not
    // match the functions: rocket_launcher is entered as rpg.
    struct {
        const char* name;
        // The types of these two members choose between the functions of the same name: the one
        // with an int fills held, the one without fills from_side. A new weapon needs both
        // versions and a row.
        void (*held)(Canvas&, int);
        void (*from_side)(Canvas&);
    } const all[] = {{"pistol", pistol, pistol},
                     {"revolver", revolver, revolver},
                     {"silenced", silenced, silenced},
                     {"uzi", uzi, uzi},
                     {"assault", assault, assault},
                     {"repeater", repeater, repeater},
                     {"ak", ak, ak},
                     {"sniper", sniper, sniper},
                     {"blaster", blaster, blaster},
                     {"sawedoff", sawedoff, sawedoff},
                     {"tacshotgun", tactical_shotgun, tactical_shotgun},
                     {"grenlauncher", grenade_launcher, grenade_launcher},
                     {"rpg", rocket_launcher, rocket_launcher},
                     {"multirpg", rocket_battery, rocket_battery}};
    for (const auto& weapon : all) {
        held(recipes, weapon.name, weapon.held);
        // The pointer is copied into the lambda, because the table ends with this function and a
        // reference to weapon would dangle. The wrapper also takes the frame and drops it.
        recipes.paint(std::string("wep_pickup_") + weapon.name, looks::prop,
                      [paint = weapon.from_side](Canvas& canvas, int) { paint(canvas); });
    }
});
