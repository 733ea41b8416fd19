/*
 * Measures how much power a stretch of a signal has at each frequency. The constructor prepares
 * window and rotations once; each call then overwrites the shared buffer and transforms it in
 * place. The size must be a power of two.
 */
#include "sound/lib/spectrum.h"

Spectrum::Spectrum(int size)
    : size(size), turns(size_t(size) / 2), values(size_t(size)), window(size_t(size)) {
    for (int i = 0; i < size / 2; i++) turns[size_t(i)] = std::polar(1.f, float(-turn * i / size));
    for (int i = 0; i < size; i++) window[size_t(i)] = float(0.5 - 0.5 * std::cos(turn * (i + 0.5) / size));
}

std::vector<float> Spectrum::powers(const Signal& x, long from, long length) {
    for (long i = 0; i < size; i++) {
        const long at = from + i;
        const bool inside = i < length && at >= 0 && at < long(x.size());
        // Squeezes the whole window onto `length` samples, which should not exceed the size; the
        // rest is zeros.
        values[size_t(i)] = inside ? x[size_t(at)] * window[size_t(i * size / length)] : 0.f;
    }
    transform();
    std::vector<float> out(size_t(size) / 2);
    // Real input mirrors its upper half, so the lower one is enough.
    for (size_t i = 0; i < out.size(); i++) out[i] = std::norm(values[i]);
    return out;
}

void Spectrum::transform() {
    const size_t count = size_t(size);
    // Swaps values into bit-reversed order, which the loops below need to work in place.
    for (size_t i = 1, j = 0; i < count; i++) {
        size_t bit = count >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    for (size_t length = 2; length <= count; length <<= 1)
        for (size_t i = 0; i < count; i += length)
            for (size_t k = 0; k < length / 2; k++) {
                // Shorter blocks take wider steps through the one table of rotations.
                const auto a = values[i + k], b = values[i + k + length / 2] * turns[k * (count / length)];
                values[i + k] = a + b;
                values[i + k + length / 2] = a - b;
            }
}
