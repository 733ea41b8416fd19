// Carves the land of a world out of the sea, path by path. A path is a line of road cells, widened to its
// sides; it changes biome whenever the current one has run its length, and every run of a biome is an area.
// Main path and side paths share one biome and its remaining length, and hand them on to each other.
#pragma once

#include <optional>
#include <span>

#include "world/generation.h"

enum class PathKind { none, main, side };

// How a biome runs along the paths.
struct BiomeRun {
    const Biome* biome;
    Roll length;              // in road cells
    Roll reach;               // cells beside the road that it takes at each step, both sides together
    bool filled;              // beyond its reach another biome fills the land, else there is none
    bool filler;              // it may fill so
    Roll thickness;           // cells to each side of the road
    bool always_thick;        // so everywhere, else only on some stretches
    bool no_landing = false;  // never where a path lands after a jump
    PathKind banned = PathKind::none;
};

struct PathStyle {
    int thickness = 2;         // cells to each side
    Roll sideThickness{2, 6};  // side paths alternate between this and the above
    Roll turn{2, 10};          // cells between two turns
    Roll sideLength{15, 40};
    Roll sideEvery{2, 3};  // cells between two side paths
};

void clear_path(const std::vector<CellIndex>& path);  // removes what stands on it, like fences of districts
void join_dead_ends();  // a street that ends at the fence before another one leads into it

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
    // Spare: in the biome that the path before it ended in.
    void maze_path(CellIndex start, int steps, int dir, int first_turn, const Roll& turn, int no);

private:
    void side_path(CellIndex start, int steps, int base_dir, const PathStyle& style, int no);
    std::optional<CellIndex> landing(CellIndex from, int& dir) const;

    void open_area(const Biome* biome);
    void change_biome(PathKind kind, bool landed);
    void start_step();  // the reach of the biome is counted anew
    enum class Flanks { both, left, right };
    void widen(CellIndex centre, int dir, int thickness, Flanks flanks, int no, PathKind kind);
    // Makes land: the road itself, or what lies beside it. `no` grows away from the centre of the world.
    void claim(CellIndex at, PathKind kind, bool road, int no);
    const Biome* filler();

    std::span<const BiomeRun> runs;
    const BiomeRun* run = nullptr;
    double fuel = 0;      // road cells left of the run
    int reached = 0;      // cells of this step beside the road
    bool beyond = false;  // more than the biome takes
    const Biome* filling = nullptr;
    int area = 0;
};
