/*
 * Sets how weapons fire: trigger, distances for people who act by themselves, shot, recoil, noise
 * and reload, as constant rows that nothing changes while the game runs. A row names just what
 * differs from the defaults in Firing, and that holds for its nested parts too. The two rocket
 * weapons share one shot and one noise, which stand before them because their rows copy these.
 * firing() finds a row by the number of the weapon, so its list has to follow the order of the
 * enum.
 */
#include "combat/firing.h"

#include <array>

#include "combat/grenade.h"
#include "sounds/combat.h"
#include "sprites/combat.h"

namespace {

// All of it comes from the defaults in Firing. Changing a default there changes this weapon, and
// also each row that leaves that field out.
constexpr Firing pistol;

// Naming one field of a nested part leaves the rest of that part at its defaults: this shot still
// has dmg 2, and its noise keeps pitch 0.9.
constexpr Firing silencedPistol{
    .shot = {.speed = 30},
    .wepCool = 10,
    .shake = 2,
    .noise = {.sound = snd::shot_silenced, .gain = 0.7},
};

constexpr Firing revolver{
    .shot = {.speed = 34, .dmg = 4, .length = 48, .width = 4},
    .wepCool = 10,
    .noise = {.sound = snd::shot_revolver, .gain = 0.8},
    .cockSound = snd::cock_revolver,
    .reloadSnd = snd::reload_revolver,
    .reload = 95,
};

// At 32 a step for 25 steps a bullet covers 800 before it fades, so people who fire from 600 on
// can still reach their target. Keep speed * start above shootDis when changing any of them.
constexpr Firing assault{
    .weppress = Trigger::held,
    .farDis = 400,
    .closeDis = 300,
    .shootDis = 600,
    .shot = {.speed = 32, .start = 25},
    .wepCool = 8,
    .dryCool = 8,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_assault},
    .cockSound = snd::cock_assault,
    .reloadSnd = snd::reload_assault,
    .reload = 80,
    .reloadBend = 0,
};

// Slower than the assault row but harder: 3 dmg each 10 steps is 0.3 a step, against 2 each 8, or
// 0.25.
constexpr Firing ak47{
    .weppress = Trigger::held,
    .farDis = 400,
    .closeDis = 300,
    .shootDis = 600,
    .shot = {.speed = 35, .dmg = 3, .start = 25},
    .wepCool = 10,
    .dryCool = 8,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_ak},
    .cockSound = snd::cock_ak,
    .reloadSnd = snd::reload_ak,
    .reload = 80,
    .reloadBend = 0,
};

// Each shot throws the next one off: it sprays.
constexpr Firing uzi{
    .weppress = Trigger::held,
    .farDis = 400,
    .closeDis = 300,
    .shootDis = 600,
    .shot = {.speed = 30, .start = 8, .spread = 8},
    .wepCool = 4,
    .dryCool = 8,
    .shake = 2,
    .torsoKick = 4,
    .headKick = 16,
    .noise = {.sound = snd::shot_assault, .pitch = 1.5},
    .cockSound = snd::cock_assault,
    .reloadSnd = snd::reload_assault,
};

constexpr Firing repeater{
    .weppress = Trigger::held,
    .farDis = 600,
    .closeDis = 400,
    .shootDis = 800,
    .shot = {.type = type_of<objRepeaterBullet>,
             .speed = 40,
             .dmg = 3,
             .colour = c_aqua,
             .length = 2,
             .width = 1,
             .hitSnd = snd::hit_repeater},
    .wepCool = 7,
    .shake = 2,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_repeater, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4},
    .drySnd = snd::wep_dry_energy,
    .cockSound = snd::cock_repeater,
    .reloadSnd = snd::reload_repeater,
    .reload = 70,
};

// The ring itself drifts just 2 * 100 = 200 while it lives; the rest of its reach comes from its
// growth.
constexpr Firing blaster{
    .weppress = Trigger::held,
    .farDis = 400,
    .closeDis = 100,
    .shootDis = 400,
    .shot = {.type = type_of<objBlasterBullet>,
             .speed = 2,
             .dmg = 1,
             .start = 100,
             .colour = c_aqua,
             .hitSnd = snd::hit_repeater},
    .wepCool = 50,
    .shake = 2,
    .push = 20,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_blaster, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4},
    .drySnd = snd::wep_dry_energy,
    .cockSound = snd::cock_blaster,
    .reloadSnd = snd::reload_repeater,
    .reload = 150,
};

// 38 * 20 = 760 is as far as it flies, well beyond the default shootDis of 500.
constexpr Firing sniper{
    .shot = {.type = type_of<objSniperBullet>, .speed = 38, .dmg = 5, .start = 20, .length = 70, .width = 4},
    .wepCool = 40,
    .push = 8,
    .noise = {.sound = snd::shot_sniper, .gain = 0.9, .falloff = {500, 1500}},
    .reloadSnd = snd::reload_sniper,
    .reload = 120,
};

// Their rounds are pellets.
constexpr Firing sawedOff{
    .farDis = 300,
    .closeDis = 100,
    .shootDis = 300,
    .shot = {.speed = 18,
             .speedVaries = 6,
             .start = 6,
             .sprite = spr::bullet_pellet,
             .length = 1.5,
             .width = 1.5,
             .pellets = 8,
             .fanStart = -30,
             .fan = 7.5},
    .rounds = 8,
    .wepCool = 40,
    .push = 3,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_sawedoff, .gain = 0.8},
    .cockSound = snd::cock_shotgun,
    .reloadSnd = snd::reload_shotgun,
    .reload = 90,
};

// Pellet n, counted from 0, leaves at -10 + n * 2.5 degrees from the aim, before spread: the first
// at -10, the last at 7.5. The rounds taken and the pellets shot are separate fields, so change
// both together.
constexpr Firing tacShotgun{
    .closeDis = 100,
    .shootDis = 350,
    .shot = {.speed = 20,
             .speedVaries = 3,
             .start = 6,
             .spread = 0.5,
             .sprite = spr::bullet_pellet,
             .length = 1.5,
             .width = 1.5,
             .pellets = 8,
             .fanStart = -10,
             .fan = 2.5},
    .rounds = 8,
    .wepCool = 35,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_tacshotgun, .gain = 0.8},
    .cockSound = snd::cock_shotgun,
    .reloadSnd = snd::reload_shotgun,
    .reload = 70,
};

constexpr Firing::Noise rocket_noise{
    .sound = snd::shot_rocket, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4, .falloff = {250, 1500}};
// Reaches 10 * 100 = 1000, twice the default shootDis that both rocket rows keep.
constexpr Firing::Shot rocket{
    .type = type_of<objRpgMissile>, .speed = 10, .dmg = 30, .start = 100, .colour = c_white};

constexpr Firing rpg{
    .farDis = 400,
    .closeDis = 300,
    .shot = rocket,
    .wepCool = 50,
    .moveM = 0.5,
    .noise = rocket_noise,
    .reload = 100,
    .reloadBend = 45,
};

// Differs from the single one in two fields: it goes on firing while the trigger is held, and
// waits 10 steps instead of 50.
constexpr Firing multiRpg{
    .weppress = Trigger::held,
    .farDis = 400,
    .closeDis = 300,
    .shot = rocket,
    .wepCool = 10,
    .moveM = 0.5,
    .noise = rocket_noise,
    .reload = 100,
    .reloadBend = 45,
};

// The start of 70 is a fuse here, not a fading time: the grenade blows up when it runs out.
constexpr Firing grenadeLauncher{
    .farDis = 400,
    .closeDis = 300,
    .shot = {.type = type_of<objGrenade>,
             .speed = 7,
             .dmg = 20,
             .start = 70,
             .colour = c_white,
             .sprite = spr::grenade_round},
    .wepCool = 40,
    .shake = 2,
    .moveM = 0.5,
    .noise = {.sound = snd::shot_grenlauncher,
              .gain = 1,
              .pitch = 0.8,
              .pitchVaries = 0.4,
              .falloff = {250, 1500}},
    .cockSound = snd::cock_grenlauncher,
    .reloadSnd = snd::reload_grenlauncher,
    .reload = 100,
    .reloadBend = 45,
};

}  // namespace

const Firing& firing(Weapon weapon) {
    // The place in this list is the value of the enum, and the compiler can't tell if two rows are
    // swapped. The first two places share the pistol row.
    constexpr std::array<const Firing*, weapon_count> rows = {
        &pistol, &pistol,  &assault,  &repeater,       &sawedOff,        &tacShotgun, &rpg,     &uzi,
        &sniper, &blaster, &revolver, &silencedPistol, &grenadeLauncher, &ak47,       &multiRpg};
    // The remainder keeps the index inside the list: a value past its end wraps round to the front
    // instead of reading beyond it.
    return *rows[static_cast<std::size_t>(weapon) % rows.size()];
}
