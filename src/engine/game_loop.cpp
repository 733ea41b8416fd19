/*
 * Keeps the game in time with the clock. The loop asks the Pacer how many updates are due, runs
 * them, draws at most once for all of them, and sleeps when none is due. Each update moves game
 * time on by the same length, however long it really took. A drawing hands back the random state
 * it found, so the number of drawings does not change the course of the game.
 */
#include "engine/game_loop.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/audio.h"
#include "engine/draw.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/graphics.h"
#include "engine/input.h"
#include "engine/instance.h"
#include "engine/maths.h"
#include "engine/room.h"
#include "engine/sprite_data.h"
#include "engine/window.h"

namespace {

long steps = 0;
double milliseconds = 0;
FrameTimes times;
bool overlay = false;
double frame_length = 0;  // in seconds from one picture to the next, eased; 0 until it has been measured
bool room_began = false;  // in the last update: there is nothing to show yet

double seconds_now() { return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency()); }

void measure_frame() {
    // Starts one step in the past, so that the first length is about a step and not nearly zero.
    static double last = seconds_now() - 1.0 / room_speed;
    const double now = seconds_now(), longest = 0.25;  // a new room takes its time
    const double length = std::min(now - last, longest);
    // A single frame of 0.25 s among frames of 0.02 s lifts the eased length only to about 0.027.
    frame_length = frame_length > 0 ? lerp(frame_length, length, 0.03) : length;
    last = now;
}

void draw_overlay() {
    char text[200];
    // Steps of 2 ms and drawings of 3 ms make 200 fps possible. The draw time is that of the
    // previous drawing, as this one is still running.
    std::snprintf(
        text, sizeof text,
        "%.0f fps possible   step %.2f ms   draw %.2f ms   %d draw calls   %d instances awake   %d voices, "
        "%d heard",
        1000 / std::max(times.step + times.draw, 0.001), times.step, times.draw, draw_counters().draw_calls,
        instance_number<Instance>(), audio_counters().voices, audio_counters().heard);
    // Events drawn before may have left any font, alignment or alpha. The font must be set before
    // the widths below are measured.
    draw_set_font(FontId{0});
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_set_alpha(0.6);
    draw_set_colour(c_black);
    draw_rectangle(0, 0, string_width(text) + 20, string_height(text) + 8, false);
    draw_set_alpha(1);
    draw_set_colour(c_white);
    draw_text(10, 4, text);
}

}  // namespace

void game_load(bool use_sound_card) {
    load_sprite_data(utf8_path(program_data_folder()));
    audio_start(program_data_folder() + "sounds.dat", use_sound_card ? Speakers::card : Speakers::none);
}

void game_run() {
    Pacer pacer;
    while (!game_ended()) {
        if (!window_listen()) game_end();
        const int updates = pacer.updates_due(seconds_now(), room_speed, window_pace());
        for (int i = 0; i < updates; i++)
            if (!game_step()) return;
        if (updates > 0) {
            if (!room_began) game_draw();
            measure_frame();
            audio_load_ahead();
        } else {
            const double wait = pacer.wait(seconds_now(), room_speed);
            // SDL_Delay takes whole milliseconds and may oversleep, so this wakes a little early:
            // 10 ms become 9. The last bit is spent going round the loop.
            if (wait > 0.0015) SDL_Delay(Uint32(wait * 1000 - 0.5));
        }
    }
}

bool game_step() {
    if (game_ended()) return false;
    const double start = seconds_now();
    const double length = 1.0 / room_speed;
    input_begin_step();
    // An update cut short by a change of room still counts as a full step below.
    room_began = !frame_update();
    audio_step(length);
    steps++;
    milliseconds += length * 1000;
    times.step = (seconds_now() - start) * 1000;
    return !game_ended();
}

bool game_draw(const char* saved_as) {
    if (!graphics_running()) return false;
    const double start = seconds_now();
    // Looks start from the game's own state while drawing, so the same moment rolls the same looks
    // each time it is drawn. Both states are put back at the end, even when a phase breaks off.
    const Random chance = game_random(), looks = look_random();
    look_random() = chance;  // a drawing that rolls dice must not change what follows
    if (frame_draw(DrawPhase::bodies)) {
        graphics_begin_world();
        if (frame_draw(DrawPhase::world)) {
            graphics_begin_post();
            if (frame_draw(DrawPhase::post)) {
                graphics_begin_gui();
                frame_draw(DrawPhase::gui);
                if (overlay) draw_overlay();
            }
        }
    }
    // Saved before the frame is ended, with the GUI already in it.
    const bool saved = !saved_as || save_picture(saved_as);
    graphics_end_frame();
    game_random() = chance;
    look_random() = looks;
    times.draw = (seconds_now() - start) * 1000;
    return saved;
}

long step_count() { return steps; }
double current_time() { return milliseconds; }
const FrameTimes& frame_times() { return times; }
double fps_real() { return frame_length > 0 ? std::min(1 / frame_length, 1.0 * room_speed) : room_speed; }
void show_debug_overlay(bool on) { overlay = on; }

int Pacer::updates_due(double now, double room_speed, double pace) {
    const double length = 1 / room_speed;
    // A negative value means not started yet: pretend a step has passed, so that the first call
    // finds one due.
    if (last < 0) last = now - length;
    const bool held_back = std::abs(pace - room_speed) < room_speed * 0.02;
    // Where the pace lies within 2% of the room speed, an update is due from 0.7 of a step on, so
    // that small jitter does not skip one. Otherwise the tiny addition only makes up for rounding.
    const int due = int((now - last) / length + (held_back ? 0.3 : 1e-9));
    if (due <= 0) return 0;
    // The remainder is carried over: with steps of 20 ms, 50 ms give 2 updates and leave 10 ms for
    // the next call. Beyond most_updates the backlog is dropped, so the game slows down instead of
    // racing to catch up.
    last = due > most_updates ? now : last + due * length;
    // The display's beat is not quite ours: follow it, but so slowly that one which does not hold us back
    // after all makes the game hardly faster.
    if (held_back) last += clamp(now - last, -0.005 * length, 0.005 * length);
    return std::min(due, most_updates);
}

double Pacer::wait(double now, double room_speed) const { return last + 1 / room_speed - now; }
