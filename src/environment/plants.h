// Bushes: who walks or drives through one is slowed down, throws up leaves and is hidden inside.
#pragma once

#include "engine/color.h"
#include "environment/wobble.h"
#include "world/entity.h"
#include "world/sfx.h"

class Bush : public objAllPar {
public:
    void create() override;
    void contact(GameObject& by) override;  // someone is inside
    void hurt(GameObject& by) override;     // shots fly on

    double pressed() const;  // 1: flat on the ground, under a tank or a mech; then it stands up again

    Wobble wobble;
    double lowInd = 0, lowAng = random(360);  // its lower half: frame and angle
    double shake = 0;                         // how far it leans, in degrees

private:
    int hits = 0;
    double pressed_at = -1e9;  // by the clock of all wobbling
};

class objBush final : public Bush {};

// Bears one fruit, which makes whoever is hurt feel better.
class objBushFruit final : public Bush {
public:
    void use(GameObject& by, objPlayerAction& probe) override;
    double reached_from() const override { return 24; }  // as a car

    bool hasFruit = true;
    Color fruitCol = choose(c_red, c_lime);
    double fruitAng = random(360);
};

// For all plants that one can be inside of, in every step of it: `by` is slowed down and hidden, and leaves
// fly when it comes in. From one plant to the next of the same kind it stays inside.
void push_through(GameObject& plant, GameObject& by);
// In each step of whoever hides there: leaves rustle with every move, and fly when it comes out.
void stay_in_bush(GameObject& hider, const Emitter& ears, Loop& rustling);
void stumble_over(GameObject& hider, const GameObject& by);  // an officer who does sees it
