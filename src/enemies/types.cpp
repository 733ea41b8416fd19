#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi_wall.h"

void register_enemies_types() {
    add_type<objVisPearl, objAllPar, objObstaclePar>("objVisPearl", {.sprite = spr::pearl});
    add_type<objVisCrystal, objAllPar, objObstaclePar>("objVisCrystal", {.sprite = spr::crystal});
    add_type<objSyndiWall, objAllPar, objObstaclePar>("objSyndiWall", {.sprite = spr::door_prison});
}
