// Explosions and houses that fall: pushes of air, then everything that was thrown up comes down.
#include <algorithm>

#include "sound/lib/recipe.h"

// Settings that blast() turns into sound. Times are in seconds except push_ms. The rows below and
// storey in falling_house() fill the fields by position, so moving or adding one means changing
// them too.
struct Blast {
    double push_ms;            // length of the shock wave
    double crack, crack_time;  // hot gas
    // rumble_time does double work: it paces the darkening of the rumble, and 0.42 of it is the
    // decay of the low tone, about 1.1 s for shell.
    double rumble_top, rumble_time;
    double low;  // where the push in the chest ends
    double drive;
    double shake;   // how fast the fire flutters
    double second;  // seconds until the next push
};

// clang-format off
//                    push  crack         rumble      low drive shake second
static const Blast
    shell          = {2.2, 11000, 0.22,  4200, 2.6,  33, 3.4, 16, 0.07 },
    grenade        = {0.9, 16000, 0.09,  6500, 0.75, 64, 2.6, 22, 0.035},
    petrol         = {3.0,  6000, 0.12,  2600, 1.6,  36, 2.6,  7, 0.16 },
    energy         = {1.4, 12000, 0.1,   3000, 1.1,  38, 2.6, 16, 0.07 },
    car            = {1.8,  9000, 0.18,  3600, 1.9,  38, 3.2, 16, 0.12 },
    hull           = {2.4, 11000, 0.22,  3200, 1.7,  33, 3.0, 16, 0.07 };
// clang-format on

static Signal blast(Dice& random, const Blast& b, double length) {
    Signal out = silence(length);
    Signal wave = silence(0.02);
    for (size_t i = 0; i < wave.size(); i++) {
        // x counts time in push lengths. The pressure starts at 1, crosses zero at x = 1 and dips
        // to about -0.14 at x = 2; for shell that is at 2.2 ms and 4.4 ms. The buffer holds 20 ms,
        // by which a push of 3 ms has died to under 0.01; a longer one leaves more of its dip cut
        // off.
        const double x = double(i) / rate / (b.push_ms / 1000);
        wave[i] = float((1 - x) * std::exp(-x));
    }
    add(out, wave, 0, 1.2);
    add(out,
        envelope(low_pass(noise(0.4, random), glide({{0, b.crack}, {0.03, b.crack * 0.4}, {0.25, 700}})),
                 strike(0.0006, b.crack_time)),
        0, 0.9);
    const Wander shake(random, b.shake), roll(random, 5);
    const double time = b.rumble_time;
    const Curve fades = strike(0.004, time);
    // The points scale with rumble_time, so a short blast darkens sooner: the cutoff is down to
    // 620 after 0.3 s for grenade, but after 1.04 s for shell.
    const Signal rumble = low_pass(
        noise(length, random, Noise::pink),
        glide({{0, b.rumble_top}, {time * 0.1, b.rumble_top * 0.4}, {time * 0.4, 620}, {time, 240}}));
    // The two weights add up to 0.75, so while both wanders stay within -1 and 1 the flutter
    // factor stays between 0.25 and 1.75 and does not change sign.
    layer(out, envelope(rumble, [&](double t) { return (1 + 0.45 * shake(t) + 0.3 * roll(t)) * fades(t); }),
          0.002, 1.7);
    add(out,
        envelope(sine(std::min(length, 1.6),
                      glide({{0, b.low * 4.5}, {0.05, b.low * 2.2}, {0.4, b.low * 1.4}, {1.5, b.low}})),
                 strike(0.003, time * 0.42)),
        0, 1);
    layer(out, envelope(band(noise(0.6, random, Noise::pink), 190, 0.8), strike(0.035, 0.4)), b.second, 0.9);
    // The cut comes first, so the peak is taken from what is kept. The first to_peak gives drive a
    // steady level to work on, whatever the layers add up to; the second sets the level again
    // afterwards.
    return to_peak(drive(to_peak(cut(std::move(out), length)), b.drive));
}

// Streets answer with single echoes, and a little of everything else.
static Sound outdoors(Dice& random, Signal x, double length, double fade) {
    // The echoes come from the opening half second and are mixed into x before the tail is made
    // from x, so the tail carries them too. Swapping the two steps changes the sound.
    add(x, echoes(cut(x, std::min(0.5, length)), random, 0.09, 0.6, 7, 0.16, length));
    layer(x, tail(cut(x, std::min(0.7, length)), {1.6, 0.25, 1.3, 0.02, 2500, 60}, length), 0, 0.14);
    return fade_ends(cut(std::move(x), length), 0, fade);
}

static Signal dust(Dice& random, double length, double pitch) {
    const Wander drift(random, 12);
    const Curve settles = strike(0.12, length * 0.7);
    return envelope(band(noise(length, random), pitch, 0.5),
                    [&](double t) { return (1 + 0.6 * drift(t)) * settles(t); });
}

SOUND(explosion_heavy) {
    const double length = 2.5;
    Signal out = blast(random, shell, length);
    add(out, debris(random, length, 0.3, 0.5, 260, true), 0, 0.3);
    add(out, dust(random, length, 3400), 0.05, 0.035);
    return outdoors(random, std::move(out), length, 0.7);
}
SOUND(explosion_small) {
    const double length = 1.5;
    Signal out = blast(random, grenade, length);
    add(out, debris(random, length, 0.16, 0.28, 130, false), 0, 0.32);
    add(out, crumbs(random, length, 160, 900, 7000, [&] { return 0.1 + random.wait(0.25); }), 0, 0.2);
    return outdoors(random, std::move(out), length, 0.4);
}

// The tank burns out: it lights slowly, and the flames flap.
SOUND(explosion_fuel) {
    const double length = 2.2;
    Signal out = silence(length);
    const Wander flap(random, 7), tongue(random, 22);
    // The fireball swells for 0.13 s, then decays. The first factor is about 0.38 at 0.065 s and
    // stays at 1 from 0.13 s on; a second after that the exponential has left about 0.12. min and
    // max keep the two phases apart.
    const Curve ball = [&](double t) {
        return std::pow(std::min(1.0, t / 0.13), 1.4) * (1 + 0.6 * flap(t) + 0.3 * tongue(t)) *
               std::exp(-std::max(0.0, t - 0.13) * 2.1);
    };
    add(out, blast(random, petrol, length), 0, 0.8);
    layer(out,
          envelope(low_pass(noise(length, random, Noise::pink),
                            glide({{0, 900}, {0.15, 3600}, {1, 1300}, {2.2, 420}})),
                   ball),
          0, 1);
    layer(out, envelope(band(noise(length, random), 1900, 0.4), ball), 0, 0.3);
    out = to_peak(drive(to_peak(std::move(out)), 2));
    // Added after the drive, so these puffs are not squashed together with the fireball.
    for (int i = 0; i < 130; i++)
        add(out, puff(random, 0.01, random.octaves(900, 7500), 1.3, strike(0.0002, 0.007)),
            0.25 + random.wait(0.5), random.rare(2) * 0.22);
    return outdoors(random, std::move(out), length, 0.6);
}
SOUND(explosion_energy) {
    const double length = 1.8;
    Signal out = blast(random, energy, length);
    const Signal tears = bent_sine(
        length, glide({{0, 760}, {0.1, 190}, {0.6, 70}, {1.8, 48}}), 1.414,
        [](double t) { return 7 * std::exp(-t * 3) + 0.6; }, 0.8);
    layer(out, drive(envelope(tears, strike(0.002, 1.1)), 2.2), 0, 0.7);
    layer(out, electric_arc(random, 1.5, fall(3)), 0.02, 0.5);
    return outdoors(random, std::move(out), length, 0.5);
}
SOUND(vehicle_explode) {
    const double length = 2.5;
    Signal out = blast(random, car, length);
    for (int i = 0; i < 5; i++)  // panels burst off
        add(out,
            struck(sheet(random, random.octaves(160, 420), 8000, 44, random.between(0.2, 0.5), 0.35, 0.1),
                   0.4, 1.4, random, 0.6),
            0.004 + random.wait(0.05), random.between(0.15, 0.4));
    add(out, glass_shards(random, length, 160, 2300, 10500, 0.08, 0.1, 0.35), 0.02, 0.2);
    add(out, debris(random, length, 0.35, 0.4, 170, true), 0, 0.34);
    // The gaps shrink from 0.16 to 0.09 s while the level falls from 0.24 to about 0.11 and 0.07.
    // The last bounce starts at 1.5 s at the latest, which leaves it a second to ring.
    const double door = random.between(1.0, 1.25);  // one large piece comes down late and bounces
    for (double bounce : {0.0, 0.16, 0.25})
        add(out,
            struck(sheet(random, random.between(170, 240), 6500, 40, 0.25, 0.4, 0.2), 0.5, 1, random, 0.4),
            door + bounce, 0.24 * std::exp(-bounce * 5));
    return outdoors(random, std::move(out), length, 0.6);
}

// ---- houses

static Signal falling_house(Dice& random, double length, const std::vector<double>& pushes, int bits,
                            double mean) {
    Signal out = silence(length);
    for (double at : pushes) {
        const Blast storey{random.between(3, 5),      random.between(2600, 5200), 0.2, 2400,
                           random.between(0.9, 1.4),  random.between(30, 40),     2.4, 16,
                           random.between(0.06, 0.14)};
        // at is a copy of the element, so the exact comparison with front() holds for the first
        // push. A blast may run past length, as the one at 0.42 s in storey_collapse does; the cut
        // at the end drops the excess.
        add(out, blast(random, storey, std::min(1.6, length)), at,
            at == pushes.front() ? 0.85 : random.between(0.6, 1));
        // Beams may crack up to 50 ms ahead of their push, from 0.29 s for one at 0.34 s. max
        // keeps the push at zero from asking for a negative time.
        for (int i = 0; i < 5; i++)  // beams
            add(out, wood_crack(random, random.octaves(110, 420), random.between(0.06, 0.12)),
                std::max(0.0, at - 0.05) + random.wait(0.07), random.between(0.15, 0.4));
    }
    add(out, debris(random, length, 0.02, mean, bits, false), 0, 0.55);
    add(out, crumbs(random, length, bits * 3, 500, 6000, [&] { return 0.02 + random.wait(length * 0.3); }), 0,
        0.25);
    add(out, glass_shards(random, length, 70, 2300, 9500, 0.08, 0.1, 0.4), 0.05, 0.14);
    add(out, dust(random, length, 2200), 0, 0.06);
    return drive(to_peak(cut(std::move(out), length)), 1.4);
}

SOUND(storey_collapse) {
    return outdoors(random, falling_house(random, 1.5, {0.0, 0.19, 0.42}, 220, 0.4), 1.5, 0.45);
}
SOUND(building_razed) {
    return outdoors(random, falling_house(random, 3.5, {0.0, 0.34, 0.62, 1.05, 1.38, 1.9}, 520, 1.1), 3.5, 1);
}

// A hull breaks up: it is hit, it burns through, and its frame gives way.
SOUND(ship_destroyed) {
    const double length = 3;
    Signal out = silence(length);
    // Each blast gets only the time that is left, 3, 2.72 and 2.15 s, so the three end together. A
    // push time must therefore stay below length.
    for (double at : {0.0, 0.28, 0.85}) {
        add(out, blast(random, hull, length - at), at, at > 0 ? 0.7 : 1);
        add(out,
            struck(sheet(random, random.between(60, 95), 5200, 60, 1.5, 0.4, 0.2), 0.8, 1.2, random, 1.6), at,
            0.4);
    }
    const Signal reactor = bent_sine(
        length, glide({{0, 210}, {1.1, 150}, {2.8, 38}}), 1.414,
        [](double t) { return 4 * std::exp(-t) + 1; }, 0.6);
    // The hum is loudest at 0.8 s, just before the last push, and reaches zero exactly at length.
    layer(out, envelope(reactor, line({{0, 0.2}, {0.8, 1}, {2.4, 0.2}, {3, 0}})), 0, 0.35);
    add(out, debris(random, length, 0.4, 0.6, 220, true), 0, 0.4);
    return outdoors(random, drive(to_peak(cut(std::move(out), length)), 1.5), length, 0.8);
}
