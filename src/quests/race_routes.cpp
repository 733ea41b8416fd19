// Where races lead: laid over the roads when the world is made.
#include "quests/quests.h"
#include "quests/races.h"
#include "world/grid.h"

namespace {

bool is_blocked(Vec2 from, Vec2 to) {
    for (const objAllPar& one : collision_line_list<objAllPar>(from.x, from.y, to.x, to.y))
        if (one.typePar == TypePar::fixed || one.typeObj == TypeObj::breakable) return true;
    return false;
}

// A walk over the paths that never turns back. Empty if it got stuck.
std::vector<Vec2> walk_paths(int i, int j, int steps) {
    const WorldGrid& grid = world_grid();
    std::vector<Vec2> points;
    int last = 0;
    while (steps-- > 0) {
        const Vec2 here{cell_pos(i), cell_pos(j)};
        int direction = choose(0, 90, 180, 270), tries = 0;
        for (; tries < 4; ++tries, direction = (direction + 90) % 360) {
            const int to_i = i + static_cast<int>(lx(direction)), to_j = j + static_cast<int>(ly(direction));
            const Vec2 there{cell_pos(to_i), cell_pos(to_j)};
            if (!grid.inside(to_i, to_j) || grid.at(to_i, to_j).path == 0) continue;
            if ((direction + 180) % 360 == last || is_blocked(here, there)) continue;
            i = to_i;
            j = to_j;
            points.push_back(there);
            break;
        }
        if (tries == 4) return {};
        last = direction;
    }
    return points;
}

}  // namespace

void q_load_races(int i, int j) {
    for (int attempts = 0; attempts <= 50; ++attempts) {
        std::vector<Vec2> route = walk_paths(i, j, 30 + irandom(10));
        if (route.empty()) continue;
        quests().race.routes.push_back(std::move(route));
        return;
    }
}
