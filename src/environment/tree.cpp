#include "environment/tree.h"

#include <algorithm>
#include <cmath>

#include "combat/flash_dmg.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/collision.h"
#include "environment/breaking.h"
#include "players/drops.h"
#include "players/profiles.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void objTreeTop::create() {
    objAllPar::create();
    typeObj = TypeObj::tree;
    windShake = 0.5;
    zheight = 12;
    hp = maxHp = 20;
    layersDef = 2;
    layerDisM = 0.02;
    image_speed = 0;
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = make_colour_rgb(0, 128, 0);
    set_alarm(0, 1);
}

// Darker and wide below, light and narrow above; a single one is in between. Some crowns of the forest are
// red as wood.
void objTreeTop::on_alarm(int) {
    if (!slices.empty()) return;
    constexpr int copper = 1;
    layers = static_cast<short>(layersDef);
    for (int i = 0; i < layersDef; ++i) {
        const double height = static_cast<double>(i) / layersDef;
        const double frame = std::floor(random(sprite_get_number(sprite_index)));
        const double light = layersDef == 1 ? 0.3 + random(0.35) : height;
        const Color leaves =
            sprite_index == spr::tree_forest && frame == copper
                ? merge_colour(merge_colour(woodCol, make_colour_rgb(255, 170, 60), 0.6), image_blend, 0.3)
                : image_blend;
        const double size = 1 - 0.5 * height;
        slices.push_back({sprite_index, frame, image_xscale * size, image_yscale * size, image_angle + 90 * i,
                          merge_colour(c_black, leaves, 0.68 + 0.48 * light)});
    }
}

// No thin one ends a player's drive.
void objTreeTop::contact(GameObject& by) {
    io = by;
    constexpr double thin = 12, never = 1000;
    if (lt(trunkThick, thin) && fells_post(by, never)) return snap(by);
    if (gt(by.speed(), 2)) shake_obj(*this, 0.4, 0.01);
}

void objTreeTop::snap(GameObject& by) {
    const double way = point_direction(0, 0, by.hs, by.vs);
    for (const Slice& crown : slices)
        ef_fade(position(), crown.spr, crown.col,
                {.frame = crown.ind,
                 .angle = crown.ang,
                 .size = {crown.xs, crown.ys},
                 .growth = -0.01,
                 .speed = polar(4, way),
                 .speedM = 0.9,
                 .start = 5,
                 .disSpd = 0.06});
    sfx_play(x, y, choose(snd::tree_fall_1, snd::tree_fall_2), 1, 1.1 + random(0.2), {500, 1500});
    stat_add(Stat::treesFallen, 1, by.player);
    constexpr double takes = 0.5;  // woods are no short cut
    knock_over(*this, by, -takes);
    instance_destroy(*this);
}

void objTreeTop::hurt(GameObject& by) {
    hp -= by.dmg;
    death(by);
    shake_obj(*this, 0.4, 0.01);
    sfx_play(x, y, snd::wood_hit, 0.5, 0.8 + random(0.4), {250, 800});
    by.impact();
    by.death(*this);
}

void objTreeTop::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    sfx_play(x, y, choose(snd::tree_fall_1, snd::tree_fall_2), 1, 0.9 + random(0.2), {500, 1500});
    if (by.player >= 0) stat_add(Stat::treesFallen, 1, by.player);

    auto& trunk = instance_create<objTreeFloor>(x, y);
    trunk.treeSpr = sprite_index;
    trunk.fallMax = fallMax;
    trunk.image_angle = fall_direction(by);
    trunk.image_yscale = trunkThick;
    trunk.image_blend = woodCol;
    trunk.layers = layers;
    trunk.layerDisM = layerDisM;
    trunk.slices = slices;
    instance_destroy(*this);
}

// Away from whoever felled it, unless something solid stands there: then towards them.
double objTreeTop::fall_direction(const GameObject& by) const {
    const double away = point_direction(by.xprevious, by.yprevious, x, y);
    const Vec2 tip = position() + polar(128, away);
    const bool barred = collision_line_blocker<objObstaclePar>(
        x, y, tip.x, tip.y, {}, [](const objAllPar& other) { return other.typePar == TypePar::fixed; });
    return barred ? away + (away < 180 ? 180 : -180) : away;
}

// ---- The trunk

static constexpr double longer = 2.5;  // pixels, the further it has fallen

void objTreeFloor::create() {
    objAllPar::create();
    windShake = 1;
    typeJumpOver = true;
    hp = 50;
    image_speed = 0;
    image_xscale = 0;
    shake_obj(*this, 10, 0.2);
}

void objTreeFloor::step() {
    gs_step(*this);
    cola -= cola * 0.2 * gs;
    if (ge(fall, fallMax)) return;
    fall += fallspd * gs;
    fallspd = std::min(fallspd + fallSpdA * gs, 3.0);
    image_xscale = fall * longer;
    ge(fall, fallMax) ? land() : warn();
}

// A ring shows players who are near where its crown will strike.
void objTreeFloor::warn() const {
    const Vec2 tip = position() + polar(fallMax * longer, image_angle);
    const auto is_near = [tip](const Player& player) {
        const GameObject* body = get(player.obj);
        return body && point_distance(body->position(), tip) < 160;
    };
    if (std::ranges::any_of(players(), is_near))
        ef_fade<objFadeEfFloor>(tip, spr::fx_ring, c_red, {.alpha = 0.7, .size = 1.25, .disSpd = 1});
}

// The further up a crown was, the further out it lies, and the smaller it looks from above.
DrawRecord objTreeFloor::crown(int slice) const {
    const Slice& s = slices[static_cast<std::size_t>(slice)];
    const Vec2 at = position() + Vec2{xshake, yshake} + polar(fall * (2 + 0.5 * slice), image_angle);
    const double lower = fall * 0.002;
    return {s.spr, s.ind, at.x, at.y, s.xs - lower, s.ys - lower, s.ang + wobble.now(), s.col, image_alpha};
}

void objTreeFloor::land() {
    sfx_play(x, y, snd::trunk_land, 1, 0.8 + random(0.5), {500, 1500});
    const Vec2 tip = position() + polar(image_xscale, image_angle);
    auto& blow = instance_create<objFlashDmg>(tip.x, tip.y);
    blow.dmg = 10;
    blow.sprite_index = treeSpr;
    blow.image_angle = image_angle;
    blow.image_xscale = blow.image_yscale = 4;
    shake_obj(*this, 8, 0.2);
    puff();
}

// Leaves rise from the crowns.
void objTreeFloor::puff() const {
    for (int i = 0; i < layers; ++i) {
        const DrawRecord looks = crown(i);
        ef_fade({looks.x, looks.y}, looks.sprite, looks.colour,
                {.frame = looks.frame,
                 .alpha = looks.alpha * 0.9,
                 .angle = looks.angle,
                 .size = {looks.xscale, looks.yscale},
                 .growth = 0.02,
                 .start = 3});
    }
}

// It may have come down on a car.
void objTreeFloor::contact(GameObject& by) {
    io = by;
    if (shkTmr.due(gs, 10)) shake_obj(*this, 4, 0.5);
    by.moveM = 0.6;
    if (!crushes(by)) return;
    drives_on(by);
    hp = 0;
    death(by);
}

void objTreeFloor::hurt(GameObject& by) {
    cola = 0.5;
    hp -= by.dmg;
    death(by);
    sfx_play(x, y, snd::wood_hit, 0.5, 0.8 + random(0.4), {250, 800});
    shake_obj(*this, 4, 0.5);
    by.impact();
    by.death(*this);
}

void objTreeFloor::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    for (const double along : {0, 48, 96})
        drop<Resource::itmWood>(position() + polar(along, image_angle)).image_angle = image_angle;
    add_decal({sprite_index, image_index, x, y, image_xscale, image_yscale, image_angle, image_blend,
               image_alpha * 0.9});
    for (int i = 0; i < layers; ++i) add_decal(crown(i));
    puff();
    sfx_play(x, y, snd::trunk_break, 1, 0.8 + random(0.4));

    ef_fade<objFadeEfMid>(position(), sprite_index, image_blend,
                          {.alpha = image_alpha * 0.9,
                           .angle = image_angle,
                           .size = {image_xscale, image_yscale * 1.2},
                           .growth = {0, 0.2},
                           .start = 10,
                           .disSpd = 0.02});
    instance_destroy(*this);
}
