// What a saved level holds, and how it lies in its file: 4-byte floats and texts, one after the other,
// without a heading. Object types, what they show, kinds of vehicles, and what a cell holds are known by
// their names; all other pictures and sounds by their numbers. The layout is fixed: other programs may read
// such files, so nothing is left out or added. tests/level_save_test.cpp reads one as they do.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "effects/decals.h"
#include "people/human_record.h"
#include "vehicles/kinds.h"
#include "world/generation.h"
#include "world/layered.h"

// Where something stands, and how it looks.
struct SavedThing {
    double x = 0, y = 0;
    TypeId type;
    SpriteId sprite;
    double image_index = 0, image_xscale = 1, image_yscale = 1, image_angle = 0;
    Color image_blend;
    double image_alpha = 1;
};

struct SavedEntity : SavedThing {
    std::vector<Slice> slices;
    TypeObj typeObj = TypeObj::object;
    TypePar typePar = TypePar::fixed;

    HumanRecord human;  // of people
    double layerDisM = 0;

    const VehicleKind* kind = nullptr;  // of vehicles
    bool borderDest = false, parked = false, doorsLocked = false, emptyCar = false;
};

struct SavedShore : SavedThing {
    double aimDir = 0, angStart = 0;
};

struct SavedLevel {
    Color waterCol;
    double waterA = 0;
    std::vector<SavedEntity> entities;
    std::vector<SavedShore> shores;
    int gridSz = 0;
    std::vector<Cell> cells;  // row by row
    std::vector<std::vector<DrawRecord>> decals;
    std::vector<CellIndex> area, mainArea, mainPath, sidePath, road;
    std::vector<Area> areaInfo;  // their cells are those of the grid
};

std::string level_to_bytes(SavedLevel& level);
std::optional<SavedLevel> level_from_bytes(std::string bytes);  // nothing unless all of it makes sense
