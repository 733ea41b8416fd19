/*
 * Fades layers by zoom, and makes a row of waves from one clock.
 */
#include "effects/look.h"

#include "engine/maths.h"

void Look::fade_far_layers(double zoom, double gs) {
    for (double* layer : {&decorA, &decalA, &fenceA, &treeA, &buildA}) {
        if (gt(zoom, 4)) {
            if (gt(*layer, 0)) *layer -= 0.05 * gs;
        } else if (lt(*layer, 1)) {
            *layer += 0.05 * gs;
        }
    }
}

void Look::advance(double gs) {
    time += gs;
    constexpr double degrees = 180 / std::numbers::pi;
    // Odd multiples, 1 to 39, of time * 0.005 radians, in degrees for dsin.
    for (std::size_t i = 0; i < sinn.size(); ++i) sinn[i] = dsin(time * 0.005 * (2.0 * i + 1) * degrees);
}
