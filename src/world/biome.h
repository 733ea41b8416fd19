// Districts and what lives in them, as constant rows: cells point to their row, saved levels name it. The
// rows of the game are in making/biomes/.
#pragma once

#include <string_view>

struct CellFrame;
struct VehicleKind;
struct HumanKind;

// Paints one cell of its district: floor, colours, buildings, props. See making/biomes/cell_frame.h.
struct Biome {
    std::string_view name;
    void (*paint)(const CellFrame& at);
};

// Who comes next on a street or out of a door, drawn anew at every call; null for nobody.
struct Spawn {
    const VehicleKind* vehicle = nullptr;
    const HumanKind* human = nullptr;
};

struct SpawnRule {
    std::string_view name;
    Spawn (*draw)();
};
