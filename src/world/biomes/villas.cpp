#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    const Color ground = make_colour_rgb(100, 100, 60);
    lay_ground(at, {.floor = 5,
                    .colour = ground,
                    .effect = FloorEf::concrete,
                    .day = snd::amb_town,
                    .spawn = &spawn_rich});
    name_area(at, std::string(choose("Toppa", "Jemel", "Lawron", "Golgen", "Adamant")) + " Villas");
    edge_wall(at, {.sprite = spr::wall_built, .colour = ground, .layers = 2});
    biome_border_decal(at);
}

}  // namespace

const Biome bio_rich{"bio_rich", paint};
