#include "ui/debug_keys.h"
#include "ui/life_over.h"
#include "ui/main_menu.h"
#include "ui/pause.h"
#include "ui/results_card.h"

void register_ui_types() {
    add_type<objMainMenu, Instance>("objMainMenu");
    add_type<objPause, Instance>("objPause");
    add_type<objDebug, Instance>("objDebug");
    add_type<objExpdFail, Instance>("objExpdFail");
    add_type<objResultsCards, Instance>("objResultsCards");
}
