/*
 * Turns painted frames and letters into texture pages and a table that tells where each one lies.
 * The table is built completely first; parcels then point at the quads inside it, and packing
 * fills these in through the pointers. Quads are in texels until every page has its final height,
 * and only then become shares of the page. Seamless pictures skip the packing and get a page each,
 * after all the packed ones.
 */
#include "art/lib/atlas.h"

#include <stb_rect_pack.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <stdexcept>
#include <string_view>

#include "art/lib/parallel.h"
#include "engine/asset_numbers.h"

namespace {

constexpr int page_width = 2048, page_height = 1024;  // low, so that the last one wastes little
constexpr int bare_border =
    4;  // bare pictures repeat their edge this far: smaller copies of the page stay clean

struct Sheet {
    PageInfo info;
    // Four bytes per texel, rows from the top. The height grows during packing while the width
    // stays, so enlarging the vector keeps the earlier rows where they are.
    std::vector<std::uint8_t> pixels;
};

// A picture that wants a place, and the quad that learns where it is.
struct Parcel {
    // Neither pointer owns anything: the vectors that hold the frame and the quad must not grow
    // until packing is done.
    const PaintedFrame* frame;
    TextureQuad* quad;
    int border = 0;
    int shared = 0;  // texels of its clear margin that a neighbour may use too
};

void copy_pixels(Sheet& sheet, const PaintedFrame& frame, int x, int y, int border) {
    // Clamping the row repeats the first and last one for the border, and the inner loop does the
    // same sideways, so the corners are filled too. The place needs `border` texels free on every
    // side; with border 0 this is a plain copy.
    for (int row = -border; row < frame.height + border; ++row) {
        const std::uint8_t* from =
            &frame.pixels[std::size_t(std::clamp(row, 0, frame.height - 1)) * frame.width * 4];
        std::uint8_t* to = &sheet.pixels[(std::size_t(y + row) * sheet.info.width + x) * 4];
        std::memcpy(to, from, std::size_t(frame.width) * 4);
        for (int i = 1; i <= border; ++i) {
            std::memcpy(to - std::ptrdiff_t(i) * 4, from, 4);
            std::memcpy(to + std::ptrdiff_t(frame.width + i - 1) * 4,
                        from + std::ptrdiff_t(frame.width - 1) * 4, 4);
        }
    }
}

// In texels, until all pages have their size.
void place(TextureQuad& quad, std::size_t page, float x, float y, float width, float height) {
    quad.page = int(page);
    quad.u0 = x, quad.v0 = y;
    quad.u1 = x + width, quad.v1 = y + height;
}

// So that the game need not paint the empty corners of what is round: the largest triangle that fits into
// each.
EmptyCorners empty_corners(const TextureQuad& quad, const Sheet& sheet) {
    // Needs the quad still in texels and the pixels of the finished sheet.
    const int left = int(quad.u0), top = int(quad.v0), width = int(quad.u1) - left,
              height = int(quad.v1) - top;
    EmptyCorners corners;
    if (sheet.info.repeat) return corners;
    const auto clear = [&](int x, int y) {
        return sheet.pixels[(std::size_t(top + y) * sheet.info.width + left + x) * 4 + 3] == 0;
    };
    // Goes round from the upper left: upper right, lower right, lower left.
    for (int corner = 0; corner < 4; ++corner) {
        const bool from_right = corner == 1 || corner == 2, from_below = corner > 1;
        // How far down a triangle reaches for each step across, both as shares of the quad.
        constexpr float slopes[] = {.25f, .35f, .5f, .7f, 1, 1.4f, 2, 2.8f, 4};
        std::array<float, std::size(slopes)> reach;  // of a triangle with each slope
        // The limit of one half, here across and further down for the height, keeps triangles of
        // neighbouring corners from overlapping.
        reach.fill(.5f);
        for (int y = 0; y < height / 2; ++y) {
            int x = 0;
            while (x < width / 2 && clear(from_right ? width - 1 - x : x, from_below ? height - 1 - y : y))
                ++x;
            // A row that is clear up to the middle sets no limit.
            if (x == width / 2) continue;
            // The first texel that is not clear limits each triangle to the line through its
            // centre. In a quad of 8 by 8, two clear texels in the top row give 2.5 / 8 + .5 / 8 =
            // .375 for slope 1; the tightest row wins.
            for (std::size_t i = 0; i < reach.size(); ++i)
                reach[i] = std::min(
                    reach[i], (float(x) + .5f) / float(width) + (float(y) + .5f) / float(height) / slopes[i]);
        }
        float largest = 0;
        for (std::size_t i = 0; i < reach.size(); ++i) {
            // With slope 4 the triangle may be only .125 wide, since it is then .5 high.
            const float across = std::min(reach[i], .5f / slopes[i]), down = across * slopes[i];
            if (across * down <= largest) continue;
            largest = across * down;
            corners[std::size_t(corner)] = {across, down};
        }
    }
    return corners;
}

void measure_in_shares(TextureQuad& quad, const std::vector<Sheet>& sheets) {
    // Has no place on any page, as a frame without pixels.
    if (quad.page < 0) return;
    const PageInfo& page = sheets[std::size_t(quad.page)].info;
    // Before the divisions below, since it reads the quad in texels.
    quad.empty = empty_corners(quad, sheets[std::size_t(quad.page)]);
    quad.u0 /= float(page.width), quad.u1 /= float(page.width);
    quad.v0 /= float(page.height), quad.v1 /= float(page.height);
}

// Frames that look alike share one place: closed eyes under a hat, spare frames. Returns those that repeat
// another one, each with the quad to copy from.
std::vector<std::pair<TextureQuad*, const TextureQuad*>> take_out_repeats(std::vector<Parcel>& parcels) {
    std::map<std::pair<int, std::string_view>, const TextureQuad*> known;  // by width and pixels
    std::vector<std::pair<TextureQuad*, const TextureQuad*>> repeats;
    // The key holds views into the pixels, no copies. The height need not be in it: equal width
    // and equal number of bytes imply it. The border does, since the same picture with and without
    // one needs two places; times 16 leaves room for borders up to 15.
    std::erase_if(parcels, [&](const Parcel& parcel) {
        const std::vector<std::uint8_t>& pixels = parcel.frame->pixels;
        const std::string_view bytes(reinterpret_cast<const char*>(pixels.data()), pixels.size());
        const auto [place, is_new] =
            known.try_emplace({parcel.frame->width * 16 + parcel.border, bytes}, parcel.quad);
        if (!is_new) repeats.emplace_back(parcel.quad, place->second);
        return !is_new;
    });
    return repeats;
}

// Fills first what the last page has left, then as few as possible. All share as much of their margins.
void pack(std::vector<Parcel> parcels, std::vector<Sheet>& sheets) {
    const auto repeats = take_out_repeats(parcels);
    // The first round goes on with the last page if there is one; each later round opens a new
    // page for what did not fit.
    for (bool fresh = sheets.empty(); !parcels.empty(); fresh = true) {
        if (fresh) sheets.push_back({{page_width, 0, false}, {}});
        Sheet& sheet = sheets.back();
        const int top = sheet.info.height;
        std::vector<stbrp_rect> places;
        for (const Parcel& parcel : parcels)
            places.push_back({int(places.size()), parcel.frame->width + 2 * parcel.border - parcel.shared,
                              parcel.frame->height + 2 * parcel.border - parcel.shared, 0, 0, 0});
        std::vector<stbrp_node> nodes(page_width);
        stbrp_context context;
        // One value serves for all, because the caller groups parcels by it. The target is smaller
        // by as much, since the outermost frames stick out of their rectangles by this amount.
        const int shared = parcels[0].shared;
        stbrp_init_target(&context, page_width - shared, std::max(page_height - top - shared, 0),
                          nodes.data(), int(nodes.size()));
        stbrp_pack_rects(&context, places.data(), int(places.size()));

        for (const stbrp_rect& p : places)
            if (p.was_packed) sheet.info.height = std::max(sheet.info.height, top + p.y + p.h + shared);
        // Nothing fitted on an empty page, and another round would go no better; without this the
        // loop would never end.
        if (sheet.info.height == 0) throw std::runtime_error("a sprite is larger than a texture page");
        sheet.pixels.resize(std::size_t(sheet.info.width) * sheet.info.height * 4);

        std::vector<Parcel> left_over;
        for (const stbrp_rect& p : places) {
            const Parcel& parcel = parcels[std::size_t(p.id)];
            if (!p.was_packed) {
                left_over.push_back(parcel);
                continue;
            }
            const int x = p.x + parcel.border, y = top + p.y + parcel.border;
            copy_pixels(sheet, *parcel.frame, x, y, parcel.border);
            const float inset = parcel.border > 0 ? .5f : 0.f;  // pinned to the middle of the outer texels
            place(*parcel.quad, sheets.size() - 1, float(x) + inset, float(y) + inset,
                  float(parcel.frame->width) - 2 * inset, float(parcel.frame->height) - 2 * inset);
        }
        parcels = std::move(left_over);
    }
    // Only now do all the originals have their places. The outline in the world stays untouched,
    // as equal pixels may be shown at different offsets.
    for (const auto& [quad, like] : repeats) {
        quad->page = like->page;
        quad->u0 = like->u0, quad->v0 = like->v0, quad->u1 = like->u1, quad->v1 = like->v1;
    }
}

SpriteInfo describe(const SpriteRow& row, const PaintedSprite& sprite) {
    SpriteInfo info{row.name, float(row.width), float(row.height), row.origin_x, row.origin_y};
    info.density = row.texels_x;
    info.shine = row.shine;
    for (const PaintedFrame& frame : sprite) {
        // Only the outline in the world, measured from the sprite's origin; the place on a page
        // follows when it is packed.
        TextureQuad quad;
        quad.left = float(frame.left) / row.texels_x - row.origin_x;
        quad.top = float(frame.top) / row.texels_y - row.origin_y;
        quad.right = quad.left + float(frame.width) / row.texels_x;
        quad.bottom = quad.top + float(frame.height) / row.texels_y;
        info.frames.push_back({quad, frame.mask});
    }
    return info;
}

FontInfo describe(const PaintedFont& font) {
    FontInfo info{font.name, font.line_height, {}};
    for (std::size_t i = 0; i < font.glyphs.size(); ++i) {
        const PaintedFrame& glyph = font.glyphs[i];
        TextureQuad& quad = info.glyphs[i].quad;
        quad.left = float(glyph.left) / font.density;
        quad.top = float(glyph.top) / font.density;
        quad.right = float(glyph.left + glyph.width) / font.density;
        quad.bottom = float(glyph.top + glyph.height) / font.density;
        info.glyphs[i].advance = font.advances[i];
    }
    return info;
}

}  // namespace

void write_data(const std::filesystem::path& folder, const std::vector<SpriteRow>& rows,
                const std::vector<PaintedSprite>& sprites, const std::vector<PaintedFont>& fonts) {
    SpriteTable table;
    AssetNumbers next;
    std::vector<std::size_t> numbers;  // of the rows, in the table that the game reads
    std::map<std::string, std::size_t> by_name;
    for (const SpriteRow& row : rows) {
        numbers.push_back(by_name[row.name] = next.next(row.folder));
        // Numbers go by folder and need not rise with the rows, so the table grows to the largest
        // one so far.
        table.sprites.resize(std::max(table.sprites.size(), numbers.back() + 1));
    }
    for (std::size_t i = 0; i < rows.size(); ++i) {
        SpriteInfo& sprite = table.sprites[numbers[i]] = describe(rows[i], sprites[i]);
        // Looked up only after all names are known, so a companion may stand further down in the
        // list.
        if (rows[i].companion.empty()) continue;
        const auto found = by_name.find(rows[i].companion);
        if (found == by_name.end())
            throw std::runtime_error(rows[i].name + ": its companion " + rows[i].companion + " is no sprite");
        sprite.companion = SpriteId{int(found->second)};
    }
    for (const PaintedFont& font : fonts) table.fonts.push_back(describe(font));

    std::vector<Parcel> own;                    // seamless pictures need a texture for themselves
    std::map<int, std::vector<Parcel>> shared;  // by what they share of their margins
    for (std::size_t i = 0; i < rows.size(); ++i)
        for (std::size_t f = 0; f < sprites[i].size(); ++f) {
            if (sprites[i][f].pixels.empty()) continue;
            // Not all of it: crowns that sway reach six texels beyond their rim, and would find the
            // neighbour. In few sizes, since each begins a page.
            const int margin = int(rows[i].margin() * rows[i].texels_x);
            // A margin of 20 texels shares 8, one of 10 shares 4, one below 8 nothing.
            const int common = margin >= 16 ? 8 : margin >= 8 ? 4 : 0;
            const Parcel parcel{&sprites[i][f], &table.sprites[numbers[i]].frames[f].quad,
                                rows[i].page == Page::bare ? bare_border : 0, common};
            (rows[i].page == Page::own ? own : shared[common]).push_back(parcel);
        }
    constexpr int letters = -1;  // among themselves: their outlines would find neighbours without a margin
    for (std::size_t i = 0; i < fonts.size(); ++i)
        for (std::size_t g = 0; g < fonts[i].glyphs.size(); ++g)
            if (!fonts[i].glyphs[g].pixels.empty())
                shared[letters].push_back({&fonts[i].glyphs[g], &table.fonts[i].glyphs[g].quad});

    std::vector<Sheet> sheets;
    // In the order of the keys, so the letters with their -1 come first.
    for (auto& [common, parcels] : shared) pack(std::move(parcels), sheets);
    // After the packing, because pack() goes on filling the last sheet and must not meet a
    // seamless one there.
    for (const Parcel& parcel : own) {
        const PageInfo page{parcel.frame->width, parcel.frame->height, true};
        place(*parcel.quad, sheets.size(), 0, 0, float(page.width), float(page.height));
        sheets.push_back({page, parcel.frame->pixels});
    }
    constexpr int whole_blocks = 4 << smallest_copy;  // also in the smallest copy
    for (Sheet& sheet : sheets) {
        if (sheet.info.repeat) continue;
        // Rounds up: with blocks of 32, a height of 100 becomes 128. This must come before the
        // quads are divided by the height.
        sheet.info.height = (sheet.info.height + whole_blocks - 1) / whole_blocks * whole_blocks;
        sheet.pixels.resize(std::size_t(sheet.info.width) * sheet.info.height * 4);
    }
    for (SpriteInfo& sprite : table.sprites)
        for (FrameInfo& frame : sprite.frames) measure_in_shares(frame.quad, sheets);
    for (FontInfo& font : table.fonts)
        for (GlyphInfo& glyph : font.glyphs) measure_in_shares(glyph.quad, sheets);

    std::filesystem::create_directories(folder);
    // Each call writes a page of its own and only reads the sheets. The index is the number that
    // the quads refer to, so the pages below must keep the same order.
    parallel_for(int(sheets.size()), [&](int i) {
        write_sprite_page(folder, sheets[std::size_t(i)].info, i, sheets[std::size_t(i)].pixels);
    });
    for (const Sheet& sheet : sheets) table.pages.push_back(sheet.info);
    write_sprite_table(folder, table);
}
