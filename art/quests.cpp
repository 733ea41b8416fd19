// Signs that tell where a quest is and what it wants: bold enough to read at a third of their size.
#include "art/lib/palette.h"
#include "art/lib/recipe.h"

namespace {

using namespace palette;

// The three measures after `height` are fixed fractions of `size`: 100 gives 5, 5 and 2.2. Parts
// of one sign mostly share a size, so that these match from part to part.
void part(Canvas& canvas, const Shape& shape, Colour colour, float size, float height = 10,
          float gloss = .4f) {
    canvas.put(shape, {colour, height, size * .05f, size * .05f, size * .022f, gloss});
}

// One full swing takes 8 frames: 0 at frame 0, 1 at frame 2, -1 at frame 6. Frame 8 would equal
// frame 0, so eight frames loop without a jump.
float wave(int frame) { return std::sin(float(frame) / 8 * 2 * pi); }

// A chequered flag; its cloth waves from the pole on.
void chequered_flag(Canvas& canvas, float x, float y, float width, float height, int frame) {
    const float phase = float(frame) / 8 * 2 * pi;
    // How far the cloth is shifted down at `u`, at most 7% of its height. The last factor holds it
    // still at the pole and reaches 1 at half the width. As `phase` is subtracted, the crests run
    // away from the pole.
    const auto lift = [=](float u) {
        return std::sin((u - x) / width * 5 - phase) * height * .07f * saturate((u - x) / width * 2);
    };
    // The box stays straight and the point is moved back by the lift instead. The bounds reach 20%
    // of the height beyond the box, above and below, or the waves would be cut off.
    const Shape cloth{
        {x, y - height * .2f, x + width, y + height * 1.2f}, [=](float u, float v) {
            return box(x + width / 2, y + height / 2, width / 2, height / 2, 2).distance(u, v - lift(u));
        }};
    part(canvas, cloth, paper, width * 1.4f, 12);
    canvas.each(cloth.bounds, [&](float u, float v, Sample& s) {
        // Leaves a hem of 1.6 px in the cloth's own colour. It also keeps both quotients below
        // positive, so that int() rounds them down.
        if (cloth.distance(u, v) > -1.6f) return;
        // Five columns by four rows. The rows take off the same lift as the cloth, so the squares
        // wave with it.
        const int column = int((u - x) / width * 5), row = int((v - lift(u) - y) / height * 4);
        if ((column + row) % 2) s.colour = black;
        // The cosine is the slope of the wave in `lift`, so the light changes by up to 12% with
        // the tilt of the cloth.
        s.colour = s.colour * (1 + .12f * std::cos((u - x) / width * 5 - phase));
    });
}

void race(Canvas& canvas, int frame) {
    part(canvas, capsule({-46, -58}, {-34, 62}, 5), hex(0xB9763C), 150, 9);
    part(canvas, circle(-46.6f, -62, 7.6f), yellow, 150, 12, .8f);
    chequered_flag(canvas, -42, -50, 100, 72, frame);
}

void lost(Canvas& canvas, int frame) {
    // The handle, the ring and the glint on it all add `sway` and so move as one, 2 px each way,
    // over the still parts drawn first.
    const float sway = wave(frame) * 2;
    part(canvas, rim(circle(-8, -4, 8), 2.4f), yellow, 80, 6, .9f);
    part(canvas, polygon({{-12, -14}, {-8, -20}, {-4, -14}, {-8, -9}}, .6f), hex(0x9DEBFF), 80, 8, 1);
    part(canvas, capsule({13 + sway, 12}, {29 + sway, 29}, 5), hex(0xB9763C), 80, 10);
    canvas.put(rim(circle(-5 + sway, -6, 22), 3.6f), {hex(0xDDE5EE), 13, 2.6f, 3, 1.8f, .9f});
    canvas.paint(capsule({-18 + sway, -14}, {-12 + sway, -21}, 1.8f), white, {.strength = .9f});
}

void little_person(Canvas& canvas, float x, float y, Colour coat) {
    part(canvas, box(x, y + 17, 12, 13, 8), coat, 96, 8);
    part(canvas, circle(x, y - 3, 9.4f), hex(0xF1C39B), 96, 12);
}

void escort(Canvas& canvas, int frame) {
    // Opposite signs: one rises by a pixel while the other sinks.
    little_person(canvas, -20, -16 + wave(frame), red);
    little_person(canvas, 18, -16 - wave(frame), blue);
    const Shape shield = polygon({{-17, 2}, {0, -4}, {17, 2}, {15, 24}, {0, 38}, {-15, 24}}, 1);
    part(canvas, shield, paper, 96, 15);
    part(canvas, grow(shield, -4.6f), yellow, 80, 16, .8f);
}

void delivery(Canvas& canvas, int frame) {
    part(canvas, box(-6, 14, 33, 13, 5), blue, 96, 8, .8f);
    part(canvas, polygon({{-24, 4}, {-15, -10}, {9, -10}, {18, 4}}, 2), hex(0x9CCBF5), 96, 9, .8f);
    for (const float x : {-24.f, 12.f}) {
        part(canvas, circle(x, 27, 8), black, 96, 11);
        part(canvas, circle(x, 27, 3.4f), hex(0xC9D1DA), 70, 12, .9f);
    }
    // Where the arrow's shaft meets its head. It slides between 16 and 24, which takes the tip, 20
    // px further on, from 36 to 44.
    const float x = 20 + wave(frame) * 4;
    part(canvas,
         polygon({{x - 20, -32}, {x, -32}, {x, -42}, {x + 20, -25}, {x, -8}, {x, -18}, {x - 20, -18}}, 1.4f),
         yellow, 96, 15, .6f);
}

void taxi_call(Canvas& canvas, int frame) {
    part(canvas, box(-8, 34, 62, 22, 9), grey(.80f), 150, 8, .8f);
    part(canvas, polygon({{-44, 16}, {-28, -8}, {18, -8}, {34, 16}}, 3), grey(.40f), 150, 9, .8f);
    part(canvas, box(-5, -16, 15, 6, 2), white, 150, 12);
    for (const float x : {-42.f, 26.f}) part(canvas, circle(x, 55, 14), grey(.24f), 150, 11);
    const float lean = wave(frame) * 8;  // the hand waves
    // Fingers, palm and thumb are drawn around an origin of their own. They must all pass through
    // here to turn together about (50, 4), by up to 8 degrees each way.
    const auto hand = [lean](const Shape& shape) { return placed(shape, 50, 4, lean); };
    part(canvas, hand(box(0, 0, 8, 30, 5)), grey(.62f), 150, 14);
    // Fingers stand at -11, -3.6, 3.8 and 11.2; the middle two end at -67, the outer ones at -62.
    for (int i = 0; i < 4; ++i)
        part(canvas,
             hand(capsule({-11 + float(i) * 7.4f, -40},
                          {-11 + float(i) * 7.4f, -62 - (i == 1 || i == 2 ? 5.f : 0.f)}, 4)),
             white, 150, 15);
    part(canvas, hand(box(0, -36, 15, 12, 6) | capsule({-13, -32}, {-23, -43}, 4.4f)), white, 150, 16);
}

void finish_mark(Canvas& canvas, int frame) {
    // Writes whole samples over the canvas, so it has to come before the flags.
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y);
        // The angle becomes 0 to 48 and the ring is split at its middle, radius 108, into two
        // rows. 48 is even, so the chequers also alternate where the angle jumps from pi to -pi.
        const int column = int((std::atan2(y, x) / (2 * pi) + .5f) * 48), row = radius > 108 ? 1 : 0;
        // The border spans radius 99 to 117. Inside it the opacity falls from .24 at the border to
        // .14 from radius 40 inwards.
        const float border = canvas.cover(std::fabs(radius - 108) - 9),
                    inner = smoothstep(99, 40, radius) * .10f;
        s = {border > 0 ? ((column + row) % 2 ? black : paper) : yellow, 2,
             std::max(border, radius < 99 ? .24f - inner : 0.f), 0, .7f};
    });
    for (const float x : {-44.f, 4.f}) {
        part(canvas, capsule({x, -30}, {x, 46}, 3), hex(0xB9763C), 120, 9);
        // The right flag runs three frames ahead, so that the two do not wave in step.
        chequered_flag(canvas, x + 1, -30, 42, 30, frame + (x > 0 ? 3 : 0));
    }
}

void goal_glow(Canvas& canvas, int) {  // its rim is the reach: 200 px here
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y);
        // Rises from 189 to 194 and falls from 197.5 to 200, which leaves a soft band. The fill
        // below it grows with the fourth power of the radius: .10 in the middle, about .12
        // halfway, .38 at the rim.
        const float rim = smoothstep(200, 197.5f, radius) * smoothstep(189, 194, radius);
        s = {white, 1,
             std::max(rim * .9f, smoothstep(200, 199, radius) * (.10f + .28f * std::pow(radius / 200, 4.f))),
             0, 1};
    });
}

// Where a key opens something: four arcs that turn, and points between them that lead inside.
void doorstep(Canvas& canvas, int) {
    canvas.light([](float x, float y) {
        // The remainder folds the angle into -45 to 45 degrees around the nearest axis, so one
        // quarter is described and appears four times. An arc reaches about 33 degrees to either
        // side of its axis; the gaps lie on the diagonals.
        const float radius = std::hypot(x, y), way = std::remainder(std::atan2(y, x), pi / 2);
        const float arc = smoothstep(.60f, .57f, std::fabs(way));
        const float off = pi / 4 - std::fabs(way), point = radius - 92;  // from the middle of a gap
        // A wedge with its tip at radius 92, growing outwards by .62 px to each side per pixel: 10
        // px out it is 6.2 px wide on either side of the gap's middle.
        const float lead = smoothstep(0, 1.5f, point) * smoothstep(13, 11.5f, point) *
                           smoothstep(1, -1, off * radius - .62f * point);
        return std::max(arc * smoothstep(105, 103.5f, radius) * smoothstep(97.5f, 99, radius), lead) +
               .10f * smoothstep(40, 100, radius) * smoothstep(105, 103, radius);
    });
}

void goal_ring(Canvas& canvas, int) {
    canvas.each([&](float x, float y, Sample& s) {
        const float radius = std::hypot(x, y), turn = (std::atan2(y, x) / (2 * pi) + .5f) * 36,
                    part = turn - std::floor(turn);
        // Turns the share of a turn into pixels, so that the dash ends are as smooth as the ring's
        // sides. A dash fills 56% of its step: at radius 191 that is about 18.7 of 33.3 px.
        const float dash = canvas.cover((std::fabs(part - .5f) - .28f) * radius * 2 * pi / 36);
        s = {white, 1, canvas.cover(std::fabs(radius - 191) - 6) * dash, 0, 1};
    });
}

void giver(Canvas& canvas, int frame) {
    // Here the frame picks a state, not a moment: frames 0 and 1 have the disc, later ones only
    // the sign; even frames show the question mark, odd ones the tick.
    if (frame < 2) {
        part(canvas, circle(0, 0, 20), grey(.86f), 48, 10, .6f);
        canvas.put(circle(0, 0, 15.4f), {grey(.26f), 9, 1, 1});
    }
    if (frame % 2 == 0)
        canvas.put(text("?", 0, 0, 17, .13f), {white, 12, 1, 1, 0, 0, .8f});
    else
        canvas.put(stroke({{-8, 1}, {-2.4f, 7}, {8.4f, -6}}, 2.7f), {white, 12, 1, 1, 0, 0, .8f});
}

void arrow(Canvas& canvas, int) {
    part(canvas,
         polygon({{-54, -17}, {4, -17}, {4, -46}, {58, 0}, {4, 46}, {4, 17}, {-54, 17}, {-38, 0}}, 2.4f),
         grey(.92f), 128, 12, .8f);
}

void hunted(Canvas& canvas, int) {
    part(canvas, box(0, 20, 17, 14, 9), grey(.74f), 112, 8);
    part(canvas, circle(0, -6, 13), grey(.92f), 112, 11);
    canvas.put(rim(circle(0, 2, 40), 4), {white, 15, 2, 2, 2});
    // One mark from 31 to 53 px, crossing the ring of radius 40, repeated in quarter turns about
    // the ring's own centre (0, 2).
    for (int i = 0; i < 4; ++i)
        canvas.put(placed(capsule({31, 0}, {53, 0}, 3.6f), 0, 2, float(i) * 90), {white, 16, 2, 2, 1.8f});
}

}  // namespace

static const Family quests("quests.cpp", [](Recipes& recipes) {
    // One function type serves the whole table, which is why still pictures also take a frame
    // number and leave it unnamed.
    const auto add = [&](const char* name, void (*draw)(Canvas&, int), const Look& look) {
        recipes.paint(name, look, draw);
    };
    add("quest_icon_race", race, looks::prop);
    add("quest_icon_lost", lost, looks::prop);
    add("quest_icon_escort", escort, looks::prop);
    add("quest_icon_delivery", delivery, looks::prop);
    add("quest_icon_taxi", taxi_call, looks::grey);
    add("quest_finish", finish_mark, looks::prop);
    add("quest_goal_glow", goal_glow, looks::flat);
    add("doorstep", doorstep, looks::flat);
    add("quest_goal_ring", goal_ring, looks::flat);
    add("quest_giver", giver, looks::grey);
    add("quest_arrow", arrow, looks::grey);
    add("quest_hunter", hunted, looks::grey);
});
