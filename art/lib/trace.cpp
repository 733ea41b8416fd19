/*
 * Turns the opaque texels of a picture into a few convex polygons. trace puts a hull round the
 * whole picture, then keeps splitting the piece whose straight cut saves the most hull area, until
 * no cut is worth it or there are enough pieces. largest_inside then reduces each hull to the
 * corners a MaskPolygon can hold; it drops corners but moves none, so a polygon stays within its
 * hull. mask_of adds the bounding box at the end. Points run clockwise on the screen, with y
 * growing downward.
 */
#include "art/lib/trace.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

namespace {

constexpr int most_pieces = 4;
constexpr float worth_a_cut = .05f;  // of the whole shape: smaller hollows stay filled

using Points = std::vector<MaskPoint>;

// Twice the signed area of the triangle a, b, c, above zero for a clockwise turn on the screen: 0,
// 0 to 1, 0 to 1, 1 gives 1.
float cross(MaskPoint a, MaskPoint b, MaskPoint c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

float area(const Points& polygon) {
    float sum = 0;
    for (std::size_t i = 2; i < polygon.size(); ++i) sum += cross(polygon[0], polygon[i - 1], polygon[i]);
    return std::fabs(sum) / 2;
}

// Opaque texels row by row: where each row of the piece begins and ends.
struct Row {
    // right is one past the last opaque texel. Gaps between left and right do not matter to a
    // hull.
    int y, left, right;
};

// The convex hull of a piece, clockwise on the screen. The rows come sorted, so both sides grow from the top.
Points hull(const std::vector<Row>& rows) {
    Points right, left;
    const auto add = [](Points& side, MaskPoint point, float turn) {
        // Takes back corners that the new point leaves on a straight line or bent inward. turn
        // flips the sign for the left side, which bends the other way on its way down.
        while (side.size() > 1 && cross(side[side.size() - 2], side.back(), point) * turn <= 0)
            side.pop_back();
        if (side.empty() || side.back().x != point.x || side.back().y != point.y) side.push_back(point);
    };
    for (const Row& row : rows)
        for (int edge = 0; edge < 2; ++edge) {
            // Upper and lower edge of the row both count, so a single texel yields its four
            // corners and an area of 1 instead of 0.
            add(right, {float(row.right), float(row.y + edge)}, 1);
            add(left, {float(row.left), float(row.y + edge)}, -1);
        }
    right.insert(right.end(), left.rbegin(), left.rend());
    return right;
}

// Drops the corner that matters least until no more than so many are left.
void thin_out(Points& polygon, std::size_t most) {
    while (polygon.size() > most) {
        std::size_t least = 0;
        float least_area = 1e30f;
        for (std::size_t i = 0, n = polygon.size(); i < n; ++i) {
            // What is lost is the triangle with both neighbours. It is worked out anew after each
            // drop, since the neighbours change.
            const float lost = std::fabs(cross(polygon[(i + n - 1) % n], polygon[i], polygon[(i + 1) % n]));
            if (lost < least_area) {
                least_area = lost;
                least = i;
            }
        }
        polygon.erase(polygon.begin() + std::ptrdiff_t(least));
    }
}

struct Rectangle {
    int left, top, right, bottom;
};

// A part of the picture, cut out by a straight line, and the hull round what is opaque there.
struct Piece {
    Rectangle place;
    Points outline;
    float area = 0;
};

Piece piece_in(const Picture& picture, Rectangle place) {
    std::vector<Row> rows;
    for (int y = place.top; y < place.bottom; ++y) {
        // Starts inside out, so a row without opaque texels keeps left >= right and is skipped
        // below.
        Row row{y, place.right, place.left};
        for (int x = place.left; x < place.right; ++x)
            if (picture.at(x, y).alpha >= .5f) {
                row.left = std::min(row.left, x);
                row.right = x + 1;
            }
        if (row.left < row.right) rows.push_back(row);
    }
    Piece piece{place, hull(rows)};
    piece.area = area(piece.outline);
    return piece;
}

struct Cut {
    Piece first, second;
    float gain = 0;
};

Cut best_cut(const Picture& picture, const Piece& piece) {
    Cut best;
    const auto attempt = [&](Rectangle a, Rectangle b) {
        Cut cut{piece_in(picture, a), piece_in(picture, b)};
        cut.gain = piece.area - cut.first.area - cut.second.area;
        // best starts with a gain of 0, so a cut that saves nothing is not taken. That includes
        // one with an empty side: the other side then has the same hull as before.
        if (cut.gain > best.gain) best = std::move(cut);
    };
    const Rectangle& p = piece.place;
    // About 48 places along the longer side: a piece 256 texels long is tried at each fifth texel.
    const int step = std::max(1, std::max(p.right - p.left, p.bottom - p.top) / 48);
    for (int x = p.left + step; x < p.right; x += step)
        attempt({p.left, p.top, x, p.bottom}, {x, p.top, p.right, p.bottom});
    for (int y = p.top + step; y < p.bottom; y += step)
        attempt({p.left, p.top, p.right, y}, {p.left, y, p.right, p.bottom});
    return best;
}

}  // namespace

MaskPolygon largest_inside(std::vector<MaskPoint> outline) {
    constexpr std::size_t most = std::tuple_size_v<decltype(MaskPolygon::corners)>;
    // Bounds the search below, whose loops over first, i and j each grow with the number of
    // corners.
    thin_out(outline, 28);
    const std::size_t n = outline.size();
    Points best = outline;
    if (n > most) {
        // For each first corner: the most area that so many further corners can hold, up to each last one.
        float best_area = -1;
        for (std::size_t first = 0; first + most <= n; ++first) {
            // held[k][i] is twice the largest area of a polygon from first to i with k further
            // corners, or -1 if there is none; before[k][i] is the corner ahead of i in it.
            std::array<std::vector<float>, most> held;
            std::array<std::vector<std::size_t>, most> before;
            held[0].assign(n, -1);
            held[0][first] = 0;
            for (std::size_t k = 1; k < most; ++k) {
                held[k].assign(n, -1);
                before[k].assign(n, 0);
                for (std::size_t i = first + k; i < n; ++i)
                    for (std::size_t j = first + k - 1; j < i; ++j) {
                        if (held[k - 1][j] < 0) continue;
                        const float sum =
                            held[k - 1][j] + std::fabs(cross(outline[first], outline[j], outline[i]));
                        if (sum > held[k][i]) held[k][i] = sum, before[k][i] = j;
                    }
            }
            const auto last = std::max_element(held[most - 1].begin(), held[most - 1].end());
            if (*last <= best_area) continue;
            best_area = *last;
            best.assign(most, {});
            std::size_t at = std::size_t(last - held[most - 1].begin());
            // Walks back from the last corner to the first, so the corners come out in the order
            // of the outline.
            for (std::size_t k = most; k-- > 0;) {
                best[k] = outline[at];
                if (k > 0) at = before[k][at];
            }
        }
    }
    MaskPolygon polygon{int(best.size())};
    std::copy(best.begin(), best.end(), polygon.corners.begin());
    return polygon;
}

std::vector<MaskPolygon> trace(const Picture& picture) {
    std::vector<Piece> pieces{piece_in(picture, {0, 0, picture.width, picture.height})};
    const float whole = pieces[0].area;
    if (whole == 0) return {};
    while (pieces.size() < most_pieces) {
        Cut best;
        std::size_t cut_piece = 0;
        for (std::size_t i = 0; i < pieces.size(); ++i) {
            Cut cut = best_cut(picture, pieces[i]);
            if (cut.gain <= best.gain) continue;
            best = std::move(cut);
            cut_piece = i;
        }
        // Measured against the whole shape, not the piece: with a hull of 10000 texels a cut must
        // save at least 500.
        if (best.gain < whole * worth_a_cut) break;
        pieces[cut_piece] = std::move(best.first);
        pieces.push_back(std::move(best.second));
    }

    std::vector<MaskPolygon> polygons;
    for (Piece& piece : pieces) polygons.push_back(largest_inside(std::move(piece.outline)));
    return polygons;
}

MaskShape mask_of(std::vector<MaskPolygon> polygons) {
    if (polygons.empty()) return {};
    // The box starts inside out, so the first corner sets all four edges.
    MaskShape mask{MaskShape::Kind::polygons, 1e9f, 1e9f, -1e9f, -1e9f, std::move(polygons)};
    for (const MaskPolygon& polygon : mask.polygons)
        for (int i = 0; i < polygon.corner_count; ++i) {
            const MaskPoint& corner = polygon.corners[std::size_t(i)];
            mask.left = std::min(mask.left, corner.x);
            mask.top = std::min(mask.top, corner.y);
            mask.right = std::max(mask.right, corner.x);
            mask.bottom = std::max(mask.bottom, corner.y);
        }
    return mask;
}
