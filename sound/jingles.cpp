// What the game says with music: quests, races, shops. All in C, with brass, skins and bells.
#include <algorithm>

#include "sound/lib/instruments.h"
#include "sound/lib/recipe.h"

static const Space hall{1.1, 0.5, 1, 0.012, 7000, 180};

static Signal bell(Dice& random, double pitch, double time) {
    return struck({{pitch, time, 1},
                   {pitch * 1.0016, time * 0.9, 0.5},
                   {pitch * 2.71, time * 0.5, 0.3},
                   {pitch * 5.2, time * 0.22, 0.18},
                   {pitch * 8.3, time * 0.1, 0.1}},
                  0.5, 0.2, random, time);
}

// One chord of a band: the tune on top, its octave below, bells that double it.
static void chord(Signal& out, Dice& random, double at, double length, std::initializer_list<int> keys,
                  double strength, double bells = 0.12) {
    for (int key : keys)
        add(out, brass(random, pitch_of(key), length, strength, 3), at + random.between(0, 0.008), 0.5);
    add(out, brass(random, pitch_of(*keys.begin() - 12), length, strength * 0.8, 3), at, 0.5);
    const int top = *(keys.end() - 1);
    add(out, bell(random, pitch_of(top + 12), 0.5), at, bells);
}

static void kettledrum(Signal& out, Dice& random, double at, double level) {
    add(out, drum(random, 130.8, 0.7, 0.35), at, level);
}

// ---- quests

SOUND(quest_accept) {
    Signal out = silence(0.7);
    chord(out, random, 0.001, 0.1, {55, 62, 67}, 0.5, 0.25);
    chord(out, random, 0.15, 0.3, {60, 64, 72}, 0.62, 0.3);
    kettledrum(out, random, 0.15, 0.5);
    add(out, clap(random), 0.002, 0.12);
    add(out, shaker(random, 0.09), 0.08, 0.12);
    return fade_ends(in_room(out, hall, 0.2, 0.7), 0, 0.16);
}

SOUND(quest_success) {
    const double length = 2.5;
    Signal out = silence(length);
    chord(out, random, 0.0, 0.12, {55, 60, 67}, 0.6);
    chord(out, random, 0.16, 0.12, {55, 60, 67}, 0.65);
    chord(out, random, 0.32, 0.14, {57, 65, 69}, 0.72);
    chord(out, random, 0.5, 1.15, {55, 60, 64, 72}, 0.92, 0.2);
    chord(out, random, 0.78, 0.85, {67, 76}, 0.75);  // trumpets climb over it
    for (int i = 0; i < 10; i++) add(out, snare(random, 210, 0.1, 1.1), 0.3 + i * 0.021, 0.05 + 0.022 * i);
    for (double at : {0.5, 0.66, 0.74, 0.82}) kettledrum(out, random, at, at < 0.6 ? 0.8 : 0.35);
    add(out, cymbal(random, 1.8, 340), 0.5, 0.28);
    double at = 0.86;
    for (int key : {84, 88, 91, 96, 100}) add(out, bell(random, pitch_of(key), 0.7), at += 0.07, 0.12);
    return fade_ends(in_room(out, hall, 0.28, length), 0, 0.5);
}

SOUND(quest_fail) {
    const double length = 1.5;
    Signal out = silence(length);
    // Three steps down, and the last one slides off.
    const double steps[] = {pitch_of(63), pitch_of(62), pitch_of(61)};
    for (int i = 0; i < 3; i++) {
        const double last = i == 2, time = last ? 0.72 : 0.17;
        const Curve falls =
            glide({{0, steps[i]}, {last ? 0.2 : 1.0, steps[i]}, {0.72, steps[i] * (last ? 0.74 : 1)}});
        const Curve third = [=](double t) { return falls(t) * 0.7937; };
        const Curve wah = [=](double t) { return 500 + 1500 * std::exp(-std::fabs(t - 0.06) * 11); };
        for (const Curve& line : {falls, third}) {
            const Signal horn = brass(random, line, time, 0.6, 2);
            add(out, mix({{horn, 0.5}, {band(horn, wah, 1.6), 0.9}}), i * 0.21 + 0.001, 0.6);
        }
        add(out,
            brass(
                random, [=](double t) { return falls(t) / 2; }, time, 0.5, 2),
            i * 0.21 + 0.001, 0.45);
        add(out, drum(random, 98 - i * 9, 0.4, 0.3), i * 0.21, last ? 0.7 : 0.4);
    }
    return fade_ends(in_room(out, hall, 0.2, length), 0, 0.3);
}

SOUND(quest_taxi_success) {
    const double length = 1.5;
    Signal out = silence(length);
    add(out, clack(random, 850, 0.06, 3000, 3), 0.0, 0.6);  // the flag of the meter
    for (double at = 0.03; at < 0.2; at += 0.023) add(out, clack(random, 1900, 0.015, 5000, 1), at, 0.25);
    for (double at : {0.22, 0.36}) add(out, bell(random, 2093, 0.5), at, 0.7);
    for (int i = 0; i < 16; i++) {
        const double at = 0.5 + (i < 7 ? random.wait(0.05) : 0.16 + random.between(0, 0.4)),
                     pitch = random.octaves(2300, 4700);
        for (double bounce : {0.0, random.between(0.04, 0.08)})
            add(out, clink(random, pitch, random.between(0.08, 0.2)), at + bounce,
                random.between(0.15, 0.6) * (bounce > 0 ? 0.35 : 1));
    }
    chord(out, random, 0.22, 0.1, {60, 64, 67}, 0.45, 0);
    chord(out, random, 0.36, 0.34, {60, 67, 72}, 0.55, 0);
    add(out, thud(random, 230, 2, 0.06), 0.52, 0.3);  // a palm under the coins
    return fade_ends(in_room(out, {0.5, 0.5, 0.6, 0.006, 8000, 250}, 0.2, length), 0, 0.25);
}

SOUND(lost_item_pickup) {
    Signal out = silence(0.8);
    const int keys[] = {72, 76, 79, 84, 88, 91};
    for (int i = 0; i < 6; i++) {  // a harp runs up, and glass answers
        const double at = 0.001 + i * 0.045;
        layer(out, pluck(random, pitch_of(keys[i]), 0.6, 5200, 0.9, 0.2), at, 0.55 + 0.06 * i);
        add(out, glass_bell(random, pitch_of(keys[i] + 12), 0.6, 0.6), at + 0.09, 0.3);
    }
    for (int i = 0; i < 50; i++)
        add(out, clink(random, random.octaves(4200, 9500), random.between(0.02, 0.07)),
            0.18 + random.wait(0.12), random.rare(2) * 0.16);
    add(out, cloth(random, 0.15, 1500), 0, 0.1);
    return fade_ends(in_room(out, {0.9, 0.6, 0.8, 0.01, 9000, 300}, 0.25, 0.8), 0, 0.2);
}

// ---- races: the start speaks through loudspeakers over the track

static Signal loudspeaker(Dice& random, double pitch, double length, double room) {
    const Wander cone(random, 30);
    const Curve tone = [&](double t) { return pitch * (1 - 0.03 * std::exp(-t / 0.01) + 0.0015 * cone(t)); };
    Signal x = mix({{oscillator(Wave::pulse, length, tone, 0, 0.3), 0.8}, {sine(length, tone), 0.8}});
    x = high_pass(low_pass_steep(drive(x, 1.6), 4800), 280);
    x = to_peak(envelope(std::move(x),
                         line({{0, 0}, {0.005, 1}, {length * 0.5, 0.8}, {length - 0.03, 0.7}, {length, 0}})));
    Signal out = cut(x, room);
    add(out, struck(wood(random, 520, 0.02, 8), 0.5, 0.5, random, 0.04), 0, 0.25);  // its relay
    add(out, echoes(x, random, 0.03, 0.2, 6, 0.25, room));
    return out;
}

SOUND(race_count) { return fade_ends(cut(loudspeaker(random, 523.25, 0.16, 0.3), 0.3), 0, 0.08); }
SOUND(race_go) {
    Signal out = loudspeaker(random, 1046.5, 0.5, 0.8);
    add(out, loudspeaker(random, 784, 0.5, 0.8), 0, 0.5);
    return fade_ends(cut(std::move(out), 0.8), 0, 0.2);
}
SOUND(race_checkpoint) {
    Signal out = silence(0.5);
    for (double at : {0.001, 0.075})
        add(out, bell(random, at > 0.05 ? 1567.98 : 1174.66, 0.4), at, at > 0.05 ? 1 : 0.7);
    add(out, brass(random, 783.99, 0.12, 0.5, 2), 0.075, 0.25);
    const Signal air =
        band(noise(0.3, random), glide({{0, 700}, {0.1, 2600}, {0.3, 600}}), 1.2);  // the gate flies past
    layer(out, envelope(air, swell(0.3, 1.5)), 0, 0.3);
    return fade_ends(in_room(out, {0.5, 0.5, 0.7, 0.008, 8000, 250}, 0.2, 0.5), 0, 0.12);
}

SOUND(race_finish) {
    const double length = 2;
    Signal crowd = silence(length), near = silence(length);
    static const std::vector<std::string> cheers{"yeA6", "ho7",   "wu8u", "hey5",
                                                 "yA8",  "iA5e3", "olA5", "ha3_ha3"};
    for (int i = 0; i < 70; i++) {
        const bool deep = random.chance(0.5);
        const Talker fan{deep ? random.between(150, 270) : random.between(280, 460),
                         deep ? random.between(0.94, 1.06) : random.between(1.1, 1.28),
                         0.3,
                         random.between(0.8, 1),
                         0.015,
                         random.between(0, 0.6)};
        const double start = random.between(0.75, 1.1), top = random.between(1.15, 1.65),
                     when = random.between(0.15, 0.7);
        const Signal voice = to_peak(say(random.pick(cheers), fan, random,
                                         line({{0, start}, {when, top}, {1, random.between(0.65, 1.15)}}),
                                         random.between(0.45, 1.3)));
        // Few stand close; the rest is far up in the stands, and dull.
        if (i < 9)
            add(near, voice, random.between(0, 0.9), random.between(0.3, 0.7));
        else
            add(crowd, low_pass(voice, random.octaves(1400, 4500)), i < 14 ? 0 : random.between(0, 0.9),
                random.between(0.1, 0.5));
    }
    add(near, clap(random), 0.001, 0.6);
    for (double at : {0.35, 0.95}) {  // someone whistles on two fingers
        const double pitch = random.between(2300, 2700);
        const Signal whistle =
            sine(0.34, glide({{0, pitch * 0.7}, {0.1, pitch}, {0.2, pitch * 0.86}, {0.34, pitch * 1.12}}));
        add(near, envelope(mix({{whistle, 1}, {band(noise(0.34, random), pitch, 3), 0.3}}), swell(0.34, 0.6)),
            at, 0.16);
    }
    for (int hands = 0; hands < 26; hands++) {  // each claps at a pace of his own
        const double pitch = random.between(850, 2100), pace = random.between(0.17, 0.27),
                     level = random.rare(2) * 0.5;
        for (double at = random.between(0, 0.2); at < 1.9; at += pace * random.between(0.93, 1.07))
            add(crowd, puff(random, 0.03, pitch * random.between(0.93, 1.07), 1.1, strike(0.0006, 0.02)), at,
                level);
    }
    for (int i = 0; i < 9; i++)
        layer(near, cloth(random, 0.075, random.between(380, 620)),
              0.002 + i * 0.085 * random.between(0.92, 1.08), random.between(0.25, 0.5));  // the flag
    Signal out = mix({{to_power(cut(std::move(near), length), 0.1), 0.7},
                      {to_power(cut(std::move(crowd), length), 0.1), 1}});
    out = envelope(std::move(out), [](double t) {
        return std::min(1.0, 0.35 + t / 0.2) * (t > 1.2 ? std::exp(-(t - 1.2) * 3) : 1);
    });
    layer(out, tail(out, {1.4, 0.4, 1.3, 0.02, 4500, 200}, length), 0, peak(out) * 0.3);
    return fade_ends(cut(std::move(out), length), 0.002, 0.4);
}

// ---- doors of shops

// A small bell on a spring: its partials are no neat row, and the spring tires.
static Signal door_bell(Dice& random) {
    Body body;
    const double pitch = random.between(1250, 1400);
    constexpr std::pair<double, double> partials[] = {
        {1, 0.55}, {1.71, 0.9}, {2.46, 1}, {3.83, 0.8}, {5.3, 0.6}};
    for (const auto& [ratio, level] : partials) {
        const double time = 0.42 * std::pow(ratio, -0.5);
        body.push_back({pitch * ratio, time, level});
        body.push_back({pitch * ratio * random.between(1.004, 1.011), time * 0.9, level * 0.7});
    }
    Signal out = silence(0.8);
    double at = 0.002, gap = 0.062, level = 1;
    for (int i = 0; i < 5; i++) {
        add(out, struck(body, random.between(0.12, 0.3), 0.7, random, 0.6), at, level);
        at += gap;
        gap *= random.between(1.25, 1.4);
        level *= i % 2 ? 0.85 : 0.6;
    }
    add(out, thud(random, 210, 1.5, 0.05), 0, 0.25);
    return out;
}

SOUND(enter_chime) {
    return fade_ends(in_room(door_bell(random), {0.4, 0.5, 0.5, 0.004, 6000, 300}, 0.25, 0.8), 0, 0.2);
}
SOUND(enter_toolstore) {
    Signal out = silence(0.8);
    add(out, low_pass(door_bell(random), 5000), 0, 0.45);
    for (int i = 0; i < 13; i++)  // tools on hooks along the wall answer the door
        add(out,
            struck(bar(random, random.octaves(520, 1700), random.between(0.08, 0.25)), 0.3, 0.7, random, 0.3),
            0.004 + (i < 4 ? i * 0.024 : random.between(0.05, 0.5)),
            random.between(0.2, 0.8) * (i < 4 ? 1 : 0.6));
    add(out, struck(sheet(random, 240, 4200, 26, 0.15), 0.8, 0.6, random, 0.2), 0.02, 0.5);
    add(out, thud(random, 150, 2, 0.08), 0.0, 0.6);
    return fade_ends(in_room(out, {0.4, 0.4, 0.6, 0.005, 5000, 200}, 0.25, 0.8), 0, 0.2);
}
