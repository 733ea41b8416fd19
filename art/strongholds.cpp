// What is left of the ruined city, the syndicate's fortress, the portal's pillar.
#include "art/lib/house.h"
#include "art/lib/noise.h"

namespace {

using Style = Facade::Style;

constexpr float flats = 72;
const Plan ruin = Plan::block(-flats, -flats, flats, flats);

// How much stands: below 0 it has fallen. Each house broke elsewhere, each storey a little further.
float standing(float x, float y, int house, int frame) {
    const float ragged = (fractal_noise(x * .06f, y * .06f, house * 7 + frame, 3) - .5f) * 70;
    const float deeper = float(frame) * 7;
    switch (house) {
        case 1:  // burnt out from the middle
            return std::hypot(x + 8, y - 6) - 30 - deeper + ragged;
        case 2:  // one corner fell
            return std::hypot(x - 72, y - 72) - 84 - deeper + ragged;
        default:  // rooms in a row, the front gone
            return 34 - deeper * .7f - x + ragged * .7f + (std::fabs(std::remainder(y, 48)) < 5 ? 22 : 0);
    }
}

void broken_storey(Canvas& canvas, int house, int frame) {
    put_storey(canvas, ruin, {.bay = 18, .wall = .62f, .glass = .10f, .lit = 0, .seed = house});
    canvas.each([&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float depth = flats - std::max(std::fabs(x), std::fabs(y));
        const float stands = standing(x, y, house, frame) + (depth < 14 ? 12 : 0);
        const float soot = fractal_noise(x * .04f, y * .04f, house + 30, 3);
        if (depth >= storey_height) {
            const int plank = int((x + 200) / 8);
            const bool partition = std::fabs(std::remainder(house == 3 ? y : x + y * .2f, 48)) < 3.4f;
            s.colour = partition ? grey(.82f) : grey(.52f + .08f * random_at(plank, house, 2));
            s.height = partition ? 14 : 3;
            s.glow = 0;
        } else {
            s.height = 16;
            s.glow = .6f;
        }
        s.colour = s.colour * (soot < .42f ? .62f : 1);
        if (stands < 5 && stands >= 0) s.colour = s.colour * .55f;  // broken edges
        if (stands < 1.6f) s.colour = grey(.90f);
        s.alpha *= canvas.cover(-stands);
    });
    Random random(house * 5 + frame);
    for (int i = 0; i < 26; ++i) {  // rubble and bent iron
        const float x = random(-62, 62), y = random(-62, 62);
        if (standing(x, y, house, frame) < 9) continue;
        if (i % 5 == 0)
            canvas.put(capsule({x, y}, {x + random(-16, 16), y + random(-16, 16)}, 1.3f),
                       {grey(.30f), 9, 1.3f, 1.4f, .5f});
        else
            canvas.put(box(x, y, random(2.4f, 5), random(2, 4), .6f, random(0, 180)),
                       {grey(random(.62f, .96f)), 8, 1.2f, 1.8f, .9f});
    }
}

// ---- The syndicate: black plates, slits of light. The game colours it from black below to red above.

const Plan fortress = Plan::block(-94, -94, 94, 94, 26);

void fortress_roof(Canvas& canvas, const Plan& plan) {
    const Shape edge = grow(plan.shape(), 4);
    canvas.put(edge, {grey(.86f), roof_height + 10, 2, 3, 1.4f});
    canvas.put(grow(edge, -7), {grey(.22f), roof_height, 0, 0, 1.4f});
    for (int i = 0; i < 4; ++i) {  // buttresses to the corners
        const float angle = (float(i) + .5f) * 90;
        canvas.put(placed(polygon({{30, -9}, {104, -15}, {104, 15}, {30, 9}}, 1), 0, 0, angle),
                   {grey(.40f), roof_height + 8, 2, 3, 1.4f});
        canvas.put(placed(box(78, 0, 17, 2.2f, 1), 0, 0, angle),
                   {grey(1), roof_height + 9, 0, 0, .8f, 0, .8f});
    }
    for (int i = 0; i < 4; ++i) {
        const float angle = float(i) * 90;
        canvas.put(placed(box(70, 0, 10, 22, 1), 0, 0, angle), {grey(.32f), roof_height + 5, 1.6f, 2, 1.2f});
        for (int k = -2; k <= 2; ++k)
            canvas.paint(placed(box(70, float(k) * 8, 7, 2), 0, 0, angle), grey(.12f));
    }
    canvas.put(Plan::round(48).shape(), {grey(.74f), roof_height + 14, 2.4f, 3.4f, 1.5f});
    canvas.put(Plan::round(41).shape(), {grey(.14f), roof_height + 11, 0, 0, 1});
    // The eye that players learn to fear.
    canvas.put(polygon({{-32, 0}, {-10, -15}, {10, -15}, {32, 0}, {10, 15}, {-10, 15}}, 1.5f),
               {grey(1), roof_height + 13, 1, 1, .8f, 0, .8f});
    canvas.put(circle(0, 0, 11), {grey(.10f), roof_height + 13});
    canvas.put(circle(0, 0, 4.6f), {grey(1), roof_height + 14, 0, 0, 0, 0, 1});
}

void fortress_storey(Canvas& canvas, int frame) {
    put_storey(canvas, fortress,
               {.style = Style::panels, .bay = 26, .wall = frame == 1 ? .40f : .50f, .slab = 1.6f});
    if (frame == 1) return;
    const Shape walls = fortress.shape();
    canvas.each(walls.bounds, [&](float x, float y, Sample& s) {  // slits
        const float up = -walls.distance(x, y);
        if (up < 6.4f || up > 8.2f) return;
        const bool side = std::fabs(x) > std::fabs(y);
        if (std::fabs(std::remainder(side ? y : x, 30)) < 7) s.colour = white;
    });
}

// ---- The portal's pillar: rings that narrow toward the light in its middle

void pillar(Canvas& canvas, int frame) {
    canvas.put(Plan::round(62).shape(), {grey(.72f), 14, 3, 4, 1.4f, .4f});
    canvas.put(circle(0, 0, 50), {grey(.34f), 10, 0, 0, 1.2f});
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * 45;
        canvas.put(placed(box(51, 0, 9, 5, 1.4f), 0, 0, angle), {grey(.92f), 17, 2, 3, 1, .5f});
        canvas.put(placed(box(51, 0, 5, 1.4f, 1), 0, 0, angle), {grey(1), 18, 0, 0, .4f, 0, 1});
    }
    canvas.put(circle(0, 0, 38), {grey(.60f), 14, 3, 4, 1.2f, .4f});
    canvas.put(circle(0, 0, 31), {grey(frame == 1 ? .16f : .30f), 9, 0, 0, 1});
    if (frame == 0) return;
    canvas.each({-30, -30, 30, 30}, [&](float x, float y, Sample& s) {
        const float from_middle = std::hypot(x, y);
        if (from_middle > 29) return;
        const float arm = std::sin(std::atan2(y, x) * 3 + from_middle * .30f);
        s.colour = grey(mix(
            .16f, 1, smoothstep(.1f, .8f, arm) * (1 - from_middle / 40) + smoothstep(14, 4, from_middle)));
        s.glow = 1;
    });
}

// Flat energy under it, drawn weakly and at twice its size.
void swirl(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        const float from_middle = std::hypot(x, y) / 62;
        if (from_middle > 1) return 0.f;
        const float angle = std::atan2(y, x);
        const float arms = smoothstep(-.2f, .8f, std::sin(angle * 4 + from_middle * 9));
        return (.25f + .75f * arms) * (1 - from_middle * from_middle) +
               .5f * smoothstep(.3f, .05f, from_middle);
    });
}

}  // namespace

static const Family strongholds("strongholds.cpp", [](Recipes& recipes) {
    recipes.paint("build_ruin_1", looks::roof,
                  [](Canvas& canvas, int frame) { broken_storey(canvas, 1, frame); });
    recipes.paint("build_ruin_2", looks::roof,
                  [](Canvas& canvas, int frame) { broken_storey(canvas, 2, frame); });
    recipes.paint("build_ruin_3", looks::roof,
                  [](Canvas& canvas, int frame) { broken_storey(canvas, 3, frame); });
    for (const char* name : {"build_ruin_1", "build_ruin_2", "build_ruin_3"}) stand_on(recipes, name, ruin);

    recipes.paint("build_syndi", looks::roof, [](Canvas& canvas, int frame) {
        if (frame == 2)
            fortress_roof(canvas, fortress);
        else
            fortress_storey(canvas, frame);
    });
    stand_on(recipes, "build_syndi", fortress);

    recipes.paint("build_portal_pillar", looks::grey, pillar);
    stand_on(recipes, "build_portal_pillar", Plan::round(62));
    recipes.paint("portal_swirl", looks::flat, swirl);
});
