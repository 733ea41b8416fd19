// What is as high as a person: people themselves, vehicles, things to find, props.
#include "combat/grenade.h"
#include "enemies/turret.h"
#include "environment/crate.h"
#include "environment/rock.h"
#include "environment/shroom.h"
#include "people/human.h"
#include "render/look.h"
#include "render/pass.h"

namespace {

// Things to find move a little: they turn with the clock, or rock by some degrees with one of its waves.
template <int turns, int degrees = 0, int wave = 0>
void pickup(const Instance& self) {
    const double turn = turns * frame.time + degrees * look().sinn[wave];
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle + turn, self.image_blend, self.image_alpha);
}

}  // namespace

// Each kind pulses in its own colour.
void draw_mid_pickups() {
    const double pulse = 0.5 + 0.5 * look().sinn[10];
    flash(0, pulse, 0);
    each("objItemCash", pickup<1>);
    flash(pulse, 0, pulse);
    each("objItemCell", pickup<2>);
    flash(2 * pulse, 2 * pulse, 0);
    for (const char* item : {"objItemTools", "objItemItem", "objItemCarKey", "objItemLost", "objHiddenPack"})
        each(item, pickup<0, 16, 7>);
    flash(0.6 * pulse, 0.2 * pulse, 0);
    each("objItemWood", pickup<0, 8, 5>);
    flash(pulse);
    each("objItemStone", pickup<0, -8, 5>);
    flash(0);
}

namespace {
// Who leaps is drawn last, above what it clears.
void person(const objHuman& self, double red, double green, double blue) {
    if (!self.jumpOver.empty()) return;
    flash(red + self.cola, green, blue);
    self.draw_human(self);
}
void leaping_person(const objHuman& self) {
    if (!self.jumpOver.empty()) self.draw_human(self);
}
void civilian(const objHuman& self) { person(self, 0, 0, 0); }

// Who is armed by the state or the syndicate pulses in its colour.
void officer(const objHuman& self) {
    const double wave = 0.08 + 0.08 * look().sinn[10];
    person(self, -wave * 0.3, 0, wave);
}
void syndicate(const objHuman& self) {
    const double wave = 0.12 + 0.12 * look().sinn[10];
    person(self, wave, 0, -wave * 0.3);
}
}  // namespace

namespace {
void crate(const objCrate& self) {
    shaken(self);
    draw_sprite_ext(self.sprite_index, self.topInd, self.x + self.xshake, self.y + self.yshake,
                    self.image_xscale, self.image_yscale, self.image_angle + self.topAng,
                    merge_colour(self.image_blend, c_black, 0.15), self.image_alpha);
}

void shroom(const objShroom& self) {
    const Vec2 at =
        self.position() + Vec2{self.xshake, self.yshake} + lean(self, self.layerDisM * self.layerDisM);
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle + self.wobble.now(), self.image_blend, self.image_alpha);
}

// Low, but not flat.
void rock(const objRock& self) {
    shaken_copy(self, self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom));
}
}  // namespace

void draw_mid_actors() {
    each("objBoat", plain);
    each(shroom);
    draw_motorbikes();
    each(rock);
    for (const char* people : {"objCriminal", "objEscortHunters", "objCivilian", "objHumanEnter"})
        each(people, civilian);
    each("objGov", officer);
    each("objSyndi", syndicate);
    each("objHumanPlayer", civilian);
    flash(0);
    each("objMech", plain);
    each("objVisRunner", plain);
    draw_cars();
    each(crate);
    each("objHeli", plain);
}

namespace {
// Its three parts rattle apart when it is shaken.
void turret(const SyndiTurret& self) {
    const Vec2 at = self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    const auto part = [&](SpriteId sprite, double frame_number, Vec2 rattle, double angle, Color colour) {
        draw_sprite_ext(sprite, frame_number, at.x + rattle.x, at.y + rattle.y, self.image_xscale,
                        self.image_yscale, angle, colour, self.image_alpha);
    };
    flash(self.cola);
    part(self.sprite_index, self.image_index + 1, {self.xshake, self.yshake}, self.botAng,
         make_colour_rgb(128, 0, 0));
    part(self.sprite_index, self.image_index, {-self.xshake, -self.yshake}, self.topAng, c_red);
    part(self.turr, self.image_index, {self.xshake, -self.yshake}, self.turrDir, self.image_blend);
}
}  // namespace

void draw_mid_props() {
    each("objFadeEfMid", plain);
    each<SyndiTurret>("objSyndiTurrStation", turret);
    each<SyndiTurret>("objSyndiTurr", turret);
    flash(0);
    for (const char* wall : {"objBaseDoor", "objBaseWall"}) each(wall, plain);
    each("objRpgMissile", plain);
    each("objVisCrystal", shaken);
}

namespace {
void thrown(const ThrownCharge& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.sz, self.sz,
                    self.image_angle + self.angle, self.image_blend, self.image_alpha);
}
}  // namespace

void draw_mid_visitors() {
    constexpr double far = 1024;  // vines are long
    each("objVisLineVine", shaken, far);
    each("objVisPar", shaken);
    each("objVisPearlVine", shaken, far);
    for (const char* part : {"objEgg", "objVisPearl", "objVisPearlShield"}) each(part, shaken);
    flash(0);
    each("objGrenade", thrown);
    each("objSonicGren", thrown);
}

void draw_mid_drops() {
    flash(0);
    for (const char* drop : {"objEjectCash", "objEjectItem", "objEjectWep"}) each(drop, plain);
    each("objVisPearlDestEf", shaken);
    each(leaping_person);
}
