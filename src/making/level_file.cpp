#include "making/level_file.h"

#include <algorithm>
#include <any>
#include <unordered_map>

#include "engine/audio.h"
#include "engine/enum_table.h"
#include "engine/files.h"
#include "engine/names.h"
#include "engine/sprite_data.h"
#include "world/biome.h"
#include "world/players.h"

namespace {

// ---- Names

constexpr EnumTable<FloorEf, std::string_view> floor_names({"", "grass", "asphalt", "concrete", "ocean",
                                                            "shore"});

template <class Row>
std::string_view name_of(const Row* row) {
    return row ? row->name : std::string_view();
}
std::string_view name_of(TypeId type) { return object_get_name(type); }
std::string_view name_of(SpriteId sprite) { return sprite ? sprite_info(sprite).name : std::string_view(); }
std::string_view name_of(SoundId sound) { return sound_name(sound); }
std::string_view name_of(FloorEf floor) { return floor_names[floor]; }

template <class Row>
bool find_name(std::string_view name, const Row*& found) {
    found = Listed<Row>::find(name);
    return found || name.empty();
}
bool find_name(std::string_view name, const VehicleKind*& found) {
    found = vehicle_kind(name);
    return found || name.empty();
}
bool find_name(std::string_view name, TypeId& found) {
    found = asset_get_index<TypeId>(name);
    return found && type_info(found).construct;
}
bool find_name(std::string_view name, SpriteId& found) {
    found = sprite_by_name(name);
    return found || name.empty();
}
bool find_name(std::string_view name, SoundId& found) {
    found = sound_by_name(name);
    return found || name.empty();
}
template <class Enum>
requires std::is_enum_v<Enum>
bool find_name(std::string_view name, Enum& found) {
    for (int i = 0; i < static_cast<int>(Enum::count); ++i)
        if (name_of(static_cast<Enum>(i)) == name) return found = static_cast<Enum>(i), true;
    return false;
}

// ---- Both ways, value by value

constexpr double far = 1e6;

class Writing {
public:
    void real(double value) { out.f32(value); }
    template <class Number>
    void whole(Number value, int, int) {
        out.f32(static_cast<double>(value));
    }
    void colour(Color value) { out.f32(value.packed()); }
    void text(std::string_view value) { out.text(value); }
    // Each name once, then by its place among those that came before.
    template <class Named>
    void name(Named value) {
        const std::string_view name = name_of(value);
        const auto [known, is_new] = places.try_emplace(name, places.size());
        out.f32(static_cast<double>(known->second));
        if (is_new) out.text(name);
    }
    void person(const HumanRecord& value) { out.text(human_to_text(value)); }
    int count(std::size_t items) {
        out.f32(static_cast<double>(items));
        return 0;
    }
    template <class Item, class Each>
    void each(std::vector<Item>& items, int, Each each) {
        for (Item& item : items) each(item);
    }

    BufferWriter out;

private:
    std::unordered_map<std::string_view, std::size_t> places;
};

class Reading {
public:
    explicit Reading(std::string bytes) : in(std::move(bytes)) {}

    template <class Number>
    void real(Number& value) {
        const double read = in.f32();
        damaged |= read < -far || read > far;
        value = static_cast<Number>(read);
    }
    template <class Number>
    void whole(Number& value, int low, int high) {
        value = static_cast<Number>(in.whole(low, high));
    }
    void colour(Color& value) { value = in.whole(0, 0xFFFFFF); }
    void text(std::string& value) { value = in.text(); }
    template <class Named>
    void name(Named& value) {
        const auto place = static_cast<std::size_t>(in.whole(0, static_cast<int>(names.size())));
        if (place == names.size()) names.push_back({in.text(), {}});
        auto& [name, thing] = names[place];
        if (const Named* known = std::any_cast<Named>(&thing)) {
            value = *known;
            return;
        }
        damaged |= !find_name(name, value);
        thing = value;
    }
    void person(HumanRecord& value) {
        const std::optional<HumanRecord> found = human_from_text(in.text());
        damaged |= !found;
        if (found) value = *found;
    }
    int count(std::size_t) { return in.whole(0, 1 << 24); }
    // A wrong count ends with the file.
    template <class Item, class Each>
    void each(std::vector<Item>& items, int count, Each each) {
        while (count-- > 0 && !has_failed()) each(items.emplace_back());
    }
    bool has_failed() const { return damaged || in.failed(); }
    bool at_end() const { return in.at_end(); }

private:
    BufferReader in;
    std::vector<std::pair<std::string, std::any>> names;  // with what was last found by it
    bool damaged = false;
};

// ---- The layout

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
void pass(File& file, SavedEntity& entity) {
    pass(file, static_cast<SavedThing&>(entity));
    file.each(entity.slices, file.count(entity.slices.size()), [&](Slice& slice) {
        file.name(slice.spr);
        file.real(slice.ind);
        file.real(slice.xs);
        file.real(slice.ys);
        file.real(slice.ang);
        file.colour(slice.col);
    });
    file.name(entity.typeObj);
    file.name(entity.typePar);
    if (entity.typeObj == TypeObj::human) {
        bool ai = entity.human.player < 0;
        file.person(entity.human);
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
    file.whole(cell.block, 0, 1);
    file.whole(cell.syndi, 0, 1);
    file.whole(cell.water, 0, 1);
    file.name(cell.shoreSpr);
    file.whole(cell.over, -1, 31);
    file.whole(cell.overXs, -1, 1);
    file.whole(cell.overYs, -1, 1);
    file.colour(cell.overCol);
    file.whole(cell.spr, -1, 31);
    file.name(cell.floorEf);
    file.name(cell.biome);
    file.whole(cell.roadSpr, -1, 3);
    file.whole(cell.roadH, -1, 2);
    file.whole(cell.roadV, -1, 2);
    file.colour(cell.roadCol);
    file.name(cell.biomeSpawn);
    file.whole(cell.xs, -1, 1);
    file.whole(cell.ys, -1, 1);
    file.colour(cell.col);
    file.whole(cell.path, 0, 2);
    file.whole(cell.no, -1, many);
    file.whole(cell.map, -many, many);
    file.whole(cell.clear, 0, 1);
    file.name(cell.amb);
    file.name(cell.ambN);
    file.name(cell.ambR);
    file.whole(cell.popoCivChance, 0, many);
    file.whole(cell.myArea, 0, many);
}

template <class File>
void pass(File& file, DrawRecord& decal) {
    file.name(decal.sprite);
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
void pass_cells(File& file, std::vector<CellIndex>& cells, int side) {
    file.each(cells, file.count(cells.size()), [&](CellIndex& cell) {
        file.whole(cell.i, 0, side - 1);
        file.whole(cell.j, 0, side - 1);
    });
}

template <class File>
void pass(File& file, SavedLevel& level) {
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
    level.decals.resize(Decals::decGridSz * Decals::decGridSz);
    file.each(stains, Decals::decGridSz * Decals::decGridSz,
              [&](int& count) { file.whole(count, 0, 1 << 24); });
    for (std::size_t i = 0; i < stains.size(); ++i)
        file.each(level.decals[i], stains[i], [&](DrawRecord& decal) { pass(file, decal); });

    pass_cells(file, level.area, side);
    pass_cells(file, level.mainArea, side);
    pass_cells(file, level.mainPath, side);
    pass_cells(file, level.sidePath, side);
    pass_cells(file, level.road, side);
    file.each(level.areaInfo, file.count(level.areaInfo.size()), [&](Area& area) {
        file.text(area.name);
        file.whole(area.police, 0, 1000);
        file.name(area.biome);
    });
}

// Numbers that lead from one part to another one.
bool holds_together(const SavedLevel& level) {
    const auto areas = static_cast<int>(level.areaInfo.size());
    return areas > 0 &&
           std::ranges::all_of(level.cells, [&](const Cell& cell) { return cell.myArea < areas; });
}

}  // namespace

std::string level_to_bytes(SavedLevel& level) {
    Writing file;
    pass(file, level);
    return file.out.bytes();
}

std::optional<SavedLevel> level_from_bytes(std::string bytes) {
    SavedLevel level;
    Reading file(std::move(bytes));
    pass(file, level);
    if (file.has_failed() || !file.at_end() || !holds_together(level)) return {};
    return level;
}
