// A blast: for two steps it pushes and hurts all that lies in its reach, however far from the middle; only
// players on foot get off lightly at its edge. It has no looks of its own: see effects/blast_look.h.
#pragma once

#include "world/entity.h"

class objExplosion final : public GameObject {
public:
    void create() override;
    void on_alarm(int) override;  // the shock wave shows
    void step() override;
    void strike_entity(objAllPar& other);
    void touch(GameObject& other);

    int tmr = 1;  // steps that it lasts, at any game speed
    bool sparesThrower = false;

private:
    bool gets_off_lightly(const GameObject& other, double distance) const;
};

// At the place of what blows up, whose dmg, team, shooter and player it takes over. It reaches 128 px at
// size 1.
objExplosion& explode(const GameObject& source, double size);
