// make_sounds FOLDER CACHE OUTPUT: makes every sound of FOLDER/sounds.tsv and writes them into one file for
// the game. What was made before comes out of CACHE. A row without a recipe and a sound that fails its
// measures fail the build by name.
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

#include "engine/asset_numbers.h"
#include "sound/lib/cache.h"

// The long ones first, or the last core works alone.
static std::vector<size_t> order_of_work(const std::vector<SoundRow>& rows) {
    // Rows without a recipe are left out here, so nothing is made for them; compare_with_table
    // reports them.
    std::vector<size_t> order;
    for (size_t i = 0; i < rows.size(); i++)
        if (recipes().count(rows[i].name)) order.push_back(i);
    const auto work = [&](size_t i) { return rows[i].length * (1 + rows[i].music); };
    // A row of length 10 with music 1 weighs 20 and goes before one of length 15 with music 0.
    // Equal weights keep the order of the table.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return work(a) > work(b); });
    return order;
}

// Checks both ways, rows against recipes and recipes against rows. It only collects: main still
// makes the sounds, so one run reports these faults together with those of the sounds themselves.
static std::vector<std::string> compare_with_table(const std::vector<SoundRow>& rows) {
    std::vector<std::string> faults;
    for (const SoundRow& row : rows)
        if (!recipes().count(row.name)) faults.push_back(row.name + " has no recipe");
    for (const auto& entry : recipes()) {
        const auto is_it = [&](const SoundRow& row) { return row.name == entry.first; };
        if (std::none_of(rows.begin(), rows.end(), is_it))
            faults.push_back(entry.first + " has a recipe but no line in the table");
    }
    return faults;
}

static std::vector<std::string> compare_families(const std::vector<SoundRow>& rows,
                                                 const std::vector<MadeSound>& made) {
    std::vector<std::string> faults;
    // b stays below a, so each pair is compared once and no sound with itself.
    for (size_t a = 0; a < rows.size(); a++)
        for (size_t b = 0; b < a; b++) {
            const double limit = wanted_difference(rows[a], rows[b]);
            // A limit of 0 means the pair is not compared. The tests for empty lists must come
            // before openings[0] is read below.
            if (limit == 0 || made[a].openings.empty() || made[b].openings.empty()) continue;
            const double apart = difference(made[a].openings[0], made[b].openings[0]);
            if (apart >= limit) continue;
            char text[80];
            std::snprintf(text, sizeof text, " are too alike: %.1f, limit %.1f", apart, limit);
            faults.push_back(rows[b].name + " and " + rows[a].name + text);
        }
    return faults;
}

int main(int argc, char** argv) {
    if (argc != 4) {
        std::fprintf(stderr, "usage: make_sounds FOLDER CACHE OUTPUT\n");
        return 2;
    }
    const std::vector<SoundRow> rows = read_table(std::string(argv[1]) + "/sounds.tsv");
    if (rows.empty()) return 1;
    std::vector<std::string> faults = compare_with_table(rows);

    const SoundCache cache(argv[1], argv[2]);
    const std::vector<size_t> order = order_of_work(rows);
    // One slot for each row, all in place before the threads start: a worker writes only to the
    // slot of the row it took, so the list needs no lock.
    std::vector<MadeSound> made(rows.size());
    std::atomic<size_t> next = 0;
    std::atomic<int> fresh = 0;
    std::vector<std::thread> threads;
    // hardware_concurrency may return 0 where the number of cores is unknown; one thread must
    // still run.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back([&] {
            // next++ is atomic, so no two threads get the same k. Each thread stops at the first k
            // past the end.
            for (size_t k; (k = next++) < order.size();) {
                const SoundRow& row = rows[order[k]];
                MadeSound& sound = made[order[k]];
                if (cache.read(row, sound)) continue;
                sound = make_sound(row);
                fresh++;
                // A sound with faults is not stored, so a later run does not take it for a
                // finished one.
                if (sound.faults.empty()) cache.write(row, sound);
            }
        });
    for (std::thread& thread : threads) thread.join();

    // Collected after the join and in the order of the table, so the report does not depend on
    // which thread was faster.
    for (const MadeSound& sound : made) faults.insert(faults.end(), sound.faults.begin(), sound.faults.end());
    for (const std::string& fault : compare_families(rows, made)) faults.push_back(fault);
    for (const std::string& fault : faults) std::fprintf(stderr, "sound %s\n", fault.c_str());
    if (!faults.empty()) return 1;

    AssetNumbers numbers;
    std::vector<PackedSound> packed;
    for (size_t i = 0; i < rows.size(); i++) {
        const size_t number = numbers.next(rows[i].folder);
        // The list grows to hold the number: 7 needs 8 entries.
        packed.resize(std::max(packed.size(), number + 1));
        packed[number] = std::move(made[i].packed);
        packed[number].name = rows[i].name;
        packed[number].group = rows[i].group;
    }
    if (!write_sound_file(argv[3], packed)) {
        std::fprintf(stderr, "%s: cannot be written\n", argv[3]);
        return 1;
    }
    std::printf("%d of %zu sounds made anew\n", fresh.load(), rows.size());
    return 0;
}
