// Shapes to paint with. A shape knows the distance to its edge everywhere, below 0 inside, so it can be
// grown, hollowed, blended and rounded. World pixels, x to the right, y down; angles in degrees, clockwise on
// the screen.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "art/lib/colour.h"

inline constexpr float pi = 3.14159265f;

struct Point {
    float x = 0, y = 0;
};

inline Point on_circle(float radius, float angle) {
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

struct Bounds {
    float left, top, right, bottom;
};

struct Shape {
    Bounds bounds;
    std::function<float(float x, float y)> distance;
};

Shape circle(float x, float y, float radius);
Shape ellipse(float x, float y, float radius_x, float radius_y, float degrees = 0);
Shape box(float x, float y, float half_width, float half_height, float corner = 0, float degrees = 0);
// A stroke with round ends, as thick as its radii.
Shape capsule(Point from, Point to, float radius, float end_radius);
inline Shape capsule(Point from, Point to, float radius) { return capsule(from, to, radius, radius); }
// A stroke along several points.
Shape stroke(std::vector<Point> points, float radius);
Shape polygon(std::vector<Point> corners, float rounding = 0);
// A star or a gear: radii alternate.
Shape star(float x, float y, float outer, float inner, int points, float degrees = 0, float rounding = 0);
// Capital letters, digits and a few signs, centred; weight is the thickness as a share of the height.
Shape text(const std::string& letters, float x, float y, float height, float weight = .12f,
           float degrees = 0);

Shape operator|(const Shape& a, const Shape& b);          // both
Shape operator&(const Shape& a, const Shape& b);          // where they overlap
Shape operator-(const Shape& a, const Shape& b);          // a without b
Shape melt(const Shape& a, const Shape& b, float width);  // both, the corner between them filled softly
Shape grow(const Shape& shape, float by);                 // below 0: shrink
Shape rim(const Shape& shape, float half_width);          // only the line along its edge
Shape mirrored(const Shape& shape);                       // with its mirror image over the x axis
Shape placed(const Shape& shape, float x, float y, float degrees = 0, float scale = 1);
Shape stretched(const Shape& shape, float along_x, float along_y);
