#include "world/shore.h"

#include "effects/look.h"
#include "engine/sprite_data.h"
#include "world/grid.h"

bool is_on_water(const Instance& me) { return is_open_water(me.position(), 16); }

bool is_open_water(Vec2 at, double free) {
    const Cell cell = world_grid().look_at(at.x, at.y);
    return cell.water && (cell.floorEf != FloorEf::shore || !collision_circle<objShorePar>(at.x, at.y, free));
}

void objShoreBridge::step() {
    const auto& wave = look().sinn;
    image_xscale = 1 + wave[2] * 0.01;
    image_yscale = 1 + wave[1] * 0.02;
    image_angle = angStart + wave[3];
}

Vec2 objShoreEdge::corner(int column, int row) const {
    const TextureQuad& all = sprite_frame(sprite_info(sprite_index), image_index).quad;
    return {lerp(all.left, all.right, column / double(parts)),
            lerp(all.top, all.bottom, row / double(parts))};
}
