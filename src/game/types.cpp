// Every object type of the game, made known to the engine: parents and families before children.
#include "game/types.h"

#include "game/controller.h"
#include "game/path_marks.h"
#include "game/splash.h"

void register_world_types();
void register_effects_types();
void register_players_types();
void register_combat_types();
void register_environment_types();
void register_people_types();
void register_vehicles_types();
void register_economy_types();
void register_quests_types();
void register_ship_types();
void register_enemies_types();
void register_ui_types();

void register_types() {
    register_world_types();
    register_effects_types();
    register_players_types();
    register_combat_types();
    register_environment_types();
    register_people_types();
    register_vehicles_types();
    register_economy_types();
    register_quests_types();
    register_ship_types();
    register_enemies_types();
    register_ui_types();
    add_type<objInit, Instance>("objInit");
    add_type<objMadeBy, Instance>("objMadeBy");
    add_type<objMain, Instance>("objMain");
    add_type<objTestObj, Instance>("objTestObj", {.visible = true});
}
