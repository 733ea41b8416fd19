/*
 * Runs street races, from making the routes to sending the racers home. q_load_races() stores
 * random walks over the paths, and the first giver to join picks one. From then on raceStart holds
 * the phase: 0 for no race, 1 gathering, 2 count-down, 3 racing. race_step() rebuilds the list of
 * racers and then lets the phase act on it. The players share one checkpoint counter in quests(),
 * while computer-driven cars have their own. race_results() has to run before disband_race(),
 * which empties the list.
 */
#include <algorithm>

#include "economy/quests/parts.h"
#include "economy/races.h"
#include "environment/sfx.h"
#include "people/human.h"
#include "render/camera.h"
#include "render/fade_effects.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "vehicles/car.h"
#include "world/game_speed.h"

// ---- Routes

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
    // Holds the direction of the step before. Its first value also rules out 180 for the first
    // step, as (180 + 180) % 360 is 0.
    int last = 0;
    while (steps-- > 0) {
        const Vec2 here{cell_pos(i), cell_pos(j)};
        int direction = choose(0, 90, 180, 270), tries = 0;
        // Begins at a random side and turns by 90 until one fits, so each of the four is tried at
        // most once.
        for (; tries < 4; ++tries, direction = (direction + 90) % 360) {
            const int to_i = i + static_cast<int>(lx(direction)), to_j = j + static_cast<int>(ly(direction));
            const Vec2 there{cell_pos(to_i), cell_pos(to_j)};
            // inside() comes first because it guards the lookup in the grid.
            if (!grid.inside(to_i, to_j) || grid.at(to_i, to_j).path == 0) continue;
            // Refuses to turn back: after a step at 90, trying 270 gives (270 + 180) % 360 = 90,
            // which equals last.
            if ((direction + 180) % 360 == last || is_blocked(here, there)) continue;
            i = to_i;
            j = to_j;
            points.push_back(there);
            break;
        }
        // A dead end throws away the whole walk, and q_load_races() begins a new one.
        if (tries == 4) return {};
        last = direction;
    }
    return points;
}

}  // namespace

void q_load_races(int i, int j) {
    // Up to 51 walks are tried. If all get stuck no route is added, so the list can be shorter
    // than the number of calls.
    for (int attempts = 0; attempts <= 50; ++attempts) {
        std::vector<Vec2> route = walk_paths(i, j, 30 + irandom(10));
        if (route.empty()) continue;
        quests().qRaceCheck.push_back(std::move(route));
        return;
    }
}

// ---- Racers

void drive_to_race(GameObject& car) {
    objVehiclePar* racer = as<objVehiclePar>(&car);
    if (!racer) return;
    racer->doorsLocked = false;
    racer->aiDriveState = Drive::race;
}

namespace {

bool is_opponent(GameObject& one) {
    // Someone seated does not count as a person, since the car stands for them; otherwise one
    // opponent could be listed twice.
    if (const objHuman* person = as<objHuman>(&one))
        return person->by_ai() && person->quest == QuestKind::race && person->questStart && !person->die &&
               !person->seated();
    const objVehiclePar* car = as<objVehiclePar>(&one);
    return car && car->ai && car->active && car->aiDriveState == Drive::race;
}

// People get into cars and out of them, and some never come back: who takes part is seen anew in each step.
// Gives the number of opponents.
int gather_racers() {
    std::vector<Ref<GameObject>> all;
    // The same body can turn up in several of the loops below, but is listed once.
    const auto add = [&all](GameObject& one) {
        if (std::ranges::find(all, Ref<GameObject>(one)) == all.end()) all.push_back(one);
    };
    for (const Player& player : players())
        if (GameObject* body = get(player.obj)) add(*body);
    // The players' bodies come first, so this is their number, with two players in one car counted
    // once. Whatever is added later is an opponent.
    const std::size_t own = all.size();
    // Known racers go before new ones, which keeps their order from step to step. race_results()
    // sorts stably, so this order settles ties.
    for (const Ref<GameObject> known : quests().racer)
        if (GameObject* one = get_alive(known); one && is_opponent(*one)) add(*one);
    for (objHuman& person : instances<objHuman>())
        if (is_opponent(person)) add(person);
    for (objCarParent& car : instances<objCarParent>())
        if (is_opponent(car)) add(car);
    quests().racer = std::move(all);
    return static_cast<int>(quests().racer.size() - own);
}

// Someone on foot fails this, so the start waits until everybody on the list is in a vehicle.
bool waits_at_start(GameObject& one) {
    return one.typeObj == TypeObj::vehicle && lt(std::abs(one.spd), 2) &&
           lt(point_distance(one.position(), quests().raceCheck[0]), 160);
}

void announce(std::string text, Color top, Color bottom, double shake, double scaleShake, double time) {
    const objCamera& eye = *camera();
    show_text({.text = std::move(text),
               .x = eye.x,
               .y = eye.y,
               .top = top,
               .bottom = bottom,
               .shake = shake,
               .scaleShake = scaleShake,
               .time = time,
               .driftSpeedY = -3,
               .scale = 1});
}

void sound(SoundId what, double gain = 1, double pitch = 1) {
    sfx_play(camera()->x, camera()->y, what, gain, pitch, {1000, 5000});
}

void count_down() {
    Quests& race = quests();
    // The hold is renewed in each step of the count-down and no longer after it.
    for (const Ref<GameObject> one : race.racer)
        if (objVehiclePar* car = as<objVehiclePar>(get(one))) car->controlFreeze = 2;
    race.raceCountTmr -= game_speed().gs;
    if (gt(race.raceCountTmr, 0)) return;
    race.raceCountTmr = Quests::raceCountTmrDef;
    if (race.raceCountDown > 0) {
        announce(std::to_string(race.raceCountDown), c_white, c_black, 1, 0, 30);
        sound(snd::race_count);
    }
    // From 3 the timer runs out four times: it announces 3, 2 and 1 while the counter falls to 0,
    // and the fourth time the counter drops below 0 and the race begins.
    if (--race.raceCountDown >= 0) return;
    announce("GO", c_lime, c_yellow, 3, 0.05, 50);
    sound(snd::race_go);
    race.raceStart = 3;
    for (const Ref<GameObject> one : race.racer)
        if (objVehiclePar* car = as<objVehiclePar>(get(one))) car->raceCurCheck = 0;
}

void pass_checkpoint() {
    Quests& race = quests();
    // Taken before the counter moves on, because the ring belongs to the checkpoint just passed.
    const Vec2 passed = race.raceCheck[static_cast<std::size_t>(race.raceCurCheck)];
    // After the last checkpoint the counter equals the size of the route and is no longer a valid
    // index.
    if (++race.raceCurCheck >= static_cast<int>(race.raceCheck.size())) {
        quest_complete();
        return sound(snd::race_finish, 1, 0.8 + random(0.5));
    }
    auto& ring = instance_create<objFadeEfHigh>(passed.x, passed.y);
    ring.sprite_index = spr::quest_goal_ring;
    ring.image_blend = c_aqua;
    ring.image_alpha = 0.6;
    ring.xsadd = ring.ysadd = 0.15;
    ring.disSpd = 0.2;
    sound(snd::race_checkpoint, 0.5);
}

// All players together: whoever is there first takes the checkpoint.
void follow_players() {
    const Quests& race = quests();
    bool driving = false;
    for (const Player& player : players()) {
        const GameObject* body = get(player.obj);
        if (!body || body->typeObj != TypeObj::vehicle) continue;
        driving = true;
        const Vec2 next = race.raceCheck[static_cast<std::size_t>(race.raceCurCheck)];
        // Returns after one checkpoint, so two players cannot take two in a step, and the loop
        // does not look up a checkpoint past the finish.
        if (lt(point_distance(body->position(), next), Quests::raceCheckDis)) return pass_checkpoint();
    }
    // One player in a vehicle is enough to keep the race going; with none, it is lost.
    if (!driving) quest_fail();
}

}  // namespace

std::vector<Ref<Instance>> Quests::always_awake() const {
    if (raceStart == 0) return {};
    std::vector<Ref<Instance>> all(racer.begin(), racer.end());
    for (const Ref<GameObject> one : racer)  // and the car that one walks to
        if (const objHuman* person = as<objHuman>(get_alive(one))) all.push_back(person->returnVeh);
    return all;
}

// The first one to join chooses the route.
void join_race(objHuman& giver) {
    Quests& race = quests();
    // A copy, so disband_race() can clear it and leave the stored routes whole. Later racers find
    // raceStart at 1 and keep this route, whatever their own choice.
    if (race.raceStart == 0) race.raceCheck = race.qRaceCheck[static_cast<std::size_t>(giver.questChoice)];
    giver.questStart = true;
    race.raceStart = 1;
    race.raceCurCheck = 0;
    race.raceCountDown = 3;
    race.raceCountTmr = Quests::raceCountTmrDef;
    // Has to follow questStart, which is_opponent() asks for. The giver is then on the list at
    // once, and answer_racer() counts it against the limit.
    gather_racers();
}

void race_step() {
    Quests& race = quests();
    const int opponents = gather_racers();
    if (race.raceStart == 1) {
        // A lack of opponents ends the quest during the gathering only; later the race goes on
        // without them.
        if (opponents == 0) return quest_fail();
        if (std::ranges::all_of(race.racer,
                                [](Ref<GameObject> one) { return waits_at_start(*get_alive(one)); }))
            race.raceStart = 2;
    }
    // Separate tests, so a phase reached in this step acts at once: the last car to arrive also
    // starts the count-down.
    if (race.raceStart == 2) count_down();
    if (race.raceStart == 3) follow_players();
}

void race_results() {
    const Quests& race = quests();
    struct Place {
        GameObject* car = nullptr;
        int passed = 0;
    };
    std::vector<Place> places;
    for (const Ref<GameObject> one : race.racer) {
        objVehiclePar* car = as<objVehiclePar>(get_alive(one));
        // With the players at 12 and two opponents at 14 and 9, the sort gives 14 the text "1 /
        // 3", 12 gets "2 / 3" and 9 gets "3 / 3".
        places.push_back({car, !car ? 0 : car->player >= 0 ? race.raceCurCheck : car->raceCurCheck});
    }
    std::ranges::stable_sort(places, std::greater{}, &Place::passed);
    for (std::size_t i = 0; i < places.size(); ++i) {
        const GameObject* car = places[i].car;
        // Racers on foot or dead count in the total but get no text.
        if (!car) continue;
        show_text({.text = std::to_string(i + 1) + " / " + std::to_string(places.size()),
                   .x = car->x,
                   .y = car->y,
                   .top = c_yellow,
                   .bottom = c_black,
                   .alpha = 0.8,
                   .shake = 2,
                   .scaleShake = 0.02,
                   .time = 100,
                   .follow = *car,
                   .scale = 1,
                   .yOffset = -64});
    }
}

// Everybody drives on as before, in unlocked cars.
void disband_race() {
    Quests& race = quests();
    for (const Ref<GameObject> one : race.racer) {
        if (objHuman* person = as<objHuman>(get_alive(one)); person && person->by_ai())
            forget_quest(*person, AiState::wander);
        objVehiclePar* car = as<objVehiclePar>(get_alive(one));
        if (!car) continue;
        car->doorsLocked = false;
        car->controlFreeze = 0;
        // gather_racers() lists the car and not the people in it, so they are reached through the
        // car.
        for (Occupant& aboard : car->human)
            if (aboard.record.quest == QuestKind::race) forget_quest(aboard.record, AiState::wander);
        // A player's car is unlocked and released above, but its driving state is left alone.
        if (car->player >= 0) continue;
        car->aiDriveState = Drive::civil;
        car->borderDest = true;
    }
    race.racer.clear();
    race.raceCheck.clear();
    // With 0 the next giver to join picks a route again.
    race.raceStart = 0;
}
