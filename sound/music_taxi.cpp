// Taxi rides: D dorian with a swing, 96 beats a minute, 24 bars. Groove, a tune on the vibraphone, a turn
// round the corner.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

static Stereo drums(Song& song, std::vector<double>& kicks) {
    Dice& random = song.random;
    Stereo part = song.part();
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4, end = at + 4;
        song.pattern(bar % 2 ? "X.....x...x..x.." : "X......x..x.....", at, end,
                     [&](double beat, double strength, int) {
                         // The loosened time is taken once and kept, so that this stroke and the
                         // dip that duck later puts into the bass share one moment; a second call
                         // to time_loosely could answer differently. The caller needs the list
                         // full before it ducks the bass.
                         kicks.push_back(song.time_loosely(beat));
                         part.add_round(kick(random, 56, 0.2, 0.35), kicks.back(), 0.7 * strength);
                     });
        // The last bar of each eight gets its own figure: bars 7, 15 and 23. Of the rest, bars 1,
        // 5, 9 and so on take the second string, and bar 6, for example, the third.
        const char* backbeat = bar % 8 == 7   ? "....X..o.o..X.xx"
                               : bar % 4 == 1 ? "....X..o....X..o"
                                              : "....X....o..X...";
        song.rhythm(part, backbeat, at, end, {0.45}, [&](double strength) {
            const bool ghost = strength < 0.5;
            return snare(random, random.between(205, 215), ghost ? 0.06 : 0.15, ghost ? 0.5 : 0.7);
        });
        song.rhythm(part, bar % 8 > 3 ? "xoXoxoXoxoXoxoX." : "x.Xox.Xox.Xox.Xo", at, end, {0.11, 0.3},
                    [&](double strength) { return hat(random, 0.03 + 0.035 * strength); });
        song.rhythm(part, "oxXxoxXxoxXxoxXx", at, end, {0.05, -0.5, 5},
                    [&](double) { return shaker(random, 0.055); });
        if (bar >= 4)
            song.rhythm(part, "..x..x.o..x.xo..", at, end, {0.17, -0.35, 6}, [&](double, int sign) {
                return drum(random, sign % 5 ? 262 : 196, 0.17, 0.5);
            });  // congas
    }
    part.around([](const Signal& x) { return mix({{x, 0.9}, {compress(x, -26, 4, 0.004, 0.08), 0.35}}); }, 1);
    return part;
}

static void play_bass(Song& song, Stereo& part, int bar, int root, int next) {
    // Notes are counted from the root, so leads_on is too. It lies a semitone from the next root,
    // on the side we come from: from 38 up to 43 it is 43 - 1 - 38 = 4, from 43 down to 36 it is
    // 36 + 1 - 43 = -6. An unchanged root takes the upper neighbour, 1. With C on a multiple of
    // 12, as in MIDI, roots C and F get the major seventh, 11 semitones, the others the minor one.
    const int seventh = root % 12 == 0 || root % 12 == 5 ? 11 : 10,
              leads_on = next + (next > root ? -1 : 1) - root;
    // Start and length in beats, semitones above the root, strength. Only the odd bars end on
    // leads_on, so the step into the next chord comes every second bar.
    const std::vector<Note> lines[2] = {{{0, 0.9, 0, 1},
                                         {1.5, 0.2, 0, 0.55},
                                         {1.75, 0.25, 7, 0.7},
                                         {2.5, 0.3, 12, 0.85},
                                         {2.75, 0.2, seventh, 0.6},
                                         {3.25, 0.5, 7, 0.8}},
                                        {{0, 0.7, 0, 1},
                                         {1.25, 0.2, 12, 0.6},
                                         {1.75, 0.35, 0, 0.8},
                                         {2.5, 0.4, 7, 0.8},
                                         {3.25, 0.2, seventh, 0.6},
                                         {3.5, 0.4, leads_on, 0.85}}};
    for (const Note& note : lines[bar % 2])
        part.add_round(
            finger_bass(song.random, pitch_of(root + note.key), note.length * song.beat(), note.strength),
            song.time_loosely(bar * 4 + note.at), note.strength);
}

// Two hands on an electric piano: the left holds, the right answers the bass.
static void play_piano(Song& song, Stereo& part, int bar, const Chord& chord) {
    static const std::vector<std::pair<double, double>> rhythms[4] = {{{0, 0.9}, {1.75, 0.3}, {2.5, 1.2}},
                                                                      {{0.75, 0.3}, {1.5, 1.6}, {3.5, 0.3}},
                                                                      {{0, 1.4}, {2.25, 0.25}, {2.75, 0.9}},
                                                                      {{0.5, 0.4}, {1.75, 0.9}, {3.25, 0.6}}};
    Dice& random = song.random;
    for (const auto& [at, length] : rhythms[bar % 4]) {
        const double strength = random.between(0.35, 0.8);
        double roll = 0;  // fingers land one after the other
        for (int key : chord.keys) {
            // roll grows before it is added, so four keys come 0.004, 0.008, 0.012 and 0.016 late,
            // each on top of a loosened time of its own.
            const double when = song.time_loosely(bar * 4 + at) + (roll += 0.004);
            const Signal note =
                electric_piano(random, pitch_of(key < 52 ? key + 12 : key), length * song.beat(),
                               std::min(1.0, strength * random.between(0.85, 1.15)));
            // The place is fixed when the note starts. The 96 beats last 60 seconds, in which 0.8
            // turns a second make 48 whole ones, so the swing meets itself where the music starts
            // over.
            part.add_round(note, when, 1, 0.55 * std::sin(turn * 0.8 * when));  // its speakers turn
        }
    }
}

static void play_guitar(Song& song, Stereo& part, int bar, const Chord& chord, double side) {
    std::vector<int> high;
    for (int key : chord.keys) high.push_back(key + 12);
    // side decides more than the place: the positive one plays at 1 and its tone moves with sign
    // between 900, 1600 and 2300, the other plays at 0.7 with a fixed 1300. That keeps the two
    // guitars apart.
    song.rhythm(part, bar % 2 ? "..x.o.xo..x..ox." : "..x..ox...xo.ox.", bar * 4, bar * 4 + 4,
                {side > 0 ? 1 : 0.7, side, 5}, [&](double strength, int sign) {
                    return muted_strum(song.random, high, strength < 0.5 ? 0.03 : 0.11, strength,
                                       side > 0 ? 900 + 700 * (sign % 3) : 1300);
                });
}

SOUND(music_taxi) {
    Song song("taxi", 96, 24, 0.3);
    const Chord Dm("D2 | F3 A3 C4 E4"), G("G2 | F3 A3 B3 E4"), C("C2 | E3 G3 B3 D4"), A("A2 | G3 C#4 E4 A4"),
        F("F2 | E3 A3 C4 G4"), Em("E2 | D3 G3 B3 E4"), Bb("A#2 | D3 F3 A#3 C4");
    // One chord a bar, so there must be at least song.bars of them. The 24 in the call of
    // play_bass, which leads the last bar back to the first chord, has to follow when their number
    // changes.
    const std::vector<Chord> chords{Dm, G, C, A, Dm,     G,  C,  A, /**/ Dm, G,  C,  A,
                                    Dm, G, C, A, /**/ F, Em, Dm, G, F,       Em, Bb, A};

    std::vector<double> kicks;
    // All players draw from song.random, so the order of these calls and of those in the loop
    // below decides which numbers each one gets. Moving one alters what is played after it.
    Stereo beat = drums(song, kicks), piano = song.part(), bass = song.part(), guitar = song.part(),
           vibes = song.part();
    for (int bar = 0; bar < song.bars; bar++) {
        const Chord& chord = chords[size_t(bar)];
        play_bass(song, bass, bar, chord.bass, chords[size_t(bar + 1) % 24].bass);
        play_piano(song, piano, bar, chord);
        if (bar >= 4) play_guitar(song, guitar, bar, chord, 0.8);
        if (bar >= 16) play_guitar(song, guitar, bar, chord, -0.8);
    }
    const auto play = [&](const std::string& notes, double at, double level) {
        const auto bar_of_steel = [&](double pitch, double length, double strength) {
            return vibraphone(song.random, pitch, length, strength);
        };
        song.melody(vibes, notes, at, {level, -0.3, 6}, bar_of_steel);
        // A fainter double on the other side, 0.03 beats or about 19 milliseconds late, which
        // widens the instrument.
        song.melody(vibes, notes, at + 0.03, {level * 0.35, 0.8, 6}, bar_of_steel);
    };
    // Each entry is a note and its length in beats, a dash is a rest, and a stroke parts the bars.
    // Four bars from beat 16 end at 32, where the next tune begins; its eight bars end at 64,
    // where the third one does.
    play("-/2 A5/2 | B5/3 -/1 | E5/4 | C#5/2 E5/2", 16, 0.5);
    play(
        "-/.5 A5/.5 C6/.5 D6/1 C6/.5 A5/1 | G5/.5 A5/.5 -/.5 B5/.5 D6/1 -/1 | B5/.75 G5/.25 E5/1 -/.5 D5/.5 "
        "E5/.5 G5/.5 | G5/.75 E5/.75 C#5/.5 A4/1 -/1 | "
        "-/.5 F5/.5 A5/.5 C6/.5 E6/1 D6/.5 C6/.5 | B5/.75 A5/.25 G5/1 -/.5 F5/.5 G5/.5 B5/.5 | D6/1.5 B5/.5 "
        "G5/1 E5/1 | E5/.5 G5/.5 A5/.5 C#6/.5 E6/1 -/1",
        32, 1);
    play(
        "A5/1.5 C6/.5 E6/1 C6/1 | B5/1.5 G5/.5 F#5/.5 G5/1.5 | F5/1 A5/.5 C6/.5 E6/1 D6/1 | D6/.75 B5/.75 "
        "A5/.5 G5/1 -/1 | "
        "A5/1.5 C6/.5 F6/1 E6/1 | D6/1 B5/.5 G5/.5 E5/2 | F5/.5 A#5/.5 C6/.5 D6/.5 F6/1 D6/1 | C#6/.5 A5/.5 "
        "G5/.5 A5/.5 E5/1 -/1",
        64, 0.9);

    piano.around(
        [](Signal x) { return drive(low_pass(boost(scaled(std::move(x), 0.5), 1800, 2, 0.8), 6500), 1.3); });
    duck(bass, kicks, 0.25, 0.05);
    return mix_song(
        {{beat, -4.5, 0.05}, {bass, -6}, {vibes, -7, 0.2, 0.3}, {piano, -7, 0.1}, {guitar, -12, 0.06}},
        {.room = {0.9, 0.5, 0.7, 0.012, 7000, 250}, .echo_time = song.beat() * 0.75, .echo_top = 2800},
        chords);
}
