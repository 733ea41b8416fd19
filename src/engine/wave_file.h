// The head of a wave file at 48 kHz. Samples follow, channels in turn: 16-bit numbers, or 32-bit floats.
#pragma once
#include <cstdint>

struct WaveHead {
    WaveHead() = default;
    WaveHead(uint32_t channel_count, uint32_t sample_bytes, uint32_t count)
        : format(sample_bytes == 4 ? 3 : 1),
          channels(uint16_t(channel_count)),
          frame_bytes(uint16_t(channel_count * sample_bytes)),
          bits(uint16_t(sample_bytes * 8)),
          samples_size(count * frame_bytes) {
        byte_rate = rate * frame_bytes;
        size += samples_size;
    }

    char riff[4] = {'R', 'I', 'F', 'F'};
    uint32_t size = 36;
    char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t format_size = 16;
    uint16_t format = 1, channels = 1;
    uint32_t rate = 48000, byte_rate = 96000;
    uint16_t frame_bytes = 2, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    uint32_t samples_size = 0;
};
