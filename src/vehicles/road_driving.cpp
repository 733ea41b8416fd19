// Along the roads. Drivers look ahead along the way that their body will take: they slow down for bends, keep
// their distance, wait at red lights, and hurt nobody on foot. They drive round what is left on the road, and
// round others when they have waited too long and sounded the horn.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "environment/traffic_light.h"
#include "people/crowd.h"
#include "people/human.h"
#include "people/human_eject.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/shore.h"

namespace {

constexpr double braking = 0.13;  // pixels a step, each step
constexpr double gap_kept = 24, gap_to_turn_out = 90;
constexpr double edge = 58;    // from the middle of the road: the wheels are still on it
constexpr double verge = 100;  // beside the road, for who is jammed
constexpr double inside = 10;  // a little to the left
constexpr double ways_round[] = {inside, Lane::left, edge, -edge, verge, -verge};

// ---- The way

// Goes on to the next cell, and decides about the one after it. Who left the road looks for it.
bool know_lane(objVehiclePar& car, std::optional<Vec2> goal) {
    const CellIndex here{pos_cell(car.x), pos_cell(car.y)};
    if (car.aiLane.known() && car.aiLane.cell == here) return true;
    if (car.aiNextLane.known() && car.aiNextLane.cell == here) {
        car.aiLane = car.aiNextLane;
        car.aiNextLane = lane_after(car.aiLane, goal);
        return true;
    }
    if (car.aiGetNearRoadTmr.holds(car.gs)) return car.aiLane.known();
    car.aiGetNearRoadTmr = 10 + random(20);
    car.aiLane = lane_at(get_nearest_road(car.x, car.y, 20), car.dir, goal);
    if (!car.aiLane.known()) return false;
    car.aiNextLane = lane_after(car.aiLane, goal);
    return true;
}

// Out of the next cell by the road that leads farthest from shots, also back; in this one only back, before
// its middle.
void turn_away_from_shots(objVehiclePar& car, double way) {
    constexpr double close = 450;
    const auto danger_at_end = [](const Lane& lane) { return crowd().danger(lane.at(lane.length())); };
    const auto leads_there = [&](const Lane& lane) {
        return danger_at_end(lane) > std::max(Crowd::scareReach - close, crowd().danger(lane.at(0)));
    };
    const Lane here = car.aiLane;
    if (!here.crossing && !here.bends() && way < 60 && leads_there(here)) {
        car.aiLane.out = (here.in + 180) % 360;
        car.aiNextLane = lane_after(car.aiLane);
    }
    Lane& next = car.aiNextLane;
    if (!leads_there(next)) return;
    for (const int out : road_exits(next.cell))
        if (const Lane other{next.cell, next.in, out, next.crossing};
            danger_at_end(other) < danger_at_end(next))
            next = other;
}

Vec2 lane_ahead(const objVehiclePar& car, double way, double aside) {
    const double left = car.aiLane.length(aside) - way;
    return left >= 0 ? car.aiLane.at(way, aside) : car.aiNextLane.at(-left, aside);
}

// Where its middle will be after so many pixels: along the lane, and first of all back into it.
Vec2 way_ahead(const objVehiclePar& car, double way, double far, double aside) {
    const Vec2 beside = car.position() - lane_ahead(car, way, aside);
    const double returns = 100 + point_distance(0, 0, beside.x, beside.y);
    return lane_ahead(car, way + far, aside) + beside * std::max(0.0, 1 - far / returns);
}

double bend_speed(const objVehiclePar& car, const Lane& lane) {
    if (!lane.bends()) return 99;
    const double turn = std::min(car.kind->maxTurn, car.kind->turn_rate(3)) * 0.9;
    return lane.radius() * turn * std::numbers::pi / 180;
}

double speed_to_stop_in(double way) { return std::sqrt(2 * braking * std::max(0.0, way)); }

// ---- Who is in the way

constexpr double free_way = 1000;

struct Ahead {
    objAllPar* what = nullptr;
    double gap = free_way;
};

// Nose to nose, with somebody in it.
bool comes_towards(const objVehiclePar& car, const objAllPar& one) {
    const objVehiclePar* other = as<objVehiclePar>(&one);
    return other && !other->human.empty() && std::fabs(angle_difference(car.dir, other->image_angle)) > 135;
}

bool is_in_the_way(const objVehiclePar& car, const objAllPar& other, bool obeys_lights,
                   bool off_road = false) {
    if (!height_check(car, other)) return false;
    if (const objRoadBlock* line = as<objRoadBlock>(&other))
        return obeys_lights && line->stops(car.position());
    if (is<objHuman>(other)) return false;  // see below
    // Of two drivers whose ways cross, one waits.
    if (const objVehiclePar* vehicle = as<objVehiclePar>(&other))
        return !vehicle->ai || comes_towards(car, other) ||
               lt(angle_difference(car.dir, other.image_angle), 90) ||
               (vehicle->aiLane.crossing && vehicle->aiLane.cell == car.aiNextLane.cell);
    return other.typeCollision && (off_road || other.typePar != TypePar::fixed);
}

// From its sides, however it is turned.
double distance_to_body(const objVehiclePar& other, Vec2 at) {
    const Vec2 own = rot_cord(at.x - other.x, at.y - other.y, -other.image_angle);
    return point_distance(0, 0, std::max(0.0, std::fabs(own.x) - other.sprite_width() / 2),
                          std::max(0.0, std::fabs(own.y) - other.sprite_height() / 2));
}

bool turns_left(const Lane& lane) { return lane.out == (lane.in + 90) % 360; }

// Over a crossing. Who turns left waits for who comes the other way, whoever is on it leaves it first, and
// all others wait for who comes from the right, unless lights see to that. Players know no rules: they are
// let by, unless they may still stop at a red light.
bool gives_way(const objVehiclePar& car, const Lane& lane, const objVehiclePar& other, bool has_lights) {
    if (other.player >= 0) {
        constexpr double hard = 0.2, line = 180;  // how they brake; from the middle
        const double turn = std::fabs(angle_difference(other.dir, lane.in));
        const Vec2 middle{cell_pos(lane.cell.i), cell_pos(lane.cell.j)};
        const bool may_stop =
            point_distance(other.position(), middle) - line > other.spd * other.spd / (2 * hard);
        return turn > 45 && (turn > 135 || !has_lights || !may_stop);
    }
    const bool first = car.aiLane.cell == lane.cell, he_first = other.aiLane.cell == lane.cell;
    const Lane& his = he_first ? other.aiLane : other.aiNextLane;
    const double from = angle_difference(lane.in, his.in);
    if (std::fabs(from) > 135) return turns_left(lane) && !turns_left(his);
    if (std::fabs(from) < 45 || first) return false;
    return he_first || (!has_lights && from < 0);
}

// As fast as the bends allow, after so many pixels of its lane.
double speed_on_road(const objVehiclePar& car, double way) {
    const auto after = [&car](const Lane& lane, double passed) {
        const double left = std::max(0.0, lane.turn_begins() - passed);
        const bool turned = passed > lane.length(car.aiLaneAside) - lane.turn_begins();
        return turned ? 99 : point_distance(0, 0, bend_speed(car, lane), speed_to_stop_in(left));
    };
    const double left = car.aiLane.length(car.aiLaneAside) - way;
    if (left < 0) return after(car.aiNextLane, -left);
    return std::min(after(car.aiLane, way), after(car.aiNextLane, -left));
}

// Where it will be, eight steps after eight steps, if nobody is in its way. Players are taken to drive on.
struct Course {
    static constexpr int places = 17, apart = 8;
    double far[places];
    Vec2 at[places];
    double heading[places];
};

Course course_of(const objVehiclePar& car) {
    Course course;
    const bool by_lane = car.player < 0;
    const double way = by_lane ? car.aiLane.passed(car.position(), car.aiLaneAside) : 0;
    double far = 0, speed = car.spd;
    for (int i = 0; i < Course::places; ++i) {
        course.far[i] = far;
        course.at[i] =
            by_lane ? way_ahead(car, way, far, car.aiLaneAside) : car.position() + polar(far, car.dir);
        course.heading[i] = i > 0 && speed > 0 ? point_direction(course.at[i - 1], course.at[i]) : car.dir;
        if (by_lane)
            speed = std::min({speed + car.kind->acc * Course::apart, DriverMind::aiDriveMaxSpd,
                              speed_on_road(car, way + far)});
        far += speed * Course::apart;
    }
    return course;
}

// If it would be where the other one is at about that time: after how many pixels their ways meet. From its
// sides, however that one is turned.
double meets_after(const Course& own, const objVehiclePar& other, const Course& his) {
    constexpr double berth = 30;
    constexpr int early = 2;  // places
    const double length = other.sprite_width() / 2 + berth, width = other.sprite_height() / 2 + berth;
    double first = free_way;
    for (int i = 0; i < Course::places; ++i)
        for (int j = 0; j < Course::places; ++j) {
            const Vec2 away = own.at[i] - his.at[j];
            if (std::fabs(away.x) > length || std::fabs(away.y) > length) continue;
            const Vec2 side = rot_cord(away.x, away.y, -his.heading[j]);
            if (std::fabs(side.x) > length || std::fabs(side.y) > width) continue;
            first = std::min(first, own.far[i]);
            if (std::abs(i - j) <= early) return first;
        }
    return free_way;
}

// Whoever only stands for a moment may set off at any time.
bool stays(const objVehiclePar& car) {
    return lt(car.spd, 1) &&
           (car.player >= 0 || car.aiRedLight > 0 || car.jam.waits > 80 || car.human.empty());
}

// As far as it needs to stop. People who walk are looked for where they will be by then.
Ahead look_ahead(const objVehiclePar& car, double way, double aside, bool obeys_lights) {
    const bool off_road = std::fabs(aside) == verge;
    const double nose = car.sprite_width() / 2;
    const double farther = aside == Lane::right ? 0 : 150;  // somebody may come there
    const double reach = nose + gap_kept + 40 + farther + car.spd * std::fabs(car.spd) / (2 * braking);
    constexpr double step = 44, width = 21, berth = 48;
    const Vec2 middle = way_ahead(car, way, reach / 2, aside);
    const auto people = car.collision_circle_list<objHuman>(middle.x, middle.y, reach / 2 + 100);
    const auto fallers = instances<objHumanEject>();
    std::vector<objVehiclePar*> players_cars;  // drivers keep to the middle of their lane, players needn't
    for (const Player& player : players())
        if (objVehiclePar* other = as<objVehiclePar>(get(player.obj));
            other && other != &car && point_distance(other->position(), middle) < reach / 2 + 100 &&
            height_check(car, *other))
            players_cars.push_back(other);
    for (double far = nose; far < reach + step; far += step) {
        const Vec2 at = way_ahead(car, way, far, aside);
        const double steps = std::min(40.0, (far - nose) / std::max(1.0, car.spd));
        Ahead nearest;
        const auto see = [&](objAllPar& one) {
            const Vec2 front = car.position() + polar(nose, car.image_angle);
            const double gap = one.distance_to_point(front.x, front.y);
            if (gap < nearest.gap) nearest = {&one, gap};
        };
        for (objHuman& person : people) {
            const Vec2 there = person.position() + Vec2{person.hs, person.vs} * steps;
            if (point_distance(there, at) < berth && !person.seated() && height_check(car, person))
                see(person);
        }
        for (objHumanEject& faller : fallers)  // however high: the car might be below by then
            if (point_distance(faller.position(), at) < berth) see(faller);
        for (objVehiclePar* other : players_cars)
            if (distance_to_body(*other, at) < car.sprite_height() / 2 + 3) see(*other);
        if (far > nose)
            for (objAllPar& other : car.collision_circle_list<objAllPar>(at.x, at.y, width))
                if (is_in_the_way(car, other, obeys_lights, off_road)) see(other);
        if (nearest.what) return nearest;
        if (off_road && is_open_water(at, width)) return {nullptr, 0};  // no way at all
    }
    return {};
}

// Nobody enters a crossing who could not leave it.
Ahead full_crossing_ahead(const objVehiclePar& car, double way) {
    const Lane& next = car.aiNextLane;
    const double gap = car.aiLane.length() - way - car.sprite_width() / 2;
    if (!next.crossing || gap < 0 || gap > 100) return {};
    const Vec2 behind = next.at(next.length()) + polar(car.sprite_width() / 2 + 10, next.out);
    for (objVehiclePar& other : car.collision_circle_list<objVehiclePar>(behind.x, behind.y, 25))
        if (lt(std::fabs(other.spd), 1)) return {&other, gap};
    return {};
}

// How far it may go on before it waits for those whom it would meet on a crossing: up to it, or to its
// middle.
double way_to_crossing_traffic(const objVehiclePar& car, double way) {
    constexpr double seen = 600, before = 55;  // from the middle; so far before who crosses it stops
    const double nose = car.sprite_width() / 2, brakes = car.spd * std::fabs(car.spd) / (2 * braking);
    const double too_late = std::min(20.0, brakes);  // to stop: on the crossing it drives on
    double line = -way - nose;                       // from its nose to where the crossing begins
    double free = free_way;
    std::optional<Course> own;
    for (const Lane* lane : {&car.aiLane, &car.aiNextLane}) {
        if (lane->crossing && line < gap_kept + brakes) {
            const bool has_lights = road_exits(lane->cell).size() == 4;
            const Vec2 middle = lane->at(lane->length() / 2, 0);
            for (objVehiclePar& other : car.collision_circle_list<objVehiclePar>(middle.x, middle.y, seen)) {
                const bool drives = other.player >= 0 || (other.ai && other.aiLane.known());
                if (&other == &car || !drives || stays(other) || !height_check(car, other) ||
                    !gives_way(car, *lane, other, has_lights))
                    continue;
                if (!own) own = course_of(car);
                const double meets = meets_after(*own, other, course_of(other));
                if (line > 0 || meets > too_late)
                    free = std::min(free, std::max(line - gap_kept, meets - before));
            }
        }
        line += lane->length();
    }
    return free;
}

// Nobody will drive it on: there is no use to wait. Nor is there for who stands or lies there, or for a
// player who does nothing, on foot, or whose car stands, unless he waits at a red light.
bool is_left_there(const objAllPar* one) {
    if (!one || is<objHumanEject>(*one) || is<objRoadBlock>(*one)) return false;
    const objVehiclePar* car = as<objVehiclePar>(one);
    constexpr int patience = 120;
    const bool rests = one->player >= 0 && (car ? car->aiRedLight == 0 && car->stands > patience
                                                : players()[one->player].idle > patience);
    if (is<objHuman>(*one)) return rests || (one->player < 0 && one->hs == 0 && one->vs == 0);
    return lt(std::fabs(one->spd), 0.5) && (!car || car->human.empty() || rests);
}

// Who drives nowhere in particular takes another road out of a crossing where something was left in his way.
Ahead turn_elsewhere(objVehiclePar& car, double way, const Ahead& ahead, bool obeys_lights) {
    if (!car.aiNextLane.crossing) return ahead;
    const Lane chosen = car.aiNextLane;
    car.aiNextLane = lane_from(chosen.cell, chosen.in);
    const Ahead other = look_ahead(car, way, Lane::right, obeys_lights);
    if (other.gap >= ahead.gap + 100) return other;
    car.aiNextLane = chosen;
    return ahead;
}

// Behind who drives the same way, as fast as that one.
double speed_behind(const objVehiclePar& car, const Ahead& ahead) {
    if (!ahead.what) return 99;
    if (is_left_there(ahead.what)) return speed_to_stop_in(ahead.gap - gap_to_turn_out);
    const double pace = ahead.what->spd * ahead.what->moveM;
    const double along = pace * dcos(angle_difference(ahead.what->dir, car.dir));
    const double falls_back = 0.06 * std::max(0.0, gap_kept - ahead.gap);
    const bool drives = is<objVehiclePar>(*ahead.what);
    return speed_to_stop_in(ahead.gap - gap_kept) + (drives ? std::max(0.0, along - falls_back) : 0);
}

// The place of who waits behind this one in the queue at a red light, where nobody loses patience. Longer
// ones are cars that wait for each other.
int place_behind(const objAllPar& ahead) {
    constexpr int longest = 8;
    const objVehiclePar* other = as<objVehiclePar>(&ahead);
    const bool waits = other && !other->human.empty() && other->aiRedLight > 0;
    const int place = waits ? other->aiRedLight + 1 : is<objRoadBlock>(ahead);
    return place <= longest ? place : 0;
}

// Players stop some way before the line, or before the next car.
int place_of_player(const objVehiclePar& car) {
    const Vec2 next = car.position() + polar(car.sprite_width() / 2 + 45, car.image_angle);
    int place = 0;
    for (const objAllPar& one : car.collision_circle_list<objAllPar>(next.x, next.y, 40))
        if (&one != &car && is_in_the_way(car, one, true)) place = std::max(place, place_behind(one));
    return place;
}

// ---- Wheel and pedals

void steer_at(objVehiclePar& car, Vec2 aim) {
    const double turn = angle_difference(point_direction(car.position(), aim), car.dir);
    const double way = std::max(20.0, point_distance(car.position(), aim));
    const double wanted =
        2 * std::max(1.0, car.spd) * dsin(clamp(turn, -90, 90)) / way * 180 / std::numbers::pi;
    car.hmove = clamp(-wanted / car.kind->turn_rate(car.spd), -1, 1);
}

}  // namespace

// How fast it may go where its nose points: beside people at a pace that hurts nobody.
double speed_past_people(const objVehiclePar& car) {
    const double nose = car.sprite_width() / 2 + 30, width = car.sprite_height() / 2 + 30;
    const double reach = nose + car.spd * std::fabs(car.spd) / (2 * braking);
    double nearest = reach;
    const auto mind = [&](const GameObject& one) {
        const Vec2 own = rot_cord(one.x - car.x, one.y - car.y, -car.image_angle);
        if (own.x > -nose && std::fabs(own.y) < width) nearest = std::min(nearest, own.x);
    };
    for (const objHuman& person : car.collision_circle_list<objHuman>(car.x, car.y, reach))
        if (!person.seated() && &person != get(car.target) && height_check(car, person)) mind(person);
    for (const objHumanEject& faller : instances<objHumanEject>()) mind(faller);
    return nearest == reach ? 99 : std::max(1.0, speed_to_stop_in(nearest - nose));
}

std::optional<Pose> free_lane_ahead(objVehiclePar& car) {
    const CellIndex here{pos_cell(car.x), pos_cell(car.y)};
    if (!car.aiLane.known() || car.aiLane.cell != here || !car.aiNextLane.known()) return {};
    constexpr double step = 40;
    const double way = car.aiLane.passed(car.position());
    const double end = car.aiLane.length() - way + car.aiNextLane.length();
    bool blocked = false;
    for (double far = 2 * step; far < end; far += step) {
        const Vec2 at = lane_ahead(car, way + far, Lane::right);
        const double angle = point_direction(lane_ahead(car, way + far - 5, Lane::right), at);
        if (!car.fits_past(at, angle))
            blocked = true;
        else if (blocked || far > 5 * step)
            return Pose{at, angle};
    }
    return {};
}

void drive_at_speed(objVehiclePar& car, double speed) {
    if (lt(speed, 0)) {
        car.vmove = gt(car.spd, speed) ? 1 : 0;
        return;
    }
    car.maxSpdA = speed;
    if (lt(speed, 0.2)) {
        if (gt(car.spd, 0.15))
            car.vmove = 1;
        else if (ge(car.spd, 0))
            car.spd = 0;
    } else {
        car.vmove = gt(car.spd, speed + 0.3) ? 1 : -1;
    }
    if (gt(car.spd, speed + 1)) car.spd -= car.spd * eased(0.1, car.gs);
}

namespace {

// Beside what is in the way, if there is much more room: then `ahead` is what comes there.
double choose_side(const objVehiclePar& car, double way, bool reckless, Ahead& ahead) {
    double aside = Lane::right;
    const bool jammed = car.jam.tries > 0 || is_left_there(ahead.what);
    if (!ahead.what || (!reckless && !jammed && !comes_towards(car, *ahead.what))) return aside;
    for (const double other : ways_round) {
        if (!reckless && !jammed && other != edge) continue;  // both keep to their right
        if (std::fabs(other) == verge && !jammed) continue;
        const Ahead beside = look_ahead(car, way, other, false);
        if (beside.gap < ahead.gap + 100) continue;
        if (beside.what && comes_towards(car, *beside.what) && gt(beside.what->spd, 1)) continue;
        ahead = beside;
        aside = other;
    }
    return aside;
}

// How long it has waited, and its place in the queue at a red light, where players have theirs, too.
void notice_wait(objVehiclePar& car, objAllPar* behind) {
    const bool on_foot = behind && is<objHuman>(*behind) && behind->player >= 0;
    const bool faces =
        behind && (on_foot || comes_towards(car, *behind)) && lt(std::hypot(behind->hs, behind->vs), 0.5);
    if (is_left_there(behind) || faces) car.jam.waits += 3 * car.gs;
    if (objVehiclePar* player = as<objVehiclePar>(behind); player && player->player >= 0)
        player->aiRedLight = place_of_player(*player);
    car.aiRedLight = behind ? place_behind(*behind) : 0;
}

}  // namespace

void follow_road(objVehiclePar& car, double speed, std::optional<Vec2> goal) {
    if (car.kind->vehType == VehType::boat || !know_lane(car, goal)) return;
    const bool flees = gt(car.aiCrazy.steps(), out_of_temper);
    const bool reckless = car.aiCrazy.running() || car.sirens;
    const double way = car.aiLane.passed(car.position(), car.aiLaneAside);
    if (!goal && !car.police && crowd().danger(car.position()) > 0) {
        turn_away_from_shots(car, way);
        speed = car.kind->maxSpd;
    }

    const bool obeys_lights = !reckless && car.aiDriveState != Drive::start;
    Ahead ahead = look_ahead(car, way, Lane::right, obeys_lights);
    if (const Ahead full = full_crossing_ahead(car, way); !reckless && full.gap < ahead.gap) ahead = full;
    if (!goal && is_left_there(ahead.what)) ahead = turn_elsewhere(car, way, ahead, obeys_lights);
    const Ahead in_lane = ahead;
    double aside = choose_side(car, way, reckless, ahead);
    // Two who turn left pass before each other, not through each other.
    if (aside == Lane::right && car.aiLane.crossing && turns_left(car.aiLane) &&
        way < 0.5 * car.aiLane.length())
        aside = inside;
    car.aiLaneAside += clamp(aside - car.aiLaneAside, -2 * car.gs, 2 * car.gs);
    notice_wait(car, ahead.what);

    speed = std::min({speed, speed_behind(car, ahead), speed_on_road(car, way)});
    if (!reckless) speed = std::min(speed, speed_to_stop_in(way_to_crossing_traffic(car, way)));
    if (gt(std::fabs(aside - car.aiLaneAside), 20)) {  // has not yet moved over
        const bool touches = in_lane.gap < 8;          // and must back out, without waiting for anybody
        if (touches) car.jam.waits += 9 * car.gs;
        speed = std::min(speed, touches ? 0 : std::max(1.4, speed_behind(car, in_lane)));
    }
    if (!flees || lt(car.spd, 3)) speed = std::min(speed, speed_past_people(car));
    if (car.aiBlockedAhead.running()) speed = 0;
    const Vec2 aim = lane_ahead(car, way + 45 + car.spd * 5, car.aiLaneAside);
    const bool turns_round = std::fabs(angle_difference(point_direction(car.position(), aim), car.dir)) > 45;
    if (turns_round) speed = std::min(speed, 2.0);  // as tightly as it can
    steer_at(car, aim);
    drive_at_speed(car, speed);
}
