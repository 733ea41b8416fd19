#include "people/corpse.h"
#include "people/danger.h"
#include "people/doorway.h"
#include "people/entrance.h"
#include "people/human_eject.h"
#include "people/markers.h"
#include "people/persons.h"
#include "sprites/world.h"

void register_people_types() {
    add_type<objHuman, objAllPar, objVisPreyPar>(
        "objHuman",
        {.collide = {on<objAllPar, &objHuman::touch>, on<objInterPar, &objHuman::touch_interactive>}});
    add_type<objHumanPlayer, objHuman>("objHumanPlayer");
    add_type<objCivilian, objHuman>("objCivilian");
    add_type<objGov, objHuman>("objGov");
    add_type<objCriminal, objHuman>("objCriminal");
    add_type<objEscortHunters, objHuman>("objEscortHunters");
    add_type<objHumanEnter, objHuman>("objHumanEnter");
    add_type<objHumanEject, objAllPar>("objHumanEject");
    add_type<objPrisonC, Instance>("objPrisonC");
    add_type<objHCorpse, Instance>("objHCorpse");
    add_type<objCrippled, Instance>("objCrippled");
    add_type<objHumQuestion, Instance>("objHumQuestion");
    add_type<objDangerPar, Instance>("objDangerPar", {.sleeps = false});
    add_type<objEntrance, Instance>("objEntrance", {.sprite = spr::entrance_door});
}
