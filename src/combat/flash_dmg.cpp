#include "combat/flash_dmg.h"

#include "combat/strike.h"
#include "engine/maths.h"

void objFlashDmg::create() {
    dmg = 1;
    team = Team::civil;
    image_speed = 0;
    set_alarm(0, 1);
}

void objFlashDmg::strike(objAllPar& other) {
    if (!other.typeBCollision || get(shooter) == &other) return;
    const Vec2 push = polar(dmg, image_angle);
    other.hsadd += push.x;
    other.vsadd += push.y;
    ::strike(*this, other);
}
