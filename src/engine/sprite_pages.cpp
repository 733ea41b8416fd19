// Brings the texture pages to the graphics card. Pages of one width lie in one texture, so that sprites from
// all of them are drawn together; seamless pictures keep a texture of their own.
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <span>
#include <string_view>
#include <vector>

#include "engine/batch.h"
#include "engine/sprite_data.h"

namespace {

// Pages that are this wide hold the tiles of the ground, 8 to a row. Each becomes a layer of its own: seen
// from far away, in smaller copies, it would mix with its neighbours.
constexpr int tile_page = 2048, tiles = 8, tile_size = tile_page / tiles;

// Frames of all sprites, one after the other, with and without the margin that effects paint into.
struct ReadySprite {
    int first = 0, count = 0;
};
std::vector<ReadySprite> sprites;
struct ReadyFrame {
    ReadyQuad quad[2];  // without and with the margin
    const ReadyQuad* with(bool margin) const { return quad[0].texture.id ? &quad[margin] : nullptr; }
};
std::vector<ReadyFrame> frames, glyphs;
std::vector<unsigned> textures;

struct Place {
    Texture texture;
    float height = 1;  // share of the texture that the page fills
};

// All but the oldest cards read blocks as they are. Where the processor paints in a card's place, it would
// unpack them anew for each pixel.
bool reads_blocks() {
    static const bool does = [] {
        const std::string_view painter = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        return !painter.starts_with("llvmpipe") && !painter.starts_with("softpipe") &&
               (epoxy_gl_version() >= 42 || epoxy_has_gl_extension("GL_ARB_texture_compression_bptc"));
    }();
    return does;
}

unsigned new_texture(int width, int height, int layers) {
    unsigned id = 0;
    glGenTextures(1, &id);
    textures.push_back(id);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAX_LEVEL, smallest_copy);
    for (int copy = 0; copy <= smallest_copy; ++copy)
        glTexImage3D(GL_TEXTURE_2D_ARRAY, copy, reads_blocks() ? GL_COMPRESSED_RGBA_BPTC_UNORM : GL_RGBA8,
                     width >> copy, height >> copy, layers, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return id;
}

void upload(std::span<const Block> blocks, int copy, int width, int height, int layer) {
    if (reads_blocks()) {
        glCompressedTexSubImage3D(GL_TEXTURE_2D_ARRAY, copy, 0, 0, layer, width, height, 1,
                                  GL_COMPRESSED_RGBA_BPTC_UNORM, static_cast<GLsizei>(blocks.size_bytes()),
                                  blocks.data());
        return;
    }
    const int row = 4 * blocks_along(width);
    std::vector<std::uint32_t> pixels(blocks.size() * 16);
    Block last = blocks[0];
    BlockPixels here = unpack_block(last);
    auto to = pixels.begin();
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        if (blocks[i] != last) here = unpack_block(last = blocks[i]);
        for (int y = 0; y < 4; ++y) std::copy_n(here.begin() + 4 * y, 4, to + y * row);
        to += 4;
        if ((to - pixels.begin()) % row == 0) to += 3 * row;
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, row);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, copy, 0, 0, layer, width, height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

// With its smaller copies.
void upload(const PageInfo& page, std::span<const Block> blocks, const Texture& texture) {
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture.id);
    for (int copy = 0; copy <= smallest_copy; ++copy) {
        const int width = page.width >> copy, height = page.height >> copy, row = blocks_along(width);
        const auto count = static_cast<std::size_t>(row * blocks_along(height));
        if (texture.tiles) {
            const int tile = tile_size >> copy, across = blocks_along(tile);
            std::vector<Block> own;
            for (int i = 0; i < tiles * (height / tile); ++i) {
                own.clear();
                for (int y = 0; y < across; ++y) {
                    const auto from = blocks.begin() + (i / tiles * across + y) * row + i % tiles * across;
                    own.insert(own.end(), from, from + across);
                }
                upload(own, copy, tile, tile, i);
            }
        } else {
            upload(blocks.first(count), copy, width, height, texture.layer);
        }
        blocks = blocks.subspan(count);
    }
}

std::vector<Place> load_pages(const std::filesystem::path& folder) {
    const std::vector<PageInfo>& pages = sprite_data().pages;
    int width = 0, height = 0, layers = 0;
    for (const PageInfo& page : pages) {
        if (page.repeat) continue;
        width = std::max(width, page.width);
        height = std::max(height, page.height);
        ++layers;
    }
    const unsigned shared = layers ? new_texture(width, height, layers) : 0;

    // Frames of one seamless picture are layers of one texture: the relief of a floor follows its colours.
    std::vector<int> frames_from(pages.size());
    for (const SpriteInfo& sprite : sprite_data().sprites)
        if (!sprite.frames.empty() && sprite.frames[0].quad.page >= 0)
            frames_from[static_cast<std::size_t>(sprite.frames[0].quad.page)] =
                static_cast<int>(sprite.frames.size());

    std::vector<Block> blocks;  // of one page at a time: all of them would double the memory we need
    std::vector<Place> places;
    std::uint16_t layer = 0;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const PageInfo& page = pages[i];
        Place place;
        Texture& texture = place.texture;
        if (!page.repeat) {
            texture.id = shared;
            texture.layer = layer++;
            place.height = static_cast<float>(page.height) / static_cast<float>(height);
        } else if (page.width == tile_page) {
            texture.id = new_texture(tile_size, tile_size, tiles * (page.height / tile_size));
            texture.tiles = tiles;
        } else if (frames_from[i] > 0) {
            texture.id = new_texture(page.width, page.height, frames_from[i]);
            texture.repeat = true;
        } else {
            texture = places.back().texture;
            ++texture.layer;
        }
        texture.texel_width = 1.0f / static_cast<float>(page.repeat ? page.width : width);
        texture.texel_height = 1.0f / static_cast<float>(page.repeat ? page.height : height);
        texture.texels = 1 / (texture.texel_width * texture.texel_height);
        read_sprite_page(folder, page, static_cast<int>(i), blocks);
        upload(page, blocks, texture);
        places.push_back(place);
    }
    return places;
}

ReadyQuad ready(const TextureQuad& quad, const std::vector<Place>& places, bool shine) {
    if (quad.page < 0) return {};
    const Place& place = places[static_cast<std::size_t>(quad.page)];
    ReadyQuad ready{quad.left,    quad.top,
                    quad.right,   quad.bottom,
                    quad.u0,      quad.v0 * place.height,
                    quad.u1,      quad.v1 * place.height,
                    place.texture};
    ready.texture.shine = shine;
    if (ready.u1 > ready.u0) ready.texture.texel_width = (ready.u1 - ready.u0) / (quad.right - quad.left);
    if (ready.v1 > ready.v0) ready.texture.texel_height = (ready.v1 - ready.v0) / (quad.bottom - quad.top);
    return ready;
}

// Without the outer part of the margin. What is plainly drawn needs only a soft edge; and what an effect
// reads from the very rim may already belong to the neighbour on the page. `reach`: how far beside the shape
// it may paint.
ReadyQuad trimmed(ReadyQuad quad, float by, float reach) {
    const float width = quad.right - quad.left, height = quad.bottom - quad.top;
    if (width <= 2 * by || height <= 2 * by) return quad;
    const float u = (quad.u1 - quad.u0) * by / width, v = (quad.v1 - quad.v0) * by / height;
    quad = {quad.left + by, quad.top + by, quad.right - by, quad.bottom - by,
            quad.u0 + u,    quad.v0 + v,   quad.u1 - u,     quad.v1 - v,
            quad.texture,   false,         quad.empty};
    constexpr float worth_three_quads = 0.08f;
    float saved = 0;
    for (EmptyCorner& corner : quad.empty) {
        const float a = corner.across * width, b = corner.down * height;
        const float left = 1 - by / a - by / b - reach * std::hypot(1 / a, 1 / b);
        corner =
            left > 0 ? EmptyCorner{a * left / (width - 2 * by), b * left / (height - 2 * by)} : EmptyCorner();
        saved += corner.across * corner.down / 2;
    }
    quad.round = saved > worth_three_quads;
    return quad;
}
ReadyFrame trimmed(const ReadyQuad& quad) { return {trimmed(quad, 7, 1.5f), trimmed(quad, 0.5f, 8)}; }

}  // namespace

void sprite_pages_start(const std::filesystem::path& folder) {
    const std::vector<Place> places = load_pages(folder);
    for (const SpriteInfo& sprite : sprite_data().sprites) {
        sprites.push_back({static_cast<int>(frames.size()), static_cast<int>(sprite.frames.size())});
        for (const FrameInfo& frame : sprite.frames) {
            ReadyQuad quad = ready(frame.quad, places, sprite.shine);
            // A quad that is exactly its frame has no margin: floors, seamless pictures, single pixels.
            const bool bare = frame.quad.left == -sprite.origin_x && frame.quad.top == -sprite.origin_y &&
                              frame.quad.right == sprite.width - sprite.origin_x &&
                              frame.quad.bottom == sprite.height - sprite.origin_y;
            if (!bare) quad.empty = frame.quad.empty;
            frames.push_back(bare ? ReadyFrame{quad, quad} : trimmed(quad));
        }
    }
    for (const FontInfo& font : sprite_data().fonts)
        for (const GlyphInfo& glyph : font.glyphs)
            glyphs.push_back(trimmed(ready(glyph.quad, places, false)));
}

void sprite_pages_stop() {
    glDeleteTextures(static_cast<GLsizei>(textures.size()), textures.data());
    sprites.clear();
    frames.clear();
    glyphs.clear();
    textures.clear();
}

// Any number is a frame.
static int wrapped(double frame, int count) {
    if (count == 0 || !(std::abs(frame) < 1e18)) return -1;
    const int number = static_cast<int>(static_cast<long long>(std::floor(frame)) % count);
    return number < 0 ? number + count : number;
}

const ReadyQuad* ready_frame(SpriteId sprite, double frame, bool with_margin) {
    if (static_cast<std::size_t>(sprite.index) >= sprites.size()) return nullptr;
    const ReadySprite& s = sprites[static_cast<std::size_t>(sprite.index)];
    const int number = frame >= 0 && frame < s.count ? static_cast<int>(frame) : wrapped(frame, s.count);
    return number < 0 ? nullptr : frames[static_cast<std::size_t>(s.first + number)].with(with_margin);
}

const ReadyQuad* ready_glyph(FontId font, char character, bool with_margin) {
    constexpr int first = FontInfo::first_code, count = FontInfo::last_code - first + 1;
    const int code = static_cast<unsigned char>(character) - first;
    const std::size_t place = static_cast<std::size_t>(font.index * count + code);
    if (!font || code < 0 || code >= count || place >= glyphs.size()) return nullptr;
    return glyphs[place].with(with_margin);
}
