// The way out of every jam, the same for all who drive by themselves. Whether they get on is told by the way
// that they cover, not by their wheels.
#include <algorithm>
#include <cmath>

#include "vehicles/vehicle.h"
#include "world/grid.h"

namespace {

constexpr double step_length = 12, turn_in_step = 14;  // at a walking pace, with the wheel fully turned

struct Manoeuvre {
    double gear = 1, wheel = 0;  // 1 ahead, -1 back; -1 left, 1 right
    double room = 0;             // in pixels
};

// How far its body gets that way. What it touches already doesn't count.
double room_for(objVehiclePar& car, const Manoeuvre& way) {
    constexpr int steps = 10;
    Vec2 at = car.position();
    double angle = car.image_angle;
    for (int i = 0; i < steps; ++i) {
        at = at + polar(step_length * way.gear, angle);
        angle -= turn_in_step * way.wheel * way.gear;
        const Cell ground = world_grid().look_at(at.x, at.y);
        if ((ground.water && ground.roadSpr < 0) || (i > 0 && !car.fits(at, angle))) return i * step_length;
    }
    return steps * step_length;
}

// The one with most room. It rather turns the way that the driver wants to go, and tries others when that
// didn't help.
Manoeuvre best_way_out(objVehiclePar& car) {
    Manoeuvre best;
    double most = -1;
    for (const double gear : {-1.0, 1.0})
        for (const double wheel : {-1.0, 0.0, 1.0}) {
            Manoeuvre way{gear, wheel};
            way.room = room_for(car, way);
            const double worth = way.room + 30 * gear * wheel * car.hmove + random(20 + 20 * car.jam.tries);
            if (worth > most) best = way, most = worth;
        }
    return best;
}

}  // namespace

void drive_out_of_jam(objVehiclePar& car) {
    Jam& jam = car.jam;
    const double way = point_distance(car.position(), jam.from);
    if (jam.left.holds(car.gs)) {
        car.hmove = jam.wheel;
        // After some tries by force, unless somebody is there.
        drive_at_speed(car, jam.gear * std::min(0.5 + 0.5 * jam.tries, speed_past_people(car)));
        if (!jam.left.running()) jam.from = car.position(), jam.waits = jam.driven = 0;
        return;
    }
    if (way > 40) {
        jam.from = car.position();
        jam.waits = jam.driven = 0;
        if (point_distance(car.position(), jam.begin) > 300)
            jam.begin = car.position(), jam.tries = 0, jam.circles = 0;
    }
    if (gt(std::fabs(car.spd), 1)) jam.circles += car.gs;
    jam.waits += car.aiRedLight > 0 ? car.gs / 5 : car.gs;  // who had to stop doesn't hoot at the first green
    jam.driven += std::fabs(car.spd) * car.gs;
    if (car.aiBlockedAhead.running()) jam.waits = 0;
    const bool patrols = car.police && car.target.empty() && le(car.aiHunt.search, 0);
    const double patience = jam.tries > 0 && car.aiRedLight == 0 ? 60 : jam.patience;
    if (gt(jam.waits, patience + (patrols ? 600 : 0)) && le(car.aiCrazy.steps(), out_of_patience)) {
        if (!car.aiCrazy.running()) car.sound_impatient();
        car.aiCrazy = out_of_patience;
    }
    constexpr double round_and_round = 900;
    if (jam.driven < 130 && jam.waits < patience + 60 && jam.circles < round_and_round) return;
    jam.circles = 0;
    const Manoeuvre out = best_way_out(car);
    ++jam.tries;
    jam.gear = out.gear;
    jam.wheel = out.wheel;
    jam.left = std::clamp(out.room, 30.0, 90.0);
}

void stand(objVehiclePar& car) {
    car.jam = {.from = car.position(), .begin = car.position()};
    drive_at_speed(car, 0);
}
