// What a mech runs into, what hurts it, and how it ends.
#include "combat/strike.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/shake.h"
#include "people/hand_over.h"
#include "people/human_eject.h"
#include "people/player_hurt.h"
#include "players/hud.h"
#include "sounds/vehicles.h"
#include "vehicles/mech.h"
#include "world/placement.h"
#include "world/sfx.h"

void objMech::touch(objAllPar& other) {
    if (!height_check(*this, other)) return;
    if (is_dashing())
        ram(other);
    else
        other.contact(*this);
    if (enterVeh.empty() && instance_alive(other))
        move_outside_ev(*this, other, 64, 8, 2, {.creatures = true, .ships = true});
}

// What stands firm ends the dash, so that it is hit once.
void objMech::ram(objAllPar& other) {
    other.contact(*this);
    if (!instance_alive(other) || !other.typeCollision) return;
    if (other.typePar != TypePar::creature && other.typeObj != TypeObj::ship) {
        dashTmr = 0;
        dashCool = dash_pause;
    }
    dmg = 8;
    attack(*this, other);
    light_flash(position() + polar(sprite_width(), dashDir), looks.torsoCol,
                {.size = 0.5, .growth = -0.01, .alpha = 0.9, .start = 3, .disSpd = 0.05});
}

// What players shoot does it no harm.
void objMech::hurt(GameObject& by) {
    io = by;
    if (get(by.shooter) == this) return;
    if (by.player < 0) {
        hp -= by.dmg;
        cola = 1;
        light_flash(by.position(), by.image_blend, {.growth = 0.2, .disSpd = 0.2});
        player_hurt(*this);
        shake_obj(*this, 4, 0.5);
        hud().refresh();
        death(by);
    }
    by.hit_mark();
    by.death(*this);
}

void objMech::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || !instance_alive(*this)) return;
    hp = 0;
    explode_mech();
}

// The pilot is thrown out, and nothing of the mech remains.
void objMech::explode_mech() {
    sfx_play(x, y, snd::vehicle_explode, 0.5, 1.2 + random(0.3));
    sfx_play(x, y, snd::mech_breakup, 1, 0.8 + random(0.4), {300, 1500});
    for (const int way : {0, 120, 240}) ef_explode(position() + polar(16, way));
    ef_scrap(position(), 5);
    while (!human.empty()) {
        if (human.back().record.player < 0) {
            vehicle_human_exit(*this, humans() - 1);
            continue;
        }
        throw_out(human.back().record);
        human.pop_back();
    }
    instance_destroy(*this);
}

void objMech::throw_out(const HumanRecord& pilot) {
    auto& falling = instance_create<objHumanEject>(x, y);
    falling.carry(pilot);
    falling.face(chassiDir);
    update_targets(*this, falling);
    give_to_player(pilot.player, falling);
}
