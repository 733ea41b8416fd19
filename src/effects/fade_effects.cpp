#include "effects/fade_effects.h"

#include <algorithm>
#include <cmath>

#include "effects/particle_emitter.h"
#include "effects/tweens.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/maths.h"
#include "sprites/effects.h"
#include "world/game_speed.h"
#include "world/shore.h"

namespace {

template <class Effect>
void drift(Effect& self, double& at_x, double& at_y, double gs) {
    at_x += self.hs * gs;
    at_y += self.vs * gs;
    self.hs += (self.hs * self.hsm - self.hs) * gs;
    self.vs += (self.vs * self.vsm - self.vs) * gs;
    self.spin += (self.spin * self.spinM - self.spin) * gs;
    self.image_angle += self.spin * gs;
    self.image_xscale += self.xsadd * gs;
    self.image_yscale += self.ysadd * gs;
}

bool out_of_view(const Instance& self) { return !world_view().rect().grown(64).contains(self.position()); }

}  // namespace

void objFadeEf::step() {
    const double gs = game_speed().gs;
    bool over = out_of_view(*this);
    if (!fadesIn) {
        over |= !hold_and_fade(gs);
    } else if (lt(image_alpha, alphaG)) {
        image_alpha += disSpd * gs;
    } else {
        fadesIn = false;
    }
    drift(x, y, gs);
    ind += indspd * gs;
    image_index = ind;
    over |= indEndDest && ge(ind, sprite_get_number(sprite_index));
    if (over) instance_destroy(*this);
}

bool objFadeEf::hold_and_fade(double gs) { return ::hold_and_fade(*this, start, disSpd, gs); }
void objFadeEf::drift(double& at_x, double& at_y, double gs) { ::drift(*this, at_x, at_y, gs); }

void objFadeEfFloor::create() {
    objFadeEf::create();
    drawX = x;
    drawY = y;
}
void objFadeEfFloor::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(drawX, drawY, gs);
}

void objFadeEfText::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(x, y, gs);
}

// Nothing stops at it, and shots pass.
void objFadeEfPhys::create() {
    objAllPar::create();
    typeCollision = typeBCollision = false;
    typePar = TypePar::physef;
    team = Team::civil;
    image_speed = 0;
}
void objFadeEfPhys::step() {
    const double speed = game_speed().gs;
    if (out_of_view(*this) || !hold_and_fade(*this, start, disSpd, speed)) instance_destroy(*this);
    drift(*this, x, y, speed);
    image_index += indspd * speed;
}
void objFadeEfPhys::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::physef) return;
    hs -= by.hs * 0.5;
    vs -= by.vs * 0.5;
}
void objFadeEfPhys::hurt(GameObject& by) {
    const Vec2 push = polar(std::min(16.0, by.dmg * 3), point_direction(by.position(), position()));
    hs += push.x;
    vs += push.y;
    objAllPar::hurt(by);
    spin = -(spin + choose(11, -11));
}

void ef_scrap(Vec2 from, int pieces) {
    if (is_open_water(from, 16)) return;
    while (pieces-- > 0) {
        auto& piece = instance_create<objFadeEfPhys>(from.x, from.y);
        piece.sprite_index = spr::fx_scrap;
        piece.image_index = choose(0, 1, 2);
        piece.image_angle = random(360);
        piece.image_blend = 0x404040;
        piece.image_xscale = 0.6 + random(0.6);
        piece.image_yscale = 0.6 + random(0.6);
        const Vec2 way = random_way(4, 9);
        piece.hs = way.x;
        piece.vs = way.y;
        piece.start = 400 + random(200);
        piece.disSpd = 0.02;
        piece.spin = random_range(-80, 80);
        piece.spinM = 0.9 + random(0.02);
        piece.hsm = piece.vsm = 0.8;
        part_emit(particle_systems().psMid, particle_types().ptSmoke,
                  {.x = from.x,
                   .y = from.y,
                   .halfWidth = 4,
                   .halfHeight = 4,
                   .amount = 0.3,
                   .timer = 70,
                   .owner = piece});
    }
}

void dress_effect(objFadeEf& effect, SpriteId sprite, Color colour, const FadeLooks& looks) {
    effect.sprite_index = sprite;
    effect.image_index = effect.ind = looks.frame;
    effect.indspd = looks.indspd;
    effect.indEndDest = looks.indEndDest;
    effect.image_blend = colour;
    effect.fadesIn = looks.fadesInTo >= 0;
    effect.image_alpha = effect.fadesIn ? 0 : looks.alpha;
    effect.alphaG = looks.fadesInTo;
    effect.image_angle = looks.angle;
    effect.image_xscale = looks.size.x;
    effect.image_yscale = looks.size.y;
    effect.xsadd = looks.growth.x;
    effect.ysadd = looks.growth.y;
    effect.hs = looks.speed.x;
    effect.vs = looks.speed.y;
    effect.hsm = looks.speedM.x;
    effect.vsm = looks.speedM.y;
    effect.spin = looks.spin;
    effect.spinM = looks.spinM;
    effect.start = looks.start;
    effect.disSpd = looks.disSpd;
}

void ef_taken(Vec2 at, Color colour, double alpha) {
    ef_fade(at, spr::fx_flash, colour,
            {.alpha = alpha, .angle = random(360), .size = 1.6, .growth = -0.06, .start = 2});
}

void ef_blown_dust(Vec2 from, Vec2 way, double size, double alpha) {
    ef_fade<objFadeEfGround>(from, spr::fx_dust, make_colour_rgb(214, 204, 184),
                             {.alpha = alpha,
                              .angle = look_random().real(360),
                              .size = size,
                              .growth = 0.02,
                              .speed = way,
                              .speedM = 0.92,
                              .disSpd = alpha / 33});
}

void ef_wake(Vec2 stern, double dir, double way, double width, double alpha, Color water) {
    const double length = std::max(way, 48.0) * 1.5;
    alpha *= std::sqrt(way / length);
    ef_fade<objFadeEfWater>(stern, spr::fx_wake, merge_colour(water, c_white, 0.7),
                            {.frame = static_cast<double>(look_random().whole(2)),
                             .alpha = alpha,
                             .angle = dir,
                             .size = {length / 62, width},
                             .growth = {0, std::min(0.035, 0.05 * width)},
                             .disSpd = alpha / 50});
}

namespace {
bool is_beside_boat(Vec2 at, double reach) {
    for (const objAllPar& one : collision_circle_list<objAllPar>(at.x, at.y, reach))
        if (one.typeObj == TypeObj::vehicle) return true;
    return false;
}
}  // namespace

void ef_splash(Vec2 at, double size, Color inner, Color outer, double alpha) {
    if (is_open_water(at, 40 * size) && !is_beside_boat(at, 40 * size))
        ef_wsplash(at, size, inner, outer, alpha);
    else
        ef_wsplash<objFadeEfWater>(at, size, inner, outer, alpha);
}

void dress_splash(objFadeEf& splash, double size, Color colour, double alpha, double indspd, Vec2 way) {
    dress_effect(splash, spr::fx_water_splash, colour,
                 {.alpha = alpha,
                  .angle = random(360),
                  .size = size,
                  .speed = way,
                  .speedM = 0.95,
                  .start = 999,
                  .disSpd = 0,
                  .indspd = indspd,
                  .indEndDest = true});
}
