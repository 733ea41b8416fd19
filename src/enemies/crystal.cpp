/*
 * A breakable crystal that shrinks and pales as it is shot, throws shards and in the end shatters.
 * hurt() takes the damage and calls death() each time; death() goes on only if breaks() agrees,
 * then credits players and the objective, leaves marks and destroys the crystal. A hit can also
 * make the syndicate an enemy of the attacker.
 */
#include "enemies/crystal.h"

#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "enemies/visitors.h"
#include "environment/breaking.h"
#include "people/human.h"
#include "players/profiles.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

// What stands or grows in its place is gone.
void objVisCrystal::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::breakable;
    hp = maxHp = 100;
    image_speed = 0;
    image_blend = visCol;
    image_angle = random(360);
    image_index = irandom(sprite_get_number(sprite_index) - 1);
    image_xscale = image_yscale = 2;
    lightSpin = random(360);
    for (objAllPar& other : instance_place_list<objAllPar>(x, y))
        if (other.typeCollision || other.typePar == TypePar::bush) instance_destroy(other);
}

void objVisCrystal::step() {
    gs_step(*this);
    // Hits set cola to 2; without new ones it sinks towards 0 by an eased fifth in each step.
    cola -= cola * eased(0.2, gs);
    lightSpin += 2 * gs;
}

void objVisCrystal::contact(GameObject& by) {
    io = by;
    if (gt(impact_speed(by), 2)) shake_obj(*this, 3, 0.2);
}

namespace {
// The syndicate wants it: whoever of them is near the attacker sees it.
void anger_syndicate(GameObject* attacker) {
    constexpr double seen_from = 1000;
    if (!attacker) return;
    // One witness is enough: the first person of the syndicate nearer than 1000 starts the
    // attacker's timer, and the search ends.
    for (const objHuman& person : instances<objHuman>())
        if (person.syndi && point_distance(person.position(), attacker->position()) < seen_from) {
            attacker->acting().syndiEnemy = syndiEnemyTmrDef;
            return;
        }
}
}  // namespace

void objVisCrystal::hurt(GameObject& by) {
    io = by;
    anger_syndicate(get(by.shooter));
    sfx_play(x, y, snd::crystal_hit, 1, 0.8 + random(0.5));
    hp -= by.dmg;
    cola = 2;
    shake_obj(*this, 4, 0.2);
    // It is shot to pieces, and what is left grows pale.
    const double left = clamp(hp / maxHp, 0, 1);
    // At hp 50 of 100, left is 0.5, so the scale is 1.65 and visCol has a share of 0.7; at 0 they
    // are 1.3 and 0.4. The clamp matters because the last hit can take hp below zero.
    image_xscale = image_yscale = 1.3 + 0.7 * left;
    image_blend = merge_colour(c_white, visCol, 0.4 + 0.6 * left);
    throw_shards(1, 1, 3, false);
    death(by);
    by.impact();
    by.death(*this);
}

void objVisCrystal::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    // Back to the full colour first: the splat, the shards and the decal below take theirs from
    // image_blend, which the hits have made pale.
    image_blend = visCol;
    sfx_play(x, y, snd::crystal_shatter, 1, 0.8 + random(0.5));
    sfx_play(x, y, snd::crystal_shatter, 1, 0.2 + random(0.1), {250, 1000});
    // Each player whose body exists gets the credit, whoever fired.
    for (int slot = 0; slot < players().count; ++slot)
        if (instance_exists(players()[slot].obj)) stat_add(Stat::crystalsShattered, 1, slot);
    win(Objectives::crystals, objectives().totCrystal, clearId, position());

    const Vec2 at{x + random_range(-8, 8), y + random_range(-8, 8)};
    ef_fade(at, spr::crystal_splat, image_blend,
            {.alpha = 0.8,
             .angle = random(360),
             .size = 0.4 + random(0.3),
             .growth = 0.01,
             .spin = random_range(-1, 1),
             .start = 10,
             .disSpd = 0.02 + random(0.02)});
    throw_shards(16, 1, 5, false);
    throw_shards(8, 2, 3, true);
    // Nine tenths of the crystal's last size: a scale of 1.3 gives 1.17.
    add_decal({sprite_index, image_index, x, y, image_xscale * 0.9, image_yscale * 0.9, image_angle,
               merge_colour(image_blend, c_black, 0.5), image_alpha * 0.8});
    instance_destroy(*this);
}

// Most come to rest close by, some slide far.
void objVisCrystal::throw_shards(int count, double slowest, double speed, bool far) const {
    double direction = random(360);
    // Spread evenly from a random start: 16 shards lie 22.5 degrees apart, 8 lie 45. With a whole
    // 360 the division would cut 22.5 down to 22 and leave a gap.
    for (int i = 0; i < count; ++i, direction += 360.0 / count) {
        const Vec2 from = position() + polar(random(16), direction);
        const Vec2 flight = polar(slowest + random(speed), direction);
        const Color colour = merge_colour(image_blend, c_black, 0.1 + random(0.2));
        ef_fade<objFadeEfGround>(from, sprite_index, colour,
                                 {.frame = random(sprite_get_number(sprite_index)),
                                  .angle = random(360),
                                  .size = (far ? 0.2 : 0.3) + random(0.4),
                                  .speed = flight,
                                  .speedM = far ? 0.95 + random(0.02) : 0.7 + random(0.25),
                                  .spin = far ? choose(32.0, -32.0) : random_range(-24, 24),
                                  .spinM = 0.8 + random(0.15),
                                  .start = far ? 50 + random(50) : 100 + random(200),
                                  .disSpd = 0.01});
    }
}
