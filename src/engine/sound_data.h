// The file that holds every sound of the game, as the build made it. Reads only: playing is the audio
// layer's.
//
// Short sounds are plain 16-bit samples, loaded whole. Long ones (music, ambience) are packed to a quarter of
// that and unpacked while they play. All of them run at 48 kHz. A sound can have several takes of one length,
// so that a step or a shot does not repeat itself: whoever plays it picks one. Those of a long loop follow
// each other.
#pragma once
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/ids.h"

constexpr int sound_rate = 48000;

struct SoundInfo {
    int frames = 0;  // samples per channel; 0 for a sound that does not exist
    int channels = 1;
    int takes = 1;
    bool loop = false;    // made to join its own start without a seam
    bool stream = false;  // long: read it with SoundStream
    double seconds() const { return frames / double(sound_rate); }
};

class SoundData {
public:
    // False with a reason in error() if the file is missing or damaged; then no sound exists.
    bool open(const std::filesystem::path& path);
    const std::string& error() const { return reason; }

    int count() const { return int(entries.size()); }  // places for sounds
    SoundInfo info(SoundId sound) const;
    // As the table has them: its name, and the part of the mix that it belongs to, as in "engines".
    const std::string& name(SoundId sound) const;
    const std::string& group(SoundId sound) const;
    // All samples of one take, channels interleaved. Empty if there is no such sound.
    std::vector<int16_t> load(SoundId sound, int take = 0) const;

private:
    friend class SoundStream;
    struct Entry {
        SoundInfo info;
        uint64_t offset = 0;
        uint32_t take_bytes = 0;
        std::string name, group;
    };
    const Entry* find(SoundId sound) const;

    std::filesystem::path file_path;
    std::string reason;
    std::vector<Entry> entries;
};

// Reads a long sound piece by piece. Has a file handle of its own, so it may live in another thread than the
// rest, as long as the SoundData stays open and unchanged.
class SoundStream {
public:
    SoundStream() = default;
    SoundStream(const SoundData& data, SoundId sound, int take = 0, int from_frame = 0);

    // Writes up to `frames` frames, channels interleaved, and returns how many. A loop goes on at its start
    // for ever; anything else ends: 0 means that nothing is left.
    int read(int16_t* out, int frames);
    void rewind() { seek(0); }

private:
    void seek(int frame);
    void next_block();

    SoundInfo info;
    std::ifstream file;
    uint64_t offset = 0;
    int position = 0;  // frames handed out
    int history[2][2] = {};
    std::vector<int16_t> block;  // unpacked, not handed out yet from block_used on
    int block_used = 0;
};

// The layout, for the reader here and for the program that writes the file. Numbers are little-endian.
// First a SoundFileHead, then an entry for each row of the sound table, then the samples.
struct SoundFileHead {
    char magic[4] = {'S', 'N', 'D', '2'};
    uint32_t count = 0;
};
struct SoundFileEntry {
    enum Flags : uint32_t { loop = 1, packed = 2 };
    char name[32] = {}, group[16] = {};  // end with a zero
    uint32_t frames = 0, channels = 0, takes = 0, flags = 0;
    uint32_t offset = 0;      // of the first take, from the start of the file
    uint32_t take_bytes = 0;  // the takes follow each other
};

// Long sounds are cut into blocks of 32 samples; stereo has a left block, then a right one. A block is a byte
// (how to predict a sample from the two before it, and the size of the steps) and 4 bits per sample that
// correct the prediction. Each second begins with the last two samples before it of every channel, so that
// one can start there.
struct PackedBlock {
    static constexpr int samples = 32;
    static constexpr int bytes = 1 + samples / 2;
    static constexpr int second = 48000;                               // samples
    static constexpr int second_bytes = 4 + second / samples * bytes;  // of one channel
    static constexpr uint64_t size(uint64_t frames, uint64_t channels) {
        const uint64_t seconds = (frames + second - 1) / second, blocks = (frames + samples - 1) / samples;
        return (seconds * 4 + blocks * bytes) * channels;
    }
    static constexpr int predictors = 16;
    // Weights in 1/4096 of the newest sample and the one before: from 'no idea' over 'as before' to 'goes on
    // in a straight line'. Chosen by measuring music and ambience.
    static constexpr int weights[predictors][2] = {
        {0, 0},        {3072, 0},     {3891, 0},     {5120, -1536}, {6144, -2458}, {6758, -2970},
        {7168, -3277}, {7373, -3400}, {7578, -3564}, {7700, -3645}, {7823, -3760}, {7946, -3871},
        {8028, -3944}, {8090, -4001}, {8151, -4057}, {8184, -4088},
    };
    // What the two samples before (newest first) let expect.
    static int predict(int predictor, const int (&history)[2]) {
        return (weights[predictor][0] * history[0] + weights[predictor][1] * history[1] + 2048) >> 12;
    }
    // Writes every `stride`th sample of `out` and keeps the last two in `history`.
    static void unpack(const uint8_t* from, int16_t* out, int stride, int (&history)[2]);
};
