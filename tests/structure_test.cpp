// Guards the order of the folders: what lies lower never knows what lies higher.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace {
const std::vector<std::string> folders = {
    "engine",  "world",  "effects", "players", "combat",  "environment", "people", "vehicles",
    "economy", "quests", "ship",    "enemies", "picture", "ui",          "making", "game"};

// Where sources may look up, as two sides of one thing can't both lie below the other.
const std::map<std::string, std::set<std::string>> may_look_up = {
    {"world", {"effects"}},                                        // sun and piers move with the picture
    {"players", {"people", "economy"}},                            // keys open menus and reach people
    {"combat", {"environment", "people", "vehicles", "enemies"}},  // a shot asks whom it meets
    {"environment", {"people"}},                                   // houses show their inside to players
    {"people", {"vehicles", "economy", "quests", "enemies"}},  // they drive, dig, have quests, know enemies
    {"vehicles", {"economy", "quests"}},                       // drivers build and have quests
    {"economy", {"ship"}},                                     // the home base has its hangar
};

std::string text_of(const std::filesystem::path& file) {
    std::ifstream input(file);
    return {std::istreambuf_iterator<char>(input), {}};
}

// The names of sprites, sounds and fonts belong to the game: all but the engine may use them.
std::string owner_of(const std::string& included) {
    const std::string folder = included.substr(0, included.find('/'));
    return folder == "sprites" || folder == "sounds" || folder == "fonts.h" ? "world" : folder;
}

bool may_include(const std::string& own, const std::string& other, bool source) {
    if (std::ranges::find(folders, other) <= std::ranges::find(folders, own)) return true;
    const auto row = may_look_up.find(own);
    return source && row != may_look_up.end() && row->second.contains(other);
}
}  // namespace

TEST(Structure, IncludesGoDown) {
    const std::filesystem::path src = std::filesystem::path(SOURCE_FOLDER) / "src";
    const std::regex include("^\\s*#include \"(.*)\"");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(src)) {
        const std::string extension = entry.path().extension().string();
        if (extension != ".h" && extension != ".cpp") continue;
        const std::filesystem::path file = entry.path().lexically_relative(src);
        const std::string own = file.begin()->string();
        ASSERT_NE(std::ranges::find(folders, own), folders.end())
            << file << " lies in a folder without a place in the order";

        std::ifstream text(entry.path());
        std::string line;
        for (int number = 1; std::getline(text, line); number++) {
            std::smatch found;
            if (!std::regex_search(line, found, include)) continue;
            EXPECT_TRUE(may_include(own, owner_of(found[1]), extension == ".cpp"))
                << file.string() << ":" << number << " includes " << found[1]
                << ", which lies higher: see docs/README.md for what may include what";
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
