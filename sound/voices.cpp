// What people say, shout and scream. Nobody says a real word, and nobody says the same one twice in a row:
// each take is another word or another melody.
#include "sound/lib/recipe.h"

// Turns invented words into voices. A sound picks its word by take, chooses a speaker and hands
// both to a helper for its mood, which shapes a pitch curve, has the word spoken along it and
// places the result in the street. Two kinds leave that path: the radio cries go through a radio
// instead, and the jump mixes its own grunt, cloth and thud. Curves run from 0 to 1 over the word
// and hold factors around 1, so one shape suits a low voice and a high one.
static const Talker deep_man{112, 1.0, 0.17, 0.5, 0.010};
static const Talker woman{205, 1.17, 0.2, 0.5, 0.009};
static const Talker young{270, 1.27, 0.18, 0.5, 0.010};

// The speaker comes in by value, so the shared constants stay as they are. Pitch, effort and rough
// are replaced, not scaled, and leaving rough out sets it to 0 instead of keeping the speaker's
// own. The mouth and the other fields carry over.
static Talker with(Talker speaker, double pitch, double effort, double rough = 0) {
    speaker.pitch = pitch;
    speaker.effort = effort;
    speaker.rough = rough;
    return speaker;
}

// The same person on another day.
static Talker today(Dice& random, Talker speaker) {
    // A pitch of 118 lands between 112.1 and 125.08. The mouth moves far less, so the person stays
    // recognisable from take to take.
    speaker.pitch *= random.between(0.95, 1.06);
    speaker.mouth *= random.between(0.98, 1.02);
    return speaker;
}

// How the voice moves over a word: it states, asks, wonders or lists.
static Curve melody(Dice& random) {
    // The peak sits at 0.45 at the latest, and at 0.65 in the shape that adds 0.2. That keeps the
    // points of each curve in rising order, whichever shape is drawn.
    const double top = random.between(1.15, 1.35), when = random.between(0.2, 0.45);
    switch (random.below(4)) {
        case 0:
            return line({{0, 1.1}, {when, top}, {0.65, 0.98}, {1, 0.8}});
        // The question: it dips to 0.94 first and ends on its highest point, between 1.23 and
        // 1.43, where the statement above sinks to 0.8.
        case 1:
            return line({{0, 1.02}, {when, 0.94}, {0.7, 1.05}, {1, top + 0.08}});
        case 2:
            return line({{0, 0.95}, {when + 0.2, top}, {1, 0.88}});
        // The list: it ends at 1.12, a little above its start, as if another item were to follow.
        default:
            return line({{0, 1.08}, {when, top - 0.05}, {0.7, 1.0}, {1, 1.12}});
    }
}

// ---- talk

static Sound talk(Dice& random, const Talker& speaker, const char* word) {
    const double length = random.between(0.41, 0.47);
    return in_street(say(word, today(random, speaker), random, melody(random), length), random, 0.5);
}

// Take indexes the list directly, so it must stay below the number of words, which differs by
// sound: three for talk, two for huh, four for pain. The list itself is gone after the call, but
// the words are string literals, so the returned pointer stays good.
static const char* one_of(std::initializer_list<const char*> words, int take) { return words.begin()[take]; }

SOUND(talk_a_1) { return talk(random, deep_man, one_of({"deskoba", "yomanak", "tobeli"}, take)); }
SOUND(talk_a_2) { return talk(random, deep_man, one_of({"moravi", "kedolan", "ganusho"}, take)); }
SOUND(talk_a_3) { return talk(random, deep_man, one_of({"gadumo", "zerokan", "binosa"}, take)); }
SOUND(talk_b_1) { return talk(random, woman, one_of({"nesali", "midoka", "lavuseta"}, take)); }
SOUND(talk_b_2) { return talk(random, woman, one_of({"kelovi", "yanadu", "soteema"}, take)); }
SOUND(talk_b_3) { return talk(random, woman, one_of({"pamodi", "sheruna", "vikato"}, take)); }
SOUND(talk_c_1) { return talk(random, young, one_of({"tidaku", "wesoli", "nomipa"}, take)); }
SOUND(talk_c_2) { return talk(random, young, one_of({"yabeno", "kisuda", "melato"}, take)); }
SOUND(talk_c_3) { return talk(random, young, one_of({"fonesi", "dukame", "larobi"}, take)); }

static Sound huh(Dice& random, const Talker& speaker, const char* word) {
    // Nearly level for the first third or so, then one long climb to the end, which makes any word
    // a question.
    const Curve wonders = line({{0, 0.92}, {random.between(0.3, 0.45), 0.94}, {1, random.between(1.3, 1.5)}});
    return in_street(say(word, today(random, speaker), random, wonders, random.between(0.34, 0.4)), random,
                     0.5);
}

SOUND(huh_1) { return huh(random, with(deep_man, 118, 0.35), one_of({"hx3m2", "hoe2"}, take)); }
SOUND(huh_2) { return huh(random, with(woman, 215, 0.35), one_of({"hA3n2", "mhm3"}, take)); }
// The same young speaker serves at 160 here and at 350 in death_4, since the pitch is replaced
// outright.
SOUND(huh_3) { return huh(random, with(young, 160, 0.4, 0.3), one_of({"e2hx3", "wo3x2"}, take)); }

// ---- shouts

static Sound shout(Dice& random, const Talker& speaker, const char* word, double length, double room) {
    const double top = random.between(1.45, 1.7);
    // With top at 1.6 the voice starts at 1.0, is already at 1.5 by 0.3 of the word, peaks late
    // and drops to 0.95. The late peak is drawn from 0.6 to 0.75, so it stays clear of its
    // neighbours.
    const Curve barks = line({{0, 1.0}, {0.3, top - 0.1}, {random.between(0.6, 0.75), top}, {1, 0.95}});
    return in_street(say(word, today(random, speaker), random, barks, length), random, room, 1.8, 0.18);
}

SOUND(shout_1) {
    return shout(random, with(deep_man, 150, 1, 0.3), one_of({"hatA4", "dorAk"}, take), 0.46, 0.6);
}
SOUND(shout_2) {
    return shout(random, with(deep_man, 128, 1, 0.5), one_of({"goba3n", "rexta3"}, take), 0.48, 0.6);
}
SOUND(shout_3) {
    return shout(random, with(woman, 235, 0.95, 0.2), one_of({"nakA4", "ste2no3"}, take), 0.46, 0.6);
}

// The spot calls use the same recipe as the shouts, but last longer, 0.5 to 0.56 against 0.46 to
// 0.48, and get more room, 0.7 against 0.6.
SOUND(spot_1) {
    return shout(random, with(deep_man, 140, 0.9, 0.2), one_of({"ho2da4", "ye3ko3"}, take), 0.52, 0.7);
}
SOUND(spot_2) {
    return shout(random, with(deep_man, 165, 0.95, 0.4), one_of({"takeno3", "bade3"}, take), 0.55, 0.7);
}
SOUND(spot_3) {
    return shout(random, with(woman, 240, 0.9, 0.2), one_of({"devi4", "lona3x"}, take), 0.52, 0.7);
}
SOUND(spot_4) {
    return shout(random, with(young, 190, 0.95, 0.3), one_of({"hAna4", "zu2gA3"}, take), 0.5, 0.7);
}
SOUND(spot_5) {
    return shout(random, with(deep_man, 118, 0.9, 0.6), one_of({"grodo3", "ame3ka2"}, take), 0.56, 0.7);
}

// Through the window of a car: fast, uneven, and always one word too many.
static Sound curse(Dice& random, const Talker& speaker, const char* words) {
    const double a = random.between(1.4, 1.6), b = random.between(1.5, 1.75);
    // Two outbursts with a breather between them. The dip is at most 1.35 and the peaks at least
    // 1.4 and 1.5, so both peaks stand out in any draw.
    const Curve rants = line({{0, 1.1}, {0.2, a}, {0.45, random.between(1.15, 1.35)}, {0.7, b}, {1, 0.95}});
    return in_street(say(words, today(random, speaker), random, rants, 0.74), random, 0.8, 1.7);
}

SOUND(driver_angry_1) {
    return curse(random, with(deep_man, 128, 0.9, 0.25), one_of({"hedAgaztapo", "yubodekara"}, take));
}
SOUND(driver_angry_2) {
    return curse(random, with(woman, 225, 0.9, 0.15), one_of({"natAkelize", "pidevasomu"}, take));
}
SOUND(driver_angry_3) {
    return curse(random, with(deep_man, 105, 0.9, 0.5), one_of({"gromabudok", "zAgadoremi"}, take));
}
SOUND(driver_angry_4) {
    return curse(random, with(young, 250, 0.9, 0.2), one_of({"tesikAvado", "wAkenipola"}, take));
}
SOUND(driver_angry_5) {
    return curse(random, with(deep_man, 155, 1.0, 0.35), one_of({"bAstokerudA", "delomAgiba"}, take));
}
SOUND(driver_angry_6) {
    return curse(random, with(woman, 195, 0.95, 0.4), one_of({"kosAderimad", "havuzetAko"}, take));
}

// ---- fear and pain

// A gasp, the scream, in which the voice breaks, and the breath that is left of it. Pitches run over the
// scream alone.
static Sound scream(Dice& random, const Talker& speaker, const char* word, const Points& pitch, double gasp) {
    // Drawn once and used for both the gasp and the scream. A second call to today would give the
    // breath another mouth than the voice.
    const Talker who = today(random, speaker);
    const Wander fear(random, 9);
    const Curve melody = line(pitch);
    // Gasp and scream together fill 0.96 of the one second, whatever the gasp: 0.1 of breath
    // leaves 0.86 of voice.
    const double length = 0.96 - gasp;
    Signal out = silence(1);
    // The breath is 0.04 longer than the gasp, so it overlaps the start of the scream and leaves
    // no hole between them.
    const Signal air =
        band(noise(gasp + 0.04, random), glide({{0, 800 * who.mouth}, {gasp, 2300 * who.mouth}}), 1.3);
    layer(out,
          envelope(air,
                   [=](double t) {
                       // With a gasp of 0.1 the breath starts at a quarter, is full at 0.075,
                       // begins to fade at 0.09 and is gone at 0.14. The gasp must not be 0, as it
                       // divides here, and below 0.04 the fade would begin before the breath is
                       // full.
                       return std::min(1.0, 0.25 + t / gasp) * std::min(1.0, (gasp + 0.04 - t) / 0.05);
                   }),
          0, 0.09);
    // The tremble grows with x, from nothing at the start to its full 0.05 at the end. Fear is
    // read at x times length, in time and not in share of the word, so a longer scream doesn't
    // tremble more slowly.
    add(out,
        say(
            word, who, random, [&](double x) { return melody(x) * (1 + 0.05 * x * fear(x * length)); },
            length, 0.2),
        gasp);
    return in_street(out, random, 1, 1.9, 0.15);
}

SOUND(scream_1) {  // a woman: up, over the top, and down again
    // Take 0 skips this and gets the scream below. Two points only 0.01 apart make the voice
    // break: here the factor falls from 1.42 to 1.0 in under 9 milliseconds.
    if (take)
        return scream(random, {600, 1.18, 0.26, 1, 0.016, 0.9}, "o3A8_e9a9h4",
                      {{0, 0.8},
                       {0.1, 1.3},
                       {0.24, 1.42},
                       {0.25, 1.0},
                       {0.3, 1.05},
                       {0.34, 1.85},
                       {0.55, 1.7},
                       {0.75, 1.1},
                       {1, 0.45}},
                      0.1);
    return scream(random, {640, 1.18, 0.24, 1, 0.016, 0.95}, "i2A9e7x4h4",
                  {{0, 0.75},
                   {0.12, 1.75},
                   {0.38, 1.6},
                   {0.39, 1.0},
                   {0.43, 1.04},
                   {0.44, 1.5},
                   {0.6, 1.25},
                   {0.8, 0.8},
                   {1, 0.45}},
                  0.14);
}
SOUND(scream_2) {  // a man, who has no voice for it
    // This break goes upward: from 1.35 the voice flips to 2.0, holds there briefly and drops back
    // to 1.2.
    if (take)
        return scream(random, {330, 1.0, 0.28, 1, 0.022, 1}, "wo6A9x6h4",
                      {{0, 0.7},
                       {0.2, 1.25},
                       {0.33, 1.35},
                       {0.34, 2.0},
                       {0.42, 1.95},
                       {0.43, 1.2},
                       {0.7, 0.95},
                       {1, 0.4}},
                      0.07);
    return scream(
        random, {310, 1.0, 0.26, 1, 0.02, 0.9}, "hA9o7x4h4",
        {{0, 0.8}, {0.08, 1.45}, {0.3, 1.55}, {0.5, 1.3}, {0.51, 0.8}, {0.56, 1.15}, {0.75, 0.75}, {1, 0.35}},
        0.12);
}
SOUND(scream_3) {  // young: two cries in one breath
    // The two cries are the peaks at 0.12 and 0.42, with the dip to 1.05 between them.
    if (take)
        return scream(random, {690, 1.3, 0.22, 1, 0.014, 0.7}, "A6h_e9i5h4",
                      {{0, 1.0},
                       {0.12, 1.55},
                       {0.24, 1.05},
                       {0.34, 1.1},
                       {0.42, 1.8},
                       {0.62, 1.55},
                       {0.8, 1.0},
                       {1, 0.55}},
                      0.08);
    return scream(random, {700, 1.3, 0.2, 1, 0.014, 0.7}, "yA9_o9h4",
                  {{0, 0.9},
                   {0.15, 1.65},
                   {0.36, 1.2},
                   {0.4, 0.9},
                   {0.5, 1.5},
                   {0.52, 1.15},
                   {0.7, 1.2},
                   {0.85, 0.8},
                   {1, 0.5}},
                  0.13);
}
SOUND(scream_4) {  // panic: no breath is long enough
    // The shortest gasp of all, then four peaks. The dips between them get shallower, 1.0, 1.1 and
    // 1.2, as the voice has no time to come down.
    if (take)
        return scream(random, {740, 1.2, 0.24, 1, 0.02, 0.95}, "i5_A5_i5_a7h4",
                      {{0, 1.2},
                       {0.15, 1.6},
                       {0.2, 1.0},
                       {0.3, 1.7},
                       {0.42, 1.1},
                       {0.5, 1.75},
                       {0.62, 1.2},
                       {0.7, 1.5},
                       {1, 0.55}},
                      0.05);
    return scream(random, {760, 1.2, 0.22, 1, 0.02, 0.95}, "hi6A7_e8h4",
                  {{0, 1.0},
                   {0.14, 1.75},
                   {0.3, 1.45},
                   {0.31, 1.0},
                   {0.36, 1.7},
                   {0.5, 1.3},
                   {0.56, 1.6},
                   {0.75, 1.0},
                   {1, 0.5}},
                  0.11);
}

static Sound cry(Dice& random, const Talker& speaker, const char* word, double length, double room) {
    // The start is at most 1.4 and the peak at least 1.5, so the voice jumps up before it falls,
    // whatever is drawn.
    const Curve drops = line({{0, random.between(1.15, 1.4)},
                              {random.between(0.12, 0.3), random.between(1.5, 1.75)},
                              {0.6, random.between(1.0, 1.25)},
                              {1, 0.5}});
    return in_street(say(word, today(random, speaker), random, drops, length, 0.15), random, room, 1.7, 0.14);
}

SOUND(pain_1) {
    return cry(random, with(deep_man, 185, 0.95, 0.6),
               one_of({"A5x4h4", "o5hx2h3", "gx4A2h4", "ne2a4h4"}, take), 0.36, 0.4);
}
SOUND(pain_2) {
    return cry(random, with(woman, 330, 0.95, 0.5), one_of({"A5i3h4", "xA5h4", "ye4o3h4", "hx2A4h4"}, take),
               0.36, 0.4);
}

// The voice breaks, sinks, and only breath comes out.
static Sound last_cry(Dice& random, const Talker& speaker, const char* word) {
    const double top = random.between(1.45, 1.75), breaks = random.between(0.25, 0.42),
                 falls = random.between(0.6, 0.85);
    // With top 1.6, breaks 0.3 and falls 0.7, the voice drops from 1.36 to 0.7 within 0.015 of the
    // word, creeps to 0.77, catches again at 1.15 and sinks to 0.3. The latest break ends at
    // 0.505, still before the fixed point at 0.7.
    const Curve sinks = line({{0, random.between(0.9, 1.2)},
                              {random.between(0.08, 0.16), top},
                              {breaks, top * 0.85},
                              {breaks + 0.015, falls},
                              {breaks + 0.07, falls * 1.1},
                              {breaks + 0.085, top * 0.72},
                              {0.7, 0.62},
                              {1, 0.3}});
    return in_street(say(word, today(random, speaker), random, sinks, 0.86, 0.3), random, 0.9, 1.7, 0.14);
}

SOUND(death_1) {
    return last_cry(random, with(deep_man, 165, 0.95, 0.7), one_of({"A6o6h5", "oxA7h4"}, take));
}
SOUND(death_2) { return last_cry(random, with(woman, 310, 0.95, 0.6), one_of({"A7a5h4", "iA6x5h5"}, take)); }
SOUND(death_3) {
    return last_cry(random, with(deep_man, 130, 0.9, 0.9), one_of({"x7_o6h5", "go5xh7"}, take));
}
SOUND(death_4) { return last_cry(random, with(young, 350, 0.95, 0.5), one_of({"e6A6h5", "A4_A6h5"}, take)); }
SOUND(death_5) { return last_cry(random, with(deep_man, 200, 1.0, 0.8), one_of({"wA9h6", "na4A7h4"}, take)); }
SOUND(death_6) { return last_cry(random, with(woman, 255, 0.9, 0.8), one_of({"o6x6h6", "hA5o6h5"}, take)); }

// The last cry of someone in a helmet: the radio opens, hears it, and closes with a hiss.
static Sound last_call(Dice& random, const Talker& speaker, const char* word) {
    Signal out = silence(0.9);
    add(out, puff(random, 0.02, 2200, 1, fall(0.015)), 0.001, 0.5);
    const Curve drops = line({{0, random.between(1.5, 1.8)}, {0.3, random.between(1.3, 1.6)}, {1, 0.6}});
    const double length = random.between(0.64, 0.72);
    // Only the voice goes through the radio. The click before it and the hiss after it are added
    // directly.
    add(out, through_radio(say(word, today(random, speaker), random, drops, length, 0.15)), 0.02);
    add(out, envelope(band(noise(length + 0.05, random), 1900, 0.6), 0.05), 0.02);
    // For a length of 0.7 the voice starts at 0.02, the faint noise under it stops at 0.77 and
    // this hiss begins at 0.78. The longest cry pushes it to 0.8, and the cut to 0.9 below keeps
    // the total fixed.
    add(out, puff(random, 0.12, 2100, 0.8, strike(0.002, 0.1)), length + 0.08, 0.45);
    return fade_ends(coarse(cut(std::move(out), 0.9), 5, 40), 0, 0.03);
}

SOUND(death_syndi_1) {
    return last_call(random, with(deep_man, 135, 0.9, 0.6), one_of({"A5o4h4", "ha5x4h4"}, take));
}
SOUND(death_syndi_2) {
    return last_call(random, with(woman, 250, 0.9, 0.5), one_of({"iA6h4", "ne3A5h3"}, take));
}
SOUND(death_syndi_3) {
    return last_call(random, with(deep_man, 110, 0.95, 0.9), one_of({"go4x5h5", "o3_o5h4"}, take));
}

SOUND(human_jump) {
    Signal out = silence(0.3);
    // No shared speaker here: the pitch is drawn anew for each jump, and today then widens the
    // range to 123.5 up to 201.4.
    const Talker speaker = today(random, {random.between(130, 190), 1.08, 0.5, 0.55, 0.015, 0.3});
    const char* word = one_of({"hx2h3", "h2@2h2", "xh4"}, take);
    layer(out, say(word, speaker, random, line({{0, 1.2}, {1, 0.8}}), random.between(0.17, 0.23), 0.06),
          0.004);
    add(out, cloth(random, 0.18, random.between(1000, 1500)), 0.03, 0.4);
    add(out, thud(random, 170, 2, 0.05), 0.002, 0.3);
    return fade_ends(cut(std::move(out), 0.3), 0.001, 0.08);
}
