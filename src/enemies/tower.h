// Gun tower of the syndicate. Under fire it loses one storey after the other, and shoots on from its stump.
#pragma once

#include "environment/building.h"
#include "world/countdown.h"

class objSyndiTower final : public objBuild, public Acting {
public:
    Acting& acting() override { return *this; }
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void destroy() override;

private:
    bool is_turn_of_another(const GameObject& enemy) const;
    void aim_at(const GameObject& enemy);
    void fire_at(GameObject& enemy);
    Vec2 gun_place() const;  // it leans as it is drawn

    int start = 10;       // steps before it wakes up
    Countdown targetTmr;  // until it looks for enemies again
    Countdown shootCool;  // until it fires again
    int shots = 0;
};
