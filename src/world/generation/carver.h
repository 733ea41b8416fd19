// Carves the land of a world out of the sea, path by path. A path is a line of road cells, widened to its
// sides; it changes biome whenever the current one has run its length, and every run of a biome is an area.
// Main path and side paths share one biome and its remaining length, and hand them on to each other.
#pragma once

#include <optional>
#include <span>

#include "world/generation/generation.h"

enum class PathKind { none, main, side };

// How a biome runs along the paths.
struct BiomeRun {
    const Biome* biome;
    double runLength;  // road cells before it ends, and how many more at most
    int runLengthRnd;
    int edgeStep, edgeStepRnd;  // cells that it reaches sideways, both sides together
    bool edgeFill = false;      // beyond that, another biome fills the land; else there is none
    bool filler = false;        // may fill so
    bool ownThickness = false;  // paths are this thick in it, instead of what they would be
    int thickness = 2, thicknessRnd = 4;
    bool noPortalStart = false;  // never where a path lands after a jump
    PathKind banned = PathKind::none;
};

struct PathStyle {
    int thickness = 2;                            // cells to each side
    int sideThickness = 2, sideThicknessRnd = 6;  // side paths alternate between this and the above
    int turn = 2, turnRnd = 10;                   // cells between two turns
    int sideLength = 15, sideLengthRnd = 40;
    int sideEvery = 2, sideEveryRnd = 3;  // cells between two side paths
};

CellIndex ahead(CellIndex from, int dir, int cells = 1);  // for directions along the grid

// One of the directions, each with the same chance, that `fits`.
template <class Fits>
std::optional<int> draw_dir(std::span<const int> dirs, Fits fits) {
    std::array<int, 4> fitting;
    int count = 0;
    for (const int dir : dirs)
        if (fits(dir)) fitting[count++] = dir;
    if (count == 0) return {};
    return fitting[irandom(count - 1)];
}

class Carver {
public:
    explicit Carver(std::span<const BiomeRun> runs) : runs(runs) {}

    void main_path(CellIndex start, int steps, int base_dir, const PathStyle& style);

private:
    void side_path(CellIndex start, int steps, int base_dir, const PathStyle& style, int no);
    std::optional<CellIndex> landing(CellIndex from, int& dir) const;

    void open_area(const Biome* biome);
    void change_biome(PathKind kind, bool landed);
    void start_step();  // the reach of the biome is counted anew
    enum class Flanks { both, left, right };
    void widen(CellIndex centre, int dir, int thickness, Flanks flanks, int no, PathKind kind);
    // `stretch` is given for road cells, `no` grows away from the centre of the world.
    void claim(CellIndex at, PathKind kind, std::optional<Stretch> stretch, int no);
    const Biome* filler();

    std::span<const BiomeRun> runs;
    const BiomeRun* run = nullptr;
    double fuel = 0;  // road cells left of the run
    bool fuel_is_out = false;
    int reach = 0;        // cells of this step beside the road
    bool beyond = false;  // the reach has gone past what the biome takes
    const Biome* filling = nullptr;
    int area = 0;
};
