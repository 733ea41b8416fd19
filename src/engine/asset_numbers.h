// The numbers of the rows of an asset table. Each folder that the table names has a range of its own, so a
// new row moves no numbers but those after it in its folder: only what uses that folder is compiled again.
#pragma once
#include <cstddef>
#include <stdexcept>
#include <string>
#include <vector>

class AssetNumbers {
public:
    // Of the next row, which belongs to `folder`.
    std::size_t next(const std::string& folder) {
        std::size_t place = 0;
        while (place < folders.size() && folders[place].name != folder) ++place;
        if (place == folders.size()) folders.push_back({folder});
        if (folders[place].rows == most_rows) throw std::runtime_error("too many assets in folder " + folder);
        return place * most_rows + folders[place].rows++;
    }

private:
    static constexpr std::size_t most_rows = 128;
    struct Folder {
        std::string name;
        std::size_t rows = 0;
    };
    std::vector<Folder> folders;
};
