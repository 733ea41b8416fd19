// Writes what players hear into a wave file, as the game's own mixer gives it to a sound card, but without
// one; and beside it a list of what began when, where and how loud.
#pragma once
#include <filesystem>
#include <fstream>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "engine/sound_data.h"
#include "engine/speaker.h"

class Recording {
public:
    // `file` is without its ending. Some groups of the mix can be left out, or all others.
    enum class Groups { all, only, without };
    Recording(const std::filesystem::path& file, Groups which = Groups::all,
              std::set<std::string> named = {});
    ~Recording();  // completes the file

    void add(std::span<const HeardSound> step, double seconds);

    static std::set<std::string> groups();  // that there are

private:
    void list_starts(std::span<const HeardSound> step);

    SoundData sounds;
    Speaker speaker;
    Groups which;
    std::set<std::string> named;
    std::vector<HeardSound> wanted;
    std::ofstream wave, list;
    double time = 0;
    int64_t frames = 0;
    std::set<uint64_t> before;  // voices of the last step
};
