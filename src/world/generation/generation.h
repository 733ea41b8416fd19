// The making of a world: its colours and districts, and what is counted while it is made.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/color.h"
#include "engine/maths.h"
#include "world/grid.h"

// A run of cells of one biome with a name of its own, like "Arkane City". Area 0 also stands for every cell that
// belongs to none.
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

// Big set pieces keep a distance from each other: a biome that has placed its module n sets the cooldown, which
// counts down with each cell off the road. All biomes share the numbers.
struct ModuleRow {
    int cooldown = 0;
    int draws = 0;  // for modules that count how often they were drawn
};
inline constexpr int bioModuleMax = 30;

// How many calls or cells lie between two things that are strewn over the world.
struct Spacing {
    int base, extra;
    int left = 0;
    void draw() { left = base + irandom(extra); }
};

struct Generation {
    int lvSeed = 0;

    Color waterCol{16777010}, floorCol, rainCol;  // one colour in a new world; a loaded one keeps its water
    double waterA = 0.8;
    Color grassCol, wallCol;
    Color topCol;  // over the rooms of the base

    std::vector<Area> areaInfo = std::vector<Area>(1);
    std::vector<SidestepEnd> sidestepEnd;
    std::vector<CellIndex> gridEnd;  // where side paths end

    std::array<ModuleRow, bioModuleMax> modules;
    int roadLightCount = 99;  // straight road cells since the last lamp
    Spacing digSpot{3, 7}, pearl{100, 50}, crystal{100, 50}, cage{50, 20}, hiddenPack{100, 50};
};

Generation& generation();

// Makes a world, all but what needs its things to stand: gen_final2 does the rest two frames later.
void gen_world();
void gen_base();    // clears the ground for the home base
void gen_final2();  // then the world is ready

// The next world is this one, instead of another each time.
void gen_use_seed(int seed);
