#include "engine/activation.h"

#include <algorithm>

#include "engine/room_state.h"

void activate_region(const Rect& region, const std::vector<Ref<Instance>>& always_awake) {
    RoomState& room = running_room();
    const Instance* caller = RunningEvent::self();
    const auto stays = [&](const Instance& instance) {
        return region.contains(instance.position()) || &instance == caller ||
               !type_info(instance.object_index()).setup.sleeps ||
               std::find(always_awake.begin(), always_awake.end(), Ref<Instance>(instance)) !=
                   always_awake.end();
    };
    RosterWalk walk(room.by_kind[0], next_birth());
    while (Instance* instance = walk.next()) {
        if (!stays(*instance)) room.put_to_sleep(*instance);
    }
    std::vector<Instance*> woken;
    room.sleepers.wake(region, woken);
    for (const Ref<Instance> ref : always_awake) {
        Instance* instance = get_alive(ref);
        if (!instance || instance->core.life != Life::asleep) continue;
        if (std::find(woken.begin(), woken.end(), instance) != woken.end())
            continue;  // in the region, or named twice
        room.sleepers.remove(*instance);
        woken.push_back(instance);
    }
    room.wake(woken);
}

void instance_activate_all() {
    constexpr double far = 1e15;
    std::vector<Instance*> woken;
    running_room().sleepers.wake({-far, -far, far, far}, woken);
    running_room().wake(woken);
}

std::vector<Instance*> instances_within(const Rect& region) {
    RoomState& room = running_room();
    std::vector<Instance*> found;
    room.sleepers.find(region, found);
    RosterWalk walk(room.by_kind[0], next_birth());
    while (Instance* instance = walk.next())
        if (region.contains(instance->position())) found.push_back(instance);
    return found;
}
