/*
 * A helper instance writes random offsets to a thing until the strength runs out, then zeroes them
 * and destroys itself.
 */
#include "effects/shake.h"

#include "world/game_speed.h"

void shake_obj(GameObject& target, double shake, double shakeDis) {
    auto& shaker = instance_create<objShakeObj>(target.x, target.y);
    shaker.obj = target;
    shaker.shake = shake;
    shaker.shakeDis = shakeDis;
}

void objShakeObj::step() {
    GameObject* target = get_alive(obj);
    if (!target) return instance_destroy(*this);
    // With no strength left, this same step clears the offsets below, so it does not wake up
    // displaced.
    if (!instance_exists(*target)) shake = 0;  // it fell asleep, and wakes up in its place
    const double gs = game_speed().gs;
    if (shakeTmr.due(gs, 1)) {
        target->xshake = random_range(-shake, shake);
        target->yshake = random_range(-shake, shake);
    }
    shake -= shakeDis * gs;
    if (gt(shake, 0)) return;
    target->xshake = target->yshake = 0;
    instance_destroy(*this);
}
