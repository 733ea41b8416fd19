#include "engine/draw.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "picture/pass.h"
#include "render/look.h"
#include "render/renderer.h"
#include "world/generation.h"
#include "world/weather.h"

void draw_SHADER_heatDistortion(bool enabled) {
    if (!enabled) return;
    constexpr double strength = 0.004;
    sway(look().time * 0.02, strength);
    draw_surface(application_surface(), 0, 0);
    shader_reset();
}

void draw_to_window() {
    static const Uniform size = shader_get_uniform(shPost, "size"),
                         threshold = shader_get_uniform(shPost, "u_threshold"),
                         radius = shader_get_uniform(shPost, "u_radius"),
                         amount = shader_get_uniform(shPost, "u_amount"),
                         amplitude = shader_get_uniform(shPost, "u_amplitude"),
                         vlight = shader_get_uniform(shPost, "u_vlight"),
                         clouded = shader_get_uniform(shPost, "clouded");
    const Look& by = look();
    const Surface& picture = application_surface();
    gpu_set_blendmode(Blend::replace);
    shader_set(shPost);
    shader_set_uniform_f(size, picture.width(), picture.height(), 0);
    shader_set_uniform_f(threshold, by.thres);
    shader_set_uniform_f(radius, by.radius + by.radiusadd);
    shader_set_uniform_f(amount, by.amount);
    shader_set_uniform_f(amplitude, by.amplitude, by.glitterStr);
    shader_set_uniform_f(vlight, by.vlightLength, by.vlightIntensity);
    shader_set_uniform_f(clouded, gt(weather().cloudA, 0));
    const Color tint = merge_colour(c_white, generation().rainCol, weather().rainA * 0.5);
    draw_surface_stretched(picture, 0, 0, gui_width, gui_height, tint);
    shader_reset();
    gpu_set_blendmode(Blend::normal);
}
