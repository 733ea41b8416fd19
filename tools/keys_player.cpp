/*
 * Plays the game through its keys: the code looks at the world, sets which keys are held, and lets
 * game steps pass. Walker searches a way over small squares and walks it, Driver follows the road
 * cells in the right lane, and take_car() and get_out() lead from one to the other. Walker::go()
 * and the Driver's methods mostly set keys for the coming step, so the caller has to call pass()
 * between calls, and a key stays held until somebody lets it go. All walkers share one memory of
 * obstacles, which arrive_by_car() must lay out before the first way is planned.
 */
#include "keys_player.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <queue>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/activation.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "game/start.h"
#include "people/persons.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/biome.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/players.h"

// The first player's object is a person or a vehicle, so at most one of on_foot() and at_wheel()
// is set, and both are null when this is. Ask again after pass(), as a step can change it.
GameObject* me() { return game_flow().allDead ? nullptr : get_alive(players()[0].obj); }
objHuman* on_foot() { return as<objHuman>(me()); }
objVehiclePar* at_wheel() { return as<objVehiclePar>(me()); }

// The pointers lead into the running world: use them before the next step.
std::vector<const GameObject*> enemies_in_sight() {
    std::vector<const GameObject*> seen;
    for (const objAllPar& one : instances_all<objAllPar>())
        if ((one.vis || one.syndi || is<objEscortHunters>(one)) && one.player < 0 &&
            world_view().rect().contains(one.position()))
            seen.push_back(&one);
    return seen;
}

namespace {

constexpr int side = 24;  // of the squares in which a walker thinks

// What stood in the way where he has been: the costs of squares all over the world.
class Memory {
public:
    // Needs the new world's grid, as its size gives the number of squares. 1 is plain ground, the
    // least cost.
    void forget() { costs.assign(static_cast<std::size_t>(wide() * wide()), 1); }
    unsigned char& at(Vec2 place) {
        // Places beyond the world fall on its edge squares, so the index stays in range.
        const auto row = [](double x) { return std::clamp(static_cast<int>(x / side), 0, wide() - 1); };
        return costs[static_cast<std::size_t>(row(place.y) * wide() + row(place.x))];
    }

private:
    // The one more is for the rest: 10 cells are 2560 px, which is 106 whole squares and a part.
    static int wide() { return world_grid().gridSz * 256 / side + 1; }
    std::vector<unsigned char> costs;
};
Memory& memory() {
    static Memory known;
    return known;
}

}  // namespace

void arrive_by_car() {
    input_reset();
    start_game("world");
    // Gives up after a minute or when all are dead, so callers have to check on_foot() themselves.
    for (int steps = 0; steps < 60 * second && !on_foot() && !game_flow().allDead; ++steps) game_step();
    memory().forget();
}

void stand_at(Vec2 at) {
    if (!me()) return;
    me()->x = at.x;
    me()->y = at.y;
    if (on_foot()) on_foot()->stay_here();
    // The camera goes first, so that the view read next is the one at the new place.
    camera()->show_place(at);
    world_view().read();  // what is far from the view sleeps
}

void go_to_town() {
    std::vector<Vec2> streets;
    for (const CellIndex cell : world_grid().road)
        if (const Biome* place = world_grid().at(cell.i, cell.j).biome;
            place && (place->name == "bio_city" || place->name == "bio_suburb"))
            streets.push_back(Vec2{cell_pos(cell.i), cell_pos(cell.j)} + Vec2{110, 110});
    // Whether a place is free can be told only after he stands there and a step has passed, since
    // things far from the view sleep. After 50 failures he stays at the last place; without town
    // streets he stays where he was.
    for (int tries = 0; tries < 50 && !streets.empty() && me(); ++tries) {
        const Vec2 at = choose_from(streets);
        stand_at(at);
        pass();
        if (!collision_circle<objObstaclePar>(at.x, at.y, 40)) break;
    }
    pass(10 * second);
}

void hold(int key, bool down) { input_key(key, down); }
namespace {
void (*watcher)() = nullptr;
}
// There is one watcher: a new one replaces the old, and null ends the watching. It sees the steps
// of pass(), not those in arrive_by_car().
void watch_steps(void (*after_each)()) { watcher = after_each; }
void pass(int steps) {
    while (steps-- > 0) {
        game_step();
        if (watcher) watcher();
    }
}
// Time passes after the release too, so that two taps in a row are two presses and not one long
// one.
void tap(int key) {
    hold(key);
    pass(2);
    hold(key, false);
    pass();
}

void point_mouse_at(Vec2 place) {
    const Vec2 at = world_view().on_screen(place);
    input_mouse_move(at.x, at.y);
}

// ---- On foot

namespace {

// Rounds down below zero as well: -10 becomes -24, where a cast would give 0. So the squares of a
// Ground lie exactly on those of the memory.
double on_square(double x) { return std::floor(x / side) * side; }

// The ground between two places, and round about, as far as the player has seen it.
class Ground {
public:
    // The margin of 1200 px leaves room for detours. The order counts: obstacles in view first,
    // then the exchange with the memory, and last enemies and people, who move and must not be
    // remembered.
    Ground(Vec2 from, Vec2 to, bool leaps)
        : area{on_square(std::min(from.x, to.x) - 1200), on_square(std::min(from.y, to.y) - 1200),
               std::max(from.x, to.x) + 1200, std::max(from.y, to.y) + 1200},
          columns(column(area.right) + 1),
          rows(row(area.bottom) + 1),
          cost(static_cast<std::size_t>(columns * rows), 1) {
        const Rect seen = world_view().rect();
        for (Instance* one : instances_within(seen)) {
            const objVehiclePar* car = as<objVehiclePar>(one);
            const bool low = is<objAllPar>(*one) && static_cast<objAllPar*>(one)->typeJumpOver;
            if (is<objObstaclePar>(*one) || (car && !car->active)) weigh(*one, 14, low ? leap : 0);
        }
        for (int j = 0; j < rows; ++j)
            for (int i = 0; i < columns; ++i) {
                const Vec2 at = middle(i, j);
                const bool inside = world_grid().inside(pos_cell(at.x), pos_cell(at.y));
                const Cell cell = world_grid().look_at(at.x, at.y);
                unsigned char& known = memory().at(at);
                // In view, the memory is overwritten, so an obstacle that has gone is forgotten.
                // Out of view, what was seen earlier stands.
                if (seen.contains(at)) known = cost[index(i, j)];
                // The memory keeps the fence as a fence. Only this plan takes it for a wall, so a
                // later one with leaps can still cross it.
                cost[index(i, j)] = known == leap && !leaps ? 0 : known;
                // Ground is read from the grid for every plan and so isn't put into the memory.
                // Forbidden land stays passable at 40, so that he can get out of it.
                raise(cost[index(i, j)], !inside ? 0 : cell.forbidden() ? 40 : cell.water ? 5 : 1);
            }
        for (const GameObject* enemy : enemies_in_sight()) weigh(*enemy, 250, 8);
        // Comes after fences were turned into walls, so people can be passed even when he doesn't
        // leap.
        for (const objHuman& person : instances<objHuman>())
            if (&person != me() && seen.contains(person.position())) weigh(person, 10, leap);
    }

    // The places to go by, the nearest last. Where no way leads: as near as one gets.
    std::vector<Vec2> way(Vec2 from, Vec2 to, double near) const {
        struct Stop {
            double total;
            int i, j;
            // Turned round, because priority_queue gives out the greatest first and the search
            // wants the smallest total.
            bool operator<(const Stop& other) const { return total > other.total; }
        };
        constexpr double unknown = 1e9;
        std::vector<double> best(cost.size(), unknown);
        std::vector<Vec2> before(cost.size());
        std::priority_queue<Stop> open;
        const Stop start{0, column(from.x), row(from.y)};
        best[index(start.i, start.j)] = 0;
        open.push(start);
        Stop end = start;
        // At least one square of tolerance: the middle of the goal's own square can be up to 17 px
        // from the goal, so a smaller near might never be met.
        for (double nearest = unknown; !open.empty() && nearest >= std::max<double>(near, side);) {
            const Stop here = open.top();
            open.pop();
            if (const double left = point_distance(middle(here.i, here.j), to); left < nearest)
                nearest = left, end = here;
            for (int i = std::max(0, here.i - 1); i <= std::min(columns - 1, here.i + 1); ++i)
                for (int j = std::max(0, here.j - 1); j <= std::min(rows - 1, here.j + 1); ++j) {
                    // A diagonal step needs both squares beside it free too, or he would catch on
                    // the corner of a wall.
                    if (!cost[index(i, j)] || !cost[index(i, here.j)] || !cost[index(here.i, j)]) continue;
                    // A step onto plain ground costs 24, a diagonal one about 34, and one onto a
                    // fence 144, so a detour of up to five more plain squares is preferred to a
                    // leap.
                    const double sum = best[index(here.i, here.j)] +
                                       cost[index(i, j)] * std::hypot(i - here.i, j - here.j) * side;
                    if (sum >= best[index(i, j)]) continue;
                    best[index(i, j)] = sum;
                    before[index(i, j)] = middle(here.i, here.j);
                    // The straight distance never exceeds the real cost, as no square costs less
                    // than 1. A square may be queued again when a cheaper way turns up; its older
                    // entry then finds nothing to improve.
                    open.push({sum + point_distance(middle(i, j), to), i, j});
                }
        }
        std::vector<Vec2> places;
        // The goal itself goes in first, to be reached last, if the way ends close to it. The loop
        // then walks back to the start, whose cost of 0 ends it and which isn't put in.
        if (point_distance(middle(end.i, end.j), to) < 60) places.push_back(to);
        for (Vec2 at = middle(end.i, end.j); best[index(column(at.x), row(at.y))] > 0;
             at = before[index(column(at.x), row(at.y))])
            places.push_back(at);
        return places;
    }

private:
    // Keep this order: the constructor works out columns and rows from area, and the size of cost
    // from both.
    Rect area;
    int columns, rows;
    std::vector<unsigned char> cost;  // of a square; 0: nobody gets there

    std::size_t index(int i, int j) const { return static_cast<std::size_t>(j * columns + i); }
    int column(double x) const { return static_cast<int>((x - area.left) / side); }
    int row(double y) const { return static_cast<int>((y - area.top) / side); }
    Vec2 middle(int i, int j) const { return {area.left + (i + 0.5) * side, area.top + (j + 0.5) * side}; }

    static constexpr unsigned char leap = 6;  // over a fence, or round somebody
    // The dearest weight wins and 0 is final: 6 and then 5 stays 6, and after a 0 nothing opens
    // the square again.
    static void raise(unsigned char& cost, unsigned char weight) {
        cost = cost == 0 || weight == 0 ? 0 : std::max(cost, weight);
    }
    void weigh(const Instance& thing, double reach, unsigned char weight) {
        // Just picks the squares worth testing. The distance from a square's middle to the thing
        // decides.
        const Rect box = thing.bbox().grown(reach + side);
        for (int j = std::max(0, row(box.top)); j <= std::min(rows - 1, row(box.bottom)); ++j)
            for (int i = std::max(0, column(box.left)); i <= std::min(columns - 1, column(box.right)); ++i)
                if (const Vec2 at = middle(i, j); thing.distance_to_point(at.x, at.y) < reach)
                    raise(cost[index(i, j)], weight);
    }
};

}  // namespace

// Call it once a step until it returns true: fresh and stuck count calls. On arrival the keys are
// let go.
bool Walker::go(Vec2 to, double near) {
    if (!me()) return false;
    const Vec2 here = me()->position();
    if (point_distance(here, to) < near) {
        stop();
        return true;
    }
    const bool landed = leapt && on_foot() && !on_foot()->leaps();  // maybe elsewhere than he thought
    leapt = on_foot() && on_foot()->leaps();
    // Searching is dear, so a plan serves for sixty further calls unless the goal shifts by more
    // than 40 px or a leap has just ended.
    if (point_distance(to, goal) > 40 || --fresh < 0 || landed) {
        goal = to;
        fresh = 60;
        places = Ground(here, to, leaps).way(here, to, near);
    }
    const auto left = [&](std::size_t from_end) {
        return point_distance(here, places[places.size() - from_end]);
    };
    while (places.size() > 1 && (left(1) < 16 || left(2) < left(1))) places.pop_back();  // a leap misses some
    const Vec2 way = (places.empty() ? to : places.back()) - here;
    // The smaller direction is pressed too if it is over 40% of the larger: for a way of (100, 30)
    // just D, for (100, 60) D and S. The 3 px keep him from trembling around a place.
    const double least = std::max(3.0, std::max(std::fabs(way.x), std::fabs(way.y)) * 0.4);
    hold('D', way.x > least);
    hold('A', way.x < -least);
    hold('S', way.y > least);
    hold('W', way.y < -least);
    // Who runs into a car leaps over it, and over a fence.
    const bool close = point_distance(here, to) < 90 &&
                       collision_line_list<objObstaclePar>(here.x, here.y, to.x, to.y).empty();
    // stuck counts the calls since he last got 40 px away from where he was. So he slows down near
    // the goal with a clear line, but runs again if that gets him nowhere.
    hold(vk::shift, !close || stuck > 20);
    ++stuck;
    if (point_distance(here, last) > 40) last = here, stuck = 0;
    // In bursts, so that there are new presses: at counts 41 to 51, and again at 80 to 91.
    hold(vk::space, stuck > 40 && stuck % 40 < 12);  // over a fence
    // Last resort: stumble about for 30 steps and plan anew the other way, with fences as walls or
    // as leaps. These steps pass inside go(), so me() may be gone when it returns.
    if (stuck > 100) {
        leaps = !leaps;  // what is behind the fence leaves no room
        for (const char key : {'W', 'A', 'S', 'D'}) hold(key, choose(false, true));
        pass(30);
        stuck = fresh = 0;
    }
    return false;
}

void Walker::stop() {
    for (const int key : {int{'W'}, int{'A'}, int{'S'}, int{'D'}, int{vk::shift}, int{vk::space}})
        hold(key, false);
}

// ---- At the wheel

namespace {
// As the map shows it.
bool is_dangerous(CellIndex cell) {
    const Vec2 at{cell_pos(cell.i), cell_pos(cell.j)};
    return world_grid().look_at(at.x, at.y).syndi || objectives().is_near_nest(at);
}
}  // namespace

// Searches in breadth from the end back to the start, so that after[] leads from each cell found
// to the next one towards the end and the way needs no turning round. Without a road nearby or a
// connection, the plan is empty.
void Driver::plan_by_road(Vec2 to, bool round_nests) {
    const WorldGrid& grid = world_grid();
    const Vec2 here = me() ? me()->position() : to;
    const CellIndex start = get_nearest_road(here.x, here.y, 20), end = get_nearest_road(to.x, to.y, 30);
    const auto number = [&](CellIndex cell) {
        return static_cast<std::size_t>(cell.i * grid.gridSz + cell.j);
    };
    std::vector<CellIndex> after(static_cast<std::size_t>(grid.gridSz * grid.gridSz), {-1, -1});
    std::vector<CellIndex> open;
    // The end follows itself, which marks it as found. It isn't tested for danger.
    if (start.i >= 0 && end.i >= 0) open.push_back(end), after[number(end)] = end;
    for (std::size_t n = 0; n < open.size(); ++n)
        for (const CellIndex way : {CellIndex{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const CellIndex next{open[n].i + way.i, open[n].j + way.j};
            if (round_nests && is_dangerous(next)) continue;
            // is_free() is asked first, since number() is an index only for cells inside the grid.
            if (!grid.pathGrid.is_free(next.i, next.j) || after[number(next)].i >= 0) continue;
            after[number(next)] = open[n];
            open.push_back(next);
        }
    std::vector<Vec2> cells;
    if (start.i >= 0 && after[number(start)].i >= 0)
        for (CellIndex at = start;; at = after[number(at)]) {
            cells.push_back({cell_pos(at.i), cell_pos(at.j)});
            if (at == end) break;
        }
    plan(std::move(cells));
}

// lane and road keep the same length, so that next serves for both. Progress and reversing start
// afresh.
void Driver::plan(std::vector<Vec2> way) {
    road = std::move(way);
    lane.clear();
    for (std::size_t n = 0; n < road.size(); ++n) {
        // The direction runs from the cell before to the cell after, so that in a bend the point
        // is set off across the diagonal. The ends use themselves for the missing neighbour.
        const Vec2 before = road[n > 0 ? n - 1 : 0], after = road[std::min(n + 1, road.size() - 1)];
        lane.push_back(road[n] + polar(38, point_direction(before, after) - 90));  // on the right
    }
    next = 0;
    backs = off_road = 0;
}

// As fast as the bends, the end of the way and those ahead allow.
double Driver::speed_ahead(bool stops) const {
    // Needs somebody at the wheel and a point still ahead, as drive() makes sure.
    const objVehiclePar& car = *at_wheel();
    double speed = fastest, way = point_distance(car.position(), lane[next]);
    for (std::size_t n = std::max<std::size_t>(1, next); n + 1 < road.size() && way < 700; ++n, way += 256) {
        const double turn =
            angle_difference(point_direction(road[n - 1], road[n]), point_direction(road[n], road[n + 1]));
        // The speed from which he can still brake to that of the bend, reckoned to 100 px before
        // it. With bend at 3 and the turn 500 px away: the root of 9 + 64, about 8.5.
        if (std::fabs(turn) > 30)
            speed = std::min(speed, std::sqrt(bend * bend + 0.16 * std::max(0.0, way - 100)));
    }
    const double left = point_distance(car.position(), lane.back()) - 60;
    // way is below 700 here only if the loop got to the end of the road. 305 px before the last
    // point, 245 are left, which allows 7; the 1.5 keeps him rolling up to it.
    if (stops && way < 700) speed = std::min(speed, std::max(1.5, std::sqrt(0.2 * std::max(0.0, left))));
    const Vec2 nose = car.position() + polar(60, car.image_angle),
               far = nose + polar(10 + car.spd * 14, car.image_angle);
    for (const objAllPar& one : collision_line_list<objAllPar>(nose.x, nose.y, far.x, far.y)) {
        // Falls in behind the car ahead at its speed. The 1 keeps him from waiting forever behind
        // one that stands.
        if (&one != &car && is<objVehiclePar>(one)) speed = std::min(speed, std::max(1.0, one.spd));
    }
    const double past_people = enemies_in_sight().empty() ? 0 : 3;
    for (const objHuman& person : instances<objHuman>()) {
        const Vec2 way = person.position() - car.position();
        const double turn = angle_difference(point_direction({}, way), car.image_angle);
        // Splits the distance into sideways and ahead. At speed 10, people within 50 px to the
        // side and 310 px ahead count: at 200 px he slows to 3, at 100 px he stops, or goes on at
        // 3 if enemies are in sight.
        const double off = std::fabs(ly(turn)) * point_distance({}, way),
                     far_off = lx(turn) * point_distance({}, way);
        if (!person.seated() && !is<objEscortHunters>(person) && (spares_police || !person.police) &&
            far_off > 0 && far_off < 90 + car.spd * 22 && off < 50)
            speed = std::min(speed, far_off < 110 ? past_people : 3);
    }
    return speed;
}

void Driver::drive(bool stops) {
    if (!at_wheel()) return;
    const Vec2 here = at_wheel()->position();
    // Looks at later points too, so that one he missed while overtaking doesn't make him turn
    // back. The last point must be met more closely.
    for (std::size_t n = next; n < std::min(next + 3, lane.size()); ++n)
        if (point_distance(here, lane[n]) < (n + 1 < lane.size() ? 130 : 70)) next = n + 1;
    if (!arrived()) return steer(past_others(), speed_ahead(stops));
    if (stops) brake();
}

// Who is slower is overtaken where there is room: on the other side of the road, or at its edges.
Vec2 Driver::past_others() const {
    const objVehiclePar& car = *at_wheel();
    const std::size_t before = next > 0 ? next - 1 : 0;
    const double way =
        point_direction(road[before], road[std::max(next, std::min<std::size_t>(1, road.size() - 1))]);
    const auto is_free = [&](Vec2 to) {
        const double heading = point_direction(car.position(), to);
        const Vec2 nose = car.position() + polar(50, heading),
                   far = nose + polar(std::min(point_distance(nose, to), 150 + car.spd * 15), heading);
        // Two lines, one for each side of the car, as a single one would miss what its edges hit.
        for (const double aside : {-24.0, 24.0}) {
            const Vec2 off = polar(aside, heading + 90);
            for (const objAllPar& one :
                 collision_line_list<objAllPar>(nose.x + off.x, nose.y + off.y, far.x + off.x, far.y + off.y))
                if (const objVehiclePar* other = as<objVehiclePar>(&one);
                    other && other != &car && other->spd * lx(other->image_angle - heading) < fastest * 0.6)
                    return false;
        }
        return true;
    };
    if (overtakes && !is_free(lane[next]))
        for (const double left : {38, 90, -90})
            if (const Vec2 other = road[next] + polar(left, way + 90); is_free(other)) return other;
    return lane[next];
}

void Driver::steer(Vec2 to, double speed) {
    if (!at_wheel()) return;
    const objVehiclePar& car = *at_wheel();
    const Vec2 here = car.position();
    const double turn = angle_difference(point_direction(here, to), car.image_angle);
    // Every 90 calls he checks whether he got 25 px further; if not, he backs out. Half of the
    // choice is plain left, so that repeated tries don't run the same way.
    if (++waits >= 90) {
        if (point_distance(here, from) < 25) backs = 40 + irandom(40), left_back = choose(turn < 0, true);
        from = here;
        waits = 0;
    }
    if (std::fabs(turn) > 50) speed = std::min(speed, 2.5);
    const bool back = backs > 0 && backs-- > 0;
    // Reversing goes before everything else and uses up one count per call. Between speed and
    // speed + 0.8 neither pedal is held, which spares him constant changing.
    hold('A', back ? left_back : turn > 4);
    hold('D', back ? !left_back : turn < -4);
    hold('W', !back && car.spd < speed);
    hold('S', back || car.spd > speed + 0.8);
}

// True means that he has stopped, not that he is near: he also brakes when the road ends more than
// 500 px away, or after two seconds of calls off the road.
bool Driver::go_beside(Vec2 place, double near) {
    if (!at_wheel()) return false;
    const double left = point_distance(at_wheel()->position(), place);
    if (left < near || (arrived() && (left > 500 || off_road > 2 * second))) {
        brake();
        return std::fabs(at_wheel()->spd) < 0.3;
    }
    if (!arrived()) return drive(false), false;
    ++off_road;
    steer(place, 3);
    return false;
}

void Driver::roam() {
    if (arrived()) {
        const CellIndex to = choose_from(world_grid().road);
        plan_by_road({cell_pos(to.i), cell_pos(to.j)}, true);
    }
    // Asked again, since no way may lead to the road chosen. Then he brakes, and the next call
    // draws another.
    arrived() ? brake() : drive(false);
}

void Driver::brake() {
    if (!at_wheel()) return;
    hold('A', false);
    hold('D', false);
    // Either key brakes against the rolling direction; within 0.3 both are let go, or he would
    // start off the other way.
    hold('S', at_wheel()->spd > 0.3);
    hold('W', at_wheel()->spd < -0.3);
}

// ---- In and out

bool any_car(const objVehiclePar& car) { return car.kind != &car_ambu && car.kind->vehType != VehType::moto; }

// The waits are bounded, so he may press E while still rolling, or be inside at the end. Callers
// have to look again.
void get_out() {
    Driver wheel;
    for (int steps = 0; at_wheel() && std::fabs(at_wheel()->spd) > 0.3 && steps < 3 * second; ++steps) {
        wheel.brake();
        pass();
    }
    for (const char key : {'W', 'A', 'S', 'D'}) hold(key, false);
    if (at_wheel()) tap('E');
    for (int steps = 0; me() && !on_foot() && steps < 80; ++steps) pass();
}

// A road to go on to, away from enemies.
static Vec2 look_elsewhere() {
    const std::vector<const GameObject*> enemies = enemies_in_sight();
    const auto danger = [&enemies](Vec2 at) {
        double sum = 0;
        // Near enemies weigh far more: one at 99 px adds 0.01, one at 999 px 0.001.
        for (const GameObject* one : enemies) sum += 1 / (1 + point_distance(one->position(), at));
        return sum;
    };
    std::vector<Vec2> roads;
    for (const CellIndex cell : world_grid().road)
        if (const Vec2 at{cell_pos(cell.i) + 118, cell_pos(cell.j) + 118};
            point_distance(at, me()->position()) < 1000)
            roads.push_back(at);
    // Without a road within 1000 px this is his own place, which counts as reached at once, so
    // take_car() asks again.
    if (roads.empty()) return me()->position();
    Vec2 best = choose_from(roads);
    // The best of up to six drawn at random, not of all, so that he doesn't keep coming back to
    // the same road.
    for (int tries = 0; tries < 5; ++tries)
        if (const Vec2 other = choose_from(roads); danger(other) < danger(best)) best = other;
    return best;
}

bool take_car(int patience, const std::function<bool(const objVehiclePar&)>& fits) {
    Walker legs;
    std::optional<Vec2> elsewhere;
    std::vector<const objVehiclePar*> refused;
    // patience is counted in rounds and boarding steps. Those spent in get_out() and tap() come on
    // top.
    while (me() && patience-- > 0) {
        if (at_wheel()) {
            legs.stop();
            if (fits(*at_wheel())) return true;
            get_out();
            continue;
        }
        const auto way_to = [](const objVehiclePar& car) {
            // Speed is charged as distance: a parked car 500 px away is preferred to one at 200 px
            // with speed 2, which counts as 600.
            return point_distance(car.position(), me()->position()) + 200 * std::fabs(car.spd);
        };
        objVehiclePar* best = nullptr;
        for (objCarParent& car : instances<objCarParent>())
            if (world_view().rect().contains(car.position()) && fits(car) && !car.doorsLocked &&
                !car.police && car.hp > car.maxHp * 0.4 && std::ranges::count(refused, &car) < 8 &&
                (!best || way_to(car) < way_to(*best)))
                best = &car;
        if (!best) {
            if (!elsewhere || legs.go(*elsewhere, 60)) elsewhere = look_elsewhere();
            pass();
        } else if (best->distance_to_point(me()->x, me()->y) < 18) {
            legs.stop();
            refused.push_back(best);
            tap('E');
            for (int steps = 0; on_foot() && on_foot()->boards() && steps < 100; ++steps) pass(), --patience;
        } else {
            // Aims at where the car will be in 20 steps, or he would run behind a moving one.
            legs.go(best->position() + polar(best->spd * 20, best->image_angle), 20);
            pass();
        }
    }
    // Patience may run out just as he gets in, so the result is judged once more.
    return at_wheel() && fits(*at_wheel());
}
