// Which parts of a surface hold anything, by blocks of 5 x 10 pixels. The layers of the world are mostly
// empty, and each is drawn back several times: so only what is covered is drawn, with a little room for
// outlines.
#pragma once
#include <span>
#include <vector>

class Coverage {
public:
    Coverage(int width, int height);

    void reset(bool everything);  // after the surface was cleared
    float outline = 6;            // room round all that is added: pixels
    bool everything() const { return everything_; }
    struct Point {
        float x, y;
    };
    void add(float left, float top, float right, float bottom);
    void add_shape(std::span<const Point> corners);  // a convex one: less than the box round it

    struct Part {
        int left, top, right, bottom;
    };
    const std::vector<Part>& parts() const;  // they touch, but never overlap

private:
    int row_at(float y) const;
    void fill(int row, float left, float right);

    static constexpr int across = 5, down = 10;
    static constexpr char empty = 0, full = 1;
    int width_, height_, columns_, rows_;
    bool everything_ = true;
    std::vector<char> squares_;
    mutable std::vector<std::size_t> last_begun_;  // the last part that begins in each column
    mutable std::vector<Part> parts_;
    mutable bool parts_known_ = false;
};
