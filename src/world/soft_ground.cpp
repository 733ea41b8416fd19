#include "world/soft_ground.h"

#include <algorithm>
#include <cmath>

namespace {

// Mixed from those of the four cells around the place that take part. Between two of them the colour changes
// near their border only.
template <class TakesPart>
std::optional<Color> mix(double i, double j, Color Cell::*colour, TakesPart takes_part) {
    const double left = std::floor(i - 0.5), top = std::floor(j - 0.5);
    const auto share_of_next = [](double way) {
        const double t = std::clamp((way - 0.2) / 0.6, 0.0, 1.0);
        return t * t * (3 - 2 * t);
    };
    const double right = share_of_next(i - 0.5 - left), down = share_of_next(j - 0.5 - top);
    const WorldGrid& grid = world_grid();
    double red = 0, green = 0, blue = 0, weight = 0;
    for (const int column : {0, 1})
        for (const int row : {0, 1}) {
            const double share = (column ? right : 1 - right) * (row ? down : 1 - down);
            if (share <= 0 || !grid.inside(left + column, top + row)) continue;
            const Cell& cell = grid.at(static_cast<int>(left) + column, static_cast<int>(top) + row);
            if (!takes_part(cell)) continue;
            red += share * colour_get_red(cell.*colour);
            green += share * colour_get_green(cell.*colour);
            blue += share * colour_get_blue(cell.*colour);
            weight += share;
        }
    if (weight < 0.01) return {};
    return make_colour_rgb(red / weight, green / weight, blue / weight);
}

}  // namespace

std::optional<Color> soft_ground_colour(double i, double j) { return mix(i, j, &Cell::col, is_soft); }

std::optional<Color> road_colour(double i, double j, int style) {
    return mix(i, j, &Cell::roadCol, [style](const Cell& cell) { return cell.roadSpr == style; });
}
