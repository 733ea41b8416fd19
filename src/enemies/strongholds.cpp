/*
 * Works out the bases of the syndicate from the guns that stand on its ground, and keeps account
 * as they fall. Nothing stores which gun belongs to which base: ground_around() spreads out from a
 * gun's cell anew each time, and guns on the same ground belong together. find_bases() lists one
 * spot for each such ground, and gun_falls() counts what is left, hands over the ground with the
 * last gun and tells the players.
 */
#include "enemies/strongholds.h"

#include <algorithm>
#include <string>

#include "effects/text_boxes.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "people/wanted.h"
#include "world/grid.h"
#include "world/objectives.h"

namespace {

CellIndex cell_of(const Instance& one) { return {pos_cell(one.x), pos_cell(one.y)}; }

std::vector<CellIndex> guns_but(const Instance* fallen) {
    std::vector<CellIndex> all;
    const auto add = [&](const Instance& gun) {
        // The falling gun may still be among the instances, so it is left out by its address.
        if (&gun != fallen) all.push_back(cell_of(gun));
    };
    for (const objSyndiTower& gun : instances_all<objSyndiTower>()) add(gun);
    for (const objSyndiTurrStation& gun : instances_all<objSyndiTurrStation>()) add(gun);
    return all;
}

// All ground of the syndicate around this cell, as far as the next road: what hangs together across roads may
// have ninety guns.
std::vector<CellIndex> ground_around(CellIndex cell) {
    std::vector<CellIndex> ground;
    const auto add = [&ground](CellIndex at) {
        const Cell& cell = world_grid().look(at.i, at.j);
        // Roads and foreign ground stop the spread, and no cell is added twice, which is what ends
        // it. If the first cell fails the test, the ground is empty.
        if (cell.syndi && cell.path == 0 && std::ranges::count(ground, at) == 0) ground.push_back(at);
    };
    add(cell);
    // The list grows during the loop, so it is walked by index: push_back may move its storage.
    for (std::size_t n = 0; n < ground.size(); ++n)
        for (const int way : {0, 90, 180, 270}) add(ahead(ground[n], way));
    return ground;
}

}  // namespace

std::vector<ObjectiveSpot> find_bases() {
    std::vector<ObjectiveSpot> bases;
    for (std::vector<CellIndex> guns = guns_but(nullptr); !guns.empty();) {
        const CellIndex first = guns.back();
        const std::vector<CellIndex> ground = ground_around(first);
        // Taken off by hand, since a gun whose ground is empty would not be erased below and the
        // loop would not end. Three guns, two of them on one ground, give two bases.
        guns.pop_back();
        if (!ground.empty()) bases.push_back({cell_pos(first.i), cell_pos(first.j)});
        std::erase_if(guns, [&](CellIndex gun) { return std::ranges::count(ground, gun) > 0; });
    }
    return bases;
}

void gun_falls(const GameObject& gun) {
    const std::vector<CellIndex> ground = ground_around(cell_of(gun)), others = guns_but(&gun);
    if (ground.empty()) return;
    const auto left =
        std::ranges::count_if(others, [&](CellIndex other) { return std::ranges::count(ground, other) > 0; });
    if (left == 0) {
        // A base's spot may be the cell of a different gun, so it is matched against the whole
        // ground. The |= keeps bases that are already done.
        for (ObjectiveSpot& base : objectives().totBase)
            base.done |= std::ranges::count(ground, CellIndex{pos_cell(base.x), pos_cell(base.y)}) > 0;
        objectives().find(Objectives::bases);
        for (const CellIndex at : ground) world_grid().at(at.i, at.j).syndi = false;  // the players' now
    }
    attack_base();
    std::vector<Objectives::GunsTold>& told = objectives().gunsTold;
    const auto is_here = [&ground](const Objectives::GunsTold& one) {
        return std::ranges::count(ground, CellIndex{pos_cell(one.gun.x), pos_cell(one.gun.y)}) > 0;
    };
    // The last entry is the base fought most recently, because each call moves its own to the end.
    // After guns in A, B and A again, the third text says "another base" too.
    const bool fought_before = told.empty() || is_here(told.back());
    const std::string guns = fought_before ? "Guns left in this base: " : "Guns left in another base: ";
    const auto before = std::ranges::find_if(told, is_here);
    const int words =
        show_text({.text = left > 0 ? guns + std::to_string(left)
                                    : "The base has fallen: " + objectives().tally(Objectives::bases),
                   .x = gun.x,
                   .y = gun.y,
                   .bottom = c_orange,
                   .time = left > 0 ? 100.0 : 200.0},
                  before == told.end() ? 0 : before->words);
    // Erased only after its words were handed to show_text(), as this ends the iterator. It leaves
    // one entry for each ground.
    if (before != told.end()) told.erase(before);
    told.push_back({words, gun.position()});
}
