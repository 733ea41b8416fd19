// The guns of armed vehicles. They fire when they have cooled down: shootCool of the vehicle.
#pragma once

#include "engine/maths.h"

class objVehiclePar;

void milicar_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir);
void tank_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir);
