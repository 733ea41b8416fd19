#include "economy/car_key.h"
#include "economy/cash_reward.h"
#include "economy/dig_spot.h"
#include "economy/drops.h"
#include "economy/event_trigger.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"
#include "economy/item_pickup.h"

void register_economy_types() {
    add_type<objEventTrigger, GameObject, objInterPar>("objEventTrigger", {.sprite = spr::mask_circle});

    add_type<objItemPar, objAllPar>("objItemPar");
    add_type<objItemItem, objItemPar>("objItemItem");
    add_type<objItemCash, objItemPar>("objItemCash", {.sprite = spr::item_cash});
    add_type<objItemWood, objItemPar>("objItemWood", {.sprite = spr::item_wood});
    add_type<objItemStone, objItemPar>("objItemStone", {.sprite = spr::item_stone});
    add_type<objItemTools, objItemPar>("objItemTools", {.sprite = spr::item_tools});
    add_type<objItemCell, objItemPar>("objItemCell", {.sprite = spr::item_cell});
    add_type<objItemCarKey, objItemPar>("objItemCarKey", {.sprite = spr::item_car_key});
    add_type<objHiddenPack, objItemPar>(
        "objHiddenPack", {.sprite = spr::hidden_package, .collide = {on<objAllPar, &objHiddenPack::touch>}});

    add_type<objDigSpot, objAllPar>("objDigSpot", {.sprite = spr::dig_mound});
    add_type<objItemBox, objAllPar>("objItemBox", {.sprite = spr::box_item});
    add_type<objEjectItem, GameObject>("objEjectItem");
    add_type<objEjectCash, GameObject>("objEjectCash", {.sprite = spr::item_cash});
    add_type<objSprayCash, GameObject>("objSprayCash");
}
