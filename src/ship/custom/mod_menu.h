// The ship's menu, in the hangar of the home base: four lists of parts, and a palette for their paints. What
// is chosen goes into the player's profile; the lift then takes the ship down to be fitted out anew.
#pragma once

#include <array>

#include "economy/base/side_panel.h"
#include "players/profiles.h"
#include "ship/custom/parts.h"

class objMModShip final : public objMenuPar {
public:
    void create() override;
    void step() override;
    void draw_gui() override;

protected:
    bool chooses() const override { return true; }
    void back() override;  // from the palette to the lists, and from there to the hangar

private:
    static constexpr int rows_shown = 5, colorRow = 6;

    // ---- Choices
    PartList list() const { return static_cast<PartList>(menu); }
    const std::vector<ShipPart>& parts() const { return ship_parts(player, list()); }
    int colours_of_part() const { return list() == PartList::chassis ? 2 : 1; }
    int& part_of(ShipSetup& ship) const;
    int& fitted_row() const;
    bool is_fitted(int row) const;
    int open_slots() const;  // for modules
    bool can_choose() const;
    int& colour_of(ShipSetup& ship, int number) const;
    int& fitted_colour(int number) const;
    void browse_parts();
    void browse_colours();
    void choose_part();
    void choose_module();
    void renew_ship() const;

    // ---- Looks: mod_menu_drawing.cpp. From the upper left corner of the panel, or round a middle
    void draw_tabs(Vec2 corner) const;
    void draw_show(Vec2 corner) const;
    void draw_ship(Vec2 at, double alpha) const;
    void draw_shots(const ShipPart& gun, Vec2 ship, double size, double alpha) const;
    void draw_module_slots(Vec2 middle) const;
    void draw_list(Vec2 corner) const;
    double height_of_row() const { return list() == PartList::chassis ? 166 : 95; }  // there are few hulls
    int first_shown() const;
    int first_look() const;
    void draw_family(Vec2 corner, double bottom) const;
    void draw_row(int row, Vec2 at, double alpha) const;
    void draw_state(const ShipPart& part, bool fitted, const Rect& place, double alpha) const;
    void draw_bars(const ShipPart& gun, Vec2 at, double alpha) const;
    void draw_part_name(Vec2 corner, double alpha) const;
    void draw_ratings(Vec2 corner) const;
    void draw_palette(Vec2 corner) const;

    int menu = 0, menuG = 0;  // the list that shows, and the one that is to come
    std::array<int, part_lists> sel{};
    double drawA = 1, barA = 1, colorA = 0;  // opacity of lists, tabs, and palette
    double armorC = 0, speedC = 0, batteryC = 0;

    bool colorMenu = false;       // the palette is open
    bool colorSelectSet = false;  // its player chooses which colour to change
    bool colorChanged = false;
    int colorSet = 0;  // the colour that changes
    int colorSel = 0;  // the paint under the cursor
};
