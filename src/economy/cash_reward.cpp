#include "economy/cash_reward.h"

#include <algorithm>
#include <cmath>

#include "players/drops.h"
#include "sprites/economy.h"
#include "world/game_speed.h"
#include "world/players.h"

void cash_reward(double amount, double level) {
    const auto lives = [](const Player& player) { return instance_alive(player.obj); };
    const auto alive = std::count_if(players().begin(), players().end(), lives);
    for (const Player& player : players())
        if (const GameObject* body = get_alive(player.obj))
            instance_create<objSprayCash>(body->x, body->y).am =
                static_cast<int>(std::ceil(amount / static_cast<double>(alive)) * (std::floor(level) + 1));
}

void objSprayCash::create() { gs_init(*this); }

void objSprayCash::step() {
    gs_step(*this);
    if (am <= 0) return instance_destroy(*this);
    if (!tmr.due(gs, 20)) return;
    instance_create<objEjectCash>(x, y);
    --am;
    x += hs;
    y += vs;
}

SpriteId objEjectCash::picture() const { return spr::item_cash; }
void objEjectCash::land() { drop<Resource::itmCash>(position()); }
