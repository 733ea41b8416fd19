// Rounds that players get back: soft bodies keep those that hit them, until they tear or burst.
#pragma once

#include "combat/hand_weapons.h"
#include "players/pickup.h"

// They fit only the weapon that fired them.
class objLooseRounds final : public objItemPar {
public:
    void create() override;
    void contact(GameObject& by) override;

    Weapon wep = Weapon::none;
    int count = 0;
};

class StuckRounds {
public:
    // One more, if a player's hand weapon fired it. A full magazine falls out at once, at this place.
    void take(const GameObject& shot, Vec2 falls_to);
    void fall_out(Vec2 at);

private:
    Weapon wep = Weapon::none;
    int count = 0;
};
