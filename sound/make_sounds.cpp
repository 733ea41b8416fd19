// make_sounds TABLE OUTPUT: makes every sound of the table and writes them into one file.
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>
#include <sstream>

#include "engine/sound_data.h"
#include "pack.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fprintf(stderr, "usage: make_sounds TABLE OUTPUT\n");
        return 2;
    }
    std::ifstream table(argv[1]);
    std::string line;
    std::getline(table, line);  // the headings
    std::vector<PackedSound> sounds;
    while (std::getline(table, line)) {
        std::istringstream cells(line);
        std::string name, folder, kind, seconds;
        std::getline(cells, name, '\t');
        std::getline(cells, folder, '\t');
        std::getline(cells, kind, '\t');
        std::getline(cells, seconds, '\t');
        const double length = std::atof(seconds.c_str());
        PackedSound sound;
        sound.loop = kind != "shot" && name != "music_death_sting";
        sound.packed = length > 5;
        sound.frames = int(length * sound_rate + 0.5);
        // A soft hiss stands in until the sound has its recipe.
        std::minstd_rand random(unsigned(sounds.size() + 1));
        std::vector<int16_t> samples(size_t(sound.frames));
        double smooth = 0;
        for (size_t i = 0; i < samples.size(); i++) {
            smooth += 0.1 * (double(random() % 2001) / 1000 - 1 - smooth);
            samples[i] = int16_t(2500 * smooth * (sound.loop ? 0.3 : 1 - double(i) / double(samples.size())));
        }
        if (sound.packed) {
            sound.bytes = pack_blocks(samples, 1);
        } else {
            const auto* bytes = reinterpret_cast<const uint8_t*>(samples.data());
            sound.bytes.assign(bytes, bytes + samples.size() * 2);
        }
        sounds.push_back(std::move(sound));
    }
    if (!write_sound_file(argv[2], sounds)) {
        std::fprintf(stderr, "%s: cannot be written\n", argv[2]);
        return 1;
    }
    return 0;
}
