/*
 * Tells the engine which enemy types there are. register_enemies_types() runs the two halves,
 * first the syndicate and then the visitors. Every add_type() call ties a class to the parents it
 * counts as, to the name it goes by, and where needed to a sprite, a collision mask and handlers
 * for collisions. The parents given here decide which loops over a type find an object, and they
 * can differ from the C++ bases.
 */
#include "enemies/cannon.h"
#include "enemies/charge.h"
#include "enemies/crystal.h"
#include "enemies/egg.h"
#include "enemies/electric.h"
#include "enemies/line.h"
#include "enemies/pearl.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/slime_bomb.h"
#include "enemies/spare/basic.h"
#include "enemies/swimming_egg.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/triangle.h"
#include "enemies/turret.h"
#include "enemies/visitors.h"
#include "enemies/worm.h"
#include "sprites/combat.h"
#include "sprites/enemies.h"
#include "sprites/people.h"

static void register_syndicate() {
    add_type<objSyndi, objHuman>("objSyndi");
    add_type<objSyndiGroup, Instance>("objSyndiGroup");
    add_type<objSyndiTower, objBuild>("objSyndiTower", {.sprite = spr::syndi_tower_body});
    // Both turrets are SyndiTurret in C++, yet are registered straight under objAllPar. The
    // standing one also counts as an objObstaclePar, the driving one does not.
    add_type<objSyndiTurrStation, objAllPar, objObstaclePar>("objSyndiTurrStation",
                                                             {.sprite = spr::syndi_turret_body});
    add_type<objSyndiTurr, objAllPar>("objSyndiTurr", {.sprite = spr::syndi_turret_body});
    add_type<objSyndiCannon, objBulletPar>("objSyndiCannon", {.sprite = spr::bullet_ball});
    add_type<objSyndiElecGen, objAllPar, objObstaclePar>("objSyndiElecGen", {.sprite = spr::syndi_gen});
    add_type<objSyndiElecSpin, objAllPar, objObstaclePar>("objSyndiElecSpin", {.sprite = spr::syndi_gen});
    add_type<objSyndiElec, objAllPar>("objSyndiElec", {.sprite = spr::elec_strand});
    add_type<objSyndiWall, objAllPar, objObstaclePar>("objSyndiWall", {.sprite = spr::door_prison});
}

static void register_visitors() {
    // Stands before the kinds that name it as their parent. touch is virtual, so the pointer to it
    // still reaches the override of a kind that has one.
    add_type<objVisPar, objAllPar>("objVisPar", {.collide = {on<objAllPar, &objVisPar::touch>}});
    add_type<objVisSlime, objVisPar>("objVisSlime", {.sprite = spr::visitor_blob});
    add_type<objVisCharge, objVisPar>("objVisCharge", {.sprite = spr::visitor_blob});
    add_type<objVisLine, objVisPar>("objVisLine", {.sprite = spr::visitor_blob});
    add_type<objVisTri, objVisPar>("objVisTri", {.sprite = spr::visitor_tri});
    // It collides with the mask of a human, not with the outline of its torso sprite.
    add_type<objVisRunner, objVisPar>("objVisRunner", {.sprite = spr::runner_torso, .mask = spr::mask_human});
    add_type<objVisBasic, objVisPar>("objVisBasic", {.sprite = spr::visitor_blob});
    add_type<objVisSmall, objVisPar>("objVisSmall", {.sprite = spr::visitor_blob});
    // A bullet and no objVisPar: loops over visitors pass it by, and it brings its own handler for
    // a hit.
    add_type<objVisTriBullet, objSolidBulletPar>(
        "objVisTriBullet", {.sprite = spr::visitor_bolt, .collide = {on<objAllPar, &objVisTriBullet::hit>}});
    add_type<objVisLineVine, objAllPar>("objVisLineVine", {.sprite = spr::visitor_vine});

    add_type<objVisPearl, objAllPar, objObstaclePar>("objVisPearl", {.sprite = spr::pearl});
    add_type<objVisPearlDestEf, GameObject>("objVisPearlDestEf", {.sprite = spr::pearl_shatter});
    add_type<objVisPearlVine, objAllPar>("objVisPearlVine", {.sprite = spr::visitor_vine});
    add_type<objVisPearlShield, objAllPar>("objVisPearlShield", {.sprite = spr::pearl_shield});
    add_type<objEgg, objAllPar>("objEgg", {.sprite = spr::egg_body});
    add_type<objEggSwim, Instance>("objEggSwim", {.sprite = spr::egg_body});
    add_type<objVisCrystal, objAllPar, objObstaclePar>("objVisCrystal", {.sprite = spr::crystal});

    // The worm and its blades stand under objAllPar, so what walks over objVisPar, such as
    // takes_turn(), does not meet them.
    add_type<objGigaWorm, objAllPar>("objGigaWorm", {.sprite = spr::worm_segment, .mask = spr::mask_worm});
    add_type<objGigaWormAtk, objAllPar>(
        "objGigaWormAtk", {.sprite = spr::worm_attack, .collide = {on<objAllPar, &objGigaWormAtk::touch>}});
    add_type<objVisSlimeBomb, objAllPar>("objVisSlimeBomb", {.sprite = spr::visitor_blob});
    add_type<objVisSlimeBombFloor, objAllPar>("objVisSlimeBombFloor", {.sprite = spr::slime_puddle});
}

void register_enemies_types() {
    register_syndicate();
    register_visitors();
}
