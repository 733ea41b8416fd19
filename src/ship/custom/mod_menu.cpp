#include "ship/custom/mod_menu.h"

#include <algorithm>
#include <utility>

#include "economy/base/hangar.h"
#include "economy/menus/menu_keys.h"
#include "engine/input.h"
#include "engine/view.h"
#include "players/controls.h"
#include "players/profiles.h"
#include "vehicles/paint.h"
#include "world/game_speed.h"

namespace {

void fade(double& opacity, bool visible, double rate) {
    opacity = clamp(opacity + (visible ? rate : -rate) * game_speed().gsDef, 0, 1);
}

}  // namespace

void objMModShip::create() {
    menuWidth = 432;
    menuHeight = gui_height * 0.9;
}

int& objMModShip::part_of(ShipSetup& ship) const {
    if (list() == PartList::turrets) return ship.turret;
    if (list() == PartList::repeaters) return ship.repeater;
    return ship.chassi;
}
int& objMModShip::fitted_row() const { return part_of(profile_of(player).profShip); }

bool objMModShip::is_fitted(int row) const {
    if (list() != PartList::modules) return row == fitted_row();
    return std::ranges::any_of(profile_of(player).profShip.modules,
                               [row](const auto& slot) { return slot.module == row; });
}

int& objMModShip::colour_of(ShipSetup& ship, int number) const {
    if (list() == PartList::turrets) return ship.turretCol;
    if (list() == PartList::repeaters) return ship.repeaterCol;
    return ship.chassiCol[static_cast<std::size_t>(number)];
}
int& objMModShip::fitted_colour(int number) const { return colour_of(profile_of(player).profShip, number); }

bool objMModShip::can_choose() const {
    return colorMenu ? !colorSelectSet
                     : !parts()[static_cast<std::size_t>(sel[static_cast<std::size_t>(menu)])].locked;
}

void objMModShip::step() {
    objMenuPar::step();
    if (dest || !instance_alive(*this)) return;
    if (colorMenu)
        browse_colours();
    else
        browse_parts();
    fade(barA, !colorMenu, 0.1);
    fade(colorA, colorMenu, 0.1);
    fade(drawA, !colorMenu && menu == menuG, 0.1);
    if (menu != menuG && le(drawA, 0)) menu = menuG;
}

void objMModShip::back() {
    if (!colorMenu) return close();
    if (colorChanged) renew_ship();
    colorMenu = colorSelectSet = colorChanged = false;
    colorSet = 0;
}

// The next rows lie above.
void objMModShip::browse_parts() {
    const int rows = static_cast<int>(parts().size());
    int& row = sel[static_cast<std::size_t>(menu)];
    row = (row + menu_way(player, Control::down, Control::up) + rows) % rows;
    menuG = (menuG + menu_way(player, Control::left, Control::right) + part_lists) % part_lists;
    if (menu != menuG) return;
    if (take_press(player, Control::boost) && list() != PartList::modules) colorMenu = true;
    if (take_press(player, Control::action)) choose_part();

    if (list() != PartList::chassis) return;
    const ShipPart& hull = parts()[static_cast<std::size_t>(row)];
    const double share = eased(0.2, game_speed().gsDef);
    armorC += (hull.armour - armorC) * share;
    speedC += (hull.speed - speedC) * share;
    batteryC += (hull.battery - batteryC) * share;
}

void objMModShip::choose_part() {
    if (list() == PartList::modules) return choose_module();
    const int row = sel[static_cast<std::size_t>(menu)];
    if (parts()[static_cast<std::size_t>(row)].locked) return;
    fitted_row() = row;
    renew_ship();
}

// Out of its slot, or into a free one. With none free, the first one changes.
void objMModShip::choose_module() {
    auto& slots = profile_of(player).profShip.modules;
    const int row = sel[static_cast<std::size_t>(menu)];
    const auto end = slots.begin() + open_slots();
    const auto holds = [](int module) {
        return [module](const auto& slot) { return slot.module == module; };
    };
    if (const auto fitted = std::find_if(slots.begin(), end, holds(row)); fitted != end) {
        fitted->module = -1;
        return;
    }
    if (parts()[static_cast<std::size_t>(row)].locked) return;
    const auto free = std::find_if(slots.begin(), end, holds(-1));
    (free != end ? *free : slots.front()).module = row;
}

int objMModShip::open_slots() const {
    int open = 0;
    for (const auto& slot : profile_of(player).profShip.modules) open += slot.open;
    return open;
}

void objMModShip::browse_colours() {
    const int right = menu_way(player, Control::left, Control::right);
    const int down = menu_way(player, Control::up, Control::down);
    if (colorSelectSet) {
        colorSet = std::clamp(colorSet + right, 0, colours_of_part() - 1);
        if (down > 0) colorSelectSet = false;
        return;
    }
    const int column = colorSel % colorRow + right, goal = colorSel + down * colorRow;
    if (column >= 0 && column < colorRow) colorSel += right;
    if (goal < 0)
        colorSelectSet = colours_of_part() > 1;
    else if (goal < custom_colours)
        colorSel += down * colorRow;
    if (!take_press(player, Control::action)) return;
    fitted_colour(colorSet) = colorSel;
    colorChanged = true;
}

void objMModShip::renew_ship() const {
    for (objBaseHatchPlat& lift : instances<objBaseHatchPlat>())
        if (lift.player == player) lift.renew_ship();
}

// The chosen row stays in the middle of those that show, but for the ends of the list.
int objMModShip::first_shown() const {
    const int most = std::max(0, static_cast<int>(parts().size()) - rows_shown);
    return std::clamp(sel[static_cast<std::size_t>(menu)] - rows_shown / 2, 0, most);
}

int objMModShip::first_look() const {
    return static_cast<int>(std::ranges::find_if(parts(), &ShipPart::look) - parts().begin());
}
