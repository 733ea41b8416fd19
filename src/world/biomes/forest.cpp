#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 1,
                    .colour = generation().grassCol,
                    .effect = FloorEf::grass,
                    .day = snd::amb_forest_day,
                    .night = snd::amb_forest_night,
                    .rain = snd::rain_soft,
                    .spawn = &spawn_forest,
                    .shore = spr::shore_grass,
                    .road = 0,
                    .roadColour = make_colour_rgb(155, 118, 83)});
    name_area(at, "Woods");
    biome_border_decal(at);
}

}  // namespace

const Biome bio_forest{"bio_forest", paint};
