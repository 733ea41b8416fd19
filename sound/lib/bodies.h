// Things that make a noise when something touches them: a body is a bank of fading resonances, struck by a
// short force. And the small noises that most sounds are put together from.
#pragma once
#include "sound/lib/effects.h"

// ---- bodies

struct Resonance {
    double pitch, time, level;  // the time is how long it takes to fall by 60 dB
};
using Body = std::vector<Resonance>;

// Thin metal, from the lowest pitch to the top: dense, many pairs that beat. `dulling`: how much sooner highs
// die. `tilt`: how much weaker highs are.
Body sheet(Dice& random, double lowest, double top, int count, double time, double dulling = 0.6,
           double tilt = 0.5);
Body wood(Dice& random, double lowest, double time, int count = 14);
// Bell-like, with the overtones of a free bar.
Body bar(Dice& random, double lowest, double time, double tilt = 0.4);

// The force of a blow. Short contact is hard: 0.15 ms steel, 0.4 a tool, 1 a shoe, 3 to 5 a fist.
Signal force(double contact_ms, double grit, Dice& random);
Signal ring(const Body& body, const Signal& force, double length);
Signal struck(const Body& body, double contact_ms, double grit, Dice& random, double length);  // at peak 1

// ---- small noises, all at peak 1

// A puff of noise around one pitch: grit, leaves, drops, breath.
Signal puff(Dice& random, double length, double pitch, double sharp, const Curve& level);
Signal clack(Dice& random, double pitch, double time, double bright, int bounces = 3, double gap = 0.006);
Signal scrape(Dice& random, double length, double from, double to);  // a part slides in its rail
Signal thud(Dice& random, double pitch, double contact_ms, double time);
Signal cloth(Dice& random, double length, double pitch);
Signal clink(Dice& random, double pitch, double time);  // coin, key, cartridge
Signal shard(Dice& random, double pitch, double time);  // a piece of glass
Signal bubble(Dice& random, double pitch);
Signal wood_crack(Dice& random, double pitch, double time);

// ---- many of them

// `count` grains, each made by `grain(random)`, at times given by `when(random)`; few are loud, most are
// soft.
template <class When, class Grain>
Signal scatter(Dice& random, double length, int count, double rareness, When when, Grain grain) {
    Signal out = silence(length);
    for (int i = 0; i < count; i++) {
        const double at = when(random);
        if (at < 0 || at >= length - 0.02) continue;
        layer(out, grain(random), at, random.rare(rareness));
    }
    return cut(std::move(out), length);
}
// Crumbs, splinters, leaves: puffs between two pitches.
Signal crumbs(Dice& random, double length, int count, double low, double high,
              const std::function<double()>& when, double rareness = 2);
// Bits of stone or metal that fall after something broke, from a moment on.
Signal debris(Dice& random, double length, double from, double mean, int count, bool metal);
Signal glass_shards(Dice& random, double length, int count, double low, double high, double longest,
                    double first, double second);

// Sparks in bunches, a hundred times a second.
Signal electric_arc(Dice& random, double length, const Curve& level);

// A low sine that gives a blow its weight.
Signal punch(double length, double start, double end, double attack = 0.001);
