// The player's files, and the plain byte format that they are written in.
//
// Files lie in the program's own data folder and are named without a path. Everything read is outside input:
// it may be missing, cut short or full of nonsense.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

bool file_exists(std::string_view name);
std::optional<std::string> file_load(std::string_view name);  // all bytes; nothing if it can't be read
[[nodiscard]] bool file_save(std::string_view name, std::string_view bytes);  // whole, or the old file stays

// Where the files lie, with a slash at the end. The game sets the player's own folder, a played scene another
// one, so that it never touches a player's files.
const std::string& data_folder();
void data_folder_set(std::string path);          // made if it is missing
std::string player_folder(const char* program);  // where this system keeps a program's files

const std::string& program_data_folder();  // pictures and sounds that came with the program

// Texts are UTF-8 everywhere. The standard library doesn't take that for granted on Windows.
std::filesystem::path utf8_path(std::string_view text);

// Numbers as 4-byte floats (whole ones below 16777216 survive exactly) and texts, one after the other.
// engine/layout.h writes and reads whole layouts with them.
class BufferWriter {
public:
    void number(double value);
    void text(std::string_view value);  // ends at the first zero byte
    const std::string& bytes() const { return data; }
    [[nodiscard]] bool save(std::string_view name) const { return file_save(name, data); }

private:
    std::string data;
};

// Reads what a BufferWriter wrote. Past the end come 0 and empty texts, and failed() tells.
class BufferReader {
public:
    explicit BufferReader(std::string bytes) : data(std::move(bytes)) {}
    static std::optional<BufferReader> load(std::string_view name);

    double number();  // never infinite or not a number: such a value reads as 0 and fails
    std::string text();
    bool failed() const { return has_failed; }
    bool at_end() const { return position >= data.size(); }

private:
    std::string data;
    size_t position = 0;
    bool has_failed = false;
};
