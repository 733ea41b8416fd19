#include "combat/ammo_box.h"
#include "combat/flash_dmg.h"

void register_combat_types() {
    add_type<objAmmoBox, objAllPar>("objAmmoBox", {.sprite = spr::box_ammo});
    add_type<objFlashDmg, Instance>("objFlashDmg", {.collide = {on<objAllPar, &objFlashDmg::strike>}});
}
