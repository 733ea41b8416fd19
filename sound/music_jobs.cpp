// Music for what players do against the clock: races, taxi rides, searches and escorts. Blocks of eight bars;
// each adds or drops a part, and a fill leads into the next.
#include <algorithm>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// ---- race: E minor, hard and straight. Riff, tune, half-time air, tune in two voices, home.

SOUND(music_race) {
    // Forty bars of four beats make 160 beats, which the code below cuts at 32, 64, 96 and 128.
    // Places are counted in beats until song.time or song.time_loosely turns them into seconds.
    Song song("race", 160, 40);
    Dice& chance = song.random;
    Stereo drums = song.part(), guitars = song.part(), bass = song.part(), machine = song.part(),
           lead = song.part();
    // Each kick leaves its time here in seconds, and duck reads the list near the end to dip the
    // bass and the machine.
    std::vector<double> kicks;
    // True for the third block alone. The bass, the guitars and the machine ask it to choose
    // longer notes or another level there.
    const auto air = [](double beat) { return beat >= 64 && beat < 96; };

    // The loosened time is stored first and read back with kicks.back(), so the drum and the dip
    // in the bass fall together. A second call to time_loosely could give another time.
    const auto hit_kick = [&](double at, double strength, int) {
        kicks.push_back(song.time_loosely(at, 2));
        drums.add_round(kick(chance, 52, 0.26, 0.7), kicks.back(), 0.95 * strength);
    };
    // Strength is squared for the level, so soft strokes fall well back: 1 gives 0.72, but 0.55
    // gives only about 0.22. Strong strokes are also longer.
    const auto hit_snare = [&](double at, double strength, int) {
        drums.add_round(snare(chance, chance.between(184, 192), 0.19 + 0.05 * strength, 0.8 + 0.3 * strength),
                        song.time_loosely(at, 2), 0.72 * strength * strength);
    };
    // Eight sixteenths fill two beats: three growing snares at 0, 0.25 and 0.5, then five toms
    // from 0.75 to 1.75. The toms fall in pitch while they cross from -0.5 to 0.5. A fill must
    // therefore start two beats before the block it leads into.
    const auto fill = [&](double at) {
        for (int i = 0; i < 3; i++) hit_snare(at + i * 0.25, 0.55 + 0.06 * i, 0);
        const double toms[] = {165, 165, 124, 124, 92};
        for (int i = 0; i < 5; i++)
            drums.add_round(drum(chance, toms[i], 0.34, 0.4), song.time_loosely(at + 0.75 + i * 0.25), 0.8,
                            -0.5 + 0.25 * i);
    };
    // Block 64 is left out, as the air has its own drums below. Thirty-two signs last eight beats,
    // so the fourth pass is cut after six of them to make room for the fill at block + 30.
    for (double block : {0.0, 32.0, 96.0, 128.0}) {
        song.pattern("X.....x.X..x....X..x..x.X.....x.", block, block + 30, hit_kick);
        song.pattern("....X.....o.X..o....X..o..o.X...", block, block + 30, hit_snare);
        fill(block + 30);
    }
    // Half time: the main snare waits for sign 8, the third beat of the bar, where the other
    // blocks strike on signs 4 and 12. This stops at 92, plain snares carry it to 94, and the fill
    // reaches the next block at 96.
    song.pattern("X...............X.........x.....", 64, 92, hit_kick);
    song.pattern("........X...............X.......", 64, 92, hit_snare);
    song.pattern("x.x.x.x.", 92, 94, hit_snare);
    fill(94);
    // A stronger hat also rings longer: 0.045 * (1 + strength) doubles the length as strength goes
    // from 0 to 1.
    song.pattern("X.x.x.x.", 0, 64, [&](double at, double strength, int) {
        drums.add_round(hat(chance, 0.045 * (1 + strength)), song.time_loosely(at, 3), 0.17 * strength, 0.35);
    });
    song.pattern("x.o.x.o.", 64, 96, [&](double at, double strength, int) {
        drums.add_round(hat(chance, 0.05), song.time_loosely(at, 3), 0.14 * strength, 0.35);
    });
    // From beat 96 a cymbal takes over the hat's work and moves to the other side, -0.4 against
    // 0.35.
    song.pattern("X.x.X.x.", 96, 160, [&](double at, double strength, int) {
        drums.add_round(cymbal(chance, 0.9, 480), song.time_loosely(at, 3), 0.12 * strength, -0.4);
    });
    // Two cymbals of different length crash together, one on either side. Beat 112 is the one
    // crash inside a block, halfway through the tune in two voices.
    for (double at : {0.0, 32.0, 64.0, 96.0, 112.0, 128.0}) {
        drums.add_round(cymbal(chance, 2.6), song.time(at), 0.34, -0.3);
        drums.add_round(cymbal(chance, 2.2, 380), song.time(at), 0.22, 0.5);
    }

    const Chord Em("E2 | E3 B3 E4 G4"), C("C2 | E3 C4 E4 G4"), G("G2 | D3 B3 D4 G4"), D("D2 | D3 A3 D4 F#4"),
        Am("A2 | E3 A3 C4 E4"), B("B1 | D#3 B3 D#4 F#4");
    // Twenty chords of eight beats fill the 160. The loop below runs by this list and not by
    // song.bars, so the two must change together.
    const std::vector<Chord> chords{Em, Em, C,  D, Em, C, G,  D, Am, C,
                                    Em, B,  Em, C, G,  D, Em, C, Am, B};  // two bars each
    for (size_t i = 0; i < chords.size(); i++) {
        const double at = 8.0 * double(i);
        const Chord& chord = chords[i];
        // G2 (43) and A2 (45) drop an octave to 31 and 33, so that the bass stays at or under E2
        // (40).
        const int root = chord.bass > 42 ? chord.bass - 12 : chord.bass;
        song.pattern(air(at) ? "X.......x......." : "X.x.x.xxX.x.x.x.", at, at + 8,
                     [&](double beat, double strength, int sign) {
                         // sign is the place in the pattern, not a count of strokes. The strokes
                         // on places 7 and 14 jump an octave to keep the single root moving; the
                         // air stays on the low note.
                         const int up = !air(at) && (sign == 7 || sign == 14) ? 12 : 0;
                         bass.add_round(synth_bass(chance, pitch_of(root + up),
                                                   song.beat() * (air(at) ? 1.8 : 0.42), strength * 0.8),
                                        song.time_loosely(beat, 2), strength);
                     });
        for (double side : {-0.85, 0.85})  // two guitars that never quite agree
            song.pattern(air(at) ? "X..............." : "X.xxo.xxX.xo..xx", at, at + 8,
                         [&](double beat, double strength, int sign) {
                             // Outside the air only places 0 and 8 ring, for 0.46 of a beat; the
                             // other strokes are muted and cut to 0.2. In the air there is one
                             // open stroke a bar, held for 3.8 of its four beats.
                             const bool open = air(at) || sign % 8 == 0;
                             const double length = song.beat() * (air(at) ? 3.8 : open ? 0.46 : 0.2);
                             // The absolute value makes a stroke late but never early. Each side
                             // draws its own delay, and that difference is what spreads the two
                             // guitars apart.
                             guitars.add_round(
                                 power_chord(chance, chord.bass < 40 ? chord.bass + 12 : chord.bass, length,
                                             strength, !open),
                                 song.time(beat) + std::fabs(chance.normal()) * 0.004, strength, side);
                         });
        const double length = 8 * song.beat();
        // The filter makes one slow wave per chord: 600 at the start, 1700 halfway through and 600
        // again at the end, so neighbouring chords meet at the same brightness.
        machine.add_round(
            strings(
                chance, chord.keys, length * 0.97,
                [=](double t) { return 600 + 1100 * (0.5 - 0.5 * std::cos(turn * t / length)); }, 0.05, 0.12,
                5, 0.01),
            song.time(at), air(at) ? 1.6 : 0.7);
        for (int k = 0; k < 32; k++) {  // sixteenths, and the filter opens over each block
            // open starts again at 0.3 every 32 beats and is close to 1 on the last step, so the
            // filter's peak climbs from 500 + 4200 * 0.3 = 1760 to nearly 4700.
            const double beat = at + k * 0.25, open = 0.3 + 0.7 * std::fmod(beat, 32) / 32;
            // With four keys, k * 3 % 4 runs 0, 3, 2, 1 and so reaches all of them. Groups of four
            // steps switch between one and two octaves up. A chord of three keys would stick on
            // its first, because k * 3 % 3 is always 0.
            const int key = chord.keys[size_t(k * 3) % chord.keys.size()] + (k % 8 > 3 ? 24 : 12);
            const Signal note = low_pass(
                oscillator(Wave::saw, 0.16, pitch_of(key), chance.unit()),
                [=](double t) { return 500 + 4200 * open * std::exp(-t * 22); }, 1.4);
            machine.add_round(envelope(note, strike(0.002, 0.15)), song.time(beat), 0.16, k % 2 ? 0.6 : -0.6);
        }
    }
    // The amplifier goes round the whole part once the last stroke is in. Distortion depends on
    // everything that sounds together, so treating the strokes one by one would give another
    // result.
    guitars.around(
        [](Signal x) { return boost(guitar_amplifier(scaled(std::move(x), 0.5), 9), 1500, -2, 0.8); });

    // A bar line in these tunes closes eight beats, two bars, so four groups fill a block of 32.
    const std::string first =
        "E5/1.5 G5/.5 B5/1 A5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | C5/1.5 E5/.5 G5/1 F#5/.5 E5/.5 G5/3 -/1 | "
        "B4/1.5 D5/.5 G5/1 F#5/.5 G5/.5 A5/1.5 G5/.5 B5/1 D5/1 | D5/.75 F#5/.75 A5/.5 D6/1 A5/1 F#5/1.5 "
        "E5/.5 F#5/1 A5/1!";
    const std::string second =
        "E5/1.5 G5/.5 B5/1 D6/.5 B5/.5 A5/1.5 G5/.5 F#5/1 E5/1 | G5/1.5 E5/.5 C5/1 E5/.5 G5/.5 E5/2.5 D5/.5 "
        "E5/1 | "
        "D5/.75 E5/.75 G5/.5 B5/1 A5/.5 G5/.5 A5/1.5 B5/.5 D6/2 | A5/.75 F#5/.75 D5/.5 F#5/1 A5/1 D6/3! -/1";
    // Follows the rhythm of second note for note and lies beneath it throughout. If a length
    // changes in one, the other needs the same change or the voices drift apart.
    const std::string below =
        "B4/1.5 E5/.5 G5/1 B5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | E5/1.5 C5/.5 G4/1 C5/.5 E5/.5 C5/2.5 B4/.5 "
        "C5/1 | "
        "B4/.75 B4/.75 D5/.5 G5/1 F#5/.5 D5/.5 F#5/1.5 G5/.5 B5/2 | F#5/.75 D5/.75 A4/.5 D5/1 F#5/1 A5/3! "
        "-/1";
    const std::string above = "E5/4 C5/2 A4/2 | G5/4 E5/3 C5/1 | B4/4 E5/2 G5/2 | F#5/4 D#5/2 B4/2";
    // tune gets no start here, so its notes count from zero and song.time(at) alone puts the
    // finished line in its place. The line is given 33 beats, one more than the 32 that are
    // written. The second take comes 0.012 seconds later, at half the level and on the opposite
    // side, which makes the lead wider.
    const auto sing = [&](const std::string& notes, double at, double level, double place) {
        lead.add_round(lead_guitar(chance, song.placed(tune(notes)), 33 * song.beat()), song.time(at), level,
                       place);
        lead.add_round(lead_guitar(chance, song.placed(tune(notes)), 33 * song.beat()), song.time(at) + 0.012,
                       level * 0.5, -place);
    };
    // Nothing is sung at 0 or 128, so the first and last blocks belong to the riff.
    sing(first, 32, 1, 0.12);
    sing(above, 64, 0.7, -0.15);
    sing(second, 96, 1, 0.15);
    sing(below, 96, 0.65, -0.4);

    // This has to follow the last hit_kick, since a kick added later would make no dip. The lead
    // and the guitars are left at full level.
    duck(bass, kicks, 0.45, 0.07);
    duck(machine, kicks, 0.4, 0.09);
    // A squashed and driven copy at 0.4 is laid under the plain drums at 0.85. Quiet strokes gain
    // body from the copy, while the plain signal keeps the attack of the loud ones.
    drums.around([](const Signal& x) {
        return mix({{x, 0.85}, {drive(compress(x, -24, 5, 0.003, 0.09), 1.5), 0.4}});
    });
    // The echo waits three quarters of a beat, three sixteenths, which is about 0.28 seconds at
    // this speed, so its repeats fall in step with the riff.
    return mix_song(
        {{drums, -4.5, 0.06},
         {bass, -6},
         {lead, -6, 0.16, 0.3},
         {guitars, -7, 0.04},
         {machine, -10, 0.1, 0.1}},
        {.room = {1.3, 0.4, 0.9, 0.015, 6500, 250}, .echo_time = song.beat() * 0.75, .echo_top = 3200},
        chords);
}

// ---- taxi: D dorian with a swing. Groove, a tune on the vibraphone, a turn round the corner.

SOUND(music_taxi) {
    Song song("taxi", 96, 24, 0.3);
    Dice& chance = song.random;
    Stereo drums = song.part(), piano = song.part(), bass = song.part(), guitar = song.part(),
           vibes = song.part();
    std::vector<double> kicks;
    const Chord Dm("D2 | F3 A3 C4 E4"), G("G2 | F3 A3 B3 E4"), C("C2 | E3 G3 B3 D4"), A("A2 | G3 C#4 E4 A4"),
        F("F2 | E3 A3 C4 G4"), Em("E2 | D3 G3 B3 E4"), Bb("A#2 | D3 F3 A#3 C4");
    // One chord a bar for 24 bars. The bass below looks ahead with a plain % 24, so that number
    // must change along with the length of this list.
    const std::vector<Chord> chords{Dm, G, C, A, Dm, G,  C,  A, Dm, G,  C,  A,
                                    Dm, G, C, A, F,  Em, Dm, G, F,  Em, Bb, A};

    const auto hit_kick = [&](double at, double strength, int) {
        kicks.push_back(song.time_loosely(at, 3));
        drums.add_round(kick(chance, 56, 0.2, 0.35), kicks.back(), 0.7 * strength);
    };
    // Strokes under 0.5 are ghosts, shorter than the rest. Squaring makes them faint, and the
    // added 0.02 keeps them from vanishing. The extra 0.006 seconds lets the snare lean behind the
    // beat.
    const auto hit_snare = [&](double at, double strength, int) {
        const bool ghost = strength < 0.5;
        drums.add_round(snare(chance, chance.between(205, 215), ghost ? 0.06 : 0.15, ghost ? 0.5 : 0.7),
                        song.time_loosely(at, 3) + 0.006, 0.5 * strength * strength + 0.02);
    };
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        song.pattern(bar % 2 ? "X.....x...x..x.." : "X......x..x.....", at, at + 4, hit_kick);
        // The last bar of a block gets the busy fill. Bars 1 and 5 of a block, counted from 0,
        // have a stroke on the last sixteenth that pushes into the next bar.
        song.pattern(bar % 8 == 7   ? "....X..o.o..X.xx"
                     : bar % 4 == 1 ? "....X..o....X..o"
                                    : "....X....o..X...",
                     at, at + 4, hit_snare);
        song.pattern(bar % 8 > 3 ? "xoXoxoXoxoXoxoX." : "x.Xox.Xox.Xox.Xo", at, at + 4,
                     [&](double beat, double strength, int) {
                         drums.add_round(hat(chance, 0.03 + 0.035 * strength), song.time_loosely(beat),
                                         0.11 * strength, 0.3);
                     });
        song.pattern("oxXxoxXxoxXxoxXx", at, at + 4, [&](double beat, double strength, int) {
            drums.add_round(shaker(chance, 0.055), song.time_loosely(beat, 5), 0.05 * strength, -0.5);
        });
        // The strokes fall on places 2, 5, 7, 10, 12 and 13. Only 5 and 10 divide by five and take
        // the low drum at 196; the other four take 262.
        if (bar >= 4)  // congas
            song.pattern("..x..x.o..x.xo..", at, at + 4, [&](double beat, double strength, int sign) {
                drums.add_round(drum(chance, sign % 5 ? 262 : 196, 0.17, 0.5), song.time_loosely(beat, 6),
                                0.17 * strength, -0.35);
            });

        const Chord& chord = chords[size_t(bar)];
        // The wrap makes the last bar look ahead to the first, so the bass leads back to the
        // opening when the music comes round. C2 (36) and F2 (41) take a major seventh, 11 steps;
        // the other roots take 10.
        const int next = chords[size_t(bar + 1) % 24].bass,
                  seventh = chord.bass == 36 || chord.bass == 41 ? 11 : 10;
        // The key one step short of the next root, given as a distance from the present one.
        // Rising from E2 (40) to A#2 (46) it is 46 - 1 - 40 = 5, key 45. Falling from G2 (43) to
        // C2 (36) it is 36 + 1 - 43 = -6, key 37. A repeated root would be reached from above.
        const int leads_on = next + (next > chord.bass ? -1 : 1) - chord.bass;
        // Each entry holds start and length in beats, steps from the root, and strength. Both
        // lines are built anew every bar because seventh and leads_on follow the chord; only odd
        // bars play leads_on, as their last note.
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
            bass.add_round(finger_bass(chance, pitch_of(chord.bass + note.key), note.length * song.beat(),
                                       note.strength),
                           song.time_loosely(at + note.at), note.strength);

        // The left hand holds, the right one answers the bass.
        static const std::vector<std::pair<double, double>> comping[4] = {
            {{0, 0.9}, {1.75, 0.3}, {2.5, 1.2}},
            {{0.75, 0.3}, {1.5, 1.6}, {3.5, 0.3}},
            {{0, 1.4}, {2.25, 0.25}, {2.75, 0.9}},
            {{0.5, 0.4}, {1.75, 0.9}, {3.25, 0.6}}};
        for (const auto& [when, length] : comping[bar % 4]) {
            // One draw sets the weight of the whole chord, then each key strays by up to 15
            // percent. The most that can come out is 0.8 * 1.15 = 0.92, so the cap at 1 matters
            // only if these ranges grow.
            const double strength = chance.between(0.35, 0.8);
            for (size_t i = 0; i < chord.keys.size(); i++) {
                // Keys under E3 (52) go up an octave to stay clear of the bass: D3 (50) becomes
                // 62.
                const int key = chord.keys[i] + (chord.keys[i] < 52 ? 12 : 0);
                const double at_second = song.time_loosely(at + when) + double(i) * 0.004;
                // The place swings from side to side 0.8 times a second, once in 1.25 seconds,
                // which is two beats at 96 a minute. It is read when the note starts, so a held
                // note stays where it is.
                piano.add_round(electric_piano(chance, pitch_of(key), length * song.beat(),
                                               std::min(1.0, strength * chance.between(0.85, 1.15))),
                                at_second, 1, 0.55 * std::sin(turn * 0.8 * at_second));
            }
        }
        if (bar >= 4)
            for (double side : {0.8, -0.8}) {
                if (side < 0 && bar < 16) continue;  // a second guitar for the last block
                song.pattern(bar % 2 ? "..x.o.xo..x..ox." : "..x..ox...xo.ox.", at, at + 4,
                             [&](double beat, double strength, int sign) {
                                 std::vector<int> high;
                                 for (int key : chord.keys) high.push_back(key + 12);
                                 // Weak strokes are choked to 0.03 against 0.11. The first guitar
                                 // moves between 900, 1600 and 2300 with sign % 3; the second
                                 // stays at 1300, softer and 0.012 seconds behind, so the two can
                                 // be told apart.
                                 guitar.add_round(
                                     muted_strum(chance, high, strength < 0.5 ? 0.03 : 0.11, strength,
                                                 side > 0 ? 900 + 700 * (sign % 3) : 1300),
                                     song.time_loosely(beat) + (side < 0 ? 0.012 : 0), side > 0 ? 1 : 0.7,
                                     side);
                             });
            }
    }
    // when is drawn once for both strokes, so the softer copy on the other side is exactly 0.017
    // seconds behind. Two draws could make that gap wander or turn round.
    const auto play = [&](const std::string& notes, double at, double level) {
        for (const Note& note : tune(notes, at)) {
            const double when = song.time_loosely(note.at, 6);
            vibes.add_round(vibraphone(chance, pitch_of(note.key), note.length * song.beat(), note.strength),
                            when, level, -0.3);
            vibes.add_round(
                vibraphone(chance, pitch_of(note.key), note.length * song.beat(), note.strength * 0.7),
                when + 0.017, level * 0.4, 0.8);
        }
    };
    // Four bars of long notes from beat 16 lead up to the tune at 32. The eight-bar tunes then run
    // to 64 and to 96, the end of the song.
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

    // Halving comes before the drive because how far drive bends the sound depends on the level
    // that reaches it.
    piano.around(
        [](Signal x) { return drive(low_pass(boost(scaled(std::move(x), 0.5), 1800, 2, 0.8), 6500), 1.3); });
    duck(bass, kicks, 0.25, 0.05);
    drums.around([](const Signal& x) { return mix({{x, 0.9}, {compress(x, -26, 4, 0.004, 0.08), 0.35}}); });
    return mix_song(
        {{drums, -4.5, 0.05}, {bass, -6}, {vibes, -7, 0.2, 0.3}, {piano, -7, 0.1}, {guitar, -12, 0.06}},
        {.room = {0.9, 0.5, 0.7, 0.012, 7000, 250}, .echo_time = song.beat() * 0.75, .echo_top = 2800},
        chords);
}

// ---- lost item: A minor, a clock that ticks and someone on tiptoe. Nothing low, so that it can get faster.

SOUND(music_lost_item) {
    Song song("lost item", 128, 32);
    Dice& chance = song.random;
    Stereo clock = song.part(), plucks = song.part(), low = song.part(), reeds = song.part(),
           colour = song.part();
    const Chord Am("A2 | A3 C4 E4"), F("F2 | A3 C4 F4"), Dm("D3 | A3 D4 F4"), E("E3 | G#3 B3 E4"),
        C("C3 | G3 C4 E4"), G("G2 | G3 B3 D4");
    const std::vector<Chord> chords{Am, Am, F, E,  Am, Am, Dm, E, Am, C, F, E, Am, C,  Dm, E,
                                    F,  G,  C, Am, F,  G,  Dm, E, Am, C, F, E, Dm, Am, E,  E};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        // Each block has its own company: a higher knock from block 1 on, a shaker in block 3, a
        // broken chord in 1 and 3, held strings in 2.
        const int block = bar / 8;
        const Chord& chord = chords[size_t(bar)];
        // The remainder drops the octave of the bass, so the tick stays between keys 72 and 83: A2
        // is 45, 45 % 12 is 9, and the key is 81.
        const double tick = pitch_of(72 + chord.bass % 12);  // the clock keeps in tune
        // Places 0 and 8 double the pitch, an octave above places 4 and 12. Plain song.time holds
        // the clock to the beat, while the quieter knocks and the shaker may stray a little.
        song.pattern("X...x...X...x...", at, at + 4,
                     [&](double beat, double strength, int sign) {  // tick, tock
                         clock.add_round(wood_block(chance, tick * (sign % 8 ? 1 : 2)), song.time(beat),
                                         strength, -0.15);
                     });
        // Three times the pitch is an octave and a fifth higher, so the extra knock still agrees
        // with the tick.
        if (block > 0)
            song.pattern("..o...o...o..oo.", at, at + 4, [&](double beat, double strength, int) {
                clock.add_round(wood_block(chance, tick * 3), song.time_loosely(beat), strength * 0.8, 0.5);
            });
        if (block == 3)
            song.pattern("oxoxoxoxoxoxoxox", at, at + 4, [&](double beat, double strength, int) {
                clock.add_round(shaker(chance, 0.04), song.time_loosely(beat), strength * 0.35, -0.6);
            });
        // Places 8, 10, 11, 12 and 14 give factors 3, 2, 3, 1 and 3, a small figure in the last
        // half bar that announces the next block.
        if (bar % 8 == 7)
            song.pattern("........x.xxX.X.", at, at + 4, [&](double beat, double strength, int sign) {
                clock.add_round(wood_block(chance, tick * (1 + sign % 3)), song.time(beat), strength, 0.2);
            });

        // Tiptoes: the bass on one and three, the chord between.
        for (const auto& [beat, key] :
             {std::pair{0.0, chord.bass}, std::pair{2.0, chord.bass + (bar % 2 ? 7 : 0)}})
            low.add_round(pluck(chance, pitch_of(key), 0.5, 1800, 0.5, 0.3), song.time_loosely(at + beat), 1,
                          0.1);
        // Keys are rolled 0.006 seconds apart and spread by their index, so a chord of three
        // stands at -0.4, 0 and 0.4.
        song.pattern(block == 2 ? "..x..x....x..x.." : "....x.......x.o.", at, at + 4,
                     [&](double beat, double strength, int) {
                         for (size_t i = 0; i < chord.keys.size(); i++)
                             plucks.add_round(pluck(chance, pitch_of(chord.keys[i]), 0.3, 3800, 0.32, 0.15),
                                              song.time_loosely(beat) + double(i) * 0.006, strength,
                                              -0.4 + 0.4 * double(i));
                     });
        if (block == 1 || block == 3)  // a second hand picks the chord apart
            for (int k = 0; k < 8; k++) {
                // Steps of two through three keys run downward, and adding bar moves the start:
                // bar 8 begins 2, 1, 0 and bar 9 begins 0, 2, 1.
                const int key = chord.keys[size_t(k * 2 + bar) % chord.keys.size()] + 12;
                plucks.add_round(pluck(chance, pitch_of(key), 0.25, 5200, 0.25, 0.12),
                                 song.time_loosely(at + k * 0.5), k % 2 ? 0.4 : 0.6, k % 2 ? 0.7 : -0.7);
            }
        // Keys 0 to 2 are read without a check, so every chord in this block needs at least three.
        if (block == 2)
            colour.add_round(strings(chance, {chord.keys[0] + 12, chord.keys[1] + 12, chord.keys[2] + 12},
                                     4 * song.beat() * 0.95, 2200, 0.3, 0.3, 4),
                             song.time(at), 1);
    }
    // up counts semitones, so -12 is an octave down. Notes stop at 0.9 of their length, which
    // parts repeated ones.
    const auto play = [&](const std::string& notes, double at, int up, double level, double place) {
        for (const Note& note : tune(notes, at))
            reeds.add_round(
                reed(chance, pitch_of(note.key + up), note.length * song.beat() * 0.9, note.strength),
                song.time_loosely(note.at, 6), level, place);
    };
    const std::string searches =
        "E5/1 -/.5 E5/.5 C5/1 A4/1 | C5/1 E5/1 G5/1.5 E5/.5 | F5/1 -/.5 F5/.5 C5/1 A4/1 | G#4/1 B4/1 E5/1.5 "
        "-/.5 | "
        "A5/1 -/.5 G5/.5 E5/1 C5/1 | E5/.5 G5/.5 C6/1 G5/1 E5/1 | D5/1 F5/1 A5/1.5 F5/.5 | E5/.5 G#5/.5 B5/1 "
        "E5/1 -/1";
    const std::string wonders =
        "C5/2 F5/2 | D5/2 B4/2 | E5/1.5 G5/.5 C5/2 | E5/3 -/1 | F5/2 A5/2 | B5/1.5 G5/.5 D5/2 | F5/2 D5/1 "
        "A4/1 | B4/2 G#4/1 -/1";
    const std::string hurries =
        "E5/.5 E5/.5 -/.5 E5/.5 C5/.5 A4/.5 C5/.5 E5/.5 | G5/.5 G5/.5 -/.5 G5/.5 E5/.5 C5/.5 E5/.5 G5/.5 | "
        "F5/.5 F5/.5 -/.5 A5/.5 F5/.5 C5/.5 A4/.5 C5/.5 | E5/.5 G#5/.5 B5/1 E5/1 -/1 | "
        "D5/.5 F5/.5 A5/1 F5/.5 D5/.5 F5/.5 A5/.5 | C6/.5 A5/.5 E5/1 C5/.5 A4/.5 C5/.5 E5/.5 | G#5/1 E5/.5 "
        "G#5/.5 B5/1 G#5/1 | E5/2! -/2";
    // The first eight bars have no tune. Each tune lasts eight bars, 32 beats, and fills one of
    // the later blocks; the last is doubled an octave lower on the other side.
    play(searches, 32, 0, 1, 0.25);
    play(wonders, 64, 0, 0.9, -0.25);
    play(hurries, 96, 0, 1, 0.2);
    play(hurries, 96, -12, 0.4, -0.4);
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

// ---- escort: C minor, a march that looks over its shoulder

SOUND(music_escort) {
    Song song("escort", 112, 28);
    Dice& chance = song.random;
    Stereo snares = song.part(), skins = song.part(), low = song.part(), horns = song.part(),
           high = song.part();
    const Chord Cm("C2 | G3 C4 D#4"), Ab("G#2 | G#3 C4 D#4"), Fm("F2 | G#3 C4 F4"), G("G2 | G3 B3 D4"),
        Eb("D#2 | G3 A#3 D#4"), Db("C#2 | G#3 C#4 F4"), Bb("A#2 | F3 A#3 D4");
    const std::vector<Chord> chords{Cm, Cm, Ab, G,  Cm, Cm, Fm, G,  Cm, Bb, Ab, G,  Cm, Eb,
                                    Db, G,  Ab, Ab, Eb, Bb, Fm, Fm, G,  G,  Cm, Ab, Db, G};
    for (int bar = 0; bar < song.bars; bar++) {
        const double at = bar * 4;
        const int block = bar / 8;
        const Chord& chord = chords[size_t(bar)];
        // Bar 27 ends the song but 27 % 8 is 3, so without the second test the short last block
        // would close with no roll.
        const bool roll = bar % 8 == 7 || bar == 27;
        song.pattern(roll         ? "X..xX.xxXooxXxxX"
                     : block == 2 ? "X...o.o.x...o.oo"
                                  : "X..oX.xxX.oox.xx",
                     at, at + 4, [&](double beat, double strength, int) {
                         // The squared strength sets light taps far behind the accents: a stroke
                         // at half strength gets a quarter of the level.
                         snares.add_round(
                             snare(chance, chance.between(214, 226), 0.13 + 0.05 * strength, 1.1),
                             song.time_loosely(beat, 3), strength * strength, -0.15);
                     });
        // Kettledrums on the root and the fifth below.
        song.pattern(roll      ? "X.......X.x.X.xx"
                     : bar % 2 ? "X.........x.x..."
                               : "X...............",
                     at, at + 4, [&](double beat, double strength, int) {
                         // Only the name of the root counts, not its octave. A#2 is 46, 46 % 12 is
                         // 10, and since that is above 7 the key is 36 + 10 - 12 = 34.
                         const int root = chord.bass % 12, key = 36 + root - (root > 7 ? 12 : 0);
                         skins.add_round(drum(chance, pitch_of(key), 0.9, 0.25), song.time_loosely(beat, 3),
                                         strength, 0.25);
                     });
        if (bar % 8 == 0) skins.add_round(cymbal(chance, 2.4, 290), song.time(at), 0.3, 0.4);
        // Low strings dig in, eighth by eighth.
        song.pattern("X.x.x.x.X.x.x.x.", at, at + 4, [&](double beat, double strength, int sign) {
            // C2, C#2 and D#2 lie under 40 and go up an octave, which holds the basses of these
            // chords between 41 and 51 before the fifth is added.
            const int key = chord.bass + (chord.bass < 40 ? 12 : 0) + (bar % 4 == 3 && sign >= 12 ? 7 : 0);
            // Each stroke opens bright and darkens fast: at full strength from 2800 to about 1435
            // after a tenth of a second. A weaker stroke starts duller and settles towards the
            // same 500.
            const Curve bow = [=](double t) { return 500 + 2300 * strength * std::exp(-t * 9); };
            low.add_round(strings(chance, {key, key + 12}, song.beat() * 0.36, bow, 0.012, 0.07, 4),
                          song.time_loosely(beat, 4), strength);
        });
        // The tremolo joins in the second half of the first two blocks and stays from bar 16. It
        // sounds for 0.2 of a beat in steps of 0.25, so the strokes stay apart, with the first of
        // each four louder.
        if (block >= 2 || bar % 8 > 3)  // a high tremolo that does not let go
            for (int k = 0; k < 16; k++)
                high.add_round(strings(chance, {chord.keys[2] + 12, chord.keys[1] + 12}, song.beat() * 0.2,
                                       3000, 0.02, 0.05, 2),
                               song.time_loosely(at + k * 0.25, 4), k % 4 ? 0.5 : 0.7);
    }
    // Only 0.92 of the written length sounds, so that a horn lets go before its next note.
    const auto play = [&](const std::string& notes, double at, int up, double level, double place) {
        for (const Note& note : tune(notes, at))
            horns.add_round(brass(chance, pitch_of(note.key + up), note.length * song.beat() * 0.92,
                                  note.strength * 0.75),
                            song.time_loosely(note.at, 6), level, place);
    };
    const std::string calls =
        "C4/1.5 G4/.5 D#4/2 | D#4/.75 D4/.25 C4/3 | C4/1.5 G#4/.5 D#5/2 | D5/1.5 B4/.5 G4/2 | C5/1.5 G4/.5 "
        "D#5/2 | G5/1.5 D#5/.5 C5/2 | F4/1 G#4/1 C5/2 | B4/1 D5/1 G4/2";
    const std::string answer =
        "C5/1.5 D#5/.5 G5/2 | F5/1.5 D5/.5 A#4/2 | G#4/1 C5/1 D#5/2 | D5/2 G4/2 | C5/1.5 D#5/.5 G5/2 | "
        "G5/1.5 A#5/.5 D#5/2 | F5/1.5 C#5/.5 G#4/2 | B4/1 D5/1 G5/2!";
    const std::string grieves =
        "C5/3 D#5/1 | G#5/4 | G5/3 D#5/1 | F5/2 D5/2 | C5/3 F5/1 | G#5/2 F5/2 | D5/4 | G5/2 B4/2 | C5/2 G4/2 "
        "| C5/1 D#5/1 G#5/2 | F5/2 C#5/2 | D5/1 B4/1 G4/2!";
    // The first two tunes take eight bars each, the last one twelve: 64 + 48 = 112 beats, the
    // whole 28 bars. From beat 32 a second horn follows an octave lower on the other side.
    play(calls, 0, 0, 0.6, -0.3);
    play(answer, 32, 0, 1, -0.2);
    play(answer, 32, -12, 0.6, 0.4);
    play(grieves, 64, 0, 0.9, -0.3);
    play(grieves, 64, -12, 0.6, 0.3);
    return mix_song(
        {{snares, -8, 0.12}, {skins, -8, 0.15}, {low, -6, 0.15}, {horns, -6, 0.25}, {high, -12, 0.25}},
        {.room = {1.7, 0.4, 1.3, 0.02, 5500, 150}}, chords);
}
