/*
 * Lays grey grass ground sample by sample and puts tufts of blades on top of it.
 */
#include "art/lib/grass.h"

namespace {

constexpr float value = .57f;

}  // namespace

void lay_grass(Sample& s, float x, float y, float noise) {
    // The distance from .5 passes two steps: noise .6 gives .57 + .030, noise .7 gives .57 + .054,
    // and below .5 the same is taken away.
    const float off = std::fabs(noise - .5f), side = noise > .5f ? 1.f : -1.f;
    const float patch =
        side * (.030f * smoothstep(.065f, .080f, off) + .024f * smoothstep(.150f, .165f, off));
    const float grain = .022f * (random_at(int(x + 400), int(y + 400), 3) - .5f);
    s = {grey(value + patch + grain), 1.5f * noise, 1};
}

void tuft(Canvas& canvas, Random& random, Point foot, float length) {
    const int blades = 4 + random.below(3);
    const float lean = random(-.4f, .4f), shade = value * random(.92f, 1.30f);
    for (int i = 0; i < blades; ++i) {
        // Minus pi / 2 points up, as y grows downwards; outer blades lean further out.
        const float side = float(i) - float(blades - 1) / 2, angle = side * .42f - pi / 2 + lean;
        const float reach = length * random(.75f, 1.1f) * (1 - .07f * std::fabs(side)),
                    x = foot.x + side * 1.1f;
        canvas.put(
            capsule({x, foot.y}, {x + reach * std::cos(angle), foot.y + reach * std::sin(angle)}, 1.35f, .4f),
            {grey(shade * random(.90f, 1.12f)), 2, 1.1f, .8f});
    }
}
