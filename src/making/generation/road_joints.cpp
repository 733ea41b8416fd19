/*
 * Evens out the kinds of road first and picks the pieces to draw afterwards. Short stretches take
 * over the look of a neighbouring road of the other kind, which changes the grid itself. Choosing
 * a tile then reads the neighbours' road sprites, or the saved directions, and writes back where
 * the road leads.
 */
#include "making/generation/road_joints.h"

#include <array>
#include <vector>

#include "engine/collision.h"
#include "environment/traffic_light.h"
#include "world/entity.h"

namespace {

constexpr std::array<CellIndex, 4> sides{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};

// Streets are paved, tracks are not.
enum class Road { none, track, street };
Road road_at(int i, int j) {
    const int style = world_grid().look(i, j).roadSpr;
    return style < 0 ? Road::none : style == 0 ? Road::track : Road::street;
}

// Looks at the cell itself and all eight around it, corners included.
bool touches_water(CellIndex at) {
    for (int i = at.i - 1; i <= at.i + 1; ++i)
        for (int j = at.j - 1; j <= at.j + 1; ++j)
            if (world_grid().look(i, j).water) return true;
    return false;
}

// Goes on as a road beside it that is of the other kind. Those of the syndicate end at its gates.
bool take_look_of_neighbour(CellIndex at) {
    // The first fitting side wins, in the order right, down, left, up. A cell without such a
    // neighbour stays as it is, and the result tells whether anything changed.
    WorldGrid& grid = world_grid();
    Cell& cell = grid.at(at.i, at.j);
    if (cell.syndi) return false;
    for (const auto& [right, down] : sides) {
        const Road beside = road_at(at.i + right, at.j + down);
        if (beside == Road::none || beside == road_at(at.i, at.j)) continue;
        const Cell& like = grid.at(at.i + right, at.j + down);
        if (like.syndi) continue;
        cell.roadSpr = like.roadSpr, cell.roadCol = like.roadCol;
        cell.floorEf = like.floorEf;
        if (cell.roadSpr > 0) return true;  // it hides the ground
        // A track lets the ground show through, so the ground has to come from the neighbour as
        // well.
        cell.spr = like.spr, cell.col = like.col;
        if (!touches_water(at)) cell.shoreSpr = like.shoreSpr;  // else its district has built a wall there
        return true;
    }
    return false;
}

// Pieces of road that are too short between others: all cells of each.
std::vector<CellIndex> short_pieces(Road kind, std::size_t longest) {
    const int size = world_grid().gridSz;
    // Shared by all starts: a road cell whose piece was already walked finds nothing new, and its
    // empty piece adds nothing.
    std::vector<bool> seen(static_cast<std::size_t>(size * size));
    std::vector<CellIndex> found, piece;
    const auto visit = [&](int i, int j) {
        if (!world_grid().inside(i, j) || road_at(i, j) != kind) return;
        if (const auto place = static_cast<std::size_t>(i * size + j); !seen[place]) {
            seen[place] = true;
            piece.push_back({i, j});
        }
    };
    for (const CellIndex start : world_grid().road) {
        piece.clear();
        visit(start.i, start.j);
        // The piece grows while it is walked. The cell is copied out of it, because adding more
        // may move the elements.
        for (std::size_t n = 0; n < piece.size(); ++n)
            for (const CellIndex at = piece[n]; const auto& [right, down] : sides)
                visit(at.i + right, at.j + down);
        if (piece.size() <= longest) found.insert(found.end(), piece.begin(), piece.end());
    }
    return found;
}

// Between two tracks that meet there its kerb would be a lone stump.
bool has_corner_of_tracks(CellIndex at) {
    // Pairs each side with the next one round, the last with the first. Tracks on opposite sides
    // alone, left and right for example, make no corner.
    for (std::size_t n = 0; n < sides.size(); ++n) {
        const CellIndex a = sides[n], b = sides[(n + 1) % sides.size()];
        if (road_at(at.i + a.i, at.j + a.j) == Road::track && road_at(at.i + b.i, at.j + b.j) == Road::track)
            return true;
    }
    return false;
}

// Mirrors a piece across its own road, so that a long street does not repeat itself.
int either_way() { return choose(1, -1); }

}  // namespace

void even_out_roads() {
    constexpr std::size_t longest_track = 5, longest_street = 3;
    // Tracks come first: those that turn into streets here may lengthen a street that would
    // otherwise be too short below.
    for (const CellIndex at : short_pieces(Road::track, longest_track)) take_look_of_neighbour(at);
    // A street that becomes a track can shorten its neighbours or give them a corner of tracks,
    // hence the repetition. In here streets only ever turn into tracks, so their number falls with
    // each change and the loop ends.
    for (bool changed = true; changed;) {
        changed = false;
        for (const CellIndex at : short_pieces(Road::street, longest_street))
            changed |= take_look_of_neighbour(at);
        for (const CellIndex at : world_grid().road)
            if (road_at(at.i, at.j) == Road::street && has_corner_of_tracks(at))
                changed |= take_look_of_neighbour(at);
    }
}

bool joint_is_cut(CellIndex from, CellIndex to) {
    const objAllPar* across =
        collision_line<objAllPar>(cell_pos(from.i), cell_pos(from.j), cell_pos(to.i), cell_pos(to.j));
    return across && across->creationClear;
}

RoadPiece road_tile(int i, int j, bool as_saved) {
    WorldGrid& grid = world_grid();
    // The outermost cells get no piece, as the neighbours are read below without a check of the
    // border.
    if (i <= 0 || j <= 0 || i >= grid.gridSz - 1 || j >= grid.gridSz - 1) return {};

    Cell& cell = grid.at(i, j);
    const auto joined = [&](int di, int dj) {
        if (as_saved) return road_leads(cell, di, dj);
        return grid.at(i + di, j + dj).roadSpr >= 0 && !joint_is_cut({i, j}, {i + di, j + dj});
    };
    // All four answers are needed before the directions are written to the same cell, since a
    // saved road is read from there.
    const bool right = joined(1, 0), left = joined(-1, 0), up = joined(0, -1), down = joined(0, 1);
    const int across = right + left, along = up + down;
    if (across + along == 0) return {};

    // 2 stands for both sides, 1 for right or down, -1 for left or up, and 0 for neither. A road
    // that leads up and right has roadH 1 and roadV -1.
    cell.roadH = static_cast<signed char>(across == 2 ? 2 : right - left);
    cell.roadV = static_cast<signed char>(along == 2 ? 2 : down - up);

    if (across == 2 && along == 2) {
        const double x = cell_pos(i), y = cell_pos(j);
        // Lights that already stand at the crossing are kept, so asking for the tile again does
        // not double them.
        if (!collision_circle<objRoadLightC>(x, y, 32)) {
            objRoadLightC& lights = instance_create<objRoadLightC>(x, y);
            lights.r = lights.l = lights.u = lights.d = true;
        }
        const int xs = either_way();
        return {2, 1, xs, either_way()};
    }
    // The last two numbers mirror the piece. With left, right and up joined the last is 1, with
    // down instead of up it is -1. Chance decides only where a mirrored piece joins the same
    // sides.
    if (across == 2) return along ? RoadPiece{1, 1, 1, up ? 1 : -1} : RoadPiece{0, 0, either_way(), 1};
    if (along == 2) return across ? RoadPiece{0, 1, right ? 1 : -1, 1} : RoadPiece{1, 0, 1, either_way()};
    // One of each is left here: a bend, whose two mirrorings are both fixed by where it leads.
    if (across && along) return {2, 0, left ? 1 : -1, down ? 1 : -1};
    if (across) return {3, 1, right ? 1 : -1, either_way()};
    return {3, 0, either_way(), down ? 1 : -1};
}
