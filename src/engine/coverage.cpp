#include "engine/coverage.h"

#include <algorithm>

Coverage::Coverage(int width, int height)
    : width_(width),
      height_(height),
      columns_((width + square - 1) / square + 2),
      rows_((height + square - 1) / square + 2),
      squares_(static_cast<std::size_t>(columns_ * rows_)) {}

void Coverage::reset(bool everything) {
    everything_ = everything;
    parts_known_ = false;
    std::fill(squares_.begin(), squares_.end(), 0);
}

void Coverage::add(float left, float top, float right, float bottom) {
    const auto place = [](float pixel, int last) {
        return static_cast<int>(std::clamp(pixel / square + 1, 1.0f, static_cast<float>(last)));
    };
    const int from = place(left - outline, columns_ - 2), to = place(right + outline, columns_ - 2);
    const int last_row = place(bottom + outline, rows_ - 2);
    for (int row = place(top - outline, rows_ - 2); row <= last_row; ++row)
        std::fill_n(&squares_[static_cast<std::size_t>(row * columns_ + from)], to - from + 1, 1);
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
    const auto holds = [this](int column, int row) {
        return squares_[static_cast<std::size_t>(row * columns_ + column)] != 0;
    };
    for (int row = 1; row < rows_ - 1; ++row)
        for (int column = 1; column < columns_ - 1; ++column) {
            const int first = column;
            while (column < columns_ - 1 && holds(column, row)) ++column;
            if (column > first)
                parts_.push_back({(first - 1) * square, (row - 1) * square,
                                  std::min((column - 1) * square, width_), std::min(row * square, height_)});
        }
    return parts_;
}
