#include "environment/explode_decor.h"

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/particle_emitter.h"
#include "effects/particle_systems.h"
#include "effects/text_boxes.h"
#include "environment/breaking.h"
#include "sounds/vehicles.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void objExplodeDecor::create() {
    objAllPar::create();
    typeJumpOver = true;
    typeObj = TypeObj::breakable;
    hp = 2;
    dmg = 15;
    team = Team::civil;
    image_speed = 0;
    layerDisM = 0.13;
}

void objExplodeDecor::contact(GameObject& by) {
    io = by;
    if (le(ram_speed(by), 7)) return;
    hp = 0;
    death(by);
}

void objExplodeDecor::hurt(GameObject& by) {
    if (gt(hp, 0)) {
        hp -= by.dmg;
        sfx_play(x, y, hitSnd, 1, 0.9 + random(0.2), {250, 2000});
    }
    death(by);
    by.death(*this);
}

// Whoever broke the first of a row is to blame for all.
void objExplodeDecor::death(GameObject& by) {
    io = by;
    if (gt(hp, 0)) return;
    if (get(by.shooter)) shooter = by.shooter;
    if (alarm(0) >= 0) return;
    // Blasts set off the next one at once. Whoever fired at one, or rammed it, can still run.
    if (by.explosion)
        set_alarm(0, 5 + random(5));
    else
        burn();
}

// Long enough to read what it is, and to get away.
void objExplodeDecor::burn() {
    constexpr double fuse = 90, danger = 250;
    for (const Player& player : players())
        if (const GameObject* body = get(player.obj);
            body && point_distance(position(), body->position()) < danger)
            show_warning(*body, "Fuel burns: get away!", c_white, fuse);
    set_alarm(0, fuse / game_speed().gsDef);
    sfx_play(x, y, snd::burn_loop, 1, 1.2 + random(0.2), {250, 1500});
    ParticleSystems& air = particle_systems();
    for (const ParticleType* type : {&air.types.ptSmoke, &air.types.ptFire})
        part_emit(
            air.psMid, *type,
            {.x = x, .y = y, .halfWidth = 12, .halfHeight = 12, .timer = fuse, .owner = *this, .glow = 0.9});
}

void objExplodeDecor::on_alarm(int) {
    Vec2 at = position();
    double distance = 32, dir = random(360);
    for (int i = 0; i < explos; ++i) {
        objExplosion& blast = explode(*this, 1);
        blast.x = at.x;
        blast.y = at.y;
        ef_explode(at);
        ef_scrap(position(), 2);
        at = position() + polar(distance, dir);
        dir += 360.0 / explos;
        distance += explosDsAdd;
    }
    sfx_play(x, y, exploSound, 1, 0.8 + random(0.4), {500, 3000});
    add_decal({sprite_index, decalInd, x, y, 1, 1, image_angle + random_range(-22, 22),
               merge_colour(image_blend, c_black, 0.5), image_alpha});
    instance_destroy(*this);
}
