// Races: E minor, 160 beats a minute, 40 bars. Riff, tune, half-time air, tune in two voices, home.
#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

static bool is_air(double beat) { return beat >= 64 && beat < 96; }

static Stereo drums(Song& song, std::vector<double>& kicks) {
    Dice& random = song.random;
    Stereo part = song.part();
    const auto play_kick = [&](double at, double strength, int) {
        kicks.push_back(song.time_loosely(at, 2));
        part.add_round(kick(random, 52, 0.26, 0.7), kicks.back(), 0.95 * strength);
    };
    const auto play_snare = [&](double at, double strength, int) {
        const Signal x =
            snare(random, random.between(184, 192), 0.19 + 0.05 * strength, 0.8 + 0.3 * strength);
        part.add_round(x, song.time_loosely(at, 2), 0.72 * strength * strength);
    };
    const auto fill = [&](double at) {
        for (int i = 0; i < 3; i++) play_snare(at + i * 0.25, 0.55 + 0.06 * i, 0);
        const double toms[] = {165, 165, 124, 124, 92};
        for (int i = 0; i < 5; i++)
            part.add_round(drum(random, toms[i], 0.34, 0.4), song.time_loosely(at + 0.75 + i * 0.25), 0.8,
                           -0.5 + 0.25 * i);
    };
    for (double block : {0.0, 32.0, 96.0, 128.0}) {
        song.pattern("X.....x.X..x....X..x..x.X.....x.", block, block + 30, play_kick);
        song.pattern("....X.....o.X..o....X..o..o.X...", block, block + 30, play_snare);
        fill(block + 30);
    }
    song.pattern("X...............X.........x.....", 64, 92, play_kick);
    song.pattern("........X...............X.......", 64, 92, play_snare);
    song.pattern("x.x.x.x.", 92, 94, play_snare);
    fill(94);

    const auto closed_hat = [&](double strength) { return hat(random, 0.045 * (1 + strength)); };
    song.rhythm(part, "X.x.x.x.", 0, 64, {0.17, 0.35}, closed_hat);
    song.rhythm(part, "x.o.x.o.", 64, 96, {0.14, 0.35}, closed_hat);
    song.rhythm(part, "X.x.X.x.", 96, 160, {0.12, -0.4}, [&](double) { return cymbal(random, 0.9, 480); });
    for (double at : {0.0, 32.0, 64.0, 96.0, 112.0, 128.0}) {
        part.add_round(cymbal(random, 2.6), song.time(at), 0.34, -0.3);
        part.add_round(cymbal(random, 2.2, 380), song.time(at), 0.22, 0.5);
    }
    part.around([](const Signal& x) {
        return mix({{x, 0.85}, {drive(compress(x, -24, 5, 0.003, 0.09), 1.5), 0.4}});
    });
    return part;
}

// Eight beats of bass, guitars and machines on one chord.
static void accompany(Song& song, const Chord& chord, double at, Stereo& bass, Stereo& guitars,
                      Stereo& machine) {
    Dice& random = song.random;
    const bool air = is_air(at);
    const double beat = song.beat(), length = 8 * beat;
    const int root = chord.bass > 42 ? chord.bass - 12 : chord.bass;
    song.rhythm(bass, air ? "X.......x......." : "X.x.x.xxX.x.x.x.", at, at + 8, {1, 0, 2},
                [&](double strength, int sign) {
                    const int up = !air && (sign == 7 || sign == 14) ? 12 : 0;
                    return synth_bass(random, pitch_of(root + up), beat * (air ? 1.8 : 0.42), strength * 0.8);
                });
    for (double side : {-0.85, 0.85})  // two guitars that never quite agree
        song.rhythm(guitars, air ? "X..............." : "X.xxo.xxX.xo..xx", at, at + 8, {1, side},
                    [&](double strength, int sign) {
                        const bool open = air || sign % 8 == 0;
                        return power_chord(random, chord.bass < 40 ? chord.bass + 12 : chord.bass,
                                           beat * (air    ? 3.8
                                                   : open ? 0.46
                                                          : 0.2),
                                           strength, !open);
                    });
    const Curve opens = [=](double t) { return 600 + 1100 * (0.5 - 0.5 * std::cos(turn * t / length)); };
    machine.add_round(strings(random, chord.keys, length * 0.97, opens, 0.05, 0.12, 5, 0.01), song.time(at),
                      air ? 1.6 : 0.7);
    for (int i = 0; i < 32; i++) {  // sixteenths, and the filter opens over each block
        const double when = at + i * 0.25, open = 0.3 + 0.7 * std::fmod(when, 32) / 32;
        const int key = chord.keys[size_t(i * 3) % chord.keys.size()] + (i % 8 > 3 ? 24 : 12);
        const Signal note = low_pass(
            oscillator(Wave::saw, 0.16, pitch_of(key), random.unit()),
            [=](double t) { return 500 + 4200 * open * std::exp(-t * 22); }, 1.4);
        machine.add_round(envelope(note, strike(0.002, 0.15)), song.time(when), 0.16, i % 2 ? 0.6 : -0.6);
    }
}

static Stereo leads(Song& song) {
    Stereo part = song.part();
    const auto sing = [&](const std::string& notes, double at, double level, double place) {
        for (double again : {0.0, 0.012})  // played twice, a little apart
            part.add_round(lead_guitar(song.random, song.placed(tune(notes)), 33 * song.beat()),
                           song.time(at) + again, again > 0 ? level * 0.5 : level,
                           again > 0 ? -place : place);
    };
    sing(
        "E5/1.5 G5/.5 B5/1 A5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | C5/1.5 E5/.5 G5/1 F#5/.5 E5/.5 G5/3 -/1 | "
        "B4/1.5 D5/.5 G5/1 F#5/.5 G5/.5 A5/1.5 G5/.5 B5/1 D5/1 | D5/.75 F#5/.75 A5/.5 D6/1 A5/1 F#5/1.5 "
        "E5/.5 F#5/1 A5/1!",
        32, 1, 0.12);
    sing("E5/4 C5/2 A4/2 | G5/4 E5/3 C5/1 | B4/4 E5/2 G5/2 | F#5/4 D#5/2 B4/2", 64, 0.7, -0.15);
    sing(
        "E5/1.5 G5/.5 B5/1 D6/.5 B5/.5 A5/1.5 G5/.5 F#5/1 E5/1 | G5/1.5 E5/.5 C5/1 E5/.5 G5/.5 E5/2.5 D5/.5 "
        "E5/1 | "
        "D5/.75 E5/.75 G5/.5 B5/1 A5/.5 G5/.5 A5/1.5 B5/.5 D6/2 | A5/.75 F#5/.75 D5/.5 F#5/1 A5/1 D6/3! -/1",
        96, 1, 0.15);
    sing(
        "B4/1.5 E5/.5 G5/1 B5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | E5/1.5 C5/.5 G4/1 C5/.5 E5/.5 C5/2.5 B4/.5 "
        "C5/1 | "
        "B4/.75 B4/.75 D5/.5 G5/1 F#5/.5 D5/.5 F#5/1.5 G5/.5 B5/2 | F#5/.75 D5/.75 A4/.5 D5/1 F#5/1 A5/3! "
        "-/1",
        96, 0.65, -0.4);
    return part;
}

SOUND(music_race) {
    Song song("race", 160, 40);
    const Chord Em("E2 | E3 B3 E4 G4"), C("C2 | E3 C4 E4 G4"), G("G2 | D3 B3 D4 G4"), D("D2 | D3 A3 D4 F#4"),
        Am("A2 | E3 A3 C4 E4"), B("B1 | D#3 B3 D#4 F#4");
    // Two bars each.
    const std::vector<Chord> chords{Em, Em, C,       D, /**/ Em, C, G,       D, /**/ Am, C,
                                    Em, B,  /**/ Em, C, G,       D, /**/ Em, C, Am,      B};

    std::vector<double> kicks;
    Stereo beat = drums(song, kicks), bass = song.part(), guitars = song.part(), machine = song.part(),
           lead = leads(song);
    for (size_t i = 0; i < chords.size(); i++)
        accompany(song, chords[i], 8.0 * double(i), bass, guitars, machine);
    guitars.around(
        [](Signal x) { return boost(guitar_amplifier(scaled(std::move(x), 0.5), 9), 1500, -2, 0.8); });
    duck(bass, kicks, 0.45, 0.07);
    duck(machine, kicks, 0.4, 0.09);
    return mix_song(
        {{beat, -4.5, 0.06},
         {bass, -6},
         {lead, -6, 0.16, 0.3},
         {guitars, -7, 0.04},
         {machine, -10, 0.1, 0.1}},
        {.room = {1.3, 0.4, 0.9, 0.015, 6500, 250}, .echo_time = song.beat() * 0.75, .echo_top = 3200},
        chords);
}
