// Numbers, angles and chance, as the whole game counts.
//
// Angles are degrees, counter-clockwise on the screen, y down: 0 right, 90 up. Everything here gives the same
// result on every machine, to the last bit. So what decides a game (places, angles, chance) uses these
// functions; the standard library's sin, cos and atan2 differ between systems and serve looks only.
#pragma once
#include <array>
#include <cmath>
#include <cstdint>
#include <string>
#include <type_traits>

struct Vec2 {
    double x = 0, y = 0;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, double b) { return {a.x * b, a.y * b}; }
    friend constexpr bool operator==(Vec2, Vec2) = default;
};

struct Rect {
    double left = 0, top = 0, right = 0, bottom = 0;
    constexpr Rect grown(double by) const { return {left - by, top - by, right + by, bottom + by}; }
    constexpr Rect moved(Vec2 by) const { return {left + by.x, top + by.y, right + by.x, bottom + by.y}; }
    constexpr bool contains(Vec2 p) const {  // border included
        return p.x >= left && p.x <= right && p.y >= top && p.y <= bottom;
    }
    constexpr bool overlaps(const Rect& other) const {  // border left out
        return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
};
constexpr Rect square_around(Vec2 middle, double half) {
    return {middle.x - half, middle.y - half, middle.x + half, middle.y + half};
}

// ---- Comparisons with a tolerance, for values that climb or fall to a limit in fractions: 20 x 0.05 is 1.

constexpr double tolerance = 0.00001;
constexpr bool eq(double a, double b) { return a - b < tolerance && b - a < tolerance; }
constexpr bool lt(double a, double b) { return b - a >= tolerance; }
constexpr bool gt(double a, double b) { return a - b >= tolerance; }
constexpr bool le(double a, double b) { return !gt(a, b); }
constexpr bool ge(double a, double b) { return !lt(a, b); }

// ---- Chance. One generator decides the game: same seed, same world. A second one is for looks that only
// drawing needs, so that drawing more or less often changes nothing.

class Random {
public:
    explicit Random(std::uint64_t seed = 0) { set_seed(seed); }
    void set_seed(std::uint64_t seed);
    std::uint64_t next();
    double real(double x);  // see random()
    int whole(double n);    // see irandom()

private:
    std::array<std::uint64_t, 4> state{};
};

Random& game_random();
Random& look_random();

void random_set_seed(double seed);
double randomize();            // seeds from the clock and says with what
void random_fix(double seed);  // from here on all chance follows from this seed, also after randomize()

double random(double x);                       // 0 <= r < x; for a negative x: x < r <= 0
int irandom(double n);                         // whole, 0 to n, both included. Divide by 10.0, not by 10
double random_range(double low, double high);  // low + random(high - low)
// Of two arguments of one call compilers draw either first, and so would make other worlds of the same seed.
// Where both are chance, one has a name before, or they stand in braces, which keep their order. A sound and
// its pitch may do as they like.
Vec2 random_near(Vec2 at, double reach);           // up to so far to each side, up and down
Vec2 random_way(double shortest, double longest);  // in any direction

// One of the arguments, each with the same chance: repeat one to weigh it. Numbers of mixed kinds become
// double.
template <class... Choices>
std::common_type_t<Choices...> choose(Choices... choices) {
    using Choice = std::common_type_t<Choices...>;
    const Choice all[] = {static_cast<Choice>(choices)...};
    return all[irandom(sizeof...(choices) - 1.0)];
}

template <class List>
auto& choose_from(List& list) {  // which has at least one element
    return list[static_cast<std::size_t>(irandom(static_cast<double>(std::size(list)) - 1))];
}

// ---- Angles and distances

double dsin(double degrees);
double dcos(double degrees);
double wrap_angle(double degrees);  // the same angle, 0 <= a < 360

double lengthdir_x(double length, double direction);  // within 0.0001 of a whole number it is that number
double lengthdir_y(double length, double direction);
Vec2 polar(double length, double direction);  // both at once

double lx(double degrees);  // lengthdir_x(1, whole degrees), from a table
double ly(double degrees);
inline Vec2 lxy(double degrees) { return {lx(degrees), ly(degrees)}; }

double point_direction(double x1, double y1, double x2, double y2);  // 0 <= d < 360; a point to itself: 0
inline double point_direction(Vec2 from, Vec2 to) { return point_direction(from.x, from.y, to.x, to.y); }
inline double point_distance(double x1, double y1, double x2, double y2) {
    return std::sqrt((x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1));
}
inline double point_distance(Vec2 from, Vec2 to) { return point_distance(from.x, from.y, to.x, to.y); }
double angle_difference(double a, double b);  // a - b, folded to -180 <= r < 180

// ---- Plain numbers

constexpr double clamp(double value, double low, double high) {  // with low > high it gives high
    const double raised = value > low ? value : low;
    return raised < high ? raised : high;
}
using std::lerp;  // lerp(a, b, amount), also outside 0 to 1
constexpr double sign(double value) { return value > 0 ? 1 : value < 0 ? -1 : 0; }
double round_even(double value);  // halves go to the even number

std::string string(double number);  // "3", "3.25": whole numbers without decimals, others with two
