#include "economy/car_key.h"

#include "effects/fade_effects.h"
#include "people/human.h"
#include "players/action_probe.h"
#include "sounds/economy.h"
#include "sprites/effects.h"
#include "vehicles/vehicle.h"

void objItemCarKey::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (!person || person->by_ai() || !person->place_meeting(person->x, person->y, *this)) return;
    objVehiclePar* vehicle = as<objVehiclePar>(get_alive(car));
    if (!vehicle) return instance_destroy(*this);  // of a vehicle that is gone for good
    if (!probe.claim(Turn::things, "Take key")) return;
    if (GameObject* other = get_alive(person->carKey)) drop_car_key(position(), *other);
    person->carKey = car;
    vehicle->carOwner = person;

    // A beam shows the way to it. Dark cars have one, too.
    ef_fade(position(), spr::px_line, merge_colour(vehicle->image_blend, c_white, 0.5),
            {.angle = point_direction(position(), vehicle->position()),
             .size = {point_distance(position(), vehicle->position()), 3},
             .start = 10});
    be_taken({.text = "Car Keys", .sound = snd::key_pickup});
}

void drop_car_key(Vec2 at, GameObject& car) { instance_create<objItemCarKey>(at.x, at.y).car = car; }
