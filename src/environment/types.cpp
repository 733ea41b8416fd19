#include "environment/road_light.h"
#include "environment/wall.h"
#include "sprites.h"

void register_environment_types() {
    add_type<objRoadLightC, Instance>("objRoadLightC", {.mask = spr::traffic_light});
    add_type<objWall, objAllPar, objObstaclePar>("objWall", {.sprite = spr::wall_built});
}
