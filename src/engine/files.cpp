#include "engine/files.h"

#include <SDL.h>
#include <fcntl.h>
#ifdef _WIN32
#include <io.h>
#else
#include <unistd.h>
#endif

#include <bit>
#include <cerrno>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <random>

#include "engine/log.h"

namespace fs = std::filesystem;

namespace {
std::string folder = "./";

// Names come from lists in the code, but also from profile names that players type: none may leave the
// folder.
std::optional<fs::path> path_of(std::string_view name) {
    if (name.empty() || name == "." || name == ".." ||
        name.find_first_of(std::string_view("/\\:\0", 4)) != name.npos)
        return std::nullopt;
    return utf8_path(data_folder()) / utf8_path(name);
}

// A file that is still being written lies beside the old one, which it replaces only when it is complete.
// Each has a name of its own: two games may save at once.
constexpr const char* unfinished = ".unsaved";
fs::path beside(fs::path path) { return path += "." + std::to_string(std::random_device()()) + unfinished; }

// What games left that were killed while they saved. One that saves right now is never so slow.
void clear_unfinished(const fs::path& path) {
    const auto some_time_ago = fs::file_time_type::clock::now() - std::chrono::minutes(10);
    std::error_code end, error;
    for (fs::directory_iterator file(path, end); !end && file != fs::directory_iterator();
         file.increment(end))
        if (file->path().extension() == unfinished && file->last_write_time(error) < some_time_ago && !error)
            fs::remove(*file, error);
}

// Systems write when they find time. After a power cut a file that has already taken its place may be empty.
bool reaches_disk(const fs::path& path) {
#ifdef _WIN32
    const int file = _wopen(path.c_str(), _O_RDWR);
    const bool done = file >= 0 && _commit(file) == 0;
    if (file >= 0) _close(file);
#else
    const int file = open(path.c_str(), O_RDWR | O_CLOEXEC);
    const bool done = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
#endif
    return done;
}
}  // namespace

fs::path utf8_path(std::string_view text) { return fs::path(std::u8string(text.begin(), text.end())); }

const std::string& data_folder() { return folder; }

std::string player_folder(const char* program) {
    char* path = SDL_GetPrefPath("", program);
    std::string result = path ? path : "./";
    SDL_free(path);
    return result;
}

const std::string& program_data_folder() {
    static const std::string path = [] {
        char* base = SDL_GetBasePath();
        std::string result = std::string(base ? base : "./") + "data/";
        SDL_free(base);
        return result;
    }();
    return path;
}

void data_folder_set(std::string path) {
    if (!path.empty() && path.back() != '/') path += '/';
    std::error_code error;
    fs::create_directories(utf8_path(path), error);
    clear_unfinished(utf8_path(path));
    folder = std::move(path);
}

bool file_exists(std::string_view name) {
    std::error_code error;
    const auto path = path_of(name);
    return path && fs::is_regular_file(*path, error);
}

std::optional<std::string> file_load(std::string_view name) {
    if (!file_exists(name)) return std::nullopt;
    std::ifstream file(*path_of(name), std::ios::binary);
    std::string bytes((std::istreambuf_iterator<char>(file)), std::istreambuf_iterator<char>());
    if (!file && !file.eof()) return std::nullopt;
    return bytes;
}

bool file_save(std::string_view name, std::string_view bytes) {
    const auto path = path_of(name);
    if (!path) return false;
    const fs::path part = beside(*path);
    std::error_code error;
    errno = 0;  // the system says there why, which streams don't tell
    {
        std::ofstream file(part, std::ios::binary | std::ios::trunc);
        file.write(bytes.data(), std::streamsize(bytes.size()));
        file.close();
        if (!file || !reaches_disk(part))
            error = std::make_error_code(errno ? std::errc(errno) : std::errc::io_error);
    }
    if (!error) fs::rename(part, *path, error);
    if (!error) return true;
    show_debug_message("could not save " + std::string(name) + ": " + error.message());
    std::error_code ignored;
    fs::remove(part, ignored);
    return false;
}

// ---- buffers

void BufferWriter::number(double value) {
    const uint32_t bits = std::bit_cast<uint32_t>(float(value));
    for (int shift = 0; shift < 32; shift += 8) data += char(bits >> shift & 0xff);
}

void BufferWriter::text(std::string_view value) {
    data += value.substr(0, value.find('\0'));
    data += '\0';
}

std::optional<BufferReader> BufferReader::load(std::string_view name) {
    auto bytes = file_load(name);
    if (!bytes) return std::nullopt;
    return BufferReader(std::move(*bytes));
}

double BufferReader::number() {
    if (data.size() - position < 4) {
        position = data.size();
        has_failed = true;
        return 0;
    }
    uint32_t bits = 0;
    for (int shift = 0; shift < 32; shift += 8) bits |= uint32_t(uint8_t(data[position++])) << shift;
    const double value = std::bit_cast<float>(bits);
    if (std::isfinite(value)) return value;
    has_failed = true;
    return 0;
}

std::string BufferReader::text() {
    const size_t end = data.find('\0', position);
    if (end == std::string::npos) {
        position = data.size();
        has_failed = true;
        return {};
    }
    std::string value = data.substr(position, end - position);
    position = end + 1;
    return value;
}
