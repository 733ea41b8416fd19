#include "ui/debug_keys.h"
#include "ui/life_over.h"
#include "ui/main_menu.h"
#include "ui/pause.h"
#include "ui/spare/results_card.h"

void register_ui_types() {
    add_type<objMenu, Instance>("objMenu", {.sleeps = false});
    add_type<objMainMenu, objMenu>("objMainMenu");
    add_type<objPause, objMenu>("objPause");
    add_type<objDebug, Instance>("objDebug", {.sleeps = false});
    add_type<objExpdFail, objMenu>("objExpdFail");
    add_type<objResultsCards, Instance>("objResultsCards");
}
