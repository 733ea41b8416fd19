/*
 * Builds distance functions, each with a bounding box worked out separately, so a change to one
 * has to be carried over to the other. The basic shapes compute a distance directly; star passes
 * its corners to polygon, and text turns pen strokes into segments measured by nearest(). The
 * combining functions copy the distance functions of their arguments into a new lambda, so a
 * result outlives its arguments, and calls nest deeper with each step. Turned shapes turn the
 * queried point back instead of the edge.
 */
#include "art/lib/shape.h"

namespace {

// Starts from an inside-out box that the first point replaces. Without points it stays that way,
// left greater than right.
Bounds hull(const std::vector<Point>& points, float border) {
    Bounds b{1e9f, 1e9f, -1e9f, -1e9f};
    for (const Point& p : points)
        b = {std::min(b.left, p.x), std::min(b.top, p.y), std::max(b.right, p.x), std::max(b.bottom, p.y)};
    return {b.left - border, b.top - border, b.right + border, b.bottom + border};
}

Bounds around(const Bounds& a, const Bounds& b) {
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
            std::max(a.bottom, b.bottom)};
}

// How far along the line from a to b the nearest point lies, 0 to 1, and how far away it is.
struct Nearest {
    float along, distance;
};

Nearest nearest(float x, float y, Point a, Point b) {
    const float px = x - a.x, py = y - a.y, dx = b.x - a.x, dy = b.y - a.y;
    // The tiny addend matters when a and b are the same point, as in a dot: along becomes 0 and
    // the distance is measured to a.
    const float along = saturate((px * dx + py * dy) / (dx * dx + dy * dy + 1e-9f));
    return {along, std::hypot(px - dx * along, py - dy * along)};
}

// Worked out once and copied into the lambdas, which turn a point back with (dx cosine + dy sine,
// dy cosine - dx sine).
struct Turn {
    float cosine, sine;
    explicit Turn(float degrees) : cosine(std::cos(degrees * pi / 180)), sine(std::sin(degrees * pi / 180)) {}
};

// Letters as pen strokes on a grid of 4 x 6: two digits for each point, '|' lifts the pen.
const char* strokes_of(char letter) {
    // Indexed by letter - 'A', so the 26 entries must stay in alphabetical order; the digits below
    // follow the same rule from '0'. In each point x comes first, then y, counted downwards: "13
    // 33" is a level line at half height.
    static constexpr const char* capitals[] = {"06 03 20 43 46|04 44",
                                               "00 06 36 45 44 33 03|33 42 41 30 00",
                                               "41 30 10 01 05 16 36 45",
                                               "00 06 26 45 41 20 00",
                                               "40 00 06 46|03 33",
                                               "40 00 06|03 33",
                                               "41 30 10 01 05 16 36 45 43 23",
                                               "00 06|40 46|03 43",
                                               "20 26|10 30|16 36",
                                               "40 45 36 16 05",
                                               "00 06|40 03 46",
                                               "00 06 46",
                                               "06 00 23 40 46",
                                               "06 00 46 40",
                                               "10 30 41 45 36 16 05 01 10",
                                               "06 00 30 41 42 33 03",
                                               "10 30 41 45 36 16 05 01 10|34 46",
                                               "06 00 30 41 42 33 03|23 46",
                                               "41 30 10 01 02 13 33 44 45 36 16 05",
                                               "00 40|20 26",
                                               "00 05 16 36 45 40",
                                               "00 26 40",
                                               "00 16 22 36 40",
                                               "00 46|40 06",
                                               "00 23 40|23 26",
                                               "00 40 06 46"};
    static constexpr const char* digits[] = {"10 30 41 45 36 16 05 01 10|41 05",
                                             "11 20 26|16 36",
                                             "01 10 30 41 42 06 46",
                                             "00 40 22 33 44 45 36 16 05",
                                             "36 30 04 44",
                                             "40 00 02 32 43 45 36 06",
                                             "30 10 01 05 16 36 45 43 32 02",
                                             "00 40 16",
                                             "10 30 41 42 33 13 04 05 16 36 45 44 33|13 02 01 10",
                                             "16 36 45 41 30 10 01 03 14 44"};
    if (letter >= 'A' && letter <= 'Z') return capitals[letter - 'A'];
    if (letter >= '0' && letter <= '9') return digits[letter - '0'];
    switch (letter) {
        case '-':
            return "13 33";
        case '+':
            return "03 43|21 25";
        case '.':
            return "26 26";
        case '!':
            return "20 24|26 26";
        case '?':
            return "01 10 30 41 42 23 24|26 26";
        case '$':
            return "41 10 01 12 33 45 36 05|20 26";
        default:
            return "";
    }
}

}  // namespace

Shape circle(float x, float y, float radius) {
    return {{x - radius, y - radius, x + radius, y + radius},
            [=](float u, float v) { return std::sqrt((u - x) * (u - x) + (v - y) * (v - y)) - radius; }};
}

Shape ellipse(float x, float y, float radius_x, float radius_y, float degrees) {
    const Turn turn(degrees);
    // The greater radius in both directions covers the ellipse at every angle, though loosely.
    const float reach = std::max(radius_x, radius_y);
    return {{x - reach, y - reach, x + reach, y + reach}, [=](float px, float py) {
                const float dx = px - x, dy = py - y;
                const float u = dx * turn.cosine + dy * turn.sine, v = dy * turn.cosine - dx * turn.sine;
                // inside is 1 on the edge; inside / slope converts its difference from 1 into
                // pixels, as an estimate that is exact for equal radii. Radii 10 and 5 at the
                // point (12, 0) give 1.2 * .2 / .12 = 2. At the centre slope is 0, hence the
                // separate answer.
                const float inside = std::hypot(u / radius_x, v / radius_y);
                const float slope = std::hypot(u / (radius_x * radius_x), v / (radius_y * radius_y));
                return slope < 1e-6f ? -std::min(radius_x, radius_y) : inside * (inside - 1) / slope;
            }};
}

Shape box(float x, float y, float half_width, float half_height, float corner, float degrees) {
    corner = std::min(corner, std::min(half_width, half_height));
    const Turn turn(degrees);
    const float reach_x = std::fabs(half_width * turn.cosine) + std::fabs(half_height * turn.sine);
    const float reach_y = std::fabs(half_width * turn.sine) + std::fabs(half_height * turn.cosine);
    return {{x - reach_x, y - reach_y, x + reach_x, y + reach_y}, [=](float px, float py) {
                const float dx = px - x, dy = py - y;
                // fabs folds the four quarters into one. u and v are measured from an inner box
                // smaller by corner, and taking corner off at the end rounds the edge. Half sizes
                // 10 and 5 with corner 2 at the point (13, 0) give u = 5, v = -3 and a distance of
                // 5 - 2 = 3.
                const float u = std::fabs(dx * turn.cosine + dy * turn.sine) - half_width + corner;
                const float v = std::fabs(dy * turn.cosine - dx * turn.sine) - half_height + corner;
                const float outside =
                    std::sqrt(std::max(u, 0.f) * std::max(u, 0.f) + std::max(v, 0.f) * std::max(v, 0.f));
                return outside + std::min(std::max(u, v), 0.f) - corner;
            }};
}

Shape capsule(Point from, Point to, float radius, float end_radius) {
    return {hull({from, to}, std::max(radius, end_radius)), [=](float x, float y) {
                const Nearest n = nearest(x, y, from, to);
                // The radius changes evenly along the line: from 4 to 2 it is 3 halfway.
                return n.distance - mix(radius, end_radius, n.along);
            }};
}

Shape stroke(std::vector<Point> points, float radius) {
    // Must be taken before the lambda moves the points away.
    const Bounds bounds = hull(points, radius);
    return {bounds, [points = std::move(points), radius](float x, float y) {
                float least = 1e9f;
                // Pairs each point with the one before it. Fewer than two points give no segment,
                // so the distance stays near 1e9 and nothing lies inside.
                for (std::size_t i = 1; i < points.size(); ++i)
                    least = std::min(least, nearest(x, y, points[i - 1], points[i]).distance);
                return least - radius;
            }};
}

// The nearest side gives the distance, and counting the sides that a ray to the right crosses
// gives the sign: odd means inside. The corners may run either way round. Rounding moves the whole
// edge outwards, so it also enlarges the shape.
Shape polygon(std::vector<Point> corners, float rounding) {
    const Bounds bounds = hull(corners, rounding);
    return {bounds, [corners = std::move(corners), rounding](float x, float y) {
                float least = 1e9f;
                bool inside = false;
                // j trails i and begins at the last corner, which closes the outline.
                for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
                    const Point a = corners[i], b = corners[j];
                    least = std::min(least, nearest(x, y, a, b).distance);
                    // Treating the two ends alike, with one strict comparison, keeps the count
                    // right when the ray meets a corner. Level sides fail the first test, so the
                    // division by b.y - a.y is not reached with 0.
                    if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x)
                        inside = !inside;
                }
                return (inside ? -least : least) - rounding;
            }};
}

Shape star(float x, float y, float outer, float inner, int points, float degrees, float rounding) {
    std::vector<Point> corners;
    for (int i = 0; i < 2 * points; ++i) {
        // The outer radius comes first, so degrees gives the direction of the first tip: 0 is
        // right, -90 up. Five points make ten corners 36 degrees apart.
        const float angle = degrees * pi / 180 + float(i) * pi / float(points), r = i % 2 ? inner : outer;
        corners.push_back({x + r * std::cos(angle), y + r * std::sin(angle)});
    }
    return polygon(std::move(corners), rounding);
}

Shape text(const std::string& letters, float x, float y, float height, float weight, float degrees) {
    // A letter is 4 units wide with a gap of 1.6, and the gap after the last one is taken off. At
    // height 60 a unit is 10, so two letters are 2 * 56 - 16 = 96 wide.
    const float unit = height / 6, step = 5.6f * unit;
    const float width = float(letters.size()) * step - 1.6f * unit, radius = height * weight;
    std::vector<std::pair<Point, Point>> lines;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        bool drawing = false;
        Point last;
        for (const char* pen = strokes_of(letters[i]); *pen;) {
            if (*pen == ' ' || *pen == '|') {
                // Both signs are skipped, but after '|' the next point begins a new line instead
                // of being joined to the last.
                if (*pen++ == '|') drawing = false;
                continue;
            }
            const Point next{float(pen[0] - '0') * unit + float(i) * step - width / 2,
                             float(pen[1] - '0') * unit - height / 2};
            if (drawing) lines.emplace_back(last, next);
            last = next;
            drawing = true;
            pen += 2;
        }
    }
    const Shape flat{{-width / 2 - radius, -height / 2 - radius, width / 2 + radius, height / 2 + radius},
                     [lines = std::move(lines), radius](float px, float py) {
                         float least = 1e9f;
                         for (const auto& [a, b] : lines)
                             least = std::min(least, nearest(px, py, a, b).distance);
                         return least - radius;
                     }};
    return placed(flat, x, y, degrees);
}

Shape operator|(const Shape& a, const Shape& b) {
    return {around(a.bounds, b.bounds),
            [f = a.distance, g = b.distance](float x, float y) { return std::min(f(x, y), g(x, y)); }};
}

Shape operator&(const Shape& a, const Shape& b) {
    // Shapes that lie apart give inside-out bounds, left greater than right or top greater than
    // bottom.
    return {{std::max(a.bounds.left, b.bounds.left), std::max(a.bounds.top, b.bounds.top),
             std::min(a.bounds.right, b.bounds.right), std::min(a.bounds.bottom, b.bounds.bottom)},
            [f = a.distance, g = b.distance](float x, float y) { return std::max(f(x, y), g(x, y)); }};
}

// Negating b's distance turns b inside out. Cutting cannot enlarge a, so the bounds of a still
// hold.
Shape operator-(const Shape& a, const Shape& b) {
    return {a.bounds,
            [f = a.distance, g = b.distance](float x, float y) { return std::max(f(x, y), -g(x, y)); }};
}

Shape melt(const Shape& a, const Shape& b, float width) {
    return {around(a.bounds, b.bounds), [f = a.distance, g = b.distance, width](float x, float y) {
                const float p = f(x, y), q = g(x, y);
                // near is 1 where both edges are equally far and 0 once the distances differ by
                // width, so the fill fades out smoothly. At width 8 with p = q = 1 the result is 1
                // - 8 / 4 = -1: a point outside both shapes now lies inside. width is a divisor
                // and must be above 0.
                const float near = std::max(width - std::fabs(p - q), 0.f) / width;
                return std::min(p, q) - near * near * width / 4;
            }};
}

Shape grow(const Shape& shape, float by) {
    const Bounds& b = shape.bounds;
    return {{b.left - by, b.top - by, b.right + by, b.bottom + by},
            [f = shape.distance, by](float x, float y) { return f(x, y) - by; }};
}

Shape rim(const Shape& shape, float half_width) {
    Shape line = grow(shape, half_width);
    // The grown bounds are kept and the distance replaced. With half_width 2, an old distance of
    // -1 gives -1, inside the line; -3 gives 1, outside it.
    line.distance = [f = shape.distance, half_width](float x, float y) {
        return std::fabs(f(x, y)) - half_width;
    };
    return line;
}

Shape mirrored(const Shape& shape) {
    const Bounds& b = shape.bounds;
    const float reach = std::max(std::fabs(b.top), std::fabs(b.bottom));
    return {{b.left, -reach, b.right, reach},
            [f = shape.distance](float x, float y) { return std::min(f(x, y), f(x, -y)); }};
}

Shape placed(const Shape& shape, float x, float y, float degrees, float scale) {
    const Turn turn(degrees);
    std::vector<Point> corners;
    // The turned corners are boxed afresh, so bounds swell with repeated turns: a square of side
    // 10 turned by 45 degrees and back ends with a box of side 20.
    for (const float u : {shape.bounds.left * scale, shape.bounds.right * scale})
        for (const float v : {shape.bounds.top * scale, shape.bounds.bottom * scale})
            corners.push_back({u * turn.cosine - v * turn.sine + x, u * turn.sine + v * turn.cosine + y});
    return {hull(corners, 0), [f = shape.distance, turn, x, y, scale](float px, float py) {
                const float dx = px - x, dy = py - y;
                // Undoes the move, the turn and the scaling, then returns to world pixels by
                // multiplying. scale must be above 0; a negative one would swap inside and
                // outside.
                return f((dx * turn.cosine + dy * turn.sine) / scale,
                         (dy * turn.cosine - dx * turn.sine) / scale) *
                       scale;
            }};
}

Shape stretched(const Shape& shape, float along_x, float along_y) {
    const Bounds& b = shape.bounds;
    return {{b.left * along_x, b.top * along_y, b.right * along_x, b.bottom * along_y},
            [f = shape.distance, along_x, along_y, smaller = std::min(along_x, along_y)](float x, float y) {
                // The edge stays exact, but distances no longer stretch alike in both directions.
                // The smaller factor avoids overstating them: with 2 and 1, a point 4 pixels
                // beyond the right edge reports 2. Both factors must be above 0.
                return f(x / along_x, y / along_y) * smaller;
            }};
}
