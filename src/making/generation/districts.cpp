#include "making/generation/districts.h"

#include <algorithm>
#include <array>
#include <vector>

#include "making/biomes/biomes.h"
#include "world/generation.h"
#include "world/grid.h"

namespace {

// The land around a cell, in per cent: of its own district, and of the largest other one.
struct Around {
    const Biome* other = nullptr;
    int own = 0, others = 0;
};

// Roads go by what stands beside them. They count nowhere, or a track would keep its own verge.
Around look_around(CellIndex at) {
    const WorldGrid& grid = world_grid();
    const Cell& here = grid.at(at.i, at.j);
    const int reach = here.path > 0 ? 1 : 2;
    struct Share {
        const Biome* biome;
        int cells;
    };
    std::array<Share, 25> shares{{{here.biome, 0}}};  // each cell may have a biome of its own
    std::size_t known = 1;
    int all = 0;
    for (int i = at.i - reach; i <= at.i + reach; ++i)
        for (int j = at.j - reach; j <= at.j + reach; ++j) {
            if (!grid.inside(i, j)) continue;
            const Cell& cell = grid.at(i, j);
            if (cell.block || cell.path > 0) continue;
            std::size_t n = 0;
            while (n < known && shares[n].biome != cell.biome) ++n;
            if (n == known) shares[known++] = {cell.biome, 0};
            ++shares[n].cells;
            ++all;
        }
    if (known == 1) return {nullptr, 100, 0};
    const auto most = std::max_element(shares.begin() + 1, shares.begin() + known,
                                       [](const Share& a, const Share& b) { return a.cells < b.cells; });
    return {most->biome, shares[0].cells * 100 / all, most->cells * 100 / all};
}

// A plot that juts out: more of its sides belong to one other district than to its own.
const Biome* juts_into(CellIndex at) {
    const WorldGrid& grid = world_grid();
    const Biome *own = grid.at(at.i, at.j).biome, *other = nullptr;
    int of_own = 0, of_other = 0;
    for (const int dir : {0, 90, 180, 270}) {
        const CellIndex next = ahead(at, dir);
        const Cell cell = grid.look(next.i, next.j);
        if (cell.block) continue;
        if (cell.biome == own)
            ++of_own;
        else if (!other || cell.biome == other)
            other = cell.biome, ++of_other;
    }
    return of_own <= 1 && of_other >= 2 ? other : nullptr;
}

const Biome* fitting(CellIndex at) {
    constexpr int few = 30, many = 45;  // a corner of a district has 36, a strip two cells wide 40
    const Around land = look_around(at);
    if (land.own < few && land.others > many) return land.other;
    return world_grid().at(at.i, at.j).path > 0 ? nullptr : juts_into(at);
}

// The name that the new district has there.
short area_near(CellIndex at, const Biome* biome) {
    const WorldGrid& grid = world_grid();
    for (int reach = 1; reach <= 2; ++reach)
        for (int i = at.i - reach; i <= at.i + reach; ++i)
            for (int j = at.j - reach; j <= at.j + reach; ++j) {
                const Cell cell = grid.look(i, j);
                if (!cell.block && cell.biome == biome && generation().areaInfo[cell.myArea].biome == biome)
                    return cell.myArea;
            }
    return 0;
}

}  // namespace

void even_out_districts() {
    constexpr int rounds = 5;
    WorldGrid& grid = world_grid();
    struct Change {
        CellIndex at;
        const Biome* biome;
        short area;
    };
    std::vector<Change> changes;
    for (int round = 0; round < rounds; ++round) {
        changes.clear();
        for (const CellIndex at : grid.area) {
            if (grid.at(at.i, at.j).biome == &bio_syndi) continue;
            const Biome* other = fitting(at);
            if (other && other != &bio_syndi) changes.push_back({at, other, area_near(at, other)});
        }
        for (const Change& change : changes) {
            Cell& cell = grid.at(change.at.i, change.at.j);
            cell.biome = change.biome;
            cell.myArea = change.area;
        }
        if (changes.empty()) break;
    }
    for (Area& area : generation().areaInfo) area.cells.clear();
    for (const CellIndex at : grid.area) {
        const Cell& cell = grid.at(at.i, at.j);
        if (Area& area = generation().areaInfo[cell.myArea]; area.biome == cell.biome)
            area.cells.push_back(at);
    }
}
