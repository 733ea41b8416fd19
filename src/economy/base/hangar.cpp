#include "economy/base/hangar.h"

#include "economy/base/pieces.h"
#include "economy/event_trigger.h"
#include "effects/wipes.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "ship/flight.h"
#include "ship/ship.h"
#include "sprites/economy.h"
#include "vehicles/mech.h"
#include "world/game_speed.h"
#include "world/rooms.h"

namespace {

// Only to be looked at: nobody gets in.
objShip& put_ship_on_show(Vec2 at, int facing, int player) {
    auto& ship = instance_create<objShip>(at.x, at.y);
    ship.face(facing);
    ship.player = static_cast<signed char>(player);
    ship.maxHumans = ship.maxMechs = 0;
    ship.mask_index = spr::base_ship_foot;  // people go round its wings, too
    return ship;
}

objEventTrigger& put_trigger(Vec2 at, Opens kind) {
    auto& trigger = instance_create<objEventTrigger>(at.x, at.y);
    trigger.trigger = kind;
    trigger.image_xscale = trigger.image_yscale = 1.5;
    trigger.circM = 0.8;
    return trigger;
}

// A crane: two pairs of rails, one across to the ship, and the posts below.
void put_crane(Vec2 middle, int facing, int player) {
    const auto rail = [&](double ahead, double right, double angle, double length = 1) {
        const Vec2 at = middle + polar(ahead, facing) + polar(right, facing + 270);
        auto& piece = instance_create<objBaseRail>(at.x, at.y);
        piece.image_angle = wrap_angle(angle);
        piece.image_xscale = length;
        piece.player = player;
        piece.indspd = 0.5;
    };
    constexpr double up_to_the_wall = 0.6;
    for (const double ahead : {64, -64}) {
        rail(ahead, -48, facing + 90, up_to_the_wall);
        rail(ahead, 70, facing + 90);
    }
    rail(0, 130, facing);
    for (const double ahead : {-64, 64}) {
        const Vec2 at = middle + polar(ahead, facing);
        auto& post = instance_create<objBaseWall>(at.x, at.y);
        post.sprite_index = spr::base_post;
        post.image_xscale = post.image_yscale = 0.2;
        post.image_blend = make_colour_rgb(120, 128, 146);
        post.layerDisM = 0.01;
    }
}

constexpr double at_rest = 0.75, lowered = 0.5, launched = 1.5;  // sizes of the lift

}  // namespace

void set_up_bay(Vec2 middle, int facing, int player) {
    const Vec2 right = polar(1, facing + 270);
    put_crane(middle - right * 256, facing, player);

    auto& lift = instance_create<objBaseHatchPlat>(middle.x, middle.y);
    lift.player = static_cast<signed char>(player);
    lift.ship = put_ship_on_show(middle, facing, player);
    put_trigger(middle + right * 128, Opens::modShip);

    const Vec2 stand = middle + right * 256;
    objMech& mech = park_mech(mech_load(player), stand, facing);
    mech.maxHumans = 0;  // only to be looked at, like the ship
    put_trigger(stand - polar(60, facing), Opens::modMech).image_alpha = 0;  // it would invite to nothing
}

void objBaseHatchHole::create() {
    image_xscale = image_yscale = 96;
    image_blend = c_black;
}

void objBaseHatchLid::create() {
    objAllPar::create();
    image_speed = 0;
    image_index = sprite_get_number(sprite_index) - 1;
    image_xscale = image_yscale = at_rest;
    image_blend = c_orange;
    typeCollision = typeBCollision = false;
}

void objBaseHatchPlat::create() {
    objAllPar::create();
    gs_init(*this);
    image_speed = 0;
    instance_create<objBaseHatchHole>(x, y);
    image_blend = make_colour_rgb(128, 128, 128);
    image_xscale = image_yscale = at_rest;
    myLid = instance_create<objBaseHatchLid>(x, y);
    typeCollision = typeBCollision = false;
}

void objBaseHatchPlat::key_press(int key) {
    if (action != Action::none) return;
    if (key == 'T') action = Action::hide;
    if (key == 'Y') action = Action::launch;
}

void objBaseHatchPlat::renew_ship() {
    if ((action == Action::none || action == Action::show) && !chill.running()) action = Action::hide;
}

void objBaseHatchPlat::step() {
    gs_step(*this);
    if (chill.holds(gs)) return;
    GameObject* up = get(ship);
    if (up) up->image_xscale = up->image_yscale = image_xscale * 1.125 + 0.3125;
    switch (action) {
        case Action::none:
            return;
        case Action::hide:
            hide(up);
            break;
        case Action::show:
            show(up);
            break;
        case Action::launch:
            launch();
            break;
    }
    image_yscale = image_xscale;
}

// Down, then the lid closes over it.
void objBaseHatchPlat::hide(GameObject* up) {
    if (up) lower_ship(*up, true);
    if (gt(image_xscale, lowered)) {
        image_xscale -= 0.015 * gs;
        return;
    }
    objBaseHatchLid* lid = get(myLid);
    if (!lid) return;
    if (gt(lid->image_index, 0)) {
        lid->image_index = std::max(0.0, lid->image_index - gs);
        return;
    }
    if (up) up->set_alarm(0, 1);  // it dresses as its owner wants
    action = Action::show;
    chill = 15;
}

void objBaseHatchPlat::show(GameObject* up) {
    objBaseHatchLid* lid = get(myLid);
    if (!lid) return;
    const double open = sprite_get_number(lid->sprite_index) - 1;
    if (lt(lid->image_index, open)) {
        lid->image_index = std::min(open, lid->image_index + gs);
    } else if (lt(image_xscale, at_rest)) {
        image_xscale += 0.015 * gs;
    } else {
        action = Action::none;
        if (up) lower_ship(*up, false);
    }
}

// It swells until the picture is black, and a new game begins.
void objBaseHatchPlat::launch() {
    if (lt(image_xscale, launched)) {
        image_xscale += 0.01 * gs;
        if (objBaseHatchLid* lid = get(myLid)) lid->image_xscale = lid->image_yscale += 0.01 * gs;
    }
    fade_to(rooms.game, {.speed = 0.01});
}
