#include "players/action_probe.h"
#include "players/drops.h"
#include "players/hud_effects.h"
#include "sprites/economy.h"
#include "sprites/people.h"
#include "sprites/ui.h"

void register_players_types() {
    add_type<objFadeEfHud, objFadeEf>("objFadeEfHud");
    add_type<objFadeEfHudBar, objFadeEfHud>("objFadeEfHudBar");
    add_type<objFadeEfHudBarA, objFadeEfHud>("objFadeEfHudBarA");
    add_type<objFadeEfHudA, objFadeEfHud>("objFadeEfHudA");
    add_type<objJobLevelUp, objFadeEfHud>("objJobLevelUp");
    add_type<objFadeEfTextHud, objFadeEfHud>("objFadeEfTextHud");
    add_type<objFadeEfPlayer, objFadeEf>("objFadeEfPlayer", {.visible = true});
    add_type<objHurtEf, objFadeEf>("objHurtEf", {.sprite = spr::fx_hurt_mark});
    add_type<objPlayerAction, GameObject>(
        "objPlayerAction",
        {.sprite = spr::mask_probe, .collide = {on<objInterPar, &objPlayerAction::touch_interactive>}});

    add_type<objItemPar, objAllPar>("objItemPar");
    add_type<objItemCash, objItemPar>("objItemCash", {.sprite = spr::item_cash});
    add_type<objItemWood, objItemPar>("objItemWood", {.sprite = spr::item_wood});
    add_type<objItemStone, objItemPar>("objItemStone", {.sprite = spr::item_stone});
    add_type<objItemTools, objItemPar>("objItemTools", {.sprite = spr::item_tools});
    add_type<objItemCell, objItemPar>("objItemCell", {.sprite = spr::item_cell});
}
