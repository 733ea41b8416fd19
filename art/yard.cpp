// What stands in yards and before houses. Most of it faces right and has its back to a wall at its left.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

const Colour cream = hex(0xF4EDDA);

void table(Canvas& canvas, int) {
    // The layers rise from cloth to plate to food, 10, 12 and 13. The plates reach 14.2 from the
    // middle and so stay inside the red ring at 15.
    canvas.put(circle(0, 0, 18.5f), {cream * .96f, 10, 2, 3, 1, .3f});
    canvas.paint(rim(circle(0, 0, 15), .8f), hex(0xD8432F));
    const Colour meals[] = {hex(0xE2772B), hex(0x6FBF4B)};
    for (int i = 0; i < 2; ++i) {
        const float x = i ? 8.f : -8.f;
        canvas.put(circle(x, 0, 6.2f), {white, 12, 1.4f, 1.6f, .7f, .4f});
        canvas.put(circle(x, 0, 3.8f), {meals[i], 13, 2.4f, 2, .4f, .2f});
    }
    canvas.put(circle(0, 9, 2.4f), {hex(0x8FD0E8), 14, 1, 1.4f, .6f, .5f});
    canvas.put(circle(0, -9, 2), {red, 14, 1, 1.4f, .6f, .4f});
}

void bin(Canvas& canvas) {
    canvas.put(circle(-3, 0, 12.5f), {hex(0x2F7A62), 12, 2.4f, 3, 1, .3f});
    // The opening lies at 8, below the lip at 12, and the litter at 10 comes between them: it
    // shows inside the bin without standing out over its edge.
    canvas.put(circle(-3, 0, 8.8f), {hex(0x14211F), 8, 0, 0, .6f});
    canvas.put(ellipse(0, -2.4f, 4.8f, 3.2f, 30), {cream, 10, 2, 2, .5f});
    canvas.put(ellipse(-6, 3, 3.6f, 2.8f, -20), {hex(0xD7833A), 10, 2, 2, .5f});
}

void meter_box(Canvas& canvas) {
    // The pipe starts left of the box and ends under it, as if it came out of the wall.
    canvas.put(capsule({-17, -9}, {-8, -9}, 1.8f), {steel, 5, 1.6f, 2, .7f, .4f});
    canvas.put(box(-6, 0, 12, 12.6f, 1.6f), {hex(0x8FA3A0), 12, 1.6f, 2.4f, 1, .2f});
    canvas.put(box(-6, 0, 8.6f, 9, 1), {hex(0xA9BBB6), 13, .8f, 1, .7f});
    canvas.put(circle(-4, -3.6f, 3.2f), {white, 14, .8f, 1, .6f, .5f});
    canvas.put(box(-6, 5, 5, 1.6f, .5f), {yellow, 14, .5f, .6f, .4f});
}

void chair(Canvas& canvas) {
    canvas.put(box(-1, 0, 10, 10.5f, 2.4f), {hex(0xD9652F), 9, 2.4f, 3, 1, .2f});
    // The back is higher than the seat and stands at its left, so whoever sits here looks right,
    // away from the wall.
    canvas.put(box(-11, 0, 2.8f, 11.5f, 1.6f), {hex(0xB94A22), 15, 1.6f, 2.4f, .9f});
    for (const float y : {-4.f, 4.f}) canvas.line({-7, y}, {6, y}, .6f, .8f, .25f);
}

void bench(Canvas& canvas) {
    for (const float y : {-24.f, 24.f}) canvas.put(box(0, y, 13, 2.4f, 1), {iron, 7, 1, 1.8f, .8f, .3f});
    // Slats 5.2 wide at steps of 6.2 leave gaps of 1, through which the lower iron legs show. The
    // first slat, at the left, is raised to 15 and makes the backrest.
    for (int i = 0; i < 4; ++i)
        canvas.put(box(-9 + float(i) * 6.2f, 0, 2.6f, 30, 1),
                   {wood * (i % 2 ? 1.12f : .96f), i == 0 ? 15.f : 10.f, 1.2f, 1.8f, .7f});
}

void bike_stand(Canvas& canvas) {
    canvas.put(box(-10, 0, 2, 29, 1), {steel, 5, 1, 1.6f, .7f, .5f});
    for (const float y : {-24.f, -8.f, 8.f, 24.f})
        canvas.put(capsule({-10, y}, {6, y}, 1.7f), {steel, 9, 1.6f, 2.2f, .7f, .6f});
    const Colour frames[] = {hex(0xE2574C), hex(0x3E8FE0)};
    for (int i = 0; i < 2; ++i) {
        // Each bike stands midway between two bars of the stand: 16 lies between 8 and 24.
        const float y = i ? 16.f : -16.f;
        canvas.put(capsule({-12, y}, {14, y + 1}, 2), {rubber, 8, 1.8f, 2.4f, .6f});
        canvas.put(capsule({-6, y}, {8, y + 1}, 1.7f), {frames[i], 12, 1.6f, 2, .5f, .5f});
        // The bike is drawn a little askew, one unit in y from end to end, so the handlebar is
        // moved half a unit to stay centred on it.
        canvas.put(capsule({8, y - 5.4f}, {8, y + 6.4f}, 1.4f), {chrome, 14, 1.4f, 1.6f, .5f, .5f});
        canvas.put(ellipse(-6, y, 3.6f, 2.2f), {black, 14, 1.6f, 2, .5f});
    }
}

void rubbish(Canvas& canvas) {
    canvas.put(box(-4, -17, 10, 10, 1, 8), {hex(0xB98A54), 9, 1.2f, 2, .9f});
    // The tape follows the turn of the box: 2.4 down over 18 across is close to its 8 degrees.
    canvas.line({-13, -18}, {5, -15.6f}, .7f, 1, .35f);
    struct Bag {
        float x, y, radius;
        std::uint32_t colour;
    };
    constexpr Bag bags[] = {
        {-3, 3, 10, 0x2D333E}, {5, 17, 9, 0x39424F}, {-8, 19, 7.4f, 0x4F7A4A}, {7, -4, 6.4f, 0x2D333E}};
    for (const Bag& bag : bags) {
        canvas.put(circle(bag.x, bag.y, bag.radius), {hex(bag.colour), 13, bag.radius, 9, .9f, .4f});
        for (int i = 0; i < 5; ++i) {
            // Five folds at steps of 1.3 nearly fill a turn of 6.28; the last gap is a little
            // smaller, so the bag looks less regular.
            const float angle = float(i) * 1.3f;
            canvas.line(
                {bag.x, bag.y},
                {bag.x + bag.radius * .7f * std::cos(angle), bag.y + bag.radius * .7f * std::sin(angle)}, .5f,
                1, .25f);
        }
        // The knot is a lighter shade of the bag's own colour and covers the point where the folds
        // meet.
        canvas.put(circle(bag.x, bag.y, 1.8f), {hex(bag.colour) * 1.7f, 16, 1.4f, 1.8f, .4f});
    }
}

// Green is the game's tint: leaves are light, all else is dark.
void leaves(Canvas& canvas, float x, float y, float half_width, float half_height, int count, int seed) {
    // A fixed seed for each plant: its leaves fall the same way whenever the picture is painted,
    // while another seed gives another plant.
    Random random(seed);
    for (int i = 0; i < count; ++i) {
        // A turn of 2.4 radians is close to the golden angle, so leaves do not line up in spokes,
        // and the square root spreads them evenly over the area instead of crowding the middle.
        // With 44 leaves the reach runs from about .11 to .99, so their centres stay within the
        // given half sizes.
        const float reach = std::sqrt((float(i) + .5f) / float(count)), angle = float(i) * 2.4f;
        const float u = x + half_width * reach * std::cos(angle),
                    v = y + half_height * reach * std::sin(angle);
        // The ellipse takes degrees, hence the conversion. Leaves point outwards, give or take 30
        // degrees, and get lower and darker from the middle to the edge: 20 high at the centre, 12
        // at full reach. That makes a mound of them.
        canvas.put(ellipse(u, v, 4.2f, 2.5f, angle * 180 / pi + random(-30, 30)),
                   {grey(random(.66f, .94f) + .08f * (1 - reach)), 20 - 8 * reach, 2, 2.4f, .5f});
    }
}

void greenery(Canvas& canvas, int frame) {
    if (frame == 0) {  // a long planter
        canvas.put(box(-5, 0, 13, 22.6f, 1.6f), {grey(.62f), 8, 1.6f, 2.4f, 1});
        // The soil is darker and lower than the rim, so the planter reads as hollow; the tub below
        // is built the same way.
        canvas.put(box(-5, 0, 10, 19.4f, 1), {grey(.20f), 5, 0, 0, .6f});
        leaves(canvas, -5, 0, 10, 19, 44, 3);
    } else if (frame == 1) {  // a shrub in a tub
        canvas.put(circle(-3, 0, 15), {grey(.58f), 8, 2, 3, 1});
        canvas.put(circle(-3, 0, 12), {grey(.20f), 5, 0, 0, .6f});
        // A spread of 13 over soil of radius 12 lets the leaves hang over the rim of the tub.
        leaves(canvas, -3, 0, 13, 13, 40, 5);
    } else {  // climbing up the wall
        canvas.put(box(-16, 0, 3, 22, 1), {grey(.50f), 6, 1, 1.4f, .8f});
        for (int i = 0; i < 5; ++i)
            canvas.put(box(-13, -18 + float(i) * 9, 5, 1.1f, .5f), {grey(.5f), 7, .8f, 1, .5f});
        // Centred 9 from the middle with a half width of 9, the leaves run from the wall side at
        // -18 to 0 and leave the right half of the picture free.
        leaves(canvas, -9, 0, 9, 22, 48, 7);
    }
}

void ornament(Canvas& canvas, int frame) {
    switch (frame) {
        case 0: {  // gnome
            canvas.put(ellipse(0, 0, 7, 11), {hex(0x3E66C9), 8, 5, 6, 1});
            for (const float y : {-9.f, 9.f}) canvas.put(circle(4, y, 2.8f), {hex(0xF1C39B), 9, 2, 2, .6f});
            canvas.put(circle(4, 0, 7), {hex(0xF3F1EA), 12, 5, 5, .8f});
            canvas.put(circle(5.4f, 0, 2.2f), {hex(0xE79A78), 15, 2, 2, .5f});
            // The hat is a round brim and a tail that thins from 5 to 1.4, melted into one shape
            // so that no crease shows where they join. The tail points left, away from the nose,
            // so the gnome faces right.
            canvas.put(melt(circle(-1, 0, 7.4f), capsule({-2, 0}, {-13, 0}, 5, 1.4f), 4),
                       {red, 18, 6, 6, 1, .3f});
            return;
        }
        case 1:  // bird bath
            canvas.put(circle(0, 0, 14), {hex(0xC9C4B6), 10, 2.4f, 3, 1});
            canvas.put(circle(0, 0, 10.4f), {hex(0x4FB3CF), 8, 0, 0, .7f, .5f});
            canvas.paint(rim(circle(-1, 1, 5), .7f), hex(0xC5EEF6), {.8f});
            // The bird sits about 11.3 from the middle, on the rim between the water at 10.4 and
            // the edge at 14. Its head lies further out on the same diagonal, so it looks away
            // from the water.
            canvas.put(ellipse(8, -8, 4, 2.8f, -45), {hex(0x8C5A3A), 13, 2, 2.6f, .7f});
            canvas.put(circle(11, -11, 2.1f), {hex(0xA96F48), 15, 1.6f, 2, .5f});
            return;
        case 2:  // flower pot
            canvas.put(circle(0, 0, 12), {hex(0xC8643A), 9, 2, 3, 1, .2f});
            canvas.put(circle(0, 0, 8.8f), {hex(0x3E2A1E), 7, 0, 0, .6f});
            for (int i = 0; i < 9; ++i) {
                // The same spiral as in `leaves`, but without the half step, so the first flower
                // stands right in the middle. The ninth is about 7.4 out, still over the soil of
                // radius 8.8.
                const float angle = float(i) * 2.4f, reach = 2.6f * std::sqrt(float(i));
                const float x = reach * std::cos(angle), y = reach * std::sin(angle);
                // Pushed out by 1.4 and set lower than the flowers, so that green shows between
                // and around them.
                canvas.put(ellipse(x * 1.4f, y * 1.4f, 4, 2, angle * 180 / pi),
                           {hex(0x5F9A45), 10, 1.6f, 2, .4f});
                canvas.put(circle(x, y, 2.9f), {i % 2 ? hex(0xF07AA8) : hex(0xF6D24A), 13, 2, 2, .6f});
            }
            return;
        default:  // lantern
            canvas.put(box(0, 0, 9.4f, 9.4f, 1.4f), {hex(0x8C8A84), 8, 1.4f, 2, 1});
            canvas.put(box(0, 0, 6.6f, 6.6f, 1), {hex(0xFFE49A), 10, .8f, 1, .6f, 0, .9f});
            // The hole in the roof is slightly larger than the lit pane below it, 7 against 6.6,
            // so the light is seen from above. Without the cut the roof, being higher, would lie
            // over it.
            canvas.put(polygon({{-11, -11}, {11, -11}, {11, 11}, {-11, 11}}) - box(0, 0, 7, 7, 1),
                       {hex(0x6E6C68), 14, 2, 3, .9f});
            canvas.put(circle(0, 0, 2.4f), {hex(0x6E6C68), 16, 1.6f, 2, .7f});
            canvas.put(box(0, 0, 8, .9f, 0, 45) | box(0, 0, 8, .9f, 0, -45), {hex(0x6E6C68), 14, .6f, .8f});
    }
}

// The game colours it as wood.
void farm_prop(Canvas& canvas, int frame) {
    if (frame == 0) {  // sacks
        for (const Point p : {Point{-6, -6}, Point{6, -5}, Point{0, 6}}) {
            canvas.put(box(p.x, p.y, 7.4f, 6.4f, 4), {grey(.88f), 10, 5, 5, .9f});
            canvas.put(circle(p.x + 5, p.y, 2), {grey(.58f), 12, 1.4f, 1.8f, .5f});
            canvas.line({p.x - 4, p.y - 3}, {p.x - 3, p.y + 3}, .5f, .8f, .25f);
        }
    } else if (frame == 1) {  // wheelbarrow
        canvas.put(capsule({-14, -6}, {4, -4}, 1.4f), {grey(.74f), 6, 1.4f, 2, .7f});
        canvas.put(capsule({-14, 6}, {4, 4}, 1.4f), {grey(.74f), 6, 1.4f, 2, .7f});
        // The wheel lies lower than the tray and sticks out in front of it, from 11 to about 17,
        // while the handles point left.
        canvas.put(capsule({10, 0}, {15, 0}, 2), {grey(.24f), 6, 2, 2.4f, .6f});
        canvas.put(polygon({{-7, -8}, {11, -6}, {11, 6}, {-7, 8}}, 1.4f), {grey(.95f), 11, 2, 3, 1, .2f});
        canvas.put(polygon({{-4, -5}, {8, -3.4f}, {8, 3.4f}, {-4, 5}}, 1), {grey(.42f), 8, 0, 0, .6f});
    } else if (frame == 2) {  // milk cans
        for (const Point p : {Point{-6, -5}, Point{7, -4}, Point{0, 7}}) {
            canvas.put(circle(p.x, p.y, 6.4f), {grey(.86f), 11, 3, 4, .9f, .5f});
            canvas.put(circle(p.x, p.y, 3.6f), {grey(1), 14, 1.4f, 2, .7f, .5f});
        }
    } else {  // hay
        canvas.put(box(0, 0, 14, 11, 2), {grey(.90f), 12, 2.4f, 3, 1});
        Random random(3);
        for (int i = 0; i < 26; ++i) {
            // The ranges keep the straws on the bale: x ends at 9 + 5 = 14, its half length, and y
            // at 9 + 1 = 10, within its 11.
            const float x = random(-11, 9), y = random(-9, 9);
            canvas.line({x, y}, {x + random(2, 5), y + random(-1, 1)}, .4f, .6f, .22f);
        }
        // The strings come after the straws and above them, so they look tied round the bale.
        for (const float x : {-6.f, 6.f})
            canvas.put(box(x, 0, 1, 11.4f, .4f), {grey(.48f), 14, .6f, .8f, .3f});
    }
}

}  // namespace

static const Family yard("yard.cpp", [](Recipes& recipes) {
    recipes.paint("yard_table", looks::prop, table);
    recipes.paint("yard_fixture", looks::prop, [](Canvas& canvas, int frame) {
        // The frame is the index in this table: the order decides which picture a frame shows, and
        // frames run from 0 to 2. These painters draw a single picture, so they take no frame
        // themselves.
        constexpr void (*fixtures[])(Canvas&) = {bin, meter_box, chair};
        fixtures[frame](canvas);
    });
    recipes.paint("yard_fixture_wide", looks::prop, [](Canvas& canvas, int frame) {
        constexpr void (*fixtures[])(Canvas&) = {bench, bike_stand, rubbish};
        fixtures[frame](canvas);
    });
    // Painted in greys because the game tints it; farm_prop is registered with the same look for
    // that reason. A colour used in either painter would not fit this.
    recipes.paint("yard_fixture_green", looks::grey, greenery);
    recipes.paint("yard_ornament", looks::prop, ornament);
    recipes.paint("yard_farm_prop", looks::grey, farm_prop);
});
