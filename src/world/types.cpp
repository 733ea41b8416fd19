#include "sprites.h"
#include "world/entity.h"
#include "world/floor_decal.h"
#include "world/portal.h"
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
    add_type<objFloorDecalShaded, Instance>("objFloorDecalShaded");
    add_type<objPortalTo, GameObject, objInterPar>("objPortalTo", {.sprite = spr::portal_swirl});
    add_type<objTransport, objAllPar, objObstaclePar>("objTransport", {.sprite = spr::build_portal_pillar});
}
