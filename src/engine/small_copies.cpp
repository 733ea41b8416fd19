#include "engine/small_copies.h"

#include "engine/batch.h"

namespace {

Surface bright, glow;      // for shPost, a quarter of the size
Surface blocks, ink_near;  // for shOutlineLight, an eighth
Surface everywhere;        // one white pixel: ink may lie anywhere

Sampler ink_sampler() { return shader_get_sampler_index(shOutlineLight, "ink_near"); }

void fit(Surface& copy, const Surface& surface, int part) {
    const int width = surface.width() / part, height = surface.height() / part;
    if (copy.width() != width || copy.height() != height) copy = Surface(width, height);
}

// One step: `from`, through a shader, fills `to`.
void step(const Surface& from, const Surface& to, ShaderId shader) {
    batch().state = DrawState();
    batch().state.shader = shader;
    surface_set_target(to);
    draw_clear_alpha(c_black, 0);
    draw_surface_stretched(from, 0, 0, to.width(), to.height());
    surface_reset_target();
}

void prepare_glow(const Surface& surface) {
    fit(bright, surface, 4);
    fit(glow, surface, 4);
    const auto post = [](const char* name) { return shader_values(shader_get_uniform(shPost, name)); };
    static const Uniform threshold = shader_get_uniform(copyBright, "u_threshold"),
                         texel_size = shader_get_uniform(copyBright, "texel_size"),
                         way = shader_get_uniform(copyBlur, "way"),
                         streak = shader_get_uniform(copyStreak, "streak");
    shader_set_uniform_f(threshold, post("u_threshold")[0]);
    shader_set_uniform_f(texel_size, 1.0 / surface.width(), 1.0 / surface.height());
    step(surface, bright, copyBright);
    const double reach = post("u_radius")[0] * 1000;  // 0.001 is the usual spread
    for (const double wide : {1.0, 3.0}) {
        shader_set_uniform_f(way, reach * wide / glow.width(), 0);
        step(bright, glow, copyBlur);
        shader_set_uniform_f(way, 0, reach * wide / glow.height());
        step(glow, bright, copyBlur);
    }
    shader_set_uniform_f(streak, post("u_vlight")[0], post("u_vlight")[1]);
    step(bright, glow, copyStreak);
    texture_set_stage(shader_get_sampler_index(shPost, "glow"), glow.texture());
}

// Most of a layer is empty: there the outline need not look around.
void prepare_ink(const Surface& surface) {
    fit(blocks, surface, 8);
    fit(ink_near, surface, 8);
    static const Uniform texel_size = shader_get_uniform(copyInk, "texel_size");
    shader_set_uniform_f(texel_size, 1.0 / surface.width(), 1.0 / surface.height());
    step(surface, blocks, copyInk);
    shader_set_uniform_f(texel_size, 0.5 / blocks.width(), 0.5 / blocks.height());
    step(blocks, ink_near, copyInk);
    texture_set_stage(ink_sampler(), ink_near.texture());
}

}  // namespace

void small_copies_start() {
    everywhere = Surface(1, 1);
    surface_set_target(everywhere);
    draw_clear_alpha(c_white, 1);
    surface_reset_target();
    forget_small_copies(shOutlineLight);
}

void small_copies_stop() {
    for (Surface* surface : {&bright, &glow, &blocks, &ink_near, &everywhere}) *surface = Surface();
}

void prepare_small_copies(ShaderId shader, const Surface& surface) {
    constexpr int large = 512;
    const bool post = shader == shPost, outline = shader == shOutlineLight && surface.width() >= large;
    if ((!post && !outline) || !batch().running()) return;
    const DrawState kept = batch().state;
    post ? prepare_glow(surface) : prepare_ink(surface);
    batch().state = kept;
    batch().state_changed();
}

void forget_small_copies(ShaderId shader) {
    if (shader == shOutlineLight) texture_set_stage(ink_sampler(), everywhere.texture());
}
