// Putting things where there is room, and turning and measuring on the way.
#pragma once

#include "engine/collision.h"
#include "engine/maths.h"
#include "world/entity.h"

// Creates a T unless the cell must stay clear: null then, and nobody is missed.
bool cell_is_clear(double x, double y);  // nothing generated may stand there
template <class T>
T* instance_create_clear(double x, double y) {
    return cell_is_clear(x, y) ? nullptr : &instance_create<T>(x, y);
}

// Whom a mover passes through without being pushed out.
struct PassesThrough {
    bool creatures = false, vines = false, ships = false;
    bool operator()(const GameObject& other) const;
};

// Frees a resting thing from the solid it overlaps: the nearest spot on rings around it that is free of all
// entities. Gives what it overlapped, null if there was nothing or it passes through that.
objAllPar* move_outside(GameObject& me, int rings, int steps, double ringStep, PassesThrough passes = {});

// Pushes a mover out of what it has just run into. What else stands there will push it in its turn.
bool move_outside_ev(GameObject& me, GameObject& other, double maxDist, int steps, double ringStep,
                     PassesThrough passes = {});

// Makes a step that is blocked some pixels to one side or to the other, so that corners stop no mover. False
// if `free` says no everywhere.
template <class Free>
bool slip_past(Instance& me, Vec2 way, Free free) {
    int side = choose(1, -1);
    for (int tries = 0; tries < 2; ++tries, side = -side)
        for (int aside = 1; aside <= 4; ++aside) {
            const Vec2 at = me.position() + way + (way.x != 0 ? Vec2{0, 1} : Vec2{1, 0}) * (aside * side);
            if (!free(at)) continue;
            me.x = at.x;
            me.y = at.y;
            return true;
        }
    return false;
}

// Slides along `dir` until just before `free` fails; stays where it was if that never happens.
template <class Free>
void move_contact(Instance& me, int maxSteps, double dir, double step, Free free) {
    Vec2 at = me.position() + polar(1, dir);
    for (int i = 0; i < maxSteps; ++i) {
        const Vec2 next = at + polar(step, dir);
        if (!free(next)) {
            me.x = at.x;
            me.y = at.y;
            return;
        }
        at = next;
    }
}
template <class T>
void move_contact_obj(Instance& me, int maxSteps, double dir, double step) {
    move_contact(me, maxSteps, dir, step, [&](Vec2 at) { return !me.place_meeting<T>(at.x, at.y); });
}
inline void move_contact_obj(Instance& me, int maxSteps, double dir, double step, const Instance& other) {
    move_contact(me, maxSteps, dir, step, [&](Vec2 at) { return !me.place_meeting(at.x, at.y, other); });
}

// An offset given for something that faces right, turned to where it faces.
Vec2 rot_cord(double x, double y, double angle);
