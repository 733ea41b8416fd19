// Places: a bed all around without a single event, for whatever one can tell apart is heard again in each
// round. Single birds, dogs and horns are sounds of their own, which the game plays at odd times from all
// sides.
#include <algorithm>

#include "sound/lib/recipe.h"

// ---- how a place is built

class Place {
public:
    // Near is stereo and keeps what has a direction; far is mono and feeds the echo in heard().
    // Inside these brackets length means the parameter, so near and far get a proper value
    // although the member of that name is set after them.
    Place(double length, const Space& room)
        : near(length), far(silence(length)), length(length), room(room) {}

    // Noise between two pitches that swells slowly by `unrest`.
    void bed(Dice& random, Noise colour, double low, double high, double level, double unrest = 0.3,
             double speed = 0.25) {
        // Each ear gets its own noise and its own swelling, which makes the bed wide. With the
        // same noise on both sides it would sit in the middle of the head.
        for (Signal* side : {&near.left, &near.right}) {
            const Wander slow(random, speed, length), quick(random, speed * 3, length);
            Signal x = envelope(noise(length, random, colour),
                                [&](double t) { return 1 + unrest * slow(t) + unrest * 0.5 * quick(t); });
            // The filter runs through around and not directly on x, so that the end of the round
            // and its beginning are filtered as neighbours and no click marks the join.
            x = around(
                x, [=](Signal ring) { return low_pass(high_pass(std::move(ring), low, 0.6), high, 0.6); });
            // The level is set after filtering, so a narrow band comes out as strong as a wide one
            // of the same level.
            add(*side, to_power(std::move(x), level));
        }
    }
    // Leaves in the wind: it rises and falls, and small gusts run through it.
    void leaves(Dice& random, double level) {
        for (Signal* side : {&near.left, &near.right}) {
            const Wander gust(random, 0.3, length), flutter(random, 3, length);
            Signal x = envelope(noise(length, random), [&](double t) {
                // For a gust of -1, 0 and 1 the first factor is 0.3, 0.475 and 1: squaring keeps
                // the wind low for long and lets it rise in short surges. It does not fall silent.
                return (0.3 + 0.7 * std::pow(0.5 + 0.5 * gust(t), 2)) * (1 + 0.33 * flutter(t));
            });
            x = around(
                x, [](Signal ring) { return low_pass(high_pass(std::move(ring), 1000, 0.5), 4200, 0.5); });
            add(*side, to_power(std::move(x), level));
        }
    }
    // Close by: blades and leaves that the same wind touches.
    void grass(Dice& random, double level) {
        const Wander gust(random, 0.25, length);
        // Ninety puffs a second, so 1,800 in a place of 20 seconds. Each takes its strength from
        // the gust at its own time, and below a gust of about -0.43 the wind is held at 0.
        for (int i = 0; i < 90 * length; i++) {  // none so loud that it ticks, and is known again
            const double at = random.between(0, length), wind = std::max(0.0, 0.3 + 0.7 * gust(at));
            near.add_round(puff(random, 0.03, random.octaves(1800, 6000), 1.4, strike(0.006, 0.022)), at,
                           level * wind * random.rare(2), random.side());
        }
    }
    // Somewhere out there: dull, and mostly its echo.
    void far_away(const Signal& x, double at, double level) { add_round(far, x, at, level); }
    // Many small ones at any time: a murmur.
    template <class Make>
    void everywhere(Dice& random, int count, double level, Make make) {
        // Calls make() anew for each one, so that no two need be alike, and strews them over the
        // round at 0.4 to 1 times the level.
        for (int i = 0; i < count; i++)
            far_away(make(), random.between(0, length), level * random.between(0.4, 1));
    }
    // Puts the same sound in both layers: near gives it its direction, far gives it the echo of
    // the place.
    void from(const Signal& x, double at, double level, double direction) {
        near.add_round(x, at, level, direction);
        add_round(far, x, at, level);
    }

    // Finishes the place; call it once, after everything has been added, for it adds to near
    // itself and a second call would add the echo again. The tail runs longer than the round by
    // 1.5 times the room's time, and fold lays that surplus over the beginning, so the echo of the
    // last second is heard in the first. Wet scales the echo, dry the plain far layer, which goes
    // equally to both ears; dry 0 leaves far sounds as echo alone.
    Sound heard(double wet = 0.9, double dry = 0.3) {
        for (int side = 0; side < 2; side++) {
            Signal& ear = side ? near.right : near.left;
            add(ear, fold(tail(far, room, length + room.time * 1.5, side), length), 0, wet);
            add(ear, far, 0, dry);
        }
        return near;
    }

    Stereo near;
    Signal far;
    const double length;

private:
    const Space room;
};

// ---- what lives there

static Signal bark(Dice& random) {
    // A bark is one spoken syllable in a high voice. Its pitch line starts at 0.8, jumps to 1.25
    // after a third of the time and drops to 0.7.
    const Talker dog{random.between(330, 460), 1.25, 0.35, 0.95, 0.03, 0.5};
    return say("wAx", dog, random, line({{0, 0.8}, {0.3, 1.25}, {1, 0.7}}), random.between(0.14, 0.2), 0.03);
}

static Signal murmur(Dice& random, double length) {
    // Invented words with soft consonants, so that a murmur sounds like speech without giving the
    // listener anything to understand.
    static const std::vector<std::string> words{"badowa", "mineda", "yalomu", "gadena",
                                                "lawido", "nomaye", "bemola", "dinowe"};
    const bool man = random.chance(0.5);
    const Talker speaker{man ? random.between(95, 135) : random.between(180, 235),
                         man ? random.between(0.96, 1.04) : random.between(1.12, 1.22), 0.15, 0.45, 0.01};
    return say(random.pick(words), speaker, random,
               line({{0, 1.1}, {random.between(0.2, 0.6), random.between(1, 1.3)}, {1, 0.85}}), length);
}

struct Bird {
    double pitch, sweep, note, gap;  // hertz, part of the pitch, seconds, seconds
    int notes;
    double trill;  // times a second
};
// The order matters: far_bird picks by take and amb_town uses the entries 6 and 7. A trill of 0
// means a plain note.
static const std::vector<Bird> birds{{4200, 0.25, 0.09, 0.06, 5, 0},   {2700, -0.2, 0.22, 0.12, 2, 0},
                                     {5600, 0.12, 0.04, 0.035, 9, 0},  {3300, 0.35, 0.13, 0.05, 4, 38},
                                     {1150, -0.12, 0.3, 0.25, 3, 0},   {4700, -0.4, 0.06, 0.09, 3, 60},
                                     {3600, -0.25, 0.065, 0.1, 4, 70}, {2300, 0.3, 0.16, 0.07, 3, 24}};

// One phrase.
static Signal song(Dice& random, const Bird& bird) {
    // One shift of up to 5 percent for the whole phrase, so the same bird does not sing twice at
    // quite the same pitch.
    const double mood = bird.pitch * random.between(0.95, 1.05);
    // One note fewer, as many, or one more than the bird's own number, but at least one: a bird of
    // 2 notes sings 1 to 3.
    const int notes = std::max(1, bird.notes + random.below(3) - 1);
    Signal out;
    double at = 0;
    for (int i = 0; i < notes; i++) {
        // Each note lies 3 percent of the mood above the one before, apart from its own chance
        // shift of up to 9 percent.
        const double pitch = mood * (1 + 0.09 * random.side()) * (1 + 0.03 * i),
                     time = bird.note * random.between(0.85, 1.2);
        // The pitch over one note, with x running from 0 to 1. For a sweep of 0.25 it starts at
        // 0.875 of the pitch, is at 1.06 after a quarter, 0.94 after three quarters and ends at
        // 1.125. A negative sweep turns the curve upside down.
        const auto throat = [&](double t) {
            const double x = t / time, shake = bird.trill > 0 ? 0.06 * std::sin(turn * bird.trill * t) : 0;
            return pitch * (1 + bird.sweep * (x - 0.5) + 0.5 * bird.sweep * std::sin(turn * x) + shake);
        };
        // A nearly pure whistle: a faint octave follows the same curve, and a little noise around
        // the pitch gives breath.
        const Signal note = mix({{sine(time, throat), 1},
                                 {sine(time, [&](double t) { return 2 * throat(t); }), 0.09},
                                 {band(noise(time, random), pitch, 3), 0.05}});
        add(out, envelope(note, swell(time, 0.8)), at, random.between(0.7, 1));
        at += time + bird.gap * random.between(0.7, 1.4);
    }
    return out;
}

struct Cricket {
    double pitch, rate, pulse_rate, level, direction;
    int pulses;
};

// One cricket for the whole round. Chirps come about every 1 / rate seconds, and one in 25 is
// followed by a pause 2.2 times as long: at a rate of 1.9 that is 0.53 and 1.16 seconds. The last
// begins at least 0.2 seconds before the end.
static void chirp(Dice& random, Place& place, const Cricket& c) {
    const Wander warmth(random, 0.3, place.length), mood(random, 0.12, place.length);
    for (double at = random.between(0, 0.5); at < place.length - 0.2;
         at += random.between(0.93, 1.08) * (random.chance(0.04) ? 2.2 : 1) / c.rate) {
        // At a mood above about -0.17 the cricket is at full strength, below about -0.71 it is
        // silent. The continue still runs the step of the loop, so time moves on.
        const double level = std::clamp(1.3 + 1.8 * mood(at), 0.0, 1.0);
        if (level < 0.02) continue;  // now and then it falls silent
        for (int p = 0; p < c.pulses; p++) {
            const double time = random.between(0.014, 0.019),
                         pitch = c.pitch * (1 + 0.006 * warmth(at)) * random.between(0.997, 1.003);
            const Signal wing = sine(
                time, [=](double t) { return pitch * (1.012 - 0.03 * t / time); }, random.unit());
            const double strength = c.level * level * (0.6 + 0.4 * p / c.pulses) * random.between(0.85, 1.1);
            // Pulses must stay further apart than they are long. The fastest cricket here, 36 a
            // second, leaves 28 milliseconds for a pulse of at most 19.
            const double when = at + p / c.pulse_rate;
            place.near.add_round(envelope(wing, swell(time, 0.8)), when, strength, c.direction);
            add_round(place.far, wing, when, strength * 0.3);
        }
    }
}

// The call sinks from 1.03 to 0.96 of its pitch with a slight tremble. Its octave takes the same
// curve, so the two stay in tune.
static Signal hoot(Dice& random, double time, double pitch) {
    const Wander throat(random, 8);
    const auto call = [&](double t) { return pitch * (1.03 - 0.07 * t / time + 0.004 * throat(t)); };
    const Signal x = mix({{sine(time, call), 1},
                          {sine(time, [&](double t) { return 2 * call(t); }), 0.05},
                          {band(noise(time, random), pitch * 1.6, 2), 0.12}});
    return envelope(x, swell(time, 0.7));
}

static Signal knock(Dice& random, double pitch) {
    return struck(wood(random, pitch, 0.02, 8), 0.6, 1, random, 0.04);
}

// ---- open land

SOUND(amb_default) {
    Place place(20, {1.3, 0.4, 1.2, 0.03, 5000, 200});
    place.bed(random, Noise::brown, 70, 420, 0.009, 0.4, 0.2);
    place.leaves(random, 0.0042);
    place.grass(random, 0.021);
    return place.heard();
}

SOUND(amb_forest_day) {
    Place place(20, {2, 0.5, 1.6, 0.04, 5500, 300});
    place.leaves(random, 0.0045);
    place.bed(random, Noise::brown, 80, 400, 0.004);
    place.grass(random, 0.029);
    place.everywhere(random, 60, 0.011,
                     [&] { return song(random, random.pick(birds)); });  // the whole forest
    place.everywhere(random, 12, 0.01, [&] { return wood_crack(random, random.octaves(500, 1300), 0.02); });
    // Dry is 0: birds and cracking wood reach the ear as echo alone and so stay deep in the
    // forest.
    return place.heard(0.9, 0);
}

SOUND(amb_forest_night) {
    Place place(20, {1.5, 0.45, 1.2, 0.03, 6000, 200});
    place.bed(random, Noise::brown, 60, 380, 0.007, 0.35, 0.2);
    place.leaves(random, 0.0032);
    for (Signal* side : {&place.near.left, &place.near.right}) {  // a thousand crickets too far to tell apart
        const Wander swarm(random, 0.4, place.length);
        const Signal x = envelope(noise(place.length, random), [&](double t) {
            // The chirring swings between 0.1 and 1 of its strength, 44 times a second. In 20
            // seconds that makes 880 whole turns, so it closes at the join; keep rate times length
            // a whole number when changing either.
            return (0.6 + 0.4 * swarm(t)) * (0.55 + 0.45 * std::sin(turn * 44 * t));
        });
        add(*side, to_power(around(x,
                                   [](const Signal& ring) {
                                       // Each band is passed twice, which steepens its sides until
                                       // the noise takes on a pitch.
                                       return mix({{band(band(ring, 3150, 16), 3150, 16), 1},
                                                   {band(band(ring, 5600, 12), 5600, 12), 0.35}});
                                   }),
                            0.0036));
    }
    // Eight single crickets in front of the swarm, from loud to hardly heard. Pitch, rate and
    // direction differ in each, so they drift against each other and do not chirp in step.
    for (const Cricket& c : {Cricket{4350, 1.9, 29, 0.05, -0.55, 3}, Cricket{4820, 2.35, 33, 0.028, 0.6, 4},
                             Cricket{4060, 1.55, 26, 0.02, 0.1, 3}, Cricket{5150, 2.8, 36, 0.011, -0.9, 2},
                             Cricket{4600, 2.1, 31, 0.012, 0.95, 3}, Cricket{3720, 1.3, 24, 0.010, -0.3, 4},
                             Cricket{4480, 2.6, 34, 0.008, 0.4, 3}, Cricket{3950, 1.8, 27, 0.008, -0.75, 3}})
        chirp(random, place, c);
    return place.heard();
}

SOUND(amb_swamp_day) {
    Place place(30, {1.1, 0.4, 1.1, 0.025, 5000, 200});
    place.bed(random, Noise::pink, 250, 3500, 0.0012);
    struct Frog {
        double pitch, rate, level, direction;
        int pulses;
    };
    for (const Frog& frog :
         {Frog{620, 1.1, 0.05, -0.5, 11}, Frog{880, 0.8, 0.035, 0.6, 7}, Frog{310, 0.35, 0.06, 0.1, 16},
          Frog{1450, 1.7, 0.02, -0.9, 4}, Frog{1180, 1.3, 0.014, 0.85, 5}}) {
        // The 30 here and the limit of 29.4 belong to the length of the place and must change with
        // it.
        const Wander mood(random, 0.1, 30);
        // The first frog, at 1.1 croaks a second, waits 0.77 to 1.18 seconds between them. About
        // one time in eight a rest of 1 to 4 seconds is added.
        for (double at = random.between(0, 2); at < 29.4;
             at += random.between(0.85, 1.3) / frog.rate + (random.chance(0.12) ? random.between(1, 4) : 0)) {
            if (mood(at) < -0.35) continue;
            const double pulse_rate = random.between(26, 34);
            for (int p = 0; p < frog.pulses; p++) {  // a croak is a row of pushes through a bag of air
                // Within a croak the pitch climbs from push to push by up to 12 percent, as a bag
                // that tightens.
                const double pitch = frog.pitch * (1 + 0.12 * p / frog.pulses) * random.between(0.99, 1.01);
                const Body throat{{pitch, 0.03, 1},
                                  {pitch * 2.02, 0.02, 0.45},
                                  {pitch * 3.1, 0.012, 0.25},
                                  {pitch * 0.5, 0.03, 0.3}};
                // The pushes swell and fade. With 11 of them the first and last have 0.26 of the
                // level and the sixth all of it; the added ones keep the ends from being silent.
                place.from(struck(throat, 0.7, 0.4, random, 0.04), at + p / pulse_rate,
                           frog.level * std::sin(pi * (p + 1.0) / (frog.pulses + 1)), frog.direction);
            }
        }
    }
    for (int i = 0; i < 26; i++) {  // drips
        const double at = random.between(0, 30), pitch = random.octaves(600, 1900);
        place.far_away(bubble(random, pitch), at, random.between(0.015, 0.05));
        // Half of the drops bring a second, higher one a moment later.
        if (random.chance(0.5))
            place.far_away(bubble(random, pitch * 1.3), at + random.between(0.05, 0.12),
                           random.between(0, 0.03));
    }
    for (int i = 0; i < 4; i++) {  // a fly comes past the ear
        const double time = random.between(3, 6), pitch = random.between(175, 230), from = random.side(),
                     to = random.side();
        const Wander wings(random, 3), path(random, 1.2);
        const Signal fly = low_pass(
            oscillator(Wave::saw, time, [&](double t) { return pitch * (1 + 0.05 * wings(t)); }), 2600);
        // Loudness rises from 0 to the middle of the flight and back to 0, so the fly needs no
        // fading. The squared wandering makes it dart closer and away on its course.
        const Curve near = [&](double t) {
            return std::sin(pi * t / time) * std::pow(0.55 + 0.45 * path(t), 2);
        };
        // The direction goes in a straight line from one chance side to another during the flight.
        place.near.pass_by(envelope(fly, near), random.between(0, 30), 0.011,
                           [=](double t) { return from + (to - from) * t / time; });
    }
    return place.heard(0.8, 0);
}

SOUND(amb_sea) {
    Place place(40, {1.2, 0.3, 1.3, 0.03, 4000, 200});
    // Times are in seconds. A wave that names no top is highest after a third, and one that names
    // no second does not rise again.
    struct Swell {
        double at, level, time;
        double top = 0.33;  // when it is highest, as a share of its time
        double second = 0;  // how high it rises again, once it has broken
    };
    // Seven waves of different length and strength overlap, so no beat can be counted. The last
    // two run past second 40, by 0.8 and 2 seconds, and are therefore added round into the
    // beginning.
    for (const Swell& wave :
         {Swell{0, 1, 8.6}, Swell{5.2, 0.5, 11.6, 0.45}, Swell{12.4, 0.8, 10.4, 0.22, 0.7},
          Swell{18.1, 0.35, 7}, Swell{22.9, 0.95, 9.1, 0.38}, Swell{28.3, 0.6, 12.5, 0.25, 0.85},
          Swell{35.2, 0.7, 6.8, 0.5}}) {
        const double time = wave.time;
        // The height of a wave from 0 to 1. It climbs to its top, then falls away; the second rise
        // is a bell around 0.62 of the time. For the wave with top 0.22 and second 0.7 the fall
        // has come down to 0.26 there and the bell adds 0.27, which makes 0.52. The max keeps the
        // base of the power from going below 0, for which there would be no number.
        const auto rise = [=](double t) {
            const double x = t / time, again = (x - 0.62) / 0.13;
            const double first = x < wave.top
                                     ? std::pow(x / wave.top, 2.2)
                                     : std::pow(std::max(0.0, 1 - (x - wave.top) / (1 - wave.top)), 1.9);
            return std::min(1.0, first + wave.second * std::exp(-again * again) * std::max(0.0, 1 - x));
        };
        for (int side = 0; side < 2; side++) {
            Signal& ear = side ? place.near.right : place.near.left;
            const Wander churn(random, 9);
            // The filter opens with the wave, from 350 hertz at rest to 5,550 at the crest, so it
            // grows brighter as well as louder.
            const Signal body = low_pass(noise(time, random, Noise::pink),
                                         [&](double t) { return 350 + 5200 * std::pow(rise(t), 1.6); });
            // The right ear hears the wave 0.18 seconds after the left, as if it broke along the
            // beach.
            add_round(ear, envelope(body, [&](double t) { return rise(t) * (1 + 0.2 * churn(t)); }),
                      wave.at + side * 0.18, wave.level);
            // The water runs back through the pebbles.
            const Signal foam = envelope(high_pass(noise(time, random), 2600), [&](double t) {
                // Foam starts at 0.36 of the wave, is strongest at 0.66 and gone at 0.96. The min
                // holds the sine at its end; beyond it the sine would turn negative, and a
                // negative number has no power of 1.5.
                const double x = t / time;
                return x < 0.36 ? 0.0
                                : std::pow(std::sin(pi * std::min(1.0, (x - 0.36) / 0.6)), 1.5) *
                                      (1 + 0.5 * churn(t * 3));
            });
            add_round(ear, foam, wave.at + side * 0.1, wave.level * 0.07);
            // Bubbles gather from 3.2 seconds after the wave begins and thin out after that.
            // Taking the absolute value means that none comes earlier.
            for (int i = 0; i < 260; i++)
                add_round(ear, bubble(random, random.octaves(900, 5500)),
                          wave.at + 3.2 + std::fabs(random.normal()) * 2, 0.03 * random.rare(2) * wave.level);
        }
    }
    place.bed(random, Noise::brown, 50, 260, 0.02);
    place.bed(random, Noise::pink, 250, 3200, 0.05, 0.3, 0.5);  // water never rests
    return place.heard(0.9, 0.1);
}

// ---- towns and works

static void cars_pass(Dice& random, Place& place, int count, double level) {
    for (int i = 0; i < count; i++) {
        // Each car starts in its own slot, so they are spread evenly but not regularly: 16 cars in
        // 20 seconds have 1.25 seconds each. As a car lasts 4 to 8 seconds, several are on the
        // road at once.
        const double time = random.between(4, 8), at = (i + random.between(0, 0.9)) * place.length / count;
        const double top = random.octaves(500, 1500), pitch = random.between(55, 95),
                     heading = random.chance(0.5) ? 1 : -1;
        // How near the car is: 0.94 in the middle and 0.03 at both ends. That rest would click,
        // which is why the ends are faded below.
        const auto near = [=](double t) {
            const double x = (t / time - 0.5) * 5;
            return std::max(0.0, 1 / (1 + x * x * 1.6) - 0.06);
        };
        const Signal tyres = envelope(
            low_pass(noise(time, random, Noise::pink), [&](double t) { return 400 + 2.2 * top * near(t); }),
            near);
        const Signal motor = low_pass(
            oscillator(Wave::saw, time,
                       [=](double t) { return pitch * (1 - 0.05 * std::tanh((t / time - 0.5) * 9)); }),
            260);
        Signal car = silence(time);
        layer(car, tyres);
        // Squared nearness: the motor is heard close by and fades before the tyres do.
        layer(car, envelope(motor, [&](double t) { return near(t) * near(t); }), 0, 0.28);
        // The tanh takes the car from one side to the other quickly at the middle and slowly at
        // the ends, as something passing does.
        place.near.pass_by(fade_ends(std::move(car), 0.3, 0.3), at, level * random.between(0.35, 1),
                           [=](double t) { return heading * 0.8 * std::tanh((t / time - 0.5) * 4); });
    }
}

SOUND(amb_town) {
    Place place(20, {1.6, 0.3, 1.4, 0.03, 2500, 180});
    place.bed(random, Noise::brown, 70, 420, 0.011);
    place.bed(random, Noise::pink, 350, 3200, 0.0055, 0.1);
    cars_pass(random, place, 16, 0.07);
    place.everywhere(random, 70, 0.03,
                     [&] { return low_pass(murmur(random, random.between(0.5, 0.8)), 1900); });
    place.everywhere(random, 40, 0.012, [&] {
        return low_pass(clack(random, random.octaves(500, 1100), 0.12, 2500, 3, 0.02), 3600);
    });
    // The last two birds of the list, so that the town has fewer voices than the forest.
    place.everywhere(random, 25, 0.006, [&] { return song(random, birds[size_t(6 + random.below(2))]); });
    return place.heard(1.6, 0.35);
}

SOUND(amb_industry) {
    Place place(20, {2.2, 0.35, 1.7, 0.03, 3000, 100});
    place.bed(random, Noise::brown, 60, 500, 0.006, 0.2, 0.4);
    // The pitches differ slightly between the ears, which makes the hum float. The 20 is the
    // length of the place, over which whole_turns has to close.
    for (int side = 0; side < 2; side++) {  // transformers, not quite in tune
        const Signal hum = mix({{whole_turns(Wave::saw, 20, side ? 100.1 : 99.97), 1},
                                {whole_turns(Wave::saw, 20, side ? 148.3 : 148.2), 0.6}});
        add(side ? place.near.right : place.near.left,
            to_power(around(hum, [](Signal x) { return low_pass(band(std::move(x), 300, 0.7), 1200); }),
                     0.0035));
    }
    struct Machine {
        double stroke, pitch, level, direction;
        int parts;
    };
    for (const Machine& m : {Machine{0.94, 160, 0.03, -0.6, 2}, Machine{1.43, 95, 0.045, 0.5, 1},
                             Machine{2.5, 240, 0.022, 0.9, 3}}) {
        // The stroke is stretched to fit a whole number into the round, so the rhythm runs on over
        // the join. A stroke of 0.94 seconds in 20 gives 21 strokes, 0.952 seconds apart.
        const int strokes = int(std::lrint(place.length / m.stroke));
        for (int i = 0; i < strokes; i++) {
            const double at = i * place.length / strokes + random.normal() * 0.012;
            // The first part of a stroke is a dull thud, the others are higher clacks, each 0.27
            // of a stroke after the one before.
            for (int part = 0; part < m.parts; part++) {
                const Signal x = part ? clack(random, m.pitch * (2.5 + part), 0.12, 2200, 3, 0.012)
                                      : thud(random, m.pitch, 3, 0.12);
                // The near copy is dulled and its later parts halved; the undamped one goes to the
                // echo.
                place.near.add_round(low_pass(x, 1800), at + part * m.stroke * 0.27,
                                     m.level * random.between(0.7, 1.1) * (part ? 0.5 : 1), m.direction);
                place.far_away(x, at + part * m.stroke * 0.27, m.level * (part ? 0.6 : 1));
            }
        }
    }
    return place.heard(0.9, 0);
}

// ---- the syndicate

static void drone(Dice& random, Place& place, double level) {
    // The ground of both syndicate places. Each ear gets its own five saws with their own
    // wandering, and their sum is set to the level at the end, so the number of saws may change
    // without making it louder.
    const double length = place.length;
    for (Signal* side : {&place.near.left, &place.near.right}) {
        Signal saws = silence(length);
        // 55 and 55.3 beat against each other about every 3.3 seconds; 82.6 and 110.4 lie close to
        // the fifth and the octave above and beat likewise.
        for (double pitch : {55.0, 55.3, 82.6, 58.4, 110.4}) {
            const Wander tune(random, 0.2, length), strength(random, 0.17, length);
            const Signal saw = whole_turns(
                Wave::saw, length, [&](double t) { return pitch * (1 + 0.003 * tune(t)); }, random.unit());
            add(saws, envelope(saw, [&](double t) { return 0.55 + 0.45 * strength(t); }), 0, 0.3);
        }
        const Wander door(random, 0.23, length), voice(random, 0.31, length);
        const Signal x = around(saws, [&](const Signal& ring) {
            // Overdriven before the filters, so that they have more overtones to work on.
            const Signal hard = drive(ring, 1.5);
            const Signal both =
                mix({{low_pass(
                          hard, [&](double t) { return 330 + 230 * door(std::fmod(t, length)); }, 1.1),
                      1},
                     {band(
                          hard, [&](double t) { return 900 + 600 * voice(std::fmod(t, length)); }, 6),
                      0.7}});
            return high_pass(both, 60);
        });
        add(*side, to_power(x, level));
    }
}

SOUND(amb_syndi) {
    Place place(20, {3, 0.35, 2, 0.03, 3500, 120});
    drone(random, place, 0.02);
    for (double at = 0; at < place.length; at += random.wait(0.03))  // a receiver that finds no station
        place.far_away(puff(random, 0.004, random.octaves(1200, 3300), 1.5, fall(0.003)), at,
                       0.03 * random.rare(3));
    return place.heard(0.8, 0.5);
}

SOUND(amb_syndi_alarm) {
    Place place(8, {2.6, 0.35, 1.8, 0.03, 3500, 150});
    // The same drone, but weaker, so the siren stands out.
    drone(random, place, 0.012);
    // A slow, heavy siren in the yard. It winds up, and each time it is a little late.
    for (double at : {0.1, 2.13, 4.08, 6.12}) {
        const double top = random.between(410, 428);
        const Curve winds = glide({{0, 190}, {0.5, top}, {1.1, top * 1.02}, {1.5, 260}});
        // The second voice lies just under a pure fifth, 1.498 and not 1.5, so the two rub slowly
        // against each other.
        Signal x = mix({{oscillator(Wave::saw, 1.5, winds), 1},
                        {oscillator(Wave::pulse, 1.5, [&](double t) { return winds(t) * 1.498; }), 0.5}});
        x = high_pass(low_pass_steep(drive(x, 2), 3400), 280);
        // Set to its peak before the level, so the drive and filters above do not change how loud
        // the siren is. The first two calls come from the left, the last two from the right.
        place.from(
            envelope(to_peak(std::move(x)), line({{0, 0}, {0.12, 0.6}, {0.5, 1}, {1.1, 0.9}, {1.5, 0}})), at,
            0.07, at > 3 ? 0.3 : -0.3);
    }
    for (double at = 0.3; at < 8; at += random.between(0.35, 0.9))
        place.far_away(thud(random, random.between(110, 170), 2, 0.08), at, 0.02);  // boots
    return place.heard(0.7, 0.2);
}

// ---- offices, through a wall: nothing above 780 Hz comes out

static Signal through_wall(const Signal& x) {
    return around(x, [](Signal ring) {
        return boost(low_pass(low_pass_steep(high_pass(std::move(ring), 130), 780), 1500), 240, 5, 1.2);
    });
}

// Brings what happens inside through the wall, with a little room and a hum under it. Only the hum
// is set to a power; the sounds keep the levels they were mixed at, so quiet offices stay quiet.
// The echo gets one second more than the round, which fold lays over the beginning.
static Sound office(Dice& random, const Signal& inside, double hum_level) {
    const double length = seconds(inside);
    const Signal wall = through_wall(inside);
    const Signal room = fold(tail(wall, {0.5, 0.3, 0.7, 0.01, 1200, 120}, length + 1), length);
    const Signal hum = around(noise(length, random, Noise::brown),
                              [](Signal x) { return low_pass(high_pass(std::move(x), 70), 260); });
    Signal out = to_power(hum, hum_level);
    layer(out, wall, 0, 0.8);
    layer(out, room, 0, 0.35);
    return out;
}

SOUND(amb_office_day_1) {
    Signal inside = silence(20);
    for (int burst = 0; burst < 9; burst++) {  // someone types
        double at = random.between(0, 20);
        // A burst has 8 to 33 keys, with a longer stop after about one in seven. It may run past
        // the end, which is why keys are added round.
        const int keys = 8 + random.below(26);
        for (int i = 0; i < keys; i++) {
            Signal key = struck(wood(random, random.between(500, 900), 0.02, 8), 0.5, 0.6, random, 0.04);
            // Ten milliseconds of noise on top of the wooden knock give the click of the key.
            add(key, envelope(band(noise(0.01, random), 3000, 0.8), fall(0.008)), 0, 0.6);
            add_round(inside, key, at, random.between(0.12, 0.3));
            at += random.between(0.07, 0.17) + (random.chance(0.15) ? random.between(0.15, 0.5) : 0);
        }
    }
    for (double call : {3.1, 12.7})  // the telephone rings twice before someone takes it
        for (double again : {0.0, 2.9}) {
            const Signal bell = mix({{sine(1.15, 620), 1}, {sine(1.15, 770), 1}});
            // The clapper cuts the two tones 20 times a second, between silence and full strength.
            const Curve clapper = [](double t) { return 0.5 + 0.5 * std::sin(turn * 20 * t); };
            add_round(inside,
                      envelope(envelope(bell, clapper), line({{0, 0}, {0.01, 1}, {1.05, 1}, {1.1, 0}})),
                      call + again, 0.045);
        }
    // The talk starts at 6.3, while the second ring, begun at 6.0, is still sounding. The call at
    // 12.7 gets no such answer.
    for (int i = 0; i < 9; i++)
        add_round(inside, murmur(random, random.between(0.5, 0.7)), 6.3 + i * 0.62, 0.2);
    return office(random, inside, 0.02);
}

SOUND(amb_office_day_2) {
    Signal inside = silence(20);
    // Seven murmurs about 0.6 seconds apart, each 0.45 to 0.75 long, so now and then one falls
    // into another's word.
    for (double start : {0.6, 8.2, 14.9})  // one talks, another answers
        for (int i = 0; i < 7; i++)
            add_round(inside, murmur(random, random.between(0.45, 0.75)),
                      start + i * 0.6 + random.between(0, 0.12), random.between(0.16, 0.3));
    const auto printer = [&](double from, int lines) {  // the head runs, the paper moves
        for (int i = 0; i < lines; i++) {
            const double at = from + i * 0.42;
            // The pins are a row of small blows, 6 to 9 milliseconds apart, that all strike one
            // piece of wood. Its ringing joins them into one rasp; the thud at 0.33 is over before
            // the next line at 0.42.
            Signal pins = silence(0.3);
            for (double t = 0; t < 0.28; t += random.between(0.006, 0.009))
                add(pins, force(0.5, 0.6, random), t, random.between(0.4, 1));
            add_round(inside, to_peak(ring(wood(random, 470, 0.02, 12), pins, 0.32)), at, 0.13);
            add_round(inside, thud(random, 190, 3, 0.05), at + 0.33, 0.18);
        }
    };
    printer(5.3, 6);
    printer(12.4, 4);
    for (double at : {4.7, 19.1}) add_round(inside, thud(random, 110, 2, 0.12), at, 0.35);  // a door
    return office(random, inside, 0.018);
}

SOUND(amb_office_night) {
    const double length = 20;
    Signal inside = silence(length);
    const Wander load(random, 0.3, length);
    // Lamps hum, the air unit turns, and its flap rattles when it feels like it.
    Signal lamps = silence(length);
    // A higher tone is weaker: 0.3 at 100 hertz, 0.05 at 600. Each is fitted to the round, so the
    // hum has no join.
    for (double pitch : {100.0, 200.0, 300.05, 400.0, 600.0})
        add(lamps, whole_turns(Wave::sine, length, pitch, random.unit()), 0, 30 / pitch);
    add(inside, envelope(lamps, [&](double t) { return 1 + 0.3 * load(t); }), 0, 0.06);
    const Wander blades(random, 7, length), slow(random, 0.5, length);
    const Signal air = around(envelope(noise(length, random, Noise::pink),
                                       [&](double t) { return 1 + 0.2 * blades(t) + 0.35 * slow(t); }),
                              [](Signal x) { return band(std::move(x), 340, 0.5); });
    add(inside, to_power(air, 0.05));
    // The flap rattles 14 times within a second, growing towards the middle and dying down again.
    for (double start : {2.2, 9.8, 15.1})
        for (int i = 0; i < 14; i++)
            add_round(inside, clack(random, random.between(420, 520), 0.04, 1500, 2),
                      start + i * 0.071 + random.between(0, 0.012), 0.1 * std::sin(pi * (i + 1) / 15));
    for (double at : {6.9, 18.3})
        add_round(inside, thud(random, 150, 3, 0.1), at, 0.14);  // the building settles
    return office(random, inside, 0.014);
}

// ---- single sounds from far away: dull, with the place around them

static Sound from_afar(const Signal& x, double length, double top, double room = 1.1) {
    // Set to its peak first, so the callers' levels count only against each other within one
    // sound. The same top dulls the sound and its room. The last 30 percent fade out, 0.6 seconds
    // of a sound of 2.
    const Signal dull = low_pass(to_peak(x), top);
    return fade_ends(in_room(dull, {room, 0.4, 1.3, 0.02, top, 200}, 0.9, length), 0.001, length * 0.3);
}

// Leaves around what calls from a tree.
static Signal in_leaves(const Signal& call, Dice& random, double length) {
    // Leaves start within the first 0.8 of the time, which lets them settle before the end.
    const Signal leaves = crumbs(
        random, length, 260, 500, 7000, [&] { return random.between(0, length * 0.8); }, 1.5);
    Signal out = cut(call, length);
    // Measured by the power of the call, so a weak caller is not drowned by its own tree.
    add(out, to_power(leaves, power_level(out) * 0.17));
    return out;
}

SOUND(far_bird) {
    // Each take is another bird, starting again after the eighth.
    return from_afar(in_leaves(song(random, birds[size_t(take) % birds.size()]), random, 2), 2, 9000, 0.9);
}

SOUND(far_owl) {
    const double pitch = std::vector<double>{332, 300, 365}[size_t(take) % 3];
    Signal out = silence(2.5);
    const auto call = [&](double at, double time, double high, double level) {
        add(out, hoot(random, time, pitch * high), at, level);
    };
    // Take 1 is a run of short hoots that grow from 0.6 to nearly 1. The others call slowly, and
    // take 0 alone closes with a long, falling one.
    if (take == 1) {
        for (double at = 0; at < 1.2; at += random.between(0.2, 0.26)) call(at, 0.13, 1, 0.6 + at * 0.3);
    } else {
        call(0, 0.28, 1, 1);
        call(0.6, 0.16, 0.98, 0.6);
        call(0.84, 0.2, 1, 0.8);
        if (take == 0) call(1.2, 0.55, 0.97, 1);
    }
    return from_afar(in_leaves(out, random, 2.5), 2.5, 4500, 1.6);
}

// Steps on dry wood, a fox that nearly screams, a woodpecker.
SOUND(far_twig) {
    Signal out = silence(1.5);
    if (take == 1) {
        const Talker fox{520, 1.3, 0.5, 0.95, 0.05, 1};
        for (double at : {0.0, 0.66})
            add(out, say("wAa", fox, random, line({{0, 0.8}, {0.35, 1.3}, {1, 0.75}}), 0.3, 0.1), at);
    } else if (take == 2) {
        // Twelve knocks, 52 milliseconds apart, swelling and fading. Their strength goes above 1,
        // which from_afar evens out by setting the peak.
        for (int i = 0; i < 12; i++)
            add(out, knock(random, 900), i * 0.052, 0.2 + std::sin(pi * (i + 1) / 13));
    } else {
        for (double at = 0; at < 1.1; at += random.between(0.25, 0.5))
            add(out, wood_crack(random, random.octaves(420, 1500), 0.03), at, random.between(0.4, 1));
    }
    return from_afar(out, 1.5, 4500);
}

SOUND(far_gull) {
    Signal out = silence(1.5);
    const double mood = random.between(1200, 1500);
    const int cries = 1 + take % 3;
    double at = 0;
    for (int i = 0; i < cries; i++) {
        const double time = random.between(0.28, 0.45), pitch = mood * random.between(0.95, 1.05);
        const Wander throat(random, 22);
        // A cry leaps from 0.78 to 1.25 of its pitch in the first quarter and then sinks to 0.82.
        const Curve bends = glide({{0, pitch * 0.78}, {time * 0.25, pitch * 1.25}, {time, pitch * 0.82}});
        const Signal cry = mix(
            {{oscillator(Wave::saw, time, [&](double t) { return bends(t) * (1 + 0.012 * throat(t)); }), 1},
             {noise(time, random), 0.12}});
        add(out, envelope(band(cry, 2300, 0.9), swell(time, 0.7)), at, random.between(0.7, 1));
        // The next cry waits at least the length of this one, so they do not overlap.
        at += time * random.between(1.0, 1.25);
    }
    return from_afar(out, 1.5, 5500, 0.8);
}

SOUND(far_dog) {
    Signal out = silence(1.6);
    const int barks = 2 + take % 3;
    double at = 0;
    for (int i = 0; i < barks; i++) {
        add(out, bark(random), at, random.between(0.7, 1));
        // No bark lasts longer than 0.2 seconds, so the shortest step still keeps them apart.
        at += random.between(0.2, 0.45);
    }
    return from_afar(out, 1.6, 2400);
}

SOUND(far_horn) {
    const double low = std::vector<double>{395, 340, 455}[size_t(take) % 3];
    Signal out = silence(1.6);
    const auto honk = [&](double at, double time) {
        Signal x = silence(time);
        // A horn of two tones, the upper 1.24 times the lower, driven apart and not together so
        // that each keeps its pitch.
        for (const double pitch : {low, low * 1.24})
            add(x, low_pass(drive(oscillator(Wave::saw, time, pitch), 1.5), 1700));
        add(x, band(noise(time, random), 1500, 0.8), 0, 0.05);
        add(out, fade_ends(to_peak(std::move(x)), 0.02, 0.04), at);
    };
    // Take 1 is one long honk. The others give a short one of at most 0.3 seconds and, from 0.38
    // on, a second.
    honk(0, take == 1 ? 0.7 : random.between(0.16, 0.3));
    if (take != 1) honk(random.between(0.38, 0.45), random.between(0.25, 0.5));
    return from_afar(out, 1.6, 1700, 1.5);
}

SOUND(far_car) {  // one street away
    const double length = 6, time = random.between(4.6, 5.6), pitch = random.between(55, 95),
                 top = random.octaves(700, 1500);
    // Nearness as for the cars of the town: 0.95 in the middle, 0.06 at the ends.
    const auto near = [=](double t) {
        const double x = (t / time - 0.5) * 4.5;
        return std::max(0.0, 1 / (1 + x * x * 1.6) - 0.05);
    };
    const Wander road(random, 9);
    const Signal tyres = envelope(
        low_pass(noise(time, random, Noise::pink), [&](double t) { return 300 + 1.6 * top * near(t); }),
        [&](double t) { return (0.04 + near(t)) * (1 + 0.15 * road(t)); });
    const Signal motor =
        low_pass(oscillator(Wave::saw, time,
                            [=](double t) { return pitch * (1 - 0.07 * std::tanh((t / time - 0.5) * 9)); }),
                 420);
    Signal out = silence(length);
    layer(out, tyres);
    layer(out, envelope(motor, [&](double t) { return 0.05 + near(t) * near(t); }), 0, 0.4);
    // Cut to the car's own time before fading. Otherwise the fade would lie on the silence after
    // it, and the tyres would break off.
    return from_afar(fade_ends(cut(std::move(out), time), 0.02, 0.6), length, 1800, 0.8);
}

SOUND(far_talk) {
    Signal out = silence(2.4);
    double at = 0;
    for (int i = 0; i < 3; i++) {
        // Three murmurs with their pauses take at most 2.4 seconds, just the length of the sound.
        const double time = random.between(0.45, 0.7);
        add(out, murmur(random, time), at, random.between(0.6, 1));
        at += time + random.between(0, 0.15);
    }
    return from_afar(out, 2.4, 1900);
}

SOUND(far_clank) {  // in a yard or a hall something iron is put down
    Signal out = silence(2);
    const double pitch = random.octaves(170, 620);
    double at = 0;
    // One to three blows, by take. Each is a bright clack with a thud at 0.4 of its pitch, the
    // weight under the iron.
    for (int i = 0; i < 1 + take % 3; i++, at += random.between(0.13, 0.4)) {
        add(out, clack(random, pitch * random.between(0.9, 1.2), random.between(0.2, 0.6), 1900, 4, 0.03), at,
            random.between(0.5, 1));
        add(out, thud(random, pitch * 0.4, 3, 0.12), at, 0.5);
    }
    return from_afar(out, 2, 2200, 2.2);
}

SOUND(far_steam) {
    const double time = random.between(0.8, 1.6);
    const Wander valve(random, 25);
    const Signal steam = envelope(
        band(noise(time, random), glide({{0, 1900}, {time * 0.2, 3600}, {time, 2500}}), 0.6), [&](double t) {
            // Opens within 30 milliseconds, then sinks to 0 at its time. The min keeps the base of
            // the power from turning negative in what follows. The clack below comes at 0.9 of the
            // time, as the valve shuts.
            return std::min(1.0, t / 0.03) * std::pow(1 - std::min(1.0, t / time), 1.3) *
                   (1 + 0.3 * valve(t));
        });
    Signal out = silence(2.4);
    add(out, steam);
    add(out, clack(random, random.between(400, 700), 0.1, 2500, 3, 0.02), time * 0.9, 0.5);
    return from_afar(out, 2.4, 4500, 2);
}

SOUND(far_radio) {  // a channel opens, says something, and closes
    static const std::vector<std::string> words{"nadeskotam", "gorimesa", "tabekudo", "zenamorik"};
    Signal out = silence(2);
    const double end = random.between(1.0, 1.3);
    // The crackle lasts 1 to 1.3 seconds and the words run from 0.15 to about 0.9, so the open
    // channel is heard before and after them.
    for (double at = 0; at < end; at += random.wait(0.006))
        add(out, puff(random, 0.004, random.octaves(1200, 3300), 1.5, fall(0.003)), at,
            0.5 * random.rare(1.5));
    const Talker speaker{random.between(95, 130), 1, 0.1, 0.5, 0.01};
    layer(out,
          through_radio(
              say(words[size_t(take) % words.size()], speaker, random, line({{0, 1}, {1, 0.85}}), 0.75), 500,
              2600),
          0.15, 0.7);
    return from_afar(out, 2, 3300, 2.6);
}
