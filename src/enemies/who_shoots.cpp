/*
 * Warns each player whom a gun of the syndicate has as its target. In each step tell_who_shoots()
 * goes through the players, looks for a gun that aims at them, points to it and puts way_out()
 * into words. way_out() tries four directions against the places that dangers_for() gathers. The
 * countdown in wanted().syndiShoots, one for each player, keeps a warning from coming again while
 * it runs.
 */
#include "enemies/who_shoots.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "enemies/syndi.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "enemies/visitors.h"
#include "environment/wall.h"
#include "people/persons.h"
#include "people/player_hurt.h"
#include "people/wanted.h"
#include "vehicles/car.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/players.h"

namespace {

// The order matters to tell_who_shoots(), where the last match wins: an objSyndi goes before a
// turret, and a turret before a tower.
template <class Visit>
void each_gun(const Visit& visit) {
    for (objSyndiTower& gun : instances<objSyndiTower>()) visit(gun);
    for (objSyndiTurrStation& gun : instances<objSyndiTurrStation>()) visit(gun);
    for (objSyndi& gun : instances<objSyndi>()) visit(gun);
}

// The syndicate's guns, also those that don't fight him yet, and who is after him besides.
std::vector<Vec2> dangers_for(const GameObject& who) {
    std::vector<Vec2> all;
    each_gun([&all](const GameObject& gun) { all.push_back(gun.position()); });
    for (const objVisPar& visitor : instances<objVisPar>()) all.push_back(visitor.position());
    // Officers and their cars are a danger only to someone who is wanted.
    if (wanted_level(who) == 0) return all;
    for (const objGov& officer : instances<objGov>()) all.push_back(officer.position());
    for (const objPopoPar& car : instances<objPopoPar>()) all.push_back(car.position());
    return all;
}

// Without dangers it gives the largest double, which nothing in way_out() can exceed, so the
// answer there stays at "run!".
double way_to_nearest(const std::vector<Vec2>& dangers, Vec2 from) {
    double nearest = std::numeric_limits<double>::max();
    for (const Vec2 danger : dangers) nearest = std::min(nearest, point_distance(from, danger));
    return nearest;
}

// Where he gets clear of all dangers: past none of them, into no nest and over ground where he may walk. Who
// swims may swim on.
const char* way_out(const GameObject& who) {
    const Vec2 from = who.position();
    constexpr double far = 900, step = 150, clear = 600, gain = 200;
    const char* best = "run!";
    const std::vector<Vec2> dangers = dangers_for(who);
    const double now = way_to_nearest(dangers, from);
    const bool swims = world_grid().look_at(from.x, from.y).water;
    // A place must be at least 600 clear and 200 better than here: 300 now asks for more than 600,
    // and 500 for more than 700.
    double widest = std::max(clear, now + gain);
    for (const auto& [way, words] : {std::pair{0, "run to the right!"},
                                     {90, "run upward!"},
                                     {180, "run to the left!"},
                                     {270, "run downward!"}})
        for (double gone = step; gone <= far; gone += step) {
            const Vec2 place = from + polar(gone, way);
            const double free = way_to_nearest(dangers, place);
            // One bad place ends the whole direction, since whoever runs there would have to pass
            // it. Nearer to a danger than he is now counts as bad too.
            if (free < now || is_forbidden(place) || objectives().is_near_nest(place) ||
                (!swims && world_grid().look_at(place.x, place.y).water) ||
                who.collision_line<objWall>(from.x, from.y, place.x, place.y))
                break;
            // Only a strictly wider place replaces the last, so among equals the direction listed
            // first stays.
            if (free > widest) best = words, widest = free;
        }
    return best;
}

}  // namespace

void tell_who_shoots() {
    for (int slot = 0; slot < players().count; ++slot) {
        GameObject* body = get(players()[slot].obj);
        Countdown& told = wanted().syndiShoots[static_cast<std::size_t>(slot)];
        if (!body || !body->acting().syndiEnemy.running()) continue;
        if (told.running()) {
            const objHuman* person = as<objHuman>(body);
            if (person && person->wepCool.running()) told = Wanted::warningLasts;  // who shoots back knows it
            continue;
        }
        GameObject* shooter = nullptr;
        each_gun([&](GameObject& gun) {
            if (get(gun.acting().target) == body) shooter = &gun;
        });
        if (!shooter) continue;
        // Asked before told is set, while the list does not yet hold this warning. If it is known,
        // he still gets the pointer, but not the words.
        const bool known = reads_it_beside(*body, wanted().syndiShoots);
        told = Wanted::warningLasts;
        point_to(*body, shooter->position(), 90);
        end_threats();
        if (!known) syndicate_tells(*body, std::string("The syndicate shoots at you: ") + way_out(*body));
    }
}
