// Industry: tanks, chimneys, factories and halls.
#include "art/lib/house.h"
#include "art/lib/noise.h"

namespace {

using Style = Facade::Style;
using namespace on_roof;

// The game colours most of these in greys, so that rust and paint show.
constexpr Colour rust = hex(0xE08A5C), oxide = hex(0xD9694F), steel_blue = hex(0x9CC4DA),
                 sand = hex(0xF2DDB0), brick = hex(0xF0A080), sage = hex(0xB4CBA0), hazard = hex(0xFFC93C);

constexpr Colour lamp{1, .97f, .84f}, beacon{1, .12f, .08f};  // these shine at night

// A grey collar of radius 5 with the red lens of radius 3.6 two units above it, so a ring 1.4 wide
// stays visible round the light. The height given is that of the collar, not of the lens.
void put_beacon(Canvas& canvas, float x, float y, float height) {
    canvas.put(circle(x, y, 5), {grey(.30f), height, 1, 2, .8f});
    canvas.put(circle(x, y, 3.6f), {beacon, height + 2, 0, 0, 0, 0, 1});
}

// The shell of a tank: plates with a rail at every storey.
void tank_shell(Canvas& canvas, float radius, int frame, Colour paint) {
    canvas.put(circle(0, 0, radius), {grey(.3f), 1});
    canvas.each({-radius, -radius, radius, radius}, [&](float x, float y, Sample& s) {
        // `up` counts inwards from the edge: 0 at the rim, `radius` in the middle. Adding 7 only
        // turns the pattern. The jump of atan2 by a full turn leaves no break, as a turn holds a
        // whole number of the pi / 6 and pi / 4 steps used below.
        const float up = radius - std::hypot(x, y), angle = std::atan2(y, x) + 7;
        if (up < 0) return;
        // Scaled by the outer radius and not by the distance of this point, so a seam is 1.4 wide
        // at the rim and narrows inwards.
        const bool seam = std::fabs(std::remainder(angle, pi / 6)) * radius < .7f;
        float value = .80f;
        // The first match wins: the rim band hides the seams, and the dark middle, 38 in radius
        // for a tank of 54, has none either. In frame 1 the strip from 2.6 to 7 is darkened only
        // where no seam was found first.
        if (up < 2.6f)
            value = .96f;
        else if (up > 16)
            value = .25f;
        else if (seam || std::fabs(up - 9) < .5f)
            value = .55f;
        else if (frame == 1 && up < 7)
            value = .42f;
        // Eight lit windows, one per eighth of a turn. They replace the value chosen above, so
        // neither the rail at 9 nor a seam cuts through them.
        const bool lit =
            frame == 1 && up > 7 && up < 13 && std::fabs(std::remainder(angle, pi / 4)) * radius < 4;
        s.colour = lit ? lamp : paint * value;
        s.glow = 1;
    });
}

void dome(Canvas& canvas, float radius, float height, Colour paint) {
    // The rim stands 6 above the flat disc inside it. The slope below starts one unit further in
    // than that disc, which leaves a narrow dark groove between the two.
    canvas.put(circle(0, 0, radius + 1), {paint * .98f, roof_height + 6, 1.6f, 2.4f, 1.2f});
    canvas.put(circle(0, 0, radius - 5), {paint * .78f, roof_height, 0, 0, 1});
    canvas.each({-radius, -radius, radius, radius}, [&](float x, float y, Sample& s) {
        const float from_middle = std::hypot(x, y), angle = std::atan2(y, x) + 7;
        if (from_middle > radius - 6) return;
        // Here the angle is scaled by the point's own distance, so the radial seams keep one width
        // all the way. The second test adds a ring at about half the radius, 28 for a tank of 54.
        const bool seam = std::fabs(std::remainder(angle, pi / 6)) * from_middle < .6f ||
                          std::fabs(from_middle - radius * .52f) < .6f;
        // A straight slope: with radius 54 and height 22 it rises 22 in the middle, 11 at a
        // distance of 27 and about 2.4 at 48, where the return above ends it.
        s.height = roof_height + height * (1 - from_middle / radius);
        const bool rusty = fractal_noise(x * .05f, y * .05f, int(height), 3) > .58f;
        s.colour = (rusty ? rust : paint) * ((.92f - .0035f * from_middle) * (seam ? .66f : 1));
    });
}

void tall_tank(Canvas& canvas, int frame) {
    // Frames 0 and 1 are the shell and end here; what follows is the roof.
    if (frame < 2) return tank_shell(canvas, 54, frame, sand);
    dome(canvas, 54, 22, sand);
    canvas.put(rim(circle(0, 0, 40), 1.2f), {grey(1), roof_height + 18, 1, 1.4f, .8f});  // a rail
    canvas.put(box(30, 0, 22, 4.4f, 1), {grey(.92f), roof_height + 20, 1, 1.4f, 1});
    for (float x = 14; x < 50; x += 5) canvas.line({x, -3.4f}, {x, 3.4f}, .6f, .8f, .35f);
    canvas.put(circle(0, 0, 11), {grey(.96f), roof_height + 26, 2, 3, 1.1f});
    put_beacon(canvas, 0, 0, roof_height + 27);
    // The two lights lie opposite each other, about 39.6 from the middle (28 both ways), which
    // puts them on the rail of radius 40.
    for (const float side : {-1.f, 1.f}) put_beacon(canvas, -28 * side, 28 * side, roof_height + 20);
}

void short_tank(Canvas& canvas, int frame) {
    if (frame < 2) return tank_shell(canvas, 54, frame, steel_blue);
    dome(canvas, 54, 7, steel_blue);
    canvas.paint(rim(circle(0, 0, 30), 3.4f), hazard);
    // At 14 above the roof the pipe clears this dome, whose top is only 7 high. A higher dome
    // would need a higher pipe.
    canvas.put(capsule({-46, -8}, {46, -8}, 3), {grey(.94f), roof_height + 14, 3, 3, 1});
    canvas.put(circle(0, -8, 7), {grey(.98f), roof_height + 16, 2, 3, 1});
    vent(canvas, 20, 24, 5);
    hatch(canvas, -20, 24, 8, 8);
    put_beacon(canvas, 0, -38, roof_height + 16);
}

// A saw-tooth roof: glass looks up from the steep sides.
void saw_teeth(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.over = 3, .parapet = 5, .value = .66f});
    constexpr float tooth = 36;
    const Shape all = box(0, 0, tooth * 3, 52, .6f);
    canvas.each(all.bounds, [&](float x, float y, Sample& s) {
        if (all.distance(x, y) > 0) return;
        // std::fmod keeps the sign of its first argument, so x is first moved by twelve whole
        // teeth to make it positive. At x = -108 this gives 324, thus 0: the left edge begins a
        // tooth, and six teeth fill the width.
        const float at = std::fmod(x + tooth * 12, tooth);
        const bool glass = at < 11;
        // The glass climbs to 14.3 over 11 units and the back falls by .55 a unit over the other
        // 25, down to about .55. Both halves give 14.3 at 11, so the ridge has no step; change one
        // slope and the other must follow.
        s.height = roof_height + 4 + (glass ? at * 1.3f : 14.3f - (at - 11) * .55f);
        float value = glass ? .20f : .86f - .007f * (at - 11);
        if (glass && std::fabs(std::remainder(y, 13)) < .8f) value = .70f;
        // Comes after the glazing bars, so the pale streak runs over them.
        if (glass && at > 4 && at < 6 && std::fabs(std::remainder(y + 3, 13)) > 2) value = .42f;
        if (!glass && std::fabs(std::remainder(y, 6)) < .6f) value *= .86f;  // corrugated
        // Last, so that the dark gutter and the bright ridge stay unbroken by bars, streaks and
        // corrugation.
        if (at < 1 || std::fabs(at - 11) < .9f) value = at < 1 ? .30f : 1;
        s.colour = (glass                                            ? steel_blue
                    : fractal_noise(x * .03f, y * .05f, 8, 3) > .56f ? rust
                                                                     : brick) *
                   value;
    });
}

// Tall and tapering: dark inside, ringed outside.
void chimney_stack(Canvas& canvas, int frame) {
    canvas.put(circle(0, 0, 15), {grey(frame == 1 ? .55f : .95f), 16, 1.4f, 2, .8f});
    canvas.paint(rim(circle(0, 0, 11.4f), .7f), grey(.45f));
    canvas.put(circle(0, 0, 8.6f), {grey(.12f), 8, 0, 0, .4f});
    if (frame == 2)
        for (int i = 0; i < 4; ++i) {
            // The half step puts the lights on the diagonals. At 12 from the middle, with a radius
            // of 2.6, they fit on the lip between the hole at 8.6 and the edge at 15.
            const float angle = (float(i) + .5f) * pi / 2;
            canvas.put(circle(12 * std::cos(angle), 12 * std::sin(angle), 2.6f),
                       {beacon, 18, 0, 0, .4f, 0, 1});
        }
}

const Plan storage = Plan::block(-104, -104, 104, 104);

// The roofs mix in any quarter turn, one above the other, and each has walls below it: so all have a front.
void storage_hall(Canvas& canvas, int frame) {
    const Colour paint = frame < 2 ? steel_blue : frame == 2 ? oxide : sage;
    put_storey(canvas, storage, {.style = Style::ribs, .wall = .64f, .paint = sand, .slab = 3});
    if (frame < 2)  // lamps over its gates
        for (const float along : {-66.f, 0.f, 66.f})
            for (const float side : {-95.f, 95.f}) {
                // The roof below starts 13 inside the walls, at 91, so lamps from 91.6 to 98.4
                // stay clear of it. Each pass also paints the same lamp with x and y swapped,
                // which serves all four sides.
                canvas.paint(box(along, side, 13, 3.4f), lamp, {.glow = 1});
                canvas.paint(box(side, along, 3.4f, 13), lamp, {.glow = 1});
            }
    const Shape roof = grow(storage.shape(), -13);
    canvas.put(roof, {mix(paint, white, .5f) * .9f, roof_height + 5, 1.6f, 2.4f, 1.3f});
    const Shape inside = grow(roof, -5);
    canvas.each(inside.bounds, [&](float x, float y, Sample& s) {
        const float edge = inside.distance(x, y);
        if (edge > 0) return;
        float value = .66f, height = 0;
        if (frame == 3) {  // three barrels
            constexpr float barrel = 57.5f;
            // Runs from -1 to 1 across a barrel, with 0 on its crown. Crowns lie at -57.5, 0 and
            // 57.5, and the outer edges at 86.25 just cover the inner roof, which ends at 86. The
            // std::max below guards the root against rounding.
            const float at = std::remainder(y, barrel) / barrel * 2;
            height = 16 * std::sqrt(std::max(0.f, 1 - at * at));
            value = .50f + .26f * height / 16;
        } else {  // one low gable
            height = 12 - std::fabs(y) * .11f;
            value = y > 0 ? .60f : .72f;
        }
        if (std::fabs(std::remainder(x, 9)) < .8f) value *= .84f;
        if (edge > -1.2f) value *= .4f;
        s.height = roof_height + height;
        s.colour = paint * value;
    });
    for (const float x : {-84.f, 84.f}) put_beacon(canvas, x, x, roof_height + 24);
    if (frame < 2) {
        for (const float y : {-44.f, 44.f}) skylight(canvas, 0, y, 62, 9, 8);
    } else if (frame == 2) {
        // The duct lies along the ridge, 4 above the gable's top of 12, and carries the fans.
        canvas.put(box(0, 0, 88, 4, 1), {grey(.98f), roof_height + 16, 1.4f, 2, 1});
        for (const float x : {-60.f, -20.f, 20.f, 60.f}) {
            canvas.put(circle(x, 0, 11), {grey(.92f), roof_height + 22, 2, 3, 1.2f});
            canvas.put(circle(x, 0, 7), {grey(.22f), roof_height + 20, 0, 0, .6f});
            canvas.paint(box(x, 0, 7, .8f) | box(x, 0, .8f, 7), grey(.7f));
        }
        skylight(canvas, 0, -60, 40, 8, 5);
        air_unit(canvas, -56, 60, 1.3f);
        air_unit(canvas, -14, 60, 1.3f);
    } else {
        // These are the crowns of the barrels above; they must change together with `barrel`.
        for (const float y : {-57.5f, 0.f, 57.5f}) {
            vent(canvas, -72, y, 6);
            vent(canvas, 72, y, 6);
            skylight(canvas, 0, y, 34, 6, 4);
        }
    }
}

}  // namespace

static const Family works("works.cpp", [](Recipes& recipes) {
    recipes.paint("build_tank_tall", looks::roof, tall_tank);
    recipes.paint("build_tank_short", looks::roof, short_tank);
    recipes.paint("build_stack", looks::roof, chimney_stack);
    // saw_teeth gets the plan for the flat roof, but its teeth have fixed sizes, 108 by 52 from
    // the middle. In this block of 116 by 60 they leave 8 free on each side; another block needs
    // other teeth.
    paint_house(recipes, "build_factory",
                {Plan::block(-116, -60, 116, 60),
                 {.style = Style::ribbon, .bay = 12, .wall = .66f, .paint = brick, .lit = 3, .slab = 3},
                 {.style = Style::panels, .bay = 20, .wall = .66f, .paint = brick, .slab = 3},
                 saw_teeth});
    recipes.paint("build_hall", looks::roof, storage_hall);
    // The same plan that the painter uses for walls and roof, so that the two cannot drift apart.
    stand_on(recipes, "build_hall", storage);
});
