#include "environment/fence.h"

void Fence::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    hp = 6;
    layersDef = 2;
    layerDisM = 0.02;
    image_speed = 0;
    set_alarm(0, 1);
}

void objFence::create() {
    Fence::create();
    typeJumpOver = true;
    windShake = 1;
}

// Two body frames take turns from the ground up, and the highest slice shows the top.
void Fence::on_alarm(int) {
    constexpr int top = 2;
    layers = static_cast<short>(layersDef);
    slices.clear();
    for (int i = 0; i < layersDef; ++i) {
        const double light = 0.5 * (i + 1);
        slices.push_back(
            {sprite_index, static_cast<double>(i == layersDef - 1 ? top : i % 2), image_xscale, image_yscale,
             image_angle,
             make_colour_rgb(colour_get_red(image_blend) * light, colour_get_green(image_blend) * light,
                             colour_get_blue(image_blend) * light)});
    }
}
