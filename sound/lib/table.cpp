/*
 * Reads a tab-separated list of sounds line by line, checks each row as it comes and gives up the
 * whole table at the first bad one, so a caller never works with half of it.
 */
#include "sound/lib/table.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>

std::vector<SoundRow> read_table(const std::string& path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);  // the headings
    std::vector<SoundRow> rows;
    while (std::getline(file, line)) {
        if (line.empty()) continue;
        std::istringstream cells(line);
        SoundRow row;
        std::string kind, length, level, takes;
        for (std::string* cell : {&row.name, &row.folder, &kind, &length, &level, &takes, &row.group})
            std::getline(cells, *cell, '\t');
        row.loop = kind == "loop" || kind == "music";
        row.music = kind == "music" || kind == "jingle";
        // atof and atoi give 0 for text that is no number, and 0 fails the checks of length, level
        // and takes below.
        row.length = std::atof(length.c_str());
        row.level = std::atof(level.c_str());
        row.takes = std::atoi(takes.c_str());
        row.text = line;
        const bool known_kind = row.loop || row.music || kind == "shot";
        if (!known_kind || row.length <= 0 || row.length > 120 || row.level >= 0 || row.takes < 1 ||
            row.takes > 9 || row.group.empty()) {
            std::fprintf(stderr, "%s: wrong kind, length, level, takes or group in the line of %s\n",
                         path.c_str(), row.name.c_str());
            return {};
        }
        rows.push_back(row);
    }
    // A file that did not open ends here as well, since getline then reads nothing.
    if (rows.empty()) std::fprintf(stderr, "%s: no sounds in it\n", path.c_str());
    return rows;
}
