/*
 * Gathers textured quads in a mapped stretch of a vertex ring and draws them with one call. Adding
 * a quad works out its corners in target pixels, compares what it shares with the waiting quads,
 * and flushes first when that differs or the room is used up. State and target changes merely
 * refresh cached values and set flags; the waiting quads keep the key they were begun with. Meshes
 * skip the ring, but flush it first so that the order of painting holds. Starting and stopping
 * both need a current GL context, and starting comes before any drawing.
 */
#include "engine/batch.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <utility>

#include "engine/view.h"

namespace {

// At 32 bytes a vertex this is 8 MiB. Both this and largest_batch are multiples of 4, so a batch
// fills up exactly at the end of a quad.
constexpr int ring_vertices = 1 << 18;
constexpr int largest_batch = 1 << 16;  // as far as 16-bit indices reach

// The colour is multiplied by alpha, as blending expects it: red 255 at alpha 0.5 is cleared to
// 0.5. glClear obeys the colour mask, so all channels are opened first; apply sets the mask anew
// for the next draw.
void fill_framebuffer(Color colour, double alpha) {
    const auto channel = [alpha](int value) { return static_cast<float>(value / 255.0 * alpha); };
    glColorMask(true, true, true, true);
    glClearColor(channel(colour_get_red(colour)), channel(colour_get_green(colour)),
                 channel(colour_get_blue(colour)), static_cast<float>(alpha));
    glClear(GL_COLOR_BUFFER_BIT);
}

// The default look, flashes and sway share a program: what differs travels in the vertices.
ShaderId program_of(ShaderId shader) {
    // The empty id stands for all three; apply puts shWobble in its place when the batch holds
    // something that sways.
    return shader == shRecolour || shader == shWobble ? ShaderId{} : shader;
}

// Of so much of a texture, painted on so many pixels, as texels of 4 bytes. Art has smaller copies, so that
// at most some 2.3 are read for a pixel, and it comes in blocks: a byte for each. All of what was painted at
// run time is read.
float texels_read(const Texture& texture, float pixels, float share) {
    // An unpainted texture showing 1000 texels on 100 pixels counts min(1000, 230) * 0.25 = 57.5;
    // a painted one counts the full 1000.
    constexpr float most = 2.3f, packed = 0.25f;
    const float texels = share * texture.texels;
    return texture.painted ? texels : std::min(texels, pixels * most) * packed;
}

// On vectors the choice is made number by number, so the result may mix parts of both corners.
Four least(Four a, Four b) { return a < b ? a : b; }
Four most(Four a, Four b) { return a > b ? a : b; }

}  // namespace

Batch the_batch;

// The vertex array stays bound throughout: it records the attribute layout and the index buffer,
// and flush later binds nothing else to get both back.
void Batch::start() {
    glGenVertexArrays(1, &vertex_array_);
    glBindVertexArray(vertex_array_);
    glGenBuffers(1, &buffer_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, ring_vertices * sizeof(BatchVertex), nullptr, GL_STREAM_DRAW);
    // Takes its data from the buffer bound at the time of the call. With `share` set, whole
    // numbers arrive as 0 to 1; otherwise they keep their value as floats.
    const auto attribute = [](unsigned place, int size, GLenum type, bool share, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, share, sizeof(BatchVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 4, GL_FLOAT, false, offsetof(BatchVertex, corner));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(BatchVertex, colour));
    attribute(2, 4, GL_BYTE, false, offsetof(BatchVertex, flash));
    attribute(3, 4, GL_UNSIGNED_BYTE, false, offsetof(BatchVertex, effect));
    attribute(4, 1, GL_UNSIGNED_INT, false, offsetof(BatchVertex, layer));

    std::vector<std::uint16_t> indices;
    indices.reserve(largest_batch / 4 * 6);
    // Two triangles for each quad, sharing the edge from top right to bottom left: the second quad
    // gets 4, 5, 7, 7, 5, 6. The table never changes, as flush shifts it along the ring with a
    // base vertex.
    for (int quad = 0; quad < largest_batch; quad += 4)
        for (const int corner : {0, 1, 3, 3, 1, 2})
            indices.push_back(static_cast<std::uint16_t>(quad + corner));
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                 indices.data(), GL_STATIC_DRAW);

    for (const int smooth : {0, 1})
        for (const int repeat : {0, 1}) {
            // A bound sampler overrules the texture's own settings, so one texture can be drawn
            // smooth or sharp without being altered.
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
    // Opposite edges of the picture see nothing of each other.
    for (const int unit : {static_cast<int>(Overlay::lamps), near_unit, static_cast<int>(Overlay::clouds),
                           static_cast<int>(Overlay::ground_light), static_cast<int>(Overlay::light_way),
                           static_cast<int>(Overlay::low_things), static_cast<int>(Overlay::things),
                           standing_unit, shadows_unit})
        glBindSampler(static_cast<GLuint>(unit), samplers_[1][0]);
    glEnable(GL_BLEND);
    running_ = true;
    state_changed();
}

// The waiting quads go out while their buffer still exists. Afterwards everything is back to its
// defaults, state, targets and counters included, so a second call does nothing.
void Batch::stop() {
    if (!running_) return;
    flush();
    glDeleteBuffers(1, &buffer_);
    glDeleteBuffers(1, &indices_);
    glDeleteVertexArrays(1, &vertex_array_);
    glDeleteSamplers(4, &samplers_[0][0]);
    *this = Batch();
}

// Only refreshes what is derived from state and target. Nothing is sent off here: changed_ makes
// the next quad compare keys, and a change that was undone by then costs no draw call.
void Batch::state_changed() {
    transform_ = combined(target_.placement, state.world);
    // One step along each axis without the offset. The last two numbers stay zero, leaving room
    // for the shares of the texture.
    right_ = Four{static_cast<float>(transform_.xx), static_cast<float>(transform_.yx)};
    down_ = Four{static_cast<float>(transform_.xy), static_cast<float>(transform_.yy)};
    part_first_ = Four{static_cast<float>(target_.left), static_cast<float>(target_.top)};
    part_last_ = Four{static_cast<float>(target_.right), static_cast<float>(target_.bottom)};
    is_part_ = target_.is_part();
    Coverage* const coverage = target_.coverage;
    // Drawing makes nothing more opaque when alpha is not written, when the blend mode takes away,
    // or when the whole surface is covered already.
    const bool covers =
        state.opacity && state.blend != Blend::subtract && coverage && !coverage->everything();
    covering_ = covers ? coverage : nullptr;
    look_changed();
    changed_ = true;
}

// Runs on the first use after look_changed. It may flush, so callers must ask for the look before
// they decide whether a batch goes on.
void Batch::renew_look() {
    look_known_ = true;
    look_ = shader_look(state.shader);
    // One call serves both what sways and what doesn't, but reads the wind for all of it: not worth it for
    // much.
    constexpr float much = 150000;  // pixels
    // A waiting 400 by 400 picture, 160000 pixels, is sent off by itself; with less waiting, the
    // batch goes on and the line below makes all of it sway.
    if (look_.swaying != key_swaying_ && filled_ > much) {
        flush();
        changed_ = true;
    }
    if (look_.swaying) key_swaying_ = true;
    if (program_of(state.shader) != key_.shader) changed_ = true;
    // Fog replaces the look's flash altogether, with the shine byte left at zero. It works
    // together with packed, which leaves red, green and blue at zero under fog.
    if (state.fog)
        look_.flash = signed_byte(colour_get_red(state.fog_colour) / 255.0) |
                      signed_byte(colour_get_green(state.fog_colour) / 255.0) << 8 |
                      signed_byte(colour_get_blue(state.fog_colour) / 255.0) << 16;
}

// Colour and font outlast the frame; everything else returns to its default.
void Batch::reset_state() {
    DrawState fresh;
    fresh.colour = state.colour;
    fresh.font = state.font;
    state = fresh;
    state_changed();
}

// Shader values are handed over only when a batch is drawn, so quads waiting for the same program
// must go out while the old value still holds.
void Batch::before_value_change(ShaderId shader) {
    if (count_ > 0 && key_.shader == program_of(shader)) flush();
}

// No flush is needed: the waiting quads carry their framebuffer in their key.
void Batch::push_target(const Target& target) {
    below_.push_back(target_);
    target_ = target;
    state_changed();
}

// Without a pushed target the present one stays.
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

// Any difference in here costs a draw call, so what has no effect is evened out: shade counts only
// on opaque targets, and the box only when clipping.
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
            target_.opaque ? state.shade : Shade(),
            target_.framebuffer,
            target_.width,
            target_.height,
            clipped};
    // Quads that lie wholly inside their parts leave the box at zero, so different parts of one
    // sheet can share a call.
    if (clipped) {
        key.left = target_.left;
        key.top = target_.top;
        key.right = target_.right;
        key.bottom = target_.bottom;
    }
    return key;
}

// Goes on with the waiting batch if the key is the same and there is room, and otherwise sends it
// off and maps fresh memory.
void Batch::begin(const Texture& texture, bool clipped) {
    const Key key = key_for(texture, clipped);
    if (!(key == key_) || count_ == room_) flush();
    if (!memory_) {
        key_ = key;
        key_swaying_ = look_.swaying;
        glBindBuffer(GL_ARRAY_BUFFER, buffer_);
        // At the ring's end the card may still read its start: then the driver gives us other memory.
        GLbitfield access = GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT;
        // Not even one quad fits any more. Elsewhere the mapping doesn't wait for the card, which
        // is sound because vertices behind first_ are not written again until the buffer is
        // renewed here.
        if (ring_vertices - first_ < 4) {
            access = GL_MAP_INVALIDATE_BUFFER_BIT;
            first_ = 0;
        }
        // With first_ at 200000, 62144 vertices are left, and that is the room instead of 65536.
        room_ = std::min(largest_batch, ring_vertices - first_);
        // The mapping can fail and give null; add looks for that before writing.
        memory_ = static_cast<BatchVertex*>(
            glMapBufferRange(GL_ARRAY_BUFFER, first_ * static_cast<GLintptr>(sizeof(BatchVertex)),
                             room_ * static_cast<GLsizeiptr>(sizeof(BatchVertex)),
                             GL_MAP_WRITE_BIT | GL_MAP_FLUSH_EXPLICIT_BIT | access));
    }
    // Lets clear tell whether the waiting batch has touched this part of a shared sheet.
    if (target_.last_batch) *target_.last_batch = number_;
    changed_ = false;
}

void Batch::add(const ReadyQuad& q, const Matrix& own, const std::uint32_t (&colours)[4]) {
    // One step of its own to the right and down: on the target, and as a share of its texture's part.
    const Four right =
                   right_ * static_cast<float>(own.xx) + down_ * static_cast<float>(own.yx) + Four{0, 0, 1},
               down = right_ * static_cast<float>(own.xy) + down_ * static_cast<float>(own.yy) +
                      Four{0, 0, 0, 1};
    const Four origin = corner({own.x, own.y}, 0, 0);
    constexpr float small = 30;  // then corners cost more than they save
    // Cutting the corners off needs one colour throughout, as add_round takes no more. Under
    // Blend::replace the empty corners have to be written as well.
    if (q.round && colours[0] == colours[1] && colours[0] == colours[2] && colours[0] == colours[3] &&
        state.blend != Blend::replace) {
        const Four side = right * (q.right - q.left);
        if (side[0] * side[0] + side[1] * side[1] > small * small)
            return add_round(q, origin, right, down, colours[0]);
    }
    const Four left = origin + right * Four{q.left, q.left, q.u0},
               end = origin + right * Four{q.right, q.right, q.u1}, top = down * Four{q.top, q.top, 0, q.v0},
               bottom = down * Four{q.bottom, q.bottom, 0, q.v1};
    add(q.texture, {{left + top, end + top, end + bottom, left + bottom},
                    {colours[0], colours[1], colours[2], colours[3]}});
}

// Without its empty corners: a row of three quads.
void Batch::add_round(const ReadyQuad& q, Four origin, Four right, Four down, std::uint32_t colour) {
    // `place` below takes shares of the whole, 0 to 1 across and downward, and gives pixels and
    // texture shares in one.
    const Four first = origin + right * Four{q.left, q.left, q.u0} + down * Four{q.top, q.top, 0, q.v0},
               across = right * Four{q.right - q.left, q.right - q.left, q.u1 - q.u0},
               downward = down * Four{q.bottom - q.top, q.bottom - q.top, 0, q.v1 - q.v0};
    const auto place = [&](float x, float y) { return first + across * x + downward * y; };
    // A copy, not a reference, since look_ itself is altered for the parts and put back after
    // them.
    const ShaderLook look = present_look();
    if (look.lit) {  // the way to the light is that of the whole
        // Done for each part, the light would be measured from three different middles. With `lit`
        // off, add takes this ready effect instead.
        look_.effect = light_on({{place(0, 0), place(1, 0), place(1, 1), place(0, 1)}, {}});
        look_.lit = false;
    }
    const auto& [a, b, c, d] = q.empty;
    // Eight points clockwise, from the left end of the top edge. The parts meet along 7 to 2 and 6
    // to 3, using the same points on both sides, so no gap can open.
    const Four corners[] = {place(a.across, 0),   place(1 - b.across, 0), place(1, b.down),
                            place(1, 1 - c.down), place(1 - c.across, 1), place(d.across, 1),
                            place(0, 1 - d.down), place(0, a.down)};
    // Set aside so that the three parts don't report themselves; the whole shape is reported once
    // below.
    Coverage* const covering = std::exchange(covering_, nullptr);
    const auto add_part = [&](int one, int two, int three, int four) {
        add(q.texture,
            {{corners[one], corners[two], corners[three], corners[four]}, {colour, colour, colour, colour}});
    };
    add_part(0, 1, 2, 7);
    add_part(7, 2, 3, 6);
    add_part(6, 3, 4, 5);
    look_ = look;
    covering_ = covering;
    if (!covering_) return;
    constexpr float box_does = 120;
    // Narrower than this, the box round all eight points is reported in place of the shape.
    if (std::abs(across[0]) + std::abs(across[1]) < box_does) {
        Four least_of = corners[0], most_of = corners[0];
        for (const Four corner : corners) {
            least_of = least(least_of, corner);
            most_of = most(most_of, corner);
        }
        covering_->add(least_of[0], least_of[1], most_of[0], most_of[1]);
        return;
    }
    Coverage::Point shape[8];
    for (int i = 0; i < 8; ++i) shape[i] = {corners[i][0], corners[i][1]};
    covering_->add_shape(shape);
}

// All quads end here. Those wholly outside the target's part are dropped before they can disturb
// the batch; the others are written in the corner order that the index table expects.
void Batch::add(const Texture& texture, const Quad& quad) {
    const auto [a, b, c, d] = quad.corners;
    const Four first = least(least(a, b), least(c, d)), last = most(most(a, b), most(c, d));
    const Four first_seen = most(first, part_first_), last_seen = least(last, part_last_);
    const Four size = last - first, seen = last_seen - first_seen;
    // Written this way round, it also drops quads whose size is not a number. What passes has a
    // size above zero, so the division further down is sound.
    if (!(seen[0] > 0 && seen[1] > 0)) return;

    // Must come before the question whether to begin: renewing the look may flush and set
    // changed_.
    const ShaderLook& look = present_look();
    // A quad that doesn't stick out of its part needs no scissor and can stay with other unclipped
    // ones.
    const bool clipped = is_part_ && (seen[0] < size[0] || seen[1] < size[1]);
    // After a flush count_ and room_ are both zero, so that comparison also catches the case of no
    // batch at all.
    if (changed_ || count_ == room_ || texture.id != key_.texture || clipped != key_.clipped)
        begin(texture, clipped);
    if (!memory_) return;
    if (covering_) {
        constexpr float small = 30;  // then the box does
        // Zero for a parallelogram. If one corner is 2 pixels out of place, this is 2 and the box
        // is reported instead of the shape, as it is for upright, quarter-turned and small quads.
        const Four bent = a + c - b - d;
        if (a[0] == d[0] || a[0] == b[0] || std::min(size[0], size[1]) < small ||
            std::abs(bent[0]) + std::abs(bent[1]) > 1)
            covering_->add(first[0], first[1], last[0], last[1]);
        else
            covering_->add_shape(
                std::array<Coverage::Point, 4>{{{a[0], a[1]}, {b[0], b[1]}, {c[0], c[1]}, {d[0], d[1]}}});
    }
    if (target_.extent) {
        // The box is cut to the part, while the corners go in uncut.
        target_.extent->add(first_seen[0], first_seen[1], last_seen[0], last_seen[1]);
        for (const Four at : quad.corners) target_.extent->add_corner(at[0], at[1]);
    }

    filled_ += seen[0] * seen[1];
    if (reckons) reckon(texture, quad, seen[0] * seen[1] / (size[0] * size[1]));

    const std::uint32_t flash = look.flash | (texture.shine && !state.fog ? 127u << 24 : 0);
    const std::uint32_t effect = look.lit ? light_on(quad) : look.effect;
    const std::uint32_t layer = texture.layer;
    // The order a, b, c, d has to match the index table, and count_ moves on by whole quads only.
    BatchVertex* next = memory_ + count_;
    const auto write = [&](Four at, std::uint32_t colour) {
        *next++ = {{at[0], at[1], at[2], at[3]}, colour, flash, effect, layer};
    };
    write(a, quad.colours[0]);
    write(b, quad.colours[1]);
    write(c, quad.colours[2]);
    write(d, quad.colours[3]);
    count_ += 4;
}

void Batch::reckon(const Texture& texture, const Quad& quad, float part_seen) {
    // Half the cross product of the diagonals is the area, turned or not: 100 by 50 gives |100 *
    // -50 - 50 * 100| / 2 = 5000. The texture shares are reckoned likewise.
    const auto [a, b, c, d] = quad.corners;
    const Four falling = c - a, rising = b - d;
    const float pixels = std::abs(falling[0] * rising[1] - falling[1] * rising[0]) / 2 * part_seen,
                share = std::abs(falling[2] * rising[3] - falling[3] * rising[2]) / 2 * part_seen;
    painted_ += pixels;
    read_ += texels_read(texture, pixels, share);
}

// The way to the light, as it lies on the picture: that may be turned and mirrored.
std::uint32_t Batch::light_on(const Quad& quad) const {
    const auto [a, b, c, d] = quad.corners;
    const Four middle = (a + c) / 2;
    // The light's place is brought from the verbs' coordinates to pixels, where the middle of the
    // quad already lies.
    const Vec2 way{transform_.xx * look_.light_x + transform_.xy * look_.light_y + transform_.x - middle[0],
                   transform_.yx * look_.light_x + transform_.yy * look_.light_y + transform_.y - middle[1]};
    // The part of the way that runs along an edge, in pixels. An edge without length gives 0
    // rather than a division by zero.
    const auto along = [way](Four edge) {
        const double length = std::sqrt(edge[0] * edge[0] + edge[1] * edge[1]);
        return length > 0 ? (way.x * edge[0] + way.y * edge[1]) / length : 0;
    };
    const double u = along(b - a), v = along(d - a);
    const double length = std::sqrt(u * u + v * v);
    // With the light right at the middle there is no direction, and 128 stands for zero on both
    // axes.
    if (!(length > 0)) return look_.effect | 128u << 16 | 128u << 24;
    // -1 to 1 becomes 1 to 255. A light straight to the right of an unturned quad gives 255 and
    // 128, in the two upper bytes.
    return look_.effect | static_cast<std::uint32_t>(128 + u / length * 127) << 16 |
           static_cast<std::uint32_t>(128 + v / length * 127) << 24;
}

// Draws the runs that the target can show, straight from the mesh's own vertices. With nothing to
// show it leaves the waiting batch alone.
void Batch::add_mesh(const Texture& texture, unsigned vertex_array, const std::vector<Mesh::Run>& runs) {
    // What the target shows, in the coordinates of the mesh.
    const Matrix& t = transform_;
    // Zero means that the transform flattens everything to a line or point; it couldn't be turned
    // round below, and nothing would show.
    const double size = t.xx * t.yy - t.xy * t.yx;
    if (size == 0) return;
    // Starts inside out, so that the first corner sets all four sides. The target's corners are
    // led back through the inverse; if turned, their box is larger than what shows, which only
    // draws a little more.
    Rect seen{1e9, 1e9, -1e9, -1e9};
    for (const double x : {0, target_.width})
        for (const double y : {0, target_.height}) {
            const double px = x - t.x, py = y - t.y;
            const double at_x = (t.yy * px - t.xy * py) / size, at_y = (t.xx * py - t.yx * px) / size;
            seen = {std::min(seen.left, at_x), std::min(seen.top, at_y), std::max(seen.right, at_x),
                    std::max(seen.bottom, at_y)};
        }
    static std::vector<int> first, vertices;  // kept for their memory only
    first.clear();
    vertices.clear();
    double area = 0, read = 0;
    for (const Mesh::Run& run : runs) {
        const double across = std::min(run.box.right, seen.right) - std::max(run.box.left, seen.left);
        const double down = std::min(run.box.bottom, seen.bottom) - std::max(run.box.top, seen.top);
        if (across <= 0 || down <= 0) continue;
        const double share =
            across * down / ((run.box.right - run.box.left) * (run.box.bottom - run.box.top));
        area += run.area * share;
        read += run.read * share;
        counters.vertices += run.vertices;
        // Runs that follow each other in the buffer are joined: 30 vertices from 0 and 60 from 30
        // become 90 from 0.
        if (!first.empty() && first.back() + vertices.back() == run.first) {
            vertices.back() += run.vertices;
        } else {
            first.push_back(run.first);
            vertices.push_back(run.vertices);
        }
    }
    if (first.empty()) return;

    // What was drawn earlier must lie beneath the mesh.
    flush();
    if (covering_)
        covering_->add(0, 0, static_cast<float>(target_.width), static_cast<float>(target_.height));
    const Key key = key_for(texture, false);
    // The vertices are still in the verbs' coordinates, so the transform goes along; quads from
    // the ring are in pixels already.
    apply(key, present_look().swaying, transform_);
    glBindVertexArray(vertex_array);
    // What a mesh does not hold for each vertex is the same for all of them.
    const std::uint32_t flash = look_.flash | (texture.shine ? 127u << 24 : 0);
    // These calls set the value for attributes that the bound vertex array doesn't read from a
    // buffer. The places 2, 3 and 4 are those that start gives to flash, effect and layer.
    glVertexAttrib4bv(2, reinterpret_cast<const GLbyte*>(&flash));
    glVertexAttrib4ubv(3, reinterpret_cast<const GLubyte*>(&look_.effect));
    // A texture with tiles sends their number, negated, in place of a layer.
    glVertexAttrib1f(4, texture.tiles ? -static_cast<float>(texture.tiles) : texture.layer);
    glMultiDrawArrays(GL_TRIANGLES, first.data(), vertices.data(), static_cast<GLsizei>(first.size()));
    ++counters.draw_calls;
    const auto pixels = static_cast<float>(area * std::abs(size));
    count_painted(pixels, key, false, texels_read(texture, pixels, static_cast<float>(read)));
}

// A pixel is written, most often after it was read, and so are texels: 4 bytes each.
void Batch::count_painted(double pixels, const Key& key, bool swaying, double texels) {
    counters.painted += pixels;
    counters.megabytes += (pixels * (key.blend == Blend::replace ? 4 : 8) +
                           4 * shader_reads(!key.shader && swaying ? shWobble : key.shader, pixels, texels)) /
                          1e6;
}

void Batch::count_cleared(double pixels) {
    counters.cleared += pixels;
    counters.megabytes += pixels * 4 / 1e6;
}

// Framebuffers must be changed through here, or the remembered number no longer fits and a needed
// change is skipped.
void Batch::bind_framebuffer(unsigned framebuffer) {
    if (framebuffer == framebuffer_) return;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    framebuffer_ = framebuffer;
    ++counters.target_changes;
}

void Batch::set_clip(bool on, const Key& key) {
    if (!on) return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    // GL counts rows from 0 upward, and the window's lowest row is its first. A part from 100 to
    // 200 in a window 720 high therefore starts at 520; other framebuffers keep `top` as it is.
    glScissor(key.left, key.framebuffer == 0 ? key.height - key.bottom : key.top, key.right - key.left,
              key.bottom - key.top);
}

void Batch::apply(const Key& key, bool swaying, const Matrix& placement) {
    // First of all, because a clear that still waits for this framebuffer would wipe out what is
    // drawn now, and because it changes the clip and colour mask set below.
    if (key.framebuffer == awaited_framebuffer_) finish_clear();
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
        case Blend::shine:
            // Adds to the colours and leaves the target's alpha as it was.
            glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case Blend::subtract:
            // The source's colour is ignored: its alpha alone says how much of the target is taken
            // away.
            glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::replace:
            glBlendFunc(GL_ONE, GL_ZERO);
            break;
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, key.texture);
    glBindSampler(0, samplers_[key.smooth][key.repeat]);

    // Pixels become -1 to 1: in a width of 800, 400 gives 400 * 2 / 800 - 1 = 0. In the window y
    // is turned over, so row 0 lands at 1; elsewhere it lands at -1.
    const double x = 2.0 / key.width, y = (key.framebuffer == 0 ? -2.0 : 2.0) / key.height;
    const float row_x[3] = {static_cast<float>(placement.xx * x), static_cast<float>(placement.xy * x),
                            static_cast<float>(placement.x * x - 1)};
    const float row_y[3] = {static_cast<float>(placement.yx * y), static_cast<float>(placement.yy * y),
                            static_cast<float>(placement.y * y + (key.framebuffer == 0 ? 1 : -1))};
    shader_apply(!key.shader && swaying ? shWobble : key.shader, row_x, row_y, key.painted, key.shade);
}

void Batch::flush() {
    if (!memory_) return;
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    // The offset counts from the start of the mapped stretch, not of the buffer. The buffer has to
    // be unmapped before the card may draw from it.
    glFlushMappedBufferRange(GL_ARRAY_BUFFER, 0, count_ * static_cast<GLsizeiptr>(sizeof(BatchVertex)));
    glUnmapBuffer(GL_ARRAY_BUFFER);
    if (count_ > 0) {
        apply(key_, key_swaying_, Matrix());
        glBindVertexArray(vertex_array_);
        // The index table starts at 0 for every batch, and first_ moves it to this batch's place
        // in the ring. Eight vertices make 12 indices.
        glDrawElementsBaseVertex(GL_TRIANGLES, count_ / 4 * 6, GL_UNSIGNED_SHORT, nullptr, first_);
        ++counters.draw_calls;
        counters.vertices += count_;
        count_painted(std::exchange(painted_, 0.f), key_, key_swaying_, std::exchange(read_, 0.f));
    }
    first_ += count_;
    memory_ = nullptr;
    count_ = room_ = 0;
    filled_ = 0;
    // From now on the numbers noted in last_batch no longer match, which tells clear that those
    // quads are drawn.
    ++number_;
}

// An opaque target is only noted here and cleared when something is drawn there or finish_clear is
// called; the given alpha plays no part then. Other targets are cleared at once.
void Batch::clear(Color colour, double alpha) {
    if (!running_) return;
    const Target& t = target_;
    if (t.opaque) {
        // Quads meant to lie beneath the clear go out now, or they would be drawn after it.
        if (count_ > 0 && key_.framebuffer == t.framebuffer) flush();
        awaited_clear_ = colour;
        awaited_framebuffer_ = t.framebuffer;
        awaited_pixels_ = t.width * t.height;
        return;
    }
    // Waiting quads that touch other parts of the same sheet may wait on.
    if (count_ > 0 && (key_.framebuffer != t.framebuffer || !t.last_batch || *t.last_batch == number_))
        flush();
    // Asked for as clipped whatever the target, so that the key holds the box of the part.
    Key part = key_for({}, true);
    if (t.extent && alpha <= 0) {  // the rest is clear
        // Takes the painted box and leaves an empty one behind. If nothing was painted, there is
        // nothing to clear. The box is widened to whole pixels: 10.4 to 20.2 becomes 10 to 21.
        const Extent held = std::exchange(*t.extent, {});
        if (held.empty()) return;
        part.left = static_cast<int>(held.left);
        part.top = static_cast<int>(held.top);
        part.right = static_cast<int>(std::ceil(held.right));
        part.bottom = static_cast<int>(std::ceil(held.bottom));
    }
    bind_framebuffer(t.framebuffer);
    set_clip(t.is_part(), part);
    fill_framebuffer(colour, std::clamp(alpha, 0.0, 1.0));
    count_cleared((part.right - part.left) * (part.bottom - part.top));
    if (t.coverage) {
        t.coverage->reset(alpha > 0);
        // covering_ was chosen by what the coverage held before the reset, so it has to be chosen
        // again.
        state_changed();
    }
}

void Batch::finish_clear() {
    if (!awaited_clear_) return;
    bind_framebuffer(awaited_framebuffer_);
    // glClear obeys the scissor, and one left from an earlier draw would limit it.
    set_clip(false, {});
    // Taking the colour out also ends the waiting, so the clear is done once.
    fill_framebuffer(*std::exchange(awaited_clear_, {}), 1);
    count_cleared(awaited_pixels_);
}
