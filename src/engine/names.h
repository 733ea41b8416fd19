// One name space for everything that saved files name: sprites, object types, and the game's own rows (kinds
// of cars, weapons, biomes, rules). Names are unique across all of them.
#pragma once
#include <any>
#include <string>
#include <string_view>

// Gives `thing` a name: an id or a pointer to a constant row. A name that is taken ends the program, since
// files would be read wrongly.
void asset_add(std::string_view name, std::any thing);

const std::any* asset_find(std::string_view name);  // null if nothing has that name

// The thing of that name, empty if there is none or if it is of another kind:
// asset_get_index<SpriteId>("tree"), asset_get_index<const CarKind*>("car_taxi").
template <class Thing>
Thing asset_get_index(std::string_view name) {
    const std::any* found = asset_find(name);
    const Thing* thing = found ? std::any_cast<Thing>(found) : nullptr;
    return thing ? *thing : Thing();
}
