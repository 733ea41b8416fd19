#include "people/items.h"

#include <algorithm>
#include <optional>

#include "combat/grenade.h"
#include "effects/fade_effects.h"
#include "engine/enum_table.h"
#include "engine/input.h"
#include "people/human.h"
#include "players/controls.h"
#include "players/profiles.h"
#include "sounds/combat.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "world/sfx.h"
#include "world/shore.h"

namespace {

// How far away is what he aims at: the one that his aim keeps to, or where the mouse points.
std::optional<double> way_to_aim(const objHuman& person) {
    if (const GameObject* locked = get(person.lockOn))
        return point_distance(person.position(), locked->position());
    if (!has_mouse(person.player)) return {};
    return point_distance(person.position(), {mouse_x(), mouse_y()});
}

template <class Charge>
Throw plain_throw(double strength) {
    return {strength * 8, std::max(0.05, 0.15 * strength), Charge::bounce};
}

// Never so weakly that he stands in the blast himself.
constexpr double weakest = 0.3;
template <class Charge>
double strength_for(double way) {
    double strength = weakest;
    while (strength < 1 && reach_of_throw(plain_throw<Charge>(strength), Charge::lasts) < way)
        strength += 0.01;
    return std::min(strength, 1.0);
}

// How far it gets between two points of its way before it touches something.
template <class Test>
double way_to_first(const objHuman& person, double from, double to, const Test& test) {
    constexpr double radius = 7;
    for (const double beside : {0.0, -radius, radius}) {
        const Vec2 line = person.position() + polar(beside, person.aimDir + 90);
        to = from + person.free_way<objAllPar>(
                        line + polar(from, person.aimDir), line + polar(to, person.aimDir),
                        [&](const objAllPar& one) { return test(one) && height_check(person, one); });
    }
    return to;
}

struct Flight {
    Throw thrown;
    double reach;
    bool arrives;  // at what he aims at
};

// It comes down in front of a wall. Over a fence or a car it flies in a high arc, and stays where it falls.
template <class Charge>
Flight plan_throw(const objHuman& person) {
    Throw thrown = plain_throw<Charge>(person.gren.strength);
    const double wanted = reach_of_throw(thrown, Charge::lasts),
                 reach = way_to_first(person, 0, wanted, is_wall_for_throws);
    thrown.speed *= reach / wanted;

    const Vec2 aimed = person.position() + polar(wanted, person.aimDir);
    const auto hides_it = [&](const objAllPar& one) {
        return is_wall_for_throws(one) && !person.collision_point(aimed.x, aimed.y, one);
    };
    const auto stands_before_it = [&](const objAllPar& one) {  // people may be gone by then
        return is_low_for_throws(one) && one.typePar != TypePar::creature &&
               !person.collision_point(aimed.x, aimed.y, one);
    };
    const auto end_of = [&](const Throw& one) {
        constexpr double own_size = 16;
        const double low = reach_of_throw(
            one, Charge::lasts, [](double, double height) { return height < ThrownCharge::over_low_things; });
        return way_to_first(person, std::min(low - own_size, reach), reach, stands_before_it);
    };
    double end = end_of(thrown);
    for (const double rise : {0.15, 0.2, 0.25}) {
        if (ge(end, reach)) break;
        Throw high{1, rise, 0.2};
        high.speed = reach / reach_of_throw(high, Charge::lasts);
        if (ge(end_of(high), reach)) thrown = high, end = reach;
    }
    return {thrown, end, ge(end, reach) && ge(way_to_first(person, 0, wanted, hides_it), wanted)};
}

// A ring shows where it will burst, or in red what will turn it back or where it will sink.
template <class Charge>
void show_end_of_throw(const objHuman& person) {
    const Flight flight = plan_throw<Charge>(person);
    bool sinks = false;
    const double way = reach_of_throw(flight.thrown, Charge::lasts, [&](double there, double height) {
        return sinks = height <= ThrownCharge::on_ground &&
                       is_open_water(person.position() + polar(there, person.aimDir), 16);
    });
    ef_fade<objFadeEfFloor>(person.position() + polar(std::min(way, flight.reach), person.aimDir),
                            spr::fx_ring, flight.arrives && !sinks ? c_white : c_red,
                            {.alpha = 0.7, .size = 1.6, .disSpd = 1});
}

// A tap throws it farther than its blast reaches, also for who runs after it.
template <class Charge>
double strength_of_tap(const objHuman& person) {
    const double forward = person.hs * lx(person.aimDir) + person.vs * ly(person.aimDir),
                 own_way = std::max(0.0, forward) * ThrownCharge::lasts,
                 blast = reach_of_throw(plain_throw<Charge>(weakest), Charge::lasts);
    return std::max(0.4, strength_for<Charge>(own_way + blast));
}

// It flies to what he aims at, however briefly he presses the key. Who has no mouse and no aim that keeps to
// somebody throws it the farther, the longer he holds it.
template <class Charge>
void throw_charge(objHuman& person, ItemUse key) {
    if (person.gren.cool.running() || key == ItemUse::pressed) return;
    constexpr double arm_swings = 20;
    person.gren.swing = arm_swings;
    const std::optional<double> way_there = way_to_aim(person);
    person.gren.strength = way_there ? strength_for<Charge>(*way_there)
                                     : std::max(person.gren.strength, strength_of_tap<Charge>(person));
    if (key == ItemUse::held) {
        if (!way_there) person.gren.strength = std::min(1.0, person.gren.strength + 0.02 * person.gs);
        show_end_of_throw<Charge>(person);
        person.chassiDir -= person.gren.strength * 10 * person.gs;
        return;
    }
    spend_item(person, person.itemCur);
    sfx_play(person.x, person.y, snd::arm_swing, 1, 0.8 + random(0.5), {200, 1000});
    auto& charge = instance_create<Charge>(person.x, person.y);
    const Throw thrown = plan_throw<Charge>(person).thrown;
    const Vec2 way = polar(thrown.speed, person.aimDir);
    charge.hs = way.x;
    charge.vs = way.y;
    charge.shooter = person;
    charge.team = person.team;
    charge.player = person.player;
    charge.szspd = thrown.rise;
    charge.bounceM = charge.bounceSpdM = thrown.bounce;
    person.gren.strength = 0;
    person.gren.cool = 30 + arm_swings;
}

void put_on_vest(objHuman& person, ItemUse key) {
    if (key != ItemUse::pressed || ge(person.armor, objHuman::armorMax)) return;
    person.armor = objHuman::armorMax;
    sfx_play(person.x, person.y, snd::vest_on, 1, 0.9 + random(0.3));
    spend_item(person, find_item(person, ItemId::vest));
}

// Fills the pockets for both weapons, whichever was short of rounds.
void open_ammunition(objHuman& person, ItemUse key) {
    const int pack = find_item(person, ItemId::ammunition);
    if (key != ItemUse::pressed || pack < 0) return;
    const HandWeapon &first = hwep(person.wep), &second = hwep(person.wep2);
    if (person.backup >= first.backup && person.backup2 >= second.backup) return;
    const bool extra = skill_learned(person.player, Skill::extraMag);
    person.backup = std::max(person.backup, first.backup + extra * first.magazine);
    person.backup2 = std::max(person.backup2, second.backup + extra * second.magazine);
    sfx_play(person.x, person.y, snd::ammo_refill, 1, 0.9 + random(0.3));
    spend_item(person, pack);
}

void dig(objHuman& person, ItemUse key) {
    if (key == ItemUse::pressed) use_shovel(person);
}

constexpr EnumTable<ItemId, Item> items({
    {ItemId::none},
    {ItemId::grenade, "Grenade", spr::item_grenade, "Thrown, it blows up", 10, 3, 2,
     throw_charge<objGrenade>},
    {ItemId::syndicard, "Syndicard", spr::item_syndicard, "Opens a cage", 1, 1, 10},
    {ItemId::silverKey, "Silver Key", spr::item_silver_key, "", 10, 1, 5},
    {ItemId::shovel, "Shovel", spr::item_shovel, "Digs up what is buried", 1, 1, 5, dig},
    {ItemId::sonido, "Sonido", spr::item_sonic, "Scares people, lures visitors", 10, 3, 5,
     throw_charge<objSonicGren>},
    {ItemId::vest, "Bullet Vest", spr::item_vest, "Catches the next shots", 1, 1, 5, put_on_vest},
    {ItemId::ammunition, "Ammunition", spr::item_ammo, "Fills both weapons", 3, 1, 5, open_ammunition},
});

}  // namespace

const Item& item_kind(ItemId id) { return items[id]; }

void use_item(objHuman& person, ItemId item, ItemUse key) {
    if (const auto use = item_kind(item).use) use(person, key);
}
