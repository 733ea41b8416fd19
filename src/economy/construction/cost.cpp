#include "economy/construction/cost.h"

#include <algorithm>

#include "players/resources.h"
#include "sprites/economy.h"
#include "world/game_speed.h"

namespace {

struct Material {
    SpriteId icon;
    std::array<int, maxPlayers> Resources::*stock;
};
constexpr Material materials[] = {{spr::item_cash, &Resources::itmCash},
                                  {spr::item_tools, &Resources::itmTools},
                                  {spr::item_wood, &Resources::itmWood},
                                  {spr::item_stone, &Resources::itmStone},
                                  {spr::item_cell, &Resources::itmCells}};

int* stock_of(int player, SpriteId icon) {
    for (const Material& one : materials)
        if (one.icon == icon) return &(resources().*one.stock)[static_cast<std::size_t>(player)];
    return nullptr;
}

}  // namespace

bool has(int player, const Need& need) {
    const int* stock = stock_of(player, need.icon);
    return !stock || *stock >= need.amount;
}

bool can_pay(int player, const Cost& cost) {
    return std::ranges::all_of(cost, [player](const Need& need) { return has(player, need); });
}

bool need_check(int player, const Cost& cost) {
    const Resources before = resources();
    for (const Need& need : cost) {
        if (!has(player, need)) {
            resources() = before;
            return false;
        }
        if (int* stock = stock_of(player, need.icon)) *stock -= need.amount;
    }
    return true;
}

double icon_angle(SpriteId icon) { return icon == spr::item_tools ? 45 : 90; }

void objConstructCost::create() { need = {{spr::item_cash, 20}, {spr::item_ammo, 10}}; }

void objConstructCost::step() {
    if (!dest) return;
    image_alpha -= 0.1 * game_speed().gs;
    if (le(image_alpha, 0)) instance_destroy(*this);
}
