// Small things that belong to buildings.
#pragma once

#include "environment/building.h"

// Spare: the inside of a building. it fades out while a player walks there.
class objBuildInterior final : public GameObject {
public:
    void contact(GameObject& by) override;
    void on_alarm(int) override;

    Ref<objBuild> owner;
};

// Lets it come back when the player has left.
class objBuildResetA final : public Instance {
public:
    void step() override;

    Ref<objBuild> owner;
};

// Players come back to life at the building that it touches.
class objSetBuildSpawn final : public Instance {
public:
    void create() override;
    void on_alarm(int) override { instance_destroy(*this); }  // there was none
    void touch(objBuild&);
};

// Strews things in the next frame, packed closely, and goes.
class objCreateCluster final : public Instance {
public:
    void create() override { set_alarm(0, 1); }
    void on_alarm(int) override;

    TypeId object;               // crates, unless set
    int goal = 10;               // how many
    double size = 1, szrnd = 0;  // their scale, and how far it may be off
    bool anyAngle = false;       // else by quarter turns from its own
};
