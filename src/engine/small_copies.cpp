/*
 * Shrinks large surfaces into small ones with the copy shaders and hands the results to the
 * shaders that read them. prepare_glow goes from the picture through bright to glow;
 * surfaces_are_painted gathers three layers into standing and derives ink_near from it;
 * cast_shadows reads standing, so it comes after that. Each of these saves the batch's state,
 * overwrites it for its passes and puts it back. look_for_ink then picks the channel of ink_near
 * that belongs to a layer, by the texture numbers in noted.
 */
#include "engine/small_copies.h"

#include <epoxy/gl.h>

#include <array>

#include "engine/batch.h"
#include "engine/game_loop.h"
#include "engine/view.h"

namespace {

Surface bright, glow;           // for shPost, an eighth of the size
Surface standing;               // for shadows, a third of the size; a channel for each noted layer
Surface ink_near;               // for shOutlineLight, a sixteenth
Surface shadows;                // of what is standing
Surface everywhere;             // one white pixel: ink may lie anywhere
std::array<unsigned, 3> noted;  // the layers' textures

long glow_painted = 0;  // in which step

// However few pixels the picture of the world has.
void make(Surface& copy, int part) {
    // Only a copy that does not exist is made, so bright keeps its last picture, which
    // prepare_glow builds on.
    if (!surface_exists(copy)) copy = Surface(gui_width / part, gui_height / part);
}

// One step: `from`, which is full, through a shader, fills `to`.
void step(const Surface& from, const Surface& to, ShaderId shader) {
    // Starts from a fresh state, so that no setting of the caller colours the copy. The caller has
    // to restore its own afterwards.
    batch().state = DrawState();
    batch().state.shader = shader;
    batch().state.blend = Blend::replace;
    surface_set_target(to);
    draw_surface_stretched(from, 0, 0, to.width(), to.height());
    surface_reset_target();
}

void set_ink(const Texture& texture, int channel) {
    constexpr ShaderValues<shOutlineLight> set;
    // ink_of is a mask over the channels: channel 1 gives 0, 1, 0.
    texture_set_stage(shader_get_sampler_index(shOutlineLight, "ink_near"), texture);
    set("ink_of", channel == 0, channel == 1, channel == 2);
}

}  // namespace

void small_copies_start() {
    everywhere = Surface(1, 1);
    surface_set_target(everywhere);
    draw_clear_alpha(c_white, 1);
    surface_reset_target();
    look_for_ink_everywhere();
}

void small_copies_stop() {
    for (Surface* surface : {&bright, &glow, &standing, &shadows, &ink_near, &everywhere})
        *surface = Surface();
    // OpenGL may give a freed texture number to a new texture, which must not pass for an old
    // layer.
    noted = {};
}

void prepare_glow(const Surface& surface) {
    if (!batch().running()) return;
    const DrawState kept = batch().state;
    // The glow is too soft to show that half of it is a picture old, and reading half saves much. But not
    // after a pause.
    constexpr long lately = 4;
    // Asked before make creates bright and before glow_painted is overwritten. A glow painted in
    // step 100 still counts in step 104, but not in 105.
    const bool follows = surface_exists(bright) && step_count() - glow_painted <= lately;
    glow_painted = step_count();
    make(bright, 8);
    make(glow, 8);
    constexpr ShaderValues<copyBright> set_bright;
    constexpr ShaderValues<copyBlur> set_blur;
    const auto& threshold = shader_values(shader_get_uniform(shPost, "u_threshold"));
    const auto& radius = shader_values(shader_get_uniform(shPost, "u_radius"));
    const auto& vlight = shader_values(shader_get_uniform(shPost, "u_vlight"));
    set_bright("u_threshold", threshold[0]);
    // 0 and 1 take turns from frame to frame, each for one half of the picture; 2 reads all of it.
    set_bright("kept", follows ? static_cast<double>(batch().frame % 2) : 2);
    set_bright("texel_size", 1.0 / gui_width, 1.0 / gui_height);
    step(surface, bright, copyBright);
    // The usual spread gives a reach of 1, which is one texel of the glow each way.
    const double reach = radius[0] * 1000;  // 0.001 is the usual spread
    set_blur("way", reach / glow.width(), reach / glow.height());
    set_blur("streak", vlight[0], vlight[1]);
    step(bright, glow, copyBlur);
    texture_set_stage(shader_get_sampler_index(shPost, "glow"), glow.texture());
    batch().state = kept;
    batch().state_changed();
}

void surfaces_are_painted(const Surface& first, const Surface& second, const Surface& third, double way_x,
                          double way_y) {
    if (!batch().running()) return;
    const DrawState kept = batch().state;
    make(standing, 3);
    make(ink_near, 16);
    surface_set_target(standing);
    draw_clear_alpha(c_black, 1);
    constexpr ShaderValues<copyStanding> set_standing;
    set_standing("way", way_x, way_y);
    int channel = 0;
    for (const Surface* layer : {&first, &second, &third}) {
        batch().state = DrawState();
        batch().state.shader = copyStanding;
        batch().state.blend = Blend::replace;
        // Each layer may write only its own channel: the first red, the second green, the third
        // blue. Without the mask each would wipe out the one before. Alpha keeps the 1 from the
        // clearing.
        gpu_set_colourwriteenable(channel == 0, channel == 1, channel == 2, false);
        draw_surface_stretched(*layer, 0, 0, standing.width(), standing.height());
        noted[static_cast<std::size_t>(channel++)] = layer->texture().id;
    }
    surface_reset_target();
    constexpr ShaderValues<copyInk> set;
    set("texel_size", 1.0 / standing.width(), 1.0 / standing.height());
    step(standing, ink_near, copyInk);
    batch().state = kept;
    batch().state_changed();
    // The binding below goes past the batch, so whatever still waits is drawn first, while the
    // units hold their earlier textures.
    batch().flush();
    glActiveTexture(GL_TEXTURE0 + near_unit);
    glBindTexture(GL_TEXTURE_2D_ARRAY, ink_near.texture().id);
    glActiveTexture(GL_TEXTURE0 + standing_unit);
    glBindTexture(GL_TEXTURE_2D_ARRAY, standing.texture().id);
}

const Surface& what_casts_shadows() { return standing; }

void cast_shadows(double way_x, double way_y, double tail) {
    if (!batch().running()) return;
    const DrawState kept = batch().state;
    make(shadows, 3);
    constexpr ShaderValues<copyShadows> set;
    set("way", way_x, way_y, tail);
    // Reads whatever the last surfaces_are_painted left in standing.
    step(standing, shadows, copyShadows);
    batch().state = kept;
    batch().state_changed();
    batch().flush();
    glActiveTexture(GL_TEXTURE0 + shadows_unit);
    glBindTexture(GL_TEXTURE_2D_ARRAY, shadows.texture().id);
}

void look_for_ink(const Surface& surface) {
    // A surface that is none of the noted layers changes nothing: the ink set before stays in use.
    for (std::size_t channel = 0; channel < noted.size(); ++channel)
        if (noted[channel] == surface.texture().id)
            return set_ink(ink_near.texture(), static_cast<int>(channel));
}

void look_for_ink_everywhere() { set_ink(everywhere.texture(), 0); }
