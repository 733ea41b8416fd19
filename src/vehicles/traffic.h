// How many cars there are about, and when the next ones come.
#pragma once

#include "engine/maths.h"
#include "world/countdown.h"

struct Traffic {
    int civCarMax = 5, ambuCarMax = 1;
    static constexpr double civCarSpawnTmrDef = 50, civCarSpawnTmrDefRnd = 100;
    static constexpr double popoCarSpawnTmrDef = 5, popoCarSpawnTmrDefRnd = 5;
    static constexpr double ambuCarSpawnTmrDef = 5, ambuCarSpawnTmrDefRnd = 5;
    Countdown civCarSpawnTmr = civCarSpawnTmrDef + random(civCarSpawnTmrDefRnd);
    Countdown popoCarSpawnTmr = popoCarSpawnTmrDef + random(popoCarSpawnTmrDefRnd);
    Countdown ambuCarSpawnTmr = ambuCarSpawnTmrDef + random(ambuCarSpawnTmrDefRnd);
    Countdown ambuSpawnCool;  // none come before it has run out
    static constexpr double ambuSpawnCoolDef = 100;
};

Traffic& traffic();

int popoCarMax();  // against who is wanted most

void spawn_civilian_cars();
void spawn_popo_cars();
void spawn_ambu_cars();
