/*
 * Turns a SavedLevel into bytes and back through one description of the layout. Each pass function
 * hands its fields to the file in a fixed order, and the type of the file, Writing or Reading,
 * settles which way they go; so a change of order or number in a pass changes the format for both.
 * Rows, types and sprites go through name_of and find_name. level_from_bytes gives a level out
 * only after the values, the end of the bytes and the links between parts have been checked.
 */
#include "making/level_file.h"

#include <algorithm>

#include "engine/enum_table.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/names.h"
#include "engine/sprite_data.h"
#include "world/biome.h"
#include "world/players.h"

// ---- Names: not in a namespace, so that Writing and Reading find them

static constexpr EnumTable<FloorEf, std::string_view> floor_names({"", "grass", "asphalt", "concrete",
                                                                   "ocean", "shore"});

template <class Row>
static std::string_view name_of(const Row* row) {
    return row ? row->name : std::string_view();
}
static std::string_view name_of(TypeId type) { return object_get_name(type); }
static std::string_view name_of(SpriteId sprite) {
    return sprite ? sprite_info(sprite).name : std::string_view();
}
static std::string_view name_of(FloorEf floor) { return floor_names[floor]; }

template <class Row>
static bool find_name(std::string_view name, const Row*& found) {
    found = Listed<Row>::find(name);
    // name_of writes an empty name for a null row, so an empty name is accepted here; another name
    // has to be in the list.
    return found || name.empty();
}
// A plain function wins over the template above, so kinds of vehicles are looked up by
// vehicle_kind.
static bool find_name(std::string_view name, const VehicleKind*& found) {
    found = vehicle_kind(name);
    return found || name.empty();
}
static bool find_name(std::string_view name, TypeId& found) {
    found = asset_get_index<TypeId>(name);
    // Unlike the others, this makes no exception for an empty name: the type has to have a
    // construct, since loading makes an instance of it.
    return found && type_info(found).construct;
}
static bool find_name(std::string_view name, SpriteId& found) {
    found = sprite_by_name(name);
    return found || name.empty();
}

namespace {

// ---- The layout: it is fixed, with values that nothing needs any more

// A number of its own for each picture and sound.
template <class File, class Asset>
void pass_number(File& file, Asset& asset) {
    file.whole(asset.index, -1, 1 << 16);
}
template <class File>
void pass_number(File& file, SpriteId& sprite) {
    file.whole(sprite.index, -1, static_cast<int>(sprite_data().sprites.size()) - 1);
}

// Holds a place in the layout. The number is a copy, so reading checks its range and then drops
// it. Whole numbers up to 1 << 24, 16777216, still fit exactly into a 4-byte float.
template <class File>
void pass_unused(File& file, int always = 0) {
    constexpr int many = 1 << 24;
    file.whole(always, -many, many);
}

template <class File>
void pass(File& file, SavedThing& thing) {
    file.real(thing.x);
    file.real(thing.y);
    file.name(thing.type);
    file.name(thing.sprite);
    file.real(thing.image_index);
    file.real(thing.image_xscale);
    file.real(thing.image_yscale);
    file.real(thing.image_angle);
    file.colour(thing.image_blend);
    file.real(thing.image_alpha);
}

template <class File>
void pass_person(File& file, HumanRecord& person) {
    if constexpr (File::reads) {
        std::string text;
        file.text(text);
        const std::optional<HumanRecord> found = human_from_text(text);
        // A text that gives no record is reported through demand and leaves person as it was.
        if (file.demand(found.has_value())) person = *found;
    } else {
        file.text(human_to_text(person));
    }
}

template <class File>
void pass(File& file, SavedEntity& entity) {
    // The cast picks the pass for SavedThing; without it this function would call itself without
    // end.
    pass(file, static_cast<SavedThing&>(entity));
    file.each(entity.slices, file.count(entity.slices.size()), [&](Slice& slice) {
        pass_number(file, slice.spr);
        file.real(slice.ind);
        file.real(slice.xs);
        file.real(slice.ys);
        file.real(slice.ang);
        file.colour(slice.col);
    });
    file.name(entity.typeObj);
    file.name(entity.typePar);
    if (entity.typeObj == TypeObj::human) {
        // Worked out for writing, where player -1 gives 1 and player 0 gives 0. When reading, the
        // number is taken in and dropped, and player alone counts.
        bool ai = entity.human.player < 0;
        pass_person(file, entity.human);
        file.whole(ai, 0, 1);
        file.whole(entity.human.player, -1, maxPlayers - 1);
        file.real(entity.layerDisM);
    }
    if (entity.typeObj == TypeObj::vehicle) {
        file.name(entity.kind);
        file.whole(entity.borderDest, 0, 1);
        file.colour(entity.image_blend);
        file.whole(entity.parked, 0, 1);
        file.whole(entity.doorsLocked, 0, 1);
        file.whole(entity.emptyCar, 0, 1);
    }
}

template <class File>
void pass(File& file, SavedShore& shore) {
    pass(file, static_cast<SavedThing&>(shore));
    file.real(shore.aimDir);
    file.real(shore.angStart);
}

template <class File>
void pass(File& file, Cell& cell) {
    constexpr int many = 32767;
    std::string special = cell.syndi ? "syndi" : "";
    file.whole(cell.block, 0, 1);
    file.text(special);
    // Writing puts the same value back; reading takes a text other than "syndi" as false.
    cell.syndi = special == "syndi";
    file.whole(cell.water, 0, 1);
    pass_number(file, cell.shoreSpr);
    file.whole(cell.over, -1, 31);
    file.whole(cell.overXs, -1, 1);
    file.whole(cell.overYs, -1, 1);
    file.colour(cell.overCol);
    file.whole(cell.spr, -1, 31);
    pass_unused(file);  // frame of the floor
    file.name(cell.floorEf);
    file.name(cell.biome);
    file.whole(cell.roadSpr, -1, 3);
    file.whole(cell.roadH, -1, 2);
    file.whole(cell.roadV, -1, 2);
    file.colour(cell.roadCol);
    pass_unused(file);  // direction of the road
    file.name(cell.biomeSpawn);
    file.whole(cell.xs, -1, 1);
    file.whole(cell.ys, -1, 1);
    pass_unused(file);  // angle of the floor
    file.colour(cell.col);
    file.whole(cell.path, 0, 2);
    file.whole(cell.no, -1, many);
    pass_unused(file);  // another frame of the floor
    file.whole(cell.map, -many, many);
    file.whole(cell.clear, 0, 1);
    pass_number(file, cell.amb);
    pass_number(file, cell.ambN);
    pass_number(file, cell.ambR);
    file.whole(cell.popoCivChance, 0, many);
    file.whole(cell.myArea, 0, many);
}

template <class File>
void pass(File& file, DrawRecord& decal) {
    pass_number(file, decal.sprite);
    file.real(decal.frame);
    file.real(decal.x);
    file.real(decal.y);
    file.real(decal.xscale);
    file.real(decal.yscale);
    file.real(decal.angle);
    file.colour(decal.colour);
    file.real(decal.alpha);
}

template <class File>
void pass(File& file, CellIndex& cell, int side) {
    // With a side of 150 this allows 0 to 149, so lay_ground can use the index on the grid without
    // another check.
    file.whole(cell.i, 0, side - 1);
    file.whole(cell.j, 0, side - 1);
}

template <class File>
void pass_cells(File& file, std::vector<CellIndex>& cells, int side) {
    file.each(cells, file.count(cells.size()), [&](CellIndex& cell) { pass(file, cell, side); });
}

template <class File>
void pass_path(File& file, std::vector<CellIndex>& cells, int side) {
    file.each(cells, file.count(cells.size()), [&](CellIndex& cell) {
        pass(file, cell, side);
        pass_unused(file, 1);  // within a stretch of road
    });
}

// By the number of its district, 0 for none.
template <class File>
void pass(File& file, Area& area) {
    const std::vector<const Biome*>& all = Listed<Biome>::all();
    const auto row = std::ranges::find(all, area.biome);
    // The place in the list plus one: the third biome is written as 3 and read back from all[2].
    // Changing the order of the list changes what files already written mean.
    int biome = row == all.end() ? 0 : static_cast<int>(row - all.begin()) + 1;
    // The size is written, but reading leaves area.cells empty; lay_ground fills it from the grid.
    pass_unused(file, static_cast<int>(area.cells.size()));
    file.text(area.name);
    pass_unused(file);
    file.whole(area.police, 0, 1000);
    pass_unused(file, biome > 0 ? 1 : 0);
    file.whole(biome, 0, static_cast<int>(all.size()));
    area.biome = biome > 0 ? all[static_cast<std::size_t>(biome - 1)] : nullptr;
}

template <class File>
void pass(File& file, SavedLevel& level) {
    // The count lies before the water in the file and the entities after it, so it is taken first.
    const int entities = file.count(level.entities.size());
    file.colour(level.waterCol);
    file.real(level.waterA);
    file.each(level.entities, entities, [&](SavedEntity& entity) { pass(file, entity); });
    file.each(level.shores, file.count(level.shores.size()), [&](SavedShore& shore) { pass(file, shore); });

    file.whole(level.gridSz, 1, 1000);
    const int side = level.gridSz;
    file.each(level.cells, side * side, [&](Cell& cell) { pass(file, cell); });

    std::vector<int> stains;
    stains.reserve(level.decals.size());
    for (const auto& cell : level.decals) stains.push_back(static_cast<int>(cell.size()));
    // Reading starts with no decals and no stains: this makes room for a list in each cell, and
    // the counts come in before the first decal.
    level.decals.resize(Decals::decGridSz * Decals::decGridSz);
    file.each(stains, Decals::decGridSz * Decals::decGridSz,
              [&](int& count) { file.whole(count, 0, 1 << 24); });
    for (std::size_t i = 0; i < stains.size(); ++i)
        file.each(level.decals[i], stains[i], [&](DrawRecord& decal) { pass(file, decal); });

    pass_cells(file, level.area, side);
    pass_cells(file, level.mainArea, side);
    pass_path(file, level.mainPath, side);
    pass_path(file, level.sidePath, side);
    pass_cells(file, level.road, side);
    file.each(level.areaInfo, file.count(level.areaInfo.size()), [&](Area& area) { pass(file, area); });
}

// Numbers that lead from one part to another one.
bool holds_together(const SavedLevel& level) {
    const auto areas = static_cast<int>(level.areaInfo.size());
    // The pass for a cell keeps myArea at 0 or more, so this is the other end of the range: with 3
    // areas, 0 to 2. An empty list fails, as even 0 would then lead nowhere.
    return areas > 0 &&
           std::ranges::all_of(level.cells, [&](const Cell& cell) { return cell.myArea < areas; });
}

}  // namespace

// The level is not const because pass is shared with reading and takes its fields by reference.
std::string level_to_bytes(SavedLevel& level) {
    Writing<BufferWriter> file;
    pass(file, level);
    return file.medium.bytes();
}

std::optional<SavedLevel> level_from_bytes(std::string bytes) {
    SavedLevel level;
    Reading file(BufferReader(std::move(bytes)));
    pass(file, level);
    // Bytes left over make the file as bad as a value out of range.
    if (!file.makes_sense() || !file.medium.at_end() || !holds_together(level)) return {};
    return level;
}
