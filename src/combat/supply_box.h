// Crates that lie about and help players on. Whatever runs into one or hits it pushes it along; opened ones
// stay and are empty.
#pragma once

#include "combat/hand_weapons.h"
#include "engine/maths.h"
#include "world/entity.h"

class objHuman;

class SupplyBox : public objAllPar {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void contact(GameObject& by) override;
    void animation_end() override;

protected:
    void open(double speed, double heard);  // frames of the lid in a step; pixels
    bool used = false;

private:
    void push(double dir, double speed, double turn);
    double activeTmr = 50;  // steps until it lies still
};

// Springs open and throws out a weapon.
class objWepBox final : public SupplyBox {
public:
    void create() override;
    void step() override;
    void use(GameObject& by, objPlayerAction& probe) override;

    Weapon wep = choose(Weapon::silencedPistol, Weapon::ak47, Weapon::assault, Weapon::revolver,
                        Weapon::sawedOff, Weapon::tacShotgun);

private:
    double castTmr = -1;
};

// Fills the pockets for both weapons.
class objAmmoBox : public SupplyBox {
public:
    void create() override;
    void use(GameObject& by, objPlayerAction& probe) override;

protected:
    bool fill_pockets(objHuman& person);  // false if they are full
};

// The same for everybody, not only players.
class objAmmoBox11 final : public objAmmoBox {
public:
    void use(GameObject& by, objPlayerAction& probe) override;
};

// What comes out of a crate: it pops up, falls, and then lies there to be taken.
class objEjectWep final : public GameObject {
public:
    void create() override;
    void on_alarm(int) override;
    void step() override;

    Weapon wep = Weapon::assault;

private:
    bool shrinks = false;
};
