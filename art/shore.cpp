// The coast, seen from above: grass, sand, and the waterline through the middle of the cell.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

constexpr float half = 128;

enum class Coast { first, second, third, corner };

// Bends of the waterline; none at the ends, where the next piece joins.
float bends(float along, int look) {
    return smoothstep(4, 64, half - std::fabs(along)) *
           (40 * (fractal_noise(along * .018f, float(look) * 9, 5, 3) - .5f) +
            8 * std::sin(along * .09f + float(look) * 2));
}

// Below 0 on land.
float to_water(Coast coast, float x, float y) {
    if (coast == Coast::corner) {  // land at the upper right
        const float along = std::atan2(y + half, half - x) / (pi / 2) * 256 - half;
        return std::hypot(half - x, y + half) - half - .4f * bends(along, 4);
    }
    return (x - bends(y, int(coast))) * .92f;
}

void shore(Canvas& canvas, int number) {
    const auto coast = Coast(number);
    canvas.each([&](float x, float y, Sample& s) {
        if (std::fabs(x) > half || std::fabs(y) > half) return;  // the cell next to it has its own
        const float d = to_water(coast, x, y), cover = canvas.cover(d);
        if (cover <= 0) return;
        const float grass = tile_noise(x, y, 3, .022f), inner = inside_tile(x, y, 40);
        const float sand = 38 + 9 * std::sin((x - y) * .07f + float(number)) * inner;
        float value = .66f + (grass > .58f ? .04f : grass < .42f ? -.04f : 0);
        Colour colour = grey(value);
        float height = 3;
        if (-d < sand) {
            colour = Colour{1, .86f, .98f} *
                     (fractal_noise(x * .04f, y * .04f, 7, 3) > .56f && inner > .5f ? .95f : .91f);
            height = 2;
            if (-d > sand - 3.5f) colour = colour * .76f;
            if (-d < 13 + 3 * inner * std::sin((x + y) * .06f)) colour = colour * .84f;
            if (-d < 2.6f) colour = colour * 1.22f;
        }
        s = {colour, height * saturate(-d / 9), cover};
    });
    Random random(60 + number);
    for (int i = 0; i < 70; ++i) {
        const float x = random(-120, 120), y = random(-120, 120), radius = random(1.2f, 3.2f);
        const float inland = -to_water(coast, x, y);
        if (inland > 6 && inland < 32)
            canvas.put(ellipse(x, y, radius, radius * .8f, random(0, 180)),
                       {Colour{1, .86f, .98f} * random(.6f, 1.02f), 4, radius * .9f, radius});
    }
}

void pier(Canvas& canvas, int) {
    const Colour wood = hex(0xB98452);
    Random random(3);
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 4; ++i)
            canvas.put(circle(24 + float(i) * 68, side * 23, 4.6f), {hex(0x6B4526), 6, 2, 3});
        canvas.put(box(128, side * 15, 127, 2.4f), {wood * .6f, 5, 1, 1});
    }
    for (int i = 0; i < 27; ++i) {
        const float x = 4.8f + float(i) * 9.45f;
        canvas.put(box(x, random(-1.2f, 1.2f), 4.2f, 22.5f + random(-1.5f, 1), .8f, random(-.8f, .8f)),
                   {wood * random(.84f, 1.12f), 9, 1, 1.6f, .7f});
        for (const float side : {-1.f, 1.f}) canvas.paint(circle(x, side * 15, .9f), hex(0x4A2E18));
    }
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i) {
            canvas.put(circle(24 + float(i) * 68, side * 22.5f, 4.4f), {hex(0x8E5F36), 16, 2, 3, .8f});
            canvas.put(circle(24 + float(i) * 68, side * 22.5f, 2.6f), {hex(0xD9B183), 16.6f, 1, .8f});
        }
    for (int i = 0; i < 3; ++i)
        canvas.put(rim(circle(236, -10, 6.4f - float(i) * 2), 1),
                   {hex(0xE9D9B0), 11 + float(i) * .6f, .9f, 1});
}

const Family coast("shore.cpp", [](Recipes& recipes) {
    recipes.paint("shore_grass", looks::grass(), shore);
    recipes.paint("shore_bridge", looks::prop, pier);
});

}  // namespace
