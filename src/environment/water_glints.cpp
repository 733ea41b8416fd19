// Sparkles on the water, as long as it hardly rains.
#include "render/fade_effects.h"
#include "render/world_view.h"
#include "sprites/render.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/weather.h"

void water_step() {
    Weather& sky = weather();
    sky.waterEfTmr -= game_speed().gs;
    if (gt(sky.waterEfTmr, 0) || ge(sky.rainA, sky.rainAG * 0.7)) return;
    sky.waterEfTmr = 1;

    const WorldView& view = world_view();
    const double x = view.c_vx + random(view.c_cw), y = view.c_vy + random(view.c_ch);
    const int i = pos_cell(x), j = pos_cell(y);
    if (!world_grid().inside(i, j) || !world_grid().at(i, j).water) return;
    auto& glint = instance_create<objFadeEfRainFloor>(x, y);
    glint.sprite_index = spr::water_glint;
    glint.image_angle = random(360);
    glint.image_alpha = 0;
    glint.fadesIn = true;
    glint.alphaG = 0.6 + random(0.3);
    glint.disSpd = 0.04 + random(0.03);
    glint.indspd = 0.2 + random(0.2);
}
