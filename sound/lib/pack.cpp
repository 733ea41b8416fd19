#include "sound/lib/pack.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/sound_data.h"

namespace {

// One way to pack a block, as the reader will hear it.
struct Attempt {
    std::array<uint8_t, PackedBlock::bytes> bytes{};
    int history[2] = {};
    int64_t error = 0;
};

Attempt attempt(const int16_t* wanted, int count, int stride, int predictor, int shift,
                const int (&before)[2], int64_t give_up_at) {
    Attempt result;
    result.history[0] = before[0];
    result.history[1] = before[1];
    result.bytes[0] = uint8_t(predictor << 4 | shift);
    const int step = 1 << shift;
    for (int i = 0; i < PackedBlock::samples && result.error < give_up_at; i++) {
        const int target = i < count ? wanted[i * stride] : 0;
        const int expected = PackedBlock::predict(predictor, result.history);
        const int correction = std::clamp((target - expected + step / 2) >> shift, -8, 7);
        const int sample = std::clamp(expected + correction * step, -32768, 32767);
        result.history[1] = result.history[0];
        result.history[0] = sample;
        result.error += int64_t(target - sample) * (target - sample);
        result.bytes[1 + i / 2] |= uint8_t((correction + 8) << (i % 2 * 4));
    }
    return result;
}

// The step that just covers the largest surprise if the samples before were exact.
int fitting_shift(const int16_t* wanted, int count, int stride, int predictor, const int (&before)[2]) {
    int history[2] = {before[0], before[1]}, largest = 0;
    for (int i = 0; i < count; i++) {
        const int target = wanted[i * stride];
        largest = std::max(largest, std::abs(target - PackedBlock::predict(predictor, history)));
        history[1] = history[0];
        history[0] = target;
    }
    int shift = 0;
    while (shift < 12 && (7 << shift) + (1 << shift) / 2 < largest) shift++;
    return shift;
}

}  // namespace

std::vector<uint8_t> pack_blocks(const std::vector<int16_t>& samples, int channels) {
    const int frames = int(samples.size()) / channels;
    std::vector<uint8_t> out;
    out.reserve(samples.size() / 2 + samples.size() / 16);
    int history[2][2] = {};
    for (int start = 0; start < frames; start += PackedBlock::samples) {
        const int count = std::min(PackedBlock::samples, frames - start);
        for (int c = 0; c < channels; c++) {
            const int16_t* wanted = samples.data() + start * channels + c;
            int shifts[PackedBlock::predictors];
            int smallest = 15;
            for (int p = 0; p < PackedBlock::predictors; p++) {
                shifts[p] = fitting_shift(wanted, count, channels, p, history[c]);
                smallest = std::min(smallest, shifts[p]);
            }
            Attempt best;
            best.error = std::numeric_limits<int64_t>::max();
            for (int p = 0; p < PackedBlock::predictors; p++) {
                if (shifts[p] > smallest + 1) continue;
                for (int shift = std::max(0, shifts[p] - 1); shift <= shifts[p]; shift++) {
                    const Attempt next = attempt(wanted, count, channels, p, shift, history[c], best.error);
                    if (next.error < best.error) best = next;
                }
            }
            out.insert(out.end(), best.bytes.begin(), best.bytes.end());
            history[c][0] = best.history[0];
            history[c][1] = best.history[1];
        }
    }
    return out;
}

bool write_sound_file(const std::string& path, const std::vector<PackedSound>& sounds) {
    SoundFileHead head;
    head.count = uint32_t(sounds.size());
    uint32_t offset = uint32_t(sizeof head + sounds.size() * sizeof(SoundFileEntry));
    // Written beside the old file and then put in its place: a running game keeps the one that it opened.
    const std::string fresh = path + ".new";
    std::ofstream file(fresh, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    for (const PackedSound& sound : sounds) {
        SoundFileEntry entry;
        entry.frames = uint32_t(sound.frames);
        entry.channels = uint32_t(sound.channels);
        entry.takes = uint32_t(sound.takes);
        entry.flags = (sound.loop ? SoundFileEntry::loop : 0u) | (sound.packed ? SoundFileEntry::packed : 0u);
        entry.offset = offset;
        entry.take_bytes = uint32_t(sound.bytes.size()) / entry.takes;
        offset += uint32_t(sound.bytes.size());
        file.write(reinterpret_cast<const char*>(&entry), sizeof entry);
    }
    for (const PackedSound& sound : sounds)
        file.write(reinterpret_cast<const char*>(sound.bytes.data()), std::streamsize(sound.bytes.size()));
    file.close();
    if (!file) return false;
    std::error_code error;
    std::filesystem::rename(fresh, path, error);
    return !error;
}
