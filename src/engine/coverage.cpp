#include "engine/coverage.h"

#include <algorithm>
#include <string_view>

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

void Coverage::add(float left, float top, float right, float bottom) {
    const auto place = [](float pixel, int count) {
        return static_cast<int>(std::clamp(pixel / square, 0.0f, static_cast<float>(count - 1)));
    };
    const int from = place(left - outline, columns_), to = place(right + outline, columns_);
    const int last_row = place(bottom + outline, rows_);
    for (int row = place(top - outline, rows_); row <= last_row; ++row)
        std::fill_n(&squares_[static_cast<std::size_t>(row * columns_ + from)], to - from + 1, full);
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
