#include "engine/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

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
    hear_key(SDL_SCANCODE_LSHIFT, false);
    input_begin_step();
    EXPECT_TRUE(keyboard_check(vk::shift));
    hear_key(SDL_SCANCODE_W, true);
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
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
    event = {};
    event.type = SDL_QUIT;
    EXPECT_FALSE(window_hear(event));
}

// Real gamepads as SDL reports them, made by SDL itself.
TEST(Window, GamepadsComeAndGo) {
    input_reset();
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

    SDL_Joystick* first = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(before));
    ASSERT_NE(first, nullptr);
    SDL_JoystickSetVirtualButton(first, SDL_CONTROLLER_BUTTON_A, 1);
    SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_LEFTY, -32768);
    SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    SDL_JoystickUpdate();
    window_listen();
    input_begin_step();
    EXPECT_TRUE(gamepad_button_check_pressed(before, gp::face1));
    EXPECT_TRUE(gamepad_button_check(before, gp::triggerr));
    EXPECT_EQ(gamepad_axis_value(before, gp::axislv), -1);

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

TEST(Pacer, ShowsEachUpdateOnceOnADisplayOfTheSameSpeedAndCatchesUpAtMostThree) {
    Pacer held_back;
    double now = 100;
    for (int picture = 0; picture < 10000; picture++) {  // a display a little too fast, timed a little off
        EXPECT_EQ(held_back.updates_due(now + (picture % 3) * 0.001, 60, 60), 1);
        now += 1 / 60.06;
    }
    Pacer free;
    int updates = 0;
    for (now = 0; now < 10; now += 0.0021) updates += free.updates_due(now, 60, 0);
    EXPECT_NEAR(updates, 600, 2);
    EXPECT_EQ(free.updates_due(now + 5, 60, 0), Pacer::most_updates);
    EXPECT_LE(free.updates_due(now + 5.001, 60, 0), 1) << "what was missed is let go";
}
