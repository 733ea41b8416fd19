#include "environment/crate.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "players/drops.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "world/sfx.h"

void objCrate::create() {
    Breakable::create();
    typeJumpOver = true;
    hp = 6;
    image_blend = make_colour_rgb(128, 128, 128);
    set_alarm(0, 1);
}

void objCrate::on_alarm(int) {
    if (typ == CrateKind::metal || sprite_index == spr::crate_metal) {  // or it comes from a saved level
        sprite_index = spr::crate_metal;
        hp = 16;
    } else {
        image_blend = make_colour_rgb(186, 140, 99);
        hp = 6;
    }
}

void objCrate::contact(GameObject& by) {
    io = by;
    const double speed = impact_speed(by);
    if (by.typeObj != TypeObj::vehicle || le(speed, 3)) return;
    hp -= speed * 2;
    shake_obj(*this, 8, 0.5);
    death(by);
}

void objCrate::hurt(GameObject& by) {
    hp -= by.dmg;
    if (lt(hp, 3)) image_index = sprite_get_number(sprite_index) - 1;
    shake_obj(*this, 8, 0.5);
    sfx_play(x, y, snd::crate_hit, 1, 0.8 + random(0.5), {250, 1000});
    death(by);
    by.impact();
    by.death(*this);
}

void objCrate::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    const double reach = sprite_width() * 0.6;
    for (int i = 2 + irandom(2); i > 0; --i) {
        const Vec2 at{x + random_range(-reach, reach), y + random_range(-reach, reach)};
        ef_fade<objFadeEfGround>(at, spr::fx_splinter, image_blend,
                                 {.frame = random(sprite_get_number(spr::fx_splinter)),
                                  .angle = random(360),
                                  .size = 0.5 + random(0.5),
                                  .speed = {random_range(-4, 4), random_range(-4, 4)},
                                  .speedM = 0.9,
                                  .spin = random_range(-35, 35),
                                  .spinM = 0.95,
                                  .start = 10 + random(30),
                                  .disSpd = 0.03 + random(0.03)});
    }
    add_decal({sprite_index, sprite_get_number(sprite_index) - 1.0, x, y, image_xscale * 0.9,
               image_yscale * 0.9, image_angle + random_range(-8, 8), merge_colour(image_blend, c_black, 0.3),
               1});
    sfx_play(x, y, snd::crate_break, 1, 0.8 + random(0.5), {250, 1000});
    const int tools = choose(1, 2, 3);
    const double first = random(360);
    for (int i = 0; i < tools; ++i)
        drop<Resource::itmTools>(position() + polar(16, first + i * 360.0 / tools));
    instance_destroy(*this);
}
