// The coast: beaches and piers on the water cells beside the land. Whoever stands on one is not in the water.
#pragma once

#include <vector>

#include "engine/color.h"
#include "engine/instance.h"

class objShorePar : public Instance {
public:
    void create() override { image_speed = 0; }

    double aimDir = 0;  // from the land out to the water: the beach runs out into it that way
};

class objShoreEdge final : public objShorePar {
public:
    static constexpr int pools = 14;  // from this frame on, a bank of still water
    bool at_pool() const { return image_index >= pools; }

    // Between lands of several colours it is drawn in parts, whose corners are as the land is there: row by
    // row. Else it is `image_blend` all over.
    static constexpr int parts = 4;  // a side
    std::vector<Color> colours;
    Vec2 corner(int column, int row) const;  // in pixels of its sprite
};

// A pier that rocks on the water, with up to two boats at its end.
class objShoreBridge final : public objShorePar {
public:
    void step() override;

    double angStart = 0;  // it rocks about this angle
};

struct objBridgeBlock final : Instance {};  // no pier is built over it

// In the water, with no beach or pier below?
bool is_on_water(const Instance& me);
bool is_open_water(Vec2 at, double free);  // with none of them so close
