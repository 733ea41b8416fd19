/*
 * Each step sets the leaf on its owner's hinge again, turned with the owner, and takes it through
 * one pass: shut, opens, open, shuts, gone. Once gone it fades out and destroys itself. hang_door
 * stores the hinge relative to the owner, and open_vehicle_door decides whether the leaf waits for
 * a person.
 */
#include "vehicles/car_door.h"

#include "effects/shake.h"
#include "sounds/vehicles.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/sfx.h"

void objCarDoor::create() {
    image_speed = 0;
    image_alpha = 0;
    depth = -99999;
    openSnd = snd::car_door_open;
    closeSnd = snd::car_door_close;
}

void objCarDoor::play(SoundId sound) const { sfx_play(x, y, sound, doorVol, 0.9 + random(0.2)); }

// Somebody still wants to get in here.
bool objCarDoor::is_needed() const {
    const objHuman* person = get(user);
    return person && get(person->boarding().enterVeh) == get(owner);
}

void objCarDoor::step() {
    const Instance* body = get(owner);
    if (!body) return instance_destroy(*this);
    const double gs = game_speed().gs;
    // stayDir was stored less the owner's angle: a hinge at 30 degrees from an owner at 90 is kept
    // as -60, and gives 40 once the owner has turned to 100.
    const Vec2 hinge = body->position() + polar(stayDis, stayDir + body->image_angle);
    x = hinge.x;
    y = hinge.y;
    image_angle = body->image_angle + angAdd;
    if (leaf == Leaf::gone) {
        image_alpha -= 0.1 * gs;
        if (le(image_alpha, 0)) instance_destroy(*this);
        return;
    }
    if (lt(image_alpha, 1)) image_alpha += 0.15 * gs;

    switch (leaf) {
        case Leaf::shut: {
            const objHuman* person = get(user);
            // Past this test a leaf that isn't automatic surely has a person, so the distance
            // below can be taken.
            if (!automatic && !is_needed()) {
                leaf = Leaf::gone;
            } else if (automatic || point_distance(person->position(), person->boarding().door) < 48) {
                leaf = Leaf::opens;
                play(openSnd);
            }
            break;
        }
        case Leaf::opens:
            // At gs 1 it goes 16, 32, 48, 64, 80, and stays at 80: the swing isn't cut back to 70.
            swingAng += 16 * gs;
            if (ge(swingAng, 70)) leaf = Leaf::open;
            break;
        case Leaf::open:
            openTmr.count(gs);
            // With a user it also waits until he is in, gone or bound elsewhere.
            if (!openTmr.running() && (automatic || !is_needed())) leaf = Leaf::shuts;
            break;
        case Leaf::shuts:
            swingAng -= 11 * gs;
            if (gt(swingAng, 0)) break;
            swingAng = 0;
            leaf = Leaf::gone;
            play(closeSnd);
            if (objVehiclePar* vehicle = as<objVehiclePar>(get(owner))) shake_obj(*vehicle, 3, 0.2);
            break;
        case Leaf::gone:
            break;
    }
}

objCarDoor& hang_door(Instance& owner, Vec2 hinge, SpriteId sprite, Color colour) {
    auto& leaf = instance_create<objCarDoor>(hinge.x, hinge.y);
    leaf.sprite_index = sprite;
    leaf.image_blend = colour;
    leaf.owner = owner;
    leaf.stayDis = point_distance(owner.position(), hinge);
    leaf.stayDir = point_direction(owner.position(), hinge) - owner.image_angle;
    return leaf;
}

void open_vehicle_door(GameObject& vehicle, const Door& door, objHuman* user) {
    if (!door.sprite) return;
    objCarDoor& leaf = hang_door(vehicle, door_place(vehicle, door).hinge, door.sprite, vehicle.image_blend);
    leaf.image_xscale = door.xscale;
    leaf.image_yscale = door.side;
    leaf.angAdd = door.angAdd;
    leaf.user = user;
    leaf.automatic = !user;
}
