// The values of all shaders. The compiler looks them up, so that it knows a misspelt name.
#pragma once
#include <array>
#include <cstddef>
#include <iterator>
#include <string_view>

#include "engine/ids.h"

struct ShaderValue {
    std::string_view name;
    int size = 0;                // how many numbers; 0 ends the list
    std::array<float, 4> start;  // changes nothing in the picture
    bool in_vertices = false;    // travels with each sprite
};

inline constexpr std::size_t most_values = 14;  // of any shader

struct ShaderRow {
    std::string_view file;
    std::array<ShaderValue, most_values> values;
    std::string_view sampler;
    double others = 0;  // texels that it reads for each pixel besides those of the picture
};

// In the order of the constants in shader.h and batch.h.
inline constexpr ShaderRow shader_rows[] = {
    {"shRecolour", {{{"color", 4, {}, true}}}},
    {"shColourGrade",
     {{{"hour", 1, {1}},        // 0: without the light of the hour
       {"blackwhite", 1, {1}},  // 1: full colour, 0: grey
       {"colorM", 3, {1, 1, 1}},
       {"colorA", 3},
       {"lamplight", 1},
       {"sun", 3},
       {"sun_way", 2},
       {"sky", 1, {0.55f}},  // how much of its light needs no slope toward it
       {"keeps", 1},         // how much of the ground's own colour it keeps
       {"relief", 1},
       {"calm", 2},       // how much red and blue it loses where it has too much: at dusk, at night
       {"contact", 1},    // soft shade round all that stands there
       {"puddles", 1}}},  // in rain. 1: in hollows, 2: on the lanes of streets rather than on pavements
     "noise",
     0.4},
    {"shOutlineLight",
     {{{"col_light", 4},
       {"col_dark", 4},
       {"light_pos", 2, {}, true},
       {"texel_size", 2},
       {"steps", 2, {}, true},  // depth of the lit edge, width of the outline
       {"outlCol", 4, {0, 0, 0, 1}},
       {"blackwhite", 1, {1}},
       {"colorM", 3, {1, 1, 1}},
       {"colorA", 3},
       {"lamplight", 1},
       {"rim", 3},  // light of the moon or of a low sun, on edges and on what is bright
       {"ink_of", 3},
       {"wind", 2},      // its clock, and how far it bends all: texels
       {"leaves", 1}}},  // above 0 for crowns of trees: how dull they are
     "ink_near",
     0.2},
    {"shWobble", {{{"time", 1, {}, true}, {"thres", 1, {}, true}}}, "sampler0", 0.4},
    {"shWave", {{{"u_amplitude", 1}, {"u_angle", 1}}}},
    {"shUnderwater", {{{"time", 1}, {"thres", 1}, {"col", 4}}}, "sampler0", 0.4},
    {"shWaterDisplace", {{{"time", 1}, {"lamplight", 1}, {"second", 3}}}, "displacementMap", 1},
    {"shNormalLight", {{{"lightpos", 2, {}, true}, {"height", 1}, {"resolution", 2}, {"way", 1}}}},
    {"shShield", {{{"Time", 1}, {"Col", 4}, {"Sz", 2}}}},
    {"shPost",
     {{{"size", 3},
       {"u_threshold", 1, {1}},
       {"u_radius", 1},
       {"u_amount", 1},
       {"u_amplitude", 2},
       {"u_vlight", 2},
       {"clouded", 1},
       {"gloom", 1},      // 1 takes all colour
       {"low_sun", 3},    // its light, which comes over one side of the picture,
       {"sun_way", 2}}},  // this one
     "glow",
     0.03},
    {"shLitWindows", {{{"roof", 1}}}},
    {"copyBright", {{{"u_threshold", 1}, {"kept", 1, {2}}, {"texel_size", 2}}}},
    {"copyBlur", {{{"way", 2}, {"streak", 2}}}},
    {"copyInk", {{{"texel_size", 2}}}},
    {"copyStanding", {{{"way", 2}}}},
    {"copyShadows", {{{"way", 3}}}},
    {"shBuildTest", {{{"texel_size", 2}}}},
    {"shSmoke", {}},
};
inline constexpr int shader_count = std::size(shader_rows);

struct Uniform {
    ShaderId shader;
    int place = -1;
};

consteval Uniform shader_get_uniform(ShaderId shader, std::string_view name) {
    const auto& values = shader_rows[shader.index].values;
    for (std::size_t i = 0; i < values.size(); ++i)
        if (values[i].size && values[i].name == name) return {shader, static_cast<int>(i)};
    throw "the shader has no value of this name";
}

// A second texture for a shader to read: noise, bumps.
struct Sampler {
    ShaderId shader;
};

consteval Sampler shader_get_sampler_index(ShaderId shader, std::string_view name) {
    if (name.empty() || shader_rows[shader.index].sampler != name)
        throw "the shader reads no texture of this name";
    return {shader};
}
