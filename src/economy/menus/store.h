// What the shops of the world sell.
#pragma once

#include <array>
#include <span>

#include "combat/hand_weapons.h"
#include "people/items.h"
#include "players/hud.h"

class objHuman;

constexpr StoreEntry sells(Weapon weapon) { return {StoreEntry::weapon, static_cast<int>(weapon)}; }
constexpr StoreEntry sells(ItemId item) { return {StoreEntry::item, static_cast<int>(item)}; }

std::span<const StoreEntry> weapon_store();  // weapons, and what they need
inline constexpr std::array tool_store = {sells(ItemId::shovel), sells(ItemId::grenade),
                                          sells(ItemId::sonido), sells(ItemId::ammunition)};
// Of who has not been to a shop yet.
inline constexpr std::array usual_store = {sells(Weapon::assault), sells(Weapon::rpg), sells(ItemId::grenade),
                                           sells(ItemId::vest)};

void open_store(const objHuman& customer, std::span<const StoreEntry> stock);
