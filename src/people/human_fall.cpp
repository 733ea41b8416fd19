// Off their feet: flying, bouncing, lying; then they get up again or stay as marks on the ground.
#include "people/corpse.h"
#include "people/human.h"
#include "people/markers.h"
#include "sounds/people.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/sfx.h"

void objHuman::knock_down(double dir, double strength, double steps) {
    if (strength < 0) dir += 180, strength = -strength;
    tumble.reStand = true;
    boarding_.exitVeh = false;
    throw_body(dir, strength, steps * (0.8 + random(0.3)));
}

void objHuman::throw_body(double dir, double strength, double steps) {
    fall_from_seat(*this);
    tumble.die = true;
    hs = vs = 0;
    tumble.tmr = tumble.tmrDef = steps;
    hsadd = lengthdir_x(strength, dir);
    vsadd = lengthdir_y(strength, dir);
    face(dir);
}

// With the legs behind.
void objHuman::face(double dir) {
    aimDir = headDir = chassiDir = wrap_angle(dir);
    legDir = dir + 180;
}

void objHuman::fall() {
    if (gt(image_xscale, looks.scaleDef - 0.2)) image_xscale -= 0.1 * gs;
    image_yscale = image_xscale;
    leg = lying_legs();
    legInd = 0;
    legXs = 1.2;
    headIndAdd = 1;
    lies = true;
    torsoWobb = 0;
    tumble.stand = true;

    if (tumble.bounceTmr.holds(gs)) {  // slides
        allSz += (looks.scaleDef - allSz) * eased(0.4, gs);
        x += hsadd * gs * 0.8;
        y += vsadd * gs * 0.8;
        return drip();
    }
    allSz += (looks.scaleDef + 0.25 - allSz) * eased(0.4, gs);  // flies
    x += hsadd * gs;
    y += vsadd * gs;
    if (tumble.tmr.holds(gs)) return;
    if (tumble.bounces > 0) {
        const double way = point_direction(0, 0, hsadd, vsadd) + random_range(-33, 33);
        const Vec2 slower = polar(point_distance(0, 0, hsadd, vsadd) * 0.7, way);
        hsadd = slower.x;
        vsadd = slower.y;
        if (choose(false, true, true)) face(way);
        tumble.bounces -= 1;
        tumble.tmr = tumble.tmrDef * 0.8;
        tumble.bounceTmr = 8;
    } else {
        come_to_rest();
    }
}

void objHuman::come_to_rest() {
    sfx_play(x, y, choose(snd::body_fall_1, snd::body_fall_2), 1, 0.8 + random(0.5), {256, 1300});
    if ((!tumble.reStand || le(hp, 0)) && canDie) {
        leave_corpse(*this);
        instance_destroy(*this);
        return;
    }
    sitTmr = 20;
    tumble.die = tumble.reStand = false;
    tumble.tmr = tumble.bounceTmr = 0;
    tumble.bounces = 1 + random(2);
    allSz = looks.scaleDef;
    leg = looks.legDefSpr;
    headDirAdd = wepDirBend = 0;
    if (tumble.reStandCripple && !police && !syndi && by_ai() && choose(false, true)) cripple();
    tumble.reStandCripple = false;
}

void objHuman::cripple() {
    if (crippled) return;
    crippled = true;
    instance_create<objCrippled>(x, y).target = *this;
}

// Living people at the end of each step: a stun shakes them, and they ease to their size.
void objHuman::settle() {
    if (stunned.holds(gs)) {
        hs = vs = 0;
        wepDirBend = -70;
        chassiDir += choose(5, -5);
        headDir += choose(5, -5);
    }
    chassiDir = wrap_angle(chassiDir);
    allSz += (sizeG - allSz) * eased(0.1, gs);
}
