#include "economy/base/hangar.h"
#include "economy/base/home_base.h"
#include "economy/base/pieces.h"
#include "economy/base/side_panel.h"
#include "economy/car_key.h"
#include "economy/cash_reward.h"
#include "economy/construction/builder.h"
#include "economy/construction/delivery.h"
#include "economy/construction/placement.h"
#include "economy/construction/repair_station.h"
#include "economy/construction/structures.h"
#include "economy/dig_spot.h"
#include "economy/event_trigger.h"
#include "economy/garage_door.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"
#include "economy/item_pickup.h"
#include "economy/menus/time_skip.h"
#include "economy/spare/showcase.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"

static void register_home_base() {
    add_type<objMenuPar, Instance>("objMenuPar", {.sleeps = false});
    add_type<objMEmbark, objMenuPar>("objMEmbark");
    add_type<objBase, Instance>("objBase", {.sleeps = false});
    add_type<objDroid, Instance>("objDroid", {.sprite = spr::base_droid});
    add_type<objBaseWall, objAllPar, objObstaclePar>("objBaseWall", {.sprite = spr::base_wall});
    add_type<objBaseRock, objAllPar, objObstaclePar>("objBaseRock", {.sprite = spr::px_block});
    add_type<objBaseDoor, objAllPar>("objBaseDoor", {.sprite = spr::base_door_leaf});
    add_type<objBaseDecor, objAllPar>("objBaseDecor");
    add_type<objBaseLamp, objLightPar>("objBaseLamp", {.sprite = spr::light_soft});
    add_type<objBaseRail, objPlxOver>("objBaseRail", {.sprite = spr::base_rail});
    add_type<objBaseHatchHole, Instance>("objBaseHatchHole", {.sprite = spr::px_block});
    add_type<objBaseHatchPlat, objAllPar>("objBaseHatchPlat", {.sprite = spr::base_hatch_platform});
    add_type<objBaseHatchLid, objAllPar>("objBaseHatchLid", {.sprite = spr::base_hatch_lid});
    add_type<objShowcaseVeh, Instance>("objShowcaseVeh");
    add_type<objShowcaseWep, Instance>("objShowcaseWep");
}

void register_economy_types() {
    register_home_base();
    add_type<objFadeTimeOfDay, Instance>("objFadeTimeOfDay", {.sleeps = false});
    add_type<objEventTrigger, GameObject, objInterPar>("objEventTrigger", {.sprite = spr::mask_circle});

    add_type<objItemItem, objItemPar>("objItemItem");
    add_type<objItemCarKey, objItemPar>("objItemCarKey", {.sprite = spr::item_car_key});
    add_type<objHiddenPack, objItemPar>(
        "objHiddenPack", {.sprite = spr::hidden_package, .collide = {on<objAllPar, &objHiddenPack::touch>}});

    add_type<objDigSpot, objAllPar>("objDigSpot", {.sprite = spr::dig_mound});
    add_type<objItemBox, objAllPar>("objItemBox", {.sprite = spr::box_item});
    add_type<objEjectItem, GameObject>("objEjectItem");
    add_type<objEjectCash, GameObject>("objEjectCash", {.sprite = spr::item_cash});
    add_type<objSprayCash, GameObject>("objSprayCash");

    add_type<objConPar, Instance>("objConPar");
    add_type<objConBuild, objConPar>("objConBuild");
    add_type<objConAim, objConPar>("objConAim");
    add_type<objConstructCost, Instance>("objConstructCost");
    add_type<objOrderShipment, Instance>("objOrderShipment",
                                         {.sprite = spr::delivery_balloon, .sleeps = false});
    add_type<objOrderAirStrike, Instance>("objOrderAirStrike",
                                          {.sprite = spr::airstrike_bomb, .sleeps = false});
    add_type<objBuildTempMask, objAllPar>("objBuildTempMask");
    add_type<objConStartBuild, Instance>("objConStartBuild", {.sprite = spr::con_helper, .sleeps = false});
    add_type<objOrdered, objBuild>("objOrdered");
    add_type<objConHouse, objOrdered>("objConHouse", {.sprite = spr::build_house_1});
    add_type<objConGarage, objOrdered>("objConGarage", {.sprite = spr::build_garage});
    add_type<objConRockWall, objOrdered>("objConRockWall", {.sprite = spr::con_rockwall_1});
    add_type<objConPylon, objOrdered>("objConPylon", {.sprite = spr::con_pylon});
    add_type<objConPorter, objOrdered>("objConPorter", {.sprite = spr::con_porter});
    add_type<objPorterFloor, objAllPar>("objPorterFloor", {.sprite = spr::porter_floor});
    add_type<objGarageDoor, objAllPar>("objGarageDoor", {.sprite = spr::garage_door});
    add_type<objRepairBot, objAllPar>("objRepairBot", {.sprite = spr::repair_pad});
    add_type<objRepairTop, Instance>("objRepairTop", {.sprite = spr::crate_delivery});
}
