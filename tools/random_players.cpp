// random_players [--from SEED] [--games N] [--minutes N] [--steps N] [--jobs N]
// [--against PLAYTEST]: lets random players play, as random_game.h tells, and
// asks every thousand steps whether the game still answers them. Each game is a
// scene for the playtest beside it. Of a game that fails, the shortest scene
// that still shows the fault is kept and named. Against the playtest of another build, each game must end
// there in the same state, though that one draws pictures.
#include <atomic>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <mutex>
#include <thread>

#include "chance.h"
#include "random_game.h"

namespace {

// ---- how they are played

std::filesystem::path own_playtest, other_playtest, scenes;

struct Fault {
    std::string what;  // nothing if all is well; without the places, which differ
                       // as a scene gets shorter
    std::size_t line = 0;
    bool early = false;  // the game ended before the scene did: somebody chose that in the menu
};

std::string in_quotes(const std::filesystem::path& path) { return "\"" + path.string() + "\""; }

// Leaves the state that the game ends in.
Fault play(const std::filesystem::path& playtest, const std::string& pictures, const std::string& name,
           std::string& state) {
    const std::filesystem::path file = scenes / (name + ".txt"), said = scenes / (name + ".log");
    const std::string command = "timeout 900 " + in_quotes(playtest) + " " + pictures + " " +
                                in_quotes(file) + " > " + in_quotes(said) + " 2>&1";
    const int result = std::system(command.c_str());
    Fault fault;
    if (result != 0) fault.what = result == 124 << 8 ? "hangs" : "ended with " + std::to_string(result);
    std::ifstream in(said);
    const std::string place = file.string() + ":";
    for (std::string line; std::getline(in, line);) {
        if (line.starts_with(place)) fault.line = std::stoul(line.substr(place.size()));
        if (line.starts_with("{")) state = line;
        if (line == "    the game has ended" ||  // or what the scene asks for is not in this world
            (line.starts_with("    there is no such ") && line.ends_with(" here")))
            return {.early = true};
        if (result == 0 || !(line.starts_with("    ") || line.find("Assert") != line.npos ||
                             line.find("ERROR") != line.npos || line.find("runtime error") != line.npos))
            continue;
        fault.what = line.substr(line.find_first_not_of(' '));
        fault.what = fault.what.substr(0, fault.what.find(" at "));
        break;
    }
    return fault;
}

Fault fault_of(const Scene& scene, const std::string& name) {
    std::ofstream out(scenes / (name + ".txt"));
    for (const std::string& line : scene) out << line << '\n';
    out.close();
    std::string state, other_state;
    Fault fault = play(own_playtest, "--no-pictures", name, state);
    if (!fault.what.empty() || other_playtest.empty()) return fault;
    fault = play(other_playtest, "--pictures " + in_quotes(scenes), name, other_state);
    if (fault.what.empty() && state != other_state) fault.what = "goes another way in the other playtest";
    return fault;
}

// Takes out ever smaller pieces, as long as the same fault shows.
void shorten(Scene& scene, const Fault& fault, const std::string& name) {
    constexpr std::size_t head = 4;  // who plays where
    if (fault.line > 0) scene.resize(fault.line);
    int tries = 150;
    for (std::size_t piece = scene.size() / 2; piece > 0; piece /= 2)
        for (std::size_t at = head; at + piece <= scene.size() - 1 && tries > 0; --tries) {
            Scene less = scene;
            const auto from = less.begin() + static_cast<std::ptrdiff_t>(at);
            less.erase(from, from + static_cast<std::ptrdiff_t>(piece));
            if (fault_of(less, name).what == fault.what)
                scene = less;
            else
                at += piece;
        }
    fault_of(scene, name);  // leaves the shortest one and its words
}

}  // namespace

int main(int argc, char** argv) {
    using Clock = std::chrono::steady_clock;
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const int first = number_after("--from", any_seed(), arguments);
    const int minutes = number_after("--minutes", 0, arguments);
    const int games = number_after("--games", minutes > 0 ? 1000000 : 100, arguments);
    const int steps = number_after("--steps", 10000, arguments);
    const int cores = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    const Clock::time_point end = Clock::now() + std::chrono::minutes(minutes);
    const std::filesystem::path program_folder = std::filesystem::absolute(argv[0]).parent_path();
    own_playtest = program_folder / "playtest";
    if (const auto against = std::ranges::find(arguments, "--against"); arguments.end() - against > 1)
        other_playtest = std::filesystem::absolute(*(against + 1));
    scenes = program_folder / "random_games";
    std::filesystem::create_directories(scenes);

    std::atomic<int> next = 0, played = 0, failed = 0;
    struct Ends {
        int to_the_end = 0, early = 0, failed = 0;
    };
    std::map<std::string, Ends> ends;  // by the line that tells who plays
    std::mutex speaking;
    const auto play = [&] {
        for (int game; (game = next++) < games && (minutes == 0 || Clock::now() < end); ++played) {
            const auto seed = static_cast<unsigned>(first + game);
            const std::string name = "seed_" + std::to_string(seed);
            Scene scene = random_game(seed, steps);
            const Fault fault = fault_of(scene, name);
            {
                const std::scoped_lock lock(speaking);
                Ends& group = ends[scene[2].substr(0, std::string("players N").size())];
                ++(!fault.what.empty() ? group.failed : fault.early ? group.early : group.to_the_end);
            }
            if (!fault.what.empty()) {
                ++failed;
                {
                    const std::scoped_lock lock(speaking);
                    std::cout << "seed " << seed << ": " << fault.what << "\n    "
                              << (scenes / (name + ".txt")).string() << std::endl;
                }
                shorten(scene, fault, name);
            } else {
                std::filesystem::remove(scenes / (name + ".txt"));
                std::filesystem::remove(scenes / (name + ".log"));
            }
        }
    };
    std::vector<std::thread> workers;
    for (int i = 0; i < number_after("--jobs", cores, arguments); ++i) workers.emplace_back(play);
    for (std::thread& worker : workers) worker.join();
    for (const auto& [group, how] : ends)
        std::cout << group << ": " << how.to_the_end << " games to the end, " << how.early << " ended early, "
                  << how.failed << " failed\n";
    std::cout << played << " games of " << steps << " steps, seeds from " << first << ": " << played - failed
              << " passed, " << failed << " failed" << std::endl;
    return failed > 0 ? 1 : 0;
}
