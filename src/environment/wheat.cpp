/*
 * Builds a patch of wheat as a stack of slices and lets bodies disturb it. Creation sets its looks
 * and an alarm, and the slices come only when that fires. Contact makes it lean and slows whoever
 * touches it, while a blast swaps it for two marks on the ground.
 */
#include "environment/wheat.h"

#include "effects/decals.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "environment/breaking.h"
#include "environment/plants.h"
#include "sprites/environment.h"

void objWheat::create() {
    objAllPar::create();
    typeObj = TypeObj::bush;
    typePar = TypePar::bush;
    typeCollision = false;
    windShake = 1;
    shakesWhole = true;
    layersDef = 3;
    layerDisM = 0.02;
    image_speed = 0;
    image_angle = choose(0, 180);
    image_blend = make_colour_rgb(100, 50, 0);
    image_blendTop = make_colour_rgb(245, 222, 130);
    set_alarm(0, 1);
}

void objWheat::on_alarm(int) {
    if (!slices.empty()) return;
    stack_slices();
    for (Slice& slice : slices) {
        // `irandom` can return its upper bound, hence the minus one: 4 frames give 0 to 3.
        slice.ind = irandom(sprite_get_number(sprite_index) - 1.0);
        slice.ang = choose(0, 180);
    }
}

// All patches alike, or gaps would open between them.
Vec2 objWheat::sway() const { return polar(3 * look().sinn[2], 200); }

void objWheat::contact(GameObject& by) {
    io = by;
    shake = random_range(-0.6, 0.6) * impact_speed(by);
    if (by.typePar == TypePar::creature)
        push_through(*this, by);
    else
        by.moveM = 0.6;  // a vehicle is no lower than it
}

// Shots fly on.
void objWheat::hurt(GameObject& by) {
    io = by;
    // The first hit shakes it, then the fifth, the ninth and so on.
    if (hits++ % 4 == 0) shake_obj(*this, 3, 0.2);
    if (!by.explosion) return;
    add_decal({spr::decal_field, 0, x, y, image_xscale, image_yscale, image_angle,
               make_colour_rgb(128, 128, 128), 0.95});
    add_decal({sprite_index, random(sprite_get_number(sprite_index)), x, y, image_xscale, image_yscale,
               image_angle, c_black, 0.3});
    instance_destroy(*this);
}
