/*
 * Registers the effect, probe and pickup types with their names, parents and settings. Parents
 * from this list are added before their children, and resources get their types from the table
 * instead of a line each.
 */
#include <utility>

#include "players/action_probe.h"
#include "players/drops.h"
#include "players/hud_effects.h"
#include "sprites/people.h"
#include "sprites/ui.h"

namespace {
template <std::size_t... i>
void add_resources(std::index_sequence<i...>) {
    // Each i is both a Resource and a row, so the table must keep the enum's order: i = 2 pairs
    // ItemOf for itmWood with the name objItemWood.
    const auto kinds = resource_kinds().begin();
    (add_type<ItemOf<Resource(i)>, ResourcePickup>(kinds[i].type, {.sprite = kinds[i].icon}), ...);
}
}  // namespace

void register_players_types() {
    add_type<objFadeEfHud, objFadeEf>("objFadeEfHud", {.sleeps = false});
    add_type<objFadeEfHudBar, objFadeEfHud>("objFadeEfHudBar");
    add_type<objFadeEfHudBarA, objFadeEfHud>("objFadeEfHudBarA");
    add_type<objFadeEfHudA, objFadeEfHud>("objFadeEfHudA");
    add_type<objJobLevelUp, objFadeEfHud>("objJobLevelUp");
    add_type<objFadeEfTextHud, objFadeEfHud>("objFadeEfTextHud");
    add_type<objFadeEfPlayer, objFadeEf>("objFadeEfPlayer", {.visible = true});
    add_type<objHurtEf, objFadeEf>("objHurtEf", {.sprite = spr::fx_hurt_mark});
    add_type<objPlayerAction, GameObject>("objPlayerAction", {.sprite = spr::mask_probe});

    add_type<objItemPar, objAllPar>("objItemPar");
    add_type<ResourcePickup, objItemPar>("objResourcePar");
    add_resources(std::make_index_sequence<EnumTable<Resource, int>::count>());
}
