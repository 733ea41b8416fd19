// The menu of a shop: its goods pass by, one in the middle.
#include <algorithm>

#include "economy/hud_menus.h"
#include "economy/item_pickup.h"
#include "economy/menus/menu_keys.h"
#include "economy/menus/store.h"
#include "effects/ink.h"
#include "effects/plate.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "players/hud.h"
#include "players/resources.h"
#include "sounds/ui.h"
#include "sprites/economy.h"
#include "sprites/ui.h"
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

void open_store(PlayerHud& panel, std::span<const StoreEntry> stock) {
    panel.hudWepStore = stock;
    panel.hudWepStoreSel = 0;
    panel.hudMenuG = HudMenu::weaponStore;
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

int& cash_of(int player) { return resources()[player][Resource::itmCash]; }

// Into a free hand; with both full, in place of the one that is held, which falls to the ground. No
// rounds are sold: the new one takes over the count of the one that it replaces.
void take_weapon(objHuman& person, Weapon weapon) {
    if (person.wep != Weapon::none && person.wep2 == Weapon::none) {
        person.wep2 = weapon;
    } else {
        hwep_unequip(person);
        person.wep = weapon;
    }
}

void buy(objHuman& person, const StoreEntry& entry) {
    const int price = goods(entry).price;
    if (cash_of(person.player) < price) return;
    cash_of(person.player) -= price;
    sfx_play_general(snd::ui_store_buy, 1, 0.9 + random(0.2));
    if (entry.kind == StoreEntry::weapon)
        take_weapon(person, static_cast<Weapon>(entry.id));
    else
        drop_item(person.position(), static_cast<ItemId>(entry.id));
    person.equip();
    hud().refresh();
}

// On a pale card, since guns are dark. Some things hang by their grip: their middle belongs into the middle.
void draw_card(const StoreEntry& entry, Vec2 at, double width, bool chosen) {
    constexpr double height = 60;
    shader_reset();
    draw_plate({at.x - width / 2, at.y - height / 2, at.x + width / 2, at.y + height / 2},
               (chosen ? 1 : 0.6) * hud().hudA, chosen ? make_colour_rgb(205, 215, 230) : Color{0x707070});
    const SpriteId picture = goods(entry).picture;
    const double size = std::min((width - 14) / sprite_get_width(picture),
                                 (height - 8) / std::max(sprite_get_height(picture), 22.0));
    draw_inked({.edge = 0.2, .line = chosen ? 3.0 : 2.0}, sprite_get_texture(picture, 0), size);
    const Vec2 off{sprite_get_width(picture) / 2 - sprite_get_xoffset(picture),
                   sprite_get_height(picture) / 2 - sprite_get_yoffset(picture)};
    draw_sprite_ext(picture, 0, at.x - off.x * size, at.y - off.y * size, size, size, 0, c_white, hud().hudA);
}

}  // namespace

void con_step_wep(GameObject& customer) {
    const int player = customer.player;
    PlayerHud& panel = hud()[player];
    if (panel.hudWepStore.empty()) panel.hudWepStore = usual_store;
    select(panel.hudWepStoreSel, static_cast<int>(panel.hudWepStore.size()), player, Control::left,
           Control::right);
    objHuman* person = as<objHuman>(&customer);
    if (person && take_press(player, Control::action))
        buy(*person, panel.hudWepStore[static_cast<std::size_t>(panel.hudWepStoreSel)]);
    stand_still(customer);
}

void con_draw_wep(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    if (panel.hudWepStore.empty()) return;
    const Vec2 middle{at.x, at.y - 198 + panel.hudMenuY};
    const auto chosen = static_cast<std::size_t>(panel.hudWepStoreSel);
    const Goods offer = goods(panel.hudWepStore[chosen]);
    shader_reset();
    draw_plate({middle.x - 44, middle.y - 132, middle.x + 44, middle.y - 56}, 0.88 * hud().hudA);
    draw_menu_panel(middle, player);
    if (chosen > 0) draw_card(panel.hudWepStore[chosen - 1], middle + Vec2{-104, 33}, 72, false);
    if (chosen + 1 < panel.hudWepStore.size())
        draw_card(panel.hudWepStore[chosen + 1], middle + Vec2{104, 33}, 72, false);
    draw_card(panel.hudWepStore[chosen], middle + Vec2{0, 33}, 128, true);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_menu_text(middle + Vec2{0, -16}, offer.name, c_white, 1.2);
    draw_menu_text(middle + Vec2{0, -86}, offer.price, cash_of(player) >= offer.price ? c_aqua : c_red, 1.2);
    shader_reset();
    draw_sprite_ext(spr::item_cash, 0, middle.x, middle.y - 110, 1, 1, 90, c_white, hud().hudA);
}
