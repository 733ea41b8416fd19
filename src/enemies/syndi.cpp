/*
 * Gives a soldier its rules for making enemies, for experience and for the card it drops, and
 * places soldiers singly or as a squad. A squad waits until its place is within 256 pixels of the
 * view, then creates its people and uses up its counts.
 */
#include "enemies/syndi.h"

#include <cmath>

#include "economy/item_pickup.h"
#include "effects/world_view.h"
#include "people/kinds.h"
#include "players/profiles.h"

void objSyndi::create() {
    objHuman::create();
    human_extract(*this, new_human(human_syndi));
}

void objSyndi::contact(GameObject& by) {
    objHuman::contact(by);
    const objHuman* person = as<objHuman>(&by);
    // An armed person becomes an enemy by mere touch, without a shot; the weapon has to be in the
    // hands, not just carried.
    if (person && person->wepEquip && person->wep != Weapon::none) by.acting().syndiEnemy = syndiEnemyTmrDef;
}

void objSyndi::hurt(GameObject& by) {
    GameObject* attacker = get(by.shooter);
    // Has to come before the base class takes the hit: the blow that fells the soldier still earns
    // experience, later ones on the body do not.
    if (!off_its_feet() && attacker && attacker->player >= 0) xp_add(attacker->player, by.dmg, *attacker);
    objHuman::hurt(by);
}

void objSyndi::destroy() {
    // With keyCard set the card is certain, otherwise the chance is one in four.
    if (keyCard || choose(false, false, false, true)) drop_item(position(), ItemId::syndicard);
}

objSyndi& place_syndi_guard(double x, double y, double dir) {
    auto& guard = instance_create<objSyndi>(x, y);
    guard.chassiDir = guard.aimDir = guard.headDir = guard.idle.aim = dir;
    guard.destOutsideView = false;
    return guard;
}

// ---- Squads

void objSyndiGroup::create() {
    unit = {{type_of<objSyndi>(), 12}};
    groupFormation = choose(Formation::grid, Formation::circle);
}

// On a grid row by row, or on a spiral that opens more and more.
Vec2 objSyndiGroup::place(int number, int of) const {
    // For 12 people and a spread of 256, number 0 stands in the centre and number 6 stands 64
    // pixels out, at 120 + 72 = 192 degrees from groupDir.
    if (groupFormation == Formation::circle)
        return position() + polar(areaSpread / 2 * number / of, groupDir + 20 * number + 2 * number * number);
    // 12 people need a side of 4, so they stand 64 apart; number 5 gets column 1, row 1, which is
    // 32 pixels left of and above the centre.
    const int side = static_cast<int>(std::ceil(std::sqrt(of)));
    const double apart = areaSpread / side;
    const Vec2 corner = position() - Vec2{areaSpread, areaSpread} * 0.5;
    return corner + Vec2{number % side + 0.5, number / side + 0.5} * apart;
}

// All at once, and the kinds mixed.
void objSyndiGroup::step() {
    constexpr double near = 256;
    if (!world_view().rect().grown(near).contains(position())) return;
    int all = 0;
    // Counted before any is taken, since place() needs the full number throughout. Later steps
    // find 0 and create nobody.
    for (const Units& kind : unit) all += kind.count;
    for (int created = 0; created < all;)
        for (Units& kind : unit) {
            if (kind.count <= 0) continue;
            // One of each kind per pass: counts of 3 and 1 come out as first, second, first,
            // first.
            --kind.count;
            const Vec2 post = place(created++, all);
            if (objHuman* person = as<objHuman>(&instance_create(kind.type, post.x, post.y)))
                person->destOutsideView = false;
        }
}
