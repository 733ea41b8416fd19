// What stands on roofs. Nothing meets it: it only looks good, at the height `plx` of its roof.
#pragma once

#include "engine/color.h"
#include "engine/instance.h"

class RoofDetail : public Instance {
public:
    void create() override { image_speed = 0; }

    double plx = 0.1;  // how far it leans away from the middle of the picture
};
struct objRoofStuff1 final : RoofDetail {};   // below the roofs of towers
struct objRoofStuff1T final : RoofDetail {};  // above them

// One with a second picture that moves: a fan, a dish.
class RoofMachine : public RoofDetail {
public:
    double plx2 = 0;  // how much further up the second one is
    double image_speed2 = 0.8;
    SpriteId sprite_index2;
    double image_index2 = 0;
    double image_xscale2 = 1, image_yscale2 = 1, image_angle2 = 0, image_alpha2 = 1;
    Color image_blend2 = c_white;
    double x2a = 0, y2a = 0;  // beside the first one
};
struct objRoofStuff2 final : RoofMachine {};
struct objRoofStuff2T final : RoofMachine {};
