#include "world/weather.h"

void Weather::step(double gs) {
    if (gt(cloud, 0)) {
        cloud -= gs;
        cloudA += (cloudAG - cloudA) * 0.005 * gs;
        if (le(cloud, 0)) {
            noCloud = noCloudDef + random(noCloudRnd);
            rain = false;
        }
        if (gt(rainChanceStart, 0)) {
            rainChanceStart -= gs;
            if (le(rainChanceStart, 0)) {
                rainChanceStart = rainChanceDef + random(rainChanceRnd);
                if (!rain) rain = choose(false, false, true);
            }
        }
    } else if (gt(cloudA, 0)) {
        cloudA -= 0.002 * gs;
    }
    if (gt(cloudA, 0)) {
        cloudx += cloudxspd * gs;
        cloudy += cloudyspd * gs;
    }
    if (gt(noCloud, 0)) {
        noCloud -= gs;
        if (le(noCloud, 0)) {
            cloud = cloudDef + random(cloudRnd);
            rainChanceStart = rainChanceDef + random(rainChanceRnd);
        }
    }
}
