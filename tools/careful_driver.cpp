// careful_driver [--from SEED] [--games N] [--jobs N]: drives for a quarter of an hour in each of N new
// worlds, in all kinds of vehicles, slowly, on the right, and with nothing but keys. Tells how often in an
// hour others run into him.
#include <array>
#include <cmath>
#include <cstdio>
#include <map>

#include "keys_player.h"
#include "many_games.h"
#include "people/persons.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "vehicles/lanes.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/placement.h"

namespace {

constexpr int drive_steps = 15 * 60 * second;

struct Ride {
    int steps = 0, rammed = 0, hard = 0, from_behind = 0;
    int impatient = 0;  // who lose patience behind him at a red light
    int lost = 0;       // vehicles, one way or another
    int cut_off = 0;    // times that somebody crosses his way so close before him that he has to brake hard
};

// In the right-hand lane of some road, where nobody stands.
bool sit(const VehicleKind& kind) {
    for (int tries = 0; tries < 200 && on_foot(); ++tries) {
        const CellIndex cell = choose_from(world_grid().road);
        const std::vector<int> exits = road_exits(cell);
        if (world_grid().at(cell.i, cell.j).water || exits.size() < 2) continue;
        const Lane lane = lane_at(cell, exits[0]);
        const Vec2 place = lane.at(lane.length() / 2);
        stand_at(place);
        pass(5);
        if (!on_foot() || me()->collision_circle<objAllPar>(place.x, place.y, 120)) continue;
        take_seat(*on_foot(),
                  put_vehicle(kind, place, point_direction(place, lane.at(lane.length() / 2 + 5))));
    }
    return at_wheel();
}

// Lets those pass whose way crosses his.
double speed_at_crossings(const objVehiclePar& car) {
    double speed = 6.5;
    for (const objVehiclePar& other : instances<objVehiclePar>()) {
        const Vec2 way = other.position() - car.position();
        const bool ahead = rot_cord(way.x, way.y, -car.image_angle).x > 20;
        const bool crosses = std::fabs(angle_difference(other.dir, car.dir)) > 40;
        if (!ahead || !crosses || point_distance({}, way) > 330 || std::fabs(other.spd) < 0.7) continue;
        for (int steps = 5; steps <= 45; steps += 5) {
            const Vec2 then = way + polar(other.spd * steps, other.dir) -
                              polar(std::max(2.0, car.spd) * steps, car.image_angle);
            if (point_distance({}, then) < 62) speed = std::min(speed, steps < 25 ? 0 : 2.5);
        }
    }
    return speed;
}

// He looks at the road as all drivers do, and then presses keys.
void choose_keys(objVehiclePar& car) {
    const double spd = car.spd, top = car.maxSpdA;
    car.hmove = car.vmove = 0;
    car.aiBlockedAhead = 0;
    follow_road(car, speed_at_crossings(car));
    drive_out_of_jam(car);
    hold('W', car.vmove < 0);
    hold('S', car.vmove > 0);
    hold('A', car.hmove < -0.2);
    hold('D', car.hmove > 0.2);
    car.spd = spd;
    car.maxSpdA = top;
}

// Of two who touch, the one runs into the other who comes faster.
void count_blow(Ride& ride, objVehiclePar& car, Vec2 own) {
    const objVehiclePar* other = as<objVehiclePar>(get(car.io));
    car.io = nullptr;
    if (!other || other->human.empty()) return;
    const Vec2 way = polar(1, point_direction(other->position(), car.position()));
    const double his = other->hs * way.x + other->vs * way.y, mine = -(own.x * way.x + own.y * way.y);
    static Ref<const objVehiclePar> last;
    static int last_step = 0;
    const bool same = last == other && ride.steps - last_step < 2 * second;
    last = other;
    last_step = ride.steps;
    if (same || his + mine < 1 || his < mine) return;
    ++ride.rammed;
    ride.hard += his > 4;
    ride.from_behind += rot_cord(way.x, way.y, -car.image_angle).x > 0.7;
}

// Their patience lasts for so long after they have lost it.
void count_impatient(Ride& ride, const objVehiclePar& car) {
    for (const objVehiclePar& other : instances<objVehiclePar>())
        ride.impatient += other.ai && other.aiDriveState == Drive::civil &&
                          std::fabs(other.aiCrazy.steps() - out_of_patience) < 0.5 &&
                          point_distance(other.position(), car.position()) < 200 &&
                          std::fabs(angle_difference(other.dir, car.image_angle)) < 45;
}

// Does the other one's way over this crossing lead over or into his, who drives straight on?
bool crosses_way(const Lane& his, const Lane& other) {
    if (!other.crossing || other.cell != his.cell || other.in == his.in) return false;
    const bool comes_towards = std::fabs(angle_difference(other.in, his.in)) > 135;
    const double turn = angle_difference(other.out, other.in);
    const bool from_left = angle_difference(other.in, his.in) < 0;
    return comes_towards ? turn > 45 : !from_left || turn > -45;
}

// Whose way crosses his within less than half a second, while he drives straight on over a crossing.
void count_cut_off(Ride& ride, const objVehiclePar& car) {
    static std::map<const objVehiclePar*, int> last;
    const Lane& over = car.aiLane.crossing ? car.aiLane : car.aiNextLane;
    if (!over.crossing || over.bends() || car.spd < 3) return;
    for (const objVehiclePar& other : instances<objVehiclePar>()) {
        const Vec2 way = other.position() - car.position();
        const bool crosses = crosses_way(over, other.aiLane.crossing ? other.aiLane : other.aiNextLane);
        if (!other.ai || !crosses || other.spd < 0.7 || rot_cord(way.x, way.y, -car.image_angle).x < 20 ||
            point_distance({}, way) > 330)
            continue;
        bool meets = false;
        for (int steps = 5; steps <= 25; steps += 5)
            meets |= point_distance({}, way + polar(other.spd * steps, other.dir) -
                                            polar(car.spd * steps, car.image_angle)) < 55;
        if (!meets) continue;
        int& seen = last[&other];
        ride.cut_off += seen == 0 || ride.steps - seen > 3 * second;
        seen = ride.steps + 1;
    }
}

// Nobody is there but people and the police, and he never dies.
Ride play() {
    Ride ride;
    session().fastStart = true;
    arrive_by_car();
    debug_switches().mortal = false;
    for (objAllPar& one : instances_all<objAllPar>())
        if (one.vis || one.syndi) instance_destroy(one);
    const VehicleKind& kind = *choose(&car_adel, &car_vann, &car_lorry, &car_taxi, &mc_moto);
    while (ride.steps < drive_steps && me()) {
        objVehiclePar* car = at_wheel();
        if (!car || car->hp < car->maxHp * 0.25) {
            ride.lost += ride.steps > 0;
            if (car) leave_seat(*car, 0), instance_destroy(*car);
            if (!sit(kind)) break;
            continue;
        }
        choose_keys(*car);
        const bool waits = car->aiRedLight > 0;
        count_cut_off(ride, *car);
        const Vec2 own{car->hs, car->vs};
        pass();
        ++ride.steps;
        if (at_wheel() != car) continue;
        count_blow(ride, *car, own);
        if (waits) count_impatient(ride, *car);
    }
    return ride;
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "drives");
    Ride sum;
    for (const Ride& one : all.play(Ride{}, play)) {
        sum.steps += one.steps;
        sum.rammed += one.rammed;
        sum.hard += one.hard;
        sum.from_behind += one.from_behind;
        sum.impatient += one.impatient;
        sum.lost += one.lost;
        sum.cut_off += one.cut_off;
    }
    const double hours = sum.steps / (3600.0 * second);
    std::printf("%.1f hours at the wheel. In an hour:\n", hours);
    std::printf("%5.1f others run into him, %.1f of them hard, %.1f from behind\n", sum.rammed / hours,
                sum.hard / hours, sum.from_behind / hours);
    std::printf("%5.1f lose patience behind him at a red light\n", sum.impatient / hours);
    std::printf("%5.1f cross his way close before him\n", sum.cut_off / hours);
    std::printf("%5.1f vehicles are lost\n", sum.lost / hours);
    return sum.rammed < 6 * hours ? 0 : 1;
}
