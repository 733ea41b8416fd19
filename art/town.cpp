// The large houses of city and suburb: flats, offices, hospital, police, night clubs. Each has one thing on
// its roof that tells it apart from straight above.
#include "art/lib/house.h"
#include "art/lib/noise.h"

namespace {

using Style = Facade::Style;
using Cover = FlatRoof::Cover;
using namespace on_roof;

constexpr float flats = 72;  // half the width of their walls: yard props stand right against them

const Plan plain_block = Plan::block(-flats, -flats, flats, flats);
// The narrower block runs the full 144 from end to end; the second one adds wings 12 deep on both
// sides between y -26 and 26. The four corners beyond x 60 are therefore open air, and nothing on
// the roof may stand there.
const Plan with_towers = Plan::block(-60, -flats, 60, flats) + Plan::block(-flats, -26, flats, 26);
// Two full-width ends joined by a waist that is 11 narrower on each side. Roof things near x 50
// must keep to the ends, where |y| is above 34, if they need room beyond x 61.
const Plan with_bays = Plan::block(-flats, -flats, flats, -34) + Plan::block(-61, -34, 61, 34) +
                       Plan::block(-flats, 34, flats, flats);
// Only the left side is broken up: two projections 14 deep, centred on y -38 and 38. The right
// side stays flat at x 72.
const Plan long_slab = Plan::block(-58, -flats, flats, flats) + Plan::block(-flats, -54, -58, -22) +
                       Plan::block(-flats, 22, -58, 54);

// Positions are measured from the middle of the house, as in its plan. The flat roof goes down
// first because it covers the whole plan; everything after it is put on top.
void terrace_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.cover = Cover::slabs, .sheet = 18});
    stairs(canvas, -34, -34, 20, 18);
    water_tank(canvas, 34, 34, 19);
    garden(canvas, 34, -42, 26, 13, 4);
    air_unit(canvas, -48, 22, 1, 90);
    air_unit(canvas, -26, 22, 1, 90);
    pipe(canvas, {{-48, 38}, {-48, 52}, {2, 52}});
    vent(canvas, -4, 8);
}

void tower_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.seed = 3});
    stairs(canvas, 0, -52, 17, 12);
    stairs(canvas, 0, 52, 17, 12);
    landing_pad(canvas, 0, 0, 32);
    solar(canvas, -46, -46, 1, 2);
    solar(canvas, 46, 46, 1, 2);
    air_unit(canvas, 44, -50);
    air_unit(canvas, -42, 50);
    vent(canvas, 55, -8, 3.4f);
    vent(canvas, 55, 4, 3.4f);
}

void bay_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.cover = Cover::gravel, .seed = 6});
    skylight(canvas, 0, 0, 30, 17, 4);
    hatch(canvas, -50, -52, 13, 11);
    garden(canvas, 44, -53, 22, 11, 9);
    air_unit(canvas, -50, 52);
    air_unit(canvas, -18, 52);
    water_tank(canvas, 50, 51, 15);
    pipe(canvas, {{-30, -52}, {6, -52}, {6, -26}});
}

void slab_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.cover = Cover::sheets, .sheet = 16, .seed = 8});
    // The two y values are the centres of the projections of long_slab, so each stair house at x
    // -50 stands beside one. Move them together with that plan.
    for (const float y : {-38.f, 38.f}) {
        stairs(canvas, -50, y, 15, 13);
        pipe(canvas, {{-14, y}, {44, y}});
        vent(canvas, 54, y, 4.4f);
    }
    solar(canvas, 12, 0, 4, 1);
    air_unit(canvas, 40, -58);
    air_unit(canvas, 8, -58);
    air_unit(canvas, 40, 58);
}

// The game shows it very dark: so it is painted as light as can be.
void low_block_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.parapet = 7, .value = .98f, .cover = Cover::slabs, .sheet = 16});
    for (const float side : {-1.f, 1.f}) {
        // Four beds frame the skylight, the upright pair 11 by 34 and the lying pair 34 by 11. The
        // number after the size comes out as 2 and 4 here and as 6 and 8 below, so no two beds
        // share one.
        garden(canvas, side * 50, 0, 11, 34, 3 + int(side), 1.5f);
        garden(canvas, 0, side * 50, 34, 11, 7 + int(side), 1.5f);
    }
    skylight(canvas, 0, 0, 22, 22, 3);
}

const Plan office = Plan::block(-66, -94, 66, 94, 14);
// The corner with x above 30 and y above 50 is cut out. Whatever the roof carries at that end has
// to stay left of x 30.
const Plan notched_office = Plan::block(-66, -94, 66, 50) + Plan::block(-66, 50, 30, 94);

// The middle line stays free: the game sets its units there.
void office_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.over = 3, .parapet = 6, .cover = Cover::sheets, .sheet = 32});
    solar(canvas, -34, -66, 3, 1);
    skylight(canvas, 34, -66, 18, 9, 3);
    skylight(canvas, -34, 66, 18, 9, 3);
    hatch(canvas, 38, 66, 13, 11);
    pipe(canvas, {{46, 50}, {46, -46}}, 1.8f);
    vent(canvas, -46, 0);
    vent(canvas, -46, 13);
}

void notched_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.over = 3, .parapet = 6, .cover = Cover::gravel, .seed = 4});
    // It lies in the narrow end beside the notch: centred on x -10 with a size of 32, it reaches x
    // 22 at most, clear of the edge at 30.
    garden(canvas, -10, 74, 32, 10, 12);
    solar(canvas, 28, -68, 4, 1);
    stairs(canvas, -38, -66, 16, 14);
    pipe(canvas, {{-46, -46}, {-46, 48}}, 1.8f);
    vent(canvas, 46, -4);
    vent(canvas, 46, 9);
}

// Two wings, each 144 by 54, joined by a neck 88 wide. The blocks meet exactly at y -42 and 42;
// moving one edge alone would open a gap or make an overlap.
const Plan ward =
    Plan::block(-72, -96, 72, -42) + Plan::block(-44, -42, 44, 42) + Plan::block(-72, 42, 72, 96);

// The four top storeys of the hospital show this frame: its rim is a front like theirs.
void hospital_top(Canvas& canvas, const Facade& front) {
    // The storey is painted over the whole plan first, then the roof covers all but its outer 16
    // pixels. That strip is what the walls of the top storeys are drawn from.
    put_storey(canvas, ward, front);
    const Shape roof = grow(ward.shape(), -16);
    canvas.put(roof, {grey(.95f), roof_height + 5, 1.4f, 2, 1.2f});
    // Shrinking the roof by 4 more leaves a light edge around a surface that lies 5 lower.
    canvas.put(grow(roof, -4), {grey(.74f), roof_height, 0, 0, .8f});
    // The neck of the shrunken roof is only 28 wide on either side of the middle, so this circle
    // of 40 spills over the rim there, but stays within the walls at 44. The darker circle of 34
    // leaves a ring 6 wide.
    canvas.put(circle(0, 0, 40), {grey(.90f), roof_height + 4, 1.6f, 2, 1.2f});
    canvas.put(circle(0, 0, 34), {grey(.34f), roof_height + 4, 0, 0, .6f});
    canvas.put(box(0, 0, 25, 8.5f, 1) | box(0, 0, 8.5f, 25, 1), {grey(1), roof_height + 6, 1, 1.2f, .6f});
    for (const float side : {-1.f, 1.f}) {
        // 69 is the middle of a wing, halfway between 42 and 96, so the things on both roofs clear
        // the rim.
        air_unit(canvas, -36, side * 69);
        air_unit(canvas, -4, side * 69);
        skylight(canvas, 34, side * 69, 15, 7, 3);
    }
}

const Plan post = Plan::block(-78, -78, 78, 78, 20);

void police_roof(Canvas& canvas, const Plan& plan) {
    put_flat_roof(canvas, plan, {.over = 3, .parapet = 7, .cover = Cover::sheets, .sheet = 26});
    // This plate carries the lettering of police_marking, whose frame is 51 by 25 against 56 by 30
    // here. Change both sizes together.
    canvas.put(box(0, 0, 56, 30, 4), {grey(.50f), roof_height + 2, 1.2f, 1.6f, 1.1f});
    for (const float x : {-1.f, 1.f})  // lamps at the corners
        for (const float y : {-1.f, 1.f}) {
            // A broad base first, then a smaller and brighter top one step higher; in the other
            // order the base would hide the lamp.
            canvas.put(circle(x * 55, y * 55, 7), {grey(.86f), roof_height + 8, 2, 3, 1});
            canvas.put(circle(x * 55, y * 55, 4), {grey(1), roof_height + 9, 3, 2, .5f, .8f});
        }
    air_unit(canvas, -24, -54);
    air_unit(canvas, 12, -54);
    solar(canvas, 0, 53, 5, 1);
}

// Shown yellow on top of the roof.
void police_marking(Canvas& canvas) {
    // Both parts are pure white, so the tint given when drawing sets the colour. The height is 2
    // and not counted from roof_height, since this is a frame of its own.
    canvas.put(rim(box(0, 0, 51, 25, 3), 1.3f), {grey(1), 2});
    canvas.put(text("POLICE", 0, 0, 17, .13f), {grey(1), 2});
}

const Plan club = Plan::block(-92, -92, 92, 92, 30);

void dance_floor(Canvas& canvas, int look) {
    canvas.put(circle(0, 0, 58), {grey(.94f), roof_height + 8, 2.4f, 3, 1.4f, .4f});
    canvas.put(circle(0, 0, 51), {grey(.14f), roof_height + 5, 0, 0, 1});
    // The pattern stops at 49 while the dark disc reaches 51, which leaves a thin dark ring inside
    // the light edge.
    canvas.each({-50, -50, 50, 50}, [&](float x, float y, Sample& s) {
        const float from_middle = std::hypot(x, y);
        if (from_middle > 49) return;
        // The 7 turns the patterns off the axes: it is about .07 short of nine eighths of a turn,
        // which tilts the rays by some 4 degrees, and it sets the shine of the record about 41
        // degrees off.
        const float angle = std::atan2(y, x) + 7;
        float light = 0;
        if (look == 1) {  // tiles of light
            // Tiles are 12 wide, and 60 is five tiles, so a joint runs through the middle. At x 7
            // the sum is 67: tile 5, and 5 away from the nearest joint at 72.
            const int i = int(std::floor((x + 60) / 12)), j = int(std::floor((y + 60) / 12));
            const float gap =
                std::min(std::fabs(std::remainder(x + 60, 12)), std::fabs(std::remainder(y + 60, 12)));
            // Joints get no light at all. Odd and even tiles alternate between a dim and a bright
            // range, each tile with its own random share.
            light = gap < .8f     ? 0
                    : (i + j) % 2 ? .30f + .2f * random_at(i, j, 3)
                                  : .82f + .18f * random_at(i, j, 5);
        } else if (look == 2) {  // a record
            const bool label = from_middle < 16;
            // The label has a hole of radius 3. Outside it the grooves change every 3 pixels: at
            // 20 from the middle the light is .16, at 22 it is .26.
            light = label ? (from_middle < 3 ? 0 : .97f) : .16f + .10f * float(int(from_middle / 3) % 2);
            // The remainder repeats every half turn, so the shine falls on two opposite wedges.
            if (!label && std::fabs(std::remainder(angle, pi)) < .22f) light += .25f;
        } else {  // rays
            // Repeating every eighth of a turn gives eight rays, each as wide as the dim gap
            // beside it.
            light = std::fabs(std::remainder(angle, pi / 4)) < pi / 16 ? .96f : .26f;
            if (from_middle < 11) light = 1;
        }
        // A light of exactly 0 means leave the dark floor as it is, which is how joints and the
        // hole show. They still get the glow set below.
        s.colour = mix(s.colour, grey(light), light > 0 ? 1 : 0);
        s.glow = 1;
    });
}

void neon_zigzag(Canvas& canvas, int look) {
    // The lines are spread evenly about the middle: at y -34, 0, 34 for look 1, five from -44 to
    // 44 for look 2, and -17 and 17 for look 3, where the star sits between them.
    const int lines = look == 1 ? 3 : look == 2 ? 5 : 2;
    for (int i = 0; i < lines; ++i) {
        const float y = (float(i) - float(lines - 1) / 2) * (look == 2 ? 22.f : 34.f),
                    high = look == 2 ? 7.f : 12.f;
        std::vector<Point> points;
        for (int k = 0; k <= 8; ++k) points.push_back({-60 + float(k) * 15, y + (k % 2 ? high : -high)});
        // The dark, wider stroke is the backing and has to come before the bright tube, which lies
        // 3 higher.
        canvas.put(stroke(points, 5), {grey(.18f), roof_height + 4, 2, 2, .8f});
        canvas.put(stroke(points, 2.3f), {grey(1), roof_height + 7, 2, 2, 0, .6f, 1});
    }
    if (look == 3) {
        canvas.put(star(0, 0, 30, 13, 5, -90, 1), {grey(.2f), roof_height + 8, 2, 2, 1});
        canvas.put(star(0, 0, 23, 10, 5, -90, 1), {grey(1), roof_height + 10, 2, 2, 0, .6f, 1});
    }
}

// The ground floor serves as a roof too: its bright rim is a ring of lamps then.
void club_frame(Canvas& canvas, int frame, void (*landmark)(Canvas&, int)) {
    const Facade front{
        .style = frame == 0 ? Style::panels : Style::shop, .bay = 22, .wall = .42f, .lit = 1, .slab = 3};
    if (frame < 2) put_storey(canvas, club, front);
    // Frame 0 is only walls for the upper storeys. Leaving here also means that a landmark is
    // called with looks from 1 up.
    if (frame == 0) return;
    // Frame 1 keeps 16 pixels of the shop front around a smaller roof; later frames cover the
    // whole house instead.
    if (frame == 1)
        canvas.put(grow(club.shape(), -16), {grey(.52f), roof_height, 1.4f, 2, 1.2f});
    else
        put_flat_roof(canvas, club, {.over = 3, .parapet = 7, .value = .52f, .seed = frame});
    landmark(canvas, frame);
    // Opposite signs put the two units in opposite corners, at (46, -67) and (-46, 67), well
    // outside the disc of 58.
    for (const float side : {-1.f, 1.f}) air_unit(canvas, side * 46, -side * 67);
}

}  // namespace

// The names in quotes are the keys by which sprites are looked up when a picture is put together,
// so a renamed recipe must be renamed there too.
static const Family town("town.cpp", [](Recipes& recipes) {
    const Facade windows{.wall = .82f, .lit = 5},
        lobby{.style = Style::shop, .bay = 18, .wall = .74f, .lit = 1};
    Facade balconies = windows;
    balconies.style = Style::balconies;
    paint_house(recipes, "build_apartment_1", {plain_block, balconies, lobby, terrace_roof});
    paint_house(recipes, "build_apartment_2", {with_towers, windows, lobby, tower_roof});
    paint_house(
        recipes, "build_apartment_3",
        {with_bays, {.style = Style::ribbon, .bay = 14, .wall = .82f, .lit = 6, .seed = 7}, lobby, bay_roof});
    // Here the ordinary windows also take the place of the lobby, so this house has no shop front.
    paint_house(recipes, "build_apartment_4", {long_slab, balconies, windows, slab_roof});
    paint_house(recipes, "build_low_block",
                {Plan::block(-flats, -flats, flats, flats, 20),
                 {.style = Style::ribbon, .bay = 18, .wall = .80f, .lit = 6, .slab = 4},
                 lobby,
                 low_block_roof});

    const Facade glass{
        .style = Style::curtain, .bay = 11, .window = 10, .wall = .85f, .glass = .26f, .lit = 7};
    paint_house(recipes, "build_office_1", {office, glass, lobby, office_roof});
    paint_house(recipes, "build_office_2",
                {notched_office,
                 {.style = Style::ribbon, .bay = 20, .wall = .80f, .lit = 6, .seed = 8},
                 lobby,
                 notched_roof});

    recipes.paint("build_hospital", looks::roof, [](Canvas& canvas, int frame) {
        const Facade wards{.bay = 15, .window = 9, .wall = .86f, .lit = 5, .slab = 3};
        const Facade entrance{.style = Style::shop, .bay = 18, .wall = .84f, .lit = 1, .slab = 3};
        const Facade top{.style = Style::ribbon, .bay = 15, .wall = .90f, .lit = 5, .slab = 3};
        // Frame 0 is the wall of the middle storeys, 1 the ground floor and 2 the top. Whoever
        // stacks the storeys picks frames by these numbers.
        if (frame == 2)
            hospital_top(canvas, top);
        else
            put_storey(canvas, ward, frame == 0 ? wards : entrance);
    });
    stand_on(recipes, "build_hospital", ward);

    recipes.paint("build_police", looks::roof, [](Canvas& canvas, int frame) {
        // Frame 3 is no storey but the lettering, drawn separately over frame 2 so that it can
        // have its own tint.
        if (frame == 3)
            police_marking(canvas);
        else if (frame == 2)
            police_roof(canvas, post);
        else
            put_storey(
                canvas, post,
                {.style = frame == 0 ? Style::ribbon : Style::shop, .bay = 18, .wall = .74f, .lit = 4});
    });
    stand_on(recipes, "build_police", post);

    // Both clubs share walls and frame order through club_frame; only the function passed for the
    // landmark differs.
    recipes.paint("build_club_1", looks::roof,
                  [](Canvas& canvas, int frame) { club_frame(canvas, frame, dance_floor); });
    recipes.paint("build_club_2", looks::roof,
                  [](Canvas& canvas, int frame) { club_frame(canvas, frame, neon_zigzag); });
    stand_on(recipes, "build_club_1", club);
    stand_on(recipes, "build_club_2", club);
});
