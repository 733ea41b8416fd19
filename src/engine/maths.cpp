/*
 * Supplies random numbers, trigonometry in degrees and some rounding. Game and look draw from
 * separate generators, so using one leaves the sequence of the other alone; random_fix() sets both
 * and also makes later calls of randomize() repeatable. Sine and cosine fold any angle to within
 * 45 degrees of a quarter turn and sum a short series there. The lengthdir functions, polar() and
 * the direction table build on these and snap results that are nearly whole.
 */
#include "engine/maths.h"

#include <chrono>
#include <cstdio>
#include <optional>

// ---- Chance: xoshiro256**, seeded through splitmix64.

void Random::set_seed(std::uint64_t seed) {
    // Each word is mixed from a new step of the seed, so even seed 0 gives a varied state. A state
    // of zeros alone would yield zeros for good.
    for (std::uint64_t& word : state) {
        seed += 0x9E3779B97F4A7C15;
        std::uint64_t mixed = seed;
        mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        word = mixed ^ mixed >> 31;
    }
}

std::uint64_t Random::next() {
    const auto turned = [](std::uint64_t word, int by) { return word << by | word >> (64 - by); };
    // The result comes from the state before the update. The lines below depend on their order, as
    // each uses words that earlier ones changed.
    const std::uint64_t result = turned(state[1] * 5, 7) * 9, shifted = state[1] << 17;
    state[2] ^= state[0];
    state[3] ^= state[1];
    state[1] ^= state[2];
    state[0] ^= state[3];
    state[2] ^= shifted;
    state[3] = turned(state[3], 45);
    return result;
}

// The top 53 bits, as many as a double holds exactly, become a fraction from 0 to just below 1.
double Random::real(double x) { return static_cast<double>(next() >> 11) * 0x1p-53 * x; }

// Both ends can come up: 3 draws from 0 to below 4 and cuts to 0, 1, 2 or 3, while -3 gives 0 down
// to -3. A fraction in `n` is dropped first.
int Random::whole(double n) {
    const double last = std::trunc(n);
    return static_cast<int>(real(last < 0 ? last - 1 : last + 1));
}

Random& game_random() {
    static Random random;
    return random;
}
Random& look_random() {
    static Random random(1);
    return random;
}

void random_set_seed(double seed) {
    // By way of a signed number, because converting a negative double straight to an unsigned one
    // is undefined.
    game_random().set_seed(static_cast<std::uint64_t>(static_cast<std::int64_t>(seed)));
}

namespace {
// Empty until random_fix() is called; from then on randomize() takes its seeds here instead of
// from the clock.
std::optional<Random> fixed_seeds;
}

double randomize() {
    constexpr int highest = 0x7FFFFFFF;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // Either way the seed is a whole number below 2^31, which a double holds exactly, so the
    // returned value can be given to random_set_seed() to repeat the sequence.
    const double seed =
        fixed_seeds ? fixed_seeds->whole(highest)
                    : static_cast<double>(std::chrono::duration_cast<std::chrono::microseconds>(now).count() &
                                          highest);
    random_set_seed(seed);
    return seed;
}

void random_fix(double seed) {
    random_set_seed(seed);
    // Copied after seeding: all three start from the same state, then advance independently.
    look_random() = game_random();
    fixed_seeds = game_random();
}

double random(double x) { return game_random().real(x); }
Vec2 random_near(Vec2 at, double reach) {
    return {at.x + random_range(-reach, reach), at.y + random_range(-reach, reach)};
}
Vec2 random_way(double shortest, double longest) {
    // Drawn in its own statement, since the order in which arguments are evaluated is not fixed
    // and could change the sequence.
    const double way = random(360);
    return polar(shortest + random(longest - shortest), way);
}
int irandom(double n) { return game_random().whole(n); }
double random_range(double low, double high) { return low + random(high - low); }

// ---- Angles. The series are summed in a fixed order, so every machine gets the same bits.

namespace {
constexpr double pi = std::numbers::pi;

// Both for up to 45 degrees, where the series needs few terms.
double small_sin(double degrees) {
    const double r = degrees * (pi / 180), q = r * r;
    return r *
           (1 -
            q / 6 *
                (1 - q / 20 * (1 - q / 42 * (1 - q / 72 * (1 - q / 110 * (1 - q / 156 * (1 - q / 210)))))));
}
double small_cos(double degrees) {
    const double r = degrees * (pi / 180), q = r * r;
    return 1 - q / 2 *
                   (1 - q / 12 *
                            (1 - q / 30 *
                                     (1 - q / 56 *
                                              (1 - q / 90 * (1 - q / 132 * (1 - q / 182 * (1 - q / 240)))))));
}

// Lets lengthdir_x(1, 90) be exactly 0; 2.99995 becomes 3, while 2.999 stays.
double snapped(double value) {
    const double whole = std::floor(value + 0.5);
    return std::fabs(value - whole) < 0.0001 ? whole : value;
}

// Degrees of the arc tangent of a slope from 0 to 1: the nearest eighth from a table, the rest by the series.
double small_atan(double slope) {
    constexpr double eighths[] = {0,
                                  7.1250163489017975,
                                  14.036243467926479,
                                  20.556045219583467,
                                  26.565051177077990,
                                  32.005383208083499,
                                  36.869897645844021,
                                  41.185925165709648,
                                  45};
    // For a slope of 0.3 the nearest eighth is 2 / 8, and the rest is 0.05 / 1.075, about 0.0465.
    // That adds about 2.66 degrees to 14.04, giving 16.70. So small a rest needs few terms.
    const int nearest = static_cast<int>(slope * 8 + 0.5);
    const double from = nearest / 8.0, rest = (slope - from) / (1 + slope * from), q = rest * rest;
    const double arc =
        rest * (1 - q * (1.0 / 3 - q * (1.0 / 5 - q * (1.0 / 7 - q * (1.0 / 9 - q * (1.0 / 11 - q / 13))))));
    return eighths[nearest] + arc * (180 / pi);
}

const auto& direction_table() {
    static const auto table = [] {
        std::array<Vec2, 360> filled;
        for (int degrees = 0; degrees < 360; ++degrees) {
            filled[static_cast<std::size_t>(degrees)] = {lengthdir_x(1, degrees), lengthdir_y(1, degrees)};
        }
        return filled;
    }();
    return table;
}
}  // namespace

double wrap_angle(double degrees) {
    if (degrees >= 0 && degrees < 360) return degrees;
    // -90 becomes -90 + 360 = 270.
    const double folded = degrees - 360 * std::floor(degrees / 360);
    return folded < 360 ? folded : 0;  // a hair below 0 rounds up to 360
}

double dsin(double degrees) {
    // The rest runs from -45 to below 45. At 130 degrees `quarters` is 1 and the rest 40, so the
    // cosine of 40 is used; at 350 it is 4, which the mask takes to case 0, with a rest of -10.
    const double angle = wrap_angle(degrees), quarters = std::floor((angle + 45) / 90),
                 rest = angle - 90 * quarters;
    switch (static_cast<int>(quarters) & 3) {
        case 0:
            return small_sin(rest);
        case 1:
            return small_cos(rest);
        case 2:
            return -small_sin(rest);
        default:
            return -small_cos(rest);
    }
}
double dcos(double degrees) { return dsin(wrap_angle(degrees) + 90); }

double lengthdir_x(double length, double direction) { return snapped(length * dcos(direction)); }
// Negated because y grows downwards on the screen.
double lengthdir_y(double length, double direction) { return snapped(-length * dsin(direction)); }
Vec2 polar(double length, double direction) {
    return {lengthdir_x(length, direction), lengthdir_y(length, direction)};
}
// The fraction of a degree is cut, so 45.9 reads the entry for 45.
double lx(double degrees) { return direction_table()[static_cast<std::size_t>(wrap_angle(degrees))].x; }
double ly(double degrees) { return direction_table()[static_cast<std::size_t>(wrap_angle(degrees))].y; }

double point_direction(double x1, double y1, double x2, double y2) {
    const double right = x2 - x1, up = y1 - y2, width = std::fabs(right), height = std::fabs(up);
    if (width == 0 && height == 0) return 0;
    // Dividing the shorter side by the longer keeps the slope within the 0 to 1 that small_atan()
    // takes. From (0, 0) to (-3, 4), `steep` is 53.13, `half` is 126.87 and, as the way leads
    // down, the result is 233.13.
    const double steep = height > width ? 90 - small_atan(width / height) : small_atan(height / width);
    const double half = right < 0 ? 180 - steep : steep;
    return up < 0 ? wrap_angle(360 - half) : half;
}

// From -180 to below 180, so opposite directions give -180. For 10 and 350, -160 wraps to 200 and
// the result is 20.
double angle_difference(double a, double b) { return wrap_angle(a - b + 180) - 180; }

// ---- Plain numbers

double round_even(double value) {
    // Only exact halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4 and -2.5 gives -2.
    const double below = std::floor(value), part = value - below;
    if (part != 0.5) return std::floor(value + 0.5);
    return std::fmod(below, 2) == 0 ? below : below + 1;
}

std::string string(double number) {
    char text[64];
    // Whole numbers get no decimals, others two, even if they round to a whole: 2.999 becomes
    // "3.00".
    std::snprintf(text, sizeof text, number == std::trunc(number) ? "%.0f" : "%.2f", number);
    return text;
}
