#pragma once
#include <filesystem>
#include <random>
#include <string>

// A folder for this run alone, since tests run at the same time. It goes away with the program.
inline const std::filesystem::path& test_folder() {
    static const struct Folder {
        std::filesystem::path path =
            std::filesystem::temp_directory_path() / ("game-test-" + std::to_string(std::random_device()()));
        Folder() { std::filesystem::create_directories(path); }
        ~Folder() { std::filesystem::remove_all(path); }
    } folder;
    return folder.path;
}
