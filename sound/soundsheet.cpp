// For work on sounds. Everything goes into the folder `listen` beside this program.
//   soundsheet shot_ak step_   makes the sounds whose names start so, as .wav to hear and .png to see, and
//                              prints all their measures
#include <stb_image_write.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "sound/lib/making.h"
#include "sound/lib/spectrum.h"

namespace fs = std::filesystem;

// Time runs to the right, pitch upwards from 50 Hz to 20 kHz with lines at 100, 1000 and 10,000. 80 dB from
// black over red to white.
static void write_picture(const fs::path& path, const Sound& sound) {
    constexpr int width = 640, height = 300;
    constexpr double lowest = 50, highest = 20000;
    Spectrum spectrum(4096);
    const Signal& x = sound.channels[0];
    std::vector<float> levels(width * height);
    // The scale is logarithmic: 1000 is 20 times the lowest pitch and 20,000 is 400 times, so 1000
    // lands halfway down the picture. The loop below goes the opposite way, from the middle of a
    // row to its pitch, so both must change together.
    const auto row_of = [](double pitch) {
        return int(height * (1 - std::log(pitch / lowest) / std::log(highest / lowest)));
    };
    for (int column = 0; column < width; column++) {
        const long at = long(double(x.size()) * column / width);
        // The window of 2048 samples is centred on the column's time, so the first columns ask for
        // samples from before the start.
        const std::vector<float> powers = spectrum.powers(x, at - 1024, 2048);
        for (int row = 0; row < height; row++) {
            const double pitch = lowest * std::pow(highest / lowest, 1 - (row + 0.5) / height);
            // Multiplying by the pitch lifts the level by 3 dB an octave, so the weaker heights
            // stay visible. The tiny addend keeps the logarithm finite in silence.
            levels[size_t(row * width + column)] =
                float(10 * std::log10(powers[size_t(pitch * spectrum.size / rate)] * pitch + 1e-9));
        }
    }
    const float loudest = *std::max_element(levels.begin(), levels.end());
    std::vector<uint8_t> pixels;
    for (int row = 0; row < height; row++)
        for (int column = 0; column < width; column++) {
            // Measured from the loudest point of this picture, so brightness can't be compared
            // between two sounds. A point 40 dB below it gets 0.5: red full, green 0.1, blue none.
            const float level = std::max(0.f, 1 + (levels[size_t(row * width + column)] - loudest) / 80);
            const int line = row == row_of(100) || row == row_of(1000) || row == row_of(10000) ? 40 : 0;
            // Red fills up first, then green, then blue.
            const float colours[] = {level * 2, level * 2 - 0.9f, level * 7 - 6};
            for (float colour : colours)
                pixels.push_back(uint8_t(std::clamp(colour, 0.f, 1.f) * (255 - line) + line));
        }
    stbi_write_png(path.string().c_str(), width, height, 3, pixels.data(), width * 3);
}

static int show_sounds(const fs::path& folder, const std::vector<std::string>& starts) {
    int shown = 0;
    for (const SoundRow& row : read_table(SOUND_FOLDER "/sounds.tsv")) {
        const auto fits = [&](const std::string& start) { return row.name.rfind(start, 0) == 0; };
        // Rows of the table without a recipe are passed over, even if their name fits.
        if (std::none_of(starts.begin(), starts.end(), fits) || !recipes().count(row.name)) continue;
        shown++;
        int number = 0;
        for (const Take& take : make_takes(row)) {
            // The first take keeps the plain name, the next ones become name.2, name.3 and so on.
            const std::string name = ++number > 1 ? row.name + "." + std::to_string(number) : row.name;
            write_wav((folder / (name + ".wav")).string(), take.sound);
            write_picture(folder / (name + ".png"), take.sound);
            std::printf("%s\n", name.c_str());
            for (const std::string& one : take.measures.all) {
                const auto& faults = take.measures.faults;
                // A measure is marked when the very same text is also among the faults.
                const bool wrong = std::find(faults.begin(), faults.end(), one) != faults.end();
                std::printf("  %s %s\n", wrong ? "WRONG" : "     ", one.c_str());
            }
        }
    }
    if (shown == 0) std::fprintf(stderr, "no sound starts like that\n");
    return shown > 0 ? 0 : 1;
}

int main(int argc, char** argv) {
    if (argc < 2) {
        std::fprintf(stderr, "usage: soundsheet START_OF_A_NAME ...\n");
        return 2;
    }
    // Taken from the path the program was called with. Without a folder in it, this is `listen` in
    // the current directory.
    const fs::path listen = fs::path(argv[0]).parent_path() / "listen";
    std::error_code error;
    fs::create_directories(listen, error);
    return show_sounds(listen, {argv + 1, argv + argc});
}
