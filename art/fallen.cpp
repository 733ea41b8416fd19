// What lies where a house came down.
#include <algorithm>

#include "art/lib/greenery.h"
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

constexpr float wall = 80;  // half of the house that stood here

// The further out, the flatter and the fewer: pieces lie on those that fell before.
template <class Piece>
void pile(Random& random, int pieces, float reach, const Piece& piece) {
    std::vector<Point> places;
    for (int i = 0; i < pieces; ++i) {
        const float angle = random(0, 2 * pi), far = reach * std::sqrt(random(0, 1)) * random(.8f, 1.15f);
        // Between a circle and the square of the walls.
        const float square = 1 / std::max(std::fabs(std::cos(angle)), std::fabs(std::sin(angle)));
        places.push_back(on_circle(far * (.5f + .5f * square), angle));
    }
    std::ranges::sort(places, std::greater(), [](Point at) { return std::hypot(at.x, at.y); });
    for (const Point at : places) piece(at, 1 - std::min(1.f, std::hypot(at.x, at.y) / reach));
}

void dirt(Canvas& canvas, int seed, float value) {
    const Shape house = box(0, 0, wall - 4, wall - 4, 30);
    canvas.each([&](float x, float y, Sample& s) {
        const float torn = fractal_noise(x * .045f + 50, y * .045f + 50, seed, 3) - .5f,
                    grain = fractal_noise(x * .20f + 50, y * .20f + 50, seed + 1, 2);
        const float out = house.distance(x, y) + 80 * torn,
                    thick = smoothstep(22, -14, out + 14 * (grain - .5f)),
                    soot = .7f * smoothstep(34, 0, out) * smoothstep(126, 104, std::hypot(x, y));
        if (soot > 0) s = {grey(value * (.75f + .5f * grain) * thick + .1f), 2, std::max(soot, thick * .95f)};
    });
}

// Stumps of the outer walls, as thick as bricks or concrete make them.
void stumps(Canvas& canvas, Random& random, float thick, float value) {
    for (int side = 0; side < 4; ++side)
        for (float along = -wall + 8; along < wall - 6;) {
            const float length = random(9, 34);
            if (random(0, 1) < .55f) {
                const Shape stump =
                    box(along + length / 2, random(-1.5f, 1.5f) - wall + 7, length / 2, thick, .8f) -
                    placed(chip(random, thick * 1.4f, 7), along + length, -wall + 7 - thick);
                canvas.put(placed(stump, 0, 0, float(side) * 90),
                           {grey(value * random(.9f, 1.08f)), random(10, 16), 1.4f, 4, 1.2f});
            }
            along += length + random(2, 10);
        }
}

void bricks(Canvas& canvas, Random& random, int count, float reach, float smallest, float largest, float dark,
            float light) {
    pile(random, count, reach, [&](Point at, float up) {
        const float size = random(smallest, largest) * (.7f + .5f * up);
        const Shape piece = int(at.x) % 2 ? box(at.x, at.y, size, size * .6f, .5f, random(0, 180))
                                          : placed(chip(random, size, 6, .8f), at.x, at.y, random(0, 360));
        canvas.put(piece, {grey(random(dark, light) * (.78f + .3f * up)), 5 + 16 * up, 1.2f, 2.4f, .9f});
    });
}

void beams(Canvas& canvas, Random& random, int count, float half_width, float value) {
    pile(random, count, 78, [&](Point at, float up) {
        const Point half = on_circle(random(9, 24), random(0, pi));
        canvas.put(capsule({at.x - half.x, at.y - half.y}, {at.x + half.x, at.y + half.y}, half_width),
                   {grey(value * random(.8f, 1.15f)), 12 + 16 * up, half_width * .7f, 2, .9f});
    });
}

// Large broken plates; `pattern` paints one, which lies turned about its middle.
template <class Pattern>
void plates(Canvas& canvas, Random& random, int count, float size, Colour paint, const Pattern& pattern) {
    pile(random, count, 66, [&](Point at, float up) {
        const float turn = random(0, 360), length = size * random(.6f, 1.1f),
                    width = length * random(.55f, .8f);
        const Shape broken = box(0, 0, length, width, .5f) - placed(chip(random, width, 7), length, -width) -
                             placed(chip(random, width * .7f, 7), -length, width * random(-.4f, 1));
        const Shape plate = placed(broken, at.x, at.y, turn);
        const Colour tone = paint * (random(.85f, 1.1f) * (.82f + .24f * up));
        canvas.put(grow(plate, 1.5f), {grey(.12f), 12 + 14 * up, 1, 1});
        canvas.put(plate, {tone, 18 + 16 * up, 1.4f, 3, 1.1f});
        pattern(plate, at, turn, tone);
    });
}

// Brick and plaster, with the planks of the floors.
void house_walls(Canvas& canvas) {
    Random random(401);
    dirt(canvas, 402, .40f);
    stumps(canvas, random, 4.5f, .86f);
    bricks(canvas, random, 230, 104, 2.4f, 5.6f, .52f, .92f);
    beams(canvas, random, 10, 2.2f, .44f);
}
// Pieces of its roof, tile by tile.
void house_roof(Canvas& canvas) {
    Random random(411);
    plates(canvas, random, 16, 20, hex(0xE8805E), [&](const Shape& plate, Point at, float turn, Colour tone) {
        for (float row = -24; row <= 24; row += 5)
            canvas.paint(plate & placed(box(0, row, 30, .8f), at.x, at.y, turn), tone * .58f);
        for (float row = -24; row <= 24; row += 8)
            canvas.paint(plate & placed(box(row, 0, .5f, 30), at.x, at.y, turn), tone * .74f);
    });
    bricks(canvas, random, 60, 74, 2, 4, .6f, .9f);
    beams(canvas, random, 5, 1.8f, .5f);
}

// Concrete and bent iron.
void block_walls(Canvas& canvas) {
    Random random(421);
    dirt(canvas, 422, .36f);
    stumps(canvas, random, 5.5f, .80f);
    bricks(canvas, random, 190, 104, 3, 8.5f, .46f, .84f);
    beams(canvas, random, 12, 1.2f, .22f);
}
// Fronts with their windows, and floors.
void block_floors(Canvas& canvas) {
    Random random(431);
    bool front = false;
    plates(canvas, random, 17, 25, grey(.78f), [&](const Shape& plate, Point at, float turn, Colour tone) {
        front = !front;
        if (!front) return canvas.paint(plate & placed(box(0, -14, 40, 9), at.x, at.y, turn), tone * .78f);
        for (float x = -30; x <= 30; x += 10)
            for (float y = -24; y <= 24; y += 12)
                canvas.paint(grow(plate, -2) & placed(box(x, y, 3, 4, .5f), at.x, at.y, turn), grey(.14f));
    });
    bricks(canvas, random, 70, 74, 2.4f, 7, .5f, .86f);
    beams(canvas, random, 8, 1.1f, .2f);
}

// Black armour. What is light here glows red in the game's colour.
void armour_walls(Canvas& canvas) {
    Random random(441);
    dirt(canvas, 442, .16f);
    stumps(canvas, random, 6, .34f);
    bricks(canvas, random, 160, 104, 3, 9, .16f, .46f);
    beams(canvas, random, 12, 1.4f, .62f);
}
void armour_plates(Canvas& canvas) {
    Random random(451);
    plates(canvas, random, 16, 24, grey(.30f), [&](const Shape& plate, Point at, float turn, Colour tone) {
        canvas.paint(rim(grow(plate, -3.5f), .9f), tone * 1.9f);
        canvas.paint(plate & placed(box(0, 0, 11, 1.6f, 1), at.x, at.y, turn), grey(.95f));
    });
    bricks(canvas, random, 50, 74, 3, 6, .2f, .5f);
}

const Family fallen("fallen.cpp", [](Recipes& recipes) {
    recipes.paint("decal_fallen", looks::grey, [](Canvas& canvas, int frame) {
        constexpr void (*looks[])(Canvas&) = {house_walls,  house_roof,   block_walls,
                                              block_floors, armour_walls, armour_plates};
        looks[frame](canvas);
    });
});

}  // namespace
