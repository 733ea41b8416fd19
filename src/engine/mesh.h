// Triangles that are written once and drawn every frame with one call, however many: the floor and the roads.
#pragma once
#include <cstdint>
#include <span>

#include "engine/color.h"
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

    int vertices() const { return vertices_; }

private:
    friend void draw_mesh(const Mesh& mesh, const Texture& texture);
    int vertices_ = 0;
    unsigned array_ = 0, buffer_ = 0;
};

// Under the current shader and matrix.
void draw_mesh(const Mesh& mesh, const Texture& texture);
