/*
 * Registers the vehicle types with the engine, one add_type call each: the parents, the name and,
 * where needed, a sprite and handlers for touching others. A type comes after those of its parents
 * that are registered here, so objVehiclePar leads and objCarParent stands above the cars. Cars,
 * boats and helicopters name no sprite, because objVehiclePar::dress sets body and mask from the
 * kind.
 */
#include "sprites/combat.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"
#include "vehicles/boat.h"
#include "vehicles/car.h"
#include "vehicles/car_door.h"
#include "vehicles/guns.h"
#include "vehicles/heli.h"
#include "vehicles/lanes.h"
#include "vehicles/mech.h"
#include "vehicles/mech_eject.h"
#include "vehicles/mech_hook.h"
#include "vehicles/motorbike.h"
#include "vehicles/spare/car_parked.h"
#include "vehicles/wreck.h"

void register_vehicles_types() {
    add_type<objVehiclePar, objAllPar, objVisPreyPar>("objVehiclePar");
    add_type<objCarParent, objVehiclePar>("objCarParent", {.collide = {on<objAllPar, &objCarParent::touch>}});
    add_type<objCarPlain, objCarParent>("objCarPlain");
    add_type<objCarParked, objCarParent>("objCarParked");
    add_type<objPopoPar, objCarParent>("objPopoPar");
    add_type<objCarPopo, objPopoPar>("objCarPopo");
    add_type<objCarEnforcer, objPopoPar>("objCarEnforcer");
    add_type<objCarMili, objPopoPar>("objCarMili");
    add_type<objCarPanzer, objPopoPar>("objCarPanzer");
    add_type<objCarAmbu, objCarParent>("objCarAmbu");
    add_type<objTankCannon, objBulletPar>("objTankCannon", {.sprite = spr::bullet_ball});
    add_type<objMoto, objCarParent>("objMoto");
    add_type<objCraftPar, objVehiclePar>("objCraftPar");
    add_type<objBoat, objCraftPar>("objBoat", {.collide = {on<objAllPar, &objBoat::touch>}});
    add_type<objHeli, objCraftPar>("objHeli", {.collide = {on<objAllPar, &objHeli::touch>}});
    // Wrecks descend from objAllPar, not objVehiclePar, so a search for vehicles, such as the one
    // in aim_gun, passes them by.
    add_type<objWreckPar, objAllPar>("objWreckPar");
    add_type<objCarWreck, objWreckPar>("objCarWreck", {.collide = {on<objAllPar, &objCarWreck::touch>}});
    add_type<objRouteBlocker, Instance>("objRouteBlocker", {.sprite = spr::mask_road_block});
    add_type<objCarDoor, Instance>("objCarDoor");
    // Shares objVisPreyPar with the vehicles without being one of them. Things under objInterPar
    // get a handler of their own.
    add_type<objMech, objAllPar, objVisPreyPar>(
        "objMech",
        {.sprite = spr::mech_torso,
         .collide = {on<objAllPar, &objMech::touch>, on<objInterPar, &objMech::touch_interactive>}});
    add_type<objMechHook, Instance>(
        "objMechHook", {.sprite = spr::mech_hook, .collide = {on<objAllPar, &objMechHook::touch>}});
    add_type<objMechEject, objAllPar>("objMechEject");
}
