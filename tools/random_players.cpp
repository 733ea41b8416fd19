// random_players [--from SEED] [--games N] [--steps N] [--jobs N]: plays the game with random keys, mouse,
// gamepads, vehicles and enemies, and asks every thousand steps whether it still answers its players. Each
// game is a scene for playtest beside it. Of a game that fails, the shortest scene that still shows the fault
// is kept and named.
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <optional>
#include <random>
#include <sstream>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace {

using Scene = std::vector<std::string>;  // its lines

// ---- what random players do

class Chance {
public:
    explicit Chance(unsigned seed) : numbers(seed) {}
    int below(int limit) { return static_cast<int>(numbers() % static_cast<unsigned>(limit)); }
    bool one_in(int times) { return below(times) == 0; }
    template <class List>
    const auto& of(const List& list) {
        return list[static_cast<std::size_t>(below(static_cast<int>(std::size(list))))];
    }

    std::string of(std::initializer_list<const char*> list) {
        return list.begin()[below(static_cast<int>(list.size()))];
    }

private:
    std::mt19937 numbers;
};

constexpr const char* ways[] = {"w", "a", "s", "d"};
constexpr const char* keys[] = {
    "w", "a", "s", "d", "shift", "e",     "e",      "e",      "q",      "r",      "f",       "space",    "1",
    "2", "3", "z", "x", "c",     "enter", "escape", "mouse1", "mouse1", "mouse2", "wheelup", "wheeldown"};
constexpr const char* buttons[] = {"a",    "a",     "b",      "x",      "y",      "lb",
                                   "rb",   "rb",    "lt",     "rt",     "up",     "down",
                                   "left", "right", "stickl", "stickr", "select", "start"};
constexpr const char* verbs[] = {"press", "press", "hold", "release"};
constexpr const char* things[] = {"car_lux",      "car_popo",    "car_panzer",   "car_mili",   "mc_moto",
                                  "mc_moto",      "boat_jet",    "boat_shoss",   "heli_normo", "heli_caryer",
                                  "objMech",      "objShip",     "objCivilian",  "objGov",     "objSyndi",
                                  "objVisRunner", "objVisSlime", "objVisCharge", "objVisLine", "objItemWep",
                                  "objWepBox",    "objAmmoBox",  "objItemBox"};

std::string text(std::initializer_list<std::string> words) {
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
    return line;
}
std::string whole(int number) { return std::to_string(number); }

Scene random_game(unsigned seed, int steps) {
    Chance chance(seed);
    const int players = chance.one_in(2) ? 1 : 1 + chance.below(4);
    const bool in_base = chance.one_in(8);
    Scene scene{"seed " + whole(static_cast<int>(seed)),
                text({"hertz", chance.of({"60", "60", "30", "144"})}),
                "players " + whole(players) + (chance.one_in(4) ? " pad" : ""),
                in_base ? "start base" : "start world", "step 20"};
    const int pads = players;
    int since_check = 0;
    const auto wait = [&](int some) {
        scene.push_back("step " + whole(some));
        since_check += some;
        steps -= some;
    };
    // Most games skip the tour.
    if (!in_base && !chance.one_in(6)) wait(900);
    while (steps > 0) {
        switch (chance.below(8)) {
            case 0:
            case 1:
                scene.push_back(text({chance.of(verbs), chance.of(keys)}));
                break;
            case 2:  // goes somewhere
                for (const char* way : ways) scene.push_back(text({"release", way}));
                scene.push_back(text({"hold", chance.of(ways)}));
                wait(20 + chance.below(100));
                break;
            case 3:
                scene.push_back(text({"mouse", whole(chance.below(1920)), whole(chance.below(1080))}));
                break;
            case 4:
                scene.push_back(
                    text({"pad", whole(chance.below(pads)), chance.of(verbs), chance.of(buttons)}));
                break;
            case 5:
                scene.push_back(
                    text({"pad", whole(chance.below(pads)), "stick", chance.of({"left", "left", "right"}),
                          whole(chance.below(3) - 1), whole(chance.below(3) - 1)}));
                break;
            case 6:  // something new comes along, and he may get in
                if (!chance.one_in(4)) break;
                scene.push_back(text({"put", chance.of(things), whole(chance.below(240) - 120),
                                      whole(chance.below(240) - 120)}));
                wait(3);
                scene.push_back("press e");
                wait(60);
                break;
            default:
                wait(1 + chance.below(60));
        }
        if (since_check < 1000) continue;
        scene.push_back("goes_on");
        since_check = 0;
    }
    scene.push_back("goes_on");
    return scene;
}

// ---- how they are played

std::filesystem::path program_folder, scenes;

// What went wrong, without the places, which differ as a scene gets shorter. Nothing if all is well.
std::optional<std::string> fault_of(const Scene& scene, const std::string& name) {
    const std::filesystem::path file = scenes / (name + ".txt"), said = scenes / (name + ".log");
    std::ofstream out(file);
    for (const std::string& line : scene) out << line << '\n';
    out.close();
    const std::string command = "\"" + (program_folder / "playtest").string() + "\" --no-pictures \"" +
                                file.string() + "\" > \"" + said.string() + "\" 2>&1";
    const int result = std::system(command.c_str());
    if (result == 0) return {};
    constexpr std::string_view quit = "the game has ended";  // somebody chose that in the menu
    std::ifstream in(said);
    std::string fault, line;
    while (std::getline(in, line))
        if (line.find("    ") == 0 || line.find("Assert") != line.npos || line.find("ERROR") != line.npos ||
            line.find("runtime error") != line.npos) {
            fault = line.substr(line.find_first_not_of(' '));
            break;
        }
    if (fault == quit) return {};
    return fault.empty() ? "ended with " + std::to_string(result) : fault.substr(0, fault.find(" at "));
}

// Takes out ever smaller pieces, as long as the same fault shows.
Scene shortened(Scene scene, const std::string& fault, const std::string& name) {
    constexpr std::size_t head = 5;  // who plays where
    int tries = 150;
    for (std::size_t piece = scene.size() / 2; piece > 0; piece /= 2)
        for (std::size_t at = head; at + piece < scene.size() && tries > 0;) {
            Scene less = scene;
            less.erase(less.begin() + static_cast<std::ptrdiff_t>(at),
                       less.begin() + static_cast<std::ptrdiff_t>(at + piece));
            --tries;
            if (fault_of(less, name) == fault)
                scene = less;
            else
                at += piece;
        }
    return scene;
}

int number_after(const std::string& name, int otherwise, const std::vector<std::string>& arguments) {
    const auto found = std::ranges::find(arguments, name);
    return found == arguments.end() || found + 1 == arguments.end() ? otherwise
                                                                    : std::atoi((found + 1)->c_str());
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const int first = number_after("--from", static_cast<int>(std::random_device()() % 1000000), arguments);
    const int games = number_after("--games", 100, arguments),
              steps = number_after("--steps", 10000, arguments);
    const int cores = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    program_folder = std::filesystem::absolute(argv[0]).parent_path();
    scenes = program_folder / "random_games";
    std::filesystem::create_directories(scenes);

    std::atomic<int> next = 0, failed = 0;
    std::mutex speaking;
    std::vector<std::thread> workers;
    for (int i = 0; i < number_after("--jobs", cores, arguments); ++i)
        workers.emplace_back([&] {
            for (int game; (game = next++) < games;) {
                const auto seed = static_cast<unsigned>(first + game);
                const std::string name = "seed_" + std::to_string(seed);
                const Scene scene = random_game(seed, steps);
                const std::optional<std::string> fault = fault_of(scene, name);
                if (fault) {
                    ++failed;
                    fault_of(shortened(scene, *fault, name), name);  // leaves the shortest one and its words
                    const std::scoped_lock lock(speaking);
                    std::cout << "seed " << seed << ": " << *fault << "\n    "
                              << (scenes / (name + ".txt")).string() << std::endl;
                } else {
                    std::filesystem::remove(scenes / (name + ".txt"));
                    std::filesystem::remove(scenes / (name + ".log"));
                }
            }
        });
    for (std::thread& worker : workers) worker.join();
    std::cout << games << " games of " << steps << " steps, seeds from " << first << ": " << games - failed
              << " passed, " << failed << " failed" << std::endl;
    return failed > 0 ? 1 : 0;
}
