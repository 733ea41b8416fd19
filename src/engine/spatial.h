// Where the awake instances are, so that queries need not ask all of them. For the engine's own sources; the
// game asks through collision.h.
//
// Code writes to an instance's fields freely, and a query must see what was written a moment ago. So
// everybody is listed by a box with room to spare around the mask, searches lead to live fields, and only who
// may have left that box needs looking after: the instances that a running event has laid hands on (see
// note() in instance.h).
#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/instance.h"
#include "engine/mask.h"

void space_add(Instance& instance);     // it was created, or woke
void space_remove(Instance& instance);  // it was destroyed, fell asleep, or its room is left
void space_renew(Instance& instance);   // it may have moved, turned, or changed its picture
void run_collision_events();            // the collision phase

TurnedMask mask_of(const Instance& instance);  // also of sleepers and the dead

// An awake instance with its mask and the box that it is listed by.
class SpaceEntry {
public:
    Instance* instance = nullptr;  // null: nobody

    const TurnedMask& mask();  // as the instance's fields are now
    Rect box() { return mask().box().moved(instance->position()); }

private:
    friend class Space;
    bool is_listed_right();

    float left = 0, top = 0, right = 0, bottom = 0;
    int times_listed = 0;
    SpriteId sprite;
    double frame = 0;
    const MaskShape* shape = nullptr;
    TurnedMask turned;
};

// Cells of 128 px, in a square that repeats without end: places outside the room need no thought.
class Space {
public:
    void add(Instance& instance);
    void remove(Instance& instance);
    void renew(Instance& instance);
    SpaceEntry* find(const Instance& instance) {  // null for sleepers
        const std::uint32_t slot = instance.core.id.slot;
        return slot < entries.size() && entries[slot].instance == &instance ? &entries[slot] : nullptr;
    }
    void catch_up();  // with what the running event has written so far; before each query

    // Everybody of the kind whose mask may reach into the area, each once, in no particular order. `visit`
    // takes a SpaceEntry and the instance's birth. Once it returns true the search is over, and true is the
    // result.
    template <class Visit>
    bool search(const Rect& area, TypeId kind, Visit visit);
    // Likewise for who may touch a line, from its start on.
    template <class Visit>
    bool search_line(Vec2 from, Vec2 to, TypeId kind, Visit visit);

private:
    static constexpr int cell_size = 128, cells_across = 128;

    struct Listing {
        float left, top, right, bottom;
        std::uint32_t slot, type;
        Birth birth;

        bool in_cell(float cell_left, float cell_top) const {
            return left < cell_left + cell_size && right >= cell_left && top < cell_top + cell_size &&
                   bottom >= cell_top;
        }
    };
    using Cell = std::vector<Listing>;

    static int cell_number(double place) { return static_cast<int>(std::floor(place / cell_size)); }
    static float cell_start(int number) { return static_cast<float>(number) * cell_size; }
    Cell& cell(int column, int row) {
        constexpr int wrap = cells_across - 1;
        return cells[static_cast<std::size_t>((row & wrap) * cells_across + (column & wrap))];
    }
    template <class Change>
    void each_cell(const SpaceEntry& entry, Change change);
    void list(SpaceEntry& entry);
    void unlist(SpaceEntry& entry);
    const Kinds& types_of(TypeId kind);
    template <class Visit>
    bool search_everybody(const Kinds& types, Visit visit);

    std::vector<SpaceEntry> entries;  // by the instance's slot
    std::vector<Cell> cells = std::vector<Cell>(cells_across * cells_across);
    Cell giants;  // too large for cells, looked at by every search
    std::vector<Kinds> types_by_kind;
};

extern Space space;

// ------------------------------------------------------------------------------------------------- searches

template <class Visit>
bool Space::search_everybody(const Kinds& types, Visit visit) {
    for (SpaceEntry& entry : entries)
        if (entry.instance && types[static_cast<std::size_t>(entry.instance->core.type.index)] &&
            visit(entry, entry.instance->core.birth))
            return true;
    return false;
}

template <class Visit>
bool Space::search(const Rect& area, TypeId kind, Visit visit) {
    const Kinds& types = types_of(kind);
    constexpr double widest = cell_size * (cells_across - 1);
    if (!(area.right - area.left < widest && area.bottom - area.top < widest))
        return search_everybody(types, visit);
    const auto left = static_cast<float>(area.left), top = static_cast<float>(area.top),
               right = static_cast<float>(area.right), bottom = static_cast<float>(area.bottom);
    const auto search_cell = [&](const Cell& cell, float cell_left, float cell_top) {
        for (const Listing& one : cell) {
            if (one.left > right || one.right < left || one.top > bottom || one.bottom < top) continue;
            // Who lies in several cells counts in the first one that the search comes to.
            if (std::max(one.left, left) < cell_left || std::max(one.top, top) < cell_top) continue;
            if (types[one.type] && visit(entries[one.slot], one.birth)) return true;
        }
        return false;
    };
    const int first_column = cell_number(left), last_column = cell_number(right),
              last_row = cell_number(bottom);
    for (int row = cell_number(top); row <= last_row; ++row)
        for (int column = first_column; column <= last_column; ++column)
            if (search_cell(cell(column, row), cell_start(column), cell_start(row))) return true;
    return search_cell(giants, -INFINITY, -INFINITY);
}

template <class Visit>
bool Space::search_line(Vec2 from, Vec2 to, TypeId kind, Visit visit) {
    const Kinds& types = types_of(kind);
    const Vec2 way = to - from;
    constexpr double longest = 100000;
    if (!(std::abs(way.x) + std::abs(way.y) < longest)) return search_everybody(types, visit);

    // Does the endless line through both ends pass a listed box? Its direction's normal tells in a few
    // products.
    const double length = std::max(1e-9, std::abs(way.x) + std::abs(way.y));
    const auto normal_x = static_cast<float>(-way.y / length), normal_y = static_cast<float>(way.x / length);
    const auto start_x = static_cast<float>(from.x), start_y = static_cast<float>(from.y);
    const auto passes = [&](const Listing& one) {
        const float off =
            (one.left + one.right - 2 * start_x) * normal_x + (one.top + one.bottom - 2 * start_y) * normal_y;
        const float reach =
            (one.right - one.left) * std::abs(normal_x) + (one.bottom - one.top) * std::abs(normal_y);
        return std::abs(off) <= reach;
    };
    for (const Listing& one : giants)
        if (types[one.type] && passes(one) && visit(entries[one.slot], one.birth)) return true;

    // From cell to cell, each time across the border that the line reaches first. Boxes have room to spare,
    // so a line through a cell's corner may take either way.
    int column = cell_number(from.x), row = cell_number(from.y);
    int cells_left = std::abs(cell_number(to.x) - column) + std::abs(cell_number(to.y) - row);
    const int right = way.x < 0 ? -1 : 1, down = way.y < 0 ? -1 : 1;
    const double column_time = cell_size / std::abs(way.x), row_time = cell_size / std::abs(way.y);
    double next_column = way.x == 0 ? INFINITY : (cell_start(column + (right > 0)) - from.x) / way.x;
    double next_row = way.y == 0 ? INFINITY : (cell_start(row + (down > 0)) - from.y) / way.y;
    float last_left = INFINITY, last_top = INFINITY;
    for (;;) {
        const float left = cell_start(column), top = cell_start(row);
        for (const Listing& one : cell(column, row)) {
            if (!passes(one) || !types[one.type]) continue;
            if (!one.in_cell(left, top) || one.in_cell(last_left, last_top))
                continue;  // seen in the last cell
            if (visit(entries[one.slot], one.birth)) return true;
        }
        if (cells_left-- == 0) return false;
        last_left = left;
        last_top = top;
        if (next_column < next_row) {
            next_column += column_time;
            column += right;
        } else {
            next_row += row_time;
            row += down;
        }
    }
}
