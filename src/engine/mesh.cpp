/*
 * Uploads a list of triangles to a GL buffer once and afterwards draws it through the batch. The
 * constructor measures the triangles in short runs and fills the buffer, draw_mesh hands the
 * vertex array and the runs to batch(), and the destructor frees both GL objects. A mesh made
 * while the batch is not running stays empty and draws nothing.
 */
#include "engine/mesh.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/batch.h"

// Opacity is clamped before the cast, because a number too large for a byte has no defined result
// there. Adding 0.5 rounds: opacity 0.5 becomes 128.
Vertex::Vertex(double px, double py, double pu, double pv, Color colour, double opacity)
    : x(static_cast<float>(px)),
      y(static_cast<float>(py)),
      u(static_cast<float>(pu)),
      v(static_cast<float>(pv)),
      red(static_cast<std::uint8_t>(colour_get_red(colour))),
      green(static_cast<std::uint8_t>(colour_get_green(colour))),
      blue(static_cast<std::uint8_t>(colour_get_blue(colour))),
      alpha(static_cast<std::uint8_t>(std::clamp(opacity, 0.0, 1.0) * 255 + 0.5)) {}

namespace {

// Needs whole triangles and at least one of them.
Mesh::Run run_of(std::span<const Vertex> all, int first, int vertices) {
    // The box starts at a real corner; started from zeros it would always stretch to the world's
    // origin.
    Mesh::Run run{first, vertices, {all[first].x, all[first].y, all[first].x, all[first].y}};
    for (int i = first; i < first + vertices; i += 3) {
        const Vertex &a = all[i], &b = all[i + 1], &c = all[i + 2];
        // Half the cross product, made positive so that either winding counts. Corners (0, 0),
        // (256, 0), (0, 256) give 256 * 256 / 2 = 32768.
        run.area += std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) / 2;
        run.read += std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) / 2;
        for (const Vertex* corner : {&a, &b, &c}) {
            run.box.left = std::min<double>(run.box.left, corner->x);
            run.box.right = std::max<double>(run.box.right, corner->x);
            run.box.top = std::min<double>(run.box.top, corner->y);
            run.box.bottom = std::max<double>(run.box.bottom, corner->y);
        }
    }
    return run;
}

}  // namespace

Mesh::Mesh(std::span<const Vertex> triangles) {
    // Cuts off an unfinished triangle: of 100 vertices 99 count, in runs of 96 and 3.
    const int vertices = static_cast<int>(triangles.size() / 3 * 3);
    if (vertices == 0 || !batch().running()) return;
    // Must stay a multiple of 3, or a run would end inside a triangle.
    constexpr int together = 96;
    for (int first = 0; first < vertices; first += together)
        runs_.push_back(run_of(triangles, first, std::min(together, vertices - first)));
    batch().flush();
    glGenVertexArrays(1, &array_);
    glBindVertexArray(array_);
    glGenBuffers(1, &buffer_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size_bytes()), triangles.data(),
                 GL_STATIC_DRAW);
    const auto attribute = [](unsigned place, int size, GLenum type, bool share, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, share, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    // Place 0 reads x, y, u and v as one vector, so these four floats must stay neighbours in
    // Vertex. Place 1 reads the four colour bytes, scaled to 0 to 1.
    attribute(0, 4, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, red));
}

// The zeros left behind keep the destructor of `other` from deleting what now belongs here.
Mesh::Mesh(Mesh&& other) noexcept
    : runs_(std::move(other.runs_)),
      array_(std::exchange(other.array_, 0)),
      buffer_(std::exchange(other.buffer_, 0)) {}

// By the swap `other` gets the old GL objects and frees them when it is destroyed.
Mesh& Mesh::operator=(Mesh&& other) noexcept {
    std::swap(runs_, other.runs_);
    std::swap(array_, other.array_);
    std::swap(buffer_, other.buffer_);
    return *this;
}

Mesh::~Mesh() {
    if (!array_ || !batch().running()) return;
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &buffer_);
}

void vertex_create_sprite(std::vector<Vertex>& triangles, int i, int j, SpriteId sprite, double frame,
                          Color colour) {
    const ReadyQuad* ready = ready_frame(sprite, frame, false);
    if (!ready) return;
    // Cell (2, 1) spans x 512 to 768 and y 256 to 512.
    const auto corner = [&](int right, int down) {
        return Vertex((i + right) * 256, (j + down) * 256, right ? ready->u1 : ready->u0,
                      down ? ready->v1 : ready->v0, colour);
    };
    triangles.insert(triangles.end(),
                     {corner(0, 0), corner(1, 0), corner(0, 1), corner(0, 1), corner(1, 0), corner(1, 1)});
}

void draw_mesh(const Mesh& mesh, const Texture& texture) {
    if (mesh.array_ && texture.id) batch().add_mesh(texture, mesh.array_, mesh.runs_);
}
