#include "economy/dig_spot.h"
#include "economy/event_trigger.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"

void register_economy_types() {
    add_type<objDigSpot, objAllPar>("objDigSpot", {.sprite = spr::dig_mound});
    add_type<objEventTrigger, GameObject, objInterPar>("objEventTrigger", {.sprite = spr::mask_circle});
    add_type<objHiddenPack, objAllPar>("objHiddenPack", {.sprite = spr::hidden_package});
    add_type<objItemBox, objAllPar>("objItemBox", {.sprite = spr::box_item});
}
