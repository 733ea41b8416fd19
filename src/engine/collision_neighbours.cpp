/*
 * Collects the masks and places of nearby instances once and then answers many trial positions
 * from that list. Each test compares boxes first; only where that does not settle it are outlines
 * made, kept in one list and found again by index, so that later tests reuse them.
 */
#include "engine/collision_neighbours.h"

#include "engine/spatial.h"

Neighbours::Neighbours(const Instance& me, TypeId kind, double reach) : my_mask(mask_of(me)) {
    if (my_mask.empty()) return;
    space.catch_up();
    const Rect area = my_mask.box().moved(me.position()).grown(reach);
    space.search(area, kind, [&](SpaceEntry& entry, Birth) {
        if (entry.instance != &me && boxes_overlap(entry.box(), area))
            neighbours.push_back({entry.mask(), entry.instance->position(), -1});
        return false;
    });
}

Neighbours::Neighbours(const Instance& me, const Instance& other) : my_mask(mask_of(me)) {
    if (&me != &other && instance_exists(other)) neighbours.push_back({mask_of(other), other.position(), -1});
}

bool Neighbours::place_meeting(double x, double y) {
    if (my_mask.empty()) return false;
    const Vec2 here{x, y};
    for (Neighbour& one : neighbours) {
        // Everything is measured from the trial place, so my own mask never has to be moved.
        const Vec2 offset = one.place - here;
        if (one.mask.empty() || !boxes_overlap(my_mask.box(), one.mask.box().moved(offset))) continue;
        if (my_mask.fills_box() && one.mask.fills_box()) return true;
        outline_of(my_mask, my_outline);
        const MaskOutline& theirs = outline_of(one.mask, one.outline);
        // Mine is looked up only now, by index: making theirs may have moved the list.
        if (outlines[static_cast<std::size_t>(my_outline)].overlaps(theirs, offset)) return true;
    }
    return false;
}

const MaskOutline& Neighbours::outline_of(const TurnedMask& mask, int& place) {
    if (place < 0) {
        place = static_cast<int>(outlines.size());
        outlines.emplace_back(mask);
    }
    return outlines[static_cast<std::size_t>(place)];
}
