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

// The box that an instance is listed by.
struct ListedBox {
    float x = 0, y = 0, half_width = -1, half_height = -1;  // its middle; below 0 it is nowhere
};

// An awake instance with its mask. Two lines of the processor's cache: searches read many of them.
class alignas(64) SpaceEntry {
public:
    Instance* instance = nullptr;  // null: nobody

    const TurnedMask& mask() {  // as the instance's fields are now
        const SpriteId now = instance->mask_index ? instance->mask_index : instance->sprite_index;
        if (now != sprite || instance->image_index != frame) take_picture(now);
        turned.set(turned.picture(), instance->image_xscale, instance->image_yscale, instance->image_angle);
        return turned;
    }
    Rect box() { return mask().box().moved(instance->position()); }

private:
    friend class Space;
    void take_picture(SpriteId new_sprite);
    bool is_listed_right();

    SpriteId sprite;
    int times_listed = 0;
    double frame = 0;
    TurnedMask turned;
    ListedBox listed;
};
static_assert(sizeof(SpaceEntry) == 128);

// Cells of 256 px, in a square that repeats without end: places outside the room need no thought. It is
// larger than a world, in which everybody is awake while it is made.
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
    static constexpr int cell_size = 256, cells_across = 256;

    struct Listing {
        ListedBox box;
        std::uint32_t slot, type;
        Birth birth;
    };
    using Cell = std::vector<Listing>;

    // Farther out, cells have no numbers. Only a fault or a damaged file takes anything there.
    static bool is_near(Vec2 place) { return std::abs(place.x) < 1e8 && std::abs(place.y) < 1e8; }
    static int cell_number(double place) {  // rounds down
        const int cut = static_cast<int>(place / cell_size);
        return cut - (place < cut * static_cast<double>(cell_size));
    }
    Cell& cell(int column, int row) {
        constexpr int wrap = cells_across - 1;
        return cells[static_cast<std::size_t>((row & wrap) * cells_across + (column & wrap))];
    }
    template <class Change>
    void each_cell(const ListedBox& box, Change change);
    void list(SpaceEntry& entry);
    void unlist(SpaceEntry& entry);
    const Kinds& types_of(TypeId kind);
    template <class Visit>
    bool search_everybody(const Kinds& types, Visit visit);
    template <class Overlaps, class Visit>
    bool search_cell(const Cell& cell, std::uint32_t search, const Kinds& types, Overlaps overlaps,
                     Visit visit);

    std::vector<SpaceEntry> entries;     // by the instance's slot
    std::vector<std::uint32_t> seen_by;  // likewise: the last search that came by
    std::vector<Cell> cells = std::vector<Cell>(cells_across * cells_across);
    Cell giants;  // too large for cells, looked at by every search
    std::vector<Kinds> types_by_kind;
    std::uint32_t searches = 0;  // each has a number: a visit may search too
};

extern Space space;

// ---- Searches

template <class Visit>
bool Space::search_everybody(const Kinds& types, Visit visit) {
    for (SpaceEntry& entry : entries)
        if (entry.instance && types[static_cast<std::size_t>(entry.instance->core.type.index)] &&
            visit(entry, entry.instance->core.birth))
            return true;
    return false;
}

template <class Overlaps, class Visit>
bool Space::search_cell(const Cell& cell, std::uint32_t search, const Kinds& types, Overlaps overlaps,
                        Visit visit) {
    // First who is near, counted without a branch, then the visits: about half of a cell is near, so a
    // processor that guesses at each one is wrong too often.
    constexpr std::size_t at_once = 32;
    for (std::size_t begin = 0; begin < cell.size(); begin += at_once) {
        const Listing* near[at_once];
        std::size_t count = 0;
        const std::size_t end = std::min(cell.size(), begin + at_once);
        for (std::size_t i = begin; i < end; ++i) {
            const Listing& one = cell[i];
            near[count] = &one;
            count += overlaps(one.box) & types[one.type] & (seen_by[one.slot] != search);
        }
        for (std::size_t i = 0; i < count; ++i) {
            const Listing& one = *near[i];
            seen_by[one.slot] = search;  // it may lie in several cells
            if (visit(entries[one.slot], one.birth)) return true;
        }
    }
    return false;
}

template <class Visit>
bool Space::search(const Rect& area, TypeId kind, Visit visit) {
    const Kinds& types = types_of(kind);
    constexpr double widest = cell_size * (cells_across - 1);
    if (!(area.right - area.left < widest && area.bottom - area.top < widest) ||
        !is_near({area.left, area.top}))
        return search_everybody(types, visit);
    const std::uint32_t search = ++searches;
    const auto x = static_cast<float>((area.left + area.right) / 2),
               y = static_cast<float>((area.top + area.bottom) / 2),
               half_width = static_cast<float>((area.right - area.left) / 2),
               half_height = static_cast<float>((area.bottom - area.top) / 2);
    const auto overlaps = [=](const ListedBox& box) {
        return (std::abs(box.x - x) <= box.half_width + half_width) &
               (std::abs(box.y - y) <= box.half_height + half_height);
    };
    const int first_column = cell_number(area.left), last_column = cell_number(area.right),
              last_row = cell_number(area.bottom);
    for (int row = cell_number(area.top); row <= last_row; ++row)
        for (int column = first_column; column <= last_column; ++column)
            if (search_cell(cell(column, row), search, types, overlaps, visit)) return true;
    return search_cell(giants, search, types, overlaps, visit);
}

template <class Visit>
bool Space::search_line(Vec2 from, Vec2 to, TypeId kind, Visit visit) {
    const Kinds& types = types_of(kind);
    const Vec2 way = to - from;
    const double length = std::abs(way.x) + std::abs(way.y);
    constexpr double longest = 100000;
    if (!(length < longest) || !is_near(from)) return search_everybody(types, visit);
    const std::uint32_t search = ++searches;

    // Does the endless line through both ends pass the box? Products with the line's normal tell.
    const auto normal_x = length > 0 ? static_cast<float>(-way.y / length) : 0,
               normal_y = length > 0 ? static_cast<float>(way.x / length) : 0;
    const auto x = static_cast<float>(from.x), y = static_cast<float>(from.y);
    const auto overlaps = [=](const ListedBox& box) {
        return std::abs((box.x - x) * normal_x + (box.y - y) * normal_y) <=
               box.half_width * std::abs(normal_x) + box.half_height * std::abs(normal_y);
    };

    // From cell to cell, each time across the border that the line reaches first. Boxes have room to spare,
    // so a line through a cell's corner may take either way.
    int column = cell_number(from.x), row = cell_number(from.y);
    int cells_left = std::abs(cell_number(to.x) - column) + std::abs(cell_number(to.y) - row);
    const int right = way.x < 0 ? -1 : 1, down = way.y < 0 ? -1 : 1;
    const double column_time = cell_size / std::abs(way.x), row_time = cell_size / std::abs(way.y);
    double next_column = way.x == 0 ? INFINITY : ((column + (right > 0)) * cell_size - from.x) / way.x;
    double next_row = way.y == 0 ? INFINITY : ((row + (down > 0)) * cell_size - from.y) / way.y;
    for (;;) {
        if (search_cell(cell(column, row), search, types, overlaps, visit)) return true;
        if (cells_left-- == 0) return search_cell(giants, search, types, overlaps, visit);
        if (next_column < next_row) {
            next_column += column_time;
            column += right;
        } else {
            next_row += row_time;
            row += down;
        }
    }
}
