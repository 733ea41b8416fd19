#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 7,
                    .colour = generation().grassCol,
                    .effect = FloorEf::grass,
                    .day = snd::amb_town,
                    .spawn = &spawn_farm,
                    .civilians = 30,
                    .shore = spr::shore_grass,
                    .road = 0,
                    .roadColour = make_colour_rgb(150, 60, 40)});
    name_area(at, std::string(choose("Eskil", "Bo", "Zakari", "Weiwei", "Mai")) + " Farms");
    biome_border_decal(at);
}

}  // namespace

const Biome bio_farm{"bio_farm", paint};
