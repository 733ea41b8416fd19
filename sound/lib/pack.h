// Writes the file that src/engine/sound_data.h reads.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct PackedSound {
    int frames = 0, channels = 1, takes = 1;
    bool loop = false, packed = false;
    std::vector<uint8_t> bytes;  // all takes, one after the other
    std::string name = {}, group = {};
};

// Interleaved samples as packed blocks, a quarter of the size.
std::vector<uint8_t> pack_blocks(const std::vector<int16_t>& samples, int channels);

// A place without frames holds no sound. False if the file cannot be written.
bool write_sound_file(const std::string& path, const std::vector<PackedSound>& sounds);
