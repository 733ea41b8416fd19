#include "people/crowd.h"

#include <algorithm>
#include <vector>

#include "effects/world_view.h"
#include "environment/building.h"
#include "people/corpse.h"
#include "people/entrance.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/quests.h"
#include "world/biome.h"
#include "world/day_clock.h"
#include "world/game_speed.h"
#include "world/grid.h"

void Crowd::count() {
    const DayClock& clock = day_clock();
    civMax = clock.night ? civHumMax * clock.humanSpawnM : civHumMax;
    civCur = instance_number<objCivilian>() + instance_number<objHCorpse>() * 0.5;
    std::erase_if(scares, [](Scare& one) { return !one.left.holds(game_speed().gs); });
}

void Crowd::remember(Vec2 shots) {
    constexpr double one_place = 200;
    for (Scare& one : scares)
        if (point_distance(one.at, shots) < one_place) {
            one.left = scareTime;
            return;
        }
    scares.push_back({shots, scareTime});
}

const Crowd::Scare* Crowd::scare_near(Vec2 at) const {
    const Scare* nearest = nullptr;
    double best = scareReach;
    for (const Scare& one : scares)
        if (const double distance = point_distance(one.at, at); distance < best)
            nearest = &one, best = distance;
    return nearest;
}

double Crowd::danger(Vec2 at) const {
    constexpr double fresh = 300;
    double sum = 0;
    for (const Scare& one : scares)
        if (one.left.steps() > scareTime - fresh)
            sum += std::max(0.0, scareReach - point_distance(one.at, at));
    return sum;
}

namespace {

struct Candidate {
    int i = 0, j = 0;
    const HumanKind* kind = nullptr;
};

// Up to three for each open cell of a line.
void ask_for_people(std::vector<Candidate>& candidates, int i, int j) {
    const WorldGrid& grid = world_grid();
    i = static_cast<int>(clamp(i, 0, grid.gridSz - 1));
    j = static_cast<int>(clamp(j, 0, grid.gridSz - 1));
    const Cell& cell = grid.at(i, j);
    if (cell.block || !cell.biomeSpawn) return;
    const HumanKind* kind = cell.biomeSpawn->draw().human;
    for (int left = irandom(3); left > 0; --left) candidates.push_back({i, j, kind});
}

void go_home(objHuman& person) {
    objEntrance* door = instance_nearest<objEntrance>(person.x, person.y);
    if (!door) return;
    person.wander.type = HumanMind::Wander::toEntrance;
    person.wander.entrance = door;
    person.wander.giveUp = 300;
}

void place(const Candidate& candidate) {
    const Cell& cell = world_grid().at(candidate.i, candidate.j);
    if (crowd().scare_near({cell_pos(candidate.i), cell_pos(candidate.j)})) return;
    if (cell.roadSpr >= 0) return place_taxi_customer(candidate.i, candidate.j, candidate.kind);
    const Vec2 corner{candidate.i * 256.0, candidate.j * 256.0};
    const Rect reach = world_view().rect().grown(240);  // nobody lives further out
    const double x = clamp(corner.x + random(256), reach.left, reach.right);
    const double y = clamp(corner.y + random(256), reach.top, reach.bottom);
    if (pos_cell(x) != candidate.i || pos_cell(y) != candidate.j) return;
    const bool crowded = crowd().civCur >= crowd().civMax;
    if (!candidate.kind || crowded || collision_circle<objObstaclePar>(x, y, 8)) return;
    if (collision_point<objBuild>(x, y, {.exact = false})) return;  // in a garage with its door shut
    if (irandom(cell.popoCivChance) == 0) {
        // In a hunt the stars tell how many come.
        if (instance_number<objGov>() < Crowd::popoHumMax && wanted().wantedsA() == 0)
            human_extract(instance_create<objGov>(x, y), new_human(human_popo));
        return;
    }
    auto& civilian = instance_create<objCivilian>(x, y);
    human_extract(civilian, new_human(*candidate.kind));
    if (choose(false, true)) go_home(civilian);
    offer_quest(civilian);
}

}  // namespace

// An edge that moves outward brings new cells; now and then all edges are looked at.
void spawn_civilian_humans() {
    Crowd& now = crowd();
    const WorldView& view = world_view();
    const bool all = !now.civHumSpawnTmr.holds(game_speed().gs);
    if (all) now.civHumSpawnTmr = Crowd::civHumSpawnTmrDef + random(Crowd::civHumSpawnTmrDefRnd);

    std::vector<Candidate> candidates;
    const auto edge = [&](int& last, double place, bool outside, bool row) {
        const int line = static_cast<int>(place);
        if (line == last && !all) return;
        if ((line > last || all) && outside) {
            const int first = row ? view.floor.column : view.floor.row;
            const int count = row ? view.floor.columns : view.floor.rows;
            for (int i = first; i < first + count; ++i)
                row ? ask_for_people(candidates, i, line) : ask_for_people(candidates, line, i);
        }
        last = line;
    };
    const Rect seen = view.rect(), near = seen.grown(64), far = seen.grown(128);
    const double top = std::floor(near.top / 256), bottom = std::ceil(near.bottom / 256);
    const double left = std::floor(near.left / 256), right = std::ceil(near.right / 256);
    edge(now.gridBorTop, top, cell_pos(top) < far.top, true);
    edge(now.gridBorBot, bottom, cell_pos(bottom) > far.bottom, true);
    edge(now.gridBorLeft, left, cell_pos(left) < far.left, false);
    edge(now.gridBorRight, right, cell_pos(right) > far.right, false);
    for (const Candidate& candidate : candidates) place(candidate);
}
