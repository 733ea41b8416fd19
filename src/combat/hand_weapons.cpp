/*
 * Keeps one constant table with a row for each weapon: how it is held, carried, loaded and priced,
 * and how it fires. hwep() and firing() hand out the two halves of a row by reference, so both
 * answers for a weapon come from the same place. Beside the table stand two plain lists, one of
 * what shops sell and one of what crates can hold; they name weapons only, and whoever needs more
 * looks the weapon up in the table. A new weapon needs a row, and turns up in shops or crates only
 * if it is listed there too.
 */
#include "combat/hand_weapons.h"

#include "combat/firing.h"
#include "combat/grenade.h"
#include "engine/enum_table.h"
#include "engine/maths.h"
#include "sounds/combat.h"
#include "sprites/combat.h"

namespace {

// Copied into both rocket rows, so they sound alike and a change here reaches both. Each field of
// Noise is set, so the pistol's defaults play no part in it: with the second falloff number at
// 1500 instead of 1000, for one.
constexpr Firing::Noise rocket_noise{
    .sound = snd::shot_rocket, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4, .falloff = {250, 1500}};
// The shot of both rocket weapons; they differ in trigger, cooldown and magazine, not in what
// flies. It goes 10 a step for 100 steps, 1000 in all, while people who act by themselves fire
// from the default 500 on. Spread stays at the default of 1 degree, and the sprite is that of the
// type, since none is named.
constexpr Firing::Shot rocket{
    .type = type_of<objRpgMissile>, .speed = 10, .dmg = 30, .start = 100, .colour = c_white};

// Ties the two halves of a weapon together, so that its magazine and the rounds that a shot takes
// can be read side by side. They depend on each other: the sawed off holds 56 and takes 8 a shot,
// which makes 7 shots, and its backup of 168 fills it three more times. A magazine that is no
// multiple of the rounds would leave some over that make no full shot.
struct Row {
    // Each row says by itself which weapon it is for, so a row can be checked against its place
    // without counting. The rows have no other link to the enum, so a copied row needs its id
    // changed first of all.
    Weapon id;
    // Empty for Weapon::none, which has a row like the others, so looking it up needs no special
    // case. Backup need not be a whole number of magazines: the Ak 47 has 50 for magazines of 16,
    // which is three full ones and 2 over.
    HandWeapon kind;
    // An empty one is the pistol's, and so the row of Weapon::none fires like a pistol if it is
    // ever asked. Leaving out works inside the nested parts too: the uzi names the sound and pitch
    // of its noise and keeps gain 0.5. The names must come in the order in which Firing declares
    // them, or the row doesn't compile.
    Firing firing;  // what it leaves out is as a pistol has it
};

// clang-format off
constexpr EnumTable<Weapon, Row> rows({
    {Weapon::none, {}, {}},
    {Weapon::pistol,
     {.name = "Pistol", .held = spr::wep_held_pistol, .pickup = spr::wep_pickup_pistol,
      .back = spr::wep_held_pistol, .magazine = 12, .backup = 36, .backDir = 75, .backAngle = 25,
      .backDistance = 28, .muzzle = 52, .barrel = 29, .lookAhead = 16, .price = 5},
     {}},
    {Weapon::assault,
     {.name = "Assault", .held = spr::wep_held_assault, .pickup = spr::wep_pickup_assault,
      .back = spr::wep_held_assault, .magazine = 16, .backup = 96, .torsoBend = -22, .backDir = 33,
      .backAngle = 100, .backDistance = 18, .muzzle = 64, .barrel = 51, .lookAhead = 32, .price = 10},
     {.weppress = Trigger::held, .farDis = 400, .closeDis = 300, .shootDis = 600,
      .shot = {.speed = 32, .start = 25}, .wepCool = 8, .dryCool = 8, .moveM = 0.5,
      .noise = {.sound = snd::shot_assault}, .cockSound = snd::cock_assault,
      .reloadSnd = snd::reload_assault, .reload = 80, .reloadBend = 0}},
    {Weapon::repeater,
     {.name = "Repeater", .held = spr::wep_held_repeater, .pickup = spr::wep_pickup_repeater,
      .back = spr::wep_held_repeater, .magazine = 30, .backup = 120, .torsoBend = -22, .backDir = 33,
      .backAngle = 100, .backDistance = 18, .muzzle = 64, .barrel = 50, .lookAhead = 32, .price = 30},
     {.weppress = Trigger::held, .farDis = 600, .closeDis = 400, .shootDis = 800,
      .shot = {.type = type_of<objRepeaterBullet>, .speed = 40, .dmg = 3, .colour = c_aqua, .length = 2,
               .width = 1, .hitSnd = snd::hit_repeater},
      .wepCool = 7, .shake = 2, .moveM = 0.5,
      .noise = {.sound = snd::shot_repeater, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4},
      .drySnd = snd::wep_dry_energy, .cockSound = snd::cock_repeater, .reloadSnd = snd::reload_repeater,
      .reload = 70}},
    // Their rounds are pellets.
    {Weapon::sawedOff,
     {.name = "Sawed off", .held = spr::wep_held_sawedoff, .pickup = spr::wep_pickup_sawedoff,
      .back = spr::wep_pickup_sawedoff, .magazine = 56, .backup = 168, .torsoBend = -35, .backDir = 11,
      .backAngle = 95, .backDistance = 18, .muzzle = 48, .barrel = 36, .lookAhead = 32, .price = 5},
     {.farDis = 300, .closeDis = 100, .shootDis = 300,
      .shot = {.speed = 18, .speedVaries = 6, .start = 6, .sprite = spr::bullet_pellet, .length = 1.5,
               .width = 1.5, .pellets = 8, .fanStart = -30, .fan = 7.5},
      .rounds = 8, .wepCool = 40, .push = 3, .moveM = 0.5,
      .noise = {.sound = snd::shot_sawedoff, .gain = 0.8}, .cockSound = snd::cock_shotgun,
      .reloadSnd = snd::reload_shotgun, .reload = 90}},
    {Weapon::tacShotgun,
     {.name = "Tac Shotgun", .held = spr::wep_held_tacshotgun, .pickup = spr::wep_pickup_tacshotgun,
      .back = spr::wep_pickup_tacshotgun, .magazine = 56, .backup = 168, .torsoBend = 25, .backDir = -11,
      .backAngle = 95, .backDistance = 16, .muzzle = 54, .barrel = 45, .lookAhead = 32, .price = 10},
     {.closeDis = 100, .shootDis = 350,
      .shot = {.speed = 20, .speedVaries = 3, .start = 6, .spread = 0.5, .sprite = spr::bullet_pellet,
               .length = 1.5, .width = 1.5, .pellets = 8, .fanStart = -10, .fan = 2.5},
      .rounds = 8, .wepCool = 35, .moveM = 0.5, .noise = {.sound = snd::shot_tacshotgun, .gain = 0.8},
      .cockSound = snd::cock_shotgun, .reloadSnd = snd::reload_shotgun, .reload = 70}},
    {Weapon::rpg,
     {.name = "Rpg", .held = spr::wep_held_rpg, .pickup = spr::wep_pickup_rpg, .back = spr::wep_held_rpg,
      .magazine = 6, .backup = 24, .torsoBend = 60, .backDir = 11, .backAngle = 80, .backDistance = 16,
      .muzzle = 48, .barrel = 46, .openBehind = true, .lookAhead = 32, .price = 20},
     {.farDis = 400, .closeDis = 300, .shot = rocket, .wepCool = 50, .moveM = 0.5, .noise = rocket_noise,
      .reload = 100, .reloadBend = 45}},
    // Each shot throws the next one off: it sprays.
    {Weapon::uzi,
     {.name = "Uzi", .held = spr::wep_held_uzi, .pickup = spr::wep_pickup_uzi, .back = spr::wep_held_uzi,
      .magazine = 24, .backup = 72, .torsoBend = -11, .backDir = 120, .backAngle = 180, .backDistance = 26,
      .muzzle = 52, .barrel = 32, .lookAhead = 16, .price = 10},
     {.weppress = Trigger::held, .farDis = 400, .closeDis = 300, .shootDis = 600,
      .shot = {.speed = 30, .start = 8, .spread = 8}, .wepCool = 4, .dryCool = 8, .shake = 2,
      .torsoKick = 4, .headKick = 16, .noise = {.sound = snd::shot_assault, .pitch = 1.5},
      .cockSound = snd::cock_assault, .reloadSnd = snd::reload_assault}},
    {Weapon::sniper,
     {.name = "Sniper", .held = spr::wep_held_sniper, .pickup = spr::wep_pickup_sniper,
      .back = spr::wep_held_sniper, .magazine = 10, .backup = 20, .backDir = 33, .backAngle = 100,
      .backDistance = 18, .muzzle = 110, .barrel = 57, .lookAhead = 96, .price = 15},
     {.shot = {.type = type_of<objSniperBullet>, .speed = 38, .dmg = 5, .start = 20, .length = 70,
               .width = 4},
      .wepCool = 40, .push = 8, .noise = {.sound = snd::shot_sniper, .gain = 0.9, .falloff = {500, 1500}},
      .reloadSnd = snd::reload_sniper, .reload = 120}},
    {Weapon::blaster,
     {.name = "Blaster", .held = spr::wep_held_blaster, .pickup = spr::wep_pickup_blaster,
      .back = spr::wep_held_blaster, .magazine = 5, .backup = 15, .torsoBend = -33, .backDir = 33,
      .backAngle = 100, .backDistance = 18, .muzzle = 54, .lookAhead = 32, .price = 30},
     {.weppress = Trigger::held, .farDis = 400, .closeDis = 100, .shootDis = 400,
      .shot = {.type = type_of<objBlasterBullet>, .speed = 2, .dmg = 1, .start = 100, .colour = c_aqua,
               .hitSnd = snd::hit_repeater},
      .wepCool = 50, .shake = 2, .push = 20, .moveM = 0.5,
      .noise = {.sound = snd::shot_blaster, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4},
      .drySnd = snd::wep_dry_energy, .cockSound = snd::cock_blaster, .reloadSnd = snd::reload_repeater,
      .reload = 150}},
    {Weapon::revolver,
     {.name = "Revolver", .held = spr::wep_held_revolver, .pickup = spr::wep_pickup_revolver,
      .back = spr::wep_held_pistol, .magazine = 6, .backup = 24, .backDir = 75, .backAngle = 25,
      .backDistance = 28, .muzzle = 54, .barrel = 33, .lookAhead = 16, .price = 5},
     {.shot = {.speed = 34, .dmg = 4, .length = 48, .width = 4}, .wepCool = 10,
      .noise = {.sound = snd::shot_revolver, .gain = 0.8}, .cockSound = snd::cock_revolver,
      .reloadSnd = snd::reload_revolver, .reload = 95}},
    {Weapon::silencedPistol,
     {.name = "Silenced Pistol", .held = spr::wep_held_silenced, .pickup = spr::wep_pickup_silenced,
      .back = spr::wep_held_silenced, .magazine = 10, .backup = 30, .backDir = 62, .backAngle = 90,
      .backDistance = 25, .muzzle = 54, .lookAhead = 16, .price = 5},
     {.shot = {.speed = 30}, .wepCool = 10, .shake = 2,
      .noise = {.sound = snd::shot_silenced, .gain = 0.7}}},
    {Weapon::grenadeLauncher,
     {.name = "Grenade Launcher", .held = spr::wep_held_grenlauncher,
      .pickup = spr::wep_pickup_grenlauncher, .back = spr::wep_pickup_grenlauncher, .magazine = 4,
      .backup = 12, .torsoBend = -33, .backDir = 22, .backAngle = 120, .backDistance = 20, .muzzle = 52, .barrel = 41,
      .lookAhead = 48, .price = 15},
     {.farDis = 400, .closeDis = 300,
      .shot = {.type = type_of<objGrenade>, .speed = 7, .dmg = 20, .start = 70, .colour = c_white,
               .sprite = spr::grenade_round},
      .wepCool = 40, .shake = 2, .moveM = 0.5,
      .noise = {.sound = snd::shot_grenlauncher, .gain = 1, .pitch = 0.8, .pitchVaries = 0.4,
               .falloff = {250, 1500}},
      .cockSound = snd::cock_grenlauncher, .reloadSnd = snd::reload_grenlauncher, .reload = 100,
      .reloadBend = 45}},
    {Weapon::ak47,
     {.name = "Ak 47", .held = spr::wep_held_ak, .pickup = spr::wep_pickup_ak, .back = spr::wep_held_ak,
      .magazine = 16, .backup = 50, .torsoBend = -22, .backDir = 33, .backAngle = 100, .backDistance = 18,
      .muzzle = 64, .barrel = 51, .lookAhead = 32, .price = 15},
     {.weppress = Trigger::held, .farDis = 400, .closeDis = 300, .shootDis = 600,
      .shot = {.speed = 35, .dmg = 3, .start = 25}, .wepCool = 10, .dryCool = 8, .moveM = 0.5,
      .noise = {.sound = snd::shot_ak}, .cockSound = snd::cock_ak, .reloadSnd = snd::reload_ak,
      .reload = 80, .reloadBend = 0}},
    {Weapon::multiRpg,
     {.name = "Multi-Rpg", .held = spr::wep_held_multirpg, .pickup = spr::wep_pickup_multirpg,
      .back = spr::wep_pickup_multirpg, .magazine = 4, .backup = 16, .torsoBend = 60, .backDir = 11,
      .backAngle = 80, .backDistance = 16, .muzzle = 48, .barrel = 46, .openBehind = true,
      .lookAhead = 32, .price = 30},
     {.weppress = Trigger::held, .farDis = 400, .closeDis = 300, .shot = rocket, .wepCool = 10,
      .moveM = 0.5, .noise = rocket_noise, .reload = 100, .reloadBend = 45}},
});
// clang-format on

constexpr Weapon in_shops[] = {Weapon::pistol, Weapon::revolver, Weapon::uzi,      Weapon::assault,
                               Weapon::ak47,   Weapon::sniper,   Weapon::sawedOff, Weapon::tacShotgun,
                               Weapon::rpg,    Weapon::multiRpg};
// Separate from the shop list, and neither is drawn from the table: the silenced pistol is found
// in crates but not sold, while the uzi and the sniper are sold but not found. The repeater, the
// blaster and the grenade launcher are in neither list, although they have prices.
constexpr Weapon in_crates[] = {Weapon::silencedPistol, Weapon::ak47,     Weapon::assault,
                                Weapon::revolver,       Weapon::sawedOff, Weapon::tacShotgun};

}  // namespace

// The reference points into the constant table, so it stays good for the whole run and may be
// kept. Everyone with the same weapon reads the same row; rounds left and the like must be counted
// elsewhere.
const HandWeapon& hwep(Weapon weapon) { return rows[weapon].kind; }
// Gives the other half of the row that hwep() reads. Its wepCool, dryCool and reload are full
// lengths in steps, not running counters, so whoever fires has to copy them into a countdown of
// his own.
const Firing& firing(Weapon weapon) { return rows[weapon].firing; }
// A view of the list and not a copy: it stays valid because the list lives as long as the program.
// The order is that of the list, pistol first and multi-rpg last, so moving an entry changes what
// a caller meets first.
std::span<const Weapon> weapons_in_shops() { return in_shops; }
// Chooses anew at each call, so a crate that must keep its weapon has to store the answer.
// Weapon::none is not in the list and can't come out, so the caller needs no check for an empty
// crate.
Weapon weapon_for_crate() { return choose_from(in_crates); }
