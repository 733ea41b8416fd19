// The parts that players can fit into their ship, and what each list of the ship's menu offers. A profile
// keeps the chosen rows (players/profiles.h).
#pragma once

#include <string>
#include <vector>

#include "players/hud.h"

struct ShipTurret;

enum class PartList : unsigned char { turrets, repeaters, chassis, modules };
inline constexpr int part_lists = 4;

struct ShipPart {
    SpriteId picture;  // of a chassis also the hull itself
    std::string name;
    std::string about;  // in a few words
    int look = 0;       // of a copy that only looks different, from 1 on
    bool locked = false;
    HudIcon icon;                                           // of a weapon
    const ShipTurret* turret = nullptr;                     // what it does
    SpriteId shot;                                          // and sends out
    double armour = 0, speed = 0, battery = 0, damage = 0;  // as bars, of guns up to 5
};

// Some rows are locked, other ones for each player and each run of the program.
const std::vector<ShipPart>& ship_parts(int player, PartList list);
const ShipPart& ship_part(int player, PartList list, int row);
