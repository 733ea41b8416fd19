// Collision geometry: a sprite's mask, scaled, mirrored and turned, and the tests between such masks, points,
// circles, lines and boxes. All edges are half-open, as if masks were made of pixels: a box from -32 to 32
// covers -32 but not 32, and bodies that only touch do not overlap.
#pragma once
#include "engine/maths.h"

struct MaskShape;

// Unlike Rect::contains and its like, these follow the rule of the masks.
inline bool boxes_overlap(const Rect& a, const Rect& b) {
    return a.right - b.left > tolerance && b.right - a.left > tolerance && a.bottom - b.top > tolerance &&
           b.bottom - a.top > tolerance;
}
inline bool box_covers(const Rect& box, Vec2 p) {
    return p.x + tolerance > box.left && p.x + tolerance < box.right && p.y + tolerance > box.top &&
           p.y + tolerance < box.bottom;
}
bool box_meets_circle(const Rect& box, Vec2 centre, double radius);
bool box_meets_line(const Rect& box, Vec2 from, Vec2 to);

// A mask around its own origin, ready for tests. It only refers to the shape, which the sprite data holds.
class TurnedMask {
public:
    // Does nothing when nothing changed, so it can be called before every use.
    void set(const MaskShape* new_shape, double new_xscale, double new_yscale, double new_angle) {
        if (new_shape == shape && new_xscale == xscale && new_yscale == yscale && new_angle == angle) return;
        turn(new_shape, new_xscale, new_yscale, new_angle);
    }
    const MaskShape* picture() const { return shape; }
    bool empty() const { return !solid; }
    const Rect& box() const { return edges; }  // all 0 for an empty mask
    Rect around(const Rect& own) const;        // the box of a part of the unturned picture
    bool fills_box() const { return box_shaped; }

    // The arguments are measured from the mask's origin.
    bool covers(Vec2 point) const;
    bool meets_line(Vec2 from, Vec2 to) const;
    bool meets_circle(Vec2 centre, double radius) const;
    bool meets_box(const Rect& box) const;

private:
    friend class MaskOutline;
    void turn(const MaskShape* new_shape, double new_xscale, double new_yscale, double new_angle);
    Vec2 turned(Vec2 own) const {
        return {own.x * xscale * cosine + own.y * yscale * sine,
                own.y * yscale * cosine - own.x * xscale * sine};
    }
    Vec2 unturned(Vec2 p) const {
        return {(p.x * cosine - p.y * sine) / xscale, (p.x * sine + p.y * cosine) / yscale};
    }

    const MaskShape* shape = nullptr;
    double xscale = 0, yscale = 0, angle = 0;
    double cosine = 1, sine = 0;
    Rect edges;
    bool solid = false, box_shaped = false;
};

// The corners of a turned mask, for tests against other masks. Whoever tests one mask against many, or at
// many places, works them out once.
class MaskOutline {
public:
    explicit MaskOutline(const TurnedMask& mask);
    explicit MaskOutline(const Rect& box);

    // Does this mask overlap the other one, whose origin lies at `offset` from this one's?
    bool overlaps(const MaskOutline& other, Vec2 offset) const;
    bool meets_circle(Vec2 centre, double radius) const;

private:
    static constexpr int most_parts = 4, most_corners = 32;
    struct Part {
        const Vec2 *begin, *end;
    };
    Part part(int i) const { return {corners + part_begin[i], corners + part_begin[i + 1]}; }
    static bool beyond_an_edge(Part part, Part other, Vec2 offset);

    // A circle, or convex parts with their corners clockwise on the screen. What is not used is not set.
    bool round = false;
    int parts = 0;
    double radius;
    int part_begin[most_parts + 1];
    union {
        Vec2 corners[most_corners];
        Vec2 middle;
    };
};
