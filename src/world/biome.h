// Districts and what lives in them, as constant rows: cells point to their row, saved levels name it. The
// rows of the game are in making/biomes/.
#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

struct CellFrame;
struct VehicleKind;
struct HumanKind;

// Each row joins the list of its kind by itself, so that whoever knows a name finds it.
template <class Row>
struct Listed {
    explicit Listed(const Row* row) { all().push_back(row); }

    static std::vector<const Row*>& all() {
        static std::vector<const Row*> rows;
        return rows;
    }
    static const Row* find(std::string_view name) {  // null: there is none
        const auto row = std::ranges::find(all(), name, &Row::name);
        return row == all().end() ? nullptr : *row;
    }
};

// Paints one cell of its district: floor, colours, buildings, props. See making/biomes/cell_frame.h.
struct Biome {
    std::string_view name;
    void (*paint)(const CellFrame& at);
    Listed<Biome> listed{this};
};

// Who comes next on a street or out of a door, drawn anew at every call; null for nobody.
struct Spawn {
    const VehicleKind* vehicle = nullptr;
    const HumanKind* human = nullptr;
};

struct SpawnRule {
    std::string_view name;
    Spawn (*draw)();
    Listed<SpawnRule> listed{this};

    // Rather another vehicle than those that `refused` knows, if there is one.
    template <class Refused>
    Spawn draw_but(const Refused& refused) const {
        Spawn next = draw();
        for (int tries = 0; tries < 3 && refused(next.vehicle); ++tries) next = draw();
        return next;
    }
};
