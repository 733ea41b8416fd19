#include "quests/marks.h"
#include "sprites/economy.h"

void register_quests_types() {
    add_type<objItemLost, objItemPar>(
        "objItemLost", {.sprite = spr::lost_item, .collide = {on<objAllPar, &objItemLost::touch>}});
    add_type<objQuestIcon, Instance>("objQuestIcon");
}
