/*
 * Packs 16-bit samples into small blocks of four-bit corrections to a prediction, and writes all
 * sounds into one file. For each block and channel, forecast ranks the predictors cheaply, attempt
 * encodes with the best few, and the one with the least error is kept. The decoded history of that
 * winner starts the next block, so packer and reader stay in step.
 */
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
    // The last two decoded samples, newest first.
    int history[2] = {};
    int64_t error = 0;
};

// Predicts from its own decoded samples, not from the wanted ones, so rounding errors are
// corrected as they arise. It stops once the error reaches give_up_at; such a result is
// incomplete, and the caller's comparison rejects it.
Attempt attempt(const int16_t* wanted, int count, int stride, int predictor, int shift,
                const int (&before)[2], int64_t give_up_at) {
    Attempt result;
    result.history[0] = before[0];
    result.history[1] = before[1];
    result.bytes[0] = uint8_t(predictor << 4 | shift);
    const int step = 1 << shift;
    for (int i = 0; i < PackedBlock::samples && result.error < give_up_at; i++) {
        // A short last block is filled up with silence.
        const int target = i < count ? wanted[i * stride] : 0;
        const int expected = PackedBlock::predict(predictor, result.history);
        // Half a step is added to round to the nearest: with shift 3, a gap of 21 gives (21 + 4)
        // >> 3 = 3, which is 24, or 3 too much.
        const int correction = std::clamp((target - expected + step / 2) >> shift, -8, 7);
        const int sample = std::clamp(expected + correction * step, -32768, 32767);
        result.history[1] = result.history[0];
        result.history[0] = sample;
        result.error += int64_t(target - sample) * (target - sample);
        // Adding 8 makes the correction 0 to 15; even samples take the low half of the byte, odd
        // ones the high half.
        result.bytes[1 + i / 2] |= uint8_t((correction + 8) << (i % 2 * 4));
    }
    return result;
}

// How a predictor would do if the samples before were exact.
struct Forecast {
    int predictor = 0, shift = 0;  // the step that just covers the largest surprise
    int64_t error = 0;
};

Forecast forecast(const int (&samples)[PackedBlock::samples + 2], int predictor) {
    const int newest = PackedBlock::weights[predictor][0], before = PackedBlock::weights[predictor][1];
    Forecast result{predictor};
    // Sets the shift: a largest surprise of 50 needs 3, as the steps reach 7, 15, 30 and then 60.
    int largest = 0;
    for (int i = 2; i < PackedBlock::samples + 2; i++) {
        // Weights are in 4096ths; 2048 rounds.
        const int surprise =
            std::abs(samples[i] - ((newest * samples[i - 1] + before * samples[i - 2] + 2048) >> 12));
        largest = std::max(largest, surprise);
        result.error += int64_t(surprise) * surprise;
    }
    while (result.shift < 12 && (15 << result.shift) / 2 < largest) result.shift++;
    return result;
}

}  // namespace

std::vector<uint8_t> pack_blocks(const std::vector<int16_t>& samples, int channels) {
    const int frames = int(samples.size()) / channels;
    std::vector<uint8_t> out;
    out.reserve(samples.size() / 2 + samples.size() / 16);
    int history[2][2] = {};
    for (int start = 0; start < frames; start += PackedBlock::samples) {
        // The history is stored plainly at these points, low byte first, so reading can begin here
        // without the blocks before. It starts at zero in every call, which keeps takes
        // independent.
        if (start % PackedBlock::second == 0)
            for (int c = 0; c < channels; c++)
                for (const int before : history[c]) {
                    out.push_back(uint8_t(before));
                    out.push_back(uint8_t(before >> 8));
                }
        const int count = std::min(PackedBlock::samples, frames - start);
        for (int c = 0; c < channels; c++) {
            const int16_t* wanted = samples.data() + start * channels + c;
            // Oldest first, the reverse of history.
            int exact[PackedBlock::samples + 2] = {history[c][1], history[c][0]};
            for (int i = 0; i < count; i++) exact[i + 2] = wanted[i * channels];
            Forecast forecasts[PackedBlock::predictors];
            for (int p = 0; p < PackedBlock::predictors; p++) forecasts[p] = forecast(exact, p);
            constexpr int tried = 4;  // the best few, as they really come out
            std::partial_sort(forecasts, forecasts + tried, forecasts + PackedBlock::predictors,
                              [](const Forecast& a, const Forecast& b) { return a.error < b.error; });
            Attempt best;
            best.error = std::numeric_limits<int64_t>::max();
            // Also tries one shift less: finer steps may win even if they cannot reach the largest
            // surprise.
            for (int i = 0; i < tried; i++)
                for (int shift = std::max(0, forecasts[i].shift - 1); shift <= forecasts[i].shift; shift++) {
                    const Attempt next = attempt(wanted, count, channels, forecasts[i].predictor, shift,
                                                 history[c], best.error);
                    if (next.error < best.error) best = next;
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
    // Offsets count from the start of the file, past the head and all entries, so the sound data
    // must follow in the same order as the entries.
    uint32_t offset = uint32_t(sizeof head + sounds.size() * sizeof(SoundFileEntry));
    // Written beside the old file and then put in its place: a running game keeps the one that it opened.
    const std::string fresh = path + ".new";
    std::ofstream file(fresh, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    for (const PackedSound& sound : sounds) {
        SoundFileEntry entry;
        // Long names are cut. copy adds no closing zero, so the last byte of entry.name must
        // already be zero.
        sound.name.copy(entry.name, sizeof entry.name - 1);
        sound.group.copy(entry.group, sizeof entry.group - 1);
        entry.frames = uint32_t(sound.frames);
        entry.channels = uint32_t(sound.channels);
        entry.takes = uint32_t(sound.takes);
        entry.flags = (sound.loop ? SoundFileEntry::loop : 0u) | (sound.packed ? SoundFileEntry::packed : 0u);
        entry.offset = offset;
        // One size serves all takes, so they must be equally long, and there must be at least one.
        entry.take_bytes = uint32_t(sound.bytes.size()) / entry.takes;
        offset += uint32_t(sound.bytes.size());
        file.write(reinterpret_cast<const char*>(&entry), sizeof entry);
    }
    for (const PackedSound& sound : sounds)
        file.write(reinterpret_cast<const char*>(sound.bytes.data()), std::streamsize(sound.bytes.size()));
    file.close();
    // Checked after closing, when buffered bytes have been written too; on failure the old file is
    // left untouched.
    if (!file) return false;
    std::error_code error;
    std::filesystem::rename(fresh, path, error);
    return !error;
}
