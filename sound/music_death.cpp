// The music of death, in D minor. The sting ends open, and the loop that follows takes its chord.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// Makes a short sting and a longer loop that share this one room, so that the second seems to
// sound in the same place as the first. The sting is laid out by hand in seconds and brings its
// own reverberation, cut and fade. The loop uses a Song: it fills five parts chord by chord in
// beats, adds a melody over them, and leaves room and echo to mix_song.
static const Space cathedral{3.6, 0.4, 1.8, 0.03, 4200, 60};

SOUND(music_death_sting) {
    const double length = 6;
    Stereo out(length + 3);  // what is longer is cut, not folded
    // Two drums an octave and less apart, 73.4 Hz on the left and 55 on the right, which comes
    // 0.06 seconds later and makes the stroke wide.
    for (double place : {-0.3, 0.3})
        out.add_round(drum(random, place < 0 ? 73.4 : 55, 1.6, 0.3), place < 0 ? 0 : 0.06, 0.8, place);
    // Low brass falls by half a tone and stays there.
    for (int key : {39, 46, 51})
        for (bool second : {false, true}) {
            // The first note lasts 0.85 seconds and the second begins at 0.95, so they do not run
            // into each other. Keys 39, 46 and 51 fall to 38, 45 and 50: D, A and D.
            const double at = (second ? 0.95 : 0) + random.between(0, 0.02), level = key == 39   ? 0.5
                                                                                     : key == 46 ? 0.4
                                                                                                 : 0.25;
            out.add_round(brass(random, pitch_of(second ? key - 1 : key), second ? 2.3 : 0.85, 0.62, 4), at,
                          level, (key - 44) * 0.05);
        }
    // One deep stroke marks the fall of the brass; the second, 0.07 seconds later, has half its
    // strength.
    for (double at : {0.95, 1.02}) out.add_round(drum(random, 36.7, 2.2, 0.1), at, at > 1 ? 0.4 : 0.8);
    // An open fifth, and one note above it that asks.
    for (int key : {50, 57}) out.add_round(felt_piano(random, pitch_of(key), 3.4, 0.7), 2.35, 0.5, -0.2);
    out.add_round(felt_piano(random, pitch_of(69), 3.4, 0.5), 2.9, 0.5, 0.3);
    out.add_round(strings(
                      random, {50, 57, 62}, 3.2,
                      [](double t) { return 400 + 900 * std::sin(pi * std::min(1.0, t / 3.4)); }, 1.4, 1),
                  1.6, 0.5);
    // Must be taken before the loop. The loop adds reverberation to the left ear first, and a
    // middle made inside it would carry that into the right.
    const Signal middle = mix({{out.left, 0.5}, {out.right, 0.5}});
    for (int side = 0; side < 2; side++) {
        Signal& ear = side ? out.right : out.left;
        // The order matters: the cut leaves exactly 6 seconds, the tail is added within them, and
        // the fade comes last so that it also brings the tail to silence. The fade at the start is
        // 0, so the first stroke keeps its edge.
        ear = cut(std::move(ear), length);
        add(ear, tail(middle, cathedral, length, side), 0, 0.5);
        ear = fade_ends(std::move(ear), 0, 1.6);
    }
    return out;
}

// Many voices far off that sing an 'a'.
static Stereo far_choir(Dice& random, const std::vector<int>& keys, double length) {
    // The voices are strings. Three narrow bands at 650, 1080 and 2650 Hz stand for the resonances
    // of the mouth that make an 'a'.
    Stereo voices = strings(random, keys, length, 2600, 2.2, 2, 6, 0.005);
    for (Signal* side : {&voices.left, &voices.right})
        *side = mix({{band(*side, 650, 5), 1}, {band(*side, 1080, 7), 0.55}, {band(*side, 2650, 8), 0.2}});
    return voices;
}

// 12 bars at 72 beats a minute last 40 seconds: six chords of eight beats, 6.7 seconds each.
SOUND(music_after_death) {
    Song song("after death", 72, 12);
    Stereo piano = song.part(), bowed = song.part(), choir = song.part(), low = song.part(),
           heart = song.part();
    const std::vector<Chord> chords{{"D2 | D3 A3 C4 F4"},   {"A#1 | D3 A#3 D4 F4"}, {"G2 | D3 G3 A#3 F4"},
                                    {"A1 | C#3 A3 C#4 E4"}, {"D2 | F3 A3 D4 E4"},   {"A1 | E3 G3 A#3 C#4"}};
    // Notes for the choir, one set for each chord by the same index; both lists must stay equally
    // long.
    const std::vector<int> above[] = {{69, 74, 77}, {70, 74, 77}, {70, 74, 79},
                                      {69, 73, 76}, {69, 74, 77}, {67, 69, 76}};
    const double beat = song.beat(), length = 8 * beat;
    for (size_t i = 0; i < chords.size(); i++) {  // two bars each
        const Chord& chord = chords[i];
        const double at = 8.0 * double(i), start = song.time(at), root = pitch_of(chord.bass);
        bowed.add_round(strings(
                            song.random, chord.keys, length * 0.95,
                            [=](double t) { return 520 + 700 * std::sin(pi * std::min(1.0, t / length)); },
                            1.4, 1.8, 6, 0.006),
                        start - 0.15);
        choir.add_round(far_choir(song.random, above[i], length * 0.9), start + 0.3);
        // The saw is tuned 0.1 % above the sine, which makes the ground sway slowly. Filtered at
        // 190 Hz, it adds a little body to the pure tone.
        const Signal ground = mix({{sine(length + 1.5, root), 1},
                                   {low_pass(oscillator(Wave::saw, length + 1.5, root * 1.001), 190), 0.7}});
        low.add_round(fade_ends(ground, 1.2, 1.5), start - 0.2);
        // half counts beats and second counts seconds: the double stroke keeps its 0.3 seconds
        // whatever the tempo, while the pairs come every four beats.
        for (double half : {0.0, 4.0})  // a slow heart
            for (double second : {0.0, 0.3})
                heart.add_round(low_pass(drum(song.random, 58, 0.5, 0.05), 240),
                                song.time(at + half) + second, second > 0 ? 0.55 : 1);
        // The broken chord takes keys 0, 2, 1 and 3, two beats apart and an octave up. Odd chords
        // stop after three notes. Index 3 needs four keys in each even chord.
        const int order[] = {0, 2, 1, 3};
        for (int k = 0; k < (i % 2 ? 3 : 4); k++)
            piano.add_round(felt_piano(song.random, pitch_of(chord.keys[size_t(order[k])] + 12), 3.2,
                                       0.28 + (k ? 0 : 0.08)),
                            song.time_loosely(at + k * 2, 12), 0.7, -0.2 + 0.12 * k);
    }
    // Each stretch between bars in the text adds up to eight beats, the length of one chord. Keep
    // that sum when changing notes, or the tune slides off its harmony.
    song.melody(piano,
                "-/1 A5/1 F5/2 D5/3 -/1 | -/1 D5/1 F5/1 A#5/1 F5/3 -/1 | -/1 A#5/1 A5/1 G5/1 D5/4 | -/1 E5/1 "
                "C#5/2 A4/3 -/1 | "
                "-/1 A5/1 D6/1.5 C6/.5 A5/3 -/1 | -/1 G5/1 E5/1 C#5/1 A#4/2 E5/2",
                0, {1, 0.1, 12}, [&](double pitch, double held, double) {
                    return felt_piano(song.random, pitch, held + 1.2, 0.42);
                });
    piano.around([](Signal x) { return low_pass(std::move(x), 7500); }, 1);
    return mix_song(
        {{piano, -4.5, 0.5, 0.2}, {bowed, -7, 0.25}, {choir, -13, 0.8}, {low, -12}, {heart, -11, 0.15}},
        {.room = cathedral, .echo_time = beat * 1.5, .echo_top = 1600, .bottom = 26}, chords);
}
