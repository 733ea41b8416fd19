/*
 * Paints the tiles in parallel and lays the colour and normal map of each side by side on one
 * page; tile numbers must differ, as the jobs write there together.
 */
#include "art/lib/tiles.h"

#include "art/lib/parallel.h"

Picture tile_page(const SpriteRow& row, const std::vector<Tile>& tiles) {
    constexpr int side = 256;
    Picture page(row.width, row.height);
    parallel_for(int(tiles.size()), [&](int i) {
        const Tile& tile = tiles[std::size_t(i)];
        Canvas canvas(side, side, 1);
        // The paint's 256 units shrink to 254 texels, so -128 and 128 fall one texel inside the
        // edges.
        canvas.samples_per_pixel *= float(side - 2) / side;
        canvas.origin_x = canvas.origin_y = float(canvas.width) / 2 / canvas.samples_per_pixel;
        tile.paint(canvas);
        Lit lit = shade(canvas, tile.look);
        for (Texel& texel : lit.normals.texels)
            texel.colour.b = std::min(texel.alpha, texel.colour.b * tile.sheen);
        const int x = tile.number % 4 * 2 * side, y = tile.number / 4 * side;
        lay(page, lit.picture, x, y);
        lay(page, lit.normals, x + side, y);
    });
    return page;
}
