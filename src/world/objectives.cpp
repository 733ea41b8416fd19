/*
 * Keeps the score of what players find in a world. Generation fills the lists of spots, count
 * turns their sizes into the rows of totOb, and from then on find raises the rows while clear
 * marks single spots as done. The totals are a snapshot, so spots added after count do not show in
 * them.
 */
#include "world/objectives.h"

#include <algorithm>

#include "sprites/ui.h"
#include "world/entity.h"

Objectives& objectives() {
    // Counted once at first use, so the table has its rows, with totals of 0, before a world is
    // made.
    static Objectives all = [] {
        Objectives none;
        none.count();
        return none;
    }();
    return all;
}

bool Objectives::is_near_nest(Vec2 at) const {
    constexpr double reach = 900;
    return std::ranges::any_of(totPearl, [at](const ObjectiveSpot& nest) {
        return !nest.done && point_distance({nest.x, nest.y}, at) < reach;
    });
}

std::vector<Vec2> Objectives::bases_to_take() const {
    std::vector<Vec2> places;
    if (totOb.size() <= bases || totOb[bases].is_full()) return places;
    for (const ObjectiveSpot& base : totBase)
        if (!base.done) places.push_back({base.x, base.y});
    return places;
}

bool Objectives::is_complete() const {
    // Rows with nothing to find are let through here, since is_full is false for a total of 0.
    return std::ranges::all_of(totOb, [](const Objective& row) { return row.total == 0 || row.is_full(); });
}

void Objectives::count() {
    news = newsDef;
    found = {};
    gunsTold = {};
    const auto total = [](const auto& spots) { return static_cast<int>(spots.size()); };
    // The order must match the enum Row, which serves as index.
    totOb = {{spr::icon_pearl, "Pearls", 0, total(totPearl), visCol},
             {spr::icon_crystal, "Crystals", 0, total(totCrystal), visCol},
             {spr::icon_package, "Hidden Packages", 0, total(totHiddenPack), c_lime},
             {spr::icon_dig, "Dig areas", 0, total(totDig), make_colour_rgb(128, 0, 0)},
             {spr::icon_base, "Bases", 0, std::min(total(totBase), 3), c_orange}};
}

void Objectives::clear(std::vector<ObjectiveSpot>& spots, int clearId) {
    const auto spot = static_cast<std::size_t>(clearId);
    // Marked, not erased: the other things hold places in this list as their clearId, and these
    // would shift.
    if (clearId >= 0 && spot < spots.size()) spots[spot].done = true;
}

// Made on demand from the marks and kept out of totOb, so cages do not count for is_complete.
Objective Objectives::cages() const {
    return {spr::icon_locked, "Cages",
            static_cast<int>(std::ranges::count_if(totPrison, &ObjectiveSpot::done)),
            static_cast<int>(totPrison.size()), c_red};
}

void Objectives::find(Row row) {
    if (row >= totOb.size()) return;
    Objective& one = totOb[row];
    if (row == bases && one.done == one.total) return;  // most worlds have more of them than are asked for
    ++one.done;
    news = newsDef;
    // Asked after the row has gone up, so the last find already leaves the label empty.
    found = is_complete() ? "" : one.label;
}
