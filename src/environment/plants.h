// Bushes: who walks or drives through one is slowed down, throws up leaves and is hidden inside.
#pragma once

#include "environment/wobble.h"
#include "world/entity.h"

class Bush : public objAllPar {
public:
    void create() override;
    void contact(GameObject& by) override;  // someone is inside
    void hurt(GameObject& by) override;     // shots fly on

    Wobble wobble;
    double lowInd = 0, lowAng = random(360);  // its lower half: frame and angle
    double shake = 0;                         // how far it leans, in degrees

private:
    int hits = 0;
};

class objBush final : public Bush {};
class objBushFruit final : public Bush {};

void leave_bush(GameObject& bush, GameObject& person);  // leaves fly behind it
