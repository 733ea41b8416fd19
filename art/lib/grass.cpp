#include "art/lib/grass.h"

namespace {

constexpr float value = .66f;

}  // namespace

void lay_grass(Sample& s, float x, float y, float noise) {
    const float off = std::fabs(noise - .5f), side = noise > .5f ? 1.f : -1.f;
    const float patch =
        side * (.030f * smoothstep(.065f, .080f, off) + .024f * smoothstep(.150f, .165f, off));
    const float grain = .022f * (random_at(int(x + 400), int(y + 400), 3) - .5f);
    s = {grey(value + patch + grain), 1.5f * noise, 1};
}

void tuft(Canvas& canvas, Random& random, Point foot, float length) {
    const int blades = 3 + random.below(3);
    const float lean = random(-.5f, .5f), shade = value * random(.86f, 1.28f);
    for (int i = 0; i < blades; ++i) {
        const float angle = (float(i) - float(blades - 1) / 2) * .5f - pi / 2 + lean,
                    reach = length * random(.7f, 1.1f), x = foot.x + float(i) * .9f;
        canvas.put(
            capsule({x, foot.y}, {x + reach * std::cos(angle), foot.y + reach * std::sin(angle)}, 1.1f, .35f),
            {grey(shade * random(.92f, 1.08f)), 2.4f, .8f, .8f});
    }
}
