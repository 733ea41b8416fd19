// What the shops of the world sell.
#pragma once

#include <array>

#include "combat/hand_weapons.h"
#include "ui/hud.h"

constexpr StoreEntry sells(Weapon weapon) { return {StoreEntry::weapon, static_cast<int>(weapon)}; }
constexpr StoreEntry sells(int item) { return {StoreEntry::item, item}; }  // row of the item table

inline constexpr std::array weapon_store = {
    sells(Weapon::pistol), sells(Weapon::revolver), sells(Weapon::uzi),        sells(Weapon::assault),
    sells(Weapon::ak47),   sells(Weapon::sniper),   sells(Weapon::sawedOff),   sells(Weapon::tacShotgun),
    sells(Weapon::rpg),    sells(Weapon::multiRpg), sells(7) /* ammunition */, sells(1) /* grenades */};
inline constexpr std::array tool_store = {sells(4) /* shovel */, sells(1), sells(5) /* sonic charges */,
                                          sells(7)};
// Of who has not been to a shop yet.
inline constexpr std::array usual_store = {sells(Weapon::assault), sells(Weapon::rpg), sells(1),
                                           sells(6) /* bullet vests */};

void open_store(PlayerHud& panel, std::span<const StoreEntry> stock);
