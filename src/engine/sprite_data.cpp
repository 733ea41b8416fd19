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

constexpr std::uint32_t file_mark = 0x32525053;  // "SPR2"; a changed layout gets a new number

std::filesystem::path table_file(const std::filesystem::path& folder) { return folder / "sprites.dat"; }

std::filesystem::path page_file(const std::filesystem::path& folder, int number) {
    return folder / ("page_" + std::to_string(number) + ".dat");
}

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
    SpriteTable copy = table;
    pass(writer, copy);
    write_file(table_file(folder), writer.bytes.data(), writer.bytes.size());
}

// Most of a page is empty or of one colour. So its file is a row of pieces: a pixel that repeats, then pixels
// that differ. `repeats` and `others` are how many.
namespace {

struct PagePiece {
    std::uint16_t repeats = 0, others = 0;
};
constexpr std::size_t longest_piece = 0xFFFF;

std::vector<std::uint32_t> packed_page(const std::vector<std::uint32_t>& pixels) {
    std::vector<std::uint32_t> packed;
    const auto repeats = [&](std::size_t at) {
        std::size_t end = at + 1;
        while (end < pixels.size() && end - at < longest_piece && pixels[end] == pixels[at]) ++end;
        return end - at;
    };
    constexpr std::size_t worth_it = 3;
    for (std::size_t at = 0; at < pixels.size();) {
        const std::size_t same = repeats(at), from = at + same;
        std::size_t end = from;
        while (end < pixels.size() && end - from < longest_piece && repeats(end) < worth_it) ++end;
        const PagePiece piece{static_cast<std::uint16_t>(same), static_cast<std::uint16_t>(end - from)};
        packed.push_back(std::bit_cast<std::uint32_t>(piece));
        packed.push_back(pixels[at]);
        packed.insert(packed.end(), pixels.begin() + static_cast<std::ptrdiff_t>(from),
                      pixels.begin() + static_cast<std::ptrdiff_t>(end));
        at = end;
    }
    return packed;
}

// False if it is not exactly one page.
bool unpack_page(std::span<const std::uint32_t> packed, std::uint32_t* pixels, std::size_t count) {
    std::size_t done = 0, at = 0;
    while (at + 2 <= packed.size()) {
        const auto piece = std::bit_cast<PagePiece>(packed[at]);
        if (done + piece.repeats + piece.others > count || at + 2 + piece.others > packed.size())
            return false;
        std::fill_n(pixels + done, piece.repeats, packed[at + 1]);
        std::copy_n(packed.data() + at + 2, piece.others, pixels + done + piece.repeats);
        done += piece.repeats + piece.others;
        at += 2 + piece.others;
    }
    return done == count && at == packed.size();
}

}  // namespace

void read_sprite_page(const std::filesystem::path& folder, const PageInfo& page, int number,
                      std::vector<std::uint32_t>& pixels) {
    const std::filesystem::path file = page_file(folder, number);
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    const std::size_t size = in ? static_cast<std::size_t>(in.tellg()) / 4 : 0;
    const auto packed = std::make_unique_for_overwrite<std::uint32_t[]>(size);
    in.seekg(0);
    in.read(reinterpret_cast<char*>(packed.get()), static_cast<std::streamsize>(size * 4));
    const std::size_t count = static_cast<std::size_t>(page.width) * page.height;
    pixels.resize(count);
    if (!in || !unpack_page({packed.get(), size}, pixels.data(), count))
        file_error(file, "cannot be read; the game's data folder is missing or incomplete");
}

void write_sprite_page(const std::filesystem::path& folder, const PageInfo&, int number,
                       const std::vector<std::uint8_t>& pixels) {
    std::vector<std::uint32_t> whole(pixels.size() / 4);
    std::memcpy(whole.data(), pixels.data(), whole.size() * 4);
    const std::vector<std::uint32_t> packed = packed_page(whole);
    write_file(page_file(folder, number), packed.data(), packed.size() * 4);
}

void load_sprite_data(const std::filesystem::path& folder) {
    LoadedData& data = loaded();
    data.table = read_sprite_table(folder);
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
    const double wrapped = std::fmod(std::floor(image_index), count);
    return sprite.frames[static_cast<std::size_t>(wrapped < 0 ? wrapped + count : wrapped)];
}
