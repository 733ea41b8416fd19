// Fields of wheat between sheds. Each cell off the road is divided into four quarters.
#include "engine/collision.h"
#include "environment/building.h"
#include "environment/fence.h"
#include "environment/floor_decor.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "making/biomes/cell_frame.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "world/floor_decal.h"
#include "world/placement.h"

namespace {

constexpr Color wood = make_colour_rgb(183, 111, 32);

void lay_field(Vec2 place) {
    auto* field = instance_create_clear<objFloorDecalShaded>(place.x, place.y);
    if (!field) return;
    field->sprite_index = spr::decal_field;
    field->image_angle = choose(0, 90);
    field->image_xscale = choose(1, -1);
    field->image_index = irandom(2);
    // Its furrows go on from the one beside it.
    for (const Vec2 way : {Vec2{-128, 0}, Vec2{0, -128}})
        if (const auto* beside = collision_point<objFloorDecalShaded>(place.x + way.x, place.y + way.y)) {
            field->image_angle = beside->image_angle;
            field->image_index = beside->image_index;
            break;
        }
}

// Sheds side by side leave an alley. What stands at its ends would shut in whoever leaps into it.
bool shuts_alley(Vec2 shed, Vec2 beside) {
    const Vec2 next = shed + (beside - shed) * 2.4;
    return collision_point<objBuildPlain>(next.x, shed.y) || collision_point<objBuildPlain>(shed.x, next.y);
}

void open_alleys(Vec2 shed) {
    for (const int side : {0, 90, 180, 270}) {
        const Vec2 next = shed + polar(128, side), alley = shed + polar(64, side);
        if (!collision_point<objBuildPlain>(next.x, next.y)) continue;
        for (const int way : {90, -90}) {
            const Vec2 end = alley + polar(54, side + way);
            if (auto* clutter = collision_point<objFloorDecor>(end.x, end.y)) instance_destroy(*clutter);
        }
    }
}

void put_shed(Vec2 place) {
    auto& shed = instance_create<objBuildPlain>(place.x, place.y);
    shed.topLayers = 0;
    shed.image_xscale = choose(1, -1);
    shed.image_yscale = choose(1, -1);
    shed.dress({.sprite = spr::build_farm_shed,
                .layers = choose(2, 3),
                .height = 0.02,
                .colour = merge_colour(wood, c_black, 0.5),
                .roof = wood,
                .angle = any_side()});
    shed.slices.back().ind = 2 + irandom(2);

    open_alleys(place);
    Vec2 beside = place + Vec2{choose(54.0, -54.0), choose(54.0, -54.0)};
    if (shuts_alley(place, beside)) beside = place * 2 - beside;
    if (shuts_alley(place, beside)) return;
    auto* clutter = instance_create_clear<objFloorDecor>(beside.x, beside.y);
    if (!clutter) return;
    clutter->sprite_index = spr::yard_farm_prop;
    clutter->image_blend = wood;
    clutter->image_angle = random(360);
    clutter->breakSnd = snd::wood_hit;
}

void plant_trees(const CellFrame& at) {
    const double out = random(32);
    double dir = random(360);
    for (int trees = choose(0, 0, 0, 1, 2); trees > 0; --trees) {
        const Vec2 place = at.to(dir, out);
        instance_create<objTreeTop>(place.x, place.y).image_blend = at.cell.col;
        dir += 180 + random_range(-45, 45);
    }
}

enum class Quarter { wheat, field, shed, trees };

// Fields are larger than a quarter: most grow what the one beside them grows.
Quarter crop(Vec2 middle, Quarter own) {
    const Vec2 beside = middle + choose(Vec2{-128, 0}, Vec2{0, -128});
    if (choose(false, false, false, true)) return own;
    if (collision_point<objWheat>(beside.x, beside.y)) return Quarter::wheat;
    return collision_point<objFloorDecalShaded>(beside.x, beside.y) ? Quarter::field : own;
}

void use_quarter(const CellFrame& at, Vec2 middle) {
    using enum Quarter;
    const Quarter use =
        choose(wheat, wheat, wheat, wheat, wheat, field, field, field, field, shed, shed, shed, trees, trees);
    switch (use == wheat || use == field ? crop(middle, use) : use) {
        case wheat:
            instance_create<objWheat>(middle.x, middle.y);
            break;
        case field:
            lay_field(middle);
            break;
        case shed:
            put_shed(middle);
            break;
        case trees:
            plant_trees(at);
    }
}

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 7,
                    .colour = generation().grassCol,
                    .effect = FloorEf::grass,
                    .day = snd::amb_town,
                    .spawn = &spawn_farm,
                    .civilians = 30,
                    .shore = spr::shore_grass,
                    .road = 0,
                    .roadColour = make_colour_rgb(150, 60, 40)});
    name_area(at, std::string(choose("Eskil", "Bo", "Zakari", "Weiwei", "Mai")) + " Farms");
    for (const int side : land_borders(at))
        if (choose(false, true)) put_fence(at.to(side), side - 90, spr::fence_farm, wood, high_fence);

    if (!at.on_road()) {
        count_down_modules();
        for (const Vec2 quarter : {Vec2{-64, -64}, Vec2{64, -64}, Vec2{-64, 64}, Vec2{64, 64}})
            use_quarter(at, at.to(0, 0) + quarter);
        gen_digspot(at);
    } else if (const int right = at.straight_road(); right >= 0) {
        for (const int side : {right, right + 180})
            if (choose(false, true))
                put_fence(at.to(side, 100), side + 90, spr::fence_farm, wood).creationClear = false;
    }
}

}  // namespace

const Biome bio_farm{"bio_farm", paint};
