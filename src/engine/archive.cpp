#include "engine/archive.h"

#include <fstream>
#include <stdexcept>

void file_error(const std::filesystem::path& file, const char* what) {
    const std::u8string name = file.u8string();  // messages are UTF-8
    throw std::runtime_error(std::string(name.begin(), name.end()) + ": " + what);
}

std::vector<char> read_file(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    if (!in) file_error(file, "cannot be read");
    std::vector<char> bytes(static_cast<std::size_t>(in.tellg()));
    in.seekg(0);
    in.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!in) file_error(file, "cannot be read to its end");
    return bytes;
}

void write_file(const std::filesystem::path& file, const void* bytes, std::size_t size) {
    std::ofstream out(file, std::ios::binary);
    out.write(static_cast<const char*>(bytes), static_cast<std::streamsize>(size));
    out.flush();
    if (!out) file_error(file, "cannot be written");
}
