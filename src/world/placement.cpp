#include "world/placement.h"

#include "engine/collision_neighbours.h"
#include "world/grid.h"

bool cell_is_clear(double x, double y) { return world_grid().look_at(x, y).clear; }

bool PassesThrough::operator()(const GameObject& other) const {
    return (creatures && other.typePar == TypePar::creature) ||
           (vines && (other.typePar == TypePar::vine || other.typeObj == TypeObj::vine)) ||
           (ships && other.typeObj == TypeObj::ship);
}

namespace {

// Tries places on growing rings around the instance and moves it to the first free one.
template <class Angle, class Free>
bool search_rings(GameObject& me, int rings, int steps, double ringStep, Angle first_angle, Free free) {
    const Vec2 origin = me.position();
    for (int ring = 0; ring < rings; ++ring) {
        const double radius = 1 + ring * ringStep;
        double angle = first_angle();
        for (int step = 0; step < steps; ++step) {
            const Vec2 at{origin.x + lx(angle) * radius, origin.y + ly(angle) * radius};
            if (free(at)) {
                me.x = at.x;
                me.y = at.y;
                return true;
            }
            angle = wrap_angle(angle + 360.0 / steps);
        }
    }
    return false;
}

}  // namespace

objAllPar* move_outside(GameObject& me, int rings, int steps, double ringStep, PassesThrough passes) {
    objAllPar* other = me.instance_place<objAllPar>(me.x, me.y);
    if (!other || !other->typeCollision) return other;
    if (passes(*other)) return nullptr;
    Neighbours around(me, type_of<objAllPar>(), 1 + rings * ringStep);
    search_rings(
        me, rings, steps, ringStep, [] { return 0.0; },
        [&](Vec2 at) { return !around.place_meeting(at.x, at.y); });
    return other;
}

bool move_outside_ev(GameObject& me, GameObject& other, double maxDist, int steps, double ringStep,
                     PassesThrough passes) {
    if (!other.typeCollision || passes(other) || &other == &me) return false;
    Neighbours just_this(me, other);
    if (!just_this.place_meeting(me.x, me.y)) return false;  // the other one has moved out already
    return search_rings(
        me, static_cast<int>(maxDist / ringStep), steps, ringStep, [] { return random(360); },
        [&](Vec2 at) { return !just_this.place_meeting(at.x, at.y); });
}

Vec2 rot_cord(double x, double y, double angle) {
    const double sine = dsin(angle), cosine = dcos(angle);
    return {x * cosine + y * sine, y * cosine - x * sine};
}
