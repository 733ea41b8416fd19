// What breakable things have in common: how hard they are met, when they break, and what is left of them.
#pragma once

#include "world/entity.h"

// Small things that stand fixed and take a hit or two.
class Breakable : public objAllPar {
public:
    void create() override;
    void hurt(GameObject& by) override;
};

// For the start of a death: is it out of hp, for the first time?
bool breaks(GameObject& self, GameObject& by);

double impact_speed(const GameObject& by);  // of a body that moved into something, in pixels a step

// The same of machines: whoever goes on foot breaks nothing, however fast.
double ram_speed(const GameObject& by);

// Small things burst: a flash, a copy that shrinks away, and for good a dark picture of what remains.
void burst(const GameObject& self, int remains);
void smash(const GameObject& self);  // the same, but it leaves only bits and pieces

// Things on poles come down. Their broken frame stays on the ground.
void collapse(const GameObject& self);

// Posts beside the road. Players who drive, however gently, are not held by one; at a walk they are.
bool fells_post(const GameObject& by, double speed);

// Players at the wheel or in a mech: nothing knee-high holds them.
bool crushes(const GameObject& by);

// A vehicle, through what it has broken. The crash has taken a fifth of its speed: it gets back such a share
// of it, or loses as much more.
constexpr double hardly_slowed = 0.3;
void drives_on(GameObject& by, double share = hardly_slowed);

// A vehicle knocks one over and drives on.
void knock_over(const GameObject& self, GameObject& by, double share = hardly_slowed);

// Splinters of rock fly off, from a ring around it, and lie there for a while.
void throw_chips(const GameObject& rock, int count, double nearest, double furthest);
