// make_art TABLES FONTS DATA: paints every sprite of TABLES/sprites.tsv and every font of TABLES/fonts.tsv
// and writes the game's data folder.
#include <cstdio>
#include <exception>

#include "art/lib/atlas.h"
#include "art/lib/parallel.h"

int main(int argc, char** argv) try {
    if (argc != 4) {
        std::fprintf(stderr, "usage: make_art TABLES FONTS DATA\n");
        return 2;
    }
    const std::filesystem::path tables = argv[1], font_folder = argv[2], data = argv[3];
    const std::vector<SpriteRow> rows = read_sprite_rows(tables / "sprites.tsv");
    const std::vector<FontRow> font_rows = read_font_rows(tables / "fonts.tsv");

    std::vector<PaintedSprite> sprites(rows.size());
    parallel_for(int(rows.size()), [&](int i) { sprites[std::size_t(i)] = stand_in(rows[std::size_t(i)]); });
    std::vector<PaintedFont> fonts(font_rows.size());
    parallel_for(int(font_rows.size()),
                 [&](int i) { fonts[std::size_t(i)] = paint_font(font_rows[std::size_t(i)], font_folder); });
    write_data(data, rows, sprites, fonts);
} catch (const std::exception& error) {
    std::fprintf(stderr, "make_art: %s\n", error.what());
    return 1;
}
