/*
 * Drives two kinds of gun turret from one set of code, with a table of numbers for each. In each
 * step a turret checks its target, turns the gun, and either charges or searches. Charging grows a
 * glow at the muzzle until the shell is fired, and losing sight of the enemy throws the charge
 * away. Burning comes last in the step, since it can end the turret.
 */
#include "enemies/turret.h"

#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "enemies/cannon.h"
#include "enemies/strongholds.h"
#include "engine/draw.h"
#include "sounds/combat.h"
#include "sounds/enemies.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {
// Charge and shootChill are in steps: this one needs about 200 from shot to shot, the other kind
// 30 + 60 = 90.
constexpr TurretKind station{.hp = 100,
                             .burnHp = 15,
                             .turn = 0.1,
                             .muzzle = 0.6,
                             .charge = 100,
                             .shootChill = 100,
                             .glow = 1.2,
                             .whirl = 17,
                             .shellSpd = 13,
                             .shellDmg = 10,
                             .shellSize = 1.2};
constexpr TurretKind mobile{.hp = 70,
                            .burnHp = 10,
                            .turn = 0.2,
                            .muzzle = 0.7,
                            .charge = 30,
                            .shootChill = 60,
                            .glow = 0.45,
                            .whirl = 33,
                            .shellSpd = 7,
                            .shellDmg = 5,
                            .shellSize = 0.3};
}  // namespace

objSyndiTurrStation::objSyndiTurrStation() : SyndiTurret(station) {}
objSyndiTurr::objSyndiTurr() : SyndiTurret(mobile) {}

void place_syndi_turret(double x, double y) { instance_create<objSyndiTurrStation>(x, y); }

void SyndiTurret::create() {
    // Has to come first: the base class sets up the instance, and the values of the kind go on
    // top.
    SyndiMachine::create();
    typeObj = TypeObj::turret;
    typeAiTarget = true;
    hp = maxHp = kind.hp;
    burnHp = kind.burnHp;
    damagedInd = 2;
    image_blend = c_red;
    layerDisM = 0.2;
    // Half the usual wait before the first shot: 50 steps here for the station, 30 for the mobile
    // one.
    shootChill = kind.shootChill / 2;
}

void SyndiTurret::step() {
    gs_step(*this);
    cola -= cola * eased(0.2, gs);
    // While it burns, its parts spin at a tenth of their speed; aiming and charging go on as
    // before.
    const double turn = burns() ? 0.1 * gs : gs;
    botAng -= (drive() + 1) * turn;
    GameObject* enemy = still_hunted(target);
    topAng += (enemy ? 6 : 3) * turn;
    if (enemy) {
        aim(*enemy);
        charge(*enemy);
    } else {
        stop_charging();
        constexpr double seeDis = 800;
        // Unlike the towers, it needs a free line to see somebody.
        target = syndi_targeting(*this, targetTmr, seeDis, false);
    }
    burn();
}

void objSyndiTurrStation::destroy() {
    SyndiTurret::destroy();
    gun_falls(*this);
}

Vec2 SyndiTurret::muzzle() const {
    return position() + polar(kind.muzzle * sprite_get_width(turr) * image_xscale, turrDir);
}

void SyndiTurret::aim(const GameObject& enemy) {
    aimDir = point_direction(position(), enemy.position());
    // For 20 steps after a shot the gun stands still.
    if (!justShoot.holds(gs)) turrDir += angle_difference(aimDir, turrDir) * eased(kind.turn, gs);
}

// Two shells at once would kill a player on foot, whom one leaves time to run. Who has begun to charge fires:
// players see it coming.
bool SyndiTurret::is_turn_of_another(const GameObject& enemy) {
    constexpr double apart = 60;
    if (!is_player_on_foot(enemy)) return false;
    // It need not leave itself out: charge() asks only while its own charge is 0, which does not
    // count here. If one station starts at 0 and fires at 100, the next may start at 60 and fires
    // at 160.
    for (const objSyndiTurrStation& one : instances<objSyndiTurrStation>())
        if (get(one.target) == &enemy && one.shootCharge > 0 && one.shootCharge < apart) return true;
    return false;
}

void SyndiTurret::stop_charging() {
    instance_destroy(myShot);
    shootCharge = 0;
}

void SyndiTurret::charge(GameObject& enemy) {
    if (!can_be_seen_by(enemy, *this)) return stop_charging();
    // The chill counts down only here, so it stands still without an enemy in sight. The turn
    // matters only for starting; a charge once begun is not held up by others.
    if (shootChill.holds(gs) || (shootCharge == 0 && is_turn_of_another(enemy))) return;
    if (ge(shootCharge, kind.charge)) return fire(enemy);

    const Vec2 at = muzzle();
    objChargeGlow* glow = get_alive(myShot);
    // Happens once for each charge, so the sound plays once, too.
    if (!glow) {
        glow = &instance_create<objChargeGlow>(at.x, at.y);
        glow->image_xscale = 0;
        glow->image_angle = random(360);
        glow->image_alpha = 0.8;
        glow->image_blend = image_blend;
        myShot = glow;
        sfx_play(x, y, snd::cannon_charge, 1, 0.8 + random(0.5));
    }
    glow->x = at.x;
    glow->y = at.y;
    // The size follows the share of the charge: at 50 of 100 the station's glow heads for 0.6,
    // half of its 1.2.
    glow->image_xscale += (shootCharge / kind.charge * kind.glow - glow->image_xscale) * eased(0.1, gs);
    glow->image_yscale = glow->image_xscale;
    glow->image_angle += kind.whirl * gs;
    shootCharge += gs;
}

// Wherever the gun points by now.
void SyndiTurret::fire(GameObject& enemy) {
    hold_grudge(enemy);
    justShoot = 20;
    sfx_play(x, y, snd::cannon_fire, 1, 0.8 + random(0.5));
    // Adds the turret's own movement, so that the shell of a moving turret starts at the muzzle
    // and not behind it.
    const Vec2 at = muzzle() + Vec2{hs + hsadd, vs + vsadd}, way = polar(kind.shellSpd, turrDir);
    auto& shell = instance_create<objSyndiCannon>(at.x, at.y);
    shell.hs = way.x;
    shell.vs = way.y;
    shell.image_angle = turrDir;
    shell.image_blend = image_blend;
    shell.image_xscale = shell.image_yscale = kind.shellSize;
    shell.dmg = kind.shellDmg;
    shell.team = team;
    shell.shooter = *this;
    // Sets the charge back to 0; otherwise the next shell would leave without any warning as soon
    // as the chill is over.
    stop_charging();
    shootChill = kind.shootChill;
}

void SyndiTurret::hurt(GameObject& by) {
    cola = 1;
    SyndiMachine::hurt(by);
    shake_obj(*this, 6, 0.5);
    sfx_play(x, y, choose(snd::turret_hit_1, snd::turret_hit_2, snd::turret_hit_3), 1, 0.8 + random(0.5));
}

void SyndiTurret::blow_up() {
    // The class name is needed: the blow_up() of this class hides the one with three parameters.
    SyndiMachine::blow_up(20, 1, 5);
    sfx_play(x, y, snd::explosion_heavy, 0.8, 0.8 + random(0.5));
    ef_scrap(position(), choose(3, 4));
}
