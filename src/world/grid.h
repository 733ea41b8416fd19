// The world as a square of cells, each 256 pixels wide. Generation decides about every place here, once;
// nearly everything else asks. Column i grows to the right, row j downward.
#pragma once

#include <array>
#include <vector>

#include "engine/color.h"
#include "engine/ids.h"
#include "engine/path_grid.h"

struct Biome;      // paints its cells: world/biome.h
struct SpawnRule;  // who walks and drives here: world/biome.h

// What a floor is made of: steps, tyres and splashes go by it.
enum class FloorEf : unsigned char { none, grass, asphalt, concrete, ocean, shore, count };

struct Cell {
    const Biome* biome = nullptr;           // null only in the home base
    const SpawnRule* biomeSpawn = nullptr;  // null: nobody comes
    SpriteId shoreSpr;        // beach of the cell's biome; such cells get no walls against water
    SoundId amb, ambN, ambR;  // ambience by day, at night, in rain
    Color col{255};           // of the floor
    Color overCol = c_white, roadCol = c_white;
    short spr = 1;             // floor piece of the atlas, -1 for no floor
    short over = -1;           // painted mark over the floor, -1 for none
    short roadSpr = -1;        // road style, -1 for no road
    short no = -1;             // step of the path that carved the cell, grows away from the centre
    short myArea = 0;          // its area record
    short popoCivChance = 10;  // one in this + 1 people on foot is a police officer
    short map = 0;             // 1: players have seen it, so their map shows it
    signed char overXs = 1, overYs = 1, xs = 1, ys = 1;  // mirrored pieces
    signed char roadH = 0,
                roadV = 0;   // where the road leads: 1 right or down, -1 left or up, 2 both, 0 neither
    unsigned char path = 0;  // 1 road of a main path, 2 of a side path
    FloorEf floorEf = FloorEf::none;
    bool block = true;  // closed: no path ever claimed it
    bool water = true;
    bool clear = false;  // nothing may be built here
    bool syndi = false;  // syndicate ground

    bool forbidden() const { return syndi && roadSpr < 0; }  // it leaves alone who stays on its roads
};

struct CellIndex {
    int i = 0, j = 0;
    friend bool operator==(const CellIndex&, const CellIndex&) = default;
};

class WorldGrid {
public:
    WorldGrid() { resize(150); }

    // Clears the world to `size` cells a side.
    void resize(int size);

    int gridSz = 0;
    int midGrid = 0;  // the world begins at cell (midGrid, midGrid)

    // One cell of the grid, to be read or written: it must be inside.
    Cell& at(int i, int j) { return cells_[static_cast<std::size_t>(i) * gridSz + j]; }
    const Cell& at(int i, int j) const { return const_cast<WorldGrid*>(this)->at(i, j); }

    // Any cell. Outside the grid the world is closed, without road, zone or people, and otherwise goes on as
    // it was at the border.
    Cell look(int i, int j) const;
    Cell look_at(double x, double y) const;  // the same by a place in the world

    bool inside(double i, double j) const;

    // Lists of cells, in the order of their making.
    std::vector<CellIndex> area, mainArea;            // land; a cell claimed twice stands here twice
    std::vector<CellIndex> mainPath, sidePath, road;  // road cells along their paths, and all of them
    std::vector<CellIndex> shoreCell;                 // water beside land

    PathGrid pathGrid;  // open where vehicles may plan a way: roads in the world, rooms in the base

private:
    std::vector<Cell> cells_;
};

// The grid of the running game.
WorldGrid& world_grid();

int pos_cell(double v);                                     // cell of a coordinate
inline double cell_pos(double i) { return i * 256 + 128; }  // its centre

CellIndex ahead(CellIndex from, int dir, int cells = 1);  // `dir`: a quarter of the compass, in degrees

// Questions about cells that may lie outside.
int gget_block(double i, double j);      // 0 land, 1 closed, -1 outside
int gget_block_pos(double x, double y);  // Spare: the same by a place; -1 until the world is complete
int gget_road(double i, double j);       // 0 none, 1 main road, 2 side road, -1 outside
bool gget_floor(double i, double j);     // dry
void set_grid_floor(int i, int j, int spr, Color colour);  // Spare

// The sides of a cell that border on something: their directions in degrees (west 180, east 0, north 90,
// south 270), -1 for the others. At the edge of the world every side differs, and none is water.
using Sides = std::array<int, 4>;
Sides gen_bio_check(int i, int j, const Biome& biome);      // sides with another biome
Sides gen_bio_check_inv(int i, int j, const Biome& biome);  // Spare: sides with this biome
Sides gen_wall_check(int i, int j);                         // sides with water, unless the cell has a beach
Sides gen_wall_check_inv(int i, int j);                     // Spare: sides with land

// Do the cells ahead touch land or the edge of the world? A path looks before it is carved.
bool gcheck_line_for_floor(double x, double y, double dir, double steps);
bool gcheck_line_for_road(double x, double y, double dir, double steps);  // Spare: the same for roads
bool gcheck_thickline_for_floor(double x, double y, double dir, double steps, double thick);  // Spare
bool gcheck_thickline_for_floor_pid(double x, double y, double dir, double steps, double thick, double pid,
                                    double tol);
bool gcheck_rect_for_floor(double x1, double y1, double x2, double y2);

// The road cell nearest to a place among the n x n cells around it; {-1, -1} if there is none.
CellIndex get_nearest_road(double x, double y, int n);

// For who walks from one place to another: a finer grid of all that lies around both. What is solid there is
// still to be added.
struct WalkingGround {
    static constexpr double cell = 32;  // a person fits into one
    Rect area;
    PathGrid grid;
};
WalkingGround walking_ground(Vec2 from, Vec2 to, double margin, bool (*is_closed)(const Cell& cell),
                             double cell = WalkingGround::cell);

// Spare: of the cells that can be reached along the road from cell (i, j), the one nearest to a place, and
// how far away its centre is. Without a road there it is {-1, -1}.
struct RoadCell {
    CellIndex cell{-1, -1};
    double distance = 0;
};
RoadCell road_nearest_to_obj(int i, int j, double x, double y);
