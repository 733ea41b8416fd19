// Points on a body, for sparks, dents and blows that meet it somewhere, and for those who mend it.
#pragma once

#include <vector>

#include "engine/ids.h"
#include "engine/maths.h"

class GameObject;

struct BodyPoints {
    std::vector<Vec2> fill;  // all over the sprite's mask, 8 px apart: row by row, each from the left
    std::vector<Vec2> edge;  // those of them that lie at its rim
};

// From the middle of a body that faces right. Worked out once for each picture and size.
const BodyPoints& body_points(SpriteId sprite, double scale, int frame = 0);
inline const std::vector<Vec2>& outline_of(SpriteId sprite, double scale, int frame = 0) {
    return body_points(sprite, scale, frame).edge;
}

// Sparks fly where the rim of a body is inside of something, or would be `ahead`.
void spark_along_rim(const GameObject& body, Vec2 ahead = {});
