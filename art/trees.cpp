// Crowns from above, in light greys that the game colours. Two or three are stacked, turned by a quarter, the
// lower ones darker: so each is ragged, evenly round and brightest in the middle.
#include <algorithm>

#include "art/lib/greenery.h"
#include "art/lib/recipe.h"

namespace {

// ---- Broadleaf: domes of leaves, the higher the lighter

struct Clump {
    Point at;
    float radius, height;
};

void leafy_clump(Canvas& canvas, Random& random, const Clump& clump) {
    const float phase = random(0, 6), radius = clump.radius,
                value = .56f + clump.height * .0095f + random(-.03f, .03f);
    const Shape dome{{clump.at.x - radius * 1.2f, clump.at.y - radius * 1.2f, clump.at.x + radius * 1.2f,
                      clump.at.y + radius * 1.2f},
                     [=](float x, float y) {
                         const float dx = x - clump.at.x, dy = y - clump.at.y, angle = std::atan2(dy, dx);
                         return std::hypot(dx, dy) - radius * (1 + .08f * std::sin(7 * angle + phase) +
                                                               .05f * std::sin(11 * angle + phase * 2));
                     }};
    canvas.put(dome, {grey(value), clump.height, radius * .95f, 9, 1.1f});
    constexpr int leaves = 24;
    for (int i = 0; i < leaves; ++i) {  // laid as seeds lie in a sunflower, turned outward
        const float angle = float(i) * 2.399f + phase,
                    out = radius * .88f * std::sqrt(1 - (float(i) + .5f) / leaves);
        const Point off = on_circle(out, angle);
        leaf(canvas, {clump.at.x + off.x, clump.at.y + off.y}, angle + random(-.5f, .5f), random(3.2f, 4.6f),
             random(1.7f, 2.4f), clump.height - 7 * out * out / radius / radius + 1.3f,
             value * random(.84f, 1.12f) + .10f * (1 - out / radius));
    }
}

void ring_of_clumps(std::vector<Clump>& clumps, Random& random, int count, float reach, float radius,
                    float height) {
    const float start = random(0, 6);
    for (int i = 0; i < count; ++i) {
        const float angle = start + (float(i) + random(-.2f, .2f)) / float(count) * 2 * pi;
        clumps.push_back({on_circle(reach * random(.9f, 1.06f), angle), radius * random(.9f, 1.1f),
                          height + random(0, 3)});
    }
}

void leafy_clumps(Canvas& canvas, Random& random, std::vector<Clump> clumps) {
    std::stable_sort(clumps.begin(), clumps.end(),
                     [](const Clump& a, const Clump& b) { return a.height < b.height; });
    for (const Clump& clump : clumps) leafy_clump(canvas, random, clump);
}

void broadleaf(Canvas& canvas, Random& random, float size) {
    std::vector<Clump> clumps;
    ring_of_clumps(clumps, random, 9 + random.below(2), 46 * size, 17 * size, 8);
    ring_of_clumps(clumps, random, 6, 25 * size, 16.5f * size, 19);
    clumps.push_back({{random(-4, 4), random(-4, 4)}, 17 * size, 32});
    canvas.put(circle(0, 0, 46 * size), {grey(.42f), 4, 10, 4});
    leafy_clumps(canvas, random, clumps);
}

// One stands between the firs here and there: the game colours it as wood.
void copper_beech(Canvas& canvas) {
    Random random(250);
    std::vector<Clump> clumps;
    ring_of_clumps(clumps, random, 17, 94, 20, 6);
    ring_of_clumps(clumps, random, 13, 68, 21, 13);
    ring_of_clumps(clumps, random, 8, 41, 21, 21);
    ring_of_clumps(clumps, random, 4, 17, 19, 29);
    canvas.put(circle(0, 0, 94), {grey(.40f), 3, 10, 4});
    leafy_clumps(canvas, random, clumps);
}

void blossoming(Canvas& canvas, int frame) {
    Random random(300 + frame);
    broadleaf(canvas, random, .97f);
    constexpr Colour petals[] = {{1, .40f, .66f}, {1, .56f, .78f}, {1, .80f, .90f}};
    for (int group = 0; group < 24; ++group) {  // in bunches, with green between them
        const float out = 52 * std::sqrt((float(group) + .5f) / 24);
        const Point middle = on_circle(out, float(group) * 2.399f + float(frame));
        for (int i = 4 + random.below(4); i > 0; --i) {
            const Point off = on_circle(random(0, 9), random(0, 2 * pi));
            const float reach = std::hypot(middle.x + off.x, middle.y + off.y);
            flower(canvas, random, {middle.x + off.x, middle.y + off.y}, random(2.6f, 3.6f),
                   petals[random.below(3)], 38 - .012f * reach * reach);
        }
    }
}

// ---- Conifer: tiers of long inked boughs

void bough(Canvas& canvas, Point foot, float angle, float length, float width, float height, float value) {
    const auto along = [&](float share) {
        const Point off = on_circle(length * share, angle);
        return Point{foot.x + off.x, foot.y + off.y};
    };
    const Point side = on_circle(width, angle + pi / 2), tip = along(1), belly = along(.62f),
                root = along(.12f);
    const Shape shape = polygon({{root.x - side.x * .4f, root.y - side.y * .4f},
                                 {belly.x - side.x, belly.y - side.y},
                                 {tip.x, tip.y},
                                 {belly.x + side.x, belly.y + side.y},
                                 {root.x + side.x * .4f, root.y + side.y * .4f}},
                                1.2f);
    canvas.put(shape, {grey(value), height, width, 4, 1});
    canvas.emboss(capsule(along(.3f), along(.9f), .6f), .8f, .6f, -.10f);
}

void fir(Canvas& canvas, Random& random, Point foot, float size, float value) {
    const float low = 14 * size - 8;  // the larger, the higher: smaller ones stand below its boughs
    canvas.put(circle(foot.x, foot.y, 40 * size), {grey(.36f), low, 12, 3});
    constexpr int tiers = 6;
    for (int tier = 0; tier < tiers; ++tier) {
        const int count = 19 - tier * 2;
        const float length = (66 - float(tier) * 10.4f) * size, start = random(0, 6);
        for (int i = 0; i < count; ++i) {
            const float angle = start + (float(i) + random(-.22f, .22f)) / float(count) * 2 * pi;
            bough(canvas, foot, angle, length * random(.86f, 1.05f),
                  (random(5.2f, 7) - float(tier) * .45f) * size,
                  low + 3 + (float(tier) * 6 + random(0, 2)) * size,
                  value + float(tier) * .085f + random(-.03f, .03f));
        }
    }
    canvas.put(circle(foot.x, foot.y, 3 * size), {grey(.97f), low + 43 * size, 2.4f, 2});
}

// An old one, and the young that have grown up under it.
void firs(Canvas& canvas, int frame) {
    Random random(200 + frame);
    const int young = 3 + frame % 3;
    const float start = random(0, 6);
    for (int i = 0; i < young; ++i) {
        const float size = random(.56f, .82f);
        fir(canvas, random,
            on_circle(124 - 66 * size, start + (float(i) + random(-.2f, .2f)) / float(young) * 2 * pi), size,
            .43f + random(-.02f, .04f));
    }
    fir(canvas, random, on_circle(random(4, 14), random(0, 6)), random(1.26f, 1.40f), .48f);
}

// ---- Jungle: two rows of broad fronds that hang over

void frond(Canvas& canvas, Random& random, float angle, float length, float height, float value) {
    const float bend = random(-.28f, .28f);
    const auto along = [&](float t) { return on_circle(length * t, angle + bend * t * t); };
    constexpr int leaves = 17;
    for (int i = 1; i <= leaves; ++i) {
        const float t = float(i) / leaves, rise = height + 8 * std::sin(pi * t);
        const Point at = along(t);
        const float reach = 15 * std::sin(pi * std::min(1.f, t * .93f + .09f)) + 2.5f,
                    open = 1.05f - .45f * t;
        for (const float side : {-1.f, 1.f}) {
            const Point off = on_circle(reach, angle + bend * t * t + side * open);
            canvas.put(capsule(at, {at.x + off.x, at.y + off.y}, 1.9f, .6f),
                       {grey(value * (i % 2 ? .92f : 1.05f)), rise, 1.4f, 1.6f, .5f});
        }
    }
    for (int i = 0; i < 12; ++i) {
        const float t = float(i) / 12;
        canvas.put(capsule(along(t), along(t + 1 / 12.f), 1.1f),
                   {grey(.96f), height + 2 + 8 * std::sin(pi * t), .8f, .8f});
    }
}

void jungle(Canvas& canvas, int frame) {
    Random random(400 + frame);
    canvas.put(circle(0, 0, 38), {grey(.34f), 2, 14, 2});
    constexpr int lower = 9, upper = 7;
    for (int i = 0; i < lower + upper; ++i) {
        const bool high = i >= lower;
        const int place = high ? (i - lower) * 3 % upper : i * 4 % lower;
        const float angle =
            (float(place) + random(-.15f, .15f) + (high ? .4f : 0)) / float(high ? upper : lower) * 2 * pi;
        frond(canvas, random, angle, high ? random(40, 48) : random(62, 70),
              high ? 24 + float(i) : 8 + float(i), (high ? .74f : .58f) + .03f * float(i % 4));
    }
    for (int i = 0; i < 5; ++i) {
        const Point at = on_circle(4, float(i) * 1.257f);
        canvas.put(circle(at.x, at.y, 3.6f), {grey(.46f), 48, 3.2f, 3.4f});
    }
}

// ---- Bare wood

void branch(Canvas& canvas, Random& random, Point from, float angle, float length, float width, int depth) {
    const Point knee{from.x + length * .5f * std::cos(angle), from.y + length * .5f * std::sin(angle)};
    angle += random(-.35f, .35f);
    const Point to{knee.x + length * .5f * std::cos(angle), knee.y + length * .5f * std::sin(angle)};
    const Material wood{grey(.70f + .06f * float(depth)), 26 - float(depth) * 4, width * .9f, width,
                        depth < 2 ? .7f : .4f};
    canvas.put(capsule(from, knee, width, width * .8f), wood);
    canvas.put(capsule(knee, to, width * .8f, width * .62f), wood);
    if (depth == 4) return;
    for (const float side : {-1.f, 1.f})
        branch(canvas, random, to, angle + side * random(.28f, .72f), length * random(.6f, .8f),
               std::max(.9f, width * .62f), depth + 1);
}

void bare(Canvas& canvas, int seed, int boughs, float size) {
    Random random(seed);
    for (int i = 0; i < boughs; ++i)
        branch(canvas, random, {0, 0}, (float(i) + random(-.25f, .25f)) / float(boughs) * 2 * pi,
               random(17, 22) * size, 4.6f * size, 1);
    canvas.put(circle(0, 0, 6.5f * size), {grey(.88f), 28, 5, 5, .7f});
    canvas.emboss(rim(circle(0, 0, 3.4f * size), .5f), -.8f, .5f, .3f);
}

// Measured in texels, since the game stretches it: broken off at the left, thinner to the right.
void fallen_trunk(Canvas& canvas, int) {
    canvas.each([](float x, float y, Sample& s) {
        const float across = y / 16, round = std::sqrt(std::max(0.f, 1 - across * across));
        const float bark = fractal_noise(x * .05f + 9, y * .55f + 40, 7, 3),
                    groove = smoothstep(.46f, .40f, bark);
        const float ring = smoothstep(2.2f, 1, std::fabs(x - 8));
        float value = .55f + .36f * round - .20f * groove - .25f * ring * .6f;
        if (x < 8) value = .95f - .18f * (std::fmod(std::fabs(y) + 1, 5.f) < 1.4f);
        s = {grey(value), 0, 1};
    });
}

// Of a tree whose crown players look through: round, with grooves in its bark that run up to the boughs.
void stem(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float out = std::hypot(x, y), angle = std::atan2(y, x);
        const float edge = 19 + 1.6f * std::sin(angle * 5 + .9f * std::sin(angle * 2)) + std::sin(angle * 13),
                    cover = canvas.cover(out - edge);
        if (cover <= 0) return;
        const float bark = fractal_noise(std::cos(angle) * 4 + 40, std::sin(angle) * 4 + 40, 19, 3),
                    groove = smoothstep(.52f, .44f, bark) * smoothstep(2, 8, out);
        const float light = mix(1.f, .5f, smoothstep(2, edge, out));
        s = {grey(light * (1 - .34f * groove)), 14 * (1 - out / edge) - groove, cover};
    });
}

// The game darkens the lower crowns much, so all are painted as light as they can be without going flat.
constexpr Look sunlit(Colour hue) {
    Look look = looks::leaves(hue);
    look.lift = 1.6f;
    return look;
}

const Family trees("trees.cpp", [](Recipes& recipes) {
    recipes.paint("tree_default", sunlit({.94f, 1, .68f}), [](Canvas& canvas, int frame) {
        Random random(100 + frame);
        broadleaf(canvas, random, 1.25f);
    });
    recipes.paint("tree_forest", sunlit({.80f, 1, .74f}), [](Canvas& canvas, int frame) {
        if (frame == 1)
            copper_beech(canvas);
        else
            firs(canvas, frame);
    });
    recipes.paint("tree_flower", sunlit({.92f, 1, .86f}), blossoming);
    recipes.paint("tree_tall", sunlit({.84f, 1, .66f}), jungle);
    recipes.paint("tree_dead", looks::grey,
                  [](Canvas& canvas, int frame) { bare(canvas, 500 + frame, 6, .92f); });
    recipes.paint("tree_trunk", looks::flat, fallen_trunk);
    recipes.paint("tree_stem", looks::grey, stem);
});

}  // namespace
