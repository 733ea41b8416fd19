#include "combat/explosion.h"

#include <algorithm>

#include "combat/item_weapon.h"
#include "combat/strike.h"
#include "effects/blast_look.h"
#include "effects/camera.h"
#include "engine/maths.h"
#include "people/danger.h"

void objExplosion::create() {
    dmg = 10;
    explosion = true;
    set_alarm(0, 1);
    shake_view(position(), 7);
}

void objExplosion::on_alarm(int) {
    auto& wave = instance_create<objEfExplosion>(x, y);
    wave.sprite_index = sprite_index;
    wave.xsgoal = image_xscale;
}

void objExplosion::step() {
    if (tmr-- > 0) return;
    alarm_people(position(), 2000, get(shooter));
    provoke_guards(position(), 400, get(shooter));
    instance_destroy(*this);
}

void objExplosion::strike_entity(objAllPar& other) {
    const bool thrown = other.typeBCollision || is<objItemWep>(other);
    if (!thrown || !height_check(*this, other)) return;
    const double distance = point_distance(position(), other.position());
    const double near = distance > 80 ? 800 / distance : 10;
    const double strength = near * other.blast_weight();
    const double away = point_direction(position(), other.position());
    other.hsadd += lx(away) * strength;
    other.vsadd += ly(away) * strength;
    other.spd *= 0.8;
    other.spin += random_range(-strength, strength) * 0.8;

    // Whom a player's quest is about must not die by the car that he has shot, either.
    const GameObject* cause = get(shooter);
    if (cause && other.player < 0 && other.is_spared_by(*cause)) return;
    const double full = dmg;
    if (gets_off_lightly(other, distance)) dmg *= 0.2;
    strike(*this, other);
    dmg = full;
}

// A player who has nearly got away from it lives, unless he is hurt already. So does who ran after his own
// grenade.
bool objExplosion::gets_off_lightly(const GameObject& other, double distance) const {
    return is_player_on_foot(other) && (distance > 64 || (sparesThrower && get(shooter) == &other));
}

void objExplosion::touch(GameObject& other) {
    if (!is<objAllPar>(other)) strike(*this, other);  // the ship is both, and was hit as an entity
}

objExplosion& explode(const GameObject& source, double size) {
    auto& blast = instance_create<objExplosion>(source.x, source.y);
    blast.image_xscale = blast.image_yscale = size;
    blast.dmg = source.dmg;
    blast.team = source.team;
    blast.shooter = source.shooter;
    blast.player = source.player;
    return blast;
}
