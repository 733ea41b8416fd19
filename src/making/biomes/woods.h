// How plants stand together in the forests.
#pragma once

#include "making/biomes/cell_frame.h"
#include "world/entity.h"

class objTreeTop;

Ground forest_ground();  // of firs and giants; without a beach

// Woods some cells wide alternate with open land, in each world elsewhere. Three of ten cells are above 0.8,
// where woods are closest, five above 0, seven above -0.8.
double wood_depth(int i, int j);
inline bool is_marsh(int i, int j) { return wood_depth(i, j) < -0.1; }  // in a swamp

// A group: the first one in the middle of the cell, the others around it. `put(place)` plants one.
template <class Put>
void grow_group(const CellFrame& at, int count, double apart, double dir, Put put) {
    for (int n = 0; n < count; ++n) put(at.to(dir + n * 360.0 / count, n == 0 ? 0 : apart));
}

// Up to three patches around a plant, neither on roads nor in other districts. `lay(place)` lays one.
template <class Lay>
void lay_around(const Instance& plant, double distance, Lay lay) {
    const double dir = random(360);
    const int count = choose(0, 1, 2, 3, 1, 2, 3);
    for (int n = 0; n < count; ++n) {
        const Vec2 place = plant.position() + polar(distance, dir + n * 360.0 / count);
        const Cell there = world_grid().look_at(place.x, place.y);
        if (there.path == 0 && there.biome == world_grid().look_at(plant.x, plant.y).biome) lay(place);
    }
}
void lay_undergrowth(Vec2 at, Color plant);  // ferns and moss, darker than the plant
void lay_windfall(Vec2 at);                  // an old trunk or a stump

objTreeTop& plant_large_tree(Vec2 at, SpriteId kind, Color colour);
GameObject& plant_bush(Vec2 at, Color colour);  // every third one bears fruit

// In a cell at the coast, the place for a tree towards the water; none on capes and in bays.
std::optional<Vec2> spot_at_shore(const CellFrame& at);

// One tree there, or two that stand apart, the second further inland. `put(place)` plants one.
template <class Put>
void grow_at_shore(const CellFrame& at, Put put) {
    const std::optional<Vec2> first = spot_at_shore(at);
    if (!first) return;
    put(*first);
    if (at.on_road()) return;
    const Vec2 second = *spot_at_shore(at);
    if (first->x == second.x || first->y == second.y) return;
    const double inland = point_direction(second, at.to(0, 0)) + choose(22, -22, 0);
    put(second + polar(choose(0, 32, 64), inland));
}

void put_forest_lamp(const CellFrame& at);  // on every fourth straight piece of road
