/*
 * Compiles one OpenGL program for each row of shader_rows and holds the values that callers set
 * until a draw needs them. A value takes one of two ways: those marked in_vertices are packed by
 * shader_look into a few numbers that go with each sprite, the others wait in Program::values
 * until shader_apply uploads them as uniforms. Setters tell the batch before such a uniform or a
 * second texture changes, since sprites gathered earlier still count on the old one. shaders_start
 * has to build the programs before shader_apply can use them.
 */
#include "engine/shader.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/batch.h"
#include "engine/shader_files.h"

namespace {

constexpr auto& rows = shader_rows;
// The constants in shader.h are bare indices into this table. A row inserted or moved without them
// would pair a shader with another's text and values, so a few spots are checked while compiling.
static_assert(rows[shPost.index].file == "shPost" && rows[shLitWindows.index].file == "shLitWindows" &&
              rows[copyBright.index].file == "copyBright" && rows[shBuildTest.index].file == "shBuildTest");

struct Program {
    std::array<std::array<float, 4>, most_values> values{};
    Texture second;  // what the sampler reads

    unsigned id = 0;
    int row_x = -1, row_y = -1, multiplied = -1, picture_size = -1, light_lost = -1, dark = -1, rain = -1,
        place = -1;
    std::array<int, most_values> places{};
    // Starts true, so that the first shader_apply uploads the start values too.
    bool changed = true;
};

float picture_width = 0, picture_height = 0;

// Filled from the table at first use, so values can be set and read before shaders_start has
// compiled anything.
std::array<Program, shader_count>& programs() {
    static std::array<Program, shader_count> all = [] {
        std::array<Program, shader_count> fresh;
        for (int i = 0; i < shader_count; ++i)
            for (std::size_t v = 0; v < rows[i].values.size(); ++v)
                fresh[i].values[v] = rows[i].values[v].start;
        return fresh;
    }();
    return all;
}

bool known(ShaderId shader) { return shader && shader.index < shader_count; }

std::string_view built_in(std::string_view name) {
    for (const ShaderFile& file : shader_files())
        if (file.name == name) return file.text;
    return {};
}

// Joins the parts behind the version line, which GLSL wants before all other code. Throws with the
// driver's message if the text does not compile.
unsigned compile(GLenum stage, std::string_view name, std::initializer_list<std::string_view> parts) {
    std::string text = "#version 330 core\n";
    for (const std::string_view part : parts) text += part;
    const unsigned shader = glCreateShader(stage);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (!fine) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        glDeleteShader(shader);
        throw std::runtime_error("The shader " + std::string(name) + " does not compile:\n" + message);
    }
    return shader;
}

// Colours leave multiplied by alpha, so that layers of layers keep their soft edges clean.
constexpr std::string_view main_text = R"(
void main() {
    vec4 c = clamp(shade(), 0.0, 1.0);
    result = vec4(c.rgb * c.a * light_left(), c.a * hides);
}
)";

// Looks up the same names in every program. A uniform that a shader lacks gets the location -1,
// which OpenGL silently ignores, so nobody has to ask which shader has what.
void build(int number) {
    const ShaderRow& row = rows[number];
    const unsigned vertex = compile(GL_VERTEX_SHADER, "vertex", {built_in("vertex")});
    const unsigned fragment =
        compile(GL_FRAGMENT_SHADER, row.file, {built_in("common"), built_in(row.file), main_text});
    const unsigned id = glCreateProgram();
    glAttachShader(id, vertex);
    glAttachShader(id, fragment);
    glLinkProgram(id);
    // The program still holds both stages, so OpenGL only marks them here and frees them together
    // with the program.
    glDeleteShader(vertex);
    glDeleteShader(fragment);

    Program& program = programs()[static_cast<std::size_t>(number)];
    program.id = id;
    program.changed = true;
    program.row_x = glGetUniformLocation(id, "to_screen_x");
    program.row_y = glGetUniformLocation(id, "to_screen_y");
    program.multiplied = glGetUniformLocation(id, "multiplied");
    program.picture_size = glGetUniformLocation(id, "picture_size");
    program.light_lost = glGetUniformLocation(id, "light_lost");
    program.dark = glGetUniformLocation(id, "dark");
    program.rain = glGetUniformLocation(id, "rain");
    program.place = glGetUniformLocation(id, "place");
    for (std::size_t i = 0; i < row.values.size(); ++i)
        program.places[i] =
            row.values[i].size ? glGetUniformLocation(id, std::string(row.values[i].name).c_str()) : -1;
    // glUniform writes to the program in use, so this comes first. The units set below stay with
    // the program, and shader_apply need not repeat them: 0 is the picture, 1 the shader's own
    // second texture.
    glUseProgram(id);
    glUniform1i(glGetUniformLocation(id, "picture"), 0);
    if (!row.sampler.empty()) glUniform1i(glGetUniformLocation(id, std::string(row.sampler).c_str()), 1);
    glUniform1i(glGetUniformLocation(id, "lamps"), static_cast<int>(Overlay::lamps));
    glUniform1i(glGetUniformLocation(id, "near"), near_unit);
    glUniform1i(glGetUniformLocation(id, "standing"), standing_unit);
    glUniform1i(glGetUniformLocation(id, "shadows"), shadows_unit);
    glUniform1i(glGetUniformLocation(id, "clouds"), static_cast<int>(Overlay::clouds));
    glUniform1i(glGetUniformLocation(id, "ground_light"), static_cast<int>(Overlay::ground_light));
    glUniform1i(glGetUniformLocation(id, "light_way"), static_cast<int>(Overlay::light_way));
    glUniform1i(glGetUniformLocation(id, "low_things"), static_cast<int>(Overlay::low_things));
    glUniform1i(glGetUniformLocation(id, "things"), static_cast<int>(Overlay::things));
}

std::uint32_t byte(double value) { return static_cast<std::uint32_t>(std::clamp(value, 0.0, 255.0)); }

}  // namespace

void shaders_start() {
    for (int i = 0; i < shader_count; ++i) build(i);
}

// Values and second textures stay in their programs; only the OpenGL names go. A zeroed id makes a
// second call harmless.
void shaders_stop() {
    for (Program& program : programs()) {
        if (program.id) glDeleteProgram(program.id);
        program.id = 0;
    }
}

void shaders_fit_picture(int width, int height) {
    picture_width = static_cast<float>(width);
    picture_height = static_cast<float>(height);
    // picture_size is uploaded only along with changed values, so each program has to be marked.
    for (Program& program : programs()) program.changed = true;
}

// Packs the in_vertices values of the shader into the look of a sprite. The bits must agree with
// what the vertex shader unpacks.
ShaderLook shader_look(ShaderId shader) {
    ShaderLook look;
    if (shader == shRecolour) {
        const auto& color = programs()[shRecolour.index].values[0];
        look.flash = signed_byte(color[0]) | signed_byte(color[1]) << 8 | signed_byte(color[2]) << 16;
    } else if (shader == shWobble) {
        // The wind's picture repeats, so only the fraction of the way through it counts.
        const auto& values = programs()[shWobble.index].values;
        // One round takes 20 units of time: at 30 the way is 1.5, its fraction 0.5, and the low 16
        // bits hold 32767. The strength goes above them in steps of 1/4096: a thres of 0.002
        // becomes 2, then 8192. The limit of 15.9 keeps it within its 16 bits.
        const double way = values[0][0] * 0.05;
        look.effect = static_cast<std::uint32_t>((way - std::floor(way)) * 65535) |
                      static_cast<std::uint32_t>(std::clamp(values[1][0] * 1000.0, 0.0, 15.9) * 4096) << 16;
        // Judged by the packed number, so a strength too small to survive packing counts as
        // standing still.
        look.swaying = look.effect >> 16 != 0;
        look.reaches_out = look.swaying;
    } else if (shader == shOutlineLight) {
        const auto& values = programs()[shOutlineLight.index].values;
        const auto& steps = values[4];
        // Both steps are kept in sixteenths, at most 255 of them, which is just under 16. Steps of
        // 0 and 3 give 0 and 48: an outline that reaches out, but no lit edge.
        look.effect = byte(steps[0] * 16) | byte(steps[1] * 16) << 8;
        look.reaches_out = steps[1] > 0;
        look.lit = steps[0] > 0;
        look.light_x = values[2][0];
        look.light_y = values[2][1];
    } else if (shader == shNormalLight) {
        const auto& place = programs()[shNormalLight.index].values[0];  // may lie beside the screen
        // Maps -1 to 2 onto 16 bits, so a lamp may lie one whole screen beside the picture: 0
        // becomes 21845, 1 becomes 43690. What is farther away is held at the limit.
        const auto packed = [](double share) {
            return static_cast<std::uint32_t>(std::clamp((share + 1) * 21845, 0.0, 65535.0));
        };
        look.effect = packed(place[0]) | packed(place[1]) << 16;
    } else if (shader == shUnderwater || shader == shWave || shader == shBuildTest) {
        look.reaches_out = true;
    }
    return look;
}

const std::array<float, 4>& shader_values(Uniform uniform) {
    return programs()[static_cast<std::size_t>(uniform.shader.index)]
        .values[static_cast<std::size_t>(uniform.place)];
}

// Estimates the texels read for a draw. For shColourGrade with 1000 pixels and 4000 texels, relief
// makes 5000, puddles add 250 and the noise at 0.4 a pixel 400: 5650 in all.
double shader_reads(ShaderId shader, double pixels, double texels) {
    const ShaderRow& row = rows[known(shader) ? shader.index : shRecolour.index];
    if (shader == shColourGrade && shader_values(shader_get_uniform(shColourGrade, "relief"))[0] > 0)
        texels *= 1.25;  // the relief, half as large
    if (shader == shColourGrade && shader_values(shader_get_uniform(shColourGrade, "puddles"))[0] > 0)
        texels += 0.25 * pixels;  // few of them lie in puddles
    if (shader == copyBright && shader_values(shader_get_uniform(copyBright, "kept"))[0] < 2) texels /= 2;
    return texels + pixels * row.others;
}

// Makes the shader ready for one draw. What depends on the draw is sent each time, the shader's
// own values only after a change. An unknown shader is drawn as shRecolour.
void shader_apply(ShaderId shader, const float (&row_x)[3], const float (&row_y)[3], bool painted,
                  const Shade& shade) {
    const int number = known(shader) ? shader.index : shRecolour.index;
    Program& program = programs()[static_cast<std::size_t>(number)];
    glUseProgram(program.id);
    glUniform3fv(program.row_x, 1, row_x);
    glUniform3fv(program.row_y, 1, row_y);
    glUniform1i(program.multiplied, painted);
    glUniform4f(program.light_lost, shade.night, shade.low, shade.middle, shade.high);
    glUniform3f(program.dark, shade.red, shade.green, shade.blue);
    glUniform3f(program.rain, shade.wet, shade.time, shade.falls);
    glUniform3f(program.place, shade.left, shade.top, shade.pixel);
    if (!rows[number].sampler.empty()) {
        // Unit 1 is shared by all shaders with a second texture, so another one may have bound its
        // own there since.
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D_ARRAY, program.second.id);
    }
    // Uniforms are stored in their program and outlast a switch to another one, so unchanged
    // values are still there.
    if (!program.changed) return;
    program.changed = false;
    glUniform2f(program.picture_size, picture_width, picture_height);
    for (std::size_t i = 0; i < program.places.size(); ++i) {
        const float* value = program.values[i].data();
        // OpenGL refuses a call whose size differs from the uniform's type. Size 0 marks an unused
        // place and sends nothing.
        switch (rows[number].values[i].size) {
            case 1:
                glUniform1fv(program.places[i], 1, value);
                break;
            case 2:
                glUniform2fv(program.places[i], 1, value);
                break;
            case 3:
                glUniform3fv(program.places[i], 1, value);
                break;
            case 4:
                glUniform4fv(program.places[i], 1, value);
                break;
            default:
                break;
        }
    }
}

void shader_set(ShaderId shader) {
    Batch& b = batch();
    if (b.state.shader == shader) return;
    b.state.shader = shader;
    b.look_changed();
}

void shader_reset() { shader_set({}); }

// Numbers left out count as 0 and are compared too. Setting what is already there returns early
// and leaves the batch alone.
void shader_set_uniform_f(Uniform uniform, double a, double b, double c, double d) {
    Program& program = programs()[static_cast<std::size_t>(uniform.shader.index)];
    std::array<float, 4>& value = program.values[static_cast<std::size_t>(uniform.place)];
    const std::array<float, 4> wanted = {static_cast<float>(a), static_cast<float>(b), static_cast<float>(c),
                                         static_cast<float>(d)};
    if (value == wanted) return;
    // Such a value goes with the sprites, so those gathered so far keep theirs and only the look
    // of the next ones has to be worked out again.
    if (rows[uniform.shader.index].values[static_cast<std::size_t>(uniform.place)].in_vertices) {
        value = wanted;
        batch().look_changed();
    } else {
        // Has to come before the assignment: sprites waiting under this shader are to be drawn
        // with the old value.
        batch().before_value_change(uniform.shader);
        value = wanted;
        program.changed = true;
    }
}

void shader_set_overlay(Overlay overlay, const Texture& texture) {
    if (!batch().running()) return;
    // What waits was meant to see the previous overlay, so it is drawn before the unit gets
    // another texture. The number of the overlay is its unit, as build told the samplers.
    batch().flush();
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(overlay));
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture.id);
}

void texture_set_stage(Sampler sampler, const Texture& texture) {
    Program& program = programs()[static_cast<std::size_t>(sampler.shader.index)];
    if (program.second.id == texture.id) return;
    batch().before_value_change(sampler.shader);
    // Needs no changed mark, because shader_apply binds the second texture at every draw.
    program.second = texture;
}
