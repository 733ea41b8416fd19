// Things that stand upright are stacks of slices, each further away from the middle of the picture than the
// one below. Between the slices of solid ones there are walls.
#include <algorithm>
#include <array>

#include "engine/sprite_data.h"
#include "render/pass.h"

namespace {

// Where the slices of one thing lie. Height 0 is the ground.
class Lean {
public:
    Lean(const Layered& self, int first) : self_(self), first_(first) {
        step_ = lean(self, self.layerDisM);
        step_ = step_ + Vec2{self.xshake, self.yshake} * point_distance({}, step_);
    }
    Vec2 at(int height) const { return self_.position() + step_ * height; }
    const Slice& slice_at(int height) const {
        return self_.slices[static_cast<std::size_t>(std::clamp(height - first_, 0, top() - first_))];
    }
    int top() const { return first_ + static_cast<int>(self_.slices.size()) - 1; }
    double step() const { return point_distance({}, step_); }

private:
    const Layered& self_;
    int first_;
    Vec2 step_;
};

// ---- Walls

struct Corner {
    Vec2 place;  // from the sprite's origin
    Vec2 inner;  // and as far inside as a wall's picture reaches
};

// Calls `side` with the two ends of each edge of a frame's shape, clockwise.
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
        for (int i = 0; i < sides; ++i) side(corner(i), corner(i + 1));
    }
    for (const MaskPolygon& polygon : shape.polygons)
        for (int i = 0; i < polygon.corner_count; ++i) {
            const auto corner = [&](int n) {
                const MaskPoint& p = polygon.corners[static_cast<std::size_t>(n % polygon.corner_count)];
                return Vec2{p.x, p.y};
            };
            side(corner(i), corner(i + 1));
        }
}

Vec2 turned(Vec2 v, const Matrix& by) { return {by.xx * v.x + by.xy * v.y, by.yx * v.x + by.yy * v.y}; }

Color shaded(Color colour, double share) { return merge_colour(c_black, colour, share); }

}  // namespace

DrawRecord slice_record(const Layered& self, int slice, const StackLook& look) {
    const Slice& s = self.slices[static_cast<std::size_t>(slice)];
    const Vec2 at = Lean(self, look.first).at(look.first + slice);
    return {s.spr, s.ind, at.x, at.y, s.xs, s.ys, s.ang, s.col, self.image_alpha * look.alpha};
}

void draw_slices(const Layered& self, const StackLook& look) {
    const int count = std::min(look.tops, static_cast<int>(self.slices.size()));
    for (int i = 0; i < count; ++i) draw_record(slice_record(self, i, look));
}

void draw_solid(const Layered& self, const StackLook& look) {
    if (self.slices.empty()) return;
    const Lean lean(self, look.first);
    const double alpha = self.image_alpha * look.alpha;

    // From far away, or seen from right above, several storeys share a wall: nobody could tell them apart.
    const double smallest = 1.5 * frame.zoom;
    const int storeys = std::clamp(static_cast<int>(smallest / std::max(lean.step(), 0.01)), 1, 1000);
    for (int low = 0; low < lean.top(); low += storeys) {
        const int high = std::min(low + storeys, lean.top());
        const Slice &below = lean.slice_at(low), &above = lean.slice_at(high);
        const Slice& painted = lean.slice_at(std::min(low + look.first, lean.top() - 1));
        const Vec2 foot = lean.at(low), head = lean.at(high);
        const Matrix lower = matrix_build(0, 0, below.ang, below.xs, below.ys),
                     upper = matrix_build(0, 0, above.ang, above.xs, above.ys);
        const SpriteInfo& info = sprite_info(painted.spr);
        const double depth = std::min({16.0, info.width / 2.0, info.height / 2.0});
        for_each_side(sprite_frame(info, painted.ind).mask, [&](Vec2 from, Vec2 to) {
            const Vec2 a = foot + turned(from, lower), b = foot + turned(to, lower);
            const Vec2 outward{b.y - a.y, a.x - b.x};
            const double length = point_distance(a, b);
            const Vec2 to_eye = frame.eye - a;
            if (outward.x * to_eye.x + outward.y * to_eye.y <= 0 || length < 0.5) return;

            const double side = point_distance(from, to);
            const Vec2 inward{(from.y - to.y) / side, (to.x - from.x) / side};
            const Vec2 rim = inward * 1, top = inward * depth;
            const double sun = -(outward.x * frame.shadow.x + outward.y * frame.shadow.y) / length;
            const double share = 0.76 + 0.22 * sun;
            const Color low_colour = shaded(below.col, share), high_colour = shaded(above.col, share);
            draw_sprite_quad(painted.spr, painted.ind, {from + top, to + top, to + rim, from + rim},
                             {head + turned(from, upper), head + turned(to, upper), b, a},
                             {high_colour, high_colour, low_colour, low_colour}, alpha);
        });
    }
    if (const int roof = static_cast<int>(self.slices.size()) - 1; roof < look.tops)
        draw_record(slice_record(self, roof, look));
}
