#include "engine/coverage.h"

#include <algorithm>
#include <string_view>
#include <utility>

Coverage::Coverage(int width, int height)
    : width_(width),
      height_(height),
      columns_((width + square - 1) / square),
      rows_((height + square - 1) / square),
      squares_(static_cast<std::size_t>(columns_ * rows_)),
      last_begun_(static_cast<std::size_t>(columns_)) {}

void Coverage::reset(bool everything) {
    everything_ = everything;
    parts_known_ = false;
    std::fill(squares_.begin(), squares_.end(), empty);
}

int Coverage::row_at(float y) const {
    return static_cast<int>(std::clamp(y / square, 0.0f, static_cast<float>(rows_ - 1)));
}

void Coverage::fill(int row, float left, float right) {
    const auto column = [this](float x) {
        return static_cast<int>(std::clamp(x / square, 0.0f, static_cast<float>(columns_ - 1)));
    };
    const int from = column(left - outline), to = column(right + outline);
    std::fill_n(&squares_[static_cast<std::size_t>(row * columns_ + from)], to - from + 1, full);
}

void Coverage::add(float left, float top, float right, float bottom) {
    const int last_row = row_at(bottom + outline);
    for (int row = row_at(top - outline); row <= last_row; ++row) fill(row, left, right);
    parts_known_ = false;
}

// Its left and right corner, and how fast the sides lead away from them, up and down.
void Coverage::add_turned(const Point (&corners)[4]) {
    int first = 0;
    for (int i = 1; i < 4; ++i)
        if (corners[i].x < corners[first].x) first = i;
    const Point left = corners[first], right = corners[(first + 2) % 4];
    Point above = corners[(first + 1) % 4], below = corners[(first + 3) % 4];
    if (above.y > below.y) std::swap(above, below);
    const float up = (above.x - left.x) / std::max(left.y - above.y, 0.01f),
                down = (below.x - left.x) / std::max(below.y - left.y, 0.01f);

    const int last_row = row_at(below.y + outline);
    for (int row = row_at(above.y - outline) & ~1; row <= last_row; row += 2) {  // two alike are one part
        const float top = static_cast<float>(row * square - outline),
                    bottom = static_cast<float>((row + 2) * square + outline);
        const float over_left = std::max(left.y - bottom, 0.0f), under_left = std::max(top - left.y, 0.0f),
                    over_right = std::max(right.y - bottom, 0.0f),
                    under_right = std::max(top - right.y, 0.0f);
        const float from = left.x + over_left * up + under_left * down,
                    to = right.x - over_right * down - under_right * up;
        fill(row, from, to);
        if (row + 1 < rows_) fill(row + 1, from, to);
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
            const Part part{static_cast<int>(from) * square, row * square,
                            std::min(static_cast<int>(to) * square, width_),
                            std::min((row + 1) * square, height_)};
            // What goes on just as wide in the next row stays one part.
            std::size_t& begun = last_begun_[from];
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
