// Barrels, tanks and petrol pumps. A hard blow or two set them on fire; a moment later they blow up,
// and set off those beside them.
#pragma once

#include "sounds/combat.h"
#include "world/entity.h"

class objExplodeDecor final : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    int explos = 1;          // blasts: the first where it stands, the others around it
    double explosDsAdd = 0;  // so much farther out is each of those
    double decalInd = 0;     // its frame that stays on the ground
    SoundId hitSnd, exploSound = snd::explosion_fuel;

private:
    void burn();
};
