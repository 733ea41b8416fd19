// The ground, the light on its relief, and all that lies flat on it.
#include <algorithm>
#include <cmath>

#include "economy/base/hangar.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/spin_floor.h"
#include "effects/water.h"
#include "effects/world_view.h"
#include "enemies/slime_bomb.h"
#include "engine/view.h"
#include "people/corpse.h"
#include "picture/pass.h"
#include "ship/portal.h"
#include "sprites/effects.h"
#include "sprites/world.h"
#include "world/day_clock.h"
#include "world/floor_decal.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/shore.h"
#include "world/soft_ground.h"

namespace {

constexpr ShaderValues<shColourGrade> set;

// The sky shines on all of it, most on what leans towards the sun, or towards the moon. Half of the sun's
// colour shows: the other half is the ground's. A low sun is golden on it, however red it is.
void set_sun(double strength) {
    const Tint& sun = day_clock().elight;
    const double white = (sun.r + sun.g + sun.b) / 3, moon = moon_share();
    const double between = twilight(), calm = 0.6 * (1 - 0.8 * between);  // the last colours are not lost
    strength *= 1 - 0.25 * between;
    const auto share = [&](double own, double golden, double cold) {
        return in_light((own + white) / 2, golden, 3.2 * cold) * strength;
    };
    set("sun", share(sun.r, 1.28, moonlight.r), share(sun.g, 0.87, moonlight.g),
        share(sun.b, 0.56, moonlight.b));
    set("sun_way", -frame.shadow.x, -frame.shadow.y);
    set("keeps", 0.8 * (low_sun() + moon));
    set("sky", in_light(0.55, 0.4, 0.3));
    set("calm", calm * low_sun(), calm * moon);  // only who acts is vivid
}

std::vector<Vec2> swamp_ponds;  // kept for its memory only

// The colour of water there: mud of a swamp stains it, also where a pond opens into the sea.
Color stained(Vec2 at, Color clear, Color muddy) {
    double nearest = 1000;
    for (const Vec2 pond : swamp_ponds) nearest = std::min(nearest, point_distance(at, pond));
    return merge_colour(clear, muddy, clamp((400 - nearest) / 150, 0, 1));
}

void shallow_part(const objShoreEdge& beach, int part, Color colour, double alpha, Color muddy) {
    constexpr int coasts = 7;
    const auto corner = [&](double x, double y) {
        return beach.position() + rot_cord(x, y * beach.image_yscale, beach.image_angle);
    };
    const auto at_corner = [&](double x, double y) {
        return swamp_ponds.empty() ? colour : stained(corner(x, y), colour, muddy);
    };
    const Vec2 first =
        corner(-0.5 * sprite_get_width(spr::shore_shallows), -0.5 * sprite_get_height(spr::shore_shallows));
    draw_sprite_general(spr::shore_shallows, beach.image_index / 2 + part * coasts, first.x, first.y, 1,
                        beach.image_yscale, beach.image_angle, at_corner(-128, -128), at_corner(128, -128),
                        at_corner(128, 128), at_corner(-128, 128), alpha);
}

// Each beach has its shallow water, which joins that of its neighbours, and foam that slowly comes and goes.
void shallows(const objShoreEdge& beach) {
    if (beach.at_pool()) return;
    constexpr Color peat = make_colour_rgb(92, 80, 48), scum = make_colour_rgb(150, 142, 104);
    const Color water = water_of_the_hour(), foam = merge_colour(water, c_white, 0.75);
    const double tide = 0.5 + 0.5 * std::sin(frame.time * 0.02);
    shallow_part(beach, 0, water, 1, peat);
    shallow_part(beach, 1, foam, 0.35 + 0.4 * tide, scum);
    shallow_part(beach, 2, foam, 0.4 * (1 - tide), scum);
}

// In a pool some mud shows through, and lilies float: drivers still see from afar that it is water. Its
// frames follow those of the sea.
void pool(const objShoreEdge& bank) {
    if (!bank.at_pool()) return;
    const Color mud = merge_colour(bank.image_blend, make_colour_rgb(122, 104, 66), 0.85);
    shallow_part(bank, 2, mud, 0.45, mud);
    shallow_part(bank, 3, c_white, 1, c_white);
}

// Each look has a texture of its own: all that are alike come together.
void draw_floors() {
    static std::vector<const objNormalFloor*> floors;  // kept for its memory only
    floors.clear();
    each<objNormalFloor>([](const objNormalFloor& one) { floors.push_back(&one); });
    std::ranges::stable_sort(floors, {}, [](const objNormalFloor* one) { return one->sprite_index.index; });
    for (const objNormalFloor* one : floors) plain(*one);
}

// It follows the colours of the land.
void beach(const objShoreEdge& self) {
    if (self.colours.empty()) return plain(self);
    constexpr int parts = objShoreEdge::parts;
    matrix_set(matrix_build(self.x, self.y, self.image_angle, 1, self.image_yscale));
    for (int row = 0; row < parts; ++row)
        for (int column = 0; column < parts; ++column) {
            const Vec2 first = self.corner(column, row), last = self.corner(column + 1, row + 1);
            const Vec2 part[] = {first, {last.x, first.y}, last, {first.x, last.y}};
            const Color* top = &self.colours[static_cast<std::size_t>(row * (parts + 1) + column)];
            const Color* bottom = top + parts + 1;
            draw_sprite_quad(self.sprite_index, self.image_index, part, part,
                             {top[0], top[1], bottom[1], bottom[0]}, self.image_alpha);
        }
    matrix_reset();
}

// Of a pier: it begins at the land, and runs away from it to where the pier stands high over the water.
void pier_shadow(const objShoreBridge& pier) {
    constexpr double half = 27, full = 100, high = 14;
    const auto part_of = [&](double from, double to) {
        const Vec2 part[] = {{from, -half}, {to, -half}, {to, half}, {from, half}};
        Vec2 corners[4];
        for (std::size_t n = 0; n < std::size(part); ++n)
            corners[n] =
                pier.position() +
                rot_cord(part[n].x * pier.image_xscale, part[n].y * pier.image_yscale, pier.image_angle) +
                frame.shadow * (high * std::min(part[n].x / full, 1.0));
        draw_sprite_quad(pier.sprite_index, 0, part, corners, {c_black, c_black, c_black, c_black},
                         shadow_alpha);
    };
    part_of(0, full);
    part_of(full, 256);
}

// What grows on the land grows over its first planks.
void pier_foot(const objShoreBridge& pier) {
    constexpr double half = 64, lawn = -14, planks = 13, narrow = 0.42, on_pier = 7;
    const Vec2 part[] = {{-half, lawn}, {half, lawn}, {half, planks}, {-half, planks}};
    Vec2 corners[4];
    for (std::size_t n = 0; n < std::size(part); ++n)
        corners[n] = pier.position() + rot_cord(part[n].y + on_pier, part[n].x * narrow, pier.angStart);
    const Color land = beach_colour(pier.x / 256, pier.y / 256);
    draw_sprite_quad(spr::decal_verge, 0, part, corners, {land, land, land, land}, 1);
}

}  // namespace

// As small pictures, since they are soft: what all lamps throw on the ground, and from where.
void gather_ground_light() {
    constexpr ShaderValues<shNormalLight> set_lamp;
    const auto shine = [&](const DrawRecord& lamp, double alpha) {
        set_lamp("lightpos", (lamp.x - frame.view.left) / frame.zoom / gui_width,
                 (lamp.y - frame.view.top) / frame.zoom / gui_height);
        draw_record(lamp, alpha);
    };
    Look& by = look();
    set_lamp("height", by.lightZ);
    set_lamp("resolution", application_surface().width() * by.lsurfm,
             application_surface().height() * by.lsurfm);
    const double strength = 0.9 * std::pow(frame.lamplight, 1.5);
    for (Surface* picture : {&by.lsurf, &by.lwaysurf}) {
        set_lamp("way", picture == &by.lwaysurf);
        open_layer(*picture, by.lsurfm);
        shader_set(shNormalLight);
        gpu_set_blendmode(Blend::add);
        for (const DrawRecord& lamp : frame.lamps) shine(lamp, strength);
        for (const DrawRecord& house : frame.houseLights) shine(house, strength);
        for (const DrawRecord& lamp : lights().staticLight) shine(lamp, frame.lamplight / frame.zoom);
        gpu_set_blendmode(Blend::normal);
        close_layer();
    }
    shader_set_overlay(Overlay::ground_light, by.lsurf.texture());
    shader_set_overlay(Overlay::light_way, by.lwaysurf.texture());
}

void draw_ground() {
    if (!game_flow().ready) return;
    const Look& by = look();
    const bool wet = gt(frame.wet, 0);
    shader_set(shColourGrade);
    set("hour", 0);
    swamp_ponds.clear();
    each<objWaterUnderlay>([](const objWaterUnderlay& pond) { swamp_ponds.push_back(pond.position()); }, 900);
    each<objShoreEdge>(shallows);
    set("hour", 1);
    each<objShoreEdge>(pool);
    set_sun(0.6);
    set("relief", settings().normalMap);
    set("contact", 0.28);
    gpu_set_blendmode(Blend::replace);
    set("puddles", wet ? 1 : 0);
    draw_mesh(by.vbuff, sprite_get_texture(spr::atlas_floor, 0));
    gpu_set_blendmode(Blend::normal);
    set("relief", 0);
    set("puddles", 0);
    each(beach);
    gpu_set_blendmode(Blend::replace);  // streets hide where it ends
    set("relief", settings().normalMap);
    set("puddles", wet ? 2 : 0);
    draw_mesh(by.vbuffstreet, sprite_get_texture(spr::atlas_road, 0));
    gpu_set_blendmode(Blend::normal);
    set("puddles", wet ? 1 : 0);
    draw_mesh(by.vbuffover, sprite_get_texture(spr::atlas_overlay, 0));
    set("puddles", wet ? 1.2 : 0);
    draw_mesh(by.vbuffroad, sprite_get_texture(spr::atlas_road, 0));
    set("puddles", wet ? 1 : 0);
    gpu_set_blendmode(Blend::replace);
    draw_floors();
    gpu_set_blendmode(Blend::normal);
    set("relief", 0);
    set("puddles", 0);
    each<objBaseHatchHole, objBaseHatchPlat>(plain);
    const Rect seen = frame.view.grown(256);
    for (const Look::Verge& one : by.verges)
        if (seen.contains(one.corners[0]))
            draw_sprite_quad(one.sprite, one.frame, one.part, one.corners, one.colours, 1);
    set("hour", 0);
    set("contact", 0);
    each<objShoreBridge>(pier_shadow);
    set("hour", 1);
    set("contact", 0.28);
    each<objShoreBridge>(plain);
    each<objShoreBridge>(pier_foot);
    set_sun(0);
    shader_reset();
}

// ---- What lies on it

namespace {

void draw_decals(double alpha) {
    const CellRange& range = world_view().decals;
    for (int j = range.row; j < range.row + range.rows; ++j)
        for (int i = range.column; i < range.column + range.columns; ++i)
            for (const DrawRecord& decal : decals().at(i, j)) draw_record(decal, alpha);
}

void remains(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha * look().decalA);
}

void corpse(const objHCorpse& self) {
    for (std::size_t part = 0; part < self.parts.size(); ++part)
        draw_record(self.part_now(part), look().decalA);
}

void slime_puddle(const Instance& self) {
    draw_sprite_ext(spr::fx_drop, self.x, self.x, self.y, 10, 10, self.image_angle, self.image_blend,
                    self.image_alpha * 0.7);
    draw_self(self);
}

void turning(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    frame.time, self.image_blend, self.image_alpha);
}

}  // namespace

void draw_ground_marks() {
    shader_set(shColourGrade);
    const Tint& light = day_clock().allM;
    const double moon = moon_share(), low = low_sun();  // the high sun is in their paint
    set_sun(0.3 * (moon + low));
    set("colorM", light.r * lerp(1, 0.62, moon), light.g * lerp(1, 0.8, moon), light.b * lerp(1, 0.7, low));
    each<objFloorDecalShaded>(plain);
    if (gt(look().decalA, 0)) {
        each<objFadeEfDecal>(remains);  // under bodies
        draw_decals(look().decalA);
        each(corpse);
    }
    each<objSpinFloor>(plain);
    each<objVisSlimeBombFloor>(slime_puddle);
    set("contact", 0);
    set_sun(0);
    shader_reset();

    each<objPortalTo>(turning);
}

void draw_flyers_shadows() {
    draw_ship_shadows();
    draw_helicopter_shadows();
}
