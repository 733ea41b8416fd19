// Parked cars and their owners.
#pragma once

#include "world/entity.h"

struct VehicleKind;
class objHuman;
class objVehiclePar;

// The last free one within `reach` belongs to the person from now on; empty if there is none.
Ref<GameObject> claim_parked_car(objHuman& person, double reach);

// Empty, and there for good.
objVehiclePar& park_car(const VehicleKind& kind, Vec2 at, double angle, bool locked = false);
