#include "environment/wall.h"

#include "engine/draw.h"

void objWall::create() {
    objAllPar::create();
    typeObj = TypeObj::wall;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index));
    image_xscale = image_yscale = 1.1;
    layerDisM = 0.035;
    szAdd = -0.2;
    zheight = 8;
    set_alarm(0, 1);
}

// By now it has its looks. The colour it was given is the top's; below it grows darker.
void objWall::on_alarm(int) {
    if (!slices.empty()) return;
    image_blendTop = image_blend;
    image_blend = merge_colour(image_blend, c_black, 0.8);
    stack_slices();
    constexpr double thick = 40;
    for (int i = 0; i < layers; ++i) {
        slices[i].ind = topIsSecondInd ? i == layers - 1 : image_index + i;
        slices[i].xs = szStart + slices[i].ys * thick / 256;  // so that two of them close a corner
    }
}
