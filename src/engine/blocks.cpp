/*
 * Packs 16 pixels into a 128-bit BC7 block and reads such a block back. pack_block turns the
 * pixels into float vectors and fits one line of colours through them; if that leaves too much
 * error, it also fits two lines along the most promising pattern. The attempt with the smaller
 * error goes to written, which lays out its bits in the order in which unpack_block takes them
 * out, so those two must change together. Both directions share the kinds, patterns and weights
 * below, and the fit measures its error on colours rounded as the reader rounds them.
 */
#include "engine/blocks.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace {

using Four [[gnu::vector_size(16)]] = float;  // red, green, blue, alpha

float sum(Four v) { return v[0] + v[1] + v[2] + v[3]; }
float dot(Four a, Four b) { return sum(a * b); }

// The three of the format's eight kinds of block that suit painted pictures.
struct Kind {
    int number, lines, bits;  // bits: of each channel at a line's end, without the last
    bool alpha, own_last;     // own_last: each end has a last bit of its own, which its channels share
    int steps;                // bits of a pixel's place on its line
};
// The fields fill the 128 bits exactly: the kind, a pattern if there are two lines, the ends,
// their last bits, the places. That is 7 + 56 + 2 + 63 for one_line, 2 + 6 + 72 + 2 + 46 for
// two_opaque and 8 + 6 + 80 + 4 + 30 for two_clear.
constexpr Kind one_line{6, 1, 7, true, true, 4}, two_opaque{1, 2, 6, false, false, 3},
    two_clear{7, 2, 5, true, true, 2};

// Which pixels lie on the second line: the first 16 patterns of the format. Its last pixel always does.
constexpr std::array<std::uint16_t, 16> patterns{0xCCCC, 0x8888, 0xEEEE, 0xECC8, 0xC880, 0xFEEC,
                                                 0xFEC8, 0xEC80, 0xC800, 0xFFEC, 0xFE80, 0xE800,
                                                 0xFFE8, 0xFF00, 0xFFF0, 0xF000};

// Of 64: how far along its line a pixel lies.
constexpr std::array<int, 4> quarters{0, 21, 43, 64};
constexpr std::array<int, 8> eighths{0, 9, 18, 27, 37, 46, 55, 64};
constexpr std::array<int, 16> sixteenths{0, 4, 9, 13, 17, 21, 26, 30, 34, 38, 43, 47, 51, 55, 60, 64};
// The tables are symmetric: a place and its mirror image add up to 64, as 47 at place 11 and 17 at
// place 4 of sixteenths do. Swapping the ends of a line in written depends on this.
int way(int steps, int place) {
    const auto at = static_cast<std::size_t>(place);
    return steps == 2 ? quarters[at] : steps == 3 ? eighths[at] : sixteenths[at];
}

using Colours = std::array<Four, 16>;
using End = std::array<int, 4>;  // as it is stored, last bit included

// Fills the low bits with the value's own top bits, so that the largest value becomes 255 and not
// 254 or 252. With 7 bits, 127 gives 254 | 1 = 255; with 8 bits the value stays as it is.
int widened(int value, int bits) { return value << (8 - bits) | value >> (2 * bits - 8); }

Four shown(const Kind& kind, const End& end) {
    Four colour{0, 0, 0, 255};
    for (int i = 0; i < (kind.alpha ? 4 : 3); ++i)
        colour[i] = static_cast<float>(widened(end[static_cast<std::size_t>(i)], kind.bits + 1));
    return colour;
}

// The last bit is given, so only every second value can be reached, and the rest is rounded to the
// closest of those. With 6 bits and a last bit of 0, a channel of 255 is 127 exactly, rounds to
// 128 and is clamped to 126.
End nearest(const Kind& kind, Four colour, int last) {
    const int most = (2 << kind.bits) - 2;
    End end{};
    for (int i = 0; i < 4; ++i) {
        const float exact = colour[i] * static_cast<float>(most + 1) / 255;
        end[static_cast<std::size_t>(i)] =
            std::clamp(2 * static_cast<int>(std::lround((exact - static_cast<float>(last)) / 2)), 0, most) +
            last;
    }
    return end;
}

// What is clear or solid stays so, whatever becomes of its colour.
float distance(Four a, Four b) {
    constexpr Four matters{1, 1, 1, 4};
    const Four apart = a - b;
    return dot(apart * apart, matters);
}

// Running sums from which the spread of a set of colours follows without keeping the colours. At
// least one must be added before longest(), which divides by count; every pattern gives both lines
// a pixel.
struct Spread {
    Four sums{}, products[4]{};
    float count = 0;
    void add(Four colour) {
        sums += colour;
        for (int i = 0; i < 4; ++i) products[i] += colour * colour[i];
        ++count;
    }
    // The longest way through them, and how much lies beside it.
    std::pair<Four, float> longest() const {
        // The unequal start keeps the search from getting stuck: colours that differ along (1, -1,
        // 0, 0) would be at right angles to a start of four ones, and the product would be zero.
        Four rows[4], along{1, 1.1f, 0.9f, 1.05f};
        float all = 0, length = 0;
        for (int i = 0; i < 4; ++i) {
            // The rows become the covariance times count. Repeated multiplication turns `along`
            // towards its main direction, and `length` towards the part of the spread that lies
            // along it; `all`, the sum of the diagonal, is the whole spread.
            rows[i] = products[i] - sums * (sums[i] / count);
            all += rows[i][i];
        }
        for (int round = 0; round < 6; ++round) {
            const Four next =
                rows[0] * along[0] + rows[1] * along[1] + rows[2] * along[2] + rows[3] * along[3];
            length = std::sqrt(dot(next, next));
            // Here the colours are practically all the same. Any direction will do, but dividing
            // by this length would not.
            if (length < 1e-3f) return {along / std::sqrt(dot(along, along)), std::max(all, 0.0f)};
            along = next / length;
        }
        return {along, std::max(all - length, 0.0f)};
    }
};

// Line n has its ends at 2n and 2n + 1. The kind is a pointer to one of the constants above, so
// copies of an attempt may share it.
struct Attempt {
    const Kind* kind = nullptr;
    int pattern = 0;
    std::array<End, 4> ends{};
    std::array<int, 16> places{};
    float error = 0;
};

bool on_line(const Attempt& attempt, int line, int pixel) {
    return attempt.kind->lines == 1 ||
           (patterns[static_cast<std::size_t>(attempt.pattern)] >> pixel & 1) == line;
}

// Ends of one line, and where each of its pixels lies.
void fit_line(Attempt& attempt, int line, const Colours& colours) {
    // Starts with the ends at the outermost pixels along the main direction, then alternates:
    // round the ends, give each pixel its closest step, solve for better ends. Rounding can make a
    // later round worse, so the best one is kept.
    const Kind& kind = *attempt.kind;
    Spread spread;
    for (int i = 0; i < 16; ++i)
        if (on_line(attempt, line, i)) spread.add(colours[static_cast<std::size_t>(i)]);
    const Four middle = spread.sums / spread.count, along = spread.longest().first;
    // Starting from 0 is no restriction: distances are measured from the mean, so they lie on both
    // sides of 0 or are all 0.
    float least = 0, most = 0;
    for (int i = 0; i < 16; ++i) {
        if (!on_line(attempt, line, i)) continue;
        const float far = dot(colours[static_cast<std::size_t>(i)] - middle, along);
        least = std::min(least, far);
        most = std::max(most, far);
    }
    Four from = middle + along * least, to = middle + along * most;
    float best = std::numeric_limits<float>::max();
    const int count = 1 << kind.steps;
    for (int round = 0; round < 3; ++round) {
        std::array<End, 2> ends{};
        float nearest_ends = std::numeric_limits<float>::max();
        // Tries the last bits of both ends together: the low bit of `last` goes to the first end,
        // the high bit to the second. Where the ends share one, only 0 and 3 give both the same.
        for (int last = 0; last < 4; ++last) {
            if (!kind.own_last && last != 0 && last != 3) continue;
            const End first = nearest(kind, from, last & 1), second = nearest(kind, to, last >> 1);
            const float off = distance(shown(kind, first), from) + distance(shown(kind, second), to);
            if (off < nearest_ends) {
                nearest_ends = off;
                ends = {first, second};
            }
        }
        const Four first = shown(kind, ends[0]), second = shown(kind, ends[1]);
        std::array<Four, 16> steps{};
        for (int i = 0; i < count; ++i)
            for (int c = 0; c < 4; ++c) {
                const int share = way(kind.steps, i);
                // The same whole-number rounding as in unpack_block; otherwise the error would
                // describe colours that nobody gets to see.
                steps[static_cast<std::size_t>(i)][c] = static_cast<float>(
                    ((64 - share) * static_cast<int>(first[c]) + share * static_cast<int>(second[c]) + 32) >>
                    6);
            }
        std::array<int, 16> places{};
        float error = 0;
        // For the next round: the ends that suit these places best.
        float aa = 0, ab = 0, bb = 0;
        Four a{}, b{};
        for (std::size_t i = 0; i < 16; ++i) {
            if (!on_line(attempt, line, static_cast<int>(i))) continue;
            float off = std::numeric_limits<float>::max();
            for (int place = 0; place < count; ++place) {
                const float here = distance(steps[static_cast<std::size_t>(place)], colours[i]);
                if (here >= off) continue;
                off = here;
                places[i] = place;
            }
            error += off;
            // Sums for least squares: a pixel should equal from * (1 - share) + to * share. They
            // give two equations for the two ends, solved below for all channels at once.
            const float share = static_cast<float>(way(kind.steps, places[i])) / 64;
            aa += (1 - share) * (1 - share);
            ab += share * (1 - share);
            bb += share * share;
            a += colours[i] * (1 - share);
            b += colours[i] * share;
        }
        if (error < best) {
            best = error;
            attempt.ends[static_cast<std::size_t>(2 * line)] = ends[0];
            attempt.ends[static_cast<std::size_t>(2 * line + 1)] = ends[1];
            for (int i = 0; i < 16; ++i)
                if (on_line(attempt, line, i))
                    attempt.places[static_cast<std::size_t>(i)] = places[static_cast<std::size_t>(i)];
        }
        // The determinant of those equations. It is 0 when all pixels have the same place, since
        // then countless pairs of ends suit them equally well.
        const float size = aa * bb - ab * ab;
        if (error == 0 || size < 1e-4f) break;
        from = (a * bb - b * ab) / size;
        to = (b * aa - a * ab) / size;
        // The solution may lie outside the range of a channel, as nothing in the equations holds
        // it there.
        for (int c = 0; c < 4; ++c) {
            from[c] = std::clamp(from[c], 0.0f, 255.0f);
            to[c] = std::clamp(to[c], 0.0f, 255.0f);
        }
    }
    attempt.error += best;
}

Attempt fit(const Kind& kind, int pattern, const Colours& colours) {
    Attempt attempt{&kind, pattern};
    for (int line = 0; line < kind.lines; ++line) fit_line(attempt, line, colours);
    return attempt;
}

// Estimates instead of fitting: for each pattern it adds up what lies beside the main directions
// of its two groups, which takes no rounding of ends and no places. On a tie the lower pattern
// stays.
int best_pattern(const Colours& colours) {
    int best = 0;
    float least = std::numeric_limits<float>::max();
    for (int pattern = 0; pattern < static_cast<int>(patterns.size()); ++pattern) {
        Spread lines[2];
        for (std::size_t i = 0; i < 16; ++i)
            lines[patterns[static_cast<std::size_t>(pattern)] >> i & 1].add(colours[i]);
        const float beside = lines[0].longest().second + lines[1].longest().second;
        if (beside >= least) continue;
        least = beside;
        best = pattern;
    }
    return best;
}

// The bits of a block, from the lowest.
struct Bits {
    // put appends at `at`, across the border of the two words if need be; take removes from the
    // bottom by shifting both words down. A count of 0 would make take shift by 64, which is
    // undefined; the smallest in use is 1, for a leading pixel of two_clear.
    Block block{};
    int at = 0;
    void put(int value, int count) {
        for (int i = 0; i < count; ++i, ++at)
            block[static_cast<std::size_t>(at / 64)] |= static_cast<std::uint64_t>(value >> i & 1) << at % 64;
    }
    int take(int count) {
        const int value = static_cast<int>(block[0] & ((1u << count) - 1));
        block[0] = block[0] >> count | block[1] << (64 - count);
        block[1] >>= count;
        return value;
    }
};

// The first pixel of each line lies in its first half, so one bit less tells where.
bool leads(const Kind& kind, int pixel) { return pixel == 0 || (kind.lines == 2 && pixel == 15); }

Block written(Attempt attempt) {
    const Kind& kind = *attempt.kind;
    for (int line = 0; line < kind.lines; ++line) {
        // A leading pixel is stored without its top bit, so its place must be in the lower half.
        // If it is not, the ends change sides and the places are mirrored: with 16 steps, place 11
        // becomes 4 and the colours stay the same.
        if (attempt.places[line == 0 ? 0 : 15] < 1 << (kind.steps - 1)) continue;
        std::swap(attempt.ends[static_cast<std::size_t>(2 * line)],
                  attempt.ends[static_cast<std::size_t>(2 * line + 1)]);
        for (int i = 0; i < 16; ++i)
            if (on_line(attempt, line, i)) {
                int& place = attempt.places[static_cast<std::size_t>(i)];
                place = (1 << kind.steps) - 1 - place;
            }
    }
    Bits bits;
    // The kind is written as that many zeros and then a one.
    bits.put(1 << kind.number, kind.number + 1);
    if (kind.lines == 2) bits.put(attempt.pattern, 6);
    const auto ends = static_cast<std::size_t>(2 * kind.lines);
    for (std::size_t channel = 0; channel < (kind.alpha ? 4 : 3); ++channel)
        for (std::size_t end = 0; end < ends; ++end) bits.put(attempt.ends[end][channel] >> 1, kind.bits);
    // One channel is enough, since nearest gives all four the same last bit. With a shared bit the
    // step of 2 takes it from the first end of each line.
    for (std::size_t end = 0; end < ends; end += kind.own_last ? 1 : 2) bits.put(attempt.ends[end][0] & 1, 1);
    for (int i = 0; i < 16; ++i)
        bits.put(attempt.places[static_cast<std::size_t>(i)], kind.steps - leads(kind, i));
    return bits.block;
}

}  // namespace

Block pack_block(const BlockPixels& pixels) {
    Colours colours;
    Four seen{};
    float solid = 0;
    bool opaque = true;
    for (std::size_t i = 0; i < 16; ++i) {
        const std::uint32_t p = pixels[i];
        colours[i] = Four{float(p & 255), float(p >> 8 & 255), float(p >> 16 & 255), float(p >> 24)};
        opaque &= p >> 24 == 255;
        if (p >> 24 == 0) continue;
        seen += colours[i];
        ++solid;
    }
    // Without a visible pixel there is no mean colour to divide out. Ends and places of zero make
    // a block that is clear throughout.
    if (solid == 0) return written({&one_line});
    // Nobody sees the colour of what is clear: it only must not darken its neighbours.
    for (Four& colour : colours)
        if (colour[3] == 0) colour = Four{seen[0] / solid, seen[1] / solid, seen[2] / solid, 0};

    Attempt best = fit(one_line, 0, colours);
    // An average of 3 for each pixel, in squared units with alpha counted fourfold. Below that the
    // search through the patterns is spared.
    constexpr float hardly_seen = 16 * 3;
    if (best.error > hardly_seen) {
        const Attempt other = fit(opaque ? two_opaque : two_clear, best_pattern(colours), colours);
        if (other.error < best.error) best = other;
    }
    return written(best);
}

BlockPixels unpack_block(const Block& block) {
    Bits bits{block};
    int number = 0;
    while (number < 7 && bits.take(1) == 0) ++number;
    // The loop above swallows the one that ends the zeros, except after seven of them, where it
    // stops on the count and leaves that bit to be taken here.
    if (number == two_clear.number) bits.take(1);
    const Kind& kind = number == one_line.number     ? one_line
                       : number == two_opaque.number ? two_opaque
                                                     : two_clear;
    const auto pattern = patterns[static_cast<std::size_t>(kind.lines == 2 ? bits.take(6) & 15 : 0)];
    const int channels = kind.alpha ? 4 : 3;
    const auto ends = static_cast<std::size_t>(2 * kind.lines);
    std::array<std::array<int, 4>, 4> values{};
    for (int channel = 0; channel < channels; ++channel)
        for (std::size_t end = 0; end < ends; ++end)
            values[end][static_cast<std::size_t>(channel)] = bits.take(kind.bits) << 1;
    std::array<std::uint32_t, 4> colours{};
    // `last` outlives a round of the loop on purpose: where two ends share the bit, it is read at
    // the even end and used again at the odd one.
    for (std::size_t end = 0, last = 0; end < ends; ++end) {
        if (kind.own_last || end % 2 == 0) last = static_cast<std::size_t>(bits.take(1));
        if (!kind.alpha) colours[end] = 0xff000000;
        for (int channel = 0; channel < channels; ++channel)
            colours[end] |=
                static_cast<std::uint32_t>(widened(
                    values[end][static_cast<std::size_t>(channel)] | static_cast<int>(last), kind.bits + 1))
                << 8 * channel;
    }

    // Blends two channels in one multiplication, each with 16 bits of room. The largest sum is 64
    // * 255 + 32 = 16352, so nothing spills into the neighbour; the final mask removes what the
    // shift brings down from the upper channel.
    constexpr std::uint32_t two_channels = 0x00ff00ff, rounding = 0x00200020;
    const auto mixed = [](std::uint32_t from, std::uint32_t to, std::uint32_t share) {
        return ((64 - share) * (from & two_channels) + share * (to & two_channels) + rounding) >> 6 &
               two_channels;
    };
    std::array<std::array<std::uint32_t, 16>, 2> steps;
    for (std::size_t line = 0; line < ends / 2; ++line)
        for (int i = 0; i < 1 << kind.steps; ++i) {
            const std::uint32_t from = colours[2 * line], to = colours[2 * line + 1];
            const auto share = static_cast<std::uint32_t>(way(kind.steps, i));
            steps[line][static_cast<std::size_t>(i)] =
                mixed(from, to, share) | mixed(from >> 8, to >> 8, share) << 8;
        }
    BlockPixels pixels;
    for (int i = 0; i < 16; ++i)
        pixels[static_cast<std::size_t>(i)] =
            steps[kind.lines == 2 ? pattern >> i & 1 : 0]
                 [static_cast<std::size_t>(bits.take(kind.steps - leads(kind, i)))];
    return pixels;
}
