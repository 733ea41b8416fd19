// What it costs to send a full frame of sprites to the graphics card, beside what the card's driver takes
// anyway. The rasteriser is off, so that a machine without a graphics card measures our work and not its
// painting.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <cstring>
#include <vector>

#include "engine/batch.h"
#include "engine/files.h"
#include "engine/maths.h"
#include "engine/sprite_data.h"
#include "engine/surface.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/people.h"
#include "sprites/ship.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"

namespace {

constexpr int sprite_count = 20000;

void start() {
    if (graphics_running()) return;
    load_sprite_data(program_data_folder());
    graphics_start_hidden(program_data_folder());
    texture_set_stage(shader_get_sampler_index(shWobble, "sampler0"), sprite_get_texture(spr::tex_noise, 0));
}

// Sprites as a busy street has them: each with its own place, size, turn and tint; some flash, some sway.
struct Thing {
    SpriteId sprite;
    double frame, x, y, size, angle, flash, sway;
    Color colour;
};

std::vector<Thing> street() {
    constexpr SpriteId kinds[] = {spr::car_body_taxi,  spr::head_civilian, spr::tree_default,
                                  spr::build_office_1, spr::bush_default,  spr::torso_civilian,
                                  spr::fx_rubble,      spr::ship_hull_a};
    Random chance(1);
    std::vector<Thing> things;
    for (int i = 0; i < sprite_count; ++i)
        things.push_back({kinds[i % 8], chance.real(8), chance.real(1920), chance.real(1080),
                          0.5 + chance.real(1), chance.real(360), i % 16 == 0 ? chance.real(1) : 0,
                          i % 8 == 2 ? chance.real(100) : -1, chance.whole(0xFFFFFF)});
    return things;
}

void draw(const std::vector<Thing>& things) {
    static constexpr Uniform color = shader_get_uniform(shRecolour, "color"),
                             time = shader_get_uniform(shWobble, "time"),
                             strength = shader_get_uniform(shWobble, "thres");
    shader_set_uniform_f(strength, 0.003);
    for (const Thing& thing : things) {
        if (thing.sway >= 0) {
            shader_set(shWobble);
            shader_set_uniform_f(time, thing.sway);
        } else {
            shader_set(shRecolour);
            shader_set_uniform_f(color, thing.flash, thing.flash, thing.flash, 0);
        }
        draw_sprite_ext(thing.sprite, thing.frame, thing.x, thing.y, thing.size, thing.size, thing.angle,
                        thing.colour, 1);
    }
    shader_reset();
    batch().flush();
}

void differing_sprites(benchmark::State& state) {
    start();
    const std::vector<Thing> things = street();
    glEnable(GL_RASTERIZER_DISCARD);
    graphics_begin_world();
    for (auto _ : state) {
        batch().counters = {};
        draw(things);
    }
    state.counters["draw calls"] = batch().counters.draw_calls;
    state.counters["vertices"] = batch().counters.vertices;
    glDisable(GL_RASTERIZER_DISCARD);
    graphics_end_frame();
}
BENCHMARK(differing_sprites)->Unit(benchmark::kMillisecond);

// The yardstick: the same vertices, ready beforehand, copied into the card's memory and drawn with bare
// OpenGL.
void bare_opengl(benchmark::State& state) {
    start();
    std::vector<BatchVertex> vertices;
    for (const Thing& thing : street()) {
        const ReadyQuad* frame = ready_frame(thing.sprite, thing.frame, thing.sway >= 0);
        const Matrix placed = matrix_build(thing.x, thing.y, thing.angle, thing.size, thing.size);
        const std::uint32_t colour = batch().packed(thing.colour, 1);
        const auto corner = [&](double x, double y, float u, float v) {
            const Matrix at = combined(placed, matrix_build(x, y, 0, 1, 1));
            vertices.push_back({{float(at.x), float(at.y), u, v}, colour, 0, 0, frame->texture.layer});
        };
        corner(frame->left, frame->top, frame->u0, frame->v0);
        corner(frame->right, frame->top, frame->u1, frame->v0);
        corner(frame->right, frame->bottom, frame->u1, frame->v1);
        corner(frame->left, frame->bottom, frame->u0, frame->v1);
    }
    glEnable(GL_RASTERIZER_DISCARD);
    graphics_begin_world();
    draw(street());  // leaves shader, textures and the layout of the vertices selected
    const auto size = static_cast<GLsizeiptr>(vertices.size() * sizeof(BatchVertex));
    for (auto _ : state) {
        glBufferData(GL_ARRAY_BUFFER, size, nullptr, GL_STREAM_DRAW);
        void* memory =
            glMapBufferRange(GL_ARRAY_BUFFER, 0, size, GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_BUFFER_BIT);
        std::memcpy(memory, vertices.data(), static_cast<std::size_t>(size));
        glUnmapBuffer(GL_ARRAY_BUFFER);
        constexpr int half = sprite_count / 2;
        for (const int first : {0, half})
            glDrawElementsBaseVertex(GL_TRIANGLES, half * 6, GL_UNSIGNED_SHORT, nullptr, first * 4);
    }
    glDisable(GL_RASTERIZER_DISCARD);
    graphics_stop();  // this buffer was the batch's
}
BENCHMARK(bare_opengl)->Unit(benchmark::kMillisecond);

}  // namespace
