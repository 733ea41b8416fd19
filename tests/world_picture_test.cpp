// Paints the real game's world and looks at the result.
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <array>

#include "engine/batch.h"
#include "engine/files.h"
#include "engine/surface.h"
#include "environment/day_clock.h"
#include "render/camera.h"
#include "render/lights.h"
#include "render/world_map.h"
#include "sprites/render.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

class WorldPicture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        load_whole_game();
        graphics_start_hidden(program_data_folder());
        random_fix(1);
        start_game("world");
        do game_step();
        while (!game_flow().ready);
        for (int i = 0; i < 100; ++i) game_step();  // the picture has opened
    }
    static void TearDownTestSuite() { graphics_stop(); }

    // From 0 to 3 x 255, at a place of the screen.
    static int brightness(int x, int y) {
        batch().flush();
        batch().bind_framebuffer(target_of(application_surface()).framebuffer);
        std::array<unsigned char, 4> p{};
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, p.data());
        return p[0] + p[1] + p[2];
    }
};

TEST_F(WorldPicture, LampsCutTheNight) {
    DayClock& clock = day_clock();
    clock.darkAm = 0.75;
    game_draw();
    const int dark = brightness(960, 540), dark_corner = brightness(20, 20);
    const objCamera& eye = *camera();
    lights().light.push_back({spr::light_soft, 0, eye.x, eye.y, 1, 1, 0, c_white, 0.8});
    game_draw();
    lights().light.clear();
    EXPECT_GT(brightness(960, 540), dark + 60);
    EXPECT_NEAR(brightness(20, 20), dark_corner, 3);
    clock.darkAm = 0;
    game_draw();
    EXPECT_GT(brightness(20, 20), dark_corner);
}

// What a graphics card is asked to do, whatever the machine.
TEST_F(WorldPicture, StaysCheapFromEveryDistance) {
    for (const double zoom : {0.65, 1.0, 4.0, 15.0}) {
        camera()->zoom = camera()->zoomG = zoom;
        for (int i = 0; i < 12; ++i) game_step();
        for (int i = 0; i < 2; ++i) game_draw();  // at first, everybody paints a picture of oneself
        EXPECT_LE(draw_counters().draw_calls, 150) << "at zoom " << zoom;
        EXPECT_LE(draw_counters().target_changes, 18) << "at zoom " << zoom;
    }
}

TEST_F(WorldPicture, ExploredIsWhatLiesOnTheSamePath) {
    WorldGrid& grid = world_grid();
    grid.resize(20);
    for (int i = 0; i < 20; ++i)
        for (int j = 0; j < 20; ++j) {
            grid.at(i, j).no = static_cast<short>(j < 10 ? 5 : 15);  // another stretch below
            grid.at(i, j).block = i == 10;
        }
    world_map().exploredSpots = 0;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_TRUE(grid.at(9, 8).map);
    EXPECT_TRUE(grid.at(10, 8).map) << "closed cells are seen, too";
    EXPECT_FALSE(grid.at(9, 10).map) << "near, but over a wall";
    EXPECT_FALSE(grid.at(13, 8).map) << "too far";
    const int seen = world_map().exploredSpots;
    explore(cell_pos(9), cell_pos(8));
    EXPECT_EQ(world_map().exploredSpots, seen) << "a cell counts once";
    explore(cell_pos(0), cell_pos(0));
    EXPECT_FALSE(grid.at(0, 0).map) << "the border never counts";
}

}  // namespace
