// Ground of the syndicate: black towers behind steel, and guns that look down every road.
#include "enemies/syndi.h"
#include "effects/lights.h"
#include "enemies/strongholds.h"
#include "environment/building.h"
#include "environment/fence.h"
#include "making/biomes/cell_frame.h"
#include "people/kinds.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

// Its guards watch the road, and look like brothers.
void put_tower(const CellFrame& at) {
    place_syndi_tower(at.cellX, at.cellY);
    int dir = any_side();
    const HumanRecord brothers = new_human(human_syndi);
    for (int guards = choose(1, 2); guards > 0; --guards, dir += 90) {
        const Vec2 post = at.to(dir, 96);
        const CellIndex road = get_nearest_road(post.x, post.y, 40);
        const Vec2 watched{cell_pos(road.i), cell_pos(road.j)};
        human_extract(place_syndi_guard(post.x, post.y, road.i < 0 ? dir : point_direction(post, watched)),
                      brothers);
    }
}

// Next to others of the district, one side may be closed.
void put_block(const CellFrame& at) {
    auto& block = put_building<objBuildPlain>(
        at.to(0, 0), {.sprite = spr::build_syndi, .layers = 5, .colour = c_black, .roof = c_red});
    block.hp = 200;
    block.syndi = true;
    const int side = any_side();
    const CellIndex beside{at.i + static_cast<int>(lx(side)), at.j + static_cast<int>(ly(side))};
    const Cell next = world_grid().look(beside.i, beside.j);
    if (next.path == 0 && next.biome == &at.biome && is_open(at.to(side))) {
        auto& fence = put_fence(at.to(side), side, spr::fence_syndi_yard, c_red);
        fence.hp = 40;
        fence.typeJumpOver = fence.vehicleColBreak = false;
        fence.layerDisM = 0.01;
        fence.layersDef = 4;
        fence.syndi = true;
    }
    auto& light = instance_create<objLight>(at.cellX, at.cellY);
    light.image_blend = c_red;
    light.image_alpha = 0.3;
    block.attach(light);
}

void put_gates(const CellFrame& at) {
    const int right = at.straight_road();
    if (right < 0) return;
    for (const int side : {right, right + 180})
        if (is_open(at.to(side)))
            put_fence(at.to(side), side + 90, choose(spr::fence_syndi_gate_1, spr::fence_syndi_gate_2), c_red)
                .creationClear = false;
}

void paint(const CellFrame& at) {
    const int floor = choose(14, 14, 13);
    const Color steel = make_colour_rgb(128, 0, 0);
    lay_ground(at, {.floor = static_cast<short>(at.on_road() ? 12 : floor),
                    .colour = at.on_road() ? steel : c_red,
                    .effect = FloorEf::concrete,
                    .day = snd::amb_syndi,
                    .roadColour = make_colour_rgb(150, 50, 50)});
    at.cell.syndi = true;
    name_area(at, "Syndicate");
    edge_wall(at, {.sprite = spr::wall_syndi, .colour = steel});
    for (const int side : land_borders(at)) {
        auto& fence = put_fence<objFenceTop>(at.to(side), side - 90, spr::fence_syndi_tall,
                                             make_colour_rgb(147, 58, 22), high_fence);
        fence.hp = 30;
        fence.vehicleColBreak = false;
        fence.layersDef = 4;
    }
    if (at.on_road()) return put_gates(at);
    count_down_modules();
    switch (choose(0, 1, 2)) {
        case 0:
            return put_tower(at);
        case 1:
            return put_block(at);
        default:
            place_syndi_turret(at.cellX, at.cellY);
    }
}

}  // namespace

const Biome bio_syndi{"bio_syndi", paint};
