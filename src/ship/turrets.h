// The turrets of the ship, and what they send out. A turret charges through three levels while its trigger is
// held, and does what it can when it is let go.
#pragma once

#include "combat/bullets.h"
#include "ship/ship.h"

struct ShipTurret {
    SoundId chargeSound;                    // higher at each level
    void (*hold)(objShip& ship) = nullptr;  // in each step
    void (*let_go)(objShip& ship) = nullptr;
    double cool = 0;    // steps that it rests afterwards
    double damage = 0;  // fully charged
};
extern const ShipTurret tur_cannon, tur_shield;

// A ball of energy. It shrinks as it flies, and bursts at half of its strength or at the first thing that
// stops shots.
class objECannon final : public objBulletPar {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other) override;
    void impact() override;

    double fatMulti = 1;  // how strongly it was charged

protected:
    void set_up() override;

private:
    void burst();
};

// A wall of energy before the muzzle. It throws shots back to whoever fired them, until it breaks: then it
// shoots ahead.
class objTurrShield final : public GameObject {
public:
    void create() override;
    void step() override;
    void destroy() override;
    void catch_bullet(objBulletPar& shot);
    void catch_solid(objSolidBulletPar& shot);

    Ref<objShip> owner;

private:
    void throw_back(GameObject& shot);
    void burst();

    Countdown start = 150;  // steps that it lasts; a hit gives it some more
    bool dest = false;      // it fades
};

// Such a wall in flight: it goes through everything, and hurts and shoves all but bushes and walls.
class objTurrShieldBullet final : public GameObject {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other);
    void impact() override;

    Countdown start = 1;  // steps before it fades

private:
    Countdown atkTmr;
};
