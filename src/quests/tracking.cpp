#include <algorithm>
#include <limits>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/footpath.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "vehicles/boat.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

void Quests::fade_overlays() {
    constexpr double player_size = 70;  // in a car
    const double gsDef = game_speed().gsDef;
    questIconA += ((inQuest ? 0 : 1) - questIconA) * eased(0.05, gsDef);
    card.lasts = inQuest ? card.lasts + gsDef : 0;
    if (inQuest) {
        card.kind = curQuest;
        card.greets = 0;
    } else if (game_flow().startReady > 0 && card.greets.ends(gsDef)) {
        card.col = c_lime;
        card.stays = Card::work;
    }
    // Who is in danger doesn't look for work, and who is dead finds none.
    const bool waits = (wanted().in_danger() || game_flow().allDead) && card.stays.steps() <= Card::work;
    const bool shows = inQuest || (!waits && card.stays.holds(gsDef));
    if (shows && lt(card.black, 1)) card.black += 0.05 * gsDef;
    if (!shows && gt(card.black, 0)) card.black -= 0.02 * gsDef;
    Rect taken = Card::place;
    taken.bottom = quests_foot();  // with the clock below it
    let_through(card.solid, hides_a_fighter(taken.grown(player_size)));
}

namespace {

// Who drives or sails needs a way more than who walks. Through the air it leads straight on.
enum Travels { by_road_or_water, on_foot, by_air };
Travels travels(const GameObject& body) {
    if (is<objCarParent>(body) || is<objBoat>(body)) return by_road_or_water;
    return is<objHuman>(body) ? on_foot : by_air;
}

constexpr double roadside = 300;  // from the middle of a road: it is at hand

// Across the fields, to where the way goes on: not back to where the road was left.
std::size_t short_cut(Vec2 here, const std::vector<Vec2>& way) {
    constexpr double rough = 1.3;  // so much slower than a road
    constexpr double farthest = 2000;
    std::size_t best = 0;
    double rest = 0, least = std::numeric_limits<double>::infinity();  // of the way, from there and from here
    for (std::size_t i = way.size(); i-- > 0;) {
        if (i + 1 < way.size()) rest += point_distance(way[i], way[i + 1]);
        const double off = point_distance(here, way[i]), whole = rest + rough * off;
        if (whole >= least || (i > 0 && (off > farthest || !is_open_between(here, way[i])))) continue;
        best = i;
        least = whole;
    }
    return best;
}

bool is_astray(Vec2 here, const std::vector<Vec2>& way) {
    return world_grid().look_at(here.x, here.y).roadSpr < 0 && point_distance(here, way.front()) > roadside;
}

// Where the way leads a moment later.
Vec2 look_ahead(Vec2 here, const std::vector<Vec2>& way, bool off_road) {
    double left = off_road ? 200 : 400;
    for (const Vec2 next : way) {
        const double length = point_distance(here, next);
        if (length >= left) return here + (next - here) * (left / length);
        left -= length;
        here = next;
    }
    return here;
}

}  // namespace

const GameObject* who_has_the_load() {
    const Quests& now = quests();
    const auto has_it = [&now](const GameObject& body) {
        const auto goes_with_him = [&body](Ref<GameObject> one) {
            const objHuman* person = as<objHuman>(get(one));
            return get(one) == &body || (person && get(person->follow) == &body);
        };
        if (now.curQuest == QuestKind::taxi) return get(now.taxi.car) == &body;
        if (now.curQuest == QuestKind::lostItem)
            return now.lost.carrier >= 0 && get(players()[now.lost.carrier].obj) == &body;
        return std::ranges::any_of(now.escort, goes_with_him) || wanted_vehicle().is(body);
    };
    for (const Player& player : players())
        if (const GameObject* body = get_alive(player.obj); body && now.inQuest && has_it(*body)) return body;
    return nullptr;
}

// Who has the load, else who needs a way most. Of several the nearest one, who stays it while they go side by
// side.
static const GameObject* find_leader() {
    if (const GameObject* carrier = who_has_the_load()) return carrier;
    constexpr double side_by_side = 300;
    const GameObject* leader = nullptr;
    std::pair<Travels, double> first;
    for (const Player& player : players()) {
        const GameObject* body = player.left_behind ? nullptr : get_alive(player.obj);
        if (!body) continue;
        const double ahead = get(quests().arrow.leader) == body ? side_by_side : 0;
        const std::pair place{travels(*body), point_distance(body->position(), goal()) - ahead};
        if (!leader || place < first) leader = body, first = place;
    }
    return leader;
}

Vec2 arrow_begins_at() {
    const GameObject* leader = get(quests().arrow.leader);
    return leader ? leader->position() : camera()->position();
}

double way_left() { return point_distance(arrow_begins_at(), goal()); }

// By water, or on foot to what is near: dry if possible. True if there is such a way.
bool Quests::plan_off_road(const GameObject& leader) {
    constexpr double farthest = 2000, stale = 64;
    const Vec2 here = leader.position();
    const bool sails = is<objBoat>(leader), swims = world_grid().look_at(here.x, here.y).water;
    if (is<objCarParent>(leader) || (!sails && point_distance(here, goal) > farthest)) return false;
    if (get(arrow.walker) != &leader || point_distance(here, arrow.walked_from) > stale ||
        point_distance(goal, arrow.walks_to) > stale) {
        arrow.walker = leader;
        arrow.walked_from = here;
        arrow.walks_to = goal;
        arrow.footpath = sails ? find_waterway(here, goal) : find_footpath(here, goal, swims);
        if (arrow.footpath.empty() && !swims) arrow.footpath = find_footpath(here, goal, true);
    }
    std::vector<Vec2>& path = arrow.footpath;
    if (path.size() > 1 && point_distance(here, path.front()) < stale) path.erase(path.begin());
    return !path.empty();
}

// Planned anew on each cell of the road. What players must search for lies straight ahead, and so does what
// drivers see.
void Quests::plan_way(const GameObject* leader) {
    if (std::exchange(arrow.off_road, false)) arrow.way.clear();
    if (!leader || travels(*leader) == by_air || !quest_shows_goal()) return arrow.way.clear();
    const Vec2 here = leader->position();
    if (plan_off_road(*leader)) {
        arrow.way = arrow.footpath;
        arrow.off_road = true;
        return;
    }
    const bool walks = is<objHuman>(*leader);
    if (world_view().rect().contains(goal) || (walks && is_open_between(here, goal)))
        return arrow.way.clear();
    const auto centre = [](CellIndex cell) { return Vec2{cell_pos(cell.i), cell_pos(cell.j)}; };
    const auto away = [&](CellIndex cell) { return point_distance(here, centre(cell)); };
    CellIndex from = get_nearest_road(here.x, here.y, 10);
    const CellIndex to = get_nearest_road(goal.x, goal.y, 10);
    const bool on_it = from == CellIndex{pos_cell(here.x), pos_cell(here.y)};
    const bool another_road = point_distance(centre(from), centre(arrow.from)) > 600;
    // Between two roads it would lead now to one, now to the other.
    if (!arrow.way.empty() && away(from) > roadside && another_road && away(arrow.from) < away(from) + 256)
        from = arrow.from;
    if (!arrow.way.empty() && from == arrow.from && to == arrow.to) {
        arrow.way.back() = goal;
        return;
    }
    arrow.from = from;
    arrow.to = to;
    arrow.way.clear();
    const auto found = mp_grid_path(world_grid().pathGrid, centre(from), centre(to), false);
    if (found && found->size() > 1)  // the last one gives way to the goal
        arrow.way.assign(found->begin() + on_it, found->end() - 1);
    arrow.way.push_back(goal);
}

void Quests::choose_leader() {
    if (const GameObject* leader = find_leader(); get(arrow.leader) != leader) {
        arrow.leader = leader;
        arrow.comes = arrow.began - arrow_begins_at();
    }
    arrow.comes = gt(arrow.alpha, 0.1) ? arrow.comes * (1 - eased(0.15, game_speed().gsDef)) : Vec2{};
    arrow.began = arrow_begins_at() + arrow.comes;
}

void Quests::ease_arrow(double gs) {
    arrow.alpha += (arrow.alphaG - arrow.alpha) * eased(0.1, gs);
    if (le(arrow.alpha, 0)) return;
    plan_way(get(arrow.leader));
    const Vec2 here = arrow_begins_at();
    const bool astray = !arrow.way.empty() && !arrow.off_road && is_astray(here, arrow.way);
    arrow.joins = astray ? short_cut(here, arrow.way) : 0;
    const Vec2 next = arrow.way.empty() ? goal
                      : astray          ? arrow.way[arrow.joins]
                                        : look_ahead(here, arrow.way, arrow.off_road);
    const double to = point_direction(here, next);
    arrow.dir += angle_difference(to, arrow.dir) * eased(0.2, game_speed().gsDef);
}

bool out_of_time() {
    Quests& now = quests();
    players().hurried = true;
    now.questTimer -= day_clock()._secspd / 60 * game_speed().gs;
    return le(now.questTimer, 0);
}

Vec2 goal() { return quests().goal; }

void lead_to_giver() {
    Quests& now = quests();
    const GameObject* giver = get_alive(now.questGiver);
    now.goal = giver ? giver->position() : now.start;
}

bool giver_has_moved() {
    const GameObject* giver = get_alive(quests().questGiver);
    return giver && point_distance(giver->position(), quests().start) > 300;
}

bool is_by_car() {
    return std::any_of(players().begin(), players().end(), [](const Player& player) {
        const GameObject* body = get(player.obj);
        return body && body->typeObj == TypeObj::vehicle;
    });
}

objCarParent* car_lent_by(const objHuman& giver) {
    for (objCarParent& car : instances<objCarParent>())
        if (car.parked && !car.doorsLocked && get(car.carOwner) == &giver) return &car;
    return nullptr;
}

const objCarParent* car_that_waits() {
    const objCarParent* car = as<objCarParent>(get_alive(quests().vehReady));
    const bool waits = car && !is_by_car() && car->parked && gt(car->hp, car->burnHp()) &&
                       point_distance(camera()->position(), car->position()) < 800;
    return waits ? car : nullptr;
}

Ref<GameObject>* place_in_escort(const objHuman& person) {
    std::vector<Ref<GameObject>>& escort = quests().escort;
    const auto place = static_cast<std::size_t>(person.escortNo);
    return person.escortNo >= 0 && place < escort.size() ? &escort[place] : nullptr;
}

void quests_change_body(GameObject& old, GameObject& now) {
    const objHuman* person = as<objHuman>(&now);
    if (!person) person = as<objHuman>(&old);
    if (Ref<GameObject>* place = person ? place_in_escort(*person) : nullptr) *place = now;
    std::ranges::replace(quests().race.racer, Ref<GameObject>(old), Ref<GameObject>(now));
    if (!old.crew() || old.player < 0) return;
    for (const Ref<GameObject> one : quests().escort)  // they stay with those who drive on
        if (objHuman* escorted = as<objHuman>(get(one)); escorted && get(escorted->follow) == &now)
            escorted->follow = old;
}

bool quest_shows_goal() {
    const Quests& now = quests();
    return gt(now.arrow.alpha, 0.1) && (now.curQuest != QuestKind::lostItem || now.lost.seen || now.lost.get);
}

std::span<const Vec2> quest_way() {
    const Quests& now = quests();
    const bool races = now.race.stage == Race::Stage::countDown || now.race.stage == Race::Stage::running;
    if (races && now.arrow.way.empty())  // or off the course, and led back to it
        return std::span(now.race.check).subspan(static_cast<std::size_t>(now.race.curCheck));
    if (gt(now.arrow.alpha, 0.1) && !now.arrow.way.empty())
        return std::span(now.arrow.way).subspan(now.arrow.joins);
    return {};
}

WantedVehicle wanted_vehicle() {
    const Quests& now = quests();
    if (now.curQuest == QuestKind::vehicleDelivery) return {now.vehBring, now.curQuest};
    if (!now.inQuest && taxi_customer()) return {&car_taxi, QuestKind::taxi};
    return {};
}

bool is_to_be_taken(const GameObject& car) {
    return quests().inQuest && (wanted_vehicle().is(car) || car_that_waits() == &car);
}

std::vector<Ref<Instance>> Quests::always_awake() const {
    std::vector<Ref<Instance>> all = race.always_awake();
    if (const objHuman* customer = taxi_customer()) all.insert(all.end(), {*customer, customer->myQuest});
    if (curQuest == QuestKind::taxi) all.push_back(questGiver);  // on the way to the car
    if (!vehReady.empty()) all.push_back(vehReady);
    return all;
}

void quests_step() {
    players().hurried = false;
    quests().choose_leader();
    hud().goal = quests().inQuest ? quests().goal : Vec2{};
    if (const auto step = quest_rules(quests().curQuest).step) step();
}
