/*
 * Compares prices with a player's stock and takes them from it, and fades out price tags that are
 * no longer wanted.
 */
#include "economy/construction/cost.h"

#include <algorithm>

#include "sprites/economy.h"
#include "world/game_speed.h"

bool has(int player, const Need& need) { return resources()[player][need.resource] >= need.amount; }

bool can_pay(int player, const Cost& cost) {
    return std::ranges::all_of(cost, [player](const Need& need) { return has(player, need); });
}

bool need_check(int player, const Cost& cost) {
    auto& stock = resources()[player];
    // A copy, not a reference: if a later need can't be met, it undoes what the earlier ones took.
    // An empty cost takes nothing and succeeds.
    const auto before = stock;
    for (const Need& need : cost) {
        if (!has(player, need)) {
            stock = before;
            return false;
        }
        stock[need.resource] -= need.amount;
    }
    return true;
}

void objConstructCost::create() { need = {{spr::item_cash, 20}, {spr::item_ammo, 10}}; }

void objConstructCost::step() {
    if (!dest) return;
    image_alpha -= 0.1 * game_speed().gs;
    if (le(image_alpha, 0)) instance_destroy(*this);
}
