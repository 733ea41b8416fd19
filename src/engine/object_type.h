// Object types: what the engine knows of each class of instances, and how a class becomes known to it.
// docs/add-an-object-type.md shows the use.
#pragma once
#include <bitset>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/ids.h"

class Instance;

// In the order in which a frame runs them; the last three are no phases.
enum class Event : std::uint8_t {
    animation_end,
    begin_step,
    alarm,
    key_held,
    key_press,
    mouse_held,
    mouse_press,
    step,
    collision,
    body_picture,
    draw_begin,
    draw,
    post_draw,
    draw_gui,
    create,
    destroy,
    clean_up
};
constexpr int event_count = 17;
std::string_view event_name(Event event);

// A family cuts across the classes: loops, counts and queries accept it like a type, but it has no instances
// of its own. `Base` is the class that all its members share and that loops over it give.
//     struct objInterPar : Family<objAllPar> {};
template <class Base>
struct Family {
    using Member = Base;
};
template <class T>
struct MemberOf {
    using type = T;
};
template <class T>
requires requires { typename T::Member; } && std::derived_from<T, Family<typename T::Member>>
struct MemberOf<T> {
    using type = typename T::Member;
};
template <class T>
using Member = typename MemberOf<T>::type;  // T itself, or what a family's members are

constexpr int max_types = 512;
using Kinds = std::bitset<max_types>;

// What to do when an instance overlaps one of a kind. Write on<objAllPar, &objBullet::hit_entity>.
struct CollisionHandler {
    const TypeId* partner;  // of a kind that may be added later
    void (*run)(Instance& self, Instance& other);
};

struct TypeSetup {
    SpriteId sprite;       // what new instances show
    SpriteId mask;         // what collides, if it is not the sprite
    double depth = 0;      // added to the layer's
    bool visible = false;  // the engine draws the sprite; off for all that the world renderer draws
    bool sleeps = true;  // far from the view. Off for menus, timers and others that have no place; inherited
    std::vector<CollisionHandler> collide;  // replaces the parent's handler against the same kind
};

struct TypeInfo {
    std::string name;
    TypeId parent;
    TypeSetup setup;
    Kinds kinds;                     // all that it is: itself, its parents, its families
    std::uint32_t handlers = 0;      // a bit for each Event that its class answers
    std::vector<int> kind_numbers;   // the bits of `kinds`, to walk them
    std::vector<Event> event_lists;  // the phases that visit it
    std::size_t size = 0;
    Instance* (*construct)(void* memory) = nullptr;  // null: never created itself
    std::vector<void*> free_memory;                  // places for further instances
    bool handles(Event event) const { return handlers >> static_cast<int>(event) & 1; }
};

extern std::vector<TypeInfo> object_types;
[[noreturn]] void type_is_missing(const char* name);
inline TypeInfo& type_info(TypeId type) {
    if (!type) type_is_missing("an empty id");
    return object_types[static_cast<std::size_t>(type.index)];
}
int type_count();
void check_types();  // when a room starts: did everything that types speak of get added?
std::string_view object_get_name(TypeId type);  // empty for an empty id
inline bool is_kind(TypeId type, TypeId kind) {
    return type && kind && type_info(type).kinds[static_cast<std::size_t>(kind.index)];
}

template <class T>
inline TypeId registered_type;  // set once, when the type is added
template <>
inline TypeId registered_type<Instance>{0};

template <class T>
TypeId type_of() {
    if (!registered_type<T>) type_is_missing(typeid(T).name());
    return registered_type<T>;
}

// ---- Registration: parents and families before children, in one function for each folder.

TypeId add_type(std::string_view name, TypeInfo info, std::vector<TypeId> families);

template <class T>
void add_family(std::string_view name) {
    registered_type<T> = add_type(name, {}, {});
}

template <class T>
concept Constructible = std::default_initializable<T> && !std::is_abstract_v<T>;

// Which class wrote the handler that T uses tells whether T answers the event at all.
template <class Writer, class... Arguments>
constexpr std::uint32_t handler_bit(void (Writer::*)(Arguments...), Event event) {
    return std::same_as<Writer, Instance> ? 0 : 1u << static_cast<int>(event);
}
template <class T>
constexpr std::uint32_t handlers_of() {
    return handler_bit(&T::animation_end, Event::animation_end) |
           handler_bit(&T::begin_step, Event::begin_step) | handler_bit(&T::on_alarm, Event::alarm) |
           handler_bit(&T::key_held, Event::key_held) | handler_bit(&T::key_press, Event::key_press) |
           handler_bit(&T::mouse_held, Event::mouse_held) | handler_bit(&T::mouse_press, Event::mouse_press) |
           handler_bit(&T::step, Event::step) | handler_bit(&T::body_picture, Event::body_picture) |
           handler_bit(&T::draw_begin, Event::draw_begin) | handler_bit(&T::draw, Event::draw) |
           handler_bit(&T::post_draw, Event::post_draw) | handler_bit(&T::draw_gui, Event::draw_gui) |
           handler_bit(&T::create, Event::create) | handler_bit(&T::destroy, Event::destroy) |
           handler_bit(&T::clean_up, Event::clean_up);
}

// add_type<objHydrant, objAllPar, objInterPar>("objHydrant", {.sprite = spr::hydrant});
template <class T, class Parent, class... Families>
TypeId add_type(std::string_view name, TypeSetup setup = {}) {
    static_assert(std::derived_from<T, Parent> && !std::same_as<T, Parent>, "the parent is T's base class");
    static_assert((std::derived_from<T, Member<Families>> && ...), "a family takes classes of its Base only");
    static_assert(alignof(T) <= alignof(std::max_align_t));
    TypeInfo info;
    info.parent = type_of<Parent>();
    info.setup = std::move(setup);
    info.handlers = handlers_of<T>();
    info.size = sizeof(T);
    if constexpr (Constructible<T>) info.construct = [](void* memory) -> Instance* { return new (memory) T; };
    return registered_type<T> = add_type(name, std::move(info), {type_of<Families>()...});
}

template <class Function>
struct OwnerOf;
template <class Owner, class Partner>
struct OwnerOf<void (Owner::*)(Partner&)> {
    using type = Owner;
};
template <class Partner, auto handler>
inline const CollisionHandler on{
    &registered_type<Partner>, [](Instance& self, Instance& other) {
        using Owner = typename OwnerOf<decltype(handler)>::type;
        (static_cast<Owner&>(self).*handler)(static_cast<Member<Partner>&>(other));
    }};
