/*
 * Runs a gun on top of a building: it finds an enemy, turns towards where he will be, and fires
 * when cooldown, direction and the other towers allow. The gun is the last slice, and its angle is
 * shared by searching, aiming and firing. Towers that have the same player on foot as target read
 * each other's cooldown to space their shots. Damage breaks storeys and may change the target.
 */
#include "enemies/tower.h"

#include <array>

#include "combat/bullets.h"
#include "effects/camera.h"
#include "effects/lights.h"
#include "effects/look.h"
#include "effects/particle_systems.h"
#include "enemies/strongholds.h"
#include "enemies/syndi_machine.h"
#include "sounds/combat.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {
constexpr Color energy = c_aqua;
constexpr double shootCoolDef = 30;
}  // namespace

void place_syndi_tower(double x, double y) { instance_create<objSyndiTower>(x, y); }

void objSyndiTower::create() {
    objBuild::create();
    gs_init(*this);
    syndi = true;
    team = Team::syndicate;
    image_xscale = image_yscale = 1.5;
    layerHpDef = 10;
    szStart = 1.3;
    dress({.layers = 3, .height = 0.02, .growth = -0.1, .colour = c_black, .roof = c_red, .angle = 0});
    // Must stay the last slice, as slices.back() is the gun everywhere below. The count of layers
    // grows with it, so that gun_place() reaches its height.
    slices.push_back({spr::syndi_tower_head, 0, 1, 1, choose(0.0, 90.0, 180.0, 270.0), energy});
    ++layers;
    // A random start keeps towers that wake together from firing together.
    shootCool = random(shootCoolDef);
}

void objSyndiTower::step() {
    gs_step(*this);
    if (start > 0) {
        // Counts calls of step(), whatever the speed of the game.
        --start;
        return;
    }
    GameObject* enemy = still_hunted(target);
    if (!enemy) {
        slices.back().ang += 0.3 * look().sinn[0] * gs;  // looks about
        constexpr double seeDis = 500;
        // Walls do not matter for choosing a target here; fire_at() tests the line before each
        // shot.
        target = syndi_targeting(*this, targetTmr, seeDis, true);
        return;
    }
    aim_at(*enemy);
    // The gun keeps turning while it is out of view, but its cooldown stands still.
    if (!can_be_seen_by(*enemy, *this)) return;
    shootCool.count(gs);
    if (!shootCool.running() && angle_difference(slices.back().ang, aimDir) < 33 &&
        !is_turn_of_another(*enemy))
        fire_at(*enemy);
    // Wider than the 500 of the search, so an enemy at the edge is not lost and found again and
    // again.
    constexpr double looseDis = 700;
    if (point_distance(position(), enemy->position()) > looseDis) target = nullptr;
}

// However many reach a player on foot, he can tell their shots apart.
bool objSyndiTower::is_turn_of_another(const GameObject& enemy) const {
    constexpr double apart = 20;
    if (!is_player_on_foot(enemy)) return false;
    // A cooldown above 30 - 20 = 10 means that the other has fired in the last 20 steps or so, or
    // has just woken up. At 25 this tower waits, at 10 it may fire.
    for (const objSyndiTower& one : instances<objSyndiTower>())
        if (&one != this && get(one.target) == &enemy && gt(one.shootCool.steps(), shootCoolDef - apart))
            return true;
    return false;
}

Vec2 objSyndiTower::gun_place() const { return seen_aloft(position(), layerDisM * layers); }

// At where the enemy will be. At players on foot only every third shot: the others pass on both sides of
// them, and tell them to run.
void objSyndiTower::aim_at(const GameObject& enemy) {
    // Eight steps ahead: an enemy with hs 5 is aimed at 40 pixels further on.
    const Vec2 ahead = enemy.position() + Vec2{enemy.hs, enemy.vs} * 8;
    aimDir = point_direction(gun_place(), ahead);
    constexpr std::array beside{80, -80, 0};
    // The first direction is needed to find what lies beside him. Shots 0 and 1 go 80 pixels to
    // either side, shot 2 at him; a shot that was blocked is not counted and keeps its place in
    // the order.
    if (is_player_on_foot(enemy))
        aimDir = point_direction(gun_place(), ahead + polar(beside[shots % 3], aimDir + 90));
    double& gun = slices.back().ang;
    gun += angle_difference(aimDir, gun) * eased(0.2, gs);
}

void objSyndiTower::destroy() {
    objBuild::destroy();
    gun_falls(*this);
}

// Over all that is low, but not through walls.
void objSyndiTower::fire_at(GameObject& enemy) {
    const double dir = slices.back().ang;
    const Vec2 muzzle = gun_place() + polar(64, dir), way = polar(30, dir);
    const auto blocks = [&enemy](const objAllPar& one) {
        return !one.typeJumpOver && one.typeObj != TypeObj::breakable && !one_target(one, enemy);
    };
    // Leaves before the cooldown is set, so the tower tries again in the next step.
    if (collision_line_blocker<objAllPar>(muzzle.x, muzzle.y, enemy.x, enemy.y, {}, blocks)) return;

    hold_grudge(enemy);
    shootCool = shootCoolDef;
    ++shots;
    sfx_play(x, y, snd::tower_shot, 1, 0.8 + random(0.5), {250, 1000});
    part_particles_create(particle_systems().psMid, muzzle.x, muzzle.y, particle_types().ptSmoke, 1);
    objLightAdv& glow = light_flash(muzzle, energy, {.size = 0.2, .growth = 0.01, .alpha = 0.9, .start = 2});
    // The flash drifts after the bullet at 2 pixels a step, against its 30.
    glow.hs = way.x / 15;
    glow.vs = way.y / 15;

    auto& bullet = instance_create<objAboveBullet>(muzzle.x, muzzle.y);
    bullet.hs = way.x;
    bullet.vs = way.y;
    bullet.image_xscale = 5;
    bullet.image_yscale = 3;
    bullet.image_angle = dir;
    bullet.image_blend = energy;
    bullet.dmg = 3;
    bullet.team = team;
    bullet.shooter = *this;
    bullet.hitSnd = snd::hit_energy;
}

// Shots break its storeys like blasts do. It turns on whoever attacks it, but seldom leaves an enemy for
// another one.
void objSyndiTower::hurt(GameObject& by) {
    if (gt(hp, 0)) {
        // Bullets take only half their damage from the health, yet the storeys get all of it: a
        // bullet of 8 costs 4 health and 8 on the storeys.
        hp -= by.explosion ? by.dmg : by.dmg / 2;
        break_storeys(by.dmg);
    }
    if (GameObject* attacker = get(by.shooter); attacker && attacker->team != team) {
        attacker->acting().syndiEnemy = syndiEnemyTmrDef;
        // With a target already chosen, one hit in four makes it switch.
        if (target.empty() || irandom(3) == 0) target = attacker;
    }
    objAllPar::hurt(by);
}
