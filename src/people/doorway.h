// People go in and out of houses.
#pragma once

#include "people/human.h"

class objEntrance;

// Somebody in a doorway. Nobody can stop or hurt it: it walks out and lives on in the street, or walks in and
// is gone.
class objHumanEnter final : public objHuman {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override { io = by; }
    void contact(GameObject& by) override { io = by; }
    void death(GameObject& by) override { io = by; }
    void use(GameObject&, objPlayerAction&) override {}
    void drag(GameObject&, objPlayerAction&) override {}

    Vec2 goal;
    TypeId exitObj;  // on the way out: what it becomes in the street

private:
    void walk(double way);
    void enter_street();
};

// Somebody appears in a doorway, takes some steps out of it towards `dir`, and lives on in the street: on the
// way to the door `goal`, if there is one.
void walk_out_of_door(Vec2 door, double dir, const HumanRecord& person, objEntrance* goal);
void walk_into_door(objHuman& person, objEntrance& door);
