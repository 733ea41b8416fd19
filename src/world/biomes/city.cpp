#include "world/biomes/cell_frame.h"

namespace {

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 9,
                    .colour = make_colour_rgb(20, 20, 100),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .spawn = &spawn_suburb,
                    .civilians = 5});
    name_area(at,
              std::string(choose("Arkane", "Kimal", "Hocus", "Kaj", "Kolania", "Hamin", "Werk", "Brudal",
                                 "Nassa", "Omino")) +
                  " City",
              5);
    edge_wall(at, {.sprite = spr::wall_built, .colour = make_colour_rgb(192, 192, 192), .layers = 4});
    biome_border_decal(at);
}

}  // namespace

const Biome bio_city{"bio_city", paint};
