// The menu of a shop: its goods pass by, one in the middle.
#include <algorithm>
#include <cmath>

#include "combat/firing.h"
#include "economy/hud_menus.h"
#include "economy/item_pickup.h"
#include "economy/menus/card.h"
#include "economy/menus/menu_keys.h"
#include "economy/menus/store.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/resources.h"
#include "sounds/ui.h"
#include "world/players.h"
#include "world/sfx.h"

std::span<const StoreEntry> weapon_store() {
    static const std::vector<StoreEntry> stock = [] {
        std::vector<StoreEntry> all;
        for (const Weapon weapon : weapons_in_shops()) all.push_back(sells(weapon));
        all.insert(all.end(), {sells(ItemId::ammunition), sells(ItemId::grenade)});
        return all;
    }();
    return stock;
}

namespace {

struct Goods {
    std::string_view name;
    SpriteId picture;
    int price;
};

Goods goods(const StoreEntry& entry) {
    if (entry.kind == StoreEntry::item) {
        const Item& item = item_kind(static_cast<ItemId>(entry.id));
        return {item.name, item.icon, item.price};
    }
    const HandWeapon& weapon = hwep(static_cast<Weapon>(entry.id));
    return {weapon.name, weapon.pickup, weapon.price};
}

// As the player finds them: a blast of pellets is one shot.
std::array<Fact, 3> facts_about(Weapon weapon) {
    const Firing& fires = firing(weapon);
    const std::string pellets = fires.shot.pellets > 1 ? std::to_string(fires.shot.pellets) + " x " : "";
    const int tenths = static_cast<int>(std::lround(600 / fires.wepCool));
    return {{{"Damage", pellets + std::to_string(std::lround(fires.shot.dmg))},
             {"Magazine", std::to_string(hwep(weapon).magazine / fires.rounds)},
             {"Shots a second", std::to_string(tenths / 10) + "." + std::to_string(tenths % 10)}}};
}

int& cash_of(int player) { return resources()[player][Resource::itmCash]; }

// What somebody with both hands full drops for a new gun: the cheaper one. Of two alike he keeps the one in
// his hands.
Weapon given_up(const objHuman& person) {
    if (person.wep == Weapon::none || person.wep2 == Weapon::none) return Weapon::none;
    return hwep(person.wep).price < hwep(person.wep2).price ? person.wep : person.wep2;
}

std::string what_drops(int player) {
    const objHuman* person = as<objHuman>(get(players()[player].obj));
    const Weapon old = person ? given_up(*person) : Weapon::none;
    return old == Weapon::none ? "" : std::string("Replaces ") + hwep(old).name;
}

// Into a free hand, or in place of the worse one, which falls to the ground with its rounds. The new one has
// none.
void take_weapon(objHuman& person, Weapon weapon) {
    const Weapon old = given_up(person);
    if (old != Weapon::none) hwep_unequip(person, old == person.wep2);
    if (person.wep != Weapon::none) {
        person.wep2 = weapon;
        person.ammo2 = person.backup2 = 0;
        person.tell_of_other_weapon();
        return;
    }
    person.wep = weapon;
    person.ammo = person.backup = 0;
}

// A second weapon of a kind would cost the one in the other hand, too, and a shovel is never used up.
bool is_owned(const objHuman& person, const StoreEntry& entry) {
    if (entry == sells(ItemId::shovel)) return find_item(person, ItemId::shovel) >= 0;
    const Weapon weapon = static_cast<Weapon>(entry.id);
    return entry.kind == StoreEntry::weapon && (person.wep == weapon || person.wep2 == weapon);
}

bool has_no_room(int player, const StoreEntry& entry) {
    const objHuman* person = as<objHuman>(get(players()[player].obj));
    return person && entry.kind == StoreEntry::item &&
           find_room(*person, static_cast<ItemId>(entry.id), 1) < 0;
}

// A gun comes without rounds.
bool lacks_rounds(const objHuman& person, const StoreEntry& entry) {
    if (entry.kind == StoreEntry::item || !is_owned(person, entry)) return false;
    const bool held = person.wep == static_cast<Weapon>(entry.id);
    const int rounds = held ? person.ammo + person.backup : person.ammo2 + person.backup2;
    return rounds <= 0 && find_item(person, ItemId::ammunition) < 0;
}

std::string_view why_not(int player, const StoreEntry& entry, const Price& price) {
    const objHuman* person = as<objHuman>(get(players()[player].obj));
    if (!person || !is_owned(*person, entry))
        return has_no_room(player, entry) ? "Your pockets are full" : tell_what_is_short({&price, 1});
    return lacks_rounds(*person, entry) ? "" : "You have it";
}

// Who has a gun without rounds is led to them.
void buy(objHuman& person, const StoreEntry& entry) {
    PlayerHud& panel = hud()[person.player];
    if (lacks_rounds(person, entry)) {
        const auto rounds = std::ranges::find(panel.hudWepStore, sells(ItemId::ammunition));
        if (rounds == panel.hudWepStore.end()) return play_menu_sound(snd::refuse);
        panel.hudWepStoreSel = static_cast<int>(rounds - panel.hudWepStore.begin());
        return play_menu_sound(snd::ui_move);
    }
    const int price = goods(entry).price;
    if (cash_of(person.player) < price) return;
    if (is_owned(person, entry) || has_no_room(person.player, entry)) return play_menu_sound(snd::refuse);
    cash_of(person.player) -= price;
    sfx_play_general(snd::ui_store_buy, 1, 0.9 + random(0.2));
    if (entry.kind == StoreEntry::weapon) {
        take_weapon(person, static_cast<Weapon>(entry.id));
    } else {  // into his own pocket, though a friend stands at the counter, too
        drop_item(person.position(), static_cast<ItemId>(entry.id)).contact(person);
    }
    person.equip();
    hud().refresh();
}

}  // namespace

// At the first thing that the customer doesn't have.
void open_store(const objHuman& customer, std::span<const StoreEntry> stock) {
    PlayerHud& panel = hud()[customer.player];
    const auto first =
        std::ranges::find_if(stock, [&](const StoreEntry& entry) { return !is_owned(customer, entry); });
    panel.hudWepStore = stock;
    panel.hudWepStoreSel = first == stock.end() ? 0 : static_cast<int>(first - stock.begin());
    panel.hudMenuG = HudMenu::weaponStore;
}

void con_step_wep(GameObject& customer) {
    const int player = customer.player;
    PlayerHud& panel = hud()[player];
    if (panel.hudWepStore.empty()) panel.hudWepStore = usual_store;
    select(panel.hudWepStoreSel, static_cast<int>(panel.hudWepStore.size()), player, Control::left,
           Control::right);
    objHuman* person = as<objHuman>(&customer);
    if (person && has_chosen(*person))
        buy(*person, panel.hudWepStore[static_cast<std::size_t>(panel.hudWepStoreSel)]);
    stand_still(customer);
}

void con_draw_wep(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    if (panel.hudWepStore.empty()) return;
    std::vector<Ware> wares;
    for (const StoreEntry& entry : panel.hudWepStore) {
        const Goods offer = goods(entry);
        wares.push_back({.picture = offer.picture, .rim = cash_of(player) >= offer.price ? c_aqua : c_red});
    }
    const StoreEntry& chosen = panel.hudWepStore[static_cast<std::size_t>(panel.hudWepStoreSel)];
    const Goods offer = goods(chosen);
    const Price price = price_in(Resource::itmCash, offer.price, player);
    MenuCard card(at, player, {MenuCard::shelf, MenuCard::name, MenuCard::facts, MenuCard::price});
    card.draw_shelf(wares, panel.hudWepStoreSel);
    card.draw_name(offer.name);
    if (chosen.kind == StoreEntry::weapon)
        card.draw_facts(facts_about(static_cast<Weapon>(chosen.id)));
    else
        card.draw_facts(item_kind(static_cast<ItemId>(chosen.id)).purpose);
    const std::string_view reason = why_not(player, chosen, price);
    const objHuman* person = as<objHuman>(get(players()[player].obj));
    const bool leads_to_rounds = person && lacks_rounds(*person, chosen),
               sells_gun = chosen.kind == StoreEntry::weapon && reason.empty() && !leads_to_rounds;
    card.draw_price({&price, 1}, sells_gun ? what_drops(player) : "");
    card.draw_keys(leads_to_rounds ? "Buy rounds for it" : "Buy", reason, sells_gun ? "Comes empty" : "");
}
