// Family houses, each in a garden behind a white fence.
#include "environment/fence.h"
#include "making/biomes/landmarks.h"
#include "making/buildings/blueprints.h"
#include "sounds/environment.h"
#include "sprites/environment.h"

namespace {

void put_villa(const CellFrame& at) {
    at.cell.spr = choose(2, 0);  // a garden, not the pavement of the street
    BuildingLooks looks = family_house();
    looks.blueprint = &bp_home;
    put_building<objBuildPlain>(at.to(0, 0), looks);
    for (const int side : {0, 90, 180, 270}) {
        if (is_open(at.to(side))) put_fence(at.to(side), side + 90, spr::fence_villa, c_white, high_fence);
    }
}

// What a cell off the road may hold.
enum Plot : int { villa, filling_station, court, empty };

bool put_module(const CellFrame& at, int number, ModuleRow& row) {
    switch (number) {
        case villa:
            put_villa(at);
            break;
        case filling_station:
            return at.roads() > 0 && put_filling_station(at);
        case court:
            return put_court(at);
        default:
            row.cooldown = irandom(10) + 10;
    }
    return true;
}

void paint(const CellFrame& at) {
    const Color ground = make_colour_rgb(100, 100, 60);
    lay_ground(at, {.floor = 5,
                    .colour = ground,
                    .effect = FloorEf::concrete,
                    .day = snd::amb_town,
                    .spawn = &spawn_rich});
    name_area(at, std::string(choose("Toppa", "Jemel", "Lawron", "Golgen", "Adamant")) + " Villas");
    edge_wall(at, {.sprite = spr::wall_built, .colour = ground, .layers = 2});
    fence_borders(at, spr::fence_brown, make_colour_rgb(147, 58, 22), high_fence);
    if (at.on_road())
        put_hydrant(at, 4.5);
    else
        place_module(at, {villa, filling_station, court, empty},
                     [&](int number, ModuleRow& row) { return put_module(at, number, row); });
}

}  // namespace

const Biome bio_rich{"bio_rich", paint};
