#include "art/lib/tiles.h"

#include "art/lib/parallel.h"

Picture tile_page(const SpriteRow& row, const std::vector<Tile>& tiles) {
    constexpr int side = 256;
    Picture page(row.width, row.height);
    parallel_for(int(tiles.size()), [&](int i) {
        const Tile& tile = tiles[std::size_t(i)];
        Canvas canvas(side, side, 1);
        tile.paint(canvas);
        const Lit lit = shade(canvas, tile.look);
        const int x = tile.number % 4 * 2 * side, y = tile.number / 4 * side;
        lay(page, lit.picture, x, y);
        lay(page, lit.normals, x + side, y);
    });
    return page;
}
