#include "environment/tree.h"

#include <cmath>

#include "engine/draw.h"

void objTreeTop::create() {
    objAllPar::create();
    typeObj = TypeObj::tree;
    windShake = 0.5;
    zheight = 12;
    hp = maxHp = 20;
    layersDef = 2;
    layerDisM = 0.02;
    image_speed = 0;
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = make_colour_rgb(0, 128, 0);
    set_alarm(0, 1);
}

// Dark and wide below, light and narrow above. Some crowns of the forest show the wood between their leaves.
void objTreeTop::on_alarm(int) {
    constexpr int wooden = 1;
    layers = static_cast<short>(layersDef);
    slices.clear();
    for (int i = 0; i < layersDef; ++i) {
        const double height = static_cast<double>(i) / layersDef;
        const double frame = std::floor(random(sprite_get_number(sprite_index)));
        const bool wood = sprite_index == spr::tree_forest && frame == wooden;
        const double size = 1 - 0.5 * height;
        slices.push_back({sprite_index, frame, image_xscale * size, image_yscale * size, random(360),
                          wood ? woodCol : merge_colour(c_black, image_blend, 0.3 + 0.7 * height)});
    }
}

void objTreeFloor::create() {
    objAllPar::create();
    windShake = 1;
    typeJumpOver = true;
    hp = 50;
    image_speed = 0;
    image_yscale = 7 + random(3);
    image_blend = make_colour_rgb(120, 40, 20);
}
