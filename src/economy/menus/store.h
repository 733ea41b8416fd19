// What the shops of the world sell.
#pragma once

#include <array>

#include "combat/hand_weapons.h"
#include "economy/items.h"
#include "ui/hud.h"

constexpr StoreEntry sells(Weapon weapon) { return {StoreEntry::weapon, static_cast<int>(weapon)}; }
constexpr StoreEntry sells(ItemId item) { return {StoreEntry::item, item}; }

inline constexpr std::array weapon_store = {
    sells(Weapon::pistol), sells(Weapon::revolver), sells(Weapon::uzi),      sells(Weapon::assault),
    sells(Weapon::ak47),   sells(Weapon::sniper),   sells(Weapon::sawedOff), sells(Weapon::tacShotgun),
    sells(Weapon::rpg),    sells(Weapon::multiRpg), sells(item_ammunition),  sells(item_grenade)};
inline constexpr std::array tool_store = {sells(item_shovel), sells(item_grenade), sells(item_sonido),
                                          sells(item_ammunition)};
// Of who has not been to a shop yet.
inline constexpr std::array usual_store = {sells(Weapon::assault), sells(Weapon::rpg), sells(item_grenade),
                                           sells(item_vest)};

void open_store(PlayerHud& panel, std::span<const StoreEntry> stock);
