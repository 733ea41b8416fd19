// random_players [--from SEED] [--games N] [--minutes N] [--steps N] [--jobs N]
// [--against PLAYTEST]: plays the game with random keys, mouse, gamepads,
// menus, vehicles and enemies, and asks every thousand steps whether it still
// answers its players. Each game is a scene for the playtest beside it. Of a
// game that fails, the shortest scene that still shows the fault is kept and
// named. Against the playtest of another build, each game must end there in the
// same state, though that one draws pictures.
#include <atomic>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <thread>

#include "chance.h"

namespace {

using Scene = std::vector<std::string>;  // its lines

// ---- what random players do

constexpr const char* ways[] = {"w", "a", "s", "d"};
constexpr const char* keys[] = {
    "w", "a", "s", "d", "shift", "e",     "e",      "e",      "q",      "r",      "f",       "space",    "1",
    "2", "3", "z", "x", "c",     "enter", "escape", "mouse1", "mouse1", "mouse2", "wheelup", "wheeldown"};
constexpr const char* menu_keys[] = {"w", "s", "s", "up", "down", "enter", "enter", "e", "mouse1"};
constexpr const char* buttons[] = {"a",    "a",     "b",      "x",      "y",      "lb",
                                   "rb",   "rb",    "lt",     "rt",     "up",     "down",
                                   "left", "right", "stickl", "stickr", "select", "start"};
constexpr const char* verbs[] = {"press", "press", "hold", "release"};
constexpr const char* vehicles[] = {
    "car_oso",    "car_vann",    "car_lorry", "car_adel", "car_trav",   "car_taxi", "car_vus",      "car_lux",
    "car_eraser", "car_vengine", "car_popo",  "car_mili", "car_panzer", "car_ambu", "car_enforcer", "mc_moto",
    "heli_normo", "heli_caryer", "objMech",   "objMech",  "objShip",    "objShip",  "mc_moto"};
constexpr const char* things[] = {"objCivilian",  "objGov",     "objSyndi",     "objVisRunner", "objVisSlime",
                                  "objVisCharge", "objVisLine", "objVisTri",    "objItemWep",   "objWepBox",
                                  "objAmmoBox",   "objItemBox", "objItemTools", "objItemCash",  "objItemWood",
                                  "objItemStone", "objItemCell"};
constexpr const char* sights[] = {"objEventTrigger", "objEventTrigger", "objEventTrigger", "objDigSpot",
                                  "boat_jet",        "boat_shoss",      "bio_city",        "bio_rich",
                                  "bio_suburb",      "bio_industry",    "bio_ruined_city", "bio_syndi",
                                  "bio_forest",      "bio_farm"};
constexpr const char* quests[] = {"Race", "Taxi", "Lost", "Escort", "Vehicle"};

std::string whole(int number) { return std::to_string(number); }

class Game {
public:
    Game(unsigned seed, int steps) : chance(seed), left(steps) {
        players = chance.one_in(2) ? 1 : 1 + chance.below(4);
        add("seed " + whole(static_cast<int>(seed)));
        add("hertz " + hertz());
        add("players " + whole(players) + (chance.one_in(4) ? " pad" : ""));
        begin();
        while (left > 0) {
            do_something();
            if (since_check < 1000) continue;
            look_up();
            if (chance.one_in(6)) add("picture seen");
        }
        add("goes_on");
        add("state");
    }
    Scene scene;

private:
    void add(const std::string& line) { scene.push_back(line); }
    void wait(int steps) {
        add("step " + whole(steps));
        since_check += steps;
        left -= steps;
    }
    std::string hertz() { return chance.of({"60", "60", "30", "144"}); }
    std::string pad() { return "pad " + whole(chance.below(players)) + " "; }
    void put(const char* thing) {
        add(std::string("put ") + thing + " " + whole(chance.below(240) - 120) + " " +
            whole(chance.below(240) - 120));
        wait(3);
    }

    void begin() {
        const std::string place =
            chance.of({"world", "world", "world", "world", "world", "world", "base", "menu"});
        add("start " + place);
        wait(20);
        if (place == "menu") choose_in_menus();
        if (place != "base" && !chance.one_in(6)) wait(900);  // most games skip the tour
    }
    void choose_in_menus() {
        for (int choices = 10 + chance.below(30); choices > 0; --choices) {
            if (chance.one_in(4))
                add("mouse " + whole(700 + chance.below(520)) + " " + whole(300 + chance.below(500)));
            add(std::string("press ") + chance.of(menu_keys));
            wait(1 + chance.below(60));
        }
    }

    void do_something() {
        switch (chance.below(9)) {
            case 0:
            case 1:
                return add(std::string(chance.of(verbs)) + " " + chance.of(keys));
            case 2:
                return go_somewhere();
            case 3:
                return add("mouse " + whole(chance.below(1920)) + " " + whole(chance.below(1080)));
            case 4:
                return add(pad() + chance.of(verbs) + " " + chance.of(buttons));
            case 5:
                return add(pad() + "stick " + chance.of({"left", "left", "right"}) + " " +
                           whole(chance.below(3) - 1) + " " + whole(chance.below(3) - 1));
            case 6:
                if (chance.one_in(4)) return get_in();
                if (chance.one_in(6)) return put(chance.of(things));
                if (chance.one_in(12)) return visit();
                if (chance.one_in(30)) return something_rare();
                return;
            default:
                return wait(1 + chance.below(60));
        }
    }
    void go_somewhere() {
        for (const char* way : ways) add(std::string("release ") + way);
        add(std::string("hold ") + chance.of(ways));
        wait(20 + chance.below(100));
    }
    void get_in() {
        put(chance.of(vehicles));
        add(chance.one_in(2) ? "press e" : pad() + "press a");
        wait(60);
    }
    // Out of the pause, with somebody alive.
    void look_up() {
        add("goes_on");
        since_check = 0;
    }
    // A shop, something buried, or a street of another district.
    void visit() {
        look_up();
        add(std::string("look ") + chance.of(sights) + " " + whole(chance.below(5)));
        wait(30);
        for (int presses = chance.below(6); presses > 0; --presses) {
            add(std::string("press ") + chance.of(menu_keys));
            wait(5);
        }
    }
    void something_rare() {
        switch (chance.below(5)) {
            case 0:
                return add(pad() + "unplug");
            case 1:  // another evening
                add("hertz " + hertz());
                return begin();
            case 2:  // saves the level, which goes on from the file
                add("press f2");
                wait(2);
                add("press p");
                return wait(60);
            default:
                look_up();
                add(std::string("quest ") + chance.of(quests));
                for (int words = 0; words < 2; ++words) {  // asks, and agrees
                    wait(20);
                    add(chance.one_in(2) ? "press e" : pad() + "press a");
                }
                return wait(60);
        }
    }

    Chance chance;
    int players = 1, left, since_check = 0;
};

// ---- how they are played

std::filesystem::path own_playtest, other_playtest, scenes;

struct Fault {
    std::string what;  // nothing if all is well; without the places, which differ
                       // as a scene gets shorter
    std::size_t line = 0;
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
        // Somebody chose that in the menu, or what the scene asks for is not in
        // this world.
        if (line == "    the game has ended" || line.starts_with("    there is no such ") ||
            line == "    there is no player yet")
            return {};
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
    std::mutex speaking;
    const auto play = [&] {
        for (int game; (game = next++) < games && (minutes == 0 || Clock::now() < end); ++played) {
            const auto seed = static_cast<unsigned>(first + game);
            const std::string name = "seed_" + std::to_string(seed);
            Scene scene = Game(seed, steps).scene;
            const Fault fault = fault_of(scene, name);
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
    std::cout << played << " games of " << steps << " steps, seeds from " << first << ": " << played - failed
              << " passed, " << failed << " failed" << std::endl;
    return failed > 0 ? 1 : 0;
}
