// Who touches whom: the questions that game code asks about places.
//
// T is a type or a family. Only awake instances are found, as they are at this moment: what the running event
// has just created, moved or turned counts. Of several hits the first created one is given, null if there is
// none; lists are in order of creation. Bodies that only touch do not overlap.
//
// An instance asks about its surroundings by its own members and does not find itself. The functions of the
// same names further down are for code that runs on nobody. Whoever tests many places near one instance takes
// collision_neighbours.h.
#pragma once
#include "engine/collision_search.h"

// What every instance can ask.
class Collider {
    using Search = CollisionSearch;
    using Shape = CollisionSearch::Shape;
    using Options = CollisionOptions;

public:
    // Would my mask, moved to x, y, overlap one of them?
    template <class T>
    bool place_meeting(double x, double y) const {
        return Search{Shape::mask, me(), {x, y}}.is_met(type_of<T>());
    }
    bool place_meeting(double x, double y, const Instance& other) const {
        return Search{Shape::mask, me(), {x, y}}.is_met_by(other);
    }
    template <class T>
    Member<T>* instance_place(double x, double y) const {
        return Search{Shape::mask, me(), {x, y}}.first<T>();
    }
    template <class T>
    Hits<T> instance_place_list(double x, double y) const {
        return Search{Shape::mask, me(), {x, y}}.all<T>();
    }

    // Whose mask covers the point, reaches into the circle, is crossed by the line?
    template <class T>
    Member<T>* collision_point(double x, double y, Options options = {}) const {
        return Search{Shape::point, me(), {x, y}, {}, 0, options}.first<T>();
    }
    bool collision_point(double x, double y, const Instance& one,
                         Options options = {}) const {  // also myself
        return Search{Shape::point, nullptr, {x, y}, {}, 0, options}.is_met_by(one);
    }
    template <class T>
    Member<T>* collision_circle(double x, double y, double radius, Options options = {}) const {
        return Search{Shape::circle, me(), {x, y}, {}, radius, options}.first<T>();
    }
    template <class T>
    Hits<T> collision_circle_list(double x, double y, double radius, Options options = {}) const {
        return Search{Shape::circle, me(), {x, y}, {}, radius, options}.all<T>();
    }
    template <class T>
    Member<T>* collision_line(double x1, double y1, double x2, double y2, Options options = {}) const {
        return Search{Shape::line, me(), {x1, y1}, {x2, y2}, 0, options}.first<T>();
    }
    template <class T>
    Hits<T> collision_line_list(double x1, double y1, double x2, double y2, Options options = {}) const {
        return Search{Shape::line, me(), {x1, y1}, {x2, y2}, 0, options}.all<T>();
    }

    // For lines of sight: one that crosses the line and for which `blocks` is true, whichever is found first.
    // A long line that is blocked early costs little. `blocks` takes a T& and only looks.
    template <class T, class Test>
    Member<T>* collision_line_blocker(double x1, double y1, double x2, double y2, Options options,
                                      const Test& blocks) const {
        const auto test = [&blocks](Instance& one) { return blocks(static_cast<Member<T>&>(one)); };
        const Search line{Shape::line, me(), {x1, y1}, {x2, y2}, 0, options};
        return static_cast<Member<T>*>(line.find_any(type_of<T>(), std::ref(test)));
    }
    // How far one gets on a line before something blocks it, to within some pixels.
    template <class T, class Test>
    double free_way(Vec2 from, Vec2 to, const Test& blocks) const {
        const auto is_free = [&](double share) {
            const Vec2 end = from + (to - from) * share;
            return !collision_line_blocker<T>(from.x, from.y, end.x, end.y, {}, blocks);
        };
        const double length = point_distance(from, to);
        if (is_free(1)) return length;
        double free = 0;
        for (double half = 0.5; half * length > 4; half /= 2)
            if (is_free(free + half)) free += half;
        return free * length;
    }
    // For locking on: a circle moves from x, y in steps. The first that it reaches and that `fits`, of
    // several at the same stop the first created.
    template <class T, class Test>
    Member<T>* collision_circle_along(double x, double y, double radius, double direction, double step,
                                      int steps, const Test& fits) const {
        const auto test = [&fits](Instance& one) { return fits(static_cast<Member<T>&>(one)); };
        const Search circle{Shape::circle, me(), {x, y}, {}, radius};
        return static_cast<Member<T>*>(
            find_along(circle, polar(step, direction), steps, type_of<T>(), std::ref(test)));
    }

    // One step of `length` towards a goal and around the obstacles T. Sets the direction, leaves the speed
    // alone; a negative length backs away.
    template <class T>
    void mp_potential_step_object(double goal_x, double goal_y, double length) {
        potential_step({goal_x, goal_y}, length, type_of<T>());
    }

    Rect bbox() const;  // the upright box around my mask; without a mask it is empty, at my position
    double bbox_left() const { return bbox().left; }
    double bbox_right() const { return bbox().right; }
    double bbox_top() const { return bbox().top; }
    double bbox_bottom() const { return bbox().bottom; }
    double distance_to_point(double x, double y) const;  // from that box, 0 inside

    double sprite_width() const;  // the frame's size times the scale, below 0 when mirrored
    double sprite_height() const;

private:
    const Instance* me() const;
    static Instance* find_along(const Search& circle, Vec2 step, int steps, TypeId kind,
                                const Search::Test& fits);
    void potential_step(Vec2 goal, double length, TypeId obstacles);
};

// ---- Asked by nobody

template <class T>
Member<T>* collision_point(double x, double y, CollisionOptions options = {}) {
    return CollisionSearch{CollisionSearch::Shape::point, nullptr, {x, y}, {}, 0, options}.first<T>();
}
template <class T>
Member<T>* collision_circle(double x, double y, double radius, CollisionOptions options = {}) {
    return CollisionSearch{CollisionSearch::Shape::circle, nullptr, {x, y}, {}, radius, options}.first<T>();
}
template <class T>
Hits<T> collision_circle_list(double x, double y, double radius, CollisionOptions options = {}) {
    return CollisionSearch{CollisionSearch::Shape::circle, nullptr, {x, y}, {}, radius, options}.all<T>();
}
template <class T>
Member<T>* collision_line(double x1, double y1, double x2, double y2, CollisionOptions options = {}) {
    return CollisionSearch{CollisionSearch::Shape::line, nullptr, {x1, y1}, {x2, y2}, 0, options}.first<T>();
}
template <class T>
Hits<T> collision_line_list(double x1, double y1, double x2, double y2, CollisionOptions options = {}) {
    return CollisionSearch{CollisionSearch::Shape::line, nullptr, {x1, y1}, {x2, y2}, 0, options}.all<T>();
}
// All whose box reaches into the rectangle; its corners may come in any order.
template <class T>
Hits<T> collision_rectangle_list(double x1, double y1, double x2, double y2,
                                 CollisionOptions options = {.exact = false}) {
    return CollisionSearch{CollisionSearch::Shape::rectangle, nullptr, {x1, y1}, {x2, y2}, 0, options}
        .all<T>();
}

// The n-th nearest, counted from 1, by the distance from the point to their boxes. A rank out of range counts
// as the nearest possible one; null if there is nobody.
Instance* find_nearest(double x, double y, int rank, TypeId kind);
template <class T>
Member<T>* instance_nearest_nth(double x, double y, int rank) {
    return static_cast<Member<T>*>(find_nearest(x, y, rank, type_of<T>()));
}
