#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 6,
                    .colour = make_colour_rgb(70, 30, 5),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .civilians = 15,
                    .shore = spr::shore_earth,
                    .roadColour = make_colour_rgb(128, 128, 128)});
    name_area(at, std::string(choose("Calim", "Lamia", "Keyyo", "Wassia", "Amaresh")) + " Urbans");
    biome_border_decal(at);
}

}  // namespace

const Biome bio_ruined_city{"bio_ruined_city", paint};
