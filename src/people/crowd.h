// How many people there are about, and where the next ones come from: from just outside the picture.
#pragma once

#include <vector>

#include "engine/maths.h"
#include "world/countdown.h"

struct Crowd {
    double civHumMax = 10;                // by day
    double civMax = 5, civCur = 0;        // now allowed, and there; a body counts half
    static constexpr int popoHumMax = 4;  // officers on foot at one time
    static constexpr double civHumSpawnTmrDef = 30, civHumSpawnTmrDefRnd = 50;
    Countdown civHumSpawnTmr = civHumSpawnTmrDef + random(civHumSpawnTmrDefRnd);
    int charId = 0;                           // number of the next person
    int playersHead = -1, playersTorso = -1;  // what the first player looks like in this game

    // The lines of cells along the edges of the picture where somebody appeared last. Spawners share them.
    int gridBorTop = -1, gridBorBot = -1, gridBorLeft = -1, gridBorRight = -1;

    void count();

    // Where shots fell just now. Nobody strolls or steps out of a door there.
    struct Scare {
        Vec2 at;
        Countdown left;
    };
    std::vector<Scare> scares;
    void remember(Vec2 shots);
    const Scare* scare_near(Vec2 at) const;  // the nearest one, null if all is quiet
    double danger(Vec2 at) const;  // of shots that still fall: more, the closer and the more there are
    static constexpr double scareReach = 900, scareTime = 900;
};

Crowd& crowd();

void spawn_civilian_humans();
