/*
 * Hides loot of a random kind and lets people with a shovel bring it up. use() picks the digger
 * and starts his shovel, dig() lays the hole one frame deeper, and at the last frame bring_up()
 * puts a box in its place and removes the spot. The frame is the only record of progress, and
 * loot() reads it too.
 */
#include "economy/dig_spot.h"

#include "combat/supply_box.h"
#include "economy/item_box.h"
#include "effects/decals.h"
#include "effects/fade_effects.h"
#include "people/human.h"
#include "people/items.h"
#include "players/action_probe.h"
#include "sprites/combat.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "world/game_speed.h"
#include "world/objectives.h"

void objDigSpot::create() {
    objAllPar::create();
    typeCollision = typeBCollision = false;
    // The frame counts the blows, so it must not run by itself.
    image_speed = 0;
    image_alpha = 0.7;
    image_blend = earth_colour;
    image_xscale = image_yscale = 0.7;
    // The random wait keeps spots that were made together from sparkling in step.
    set_alarm(glitter, 1 + irandom(100));
}

// Something sparkles there now and then, and shows the players where to dig.
void objDigSpot::on_alarm(int) {
    const auto near = [] { return random_range(-16, 16); };
    const Vec2 at{x + near(), y + near()};
    ef_fade(at, spr::fx_sparkle, c_white,
            {.alpha = 0.5,
             .angle = random(360),
             .size = 0.3 + random(0.5),
             .spin = random_range(-8, 8),
             .start = sprite_get_number(spr::fx_sparkle) - 1.0,
             .disSpd = 1,
             .indspd = 1});
    // One to five times 10 to 30 steps, divided by the game's speed: a choice of 3 with 15 steps
    // gives 45 at a gsDef of 1, and half that at 2.
    set_alarm(glitter, choose(1, 2, 3, 4, 5) * (10 + random(20)) / game_speed().gsDef);
}

objDigSpot* buried_near(const objHuman& person) {
    constexpr double reach = 48;
    return person.collision_circle<objDigSpot>(person.x, person.y, reach);
}

void objDigSpot::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (!person || person->by_ai() || find_item(*person, ItemId::shovel) < 0) return;
    // Several spots may lie within reach of one person. Only the one that buried_near() names
    // answers, so that they do not compete for the same press.
    if (buried_near(*person) != this) return;
    const bool stands_on_it = person->place_meeting(person->x, person->y, *this);
    if (!probe.claim(stands_on_it ? Turn::things : Turn::others, "Dig")) return;
    // Kept for bring_up(), which hands the digger to the box when it springs open.
    io = by;
    use_shovel(*person);
}

void objDigSpot::dig() {
    const double deepest = sprite_get_number(sprite_index) - 1;
    if (lt(image_index, deepest)) {
        image_angle += choose(11, -11);
        ++image_index;
        image_alpha += 0.1;
        image_xscale += 0.1;
        image_yscale += 0.1;
    }
    if (ge(image_index, deepest)) bring_up();
}

// Weapons shine through the fresh earth; the others come to light with the first blow.
DrawRecord objDigSpot::loot() const {
    DrawRecord shown{.x = x,
                     .y = y,
                     .xscale = image_xscale,
                     .yscale = image_yscale,
                     .angle = image_angle,
                     .alpha = image_alpha * 0.5};
    const bool dug = image_index > 0;
    // One test for both cases: a weapon gets its picture only before the first blow, treasure and
    // ammunition only after it. Otherwise the record goes back without a sprite being set.
    if (dug == (digGet == Buried::weapon)) return shown;
    shown.sprite = digGet == Buried::ammo ? spr::box_ammo : spr::dig_loot;
    if (digGet == Buried::ammo) shown.xscale = shown.yscale *= 0.75;  // as small as the hole
    shown.colour = digGet == Buried::ammo       ? make_colour_rgb(0, 128, 0)
                   : digGet == Buried::treasure ? c_orange
                                                : c_red;
    return shown;
}

void objDigSpot::bring_up() {
    objectives().find(Objectives::dig_areas, objectives().totDig, clearId);
    if (digGet == Buried::treasure) {
        auto& box = instance_create<objItemBox>(x, y);
        box.image_angle = image_angle;
        for (int left = choose(1, 2); left > 0; --left) box.add_treasure();
        box.spring_open(get(io));
    } else if (digGet == Buried::ammo) {
        instance_create<objAmmoBox>(x, y).image_angle = image_angle;
    } else {
        auto& box = instance_create<objWepBox>(x, y);
        box.wep = choose(Weapon::uzi, Weapon::ak47, Weapon::assault, Weapon::revolver, Weapon::sawedOff,
                         Weapon::tacShotgun);
        box.image_blend = c_red;
        box.spring_open(get(io));
    }
    // Copies the look of the hole to the ground before the spot is destroyed, so that the hole
    // stays.
    add_decal({.sprite = sprite_index,
               .frame = image_index,
               .x = x,
               .y = y,
               .angle = image_angle,
               .colour = image_blend});
    instance_destroy(*this);
}
