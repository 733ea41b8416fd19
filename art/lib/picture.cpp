/*
 * Reads pictures between texels, lays one over another and writes them as PNG. Colours stay
 * multiplied by alpha throughout; only to_bytes divides it out again, and save_png writes what
 * that returns.
 */
#include "art/lib/picture.h"

#include <stb_image_write.h>

#include <stdexcept>

Texel Picture::sample(float x, float y) const {
    // Texel centres lie at halves: sample(.5, .5) gives texel 0, 0 unmixed.
    x -= .5f;
    y -= .5f;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const float fx = x - left, fy = y - top;
    Texel sum;
    for (int j = 0; j < 2; ++j)
        for (int i = 0; i < 2; ++i)
            if (holds(left + i, top + j))
                sum = sum + at(left + i, top + j) * ((i ? fx : 1 - fx) * (j ? fy : 1 - fy));
    return sum;
}

void lay(Picture& on, const Picture& upper, int x, int y) {
    // The bounds clip the upper picture to the lower one: with x = -3 the first column read is 3.
    for (int v = std::max(0, -y); v < std::min(upper.height, on.height - y); ++v)
        for (int u = std::max(0, -x); u < std::min(upper.width, on.width - x); ++u)
            on.at(x + u, y + v) = over(upper.at(u, v), on.at(x + u, y + v));
}

std::vector<std::uint8_t> to_bytes(const Picture& picture) {
    const int width = picture.width, height = picture.height;
    std::vector<std::uint8_t> bytes(std::size_t(width) * height * 4);
    const auto byte = [](float value) { return std::uint8_t(saturate(value) * 255 + .5f); };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Texel& texel = picture.at(x, y);
            Texel colour = texel;
            // A nearly clear texel borrows the sum of its 5 x 5 surroundings. Since that sum is
            // weighted by alpha, dividing by its alpha below gives their mean colour, while the
            // texel's own alpha is still what gets written.
            if (texel.alpha < .004f) {
                colour = {};
                for (int v = std::max(0, y - 2); v <= std::min(height - 1, y + 2); ++v)
                    for (int u = std::max(0, x - 2); u <= std::min(width - 1, x + 2); ++u)
                        colour = colour + picture.at(u, v);
            }
            // With nothing painted nearby the colour becomes black instead of dividing by zero.
            const float scale = colour.alpha > .004f ? 1 / colour.alpha : 0;
            std::uint8_t* to = &bytes[(std::size_t(y) * width + x) * 4];
            to[0] = byte(colour.colour.r * scale);
            to[1] = byte(colour.colour.g * scale);
            to[2] = byte(colour.colour.b * scale);
            to[3] = byte(texel.alpha);
        }
    return bytes;
}

void save_png(const Picture& picture, const std::filesystem::path& file) {
    stbi_write_png_compression_level = 3;  // looked at once: quick rather than small
    if (!stbi_write_png(file.string().c_str(), picture.width, picture.height, 4, to_bytes(picture).data(),
                        picture.width * 4))
        throw std::runtime_error(file.string() + ": cannot be written");
}
