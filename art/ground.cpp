// The ground of each district, in greys that the game colours.
#include "art/lib/greenery.h"
#include "art/lib/recipe.h"
#include "art/lib/tiles.h"

namespace {

// Large patches with a clear edge: lighter, darker, or neither.
float patches(float noise, float by) { return noise > .58f ? by : noise < .42f ? -by : 0; }

float to_joint(float at, float period) {
    const float from = std::fmod(at + 128 + 8 * period, period);
    return std::min(from, period - from);
}

void lay_ground(Sample& s, float value, float height) { s = {grey(value), height, 1}; }

// Slabs with dark joints; a joint on the border is shared with the next tile.
struct Slabs {
    float value, spread;       // their mean brightness and how much they differ
    float joint, joint_width;  // how dark and how wide
    float wear;                // large faint patches across them
    int seed;
};

void lay_slab(Sample& s, const Slabs& kind, float x, float y, float to_edge, float own) {
    float value = kind.value + kind.spread * (own - .5f);
    value += patches(calm_noise(x, y, kind.seed, .026f), kind.wear);
    value += .012f * (random_at(int(x + 300), int(y + 300), kind.seed) - .5f);
    const float lip = smoothstep(kind.joint_width * .5f, kind.joint_width * .5f + .5f, to_edge);
    const float bright =
        lip * (1 - smoothstep(kind.joint_width * .5f + .8f, kind.joint_width * .5f + 2, to_edge));
    value = mix(value * kind.joint, value, lip) + bright * .035f;
    lay_ground(s, value, 3 - 2 * (1 - smoothstep(0, 2.2f, to_edge)));
}

void square_slabs(Canvas& canvas, const Slabs& kind, float side) {
    canvas.each([&](float x, float y, Sample& s) {
        const float own = random_at(int((x + 128) / side), int((y + 128) / side), kind.seed);
        lay_slab(s, kind, x, y, std::min(to_joint(x, side), to_joint(y, side)), own);
    });
}

// Rows of square slabs, each moved by half a slab. The first and the last row are half as high, so that the
// bond goes on in the next tile however that is mirrored.
void bonded_slabs(Canvas& canvas, const Slabs& kind) {
    constexpr float length = 32, height = 32;
    canvas.each([&](float x, float y, Sample& s) {
        const int row = int((y + 128 + height / 2) / height);
        const float moved = x + (row % 2 ? length / 2 : 0);
        const float across = std::fabs(std::fmod(y + 128 + height / 2, height) - height / 2);
        const int column = int((moved + 128) / length);
        const bool on_border =
            row == 0 || row == 8 || (row % 2 == 1 && (column == 0 || column * length >= 256));
        const float own = on_border ? .5f : random_at(column, row, kind.seed);
        lay_slab(s, kind, x, y, std::min(to_joint(moved, length), height / 2 - across), own);
    });
}

// Poured concrete in large fields.
void concrete(Canvas& canvas, float value, float stains, int seed) {
    canvas.each([&](float x, float y, Sample& s) {
        const float joint = std::min(to_joint(x, 128), to_joint(y, 128));
        const int field = seed + (x > 0) + 2 * (y > 0);  // each has its own stains
        float v = value + patches(fractal_noise(x * .024f + 50, y * .024f + 50, field, 3), .03f) +
                  .04f * (random_at(x > 0, y > 0, seed) - .5f);
        v -= stains * smoothstep(.58f, .75f, fractal_noise(x * .022f + 50, y * .022f + 50, field + 5));
        v += .03f * (random_at(int(x + 300), int(y + 300), seed) - .5f);
        v *= mix(.66f, 1, smoothstep(.4f, 1, joint));
        lay_ground(s, v, 2 - 1.5f * (1 - smoothstep(0, 2.4f, joint)));
    });
}

// Soft ground joins in another way, unmirrored: every tile has one of two looks at each border, and what lies
// on a border is painted by both of its tiles. So patches and tufts go on across it.
struct Borders {
    int left = 0, right = 0, top = 0, bottom = 0;
};

float joined_noise(const Borders& looks, int inside_seed, float x, float y, float frequency,
                   int border_seed = 0) {
    const auto noise = [=](float u, float v, int seed) {
        return fractal_noise(u * frequency + 50, v * frequency + 50, seed, 3) - .5f;
    };
    const float from_side = x < 0 ? x + 128 : x - 128, from_end = y < 0 ? y + 128 : y - 128;
    const float u = smoothstep(0, 64, std::fabs(from_side)), v = smoothstep(0, 64, std::fabs(from_end));
    // The share of the corner, the borders and the inside; noises that are mixed get weaker, which is made
    // good.
    const float corner = (1 - u) * (1 - v), side = (1 - u) * v, end = u * (1 - v), inside = u * v;
    const float sum = side * noise(from_side, y, border_seed + 72 + (x < 0 ? looks.left : looks.right)) +
                      end * noise(x, from_end, border_seed + 74 + (y < 0 ? looks.top : looks.bottom)) +
                      inside * noise(x, y, inside_seed);
    return .5f + sum / std::sqrt(corner * corner + side * side + end * end + inside * inside);
}

// Trodden earth with stones. Its tiles have the same look at all borders and lie beside each other in any
// order.
void earth(Canvas& canvas, float value, int seed, float largest_stone) {
    canvas.each([&](float x, float y, Sample& s) {
        const float noise = joined_noise({}, seed, x, y, .020f),
                    fine = joined_noise({}, seed + 40, x, y, .075f);
        const float v = value + patches(noise, .035f) + patches(fine, .022f) +
                        .03f * (random_at(int(x + 300), int(y + 300), seed) - .5f);
        lay_ground(s, v, 2 + noise + fine);
    });
    Random random(seed);
    for (int i = 0; i < 9; ++i) {  // in groups
        const Point middle{random(-100, 100), random(-100, 100)};
        for (int j = random.below(7); j >= 0; --j) {
            const float radius = random(1, largest_stone) * random(.5f, 1);
            canvas.put(ellipse(middle.x + random(-17, 17), middle.y + random(-17, 17), radius,
                               radius * random(.65f, .95f), random(0, 180)),
                       {grey(value * random(.85f, 1.25f)), 3 + radius * .3f, radius * .9f, radius * .8f});
        }
    }
}

// Where houses stood: pale dust, with bricks and chips of plaster in heaps.
void rubble_field(Canvas& canvas, int seed) {
    earth(canvas, .75f, seed, 5);
    Random random(seed + 7);
    for (int i = 0; i < 3; ++i) {
        const Point middle{random(-88, 88), random(-88, 88)};
        for (int j = 5 + random.below(6); j >= 0; --j) {
            const Point at{middle.x + random(-24, 24), middle.y + random(-18, 18)};
            const float length = random(3, 6);
            canvas.put(box(at.x, at.y, length, length * random(.45f, .7f), 1, random(0, 180)),
                       {grey(random(.92f, 1)), 5 + length * .3f, 1.6f, 2, .5f});
        }
    }
}

// Tufts and low leaves stand in groups, with calm grass between them.
void meadow(Canvas& canvas, int number) {
    const Borders looks{number & 1, number >> 1 & 1, number >> 2 & 1, number >> 3};
    canvas.each([&](float x, float y, Sample& s) {
        lay_grass(s, x, y, joined_noise(looks, 80 + number, x, y, .016f));
    });
    const auto group = [&](Random& random, Point middle, float wide, float high) {
        for (int i = 2 + random.below(4); i > 0; --i)
            tuft(canvas, random, {middle.x + random(-wide, wide), middle.y + random(-high, high)},
                 random(5, 9));
    };
    const auto on_border = [&](int seed, Point middle, bool upright) {
        Random random(seed);
        const float along = random(-76, 76);
        group(random, upright ? Point{middle.x, along} : Point{along, middle.y}, 13, 11);
    };
    on_border(10 + looks.left, {-128, 0}, true);
    on_border(10 + looks.right, {128, 0}, true);
    on_border(12 + looks.top, {0, -128}, false);
    on_border(12 + looks.bottom, {0, 128}, false);
    Random random(20 + number);
    for (int i = 3 + random.below(3); i > 0; --i) group(random, {random(-92, 92), random(-92, 92)}, 20, 13);
    const Point herbs{random(-78, 78), random(-78, 78)};
    for (int i = number % 3 ? 2 + random.below(3) : 0; i > 0; --i)
        star_of_leaves(canvas, random, {herbs.x + random(-30, 30), herbs.y + random(-26, 26)},
                       5 + random.below(3), random(8, 13), 3.1f, .84f);
    canvas.each(
        [](float, float, Sample& s) { s.height *= .45f; });  // or the sun would bleach what stands out
}

// Mown up and down.
void lawn(Canvas& canvas, int) {
    canvas.each([](float x, float y, Sample& s) {
        lay_grass(s, x, y, tile_noise(x, y, 3, .03f));
        const float along =
            std::fabs(std::remainder(x, 64.f)) / 16 - 1;  // light and dark, half as wide at the border
        s.colour = s.colour * (.94f + .06f * std::clamp(along * 14, -1.f, 1.f));
    });
}

void plates(Canvas& canvas, bool grates, int seed) {
    canvas.each([&](float x, float y, Sample& s) {
        const float joint = std::min(to_joint(x, 64), to_joint(y, 64));
        const int column = int((x + 128) / 64), row = int((y + 128) / 64);
        float v = .27f + .04f * (random_at(column, row, seed) - .5f),
              h = 3 - 2.2f * (1 - smoothstep(0, 2.2f, joint));
        if (joint < .9f)
            v *= .35f;
        else if (joint < 2.2f)
            v += .10f;
        if (grates && (column * 3 + row * 5) % 7 == 2 && joint > 9) {
            const bool slot = std::fmod(y + 128, 6.f) < 3;
            v = slot ? .09f : .34f;
            h = slot ? 1.f : 3.f;
        }
        lay_ground(s, v, h);
    });
    for (int i = 0; i < 64; ++i) {
        const float x = -96 + float(i % 4) * 64 + (i / 16 % 2 ? 26 : -26),
                    y = -96 + float(i / 4 % 4) * 64 + (i / 32 ? 26 : -26);
        canvas.put(circle(x, y, 1.8f), {grey(.46f), 4.2f, 1.3f, 1.2f});
    }
}

// Cast panels, two to a side, bolted down at their corners. Feet and wheels have polished their middles.
void hall(Canvas& canvas, int seed) {
    canvas.each([&](float x, float y, Sample& s) {
        const float joint = std::min(to_joint(x, 128), to_joint(y, 128)), groove = std::fabs(joint - 9);
        float v = .60f + .05f * (random_at(x > 0, y > 0, seed) - .5f) + .035f * smoothstep(14, 60, joint);
        v += patches(calm_noise(x, y, seed, .024f), .022f);
        v *= mix(.50f, 1, smoothstep(.8f, 1.8f, joint)) * mix(.86f, 1, smoothstep(.5f, 1.2f, groove));
        lay_ground(s, v,
                   3 - 2.4f * (1 - smoothstep(0, 2.6f, joint)) - .6f * (1 - smoothstep(0, 1.4f, groove)));
    });
    for (const float x : {-110.f, -18.f, 18.f, 110.f})
        for (const float y : {-110.f, -18.f, 18.f, 110.f})
            canvas.put(circle(x, y, 2.6f), {grey(.48f), 4.2f, 1.4f, 1.4f});
}

void lean(Canvas& canvas, Colour hue) {
    canvas.each([hue](float, float, Sample& s) { s.colour = s.colour * hue; });
}

constexpr Slabs city{.64f, .04f, .60f, 1.6f, .02f, 9};
constexpr Slabs villa{.84f, .06f, .78f, 1.3f, .018f, 5};

// Its own hue keeps the game's olive from turning it into grass.
void sandstone(Canvas& canvas) {
    bonded_slabs(canvas, villa);
    lean(canvas, {1, .86f, .90f});
}

std::vector<Tile> floor_tiles() {
    std::vector<Tile> tiles{
        {3, looks::ground,
         [](Canvas& c) {
             concrete(c, .78f, .07f, 41);
             lean(c, {1, .93f, 1});
         },
         1.15f},
        {4, looks::ground, [](Canvas& c) { concrete(c, .78f, .10f, 43); }},
        {5, looks::ground, sandstone, 1.3f},
        {9, looks::ground,
         [](Canvas& c) {
             square_slabs(c, city, 64);
             lean(c, {1, .98f, .78f});  // warm
         },
         1.45f},
        {12, looks::ground, [](Canvas& c) { plates(c, false, 3); }},
        {13, looks::ground, [](Canvas& c) { plates(c, true, 4); }},
        {14, looks::ground, [](Canvas& c) { plates(c, false, 5); }},
        {15, looks::ground, [](Canvas& c) { hall(c, 6); }, 1.2f},
    };
    for (const int cave : {0, 1, 2, 8})
        tiles.push_back({cave, looks::ground, [cave](Canvas& c) { earth(c, .66f, 21 + cave, 4); }});
    for (const int ruins : {6, 7, 10, 11})
        tiles.push_back({ruins, looks::ground, [ruins](Canvas& c) { rubble_field(c, 31 + ruins); }, 1.7f});
    for (int i = 0; i < 16; ++i) tiles.push_back({16 + i, looks::grass(), [i](Canvas& c) { meadow(c, i); }});
    return tiles;
}

// Painted lines, worn by feet and tyres, on nothing.
void painted(Canvas& canvas, const Shape& shape, float value, float strength) {
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float worn = fractal_noise(x * .16f, y * .16f, 5, 3);
        const float cover = canvas.cover(shape.distance(x, y)) * strength * (worn < .36f ? .55f : 1);
        if (cover <= s.alpha * .5f) return;
        s = {grey(value), 1, std::max(s.alpha, cover)};
    });
}

void court(Canvas& canvas, float degrees) {
    const auto turned = [&](const Shape& shape) { return placed(shape, 0, 0, degrees); };
    const Shape edge = turned(box(0, 0, 114, 88, 3)), field = turned(box(0, 0, 106, 78));
    canvas.each(edge.bounds, [&](float x, float y, Sample& s) {
        const float worn = .05f * (fractal_noise(x * .05f + 40, y * .05f + 40, 6, 3) - .5f);
        s = {grey((field.distance(x, y) < 0 ? .62f : .48f) + worn), 1,
             canvas.cover(edge.distance(x, y)) * .97f};
    });
    const auto line = [&](const Shape& shape) { painted(canvas, turned(shape), .98f, .9f); };
    line(rim(box(0, 0, 106, 78), 1.3f));
    line(box(0, 0, 1.3f, 78));
    line(rim(circle(0, 0, 22), 1.3f));
    for (const float side : {-1.f, 1.f}) {
        line(rim(box(side * 85, 0, 21, 22), 1.3f));
        line(rim(circle(side * 64, 0, 22), 1.3f) & box(side * 42, 0, 22, 30));
        line(rim(circle(side * 92, 0, 62), 1.3f) & box(0, 0, 106, 78));
    }
}

void parking(Canvas& canvas, float degrees) {
    const auto line = [&](const Shape& shape) { painted(canvas, placed(shape, 0, 0, degrees), .95f, .85f); };
    for (const float y : {-120.f, -40.f, 40.f, 120.f}) line(box(-38, y, 62, 1.5f, .5f));
    line(box(-100, 0, 1.5f, 121, .5f));
}

std::vector<Tile> overlay_tiles() {
    return {{0, looks::ground, [](Canvas& c) { court(c, 0); }},
            {1, looks::ground, [](Canvas& c) { court(c, 90); }},
            {2, looks::ground, [](Canvas& c) { parking(c, 0); }},
            {3, looks::ground, [](Canvas& c) { parking(c, 90); }}};
}

const Family ground("ground.cpp", [](Recipes& recipes) {
    recipes.compose("atlas_floor", [](const SpriteRow& row, int) { return tile_page(row, floor_tiles()); });
    recipes.compose("atlas_overlay",
                    [](const SpriteRow& row, int) { return tile_page(row, overlay_tiles()); });
    recipes.paint("floor_ground", looks::ground, [](Canvas& canvas, int) { earth(canvas, .30f, 51, 5); });
    recipes.paint("floor_lawn", looks::grass(), lawn);
    recipes.paint("floor_paving", looks::ground, [](Canvas& canvas, int) { sandstone(canvas); });
});

}  // namespace
