// Who is aboard. Cars, boats, helicopters, the motorbike, mechs and the ship carry people as records; some
// show their riders on seats.
#pragma once

#include <algorithm>
#include <vector>

#include "people/human.h"

struct Occupant {
    HumanRecord record;
    int seat = -1;        // where it can be seen, -1 for inside
    Ref<objHuman> rider;  // who sits there
};

struct Seat {
    bool handsNeeded = false;  // its rider puts the weapon away
};

struct Crew {
    std::vector<Occupant> human;  // in the order of boarding; the first one drives
    int maxHumans = 1;
    std::vector<Seat> seat;
    bool doorsLocked = false;
    bool ai = false;  // somebody drives who is no player, and can be thrown out
    HudType vehType = HudType::car;

    bool is_full() const { return static_cast<int>(human.size()) >= maxHumans; }
    int free_seat() const {  // -1: none
        for (int i = 0; i < static_cast<int>(seat.size()); ++i)
            if (std::ranges::none_of(human, [i](const Occupant& one) { return one.seat == i; })) return i;
        return -1;
    }
    int player_get_human(int player) const {  // the place of this player's person, -1 if it is not aboard
        const auto found = std::ranges::find_if(
            human, [player](const Occupant& one) { return one.record.player == player; });
        return found == human.end() ? -1 : static_cast<int>(found - human.begin());
    }
};

Crew* crew_of(GameObject& vehicle);  // null: carries nobody
