// What comes through the wall of a club: drum and bass, and a memory of chords. Small speakers have no bass:
// the door lets out enough of all else.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// Builds three pieces of club music and lets them be heard as if from outside the building. Each
// piece makes a Club and, bar by bar, lays notes into its drums, bass and keys, with positions
// counted in beats. play_kick also notes the time of every kick, and through_wall uses those times
// to push the bass down under the kicks. So through_wall must come last, once all bars are
// written: it ducks, mixes to one channel and filters.
struct Club {
    Song song;
    Stereo drums, bass, keys;
    std::vector<double> kicks;

    Club(const char* name, double tempo, int bars)
        : song(name, tempo, bars), drums(song.part()), bass(song.part()), keys(song.part()) {}

    void play_kick(const char* signs, double at, double pitch, double time) {
        // Signs are spread over four beats, one bar. Each kick is noted in kicks and laid at that
        // very time, so ducking and drum cannot drift apart.
        song.pattern(signs, at, at + 4, [&](double beat, double strength, int) {
            kicks.push_back(song.time(beat));
            drums.add_round(kick(song.random, pitch, time, 0.3), kicks.back(), strength);
        });
    }

    Sound through_wall(double pumping, double release) {
        // Must come before the mix, while the bass is still a part of its own; afterwards the
        // kicks would push down everything.
        duck(bass, kicks, pumping, release);
        Sound heard = one_channel(mix_song({{drums, -3.5}, {bass, -4.5, 0.05}, {keys, -10, 0.2}},
                                           {.room = {1, 0.3, 1, 0.01, 2000, 40}, .bottom = 30}));
        heard.channels[0] = around(heard.channels[0], [](const Signal& x) {
            // Two paths are added: the low one, below about 280 Hz with a lift around 90, is the
            // wall; the other, from 240 to 1100 Hz and 1.7 times as strong, is what small speakers
            // can still play.
            return mix({{boost(low_pass(low_pass_steep(x, 280), 420), 90, 5, 0.9), 1},
                        {low_pass(low_pass_steep(high_pass_steep(x, 240), 1100), 1100), 1.7}});
        });
        return heard;
    }
};

// 32 bars of 4 beats at 128 beats a minute last 60 seconds. They fall into four blocks of eight
// bars, and block picks the bass line and tells which parts play.
SOUND(music_club_1) {  // house: A minor, four on the floor
    Club club("club 1", 128, 32);
    Song& song = club.song;
    const std::vector<Chord> chords{
        {"A1 | A3 C4 E4"}, {"F1 | A3 C4 F4"}, {"D2 | A3 D4 F4"}, {"E2 | G#3 B3 E4"}};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8;
        // Each chord holds for two bars, so the four chords fill one block exactly: bars 6 and 7
        // take the last one.
        const Chord& chord = chords[size_t(bar / 2) % 4];
        // True for bars 16 to 19. The kick is left out there, and the bass fills the gap with
        // notes of 0.9 beats instead of 0.35.
        const bool waits = block == 2 && bar % 8 < 4;  // the floor waits for the drum
        if (!waits) club.play_kick(bar % 8 == 7 ? "X...X...X...x.xx" : "X...X...X...X...", at, 49, 0.32);
        song.rhythm(club.drums, "....X.......X..o", at, at + 4, {0.4, 0, 0},
                    [&](double) { return low_pass(clap(song.random), 900); });
        // One line for each block. More than 32 bars would make block 4 and read past the end.
        static const char* lines[] = {"..x...x...x...x.", "..x..xx...x..xx.", "x.....x.x.....x.",
                                      "..xx..x.x.xx..x."};
        song.rhythm(club.bass, lines[block], at, at + 4, {1, 0, 0}, [&](double strength, int sign) {
            // Signs 6 and 14 jump up an octave; in the last block sign 10 rises by a fifth, 7
            // half-tones.
            const int up = sign % 8 == 6 ? 12 : block == 3 && sign == 10 ? 7 : 0;
            return synth_bass(song.random, pitch_of(chord.bass + 12 + up), song.beat() * (waits ? 0.9 : 0.35),
                              strength);
        });
        // The first eight bars have no keys. What is added below this line is missing there too.
        if (block == 0) continue;
        song.pattern(bar % 2 ? "x..x..x...x..x.." : "..x..x....x..x..", at, at + 4,
                     [&](double beat, double strength, int) {
                         club.keys.add_round(
                             strings(song.random, chord.keys, song.beat() * 0.3, 1200, 0.005, 0.08, 3),
                             song.time(beat), strength);
                     });
    }
    return club.through_wall(0.7, 0.11);
}

// A bass that growls: each note opens and closes at a speed of its own.
static Signal growling_bass(Song& song, int key, double beats) {
    // The speed is divided by the length of a beat, so the growl follows the tempo. It is drawn
    // anew for each note.
    const double length = beats * song.beat(), pitch = pitch_of(key),
                 speed = song.random.pick(std::vector<double>{1.5, 3, 4}) / song.beat() / 2;
    // The second saw is 0.6 % higher, so the two drift against each other: near 87 Hz about once
    // in two seconds. The sine keeps the deep tone steady.
    const Signal x = mix({{oscillator(Wave::saw, length, pitch), 0.6},
                          {oscillator(Wave::saw, length, pitch * 1.006, 0.4), 0.6},
                          {sine(length, pitch), 1}});
    return fade_ends(low_pass(
                         drive(x, 1.6),
                         [=](double t) { return 110 + 300 * (0.5 - 0.5 * std::cos(turn * speed * t)); }, 1.1),
                     0.005, 0.03);
}

// 44 bars at 176 beats a minute last 60 seconds, in four blocks of eleven bars. The roots repeat
// every eight bars, so each block starts at another place in their row.
SOUND(music_club_2) {  // broken beat and a long, deep bass: F minor
    Club club("club 2", 176, 44);
    Song& song = club.song;
    const int roots[] = {41, 41, 44, 39, 41, 41, 37, 36};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 11, root = roots[bar % 8];
        // Bars 10, 21, 32 and 43 end a block with a roll of the snare. The first three of them
        // have no kick; the last keeps it.
        const bool breaks = bar % 11 == 10;
        static const char* kicks[] = {"X.........X.....", "X.........x.....", "X..x......X.....",
                                      "X.........X..x.."};
        static const char* snares[] = {"....X..o.o..X...", "....X..o.o..X..o", "....X..o....X.o.",
                                       "....X.o..o.oX..X"};
        if (!breaks || block == 3) club.play_kick(kicks[bar % 4], at, 55, 0.2);
        // Adding block shifts the snare patterns against the kicks, so each block pairs them
        // differently.
        song.rhythm(club.drums, breaks ? "x.x.x.x.xxxxXXXX" : snares[(bar + block) % 4], at, at + 4,
                    {0.8, 0, 2},
                    [&](double) { return snare(song.random, song.random.between(170, 182), 0.16); });
        if (bar < 4) continue;
        // Beat, length and half-tones above the root.
        const std::vector<Note> lines[2] = {
            {{0, block == 1 ? 3.4 : 2.4, 0, 1},
             {block == 1 ? 3.5 : 2.5, block == 1 ? 0.4 : 1.2, block % 2 ? 12 : 7, 1}},
            {{0, 1.4, 0, 1}, {1.5, 0.9, 3, 1}, {2.5, 1.3, block > 1 ? 10 : 7, 1}}};
        for (const Note& note : lines[bar % 2])
            club.bass.add_round(growling_bass(song, root + note.key, note.length), song.time(at + note.at));
        if (block >= 2)
            club.keys.add_round(
                strings(song.random, {root + 12, root + 19, root + 24}, 3.8 * song.beat(), 900, 0.1, 0.3, 3),
                song.time(at));
    }
    return club.through_wall(0.5, 0.06);
}

// 24 bars at 96 beats a minute last 60 seconds, in three blocks of eight. Toms join in the second
// block; the chords cover the whole third one.
SOUND(music_club_3) {  // slow electro: G minor
    Club club("club 3", 96, 24);
    Song& song = club.song;
    const int roots[] = {43, 43, 46, 41, 43, 39, 36, 38};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8, root = roots[bar % 8];
        club.play_kick(bar % 8 == 7 ? "X..X..X.X..X..X."
                       : bar % 2    ? "X..X..X....X...."
                                    : "X..X..X...X.....",
                       at, 44, 0.55);
        song.rhythm(club.drums, "....X.......X...", at, at + 4, {0.6, 0, 0},
                    [&](double) { return snare(song.random, 165, 0.22, 0.7); });
        if (block > 0)
            song.rhythm(club.drums, "o.x.o.x.o.x.oxx.", at, at + 4, {0.35, 0, 0},
                        [&](double, int sign) { return drum(song.random, sign % 4 ? 118 : 147, 0.16, 0.1); });
        static const char* lines[] = {"x.xx..x.x.x...x.", "x..x..x..x..x.xx", "xxx.xxx.x.x.x.x."};
        song.rhythm(club.bass, lines[block], at, at + 4, {1, 0, 0}, [&](double strength, int sign) {
            // Each block reads the steps from five places further on, so one row gives three
            // tunes. In the last block sign 1 takes (1 + 10) % 16 = 11, a step of 3 half-tones.
            // The remainder keeps the index within the 16 steps.
            static const int steps[] = {0, 0, 12, 0, 7, 0, 10, 0, 0, 12, 0, 3, 0, 0, 7, 10};
            return synth_bass(song.random, pitch_of(root + steps[(sign + block * 5) % 16]),
                              song.beat() * 0.28, strength);
        });
        // True in bars 6, 7, 14 and 15 and all through the last block.
        if (block == 2 || bar % 8 > 5)
            club.keys.add_round(
                strings(song.random, {root + 12, root + 15, root + 19}, 3.7 * song.beat(), 700, 0.3, 0.5, 4),
                song.time(at));
    }
    return club.through_wall(0.5, 0.1);
}
