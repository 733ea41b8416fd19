#include "environment/road_light.h"
#include "sprites.h"

void register_environment_types() {
    add_type<objRoadLightC, Instance>("objRoadLightC", {.mask = spr::traffic_light});
}
