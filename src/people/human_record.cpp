#include "people/human_record.h"
#include "people/items.h"

#include <nlohmann/json.hpp>

#include "engine/draw.h"
#include "engine/enum_table.h"
#include "engine/json.h"
#include "engine/names.h"
#include "engine/sprite_data.h"
#include "people/crowd.h"
#include "people/persons.h"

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
    panel.hudAmmo1 = person.ammo;
    panel.hudBackup1 = person.backup;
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
    record.wep = Weapon::silencedPistol;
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

std::string human_to_text(const HumanRecord& r) {
    Json items = Json::array();
    for (const ItemSlot& slot : r.item) items.push_back({static_cast<int>(slot.id), slot.count});
    constexpr int nobody = -4;
    return json_stringify({r.hp,
                           static_cast<int>(r.wep),
                           r.ammo,
                           r.backup,
                           r.player,
                           static_cast<int>(r.team),
                           r.looks.scaleDef,
                           r.looks.head.index,
                           r.looks.headInd,
                           r.looks.headCol.packed(),
                           r.looks.torso.index,
                           r.looks.torsoInd,
                           r.looks.torsoCol.packed(),
                           r.looks.legDefSpr.index,
                           r.looks.legCol.packed(),
                           static_cast<int>(r.police),
                           static_cast<int>(r.syndi),
                           object_get_name(r.type),
                           static_cast<int>(r.wep2),
                           r.ammo2,
                           r.backup2,
                           nobody,
                           static_cast<int>(r.keyCard),
                           name_of(r.aiState),
                           name_of(r.quest),
                           r.escortNo,
                           static_cast<int>(r.questStart),
                           static_cast<int>(r.criminal),
                           r.charId,
                           static_cast<int>(r.crippled),
                           r.itemCur,
                           r.maxItems,
                           items,
                           r.armor,
                           r.maxHp});
}

namespace {

// Hands out the values of a list one by one, as far as they make sense.
struct Reader {
    const Json& list;
    std::size_t next = 0;
    bool damaged = false;

    const Json& value() { return list[next++]; }
    double number() {
        const Json& found = value();
        damaged |= !found.is_number();
        return found.is_number() ? found.get<double>() : 0;
    }
    double number(double low, double high) { return clamp(number(), low, high); }
    int whole(double low, double high) { return static_cast<int>(number(low, high)); }
    bool flag() { return number() > 0.5; }
    std::string text() {
        const Json& found = value();
        damaged |= !found.is_string();
        return found.is_string() ? found.get<std::string>() : "";
    }
    SpriteId sprite() { return {whole(0, static_cast<double>(sprite_data().sprites.size()) - 1)}; }
    Weapon weapon() { return static_cast<Weapon>(whole(0, static_cast<int>(Weapon::count) - 1)); }
};

}  // namespace

std::optional<HumanRecord> human_from_text(std::string_view text) {
    const Json list = json_parse(text);
    constexpr std::size_t values = 35;
    if (!list.is_array() || list.size() != values) return {};
    constexpr double many = 1e6;
    Reader from{list};
    HumanRecord r;
    r.hp = from.number();
    r.wep = from.weapon();
    r.ammo = from.whole(full_ammo, many);
    r.backup = from.whole(full_ammo, many);
    r.player = static_cast<signed char>(from.whole(-1, maxPlayers - 1));
    r.team = static_cast<Team>(from.whole(-1, 3));
    r.looks.scaleDef = from.number(0.1, 10);
    r.looks.head = from.sprite();
    r.looks.headInd = from.number(0, many);
    r.looks.headCol = from.whole(0, 0xFFFFFF);
    r.looks.torso = from.sprite();
    r.looks.torsoInd = from.number(0, many);
    r.looks.torsoCol = from.whole(0, 0xFFFFFF);
    r.looks.legDefSpr = from.sprite();
    r.looks.legCol = from.whole(0, 0xFFFFFF);
    r.police = from.flag();
    r.syndi = from.flag();
    r.type = asset_get_index<TypeId>(from.text());
    r.wep2 = from.weapon();
    r.ammo2 = from.whole(full_ammo, many);
    r.backup2 = from.whole(full_ammo, many);
    from.number();  // the key
    r.keyCard = from.flag();
    r.aiState = state_names.find(from.text());
    r.quest = quest_kind(from.text());
    r.escortNo = from.whole(-1, many);
    r.questStart = from.flag();
    r.criminal = from.flag();
    r.charId = from.whole(0, many);
    r.crippled = from.flag();
    r.itemCur = from.whole(0, static_cast<double>(r.item.size()) - 1);
    r.maxItems = from.whole(0, static_cast<double>(r.item.size()));
    const Json& items = from.value();
    if (!items.is_array()) return {};
    for (std::size_t i = 0; i < std::min(items.size(), r.item.size()); ++i) {
        if (!items[i].is_array() || items[i].size() != 2) return {};
        Reader slot{items[i]};
        r.item[i] = {static_cast<ItemId>(slot.whole(0, static_cast<int>(ItemId::count) - 1)),
                     slot.whole(0, many)};
        from.damaged |= slot.damaged;
    }
    r.armor = from.number(0, many);
    r.maxHp = from.number(1, many);
    if (from.damaged || !r.type || !is_kind(r.type, type_of<objHuman>())) return {};
    return r;
}
