// damaged_files [--from SEED] [--files N]: saves real levels, people and profiles, damages them as disks,
// other programs and pranksters do, and gives them to the game. It must refuse each or go on with it: people
// walk about, and levels are played in. A file that ends the program is named by its seed, and the next ones
// follow.
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <iostream>
#include <set>

#include "chance.h"
#include "engine/activation.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "game/start.h"
#include "game/stuck.h"
#include "making/level_file.h"
#include "making/level_save.h"
#include "people/human.h"
#include "players/profiles.h"
#include "world/game_flow.h"
#include "world/players.h"

namespace {

void step() { game_step(); }

void play_until(bool (*condition)()) {
    for (int left = 5000; left > 0 && !condition(); --left) step();
}

// ---- Sound files

struct Samples {
    std::string level;        // as players save it: four megabytes
    std::string small_level;  // with a few things of each kind, so that thousands can be read in a second
    std::vector<std::string> people;
    std::string profile;
};

template <class List>
void keep_first(List& list, std::size_t count) {
    if (list.size() > count) list.resize(count);
}

std::string few_of_each(SavedLevel level) {
    std::set<int> seen;
    std::erase_if(level.entities,
                  [&](const SavedEntity& one) { return !seen.insert(one.type.index).second; });
    keep_first(level.shores, 3);
    level.gridSz = 4;
    keep_first(level.cells, 16);
    for (auto& stains : level.decals) stains.clear();
    for (auto* cells : {&level.area, &level.mainArea, &level.mainPath, &level.sidePath, &level.road})
        cells->assign(2, {1, 2});
    return level_to_bytes(level);
}

Samples save_some() {
    Samples samples;
    start_game("world");
    play_until([] { return game_flow().spawned; });
    instance_activate_all();
    if (!save_all()) throw std::runtime_error("could not save a level");
    samples.level = *file_load(saved_level);
    SavedLevel level = *level_from_bytes(samples.level);
    for (const SavedEntity& one : level.entities)
        if (one.typeObj == TypeObj::human) samples.people.push_back(human_to_text(one.human));
    samples.small_level = few_of_each(std::move(level));
    if (!prof_save(0)) throw std::runtime_error("could not save a profile");
    samples.profile = *file_load("profile0.prf");
    session().loadLv =
        saved_level;  // takes what the game still knows of it: from now on the file counts alone
    start_game("world");
    play_until([] { return game_flow().spawned; });
    return samples;
}

// ---- Damage

// Pieces are lost, doubled or exchanged: nearly always the game must notice.
void tear(std::string& bytes, Chance& chance) {
    const std::size_t at = chance.below(bytes.size()), size = chance.below(std::size_t{40});
    const std::string piece = bytes.substr(chance.below(bytes.size()), size);
    switch (chance.below(4)) {
        case 0:
            bytes.resize(at);
            break;
        case 1:
            bytes.erase(at, size);
            break;
        case 2:
            bytes.insert(at, piece);
            break;
        default:
            bytes.replace(at, size, piece);
    }
}

// One value becomes another one, which may well make sense.
void change(std::string& bytes, Chance& chance) {
    const std::size_t at = chance.below(bytes.size());
    const std::size_t comma = bytes.find(',', at), next = bytes.find(',', comma + 1);
    const bool in_a_text = next < at + 40;
    if (in_a_text) {
        bytes.replace(comma + 1, next - comma - 1,
                      chance.of({"-1", "0", "1", "2", "7", "0.5", "300", "1000000", "1e308",
                                 "99999999999999999999", "null", "[]", "\"\"", "true"}));
    } else if (chance.one_in(2)) {
        const float numbers[] = {0, -1, 1, 2, 0.5F, 300, 1e6F, 16777216, -1e30F, INFINITY, NAN};
        const float number = chance.of(numbers);
        std::memcpy(&bytes[std::min(at, bytes.size() - sizeof number)], &number, sizeof number);
    } else {
        bytes[at] = static_cast<char>(chance.below(256));
    }
}

std::string damaged(std::string bytes, Chance& chance) {
    const bool torn = chance.one_in(3);
    for (int wounds = 1 + chance.below(3); wounds > 0 && bytes.size() > 8; --wounds)
        torn ? tear(bytes, chance) : change(bytes, chance);
    return bytes;
}

// ---- What follows

// Comes into the running world and lives there for a while.
void meet(const HumanRecord& record, Chance& chance) {
    if (record.player >= 0) return;  // players come back by themselves
    const Vec2 middle = start_point();
    auto& person = static_cast<objHuman&>(instance_create(record.type, middle.x, middle.y));
    human_extract(person, record);
    if (!chance.one_in(20)) return;
    for (int steps = chance.below(20); steps > 0; --steps) step();
    for (objHuman& one : instances<objHuman>())
        if (one.player < 0) instance_destroy(one);
}

// Returns what is wrong, as all that follow.
std::string play_level(const std::string& bytes) {
    if (!file_save(saved_level, bytes)) return "could not save a level";
    session().loadLv = saved_level;
    start_game("world");
    play_until([] { return game_flow().spawned; });
    for (int steps = 0; steps < 600; ++steps) step();
    return find_stuck_player(step);
}

std::string give_to_game(unsigned seed, const Samples& samples) {
    Chance chance(seed);
    if (chance.one_in(20000)) {
        std::string level;
        for (int tries = 20; tries > 0; --tries) {  // until one is good enough to be played in
            level = samples.level;
            change(level, chance);
            if (level_from_bytes(level)) break;
        }
        return play_level(level);
    } else if (chance.one_in(4)) {
        level_from_bytes(damaged(samples.small_level, chance));
    } else if (chance.one_in(50)) {
        const bool given = file_save("profile0.prf", damaged(samples.profile, chance));
        prof_load(0);
        if (!given || !prof_save(0)) return "could not save a profile";
    } else if (const auto person = human_from_text(damaged(chance.of(samples.people), chance))) {
        if (chance.one_in(8)) meet(*person, chance);
    }
    return "";
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const int first = number_after("--from", any_seed(), arguments);
    const int files = number_after("--files", 100000, arguments);
    data_folder_set(program_data_folder() + "../damaged");
    game_load(false);
    add_types_and_rooms();
    random_fix(first);
    const Samples samples = save_some();

    // The files are read by a process that may end. Both know how far it has come.
    int& done = *static_cast<int*>(
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    int harmful = 0;
    while (done < files) {
        const pid_t reader = fork();
        if (reader == 0) {
            if (files > 1) silence(stderr);  // the game tells of each that it refuses
            for (; done < files; ++done) {
                alarm(120);
                if (const std::string wrong = give_to_game(first + done, samples); !wrong.empty()) {
                    std::cout << wrong << std::endl;
                    _exit(1);
                }
            }
            _exit(0);
        }
        int end = 0;
        waitpid(reader, &end, 0);
        if (end == 0) continue;
        std::cout << "file " << first + done << " ended the game" << (end == SIGALRM ? ": it hung" : "")
                  << ", see damaged_files --files 1 --from " << first + done << std::endl;
        ++harmful;
        ++done;
    }
    std::cout << files << " damaged files, seeds from " << first << ": " << harmful << " did harm"
              << std::endl;
    return harmful > 0 ? 1 : 0;
}
