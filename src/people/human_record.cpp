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

namespace {

std::string_view name_of(Weapon weapon) { return hwep(weapon).name; }
std::string_view name_of(ItemId item) { return item_kind(item).name; }

// Each value of a list by its name, out of the text or into it.
class Writing {
public:
    void number(const char* name, double value, double = 0, double = 0) { list[name] = value; }
    template <class Whole>
    void whole(const char* name, Whole value, double, double) {
        list[name] = static_cast<int>(value);
    }
    void colour(const char* name, Color value) { list[name] = value.packed(); }
    void sprite(const char* name, SpriteId value) { list[name] = value ? sprite_info(value).name : ""; }
    void type(const char* name, TypeId value) { list[name] = object_get_name(value); }
    template <class Named>
    void named(const char* name, Named value) {
        list[name] = name_of(value);
    }
    Json list = Json::object();
};

class Reading {
public:
    explicit Reading(const Json& list) : list(list) {}
    void number(const char* name, double& value, double low = -many, double high = many) {
        const auto found = list.find(name);
        damaged |= found == list.end() || !found->is_number();
        if (!damaged) value = clamp(found->get<double>(), low, high);
    }
    template <class Whole>
    void whole(const char* name, Whole& value, double low, double high) {
        double read = 0;
        number(name, read, low, high);
        value = static_cast<Whole>(static_cast<int>(read));
    }
    void colour(const char* name, Color& value) {
        int packed = 0;
        whole(name, packed, 0, 0xFFFFFF);
        value = packed;
    }
    void sprite(const char* name, SpriteId& value) {
        const std::string wanted = text(name);
        value = sprite_by_name(wanted);
        damaged |= !value && !wanted.empty();
    }
    void type(const char* name, TypeId& value) {
        value = asset_get_index<TypeId>(text(name));
        damaged |= !value || !is_kind(value, type_of<objHuman>());
    }
    template <class Named>
    void named(const char* name, Named& value) {
        const std::string wanted = text(name);
        int i = 0;
        while (i < static_cast<int>(Named::count) && name_of(static_cast<Named>(i)) != wanted) ++i;
        damaged |= i == static_cast<int>(Named::count);
        if (!damaged) value = static_cast<Named>(i);
    }
    bool damaged = false;

    static constexpr double many = 1e6;

private:
    std::string text(const char* name) {
        const auto found = list.find(name);
        damaged |= found == list.end() || !found->is_string();
        return damaged ? "" : found->get<std::string>();
    }
    const Json& list;
};

template <class List>
void pass(List& list, HumanRecord& r) {
    constexpr double many = Reading::many;
    list.type("type", r.type);
    list.number("hp", r.hp);
    list.number("maxHp", r.maxHp, 1, many);
    list.number("armor", r.armor, 0, many);
    list.whole("player", r.player, -1, maxPlayers - 1);
    list.whole("team", r.team, -1, 3);
    list.whole("police", r.police, 0, 1);
    list.whole("syndi", r.syndi, 0, 1);
    list.whole("criminal", r.criminal, 0, 1);
    list.whole("crippled", r.crippled, 0, 1);
    list.whole("charId", r.charId, 0, many);

    list.number("size", r.looks.scaleDef, 0.1, 10);
    list.sprite("head", r.looks.head);
    list.number("headInd", r.looks.headInd, 0, many);
    list.colour("headCol", r.looks.headCol);
    list.sprite("torso", r.looks.torso);
    list.number("torsoInd", r.looks.torsoInd, 0, many);
    list.colour("torsoCol", r.looks.torsoCol);
    list.sprite("leg", r.looks.legDefSpr);
    list.colour("legCol", r.looks.legCol);

    list.named("wep", r.wep);
    list.whole("ammo", r.ammo, full_ammo, many);
    list.whole("backup", r.backup, full_ammo, many);
    list.named("wep2", r.wep2);
    list.whole("ammo2", r.ammo2, full_ammo, many);
    list.whole("backup2", r.backup2, full_ammo, many);
    list.whole("keyCard", r.keyCard, 0, 1);

    list.named("aiState", r.aiState);
    list.named("quest", r.quest);
    list.whole("questStart", r.questStart, 0, 1);
    list.whole("escortNo", r.escortNo, -1, many);

    list.whole("itemCur", r.itemCur, 0, static_cast<double>(r.item.size()) - 1);
    list.whole("maxItems", r.maxItems, 0, static_cast<double>(r.item.size()));
    for (std::size_t i = 0; i < r.item.size(); ++i) {
        const std::string slot = "item" + std::to_string(i);
        list.named(slot.c_str(), r.item[i].id);
        list.whole((slot + "Count").c_str(), r.item[i].count, 0, many);
    }
}

}  // namespace

std::string human_to_text(HumanRecord record) {
    Writing out;
    pass(out, record);
    return json_stringify(out.list);
}

std::optional<HumanRecord> human_from_text(std::string_view text) {
    const Json list = json_parse(text);
    if (!list.is_object()) return {};
    Reading from(list);
    HumanRecord record;
    pass(from, record);
    if (from.damaged) return {};
    return record;
}
