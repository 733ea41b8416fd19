#include "ship/custom/mod_menu.h"
#include "ship/portal.h"
#include "ship/turrets.h"
#include "ship/wreck.h"
#include "sprites/combat.h"
#include "sprites/ship.h"
#include "sprites/world.h"

void register_ship_types() {
    add_type<objShip, objAllPar, objInterPar, objVisPreyPar>(
        "objShip", {.sprite = spr::ship_hull_a, .collide = {on<objAllPar, &objShip::touch>}});
    add_type<objShipWreck, objWreckPar>(
        "objShipWreck", {.sprite = spr::ship_hull_a, .collide = {on<objAllPar, &objShipWreck::touch>}});
    add_type<objECannon, objBulletPar>("objECannon", {.sprite = spr::bullet_ball});
    add_type<objTurrShield, GameObject>("objTurrShield",
                                        {.sprite = spr::force_shield,
                                         .collide = {on<objBulletPar, &objTurrShield::catch_bullet>,
                                                     on<objSolidBulletPar, &objTurrShield::catch_solid>}});
    add_type<objTurrShieldBullet, GameObject>(
        "objTurrShieldBullet",
        {.sprite = spr::force_shield, .collide = {on<objAllPar, &objTurrShieldBullet::hit>}});
    add_type<objMModShip, objMenuPar>("objMModShip");
    add_type<objPortalTo, GameObject, objInterPar>("objPortalTo", {.sprite = spr::portal_swirl});
    add_type<objTransport, objAllPar, objObstaclePar>("objTransport", {.sprite = spr::build_portal_pillar});
}
