/*
 * Keeps the table of object types, where a type's id is its index, and completes each row as it is
 * added. add_type merges in what the parent and the families bring, works out which phases visit
 * the type, and enters it under its name. Parent and families must therefore be in the table
 * first; collision partners may follow later, and check_types looks for those that never came.
 */
#include "engine/object_type.h"

#include <algorithm>

#include "engine/instance.h"
#include "engine/names.h"

namespace {
constexpr Event phases_by_list[] = {Event::begin_step, Event::key_held,     Event::key_press,
                                    Event::mouse_held, Event::mouse_press,  Event::step,
                                    Event::collision,  Event::body_picture, Event::draw_begin,
                                    Event::draw,       Event::post_draw,    Event::draw_gui};
}  // namespace

// Room for all from the start: infos keep their place when further types are added.
std::vector<TypeInfo> object_types = [] {
    std::vector<TypeInfo> types;
    types.reserve(max_types);
    // Index 0 must match registered_type<Instance>; `kinds` 1 is bit 0, the type itself.
    types.push_back({.name = "Instance", .kinds = 1, .kind_numbers = {0}});
    return types;
}();

std::string_view event_name(Event event) {
    // In the order of Event, which is the index here.
    constexpr std::string_view names[event_count] = {
        "Animation End", "Begin Step", "Alarm",     "Held Key",     "Key Press",  "Held Mouse",
        "Mouse Press",   "Step",       "Collision", "Body Picture", "Draw Begin", "Draw",
        "Post Draw",     "Draw GUI",   "Create",    "Destroy",      "Clean Up"};
    return names[static_cast<int>(event)];
}

void type_is_missing(const char* name) {
    misuse(std::string("a type is used that was never added: ") + name);
}

int type_count() { return static_cast<int>(object_types.size()); }

void check_types() {
    for (const TypeInfo& info : object_types) {
        for (const CollisionHandler& handler : info.setup.collide) {
            if (!*handler.partner) misuse(info.name + " collides with a kind that was never added");
        }
    }
}

std::string_view object_get_name(TypeId type) { return type ? std::string_view(type_info(type).name) : ""; }

TypeId add_type(std::string_view name, TypeInfo info, std::vector<TypeId> families) {
    const TypeId type{type_count()};
    if (type.index >= max_types) misuse("too many object types, raise max_types");
    info.name = name;
    if (info.parent) {
        const TypeInfo& parent = type_info(info.parent);
        info.kinds = parent.kinds;
        // One parent that does not sleep keeps all its descendants awake, whatever their own setup
        // says.
        info.setup.sleeps &= parent.setup.sleeps;
        for (const CollisionHandler& inherited : parent.setup.collide) {
            // Compares addresses, not ids, as the partner may have no id yet. Handlers against a
            // family and against one of its members thus count as different, and both stay.
            const auto same = [&](const CollisionHandler& own) { return own.partner == inherited.partner; };
            std::vector<CollisionHandler>& own = info.setup.collide;
            if (std::none_of(own.begin(), own.end(), same)) own.push_back(inherited);
        }
    }
    info.kinds.set(static_cast<std::size_t>(type.index));
    for (const TypeId family : families) info.kinds |= type_info(family).kinds;
    // No higher bit can be set, since parents and families have lower indices.
    for (int kind = 0; kind <= type.index; ++kind) {
        if (info.kinds[static_cast<std::size_t>(kind)]) info.kind_numbers.push_back(kind);
    }
    // Comes after the merge, so that inherited handlers count too.
    if (!info.setup.collide.empty()) info.handlers |= 1u << static_cast<int>(Event::collision);
    for (const Event phase : phases_by_list) {
        // A visible type is listed for drawing even if its class has no draw of its own.
        if (info.handles(phase) || (phase == Event::draw && info.setup.visible))
            info.event_lists.push_back(phase);
    }
    object_types.push_back(std::move(info));
    asset_add(name, type);
    return type;
}
