// Saving writes the level into its file, and packs what stands in it to go along through the restart of the
// room: so nothing is lost that the file has no place for, from the contents of a box to who lives in a
// house. Loading takes both together again. A file from elsewhere comes alone: then everything is made anew.
#include "making/level_save.h"

#include <algorithm>

#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "enemies/pearl_fort.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/room.h"
#include "environment/floor_decor.h"
#include "making/level_file.h"
#include "people/corpse.h"
#include "people/crowd.h"
#include "people/persons.h"
#include "players/resources.h"
#include "quests/marks.h"
#include "quests/quests.h"
#include "ship/ship.h"
#include "ui/debug_keys.h"
#include "vehicles/heli.h"
#include "vehicles/mech_eject.h"
#include "vehicles/vehicle.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/players.h"
#include "world/shore.h"

namespace {

// ---- What comes along

// Players come back afresh. A quest ends with the game that it runs in.
bool has_quest(const HumanTraits& person) { return person.quest != QuestKind::none || person.escortNo >= 0; }
bool stays_behind(const HumanRecord& person) { return person.player >= 0 || has_quest(person); }

// pack_level and describe_level both ask this, so that the pack and the file hold the same things
// in the same order. If one of them left something out and the other did not, are_those would fail
// and the level would be made anew from the file.
bool stays_behind(const Instance& one) {
    const bool runs_game = type_info(one.core.type).handles(Event::draw_gui) || is<objCamera>(one) ||
                           is<objFadeEf>(one) || is<objDebug>(one);
    const bool of_quest = is<objQuestIcon>(one) || is<objItemLost>(one) || is<objEscortHunters>(one);
    if (runs_game || of_quest || is<objMechEject>(one)) return true;
    if (const auto* car = as<objVehiclePar>(&one); car && car->parked) {  // ready for a quest
        // For a parked vehicle the owner alone decides: without one, or with one who has no quest,
        // it comes along.
        const objHuman* owner = get(car->carOwner);
        return owner && has_quest(*owner);
    }
    const auto* thing = as<GameObject>(&one);
    if (!thing || thing->typeObj != TypeObj::human) return false;
    const auto* person = as<objHuman>(thing);
    // What is of the human kind but no objHuman stays behind, as do players and those whose
    // protect is not empty.
    return !person || person->player >= 0 || has_quest(*person) || !person->protect.empty();
}

// Who stays behind gets out of what comes along.
void let_out(GameObject& vehicle) {
    Crew& crew = *vehicle.crew();
    // Counts down, so the places still to be looked at keep their numbers even if forgetting one
    // closes the gap.
    for (int place = crew.humans() - 1; place >= 0; --place)
        if (stays_behind(crew.human[static_cast<std::size_t>(place)].record)) forget_occupant(vehicle, place);
    if (MechBays* bays = vehicle.mech_bays())
        for (MechRecord& mech : bays->mech)
            std::erase_if(mech.human, [](const HumanRecord& pilot) { return stays_behind(pilot); });
    if (objShip* ship = as<objShip>(&vehicle)) ship->stand_still();
    if (objHeli* heli = as<objHeli>(&vehicle)) heli->stand_still();
}

// Of the running game, for the same level in the next one.
struct Memory {
    SavedLevel level;  // as the file has it: by now another game may have saved its own there
    Generation generation;
    Tint dayL;
    Resources resources;
    decltype(Quests::level) quest_levels;
    int charId;
    decltype(Decals::worlds_own) worlds_own;
};
// Filled by save_all and emptied by load_all. While it holds something, load_all takes the level
// from here and not from the file.
std::optional<Memory> memory;

void pack_level(SavedLevel level) {
    // The race stays behind, so the doors of its cars are unlocked before the cars are packed.
    for (const Ref<GameObject> racer : quests().race.racer)
        if (GameObject* car = get(racer); car && car->crew()) car->crew()->doorsLocked = false;
    // Before the packing below, since a vehicle takes along whoever still sits in it.
    for (GameObject& thing : instances<GameObject>())
        if (thing.crew()) let_out(thing);
    for (Player& player : players()) player.obj = nullptr;  // a car comes along, but without its driver
    for (Instance& one : instances<Instance>())
        if (!stays_behind(one)) room_pack(one);
    session().lvSeedWanted = session().lvSeed;  // the world keeps its number
    // Filled by position, so the order has to be that of the fields of Memory.
    memory = {std::move(level), generation(),   day_clock().dayL,   resources(),
              quests().level,   crowd().charId, decals().worlds_own};
}

// ---- Into the file

void describe(SavedThing& saved, const Instance& thing) {
    saved.x = thing.x;
    saved.y = thing.y;
    saved.type = thing.object_index();
    saved.sprite = thing.sprite_index;
    saved.image_index = thing.image_index;
    saved.image_xscale = thing.image_xscale;
    saved.image_yscale = thing.image_yscale;
    saved.image_angle = thing.image_angle;
    saved.image_blend = thing.image_blend;
    saved.image_alpha = thing.image_alpha;
}

SavedEntity describe(const objAllPar& thing) {
    SavedEntity saved;
    describe(saved, thing);
    saved.typeObj = thing.typeObj;
    saved.typePar = thing.typePar;
    saved.layerDisM = thing.layerDisM;
    if (const auto* layered = dynamic_cast<const Layered*>(&thing)) saved.slices = layered->slices;
    if (const auto* person = as<objHuman>(&thing)) saved.human = human_compress(*person);
    if (const auto* vehicle = as<objVehiclePar>(&thing)) {
        saved.kind = vehicle->kind;
        saved.borderDest = vehicle->borderDest;
        saved.parked = vehicle->parked;
        saved.doorsLocked = vehicle->doorsLocked;
        saved.emptyCar = vehicle->human.empty();
    }
    return saved;
}

SavedShore describe(const objShorePar& shore) {
    SavedShore saved;
    describe(saved, shore);
    saved.aimDir = shore.aimDir;
    if (const auto* bridge = as<objShoreBridge>(&shore)) saved.angStart = bridge->angStart;
    return saved;
}

SavedLevel describe_level() {
    SavedLevel level;
    level.waterCol = generation().waterCol;
    level.waterA = generation().waterA;
    for (const objAllPar& thing : instances<objAllPar>())
        if (!stays_behind(thing)) level.entities.push_back(describe(thing));
    for (const objShorePar& shore : instances<objShorePar>()) level.shores.push_back(describe(shore));

    const WorldGrid& grid = world_grid();
    level.gridSz = grid.gridSz;
    // Row by row, as lay_ground counts them: on a grid of 150, the cell at i 3, j 2 gets index 2 *
    // 150 + 3 = 303.
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) level.cells.push_back(grid.at(i, j));
    for (int j = 0; j < Decals::decGridSz; ++j)
        for (int i = 0; i < Decals::decGridSz; ++i) level.decals.push_back(decals().at(i, j));
    level.area = grid.area;
    level.mainArea = grid.mainArea;
    level.mainPath = grid.mainPath;
    level.sidePath = grid.sidePath;
    level.road = grid.road;
    level.areaInfo = generation().areaInfo;
    return level;
}

// ---- Out of the file

void place(Instance& thing, const SavedThing& saved) {
    thing.x = saved.x;
    thing.y = saved.y;
    thing.sprite_index = saved.sprite;
    thing.image_index = saved.image_index;
    thing.image_xscale = saved.image_xscale;
    thing.image_yscale = saved.image_yscale;
    thing.image_angle = saved.image_angle;
    thing.image_blend = saved.image_blend;
    thing.image_alpha = saved.image_alpha;
}

// As its type makes it, then with what the file says.
void make_anew(const SavedEntity& saved) {
    // A file from elsewhere may hold players and people with quests; these are not made.
    if (saved.typeObj == TypeObj::human && stays_behind(saved.human)) return;
    for (const TypeId grown : {type_of<objEgg>(), type_of<objVisPearlVine>(), type_of<objVisPearlShield>()})
        if (saved.type == grown) return;  // pearls raise them anew
    Instance& made = instance_create(saved.type, saved.x, saved.y);
    if (auto* vehicle = as<objVehiclePar>(&made); vehicle && saved.kind) {
        // Before place, so that the look saved in the file wins over what dress sets.
        vehicle->dress(*saved.kind);
        vehicle->borderDest = saved.borderDest;
        vehicle->parked = saved.parked;
        vehicle->doorsLocked = saved.doorsLocked;
    }
    place(made, saved);
    if (auto* decor = as<objFloorDecor>(&made)) decor->rndInd = false;  // a chair stays a chair
    if (auto* thing = as<GameObject>(&made)) {
        thing->typeObj = saved.typeObj;
        thing->typePar = saved.typePar;
    }
    if (auto* layered = dynamic_cast<Layered*>(&made)) {
        layered->slices = saved.slices;
        layered->layers = static_cast<short>(saved.slices.size());
    }
    if (auto* person = as<objHuman>(&made)) {
        human_extract(*person, saved.human);
        person->layerDisM = saved.layerDisM;
        person->destOutsideView = !person->syndi;  // guards stay at their post
        person->idle.aim = person->aimDir;
    }
}

void make_anew(const SavedShore& saved) {
    Instance& made = instance_create(saved.type, saved.x, saved.y);
    place(made, saved);
    if (auto* shore = as<objShorePar>(&made)) shore->aimDir = saved.aimDir;
    if (auto* bridge = as<objShoreBridge>(&made)) bridge->angStart = saved.angStart;
}

// Was the file written when these were packed? They stand in it in the same order.
template <class Family, class Saved>
bool are_those(const std::vector<Instance*>& packed, const std::vector<Saved>& saved) {
    // Walks both lists in step, passing over what is not of the Family. The answer is no at the
    // first type that differs, when the saved ones run out, or when some are left over: two packed
    // against three saved leave next one short of the end.
    auto next = saved.begin();
    for (const Instance* one : packed)
        if (is<Family>(*one) && (next == saved.end() || (next++)->type != one->object_index())) return false;
    return next == saved.end();
}
template <class Family, class Saved>
void place_all(const std::vector<Instance*>& packed, const std::vector<Saved>& saved) {
    // Does not look for the end of saved, so are_those has to have said yes for the same lists.
    // The things get their numbers as the file has them, rounded to 4-byte floats.
    auto next = saved.begin();
    for (Instance* one : packed)
        if (is<Family>(*one)) place(*one, *next++);
}

void fill_world(const SavedLevel& level) {
    const std::vector<Instance*> packed = room_unpack();
    // With a memory and a pack that fits, the packed things themselves come back, and the level
    // gives them just their place and look.
    if (memory && are_those<objAllPar>(packed, level.entities) &&
        are_those<objShorePar>(packed, level.shores)) {
        place_all<objAllPar>(packed, level.entities);
        place_all<objShorePar>(packed, level.shores);
        generation() = memory->generation;
        day_clock().dayL = memory->dayL;
        resources() = memory->resources;
        quests().level = memory->quest_levels;
        crowd().charId = memory->charId;
        return;
    }
    // From here on the level alone counts. lay_ground finds the memory empty too, and takes the
    // number of stains from the level.
    memory.reset();
    // Packed once more and thrown away together, so that nothing of the old pack stands beside
    // what is made from the file.
    for (Instance* one : packed) room_pack(*one);
    room_throw_away_packed();
    for (const SavedEntity& entity : level.entities) make_anew(entity);
    for (const SavedShore& shore : level.shores) make_anew(shore);
}

void lay_ground(SavedLevel& level) {
    WorldGrid& grid = world_grid();
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i)
            grid.at(i, j) = level.cells[static_cast<std::size_t>(j * grid.gridSz + i)];
    for (int j = 0; j < Decals::decGridSz; ++j)
        for (int i = 0; i < Decals::decGridSz; ++i) {
            // worlds_own runs by columns and the saved decals by rows: at i 1, j 0 the first index
            // is decGridSz and the second is 1.
            const auto cell = static_cast<std::size_t>(i * Decals::decGridSz + j);
            std::vector<DrawRecord>& stains = decals().at(i, j);
            stains = std::move(level.decals[static_cast<std::size_t>(j * Decals::decGridSz + i)]);
            // Counted after the move above, as stains is the list just filled. Without a memory,
            // the loaded stains all pass as the world's own.
            decals().worlds_own[cell] = memory ? memory->worlds_own[cell] : stains.size();
        }
    grid.area = std::move(level.area);
    grid.mainArea = std::move(level.mainArea);
    grid.mainPath = std::move(level.mainPath);
    grid.sidePath = std::move(level.sidePath);
    grid.road = std::move(level.road);

    for (const CellIndex at : grid.area) {
        const Cell& cell = grid.at(at.i, at.j);
        // holds_together has made sure that myArea leads to an area in the list.
        Area& area = level.areaInfo[static_cast<std::size_t>(cell.myArea)];
        if (cell.biome == area.biome) area.cells.push_back(at);
    }
    generation().areaInfo = std::move(level.areaInfo);
    generation().waterCol = level.waterCol;
    generation().waterA = level.waterA;
}

}  // namespace

bool save_all() {
    for (objHCorpse& fallen : instances<objHCorpse>()) instance_destroy(fallen);  // marks on the ground now
    SavedLevel level = describe_level();
    const std::string bytes = level_to_bytes(level);
    // Reads its own bytes back before the file is touched: a level that would not load leaves the
    // old file in place, and the one kept for the restart has the same rounding as the file.
    std::optional<SavedLevel> read = level_from_bytes(bytes);
    if (!read || !file_save(saved_level, bytes)) return false;
    pack_level(std::move(*read));
    return true;
}

bool load_all() {
    std::optional<SavedLevel> level;
    // Takes out the level but leaves memory set: fill_world and lay_ground still need the rest of
    // it.
    if (memory)
        level = std::move(memory->level);
    else if (std::optional<std::string> bytes = file_load(session().loadLv))
        level = level_from_bytes(std::move(*bytes));
    // gen_world has laid a grid of 150, so a level of another size is refused here, before the
    // world is touched.
    if (!level || level->gridSz != world_grid().gridSz) {
        show_debug_message("no sound level in " + session().loadLv + ": here is a new one");
        // Drops the pack as well, so that the old things do not turn up in the new world.
        room_throw_away_packed();
        memory.reset();
        return false;
    }
    // Comes first, because it settles whether memory still holds, and because lay_ground moves the
    // lists out of the level. Cells and stains that changed while things were made are then
    // overwritten.
    fill_world(*level);
    lay_ground(*level);
    // Good for one load; the next one reads the file unless save_all has run again.
    memory.reset();
    show_debug_message("shores:" + std::to_string(instance_number<objShoreEdge>()));
    show_debug_message("objAllPar:" + std::to_string(instance_number<objAllPar>()));
    return true;
}
