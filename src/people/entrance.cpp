#include "people/entrance.h"

#include "effects/world_view.h"
#include "people/crowd.h"
#include "people/doorway.h"
#include "people/kinds.h"
#include "sounds/world.h"
#include "sprites/world.h"
#include "vehicles/car_door.h"
#include "world/biome.h"
#include "world/game_speed.h"
#include "world/grid.h"

void objEntrance::create() { image_speed = 0; }

void objEntrance::step() {
    spawnTmr.count(game_speed().gs);
    if (spawnTmr.running()) return;
    spawnTmr = spawnTmrDef + random(spawnTmrRnd);
    if (crowd().civCur >= crowd().civMax || !world_view().rect().grown(200).contains(position())) return;
    const HumanKind* kind = crowd().scare_near(position()) ? nullptr : next_person();
    if (!kind) return;

    open();
    // Half of them are on their way to another door near by.
    objEntrance* goal =
        choose(false, true) ? instance_nearest_nth<objEntrance>(x, y, 2 + irandom(2)) : nullptr;
    if (goal == this) goal = nullptr;
    walk_out_of_door(position(), image_angle, new_human(*kind), goal);
}

void objEntrance::open() {
    if (instance_exists(owner)) open_house_door(*this, position() + polar(24, image_angle - 90), image_blend);
}

const HumanKind* objEntrance::next_person() const {
    if (!spawnObj.empty()) return spawnObj[irandom(spawnObj.size() - 1.0)];
    const SpawnRule* rule = world_grid().look_at(x, y).biomeSpawn;
    return rule ? rule->draw().human : nullptr;
}

void open_house_door(Instance& owner, Vec2 hinge, Color colour) {
    objCarDoor& leaf = hang_door(owner, hinge, spr::door_building, colour);
    leaf.angAdd = -90;
    leaf.automatic = true;
    leaf.openSnd = snd::door_open;
    leaf.closeSnd = snd::door_close;
    leaf.doorVol = 0.1;
    leaf.image_alpha = 0.7;
}
