// What stands in streets: lamps, signals, hydrants, crates, pumps, tanks, hoops.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Paints street furniture from above, mostly with frame 0 whole and later frames damaged or worn.
// Painters deal with the special frames first and return, so what follows is the whole object;
// crates also use frames for the prints that lie on their lids. Parts are put from the ground up,
// and later ones hide the ends of earlier ones. The Family at the end registers each painter under
// its name with a look that suits its colours.
const Colour lamp_glass = hex(0xFFE9A6);

// Its foot stands at 0, the light hangs at the right end.
void street_lamp(Canvas& canvas, int frame) {
    if (frame == 1) {  // fallen: bent, its glass gone
        canvas.put(stroke({{2, 1}, {20, -2}, {36, 3}}, 2), {steel, 5, 2, 2.6f, .8f, .4f});
        canvas.put(box(45, 2, 8, 4.6f, 2, 18), {dark_steel, 7, 2, 2.6f, .9f, .3f});
        // Splinters lie on both sides of the head in turn, at 6 and -5, each turned 40 degrees
        // further than the last.
        for (int i = 0; i < 6; ++i)
            canvas.put(box(36 + float(i) * 3.4f, i % 2 ? -5.f : 6.f, 1.2f, .9f, .2f, float(i) * 40),
                       {hex(0xBFD9E0), 4, .4f, .5f, .3f});
        return;
    }
    if (frame > 1) {  // rusty and bent; its head hangs down, or is gone
        const Colour rust = hex(0x9A6A4A);
        // Frame 2 bends the pole out to (34, 3), where it meets the hanging head. Frame 3 ends it
        // at (27, -2) and returns before the head is put.
        canvas.put(
            stroke(
                {{3, 0}, {18, frame == 2 ? -1.f : 2.f}, {frame == 2 ? 34.f : 27.f, frame == 2 ? 3.f : -2.f}},
                2.2f),
            {rust, 9, 2, 2.6f, .9f});
        canvas.put(circle(5, 0, 4.6f), {rust * 1.1f, 12, 3, 3.6f, .9f});
        if (frame == 3) return;
        canvas.put(box(41, 3, 8, 4.4f, 2, 32), {hex(0x4A4440), 11, 3, 3.4f, 1});
        canvas.put(box(42, 3, 5, 2.2f, 1, 32), {hex(0x15181C), 12, 0, 0, .5f});
        return;
    }
    canvas.put(capsule({3, 0}, {38, 0}, 2.5f, 2), {hex(0x93A2B6), 9, 2, 2.6f, .8f, .5f});
    canvas.put(circle(5, 0, 4.6f), {hex(0xA9B7C8), 12, 3, 3.6f, .9f, .5f});
    canvas.put(box(46, 0, 10, 6.6f, 4), {hex(0x55606F), 12, 3, 3.4f, 1, .4f});
    canvas.put(box(47, 0, 7, 4, 2.8f), {lamp_glass, 13, 1, 1, .5f, 0, .9f});
    canvas.paint(box(47, 0, 7, .6f), hex(0xE0B860), {.9f, 0, -1, .9f});
}

void traffic_light(Canvas& canvas, int frame) {
    if (frame == 1) {
        canvas.put(box(-3, 2, 7, 5, 1.4f, 25), {black, 6, 1.6f, 2.4f, .9f});
        canvas.put(box(7, -5, 3.4f, 2.6f, .8f, -30), {yellow, 5, .8f, 1.2f, .7f});
        return;
    }
    canvas.put(box(-6, 0, 4, 3, 1), {steel, 7, 1, 1.6f, .7f, .4f});
    canvas.put(box(0, 0, 5.4f, 11, 2), {hex(0x2B313B), 11, 2, 3, 1, .2f});
    constexpr std::uint32_t lenses[] = {0xF0493E, 0xF6B432, 0x3FD07A};
    for (int i = 0; i < 3; ++i) {
        // The lenses are at -6.8, 0 and 6.8, with red at the top because y grows downwards. They
        // are kept at .24 of their colour, so an unlit one looks dark but can still be told apart.
        const float y = float(i - 1) * 6.8f;
        canvas.put(box(6, y, 3.4f, 2.8f, 1), {black * 1.3f, 13, 1, 1.4f, .6f});  // a hood over each lens
        canvas.put(circle(1, y, 2.3f),
                   {hex(lenses[i]) * .24f, 13, 1.4f, 1.4f, .4f, .3f});  // the game lights one
    }
}

// Red comes from the game's tint.
void hydrant(Canvas& canvas, int frame) {
    if (frame == 2) {
        canvas.put(star(0, 0, 9, 6, 7, 10, 1), {grey(.60f), 4, 1.6f, 2.4f, 1});
        canvas.put(circle(0, 0, 4.4f), {grey(.12f), 2, 0, 0, .6f});
        return;
    }
    canvas.put(star(0, 0, 11, 9.4f, 8, 0, 1), {grey(.60f), 5, 1.4f, 2, .9f});
    // The side outlets and the front one start at the centre. The dome, put later with radius 8,
    // hides where they meet.
    for (const float side : {-1.f, 1.f}) {
        canvas.put(capsule({0, 0}, {0, side * 10.5f}, 3.4f), {grey(.78f), 8, 2.8f, 3.4f, .8f});
        canvas.put(circle(0, side * 12, 3.2f), {grey(1), 9, 1.4f, 2, .7f, .4f});
    }
    canvas.put(capsule({0, 0}, {9.5f, 0}, 3.9f), {grey(.78f), 8, 2.8f, 3.4f, .8f});
    // Only frame 0 has the front cap; without it the same outlet ends in a dark hole.
    if (frame == 0)
        canvas.put(circle(11.4f, 0, 3.6f), {grey(1), 9, 1.4f, 2, .7f, .4f});
    else
        canvas.put(circle(10.6f, 0, 2.6f), {grey(.10f), 9});
    canvas.put(circle(0, 0, 8), {grey(.88f), 14, 4.4f, 5.4f, 1, .4f});
    canvas.emboss(rim(circle(0, 0, 5.4f), .5f), -1, .5f, .35f);
    canvas.put(star(0, 0, 3.3f, 2.7f, 5), {grey(1), 17, 1, 1.6f, .6f, .4f});
}

// ---- Crates: 0 the crate, 1 and 2 what is printed on its lid, 3 damaged. The game colours the crate brown
// or grey, and prints in a dark grey.

void broken_slats(Canvas& canvas, Colour colour, int seed) {
    // The seed decides how the slats fall: wood passes 3 and steel 5, so the two heaps differ.
    // Each slat is 1 higher than the one before, from 5 to 11.
    Random random(seed);
    for (int i = 0; i < 7; ++i)
        canvas.put(box(random(-19, 19), random(-19, 19), random(7, 13), 3, .6f, random(0, 180)),
                   {colour * random(.8f, 1.15f), 5 + float(i), 1, 1.8f, .8f});
}

void print(Canvas& canvas, const Shape& shape) {
    canvas.put(shape, {white, 1});
    // This thins out whatever lies within the bounds, not just the print, so print needs a canvas
    // with nothing else on it. The crates call it first and return at once.
    canvas.each(shape.bounds, [](float x, float y, Sample& s) {  // through a stencil, and worn
        if (fractal_noise(x * .22f, y * .22f, 6, 2) < .36f) s.alpha *= .35f;
    });
}

void wooden_crate(Canvas& canvas, int frame) {
    const Colour pine = hex(0xE6DCC6);
    const Shape arrow = polygon({{-4, 13}, {-4, -2}, {-9, -2}, {0, -13}, {9, -2}, {4, -2}, {4, 13}});
    // The arrows are 18 wide and moved 9 to each side, so their heads just touch in the middle.
    if (frame == 1) return print(canvas, placed(arrow, -9, -1) | placed(arrow, 9, -1) | box(0, 16, 18, 1.6f));
    if (frame == 2) return print(canvas, rim(box(0, 0, 17, 12, 2), 1.6f) | text("03", 0, 0, 13, .14f));
    if (frame == 3) return broken_slats(canvas, pine, 3);
    canvas.put(box(0, 0, 30, 30, 1.6f), {pine * .62f, 14, 1.4f, 2.4f, 1.1f});
    for (int i = 0; i < 6; ++i)
        canvas.put(box(0, -25 + float(i) * 10, 29, 4.5f, .6f),
                   {pine * (.84f + .18f * random_at(i, 0, 5)), 15, .8f, 1.2f, .5f});
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(0, side * 26, 30, 4, .8f), {pine * 1.12f, 18, 1.2f, 1.8f, .9f});
        canvas.put(box(side * 26, 0, 4, 30, .8f), {pine * 1.12f, 18.6f, 1.2f, 1.8f, .9f});
        for (const float other : {-1.f, 1.f}) canvas.paint(circle(side * 26, other * 26, 1), ink, {.7f});
    }
}

void steel_crate(Canvas& canvas, int frame) {
    const Colour paint = hex(0xDCE8F2);
    const Shape sign = polygon({{0, -14}, {16, 13}, {-16, 13}}, 1.6f);
    if (frame == 1)
        return print(canvas, (sign - polygon({{0, -8}, {11, 10}, {-11, 10}})) | text("!", 0, 4, 11, .15f));
    if (frame == 2) return print(canvas, text("X7", 0, -3, 15, .15f) | box(0, 12, 15, 1.8f));
    if (frame == 3) return broken_slats(canvas, paint, 5);
    canvas.put(box(0, 0, 30, 30, 3), {paint, 14, 2.4f, 3, 1.1f, .4f});
    canvas.put(box(0, 0, 24, 24, 2), {paint * .86f, 12, 1, 1.4f, .8f});
    for (const float y : {-19.f, 19.f})
        canvas.put(box(0, y, 17, 2.4f, 1.4f), {paint * 1.08f, 15, 2, 2.2f, .6f, .4f});
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            canvas.put(polygon({{x * 30, y * 30}, {x * 19, y * 30}, {x * 30, y * 19}}, .6f),
                       {white, 17, 1.2f, 2, .8f, .5f});
}

// On its island, seen from above: a pump with a display on both sides and a hose.
void fuel_pump(Canvas& canvas, int) {
    canvas.put(box(-3, 0, 11.4f, 15.4f, 3), {hex(0xB9BEC4), 4, 1.4f, 2, .9f});
    // The hose goes in before the pump and the nozzle, which hide its two ends at (2, 8) and (5,
    // -7).
    canvas.put(stroke({{2, 8}, {11, 10}, {14, 2}, {10, -6}, {5, -7}}, 1.7f), {rubber, 12, 1.6f, 2, .5f});
    canvas.put(box(-4, 0, 7, 11, 1.6f), {red, 15, 2, 3, 1, .4f});
    canvas.put(box(-4, 0, 3, 11, .6f), {hex(0xF4F1E6), 16, .8f, 1, .6f, .3f});
    for (const float y : {-7.f, 7.f})
        canvas.put(box(-4, y, 4.4f, 1.8f, .6f), {hex(0x2A3848), 17, .6f, .8f, .4f, .5f});
    canvas.put(box(5, -7, 3.4f, 2, .8f), {yellow, 16, 1, 1.6f, .6f, .3f});
}

void fuel_tank(Canvas& canvas, int frame) {
    if (frame == 2) {  // a burst ring
        canvas.put(star(0, 0, 25, 18, 9, 8, 1), {grey(.42f), 4, 2, 3, 1});
        // The dark hole reaches at most 17 and the torn ring is at least 18 wide from the centre,
        // so the ring stays closed however the two stars are turned.
        canvas.put(star(0, 0, 17, 13, 9, 20, 1), {grey(.10f), 2, 0, 0, .8f});
        return;
    }
    canvas.put(circle(0, 0, 27), {grey(.90f), 16, 3, 4.4f, 1.1f, .5f});
    canvas.put(circle(0, 0, 22), {grey(.70f), 12, 1, 1.6f, .9f, .3f});
    if (frame == 0) {
        canvas.put(star(0, 0, 16, 8, 8, 12, .6f), {grey(1), 14, 1.4f, 2, .9f});  // a blast
        canvas.put(circle(0, 0, 4), {grey(.55f), 15, 1, 1, .4f});
    } else {
        // Melting by 3 rounds the joint between the ball and the jagged tongues, so they read as
        // one flame.
        canvas.put(melt(circle(0, 4, 8.4f), polygon({{-6, 2}, {-2, -14}, {2, -6}, {5, -11}, {7, 2}}, 1), 3),
                   {grey(1), 14, 1.4f, 2, .9f});  // a flame
        canvas.put(circle(0, 6, 3.6f), {grey(.55f), 15, 1, 1, .4f});
    }
    canvas.put(circle(18, 12, 3.6f), {grey(.40f), 18, 1.4f, 2, .7f, .5f});
    canvas.put(circle(-19, -10, 2.6f), {grey(.40f), 18, 1.4f, 2, .7f, .5f});
}

void hoop(Canvas& canvas, int frame) {
    const Colour orange_ring = hex(0xF2742B);
    if (frame == 1) {
        canvas.put(box(-8, -6, 3, 14, .8f, 34), {white, 5, 1, 1.6f, .8f});
        canvas.put(rim(ellipse(7, 9, 8, 6), 1.5f), {orange_ring, 6, 1.4f, 2, .6f});
        return;
    }
    canvas.put(box(-14, 0, 3.4f, 23, 1), {white, 14, 1.4f, 2.4f, 1, .2f});
    canvas.put(box(-13, 0, 2, 8, .4f), {red, 15, .4f, .6f, .4f});
    canvas.put(box(-7, 0, 5, 2.4f, .8f), {iron, 10, 1, 1.6f, .6f});
    for (int i = 0; i < 8; ++i) {  // the net
        const float angle = float(i) * pi / 4;
        // Each strand runs from radius 9 to 4.4 round the middle of the ring at x = 6, and its
        // inner end is .5 radians further on, which twists the net. The first goes from (15, 0) to
        // about (9.9, 2.1).
        canvas.put(capsule({6 + 9 * std::cos(angle), 9 * std::sin(angle)},
                           {6 + 4.4f * std::cos(angle + .5f), 4.4f * std::sin(angle + .5f)}, 1),
                   {white, 5, .8f, 1});
    }
    // The ring comes last, to lie over the outer ends of the net.
    canvas.put(rim(circle(6, 0, 10), 1.7f), {orange_ring, 12, 1.6f, 2.4f, .7f, .4f});
}

void wheel_of_spokes(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 31), {grey(.80f), 10, 3, 4, 1.2f});
    canvas.put(circle(0, 0, 25), {grey(.40f), 6, 0, 0, .9f});
    for (int i = 0; i < 6; ++i)
        canvas.put(placed(box(13, 0, 14, 3, 1), 0, 0, float(i) * 60), {grey(.9f), 10, 2, 3, .9f});
    canvas.put(circle(0, 0, 7), {grey(1), 13, 3, 4, 1});
}

}  // namespace

// Hydrant, tank and wheel are made of greys alone and go to looks::grey; the others bring colours
// of their own and go to looks::prop.
static const Family street("street.cpp", [](Recipes& recipes) {
    recipes.paint("street_lamp", looks::prop, street_lamp);
    recipes.paint("traffic_light", looks::prop, traffic_light);
    recipes.paint("hydrant", looks::grey, hydrant);
    recipes.paint("crate_wood", looks::prop, wooden_crate);
    recipes.paint("crate_metal", looks::prop, steel_crate);
    recipes.paint("fuel_pump", looks::prop, fuel_pump);
    recipes.paint("fuel_tank", looks::grey, fuel_tank);
    recipes.paint("basket_hoop", looks::prop, hoop);
    recipes.paint("spin_floor", looks::grey, wheel_of_spokes);
});
