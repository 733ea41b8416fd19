// Cars from above, nose to the right. One picture of a whole car is painted and split: what the game colours
// is the body, all the rest (glass, lamps, signs, trim) shows through its holes from the floor pan below.
#include "art/lib/noise.h"
#include "art/lib/palette.h"
#include "art/lib/recipe.h"
#include "art/lib/trace.h"
#include "art/vehicle_frames.h"

namespace {

using namespace palette;

// A pillar position far ahead of the side windows, so the pillar term in surface_at never cuts
// into them. paint_gaps also compares against it exactly to choose the layout with one long door;
// the comparison holds because builds assign this same constant.
constexpr float no_pillar = 90;

// A car's proportions. Its length and width are the sprite's.
struct Build {
    // Exponents of the curve in half_width_at, used as 1 / square as well, so they must stay above
    // zero. Larger values give squarer corners.
    float nose = 3.2f, tail = 4.5f;  // how square the corners are: 2 is round
    float deck = 9, roof = 16;       // heights of bonnet and roof
    // Both runs, and side_run below, are divisors in surface_at and must not be zero. The roof
    // starts at front_foot - front_run: 18 - 14 = 4 for the default build.
    float front_foot = 18,
          front_run = 14;  // where the windscreen meets the bonnet, and how far it leans back
    float rear_foot = -39, rear_run = 10;
    float belt = 4.5f, side_run = 4.5f;  // from the flank to the side windows, and how far those lean in
    float pillar = -6;                   // between the side windows
    bool rear_glass = true, side_glass = true;
    // It also steers the doors: paint_gaps draws a third door edge only while this is below -80,
    // so moving it forward removes that edge as well as the glass.
    float rear_side_glass = -90;  // no side windows behind this
    // police_car divides by the luminance of this colour, so a build using those details needs a
    // paint that is not black.
    Colour paint = grey(.84f);
    bool own_colours = false;  // painted as it is, not grey for the game to tint
};

class Car {
public:
    Car(const Build& b, float length, float width)
        : build(b), half_length(length / 2), half_width(width / 2) {}

    // A superellipse, drawn in by 1.3 pixels and let out again by the same amount over the wheels.
    // With nose 3.2, at 60% of the way to the front the curve gives (1 - .6^3.2)^(1/3.2), about
    // 93% of the half width, and the wheel bulge cancels the inset. Beyond either end the result
    // is 0; just inside it the inset can make it negative.
    float half_width_at(float x) const {
        const float along = std::fabs(x) / half_length;
        if (along >= 1) return 0;
        const float square = x > 0 ? build.nose : build.tail;
        // Two bumps centred at 60% of the half length, front and rear. They are dropped from 95%
        // outwards so they cannot widen the tips.
        const float wheels = bulge(x - half_length * .60f) + bulge(x + half_length * .60f);
        return half_width * std::pow(1 - std::pow(along, square), 1 / square) - 1.3f +
               1.3f * wheels * (along < .95f);
    }
    // Approximate signed distance to the outline, negative inside. The sideways gap is divided by
    // the steepness of the flank to make it roughly perpendicular: where the outline falls one
    // pixel per pixel, a gap of 3 counts as about 2.1. The second term of the max closes the shape
    // flat at nose and tail.
    float distance(float x, float y) const {
        // The slope is sampled half a pixel to each side, but not past the ends, where
        // half_width_at jumps to 0 and would give a false slope.
        const float left = std::max(-half_length, x - .5f), right = std::min(half_length, x + .5f);
        const float slope = half_width_at(right) - half_width_at(left);
        return std::max((std::fabs(y) - half_width_at(x)) / std::sqrt(1 + slope * slope),
                        std::fabs(x) - half_length);
    }
    // A positive amount grows the shape and a negative one shrinks it. The lambda keeps its own
    // copy of the car, so the shape stays valid after the car is gone.
    Shape outline(float by = 0) const {
        return {{-half_length - by, -half_width - by, half_length + by, half_width + by},
                [car = *this, by](float x, float y) { return car.distance(x, y) - by; }};
    }
    // Part of a ring along the outline: lamps and bumpers follow nose and tail.
    Shape band(float from, float to, float inner, float outer, float width) const {
        // The box limits the ring to a stretch along the car and a stretch across it. inner and
        // outer are given for the positive side, and mirroring supplies the other.
        const Shape part =
            box((from + to) / 2, (inner + outer) / 2, std::fabs(to - from) / 2, (outer - inner) / 2, 1);
        return mirrored({part.bounds, [car = *this, part, width](float x, float y) {
                             // The largest of the three distances is their intersection: inside
                             // the box, no deeper than width, and at least .8 pixels in from the
                             // edge. A width of 7 therefore leaves a strip 6.2 pixels deep, with a
                             // rim of paint outside it.
                             return std::max({part.distance(x, y), -car.distance(x, y) - width,
                                              car.distance(x, y) + .8f});
                         }});
    }

    Build build;
    float half_length, half_width;

private:
    // A bell curve that is 1 at its centre and has fallen to about .37 at 17% of the half length.
    float bulge(float x) const { return std::exp(-std::pow(x / (half_length * .17f), 2.f)); }
};

// ---- the body --------------------------------------------------------------------------------------------

struct Surface {
    float height;
    enum { deck, frame, glass, gap } kind;
    float up = 0;  // how far up the cabin, 0 to 1
    // Set from the plane that won in surface_at; roof points end up as rear, which does no harm as
    // they are frame and glass_colour is asked about glass alone.
    enum { windscreen, side, rear } pane = windscreen;
};

// The cabin is the lowest of five planes: roof, two screens, two sides. Where a screen or side is far enough
// from the next plane it is glass; what remains between are the pillars.
Surface surface_at(const Car& car, float x, float y) {
    const Build& b = car.build;
    const float away = std::fabs(y), rise = b.roof - b.deck;
    // Runs from 0 at six pixels inside the outline to 1 at the edge, and drives the rounded
    // shoulder below.
    const float rolled = 1 - saturate(-car.distance(x, y) / 6);
    // Despite the name it lowers both ends, since it uses the absolute x. It starts at 55% of the
    // half length and reaches 1 at the tip, where the deck is 2.2 pixels lower.
    const float nose_drop = std::pow(saturate((std::fabs(x) / car.half_length - .55f) / .45f), 2.f);
    // The shoulder is a quarter circle stretched to 6.5 pixels of height: three pixels inside the
    // edge it has dropped only about .9, at the edge the full 6.5. The squared term adds a slight
    // crown across the car.
    const Surface deck{b.deck - 6.5f * (1 - std::sqrt(std::max(0.f, 1 - rolled * rolled))) -
                           .0016f * away * away - 2.2f * nose_drop,
                       Surface::deck};

    // Curves the foot of both screens towards the cabin's middle as they near the flanks. Twenty
    // pixels off the centre line the windscreen foot lies 4 pixels further back and the rear one
    // 2.4 further forward.
    const float bow = .010f * away * away;
    // The foot of the side windows runs straight along the car but gives way where the outline
    // narrows, so the cabin does not overhang a tapering nose or tail.
    const float waist = std::min(car.half_width - b.belt, car.half_width_at(x) - b.belt * .8f);
    // Height gained per pixel on each plane. The default build rises 7, giving .5 on the
    // windscreen and about 1.56 on the steeper sides.
    const float per_front = rise / b.front_run, per_rear = rise / b.rear_run, per_side = rise / b.side_run;
    const float middle = x - (b.front_foot + b.rear_foot) / 2;
    const float front = b.deck + (b.front_foot - bow - x) * per_front;
    const float rear = b.deck + (x - b.rear_foot - bow * .6f) * per_rear;
    const float side = b.deck + (waist - away) * per_side;
    const float roof = b.roof - .0035f * away * away - .0006f * middle * middle;
    const float cabin = std::min({front, rear, side, roof});
    // Below the deck the cabin planes mean nothing, so the bodywork shows. This also leaves above
    // no lower than -.2 for the steps that follow.
    if (cabin <= b.deck - .2f) return deck;

    const float above = cabin - b.deck;
    // Comparing floats for equality works here because std::min hands back one of its arguments
    // unchanged. On a tie the side wins over the windscreen, and the windscreen over the rest.
    Surface surface{cabin, Surface::frame, saturate(above / rise),
                    cabin == side    ? Surface::side
                    : cabin == front ? Surface::windscreen
                                     : Surface::rear};
    if (cabin == roof) return surface;
    // Distance, in pixels, from here to where another plane takes over.
    const auto from = [&](float plane, float own, float other) { return (plane - cabin) / (own + other); };
    // How far this point lies inside the pane: the smallest distance to a neighbouring plane or to
    // the deck, less the thickness of the frame there. The value -9 is simply far below both
    // thresholds, which turns a pane without glass into solid frame.
    float border = 0;
    if (cabin == front)
        border = std::min(
            {from(side, per_front, per_side) - .7f, from(roof, per_front, 0) - .6f, above / per_front - .5f});
    else if (cabin == rear)
        border = b.rear_glass ? std::min({from(side, per_rear, per_side) - .8f, from(roof, per_rear, 0) - .7f,
                                          above / per_rear - .9f})
                              : -9;
    else
        border = b.side_glass && x > b.rear_side_glass
                     ? std::min({from(front, per_side, per_front) - .7f,
                                 from(rear, per_side, per_rear) - 1.1f, from(roof, per_side, 0) - .4f,
                                 above / per_side - .4f, std::fabs(x - b.pillar) - 1.2f})
                     : -9;
    // Between frame and glass lies a seal .7 pixels wide. At a side pillar, where the border is
    // the distance to it less 1.2, that means frame up to .95 pixels from its centre, seal up to
    // 1.65, and glass beyond.
    surface.kind = border > .45f ? Surface::glass : border > -.25f ? Surface::gap : Surface::frame;
    return surface;
}

// Only the windscreen mirrors the sky: dark panes look back.
Colour glass_colour(const Surface& surface, float x, float y) {
    if (surface.pane != Surface::windscreen)
        return mix(glass_low, glass_high, (surface.pane == Surface::side ? .34f : .08f) * surface.up + .06f);
    Colour colour = mix(glass_low, glass_high, .5f * surface.up + .45f);
    // A slanted pattern repeating every 26 pixels: one broad streak 6.4 wide with a thin one of
    // 1.2 on each side. The 200 keeps the argument positive over a sprite, because fmod keeps the
    // sign of its input and the pattern would otherwise change across zero.
    const float stripe = std::fabs(std::fmod(x * .55f + y + 200, 26.f) - 8);  // the sky in the screen
    if (stripe < 3.2f || (stripe > 4.4f && stripe < 5.6f))
        colour = mix(colour, hex(0xCBEAF2), .34f * surface.up + .10f);
    return colour;
}

// Lays the body over what the canvas already holds, which is how the inner ends of the mirrors
// disappear beneath it. Each pixel takes its material from surface_at and its edge softness from
// the distance to the outline.
void paint_body(Canvas& canvas, const Car& car) {
    const Build& b = car.build;
    canvas.each(car.outline().bounds, [&](float x, float y, Sample& s) {
        const float distance = car.distance(x, y), covered = canvas.cover(distance);
        if (covered <= 0) return;
        const Surface surface = surface_at(car, x, y);
        Sample body{b.paint, surface.height, covered, .85f, 0, 1};
        if (surface.kind == Surface::glass)
            body = {glass_colour(surface, x, y), surface.height - .5f, covered};
        else if (surface.kind == Surface::gap)
            body = {rubber, surface.height - .3f, covered};
        // Darkens the rim to 28% of its colour, fading in from 1.1 to .5 pixels inside the
        // outline, whatever material is there.
        body.colour = mix(body.colour, body.colour * .28f, smoothstep(-1.1f, -.5f, distance));  // ink
        // Ordinary "over" compositing. Half cover above a half opaque pixel gives an alpha of .75,
        // with the body supplying two thirds of the colour. Colour and tint are blended; height
        // and the remaining properties come from the body alone.
        const float alpha = covered + s.alpha * (1 - covered);
        if (s.alpha > 0) {
            body.colour = mix(s.colour, body.colour, covered / alpha);
            body.tint = mix(s.tint, body.tint, covered / alpha);
        }
        s = body;
        s.alpha = alpha;
    });
}

// Soft light shapes along paint: they look the same from every side, so they may turn with the car.
void sheen(Canvas& canvas, const Shape& shape, float strength, float soft = .9f) {
    // The bounds are grown by the softness, or the fade outside the shape would be cut off.
    canvas.each(grow(shape, soft).bounds, [&](float x, float y, Sample& s) {
        // Depends on the body being painted already: dull or dark pixels are passed over, which
        // keeps the light on bright paint and off the ink line.
        if (s.gloss < .3f || luminance(s.colour) < .35f) return;
        s.colour = mix(s.colour, white, (1 - smoothstep(-soft, soft, shape.distance(x, y))) * strength);
    });
}

// Places highlights on roof, bonnet and boot from the car's proportions. Here length and width are
// half sizes of the flat roof: the default runs from 4 back to -29, so its middle is -12.5 and its
// half length 16.5.
void paint_reflections(Canvas& canvas, const Car& car, bool on_roof) {
    const Build& b = car.build;
    const float roof_front = b.front_foot - b.front_run, roof_rear = b.rear_foot + b.rear_run;
    const float middle = (roof_front + roof_rear) / 2, length = (roof_front - roof_rear) / 2;
    const float width = car.half_width - b.belt - b.side_run;
    // Skipped where details will cover the roof, and on cabs whose roof is too short to hold a
    // streak.
    if (on_roof && length > 5) {
        // All arguments are fractions of the half roof. lean moves the lower edge towards the
        // tail, so the panes of light lie slanted.
        const auto slanted = [&](float from, float to, float top, float bottom, float lean) {
            return polygon({{middle + length * from, width * top},
                            {middle + length * to, width * top},
                            {middle + length * (to - lean), width * bottom},
                            {middle + length * (from - lean), width * bottom}});
        };
        sheen(canvas, slanted(-.15f, .85f, -.84f, .08f, .35f), .40f);
        sheen(canvas, slanted(-.60f, -.12f, .22f, .82f, .22f), .26f);
    }
    // Short noses, as on vans and lorries, have no bonnet worth lighting. The boot has a similar
    // test further down.
    if (b.front_foot < car.half_length * .7f) {
        const float bonnet = (b.front_foot + car.half_length) / 2;
        for (const float side : {-1.f, 1.f})
            sheen(canvas,
                  capsule({b.front_foot + 4, side * car.half_width * .52f},
                          {bonnet + 6, side * car.half_width * .36f}, 2.2f, 1),
                  .55f);
        sheen(canvas, ellipse(bonnet, 0, (car.half_length - b.front_foot) * .3f, car.half_width * .16f), .22f,
              2);
    }
    if (b.rear_foot > -car.half_length * .85f)
        for (const float side : {-1.f, 1.f})
            sheen(canvas,
                  capsule({b.rear_foot - 3, side * car.half_width * .48f},
                          {-car.half_length * .82f, side * car.half_width * .42f}, 1.7f, .9f),
                  .5f);
}

// Draws the same seam on both flanks, so callers give the points for the positive side.
void gap(Canvas& canvas, Point from, Point to) {
    for (const float side : {-1.f, 1.f})
        canvas.line({from.x, side * from.y}, {to.x, side * to.y}, .42f, .8f, .55f);
}

// Edges of bonnet, boot and doors.
void paint_gaps(Canvas& canvas, const Car& car) {
    const Build& b = car.build;
    const float length = car.half_length, width = car.half_width, belt = width - b.belt;
    // The boot is tested inside the bonnet's condition, so a car with a short nose gets neither
    // seam, however long its tail.
    if (b.front_foot < length * .62f) {
        gap(canvas, {b.front_foot - 2, belt - 1.5f}, {length * .88f, width * .62f});
        canvas.line({length * .89f, -width * .60f}, {length * .89f, width * .60f}, .42f, .7f, .5f);
        if (b.rear_foot > -length * .86f) {
            gap(canvas, {b.rear_foot + 1, belt - 1.5f}, {-length * .88f, width * .70f});
            canvas.line({-length * .89f, -width * .68f}, {-length * .89f, width * .68f}, .42f, .7f, .5f);
        }
    }
    // Runs from the foot of the side windows to one pixel beyond the flank, so the seam reaches
    // the very edge of the body.
    const auto door_edge = [&](float x) { gap(canvas, {x, belt + .2f}, {x, width + 1}); };
    door_edge(b.front_foot - b.front_run * .35f);
    // One long door ends where the roof does, but at most 34 pixels behind the foot of the
    // windscreen. For the sports car the roof ends at -37 + 18 = -19 and the limit is 20 - 34 =
    // -14, so the edge is at -14.
    if (b.pillar == no_pillar) {
        door_edge(std::max(b.rear_foot + b.rear_run, b.front_foot - 34));
    } else {
        door_edge(b.pillar);
        if (b.rear_side_glass < -80) door_edge(b.rear_foot + b.rear_run * .8f);
    }
}

// Where the body keeps its own colours, so do its lamps: glass may be tinted.
float lamp_tint(const Car& car) { return car.build.own_colours ? 1 : 0; }

// The dark surround goes down first, .9 pixels wider than the lens and clipped just inside the
// outline; the lens then sits .6 higher upon it.
void lamp(Canvas& canvas, const Car& car, const Shape& shape, Colour colour) {
    const float height = car.build.deck;
    canvas.put(grow(shape, .9f) & car.outline(-.2f), {rubber, height - 1});
    canvas.put(shape, {colour, height - .4f, 1, .8f, 0, 0, .75f, lamp_tint(car)});
}

void paint_lamps(Canvas& canvas, const Car& car) {
    const float length = car.half_length, width = car.half_width;
    lamp(canvas, car, car.band(length * .70f, length, width * .36f, width * .94f, 7), head_lamp);
    lamp(canvas, car, car.band(-length, -length * .84f, width * .20f, width * .94f, 4.4f), tail_lamp);
    canvas.put(box(length * .94f, 0, 2, width * .28f, 1), {rubber, car.build.deck - 3});
}

// The mirrors share the x of the front door edge in paint_gaps, so a change to the .35 belongs in
// both. Each reaches from 3 pixels inside the flank to 2.6 outside, and must be painted before the
// body that covers its inner end.
void paint_mirrors(Canvas& canvas, const Car& car) {
    const float x = car.build.front_foot - car.build.front_run * .35f, y = car.half_width;
    const float tint = 1;
    for (const float side : {-1.f, 1.f})
        canvas.put(capsule({x, side * (y - 3)}, {x - 2, side * (y + 2.6f)}, 1.7f, 2.4f),
                   {car.build.paint * .8f, 8, 1.6f, 3, .5f, .4f, 0, tint});
}

// ---- what makes each kind known --------------------------------------------------------------------------

using Details = void (*)(Canvas& canvas, const Car& car);

// Like the other details, this uses pixels from the car's centre, fitted by hand to one build. The
// sunroof spans -11 to 1 on a roof running from -29 to 8; changing the build does not move it.
void hatchback(Canvas& canvas, const Car& car) {
    canvas.put(box(-5, 0, 6, 9, 2), {hex(0x26323E), car.build.roof - .5f, 1, .8f, .6f});
    canvas.paint(capsule({-8, -5}, {-3, 5}, 1.2f), hex(0x8FB6C4), {.strength = .5f});
}

void saloon(Canvas& canvas, const Car& car) {
    canvas.put(capsule({-19.5f, -7}, {-22.5f, -7}, .9f), {rubber, car.build.roof + 1});  // aerial
}

void panel_van(Canvas& canvas, const Car& car) {
    for (int i = 0; i < 6; ++i) canvas.emboss(box(-42 + float(i) * 11.5f, 0, .9f, 15, .9f), 1.3f, .9f, -.04f);
    canvas.line({-car.half_length * .95f, 0}, {-car.half_length * .86f, 0});
}

// Two rails along the roof with three bars across, the bars .2 higher and slightly wider than the
// rails so they rest on top.
void estate(Canvas& canvas, const Car& car) {
    const float roof = car.build.roof;
    for (const float side : {-1.f, 1.f})
        canvas.put(capsule({3, side * 12.6f}, {-34, side * 12.6f}, 1), {iron, roof + 1.4f, .9f, 1, .3f});
    for (const float x : {-4.f, -18.f, -31.f})
        canvas.put(box(x, 0, 1.7f, 14, 1), {iron, roof + 1.6f, 1, 1, .3f});
}

void taxi(Canvas& canvas, const Car& car) {
    canvas.put(box(-6, 0, 3.8f, 9.4f, 1.6f), {hex(0xFFF3C0), car.build.roof + 4, 1.5f, 2, .7f, 0, .6f});
    canvas.paint(text("TAXI", -6, 0, 4.4f, .14f, 90), rubber);
    // Two rows of checks along each flank. The spacing is exactly twice the half size of a check
    // in both directions, so skipping every other cell leaves squares that meet at their corners.
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 18; ++i)
            for (int row = 0; row < 2; ++row)
                if ((i + row) % 2 == 0)
                    canvas.paint(box(-33 + float(i) * 3.6f,
                                     side * (car.half_width - 3.9f + float(row) * 1.9f), 1.8f, .95f),
                                 grey(.10f), {.strength = .92f});
}

// A van or lorry with a box behind the cab.
void cargo_box(Canvas& canvas, const Car& car, float front, Colour colour, float tint) {
    // The box reaches from front to one pixel short of the tail. Its height is fixed at 24 rather
    // than taken from the build, so the roofs of these vehicles must be chosen to suit.
    const float rear = -car.half_length + 1, middle = (front + rear) / 2, half = (front - rear) / 2;
    canvas.put(box(middle, 0, half, car.half_width - .8f, 2), {colour, 24, 1.8f, 3, 1, .3f, 0, tint});
    canvas.emboss(box(middle, 0, half - 3, car.half_width - 4, 1.5f), -.9f, .7f, .04f);
    // A dark slot straight ahead of the box, low down, which parts it from the cab.
    canvas.put(box(front + 1.6f, 0, 1.8f, car.half_width - 6, 1), {rubber, 9});
    for (const float side : {-1.f, 1.f}) {
        // The box has just covered most of the tail lamps from paint_lamps, so they are set again
        // on its rear edge, one pixel higher than its top.
        canvas.put(box(rear + 1.4f, side * (car.half_width - 8), 2.4f, 5.6f, .8f),
                   {tail_lamp, 25, 0, 0, .6f, 0, .75f, lamp_tint(car)});
        canvas.line({rear + 1, side * 1.2f}, {rear + 5, side * 1.2f}, .4f, .8f, .4f);
    }
}

void lorry(Canvas& canvas, const Car& car) {
    cargo_box(canvas, car, 26, grey(.76f), 1);
    for (int i = 0; i < 9; ++i) canvas.emboss(box(-58 + float(i) * 9.6f, 0, .8f, 21, .8f), 1.1f, .8f, .12f);
    for (const float side : {-1.f, 1.f})
        canvas.put(capsule({28.6f, side * 20}, {30.6f, side * 20}, 1.8f), {chrome, 22, 1.5f, 2, .4f, .8f});
    canvas.put(box(46, 0, 4, 14, 2), {grey(.66f), 22, 2, 2, .5f, .6f, 0, 1});
}

void delivery_van(Canvas& canvas, const Car& car) {
    cargo_box(canvas, car, 15, grey(.82f), 1);
    for (const float side : {-1.f, 1.f})
        canvas.paint(box(-21, side * 14.5f, 31, 2.3f), grey(.42f), {.strength = .88f});
    canvas.put(box(-21, 0, 8, 8, 1.4f), {grey(.58f), 26, 1, 1.5f, .5f, 0, 0, 1});
    for (int i = 0; i < 4; ++i)
        canvas.line({-27 + float(i) * 4, -6}, {-27 + float(i) * 4, 6}, .6f, .8f, .45f);
}

// The engine is stacked by height, from the bay at 10 through pipes at 12 and block at 15 to the
// intakes at 16. It takes the place of the bonnet, which is why this kind asks for no mirrors and
// no seams.
void hot_rod(Canvas& canvas, const Car& car) {
    canvas.put(box(26, 0, 14, 8, 2), {iron, 10, 1, 2, .5f});
    for (int i = 0; i < 4; ++i)
        for (const float side : {-1.f, 1.f})
            canvas.put(capsule({16 + float(i) * 6, side * 6}, {12.5f + float(i) * 6, side * 13.5f}, 1.5f),
                       {chrome, 12, 1.3f, 2, .35f, .8f});
    canvas.put(box(25, 0, 10.5f, 4.4f, 1.5f), {hex(0xD4D9E0), 15, 1.6f, 2, .5f, .8f});
    for (int i = 0; i < 3; ++i) canvas.put(circle(18 + float(i) * 7, 0, 2.4f), {rubber, 16});
    // The tongues start 12 pixels apart but are 26 long, so neighbours overlap. Clipping to the
    // outline keeps them off the ink, and a tint of 0 keeps their own colour.
    for (int i = 0; i < 3; ++i)  // flames along the flanks
        for (const float side : {-1.f, 1.f}) {
            const float x = 30 - float(i) * 12;
            const Shape flame = polygon({{x + 12, side * (car.half_width - 2)},
                                         {x - 14, side * (car.half_width - 5)},
                                         {x + 6, side * (car.half_width - 7)}},
                                        .6f);
            canvas.paint(flame & car.outline(-1.6f), hex(0xFFB02E), {.strength = .95f, .tint = 0});
        }
}

void sports_car(Canvas& canvas, const Car& car) {
    const float length = car.half_length, deck = car.build.deck;
    canvas.put(box(-length * .83f, 0, 3.2f, car.half_width - 4, 1.6f),
               {grey(.78f), deck + 5, 1.5f, 2, .8f, .6f, 0, 1});
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(31, side * 9, 6, 2, 1, side * -8), {rubber, deck - 1.6f});
        canvas.put(box(-30, side * 15.5f, 5, 1.7f, 1, side * 6), {rubber, deck - 1.5f});
    }
    for (int i = 0; i < 4; ++i)
        canvas.put(box(-24 - float(i) * 3.6f, 0, 1, 9 - float(i) * .6f, .8f), {rubber, deck + 1});
}

// Each stripe is weighted by the tint of the pixel beneath, so parts without tint keep their
// colour. The scoop comes afterwards and therefore lies over the stripes.
void muscle_car(Canvas& canvas, const Car& car) {
    for (const float side : {-1.f, 1.f}) {
        const Shape stripe = box(0, side * 4.6f, car.half_length * .93f, 2.7f);
        canvas.each(stripe.bounds, [&](float x, float y, Sample& s) {
            s.colour = mix(s.colour, grey(.30f), canvas.cover(stripe.distance(x, y)) * saturate(s.tint));
        });
    }
    canvas.put(box(30, 0, 8, 6, 3), {grey(.72f), car.build.deck + 3.4f, 3, 2.6f, .7f, .7f, 0, 1});
    canvas.put(box(36.6f, 0, 1.5f, 4.4f, 1), {rubber, car.build.deck + 1});
}

// width is half the bar. The coloured lamps cover 14% to 94% of it on either side, which leaves
// room for the white one in the middle.
void light_bar(Canvas& canvas, float x, float width, float height) {
    canvas.put(box(x, 0, 3.9f, width, 1.8f), {hex(0x161A22), height, 1, 1, .6f});
    canvas.put(box(x, -width * .54f, 3, width * .40f, 1.5f),
               {hex(0xFF3B34), height + 2, 1.8f, 1.6f, .4f, 0, .85f});
    canvas.put(box(x, width * .54f, 3, width * .40f, 1.5f),
               {hex(0x3A7BFF), height + 2, 1.8f, 1.6f, .4f, 0, .85f});
    canvas.put(box(x, 0, 2.6f, width * .1f, .8f), {hex(0xF2F4F8), height + 1.4f, 1, 1, 0, 0, .4f});
}

void police_car(Canvas& canvas, const Car& car) {
    constexpr Colour navy = hex(0x262E42);
    const auto repaint = [&](const Shape& shape) {  // paint only: glass and lamps keep theirs
        canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
            if (luminance(s.colour) < .25f || s.tint < .5f || s.glow > 0) return;
            // The pixel's brightness relative to plain paint is carried over to the navy, so
            // shading survives the new colour. Where a highlight made it brighter than the paint,
            // the excess is added as grey, since multiplying a dark colour would hardly show it.
            // This needs the reflections painted first.
            const float shade = luminance(s.colour) / luminance(car.build.paint);
            s.colour = mix(s.colour, navy * shade + grey(std::max(0.f, shade - 1) * .8f),
                           canvas.cover(shape.distance(x, y)));
        });
    };
    // Front and rear sections reach slightly past the ends of the car; the tests in repaint decide
    // which pixels really change.
    repaint(box(car.half_length * .69f, 0, car.half_length * .33f, car.half_width));
    repaint(box(-car.half_length * .86f, 0, car.half_length * .17f, car.half_width));
    light_bar(canvas, -3, 15.5f, car.build.roof + 2);
    canvas.paint(text("27", -15.5f, 0, 8.5f, .14f, 90), navy);
    for (const float side : {-1.f, 1.f})
        canvas.paint(box(-6, side * (car.half_width - 3), 16, 1), hex(0x2F62D8));
}

void rivets(Canvas& canvas, float x, float y, float half_width, float half_height, float height) {
    for (const float u : {-1.f, 1.f})
        for (const float v : {-1.f, 1.f})
            canvas.put(circle(x + u * half_width, y + v * half_height, 1.1f),
                       {grey(.5f), height, 1, 1, 0, 0, 0, 1});
}

// Three roof plates centred at -43, -20 and 3, each riveted 2.4 pixels inside its ends and 3
// inside its sides. The round hatch shares the centre of the middle plate and stands higher.
void armoured_van(Canvas& canvas, const Car& car) {
    const float roof = car.build.roof;
    for (int i = 0; i < 3; ++i) {
        const float x = -43 + float(i) * 23;
        canvas.put(box(x, 0, 9.4f, 16, 1.5f), {grey(.72f), roof + 1.6f, 1.2f, 1.4f, .6f, .2f, 0, 1});
        rivets(canvas, x, 0, 7, 13, roof + 2.4f);
    }
    canvas.put(circle(-20, 0, 7.4f), {grey(.62f), roof + 3.5f, 2, 1.5f, .7f, .3f, 0, 1});
    canvas.put(circle(-20, 0, 4.4f), {grey(.46f), roof + 3.7f, 1, 1, .4f, .2f, 0, 1});
    canvas.put(box(car.half_length * .965f, 0, 2.4f, car.half_width * .72f, 1), {iron, 8, 1, 2, .5f, .3f});
    canvas.line({-car.half_length + 1, 0}, {-car.half_length + 8, 0}, .5f, 1, .5f);
    light_bar(canvas, 22, 11, roof + 1);
}

// Built on cargo_box, whose top is at 24, so the light bar at 26 and its lamps at 27.5 stand clear
// of it. The bar straddles the front edge of the box.
void ambulance(Canvas& canvas, const Car& car) {
    constexpr Colour teal = hex(0x1FA894), orange = hex(0xF0562C), siren = hex(0x3A8BFF);
    cargo_box(canvas, car, 16, hex(0xF4F6F2), 1);
    for (const float side : {-1.f, 1.f}) {
        canvas.paint(box(-21, side * (car.half_width - 3.2f), 36, 1.6f), orange);
        canvas.paint(box(-21, side * (car.half_width - 7), 33, 1.1f), teal);
    }
    canvas.paint(circle(-22, 0, 13.5f), teal);
    canvas.paint(box(-22, 0, 9, 3) | box(-22, 0, 3, 9), white);
    canvas.put(box(13, 0, 2.6f, 17, 1.6f), {hex(0x1B2733), 26, 1, 1, .5f});
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(13, side * 10, 2.1f, 5.6f, 1.4f), {siren, 27.5f, 1.6f, 1.5f, .4f, 0, .8f});
        canvas.put(box(-car.half_length + 4, side * 19, 1.6f, 3, 1), {siren, 26, 1, 1, .3f, 0, .7f});
    }
}

// The bed begins at -9, exactly where this build's cabin ends, and is sunk 2 below the deck. The
// gun itself is absent here, being a frame of its own; only its ring is part of the car.
void jeep(Canvas& canvas, const Car& car) {
    const float deck = car.build.deck;
    canvas.put(box(-29, 0, 20, 19, 2), {hex(0x4A5234), deck - 2, 1, 2, .8f});  // open bed
    for (int i = 0; i < 6; ++i)
        canvas.line({-46 + float(i) * 7, -17}, {-46 + float(i) * 7, 17}, .5f, .7f, .3f);
    canvas.put(rim(circle(-15, 0, 11.5f), 2),
               {hex(0x5D6841), car.build.roof + 2, 1.6f, 1.6f, .6f});  // gun ring
    for (const float side : {-1.f, 1.f}) {
        canvas.put(box(-40, side * 20, 8, 3.4f, 1.2f), {hex(0x59633C), deck + 4, 1.4f, 2, .6f});  // cans
        canvas.put(capsule({22, side * 13}, {44, side * 11}, 1.1f), {hex(0x3D4429), deck + 2, 1, 1, .3f});
    }
    canvas.put(star(36, 0, 6, 2.6f, 5, 0), {hex(0xE8E4CE), deck + .6f});
}

// ---- frames ----------------------------------------------------------------------------------------------

struct Kind {
    const char* name;
    Build build;
    Details details;
    // Cleared for kinds whose details put a box, plates or a gun ring where the streaks would lie.
    bool roof_is_free = true;  // for reflections
    // Leaves out mirrors and body seams.
    bool has_engine_bay = false;
};

// Paints one whole car, and the order matters. Mirrors go beneath the body; reflections read the
// finished paint; seams, lamps and details are laid on top, and some details recolour what they
// find. Shading comes last, once all heights are known. The caller then takes its frames from the
// result.
Lit paint_car(const SpriteRow& row, const Kind& kind) {
    Canvas canvas(row);
    const Car car(kind.build, float(row.width), float(row.height));
    if (!kind.has_engine_bay) paint_mirrors(canvas, car);
    paint_body(canvas, car);
    paint_reflections(canvas, car, kind.roof_is_free);
    if (!kind.has_engine_bay) paint_gaps(canvas, car);
    paint_lamps(canvas, car);
    kind.details(canvas, car);
    return shade(canvas, looks::car);
}

// The mask follows the body and leaves the mirrors out.
std::vector<MaskPolygon> hull_of(const Car& car) {
    std::vector<MaskPoint> outline;
    // Stops half a pixel short of each end, because at the very tip half_width_at returns 0.
    const float end = car.half_length - .5f;
    constexpr int steps = 14;
    for (int i = 0; i <= steps; ++i) {
        const float x = mix(-end, end, float(i) / steps);
        outline.push_back({x, -car.half_width_at(x)});
    }
    // Walks back over the first 15 points with y reversed, so the 30 points form one closed ring
    // around the car.
    for (int i = steps; i >= 0; --i)
        outline.push_back({outline[std::size_t(i)].x, -outline[std::size_t(i)].y});
    return {largest_inside(outline)};
}

const std::vector<Kind>& kinds() {
    // Built on first use and then left alone. The recipes keep references to its elements, so the
    // list must outlive them and must not grow or be reordered later.
    static const std::vector<Kind> list = [] {
        std::vector<Kind> k;
        // One build is reused for all kinds and reset to the defaults in between; without the
        // reset, proportions and colours would leak into the next kind.
        Build b;
        b.nose = 2.9f, b.tail = 3.4f, b.front_foot = 21, b.front_run = 13, b.rear_foot = -37, b.rear_run = 8,
        b.roof = 17, b.pillar = -5;
        k.push_back({"oso", b, hatchback});
        b = {};
        // With the pillar at 12 and no side glass behind 11, only the cab windows ahead of the
        // pillar remain and the load space is closed metal. The armoured van uses the same device
        // at 18 and 17.
        b.nose = 3.2f, b.tail = 7, b.front_foot = 41, b.front_run = 13, b.rear_foot = -53, b.rear_run = 3,
        b.roof = 21, b.deck = 10, b.pillar = 12, b.side_run = 3.5f, b.rear_side_glass = 11;
        k.push_back({"vann", b, panel_van});
        b = {};
        b.nose = 5, b.tail = 9, b.front_foot = 60, b.front_run = 8, b.rear_foot = 26, b.rear_run = 3,
        b.roof = 20, b.deck = 11, b.side_run = 3.5f, b.pillar = no_pillar, b.rear_glass = false;
        k.push_back({"lorry", b, lorry, false});
        k.push_back({"adel", {}, saloon});
        b = {};
        b.tail = 4.6f, b.rear_foot = -48, b.rear_run = 7;
        k.push_back({"trav", b, estate});
        k.push_back({"taxi", {}, taxi});
        b = {};
        b.nose = 3.6f, b.tail = 10, b.front_foot = 43, b.front_run = 11, b.rear_foot = 16, b.rear_run = 3,
        b.roof = 20, b.deck = 10, b.pillar = no_pillar, b.rear_glass = false;
        k.push_back({"vus", b, delivery_van, false});
        b = {};
        b.nose = 2.5f, b.tail = 3, b.front_foot = 4, b.front_run = 8, b.rear_foot = -36, b.rear_run = 10,
        b.roof = 15, b.pillar = no_pillar;
        // The first true only repeats the default for the free roof, in order to reach the engine
        // bay flag after it.
        k.push_back({"vengine", b, hot_rod, true, true});
        b = {};
        b.nose = 2.4f, b.tail = 4, b.deck = 8, b.roof = 13, b.front_foot = 20, b.front_run = 18,
        b.rear_foot = -37, b.rear_run = 18, b.belt = 5.5f, b.side_run = 5, b.pillar = no_pillar;
        k.push_back({"lux", b, sports_car});
        b = {};
        b.nose = 4.2f, b.tail = 4.6f, b.front_foot = 12, b.front_run = 12, b.rear_foot = -38, b.rear_run = 15,
        b.roof = 15, b.belt = 5, b.pillar = no_pillar;
        k.push_back({"eraser", b, muscle_car});
        b = {};
        b.own_colours = true, b.paint = hex(0xE9EDF2);
        k.push_back({"popo", b, police_car});
        b = {};
        b.nose = 5, b.tail = 9, b.front_foot = 43, b.front_run = 9, b.rear_foot = -60, b.rear_run = 3,
        b.roof = 22, b.deck = 11, b.pillar = 18, b.side_run = 3, b.rear_glass = false, b.rear_side_glass = 17;
        k.push_back({"enforcer", b, armoured_van, false});
        b = {};
        b.nose = 5, b.tail = 8, b.front_foot = 21, b.front_run = 5, b.rear_foot = -9, b.rear_run = 4,
        b.roof = 15, b.deck = 10, b.pillar = no_pillar, b.rear_glass = false, b.own_colours = true,
        b.paint = hex(0x808B58);
        k.push_back({"mili", b, jeep, false});
        b = {};
        b.nose = 3.4f, b.tail = 10, b.front_foot = 44, b.front_run = 11, b.rear_foot = 18, b.rear_run = 3,
        b.roof = 19, b.pillar = no_pillar, b.rear_glass = false, b.own_colours = true,
        b.paint = hex(0xF2F4F0);
        k.push_back({"ambu", b, ambulance, false});
        return k;
    }();
    return list;
}

// Points to the right like the cars, on a canvas of its own. The barrel goes down first so the
// shield and breech cover its inner end.
void gun_turret(Canvas& canvas) {
    constexpr Colour olive = hex(0x5D6841);
    canvas.put(capsule({4, 0}, {30, 0}, 1.8f), {hex(0x2B3038), 10, 1.6f, 2, .5f, .6f});
    canvas.put(box(30, 0, 2.4f, 2.5f, .8f), {hex(0x3E4654), 10.5f, 1, 1, .4f, .6f});
    canvas.put(polygon({{2, -11}, {9, -8}, {9, 8}, {2, 11}}, 1.4f), {olive * 1.15f, 9, 1.4f, 2, .8f});
    canvas.put(box(-1, 0, 6, 4.4f, 1.4f), {hex(0x3E4654), 12, 1.6f, 2, .6f, .5f});
    canvas.put(box(-1, 6.6f, 3.6f, 2.4f, .6f), {hex(0x707C4A), 11, 1, 1, .5f});
}

}  // namespace

static const Family cars("cars.cpp", [](Recipes& recipes) {
    for (const Kind& kind : kinds()) {
        const std::string name = std::string("car_body_") + kind.name;
        // Decides the frame numbering below: on this sprite every car frame moves up by one.
        const bool armed = name == "car_body_mili";  // its first frame is the gun
        // Holding kind by reference is sound because the list in kinds() is static; armed is a
        // local of the loop and has to be copied.
        recipes.compose(name, [&kind, armed](const SpriteRow& row, int frame) {
            if (armed && frame == 0) {
                Canvas canvas(row);
                gun_turret(canvas);
                return shade(canvas, looks::person).picture;
            }
            // The whole car is painted anew for each frame from the same inputs, so floor pan and
            // body fit together when laid over one another.
            const Lit lit = paint_car(row, kind);
            // For the armed sprite frame 1 becomes case 0, the floor pan, and frame 2 the body.
            // Any number past the burnt wreck gives an old wreck.
            switch (armed ? frame - 1 : frame) {
                case 0:
                    return floor_pan(lit);
                case 1:
                    return body(lit, kind.build.own_colours);
                case 2:
                    return burnt_wreck(lit, row.width);
                default:
                    return old_wreck(row, lit);
            }
        });
        // The frame number is ignored, so all frames of a sprite share the hull of the car, the
        // gun's included.
        recipes.shape(name, [&kind](const SpriteRow& row, int) {
            return hull_of(Car(kind.build, float(row.width), float(row.height)));
        });
    }
});
