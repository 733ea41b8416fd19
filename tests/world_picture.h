// The real game's yard, painted, so that tests can look at the result. Each test has its own.
#pragma once
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <vector>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/batch.h"
#include "engine/input.h"
#include "whole_game.h"

class WorldPicture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        graphics_start_hidden(program_data_folder());
    }
    static void TearDownTestSuite() { graphics_stop(); }
    void SetUp() override {
        random_fix(1);
        input_reset();
        choose_players({keyboard_and_mouse});
        window_area_update(gui_width, gui_height, true);
        start_game("yard");
        do game_step();
        while (!game_flow().ready);
        for (int i = 0; i < 100; ++i) game_step();  // the picture has opened
    }

    // Four bytes for each: red, green, blue, opacity.
    static std::vector<unsigned char> pixels_of(const Surface& surface, int x, int y, int width, int height) {
        std::vector<unsigned char> pixels(static_cast<std::size_t>(width * height * 4));
        batch().flush();
        batch().bind_framebuffer(target_of(surface).framebuffer);
        glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        return pixels;
    }
    // From 0 to 3 x 255, at a place of the screen.
    static int brightness(int x, int y) {
        const auto pixel = pixels_of(application_surface(), x, y, 1, 1);
        return pixel[0] + pixel[1] + pixel[2];
    }
    static int opacity(const Surface& surface, double x, double y) {
        return pixels_of(surface, static_cast<int>(x), static_cast<int>(y), 1, 1)[3];
    }

    // Many things at once, each in its own square of the picture. Of the world only players are left.
    static constexpr int columns = 6, rows = 4, square_width = 160, square_height = 135;
    static void begin_squares() {
        for (objAllPar& thing : instances_all<objAllPar>())
            if (thing.player < 0) instance_destroy(thing);
        window_area_update(columns * square_width, rows * square_height, true);
        camera()->freeZoom = true;
        camera()->zoom = camera()->zoomG = 1.5;
        for (int i = 0; i < 12; ++i) game_step();
    }
    static Vec2 square(int number) {
        const Rect view = world_view().rect();
        return {view.left + (number % columns + 0.5) / columns * (view.right - view.left),
                view.top + (number / columns + 0.5) / rows * (view.bottom - view.top)};
    }
    static std::vector<unsigned char> picture_of_squares() {
        game_draw();
        return pixels_of(application_surface(), 0, 0, columns * square_width, rows * square_height);
    }
    struct Change {
        int parts = 0;     // that are clearly another colour
        double light = 0;  // by which it has become brighter
    };
    static Change change(const std::vector<unsigned char>& one, const std::vector<unsigned char>& other,
                         int number) {
        const int left = number % columns * square_width, top = number / columns * square_height;
        Change all;
        for (int y = top + 20; y < top + square_height - 20; ++y)
            for (int x = (left + 20) * 4; x < (left + square_width - 20) * 4; ++x) {
                const auto part = static_cast<std::size_t>(y * columns * square_width * 4 + x);
                all.parts += std::abs(one[part] - other[part]) > 15;
                all.light += other[part] - one[part];
            }
        return all;
    }
};
