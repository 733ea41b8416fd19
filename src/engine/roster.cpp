/*
 * Keeps entries sorted by birth number, so that a birth is found by binary search. Leaving only
 * nulls an entry; close_holes erases the nulls and, like an insertion in the middle, changes
 * arrangement, which tells a RosterWalk that its index is stale. After add_later, settle must run
 * before anything searches, since the new tail may be out of order.
 */
#include "engine/roster.h"

#include <algorithm>

std::size_t Roster::first_from(Birth birth) const {
    const auto found =
        std::lower_bound(entries.begin(), entries.end(), birth,
                         [](const Entry& entry, Birth wanted) { return entry.birth < wanted; });
    return static_cast<std::size_t>(found - entries.begin());
}

void Roster::join(Birth birth, Instance& instance) {
    ++members;
    if (entries.empty() || entries.back().birth < birth) {
        entries.push_back({birth, &instance});
    } else if (const std::size_t place = first_from(birth); entries[place].birth == birth) {
        entries[place].instance = &instance;  // the hole that it left
    } else {
        entries.insert(entries.begin() + static_cast<std::ptrdiff_t>(place), {birth, &instance});
        ++arrangement;
    }
    settled = entries.size();
}

void Roster::leave(Birth birth, const Instance& instance) {
    const std::size_t place = first_from(birth);
    if (place == entries.size() || entries[place].instance != &instance) return;
    entries[place].instance = nullptr;
    --members;
    // With 10 members left, the holes are closed once there are more than 52 entries, so the cost
    // of moving entries is spread over many departures.
    if (entries.size() > 2 * static_cast<std::size_t>(members) + 32) close_holes();
}

void Roster::close_holes() {
    std::erase_if(entries, [](const Entry& entry) { return !entry.instance; });
    settled = entries.size();
    ++arrangement;
}

void Roster::settle() {
    if (settled == entries.size()) return;
    const auto by_birth = [](const Entry& a, const Entry& b) { return a.birth < b.birth; };
    const auto added = entries.begin() + static_cast<std::ptrdiff_t>(settled);
    // Merging is needed only if the first new entry is older than the last settled one.
    if (settled > 0 && !by_birth(*(added - 1), *added)) {
        std::inplace_merge(entries.begin(), added, entries.end(), by_birth);
    }
    close_holes();
}

Instance* RosterWalk::next() {
    if (arrangement != roster->arrangement) {
        arrangement = roster->arrangement;
        // After a visit to birth 7 the walk goes on at the first entry of 8 or later, wherever
        // that now lies.
        place = roster->first_from(last + 1);
    }
    while (place < roster->entries.size()) {
        const Roster::Entry& entry = roster->entries[place];
        if (entry.birth >= end) return nullptr;
        ++place;
        if (!entry.instance) continue;
        last = entry.birth;
        return entry.instance;
    }
    return nullptr;
}
