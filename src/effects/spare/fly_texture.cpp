/*
 * Tiles a picture over the view, placed by its own drift plus a share of the camera's position.
 */
#include "effects/spare/fly_texture.h"

#include "effects/camera.h"
#include "engine/draw.h"
#include "world/game_speed.h"

void objFlyParTex::step() {
    const objCamera* eye = camera();
    if (!eye) return;
    const double gs = game_speed().gs;
    // With plx 0.05, 200 pixels of the camera move it by 10.
    x = xx + eye->x * plx;
    y = yy + eye->y * plx;
    xx += xscroll * gs;
    yy += yscroll * gs;
}

void objFlyParTex::draw() {
    draw_sprite_tiled_ext(sprite_index, image_index, x, y, image_xscale, image_yscale, image_blend,
                          image_alpha);
}
