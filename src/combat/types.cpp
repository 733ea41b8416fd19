#include "combat/bullets.h"
#include "combat/explosion.h"
#include "combat/flash_dmg.h"
#include "combat/grenade.h"
#include "combat/item_weapon.h"
#include "combat/supply_box.h"
#include "sprites/combat.h"
#include "sprites/effects.h"
#include "sprites/people.h"
#include "sprites/vehicles.h"

void register_combat_types() {
    add_type<objBulletPar, GameObject>("objBulletPar", {.collide = {on<objAllPar, &objBulletPar::hit>,
                                                                    on<objInterPar, &objBulletPar::touch>}});
    add_type<objSolidBulletPar, objAllPar>("objSolidBulletPar");
    add_type<objBullet, objBulletPar>("objBullet", {.sprite = spr::bullet_streak});
    add_type<objSniperBullet, objBulletPar>("objSniperBullet", {.sprite = spr::bullet_streak});
    add_type<objEBullet, objBulletPar>("objEBullet", {.sprite = spr::bullet_bolt});
    add_type<objRepeaterBullet, objBulletPar>("objRepeaterBullet", {.sprite = spr::bullet_bolt});
    add_type<objAboveBullet, objBulletPar>("objAboveBullet", {.sprite = spr::bullet_above});
    add_type<objBlasterBullet, objBulletPar>("objBlasterBullet", {.sprite = spr::blaster_ring});
    // It flies beside the aim, from the shoulder: it has to be as wide as that to hit what it is aimed at.
    add_type<objRpgMissile, objBulletPar>("objRpgMissile", {.sprite = spr::rocket, .mask = spr::mask_human});
    add_type<objBulletFade, Instance>("objBulletFade", {.sprite = spr::bullet_trail, .sleeps = false});

    add_type<objExplosion, GameObject>(
        "objExplosion",
        {.sprite = spr::light_soft,
         .collide = {on<objAllPar, &objExplosion::strike_entity>, on<objInterPar, &objExplosion::touch>}});
    add_type<objDmgPar, GameObject>(
        "objDmgPar", {.collide = {on<objAllPar, &objDmgPar::hit>, on<objInterPar, &objDmgPar::touch>}});
    add_type<objFlashDmg, Instance>("objFlashDmg", {.collide = {on<objAllPar, &objFlashDmg::strike>}});
    add_type<objGrenade, GameObject>(
        "objGrenade", {.sprite = spr::grenade, .collide = {on<objAllPar, &objGrenade::bounce_off>}});
    add_type<objSonicGren, GameObject>("objSonicGren", {.sprite = spr::grenade_sonic,
                                                        .mask = spr::mask_circle,
                                                        .collide = {on<objAllPar, &objSonicGren::be_heard>}});
    add_type<objSonicSound, GameObject>(
        "objSonicSound", {.sprite = spr::mask_circle, .collide = {on<objAllPar, &objSonicSound::be_heard>}});

    add_type<objItemWep, objAllPar>("objItemWep", {.sprite = spr::wep_pickup_assault});
    add_type<objWepBox, objAllPar>("objWepBox", {.sprite = spr::box_weapon});
    add_type<objAmmoBox, objAllPar>("objAmmoBox", {.sprite = spr::box_ammo});
    add_type<objAmmoBox11, objAmmoBox>("objAmmoBox11", {.sprite = spr::box_ammo});
    add_type<objEjectWep, GameObject>("objEjectWep", {.sprite = spr::wep_pickup_assault});
}
