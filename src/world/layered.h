// Things that stand upright: walls, fences, buildings, crops. They are drawn as a stack of slices that lie
// one above the other, each pushed a little further away from the camera than the one below.
#pragma once

#include <vector>

#include "world/entity.h"

struct Slice {
    SpriteId spr;
    double ind = 0;         // frame
    double xs = 1, ys = 1;  // size
    double ang = 0;
    Color col;
};

// What all of them share. Whoever creates one writes its looks, then it builds its slices, unless a saved
// level has brought them along; `layerDisM` is how high one slice is.
class Layered : public objAllPar {
public:
    std::vector<Slice> slices;  // from the ground up; `layers` is their number

    int layersDef = 3;              // how many it is built with
    int topLayers = 0;              // how many of the highest are roofs, drawn over all that they may cover
    double szStart = 1, szAdd = 0;  // size of the lowest, and what each further one adds to it
    bool shakesWhole = false;       // xshake is in pixels; else it bends, and its foot stands still
    Color image_blendTop;           // `image_blend` is the colour below the lowest one

protected:
    // All alike but for their size and colour: the types change what they want otherwise.
    void stack_slices();
};
