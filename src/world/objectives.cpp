#include "world/objectives.h"

#include "sprites/ui.h"
#include "world/entity.h"

Objectives& objectives() {
    static Objectives all;
    return all;
}

bool Objectives::is_near_nest(Vec2 at) const {
    constexpr double reach = 900;
    return std::ranges::any_of(totPearl, [at](const ObjectiveSpot& nest) {
        return !nest.done && point_distance({nest.x, nest.y}, at) < reach;
    });
}

void Objectives::count() {
    news = newsDef;
    const auto total = [](const auto& spots) { return static_cast<int>(spots.size()); };
    totOb = {{spr::icon_pearl, "Pearls", 0, total(totPearl), visCol},
             {spr::icon_crystal, "Crystals", 0, total(totCrystal), visCol},
             {spr::icon_package, "Hidden Packages", 0, total(totHiddenPack), c_lime},
             {spr::icon_dig, "Dig areas", 0, total(totDig), make_colour_rgb(128, 0, 0)},
             {spr::icon_base, "Bases", 0, 3, make_colour_rgb(255, 160, 64)}};
}

void Objectives::find(Row row, std::vector<ObjectiveSpot>& spots, int clearId) {
    const auto spot = static_cast<std::size_t>(clearId);
    if (clearId >= 0 && spot < spots.size()) spots[spot].done = true;
    if (row < totOb.size()) ++totOb[row].done;
    news = newsDef;
}
