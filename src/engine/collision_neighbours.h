// The neighbours of an instance, fetched once and then tested at many places: for pushing a body out of
// others and for steering around them.
#pragma once
#include "engine/instance.h"
#include "engine/mask.h"
#include "engine/reused_list.h"

// Right until a neighbour moves or somebody comes or goes; the instance itself may move.
class Neighbours {
public:
    // All of a kind that it could touch within `reach` px of where it is now.
    Neighbours(const Instance& me, TypeId kind, double reach);
    // Just this one, wherever.
    Neighbours(const Instance& me, const Instance& other);

    // Would its mask, moved to x, y, overlap one of them?
    bool place_meeting(double x, double y);

private:
    struct Neighbour {
        TurnedMask mask;
        Vec2 place;
        int outline;  // its place in `outlines`, -1 until somebody comes close
    };
    const MaskOutline& outline_of(const TurnedMask& mask, int& place);

    TurnedMask my_mask;
    int my_outline = -1;
    ReusedList<Neighbour> neighbours;
    ReusedList<MaskOutline> outlines;
};
