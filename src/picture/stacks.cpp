// Things that stand upright are stacks of slices, each further away from the middle of the picture than the
// one below. Between the slices of solid ones there are walls.
#include <algorithm>
#include <cmath>

#include "engine/sprite_data.h"
#include "picture/pass.h"
#include "sprites/effects.h"

namespace {

// Where the slices of one thing lie. Height 0 is the ground.
class Lean {
public:
    Lean(const Layered& self, int first) : self_(self), first_(first), foot_(self.position()) {
        const Vec2 shake{self.xshake, self.yshake};
        step_ = lean(self, self.layerDisM);
        if (self.shakesWhole)
            foot_ = foot_ + shake;
        else
            step_ = step_ + shake * point_distance({}, step_);
    }
    Vec2 at(int height) const { return foot_ + step_ * height; }
    const Slice& slice_at(int height) const {
        return self_.slices[static_cast<std::size_t>(std::clamp(height - first_, 0, top() - first_))];
    }
    int top() const { return first_ + static_cast<int>(self_.slices.size()) - 1; }
    double step() const { return point_distance({}, step_); }
    // Of a long barrier: what is higher is nearer to the eye, so only then do its pieces join at their tops.
    double growth(int height) const { return 1 + self_.layerDisM / frame.zoom * height; }

private:
    const Layered& self_;
    int first_;
    Vec2 foot_, step_;
};

// ---- Walls

// Calls `side` with the two ends of each edge of a frame's shape, clockwise, and whether there is an equal
// edge right opposite.
template <class Side>
void for_each_side(const MaskShape& shape, Side side) {
    if (shape.kind == MaskShape::Kind::circle) {
        constexpr int sides = 12;
        const MaskPoint middle = shape.centre();
        const double radius = shape.radius();
        const auto corner = [&](int i) {
            return Vec2{middle.x + radius * dcos(i * 360.0 / sides),
                        middle.y + radius * dsin(i * 360.0 / sides)};
        };
        for (int i = 0; i < sides; ++i) side(corner(i), corner(i + 1), true);
    }
    for (const MaskPolygon& polygon : shape.polygons) {
        const auto corner = [&](int n) {
            const MaskPoint& p = polygon.corners[static_cast<std::size_t>(n % polygon.corner_count)];
            return Vec2{p.x, p.y};
        };
        const bool even = point_distance(corner(0), corner(polygon.corner_count / 2) * -1) < 0.1;
        for (int i = 0; i < polygon.corner_count; ++i) side(corner(i), corner(i + 1), even);
    }
}

Vec2 turned(Vec2 v, const Matrix& by) { return {by.xx * v.x + by.xy * v.y, by.yx * v.x + by.yy * v.y}; }

Color shaded(Color colour, double share) { return merge_colour(c_black, colour, share); }

}  // namespace

DrawRecord slice_record(const Layered& self, int slice, int height, double alpha) {
    const Slice& s = self.slices[static_cast<std::size_t>(slice)];
    const Vec2 at = Lean(self, 0).at(height);
    return {s.spr, s.ind, at.x, at.y, s.xs, s.ys, s.ang, s.col, self.image_alpha * alpha};
}

void keep_roof(std::vector<DrawRecord>& roofs, const Layered& self, int first) {
    const int top = static_cast<int>(self.slices.size()) - 1;
    if (top >= 0 && self.topLayers > 0) roofs.push_back(slice_record(self, top, first + top));
}

namespace {

enum class Sides { all, ends, fronts };

void draw_sides(const Layered& self, int first, double alpha, Sides which) {
    if (self.slices.empty()) return;
    const Lean lean(self, first);
    const double opacity = self.image_alpha * alpha;

    // From far away, or seen from right above, several storeys share a wall: nobody could tell them apart.
    const double smallest = 1.5 * frame.zoom;
    const int storeys = static_cast<int>(clamp(smallest / std::max(lean.step(), 0.01), 1, 1000));
    for (int low = 0; low < lean.top(); low += storeys) {
        const int high = std::min(low + storeys, lean.top());
        const Slice &below = lean.slice_at(low), &above = lean.slice_at(high);
        const Slice& painted = lean.slice_at(std::min(low + first, lean.top() - 1));
        const Vec2 foot = lean.at(low), head = lean.at(high);
        // Storeys of one house may lie in any quarter turn; only what is left of that twists its walls.
        const double twist = std::remainder(above.ang - below.ang, 90.0);
        const double wide = which == Sides::all ? 1 : lean.growth(low),
                     wider = which == Sides::all ? 1 : lean.growth(high);
        const Matrix lower = matrix_build(0, 0, below.ang, below.xs * wide, below.ys * wide),
                     upper = matrix_build(0, 0, below.ang + twist, above.xs * wider, above.ys * wider);
        const SpriteInfo& info = sprite_info(painted.spr);
        const double depth = std::min({16.0, info.width / 2.0, info.height / 2.0});
        const unsigned look = depth < 16 || low == 0 ? 0 : static_cast<unsigned>(low) * 2654435761u >> 30;
        for_each_side(sprite_frame(info, painted.ind).mask, [&](Vec2 from, Vec2 to, bool even) {
            const Vec2 a = foot + turned(from, lower), b = foot + turned(to, lower);
            const Vec2 outward{b.y - a.y, a.x - b.x}, up = head + turned(from, upper) - a;
            const double length = point_distance(a, b);
            if (outward.x * up.x + outward.y * up.y >= 0 || length < 0.5) return;  // faces away
            const bool end = point_distance(from, to) < 0.5 * std::max(info.width, info.height);
            if (which != Sides::all && end != (which == Sides::ends)) return;

            // All storeys share one picture. Mirrored, or with the paint of the side right opposite, it shows
            // other windows lit.
            const double round = even && look >= 2 ? -1 : 1;
            const Vec2 inward = Vec2{from.y - to.y, to.x - from.x} * (round / point_distance(from, to));
            const Vec2 rim = inward * 1, top = inward * depth;
            const Vec2 left = (look % 2 ? to : from) * round, right = (look % 2 ? from : to) * round;
            const double sun = -(outward.x * frame.shadow.x + outward.y * frame.shadow.y) / length;
            const double share = 0.95 + 0.25 * sun;
            const Color low_colour = shaded(below.col, share), high_colour = shaded(above.col, share);
            draw_sprite_quad(painted.spr, painted.ind, {left + top, right + top, right + rim, left + rim},
                             {head + turned(from, upper), head + turned(to, upper), b, a},
                             {high_colour, high_colour, low_colour, low_colour}, opacity);
        });
    }
}

// Also below a roof that is drawn later: without a lid a house would cast the shadow of its walls alone.
void draw_highest(const Layered& self, int first, double alpha) {
    const int roof = static_cast<int>(self.slices.size()) - 1;
    if (roof >= 0) draw_record(slice_record(self, roof, first + roof, alpha));
}

}  // namespace

void draw_solid(const Layered& self, int first, double alpha) {
    draw_sides(self, first, alpha, Sides::all);
    draw_highest(self, first, alpha);
}

// Windows burst, and soot runs up the wall above them: ever more, always at the same places of a house. Later
// it burns behind some.
void draw_wall_scars(const Layered& self, double battered, int first, double alpha) {
    constexpr double most = 7, smallest_wall = 60, least_storeys = 4;
    const Lean lean(self, first);
    const double storeys = lean.top();
    if (battered <= 0 || storeys < least_storeys || lean.step() < 0.5) return;
    const Slice& ground = lean.slice_at(0);
    const double soot_size = sprite_get_width(spr::decal_scorch) * 0.5;
    const auto at_height = [&](Vec2 place, double height) {
        const auto on = [&](int storey) {
            const Slice& slice = lean.slice_at(storey);
            const double twist = std::remainder(slice.ang - ground.ang, 90.0);
            return lean.at(storey) +
                   turned(place, matrix_build(0, 0, ground.ang + twist, slice.xs, slice.ys));
        };
        const int below = static_cast<int>(height);
        const Vec2 low = on(below), high = on(std::min(below + 1, lean.top()));
        return low + (high - low) * (height - below);
    };
    double number = std::fabs(self.x * 0.37 + self.y * 0.71);
    for_each_side(sprite_frame(sprite_info(ground.spr), ground.ind).mask, [&](Vec2 from, Vec2 to, bool) {
        number += 0.31;
        const double length = point_distance(from, to);
        const Vec2 a = at_height(from, 0), b = at_height(to, 0), up = at_height(from, storeys) - a;
        if (length < smallest_wall || (b.y - a.y) * up.x + (a.x - b.x) * up.y >= 0) return;
        const auto mark = [&](SpriteId sprite, double half, double along, double wide, double low,
                              double high, Color colour, double strength) {
            const Vec2 left = from + (to - from) * (along - wide / length),
                       right = from + (to - from) * (along + wide / length);
            high = std::min(high, storeys);
            draw_sprite_quad(
                sprite, 0, {{-half, -half}, {half, -half}, {half, half}, {-half, half}},
                {at_height(left, high), at_height(right, high), at_height(right, low), at_height(left, low)},
                {colour, colour, colour, colour}, strength * self.image_alpha * alpha);
        };
        for (double scar = 0; scar < most * battered; ++scar) {
            const double along = 0.14 + 0.72 * std::fmod(number + scar * 0.618, 1),
                         storey = 0.6 + (storeys - 2.4) * std::fmod(number * 1.7 + scar * 0.755, 1);
            const double grown = clamp(most * battered - scar, 0.4, 1);
            mark(spr::decal_scorch, soot_size, along, 22 * grown, storey - 0.5, storey + 1 + 2.4 * grown,
                 make_colour_rgb(22, 18, 18), 0.85);
            mark(spr::px_centre, 0.5, along, 7, storey, storey + 0.8, make_colour_rgb(14, 11, 12), 1);
            if (battered < 0.5 || std::fmod(scar, 2) > 0) continue;
            const double flicker = 0.5 + 0.3 * std::sin(frame.time * 0.13 + number + scar * 2);
            mark(spr::px_centre, 0.5, along, 5, storey, storey + 0.6, make_colour_rgb(255, 132, 40), flicker);
        }
    });
}

void draw_wall_ends(const Layered& self, int first, double alpha) {
    constexpr double thin = 16;  // a fence: its end is no more than its last post
    const SpriteInfo& info = sprite_info(self.sprite_index);
    if (std::min(info.width, info.height) > thin) draw_sides(self, first, alpha, Sides::ends);
}

void draw_wall_fronts(const Layered& self, int first, double alpha) {
    draw_sides(self, first, alpha, Sides::fronts);
}

void draw_wall_top(const Layered& self, int first, double alpha) {
    if (self.slices.empty()) return;
    const int top = static_cast<int>(self.slices.size()) - 1;
    const double growth = Lean(self, first).growth(first + top);
    DrawRecord rim = slice_record(self, top, first + top, alpha);
    rim.xscale *= growth, rim.yscale *= growth;
    draw_record(rim);
}

void draw_wall(const Layered& self, int first, double alpha) {
    draw_wall_fronts(self, first, alpha);
    draw_wall_top(self, first, alpha);
}
