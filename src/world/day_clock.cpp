#include "world/day_clock.h"

#include <algorithm>
#include <iterator>

#include "effects/camera.h"
#include "engine/input.h"
#include "world/developer_keys.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

namespace {

// The light that an hour begins with.
struct Light {
    int hour;
    Tint light, shade;
    double dark;
};
constexpr int noon = 11;  // its light and shade are the world's own
constexpr Light lights_of_the_day[] = {
    {0, {.3, .3, 1, 1}, {0, 0, 0, 1}, .75},     {3, {.3, .3, 1, 1}, {0, 0, 0, 1}, .7},
    {4, {.8, .7, .5, .1}, {0, 0, 0, .8}, .65},  {5, {.8, .7, 1, .3}, {0, 0, 0, .5}, .5},
    {6, {.7, .8, .5, .4}, {.2, .1, 0, .4}, .3}, {7, {.6, .7, .3, .5}, {.5, .6, .3, .2}, 0},
    {8, {.5, .6, .3, .4}, {0, .3, .3, .2}, 0},  {noon, {}, {}, 0},
    {18, {1, .2, 0, .4}, {1, .5, 0, .3}, .3},   {20, {1, .4, .3, .3}, {0, 0, 0, .7}, .5},
    {22, {.7, .7, 1, .5}, {0, 0, 0, 1}, .7},
};

Tint between(const Tint& from, const Tint& to, double share) {
    return {lerp(from.r, to.r, share), lerp(from.g, to.g, share), lerp(from.b, to.b, share),
            lerp(from.a, to.a, share)};
}

Light light_of(const DayClock& day, std::size_t row) {
    Light light = lights_of_the_day[row % std::size(lights_of_the_day)];
    if (light.hour != noon) return light;
    light.light = {day.dayL.r, day.dayL.g, day.dayL.b, 0.4};
    light.shade = {day.dayD.r, day.dayD.g, day.dayD.b, 0.7};
    return light;
}

// It stays for a while, and within two hours turns into the next.
void choose_light(DayClock& day) {
    const double now = day._hour + day._min / 60.0;
    std::size_t row = std::size(lights_of_the_day) - 1;
    while (lights_of_the_day[row].hour > now) --row;
    const Light last = light_of(day, row), next = light_of(day, row + 1);
    const double end = next.hour > last.hour ? next.hour : 24, begin = std::max<double>(last.hour, end - 2),
                 share = clamp((now - begin) / (end - begin), 0, 1);
    day.elightGoal = between(last.light, next.light, share);
    day.edarkGoal = between(last.shade, next.shade, share);
    day.darkAmG = lerp(last.dark, next.dark, share);
}

// Who is about from an hour on. Nights are quieter, yet players still meet somebody.
struct Streets {
    int hour;
    double people, cars;
    bool night;
};
constexpr Streets streets_of_the_day[] = {
    {0, .5, .5, true}, {5, .5, .5, false},  {6, .7, .7, false},  {7, 1, 1, false},   {16, 1, 1.5, false},
    {17, 1, 1, false}, {20, .8, .8, false}, {21, .6, .6, false}, {22, .6, .6, true},
};

void start_hour(DayClock& day) {
    for (const Streets& streets : streets_of_the_day) {
        if (streets.hour > day._hour) break;
        day.humanSpawnM = streets.people;
        day.carSpawnM = streets.cars;
        day.night = streets.night;
    }
    day._hourprev = day._hour;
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
    choose_light(day);
    const bool first = day._hourprev < 0;
    if (day._hour != day._hourprev) start_hour(day);
    if (first) tod_force();
}

void tod_force() {
    DayClock& day = day_clock();
    day.elight = day.elightGoal;
    day.edark = day.edarkGoal;
    day.darkAm = day.darkAmG;
}

void tod_set(int hour) {
    DayClock& day = day_clock();
    day._hour = hour;
    day._min = 0;
    day._sec = 0;
    start_hour(day);
    choose_light(day);
    tod_force();
}
