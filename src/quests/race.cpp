/*
 * Runs a street race from the offer to the results. `race_quest` hands its functions to the quest
 * system: `prepare_race` picks a route and parks cars, `answer_racer` lets opponents join, and
 * `race_step` then moves the shared `Race` through gathering, countdown and running. In each step
 * `gather_racers` rebuilds the list of racers first, players before opponents, because the later
 * steps read its front entry as the leading player. The stage decides which of the other functions
 * run. `finish` has to come before `clear_up`: the results read racers and checkpoints that
 * `disband_race` empties.
 */
#include <algorithm>
#include <cmath>
#include <optional>

#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "players/hud.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "quests/races.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/kinds.h"
#include "vehicles/parking.h"
#include "world/biome.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/sfx.h"

// Makes any car one that the AI races with; this drive state is also what `is_opponent` looks for.
// The doors are unlocked because `prepare_race` parks the giver's car locked. What is not an
// `objVehiclePar` stays as it is.
void drive_to_race(GameObject& car) {
    objVehiclePar* racer = as<objVehiclePar>(&car);
    if (!racer) return;
    racer->doorsLocked = false;
    racer->aiDriveState = Drive::race;
}

// Friends share their checkpoints: among them, and those at the same one, who is nearer to it is ahead.
int place_in_race(const GameObject& racer) {
    const Race& race = quests().race;
    // Without a running race nobody has a place, and the empty `check` must not be read.
    if (race.stage != Race::Stage::running) return 0;
    const Vec2 next = race.check[static_cast<std::size_t>(race.curCheck)];
    const auto progress = [&](const GameObject& one) {
        const objVehiclePar* car = as<objVehiclePar>(&one);
        // Players count by the shared checkpoint, AI cars by their own, and who is on foot gets
        // -1, behind all cars.
        const int passed = one.player >= 0 ? race.curCheck : car ? car->raceCurCheck : -1;
        // Pairs compare by checkpoint first and by distance second. The distance is negated so
        // that nearer is greater, and it is measured to the players' next ring for all.
        return std::pair(passed, -point_distance(one.position(), next));
    };
    // One more than the number of those strictly ahead, so equals share a place. With the players
    // at ring 3 and 200 away, one opponent at ring 3 and 150 away and another at ring 4, they are
    // third.
    return 1 + static_cast<int>(std::ranges::count_if(race.racer, [&](Ref<GameObject> one) {
               const GameObject* other = get_alive(one);
               return other && progress(*other) > progress(racer);
           }));
}

namespace {

bool is_opponent(GameObject& one) {
    // On foot he counts himself; once seated, his car counts instead, so nobody is in the list
    // twice.
    if (const objHuman* person = as<objHuman>(&one))
        return person->by_ai() && person->quest == QuestKind::race && person->questStart &&
               gt(person->hp, 0) && !person->crippled && !person->seated();
    const objVehiclePar* car = as<objVehiclePar>(&one);
    return car && car->ai && car->active && car->aiDriveState == Drive::race;
}

// Also who has fled into his car, or fought from it.
void remember_race(objCarParent& car) {
    if (!car.ai || car.human.empty() || car.aiDriveState == Drive::race) return;
    // The driver's record keeps his quest while he sits in the car, whatever else the car's drive
    // state has become in the meantime. That is how a racer who did something else for a while is
    // found again.
    const HumanRecord& driver = car.human.front().record;
    if (driver.quest == QuestKind::race && driver.questStart) drive_to_race(car);
}

// People get into cars and out of them, and some never come back: who takes part is seen anew in each step.
// Friends share their checkpoints, so among them the one ahead comes first. Gives the number of opponents.
int gather_racers() {
    std::vector<Ref<GameObject>> all;
    // Adds nobody twice: friends may share a car, and known opponents turn up again in the
    // searches below.
    const auto add = [&all](GameObject& one) {
        if (std::ranges::find(all, Ref<GameObject>(one)) == all.end()) all.push_back(one);
    };
    for (const Player& player : players())
        if (GameObject* body = get(player.obj); body && body->keeps_player_alive()) add(*body);
    // So far the list holds players' bodies only; what is added from here on are opponents.
    const std::size_t own = all.size();
    const Race& race = quests().race;
    const Vec2 next = race.check[static_cast<std::size_t>(race.curCheck)];
    // Sorted before opponents are added, so the front is the player nearest to the next ring.
    // `check` must be filled by now, which is why `join_race` sets it before it calls this.
    std::ranges::stable_sort(
        all, {}, [next](Ref<GameObject> one) { return point_distance(get(one)->position(), next); });
    // Known opponents come first and in their old order, so the list does not shuffle from step to
    // step.
    for (const Ref<GameObject> known : quests().race.racer)
        if (GameObject* one = get_alive(known); one && is_opponent(*one)) add(*one);
    for (objHuman& person : instances<objHuman>())
        if (is_opponent(person)) add(person);
    for (objCarParent& car : instances<objCarParent>()) {
        // Has to come before the test, which would miss a car whose racer has just got back in.
        remember_race(car);
        if (is_opponent(car)) add(car);
    }
    // The old list may be replaced only now: the loop over known racers has read it.
    quests().race.racer = std::move(all);
    // If no player is left, `own` is 0 and the result equals the size of the list. `race_step`
    // recognises the end by that.
    return static_cast<int>(quests().race.racer.size() - own);
}

// How near to the first checkpoint a car must be to count as in the ring. `draw_gathering` sizes
// the ring by it, so both change together.
constexpr double start_reach = 160;

bool is_in_ring(const GameObject& one) {
    return is<objVehiclePar>(one) && point_distance(one.position(), quests().race.check[0]) < start_reach;
}

// Nearly standing is enough, forwards or backwards.
bool waits_at_start(const GameObject& one) { return is_in_ring(one) && lt(std::abs(one.spd), 2); }

// Among friends, nobody waits for who has put his controls down.
bool is_left_alone(const GameObject& racer) {
    if (players().count == 1) return false;
    const std::vector<int> aboard = players_in(racer);
    // The test for an empty car matters: `all_of` holds for an empty list, so opponents, who have
    // no players aboard, would count as left alone and nobody would wait for them.
    return !aboard.empty() && std::ranges::all_of(aboard, is_away);
}

// Which players it waits for, as the card tells it.
std::string tell_who_is_missing() {
    std::string names;
    for (int slot = 0; slot < players().count; ++slot) {
        const GameObject* racer = get(players()[slot].obj);
        // What remains are living players who are not yet standing in the ring and still play.
        if (!racer || !racer->keeps_player_alive() || waits_at_start(*racer) || is_left_alone(*racer))
            continue;
        names += (names.empty() ? "" : ", ") + player_name(slot);
    }
    if (names.empty()) return "Wait for the others";
    // 60 steps make a second, rounded up: 900 steps read as 15, and so do 841.
    const std::string seconds =
        std::to_string(static_cast<int>(std::ceil(quests().race.ringTmr.steps() / 60)));
    if (players().count > 1) return "Waits " + seconds + " s for " + names + " in a car in the ring";
    // With one player, `names` can only have come from slot 0, whose body the loop has found, so
    // `get` gives no null here.
    if (is<objVehiclePar>(*get(players()[0].obj))) return "Stop in the ring";
    return car_that_waits() ? "Take the car in the blue ring" : "Take a car and stop in the ring";
}

void announce(std::string text, Color top, Color bottom, double shake, double scaleShake, double time) {
    show_text({.text = std::move(text),
               .fromEye = true,
               .top = top,
               .bottom = bottom,
               .shake = shake,
               .scaleShake = scaleShake,
               .time = time,
               .driftSpeedY = -3,
               .scale = 1});
}

// Played where the camera is, so that signals are heard wherever the race has got to.
void sound(SoundId what, double gain = 1, double pitch = 1) {
    sfx_play(camera()->x, camera()->y, what, gain, pitch, {1000, 5000});
}

// They wait in the first one.
std::size_t next_ring() {
    const Race& race = quests().race;
    // During the countdown the racers already stand in ring 0, so players are shown ring 1. A
    // route of a single checkpoint has no ring 1 and stays with the current one.
    const bool waits = race.stage == Race::Stage::countDown && race.check.size() > 1;
    return waits ? 1 : static_cast<std::size_t>(race.curCheck);
}

// The direction in which the racers line up, and in which they face at the signal.
double first_way() {
    const std::vector<Vec2>& check = quests().race.check;
    return check.size() < 2 ? 0 : point_direction(check[0], check[1]);
}

// Holds for racers and for cars that were sent to the kerb, since both have their posts in the
// same list.
bool has_post(const GameObject& one) {
    const std::vector<Race::Post>& posts = quests().race.posts;
    return std::ranges::find(posts, Ref<GameObject>(one), &Race::Post::car) != posts.end();
}

// Who races, and who makes way for them.
bool moves_to_its_post(const GameObject& one) {
    const std::vector<Ref<GameObject>>& racer = quests().race.racer;
    return has_post(one) || std::ranges::find(racer, Ref<GameObject>(one)) != racer.end();
}

bool has_room_for_racer(Vec2 at) {
    // Looks along a line of 120 through the place, 60 to each side, in the direction of the start.
    // Cars that are about to move to posts of their own do not block it.
    const Vec2 nose = at + polar(60, first_way()), tail = at * 2 - nose;
    for (const objAllPar& met : collision_line_list<objAllPar>(tail.x, tail.y, nose.x, nose.y))
        if (stops_machines(met) && !moves_to_its_post(met)) return false;
    return true;
}

// One of the first stretches, from one ring to the next.
struct Stretch {
    Vec2 from;
    double way = 0;
    // Turns a place into the stretch's own terms: x runs along it from its first ring, y across
    // it. `place_beside_course` turns such places back with `rot_cord` and `way`.
    Vec2 own(Vec2 at) const { return rot_cord(at.x - from.x, at.y - from.y, -way); }
};

// In whose lanes this is.
std::optional<Stretch> first_stretch_at(Vec2 at) {
    constexpr double lanes = 85;
    const std::vector<Vec2>& check = quests().race.check;
    // Looks at up to three stretches. The route needs at least one checkpoint: for an empty one,
    // size minus 1 would wrap round to a huge number.
    for (std::size_t i = 0; i < std::min<std::size_t>(3, check.size() - 1); ++i) {
        const Stretch stretch{check[i], point_direction(check[i], check[i + 1])};
        const Vec2 own = stretch.own(at);
        // Not the whole stretch, but its beginning: from 128 before the ring to 256 past it, and
        // 85 to either side.
        if (own.x >= -128 && own.x <= 256 && std::fabs(own.y) <= lanes) return stretch;
    }
    return {};
}

// The nearest place at the kerb that nobody else is on his way to, for who is in the lanes.
std::optional<Race::Post> place_beside_course(objVehiclePar& car) {
    // The kerb lies at 95, just outside the 85 that count as lanes. `length` and `width` are how
    // far apart two posts must be, along and across.
    constexpr double kerb = 95, length = 100, width = 46;
    const auto stretch = first_stretch_at(car.position());
    if (!stretch) return {};
    // Compares in the stretch's own terms, so the room between cars is right whichever way the
    // road runs.
    const auto is_promised = [&](Vec2 at) {
        return std::ranges::any_of(quests().race.posts, [&](const Race::Post& post) {
            const Vec2 off = stretch->own(post.at) - stretch->own(at);
            return std::fabs(off.x) < length && std::fabs(off.y) < width;
        });
    };
    const Vec2 own = stretch->own(car.position());
    const double way = stretch->way, nearer = own.y < 0 ? -kerb : kerb;
    // The car turns to the nearer of the two directions. One that stands at 170 degrees to the
    // course is parked at 180, not turned right round to 0.
    const double angle = std::fabs(angle_difference(car.image_angle, way)) > 90 ? way + 180 : way;
    // Tries the place abreast of the car first, then ever farther ahead and behind in steps of 70,
    // and at each distance the nearer kerb before the other.
    for (const double ahead : {0, 70, -70, 140, -140, 210, -210, 280, -280, 350, -350})
        for (const double side : {nearer, -nearer}) {
            const Vec2 at = stretch->from + rot_cord(own.x + ahead, side, way);
            // The place may not lie in the lanes of another of these stretches either, as it could
            // near a corner.
            if (!first_stretch_at(at) && !is_promised(at) && car.fits(at, angle))
                return Race::Post{car, at, angle};
        }
    // Without a place the car gets no post and stays where it is.
    return {};
}

// Whoever takes no part makes way.
void clear_course() {
    // Runs again in each step of the countdown, for cars that drive into the lanes later. Those
    // that have a post are skipped, and each new post is stored at once, so the next car does not
    // get the same place.
    for (objVehiclePar& car : instances<objVehiclePar>())
        if (!moves_to_its_post(car) && car.is_down())
            if (const auto beside = place_beside_course(car)) quests().race.posts.push_back(*beside);
}

// Two by two on the road from the first row on, each at the place nearest to him. Without room he stays, and
// only turns. Who was late is there at once.
void line_up() {
    Race& race = quests().race;
    race.posts.clear();
    // Before places are tested, because `has_room_for_racer` ignores cars that have been given a
    // post.
    clear_course();
    std::vector<Vec2> places;
    // Three rows, 130 apart, with 90 between the two columns: the first row 65 past the middle of
    // the ring, the others 65 and 195 before it.
    for (const double ahead : {65, -65, -195})
        for (const double beside : {-45, 45})
            places.push_back(race.check[0] + polar(ahead, first_way()) + polar(beside, first_way() + 90));
    std::erase_if(places, [](Vec2 at) { return !has_room_for_racer(at); });
    // Drops the rear places first. With six free places and four racers, the last row stays empty.
    places.resize(std::min(places.size(), race.racer.size()));
    // In the order of the list, so players choose before opponents, and the player nearest to the
    // ring first.
    for (const Ref<GameObject> one : race.racer) {
        objCarParent* car = as<objCarParent>(get_alive(one));
        if (!car) continue;
        // With no places left this gives the end, which must not be read; the next lines test for
        // it.
        const auto nearest = std::ranges::min_element(
            places, {}, [car](Vec2 at) { return point_distance(at, car->position()); });
        const bool late = !is_in_ring(*car);
        // A free place if there is one; else who is late goes to the middle of the ring, and who
        // is in the ring stays where he is.
        const Vec2 at = nearest != places.end() ? *nearest : late ? race.check[0] : car->position();
        // Only who is late jumps. The others glide there in `take_posts`.
        if (late) car->x = at.x, car->y = at.y;
        race.posts.push_back({one, at, first_way()});
        // Each place is given away once. This comes last because erasing makes `nearest` invalid.
        if (nearest != places.end()) places.erase(nearest);
    }
}

void take_posts() {
    for (const Race::Post& post : quests().race.posts) {
        objVehiclePar* car = as<objVehiclePar>(get_alive(post.car));
        if (!car) continue;
        // A share of what is left, so cars slow down as they arrive: with a share of 0.1, one that
        // is 100 away moves 10, then 9.
        const double share = eased(0.1, game_speed().gs);
        car->x += (post.at.x - car->x) * share;
        car->y += (post.at.y - car->y) * share;
        car->image_angle += angle_difference(post.angle, car->image_angle) * share;
        // Movement and chassis follow the picture, so the car sets off the way it faces.
        car->dir = car->chassiDir = car->image_angle;
        // Its own speed would carry it away from the post.
        car->spd = 0;
        if (car->aiDriveState != Drive::race) car->aiBlockedAhead = 240;  // until all have passed
    }
}

void count_down() {
    Race& race = quests().race;
    // Nothing here takes the freeze back; it is set anew in each step of the countdown and no
    // longer after it.
    for (const Ref<GameObject> one : race.racer)
        if (objVehiclePar* car = as<objVehiclePar>(get(one))) car->controlFreeze = 2;
    // Before `take_posts`, so that a car which has just come into the lanes starts to move aside
    // in this step.
    clear_course();
    take_posts();
    if (!race.countTmr.due(game_speed().gs, Race::countTmrDef)) return;
    if (race.countDown > 0) {
        announce(std::to_string(race.countDown), c_white, c_black, 1, 0, 30);
        sound(snd::race_count);
    }
    // Counts to below 0 so that "GO" comes one beat after "1": the beats find 3, 2 and 1 and show
    // them, and the fourth finds 0, shows no number and brings it to -1.
    if (--race.countDown >= 0) return;
    announce("GO", c_lime, c_yellow, 3, 0.05, 50);
    sound(snd::race_go);
    race.stage = Race::Stage::running;
    // Opponents start at the same checkpoint as the players, or their places would be wrong from
    // the start.
    for (const Ref<GameObject> one : race.racer)
        if (objVehiclePar* car = as<objVehiclePar>(get(one))) car->raceCurCheck = 0;
}

void pass_checkpoint() {
    Race& race = quests().race;
    const Vec2 passed = race.check[static_cast<std::size_t>(race.curCheck)];
    // Forgets the distance to the ring just taken. The next step then measures to the new one, and
    // `go_elsewhere` gives the full time for it.
    race.nearest = 1e9;
    // After the last ring `curCheck` equals the size, which ranks the players above all who still
    // have a ring to take. It is no index any more then.
    if (++race.curCheck >= static_cast<int>(race.check.size())) {
        quest_complete();
        return sound(snd::race_finish, 1, 0.8 + random(0.5));
    }
    ef_fade(passed, spr::quest_goal_ring, c_aqua, {.alpha = 0.6, .growth = 0.15, .disSpd = 0.2});
    sound(snd::race_checkpoint, 0.5);
}

// All players together: whoever is there first takes the checkpoint. Each counts in its turn only: courses
// lead round small blocks, and whoever turned inside one would take them all.
void follow_players() {
    const Race& race = quests().race;
    const auto ring = static_cast<std::size_t>(race.curCheck);
    bool driving = false;
    for (const Player& player : players()) {
        const GameObject* body = get(player.obj);
        if (!body || !is<objVehiclePar>(*body)) continue;
        driving = true;
        // Returns at once, so one step takes one ring at most, even if two friends are in reach.
        if (point_distance(body->position(), race.check[ring]) < race.reach(ring)) return pass_checkpoint();
    }
    // One friend at the wheel is enough for the race to go on.
    if (!driving) quest_fail("You have left your car");
}

constexpr double corner_reach = 200;

}  // namespace

// Also true of cars that make way, not just of racers.
bool is_led_to_start(const GameObject& car) {
    return quests().race.stage == Race::Stage::countDown && has_post(car);
}

// The way across the pavement of a corner passes farther from its middle.
double Race::reach(std::size_t ring) const {
    // The first and the last ring have no turning, and the directions below need a ring on either
    // side.
    if (ring == 0 || ring + 1 >= check.size()) return checkDis;
    const double before = point_direction(check[ring - 1], check[ring]),
                 after = point_direction(check[ring], check[ring + 1]);
    // A turn of more than 30 degrees makes a corner: from 0 to 90 the ring is taken from 200 away,
    // from 0 to 10 from 140.
    return std::fabs(angle_difference(before, after)) > 30 ? corner_reach : checkDis;
}

// Nobody who has taken the last ring is farther from the next one than that.
bool Race::is_off_course() const {
    const GameObject* first = stage == Stage::running ? get_alive(racer.front()) : nullptr;
    const auto ring = static_cast<std::size_t>(curCheck);
    // For rings 1000 apart, players are off course when they are more than 1200 from the next. The
    // route must not be empty, whatever the stage, since this line reads it in any case.
    const double stretch = point_distance(check[ring > 0 ? ring - 1 : 0], check[ring]);
    return first && point_distance(first->position(), check[ring]) > stretch + corner_reach;
}

std::vector<Ref<Instance>> Race::always_awake() const {
    if (stage == Stage::none) return {};
    std::vector<Ref<Instance>> all(racer.begin(), racer.end());
    for (const Ref<GameObject> one : racer)  // and the car that one walks to
        if (const objHuman* person = as<objHuman>(get_alive(one))) all.push_back(person->returnVeh);
    return all;
}

bool Race::closes(CellIndex road) const {
    constexpr double round = 2000;
    // Tested before the distance: while no race is on, `check` is empty and has no front.
    const bool begins = stage == Stage::gathering || stage == Stage::countDown;
    return begins && point_distance({cell_pos(road.i), cell_pos(road.j)}, check.front()) < round;
}

namespace {

void arm(objHuman& person, Weapon weapon) {
    person.wep = weapon;
    person.ammo = hwep(weapon).magazine;
    person.backup = hwep(weapon).backup;
    person.equip();
}

void hire_bodyguard(objHuman& giver) {
    const double x = giver.x + random_range(-64, 64), y = giver.y + random_range(-64, 64);
    const Cell cell = world_grid().look_at(x, y);
    const HumanKind* kind = cell.biomeSpawn ? cell.biomeSpawn->draw().human : nullptr;
    // Where the cell has nobody to spawn, the giver gets one guard fewer.
    if (!kind) return;
    auto& guard = instance_create<objCivilian>(x, y);
    human_extract(guard, new_human(*kind));
    arm(guard, choose(Weapon::uzi, Weapon::silencedPistol, Weapon::revolver));
    guard.aiState = AiState::protect;
    guard.aiFlees = guard.destOutsideView = false;
    guard.protect = giver;
}

// At a road, with a weapon.
bool suits_racer(objHuman& person) {
    const CellIndex road = get_nearest_road(person.x, person.y, 30);
    const Vec2 middle{cell_pos(road.i), cell_pos(road.j)};
    // A negative index means that no road was found. The test comes first, so the middle computed
    // from it is not used.
    if (road.i < 0 || point_distance(person.position(), middle) >= 320) return false;
    // Only who suits gets here, so others keep what they carry.
    arm(person, choose(Weapon::pistol, Weapon::silencedPistol, Weapon::revolver));
    person.aiFlees = false;
    return true;
}

// The nearest route, a car at the side of the road, and company.
bool prepare_race(objHuman& giver) {
    Quests& now = quests();
    // Without routes there is also no nearest one to read below.
    if (now.race.routes.empty()) return false;
    const auto way_to_start = [&](const std::vector<Vec2>& route) {
        return point_distance(giver.position(), route.front());
    };
    const auto route = std::ranges::min_element(now.race.routes, {}, way_to_start);
    // Kept as an index, which `join_race` looks up when he is the first to join.
    giver.questChoice = static_cast<int>(route - now.race.routes.begin());

    // A win brings 0.5 and only whole levels count, so it takes two wins to meet the next better
    // cars.
    const int tier = now.tier(QuestKind::race);
    const VehicleKind& kind = tier == 0   ? *choose(&car_adel, &car_trav)
                              : tier == 1 ? car_vengine
                                          : *choose(&car_lux, &car_eraser);
    objVehiclePar* car = park_beside(giver, kind, true);
    if (!car) return false;
    // `seat_opponents` puts him into this car if he has not got in by the time the race must
    // begin.
    giver.returnVeh = giver.carKey = *car;
    park_beside(giver, kind, false);  // for who has none
    // One guard or two are each twice as likely as three.
    for (int guards = choose(1, 1, 2, 2, 3); guards > 0; --guards) hire_bodyguard(giver);
    return true;
}

// The first one to join chooses the route.
void join_race(objHuman& giver) {
    Race& race = quests().race;
    // Later ones keep the route that is already set, whatever they had chosen themselves.
    if (race.stage == Race::Stage::none)
        race.check = race.routes[static_cast<std::size_t>(giver.questChoice)];
    giver.questStart = true;
    race.stage = Race::Stage::gathering;
    // Counts him at once, so that `answer_racer` knows how many places are left when the next one
    // is asked.
    gather_racers();
}

// Of the first player's car. Each friend has his own place on his panel.
std::string tell_place() {
    const Race& race = quests().race;
    const GameObject* first = get_alive(race.racer.front());
    if (!first) return "";
    if (race.is_off_course())
        return "Missed ring " + std::to_string(race.curCheck + 1) + ": follow the arrow";
    // With friends the card names the one in front, as the list begins with him.
    const std::string place = players().count > 1 ? player_name(first->player) + ": "
                                                  : "Place " + std::to_string(place_in_race(*first)) +
                                                        " of " + std::to_string(race.racer.size()) + ", ";
    return place + "ring " + std::to_string(race.curCheck + 1) + " of " + std::to_string(race.check.size());
}

// Who waits for the signal, or has lost his way, sees where it goes on.
void lead_to(Vec2 checkpoint) {
    Quests& now = quests();
    now.goal = checkpoint;
    // The arrow is asked for when the ring lies outside the picture or within 60 of its edge.
    now.arrow.alphaG = now.race.stage == Race::Stage::countDown || now.race.is_off_course() ||
                       !world_view().rect().grown(-60).contains(checkpoint);
}

// Until the start the streets do them no harm: without them there is no race.
void protect_opponents() {
    for (const Ref<GameObject> one : quests().race.racer) {
        GameObject* body = get_alive(one);
        // Players get no such help while they wait.
        if (!body || body->player >= 0) continue;
        if (objHuman* person = as<objHuman>(body)) person->canDie = false;
        body->hp = body->maxHp;
    }
}

// Whatever held them up. Who has no car any more takes no part.
void seat_opponents() {
    // Collected first, so that nobody is seated or sent off while the loop still runs over the
    // people.
    std::vector<objHuman*> on_foot;
    for (objHuman& person : instances<objHuman>())
        if (is_opponent(person)) on_foot.push_back(&person);
    for (objHuman* person : on_foot) {
        GameObject* car = get_alive(person->returnVeh);
        // His car is gone, or a player has taken it: he forgets the race and `gather_racers` no
        // longer finds him.
        if (!car || !players_in(*car).empty()) {
            forget_quest(*person, AiState::wander);
            continue;
        }
        drive_to_race(*car);
        person->aiLockVehDoorOnEnter = true;
        take_seat(*person, *car);
    }
}

// Who waits there has nothing to touch.
bool players_wait_in_ring() {
    // Goes through all players instead of stopping at the first, because everybody in the ring
    // needs his idle time reset.
    bool any = false;
    for (const Player& player : players())
        if (const GameObject* body = get_alive(player.obj); body && is_in_ring(*body)) {
            any = true;
            for (const int slot : players_in(*body)) players()[slot].idle = 0;
        }
    return any;
}

void gather_at_start() {
    Race& race = quests().race;
    protect_opponents();
    // The timer runs only while a player is in the ring, and goes on from where it stopped when
    // somebody comes back.
    const bool begins_anyway = players_wait_in_ring() && !race.ringTmr.holds(game_speed().gs);
    if (begins_anyway) {
        seat_opponents();
        // Seating has changed who takes part. If no opponent is left, the next `race_step` finds
        // that and ends the quest.
        if (gather_racers() == 0) return;
    }
    const auto is_ready = [](Ref<GameObject> one) { return waits_at_start(*get_alive(one)); };
    const auto holds_up = [&](Ref<GameObject> one) {
        return !is_ready(one) && !is_left_alone(*get_alive(one));
    };
    quests().card.next = tell_who_is_missing();
    // All must stand in the ring except friends who are away. The front player must stand there
    // too, so a race does not begin when all friends are away.
    if (!begins_anyway && (std::ranges::any_of(race.racer, holds_up) || !is_ready(race.racer.front())))
        return;
    race.stage = Race::Stage::countDown;
    line_up();
}

// They come no nearer to where the race goes on.
bool go_elsewhere() {
    constexpr double patience = 90 * 60;
    Race& race = quests().race;
    const Vec2 next = race.check[static_cast<std::size_t>(race.curCheck)];
    const double way = point_distance(get_alive(race.racer.front())->position(), next);
    // Only a new shortest distance gives fresh time. After 800, going out to 900 and back to 850
    // lets it run on; 790 renews it.
    if (way >= race.nearest) return race.astrayTmr.ends(game_speed().gs);
    race.nearest = way;
    // 90 seconds. The timer begins at 0, but `nearest` begins at 1e9, so the first step sets it
    // before it is ever asked.
    race.astrayTmr = patience;
    return false;
}

// The stages are separate tests, not alternatives, so a change of stage takes effect in the same
// step: who has gathered begins the countdown at once.
void race_step() {
    Race& race = quests().race;
    const int opponents = gather_racers();
    const bool all_fell = opponents == static_cast<int>(race.racer.size());
    if (all_fell) return quest_fail("");
    // After the test for players, since it measures from the first racer, who must be a living
    // player.
    if (go_elsewhere()) return quest_fail("You went elsewhere");
    if (race.stage == Race::Stage::gathering) {
        // Just before the start. Once the race runs, players may finish it without opponents.
        if (opponents == 0) return quest_fail("Nobody is left to race against");
        gather_at_start();
    }
    if (race.stage == Race::Stage::countDown) {
        quests().card.next = "Ready? Through all rings to the flag";
        count_down();
    }
    if (race.stage == Race::Stage::running) follow_players();
    // The end clears `check`, so nothing below may look up a ring.
    if (race.stage == Race::Stage::none) return;  // it has just ended
    const objCarParent* car = race.stage == Race::Stage::gathering ? car_that_waits() : nullptr;
    lead_to(car ? car->position() : race.check[next_ring()]);
    if (race.stage == Race::Stage::running) quests().card.next = tell_place();
    constexpr double warns = 30 * 60;
    // Replaces whatever the card said during the last 30 seconds, rounded up: 1799 steps read as
    // 30.
    if (const double left = race.astrayTmr.steps(); left < warns)
        quests().card.next =
            "To the ring, or the race is off: " + std::to_string(static_cast<int>(std::ceil(left / 60)));
}

void race_results() {
    const Race& race = quests().race;
    struct Place {
        GameObject* car = nullptr;
        int passed = 0;
    };
    std::vector<Place> places;
    for (const Ref<GameObject> one : race.racer) {
        objVehiclePar* car = as<objVehiclePar>(get_alive(one));
        // Who has lost his car counts as having passed none, but stays in the list, so the total
        // includes him.
        places.push_back({car, !car ? 0 : car->player >= 0 ? race.curCheck : car->raceCurCheck});
    }
    // Equals keep the order of the list, which has players first. Distance does not count here,
    // unlike in `place_in_race`.
    std::ranges::stable_sort(places, std::greater{}, &Place::passed);
    for (std::size_t i = 0; i < places.size(); ++i) {
        const GameObject* car = places[i].car;
        if (!car) continue;
        show_text({.text = std::to_string(i + 1) + " / " + std::to_string(places.size()),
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
    Race& race = quests().race;
    for (objHuman& person : instances<objHuman>())  // also who lies hurt, and takes part no more
        if (person.quest == QuestKind::race && person.questStart) forget_quest(person, AiState::wander);
    for (const Ref<GameObject> one : race.racer) {
        objVehiclePar* car = as<objVehiclePar>(get_alive(one));
        if (!car) continue;
        car->doorsLocked = false;
        // People in cars are kept as records, which the loop over persons above does not reach.
        for (Occupant& aboard : car->human)
            if (aboard.record.quest == QuestKind::race) forget_quest(aboard.record, AiState::wander);
        if (car->player >= 0) continue;
        car->aiDriveState = Drive::civil;
        car->borderDest = true;
    }
    // Sets all back to its beginnings, timers and stage included, and keeps just the routes, from
    // which the next race is chosen.
    race = {.routes = std::move(race.routes)};
}

// Several may race at once, until the start.
void answer_racer(objHuman& giver, GameObject&) {
    const Quests& now = quests();
    if (giver.questStart) return;
    // Room for three opponents beside the players: with one player in the list, a fourth opponent
    // is turned down.
    const bool open = now.race.stage == Race::Stage::gathering &&
                      static_cast<int>(now.race.racer.size()) < 3 + players().count;
    if (now.inQuest && !open) return turn_down(giver);
    begin(giver, choose("Lets do this!", "Lets go!", "Here we go!"));
    join_race(giver);
}

void mark_finish() {
    const Vec2 finish = quests().race.check.back();
    const auto mark = [finish](double size, double growth, double start, double disSpd) {
        ef_fade(finish, spr::quest_finish, c_white,
                {.alpha = 0.8, .size = size, .growth = growth, .start = start, .disSpd = disSpd});
    };
    mark(1.2, 0.01, 10, 0.05);
    mark(0.6, 0.2, 5, 0.1);
}

void draw_gathering() {
    const Race& race = quests().race;
    const Vec2 start = race.check.front();
    draw_set_colour(c_aqua);
    draw_set_alpha(0.2);
    for (const Ref<GameObject> one : race.racer)
        if (const GameObject* body = get(one)) draw_line_width(start.x, start.y, body->x, body->y, 4);
    draw_set_alpha(1);
    draw_set_colour(c_white);
    for (const Ref<GameObject> one : race.racer) mark_person(one, c_white, 0.2);
    const double size = goal_size(start_reach) * (0.9 + 0.1 * wave(5));
    mark(spr::quest_goal_glow, start, size, c_aqua, 0.3);
    mark(spr::quest_goal_ring, start, size, c_aqua, 0.5);
    if (const objCarParent* car = car_that_waits()) mark_car(*car);
}

void draw_route() {
    const Race& race = quests().race;
    for (const Ref<GameObject> one : race.racer) mark_person(one, c_white, 0.3);
    const std::size_t next = next_ring(), finish = race.check.size() - 1;
    // Shows up to three rings ahead but not the finish, which has its own mark below. With six
    // checkpoints and ring 4 next, that is ring 4 alone.
    for (std::size_t i = next; i < std::min(next + 3, finish); ++i) {
        const Vec2 at = race.check[i];
        if (i > next) {
            mark(spr::quest_goal_glow, at, 0.2, c_aqua, 0.4);
            continue;
        }
        mark(spr::quest_goal_glow, at, 0.3 + 0.05 * wave(5), c_aqua, 0.6);
        // Drawn as large as the ring's reach, so corners show that they can be taken from farther
        // away.
        mark(spr::quest_goal_glow, at, goal_size(race.reach(i)), c_aqua, 0.2);
    }
    mark(spr::quest_finish, race.check.back(), 1.2 + 0.1 * wave(5), c_white, 0.8, look().time * 0.5);
}

void finish(bool success) {
    if (success) mark_finish();
    // Places are shown after a lost race too.
    race_results();
    if (!success) slow_motion();
}

}  // namespace

const QuestRules race_quest{
    .icon = spr::quest_icon_race,
    .iconSize = 0.3,
    .colour = c_yellow,
    .wish = "A race, this way",
    .needsGiver = false,
    .won = "RACE WON",
    .lost = "RACE OVER",
    .suits = suits_racer,
    .prepare = prepare_race,
    .offer = [](const objHuman&) -> std::string {
        return choose("Up for a race?", "You a racer or what?", "Street race?");
    },
    .answer = answer_racer,
    .step = race_step,
    .draw = [](Vec2) { quests().race.stage == Race::Stage::gathering ? draw_gathering() : draw_route(); },
    .music =
        [] { return QuestMusic{quests().race.stage != Race::Stage::none ? snd::music_race : SoundId{}}; },
    .finish = finish,
    .clear_up = [](bool) { disband_race(); },
};
