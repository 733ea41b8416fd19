// newcomers [--from SEED] [--games N] [--jobs N] [QUEST ...]: sensible players, who know the README and have
// nothing but keys, try every quest in N new worlds. Tells how many win it, how long it takes them, and what
// stops the others. One of them alone: --from SEED --games 1. `newcomers quarter` is a first quarter of an
// hour: which jobs come one after the other, and how they end. `newcomers company`: does who is escorted keep
// up with them?
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "effects/world_view.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "quests/footpath.h"
#include "quests/kinds.h"
#include "quests/marks.h"
#include "quests/places.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/kinds.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

using Giver = Ref<objHuman>;
// Steps are counted from here, both for the five minutes in goes_on and for the seconds that play
// reports. meet sets it once the giver stands ready, escort_at_once moves it on to the agreement,
// fetch_taxi to the sight of a customer, so what came before is not counted.
long met_after = 0;  // so many steps

// ---- Beginning

// The player arrives beside some road, with somebody in sight who wants this.
Giver meet(QuestKind kind) {
    session().fastStart = true;
    arrive_by_car();
    for (int tries = 0; tries < 60 && on_foot(); ++tries) {
        const CellIndex road = choose_from(world_grid().road);
        const Vec2 corner{choose(118.0, -118.0), choose(118.0, -118.0)};
        const Vec2 kerb = Vec2{cell_pos(road.i), cell_pos(road.j)} + corner;
        // The post lies on the line from the middle of the road cell through the kerb. With a
        // corner of (118, -118) and a draw of 0.5, it is 177 right of the middle and 177 above it.
        // A taxi customer stays right at the kerb.
        const Vec2 post = kind == QuestKind::taxi ? kerb : kerb + corner * random(0.8);
        const Cell cell = world_grid().look_at(post.x, post.y);
        if (cell.water || cell.block || cell.syndi || !cell.biomeSpawn || is_near_visitors(post)) continue;
        stand_at(post);
        pass(20);
        // Those 20 steps can cost him his life, so on_foot() has to be asked before me() is used.
        if (!on_foot() || me()->collision_circle<objAllPar>(post.x, post.y, 40)) continue;
        if (!can_be_met(post)) continue;  // nor does anybody in the game wait there
        auto& giver = instance_create<objCivilian>(post.x, post.y);
        human_extract(giver, new_human(human_civi_suburb));
        // Some kinds have no such test, then anybody will do. Who doesn't suit is taken out again,
        // or each failed try would leave one more bystander in the world.
        if (const auto suits = quest_rules(kind).suits; suits && !suits(giver)) {
            instance_destroy(giver);
            continue;
        }
        giver.quest = kind;
        giver.aiState = AiState::quest;
        giver.destOutsideView = false;
        if (kind == QuestKind::taxi) put_quest_icon(giver), quests().taxi.customer = giver;
        const Vec2 mine = post + Vec2{choose(-300.0, 300.0), choose(-200.0, 200.0)};
        // His place is about 360 from the giver, 300 across and 200 up or down. If roadSpr is
        // negative there, he starts from the kerb instead.
        stand_at(world_grid().look_at(mine.x, mine.y).roadSpr < 0 ? kerb : mine);
        on_foot()->step_aside();
        // Taken before the next second is played: the civilian may be gone after it, and then only
        // the Ref can be asked, not the plain reference.
        const Giver met = giver;
        pass(second);
        met_after = step_count();
        // The giver counts only if he still lives and still wants the same after that second.
        // Otherwise another place is tried, up to 60 in all, and then the answer is an empty
        // Giver, which the quests report as "nobody there".
        if (on_foot() && get_alive(met) && get_alive(met)->quest == kind) return met;
    }
    return {};
}

// Whoever waits where a new world begins.
Giver meet_the_first() {
    session().fastStart = false;
    arrive_by_car();
    met_after = step_count();
    objHuman* nearest = nullptr;
    for (objHuman& person : instances<objHuman>())
        if (me() && person.quest != QuestKind::none &&
            (!nearest || point_distance(person.position(), me()->position()) <
                             point_distance(nearest->position(), me()->position())))
            nearest = &person;
    return nearest ? Giver(*nearest) : Giver{};
}

// E, and E again.
bool agree(Giver giver) {
    Walker legs;
    // Patience counts rounds, not steps: 3600 of them, and a round in which he presses E takes at
    // least 31 steps. The giver is asked for anew each round, as he may walk about or die.
    for (int patience = 60 * second; me() && get_alive(giver) && !quests().inQuest && patience > 0;
         --patience) {
        if (legs.go(get_alive(giver)->position(), 44))
            for (int i = 0; i < 2; ++i) tap('E'), pass(15);
        pass();
    }
    legs.stop();
    return quests().inQuest;
}

// From a car.
bool call(Giver giver) {
    Driver wheel;
    if (get_alive(giver)) wheel.plan_by_road(get_alive(giver)->position());
    // If a quest is already running, this loop is never entered and the answer is yes at once. The
    // row "afoot" needs that: there the race was agreed on before the car was taken.
    for (int patience = 60 * second; at_wheel() && get_alive(giver) && !quests().inQuest && patience > 0;
         --patience) {
        if (wheel.go_beside(get_alive(giver)->position(), 150)) tap('F');
        pass();
    }
    return quests().inQuest;
}

// For five minutes at most.
bool goes_on() { return me() && quests().inQuest && step_count() - met_after < 300 * second; }

// ---- Quests: each tells what stopped the player

const char* bring_back(Giver giver) {
    if (giver.empty()) return "nobody there";
    if (!agree(giver)) return "no agreement";
    Walker legs;
    Vec2 there = me()->position();  // as far as the player can know
    // The last direction the arrow has shown. It is kept while the arrow is faded, and begins at
    // random in case none has been seen yet.
    double way = random(360);
    bool seen = false;
    for (int steps = 0; goes_on(); ++steps) {
        const Vec2 here = me()->position(), thing = quests().goal;
        // Once seen, the thing stays known, even if it leaves the picture again.
        seen |= world_view().rect().contains(thing);
        if (quests().lost.get) {
            const objHuman* waits = get_alive(giver);
            if (legs.go(waits ? waits->position() : quests().start, 44)) tap('E');
        } else if (seen) {
            legs.go(thing, 5);
        } else {
            const bool shown = quests().arrow.alpha > 0.3;
            if (shown) way = quests().arrow.dir;
            const bool astray = std::fabs(angle_difference(way, point_direction(here, there))) > 15;
            // The arrow doesn't tell how far it is, and there may be no way to where he thinks.
            const bool tries_anew = steps % (5 * second) == 0;
            // A new guess is made twice a second at most, and only if the old one is more than 15
            // degrees off, nearly reached, or five seconds have gone by. Changing it at every step
            // would leave him no steady way round obstacles.
            if (shown && steps % 30 == 0 && (astray || tries_anew || point_distance(here, there) < 200))
                there = here + polar(random_range(900, 1500), way);
            // There without a newer hint, he turns by 100 degrees and tries 500 further on. From 0
            // the turns give 100, 200, 300 and then 40, so he doesn't soon walk the same line
            // again.
            if (legs.go(there, 50)) there = here + polar(500, way += 100);
        }
        pass();
    }
    // A quest that was won ends the loop too and gets here. The words do no harm then: play finds
    // out by itself who has won, and tell drops them for winners.
    return get_alive(giver) ? "out of time" : "the giver died";
}

// Late, and never quite well aimed.
void shoot_hunters() {
    // Both last from one step to the next, since this is called after each step through
    // watch_steps. Without anybody to shoot at the count falls back to 0, and he has to notice the
    // next one anew.
    static int watched = 0;
    static Vec2 slip;
    const objEscortHunters* nearest = nullptr;
    const auto way = [](const objEscortHunters& one) {
        return point_distance(one.position(), me()->position());
    };
    // In a vehicle nobody is chosen, which also lets go of the mouse button below. As on_foot() is
    // asked first, the distances never meet a player who is gone.
    for (const objEscortHunters& one : instances<objEscortHunters>())
        if (on_foot() && gt(one.hp, 0) && world_view().rect().contains(one.position()) &&
            (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    watched = nearest ? watched + 1 : 0;
    // A new error of aim at counts 1, 26, 51 and so on, up to 24 away from the hunter. In between
    // he misses by the same amount, as a hand does.
    if (watched % 25 == 1) slip = polar(random(24), random(360));
    const bool aims = watched > 20;
    if (aims) point_mouse_at(nearest->position() + slip);
    // Four steps down, four up. He aims from count 21 on, but 21 % 8 is 5, so the first shot comes
    // at 24 to 27 and the next at 32.
    input_mouse_button(mb_left, aims && watched % 8 < 4);
}

// Works with a car or without: on foot he walks to the goal and turns back when the client is more
// than 250 behind, at the wheel he waits, drives there and gets out. If he loses the car on the
// way, he goes on walking.
const char* bring_there() {
    Driver wheel;
    Walker legs;
    bool off = false;
    for (int steps = 0; goes_on(); ++steps) {
        const GameObject* client = quests().escort.empty() ? nullptr : get_alive(quests().escort[0]);
        if (!at_wheel()) {
            const bool behind = client && point_distance(client->position(), me()->position()) > 250;
            legs.go(behind ? client->position() : quests().escortGoal, 30);
        } else if (!off && client != me() && steps < 20 * second) {
            // Waits for the client to get in: then both stand for the same object, the car. After
            // 20 seconds, counted from the start of this function, he drives off without him.
            wheel.brake();
        } else {
            // The road is planned once, when he sets off. After that he never waits for the client
            // again, even if he has to get out and in.
            if (!off) wheel.plan_by_road(quests().escortGoal);
            off = true;
            if (wheel.go_beside(quests().escortGoal, 80)) get_out();
        }
        pass();
    }
    return "the client died";
}

// With a car ready.
const char* escort(Giver giver) {
    if (giver.empty()) return "nobody there";
    if (!take_car(60 * second, any_car)) return "no car";
    if (!call(giver)) {  // he doesn't hear it: there is no road to him
        get_out();
        // The order counts: first the agreement on foot, then a car once more, as he has just left
        // his own.
        if (!agree(giver) || !take_car(20 * second, any_car)) return "no agreement";
    }
    return bring_there();
}

// Who agrees before he thinks of how to get there.
const char* escort_at_once(Giver giver, bool by_car) {
    if (giver.empty()) return "nobody there";
    if (!agree(giver)) return "no agreement";
    met_after = step_count();
    // Stays in force after this function has returned, until someone hands over another function
    // or null. work does that after each job.
    watch_steps(shoot_hunters);
    // Whether he gets one is not asked: without a car, bring_there walks.
    if (by_car) take_car(30 * second, any_car);
    return bring_there();
}

// To be called right after meet, while the giver is surely alive. An empty one is let through, so
// that drive_taxi can tell that nobody was there.
void put_taxi_beside(Giver giver) {
    if (giver.empty()) return;
    const CellIndex road = get_nearest_road(get_alive(giver)->x, get_alive(giver)->y, 20);
    put_vehicle(car_taxi, {cell_pos(road.i) + 30, cell_pos(road.j)}, 90);
}

// At each crossing he takes the road that the arrow points along, and before it he sees how the road bends.
void follow_arrow(Driver& wheel) {
    // Looks up to three cells ahead. Only the first choice follows the arrow, the later ones
    // prefer to go straight on: an arrow at 70 degrees gives 90, then 90 again, and if that is
    // closed 0 before 180, since an equal one doesn't replace the first found.
    const CellIndex start = get_nearest_road(me()->x, me()->y, 10);
    std::vector<Vec2> way{{cell_pos(start.i), cell_pos(start.j)}};
    double heading = quests().arrow.dir;
    // No direction is barred in the first cell, so he may turn round there. From then on the way
    // he came from is left out, or the nearest road to the arrow could lead him to and fro.
    int back = -1;
    for (CellIndex at = start; way.size() < 4;) {
        int best = -1;
        const auto off = [heading](int dir) { return std::fabs(angle_difference(dir, heading)); };
        for (int dir = 0; dir < 360; dir += 90) {
            const CellIndex next = ahead(at, dir);
            if (dir != back && world_grid().pathGrid.is_free(next.i, next.j) &&
                (best < 0 || off(dir) < off(best)))
                best = dir;
        }
        // A dead end: the plan is just shorter, and he looks again on arriving.
        if (best < 0) break;
        at = ahead(at, best);
        heading = best;
        back = (best + 180) % 360;
        way.push_back({cell_pos(at.i), cell_pos(at.j)});
    }
    wheel.plan(std::move(way));
}

// A yellow one stands in sight.
const char* drive_taxi(Giver giver) {
    if (giver.empty()) return "nobody there";
    if (!take_car(60 * second, [](const objVehiclePar& car) { return car.kind == &car_taxi; }))
        return "no taxi";
    if (!call(giver)) return "no agreement";
    const bool calm = quests().taxi.type == TaxiType::calm;
    Driver wheel;
    // Either customer can be lost by the wrong pace: the calm one by a wild ride, the fast one by
    // a slow one. So the limits lie on both sides of the driver's usual 9, or in bends below it
    // and at it.
    wheel.fastest = calm ? 6.5 : 12;
    wheel.bend = calm ? 3.5 : 6.5;
    bool off = false, sees_goal = false;
    // The step is taken in the head of the loop, so that time also goes on after a continue.
    for (CellIndex last; goes_on() && at_wheel(); pass()) {
        // No goal has been named yet.
        if (quests().goal.x < 0) {
            wheel.brake();
            continue;
        }
        if (!off) pass(3 * second);  // reads what the customer says
        off = true;
        if (!at_wheel()) break;
        const CellIndex here{pos_cell(me()->x), pos_cell(me()->y)};
        if (!sees_goal && world_view().rect().contains(quests().goal)) {
            sees_goal = true;
            wheel.plan_by_road(quests().goal);
        } else if (!sees_goal && (wheel.arrived() || here != last)) {
            // Planned anew in each new cell, since the arrow turns as he drives. Once the goal has
            // been in the picture, the road straight to it replaces this for good.
            follow_arrow(wheel);
        }
        last = here;
        // He halts at the end of the plan only if that is the goal. The end of what follow_arrow
        // plans is merely as far as he could see.
        wheel.drive(sees_goal);
    }
    return calm ? "a calm one was frightened, or late" : "a fast one was bored, or late";
}

// He strolls till he sees a customer, also on the small map, and looks for a taxi in the traffic.
const char* fetch_taxi() {
    session().fastStart = true;
    arrive_by_car();
    Giver seen;
    Walker legs;
    // His own place as the first aim counts as reached at once, so the first step already picks a
    // corner to stroll to.
    Vec2 to = me() ? me()->position() : Vec2{};
    for (int patience = 180 * second; me() && seen.empty() && patience > 0; --patience) {
        if (const objHuman* known = taxi_customer()) {
            legs.go(known->position(), 200);
        } else if (legs.go(to, 60)) {
            const CellIndex road =
                get_nearest_road(to.x + random_range(-900, 900), to.y + random_range(-900, 900), 9);
            to = {cell_pos(road.i) + 118, cell_pos(road.j) + 118};
        }
        pass();
        for (objHuman& person : instances<objHuman>())
            if (person.quest == QuestKind::taxi && world_view().rect().grown(-80).contains(person.position()))
                seen = person;
    }
    legs.stop();
    // The search isn't counted, but finding a taxi is: up to three of the five minutes can go by
    // before the ride begins.
    met_after = step_count();
    if (seen.empty()) return "nobody came along";
    if (!take_car(180 * second, [](const objVehiclePar& car) { return car.kind == &car_taxi; }))
        return "no taxi";
    if (!get_alive(seen)) return "the customer has gone";
    return drive_taxi(seen);
}

// Into whatever is next to his way, as somebody does who looks elsewhere.
void bump(Driver& wheel) {
    const objAllPar* next = nullptr;
    const auto way = [](const objAllPar& one) { return one.distance_to_point(at_wheel()->x, at_wheel()->y); };
    for (const objAllPar& one : collision_circle_list<objAllPar>(at_wheel()->x, at_wheel()->y, 400))
        if (&one != me() && stops_machines(one) && (!next || way(one) < way(*next))) next = &one;
    // Needs somebody at the wheel. With nothing solid within 400, this step passes without any
    // steering. His own car is left out above, or it would be the nearest of all.
    if (next) wheel.steer(next->position(), wheel.fastest);
}

int cars_brought = 0;  // to the last customer, or on the way to him

const char* deliver(Giver giver, bool careless = false) {
    cars_brought = 0;
    if (giver.empty()) return "nobody there";
    if (!agree(giver)) return "no agreement";
    const auto fits = [](const objVehiclePar& car) {
        // The right kind and hardly a scratch: with 100 points at most, 99 will do and 98 won't.
        // The same test picks the car, watches it on the way and decides at the end whether it is
        // worth showing.
        return car.kind == quests().vehBring && car.hp >= car.maxHp - 1;
    };
    const auto is_seen = [&fits] {
        for (const objCarParent& car : instances<objCarParent>())
            if (&car != me() && fits(car) && world_view().rect().contains(car.position())) return true;
        return false;
    };
    // The arrow leads to one that is parked.
    Walker feet;
    for (int steps = 0; goes_on() && on_foot() && !is_seen() && steps < 60 * second; ++steps) {
        if (quests().arrow.alpha > 0.3) feet.go(quests().goal, 60);
        pass();
    }
    feet.stop();
    double near = 180;
    // The first bump comes within five seconds of the search on foot. Only a careless driver takes
    // notice of it.
    long bumps = step_count() + irandom(5 * second);
    for (int tries = 0; goes_on(); ++tries) {
        // Tries 0 to 10 are played, so eleven. One in which he only drove about and looked counts
        // as well.
        if (tries > 10) return "no such car";
        Driver wheel;
        // On foot nobody catches what drives past.
        const auto waits = [&fits](const objVehiclePar& car) {
            // A car he already sits in may be moving, any other has to stand still.
            return fits(car) && (&car == at_wheel() || lt(std::fabs(car.spd), 1));
        };
        if (!take_car(10 * second, waits)) {  // drives about until one is seen
            if (!take_car(20 * second, any_car)) continue;
            // Ends as soon as a fitting car is in the picture. Then he gets out, and the next try
            // goes for it on foot.
            for (int steps = 0; at_wheel() && steps < 60 * second && !is_seen(); ++steps) {
                wheel.roam();
                pass();
            }
            get_out();
            continue;
        }
        ++cars_brought;
        wheel.fastest = careless ? 12 : 5;
        wheel.bend = careless ? 6.5 : 2.5;
        const Vec2 home = get_alive(giver) ? get_alive(giver)->position() : quests().start;
        wheel.plan_by_road(home);
        for (int steps = 0; at_wheel() && fits(*at_wheel()) && steps < 90 * second; ++steps) {
            const bool looks_away = careless && step_count() > bumps;
            if (looks_away) bump(wheel);
            // Asked after looks_away was set, so he looks aside for about three seconds in thirty:
            // with bumps at 1000 from step 1001 to 1181, and then bumps becomes 2801.
            if (step_count() > bumps + 3 * second) bumps = step_count() + 27 * second;
            if (!looks_away && wheel.go_beside(home, near)) break;
            pass();
        }
        // Has to be found out before he gets out, for afterwards at_wheel() is null.
        const bool whole = at_wheel() && fits(*at_wheel());
        get_out();
        Walker legs;
        // A damaged car isn't offered at all, and he goes straight on to the next try. With a good
        // one he asks three times at most, within 15 seconds, and then brings a car nearer than
        // before.
        for (int steps = 0, asked = 0; whole && goes_on() && get_alive(giver) && asked < 3; ++steps) {
            if (steps > 15 * second) break;
            if (legs.go(get_alive(giver)->position(), 44)) tap('E'), pass(20), ++asked;
            pass();
        }
        near = 110;  // "Closer, please"
        legs.stop();
    }
    return get_alive(giver) ? "out of time" : "the customer died";
}

// The rest of the race, as somebody sees it who drives across the corners.
std::vector<Vec2> course_ahead(bool cuts) {
    const std::vector<Vec2>& check = quests().race.check;
    std::vector<Vec2> course(check.begin() + quests().race.curCheck, check.end());
    // Each ring but the first and the last is moved some way towards the middle between its
    // neighbours. For (0, 0), (100, 0), (100, 100) and a draw of 0.5, the middle one goes to (75,
    // 25). Written as i + 1 < size, it also holds for an empty course.
    for (std::size_t i = 1; cuts && i + 1 < course.size(); ++i) {
        const Vec2 inwards = (course[i - 1] + course[i + 1]) * 0.5 - course[i];
        course[i] = course[i] + inwards * random(1);
    }
    return course;
}

int stood = 0;  // in the ring, until a race began: so many steps

// But for the last one, who has something else to do.
void take_along_friends() {
    // With four players, slots 1 and 2 take a seat and slot 3 is left to keep_up_on_foot. With one
    // or two players nobody rides along.
    for (int slot = 1; slot < players().count - 1; ++slot)
        if (objHuman* mate = as<objHuman>(get_alive(players()[slot].obj))) take_seat(*mate, *at_wheel());
}

// And looks for no car.
void keep_up_on_foot() {
    Player& last = players()[players().count - 1];
    objHuman* mate = as<objHuman>(get_alive(last.obj));
    // With a single player the last one is himself, on foot or as a car, and nothing is done.
    if (!mate || mate == me()) return;
    last.idle = 0;
    if (point_distance(mate->position(), me()->position()) < 250) return;
    const Vec2 beside = me()->position() + polar(100, me()->image_angle + 90);
    mate->x = beside.x;
    mate->y = beside.y;
}

const char* race(Giver giver, bool cuts = false, int stars = 0) {
    if (giver.empty()) return "nobody there";
    if (!take_car(60 * second, any_car)) return "no car";
    if (!call(giver) || quests().curQuest != QuestKind::race) return "no agreement";
    // A reference, so stage, rings and progress below are those of this very step.
    const Race& now = quests().race;
    take_along_friends();
    if (stars > 0) set_stars(*at_wheel(), stars);
    Driver wheel;
    wheel.fastest = 14;
    wheel.plan_by_road(now.check[0]);
    bool off = false;
    int astray = 0;
    for (; goes_on() && at_wheel(); pass()) {
        if (now.stage != Race::Stage::running) {
            keep_up_on_foot();
            stood +=
                now.stage == Race::Stage::gathering && point_distance(me()->position(), now.check[0]) < 160;
            // He goes back at 130, before he is out of the 160 within which his wait is counted.
            // Only after arriving, or this would replace the way by road to the ring with a
            // straight line.
            const bool pushed = point_distance(me()->position(), now.check[0]) > 130;
            if (wheel.arrived() && pushed) wheel.plan({now.check[0]});
            wheel.drive();
            continue;
        }
        // Half a second after the arrow has come up, he sees that he has missed a ring.
        astray = quests().arrow.alpha > 0.3 ? astray + 1 : 0;
        // Planned at the start, at the end of a plan, and once when the arrow has been up for
        // exactly 30 steps. In that case the corners aren't cut, as cutting may be what made him
        // miss the ring.
        if (!off || wheel.arrived() || astray == second / 2)
            wheel.plan(course_ahead(cuts && astray < second / 2));
        off = true;
        wheel.drive(false);
    }
    return off ? "another one won" : !at_wheel() ? "lost his car before the start" : "it never began";
}

// Kinds without a case of their own are played like a lost item: go where the arrow points and
// come back.
const char* help(Giver giver, QuestKind wish) {
    switch (wish) {
        case QuestKind::taxi:
            return drive_taxi(giver);
        case QuestKind::vehicleDelivery:
            return deliver(giver);
        case QuestKind::escort:
            return escort_at_once(giver, true);
        case QuestKind::race:
            return race(giver);
        default:
            return bring_back(giver);
    }
}

const char* help_the_first() {
    const Giver giver = meet_the_first();
    return giver.empty() ? "nobody there" : help(giver, get_alive(giver)->quest);
}

// ---- The first quarter of an hour

struct Job {
    // none marks the end of the list: tell_work stops at the first such job.
    QuestKind kind = QuestKind::none;
    bool won = false;
    double idle = 0;  // seconds without work before it
    // An array rather than a string, because jobs come back from another process as plain bytes,
    // and ManyGames::play takes nothing else.
    char stopped[40] = "";
};

// Whoever is on the small map and nearest.
Giver nearest_giver(const std::vector<Giver>& refused) {
    Giver best;
    double least = 1e9;
    for (const objQuestIcon& icon : instances<objQuestIcon>()) {
        objHuman* person = as<objHuman>(get_alive(icon.target));
        if (!person || std::ranges::count(refused, Giver(*person)) > 0) continue;
        const double way = point_distance(person->position(), me()->position());
        if (way < least) best = *person, least = way;
    }
    return best;
}

// He looks round for work by car, and helps whomever he finds.
std::array<Job, 12> work() {
    std::array<Job, 12> jobs;
    session().fastStart = false;
    arrive_by_car();
    const long end = step_count() + 900 * second;
    long free_since = step_count();
    std::vector<Giver> refused;
    std::size_t done = 0;
    Driver wheel;
    while (me() && step_count() < end && done < jobs.size()) {
        const Giver giver = nearest_giver(refused);
        if (giver.empty()) {
            if (!at_wheel() && !take_car(20 * second, any_car)) continue;
            // A new driver has an empty lane and so has already arrived: the first round plans a
            // road too.
            if (wheel.arrived()) {
                const CellIndex to = choose_from(world_grid().road);
                wheel.plan_by_road({cell_pos(to.i), cell_pos(to.j)});
            }
            wheel.drive();
            pass();
            continue;
        }
        Job& job = jobs[done++];
        job = {get_alive(giver)->quest, false, static_cast<double>(step_count() - free_since) / second};
        met_after = step_count();
        // The card turns lime on a win, which is read below. Without this, the colour left by the
        // last job could pass for a win in this one.
        quests().card.col = c_black;
        // Whatever comes of it, he isn't asked a second time.
        refused.push_back(giver);
        // To a taxi customer or a race he doesn't go and get out first: those two are called from
        // the car, and drive_taxi and race see to the right one themselves.
        if (at_wheel() && job.kind != QuestKind::taxi && job.kind != QuestKind::race) {
            wheel.plan_by_road(get_alive(giver)->position());
            for (int steps = 0; at_wheel() && get_alive(giver) && steps < 60 * second; ++steps) {
                if (wheel.go_beside(get_alive(giver)->position(), 200)) break;
                pass();
            }
            get_out();
        }
        const char* stopped = help(giver, job.kind);
        watch_steps(nullptr);
        if (!me()) break;
        // A quest that ran out of time still goes on and would stand in the way of the next, so it
        // is given up here.
        if (quests().inQuest) quest_fail("");
        job.won = quests().card.col == c_lime;
        if (!job.won) std::snprintf(job.stopped, sizeof job.stopped, "%s", stopped);
        free_since = step_count();
        wheel.plan({});
    }
    return jobs;
}

void tell_work(const ManyGames& all) {
    const auto found = all.play(std::array<Job, 12>{}, work);
    double met = 0, again = 0, kinds = 0, five = 0, idle = 0;
    EnumTable<QuestKind, double> offered{}, won{};
    std::map<std::string, int> ends;
    for (const auto& jobs : found) {
        std::set<QuestKind> first;
        std::string line;
        for (std::size_t i = 0; i < jobs.size() && jobs[i].kind != QuestKind::none; ++i) {
            ++met;
            idle += jobs[i].idle;
            again += i > 0 && jobs[i].kind == jobs[i - 1].kind;
            if (i < 5) first.insert(jobs[i].kind);
            // Only games that got as far as a fifth job count for the average of kinds. Shorter
            // ones would make the choice look poorer than it is.
            if (i == 4) ++five, kinds += static_cast<double>(first.size());
            ++offered[jobs[i].kind];
            won[jobs[i].kind] += jobs[i].won;
            line += std::string(1, name_of(jobs[i].kind)[0]) + (jobs[i].won ? "+ " : "- ");
        }
        if (all.games <= 20) std::printf("    %s\n", line.c_str());
        for (const Job& job : jobs)
            if (job.stopped[0]) ++ends[std::string(name_of(job.kind)) + ": " + job.stopped];
    }
    std::printf(
        "a quarter of an hour: %.1f jobs, each after %.0f s; %.1f kinds among the first five, %.0f %% as the "
        "one before\n",
        met / all.games, idle / met, kinds / std::max(1.0, five), 100 * again / met);
    for (int i = 1; i < static_cast<int>(QuestKind::count); ++i) {
        const auto kind = static_cast<QuestKind>(i);
        std::printf("    %-18s %4.1f, %3.0f %% won\n", std::string(name_of(kind)).c_str(),
                    offered[kind] / all.games, 100 * won[kind] / std::max(1.0, offered[kind]));
    }
    for (const auto& [end, times] : ends) std::printf("    %s: %d\n", end.c_str(), times);
}

// ---- Company

objHuman* client() { return quests().escort.empty() ? nullptr : as<objHuman>(get_alive(quests().escort[0])); }

// Who is escorted comes ten seconds late to who waits for him, or never, though there is a way.
struct Left {
    int waits = 0;  // so often he was waited for
    // Where both stood and at which step. Empty if the client always came, and also if the game
    // broke off.
    char stuck[60] = "";
};

Left go_together() {
    Left found;
    const Giver giver = meet(QuestKind::escort);
    if (giver.empty() || !agree(giver)) return found;
    watch_steps([] {
        quests().escortEneSpawnTmr = 100;  // in peace
        if (me()) me()->hp = me()->maxHp;
        if (client()) client()->hp = client()->maxHp;
    });
    Walker legs;
    for (const long end = step_count() + 180 * second; me() && quests().inQuest && step_count() < end;) {
        // Comes first, so that the world moves on even when a place is turned down below and the
        // loop starts again.
        pass();
        if (!me() || !client()) break;
        const auto lags = [&] { return point_distance(client()->position(), me()->position()) > 500; };
        const bool goes_back = lags();
        const Vec2 to =
            goes_back ? client()->position() : me()->position() + polar(random_range(400, 1000), random(360));
        const Cell cell = world_grid().look_at(to.x, to.y);
        // Places near the goal are left out, so that the walk doesn't lead up to it. When he goes
        // back for the client, any place will do.
        if (!goes_back && (cell.water || cell.syndi || point_distance(to, quests().escortGoal) < 400))
            continue;
        for (int steps = 0; me() && client() && steps < 15 * second && !legs.go(to, 40); ++steps) {
            if (!goes_back && lags()) break;  // waits, as the card says
            pass();
        }
        legs.stop();
        if (!on_foot() || on_foot()->onWater) continue;
        if (!client()) break;
        ++found.waits;
        double way = 0;
        // Adds up the legs: exchange hands over the last corner and puts the new one in its place.
        // Without a footpath the sum stays 0, and nobody is blamed for staying away.
        for (Vec2 from = client()->position(); const Vec2 corner : find_footpath(from, me()->position()))
            way += point_distance(std::exchange(from, corner), corner);
        // Ten seconds, and one step for every 2 of the way: 600 long gives 600 + 300 steps, so 15
        // seconds.
        const long late = step_count() + 10 * second + std::lround(way / 2);
        const auto has_come = [&] { return point_distance(client()->position(), me()->position()) < 150; };
        while (way > 0 && on_foot() && quests().inQuest && client() && !has_come()) {
            pass();
            if (step_count() < late || !on_foot() || !client()) continue;
            std::snprintf(found.stuck, sizeof found.stuck, "%.0f %.0f, %.0f %.0f, step %ld", client()->x,
                          client()->y, me()->x, me()->y, step_count());
            return found;
        }
    }
    return found;
}

void tell_company(const ManyGames& all) {
    const std::vector<Left> found = all.play(Left{}, go_together);
    int waits = 0, stuck = 0;
    for (const Left& one : found) waits += one.waits, stuck += one.stuck[0] != 0;
    std::printf("who is escorted was waited for %d times, and %d times stayed behind\n", waits, stuck);
    all.tell_ends(found, [](const Left& one) { return one.stuck; });
}

// ---- The table

struct Row {
    const char *name, *words;
    const char* (*play)();
};
// Names are matched with the arguments, words go into the report. The lambdas catch nothing, which
// is what lets them be plain function pointers.
constexpr Row rows[] = {
    {"first", "the first quest of a new world", help_the_first},
    {"lost", "lost items", [] { return bring_back(meet(QuestKind::lostItem)); }},
    {"escort", "escorts by car", [] { return escort(meet(QuestKind::escort)); }},
    {"hasty", "escorts agreed on foot, by car", [] { return escort_at_once(meet(QuestKind::escort), true); }},
    {"walk", "escorts on foot", [] { return escort_at_once(meet(QuestKind::escort), false); }},
    {"taxi", "rides in a taxi",
     [] {
         const Giver giver = meet(QuestKind::taxi);
         put_taxi_beside(giver);
         return drive_taxi(giver);
     }},
    {"fetched", "rides in a taxi that is fetched", fetch_taxi},
    {"delivery", "deliveries", [] { return deliver(meet(QuestKind::vehicleDelivery)); }},
    {"careless", "deliveries by who bumps into things",
     [] { return deliver(meet(QuestKind::vehicleDelivery), true); }},
    {"race", "races", [] { return race(meet(QuestKind::race)); }},
    {"corners", "races by who cuts corners", [] { return race(meet(QuestKind::race), true); }},
    {"afoot", "races agreed on foot",
     [] {
         // The giver is looked at before agree. race then takes a car, and its call says yes at
         // once because the quest is already running.
         const Giver giver = meet(QuestKind::race);
         return !giver.empty() && agree(giver) ? race(giver) : "no agreement";
     }},
    {"hunted", "races with the police about", [] { return race(meet(QuestKind::race), false, 3); }},
    {"friends", "races of four friends",
     [] {
         // Before meet, which begins the world these players are in. Two of them ride along in the
         // race, and the last follows on foot.
         choose_players({keyboard_and_mouse, 0, 1, 2});
         const Giver giver = meet(QuestKind::race);
         for (int pad = 0; pad < 3; ++pad) input_gamepad_connect();
         return race(giver, false, 1);
     }},
};

struct Result {
    bool won = false;
    double seconds = 0;
    int cars = 0;  // that were to be delivered
    int stood = 0;
    // What stands here if the process dies before it has written its own result. Such a game
    // counts as lost after 0 seconds.
    char stopped[40] = "the game broke off";
};

Result play(const Row& row) {
    Result result;
    const char* stopped = row.play();
    std::snprintf(result.stopped, sizeof result.stopped, "%s", me() ? stopped : "the player died");
    // Won is what the quest levels say, not what the player function returned. One level above
    // zero is enough.
    for (const double level : quests().level) result.won |= level > 0;
    result.seconds = static_cast<double>(step_count() - met_after) / second;
    result.cars = cars_brought;
    result.stood = stood;
    return result;
}

void tell(const Row& row, const ManyGames& all) {
    const std::vector<Result> found = all.play(Result{}, [&row] { return play(row); });
    double won = 0, seconds = 0, in_vain = 0, cars = 0;
    int longest = 0;
    for (const Result& one : found) {
        // Winners and losers are timed apart, or quick failures would make the wins look faster.
        one.won ? (++won, seconds += one.seconds) : in_vain += one.seconds;
        cars += one.cars;
        longest = std::max(longest, one.stood);
    }
    // Shares are of all games, broken ones included. With 40 wins in 100 games that took 4000
    // seconds together, it prints 40 % and 100 s. The max keeps it from dividing by zero when all
    // won or none did.
    std::printf("%-32s %3.0f %% won, in %.0f s, others lost after %.0f s\n", row.words, 100 * won / all.games,
                seconds / std::max(1.0, won), in_vain / std::max(1.0, all.games - won));
    if (cars > 0) std::printf("    %.2f cars each\n", cars / all.games);
    if (longest > 0) std::printf("    %d s in the ring at most\n", longest / second);
    all.tell_ends(found, [](const Result& one) { return one.won ? "" : one.stopped; });
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "newcomers");
    // These two take the place of the table, and rows named beside them are not played. If both
    // are named, only the quarter runs.
    if (all.names("quarter")) return tell_work(all), 0;
    if (all.names("company")) return tell_company(all), 0;
    for (const Row& row : all.chosen(rows)) tell(row, all);
}
