// Which parts of a surface hold anything, by squares of 32 pixels. The layers of the world are mostly empty,
// and each is drawn back several times: so only what is covered is drawn, with a rim of one square for
// outlines.
#pragma once
#include <utility>
#include <vector>

class Coverage {
public:
    Coverage(int width, int height);

    void reset(bool everything);  // after the surface was cleared
    bool everything() const { return everything_; }
    std::pair<int, int> size() const { return {width_, height_}; }
    void add(float left, float top, float right, float bottom);

    void add(const Coverage& other);  // of the same size

    struct Part {
        int left, top, right, bottom;
    };
    // They touch, but never overlap. The list holds until the next question.
    const std::vector<Part>& parts(int rim = 1) const;

private:
    static constexpr int square = 32;
    int width_, height_, columns_, rows_;
    bool everything_ = true;
    std::vector<char> squares_;  // with an empty rim of one on all sides
    mutable std::vector<Part> parts_;
    mutable int known_rim_ = -1;  // of the parts; -1: something has changed since
};
