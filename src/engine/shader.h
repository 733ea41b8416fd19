// Shaders change how everything that is drawn looks, from shader_set to shader_reset. Their formulas stand in
// src/engine/shaders/. Values belong to their shader and stay, also while another one is in use.
//
// Cheap to set for each single sprite, since these values travel with it: shRecolour's color, shWobble's time
// and thres, shNormalLight's lightpos, shOutlineLight's steps and light_pos. Any other value that changes
// starts a new draw call.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/ids.h"

// Values, how many numbers each takes, and samplers:
//
// shRecolour       color 4: added to each texel (flashes, pulses); 0 changes nothing
// shColourGrade    blackwhite 1 (1: full colour, 0: grey), colorM 3 multiplies, colorA 3 is added; contact 1:
// soft
//                  shade round all that stands there (surfaces_expect_outlines)
// shOutlineLight   those three; steps 2: depth of the lit edge, width of the outline; texel_size 2;
//                  outlCol 4; col_light 4, col_dark 4: the edges toward light_pos 2 and away from it
// shWobble         time 1, thres 1: strength, 0.002 to 0.008; sampler0: noise
// shWave           u_amplitude 1, u_angle 1: a slow shiver
// shUnderwater     time 1, thres 1, col 4: tint and its strength; sampler0: noise
// shWaterDisplace  time 1; displacementMap
// shNormalLight    lightpos 3, resolution 2, range 2: (1, 0) a lamp, (0, 1) the sky; normalmap: the bumps
// shNormalMap      draws such bumps: mirrored and turned ones keep facing the light
// shShield         Time 1, Col 4, Sz 2
// shLitWindows     only the lit windows of houses, on black
// shPost           size 3, u_threshold 1, u_radius 1, u_amount 1, u_amplitude 2, u_vlight 2
inline constexpr ShaderId shRecolour{0}, shColourGrade{1}, shOutlineLight{2}, shWobble{3}, shWave{4},
    shUnderwater{5}, shWaterDisplace{6}, shNormalLight{7}, shShield{8}, shPost{9}, shNormalMap{10},
    shLitWindows{11};

void shader_set(ShaderId shader);
void shader_reset();

// A handle for a value of a shader. If the shader has none of that name, setting it does nothing.
struct Uniform {
    ShaderId shader;
    int place = -1;
};
Uniform shader_get_uniform(ShaderId shader, std::string_view name);
void shader_set_uniform_f(Uniform uniform, double a, double b = 0, double c = 0, double d = 0);

// What a sprite, a font or a surface is drawn from.
struct Texture {
    unsigned id = 0;
    std::uint16_t layer = 0;
    bool repeat = false;     // seamless, goes on beyond its edges
    bool shine = false;      // its highlights stay bright under a tint
    bool painted = false;    // at run time: holds colours multiplied by alpha
    std::uint8_t tiles = 0;  // a page of so many by so many tiles, for meshes
    float texel_width = 0, texel_height = 0;
};
Texture sprite_get_texture(SpriteId sprite, double frame);
Texture font_get_texture(FontId font);
// How far one pixel of the picture reaches across its texture, which holds many pictures, two texels a pixel.
inline double texture_get_texel_width(const Texture& texture) { return texture.texel_width; }
inline double texture_get_texel_height(const Texture& texture) { return texture.texel_height; }

// A second texture for a shader to read: noise, bumps.
struct Sampler {
    ShaderId shader;
};
Sampler shader_get_sampler_index(ShaderId shader, std::string_view name);
void texture_set_stage(Sampler sampler, const Texture& texture);

// Small copies of the picture of the world, which its shaders look into while they paint: so neither needs a
// pass of its own.
enum class Overlay {
    lamps = 2,  // their light, and in alpha the share of the night that they leave. shColourGrade,
                // shOutlineLight and shWaterDisplace see them as far as their value lamplight says
    clouds = 4  // in alpha their shadow. shPost sees them as far as its value clouded says
};
void shader_set_overlay(Overlay overlay, const Texture& texture);
