#include "render/lights.h"

namespace {
template <class Lamp>
void collect_all(std::vector<DrawRecord>& list) {
    for (const Lamp& lamp : instances<Lamp>())
        list.push_back({lamp.sprite_index, lamp.image_index, lamp.x, lamp.y, lamp.image_xscale,
                        lamp.image_yscale, lamp.image_angle, lamp.image_blend, lamp.image_alpha});
}
}  // namespace

void Lights::collect() {
    light.clear();
    collect_all<objLightPar>(light);
    collect_all<objLightAA>(light);
}
