#include "effects/club_light.h"

#include "sounds/environment.h"
#include "world/day_clock.h"
#include "world/game_speed.h"

namespace {
SoundId any_music() { return choose(snd::music_club_1, snd::music_club_2, snd::music_club_3); }
}  // namespace

void objLightClub::create() {
    objLightPlx::create();
    music.current = music.goal = any_music();
}

void objLightClub::step() {
    objLightPlx::step();
    if (!day_clock().night) return music.loop.stop();
    const double gs = game_speed().gs;
    flash(gs);
    change_colours(gs);
    if (!music.play(position(), gs) || !trackTmr.due(gs, 1000)) return;
    while (music.goal == music.current) music.goal = any_music();
}

void objLightClub::flash(double gs) {
    if (colTmr.holds(gs)) return;
    colTmr = colTmrDef;
    auto& flash = instance_create<objLightAdv>(x, y);
    flash.image_xscale = flash.image_yscale = 1.9 + random(0.7);  // beyond its own roof
    flash.disSpd = 0.04;
    flash.start = 1;
    flash.image_blend = colours[irandom(2)];
    const double alpha = 0.5 + random(0.2);
    flash.image_alpha = alpha * lights().share_of_flash(position(), alpha);
}

void objLightClub::change_colours(double gs) {
    if (shiftTmr.holds(gs)) return;
    shiftTmr = 30 + random(150);
    colTmrDef = fastestFlash + irandom(20);
    for (Color& colour : colours)
        colour = choose(c_red, c_blue, c_yellow, c_orange, c_aqua, make_colour_rgb(0, 128, 0),
                        make_colour_rgb(128, 0, 128), c_fuchsia, c_black, c_white);
}
