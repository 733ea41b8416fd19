// make_art ART FONTS CACHE DATA: paints every sprite of ART/sprites.tsv and every font of ART/fonts.tsv, and
// writes the game's data folder.
#include <cstdio>
#include <exception>

#include "art/icon.h"
#include "art/lib/atlas.h"
#include "art/lib/parallel.h"
#include "art/lib/workshop.h"

int main(int argc, char** argv) try {
    // Exit code 2 stands for a wrong call, 1 for an error while working.
    if (argc != 5) {
        std::fprintf(stderr, "usage: make_art ART FONTS CACHE DATA\n");
        return 2;
    }
    const std::filesystem::path art = argv[1], font_folder = argv[2], cache = argv[3], data = argv[4];
    const std::vector<SpriteRow> rows = read_sprite_rows(art / "sprites.tsv");
    const std::vector<FontRow> font_rows = read_font_rows(art / "fonts.tsv");

    const Workshop workshop{art, cache};
    // Before any painting, so that a table and recipes that do not fit together fail early and
    // nothing is written to the data folder.
    workshop.check(rows);
    const std::vector<PaintedSprite> sprites = workshop.paint(rows);
    // Sized beforehand: each job fills its own element, and the fonts keep the order of their
    // rows.
    std::vector<PaintedFont> fonts(font_rows.size());
    parallel_for(int(font_rows.size()),
                 [&](int i) { fonts[std::size_t(i)] = paint_font(font_rows[std::size_t(i)], font_folder); });
    write_data(data, rows, sprites, fonts);
    write_icon(data, rows, sprites);
} catch (const std::exception& error) {
    std::fprintf(stderr, "make_art: %s\n", error.what());
    return 1;
}
