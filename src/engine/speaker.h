// The sound card: plays, in each step, what it is given. Knows nothing of who wants it, or of the game's
// time.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/sound_data.h"

// One sound as it is heard in one step.
struct HeardSound {
    uint64_t voice = 0;  // tells it from all others, from its first step to its last
    SoundId sound;
    int take = 0;
    bool loop = false;
    bool ends = false;    // plays out by itself: the next step will not name it
    double position = 0;  // seconds of the sound that are over
    double gain = 0;      // 1 is the loudness that it was made with
    double pitch = 1;
    double right = 0, down = 0;  // pixels from the listener on the screen; stereo sounds are everywhere
};

// The game plays effects at a tenth and music at a fifth of full volume, so that loud moments have room. This
// lifts all of it back; the limiter behind it catches the peaks.
constexpr float listener_gain = 11;

class Speaker {
public:
    // In memory there is no card: it mixes on request. Without the limiter, parts add up to the whole.
    enum Output { card, memory, unlimited };
    Speaker(const SoundData& sounds, Output output);
    ~Speaker();
    bool works() const;  // false without a card, and once it was unplugged

    void play(std::span<const HeardSound> sounds);  // what is not among them any more fades without a click
    void load_ahead();  // one of the short sounds, so that no first shot or step has to wait for the disk
    std::vector<float> mix(int frames);  // left and right in turn

private:
    struct Device;
    std::unique_ptr<Device> device;
};
