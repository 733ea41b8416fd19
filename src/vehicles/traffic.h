// How many cars there are about, and when the next ones come.
#pragma once

#include "engine/maths.h"

struct Traffic {
    int civCarMax = 5, popoCarMax = 5, ambuCarMax = 1;
    static constexpr double civCarSpawnTmrDef = 50, civCarSpawnTmrDefRnd = 100;
    static constexpr double popoCarSpawnTmrDef = 5, popoCarSpawnTmrDefRnd = 5;
    static constexpr double ambuCarSpawnTmrDef = 5, ambuCarSpawnTmrDefRnd = 5;
    double civCarSpawnTmr = civCarSpawnTmrDef + random(civCarSpawnTmrDefRnd);
    double popoCarSpawnTmr = popoCarSpawnTmrDef + random(popoCarSpawnTmrDefRnd);
    double ambuCarSpawnTmr = ambuCarSpawnTmrDef + random(ambuCarSpawnTmrDefRnd);
    double popoSpawnCool = 0, ambuSpawnCool = 0;  // none come before these have run out
    static constexpr double ambuSpawnCoolDef = 100;

    void cool_down(double gs);
};

Traffic& traffic();

void spawn_civilian_cars();
void spawn_popo_cars();
void spawn_ambu_cars();
