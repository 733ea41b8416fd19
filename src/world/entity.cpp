#include "world/entity.h"

#include <algorithm>
#include <array>

#include "engine/maths.h"
#include "sprites/render.h"

namespace {

// In the order of the enums.
constexpr std::array<std::string_view, 27> kind_names = {
    "object", "human", "vehicle", "ship",   "mech",      "build",  "break",   "wall",        "rock",
    "tree",   "bush",  "wreck",   "shore",  "roadblock", "repair", "Vehicle", "fixed",       "lasermaze",
    "runner", "line",  "slime",   "charge", "egg",       "vine",   "pearl",   "pearlshield", ""};
constexpr std::array<std::string_view, 14> class_names = {
    "fixed",  "solid", "solids",     "creature",   "bush",  "pickup", "vine",
    "physef", "shore", "roadblock0", "roadblock1", "laser", "vis",    ""};

template <class Value, class Names>
Value find_name(const Names& names, std::string_view name) {
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? Value{} : static_cast<Value>(found - names.begin());
}

}  // namespace

std::string_view name_of(TypeObj kind) { return kind_names[static_cast<std::size_t>(kind)]; }
std::string_view name_of(TypePar par) { return class_names[static_cast<std::size_t>(par)]; }
TypeObj type_obj(std::string_view name) { return find_name<TypeObj>(kind_names, name); }
TypePar type_par(std::string_view name) { return find_name<TypePar>(class_names, name); }

GameObject::GameObject() : recoilSpr1(spr::fx_debris_hit_1), recoilSpr2(spr::fx_debris_hit_2) {}

void objAllPar::hurt(GameObject& by) {
    io = by;
    by.impact();
    by.death(*this);
}

Acting& GameObject::acting() {
    static Acting none;
    none = {};
    none.shoot1x1 = none.shoot1x2 = none.shoot2x1 = x;
    none.shoot1y1 = none.shoot1y2 = none.shoot2y1 = y;
    return none;
}

// Touching heights overlap. A tall mover whose ends both lie outside the other passes: only its ends are
// tested.
bool height_check(const GameObject& me, const GameObject& other) {
    const double top = me.z + me.zheight;
    const double other_top = other.z + other.zheight;
    return (ge(me.z, other.z) && le(me.z, other_top)) || (le(top, other_top) && ge(top, other.z));
}
