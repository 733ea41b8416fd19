// Shops, the filling station and the garage, with the signs that turn on their roofs.
#include "art/lib/house.h"
#include "art/lib/noise.h"
#include "art/lib/palette.h"

namespace {

using Style = Facade::Style;
using Cover = FlatRoof::Cover;
using namespace on_roof;

// The ground storey that all three shops share: each passes it to paint_house between its own
// upper storey and its roof, so a change here shows on the three of them.
constexpr Facade shop_window{.style = Style::shop, .bay = 18, .wall = .74f, .lit = 1, .slab = 3};

// A scalloped awning all round the edge, in two values.
void awning(Canvas& canvas, const Plan& plan, float width, float stripe) {
    // Grown by the same 3 that restaurant_roof gives as .over, so the awning begins at the edge of
    // the roof and not at the wall.
    const Shape edge = grow(plan.shape(), 3);
    canvas.each(edge.bounds, [&](float x, float y, Sample& s) {
        // The distance is below 0 inside the shape; turned round, it counts inward from the edge.
        const float depth = -edge.distance(x, y);
        if (depth < 0 || depth > width) return;
        // On the left and right sides the distance changes by about 2 between these two points,
        // along the top and bottom by about 0. So this tells which coordinate runs along the edge,
        // and the stripes cross the awning on all four sides.
        const bool side = std::fabs(edge.distance(x + 1, y) - edge.distance(x - 1, y)) > 1;
        // The 400 keeps the value above 0, since int() rounds toward 0 and would make one stripe
        // there twice as wide. With a stripe of 11, x = 0 gives 405.5 / 11 = 36.9, an even stripe
        // and light; x = 2 gives 407.5 / 11 = 37.05, an odd one and dark.
        const float at = (side ? y : x) + 400 + stripe / 2;
        const bool light = int(at / stripe) % 2 == 0;
        // It slopes up toward the middle: from 2 below the roof at its edge to 3.5 above it at a
        // depth of 11.
        s.height = roof_height - 2 + depth * .5f;
        // Both borders get a dark line, whatever the stripe, to set the awning off from the ground
        // and from the roof.
        s.colour = grey(depth > width - 1.1f || depth < 1 ? .3f : light ? .98f : .56f);
    });
}

// Its middle is left to the turning sign.
void restaurant_roof(Canvas& canvas, const Plan& plan) {
    // The roof goes first, for the awning overwrites height and colour along its edge.
    put_flat_roof(canvas, plan, {.over = 3, .cover = Cover::plain, .seed = 2});
    awning(canvas, plan, 11, 11);
    canvas.put(circle(0, 0, 45), {grey(.60f), roof_height + 2, 1.4f, 1.6f, 1.2f});
    canvas.paint(rim(circle(0, 0, 40), 1.2f), grey(.98f));
    // One value serves for x and y, so the two vents stand in opposite corners; the air unit and
    // the hatch take the other two. At 43, 43 a vent is 61 from the middle, clear of the disc of
    // 45.
    for (const float x : {-1.f, 1.f}) vent(canvas, x * 43, x * 43, 5);
    air_unit(canvas, 38, -41, .8f);
    hatch(canvas, -40, 41, 9, 8);
}

void weapon_store_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan,
                  {.over = 3, .parapet = 8, .value = .66f, .cover = Cover::sheets, .sheet = 12, .seed = 2});
    // The order counts from here on: disc, ring, cross, and then a smaller disc over the middle of
    // the cross.
    canvas.put(circle(0, 0, 44), {grey(.44f), roof_height + 3, 1.4f, 2, 1.2f});
    canvas.paint(rim(circle(0, 0, 39), 1.6f), grey(1));
    canvas.paint(box(0, 0, 44, 1.4f) | box(0, 0, 1.4f, 44), grey(.95f));  // seen through a scope
    // It has the grey of the large disc and hides the cross up to 27 from the middle, so that four
    // separate arms remain, from there out to 44.
    canvas.put(circle(0, 0, 27), {grey(.44f), roof_height + 3});
}

void tool_store_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.over = 3, .cover = Cover::sheets, .sheet = 9, .seed = 5});
    canvas.put(star(0, 0, 48, 40, 12, 0, 1.5f), {grey(.50f), roof_height + 3, 1.4f, 2, 1.2f});  // a cog
    canvas.paint(rim(circle(0, 0, 35), 1.2f), grey(1));
    skylight(canvas, -44, 44, 10, 6, 2);
    skylight(canvas, 44, -44, 10, 6, 2);
}

// ---- The garage: cars drive in from the right

constexpr float bay_half = 48, garage_half = 80, garage_length = 112;
// A back wall 16 thick on the left and a strip 32 deep along the top and the bottom. The right
// side stays open between -bay_half and bay_half. The storey is drawn from this plan and stand_on
// gets it too, so both follow a change here.
const Plan garage_walls = Plan::block(-garage_length, -garage_half, -garage_length + 16, garage_half) +
                          Plan::block(-garage_length, -garage_half, garage_length, -bay_half) +
                          Plan::block(-garage_length, bay_half, garage_length, garage_half);

void garage_roof(Canvas& canvas) {
    // The roof spans the bay as well, so it needs the full rectangle and not garage_walls.
    const Plan whole = Plan::block(-garage_length, -garage_half, garage_length, garage_half);
    put_flat_roof(canvas, whole, {.over = 2, .parapet = 6, .cover = Cover::sheets, .sheet = 20, .seed = 3});
    for (const float y : {-50.f, 50.f}) skylight(canvas, -30, y, 48, 9, 6);
    air_unit(canvas, 64, -50);
    vent(canvas, 60, 50, 5);
    vent(canvas, 76, 50, 5);
    // Ten slanted bars, 7 high and 15 apart. The first reaches up to y = -79 at its right end; the
    // box cuts that off at -72 and trims the slanted ends to straight sides at x = 94.5 and 104.5.
    for (int i = 0; i < 10; ++i)  // warning stripes over the door
        canvas.paint(polygon({{94, -72 + float(i) * 15},
                              {105, -79 + float(i) * 15},
                              {105, -72 + float(i) * 15},
                              {94, -65 + float(i) * 15}}) &
                         box(99.5f, 0, 5, 72),
                     grey(.20f));
}

void garage_floor(Canvas& canvas) {
    canvas.put(box(0, 0, garage_length, garage_half), {grey(.34f), 1, 0, 0, 2});
    // The bay lies 1 lower than the floor around it. The box runs from x = -96, where the back
    // wall ends, to 112, the open side; if the thickness of that wall changes, the 8 must change
    // by half as much.
    canvas.put(box(8, 0, garage_length - 8, bay_half), {grey(.44f), 0, 0, 0, .8f});
    for (const float y : {-20.f, 20.f})
        canvas.put(box(0, y, 62, 7, 2), {grey(.62f), 3, 1, 1.4f, 1});  // the lift
    // A painted outline, x from -78 to 90 and y up to 38 either way, which leaves a margin of 10
    // to the walls of the bay.
    canvas.paint(rim(box(6, 0, 84, 38, 3), 1.2f), grey(.85f));
}

// ---- The filling station

const Plan canopy = Plan::block(-96, -44, 96, 44, 8), kiosk = Plan::block(-92, -40, 92, 40);

void canopy_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan,
                  {.over = 4, .parapet = 9, .value = .84f, .cover = Cover::sheets, .sheet = 22});
    // The plate must come before the lettering and the drop, which lie on it.
    canvas.put(box(0, 0, 58, 20, 4), {grey(1), roof_height + 6, 1.4f, 2, 1.2f});
    canvas.paint(text("FUEL", -12, 0, 20, .14f), grey(.22f));
    // A drop: a circle, and a triangle with its point at y = -14, melted together so that no
    // corner is left where they meet. It stands 2 higher than the plate.
    canvas.put(melt(circle(38, 4, 8), polygon({{33, 1}, {38, -14}, {43, 1}}), 4),
               {grey(.25f), roof_height + 8, 3, 3});
    // Four vents, one toward each corner; at x = 76 they are clear of the plate, which ends at 58.
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) vent(canvas, x * 76, y * 24, 5);
}

// ---- Signs

void sign_board(Canvas& canvas) {
    canvas.put(circle(0, 0, 46), {palette::black, 4, 2, 3, 1});
    canvas.put(rim(circle(0, 0, 43), 1.5f), {hex(0xFFD45A), 6, 1, 1, 0, 0, .5f});
}

// Layers from the bottom up, each put over the last, so each must reach out further than the one
// above it to be seen.
void burger(Canvas& canvas) {
    const Colour bun = hex(0xDE9440);
    canvas.put(star(0, 0, 38, 34, 11, 8, 2), {hex(0x63B548), 8, 3, 3, 1});
    canvas.put(circle(0, 0, 34), {hex(0xD8432F), 10, 3, 3, .8f, .3f});
    // Turned by 20 degrees; its corners reach about 35 from the middle and so stick out from under
    // the bun of 27.5.
    canvas.put(box(0, 0, 25, 25, 2, 20), {hex(0xFFC72E), 11, 2, 2, .8f, .2f});
    canvas.put(circle(0, 0, 27.5f), {bun, 22, 20, 12, 1.2f, .4f});
    Random random(6);
    for (int i = 0; i < 26; ++i) {
        // A spiral: steps of 2.4 radians, close to the golden angle, keep the seeds from lining up
        // in rows, and the root spreads them evenly over the area. The reach goes from 3.3 for the
        // first to 21.3 for the last, well within the bun.
        const float angle = float(i) * 2.4f, reach = 4.2f * std::sqrt(float(i) + .6f);
        canvas.put(ellipse(reach * std::cos(angle), reach * std::sin(angle), 2.1f, 1.3f, random(0, 180)),
                   {hex(0xFFF0C4), 25 - reach * .2f, 1, 1, .4f});
    }
}

void pizza(Canvas& canvas) {
    canvas.put(circle(0, 0, 39), {hex(0xC98238), 12, 6, 6, 1.1f, .1f});
    // Lower than the crust and 6 smaller, so the crust stands up around it as a rim.
    canvas.put(circle(0, 0, 33), {hex(0xF6B63A), 10, 3, 2, .8f, .2f});
    // Both the green pieces' places and their turns come from this one row of numbers: one more
    // call to random in between moves all the pieces after it.
    Random random(9);
    for (int i = 0; i < 9; ++i) {
        // The first lies in the middle, the others on a spiral from 12 to 26. With a radius of 5.8
        // the last ends at 31.8, still on the cheese of 33.
        const float angle = float(i) * 2.4f, reach = i ? 10 + float(i) * 2 : 0;
        canvas.put(circle(reach * std::cos(angle), reach * std::sin(angle), 5.8f),
                   {hex(0xC93A2C), 12, 2.4f, 2, .7f, .2f});
    }
    for (int i = 0; i < 11; ++i) {
        const float angle = random(0, 6.28f), reach = random(6, 30);
        canvas.put(ellipse(reach * std::cos(angle), reach * std::sin(angle), 3.4f, 1.9f, random(0, 180)),
                   {hex(0x4E9A4A), 12.6f, 1.4f, 1.2f, .5f});
    }
    // Four cuts right through the middle, pi / 4 apart, make eight slices. They come last so that
    // they go through the topping as well.
    for (int i = 0; i < 4; ++i) {
        const float angle = float(i) * pi / 4 + .3f, x = 39 * std::cos(angle), y = 39 * std::sin(angle);
        canvas.line({-x, -y}, {x, y}, .7f, 2, .4f);
    }
}

// Also a sign on the small map: one plain round shape with a spoon.
void soup(Canvas& canvas) {
    // The handle comes before the bowl, which covers its lower end; the head of the spoon is put
    // last, on the soup. In between the rim of the bowl shows.
    canvas.put(capsule({18, -18}, {37, -37}, 3.6f), {hex(0xD9DEE6), 12, 3, 3, 1, .6f});
    canvas.put(circle(0, 0, 36), {hex(0xF6F2E8), 10, 4, 5, 1.2f, .4f});
    canvas.put(circle(0, 0, 27), {hex(0xC8BBA2), 8, 0, 0, .8f});
    canvas.put(circle(0, 0, 25), {hex(0xE2772B), 7, 0, 0, 0, .5f});
    for (int i = 0; i < 7; ++i) {
        // One in the middle and six around it at a reach of 16. They start at .9 radians and end
        // at 5.4, which leaves a gap to the right.
        const float angle = float(i) * .9f, reach = i ? 16.f : 0;
        canvas.put(circle(reach * std::cos(angle), reach * std::sin(angle), i % 2 ? 4.4f : 3.4f),
                   {i % 2 ? hex(0x6FBF4B) : hex(0xF6D24A), 9, 2.4f, 2, .7f});
    }
    canvas.put(capsule({13, -13}, {20, -20}, 5.6f), {hex(0xD9DEE6), 12, 3, 3, 1, .6f});
}

void fish(Canvas& canvas) {
    canvas.put(ellipse(0, 0, 42, 33), {hex(0xF3F1E8), 8, 3, 3, 1, .3f});
    canvas.put(ellipse(0, 0, 34, 25), {hex(0xD5DCDC), 7, 0, 0, .5f});
    const Colour skin = hex(0x3FA3C8);
    // Tail and fins come before the body, which hides where they join it.
    canvas.put(polygon({{-16, 0}, {-33, -12}, {-28, 0}, {-33, 12}}, 1.4f), {skin * .85f, 10, 2, 2, 1});
    canvas.put(polygon({{-6, -9}, {8, -18}, {12, -8}}, 1) | polygon({{-4, 9}, {4, 16}, {9, 8}}, 1),
               {skin * .85f, 10, 2, 2, 1});
    canvas.put(ellipse(3, 0, 25, 12.5f), {skin, 14, 9, 6, 1.1f, .5f});
    canvas.paint(ellipse(3, 5, 20, 5), hex(0xBDE6EE), {.7f, 2});
    canvas.line({15, -9}, {13, 9}, .8f, 1, .4f);
    canvas.put(circle(20, -2.6f, 3), {white, 15, 1, 1, .6f});
    canvas.paint(circle(20.6f, -2.6f, 1.5f), ink);
    canvas.put(circle(6, 19, 4.6f), {hex(0xF7DB4A), 10, 2, 2, .7f});
}

void weapon_sign(Canvas& canvas, int frame) {
    canvas.put(circle(0, 0, 46), {grey(.30f), 4, 2, 3, 1});
    canvas.put(rim(circle(0, 0, 42), 1.8f), {grey(1), 6, 1, 1});
    const Material metal{grey(.98f), 10, 2.4f, 3, 1.2f, .3f};
    // Three weapons, one for each frame; a frame other than 0 and 1 gets the last. In the first
    // two the darker parts go first, so that the metal covers their upper ends.
    if (frame == 0) {
        canvas.put(polygon({{-17, 0}, {-4, 0}, {-9, 26}, {-22, 26}}, 2), {grey(.72f), 8, 2.4f, 3, 1.2f});
        canvas.put(rim(ellipse(3, 4, 7, 7), 1.6f), metal);
        canvas.put(box(2, -7, 30, 8, 2), metal);
        canvas.line({-26, -3}, {30, -3}, .8f, 1, .4f);
    } else if (frame == 1) {
        canvas.put(polygon({{-38, -6}, {-14, -6}, {-14, 4}, {-36, 12}}, 1.4f),
                   {grey(.72f), 8, 2.4f, 3, 1.2f});
        canvas.put(polygon({{4, 2}, {13, 2}, {18, 24}, {9, 24}}, 1.4f), {grey(.72f), 8, 2.4f, 3, 1.2f});
        canvas.put(polygon({{-12, 2}, {-4, 2}, {-9, 18}, {-16, 18}}, 1.4f), {grey(.72f), 8, 2.4f, 3, 1.2f});
        canvas.put(box(4, -3, 20, 6.4f, 1.4f), metal);
        canvas.put(box(30, -4, 10, 2.4f, .8f), metal);
        canvas.put(box(-2, -12, 9, 2.6f, 1), metal);
    } else {
        canvas.put(circle(-2, 6, 23), {grey(.90f), 16, 14, 10, 1.4f, .4f});
        // The lines are spaced about the middle of the ball at -2, 6: if it moves, their ends must
        // move with it.
        for (const float at : {-8.f, 0.f, 8.f}) {
            canvas.line({-24, 6 + at}, {20, 6 + at}, .9f, 1.6f, .4f);
            canvas.line({-2 + at, -16}, {-2 + at, 28}, .9f, 1.6f, .4f);
        }
        canvas.put(box(-2, -20, 8, 6, 1.4f), metal);
        canvas.put(stroke({{2, -26}, {17, -24}, {24, -8}}, 2.8f), metal);
        canvas.put(rim(circle(-17, -24, 6), 1.6f), metal);
    }
}

void tool_sign(Canvas& canvas, int) {
    canvas.put(circle(0, 0, 46), {grey(.30f), 4, 2, 3, 1});
    canvas.put(rim(circle(0, 0, 42), 1.8f), {grey(1), 6, 1, 1});
    const Material metal{grey(.98f), 12, 3, 4, 1.2f, .4f};
    // The hammer's handle and head come first, so the spanner crosses over them.
    canvas.put(capsule({-22, 24}, {14, -12}, 4.6f), {grey(.66f), 9, 3, 4, 1.2f});
    canvas.put(placed(box(0, 0, 18, 8, 2), 15, -15, 45), metal);
    canvas.put(capsule({22, 24}, {-14, -12}, 5), metal);
    // The jaw: the slot starts at the middle of the circle and runs 20 out, past its radius of 12,
    // so it is open at one end.
    canvas.put(circle(-18, -16, 12) - placed(box(0, -10, 5, 10, 1), -18, -16, -45), metal);
    canvas.put(circle(22, 24, 8) - circle(22, 24, 3), metal);
}

// A car from the side under a spanner.
void garage_sign(Canvas& canvas, int) {
    canvas.put(box(0, 0, 44, 28, 6), {palette::black, 4, 2, 3, 1});
    canvas.put(rim(box(0, 0, 41, 25, 4), 1.4f), {hex(0xFFD45A), 6, 1, 1, 0, 0, .5f});
    // The bottom edge at y = 16 is also the height of the wheels' middles, so half of each wheel
    // hangs below the car.
    const Shape side =
        polygon({{-30, 16}, {-30, 6}, {-20, 3}, {-12, -6}, {9, -6}, {18, 3}, {30, 6}, {30, 16}}, 1.5f);
    canvas.put(side, {palette::red, 10, 3, 3, 1, .5f});
    canvas.put(polygon({{-15, 3}, {-9, -3}, {-2, -3}, {-2, 3}}, .5f) |
                   polygon({{2, 3}, {2, -3}, {7, -3}, {13, 3}}, .5f),
               {hex(0xBFE6F5), 10, .6f, .6f, .6f});
    for (const float x : {-17.f, 17.f}) {
        canvas.put(circle(x, 16, 6.4f), {palette::rubber, 12, 2, 2, .6f});
        canvas.put(circle(x, 16, 2.8f), {palette::steel, 13, 1, 1});
    }
    const Material steel{hex(0xDCE3EA), 14, 2, 3, 1, .6f};
    canvas.put(capsule({-18, -16}, {18, -16}, 2.8f), steel);
    // The slot starts at x = 21, and the handle with its round end stops at 18 + 2.8 = 20.8. A
    // longer handle would fill the jaw, as it is put first. The other end mirrors this.
    canvas.put(circle(22, -16, 6.4f) - box(27, -16, 6, 2.6f), steel);
    canvas.put(circle(-22, -16, 6.4f) - box(-27, -16, 6, 2.6f), steel);
}

}  // namespace

static const Family shops("shops.cpp", [](Recipes& recipes) {
    // Both are 124 wide and differ in their corners, where the octagon loses 18; the roofs above
    // are laid out for this size.
    const Plan square = Plan::block(-62, -62, 62, 62), octagon = Plan::block(-62, -62, 62, 62, 18);
    const Facade upper{.style = Style::ribbon, .bay = 22, .wall = .74f, .lit = 4};
    paint_house(recipes, "build_restaurant", {square, upper, shop_window, restaurant_roof});
    paint_house(recipes, "build_weapon_store",
                {octagon, {.style = Style::panels, .bay = 18, .wall = .60f}, shop_window, weapon_store_roof});
    paint_house(recipes, "build_tool_store",
                {Plan::block(-62, -62, 62, 62, 6),
                 {.style = Style::ribs, .wall = .70f},
                 shop_window,
                 tool_store_roof});

    // Frame 2 is the roof, frame 1 the floor with the walls on it, frame 0 the walls alone.
    recipes.paint("build_garage", looks::roof, [](Canvas& canvas, int frame) {
        if (frame == 2)
            garage_roof(canvas);
        else if (frame == 1)
            garage_floor(canvas);
        // After the floor, which covers the whole rectangle and would otherwise be painted over
        // the walls.
        if (frame < 2) put_storey(canvas, garage_walls, {.style = Style::ribs, .wall = .70f, .slab = 3});
    });
    stand_on(recipes, "build_garage", garage_walls);

    recipes.paint("build_station_canopy", looks::roof, [](Canvas& canvas, int frame) {
        if (frame == 2)
            canopy_roof(canvas, canopy);
        else
            put_storey(canvas, canopy,
                       {.style = frame == 1 ? Style::shop : Style::panels,
                        .bay = 20,
                        .wall = .62f,
                        .paint = {.86f, .94f, 1},
                        .lit = 1,
                        .slab = 3});
    });
    // The same name and plan as in the recipe above; they have to be changed together.
    stand_on(recipes, "build_station_canopy", canopy);

    recipes.paint("sign_restaurant", looks::prop, [](Canvas& canvas, int frame) {
        // The frame is the index, so it must be 0 to 3, and another dish needs its entry here. The
        // dishes bring no board of their own.
        constexpr void (*dishes[])(Canvas&) = {burger, pizza, soup, fish};
        sign_board(canvas);
        dishes[frame](canvas);
    });
    recipes.paint("sign_weapon_store", looks::grey, weapon_sign);
    recipes.paint("sign_tool_store", looks::grey, tool_sign);
    recipes.paint("sign_garage", looks::prop, garage_sign);
});
