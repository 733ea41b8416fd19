#include "ui/hud_effects.h"
#include "ui/life_over.h"

void register_ui_types() {
    add_type<objExpdFail, Instance>("objExpdFail");
    add_type<objFadeEfHud, objFadeEf>("objFadeEfHud");
    add_type<objFadeEfHudBar, objFadeEfHud>("objFadeEfHudBar");
    add_type<objFadeEfHudBarA, objFadeEfHud>("objFadeEfHudBarA");
    add_type<objFadeEfTextHud, objFadeEf>("objFadeEfTextHud");
}
