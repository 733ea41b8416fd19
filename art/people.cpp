// People from above, facing right: heads, torsos with arms, legs. The game lays them over each other, turns
// each on its own and draws the outline.
#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

constexpr Colour pale = hex(0xF1C39B), tanned = hex(0xDDA273), brown = hex(0xB0734A), dark = hex(0x7A4A30);
constexpr Colour hand = hex(0xE0A679);  // of all bodies: any head may sit on any of them

// ---- heads -----------------------------------------------------------------------------------------------

struct Face {
    // hair is also the colour of a hat, helmet or hood, and it tints the eyebrows. For a masked
    // face it takes the place of the skin.
    Colour skin, hair;
    void (*cover)(Canvas& canvas, const Face& face);  // hair, hat or helmet
    bool masked = false;                              // no skin to see
};

// Fine lines that run from one ring to another: hair, knitting.
void strands(Canvas& canvas, int count, float from, float to, float x, float darken = .20f) {
    // Lines start half a step off the x axis, so none runs straight forward: with a count of 20
    // the first is at 9 degrees and the others follow 18 apart. x moves the middle of the ring.
    for (int i = 0; i < count; ++i) {
        const float angle = (float(i) + .5f) / float(count) * 2 * pi, u = std::cos(angle),
                    v = std::sin(angle);
        canvas.line({x + u * from, v * from}, {x + u * to, v * to * .95f}, .32f, .7f, darken);
    }
}

// The hair cap: the skull without the face, its front edge in soft locks.
Shape hairline(float front) {
    // The ellipse is cut by a front limit that bends back with y squared: with front at 4.2 the
    // hair ends at x = 4.2 in the middle and at about 1.6 where y = 10. The sine adds the locks.
    Shape cap = ellipse(-.4f, 0, 11.4f, 10.8f);
    // A copy, since cap.distance is replaced below and the new function still needs the old one.
    // The larger of two distances is what both shapes have in common. The bounds can stay as they
    // are, because the cut only takes away.
    const Shape skull = cap;
    cap.distance = [skull, front](float x, float y) {
        return std::max(skull.distance(x, y), x - front + .028f * y * y - .5f * std::sin(y * 1.3f));
    };
    return cap;
}

void short_hair(Canvas& canvas, const Face& face) {
    canvas.put(hairline(4.2f), {face.hair, 17, 7, 6.5f, .7f, .35f});
    strands(canvas, 15, 3, 10, -2.5f);
}

void side_parting(Canvas& canvas, const Face& face) {
    canvas.put(hairline(5.4f), {face.hair, 17, 7, 6.5f, .7f, .4f});
    // Seven strands fan out from the parting, from y = -6.7 to -4.3 at the front and from -9 to 9
    // at the back. The outer ones end further forward, at x = -5.5 instead of -8.5, to stay on the
    // round skull.
    for (int i = -3; i <= 3; ++i)
        canvas.line({6, -5.5f + float(i) * .4f}, {-8.5f + std::fabs(float(i)), float(i) * 3}, .34f, .8f,
                    .22f);
    canvas.line({6, -5.5f}, {-9, -4.5f}, .5f, 1.2f, .35f);
}

void long_hair(Canvas& canvas, const Face& face) {
    // Just the hair on top. What hangs down must lie under the skull, so paint_head puts it in
    // first when it finds this function as the cover.
    canvas.put(hairline(4.2f), {face.hair, 17.5f, 7, 6.5f, .7f, .5f});
    canvas.line({4, 1.5f}, {-10, .5f}, .4f, 1, .32f);
    strands(canvas, 16, 4, 10.5f, -2);
}

void hair_bun(Canvas& canvas, const Face& face) {
    canvas.put(hairline(4.2f), {face.hair, 17, 7, 6.5f, .7f, .4f});
    strands(canvas, 14, 5, 10, -3);
    canvas.put(circle(-10.8f, 0, 4.6f), {face.hair * 1.06f, 18, 4.4f, 5, .7f, .4f});
    canvas.emboss(rim(circle(-10.8f, 0, 2.5f), .35f), -.8f, .3f, .28f);
}

void curls(Canvas& canvas, const Face& face) {
    // A fixed seed of its own, so the frames with open and with closed eyes get the same curls.
    Random random(5);
    for (int i = 0; i < 36; ++i) {
        // Turning 2.4 radians from curl to curl spreads them like the seeds of a sunflower, and
        // the square root keeps them equally dense from the middle to the edge. Reach grows from
        // 1.3 to 11.3, while the height falls from 18.5 to 14.7 and rounds the head.
        const float angle = float(i) * 2.4f, reach = 11.4f * std::sqrt((float(i) + .5f) / 36);
        const float x = -2.2f + reach * std::cos(angle), y = reach * std::sin(angle);
        // Leaves the face free. Skipped curls draw no random numbers, so moving this limit changes
        // the size and shade of the curls after it.
        if (x > 4.6f) continue;
        canvas.put(circle(x, y, random(2.5f, 3.2f)),
                   {face.hair * random(.85f, 1.25f), 19 - reach * .38f, 2.6f, 3, .45f, .25f});
    }
}

void bald(Canvas& canvas, const Face& face) {
    canvas.paint(ellipse(-3, -2, 3.4f, 2.4f), white, {.strength = .30f, .soft = 1.6f});
    for (const float side : {-1.f, 1.f})
        canvas.paint(ellipse(-5, side * 8, 4.5f, 2.6f), face.hair, {.strength = .6f, .soft = 1.2f});
    canvas.paint(capsule({10.4f, -3.6f}, {10.4f, 3.6f}, 1.4f), face.hair, {.strength = .9f});  // moustache
}

void baseball_cap(Canvas& canvas, const Face& face) {
    canvas.put(ellipse(9.6f, 0, 7.4f, 7.4f) & box(12, 0, 8, 9), {face.hair * .74f, 15.5f, 2.5f, 2, .7f});
    canvas.put(ellipse(-1, 0, 11.4f, 10.8f), {face.hair, 18.5f, 7.5f, 6.5f, .7f, .1f});
    for (int i = 0; i < 6; ++i) {
        const float angle = float(i) * pi / 3;
        canvas.line({-1, 0}, {-1 + 10.5f * std::cos(angle), 10 * std::sin(angle)}, .35f, .7f, .28f);
    }
    canvas.put(circle(-1, 0, 1.3f), {face.hair * 1.25f, 19.5f, 1, .8f});
    canvas.paint(box(5.4f, 0, 1.8f, 3.1f, .6f), white, {.strength = .92f});
}

void beanie(Canvas& canvas, const Face& face) {
    canvas.put(ellipse(-1.4f, 0, 11.8f, 11.2f), {face.hair, 18.5f, 8, 7, .7f});
    canvas.emboss(rim(ellipse(-1.4f, 0, 9.4f, 8.9f), .45f), -1, .4f, .32f);
    strands(canvas, 20, 2.5f, 8.6f, -1.4f);
    canvas.put(circle(-2, 0, 3), {hex(0xF6EEDC), 20.5f, 2.8f, 2.6f, .5f});
}

void police_cap(Canvas& canvas, const Face&) {
    // The cap brings its own colours, so the hair of a police face shows in the eyebrows alone.
    constexpr Colour cloth = hex(0x2A4C98), gold = hex(0xF4C64A);
    canvas.put(ellipse(7, 0, 8.6f, 8.6f) & box(11, 0, 6, 9), {hex(0x151A24), 15.5f, 2, 2, 0, .9f});
    canvas.put(ellipse(-1.4f, 0, 12, 12), {cloth, 18, 5, 3.5f, .8f});
    canvas.emboss(rim(ellipse(-1.4f, 0, 8.8f, 8.8f), .45f), -.9f, .4f, .32f);
    canvas.paint(rim(ellipse(-1.4f, 0, 10.7f, 10.7f), .75f) & box(8, 0, 6, 8), gold);
    canvas.put(polygon({{6.6f, -2.2f}, {10, 0}, {6.6f, 2.2f}, {5.2f, 0}}),
               {hex(0xFFE27A), 19.5f, .8f, .8f, 0, .8f});
}

void combat_helmet(Canvas& canvas, const Face& face) {
    const Shape dome = ellipse(-.4f, 0, 12, 11.8f);
    canvas.put(dome, {face.hair, 18.5f, 9, 8, .8f, .15f});
    // The camouflage stops 1.2 px inside the dome, so the edge keeps its colour. Where both noise
    // fields pass their limits the dark patch wins, as it is asked first. What is put on after
    // this loop stays free of patches.
    canvas.each(grow(dome, -1.2f).bounds, [&](float x, float y, Sample& s) {
        if (dome.distance(x, y) > -1.2f) return;
        const float patch = value_noise(x * .25f + 3, y * .25f, 8),
                    other = value_noise(x * .28f, y * .28f + 9, 3);
        if (patch > .62f)
            s.colour = s.colour * .62f;
        else if (other > .66f)
            s.colour = mix(s.colour, hex(0xB9AC72), .6f);
    });
    canvas.emboss(rim(ellipse(-.4f, 0, 10.4f, 10.2f), .4f), -.9f, .4f, .3f);
    canvas.put(box(8.2f, 0, 2.4f, 4.6f, 1.2f), {hex(0x23281C), 19, 1, 1, 0, .6f});
}

void visor_helmet(Canvas& canvas, const Face& face) {
    canvas.put(ellipse(-.2f, 0, 12.2f, 11.8f), {face.hair, 18, 8, 7, .8f, .7f});
    // A crescent: the second ellipse sits further back and takes away what is behind the visor. On
    // the middle line x = 7 to 11.2 is left; the box trims the ends.
    const Shape visor = (ellipse(-.2f, 0, 11.4f, 10.8f) - ellipse(-4.5f, 0, 11.5f, 13)) & box(8, 0, 8, 9);
    canvas.put(visor, {hex(0x8FC4E8), 18.5f, 1.5f, 2, 0, 1});
    canvas.paint(visor & box(9, -3.5f, 6, 1.6f, 0, 20), white, {.strength = .7f});
    for (const float side : {-1.f, 1.f})
        canvas.put(circle(2.2f, side * 9.4f, 1.9f), {hex(0x59616E), 18.5f, 1, 1, 0, .5f});
    canvas.put(box(-4, 0, 6, 1.2f, .9f), {face.hair * 1.6f, 19.4f, .9f, 1, 0, .4f});
}

void syndicate_hood(Canvas& canvas, const Face& face) {
    constexpr Colour red = hex(0xFF3326);
    canvas.put(ellipse(-.4f, 0, 12, 11.4f), {face.hair, 18, 8.5f, 7.5f, .8f, .3f});
    canvas.put(polygon({{-2, -3}, {-11, -5}, {-13.5f, 0}, {-11, 5}, {-2, 3}}, 1),
               {face.hair * .86f, 18.6f, 3, 2.4f});
    canvas.line({-2, 0}, {-12.6f, 0}, .45f, 1, .4f);
    const Shape visor = (ellipse(-.4f, 0, 10.6f, 9.6f) - ellipse(-3.6f, 0, 11, 12)) & box(8, 0, 8, 7.4f);
    canvas.put(visor, {red, 18.6f, 1, 1, 0, 0, .85f});
    canvas.paint(visor & box(8, 0, 6, 1), hex(0xFFB59A), {.glow = .85f});
}

void hard_hat(Canvas& canvas, const Face& face) {
    // The brim's middle lies 2.4 further forward than the dome's, so it juts out 4.4 in front,
    // while at the very back the dome reaches past it.
    canvas.put(ellipse(1.4f, 0, 12.4f, 11.4f), {face.hair * .9f, 15.5f, 3, 2.6f, .7f, .3f});
    canvas.put(ellipse(-1, 0, 10.4f, 10), {face.hair, 19, 7, 6, .5f, .6f});
    for (int i = -1; i <= 1; ++i)
        canvas.put(box(-1, float(i) * 3.6f, 8.6f, 1, .8f), {face.hair * 1.06f, 20.3f, .9f, 1, .3f, .5f});
}

void bandana(Canvas& canvas, const Face& face) {
    canvas.put(polygon({{-9, -2}, {-14.5f, -5}, {-13, 0}, {-14.5f, 5}, {-9, 2}}, .8f),
               {face.hair * .8f, 15, 1, 1.5f, .5f});
    canvas.put(hairline(5), {face.hair, 17.5f, 7, 6.5f, .7f, .1f});
    for (int i = 0; i < 9; ++i) {
        const float angle = float(i) * 2.4f, reach = 2 + float(i) * .85f;
        canvas.paint(circle(-2.5f + reach * std::cos(angle), reach * std::sin(angle), .95f), white,
                     {.strength = .9f});
    }
}

void ski_mask(Canvas& canvas, const Face& face) {
    canvas.put(ellipse(.4f, 0, 11.6f, 10.8f), {face.hair, 17.5f, 8.5f, 7.5f, .7f});
    strands(canvas, 18, 3, 9.6f, -1.5f, .24f);
    // paint_head leaves out the eyes of a masked face, so this cover paints its own.
    for (const float side : {-1.f, 1.f}) {
        canvas.paint(ellipse(8.2f, side * 4, 1.9f, 2.3f), tanned);
        canvas.paint(ellipse(8.5f, side * 4, 1.2f, 1.5f), white, {.glow = .5f});
        canvas.paint(circle(8.9f, side * 3.9f, .85f), ink);
    }
}

void shaved_tattoo(Canvas& canvas, const Face& face) {
    canvas.paint(ellipse(-2.5f, 0, 9, 9), face.hair, {.strength = .38f, .soft = 2});
    for (int i = 0; i < 3; ++i)
        canvas.paint(capsule({-7 + float(i) * 3.6f, -4}, {-4.6f + float(i) * 3.6f, 4}, .75f), hex(0x24405C),
                     {.strength = .85f});
    canvas.paint(ellipse(-4, -5, 2.6f, 1.8f), white, {.strength = .22f, .soft = 1.4f});
}

void hunter_hat(Canvas& canvas, const Face& face) {
    canvas.put(ellipse(.6f, 0, 15, 14.2f), {face.hair, 16, 2, 1.6f, .8f, .15f});
    canvas.put(ellipse(-.6f, 0, 8.8f, 8), {face.hair * 1.25f, 21, 3, 3.4f, .6f});
    canvas.paint(rim(ellipse(-.6f, 0, 8.6f, 7.8f), .9f), hex(0xB02A22));
    canvas.emboss(ellipse(-.6f, 0, 5.6f, 1.7f), -2, 1.5f, .3f);
}

void paint_head(Canvas& canvas, const Face& face, bool eyes_closed) {
    // The order goes from the lowest part up: hanging hair, ears, nose, skull, face, cover. The
    // skull hides the inner ends of ears and nose. The cover's pointer is compared, so another
    // cover with hanging hair needs a case of its own here.
    if (face.cover == long_hair) {  // what falls over the shoulders
        canvas.put(ellipse(-5, 0, 9.2f, 11.2f), {face.hair * .86f, 7, 4, 4, .7f, .2f});
        for (int i = -3; i <= 3; ++i)
            canvas.line({-4, float(i) * 2.6f}, {-13, float(i) * 3}, .35f, .8f, .28f);
    }
    // Under a mask or helmet the ears, nose and skull take the colour of the cover, so no skin
    // peeps out at its edge.
    const Colour skin = face.masked ? face.hair : face.skin;
    for (const float side : {-1.f, 1.f})
        canvas.put(ellipse(.8f, side * 10, 2.6f, 1.9f), {skin * .92f, 8, 1.5f, 2, .4f});
    canvas.put(ellipse(11.1f, 0, 2.4f, 1.9f), {skin, 8.5f, 1.8f, 2, .4f});  // nose
    canvas.put(ellipse(.6f, 0, 11, 10.2f), {skin, 15, 9, 8, .6f});
    if (!face.masked) {
        canvas.paint(ellipse(8, 0, 3, 7), skin * 1.08f, {.strength = .5f, .soft = 2});
        for (const float side : {-1.f, 1.f}) {
            // Closed eyes are one slanting dark line on each side. The brows are painted either
            // way, so the two frames of a pair differ in the eyes alone.
            if (eyes_closed) {
                canvas.paint(capsule({8.3f, side * 2.8f}, {7.5f, side * 5.8f}, .6f), skin * .38f);
            } else {
                canvas.paint(ellipse(8.1f, side * 4.2f, 1.7f, 2.1f), white, {.gloss = 0, .glow = .5f});
                canvas.paint(ellipse(8.7f, side * 4.1f, 1.1f, 1.25f), ink, {.gloss = 0, .glow = .5f});
            }
            canvas.paint(capsule({6.2f, side * 2.5f}, {5.4f, side * 6.2f}, .7f), mix(face.hair, ink, .4f),
                         {.strength = .9f});
        }
    }
    face.cover(canvas, face);
}

// Frames come in pairs: eyes open, the same face with its eyes closed.
void heads(Recipes& recipes, const char* name, std::vector<Face> faces) {
    // Frame 5 is face 2 with closed eyes: 5 / 2 = 2 and 5 % 2 = 1. Frames past the last pair start
    // again at the first face. The list moves into the function, which is called after heads has
    // returned.
    recipes.paint(name, looks::person, [faces = std::move(faces)](Canvas& canvas, int frame) {
        paint_head(canvas, faces[std::size_t(frame / 2) % faces.size()], frame % 2 == 1);
    });
}

// ---- torsos ----------------------------------------------------------------------------------------------

struct Outfit {
    // main colours the trunk, sleeve the arms, and the details use trim as they like. hands also
    // serves as bare skin: the neck, bare forearms and the neckline of summer_dress take it.
    Colour main, sleeve, trim;
    void (*detail)(Canvas& canvas, const Outfit& outfit,
                   const Shape& cloth);  // what makes it known from above
    bool bare_arms = false;
    float bulk = 0;  // thickness of the cloth
    Colour hands = hand;
    bool reflects = false;  // bands round the arms, which are seen at night
};

struct Arm {
    Point shoulder, elbow, wrist;
};

// The order is part of the picture layout: torsos turns frame % 3 straight into a Pose.
enum class Pose { at_rest, strained, holding };

Arm arm_of(Pose pose, float side) {
    // side is -1 for the left arm, at the top of the picture, and 1 for the right one. The first
    // two poses are mirror images; holding is not, so it leaves the switch and picks its points by
    // side.
    const Point shoulder{-.5f, side * 14.5f};
    switch (pose) {
        case Pose::at_rest:
            return {shoulder, {1, side * 19.8f}, {9.5f, side * 18.2f}};
        case Pose::strained:
            return {shoulder, {-7, side * 20.5f}, {3, side * 25.5f}};
        case Pose::holding:
            break;
    }
    // The right hand (lower side) at the grip, the left one further out under the barrel.
    return side > 0 ? Arm{shoulder, {12.5f, 18}, {27.5f, 4.5f}} : Arm{shoulder, {14.5f, -15.5f}, {31, -2.5f}};
}

void paint_arm(Canvas& canvas, const Outfit& outfit, const Arm& arm) {
    const float width = 4.7f + outfit.bulk * .6f;
    const auto along = [&](float t) {
        return Point{mix(arm.elbow.x, arm.wrist.x, t), mix(arm.elbow.y, arm.wrist.y, t)};
    };
    // From the hand up to the shoulder, so that each part covers the end of the one before it. The
    // forearm stops at 80 percent of the way to the wrist, which leaves the hand in sight.
    canvas.put(circle(arm.wrist.x, arm.wrist.y, 3.6f), {outfit.hands, 8, 3.2f, 4, .5f});
    canvas.put(capsule(arm.elbow, along(.80f), width - .7f, width - 1.4f),
               {outfit.bare_arms ? outfit.hands : outfit.sleeve, 9.5f, 4, 5, .65f});
    if (!outfit.bare_arms)
        canvas.paint(capsule(along(.80f), along(.86f), 3.4f), outfit.sleeve * .62f);  // cuff
    canvas.put(capsule(arm.shoulder, arm.elbow, width + .5f, width), {outfit.sleeve, 12, 4.6f, 5.5f, .65f});
    // Bare arms have skin from the elbow down. The upper arm keeps the sleeve's colour, and a
    // slightly wider piece of the main colour lies over its first 40 percent.
    if (outfit.bare_arms) {
        const Point half{mix(arm.shoulder.x, arm.elbow.x, .4f), mix(arm.shoulder.y, arm.elbow.y, .4f)};
        canvas.put(capsule(arm.shoulder, half, width + .8f), {outfit.main, 12.5f, 4.6f, 5.5f, .65f});
    }
    if (outfit.reflects) {
        // The band crosses the upper arm at 78 percent of its length and turns with it; 57.3 makes
        // degrees of radians. For the right arm at rest the way is 1.5, 5.3: the band lies at
        // about .7, 18.6, turned by 74 degrees.
        const Point way{arm.elbow.x - arm.shoulder.x, arm.elbow.y - arm.shoulder.y};
        canvas.paint(box(arm.shoulder.x + .78f * way.x, arm.shoulder.y + .78f * way.y, 1.3f, width, .2f,
                         std::atan2(way.y, way.x) * 57.3f),
                     hex(0xF2F8D8), {.glow = .7f});
    }
}

void paint_trunk(Canvas& canvas, const Outfit& outfit) {
    const Shape trunk = melt(ellipse(0, 0, 9.4f + outfit.bulk, 17.2f + outfit.bulk),
                             ellipse(2.2f, 0, 8.5f + outfit.bulk, 12.5f), 5);
    canvas.put(trunk, {outfit.main, 15, 7.5f, 6.5f, .8f});
    // The detail gets the trunk drawn in by 1.1, so what it cuts with cloth leaves the trunk's
    // edge free. The neck comes later and covers what lies within 5 px of the middle.
    outfit.detail(canvas, outfit, grow(trunk, -1.1f));
    canvas.put(circle(0, 0, 5), {outfit.hands * .85f, 15.5f, 2, 1});  // neck, mostly under the head
}

void paint_torso(Canvas& canvas, const Outfit& outfit, Pose pose) {
    // Both arms first: the trunk then covers their shoulder ends, and details that reach beyond it
    // can lie on the arms.
    for (const float side : {-1.f, 1.f}) paint_arm(canvas, outfit, arm_of(pose, side));
    paint_trunk(canvas, outfit);
}

// One sees the back.
void paint_swimming_trunk(Canvas& canvas, const Outfit& outfit) {
    paint_trunk(canvas, outfit);
    // paint_trunk has drawn the neck and the front of the clothes; this patch of the main colour
    // hides them in the middle.
    canvas.put(ellipse(-.6f, 0, 7.6f, 9.4f), {outfit.main, 16.5f, 5, 4, .25f});
    canvas.emboss(box(-1.5f, 0, 5, .5f, .4f), -.9f, .6f, .25f);
}

// The shoulder lies in the middle of the picture, the hand to the right of it.
void paint_swimming_arm(Canvas& canvas, const Outfit& outfit) {
    paint_arm(canvas, outfit, {{0, 0}, {10.5f, 1.2f}, {21.5f, -.6f}});
}

void zip(Canvas& canvas, const Shape& cloth, float darken = .4f) {
    canvas.emboss(cloth & box(7.5f, 0, 5, .45f), -.8f, .4f, darken);
}

void tee_shirt(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // Here and in the details below, a shape cut with cloth stays inside the trunk, and one
    // without it may reach over the arms. paint_trunk and paint_lying_body both call the details,
    // so they must fit either trunk.
    canvas.paint(cloth & rim(circle(-.5f, 0, 7.4f), .9f), outfit.trim);
    canvas.paint(cloth & box(7.2f, 0, 1.2f, 11), outfit.trim, {.strength = .92f});
}

void leather_jacket(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    zip(canvas, cloth);
    canvas.put(cloth & rim(ellipse(-.8f, 0, 7.4f, 8.2f), 1.6f), {outfit.trim, 16.4f, 1.3f, 1.2f, .35f});
    for (const float side : {-1.f, 1.f})
        canvas.paint(cloth & box(0, side * 13, 9, .8f, 0, side * 6), outfit.trim, {.strength = .92f});
}

void business_suit(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    canvas.paint(cloth & polygon({{0, -5}, {11, -1.4f}, {11, 1.4f}, {0, 5}}), outfit.trim);
    canvas.paint(cloth & polygon({{0, -1.3f}, {9, -1.1f}, {11, 0}, {9, 1.1f}, {0, 1.3f}}), hex(0xD23B3B));
    for (const float side : {-1.f, 1.f}) canvas.line({0, side * 6.2f}, {10, side * 1.9f}, .45f, .8f, .4f);
    canvas.emboss(cloth & box(-6.5f, 0, 4, .4f), -.6f, .4f, .3f);
}

void hooded_sweater(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    canvas.put(cloth & ellipse(-6.2f, 0, 5.2f, 8.6f), {outfit.main * 1.12f, 18, 4, 3.6f, .6f});
    canvas.emboss(cloth & ellipse(-5, 0, 3, 5.4f), -2.2f, 2, .3f);
    for (const float side : {-1.f, 1.f})
        canvas.put(capsule({5.5f, side * 2.6f}, {9, side * 3.2f}, .7f), {outfit.trim, 16});
}

void summer_dress(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // Painted in the colour of the hands, so this outfit must keep hands as skin, not gloves.
    canvas.paint(cloth & ellipse(1, 0, 6.2f, 7.8f), outfit.hands);
    for (const float side : {-1.f, 1.f}) canvas.paint(cloth & box(0, side * 8.6f, 9, 1.2f), outfit.trim);
    for (int i = 0; i < 8; ++i)
        canvas.paint(cloth & circle(-7 + float(i % 2) * 1.8f, -13 + float(i) * 3.8f, 1.15f), outfit.trim);
}

void puffer_jacket(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    for (int i = -2; i <= 2; ++i) canvas.emboss(cloth & box(0, float(i) * 6, 12, .55f), -1.6f, .5f, .32f);
    canvas.put(cloth & rim(ellipse(-.8f, 0, 7.6f, 8.4f), 1.9f), {outfit.trim, 17, 1.8f, 1.6f, .35f});
}

void denim_vest(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    zip(canvas, cloth);
    for (const float side : {-1.f, 1.f}) {
        canvas.put(cloth & box(6.3f, side * 6.2f, 2, 2.5f, .6f), {outfit.main * .82f, 16, .8f, .8f, .3f});
        canvas.line({-7, side * 10.5f}, {7, side * 11.5f}, .4f, .6f, .3f);
    }
    canvas.put(cloth & rim(ellipse(-.8f, 0, 7, 7.6f), 1.2f), {outfit.trim, 16, 1, 1});
}

void striped_sweater(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    for (int i = -2; i <= 2; ++i)
        canvas.paint(cloth & box(0, float(i) * 6.6f, 12, 1.5f), outfit.trim, {.strength = .94f});
    canvas.put(cloth & rim(circle(-.5f, 0, 6.8f), 1), {outfit.main * .8f, 16, .9f, .8f});
}

void hunter_coat(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    canvas.put(cloth & ellipse(-7, 0, 4.6f, 11), {outfit.main * .8f, 17, 2.5f, 2, .5f});
    zip(canvas, cloth);
    for (const float side : {-1.f, 1.f})
        canvas.put(cloth & polygon({{2, side * 4}, {10, side * 2}, {9, side * 7}, {1, side * 10}}, .5f),
                   {outfit.main * 1.35f, 16.4f, 1, 1.2f, .45f});
    canvas.put(capsule({-7, -11}, {8, 9}, 1.1f), {outfit.trim, 17.6f, 1, 1, .3f});  // bandolier
    // The shells step by 3.2 and 4.2, close to the strap's slope of 20 across for 15 along, so
    // they stay on it from -4.4, -7.6 to 5.2, 5.
    for (int i = 0; i < 4; ++i)
        canvas.put(circle(-4.4f + float(i) * 3.2f, -7.6f + float(i) * 4.2f, .95f),
                   {hex(0xE9C46A), 18.2f, .8f, .8f, 0, .8f});
}

void police_uniform(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    for (const float side : {-1.f, 1.f}) {
        canvas.put(cloth & box(-.5f, side * 11.6f, 1.9f, 3.3f, .5f), {outfit.trim, 16, .5f, .5f, .3f});
        canvas.paint(cloth & box(6.5f, side * 6, 1.7f, 2.3f, .4f), outfit.main * .62f);
    }
    canvas.put(star(6.2f, -6.2f, 2.4f, 1.3f, 5, 0, .2f), {hex(0xFFE27A), 16, .6f, .6f, 0, .8f});  // badge
    canvas.line({4, 0}, {10, 0}, .45f, .7f, .4f);
    canvas.put(capsule({2, 13.4f}, {4.4f, 13.4f}, 1.5f), {hex(0x15171C), 17, 1, 1, 0, .5f});  // radio
}

void army_vest(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // Without bounds this goes over the whole canvas, so it also reaches the arms, which are
    // painted before the trunk. The limit of 10.5 lies between the 9.5 that paint_arm gives the
    // forearm and its 12 for the upper arm.
    canvas.each([&](float x, float y, Sample& s) {
        if (s.height < 10.5f || s.alpha <= 0) return;
        const float patch = value_noise(x * .22f + 9, y * .22f, 5),
                    other = value_noise(x * .25f, y * .25f + 30, 6);
        // How bright the sample is against plain cloth: one half as bright as main gets half the
        // brightness of the patch, so shadows stay. The .01 keeps a black main from dividing by
        // zero, and min caps the result at 1.
        const float shade =
            luminance(s.colour) / std::max(.01f, luminance(outfit.main));  // keeps the ink line
        if (patch > .62f)
            s.colour = outfit.trim * std::min(shade, 1.f);
        else if (other > .62f)
            s.colour = hex(0xA79A62) * std::min(shade, 1.f);
    });
    // Straps, pouches and pack come after the pattern, or they would be spotted as well.
    for (const float side : {-1.f, 1.f})
        canvas.put(cloth & box(0, side * 7, 9, 1.4f, .4f), {hex(0x363B28), 16.2f, .5f, .6f});
    for (int i = -1; i <= 1; ++i)
        canvas.put(box(7.8f, float(i) * 5.6f, 2.2f, 2.3f, .7f), {hex(0x626E42), 17, 1, 1.4f, .4f});
    canvas.put(box(-8.3f, 0, 3.8f, 7.5f, 1.6f), {hex(0x56603A), 19, 2, 2.5f, .5f});  // pack
}

void riot_armour(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // Not cut with cloth: the plates reach to y = 20, while this outfit's trunk, with its bulk of
    // 1, ends at 18.2.
    for (const float side : {-1.f, 1.f})
        canvas.put(ellipse(-.5f, side * 14.6f, 6.6f, 5.4f), {outfit.main * 1.35f, 17, 3, 3, .6f, .6f});
    canvas.put(cloth & box(5.6f, 0, 3.4f, 8.6f, 1.8f), {outfit.main * 1.5f, 17, 1.5f, 1.5f, .5f, .4f});
    canvas.put(cloth & box(-6.4f, 0, 3, 9, 1.8f), {outfit.main * 1.25f, 17, 1.5f, 1.5f, .5f, .3f});
    canvas.paint(box(-6.4f, 0, 1.1f, 6.4f, .4f), outfit.trim, {.glow = .4f});
}

void syndicate_armour(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // Plates are a lighter main and lights are trim, so both syndicate outfits share this code and
    // differ in colours alone.
    const Colour plate = outfit.main * 1.35f;
    for (const float side : {-1.f, 1.f}) {
        canvas.put(ellipse(-.5f, side * 14.5f, 6.5f, 5.4f), {plate, 16.5f, 3, 3, .6f, .5f});
        canvas.paint(rim(ellipse(-.5f, side * 14.5f, 4.6f, 3.6f), .65f), outfit.trim, {.glow = .6f});
    }
    canvas.paint(cloth & polygon({{-8.4f, -6}, {-3, 0}, {-8.4f, 6}, {-6, 0}}, .3f), outfit.trim,
                 {.glow = .6f});
    canvas.put(cloth & box(5.6f, 0, 3, 8, 1.5f), {plate, 17, 1.5f, 1.5f, .5f, .4f});
    canvas.paint(box(6, 0, .8f, 5.4f, .4f), outfit.trim, {.glow = .7f});
}

void safety_vest(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    // A narrow grey stripe on a wider one of the trim colour leaves a border on both sides.
    for (const float side : {-1.f, 1.f}) {
        canvas.paint(cloth & box(0, side * 7.8f, 12, 1.7f), outfit.trim);
        canvas.paint(cloth & box(0, side * 7.8f, 12, .55f), hex(0xCED6DC));
    }
    canvas.paint(cloth & box(-6.6f, 0, 1.7f, 18), outfit.trim);
    zip(canvas, cloth);
}

void overall(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    canvas.put(cloth & box(6.6f, 0, 4, 7.4f, 1), {outfit.trim, 16, 1, 1, .5f});
    for (const float side : {-1.f, 1.f}) {
        canvas.put(cloth & capsule({-8, side * 3.2f}, {5, side * 6.6f}, 1.5f),
                   {outfit.trim, 16.4f, 1, 1, .4f});
        canvas.put(circle(5, side * 6, 1.1f), {hex(0xE9C46A), 17.4f, .8f, .8f, 0, .8f});
    }
    canvas.paint(box(7.6f, 0, 1.4f, 3, .4f), outfit.trim * .7f);
}

void medic_jacket(Canvas& canvas, const Outfit& outfit, const Shape& cloth) {
    canvas.paint(box(-6.4f, 0, 2.6f, 1.05f) | box(-6.4f, 0, 1.05f, 2.6f), outfit.trim);
    for (const float side : {-1.f, 1.f}) canvas.paint(cloth & box(0, side * 11.8f, 9, 1.2f), outfit.trim);
    canvas.paint(cloth & box(6.8f, 0, 1.2f, 10), hex(0xF05A3C));
    canvas.line({4, 0}, {10, 0}, .45f, .7f, .3f);
}

// Stretched out, the hips at the left, one arm beside the head.
void paint_lying_body(Canvas& canvas, const Outfit& outfit) {
    // One arm reaches forward past the neck, the other lies back along the body. The box melted
    // into the trunk stretches it to the left, down to the hips, and the outfit's usual detail is
    // painted on that longer shape.
    paint_arm(canvas, outfit, {{6, -13}, {14, -20}, {23, -16}});
    paint_arm(canvas, outfit, {{5, 13.5f}, {-3, 22}, {-13, 25}});
    const float bulk = outfit.bulk;
    const Shape trunk = melt(ellipse(4, 0, 9 + bulk, 16 + bulk), box(-10, 0, 10, 10.5f + bulk, 4), 7);
    canvas.put(trunk, {outfit.main, 14, 6.5f, 6, .8f});
    outfit.detail(canvas, outfit, grow(trunk, -1.1f));
    canvas.put(ellipse(-1, 0, 9, 9.4f), {outfit.main, 15.5f, 5, 4, .2f});  // no collar in the middle
    canvas.put(circle(13, 0, 4.6f), {outfit.hands * .85f, 12, 2, 1});
}

// Frames come in threes: the same outfit in each pose. In the companion: without arms, an arm, and lying.
void torsos(Recipes& recipes, const std::string& name, const std::vector<Outfit>& outfits) {
    // Frame 7 is outfit 2, strained: 7 / 3 = 2 and 7 % 3 = 1. An outfit put in between others
    // moves the frames of those behind it, so new ones belong at the end.
    recipes.paint(name, looks::person, [outfits](Canvas& canvas, int frame) {
        paint_torso(canvas, outfits[std::size_t(frame / 3) % outfits.size()], Pose(frame % 3));
    });
    recipes.paint(name + "_i", looks::person, [outfits](Canvas& canvas, int frame) {
        // The order of this list is the order of frames in the companion, as Pose is in the main
        // picture. An outfit has the same number in both.
        constexpr void (*parts[])(Canvas&, const Outfit&) = {paint_swimming_trunk, paint_swimming_arm,
                                                             paint_lying_body};
        parts[frame % 3](canvas, outfits[std::size_t(frame / 3) % outfits.size()]);
    });
}

// ---- legs ------------------------------------------------------------------------------------------------

struct Trousers {
    Colour cloth, shoe;
    bool armoured = false;
};

constexpr int walk_frames = 27, lying_frames = 29;
constexpr float drawn_longer = 1.5f;  // the game stretches walking legs along x, so they are painted shorter

// Where a foot is during the walk, in pixels before the body. The game moves a body 3.33 px for each frame of
// its legs: a foot on the ground goes back by just that, so it does not slide. In the first quarter and the
// last it stands, between them it swings forward. At frame 0 both feet are beside each other: that is
// standing, too.
struct Step {
    // forward is in px before paint_leg squeezes it; lift runs from 0 on the ground to 1 in mid
    // swing.
    float forward, lift;
};

Step step_at(float phase) {
    // 27 frames of 3.33 px make 90 px for a cycle. The foot goes back to -22.5 at the first
    // quarter, swings to 22.5 at the third and is back at 0 at the end, so the pieces meet without
    // a jump.
    constexpr float ground_speed = walk_frames / .3f;  // px for a whole cycle
    phase -= std::floor(phase);
    if (phase < .25f) return {-phase * ground_speed, 0};
    if (phase > .75f) return {(1 - phase) * ground_speed, 0};
    // t runs from 0 to 1 over the swing, and smoothstep starts and ends it gently. At phase .5 the
    // foot is beside the body again and at its highest.
    const float t = (phase - .25f) * 2, reach = ground_speed / 4;
    return {mix(-reach, reach, smoothstep(0, 1, t)), std::sin(t * pi)};
}

void paint_leg(Canvas& canvas, const Trousers& trousers, Point hip, Point knee, Point foot, float lift,
               float squeeze) {
    // Undoes the game's stretching beforehand: with a squeeze of 1.5, a point at x = 15 is painted
    // at 10 and the game puts it back at 15. A squeeze of 1 leaves the shape alone.
    const auto part = [squeeze](const Shape& shape) { return stretched(shape, 1 / squeeze, 1); };
    // The toes point outward by .6, away from the middle line, for either leg.
    const Point heel{foot.x - 2.5f, foot.y}, toe{foot.x + 5, foot.y + (foot.y > 0 ? .6f : -.6f)};
    // From the shoe up to the thigh, so that the trouser leg covers the ankle and the thigh the
    // knee. A full lift raises the shoe by 3 and the shin by 2, while the thigh stays.
    canvas.put(part(capsule(heel, toe, 3.9f, 3.6f)), {trousers.shoe, 5 + lift * 3, 3, 3.5f, .7f});
    canvas.put(part(capsule({toe.x - 1, toe.y}, toe, 2.3f)), {trousers.shoe * 1.5f, 6 + lift * 3, 2, 2});
    canvas.put(part(capsule(knee, {foot.x - 2, foot.y}, 4.7f, 4.1f)),
               {trousers.cloth * .94f, 8 + lift * 2, 4.2f, 5, .7f});
    canvas.put(part(capsule(hip, knee, 5.4f, 4.8f)), {trousers.cloth, 9.5f, 4.6f, 5, .6f});
    if (!trousers.armoured) return;
    const Point shin{mix(knee.x, foot.x, .45f), mix(knee.y, foot.y, .45f)};
    canvas.put(part(capsule(knee, shin, 3.4f, 2.8f)), {hex(0x6A5560), 12 + lift * 2, 2, 2, .6f, .5f});
    canvas.paint(part(circle(knee.x + 1, knee.y, 1.5f)), hex(0xF0302A), {.glow = .6f});
}

void paint_walk(Canvas& canvas, const Trousers& trousers, int frame) {
    for (const float side : {-1.f, 1.f}) {
        // The legs are half a cycle apart, so one swings while the other stands. Frame 27 would be
        // frame 0 again, so the walk repeats without a doubled picture.
        const Step step = step_at(float(frame) / walk_frames + (side > 0 ? .5f : 0));
        const Point hip{0, side * 6}, foot{step.forward + 1, side * 7};
        // The knee goes 55 percent of the foot's way and up to 3 px further while the foot is
        // lifted, which bends the leg in the swing.
        const Point knee{foot.x * .55f + step.lift * 3, side * 6.8f};
        paint_leg(canvas, trousers, hip, knee, foot, step.lift, drawn_longer);
    }
}

// Lying, sitting and swimming: the hips at the left, the feet to the right.
void paint_lying_legs(Canvas& canvas, const Trousers& trousers, int frame) {
    const float phase = float(frame) / lying_frames * 2 * pi;
    for (const float side : {-1.f, 1.f}) {
        // Frame 0 is a still pose. In the others the legs kick in opposite turns, twice in the 29
        // frames. At a kick of 1 the right knee is at 0, 9.5 and the foot at 17, 5; at -1 they are
        // at 3, 5.5 and 11, 10.
        const float kick = frame == 0 ? 0 : std::sin(phase * 2 + (side > 0 ? pi : 0) + .6f);
        const Point hip{-12, side * 5.5f}, knee{1.5f - kick * 1.5f, side * (7.5f + kick * 2)};
        paint_leg(canvas, trousers, hip, knee, {14 + kick * 3, side * (7.5f - kick * 2.5f)}, 0, 1);
    }
}

void legs(Recipes& recipes, const std::string& name, const Trousers& trousers) {
    recipes.paint(name, looks::person,
                  [trousers](Canvas& canvas, int frame) { paint_walk(canvas, trousers, frame); });
    recipes.paint(name + "_i", looks::person,
                  [trousers](Canvas& canvas, int frame) { paint_lying_legs(canvas, trousers, frame); });
}

// ---- what goes with people -------------------------------------------------------------------------------

void parachute(Canvas& canvas, int) {
    constexpr int panels = 12;
    canvas.put(star(0, 0, 55, 51.5f, panels, 0, 1), {grey(.12f), 4, 0, 0, 0});  // a line round it
    const Shape cloth = star(0, 0, 53.8f, 50.3f, panels, 0, 1);
    canvas.each(cloth.bounds, [&](float x, float y, Sample& s) {
        const float covered = canvas.cover(cloth.distance(x, y));
        if (covered <= 0) return;
        // atan2 gives -pi to pi, so adding 1 keeps turn above zero: it runs from 6 to 18, and its
        // whole part counts the panels. panels must be even, or light and dark would not alternate
        // where both ends meet, at the left.
        const float radius = std::hypot(x, y), turn = (std::atan2(y, x) / (2 * pi) + 1) * panels;
        const float across = turn - std::floor(turn) - .5f;  // -.5 to .5 from seam to seam
        const bool light = int(turn) % 2 == 0, hem = cloth.distance(x, y) > -2.4f;
        s.colour = mix(s.colour, grey(light ? .96f : .62f) * (hem ? .8f : 1), covered);
        // A dome that sags toward the hem and billows between the seams: at a radius of 50 the
        // middle of a panel is at 17.5 and its seam at 11.25.
        s.height = 40 - radius * radius * .009f - across * across * radius * .5f;
    });
    // Panel borders lie at whole numbers of turn, 30 degrees apart, so these lines run along the
    // seams.
    for (int i = 0; i < panels; ++i) {
        const float angle = float(i) * 2 * pi / panels;
        canvas.line({8 * std::cos(angle), 8 * std::sin(angle)}, {52 * std::cos(angle), 52 * std::sin(angle)},
                    .4f, 1, .6f);
    }
    canvas.put(circle(0, 0, 7.4f), {grey(.8f), 40, 1, 1, .6f});
    canvas.put(circle(0, 0, 5), {grey(.2f), 34, 1, 1, .8f});
}

void impact_mark(Canvas& canvas, int) {
    for (int i = -2; i <= 2; ++i) {
        // Five rays fan out to the right, .42 radians apart. The middle and the outermost reach
        // 24, the two between them 21: -1 % 2 is -1, which counts as true as well.
        const float angle = float(i) * .42f, from = 15, to = i % 2 ? 21 : 24.f;
        canvas.put(capsule({from * std::cos(angle), from * std::sin(angle)},
                           {to * std::cos(angle), to * std::sin(angle)}, 1.9f, .8f),
                   {white, 4, 1, 1});
    }
}

void skull(Canvas& canvas, int) {
    const Shape bone = melt(circle(0, -5, 19), box(0, 13, 10.5f, 9, 4), 5);
    canvas.put(bone, {grey(.95f), 12, 9, 7, 1.6f});
    for (const float side : {-1.f, 1.f})
        canvas.put(ellipse(side * 8, -3, 5.4f, 6, side * 12), {grey(.10f), 8});
    canvas.put(polygon({{0, 4}, {3, 9.5f}, {-3, 9.5f}}, .6f), {grey(.10f), 8});
    for (int i = -1; i <= 1; ++i) canvas.line({float(i) * 5, 14}, {float(i) * 5, 22}, .9f, 2, .75f);
}

void tablet(Canvas& canvas, int) {
    canvas.put(box(14, 0, 15, 9, 2.4f), {hex(0x2B313C), 6, 1.6f, 2, .8f, .5f});
    canvas.put(box(14, 0, 12.4f, 6.8f, 1), {hex(0x1C5F86), 5.6f, 0, 0, 0, 0, .6f});
    canvas.paint(box(9, -2, 4.5f, 1, .4f) | box(9, 1.4f, 4.5f, 1, .4f), hex(0x8FE3FF), {.glow = .8f});
    canvas.paint(circle(20.5f, 0, 3.4f), hex(0xFFC24A), {.glow = .8f});
}

}  // namespace

// The name must be this file's own: SourceKeys looks up the hash of the source under it and throws
// if there is none. The hash covers the whole file, so a change to one person repaints the others,
// too.
static const Family people("people.cpp", [](Recipes& recipes) {
    constexpr Colour black = hex(0x2A2420), chestnut = hex(0x6A3A22), blond = hex(0xE0AE4A),
                     red = hex(0xA8482A);
    // The order is the numbering: eight faces make frames 0 to 15, with open eyes at the even
    // ones. A face put in between moves those behind it to other frames.
    heads(recipes, "head_civilian",
          {{pale, chestnut, short_hair},
           {tanned, blond, long_hair},
           {dark, black, curls},
           {pale, red, hair_bun},
           {tanned, hex(0xD63A3A), baseball_cap},
           {brown, black, side_parting},
           {pale, hex(0x8A8F98), bald},
           {brown, hex(0x2F86C8), beanie}});
    heads(recipes, "head_police",
          {{pale, chestnut, police_cap},
           {dark, black, police_cap},
           {tanned, blond, police_cap},
           {brown, black, police_cap}});
    const Colour drab = hex(0x7C8852);
    heads(recipes, "head_soldier",
          {{pale, drab, combat_helmet},
           {dark, drab, combat_helmet},
           {tanned, drab, combat_helmet},
           {brown, drab, combat_helmet}});
    const Colour plate = hex(0x39414F);
    // Masked, so the skin named here is not seen; the four differ in the shade of the helmet.
    heads(recipes, "head_enforcer",
          {{pale, plate, visor_helmet, true},
           {pale, hex(0x343A4C), visor_helmet, true},
           {pale, hex(0x404550), visor_helmet, true},
           {pale, hex(0x2F3948), visor_helmet, true}});
    const Colour hood = hex(0x4A3B46);
    heads(recipes, "head_syndicate",
          {{pale, hood, syndicate_hood, true},
           {pale, hex(0x3F3540), syndicate_hood, true},
           {pale, hex(0x553A42), syndicate_hood, true},
           {pale, hex(0x443C4C), syndicate_hood, true}});
    heads(recipes, "head_worker",
          {{pale, hex(0xFFC928), hard_hat},
           {dark, hex(0xF2F0E6), hard_hat},
           {tanned, hex(0xFF8A2A), hard_hat},
           {brown, hex(0x4FA3D9), hard_hat}});
    heads(recipes, "head_criminal",
          {{tanned, hex(0xC8322C), bandana},
           {pale, hex(0x3A3F4C), ski_mask, true},
           {pale, hex(0x41424E), hunter_hat},
           {brown, black, shaved_tattoo}});

    // Nine outfits fill 27 frames here and 27 in the companion. bare_arms and bulk follow the
    // detail where an outfit needs them; the others keep the defaults.
    torsos(recipes, "torso_civilian",
           {{hex(0xF2C230), hex(0xF2C230), white, tee_shirt, true},
            {hex(0xC8412F), hex(0xB23425), hex(0xF4E3C8), leather_jacket},
            {hex(0x3F4F76), hex(0x39486C), hex(0xF5F5F0), business_suit},
            {hex(0x4B3A2E), hex(0x43342A), hex(0x8C5A2E), hunter_coat, false, .4f},
            {hex(0x2FA58C), hex(0x28917B), hex(0xE8F6EE), hooded_sweater},
            {hex(0xE56AA0), hex(0xE56AA0), hex(0xFFE3EE), summer_dress, true},
            {hex(0x7B4FC9), hex(0x7B4FC9), hex(0xBFA2F2), puffer_jacket, false, 1.2f},
            {hex(0x4E7FB4), hex(0xEADFC8), hex(0xEADFC8), denim_vest},
            {hex(0xEDE7DA), hex(0xEDE7DA), hex(0x2F6FA8), striped_sweater}});
    torsos(recipes, "torso_police",
           {{hex(0x2F52A8), hex(0x294895), hex(0xF4C64A), police_uniform, false, 0, hand, true}});
    torsos(recipes, "torso_soldier", {{hex(0x7C8852), hex(0x6E7A46), hex(0x464E30), army_vest}});
    // The dark hands are gloves. The neck takes the same colour, so this body shows no skin.
    torsos(recipes, "torso_enforcer",
           {{hex(0x343B4A), hex(0x2C323F), hex(0xEAEEF4), riot_armour, false, 1, hex(0x23272F), true}});
    torsos(recipes, "torso_syndicate",
           {{hex(0x44363F), hex(0x3B3038), hex(0xF0302A), syndicate_armour, false, .5f, hex(0x2A2228)},
            {hex(0x8A1F22), hex(0x3B3038), hex(0xFF6A4A), syndicate_armour, false, .5f, hex(0x2A2228)}});
    torsos(recipes, "torso_worker",
           {{hex(0xFF8A1F), hex(0x46698F), hex(0xF6F3A0), safety_vest},
            {hex(0x3D6CB0), hex(0xE3DFD2), hex(0x6C9BDD), overall}});
    torsos(recipes, "torso_paramedic", {{hex(0xEFF4F2), hex(0xE3EAE8), hex(0x18A795), medic_jacket}});

    // One pair of jeans for everybody: the game darkens them for hunters.
    legs(recipes, "leg_human", {hex(0x56719E), hex(0x33343C)});
    // The last value is armoured: paint_leg then adds guards and red lights at the knees, for
    // walking and lying legs alike.
    legs(recipes, "leg_syndicate", {hex(0x3E343C), hex(0x241F25), true});

    recipes.paint("held_device", looks::prop, tablet);
    recipes.paint("eject_canopy", looks::grey, parachute);
    recipes.paint("fx_impact_mark", looks::flat, impact_mark);
    recipes.paint("fx_death_marker", looks::grey, skull);
});
