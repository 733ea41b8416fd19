#include "world/soft_ground.h"

#include <algorithm>
#include <cmath>

#include "engine/maths.h"
#include "sprites/world.h"

namespace {

// Colours that are summed up by their share.
class Mixture {
public:
    void add(Color colour, double share) {
        red += share * colour_get_red(colour);
        green += share * colour_get_green(colour);
        blue += share * colour_get_blue(colour);
        weight += share;
    }
    std::optional<Color> colour() const {
        if (weight < 0.01) return {};
        return make_colour_rgb(red / weight, green / weight, blue / weight);
    }

private:
    double red = 0, green = 0, blue = 0, weight = 0;
};

// Mixed from those of the four cells around the place that take part. Between two of them the colour changes
// near their border only.
template <class ColourOf>
std::optional<Color> mix(double i, double j, ColourOf colour_of) {
    const double left = std::floor(i - 0.5), top = std::floor(j - 0.5);
    const auto share_of_next = [](double way) {
        const double t = std::clamp((way - 0.2) / 0.6, 0.0, 1.0);
        return t * t * (3 - 2 * t);
    };
    const double right = share_of_next(i - 0.5 - left), down = share_of_next(j - 0.5 - top);
    const WorldGrid& grid = world_grid();
    Mixture mixture;
    for (const int column : {0, 1})
        for (const int row : {0, 1}) {
            const double share = (column ? right : 1 - right) * (row ? down : 1 - down);
            if (share <= 0 || !grid.inside(left + column, top + row)) continue;
            const Cell& cell = grid.at(static_cast<int>(left) + column, static_cast<int>(top) + row);
            if (const std::optional<Color> colour = colour_of(cell)) mixture.add(*colour, share);
        }
    return mixture.colour();
}

// Grass is painted so much greener than earth, on whose relief there is more light of the sky: what is to
// look alike on both needs two colours.
Color for_shore(SpriteId shore, const Cell& cell) {
    if (shore_of(cell) == shore) return cell.col;
    const int red = colour_get_red(cell.col), green = colour_get_green(cell.col),
              blue = colour_get_blue(cell.col);
    if (shore == spr::shore_earth) return make_colour_rgb(red * 0.86, green * 0.86, blue * 0.36);
    return make_colour_rgb(red * 1.16 + 14, green * 1.16 + 15, blue * 2.8 + 32);
}

}  // namespace

SpriteId shore_of(const Cell& cell) {
    constexpr int earth = 6;  // the floor of the ruined city
    return cell.spr == earth ? spr::shore_earth : spr::shore_grass;
}

std::optional<Color> soft_ground_colour(double i, double j, SpriteId shore) {
    return mix(i, j, [shore](const Cell& cell) {
        return is_soft(cell) ? std::optional(for_shore(shore, cell)) : std::nullopt;
    });
}

Color beach_colour(double i, double j) {
    const WorldGrid& grid = world_grid();
    const int column = static_cast<int>(std::floor(i)), row = static_cast<int>(std::floor(j));
    Mixture mixture;
    for (double left = column - 1; left <= column + 1; ++left)
        for (double top = row - 1; top <= row + 1; ++top) {
            if (!grid.inside(left, top)) continue;
            const Cell& land = grid.at(static_cast<int>(left), static_cast<int>(top));
            if (!is_soft(land) || land.water) continue;
            const double x = std::clamp(i, left, left + 1), y = std::clamp(j, top, top + 1);
            const double apart = point_distance(i, j, x, y), near = (1 - apart) / (apart + 0.01);
            if (near > 0.1) mixture.add(*soft_ground_colour(x, y, spr::shore_grass), near * near);
        }
    return mixture.colour().value_or(grid.look(column, row).col);
}

bool beach_has_one_colour(int i, int j) {
    const WorldGrid& grid = world_grid();
    std::optional<Color> only;
    for (int column = i - 2; column <= i + 2; ++column)
        for (int row = j - 2; row <= j + 2; ++row)
            if (grid.inside(column, row) && is_soft(grid.at(column, row))) {
                const Color colour = for_shore(spr::shore_grass, grid.at(column, row));
                if (only.value_or(colour) != colour) return false;
                only = colour;
            }
    return true;
}

std::optional<Color> road_colour(double i, double j, int style) {
    return mix(i, j, [style](const Cell& cell) {
        return cell.roadSpr == style ? std::optional(cell.roadCol) : std::nullopt;
    });
}
