// What turns and hums on flat roofs, doors, and marks on yards.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Shared by the vent, air unit, aerial, fan and dish, so a change here recolours all five.
const Colour pale = hex(0xD5DBE2);

void vent_box(Canvas& canvas, int) {
    canvas.put(box(0, 0, 15, 15, 2), {pale, 12, 2, 3, 1});
    canvas.put(circle(0, 0, 11.4f), {black, 9, 0, 0, .8f});
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            canvas.put(circle(x * 12, y * 12, 1.2f), {dark_steel, 13, .6f, .6f});
}

void air_unit(Canvas& canvas, int) {
    canvas.put(box(0, 0, 23, 14.6f, 2), {pale, 12, 2, 3, 1});
    canvas.put(circle(-8, 0, 8.6f), {black, 9, 0, 0, .8f});
    for (int i = 0; i < 5; ++i)
        canvas.put(box(11, -8 + float(i) * 4, 7, 1.1f, .4f), {dark_steel, 11.4f, .4f, .6f});
    canvas.put(box(18.4f, 10.6f, 2.4f, 1.6f, .4f), {red, 13, .6f, .6f, .3f});
}

void aerial_base(Canvas& canvas, int) {
    for (int i = 0; i < 3; ++i) {
        // Thirds of a turn, shifted by .08 of one: the legs point at 28.8, 148.8 and 268.8
        // degrees.
        const float angle = (float(i) / 3 + .08f) * 2 * pi;
        canvas.put(capsule({0, 0}, {13 * std::cos(angle), 13 * std::sin(angle)}, 2),
                   {steel, 6, 2, 2.4f, .8f, .4f});
        canvas.put(circle(13 * std::cos(angle), 13 * std::sin(angle), 2.6f), {dark_steel, 7, 1, 1.4f, .6f});
    }
    canvas.put(circle(0, 0, 8), {pale, 11, 2, 3, 1, .3f});
    canvas.put(circle(0, 0, 4), {dark_steel, 13, 1, 1.6f, .6f});
}

constexpr int fan_blades = 5;

// One turn of the loop is one blade further: all blades are alike.
void fan(Canvas& canvas, int frame) {
    // Blades stand 72 degrees apart, so a frame turns the fan by 9. Frame 7 is at 63, and going
    // back to frame 0 looks like one more step of 9. This holds for a loop of 8 frames; another
    // count would jump at the end.
    const float turn = float(frame) / 8 * 2 * pi / fan_blades;
    canvas.put(circle(0, 0, 10.6f), {hex(0x262B34), 6});
    for (int i = 0; i < fan_blades; ++i) {
        const float angle = turn + float(i) * 2 * pi / fan_blades;
        // The tip is .22 radians ahead of the root, which sweeps the blade. With its end radius of
        // 2.9 it reaches 10.5, just inside the dark disc of 10.6.
        canvas.put(capsule({2 * std::cos(angle), 2 * std::sin(angle)},
                           {7.6f * std::cos(angle + .22f), 7.6f * std::sin(angle + .22f)}, 1.4f, 2.9f),
                   {hex(0xA9B5C4), 8, 2, 2.4f, .5f, .3f});
    }
    canvas.put(rim(circle(0, 0, 11.6f), 1.4f), {pale, 10, 1, 1.4f, .5f});
    canvas.put(circle(0, 0, 2.8f), {white, 10, 1.4f, 1.8f, .5f});
}

void dish(Canvas& canvas, int frame) {
    const float degrees = float(frame) * 45;
    // Shapes are laid out for frame 0, with the arm along x, and turned about 0, 0 by 45 degrees a
    // frame, so eight frames close the circle. A part put without this would stand still while the
    // rest turns.
    const auto part = [&](const Shape& shape) { return placed(shape, 0, 0, degrees); };
    canvas.put(part(ellipse(-1, 0, 8.4f, 13)), {pale, 12, 2, 3, 1, .3f});
    canvas.put(part(ellipse(.8f, 0, 6.2f, 10.8f)), {hex(0x9DAABA), 10, 4, -3, .4f, .3f});
    canvas.put(part(capsule({0, 0}, {11, 0}, 1.2f)), {dark_steel, 14, 1, 1.4f, .5f});
    canvas.put(part(circle(11.4f, 0, 2.5f)), {red, 15, 1.4f, 2, .6f, .4f});
}

// Its hinge is the right end.
void door_leaf(Canvas& canvas, int) {
    // The box is given by its middle and half sizes: it runs from x -47 to 0, which puts the hinge
    // edge on the origin.
    canvas.put(box(-23.5f, 0, 23.5f, 2.6f, .8f), {grey(.84f), 8, 1.2f, 1.8f, .7f});
    canvas.put(box(-41, 0, 2.2f, 3.6f, .8f), {grey(1), 10, 1, 1.4f, .5f, .6f});
    canvas.put(circle(-1.6f, 0, 3), {grey(.40f), 10, 1, 1.4f, .5f});
    canvas.line({-36, 0}, {-5, 0}, .6f, .8f, .25f);
}

void threshold(Canvas& canvas, int) {
    canvas.put(box(0, 0, 7.4f, 23, 1), {grey(.72f), 3, 1, 1.4f, .8f});
    for (int i = 0; i < 6; ++i)
        canvas.line({-5, -17.5f + float(i) * 7}, {5, -17.5f + float(i) * 7}, .6f, .8f, .3f);
}

void prison_floor(Canvas& canvas, int) {
    canvas.put(box(0, 0, 114, 114, 3), {grey(.36f), 6, 2, 3, 1.4f});
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j) {
            // Tile middles lie at -81, -27, 27 and 81. Tiles are 50 wide on a pitch of 54, so 4 of
            // the dark slab shows as a joint, and the outer ones end at 106, inside the slab's
            // 114.
            const float x = -81 + float(i) * 54, y = -81 + float(j) * 54;
            canvas.put(box(x, y, 25, 25, 1.4f), {grey((i + j) % 2 ? .50f : .58f), 8, 1.4f, 2, 1});
            for (int k = -2; k <= 2; ++k) canvas.paint(box(x, y + float(k) * 8, 17, 1.6f), grey(.22f));
            for (const float u : {-21.f, 21.f})
                for (const float v : {-21.f, 21.f})
                    canvas.put(circle(x + u, y + v, 1.8f), {grey(.92f), 10, 1, 1.2f, .5f});
        }
}

void maze_arrow(Canvas& canvas, int) {
    for (const float x : {-14.f, 8.f})
        canvas.put(polygon({{x - 12, -22}, {x, -22}, {x + 20, 0}, {x, 22}, {x - 12, 22}, {x + 8, 0}}),
                   {white, 2});
    // Has to follow the shapes, since it thins the alpha already there: worn spots keep 45 percent
    // of it.
    canvas.each([](float x, float y, Sample& s) {  // worn paint
        if (fractal_noise(x * .16f, y * .16f, 4) < .40f) s.alpha *= .45f;
    });
}

}  // namespace

static const Family roof_things("roof_things.cpp", [](Recipes& recipes) {
    recipes.paint("roof_unit_a", looks::prop, vent_box);
    recipes.paint("roof_unit_b", looks::prop, air_unit);
    recipes.paint("roof_unit_c", looks::prop, aerial_base);
    recipes.paint("roof_fan", looks::prop, fan);
    recipes.paint("roof_dish", looks::prop, dish);
    recipes.paint("door_building", looks::grey, door_leaf);
    recipes.paint("entrance_door", looks::grey, threshold);
    recipes.paint("decal_prison_floor", looks::ground, prison_floor);
    recipes.paint("maze_marker", looks::flat, maze_arrow);
});
