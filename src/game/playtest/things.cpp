#include "game/playtest/things.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>

#include "combat/explosion.h"
#include "combat/item_weapon.h"
#include "combat/strike.h"
#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/instance.h"
#include "engine/names.h"
#include "engine/room.h"
#include "engine/sprite_data.h"
#include "engine/view.h"
#include "game/start.h"
#include "people/human.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "players/resources.h"
#include "quests/marks.h"
#include "quests/quests.h"
#include "ship/flight.h"
#include "vehicles/kinds.h"
#include "vehicles/mech_record.h"
#include "vehicles/vehicle.h"
#include "world/biome.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"
#include "world/rooms.h"
#include "world/weather.h"

namespace {

// Of a district: a piece of its roads.
std::optional<Vec2> find_street(const std::string& district, int others) {
    if (!Listed<Biome>::find(district)) throw Mistake("there is no such name as " + district);
    const WorldGrid& grid = world_grid();
    for (const CellIndex cell : grid.road) {
        const Biome* biome = grid.at(cell.i, cell.j).biome;
        if (biome && biome->name == district && others-- == 0)
            return Vec2{cell_pos(cell.i), cell_pos(cell.j)};
    }
    return {};
}

std::optional<Vec2> find_goal() {
    Json state;
    game_state(state);
    const Json& goal = state["quest"]["goal"];
    const double x = goal["x"], y = goal["y"];
    return x > 0 ? std::optional(Vec2{x, y}) : std::nullopt;
}

// Where players move into their house.
std::optional<Vec2> find_home(int others) {
    for (const objEventTrigger& spot : instances_all<objEventTrigger>())
        if (spot.trigger == Opens::home && others-- == 0) return spot.position();
    return {};
}

std::optional<Vec2> find_thing(const std::string& name, int others) {
    const TypeId kind = asset_get_index<TypeId>(name);
    const SpriteId sprite = sprite_by_name(name);
    if (!kind && !sprite) throw Mistake("there is no such name as " + name);
    RosterWalk walk(all_instances(), next_birth());
    while (const Instance* thing = walk.next()) {
        const bool wanted =
            kind ? is_kind(thing->object_index(), kind) : sprite && thing->sprite_index == sprite;
        if (wanted && others-- == 0) return thing->position();
    }
    return {};
}

}  // namespace

// Puts the camera over a place or a thing. Players draw it back to themselves, so this is for worlds that
// wait for them.
void look(Words& words) {
    std::optional<Vec2> at;
    if (game_flow().watched || room_current() == rooms.pause) throw Absent("player");
    if (words.number_follows()) {
        const double x = words.number("x");
        at = {x, words.number("y")};
    } else {
        const std::string name = words.word("a place, a type, a sprite or a district");
        const int others = words.more() ? int(words.number("how many to pass by")) : 0;
        at = name == "goal"             ? find_goal()
             : name == "home"           ? find_home(others)
             : name.starts_with("bio_") ? find_street(name, others)
                                        : find_thing(name, others);
        if (!at) throw Absent(name);
    }
    objCamera* eye = camera();
    if (!eye) throw Absent("camera");
    if (game_flow().allDead) return;  // LIFE OVER stays where the last one fell
    double aside = 0;
    for (const Player& one : players()) {
        GameObject* player = get(one.obj);
        if (!player) continue;
        player->x = at->x + aside;
        player->y = at->y;
        aside += 40;
        if (objHuman* person = as<objHuman>(player)) person->stay_here();  // he would walk back
    }
    eye->x = at->x;
    eye->y = at->y;
    camera_set_view_pos(eye->x - camera_get_view_width() / 2, eye->y - camera_get_view_height() / 2);
    world_view().read();  // what is far from the view sleeps, and so would the camera
}

// Puts somebody who asks for help with this kind of thing to the right of the first player.
void put_quest_giver(Words& words) {
    const std::string name = words.word("the kind of quest");
    const GameObject* player = get(players()[0].obj);
    if (!player) throw Absent("player");
    for (int i = 1; i < static_cast<int>(QuestKind::count); ++i) {
        const auto kind = static_cast<QuestKind>(i);
        if (!name_of(kind).starts_with(name)) continue;
        auto& giver = instance_create<objCivilian>(player->x + 40, player->y);
        human_extract(giver, new_human(human_civi_suburb));
        giver.quest = kind;
        giver.aiState = AiState::quest;
        giver.destOutsideView = false;
        if (kind == QuestKind::taxi) put_quest_icon(giver), quests().taxi.customer = giver;
        return;
    }
    throw Mistake("there is no quest " + name);
}

// So far to the right of the first player and below him; before there is one, in the world.
void put(Words& words) {
    const std::string name = words.word("a type, a kind of vehicle or a weapon");
    Vec2 at{words.number("x"), words.number("y")};
    if (const GameObject* player = get(players()[0].obj)) at = at + player->position();
    const TypeId type = asset_get_index<TypeId>(name);
    for (int weapon = 1; weapon < static_cast<int>(Weapon::count); ++weapon)
        if (hwep(static_cast<Weapon>(weapon)).name == name) {
            place_weapon(static_cast<Weapon>(weapon), at);
            return;
        }
    if (const VehicleKind* kind = vehicle_kind(name))
        put_vehicle(*kind, at, 0);
    else if (name == "ship")
        replace_ship(at);
    else if (name == "mech")
        park_mech(mech_load(0), at, 0);
    else if (type && type_info(type).construct)
        instance_create(type, at.x, at.y);
    else
        throw Mistake("there is no such name as " + name);
}

const Instance& nearest_to_view(const std::string& type) {
    const TypeId kind = asset_get_index<TypeId>(type);
    if (!kind) throw Mistake("there is no type " + type);
    const Rect seen = world_view().rect();
    const Vec2 middle{(seen.left + seen.right) / 2, (seen.top + seen.bottom) / 2};
    const Instance* nearest = nullptr;
    RosterWalk walk(awake_of_kind(kind), next_birth());
    while (const Instance* one = walk.next()) {
        const bool played =
            std::ranges::any_of(players(), [one](const Player& player) { return get(player.obj) == one; });
        if (played) continue;
        if (!nearest || point_distance(one->position(), middle) < point_distance(nearest->position(), middle))
            nearest = one;
    }
    if (!nearest) throw Absent(type);
    return *nearest;
}

// Players sit in it, but it isn't theirs to steer yet.
objVehiclePar* car_on_way_in() {
    for (objVehiclePar& car : instances<objVehiclePar>())
        for (const Occupant& aboard : car.human)
            if (aboard.record.player >= 0 && car.player < 0) return &car;
    return nullptr;
}

GameObject& first_player_alive() {
    for (const Player& one : players())
        if (GameObject* body = get(one.obj); body && body->keeps_player_alive()) return *body;
    if (GameObject* car = car_on_way_in()) return *car;
    throw Absent("living player");
}

// As a blast hurts from afar: the nearest one of a type stays where it is. What brings players comes first.
void hurt(Words& words) {
    const std::string type = words.word("a type, or player");
    const Instance* target = car_on_way_in();
    if (type == "player")
        target = &first_player_alive();
    else if (!target || !is_kind(target->core.type, asset_get_index<TypeId>(type)))
        target = &nearest_to_view(type);
    if (!as<GameObject>(target)) throw Mistake("it can't be hurt");
    auto& hit = instance_create<objExplosion>(target->x - 2000, target->y);
    hit.dmg = words.more() ? words.number("how much damage") : 1000;
    objHuman* person = as<objHuman>(const_cast<Instance*>(target));
    if (person && person->canDie && ge(hit.dmg, person->hp)) {  // else a friend who was well would live
        person->hp = std::min(person->hp, 1.0);
        person->respite = 0;
    }
    strike(hit, const_cast<GameObject&>(*as<GameObject>(target)));
    instance_destroy(hit);
}

// At once, in full strength, until the next one.
void keep_weather(const std::string& kind) {
    if (kind != "clear" && kind != "rain" && kind != "storm") throw Mistake("there is no weather " + kind);
    Weather& sky = weather();
    constexpr double lasts = 1e9;
    sky.rain = kind != "clear";
    sky.wind = kind == "storm";
    sky.cloud = sky.rain ? lasts : 0;
    sky.noCloud = sky.rain ? 0 : lasts;
    sky.cloudA = sky.shade = sky.rain ? sky.cloudAG : 0;
    sky.rainA = sky.wet = sky.rain;
    sky.windA = sky.wind ? sky.windAG : 0;
}

// Everybody can pay for everything, also for skills.
void make_rich() {
    constexpr int plenty = 500;
    for (int player = 0; player < maxPlayers; ++player)
        for (int& amount : resources()[player]) amount = plenty;
    for (int player = 0; player < players().count; ++player) profile_of(player).profAb = plenty;
    hud().refresh();
}

// Into the pockets of all who are on foot.
void carry(Words& words) {
    const std::string name = words.word("an item");
    for (int id = 1; id < static_cast<int>(ItemId::count); ++id) {
        const Item& item = item_kind(static_cast<ItemId>(id));
        if (!item.name.starts_with(name)) continue;
        for (const Player& one : players())
            if (objHuman* person = as<objHuman>(get(one.obj))) add_item(*person, item.id, item.found);
        return;
    }
    throw Mistake("there is no item " + name);
}
