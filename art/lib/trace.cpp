#include "art/lib/trace.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int most_pieces = 4;
constexpr float worth_a_cut = .05f;  // of the whole shape: smaller hollows stay filled

using Points = std::vector<MaskPoint>;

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
    int y, left, right;
};

// The convex hull of a piece, clockwise on the screen. The rows come sorted, so both sides grow from the top.
Points hull(const std::vector<Row>& rows) {
    Points right, left;
    const auto add = [](Points& side, MaskPoint point, float turn) {
        while (side.size() > 1 && cross(side[side.size() - 2], side.back(), point) * turn <= 0)
            side.pop_back();
        if (side.empty() || side.back().x != point.x || side.back().y != point.y) side.push_back(point);
    };
    for (const Row& row : rows)
        for (int edge = 0; edge < 2; ++edge) {
            add(right, {float(row.right), float(row.y + edge)}, 1);
            add(left, {float(row.left), float(row.y + edge)}, -1);
        }
    right.insert(right.end(), left.rbegin(), left.rend());
    return right;
}

// Drops the corner that matters least until the polygon is small enough.
void simplify(Points& polygon, std::size_t most) {
    while (polygon.size() > most) {
        std::size_t least = 0;
        float least_area = 1e30f;
        for (std::size_t i = 0; i < polygon.size(); ++i) {
            const std::size_t n = polygon.size();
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
        if (cut.gain > best.gain) best = std::move(cut);
    };
    const Rectangle& p = piece.place;
    const int step = std::max(1, std::max(p.right - p.left, p.bottom - p.top) / 48);
    for (int x = p.left + step; x < p.right; x += step)
        attempt({p.left, p.top, x, p.bottom}, {x, p.top, p.right, p.bottom});
    for (int y = p.top + step; y < p.bottom; y += step)
        attempt({p.left, p.top, p.right, y}, {p.left, y, p.right, p.bottom});
    return best;
}

}  // namespace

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
        if (best.gain < whole * worth_a_cut) break;
        pieces[cut_piece] = std::move(best.first);
        pieces.push_back(std::move(best.second));
    }

    std::vector<MaskPolygon> polygons;
    for (Piece& piece : pieces) {
        simplify(piece.outline, MaskPolygon{}.corners.size());
        MaskPolygon polygon{int(piece.outline.size())};
        std::copy(piece.outline.begin(), piece.outline.end(), polygon.corners.begin());
        polygons.push_back(polygon);
    }
    return polygons;
}
