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

void Coverage::add_turned(const Point (&corners)[4]) {
    struct Edge {
        float top, bottom, x, slope;  // x at its top
    } edges[4];
    float top = corners[0].y, bottom = top;
    for (int i = 0; i < 4; ++i) {
        Point a = corners[i], b = corners[(i + 1) % 4];
        if (a.y > b.y) std::swap(a, b);
        edges[i] = {a.y, b.y, a.x, (b.x - a.x) / std::max(b.y - a.y, 0.001f)};
        top = std::min(top, a.y);
        bottom = std::max(bottom, b.y);
    }
    const int last_row = row_at(bottom + outline);
    for (int row = row_at(top - outline); row <= last_row; ++row) {
        const float first = static_cast<float>(row * square - outline),
                    last = static_cast<float>((row + 1) * square + outline);
        float left = 1e9f, right = -1e9f;
        for (const Edge& edge : edges) {
            if (edge.bottom < first || edge.top > last) continue;
            const float from = edge.x + std::max(first - edge.top, 0.0f) * edge.slope,
                        to = edge.x + (std::min(edge.bottom, last) - edge.top) * edge.slope;
            left = std::min({left, from, to});
            right = std::max({right, from, to});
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
