// Music that creatures make: a pearl that sings to itself, and the arena of the worm.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// Makes two pieces, a quiet one of glass and strings and a loud one of drums and brass. Both fill
// separate parts of a Song first, with chords and beats as the common grid, and mix them to one
// channel at the end. The nest lays its sustained sounds chord by chord and then adds two melodies
// to one bell part. The worm goes bar by bar through beat_skins, which also collects the drum
// hits; these later duck the bass, so they must be complete before the mix.
SOUND(music_nest) {  // F sharp lydian, glass and a bow
    Song song("nest", 64, 16);
    Dice& dice = song.random;
    Stereo bells = song.part(), bowed = song.part(), breath = song.part();
    const std::vector<Chord> chords{
        {"F#2 | C#4 F#4 A#4"}, {"F#2 | C4 E4 G#4"},   {"C#3 | C#4 F4 G#4"}, {"D#3 | A#3 D#4 F#4"},
        {"F#2 | C#4 F#4 A#4"}, {"G#2 | C4 D#4 G#4"},  {"A#2 | C#4 F4 A#4"}, {"F#2 | C#4 F#4 C5"},
        {"D#3 | A#3 D#4 F#4"}, {"G#2 | C4 D#4 G#4"},  {"C#3 | C#4 F4 G#4"}, {"F#2 | C#4 F#4 A#4"},
        {"A#2 | C#4 F4 A#4"},  {"D#3 | A#3 D#4 F#4"}, {"G#2 | C4 D#4 G#4"}, {"C#3 | C#4 F4 G#4"}};
    // Four beats at 64 a minute: 3.75 seconds, one bar and one chord.
    const double length = 4 * song.beat();
    for (size_t bar = 0; bar < chords.size(); bar++) {
        const double start = song.time(4.0 * double(bar)), root = pitch_of(chords[bar].bass + 12);
        // The strings open from 700 to 2200 Hz in the middle of the bar and close again. The limit
        // of 1 holds the sine at zero once t passes length; without it the pitch of the filter
        // would fall below 700.
        bowed.add_round(strings(
                            dice, chords[bar].keys, length,
                            [=](double t) { return 700 + 1500 * std::sin(pi * std::min(1.0, t / length)); },
                            1.3, 1.6, 5, 0.005),
                        start - 0.3);
        // The tone outlasts its bar by 1.5 seconds and starts 0.2 early, so its long fade out
        // overlaps the fade in of the next root.
        breath.add_round(
            fade_ends(mix({{sine(length + 1.5, root), 1}, {sine(length + 1.5, root * 2), 0.25}}), 1.4, 1.5),
            start - 0.2);
    }
    // A tune that forgets how it began.
    song.melody(bells,
                "C#6/1.5 A#5/.5 F#6/2 | E6/1 C6/2 G#5/1 | F6/1.5 C#6/.5 G#5/1 C#6/1 | D#6/3 A#5/1 | "
                "A#5/.5 C#6/.5 F#6/1.5 A#6/.5 C#6/1 | C6/2 D#6/1 G#6/1 | F6/1 C#6/1 A#5/2 | C6/1 F#5/2 C#6/1",
                0, {1, 0, 18}, [&](double pitch, double, double strength) {
                    Signal note = glass_bell(dice, pitch, 4, strength * 0.8);
                    // A softer octave below follows 0.03 seconds later and thickens the stroke. In
                    // about three of ten notes an octave above answers after three quarters of a
                    // beat, 0.7 seconds.
                    add(note, glass_bell(dice, pitch / 2, 4, 0.3), 0.03, 0.5);
                    if (dice.chance(0.3))
                        add(note, glass_bell(dice, pitch * 2, 2.5, 0.3), song.beat() * 0.75, 0.35);
                    return note;
                });
    // Then it listens to itself, lower and slower.
    song.melody(
        bells,
        "F#5/2 A#5/1 D#6/1 | C6/3 G#5/1 | F5/1 G#5/1 C#6/2 | A#5/1.5 F#5/.5 C#6/2 | F6/2 C#6/1 A#5/1 | "
        "D#6/1 F#6/3 | G#6/1 D#6/1 C6/2 | F6/2 C#6/1 -/1",
        32, {1, 0, 18}, [&](double pitch, double, double strength) {
            // The written pitch is halved, so F#5 sounds as F#4. The answer below uses twice the
            // written pitch and lies two octaves above the note that is heard.
            Signal note = glass_bell(dice, pitch / 2, 5, strength * 0.7);
            if (dice.chance(0.4)) add(note, glass_bell(dice, pitch * 2, 2.5, 0.3), song.beat() * 1.5, 0.3);
            return note;
        });
    // The echo repeats after the same three quarters of a beat as the answering glass of the first
    // tune, so the two fall together.
    return one_channel(mix_song({{bells, -5, 0.5, 0.3}, {bowed, -6, 0.35}, {breath, -12}},
                                {.room = {4, 0.6, 2, 0.03, 8000, 150},
                                 .echo_time = song.beat() * 0.75,
                                 .echo_top = 4000,
                                 .bottom = 80},
                                chords));
}

// Big skins in two places at once, small ones that answer, and sheets of iron.
static void beat_skins(Song& song, Stereo& skins, Stereo& iron, std::vector<double>& hits, int bar,
                       int root) {
    Dice& dice = song.random;
    // Keeps the big drum in one octave, keys 31 to 42: root 1 gives 37, while root 10 would give
    // 46 and is dropped to 34.
    const double at = bar * 4, end = at + 4, low = pitch_of(36 + root - (root > 6 ? 12 : 0));
    song.pattern(bar % 8 == 7 ? "X.xxX.xxX.xxXXXX"
                 : bar % 2    ? "X..x..X..x..X.x."
                              : "X..x..X..xX.....",
                 at, end, [&](double beat, double strength, int sign) {
                     // Keeps the exact time of the beat, although the drums below are laid loosely
                     // around it. The ducking of the bass follows the beat, not the scatter.
                     hits.push_back(song.time(beat));
                     // Two separate drums, one on each side, each with its own small change of
                     // pitch and time. That makes them two players instead of one in the middle.
                     // Signs 0, 6 and 12 sound low, the others a fifth higher.
                     for (double side : {-0.3, 0.3})
                         skins.add_round(
                             drum(dice, low * (sign % 6 ? 1.5 : 1) * dice.between(0.99, 1.01), 0.7, 0.6),
                             song.time_loosely(beat, 6), strength, side);
                 });
    // The small skins wait for the second block. Signs that divide by 3 take the lower pitch,
    // 130.8 Hz.
    if (bar >= 8)
        song.rhythm(skins, "..o.xxo...o.xxox", at, end, {0.5, 0.5},
                    [&](double, int sign) { return drum(dice, sign % 3 ? 196 : 130.8, 0.25, 0.8); });
    song.rhythm(iron, bar / 8 == 1 ? "....X.......X..x" : "....X.......X...", at, end, {1, 0.2}, [&](double) {
        return struck(sheet(dice, dice.between(210, 260), 7000, 50, 0.5, 0.4, 0.1), 0.4, 1.2, dice, 0.6);
    });
    if (bar % 8 == 0) iron.add_round(cymbal(dice, 3, 240), song.time(at), 0.5, -0.3);
}

// 24 bars at 128 beats a minute last 45 seconds, in three blocks of eight. Block 0 has no tune,
// block 1 brings the first tune and the throat, block 2 a denser bass and the second tune.
SOUND(music_worm) {  // C phrygian
    Song song("worm", 128, 24);
    Dice& dice = song.random;
    const double beat = song.beat();
    Stereo skins = song.part(), iron = song.part(), bass = song.part(), horns = song.part(),
           throat = song.part();
    std::vector<double> hits;
    const Chord Cm("C2 | C3 G3 D#4"), Db("C#2 | C#3 G#3 C#4"), Bb("A#1 | A#2 F3 A#3"), Fm("F2 | C3 G#3 C4"),
        Ab("G#1 | G#2 D#3 C4");
    const std::vector<Chord> chords{Cm, Cm, Cm, Db, Cm,      Cm, Bb, Db, /**/ Cm, Db, Cm, Bb,
                                    Ab, Fm, Db, Db, /**/ Cm, Cm, Db, Db, Cm,      Bb, Db, Cm};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8;
        const Chord& chord = chords[size_t(bar)];
        beat_skins(song, skins, iron, hits, bar, chord.bass % 12);
        // The seventh sign, index 6, jumps up an octave in both patterns.
        song.rhythm(bass, block == 2 ? "X.xxX.xxX.xxX.xx" : "X.x.X.xxX.x.X.x.", at, at + 4, {1, 0, 2},
                    [&](double strength, int sign) {
                        return drive(synth_bass(dice, pitch_of(chord.bass + (sign == 6 ? 12 : 0)),
                                                beat * 0.42, strength),
                                     3.5);
                    });
        // Horns play on every second bar, and in the last block on each one. In block 1 they hold
        // for three beats under the tune. The three keys spread from left to right at -0.4, 0 and
        // 0.4.
        if (bar % 2 == 0 || block == 2)
            for (size_t i = 0; i < chord.keys.size(); i++)
                horns.add_round(brass(dice, pitch_of(chord.keys[i]), beat * (block == 1 ? 3 : 1.3), 0.8, 3),
                                song.time_loosely(at, 8), i ? 0.7 : 1, -0.4 + 0.4 * double(i));
        // Only bars 10 and 14, one beat after the bar begins.
        if (block == 1 && bar % 4 == 2)
            throat.add_round(say("go5a6", {55, 0.5, 0.5, 0.9, 0.05, 1}, dice,
                                 line({{0, 0.8}, {0.3, 1.3}, {1, 0.7}}), 1.6, 0.4),
                             song.time(at + 1));
    }
    // Plays a tune twice from opposite sides, the second time an octave lower and softer. The
    // position is in beats, so 32 and 64 are the starts of bars 8 and 16.
    const auto play = [&](const char* notes, double at) {
        song.melody(horns, notes, at, {1, 0.2, 8}, [&](double pitch, double length, double) {
            return brass(dice, pitch, length * 0.9, 0.9, 4);
        });
        song.melody(horns, notes, at, {0.8, -0.3, 8}, [&](double pitch, double length, double) {
            return brass(dice, pitch / 2, length * 0.9, 0.8, 3);
        });
    };
    play(
        "G4/2 C5/1 G4/1 | G#4/3 C#4/1 | C4/2 D#4/1 G4/1 | F4/2 A#4/2 | G#4/2 C5/2 | C5/1 G#4/1 F4/2 | C#5/3 "
        "G#4/1 | C#4/4",
        32);
    play(
        "C5/2 G4/1 C5/1 | C5/1 G4/1 C4/2 | C#5/2 G#4/1 F4/1 | C#5/4 | C5/1 D#5/1 C5/1 G4/1 | A#4/2 F4/2 | "
        "C#5/1 G#4/1 C#5/2 | C5/3! -/1",
        64);
    // Stands after the loop because it needs all hits, and before the mix because only the bass
    // should give way.
    duck(bass, hits, 0.35, 0.07);
    // Adds a squeezed, overdriven copy beneath the plain drums: the copy lifts their ring, while
    // the plain sound at 0.85 keeps the strokes sharp.
    skins.around([](const Signal& x) {
        return mix({{x, 0.85}, {drive(compress(x, -24, 5, 0.003, 0.09), 1.6), 0.4}});
    });
    return one_channel(mix_song(
        {{skins, -4.5, 0.2}, {iron, -12, 0.25}, {bass, -6, 0.03}, {horns, -6, 0.25}, {throat, -13, 0.5}},
        {.room = {2, 0.35, 1.6, 0.02, 4500, 120}}, chords));
}
