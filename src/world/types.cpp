#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"
#include "world/entity.h"
#include "world/floor_decal.h"
#include "world/shore.h"

void register_world_types() {
    add_type<GameObject, Instance>("GameObject");
    add_family<objInterPar>("objInterPar");
    add_family<objObstaclePar>("objObstaclePar");
    add_family<objVisPreyPar>("objVisPreyPar");
    add_type<objAllPar, GameObject>("objAllPar");
    add_type<objShorePar, Instance>("objShorePar");
    add_type<objShoreEdge, objShorePar>("objShoreEdge", {.sprite = spr::shore_grass});
    add_type<objShoreBridge, objShorePar>("objShoreBridge", {.sprite = spr::shore_bridge});
    add_type<objBridgeBlock, Instance>("objBridgeBlock", {.sprite = spr::mask_interior});
    add_type<objNormalFloor, Instance>("objNormalFloor", {.sprite = spr::floor_ground});
    add_type<objFlDecal, Instance>("objFlDecal");
    add_type<objFloorDecalShaded, objFlDecal>("objFloorDecalShaded");
}
