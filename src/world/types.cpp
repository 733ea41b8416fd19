#include "world/entity.h"

void register_world_types() {
    add_type<GameObject, Instance>("GameObject");
    add_family<objInterPar>("objInterPar");
    add_family<objObstaclePar>("objObstaclePar");
    add_family<objVisPreyPar>("objVisPreyPar");
    add_type<objAllPar, GameObject>("objAllPar");
}
