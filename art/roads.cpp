// Streets and dirt tracks: eight pieces of each, all others are their mirror images.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"
#include "art/lib/tiles.h"

namespace {

// Tiles are 256 px wide with the origin in the middle, so x and y run from -128 to 128, y
// downwards.
constexpr float half = 128;  // of a tile

// The sides at which the road leaves the tile.
struct Piece {
    bool right, left, up, down;

    int arms() const { return right + left + up + down; }
    // Two arms alone could also be a straight road; exactly one arm to the right or left makes it
    // a bend.
    bool bend() const { return arms() == 2 && right + left == 1; }
};

// In the order of the atlas.
constexpr Piece pieces[] = {{true, true, false, false}, {false, false, true, true},
                            {false, true, false, true}, {false, false, false, true},
                            {true, false, true, true},  {true, true, true, false},
                            {true, true, true, true},   {true, false, false, false}};

// Below 0 on the road. At the tile's sides the road is 2 * width across; between two arms its corner is
// rounded.
float to_roadside(const Piece& piece, float x, float y, float width, float corner) {
    // A ring around the tile's lower left corner with radius 128: it meets the left and lower
    // sides at their middles, where the straight pieces arrive. The other sides are not looked at,
    // so any bend added to the table would come out as this one.
    if (piece.bend()) return std::fabs(std::hypot(x + half, y - half) - half) - width;  // left and down
    if (piece.arms() == 1) {
        // Only an arm to the right or below is told apart here; an arm to the left or up would be
        // treated as one to the right.
        const float ahead = piece.down ? y : x, aside = piece.down ? x : y;  // the end lies behind the middle
        // A box open towards the arm, its corners rounded by three times `corner`. On a street's
        // middle line (width 88, corner 14) v is -ahead - 46, and the distance is 0 at ahead =
        // -88: the end lies as far behind the middle as the road is wide to each side.
        const float u = std::fabs(aside) - width + corner * 3, v = -ahead - width + corner * 3;
        return std::hypot(std::max(u, 0.f), std::max(v, 0.f)) + std::min(std::max(u, v), 0.f) - corner * 3;
    }
    float inside = 1e6f;  // distance to the nearest ground beside the road
    // On a closed side the ground is a half plane that begins `width` from the middle; an open
    // side sets no limit.
    const auto side = [&](bool open, float out) {
        if (!open) inside = std::min(inside, width - out);
    };
    side(piece.right, x);
    side(piece.left, -x);
    side(piece.down, y);
    side(piece.up, -y);
    for (const float sx : {-1.f, 1.f})
        for (const float sy : {-1.f, 1.f}) {
            // Ground in the four corners between the arms, each a rounded quadrant. For a street
            // the point (88, 88) has u = v = 14 and lies 14 * 1.41 - 14 = 5.8 px inside the road.
            // Beside a closed side the half plane is nearer, so the quadrant changes nothing
            // there.
            const float u = width + corner - sx * x, v = width + corner - sy * y;
            inside = std::min(inside, std::hypot(std::max(u, 0.f), std::max(v, 0.f)) +
                                          std::min(std::max(u, v), 0.f) - corner);
        }
    // The sum so far is positive on the road; callers expect the opposite sign.
    return -inside;
}

// Where on its way along the road a point lies.
struct Way {
    float along, aside;
    float clear;  // 1 on an arm, 0 where ways meet
};

// Asphalt, ruts and the middle line all take their place from here, so they bend and fade out
// together.
Way way(const Piece& piece, float x, float y) {
    // Along the bend the angle is stretched to -128 at the lower side and 128 at the left one, the
    // same range as on a straight tile, so that dashes meet at the sides. The arc's middle is only
    // about 201 px long, so a step of 64 shrinks to about 50 px.
    if (piece.bend())
        return {std::atan2(half - y, x + half) / (pi / 2) * 256 - 128, std::hypot(x + half, y - half) - half,
                1};
    const bool across = piece.right || piece.left, upright = piece.up || piece.down;
    if (piece.arms() == 1)
        return piece.down ? Way{y, x, smoothstep(-40, 10, y)} : Way{x, y, smoothstep(-40, 10, x)};
    if (!upright) return {x, y, 1};
    if (!across) return {y, x, 1};
    // Where ways meet, the larger coordinate decides on whose arm a point lies.
    const bool on_across = std::fabs(x) > std::fabs(y);
    // With three arms, the road that runs straight on stays clear closer to the middle than the
    // one that ends there. At 84 px the first has reached 1, the second only about .35.
    const bool through = piece.arms() == 3 && (piece.right && piece.left ? on_across : !on_across);
    const float along = on_across ? x : y;
    return {along, on_across ? y : x, smoothstep(through ? 40 : 60, through ? 84 : 120, std::fabs(along))};
}

// At the tile's border `seed` drops out and the noise is the same for all pieces, so no seam
// shows; further in, each seed gives its own pattern.
float border_noise(float x, float y, int seed, float frequency) {
    return mix(tile_noise(x, y, 1, frequency), fractal_noise(x * frequency, y * frequency, seed),
               inside_tile(x, y, 34));
}

// ---- streets
constexpr float kerb_at = 88, kerb = 5;
constexpr Colour asphalt = hex(0x48484E), walk = hex(0x8C8483), kerbstone = hex(0xB6ADAB),
                 white_paint = hex(0xC6C8C8), yellow_paint = hex(0xE3A935);

void lay_asphalt(Sample& s, const Piece& piece, float x, float y, int seed) {
    const float noise = border_noise(x, y, seed, .03f);
    // The 400 keeps the numbers positive. Without it int() would round towards 0 from both sides
    // and make the cells at the middle twice as wide.
    const float grain = random_at(int(x + 400), int(y + 400), 4);
    float value = 1 +
                  (noise > .58f   ? .05f
                   : noise < .42f ? -.05f
                                  : 0) +
                  (grain > .9f    ? .06f
                   : grain < .08f ? -.06f
                                  : 0);
    const Way on = way(piece, x, y);
    // 0 at 15 and at 49 px on both sides of the middle line: two wheels, each 17 px from the
    // middle of a lane at 32. The darkening ends 8 px from there, and `clear` takes it away where
    // ways meet.
    const float wheel = std::fabs(std::fabs(std::fabs(on.aside) - 32) - 17);
    value -= .05f * on.clear * (1 - smoothstep(3, 8, wheel));
    s = {asphalt * value, 1 + .25f * grain, 1};
}

// `d` is the distance from the roadside, 0 or more. `joint_x` and `joint_y` switch on the joints
// at fixed x and at fixed y.
void lay_walk(Sample& s, float x, float y, float d, bool joint_x, bool joint_y) {
    const auto gap = [](float at) {
        // Joints lie every 32 px, counted from the tile's side. 320 is ten slabs: it keeps the
        // number positive without moving the grid.
        const float from = std::fmod(at + half + 320, 32.f);
        return std::min(from, 32 - from);
    };
    const float border = half - std::max(std::fabs(x), std::fabs(y));
    float joint = std::min(joint_x ? gap(x) : 99.f, joint_y ? gap(y) : 99.f);
    // The tile's border counts as a joint even when both directions are switched off.
    joint = std::min(joint, border);
    // Without the sign a slab and its mirror image get the same tone.
    const int column = int((std::fabs(x)) / 32), row = int((std::fabs(y)) / 32);
    float value = 1 + .07f * (random_at(column, row, 5) - .5f) +
                  .03f * (random_at(int(x + 400), int(y + 400), 6) - .5f);
    if (joint < .8f) value *= .70f;
    s = {walk * value, 5 - 1.6f * (1 - smoothstep(0, 1.8f, joint)), 1};
    if (d < kerb) {
        const float stone = std::fabs(d - kerb / 2);
        // The second test leaves out the joint at the tile's border, so that kerbs run on into the
        // next tile.
        s.colour = kerbstone * (joint < .7f && joint != border ? .8f : 1);
        // Flat at 6 for 1.6 px around the kerb's middle, then sloping to 4.65 at its two edges.
        s.height = 6 - (stone > 1.6f ? (stone - 1.6f) * 1.5f : 0);
    }
}

void paint_line(Canvas& canvas, const Shape& shape, Colour colour, float strength = .92f) {
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float cover = canvas.cover(shape.distance(x, y));
        if (cover <= 0) return;
        // The same noise as for the middle line in `street`, so all paint is worn in the same
        // places. It comes in three steps: half, 78% or full strength.
        const float worn = fractal_noise(x * .16f, y * .16f, 5, 3);
        s.colour = mix(s.colour, colour, cover * strength * (worn < .34f ? .5f : worn < .40f ? .78f : 1));
        s.height += .25f * cover;
    });
}

void street(Canvas& canvas, int number) {
    const Piece& piece = pieces[number];
    canvas.each([&](float x, float y, Sample& s) {
        const float d = to_roadside(piece, x, y, kerb_at, 14);
        if (d < 0) {
            lay_asphalt(s, piece, x, y, 11 + number);
            // Darkest at the kerb, 72%, and back to full 5 px into the road.
            s.colour = s.colour * mix(.72f, 1, smoothstep(0, 5, -d));
            const Way on = way(piece, x, y);
            // Dashes of 34 px every 64, centred at -96, -32, 32 and 96. The tile's sides fall into
            // the middle of a gap, 15 px from the nearest dash, so dashes keep their rhythm from
            // tile to tile.
            const float dash = std::fabs(std::fmod(on.along + 256, 64.f) - 32);
            const float worn = fractal_noise(x * .16f, y * .16f, 5, 3), paint = worn < .34f  ? .5f
                                                                                : worn < .4f ? .78f
                                                                                             : .95f;
            // The line begins where `clear` passes .6: about 65 px from the middle on a road that
            // runs through, about 94 on one that ends there. A crossing of four has no lines at
            // all.
            const bool marked = piece.arms() < 4 && on.clear > .6f;
            const float centre = marked ? canvas.cover(std::max(std::fabs(on.aside) - 1.7f, dash - 17)) : 0;
            s.colour = mix(s.colour, yellow_paint, centre * paint);
            const float edge = canvas.cover(std::fabs(d + 9) - 1.1f) * (piece.arms() > 3 ? 0 : 1);
            s.colour = mix(s.colour, white_paint, edge * paint * .7f);
        } else {
            // The slope of the distance over 2 px: about 2 in x where the kerb runs up and down,
            // about 0 where it runs across. Near the kerb only joints that cut it are kept; those
            // running along it would leave slivers. On a diagonal both are 1.41, just over the
            // limit, so neither is drawn. Beyond 14 px the full grid returns.
            const float dx =
                to_roadside(piece, x + 1, y, kerb_at, 14) - to_roadside(piece, x - 1, y, kerb_at, 14);
            const float dy =
                to_roadside(piece, x, y + 1, kerb_at, 14) - to_roadside(piece, x, y - 1, kerb_at, 14);
            const bool wide = d > 14;
            lay_walk(s, x, y, d, wide || std::fabs(dx) < 1.4f, wide || std::fabs(dy) < 1.4f);
        }
    });
    if (piece.arms() != 4) return;
    for (int i = 0; i < 36; ++i) {  // zebra crossings on all arms
        // Nine stripes for each arm: i / 18 chooses the direction, i / 9 % 2 the side. i = 20
        // gives across = -36 and out = -111, the third stripe of the upper arm.
        const float across = -72 + float(i % 9) * 18, out = i / 9 % 2 ? 111.f : -111.f;
        paint_line(canvas, i / 18 ? box(across, out, 5, 13, .5f) : box(out, across, 13, 5, .5f), white_paint);
    }
}

// ---- dirt tracks, in greys that the game colours brown
// `ruts`: 1 where tyres press it down, 0 where ways meet.
Sample earth(float x, float y, float aside, float ruts, int seed) {
    // Two ruts 30 px from the middle, at full depth there and down to 37% of it 9 px to either
    // side.
    const float rut = std::exp(-std::pow((std::fabs(aside) - 30) / 9, 2.f)) * ruts;
    const float noise = border_noise(x, y, seed, .035f);
    const float value = .70f +
                        (noise > .58f   ? .03f
                         : noise < .42f ? -.035f
                                        : 0) -
                        .10f * rut + .04f * (random_at(int(x + 400), int(y + 400), 8) - .5f);
    // Sets colour and height; callers set the alpha afterwards, since assigning this sample would
    // overwrite it.
    return {grey(value), 2 - .9f * rut + noise};
}

// Near the border all pieces have the same edge, so that any two join, also mirrored.
float ragged_at_border(float x, float y) {
    // Depends only on the distance from the border, so it is the same on all sides and in mirror
    // images.
    const float in = half - std::max(std::fabs(x), std::fabs(y));
    return 9 * (fractal_noise(in * .07f + 50, 3, 24, 3) - .5f);
}

void track(Canvas& canvas, int number) {
    const Piece& piece = pieces[number];
    canvas.each([&](float x, float y, Sample& s) {
        const float inner = inside_tile(x, y, 34);
        const float own = 14 * (fractal_noise(x * .045f, y * .045f, 20 + number, 3) - .5f) +
                          5 * (fractal_noise(x * .15f, y * .15f, 7, 2) - .5f);
        // Added to the distance, so positive values make the track narrower.
        const float ragged = mix(ragged_at_border(x, y), own, inner);
        const float d = to_roadside(piece, x, y, 66, 20) + ragged;
        const float cover = canvas.cover(d);
        if (cover <= 0) return;
        const Way on = way(piece, x, y);
        s = earth(x, y, on.aside, on.clear, 31 + number);
        // Both steps add up at the very edge: .87 * .85 leaves about 74% of the brightness.
        if (d > -7) s.colour = s.colour * .87f;
        if (d > -2.5f) s.colour = s.colour * .85f;
        s.alpha = cover;
    });
    // A fixed seed for each piece repeats the same stones. One more draw inside the loop would
    // move all that follow.
    Random random(40 + number);
    for (int i = 0; i < 48; ++i) {
        const float x = random(-118, 118), y = random(-118, 118), radius = random(1.2f, 3.4f);
        // Tests the smooth edge. With noise from 0 to 1 the ragged one cuts in by at most 7 + 2.5
        // = 9.5 px, which the 10 px allow for.
        if (to_roadside(piece, x, y, 66, 20) > -10) continue;
        canvas.put(ellipse(x, y, radius, radius * .8f, random(0, 180)),
                   {grey(random(.58f, .88f)), 3, radius * .9f, radius});
    }
}

// ---- where a street ends and a track goes on: at the right of the tile, or below

struct Joint {
    bool below;
    float in(float x, float y) const { return half - (below ? y : x); }  // how far inside the street
    float across(float x, float y) const { return below ? x : y; }
};

// A row of setts closes the asphalt, kerbstones the pavement. The middle line ends before the earth begins.
void street_end(Canvas& canvas, Joint joint) {
    // A street's last dash lies 15 to 49 px from the tile's side, so fresh asphalt over the first
    // 52 px, 5 px to each side of the middle, hides it.
    constexpr float dash = 52;
    canvas.each([&](float x, float y, Sample& s) {
        const float in = joint.in(x, y), across = joint.across(x, y), d = std::fabs(across) - kerb_at;
        // On the road, setts 11 px long and 8 deep; beside it, stones 32 px long and 6 deep.
        const float length = d < 0 ? 11 : 32, wide = d < 0 ? 8.f : kerb + 1;
        if (in > wide + 1) {
            const float cover = smoothstep(5, 2.5f, std::fabs(across)) * smoothstep(dash, dash - 2, in);
            if (cover > 0) s = {asphalt * (.97f + .05f * random_at(int(x + 400), int(y + 400), 4)), 1, cover};
            return;
        }
        const float from = std::fmod(across + half + length * 20, length);
        // The .6 keeps the outer side of the row, where the track joins, almost free of a dark
        // joint.
        const float gap = std::min({from, length - from, in + .6f, wide - in});
        const int number = int((across + half) / length);
        const float value = (1 + .14f * (random_at(number, 3, 7) - .5f)) * (gap < .8f ? .55f : 1);
        s = {(d < 0 ? walk * .82f : kerbstone) * value, d < 0 ? 2 + .8f * smoothstep(0, 2, gap) : 6, 1};
    });
}

// Tyres carry its earth along in their tracks, ever less of it. Most cars turn, each its own way.
struct Wheel {
    float from, turn;  // where it leaves the track, and how far it has turned aside after 100 px
    float wide, length;
};
// The first wheel leaves at -50 and bends with the square of the way: 50 px in, it is at -50 - 26
// * .25 = -56.5. Its earth runs out at about 74 px.
constexpr Wheel wheels[] = {{-50, -26, 8, 74}, {-33, 9, 5, 46},  {-14, -7, 9, 92}, {7, 12, 4, 38},
                            {20, 16, 8, 62},   {38, -12, 5, 84}, {51, 30, 9, 66}};

void track_end(Canvas& canvas, Joint joint) {
    canvas.each([&](float x, float y, Sample& s) {
        const float in = joint.in(x, y), across = joint.across(x, y);
        const float ragged = fractal_noise(across * .06f + 30, in * .03f + 5, 61, 3) - .5f;
        const float clumps = fractal_noise(x * .13f + 40, y * .13f + 40, 62, 3) - .5f;
        // With average noise the earth is whole up to 6 px into the street and gone at 30.
        const float spread = smoothstep(0, 24, 30 + 26 * ragged + 22 * clumps - in);
        float carried = 0;
        for (const Wheel& wheel : wheels) {
            const float off = std::fabs(across - wheel.from - wheel.turn * in * in / 10000);
            const float left = 1 - (in + 20 * clumps) / wheel.length;
            // The strongest wheel counts, not the sum, so crossing tracks do not pile up.
            carried = std::max(carried,
                               smoothstep(wheel.wide * 1.2f, 0, off + 4 * clumps) * smoothstep(0, 1, left));
        }
        // On the pavement only crumbs lie, in tongues between its slabs.
        const float beside = smoothstep(60, 76, std::fabs(across));
        const float crumbs =
            9 + 44 * (fractal_noise(across * .09f + 7, in * .04f + 9, 64, 3) - .5f) + 26 * clumps;
        const float hidden = smoothstep(13, 10, in);  // the last stones of the street
        // On the road the densest of the three layers wins, with wheel tracks at no more than half
        // opacity; on the pavement only the crumbs count.
        const float cover =
            mix(std::max({hidden, spread, .5f * carried}), smoothstep(0, 5, crumbs - in), beside);
        if (cover <= 0) return;
        s = earth(x, y, across, smoothstep(30, 0, in), 31);
        // Calling it with `half` gives the raggedness right at the border, so this rim starts
        // exactly where the edge of the track arrives. Its shade fades out between 2 and 16 px.
        const float rim =
            66 - ragged_at_border(half, 0) - std::fabs(across);  // of the track, which ends here
        if (rim < 7) s.colour = s.colour * mix(.87f, 1, smoothstep(2, 16, in));
        s.alpha = cover;
    });
}

// Beside a track, which is above it: cars have worn the grass away.
void layby(Canvas& canvas, int) {
    constexpr float into_track = -58, far = 57;
    canvas.each([&](float x, float y, Sample& s) {
        const float ragged = 14 * (fractal_noise(x * .045f + 20, y * .045f + 20, 66, 3) - .5f) +
                             5 * (fractal_noise(x * .15f + 20, y * .15f + 20, 7, 2) - .5f);
        // The sides close in by half a pixel per pixel downwards: the earth reaches 104 px from
        // the middle at y = 0 and 94 at y = 20. At the bottom it ends at y = 57, before the
        // raggedness.
        const float u = std::fabs(x) + .5f * y - 70, v = y - far + 34;  // wide where cars turn in
        const float d =
            std::hypot(std::max(u, 0.f), std::max(v, 0.f)) + std::min(std::max(u, v), 0.f) - 34 + ragged;
        const float cover = canvas.cover(d);
        if (cover <= 0) return;
        // Ruts run across the tile here, about 21 px above and below y = 14, and fade out towards
        // both ends.
        s = earth(x, y, 1.4f * (y - 14), .7f * smoothstep(100, 50, std::fabs(x)), 67);
        const float beside = smoothstep(-40, -30, y);  // the track has no rim here
        if (d > -7) s.colour = s.colour * mix(1, .87f, beside);
        if (d > -2.5f) s.colour = s.colour * mix(1, .85f, beside);
        // Fades in over 12 px on top of the track, so no edge shows where the two overlap.
        s.alpha = cover * smoothstep(into_track, into_track + 12, y);
    });
}

const Family roads("roads.cpp", [](Recipes& recipes) {
    recipes.paint("decal_layby", looks::ground, layby);
    recipes.compose("atlas_road", [](const SpriteRow& row, int) {
        std::vector<Tile> tiles;
        // Tracks take places 0 to 7 and streets 8 to 15, in the order of `pieces`, whose length
        // the 8 must match. The place is given with each tile, not by the order of pushing.
        for (int i = 0; i < 8; ++i) {
            tiles.push_back({i, looks::ground, [i](Canvas& canvas) { track(canvas, i); }});
            tiles.push_back({i + 8, looks::ground, [i](Canvas& canvas) { street(canvas, i); }});
        }
        // `below` counts as 0 or 1: street ends take 16 and 17, track ends 18 and 19, the one at
        // the right first. It is captured by value, as the loop is over when `tile_page` gets the
        // tiles.
        for (const bool below : {false, true}) {
            tiles.push_back(
                {16 + below, looks::ground, [below](Canvas& canvas) { street_end(canvas, {below}); }});
            tiles.push_back(
                {18 + below, looks::ground, [below](Canvas& canvas) { track_end(canvas, {below}); }});
        }
        return tile_page(row, tiles);
    });
});

}  // namespace
