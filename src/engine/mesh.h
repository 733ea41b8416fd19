// Triangles that are written once and drawn every frame with one call, however many: the floor and the roads.
// Those that follow each other are sent together, so keep neighbours together: then only what is in view is
// sent.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/color.h"
#include "engine/maths.h"
#include "engine/shader.h"

struct Vertex {
    Vertex(double x, double y, double u, double v, Color colour, double alpha = 1);
    float x, y;  // pixels of the world
    float u, v;  // 0 to 1 across the texture page
    std::uint8_t red, green, blue, alpha;
};

class Mesh {
public:
    Mesh() = default;  // draws nothing
    explicit Mesh(std::span<const Vertex> triangles);
    Mesh(Mesh&&) noexcept;
    Mesh& operator=(Mesh&&) noexcept;
    ~Mesh();

    // Triangles that follow each other, and the box around them.
    struct Run {
        int first = 0, vertices = 0;
        Rect box;
        double area = 0, read = 0;  // in pixels, and as a share of the texture
    };

private:
    friend void draw_mesh(const Mesh& mesh, const Texture& texture);
    std::vector<Run> runs_;
    unsigned array_ = 0, buffer_ = 0;
};

// Spare: a frame pulled over cell (i, j) of the world, which is 256 pixels wide. For meshes with its texture.
void vertex_create_sprite(std::vector<Vertex>& triangles, int i, int j, SpriteId sprite, double frame,
                          Color colour);

// Under the current shader and matrix.
void draw_mesh(const Mesh& mesh, const Texture& texture);
