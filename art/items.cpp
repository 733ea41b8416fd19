// Things to carry, to buy, to dig up and to build with. They show on the ground and, as icons, in the HUD:
// one object, three values, a bold outline.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// Puts one solid piece with the ink line that the items have in common. Within its shape a later
// piece replaces colour and height of what is there, even if its own height is lower, so the order
// of calls decides what covers what; the height only shapes the relief.
void part(Canvas& canvas, const Shape& shape, Colour colour, float height = 8, float bevel = 3,
          float gloss = .4f) {
    canvas.put(shape, {colour, height, bevel, bevel * 1.1f, 1.1f, gloss});
}

// The second frame of an item lies a little turned.
Shape lying(const Shape& shape, int frame) { return placed(shape, 0, 0, frame == 0 ? 0 : -24); }

// ---- equipment -------------------------------------------------------------------------------------------

void one_grenade(Canvas& canvas, float x, float y, float lean) {
    // Everything is drawn round 0, 0 and then turned and moved as one, so body, lever and ring
    // keep together at any lean.
    const auto at = [&](const Shape& shape) { return placed(shape, x, y, lean); };
    part(canvas, at(ellipse(0, 3, 8, 9.4f)), olive, 10, 6);
    // The grooves are longer than the body is wide at their place. Embossing skips bare canvas, so
    // they end at the outline, but they must come after the body and before the steel parts, which
    // would be scored too.
    for (int i = -1; i <= 1; ++i) {
        canvas.emboss(at(box(0, 3 + float(i) * 5, 8, .5f)), -1.2f, .5f, .4f);
        canvas.emboss(at(box(float(i) * 4.6f, 3, .5f, 9)), -1.2f, .5f, .4f);
    }
    part(canvas, at(box(0, -8, 3.2f, 2.6f, .8f)), steel, 12, 1.4f, .8f);
    part(canvas, at(stroke({{2, -9}, {8.5f, -6}, {9.4f, 3}}, 1.3f)), steel * .85f, 13, 1, .8f);
    canvas.put(at(rim(circle(-5, -10.5f, 2.8f), 1)), {brass, 13, .8f, 1, .4f, .8f});
}

// The right one goes first and the left one overlaps it. In the second frame they lean further
// apart, 40 and -55 degrees, instead of turning through lying().
void grenades(Canvas& canvas, int frame) {
    one_grenade(canvas, 6.5f, 2, frame ? 40 : 18);
    one_grenade(canvas, -6.5f, 2, frame ? -55 : -14);
}

void sonic(Canvas& canvas, int frame) {
    part(canvas, lying(box(0, 1, 14, 14, 5), frame), hex(0x465064), 9, 4, .5f);
    // The disc, its rings and the knob stay as they are in both frames; only the casing and the
    // two red lights turn. The rings have radii 8, 5.4 and 2.8.
    part(canvas, circle(0, 1, 9.6f), hex(0x262C38), 10, 1.4f);
    for (int i = 0; i < 3; ++i)
        canvas.paint(rim(circle(0, 1, 8 - float(i) * 2.6f), .75f), energy, {.glow = .8f});
    part(canvas, circle(0, 1, 2.2f), white, 12, 1.6f);
    for (const float side : {-1.f, 1.f})
        canvas.paint(lying(circle(side * 10, -9, 1.6f), frame), red, {.glow = .7f});
}

void vest(Canvas& canvas, int frame) {
    // Runs from the left shoulder over the neck, which dips to y -8, round to the left armhole.
    // Each point has its mirror image in x, so change them in pairs.
    const Shape cloth = polygon({{-14, -12},
                                 {-9, -16},
                                 {-5, -15},
                                 {-4, -8},
                                 {4, -8},
                                 {5, -15},
                                 {9, -16},
                                 {14, -12},
                                 {13, -3},
                                 {14, 15},
                                 {-14, 15},
                                 {-13, -3}},
                                1.6f);
    part(canvas, lying(cloth, frame), hex(0x4C7FB8), 9, 4);
    part(canvas, lying(box(0, 2, 9, 6.4f, 1.6f), frame), hex(0x7EB2E6), 12, 2, .5f);
    for (const float side : {-1.f, 1.f})
        part(canvas, lying(box(side * 6, 12, 4.4f, 2.6f, 1), frame), hex(0x2F5580), 11, 1.2f);
}

// The rounds reach from above y -12 down to 12. The pouch comes after them and covers everything
// from y 2 down, so that they seem to stick in it.
void ammo_pouch(Canvas& canvas, int frame) {
    for (int i = -1; i <= 1; ++i) {
        const float x = float(i) * 8;
        part(canvas, lying(box(x, 0, 3.4f, 12, 1), frame), brass, 10, 2.6f, .9f);
        part(canvas, lying(ellipse(x, -11, 3.2f, 6), frame), hex(0xC8632F), 11, 2.6f, .6f);
    }
    part(canvas, lying(box(0, 9, 14.5f, 7, 2), frame), hex(0x6E5136), 13, 2.4f);
    part(canvas, lying(box(0, 7, 3.4f, 2.6f, .8f), frame), brass, 15, 1, .8f);
}

void silver_key(Canvas& canvas, int frame) {
    // Joined into one shape before it is put, so that bevel and ink line run round the whole key.
    // As single parts, each would draw its outline across the joints.
    const Shape key = rim(circle(-9, 0, 6), 2.4f) | box(6, 0, 11, 2, .8f) | box(10, 4, 1.7f, 3.6f, .5f) |
                      box(15, 4.4f, 1.7f, 4, .5f);
    canvas.put(placed(key, 0, 0, frame ? 10.f : -38.f), {hex(0xE4EAF2), 9, 2, 2.4f, 1.2f, 1});
}

void key_card(Canvas& canvas, int frame) {
    part(canvas, lying(box(0, 0, 16.5f, 11.5f, 2), frame), red, 7, 1.4f, .6f);
    // Paint changes the colour but not the height, so the stripe and the two lines look printed,
    // while the brass chip is a part of its own and stands out.
    canvas.paint(lying(box(0, -6.4f, 16, 2.2f), frame), hex(0x2B1A1E));
    part(canvas, lying(box(-8.6f, 2.6f, 4, 3.4f, 1), frame), brass, 8, .8f, .9f);
    for (int i = 0; i < 2; ++i)
        canvas.paint(lying(box(5.6f, 1.4f + float(i) * 4, 6.4f, 1.1f, .4f), frame), white);
}

void shovel(Canvas& canvas, int frame) {
    part(canvas, box(10, 0, 17, 1.9f, 1), wood, 7, 1.6f, .2f);
    part(canvas, box(-6, 0, 2, 6, 1.4f), hex(0x3A404B), 8, 1.6f);
    const Shape blade = polygon({{25, -7}, {37, -7.6f}, {45, 0}, {37, 7.6f}, {25, 7}}, 1.4f);
    // The second frame keeps only the blade up to x 38, the right end of the box; the tip beyond
    // it is in the ground. The clods below are scattered from x 36 to 45 to hide the cut.
    part(canvas, frame == 0 ? blade : blade & box(30, 0, 8, 12), steel, 9, 3, .9f);
    canvas.line({27, 0}, {38, 0}, .6f, 1, .35f);
    if (frame == 0) return;
    Random random(4);  // earth closes round the blade
    for (int i = 0; i < 12; ++i)
        part(canvas, circle(38 + random(-2, 7), random(-11, 11), random(2, 4)),
             mix(hex(0x7A5636), hex(0xA07850), random()), 10, 2.4f, 0);
}

// ---- money and materials: their tops point right ----------------------------------------------------------

void cash(Canvas& canvas, int) {
    // From the back to the front: the last note lies at -2.8, 3.2 with height 5, the next has
    // height 7, and the top one lies at 0, 0 with height 9. Counting up would bury the top note.
    for (int i = 2; i >= 0; --i)
        part(canvas, box(float(-i) * 1.4f, float(i) * 1.6f, 8.6f, 13.4f, 1),
             i % 2 ? hex(0x3D9A62) : hex(0x59C585), 9 - float(i) * 2, 1, .2f);
    canvas.paint(rim(box(0, 0, 6.6f, 11.4f, .6f), .5f), hex(0x2B7A4A));
    part(canvas, circle(0, 0, 4.4f), hex(0xE6F6DE), 10, 1);
    canvas.paint(text("$", 0, 0, 6, .13f, 90), hex(0x2B7A4A));
    canvas.paint(box(0, 9.6f, 8.4f, 1.3f) | box(0, -9.6f, 8.4f, 1.3f), hex(0xF4E3B0), {.strength = .8f});
}

void logs(Canvas& canvas, int) {
    for (const float y : {-5.6f, 5.6f}) {
        part(canvas, box(0, y, 13.5f, 5.4f, 2), y < 0 ? wood : wood * .86f, 9, 4.6f, .1f);
        // The grain runs together slightly towards the cut end, from 2.6 apart to 2.4. The pale
        // end face comes later and covers the end of the log.
        for (int i = -1; i <= 1; ++i)
            canvas.line({-10, y + float(i) * 2.6f}, {8, y + float(i) * 2.4f}, .4f, .7f, .3f);
        part(canvas, ellipse(12.4f, y, 2.4f, 5), hex(0xF0CB94), 10, 1, 0);
        canvas.paint(rim(ellipse(12.4f, y, 1.2f, 2.8f), .4f), hex(0xB9763C));
    }
}

void broken_stone(Canvas& canvas, int frame) {
    const Point centres[] = {{-4, 5}, {5, -6}, {6, 7}, {-6, -6}};
    // Another seed for each frame, 2 and then 11, so the frames show different stones and not the
    // same ones turned.
    Random random(frame * 9 + 2);
    for (int i = 0; i < 4; ++i) {
        std::vector<Point> corners;
        const float size = i < 2 ? 8.4f : 5.6f;
        for (int k = 0; k < 6; ++k) {
            // Corners are 60 degrees apart and stray by at most 18, so two neighbours keep at
            // least 24 degrees between them and the outline never crosses itself.
            const float angle = (float(k) + random(-.3f, .3f)) * pi / 3, reach = size * random(.8f, 1.1f);
            corners.push_back(
                {centres[i].x + reach * std::cos(angle), centres[i].y + reach * std::sin(angle)});
        }
        part(canvas, polygon(corners, .6f), grey(random(.68f, .84f)), 8 + size * .4f, 3.4f, .1f);
        canvas.line({centres[i].x - size * .4f, centres[i].y},
                    {centres[i].x + size * .5f, centres[i].y - size * .4f}, .5f, 1, .3f);
    }
}

void power_cell(Canvas& canvas, int) {
    part(canvas, box(0, 0, 13.4f, 8.6f, 3), grey(.62f), 9, 3, .7f);
    // Put directly, because part() has no way to set a glow.
    canvas.put(box(-1, 0, 8, 5, 2), {white, 10, 2, 1.6f, .9f, 0, .85f});
    for (const float x : {-9.f, 7.4f}) part(canvas, box(x, 0, 1.8f, 9, .8f), grey(.40f), 11, 1, .5f);
    part(canvas, box(14, 0, 1.8f, 3.6f, .8f), grey(.85f), 10, 1, .9f);
}

// Here the frame is not a pose but picks the tool; whatever is above 5 gives the wrench.
void hand_tool(Canvas& canvas, int frame) {
    switch (frame) {
        case 0:  // spanner
            // The jaw and the hole are cut out before the shape is put, so the ink line follows
            // the cut edges as well.
            part(canvas,
                 (box(0, 0, 10, 2.3f, 1) | circle(-10, 0, 4.6f) | circle(10, 0, 5.4f)) - box(14, 0, 4, 2.3f) -
                     circle(-10, 0, 2),
                 steel, 8, 1.8f, .9f);
            break;
        case 1:  // hammer
            part(canvas, box(-3, 0, 12, 1.9f, 1), wood, 7, 1.6f, .2f);
            part(canvas, box(9.4f, 0, 3.4f, 8, 1.2f), dark_steel * 1.2f, 10, 1.8f, .7f);
            break;
        case 2:  // screwdriver
            part(canvas, box(6, 0, 9, 1.2f, .4f), steel, 7, 1, .9f);
            part(canvas, box(-8, 0, 6.6f, 3.8f, 2), red, 10, 2.8f, .6f);
            canvas.line({-12, 0}, {-4, 0}, .5f, 1, .35f);
            break;
        case 3:  // saw
            part(canvas, polygon({{-5, -4}, {15, -2}, {15, 2}, {-5, 5}}, .4f), steel, 7, 1, .8f);
            // The lower edge of the blade slants from y 5 at the handle to y 2 at the tip, while
            // all grooves end at y 5. What runs past the edge leaves no trace, so the teeth get
            // shorter towards the tip.
            for (int i = 0; i < 8; ++i)
                canvas.line({-3 + float(i) * 2.4f, 2.4f}, {-3 + float(i) * 2.4f, 5}, .45f, 1, .6f);
            part(canvas, rim(ellipse(-9.4f, 0, 4, 4.6f), 1.9f), wood, 9, 1.8f, .3f);
            break;
        case 4:  // pliers
            for (const float side : {-1.f, 1.f}) {
                part(canvas, stroke({{2, 0}, {-5, side * 5}, {-14, side * 5}}, 1.9f), red, 8, 1.6f, .4f);
                part(canvas, polygon({{1, 0}, {6, side * 4.6f}, {14, side * 1.2f}, {13, side * .3f}}, .5f),
                     steel, 9, 1.4f, .9f);
            }
            // Last, to hide where the handles and jaws of both sides meet.
            part(canvas, circle(2, 0, 2.6f), dark_steel, 10, 1.4f, .7f);
            break;
        case 5:  // drill
            // The handle leans by 10 degrees and comes first, so that the body covers its upper
            // end.
            part(canvas, box(-6, 5.6f, 3, 6, 1.2f, 10), dark_steel, 7, 2);
            part(canvas, box(-3, -2, 8.4f, 4.8f, 2), hex(0xF6B32E), 10, 3, .4f);
            part(canvas, box(7, -2, 2.4f, 2.8f, .8f), dark_steel * 1.2f, 10, 1.6f, .7f);
            part(canvas, box(12, -2, 3.4f, .9f, .3f), steel, 9, .8f, .9f);
            break;
        default:  // adjustable wrench
            part(canvas, box(-4, 0, 11, 2.5f, 1.4f), red, 8, 2, .5f);
            part(canvas,
                 polygon(
                     {{5, -4}, {14, -7}, {15, -3.6f}, {9.4f, -1}, {9.4f, 2}, {15, 3.6f}, {14, 6.4f}, {5, 5}},
                     .8f),
                 steel, 9, 1.6f, .9f);
            part(canvas, circle(6.4f, 1, 1.6f), dark_steel, 10, 1, .7f);
    }
}

void car_key(Canvas& canvas, int) {
    part(canvas, box(5.4f, 0, 6, 1.4f, .4f) | box(8, 2, .9f, 1.4f) | box(10.6f, 1.8f, .8f, 1.3f), steel, 7, 1,
         .9f);
    // Covers the root of the blade, which starts at x -0.6, while this head reaches to x 2.
    part(canvas, box(-4, 0, 6, 4.8f, 2.4f), hex(0x2E3541), 9, 2.4f, .5f);
    canvas.paint(circle(-5.4f, 0, 1.6f), red, {.glow = .6f});
    canvas.paint(circle(-1.4f, 0, 1.2f), hex(0x6FE08A), {.glow = .6f});
}

// ---- found things ----------------------------------------------------------------------------------------

void parcel(Canvas& canvas, int) {
    part(canvas, box(0, 0, 20, 20, 2.4f), hex(0xD09A5C), 12, 3, .1f);
    // The ribbons are one shape, so no ink line crosses the middle. They reach .4 beyond the box
    // on each side, as if wrapped round it.
    part(canvas, box(0, 0, 20.4f, 3.4f, .6f) | box(0, 0, 3.4f, 20.4f, .6f), hex(0x9E2730), 13, 1, .4f);
    part(canvas, circle(0, 0, 10), hex(0x2B313C), 15, 1.6f, 0);
    canvas.paint(text("?", 0, 0, 13, .13f), paper);
}

void jewellery(Canvas& canvas, int frame) {
    if (frame == 0) {
        for (int i = 0; i < 17; ++i) {
            // Bead 8 sits at the bottom, at 90 degrees since y points down. The others follow in
            // steps of .335 to 2.68 radians either way, which leaves a gap of about 53 degrees at
            // the top for an open chain.
            const float angle = pi * .5f + (float(i) + .5f - 8.5f) * .335f;
            part(canvas, circle(11 * std::cos(angle), -2 - 10 * std::sin(angle) * -1, 1.7f), brass, 8, 1.4f,
                 .9f);
        }
        part(canvas, polygon({{0, 6}, {4.4f, 10}, {0, 15}, {-4.4f, 10}}, .4f), hex(0x4FC3F0), 10, 2, 1);
    } else {
        part(canvas, rim(circle(0, 3, 7.6f), 2), brass, 8, 1.8f, .9f);
        part(canvas, polygon({{-5, -8}, {-2.6f, -11.6f}, {2.6f, -11.6f}, {5, -8}, {0, -2.6f}}, .4f),
             hex(0xE6FBFF), 11, 2, 1);
    }
}

void digging(Canvas& canvas, int frame) {
    // The same seed for all frames, and the same number of draws for each clod: a clod keeps its
    // size and shade from frame to frame and only moves.
    Random random(8);
    const float depth = float(frame) / 4;
    for (int i = 0; i < 40; ++i) {  // clods, pushed outward as the hole grows
        // The square root spreads the clods evenly over a disc of radius 20, and depth draws them
        // out to a ring at 25. Clod 10 starts at 10 and has come to 17.5 at half depth, give or
        // take 2.
        const float angle = float(i) * 2.4f,
                    reach = mix(20 * std::sqrt(float(i) / 40), 25, depth) + random(-2, 2);
        const float size = random(3, 6.4f);
        canvas.put(circle(reach * std::cos(angle), reach * std::sin(angle), size),
                   {grey(random(.52f, .84f)), 10 - depth * 2, size * .9f, size * .9f, .5f});
    }
    if (frame == 0) return;
    // A negative drop lifts the edge instead of lowering it: the rim stands 3 above the floor,
    // which makes a bowl. The second, darker circle deepens it. Frame 0 returns earlier and shows
    // an unbroken mound.
    canvas.put(circle(0, 0, 8 + 12 * depth), {grey(.42f - .14f * depth), 4 - depth * 4, 5, -3});
    canvas.put(circle(0, 0, 3 + 11 * depth), {grey(.30f - .18f * depth), 0, 4, -3});
}

void buried_lid(Canvas& canvas, int) {
    // The lid is turned by the box's own angle and its fittings by placed(); both must stay at -12
    // to fit together.
    part(canvas, box(0, 0, 19, 14, 3, -12), grey(.70f), 8, 4, .2f);
    for (const float side : {-1.f, 1.f})
        part(canvas, placed(box(side * 11, 0, 2.4f, 14.6f, .8f), 0, 0, -12), grey(.94f), 9, 1.2f, .7f);
    part(canvas, placed(box(0, 9, 3.4f, 3.6f, 1), 0, 0, -12), grey(1), 10, 1.4f, .8f);
    Random random(2);
    // Last, over the lower edge of the lid and its clasp, so that it looks half buried.
    for (int i = 0; i < 14; ++i)
        part(canvas, circle(random(-21, 21), random(8, 17), random(2.6f, 5)), grey(random(.40f, .56f)), 9, 3,
             0);
}

}  // namespace

static const Family items("items.cpp", [](Recipes& recipes) {
    // Ties a sprite's name to the function that draws it. Without a look of its own an item gets
    // looks::prop.
    const auto add = [&](const char* name, void (*draw)(Canvas&, int), const Look& look = looks::prop) {
        recipes.paint(name, look, draw);
    };
    add("item_grenade", grenades);
    add("item_sonic", sonic);
    add("item_vest", vest);
    add("item_ammo", ammo_pouch);
    add("item_silver_key", silver_key);
    add("item_syndicard", key_card);
    add("item_shovel", shovel);
    add("item_cash", cash);
    add("item_wood", logs);
    add("item_stone", broken_stone, looks::grey);
    add("item_tools", hand_tool);
    add("item_cell", power_cell, looks::grey);
    add("item_car_key", car_key);
    add("hidden_package", parcel);
    add("lost_item", jewellery);
    add("dig_mound", digging, looks::grey);
    add("dig_loot", buried_lid, looks::grey);
});
