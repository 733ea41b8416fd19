/*
 * Rebuilds the slices from the ground up; with three layers the blend toward the top colour is
 * 1/3, 2/3, 1.
 */
#include "world/layered.h"

void Layered::stack_slices() {
    layers = static_cast<short>(layersDef);
    slices.clear();
    double size = szStart;
    for (int i = 0; i < layersDef; ++i, size += szAdd)
        slices.push_back({sprite_index, 0, size, size, image_angle,
                          merge_colour(image_blend, image_blendTop, (i + 1.0) / layersDef)});
}
