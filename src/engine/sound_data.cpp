/*
 * Reads a file of sounds: a head, a table of entries, then the samples, either plain 16-bit
 * numbers or packed blocks. SoundData::open checks the table and keeps it in memory, while samples
 * are read from the file only when asked for. load returns a whole take; SoundStream decodes a
 * packed one block by block, and load uses it for those too. Within a stream, position, block_used
 * and history belong together: seek sets them up and read moves them on, fetching a block whenever
 * the last is used up.
 */
#include "engine/sound_data.h"

#include <algorithm>
#include <cstring>

// ---- packed blocks

void PackedBlock::unpack(const uint8_t* from, int16_t* out, int stride, int (&history)[2]) {
    // The first byte holds the predictor in its high half and the power of two of the step in its
    // low half: 0x2A means predictor 2 and a step of 1024.
    const int predictor = from[0] >> 4, step = 1 << (from[0] & 15);
    for (int i = 0; i < samples; i++) {
        // Two samples share a byte, the low half first, each shifted to -8 to 7: 0x3C holds 4,
        // then -5.
        const int correction = (from[1 + i / 2] >> (i % 2 * 4) & 15) - 8;
        const int sample = std::clamp(predict(predictor, history) + correction * step, -32768, 32767);
        // The newest sample stands first. It goes in after clamping, since the next prediction
        // builds on what was really put out.
        history[1] = history[0];
        history[0] = sample;
        out[i * stride] = int16_t(sample);
    }
}

// ---- the file

bool SoundData::open(const std::filesystem::path& path) {
    entries.clear();
    file_path = path;
    const auto fail = [&](const char* why) {
        // Without entries no sound is found, so a failed open leaves nothing half read.
        entries.clear();
        reason = path.filename().string() + ": " + why;
        return false;
    };
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return fail("cannot be read");
    const uint64_t size = uint64_t(file.tellg());
    file.seekg(0);
    SoundFileHead head;
    file.read(reinterpret_cast<char*>(&head), sizeof head);
    if (!file || std::memcmp(head.magic, SoundFileHead().magic, sizeof head.magic) != 0)
        return fail("is not a sound file of this version");
    // Checked before the table gets its memory, so a damaged count cannot ask for gigabytes. The
    // head was read in full, so the subtraction cannot go below zero.
    if (head.count > (size - sizeof head) / sizeof(SoundFileEntry)) return fail("is cut short");
    std::vector<SoundFileEntry> rows(head.count);
    file.read(reinterpret_cast<char*>(rows.data()), std::streamsize(rows.size() * sizeof(SoundFileEntry)));
    if (!file) return fail("cannot be read");

    for (const SoundFileEntry& row : rows) {
        if (row.frames == 0) {  // a place without a sound
            // Keeps the place filled, because a sound is found by its index and all later ones
            // would shift.
            entries.push_back({});
            continue;
        }
        const bool packed = row.flags & SoundFileEntry::packed;
        const uint64_t needed =
            packed ? PackedBlock::size(row.frames, row.channels) : uint64_t(row.frames) * 2 * row.channels;
        // The last byte of name and group must be zero, or making strings of them would read on
        // past the field.
        if (row.channels < 1 || row.channels > 2 || row.takes < 1 || row.frames > INT32_MAX / 4 ||
            row.take_bytes != needed || row.name[sizeof row.name - 1] || row.group[sizeof row.group - 1] ||
            row.offset + uint64_t(row.take_bytes) * row.takes > size)
            return fail("is damaged");
        entries.push_back({{int(row.frames), int(row.channels), int(row.takes),
                            (row.flags & SoundFileEntry::loop) != 0, packed},
                           row.offset,
                           row.take_bytes,
                           row.name,
                           row.group});
    }
    reason.clear();
    return true;
}

// Points into entries, so it holds only until the next open.
const SoundData::Entry* SoundData::find(SoundId sound) const {
    return sound && sound.index < int(entries.size()) ? &entries[sound.index] : nullptr;
}

SoundInfo SoundData::info(SoundId sound) const {
    const Entry* entry = find(sound);
    return entry ? entry->info : SoundInfo();
}

const std::string& SoundData::name(SoundId sound) const {
    static const std::string none;
    const Entry* entry = find(sound);
    return entry ? entry->name : none;
}

const std::string& SoundData::group(SoundId sound) const {
    static const std::string none;
    const Entry* entry = find(sound);
    return entry ? entry->group : none;
}

std::vector<int16_t> SoundData::load(SoundId sound, int take) const {
    const Entry* entry = find(sound);
    if (!entry || take < 0 || take >= entry->info.takes) return {};
    std::vector<int16_t> samples(size_t(entry->info.frames) * entry->info.channels);
    // One read of exactly info.frames ends at the end of the take, so a looping sound does not
    // start over here.
    if (entry->info.stream) {
        SoundStream stream(*this, sound, take);
        samples.resize(size_t(stream.read(samples.data(), entry->info.frames)) * entry->info.channels);
        return samples;
    }
    std::ifstream file(file_path, std::ios::binary);
    file.seekg(std::streamoff(entry->offset + uint64_t(entry->take_bytes) * take));
    file.read(reinterpret_cast<char*>(samples.data()), entry->take_bytes);
    if (!file) samples.clear();
    return samples;
}

// ---- long sounds

SoundStream::SoundStream(const SoundData& data, SoundId sound, int take, int from_frame) {
    const SoundData::Entry* entry = data.find(sound);
    if (!entry || !entry->info.stream || take < 0 || take >= entry->info.takes) return;
    info = entry->info;
    offset = entry->offset + uint64_t(entry->take_bytes) * take;
    file.open(data.file_path, std::ios::binary);
    seek(from_frame);
}

// To the second that holds the frame, then on to it.
void SoundStream::seek(int frame) {
    // Decoding can begin only where a second begins, since the history is stored there. For a
    // frame 100 past the start of second 2, it jumps to that start, then decodes 100 frames and
    // drops them.
    const int seconds = frame / PackedBlock::second;
    // After a read that failed, seekg would do nothing.
    file.clear();
    file.seekg(std::streamoff(offset) + std::streamoff(seconds) * PackedBlock::second_bytes * info.channels);
    position = seconds * PackedBlock::second;
    // An empty block with nothing used counts as used up, so the next read fetches a new one.
    block.clear();
    block_used = 0;
    std::vector<int16_t> skipped(size_t(frame - position) * info.channels);
    read(skipped.data(), frame - position);
}

void SoundStream::next_block() {
    uint8_t packed[2 * PackedBlock::bytes];
    block.assign(size_t(PackedBlock::samples) * info.channels, 0);
    block_used = 0;
    // Each second starts with the two last samples of each channel; between these points history
    // carries over from block to block.
    if (position % PackedBlock::second == 0) {
        int16_t before[2][2] = {};
        file.read(reinterpret_cast<char*>(before), 4 * info.channels);
        for (int c = 0; c < info.channels; c++) std::copy_n(before[c], 2, history[c]);
    }
    // A file that went away under a running game is silence, not an error.
    if (!file.read(reinterpret_cast<char*>(packed), PackedBlock::bytes * info.channels)) return;
    for (int c = 0; c < info.channels; c++)
        PackedBlock::unpack(packed + c * PackedBlock::bytes, block.data() + c, info.channels, history[c]);
}

// Returns fewer frames than asked only at the end of a sound that does not loop.
int SoundStream::read(int16_t* out, int frames) {
    int done = 0;
    while (done < frames) {
        if (position == info.frames) {
            if (!info.loop || info.frames == 0) break;
            rewind();
        }
        if (block_used * info.channels == int(block.size())) next_block();
        // Stops at whichever comes first: the frames asked for, the end of the sound or the end of
        // the block. So nothing beyond info.frames in the last block is heard.
        const int count =
            std::min({frames - done, info.frames - position, PackedBlock::samples - block_used});
        std::copy_n(block.data() + block_used * info.channels, count * info.channels,
                    out + done * info.channels);
        done += count;
        position += count;
        block_used += count;
    }
    return done;
}
