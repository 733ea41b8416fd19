/*
 * Gives kinds and classes their words for saved levels, and holds what objects do by default when
 * they are shot, asked to act, or compared in height.
 */
#include "world/entity.h"

#include "engine/enum_table.h"
#include "engine/maths.h"

namespace {

// Matched by position: an enumerator that moves in TypeObj takes its word along. turret is
// "Vehicle", told from vehicle by the capital alone.
constexpr EnumTable<TypeObj, std::string_view> kind_names(
    {"object", "human", "vehicle", "ship",   "mech",      "build",  "break",   "wall",        "rock",
     "tree",   "bush",  "wreck",   "shore",  "roadblock", "repair", "Vehicle", "fixed",       "lasermaze",
     "runner", "line",  "slime",   "charge", "egg",       "vine",   "pearl",   "pearlshield", ""});
constexpr EnumTable<TypePar, std::string_view> class_names({"fixed", "solid", "solids", "creature", "bush",
                                                            "pickup", "vine", "physef", "shore", "roadblock0",
                                                            "roadblock1", "laser", "vis", ""});

}  // namespace

std::string_view name_of(TypeObj kind) { return kind_names[kind]; }
std::string_view name_of(TypePar par) { return class_names[par]; }

// The spark comes first, since death() ends a shot at once. hp stays untouched.
void objAllPar::hurt(GameObject& by) {
    io = by;
    by.impact();
    by.death(*this);
}

Acting& GameObject::acting() {
    // One object serves all who don't act. Each call wipes it, so a reference kept from an earlier
    // call shows the later caller's position.
    static Acting none;
    none = {};
    none.shoot1 = none.shoot1b = none.shoot2 = position();
    return none;
}

// Touching heights overlap. A tall mover whose ends both lie outside the other passes: only its ends are
// tested.
bool height_check(const GameObject& me, const GameObject& other) {
    // Against another from 4 to 6, a mover from 0 to 10 passes, but one from 5 to 15 meets it with
    // its bottom.
    const double top = me.z + me.zheight;
    const double other_top = other.z + other.zheight;
    return (ge(me.z, other.z) && le(me.z, other_top)) || (le(top, other_top) && ge(top, other.z));
}
