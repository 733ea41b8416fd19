// Instances: everything in a room that has events. This is the base class of all object types, the handles by
// which they remember each other, and the verbs that create, find and end them.
//
// A plain pointer or reference is for use at once; whatever is kept is a Ref, tested at each use. The memory
// of a destroyed instance stays until the frame is over, so a running handler may go on to its end.
#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/collision.h"
#include "engine/color.h"
#include "engine/ids.h"
#include "engine/motion.h"
#include "engine/object_type.h"
#include "engine/roster.h"

// Names an instance for good: no later one gets the same. Made from an instance, empty by default.
struct InstanceId {
    std::uint32_t slot = 0, generation = 0;  // generation 0: nobody
    friend bool operator==(InstanceId, InstanceId) = default;
};

enum class Life : std::uint8_t {
    awake,
    asleep,
    away,
    gone
};  // away: in a room that waits to be entered again
constexpr int alarm_count = 12;

// What the engine keeps about an instance. Game code leaves it alone.
struct InstanceCore {
    InstanceId id;
    Birth birth = 0;
    TypeId type;
    Life life = Life::gone;
    std::uint16_t running_alarms = 0;  // a bit for each
    std::array<int, alarm_count> alarms{};
    int room = -1;
    std::uint32_t renewed = 0;              // when its place was last looked at
    int sleep_cell = -1, sleep_place = -1;  // where it lies among the sleepers
};

class Instance : public Motion, public Collider {
public:
    double x = 0, y = 0;
    SpriteId sprite_index;
    SpriteId mask_index;  // collides in place of the sprite, if set
    double image_index = 0, image_xscale = 1, image_yscale = 1, image_angle = 0;  // up to here: what collides
    double image_speed = 1, image_alpha = 1;
    Color image_blend = c_white;
    bool visible = false;  // see TypeSetup; counts only for types added as visible or that draw themselves
    double depth = 0;      // draw events run from the greatest to the smallest
    double xprevious = 0, yprevious = 0;  // where the frame began
    double xstart = 0, ystart = 0;        // where it was created
    InstanceCore core;

    Instance() = default;
    Instance(const Instance&) = delete;
    Instance& operator=(const Instance&) = delete;
    virtual ~Instance() = default;

    // ---- Events, in the order of a frame (docs/frame.md). Override what the type needs, in public; a type
    // costs nothing in the phases that it has no handler for.
    virtual void create() {}         // runs inside instance_create; its caller writes after it
    virtual void animation_end() {}  // the last frame was shown
    virtual void begin_step() {}
    virtual void on_alarm(int) {}
    virtual void key_held(int) {}  // each key that is down, see input.h
    virtual void key_press(int) {}
    virtual void mouse_held(int) {}  // each button, wherever the mouse points
    virtual void mouse_press(int) {}
    virtual void step() {}
    virtual void body_picture() {}  // repaint the own picture, if something changed
    virtual void draw_begin() {}
    virtual void draw();  // unless overridden: the own sprite, if `visible`
    virtual void post_draw() {}
    virtual void draw_gui() {}
    virtual void destroy() {}   // by instance_destroy only
    virtual void clean_up() {}  // once, however it ends: give back what no destructor frees

    // ---- Alarms count frames. Setting restarts the count, 0 or less stops it; fractions are cut.
    void set_alarm(int number, double frames);
    int alarm(int number) const;  // -1: not running; also while its own event runs

    void move_towards_point(double to_x, double to_y, double speed);  // and on in later steps, past it too

    Vec2 position() const { return {x, y}; }
    TypeId object_index() const { return core.type; }
    std::string_view object_name() const { return object_get_name(core.type); }
};

// ---- Handles

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T* instance) : id_(instance ? instance->core.id : InstanceId()) {}
    Ref(const T& instance) : id_(instance.core.id) {}
    template <std::derived_from<T> Child>
    Ref(Ref<Child> ref) : id_(ref.id()) {}

    InstanceId id() const { return id_; }
    bool empty() const { return id_ == InstanceId(); }  // names nobody; a full one may still name the dead
    friend bool operator==(Ref, Ref) = default;

private:
    InstanceId id_;
};

Instance* find_active(InstanceId id);
Instance* find_alive(InstanceId id);

template <class T>
T* get(Ref<T> ref) {  // the instance if it is alive and awake, else null
    return static_cast<T*>(find_active(ref.id()));
}
template <class T>
T* get_alive(Ref<T> ref) {  // sleepers too
    return static_cast<T*>(find_alive(ref.id()));
}
template <class T>
bool instance_exists(Ref<T> ref) {  // alive and awake
    return find_active(ref.id()) != nullptr;
}
template <class T>
bool instance_alive(Ref<T> ref) {  // not destroyed: ask this before giving something up for good
    return find_alive(ref.id()) != nullptr;
}
inline bool instance_exists(const Instance& instance) { return instance.core.life == Life::awake; }
inline bool instance_alive(const Instance& instance) { return instance.core.life != Life::gone; }

// ---- Kinds

template <class T>
bool is(const Instance& instance) {  // of the type, a child of it, or of the family
    return is_kind(instance.core.type, type_of<T>());
}
template <class T>
Member<T>* as(Instance* instance) {  // the same instance as a T, null if it is none
    return instance && is<T>(*instance) ? static_cast<Member<T>*>(instance) : nullptr;
}
template <class T>
const Member<T>* as(const Instance* instance) {
    return as<T>(const_cast<Instance*>(instance));
}

// ---- Creation and ending

// Layers give new instances their depth, which Create may replace.
enum class Layer { instances, instances_water, ocean };

Instance& instance_create(TypeId type, double x, double y, Layer layer = Layer::instances);

template <class T>
T& instance_create(double x, double y) {
    return static_cast<T&>(instance_create(type_of<T>(), x, y));
}
template <class T>
T& instance_create_layer(double x, double y, Layer layer) {
    return static_cast<T&>(instance_create(type_of<T>(), x, y, layer));
}

// Destroy and Clean Up run at once. Again, or with nobody: nothing happens.
void instance_destroy(Instance& instance);
inline void instance_destroy(Instance* instance) {
    if (instance) instance_destroy(*instance);
}
template <class T>
void instance_destroy(Ref<T> ref) {
    instance_destroy(find_alive(ref.id()));
}

// ---- Loops

Birth next_birth();
const Roster& awake_of_kind(TypeId kind);
const Roster& all_instances();  // awake and asleep

// Whoever hands out an instance notes it: it may be moved or turned, and queries look at it again.
struct NotedInstances {
    std::vector<Instance*> list;
    std::size_t caught_up = 0;  // so many were there at the last query
    void clear() {
        list.clear();
        caught_up = 0;
    }
};
inline NotedInstances noted;
inline void note(Instance& instance) {
    if (noted.list.empty() || noted.list.back() != &instance) noted.list.push_back(&instance);
}

// A loop over a roster, which holds members of T only or, with `choose`, others too.
template <class T, bool choose>
class InstanceLoop {
public:
    explicit InstanceLoop(const Roster& roster) : roster(roster) {}

    struct End {};
    class Iterator {
    public:
        explicit Iterator(const Roster& roster) : walk(roster, next_birth()) { ++*this; }
        Member<T>& operator*() const { return static_cast<Member<T>&>(*current); }
        void operator++() {
            current = walk.next();
            if constexpr (choose)
                while (current && !is<T>(*current)) current = walk.next();
            if (current) note(*current);
        }
        bool operator!=(End) const { return current != nullptr; }

    private:
        RosterWalk walk;
        Instance* current = nullptr;
    };
    Iterator begin() const { return Iterator(roster); }
    End end() const { return {}; }

private:
    const Roster& roster;
};

// for (objHuman& human : instances<objHuman>()): the awake ones of a type or family, children included, in
// order of creation. Who is created in the loop is not visited; who is destroyed or put to sleep is skipped.
template <class T>
InstanceLoop<T, false> instances() {
    return InstanceLoop<T, false>(awake_of_kind(type_of<T>()));
}
template <class T>
InstanceLoop<T, true> instances_all() {  // sleepers too: for saves and clearing up, never in a step
    return InstanceLoop<T, true>(all_instances());
}

inline int instance_number(TypeId kind) { return awake_of_kind(kind).count(); }
template <class T>
int instance_number() {
    return instance_number(type_of<T>());
}

template <class T>
Member<T>* instance_nearest(double x, double y) {  // by position; null if there is none
    Instance* nearest = nullptr;
    double best = 0;
    RosterWalk walk(awake_of_kind(type_of<T>()), next_birth());
    while (Instance* one = walk.next()) {
        const double distance = (one->x - x) * (one->x - x) + (one->y - y) * (one->y - y);
        if (!nearest || distance < best) nearest = one, best = distance;
    }
    if (nearest) note(*nearest);
    return static_cast<Member<T>*>(nearest);
}

// ---- Mistakes

// Stops on wrong use by a programmer, with a message that names the instance and the event that run.
[[noreturn]] void misuse(std::string_view what);
