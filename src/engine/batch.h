// The one road from the drawing verbs to the graphics card. Only the drawing sources include this.
//
// Every verb ends in quads. They are written straight into the card's memory, in pixels of their target, each
// with all that sets one sprite apart from the next. A quad that needs another target, blend mode, shader or
// texture than those before it sends them off first.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/coverage.h"
#include "engine/draw.h"
#include "engine/graphics.h"
#include "engine/mesh.h"
#include "engine/shader.h"
#include "engine/sprite_data.h"

// All that the verbs set and later verbs find again.
struct DrawState {
    Blend blend = Blend::normal;
    bool red = true, green = true, blue = true, opacity = true;  // channels that are written
    bool fog = false;
    Color fog_colour;
    bool smooth = true;
    ShaderId shader;
    Matrix world;
    Shade shade;

    Color colour;
    double alpha = 1;
    FontId font;
    HAlign halign = HAlign::left;
    VAlign valign = VAlign::top;
};

// The box round all that was painted, in pixels of the target, and how far its corners are clear: the least
// and the most of x + y, and of x - y.
struct Extent {
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    float least_sum = 1e9f, most_sum = -1e9f, least_difference = 1e9f, most_difference = -1e9f;
    bool empty() const { return left >= right; }
    void add(float l, float t, float r, float b) {
        left = std::min(left, l);
        top = std::min(top, t);
        right = std::max(right, r);
        bottom = std::max(bottom, b);
    }
    void add_corner(float x, float y) {
        least_sum = std::min(least_sum, x + y);
        most_sum = std::max(most_sum, x + y);
        least_difference = std::min(least_difference, x - y);
        most_difference = std::max(most_difference, x - y);
    }
};

// Where drawing goes, and how the coordinates of the verbs become pixels there.
struct Target {
    unsigned framebuffer = 0;  // 0: the window, whose first row is the lowest
    int width = 0, height = 0;
    Matrix placement;
    int left = 0, top = 0, right = 0, bottom = 0;  // nothing is drawn outside of this part
    std::uint64_t* last_batch = nullptr;  // for a part of a shared sheet: which batch drew there last
    Extent* extent = nullptr;             // the same: learns what is painted there
    bool opaque = false;                  // its alpha is never written
    Coverage* coverage = nullptr;         // for a surface: learns what is drawn where

    bool is_part() const { return left > 0 || top > 0 || right < width || bottom < height; }
};

// Four numbers that the processor reckons with at once. A corner of a quad is a place in pixels of its
// target, then one in shares of its texture: x, y, u, v.
using Four [[gnu::vector_size(16)]] = float;

struct BatchVertex {
    float corner[4];
    std::uint32_t colour;  // red, green, blue, alpha, from the lowest byte up
    std::uint32_t flash;   // added to red, green and blue, as signed bytes; the highest one is the shine
    std::uint32_t effect;  // what the shader asks of each sprite: sway, or outline and light
    std::uint32_t layer;   // of the texture
};

// Corners: top left, top right, bottom right, bottom left.
struct Quad {
    Four corners[4];
    std::uint32_t colours[4];
};

// A rectangle, most often a frame as the card holds it. One-pixel sprites are pinned to the middle of their
// texel.
struct ReadyQuad {
    float left = 0, top = 0, right = 0, bottom = 0;  // from the origin, in pixels of the world
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    Texture texture;
    bool round = false;  // its corners are empty
    EmptyCorners empty{};
};

// What a shader asks of each sprite, ready for its vertices.
struct ShaderLook {
    std::uint32_t flash = 0, effect = 0;
    bool reaches_out = false;  // it paints beside a shape: quads take the clear margin of their frame along
    bool swaying = false;
    bool lit = false;  // from a place in the coordinates of the verbs
    double light_x = 0, light_y = 0;
};

class Batch {
public:
    void start();
    void stop();
    bool running() const { return running_; }

    DrawState state;
    void state_changed();  // call after any change; it takes effect with the next quad
    void reset_state();    // at a frame's end
    // Enough when only the shader changed, or a value that travels with each sprite.
    void look_changed() { look_known_ = false; }
    void before_value_change(ShaderId shader);  // a value is about to change that all quads of a call share

    const Target& target() const { return target_; }
    void push_target(const Target& target);
    void pop_target();
    void replace_targets(const Target& target);

    // From the verbs' coordinates to the target's pixels.
    const Matrix& transform() const { return transform_; }
    Four corner(Vec2 place, double u, double v) const {
        const Matrix& t = transform_;
        return Four{static_cast<float>(t.xx * place.x + t.xy * place.y + t.x),
                    static_cast<float>(t.yx * place.x + t.yy * place.y + t.y), static_cast<float>(u),
                    static_cast<float>(v)};
    }
    bool reaches_out() { return present_look().reaches_out; }
    std::uint32_t packed(Color colour, double alpha) const {
        const double held = alpha >= 1 ? 1 : alpha > 0 ? alpha : 0;
        const auto share = static_cast<std::uint32_t>(held * 255 + 0.5);
        return share << 24 | (state.fog ? 0 : static_cast<std::uint32_t>(colour.packed()));
    }

    void add(const Texture& texture, const Quad& quad);
    void add(const ReadyQuad& quad, const Matrix& own, const std::uint32_t (&colours)[4]);
    void add_mesh(const Texture& texture, unsigned vertex_array, const std::vector<Mesh::Run>& runs);
    void clear(Color colour, double alpha);
    void forget_clear() { awaited_clear_.reset(); }
    void finish_clear();  // before a picture is shown that may still wait for it
    void flush();
    void bind_framebuffer(unsigned framebuffer);

    DrawCounters counters;  // of the present frame
    bool reckons = false;   // also what the card reads and writes
    std::uint64_t frame = 0;

private:
    // What all quads of one call share.
    struct Key {
        ShaderId shader;
        unsigned texture = 0;
        bool repeat = false, painted = false, smooth = true;
        Blend blend = Blend::normal;
        bool red = true, green = true, blue = true, opacity = true;
        Shade shade;
        unsigned framebuffer = 0;
        int width = 0, height = 0;
        bool clipped = false;
        int left = 0, top = 0, right = 0, bottom = 0;
        friend bool operator==(const Key&, const Key&) = default;
    };
    const ShaderLook& present_look() {
        if (!look_known_) renew_look();
        return look_;
    }
    void renew_look();
    Key key_for(const Texture& texture, bool clipped) const;
    void begin(const Texture& texture, bool clipped);
    void apply(const Key& key, bool swaying, const Matrix& placement);
    void add_round(const ReadyQuad& quad, Four origin, Four right, Four down, std::uint32_t colour);
    void reckon(const Texture& texture, const Quad& quad, float part_seen);
    void count_painted(double pixels, const Key& key, bool swaying, double texels);
    void count_cleared(double pixels);
    void set_clip(bool on, const Key& key);
    std::uint32_t light_on(const Quad& quad) const;

    bool running_ = false;
    bool changed_ = true;
    bool look_known_ = false;
    ShaderLook look_;
    Matrix transform_;
    Four right_{}, down_{};  // where one step leads, on the target
    Target target_;
    Four part_first_{}, part_last_{};  // of the target, where drawing shows
    bool is_part_ = false;
    Coverage* covering_ = nullptr;  // the target's, while drawing can make more of it opaque
    std::vector<Target> below_;

    // The batch that is being filled.
    Key key_;
    bool key_swaying_ = false;
    std::uint64_t number_ = 1;
    BatchVertex* memory_ = nullptr;
    int first_ = 0, count_ = 0, room_ = 0;
    float filled_ = 0;              // pixels of the boxes round its quads
    float painted_ = 0, read_ = 0;  // pixels, texels

    // The picture of the world is cleared when something is first drawn there: most often that is the sea's
    // bed, which clears it once more.
    std::optional<Color> awaited_clear_;
    unsigned awaited_framebuffer_ = 0;
    int awaited_pixels_ = 0;

    unsigned vertex_array_ = 0, buffer_ = 0, indices_ = 0;
    unsigned samplers_[2][2] = {};  // [smooth][repeat]
    unsigned framebuffer_ = 0;
};

extern Batch the_batch;
inline Batch& batch() { return the_batch; }

// -1 to 1 as the card reads a signed byte.
inline std::uint32_t signed_byte(double share) {
    const double held = share > -1 ? share < 1 ? share : 1 : -1;
    return static_cast<std::uint32_t>(static_cast<int>(held * 127 + (held < 0 ? -0.5 : 0.5))) & 255;
}

// First the inner, then the outer.
inline Matrix combined(const Matrix& outer, const Matrix& inner) {
    return {
        outer.xx * inner.xx + outer.xy * inner.yx,         outer.xx * inner.xy + outer.xy * inner.yy,
        outer.yx * inner.xx + outer.yy * inner.yx,         outer.yx * inner.xy + outer.yy * inner.yy,
        outer.xx * inner.x + outer.xy * inner.y + outer.x, outer.yx * inner.x + outer.yy * inner.y + outer.y};
}

// ---- shader.cpp

void shaders_start();
void shaders_stop();
void shaders_fit_picture(int width, int height);  // the world's, in pixels
ShaderLook shader_look(ShaderId shader);
const std::array<float, 4>& shader_values(Uniform uniform);
// How many texels it reads for so many pixels that show so much of a picture.
double shader_reads(ShaderId shader, double pixels, double texels);
// Selects the program and hands over its values. The rows lead from pixels to the card's own -1 to 1;
// `painted` is the texture's.
void shader_apply(ShaderId shader, const float (&row_x)[3], const float (&row_y)[3], bool painted,
                  const Shade& shade);

// Steps on the way to small copies.
inline constexpr ShaderId copyBright{11}, copyBlur{12}, copyInk{13}, copyStanding{14}, copyShadows{15};
inline constexpr int near_unit = 3, standing_unit = 7,
                     shadows_unit = 10;  // of the copies that know where things stand

// ---- surface.cpp

class Surface;
Target target_of(const Surface& surface);
void pictures_stop();

// ---- sprite_pages.cpp

void sprite_pages_start(const std::filesystem::path& folder);
void sprite_pages_stop();
const ReadyQuad* ready_frame(SpriteId sprite, double frame, bool with_margin);  // null: nothing to draw
const ReadyQuad* ready_glyph(FontId font, char character, bool with_margin);
