/*
 * Brings orders in from outside the picture and carries out what they stand for. FlownIn does the
 * waiting, the entry and the sinking, then calls arrive() once and destroys itself; a shipment
 * turns into the thing ordered, an air strike into explosions. For a building, the shipment also
 * hands over the reserved site and sends the builder. The reserved site itself is marked by lamps
 * at its corners.
 */
#include "economy/construction/delivery.h"

#include "combat/explosion.h"
#include "economy/construction/builder.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/particle_systems.h"
#include "effects/world_view.h"
#include "players/profiles.h"
#include "sounds/combat.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "vehicles/outline.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

void FlownIn::create() {
    // The goal is taken from the position at creation, so whoever orders must pass the right place
    // to instance_create().
    goal = show = from = position();
    image_alpha = 0;
    image_speed = 0;
}

void FlownIn::step() {
    const double gs = game_speed().gs;
    if (start.holds(gs)) {
        // True only in the step in which the wait runs out, so the starting point is chosen once,
        // from the picture as it is then and not as it was when ordered.
        if (in_flight()) set_off();
        return;
    }
    image_alpha += (1 - image_alpha) * eased(0.1, gs);
    zscale += zs * gs * sinking;
    // It gathers speed until zs is about -5. With a sinking of 0.005 that is at most some 0.025 of
    // height per step at normal speed, and twice that for an air strike.
    if (gt(zs, -5)) zs -= 0.1 * gs;
    percent = (zscale - 1) / height;
    show = goal + (from - goal) * percent;
    balloonAng = image_angle * 0.5;
    if (gt(zscale, 1)) return;
    show = goal;  // the last step would go a little beyond it
    arrive();
    instance_destroy(*this);
}

// From beyond one of the four edges of the picture.
void FlownIn::set_off() {
    constexpr double beyond = 128;
    const Rect view = world_view().rect();
    const double across = view.left + beyond + random(view.right - view.left),
                 down = view.top + beyond + random(view.bottom - view.top);
    from = choose(Vec2{view.left - beyond, down}, Vec2{across, view.top - beyond},
                  Vec2{view.right + beyond, down}, Vec2{across, view.bottom + beyond});
}

// ---- Shipments

void objOrderShipment::step() {
    // It turns by its height in degrees, 5 per step at the top and 1 near the ground. This comes
    // before the base step, which may destroy it. The building's own angle is kept apart in
    // spawnAng.
    if (in_flight()) image_angle += zscale * game_speed().gs;
    FlownIn::step();
}

void objOrderShipment::arrive() {
    raise_dust();
    Instance& delivered = instance_create(delivery, show.x, show.y);
    delivered.sprite_index = deliverySprite;
    // Only buildings need an owner, a site and a builder; a repair droid or an ammo box is
    // complete with its sprite. All of it is set before start_construction() runs.
    if (objBuild* building = as<objBuild>(&delivered)) {
        building->image_angle = spawnAng;
        building->player = static_cast<signed char>(player);
        building->myFloorMask = myFloorMask;
        send_builder(*building, skill_learned(player, Skill::builder));
        building->start_construction();
    }
}

void objOrderShipment::raise_dust() const {
    ef_fade<objFadeEfFloor>(show, spr::fx_flash, c_yellow, {.alpha = 0.9, .size = 0.2, .growth = 0.2});

    ParticleSystems& systems = particle_systems();
    for (const Vec2 own : outline_of(sprite_index, 1)) {
        // The outline is turned like the package, so the dust rises along its edges as it lies on
        // landing.
        const Vec2 at = show + rot_cord(own.x, own.y, image_angle);
        for (int i = 0; i < 3; ++i)
            part_particles_create(systems.psAbove, random_near(at, 4), systems.types.ptCrash, 1);
    }
    for (int i = 0; i < 5; ++i) {
        const Vec2 at{goal.x + random_range(-16, 16), goal.y + random_range(-16, 16)};
        ef_fade(at, spr::fx_dust, Color{0x808080},
                {.alpha = 0.8,
                 .speed = {choose(2.0, -2.0), choose(2.0, -2.0)},
                 .spin = choose(4.0, -4.0),
                 .start = 2,
                 .disSpd = 0.05});
    }
    for (const double way : {0, 180, 90, 270}) {
        const Vec2 at = goal + polar(32, way);
        ef_fade<objFadeEfGround>(at, spr::fx_ground_streak, c_white,
                                 {.angle = way, .size = {0, 1}, .growth = {0.05, 0}, .start = 15});
    }
}

// ---- Air strikes

void objOrderAirStrike::create() {
    FlownIn::create();
    sfx_play(x, y, snd::airstrike_order, 1, 0.9 + random(0.3), {250, 2000});
}

void objOrderAirStrike::arrive() {
    // The buyer may be gone by now. The bombs fall all the same, but then the blasts get no
    // player.
    const GameObject* buyer = get(shooter);
    ef_explode(goal);
    // Eight blasts, 45 degrees apart and 96 from the goal; the goal itself gets no objExplosion.
    for (int way = 0; way < 360; way += 45) {
        const Vec2 at = goal + polar(96, way);
        ef_explode(at);
        auto& blast = instance_create<objExplosion>(at.x, at.y);
        blast.dmg = 7;
        blast.image_xscale = blast.image_yscale = 0.7;
        blast.shooter = shooter;
        if (buyer) blast.player = buyer->player;
        blast.tmr = 2;
    }
    sfx_play(x, y, snd::explosion_heavy, 1, 0.9 + random(0.3), {500, 2500});
}

// ---- Sites

void objBuildTempMask::create() {
    objAllPar::create();
    image_speed = 0;
    typeBCollision = false;
}

// A red lamp at each corner.
void objBuildTempMask::step() {
    objAllPar::step();
    for (const double along : {-0.5, 0.5})
        for (const double across : {-0.5, 0.5}) {
            // Half the width and height from the middle, turned with the site: a sprite of 128 by
            // 64 has its lamps at 64 and 32 to either side before the turn.
            const Vec2 lamp =
                position() + rot_cord(along * sprite_width(), across * sprite_height(), image_angle);
            lights().light.push_back({spr::light_soft, 0, lamp.x, lamp.y, 0.5, 0.5, 0, c_red, 0.4});
        }
}
