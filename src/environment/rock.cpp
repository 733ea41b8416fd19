#include "environment/rock.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "environment/breaking.h"
#include "players/drops.h"
#include "players/profiles.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "world/sfx.h"

namespace {

void dust(const GameObject& rock, Vec2 at, double size, double start) {
    ef_fade(at, spr::fx_dust, rock.image_blend,
            {.alpha = 0.6,
             .angle = random(360),
             .size = size,
             .growth = 0.01,
             .spin = random_range(-1, 1),
             .start = start,
             .disSpd = 0.02 + random(0.02)});
}

void credit(const GameObject& by) {
    if (by.player >= 0) stat_add(Stat::rocksSmashed, 1, by.player);
}

}  // namespace

// ---- Small ones

// The first half of its frames are whole, the second half the same ones cracked.
void objRock::create() {
    objAllPar::create();
    typeObj = TypeObj::rock;
    typeJumpOver = true;
    windShake = 1;
    hp = maxHp = 15;
    layerDisM = 0.15;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index) / 2.0);
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = merge_colour(make_colour_rgb(192, 192, 192), c_orange, random(0.3));
}

void objRock::crack() {
    const int whole = sprite_get_number(sprite_index) / 2;
    if (image_index < whole) image_index += whole;
}

void objRock::contact(GameObject& by) {
    io = by;
    if (gt(by.speed(), 2)) shake_obj(*this, 3, 0.2);
    if (!crushes(by)) return;
    drives_on(by);
    hp = 0;
    death(by);
}

void objRock::hurt(GameObject& by) {
    hp -= by.dmg;
    if (lt(hp, maxHp / 2)) crack();
    sfx_play(x, y, snd::rock_hit, 1, 0.8 + random(0.5), {200, 1000});
    shake_obj(*this, 4, 0.4);
    death(by);
    by.impact();
    by.death(*this);
}

void objRock::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    credit(by);
    const int stones = choose(2, 3);
    const double first = random(360);
    for (int i = 0; i < stones; ++i)
        drop<Resource::itmStone>(position() + polar(32, first + i * 360.0 / stones)).image_blend =
            image_blend;
    sfx_play(x, y, snd::rock_break, 1, 0.8 + random(0.5), {250, 1000});
    const Vec2 cloud = random_near(position(), 8);
    dust(*this, cloud, 0.4 + random(0.3), 10);
    throw_chips(*this, 4 + irandom(2), 0, 16);
    add_decal({sprite_index, image_index, x, y, image_xscale * 0.9, image_yscale * 0.9, image_angle,
               merge_colour(image_blend, c_black, 0.7), image_alpha * 0.8});
    instance_destroy(*this);
}

// ---- Big ones

void objRockBig::create() {
    objAllPar::create();
    typeObj = TypeObj::rock;
    windShake = 1;
    hp = 50;
    zheight = 12;
    layerDisM = 0.2;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index));
    image_angle = random(360);
    image_xscale = image_yscale = 0.8 + random(0.2);
    image_blend = make_colour_rgb(192, 192, 192);
}

void objRockBig::contact(GameObject& by) {
    io = by;
    if (gt(by.speed(), 2)) shake_obj(*this, 2, 0.2);
}

void objRockBig::hurt(GameObject& by) {
    hp -= by.dmg;
    sfx_play(x, y, snd::rock_hit, 1, 0.8 + random(0.5), {200, 1000});
    shake_obj(*this, 5, 1);
    death(by);
    by.impact();
    by.death(*this);
}

void objRockBig::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || dest) return;
    credit(by);
    sfx_play(x, y, snd::rock_break, 1, 0.8 + random(0.4), {250, 1000});
    dest = true;
    set_alarm(0, 2);
}

void objRockBig::on_alarm(int) {
    const Rect box = bbox();
    for (int i = 0; i < 4; ++i) {
        const Vec2 at{random_range(box.left, box.right), random_range(box.top, box.bottom)};
        dust(*this, at, 0.9 + random(0.2), 20);
    }
    throw_chips(*this, 5 + irandom(1), 96, 96);

    constexpr int pieces = 4;
    const double first = random(360);
    for (int i = 0; i < pieces; ++i) {
        const Vec2 at = position() + polar(50, first + i * 360.0 / pieces);
        auto& rock = instance_create<objRock>(at.x, at.y);
        rock.crack();
        ef_fade(at, rock.sprite_index, rock.image_blend,
                {.frame = rock.image_index,
                 .alpha = 0.9,
                 .angle = rock.image_angle,
                 .size = rock.image_xscale + 0.3,
                 .growth = -0.05,
                 .start = 1});
    }
    instance_destroy(*this);
}
