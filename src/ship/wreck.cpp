#include "ship/wreck.h"

#include "economy/construction/repair_station.h"
#include "ship/ship.h"
#include "vehicles/outline.h"
#include "world/game_speed.h"
#include "world/placement.h"

void objShipWreck::create() {
    objWreckPar::create();
    canRepair = true;
    maxHp = 10;
}

void objShipWreck::step() {
    gs_step(*this);
    slide();
    chassiDir = image_angle;
    if (ge(hp, maxHp)) rebuild();
}

// As its owner's profile has it, on the ground, without mechs.
void objShipWreck::rebuild() {
    auto& ship = instance_create<objShip>(x, y);
    ship.player = player;
    ship.spawnInitMech = false;
    ship.face(image_angle);
    ship.stand_still();
    instance_destroy(*this);
}

// A free station takes it as soon as it is pushed there.
void objShipWreck::touch(objAllPar& other) {
    move_outside_ev(*this, other, 128, 8, 4, {.creatures = true});
    if (objRepairBot* pad = as<objRepairBot>(&other)) pad->take_in(*this);
    if (!other.typeCollision || other.typePar == TypePar::creature) return;
    chill = 100;
    spark_along_rim(*this);
    hsadd = vsadd = 0;
}

void objShipWreck::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::creature) return;
    push(Vec2{sign(by.hs), sign(by.vs)} * weightM, random_range(-8, 8) * weightM);
    return_speed(by);
}

// Away from wherever it was hit.
void objShipWreck::hurt(GameObject& by) {
    io = by;
    push(polar(by.dmg * 0.3 * weightM, point_direction(by.position(), position())),
         random_range(-4, 4) * weightM);
    by.impact();
    by.death(*this);
}
