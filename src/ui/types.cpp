#include "sprites/people.h"
#include "sprites/ui.h"
#include "ui/action_probe.h"
#include "ui/debug_keys.h"
#include "ui/hud_effects.h"
#include "ui/hud_note.h"
#include "ui/life_over.h"
#include "ui/main_menu.h"
#include "ui/pause.h"
#include "ui/results_card.h"
#include "ui/side_panel.h"

void register_ui_types() {
    add_type<objMainMenu, Instance>("objMainMenu");
    add_type<objPause, Instance>("objPause");
    add_type<objDebug, Instance>("objDebug");
    add_type<objExpdFail, Instance>("objExpdFail");
    add_type<objFadeEfHud, objFadeEf>("objFadeEfHud");
    add_type<objFadeEfHudBar, objFadeEfHud>("objFadeEfHudBar");
    add_type<objFadeEfHudBarA, objFadeEfHud>("objFadeEfHudBarA");
    add_type<objFadeEfHudA, objFadeEfHud>("objFadeEfHudA");
    add_type<objJobLevelUp, objFadeEfHud>("objJobLevelUp");
    add_type<objResultsCards, Instance>("objResultsCards");
    add_type<objFadeEfTextHud, objFadeEfHud>("objFadeEfTextHud");
    add_type<objFadeEfPlayer, objFadeEf>("objFadeEfPlayer", {.visible = true});
    add_type<objHudNote, Instance>("objHudNote");
    add_type<objLine, Instance>("objLine");
    add_type<objMenuPar, Instance>("objMenuPar");
    add_type<objMEmbark, objMenuPar>("objMEmbark");
    add_type<objHurtEf, objFadeEf>("objHurtEf", {.sprite = spr::fx_hurt_mark});
    add_type<objPlayerAction, GameObject>(
        "objPlayerAction",
        {.sprite = spr::mask_probe, .collide = {on<objInterPar, &objPlayerAction::touch_interactive>}});
}
