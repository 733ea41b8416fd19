/*
 * Draws plants from soft ellipses, circles and capsules, in greys where the game is to give the
 * colour. The random source is shared by reference, so one more draw anywhere changes all that is
 * drawn from it later.
 */
#include "art/lib/greenery.h"

namespace {

constexpr float value = .77f;

}  // namespace

// Noise .5 gives the plain .77, .6 gives .796 and .7 gives .822, before grain. The whole sample is
// replaced, so this goes before anything that stands on the ground.
void lay_grass(Sample& s, float x, float y, float noise) {
    const float off = std::fabs(noise - .5f), side = noise > .5f ? 1.f : -1.f;
    const float patch =
        side * (.026f * smoothstep(.050f, .075f, off) + .026f * smoothstep(.130f, .155f, off));
    const float grain = .022f * (random_at(int(x + 400), int(y + 400), 3) - .5f);
    s = {grey(value + patch + grain), 1.5f * noise, 1};
}

// Sides run evenly about 0, such as -1.5 to 1.5 for four blades, which fans them out and shortens
// the outer ones.
void tuft(Canvas& canvas, Random& random, Point foot, float length) {
    const int blades = 4 + random.below(3);
    const float lean = random(-.4f, .4f), shade = value * random(.86f, 1.22f);
    for (int i = 0; i < blades; ++i) {
        const float side = float(i) - float(blades - 1) / 2, angle = side * .42f - pi / 2 + lean;
        const float reach = length * random(.75f, 1.1f) * (1 - .07f * std::fabs(side)),
                    x = foot.x + side * 1.1f;
        canvas.put(
            capsule({x, foot.y}, {x + reach * std::cos(angle), foot.y + reach * std::sin(angle)}, 1.35f, .4f),
            {grey(shade * random(.90f, 1.12f)), 2, 1.1f, .8f});
    }
}

// The angle is in radians, while ellipse takes degrees.
void leaf(Canvas& canvas, Point at, float angle, float length, float width, float height, float value) {
    canvas.put(ellipse(at.x, at.y, length, width, angle * 180 / pi),
               {grey(value), height, width * .9f, width, .4f});
}

void star_of_leaves(Canvas& canvas, Random& random, Point at, int count, float length, float width,
                    float value) {
    const float start = random(0, 6);
    for (int i = 0; i < count; ++i) {
        // Jitter is a fifth of a step at most, so neighbouring leaves never change places.
        const float angle = start + (float(i) + random(-.2f, .2f)) / float(count) * 2 * pi,
                    reach = length * random(.8f, 1.1f);
        const Point middle{at.x + reach * .55f * std::cos(angle), at.y + reach * .55f * std::sin(angle)};
        canvas.put(ellipse(middle.x, middle.y, reach * .5f, width, angle * 180 / pi),
                   {grey(value * random(.9f, 1.1f)), 4 + random(0, 1.5f), width * .9f, 1.6f, .45f});
        const Point tip{at.x + reach * .9f * std::cos(angle), at.y + reach * .9f * std::sin(angle)};
        // The vein follows its own leaf at once, so that the next leaf can cover it.
        canvas.line(at, tip, .4f, .5f, .22f);
    }
}

void flower(Canvas& canvas, Random& random, Point at, float size, Colour petals, float height) {
    const float turn = random(0, 2 * pi);
    for (int i = 0; i < 5; ++i) {
        // 1.257 is a fifth of a full turn. Petals of .78 size at distance size overlap and leave
        // no gaps.
        const Point off = on_circle(size, turn + float(i) * 1.257f);
        canvas.put(circle(at.x + off.x, at.y + off.y, size * .78f), {petals, height, .9f, .8f, 0, 0, .8f, 1});
    }
    // Comes last and lies .6 higher, to cover where the petals meet.
    canvas.put(circle(at.x, at.y, size * .5f), {{1, .82f, .32f}, height + .6f, .6f, .5f, 0, 0, .8f, 1});
}

// Corners stay in order round 0, 0, because they stray by less than half a step. The caller has to
// move the piece to its place.
Shape chip(Random& random, float radius, int corners, float flat) {
    std::vector<Point> points;
    for (int i = 0; i < corners; ++i) {
        const float angle = (float(i) + random(-.3f, .3f)) / float(corners) * 2 * pi,
                    reach = radius * random(.7f, 1.1f);
        points.push_back({reach * std::cos(angle), reach * std::sin(angle) * flat});
    }
    return polygon(points, .5f);
}
