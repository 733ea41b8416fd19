#include "combat/item_weapon.h"

#include "combat/firing.h"
#include "effects/fade_effects.h"
#include "effects/world_view.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/persons.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/combat.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

void objItemWep::create() {
    objAllPar::create();
    gs_init(*this);
    typePar = TypePar::pickup;
    typeCollision = typeBCollision = false;
    image_speed = 0;
}

void objItemWep::hold(Weapon weapon) {
    wep = weapon;
    sprite_index = hwep(weapon).pickup;
}

void objItemWep::refill() {
    ammo = hwep(wep).magazine;
    backup = hwep(wep).backup;
}

objItemWep& place_weapon(Weapon weapon, Vec2 at) {
    auto& item = instance_create<objItemWep>(at.x, at.y);
    item.hold(weapon);
    item.refill();
    return item;
}

void leave_weapons(HumanTraits& fallen, int player, Vec2 at) {
    const auto lay = [&](Weapon& weapon, int ammo, int backup, double way) {
        if (weapon == Weapon::none) return;
        objItemWep& item = place_weapon(weapon, at);
        if (ammo != full_ammo) item.ammo = ammo;
        if (backup != full_ammo) item.backup = backup;
        item.firstTime = false;
        const Vec2 flight = polar(5, way);
        item.hs = flight.x;
        item.vs = flight.y;
        item.spin = choose(33, -33);
        item.lostBy = weapon == players_weapon ? -1 : player;  // he comes back with such a one
        weapon = Weapon::none;
    };
    const double way = random(360);
    lay(fallen.wep, fallen.ammo, fallen.backup, way);
    lay(fallen.wep2, fallen.ammo2, fallen.backup2, way + 180);
}

void objItemWep::step() {
    if (ofTheDead && world_view().is_far_from(position())) return instance_destroy(*this);
    if (!active) return;
    gs_step(*this);
    const double slower = eased(0.1, gs);
    spin -= spin * slower;
    x += hs * gs;
    y += vs * gs;
    image_angle += spin * gs;
    hs -= hs * slower;
    vs -= vs * slower;
    move_outside(*this, 64, 8, 2, {.creatures = true});
    active = activeTmr.holds(gs);
}

// Only blasts reach it. They throw it away.
void objItemWep::hurt(GameObject& by) {
    io = by;
    activeTmr = 100;
    active = true;
    const Vec2 push = polar(by.dmg * 0.5, point_direction(by.position(), position()));
    hs += push.x;
    vs += push.y;
    spin = choose(by.dmg, -by.dmg);
}

void objItemWep::contact(GameObject& by) {
    io = by;
    objHumanPlayer* person = as<objHumanPlayer>(&by);
    const bool has_room = person && (person->wep == Weapon::none || person->wep2 == Weapon::none);
    if (has_room && !active && instance_alive(*this)) give_to(*person);
}

void objItemWep::use(GameObject& by, objPlayerAction& probe) {
    objHumanPlayer* person = as<objHumanPlayer>(&by);
    if (!person || active || !person->place_meeting(person->x, person->y, *this)) return;
    const std::string given = hwep(person->wep).name, taken = hwep(wep).name;
    const bool same = wep == person->wep;
    if (same && ammo + backup <= person->ammo + person->backup) return;
    // Who stands on a cheaper one by a car means the car.
    const Turn turn = hwep(wep).price < hwep(person->wep).price ? Turn::leftovers : Turn::things;
    if (!probe.claim(turn, same ? "Swap for fuller " + taken : "Swap " + given + " for " + taken)) return;
    if (person->wep2 != Weapon::none) hwep_unequip(*person);
    give_to(*person);
}

// Onto the back, or into empty hands.
void objItemWep::give_to(objHuman& person) {
    const bool extra = firstTime && skill_learned(person.player, Skill::extraMag);
    const int reserve = backup + (extra ? ammo : 0);
    if (person.wep != Weapon::none) {
        person.wep2 = wep;
        person.ammo2 = ammo;
        person.backup2 = reserve;
        person.tell_of_other_weapon();
    } else {
        person.wep = wep;
        person.ammo = ammo;
        person.backup = reserve;
        if (person.wepEquip)
            sfx_play(person.x, person.y, firing(wep).cockSound, 1, 0.9 + random(0.2), {250, 1000});
    }
    person.stop_reload();
    person.equip();
    hud().refresh();
    show_text({.text = hwep(wep).name,
               .x = x,
               .y = y - 32,
               .bottom = c_yellow,
               .shake = 1,
               .scaleShake = 0.01,
               .time = 30,
               .driftSpeedY = -0.1,
               .chat = true});
    vanish();
}

void objItemWep::vanish() {
    light_flash(position(), c_fuchsia, {.growth = 0.3, .disSpd = 0.2});
    ef_taken(position(), c_fuchsia, 0.9);
    sfx_play(x, y, snd::pickup_weapon, 1, 0.9 + random(0.3));
    instance_destroy(*this);
}
