// make_sounds FOLDER CACHE OUTPUT [NAME...]
//
// Makes every sound of FOLDER/sounds.tsv and writes them into one file for the game. What was made before
// lies in CACHE, each sound under a number that follows from the text of its recipe, and is taken from there.
// A row without a recipe and a sound that doesn't pass its measures fail the build by name.
//
// For work on recipes: with names, only the sounds that start so are made, always anew. OUTPUT is then a
// folder that gets them as .wav files, and all their measures are printed.
#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>
#include <thread>

#include "check.h"
#include "engine/sound_data.h"
#include "finish.h"
#include "pack.h"
#include "recipe.h"

namespace fs = std::filesystem;

std::map<std::string, Recipe>& recipes() {
    static std::map<std::string, Recipe> all;
    return all;
}

namespace {

// ---- what a sound depends on

uint64_t hash_of(const std::string& text, uint64_t start = 1469598103934665603ull) {
    for (char c : text) start = (start ^ uint8_t(c)) * 1099511628211ull;
    return start;
}

std::vector<fs::path> sources_in(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h")
            files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

std::string text_of(const fs::path& path) {
    std::ifstream file(path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

// One number for each recipe: its own text, the rest of its file, and everything that all sounds go through.
std::map<std::string, uint64_t> recipe_hashes(const fs::path& folder) {
    uint64_t common = hash_of("");
    for (const char* part : {"synth", "."})
        for (const fs::path& path : sources_in(folder / part))
            if (path.filename() != "make_sounds.cpp" && path.filename() != "mix_scene.cpp")
                common = hash_of(text_of(path), common);
    std::map<std::string, uint64_t> hashes;
    for (const fs::path& path : sources_in(folder / "recipes")) {
        std::ifstream file(path);
        std::string line, name, rest;
        std::map<std::string, std::string> texts;
        while (std::getline(file, line)) {
            if (line.rfind("SOUND(", 0) == 0) name = line.substr(6, line.find(')') - 6);
            (name.empty() ? rest : texts[name]) += line + '\n';
            if (line == "}" || (line.rfind("SOUND(", 0) == 0 && line.back() == '}')) name.clear();
        }
        for (const auto& [sound, text] : texts) hashes[sound] = hash_of(text, hash_of(rest, common));
    }
    return hashes;
}

// ---- one sound

struct Made {
    PackedSound packed;
    std::vector<Opening> openings;  // of each take
};

std::vector<int16_t> to_samples(const Sound& sound) {
    const size_t channels = sound.channels.size(), frames = sound.channels[0].size();
    std::vector<int16_t> out(frames * channels);
    Dice random("dither");
    for (size_t i = 0; i < frames; i++)
        for (size_t c = 0; c < channels; c++) {
            const float x = sound.channels[c][i];
            const double blur = x == 0 ? 0 : random.unit() + random.unit() - 1;
            out[i * channels + c] = int16_t(std::clamp(std::lrint(x * 32767 + blur), -32768l, 32767l));
        }
    return out;
}

void write_wav(const fs::path& path, const std::vector<int16_t>& samples, size_t channels) {
    const auto bytes = uint32_t(samples.size() * 2), block = uint32_t(channels * 2);
    const uint32_t head[] = {
        0x46464952, 36 + bytes,         0x45564157,        0x20746d66, 16,   1 | uint32_t(channels) << 16,
        sound_rate, sound_rate * block, block | 16u << 16, 0x61746164, bytes};
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(head), sizeof head);
    file.write(reinterpret_cast<const char*>(samples.data()), bytes);
}

Made make(const SoundRow& row, Recipe recipe, std::vector<std::string>& wrong, const fs::path& wavs) {
    Made made;
    made.packed.takes = row.takes;
    made.packed.loop = row.loop;
    made.packed.packed = row.length > 5;
    for (int take = 0; take < row.takes; take++) {
        Dice random(take == 0 ? row.name : row.name + " take " + std::to_string(take + 1));
        const Sound sound = finish(recipe(random, take), row);
        const std::string name = take ? row.name + " (take " + std::to_string(take + 1) + ")" : row.name;
        const Measures measures = measure(sound, row);
        for (const std::string& fault : measures.faults) wrong.push_back(name + " " + fault);
        made.packed.frames = int(sound.channels[0].size());
        made.packed.channels = int(sound.channels.size());
        made.openings.push_back(opening(sound));
        const std::vector<int16_t> samples = to_samples(sound);
        if (!wavs.empty()) {
            write_wav(wavs / (name + ".wav"), samples, sound.channels.size());
            std::string text = name;
            for (const std::string& one : measures.all) text += "\n    " + one;
            std::puts(text.c_str());
        }
        if (made.packed.packed) {
            const std::vector<uint8_t> blocks = pack_blocks(samples, made.packed.channels);
            made.packed.bytes.insert(made.packed.bytes.end(), blocks.begin(), blocks.end());
        } else {
            const auto* bytes = reinterpret_cast<const uint8_t*>(samples.data());
            made.packed.bytes.insert(made.packed.bytes.end(), bytes, bytes + samples.size() * 2);
        }
    }
    for (size_t a = 0; a < made.openings.size(); a++)
        for (size_t b = 0; b < a; b++) {
            const double apart = difference(made.openings[a], made.openings[b]);
            if (apart >= wanted_between_takes) continue;
            char text[120];
            std::snprintf(text, sizeof text, " takes %zu and %zu are too alike: %.1f, limit %.1f", b + 1,
                          a + 1, apart, wanted_between_takes);
            wrong.push_back(row.name + text);
        }
    return made;
}

// ---- the cache

struct CacheHead {
    char magic[4] = {'S', 'C', 'A', '1'};
    int32_t frames = 0, channels = 0, takes = 0, loop = 0, packed = 0;
    uint32_t frames_per_opening = 0, bytes = 0;
};

bool read_cached(const fs::path& path, Made& made) {
    std::ifstream file(path, std::ios::binary);
    CacheHead head;
    if (!file.read(reinterpret_cast<char*>(&head), sizeof head)) return false;
    if (std::memcmp(head.magic, CacheHead().magic, sizeof head.magic) != 0) return false;
    made.packed = {head.frames, head.channels, head.takes, head.loop != 0, head.packed != 0, {}};
    made.packed.bytes.resize(head.bytes);
    file.read(reinterpret_cast<char*>(made.packed.bytes.data()), head.bytes);
    made.openings.assign(size_t(head.takes), Opening(head.frames_per_opening));
    for (Opening& opening : made.openings)
        file.read(reinterpret_cast<char*>(opening.data()),
                  std::streamsize(opening.size() * sizeof(Opening::value_type)));
    return bool(file);
}

void write_cached(const fs::path& path, const Made& made) {
    const PackedSound& p = made.packed;
    CacheHead head;
    head.frames = p.frames;
    head.channels = p.channels;
    head.takes = p.takes;
    head.loop = p.loop;
    head.packed = p.packed;
    head.frames_per_opening = uint32_t(made.openings[0].size());
    head.bytes = uint32_t(p.bytes.size());
    std::ostringstream own;
    own << path.string() << '.' << std::this_thread::get_id() << '.'
        << std::chrono::steady_clock::now().time_since_epoch().count();
    std::ofstream file(own.str(), std::ios::binary);
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    file.write(reinterpret_cast<const char*>(p.bytes.data()), std::streamsize(p.bytes.size()));
    for (const Opening& opening : made.openings)
        file.write(reinterpret_cast<const char*>(opening.data()),
                   std::streamsize(opening.size() * sizeof(Opening::value_type)));
    file.close();
    std::error_code ignored;
    if (file) fs::rename(own.str(), path, ignored);
    // The last few states of a sound stay, so that a change of branch costs nothing.
    std::vector<std::pair<fs::file_time_type, fs::path>> states;
    for (const auto& entry : fs::directory_iterator(path.parent_path(), ignored))
        if (entry.path().extension() == ".sound")
            states.push_back({entry.last_write_time(ignored), entry.path()});
    std::sort(states.rbegin(), states.rend());
    for (size_t i = 4; i < states.size(); i++) fs::remove(states[i].second, ignored);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 4) {
        std::fprintf(stderr, "usage: make_sounds FOLDER CACHE OUTPUT [NAME...]\n");
        return 2;
    }
    const fs::path folder = argv[1], cache = argv[2];
    const std::vector<std::string> only(argv + 4, argv + argc);
    const std::vector<SoundRow> rows = read_table((folder / "sounds.tsv").string());
    if (rows.empty()) return 1;
    const std::map<std::string, uint64_t> hashes = recipe_hashes(folder);

    std::vector<Made> made(rows.size());
    std::vector<std::string> wrong;
    std::vector<size_t> order;
    for (size_t i = 0; i < rows.size(); i++) {
        const bool wanted =
            only.empty() || std::any_of(only.begin(), only.end(), [&](const std::string& start) {
                return rows[i].name.rfind(start, 0) == 0;
            });
        if (!wanted) continue;
        if (!recipes().count(rows[i].name)) {
            wrong.push_back(rows[i].name + " has no recipe");
            continue;
        }
        order.push_back(i);
    }
    for (const auto& [name, recipe] : recipes())
        if (std::none_of(rows.begin(), rows.end(), [&](const SoundRow& row) { return row.name == name; }))
            wrong.push_back(name + " has a recipe but no line in the table");

    // The long ones first, or the last core works alone.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        return rows[a].length * (1 + rows[a].music) > rows[b].length * (1 + rows[b].music);
    });
    std::atomic<size_t> next = 0;
    std::atomic<int> fresh = 0;
    std::mutex mutex;
    const auto work = [&] {
        for (size_t i; (i = next++) < order.size();) {
            const SoundRow& row = rows[order[i]];
            const auto hash = hashes.find(row.name);
            char number[32];
            std::snprintf(
                number, sizeof number, "%016llx.sound",
                static_cast<unsigned long long>(hash_of(row.text, hash == hashes.end() ? 0 : hash->second)));
            const fs::path path = cache / row.name / number;
            if (only.empty() && hash != hashes.end() && read_cached(path, made[order[i]])) continue;
            fresh++;
            std::vector<std::string> faults;
            made[order[i]] =
                make(row, recipes().at(row.name), faults, only.empty() ? fs::path() : fs::path(argv[3]));
            if (faults.empty()) {
                std::error_code ignored;
                fs::create_directories(path.parent_path(), ignored);
                write_cached(path, made[order[i]]);
            }
            const std::lock_guard lock(mutex);
            wrong.insert(wrong.end(), faults.begin(), faults.end());
        }
    };
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back(work);
    for (std::thread& thread : threads) thread.join();

    for (size_t a : order)
        for (size_t b : order) {
            const double limit = b < a ? wanted_difference(rows[a], rows[b]) : 0;
            if (limit == 0) continue;
            const double apart = difference(made[a].openings[0], made[b].openings[0]);
            if (apart >= limit) continue;
            char text[120];
            std::snprintf(text, sizeof text, " too alike: %.1f, limit %.1f", apart, limit);
            wrong.push_back(rows[b].name + " and " + rows[a].name + text);
        }

    std::fflush(stdout);
    std::sort(wrong.begin(), wrong.end());
    for (const std::string& fault : wrong) std::fprintf(stderr, "sound %s\n", fault.c_str());
    if (!wrong.empty()) return 1;
    if (!only.empty()) return 0;
    std::vector<PackedSound> packed;
    for (Made& one : made) packed.push_back(std::move(one.packed));
    if (!write_sound_file(argv[3], packed)) {
        std::fprintf(stderr, "%s: cannot be written\n", argv[3]);
        return 1;
    }
    std::printf("%d of %zu sounds made anew\n", fresh.load(), rows.size());
    return 0;
}
