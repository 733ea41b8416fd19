#include "environment/basket_goal.h"
#include "environment/building_parts.h"
#include "environment/crate.h"
#include "environment/elec_rail.h"
#include "environment/explode_decor.h"
#include "environment/fence.h"
#include "environment/floor_decor.h"
#include "environment/hydrant.h"
#include "environment/plants.h"
#include "environment/rock.h"
#include "environment/roof_details.h"
#include "environment/shroom.h"
#include "environment/sound_loop.h"
#include "environment/street_light.h"
#include "environment/traffic_light.h"
#include "environment/tree.h"
#include "environment/wall.h"
#include "environment/wheat.h"
#include "sprites/economy.h"
#include "sprites/environment.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"

void register_environment_types() {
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
    add_type<objBuildInterior, GameObject, objInterPar>("objBuildInterior", {.sprite = spr::mask_interior});
    add_type<objBuildResetA, Instance>("objBuildResetA");
    add_type<objSetBuildSpawn, Instance>(
        "objSetBuildSpawn",
        {.sprite = spr::mask_circle, .collide = {on<objBuild, &objSetBuildSpawn::touch>}});
    add_type<objCreateCluster, Instance>("objCreateCluster");

    add_type<objTreeTop, objAllPar, objObstaclePar>("objTreeTop", {.sprite = spr::tree_default});
    add_type<objTreeFloor, objAllPar>("objTreeFloor", {.sprite = spr::tree_trunk});
    add_type<objBush, objAllPar>("objBush", {.sprite = spr::bush_default});
    add_type<objBushFruit, objAllPar>("objBushFruit", {.sprite = spr::bush_default});
    add_type<objWheat, objAllPar>("objWheat", {.sprite = spr::wheat});
    add_type<objShroom, objAllPar>("objShroom", {.sprite = spr::shroom});
    add_type<objHydrant, objAllPar>("objHydrant", {.sprite = spr::hydrant});
    add_type<objRock, objAllPar>("objRock", {.sprite = spr::rock});
    add_type<objRockBig, objAllPar, objObstaclePar>("objRockBig", {.sprite = spr::rock_big});
    add_type<objCrate, objAllPar>("objCrate", {.sprite = spr::crate_wood});
    add_type<objExplodeDecor, objAllPar>("objExplodeDecor", {.sprite = spr::fuel_tank});
    add_type<objFloorDecor, objAllPar>("objFloorDecor", {.sprite = spr::yard_fixture});
    add_type<objFence, objAllPar>("objFence", {.sprite = spr::fence_city});
    add_type<objFenceTop, objAllPar, objObstaclePar>("objFenceTop", {.sprite = spr::fence_industry});
    add_type<objWall, objAllPar, objObstaclePar>("objWall", {.sprite = spr::wall_built});
    add_type<objBasketGoal, objAllPar, objObstaclePar>("objBasketGoal", {.sprite = spr::basket_hoop});
    add_type<objStreetLight, objAllPar, objObstaclePar>("objStreetLight", {.sprite = spr::street_lamp});
    add_type<objRoadLight, objAllPar, objObstaclePar>("objRoadLight", {.sprite = spr::traffic_light});
    add_type<objRoadBlock, objAllPar>("objRoadBlock", {.sprite = spr::mask_road_block});
    add_type<objRoadLightC, Instance>("objRoadLightC", {.mask = spr::traffic_light});
    add_type<objElecRail, Instance>("objElecRail", {.sprite = spr::rail_arc});
    add_type<objSoundLoop, Instance>("objSoundLoop");
    add_type<objRoofStuff1, Instance>("objRoofStuff1", {.sprite = spr::roof_unit_a});
    add_type<objRoofStuff1T, Instance>("objRoofStuff1T", {.sprite = spr::roof_unit_a});
    add_type<objRoofStuff2, Instance>("objRoofStuff2", {.sprite = spr::roof_unit_b});
    add_type<objRoofStuff2T, Instance>("objRoofStuff2T", {.sprite = spr::roof_unit_b});
}
