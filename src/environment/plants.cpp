#include "environment/plants.h"

#include <algorithm>
#include <cmath>

#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "environment/breaking.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "sounds/environment.h"
#include "sounds/people.h"
#include "sounds/ui.h"
#include "sprites/environment.h"
#include "world/sfx.h"

void Bush::create() {
    objAllPar::create();
    typeObj = TypeObj::bush;
    typePar = TypePar::bush;
    typeCollision = false;
    windShake = 1;
    layerDisM = 0.13;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index));
    lowInd = random(sprite_get_number(sprite_index));
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = make_colour_rgb(0, 128, 0);
}

namespace {

// Three leaves fly with the body, or against its way, and slow down in the air.
void throw_leaves(const GameObject& plant, const GameObject& body, bool ahead) {
    const SpriteId leaves = plant.sprite_index == spr::wheat ? spr::fx_chaff : spr::fx_leaf;
    const double speed = impact_speed(body);
    const double way = point_direction(0, 0, body.hs, body.vs) + (ahead ? 0 : 180);
    for (int i = 0; i < 3; ++i) {
        const Vec2 flight = polar(speed, way + random_range(-22, 22));
        const Vec2 at{body.x + random_range(-6, 6), body.y + random_range(-6, 6)};
        ef_fade<objFadeEfMid>(at, leaves, plant.image_blend,
                              {.frame = random(sprite_get_number(leaves)),
                               .angle = random(360),
                               .size = 1.5,
                               .growth = -0.03,
                               .speed = flight,
                               .speedM = 0.85,
                               .spin = random_range(-8, 8),
                               .start = 8,
                               .disSpd = 0.08});
    }
    sfx_play(body.x, body.y, choose(snd::rustle_1, snd::rustle_2), 0.9, 0.8 + random(0.5), {250, 1000});
}

}  // namespace

void push_through(GameObject& plant, GameObject& by) {
    by.moveM = 0.6;
    if (by.typePar != TypePar::creature && by.typeObj != TypeObj::vehicle) return;
    Cover& cover = by.acting().cover;
    cover.bush.left = 2;
    const GameObject* before = get(cover.bush.plant);
    if (!before || before->sprite_index != plant.sprite_index) {
        cover.bush.plant = plant;
        throw_leaves(plant, by, false);
    }
    cover.take();
}

void stay_in_bush(GameObject& hider, const Emitter& ears, Loop& rustling) {
    Cover::Bush& in = hider.acting().cover.bush;
    if (in.plant.empty()) return rustling.stop();
    if (gt(in.left, 0)) {
        in.left -= hider.gs;
        rustling.play_on(ears, snd::rustle_loop, std::min(1.0, std::fabs(hider.spd) * 0.2));
        return;
    }
    if (GameObject* bush = get(in.plant)) throw_leaves(*bush, hider, true);
    in.plant = nullptr;
}

void stumble_over(GameObject& hider, const GameObject& by) {
    if (by.typePar == TypePar::creature && by.police) hider.acting().cover.lose(20);
}

void Bush::contact(GameObject& by) {
    io = by;
    shake = choose(0.8, -0.8) * impact_speed(by);
    const bool heavy = by.typeObj == TypeObj::mech || (by.typeObj == TypeObj::vehicle && by.weightM < 0.2);
    if (heavy) pressed_at = look().time;
    push_through(*this, by);
}

double Bush::pressed() const {
    constexpr double lies = 60, rises = 90;
    return clamp(1 - (look().time - pressed_at - lies) / rises, 0, 1);
}

void Bush::hurt(GameObject& by) {
    io = by;
    if (hits++ % 4 == 0) shake_obj(*this, 3, 0.2);
}

void objBushFruit::use(GameObject& by, objPlayerAction& probe) {
    if (!hasFruit) return;
    const bool hungry = lt(by.hp, by.maxHp);
    if (!hungry && by.typeObj != TypeObj::human) return;  // its pilot gets out by the same key
    if (!probe.claim(needs_healing(by) ? Turn::wanted : Turn::leftovers, hungry ? "Eat" : "")) return;
    sfx_play(x, y, hungry ? snd::eat : snd::refuse, 1, 0.9 + random(0.3));
    if (!hungry) return;
    by.hp = std::min(by.hp + 3, by.maxHp);
    hasFruit = false;
    hud().refresh();
}
