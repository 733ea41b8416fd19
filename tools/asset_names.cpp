// asset_names TABLE HEADER NAMESPACE TYPE: writes a header with one constant for each row of an asset table.
// The first column is the name, a row's place in the table its number.
#include <cstdio>
#include <fstream>
#include <set>
#include <sstream>
#include <string>

int main(int argc, char** argv) {
    if (argc != 5) {
        std::fprintf(stderr, "usage: asset_names TABLE HEADER NAMESPACE TYPE\n");
        return 2;
    }
    std::ifstream table(argv[1]);
    if (!table) {
        std::fprintf(stderr, "%s: cannot be read\n", argv[1]);
        return 1;
    }
    std::ostringstream out;
    out << "// Made from the asset table at build time.\n#pragma once\n#include "
           "\"engine/ids.h\"\n\nnamespace "
        << argv[3] << " {\n";
    std::set<std::string> seen;
    std::string line;
    std::getline(table, line);  // the headings
    int number = 0;
    while (std::getline(table, line)) {
        const std::string name = line.substr(0, line.find('\t'));
        if (name.empty()) continue;
        if (!seen.insert(name).second) {
            std::fprintf(stderr, "%s: the name %s stands there twice\n", argv[1], name.c_str());
            return 1;
        }
        const char* word_of_the_language = name == "throw" ? "_" : "";
        out << "inline constexpr " << argv[4] << ' ' << name << word_of_the_language << '{' << number++
            << "};\n";
    }
    out << "inline constexpr int count = " << number << ";\n}  // namespace " << argv[3] << '\n';

    // An unchanged header is left alone, so that a new recipe does not rebuild the game.
    std::ifstream old(argv[2]);
    std::ostringstream previous;
    previous << old.rdbuf();
    if (old && previous.str() == out.str()) return 0;
    std::ofstream(argv[2]) << out.str();
    return 0;
}
