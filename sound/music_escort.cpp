// Escorts: C minor, 112 beats a minute, 28 bars. A march that looks over its shoulder.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// Builds a 28-bar march as five stereo parts and mixes them. The bar loop sends each bar's chord
// to march for the drums and to bow for the strings; the horn tunes are then laid over whole
// blocks by beat, and mix_song comes last because it takes the filled parts. Bars fall into blocks
// of eight, so bar / 8 picks the section and bar % 8 == 7 its closing roll. Bar 27 needs a test of
// its own, as the last block has only four bars.
static void march(Song& song, Stereo& snares, Stereo& skins, int bar, int root) {
    Dice& random = song.random;
    const double at = bar * 4, end = at + 4;
    const bool roll = bar % 8 == 7 || bar == 27;
    const char* side_drum = roll           ? "X..xX.xxXooxXxxX"
                            : bar / 8 == 2 ? "X...o.o.x...o.oo"
                                           : "X..oX.xxX.oox.xx";
    song.rhythm(snares, side_drum, at, end, {1, -0.15}, [&](double strength) {
        return snare(random, random.between(214, 226), 0.13 + 0.05 * strength, 1.1);
    });
    // Roots above G drop an octave, which keeps the drum between keys 32 and 43: G is 36 + 7 = 43,
    // but G# is 36 + 8 - 12 = 32.
    const double kettle = pitch_of(36 + root - (root > 7 ? 12 : 0));
    song.rhythm(skins,
                roll      ? "X.......X.x.X.xx"
                : bar % 2 ? "X.........x.x..."
                          : "X...............",
                at, end, {1, 0.25}, [&](double) { return drum(random, kettle, 0.9, 0.25); });
    if (bar % 8 == 0) skins.add_round(cymbal(random, 2.4, 290), song.time(at), 0.3, 0.4);
}

// Low strings dig in, eighth by eighth; high ones tremble and don't let go.
static void bow(Song& song, Stereo& low, Stereo& high, int bar, const Chord& chord) {
    const double at = bar * 4, beat = song.beat();
    song.pattern("X.x.x.x.X.x.x.x.", at, at + 4, [&](double when, double strength, int sign) {
        // Basses under key 40 go up an octave, so C2 (36) plays as 48 while F2 (41) stays. In each
        // fourth bar the strokes on signs 12 and 14 climb a fifth.
        const int key = chord.bass + (chord.bass < 40 ? 12 : 0) + (bar % 4 == 3 && sign >= 12 ? 7 : 0);
        const Curve bite = [=](double t) { return 500 + 2300 * strength * std::exp(-t * 9); };
        low.add_round(strings(song.random, {key, key + 12}, beat * 0.36, bite, 0.012, 0.07, 4),
                      song.time_loosely(when), strength);
    });
    // Until bar 16 the tremolo keeps to the second half of a block, bars 4 to 7 and 12 to 15; from
    // there on it plays in every bar.
    if (bar < 16 && bar % 8 < 4) return;
    for (int i = 0; i < 16; i++)
        high.add_round(
            strings(song.random, {chord.keys[2] + 12, chord.keys[1] + 12}, beat * 0.2, 3000, 0.02, 0.05, 2),
            song.time_loosely(at + i * 0.25), i % 4 ? 0.5 : 0.7);
}

SOUND(music_escort) {
    Song song("escort", 112, 28);
    const Chord Cm("C2 | G3 C4 D#4"), Ab("G#2 | G#3 C4 D#4"), Fm("F2 | G#3 C4 F4"), G("G2 | G3 B3 D4"),
        Eb("D#2 | G3 A#3 D#4"), Db("C#2 | G#3 C#4 F4"), Bb("A#2 | F3 A#3 D4");
    // One chord a bar, read by bar number with no range check, so the list must be at least as
    // long as the song.
    const std::vector<Chord> chords{Cm, Cm, Ab,      G,  Cm, Cm, Fm, G,  /**/ Cm, Bb, Ab,      G,  Cm, Eb,
                                    Db, G,  /**/ Ab, Ab, Eb, Bb, Fm, Fm, G,       G,  /**/ Cm, Ab, Db, G};

    Stereo snares = song.part(), skins = song.part(), low = song.part(), high = song.part(),
           horns = song.part();
    for (int bar = 0; bar < song.bars; bar++) {
        march(song, snares, skins, bar, chords[size_t(bar)].bass % 12);
        bow(song, low, high, bar, chords[size_t(bar)]);
    }
    // octave multiplies the pitch itself, so 0.5 plays the same tune an octave lower.
    const auto play = [&](const std::string& notes, double at, const Touch& touch, double octave = 1) {
        song.melody(horns, notes, at, touch, [&](double pitch, double length, double strength) {
            return brass(song.random, pitch * octave, length * 0.92, strength * 0.75);
        });
    };
    play(
        "C4/1.5 G4/.5 D#4/2 | D#4/.75 D4/.25 C4/3 | C4/1.5 G#4/.5 D#5/2 | D5/1.5 B4/.5 G4/2 | C5/1.5 G4/.5 "
        "D#5/2 | G5/1.5 D#5/.5 C5/2 | F4/1 G#4/1 C5/2 | B4/1 D5/1 G4/2",
        0, {0.6, -0.3, 6});
    const char* answer =
        "C5/1.5 D#5/.5 G5/2 | F5/1.5 D5/.5 A#4/2 | G#4/1 C5/1 D#5/2 | D5/2 G4/2 | C5/1.5 D#5/.5 G5/2 | "
        "G5/1.5 A#5/.5 D#5/2 | F5/1.5 C#5/.5 G#4/2 | B4/1 D5/1 G5/2!";
    play(answer, 32, {1, -0.2, 6});
    play(answer, 32, {0.6, 0.4, 6}, 0.5);
    const char* grieves =
        "C5/3 D#5/1 | G#5/4 | G5/3 D#5/1 | F5/2 D5/2 | C5/3 F5/1 | G#5/2 F5/2 | D5/4 | G5/2 B4/2 | C5/2 G4/2 "
        "| C5/1 D#5/1 G#5/2 | F5/2 C#5/2 | D5/1 B4/1 G4/2!";
    play(grieves, 64, {0.9, -0.3, 6});
    play(grieves, 64, {0.6, 0.3, 6}, 0.5);
    return mix_song(
        {{snares, -8, 0.12}, {skins, -8, 0.15}, {low, -6, 0.15}, {horns, -6, 0.25}, {high, -12, 0.25}},
        {.room = {1.7, 0.4, 1.3, 0.02, 5500, 150}}, chords);
}
