#include "economy/dig_spot.h"
#include "economy/hidden_pack.h"

void register_economy_types() {
    add_type<objDigSpot, objAllPar>("objDigSpot", {.sprite = spr::dig_mound});
    add_type<objHiddenPack, objAllPar>("objHiddenPack", {.sprite = spr::hidden_package});
}
