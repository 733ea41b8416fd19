/*
 * Decides whether masks, points, lines, circles and boxes overlap, mostly by a cheap test of
 * bounding boxes first and an exact one after it. TurnedMask::turn() works out sine, cosine and
 * bounding box once, and the tests rely on them. Points and lines are carried back into the
 * unturned mask; circles and boxes that need more go to a MaskOutline, whose corners are already
 * turned. There, convex parts are apart when an edge of one has the whole other part on its outer
 * side. This needs corners that run clockwise on the screen.
 */
#include "engine/mask.h"

#include <algorithm>

#include "engine/sprite_data.h"

namespace {

// Moving points a hair right and down makes every edge half-open: a point on a left or upper edge falls
// inside, one on a right or lower edge outside, whatever the angle. The two steps differ so that no edge of
// 45 degrees runs along them.
constexpr Vec2 hair{tolerance, 0.7 * tolerance};

constexpr Vec2 as_vec(MaskPoint point) { return {point.x, point.y}; }
constexpr double dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

// Points away from a part whose corners run clockwise on the screen.
constexpr Vec2 outward(Vec2 from, Vec2 to) { return {to.y - from.y, from.x - to.x}; }

// The nearest point of the line is found by projection and held between its ends. For p (5, 3) and
// a line from (0, 0) to (4, 0), `along` is 20 / 16, cut to 1, so the distance is taken from (4,
// 0): 1 + 9 = 10. A line of no length counts as a point, which also avoids dividing by 0.
double squared_distance(Vec2 p, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const double length = dot(way, way);
    const double along = length > 0 ? clamp(dot(p - from, way) / length, 0, 1) : 0;
    const Vec2 off = from + way * along - p;
    return dot(off, off);
}

// Does the test hold for each edge of the polygon?
template <class Test>
bool all_edges(const MaskPolygon& polygon, Test test) {
    // Without this a polygon with no corners would pass each test and seem to cover everything.
    if (polygon.corner_count < 3) return false;
    // Starting at the last corner brings in the edge that closes the polygon.
    Vec2 from = as_vec(polygon.corners[polygon.corner_count - 1]);
    for (int i = 0; i < polygon.corner_count; ++i) {
        const Vec2 to = as_vec(polygon.corners[i]);
        if (!test(from, outward(from, to))) return false;
        from = to;
    }
    return true;
}

}  // namespace

bool box_meets_circle(const Rect& box, Vec2 centre, double radius) {
    if (box_covers(box, centre)) return true;
    // How far the centre lies outside the box along each axis, 0 where it is level with the box.
    const double right = std::max({0.0, box.left - centre.x, centre.x - box.right});
    const double down = std::max({0.0, box.top - centre.y, centre.y - box.bottom});
    // The radius is compared first because a negative difference would turn positive when squared.
    return radius > tolerance && right * right + down * down < (radius - tolerance) * (radius - tolerance);
}

// Two convex shapes are apart if all of one lies beyond an edge of the other; a line's edges are its two
// sides.
bool box_meets_line(const Rect& box, Vec2 from, Vec2 to) {
    // A line without length has no sides to test. This comes before the shift by `hair`, since
    // box_covers() does its own.
    if (from == to) return box_covers(box, from);
    from = from + hair;
    to = to + hair;
    if (std::max(from.x, to.x) <= box.left || std::min(from.x, to.x) >= box.right) return false;
    if (std::max(from.y, to.y) <= box.top || std::min(from.y, to.y) >= box.bottom) return false;
    const Vec2 side = outward(from, to);
    const Vec2 centre{(box.left + box.right) / 2 - from.x, (box.top + box.bottom) / 2 - from.y};
    // Half the box as seen along `side`. Both numbers are scaled by the length of `side`, so it
    // needs no normalising. Leaving out the hair, a box from 0 to 10 and a line from (6, -8) to
    // (18, 4) give side (12, -12), distance 168 and reach 120: apart, although their bounding
    // boxes overlap.
    const double reach =
        (box.right - box.left) / 2 * std::abs(side.x) + (box.bottom - box.top) / 2 * std::abs(side.y);
    return std::abs(dot(centre, side)) < reach;
}

void TurnedMask::turn(const MaskShape* new_shape, double new_xscale, double new_yscale, double new_angle) {
    // Cleared first, so that an empty mask keeps a box of zeros, which covers no point.
    edges = {};
    box_shaped = false;
    // A scale of 0 must count as empty because unturned() divides by both scales.
    solid = new_shape && new_shape->kind != MaskShape::Kind::none && new_xscale != 0 && new_yscale != 0 &&
            std::isfinite(new_xscale) && std::isfinite(new_yscale) && std::isfinite(new_angle);
    // An angle that is not finite leaves sine and cosine as they were. It is still stored below,
    // so the next finite angle differs from it and they are worked out anew.
    if (new_angle != angle && std::isfinite(new_angle)) {
        cosine = dcos(new_angle);
        sine = dsin(new_angle);
        // Quarter turns are exact, or walls that touch would overlap.
        if (std::abs(cosine) < 1e-9) cosine = 0, sine = std::copysign(1, sine);
        if (std::abs(sine) < 1e-9) sine = 0, cosine = std::copysign(1, cosine);
    }
    // Stored even if the mask is empty, so that set() knows the same arguments again.
    shape = new_shape;
    xscale = new_xscale;
    yscale = new_yscale;
    angle = new_angle;
    if (!solid) return;

    if (shape->kind == MaskShape::Kind::polygons) {
        // Inside out at first, so the first corner sets all four sides. With no corner at all left
        // stays greater than right, and the mask ends up empty.
        Rect around{INFINITY, INFINITY, -INFINITY, -INFINITY};
        for (const MaskPolygon& polygon : shape->polygons)
            for (int i = 0; i < polygon.corner_count; ++i) {
                const Vec2 p = turned(as_vec(polygon.corners[i]));
                around = {std::min(around.left, p.x), std::min(around.top, p.y), std::max(around.right, p.x),
                          std::max(around.bottom, p.y)};
            }
        solid = around.left < around.right;
        if (solid) edges = around;
        return;
    }
    if (shape->kind == MaskShape::Kind::box) {
        // Only under quarter turns is the box still upright. Then `edges` is the exact shape and
        // the tests can stop there. The comparison with 0 relies on the rounding to exact quarter
        // turns above.
        box_shaped = cosine == 0 || sine == 0;
        edges = around({shape->left, shape->top, shape->right, shape->bottom});
        return;
    }
    // The extent of a turned ellipse. Radius 10 with scales 2 and 1 gives width 20 and height 10;
    // at 90 degrees the reach is 10 across and 20 down.
    const double width = shape->radius() * xscale, height = shape->radius() * yscale;
    const Vec2 reach{point_distance(0, 0, width * cosine, height * sine),
                     point_distance(0, 0, width * sine, height * cosine)};
    const Vec2 middle = turned(as_vec(shape->centre()));
    edges = {middle.x - reach.x, middle.y - reach.y, middle.x + reach.x, middle.y + reach.y};
}

// Turns the centre and adds the half sizes as absolute values, so mirroring cannot swap the sides.
// A part from (0, 0) to (10, 4) at scale 1 and 90 degrees has its centre at (2, -5) and a reach of
// (2, 5), which gives left 0, top -10, right 4, bottom 0.
Rect TurnedMask::around(const Rect& own) const {
    const double width = (own.right - own.left) / 2 * xscale, height = (own.bottom - own.top) / 2 * yscale;
    const Vec2 reach{std::abs(width * cosine) + std::abs(height * sine),
                     std::abs(width * sine) + std::abs(height * cosine)};
    const Vec2 middle = turned({(own.left + own.right) / 2, (own.top + own.bottom) / 2});
    return {middle.x - reach.x, middle.y - reach.y, middle.x + reach.x, middle.y + reach.y};
}

// Points and lines are brought into the unscaled, unturned mask, where a stretched circle is still a circle.
bool TurnedMask::covers(Vec2 point) const {
    // Also turns away empty masks, before the shape is followed or a scale divides.
    if (!box_covers(edges, point)) return false;
    if (box_shaped) return true;
    // The hair is added before turning back, so that left and upper mean those of the screen, not
    // of the sprite.
    const Vec2 own = unturned(point + hair);
    if (shape->kind == MaskShape::Kind::circle)
        return point_distance(own, as_vec(shape->centre())) < shape->radius();
    return std::ranges::any_of(shape->polygons, [&](const MaskPolygon& polygon) {
        return all_edges(polygon, [&](Vec2 corner, Vec2 normal) { return dot(own - corner, normal) < 0; });
    });
}

bool TurnedMask::meets_line(Vec2 from, Vec2 to) const {
    if (!solid || !box_meets_line(edges, from, to)) return false;
    if (box_shaped) return true;
    // Without length `side` would be zero, and no corner could lie to either side of it.
    if (from == to) return covers(from);
    const Vec2 start = unturned(from + hair), end = unturned(to + hair);
    if (shape->kind == MaskShape::Kind::circle)
        return squared_distance(as_vec(shape->centre()), start, end) < shape->radius() * shape->radius();
    const Vec2 side = outward(start, end);
    // A polygon is missed if both ends lie beyond one of its edges or all its corners lie on one
    // side of the line. all_edges() passes every corner as the start of an edge, so `left` and
    // `right` are complete only once it has returned true. A corner exactly on the line counts for
    // neither.
    return std::ranges::any_of(shape->polygons, [&](const MaskPolygon& polygon) {
        bool left = false, right = false;  // are there corners on either side?
        return all_edges(polygon,
                         [&](Vec2 corner, Vec2 normal) {
                             const double off = dot(corner - start, side);
                             left = left || off < 0;
                             right = right || off > 0;
                             return dot(start - corner, normal) < 0 || dot(end - corner, normal) < 0;
                         }) &&
               left && right;
    });
}

bool TurnedMask::meets_circle(Vec2 centre, double radius) const {
    if (!solid || !box_meets_circle(edges, centre, radius)) return false;
    // The outline is built only if the centre is not covered, as that is the dearer test. A circle
    // no larger than the tolerance is treated as a point.
    return box_shaped || covers(centre) ||
           (radius > tolerance && MaskOutline(*this).meets_circle(centre, radius));
}

bool TurnedMask::meets_box(const Rect& box) const {
    if (!solid || !boxes_overlap(edges, box)) return false;
    // Both outlines are measured from the mask's origin, hence no offset.
    return box_shaped || MaskOutline(*this).overlaps(MaskOutline(box), {});
}

MaskOutline::MaskOutline(const Rect& box) : parts(1) {
    part_begin[0] = 0;
    part_begin[1] = 4;
    corners[0] = {box.left, box.top};
    corners[1] = {box.right, box.top};
    corners[2] = {box.right, box.bottom};
    corners[3] = {box.left, box.bottom};
}

MaskOutline::MaskOutline(const TurnedMask& mask) {
    part_begin[0] = 0;
    // With `parts` at 0 the loops of the tests find nothing to meet.
    if (mask.empty()) return;
    const MaskShape& shape = *mask.shape;
    // A mirrored part would run counter-clockwise, so its corners are taken from the end.
    const bool mirrored = mask.xscale * mask.yscale < 0;
    int filled = 0;
    if (shape.kind == MaskShape::Kind::circle) {
        const Vec2 centre = as_vec(shape.centre());
        // Scales of equal size keep the circle round. `middle` shares its memory with `corners`,
        // so this case returns before a corner is written, and the tests ask for `round` first.
        if (std::abs(mask.xscale) == std::abs(mask.yscale)) {
            round = true;
            radius = shape.radius() * std::abs(mask.xscale);
            middle = mask.turned(centre);
            return;
        }
        // A stretched circle: as many corners as there is room for, half of the error outside, half inside.
        constexpr double step = 360.0 / most_corners;
        // For a radius of 100 the corners lie at about 100.24 and the middles of the edges at
        // about 99.76.
        const double reach = shape.radius() * 2 / (1 + dcos(step / 2));
        // Directions grow counter-clockwise on the screen, so clockwise corners need falling
        // angles, unless mirroring reverses them.
        for (int i = 0; i < most_corners; ++i)
            corners[filled++] = mask.turned(centre + polar(reach, (mirrored ? i : -i) * step));
        part_begin[++parts] = filled;
        return;
    }
    for (const MaskPolygon& polygon : shape.polygons) {
        // Parts beyond the fourth are left out, which keeps `part_begin` within its bounds.
        if (polygon.corner_count < 3 || parts == most_parts) continue;
        for (int i = 0; i < polygon.corner_count; ++i)
            corners[filled++] =
                mask.turned(as_vec(polygon.corners[mirrored ? polygon.corner_count - 1 - i : i]));
        // The end of one part is the beginning of the next: parts of 4 and 3 corners give 0, 4, 7.
        part_begin[++parts] = filled;
    }
}

// Is there an edge of the part that has the whole other part, moved by `offset`, on its outer side?
bool MaskOutline::beyond_an_edge(Part part, Part other, Vec2 offset) {
    const Vec2* from = part.end - 1;
    for (const Vec2* to = part.begin; to != part.end; from = to++) {
        const Vec2 normal = outward(*from, *to);
        // Moving the edge back by `offset` saves moving each corner of the other part. The
        // tolerance is scaled like the normal, which is not of length 1. For two boxes from 0 to
        // 32 at offset (32, 0), the right edge gives a limit just below 0 and the other's corners
        // give 0 or more: they touch, but are apart.
        const double edge =
            dot(*from - offset, normal) - tolerance * (std::abs(normal.x) + std::abs(normal.y));
        if (std::all_of(other.begin, other.end, [&](Vec2 corner) { return dot(corner, normal) >= edge; }))
            return true;
    }
    return false;
}

bool MaskOutline::overlaps(const MaskOutline& other, Vec2 offset) const {
    // The circle is brought into the coordinates of the outline that tests it; with the roles
    // swapped the offset changes its sign.
    if (other.round) return meets_circle(other.middle + offset, other.radius);
    if (round) return other.meets_circle(middle - offset, radius);
    // One pair of parts that meet is enough. Each pair is tried both ways, since the edge that
    // parts them may belong to either.
    for (int i = 0; i < parts; ++i)
        for (int j = 0; j < other.parts; ++j)
            if (!beyond_an_edge(part(i), other.part(j), offset) &&
                !beyond_an_edge(other.part(j), part(i), Vec2{} - offset))
                return true;
    return false;
}

bool MaskOutline::meets_circle(Vec2 centre, double other_radius) const {
    const double reach = other_radius - tolerance;
    if (round) return point_distance(centre, middle) < radius + reach;
    for (int i = 0; i < parts; ++i) {
        const auto [begin, end] = part(i);
        const Vec2* from = end - 1;
        // Being inside every edge matters for a circle deep within a large part, too far from its
        // edges for the distance test.
        bool inside = true;
        for (const Vec2* to = begin; to != end; from = to++) {
            inside = inside && dot(centre - *from, outward(*from, *to)) < 0;
            // A negative reach would become positive when squared, so it is ruled out first.
            if (reach > 0 && squared_distance(centre, *from, *to) < reach * reach) return true;
        }
        if (inside) return true;
    }
    return false;
}
