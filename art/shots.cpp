// What flies when somebody shoots or throws. Glowing things are painted white: the game gives them their
// colour.
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// A streak from end to end, bright in the middle and at the tip.
float streak(float along, float across) {
    // Across runs from -1 to 1 over the width: full up to .15 from the middle line, nothing at the
    // edges.
    const float body = smoothstep(1, .15f, std::fabs(across));
    // Along runs from 0 at the tail to 1 at the tip. The light grows until .55, holds, and drops
    // within the last .07, which makes a long tail and a blunt tip.
    return body * smoothstep(0, .55f, along) * smoothstep(1, .93f, along);
}

void energy_ball(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        // Scaled so that 1 is the rim of the ball, 11.5 from its middle.
        const float radius = std::hypot(x, y) / 11.5f, angle = std::atan2(y, x);
        // Three arms; the radius in the sine winds them into a spiral. The factor of the angle
        // must be a whole number, or a seam would show on the left, where atan2 jumps from pi to
        // -pi.
        const float arms = .5f + .5f * std::sin(angle * 3 + radius * 6);
        // Within .2 of the middle the core is plain white; the arms come in between there and .55.
        const float bright = mix(.62f + .38f * arms, 1, smoothstep(.55f, .2f, radius));
        s = {grey(bright), 1, smoothstep(1, .72f, radius), 0, 1};
    });
}

// A thin front, and what it leaves behind.
void shock_ring(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        // The front ends at 1, which is 63 from the middle.
        const float wave = std::hypot(x, y) / 63;
        const float front = smoothstep(.86f, .94f, wave) * smoothstep(1, .96f, wave);
        // It fades out from .93 to .97, just where the front is at its brightest, so the two don't
        // add up to a bright band.
        const float wake = smoothstep(.3f, .95f, wave) * smoothstep(.97f, .93f, wave);
        // Squared, the wake thins out quickly toward the middle. The cosine adds faint ripples,
        // about 6.6 apart.
        return front + .42f * wake * wake * (.8f + .2f * std::cos(wave * 60));
    });
}

void flying_rocket(Canvas& canvas, int) {
    // The rocket points to the right. Flame first, then fins, then body: each covers the root of
    // the one before.
    canvas.put(ellipse(-14, 0, 6.5f, 2.8f), {hex(0xFF7A1E), 2, 0, 0, 0, 0, 1});
    canvas.put(ellipse(-12, 0, 4.2f, 1.6f), {hex(0xFFF0B0), 3, 0, 0, 0, 0, 1});
    for (const float side : {-1.f, 1.f})
        canvas.put(polygon({{-9, 0}, {-11, side * 5.6f}, {-6, side * 5}, {-2, 0}}, .4f),
                   {hex(0x4A5260), 4, 1, 1, .7f, .4f});
    canvas.put(box(-1, 0, 9, 2.7f, 1), {hex(0xDDE3EA), 7, 2.4f, 2.6f, .8f, .7f});
    canvas.put(polygon({{7, -2.9f}, {13, -2}, {17, 0}, {13, 2}, {7, 2.9f}}, .3f),
               {hex(0xE2483A), 7.4f, 2.2f, 2.6f, .8f, .6f});
    canvas.paint(box(3, 0, .9f, 2.4f), hex(0xE2483A));
}

// Wet grenades are dull: they lie under water.
Colour wet(Colour colour, int frame) {
    // Frame 0 is the dry one. In the others half of the colour gives way to its own grey, the
    // other half to a blue-green, and the whole gets darker.
    return frame == 0 ? colour : mix(grey(luminance(colour)), hex(0x2E5560), .5f) * .8f;
}

void hand_grenade(Canvas& canvas, int frame) {
    canvas.put(circle(-.6f, .4f, 6), {wet(olive, frame), 8, 5, 5, .9f, frame ? 0 : .4f});
    // Each value gives an upright line and a level one, so two values cut the shell into nine
    // fields.
    for (const float at : {-2.4f, 1.4f}) {
        canvas.line({at, -5.6f}, {at, 6}, .5f, 1, .4f);
        canvas.line({-6.4f, at}, {5.2f, at}, .5f, 1, .4f);
    }
    canvas.put(box(4.2f, -4.2f, 2.2f, 1.7f, .6f, -45), {wet(steel, frame), 10, 1, 1.4f, .5f, .6f});
    canvas.put(rim(circle(6, -1.4f, 1.7f), .6f), {wet(hex(0xE9B44A), frame), 10, .5f, .5f});
}

void launched_round(Canvas& canvas, int frame) {
    canvas.put(box(-3.4f, 0, 4.6f, 3.6f, 1), {wet(hex(0xD9A441), frame), 6, 3, 3.4f, .8f, frame ? 0 : .7f});
    // Its corners are almost as round as it is wide, 3.4 of 3.8, which makes the nose; it overlaps
    // the case, so that no gap shows.
    canvas.put(box(2.6f, 0, 5, 3.8f, 3.4f), {wet(olive, frame), 7, 3.4f, 3.6f, .8f, frame ? 0 : .4f});
    canvas.paint(box(1, 0, .8f, 3), wet(hex(0xF4F0E0), frame));
}

void sonic_charge(Canvas& canvas, int frame) {
    canvas.put(box(0, 0, 7.6f, 7.6f, 3), {wet(hex(0x3E4654), frame), 7, 2.4f, 3, .9f, .4f});
    canvas.put(circle(0, 0, 5), {wet(hex(0x20252E), frame), 7.4f, 1, 1, .5f});
    // The last value drops to 0 under water, so there the ring has nothing but its dulled colour.
    canvas.put(rim(circle(0, 0, 3.6f), .7f), {wet(energy, frame), 8, 0, 0, 0, 0, frame ? 0 : .8f});
    canvas.put(circle(0, 0, 1.7f), {wet(steel, frame), 8.4f, 1.4f, 1.4f, .3f, .7f});
    for (const float x : {-6.f, 6.f})
        canvas.paint(circle(x, -6, .9f), wet(hex(0xFF6A4A), frame), {.glow = .7f});
}

}  // namespace

static const Family shots("shots.cpp", [](Recipes& recipes) {
    // Stretched along their flight: painted in texels.
    recipes.paint("bullet_streak", looks::flat, [](Canvas& canvas, int) {
        // Turns 64 by 8 units about the middle into the ranges that streak expects; the calls
        // below do the same for their own sizes.
        canvas.light([](float x, float y) { return streak((x + 32) / 64, y / 4); });
    });
    recipes.paint("bullet_above", looks::flat, [](Canvas& canvas, int) {
        canvas.light([](float x, float y) { return streak((x + 16) / 32, y / 4); });
    });
    recipes.paint("bullet_trail", looks::flat, [](Canvas& canvas, int) {
        canvas.light([](float x, float y) {  // it widens toward the bullet, which covers its end
            // Here x counts from the tail, 0, to the bullet at 128, not from the middle. The width
            // grows from 1 to 3.4 on the way.
            const float way = x / 128, across = std::fabs(y) / (1 + 2.4f * way);
            return way * smoothstep(1, .88f, way) * std::exp(-2.2f * across * across);
        });
    });
    recipes.paint("bullet_pellet", looks::flat, [](Canvas& canvas, int) {
        canvas.light([](float x, float y) { return streak((x + 9) / 18, y / 2.4f) * 1.3f; });
    });
    recipes.paint("bullet_bolt", looks::flat, [](Canvas& canvas, int) {
        canvas.light([](float x, float y) {
            // Unlike a streak it is the same at both ends: full up to 12 from the middle and gone
            // at 17.
            return smoothstep(17, 12, std::fabs(x)) * smoothstep(1.9f, .5f, std::fabs(y));
        });
    });
    recipes.paint("bullet_ball", looks::flat, energy_ball);
    recipes.paint("blaster_ring", looks::flat, shock_ring);
    recipes.paint("rocket", looks::prop, flying_rocket);
    recipes.paint("grenade", looks::prop, hand_grenade);
    recipes.paint("grenade_round", looks::prop, launched_round);
    recipes.paint("grenade_sonic", looks::prop, sonic_charge);
});
