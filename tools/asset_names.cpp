// asset_names TABLE OUTPUT NAMESPACE TYPE: writes a constant for each row of an asset table: into the folder
// OUTPUT, a header for each folder that the table names; or into the header OUTPUT, if it names none.
#include <cstdio>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <string>

#include "engine/asset_numbers.h"

namespace {

// An unchanged header is left alone, so that what uses it is not compiled again.
void write(const std::string& header, const std::string& text) {
    std::ifstream old(header);
    std::ostringstream previous;
    previous << old.rdbuf();
    if (!old || previous.str() != text) std::ofstream(header) << text;
}

void write_names(const std::string& table, const std::string& output, const std::string& name_space,
                 const std::string& type) {
    std::ifstream rows(table);
    if (!rows) throw std::runtime_error("cannot be read");
    std::string line;
    std::getline(rows, line);
    const bool has_folders = line.rfind("name\tfolder\t", 0) == 0;
    AssetNumbers numbers;
    std::set<std::string> seen;
    std::map<std::string, std::string> headers;
    while (std::getline(rows, line)) {
        std::istringstream row(line);
        std::string name, folder;
        std::getline(row, name, '\t');
        if (has_folders) std::getline(row, folder, '\t');
        if (name.empty()) continue;
        if (!seen.insert(name).second) throw std::runtime_error("the name " + name + " stands there twice");
        const std::string word_of_the_language = name == "throw" ? "_" : "";
        headers[folder] += "inline constexpr " + type + " " + name + word_of_the_language + "{" +
                           std::to_string(numbers.next(folder)) + "};\n";
    }
    for (const auto& [folder, names] : headers)
        write(has_folders ? output + "/" + folder + ".h" : output,
              "// Made from the asset table at build time.\n#pragma once\n#include "
              "\"engine/ids.h\"\n\nnamespace " +
                  name_space + " {\n" + names + "}  // namespace " + name_space + "\n");
}

}  // namespace

int main(int argc, char** argv) try {
    if (argc != 5) {
        std::fprintf(stderr, "usage: asset_names TABLE OUTPUT NAMESPACE TYPE\n");
        return 2;
    }
    write_names(argv[1], argv[2], argv[3], argv[4]);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", argv[1], error.what());
    return 1;
}
