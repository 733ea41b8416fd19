// The syndicate's guns, towers and beams: black steel that the game colours red.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"
#include "art/lib/trace.h"

namespace {

// Paints the guns, mounts, towers, gates and beams in greys and white. The steel parts share one
// material, made here from a tone, a height, a bevel and a drop, and are stacked from the lowest
// up, with barrels under the hull that hides their rear ends. Bolts and damage are helpers for
// several painters, and damage has to run last, since it changes the samples already drawn. Beams
// take another path: a jagged line of points becomes a shape, and light is worked out from the
// distance to it. The list at the end names the sprites and sets the size of each beam.
Material plate(float value, float height, float bevel = 2, float drop = 2.6f) {
    return {grey(value), height, bevel, drop, 1, .5f};
}

void bolts(Canvas& canvas, int count, float radius, float height) {
    for (int i = 0; i < count; ++i) {
        // The half step keeps bolts off the line y = 0 to the right: with 8 of them the first sits
        // at 22.5 degrees. A count of 0 draws nothing.
        const float angle = (float(i) + .5f) * 2 * pi / float(count);
        canvas.put(circle(radius * std::cos(angle), radius * std::sin(angle), 1.8f),
                   {grey(.95f), height, 1.4f, 1.4f, .5f, .6f});
    }
}

// Torn edges, soot and bare metal.
void damage(Canvas& canvas, int seed) {
    canvas.each([&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float tear = fractal_noise(x * .07f + 9, y * .07f, seed, 3),
                    soot = fractal_noise(x * .04f, y * .04f + 5, seed + 3, 3);
        // Above .63 the plate is torn: dark and 6 lower. The narrow band from .60 to .63 becomes
        // bright bare metal, and as the noise changes smoothly, that band lines the tears.
        if (tear > .63f)
            s.colour = s.colour * .18f, s.height -= 6;
        else if (tear > .60f)
            s.colour = mix(s.colour, grey(1), .6f);
        // Comes after the tears, so soot dims the bare metal too, down to .45 of its tone.
        s.colour = s.colour * mix(1, .45f, smoothstep(.48f, .62f, soot));
    });
}

void turret_mount(Canvas& canvas, int frame) {
    // Odd frames are the base, even ones the part on top; from frame 2 on the same two come back
    // damaged, with seeds 6 and 7.
    const bool base = frame % 2 == 1;
    if (base) {
        canvas.put(star(0, 0, 47, 42, 8, 22.5f, 1), plate(.50f, 8, 3, 4));
        canvas.put(circle(0, 0, 36), plate(.40f, 10));
        // At radius 40 the bolts take up 38.2 to 41.8, between the disc of 36 and the notches of
        // the star at 42.
        bolts(canvas, 8, 40, 9.4f);
    } else {
        canvas.put(circle(0, 0, 42), plate(.62f, 22, 6, 7));
        for (int i = 0; i < 4; ++i)
            canvas.put(
                placed(polygon({{22, -15}, {39, -12}, {39, 12}, {22, 15}}, 2), 0, 0, 45 + float(i) * 90),
                plate(.78f, 26, 2.6f, 3));
        canvas.put(circle(0, 0, 22), plate(.50f, 25, 3, 4));
        canvas.put(rim(circle(0, 0, 17), 1.5f), {white, 26, 0, 0, 0, 0, .85f});
        bolts(canvas, 12, 33, 27);
    }
    if (frame >= 2) damage(canvas, 4 + frame);
}

void turret_gun(Canvas& canvas, int frame) {
    for (const float side : {-1.f, 1.f}) {
        canvas.put(capsule({6, side * 6}, {42, side * 6}, 3.4f, 2.9f), plate(.58f, 16, 2.6f, 3.4f));
        canvas.put(box(42, side * 6, 4.6f, 4, 1.2f), plate(.80f, 17, 2, 2.6f));
    }
    // Drawn after the barrels, which begin at x = 6, while the hull reaches 14 and covers their
    // ends.
    canvas.put(polygon({{-30, -9}, {-10, -14}, {14, -11}, {14, 11}, {-10, 14}, {-30, 9}}, 1.6f),
               plate(.70f, 24, 4, 5));
    canvas.put(box(-16, 0, 8, 5, 1.4f), plate(.46f, 26));
    for (int i = 0; i < 3; ++i)
        canvas.line({-21 + float(i) * 4.6f, -4}, {-21 + float(i) * 4.6f, 4}, .6f, 1.2f, .5f);
    canvas.put(box(4, 0, 2.6f, 7, 1), {white, 25, 1, 1, .7f, 0, .8f});
    if (frame == 2) damage(canvas, 11);
}

// A platform: a striped frame on four posts round a dark deck, and the ring that the gun turns on.
void tower(Canvas& canvas, int) {
    // This is the striped band, not a frame number. It only darkens samples, so the platform has
    // to be put down before the pass that uses it.
    const Shape frame = rim(box(0, 0, 41, 41, 3), 5);
    canvas.put(box(0, 0, 46, 46, 5), plate(.62f, 16, 4, 6));
    canvas.each(frame.bounds, [&](float x, float y, Sample& s) {
        const float stripe = std::fmod(x + y + 512, 16.f);
        // The second factor is a stripe: its distance is negative while stripe runs from 4 to 12,
        // half of every 16. The product darkens where band and stripe meet, with both edges
        // smooth.
        const float cover = canvas.cover(frame.distance(x, y)) * canvas.cover(std::fabs(stripe - 8) - 4);
        s.colour = s.colour * mix(1, .32f, cover);
    });
    canvas.put(box(0, 0, 35, 35, 3), plate(.22f, 12, 1, 1));
    for (int i = 0; i < 49; ++i) {  // tread plate
        // Column and row both run from -3 to 3. As a row has an odd count of seven, the parity of
        // i flips from row to row too, and the treads lean in turn like a chessboard.
        const float x = float(i % 7 - 3) * 10, y = float(i / 7 - 3) * 10, up = i % 2 ? 2.f : -2.f;
        canvas.paint(capsule({x - 2, y - up}, {x + 2, y + up}, .7f), grey(.42f));
    }
    canvas.put(rim(circle(0, 0, 27), 3.4f), plate(.70f, 17, 1.6f, 2.4f));
    bolts(canvas, 12, 27, 18);
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f}) {
            // The posts reach 38 + 8 = 46, flush with the platform's edge.
            canvas.put(box(x * 38, y * 38, 8, 8, 2), plate(.82f, 22, 2.6f, 4));
            canvas.put(circle(x * 38, y * 38, 2.8f), {white, 23, 1, 1, .5f, 0, .8f});
        }
}

// The game lights all of it in one colour: nearly black plates, so that only coils, slits and muzzles shine.
void tower_gun(Canvas& canvas, int) {
    // White parts that stand out from the dark plates; coils, muzzles and eye share it and differ
    // in height alone.
    const auto shines = [](float height) { return Material{white, height, 1, 1, .7f, 0, .8f}; };
    for (const float side : {-1.f, 1.f}) {
        canvas.put(capsule({8, side * 9}, {57, side * 9}, 4.6f, 3.8f), plate(.13f, 18, 2.8f, 3.6f));
        canvas.put(box(54, side * 9, 8, 5.6f, 1.6f), plate(.20f, 19, 2.2f, 3));
        // Reaches from 59.6 to 63.2, so it sticks out 1.2 px past the muzzle block, which ends at
        // 62.
        canvas.put(box(61.4f, side * 9, 1.8f, 3.8f, .8f), shines(20));
        for (int i = 0; i < 3; ++i) canvas.put(box(25 + float(i) * 7, side * 9, 1.5f, 5, .8f), shines(19));
    }
    canvas.put(
        polygon({{-23, -13}, {-14, -21}, {8, -19}, {17, -9}, {17, 9}, {8, 19}, {-14, 21}, {-23, 13}}, 2),
        plate(.16f, 23, 5, 6));
    for (const float side : {-1.f, 1.f}) {  // armour on both flanks
        canvas.put(polygon({{-18, side * 11}, {-12, side * 18}, {7, side * 16.4f}, {11, side * 9}}, 1.2f),
                   plate(.25f, 27, 2, 3));
        canvas.paint(capsule({-11, side * 14}, {4, side * 13}, .9f), white, {.glow = .8f});
    }
    canvas.put(box(-12, 0, 7.5f, 6, 2), plate(.22f, 28, 2, 3));
    for (int i = 0; i < 3; ++i)
        canvas.line({-16 + float(i) * 4, -4}, {-16 + float(i) * 4, 4}, .7f, 1.2f, .6f);
    canvas.put(circle(5, 0, 5.4f), plate(.10f, 27, 2, 2));  // its eye
    canvas.put(circle(5, 0, 3.2f), shines(29));
}

void laser_gate(Canvas& canvas, int frame) {
    for (const float end : {-1.f, 1.f}) {
        canvas.put(box(end * 106, 0, 9, 15, 2.4f), plate(.70f, 20, 3, 4));
        canvas.put(box(end * 106, 0, 4.4f, 8, 1.4f), plate(.40f, 19));
    }
    canvas.put(box(-82, -12, 6, 4.4f, 1.2f), plate(.86f, 16));  // card reader
    canvas.paint(box(-82, -12, 3.6f, 1.3f, .4f), white, {.glow = .9f});
    for (int beam = -1; beam <= 1; ++beam) {
        // Thick and thin beams swap with the frame: in frame 0 the middle one is thick, in frame 1
        // the outer two. For beam -1 the remainder may be -1, which still counts as true.
        const float y = float(beam) * 7.5f, thick = (beam + frame) % 2 ? 1.3f : 1.9f;
        // Half the length is 97, just where the inner sides of the posts begin: 106 - 9.
        const Shape ray = box(0, y, 97, thick + 2.4f);
        canvas.each(ray.bounds, [&](float, float v, Sample& s) {
            const float away = std::fabs(v - y), opacity = smoothstep(thick + 2.4f, thick, away);
            // Leaves what is already more than half opaque, so posts and card reader stay in front
            // and must be drawn first. The max keeps the faint edge of the neighbouring beam where
            // two glows overlap.
            if (s.alpha < .5f) s = {white, 12, std::max(s.alpha, opacity), 0, 1};
        });
    }
}

void beam_generator(Canvas& canvas, int frame) {
    canvas.put(star(0, 0, 39, 34, 6, 0, 1.5f), plate(.54f, 14, 4, 6));
    // Three rings step inwards and upwards: radii 25, 19 and 13 at heights 18, 21 and 24, up to
    // the light at 28.
    for (int i = 0; i < 3; ++i)
        canvas.put(rim(circle(-4, 0, 25 - float(i) * 6), 2),
                   plate(.80f - float(i) * .1f, 18 + float(i) * 3, 1.8f, 2.4f));
    canvas.put(circle(-4, 0, 7.4f), {white, 28, 5, 4, 1, 0, .8f});
    canvas.put(polygon({{14, -10}, {36, -5}, {36, 5}, {14, 10}}, 1.4f), plate(.70f, 20, 3, 4));
    canvas.paint(box(34, 0, 1.6f, 4, .6f), white, {.glow = .9f});
    if (frame == 1) damage(canvas, 20);
}

// A lightning line that ends where it must.
std::vector<Point> lightning(float from, float to, float swing, int seed, int pieces) {
    std::vector<Point> points;
    Random random(seed);
    for (int i = 0; i <= pieces; ++i) {
        // Ties both ends to y = 0 and lets the line swing freely from a fifth of its length to
        // four fifths. With 16 pieces the first inner point gets .31 of the swing. There must be
        // at least one piece, or t would be 0 / 0.
        const float t = float(i) / float(pieces), free = std::min(1.f, std::min(t, 1 - t) * 5);
        points.push_back({mix(from, to, t), random(-swing, swing) * free});
    }
    return points;
}

void electric(Canvas& canvas, float from, float to, float swing, int seed, int pieces, float strength,
              bool broken) {
    // Two lines between the same ends, the second fainter and swinging wider, with its own seed.
    const Shape main = stroke(lightning(from, to, swing, seed, pieces), 0),
                other = stroke(lightning(from, to, swing * 1.3f, seed + 50, pieces), 0);
    canvas.each([&](float x, float y, Sample& s) {
        const float a = main.distance(x, y), b = other.distance(x, y);
        // A bright core, a weaker second line and a soft glow round whichever is nearer. Together
        // they can reach 1.87, which is why the result is cut to 1 after the strength is applied.
        float light = smoothstep(2.2f, .7f, a) + .55f * smoothstep(1.6f, .4f, b) +
                      .32f * smoothstep(6, 0, std::min(a, b));
        // Noise along x alone cuts the beam across into pieces; the seed shifts the gaps from
        // frame to frame.
        if (broken) light *= smoothstep(.50f, .62f, value_noise(x * .16f, float(seed), 3));
        s = {white, 1, saturate(light * strength), 0, 1};
    });
}

}  // namespace

static const Family syndicate("syndicate.cpp", [](Recipes& recipes) {
    recipes.paint("syndi_turret_body", looks::grey, turret_mount);
    recipes.paint("syndi_turret_gun", looks::grey, turret_gun);
    recipes.paint("syndi_tower_body", looks::grey, tower);
    recipes.paint("syndi_tower_head", looks::grey, tower_gun);
    recipes.paint("door_prison", looks::grey, laser_gate);
    recipes.paint("syndi_gen", looks::grey, beam_generator);

    const auto beam = [&](const char* name, float from, float to, float swing, int pieces, float strength,
                          bool broken) {
        // Captures by value, because the painter is kept for later and the arguments of this call
        // will be gone by then. The electric seeds run 1, 4, 7 with the frame.
        recipes.paint(name, looks::flat, [=](Canvas& canvas, int frame) {
            electric(canvas, from, to, swing, frame * 3 + 1, pieces, strength, broken);
        });
    };
    beam("elec_strand", -112, 112, 6, 16, 1, false);
    beam("elec_strand_off", -112, 112, 5, 16, .55f, true);
    beam("rail_arc", 0, 64, 4.5f, 7, 1, false);
    beam("rail_arc_spent", 0, 64, 4, 7, .6f, true);
    // As long as the strand and as wide as the swing of its main line, 6 to each side; change
    // these numbers along with the call above.
    recipes.shape("elec_strand", [](const SpriteRow&, int) {
        return std::vector{largest_inside({{-112, -6}, {112, -6}, {112, 6}, {-112, 6}})};
    });
    recipes.paint("elec_strand_l", looks::flat, [](Canvas& canvas, int frame) {
        canvas.each([&](float x, float y, Sample& s) {
            const float along = smoothstep(128, 100, std::fabs(x)),
                        pulse = .8f + .2f * std::sin(x * .08f + float(frame));
            // Squared below, this leaves a quarter of the light at 15.5 px. The max matters: past
            // 31 px a negative value would turn positive again when squared.
            const float across = std::max(0.f, 1 - std::fabs(y) / 31);
            s = {white, 1, along * across * across * pulse * .8f, 0, 1};
        });
    });
});
