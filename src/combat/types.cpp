#include "combat/ammo_box.h"

void register_combat_types() { add_type<objAmmoBox, objAllPar>("objAmmoBox", {.sprite = spr::box_ammo}); }
