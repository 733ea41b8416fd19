/*
 * Moves the door of a garage and repairs the vehicles behind it. Each step eases the door towards
 * open or shut, as openTime says, and then does one of two things: while repairObj is empty,
 * watch() looks for visitors, otherwise repair_on() works on the one inside. take_in() starts a
 * repair and hand_back() ends it. justRepaired keeps a finished vehicle from being taken in again
 * before it has left.
 */
#include "economy/garage_door.h"

#include <algorithm>

#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "people/human.h"
#include "people/wanted.h"
#include "sprites/effects.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"

void hang_garage_door(objBuild& garage) {
    const Vec2 front =
        garage.position() + polar(sprite_get_width(garage.sprite_index) * 0.3, garage.image_angle);
    auto& door = instance_create<objGarageDoor>(front.x, front.y);
    // More than looks: the door's angle tells inside from outside and which way a repaired vehicle
    // faces.
    door.image_angle = garage.image_angle;
    door.owner = garage;
    garage.attach(door);
}

void objGarageDoor::create() {
    objAllPar::create();
    image_speed = 0;
    image_xscale = 1.5;
    image_blend = make_colour_rgb(255, 230, 150);
    layerDisM = 0.02;
}

void objGarageDoor::step() {
    gs_step(*this);
    const int frames = sprite_get_number(sprite_index);
    const double goal = openTime.holds(gs) ? frames - 1 : 0;
    // A share of the way that is left, so the door starts fast and settles slowly.
    image_index += (goal - image_index) * eased(0.05, gs);
    // It blocks until a fifth of its frames is passed: with 10 frames, up to frame 2.
    typeCollision = typeBCollision = le(image_index, frames * 0.2);
    messageTmr.count(gs);
    objBuild* garage = get(owner);
    if (!garage) return;
    if (repairObj.empty())
        watch(*garage);
    else
        repair_on(*garage);
}

void objGarageDoor::watch(objBuild& garage) {
    const auto is_inside = [this](const GameObject& one) {  // behind the door, between the walls
        // Turns the offset into the door's own view, where x runs outwards. At an angle of 0,
        // somebody 40 px to the left has an x of -40 and is inside if he is within half the door's
        // height.
        const Vec2 own = rot_cord(one.x - x, one.y - y, -image_angle);
        return own.x < 0 && std::abs(own.y) < sprite_get_height(sprite_index) * 0.5;
    };
    for (const objHuman& person : collision_circle_list<objHuman>(x, y, 96))
        if (is_inside(person)) openTime = 20;  // nobody is locked in
    bool visited = false;
    for (objVehiclePar& car : collision_circle_list<objVehiclePar>(x, y, 96)) {
        if (car.player < 0 || !car.active || !height_check(car, garage)) continue;  // or it flies over
        visited = true;
        openTime = 20;
        // Only without the driver's own throttle, and a faster vehicle keeps its speed.
        if (justRepaired && is_inside(car) && car.vmove == 0) car.spd = std::max(car.spd, 2.0);  // rolls out
        // One in the doorway, within 24 px, or at a speed of 3 or more is passing through: it is
        // neither taken in nor counted as having left.
        const bool stands = point_distance(position(), car.position()) > 24 && lt(car.spd, 3);
        if (!stands) continue;
        if (!is_inside(car))
            justRepaired = false;
        else if (!justRepaired)
            take_in(car, garage);
    }
    // With no player's vehicle near, the next one may be repaired at once.
    justRepaired &= visited;
}

void objGarageDoor::take_in(objVehiclePar& car, objBuild& garage) {
    const bool burns = le(car.hp, car.burnHp());
    if (burns) refuse("GET OUT!!!", c_yellow, 0.1);
    if (car.kind->policeCar) refuse("No police..", c_blue, 0);
    if (burns || car.kind->policeCar) return;

    repairObj = car;
    repairTime = repairTimeDef;
    shake_obj(garage, 2, 0.02);
    greet("Welcome");
    // Noted on the way in and used on the way out, so police who turn up during the repair change
    // nothing.
    policenear = police_is_near(garage.position());
}

void objGarageDoor::refuse(std::string_view reason, Color bottom, double scaleShake) {
    // The same reason is held back until the timer has run out; another one is shown at once. msg
    // only points at the text, so reasons must outlive the call, as literals do.
    if (reason == msg && messageTmr.running()) return;
    msg = reason;
    messageTmr = messageTmrDef;
    show_text({.text = std::string(reason),
               .x = x,
               .y = y,
               .top = c_red,
               .bottom = bottom,
               .shake = 2,
               .scaleShake = scaleShake,
               .time = 50,
               .follow = *this});
}

void objGarageDoor::greet(std::string_view text) {
    show_text({.text = std::string(text),
               .x = x,
               .y = y,
               .top = image_blend,
               .time = 50,
               .follow = *this,
               .driftSpeedY = -0.05});
}

// Draws the vehicle to the middle and turns it to the door, which opens for the last moments.
void objGarageDoor::repair_on(objBuild& garage) {
    openTime = 0;
    objVehiclePar* car = get(repairObj);
    if (!car) {
        // The vehicle is gone. Without this the door would never go back to watching.
        repairObj = nullptr;
        return;
    }
    car->turnspd = car->spin = 0;
    car->dir = car->chassiDir = car->image_angle = image_angle;
    if (!repairTime.holds(gs)) return hand_back(*car, garage);
    car->spd = 0;
    car->x += (garage.x - car->x) * eased(0.2, gs);
    car->y += (garage.y - car->y) * eased(0.2, gs);
    // Opens for the last tenth, 15 of 150 steps; until then the line at the top keeps it shut.
    if (lt(repairTime.steps(), repairTimeDef * 0.1)) openTime = 5;
}

void objGarageDoor::hand_back(objVehiclePar& car, objBuild& garage) {
    greet("Repair Done");
    car.dress(*car.kind);
    car.spd = 2;
    car.x = garage.x;
    car.y = garage.y;
    repairObj = nullptr;
    // It still stands inside at a speed of 2, below the 3 that counts as passing, so watch() would
    // take it in again at the next step.
    justRepaired = true;

    if (policenear && get_wanted(&car) >= 0) greet("The police saw you come");
    // If nobody saw it go in, what is left of its wanted time is cut to one step at most; shorter
    // times stay as they are.
    for (WantedEntry& entry : wanted().wanted)
        if (!policenear && get(entry.offender) == &car) entry.timer = std::min(entry.timer.steps(), 1.0);
    shake_obj(garage, 3, 0.2);
    for (int i = 0; i < 6; ++i) {
        const Vec2 at = position() + random_way(0, 32);
        ef_fade(at, spr::fx_dust, car.image_blend,
                {.alpha = 0.5,
                 .angle = random(360),
                 .size = 1 + random(0.4),
                 .speed = {random_range(-0.1, 0.1), random_range(-0.1, 0.1)},
                 .spin = random_range(-3, 3),
                 .start = 20 + random(10),
                 .disSpd = 0.005 + random(0.002)});
    }
}
