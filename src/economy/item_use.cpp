// What the things in people's pockets are good for.
#include <algorithm>

#include "combat/grenade.h"
#include "economy/items.h"
#include "economy/profiles.h"
#include "environment/sfx.h"
#include "people/human.h"
#include "sounds/combat.h"

namespace {

// The arm goes back while the key is held, and the longer, the farther it throws.
template <class Charge>
void throw_charge(objHuman& person, ItemUse key) {
    // The press itself does nothing: the swing begins with the first held call, and the release
    // throws. Until grenCool has run out, holding gathers no strength either.
    if (gt(person.grenCool, 0) || person.gren <= 0 || key == ItemUse::pressed) return;
    constexpr double arm_swings = 20;
    person.grenade = arm_swings;
    if (key == ItemUse::held) {
        // Strength starts at 0.2 and gains 0.05 a call while gs is 1, so it takes about sixteen
        // held calls to reach 1, where the growth stops.
        person.grenStr = std::max(person.grenStr, 0.2);
        if (lt(person.grenStr, 1)) person.grenStr += 0.05 * person.gs;
        person.chassiDir -= person.grenStr * 10 * person.gs;
        return;
    }
    // The pocket and the separate count gren have to go down together, one for each throw.
    spend_item(person, person.itemCur);
    sfx_play(person.x, person.y, snd::arm_swing, 1, 0.8 + random(0.5), {200, 1000});
    auto& charge = instance_create<Charge>(person.x, person.y);
    const Vec2 way = polar(person.grenStr * 8, person.headDir);
    charge.hs = way.x;
    charge.vs = way.y;
    charge.shooter = person;
    charge.team = person.team;
    charge.player = person.player;
    // The floor of 0.05 counts for throws below a third of full strength: 0.15 * 0.25 would give
    // 0.0375.
    charge.szspd = std::max(0.05, 0.15 * person.grenStr);
    --person.gren;
    person.grenStr = 0;
    person.grenCool = 30 + arm_swings;
}

void put_on_vest(objHuman& person) {
    if (!lt(person.armor, objHuman::armorMax)) return;
    person.armor = objHuman::armorMax;
    sfx_play(person.x, person.y, snd::vest_on, 1, 0.9 + random(0.3), {250, 1500});
    spend_item(person, person.itemCur);
}

// Fills the pockets for both weapons, whichever was short of rounds.
void open_ammunition(objHuman& person) {
    const HandWeapon &first = hwep(person.wep), &second = hwep(person.wep2);
    // With extraMag the pockets are filled one magazine beyond this limit, so the next box stays
    // shut until one of them has dropped below the plain backup.
    if (person.backup >= first.backup && person.backup2 >= second.backup) return;
    const bool extra = skill_learned(person.player, Skill::extraMag);
    person.backup = first.backup + extra * first.magazine;
    person.backup2 = second.backup + extra * second.magazine;
    sfx_play(person.x, person.y, snd::ammo_refill, 1, 0.9 + random(0.3), {250, 1500});
    spend_item(person, person.itemCur);
}

}  // namespace

void use_item(objHuman& person, int item, ItemUse key) {
    // Throwing needs held and released too, so it comes before the test for a press.
    if (item == item_grenade) throw_charge<objGrenade>(person, key);
    if (item == item_sonido) throw_charge<objSonicGren>(person, key);
    if (key != ItemUse::pressed) return;
    if (item == item_shovel) use_shovel(person);
    if (item == item_vest) put_on_vest(person);
    if (item == item_ammunition) open_ammunition(person);
}

int find_item(const objHuman& person, int id) {
    for (int slot = 0; slot < person.maxItems; ++slot)
        if (person.item[static_cast<std::size_t>(slot)].id == id) return slot;
    return -1;
}

// On a pile that has room for all of them, else into an empty pocket, however many they are.
int add_item(objHuman& person, int id, int count) {
    int slot = 0;
    const auto fits = [&](const ItemSlot& pile) {
        // Grenades stack to 10: two more go onto a pile of 8, but three look for an empty pocket,
        // as a load is not split.
        return pile.id == id && pile.count + count <= item_kind(id).stack;
    };
    while (slot < person.maxItems && !fits(person.item[static_cast<std::size_t>(slot)])) ++slot;
    if (slot == person.maxItems) slot = find_item(person, item_none);
    if (slot < 0) return slot;
    ItemSlot& pile = person.item[static_cast<std::size_t>(slot)];
    // The sum is right for an empty pocket as well, as long as its count is 0.
    pile = {id, pile.count + count};
    hud().refresh();
    return slot;
}

// An empty pocket is filled by those behind it.
void spend_item(objHuman& person, int slot) {
    hud().refresh();
    const auto spent = person.item.begin() + slot, end = person.item.begin() + person.maxItems;
    if (--spent->count > 0) return;
    // With A, B and C in the pockets and A used up, B and C move up by one. The last slot would
    // then hold C a second time, so it is cleared.
    std::move(spent + 1, end, spent);
    *(end - 1) = {};
}
