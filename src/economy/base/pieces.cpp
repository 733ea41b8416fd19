#include "economy/base/pieces.h"

#include "engine/draw.h"
#include "people/human.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "world/day_clock.h"
#include "world/game_speed.h"
#include "world/grid.h"

namespace {

// Dark at the foot, and never quite as bright as its paint.
void stack_shaded(Layered& piece) {
    piece.layers = static_cast<short>(piece.layersDef);
    piece.slices.clear();
    for (int i = 0; i < piece.layersDef; ++i) {
        const double light = 0.3 + 0.7 * i / piece.layersDef;
        const Color paint = piece.image_blend;
        piece.slices.push_back({piece.sprite_index, piece.image_index, piece.image_xscale, piece.image_yscale,
                                piece.image_angle,
                                make_colour_rgb(static_cast<int>(colour_get_red(paint) * light),
                                                static_cast<int>(colour_get_green(paint) * light),
                                                static_cast<int>(colour_get_blue(paint) * light))});
    }
}

}  // namespace

void objBaseWall::create() {
    objAllPar::create();
    image_speed = 0;
    layerDisM = base_wall_height / (layersDef - 1);
    set_alarm(0, 1);
}

void objBaseWall::on_alarm(int) {
    stack_shaded(*this);
    mp_grid_add_instances(world_grid().pathGrid, *this);
    if (sprite_index != spr::base_wall) return;
    mask_index = spr::base_wall_foot;
    constexpr double sides[] = {0, 1, 0, 3, 4, 5, 1, 3, 4, 5};  // of each frame
    for (std::size_t i = 0; i + 1 < slices.size(); ++i)
        slices[i].ind = sides[static_cast<std::size_t>(image_index)];
}

void objBaseRock::create() {
    objAllPar::create();
    constexpr double elbow = 11;  // so far people reach out from their bodies
    image_xscale = image_yscale = 128 + elbow;
}

void objBaseDoor::create() {
    objAllPar::create();
    layerDisM = base_wall_height / (layersDef - 1) / 2;
    free_end = position();
    set_alarm(0, 1);
}

void objBaseDoor::on_alarm(int) {
    free_end = position() + polar(sprite_get_width(sprite_index), image_angle);
    stack_shaded(*this);
}

void objBaseDoor::step() {
    const objHuman* visitor = instance_nearest<objHuman>(free_end.x, free_end.y);
    const bool open = visitor && point_distance(free_end, visitor->position()) < 100;
    image_xscale += ((open ? 0.1 : 1) - image_xscale) * eased(0.2, game_speed().gs);
    for (Slice& slice : slices) slice.xs = image_xscale;
}

void objBaseRail::create() {
    objPlxOver::create();
    shadow = 32;
}

void objBaseLamp::step() { image_alpha = 0.22 * clamp(day_clock().darkAm / 0.5, 0, 1); }
