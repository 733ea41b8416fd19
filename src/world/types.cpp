#include "making/buildings/companions.h"
#include "making/buildings/entrance.h"
#include "sprites/render.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"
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
    add_type<objBridgeBlock, Instance>("objBridgeBlock", {.sprite = spr::mask_interior});
    add_type<objNormalFloor, Instance>("objNormalFloor", {.sprite = spr::floor_ground});
    add_type<objFlDecal, Instance>("objFlDecal");
    add_type<objFloorDecalShaded, objFlDecal>("objFloorDecalShaded");
    add_type<objPortalTo, GameObject, objInterPar>("objPortalTo", {.sprite = spr::portal_swirl});
    add_type<objTransport, objAllPar, objObstaclePar>("objTransport", {.sprite = spr::build_portal_pillar});

    add_type<objBuild, objAllPar, objObstaclePar>("objBuild");
    add_type<objBuildPlain, objBuild>("objBuildPlain");
    add_type<objBuildTall, objBuild>("objBuildTall");
    add_type<objBuildModule, objBuild>("objBuildModule");
    add_type<objHospital, objBuild>("objHospital");
    add_type<objPoliceStation, objBuild>("objPoliceStation");
    add_type<objRestau, objBuild>("objRestau");
    add_type<objWepStore, objBuild>("objWepStore");
    add_type<objToolStore, objBuild>("objToolStore");
    add_type<objShoreApp, objBuild>("objShoreApp");
    add_type<objEntrance, Instance>("objEntrance", {.sprite = spr::entrance_door});
    add_type<objBuildInterior, GameObject, objInterPar>("objBuildInterior", {.sprite = spr::mask_interior});
    add_type<objBuildResetA, Instance>("objBuildResetA");
    add_type<objSetBuildSpawn, Instance>(
        "objSetBuildSpawn",
        {.sprite = spr::mask_circle, .collide = {on<objBuild, &objSetBuildSpawn::touch>}});
    add_type<objCreateCluster, Instance>("objCreateCluster");
}
