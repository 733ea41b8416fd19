/*
 * Runs the welder that raises a building. While its site exists it welds at intervals, and each
 * arc moves it to a new spot beside the site and raises the building by an equal share. The last
 * arc calls finish_construction(), after which the welder flies off and fades; it also leaves if
 * the site is gone.
 */
#include "economy/construction/builder.h"

#include "effects/particle_systems.h"
#include "environment/elec_rail.h"
#include "sounds/economy.h"
#include "world/game_speed.h"
#include "world/sfx.h"

void send_builder(objBuild& site, bool fast) {
    auto& builder = instance_create<objConStartBuild>(site.x, site.y);
    builder.owner = site;
    if (!fast) return;
    // Half the pause and half the arcs: 15 arcs at 10 steps instead of 30 at 20. whole must shrink
    // along with arcs, or the building would start half risen.
    builder.tmrDef /= 2;
    builder.whole = builder.arcs /= 2;
}

void objConStartBuild::create() { me = go = position(); }

void objConStartBuild::step() {
    const double gs = game_speed().gs;
    if (done) {
        me = me + polar(3 * gs, fleeDir);
        image_angle = fleeDir;
        image_xscale = image_yscale += 0.01 * gs;
        image_alpha -= 0.01 * gs;
        if (le(image_alpha, 0)) instance_destroy(*this);
        return;
    }
    if (!instance_alive(owner)) return fly_off();
    objBuild* site = get(owner);
    if (!site) return;  // far from all players: it waits for them
    if (!tmr.holds(gs)) weld(*site);
    image_angle = point_direction(me, site->position());
    me = me + (go - me) * eased(0.2, gs);
}

void objConStartBuild::weld(objBuild& site) {
    mydir += choose(45, -45, 90, -90);
    go = site.position() + polar(96, mydir);

    auto& arc = instance_create<objElecRail>(me.x, me.y);
    arc.segs = 1;
    arc.image_blend = c_aqua;
    arc.image_angle = point_direction(me, site.position());
    arc.layerDisM = 0.05;
    arc.disSpdDef = 0.05;
    arc.set_alarm(0, 20 / game_speed().gsDef);
    ParticleSystems& systems = particle_systems();
    for (int i = 0; i < 10; ++i)
        part_particles_create(systems.psMid, random_near(site.position(), 32), systems.types.ptSmoke, 1);
    zap();
    tmr = tmrDef;
    // whole is a double, so this is no integer division: the first of 30 arcs gives 1 - 29/30,
    // about 0.03, the last gives 1.
    site.rise(1 - --arcs / whole);
    if (arcs > 0) return;
    zap();
    fly_off();
    site.finish_construction();
}

void objConStartBuild::fly_off() {
    done = true;
    fleeDir = random(360);
}

void objConStartBuild::zap() const {
    if (const objBuild* site = get(owner))
        sfx_play(site->x, site->y, snd::construct_zap, 1, 0.8 + random(0.5));
}
