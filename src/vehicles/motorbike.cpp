#include "vehicles/motorbike.h"

#include <algorithm>

#include "environment/fence.h"
#include "sprites/vehicles.h"
#include "world/placement.h"

void objMoto::create() {
    objCarParent::create();
    dress(mc_moto);
    skidSpr = spr::skid_mark_moto;
}

void objMoto::lie(bool down) {
    onGround = down;
    if (down) active = false;
    chassiSpr = bottomSpr = down ? spr::moto_body_lying : kind->body;
    tireA = !down;
}

void objMoto::seat_taken(GameObject& by) {
    objCarParent::seat_taken(by);
    lie(false);
}

// A fence gives way. Who acts by himself holds on, and gets off once it lies there.
void objMoto::throw_riders(GameObject& obstacle) {
    if (le(spd, kind->maxSpd - (player < 0 ? 4 : 2)) || is<objFence>(obstacle)) return;
    const auto is_player = [](const Occupant& one) { return one.record.player >= 0; };
    if (std::ranges::none_of(human, is_player)) return;
    const Vec2 way = polar(spd, dir);
    spd = 0;
    objHuman* thrown = nullptr;
    int count = 0;
    for (int place = humans() - 1; place >= 0; --place) {
        if (!is_player(human[static_cast<std::size_t>(place)])) continue;
        objHuman& rider = vehicle_human_exit(*this, place);
        move_outside_ev(rider, *this, 128, 8, 2);
        rider.knock_down(dir + random_range(-60, 60), 8, 10);
        thrown = &rider;
        ++count;
    }
    let_others_out(*thrown);
    lie(true);
    hsadd = count == 1 ? way.x * 2 : 0;  // two take its momentum along
    vsadd = count == 1 ? way.y * 2 : 0;
    spin = choose(22, -22);
}
