#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "enemies/visitors.h"

void register_enemies_types() {
    add_type<objSyndi, objHuman>("objSyndi");
    add_type<objVisPar, objAllPar>("objVisPar");
    add_type<objVisPearl, objAllPar, objObstaclePar>("objVisPearl", {.sprite = spr::pearl});
    add_type<objVisCrystal, objAllPar, objObstaclePar>("objVisCrystal", {.sprite = spr::crystal});
    add_type<objSyndiWall, objAllPar, objObstaclePar>("objSyndiWall", {.sprite = spr::door_prison});
}
