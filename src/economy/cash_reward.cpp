#include "economy/cash_reward.h"

#include <algorithm>

#include "players/drops.h"
#include "sprites/economy.h"
#include "world/game_speed.h"
#include "world/players.h"

int cash_reward(int amount, double level) {
    const int each = amount * (static_cast<int>(level) + 1);
    for (int slot = 0; slot < players().count; ++slot)
        if (const GameObject* body = get_alive(players()[slot].obj)) {
            auto& spray = instance_create<objSprayCash>(body->x, body->y);
            spray.player = slot;  // who drives him gets his own
            spray.am = each;
        }
    return each;
}

void objSprayCash::create() { gs_init(*this); }

void objSprayCash::step() {
    gs_step(*this);
    if (am <= 0) return instance_destroy(*this);
    if (!tmr.due(gs, 20)) return;
    auto& bundle = instance_create<objEjectCash>(x, y);
    bundle.player = player;
    bundle.pitch = 0.8 + 0.1 * std::min(given++, 10);  // they climb a scale
    --am;
    x += hs;
    y += vs;
}

SpriteId objEjectCash::picture() const { return spr::item_cash; }

namespace {
const GameObject* earner(const GameObject& cash) {
    return cash.player < 0 ? nullptr : get_alive(players()[cash.player].obj);
}
}  // namespace

void objEjectCash::step() {
    if (const GameObject* to = earner(*this)) {
        const Vec2 way = to->position() - position();
        x += way.x * eased(0.1, gs);
        y += way.y * eased(0.1, gs);
    }
    Ejected::step();
}

void objEjectCash::land() {
    const GameObject* to = earner(*this);
    auto& lying = drop<Resource::itmCash>(to ? to->position() : position());
    lying.pitch = pitch;
    lying.go_to(player);
}
