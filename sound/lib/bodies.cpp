#include "sound/lib/bodies.h"

#include <algorithm>

// ---- bodies

Body sheet(Dice& random, double lowest, double top, int count, double time, double dulling, double tilt) {
    Body body;
    for (int i = 0; i < count; i++) {
        const double pitch = lowest + (top - lowest) * std::pow((i + random.unit()) / count, 1.5);
        const double falls = time * std::pow(lowest / pitch, dulling) * random.between(0.6, 1.3);
        const double level =
            std::pow(lowest / pitch, tilt) * random.between(0.3, 1) * (random.chance(0.5) ? 1 : -1);
        body.push_back({pitch, falls, level});
        if (random.chance(0.4))
            body.push_back({pitch * random.between(1.002, 1.009), falls * 0.9, level * 0.7});
    }
    return body;
}

Body wood(Dice& random, double lowest, double time, int count) {
    Body body;
    for (int i = 0; i < count; i++) {
        const double ratio = std::pow(1 + i * random.between(0.5, 0.75), 1.15);
        body.push_back({lowest * ratio, time * std::pow(ratio, -0.85) * random.between(0.7, 1.2),
                        std::pow(ratio, -0.55) * random.between(0.4, 1) * (i % 2 ? -1 : 1)});
    }
    return body;
}

Body bar(Dice& random, double lowest, double time, double tilt) {
    Body body;
    for (double ratio : {1.0, 2.756, 5.404, 8.933, 13.34, 18.64, 24.81}) {
        const double pitch = lowest * ratio * random.between(0.985, 1.015);
        const double falls = time * std::pow(ratio, -0.7), level = std::pow(ratio, -tilt);
        body.push_back({pitch, falls * random.between(0.7, 1.2), level * random.between(0.5, 1)});
        body.push_back({pitch * random.between(1.001, 1.006), falls * 0.8, level * random.between(0.2, 0.6)});
    }
    return body;
}

Signal force(double contact_ms, double grit, Dice& random) {
    const int contact = std::max(2, samples(contact_ms / 1000));
    Signal x(size_t(contact * 3 + 2), 0.f);
    for (int i = 0; i < contact; i++) x[size_t(i)] = float(std::sin(pi * (i + 0.5) / contact));
    double sum = 0;
    for (float& sample : x) {
        sample += float(grit * random.side() * 0.5);
        sum += std::fabs(sample);
    }
    return scaled(std::move(x), 1 / sum);
}

Signal ring(const Body& body, const Signal& force, double length) {
    // Eight resonances at a time, as turning pointers; the longest first, so that a group can end early.
    constexpr size_t group = 8;
    Body sorted;
    for (const Resonance& r : body)
        if (r.pitch < rate * 0.46) sorted.push_back(r);
    std::sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a.time > b.time; });
    Signal out = silence(length);
    for (size_t first = 0; first < sorted.size(); first += group) {
        float cosine[group] = {}, sinus[group] = {}, level[group] = {}, x[group] = {}, y[group] = {};
        const size_t count = std::min(group, sorted.size() - first);
        for (size_t i = 0; i < count; i++) {
            const Resonance& r = sorted[first + i];
            const double keep = std::exp(-6.9078 / (r.time * rate)), angle = turn * r.pitch / rate;
            cosine[i] = float(keep * std::cos(angle));
            sinus[i] = float(keep * std::sin(angle));
            level[i] = float(r.level);
        }
        const size_t end = std::min(out.size(), force.size() + size_t(samples(sorted[first].time * 1.6)));
        for (size_t t = 0; t < end; t++) {
            const float push = t < force.size() ? force[t] : 0.f;
            float sum = 0;
            for (size_t i = 0; i < group; i++) {
                const float next = x[i] * cosine[i] - y[i] * sinus[i] + push;
                y[i] = x[i] * sinus[i] + y[i] * cosine[i];
                x[i] = next;
                sum += level[i] * y[i];
            }
            out[t] += sum;
        }
    }
    return out;
}

Signal struck(const Body& body, double contact_ms, double grit, Dice& random, double length) {
    return to_peak(ring(body, force(contact_ms, grit, random), length));
}

// ---- small noises

Signal puff(Dice& random, double length, double pitch, double sharp, const Curve& level) {
    return to_peak(envelope(band(noise(length, random), pitch, sharp), level));
}

// A small metal part lands on metal: a few tiny bounces through its body and a bit of the thing that it sits
// on.
Signal clack(Dice& random, double pitch, double time, double bright, int bounces, double gap) {
    Signal blows;
    double at = 0, level = 1;
    for (int i = 0; i < bounces; i++) {
        add(blows, force(random.between(0.12, 0.4), 0.8, random), at, level);
        at += gap * random.between(0.5, 1.5);
        level *= random.between(0.35, 0.7);
    }
    Signal out = ring(sheet(random, pitch, 9500, 26, time, 0.45, 0.25), blows, at + time * 1.2);
    add(out, ring(wood(random, pitch * 0.38, time * 0.5, 8), low_pass(blows, 2500), 0.08), 0, 1.6);
    out = to_peak(std::move(out));
    add(out, envelope(band(noise(0.02, random), bright, 0.7), fall(0.012)), 0, 0.35);
    return to_peak(fade_ends(std::move(out), 0, 0.01));
}

Signal scrape(Dice& random, double length, double from, double to) {
    Signal teeth = silence(length);
    for (double at = 0; at < length; at += random.between(0.0007, 0.0022)) {
        const size_t i = size_t(at * rate);
        if (i < teeth.size()) teeth[i] += float(random.between(0.3, 1));
    }
    const Signal rub =
        band(mix({{teeth, 1}, {noise(length, random), 0.12}}), glide({{0, from}, {length, to}}), 0.8);
    Signal out = silence(length + 0.03);
    layer(out, rub, 0, 0.8);
    layer(out, ring(sheet(random, 700, 6000, 14, 0.03), rub, length + 0.03), 0, 0.6);
    return to_peak(envelope(std::move(out), swell(length)));
}

Signal thud(Dice& random, double pitch, double contact_ms, double time) {
    Signal out = struck(wood(random, pitch, time), contact_ms, 0.5, random, time * 1.3);
    layer(out, envelope(low_pass(noise(time, random, Noise::pink), pitch * 9), strike(0.002, time * 0.7)), 0,
          0.5);
    return to_peak(std::move(out));
}

Signal cloth(Dice& random, double length, double pitch) {
    const Wander rub(random, 45);
    const Curve rise = swell(length, 1.5);
    return to_peak(envelope(band(noise(length, random, Noise::pink), pitch, 0.5),
                            [&](double t) { return rise(t) * (0.55 + 0.45 * rub(t)); }));
}

Signal clink(Dice& random, double pitch, double time) {
    return struck({{pitch, time, 1},
                   {pitch * 1.004, time * 0.9, 0.7},
                   {pitch * random.between(1.68, 1.78), time * 0.7, 0.8},
                   {pitch * random.between(2.3, 2.5), time * 0.5, 0.5},
                   {pitch * 3.1, time * 0.3, 0.3}},
                  0.12, 0.5, random, time);
}

Signal shard(Dice& random, double pitch, double time) {
    return struck({{pitch, time, 1},
                   {pitch * random.between(1.3, 1.9), time * 0.7, random.between(0.3, 0.9)},
                   {pitch * random.between(2, 2.9), time * 0.5, random.between(0.2, 0.6)}},
                  0.1, 0.5, random, time * 1.2);
}

Signal bubble(Dice& random, double pitch) {
    const double time = std::clamp(9 / std::pow(pitch, 0.75) * random.between(0.6, 1.3), 0.008, 0.16);
    const double rise = random.rare(2) * 0.5 + 0.03;
    return envelope(sine(time * 1.1, [=](double t) { return pitch * (1 + rise * t / time); }),
                    strike(0.0015, time));
}

Signal wood_crack(Dice& random, double pitch, double time) {
    Signal out = struck(wood(random, pitch, time), random.between(0.2, 0.7), 1.2, random, time + 0.04);
    add(out, envelope(band(noise(0.03, random), random.octaves(1500, 5000), 0.7), fall(0.018)), 0, 0.65);
    return to_peak(std::move(out));
}

// ---- many of them

Signal crumbs(Dice& random, double length, int count, double low, double high,
              const std::function<double()>& when, double rareness) {
    return scatter(
        random, length, count, rareness, [&](Dice&) { return when(); },
        [&](Dice& r) {
            const double time = r.between(0.003, 0.008);
            return puff(r, time * 1.5, r.octaves(low, high), 1.5, strike(0.0005, time));
        });
}

Signal debris(Dice& random, double length, double from, double mean, int count, bool metal) {
    Signal out = silence(length);
    for (int i = 0; i < count; i++) {
        const double at = from + random.wait(mean);
        if (at > length - 0.12) continue;
        const double level = random.rare(3.2) * std::exp(-at * 0.9);
        Signal bit;
        if (metal && random.chance(0.4)) {
            bit = struck(sheet(random, random.octaves(500, 1800), 8000, 12, random.between(0.06, 0.2)), 0.3,
                         1, random, 0.2);
        } else {
            bit = struck(wood(random, random.octaves(150, 1100), random.between(0.015, 0.05), 9),
                         random.between(0.4, 3), 1, random, 0.08);
            layer(
                bit,
                puff(random, 0.05, random.octaves(700, 5000), 0.5, strike(0.001, random.between(0.01, 0.05))),
                0, random.between(0.2, 0.9));
        }
        layer(out, bit, at, level);
        if (random.chance(0.5)) layer(out, bit, at + random.between(0.03, 0.09), level * 0.4);
    }
    return cut(std::move(out), length);
}

Signal glass_shards(Dice& random, double length, int count, double low, double high, double longest,
                    double first, double second) {
    Signal out = silence(length);
    for (int i = 0; i < count; i++) {
        const double at =
            random.chance(0.6) ? 0.002 + random.wait(first) : 0.08 * second / 0.16 + random.wait(second);
        if (at > length - 0.05) continue;
        add(out, shard(random, random.octaves(low, high), random.octaves(0.008, longest)), at,
            random.rare(2.2) * std::exp(-at * 0.5 / second));
    }
    return cut(std::move(out), length);
}

Signal electric_arc(Dice& random, double length, const Curve& level) {
    Signal sparks = silence(length);
    const Wander unrest(random, 30);
    for (double at = 0; at < length - 0.01; at += 0.01)
        for (int k = 0; k < 5; k++)
            add(sparks, force(0.1, 1, random), at + random.wait(0.0011),
                std::max(0.0, 0.6 + 0.7 * unrest(at)) * level(at) * random.between(0.3, 1));
    sparks = cut(std::move(sparks), length);
    return to_peak(
        mix({{band(sparks, 2300, 0.6), 1}, {band(sparks, 5600, 1), 0.8}, {band(sparks, 900, 1), 0.5}}));
}

Signal punch(double length, double start, double end, double attack) {
    return envelope(
        sine(length * 1.3, glide({{0, start}, {length * 0.25, start * 0.35 + end * 0.65}, {length, end}})),
        strike(attack, length));
}
