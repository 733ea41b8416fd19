// The way out of every jam, the same for all who drive by themselves. Whether they get on is told by the way
// that they cover, not by their wheels.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "vehicles/vehicle.h"
#include "world/grid.h"
#include "world/placement.h"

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
        // Backing with the wheel to one side swings the body the other way, hence the product of
        // wheel and gear.
        angle -= turn_in_step * way.wheel * way.gear;
        const Cell ground = world_grid().look_at(at.x, at.y);
        // Water stops even the first step, but a body in the way counts only from the second on,
        // or a car that touches something would have no room at all. Blocked at i = 3, it reports
        // 36 px, the last place that still fitted; a free way gives 120.
        if ((ground.water && ground.roadSpr < 0) || (i > 0 && !car.fits_past(at, angle)))
            return i * step_length;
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
            // gear * wheel tells which way the body turns: with hmove 1, backing with the wheel
            // left earns 30 px just as going ahead to the right does. The luck grows with the
            // tries, from up to 20 px at first to up to 80 after three, so a lasting jam gets
            // other answers. A straight wheel is worth at least 0, so one way will beat the -1
            // above.
            const double worth = way.room + 30 * gear * wheel * car.hmove + random(20 + 20 * car.jam.tries);
            if (worth > most) best = way, most = worth;
        }
    return best;
}

// The shortest way there in arcs ahead and back, as one gets out of a narrow gap. Empty if it finds none.
std::vector<Jam::Place> way_round(objVehiclePar& car, const Pose& goal) {
    constexpr double arc = 24, turn = 24, reach = 400;
    constexpr int most = 300, places = 50, angles = 24;
    struct Node {
        Pose pose;
        double gear;
        int from;
        double cost, worth;
    };
    std::vector<Node> nodes{{{car.position(), car.image_angle}, 0, -1, 0, 0}};
    std::vector<bool> known(places * places * angles);
    // Splits the 800 px square around the car into places 16 px wide, each with 24 headings 15
    // degrees apart. A pose beyond reach would index outside the vector, so reach has to be tested
    // first, as the loop below does.
    const auto is_known = [&](const Pose& pose) -> std::vector<bool>::reference {
        const auto place = [](double way) { return static_cast<int>((way + reach) / (2 * reach) * places); };
        const Vec2 away = pose.at - car.position();
        const int angle = static_cast<int>(wrap_angle(pose.angle) / 360 * angles) % angles;
        return known[static_cast<std::size_t>((place(away.x) * places + place(away.y)) * angles + angle)];
    };
    const auto left = [&goal](const Pose& pose) {
        return point_distance(pose.at, goal.at) + 0.5 * std::fabs(angle_difference(pose.angle, goal.angle));
    };
    const auto worse = [&nodes](int a, int b) { return nodes[a].worth > nodes[b].worth; };
    std::vector<int> open{0};
    for (int looks = 0; looks < most && !open.empty(); ++looks) {
        std::ranges::pop_heap(open, worse);
        const int here = open.back();
        open.pop_back();
        // A copy, because push_back below may move the nodes and leave a reference dangling.
        const Node node = nodes[here];
        const Cell ground = world_grid().look_at(node.pose.at.x, node.pose.at.y);
        if (here > 0 &&
            ((ground.water && ground.roadSpr < 0) || !car.fits_past(node.pose.at, node.pose.angle)))
            continue;
        // Near enough is distance plus half the angle: 30 px off and 20 degrees askew make 40. The
        // places run from the goal back to the start, so follow_way takes its next one from the
        // back. If the start itself is near enough, the way is empty, just as when none is found.
        if (left(node.pose) < 45) {
            std::vector<Jam::Place> way;
            for (int at = here; at > 0; at = nodes[at].from)
                way.push_back({nodes[at].pose.at, nodes[at].gear});
            return way;
        }
        for (const double gear : {1.0, -1.0})
            for (const double wheel : {-1.0, 0.0, 1.0}) {
                const double angle = node.pose.angle - turn * wheel * gear;
                const Pose next{node.pose.at + polar(arc * gear, (node.pose.angle + angle) / 2), angle};
                const Vec2 away = next.at - car.position();
                if (std::max(std::fabs(away.x), std::fabs(away.y)) >= reach || is_known(next)) continue;
                is_known(next) = true;
                // Changing gear costs as much as 40 px ahead. An arc back costs 36, or 76 right
                // after driving ahead, against 24 for going on; the first arc changes nothing.
                const double changes = node.gear != 0 && node.gear != gear ? 40 : 0;
                const double cost = node.cost + arc * (gear > 0 ? 1 : 1.5) + changes;
                nodes.push_back({next, gear, here, cost, cost + left(next)});
                open.push_back(static_cast<int>(nodes.size()) - 1);
                std::ranges::push_heap(open, worse);
            }
    }
    return {};
}

// One step from place to place.
void follow_way(objVehiclePar& car) {
    std::vector<Jam::Place>& way = car.jam.way;
    const auto ahead = [&car](const Jam::Place& place) {
        const Vec2 left = place.at - car.position(), own = rot_cord(left.x, left.y, -car.image_angle);
        return Vec2{own.x * place.gear, own.y};
    };
    while (!way.empty() && ahead(way.back()).x < 8) way.pop_back();
    if (way.empty()) return;
    const Vec2 next = ahead(way.back());
    // The bend of the circle that leaves along the car's axis and passes through the place, in
    // radians a pixel. For a place 24 px ahead and 5 aside it is 10 / 601, about 0.017. Places
    // under 8 px ahead are gone by now, so the divisor is at least 64.
    const double gear = way.back().gear, bend = 2 * next.y / (next.x * next.x + next.y * next.y);
    const double pace = std::max(1.0, std::fabs(car.spd));
    car.hmove = clamp(bend * pace * 180 / std::numbers::pi / car.kind->turn_rate(pace), -1, 1);
    drive_at_speed(car, gear * std::min(2.0, speed_past_people(car)));
}

}  // namespace

void drive_out_of_jam(objVehiclePar& car) {
    Jam& jam = car.jam;
    const double way = point_distance(car.position(), jam.from);
    if (!jam.way.empty() && jam.left.holds(car.gs)) {
        follow_way(car);
        if (jam.way.empty() || !jam.left.running())
            jam.left = 0, jam.way.clear(), jam.from = car.position(), jam.waits = jam.driven = 0;
        return;
    }
    if (jam.left.holds(car.gs)) {
        car.hmove = jam.wheel;
        // After some tries by force, unless somebody is there.
        drive_at_speed(car, jam.gear * std::min(0.5 + 0.5 * jam.tries, speed_past_people(car)));
        if (!jam.left.running()) jam.from = car.position(), jam.waits = jam.driven = 0;
        return;
    }
    // 40 px of progress ends the waiting, but the tries are forgotten only 300 px from where the
    // jam began. Who shuffles to and fro in between goes on with more force and more luck.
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
    // A longer craze that already runs is not cut short. The sound comes before the countdown is
    // set, as it depends on whether one was running.
    if (gt(jam.waits, patience + (patrols ? 600 : 0)) && le(car.aiCrazy.steps(), out_of_patience)) {
        if (!car.aiCrazy.running()) car.sound_impatient();
        car.aiCrazy = out_of_patience;
    }
    constexpr double round_and_round = 900;
    // Three signs of a jam: wheels that covered 130 px without getting 40 px away, a long wait, or
    // long driving that stays near the beginning.
    if (jam.driven < 130 && jam.waits < patience + 60 && jam.circles < round_and_round) return;
    jam.circles = 0;
    if (gt(jam.waits, patience) && !car.aiCrazy.running()) car.sound_impatient();  // a patrol keeps calm
    const std::optional<Pose> goal = free_lane_ahead(car);
    jam.way = goal ? way_round(car, *goal) : std::vector<Jam::Place>{};
    if (!jam.way.empty()) {
        ++jam.tries;
        jam.left = 60 + 20 * static_cast<double>(jam.way.size());
        return;
    }
    const Manoeuvre out = best_way_out(car);
    ++jam.tries;
    jam.gear = out.gear;
    jam.wheel = out.wheel;
    // The pixels of room become the length of the manoeuvre: 120 is cut to 90, and even no room at
    // all gives 30.
    jam.left = std::clamp(out.room, 30.0, 90.0);
}

void stand(objVehiclePar& car) {
    // Fields not named here go back to their defaults, so the tries, the waiting and any planned
    // way are forgotten.
    car.jam = {.from = car.position(), .begin = car.position()};
    drive_at_speed(car, 0);
}
