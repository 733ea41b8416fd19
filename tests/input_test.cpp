/*
 * Feeds keys, gamepads, sticks and the mouse by hand and checks what the game reads back. Key and
 * button events wait until input_begin_step makes them the pressed, held and released state of one
 * step, while stick values and the pointer can be read at once. The tests of players go one layer
 * up, to who holds which device; that lives in the global players(), which they copy first and put
 * back at the end. The fixture clears the input before and after each of its tests.
 */
#include "engine/input.h"

#include <gtest/gtest.h>

#include "engine/view.h"
#include "ui/menu_input.h"
#include "world/players.h"

namespace {
class Input : public testing::Test {
protected:
    void SetUp() override { input_reset(); }
    void TearDown() override {
        // The mouse test moves the camera and the window area, which outlive it, so they go back
        // along with the input.
        input_reset();
        camera_reset();
        window_area_update(gui_width, gui_height, false);
    }
};

// Begins a new step on each call, so calling it twice tells of two steps. Without a release the
// text ends in a blank, which the expected strings must have too.
std::string edges(int key) {
    input_begin_step();
    return std::string(keyboard_check_pressed(key) ? "pressed " : "") + (keyboard_check(key) ? "held " : "") +
           (keyboard_check_released(key) ? "released" : "");
}
}  // namespace

TEST_F(Input, EdgesLastOneStepAndAQuickTapIsNotLost) {
    input_key('W', true);
    EXPECT_FALSE(keyboard_check('W')) << "nothing changes within a step";
    EXPECT_EQ(edges('W'), "pressed held ");
    input_key('W', true);  // the key repeats
    EXPECT_EQ(edges('W'), "held ");
    input_key('W', false);
    EXPECT_EQ(edges('W'), "released");
    EXPECT_EQ(edges('W'), "");

    // Down and up between two steps: the next step still shows the key as held, although it is up
    // already, and the one after shows nothing.
    input_key('W', true);
    input_key('W', false);
    EXPECT_EQ(edges('W'), "pressed held released");
    EXPECT_EQ(edges('W'), "");

    input_key('W', true);
    EXPECT_EQ(edges(vk::anykey), "pressed held ");
    input_key('E', true);
    EXPECT_EQ(edges(vk::anykey), "pressed held ") << "each key is a new press of any key";
    const int pad = input_gamepad_connect();
    input_gamepad_button(pad, gp::face1, true);
    // The button has to be seen as down first, or the last check would hold even if nothing were
    // released.
    input_begin_step();
    input_release_all();
    EXPECT_EQ(edges('W'), "released");
    EXPECT_FALSE(gamepad_button_check(pad, gp::face1));
}

TEST_F(Input, ATakenPressIsOverUntilTheNextOne) {
    input_key('E', true);
    EXPECT_EQ(edges('E'), "pressed held ");
    // The key is still down, but counts as up until it is pressed anew, and no release is reported
    // for it.
    keyboard_take('E');
    EXPECT_FALSE(keyboard_check('E')) << "at once";
    EXPECT_EQ(edges('E'), "");
    input_key('E', false);
    input_key('E', true);
    EXPECT_EQ(edges('E'), "pressed held ") << "without the release of the press before";
    input_key('E', false);
    EXPECT_EQ(edges('E'), "released");
    keyboard_take('E');
    input_key('E', true);
    input_key('E', false);
    EXPECT_EQ(edges('E'), "pressed held released") << "it took nothing but a release";
}

TEST_F(Input, GamepadsKeepTheirNumbersWhileOthersComeAndGo) {
    // Each gamepad gets the lowest free number; when all are taken, connecting gives -1.
    for (int pad = 0; pad < gamepad_count; pad++) EXPECT_EQ(input_gamepad_connect(), pad);
    EXPECT_EQ(input_gamepad_connect(), -1);
    input_gamepad_button(2, gp::face1, true);
    // Number 2 has a press waiting while number 1 leaves; the press must still arrive under 2.
    input_gamepad_disconnect(1);
    input_begin_step();
    EXPECT_TRUE(gamepad_button_check_pressed(2, gp::face1));
    EXPECT_FALSE(gamepad_is_connected(1));
    EXPECT_EQ(input_gamepad_connect(), 1);
    // The number is in use again already, and the loss is still reported for this step.
    EXPECT_TRUE(gamepad_went_out(1));
    EXPECT_FALSE(gamepad_went_out(2));
    input_begin_step();
    EXPECT_FALSE(gamepad_went_out(1)) << "is told once";

    // Sets both axes before reading either, because what one of them reads depends on the other.
    const auto push = [](double across, double down) {
        input_gamepad_axis(1, gp::axisrh, across);
        input_gamepad_axis(1, gp::axisrv, down);
        return std::pair{gamepad_axis_value(1, gp::axisrh), gamepad_axis_value(1, gp::axisrv)};
    };
    // The stick's distance from its centre decides, not each axis alone. Here it is about 0.19,
    // which counts as rest; below it is about 0.5, so even the 0.04 across is kept.
    EXPECT_EQ(push(0.12, -0.15), std::pair(0.0, 0.0)) << "it rests";
    EXPECT_EQ(push(0.04, -0.5), std::pair(0.04, -0.5)) << "aims a little beside the axis";
    for (const auto& [push, counts] : {std::pair{0.4, 0}, {0.6, 1}, {0.0, 0}, {-0.6, -1}}) {
        input_gamepad_axis(1, gp::axislv, push);
        input_begin_step();
        EXPECT_EQ(gamepad_stick_pushed(1, gp::axislv), counts) << "half way is a push";
    }
    // Numbers without a gamepad: what is written to them is dropped, and they read as not
    // connected, not pressed and 0.
    for (const int none : {-1, 4, 1000}) {
        input_gamepad_button(none, gp::face1, true);
        input_gamepad_axis(none, gp::axislh, 1);
        input_begin_step();
        EXPECT_FALSE(gamepad_is_connected(none) || gamepad_button_check(none, gp::face1));
        EXPECT_EQ(gamepad_axis_value(none, gp::axislh), 0);
    }
}

TEST_F(Input, PlayersKeepTheirGamepadsFromGameToGame) {
    const Players before = players();
    players() = {.count = 3};
    const auto pads = [] {
        set_gamepad_order();
        return std::vector{players()[0].pad, players()[1].pad, players()[2].pad};
    };
    for (int i = 0; i < 3; i++) {
        // One player can use the keyboard, and each gamepad adds another: 1, 2, then 3.
        EXPECT_EQ(most_players(), i + 1);
        input_gamepad_connect();
    }
    EXPECT_EQ(pads(), (std::vector{-1, 0, 1})) << "the first one has the keyboard";
    players()[0].device = Device::gamepad;
    // The friends hold 0 and 1, so he gets the one left over.
    EXPECT_EQ(pads(), (std::vector{2, 0, 1}));
    input_gamepad_disconnect(0);
    EXPECT_EQ(pads(), (std::vector{2, 0, 1})) << "his place is free for the next one that is plugged in";
    input_gamepad_disconnect(1);
    // The lowest free number is the one the second player still has, so he plays on without any
    // change.
    EXPECT_EQ(input_gamepad_connect(), 0);
    EXPECT_EQ(pads(), (std::vector{2, 0, 1}));
    input_gamepad_disconnect(2);
    // Only number 0 is plugged in here, yet no two players share a number.
    EXPECT_EQ(pads(), (std::vector{1, 0, 2})) << "one each, whoever they were";
    EXPECT_EQ(input_gamepad_connect(), 1);
    input_gamepad_disconnect(0);
    players() = {.count = 3};
    // Just number 1 is plugged in. The second player gets it, and the third waits for 0.
    EXPECT_EQ(pads(), (std::vector{-1, 1, 0})) << "who has none gets one that is there";
    players() = before;
}

// He may change between the keyboard and his gamepad. Friends keep theirs, and nobody takes him his.
TEST_F(Input, TheFirstPlayerHasWhatHeTouches) {
    const Players before = players();
    for (int i = 0; i < 4; i++) input_gamepad_connect();
    // Touches a gamepad, or the keyboard for -1, for one step and lets go in the next, then tells
    // what the first player has in the same numbers.
    const auto touch = [](int pad) {
        const auto press = [pad](bool down) {
            if (pad < 0)
                input_key('W', down);
            else
                input_gamepad_button(pad, gp::face3, down);
            input_begin_step();
            follow_devices();
        };
        press(true);
        press(false);
        return players()[0].device == Device::keyboard ? -1 : players()[0].pad;
    };
    players() = {.count = 3};
    set_gamepad_order();
    // The friends hold 0 and 1, so touching those changes nothing. Once he has taken 3 it stays
    // his: 2 doesn't replace it, not even when he is back at the keyboard, while 3 brings him
    // back.
    struct {
        int touched, has;
    } const among_friends[] = {{0, -1}, {1, -1}, {3, 3}, {2, 3}, {-1, -1}, {2, -1}, {3, 3}};
    for (const auto& one : among_friends) EXPECT_EQ(touch(one.touched), one.has) << one.touched;
    // Alone, he gets whatever he touches.
    players().count = 1;
    for (const int any : {0, 2, -1, 3}) EXPECT_EQ(touch(any), any);
    touch(-1), touch(-1);
    // The count goes up by one with every step in which nothing is touched, and reads 2 in the
    // first step after the release.
    for (int step = 2; step < 5; ++step) {
        input_begin_step();
        follow_devices();
        EXPECT_EQ(players()[0].quiet, step);
    }
    players() = before;
}

TEST(MenuOfAHalfCircle, AStickPointsAtItsEntries) {
    // Up is negative. Four entries run from 0 at the left over the top to 3 at the right, pointing
    // downwards chooses none, and a stick at rest keeps the entry passed in, here 7.
    struct {
        double x, y;
        int entries, chosen;
    } const cases[] = {{-1, 0, 4, 0}, {0, -1, 4, 2}, {1, 0, 4, 3},   {0, -1, 5, 3},
                       {0, -1, 3, 1}, {0, 1, 4, -1}, {-1, 1, 4, -1}, {0, 0, 4, 7}};
    for (const auto& one : cases)
        EXPECT_EQ(hud_menu_on(one.x, one.y, one.entries, 7), one.chosen) << one.x << ", " << one.y;
}

TEST_F(Input, TheMouseFollowsThePictureInTheWindow) {
    camera_set_view_pos(1000, 2000);
    camera_set_view_size(3840, 2160);
    // The view is twice as wide as the picture, so 960 across becomes 1000 + 2 * 960 = 2920. Row
    // 60 is the top of the picture, and so the top of the view at 2000.
    window_area_update(1920, 1200, true);  // 60 black rows above and below
    input_mouse_move(960, 60);
    EXPECT_NEAR(device_mouse_y_to_gui(), 0, 1e-9);
    EXPECT_NEAR(mouse_x(), 2920, 1e-9);
    EXPECT_NEAR(mouse_y(), 2000, 1e-9);
    window_area_update(2560, 1080, true);  // and 320 columns on both sides
    input_mouse_move(320, 540);
    EXPECT_NEAR(device_mouse_x_to_gui(), 0, 1e-9);
    // Each turn counts for one step: after the turn down, the step without one must show neither.
    for (const int notches : {2, -1, 0}) {
        input_mouse_wheel(notches);
        input_begin_step();
        EXPECT_EQ(mouse_wheel_up(), notches > 0);
        EXPECT_EQ(mouse_wheel_down(), notches < 0);
    }
}
