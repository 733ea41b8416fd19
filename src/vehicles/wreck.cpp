#include "vehicles/wreck.h"

#include "effects/drown.h"
#include "effects/fade_effects.h"
#include "effects/particle_emitter.h"
#include "effects/particle_systems.h"
#include "effects/world_view.h"
#include "sprites/effects.h"
#include "vehicles/outline.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/placement.h"

void objWreckPar::create() {
    objAllPar::create();
    image_speed = 0;
    typeJumpOver = true;
    typeObj = TypeObj::wreck;
    typePar = TypePar::solid;
    image_xscale = image_yscale = 0.8;
    createSmoke = game_flow().ready;
    gs_init(*this);
    set_alarm(0, 1);
}

void objWreckPar::on_alarm(int) {
    if (!createSmoke) return;
    burning = 260;
    ParticleSystems& air = particle_systems();
    part_emit(air.psMid, air.types.ptSmoke,
              {.x = x, .y = y, .halfWidth = 32, .halfHeight = 32, .timer = 150, .owner = *this});
    part_emit(air.psMid, air.types.ptFire,
              {.x = x,
               .y = y,
               .halfWidth = 14,
               .halfHeight = 14,
               .amount = 0.35,
               .timer = burning.steps(),
               .owner = *this,
               .glow = 0.9});
}

void objWreckPar::slide() {
    if (!chill.holds(gs)) return;
    x += hsadd * gs;
    y += vsadd * gs;
    image_angle += spin * gs;
    spin -= spin * eased(0.2, gs);
    hsadd -= hsadd * eased(0.2, gs);
    vsadd -= vsadd * eased(0.2, gs);
    hs = hsadd;
    vs = vsadd;
}

void billow(Vec2 from, double thick) {
    Random& chance = look_random();
    ef_fade(from, spr::fx_dust, make_colour_rgb(64, 61, 60),
            {.alpha = thick,
             .angle = chance.real(360),
             .size = 0.25 + chance.real(0.2),
             .growth = 0.01,
             .speed = {0.3 + chance.real(0.4), -0.8 - chance.real(0.6)},
             .spin = chance.real(3) - 1.5,
             .disSpd = 0.011});
}

void objCarWreck::burn() {
    if (!burning.holds(gs) || !smokeTmr.due(gs, 5)) return;
    Random& chance = look_random();
    billow({x + chance.real(40) - 20, y + chance.real(24) - 12}, 0.45);
}

void objCarWreck::step() {
    gs_step(*this);
    if (createSmoke && !burning.running() && world_view().is_far_from(position()))
        return instance_destroy(*this);
    burn();
    slide();
    if (!world_grid().look_at(x, y).water) return;
    splash_about(*this, 15);
    sink(*this, image_index);
    instance_destroy(*this);
}

void objWreckPar::push(Vec2 way, double turn) {
    hsadd += way.x;
    vsadd += way.y;
    spin += turn;
    chill = 100;
}

// Only now and then while the touch lasts.
void objCarWreck::touch(objAllPar& other) {
    if (!other.typeCollision || !height_check(*this, other)) return;
    colTmrCool.count(gs);
    if (colTmrCool.running()) return;
    colTmrCool = 2 + random(3);
    if (other.typePar != TypePar::creature) {
        chill = 100;
        spark_along_rim(*this);
        if (other.typePar == TypePar::fixed || is<objWreckPar>(other))
            move_outside_ev(*this, other, 128, 8, 8);
    }
    if (is<objVehiclePar>(other)) push(polar(other.spd * 0.8, other.dir), random_range(-24, 24));
}

void objWreckPar::return_speed(GameObject& by) {
    if (by.alarm(Acting::give_back_speed) < 0) by.set_alarm(Acting::give_back_speed, 1);
}

// A vehicle hands over the speed with which it comes, and gets back what it has stored.
void objCarWreck::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::creature) return;
    const bool driven = is<objVehiclePar>(by);
    push(driven ? polar(by.speed(), by.dir) : Vec2{sign(by.hs), sign(by.vs)}, choose(1, -1) * by.spd);
    return_speed(by);
}

void objCarWreck::hurt(GameObject& by) {
    io = by;
    const bool in_the_middle = by.position() == position();
    const double way = !by.explosion   ? point_direction(0, 0, by.hs, by.vs)
                       : in_the_middle ? random(360)
                                       : point_direction(by.position(), position());
    const double aside = random_range(-22, 22), turn = choose(1, -1) * (by.dmg * 0.5 + random(2));
    push(polar(by.dmg * 0.5 + random(2), way + aside), turn);
    by.impact();
    by.death(*this);
}

// ---- Under water

void splash_about(const GameObject& body, int splashes, double size) {
    const Rect box = body.bbox();
    const Color water = generation().waterCol;
    while (splashes-- > 0) {
        const Vec2 at{random_range(box.left, box.right), random_range(box.top, box.bottom)};
        ef_splash(at, (0.5 + random(0.5)) * size, c_white, merge_colour(water, c_white, 0.6), 0.7);
    }
}

objDrown& sink(const GameObject& body, double frame) {
    auto& picture = instance_create<objDrown>(body.x, body.y);
    picture.sprite_index = body.sprite_index;
    picture.image_index = frame;
    picture.image_xscale = picture.image_yscale = body.image_xscale + 0.1;
    picture.image_angle = body.image_angle;
    picture.image_blend = body.image_blend;
    picture.image_alpha = body.image_alpha;
    return picture;
}
