/*
 * Links two cells by portals that fly a ship from one to the other. gen_transport_cell() places
 * both and gives each the other's position as its goal; the alarm set in create() then raises a
 * pillar under each.
 */
#include "ship/portal.h"

#include "engine/draw.h"
#include "players/action_probe.h"
#include "ship/flight.h"
#include "ship/ship.h"

void objPortalTo::create() {
    image_xscale = image_yscale = 2;
    image_alpha = 0.3;
    goal = position();
    set_alarm(0, 1);
}

void objPortalTo::on_alarm(int) {
    auto& pillar = instance_create<objTransport>(x, y);
    pillar.image_blend = c_blue;
    pillar.image_blendTop = c_aqua;
    pillar.image_alpha = 0.4;  // of light: whoever comes through is seen inside
    pillar.layersDef = 4;
    // Comes last, since the slices are stacked with the looks set above.
    pillar.build();
}

void objPortalTo::use(GameObject& by, objPlayerAction& probe) {
    // The claim is asked last, so a ship that cannot go leaves the turn to other things.
    if (is<objShip>(by) && by.acting().repair.empty() && probe.claim(Turn::things)) fly_ship_to(by, goal);
}

void objTransport::create() {
    objAllPar::create();
    typeObj = TypeObj::build;
    windShake = 0.1;
    image_speed = 0;
    image_angle = choose(0, 90, 180, 270);
    layerDisM = szAdd = 0.03;
    topLayers = 1;
}

void objTransport::build() {
    stack_slices();
    slices.back().ind = sprite_get_number(sprite_index) - 1;
}

void gen_transport_cell(CellIndex from, CellIndex to) {
    const Vec2 near{cell_pos(from.i), cell_pos(from.j)}, far{cell_pos(to.i), cell_pos(to.j)};
    const auto put = [](Vec2 at, Vec2 goal, Color colour) {
        auto& portal = instance_create<objPortalTo>(at.x, at.y);
        portal.goal = goal;
        portal.image_blend = colour;
    };
    put(near, far, c_aqua);
    put(far, near, c_lime);
}
