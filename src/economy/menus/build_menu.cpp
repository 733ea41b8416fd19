// The build menu: a grid of what can be ordered. What was chosen is carried about as a preview until it is
// confirmed.
#include <array>

#include "economy/construction/placement.h"
#include "economy/hud_menus.h"
#include "economy/menus/menu_keys.h"
#include "players/hud.h"
#include "sounds/ui.h"

namespace {
const ConEntry& chosen_entry(const PlayerHud& panel) {
    return con_entry(panel.hudMenuSelH, panel.hudMenuSelW);
}
}  // namespace

void con_step_build(GameObject& customer) {
    const int player = customer.player;
    PlayerHud& panel = hud()[player];
    Ref<objConPar>& constructing = customer.acting().constructing;
    if (take_press(player, Control::action)) {
        const ConEntry& entry = chosen_entry(panel);
        if (objConPar* placed = get(constructing)) {
            placed->confirm();
        } else if (entry.order != Order::locked) {
            const bool rich = can_pay(player, entry.cost);
            if (rich) place_construction(customer, entry);
            play_menu_sound(rich ? snd::ui_build_buy : snd::refuse);
        }
    }
    if (objConPar* placed = get(constructing)) {
        const int way = menu_way(player, Control::itemLeft, Control::itemRight);
        placed->next_style(way);
        if (way != 0) play_menu_sound(snd::ui_move);
        return;  // the customer walks about with it
    }
    select(panel.hudMenuSelW, conMenuColumns, player, Control::left, Control::right);
    select(panel.hudMenuSelH, conMenuRows, player, Control::down, Control::up);
    stand_still(customer);
}

void con_draw_build(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    const ConEntry& chosen = chosen_entry(panel);
    const double lowest = at.y - 160 + panel.hudMenuY, top = lowest - 64 * conMenuRows;
    draw_menu_drawer({at.x, lowest}, player);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::top);
    draw_menu_text({at.x, top - 8}, chosen.name, c_white);

    double line = top + 70;
    for (const Need& need : chosen.cost) {
        const ResourceKind& kind = resource_kinds()[need.resource];
        draw_menu_price(kind.icon, {at.x - 180, line}, need.amount, has(player, need) ? c_white : c_red,
                        kind.tint, kind.upright);
        line += 32;
    }

    const bool rich = can_pay(player, chosen.cost);
    std::array<MenuCell, conMenuRows * conMenuColumns> cells;
    for (int i = 0; MenuCell & cell : cells) {
        const int row = i / conMenuColumns, column = i++ % conMenuColumns;
        const ConEntry& entry = con_entry(row, column);
        const bool locked = entry.order == Order::locked;
        cell = {entry.icon, locked ? Color{0x404040} : entry.colour, locked,
                row == panel.hudMenuSelH && column == panel.hudMenuSelW};
        if (cell.chosen) cell.outline = rich ? c_aqua : c_red;
    }
    draw_menu_grid({at.x - 128, lowest}, conMenuColumns, cells);
}
