/*
 * Measures loudness by weighting each channel as the ear does, taking the mean power of
 * overlapping windows and turning the chosen power into LUFS. Short sounds are judged by their
 * loudest window, long ones by a mean without the quiet parts.
 */
#include "sound/lib/loudness.h"

#include <algorithm>

// Two second-order filters in a row, y feeding z. The standard gives these coefficients for 48000
// samples a second; another rate needs others.
Signal weighted(const Signal& x) {
    Signal out(x.size());
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0, z1 = 0, z2 = 0;
    for (size_t i = 0; i < x.size(); i++) {
        const double y = 1.53512485958697 * x[i] - 2.69169618940638 * x1 + 1.19839281085285 * x2 +
                         1.69065929318241 * y1 - 0.73248077421585 * y2;
        x2 = x1;
        x1 = x[i];
        const double z = y - 2 * y1 + y2 + 1.99004745483398 * z1 - 0.99007225036621 * z2;
        y2 = y1;
        y1 = y;
        z2 = z1;
        z1 = z;
        out[i] = float(z);
    }
    return out;
}

// Power of each window, all channels together.
static std::vector<double> window_powers(const Sound& sound, double window, double step) {
    std::vector<double> powers;
    const size_t size = size_t(samples(window)), stride = size_t(samples(step));
    for (const Signal& channel : sound.channels) {
        Signal x = weighted(channel);
        // Zeros fill a short sound up to one window, so the list is not empty for loudest_moment.
        x.resize(std::max(x.size(), size), 0.f);
        size_t index = 0;
        for (size_t start = 0; start + size <= x.size(); start += stride, index++) {
            double sum = 0;
            for (size_t i = start; i < start + size; i++) sum += double(x[i]) * x[i];
            if (index == powers.size()) powers.push_back(0);
            // Channels are summed, not averaged.
            powers[index] += sum / double(size);
        }
    }
    return powers;
}

// The tiny addend gives silence about -150.7 instead of minus infinity.
double to_lufs(double power) { return -0.691 + 10 * std::log10(power + 1e-15); }

double loudest_moment(const Sound& sound) {
    const std::vector<double> powers = window_powers(sound, 0.1, 0.005);
    return to_lufs(*std::max_element(powers.begin(), powers.end()));
}

double lasting_loudness(const Sound& sound) {
    const std::vector<double> powers = window_powers(sound, 0.4, 0.1);
    const auto mean_above = [&](double limit) {
        double sum = 0;
        int count = 0;
        for (double power : powers)
            if (power > limit) sum += power, count++;
        return count ? sum / count : 1e-15;
    };
    // Windows below about -70 are dropped first, then those 10 dB under the mean of the rest:
    // powers 0.1, 0.1 and 0.001 give a limit of 0.0067 and a result of 0.1.
    return to_lufs(mean_above(mean_above(1e-7) * 0.1));
}
