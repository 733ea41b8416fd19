#include "game/start.h"

#include <array>
#include <bit>
#include <cstdint>
#include <cstdio>
#include <map>
#include <nlohmann/json.hpp>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/enum_table.h"
#include "engine/input.h"
#include "engine/room.h"
#include "game/example.h"
#include "game/game_init.h"
#include "game/soundtrack.h"
#include "game/splash.h"
#include "game/types.h"
#include "people/human.h"
#include "people/items.h"
#include "people/wanted.h"
#include "players/resources.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "world/biome.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/players.h"
#include "world/rooms.h"

void add_types_and_rooms() {
    register_types();
    constexpr double world = 150 * 256, base = 50 * 256;
    rooms = {
        .start = add_room("start", {.create = [] { instance_create<objInit>(0, 0); }}),
        .splash = add_room("splash", {.create = [] { instance_create<objMadeBy>(0, 0); }}),
        .menu = add_room("menu", {.width = world, .height = world, .create = open_main_menu}),
        .base = add_room("base", {.width = base, .height = base, .create = open_home_base}),
        .game = add_room("game",
                         {.width = world, .height = world, .create = [] { begin_game(GameMode::world); }}),
        .pause = add_room("pause", {.create = open_pause_screen}),
    };
    register_example();
    game_init();
}

void choose_players(const std::vector<int>& devices) {
    players().count = static_cast<int>(clamp(devices.size(), 1, maxPlayers));
    for (int slot = 0; slot < players().count && !devices.empty(); ++slot) {
        const int device = devices[slot];
        players()[slot].device = device == keyboard_and_mouse ? Device::keyboard : Device::gamepad;
        players()[slot].pad = device;
    }
}

namespace {
constexpr std::array driving_keys{'W', 'S', 'A', 'D'};
}

void drive_by_keys(objVehiclePar& vehicle) {
    vehicle.aiCrazy = out_of_temper + 1;
    vehicle.aiBlockedAhead = 0;
    follow_road(vehicle, vehicle.kind->maxSpd * 0.9);
    drive_out_of_jam(vehicle);
    const std::array down{lt(vehicle.vmove, 0), gt(vehicle.vmove, 0), lt(vehicle.hmove, -0.2),
                          gt(vehicle.hmove, 0.2)};
    for (std::size_t i = 0; i < down.size(); ++i) input_key(driving_keys[i], down[i]);
}

void let_go_of_wheel() {
    for (const int key : driving_keys) input_key(key, false);
}

void set_stars(GameObject& offender, int stars) {
    const double amount = Wanted::next_star[static_cast<std::size_t>(std::clamp(stars, 1, 5) - 1)];
    wanted_add(&offender, 0, amount);
    const int number = get_wanted(&offender);
    if (number < 0) return;  // he can't be wanted
    wanted().wanted[static_cast<std::size_t>(number)].amount = amount;
    for (int i = 1; i < stars; ++i) wanted_add(&offender, 0, amount);
}

bool start_game(std::string_view place) {
    const std::pair<std::string_view, RoomId> places[] = {
        {"splash", rooms.start}, {"menu", rooms.menu}, {"world", rooms.game},
        {"yard", rooms.game},    {"base", rooms.base}, {"example", example_room()}};
    for (const auto& [name, room] : places) {
        if (name != place) continue;
        room_persistent = false;  // also right after a pause
        for (const RoomId paused : {rooms.game, rooms.base}) room_drop(paused);
        session().inYard = place == "yard";
        room_goto(room);
        return true;
    }
    return false;
}

namespace {
// Enough to tell whether two worlds are the same, and what kind of world it is.
Json world_state() {
    const WorldGrid& grid = world_grid();
    std::uint64_t hash = 0xcbf29ce484222325;
    const auto add = [&hash](std::uint64_t part) { hash = std::rotl(hash ^ part, 29) * 0x9e3779b97f4a7c15; };
    int land = 0, road = 0;
    std::map<const Biome*, int> biomes;
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) {
            const Cell& cell = grid.at(i, j);
            land += !cell.block;
            road += cell.path > 0;
            if (cell.biome) ++biomes[cell.biome];
            const auto bits = [](int number) { return static_cast<std::uint64_t>(number & 0xffff); };
            add(bits(cell.spr) | bits(cell.over) << 16 | bits(cell.roadSpr) << 32 | bits(cell.no) << 48);
            add(bits(cell.myArea) | bits(cell.path) << 16 | bits(cell.block) << 32 | bits(cell.water) << 40 |
                bits(cell.syndi) << 48);
        }
    Json cells = Json::object();
    for (const auto& [biome, count] : biomes) cells[std::string(biome->name)] = count;
    char digits[17];
    std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(hash));
    return {{"hash", digits}, {"land", land}, {"road", road}, {"biomes", cells}};
}

// How many are about what: people.flee.
Json people_state() {
    EnumTable<AiState, int> about;
    for (const objHuman& person : instances<objHuman>())
        if (person.by_ai()) ++about[person.aiState];
    Json counts = Json::object();
    for (std::size_t i = 0; i < about.count; ++i) {
        const auto state = static_cast<AiState>(i);
        counts[std::string(name_of(state))] = about[state];
    }
    return counts;
}

// Of those who drive by themselves.
Json traffic_state() {
    constexpr double close = 450;
    const GameObject* first = get(players()[0].obj);
    int driving = 0, red_light = 0, sirens = 0, chasing = 0;
    for (const objCarParent& car : instances<objCarParent>()) {
        if (!car.ai || !car.active) continue;
        driving += gt(car.spd, 1);
        red_light += car.aiRedLight > 0;
        sirens += car.sirens;
        chasing += car.sirens && gt(car.spd, 3) && first &&
                   point_distance(car.position(), first->position()) < close;
    }
    return {{"driving", driving}, {"redLight", red_light}, {"sirens", sirens}, {"chasing", chasing}};
}
}  // namespace

void game_state(Json& state) {
    const GameFlow& flow = game_flow();
    state["ready"] = flow.ready;
    state["spawned"] = flow.spawned;
    state["allDead"] = flow.allDead;
    state["seed"] = session().lvSeed;
    state["area"] = generation().areaInfo[flow.curArea].name;
    const DayClock& clock = day_clock();
    state["clock"] = clock._hour * 100 + clock._min;
    state["speed"] = game_speed().gs;
    state["ambience"] = !soundtrack().ambience.silent();
    if (const objCamera* eye = camera()) {
        state["zoom"] = eye->zoom;
        state["eye"] = {{"x", eye->x}, {"y", eye->y}};
    }
    if (room_current() == rooms.game || room_current() == rooms.base) state["world"] = world_state();
    for (const Objective& one : objectives().totOb) state["found"][std::string(one.label)] = one.done;
    state["people"] = people_state();
    state["traffic"] = traffic_state();
    const Quests& quest = quests();
    const Vec2 goal = quest.race.stage != Race::Stage::none
                          ? quest.race.check[static_cast<std::size_t>(quest.race.curCheck)]
                          : quest.goal;
    state["quest"] = {{"kind", std::string(name_of(quest.curQuest))},
                      {"says", quest.card.next},
                      {"goal", {{"x", goal.x}, {"y", goal.y}}},
                      {"timeLeft", quest.questTimer},
                      {"race", static_cast<int>(quest.race.stage)},
                      {"checkpoint", quest.race.curCheck},
                      {"racers", quest.race.racer.size()}};
    Json& list = state["players"] = Json::array();
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        if (!body) {
            list.push_back(nullptr);
            continue;
        }
        Json& one = list.emplace_back(Json{{"type", body->object_name()},
                                           {"x", body->x},
                                           {"y", body->y},
                                           {"hp", body->hp},
                                           {"stars", wanted_level(*body)},
                                           {"outOfSight", is_out_of_sight(*body)},
                                           {"inView", world_view().rect().contains(body->position())}});
        const auto slot = static_cast<int>(&player - players().slot.data());
        one["cash"] = resources()[slot][Resource::itmCash];
        if (const objHuman* person = as<objHuman>(body)) {
            one["weapon"] = hwep(person->wep).name;
            one["ammo"] = person->ammo;
            one["key"] = person->prompt.says();
            one["backup"] = person->backup;
            const ItemSlot& pocket = person->item[static_cast<std::size_t>(person->itemCur)];
            one["item"] = item_kind(pocket.id).name;
            one["items"] = pocket.count;
        }
    }
    example_state(state);
}
