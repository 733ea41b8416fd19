/*
 * Turns a painted picture into a frame ready for packing: the mask is derived first, then the
 * picture is cut and converted to bytes. Masks are in pixels from the sprite's origin, while the
 * frame's position and size are in texels. stand_in() paints plain cards and sends them through
 * the same finish_frame(), so they follow the same rules as drawn sprites.
 */
#include "art/lib/sprite.h"

#include "art/lib/trace.h"

namespace {

MaskShape boxed(MaskShape::Kind kind, float left, float top, float right, float bottom) {
    MaskShape mask{kind, left, top, right, bottom, {}};
    if (kind == MaskShape::Kind::box)
        mask.polygons.push_back({4, {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}}});
    return mask;
}

MaskShape shape_of(const SpriteRow& row, const Picture& picture) {
    using Kind = MaskShape::Kind;
    const float x = row.origin_x, y = row.origin_y, r = row.circle_radius;
    switch (row.mask) {
        case SpriteRow::Mask::none:
            return {};
        case SpriteRow::Mask::box:
            // A 64 x 32 sprite with its origin at 32, 16 gets a box from -32, -16 to 32, 16.
            return boxed(Kind::box, -x, -y, float(row.width) - x, float(row.height) - y);
        case SpriteRow::Mask::circle:
            return boxed(Kind::circle, -r, -r, r, r);
        case SpriteRow::Mask::precise:
            break;
    }
    std::vector<MaskPolygon> polygons = trace(picture);
    for (MaskPolygon& polygon : polygons)
        for (int i = 0; i < polygon.corner_count; ++i) {
            MaskPoint& corner = polygon.corners[std::size_t(i)];
            // Traced corners are texels of the picture with its margin. Dividing by the density
            // gives pixels; margin and origin then come off. With density 2, margin 2 and origin
            // 8, texel 24 becomes 12 - 2 - 8 = 2.
            corner = {corner.x / row.texels_x - row.margin() - x, corner.y / row.texels_y - row.margin() - y};
        }
    return mask_of(std::move(polygons));
}

}  // namespace

PaintedFrame finish_frame(const SpriteRow& row, const Picture& picture) {
    PaintedFrame frame;
    // Taken from the uncut picture, because shape_of() counts on the margin still being there.
    frame.mask = shape_of(row, picture);
    const int margin = int(row.margin() * row.texels_x);
    int left = 0, top = 0, right = picture.width, bottom = picture.height;
    if (row.page == Page::shared) {  // cut to what is opaque; the margin goes round that
        // Begins inside out, so a picture without opaque texels is recognised below and returns
        // its mask with no pixels.
        left = picture.width, top = picture.height, right = bottom = 0;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                if (picture.at(x, y).alpha >= .004f) {
                    left = std::min(left, x), right = std::max(right, x + 1);
                    top = std::min(top, y), bottom = std::max(bottom, y + 1);
                }
        if (left >= right) return frame;
        left -= margin, top -= margin, right += margin, bottom += margin;
    }
    // The picture begins one margin before the frame. With margin 2 and the first opaque texel at
    // 10, left is 8 and frame.left is 6.
    frame.left = left - margin;
    frame.top = top - margin;
    frame.width = right - left;
    frame.height = bottom - top;
    Picture cut(frame.width, frame.height);
    lay(cut, picture, -left, -top);
    frame.pixels = to_bytes(cut);
    return frame;
}

PaintedSprite stand_in(const SpriteRow& row) {
    if (row.page == Page::none) {
        // Painted solely to obtain the mask, at one texel for each pixel; size and pixels are
        // dropped again, and every frame gets the same copy.
        Picture full(row.width, row.height, {white, 1});
        SpriteRow plain = row;
        plain.texels_x = plain.texels_y = 1;
        PaintedFrame frame = finish_frame(plain, full);
        frame.width = frame.height = 0;
        frame.pixels.clear();
        return PaintedSprite(std::size_t(row.frames), frame);
    }
    const int margin = int(row.margin() * row.texels_x);
    const int width = int(std::lround(float(row.width) * row.texels_x));
    const int height = int(std::lround(float(row.height) * row.texels_y));
    const bool round = row.mask == SpriteRow::Mask::circle;
    const Colour card = row.tinted ? grey(.8f) : hex(0xB9A7C9);
    PaintedSprite sprite;
    for (int number = 0; number < row.frames; ++number) {
        Picture picture(width + 2 * margin, height + 2 * margin);
        const bool normal = row.normals && number % 2 == 1;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const float u = (float(x) + .5f) / float(width) * 2 - 1,
                            v = (float(y) + .5f) / float(height) * 2 - 1;
                // Runs from 1 in the middle to 0 at the border. Below 0, which happens in the
                // corners of a round card, the texel stays clear.
                const float edge =
                    round ? 1 - std::hypot(u, v) : std::min(1 - std::fabs(u), 1 - std::fabs(v));
                if (edge < 0) continue;
                const bool rim = edge < .1f && row.page == Page::shared;
                // Normal comes before rim: a frame of normals gets the flat direction, facing the
                // viewer, right up to its border.
                picture.at(x + margin, y + margin) = {normal ? Colour{.5f, .5f, 1} : rim ? ink : card, 1};
            }
        sprite.push_back(finish_frame(row, picture));
    }
    return sprite;
}
