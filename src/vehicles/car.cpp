#include "vehicles/car.h"

#include <algorithm>
#include <cmath>

#include "effects/drown.h"
#include "effects/text_boxes.h"
#include "quests/races.h"
#include "sounds/environment.h"
#include "sounds/vehicles.h"
#include "vehicles/mech.h"
#include "vehicles/wreck.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/sfx.h"
#include "world/shore.h"

void objCarParent::obey_controls() {
    tireTurn += (turnspd / kind->maxTurn * sign(spd) - tireTurn) * eased(0.2, gs);
    if (kind->vehType == VehType::tank) bottomInd += spd * gs;
    const bool backs_out = player >= 0 && vmove > 0;
    if (adrift && !backs_out) vmove = 0;
    accelerate();
    steer();
    leave_tracks();
    scatter_grass();
    squeal();
}

// ---- Water

void objCarParent::meet_ground() {
    cam.zoom = 0.7 + std::fabs(spd) * 0.03;  // it is seen from further away the faster it goes
    const bool was = onWater;
    onWater = is_on_water(*this);
    const bool reached = !adrift;
    adrift = onWater && !reaches_ground();
    if (!adrift) floats = 150;
    if (!adrift && !reached) end_text(warning);
    if (adrift && reached && player >= 0)
        warning = show_warning(*this, "It sinks: back out!", words_for(player));
    if (onWater && !stays_afloat()) return go_under();
    if (onWater == was) return;
    image_xscale = image_yscale = bodySize * (onWater ? 0.9 : 1);
    tireA = onWater ? 0.2 : 1;
    sfx_play(x, y, snd::water_splash, 1, 0.5, {250, 1000});
    splash_about(*this, 10);
}

// With its bow or its stern. Small ponds are nowhere so wide that it wouldn't: one wades through them.
bool objCarParent::reaches_ground() const {
    const Vec2 end = polar(sprite_width() * 0.45, image_angle);
    return !is_open_water(position() + end, 16) || !is_open_water(position() - end, 16);
}

// Else as long as it still moves forward, and with a player at the wheel a moment longer: he may turn back.
bool objCarParent::stays_afloat() {
    spd -= spd * eased(0.03, gs);
    if (lt(spd, 1)) return !adrift || (player >= 0 && floats.holds(gs));
    if (waterEf.due(gs, std::min(5.0, 15 - spd))) splash_about(*this, 1);
    return true;
}

void objCarParent::go_under() {
    sfx_play(x, y, snd::vehicle_sink, 1, 0.8 + random(0.5), {250, 1000});
    while (!human.empty()) vehicle_human_exit(*this, humans() - 1);
    splash_about(*this, 15);
    sink(*this, kind->chassiInd)
        .sprite.push_back(
            {bottomSpr, static_cast<double>(kind->bottomInd), 0, 0, 1, 1, 0, 0x808080, image_alpha});
    instance_destroy(*this);
}

// ---- Touches

// While it overlaps something: it is pushed out of it, and both hear of it. Before a race begins, who is led
// to his place passes through others.
void objCarParent::touch(objAllPar& other) {
    if (is_led_to_start(*this) || !height_check(*this, other) || one_target(*this, other)) return;
    if (other.typeCollision) {
        const bool moved = move_outside_ev(*this, other, 128, 8, 4, {.creatures = true});
        if (moved && !crashHurtTmr.running() && !dashing_mech(other)) {  // its blow is still to come
            spin += choose(spd, -spd) * 0.1 * weightM;
            crashHurtTmr = 5;
        }
    }
    other.contact(*this);
    objVehiclePar* vehicle = as<objVehiclePar>(&other);
    if (!vehicle) return;
    const bool drivers = active && !human.empty() && !vehicle->human.empty() && (ai || vehicle->ai);
    if (drivers && !has_complained() && (gt(other.spd, 6) || gt(spd, 6))) complain();
    contact(other);
}
