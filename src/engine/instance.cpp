#include "engine/instance.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/draw.h"
#include "engine/room_state.h"
#include "engine/spatial.h"

namespace {
struct Slot {
    Instance* instance = nullptr;
    std::uint32_t generation = 1;
};
std::vector<Slot> slots;
std::vector<std::uint32_t> free_slots;

InstanceId take_slot(Instance& instance) {
    if (free_slots.empty()) {
        free_slots.push_back(static_cast<std::uint32_t>(slots.size()));
        slots.emplace_back();
    }
    const std::uint32_t slot = free_slots.back();
    free_slots.pop_back();
    slots[slot].instance = &instance;
    return {slot, slots[slot].generation};
}

void give_slot_back(InstanceId id) {
    slots[id.slot].instance = nullptr;
    ++slots[id.slot].generation;
    free_slots.push_back(id.slot);
}

// Instances of a type lie side by side, in the order of their creation as far as possible.
void* take_memory(TypeInfo& info) {
    static std::vector<std::unique_ptr<std::byte[]>> blocks;
    if (info.free_memory.empty()) {
        constexpr std::size_t unit = alignof(std::max_align_t), block_size = 16384;
        const std::size_t size = (info.size + unit - 1) / unit * unit,
                          count = std::max<std::size_t>(1, block_size / size);
        std::byte* block = blocks.emplace_back(new std::byte[size * count]).get();
        for (std::size_t i = count; i-- > 0;) info.free_memory.push_back(block + i * size);
    }
    void* memory = info.free_memory.back();
    info.free_memory.pop_back();
    return memory;
}

double layer_depth(Layer layer) { return 100.0 * static_cast<int>(layer); }

Birth births = 0;
Instance* running_self = nullptr;
Event running_event{};
}  // namespace

// ---- Events and notes

RunningEvent::RunningEvent(Instance& self, Event event)
    : outer_self(running_self), outer_event(running_event) {
    running_self = &self;
    running_event = event;
    note(self);
}

RunningEvent::~RunningEvent() {
    running_self = outer_self;
    running_event = outer_event;
    if (!running_self) renew_noted_instances();
}

Instance* RunningEvent::self() { return running_self; }

void renew_noted_instances() {
    static std::uint32_t round = 0;
    ++round;
    for (Instance* instance : noted.list) {
        if (std::exchange(instance->core.renewed, round) == round)
            continue;  // loops note the same ones often
        if (instance->core.life == Life::awake) space_renew(*instance);
        if (instance->core.life == Life::asleep) room_of(*instance).sleepers.renew(*instance);
    }
    noted.clear();
}

void misuse(std::string_view what) {
    std::string message;
    if (running_self) {
        message =
            std::string(running_self->object_name()) + ", " + std::string(event_name(running_event)) + ": ";
    }
    throw std::logic_error(message + std::string(what));
}

// ---- Creation and ending

Instance& instance_create(TypeId type, double x, double y, Layer layer) {
    TypeInfo& info = type_info(type);
    if (!info.construct) misuse(info.name + " has no instances of its own");
    Instance& instance = *info.construct(take_memory(info));
    instance.x = instance.xprevious = instance.xstart = x;
    instance.y = instance.yprevious = instance.ystart = y;
    instance.sprite_index = info.setup.sprite;
    instance.mask_index = info.setup.mask;
    instance.depth = layer_depth(layer) + info.setup.depth;
    instance.visible = info.setup.visible;
    instance.core.type = type;
    instance.core.birth = new_birth();
    running_room().add(instance);
    if (instance.core.life == Life::gone) return instance;  // the room ends: nobody is born any more
    instance.core.id = take_slot(instance);
    space_add(instance);
    if (info.handles(Event::create)) {
        const RunningEvent event(instance, Event::create);
        instance.create();
    }
    note(instance);  // its creator writes to it next
    return instance;
}

void end_instance(Instance& instance, bool with_destroy) {
    room_of(instance).remove(instance);
    give_slot_back(instance.core.id);
    const TypeInfo& info = type_info(instance.core.type);
    if (with_destroy && info.handles(Event::destroy)) {
        const RunningEvent event(instance, Event::destroy);
        instance.destroy();
    }
    if (info.handles(Event::clean_up)) {
        const RunningEvent event(instance, Event::clean_up);
        instance.clean_up();
    }
}

void instance_destroy(Instance& instance) {
    if (instance.core.life != Life::gone) end_instance(instance, true);
}

// ---- Finding

Instance* find_alive(InstanceId id) {
    if (id.generation == 0 || slots[id.slot].generation != id.generation) return nullptr;
    Instance* instance = slots[id.slot].instance;
    note(*instance);
    return instance;
}

Instance* find_active(InstanceId id) {
    if (id.generation == 0 || slots[id.slot].generation != id.generation) return nullptr;
    Instance* instance = slots[id.slot].instance;
    if (instance->core.life != Life::awake) return nullptr;
    note(*instance);
    return instance;
}

Birth next_birth() { return births + 1; }
Birth new_birth() { return ++births; }
const Roster& awake_of_kind(TypeId kind) {
    return running_room().by_kind[static_cast<std::size_t>(kind.index)];
}
const Roster& all_instances() { return running_room().everything; }

void Instance::draw() {
    if (visible) draw_self(*this);
}

// ---- Alarms

void Instance::set_alarm(int number, double frames) {
    if (number < 0 || number >= alarm_count) misuse("there is no such alarm");
    const auto bit = static_cast<std::uint16_t>(1 << number);
    const std::uint16_t before = core.running_alarms;
    const int count = frames < 1 ? 0 : static_cast<int>(std::min(frames, 2e9));
    core.alarms[static_cast<std::size_t>(number)] = count;
    core.running_alarms = static_cast<std::uint16_t>(count > 0 ? before | bit : before & ~bit);
    if (core.life != Life::awake && core.life != Life::away) return;
    if (!before && core.running_alarms) room_of(*this).alarmed.join(core.birth, *this);
    if (before && !core.running_alarms) room_of(*this).alarmed.leave(core.birth, *this);
}

int Instance::alarm(int number) const {
    if (number < 0 || number >= alarm_count) misuse("there is no such alarm");
    return core.running_alarms >> number & 1 ? core.alarms[static_cast<std::size_t>(number)] : -1;
}

void Instance::move_towards_point(double to_x, double to_y, double speed) {
    set_direction(point_direction(x, y, to_x, to_y));
    set_speed(speed);
}
