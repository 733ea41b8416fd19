// The sound card: sources that each play one sound. Knows nothing of voices or of the game's time.
#pragma once
#include <memory>
#include <vector>

#include "engine/sound_data.h"

class Speaker {
public:
    // `in_memory`: without a card, mixed only on request.
    Speaker(const SoundData& sounds, bool in_memory);
    ~Speaker();
    bool works() const;  // false without a card, and once it was unplugged

    // Starts `seconds` into the sound, unheard until it is set. Returns a source, -1 if none is free.
    int start(SoundId sound, bool loop, double seconds);
    void load_ahead();  // one of the short sounds, so that no first shot or step has to wait for the disk
    void let_go(int source);  // plays to its end by itself
    void stop(int source);    // falls silent without a click

    // Gain 1 is the loudness that the sound was made with. The direction is seen from the listener; stereo
    // sounds have none.
    struct Direction {
        double right = 0, ahead = 1;
    };
    void set(int source, double gain, double pitch, Direction from);

    void begin_changes();  // what is changed between these two is heard together
    void end_changes();

    std::vector<float> mix(int frames);  // left and right in turn

private:
    struct Device;
    std::unique_ptr<Device> device;
};
