#include "world/weather.h"

#include <algorithm>

void Weather::step(double gs) {
    if (cloud.running()) {
        cloudA += (cloudAG - cloudA) * 0.005 * gs;
        if (cloud.ends(gs)) {
            noCloud = noCloudDef + random(noCloudRnd);
            rain = false;
        }
        if (rainChanceStart.ends(gs)) {
            rainChanceStart = rainChanceDef + random(rainChanceRnd);
            const bool begins = choose(false, false, true);
            constexpr double about_to_pass = 300;
            if (!rain && begins && cloud.steps() > about_to_pass) {
                rain = true;
                cloud = std::max(cloud.steps(), shortest_shower);
            }
        }
    } else if (gt(cloudA, 0)) {
        cloudA -= 0.002 * gs;
    }
    constexpr double drifts_off = 480;  // steps
    shade = std::max(cloudA, shade - cloudAG / drifts_off * gs);
    if (gt(shade, 0)) {
        cloudx += cloudxspd * gs;
        cloudy += cloudyspd * gs;
    }
    if (noCloud.ends(gs)) {
        cloud = cloudDef + random(cloudRnd);
        rainChanceStart = rainChanceDef + random(rainChanceRnd);
    }
}

void Weather::soak(double gs) {
    constexpr double soaks = 400, dries = 1500;  // steps
    wet = rainA > wet ? std::min(rainA, wet + gs / soaks) : std::max(rainA, wet - gs / dries);
}

double Weather::falls() const { return std::max(rainA, rain ? 0 : 0.7 * wet - 0.4); }
