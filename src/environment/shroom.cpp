#include "environment/shroom.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "people/human.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "world/sfx.h"

namespace {

// Torn bits fly outward. Those on the ground lie there for a while.
template <class Effect>
void throw_bits(const objShroom& shroom, int count, double speed) {
    constexpr bool lies = std::same_as<Effect, objFadeEfGround>;
    const Rect cap = shroom.bbox();
    while (count-- > 0) {
        const Vec2 from{random_range(cap.left, cap.right), random_range(cap.top, cap.bottom)};
        const double way = point_direction(shroom.position(), from) + random_range(-22, 22);
        const Vec2 flight = polar(speed + random(speed * 2), way);
        auto& bit = instance_create<Effect>(from.x, from.y);
        bit.sprite_index = spr::shroom_chip;
        bit.ind = bit.image_index = random(sprite_get_number(spr::shroom_chip));
        bit.image_blend = merge_colour(shroom.image_blend, c_black, 0.1 + random(0.3));
        bit.image_xscale = bit.image_yscale = 0.6 + random(1);
        bit.image_angle = random(360);
        bit.spin = random(20);
        bit.spinM = 0.8 + random(0.15);
        bit.hs = flight.x;
        bit.vs = flight.y;
        if (lies) {
            bit.hsm = 0.6 + random(0.25);
            bit.vsm = 0.6 + random(0.25);
        }
        bit.start = lies ? 50 + random(100) : 2 + random(5);
        bit.disSpd = lies ? 0.05 : 0.1;
    }
}

}  // namespace

void objShroom::create() {
    Breakable::create();
    typePar = TypePar::none;
    typeCollision = false;
    typeJumpOver = true;
    windShake = 1;
    layerDisM = 0.13;
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_index = random(sprite_get_number(sprite_index));
    set_alarm(0, 1);
}

void objShroom::on_alarm(int) {
    layerDisM = 0.15 * image_xscale;
    hp = 1 + 3 * image_xscale;
}

void objShroom::contact(GameObject& by) {
    io = by;
    if (by.typePar != TypePar::creature) {
        if (le(by.spd, 0.5)) return;
        hp = 0;
        death(by);
    } else if (const objHuman* person = as<objHuman>(&by); !person || !person->leaps()) {
        const Vec2 push = polar(2 * by.gs, point_direction(position(), by.position()));
        by.hsadd += push.x;
        by.vsadd += push.y;
    }
}

// Every second shot flies on.
void objShroom::hurt(GameObject& by) {
    hp -= by.dmg;
    shake_obj(*this, 2, 0.1);
    throw_bits<objFadeEfGround>(*this, 1, 1);
    if (choose(false, true)) {
        by.impact();
        by.death(*this);
    }
    death(by);
}

void objShroom::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    throw_bits<objFadeEfGround>(*this, 2 + irandom(1), 2);
    throw_bits<objFadeEfHigh>(*this, 2 + irandom(1), 2);
    const bool stain = choose(false, true);
    add_decal({stain ? spr::fx_splat : spr::shroom_chip, static_cast<double>(irandom(2)), x, y, 1, 1,
               random(360), stain ? make_colour_rgb(150, 150, 130) : c_white, 1});
    sfx_play(x, y, choose(snd::shroom_burst_1, snd::shroom_burst_2), 1, 0.8 + random(0.4));
    instance_destroy(*this);
}
