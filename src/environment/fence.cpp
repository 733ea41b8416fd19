#include "environment/fence.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "environment/breaking.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "world/sfx.h"

void Fence::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    hp = 6;
    layersDef = 2;
    shakesWhole = true;
    layerDisM = 0.02;
    image_speed = 0;
    set_alarm(0, 1);
}

void objFence::create() {
    Fence::create();
    typeJumpOver = true;
    windShake = 1;
}

// Two body frames take turns from the ground up, and the highest slice shows the top.
void Fence::on_alarm(int) {
    if (!slices.empty()) return;
    constexpr int top = 2;
    layers = static_cast<short>(layersDef);
    for (int i = 0; i < layersDef; ++i) {
        const double light = 0.5 * (i + 1);
        slices.push_back(
            {sprite_index, static_cast<double>(i == layersDef - 1 ? top : i % 2), image_xscale, image_yscale,
             image_angle,
             make_colour_rgb(colour_get_red(image_blend) * light, colour_get_green(image_blend) * light,
                             colour_get_blue(image_blend) * light)});
    }
}

void Fence::contact(GameObject& by) {
    io = by;
    const double speed = std::fabs(by.spd);  // also in reverse
    if (!vehicleColBreak || by.typePar == TypePar::creature || le(speed, 0.5)) return;
    hp = gt(speed, 5) ? 0 : hp - 2;
    death(by);
    shake_obj(*this, 2, 0.1);
}

void Fence::hurt(GameObject& by) {
    shake_obj(*this, 2, 0.1);
    hp -= by.dmg;
    death(by);
    by.impact();
    by.death(*this);
}

void objFence::hurt(GameObject& by) {
    sfx_play(x, y, snd::fence_hit, 1, 0.9 + random(0.2), {250, 1000});
    if (GameObject* attacker = get(shooter); syndi && attacker)
        attacker->acting().syndiEnemy = syndiEnemyTmrDef;
    Fence::hurt(by);
}

void Fence::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    constexpr int broken = 3;
    ef_fade<objFadeEfGround>(position(), sprite_index, image_blend,
                             {.frame = broken,
                              .angle = image_angle,
                              .size = {image_xscale + 0.1, 0.5},
                              .growth = {0, 0.1},
                              .start = 5});
    sfx_play(x, y, breakSnd, 1, 0.9 + random(0.2), {250, 1000});
    add_decal({sprite_index, broken, x, y, image_xscale, image_yscale, image_angle + random_range(-4, 4),
               merge_colour(image_blend, c_black, 0.2), image_alpha});
    instance_destroy(*this);
}

bool open_gate(objFence& fence) {
    constexpr std::pair<SpriteId, SpriteId> gates[] = {{spr::fence_city, spr::fence_city_gate},
                                                       {spr::fence_brown, spr::fence_brown_gate},
                                                       {spr::fence_villa, spr::fence_villa_gate},
                                                       {spr::fence_farm, spr::fence_farm_gate},
                                                       {spr::fence_industry, spr::fence_industry_gate}};
    const auto* gate = std::ranges::find(gates, fence.sprite_index, &std::pair<SpriteId, SpriteId>::first);
    if (gate == std::end(gates)) return false;
    for (const int turn : {0, 180}) {
        objFence& end = put_fence(fence.position(), fence.image_angle + turn, gate->second, fence.image_blend,
                                  fence.layerDisM);
        end.image_xscale = fence.image_xscale;
        end.hp = fence.hp;
    }
    instance_destroy(fence);
    return true;
}
