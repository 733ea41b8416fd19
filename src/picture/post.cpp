#include "effects/look.h"
#include "engine/draw.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "picture/pass.h"
#include "picture/renderer.h"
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
    constexpr ShaderValues<shPost> set;
    const Look& by = look();
    const Surface& picture = application_surface();
    gpu_set_blendmode(Blend::replace);
    shader_set(shPost);
    set("size", picture.width(), picture.height(), 0);
    set("u_threshold", by.thres);
    set("u_radius", by.radius + by.radiusadd);
    set("u_amount", by.amount);
    set("u_amplitude", by.amplitude, by.glitterStr);
    set("u_vlight", by.vlightLength, by.vlightIntensity);
    set("clouded", gt(weather().shade, 0));
    const double sun = low_sun();
    set("low_sun", 0.55 * sun, 0.26 * sun, 0.06 * sun);
    set("sun_way", -frame.shadow.x, -frame.shadow.y);
    const double rain = weather().grey();
    set("gloom", 0.22 * rain * (1 - 0.7 * night_share()));  // lamps keep their colours
    const Color tint =
        merge_colour(merge_colour(c_white, generation().rainCol, 0.12 * rain), c_black, 0.04 * rain);
    draw_surface_stretched(picture, 0, 0, gui_width, gui_height, tint);
    shader_reset();
    gpu_set_blendmode(Blend::normal);
}
