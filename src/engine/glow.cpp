#include "engine/glow.h"

#include "engine/batch.h"

namespace {
Surface near_glow, far_glow;
}  // namespace

void glow_stop() {
    near_glow = Surface();
    far_glow = Surface();
}

void prepare_glow(const Surface& picture) {
    Batch& b = batch();
    if (!b.running()) return;
    const int width = picture.width() / 4, height = picture.height() / 4;
    if (near_glow.width() != width || near_glow.height() != height) {
        near_glow = Surface(width, height);
        far_glow = Surface(width, height);
    }
    const auto post = [](const char* name) { return shader_values(shader_get_uniform(shPost, name)); };
    static const Uniform threshold = shader_get_uniform(glowBright, "u_threshold"),
                         texel_size = shader_get_uniform(glowBright, "texel_size"),
                         way = shader_get_uniform(glowBlur, "way"),
                         streak = shader_get_uniform(glowStreak, "streak");

    const DrawState kept = b.state;
    const auto pass = [&](const Surface& from, const Surface& to, ShaderId shader) {
        b.state = DrawState();
        b.state.shader = shader;
        surface_set_target(to);
        draw_surface_stretched(from, 0, 0, width, height);
        surface_reset_target();
    };
    shader_set_uniform_f(threshold, post("u_threshold")[0]);
    shader_set_uniform_f(texel_size, 1.0 / picture.width(), 1.0 / picture.height());
    pass(picture, near_glow, glowBright);
    const double reach = post("u_radius")[0] * 1000;  // 0.001 is the usual spread
    for (const double wide : {1.0, 3.0}) {
        shader_set_uniform_f(way, reach * wide / width, 0);
        pass(near_glow, far_glow, glowBlur);
        shader_set_uniform_f(way, 0, reach * wide / height);
        pass(far_glow, near_glow, glowBlur);
    }
    shader_set_uniform_f(streak, post("u_vlight")[0], post("u_vlight")[1]);
    pass(near_glow, far_glow, glowStreak);
    b.state = kept;
    b.state_changed();
    texture_set_stage(shader_get_sampler_index(shPost, "glow"), far_glow.texture());
}
