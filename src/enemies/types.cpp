#include "enemies/cannon.h"
#include "enemies/crystal.h"
#include "enemies/electric.h"
#include "enemies/pearl.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "enemies/visitors.h"

void register_enemies_types() {
    add_type<objSyndi, objHuman>("objSyndi");
    add_type<objSyndiGroup, Instance>("objSyndiGroup");
    add_type<objSyndiTower, objBuild>("objSyndiTower", {.sprite = spr::syndi_tower_body});
    add_type<objSyndiTurrStation, objAllPar, objObstaclePar>("objSyndiTurrStation",
                                                             {.sprite = spr::syndi_turret_body});
    add_type<objSyndiTurr, objAllPar>("objSyndiTurr", {.sprite = spr::syndi_turret_body});
    add_type<objSyndiCannon, objBulletPar>("objSyndiCannon", {.sprite = spr::bullet_ball});
    add_type<objSyndiElecGen, objAllPar, objObstaclePar>("objSyndiElecGen", {.sprite = spr::syndi_gen});
    add_type<objSyndiElecSpin, objAllPar, objObstaclePar>("objSyndiElecSpin", {.sprite = spr::syndi_gen});
    add_type<objSyndiElec, objAllPar>("objSyndiElec", {.sprite = spr::elec_strand});
    add_type<objVisPar, objAllPar>("objVisPar");
    add_type<objVisPearl, objAllPar, objObstaclePar>("objVisPearl", {.sprite = spr::pearl});
    add_type<objVisCrystal, objAllPar, objObstaclePar>("objVisCrystal", {.sprite = spr::crystal});
    add_type<objSyndiWall, objAllPar, objObstaclePar>("objSyndiWall", {.sprite = spr::door_prison});
}
