/*
 * Takes the instances of the running room through one update or one phase of drawing. An update
 * first settles what was left over, then runs its phases in a fixed order; the limit on births is
 * taken before the first, so that whoever is born midway sits out the phases that heed it. After
 * each phase a wish for another room is carried out, and what remains of the update is dropped.
 * Drawing collects its listeners first and sorts them by depth, except for the body pictures.
 */
#include "engine/frame.h"

#include <algorithm>

#include "engine/input.h"
#include "engine/room_state.h"
#include "engine/spatial.h"
#include "engine/sprite_data.h"

namespace {
// An event of everybody who has it, in order of creation. Who is born later than `before` waits for the next
// frame.
template <class Handler, class... Arguments>
void run_phase(Event event, Birth before, Handler handler, Arguments... arguments) {
    RosterWalk walk(running_room().by_event[static_cast<std::size_t>(event)], before);
    while (Instance* instance = walk.next()) {
        const RunningEvent running(*instance, event);
        (instance->*handler)(arguments...);
    }
}

// The next frame of its sprite; past the last one it begins again.
void animate(Instance& instance) {
    const auto frames = static_cast<double>(sprite_info(instance.sprite_index).frames.size());
    // Without frames any index from 0 up would count as past the end, and animation_end would come
    // at every update.
    if (frames == 0) return;
    instance.image_index += instance.image_speed;
    // With 4 frames, 3.5 at speed 1 becomes 4.5 and wraps to 0.5; 0.25 at speed -0.5 becomes -0.25
    // and wraps to 3.75. Only one round is taken off, so a speed beyond the number of frames can
    // leave the index outside.
    if (instance.image_index < 0)
        instance.image_index += frames;
    else if (ge(instance.image_index, frames))
        instance.image_index = std::max(0.0, instance.image_index - frames);
    else
        return;
    if (!type_info(instance.core.type).handles(Event::animation_end)) return;
    const RunningEvent running(instance, Event::animation_end);
    instance.animation_end();
}

void start_frame(Birth before) {
    RosterWalk walk(running_room().by_kind[0], before);
    while (Instance* instance = walk.next()) {
        // Noted before any event of this update runs, so later phases can tell where the instance
        // stood.
        instance->xprevious = instance->x;
        instance->yprevious = instance->y;
        if (instance->image_speed != 0) animate(*instance);
    }
}

// First every alarm 0, then every alarm 1 ... An alarm that is set to 1 for a later number still fires today.
void run_alarms(Birth before) {
    // Counting and firing are separate passes: a handler that sets an alarm of its own number
    // cannot have it counted down again in this update.
    std::vector<Instance*> due;
    for (std::size_t number = 0; number < alarm_count; ++number) {
        const auto bit = static_cast<std::uint16_t>(1 << number);
        due.clear();
        RosterWalk walk(running_room().alarmed, before);
        while (Instance* instance = walk.next()) {
            // An alarm counts only while its bit is set. Set to 3, it falls due at the third
            // countdown.
            if (instance->core.running_alarms & bit && --instance->core.alarms[number] == 0)
                due.push_back(instance);
        }
        for (Instance* instance : due) {
            const InstanceCore& core = instance->core;
            // The handler of an instance earlier in the list may have changed this one: no longer
            // awake, alarm stopped, or set anew to, say, 5, which then simply runs on.
            if (core.life != Life::awake || !(core.running_alarms & bit) || core.alarms[number] > 0) continue;
            // Must come before the handler, which may set the same alarm again; clearing it
            // afterwards would wipe that out.
            instance->set_alarm(static_cast<int>(number), -1);
            const RunningEvent running(*instance, Event::alarm);
            instance->on_alarm(static_cast<int>(number));
        }
    }
}

// Keys by rising code, then buttons; each reaches everybody who listens.
void run_input(Birth before) {
    constexpr int first_key = 2, last_key = 255, last_button = 3;  // key 1 stands for any key
    for (int key = first_key; key <= last_key; ++key) {
        if (keyboard_check(key)) run_phase(Event::key_held, before, &Instance::key_held, key);
    }
    for (int key = first_key; key <= last_key; ++key) {
        if (keyboard_check_pressed(key)) run_phase(Event::key_press, before, &Instance::key_press, key);
    }
    for (int button = 1; button <= last_button; ++button) {
        if (mouse_check_button(button)) run_phase(Event::mouse_held, before, &Instance::mouse_held, button);
    }
    for (int button = 1; button <= last_button; ++button) {
        if (mouse_check_button_pressed(button))
            run_phase(Event::mouse_press, before, &Instance::mouse_press, button);
    }
}

void move_by_speed(Birth before) {
    RosterWalk walk(running_room().by_kind[0], before);
    while (Instance* instance = walk.next()) {
        if (instance->hspeed() == 0 && instance->vspeed() == 0) continue;
        instance->x += instance->hspeed();
        instance->y += instance->vspeed();
        // Only after both coordinates have changed, and before the collisions, which are the next
        // phase.
        space_renew(*instance);
    }
}

// Greatest depth first, older ones first among equals.
void draw_by_depth(Event event, void (Instance::*handler)()) {
    // Shared by all calls: a draw handler must not start another drawing by depth, which would
    // refill the list under this loop.
    static std::vector<Instance*> order;  // kept for its memory only
    order.clear();
    RosterWalk walk(running_room().by_event[static_cast<std::size_t>(event)], next_birth());
    while (Instance* instance = walk.next()) order.push_back(instance);
    // std::sort does not keep equals in place, so birth has to decide. Depths 10, 0, 10 in order
    // of birth are drawn first, third, second.
    std::sort(order.begin(), order.end(), [](const Instance* a, const Instance* b) {
        return a->depth != b->depth ? a->depth > b->depth : a->core.birth < b->core.birth;
    });
    for (Instance* instance : order) {
        if (instance->core.life != Life::awake) continue;
        const RunningEvent running(*instance, event);
        (instance->*handler)();
    }
}
}  // namespace

bool frame_update() {
    renew_noted_instances();
    running_room().free_destroyed();
    if (change_rooms()) return false;
    const Birth before = next_birth();
    // Movement follows the step events, so a speed set there counts in the same update, and
    // collisions see the new places.
    void (*const phases[])(Birth) = {
        start_frame,
        [](Birth b) { run_phase(Event::begin_step, b, &Instance::begin_step); },
        run_alarms,
        run_input,
        [](Birth b) { run_phase(Event::step, b, &Instance::step); },
        move_by_speed,
        [](Birth) { run_collision_events(); },
    };
    for (const auto phase : phases) {
        phase(before);
        if (change_rooms()) return false;
    }
    return true;
}

bool frame_draw(DrawPhase phase) {
    switch (phase) {
        case DrawPhase::bodies:
            run_phase(Event::body_picture, next_birth(), &Instance::body_picture);
            break;
        case DrawPhase::world:
            // Two separate rounds: every draw_begin comes before the first draw, whatever the
            // depths.
            draw_by_depth(Event::draw_begin, &Instance::draw_begin);
            draw_by_depth(Event::draw, &Instance::draw);
            break;
        case DrawPhase::post:
            draw_by_depth(Event::post_draw, &Instance::post_draw);
            break;
        case DrawPhase::gui:
            draw_by_depth(Event::draw_gui, &Instance::draw_gui);
            break;
    }
    return !change_rooms();
}
