// Machines of the syndicate, guns and generators: whoever hurts them is its enemy, and before they blow up
// they burn.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"
#include "world/sfx.h"

class SyndiMachine : public objAllPar, public Acting {
public:
    Acting& acting() override { return *this; }
    void create() override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;  // the end of it, if it has no health left

protected:
    void burn();  // in each step
    bool burns() const { return le(hp, burnHp); }
    virtual void blow_up() = 0;
    void blow_up(double damage, double size, int blasts);  // one in the middle, the others around it

    double burnHp = 0;
    int damagedInd = 1;  // its look with less than half of its health

private:
    Ref<GameObject> igniter;  // to be blamed for the fire
    Loop fire;
    Countdown smokes;          // with less than half of its health
    bool exploDanger = false;  // people know that it burns
};

// The nearest enemy of the syndicate that is not farther away than `seeDis`. Towers look over everything.
// Asks only now and then: `targetTmr` is the gun's own.
GameObject* syndi_targeting(const GameObject& gun, Countdown& targetTmr, double seeDis, bool over_walls);
GameObject* still_hunted(Ref<GameObject> target);                     // null, too, once a player is forgiven
bool can_be_seen_by(const GameObject& enemy, const GameObject& gun);  // nobody on foot is shot from nowhere
void hold_grudge(GameObject& enemy);  // anew with each shot at him; players may run away
