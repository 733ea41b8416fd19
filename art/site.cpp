// Where players have ordered a building: dug earth, and what builders need.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Paints a building site seen from above in three frames: the full site, the bare pit, and the
// scaffold alone. site picks the frame and then works from the ground up, since the foundation and
// the stacks have to lie over the earth. The size of the walls sets pit, foundation and scaffold,
// but the steel bars and the stacks have fixed places and must be moved by hand if it changes.
constexpr float edge = 80;  // of the walls to come

// Heaped up round a pit with a flat floor.
void dig(Canvas& canvas) {
    const Shape ground = box(0, 0, edge, edge, 10);
    canvas.each([&](float x, float y, Sample& s) {
        const float lumps = fractal_noise(x * .09f + 40, y * .09f + 40, 7, 3) - .5f,
                    crumbs = fractal_noise(x * .22f + 90, y * .22f + 90, 8, 2) - .5f,
                    out = ground.distance(x, y) + 16 * lumps;
        // Beyond 12 the alpha below would be 0 anyway, so stopping here leaves no visible edge.
        if (out > 12) return;
        const float heap = smoothstep(-16, -4, out) * smoothstep(12, 2, out), pit = smoothstep(-10, -20, out);
        const Colour earth = mix(hex(0x7A5638), hex(0x4E3626), saturate(.35f + .5f * pit + 1.2f * lumps));
        // The heap is full from -4 to 2 and the pit from -20 inwards. Leaving out the crumbs, the
        // height is 3 + 7 = 10 on the heap and 3 - 3 = 0 on the floor.
        s = {earth * (1 + .3f * crumbs), 3 + 7 * heap - 3 * pit + 2 * crumbs, smoothstep(12, 5, out), 0, 0};
    });
}

void foundation(Canvas& canvas) {
    const Colour concrete = hex(0xA3A29B);
    for (const Shape& strip : {rim(box(0, 0, edge - 20, edge - 20), 5), box(8, 0, 4, edge - 24)})
        canvas.put(strip, {concrete, 9, 1.5f, 4, 1});
    // Eight bars a side, from -56 to 56. The 60 matches edge - 20, the line of the outer strip.
    for (float at = -56; at <= 56; at += 16)  // steel that waits for the walls
        for (const float side : {-60.f, 60.f}) {
            canvas.put(circle(at, side, 1.6f), {hex(0x8C4A2C), 13, .6f, 1, .5f});
            canvas.put(circle(side, at, 1.6f), {hex(0x8C4A2C), 13, .6f, 1, .5f});
        }
}

void planks(Canvas& canvas, float x, float y, float degrees) {
    for (int i = 0; i < 5; ++i) {
        // The offsets are applied before the turn, so the stack turns as one. Planks are 7.2 wide
        // and 8.5 apart, which leaves gaps of 1.3.
        const float off = float(i - 2) * 8.5f, along = i % 2 ? 3.f : -2.f;
        const Shape plank = placed(box(along, off, 25, 3.6f, .5f), x, y, degrees);
        canvas.put(plank, {mix(hex(0xD9A05C), wood, .2f * float(i % 3)), 13, 1, 3, 1});
        canvas.paint(placed(box(along + 4, off, 14, .5f), x, y, degrees), hex(0x9A632F));
    }
}

void bricks(Canvas& canvas, float x, float y) {
    canvas.put(box(x, y, 21, 17, 1), {hex(0x8A5A30), 9, 1, 3, 1});
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 3; ++column) {
            // The rest by 4 differs between bricks that touch, beside or below: the first row
            // gives 0, 3, 2 and the second 1, 0, 3.
            const float shade = .86f + .07f * float((row * 5 + column * 3) % 4);
            canvas.put(box(x - 12.5f + 12.5f * float(column), y - 11.5f + 7.7f * float(row), 5.6f, 3.2f, .6f),
                       {hex(0xD0553A) * shade, 15, 1, 2, .7f});
        }
}

void sacks(Canvas& canvas, float x, float y) {
    // The last sack lies on the other four. Each is turned by its own x in degrees, from -7 to 8,
    // which is enough to look thrown down.
    for (const Point at : {Point{-7, -5}, {8, -4}, {-6, 7}, {8, 8}, {1, 1}})
        canvas.put(box(x + at.x, y + at.y, 7.5f, 5, 3.5f, at.x), {hex(0xD8D2BF), 13, 3, 4, .9f});
}

// Boards on poles, all round.
void scaffold(Canvas& canvas) {
    constexpr float at = edge + 2;
    for (const float side : {-at, at})
        for (int i = 0; i < 4; ++i) {
            // Four boards 41 apart and 39.6 long leave gaps of 1.4 and end at 81.3, close to the
            // corner poles at 82.
            const float along = -61.5f + 41 * float(i);
            const Colour board = mix(hex(0xD9A05C), wood, i % 2 ? .35f : 0);
            canvas.put(box(along, side, 19.8f, 6, .6f), {board, 8, 1, 2.5f, 1});
            canvas.put(box(side, along, 6, 19.8f, .6f), {board, 8, 1, 2.5f, 1});
            canvas.line({along - 18, side}, {along + 18, side});
            canvas.line({side, along - 18}, {side, along + 18});
        }
    for (const float x : {-at, 0.f, at})
        for (const float y : {-at, 0.f, at})
            if (x != 0 || y != 0) canvas.put(circle(x, y, 4), {yellow, 12, 1.5f, 3, 1, .4f});
}

void site(Canvas& canvas, int frame) {
    if (frame == 2) return scaffold(canvas);
    dig(canvas);
    if (frame == 1) return;
    foundation(canvas);
    planks(canvas, -30, -30, 8);
    bricks(canvas, 36, 34);
    sacks(canvas, 36, -36);
}

const Family family("site.cpp", [](Recipes& recipes) { recipes.paint("building_site", looks::prop, site); });

}  // namespace
