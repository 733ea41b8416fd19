// How many people there are about, and when the next ones come.
#pragma once

#include "engine/maths.h"

struct Crowd {
    double civHumMax = 10;          // by day
    double civMax = 5, civCur = 0;  // now allowed, and there; a body counts half
    static constexpr double civHumSpawnTmrDef = 30, civHumSpawnTmrDefRnd = 50;
    double civHumSpawnTmr = civHumSpawnTmrDef + random(civHumSpawnTmrDefRnd);
    int charId = 0;  // number of the next person

    void count();
};

Crowd& crowd();

double civilians_about();  // objCivilian, and half of every objHCorpse
void spawn_civilian_humans();
