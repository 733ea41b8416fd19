// Data files of our own making. Reading and writing pass through the same list of fields, so the two cannot
// differ: for each type there is one template, pass(stream, value), that names its fields in order.
#pragma once
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <string>
#include <type_traits>
#include <vector>

// Both throw std::runtime_error with a message for people.
std::vector<char> read_file(const std::filesystem::path& file);
void write_file(const std::filesystem::path& file, const void* bytes, std::size_t size);
[[noreturn]] void file_error(const std::filesystem::path& file, const char* what);

class ArchiveWriter {
public:
    std::vector<char> bytes;
    void raw(const void* data, std::size_t size) {
        const char* from = static_cast<const char*>(data);
        bytes.insert(bytes.end(), from, from + size);
    }
    template <class List>
    void resize(const List& list) {
        const auto count = static_cast<std::uint32_t>(list.size());
        raw(&count, sizeof count);
    }
};

class ArchiveReader {
public:
    explicit ArchiveReader(const std::filesystem::path& from) : file(from), bytes(read_file(from)) {}
    void raw(void* data, std::size_t size) {
        if (size > bytes.size() - at) file_error(file, "is damaged");
        if (size > 0) std::memcpy(data, bytes.data() + at, size);
        at += size;
    }
    template <class List>
    void resize(List& list) {
        std::uint32_t count = 0;
        raw(&count, sizeof count);
        if (count > bytes.size() - at) file_error(file, "is damaged");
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
    if constexpr (std::is_trivially_copyable_v<Value>) {
        stream.raw(list.data(), list.size() * sizeof(Value));
    } else {
        for (Value& value : list) pass(stream, value);
    }
}
