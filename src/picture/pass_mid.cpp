// What is as high as a person: people themselves, vehicles, things to find, props.
#include "combat/bullets.h"
#include "combat/grenade.h"
#include "combat/supply_box.h"
#include "economy/car_key.h"
#include "economy/cash_reward.h"
#include "economy/hidden_pack.h"
#include "economy/item_pickup.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "enemies/charge.h"
#include "enemies/crystal.h"
#include "enemies/line.h"
#include "enemies/pearl.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/syndi.h"
#include "enemies/triangle.h"
#include "enemies/turret.h"
#include "environment/crate.h"
#include "environment/rock.h"
#include "environment/shroom.h"
#include "environment/wall.h"
#include "people/doorway.h"
#include "people/human.h"
#include "people/persons.h"
#include "picture/pass.h"
#include "players/drops.h"
#include "quests/marks.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "vehicles/mech.h"
#include "world/grid.h"

namespace {

// Things to find move a little.
void pickup(const Instance& self, double turn, double size = 1) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale * size,
                    self.image_yscale * size, self.image_angle + turn, self.image_blend, self.image_alpha);
}
// Each pulses in its own colour, but never so brightly that it can't be told.
double pulse() { return 0.2 + 0.2 * look().sinn[10]; }
void thing(const Instance& self) {
    flash(pulse(), pulse(), 0);
    pickup(self, 16 * look().sinn[7]);
}
void resource(const ResourcePickup& self) {
    const auto [red, green, blue] = self.kind.pulse;
    const auto& [turns, degrees, wave] = self.kind.motion;
    flash(red * pulse(), green * pulse(), blue * pulse());
    pickup(self, turns * frame.time + degrees * look().sinn[wave], self.kind.lying);
}

}  // namespace

void draw_mid_pickups() {
    each(resource);
    each<objItemItem, objItemCarKey, objItemLost, objHiddenPack>(thing);
}

namespace {
// Who leaps is drawn later, above what it clears, and who swims lies in the sea, below boats.
void person(const objHuman& self, Tint glow) {
    if (self.drawn_above() || self.swim) return;
    flash_hit(self.cola, glow);
    self.draw_human(self);
}
// It runs away from who rises, and grows soft; on the ground it joins him.
void shadow_of_leap(const objHuman& self) {
    if (!self.drawn_above()) return;
    const double high = self.leapt_high(),
                 dark = shadow_alpha * in_light(1, 0.6, 0.7) * (1 - 0.2 * high);  // as of who stands
    draw_soft_shadow(frame.shadow * (15 + 26 * high), 1 + 2 * high, dark,
                     [&](Vec2 off, double alpha) { self.draw_shadow(self, off, 1 - 0.2 * high, alpha); });
}
void leaping_person(const objHuman& self) {
    if (self.drawn_above()) draw_inked(self);
}
void civilian(const objHuman& self) { person(self, {}); }

// It weighs on what it stands on, cars too.
void mech(const objMech& self) {
    const double wide = 0.7 * self.mechSz;
    const Vec2 at = self.position() + frame.shadow * 18;
    flash(0);
    draw_sprite_ext(spr::light_soft, 0, at.x, at.y, wide, wide, 0, c_black, 0.7 * self.image_alpha);
    flash_hit(self.cola);
    self.draw_mech(self, self.mechSz);
}

// Who is armed by the state or the syndicate pulses in its colour.
void officer(const objHuman& self) {
    const double wave = 0.09 + 0.09 * look().sinn[10];
    person(self, {-wave * 0.3, 0, wave});
}
void syndicate(const objHuman& self) {
    const double wave = 0.09 + 0.09 * look().sinn[10];
    person(self, {wave, 0, -wave * 0.3});
}

// On a shore, where the walls beside it lean over them. Who sits in a boat is drawn on it.
bool stands_behind_wall(const objHuman& self) {
    constexpr double reach = 128;
    return !self.seated() && world_grid().look_at(self.x, self.y).water &&
           collision_circle<objWall>(self.x, self.y, reach);
}

void draw_people(bool behind_walls) {
    const auto with = [=](void (*draw)(const objHuman&)) {
        return [=](const objHuman& self) {
            if (stands_behind_wall(self) == behind_walls) draw(self);
        };
    };
    each<objCriminal, objEscortHunters, objCivilian, objHumanEnter>(with(civilian));
    each<objGov>(with(officer));
    each<objSyndi>(with(syndicate));
    each<objHumanPlayer>(with(civilian));
}
}  // namespace

void draw_people_behind_walls() { draw_people(true); }

namespace {
void crate(const objCrate& self) {
    shaken(self);
    draw_sprite_ext(self.sprite_index, self.topInd, self.x + self.xshake, self.y + self.yshake,
                    self.image_xscale, self.image_yscale, self.image_angle + self.topAng,
                    make_colour_rgb(64, 64, 64), self.image_alpha);
}

void shroom(const objShroom& self) {
    const Vec2 at = self.position() + Vec2{self.xshake, self.yshake} +
                    lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle + self.wobble.now(), self.image_blend, self.image_alpha);
}

void creature(const objVisPar& self) {
    flash(self.cola);
    self.draw_body();
}

// Low, but not flat.
void rock(const objRock& self) {
    shaken_copy(self, self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom));
}
}  // namespace

void draw_mid_actors() {
    draw_boats();
    each(shroom);
    draw_motorbikes();
    each(rock);
    draw_people(false);
    each<objVisRunner>(creature);
    draw_cars();
    each(mech);  // taller than any of them
    each(crate);
    draw_grounded_helicopters();
}

namespace {
// Its three parts rattle apart when it is shaken, and wear out with each hit.
void turret(const SyndiTurret& self) {
    const Vec2 at = self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    constexpr int damaged = 2;
    const double worn = self.image_index < damaged ? 2 * (1 - self.hp / self.maxHp) : 0;
    const auto part = [&](SpriteId sprite, int below, Vec2 rattle, double angle, Color colour) {
        const auto look = [&](double frame_number, double alpha) {
            draw_sprite_ext(sprite, frame_number + below, at.x + rattle.x, at.y + rattle.y, self.image_xscale,
                            self.image_yscale, angle, colour, self.image_alpha * alpha);
        };
        look(self.image_index, 1);
        if (gt(worn, 0)) look(damaged, worn);
    };
    flash(self.cola * 0.25);
    part(self.sprite_index, 1, {self.xshake, self.yshake}, self.botAng, make_colour_rgb(128, 0, 0));
    part(self.sprite_index, 0, {-self.xshake, -self.yshake}, self.topAng, c_red);
    part(self.turr, 0, {self.xshake, -self.yshake}, self.turrDir, self.image_blend);
}

// What takes many hits keeps its shapes while they rain on it.
template <class Target>
void flash_softly(const Target& self) {
    flash(std::min(0.35, self.cola * 0.25));
}

// Two copies, turned against each other.
void crystal(const objVisCrystal& self) {
    flash_softly(self);
    const Vec2 at = self.position() + Vec2{self.xshake, self.yshake};
    const auto copy = [&](double turn, Color colour, double alpha) {
        draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                        self.image_angle + turn, colour, self.image_alpha * alpha);
    };
    copy(0, merge_colour(self.image_blend, c_black, 0.3), 1);
    copy(180, self.image_blend, 0.5);
}
}  // namespace

void draw_mid_props() {
    each<objFadeEfMid>(plain);
    each<objSyndiTurrStation>(turret);
    each<objSyndiTurr>(turret);
    draw_home_base();
    each<objRpgMissile>(plain);
    each(crystal);
}

namespace {
void thrown(const ThrownCharge& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.sz, self.sz,
                    self.image_angle + self.angle, self.image_blend, self.image_alpha);
}
// Fences hide it until it flies over them.
void thrown_low(const ThrownCharge& self) {
    if (self.sz < ThrownCharge::over_low_things) thrown(self);
}
void thrown_high(const ThrownCharge& self) {
    if (self.sz >= ThrownCharge::over_low_things) thrown(self);
}
}  // namespace

namespace {
template <class Part>
void nest_part(const Part& self) {
    flash_softly(self);
    shaken(self);
}
void egg(const objEgg& self) {
    flash_softly(self);
    self.draw_egg();
}
void knotted_vine(const objVisLineVine& self) {
    flash(self.cola);
    const Vec2 far_end = self.position() + polar(self.image_xscale * 256, self.image_angle);
    for (const Vec2 knot : {self.position(), far_end})
        draw_sprite_ext(spr::visitor_blob, 0, knot.x, knot.y, 0.7, 0.7, self.image_angle, self.image_blend,
                        self.image_alpha);
    shaken(self);
}
// Runners stand among people, all others above.
void any_other_creature(const objVisPar& self) {
    if (!is<objVisRunner>(self)) creature(self);
}
}  // namespace

void draw_mid_visitors() {
    constexpr double far = 1024;  // vines are long
    each(knotted_vine, far);
    each(any_other_creature);
    each(nest_part<objVisPearlVine>, far);
    each(egg);
    each(nest_part<objVisPearl>);
    each(nest_part<objVisPearlShield>);
    each<objGrenade>(thrown_low);
    each<objSonicGren>(thrown_low);
}

void draw_mid_drops() {
    each<objGrenade>(thrown_high);
    each<objSonicGren>(thrown_high);
    each<objEjectCash, objEjectItem, objEjectWep>(plain);
    draw_low_helicopters();
    each<objVisPearlDestEf>(shaken);
}

void draw_inked(const objHuman& self) {
    if (self.cola > 0.1)
        flash_hit(self.cola);
    else
        outline_of_pictures();
    self.draw_human(self);
    shader_reset();
}

// Straight into the picture: in a layer they would cast its shadow, as if they stood on the ground.
void draw_leaping_people() {
    each(shadow_of_leap);
    each(leaping_person);
}
