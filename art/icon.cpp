/*
 * Composes a car sprite and a road drawn on the spot into one scene, shrinks it and writes it as a
 * PNG and as an ICO container put together by hand. The scene is painted twice, wide and close,
 * and every size is averaged down from one of the two. Entries and picture data of the ICO grow in
 * separate writers that are joined at the end, because each entry holds the offset of its picture.
 */
#include "art/icon.h"

#include <stdexcept>

#include "art/lib/shade.h"
#include "art/lib/stage.h"
#include "engine/archive.h"

namespace {

constexpr int painted = 768;  // pixels across: a multiple of each size it is shrunk to
constexpr float heading = -58;

// `across`: how many pixels of the world it shows.
Picture paint_road(const std::vector<SpriteRow>& rows, const std::vector<PaintedSprite>& sprites,
                   float across) {
    Stage stage(painted, painted, painted / across, hex(0x5E8C3A));
    // The origin is the middle of the canvas, so the road spans x from -100 to 100, and the
    // lighter box shows as a strip of 4 on either side.
    Canvas ground(200, 200, 4);
    ground.put(box(0, 0, 100, 44), {.colour = hex(0xB9BCCB)});
    ground.put(box(0, 0, 100, 40), {.colour = hex(0x4B4F63)});
    for (const float side : {-1.f, 1.f})
        for (const float dash : {-80.f, -40.f, 0.f, 40.f, 80.f})
            ground.put(box(dash, side * 33, 11, 2), {.colour = hex(0xFFC24A)});
    SpriteRow road{
        .width = 200, .height = 200, .origin_x = 100, .origin_y = 100, .texels_x = 4, .texels_y = 4};
    road.page = Page::bare;
    stage.draw(Stage::Layer::floor, road, finish_frame(road, shade(ground, looks::flat).picture), across / 2,
               across / 2, {.degrees = heading});

    // Rows and sprites run in parallel. For an unknown name the index equals the number of rows,
    // and at() throws before the row is read.
    const auto row = std::ranges::find(rows, "car_body_lux", &SpriteRow::name);
    const PaintedSprite& car = sprites.at(std::size_t(row - rows.begin()));
    for (const std::size_t part : {0, 1})
        stage.draw(Stage::Layer::mid, *row, car[part], across / 2, across / 2,
                   {.degrees = heading, .tint = part == 0 ? white : hex(0xFF4A2E)});
    return stage.finish(false);
}

// Smaller, with round corners.
Picture shrunk(const Picture& from, int size) {
    const float half = float(size) / 2;
    const Shape tile = box(half, half, half, half, float(size) * .2f);
    // 3 for size 256, so nine texels make one pixel.
    const int step = from.width / size;
    Picture icon(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            Texel sum;
            for (int j = 0; j < step; ++j)
                for (int i = 0; i < step; ++i) sum = sum + from.at(x * step + i, y * step + j);
            // Distances are negative inside: a pixel centre half a pixel within the edge counts
            // fully, one on the edge by half.
            const float inside = saturate(.5f - tile.distance(float(x) + .5f, float(y) + .5f));
            icon.at(x, y) = sum * (inside / float(step * step));
        }
    return icon;
}

// A picture as icon files hold it: its head, the rows from below, and a mask that nobody needs any more.
std::vector<char> icon_bytes(const Picture& picture) {
    // One bit per pixel, each row filled up to 32 bits: size 48 takes 8 bytes a row, 384 in all.
    // The picture must be square.
    const auto size = std::uint32_t(picture.width), mask = (size + 31) / 32 * 4 * size;
    ArchiveWriter out;
    // The height is doubled because the mask counts as a second half. Planes and bits per pixel
    // share one 32-bit value.
    const std::uint32_t head[] = {40, size, size * 2, 1 | 32 << 16, 0, size * size * 4 + mask, 0, 0, 0, 0};
    out.raw(head, sizeof head);
    const std::vector<std::uint8_t> rgba = to_bytes(picture);
    for (std::uint32_t y = size; y-- > 0;)
        for (std::uint32_t x = 0; x < size; ++x) {
            const std::uint8_t* from = &rgba[(std::size_t(y) * size + x) * 4];
            const std::uint8_t bgra[] = {from[2], from[1], from[0], from[3]};
            out.raw(bgra, sizeof bgra);
        }
    out.bytes.resize(out.bytes.size() + mask);
    return out.bytes;
}

}  // namespace

void write_icon(const std::filesystem::path& folder, const std::vector<SpriteRow>& rows,
                const std::vector<PaintedSprite>& sprites) {
    const Picture whole = paint_road(rows, sprites, 136), close = paint_road(rows, sprites, 104);
    save_png(shrunk(whole, 256), folder / "icon.png");

    constexpr std::uint16_t sizes[] = {16, 24, 32, 48, 64, 128, 256}, count = std::size(sizes);
    ArchiveWriter table, pictures;
    const std::uint16_t head[] = {0, 1, count};
    table.raw(head, sizeof head);
    for (const std::uint16_t size : sizes) {
        // A few dots hold no scenery.
        const std::vector<char> bytes = icon_bytes(shrunk(size > 48 ? whole : close, size));
        const auto edge = std::uint8_t(size);  // 256 is written as 0
        const std::uint8_t shape[] = {edge, edge, 0, 0, 1, 0, 32, 0};
        // The first picture lies at 6 + 16 * 7 = 118. The offset must be taken before this picture
        // is appended.
        const std::uint32_t place[] = {std::uint32_t(bytes.size()),
                                       std::uint32_t(sizeof head + 16 * count + pictures.bytes.size())};
        table.raw(shape, sizeof shape);
        table.raw(place, sizeof place);
        pictures.raw(bytes.data(), bytes.size());
    }
    table.raw(pictures.bytes.data(), pictures.bytes.size());
    write_file(folder / "icon.ico", table.bytes.data(), table.bytes.size());
}
