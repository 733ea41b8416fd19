// The table of all sounds.
#pragma once
#include <string>
#include <vector>

struct SoundRow {
    std::string name, folder;
    bool loop = false, music = false;
    double length = 0;  // seconds
    double level = 0;   // LUFS in the file
    int takes = 1;
    std::string group;  // of the mix, for whoever measures what buries what
    std::string text;   // the whole line
};

// Empty, with a message on stderr, if the table cannot be read or a line is wrong.
std::vector<SoundRow> read_table(const std::string& path);
