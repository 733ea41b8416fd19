// Blocks of flats between shops, lawns and parked cars. Nobody has far to go for anything.
#include "environment/fence.h"
#include "environment/tree.h"
#include "making/biomes/landmarks.h"
#include "making/buildings/blueprints.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "world/floor_decal.h"

namespace {

void put_flats(const CellFrame& at) {
    static constexpr Color paints[] = {make_colour_rgb(200, 180, 100), make_colour_rgb(200, 130, 90),
                                       make_colour_rgb(170, 180, 150), make_colour_rgb(210, 190, 160),
                                       make_colour_rgb(150, 110, 100)};
    put_building<objBuildPlain>(
        at.to(0, 0), {.sprite = choose(spr::build_apartment_1, spr::build_apartment_2, spr::build_apartment_3,
                                       spr::build_apartment_4),
                      .height = 0.02,
                      .colour = make_colour_rgb(20, 18, 10),
                      .roof = paint_of(at, paints),
                      .blueprint = &bp_appartment});
}

void put_lawn(const CellFrame& at) {
    const Color green = generation().grassCol;
    auto& lawn = instance_create<objNormalFloor>(at.cellX, at.cellY);
    lawn.sprite_index = spr::floor_lawn;
    lawn.image_blend = green;
    lawn.image_xscale = lawn.image_yscale = 0.7;
    for (int trees = choose(1, 2); trees > 0; --trees) {
        const Vec2 place = at.to(0, 0) + random_way(0, 70);
        instance_create<objTreeTop>(place.x, place.y).image_blend = green;
    }
    const int front = at.front();
    for (const int side : {0, 180, 270, 90}) {
        objFence& fence = put_fence(at.to(side, 80), side + 90, spr::fence_farm, c_white);
        fence.image_xscale = 0.6;
        if (side == front) open_gate(fence);
    }
}

// What a cell off the road may hold.
enum Plot : int {
    flats,
    filling_station,
    court,
    parking,
    lawn,
    hospital,
    restaurant,
    weapon_store,
    tool_store,
    empty
};

bool put_module(const CellFrame& at, int number, ModuleRow& row) {
    switch (number) {
        case flats:
            put_flats(at);
            break;
        case filling_station:
            return put_filling_station(at);
        case court:
            return put_court(at);
        case parking:
            if (at.roads() <= 0) return false;
            row.rest_after(3, irandom(3) + 5);
            put_parking(at);
            break;
        case lawn:
            row.rest_after(3, irandom(3) + 5);
            put_lawn(at);
            break;
        case hospital:
            return put_hospital(at);
        case restaurant:
            return put_restaurant(at);
        case weapon_store:
            return put_weapon_store(at);
        case tool_store:
            return put_tool_store(at);
        default:
            return leave_empty(row);
    }
    return true;
}

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 3,
                    .colour = make_colour_rgb(100, 70, 30),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .spawn = &spawn_suburb,
                    .civilians = 15});
    name_area(at, std::string(choose("Calim", "Lamia", "Keyyo", "Wassia", "Amaresh")) + " Urbans");
    edge_wall(at, {.sprite = spr::wall_suburb, .colour = make_colour_rgb(80, 40, 10)});
    fence_borders(at, spr::fence_brown, make_colour_rgb(147, 58, 22), high_fence);
    if (at.on_road()) return;
    place_module(at, {flats,        flats,        filling_station, court,        parking,      lawn,
                      hospital,     restaurant,   restaurant,      restaurant,   restaurant,   restaurant,
                      restaurant,   restaurant,   restaurant,      weapon_store, weapon_store, weapon_store,
                      weapon_store, weapon_store, weapon_store,    tool_store,   tool_store,   tool_store,
                      tool_store,   tool_store,   empty,           empty},
                 [&](int number, ModuleRow& row) { return put_module(at, number, row); });
}

}  // namespace

const Biome bio_suburb{"bio_suburb", paint};
