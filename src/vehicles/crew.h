// Who is aboard. Cars, boats, helicopters, the motorbike, mechs and the ship carry people as records; only
// some show their riders.
#pragma once

#include <vector>

#include "people/human.h"

struct Seat {
    bool handsNeeded = false;  // its rider puts the weapon away
    Ref<objHuman> rider;
};

struct Crew {
    std::vector<HumanRecord> human;  // in the order of boarding; the first one drives
    int maxHumans = 1;
    std::vector<Seat> seat;  // where riders can be seen
    bool doorsLocked = false;
    bool ai = false;  // somebody drives who is no player: can be thrown out
    HudType vehType = HudType::car;
};

Crew* crew_of(GameObject& vehicle);  // null: carries nobody
