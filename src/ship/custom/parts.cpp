/*
 * Keeps the tables of parts, one set for each player, and hands out references into them. They are
 * built at the first call: a few rows are written out by hand, then fill_up() adds numbered copies
 * to all lists but the hulls and draws lots for which are locked. Nothing changes them afterwards,
 * so rows and references stay good while the program runs.
 */
#include "ship/custom/parts.h"

#include <array>
#include <cmath>

#include "players/ship_choices.h"
#include "ship/turrets.h"
#include "sprites/combat.h"
#include "sprites/ship.h"

namespace {

using Tables = std::array<std::vector<ShipPart>, part_lists>;

// Until there are more kinds, each list is filled up with copies, which only look different. A third of them
// is locked, by chance that no world depends on.
void fill_up(std::vector<ShipPart>& list, std::size_t count, ShipPart copy, const std::string& name) {
    copy.name = name;
    while (list.size() < count) {
        // Counts on from the look of the copied row, which is 0 here: two turrets filled up to
        // five get looks 1, 2 and 3. A list that is long enough stays as it is.
        ++copy.look;
        copy.locked = look_random().whole(2) == 0;
        list.push_back(copy);
    }
}

Tables make_tables() {
    Tables tables;
    // These names follow the order of PartList, whose values are the indices in ship_parts().
    auto& [turrets, repeaters, chassis, modules] = tables;
    const auto turret = [](const char* name, const char* about, double frame, const ShipTurret& kind,
                           SpriteId shot) {
        // Keeps the address of kind, which must outlive the tables. A cool of 50 gives a speed of
        // 5, a damage of 14 gives 2.
        return ShipPart{.picture = spr::ship_turret,
                        .name = name,
                        .about = about,
                        .icon = {.sprite = spr::ship_turret_icon, .frame = frame},
                        .turret = &kind,
                        .shot = shot,
                        .speed = 250 / kind.cool,
                        .damage = std::ceil(kind.damage / 7)};
    };
    turrets = {turret("Charge Cannon", "Hold to charge it, let go to fire", 0, tur_cannon, spr::bullet_ball),
               turret("Force Shield", "Hold to throw shots back, let go to send it out", 1, tur_shield,
                      spr::force_shield)};
    // Before fill_up(), after which back() would be a copy.
    turrets.back().armour = 5;
    fill_up(turrets, custom_turrets, turrets.front(), "Boomerang");
    repeaters = {{.picture = spr::ship_repeater,
                  .name = "Repeater",
                  .about = "Hold to fire on and on",
                  .icon = {.sprite = spr::ship_repeater_icon},
                  .shot = spr::bullet_bolt,
                  .speed = 5,
                  .damage = 1}};
    fill_up(repeaters, custom_repeaters, repeaters.front(), "Sniper");
    for (const SpriteId hull :
         std::to_array<SpriteId, custom_chassis>({spr::ship_hull_a, spr::ship_hull_b, spr::ship_hull_c}))
        chassis.push_back({.picture = hull, .about = "All hulls fly alike: take the one you like"});
    modules = {{.picture = spr::ship_module, .name = "Shield", .about = "Only for show: take up to three"}};
    fill_up(modules, custom_modules, modules.front(), "Barrier");
    return tables;
}

}  // namespace

const std::vector<ShipPart>& ship_parts(int player, PartList list) {
    // One call for each player, so locks differ between them. The index is not checked: player
    // must not be negative.
    static const std::array<Tables, maxPlayers> tables{make_tables(), make_tables(), make_tables(),
                                                       make_tables()};
    return tables[static_cast<std::size_t>(player)][static_cast<std::size_t>(list)];
}

const ShipPart& ship_part(int player, PartList list, int row) {
    return ship_parts(player, list)[static_cast<std::size_t>(row)];
}
