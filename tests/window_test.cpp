/*
 * Checks how events, gamepads and monitors reach the game, without a person or a real display.
 * Events go straight into window_hear(), virtual gamepads are picked up by window_listen(), and
 * input_begin_step() then turns what was heard into the state that the checks ask for. That state
 * is shared, so the window tests begin with input_reset(). The Pacer tests need none of this: they
 * play the main loop in reckoned time, so ten minutes pass at once.
 */
#include "engine/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/game_loop.h"
#include "engine/input.h"

namespace {
void hear_key(SDL_Scancode code, bool down) {
    SDL_Event event{};
    event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.keysym.scancode = code;
    window_hear(event);
}
}  // namespace

TEST(Window, KeysThatMeanTheSameAreOneKey) {
    input_reset();
    hear_key(SDL_SCANCODE_LSHIFT, true);
    hear_key(SDL_SCANCODE_RSHIFT, true);
    // The right shift key is still down, so the shift they share must stay held.
    hear_key(SDL_SCANCODE_LSHIFT, false);
    input_begin_step();
    EXPECT_TRUE(keyboard_check(vk::shift));
    hear_key(SDL_SCANCODE_W, true);
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    // No key-up event will come for W and the right shift key, so losing the focus has to release
    // them itself.
    window_hear(event);
    EXPECT_TRUE(window_was_left());
    input_begin_step();
    EXPECT_TRUE(keyboard_check_released(vk::shift));
    EXPECT_FALSE(keyboard_check_released(vk::anykey) && keyboard_check('D'));
    input_begin_step();
    EXPECT_FALSE(keyboard_check(vk::anykey));
    event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
    window_hear(event);
    EXPECT_FALSE(window_was_left());
    // SDL numbers the middle button 2 and the right one 3, so a number passed on unchanged could
    // mix them up.
    for (const auto& [told, button] : {std::pair{SDL_BUTTON_LEFT, mb_left},
                                       {SDL_BUTTON_RIGHT, mb_right},
                                       {SDL_BUTTON_MIDDLE, mb_middle}}) {
        event = {};
        event.type = SDL_MOUSEBUTTONDOWN;
        event.button.button = static_cast<Uint8>(told);
        window_hear(event);
        input_begin_step();
        EXPECT_TRUE(mouse_check_button_pressed(button)) << told;
    }
    input_reset();
    event = {};
    event.type = SDL_QUIT;
    EXPECT_FALSE(window_hear(event));
}

// Real gamepads as SDL reports them, made by SDL itself.
TEST(Window, GamepadsComeAndGo) {
    input_reset();
    // The test has no window in focus, and without this hint SDL drops what gamepads do in the
    // background.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError();
    const auto plug_in = [] {
        return SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                         SDL_CONTROLLER_BUTTON_MAX, 0);
    };
    const int before = SDL_NumJoysticks();
    for (int i = before; i < 5; i++) ASSERT_GE(plug_in(), 0) << SDL_GetError();
    window_listen();
    for (int pad = 0; pad < gamepad_count; pad++) EXPECT_TRUE(gamepad_is_connected(pad)) << pad;

    // SDL finds a joystick by its instance id only if it has been opened, so this also shows that
    // window_listen() has opened it.
    SDL_Joystick* first = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(before));
    ASSERT_NE(first, nullptr);
    SDL_JoystickSetVirtualButton(first, SDL_CONTROLLER_BUTTON_A, 1);
    SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_LEFTY, -32768);
    SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    // SDL takes over the values set on a virtual joystick only in this update, so it must come
    // before listening.
    SDL_JoystickUpdate();
    window_listen();
    input_begin_step();
    EXPECT_TRUE(gamepad_button_check_pressed(before, gp::face1));
    EXPECT_TRUE(gamepad_button_check(before, gp::triggerr));
    EXPECT_EQ(gamepad_axis_value(before, gp::axislv), -1);
    for (int pad = before + 1; pad < gamepad_count; pad++)
        EXPECT_FALSE(gamepad_button_check(pad, gp::face1))
            << "nothing but its number tells it from the others";

    // At rest a trigger's axis is at -32768, not 0. So -10000 is about a third of the way (22768
    // of 65535), which must not count yet, while 30000 is nearly all of it.
    for (const auto& [pull, held] : {std::pair{-10000, false}, {30000, true}, {-32768, false}}) {
        SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_TRIGGERLEFT, static_cast<Sint16>(pull));
        SDL_JoystickUpdate();
        window_listen();
        input_begin_step();
        EXPECT_EQ(gamepad_button_check(before, gp::triggerl), held)
            << "a finger that rests there pulls nothing";
    }

    // The devices behind it move up by one, so the same number now means another gamepad, on which
    // nothing is pressed.
    SDL_JoystickDetachVirtual(before);
    window_listen();
    input_begin_step();
    EXPECT_TRUE(gamepad_is_connected(before)) << "the fifth one, which had waited, takes the free place";
    EXPECT_FALSE(gamepad_button_check(before, gp::face1));
    while (SDL_NumJoysticks() > before) SDL_JoystickDetachVirtual(SDL_NumJoysticks() - 1);
    window_listen();
    EXPECT_FALSE(gamepad_is_connected(before));
    SDL_Quit();
}

// A display as the main loop meets it: what it says of itself, and when it lets the next picture come.
struct Display {
    double told;                // pictures a second, as the system reports them
    double beat;                // at which it really holds us back; 0: never
    double picture;             // milliseconds until one is painted
    bool waits_for_us = false;  // variable rate: the beat is only the shortest time between two pictures
};

struct Played {
    int updates = 0, pictures = 0, uneven = 0;  // pictures with more or less than one update
};

// Plays the main loop with a reckoned clock: when updates are due, a picture is painted and the
// clock moves on to where the display lets go; otherwise it moves on by the wait.
static Played play(const Display& display, double room_speed, double seconds) {
    Pacer pacer;
    Played played;
    double shown = 0;
    for (double now = 0; now < seconds;) {
        const int updates = pacer.updates_due(now, room_speed, display.told);
        if (updates > 0) {
            played.updates += updates;
            played.uneven += updates != 1;
            ++played.pictures;
            now += display.picture / 1000;
            const double late = 0.001 * (played.pictures % 3);  // no system wakes a program on time
            if (display.beat > 0 && display.waits_for_us) now = std::max(now, shown + 1 / display.beat);
            // Goes on to the next beat: at 60 a second, a picture done at 20 ms is shown at 33.3
            // ms. The tiny subtraction keeps a time that lies right on a beat from being rounded
            // up to the one after.
            if (display.beat > 0 && !display.waits_for_us)
                now = std::ceil(now * display.beat - 1e-6) / display.beat + late / 4;
            shown = now;
        } else {
            ++played.uneven;
            // Sleeps whole milliseconds and rather too short than too long: 5.3 ms become 4. At
            // least 0.1 ms must pass, or the loop would never end.
            now += std::max(0.0001, std::floor(1000 * pacer.wait(now, room_speed) - 0.5) / 1000);
        }
    }
    return played;
}

TEST(Pacer, TheGameKeepsItsSpeedOnEveryMonitor) {
    const Display displays[] = {
        {50, 50, 4},    {59, 59.94, 4}, {60, 59.94, 4},      {60, 60.05, 4},     {75, 75, 4},   {100, 100, 4},
        {120, 120, 9},  {144, 144, 4},  {144, 144, 12},      {165, 165, 4},      {240, 240, 3}, {360, 360, 2},
        {60, 60, 20},   {60, 60, 40},   {144, 144, 8, true}, {60, 60, 12, true}, {60, 75, 4},   {60, 144, 4},
        {60, 144, 8.5}, {60, 0, 2},     {60, 0, 8.4},        {60, 0, 8.5},       {60, 0, 10},   {60, 0, 13},
        {60, 0, 16},    {144, 0, 5},    {0, 0, 3},           {30, 30, 4},
    };
    for (const double room_speed : {30, 60, 144})
        for (const Display& display : displays) {
            // A picture that just misses a beat waits for the next, so it can take up to twice the
            // slower of the two: 20 ms of painting at 60 beats a second take 33.3 ms. If more
            // updates fall due in that time than one call may give, the speed can't be kept.
            const double slowest = std::max(display.picture / 1000, display.beat > 0 ? 1 / display.beat : 0);
            if (2 * slowest > Pacer::most_updates / room_speed) continue;  // there time slips, as meant
            EXPECT_NEAR(play(display, room_speed, 20).updates / 20.0, room_speed, room_speed * 0.01)
                << "told " << display.told << ", beat " << display.beat << ", " << display.picture << " ms";
        }
}

TEST(Pacer, ShowsEachUpdateOnceOnADisplayOfTheSameSpeed) {
    // By the clock alone, a display of 60.2 would show 120 pictures too many in these 600 seconds,
    // and one of 59.8 as many too few. So the updates have to follow the display.
    for (const double beat : {59.8, 59.94, 60.0, 60.05, 60.2})
        EXPECT_EQ(play({60, beat, 4}, 60, 600).uneven, 0) << beat;
}

TEST(Pacer, LetsGoWhatWasMissed) {
    Pacer pacer;
    // The first call only sets the clock going. Five seconds later 300 updates would be due; what
    // exceeds the limit is dropped, not owed, so a millisecond later there is at most one.
    pacer.updates_due(1, 60, 0);
    EXPECT_EQ(pacer.updates_due(6, 60, 0), Pacer::most_updates);
    EXPECT_LE(pacer.updates_due(6.001, 60, 0), 1);
}
