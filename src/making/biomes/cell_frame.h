// What all biomes share when they paint a cell: where it lies, its ground, its borders, and the draw of what
// stands on it. Cells are painted row by row from the top left: those to the right and below are still bare.
//
//     void paint(const CellFrame& at) {
//         lay_ground(at, {.floor = 9, .colour = ..., .effect = FloorEf::asphalt, .spawn = &spawn_city});
//         name_area(at, "Arkane City", 5);
//         edge_wall(at, {.sprite = spr::wall_built, .colour = ..., .layers = 4});
//         if (at.on_road()) { hydrants, lamps } else place_module(at, {0, 1, 2}, take);
//     }
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "engine/maths.h"
#include "making/biomes/biomes.h"
#include "sounds/environment.h"
#include "world/generation.h"

struct CellFrame {
    CellFrame(int i, int j);

    int i, j;
    Cell& cell;
    const Biome& biome;
    double cellX, cellY;  // the centre

    // The cells around: 0 land, 1 open water, -1 outside the world. U is up on the screen.
    int blockR, blockL, blockU, blockD, blockUR, blockUL, blockDR, blockDL;
    int blocks() const { return blockR + blockL + blockU + blockD + blockUR + blockUL + blockDR + blockDL; }
    // 0 no road, 1 a main one, 2 a side road, -1 outside the world.
    int roadR, roadL, roadU, roadD;
    int roads() const { return roadR + roadL + roadU + roadD; }  // above 0: next to a road
    bool has_road(int dir) const;                                // on that side

    bool on_road() const { return cell.path > 0; }
    std::optional<int> street() const;  // the side where a road of the same district passes: no fence there
    // Where a house looks: to its street, else to any road beside the cell, of several the last of right,
    // left, up, down. Without one, to a side where its district goes on, if there is any.
    int front() const;
    // A straight piece of road: the direction of its right or upper side, 0 or 90. -1 for all others.
    int straight_road() const;

    Vec2 to(double dir, double distance = 128) const {  // by default, the middle of a side
        return Vec2{cellX, cellY} + polar(distance, dir);
    }
};

inline int any_side() { return choose(0, 90, 180, 270); }

struct Ground {
    short floor = 1;  // tile of the floor atlas
    Color colour;
    FloorEf effect = FloorEf::none;
    SoundId day = snd::amb_default, night = snd::amb_default, rain = snd::rain_open;
    const SpawnRule* spawn = nullptr;
    int civilians = 10;  // people on foot for each police officer among them
    SpriteId shore;      // the beach towards water; without one, walls stand there
    short road = 1;      // style of the road atlas, for cells with a road
    Color roadColour = c_white;
};
void lay_ground(const CellFrame& at, const Ground& ground);

// Each cell of an area may name it; the last one painted decides.
void name_area(const CellFrame& at, std::string name, int police = 1);

struct EdgeWall {
    SpriteId sprite;
    Color colour;
    int layers = 3;
    double ef = 0;  // how much the wall sways
};
void edge_wall(const CellFrame& at, const EdgeWall& wall);  // on every side with water, unless it has a beach

bool is_open(Vec2 side);  // no fence or wall stands there yet
// Directions of the open sides where land of another biome begins.
std::vector<int> land_borders(const CellFrame& at);
void fence_borders(const CellFrame& at, SpriteId sprite, Color colour, double height);  // one on each

// When all cells are painted: darkens the seams between districts, unless both have soft ground.
void lay_border_decals();

// Is there none of its kind within so many cells? Then it may stand here, and others keep away.
bool take_place(const CellFrame& at, Landmark kind, double apart);

// Houses of one kind differ: of several paints, one that no plot beside it has.
struct HousePaint {
    Color foot, roof;
};
template <class Look, std::size_t count>
const Look& paint_of(const CellFrame& at, const Look (&paints)[count]) {
    return paints[static_cast<std::size_t>(at.i + 3 * at.j) % count];
}

// Hydrants and lamps along a street, so many cells apart. Lamps stand on straight pieces only.
void put_hydrant(const CellFrame& at, double apart);
void put_street_lamp(const CellFrame& at, int every, double distance, Color colour, double brightness = 0.1,
                     double reach = 1.3);

// Something to dig up may lie here: it does on every few cells that call this.
void gen_digspot(const CellFrame& at);

// For cells without a road: draws one of the biome's modules until one takes the cell. `take(number, row)`
// puts it there and says so; a module that rests, because its row has a cooldown, is not asked. Repeat a
// number to weigh it.
void count_down_modules();
template <class Take>
void place_module(const CellFrame& at, std::initializer_list<int> numbers, Take take) {
    count_down_modules();
    for (int draw = 0; draw < 100; ++draw) {  // all may rest at once: then the cell stays empty
        const int number = numbers.begin()[irandom(numbers.size() - 1.0)];
        ModuleRow& row = generation().modules[{&at.biome, number}];
        if (row.cooldown <= 0 && take(number, row)) return;
    }
}
bool leave_empty(ModuleRow& row);  // the module of numbers that build nothing
