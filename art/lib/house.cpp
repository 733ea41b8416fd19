/*
 * Draws houses seen from above out of the corner lists in a Plan: storeys, roofs and what stands
 * on them. put_storey lays the walls inwards from the outline, so that the distance from the edge
 * becomes the height on the wall, and asks front, corner or open_floor for the colour. The things
 * in on_roof go onto the canvas after the roof covering, which would otherwise hide them.
 * paint_house ties all this to the frames of a sprite and gives the sprite its mask.
 */
#include "art/lib/house.h"

#include "art/lib/noise.h"

namespace {

struct Side {
    // Along and inward have length 1, so a dot product with them gives pixels.
    Point from, along, inward;
    float length;
    bool square;  // its corners are right angles
};

// A point in front of one side: so far along it from its left end, so high above its foot.
struct OnSide {
    float along, up;
    const Side* side;
    // Index in the list of sides; it makes the random values of one side differ from those of the
    // next.
    int number;
};

// A side is kept whole if at least one of three points, one pixel in front of it, lies outside the
// house. A side that another part hides in the middle therefore still counts if one end is free.
std::vector<Side> outer_sides(const Plan& plan) {
    const Shape whole = plan.shape();
    std::vector<Side> sides;
    for (const std::vector<Point>& part : plan.parts)
        for (std::size_t i = 0; i < part.size(); ++i) {
            const Point a = part[i], b = part[(i + 1) % part.size()];
            const float length = std::hypot(b.x - a.x, b.y - a.y);
            // Inward is a quarter turn from along, which points into the house only if corners go
            // clockwise on the screen. For a top edge running right, along is 1, 0 and inward is
            // 0, 1, downwards. Two corners in a row must differ, as the length divides.
            const Point along{(b.x - a.x) / length, (b.y - a.y) / length}, inward{-along.y, along.x};
            // Inside the house there are no fronts.
            bool outside = false;
            for (const float share : {.04f, .5f, .96f}) {
                const float x = mix(a.x, b.x, share) - inward.x, y = mix(a.y, b.y, share) - inward.y;
                outside = outside || whole.distance(x, y) > 0;
            }
            const Point c = part[(i + 2) % part.size()];
            // Measures how far the next side runs on in this direction: 0 for a plain block, the
            // length of the cut for one with cut corners. It looks at the corner at the far end.
            const bool square = std::fabs((c.x - b.x) * along.x + (c.y - b.y) * along.y) < 1;
            if (outside) sides.push_back({a, along, inward, length, square});
        }
    return sides;
}

bool in_bar(float at, float middle, float half_width) { return std::fabs(at - middle) < half_width; }

constexpr Colour lamp_light{1, .97f, .84f};

// Bay, side and seed choose the value, not the point, so a pane has one tone throughout. With lit
// at 4, values below .25 light it; with 0 no pane is lit.
Colour pane(const Facade& f, int bay, int side, float across, float up) {
    if (f.lit > 0 && random_at(bay + 60, side * 7, f.seed) < 1 / float(f.lit)) return lamp_light;
    float value = f.glass * (.85f + .35f * random_at(bay, side, f.seed + 3));
    const float mirrored = across + up * .45f;  // the sky in it
    // The bright band slants: at 6 px up it runs from .9 to 3.5 px right of the middle, at 12 px
    // up from -1.8 to .8.
    if (mirrored > 3.6f && mirrored < 6.2f) value += .13f;
    return grey(value);
}

// Windows lie from 4 to 13 px above the floor.
constexpr float sill = 4.4f, lintel = 13.2f;

// Colour of one point on a wall. The slab and the bare ends are settled first; the rest is split
// into equal bays, and the style decides within a bay.
Colour front(const Facade& f, const OnSide& at) {
    // At a right angle the strips of both sides overlap in a square as wide as a storey is high,
    // so the bays begin behind it.
    const float end = at.side->square ? storey_height : 12, free = at.side->length - 2 * end;
    if (at.up < f.slab) return f.paint * std::min(.88f, f.wall * 1.3f);
    if (free < 8 || at.along < end || at.along > end + free) return f.paint * f.wall;
    // Bays are stretched to fill the wall: 100 px free with a bay of 22 gives 5 bays of 20. A
    // window 10 wide then shrinks to about 9.1.
    const int bays = std::max(1, int(std::lround(free / f.bay)));
    const float bay = free / float(bays), from_first = at.along - end;
    // The clamp keeps the last point, where the division gives exactly bays, in the last bay.
    const int number = std::clamp(int(std::floor(from_first / bay)), 0, bays - 1);
    const float across = from_first - (float(number) + .5f) * bay, half = f.window / 2 * bay / f.bay;
    const Colour wall = f.paint * (f.wall * (at.up > 14.6f ? .78f : 1));
    const bool high = at.up > sill && at.up < lintel;
    switch (f.style) {
        case Facade::Style::windows:
            if (!high || std::fabs(across) > half) return wall;
            if (std::fabs(across) > half - .8f || at.up < sill + .8f) return wall * .62f;
            return pane(f, number, at.number, across, at.up);
        case Facade::Style::shutters: {
            // With doors the opening starts just above the slab instead of at the sill.
            const float from = f.doors ? f.slab + .4f : sill, away = std::fabs(across);
            if (at.up < from || at.up > lintel || away > half + 4.2f) return wall;
            if (away > half + .7f)  // two leaves
                return f.trim * (std::fabs(std::remainder(at.up, 2.2f)) < .5f ? .50f : .74f);
            if (away > half - .7f || at.up < from + .8f || at.up > lintel - .8f) return f.paint * .92f;
            // A bar down the middle, and for doors another across at 6.6 px.
            if (away < .6f || (f.doors && in_bar(at.up, 6.6f, .5f))) return f.paint * .86f;
            return pane(f, number, at.number, across, at.up);
        }
        case Facade::Style::ribbon:
            if (!high) return wall;
            // Both neighbours give .9 px, so the post between two bays is 1.8 px wide.
            if (std::fabs(across) > bay / 2 - .9f) return wall * .8f;
            return pane(f, number, at.number, across, at.up);
        case Facade::Style::balconies: {
            const bool balcony = number % 2 == 0;
            // Comes before the glass because the balcony hangs in front of it. Even bays have one;
            // between floor and rail there are bars 1.6 px wide every 3.4 px.
            if (balcony && std::fabs(across) < bay / 2 - .6f && at.up < 7.2f) {
                if (at.up > 5.8f || at.up < 3.4f) return grey(.86f);  // rail and floor
                return std::fabs(std::remainder(across, 3.4f)) < .8f ? grey(.80f) : grey(.20f);
            }
            if (at.up < sill && !balcony) return wall;
            if (at.up > lintel || std::fabs(across) > half) return wall;
            return pane(f, number, at.number, across, at.up);
        }
        case Facade::Style::curtain: {
            if (std::fabs(across) > bay / 2 - .7f || at.up > 15) return f.paint * (f.wall * .9f);
            if (in_bar(at.up, 6, .6f)) return f.paint * (f.wall * .62f);
            // Below the rail at 6 px the panel has one lighter tone, above it the usual panes.
            return at.up < 6 ? grey(f.glass * 1.5f) : pane(f, number, at.number, across, at.up);
        }
        case Facade::Style::shop: {
            // Bays 1, 4, 7 and so on are doors, so a shop with a single bay has none.
            const bool door = number % 3 == 1;
            // The awning counts from the first bay, not within each, so its 4 px stripes run on
            // across the posts.
            if (at.up > 12.6f) return in_bar(std::remainder(from_first, 8), 0, 2) ? grey(.95f) : grey(.45f);
            if (std::fabs(across) > bay / 2 - 1.8f) return wall;
            if (door) return std::fabs(across) < .7f ? grey(.6f) : grey(.16f);
            if (at.up < 4) return wall * .7f;
            // Any lit above 0 lights all the shop windows, while pane lights a share of them.
            return std::fabs(across) < .6f ? wall * .8f : f.lit > 0 ? lamp_light : grey(f.glass);
        }
        case Facade::Style::panels:
            if (std::fabs(across) > bay / 2 - .8f || in_bar(at.up, 9, .5f)) return wall * .55f;
            return wall * (.94f + .12f * random_at(number, at.number, f.seed));
        case Facade::Style::ribs:
            // Counts along the whole side rather than in bays: 2 px dark in every 4.
            return wall * (in_bar(std::remainder(at.along, 4), 0, 1) ? .70f : 1.06f);
        case Facade::Style::boards:
            return f.paint * (f.wall * (std::fmod(at.up, 5.34f) < 1 ? .72f : 1));
    }
    return wall;
}

// Where two sides meet, both of them show the same square: it must look the same from either.
Colour corner(const Facade& f, float up, float other, bool square) {
    // Ribs seen from one side would run across those of the other, so the corner gets one even
    // tone.
    const float wall = f.wall * (f.style == Facade::Style::ribs ? .92f : 1);
    // Swapping up and other changes nothing here or below, which is what keeps both views alike.
    if (std::min(up, other) < f.slab) return f.paint * std::min(.88f, wall * 1.3f);
    const bool windows = square && f.style != Facade::Style::panels && f.style != Facade::Style::ribs &&
                         f.style != Facade::Style::boards && f.style != Facade::Style::shutters;
    const auto within = [](float at, float by) { return at > sill + by && at < lintel - by; };
    // The glass starts .7 px inside sill and lintel and the ring left over is its frame: with
    // other at 8, up 4.8 is frame and up 5.2 is glass.
    if (windows && within(up, .7f) && within(other, .7f)) return grey(f.glass);
    return f.paint * (windows && within(up, 0) && within(other, 0) ? wall * .62f : wall);
}

// Floor slabs and partition walls, seen only while a storey lies open.
Colour open_floor(float x, float y, const Facade& f) {
    // Walls 2.8 px thick, every 46 px from x = -9 and every 52 px from y = 5, fixed to the
    // sprite's origin and not to the plan.
    const bool partition =
        std::fabs(std::remainder(x + 9, 46)) < 1.4f || std::fabs(std::remainder(y - 5, 52)) < 1.4f;
    return grey(partition ? .40f : .25f + .03f * fractal_noise(x * .08f, y * .08f, f.seed));
}

}  // namespace

// Corners go clockwise from the upper left, as outer_sides needs. A cut has to stay below half the
// shorter side, or corners would meet or cross.
Plan Plan::block(float left, float top, float right, float bottom, float cut) {
    if (cut <= 0) return {{{{left, top}, {right, top}, {right, bottom}, {left, bottom}}}};
    return {{{{left + cut, top},
              {right - cut, top},
              {right, top + cut},
              {right, bottom - cut},
              {right - cut, bottom},
              {left + cut, bottom},
              {left, bottom - cut},
              {left, top + cut}}}};
}

// An eight-sided plan. The half step turns flat sides to the top, bottom, left and right; radius
// reaches the corners, so with 50 those sides lie about 46.2 from the middle.
Plan Plan::round(float radius) {
    Plan plan{{{}}};
    for (int i = 0; i < 8; ++i) {
        const float angle = (float(i) + .5f) * pi / 4;
        plan.parts[0].push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return plan;
}

// Joins the parts without merging them; shape() makes one outline of them later.
Plan operator+(Plan a, const Plan& b) {
    a.parts.insert(a.parts.end(), b.parts.begin(), b.parts.end());
    return a;
}

// Needs at least one part, since the first is read unasked.
Shape Plan::shape() const {
    Shape whole = polygon(parts[0]);
    for (std::size_t i = 1; i < parts.size(); ++i) whole = whole | polygon(parts[i]);
    return whole;
}

// Corners are written by index, not appended, so a part may have no more than MaskPolygon holds.
// Blocks and rounds have 8 at most.
std::vector<MaskPolygon> Plan::mask() const {
    std::vector<MaskPolygon> polygons;
    for (const std::vector<Point>& part : parts) {
        MaskPolygon& polygon = polygons.emplace_back();
        for (const Point& corner : part)
            polygon.corners[std::size_t(polygon.corner_count++)] = {corner.x, corner.y};
    }
    return polygons;
}

void put_storey(Canvas& canvas, const Plan& plan, const Facade& facade) {
    const Shape whole = plan.shape();
    const std::vector<Side> sides = outer_sides(plan);
    // Gives the samples their coverage first; the formula below reads alpha and changes colour and
    // glow.
    canvas.put(whole, {grey(.25f), 1});
    canvas.each(whole.bounds, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        OnSide first{}, second{};
        int found = 0;
        for (std::size_t i = 0; i < sides.size(); ++i) {
            const Side& side = sides[i];
            const float dx = x - side.from.x, dy = y - side.from.y;
            // Samples up to a pixel outside the line still belong to the wall, at height 0, so the
            // softened edge gets wall colour too.
            const float up = std::max(0.f, dx * side.inward.x + dy * side.inward.y);
            const float along = dx * side.along.x + dy * side.along.y;
            if (dx * side.inward.x + dy * side.inward.y < -1 || up >= storey_height || along < -1 ||
                along > side.length + 1)
                continue;
            (found++ ? second : first) = {along, up, &side, int(i)};
        }
        s.glow = 1;  // the game lights walls
        s.colour = found == 0   ? open_floor(x, y, facade)
                   : found == 1 ? front(facade, first)
                                : corner(facade, first.up, second.up, first.side->square);
    });
}

void put_flat_roof(Canvas& canvas, const Plan& plan, const FlatRoof& roof) {
    // The roof reaches beyond the walls by over, and the floor ends a parapet's width inside that
    // edge.
    const Shape edge = grow(plan.shape(), roof.over), floor = grow(edge, -roof.parapet);
    canvas.put(edge, {mix(roof.paint, white, .4f) * .95f, roof_height + 6, 1.6f, 2.4f, .9f});
    // Put over the edge and 6 lower, so that just the ring of the parapet is left standing.
    canvas.put(floor, {roof.paint * roof.value, roof_height, 0, 0, 1.1f});
    canvas.each(floor.bounds, [&](float x, float y, Sample& s) {
        const float depth = -floor.distance(x, y);
        // Leaves the dark line along the parapet as it is.
        if (depth <= 1.2f) return;
        const float n = fractal_noise(x * .035f, y * .035f, roof.seed, 3);
        // Three flat tones instead of a gradient: lighter above .57, darker below .43, plain
        // between.
        float value = 1 + (n > .57f ? .05f : n < .43f ? -.06f : 0);
        value *= mix(.84f, 1, smoothstep(1, 9, depth));  // the parapet keeps light off
        if (roof.cover == FlatRoof::Cover::gravel)
            value *= .95f + .1f * random_at(int(x * 1.4f), int(y * 1.4f), 5);
        // Distance to the nearest joint. Sheets use the lines across, slabs use both directions.
        const float x_line = std::fabs(std::remainder(x + .01f, roof.sheet)),
                    y_line = std::fabs(std::remainder(y + .01f, roof.sheet));
        if (roof.cover == FlatRoof::Cover::sheets && y_line < .6f) value *= .80f;
        if (roof.cover == FlatRoof::Cover::slabs && std::min(x_line, y_line) < .6f) value *= .84f;
        s.colour = s.colour * value;
    });
}

// Builds the slopes from the distance to the eaves: rows of tiles are counted inwards from there,
// and the roof rises with that distance.
void put_tile_roof(Canvas& canvas, const Plan& plan, const TileRoof& roof) {
    const Shape edge = grow(plan.shape(), roof.over);
    canvas.put(edge, {grey(.8f), roof_height, 0, 0, 1});
    canvas.each(edge.bounds, [&](float x, float y, Sample& s) {
        const float depth = -edge.distance(x, y);
        if (s.alpha <= 0 || depth < 0) return;
        constexpr float step = .7f;
        // Distance changes by 1.4 over these two steps on an even slope.
        const float slope_x = edge.distance(x + step, y) - edge.distance(x - step, y);
        const float slope_y = edge.distance(x, y + step) - edge.distance(x, y - step);
        const bool side = std::fabs(slope_x) > std::fabs(slope_y);  // it falls to the left or right
        // On a ridge the distances on both sides cancel out, and below .84 it counts as one. At
        // the hip of a square corner both slopes are about equal in size, which the second test
        // finds.
        const bool ridge = std::hypot(slope_x, slope_y) < step * 1.2f ||
                           std::fabs(std::fabs(slope_x) - std::fabs(slope_y)) < .35f;
        const int row = int(depth / roof.row);
        const float in_row = depth - float(row) * roof.row;
        // Odd rows move by half a tile. The 700 keeps the sum above 0 for plans of ordinary size,
        // since fmod and int would mirror the pattern below it.
        const float along = (side ? y : x) + (row % 2 ? roof.tile / 2 : 0) + 700;
        const float in_tile = std::fmod(along, roof.tile);
        float value = (side ? .98f : .82f) *
                      (1 + .13f * (random_at(row, int(along / roof.tile), roof.seed + side) - .5f));
        if (in_row < .9f) value *= .66f;
        if (in_tile < .8f) value *= .82f;
        // Sets the value afresh, so the gutter shows no tiles; the ridge caps on the next line do
        // the same.
        if (depth < 2.2f) value = .95f;
        if (ridge && depth > 3) value = .97f;
        // Height gains within a row and falls back by .16 times the row at the next, so the tiles
        // catch the light as steps.
        s.height = roof_height + depth * roof.steep + in_row * .16f;
        s.colour = roof.paint * (value * (depth < 1 ? .35f : 1));
    });
}

// The plan is copied into the recipe, as it is read when the recipe runs, after the caller's may
// be gone.
void stand_on(Recipes& recipes, const std::string& sprite, const Plan& plan) {
    recipes.shape(sprite, [plan](const SpriteRow&, int) { return plan.mask(); });
}

void paint_house(Recipes& recipes, const std::string& sprite, const House& house) {
    // Frame 0 is a storey, 1 the ground floor, 2 the roof, and later ones the eaves. The roof
    // leaves at once and gets no covered area.
    recipes.paint(sprite, looks::roof, [house](Canvas& canvas, int frame) {
        if (frame == 2) return house.roof(canvas, house.plan);
        put_storey(canvas, house.plan, frame == 0 ? house.storey : frame == 1 ? house.ground : house.eaves);
        // Sides without a wall are clear, but must not be cut off: the game would show what lies beside them
        // on the page.
        if (house.covered.parts.empty()) return;
        // Fills the rectangle round the covered parts, with max so that walls already drawn stay
        // solid.
        canvas.each(house.covered.shape().bounds,
                    [](float, float, Sample& s) { s.alpha = std::max(s.alpha, .01f); });
    });
    // The covered area counts for the mask although it has no walls.
    stand_on(recipes, sprite, house.plan + house.covered);
}

namespace on_roof {

constexpr float top = roof_height;

void air_unit(Canvas& canvas, float x, float y, float size, float degrees) {
    // Shapes are drawn about 0, 0 and then placed. Size scales the outlines; bevels, ink and
    // heights stay the same.
    const auto part = [&](const Shape& shape) { return placed(shape, x, y, degrees, size); };
    canvas.put(part(box(0, 0, 13, 9, 1.6f)), {grey(.90f), top + 9, 1.4f, 2, 1});
    // Lies 1 lower than the casing, so the fan looks sunk into it; blades and hub follow from
    // below to above.
    canvas.put(part(circle(-4, 0, 6.6f)), {grey(.24f), top + 8, .8f, 1});
    for (int i = 0; i < 4; ++i) {
        const float angle = float(i) * pi / 2 + .5f;
        canvas.put(part(capsule({-4, 0}, {-4 + 4.6f * std::cos(angle), 4.6f * std::sin(angle)}, 1, 1.8f)),
                   {grey(.66f), top + 8.5f, .8f, .8f});
    }
    canvas.put(part(circle(-4, 0, 1.6f)), {grey(.97f), top + 9.4f, 1, 1});
    for (int i = 0; i < 3; ++i) canvas.paint(part(box(7.6f, -4.2f + float(i) * 4.2f, 3, 1)), grey(.40f));
}

void hatch(Canvas& canvas, float x, float y, float half_width, float half_height) {
    canvas.put(box(x, y, half_width, half_height, 1.6f), {grey(.80f), top + 6, 1.4f, 2, 1.1f});
    // The lid is 2 higher and 3.4 px smaller all round, so both half sizes must be larger than
    // that.
    canvas.put(box(x, y, half_width - 3.4f, half_height - 3.4f, 1), {grey(.96f), top + 8, 1.4f, 1.6f, .7f});
}

void stairs(Canvas& canvas, float x, float y, float half_width, float half_height) {
    canvas.put(box(x, y, half_width, half_height, 1.4f), {grey(.94f), top + 18, 1.6f, 2.6f, 1.1f});
    // Slightly lower than the box beneath, which leaves a raised rim 3 px wide.
    canvas.put(box(x, y, half_width - 3, half_height - 3, .8f), {grey(.76f), top + 16.6f, 0, 0, .8f});
    canvas.put(box(x + half_width + 1.6f, y, 2, 5.4f, .6f), {grey(.24f), top + 5, .6f, .6f, .5f});
}

void skylight(Canvas& canvas, float x, float y, float half_width, float half_height, int panes) {
    canvas.put(box(x, y, half_width + 2, half_height + 2, 1.4f), {grey(.94f), top + 6, 1.4f, 2, 1});
    // Panes share the width: half_width 20 with 4 panes gives 10 each, with middles at -15, -5, 5
    // and 15 from x. The .8 px taken off each side leaves bars of 1.6 px.
    const float each = half_width * 2 / float(panes);
    for (int i = 0; i < panes; ++i) {
        const float middle = x - half_width + (float(i) + .5f) * each;
        canvas.put(box(middle, y, each / 2 - .8f, half_height, .6f), {grey(.20f), top + 5, 0, 0, .4f, .5f});
        canvas.paint(polygon({{middle - each * .34f, y + half_height * .55f},
                              {middle - each * .04f, y + half_height * .9f},
                              {middle + each * .36f, y - half_height * .5f},
                              {middle + each * .10f, y - half_height * .9f}}),
                     grey(.42f));
    }
}

void solar(Canvas& canvas, float x, float y, int across, int down) {
    for (int i = 0; i < across; ++i)
        for (int j = 0; j < down; ++j) {
            // The field is centred on x, y: three across stand at -13, 0 and 13, two at -6.5 and
            // 6.5. Panels 11.6 by 15.6 leave gaps of 1.4 px.
            const float u = x + (float(i) - float(across - 1) / 2) * 13,
                        v = y + (float(j) - float(down - 1) / 2) * 17;
            canvas.put(box(u, v, 5.8f, 7.8f, .8f), {grey(.88f), top + 6, .8f, 1.2f, .6f});
            canvas.put(box(u, v, 4.6f, 6.6f), {grey(.17f), top + 6.2f, 0, 0, 0, .6f});
            canvas.paint(box(u, v, 4.6f, .45f) | box(u, v, .45f, 6.6f), grey(.36f));
        }
}

void pipe(Canvas& canvas, const std::vector<Point>& points, float radius) {
    // A bevel as wide as the radius rounds the pipe right up to its middle.
    canvas.put(stroke(points, radius), {grey(.90f), top + 4, radius, radius * 1.3f, .7f});
}

void vent(Canvas& canvas, float x, float y, float radius) {
    canvas.put(circle(x, y, radius), {grey(.92f), top + 7, 1.2f, 2, .9f});
    canvas.put(circle(x, y, radius * .55f), {grey(.16f), top + 6});
}

void water_tank(Canvas& canvas, float x, float y, float radius) {
    canvas.put(circle(x, y, radius), {grey(.86f), top + 22, 2, 3.4f, 1.1f});
    // Visits a square, so the distance test keeps the cone round and spares the tank's rim.
    canvas.each({x - radius, y - radius, x + radius, y + radius}, [&](float u, float v, Sample& s) {
        const float from_middle = std::hypot(u - x, v - y), angle = std::atan2(v - y, u - x) + 7;
        if (from_middle > radius - 2.4f) return;
        // With radius 20 the cone starts at about top + 24.3, just above the rim, and rises to top
        // + 34.
        s.height = top + 34 - from_middle * .55f;
        // Twelve seams. Multiplying the angle by the distance turns it into pixels, so they stay
        // 1.1 px wide instead of spreading outwards.
        const bool seam = std::fabs(std::remainder(angle, pi / 6)) * from_middle < .55f;
        s.colour = grey((.95f - .012f * from_middle) * (seam ? .66f : 1));
    });
    // The cap covers the middle, where the seams run together.
    canvas.put(circle(x, y, radius * .16f), {grey(.98f), top + 37, 1.6f, 2, .7f});
}

void garden(Canvas& canvas, float x, float y, float half_width, float half_height, int seed, float light) {
    canvas.put(box(x, y, half_width, half_height, 1.6f), {grey(.92f), top + 5, 1.4f, 2, 1});
    canvas.put(box(x, y, half_width - 3, half_height - 3, 1), {grey(.26f), top + 3, 0, 0, .6f});
    // Its own source from the seed, so planting here does not disturb other random draws.
    Random random(seed);
    // Grows with the area: half sizes 40 and 20 give 114 bushes.
    const int count = int(half_width * half_height / 7);
    for (int i = 0; i < count; ++i) {
        const float radius = random(2.4f, 4.4f);
        // The radius is taken off the range, so a bush stays on the soil and off the border.
        canvas.put(circle(x + random(-1, 1) * (half_width - 3 - radius),
                          y + random(-1, 1) * (half_height - 3 - radius), radius),
                   {Colour{.66f, .78f, .52f} * (light * random(.8f, 1.15f)), top + 5 + random(0, 3), radius,
                    radius, .6f});
    }
}

void chimney(Canvas& canvas, float x, float y, float half_width, float half_height) {
    // These heights stand as they are, without top added to them.
    canvas.put(box(x, y, half_width, half_height, .8f), {grey(.72f), 44, 1, 2, 1.2f});
    canvas.put(box(x, y, half_width - 3, half_height - 3), {grey(.10f), 38});
}

void landing_pad(Canvas& canvas, float x, float y, float radius) {
    canvas.put(circle(x, y, radius), {grey(.60f), top + 3, 1.4f, 2, 1.2f});
    canvas.paint(rim(circle(x, y, radius - 5), 1.4f), grey(1));
    canvas.paint(text("H", x, y, radius * .8f, .11f), grey(1));
    for (int i = 0; i < 8; ++i) {
        // The half step keeps the eight lamps clear of the axes; they sit on the very edge, half
        // outside the pad.
        const float angle = (float(i) + .5f) * pi / 4;
        canvas.put(circle(x + radius * std::cos(angle), y + radius * std::sin(angle), 2),
                   {grey(1), top + 5, 1, 1, .6f});
    }
}

}  // namespace on_roof
