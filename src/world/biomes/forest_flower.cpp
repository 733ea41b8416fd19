#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 2,
                    .colour = merge_colour(generation().grassCol, c_black, 0.3),
                    .effect = FloorEf::grass,
                    .day = snd::amb_swamp_day,
                    .night = snd::amb_forest_night,
                    .rain = snd::rain_soft,
                    .spawn = &spawn_forest,
                    .shore = spr::shore_grass,
                    .roadColour = make_colour_rgb(155, 118, 83)});
    name_area(at, "Forest");
    biome_border_decal(at);
}

}  // namespace

const Biome bio_forestflower{"bio_forestflower", paint};
