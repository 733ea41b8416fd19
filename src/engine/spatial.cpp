/*
 * Keeps awake instances in a grid of cells, by boxes somewhat larger than their masks, so that a
 * query reads a few cells instead of everybody. list() works out the box, stores it in the entry
 * and puts a copy into the cells that it touches; unlist() finds those cells again by the same
 * stored box. renew() does both, but only once the mask has left its box. A query relies on
 * catch_up() having renewed whoever the running event may have changed.
 */
#include "engine/spatial.h"

#include <algorithm>

#include "engine/room_state.h"
#include "engine/sprite_data.h"

Space space;

void space_add(Instance& instance) { space.add(instance); }
void space_remove(Instance& instance) { space.remove(instance); }
void space_renew(Instance& instance) { space.renew(instance); }

// Who is not listed gets an entry for the moment. The const_cast is needed because an entry holds
// a plain pointer; mask() only reads through it.
TurnedMask mask_of(const Instance& instance) {
    if (SpaceEntry* entry = space.find(instance)) return entry->mask();
    SpaceEntry passing;
    passing.instance = const_cast<Instance*>(&instance);
    return passing.mask();
}

void SpaceEntry::take_picture(SpriteId new_sprite) {
    sprite = new_sprite;
    frame = instance->image_index;
    turned.set(&sprite_frame(sprite_info(sprite), frame).mask, instance->image_xscale, instance->image_yscale,
               instance->image_angle);
}

// A mask from 100 to 132, listed with 1 px of room, has a box from 99 to 133. Moved by 0.5 it
// still passes, as 132.5 + 0.5 is 133; moved by 0.6 it must be listed anew.
bool SpaceEntry::is_listed_right() {
    constexpr double rounding = 0.5;  // boxes are listed as floats
    const Rect now = box();
    return now.left - rounding >= listed.x - listed.half_width &&
           now.right + rounding <= listed.x + listed.half_width &&
           now.top - rounding >= listed.y - listed.half_height &&
           now.bottom + rounding <= listed.y + listed.half_height;
}

void Space::add(Instance& instance) {
    const std::size_t slot = instance.core.id.slot;
    if (slot >= entries.size()) {
        entries.resize(std::max(slot + 1, entries.size() * 2));
        seen_by.resize(entries.size());
    }
    // The slot must not be listed any more: emptying the entry forgets the box by which unlist()
    // finds its cells. It also sets times_listed back, so a new owner of the slot starts with
    // little room.
    entries[slot] = {};
    entries[slot].instance = &instance;
    list(entries[slot]);
}

void Space::remove(Instance& instance) {
    SpaceEntry* entry = find(instance);
    if (!entry) return;
    // Before the pointer is cleared, since unlist() reads the slot through it.
    unlist(*entry);
    entry->instance = nullptr;
}

void Space::renew(Instance& instance) {
    SpaceEntry* entry = find(instance);
    if (!entry || entry->is_listed_right()) return;
    unlist(*entry);
    list(*entry);
}

void Space::list(SpaceEntry& entry) {
    // Frames may follow each other without any event, so the box holds the masks of all of them.
    Rect area = entry.mask().box();
    // mask() above has just brought entry.sprite and entry.turned up to date; both are used from
    // here on.
    const SpriteInfo& sprite = sprite_info(entry.sprite);
    if (sprite.frames.size() > 1) {
        // Inside out, so that it stays so if no frame has a mask; the area is then an empty Rect.
        Rect all{INFINITY, INFINITY, -INFINITY, -INFINITY};
        for (const FrameInfo& frame : sprite.frames) {
            const MaskShape& mask = frame.mask;
            if (mask.kind == MaskShape::Kind::none) continue;
            all = {std::min<double>(all.left, mask.left), std::min<double>(all.top, mask.top),
                   std::max<double>(all.right, mask.right), std::max<double>(all.bottom, mask.bottom)};
        }
        area = all.left < all.right ? entry.turned.around(all) : Rect();
    }
    area = area.moved(entry.instance->position());
    // What moves again and again gets room to do so; what is placed and stays has a box that fits.
    area = area.grown(entry.times_listed++ < 4 ? 1 : 32);

    // Stays nowhere, and so in no cell, if a corner is too far out or not a number: is_near() is
    // false for both.
    entry.listed = {};
    if (is_near({area.left, area.top}) && is_near({area.right, area.bottom}))
        entry.listed = {static_cast<float>((area.left + area.right) / 2),
                        static_cast<float>((area.top + area.bottom) / 2),
                        static_cast<float>((area.right - area.left) / 2),
                        static_cast<float>((area.bottom - area.top) / 2)};
    const InstanceCore& core = entry.instance->core;
    const Listing listing{entry.listed, core.id.slot, static_cast<std::uint32_t>(core.type.index),
                          core.birth};
    each_cell(entry.listed, [&](Cell& cell) { cell.push_back(listing); });
}

// Every cell that each_cell() names must hold the slot, as the result of the search is used
// unchecked. So entry.listed may not change between list() and here. The last listing fills the
// gap, which changes the order in the cell.
void Space::unlist(SpaceEntry& entry) {
    const std::uint32_t slot = entry.instance->core.id.slot;
    each_cell(entry.listed, [&](Cell& cell) {
        const auto found =
            std::find_if(cell.begin(), cell.end(), [&](const Listing& one) { return one.slot == slot; });
        *found = cell.back();
        cell.pop_back();
    });
}

template <class Change>
void Space::each_cell(const ListedBox& box, Change change) {
    if (box.half_width < 0) return;
    // At most 2048 px to either side, so a box spans no more than 17 columns and the grid, 256
    // across, cannot wrap round to the same cell twice.
    constexpr float largest = 8 * cell_size;
    if (box.half_width > largest || box.half_height > largest) return change(giants);
    const int last_column = cell_number(box.x + box.half_width),
              last_row = cell_number(box.y + box.half_height);
    for (int row = cell_number(box.y - box.half_height); row <= last_row; ++row)
        for (int column = cell_number(box.x - box.half_width); column <= last_column; ++column)
            change(cell(column, row));
}

const Kinds& Space::types_of(TypeId kind) {
    const auto known = static_cast<std::size_t>(type_count());
    // Turns the types' lists of kinds round into a set of types for each kind; done at the first
    // query and again if the number of types has changed.
    if (types_by_kind.size() != known) {
        types_by_kind.assign(known, {});
        for (std::size_t type = 0; type < known; ++type)
            for (const int number : type_info(TypeId{static_cast<int>(type)}).kind_numbers)
                types_by_kind[static_cast<std::size_t>(number)].set(type);
    }
    return types_by_kind[static_cast<std::size_t>(kind.index)];
}

// A loop notes each member that it visits, and may ask a question for each. So a query looks again at the
// latest notes only, and once at those that have come since the last query. The event's end looks at all of
// them.
void Space::catch_up() {
    constexpr std::size_t latest = 32;
    const std::size_t count = noted.list.size();
    // With 100 notes and 90 caught up, it starts at 68, for the latest 32; with 50 caught up, at
    // 50, so that no new one is missed.
    const std::size_t from = std::min(noted.caught_up, count > latest ? count - latest : 0);
    for (std::size_t i = from; i < count; ++i) renew(*noted.list[i]);
    noted.caught_up = count;
    if (Instance* self = RunningEvent::self()) renew(*self);
}
