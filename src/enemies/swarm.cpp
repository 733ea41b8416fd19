/*
 * Sends groups of swimming eggs in from the edges of the view once the swarm is used up.
 * Swarm::step() decides when and how many groups, spawn_water_visitor() tries random sides until
 * one lets a group through, and send_group() places the eggs. has_room() is asked again before
 * each egg, so a group may come out smaller than planned.
 */
#include "enemies/swarm.h"

#include "effects/world_view.h"
#include "enemies/swimming_egg.h"
#include "world/grid.h"

// Each wave brings one to four groups.
void Swarm::step(double gs) {
    if (visSwarmLeft <= 0 || !visSpawns) return;
    // The pause runs only while the swarm is used up and spawning is on.
    if (visSpawnChill.holds(gs)) return;
    spawn_water_visitor(2, 4);
    if (choose(0, 1, 1)) spawn_water_visitor(3, 4);
    if (choose(0, 1, 1)) spawn_water_visitor(3, 4);
    if (choose(0, 1)) spawn_water_visitor(3, 4);
    visSpawnChill = visSpawnChillDef + random(visSpawnChillRnd);
}

namespace {

struct Side {
    double direction;    // of the way into the view
    double along, into;  // size of the view, across and along that way
    Vec2 corner;         // where its edge begins
};

Side any_side() {
    const WorldView& view = world_view();
    const double right = view.c_vx + view.c_cw, bottom = view.c_vy + view.c_ch;
    // Directions run 0 right, 90 up, 180 left and 270 down, while y grows downwards. So 270 enters
    // from the top edge and 90 from the bottom.
    switch (irandom(3)) {
        case 0:
            return {0, view.c_ch, view.c_cw, {view.c_vx, view.c_vy}};
        case 1:
            return {180, view.c_ch, view.c_cw, {right, view.c_vy}};
        case 2:
            return {270, view.c_cw, view.c_ch, {view.c_vx, view.c_vy}};
        default:
            return {90, view.c_cw, view.c_ch, {view.c_vx, bottom}};
    }
}

bool has_room() { return instance_number<objVisPar>() + instance_number<objEggSwim>() < swarm().visCount; }

// They swim on a bent line, as far as there is land ahead and room for more of them.
bool send_group(const Side& side, double size) {
    constexpr double inset = 64, gap = 64, outside = 128, speed = 5;
    const bool upright = side.direction == 0 || side.direction == 180;
    const double start = random(side.along);
    Vec2 place = side.corner + (upright ? Vec2{0, start} : Vec2{start, 0}) + polar(inset, side.direction);
    double heading = random(360);
    bool sent = false;
    for (int i = 0; i < static_cast<int>(size); ++i) {
        if (has_room() &&
            gcheck_line_for_floor(place.x / 256, place.y / 256, side.direction, side.into / 256)) {
            // The land was checked from 64 inside the edge, but the egg starts 128 further back,
            // 64 outside the view.
            const Vec2 at = place - polar(outside, side.direction), way = polar(speed, side.direction);
            auto& egg = instance_create_layer<objEggSwim>(at.x, at.y, Layer::instances_water);
            egg.hs = way.x;
            egg.vs = way.y;
            sent = true;
        }
        // Moves on even if this egg was not sent, so the rest keep their places. At a size of 4
        // the heading turns by 90 each time and the eggs form a square.
        place = place + polar(gap, heading);
        heading += 360 / size;
    }
    return sent;
}

}  // namespace

void spawn_water_visitor(int least, int most) {
    constexpr int most_tries = 101;
    for (int tries = 0; tries < most_tries && has_room(); ++tries) {
        const Side side = any_side();
        // For (2, 4) the size lies from 2 to below 5, and cutting the fraction gives two to four
        // eggs. If none could be sent, another side is tried.
        if (send_group(side, least + random(most - 1))) return;
    }
}
