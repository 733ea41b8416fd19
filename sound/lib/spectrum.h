// Which pitches a sound is made of.
#pragma once
#include <complex>
#include <vector>

#include "sound/lib/signal.h"

class Spectrum {
public:
    explicit Spectrum(int size);  // a power of two: more samples tell pitches better, fewer tell times
    // The powers at each pitch(), of the stretch from one sample on; what is missing to the full size is
    // silence.
    std::vector<float> powers(const Signal& x, long from, long length);
    double pitch(size_t index) const { return double(index) * rate / size; }
    const int size;

private:
    void transform();
    std::vector<std::complex<float>> turns, values;
    std::vector<float> window;
};
