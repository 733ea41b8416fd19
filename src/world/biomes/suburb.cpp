#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 3,
                    .colour = make_colour_rgb(100, 70, 30),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .spawn = &spawn_city,
                    .civilians = 15});
    name_area(at, std::string(choose("Calim", "Lamia", "Keyyo", "Wassia", "Amaresh")) + " Urbans");
    edge_wall(at, {.sprite = spr::wall_suburb, .colour = make_colour_rgb(80, 40, 10)});
    biome_border_decal(at);
}

}  // namespace

const Biome bio_suburb{"bio_suburb", paint};
