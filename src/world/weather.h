// Clouds, rain and wind.
#pragma once

#include "engine/color.h"
#include "engine/maths.h"
#include "world/countdown.h"
#include "world/fading_loop.h"

struct Weather {
    // Clear and cloudy spells take turns. Rain may begin in a cloudy one and ends with it.
    static constexpr double cloudDef = 300, cloudRnd = 1500;
    static constexpr double noCloudDef = 500, noCloudRnd = 2000;
    Countdown cloud;                                      // left of the cloudy spell
    Countdown noCloud = noCloudDef + random(noCloudRnd);  // left of the clear one
    double cloudA = 0, cloudAG = 0.2;                     // shadow of the clouds, and the goal
    double shade = 0;  // the same as players see it: the last ones drift off
    double cloudx = random(choose(200, -200)), cloudy = random(choose(200, -200));
    double cloudxs = 3, cloudys = 3;
    double cloudxspd = choose(0.2, -0.2), cloudyspd = choose(0.2, -0.2);

    static constexpr double rainChanceDef = 200, rainChanceRnd = 500;
    static constexpr double shortest_shower = 900;  // its cloud stays for as long
    Countdown rainChanceStart = 100;
    bool rain = false;
    double rainA = 0, rainAG = 0.4;
    Countdown rainSpawnTmr, rainEfTmr;  // until the next drop falls, and makes rings on the water
    double wet = 0;                     // the ground: it takes a while to get so, and longer to dry
    FadingLoop rainLoop, dripLoop;

    bool wind = false;
    double windA = 0, windAG = 0.4;
    double windDir = random(360), windSpd = 8;
    Color windCol = c_white;
    FadingLoop windLoop;

    Countdown waterEfTmr = 10;  // until the water glints again

    void step(double gs);  // clouds come and go, rain may begin
    void soak(double gs);
    double falls() const;  // how hard it rains, the last drops of a shower included
    double grey() const { return (rainA + 2 * wet) / 3; }  // the light of a rainy sky, which clears up slowly
};

Weather& weather();
