/*
 * Takes a machine from its first hit to its explosion, and picks targets for the guns of the
 * syndicate. Both hurt() and burn() lower the health and then call death(), which acts only when
 * none is left and leaves the blast to the derived class. A gun checks its target with
 * still_hunted() in each step and asks syndi_targeting() for another when that gives null.
 */
#include "enemies/syndi_machine.h"

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "effects/world_view.h"
#include "enemies/visitors.h"
#include "people/danger.h"
#include "people/human.h"
#include "sounds/vehicles.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void SyndiMachine::create() {
    objAllPar::create();
    gs_init(*this);
    image_speed = 0;
    syndi = true;
    team = Team::syndicate;
    // As one of the solids it also blocks the line of sight that syndi_targeting() tests.
    typePar = TypePar::solids;
}

// Every second time it turns on the attacker.
void SyndiMachine::hurt(GameObject& by) {
    io = by;
    if (GameObject* attacker = get(by.shooter)) {
        attacker->acting().syndiEnemy = syndiEnemyTmrDef;
        // The attacker is an enemy in either case; the choice only decides whether this machine
        // drops its present target for him.
        if (choose(false, true) && !attacker->syndi) target = attacker;
    }
    hp -= by.dmg;
    igniter = by.shooter;
    if (lt(hp, maxHp / 2)) image_index = damagedInd;
    // The machine settles its own end while the shot still exists; only then does the shot get its
    // impact and its death.
    death(by);
    by.impact();
    by.death(*this);
}

void SyndiMachine::burn() {
    ParticleSystems& air = particle_systems();
    if (lt(hp, maxHp / 2) && smokes.due(gs, 4))
        part_particles_create(air.psMid, random_near(position(), 24), air.types.ptSmoke, 1);
    if (!burns()) return;
    fire.play_at(position(), {200, 1500}, snd::burn_loop);
    // Shaking and alarm happen once, when the fire starts, and not in each step of it.
    if (!exploDanger) {
        exploDanger = true;
        shake_obj(*this, 10, 0.2);
        alarm_people(position(), 400, get(igniter));
    }
    // A machine with a burnHp of 15 burns for about 375 steps at gs 1 if nobody hits it again.
    hp -= 0.04 * gs;
    const Vec2 flame = position() + random_way(0, sprite_width() / 2);
    part_particles_create(air.psMid, flame.x, flame.y, air.types.ptFire, air.moved);
    death(*this);
}

void SyndiMachine::death(GameObject& by) {
    io = by;
    // Called with each hit and each burning step, so it must do nothing while health is left, nor
    // blow up a machine that is already gone.
    if (gt(hp, 0) || !instance_alive(*this)) return;
    blow_up();
    instance_destroy(*this);
}

void SyndiMachine::blow_up(double damage, double size, int blasts) {
    dmg = damage;
    shooter = nullptr;  // nobody is to blame for whom it hurts
    explode(*this, size);
    ef_explode(position());
    const double first = random(360);
    // Five blasts stand 72 degrees apart, 32 pixels from the middle.
    for (int i = 0; i < blasts; ++i) ef_explode(position() + polar(32, first + i * 360.0 / blasts));
}

// ---- Targets

GameObject* still_hunted(Ref<GameObject> target) {
    GameObject* enemy = get(target);
    // Only players are dropped when their syndiEnemy time has run out; others stay targets as long
    // as they exist.
    return enemy && enemy->player >= 0 && !enemy->acting().syndiEnemy.running() ? nullptr : enemy;
}

bool can_be_seen_by(const GameObject& enemy, const GameObject& gun) {
    return !is_player_on_foot(enemy) || world_view().shows(gun.position());
}

void hold_grudge(GameObject& enemy) {
    if (enemy.player < 0) enemy.acting().syndiEnemy = syndiEnemyTmrDef;
}

GameObject* syndi_targeting(const GameObject& gun, Countdown& targetTmr, double seeDis, bool over_walls) {
    targetTmr.count(gun.gs);
    // Null also means "not yet asked again", so a caller that still has a target must not
    // overwrite it with this. The next search comes 20 to 40 steps later.
    if (targetTmr.running()) return nullptr;
    targetTmr = 20 + irandom(20);

    GameObject* nearest = nullptr;
    double best = seeDis;
    const auto consider = [&](GameObject& one) {
        if (one.syndi || !one.acting().syndiEnemy.running()) return;
        const double distance = point_distance(gun.position(), one.position());
        // Somebody found by two of the loops below does no harm, because an equal distance changes
        // nothing.
        if (distance < best) nearest = &one, best = distance;
    };
    for (objHuman& person : instances<objHuman>()) consider(person);
    for (objCarParent& car : instances<objCarParent>()) consider(car);
    for (objVisPar& visitor : instances<objVisPar>()) consider(visitor);
    for (const Player& player : players())
        if (GameObject* one = get(player.obj)) consider(*one);
    // Only the nearest is tested for cover. If he is hidden, the gun gets nobody until its next
    // search, even with another enemy in plain sight.
    if (!nearest || over_walls) return nearest;
    const auto blocks = [nearest](const objAllPar& one) {
        const bool solid =
            one.typeCollision || one.typePar == TypePar::fixed || one.typePar == TypePar::solids;
        return solid && !one_target(one, *nearest);
    };
    const bool hidden =
        gun.collision_line_blocker<objAllPar>(gun.x, gun.y, nearest->x, nearest->y, {}, blocks);
    return hidden ? nullptr : nearest;
}
