// What there is to a mech, also while its player's ship carries it: who is aboard, its health and its looks.
#pragma once

#include <algorithm>
#include <vector>

#include "people/human_record.h"

struct MechLook {
    Color headCol, torsoCol, legCol, armCol;
};

struct MechRecord {
    static constexpr double full_hp = 50;
    std::vector<HumanRecord> human;  // at most one
    double hp = full_hp;
    signed char player = -1;  // whom it belongs to
    Team team = Team::police;
    MechLook looks;
};

MechRecord mech_load(int player);  // a new one in the player's paint, with nobody aboard

// Where a ship keeps its mechs. GameObject::mech_bays() tells whether something has any; a mech that touches
// its own player's ship walks in.
struct MechBays {
    std::vector<MechRecord> mech;  // in the order of boarding
    int maxMechs = 2;
    bool has_free_bay() const { return static_cast<int>(mech.size()) < maxMechs; }
    bool has_pilots() const {
        return std::ranges::any_of(mech, [](const MechRecord& one) { return !one.human.empty(); });
    }
};

class objMech;
class objMechEject;

objMech& park_mech(const MechRecord& mech, Vec2 at, double facing);  // until somebody gets in

// Both for who carries mechs; `mech.human` says who steers it then. The player of the record goes on in it,
// and who was after `carrier` is after the mech.
objMech& release_mech(GameObject& carrier, const MechRecord& mech, Vec2 at);  // it stands there, and works
objMechEject& eject_mech(GameObject& carrier, const MechRecord& mech);        // from a carrier that blows up
