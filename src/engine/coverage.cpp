/*
 * Marks blocks of a grid as things are added and joins them into rectangles on request. add and
 * add_shape pick the rows and fill marks a stretch in one of them; both drop the finished parts,
 * which parts() rebuilds at its next call. Marks pile up until reset clears them, and a new object
 * counts as wholly covered until reset(false).
 */
#include "engine/coverage.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

// Sizes are rounded up, so that a cut block at the border has its own square: a width of 12 gives
// 3 columns.
Coverage::Coverage(int width, int height)
    : width_(width),
      height_(height),
      columns_((width + across - 1) / across),
      rows_((height + down - 1) / down),
      squares_(static_cast<std::size_t>(columns_ * rows_)),
      last_begun_(static_cast<std::size_t>(columns_)) {}

void Coverage::reset(bool everything) {
    everything_ = everything;
    parts_known_ = false;
    std::fill(squares_.begin(), squares_.end(), empty);
}

int Coverage::row_at(float y) const {
    // Clamping before the cast keeps the index on the grid: 25 gives row 2, -20 gives row 0.
    return static_cast<int>(std::clamp(y / down, 0.0f, static_cast<float>(rows_ - 1)));
}

void Coverage::fill(int row, float left, float right) {
    const auto column = [this](float x) {
        return static_cast<int>(std::clamp(x / across, 0.0f, static_cast<float>(columns_ - 1)));
    };
    // Only the sides get their outline here; the callers have already widened the rows.
    const int from = column(left - outline), to = column(right + outline);
    std::fill_n(&squares_[static_cast<std::size_t>(row * columns_ + from)], to - from + 1, full);
}

void Coverage::add(float left, float top, float right, float bottom) {
    const int last_row = row_at(bottom + outline);
    for (int row = row_at(top - outline); row <= last_row; ++row) fill(row, left, right);
    parts_known_ = false;
}

void Coverage::add_shape(std::span<const Point> corners) {
    // Needs at least one corner: minmax of nothing is undefined.
    const auto [highest, lowest] = std::ranges::minmax(corners, {}, &Point::y);
    const int last_row = row_at(lowest.y + outline);
    for (int row = row_at(highest.y - outline); row <= last_row; ++row) {
        const float top = static_cast<float>(row * down) - outline,
                    bottom = static_cast<float>((row + 1) * down) + outline;
        float left = static_cast<float>(width_), right = 0;
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const Point from = corners[i], to = corners[(i + 1) % corners.size()];
            if (std::max(from.y, to.y) < top || std::min(from.y, to.y) > bottom) continue;
            const float fall = to.y - from.y, steep = std::abs(fall) > 0.01f ? (to.x - from.x) / fall : 0;
            for (const Point& end : {from, to}) {
                // Cuts the edge to the row's band. From 0, 0 to 100, 50 in row 1, with an outline
                // of 6, the band is 4 to 26, steep is 2, and x runs from 8 to 52.
                const float x = end.x + (std::clamp(end.y, top, bottom) - end.y) * steep;
                left = std::min(left, x);
                right = std::max(right, x);
            }
        }
        if (left <= right) fill(row, left, right);
    }
    parts_known_ = false;
}

const std::vector<Coverage::Part>& Coverage::parts() const {
    if (parts_known_) return parts_;
    parts_known_ = true;
    parts_.clear();
    if (everything_) {
        parts_.push_back({0, 0, width_, height_});
        return parts_;
    }
    std::fill(last_begun_.begin(), last_begun_.end(), 0);
    for (int row = 0; row < rows_; ++row) {
        const std::string_view squares(&squares_[static_cast<std::size_t>(row * columns_)],
                                       static_cast<std::size_t>(columns_));
        for (std::size_t from = squares.find(full), to = 0; from < squares.size();
             from = squares.find(full, to)) {
            to = std::min(squares.find(empty, from), squares.size());
            const Part part{static_cast<int>(from) * across, row * down,
                            std::min(static_cast<int>(to) * across, width_),
                            std::min((row + 1) * down, height_)};
            // What goes on just as wide in the next row stays one part.
            std::size_t& begun = last_begun_[from];
            // An outdated or zero index is caught by comparing sides and bottom. Columns 2 to 4 in
            // rows 0 and 1 become one part: 10, 0, 25, 20.
            if (begun < parts_.size() && parts_[begun].left == part.left &&
                parts_[begun].right == part.right && parts_[begun].bottom == part.top) {
                parts_[begun].bottom = part.bottom;
            } else {
                begun = parts_.size();
                parts_.push_back(part);
            }
        }
    }
    return parts_;
}
