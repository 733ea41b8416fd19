#include "vehicles/outline.h"

#include <map>
#include <utility>

#include "engine/mask.h"
#include "engine/sprite_data.h"

const std::vector<Vec2>& outline_of(SpriteId sprite, double scale) {
    static std::map<std::pair<int, double>, std::vector<Vec2>> known;
    const auto [place, is_new] = known.try_emplace({sprite.index, scale});
    std::vector<Vec2>& rim = place->second;
    if (!is_new || !sprite) return rim;

    constexpr double step = 8;
    TurnedMask mask;
    mask.set(&sprite_data().sprites[static_cast<std::size_t>(sprite.index)].frames[0].mask, scale, scale, 0);
    const Rect box = mask.box();
    for (double x = box.left; x <= box.right; x += step)
        for (double y = box.top; y <= box.bottom; y += step) {
            if (!mask.covers({x, y})) continue;
            bool at_edge = false;
            for (int angle = 0; angle < 360; angle += 45)
                at_edge |= !mask.covers(Vec2{x, y} + polar(step, angle));
            if (at_edge) rim.push_back({x, y});
        }
    return rim;
}
