// What is left of the ruined city, the syndicate's fortress, the portal's pillar.
#include "art/lib/house.h"
#include "art/lib/noise.h"

namespace {

using Style = Facade::Style;

// Paints large buildings from above: three burnt blocks, what remains of them once razed, a
// fortress and a round pillar. Each block or fortress is a Plan, and storeys, roof and remains are
// derived from that same outline, so they fit on each other. The usual path is to put the outline
// or storey down first, then rework its samples by their depth inside the wall and by noise, and
// last to strew loose pieces on top. The frame picks a storey or a top, and the list at the end
// makes that choice for each name.
constexpr float flats = 72;

// What still stands of three blocks. Where the front has gone, one looks into the rooms.
const Plan gutted = Plan::block(-flats, -flats, flats, flats),
           stepped = Plan::block(-flats, -flats, flats, -8) + Plan::block(-flats, -8, 24, 34) +
                     Plan::block(-flats, 34, -16, flats),
           open_rooms = Plan::block(-flats, -flats, 40, flats) + Plan::block(40, -flats, 62, -26) +
                        Plan::block(40, 18, 52, flats);

// Ties an outline to the damage done to it. The plan is held by reference and has to outlive the
// entry, as the constants above do; broken is a plain function pointer, so its lambdas cannot
// capture anything.
struct Ruin {
    const Plan& plan;
    Point hole;  // burnt through all floors
    float radius;
    bool (*broken)(float x, float y);  // a side that fell off
};

const Ruin ruins[] = {{gutted, {4, -6}, 30, [](float, float) { return false; }},
                      {stepped, {-22, -24}, 17, [](float x, float y) { return x > -20 && y > -12; }},
                      {open_rooms, {-24, 20}, 21, [](float x, float) { return x > 22; }}};

// Draws a whole storey, then breaks it: front wall, rooms, soot and the hole in turn, so that each
// step may overwrite the one before. The radius also feeds the seed, giving 30 to 32, 17 to 19 and
// 21 to 23 for the three ruins; a new ruin with a close radius would share noise with another.
void broken_storey(Canvas& canvas, const Ruin& ruin, int frame) {
    const int seed = int(ruin.radius) + frame;
    put_storey(canvas, ruin.plan, {.bay = 18, .wall = .62f, .glass = .10f, .lit = 0, .seed = seed});
    const Shape whole = ruin.plan.shape();
    // The hole widens by 5 px a frame, for the first ruin 30, 35 and 40.
    const float radius = ruin.radius + float(frame) * 5;
    canvas.each(whole.bounds, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        // Distance is negative inside the outline, so depth counts inwards from the wall.
        const float depth = -whole.distance(x, y);
        const bool soot = fractal_noise(x * .04f, y * .04f, seed + 30, 3) < .43f;
        // Signed offset from the nearest slanting line on which x + y is a multiple of 34. The
        // lines move with the frame, so the rooms differ.
        const float along = std::remainder(x + y + float(frame) * 9, 34);
        if (depth < storey_height) {
            s.height = 16;
            if (ruin.broken(x, y)) {  // floor slab, dark rooms, the walls between them
                const bool bent = fractal_noise(x * .12f, y * .12f, seed, 2) > .60f;
                s.colour = grey(depth < 3 ? .74f : std::fabs(along) < 2 ? .56f : bent ? .30f : .12f);
            }
        } else {
            // The second test leaves openings in the partitions: along such a line x - y changes,
            // and within 9 of each multiple of 70 the wall stops.
            const bool partition = std::fabs(along) < 2.4f && std::fabs(std::remainder(x - y, 70)) > 9;
            s.height = partition ? 14 : 5;
            s.glow = 0;
            // Boards 8 px wide, each with its own tone. int() cuts toward zero, so without the 200
            // the two boards beside x = 0 would become one of double width.
            s.colour = grey(partition ? .86f : .50f + .08f * random_at(int((x + 200) / 8), seed, 2));
        }
        if (soot) s.colour = s.colour * .62f;

        const float ragged = (fractal_noise(x * .09f, y * .09f, seed, 3) - .5f) * 46;
        const float to_hole = std::hypot(x - ruin.hole.x, y - ruin.hole.y) - radius + ragged;
        // The front wall and 3 px behind it stay, however near the hole is. Further in, what lies
        // beyond 4 is untouched, 2 to 4 is a bright edge, 0 to 2 the broken floor, and below 0 the
        // dark shaft.
        if (depth < storey_height + 3 || to_hole > 4) return;
        s.height = to_hole > 0 ? 7.f : -16.f;
        s.colour = grey(to_hole > 2 ? .92f : to_hole > 0 ? .40f : .09f);
    });
    // Comes after the pass above, which would otherwise recolour the pieces and tear them along
    // with the floor.
    Random random(seed);
    for (int i = 0; i < 40; ++i) {  // rubble and bent iron
        const float x = random(-60, 60), y = random(-60, 60);
        const bool in_hole = std::hypot(x - ruin.hole.x, y - ruin.hole.y) < radius + 8;
        // Pieces keep 20 px from the outline and 8 px from the round hole, as nothing can lie on
        // empty air.
        if (whole.distance(x, y) > -20 || in_hole) continue;
        if (i % 6 == 0)
            canvas.put(capsule({x, y}, {x + random(-14, 14), y + random(-14, 14)}, 1.3f),
                       {grey(.30f), 9, 1.3f, 1.4f, .5f});
        else
            canvas.put(box(x, y, random(2.4f, 5), random(2, 4), .6f, random(0, 180)),
                       {grey(random(.62f, .96f)), 8, 1.2f, 1.8f, .9f});
    }
}

// What shows from above: broken walls that catch the light, dark rooms, and a corner of the roof.
void broken_top(Canvas& canvas, const Ruin& ruin, int frame) {
    const int seed = int(ruin.radius) + frame + 60;
    const Shape whole = ruin.plan.shape();
    // Fills the outline first, because the pass below skips samples that have no alpha.
    canvas.put(whole, {grey(.14f), 2});
    // Signs that point to one corner: frame 0 gives 1, -1, frame 1 gives -1, -1 and frame 2 gives
    // 1, 1. The frame has already been lowered by 3 here.
    const Point kept{frame == 1 ? -1.f : 1.f, frame == 2 ? 1.f : -1.f};  // the corner that has its roof
    canvas.each(whole.bounds, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float depth = -whole.distance(x, y),
                    torn = fractal_noise(x * .10f + 50, y * .10f + 50, seed, 3),
                    ruined = fractal_noise(x * .022f + 50, y * .022f + 50, seed + 5, 2);
        s.colour = grey(.13f + .05f * random_at(int((x + 200) / 7), seed, 2));
        if (std::hypot(x - ruin.hole.x, y - ruin.hole.y) < ruin.radius + 30 * (torn - .5f))
            s.colour = grey(.03f);

        // Positive beyond a slanting line across the kept corner. With torn at .5, the corner 72,
        // -72 in frame 0 gives 144 - 36 = 108, and the middle gives -36. It follows the hole, so
        // roof covers hole where they meet.
        const float roof = x * kept.x + y * kept.y - 36 + 44 * (torn - .5f);
        if (roof > 0) {
            s.height = 15;
            s.colour = grey(roof < 3 ? 1.f : .66f + .10f * (torn > .52f));
        }
        // Inner walls stand along x = 10 and y = -12, the same two lines as in razed_house.
        const float across = std::min(std::fabs(x - 10), std::fabs(y + 12));
        const bool room = across < 3 + 2 * torn && torn < .60f && ruined > .40f;
        // The outer wall is 5 to 12 px thick with the noise. On the side that fell off, it stands
        // only where torn is at least .56.
        const bool outside = depth < 5 + 7 * torn && !(ruin.broken(x, y) && torn < .56f);
        if (room || outside) {
            // As ruined falls, inner walls go in steps: full height from .44, low down to .40, and
            // gone below that.
            const bool low = ruined < .44f;  // it has come down here
            s.height = low ? 9.f : 18.f;
            s.colour = grey(low ? .66f : 1);
        }
    });
    Random random(seed);
    for (int i = 0; i < 26; ++i) {
        const float x = random(-58, 58), y = random(-58, 58);
        if (whole.distance(x, y) > -14) continue;
        if (i % 7 == 0)
            canvas.put(capsule({x, y}, {x + random(-22, 22), y + random(-22, 22)}, 1.8f),
                       {grey(.52f), 12, 1.3f, 1.4f, .8f});
        else
            canvas.put(box(x, y, random(2.4f, 6), random(2, 4.4f), .6f, random(0, 180)),
                       {grey(random(.60f, .95f)), 8, 1.2f, 1.8f, .9f});
    }
}

// A house that is gone: earth has taken its rim, and rubble lies where the walls came down.
void razed_house(Canvas& canvas, int frame) {
    // The frame is used as an index into ruins below, so it has to be 0, 1 or 2.
    const int seed = 90 + 2 * frame;
    const Shape whole = ruins[frame].plan.shape();
    canvas.put(whole, {grey(.5f), 2});
    canvas.each(whole.bounds, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float depth = -whole.distance(x, y),
                    torn = fractal_noise(x * .07f + 50, y * .07f + 50, seed, 3),
                    buried = fractal_noise(x * .025f + 50, y * .025f + 50, seed + 5, 2);
        const float room = std::min(std::fabs(x - 10), std::fabs(y + 12));
        // Wall is left in a ring 5.5 to 12.5 px inside the outline and along the inner lines,
        // wherever the two noises add up to less than .98.
        const bool wall = (std::fabs(depth - 9) < 3.5f || room < 3) && depth > 5 && buried + torn < .98f;
        // The floor fades into the earth. With torn at .5 and buried up to .56 it begins 12 px in
        // and is full at 17; a torn of .6 moves that in by 6.4 px, and more burying moves it
        // further.
        s.alpha =
            wall ? 1 : smoothstep(0, 5, depth - 12 - 64 * (torn - .5f) - 110 * std::max(0.f, buried - .56f));
        const bool joint = std::fabs(std::remainder(x, 12)) < .6f || std::fabs(std::remainder(y, 12)) < .6f;
        const float tile = .50f + .12f * random_at(int((x + 198) / 12), int((y + 198) / 12), seed);
        s.height = wall ? 11.f : 2.f;
        s.colour = grey(wall ? .82f - .2f * torn : (joint ? .40f : tile) * (.7f + .6f * torn));
    });
    Random random(seed);
    for (int i = 0; i < 120; ++i) {
        const float x = random(-82, 82), y = random(-82, 82), off = whole.distance(x, y);
        // Gathers rubble along the walls, from 9 px outside to 16 px inside. Deeper in, one piece
        // in five is kept.
        if (off > 9 || (off < -16 && i % 5)) continue;
        canvas.put(box(x, y, random(2, 6), random(2, 4.4f), .8f, random(0, 180)),
                   {grey(random(.52f, .86f)), 8, 1.4f, 2, .8f});
    }
}

// ---- The syndicate: black plates, slits of light. The game colours it from black below to red above.

const Plan fortress = Plan::block(-94, -94, 94, 94, 26);

void fortress_roof(Canvas& canvas, const Plan& plan) {
    const Shape edge = grow(plan.shape(), 4);
    canvas.put(edge, {grey(.86f), roof_height + 10, 2, 3, 1.4f});
    // Shrinking the wider edge by 7 leaves a rim that stands 10 above the roof inside it.
    canvas.put(grow(edge, -7), {grey(.22f), roof_height, 0, 0, 1.4f});
    for (int i = 0; i < 4; ++i) {  // buttresses to the corners
        // The half step aims the buttresses at 45, 135, 225 and 315 degrees; the vents below use
        // whole steps and face the sides.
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
    // Has to follow the buttresses, whose inner ends start at 30 and vanish under this disc of 48.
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
        // Depth inside the wall; the slits fill the band from 6.4 to 8.2.
        const float up = -walls.distance(x, y);
        if (up < 6.4f || up > 8.2f) return;
        // Measures along the wall that is nearer: y on the left and right, x on the others. A slit
        // then comes every 30 px and is 14 long.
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
        // Three arms that wind as they go out. The angle jumps by a full turn where atan2 wraps,
        // so its factor has to be whole, or a seam would show.
        const float arm = std::sin(std::atan2(y, x) * 3 + from_middle * .30f);
        s.colour = grey(mix(
            .16f, 1, smoothstep(.1f, .8f, arm) * (1 - from_middle / 40) + smoothstep(14, 4, from_middle)));
        s.glow = 1;
    });
}

// Flat energy under it, drawn weakly and at twice its size.
void swirl(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        // Scaled so that the rim is 1, where the light has sunk to 0. Between the four arms a
        // quarter of the light remains.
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
    // Names and ruins are paired by index, so both lists need the same length and order.
    const char* names[] = {"build_ruin_1", "build_ruin_2", "build_ruin_3"};
    for (std::size_t i = 0; i < std::size(ruins); ++i) {
        // Refers to the entry in the constant array, which outlives the loop, and not to i. Frames
        // 0 to 2 are storeys, and from 3 on the top is drawn with its frame counted from 0 again.
        recipes.paint(names[i], looks::roof, [&ruin = ruins[i]](Canvas& canvas, int frame) {
            frame < 3 ? broken_storey(canvas, ruin, frame) : broken_top(canvas, ruin, frame - 3);
        });
        stand_on(recipes, names[i], ruins[i].plan);
    }

    recipes.paint("decal_razed_house", looks::grey, razed_house);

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
