// What there is to find in a world, and how much of it was found. The list outlives its world until the next
// one is made: the home base still shows it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/color.h"
#include "engine/ids.h"
#include "engine/maths.h"
#include "world/countdown.h"

struct ObjectiveSpot {
    double x = 0, y = 0;
    bool done = false;
};

// A row of the table that the HUD shows.
struct Objective {
    SpriteId icon;
    std::string_view label;
    int done, total;
    Color colour;
    double solid = 1;  // below 1 while somebody is under its sign
    bool is_full() const { return total > 0 && done >= total; }
    std::string tally() const { return std::to_string(done) + " of " + std::to_string(total); }
};

struct Objectives {
    // The `clearId` of a thing is its place in its list, -1 for none.
    std::vector<ObjectiveSpot> totPearl, totCrystal, totPrison, totDig, totHiddenPack, totBase;

    enum Row { pearls, crystals, hidden_packages, dig_areas, bases };
    std::vector<Objective> totOb;
    static constexpr double newsDef = 500;
    Countdown news = newsDef;  // the counters stand out for so long, after each find
    std::string_view found;    // the latest one, by its label; none in a new world, nor once all is found
    struct GunsTold {
        int words;  // the text that tells how many are left in a base
        Vec2 gun;   // the latest that fell there
    };
    std::vector<GunsTold> gunsTold;  // of each base, the one fought last at the end

    bool is_near_nest(Vec2 at) const;  // a living one: visitors would kill who stands there

    // All that players may take, while some are asked for: most worlds have more.
    std::vector<Vec2> bases_to_take() const;

    bool is_complete() const;  // nothing is left to find

    void count();  // when everything is placed: the table starts anew

    static void clear(std::vector<ObjectiveSpot>& spots, int clearId);  // it leaves the maps

    // Somebody found one. What has no place in its list counts all the same.
    void find(Row row);
    void find(Row row, std::vector<ObjectiveSpot>& spots, int clearId) {
        clear(spots, clearId);
        find(row);
    }
    std::string tally(Row row) const { return row < totOb.size() ? totOb[row].tally() : ""; }
    Objective cages() const;  // counted in the pause only
};

Objectives& objectives();
