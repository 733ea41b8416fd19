// What stands behind the queries of collision.h: a place to search, and the list of those found there.
#pragma once
#include <functional>

#include "engine/maths.h"
#include "engine/object_type.h"
#include "engine/reused_list.h"

struct CollisionOptions {
    bool exact = true;   // test the mask, else the upright box around it
    bool not_me = true;  // leave out who asks
};

template <class T>
class Hits;

struct CollisionSearch {
    enum class Shape { mask, point, circle, line, rectangle };
    Shape shape;
    const Instance* asker;  // null: nobody
    Vec2 from, to = {};     // a place or centre; the ends of a line, the corners of a rectangle
    double radius = 0;
    CollisionOptions options = {};

    using Test = std::function<bool(Instance&)>;
    Instance* find_first(TypeId kind) const;  // the first created
    Instance* find_any(TypeId kind, const Test& fits) const;
    void find_all(TypeId kind, ReusedList<Instance*>& hits) const;
    bool is_met(TypeId kind) const;  // the quickest
    bool is_met_by(const Instance& one) const;

    template <class T>
    Member<T>* first() const {
        return static_cast<Member<T>*>(find_first(type_of<T>()));
    }
    template <class T>
    Hits<T> all() const {
        return Hits<T>(*this);
    }
};

// The hits of a list query, in order of creation. A loop over them skips who has ended since.
//     for (objHuman& human : collision_circle_list<objHuman>(x, y, 48)) ...
template <class T>
class Hits {
public:
    explicit Hits(const CollisionSearch& search) { search.find_all(type_of<T>(), list); }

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
