#include "engine/audio.h"

#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "engine/sound_data.h"
#include "test_folder.h"
#include "world/fading_loop.h"
#include "world/players.h"
#include "world/sfx.h"

namespace {

constexpr SoundId shot{0}, loop{1}, music{2}, two_orders{3};
constexpr int step_frames = sound_rate / 60;
constexpr int settled = 60;  // steps after which a loop has its full volume, or is gone

// A shot of half a second, a loop of one second, both 440 Hz, and two pieces, packed: one of three seconds,
// and one of one second with two takes, of which the second is silent.
void write_sounds(const std::string& path) {
    const int frames[] = {sound_rate / 2, sound_rate, 3 * sound_rate, sound_rate};
    std::string samples;
    SoundFileEntry entries[4];
    for (int i = 0; i < 4; i++) {
        const size_t start = samples.size();
        for (int n = 0; i < 2 && n < frames[i]; n++) {
            const auto value = int16_t(1000 * std::sin(n * 440 * 2 * M_PI / sound_rate));
            samples.append(reinterpret_cast<const char*>(&value), 2);
        }
        const auto pack = [&](char first, char second) {
            for (int n = 0; n < frames[i]; n += PackedBlock::samples) {
                if (n % PackedBlock::second == 0) samples.append(4, '\0');
                samples.append(1, '\x08').append(8, first).append(8, second);
            }
        };
        if (i >= 2) pack('\xcc', '\x44');  // a square wave of 750 Hz
        const size_t take_bytes = samples.size() - start;
        if (i == 3) pack('\x88', '\x88');
        entries[i] = {.frames = uint32_t(frames[i]),
                      .channels = 1,
                      .takes = i == 3 ? 2u : 1u,
                      .flags = i == 0   ? 0u
                               : i == 1 ? 1u
                                        : 3u,
                      .offset = uint32_t(sizeof(SoundFileHead) + sizeof entries + start),
                      .take_bytes = uint32_t(take_bytes)};
    }
    std::ofstream file(path, std::ios::binary);
    const SoundFileHead head{.count = 4};
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    file.write(reinterpret_cast<const char*>(entries), sizeof entries);
    file << samples;
}

struct Loudness {
    double left = 0, right = 0;
    double both() const { return left + right; }
};

class Audio : public testing::Test {
protected:
    const std::string file = (test_folder() / "sounds.dat").string();

    void SetUp() override {
        write_sounds(file);
        audio_start(file, Speakers::memory);
        audio_listener_position(0, 0);
    }
    void TearDown() override { audio_stop(); }
    // Plays on and measures the last step.
    Loudness listen(int steps) {
        Loudness loudness;
        for (int i = 0; i < steps; i++) {
            audio_step(1 / 60.0);
            const std::vector<float> heard = audio_mix(step_frames);
            loudness = {};
            for (int n = 0; n < step_frames; n++) {
                loudness.left += std::abs(heard[n * 2]) / step_frames;
                loudness.right += std::abs(heard[n * 2 + 1]) / step_frames;
            }
        }
        return loudness;
    }
};

}  // namespace

TEST_F(Audio, AVoiceLivesAsLongAsItsSoundAndNeverComesBack) {
    const Voice first = audio_play_sound(shot, false, 0);
    for (int i = 0; i < 29; i++) audio_step(1 / 60.0);
    EXPECT_TRUE(audio_is_playing(first)) << "silent, but not over";
    for (int i = 0; i < 2; i++) audio_step(1 / 60.0);
    EXPECT_FALSE(audio_is_playing(first));

    const Voice second = audio_play_sound(loop, true, 0.1, -3);
    audio_stop_sound(first);
    audio_sound_gain(first, 1);
    EXPECT_TRUE(audio_is_playing(second)) << "an old voice has no power over the one in its place";
    for (int i = 0; i < 600; i++) audio_step(1 / 60.0);
    EXPECT_TRUE(audio_is_playing(second));
    audio_stop_all();
    EXPECT_FALSE(audio_is_playing(second));
    EXPECT_FALSE(audio_is_playing(audio_play_sound({})));
}

TEST_F(Audio, DistanceDirectionAndTheEmittersEndAreHeard) {
    Emitter car = audio_emitter_create({250, 1500});
    const Voice engine = audio_play_sound_on(car, loop, true, 0.1);
    const double near = listen(settled).both();
    ASSERT_GT(near, 0.001);
    audio_emitter_position(car, 200, 0);
    const Loudness right = listen(settled);
    EXPECT_GT(right.right, right.left * 1.3);
    audio_emitter_position(car, 500, 0);
    const Loudness far_right = listen(settled);
    const double decibels = 20 * std::log10(far_right.right / far_right.left);
    EXPECT_GT(decibels, 6) << "half way to the edge of the picture";
    EXPECT_LT(decibels, 12) << "the other ear still hears it";
    audio_emitter_position(car, 0, 875);  // half way out
    EXPECT_NEAR(listen(settled).both() / near, 0.5, 0.05);
    audio_emitter_position(car, 0, 0, 875);
    EXPECT_NEAR(listen(settled).both() / near, 0.5, 0.05) << "what flies high is heard as from far away";
    audio_emitter_position(car, -1600, 0);
    EXPECT_EQ(listen(settled).both(), 0);
    EXPECT_TRUE(audio_is_playing(engine));
    audio_emitter_position(car, 0, 0);
    EXPECT_NEAR(listen(settled).both() / near, 1, 0.05) << "the loop comes back";
    audio_emitter_free(car);
    EXPECT_FALSE(audio_is_playing(engine));
    EXPECT_EQ(listen(settled).both(), 0);
    EXPECT_FALSE(audio_is_playing(audio_play_sound_on(car, loop, true)));
}

TEST_F(Audio, EachOfFourPlayersHearsWhatIsBesideHim) {
    audio_play_sound_at(loop, 700, 0, 0, {100, 500}, true, 0.1);
    EXPECT_EQ(listen(settled).both(), 0);
    audio_listener_position(0, 0, {{-700, 0}, {700, 0}});
    const Loudness heard = listen(settled);
    EXPECT_GT(heard.both(), 0.001);
    EXPECT_GT(heard.right, heard.left);
}

TEST_F(Audio, ACrowdThatDoesTheSameIsNoLouderThanThree) {
    audio_play_sound(shot, false, 0.02);
    const double one = listen(5).both();
    audio_stop_all();
    listen(5);
    for (int i = 0; i < 20; i++) audio_play_sound(shot, false, 0.02);
    EXPECT_EQ(audio_counters().voices, 20) << "they live their time";
    EXPECT_NEAR(listen(5).both() / one, 2.2, 0.1);
}

TEST_F(Audio, LoopsSwellUpAndFadeAway) {
    const Voice engine = audio_play_sound_at(loop, 0, 0, 0, {}, true, 0.1);
    const double first = listen(1).both();
    const double full = listen(settled).both();
    EXPECT_LT(first, full / 4);
    EXPECT_GT(listen(settled).both(), full * 0.95);
    audio_stop_sound(engine);
    EXPECT_FALSE(audio_is_playing(engine)) << "over for whoever asks";
    const double leaving = listen(2).both();
    EXPECT_GT(leaving, full / 4);
    EXPECT_LT(leaving, full);
    EXPECT_EQ(listen(settled).both(), 0);
    EXPECT_EQ(audio_counters().voices, 0);
}

// What is set while it plays.
TEST_F(Audio, AVoiceIsAsLoudAndAsFastAsItIsTold) {
    const Voice engine = audio_play_sound_at(loop, 0, 0, 0, {250, 1500}, true, 0.1);
    const double usual = listen(settled).both();
    audio_sound_gain(engine, 0.05);
    EXPECT_NEAR(listen(settled).both() / usual, 0.5, 0.05);
    audio_places_gain(0.5);
    EXPECT_NEAR(listen(settled).both() / usual, 0.25, 0.05) << "and the world, from afar";
    audio_places_gain(1);
    const Voice fast = audio_play_sound(shot, false, 0.1);
    audio_sound_pitch(fast, 2);
    EXPECT_NEAR(audio_sound_left(fast), 0.25, 0.01);
    for (int i = 0; i < 16; i++) audio_step(1 / 60.0);
    EXPECT_FALSE(audio_is_playing(fast)) << "it is over in half of its time";
}

TEST_F(Audio, OfAPackTheNearestAreHeard) {
    const auto whirls = [](double x) {
        const Voice voice = audio_play_sound_at(loop, x, 0, 0, {0, 1000}, true, 0.1);
        audio_sound_at_most(voice, 2);
        return voice;
    };
    const Voice near = whirls(100);
    whirls(300);
    whirls(500);
    listen(settled);
    EXPECT_EQ(audio_counters().heard, 2);
    audio_sound_place(near, 5000, 0, {});
    listen(settled);
    EXPECT_EQ(audio_counters().heard, 2) << "another one takes its place";
}

TEST_F(Audio, WhatHasAPlaceWaitsThroughAPause) {
    const Voice blow = audio_play_sound_at(shot, 0, 0, 0, {250, 1500}, false, 0.1);
    listen(10);
    audio_hold_places(true);
    EXPECT_EQ(listen(100).both(), 0);
    EXPECT_TRUE(audio_is_playing(blow));
    audio_play_sound(loop, true, 0.1);
    const double meanwhile = listen(settled).both();
    EXPECT_GT(meanwhile, 0.001) << "music is heard";
    audio_hold_places(false);
    EXPECT_NEAR(listen(settled).both() / meanwhile, 2, 0.1);
    EXPECT_FALSE(audio_is_playing(blow));
}

TEST_F(Audio, MusicHasAVolumeOfItsOwn) {
    settings() = {.music = 0.2, .sfx = 0};
    EXPECT_FALSE(audio_is_playing(sfx_play_general(shot)));
    EXPECT_TRUE(audio_is_playing(music_play(loop)));
    EXPECT_GT(listen(90).both(), 0) << "over and over";
    settings().music = 0;
    EXPECT_FALSE(audio_is_playing(music_play(loop)));
    settings() = {};
}

TEST_F(Audio, LoopsFollowTheirOwnersAndTheSettings) {
    settings() = {.music = 0.2, .sfx = 0.1};
    Loop engine, radio(Loop::Volume::music);
    const auto heard = [this](Loop& one, double gain) {
        one.play(loop, gain);
        listen(settled);
        return listen(1).both();
    };
    const double full = heard(engine, 1);
    ASSERT_GT(full, 0.001);
    EXPECT_NEAR(heard(engine, 0.5) / full, 0.5, 0.03);
    engine.stop();
    EXPECT_NEAR(heard(radio, 1) / full, 2, 0.1);
    radio.play(music);
    listen(settled);
    EXPECT_EQ(audio_counters().voices, 1) << "one takes the place of the other";
    EXPECT_NEAR(listen(1).both() / full, 3.25, 0.2);
    settings().sfx = 0;
    radio.stop();
    EXPECT_EQ(heard(engine, 1), 0);
    settings().sfx = 0.1;
    EXPECT_NEAR(heard(engine, 1) / full, 1, 0.03) << "and comes back";
    engine.stop();

    Loop pack[] = {Loop::of_pack(), Loop::of_pack(), Loop::of_pack()};
    const auto fly = [&](double x) {  // one behind the other
        for (Loop& one : pack) one.play_at({x += 300, 0}, {250, 1500}, loop);
        listen(settled);
        return audio_counters().heard;
    };
    EXPECT_EQ(fly(0), 2);
    EXPECT_EQ(fly(3000), 0) << "they have flown away";
    for (Loop& one : pack) one.stop();

    FadingLoop place;
    for (const auto& [sound, voices, loud] : {std::tuple{loop, 1, 0.5}, {music, 2, 0.8}}) {
        for (int step = 0; step < 20; ++step) place.play(sound, 0.5, 0.01);
        EXPECT_EQ(audio_counters().voices, voices) << "one fades while the other swells";
        for (int step = 0; step < 60; ++step) place.play(sound, 0.5, 0.01);
        listen(settled);
        EXPECT_EQ(audio_counters().voices, 1);
        EXPECT_NEAR(listen(1).both() / full, loud, 0.05);
    }
    place.stop();
    listen(settled);
    for (const double loud : {1.0, 0.5}) {
        settings().sfx = 0.1 * loud;
        sfx_play(0, 0, shot);
        EXPECT_NEAR(listen(5).both() / full, loud, 0.05);
        audio_stop_all();
    }
    settings() = {};
}

TEST_F(Audio, MusicGoesOnThroughANoisyCrowd) {
    audio_play_sound(music, true, 0.2);
    const double alone = listen(settled).both();
    ASSERT_GT(alone, 0.001);
    std::vector<Voice> crowd;
    for (int i = 0; i < 300; i++) crowd.push_back(audio_play_sound(loop, true, 0.05));
    listen(1);
    EXPECT_EQ(audio_counters().voices, 301);
    EXPECT_EQ(audio_counters().heard, 64);
    EXPECT_LT(listen(20).both(), 2.01) << "the limiter holds";
    for (const Voice voice : crowd) audio_stop_sound(voice);
    EXPECT_NEAR(listen(300).both() / alone, 1, 0.1) << "past the end of the piece, into its next round";
}

TEST_F(Audio, TheTakesOfALongLoopFollowEachOther) {
    audio_play_sound(two_orders, true, 0.2);
    EXPECT_GT(listen(50).both(), 0.001);
    EXPECT_LT(listen(60).both(), 0.0001);
    EXPECT_GT(listen(60).both(), 0.001);
}
