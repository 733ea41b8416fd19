#include "environment/building_parts.h"

#include "environment/crate.h"
#include "people/human.h"
#include "world/placement.h"

void objBuildInterior::contact(GameObject& by) {
    objBuild* house = get(owner);
    const objHuman* person = as<objHuman>(&by);
    if (!house || !person || person->by_ai()) return;
    if (gt(house->image_alpha, 0.2)) {
        house->image_alpha -= 0.05;
        for (objBuildResetA& reset : instances<objBuildResetA>())
            if (reset.owner == owner) instance_destroy(reset);
    }
    set_alarm(0, 10);
}

void objBuildInterior::on_alarm(int) { instance_create<objBuildResetA>(x, y).owner = owner; }

void objBuildResetA::step() {
    objBuild* house = get(owner);
    if (house && lt(house->image_alpha, 1)) house->image_alpha += 0.05;
    if (!house || ge(house->image_alpha, 1)) instance_destroy(*this);
}

void objSetBuildSpawn::create() {
    image_xscale = image_yscale = 0.5;
    set_alarm(0, 5);
}

void objSetBuildSpawn::touch(objBuild&) {
    for (objBuild& house : instance_place_list<objBuild>(x, y)) house.spawnHere = true;
    instance_destroy(*this);
}

// Each one is put down a little further out than the last, and pushed back until it meets the others.
void objCreateCluster::on_alarm(int) {
    if (!object) object = type_of<objCrate>();
    constexpr int tries = 60;  // there may be no room, and roads lie further out
    for (int i = 0; i < tries && goal > 0; ++i) {
        const Vec2 at = position() + polar(3 * i, random(360));
        Instance& thing = instance_create(object, at.x, at.y);
        thing.image_xscale = thing.image_yscale = size + random_range(-szrnd, szrnd);
        thing.image_angle = anyAngle ? random(360) : image_angle + choose(0, 90, 180, 270);
        if (objCrate* crate = as<objCrate>(&thing))
            crate->typ = choose(CrateKind::normal, CrateKind::normal, CrateKind::normal, CrateKind::metal);
        if (thing.place_meeting<objAllPar>(at.x, at.y)) {
            instance_destroy(thing);
            continue;
        }
        move_contact_obj<objAllPar>(thing, 64, point_direction(at, position()), 1);
        --goal;
    }
    instance_destroy(*this);
}
