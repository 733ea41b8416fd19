/*
 * Checks the table against the recipes, and paints its sprites with the help of a cache. paint
 * works in phases: it hashes the sources, loads each sprite whose cache file carries the right
 * key, splits the others into one task for each painted frame, then gathers the results and stores
 * them. new_keys links the phases: 0 means that there is nothing to paint or store for that row.
 * The vectors get their full size before the parallel loops, and each job writes to its own
 * element alone.
 */
#include "art/lib/workshop.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>

#include "art/lib/parallel.h"
#include "art/lib/recipe.h"
#include "engine/archive.h"

template <class Stream>
void pass(Stream& stream, PaintedFrame& frame) {
    // Reader and writer both go through this list, so its order is the file format. This source
    // lies in the library folder that SourceKeys hashes, so a change here also makes old cache
    // files stale.
    pass(stream, frame.width);
    pass(stream, frame.height);
    pass(stream, frame.left);
    pass(stream, frame.top);
    pass(stream, frame.pixels);
    pass(stream, frame.mask);
}

namespace {

using Key = std::uint64_t;

Key mixed(Key key, const std::vector<char>& bytes) {
    // FNV-1a. The cast keeps bytes above 127 from being extended with their sign.
    for (const char byte : bytes) key = (key ^ static_cast<unsigned char>(byte)) * 1099511628211u;
    return key;
}

// Everything that a family's recipes are made of: its source, the library and shared headers.
class SourceKeys {
public:
    explicit SourceKeys(const std::filesystem::path& art) {
        std::map<std::string, std::vector<char>> shared;  // sorted: folders are listed in any order
        for (const std::filesystem::path& folder : {art, art / "lib"})
            for (const auto& entry : std::filesystem::directory_iterator(folder)) {
                const std::filesystem::path& file = entry.path();
                std::filesystem::path header = file;
                // Everything in lib counts as shared, but in art just files with a header of the
                // same name. A change to one of these alters the key of each sprite.
                if (folder != art || std::filesystem::exists(header.replace_extension(".h")))
                    shared[file.string()] = read_file(file);  // others use it, too
                if (file.extension() == ".cpp" && folder == art)
                    keys[file.filename().string()] = mixed(14695981039346656037u, read_file(file));
            }
        for (const auto& [name, bytes] : shared) library = mixed(library, bytes);
    }
    Key key(const SpriteRow& row, const std::string& source) const {
        const auto found = keys.find(source);
        if (found == keys.end())
            throw std::runtime_error(source +
                                     ": a family must name its own source, so that changes are seen");
        // The row's text goes in last, so editing one row of the table repaints that sprite and
        // leaves its neighbours in the cache.
        return mixed(library ^ found->second, std::vector<char>(row.text.begin(), row.text.end()));
    }

private:
    std::map<std::string, Key> keys;
    Key library = 14695981039346656037u;
};

std::optional<PaintedSprite> load(const std::filesystem::path& file, Key wanted) try {
    if (!std::filesystem::exists(file)) return {};
    ArchiveReader reader(file);
    Key key = 0;
    pass(reader, key);
    if (key != wanted) return {};
    PaintedSprite sprite;
    pass(reader, sprite);
    return sprite;
} catch (const std::exception&) {
    return {};  // a damaged cache is as good as none
}

void store(const std::filesystem::path& file, Key key, PaintedSprite& sprite) {
    ArchiveWriter writer;
    // The key comes first, so load can turn down an old file before it reads any picture.
    pass(writer, key);
    pass(writer, sprite);
    write_file(file, writer.bytes.data(), writer.bytes.size());
}

// Folders and single sprites that later work brings; until then they show a stand-in.
std::set<std::string> read_not_drawn_yet(const std::filesystem::path& file) {
    // If the file cannot be opened the set stays empty, and then each sprite needs a recipe. Lines
    // must match a name exactly, spaces included.
    std::ifstream in(file);
    std::set<std::string> names;
    for (std::string line; std::getline(in, line);)
        if (!line.empty() && line[0] != '#') names.insert(line);
    return names;
}

}  // namespace

void Workshop::check(const std::vector<SpriteRow>& table) const {
    const std::set<std::string> not_drawn_yet = read_not_drawn_yet(art / "not_drawn_yet.txt");
    std::set<std::string> names;
    std::string missing;
    for (const SpriteRow& row : table) {
        names.insert(row.name);
        const bool drawn = all_recipes().find(row.name) || row.page == Page::none;
        // Missing sprites are gathered so that one run names them all; the checks further down
        // stop at the first error.
        if (!drawn && !not_drawn_yet.contains(row.folder) && !not_drawn_yet.contains(row.name))
            missing += "\n  " + row.name;
    }
    if (!missing.empty()) throw std::runtime_error("these sprites of the table are not drawn:" + missing);
    for (const auto& [name, recipe] : all_recipes().all()) {
        if (!names.contains(name))
            throw std::runtime_error(recipe.source + ": " + name + " is not in the table");
        // Looks for the sprite's own name, not its folder: a folder may stay on the list while
        // some of its sprites are drawn.
        if (not_drawn_yet.contains(name))
            throw std::runtime_error(name + " is drawn: take it off not_drawn_yet.txt");
    }
}

std::vector<PaintedSprite> Workshop::paint(const std::vector<SpriteRow>& rows) const {
    std::filesystem::create_directories(cache);
    const SourceKeys keys(art);
    const auto cache_file = [this](const SpriteRow& row) { return cache / (row.name + ".dat"); };

    std::vector<PaintedSprite> sprites(rows.size());
    std::vector<Key> new_keys(rows.size(), 0);
    parallel_for(int(rows.size()), [&](int i) {
        const SpriteRow& row = rows[std::size_t(i)];
        const Recipes::Recipe* recipe = all_recipes().find(row.name);
        if (!recipe || row.page == Page::none) {
            sprites[std::size_t(i)] = stand_in(row);
            return;
        }
        const Key key = keys.key(row, recipe->source);
        if (auto known = load(cache_file(row), key))
            sprites[std::size_t(i)] = std::move(*known);
        else
            new_keys[std::size_t(i)] = key;
    });

    // The largest pictures first, so that no core is left with one at the end.
    struct Task {
        std::size_t sprite;
        int frame;
        float size;
        std::vector<PaintedFrame> result;
    };
    std::vector<Task> tasks;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (new_keys[i] == 0) continue;
        const SpriteRow& row = rows[i];
        // With pairs, one task yields a picture and its normal map: 8 frames in the row make 4
        // tasks.
        const bool pairs = row.normals && all_recipes().find(row.name)->paint;
        // Texels in one frame: 10 x 20 world pixels at 2 x 2 texels each make 800. It is the same
        // for all frames of a sprite, which the stable sort relies on.
        const float size = float(row.width) * float(row.height) * row.texels_x * row.texels_y;
        for (int frame = 0; frame < (pairs ? row.frames / 2 : row.frames); ++frame)
            tasks.push_back({i, frame, size, {}});
    }
    std::stable_sort(tasks.begin(), tasks.end(),
                     [](const Task& a, const Task& b) { return a.size > b.size; });
    parallel_for(int(tasks.size()), [&](int i) {
        Task& task = tasks[std::size_t(i)];
        const SpriteRow& row = rows[task.sprite];
        try {
            task.result = paint_frame(row, *all_recipes().find(row.name), task.frame);
        } catch (const std::exception& error) {
            // Painting errors do not know their sprite, so the name and frame are added here.
            throw std::runtime_error(row.name + ", frame " + std::to_string(task.frame) + ": " +
                                     error.what());
        }
    });
    for (Task& task : tasks)  // the frames of one sprite are still in order: the sort is stable
        for (PaintedFrame& frame : task.result) sprites[task.sprite].push_back(std::move(frame));
    parallel_for(int(rows.size()), [&](int i) {
        if (new_keys[std::size_t(i)] != 0)
            store(cache_file(rows[std::size_t(i)]), new_keys[std::size_t(i)], sprites[std::size_t(i)]);
    });
    return sprites;
}
