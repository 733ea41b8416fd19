// A weapon on the ground, with its rounds. It slides and spins to rest first; then players take it by walking
// over it, or, with both hands and the back full, change it for the one in their hands with the action key.
#pragma once

#include "combat/hand_weapons.h"
#include "engine/maths.h"
#include "world/countdown.h"
#include "world/entity.h"

class objHuman;
struct HumanTraits;

class objItemWep final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    void hurt(GameObject& by) override;

    void hold(Weapon weapon);
    void refill();  // all rounds that it can hold

    Weapon wep = Weapon::assault;
    int ammo = 0, backup = 0;
    bool firstTime = true;     // no player had it yet: some have learned to find a magazine more with it
    Countdown activeTmr = 20;  // steps until it lies still
    bool ofTheDead = false;    // gone once nobody sees it
    int lostBy = -1;           // the player who fell with it

private:
    void give_to(objHuman& person);
    void vanish();
};

objItemWep& place_weapon(Weapon weapon, Vec2 at);  // on the ground, full

// All that a player has carried lies where he fell, until somebody fetches it.
void leave_weapons(HumanTraits& fallen, int player, Vec2 at);
