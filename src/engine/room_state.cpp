/*
 * Keeps the rosters of a room in step with what its instances do. An instance is in `everything`
 * from `add` to `let_go`; while awake it is also in the rosters of its kinds and events, while
 * asleep in a cell of the sleepers instead. Destroyed instances leave all of these at once, but
 * their memory is freed later, in one go.
 */
#include "engine/room_state.h"

#include <algorithm>

#include "engine/spatial.h"

namespace {
constexpr double cell_size = 256;
}

// ---- Sleepers

void Sleepers::set_size(double width, double height) {
    // A room of 1920 by 1080 gets 8 columns and 5 rows, 40 cells.
    columns = std::max(1, static_cast<int>(width / cell_size) + 1);
    rows = std::max(1, static_cast<int>(height / cell_size) + 1);
    cells.resize(static_cast<std::size_t>(columns * rows));
}

// Clamps before the cast, so places outside count to the border cells, for instances and for
// searched regions alike.
int Sleepers::column(double x) const { return static_cast<int>(clamp(x / cell_size, 0, columns - 1)); }
int Sleepers::row(double y) const { return static_cast<int>(clamp(y / cell_size, 0, rows - 1)); }

// The instance remembers its cell and its place there, so `remove` needs no search and works even
// after it has moved.
void Sleepers::add(Instance& instance) {
    instance.core.sleep_cell = row(instance.y) * columns + column(instance.x);
    std::vector<Instance*>& cell = cells[static_cast<std::size_t>(instance.core.sleep_cell)];
    instance.core.sleep_place = static_cast<int>(cell.size());
    cell.push_back(&instance);
    ++members;
}

void Sleepers::remove(Instance& instance) {
    std::vector<Instance*>& cell = cells[static_cast<std::size_t>(instance.core.sleep_cell)];
    Instance* last = cell.back();
    // The last one fills the gap, so nothing else shifts. If the instance is itself the last, this
    // changes nothing.
    cell[static_cast<std::size_t>(instance.core.sleep_place)] = last;
    last->core.sleep_place = instance.core.sleep_place;
    cell.pop_back();
    --members;
}

void Sleepers::renew(Instance& instance) {
    if (instance.core.sleep_cell == row(instance.y) * columns + column(instance.x)) return;
    remove(instance);
    add(instance);
}

// The cells only narrow the choice; the position decides, as a cell may reach beyond the region.
void Sleepers::find(const Rect& region, std::vector<Instance*>& found) const {
    for (int j = row(region.top); j <= row(region.bottom); ++j)
        for (int i = column(region.left); i <= column(region.right); ++i)
            for (Instance* instance : cells[static_cast<std::size_t>(j * columns + i)])
                if (region.contains(instance->position())) found.push_back(instance);
}

void Sleepers::wake(const Rect& region, std::vector<Instance*>& woken) {
    // What the caller already had in `woken` is not ours to remove. Taking out waits until the
    // search is over, since `remove` reorders the cells that `find` walks through.
    const auto others = static_cast<std::ptrdiff_t>(woken.size());
    find(region, woken);
    std::for_each(woken.begin() + others, woken.end(), [this](Instance* one) { remove(*one); });
}

// ---- Room state

void RoomState::add(Instance& instance) {
    // Straight to the destroyed ones, without a place in any roster, so the walk in `end` does not
    // meet it.
    if (ending) return destroyed.push_back(&instance);
    instance.core.room = room.index;
    instance.core.life = Life::awake;
    const Birth birth = instance.core.birth;
    const TypeInfo& info = type_info(instance.core.type);
    everything.join(birth, instance);
    for (const int kind : info.kind_numbers) by_kind[static_cast<std::size_t>(kind)].join(birth, instance);
    for (const Event event : info.event_lists)
        by_event[static_cast<std::size_t>(event)].join(birth, instance);
    if (instance.core.running_alarms) alarmed.join(birth, instance);
}

// Leaves `everything` alone, as sleepers stay in it. An instance that is `away` was already taken
// out of the space.
void RoomState::leave_awake(Instance& instance) {
    const Birth birth = instance.core.birth;
    const TypeInfo& info = type_info(instance.core.type);
    for (const int kind : info.kind_numbers) by_kind[static_cast<std::size_t>(kind)].leave(birth, instance);
    for (const Event event : info.event_lists)
        by_event[static_cast<std::size_t>(event)].leave(birth, instance);
    if (instance.core.running_alarms) alarmed.leave(birth, instance);
    if (instance.core.life == Life::awake) space_remove(instance);
}

void RoomState::put_to_sleep(Instance& instance) {
    // Before the change to `asleep`, because leave_awake takes only awake ones out of the space.
    leave_awake(instance);
    instance.core.life = Life::asleep;
    sleepers.add(instance);
}

// Sorted by birth, the order in which rosters are kept. The newcomers are gathered first and each
// roster is settled once for all of them, not once for each instance.
void RoomState::wake(std::vector<Instance*>& woken) {
    if (woken.empty()) return;
    std::sort(woken.begin(), woken.end(),
              [](const Instance* a, const Instance* b) { return a->core.birth < b->core.birth; });
    for (Instance* instance : woken) {
        const Birth birth = instance->core.birth;
        const TypeInfo& info = type_info(instance->core.type);
        for (const int kind : info.kind_numbers)
            by_kind[static_cast<std::size_t>(kind)].add_later(birth, *instance);
        for (const Event event : info.event_lists) {
            by_event[static_cast<std::size_t>(event)].add_later(birth, *instance);
        }
        if (instance->core.running_alarms) alarmed.add_later(birth, *instance);
        instance->core.life = Life::awake;
        space_add(*instance);
    }
    for (Roster& roster : by_kind) roster.settle();
    for (Roster& roster : by_event) roster.settle();
    alarmed.settle();
}

void RoomState::let_go(Instance& instance) {
    if (instance.core.life == Life::asleep)
        sleepers.remove(instance);
    else
        leave_awake(instance);
    everything.leave(instance.core.birth, instance);
}

// The object stays in memory until free_destroyed, so pointers to it can still be read in the
// meantime.
void RoomState::remove(Instance& instance) {
    let_go(instance);
    instance.core.life = Life::gone;
    destroyed.push_back(&instance);
}

void RoomState::free_destroyed() {
    for (Instance* instance : destroyed) {
        std::vector<void*>& free_memory = type_info(instance->core.type).free_memory;
        // The start of the whole object, which may differ from that of its Instance part. Type and
        // address must be taken before the destructor runs; the memory then goes back to the list
        // of its type.
        void* memory = dynamic_cast<void*>(instance);
        instance->~Instance();
        free_memory.push_back(memory);
    }
    destroyed.clear();
}

void RoomState::end() {
    ending = true;
    RosterWalk walk(everything, next_birth());
    while (Instance* instance = walk.next()) end_instance(*instance, false);
    // Noted instances may be among the destroyed, so this comes before their memory is given up.
    renew_noted_instances();
    free_destroyed();
    ending = false;
}
