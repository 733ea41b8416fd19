// Shaders change how everything that is drawn looks, from shader_set to shader_reset. Their formulas stand in
// src/engine/shaders/. Values belong to their shader and stay, also while another one is in use.
//
// Cheap to set for each single sprite, since these values travel with it: shRecolour's color, shWobble's time
// and thres, shNormalLight's lightpos, shOutlineLight's steps and light_pos. Any other value that changes
// starts a new draw call.
#pragma once
#include <cstdint>

#include "engine/shader_values.h"

// shRecolour       flashes and pulses: color is added to each texel
// shColourGrade    the ground: the light of the hour, lamps, relief, soft shade round all that stands there
// shOutlineLight   an ink line, edges that catch the light, the light of the hour
// shWobble         sways in the wind; its texture is noise
// shWave           spare: a slow shiver
// shUnderwater     bent and tinted by water; its texture is noise
// shWaterDisplace  the surface of the sea; its texture bends it
// shNormalLight    gathers how lamps fall on the ground, for Overlay::ground_light and light_way
// shShield         lines of energy
// shLitWindows     only the lit windows of houses, on black; of a `roof`, its red lamps
// shPost           the finished picture
// shBuildTest      spare: a sprite with a plain black line round it
// shSmoke          a layer with Blend::shine in it
inline constexpr ShaderId shRecolour{0}, shColourGrade{1}, shOutlineLight{2}, shWobble{3}, shWave{4},
    shUnderwater{5}, shWaterDisplace{6}, shNormalLight{7}, shShield{8}, shPost{9}, shLitWindows{10},
    shBuildTest{16}, shSmoke{17};

void shader_set(ShaderId shader);
void shader_reset();

void shader_set_uniform_f(Uniform uniform, double a, double b = 0, double c = 0, double d = 0);

// Sets them by name: `constexpr ShaderValues<shOutlineLight> set; set("steps", 0, 3);`
template <ShaderId shader>
struct ShaderValues {
    struct Value {
        Uniform uniform;
        consteval Value(const char* name) : uniform(shader_get_uniform(shader, name)) {}
    };
    void operator()(Value value, double a, double b = 0, double c = 0, double d = 0) const {
        shader_set_uniform_f(value.uniform, a, b, c, d);
    }
};

// What a sprite, a font or a surface is drawn from.
struct Texture {
    unsigned id = 0;
    std::uint16_t layer = 0;
    bool repeat = false;     // seamless, goes on beyond its edges
    bool shine = false;      // its highlights stay bright under a tint
    bool painted = false;    // at run time: holds colours multiplied by alpha
    std::uint8_t tiles = 0;  // a page of so many by so many tiles, for meshes
    float texel_width = 0, texel_height = 0;
    float texels = 0;  // all that the texture has
};
Texture sprite_get_texture(SpriteId sprite, double frame);
Texture font_get_texture(FontId font);
// How far one pixel of the picture reaches across its texture, which holds many pictures, two texels a pixel.
inline double texture_get_texel_width(const Texture& texture) { return texture.texel_width; }
inline double texture_get_texel_height(const Texture& texture) { return texture.texel_height; }

void texture_set_stage(Sampler sampler, const Texture& texture);

// Small copies of the picture of the world, which its shaders look into while they paint: so neither needs a
// pass of its own.
enum class Overlay {
    lamps = 2,         // their light, and in alpha the share of the night that they leave. shColourGrade,
                       // shOutlineLight and shWaterDisplace see them as far as their value lamplight says
    clouds = 4,        // in alpha their shadow. shPost sees them as far as its value clouded says
    ground_light = 5,  // of the lamps. shColourGrade and shWaterDisplace always see it,
    light_way = 6,     // and from where it comes
    low_things = 8,    // what puddles mirror. shColourGrade sees them while it rains
    things = 9
};
void shader_set_overlay(Overlay overlay, const Texture& texture);
