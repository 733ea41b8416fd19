// What every sound is made of: samples, chance, and values that move over time. Times are in seconds, pitches
// in hertz, levels are factors unless a name says decibels. The same name always gives the same random
// numbers, so that a sound stays as it is until its recipe changes.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

constexpr double rate = 48000;
constexpr double pi = 3.14159265358979323846;
constexpr double turn = 2 * pi;

using Signal = std::vector<float>;

inline int samples(double seconds) { return int(std::lrint(seconds * rate)); }
inline double seconds(const Signal& x) { return double(x.size()) / rate; }
inline double from_decibels(double decibels) { return std::pow(10.0, decibels / 20); }
inline double to_decibels(double factor) { return 20 * std::log10(factor + 1e-12); }

// ---- chance

class Dice {
public:
    explicit Dice(const std::string& name);
    uint64_t next();
    double unit();  // 0 to 1
    double between(double low, double high) { return low + (high - low) * unit(); }
    double octaves(double low, double high);  // even over the octaves from low to high
    double side() { return unit() * 2 - 1; }  // -1 to 1
    double normal();                          // around 0, mostly within 1
    double wait(double mean);                 // time until the next of many independent events
    double rare(double power) { return std::pow(unit(), power); }  // 0 to 1, mostly small
    int below(int count) { return int(next() % uint64_t(count)); }
    bool chance(double probability) { return unit() < probability; }
    template <class T>
    const T& pick(const std::vector<T>& from) {
        return from[next() % from.size()];
    }

private:
    uint64_t state;
};

// ---- values over time

// A number, or a function of the time in seconds.
class Curve {
public:
    Curve(double value) : value(value) {}
    Curve(int value) : value(value) {}
    template <class F>
    requires std::is_invocable_r_v<double, F, double> Curve(F function) : function(std::move(function)) {}
    double operator()(double time) const { return function ? function(time) : value; }
    bool constant() const { return !function; }

private:
    std::function<double(double)> function;
    double value = 0;
};

// Follows a curve sample by sample. Asks it every 8 samples and goes straight in between.
class Follow {
public:
    explicit Follow(const Curve& curve);
    double next() {
        if (left == 0) turn_corner();
        left--;
        return value += slope;
    }

private:
    void turn_corner();
    static constexpr int stretch = 8;
    const Curve& curve;
    double value, goal, slope = 0;
    int left = 0, corner = 0;
};

using Points = std::vector<std::pair<double, double>>;  // time, value
Curve line(Points points);                              // straight between the points
Curve glide(Points points);                             // even steps in octaves: pitches and filters
Curve fall(double time_to_silence);                     // from 1, by 60 dB in that time
Curve strike(double attack, double time_to_silence);    // a soft rise, then as above
Curve swell(double length, double power = 1);           // up and down again

// A smooth random line between about -1 and 1 that turns `speed` times a second. With a period it joins
// itself.
class Wander {
public:
    Wander(Dice& random, double speed, double period = 0);
    double operator()(double time) const;

private:
    std::vector<float> points;
    double speed;
};

// ---- building with signals

inline Signal silence(double length) { return Signal(size_t(samples(length)), 0.f); }
void add(Signal& to, const Signal& x, double at = 0, double level = 1);  // makes `to` longer where needed
void layer(Signal& to, const Signal& x, double at = 0,
           double level = 1);  // the same with x brought to peak 1
Signal mix(std::initializer_list<std::pair<Signal, double>> parts);
Signal scaled(Signal x, double factor);
Signal envelope(Signal x, const Curve& curve);
Signal cut(Signal x, double length);  // or filled up with silence
Signal fade_ends(Signal x, double in, double out);
double peak(const Signal& x);
double power_level(const Signal& x);  // root of the mean square
Signal to_peak(Signal x, double level = 1);
Signal to_power(Signal x, double level);

// ---- sources

enum class Noise { white, pink, brown };
Signal noise(double length, Dice& random, Noise colour = Noise::white);
enum class Wave { sine, saw, pulse };
// To subtract from a saw wave at its jump: rounds it just as much as the sampling rate needs. `step` is the
// part of a turn that a sample takes.
double round_corner(double phase, double step);
// Free of false overtones. `width` is the share of a pulse wave's turn that is up.
Signal oscillator(Wave wave, double length, const Curve& pitch, double phase = 0, double width = 0.5);
inline Signal sine(double length, const Curve& pitch, double phase = 0) {
    return oscillator(Wave::sine, length, pitch, phase);
}
// A sine bent by another one at `ratio` times its pitch: bells, servos, dirty energy.
Signal bent_sine(double length, const Curve& pitch, double ratio, const Curve& depth, double feedback = 0);

// ---- loops: a signal as long as the loop is a ring without start and end

void add_round(Signal& ring, const Signal& x, double at = 0, double level = 1);
Signal fold(const Signal& x, double length);  // what is longer than the loop goes on at its start
Signal whole_turns(Wave wave, double length, const Curve& pitch, double phase = 0, double width = 0.5);

// Runs an effect round the ring without a seam: twice, of which the second round is kept. A long ring can do
// with a shorter run-up than a whole round, as long as the effect remembers.
template <class Effect>
Signal around(const Signal& ring, Effect effect, double run_up = 0) {
    const long size = long(ring.size()), before = run_up > 0 ? std::min(size, long(samples(run_up))) : size;
    Signal x(ring.end() - before, ring.end());
    x.insert(x.end(), ring.begin(), ring.end());
    x = effect(std::move(x));
    return Signal(x.begin() + before, x.begin() + before + size);
}

// ---- two channels

struct Stereo {
    Signal left, right;
    Stereo() = default;
    explicit Stereo(double length) : left(silence(length)), right(silence(length)) {}
    // Place: -1 left, 1 right.
    void add_round(const Signal& x, double at, double level = 1, double place = 0);
    void add_round(const Stereo& x, double at = 0, double level = 1);
    // From one place to another while it sounds.
    void pass_by(const Signal& x, double at, double level, const Curve& place);
    template <class Effect>
    void around(Effect effect, double run_up = 0) {
        left = ::around(left, effect, run_up);
        right = ::around(right, effect, run_up);
    }
};

// What a recipe returns: one channel, or two for what has no place in the world.
struct Sound {
    std::vector<Signal> channels;
    // Music: the notes of its chords (0 = C to 11 = B), each chord lasting equally long. The checker holds it
    // to them.
    std::vector<std::vector<int>> chords = {};
    Sound(Signal x) : channels{std::move(x)} {}
    Sound(Stereo x) : channels{std::move(x.left), std::move(x.right)} {}
};
