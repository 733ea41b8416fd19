// The making of a world: its colours and districts, and what is counted while it is made.
#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/color.h"
#include "engine/enum_table.h"
#include "engine/maths.h"
#include "world/grid.h"

// A run of cells of one biome with a name of its own, like "Arkane City". Area 0 also stands for every cell
// that belongs to none.
struct Area {
    std::string name;
    int police = 0;  // how much of its traffic is police: one car in 10 / police + 1
    const Biome* biome = nullptr;
    std::vector<CellIndex> cells;
};

// A quiet spot beside a road. Its distance from the middle of the path says how hidden it is.
struct SidestepEnd : CellIndex {
    int distance = 0;
};

// Big set pieces keep a distance from each other: a biome that has placed its module n sets the cooldown,
// which counts down with each cell off the road.
struct ModuleRow {
    int cooldown = 0;
    int draws = 0;

    // Lets it rest at every n-th draw only.
    void rest_after(int n, int cells) {
        if (++draws < n) return;
        draws = 0;
        cooldown = cells;
    }
};

// What nobody needs twice in one street: each keeps a distance to its like.
enum class Landmark {
    hospital,
    restaurant,
    weaponStore,
    toolStore,
    fillingStation,
    policePost,
    garage,
    court,
    fuelTanks,
    hydrant,
    count
};

// A number that differs each time: `least`, and up to `extra` more.
struct Roll {
    double least;
    int extra = 0;
    double operator()() const { return least + irandom(extra); }
};

// How many calls or cells lie between two things that are strewn over the world.
struct Spacing {
    Roll roll;
    double left = roll();
    bool is_due() { return --left <= 0; }
    void restart() { left = roll(); }
};

Color draw_water_colour();

struct Generation {
    Color waterCol = draw_water_colour();
    double waterA = 0.8;
    Color floorCol;                                  // the water's, unless the level was loaded; so is
    Color rainCol = make_colour_rgb(120, 180, 255);  // this one, but not in the home base
    Color grassCol;

    std::vector<Area> areaInfo = std::vector<Area>(1);
    std::vector<SidestepEnd> sidestepEnd;
    std::vector<CellIndex> gridEnd;   // where side paths end
    std::vector<CellIndex> digCells;  // where something may be buried

    std::map<std::pair<const Biome*, int>, ModuleRow> modules;  // by their districts and numbers
    EnumTable<Landmark, std::vector<CellIndex>> landmarkCells;  // where they stand
    Spacing digSpot{{3, 7}}, pearl{{100, 50}}, crystal{{100, 50}}, cage{{50, 20}}, hiddenPack{{100, 50}};
};

Generation& generation();
