#include "world/weather.h"

void Weather::step(double gs) {
    if (cloud.running()) {
        cloudA += (cloudAG - cloudA) * 0.005 * gs;
        if (cloud.ends(gs)) {
            noCloud = noCloudDef + random(noCloudRnd);
            rain = false;
        }
        if (rainChanceStart.ends(gs)) {
            rainChanceStart = rainChanceDef + random(rainChanceRnd);
            if (!rain) rain = choose(false, false, true);
        }
    } else if (gt(cloudA, 0)) {
        cloudA -= 0.002 * gs;
    }
    if (gt(cloudA, 0)) {
        cloudx += cloudxspd * gs;
        cloudy += cloudyspd * gs;
    }
    if (noCloud.ends(gs)) {
        cloud = cloudDef + random(cloudRnd);
        rainChanceStart = rainChanceDef + random(rainChanceRnd);
    }
}
