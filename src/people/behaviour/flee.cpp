// Away from danger: in zigzags, with a look back and a scream now and then.
#include "people/behaviour/behaviour.h"
#include "world/sfx.h"

namespace {

// True while it looks back.
bool look_back(objHuman& person) {
    // The step in which the look runs out still gets in here and screams, once, before the next
    // pause of 50 to 250 is drawn.
    if (person.flee.look.holds(person.gs)) {
        person.chassiDir -= 2 * person.gs;
        if (person.flee.look.running()) return true;
        person.flee.lookChill = 50 + random(200);
        sfx_play(person.x, person.y, person.flee.scream, 0.5, person.flee.pitch, {250, 1000});
        return false;
    }
    person.flee.lookChill.count(person.gs);
    if (!person.flee.lookChill.running()) person.flee.look = 20 + random(30);
    return false;
}

// As straight as walls and the coast allow.
Vec2 way_out(const objHuman& person, double away) {
    constexpr double ahead = 48;
    // Tried from the straightest to the sharpest: for a way of 90 first 90, then 135 and 45.
    // Straight back is left out, and if all seven are shut, it pushes on along the first.
    for (const double turn : {0, 45, -45, 90, -90, 135, -135}) {
        const Vec2 place = person.position() + polar(ahead, away + turn);
        if (!world_grid().look_at(place.x, place.y).water && has_way_to(person, place)) return place;
    }
    return person.position() + polar(ahead, away);
}

// Any open place near by that is farther from the danger.
std::optional<Vec2> find_refuge(const objHuman& person) {
    constexpr int reach = 4;
    constexpr double beside = 100;  // a street: on its pavement
    std::vector<Vec2> places;
    // Nine by nine cells, one spot drawn in each, and one of the fitting spots is chosen at
    // random. If none fits, there is no refuge.
    for (int i = -reach; i <= reach; ++i)
        for (int j = -reach; j <= reach; ++j) {
            const int column = pos_cell(person.x) + i, row = pos_cell(person.y) + j;
            const Vec2 place = Vec2{cell_pos(column), cell_pos(row)} +
                               Vec2{choose(beside, -beside), choose(beside, -beside)};
            const Cell cell = world_grid().look_at(place.x, place.y);
            if (!cell.water && !cell.block &&
                point_distance(place, person.flee.danger) > person.flee.farthest + 256)
                places.push_back(place);
        }
    return places.empty() ? std::nullopt : std::optional(choose_from(places));
}

// Water, walls and the danger itself may hem it in. Then it goes round them.
std::optional<Vec2> way_round(objHuman& person) {
    HumanMind::Flee& mind = person.flee;
    const double far = point_distance(person.position(), mind.danger);
    // Only a new record distance counts as getting away, so running to and fro before a wall lets
    // the patience run out.
    if (far > mind.farthest + 16) {
        mind.farthest = far;
        mind.held = mind.patience;
    }
    const HumanMind::Detour& round = person.detour;
    const bool arrives = mind.refuge && point_distance(person.position(), *mind.refuge) < 64;
    // The detour has no stops though it had time to plan: the refuge can't be reached, and another
    // is sought at once, without waiting for held to run out.
    const bool leads_nowhere = mind.refuge && round.stops.empty() && gt(round.stuck, round.patience + 20);
    if (arrives || leads_nowhere) mind.refuge.reset();
    if (!leads_nowhere && mind.held.holds(person.gs)) return mind.refuge;
    // Set even if no refuge is found, so that the 81 cells aren't searched again in the next step.
    mind.held = 4 * mind.patience;
    mind.refuge = find_refuge(person);
    if (mind.refuge) person.detour = HumanMind::Detour::planned_at_once(person.position(), *mind.refuge);
    return mind.refuge;
}

void run_away(objHuman& person, double away) {
    person.flee.dirTmr.count(person.gs);
    if (!person.flee.dirTmr.running()) {
        person.flee.dirAdd = choose(0, 22, -22, 45, -45);
        person.flee.dirTmr = 40 + random(60);
    }
    const bool looks_back = look_back(person);
    if (!looks_back) person.hum_run();
    const std::optional<Vec2> round = way_round(person);
    const Vec2 goal = round ? *round : way_out(person, away + person.flee.dirAdd);
    ai_human_move(person, goal.x, goal.y, HumanMind::aiCiviRunSpd * (looks_back ? 0.5 : 1), person.run);
    // Must follow the move, which turns the aim to the way it went: who runs at 90 looks to 270.
    if (looks_back) person.aimDir = wrap_angle(person.aimDir + 180);
}

}  // namespace

void ai_state_flee(objHuman& person) {
    const Vec2 danger = person.flee.danger;
    const bool near = point_distance(person.position(), danger) < person.flee.dis;
    person.headDirAdd = 0;
    person.dragging = nullptr;
    person.flee.tmr.count(person.gs);
    if (near) run_away(person, point_direction(danger, person.position()));
    // Far enough or long enough, either ends it. When the time is up near the danger, it has still
    // run this one step.
    if (!near || !person.flee.tmr.running()) {
        person.wander.chill = 50 + random(500);
        person.wander.giveUp = 0;  // its old goal may lie back there
        person.aimDir = point_direction(person.position(), danger);
        person.aiState = person.flee.prev;
        stand_still(person);
    }
    // Who is being escorted would rather not be left behind.
    const GameObject* leader = get(person.follow);
    // Comes last to overrule the state restored above, and can also cut a flight short while the
    // danger is still near.
    if (person.escortNo >= 0 && leader &&
        (leader->typeObj == TypeObj::vehicle || point_distance(person.position(), leader->position()) > 300))
        person.aiState = AiState::escort;

    person.torsoIndAdd = 1;
    person.walkWobb = {.am = 8, .spd = 18};
}
