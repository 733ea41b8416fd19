#include "economy/base/pieces.h"

#include "engine/draw.h"
#include "people/human.h"
#include "sprites/effects.h"
#include "world/day_clock.h"
#include "world/game_speed.h"
#include "world/grid.h"

namespace {

// What is nearer to the eye looks larger: so the tops of neighbours meet as their feet do.
double growth(const Layered& piece, int slice) { return 1 + slice * piece.layerDisM; }

// Dark at the foot, and never quite as bright as its paint.
void stack_shaded(Layered& piece) {
    piece.layers = static_cast<short>(piece.layersDef);
    piece.slices.clear();
    for (int i = 0; i < piece.layersDef; ++i) {
        const double light = 0.3 + 0.7 * i / piece.layersDef;
        const double size = growth(piece, i);
        const Color paint = piece.image_blend;
        piece.slices.push_back({piece.sprite_index, piece.image_index, piece.image_xscale * size,
                                piece.image_yscale * size, piece.image_angle,
                                make_colour_rgb(static_cast<int>(colour_get_red(paint) * light),
                                                static_cast<int>(colour_get_green(paint) * light),
                                                static_cast<int>(colour_get_blue(paint) * light))});
    }
}

}  // namespace

void objBaseWall::create() {
    objAllPar::create();
    image_speed = 0;
    layerDisM = 0.02;
    set_alarm(0, 1);
}

void objBaseWall::on_alarm(int) {
    stack_shaded(*this);
    mp_grid_add_instances(world_grid().pathGrid, *this);
}

void objBaseRock::create() {
    objAllPar::create();
    image_xscale = image_yscale = 128;
}

void objBaseDoor::create() {
    objAllPar::create();
    layerDisM = 0.01;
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
    for (int i = 0; i < layers; ++i) slices[static_cast<std::size_t>(i)].xs = image_xscale * growth(*this, i);
}

void objBaseRail::create() {
    objPlxOver::create();
    shadow = 32;
}

void objBaseLamp::step() { image_alpha = 0.22 * clamp(day_clock().darkAm / 0.5, 0, 1); }
