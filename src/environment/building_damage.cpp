// How buildings fall. Hits don't break them at once: each adds to the storeys that are still to fall, and
// those come down one by one, also when the shooting is over.
#include <algorithm>

#include "effects/blast_look.h"
#include "effects/camera.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/particle_emitter.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "environment/building.h"
#include "environment/street_light.h"
#include "players/profiles.h"
#include "sounds/world.h"
#include "sprites/effects.h"
#include "world/grid.h"
#include "world/sfx.h"

namespace {

constexpr int steps_between_falls = 10, steps_between_puffs = 10;
constexpr double lamps_reach = 12;  // so close to its walls they hang on them

void smoke(ParticleSystem& system, Vec2 at, const Rect& ground, double amount) {
    part_emit(system, particle_types().ptSmoke,
              {.x = at.x,
               .y = at.y,
               .halfWidth = (ground.right - ground.left) / 2,
               .halfHeight = (ground.bottom - ground.top) / 2,
               .growth = 3,
               .amount = amount,
               .timer = 5});
}

Vec2 somewhere_in(const Rect& area) {
    return {random_range(area.left, area.right), random_range(area.top, area.bottom)};
}

void throw_debris(const objBuild& house, Vec2 from, double speed, double dir, double spin) {
    const Vec2 velocity = polar(speed, dir);
    const Color colour = merge_colour(house.image_blend, c_black, 0.1 + random(0.5));
    ef_fade<objFadeEfGround>(from, spr::fx_rubble, colour,
                             {.frame = random(sprite_get_number(spr::fx_rubble)),
                              .angle = random(360),
                              .size = 0.6 + random(1),
                              .speed = velocity,
                              .speedM = {0.6 + random(0.25), 0.6 + random(0.25)},
                              .spin = random_range(-spin, spin),
                              .spinM = 0.8 + random(0.15),
                              .start = 50 + random(100),
                              .disSpd = 0.05});
}

}  // namespace

void objBuild::hurt(GameObject& by) {
    if (gt(hp, 0)) {
        GameObject* attacker = get(by.shooter);
        if (syndi && attacker) attacker->acting().syndiEnemy = syndiEnemyTmrDef;
        const double damage = by.explosion ? by.dmg : by.dmg / 2;
        hitter = by.player;
        shake_obj(*this, 0.1, 0.008);
        hp -= damage;
        sfx_play(x, y, choose(snd::building_hit_1, snd::building_hit_2, snd::building_hit_3), 1,
                 0.8 + random(0.5), {300, 2000});
        break_storeys(damage);
    }
    objAllPar::hurt(by);
}

double objBuild::battered() const {
    const double whole = layerHpDef * layersDef, withstands = layerHpDef * (layersDef - layerDest);
    return withstands > 0 ? clamp((whole - hp) / withstands, 0, 1) : 0;
}

// From half its strength on, until it falls.
void objBuild::smoke_on() {
    if (battered() < 0.5) return;
    set_alarm(smoulder, steps_between_puffs);
    const Rect ground = bbox();
    const Vec2 size{ground.right - ground.left, ground.bottom - ground.top};
    const double pale = 0.1 + random(0.4);
    // From the roof, or out of a window on the side that is seen.
    const bool window = choose(false, true);
    const Vec2 out = camera() ? polar(0.5, point_direction(position(), camera()->position())) : Vec2{};
    const Vec2 hole = position() + (window ? Vec2{size.x * out.x, size.y * out.y} : size * 0.15);
    ef_fade<objFadeEfSky>(seen_aloft(hole, layerDisM * layers * (window ? 0.3 + random(0.4) : 1)),
                          spr::fx_dust, merge_colour(make_colour_rgb(44, 42, 46), c_white, pale),
                          {.alpha = 0.75,
                           .angle = random(360),
                           .size = 0.35 + random(0.2),
                           .growth = 0.015,
                           .speed = {0.5 + random(0.4), -0.6 - random(0.4)},
                           .spin = random_range(-1, 1),
                           .start = 20,
                           .disSpd = 0.01});
}

void objBuild::break_storeys(double damage) {
    layerBreakStack += damage / layerHpDef;
    if (alarm(fall) < 0 && ge(layerBreakStack, 1)) set_alarm(fall, 1);
    if (alarm(smoulder) < 0) set_alarm(smoulder, steps_between_puffs);
}

void objBuild::lose_storey() {
    if (lt(layerBreakStack, 1)) return;
    layerBreakStack -= 1;
    set_alarm(fall, steps_between_falls);

    shake_obj(*this, 0.2, 0.005);
    const Rect ground = bbox();
    smoke(particle_systems().psMid, position(), ground, 10);
    smoke(particle_systems().psAbove, seen_aloft(position(), layerDisM * (layers - 1)), ground, 10);
    for (int chunks = 4 + irandom(2); chunks > 0; --chunks) {
        const Vec2 from = somewhere_in(ground);
        const double way = point_direction(position(), from) + random_range(-22, 22);
        throw_debris(*this, from, 4 + random(5), way, 20);
    }

    // The lowest one goes and the others sink, but the pictures of the ground floor and the roof stay.
    for (std::size_t i = 0; i + 1 < slices.size(); ++i) {
        const double ind = slices[i].ind;
        slices[i] = slices[i + 1];
        slices[i].ind = ind;
    }
    slices.pop_back();
    layers -= 1;
    const double soot = 0.4 / std::max(1, layersDef - layerDest);
    for (Slice& slice : slices) slice.col = merge_colour(slice.col, make_colour_rgb(34, 30, 30), soot);
    for (const Part& part : parts)
        if (part.height && instance_alive(part.part)) *part.height -= layerDisM;

    if (layers <= layerDest) return raze();
    slices.back().ind = 2;
    sfx_play(x, y, snd::storey_collapse, 1, 0.8 + random(0.5), {500, 2000});
}

namespace {
// Small fires among the ruins, which show them at night. Each burns as long as it likes.
void smoulder_on(const Rect& ground) {
    ParticleSystems& air = particle_systems();
    const Vec2 middle{(ground.left + ground.right) / 2, (ground.top + ground.bottom) / 2};
    const double way = random(360), out = (ground.right - ground.left) / 4;
    for (const double turn : {0, 140, 230}) {
        const Vec2 at = middle + polar(out, way + turn);
        const double burns = 400 + random(500);
        part_emit(air.psMid, air.types.ptFire,
                  {.x = at.x,
                   .y = at.y,
                   .halfWidth = 9,
                   .halfHeight = 9,
                   .amount = 0.14,
                   .timer = burns,
                   .glow = 0.6});
        part_emit(air.psMid, air.types.ptSmoke,
                  {.x = at.x, .y = at.y, .halfWidth = 12, .halfHeight = 12, .amount = 0.06, .timer = burns});
    }
}

// The more storeys have come down, the higher it lies: dark at its foot, and light on top.
void heap_rubble(const Rect& ground, Color stone, int storeys) {
    const Vec2 middle{(ground.left + ground.right) / 2, (ground.top + ground.bottom) / 2};
    const int pieces = std::min(2 * storeys, 18);
    for (int i = 0; i < pieces; ++i) {
        const double height = static_cast<double>(i) / pieces, size = 1.1 + random(0.9);
        const Vec2 at = middle + (somewhere_in(ground) - middle) * (0.85 - 0.6 * height);
        add_decal({spr::fx_rubble, random(sprite_get_number(spr::fx_rubble)), at.x, at.y, size, size,
                   random(360), merge_colour(stone, c_black, 0.6 - 0.55 * height), 1});
    }
}
}  // namespace

void objBuild::raze() {
    const Rect ground = bbox();
    smoke(particle_systems().psMid, position(), ground, 15);
    ef_dust(ground);
    smoulder_on(ground);
    if (explosion) ef_explode(position(), house_blast);
    constexpr double plan = 164, stain = 46;  // so wide are the pictures
    const double width = ground.right - ground.left, height = ground.bottom - ground.top;
    add_decal(
        {spr::decal_scorch, 3, x, y, width / stain, height / stain, 0, make_colour_rgb(34, 30, 28), 0.9});
    const Color stone = merge_colour(image_blendTop, make_colour_rgb(240, 230, 214), 0.8);
    const int turns = (pos_cell(x) + 2 * pos_cell(y)) & 3;  // not as those of the neighbours
    add_decal({spr::decal_razed_house, static_cast<double>(irandom(2)), x, y,
               (turns % 2 ? height : width) / plan, (turns % 2 ? width : height) / plan, 90.0 * turns, stone,
               1});
    heap_rubble(ground, merge_colour(image_blendTop, make_colour_rgb(196, 184, 170), 0.65), layersDef);
    for (int chunks = 3 + irandom(2); chunks > 0; --chunks) {
        const Vec2 from = somewhere_in(ground);
        const double way = random(360);
        throw_debris(*this, from, 1 + random(3), way, 24);
    }
    sfx_play(x, y, snd::building_razed, 1, 0.8 + random(0.5), {500, 2500});
    for (objStreetLight& lamp :
         collision_rectangle_list<objStreetLight>(ground.left - lamps_reach, ground.top - lamps_reach,
                                                  ground.right + lamps_reach, ground.bottom + lamps_reach)) {
        lamp.hp = 0;
        lamp.death(*this);
    }
    if (hitter >= 0) stat_add(Stat::structuresRazed, 1, hitter);
    instance_destroy(*this);
}
