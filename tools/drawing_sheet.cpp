// drawing_sheet DATA_FOLDER PICTURE: draws one picture that shows every drawing verb at work, to look at
// after a change to the drawing code or its shaders. Needs no display.
#include <cstdio>
#include <exception>
#include <vector>

#include "engine/draw.h"
#include "engine/graphics.h"
#include "engine/mesh.h"
#include "engine/particles.h"
#include "engine/sprite_data.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "fonts.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/people.h"
#include "sprites/ship.h"
#include "sprites/vehicles.h"
#include "sprites/world.h"

namespace {

// Eight columns of 240 and five rows of 216 make 1920 by 1080, the numbers by which the lamp
// example divides its position. A new cell size has to go along with those and with the 8 in next.
constexpr int cell_width = 240, cell_height = 216;

// One example after the other, each in a cell of its own with its name above.
struct Sheet {
    // Cells begun so far, which is also the index of the cell that next will open.
    int number = 0;
    double x = 0, y = 0;  // middle of the cell

    // Opens the next cell, from left to right and then down: the ninth call finds number 8, so
    // column 0 and row 1, and puts the middle at 120, 334. It paints over the whole cell, so it
    // has to come before the example draws. It leaves the colour white and the font at font_main,
    // but it does not touch alignment, blending or shader, so an example must put those back
    // itself.
    void next(const char* name) {
        const int column = number % 8, row = number / 8;
        ++number;
        const double left = column * cell_width, top = row * cell_height;
        // Odd and even sums of column and row alternate, so that neighbouring cells differ in
        // shade.
        draw_set_colour((column + row) % 2 ? 0x4A4038 : 0x5A5048);
        draw_rectangle(left, top, left + cell_width, top + cell_height, false);
        draw_set_colour(c_white);
        draw_set_font(fnt::font_main);
        draw_text(left + 8, top + 4, name);
        x = left + cell_width / 2.0;
        // The middle lies 10 lower than the true one, which leaves room for the name.
        y = top + cell_height / 2.0 + 10;
    }
};

// Gives the outline shader its values. The texel size is that of the texture about to be drawn, so
// call this again before drawing from a texture of another size.
void outline(double edge, double width, const Texture& texture) {
    constexpr ShaderValues<shOutlineLight> set;
    set("col_light", 1, 1, 1, 0.5);
    set("col_dark", 0, 0, 0, 0.5);
    set("light_pos", -50000, -50000);
    set("outlCol", 0, 0, 0, 1);
    set("steps", edge, width);
    set("texel_size", texture_get_texel_width(texture), texture_get_texel_height(texture));
}

// Draws the examples in the order of their cells. Most stand alone, but the surface named layer is
// made in one cell and shown again in two later ones, so those cannot be moved before it.
void draw_world() {
    Sheet sheet;
    const SpriteId car = spr::car_body_taxi, tree = spr::tree_default, head = spr::head_civilian;

    sheet.next("sprite");
    draw_sprite(car, 1, sheet.x, sheet.y - 50);
    draw_sprite_ext(car, 1, sheet.x - 50, sheet.y + 30, 0.8, 0.8, 30, 0x40A0FF, 1);
    draw_sprite_ext(car, 1, sheet.x + 50, sheet.y + 30, -0.8, 0.8, 30, 0xFF8040, 0.6);

    sheet.next("corner colours");
    draw_sprite_general(spr::ship_hull_a, 0, sheet.x - 64, sheet.y - 48, 1, 1, 0, c_red, c_blue, c_blue,
                        c_red, 1);

    sheet.next("frame on four corners");
    // Takes only the upper 40 of the frame's height, from -104 to -64, and squeezes it into a
    // shape 180 wide above and 100 wide below. The second call puts the full height beneath it.
    // Both use the edge from x - 50 to x + 50 at sheet.y, so a gap there shows a mistake in the
    // corners.
    draw_sprite_quad(spr::build_office_1, 0, {{-76, -104}, {76, -104}, {76, -64}, {-76, -64}},
                     {{sheet.x - 90, sheet.y - 60},
                      {sheet.x + 90, sheet.y - 60},
                      {sheet.x + 50, sheet.y},
                      {sheet.x - 50, sheet.y}},
                     {0xFFC080, 0xFFC080, 0xC08040, 0xC08040}, 1);
    draw_sprite_quad(spr::build_office_1, 0, {{-76, -104}, {76, -104}, {76, 104}, {-76, 104}},
                     {{sheet.x - 50, sheet.y},
                      {sheet.x + 50, sheet.y},
                      {sheet.x + 50, sheet.y + 80},
                      {sheet.x - 50, sheet.y + 80}},
                     {0xC08040, 0xC08040, 0xC08040, 0xC08040}, 1);

    sheet.next("flash, silhouette");
    const Uniform color = shader_get_uniform(shRecolour, "color");
    shader_set(shRecolour);
    for (int i = 0; i < 4; ++i) {
        shader_set_uniform_f(color, i * 0.3, i * 0.1, 0, 0);
        draw_sprite(head, i * 2, sheet.x - 75 + i * 50, sheet.y - 30);
    }
    // Put back while the shader is still set, so that the strongest head's values do not stay
    // behind.
    shader_set_uniform_f(color, 0);
    shader_reset();
    // Fog applies to whatever is drawn until it is switched off, the background of the next cell
    // included.
    gpu_set_fog(true, c_aqua);
    draw_sprite(car, 1, sheet.x, sheet.y + 40);
    gpu_set_fog(false);

    sheet.next("add, subtract, no alpha");
    // While this surface is the target, positions count from its own corner and not from the
    // sheet's: 100, 80 is its middle.
    Surface layer(200, 160);
    surface_set_target(layer);
    draw_clear_alpha(c_black, 0);
    draw_sprite_ext(spr::disc_white, 0, 70, 80, 0.5, 0.5, 0, 0x3080F0, 1);
    // Blend modes stay until changed, so each use here is followed by normal.
    gpu_set_blendmode(Blend::subtract);
    draw_sprite_ext(spr::disc_white, 0, 90, 60, 0.15, 0.15, 0, c_black, 1);
    gpu_set_blendmode(Blend::normal);
    // Colour is written but alpha is not: the light tints the layer without making it more solid.
    // Alpha has to be switched on again before anything else is drawn.
    gpu_set_colourwriteenable(true, true, true, false);
    draw_sprite_ext(spr::light_soft, 0, 120, 100, 0.6, 0.6, 0, c_yellow, 1);
    gpu_set_colourwriteenable(true, true, true, true);
    surface_reset_target();
    draw_surface(layer, sheet.x - 100, sheet.y - 80);
    gpu_set_blendmode(Blend::add);
    draw_sprite_ext(spr::light_soft, 0, sheet.x + 60, sheet.y - 20, 0.5, 0.5, 0, 0x4060FF, 1);
    gpu_set_blendmode(Blend::normal);

    sheet.next("matrix, surface, picture");
    // The layer is 200 by 160, so drawing it at -100, -80 centres it on the matrix's origin and it
    // turns about its middle. The car at 0, 90 ends up 45 away from there, because the matrix
    // halves distances.
    matrix_set(matrix_build(sheet.x - 50, sheet.y - 20, 20, 0.5, 0.5));
    draw_surface(layer, -100, -80);
    draw_sprite(car, 1, 0, 90);
    matrix_reset();
    // The car is painted and dented once, in the middle of the picture, and then shown at two
    // angles. Both copies must look the same apart from the turn.
    Picture body(120, 80);
    surface_set_target(body);
    draw_clear_alpha(c_black, 0);
    draw_sprite(car, 0, 60, 40);
    draw_sprite_ext(car, 1, 60, 40, 1, 1, 0, 0x60C060, 1);
    gpu_set_blendmode(Blend::subtract);
    draw_sprite_ext(spr::decal_dent, 0, 80, 45, 0.3, 0.3, 0, c_black, 1);
    gpu_set_blendmode(Blend::normal);
    surface_reset_target();
    draw_picture_ext(body, sheet.x + 50, sheet.y - 30, 1, 1, 45, c_white, 1);
    draw_picture_ext(body, sheet.x + 50, sheet.y + 50, 1, 1, -20, c_white, 1);

    sheet.next("shapes");
    draw_set_colour(c_yellow);
    // The last argument of rectangles and circles is true for an outline and false for a filled
    // shape.
    draw_rectangle(sheet.x - 100, sheet.y - 70, sheet.x - 40, sheet.y - 30, true);
    draw_rectangle_colour(sheet.x - 30, sheet.y - 70, sheet.x + 40, sheet.y - 30, c_red, c_lime, c_blue,
                          c_white, false);
    draw_circle(sheet.x + 75, sheet.y - 50, 24, false);
    draw_circle(sheet.x + 75, sheet.y + 10, 24, true);
    draw_line_width(sheet.x - 100, sheet.y, sheet.x + 30, sheet.y + 30, 6);
    // Alpha also stays set, and would make the following shapes and cells see-through if it were
    // not put back to 1.
    draw_set_alpha(0.5);
    draw_arrow(sheet.x - 100, sheet.y + 30, sheet.x + 30, sheet.y + 70, 24);
    draw_set_alpha(1);
    draw_sprite_ext(spr::px_line, 0, sheet.x - 100, sheet.y + 80, 200, 5, 0, c_aqua, 1);

    sheet.next("text");
    draw_set_font(fnt::font_talk);
    draw_set_halign(HAlign::centre);
    draw_text(sheet.x, sheet.y - 70, "Centre 12");
    draw_set_halign(HAlign::right);
    draw_text_transformed(sheet.x + 100, sheet.y - 20, 3.5, 1.5, 1.5, 0);
    // Left must be the last alignment set, since next writes the names from the left edge of their
    // cells.
    draw_set_halign(HAlign::left);
    draw_text_transformed_colour(sheet.x - 100, sheet.y + 70, "Turned", 1, 1, 30, c_yellow, c_yellow, c_red,
                                 c_red, 1);

    sheet.next("outline and light");
    shader_set(shOutlineLight);
    outline(1, 3, sprite_get_texture(car, 1));
    draw_sprite_ext(car, 1, sheet.x - 50, sheet.y - 40, 1, 1, 0, 0x40A0FF, 1);
    draw_sprite_ext(car, 1, sheet.x + 50, sheet.y - 20, 1, 1, 90, 0x40A0FF, 1);
    draw_sprite_ext(head, 0, sheet.x - 60, sheet.y + 30, 1, 1, 200, c_white, 1);
    outline(0, 3, font_get_texture(fnt::font_talk));
    draw_text(sheet.x - 100, sheet.y + 50, "Hey, you!");
    shader_reset();

    sheet.next("outlined surface");
    shader_set(shOutlineLight);
    // The texel size now comes from the surface, not from a sprite's texture, so the outline must
    // fit the layer's own 200 by 160.
    outline(2, 4, surface_get_texture(layer));
    draw_surface(layer, sheet.x - 100, sheet.y - 80);
    shader_reset();

    sheet.next("sway");
    const Sampler noise = shader_get_sampler_index(shWobble, "sampler0");
    const Uniform time = shader_get_uniform(shWobble, "time"),
                  strength = shader_get_uniform(shWobble, "thres");
    texture_set_stage(noise, sprite_get_texture(spr::tex_noise, 0));
    shader_set(shWobble);
    // Time runs through 0, 3.3 and 6.6 and the strength through 0, 0.004 and 0.008, so the first
    // tree serves as the comparison.
    for (int i = 0; i < 3; ++i) {
        shader_set_uniform_f(time, i * 3.3);
        shader_set_uniform_f(strength, i * 0.004);
        draw_sprite_ext(tree, 0, sheet.x - 70 + i * 70, sheet.y - 20 + i * 20, 0.6, 0.6, 0, 0x60C080, 1);
    }
    shader_reset();

    sheet.next("grade");
    shader_set(shColourGrade);
    const Uniform blackwhite = shader_get_uniform(shColourGrade, "blackwhite");
    for (int i = 0; i < 3; ++i) {
        // Goes 1, 0.5, 0. It ends at 0, and the relief example later uses the same shader without
        // setting this value.
        shader_set_uniform_f(blackwhite, 1 - i * 0.5);
        draw_sprite_ext(car, 1, sheet.x, sheet.y - 50 + i * 50, 1, 1, 0, 0x3050FF, 1);
    }
    shader_reset();

    sheet.next("sea");
    Surface sea(220, 170);
    surface_set_target(sea);
    // There is no clear before this, as the tiled floor is laid over the whole surface first. Then
    // come the car and, added on top, two layers of waves at different scales.
    draw_sprite_tiled_ext(spr::floor_ground, 0, 0, 0, 1, 1, 0x806040, 1);
    shader_set(shUnderwater);
    texture_set_stage(shader_get_sampler_index(shUnderwater, "sampler0"),
                      sprite_get_texture(spr::tex_noise, 0));
    shader_set_uniform_f(shader_get_uniform(shUnderwater, "thres"), 0.003);
    shader_set_uniform_f(shader_get_uniform(shUnderwater, "col"), 0.2, 0.8, 0.9, 0.6);
    draw_sprite(car, 1, 110, 80);
    shader_set(shWaterDisplace);
    texture_set_stage(shader_get_sampler_index(shWaterDisplace, "displacementMap"),
                      sprite_get_texture(spr::tex_water_bend, 0));
    gpu_set_blendmode(Blend::add);
    draw_sprite_tiled_ext(spr::water_surface, 0, 10, 10, 1, 1, 0xFFFF60, 0.6);
    draw_sprite_tiled_ext(spr::water_surface, 0, 5, 5, 3, 3, 0xFFFF60, 0.6);
    gpu_set_blendmode(Blend::normal);
    // Without this the finished sea would go through the wave shader a second time when it is
    // drawn on the sheet.
    shader_reset();
    surface_reset_target();
    draw_surface(sea, sheet.x - 110, sheet.y - 80);

    sheet.next("mesh, mirrored tiles");
    std::vector<Vertex> tiles;
    for (int i = 0; i < 4; ++i) {
        const double x = sheet.x - 100 + i % 2 * 100, y = sheet.y - 80 + i / 2 * 90;
        // An eighth of the atlas is 0.125, so half a tile is 0.0625. The 1/2048 taken off keeps
        // the edges just inside the tile, where smooth filtering would otherwise mix in its
        // neighbour. A negative half mirrors the tile: the right edge of tile 0 and the left edge
        // of tile 1 both read 2.5/8 + half, so the seam does not show.
        const double half = 0.0625 - 1.0 / 2048, right = i % 2 ? -half : half, down = i / 2 ? -half : half;
        const auto corner = [&](int across, int below) {
            return Vertex(x + across * 100, y + below * 90, 2.5 / 8 + right * (across * 2 - 1),
                          0.5 / 8 + down * (below * 2 - 1), c_white);
        };
        // Two triangles for each tile, sharing the diagonal from upper right to lower left: 24
        // vertices for the four tiles.
        tiles.insert(tiles.end(),
                     {corner(0, 0), corner(1, 0), corner(0, 1), corner(0, 1), corner(1, 0), corner(1, 1)});
    }
    draw_mesh(Mesh(tiles), sprite_get_texture(spr::atlas_floor, 0));

    sheet.next("sun and lamp on relief");
    constexpr ShaderValues<shNormalLight> set_lamp;
    constexpr ShaderValues<shColourGrade> set_ground;
    // A quarter of 1920 by 1080 each way, hence the division of positions by 4 below. This cell's
    // middle is 1560, 334, which becomes 390, 83.5 here, while lightpos takes it as a fraction of
    // the whole: 0.8125, 0.309.
    Surface light(480, 270), way(480, 270);
    set_lamp("height", -0.98);
    set_lamp("resolution", 480, 270);
    set_lamp("lightpos", sheet.x / 1920, sheet.y / 1080);
    // The same lamp is drawn twice with only "way" changed, first into light and then into way.
    for (const Surface* picture : {&light, &way}) {
        set_lamp("way", picture == &way);
        surface_set_target(*picture);
        draw_clear_alpha(c_black, 0);
        shader_set(shNormalLight);
        draw_sprite_ext(spr::light_soft, 0, sheet.x / 4, sheet.y / 4, 0.19, 0.19, 0, 0x60B0FF, 1);
        surface_reset_target();
    }
    // Both pictures must be finished and no longer the target before the ground shader reads them.
    shader_set_overlay(Overlay::ground_light, light.texture());
    shader_set_overlay(Overlay::light_way, way.texture());
    set_ground("relief", 1);
    set_ground("sun", 0.2, 0.2, 0.2);
    set_ground("sun_way", 0.7, 0.7);
    shader_set(shColourGrade);
    draw_sprite_ext(spr::floor_paving, 0, sheet.x, sheet.y, 0.6, 0.6, 0, 0x808080, 1);
    // Relief and sun go back to 0 once the paving is drawn, so that they do not carry over to
    // other drawing with this shader.
    set_ground("relief", 0);
    set_ground("sun", 0, 0, 0);
    shader_reset();

    sheet.next("wave, shield");
    shader_set(shWave);
    shader_set_uniform_f(shader_get_uniform(shWave, "u_amplitude"), 0.0005);
    draw_sprite_ext(spr::build_police, 2, sheet.x - 50, sheet.y, 0.5, 0.5, 0, 0x80FF80, 0.7);
    shader_set(shShield);
    shader_set_uniform_f(shader_get_uniform(shShield, "Col"), 0.3, 0.7, 1, 1);
    shader_set_uniform_f(shader_get_uniform(shShield, "Sz"), 128, 96);
    // Only the shield is added to what lies below it; the building before it is blended normally.
    gpu_set_blendmode(Blend::add);
    draw_sprite(spr::ship_hull_a, 0, sheet.x + 50, sheet.y);
    gpu_set_blendmode(Blend::normal);
    shader_reset();

    sheet.next("particles");
    ParticleType fire;
    fire.shape = spr::pt_explosion;
    fire.add = fire.mix = true;
    fire.size = {0.1, 0.3, 0.03, 0};
    fire.colours[0] = make_colour_rgb(255, 8, 8);
    fire.colours[1] = make_colour_rgb(242, 195, 41);
    fire.alphas[2] = 0;
    // Longer than the 20 steps run below, so no particle reaches the end of its life before the
    // picture is taken.
    fire.life_min = fire.life_max = 30;
    fire.speed = {1, 3, 0, 0};
    fire.direction = {0, 359, 5, 4};
    // A copy, made once fire is complete: smoke keeps its size, speed and life, and the changes
    // below leave fire as it is.
    ParticleType smoke = fire;
    smoke.shape = spr::pt_smoke;
    smoke.add = false;
    smoke.colours[0] = 0x303030;
    smoke.colours[1] = 0x909090;
    ParticleSystem particles;
    for (int step = 0; step < 20; ++step) {
        part_particles_create(particles, sheet.x + 40, sheet.y, fire, 3);
        part_particles_create(particles, sheet.x - 50, sheet.y, smoke, 3);
        part_system_update(particles);
    }
    part_system_drawit(particles);

    sheet.next("filter off");
    gpu_set_texfilter(false);
    // Five times its size, so that the hard edges of the pixels are plain to see with the filter
    // off.
    draw_sprite_ext(head, 0, sheet.x, sheet.y, 5, 5, 0, c_white, 1);
    gpu_set_texfilter(true);
}

}  // namespace

// Returns 0 when the picture was saved, 1 when saving failed or something threw, and 2 when called
// with the wrong arguments.
int main(int argc, char** argv) try {
    if (argc != 3) {
        std::fprintf(stderr, "usage: drawing_sheet DATA_FOLDER PICTURE\n");
        return 2;
    }
    load_sprite_data(argv[1]);
    graphics_start_hidden(argv[1]);
    graphics_begin_world();
    draw_world();
    graphics_begin_post();
    graphics_begin_gui();
    // Taken after the post and gui stages have begun, but before the frame ends.
    const bool saved = save_picture(argv[2]);
    graphics_end_frame();
    const DrawCounters& c = draw_counters();
    std::printf("%d draw calls, %d target changes, %d vertices, %.1f ms\n", c.draw_calls, c.target_changes,
                c.vertices, c.milliseconds);
    graphics_stop();
    return saved ? 0 : 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
