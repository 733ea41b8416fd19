// long_evening [--minutes N] [--pictures N] [--from SEED]: plays one world after the other in one process, in
// a window and with sound, as on a long evening: keys are pressed by chance, the window is moved, resized,
// minimised and left with keys held, gamepads and the sound card are pulled out and plugged in again, levels
// are saved. After each world the same small room must find as much memory, as many things and as many sounds
// as the first time.
#include <AL/alc.h>
#include <SDL.h>
#include <dlfcn.h>
#include <malloc.h>

#include <algorithm>
#include <cstdio>

#include "chance.h"
#include "engine/audio.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/instance.h"
#include "engine/room.h"
#include "engine/window.h"
#include "game/start.h"
#include "world/players.h"
#include "world/rooms.h"

// ------------------------------------------------------------------------------------------- a loose plug

namespace {
bool unplugged = false;
}

// In place of the sound library's own, which nobody can pull a plug from.
extern "C" {
void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
    static const auto ask = reinterpret_cast<LPALCGETINTEGERV>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
    constexpr ALCenum connected = 0x313;
    if (unplugged && what == connected)
        *values = ALC_FALSE;
    else
        ask(device, what, size, values);
}
ALCdevice* alcOpenDevice(const ALCchar* name) {
    static const auto open = reinterpret_cast<LPALCOPENDEVICE>(dlsym(RTLD_NEXT, "alcOpenDevice"));
    return unplugged ? nullptr : open(name);
}
}

namespace {

int draw_every = 60;

void step(int count = 1) {
    for (; count > 0; --count) {
        window_listen();
        game_step();
        if (step_count() % draw_every == 0) game_draw();
    }
}

// ---------------------------------------------------------------------------------------- what comes between

SDL_Window* window() { return SDL_GetWindowFromID(1); }

void tell_window(int event) {
    SDL_Event message{};
    message.type = SDL_WINDOWEVENT;
    message.window.windowID = 1;
    message.window.event = static_cast<Uint8>(event);
    SDL_PushEvent(&message);
}

void disturb(Chance& chance) {
    switch (chance.below(7)) {
        case 0:
            return SDL_SetWindowSize(window(), 200 + chance.below(2000), 100 + chance.below(1500));
        case 1:
            return SDL_SetWindowPosition(window(), chance.below(3000) - 500, chance.below(2000) - 500);
        case 2:
            SDL_MinimizeWindow(window());
            step(30);
            return SDL_RestoreWindow(window());
        case 3:
            window_set_fullscreen(!window_get_fullscreen());
            return;
        case 4:
            input_key('W', true);
            step(10);
            tell_window(SDL_WINDOWEVENT_FOCUS_LOST);
            step(30);
            return tell_window(SDL_WINDOWEVENT_FOCUS_GAINED);
        case 5:
            unplugged = !unplugged;
            return;
        default:
            if (gamepad_is_connected(0))
                input_gamepad_disconnect(0);
            else
                input_gamepad_connect();
    }
}

void play(Chance& chance, int steps) {
    constexpr int keys[] = {vk::f2, 'P', 'W', 'A', 'S',       'D',       'E',        'Q',
                            'R',    'F', '1', '2', vk::space, vk::shift, vk::escape, vk::enter};
    step(600);
    for (const long end = step_count() + steps; step_count() < end;) {
        if (room_current() == rooms.menu) return;  // where somebody could choose to quit
        input_key(chance.of(keys), !chance.one_in(3));
        input_mouse_move(chance.below(1920), chance.below(1080));
        input_mouse_button(mb_left, chance.one_in(4));
        step(20);
        if (chance.one_in(30)) disturb(chance);
    }
    input_release_all();
}

// ----------------------------------------------------------------------------------------- what stays behind

struct Left {
    double megabytes = 0;
    int things = 0, sounds = 0;
    double step = 0;  // milliseconds; only told, machines are too noisy for a limit
};

Left look_around() {
    unplugged = false;
    start_game("example");
    step(600);
    int sounds = audio_counters().voices;  // only those that never end
    for (int steps = 0; steps < 600; ++steps) {
        step();
        sounds = std::min(sounds, audio_counters().voices);
    }
    return {static_cast<double>(mallinfo2().uordblks) / 1e6, all_instances().count(), sounds,
            frame_times().step};
}

// Pictures that were used lately are kept for a while.
bool piles_up(const Left& now, const Left& before) {
    return now.megabytes > before.megabytes * 1.5 || now.things != before.things ||
           now.sounds != before.sounds;
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const int steps = number_after("--minutes", 60, arguments) * 3600;
    const int seed = number_after("--from", any_seed(), arguments);
    draw_every = number_after("--pictures", 300, arguments);
    Chance chance(static_cast<unsigned>(seed));

    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    SDL_setenv("ALSOFT_DRIVERS", "null", 0);
    window_open("long evening");
    game_load(true);
    window_start_drawing();
    data_folder_set(program_data_folder() + "../evening");
    add_types_and_rooms();
    random_fix(seed);
    std::printf("long_evening --from %d\n", seed);

    constexpr const char* places[] = {"world", "base", "world", "menu"};
    constexpr int some_minutes = 2 * 3600, known = 8;  // by then everything has been there once
    Left first;
    bool failed = false;
    for (int game = 1; step_count() < steps && !game_ended(); ++game) {
        const char* place = places[game % 4];
        start_game(place);
        play(chance, some_minutes);
        const Left now = look_around();
        if (game == known) first = now;
        const bool worse = game > known && piles_up(now, first);
        failed |= worse;
        std::printf("%3d %-5s leaves %.1f MB, %d things, %d sounds, steps of %.3f ms%s\n", game, place,
                    now.megabytes, now.things, now.sounds, now.step, worse ? ": MORE THAN BEFORE" : "");
        std::fflush(stdout);
    }
    audio_stop();
    window_close();
    return failed ? 1 : 0;
}
