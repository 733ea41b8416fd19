/*
 * Keeps the sprite table and the texture pages on disk, and the loaded table in memory. Table and
 * pages go out through the write functions and come back through the read functions, so each pair
 * must agree on the order of what it stores. A page is cut into blocks together with its smaller
 * copies, then shortened by run lengths; reading undoes only the run lengths and leaves the blocks
 * packed. load_sprite_data fills the one shared table, and the lookups at the end answer from it
 * by id, name or image index.
 */
#include "engine/sprite_data.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>
#include <span>
#include <unordered_map>

#include "engine/archive.h"

// One function serves reading and writing, so the order of the calls is the layout of the file.
// Moving, adding or dropping a line here or in the overloads below changes that layout, and
// file_mark must then change too.
template <class Stream>
void pass(Stream& stream, FrameInfo& frame) {
    pass(stream, frame.quad);
    pass(stream, frame.mask);
}

template <class Stream>
void pass(Stream& stream, SpriteInfo& sprite) {
    pass(stream, sprite.name);
    pass(stream, sprite.width);
    pass(stream, sprite.height);
    pass(stream, sprite.origin_x);
    pass(stream, sprite.origin_y);
    pass(stream, sprite.density);
    pass(stream, sprite.shine);
    pass(stream, sprite.companion);
    pass(stream, sprite.frames);
}

template <class Stream>
void pass(Stream& stream, FontInfo& font) {
    pass(stream, font.name);
    pass(stream, font.line_height);
    pass(stream, font.glyphs);
}

template <class Stream>
void pass(Stream& stream, SpriteTable& table) {
    pass(stream, table.sprites);
    pass(stream, table.fonts);
    pass(stream, table.pages);
}

namespace {

constexpr std::uint32_t file_mark = 0x34525053;  // "SPR4"; a changed layout gets a new number

std::filesystem::path table_file(const std::filesystem::path& folder) { return folder / "sprites.dat"; }

std::filesystem::path page_file(const std::filesystem::path& folder, int number) {
    return folder / ("page_" + std::to_string(number) + ".dat");
}

// The keys of by_name are views into the names inside table. Whoever replaces the table or alters
// a name must build the map anew.
struct LoadedData {
    SpriteTable table;
    std::unordered_map<std::string_view, SpriteId> by_name;
    SpriteId white;
};

LoadedData& loaded() {
    static LoadedData data;
    return data;
}

}  // namespace

SpriteTable read_sprite_table(const std::filesystem::path& folder) {
    const std::filesystem::path file = table_file(folder);
    ArchiveReader reader(file);
    // The mark comes first, so that a table of another layout is refused before its fields are
    // taken for something else.
    std::uint32_t mark = 0;
    pass(reader, mark);
    if (mark != file_mark) file_error(file, "belongs to another version of the game");
    SpriteTable table;
    pass(reader, table);
    return table;
}

void write_sprite_table(const std::filesystem::path& folder, const SpriteTable& table) {
    ArchiveWriter writer;
    std::uint32_t mark = file_mark;
    pass(writer, mark);
    // pass takes its values by plain reference, because a reader fills them; hence the copy of a
    // table that is const here.
    SpriteTable copy = table;
    pass(writer, copy);
    write_file(table_file(folder), writer.bytes.data(), writer.bytes.size());
}

// Much of a page is empty or of one colour. So its file is a row of pieces: a block that repeats, then blocks
// that differ.
namespace {

// Exactly as large as a Block, as bit_cast demands, so a piece's head can stand in the row like
// any other block.
struct PagePiece {
    std::uint64_t repeats = 0, others = 0;  // how many
};

// With A to D as blocks, AAAABCDDD becomes {4, 2} A B C {3, 0} D: six blocks instead of nine. A
// piece always starts with a run, if only of one block.
std::vector<Block> packed_page(const std::vector<Block>& blocks) {
    std::vector<Block> packed;
    const auto repeats = [&](std::size_t at) {
        std::size_t end = at + 1;
        while (end < blocks.size() && blocks[end] == blocks[at]) ++end;
        return end - at;
    };
    // A run costs two blocks, its head and the block that repeats. Two equal blocks would gain
    // nothing by it, so they stay among the others.
    constexpr std::size_t worth_it = 3;
    for (std::size_t at = 0; at < blocks.size();) {
        const std::size_t same = repeats(at), from = at + same;
        std::size_t end = from;
        while (end < blocks.size() && repeats(end) < worth_it) ++end;
        packed.push_back(std::bit_cast<Block>(PagePiece{same, end - from}));
        packed.push_back(blocks[at]);
        packed.insert(packed.end(), blocks.begin() + static_cast<std::ptrdiff_t>(from),
                      blocks.begin() + static_cast<std::ptrdiff_t>(end));
        at = end;
    }
    return packed;
}

// False if it is not exactly one page.
bool unpack_page(std::span<const Block> packed, std::span<Block> blocks) {
    std::size_t done = 0, at = 0;
    while (at + 2 <= packed.size()) {
        const auto piece = std::bit_cast<PagePiece>(packed[at]);
        const std::size_t room = blocks.size() - done;
        // The counts come from the file, so they are compared with what is left and never added up
        // first, which could overflow. The order matters: room - piece.repeats is only sound once
        // repeats is known to fit.
        if (piece.repeats > room || piece.others > room - piece.repeats ||
            piece.others > packed.size() - at - 2)
            return false;
        std::fill_n(blocks.begin() + static_cast<std::ptrdiff_t>(done), piece.repeats, packed[at + 1]);
        std::copy_n(packed.begin() + static_cast<std::ptrdiff_t>(at + 2), piece.others,
                    blocks.begin() + static_cast<std::ptrdiff_t>(done + piece.repeats));
        done += piece.repeats + piece.others;
        at += 2 + piece.others;
    }
    // Too few blocks, or a lone block left over at the end, also count as failure.
    return done == blocks.size() && at == packed.size();
}

// In place: each pixel becomes the mean of four. Two channels at a time.
void halve(std::vector<std::uint32_t>& pixels, int width, int height) {
    // Each channel gets 16 bits to add up in: four times 255 plus 2 is 1022, so nothing spills
    // into its neighbour. The 2 makes the division by four round to nearest: 255, 255, 0, 0 give
    // 512 >> 2 = 128.
    constexpr std::uint32_t channels = 0x00ff00ff, rounding = 0x00020002;
    // Writing never overtakes reading, as one pixel goes out for four that came in. The result
    // lies without gaps at the front, in rows of width / 2; the vector keeps its length, with old
    // pixels behind. An odd last row or column is dropped.
    std::uint32_t* to = pixels.data();
    for (int y = 0; y + 1 < height; y += 2) {
        const std::uint32_t *above = pixels.data() + static_cast<std::ptrdiff_t>(y) * width,
                            *below = above + width;
        for (int x = 0; x + 1 < width; x += 2) {
            const std::uint32_t four[] = {above[x], above[x + 1], below[x], below[x + 1]};
            std::uint32_t even = rounding, odd = rounding;
            for (const std::uint32_t pixel : four) {
                even += pixel & channels;
                odd += pixel >> 8 & channels;
            }
            *to++ = (even >> 2 & channels) | (odd >> 2 & channels) << 8;
        }
    }
}

void add_blocks(const std::vector<std::uint32_t>& pixels, int width, int height, std::vector<Block>& blocks) {
    BlockPixels last{};
    Block packed = pack_block(last);
    for (int y = 0; y < height; y += 4)
        for (int x = 0; x < width; x += 4) {
            BlockPixels here;
            for (int i = 0; i < 16; ++i)
                here[static_cast<std::size_t>(i)] = pixels[static_cast<std::size_t>(
                    std::min(y + i / 4, height - 1) * width + std::min(x + i % 4, width - 1))];
            // Equal neighbours are common, so a block is packed only if its pixels differ from
            // those just before. Beyond the right and lower edge the last column and row repeat:
            // at width 6 the second block reads columns 4, 5, 5, 5.
            if (here != last) packed = pack_block(last = here);
            blocks.push_back(packed);
        }
}

}  // namespace

void read_sprite_page(const std::filesystem::path& folder, const PageInfo& page, int number,
                      std::vector<Block>& blocks) {
    const std::filesystem::path file = page_file(folder, number);
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    // Opened at its end, the file tells its size at once. A missing file counts as 0 blocks and is
    // reported below, through the state of the stream.
    const std::size_t size = in ? static_cast<std::size_t>(in.tellg()) / sizeof(Block) : 0;
    const auto packed = std::make_unique_for_overwrite<Block[]>(size);
    in.seekg(0);
    in.read(reinterpret_cast<char*>(packed.get()), static_cast<std::streamsize>(size * sizeof(Block)));
    // The page and its copies must fill this count exactly: for 64 by 64 pixels, 256 + 64 + 16 + 4
    // + 1 = 341 blocks.
    std::size_t count = 0;
    for (int copy = 0; copy <= smallest_copy; ++copy)
        count +=
            static_cast<std::size_t>(blocks_along(page.width >> copy) * blocks_along(page.height >> copy));
    blocks.resize(count);
    if (!in || !unpack_page({packed.get(), size}, blocks))
        file_error(file, "cannot be read; the game's data folder is missing or incomplete");
}

void write_sprite_page(const std::filesystem::path& folder, const PageInfo& page, int number,
                       const std::vector<std::uint8_t>& pixels) {
    std::vector<std::uint32_t> whole(pixels.size() / 4);
    std::memcpy(whole.data(), pixels.data(), whole.size() * 4);
    std::vector<Block> blocks;
    for (int copy = 0; copy <= smallest_copy; ++copy) {
        // Blocks come before halving, which overwrites the pixels they are made from.
        add_blocks(whole, page.width >> copy, page.height >> copy, blocks);
        halve(whole, page.width >> copy, page.height >> copy);
    }
    const std::vector<Block> packed = packed_page(blocks);
    write_file(page_file(folder, number), packed.data(), packed.size() * sizeof(Block));
}

void load_sprite_data(const std::filesystem::path& folder) {
    LoadedData& data = loaded();
    data.table = read_sprite_table(folder);
    // The map is built only now that the names lie where they will stay. Of two sprites with the
    // same name, the first is found. Loading again invalidates infos that were handed out before.
    data.by_name.clear();
    for (std::size_t i = 0; i < data.table.sprites.size(); ++i)
        if (!data.table.sprites[i].name.empty())
            data.by_name.emplace(data.table.sprites[i].name, SpriteId{static_cast<int>(i)});
    data.white = sprite_by_name("px_white");
}

const SpriteTable& sprite_data() { return loaded().table; }

const SpriteInfo& sprite_info(SpriteId sprite) {
    static const SpriteInfo none;
    const auto& sprites = loaded().table.sprites;
    // A negative index turns into a huge one here, so the one comparison with the size catches it
    // as well.
    const auto index = static_cast<std::size_t>(sprite.index);
    return sprite && index < sprites.size() ? sprites[index] : none;
}

const FontInfo& font_info(FontId font) {
    static const FontInfo none;
    const auto& fonts = loaded().table.fonts;
    const auto index = static_cast<std::size_t>(font.index);
    return font && index < fonts.size() ? fonts[index] : none;
}

SpriteId sprite_by_name(std::string_view name) {
    const auto& names = loaded().by_name;
    const auto found = names.find(name);
    return found == names.end() ? SpriteId{} : found->second;
}

SpriteId white_pixel() { return loaded().white; }

const FrameInfo& sprite_frame(const SpriteInfo& sprite, double image_index) {
    static const FrameInfo none;
    if (sprite.frames.empty() || !std::isfinite(image_index)) return none;
    const auto count = static_cast<double>(sprite.frames.size());
    // fmod keeps the sign, so a negative rest gets one round added: with 4 frames, -0.5 becomes -1
    // and then frame 3, while 9.7 becomes frame 1. It stays in double until it is within range, as
    // a huge index would not fit an integer.
    const double wrapped = std::fmod(std::floor(image_index), count);
    return sprite.frames[static_cast<std::size_t>(wrapped < 0 ? wrapped + count : wrapped)];
}
