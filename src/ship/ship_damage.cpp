// What hurts the ship, how that shows, and how it ends.
#include <algorithm>
#include <utility>

#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/shake.h"
#include "people/player_hurt.h"
#include "ship/ship.h"
#include "ship/wreck.h"
#include "sounds/ship.h"
#include "sounds/vehicles.h"
#include "world/debug_switches.h"
#include "world/sfx.h"

// Players can't hurt it. The shield takes a hit as a whole, however little is left of it.
void objShip::hurt(GameObject& by) {
    io = by;
    if (get(shooter) == this) return;
    if (by.player < 0) {
        if (gt(shield, 0))
            hit_shield(by);
        else
            hit_hull(by);
    }
    by.impact();
    by.death(*this);
}

void objShip::hit_shield(GameObject& by) {
    shake_obj(*this, 2, 0.5);
    shieldSz = std::min(shieldSz * 1.2, 1.5);
    shield = std::max(0.0, shield - by.dmg);
    shieldA = 0.9;
    ef_fade<objFadeEfGround>(position(), chassi, chassicol1,
                             {.alpha = 0.8, .angle = chassiDir, .growth = 0.1});
}

void objShip::hit_hull(GameObject& by) {
    hp -= by.dmg;
    sfx_play(x, y, snd::ship_hull_hit, 1, 0.7 + random(0.3), {250, 1000});
    cola = 2;
    light_flash(by.position(), by.image_blend, {.growth = 0.2, .disSpd = 0.2});
    player_hurt(*this);
    shake_obj(*this, 8, 0.5);
    death(by);
}

void objShip::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || !instance_alive(*this)) return;
    hp = 0;
    end_flight();
    ef_scrap(position(), 5);
    ef_explode(position());
    for (int angle = 0; angle < 360; angle += 90) ef_explode(position() + polar(32, angle));
    sfx_play(x, y, snd::vehicle_explode, 0.5, 1.2 + random(0.3));
    sfx_play(x, y, snd::ship_destroyed, 1, 0.8 + random(0.4), {300, 1500});

    auto& wreck = instance_create<objShipWreck>(x, y);
    wreck.sprite_index = chassi;
    wreck.image_index = 1;
    wreck.image_angle = chassiDir;
    wreck.image_blend = chassicol1;
    wreck.image_blend2 = chassicol2;
    wreck.weightM = weightM;
    wreck.player = player;

    eject_crew();
    instance_destroy(*this);
}

// Each mech takes one person along. Who is left goes down with the ship.
void objShip::eject_crew() {
    if (player >= 0)
        for (MechRecord& one : std::exchange(mech, {})) {
            if (one.human.empty()) board(one);
            if (one.human.empty()) one.player = -1;  // nobody steers it
            eject_mech(*this, one);
        }
    if (!debug_switches().mortal)
        while (!human.empty()) vehicle_human_exit(*this, 0);
}
