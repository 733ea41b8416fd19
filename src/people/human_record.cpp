#include "people/human_record.h"
#include "people/items.h"

#include <nlohmann/json.hpp>

#include "combat/firing.h"
#include "engine/draw.h"
#include "engine/enum_table.h"
#include "engine/json.h"
#include "engine/layout.h"
#include "engine/sprite_data.h"
#include "people/crowd.h"
#include "people/persons.h"
#include "players/hud.h"

namespace {

constexpr EnumTable<AiState, std::string_view> state_names({"wander", "idle", "flee", "quest", "follow",
                                                            "soldier", "protect", "Escort", "talk",
                                                            "ambulance"});
}  // namespace

std::string_view name_of(AiState state) { return state_names[state]; }

HumanRecord human_compress(const objHuman& person) {
    HumanRecord record;
    static_cast<HumanTraits&>(record) = person;
    record.type = person.object_index();
    record.hp = person.hp;
    record.maxHp = person.maxHp;
    record.player = person.player;
    record.team = person.team;
    record.police = person.police;
    record.syndi = person.syndi;
    return record;
}

void human_extract(objHuman& person, const HumanRecord& record) {
    static_cast<HumanTraits&>(person) = record;
    const auto fill = [](int& rounds, int most) {
        if (rounds == full_ammo) rounds = most;
    };
    fill(person.ammo, hwep(person.wep).magazine);
    fill(person.backup, hwep(person.wep).backup);
    fill(person.ammo2, hwep(person.wep2).magazine);
    fill(person.backup2, hwep(person.wep2).backup);
    person.leg = record.looks.legDefSpr;
    person.hp = record.hp;
    person.maxHp = record.maxHp;
    person.player = record.player;
    person.team = record.team;
    person.police = record.police;
    person.syndi = record.syndi;
    person.equip();
}

void show_belongings(const HumanTraits& person, PlayerHud& panel) {
    panel.hudArmorP = person.armor / objHuman::armorMax;
    panel.hudWep1 = static_cast<int>(person.wep);
    panel.hudWep2 = static_cast<int>(person.wep2);
    const int each = firing(person.wep).rounds;  // players count shots
    panel.hudAmmo1 = (person.ammo + each - 1) / each;
    panel.hudBackup1 = (person.backup + each - 1) / each;
    panel.hudItmCur = person.itemCur;
    panel.hudItm.assign(person.item.begin(), person.item.end());
    panel.hudItms = person.maxItems;
}

namespace {
// By chance for the first player. Friends have the heads and torsos that follow, so no two look alike.
void dress_player(HumanLook& looks, int player) {
    const int heads = sprite_get_number(looks.head) / 2, torsos = sprite_get_number(looks.torso) / 3;
    Crowd& now = crowd();
    if (now.playersHead < 0) {
        now.playersHead = irandom(heads - 1);
        now.playersTorso = irandom(torsos - 1);
    }
    looks.headInd = (now.playersHead + player) % heads * 2;
    looks.torsoInd = (now.playersTorso + player) % torsos * 3;
}
}  // namespace

HumanRecord human_load(int player) {
    HumanRecord record;
    record.hp = record.maxHp = players_hp;
    record.wep = players_weapon;
    record.ammo = record.backup = record.ammo2 = record.backup2 = full_ammo;
    record.player = static_cast<signed char>(player);
    record.team = Team::police;
    dress_player(record.looks, player);
    record.type = type_of<objHumanPlayer>();
    record.criminal = true;
    record.charId = crowd().charId++;
    record.maxItems = 6;
    record.item[0] = {ItemId::grenade, 5};
    record.item[1] = {ItemId::shovel, 1};
    return record;
}

// ---- In saved levels

namespace {

// Numbers, texts and further lists, one after the other.
class ListWriter {
public:
    void number(double value) { lists.back().push_back(value); }
    void text(std::string_view value) { lists.back().push_back(value); }
    void open() { lists.push_back(Json::array()); }
    void close() {
        const Json inner = std::move(lists.back());
        lists.pop_back();
        lists.back().push_back(inner);
    }
    const Json& list() const { return lists.front(); }

private:
    std::vector<Json> lists{Json::array()};
};

class ListReader {
public:
    explicit ListReader(const Json& list) { open(list); }

    double number() {
        const Json& found = next();
        has_failed |= !found.is_number();
        return has_failed ? 0 : found.get<double>();
    }
    std::string text() {
        const Json& found = next();
        has_failed |= !found.is_string();
        return has_failed ? "" : found.get<std::string>();
    }
    void open() { open(next()); }
    void close() {
        has_failed |= !at_end();
        places.pop_back();
    }
    bool at_end() const { return places.back().next == places.back().list->size(); }
    bool failed() const { return has_failed; }

private:
    struct Place {
        const Json* list;
        std::size_t next = 0;
    };
    void open(const Json& list) {
        static const Json empty = Json::array();
        has_failed |= !list.is_array();
        places.push_back({list.is_array() ? &list : &empty});
    }
    const Json& next() {
        static const Json nothing;
        has_failed |= at_end();
        return has_failed ? nothing : (*places.back().list)[places.back().next++];
    }
    std::vector<Place> places;
    bool has_failed = false;
};

template <class File>
void pass(File& file, HumanRecord& r) {
    constexpr int many = 1000000;
    const auto sprite = [&file](SpriteId& value) {
        file.whole(value.index, -1, static_cast<int>(sprite_data().sprites.size()) - 1);
    };
    const auto weapon = [&file](Weapon& value) { file.whole(value, 0, static_cast<int>(Weapon::count) - 1); };

    file.real(r.hp);
    weapon(r.wep);
    file.whole(r.ammo, full_ammo, many);
    file.whole(r.backup, full_ammo, many);
    file.whole(r.player, -1, maxPlayers - 1);
    file.whole(r.team, -1, 3);
    file.real(r.looks.scaleDef, 0.1, 10);
    sprite(r.looks.head);
    file.real(r.looks.headInd, 0, many);
    file.colour(r.looks.headCol);
    sprite(r.looks.torso);
    file.real(r.looks.torsoInd, 0, many);
    file.colour(r.looks.torsoCol);
    sprite(r.looks.legDefSpr);
    file.colour(r.looks.legCol);
    file.whole(r.police, 0, 1);
    file.whole(r.syndi, 0, 1);
    file.whole(r.type.index, 0, type_count() - 1);
    weapon(r.wep2);
    file.whole(r.ammo2, full_ammo, many);
    file.whole(r.backup2, full_ammo, many);
    int no_key = -4;
    file.whole(no_key, no_key, no_key);
    file.whole(r.keyCard, 0, 1);
    file.name(r.aiState);
    file.name(r.quest);
    file.whole(r.escortNo, -1, many);
    file.whole(r.questStart, 0, 1);
    file.whole(r.criminal, 0, 1);
    file.whole(r.charId, 0, many);
    file.whole(r.crippled, 0, 1);
    file.whole(r.itemCur, 0, static_cast<int>(r.item.size()) - 1);
    file.whole(r.maxItems, 0, static_cast<int>(r.item.size()));
    file.medium.open();
    for (ItemSlot& slot : r.item) {
        file.medium.open();
        file.whole(slot.id, 0, static_cast<int>(ItemId::count) - 1);
        file.whole(slot.count, 0, many);
        file.medium.close();
    }
    file.medium.close();
    file.real(r.armor, 0, many);
    file.real(r.maxHp, 1, many);
}

}  // namespace

std::string human_to_text(HumanRecord record) {
    Writing<ListWriter> file;
    pass(file, record);
    return json_stringify(file.medium.list());
}

std::optional<HumanRecord> human_from_text(std::string_view text) {
    const Json list = json_parse(text);
    Reading file{ListReader(list)};
    HumanRecord record;
    pass(file, record);
    if (file.is_damaged() || !file.medium.at_end() || !is_kind(record.type, type_of<objHuman>())) return {};
    return record;
}
