#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    const int floor = choose(14, 14, 13);
    lay_ground(at, {.floor = static_cast<short>(at.on_road() ? 12 : floor),
                    .colour = at.on_road() ? make_colour_rgb(128, 0, 0) : c_red,
                    .effect = FloorEf::concrete,
                    .day = snd::amb_syndi,
                    .roadColour = make_colour_rgb(150, 50, 50)});
    at.cell.syndi = true;
    name_area(at, "Syndicate");
    edge_wall(at, {.sprite = spr::wall_syndi, .colour = make_colour_rgb(128, 0, 0)});
    biome_border_decal(at);
}

}  // namespace

const Biome bio_syndi{"bio_syndi", paint};
