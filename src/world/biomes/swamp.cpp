#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    const Color swampCol =
        merge_colour(merge_colour(generation().grassCol, make_colour_rgb(163, 200, 126), 0.7), c_black, 0.5);
    lay_ground(at, {.floor = 7,
                    .colour = swampCol,
                    .effect = FloorEf::grass,
                    .day = snd::amb_swamp_day,
                    .night = snd::amb_forest_night,
                    .rain = snd::rain_soft,
                    .spawn = &spawn_swamp,
                    .shore = spr::shore_grass,
                    .road = 0,
                    .roadColour = merge_colour(make_colour_rgb(155, 118, 83), swampCol, 0.8)});
    name_area(at, "Forest");
    biome_border_decal(at);
}

}  // namespace

const Biome bio_swamp{"bio_swamp", paint};
