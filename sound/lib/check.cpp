/*
 * Measures a sound and gathers the results as lines of text, with the failures also kept apart.
 * measure first turns away sounds with unusable samples, and stops early if channel count, length
 * or peak are wrong. After that it mixes down to one channel, takes band powers every 10 ms and
 * derives movement and repetition from them; one-shot sounds and loops then get different checks.
 * Separately, opening reduces a sound to the band levels of its start, difference compares two of
 * these, and wanted_difference tells from the table rows how far apart they must be.
 */
#include "sound/lib/check.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <numeric>

#include "sound/lib/effects.h"
#include "sound/lib/finish.h"
#include "sound/lib/spectrum.h"

namespace {

// Must stay equal to the 24 in the type of Opening, because opening returns what band_powers
// gives.
constexpr int bands = 24;
constexpr int step = 480;  // 10 ms

using Bands = std::array<float, bands>;

// Powers in 24 bands of equal width in octaves.
std::vector<Bands> band_powers(const Signal& x, int window, double lowest, double highest) {
    Spectrum spectrum(window);
    std::array<size_t, bands + 1> edges;
    // Edges are numbers of spectrum bins. With a window of 2048 from 60 Hz to 12 kHz, the first
    // edges are 2.56, 3.19 and 3.98, rounded to 3, 3 and 4.
    for (size_t b = 0; b <= bands; b++)
        edges[b] = size_t(std::lrint(lowest * std::pow(highest / lowest, double(b) / bands) * window / rate));
    std::vector<Bands> out;
    // Starts half a window before the sound, so even an empty signal yields a frame; liveliness
    // needs at least one.
    for (long at = -window / 2; at < long(x.size()); at += step) {
        const std::vector<float> powers = spectrum.powers(x, at, window);
        Bands frame{};
        // Bin 0, the constant part, stays out. A band whose two edges fall together still gets one
        // bin, so narrow low bands may share it: with the edges 3, 3, 4 both of the first two
        // bands read bin 3.
        for (size_t b = 0; b < bands; b++)
            for (size_t i = std::max<size_t>(1, edges[b]); i < std::max(edges[b] + 1, edges[b + 1]); i++)
                frame[b] += powers[i];
        out.push_back(frame);
    }
    return out;
}

double decibels(double power) { return 10 * std::log10(power + 1e-9); }

// Two channels are averaged and must be equally long; otherwise the first channel is taken as it
// is.
Signal one_channel(const Sound& sound) {
    Signal x = sound.channels[0];
    if (sound.channels.size() == 2)
        for (size_t i = 0; i < x.size(); i++) x[i] = 0.5f * (x[i] + sound.channels[1][i]);
    return x;
}

// ---- the measures

struct Liveliness {
    double movement = 0;  // how far the bands shift against the whole, in decibels
    int fill = 0;         // how many bands take part
};

// For each band that takes part, finds the standard deviation over time of its level relative to
// the whole frame, then averages these. Changes of overall volume cancel out, so a plain fade does
// not count as movement.
Liveliness liveliness(const std::vector<Bands>& frames) {
    std::vector<double> totals;
    Bands mean{};
    for (const Bands& frame : frames) totals.push_back(std::accumulate(frame.begin(), frame.end(), 1e-12));
    const double loudest = *std::max_element(totals.begin(), totals.end());
    std::vector<size_t> heard;
    for (size_t t = 0; t < frames.size(); t++) {
        // Frames more than 30 dB below the loudest one would only add the noise of near silence.
        if (totals[t] < loudest * 1e-3) continue;
        heard.push_back(t);
        for (size_t b = 0; b < bands; b++) mean[b] += frames[t][b];
    }
    Liveliness result;
    const float strongest = *std::max_element(mean.begin(), mean.end());
    for (size_t b = 0; b < bands; b++) {
        // Bands over 30 dB weaker than the strongest are left out. The strongest itself passes, so
        // fill is at least 1 when it divides below.
        if (mean[b] < strongest * 1e-3f) continue;
        result.fill++;
        double sum = 0, squares = 0;
        for (size_t t : heard) {
            // The floor of -60 dB keeps a band that falls silent for a moment from outweighing
            // everything else.
            const double share = std::max(decibels(frames[t][b]) - decibels(totals[t]), -60.0);
            sum += share;
            squares += share * share;
        }
        const double count = double(heard.size());
        result.movement += std::sqrt(std::max(0.0, squares / count - sum / count * (sum / count)));
    }
    result.movement /= result.fill;
    return result;
}

// Skewness of the loudness between 2 and 9 kHz: single drops and crackles stand out, plain noise does not.
double texture(const Signal& x) {
    Signal highs = low_pass(high_pass_steep(x, 2000), 9000);
    // Squaring and then smoothing below 120 Hz gives the course of the power. It is read every 120
    // samples, 400 times a second; the filter can swing slightly below zero, hence the guard
    // before the root.
    for (float& sample : highs) sample *= sample;
    highs = low_pass(std::move(highs), 120);
    std::vector<double> levels;
    for (size_t i = 0; i < highs.size(); i += 120) levels.push_back(std::sqrt(std::max(0.f, highs[i])));
    const double count = double(levels.size()),
                 mean = std::accumulate(levels.begin(), levels.end(), 0.0) / count;
    double second = 0, third = 0;
    for (double level : levels) {
        second += std::pow(level - mean, 2);
        third += std::pow(level - mean, 3);
    }
    return third / count / (std::pow(second / count, 1.5) + 1e-20);
}

// Highs in the 2 ms around the joint of a loop against the loudest other moments of the half second around
// it, in decibels. Whoever listens hears one channel in each ear.
double seam(const Signal& x) {
    const long window = 96, half = std::min(long(x.size()) / 2, long(samples(0.25)));
    // Lays the end of the loop before its beginning, so that the joint sits at index half, in the
    // middle.
    Signal joint(x.end() - half, x.end());
    joint.insert(joint.end(), x.begin(), x.begin() + half);
    joint = high_pass_steep(joint, 3000);
    const auto power = [&](long at) {
        double sum = 1e-12;
        for (long i = at; i < at + window; i++) sum += double(joint[size_t(i)]) * joint[size_t(i)];
        return sum;
    };
    std::vector<double> others;
    // The grid is aligned so that one window begins exactly at the joint; windows centred within 2
    // ms of it are left out of the comparison.
    for (long at = half % window; at + window <= long(joint.size()); at += window)
        if (std::labs(at + window / 2 - half) > window) others.push_back(power(at));
    std::sort(others.begin(), others.end());
    // Compares with the 98th percentile instead of the maximum, so a few stray clicks elsewhere
    // can't hide a seam. With half a second there are 248 other windows and number 243 is taken,
    // which passes over the four loudest.
    return 10 * std::log10(power(half - window / 2) / others[others.size() * 98 / 100]);
}

// How much the pattern of the bands resembles itself later in the loop: 1 is a plain repeat.
double repetition(const std::vector<Bands>& frames) {
    // Five frames are summed into one step of the pattern, 50 ms long.
    const size_t count = frames.size() / 5;
    std::vector<Bands> pattern(count);
    for (size_t t = 0; t < count; t++)
        for (size_t b = 0; b < bands; b++) {
            double sum = 0;
            for (size_t k = 0; k < 5; k++) sum += frames[t * 5 + k][b];
            pattern[t][b] = float(decibels(sum));
        }
    for (size_t b = 0; b < bands; b++) {
        double mean = 0, squares = 0;
        for (const Bands& p : pattern) mean += p[b] / double(count);
        for (const Bands& p : pattern) squares += std::pow(p[b] - mean, 2) / double(count);
        // Each band is centred and scaled by its spread, so that loud bands don't decide alone.
        // The added 1 dB keeps almost steady bands from being blown up.
        for (Bands& p : pattern) p[b] = float((p[b] - mean) / (std::sqrt(squares) + 1));
    }
    const auto likeness = [&](size_t shift) {
        // Wraps around the end, as the loop does when it plays.
        float sum = 0;
        for (size_t t = 0; t < count; t++) {
            const Bands &a = pattern[t], &b = pattern[(t + shift) % count];
            for (size_t i = 0; i < bands; i++) sum += a[i] * b[i];
        }
        return double(sum);
    };
    double highest = 0;
    // Shifts under 20 steps, one second, are skipped because neighbouring moments are alike
    // anyway. Beyond half the loop the wrapped comparison only gives the same values again.
    for (size_t shift = 20; shift <= count / 2; shift++) highest = std::max(highest, likeness(shift));
    return highest / likeness(0);
}

// How much stronger the strongest wrong note is than the strongest one of the chord, in decibels.
double out_of_chord(Spectrum& spectrum, const Signal& x, long from, long length,
                    const std::vector<int>& chord) {
    const std::vector<float> powers = spectrum.powers(x, from, length);
    std::array<double, 12> notes{};
    for (size_t i = 1; i < powers.size() && spectrum.pitch(i) < 1000; i++) {  // above, overtones mislead
        if (spectrum.pitch(i) < 75) continue;
        // Numbers semitones so that 69 is 440 Hz; modulo 12 that is 9, so a chord counts its notes
        // from C as 0. Bins more than 0.22 semitones from a note are ignored, and dividing by the
        // pitch gives low bins more weight at equal power.
        const double key = 12 * std::log2(spectrum.pitch(i) / 440) + 69, nearest = std::round(key);
        if (std::fabs(key - nearest) < 0.22) notes[size_t(nearest) % 12] += powers[i] / spectrum.pitch(i);
    }
    double right = 0, wrong = 0;
    for (int note = 0; note < 12; note++) {
        double& strongest = std::find(chord.begin(), chord.end(), note) != chord.end() ? right : wrong;
        strongest = std::max(strongest, notes[size_t(note)]);
    }
    return 10 * std::log10(wrong / right);
}

bool starts_with(const std::string& name, std::initializer_list<const char*> starts) {
    return std::any_of(starts.begin(), starts.end(),
                       [&](const char* start) { return name.compare(0, std::strlen(start), start) == 0; });
}

}  // namespace

// Every check is recorded, passed or not; the caller decides which side of the limit is good.
void Measures::note(const std::string& what, double figure, double limit, bool good) {
    char figures[60];
    std::snprintf(figures, sizeof figures, ": %.3g, limit %.3g", figure, limit);
    all.push_back(what + figures);
    if (!good) faults.push_back(all.back());
}

Measures measure(const Sound& sound, const SoundRow& row) {
    Measures found;
    for (const Signal& x : sound.channels)
        for (float sample : x) {
            // Asked of the bits: the quick arithmetic in here takes every number for a real one.
            uint32_t bits;
            std::memcpy(&bits, &sample, sizeof bits);
            // All eight exponent bits are set just for infinities and NaN. The function returns at
            // once, since one such sample would spoil every sum that follows.
            if ((bits & 0x7f800000) == 0x7f800000) {
                found.faults.push_back("holds samples that are no numbers");
                return found;
            }
        }

    const bool everywhere = starts_with(row.name, {"amb_", "rain_", "wind_", "music_"});
    found.at_most("channels, of which the game places only one", double(sound.channels.size()),
                  everywhere ? 2 : 1);

    const Signal x = one_channel(sound);
    double highest = 0;
    for (const Signal& channel : sound.channels) highest = std::max(highest, peak(channel));
    found.at_most("length is off by seconds", std::fabs(seconds(x) - row.length), 0.001);
    found.at_most("peak", highest, highest_peak + 0.001);
    // The checks below presume the right length and a sane peak, so there is no use in going on
    // after a fault.
    if (!found.faults.empty()) return found;
    found.at_most("is off its level by dB", std::fabs(loudness(sound, row) - row.level), 1);
    const double loudest = peak(x);
    found.at_most("mean is off zero by",
                  std::fabs(std::accumulate(x.begin(), x.end(), 0.0)) / double(x.size()) / loudest, 0.006);

    const std::vector<Bands> frames = band_powers(x, 2048, 60, 12000);
    const Liveliness life = liveliness(frames);
    if (!row.loop) {
        // The cell's chirp plays nine times as fast as it is recorded.
        const double latest = row.name == "cell_pickup" ? 0.02 * 9 : 0.02;
        // The sound begins at the first sample that reaches 3 % of its peak, so faint noise before
        // it counts as delay.
        size_t onset = 0;
        while (onset < x.size() && std::fabs(x[onset]) < loudest * 0.03) onset++;
        double end = 0;
        // Looks at the last 48 samples, 1 ms, which must have faded to 0.4 % of the peak.
        for (size_t i = x.size() - 48; i < x.size(); i++) end = std::max(end, double(std::fabs(x[i])));
        found.at_most("starts with a click of", std::fabs(x[0]) / loudest, 0.25);
        found.at_most("is cut off at the end at", end / loudest, 0.004);
        found.at_most("starts late, after seconds", double(onset) / rate, latest);
        if (row.length > 0.12) {
            // Held tones move little by nature and get a lower limit; the race signals are also
            // excused from the count of bands.
            const bool held = starts_with(row.name, {"horn", "race_count", "race_go", "ship_engine"});
            found.at_least("is a frozen burst: movement", life.movement, held ? 1.3 : 3.2);
            if (!starts_with(row.name, {"race_count", "race_go"}))
                found.at_least("is a beep: bands in use", life.fill, 8);
        }
        return found;
    }
    found.at_least("drones: movement", life.movement, 1.2);
    for (const Signal& channel : sound.channels)
        found.at_most("has a seam where it joins, dB", seam(channel), 3);
    const bool muffled = starts_with(row.name, {"amb_office", "amb_syndi_alarm"});
    if (starts_with(row.name, {"amb_", "rain_", "burn_"}) && !muffled)
        found.at_least("is static: texture", texture(x), 0.8);
    if (row.length > 6 && row.name != "amb_syndi_alarm")
        found.at_most("repeats itself: likeness", repetition(frames),
                      row.music               ? 0.9
                      : row.name == "amb_sea" ? 0.8
                                              : 0.5);

    if (!sound.chords.empty()) {
        // A window of 2^18 samples lasts about 5.5 s, long enough to part neighbouring low notes.
        // The chords are taken to share the loop evenly, and of a longer chord only the first 5.5
        // s are examined.
        Spectrum spectrum(1 << 18);
        const long length = long(x.size() / sound.chords.size());
        for (size_t i = 0; i < sound.chords.size(); i++) {
            char text[60];
            std::snprintf(text, sizeof text, "a wrong note leads in chord %zu, by dB", i + 1);
            found.at_most(text,
                          out_of_chord(spectrum, x, long(i) * length, std::min(length, long(spectrum.size)),
                                       sound.chords[i]),
                          1.5);
        }
    }
    return found;
}

// ---- difference

Opening opening(const Sound& sound) {
    const Signal x = one_channel(sound);
    const double loudest = peak(x);
    size_t onset = 0;
    while (onset < x.size() && std::fabs(x[onset]) < loudest * 0.05) onset++;
    // Puts 10 ms of silence and at most 2 ms from before the onset in front, so that onsets line
    // up at sample 576 in different sounds. An onset nearer the start than 96 samples comes a
    // little earlier.
    Signal start(size_t(samples(0.01)), 0.f);
    const size_t from = onset > 96 ? onset - 96 : 0;
    start.insert(start.end(), x.begin() + long(from), x.end());
    Opening frames = band_powers(cut(std::move(start), 0.32), 1024, 70, 12000);
    float highest = 0;
    for (const Bands& frame : frames)
        highest = std::max(highest, *std::max_element(frame.begin(), frame.end()));
    // The loudest value becomes 0 dB and everything below -40 counts as -40; the tiny addend keeps
    // empty bands away from the logarithm of zero.
    for (Bands& frame : frames)
        for (float& value : frame) value = float(std::max(10 * std::log10(value / highest + 1e-9), -40.0));
    return frames;
}

// Tries shifts of up to two frames, 20 ms, either way and keeps the best fit, so a mere difference
// in timing doesn't pass for a different sound. Both openings need equally many frames, since b is
// indexed by the length of a. Without any overlap the result stays 100.
double difference(const Opening& a, const Opening& b) {
    double smallest = 100;
    for (int shift = -2; shift <= 2; shift++) {
        double sum = 0;
        int count = 0;
        for (int t = std::max(0, -shift); t < int(a.size()) - std::max(0, shift); t++)
            for (size_t i = 0; i < bands; i++) {
                const float x = a[size_t(t)][i], y = b[size_t(t + shift)][i];
                // Where both lie on the floor there is nothing to hear, and counting it would
                // water down the average.
                if (std::max(x, y) > -40) sum += std::fabs(x - y), count++;
            }
        if (count) smallest = std::min(smallest, sum / count);
    }
    return smallest;
}

double wanted_difference(const SoundRow& a, const SoundRow& b) {
    if (a.loop || b.loop || a.folder != b.folder) return 0;
    const auto stem = [](const SoundRow& row) {
        // Cuts off a closing number together with the character before it: "hit_12" becomes "hit".
        // Names without a closing number stay whole.
        const size_t end = row.name.find_last_not_of("0123456789");
        return end + 1 < row.name.size() ? row.name.substr(0, end) : row.name;
    };
    // Numbered variants of one sound must be tested before families, which would otherwise demand
    // 4.4 of them as well.
    if (stem(a) == stem(b)) return 3;
    const auto family = [](const SoundRow& row) { return row.name.substr(0, row.name.find('_')); };
    return family(a) == family(b) ? 4.4 : 0;  // well-told pairs measure 4.9 and more
}
