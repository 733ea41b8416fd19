#include "enemies/crystal.h"
#include "enemies/pearl.h"

void register_enemies_types() {
    add_type<objVisPearl, objAllPar, objObstaclePar>("objVisPearl", {.sprite = spr::pearl});
    add_type<objVisCrystal, objAllPar, objObstaclePar>("objVisCrystal", {.sprite = spr::crystal});
}
