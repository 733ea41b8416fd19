// The parts of the sound library that the measures on finished sounds don't reach.
#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <cstring>
#include <fstream>
#include <functional>

#include "engine/sound_data.h"
#include "sound/lib/cache.h"
#include "sound/lib/instruments.h"

namespace {

// How far the strongest tone near `pitch` is off, in hundredths of a half-tone.
double cents_off(const Signal& x, double pitch) {
    // Tries each pitch from 60 hundredths below to 60 above and keeps the one that answers most
    // strongly. Silence gives 0, because no sum is greater than the starting value. A result of 60
    // either way means that the true peak may lie further out.
    double best = 0, strongest = 0;
    for (int cents = -60; cents <= 60; cents++) {
        // The angle for one sample, turning backwards: a tone of just this pitch is brought to a
        // standstill and its samples add up, while others go round and cancel. At 440 Hz and 60
        // cents this is about 455.5 Hz.
        const double step = -turn * pitch * std::pow(2, cents / 1200.0) / rate;
        const std::complex<double> turned = std::polar(1.0, step);
        std::complex<double> sum = 0, pointer = 1;
        // The pointer is turned by one multiplication per sample instead of a sine each time. The
        // raised cosine weights the sound from 0 at its ends to 1 in the middle, so the cut edges
        // don't blur the peak.
        for (size_t i = 0; i < x.size(); i++, pointer *= turned)
            sum += double(x[i]) * pointer * (0.5 - 0.5 * std::cos(turn * double(i) / double(x.size())));
        if (std::norm(sum) > strongest) strongest = std::norm(sum), best = cents;
    }
    return best;
}

TEST(SoundMaking, InstrumentsPlayInTune) {
    using Instrument = std::function<Signal(Dice&, double pitch)>;
    // Each play function hides the instrument's own arguments, so the loop below has to know only
    // dice and pitch. The keys lie in a different range for each instrument.
    const struct {
        const char* name;
        Instrument play;
        std::vector<int> keys;
    } instruments[] = {
        {"pluck", [](Dice& r, double p) { return pluck(r, p, 1.5, 4000, 3); }, {40, 57, 76}},
        {"finger bass", [](Dice& r, double p) { return finger_bass(r, p, 1.5, 0.8); }, {31, 40}},
        {"synth bass", [](Dice& r, double p) { return synth_bass(r, p, 1.5, 0.8); }, {31, 40}},
        {"electric piano", [](Dice& r, double p) { return electric_piano(r, p, 1.5, 0.6); }, {52, 64, 76}},
        {"felt piano", [](Dice& r, double p) { return felt_piano(r, p, 1.5, 0.6); }, {50, 62, 81}},
        {"vibraphone", [](Dice& r, double p) { return vibraphone(r, p, 1.5, 0.8); }, {69, 88}},
        {"glass bell", [](Dice& r, double p) { return glass_bell(r, p, 1.5, 0.8); }, {78, 94}},
        {"brass", [](Dice& r, double p) { return brass(r, p, 1.5, 0.8, 6); }, {39, 60, 72}},
        {"reed", [](Dice& r, double p) { return reed(r, p, 1.5, 0.8); }, {64, 81}},
        {"lead guitar",
         [](Dice& r, double p) {
             // This instrument takes key numbers, so the pitch is turned back into one: 440 Hz
             // gives 69 and 880 Hz gives 81. Rounding matters, because the logarithm may come out
             // just below the whole number.
             return lead_guitar(r, {{0, 1.5, int(std::lround(69 + 12 * std::log2(p / 440))), 0.8}},
                                0.45);  // before its vibrato
         },
         {64, 79}},
    };
    for (const auto& [name, play, keys] : instruments)
        for (int key : keys) {
            // New dice for each note, so a note does not depend on which ones were played before
            // it.
            Dice random(name);
            Signal note = play(random, pitch_of(key));
            note.erase(note.begin(), note.begin() + samples(0.2));  // many bend into the note
            // Six hundredths of a half-tone are about 1.5 Hz at 440 Hz.
            EXPECT_LE(std::fabs(cents_off(note, pitch_of(key))), 6) << name << ", key " << key;
        }
}

TEST(SoundMaking, LongSoundsSurvivePacking) {
    // Bass under a soft high tone, a click, silence and full scale, in an odd length.
    constexpr int frames = 70011;
    std::vector<int16_t> samples(2 * frames);
    for (int i = 0; i < frames; i++) {
        // The left tones break off at frame 12000, which makes the click; from there on that side
        // is silent.
        const double fade = i < 12000 ? 1 : 0;
        samples[size_t(2 * i)] = int16_t(fade * (9000 * std::sin(i * 0.011) + 400 * std::sin(i * 0.9)));
        // Jumps between the lowest and highest value every 40 frames, so any overshoot would leave
        // the 16-bit range.
        samples[size_t(2 * i + 1)] = int16_t(i / 40 % 2 ? 32767 : -32768);
    }
    PackedSound sound;
    sound.frames = frames;
    sound.channels = 2;
    sound.loop = sound.packed = true;
    sound.bytes = pack_blocks(samples, 2);
    // The raw samples take 280044 bytes, so the packed ones must stay below about 78412.
    EXPECT_LT(sound.bytes.size(), samples.size() * 2 * 0.28);
    ASSERT_TRUE(write_sound_file("packing.dat", {sound}));

    SoundData data;
    ASSERT_TRUE(data.open("packing.dat")) << data.error();
    const std::vector<int16_t> back = data.load(SoundId{0});
    ASSERT_EQ(back.size(), samples.size());
    double wanted = 0, lost = 0;
    for (int i = 0; i < frames; i++) {
        wanted += std::pow(samples[size_t(2 * i)], 2);
        lost += std::pow(samples[size_t(2 * i)] - back[size_t(2 * i)], 2);
        // The click may smear over 32 frames, but after that silence must come back as exact
        // zeros.
        if (i > 12032) {
            EXPECT_EQ(back[size_t(2 * i)], 0) << i;
        }
    }
    // 35 dB means that the error holds less than about 1/3162 of the energy of the left side.
    EXPECT_GT(10 * std::log10(wanted / lost), 35);

    // Read piece by piece it goes round, in step with the samples read at once.
    SoundStream stream(data, SoundId{0});
    std::vector<int16_t> piece(2 * 700);
    // 70011 is no multiple of 700, so the loop point falls inside a piece: the one from 70000 has
    // 11 frames before the end and 689 from the start. Three rounds show that no offset builds up.
    for (int at = 0; at < 3 * frames; at += 700) {
        ASSERT_EQ(stream.read(piece.data(), 700), 700);
        for (int i = 0; i < 700; i++)
            ASSERT_EQ(piece[size_t(2 * i)], back[size_t((at + i) % frames * 2)]) << at + i;
    }
    // It can start anywhere.
    for (const int from : {0, 1, 47999, 48000, 61234}) {
        SoundStream late(data, SoundId{0}, 0, from);
        ASSERT_EQ(late.read(piece.data(), 700), 700);
        // Compares both channels. Even the latest start ends at frame 61934, before the loop
        // point, so the index needs no wrapping.
        for (int i = 0; i < 2 * 700; i++)
            ASSERT_EQ(piece[size_t(i)], back[size_t(from * 2 + i)]) << from << " + " << i;
    }
}

// A sound that is not made again though its recipe changed would be heard for ever.
TEST(SoundMaking, ChangesReachTheSoundsThatTheyConcern) {
    namespace fs = std::filesystem;
    const fs::path sources = "cache_test/sources", kept = "cache_test/kept";
    fs::remove_all("cache_test");
    fs::create_directories(sources / "lib");
    // The nested braces in doors.cpp matter: the line changed later in close stands after an inner
    // closing brace, so a recipe thought to end there would be cut short.
    std::map<fs::path, std::string> texts{{sources / "lib/hits.h", "Signal hit();\n"},
                                          {sources / "doors.cpp",
                                           "static int heavy = 1;\nSOUND(open) { return hit({1}); }  // "
                                           "soft\nSOUND(close) {\n    if (heavy) {\n    }\n"
                                           "    return hit();\n}\nstatic int wood = 2;\n"},
                                          {sources / "guns.cpp", "SOUND(shot) { return hit(); }\n"}};
    const auto row = [](const char* name) {
        SoundRow result;
        result.name = result.text = name;
        return result;
    };
    // Writes the sources, opens a new cache on them and returns the names it still knows. It then
    // stores all three sounds again, so each call answers only for what changed since the call
    // before, and the order of the checks below counts.
    const auto known = [&] {
        for (const auto& [path, text] : texts) std::ofstream(path) << text;
        const SoundCache cache(sources, kept);
        std::string names;
        for (const char* name : {"open", "close", "shot"}) {
            MadeSound made;
            if (cache.read(row(name), made)) names += std::string(name) + ' ';
            made.packed.bytes = {1, 2, 3};
            made.openings.resize(1);
            cache.write(row(name), made);
        }
        return names;
    };
    // Replaces the first match only. The old text must be there, as replace() throws if find()
    // fails.
    const auto change = [&](const char* file, const char* from, const char* to) {
        std::string& text = texts[sources / file];
        text.replace(text.find(from), std::strlen(from), to);
    };
    EXPECT_EQ(known(), "");
    EXPECT_EQ(known(), "open close shot ");
    change("doors.cpp", "{1}", "{2}");
    EXPECT_EQ(known(), "close shot ");
    // The first match is in close, because open calls hit with an argument.
    change("doors.cpp", "return hit();", "return hit(3);");
    EXPECT_EQ(known(), "open shot ");
    // Neither recipe uses this variable, but code outside the recipes counts for each sound of its
    // file; guns.cpp is untouched.
    change("doors.cpp", "wood = 2", "wood = 3");
    EXPECT_EQ(known(), "shot ");
    // The library is shared, so a change there makes all three sounds unknown.
    change("lib/hits.h", "hit()", "hit(int)");
    EXPECT_EQ(known(), "");
    fs::remove_all("cache_test");
}

}  // namespace
