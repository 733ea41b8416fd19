/*
 * Turns steps of heard sounds into samples and appends them to a wave file, with a text line for
 * each voice that begins. Each step is filtered by group, listed, then mixed for as many frames as
 * its time covers. The head goes out first without a length and is written again at the end.
 */
#include "engine/recording.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/files.h"
#include "engine/wave_file.h"

namespace {

SoundData open_sounds() {
    SoundData sounds;
    if (!sounds.open(utf8_path(program_data_folder() + "sounds.dat")))
        throw std::runtime_error(sounds.error());
    return sounds;
}

}  // namespace

// `speaker` is made from `sounds`, so `sounds` has to stay declared before it.
Recording::Recording(const std::filesystem::path& file, Groups which, std::set<std::string> named)
    : sounds(open_sounds()),
      speaker(sounds, which == Groups::all ? Speaker::memory : Speaker::unlimited),
      which(which),
      named(std::move(named)),
      wave(file.string() + ".wav", std::ios::binary),
      list(file.string() + ".txt") {
    // Holds the place with a length of 0 frames, so that samples can follow at once.
    const WaveHead head(2, 4, 0);
    wave.write(reinterpret_cast<const char*>(&head), sizeof head);
    list << "second  sound                 dB  pitch  right   down\n";
    if (!wave || !list || !speaker.works())
        throw std::runtime_error("could not write " + file.string() + ".wav");
}

// The number of frames is known only now. The head has the same size as the first one, so it
// covers that and no samples.
Recording::~Recording() {
    const WaveHead head(2, 4, uint32_t(frames));
    wave.seekp(0);
    wave.write(reinterpret_cast<const char*>(&head), sizeof head);
}

void Recording::add(std::span<const HeardSound> step, double seconds) {
    wanted.clear();
    // `only` keeps a sound whose group is named, `without` one whose group is not.
    for (const HeardSound& sound : step)
        if (which == Groups::all || named.contains(sounds.group(sound.sound)) == (which == Groups::only))
            wanted.push_back(sound);
    speaker.play(wanted);
    // Before the time moves on, so the list shows when the step begins.
    list_starts(wanted);

    time += seconds;
    // Counts from the whole time, so rounding errors do not add up: at a rate of 1000, steps of
    // 1/60 s would give 17, 16 and 17 frames, 50 in all.
    const int count = int(std::llround(time * sound_rate) - frames);  // steps may last a part of a sample
    frames += count;
    const std::vector<float> samples = speaker.mix(count);
    wave.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * 4));
}

void Recording::list_starts(std::span<const HeardSound> step) {
    std::set<uint64_t> now;
    for (const HeardSound& sound : step) {
        now.insert(sound.voice);
        if (before.contains(sound.voice)) continue;
        char line[120];
        std::snprintf(line, sizeof line, "%6.2f  %-20s %5.1f  %5.2f  %5.0f  %5.0f\n", time,
                      sounds.name(sound.sound).c_str(), 20 * std::log10(sound.gain * listener_gain),
                      sound.pitch, sound.right, sound.down);
        list << line;
    }
    // Only the last step is remembered: a voice that is missing for one step is listed again when
    // it returns.
    before = std::move(now);
}

std::set<std::string> Recording::groups() {
    const SoundData sounds = open_sounds();
    std::set<std::string> all;
    for (SoundId sound{0}; sound.index < sounds.count(); ++sound.index) all.insert(sounds.group(sound));
    all.erase("");
    return all;
}
