// The awake instances of one kind, or those with one event, in order of creation.
//
// Instances may come and go while somebody walks the list: whoever leaves turns into a hole, which is closed
// later, and a walk knows by birth numbers where it was.
#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

class Instance;
using Birth = std::uint64_t;  // counts up with every creation

class Roster {
public:
    void join(Birth birth, Instance& instance);
    void leave(Birth birth, const Instance& instance);

    // Many at once, in order of creation among themselves: add each, then settle.
    void add_later(Birth birth, Instance& instance) { entries.push_back({birth, &instance}), ++members; }
    void settle();

    int count() const { return members; }

private:
    friend class RosterWalk;
    struct Entry {
        Birth birth;
        Instance* instance;  // null: a hole
    };
    void close_holes();
    std::size_t first_from(Birth birth) const;  // the first entry that is no older

    std::vector<Entry> entries;
    std::size_t settled = 0;  // entries up to here are in order; only add_later leaves some behind it
    int members = 0;
    unsigned arrangement = 0;  // changes when entries move
};

// Walks a roster while it changes. Visits who was born before `end` and belongs to it when the walk gets
// there.
class RosterWalk {
public:
    RosterWalk(const Roster& walked, Birth before) : roster(&walked), end(before) {
        arrangement = roster->arrangement;
    }
    Instance* next();  // null when the walk is over

private:
    const Roster* roster;
    Birth end, last = 0;  // births start at 1
    std::size_t place = 0;
    unsigned arrangement;
};
