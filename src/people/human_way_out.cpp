// Out of places that nothing leads out of. Somebody steps out of a vehicle, is thrown or leaps into a gap
// between houses: a player who walks about there for some seconds climbs over what is in his way.
#include <bitset>
#include <vector>

#include "effects/camera.h"
#include "people/human.h"
#include "sprites/people.h"

namespace {

constexpr double stride = 16;

bool fits(const objHuman& person, Vec2 at) {
    const auto gives_way = [&person](const objAllPar& one) {
        const bool leapt_over = one.typeJumpOver && !person.swim;
        const objHuman* other = as<objHuman>(&one);
        const bool stays = other && other->hmove == 0 && other->vmove == 0;  // as who waits with a quest
        return !one.typeCollision || leapt_over || (one.typePar == TypePar::creature && !stays);
    };
    for (const objAllPar& one : person.instance_place_list<objAllPar>(at.x, at.y))
        if (!gives_way(one)) return false;
    return true;
}

// Could the person walk further than through a small yard from here? Friends keep each other in the picture.
bool is_open(const objHuman& person, Vec2 from) {
    constexpr int reach = 30, side = 2 * reach + 1;  // strides to each side
    constexpr std::size_t yard = 400;                // places that it has
    const Rect room = room_beside_friends(person).grown(-stride);
    const bool keeps_off_corners = !corners_would_cover_friends(person, person.position());
    const auto may_go = [&](Vec2 place) {
        return room.contains(place) && fits(person, place) &&
               !(keeps_off_corners && corners_would_cover_friends(person, place));
    };
    std::bitset<static_cast<std::size_t>(side * side)> seen;
    std::vector<CellIndex> places{{reach, reach}};
    for (std::size_t next = 0; next < places.size(); ++next) {
        const CellIndex at = places[next];
        if (places.size() > yard || at.i == 0 || at.j == 0 || at.i == side - 1 || at.j == side - 1)
            return true;
        for (const CellIndex beside : {CellIndex{at.i + 1, at.j}, CellIndex{at.i - 1, at.j},
                                       CellIndex{at.i, at.j + 1}, CellIndex{at.i, at.j - 1}}) {
            const auto number = static_cast<std::size_t>(beside.j * side + beside.i);
            if (seen[number]) continue;
            seen[number] = true;
            const Vec2 place = from + Vec2{beside.i - 1.0 * reach, beside.j - 1.0 * reach} * stride;
            if (may_go(place)) places.push_back(beside);
        }
    }
    return false;
}

}  // namespace

// Rather where it is heading.
void objHuman::step_aside() {
    const double heading = steers() ? way_steered() : chassiDir;
    for (double away = 3 * stride; away < 30 * stride; away += stride)
        for (const double turn : {0, 45, -45, 90, -90, 135, -135, 180}) {
            const Vec2 place = position() + polar(away, heading + turn);
            if (!fits(*this, place) || !is_open(*this, place)) continue;
            boarding_ = {.exitVeh = true, .out = place};
            return;
        }
}

void objHuman::come_off_roof() {
    mask_index = spr::mask_human;  // it has just been made
    if (!fits(*this, position())) step_aside();
}

void objHuman::notice_dead_end() {
    constexpr double far = 200, patience = 180;
    if (point_distance(position(), strollFrom) > far) {
        strollFrom = position();
        strollTmr = 0;
    }
    if (hmove == 0 && vmove == 0) return;
    strollTmr += gs;
    if (lt(strollTmr, patience)) return;
    strollTmr = 0;
    if (!is_open(*this, position())) step_aside();
}
