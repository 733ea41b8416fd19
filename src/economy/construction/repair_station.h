// The repair station: a droid that comes in a crate, puts down its pad and mends one vehicle, mech or ship
// that parks there or asks for it.
#pragma once

#include "world/entity.h"

class objRepairTop;

class objRepairBot final : public objAllPar {
public:
    void create() override;
    void step() override;
    void use(GameObject& by, objPlayerAction& probe) override;
    void animation_end() override;  // it is unfolded
    void take_in(GameObject& by);   // if it can be mended now

    Ref<objRepairTop> myDroid;
    Ref<GameObject> repair;  // what is mended here

private:
    bool can_mend(GameObject& by) const;
};

class objRepairTop final : public Instance {
public:
    void create() override;
    void step() override;

    std::size_t node = 0;  // the point of the body that is mended next

private:
    void unfold();
    void hover(const objRepairBot& pad);
    void mend(objRepairBot& pad, GameObject& body);
    void finish(objRepairBot& pad, GameObject& body);
    void fly_to(Vec2 goal, double direction, double share);

    enum class State : unsigned char { packed, ready, done } state = State::packed;
    Ref<objRepairBot> myStation;
};
