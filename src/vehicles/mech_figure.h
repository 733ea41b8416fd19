// How a mech looks at this moment: legs, torso, arms and head, each turned on its own. Pods show theirs too.
#pragma once

#include "vehicles/mech_record.h"

struct MechFigure {
    MechLook looks;
    double headDir = 0, legDir = 0;       // the torso faces chassiDir
    double armTurn = 0;                   // degrees by which both arms are spread; below 0 they are folded
    double legRunXs1 = 0, legRunXs2 = 0;  // how far each leg is out: 1 ahead, -1 behind
    Vec2 torsoAdd;                        // the torso sways with the stride
    static constexpr double legSpace = 10, armSpace = 28;  // from the middle to either side

    Vec2 shoulder(const GameObject& self, int side, double size) const;  // side 1 left, -1 right
    Vec2 muzzle(const GameObject& self, int side, double size) const;    // as drawn
    Vec2 foot(const GameObject& self, int side, double size) const;
    void draw_mech(const GameObject& self, double size) const;

protected:
    MechFigure() = default;
};
