// The build menu: a grid of what can be ordered. What was chosen is carried about as a preview until it is
// confirmed.
#include <algorithm>
#include <vector>

#include "economy/construction/placement.h"
#include "economy/hud_menus.h"
#include "economy/menus/card.h"
#include "economy/menus/menu_keys.h"
#include "players/hud.h"
#include "sounds/ui.h"

namespace {
// hudMenuSelH is the row and hudMenuSelW the column in it.
const ConEntry& chosen_entry(const PlayerHud& panel) {
    return con_entry(panel.hudMenuSelH, panel.hudMenuSelW);
}

// What is locked stands behind them, and is passed over.
int open_entries(int row) {
    // Only a locked entry ends this count, so con_entry has to give one at the end of a row too.
    int open = 0;
    while (con_entry(row, open).order != Order::locked) ++open;
    return open;
}
}  // namespace

// Works in two phases. With nothing in hand, the keys move through the grid and action places a
// preview of the chosen entry if the player can pay. With a preview in hand, action confirms it
// and the item keys change its style.
void con_step_build(GameObject& customer) {
    const int player = customer.player;
    PlayerHud& panel = hud()[player];
    Ref<objConPar>& constructing = customer.acting().constructing;
    if (take_press(player, Control::action)) {
        const ConEntry& entry = chosen_entry(panel);
        if (objConPar* placed = get(constructing)) {
            placed->confirm();
        } else {
            const bool rich = can_pay(player, entry.cost);
            if (rich) place_construction(customer, entry);
            play_menu_sound(rich ? snd::ui_build_buy : snd::refuse);
        }
    }
    // Looked up afresh, since the press above may have placed or confirmed something.
    if (objConPar* placed = get(constructing)) {
        const int way = menu_way(player, Control::itemLeft, Control::itemRight);
        placed->next_style(way);
        if (way != 0) play_menu_sound(snd::ui_move);
        return;  // the customer walks about with it
    }
    select(panel.hudMenuSelW, open_entries(panel.hudMenuSelH), player, Control::left, Control::right);
    // Down comes first, where left stands for the columns, because the card draws row 0 lowest.
    select(panel.hudMenuSelH, conMenuRows, player, Control::down, Control::up);
    // Rows differ in how many entries are open: coming from column 4 into a row with three, the
    // choice lands on column 2.
    panel.hudMenuSelW = std::min(panel.hudMenuSelW, open_entries(panel.hudMenuSelH) - 1);
    stand_still(customer);
}

namespace {
// Null when the player has no body at the moment, or a body that carries nothing.
const objConPar* carried_by(int player) {
    GameObject* body = get(players()[player].obj);
    return body ? get(body->acting().constructing) : nullptr;
}
}  // namespace

// MenuCard asks this to decide whether it lies on the panel or above it.
bool menu_covers_panel(int player) { return hud()[player].hudMenu != HudMenu::none && !carried_by(player); }

// While the choice is carried about, only its price, its keys and a word about the place stay over the panel.
void con_draw_build(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    const ConEntry& chosen = chosen_entry(panel);
    const auto ware = [player](const ConEntry& entry) {
        const bool rich = can_pay(player, entry.cost);
        return Ware{.picture = entry.icon,
                    .tint = entry.colour,
                    .locked = entry.order == Order::locked,
                    .too_dear = !rich,
                    .rim = rich ? c_aqua : c_red};
    };
    // Both cards below need these: the costs are drawn from them, and the reason why the deed
    // can't be done comes from them.
    std::vector<Price> prices;
    for (const Need& need : chosen.cost) prices.push_back(price_in(need.resource, need.amount, player));

    if (const objConPar* placed = carried_by(player)) {
        MenuCard card(at, player, {MenuCard::name, MenuCard::facts, MenuCard::cost});
        card.draw_name(chosen.name);
        card.draw_facts(placed->advice);
        card.draw_cost(prices);
        const std::string others = has_mouse(player) ? control_name(player, Control::itemLeft) + " | " +
                                                           key_words(player, Control::itemRight, "Style")
                                                     : "D-PAD - Style";
        // A lack of resources is told before a bad place. "Not here" appears when the player can
        // pay and the preview is tinted red; with neither trouble the reason is empty and the key
        // says "Place".
        return card.draw_keys("Place",
                              can_pay(player, chosen.cost) && placed->image_blend == c_red
                                  ? "Not here"
                                  : tell_what_is_short(prices),
                              chosen.styles.size() > 1 ? others : "");
    }
    // Row by row, so that the index fits the one given to draw_grid: with six columns, row 2 and
    // column 3 make 15.
    std::vector<Ware> wares;
    for (int i = 0; i < conMenuRows * conMenuColumns; ++i)
        wares.push_back(ware(con_entry(i / conMenuColumns, i % conMenuColumns)));
    MenuCard card(at, player, {MenuCard::head, MenuCard::grid(conMenuRows), MenuCard::price});
    // The head shows the first style, so an entry that can be chosen needs at least one.
    card.draw_head({.picture = chosen.styles.front().sprite, .frame = chosen.styles.front().frame},
                   chosen.name, chosen.purpose);
    card.draw_grid(conMenuColumns, wares, panel.hudMenuSelH * conMenuColumns + panel.hudMenuSelW);
    card.draw_price(prices);
    card.draw_keys("Build", tell_what_is_short(prices));
}
