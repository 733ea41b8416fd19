#include "ui/menu.h"

#include <algorithm>

#include "effects/lettering.h"
#include "effects/plate.h"
#include "world/players.h"

MenuColumn::MenuColumn(Vec2 middle, std::size_t rows, double size, double apart) : size(size), x(middle.x) {
    draw_set_font(fnt::font_menu);
    row = string_height("A") * std::max(size, apart) * 1.1;
    const double half = row * static_cast<double>(rows - 1) * 0.5;
    first = middle.y - half, last = middle.y + half;
}

Rect MenuColumn::page(double widest) const {
    const double half = std::max(320.0, widest) / 2 + 48, end = row * 0.5 + 28;
    return {x - half, first - end, x + half, last + end};
}

void draw_chosen_plate(const Rect& page, const MenuColumn& column, int chosen, double alpha, int leads) {
    const double y = column.y(chosen);
    const Rect place{page.left + 14, y - column.row * 0.5, page.right - 14, y + column.row * 0.5};
    draw_plate(place, alpha, plate_chosen);
    const bool whose = leads >= 0 && players().count > 1;
    draw_rim(place.grown(2), alpha, whose ? player_colour(leads) : c_aqua);
    if (whose)
        write({page.right - 20, page.top + 20}, player_name(leads),
              {.colour = player_colour(leads), .side = HAlign::right, .alpha = alpha});
}

void objMenu::move() {
    const int count = static_cast<int>(rows().size()), before = sel;
    sel = (std::min(sel, count - 1) + input.down - input.up + count) % count;
    asked &= sel == before;
}

void objMenu::choose(int row) {
    const MenuRow chosen = rows()[static_cast<std::size_t>(row)];
    const bool waits = chosen.ends && !asked;
    asked = waits;
    if (!waits && chosen.act) chosen.act();
}

Rect objMenu::draw_rows(Vec2 middle, double alpha, Color plain) {
    const std::vector<MenuRow> all = rows();
    const MenuColumn column(middle, all.size(), 0.8);
    double widest = 0;
    for (const MenuRow& row : all) widest = std::max(widest, string_width(row.words) * column.size);
    const Rect page = column.page(widest);
    draw_plate(page, 0.85 * alpha);
    draw_chosen_plate(page, column, sel, alpha, input.leads);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    for (int i = 0; i < static_cast<int>(all.size()); ++i)
        draw_choice(all[static_cast<std::size_t>(i)].words, column.x, column.y(i), column.size,
                    i == sel ? c_yellow : plain, i == sel, alpha);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    if (asked)
        write_on_plate({page.right + 12, column.y(sel)},
                       std::string("Press again: ") + all[static_cast<std::size_t>(sel)].ends,
                       {.colour = c_yellow, .size = 1.1, .alpha = alpha});
    return page;
}
