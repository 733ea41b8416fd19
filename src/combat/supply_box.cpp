#include "combat/supply_box.h"

#include <algorithm>

#include "combat/item_weapon.h"
#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "engine/draw.h"
#include "people/human.h"
#include "players/action_probe.h"
#include "sounds/combat.h"
#include "sounds/ui.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

void SupplyBox::create() {
    objAllPar::create();
    gs_init(*this);
    typeJumpOver = true;
    image_speed = 0;
}

void SupplyBox::step() {
    gs_step(*this);
    if (!active) return;
    x += hs * gs;
    y += vs * gs;
    image_angle += spin * gs;
    const double slower = eased(0.208, gs);
    hs -= hs * slower;
    vs -= vs * slower;
    spin -= spin * slower;
    move_outside(*this, 64, 8, 2);
    active = activeTmr.holds(gs);
}

void SupplyBox::push(double dir, double speed, double turn) {
    const Vec2 way = polar(speed, dir);
    hs = pushesAdd * hs + way.x;
    vs = pushesAdd * vs + way.y;
    spin = -(spin + turn);
    active = true;
    activeTmr = 50;
}

namespace {
void knock(const GameObject& box) {
    sfx_play(box.x, box.y, choose(0, 1) ? snd::box_knock_1 : snd::box_knock_2, 1, 0.8 + random(0.5));
}
}  // namespace

void SupplyBox::hurt(GameObject& by) {
    shake_obj(*this, by.dmg, 0.1);
    push(point_direction(by.position(), position()), std::min(7.0, by.dmg * 0.3),
         std::min(16.0, choose(by.dmg, -by.dmg)));
    knock(*this);
    objAllPar::hurt(by);
}

// A machine shoves it along, people don't.
void SupplyBox::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::creature) return;
    const double speed = point_distance(0, 0, by.hs, by.vs);
    shake_obj(*this, speed, 0.1);
    push(point_direction(0, 0, by.hs, by.vs), std::min(10.0, speed), std::min(24.0, choose(2, -2) * speed));
    if (gt(speed, 2)) knock(*this);
}

void SupplyBox::open(double speed, double heard) {
    used = true;
    image_blend = merge_colour(image_blend, c_black, 0.4);  // nothing in it shines any more
    image_speed = speed;
    sfx_play(x, y, snd::box_open, 1, 0.9 + random(0.3), {250, heard});
}

void SupplyBox::animation_end() {
    image_index = sprite_get_number(sprite_index) - 1;
    image_speed = 0;
}

// ---- What springs out

void SpringBox::create() {
    SupplyBox::create();
    image_blend = c_orange;
    layerDisM = 0.1;
}

void SpringBox::use(GameObject& by, objPlayerAction& probe) {
    if (used || by.typePar != TypePar::creature || by.player < 0) return;
    if (probe.claim(Turn::things, "Open")) spring_open(&by);
}

void SpringBox::spring_open(GameObject* to) {
    io = to;
    castTmr = 20;
    open(game_speed().gsDef * 3, 1000);
}

void SpringBox::step() {
    SupplyBox::step();
    if (castTmr.ends(gs)) throw_out();
}

void Ejected::create() {
    gs_init(*this);
    image_speed = 0;
    set_alarm(0, 1);
}

void Ejected::on_alarm(int) { sprite_index = picture(); }

void Ejected::step() {
    gs_step(*this);
    if (!shrinks) {
        if (lt(image_xscale, 2))
            image_xscale += 0.05 * gs;
        else
            shrinks = true;
    }
    if (shrinks) {
        if (le(image_xscale, 1)) {
            land();
            return instance_destroy(*this);
        }
        image_xscale -= 0.1 * gs;
    }
    image_yscale = image_xscale;
    x += hs * gs;
    y += vs * gs;
}

SpriteId objEjectWep::picture() const { return hwep(wep).pickup; }
void objEjectWep::land() { place_weapon(wep, position()); }

// ---- Ammunition

void objAmmoBox::create() {
    SupplyBox::create();
    typePar = TypePar::pickup;
    image_blend = make_colour_rgb(0, 128, 0);
}

bool objAmmoBox::is_of_use(const objHuman& person) {
    return person.backup < hwep(person.wep).backup || person.backup2 < hwep(person.wep2).backup;
}

bool objAmmoBox::fill_pockets(objHuman& person) {
    if (!is_of_use(person)) {
        sfx_play(x, y, snd::refuse, 1, 0.9 + random(0.2), {250, 1000});
        return false;
    }
    person.backup = hwep(person.wep).backup;
    person.backup2 = hwep(person.wep2).backup;
    return true;
}

void objAmmoBox::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (used || !person || person->by_ai()) return;
    const auto slot = static_cast<std::size_t>(person->player);
    const bool helps = !served[slot] && is_of_use(*person);
    if (!probe.claim(helps ? Turn::things : Turn::leftovers, helps ? "Ammunition" : "")) return;
    io = by;
    if (served[slot] || !fill_pockets(*person)) {
        refusal = show_text({.text = served[slot] ? "The rest is for your friends"
                                                  : "You carry all you can: come back for it",
                             .time = 90,
                             .follow = *this,
                             .yOffset = -64},
                            refusal);
        return;
    }
    sfx_play(x, y, snd::ammo_refill, 1, 0.9 + random(0.3));
    served[slot] = true;
    if (std::count(served.begin(), served.end(), true) >= players().count) open(game_speed().gsDef, 1500);
}

void objAmmoBox11::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (used || !person || !probe.claim(Turn::things)) return;
    io = by;
    if (fill_pockets(*person)) open(game_speed().gs, 1000);
}
