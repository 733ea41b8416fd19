/*
 * Collects the recipes of all families in one shared table and turns a recipe into finished
 * frames. Family objects fill the table as they are constructed; paint_frame later runs either the
 * composed picture or the painted and lit canvas through finish_frame.
 */
#include "art/lib/recipe.h"

#include <stdexcept>

#include "art/lib/trace.h"

namespace {

Recipes& registered() {
    // Built on first use, because static Family objects in different sources are constructed in no
    // fixed order.
    static Recipes recipes;
    return recipes;
}

}  // namespace

Recipes::Recipe& Recipes::add(const std::string& sprite) {
    // The entry may already exist if shape() came first; an outline alone does not count as drawn.
    Recipe& recipe = recipes[sprite];
    if (recipe.paint || recipe.compose)
        throw std::runtime_error(sprite + " is drawn twice: in " + recipe.source + " and in " + source);
    recipe.source = source;
    return recipe;
}

void Recipes::paint(const std::string& sprite, const Look& look, Paint paint) {
    Recipe& recipe = add(sprite);
    recipe.look = look;
    recipe.paint = std::move(paint);
}

void Recipes::compose(const std::string& sprite, Compose compose) {
    add(sprite).compose = std::move(compose);
}

void Recipes::shape(const std::string& sprite, Outline outline) {
    recipes[sprite].outline = std::move(outline);
}

const Recipes::Recipe* Recipes::find(const std::string& sprite) const {
    const auto found = recipes.find(sprite);
    return found == recipes.end() ? nullptr : &found->second;
}

Family::Family(const char* source, void (*list)(Recipes& recipes)) {
    // Must be set before list runs, since add() copies it into each recipe.
    registered().source = source;
    list(registered());
}

const Recipes& all_recipes() { return registered(); }

std::vector<PaintedFrame> paint_frame(const SpriteRow& row, const Recipes::Recipe& recipe, int frame) {
    std::vector<PaintedFrame> frames;
    if (recipe.compose) {
        frames.push_back(finish_frame(row, recipe.compose(row, frame)));
    } else {
        Canvas canvas(row);
        // A recipe with only an outline would throw std::bad_function_call here.
        recipe.paint(canvas, frame);
        const Lit lit = shade(canvas, recipe.look);
        frames.push_back(finish_frame(row, lit.picture));
        if (row.normals) frames.push_back(finish_frame(row, lit.normals));
    }
    if (std::vector<MaskPolygon> by_hand; recipe.outline && !(by_hand = recipe.outline(row, frame)).empty())
        for (PaintedFrame& painted : frames) painted.mask = mask_of(by_hand);
    return frames;
}
