// What people do with the weapon in their hands: fire it, reload it, throw it away.
#include "combat/firing.h"
#include "combat/grenade.h"
#include "combat/item_weapon.h"
#include "economy/event_trigger.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "people/aim.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "players/controls.h"
#include "players/hud.h"
#include "sounds/combat.h"
#include "sprites/combat.h"
#include "sprites/effects.h"
#include "vehicles/crew.h"
#include "world/placement.h"
#include "world/sfx.h"

namespace {

// Shots leave the muzzle. At arm's length they leave the hands, or they would begin behind the target.
Vec2 start_of_shot(const objHuman& person) {
    const Vec2 muzzle = person.shoot1;
    const bool close = person.collision_line_blocker<objAllPar>(
        person.x, person.y, muzzle.x, muzzle.y, {}, [&](const objAllPar& one) {
            return one.typeBCollision && one.typePar != TypePar::bush && height_check(person, one) &&
                   !one_target(person, one);
        });
    return close ? person.wepAt : muzzle;
}

// All pellets of a blast may meet. No player falls to the first one of somebody who waited for him.
double damage_of(const Firing::Shot& shot, const objHuman& shooter) {
    const objHuman* target = as<objHuman>(get(shooter.target));
    const bool hunts_player = shooter.by_ai() && target && target->player >= 0;
    return shot.pellets > 1 && hunts_player ? shot.dmg / 2 : shot.dmg;
}

void fire_one(const objHuman& person, const Firing::Shot& shot, Vec2 at, double dir) {
    auto& fired = static_cast<GameObject&>(instance_create(shot.type(), at.x, at.y));
    const Vec2 way = polar(shot.speed + random(shot.speedVaries), dir);
    fired.hs = way.x;
    fired.vs = way.y;
    fired.image_angle = dir;
    fired.image_blend = shot.colour;
    fired.dmg = damage_of(shot, person);
    fired.team = person.team;
    fired.shooter = person;
    fired.player = person.player;
    if (shot.sprite) fired.sprite_index = shot.sprite;
    if (shot.length > 0) {
        fired.image_xscale = shot.length;
        fired.image_yscale = shot.width;
    }
    if (auto* bullet = as<objBulletPar>(&fired)) {
        bullet->start = shot.start;
        bullet->hitSnd = shot.hitSnd;
        bullet->createAlarmLight = shot.pellets == 1;
    } else if (auto* grenade = as<objGrenade>(&fired)) {
        grenade->start = shot.start;
        grenade->bounceSz = 0.5;
        grenade->bounceM = 0.4;
    }
}

// Guns throw out their cases to the right, and smoke a little.
void eject_case(const objHuman& person) {
    Random& chance = look_random();
    const double back = chance.real(50);
    const Vec2 out = polar(4 + chance.real(5), person.headDir - 70 - back);
    ef_fade<objFadeEfDecal>(person.wepAt, spr::fx_case, c_white,
                            {.angle = chance.real(360),
                             .size = 0.9,
                             .speed = out,
                             .speedM = 0.88,
                             .spin = 10 + chance.real(25),
                             .spinM = 0.93,
                             .start = 240,
                             .disSpd = 0.03});
    ef_fade(person.shoot1, spr::fx_dust, make_colour_rgb(205, 205, 210),
            {.alpha = 0.3,
             .angle = chance.real(360),
             .size = 0.12,
             .growth = 0.012,
             .speed = polar(1.2, person.headDir + chance.real(40) - 20),
             .speedM = 0.94,
             .disSpd = 0.012});
}

// Smoke shoots out behind whoever fires a tube, and lifts the dust there.
void blow_back(const objHuman& person) {
    Random& chance = look_random();
    const double back = person.headDir + 180;
    const Vec2 rear = person.wepAt + polar(hwep(person.wep).barrel * person.allSz, back);
    for (int i = 0; i < 7; ++i) {
        const Vec2 way = polar(3 + chance.real(9), back + chance.real(36) - 18);
        ef_fade(rear + way, spr::fx_dust,
                merge_colour(make_colour_rgb(150, 142, 134), c_white, chance.real(0.7)),
                {.alpha = 0.75,
                 .angle = chance.real(360),
                 .size = 0.2 + chance.real(0.2),
                 .growth = 0.02,
                 .speed = way,
                 .speedM = 0.87,
                 .start = 6,
                 .disSpd = 0.02});
        if (i % 2)
            ef_blown_dust(rear + way * 3, polar(2 + chance.real(4), back + chance.real(120) - 60), 0.4, 0.5);
    }
}

void fire(objHuman& person) {
    const Firing& weapon = firing(person.wep);
    const Firing::Shot& shot = weapon.shot;
    shake_obj(person, weapon.shake, 0.5);
    person.cover.lose(50);
    person.moveM = weapon.moveM;
    person.wepInd = sprite_get_number(hwep(person.wep).held);
    const Firing::Noise& noise = weapon.noise;
    sfx_play(person.x, person.y, noise.sound, noise.gain, noise.pitch + random(noise.pitchVaries),
             noise.falloff);

    const Vec2 muzzle = start_of_shot(person);
    double dir = aim_of_shot(person, muzzle) + shot.fanStart;
    for (int i = 0; i < shot.pellets; ++i) {
        const Vec2 scatter = shot.pellets > 1 ? Vec2{random_range(-2, 2), random_range(-2, 2)} : Vec2{};
        dir += random_range(-shot.spread, shot.spread);
        fire_one(person, shot, muzzle + scatter, dir);
        dir += shot.fan;
    }
    if (shot.type == type_of<objBullet>) eject_case(person);
    if (hwep(person.wep).openBehind) blow_back(person);
    if (shot.pellets > 1)  // one light for all
        light_flash(muzzle, shot.colour,
                    {.size = 1, .growth = -0.05, .alpha = 0.3, .start = 3, .disSpd = 0.02});

    const Vec2 push = polar(-weapon.push, shot.pellets > 1 ? person.headDir : dir);
    person.hsadd += push.x;
    person.vsadd += push.y;
    person.chassiDir += choose(weapon.torsoKick, -weapon.torsoKick);
    person.headDir += choose(weapon.headKick, -weapon.headKick);
    person.ammo -= weapon.rounds;
    person.wepCool = weapon.wepCool;
}

void begin_reload(objHuman& person) {
    end_text(person.hint);
    const Firing& weapon = firing(person.wep);
    person.rldSnd = sfx_play(person.x, person.y, weapon.reloadSnd, 1, 0.9 + random(0.3), {200, 800});
    person.reload = weapon.reload;
    person.wepDirBend = weapon.reloadBend;
}

bool ready(const objHuman& person) {
    return person.wep != Weapon::none && person.wepEquip && person.wepSwap == objHuman::Swap::none &&
           !person.justSwapped.running() && !person.reload.running();
}

// With empty pockets it opens a pack of ammunition, if it carries one.
void find_rounds(objHuman& person) {
    if (person.backup <= 0) use_item(person, ItemId::ammunition, ItemUse::pressed);
}

// What helps a player who has fired his last round.
std::string how_to_go_on(const objHuman& person) {
    if (person.wep2 != Weapon::none && person.ammo2 + person.backup2 > 0)
        return control_name(person.player, Control::swap) + " - Other weapon";
    for (const objItemWep& gun : instances<objItemWep>())
        if (gun.ammo + gun.backup > 0 && world_view().rect().contains(gun.position()))
            return "Out of ammunition: fetch a gun";
    const std::string way = way_to_shop(person.position(), {Opens::weaponStore});
    return "Out of ammunition" + after_colon(way.empty() ? "Buy more" : way);
}

// With nothing left it clicks, and a player reads why.
void work_empty_weapon(objHuman& person) {
    find_rounds(person);
    if (person.backup > 0) return begin_reload(person);
    if (person.wepCool.running()) return;
    const Firing& weapon = firing(person.wep);
    sfx_play(person.x, person.y, weapon.drySnd, 1, 0.9 + random(0.2), {200, 800});
    if (person.player >= 0) person.show_hint(how_to_go_on(person), 90, c_red);
    person.wepCool = weapon.dryCool;
}

}  // namespace

bool hum_shoot(objHuman& person) {
    if (!ready(person)) return false;
    const bool can = !person.wepCool.running();
    if (person.ammo <= 0)
        work_empty_weapon(person);
    else if (can)
        fire(person);
    return can && !person.reload.running();
}

bool hum_reload(objHuman& person) {
    if (!ready(person) || person.ammo >= hwep(person.wep).magazine) return false;
    person.hs = person.vs = 0;
    work_empty_weapon(person);
    return true;
}

objItemWep* hwep_unequip(objHuman& person, bool from_back) {
    Weapon& weapon = from_back ? person.wep2 : person.wep;
    if (weapon == Weapon::none) return nullptr;
    auto& item = instance_create<objItemWep>(person.x, person.y);
    item.hold(weapon);
    item.ammo = from_back ? person.ammo2 : person.ammo;
    item.backup = from_back ? person.backup2 : person.backup;
    item.firstTime = false;
    item.spin = choose(33, -33);
    const Vec2 throw_away = polar(5, person.aimDir);
    item.hs = throw_away.x;
    item.vs = throw_away.y;
    sfx_play(person.x, person.y, snd::arm_swing, 1, 0.7);
    weapon = Weapon::none;
    person.equip();
    hud().refresh();
    return &item;
}
