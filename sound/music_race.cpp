// Races: E minor, 160 beats a minute. Five parts of eight bars in one order, then in another: two takes of
// one piece, which follow each other.
#include <array>

#include "sound/lib/recipe.h"
#include "sound/lib/score.h"

// Builds one long piece from ten blocks and hands out half of it for each take. The blocks are
// walked in the same way for drums, lead and accompaniment, so the layers agree on where each
// begins. The drums also record their kick times, which later duck the bass and the machines; they
// must therefore be written before the ducking. The finished mix is made once and kept, and a take
// only cuts its half from a copy.
enum class Block {
    riff,
    tune,
    air,
    duet,
    home
};  // the air goes at half the pace, the duet is the tune in two voices

// Eight bars of four beats, 12 s at this tempo. Chord lengths, melodies and the filter sweep in
// accompany all count on 32.
constexpr double block_beats = 32;
// Each half holds all five kinds once and ends at home. The halves must stay equally long, because
// music_race cuts in the middle.
constexpr std::array<Block, 10> blocks{Block::riff, Block::tune, Block::air,  Block::duet, Block::home,
                                       Block::duet, Block::riff, Block::tune, Block::air,  Block::home};

// Hands play the kind of block and its first beat: 0, 32, 64 and so on up to 288.
template <class Play>
static void each_block(Play play) {
    for (size_t i = 0; i < blocks.size(); i++) play(blocks[i], block_beats * double(i));
}

// Two bars each.
static const std::array<Chord, 4>& chords_of(Block block) {
    // The tables are static, so the reference returned stays valid. The duet has no row of its own
    // and falls through to the chords of the tune.
    static const Chord Em("E2 | E3 B3 E4 G4"), C("C2 | E3 C4 E4 G4"), G("G2 | D3 B3 D4 G4"),
        D("D2 | D3 A3 D4 F#4"), Am("A2 | E3 A3 C4 E4"), B("B1 | D#3 B3 D#4 F#4");
    static const std::array<Chord, 4> riff{Em, Em, C, D}, tune{Em, C, G, D}, air{Am, C, Em, B},
        home{Em, C, Am, B};
    return block == Block::riff ? riff : block == Block::air ? air : block == Block::home ? home : tune;
}

static Stereo drums(Song& song, std::vector<double>& kicks) {
    Dice& random = song.random;
    Stereo part = song.part();
    // The loosened time is drawn once, stored and then used for the drum, so that ducking follows
    // the kick as played and not as written.
    const auto play_kick = [&](double at, double strength, int) {
        kicks.push_back(song.time_loosely(at, 2));
        part.add_round(kick(random, 52, 0.26, 0.7), kicks.back(), 0.95 * strength);
    };
    // Strength is squared for the level, so weak strokes fall back quickly: 1 gives 0.72, but 0.5
    // only 0.18.
    const auto play_snare = [&](double at, double strength, int) {
        const Signal x =
            snare(random, random.between(184, 192), 0.19 + 0.05 * strength, 0.8 + 0.3 * strength);
        part.add_round(x, song.time_loosely(at, 2), 0.72 * strength * strength);
    };
    // Fills two beats with eight sixteenths: three growing snare strokes, then five drums that
    // fall in pitch and wander from left to right.
    const auto fill = [&](double at) {
        for (int i = 0; i < 3; i++) play_snare(at + i * 0.25, 0.55 + 0.06 * i, 0);
        const double toms[] = {165, 165, 124, 124, 92};
        for (int i = 0; i < 5; i++)
            part.add_round(drum(random, toms[i], 0.34, 0.4), song.time_loosely(at + 0.75 + i * 0.25), 0.8,
                           -0.5 + 0.25 * i);
    };
    const auto closed_hat = [&](double strength) { return hat(random, 0.045 * (1 + strength)); };
    each_block([&](Block block, double at) {
        const double end = at + block_beats;
        // The patterns stop before the block does, to leave room: two beats for the fill, and in
        // the air two more for a run of snares that leads into it.
        if (block == Block::air) {
            song.pattern("X...............X.........x.....", at, end - 4, play_kick);
            song.pattern("........X...............X.......", at, end - 4, play_snare);
            song.pattern("x.x.x.x.", end - 4, end - 2, play_snare);
        } else {
            song.pattern("X.....x.X..x....X..x..x.X.....x.", at, end - 2, play_kick);
            song.pattern("....X.....o.X..o....X..o..o.X...", at, end - 2, play_snare);
        }
        fill(end - 2);
        if (block == Block::duet || block == Block::home)
            song.rhythm(part, "X.x.X.x.", at, end, {0.12, -0.4},
                        [&](double) { return cymbal(random, 0.9, 480); });
        else if (block == Block::air)
            song.rhythm(part, "x.o.x.o.", at, end, {0.14, 0.35}, closed_hat);
        else
            song.rhythm(part, "X.x.x.x.", at, end, {0.17, 0.35}, closed_hat);
        // A crash opens each block; only the duet gets another halfway through, at beat 16.
        for (double crash : {at, at + 16}) {
            if (crash > at && block != Block::duet) continue;
            part.add_round(cymbal(random, 2.6), song.time(crash), 0.34, -0.3);
            part.add_round(cymbal(random, 2.2, 380), song.time(crash), 0.22, 0.5);
        }
    });
    part.around([](const Signal& x) {
        return mix({{x, 0.85}, {drive(compress(x, -24, 5, 0.003, 0.09), 1.5), 0.4}});
    });
    return part;
}

// Eight beats of bass, guitars and machines on one chord.
static void accompany(Song& song, const Chord& chord, double at, bool air, Stereo& bass, Stereo& guitars,
                      Stereo& machine) {
    Dice& random = song.random;
    const double beat = song.beat(), length = 8 * beat;
    // Keeps the bass low: G2 (43) and A2 (45) drop an octave to 31 and 33, while the other roots,
    // E2 and below, stay.
    const int root = chord.bass > 42 ? chord.bass - 12 : chord.bass;
    song.rhythm(bass, air ? "X.......x......." : "X.x.x.xxX.x.x.x.", at, at + 8, {1, 0, 2},
                [&](double strength, int sign) {
                    const int up = !air && (sign == 7 || sign == 14) ? 12 : 0;
                    return synth_bass(random, pitch_of(root + up), beat * (air ? 1.8 : 0.42), strength * 0.8);
                });
    for (double side : {-0.85, 0.85})  // two guitars that never quite agree
        song.rhythm(guitars, air ? "X..............." : "X.xxo.xxX.xo..xx", at, at + 8, {1, side},
                    [&](double strength, int sign) {
                        // The guitars are damped except on signs 0 and 8, or throughout the air,
                        // where chords ring. Roots below E2 (40), the lowest string of a guitar,
                        // go up an octave: C2 becomes 48.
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
        // This uses the beat within the whole song, so the rise goes on across the four chords of
        // a block: 0.3 at its start, 0.65 at beat 16, almost 1 at the end. It holds only while
        // blocks start at multiples of 32.
        const double when = at + i * 0.25, open = 0.3 + 0.7 * std::fmod(when, 32) / 32;
        // Steps of three through four keys give 0, 3, 2, 1: the lowest, then down from the top.
        // The next four notes repeat this an octave higher.
        const int key = chord.keys[size_t(i * 3) % chord.keys.size()] + (i % 8 > 3 ? 24 : 12);
        const Signal note = low_pass(
            oscillator(Wave::saw, 0.16, pitch_of(key), random.unit()),
            [=](double t) { return 500 + 4200 * open * std::exp(-t * 22); }, 1.4);
        machine.add_round(envelope(note, strike(0.002, 0.15)), song.time(when), 0.16, i % 2 ? 0.6 : -0.6);
    }
}

static Stereo leads(Song& song) {
    Stereo part = song.part();
    // The second playing comes 12 ms later, at half the level and on the opposite side, which
    // widens the guitar. The 33 beats leave one beat beyond the block for the last note to ring.
    const auto sing = [&](const std::string& notes, double at, double level, double place) {
        for (double again : {0.0, 0.012})  // played twice, a little apart
            part.add_round(lead_guitar(song.random, song.placed(tune(notes)), 33 * song.beat()),
                           song.time(at) + again, again > 0 ? level * 0.5 : level,
                           again > 0 ? -place : place);
    };
    each_block([&](Block block, double at) {
        if (block == Block::tune)
            sing(
                "E5/1.5 G5/.5 B5/1 A5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | C5/1.5 E5/.5 G5/1 F#5/.5 E5/.5 G5/3 "
                "-/1 | "
                "B4/1.5 D5/.5 G5/1 F#5/.5 G5/.5 A5/1.5 G5/.5 B5/1 D5/1 | D5/.75 F#5/.75 A5/.5 D6/1 A5/1 "
                "F#5/1.5 "
                "E5/.5 F#5/1 A5/1!",
                at, 1, 0.12);
        if (block == Block::air)
            sing("E5/4 C5/2 A4/2 | G5/4 E5/3 C5/1 | B4/4 E5/2 G5/2 | F#5/4 D#5/2 B4/2", at, 0.7, -0.15);
        // This leaves only the current block, not the walk; what follows is the duet, with its
        // second voice quieter and to the left.
        if (block != Block::duet) return;
        sing(
            "E5/1.5 G5/.5 B5/1 D6/.5 B5/.5 A5/1.5 G5/.5 F#5/1 E5/1 | G5/1.5 E5/.5 C5/1 E5/.5 G5/.5 E5/2.5 "
            "D5/.5 "
            "E5/1 | "
            "D5/.75 E5/.75 G5/.5 B5/1 A5/.5 G5/.5 A5/1.5 B5/.5 D6/2 | A5/.75 F#5/.75 D5/.5 F#5/1 A5/1 D6/3! "
            "-/1",
            at, 1, 0.15);
        sing(
            "B4/1.5 E5/.5 G5/1 B5/.5 G5/.5 F#5/1.5 E5/.5 D5/1 B4/1 | E5/1.5 C5/.5 G4/1 C5/.5 E5/.5 C5/2.5 "
            "B4/.5 "
            "C5/1 | "
            "B4/.75 B4/.75 D5/.5 G5/1 F#5/.5 D5/.5 F#5/1.5 G5/.5 B5/2 | F#5/.75 D5/.75 A4/.5 D5/1 F#5/1 "
            "A5/3! "
            "-/1",
            at, 0.65, -0.4);
    });
    return part;
}

static Sound both_orders() {
    // 32 / 4 * 10 gives 80 bars, two minutes in all.
    Song song("race", 160, int(block_beats / 4 * blocks.size()));
    std::vector<double> kicks;
    std::vector<Chord> chords;
    Stereo beat = drums(song, kicks), bass = song.part(), guitars = song.part(), machine = song.part(),
           lead = leads(song);
    each_block([&](Block block, double at) {
        // Four chords of eight beats fill the block. Here at is the lambda's own copy, so moving
        // it does not disturb each_block. The list ends with 40 chords in playing order, which
        // lets it be halved like the sound.
        for (const Chord& chord : chords_of(block)) {
            accompany(song, chord, at, block == Block::air, bass, guitars, machine);
            chords.push_back(chord);
            at += 8;
        }
    });
    // The level is halved before the amplifier because it decides how hard the amplifier distorts;
    // afterwards it would only change the loudness.
    guitars.around(
        [](Signal x) { return boost(guitar_amplifier(scaled(std::move(x), 0.5), 9), 1500, -2, 0.8); }, 4);
    duck(bass, kicks, 0.45, 0.07);
    duck(machine, kicks, 0.4, 0.09);
    Sound whole = mix_song(
        {{beat, -4.5, 0.06},
         {bass, -6},
         {lead, -6, 0.16, 0.3},
         {guitars, -7, 0.04},
         {machine, -10, 0.1, 0.1}},
        {.room = {1.3, 0.4, 0.9, 0.015, 6500, 250}, .echo_time = song.beat() * 0.75, .echo_top = 3200},
        chords);
    // It is cut just before the beat, where nothing sounds but tails.
    for (Signal& channel : whole.channels)
        std::rotate(channel.begin(), channel.end() - samples(0.03), channel.end());
    // The rotation has moved the last 0.03 s to the front, so both the start and the middle now
    // lie 30 ms ahead of a beat.
    return whole;
}

SOUND(music_race) {
    // Built on the first call and shared by both takes, so they are halves of the very same
    // performance and join without a break.
    static const Sound whole = both_orders();
    Sound half = whole;
    // Works for samples and chords alike: take 0 keeps the first half, otherwise the second, so 40
    // chords become 20. The new container is complete before it replaces the one it was copied
    // from.
    const auto keep = [take](auto& all) {
        const auto middle = all.begin() + long(all.size() / 2);
        all = take == 0 ? std::decay_t<decltype(all)>(all.begin(), middle)
                        : std::decay_t<decltype(all)>(middle, all.end());
    };
    for (Signal& channel : half.channels) keep(channel);
    keep(half.chords);
    return half;
}
