#include "world/day_clock.h"

#include <optional>

#include "effects/camera.h"
#include "engine/input.h"
#include "world/developer_keys.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

namespace {

// What changes when the clock arrives at an hour. All else goes on as it was.
struct HourChange {
    int hour;
    std::optional<Tint> light, shade;
    std::optional<double> dark;
    std::optional<double> people, cars;  // share of them that is about
    std::optional<bool> night;
};

constexpr HourChange hour_changes[] = {
    {.hour = 0,
     .light = Tint{.3, .3, 1, 1},
     .shade = Tint{0, 0, 0, 1},
     .dark = .75,
     .people = .2,
     .cars = .2},
    {.hour = 1, .people = .1, .cars = .2},
    {.hour = 3, .dark = .7},
    {.hour = 4, .light = Tint{.8, .7, .5, .1}, .shade = Tint{0, 0, 0, .8}, .dark = .65},
    {.hour = 5,
     .light = Tint{.8, .7, 1, .3},
     .shade = Tint{0, 0, 0, .5},
     .dark = .5,
     .people = .5,
     .cars = .5,
     .night = false},
    {.hour = 6,
     .light = Tint{.7, .8, .5, .4},
     .shade = Tint{.2, .1, 0, .4},
     .dark = .3,
     .people = .7,
     .cars = .7},
    {.hour = 7,
     .light = Tint{.6, .7, .3, .5},
     .shade = Tint{.5, .6, .3, .2},
     .dark = 0,
     .people = 1,
     .cars = 1},
    {.hour = 8, .light = Tint{.5, .6, .3, .4}, .shade = Tint{0, .3, .3, .2}, .dark = 0},
    {.hour = 11, .dark = 0, .people = 1, .cars = 1},  // light and shade are the world's own
    {.hour = 16, .people = 1, .cars = 1.5},
    {.hour = 17, .people = 1, .cars = 1},
    {.hour = 18, .light = Tint{1, .2, 0, .4}, .shade = Tint{1, .5, 0, .3}, .dark = .3},
    {.hour = 20,
     .light = Tint{1, .4, .3, .3},
     .shade = Tint{0, 0, 0, .7},
     .dark = .5,
     .people = .8,
     .cars = .8},
    {.hour = 21, .people = .6, .cars = .6},
    {.hour = 22,
     .light = Tint{.7, .7, 1, .5},
     .shade = Tint{0, 0, 0, 1},
     .dark = .7,
     .people = .4,
     .cars = .4,
     .night = true},
};

void start_hour(DayClock& day) {
    if (day._hour == 11) {
        day.elightGoal = {day.dayL.r, day.dayL.g, day.dayL.b, 0.4};
        day.edarkGoal = {day.dayD.r, day.dayD.g, day.dayD.b, 0.7};
    }
    for (const HourChange& change : hour_changes) {
        if (change.hour != day._hour) continue;
        day.elightGoal = change.light.value_or(day.elightGoal);
        day.edarkGoal = change.shade.value_or(day.edarkGoal);
        day.darkAmG = change.dark.value_or(day.darkAmG);
        day.humanSpawnM = change.people.value_or(day.humanSpawnM);
        day.carSpawnM = change.cars.value_or(day.carSpawnM);
        day.night = change.night.value_or(day.night);
    }
    const bool first = day._hourprev < 0;
    day._hourprev = day._hour;
    if (first) tod_force();
}

void ease(Tint& tint, const Tint& goal, double rate) {
    tint.r += (goal.r - tint.r) * rate;
    tint.g += (goal.g - tint.g) * rate;
    tint.b += (goal.b - tint.b) * rate;
    tint.a += (goal.a - tint.a) * rate;
}

void ease_light(DayClock& day) {
    const double frame_rate = game_speed().gsDef;
    const double rate = day.colTransSpd * frame_rate;
    day.darkAm += (day.darkAmG - day.darkAm) * rate;
    if (game_flow().allDead) {  // the world goes out
        const double fast = 0.03 * frame_rate;
        ease(day.elight, {0, 0, 0, 1}, fast);
        ease(day.edark, {0, 0, 0, 1}, fast);
        if (gt(day.blackwhite, 0)) day.blackwhite -= 0.1 * fast;
    } else {
        ease(day.elight, day.elightGoal, rate);
        ease(day.edark, day.edarkGoal, rate);
        day.blackwhite = std::min(1.0, 1.2 - day.darkAm);
    }
    // Nights are blue.
    day.allA = {day.elight.r * 0.1, day.elight.g * 0.1, day.elight.b * 0.1 + day.darkAm * 0.3};
    day.ambCol = make_colour_rgb(day.elight.r * 255, day.elight.g * 255, day.elight.b * 255);
}

void advance(DayClock& day) {
    day._sec += day._secspd * game_speed().gs;
    if (gt(day._sec, 59)) {
        day._sec = 0;
        ++day._min;
    }
    if (day._min > 59) {
        day._min = 0;
        day._hour = (day._hour + 1) % 24;
    }
}

// The developers' keys turn the clock by an hour. Past midnight they start the hour anew.
void turn_by_keys(DayClock& day) {
    const int hours =
        keyboard_check_pressed(key_of(Tool::hourOn)) - keyboard_check_pressed(key_of(Tool::hourBack));
    if (hours == 0) return;
    day._hour += hours;
    if (day._hour >= 0 && day._hour < 24) return;
    day._hour = day._hour < 0 ? 23 : 0;
    day._min = 0;
    day._sec = 0;
}

}  // namespace

void tod_step() {
    DayClock& day = day_clock();
    if (const objCamera* eye = camera()) {
        day.elightX = eye->x + lengthdir_x(-10000, day.shadowDir);
        day.elightY = eye->y + lengthdir_y(-10000, day.shadowDir);
    }
    day.shadowDir = wrap_angle(105 - 15 * (day._hour + day._min / 60.0));  // a turn a day
    day.awake.count(game_speed().gsDef);
    ease_light(day);
    advance(day);
    turn_by_keys(day);
    if (day._hour != day._hourprev) start_hour(day);
}

void tod_force() {
    DayClock& day = day_clock();
    day.elight = day.elightGoal;
    day.edark = day.edarkGoal;
    day.darkAm = day.darkAmG;
}

void tod_set(int hour) {
    DayClock& day = day_clock();
    for (int ago = 23; ago >= 0; --ago) {  // an hour changes only some of the light
        day._hour = (hour + 24 - ago) % 24;
        start_hour(day);
    }
    day._min = 0;
    day._sec = 0;
    tod_force();
}
