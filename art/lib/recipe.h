// How sprites get painted. Each family of sprites is one source in art/ that lists its recipes:
//
//     static const Family props("props.cpp", [](Recipes& recipes) {
//         recipes.paint("hydrant", looks::grey, [](Canvas& canvas, int frame) { ... });
//     });
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "art/lib/shade.h"
#include "art/lib/sprite.h"

class Recipes {
public:
    using Paint = std::function<void(Canvas& canvas, int frame)>;
    using Compose = std::function<Picture(const SpriteRow& row, int frame)>;
    using Outline = std::function<std::vector<MaskPolygon>(const SpriteRow& row, int frame)>;

    // Paints each frame on a canvas of the table's size; then it is lit. For a sprite with normal maps, frame
    // counts the pairs.
    void paint(const std::string& sprite, const Look& look, Paint paint);
    // For frames that are parts of one picture, or need no light: makes the finished picture itself.
    void compose(const std::string& sprite, Compose compose);
    // The shape that collides, by hand. Without it, or for a frame where it gives nothing, a precise mask is
    // traced from the picture.
    void shape(const std::string& sprite, Outline outline);

    struct Recipe {
        std::string source;  // the file that holds it: a change there paints the sprite again
        Look look;
        Paint paint;
        Compose compose;
        Outline outline;
    };
    const Recipe* find(const std::string& sprite) const;
    const std::map<std::string, Recipe>& all() const { return recipes; }

private:
    friend class Family;
    Recipe& add(const std::string& sprite);
    std::string source;
    std::map<std::string, Recipe> recipes;
};

// Registers itself: a new source in art/ is part of the build without a word elsewhere.
class Family {
public:
    Family(const char* source, void (*list)(Recipes& recipes));
};

const Recipes& all_recipes();

// One frame, ready to be packed; with a normal map beside it for sprites that have one.
std::vector<PaintedFrame> paint_frame(const SpriteRow& row, const Recipes::Recipe& recipe, int frame);
