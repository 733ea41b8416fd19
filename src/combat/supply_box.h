// Crates that lie about and help players on. Whatever runs into one or hits it pushes it along; opened ones
// stay and are empty.
#pragma once

#include <array>

#include "combat/hand_weapons.h"
#include "engine/maths.h"
#include "world/countdown.h"
#include "world/entity.h"
#include "world/players.h"

class objHuman;

class SupplyBox : public objAllPar {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void contact(GameObject& by) override;
    void animation_end() override;
    bool is_empty() const { return used; }

protected:
    void open(double speed, double heard);  // frames of the lid in a step; pixels
    bool used = false;
    bool pushesAdd = false;  // a new push adds to what is left of the last one

private:
    void push(double dir, double speed, double turn);
    Countdown activeTmr = 50;  // steps until it lies still
};

// What comes out of a crate: it pops up, falls, and then lies there to be taken.
class Ejected : public GameObject {
public:
    void create() override;
    void on_alarm(int) override;
    void step() override;

private:
    virtual SpriteId picture() const = 0;
    virtual void land() = 0;  // makes what lies there
    bool shrinks = false;
};

// Springs open for players and throws out what it holds.
class SpringBox : public SupplyBox {
public:
    void create() override;
    void step() override;
    void use(GameObject& by, objPlayerAction& probe) override;
    void spring_open(GameObject* to);  // null: to nobody

protected:
    // To the feet of who opened it, or so many degrees beside.
    template <class Thing>
    Thing& eject(double beside = 0) {
        Thing& thing = instance_create<Thing>(x, y);
        const GameObject* opener = get(io);
        const double towards = opener ? point_direction(position(), opener->position()) : image_angle + 270;
        const Vec2 way = polar(2.2, towards + beside);  // clear of the crate
        thing.hs = way.x;
        thing.vs = way.y;
        return thing;
    }

private:
    virtual void throw_out() = 0;
    Countdown castTmr;  // steps until it does
};

class objEjectWep final : public Ejected {
public:
    Weapon wep = Weapon::assault;

private:
    SpriteId picture() const override;
    void land() override;
};

class objWepBox final : public SpringBox {
public:
    Weapon wep = weapon_for_crate();

private:
    void throw_out() override { eject<objEjectWep>().wep = wep; }
};

// Fills the pockets for both weapons, once for each friend. It closes again until all have had theirs.
class objAmmoBox : public SupplyBox {
public:
    void create() override;
    void use(GameObject& by, objPlayerAction& probe) override;

protected:
    static bool is_of_use(const objHuman& person);
    bool fill_pockets(objHuman& person);  // false if they are full

private:
    std::array<bool, maxPlayers> served{};
    int refusal = 0;  // its last words
};

// Spare: the same for everybody, not only players.
class objAmmoBox11 final : public objAmmoBox {
public:
    void use(GameObject& by, objPlayerAction& probe) override;
};
