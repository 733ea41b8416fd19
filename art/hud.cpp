// The panels at the lower edge of the screen and what fills them: bars and dials. The game
// colours panels dark grey, gauges brightly.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

// Panels are 368 x 256 with 8 px left clear; places in them are counted from the upper left corner.
constexpr float middle_x = 184, middle_y = 128;
// Half the picture less the clear border: 184 - 8 and 128 - 8.
constexpr float half_x = 176, half_y = 120;

// Shapes are measured from the middle of the picture, so a shape built round 0, 0 lands with its
// middle at the given place. at(shape, 184, 128) leaves it where it was.
Shape at(const Shape& shape, float x, float y) { return placed(shape, x - middle_x, y - middle_y); }

const Colour slate{.60f, .68f, .86f}, deep{.22f, .25f, .33f}, bright{.94f, .98f, 1};

// Where the experience bar shows through.
const Shape experience_slot = at(box(0, 0, 130, 7, 5), 84 + 130, 221 + 7);

// Three layers, each smaller and put over the last: a bright edge, a dark groove from 4 inwards,
// and the face from 8 inwards. Panels call this first, as it would cover whatever was there.
void plate(Canvas& canvas, const Shape& outline) {
    canvas.put(outline, {bright, 12, 2, 3, .9f});
    canvas.put(grow(outline, -4), {slate * .62f, 8, 0, 0, 1.2f});
    const Shape face = grow(outline, -8);
    canvas.put(face, {slate, 10, 2, 2, .8f});
    canvas.each(face.bounds, [&](float x, float y, Sample& s) {  // brushed lightly, paler above
        if (face.distance(x, y) > -2) return;
        // At y = -120 the factor is 1.04, at y = 120 it is .776. Adding 400 keeps the row number
        // positive, so every fourth row is darkened evenly across zero.
        s.colour = s.colour * (1.04f - .0011f * (y + half_y)) * (int(y + 400) % 4 == 0 ? .95f : 1);
    });
}

// The raised rim reaches 2.4 beyond the shape, so neighbouring niches need more than 4.8 between
// them to keep their rims apart.
void niche(Canvas& canvas, const Shape& shape, Colour back = deep) {
    canvas.put(grow(shape, 2.4f), {slate * 1.3f, 12, 1.4f, 1.6f, .5f});
    canvas.put(shape, {back, 6, 0, 0, 1.4f});
}

void bolt(Canvas& canvas, float x, float y) {
    canvas.put(at(circle(0, 0, 3.4f), x, y), {bright * .9f, 13, 1.4f, 1.8f, .7f});
    canvas.paint(at(box(0, 0, 2.2f, .6f, 0, 35), x, y), deep);
}

// Lowers the alpha inside the slot so that what lies behind the panel is seen, with cover()
// softening the edge. It must come after all other painting, since anything put there later would
// fill the hole again.
void cut_slot(Canvas& canvas) {
    canvas.put(grow(experience_slot, 2.4f), {slate * 1.3f, 12, 1.4f, 1.6f, .5f});
    canvas.each(experience_slot.bounds, [&](float x, float y, Sample& s) {
        s.alpha *= 1 - canvas.cover(experience_slot.distance(x, y));
    });
}

const Shape human_outline = box(0, 0, half_x, half_y, 26);
// The small circle at -146, 60 is a bulge for the head: car_panel() places that niche at 38, 188,
// which is the same point counted from the corner.
const Shape car_outline =
    melt(melt(circle(0, -6, 112), box(0, 99, half_x, 21, 14), 26), circle(-146, 60, 29), 8);
const Shape mech_outline = polygon({{-150, -50},
                                    {-126, -68},
                                    {126, -68},
                                    {150, -50},
                                    {176, -22},
                                    {176, 104},
                                    {160, 120},
                                    {-160, 120},
                                    {-176, 104},
                                    {-176, -22}});
// Two towers hold the pictures of the weapons.
const Shape ship_outline = polygon({{-98, -140},
                                    {-30, -140},
                                    {-18, -66},
                                    {18, -66},
                                    {30, -140},
                                    {98, -140},
                                    {110, -66},
                                    {176, -38},
                                    {174, 104},
                                    {158, 120},
                                    {-158, 120},
                                    {-174, 104},
                                    {-176, -38},
                                    {-110, -66}},
                                   0);

void place_of_head(Canvas& canvas, float x, float y) {  // it tells whose panel it is
    niche(canvas, at(circle(0, 0, 18), x, y), {.62f, .70f, .82f});
}

// The upper half is what friends see all the time: health and the gun. The rest opens when it changes.
void human_panel(Canvas& canvas) {
    plate(canvas, human_outline);
    place_of_head(canvas, 40, 38);
    // This niche spans 99 to 349 across and 21 to 55 down. health_bar() fills it with 2 px to
    // spare on each side, so its edges must follow any change here.
    niche(canvas, at(box(0, 0, 125, 17, 8), 224, 38), {.06f, .07f, .10f});  // health
    for (const float x : {46.f, 108.f})
        niche(canvas, at(box(0, 0, 27, 26, 8), x, 88), {.8f, .9f, 1});  // guns are dark
    niche(canvas, at(box(0, 0, 104, 26, 8), 245, 88));                  // ammunition
    // Six cells 48 wide, 55.2 apart, which leaves 7.2 between them. Together they run from 22 to
    // 346.
    for (int i = 0; i < 6; ++i) niche(canvas, at(box(0, 0, 24, 18, 5), 46 + float(i) * 55.2f, 140));
    niche(canvas, at(box(0, 0, 165, 24, 8), middle_x, 188));  // materials
}

void car_panel(Canvas& canvas) {
    plate(canvas, car_outline);
    place_of_head(canvas, 38, 188);
    // Not passed through at(), so it is centred on the picture. Its radius of 93 leaves 4 px round
    // the ring of dial(), which ends at 89.
    const Shape well = circle(0, 0, 93);
    niche(canvas, well);
    for (int i = 0; i < 24; ++i) {  // the scale between the two dials
        const float angle = float(i) * 15;
        // A mark each 15 degrees, and each third one, at 45, is longer and thicker. i % 3 is zero
        // for those, so the second value of each pair is theirs.
        canvas.paint(placed(box(63, 0, i % 3 ? 2.f : 4.f, i % 3 ? .8f : 1.4f), 0, 0, angle), slate * 1.3f);
    }
    // The circle reaches down to 16 + 55.5 = 71.5, just short of 73, where the ring of dial()
    // begins.
    canvas.put(rim(circle(0, 16, 55.5f), 1.2f),
               {slate * 1.1f, 9, 1, 1.4f, .6f});  // the speed has its own dial
    bolt(canvas, 20, 238 - 18);
    bolt(canvas, 348, 238 - 18);
}

// half_width and half_height measure the gauge itself, and the niche is 3 larger on each side.
// Nine lines part it into tenths: with a half width of 140 they are 28 apart, as are the lines in
// bar() and the steps in stepped_bar().
void gauge_lines(Canvas& canvas, float half_width, float half_height, float y, float corner) {
    niche(canvas, at(box(0, 0, half_width + 3, half_height + 3, corner), middle_x, y));
    for (int i = 1; i < 10; ++i)
        canvas.paint(
            at(box(0, 0, .6f, half_height - 3), middle_x - half_width + float(i) * half_width / 5, y),
            slate * .62f);
}

void mech_panel(Canvas& canvas) {
    plate(canvas, mech_outline);
    gauge_lines(canvas, 140, 11, 104, 4);
    gauge_lines(canvas, 140, 11, 144, 4);
    // Pairs of a middle and a half width. The niches span 73 to 153, 159 to 239 and 245 to 341, so
    // 6 px stay between them.
    for (const auto& [x, half] : {std::pair{113.f, 40.f}, {199.f, 40.f}, {293.f, 48.f}})  // what it can do
        niche(canvas, at(box(0, 0, half, 18, 6), x, 190));
}

void ship_panel(Canvas& canvas) {
    plate(canvas, ship_outline);
    gauge_lines(canvas, 147, 16, 104, 10);
    gauge_lines(canvas, 140, 16, 152, 10);
    for (const float x : {120.f, 248.f}) niche(canvas, at(box(0, 0, 28, 26, 8), x, 22));
    niche(canvas, at(box(0, 0, 58, 18, 6), middle_x, 196));  // its boost
}

// ---- What lies round the panels: dark, so that signs and numbers are read on any ground

void dark_plate(Canvas& canvas, const Shape& outline) {
    // The whole outline is put in the light tone and the dark inside over it, which leaves a
    // border 3 wide.
    canvas.put(outline, {slate * 1.3f, 12, 1.4f, 1.6f, .5f});
    canvas.put(grow(outline, -3), {deep, 6, 0, 0, 1.4f});
}

// plate_rim() uses this box less 2 in both half sizes and in the corner, so that it follows the
// border. Change them together.
void words_plate(Canvas& canvas, int) { dark_plate(canvas, box(0, 0, 40, 26, 13)); }
// Round a plate that is chosen.
void plate_rim(Canvas& canvas, int) { canvas.put(rim(box(0, 0, 38, 24, 11), 2), {white, 6, 0, 0, 0}); }

// A pale key with a front, pulled as wide as its name.
void key_cap(Canvas& canvas, int) {
    canvas.put(box(0, 0, 40, 26, 10), {grey(.5f), 10, 1.5f, 2, .9f});
    // The cap is smaller and sits 2 higher than the base, so 5 px of the darker base show below it
    // and only 1 above. That strip is the key's front.
    canvas.put(box(0, -2, 38, 23, 8), {grey(.95f), 14, 1.5f, 1, .3f});
}

// What one counts lies on discs round the map.
void map_disc(Canvas& canvas, int) { dark_plate(canvas, circle(0, 0, 46)); }

void map_rim(Canvas& canvas, int) {
    canvas.put(rim(circle(0, 0, 154), 5), {slate * 1.5f, 12, 2, 3, 1});
    canvas.put(rim(circle(0, 0, 149), 1.4f), {deep, 8, 0, 0, .6f});
}

// ---- Gauges

// Filled bars are lighter along their upper third.
float enamel(float across) { return across < -.15f ? 1 : across < .55f ? .84f : .64f; }

void bar(Canvas& canvas, float half_width, float half_height, float middle) {
    const Shape body = box(0, middle, half_width, half_height, 5);
    canvas.put(body, {white, 6, 0, 0, 1});
    // enamel() wants -1 at the upper edge and 1 at the lower, hence the division by half_height.
    // The outermost 1 px keeps its white, and the darker lines fall on multiples of 28 from the
    // middle.
    canvas.each(body.bounds, [&](float x, float y, Sample& s) {
        if (body.distance(x, y) > -1) return;
        s.colour =
            grey(enamel((y - middle) / half_height) * (std::fabs(std::remainder(x, 28)) < .8f ? .80f : 1));
    });
}

void overcharge(Canvas& canvas, int frame) {
    bar(canvas, 139, 15, 0);
    canvas.each({-137, -13, 137, 13}, [&](float x, float y, Sample& s) {
        // A wave that is the same again after eight frames.
        const float run = x / 35 - float(frame) / 8;
        // Eight frames take 1 from run, which is one full turn of the first sine and three of the
        // second, so the loop closes. The swing is at most 8 + 4 = 12 and stays within the 13
        // painted here.
        const float bolt_at = 8 * std::sin(run * 2 * pi) + 4 * std::sin(run * 6 * pi + 1);
        const float light = smoothstep(4.6f, .8f, std::fabs(y - bolt_at));
        // This replaces the enamel of bar(), of which only the outer 2 px remain. Away from the
        // wave the tone is .48, rising to .64 at the top.
        s.colour = grey(mix(.48f + .16f * saturate(-y / 13), 1, light));
    });
}

// The lowest 32 px only, so that it lies on the panel's bar.
void stepped_bar(Canvas& canvas, int frame) {
    // Frame 0 has all ten steps, and each frame drops one from the right until frame 10 is empty.
    const int full = 10 - frame;
    for (int i = 0; i < full; ++i) {
        // Middles run from -126 to 126, between the lines of a gauge 140 wide to each side. A step
        // is 24.8 wide, so 3.2 stay free for the line.
        const Shape step = box((float(i) - 4.5f) * 28, 24, 12.4f, 13.4f, 3);
        canvas.put(step, {white, 6, 0, 0, 1});
        canvas.each(step.bounds, [&](float x, float y, Sample& s) {
            if (step.distance(x, y) < -1) s.colour = grey(enamel((y - 24) / 13));
        });
    }
}

// Share of the way round, clockwise from above.
float way_round(float x, float y) { return std::fmod(std::atan2(x, -y) / (2 * pi) + 1, 1.f); }

// Used both for the share each frame takes away and for the gaps, so the end of the ring falls on
// a gap in every frame. Frame 0 is full and frame 16 is empty.
constexpr int dial_steps = 16;

void dial(Canvas& canvas, int frame) {
    const float full = 1 - float(frame) / dial_steps;
    canvas.each([&](float x, float y, Sample& s) {
        // way_round() adds 1 before fmod because atan2 is negative on the left half: a point
        // straight left gives -.25 and becomes .75. So at frame 4, with full = .75, the upper left
        // quarter is missing.
        const float radius = std::hypot(x, y), way = way_round(x, y);
        // Negative within the ring, which runs from radius 73 to 89. Up to half a pixel beyond is
        // still painted, so that cover() can soften the edge.
        const float edge = std::fabs(radius - 81) - 8;
        if (edge > .5f || way > full) return;
        // The share of the circle is turned into pixels along the arc, so a gap is 2 px wide at
        // the inner and the outer edge alike.
        const bool gap = std::fabs(std::remainder(way, 1.f / dial_steps)) * radius * 2 * pi < 1;
        if (gap) return;
        s = {grey(enamel((81 - radius) / -8)), 6, canvas.cover(edge), 0, 1};
    });
}

// Round each panel, in the player's colour.
void frame(Canvas& canvas, int kind) {
    // kind picks the outline and must be 0 to 3, as nothing checks it. The order is that of the
    // panels table below.
    const Shape* const outlines[] = {&human_outline, &car_outline, &mech_outline, &ship_outline};
    const Shape line = grow(*outlines[kind], 1);
    canvas.each([&](float x, float y, Sample& s) {
        // Folds the distance about -3.5, which makes a band 7 wide, from 1 px outside the panel's
        // outline to 6 px inside.
        const float edge = std::fabs(line.distance(x, y) + 3.5f) - 3.5f;
        if (edge > .5f) return;
        // Both borders of the band are dark for 1.2 px, and between them the outer half is white
        // and the inner half .80.
        s = {grey(edge > -1.2f ? .5f : line.distance(x, y) > -3.5f ? 1 : .80f), 6, canvas.cover(edge), 0, 1};
    });
}

// Of a person: thick, so that it is read across a room. A line at each tenth.
void health_bar(Canvas& canvas, int frame) {
    // Counted from the upper left corner, like places in the panels. Frame 5 of 20 ends the bar at
    // 101 + 246 * .75 = 285.5.
    constexpr float left = 101, right = 347, top = 23, bottom = 53, steps = 20;
    const float end = left + (right - left) * (1 - float(frame) / steps);
    const Shape body =
        at(box(0, 0, (end - left) / 2, (bottom - top) / 2, 5), (left + end) / 2, (top + bottom) / 2);
    canvas.put(body, {white, 6, 0, 0, 1});
    canvas.each(body.bounds, [&](float x, float y, Sample& s) {
        if (body.distance(x, y) > -1) return;
        const float across = (y + middle_y - top) / (bottom - top) * 2 - 1;
        // Measured from left and over the full length, not over the shrinking body, so the lines
        // stand still, 24.6 px apart, while the bar grows shorter.
        const bool line = std::fabs(std::remainder(x + middle_x - left, (right - left) / 10)) < .8f;
        s.colour = grey(enamel(across) * (line ? .72f : 1));
    });
}

void heart(Canvas& canvas, int) {
    const Shape outline = melt(melt(circle(-6, -4, 7.2f), circle(6, -4, 7.2f), 1),
                               polygon({{-12.2f, -.5f}, {0, -6}, {12.2f, -.5f}, {0, 13}}, 1), 1.5f);
    canvas.put(outline, {white, 6, 0, 0, 1});
    canvas.each(outline.bounds, [&](float x, float y, Sample& s) {
        if (outline.distance(x, y) < -1) s.colour = grey(y < -2 ? 1 : y < 5 ? .88f : .74f);
    });
    // The gleam is cut with the outline, so it cannot spill over the edge.
    canvas.paint(outline & ellipse(-6, -6, 2.8f, 1.9f), white);
}

void spanner(Canvas& canvas, int) {
    const Shape jaw = circle(0, -8, 6.6f) - box(0, -13, 2.6f, 6);
    // Built upright and then turned by 40 as a whole. The shading below goes by y in the picture,
    // so the light still comes from above.
    const Shape outline = placed(jaw | capsule({0, -3}, {0, 9}, 3) | circle(0, 9, 4.6f), 0, 0, 40);
    canvas.put(outline, {white, 6, 0, 0, 1});
    canvas.each(outline.bounds, [&](float x, float y, Sample& s) {
        if (outline.distance(x, y) < -1) s.colour = grey(y < -2 ? 1 : y < 5 ? .88f : .74f);
    });
}

void thermometer(Canvas& canvas, int) {
    const Shape outline = melt(capsule({0, -10}, {0, 4}, 4.6f), circle(0, 7, 7.4f), 1);
    canvas.put(outline, {white, 6, 0, 0, 1});
    // The dark column starts well below the top of the tube, so the thermometer looks partly
    // filled.
    canvas.paint(circle(0, 7, 4.6f) | capsule({0, -4}, {0, 7}, 1.8f), grey(.42f));
}

// What a mech can do: its energy gun, its hook, its dash.
void deed(Canvas& canvas, int frame) {
    // The box keeps only the part of the ring below y = 1, which leaves an open hook for the shaft
    // to end in.
    const Shape claws = rim(circle(0, 3, 8), 2.2f) & box(0, 9, 14, 8);
    const Shape arrow = polygon({{-5, -10}, {0, -10}, {8, 0}, {0, 10}, {-5, 10}, {2, 0}}, 1);
    // Frame 0 is the energy gun and frame 1 the hook. Any other frame gives the dash, one arrow
    // placed twice.
    const Shape outline =
        frame == 0   ? polygon({{3, -13}, {-9, 2.5f}, {-1.5f, 2.5f}, {-4, 13}, {9, -3.5f}, {1.5f, -3.5f}}, 1)
        : frame == 1 ? claws | capsule({0, -4}, {0, 10}, 2.2f) | rim(circle(0, -8, 3.6f), 1.8f)
                     : placed(arrow, -5, 0) | placed(arrow, 5, 0);
    canvas.put(outline, {white, 6, 0, 0, 1});
    canvas.each(outline.bounds, [&](float x, float y, Sample& s) {
        if (outline.distance(x, y) < -1) s.colour = grey(y < -2 ? 1 : y < 5 ? .88f : .74f);
    });
}

// The left part is shown, so it must look full at any length.
void experience(Canvas& canvas, int frame) {
    canvas.each([&](float x, float y, Sample& s) {
        // Only the quarter right of and below the middle is painted, 211 by 48 px.
        if (x < 0 || y < 0 || x > 211 || y > 48) return;
        // Four waves fit into 211 px, slanted by y, and six frames move them on by exactly one.
        // The 8 keeps the sum positive, as fmod of a negative number would be negative and show no
        // shimmer.
        const float run = std::fmod(x / 52.75f + y / 96 - float(frame) / 6 + 8, 1.f);
        const float shimmer = smoothstep(.30f, .5f, run) * smoothstep(.70f, .5f, run);
        s = {grey((y < 16 ? .90f : y < 36 ? .72f : .52f) + .28f * shimmer), 1, 1, 0, 1};
    });
}

void wanted_star(Canvas& canvas, int) {
    const Shape outline = star(0, 2, 41, 18.5f, 5, -90, 2);
    canvas.each(outline.bounds, [&](float x, float y, Sample& s) {
        const float distance = outline.distance(x, y), covered = canvas.cover(distance);
        if (covered <= 0) return;
        // Counted from the upper tip, where atan2 gives -pi / 2. The added 4 * pi is ten rays of
        // .4 * pi, so it keeps the angle positive without moving the seams off the tips.
        const float angle = std::atan2(y - 2, x) + pi / 2 + 4 * pi;
        const bool lit = std::fmod(angle, pi * .4f) < pi * .2f;  // each ray has two sides
        s = {grey(distance > -3 ? .62f : lit ? 1 : .76f), 6, covered, 0, 1};
    });
}

}  // namespace

static const Family hud("hud.cpp", [](Recipes& recipes) {
    const std::pair<const char*, void (*)(Canvas&)> panels[] = {{"hud_panel_human", human_panel},
                                                                {"hud_panel_car", car_panel},
                                                                {"hud_panel_mech", mech_panel},
                                                                {"hud_panel_ship", ship_panel}};
    // The function pointer is copied into each recipe, which therefore does not depend on this
    // local table. cut_slot() comes second so that no panel can cover the slot.
    for (const auto& [name, paint] : panels)
        recipes.paint(name, looks::prop, [paint = paint](Canvas& canvas, int) {
            paint(canvas);
            cut_slot(canvas);
        });
    recipes.paint("words_plate", looks::prop, words_plate);
    recipes.paint("plate_rim", looks::flat, plate_rim);
    recipes.paint("key_cap", looks::prop, key_cap);
    recipes.paint("hud_map_rim", looks::prop, map_rim);
    recipes.paint("hud_map_disc", looks::prop, map_disc);
    // bar() takes sizes and not a frame, hence the lambda. overcharge() starts from the same 139,
    // 15, 0, so both pictures match in outline.
    recipes.paint("hud_bar", looks::flat, [](Canvas& canvas, int) { bar(canvas, 139, 15, 0); });
    recipes.paint("hud_bar_overcharge", looks::flat, overcharge);
    recipes.paint("hud_bar_steps", looks::flat, stepped_bar);
    recipes.paint("hud_dial", looks::flat, dial);
    recipes.paint("hud_frame", looks::flat, frame);
    recipes.paint("hud_health", looks::flat, health_bar);
    recipes.paint("hud_heart", looks::flat, heart);
    recipes.paint("hud_spanner", looks::flat, spanner);
    recipes.paint("hud_thermometer", looks::flat, thermometer);
    recipes.paint("hud_deed", looks::flat, deed);
    recipes.paint("hud_xp_strip", looks::flat, experience);
    recipes.paint("hud_star", looks::flat, wanted_star);
});
