// Walls and fences. Their sides are pulled up into walls like those of houses: the outer rim of a body frame
// is its front, from the foot at the rim to the top further in. Where the front is clear, one sees through
// it.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

constexpr float half_length = 128;

// Both long sides of a thin barrier at once. up: 0 at its foot, 1 at its top.
template <class Front>
void front(Canvas& canvas, float half_width, const Front& paint) {
    // The box gives the strip its alpha, and the pass below touches just those samples that have
    // some. Without it nothing of the front would show.
    canvas.put(box(0, 0, half_length, half_width), {grey(.5f), 4});
    canvas.each({-half_length, -half_width, half_length, half_width}, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        s.glow = 1;
        paint(x, saturate((half_width - std::fabs(y)) / half_width), s);
        // Comes after paint, so that the last 3 px stay solid even where a see-through fence has
        // cleared them.
        if (half_length - std::fabs(x) < 3) s.colour = grey(.7f), s.alpha = 1;  // the posts at its ends
    });
}

// Distance along x to the nearest post, with the posts counted from the right end: for x = 100 and
// posts 32 apart, the remainder of -28 is 4, as the nearest post stands at 96. An interval that
// divides 256 puts a post at the left end as well.
float from_post(float x, float distance) { return std::fabs(std::remainder(x - half_length, distance)); }

void posts(Canvas& canvas, float distance, const Shape& post, const Material& material) {
    // These stand where from_post finds them in the front, provided that distance divides 256. The
    // two outermost are drawn in by 3 px, to 125, so that less of them falls off the end.
    for (float x = -half_length; x <= half_length; x += distance)
        canvas.put(placed(post, std::clamp(x, -half_length + 3, half_length - 3), 0), material);
}

// What is left after a car: bits of the top frame, some of them bent away.
void broken(Canvas& canvas, float half_width, int seed, const Material& material) {
    Random random(seed);
    for (int i = 0; i < 9; ++i) {
        const float x = -112 + float(i) * 28 + random(-7, 7), length = random(6, 13);
        if (i % 4 == 2) continue;
        canvas.put(box(x, random(-1, 1) * half_width * .3f, length, random(1.4f, 2.4f), .8f, random(-22, 22)),
                   material);
        if (i % 3 == 0) canvas.put(circle(x + length, 0, 2.4f), material);
    }
}

// ---- Fences: frames 0 and 1 are the body, 2 the top, 3 broken

using FenceFrame = void (*)(Canvas& canvas, int frame);

// Like the other fences it deals with the wreck first, then with the top, and lets both body
// frames fall through to the same front.
void railing(Canvas& canvas, int frame) {
    const Material steel{grey(.92f), 8, 2, 2.4f, .7f, .6f};
    if (frame == 3) return broken(canvas, 6, 1, steel);
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 2.2f, 1), steel);
        return posts(canvas, 32, circle(0, 0, 4), {grey(1), 12, 2.4f, 3, .9f, .6f});
    }
    front(canvas, 6, [&](float x, float up, Sample& s) {
        const bool post = from_post(x, 32) < 2.6f, bar = from_post(x, 8) < 1.3f,
                   rail = up < .16f || up > .84f;
        s.colour = grey(post ? .86f : rail ? .78f : .62f);
        if (!post && !bar && !rail) s.alpha = 0;
    });
}

void boards(Canvas& canvas, int frame) {
    const Material wood{grey(.82f), 8, 1.4f, 2, .9f};
    if (frame == 3) return broken(canvas, 6, 2, wood);
    if (frame == 2) {
        for (int i = 0; i < 19; ++i) {
            // Nineteen boards at 13.5 px span 256.5, so they start at -128.25 and the first middle
            // lies at -121.5. Each is 12.8 wide, which leaves .7 between neighbours.
            const float x = -121.5f + float(i) * 13.5f;
            canvas.put(box(x, random_at(i, 1, 3) * 1.2f - .6f, 6.4f, 3, .8f),
                       {grey(.72f + .26f * random_at(i, 2, 3)), 8 + random_at(i, 3, 3), 1, 1.4f, .8f});
        }
        return;
    }
    front(canvas, 6, [&](float x, float up, Sample& s) {
        // The same division as on the top: x = 0 gives 128.25 / 13.5 = 9.5, so board 9, whose
        // middle is at 0 there. Since both ask random_at for (board, 2, 3), a board that is light
        // on top is light in front.
        const int board = int((x + 128.25f) / 13.5f);
        const bool gap = std::fabs(std::remainder(x + 128.25f, 13.5f)) < .8f;
        s.colour = grey(gap ? .22f : (up > .38f && up < .50f ? .52f : .60f + .22f * random_at(board, 2, 3)));
    });
}

// White pickets before a clipped hedge.
void pickets(Canvas& canvas, int frame) {
    constexpr Colour green = hex(0x4F8A3C);
    const Material paint{grey(.96f), 10, 1.2f, 2, .7f};
    if (frame == 3) return broken(canvas, 6, 3, paint);
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 5.4f, 1), {green * .7f, 7, 2, 2, .7f});
        Random random(7);
        for (int i = 0; i < 420; ++i)
            canvas.put(ellipse(random(-127, 127), random(-4, 4), random(1.6f, 2.6f), 1.4f, random(0, 180)),
                       {green * random(.8f, 1.35f), 8 + random(0, 1.5f), 1, 1});
        return posts(canvas, 64, box(0, 0, 4, 5, 1), paint);
    }
    front(canvas, 6, [&](float x, float up, Sample& s) {
        // Pickets are centred at 4, 12, 20 and so on, halfway between multiples of 8, so a post at
        // a multiple of 64 stands between two of them.
        const bool post = from_post(x, 64) < 4, picket = std::fabs(std::remainder(x + 4, 8)) < 2.5f;
        const bool rail = (up > .2f && up < .34f) || (up > .62f && up < .76f);
        // Paint ends at .9 of the height: above it the hedge looks over in a brighter green, and
        // below it shows darker through the gaps. This front therefore clears no alpha.
        const bool white_paint = up < .9f && (post || picket || rail);
        s.colour = white_paint ? grey(post ? .93f : picket ? .88f : .78f) : green * (up > .9f ? .9f : .42f);
    });
}

void post_and_rail(Canvas& canvas, int frame) {
    const Material wood{grey(.86f), 8, 2.2f, 2.8f, .9f};
    if (frame == 3) return broken(canvas, 6, 4, wood);
    if (frame == 2) {
        for (int i = 0; i < 4; ++i) {
            // Rails are 68 px long but 64 apart, so their ends overlap at the posts at -64, 0 and
            // 64. They lean in turn one way and the other, by 2 px over their length.
            const float x = -96 + float(i) * 64;
            canvas.put(capsule({x - 34, i % 2 ? 1.f : -1.f}, {x + 34, i % 2 ? -1.f : 1.f}, 2.4f), wood);
            canvas.line({x - 26, 0}, {x + 18, 0}, .5f, .8f, .3f);
        }
        return posts(canvas, 64, circle(0, 0, 4.8f), {grey(1), 13, 3, 4, 1});
    }
    front(canvas, 6, [&](float x, float up, Sample& s) {
        const bool post = from_post(x, 64) < 4, rail = (up > .18f && up < .42f) || (up > .62f && up < .92f);
        s.colour = grey(post ? .70f : .80f + .1f * random_at(int(x / 9), int(up * 3), 4));
        if (!post && !rail) s.alpha = 0;
    });
}

void mesh(Canvas& canvas, int frame) {
    const Material steel{grey(.95f), 8, 1.6f, 2, .7f, .6f};
    if (frame == 3) return broken(canvas, 8, 5, steel);
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 1.8f, .9f), steel);
        return posts(canvas, 64, circle(0, 0, 4.4f), {grey(1), 13, 2.4f, 3, 1, .6f});
    }
    front(canvas, 8, [&](float x, float up, Sample& s) {
        // In pixels, so that wires in x + height and x - height cross at right angles and form
        // diamonds. With up itself, which runs from 0 to 1, they would be almost upright.
        const float height = up * 8;
        const bool post = from_post(x, 64) < 3, rail = up < .12f || up > .9f;
        const bool wire = std::fabs(std::remainder(x + height, 5.33f)) < .62f ||
                          std::fabs(std::remainder(x - height, 5.33f)) < .62f;
        s.colour = grey(post ? .82f : rail ? .74f : wire ? .80f : .16f);
        if (!post && !rail) s.alpha = wire ? .85f : .30f;
    });
}

// ---- The syndicate's: dark plates that the game colours red

void warning_barrier(Canvas& canvas, int frame) {
    const Material plate{grey(.34f), 8, 2, 3, 1, .4f};
    if (frame == 3) return broken(canvas, 10, 6, plate);
    // Half of each 26 px is light. Adding the distance across to x makes the edges slant: at x =
    // 10 a lean of 0 gives 10, which is light, but a lean of 5 gives 15, remainder -11, which is
    // dark.
    const auto stripe = [](float x, float lean) { return std::remainder(x + lean, 26) > 0; };
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 7, 1.4f), plate);
        canvas.each({-126, -5, 126, 5},
                    [&](float x, float y, Sample& s) { s.colour = grey(stripe(x, y) ? .97f : .18f); });
        return posts(canvas, 64, box(0, 0, 6, 9, 1), {grey(.42f), 13, 2, 3, 1.1f, .4f});
    }
    front(canvas, 10, [&](float x, float up, Sample& s) {
        const bool band = up > .45f && up < .85f;
        s.colour = grey(from_post(x, 64) < 5 ? .30f : band ? (stripe(x, up * 10) ? .95f : .14f) : .22f);
    });
}

// Rings 9 px apart and 11.2 wide overlap their neighbours, and so read as one coil.
void coils(Canvas& canvas, float half_width) {
    for (float x = -122; x < 124; x += 9)
        canvas.put(rim(ellipse(x, 0, 5.6f, half_width), 1.1f), {grey(.80f), 12, 1, 1.4f, .5f, .6f});
}

void coil_barrier(Canvas& canvas, int frame) {
    const Material plate{grey(.34f), 8, 2, 3, 1, .4f};
    if (frame == 3) return broken(canvas, 10, 7, plate);
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 5, 1.4f), plate);
        coils(canvas, 8);
        return posts(canvas, 64, box(0, 0, 5, 8, 1), {grey(.46f), 14, 2, 3, 1.1f, .4f});
    }
    front(canvas, 10, [&](float x, float up, Sample& s) {
        s.colour = grey(from_post(x, 64) < 5 ? .34f : up < .2f ? .40f : from_post(x, 16) < .8f ? .10f : .24f);
    });
}

void steel_fence(Canvas& canvas, int frame) {
    const Material steel{grey(.62f), 9, 2, 3, 1, .5f};
    if (frame == 3) return broken(canvas, 10, 8, steel);
    if (frame == 2) {
        canvas.put(box(0, 0, half_length, 3, 1), steel);
        for (const float y : {-6.f, 6.f})
            canvas.put(box(0, y, half_length, 1.1f, .6f), {grey(.86f), 11, .8f, 1, .5f, .6f});
        for (float x = -120; x < 124; x += 16) {  // barbs
            canvas.put(box(x, -6, 2.6f, 1.1f, .4f, 45), {grey(1), 12, .6f, .8f, .4f});
            canvas.put(box(x + 8, 6, 2.6f, 1.1f, .4f, 45), {grey(1), 12, .6f, .8f, .4f});
        }
        return posts(canvas, 32, box(0, 0, 2.6f, 8.6f, .8f), {grey(.5f), 12, 1.6f, 2, .9f, .4f});
    }
    front(canvas, 10, [&](float x, float up, Sample& s) {
        const bool post = from_post(x, 32) < 3, rail = up < .12f || (up > .46f && up < .56f) || up > .9f;
        s.colour = grey(post ? .66f : rail ? .56f : from_post(x, 8) < 1.5f ? .42f : .12f);
        if (!post && !rail && from_post(x, 8) >= 1.5f) s.alpha = .55f;
    });
}

void armour(Canvas& canvas, int frame) {
    const Material plate{grey(.40f), 10, 2.4f, 4, 1.1f, .4f};
    if (frame == 3) return broken(canvas, 10, 9, plate);
    if (frame == 2) {
        for (int i = 0; i < 8; ++i) {
            const float x = -112 + float(i) * 32;
            canvas.put(polygon({{x - 15, -9}, {x + 11, -9}, {x + 15, 0}, {x + 11, 9}, {x - 15, 9}}, .6f),
                       plate);
            canvas.put(box(x - 2, 0, 8, 2, 1), {grey(i % 2 ? .95f : .20f), 12, .8f, 1, .6f});
        }
        return;
    }
    front(canvas, 10, [&](float x, float up, Sample& s) {
        // Joints fall on multiples of 32, which is where the plates of the top, centred at -112,
        // -80 and so on, meet. The rivets go in a row 5 to 7 px to both sides of them.
        const float joint = std::fabs(std::remainder(x, 32));
        s.colour = grey(up < .14f ? .5f : joint < 1.2f ? .08f : up > .5f && up < .62f ? .16f : .30f);
        if (joint > 5 && joint < 7 && up > .25f && up < .42f) s.colour = grey(.7f);  // rivets
    });
}

// The left quarter of a fence, with a stout post at its gate.
Recipes::Paint up_to_gate(FenceFrame paint) {
    // Wraps a fence painter without changing it, so that the piece at a gate has the same pattern
    // as its fence. The wreck in frame 3 is left at its full length.
    return [paint](Canvas& canvas, int frame) {
        paint(canvas, frame);
        if (frame == 3) return;
        constexpr float gate = -64;
        canvas.each([](float x, float, Sample& s) {
            if (x > gate) s.alpha = 0;
        });
        // Its middle is 6 px left of the cut and its half width is 6, so it ends flush with the
        // fence at -64.
        if (frame == 2) canvas.put(box(gate - 6, 0, 6, 6, 1.4f), {grey(.98f), 16, 2.4f, 3, 1});
    };
}

// The same fence standing along y, its outside to the right.
Picture upright(const SpriteRow& row, int frame, FenceFrame paint) {
    // The painters draw lying fences, so they get a row with its sides and origin exchanged, and
    // the finished picture is turned afterwards.
    SpriteRow lying = row;
    std::swap(lying.width, lying.height);
    std::swap(lying.origin_x, lying.origin_y);
    Canvas canvas(lying);
    paint(canvas, frame);
    const Picture flat = shade(canvas, looks::grey).picture;
    Picture turned(flat.height, flat.width);
    // A quarter turn clockwise: the upper row goes to the right column. In a lying picture 16
    // high, pixel (0, 0) lands at (15, 0) and (3, 0) at (15, 3).
    for (int y = 0; y < flat.height; ++y)
        for (int x = 0; x < flat.width; ++x) turned.at(flat.height - 1 - y, x) = flat.at(x, y);
    return turned;
}

// ---- Walls, 40 px thick. Any slice may be a side or the top, so that each must do for both. There are two
// looks in turn: equal frames share their place in memory.

void concrete(Canvas& canvas, int frame) {
    canvas.put(box(0, 0, 128, 20, .8f), {grey(.72f), 10, 1.6f, 2, .9f});
    canvas.each([&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        // 0 at either long edge and 20 in the middle. The noise is read 9 further on for odd
        // frames, which is what sets the two looks apart.
        const float up = 20 - std::fabs(y),
                    stain = fractal_noise(x * .05f, y * .09f + float(frame % 2) * 9, 4, 3);
        float value = .76f * (stain < .40f ? .90f : stain > .60f ? 1.06f : 1);
        // Set outright, not multiplied, so that the edge shows no stains; the joints come later
        // and still cut through it.
        if (up < 2.4f) value = .95f;
        if (up > 15 && up < 16.4f) value *= .55f;
        if (std::fabs(std::remainder(x, 64)) < 1) value *= .45f;
        // Holes lie 12 px to each side of a joint and 9 px in from an edge: at x = 76, y = 11 both
        // terms are 0.
        const float hole_x = std::fabs(std::fabs(std::remainder(x, 64)) - 12), hole_y = std::fabs(up - 9);
        if (std::hypot(hole_x, hole_y) < 1.5f) value *= .5f;
        s.colour = grey(value);
    });
}

void rock_bank(Canvas& canvas, int frame) {
    Random random(frame % 2 * 7 + 5);
    canvas.put(box(0, 0, 128, 19.6f, 2), {grey(.46f), 4, 2, 2, .8f});
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 13; ++i) {
            const float x =
                std::clamp(-120 + float(i) * 20 + random(-5, 5) + (row == 1 ? 9 : 0), -117.f, 117.f);
            const float y = float(row - 1) * 12 + random(-1.6f, 1.6f), size = random(9, 12);
            std::vector<Point> corners;
            for (int k = 0; k < 7; ++k) {
                // A corner strays by at most a quarter of a step, so the corners keep their order
                // round the stone and its outline cannot cross itself.
                const float angle = (float(k) + random(-.25f, .25f)) / 7 * 2 * pi;
                corners.push_back({x + size * std::cos(angle), y + size * .74f * std::sin(angle)});
            }
            canvas.put(polygon(std::move(corners), 1),
                       {grey(random(.58f, .90f)), 12 + random(0, 4), 5, 5, 1});
        }
    for (int i = 0; i < 5; ++i) {  // roots
        const float x = -100 + float(i) * 48 + random(-12, 12);
        canvas.put(
            stroke({{x, -17}, {x + random(-6, 6), -6}, {x + random(-9, 9), 4}, {x + random(-9, 9), 15}},
                   1.5f),
            {grey(.46f), 20, 1.5f, 2, .7f});
    }
}

void planks(Canvas& canvas, int frame) {
    canvas.put(box(0, 0, 128, 19, .6f), {grey(.70f), 10, 1.4f, 2, .9f});
    canvas.each([&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        // End joints are staggered: x = 0 belongs to length 2 on boards 0, 1 and 2, but there
        // these lengths begin at 0, -24 and -48.
        const int board = int((y + 20) / 5), length = int((x + 128 + float(board % 3) * 24) / 64);
        // Boards are numbered 0 to 7, so 9 more for odd frames gives them tones of their own.
        float value = .62f + .26f * random_at(board + frame % 2 * 9, length, 6);
        if (std::fabs(std::remainder(y + 20, 5)) < .6f) value *= .45f;
        s.colour = grey(value);
    });
    for (float x = -128; x <= 128; x += 64) {
        // A batten is 20 px wide; held at 118 it ends exactly at the slice's end, at 128.
        const float at = std::clamp(x, -118.f, 118.f);
        canvas.put(box(at, 0, 10, 19.8f, 1.4f), {grey(.88f), 16, 2, 3, 1.1f});
        for (const float y : {-9.f, 1.f, 10.f}) canvas.line({at - 9, y}, {at + 9, y}, .5f, .8f, .35f);
    }
}

void steel_wall(Canvas& canvas, int) {
    canvas.put(box(0, 0, 128, 19.4f, 1), {grey(.50f), 10, 2, 3, 1, .4f});
    for (int i = 0; i < 8; ++i) {
        const float x = -112 + float(i) * 32;
        canvas.put(box(x, 0, 14.6f, 16, 1.4f), {grey(i % 2 ? .60f : .74f), 13, 2, 2.4f, .9f, .4f});
        for (const float u : {-11.f, 11.f})
            for (const float v : {-12.f, 12.f}) canvas.put(circle(x + u, v, 1.5f), {grey(1), 15, 1, 1, .4f});
        for (const float side : {-1.f, 1.f})  // spikes
            canvas.put(polygon({{x + 11, side * 15}, {x + 21, side * 15}, {x + 16, side * 19.6f}}, .3f),
                       {grey(.92f), 15, 1.6f, 2, .7f, .5f});
        canvas.put(box(x, 0, 9, 2, 1), {grey(.96f), 15, .6f, .8f, .7f});
    }
}

// Nothing is laid under the bars, so the openings between them stay clear. All of it ends at 116,
// 12 px short of where the other walls end.
void cage(Canvas& canvas, int) {
    for (const float y : {-14.f, 14.f}) canvas.put(box(0, y, 116, 4.4f, 1), {grey(.80f), 10, 2, 3, 1, .5f});
    for (int i = 0; i < 15; ++i)
        canvas.put(box(-112 + float(i) * 16, 0, 3, 17, 1), {grey(.96f), 12, 2, 2.6f, .9f, .6f});
    for (const float x : {-110.f, 110.f}) canvas.put(box(x, 0, 6, 19, 1), {grey(.70f), 15, 2, 3, 1, .4f});
}

// Frame 0 is the lit side, and any other frame the top with its sunken channel and lamps. The
// frame number thus picks a view here, not one of two looks.
void maze_wall(Canvas& canvas, int frame) {
    canvas.put(box(0, 0, 128, 20, 1), {grey(frame ? .62f : .30f), 10, 2, 3, 1, .4f});
    if (frame == 0) {
        canvas.each([&](float x, float y, Sample& s) {
            const float up = 20 - std::fabs(y);
            if (s.alpha <= 0 || up > 16) return;
            s.glow = 1;
            // Lights are 20 px long and centred on multiples of 32; the seams are shifted by 16
            // and fall halfway between.
            const bool light = up > 7 && up < 9 && std::fabs(std::remainder(x, 32)) < 10;
            s.colour = grey(light                                       ? 1
                            : up < 2.4f                                 ? .66f
                            : std::fabs(std::remainder(x + 16, 32)) < 1 ? .10f
                                                                        : .32f);
        });
        return;
    }
    canvas.put(box(0, 0, 125, 14, 1), {grey(.22f), 8, 0, 0, .9f});
    for (int i = 0; i < 8; ++i) {
        const float x = -112 + float(i) * 32;
        canvas.put(box(x, 0, 11, 9, 2), {grey(.44f), 11, 2, 3, 1, .4f});
        canvas.put(box(x, 0, 7, 1.6f, .8f), {grey(1), 12, .6f, .8f, .4f, 0, .6f});
    }
}

}  // namespace

static const Family barriers("barriers.cpp", [](Recipes& recipes) {
    const std::pair<const char*, FenceFrame> frames[] = {{"fence_city", railing},
                                                         {"fence_brown", boards},
                                                         {"fence_villa", pickets},
                                                         {"fence_farm", post_and_rail},
                                                         {"fence_industry", mesh},
                                                         {"fence_syndi_gate_1", warning_barrier},
                                                         {"fence_syndi_gate_2", coil_barrier},
                                                         {"fence_syndi_tall", steel_fence},
                                                         {"wall_built", concrete},
                                                         {"wall_natural", rock_bank},
                                                         {"wall_suburb", planks},
                                                         {"wall_syndi", steel_wall},
                                                         {"wall_cage", cage},
                                                         {"wall_maze", maze_wall}};
    for (const auto& [name, paint] : frames) recipes.paint(name, looks::grey, paint);
    // The names are compared as std::string because == on two char pointers would compare
    // addresses. Each of these five gets a second sprite, say fence_farm_gate, from the painter
    // found in the table.
    for (const char* name : {"fence_city", "fence_brown", "fence_villa", "fence_farm", "fence_industry"})
        for (const auto& [whole, paint] : frames)
            if (std::string(whole) == name)
                recipes.paint(std::string(name) + "_gate", looks::grey, up_to_gate(paint));
    // Takes compose, not paint, as upright shades its own canvas and hands back a finished
    // picture.
    recipes.compose("fence_syndi_yard",
                    [](const SpriteRow& row, int frame) { return upright(row, frame, armour); });
});
