#include "sound/lib/making.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

#include "sound/lib/finish.h"

Sound make_take(const SoundRow& row, int take) {
    Dice random(take ? row.name + " take " + std::to_string(take + 1) : row.name);
    return finish(recipes().at(row.name)(random, take), row);
}

std::vector<int16_t> to_samples(const Sound& sound) {
    const size_t channels = sound.channels.size(), frames = sound.channels[0].size();
    std::vector<int16_t> out(frames * channels);
    Dice random("rounding");
    for (size_t i = 0; i < frames; i++)
        for (size_t c = 0; c < channels; c++) {
            // A little noise before rounding, or quiet tails would crumble. True silence stays silent.
            const float x = sound.channels[c][i];
            const double blur = x == 0 ? 0 : random.unit() + random.unit() - 1;
            out[i * channels + c] = int16_t(std::clamp(std::lrint(x * 32767 + blur), -32768l, 32767l));
        }
    return out;
}

void write_wav(const std::string& path, const Sound& sound) {
    const std::vector<int16_t> samples = to_samples(sound);
    const auto channels = uint32_t(sound.channels.size()), bytes = uint32_t(samples.size() * 2);
    const uint32_t head[] = {0x46464952,
                             36 + bytes,
                             0x45564157,
                             0x20746d66,
                             16,
                             1 | channels << 16,
                             uint32_t(rate),
                             uint32_t(rate) * channels * 2,
                             channels * 2 | 16u << 16,
                             0x61746164,
                             bytes};
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(head), sizeof head);
    file.write(reinterpret_cast<const char*>(samples.data()), bytes);
}

MadeSound make_sound(const SoundRow& row) {
    MadeSound made;
    made.packed.takes = row.takes;
    made.packed.loop = row.loop;
    made.packed.packed = row.length > 5;
    for (int take = 0; take < row.takes; take++) {
        const Sound sound = make_take(row, take);
        const std::string name =
            take ? row.name + " (take " + std::to_string(take + 1) + ") " : row.name + " ";
        for (const std::string& fault : measure(sound, row).faults) made.faults.push_back(name + fault);
        made.packed.frames = int(sound.channels[0].size());
        made.packed.channels = int(sound.channels.size());
        made.openings.push_back(opening(sound));

        const std::vector<int16_t> samples = to_samples(sound);
        std::vector<uint8_t>& bytes = made.packed.bytes;
        if (made.packed.packed) {
            const std::vector<uint8_t> blocks = pack_blocks(samples, made.packed.channels);
            bytes.insert(bytes.end(), blocks.begin(), blocks.end());
        } else {
            const auto* start = reinterpret_cast<const uint8_t*>(samples.data());
            bytes.insert(bytes.end(), start, start + samples.size() * 2);
        }
    }
    for (size_t a = 0; a < made.openings.size(); a++)
        for (size_t b = 0; b < a; b++) {
            const double apart = difference(made.openings[a], made.openings[b]);
            if (apart >= wanted_between_takes) continue;
            char text[120];
            std::snprintf(text, sizeof text, " takes %zu and %zu are too alike: %.1f, limit %.1f", b + 1,
                          a + 1, apart, wanted_between_takes);
            made.faults.push_back(row.name + text);
        }
    return made;
}
