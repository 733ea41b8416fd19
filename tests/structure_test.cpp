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

namespace {

// Without comments, and without the names that a line declares: what is left is used.
std::string uses_in(std::string text) {
    static const std::regex comment("//[^\\n]*"), quoted("\"[^\"\\n]*\""), of_type("add_type<\\w+"),
        type("(struct|class|const) \\w+"), definition("(^|\\n)[A-Za-z][\\w:<>,&* ]*[ &*](\\w+::)?\\w+\\("),
        member("\\w+::");
    static const std::regex question("(each|is|as|on|draw_effects|instances\\w*|instance_n\\w*)<[^<>]*>");
    for (const std::regex& declares : {comment, quoted, of_type, question, type, definition, member})
        text = std::regex_replace(text, declares, "\n$1\n");
    return text;
}

// All in these folders is Spare, and uses nothing in earnest.
bool lies_in_spare(const std::filesystem::path& file) { return file.parent_path().filename() == "spare"; }

// What a header declares, and whether its folder or comment says that nobody uses it.
struct Declared {
    std::string name, file;
    bool spare = false;
};
std::vector<Declared> declared_in(const std::filesystem::path& header) {
    static const std::regex function("^(?!struct|class)[A-Za-z][\\w:<>,&* ]*[ &*](\\w+)\\(.*"),
        type("^(?:struct|class) (obj\\w+)[^;]*"), spare(".*// (Spare|For tests)\\b.*");
    std::vector<Declared> all;
    std::istringstream lines(text_of(header));
    bool paragraph = false;
    for (std::string line; std::getline(lines, line);) {
        if (line.empty()) paragraph = false;
        const bool marked = lies_in_spare(header) || std::regex_match(line, spare);
        if (marked && line.starts_with("//")) paragraph = true;
        std::smatch found;
        if (std::regex_match(line, found, function) || std::regex_match(line, found, type))
            all.push_back({found[1], header.filename().string(), marked || paragraph});
    }
    return all;
}

}  // namespace

// Whoever reads a header can tell living code from what is only kept ready: "Spare" stands beside that, or it
// lies in a folder of that name.
TEST(Structure, WhatNobodyUsesSaysSo) {
    const std::filesystem::path root = SOURCE_FOLDER;
    std::vector<Declared> all;
    std::map<std::string, int> uses;
    static const std::regex word("[A-Za-z_]\\w*");
    for (const char* folder : {"src", "tools", "art", "sound", "bench"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
            const std::string extension = entry.path().extension().string();
            if (extension != ".h" && extension != ".cpp") continue;
            const std::string text = lies_in_spare(entry.path()) ? "" : uses_in(text_of(entry.path()));
            for (std::sregex_iterator found(text.begin(), text.end(), word), end; found != end; ++found)
                ++uses[found->str()];
            if (extension == ".h" && folder == std::string("src"))
                std::ranges::copy(declared_in(entry.path()), std::back_inserter(all));
        }
    ASSERT_GT(all.size(), 500u);
    for (const Declared& one : all) {
        const bool used = uses[one.name] > 0;
        EXPECT_TRUE(used || one.spare)
            << one.file << ": nobody uses " << one.name << ". Remove it, or say that it is Spare";
        EXPECT_FALSE(used && one.spare) << one.file << ": " << one.name << " is not Spare any more";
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
