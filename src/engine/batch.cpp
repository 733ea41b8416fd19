#include "engine/batch.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

namespace {

constexpr int ring_vertices = 1 << 18;
constexpr int largest_batch = 1 << 16;  // as far as 16-bit indices reach

// The default look, flashes and sway share a program: what differs travels in the vertices.
ShaderId program_of(ShaderId shader) {
    return shader == shRecolour || shader == shWobble ? ShaderId{} : shader;
}

}  // namespace

constinit Batch the_batch;

void Batch::start() {
    glGenVertexArrays(1, &vertex_array_);
    glBindVertexArray(vertex_array_);
    glGenBuffers(1, &buffer_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, ring_vertices * sizeof(BatchVertex), nullptr, GL_STREAM_DRAW);
    const auto attribute = [](unsigned place, int size, GLenum type, bool share, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, share, sizeof(BatchVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(BatchVertex, x));
    attribute(1, 2, GL_FLOAT, false, offsetof(BatchVertex, u));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(BatchVertex, colour));
    attribute(3, 4, GL_BYTE, false, offsetof(BatchVertex, flash));
    attribute(4, 4, GL_UNSIGNED_BYTE, false, offsetof(BatchVertex, effect));
    attribute(5, 1, GL_UNSIGNED_INT, false, offsetof(BatchVertex, layer));

    std::vector<std::uint16_t> indices;
    indices.reserve(largest_batch / 4 * 6);
    for (int quad = 0; quad < largest_batch; quad += 4)
        for (const int corner : {0, 1, 3, 3, 1, 2})
            indices.push_back(static_cast<std::uint16_t>(quad + corner));
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                 indices.data(), GL_STATIC_DRAW);

    for (const int smooth : {0, 1})
        for (const int repeat : {0, 1}) {
            unsigned& sampler = samplers_[smooth][repeat];
            glGenSamplers(1, &sampler);
            glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
            glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER,
                                smooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST);
            // Art is stored finer than it mostly shows: rather a little too sharp than soft.
            glSamplerParameterf(sampler, GL_TEXTURE_LOD_BIAS, -0.6f);
            glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
            glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
        }
    glBindSampler(1, samplers_[1][1]);  // for what shaders read besides the picture: noise, bumps
    glEnable(GL_BLEND);
    running_ = true;
    state_changed();
}

void Batch::stop() {
    if (!running_) return;
    flush();
    glDeleteBuffers(1, &buffer_);
    glDeleteBuffers(1, &indices_);
    glDeleteVertexArrays(1, &vertex_array_);
    glDeleteSamplers(4, &samplers_[0][0]);
    *this = Batch();
}

void Batch::state_changed() {
    transform_ = combined(target_.placement, state.world);
    Coverage* const coverage = target_.coverage;
    const bool covers =
        state.opacity && state.blend != Blend::subtract && coverage && !coverage->everything();
    covering_ = covers ? coverage : nullptr;
    look_changed();
    changed_ = true;
}

void Batch::look_changed() {
    look_ = shader_look(state.shader);
    if (look_.swaying) key_swaying_ = true;
    if (state.fog)
        look_.flash = signed_byte(colour_get_red(state.fog_colour) / 255.0) |
                      signed_byte(colour_get_green(state.fog_colour) / 255.0) << 8 |
                      signed_byte(colour_get_blue(state.fog_colour) / 255.0) << 16;
}

void Batch::reset_state() {
    DrawState fresh;
    fresh.colour = state.colour;
    fresh.font = state.font;
    state = fresh;
    state_changed();
}

void Batch::before_value_change(ShaderId shader) {
    if (count_ > 0 && key_.shader == program_of(shader)) flush();
}

void Batch::push_target(const Target& target) {
    below_.push_back(target_);
    target_ = target;
    state_changed();
}

void Batch::pop_target() {
    if (below_.empty()) return;
    target_ = below_.back();
    below_.pop_back();
    state_changed();
}

void Batch::replace_targets(const Target& target) {
    below_.clear();
    target_ = target;
    state_changed();
}

Batch::Key Batch::key_for(const Texture& texture, bool clipped) const {
    Key key{program_of(state.shader),
            texture.id,
            texture.repeat,
            texture.painted,
            state.smooth,
            state.blend,
            state.red,
            state.green,
            state.blue,
            state.opacity && !target_.opaque,
            target_.framebuffer,
            target_.width,
            target_.height,
            clipped};
    if (clipped) {
        key.left = target_.left;
        key.top = target_.top;
        key.right = target_.right;
        key.bottom = target_.bottom;
    }
    return key;
}

void Batch::begin(const Texture& texture, bool clipped) {
    const Key key = key_for(texture, clipped);
    if (!(key == key_) || count_ == room_) flush();
    if (!memory_) {
        key_ = key;
        key_swaying_ = look_.swaying;
        glBindBuffer(GL_ARRAY_BUFFER, buffer_);
        if (ring_vertices - first_ < 4) {
            glBufferData(GL_ARRAY_BUFFER, ring_vertices * sizeof(BatchVertex), nullptr, GL_STREAM_DRAW);
            first_ = 0;
        }
        room_ = std::min(largest_batch, ring_vertices - first_);
        memory_ = static_cast<BatchVertex*>(
            glMapBufferRange(GL_ARRAY_BUFFER, first_ * static_cast<GLintptr>(sizeof(BatchVertex)),
                             room_ * static_cast<GLsizeiptr>(sizeof(BatchVertex)),
                             GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT |
                                 GL_MAP_FLUSH_EXPLICIT_BIT));
    }
    if (target_.last_batch) *target_.last_batch = number_;
    changed_ = false;
}

void Batch::add(const Texture& texture, const Quad& q) {
    const auto least = [](const float(&v)[4]) {
        return std::min(std::min(v[0], v[1]), std::min(v[2], v[3]));
    };
    const auto most = [](const float(&v)[4]) { return std::max(std::max(v[0], v[1]), std::max(v[2], v[3])); };
    const float left = least(q.x), right = most(q.x), top = least(q.y), bottom = most(q.y);
    const Target& t = target_;
    if (right <= t.left || left >= t.right || bottom <= t.top || top >= t.bottom) return;
    const bool clipped =
        (left < t.left || right > t.right || top < t.top || bottom > t.bottom) && t.is_part();
    if (changed_ || count_ == room_ || texture.id != key_.texture || clipped != key_.clipped)
        begin(texture, clipped);
    if (!memory_) return;
    if (covering_) covering_->add(left, top, right, bottom);

    const std::uint32_t flash = look_.flash | (texture.shine && !state.fog ? 127u << 24 : 0);
    const std::uint32_t effect = look_.lit ? light_on(q) : look_.effect;
    BatchVertex* vertex = memory_ + count_;
    for (int i = 0; i < 4; ++i)
        vertex[i] = {q.x[i], q.y[i], q.u[i], q.v[i], q.colour[i], flash, effect, texture.layer};
    count_ += 4;
}

// The way to the light, as it lies on the picture: that may be turned and mirrored.
std::uint32_t Batch::light_on(const Quad& q) const {
    const double way_x =
        transform_.xx * look_.light_x + transform_.xy * look_.light_y + transform_.x - (q.x[0] + q.x[2]) / 2;
    const double way_y =
        transform_.yx * look_.light_x + transform_.yy * look_.light_y + transform_.y - (q.y[0] + q.y[2]) / 2;
    const auto along = [&](int from, int to, float share) {
        const double x = q.x[to] - q.x[from], y = q.y[to] - q.y[from];
        const double length = std::sqrt(x * x + y * y);
        return length > 0 ? (way_x * x + way_y * y) / length * (share < 0 ? -1 : 1) : 0;
    };
    const double u = along(0, 1, q.u[1] - q.u[0]), v = along(0, 3, q.v[3] - q.v[0]);
    const double length = std::sqrt(u * u + v * v);
    if (!(length > 0)) return look_.effect | 128u << 16 | 128u << 24;
    return look_.effect | static_cast<std::uint32_t>(128 + u / length * 127) << 16 |
           static_cast<std::uint32_t>(128 + v / length * 127) << 24;
}

void Batch::add_mesh(const Texture& texture, unsigned vertex_array, int vertices) {
    flush();
    if (covering_)
        covering_->add(0, 0, static_cast<float>(target_.width), static_cast<float>(target_.height));
    apply(key_for(texture, false), look_.swaying, transform_);
    glBindVertexArray(vertex_array);
    // What a mesh does not hold for each vertex is the same for all of them.
    const std::uint32_t flash = look_.flash | (texture.shine ? 127u << 24 : 0);
    glVertexAttrib4bv(3, reinterpret_cast<const GLbyte*>(&flash));
    glVertexAttrib4ubv(4, reinterpret_cast<const GLubyte*>(&look_.effect));
    glVertexAttrib1f(5, texture.tiles ? -static_cast<float>(texture.tiles) : texture.layer);
    glDrawArrays(GL_TRIANGLES, 0, vertices);
    ++counters.draw_calls;
    counters.vertices += vertices;
}

void Batch::bind_framebuffer(unsigned framebuffer) {
    if (framebuffer == framebuffer_) return;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    framebuffer_ = framebuffer;
    ++counters.target_changes;
}

void Batch::set_clip(bool on, const Key& key) {
    if (!on) return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    glScissor(key.left, key.framebuffer == 0 ? key.height - key.bottom : key.top, key.right - key.left,
              key.bottom - key.top);
}

void Batch::apply(const Key& key, bool swaying, const Matrix& placement) {
    bind_framebuffer(key.framebuffer);
    glViewport(0, 0, key.width, key.height);
    set_clip(key.clipped, key);
    glColorMask(key.red, key.green, key.blue, key.opacity);
    // Colours come multiplied by alpha, and are kept so. While alpha is not written, they show only as far as
    // the target already holds something.
    const GLenum share = key.opacity ? GL_ONE : GL_DST_ALPHA;
    switch (key.blend) {
        case Blend::normal:
            glBlendFunc(share, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::add:
            glBlendFunc(share, GL_ONE);
            break;
        case Blend::subtract:
            glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
            break;
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, key.texture);
    glBindSampler(0, samplers_[key.smooth][key.repeat]);

    const double x = 2.0 / key.width, y = (key.framebuffer == 0 ? -2.0 : 2.0) / key.height;
    const float row_x[3] = {static_cast<float>(placement.xx * x), static_cast<float>(placement.xy * x),
                            static_cast<float>(placement.x * x - 1)};
    const float row_y[3] = {static_cast<float>(placement.yx * y), static_cast<float>(placement.yy * y),
                            static_cast<float>(placement.y * y + (key.framebuffer == 0 ? 1 : -1))};
    shader_apply(!key.shader && swaying ? shWobble : key.shader, row_x, row_y, key.painted);
}

void Batch::flush() {
    if (!memory_) return;
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glFlushMappedBufferRange(GL_ARRAY_BUFFER, 0, count_ * static_cast<GLsizeiptr>(sizeof(BatchVertex)));
    glUnmapBuffer(GL_ARRAY_BUFFER);
    if (count_ > 0) {
        apply(key_, key_swaying_, Matrix());
        glBindVertexArray(vertex_array_);
        glDrawElementsBaseVertex(GL_TRIANGLES, count_ / 4 * 6, GL_UNSIGNED_SHORT, nullptr, first_);
        ++counters.draw_calls;
        counters.vertices += count_;
    }
    first_ += count_;
    memory_ = nullptr;
    count_ = room_ = 0;
    ++number_;
}

void Batch::clear(Color colour, double alpha) {
    if (!running_) return;
    // Waiting quads that touch other parts of the same sheet may wait on.
    const Target& t = target_;
    if (count_ > 0 && (key_.framebuffer != t.framebuffer || !t.last_batch || *t.last_batch == number_))
        flush();
    bind_framebuffer(t.framebuffer);
    set_clip(t.is_part(), key_for({}, true));
    glColorMask(true, true, true, true);
    const auto opacity = t.opaque ? 1.0f : static_cast<float>(std::clamp(alpha, 0.0, 1.0));
    const auto channel = [opacity](int value) { return static_cast<float>(value) / 255 * opacity; };
    glClearColor(channel(colour_get_red(colour)), channel(colour_get_green(colour)),
                 channel(colour_get_blue(colour)), opacity);
    glClear(GL_COLOR_BUFFER_BIT);
    if (t.coverage) {
        t.coverage->reset(opacity > 0);
        state_changed();
    }
}
