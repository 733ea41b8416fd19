// For tools that play the rows of a table in many new worlds:
//     TOOL [--from SEED] [--games N] [--jobs N] [ROW ...]
#pragma once
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <thread>
#include <type_traits>
#include <vector>

#include "chance.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/maths.h"
#include "game/start.h"

class ManyGames {
public:
    // `folder` takes what the players of this tool save.
    ManyGames(int argc, char** argv, const std::string& folder) : arguments(argv + 1, argv + argc) {
        game_load(false);
        data_folder_set(program_data_folder() + "../" + folder + "/");
        add_types_and_rooms();
        std::printf("%d new worlds, seeds from %d\n", games, first);
    }

    // All of them, if none was named.
    template <class Row, std::size_t count>
    std::vector<Row> chosen(const Row (&rows)[count]) const {
        std::vector<Row> named;
        for (const Row& row : rows)
            if (names(row.name)) named.push_back(row);
        return named.empty() ? std::vector<Row>(rows, rows + count) : named;
    }

    bool names(const char* mode) const { return std::ranges::count(arguments, mode) > 0; }
    template <class Row, std::size_t count>
    bool names(const Row (&rows)[count]) const {
        return std::ranges::any_of(rows, [&](const Row& row) { return names(row.name); });
    }

    // Each game has a process of its own: none knows of another, and who breaks off leaves `otherwise`.
    template <class Result, class Play>
    std::vector<Result> play(Result otherwise, const Play& game) const {
        static_assert(std::is_trivially_copyable_v<Result>);
        std::fflush(stdout);  // or each game would print it again
        const std::size_t size = sizeof(Result) * static_cast<std::size_t>(games);
        auto* found = static_cast<Result*>(
            mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
        std::fill_n(found, games, otherwise);
        for (int next = 0, running = 0; next < games || running > 0;) {
            if (next == games || running == jobs) {
                wait(nullptr);
                --running;
                continue;
            }
            if (fork() == 0) {
                silence(stdout);
                silence(stderr);
                random_fix(first + next);
                if constexpr (std::is_invocable_v<Play, int>)
                    found[next] = game(first + next);  // wants to know its seed
                else
                    found[next] = game();
                _exit(0);
            }
            ++next;
            ++running;
        }
        std::vector<Result> all(found, found + games);
        munmap(found, size);
        return all;
    }

    // How games ended, each with its seeds. An end without words is no news.
    template <class Result, class EndOf>
    void tell_ends(const std::vector<Result>& found, const EndOf& end_of) const {
        std::map<std::string, std::string> seeds;
        int seed = first;
        for (const Result& one : found) {
            if (const std::string end = end_of(one); !end.empty()) seeds[end] += " " + std::to_string(seed);
            ++seed;
        }
        for (const auto& [end, all] : seeds) std::printf("    %s:%s\n", end.c_str(), all.c_str());
    }

private:
    std::vector<std::string> arguments;

public:
    const int first = number_after("--from", any_seed(), arguments);
    const int games = number_after("--games", 100, arguments);
    const int jobs = number_after(
        "--jobs", static_cast<int>(std::max(1u, std::thread::hardware_concurrency())), arguments);
};
