#include "engine/sprite_data.h"

#include <cmath>
#include <cstring>
#include <fstream>
#include <stdexcept>
#include <type_traits>
#include <unordered_map>

namespace {

constexpr std::uint32_t file_mark = 0x31525053;  // "SPR1"; a changed layout gets a new number

[[noreturn]] void fail(const std::filesystem::path& file, const char* what) {
    throw std::runtime_error(file.string() + ": " + what);
}

std::vector<char> read_file(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    if (!in) fail(file, "cannot be read; the game's data folder is missing or incomplete");
    std::vector<char> bytes(static_cast<std::size_t>(in.tellg()));
    in.seekg(0);
    in.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!in) fail(file, "cannot be read to its end");
    return bytes;
}

void write_file(const std::filesystem::path& file, const void* bytes, std::size_t size) {
    std::ofstream out(file, std::ios::binary);
    out.write(static_cast<const char*>(bytes), static_cast<std::streamsize>(size));
    out.flush();
    if (!out) fail(file, "cannot be written");
}

// Reading and writing pass through the same list of fields, so that the two cannot differ.
class Writer {
public:
    std::vector<char> bytes;
    void raw(void* data, std::size_t size) {
        const char* from = static_cast<const char*>(data);
        bytes.insert(bytes.end(), from, from + size);
    }
    template <class List>
    void resize(List& list) {
        auto count = static_cast<std::uint32_t>(list.size());
        raw(&count, sizeof count);
    }
};

class Reader {
public:
    explicit Reader(const std::filesystem::path& from) : file(from), bytes(read_file(from)) {}
    void raw(void* data, std::size_t size) {
        if (size > bytes.size() - at) fail(file, "is damaged");
        if (size > 0) std::memcpy(data, bytes.data() + at, size);
        at += size;
    }
    template <class List>
    void resize(List& list) {
        std::uint32_t count = 0;
        raw(&count, sizeof count);
        if (count > bytes.size() - at) fail(file, "is damaged");
        list.resize(count);
    }

private:
    std::filesystem::path file;
    std::vector<char> bytes;
    std::size_t at = 0;
};

template <class Stream, class Value>
requires std::is_trivially_copyable_v<Value>
void pass(Stream& stream, Value& value) { stream.raw(&value, sizeof value); }

template <class Stream>
void pass(Stream& stream, std::string& text) {
    stream.resize(text);
    stream.raw(text.data(), text.size());
}

template <class Stream, class Value>
void pass(Stream& stream, std::vector<Value>& list) {
    stream.resize(list);
    for (Value& value : list) pass(stream, value);
}

template <class Stream>
void pass(Stream& stream, MaskShape& mask) {
    pass(stream, mask.kind);
    pass(stream, mask.left);
    pass(stream, mask.top);
    pass(stream, mask.right);
    pass(stream, mask.bottom);
    pass(stream, mask.polygons);
}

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

std::filesystem::path table_file(const std::filesystem::path& folder) { return folder / "sprites.dat"; }

std::filesystem::path page_file(const std::filesystem::path& folder, int number) {
    return folder / ("page_" + std::to_string(number) + ".dat");
}

struct LoadedData {
    SpriteTable table;
    std::unordered_map<std::string_view, SpriteId> by_name;
};

LoadedData& loaded() {
    static LoadedData data;
    return data;
}

}  // namespace

SpriteTable read_sprite_table(const std::filesystem::path& folder) {
    const std::filesystem::path file = table_file(folder);
    Reader reader(file);
    std::uint32_t mark = 0;
    pass(reader, mark);
    if (mark != file_mark) fail(file, "belongs to another version of the game");
    SpriteTable table;
    pass(reader, table);
    return table;
}

void write_sprite_table(const std::filesystem::path& folder, const SpriteTable& table) {
    Writer writer;
    std::uint32_t mark = file_mark;
    pass(writer, mark);
    SpriteTable copy = table;
    pass(writer, copy);
    write_file(table_file(folder), writer.bytes.data(), writer.bytes.size());
}

std::vector<std::uint8_t> read_sprite_page(const std::filesystem::path& folder, const PageInfo& page,
                                           int number) {
    const std::filesystem::path file = page_file(folder, number);
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(page.width) * page.height * 4);
    std::ifstream in(file, std::ios::binary);
    in.read(reinterpret_cast<char*>(pixels.data()), static_cast<std::streamsize>(pixels.size()));
    if (!in) fail(file, "cannot be read; the game's data folder is missing or incomplete");
    return pixels;
}

void write_sprite_page(const std::filesystem::path& folder, const PageInfo&, int number,
                       const std::vector<std::uint8_t>& pixels) {
    write_file(page_file(folder, number), pixels.data(), pixels.size());
}

void load_sprite_data(const std::filesystem::path& folder) {
    LoadedData& data = loaded();
    data.table = read_sprite_table(folder);
    data.by_name.clear();
    for (std::size_t i = 0; i < data.table.sprites.size(); ++i)
        data.by_name.emplace(data.table.sprites[i].name, SpriteId{static_cast<int>(i)});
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

const FrameInfo& sprite_frame(const SpriteInfo& sprite, double image_index) {
    static const FrameInfo none;
    if (sprite.frames.empty() || !std::isfinite(image_index)) return none;
    const auto count = static_cast<double>(sprite.frames.size());
    const double wrapped = std::fmod(std::floor(image_index), count);
    return sprite.frames[static_cast<std::size_t>(wrapped < 0 ? wrapped + count : wrapped)];
}
