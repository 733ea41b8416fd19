#include "combat/hand_weapons.h"

#include "sprites/combat.h"

#include <array>

namespace {

// clang-format off
constexpr std::array<HandWeapon, weapon_count> rows = {{
    {},
    {"Pistol", spr::wep_held_pistol, spr::wep_pickup_pistol, spr::wep_held_pistol, 12, 36, 0, 75, 25, 28, 52, 16, 5},
    {"Assault", spr::wep_held_assault, spr::wep_pickup_assault, spr::wep_held_assault, 16, 96, -22, 33, 100, 18, 64, 32, 10},
    {"Repeater", spr::wep_held_repeater, spr::wep_pickup_repeater, spr::wep_held_repeater, 30, 120, -22, 33, 100, 18, 64, 32, 30},
    {"Sawed off", spr::wep_held_sawedoff, spr::wep_pickup_sawedoff, spr::wep_pickup_sawedoff, 56, 168, -35, 11, 95, 18, 48, 32, 5},
    {"Tac Shotgun", spr::wep_held_tacshotgun, spr::wep_pickup_tacshotgun, spr::wep_pickup_tacshotgun, 56, 168, 25, -11, 95, 16, 54, 32, 10},
    {"Rpg", spr::wep_held_rpg, spr::wep_pickup_rpg, spr::wep_held_rpg, 6, 24, 60, 11, 80, 16, 48, 32, 20},
    {"Uzi", spr::wep_held_uzi, spr::wep_pickup_uzi, spr::wep_held_uzi, 24, 72, -11, 120, 180, 26, 52, 16, 10},
    {"Sniper", spr::wep_held_sniper, spr::wep_pickup_sniper, spr::wep_held_sniper, 10, 20, 0, 33, 100, 18, 110, 96, 15},
    {"Blaster", spr::wep_held_blaster, spr::wep_pickup_blaster, spr::wep_held_blaster, 5, 15, -33, 33, 100, 18, 54, 32, 30},
    {"Revolver", spr::wep_held_revolver, spr::wep_pickup_revolver, spr::wep_held_pistol, 6, 24, 0, 75, 25, 28, 54, 16, 5},
    {"Silenced Pistol", spr::wep_held_silenced, spr::wep_pickup_silenced, spr::wep_held_silenced, 10, 30, 0, 125, 178, 15, 54, 16, 5},
    {"Grenade Launcher", spr::wep_held_grenlauncher, spr::wep_pickup_grenlauncher, spr::wep_pickup_grenlauncher, 4, 12, -33, 22, 120, 20, 52, 48, 15},
    {"Ak 47", spr::wep_held_ak, spr::wep_pickup_ak, spr::wep_held_ak, 16, 50, -22, 33, 100, 18, 64, 32, 15},
    {"Multi-Rpg", spr::wep_held_multirpg, spr::wep_pickup_multirpg, spr::wep_pickup_multirpg, 4, 16, 60, 11, 80, 16, 48, 32, 30},
}};
// clang-format on

}  // namespace

const HandWeapon& hwep(Weapon weapon) { return rows[static_cast<std::size_t>(weapon) % rows.size()]; }
