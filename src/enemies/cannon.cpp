/*
 * Flies as a bullet that spins and carries its own light until something stops it or its time runs
 * out. Both ways end in burst(), which explodes, leaves flashes and a burnt patch, and destroys
 * the shell.
 */
#include "enemies/cannon.h"

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "sounds/combat.h"
#include "sprites/effects.h"
#include "world/sfx.h"

void objSyndiCannon::set_up() {
    objBulletPar::set_up();
    light_flash({xstart, ystart}, image_blend, {.size = 0.2, .growth = 0.1, .start = 1, .disSpd = 0.2});
}

void objSyndiCannon::step() {
    objBulletPar::step();
    // The base step may already have ended the shell; going on could burst it a second time.
    if (!instance_alive(*this)) return;
    if (!time.holds(gs)) return burst();
    image_yscale = image_xscale;
    image_angle += 33 * gs;
    const double size = 1.2 * image_xscale;
    lights().light.push_back({spr::light_soft, 0, x, y, size, size, 0, image_blend, 0.3});
}

// It flies over low things, and through soldiers of the syndicate.
bool objSyndiCannon::is_stopped_by(const objAllPar& thing) {
    // Only people of the syndicate are spared; a thing with syndi set that isn't human can still
    // stop the shell.
    const bool comrade = thing.syndi && thing.typeObj == TypeObj::human;
    return !comrade && !thing.typeJumpOver && thing.typeBCollision && thing.typeCollision;
}

void objSyndiCannon::hit(objAllPar& other) {
    // Without the test for the shooter, the shell could burst on the one who fires it.
    if (get(shooter) != &other && is_stopped_by(other)) impact();
}

void objSyndiCannon::impact() {
    if (!instance_alive(*this)) return;  // it met two things at once
    objBulletPar::impact();
    burst();
}

void objSyndiCannon::burst() {
    sfx_play(x, y, snd::explosion_energy, 1, 0.8 + random(0.5));
    explode(*this, 1.1);
    light_flash(position(), image_blend, {.size = 0.15, .growth = 0.3, .alpha = 0.8, .start = 2});
    light_flash(position(), image_blend,
                {.size = 1.05, .growth = -0.001, .alpha = 0.9, .start = 5, .disSpd = 0.005});
    light_flash(position(), image_blend, {.size = 0.75, .growth = 0.001, .start = 10, .disSpd = 0.4});

    ef_fade(position(), spr::fx_ring, image_blend, {.alpha = 0.95, .size = 0.075, .growth = 0.3, .start = 4});

    burn_ground(position(), 0.8);
    instance_destroy(*this);
}
