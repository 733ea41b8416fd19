// Who touches whom: the questions that game code asks about places.
//
// T is a type or a family. Only awake instances are found, as they are at this moment: what the running event
// has just created, moved or turned counts. Of several hits the first created one is given, null if there is
// none; lists are in order of creation. Bodies that only touch do not overlap.
//
// An instance asks about its surroundings by its own members (place_meeting, collision_circle ...) and does
// not find itself. The functions of the same names further down are for code that runs on nobody.
#pragma once
#include <functional>

#include "engine/maths.h"
#include "engine/object_type.h"
#include "engine/reused_list.h"

struct CollisionOptions {
    bool exact = true;   // test the mask, else the upright box around it
    bool not_me = true;  // leave out who asks
};

// A place to search. The queries below fill it in.
struct CollisionSearch {
    enum class Shape { mask, point, circle, line, rectangle };
    Shape shape;
    const Instance* asker;  // null: nobody
    Vec2 from, to = {};     // a place or centre; the ends of a line, the corners of a rectangle
    double radius = 0;
    CollisionOptions options = {};
};
using InstanceTest = std::function<bool(Instance&)>;

Instance* find_first(const CollisionSearch& search, TypeId kind);
Instance* find_any(const CollisionSearch& search, TypeId kind, const InstanceTest& fits);
void find_all(const CollisionSearch& search, TypeId kind, ReusedList<Instance*>& hits);
bool place_is_taken(const CollisionSearch& search, TypeId kind);
bool is_hit(const CollisionSearch& search, const Instance& one);

// The hits of a list query. A loop over them skips who has ended since.
//     for (objHuman& human : collision_circle_list<objHuman>(x, y, 48)) ...
template <class T>
class Hits {
public:
    Hits(const CollisionSearch& search, TypeId kind) { find_all(search, kind, list); }

    bool empty() const { return list.empty(); }
    int size() const { return static_cast<int>(list.size()); }
    Member<T>& operator[](int i) const { return give(list[static_cast<std::size_t>(i)]); }

    class Iterator {
    public:
        Iterator(Instance* const* first, Instance* const* last) : at(first), end(last) { skip_ended(); }
        Member<T>& operator*() const { return give(*at); }
        void operator++() { ++at, skip_ended(); }
        bool operator!=(const Iterator& other) const { return at != other.at; }

    private:
        void skip_ended() {
            while (at != end && !instance_exists(static_cast<const Member<T>&>(**at))) ++at;
        }
        Instance *const *at, *const *end;
    };
    Iterator begin() const { return {list.data(), list.data() + list.size()}; }
    Iterator end() const { return {list.data() + list.size(), list.data() + list.size()}; }

private:
    static Member<T>& give(Instance* instance) {
        auto& one = static_cast<Member<T>&>(*instance);
        note(one);
        return one;
    }
    ReusedList<Instance*> list;
};

// What every instance can ask.
class Collider {
public:
    // Would my mask, moved to x, y, overlap one of them?
    template <class T>
    bool place_meeting(double x, double y) const {
        return place_is_taken({CollisionSearch::Shape::mask, me(), {x, y}}, type_of<T>());
    }
    bool place_meeting(double x, double y, const Instance& other) const {
        return is_hit({CollisionSearch::Shape::mask, me(), {x, y}}, other);
    }
    template <class T>
    Member<T>* instance_place(double x, double y) const {
        return first<T>({CollisionSearch::Shape::mask, me(), {x, y}});
    }
    template <class T>
    Hits<T> instance_place_list(double x, double y) const {
        return {{CollisionSearch::Shape::mask, me(), {x, y}}, type_of<T>()};
    }

    // Whose mask covers the point, reaches into the circle, is crossed by the line?
    template <class T>
    Member<T>* collision_point(double x, double y, CollisionOptions options = {}) const {
        return first<T>({CollisionSearch::Shape::point, me(), {x, y}, {}, 0, options});
    }
    bool collision_point(double x, double y, const Instance& one,
                         CollisionOptions options = {}) const {  // also myself
        return is_hit({CollisionSearch::Shape::point, nullptr, {x, y}, {}, 0, options}, one);
    }
    template <class T>
    Member<T>* collision_circle(double x, double y, double radius, CollisionOptions options = {}) const {
        return first<T>({CollisionSearch::Shape::circle, me(), {x, y}, {}, radius, options});
    }
    template <class T>
    Hits<T> collision_circle_list(double x, double y, double radius, CollisionOptions options = {}) const {
        return {{CollisionSearch::Shape::circle, me(), {x, y}, {}, radius, options}, type_of<T>()};
    }
    template <class T>
    Member<T>* collision_line(double x1, double y1, double x2, double y2,
                              CollisionOptions options = {}) const {
        return first<T>({CollisionSearch::Shape::line, me(), {x1, y1}, {x2, y2}, 0, options});
    }
    template <class T>
    Hits<T> collision_line_list(double x1, double y1, double x2, double y2,
                                CollisionOptions options = {}) const {
        return {{CollisionSearch::Shape::line, me(), {x1, y1}, {x2, y2}, 0, options}, type_of<T>()};
    }

    // For lines of sight: one that crosses the line and for which `blocks` is true, whichever is found first.
    // A long line that is blocked early costs little. `blocks` takes a T& and only looks.
    template <class T, class Test>
    Member<T>* collision_line_blocker(double x1, double y1, double x2, double y2, CollisionOptions options,
                                      const Test& blocks) const {
        const auto test = [&blocks](Instance& one) { return blocks(static_cast<Member<T>&>(one)); };
        return static_cast<Member<T>*>(
            find_any({CollisionSearch::Shape::line, me(), {x1, y1}, {x2, y2}, 0, options}, type_of<T>(),
                     std::ref(test)));
    }

    // For locking on: a circle moves from x, y in steps. The first that it reaches and that `fits`, of
    // several at the same place the first created.
    template <class T, class Test>
    Member<T>* collision_circle_along(double x, double y, double radius, double direction, double step,
                                      int steps, const Test& fits) const {
        const auto test = [&fits](Instance& one) { return fits(static_cast<Member<T>&>(one)); };
        return static_cast<Member<T>*>(
            find_along({x, y}, radius, polar(step, direction), steps, type_of<T>(), std::ref(test)));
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
    template <class T>
    static Member<T>* first(const CollisionSearch& search) {
        return static_cast<Member<T>*>(find_first(search, type_of<T>()));
    }
    const Instance* me() const;
    Instance* find_along(Vec2 start, double radius, Vec2 step, int steps, TypeId kind,
                         const InstanceTest& fits) const;
    void potential_step(Vec2 goal, double length, TypeId obstacles);
};

// ------------------------------------------------------------------------------------------ asked by nobody

template <class T>
Member<T>* collision_point(double x, double y, CollisionOptions options = {}) {
    return static_cast<Member<T>*>(
        find_first({CollisionSearch::Shape::point, nullptr, {x, y}, {}, 0, options}, type_of<T>()));
}
template <class T>
Member<T>* collision_circle(double x, double y, double radius, CollisionOptions options = {}) {
    return static_cast<Member<T>*>(
        find_first({CollisionSearch::Shape::circle, nullptr, {x, y}, {}, radius, options}, type_of<T>()));
}
template <class T>
Hits<T> collision_circle_list(double x, double y, double radius, CollisionOptions options = {}) {
    return {{CollisionSearch::Shape::circle, nullptr, {x, y}, {}, radius, options}, type_of<T>()};
}
template <class T>
Member<T>* collision_line(double x1, double y1, double x2, double y2, CollisionOptions options = {}) {
    return static_cast<Member<T>*>(
        find_first({CollisionSearch::Shape::line, nullptr, {x1, y1}, {x2, y2}, 0, options}, type_of<T>()));
}
template <class T>
Hits<T> collision_line_list(double x1, double y1, double x2, double y2, CollisionOptions options = {}) {
    return {{CollisionSearch::Shape::line, nullptr, {x1, y1}, {x2, y2}, 0, options}, type_of<T>()};
}
// All whose box reaches into the rectangle; its corners may come in any order.
template <class T>
Hits<T> collision_rectangle_list(double x1, double y1, double x2, double y2,
                                 CollisionOptions options = {.exact = false}) {
    return {{CollisionSearch::Shape::rectangle, nullptr, {x1, y1}, {x2, y2}, 0, options}, type_of<T>()};
}

// The n-th nearest, counted from 1, by the distance from the point to their boxes. A rank out of range counts
// as the nearest possible one; null if there is nobody.
Instance* find_nearest(double x, double y, int rank, TypeId kind);
template <class T>
Member<T>* instance_nearest_nth(double x, double y, int rank) {
    return static_cast<Member<T>*>(find_nearest(x, y, rank, type_of<T>()));
}
