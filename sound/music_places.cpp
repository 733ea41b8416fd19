// Music that comes from somewhere: through the wall of a club, out of a pearl, from a worm's arena. And the
// music of death.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// ---- death: D minor. The sting ends open, and the loop that follows takes its chord.

SOUND(music_death_sting) {
    const double length = 6;
    Stereo out(length);
    // Pans with equal power: place runs from -1 (left) to 1 (right) and becomes an angle from 0 to
    // a quarter circle, so the squares of the two gains add up to 1. Place 0 gives both sides
    // 0.707; place -0.2 gives 0.81 left and 0.59 right. Beyond 1 or -1 one gain would turn
    // negative.
    const auto put = [&](const Signal& x, double at, double level, double place) {
        const double angle = (place + 1) * pi / 4;
        add(out.left, x, at, level * std::cos(angle));
        add(out.right, x, at, level * std::sin(angle));
    };
    for (double at : {0.0, 0.06})
        put(drum(random, at > 0 ? 55 : 73.4, 1.6, 0.3), at, 0.8, at > 0 ? 0.3 : -0.3);
    // Low brass falls by half a tone and stays there.
    const struct {
        // Keys count semitones, with 69 as A4. The rows come in threes: 39, 46 and 51 sound first,
        // then 38, 45 and 50 take over at about 0.95 s, so each voice lands one semitone lower.
        int key;
        double at, length, level, place;
    } horns[] = {{39, 0.0, 0.85, 1, -0.2}, {46, 0.01, 0.85, 0.8, 0.3}, {51, 0.0, 0.8, 0.5, 0.1},
                 {38, 0.95, 2.4, 1, -0.2}, {45, 0.97, 2.3, 0.8, 0.3},  {50, 0.96, 2.2, 0.5, 0.1}};
    for (const auto& horn : horns)
        put(brass(random, pitch_of(horn.key), horn.length, 0.62, 4), horn.at, horn.level * 0.5, horn.place);
    for (double at : {0.95, 1.02}) put(drum(random, 36.7, 2.2, 0.1), at, at > 1 ? 0.4 : 0.8, 0);
    // D and A only: neither the piano nor the strings below play an F, so the chord has no third
    // until the first chord of music_after_death brings F4. The high A waits 0.55 s longer than
    // the other two and enters at 2.9 s.
    for (int key : {50, 57, 69})
        put(felt_piano(random, pitch_of(key), 3.4, key > 60 ? 0.5 : 0.7), 2.35 + (key > 60 ? 0.55 : 0), 0.5,
            key > 60 ? 0.3 : -0.2);
    // The curve climbs from 400 to 1300 at 1.7 s and is back at 400 at 3.4 s. The min holds it
    // there: past that point the sine would turn negative and pull the value below 400.
    const Stereo bowed = strings(
        random, {50, 57, 62}, 3.2, [](double t) { return 400 + 900 * std::sin(pi * std::min(1.0, t / 3.4)); },
        1.4, 1);
    add(out.left, bowed.left, 1.6, 0.5);
    add(out.right, bowed.right, 1.6, 0.5);
    // The mono feed for the reverb is taken before the cut and before any tail is added. Taken
    // later, it would lose what rings past the end, and the right tail would contain the left one.
    const Signal middle = mix({{out.left, 0.5}, {out.right, 0.5}});
    out.left = cut(std::move(out.left), length);
    out.right = cut(std::move(out.right), length);
    add(out.left, tail(middle, {3.6, 0.4, 1.8, 0.03, 4200, 60}, length, 0), 0, 0.5);
    add(out.right, tail(middle, {3.6, 0.4, 1.8, 0.03, 4200, 60}, length, 1), 0, 0.5);
    // The fade comes after the tails are added, so that they die away with the rest instead of
    // stopping dead at the end.
    out.left = fade_ends(std::move(out.left), 0, 1.6);
    out.right = fade_ends(std::move(out.right), 0, 1.6);
    return out;
}

SOUND(music_after_death) {
    // 72 beats a minute and 12 bars make 48 beats, or 40 s. That is what the six chords fill at
    // eight beats each; a change to one number needs a change to the other.
    Song song("after death", 72, 12);
    // One generator serves the whole song. Each call that draws from it moves it on, so adding,
    // removing or reordering notes also changes the chance details of what is built afterwards.
    Dice& chance = song.random;
    Stereo piano = song.part(), bowed = song.part(), choir = song.part(), low = song.part(),
           heart = song.part();
    const std::vector<Chord> chords{{"D2 | D3 A3 C4 F4"},   {"A#1 | D3 A#3 D4 F4"}, {"G2 | D3 G3 A#3 F4"},
                                    {"A1 | C#3 A3 C#4 E4"}, {"D2 | F3 A3 D4 E4"},   {"A1 | E3 G3 A#3 C#4"}};
    // Three choir keys for each chord, found by the same index, so this list must be as long as
    // chords. The first, 69 74 77, is A4 D5 F5 over D minor.
    const std::vector<std::vector<int>> above{{69, 74, 77}, {70, 74, 77}, {70, 74, 79},
                                              {69, 73, 76}, {69, 74, 77}, {67, 69, 76}};
    const double beat = song.beat();
    for (size_t i = 0; i < chords.size(); i++) {
        const Chord& chord = chords[i];
        // Two units side by side: at counts beats and goes through song.time, while length is in
        // seconds, here 8 * 0.833 = 6.67.
        const double at = 8.0 * double(i), length = 8 * beat;
        // The strings enter 0.15 s ahead of their chord. For the first chord this asks for a time
        // before the start of the song, so add_round has to accept that.
        bowed.add_round(strings(
                            chance, chord.keys, length * 0.95,
                            [=](double t) { return 520 + 700 * std::sin(pi * std::min(1.0, t / length)); },
                            1.4, 1.8, 6, 0.006),
                        song.time(at) - 0.15);
        // The choir is far off: many voices that sing an 'a'.
        Stereo voices = strings(chance, above[i], length * 0.9, 2600, 2.2, 2, 6, 0.005);
        // Three narrow bands at 650, 1080 and 2650 Hz stand for the resonances of the vowel. The
        // pointers let the loop replace both sides in place; mix has read the old signal before
        // the result overwrites it.
        for (Signal* side : {&voices.left, &voices.right})
            *side =
                mix({{band(*side, 650, 5), 1}, {band(*side, 1080, 7), 0.55}, {band(*side, 2650, 8), 0.2}});
        choir.add_round(voices, song.time(at) + 0.3);
        // The ground lasts 1.5 s longer than its chord, the same as its fade out, so it sinks
        // while the next one rises. The saw is 0.1 percent sharp, which lets it drift slowly
        // against the sine; the filter leaves little but its lowest partials.
        const Signal ground =
            mix({{sine(length + 1.5, pitch_of(chord.bass)), 1},
                 {low_pass(oscillator(Wave::saw, length + 1.5, pitch_of(chord.bass) * 1.001), 190), 0.7}});
        low.add_round(fade_ends(ground, 1.2, 1.5), song.time(at) - 0.2);
        // The halves are counted in beats, but the second thump follows 0.3 s after the first
        // whatever the tempo.
        for (double half : {0.0, 4.0})  // a slow heart
            for (double second : {0.0, 0.3})
                heart.add_round(low_pass(drum(chance, 58, 0.5, 0.05), 240), song.time(at + half) + second,
                                second > 0 ? 0.55 : 1);
        // Broken chord, an octave up: lowest key, third, second, then the top one, two beats
        // apart. Odd chords leave the last note out. Chords need four keys here, or index 3 would
        // run past the end. The absolute value makes the random shift a delay, so no note comes
        // early.
        const int order[] = {0, 2, 1, 3};
        for (int k = 0; k < (i % 2 ? 3 : 4); k++)
            piano.add_round(
                felt_piano(chance, pitch_of(chord.keys[size_t(order[k])] + 12), 3.2, 0.28 + (k ? 0 : 0.08)),
                song.time(at + k * 2) + std::fabs(chance.normal()) * 0.014, 0.7, -0.2 + 0.12 * k);
    }
    // Each group between the bars adds up to eight beats, rests included, and so stays over its
    // own chord. The extra 1.2 s lets a note ring into the next.
    for (const Note& note :
         tune("-/1 A5/1 F5/2 D5/3 -/1 | -/1 D5/1 F5/1 A#5/1 F5/3 -/1 | -/1 A#5/1 A5/1 G5/1 D5/4 | -/1 E5/1 "
              "C#5/2 A4/3 -/1 | -/1 A5/1 D6/1.5 C6/.5 A5/3 -/1 | -/1 G5/1 E5/1 C#5/1 A#4/2 E5/2"))
        piano.add_round(felt_piano(chance, pitch_of(note.key), note.length * beat + 1.2, 0.42),
                        song.time_loosely(note.at, 12), 1, 0.1);
    // The filter works on what the part already holds, so it has to follow the last piano note.
    piano.around([](Signal x) { return low_pass(std::move(x), 7500); });
    // The echo comes after a beat and a half, 1.25 s at this tempo. The chords go along so that
    // the finished sound carries them.
    return mix_song(
        {{piano, -4.5, 0.5, 0.2}, {bowed, -7, 0.25}, {choir, -13, 0.8}, {low, -12}, {heart, -11, 0.15}},
        {.room = {3.6, 0.4, 1.8, 0.03, 4200, 120}, .echo_time = beat * 1.5, .echo_top = 1600, .bottom = 26},
        chords);
}

// ---- clubs: only what comes through a wall

static Sound through_club_wall(Sound song) {
    // Folding to one channel comes first, because only channel 0 is filtered below. Two low
    // passes, at 280 and 420 Hz, take away the voices and the edge of the drums, and the lift
    // around 90 Hz brings the kick and bass forward.
    song = one_channel(std::move(song));
    song.channels[0] = around(song.channels[0], [](Signal x) {
        return boost(low_pass(low_pass_steep(std::move(x), 280), 420), 90, 5, 0.9);
    });
    song.chords.clear();  // what is left is drum and bass
    return song;
}

SOUND(music_club_1) {  // house: A minor, four on the floor
    // 32 bars are four blocks of eight and last 60 s. The block number picks from the four bass
    // lines below, so more bars would read past the end of that array.
    Song song("club 1", 128, 32);
    Dice& chance = song.random;
    Stereo drums = song.part(), bass = song.part(), keys = song.part();
    // Kick times in seconds, gathered while the bars are written and handed to duck afterwards.
    // The drum is placed at the same stored time, so the dip in the bass meets the kick.
    std::vector<double> kicks;
    const std::vector<Chord> chords{
        {"A1 | A3 C4 E4"}, {"F1 | A3 C4 F4"}, {"D2 | A3 D4 F4"}, {"E2 | G#3 B3 E4"}};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8;
        const Chord& chord = chords[size_t(bar / 2) % 4];
        // Bars 16 to 19 have no kick and so nothing to duck the bass; its notes grow from 0.35 to
        // 0.9 of a beat to fill the space.
        const bool breaks = block == 2 && bar % 8 < 4;  // the floor waits
        if (!breaks)
            song.pattern(bar % 8 == 7 ? "X...X...X...x.xx" : "X...X...X...X...", at, at + 4,
                         [&](double beat, double strength, int) {
                             kicks.push_back(song.time(beat));
                             drums.add_round(kick(chance, 49, 0.32, 0.3), kicks.back(), strength);
                         });
        song.pattern("....X.......X..o", at, at + 4, [&](double beat, double strength, int) {
            drums.add_round(low_pass(clap(chance), 900), song.time(beat), 0.4 * strength);
        });
        static const char* lines[] = {"..x...x...x...x.", "..x..xx...x..xx.", "x.....x.x.....x.",
                                      "..xx..x.x.xx..x."};
        song.pattern(lines[block], at, at + 4, [&](double beat, double strength, int sign) {
            // Signs count sixteenths from 0, so signs 6 and 14 jump an octave. In the last block
            // sign 10 also rises, by a fifth.
            const int up = sign % 8 == 6 ? 12 : block == 3 && sign == 10 ? 7 : 0;
            bass.add_round(synth_bass(chance, pitch_of(chord.bass + 12 + up),
                                      song.beat() * (breaks ? 0.9 : 0.35), strength),
                           song.time(beat), strength);
        });
        if (block > 0)
            song.pattern(bar % 2 ? "x..x..x...x..x.." : "..x..x....x..x..", at, at + 4,
                         [&](double beat, double strength, int) {
                             keys.add_round(strings(chance, {chord.keys[0], chord.keys[1], chord.keys[2]},
                                                    song.beat() * 0.3, 1200, 0.005, 0.08, 3),
                                            song.time(beat), strength);
                         });
    }
    // This needs the full list of kicks and has to change the bass before it goes into the mix.
    duck(bass, kicks, 0.7, 0.11);
    return through_club_wall(mix_song({{drums, -3.5}, {bass, -5, 0.05}, {keys, -9, 0.2}},
                                      {.room = {0.9, 0.3, 1, 0.01, 2000, 40}, .bottom = 32}));
}

SOUND(music_club_2) {  // broken beat and a long, deep bass: F minor
    // 44 bars are four blocks of eleven: 176 beats at 176 a minute, again 60 s.
    Song song("club 2", 176, 44);
    Dice& chance = song.random;
    Stereo drums = song.part(), bass = song.part(), keys = song.part();
    std::vector<double> kicks;
    // Eight roots run against blocks of eleven bars, so a block starts on a different root each
    // time: bar 11 takes roots[3], bar 22 takes roots[6].
    const int roots[] = {29, 29, 32, 27, 29, 29, 25, 24};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 11;
        static const char* kick_lines[] = {"X.........X.....", "X.........x.....", "X..x......X.....",
                                           "X.........X..x.."};
        static const char* snare_lines[] = {"....X..o.o..X...", "....X..o.o..X..o", "....X..o....X.o.",
                                            "....X.o..o.oX..X"};
        // The last bar of a block, 10, 21, 32 or 43, drops the kick and turns the snare into a
        // roll. Only bar 43, which leads back to the start, keeps its kick.
        const bool drop = bar % 11 == 10;
        if (!drop || block == 3)
            song.pattern(kick_lines[bar % 4], at, at + 4, [&](double beat, double strength, int) {
                kicks.push_back(song.time(beat));
                drums.add_round(kick(chance, 55, 0.2, 0.4), kicks.back(), strength);
            });
        song.pattern(drop ? "x.x.x.x.xxxxXXXX" : snare_lines[(bar + block) % 4], at, at + 4,
                     [&](double beat, double strength, int) {
                         drums.add_round(snare(chance, chance.between(170, 182), 0.16),
                                         song.time_loosely(beat, 2), 0.8 * strength);
                     });
        // A bass that growls: each note opens and closes at its own speed.
        const int root = roots[bar % 8] + 12;
        // Length comes in beats, up in semitones above the root. The wobble is picked once per
        // note and tied to the tempo: 3 means one and a half swings per beat, about 4.4 a second.
        const auto growl = [&](double beat, double length, int up) {
            const double time = length * song.beat(),
                         wobble = chance.pick(std::vector<double>{1.5, 3, 4}) / song.beat() / 2;
            Signal x = mix({{oscillator(Wave::saw, time, pitch_of(root + up)), 0.6},
                            {oscillator(Wave::saw, time, pitch_of(root + up) * 1.006, 0.4), 0.6},
                            {sine(time, pitch_of(root + up)), 1}});
            // The filter starts closed at 110, opens to 410 and returns, as the cosine begins at
            // 1. Driving the sound first gives the moving filter more overtones to uncover.
            x = low_pass(
                drive(x, 1.6),
                [=](double t) { return 110 + 300 * (0.5 - 0.5 * std::cos(turn * wobble * t)); }, 1.1);
            // Short fades keep the raw ends of the waves from clicking.
            bass.add_round(fade_ends(std::move(x), 0.005, 0.03), song.time(beat));
        };
        // The bass stays out of the first four bars. The drums of the bar are already written, and
        // the keys below start at block 2, so skipping the rest loses only the bass.
        if (block == 0 && bar < 4) continue;
        // Even bars hold one long note and then leap: in block 1, 3.4 beats and an octave at 3.5;
        // elsewhere 2.4 beats and a leap at 2.5. Odd bars walk in three steps. Notes end a tenth
        // of a beat before the next one begins.
        if (bar % 2 == 0)
            growl(at, block == 1 ? 3.4 : 2.4, 0),
                growl(at + (block == 1 ? 3.5 : 2.5), block == 1 ? 0.4 : 1.2, block % 2 ? 12 : 7);
        else
            growl(at, 1.4, 0), growl(at + 1.5, 0.9, 3), growl(at + 2.5, 1.3, block > 1 ? 10 : 7);
        // Root, fifth and octave, with no third, so the same shape fits all the roots.
        if (block >= 2)
            keys.add_round(
                strings(chance, {root + 24, root + 31, root + 36}, 3.8 * song.beat(), 900, 0.1, 0.3, 3),
                song.time(at));
    }
    duck(bass, kicks, 0.5, 0.06);
    return through_club_wall(mix_song({{drums, -4}, {bass, -4}, {keys, -11, 0.2}},
                                      {.room = {0.8, 0.3, 1, 0.01, 2000, 40}, .bottom = 32}));
}

SOUND(music_club_3) {  // slow electro: G minor
    // 24 bars are three blocks of eight, 60 s in all; the bass has one line for each block and no
    // fourth.
    Song song("club 3", 96, 24);
    Dice& chance = song.random;
    Stereo drums = song.part(), bass = song.part(), keys = song.part();
    std::vector<double> kicks;
    const int roots[] = {31, 31, 34, 29, 31, 27, 24, 26};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8, root = roots[bar % 8];
        // The test for bar 7 must come first: 7 is odd and would otherwise take the plain odd
        // line.
        song.pattern(bar % 8 == 7 ? "X..X..X.X..X..X."
                     : bar % 2    ? "X..X..X....X...."
                                  : "X..X..X...X.....",
                     at, at + 4, [&](double beat, double strength, int) {
                         kicks.push_back(song.time(beat));
                         drums.add_round(kick(chance, 44, 0.55, 0.2), kicks.back(), strength);
                     });
        song.pattern("....X.......X...", at, at + 4, [&](double beat, double strength, int) {
            drums.add_round(snare(chance, 165, 0.22, 0.7), song.time(beat), 0.6 * strength);
        });
        if (block > 0)
            song.pattern("o.x.o.x.o.x.oxx.", at, at + 4, [&](double beat, double strength, int sign) {
                // The drum is tuned higher on the four beats, where the sign divides by 4, and
                // lower between them.
                drums.add_round(drum(chance, sign % 4 ? 118 : 147, 0.16, 0.1), song.time(beat),
                                0.35 * strength);
            });
        static const char* lines[] = {"x.xx..x.x.x...x.", "x..x..x..x..x.xx", "xxx.xxx.x.x.x.x."};
        song.pattern(lines[block], at, at + 4, [&](double beat, double strength, int sign) {
            // The steps are semitones above the root, and each block reads them five places
            // further on, so the same spot in the bar changes its note: sign 6 gives 10 in block
            // 0, steps[11] = 3 in block 1 and steps[0] = 0 in block 2.
            static const int steps[] = {0, 0, 12, 0, 7, 0, 10, 0, 0, 12, 0, 3, 0, 0, 7, 10};
            bass.add_round(synth_bass(chance, pitch_of(root + 12 + steps[(sign + block * 5) % 16]),
                                      song.beat() * 0.28, strength),
                           song.time(beat), strength);
        });
        // The pad is heard in the last two bars of a block, then throughout the final one.
        if (block == 2 || bar % 8 > 5)
            keys.add_round(
                strings(chance, {root + 24, root + 27, root + 31}, 3.7 * song.beat(), 700, 0.3, 0.5, 4),
                song.time(at));
    }
    duck(bass, kicks, 0.5, 0.1);
    return through_club_wall(mix_song({{drums, -3.5}, {bass, -5}, {keys, -10, 0.2}},
                                      {.room = {1.1, 0.3, 1.1, 0.01, 2000, 40}, .bottom = 30}));
}

// ---- a pearl that sings to itself: F sharp lydian, glass and a bow

SOUND(music_nest) {
    // Eight bars for eight chords, one each: 32 beats, 30 s.
    Song song("nest", 64, 8);
    Dice& chance = song.random;
    Stereo bells = song.part(), bowed = song.part(), breath = song.part();
    const std::vector<Chord> chords{{"F#2 | C#4 F#4 A#4"}, {"F#2 | C4 E4 G#4"},   {"C#3 | C#4 F4 G#4"},
                                    {"D#3 | A#3 D#4 F#4"}, {"F#2 | C#4 F#4 A#4"}, {"G#2 | C4 D#4 G#4"},
                                    {"A#2 | C#4 F4 A#4"},  {"F#2 | C#4 F#4 C5"}};
    for (size_t bar = 0; bar < chords.size(); bar++) {
        const double at = 4.0 * double(bar), length = 4 * song.beat();
        bowed.add_round(strings(
                            chance, chords[bar].keys, length,
                            [=](double t) { return 700 + 1500 * std::sin(pi * std::min(1.0, t / length)); },
                            1.3, 1.6, 5, 0.005),
                        song.time(at) - 0.3);
        // As in music_after_death, the deep tone outlasts its bar by the length of its fade out,
        // so neighbours overlap.
        const Signal deep = mix({{sine(length + 1.5, pitch_of(chords[bar].bass + 12)), 1},
                                 {sine(length + 1.5, pitch_of(chords[bar].bass + 24)), 0.25}});
        breath.add_round(fade_ends(deep, 1.4, 1.5), song.time(at) - 0.2);
    }
    // A tune that forgets how it began.
    for (const Note& note :
         tune("C#6/1.5 A#5/.5 F#6/2 | E6/1 C6/2 G#5/1 | F6/1.5 C#6/.5 G#5/1 C#6/1 | D#6/3 A#5/1 | A#5/.5 "
              "C#6/.5 F#6/1.5 A#6/.5 C#6/1 | C6/2 D#6/1 G#6/1 | F6/1 C#6/1 A#5/2 | C6/1 F#5/2 C#6/1")) {
        // The loose time is drawn once and shared by the bells of this note. Drawn anew for each,
        // they would drift apart and lose the fixed 0.03 s between them.
        const double when = song.time_loosely(note.at, 18);
        bells.add_round(glass_bell(chance, pitch_of(note.key), 4, note.strength * 0.8), when, 1);
        bells.add_round(glass_bell(chance, pitch_of(note.key - 12), 4, 0.3), when + 0.03, 0.5);
        // About three notes in ten get a faint answer an octave up, 0.7 s later, which is also the
        // time of the echo.
        if (chance.chance(0.3))
            bells.add_round(glass_bell(chance, pitch_of(note.key + 12), 2.5, 0.3), when + song.beat() * 0.75,
                            0.35);
    }
    return one_channel(mix_song({{bells, -5, 0.5, 0.3}, {bowed, -6, 0.35}, {breath, -12}},
                                {.room = {4, 0.6, 2, 0.03, 8000, 150},
                                 .echo_time = song.beat() * 0.75,
                                 .echo_top = 4000,
                                 .bottom = 80},
                                chords));
}

// ---- the worm: C phrygian, skins and iron

SOUND(music_worm) {
    // 24 bars last 45 s, in three blocks of eight: drums and chords alone, the first tune, then
    // the second.
    Song song("worm", 128, 24);
    Dice& chance = song.random;
    Stereo skins = song.part(), iron = song.part(), bass = song.part(), horns = song.part(),
           throat = song.part();
    std::vector<double> hits;
    const Chord Cm("C2 | C3 G3 D#4"), Db("C#2 | C#3 G#3 C#4"), Bb("A#1 | A#2 F3 A#3"), Fm("F2 | C3 G#3 C4"),
        Ab("G#1 | G#2 D#3 C4");
    // One chord for each bar, read by bar number: keep 24 entries, and keep them in step with the
    // tunes below, which are written over them.
    const std::vector<Chord> chords{Cm, Cm, Cm, Db, Cm, Cm, Bb, Db, Cm, Db, Cm, Bb,
                                    Ab, Fm, Db, Db, Cm, Cm, Db, Db, Cm, Bb, Db, Cm};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8;
        const Chord& chord = chords[size_t(bar)];
        song.pattern(bar % 8 == 7 ? "X.xxX.xxX.xxXXXX"
                     : bar % 2    ? "X..x..X..x..X.x."
                                  : "X..x..X..xX.....",
                     at, at + 4, [&](double beat, double strength, int sign) {
                         hits.push_back(song.time(beat));
                         // Folds the bass into keys 31 to 42, so the drums follow the chord
                         // without leaping: G#1 is 32, its remainder 8, and 36 + 8 - 12 = 32
                         // again. Signs 0, 6 and 12 sound this root, the others a fifth above.
                         const double pitch =
                             pitch_of(36 + chord.bass % 12 - (chord.bass % 12 > 6 ? 12 : 0)) *
                             (sign % 6 ? 1.5 : 1);
                         // Two drummers, one on each side: each gets its own small error in pitch
                         // and time. The list of hits keeps the exact time instead, for the bass
                         // to duck on.
                         for (double side : {-0.3, 0.3})
                             skins.add_round(drum(chance, pitch * chance.between(0.99, 1.01), 0.7, 0.6),
                                             song.time_loosely(beat, 6), strength, side);
                     });
        if (block > 0)
            song.pattern("..o.xxo...o.xxox", at, at + 4, [&](double beat, double strength, int sign) {
                skins.add_round(drum(chance, sign % 3 ? 196 : 130.8, 0.25, 0.8), song.time_loosely(beat, 4),
                                strength * 0.5, 0.5);
            });
        song.pattern(block == 1 ? "....X.......X..x" : "....X.......X...", at, at + 4,
                     [&](double beat, double strength, int) {
                         iron.add_round(
                             struck(sheet(chance, chance.between(210, 260), 7000, 50, 0.5, 0.4, 0.1), 0.4,
                                    1.2, chance, 0.6),
                             song.time_loosely(beat, 3), strength, 0.2);
                     });
        if (bar % 8 == 0) iron.add_round(cymbal(chance, 3, 240), song.time(at), 0.8, -0.3);
        // The bass chews on two notes.
        song.pattern(block == 2 ? "X.xxX.xxX.xxX.xx" : "X.x.X.xxX.x.X.x.", at, at + 4,
                     [&](double beat, double strength, int sign) {
                         // The second note is the octave of the first, on sign 6, where both lines
                         // have a stroke.
                         const int up = sign == 6 ? 12 : 0;
                         const Signal note =
                             synth_bass(chance, pitch_of(chord.bass + up), song.beat() * 0.42, strength);
                         bass.add_round(drive(note, 3.5), song.time_loosely(beat, 2), strength);
                     });
        // One horn for each key of the chord, spread from left to right, the lowest loudest. In
        // block 1 they hold for three beats under the tune.
        if (bar % 2 == 0 || block == 2)
            for (size_t i = 0; i < chord.keys.size(); i++)
                horns.add_round(
                    brass(chance, pitch_of(chord.keys[i]), song.beat() * (block == 1 ? 3 : 1.3), 0.8, 3),
                    song.time_loosely(at, 8), i ? 0.7 : 1, -0.4 + 0.4 * double(i));
        // The beast calls twice, in bars 10 and 14, on the second beat.
        if (block == 1 && bar % 4 == 2) {
            const Talker beast{55, 0.5, 0.5, 0.9, 0.05, 1};
            throat.add_round(say("go5a6", beast, chance, line({{0, 0.8}, {0.3, 1.3}, {1, 0.7}}), 1.6, 0.4),
                             song.time(at + 1));
        }
    }
    // Plays a tune from beat at onwards, each note doubled an octave lower on the other side. The
    // two are loosened apart, so they do not start as one. Beat 32 is where block 1 begins, and
    // beat 64 block 2.
    const auto play = [&](const std::string& notes, double at, double level) {
        for (const Note& note : tune(notes, at)) {
            horns.add_round(brass(chance, pitch_of(note.key), note.length * song.beat() * 0.9, 0.9, 4),
                            song.time_loosely(note.at, 8), level, 0.2);
            horns.add_round(brass(chance, pitch_of(note.key - 12), note.length * song.beat() * 0.9, 0.8, 3),
                            song.time_loosely(note.at, 8), level * 0.8, -0.3);
        }
    };
    play(
        "G4/2 C5/1 G4/1 | G#4/3 C#4/1 | C4/2 D#4/1 G4/1 | F4/2 A#4/2 | G#4/2 C5/2 | C5/1 G#4/1 F4/2 | C#5/3 "
        "G#4/1 | C#4/4",
        32, 1);
    play(
        "C5/2 G4/1 C5/1 | C5/1 G4/1 C4/2 | C#5/2 G#4/1 F4/1 | C#5/4 | C5/1 D#5/1 C5/1 G4/1 | A#4/2 F4/2 | "
        "C#5/1 G#4/1 C#5/2 | C5/3! -/1",
        64, 1);
    duck(bass, hits, 0.35, 0.07);
    // The untouched drums stay in front while a squeezed, driven copy beneath them lifts the quiet
    // strokes and the ring; squeezing the whole would blunt the attacks.
    skins.around([](const Signal& x) {
        return mix({{x, 0.85}, {drive(compress(x, -24, 5, 0.003, 0.09), 1.6), 0.4}});
    });
    return one_channel(mix_song(
        {{skins, -4.5, 0.2}, {iron, -12, 0.25}, {bass, -6, 0.03}, {horns, -6, 0.25}, {throat, -13, 0.5}},
        {.room = {2, 0.35, 1.6, 0.02, 4500, 120}}, chords));
}
