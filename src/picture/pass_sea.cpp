// The sea: a dark bed, what sinks and swims, and a net of light on the waves. Land is laid over it.
#include <algorithm>
#include <cmath>
#include <vector>

#include "effects/draw_lists.h"
#include "effects/drown.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/water.h"
#include "enemies/swimming_egg.h"
#include "people/human.h"
#include "picture/pass.h"
#include "sprites/effects.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/grid.h"

namespace {

// The parts of the view where there is no land: it would hide all that is drawn there.
std::vector<Rect> open_water;  // kept for its memory only

bool is_ground(int i, int j) {
    const WorldGrid& grid = world_grid();
    return grid.inside(i, j) && !grid.at(i, j).block && grid.at(i, j).spr >= 0;
}

void find_open_water() {
    open_water.clear();
    const int first = pos_cell(frame.view.left), last = pos_cell(frame.view.right);
    for (int j = pos_cell(frame.view.top); j <= pos_cell(frame.view.bottom); ++j)
        for (int i = first; i <= last; ++i) {
            const int from = i;
            while (i <= last && !is_ground(i, j)) ++i;
            if (i > from) open_water.push_back({from * 256.0, j * 256.0, i * 256.0, (j + 1) * 256.0});
        }
}

// A calm bed of this colour, with a pattern of another. It reaches a little under the land, so that no gap
// shows what was there before.
void lay_bed(Color colour, Color pattern, double strength, Vec2 from) {
    const Color plain = merge_colour(colour, c_black, strength);
    flash(colour_get_red(plain) / 255.0, colour_get_green(plain) / 255.0, colour_get_blue(plain) / 255.0);
    gpu_set_blendmode(Blend::replace);
    for (const Rect& part : open_water)
        draw_sprite_tiled_part(spr::floor_ground, 0, part.grown(1), from.x, from.y, 2, 2,
                               merge_colour(c_black, pattern, strength), 1);
    gpu_set_blendmode(Blend::normal);
    shader_reset();
}

// What is drawn next is seen through the water, and takes `amount` of its colour.
void under_water(Color water, double amount) {
    constexpr ShaderValues<shUnderwater> set;
    set("col", colour_get_red(water) / 255.0, colour_get_green(water) / 255.0, colour_get_blue(water) / 255.0,
        amount);
}

void sinking(const objDrown& self) {
    under_water(merge_colour(c_black, generation().waterCol, 0.3), self.color);
    self.draw_sinking();
}

void draw_swimmers() {
    for (const Ref<GameObject> swimmer : draw_lists().swimmer)
        if (const objHuman* self = as<objHuman>(get(swimmer))) self->draw_human_swim(*self);
}

void draw_below_surface(Color water) {
    constexpr ShaderValues<shUnderwater> set;
    shader_set(shUnderwater);
    texture_set_stage(shader_get_sampler_index(shUnderwater, "sampler0"),
                      sprite_get_texture(spr::tex_noise, 0));
    set("time", frame.time * 0.2);
    set("thres", 0.003);
    each(sinking);
    under_water(water, 0.45);
    draw_swimmers();
    under_water(water, 0);
    each<objFadeEfWater>(plain);
    shader_reset();

    gpu_set_fog(true, water);
    each<objFadeEfWaterTint>(plain);
    gpu_set_fog(false);
}

// Dark, in the water's colour. It stays a little behind when the view moves.
void draw_sea_bed(Color water) {
    constexpr double follow = 0.2;
    const Color deep = merge_colour(make_colour_rgb(20, 60, 74), water, 0.3);
    lay_bed(deep, merge_colour(deep, c_white, 0.3), 0.35,
            {frame.view.left * follow, frame.view.top * follow});
}

void draw_waves(Color water, double alpha) {
    constexpr ShaderValues<shWaterDisplace> set;
    const Vec2 corner{frame.view.left, frame.view.top}, drift{frame.time * 0.2, 0};
    const Vec2 first = drift + corner * 0.1;
    const double second_size = 1.7 * sprite_get_width(spr::water_surface);
    const auto share = [&](double way) { return way / second_size - std::floor(way / second_size); };
    shader_set(shWaterDisplace);
    texture_set_stage(shader_get_sampler_index(shWaterDisplace, "displacementMap"),
                      sprite_get_texture(spr::tex_water_bend, 0));
    set("time", frame.time * 0.005);
    set("lamplight", 0.5 * frame.lamplight);
    set("second", share(corner.x * 0.95 - drift.x), share(corner.y * 0.95),
        frame.zoom / frame.density / second_size);
    for (const Rect& part : open_water)
        draw_sprite_tiled_part(spr::water_surface, 0, part, first.x, first.y, 1, 1, water, alpha);
    shader_reset();
}

// The water of a pool is murky, without an edge: pools may open into the sea. It reaches
// far under the land, where nobody would see it.
void murk(const objWaterUnderlay& self) {
    constexpr double size = 2.2, reach = 128 * size;
    constexpr Color peat = make_colour_rgb(66, 74, 26);
    const Color colour = merge_colour(self.image_blend, peat, 0.7);
    for (const Rect& water : open_water) {
        const double left = std::max(water.left, self.x - reach),
                     right = std::min(water.right, self.x + reach);
        const double top = std::max(water.top, self.y - reach),
                     bottom = std::min(water.bottom, self.y + reach);
        if (left >= right || top >= bottom) continue;
        const Vec2 corners[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
        Vec2 part[4];
        for (int i = 0; i < 4; ++i) part[i] = (corners[i] - self.position()) * (1 / size);
        draw_sprite_quad(spr::light_soft, 0, part, corners, {colour, colour, colour, colour}, 0.75);
    }
}

}  // namespace

static void swimming_egg(const objEggSwim& self) {
    if (!self.leaps()) self.draw_egg(self.position());
}

// A low sun reddens it as it does the land. By night it is deep and calm.
Color water_of_the_hour() {
    const Color by_sun = merge_colour(generation().waterCol, make_colour_rgb(226, 120, 64), 0.45 * low_sun());
    return merge_colour(by_sun, make_colour_rgb(34, 60, 92), 0.75 * moon_share());
}

void draw_sea() {
    find_open_water();
    if (game_flow().ready) draw_covers_all();
    if (open_water.empty()) return;
    if (game_flow().gameMode == GameMode::base) return;  // rock: draw_home_base
    const Color water = water_of_the_hour();
    draw_sea_bed(water);
    draw_below_surface(water);

    gpu_set_blendmode(Blend::add);
    each<objFadeEfRainFloor>(plain);
    const Color silver = make_colour_rgb(150, 190, 235);
    draw_waves(merge_colour(water, silver, 0.5 * moon_share()), generation().waterA * in_light(1, 1, 0.75));
    gpu_set_blendmode(Blend::normal);
    each(murk);
    each(swimming_egg);
    each<objWaterOverlay>(plain);
}
