/*
 * Makes each take of a row from its recipe, finishes and measures it, and deals again when a
 * measure fails. The accepted takes are turned into 16-bit samples and joined, packed or plain,
 * into the bytes of one sound. Every random seed is a fixed text, so the same row and recipe give
 * the same result.
 */
#include "sound/lib/making.h"

#include <algorithm>
#include <fstream>

#include "engine/wave_file.h"
#include "sound/lib/finish.h"

// The seed names the sound, the take and the attempt, as in "name 0.2", so a new attempt gets new
// chances while other takes stay as they were.
static Take make_take(const SoundRow& row, int number, int attempt, const std::vector<Take>& before) {
    std::string seed = row.name;
    seed.append(" ").append(std::to_string(number)).append(".").append(std::to_string(attempt));
    Dice random(seed);
    Take take{finish(recipes().at(row.name)(random, number), row), {}, {}};
    take.measures = measure(take.sound, row);
    take.opening = opening(take.sound);
    for (size_t i = 0; i < before.size(); i++) {
        std::string what = "differs too little from take ";
        what += std::to_string(i + 1);
        // Compared with every take already kept; the text counts takes from 1.
        take.measures.at_least(what, difference(before[i].opening, take.opening), 3);
    }
    return take;
}

std::vector<Take> make_takes(const SoundRow& row) {
    constexpr int tries = 6;
    std::vector<Take> takes;
    for (int number = 0; number < row.takes; number++)
        for (int attempt = 0; attempt < tries; attempt++) {
            Take take = make_take(row, number, attempt, takes);
            // The last attempt is kept even with faults, so the number of takes stays row.takes
            // and make_sound can report what failed.
            if (!take.measures.faults.empty() && attempt + 1 < tries) continue;
            takes.push_back(std::move(take));
            break;
        }
    return takes;
}

std::vector<int16_t> to_samples(const Sound& sound) {
    const size_t channels = sound.channels.size(), frames = sound.channels[0].size();
    std::vector<int16_t> out(frames * channels);
    Dice random("rounding");
    for (size_t i = 0; i < frames; i++)
        for (size_t c = 0; c < channels; c++) {
            // A little noise before rounding, or quiet tails would crumble. True silence stays silent.
            const float x = sound.channels[c][i];
            // Two draws less 1 lie between -1 and 1 step, mostly near 0.
            const double blur = x == 0 ? 0 : random.unit() + random.unit() - 1;
            out[i * channels + c] = int16_t(std::clamp(std::lrint(x * 32767 + blur), -32768l, 32767l));
        }
    return out;
}

void write_wav(const std::string& path, const Sound& sound) {
    const std::vector<int16_t> samples = to_samples(sound);
    const WaveHead head(uint32_t(sound.channels.size()), 2, uint32_t(sound.channels[0].size()));
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    file.write(reinterpret_cast<const char*>(samples.data()), head.samples_size);
}

MadeSound make_sound(const SoundRow& row) {
    MadeSound made;
    made.packed.takes = row.takes;
    made.packed.loop = row.loop;
    // Long sounds and ambience are packed; short ones stay plain, two bytes a sample.
    made.packed.packed = row.length > 5 || row.group == "ambience";
    for (Take& take : make_takes(row)) {
        for (const std::string& fault : take.measures.faults) made.faults.push_back(row.name + " " + fault);
        // Each take overwrites this, so takes must be equally long: the file stores one frame
        // count for all.
        made.packed.frames = int(take.sound.channels[0].size());
        made.packed.channels = int(take.sound.channels.size());
        made.openings.push_back(std::move(take.opening));

        const std::vector<int16_t> samples = to_samples(take.sound);
        std::vector<uint8_t>& bytes = made.packed.bytes;
        if (made.packed.packed) {
            const std::vector<uint8_t> blocks = pack_blocks(samples, made.packed.channels);
            bytes.insert(bytes.end(), blocks.begin(), blocks.end());
        } else {
            const auto* start = reinterpret_cast<const uint8_t*>(samples.data());
            bytes.insert(bytes.end(), start, start + samples.size() * 2);
        }
    }
    return made;
}
