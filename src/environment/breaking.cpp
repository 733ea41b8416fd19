/*
 * Breaks small things and leaves their remains behind. hurt() lowers hp and then calls death() at
 * each hit, while breaks() lets a death go on only at hp 0 or less and while the instance lives.
 * The effects read the thing's position, sprite and colours, so they belong before
 * instance_destroy().
 */
#include "environment/breaking.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "engine/draw.h"
#include "sprites/effects.h"
#include "sprites/environment.h"

// Rotors shake them, other than most things.
void Breakable::create() {
    typeObj = TypeObj::breakable;
    hp = 2;
    image_speed = 0;
}

// hp may go below 0: 2 less a dmg of 5 is -3, which breaks() takes as broken. The one that hit
// gets its own death() too, even when hp was already used up.
void Breakable::hurt(GameObject& by) {
    if (gt(hp, 0)) hp -= by.dmg;
    death(by);
    by.death(*this);
}

bool breaks(GameObject& self, GameObject& by) {
    self.io = by;
    return le(self.hp, 0) && instance_alive(self);
}

double impact_speed(const GameObject& by) { return point_distance(0, 0, by.hs, by.vs); }

double ram_speed(const GameObject& by) { return by.typePar == TypePar::creature ? 0 : impact_speed(by); }

namespace {
void flash_of_breaking(const GameObject& self) {
    part_particles_create(particle_systems().psMid, self.x, self.y, particle_types().ptBreak, 1);
}

void shrink_away(const GameObject& self, double angle) {
    flash_of_breaking(self);
    // The copy starts 0.4 above the thing's own scale, 1.4 for a scale of 1, and shrinks from
    // there.
    ef_fade<objFadeEfGround>(self.position(), self.sprite_index, self.image_blend,
                             {.frame = self.image_index,
                              .angle = angle,
                              .size = {self.image_xscale + 0.4, self.image_yscale + 0.4},
                              .growth = -0.05,
                              .start = 3});
}
}  // namespace

void burst(const GameObject& self, int remains) {
    // Chosen once, so that the shrinking copy and the picture left on the ground lie at the same
    // angle.
    const double angle = self.image_angle + random_range(-22, 22);
    shrink_away(self, angle);
    add_decal({self.sprite_index, static_cast<double>(remains), self.x, self.y, self.image_xscale,
               self.image_yscale, angle, merge_colour(self.image_blend, c_black, 0.5), self.image_alpha});
}

void smash(const GameObject& self) {
    shrink_away(self, self.image_angle);
    const Color colour = merge_colour(self.image_blend, make_colour_rgb(112, 92, 78), 0.7);
    for (int i = 0; i < 4; ++i) {
        const Vec2 at = self.position() + polar(random(self.sprite_width() * 0.5), random(360));
        add_decal(
            {choose(spr::fx_scrap, spr::fx_splinter), random(3), at.x, at.y, 1, 1, random(360), colour, 1});
    }
}

void collapse(const GameObject& self) {
    flash_of_breaking(self);
    // Frame 1 at scale 1, whatever scale the thing itself had.
    add_decal({self.sprite_index, 1, self.x, self.y, 1, 1, self.image_angle + random_range(-45, 45),
               merge_colour(self.image_blend, c_black, 0.7), self.image_alpha});
}

bool fells_post(const GameObject& by, double speed) {
    constexpr double gentle = 3;
    // For a player's vehicle the limit is 3 whatever speed says: given 6, it fells the post at 4,
    // where others must exceed 6.
    const bool driven = by.typeObj == TypeObj::vehicle && by.player >= 0;
    return gt(impact_speed(by), driven ? gentle : speed);
}

bool crushes(const GameObject& by) {
    return by.player >= 0 && (by.typeObj == TypeObj::vehicle || by.typeObj == TypeObj::mech);
}

// The share is taken from the speed at the time of the call: with hs 10 and a share of 0.3, readd
// gets 3.
void drives_on(GameObject& by, double share) {
    if (by.typeObj != TypeObj::vehicle) return;
    by.acting().readd = Vec2{by.hs, by.vs} * share;
    by.set_alarm(Acting::give_back_speed, 1);
}

// Lays down frame 0, where collapse() lays frame 1, so a thing that goes through both leaves two
// pictures. It neither changes hp nor destroys self.
void knock_over(const GameObject& self, GameObject& by, double share) {
    drives_on(by, share);
    add_decal({self.sprite_index, 0, self.x, self.y, 1, 1, random(360),
               merge_colour(self.image_blend, c_black, 0.5), self.image_alpha});
}

void throw_chips(const GameObject& rock, int count, double nearest, double furthest) {
    for (int i = 0; i < count; ++i) {
        const double away = random(360);
        // One angle serves for both place and flight, so each chip starts on the ring and flies
        // straight outward.
        const Vec2 from = rock.position() + polar(random_range(nearest, furthest), away);
        const Vec2 flight = polar(1 + random(5), away);
        const Color colour = merge_colour(rock.image_blend, c_black, 0.2 + random(0.3));
        ef_fade<objFadeEfGround>(from, spr::rock, colour,
                                 {.frame = random(sprite_get_number(spr::rock)),
                                  .angle = random(360),
                                  .size = 0.2 + random(0.4),
                                  .speed = flight,
                                  .speedM = {0.7 + random(0.25), 0.7 + random(0.25)},
                                  .spin = random_range(-24, 24),
                                  .spinM = 0.8 + random(0.15),
                                  .start = 100 + random(200),
                                  .disSpd = 0.01});
    }
}
