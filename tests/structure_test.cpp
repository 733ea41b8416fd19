// Guards the order of the folders: what lies lower never knows what lies higher.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>

namespace {
const std::vector<std::string> folders = {"engine",   "world",       "render",  "ui",      "combat", "people",
                                          "vehicles", "environment", "economy", "enemies", "ship",   "game"};

int height(const std::string& folder) { return int(std::ranges::find(folders, folder) - folders.begin()); }
}  // namespace

TEST(Structure, IncludesGoDown) {
    const std::filesystem::path src = std::filesystem::path(SOURCE_FOLDER) / "src";
    const std::regex include("^\\s*#include \"(.*)\"");
    const int game = height("game");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(src)) {
        const std::string extension = entry.path().extension().string();
        if (extension != ".h" && extension != ".cpp") continue;
        const std::filesystem::path file = entry.path().lexically_relative(src);
        const int own = height(file.begin()->string());
        ASSERT_LE(own, game) << file << " lies in a folder without a place in the order";

        std::ifstream text(entry.path());
        std::string line;
        for (int number = 1; std::getline(text, line); number++) {
            std::smatch found;
            if (!std::regex_search(line, found, include)) continue;
            const std::string target = found[1];
            const std::string place = file.string() + ":" + std::to_string(number) + " includes " + target;
            const std::string folder = target.substr(0, target.find('/'));
            // The names of sprites, sounds and fonts belong to the game: all but the engine may use them.
            const bool asset = folder == "sprites" || folder == "sounds" || folder == "fonts.h";
            const int other = asset ? 1 : height(folder);
            const int highest = own == 0 || own == game || extension == ".h" ? own : game - 1;
            EXPECT_LE(other, highest) << place << ", see docs/README.md for what may include what";
        }
    }
}
