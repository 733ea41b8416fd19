// Measures what players hear.
//   mixsheet              plays every scene of sound/moments, records it into the folder `listen` beside this
//                         program, and prints a table of them
//   mixsheet fight race   only these
//   mixsheet FILE.wav ... measures recordings of build/playtest
// Of a recording that was made apart it tells for each group how loud it is against all the rest, and in
// which share of its time it is clearly heard: louder than all the rest together in three of 24 bands.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

#include "engine/wave_file.h"
#include "sound/lib/loudness.h"
#include "sound/lib/spectrum.h"

namespace fs = std::filesystem;

namespace {

constexpr int frame = 4096;                   // samples: a twelfth of a second
// Windows of a group below active do not count as sounding. silent is the floor for loudness, so
// that windows without sound stay finite numbers that can be subtracted and compared.
constexpr double active = -48, silent = -70;  // LUFS

struct Moment {
    std::array<double, 24> bands{};
    double loudness = silent;
};

// Loads a whole recording and splits its interleaved floats into two sides. A file that is too
// short for the head, or has another format, ends the program, not just this row of the table.
Stereo read(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    WaveHead head;
    file.read(reinterpret_cast<char*>(&head), sizeof head);
    if (!file || head.channels != 2 || head.bits != 32) {
        std::fprintf(stderr, "%s is no recording of build/playtest\n", path.string().c_str());
        std::exit(1);
    }
    std::vector<float> samples(head.samples_size / 4);
    file.read(reinterpret_cast<char*>(samples.data()), head.samples_size);
    Stereo out;
    // Samples alternate left and right. The test of i + 1 drops a last sample that has no partner.
    for (size_t i = 0; i + 1 < samples.size(); i += 2) {
        out.left.push_back(samples[i]);
        out.right.push_back(samples[i + 1]);
    }
    return out;
}

// Cuts the sound into windows of 4096 samples that do not overlap. The bands come from the plain
// sum of both sides, the loudness from the weighted sides, whose powers are added. Windows with
// the same index in two recordings cover the same time, and print_group and measure rely on that.
std::vector<Moment> moments(const Stereo& sound) {
    static Spectrum spectrum(frame);
    const Signal left = weighted(sound.left), right = weighted(sound.right);
    Signal both = sound.left;
    for (size_t i = 0; i < both.size(); i++) both[i] += sound.right[i];
    std::vector<Moment> out;
    // Only full windows count: 10000 samples give two, and the last 1808 are left out.
    for (long at = 0; at + frame <= long(both.size()); at += frame) {
        Moment& moment = out.emplace_back();
        const std::vector<float> powers = spectrum.powers(both, at, frame);
        for (size_t i = 1; i < powers.size(); i++) {
            // Splits 80 to 12000 Hz into 24 bands of equal ratio, each reaching about 1.23 times
            // as high as it starts. 1000 Hz gives 24 * ln(12.5) / ln(150) = 12.1, so band 12.
            const double band = 24 * std::log(spectrum.pitch(i) / 80) / std::log(12000 / 80.0);
            // The test for 0 must come before the cast, which cuts towards zero: -0.5 would land
            // in band 0.
            if (band >= 0 && band < 24) moment.bands[size_t(band)] += powers[i];
        }
        double power = 0;
        for (long i = at; i < at + frame; i++)
            power += double(left[size_t(i)]) * left[size_t(i)] + double(right[size_t(i)]) * right[size_t(i)];
        moment.loudness = std::max(silent, to_lufs(power / frame));
    }
    return out;
}

// The small addend turns a ratio of 0 into -120 dB instead of minus infinity.
double decibels(double ratio) { return 10 * std::log10(ratio + 1e-12); }
double energy(const Signal& x) { return std::pow(power_level(x), 2); }

// Takes its list by value because nth_element reorders it. With an even count it returns the upper
// of the two middle values: 1, 2, 3, 4 give 3.
double median(std::vector<double> values) {
    if (values.empty()) return 0;
    const auto middle = values.begin() + long(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

// How a group stands against all others.
void print_group(const std::string& name, const Stereo& sound, const std::vector<Moment>& group,
                 const std::map<std::string, std::vector<Moment>>& all) {
    int sounding = 0, heard = 0;
    std::vector<double> above;
    for (size_t t = 0; t < group.size(); t++) {
        if (group[t].loudness < active) continue;
        sounding++;
        double rest = 0;
        std::array<double, 24> others{};
        // t also indexes the windows of the other groups, so each of them needs at least as many
        // as this one.
        for (const auto& [other, moments] : all) {
            if (other == name) continue;
            // Loudness has to go back to power before it can be added: two groups at -20 make 0.01
            // + 0.01 = 0.02, which is -17, not -40.
            rest += std::pow(10, moments[t].loudness / 10);
            for (size_t band = 0; band < 24; band++) others[band] += moments[t].bands[band];
        }
        int bands = 0;
        // Each comparison adds 0 or 1. A band must beat the sum of the others, not just the
        // strongest of them.
        for (size_t band = 0; band < 24; band++) bands += group[t].bands[band] > others[band];
        heard += bands >= 3;
        above.push_back(group[t].loudness - decibels(rest));
    }
    const double share = double(sounding) / double(std::max<size_t>(1, group.size()));
    // Hides groups that hardly play: 2 sounding windows of 117 are 1.7 % and print nothing, 3 are
    // 2.6 %. It also keeps the division by sounding below from meeting a zero.
    if (share < 0.02) return;
    std::printf("%s %.0f LUFS, %+.0f dB, heard %.0f %% of %.0f %%; ", name.c_str(),
                lasting_loudness(Sound(sound)), median(above), 100.0 * heard / sounding, 100 * share);
}

// Prints one row of the table, piece by piece. Without recordings of groups beside the file, the
// last two columns stay empty.
void measure(const fs::path& path) {
    const Stereo whole = read(path);
    std::printf("| %s | %.1f | %.0f | %+.1f |", path.stem().string().c_str(), lasting_loudness(Sound(whole)),
                20 * std::log10(std::max(peak(whole.left), peak(whole.right)) + 1e-9),
                decibels(energy(whole.left) / energy(whole.right)));

    std::map<std::string, Stereo> groups;
    std::map<std::string, std::vector<Moment>> all;
    Stereo sum;
    sum.left.resize(whole.left.size());
    sum.right.resize(whole.left.size());
    for (const auto& entry : fs::directory_iterator(path.parent_path().empty() ? "." : path.parent_path())) {
        const fs::path& part = entry.path();
        // For fight.wav this accepts fight.music.wav: its stem is fight.music, and the stem of
        // that is fight. The last test skips fight.wav itself, so there is always a second
        // extension to take the name from.
        if (part.extension() != ".wav" || part.stem().stem() != path.stem() || part.stem() == path.stem())
            continue;
        const std::string name = part.stem().extension().string().substr(1);
        const Stereo& group = groups[name] = read(part);
        all[name] = moments(group);
        sum.add_round(group);
    }
    if (!groups.empty()) {  // the parts are recorded without the limiter
        const std::vector<Moment> limited = moments(whole), free = moments(sum);
        int rests = 0;
        // A window counts as rest when the free sum is less than 1 dB louder than the limited
        // whole: -12 against -15 means the limiter works. Silent windows lie at the floor in both
        // and count as rest.
        for (size_t t = 0; t < free.size(); t++) rests += free[t].loudness - limited[t].loudness < 1;
        std::printf(" %.0f %%", 100.0 * rests / double(free.size()));
    }
    std::printf(" | ");
    // Runs only after the loop above has gathered every group, since each is measured against all
    // others.
    for (const auto& [name, moments] : all) print_group(name, groups[name], moments, all);
    std::printf("|\n");
}

bool play(const fs::path& programs, const fs::path& scene, const fs::path& folder) {
    std::ostringstream command;  // paths come with quotes
    // The file is named before 2>&1, so that errors go into played.txt as well.
    command << programs / "playtest"
            << " --pictures " << folder << ' ' << scene << " > " << folder / "played.txt"
            << " 2>&1";
    if (std::system(command.str().c_str()) == 0) return true;
    std::cerr << scene << " fails: see " << folder / "played.txt" << '\n';
    return false;
}

}  // namespace

int main(int argc, char** argv) {
    const fs::path programs = fs::absolute(argv[0]).parent_path(), listen = programs / "listen";
    std::vector<fs::path> recordings;
    std::vector<std::string> wanted(argv + 1, argv + argc);
    // One name ending in .wav is enough to switch to measuring: then no scene is played, and names
    // without that ending are ignored.
    for (const std::string& name : wanted)
        if (fs::path(name).extension() == ".wav") recordings.push_back(name);
    if (recordings.empty()) {
        std::vector<fs::path> scenes;
        for (const auto& entry : fs::directory_iterator(SOUND_FOLDER "/moments"))
            if (wanted.empty() || std::ranges::count(wanted, entry.path().stem().string()))
                scenes.push_back(entry.path());
        // A directory is listed in no fixed order; sorting keeps the rows of the table in the same
        // place from run to run.
        std::ranges::sort(scenes);
        for (const fs::path& scene : scenes) {
            const fs::path folder = listen / scene.stem();
            // Cleared first, or recordings of an earlier run would be measured along with the new
            // ones.
            fs::remove_all(folder);
            fs::create_directories(folder);
            if (!play(programs, scene, folder)) return 1;
            for (const auto& entry : fs::directory_iterator(folder))
                if (entry.path().extension() == ".wav" && !entry.path().stem().has_extension())
                    recordings.push_back(entry.path());
        }
    }
    std::printf(
        "| Moment | LUFS | peak, dB | left against right, dB | limiter rests | groups |\n"
        "|---|---|---|---|---|---|\n");
    for (const fs::path& recording : recordings) measure(recording);
    return 0;
}
