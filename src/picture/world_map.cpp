#include "picture/world_map.h"

#include <algorithm>
#include <cstdlib>

#include "effects/camera.h"
#include "effects/ink.h"
#include "effects/look.h"
#include "enemies/pearl.h"
#include "engine/draw.h"
#include "engine/shader.h"
#include "engine/view.h"
#include "environment/building.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "world/entity.h"
#include "world/grid.h"
#include "world/shore.h"

namespace {

void draw_small(const Instance& one, double alpha) {
    constexpr double scale = WorldMap::mapPercent;
    draw_sprite_ext(one.sprite_index, one.image_index, one.x * scale, one.y * scale, scale, scale,
                    one.image_angle, one.image_blend, alpha);
}

// From above one sees the roof, and not what stands on it.
void draw_roof(const objBuild& house) {
    constexpr double scale = WorldMap::mapPercent;
    const auto own = [&house](const Slice& slice) { return slice.spr == house.sprite_index; };
    const auto roof = std::ranges::find_if(house.slices.rbegin(), house.slices.rend(), own);
    if (roof != house.slices.rend())
        draw_sprite_ext(roof->spr, roof->ind, house.x * scale, house.y * scale, scale * roof->xs,
                        scale * roof->ys, roof->ang, roof->col, 1);
}

}  // namespace

void paint_world_map() {
    WorldMap& map = world_map();
    map.picture = Surface(WorldMap::mapSz, WorldMap::mapSz);
    surface_set_target(map.picture);
    draw_clear_alpha(c_black, 0);

    matrix_set(matrix_build(0, 0, 0, WorldMap::mapPercent, WorldMap::mapPercent));
    draw_mesh(look().vbuff, sprite_get_texture(spr::atlas_floor, 0));
    draw_mesh(look().vbuffover, sprite_get_texture(spr::atlas_overlay, 0));
    // Roads a little brighter than they are, without light or outline.
    draw_inked({.edge = 0, .line = 0}, {});
    shader_set_uniform_f(shader_get_uniform(shOutlineLight, "colorA"), 0.1, 0.1, 0.1);
    for (const Mesh* roads : {&look().vbuffstreet, &look().vbuffroad})
        draw_mesh(*roads, sprite_get_texture(spr::atlas_road, 0));
    shader_reset();
    matrix_reset();

    for (const Instance& shore : instances_all<objShorePar>()) draw_small(shore, 1);
    for (const Instance& thing : instances_all<objAllPar>()) draw_small(thing, 1);
    for (const objBuild& house : instances_all<objBuild>()) draw_roof(house);
    for (const Instance& shore : instances_all<objShorePar>()) draw_small(shore, shore.image_alpha);
    surface_reset_target();

    const WorldGrid& grid = world_grid();
    map.exploreSpots = map.exploredSpots = 0;
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) {
            const Cell& cell = grid.at(i, j);
            map.exploreSpots += !cell.block;
            map.exploredSpots += !cell.block && cell.map;  // in a saved world
        }
    map.pearls.clear();
    for (const objVisPearl& pearl : instances_all<objVisPearl>()) map.pearls.push_back(pearl.position());
}

// On the screen, in its own pixels.
void draw_main_map() {
    const objCamera* eye = camera();
    const WorldMap& map = world_map();
    if (!eye || !surface_exists(map.picture)) return;
    constexpr double zoom = WorldMap::mapZoom, scale = WorldMap::mapPercent * zoom;
    constexpr Vec2 middle{gui_width / 2.0, gui_height / 2.0};
    const Vec2 corner = middle - eye->position() * scale;

    draw_sprite_ext(spr::px_white, 0, 0, 0, gui_width, gui_height, 0, c_black, 0.5);
    draw_sprite_ext(spr::px_white, 0, corner.x, corner.y, WorldMap::mapSz * zoom, WorldMap::mapSz * zoom, 0,
                    c_black, 0.7);

    Ink ink = ink_of_the_hour();
    ink.line = 3 * zoom;
    draw_inked(ink, surface_get_texture(map.picture), zoom);
    draw_surface_ext(map.picture, corner.x, corner.y, zoom, zoom, 0, c_white, 0.9);
    draw_sprite_ext(spr::map_player, 0, middle.x, middle.y, 1, 1, look().time, c_white, 0.9);
    shader_reset();

    for (const Vec2 pearl : map.pearls) {
        const Vec2 at = corner + pearl * scale;
        draw_sprite_ext(spr::light_soft, 0, at.x, at.y, 0.3, 0.3, 0, visCol, 0.8);
        draw_sprite_ext(spr::light_soft, 0, at.x, at.y, 0.2, 0.2, 0, visCol, 0.5);
    }
}

// Only what belongs to the same stretch of the path: over a wall, another district stays unknown.
void explore(double x, double y) {
    WorldGrid& grid = world_grid();
    const int column = pos_cell(x), row = pos_cell(y), path = grid.look(column, row).no;
    for (int i = column - 4; i < column + 4; ++i)
        for (int j = row - 4; j < row + 4; ++j) {
            if (i <= 0 || j <= 0 || !grid.inside(i, j) || point_distance(i, j, column, row) >= 4) continue;
            Cell& cell = grid.at(i, j);
            if (cell.map || std::abs(path - cell.no) >= 10) continue;
            cell.map = 1;
            if (!cell.block) ++world_map().exploredSpots;
        }
}

// Cells of one path run into each other, so their holes overlap.
void minimap_update() {
    constexpr double cell = 256 * WorldMap::mapPercent;
    Surface& cover = world_map().mmapOSurf;
    if (!surface_exists(cover)) cover = Surface(WorldMap::mapSz, WorldMap::mapSz);
    surface_set_target(cover);
    draw_clear_alpha(c_black, 1);
    gpu_set_blendmode(Blend::subtract);
    draw_set_colour(c_white);
    const WorldGrid& grid = world_grid();
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j)
            if (grid.at(i, j).map)
                draw_rectangle(i * cell - 2, j * cell - 2, (i + 1) * cell + 4, (j + 1) * cell + 4, false);
    gpu_set_blendmode(Blend::normal);
    surface_reset_target();
}
