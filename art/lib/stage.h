// Shows sprites as the game does: on the ground, with shadows, outlines, lit edges and, at night, lamps.
// Sprites judged alone mislead. This is a painter's stage, not the renderer: it only has to be close.
#pragma once
#include <array>

#include "art/lib/shape.h"
#include "art/lib/sprite.h"

class Stage {
public:
    enum class Layer { floor, low, mid, top };
    struct Pose {
        float degrees = 0;  // clockwise on the screen
        float scale = 1;
        Colour tint = white;
        float alpha = 1;
    };

    // zoom: screen pixels for each world pixel; the world's 0, 0 is the upper left corner.
    Stage(int width, int height, float zoom, Colour ground);
    void draw(Layer layer, const SpriteRow& row, const PaintedFrame& frame, float x, float y,
              const Pose& pose);
    // A part of a frame, in pixels from the sprite's origin, pulled onto four corners in the same order.
    void pull(Layer layer, const SpriteRow& row, const PaintedFrame& frame, const std::array<Point, 4>& part,
              const std::array<Point, 4>& corners, const std::array<Colour, 4>& tints);
    void light(float x, float y, float radius, Colour colour) { lights.push_back({x, y, radius, colour}); }
    void write(const std::string& letters, float x, float y, float height, Colour colour);
    Picture finish(bool night) const;

private:
    struct Light {
        float x, y, radius;
        Colour colour;
    };
    Colour light_at(float x, float y) const;

    float zoom;
    std::array<Picture, 4> layers;
    Picture writing;
    std::vector<Light> lights;
};
