// The search for a lost item: A minor, 128 beats a minute, 32 bars. A clock that ticks and someone on tiptoe.
// Nothing low, so that it can get faster.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// The clock is made of wood, and keeps in tune with the chord.
static void tick(Song& song, Stereo& part, int bar, double pitch) {
    const double at = bar * 4, end = at + 4;
    // Four blocks of eight bars; the voices below join by block, so the clock grows busier as the
    // song goes on.
    const int block = bar / 8;
    // Places 0 and 8 sound an octave above 4 and 12, which makes the tick and the tock. The
    // function takes the place as well as the strength because the pitch depends on it.
    song.rhythm(part, "X...x...X...x...", at, end, {1, -0.15, 0},
                [&](double, int sign) { return wood_block(song.random, pitch * (sign % 8 ? 1 : 2)); });
    if (block > 0)
        song.rhythm(part, "..o...o...o..oo.", at, end, {0.8, 0.5},
                    [&](double) { return wood_block(song.random, pitch * 3); });
    if (block == 3)
        song.rhythm(part, "oxoxoxoxoxoxoxox", at, end, {0.35, -0.6},
                    [&](double) { return shaker(song.random, 0.04); });
    // The sign picks the factor: places 8, 10, 11, 12 and 14 give 3, 2, 3, 1 and 3 times the
    // pitch, all in tune with the tick.
    if (bar % 8 == 7)
        song.rhythm(part, "........x.xxX.X.", at, end, {1, 0.2, 0},
                    [&](double, int sign) { return wood_block(song.random, pitch * (1 + sign % 3)); });
}

// Sets two bass notes in each bar and short chords between them, then adds a broken chord in the
// blocks that want one.
static void tiptoe(Song& song, Stereo& low, Stereo& plucks, int bar, const Chord& chord) {
    Dice& random = song.random;
    const double at = bar * 4;
    const int block = bar / 8;
    for (double beat : {0.0, 2.0}) {
        // Beat 0 always has the bass of the chord; beat 2 goes a fifth higher in odd bars only.
        const int key = chord.bass + (beat > 0 && bar % 2 ? 7 : 0);
        low.add_round(finger_bass(random, pitch_of(key), 0.3, 0.5), song.time_loosely(at + beat), 1, 0.1);
    }
    song.pattern(block == 2 ? "..x..x....x..x.." : "....x.......x.o.", at, at + 4,
                 [&](double beat, double strength, int) {
                     for (size_t i = 0; i < chord.keys.size(); i++)
                         plucks.add_round(pluck(random, pitch_of(chord.keys[i]), 0.3, 1500, 0.36, 0.19),
                                          song.time_loosely(beat) + double(i) * 0.006, strength,
                                          -0.4 + 0.4 * double(i));
                 });
    // Blocks 0 and 2 end here, so anything added below is heard in blocks 1 and 3 only.
    if (block % 2 == 0) return;
    for (int i = 0; i < 8; i++) {  // a second hand picks the chord apart
        // With three keys, steps of two walk down the chord, and bar shifts the first key: bar 8
        // starts 2, 1, 0, bar 9 starts 0, 2, 1.
        const int key = chord.keys[size_t(i * 2 + bar) % chord.keys.size()] + 12;
        plucks.add_round(pluck(random, pitch_of(key), 0.25, 2600, 0.28, 0.18),
                         song.time_loosely(at + i * 0.5), i % 2 ? 0.4 : 0.6, i % 2 ? 0.7 : -0.7);
    }
}

SOUND(music_lost_item) {
    Song song("lost item", 128, 32);
    const Chord Am("A2 | A3 C4 E4"), F("F2 | A3 C4 F4"), Dm("D3 | A3 D4 F4"), E("E3 | G#3 B3 E4"),
        C("C3 | G3 C4 E4"), G("G2 | G3 B3 D4");
    // Thirty-two entries for 32 bars, read by index without a check. Each needs three keys
    // wherever the held strings play.
    const std::vector<Chord> chords{Am,     Am, F, E,  Am, Am, Dm, E, /**/ Am, C, F, E, Am, C,  Dm, E,
                                    /**/ F, G,  C, Am, F,  G,  Dm, E, /**/ Am, C, F, E, Dm, Am, E,  E};

    Stereo clock = song.part(), plucks = song.part(), low = song.part(), reeds = song.part(),
           colour = song.part();
    for (int bar = 0; bar < song.bars; bar++) {
        const Chord& chord = chords[size_t(bar)];
        // The tick follows the root but never its octave: D3 is 50, 50 % 12 is 2, so the key is
        // 74.
        tick(song, clock, bar, pitch_of(72 + chord.bass % 12));
        tiptoe(song, low, plucks, bar, chord);
        // Block 2 alone has held strings; 3.8 beats leave a short gap before the next bar's chord.
        if (bar / 8 == 2)
            colour.add_round(
                strings(song.random, {chord.keys[0] + 12, chord.keys[1] + 12, chord.keys[2] + 12},
                        3.8 * song.beat(), 2200, 0.3, 0.3, 4),
                song.time(bar * 4));
    }
    // The factor is applied to the pitch and not to a key number, so an octave down is 0.5 and not
    // -12.
    const auto play = [&](const std::string& notes, double at, const Touch& touch, double octave = 1) {
        song.melody(reeds, notes, at, touch, [&](double pitch, double length, double strength) {
            return reed(song.random, pitch * octave, length * 0.9, strength);
        });
    };
    // Starts at beat 32 to leave the first block to the clock. The tunes are eight bars each, so
    // the next ones start at 64 and 96.
    play(
        "E5/1 -/.5 E5/.5 C5/1 A4/1 | C5/1 E5/1 G5/1.5 E5/.5 | F5/1 -/.5 F5/.5 C5/1 A4/1 | G#4/1 B4/1 E5/1.5 "
        "-/.5 | "
        "A5/1 -/.5 G5/.5 E5/1 C5/1 | E5/.5 G5/.5 C6/1 G5/1 E5/1 | D5/1 F5/1 A5/1.5 F5/.5 | E5/.5 G#5/.5 B5/1 "
        "E5/1 -/1",
        32, {1, 0.25, 6});
    play(
        "C5/2 F5/2 | D5/2 B4/2 | E5/1.5 G5/.5 C5/2 | E5/3 -/1 | F5/2 A5/2 | B5/1.5 G5/.5 D5/2 | F5/2 D5/1 "
        "A4/1 | B4/2 G#4/1 -/1",
        64, {0.9, -0.25, 6});
    const char* hurries =
        "E5/.5 E5/.5 -/.5 E5/.5 C5/.5 A4/.5 C5/.5 E5/.5 | G5/.5 G5/.5 -/.5 G5/.5 E5/.5 C5/.5 E5/.5 G5/.5 | "
        "F5/.5 F5/.5 -/.5 A5/.5 F5/.5 C5/.5 A4/.5 C5/.5 | E5/.5 G#5/.5 B5/1 E5/1 -/1 | "
        "D5/.5 F5/.5 A5/1 F5/.5 D5/.5 F5/.5 A5/.5 | C6/.5 A5/.5 E5/1 C5/.5 A4/.5 C5/.5 E5/.5 | G#5/1 E5/.5 "
        "G#5/.5 B5/1 G#5/1 | E5/2! -/2";
    play(hurries, 96, {1, 0.2, 6});
    // The same notes again at 0.4, an octave lower and on the other side, to back up the last
    // tune.
    play(hurries, 96, {0.4, -0.4, 6}, 0.5);
    return mix_song({{clock, -8, 0.12},
                     {plucks, -6, 0.15, 0.15},
                     {low, -8, 0.06},
                     {reeds, -6, 0.2, 0.15},
                     {colour, -12, 0.3}},
                    {.room = {0.8, 0.5, 0.6, 0.01, 7000, 250},
                     .echo_time = song.beat() * 0.75,
                     .echo_top = 3000,
                     .bottom = 90},
                    chords);
}
