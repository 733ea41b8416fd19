// Sounds that were made before. Each lies under a number that follows from everything it depends on: the text
// of its recipe, what stands outside all recipes of that source, the library, and its line in the table.
#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "sound/lib/making.h"

class SoundCache {
public:
    // The folder that holds the recipes and lib/, and the one where sounds are kept.
    SoundCache(const std::filesystem::path& sources, const std::filesystem::path& kept);
    bool read(const SoundRow& row, MadeSound& made) const;
    void write(const SoundRow& row, const MadeSound& made) const;

private:
    std::filesystem::path place(const SoundRow& row) const;
    const std::filesystem::path kept;
    std::map<std::string, uint64_t> recipe_numbers;
};
