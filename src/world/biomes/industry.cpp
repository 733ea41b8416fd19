#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 4,
                    .colour = make_colour_rgb(64, 64, 64),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_industry,
                    .spawn = &spawn_industry});
    name_area(at, std::string(choose("Up", "Zord", "A&K", "Level", "Fudura")) + " Industial");
    edge_wall(at, {.sprite = spr::wall_built, .colour = make_colour_rgb(192, 192, 192)});
    biome_border_decal(at);
}

}  // namespace

const Biome bio_industry{"bio_industry", paint};
