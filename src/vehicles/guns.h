// The guns of armed vehicles. They fire when they have cooled down: shootCool of the vehicle.
#pragma once

#include "combat/bullets.h"

class objVehiclePar;

void milicar_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir);
void tank_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir);

// A shell of the tank. It shrinks as it flies, and blows up at the first thing that it meets or after 690 px.
class objTankCannon final : public objBulletPar {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other) override;
    void impact() override;

protected:
    void set_up() override;

private:
    void burst();
};
