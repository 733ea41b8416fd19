// The picture of the world, made anew for each frame.
//
// What stands on the ground is drawn in three layers, each into a surface of its own: low things, things as
// high as a person, and what is above people. A layer is then laid into the picture as a whole, first as a
// black shadow, then with its outline and lit edges. So a car with a hundred parts has one outline, and one
// shadow falls from all that stand together.
#include "picture/pass.h"

#include <algorithm>
#include <cmath>

#include "effects/camera.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "engine/view.h"
#include "environment/building.h"
#include "picture/renderer.h"
#include "quests/quests.h"
#include "sprites/effects.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"
#include "world/weather.h"

Frame frame;

void shaken(const GameObject& self) { shaken_copy(self, self.position()); }

void shaken_copy(const GameObject& self, Vec2 at, double alpha) {
    draw_sprite_ext(self.sprite_index, self.image_index, at.x + self.xshake, at.y + self.yshake,
                    self.image_xscale, self.image_yscale, self.image_angle, self.image_blend,
                    self.image_alpha * alpha);
}

void flash(double red, double green, double blue) {
    constexpr ShaderValues<shRecolour> set;
    frame.flashed = true;
    shader_set(shRecolour);
    set("color", red, green, blue);
}

void flash_hit(double cola, Tint glow) {
    const double red = 0.36 * std::min(cola, 1.0),
                 other = -0.5 * red;  // pale clothes have all the red there is
    flash(glow.r + red, glow.g + other, glow.b + other);
}

void sway(double phase, double strength) {
    constexpr ShaderValues<shWobble> set;
    frame.flashed = true;
    shader_set(shWobble);
    set("time", phase);
    set("thres", strength);
}

Vec2 gust(const Instance& self) {
    const double along = (self.x * frame.wind.x + self.y * frame.wind.y) / 170;
    return frame.wind * (0.62 + 0.26 * std::sin(frame.time * 0.045 - along) +
                         0.12 * std::sin(frame.time * 0.17 + self.x + self.y));
}

void outline_of(double edge, double width, double strength) {
    constexpr ShaderValues<shOutlineLight> set;
    const Look& by = look();
    shader_set(shOutlineLight);
    set("steps", edge, width * by.outlM);
    set("outlCol", by.outlR, by.outlG, by.outlB, by.outlA * strength);
}

void outline_of_pictures() {
    constexpr ShaderValues<shOutlineLight> set;
    const Texture texel = picture_texture();
    outline_of(2, 3);
    set("texel_size", 2 * texel.texel_width, 2 * texel.texel_height);
}

// Round whole layers: pixels.
constexpr double widest_ink = 3;

void open_layer(Surface& layer, double factor, Color colour, double alpha) {
    const Surface& picture = application_surface();
    const int width = static_cast<int>(picture.width() * factor),
              height = static_cast<int>(picture.height() * factor);
    if (layer.width() != width || layer.height() != height) layer = Surface(width, height);
    const double s = factor * frame.density / frame.zoom;
    surface_set_outline(layer, 1 + widest_ink * look().outlM * s);
    matrix_set(matrix_build(-frame.view.left * s, -frame.view.top * s, 0, s, s));
    surface_set_target(layer);
    draw_clear_alpha(colour, alpha);
}

double night_share() { return clamp(day_clock().darkAm / 0.7, 0, 1); }
static double hour_of_day() { return day_clock()._hour + day_clock()._min / 60.0; }
double moon_share() { return clamp((day_clock().darkAm - 0.35) / 0.3, 0, 1); }
static bool under_the_sky() { return game_flow().gameMode != GameMode::base; }
double twilight() { return under_the_sky() * 4 * moon_share() * (1 - moon_share()); }
static double low_hours() {
    if (!under_the_sky()) return 0;
    const auto around = [](double first, double last) {
        return clamp(std::min(hour_of_day() - first, last - hour_of_day()) / 1.5, 0, 1);
    };
    return around(4.5, 9) + around(16.5, 24);
}
double low_sun() { return low_hours() * (1 - moon_share()); }
double in_light(double day, double dusk, double night) {
    return lerp(lerp(day, dusk, low_sun()), night, moon_share());
}

void draw_layer(const Surface& layer, double factor, double alpha) {
    const double scale = frame.zoom / (factor * frame.density);
    draw_surface_ext(layer, frame.view.left, frame.view.top, scale, scale, 0, c_white, alpha);
}

void close_layer() {
    shader_reset();
    surface_reset_target();
    matrix_reset();
}

namespace {

// The light of the hour, the same for all passes. Nights are blue and grey, but not so much that all becomes
// one. When the last life is over all colours go.
template <ShaderId shader>
void light_of_the_hour() {
    const DayClock& day = day_clock();
    constexpr ShaderValues<shader> set;
    set("colorM", day.allM.r, day.allM.g, day.allM.b);
    const double veil = lerp(1, 0.25, low_sun());  // it would turn grass brown
    set("colorA", day.allA.r * veil, day.allA.g * veil, day.allA.b * lerp(1, 0.2, night_share()));
    set("blackwhite", std::min(lerp(day.blackwhite, 1, 0.8), 3 * day.blackwhite));
    set("lamplight", frame.lamplight);
}

void begin_frame() {
    const DayClock& day = day_clock();
    Look& by = look();
    frame.time = by.time;
    frame.view = {camera_get_view_x(), camera_get_view_y(), camera_get_view_x() + camera_get_view_width(),
                  camera_get_view_y() + camera_get_view_height()};
    frame.eye = {(frame.view.left + frame.view.right) / 2, (frame.view.top + frame.view.bottom) / 2};
    frame.zoom = camera_get_view_width() / gui_width;
    frame.density = picture_density();
    frame.shadow = {by.shdrotx = lx(day.shadowDir), by.shdroty = ly(day.shadowDir)};
    const Weather& sky = weather();
    const double open = under_the_sky(),
                 blows = sky.windA / sky.windAG + 0.4 * sky.rainA;  // rain brings wind
    frame.wet = open * sky.wet;
    frame.wind = polar(open * std::min(blows, 1.0), sky.windDir);
    frame.lamplight = std::min(lerp(0.15, 1, clamp(day.darkAm / 0.3, 0, 1)),
                               std::max(3 * day.blackwhite, game_flow().allDead ? 0.8 : 0));
    frame.midTops.clear();
    frame.highTops.clear();

    gpu_set_texfilter(true);
    gpu_set_blendmode(Blend::normal);
    texture_set_stage(shader_get_sampler_index(shWobble, "sampler0"), sprite_get_texture(spr::tex_noise, 0));
    texture_set_stage(shader_get_sampler_index(shColourGrade, "noise"),
                      sprite_get_texture(spr::tex_noise, 0));
    light_of_the_hour<shColourGrade>();
    light_of_the_hour<shOutlineLight>();
    constexpr ShaderValues<shOutlineLight> set;
    const double moon = 0.7 * moon_share();
    set("col_light", lerp(day.elight.r, moonlight.r, moon), lerp(day.elight.g, moonlight.g, moon),
        lerp(day.elight.b, moonlight.b, moon), day.elight.a);
    set("col_dark", day.edark.r, day.edark.g, day.edark.b, day.edark.a);
    set("light_pos", day.elightX, day.elightY);
}

// ---- Lamps

// Pale lamps tint the night, too.
Color vivid(Color colour) {
    const double r = colour_get_red(colour), g = colour_get_green(colour), b = colour_get_blue(colour);
    const double white = 0.5 * std::min({r, g, b}), most = std::max({r, g, b, 1.0}),
                 more = most / (most - white);
    return make_colour_rgb((r - white) * more, (g - white) * more, (b - white) * more);
}

// The windows of a house shine on the ground around it, some brighter than others: warm, or in a shop's
// colour.
void house_light(const objBuild& self) {
    constexpr double around = 200, picture = 256;
    constexpr Color rooms = make_colour_rgb(255, 160, 70);
    const bool coloured = self.syndi || dynamic_cast<const objSignedBuild*>(&self);
    frame.houseLights.push_back({spr::light_soft, 0, self.x, self.y, (self.sprite_width() + around) / picture,
                                 (self.sprite_height() + around) / picture, self.image_angle,
                                 vivid(coloured ? merge_colour(self.slices.back().col, rooms, 0.2) : rooms),
                                 0.62 + 0.24 * dsin(self.x + self.y)});
}

// Paved streets are never quite dark: so the eye finds its way, and the country is darker than any town.
void thin_night_over_streets(double night) {
    constexpr int paved = 1;
    const Rect seen = frame.view.grown(200);
    for (int j = pos_cell(seen.top); j <= pos_cell(seen.bottom); ++j)
        for (int i = pos_cell(seen.left); i <= pos_cell(seen.right); ++i)
            if (world_grid().look(i, j).roadSpr == paved)
                draw_sprite_ext(spr::light_soft, 0, cell_pos(i), cell_pos(j), 2, 2, 0, c_white, 0.25 * night);
}

// When the last life is over all lamps go out, and one shines where each of them fell.
double lamps_left() { return game_flow().allDead ? clamp(3 * day_clock().blackwhite, 0, 1) : 1; }

void draw_last_lamp() {
    const objCamera* eye = camera();
    if (!eye || !game_flow().allDead) return;
    for (int slot = 0; slot < players().count; ++slot) {
        const Vec2 at = eye->places[static_cast<std::size_t>(slot)];
        for (const double size : {2.8, 1.7})
            draw_sprite_ext(spr::light_soft, 0, at.x, at.y, size, size, 0, make_colour_rgb(255, 236, 208),
                            0.55 * (1 - lamps_left()));
    }
}

// At night a weak one can be seen, too, and a strong one does not drown what it lights.
void collect_lamps() {
    const double night = night_share(), left = lamps_left();
    frame.lamps = lights().light;
    light_muzzles();
    light_torches();
    for (DrawRecord& lamp : frame.lamps) {
        lamp.colour = of_fire(lamp.colour);
        if (lamp.sprite != spr::light_cone) lamp.colour = vivid(lamp.colour);
        const double alpha = clamp(lamp.alpha, 0, 1);
        lamp.alpha = left * lerp(alpha, 1 - std::pow(1 - alpha, 3), night);
    }
    frame.houseLights.clear();
    if (night <= 0) return;
    each(house_light);
    for (DrawRecord& house : frame.houseLights) house.alpha *= night * left;
}

// All lamps as a small picture: their light, and holes in the night.
void gather_lamps() {
    collect_lamps();
    Surface& lamps = look().dsurf;
    const double factor = look().dsurfm;
    open_layer(lamps, factor, c_black, 1);
    const auto draw_lamp = [](DrawRecord lamp, double size, double alpha) {
        lamp.xscale *= size;
        lamp.yscale *= size;
        draw_record(lamp, alpha);
    };
    gpu_set_colourwriteenable(true, true, true, false);
    gpu_set_blendmode(Blend::add);
    for (const DrawRecord& lamp : frame.lamps) {
        draw_lamp(lamp, 2, 0.36);
        draw_lamp(lamp, 1, 0.52);
    }
    for (const DrawRecord& lamp : lights().staticLight) draw_record(lamp);
    for (const DrawRecord& house : frame.houseLights) draw_record(house, 0.4);
    draw_last_lamp();

    gpu_set_colourwriteenable(false, false, false, true);
    gpu_set_blendmode(Blend::subtract);
    for (const DrawRecord& lamp : frame.lamps) {
        draw_lamp(lamp, 2, 2);
        draw_lamp(lamp, 1, 3);
    }
    for (const DrawRecord& house : frame.houseLights) draw_record(house);
    if (night_share() > 0) thin_night_over_streets(night_share() * lamps_left());
    for (const Player& player : players())  // nobody loses sight of oneself
        if (const GameObject* body = get(player.obj))
            draw_sprite_ext(spr::light_soft, 0, body->x, body->y, 1.5, 1.5, 0, c_white, 0.5);
    draw_last_lamp();
    gpu_set_colourwriteenable(true, true, true, true);
    gpu_set_blendmode(Blend::normal);
    close_layer();
    shader_set_overlay(Overlay::lamps, lamps.texture());
}

Tint mixed(const Tint& day, const Tint& dusk, const Tint& night) {
    return {in_light(day.r, dusk.r, night.r), in_light(day.g, dusk.g, night.g),
            in_light(day.b, dusk.b, night.b)};
}

void set_rim(const Tint& light) {
    constexpr ShaderValues<shOutlineLight> set;
    set("rim", light.r, light.g, light.b);
}

// Players still see where they walk at night.
Shade light_of_the_world() {
    const double darkest = std::min(0.4 + moon_share(), 0.95);
    const auto cast = float(shadow_alpha * (1 - 0.5 * weather().grey()));  // no sun, no hard shadows
    Tint dark = mixed({0, 0, 0.04}, {0.26, 0.1, 0.4}, {0.03, 0.2, 0.42});
    dark.r += 0.1 * twilight();
    dark.g += 0.12 * twilight();
    dark.b += 0.15 * twilight();
    return {.night = float(day_clock().darkAm * darkest),
            .low = cast,
            .middle = cast,
            .high = cast,
            .red = float(dark.r),
            .green = float(dark.g),
            .blue = float(dark.b),
            .wet = float(frame.wet),
            .falls = float(under_the_sky() * weather().falls()),
            .time = float(frame.time),
            .left = float(frame.view.left),
            .top = float(frame.view.top),
            .pixel = float(frame.zoom / frame.density)};
}

void draw_layer_inked(const Surface& layer, double factor, double edge, double width, double strength) {
    const double texels = factor * frame.density;
    outline_of(edge * texels, width * texels, strength);
    constexpr ShaderValues<shOutlineLight> set;
    const Texture texture = layer.texture();
    set("texel_size", texture.texel_width / frame.zoom, texture.texel_height / frame.zoom);
    draw_layer(layer, factor);
    shader_reset();
}

void draw_low_layer() {
    open_layer(look().msurf, look().msurfm);
    draw_low_props();
    draw_pressed_bushes();
    draw_low_vehicles();
    close_layer();
}

void draw_mid_layer() {
    open_layer(look().csurf, look().csurfm);
    draw_people_behind_walls();
    draw_sea_walls();
    draw_mid_pickups();
    draw_mid_actors();
    draw_mid_props();
    draw_bushes();
    draw_mid_buildings();
    draw_mid_visitors();
    draw_fences_and_walls();
    draw_crops();
    draw_mid_drops();
    close_layer();
}

void draw_top_layer() {
    open_layer(look().tsurf, look().tsurfm);
    draw_top();
    draw_giants();
    draw_top_buildings();
    draw_leapers();
    close_layer();
}

// The darkness spares lit windows.
double windows_shine() { return clamp((day_clock().darkAm - 0.1) * 3, 0, 1); }

void paint_windows() {
    if (windows_shine() <= 0) return;
    open_layer(look().wsurf, look().wsurfm);
    draw_lit_windows();
    close_layer();
}

void light_windows() {
    if (windows_shine() <= 0) return;
    gpu_set_blendmode(Blend::add);
    draw_layer(look().wsurf, look().wsurfm, windows_shine());
    gpu_set_blendmode(Blend::normal);
}

// The shadows of all three layers fall on the ground, those of the two higher ones on the lowest, too.
void lay_layers_into_picture(Shade shade) {
    const Look& by = look();
    shade.low = 0;
    gpu_set_shade(shade);
    draw_marks();
    shine_on_ground();
    draw_layer_inked(by.msurf, by.msurfm, by.elightMSzM, widest_ink, 1);
    draw_lights_on_low_things();
    gpu_set_shade({});
    draw_plans();
    light_of_the_hour<shOutlineLight>();  // plans shine by themselves
    shade.middle = shade.high = 0;
    gpu_set_shade(shade);
    draw_quest_rings();
    draw_layer_inked(by.csurf, by.csurfm, by.elightCSzM, widest_ink, 0.8);
    draw_leaping_people();
    draw_low_crowns();
    draw_low_roofs();
    draw_mid_ships();  // their noses reach over walls
    draw_effects();
    draw_high_crowns();
    draw_layer_inked(by.tsurf, by.tsurfm, by.elightTSzM, 2, 0.8);
    draw_high_roofs();
    draw_rotors();
}

}  // namespace

// First all that is painted beside the picture, then the picture itself: changes of the target cost time.
void draw_all() {
    begin_frame();
    gather_lamps();
    gather_ground_light();
    draw_low_layer();
    draw_mid_layer();
    draw_top_layer();
    paint_windows();
    paint_smoke();
    paint_clouds();
    const Vec2 way{frame.shadow.x / frame.zoom / gui_width, frame.shadow.y / frame.zoom / gui_height};
    surfaces_are_painted(look().msurf, look().csurf, look().tsurf, way.x, way.y);
    shader_set_overlay(Overlay::low_things, look().msurf.texture());
    shader_set_overlay(Overlay::things, look().csurf.texture());
    add_crowns_to_shadows();
    cast_shadows(way.x, way.y, low_sun());

    set_rim(mixed({}, {0.6, 0.3, 0.1}, moonlight));
    Shade shade = light_of_the_world();
    gpu_set_shade(shade);
    draw_sea();
    draw_ground();
    draw_ground_marks();
    draw_flyers_shadows();
    lay_layers_into_picture(shade);
    Shade drops = shade;  // catch whatever light there is
    drops.night *= 0.45f;
    gpu_set_shade(drops);
    draw_weather();
    shade.low = shade.middle = shade.high = 0;  // no shadow falls on what is in the air
    gpu_set_shade(shade);
    draw_sky();
    gpu_set_shade({});
    set_rim({});
    light_windows();
    quests_draw();
    shader_set_uniform_f(shader_get_uniform(shOutlineLight, "lamplight"), 0);  // words and panels have none
    draw_overlay();
}
