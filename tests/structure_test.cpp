// Guards the order of the folders: what lies lower never knows what lies higher.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

namespace {
const std::vector<std::string> folders = {"engine", "world",    "render",      "ui",      "combat",
                                          "people", "vehicles", "environment", "economy", "enemies",
                                          "ship",   "making",   "picture",     "game"};

std::string text_of(const std::filesystem::path& file) {
    std::ifstream input(file);
    return {std::istreambuf_iterator<char>(input), {}};
}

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

// Pictures and sounds take time to make and room in memory.
TEST(Structure, EachPictureAndSoundIsUsed) {
    const std::filesystem::path root = SOURCE_FOLDER;
    std::set<std::string> used;
    const std::regex name("\\b(?:spr|snd)::(\\w+)");
    for (const char* folder : {"src", "tools", "tests"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
            if (!entry.is_regular_file()) continue;
            const std::string text = text_of(entry.path());
            for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
                used.insert((*found)[1]);
        }
    for (const char* table : {"art/sprites.tsv", "sound/sounds.tsv"}) {
        std::istringstream rows(text_of(root / table));
        std::string row;
        std::getline(rows, row);  // what the columns hold
        while (std::getline(rows, row)) {
            const std::string asset = row.substr(0, row.find('\t'));
            // The engine finds companions by the rows that name them.
            const bool companion = asset.ends_with("_i") && used.contains(asset.substr(0, asset.size() - 2));
            EXPECT_TRUE(companion || used.contains(asset)) << table << ": nobody uses " << asset;
        }
    }
}
