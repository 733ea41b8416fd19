// Doors that swing open: of vehicles and of houses. They are only seen and heard; who gets in or out does not
// wait for them.
#pragma once

#include "engine/ids.h"
#include "world/countdown.h"
#include "world/entity.h"

struct Door;
class objHuman;

class objCarDoor final : public Instance {
public:
    void create() override;
    void step() override;

    Ref<Instance> owner;
    double stayDis = 0, stayDir = 0;  // its hinge, as seen from the owner that faces right
    double angAdd = 0;                // its own angle
    double swingAng = 0;              // how far it stands open, in degrees
    Ref<objHuman> user;               // on the way to it; without one it opens at once
    bool automatic = false;
    SoundId openSnd, closeSnd;
    double doorVol = 1;

private:
    void play(SoundId sound) const;
    bool is_needed() const;

    enum class Leaf : unsigned char { shut, opens, open, shuts, gone } leaf = Leaf::shut;
    Countdown openTmr = 20;  // steps that it stays open at least
};

// For who gets in: it opens when the person stands there. For who gets out, null: at once. Not every vehicle
// has leaves in its doorways.
void open_vehicle_door(GameObject& vehicle, const Door& door, objHuman* user);

// A leaf for any doorway, still shut. `hinge` turns with the owner.
objCarDoor& hang_door(Instance& owner, Vec2 hinge, SpriteId sprite, Color colour);
