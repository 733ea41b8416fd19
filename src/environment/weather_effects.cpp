#include "environment/weather_effects.h"

#include <algorithm>

#include "effects/fade_effects.h"
#include "effects/world_view.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/weather.h"

namespace {

constexpr double full_volume = 0.9;  // of rain and wind

Vec2 somewhere_in_view() {
    const WorldView& view = world_view();
    const double x = view.c_vx + random(view.c_cw);
    return {x, view.c_vy + random(view.c_ch)};
}

void draw_rings_on_water(const Weather& sky) {
    for (int ring = 0; ring < 8; ++ring) {
        const Vec2 at = somewhere_in_view();
        const int i = pos_cell(at.x), j = pos_cell(at.y);
        if (!world_grid().inside(i, j) || !world_grid().at(i, j).water) continue;
        ef_fade<objFadeEfRainFloor>(at, spr::rain_ring, c_white,
                                    {.angle = random(360),
                                     .start = 1,
                                     .disSpd = 0.02 + random(0.02),
                                     .fadesInTo = sky.rainA,
                                     .indspd = 0.3 + random(0.2)});
    }
}

// Drops fall away from the eye, towards the middle of the view.
void let_drop_fall(const Weather& sky) {
    const WorldView& view = world_view();
    const Vec2 at = somewhere_in_view(), middle{view.c_vx + view.c_cw / 2, view.c_vy + view.c_ch / 2};
    ef_fade<objFadeEfWeather>(at, spr::rain_drop, generation().rainCol,
                              {.alpha = sky.falls() * sky.rainAG,
                               .angle = random(360),
                               .size = 3,
                               .growth = -0.05,
                               .speed = {(middle.x - at.x) * 0.05, (middle.y - at.y) * 0.05},
                               .speedM = 0.93,
                               .start = 5,
                               .disSpd = 0.02});
}

void let_streak_drift(const Weather& sky) {
    const Vec2 at = somewhere_in_view(), way = polar(sky.windSpd, sky.windDir);
    ef_fade<objFadeEfWeather>(at, spr::wind_streak, sky.windCol,
                              {.angle = sky.windDir,
                               .size = 2,
                               .growth = {0.03, 0},
                               .speed = way,
                               .start = 3,
                               .disSpd = 0.01,
                               .fadesInTo = sky.windA});
}

}  // namespace

// Sparkles, as long as it hardly rains.
void water_step() {
    Weather& sky = weather();
    sky.waterEfTmr.count(game_speed().gs);
    if (sky.waterEfTmr.running() || ge(sky.rainA, sky.rainAG * 0.7)) return;
    sky.waterEfTmr = 1;

    const WorldView& view = world_view();
    const double x = view.c_vx + random(view.c_cw), y = view.c_vy + random(view.c_ch);
    const int i = pos_cell(x), j = pos_cell(y);
    if (!world_grid().inside(i, j) || !world_grid().at(i, j).water) return;
    ef_fade<objFadeEfRainFloor>({x, y}, spr::water_glint, c_white,
                                {.angle = random_range(-14, 14),
                                 .disSpd = 0.04 + random(0.03),
                                 .fadesInTo = 0.6 + random(0.3),
                                 .indspd = 0.2 + random(0.2)});
}

void rain_step() {
    Weather& sky = weather();
    const double gs = game_speed().gs;
    if (sky.rain) {
        if (sky.rainEfTmr.due(gs, 1)) draw_rings_on_water(sky);
        sky.rainA += (1 - sky.rainA) * 0.005 * gs;
    } else {
        sky.rainA = std::max(0.0, sky.rainA - 0.005 * gs);
    }
    const Cell here = world_grid().look(world_view().camw, world_view().camh);  // woods sound softer
    sky.rainLoop.play(sky.rain ? here.ambR : SoundId{}, full_volume, 0.005 * gs);
    sky.soak(gs);
    const bool drips = !sky.rain && gt(sky.falls(), 0);
    sky.dripLoop.play(drips ? snd::rain_soft : SoundId{}, 0.3 * full_volume, 0.0015 * gs);
    if (le(sky.falls(), 0)) return;
    if (sky.rainSpawnTmr.due(gs, 1)) let_drop_fall(sky);
}

void wind_step() {
    Weather& sky = weather();
    const double gs = game_speed().gs;
    sky.windLoop.play(sky.wind ? snd::wind_loop : SoundId{}, full_volume, 0.005 * gs);
    if (sky.wind)
        sky.windA += (sky.windAG - sky.windA) * 0.005 * gs;
    else
        sky.windA = std::max(0.0, sky.windA - 0.005 * gs);
    if (gt(sky.windA, 0) && gs > 0) let_streak_drift(sky);
}
