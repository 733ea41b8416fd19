/*
 * Plays the sounds that are heard at the moment through a fixed set of OpenAL sources. play()
 * takes the whole list at each step and matches it to the sources by voice: known voices get new
 * gain, pitch and place, new ones a free source, and missing ones fade out. Short sounds stay in
 * buffers that later plays share, while long ones are unpacked piece by piece into chunks queued
 * at their source. Since refresh() refills those queues from within play(), it has to be called
 * regularly. Without a context the methods do nothing.
 */
#include "engine/speaker.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <optional>

#include "engine/log.h"

namespace {

// The listener stands this far above the ground, so that what passes close by does not jump from ear to ear.
constexpr double listener_height = 1100;

// A few more than are ever heard at once, for those that play out or fade.
constexpr int source_count = 80;

// Long sounds are read ahead by up to four seconds, so that music survives the making of a world.
constexpr int chunk_frames = sound_rate / 2, chunk_count = 8;

// A long sound on its way through one source. `chunks` keeps the names of all its buffers for
// deletion, `empty` those that are not queued and may be filled. `left` counts the frames up to
// the end of the current take, `frames` those of a whole one.
struct LongSound {
    SoundStream stream;
    std::array<ALuint, chunk_count> chunks{};
    std::vector<ALuint> empty;
    SoundId sound;
    int take = 0, takes = 1;
    int channels = 1, frames = 0, left = 0;
    bool loop = false;
};

struct Source {
    // play() looks up voices among the `playing` only. One that is `playing_out` needs no place in
    // the list any more and is freed when it has stopped; one that is `fading` is freed at the
    // next step.
    enum class State { free, playing, playing_out, fading } state = State::free;
    ALuint name = 0;
    uint64_t voice = 0;
    std::optional<LongSound> long_sound;
};

ALenum format_of(int channels) { return channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

}  // namespace

struct Speaker::Device {
    // Only a reference: the SoundData must outlive the speaker.
    const SoundData& sounds;
    ALCdevice* card = nullptr;
    ALCcontext* context = nullptr;
    bool in_memory = false;
    std::array<Source, source_count> sources;
    std::map<std::pair<int, int>, ALuint> buffers;  // of short sounds, by sound and take
    SoundId next_sound{0};                          // to be loaded ahead, with its next take
    int next_take = 0;

    explicit Device(const SoundData& data) : sounds(data) {}
    void enter() const { alcMakeContextCurrent(context); }  // recordings have speakers of their own

    // Loads a take when it is first asked for, be it by load_ahead() or by start(). The buffer
    // then stays until the speaker goes, so several sources can share it.
    ALuint buffer(SoundId sound, const SoundInfo& info, int take) {
        const auto [entry, is_new] = buffers.try_emplace({sound.index, take}, 0);
        if (is_new) {
            const std::vector<int16_t> samples = sounds.load(sound, take);
            alGenBuffers(1, &entry->second);
            alBufferData(entry->second, format_of(info.channels), samples.data(), ALsizei(samples.size() * 2),
                         sound_rate);
        }
        return entry->second;
    }

    // Reads the next piece of a long sound into an empty chunk.
    void feed(Source& source) {
        LongSound& sound = *source.long_sound;
        if (sound.empty.empty()) return;
        // The stream could loop by itself, but would stay with one take. So reading stops at the
        // end of the take, and the next pass starts here: with 3 takes, 0, 1, 2 and 0 again.
        if (sound.left == 0 && sound.loop) {
            if (sound.takes > 1) {
                sound.take = (sound.take + 1) % sound.takes;
                sound.stream = SoundStream(sounds, sound.sound, sound.take);
            } else {
                sound.stream.rewind();
            }
            sound.left = sound.frames;
        }
        std::vector<int16_t> samples(size_t(chunk_frames * sound.channels));
        // The last piece of a take may be short: 60000 frames come as 24000, 24000 and 12000.
        const int frames = sound.stream.read(samples.data(), std::min(chunk_frames, sound.left));
        sound.left -= frames;
        // The end of a sound that does not loop. No chunk has been taken from `empty` yet, so none
        // is lost.
        if (frames == 0) return;
        const ALuint chunk = sound.empty.back();
        sound.empty.pop_back();
        alBufferData(chunk, format_of(sound.channels), samples.data(), frames * sound.channels * 2,
                     sound_rate);
        alSourceQueueBuffers(source.name, 1, &chunk);
    }

    // The order matters: OpenAL does not delete a buffer that a source still holds, and does not
    // take the buffers from a source that plays. Those of short sounds stay for the next use.
    void free(Source& source) {
        alSourceStop(source.name);
        alSourcei(source.name, AL_BUFFER, 0);
        if (source.long_sound) alDeleteBuffers(chunk_count, source.long_sound->chunks.data());
        source.long_sound.reset();
        source.state = Source::State::free;
    }

    // Unheard until its gain is set. Null if no source is free.
    Source* start(const HeardSound& heard) {
        const SoundInfo info = sounds.info(heard.sound);
        const auto found = std::ranges::find(sources, Source::State::free, &Source::state);
        if (found == sources.end() || info.frames == 0) return nullptr;
        Source& source = *found;
        source.state = Source::State::playing;
        source.voice = heard.voice;
        if (info.stream) {
            LongSound& piece = source.long_sound.emplace();
            // Stays within the sound, so that at least one frame is left to feed: 2.5 seconds mean
            // frame 120000, but 99999 in a sound of 100000 frames.
            const int from = std::min(int(heard.position * sound_rate), info.frames - 1);
            piece.stream = SoundStream(sounds, heard.sound, heard.take, from);
            piece.sound = heard.sound;
            piece.take = heard.take;
            piece.takes = info.takes;
            piece.channels = info.channels;
            piece.frames = info.frames;
            piece.left = info.frames - from;
            piece.loop = heard.loop;
            alGenBuffers(chunk_count, piece.chunks.data());
            piece.empty.assign(piece.chunks.begin(), piece.chunks.end());
            // One piece has to be queued before the source is started, or it would stop at once.
            // The other chunks are filled one at each refresh().
            feed(source);
        } else {
            alSourcei(source.name, AL_BUFFER, ALint(buffer(heard.sound, info, heard.take)));
            if (heard.position > 0) alSourcef(source.name, AL_SEC_OFFSET, float(heard.position));
        }
        // A long sound loops in feed(). If OpenAL looped its queue, the chunks would never count
        // as played and could not be refilled.
        alSourcei(source.name, AL_LOOPING, heard.loop && !info.stream);
        // Stereo goes straight to the left and right output; a place on the screen matters for
        // mono only.
        alSourcei(source.name, AL_DIRECT_CHANNELS_SOFT, info.channels == 2);
        alSourcef(source.name, AL_GAIN, 0);
        alSourcePlay(source.name);
        return &source;
    }

    void refresh(Source& source) {
        if (source.state == Source::State::free) return;
        if (source.state == Source::State::fading) return free(source);
        ALint state = 0;
        alGetSourcei(source.name, AL_SOURCE_STATE, &state);
        if (source.long_sound) {
            ALint played = 0, queued = 0;
            alGetSourcei(source.name, AL_BUFFERS_PROCESSED, &played);
            for (; played > 0; played--) {
                ALuint chunk = 0;
                alSourceUnqueueBuffers(source.name, 1, &chunk);
                source.long_sound->empty.push_back(chunk);
            }
            feed(source);
            alGetSourcei(source.name, AL_BUFFERS_QUEUED, &queued);
            // A source stops when its queue runs dry, and a new chunk alone does not start it
            // again. At the true end feed() adds nothing, so `queued` is 0 and it stays stopped.
            if (queued > 0 && state != AL_PLAYING) {  // the game stood still for too long
                alSourcePlay(source.name);
                state = AL_PLAYING;
            }
        }
        // A stopped source that is still `playing` is kept: its voice may be in the list yet, and
        // play() would start the sound over if it found no source for it.
        if (state != AL_PLAYING && source.state == Source::State::playing_out) free(source);
    }
};

Speaker::Speaker(const SoundData& sounds, Output output) : device(std::make_unique<Device>(sounds)) {
    const bool in_memory = device->in_memory = output != card;
    device->card = in_memory ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
    if (!device->card) return;
    std::vector<ALCint> wishes = {ALC_FREQUENCY, sound_rate, ALC_OUTPUT_LIMITER_SOFT, output != unlimited};
    // A device in memory has no format of its own; this one has to match the stereo floats that
    // mix() hands out.
    if (in_memory)
        wishes.insert(wishes.end(),
                      {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT});
    wishes.push_back(0);
    device->context = alcCreateContext(device->card, wishes.data());
    if (!device->context || !alcMakeContextCurrent(device->context)) {
        show_debug_message("the sound card does not answer");
        return;
    }
    // Distance does not make sounds quieter: the gains from the caller hold, and a position gives
    // the direction alone.
    alDistanceModel(AL_NONE);
    alListenerf(AL_GAIN, listener_gain);
    for (Source& source : device->sources) {
        alGenSources(1, &source.name);
        alSourcei(source.name, AL_SOURCE_RELATIVE, AL_TRUE);
        // The limit is 1 by default, which would cut any higher gain.
        alSourcef(source.name, AL_MAX_GAIN, 1000);
    }
}

// Sources go before the buffers that they may hold, and the context before its device.
Speaker::~Speaker() {
    if (device->context) {
        device->enter();
        for (Source& source : device->sources) {
            device->free(source);
            alDeleteSources(1, &source.name);
        }
        for (const auto& [key, buffer] : device->buffers) alDeleteBuffers(1, &buffer);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(device->context);
    }
    if (device->card) alcCloseDevice(device->card);
}

bool Speaker::works() const {
    if (!device->context) return false;
    // Without the extension there is no way to ask, so the card counts as working.
    if (device->in_memory || !alcIsExtensionPresent(device->card, "ALC_EXT_disconnect")) return true;
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(device->card, ALC_CONNECTED, 1, &connected);
    return connected == ALC_TRUE;
}

// Each call deals with one take at most, to spread the loading: a sound with 3 takes needs three
// calls. Long and missing sounds are passed over without loading.
void Speaker::load_ahead() {
    SoundId& sound = device->next_sound;
    if (!device->context || sound.index >= device->sounds.count()) return;
    device->enter();
    const SoundInfo info = device->sounds.info(sound);
    if (info.frames > 0 && !info.stream) device->buffer(sound, info, device->next_take);
    if (++device->next_take < info.takes) return;
    device->next_take = 0;
    ++sound.index;
}

void Speaker::play(std::span<const HeardSound> sounds) {
    if (!device->context) return;
    using State = Source::State;
    device->enter();
    // Before the fading below: a source silenced in this step must not be freed until the next, or
    // the mixer would have no time to glide.
    for (Source& source : device->sources) device->refresh(source);
    alcSuspendContext(device->context);  // all changes are heard together
    for (Source& source : device->sources) {
        if (source.state != State::playing) continue;
        if (std::ranges::find(sounds, source.voice, &HeardSound::voice) != sounds.end()) continue;
        alSourcef(source.name, AL_GAIN, 0);  // the mixer glides there; freed a step later
        source.state = State::fading;
    }
    for (const HeardSound& sound : sounds) {
        const auto plays_it = [&](const Source& source) {
            return source.state == State::playing && source.voice == sound.voice;
        };
        const auto found = std::ranges::find_if(device->sources, plays_it);
        Source* source = found != device->sources.end() ? &*found : device->start(sound);
        // No source was free, or the sound does not exist. If it is still in the next list, it is
        // tried again.
        if (!source) continue;
        alSourcef(source->name, AL_GAIN, float(sound.gain));
        alSourcef(source->name, AL_PITCH, float(sound.pitch));
        // Up and down on the screen both lie ahead: ears tell left from right.
        const double ahead = std::hypot(sound.down, listener_height);
        // OpenAL's listener looks along negative z. A sound 1100 to the right and level with the
        // listener is heard from 45 degrees to the right; one farther up or down moves closer to
        // the middle.
        alSource3f(source->name, AL_POSITION, float(sound.right), 0, float(-ahead));
        if (sound.ends) source->state = State::playing_out;
    }
    alcProcessContext(device->context);
}

// Two floats for each frame, left and right; silence if the speaker plays on a card or has no
// context. Time passes for a device in memory only as it is rendered here, so play() belongs
// between the calls to keep long sounds fed.
std::vector<float> Speaker::mix(int frames) {
    std::vector<float> samples(size_t(frames) * 2);
    if (device->context && device->in_memory) alcRenderSamplesSOFT(device->card, samples.data(), frames);
    return samples;
}
