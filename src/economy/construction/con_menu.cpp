/*
 * Holds the fixed table of what can be ordered and looks entries up by row and column. Each entry
 * carries all that the later steps need: the price, the kind of order, the type that is delivered,
 * the looks to choose from and the room it takes. Places without an entry share one locked entry.
 */
#include "economy/construction/con_menu.h"

#include <array>

#include "combat/supply_box.h"
#include "economy/construction/repair_station.h"
#include "economy/construction/structures.h"
#include "sprites/combat.h"
#include "sprites/economy.h"
#include "sprites/ui.h"
#include "sprites/world.h"

const ConEntry& con_entry(int row, int column) {
    using enum Resource;
    // Its order stays Order::locked and its list of styles is empty. place_construction() takes
    // the first style without asking, so this entry must not be passed to it.
    static const ConEntry locked{.icon = spr::icon_locked};
    // Static, because callers get references into it and a preview keeps a pointer to its entry
    // until it is confirmed or dropped. Fields left out take the defaults of ConEntry: a House
    // snaps to squares of 64 and shows frame 2. Airstrike names no delivery, since its order
    // creates the strike directly. A door above 0 makes the preview ask for room in front: the
    // House's 96 is checked 96 + 64 = 160 from its middle.
    static const std::array<std::vector<ConEntry>, conMenuRows> table = {{
        {{.name = "Repair",
          .purpose = "Mends what parks on it",
          .icon = spr::icon_con_repair,
          .colour = c_orange,
          .cost = {{itmCash, 5}, {itmTools, 10}},
          .order = Order::repair,
          .delivery = type_of<objRepairTop>(),
          .styles = {{spr::repair_pad, 13}}},
         {.name = "House",
          .purpose = "Heals who sleeps there, brings back who dies",
          .icon = spr::icon_con_house,
          .colour = c_orange,
          .cost = {{itmCash, 2}, {itmTools, 5}, {itmWood, 10}, {itmStone, 10}},
          .order = Order::building,
          .delivery = type_of<objConHouse>(),
          .styles = {{spr::build_house_1},
                     {spr::build_house_2},
                     {spr::build_house_3},
                     {spr::build_house_4},
                     {spr::build_house_5}},
          .door = 96},
         {.name = "Garage",
          .purpose = "Mends cars and hides you from the police",
          .icon = spr::icon_con_garage,
          .colour = c_orange,
          .cost = {{itmCash, 5}, {itmTools, 5}, {itmWood, 20}},
          .order = Order::building,
          .delivery = type_of<objConGarage>(),
          .styles = {{spr::build_garage}},
          .door = 112},
         {.name = "Wall",
          .purpose = "Keeps shots and cars out",
          .icon = spr::icon_con_wall,
          .colour = c_orange,
          .cost = {{itmTools, 10}, {itmStone, 10}},
          .order = Order::building,
          .delivery = type_of<objConRockWall>(),
          .styles = {{spr::con_rockwall_1, 0}, {spr::con_rockwall_2, 0}},
          .gridSnap = 32}},
        {{.name = "Ammo",
          .purpose = "A box that fills your weapons",
          .icon = spr::icon_con_ammo,
          .colour = c_orange,
          .cost = {{itmCash, 2}},
          .order = Order::package,
          .delivery = type_of<objAmmoBox>(),
          .styles = {{spr::box_ammo, 0}},
          .gridSnap = 32},
         {.name = "Airstrike",
          .purpose = "Bombs fall where you aim",
          .icon = spr::icon_con_airstrike,
          .colour = c_orange,
          .cost = {{itmCash, 10}},
          .order = Order::airStrike,
          .styles = {{spr::icon_con_airstrike, 0}}}},
        {{.name = "Pylon",
          .purpose = "A tower of light that beams to a porter",
          .icon = spr::icon_con_pylon,
          .colour = c_orange,
          .cost = {{itmCash, 10}, {itmTools, 10}, {itmWood, 10}, {itmStone, 10}, {itmCells, 1}},
          .order = Order::building,
          .delivery = type_of<objConPylon>(),
          .styles = {{spr::con_pylon}}},
         {.name = "Porter",
          .purpose = "Up to four pylons beam to its corners",
          .icon = spr::icon_con_porter,
          .cost = {{itmCash, 10}, {itmTools, 30}, {itmWood, 30}, {itmStone, 30}},
          .order = Order::building,
          .delivery = type_of<objConPorter>(),
          .styles = {{spr::con_porter}}}},
    }};
    // The row isn't checked, so it must lie between 0 and conMenuRows - 1.
    const std::vector<ConEntry>& entries = table[static_cast<std::size_t>(row)];
    const auto place = static_cast<std::size_t>(column);
    // Rows may be shorter than the menu is wide: row 0 has four entries, so its columns 4 and 5
    // are locked. A negative column becomes a huge unsigned number and is locked too.
    return place < entries.size() ? entries[place] : locked;
}
