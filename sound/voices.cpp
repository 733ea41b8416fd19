// What people say, shout and scream. Nobody says a real word, and nobody says the same one twice in a row:
// each take is another word or another melody.
#include "sound/lib/recipe.h"

static const Talker deep_man{112, 1.0, 0.17, 0.5, 0.010};
static const Talker woman{205, 1.17, 0.2, 0.5, 0.009};
static const Talker young{270, 1.27, 0.18, 0.5, 0.010};

static Talker with(Talker speaker, double pitch, double effort, double rough = 0) {
    speaker.pitch = pitch;
    speaker.effort = effort;
    speaker.rough = rough;
    return speaker;
}

// The same person on another day.
static Talker today(Dice& random, Talker speaker) {
    speaker.pitch *= random.between(0.95, 1.06);
    speaker.mouth *= random.between(0.98, 1.02);
    return speaker;
}

// How the voice moves over a word: it states, asks, wonders or lists.
static Curve melody(Dice& random) {
    const double top = random.between(1.15, 1.35), when = random.between(0.2, 0.45);
    switch (random.below(4)) {
        case 0:
            return line({{0, 1.1}, {when, top}, {0.65, 0.98}, {1, 0.8}});
        case 1:
            return line({{0, 1.02}, {when, 0.94}, {0.7, 1.05}, {1, top + 0.08}});
        case 2:
            return line({{0, 0.95}, {when + 0.2, top}, {1, 0.88}});
        default:
            return line({{0, 1.08}, {when, top - 0.05}, {0.7, 1.0}, {1, 1.12}});
    }
}

// ---- talk

static Sound talk(Dice& random, const Talker& speaker, const char* word) {
    const double length = random.between(0.41, 0.47);
    return in_street(say(word, today(random, speaker), random, melody(random), length), random, 0.5);
}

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
    const Curve wonders = line({{0, 0.92}, {random.between(0.3, 0.45), 0.94}, {1, random.between(1.3, 1.5)}});
    return in_street(say(word, today(random, speaker), random, wonders, random.between(0.34, 0.4)), random,
                     0.5);
}

SOUND(huh_1) { return huh(random, with(deep_man, 118, 0.35), one_of({"hx3m2", "hoe2"}, take)); }
SOUND(huh_2) { return huh(random, with(woman, 215, 0.35), one_of({"hA3n2", "mhm3"}, take)); }
SOUND(huh_3) { return huh(random, with(young, 160, 0.4, 0.3), one_of({"e2hx3", "wo3x2"}, take)); }

// ---- shouts

static Sound shout(Dice& random, const Talker& speaker, const char* word, double length, double room) {
    const double top = random.between(1.45, 1.7);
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

static Sound scream(Dice& random, const Talker& speaker, const char* word, const Curve& pitch) {
    return in_street(say(word, today(random, speaker), random, pitch, 0.9, 0.14), random, 1, 1.9, 0.15);
}

SOUND(scream_1) {
    const Curve shriek =
        take ? line({{0, 1.2}, {0.12, 1.75}, {0.4, 1.5}, {0.6, 1.7}, {1, 0.7}})
             : line({{0, 0.85}, {0.08, 1.4}, {0.25, 1.75}, {0.6, 1.65}, {0.82, 1.2}, {1, 0.6}});
    return scream(random, {640, 1.18, 0.24, 1, 0.016, 0.95}, take ? "iA9a8h3" : "hA9a9h3", shriek);
}
SOUND(scream_2) {
    const Curve yell = take ? line({{0, 1.0}, {0.2, 1.6}, {0.7, 1.45}, {1, 0.7}})
                            : line({{0, 0.8}, {0.1, 1.3}, {0.35, 1.5}, {0.75, 1.25}, {1, 0.5}});
    return scream(random, {330, 1.0, 0.25, 1, 0.02, 0.9}, take ? "wo3A9h3" : "hA9x8h4", yell);
}
SOUND(scream_3) {
    const Curve cry = take ? line({{0, 0.9}, {0.15, 1.5}, {0.3, 1.1}, {0.45, 1.6}, {1, 0.8}})
                           : line({{0, 1.0}, {0.2, 1.5}, {0.5, 1.6}, {0.8, 1.35}, {1, 0.8}});
    return scream(random, {700, 1.3, 0.2, 1, 0.014, 0.7}, take ? "A7_A9h3" : "yA9e9h2", cry);
}
SOUND(scream_4) {
    const Curve panic =
        take ? line({{0, 1.3}, {0.25, 1.6}, {0.3, 1.0}, {0.4, 1.65}, {0.6, 1.2}, {0.7, 1.7}, {1, 0.9}})
             : line({{0, 1.1}, {0.2, 1.7}, {0.45, 1.2}, {0.55, 1.6}, {0.85, 1.7}, {1, 0.9}});
    return scream(random, {760, 1.2, 0.22, 1, 0.02, 0.95}, take ? "i5_i6_iA7" : "hi8_iA9", panic);
}

static Sound cry(Dice& random, const Talker& speaker, const char* word, double length, double room) {
    const Curve drops = line({{0, random.between(1.15, 1.4)},
                              {random.between(0.12, 0.3), random.between(1.5, 1.75)},
                              {0.6, random.between(1.0, 1.25)},
                              {1, 0.6}});
    return in_street(say(word, today(random, speaker), random, drops, length, 0.1), random, room, 1.7, 0.14);
}

SOUND(pain_1) {
    return cry(random, with(deep_man, 185, 0.95, 0.6), one_of({"A5x4h2", "o5hx2"}, take), 0.34, 0.4);
}
SOUND(pain_2) {
    return cry(random, with(woman, 330, 0.95, 0.5), one_of({"A5i3h2", "xA5h3"}, take), 0.34, 0.4);
}

SOUND(death_1) {
    return cry(random, with(deep_man, 165, 0.95, 0.7), one_of({"A6o6h5", "oxA7h4"}, take), 0.8, 0.9);
}
SOUND(death_2) {
    return cry(random, with(woman, 310, 0.95, 0.6), one_of({"A7a5h4", "iA6x5h5"}, take), 0.8, 0.9);
}
SOUND(death_3) {
    return cry(random, with(deep_man, 130, 0.9, 0.9), one_of({"x7_o6h5", "go5xh7"}, take), 0.78, 0.9);
}
SOUND(death_4) {
    return cry(random, with(young, 350, 0.95, 0.5), one_of({"e6A6h5", "A4_A6h5"}, take), 0.76, 0.9);
}
SOUND(death_5) {
    return cry(random, with(deep_man, 200, 1.0, 0.8), one_of({"wA9h6", "na4A7h4"}, take), 0.8, 0.9);
}
SOUND(death_6) {
    return cry(random, with(woman, 255, 0.9, 0.8), one_of({"o6x6h6", "hA5o6h5"}, take), 0.8, 0.9);
}

// The last cry of someone in a helmet: the radio opens, hears it, and closes with a hiss.
static Sound last_call(Dice& random, const Talker& speaker, const char* word) {
    Signal out = silence(0.9);
    add(out, puff(random, 0.02, 2200, 1, fall(0.015)), 0.001, 0.5);
    const Curve drops = line({{0, random.between(1.5, 1.8)}, {0.3, random.between(1.3, 1.6)}, {1, 0.6}});
    const double length = random.between(0.64, 0.72);
    add(out, through_radio(say(word, today(random, speaker), random, drops, length, 0.15)), 0.02);
    add(out, envelope(band(noise(length + 0.05, random), 1900, 0.6), 0.05), 0.02);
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
    const Talker speaker = today(random, {random.between(130, 190), 1.08, 0.5, 0.55, 0.015, 0.3});
    const char* word = one_of({"hx2h3", "h2@2h2", "xh4"}, take);
    layer(out, say(word, speaker, random, line({{0, 1.2}, {1, 0.8}}), random.between(0.17, 0.23), 0.06),
          0.004);
    add(out, cloth(random, 0.18, random.between(1000, 1500)), 0.03, 0.4);
    add(out, thud(random, 170, 2, 0.05), 0.002, 0.3);
    return fade_ends(cut(std::move(out), 0.3), 0.001, 0.08);
}
