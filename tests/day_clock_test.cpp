#include "world/day_clock.h"

#include <gtest/gtest.h>

#include "people/crowd.h"
#include "whole_game.h"
#include "world/game_flow.h"

// 12 minutes are a day. The night begins at 22 and ends at 5, whatever was in between.
TEST(DayClock, ADayHasItsNight) {
    load_whole_game();
    DayClock& day = day_clock();
    day = {};
    tod_step();
    EXPECT_EQ(day.elight, (Tint{0.2, 0.6, 0.5, 0.4}));  // the first light is there at once
    std::string nights;
    for (int hour = 0; hour < 24; ++hour) {
        for (int step = 0; step < 1800; ++step) tod_step();
        if (day.night) nights += std::to_string(day._hour) + ' ';
    }
    EXPECT_EQ(nights, "22 23 0 1 2 3 4 ");
    EXPECT_EQ(day._hour, 11);
}

TEST(DayClock, TheWorldGoesOutWithTheLastPlayerAndComesBackWithTheNextLife) {
    load_whole_game();
    tod_set(12);
    const DayClock& day = day_clock();
    const auto wait = [] {
        for (int step = 0; step < 400; ++step) tod_step();
    };
    wait();
    const Tint light = day.elight, shade = day.edark;
    game_flow().allDead = true;
    wait();
    EXPECT_LT(day.blackwhite, 0.01) << "without colours";
    EXPECT_LT(day.elight.r + day.elight.g + day.elight.b, 0.01);
    game_flow().allDead = false;
    wait(), wait();
    EXPECT_EQ(day.blackwhite, 1);
    EXPECT_NEAR(day.elight.g, light.g, 0.02);
    EXPECT_NEAR(day.edark.a, shade.a, 0.02);
    day_clock() = {};
}

TEST(DayClock, StreetsFillAndEmpty) {
    load_whole_game();
    struct Streets {
        int hour;
        double people, cars;
    };
    for (const Streets at : {Streets{2, 0.1, 0.2}, {12, 1, 1}, {16, 1, 1.5}, {23, 0.4, 0.4}}) {
        tod_set(at.hour);
        EXPECT_EQ(day_clock().humanSpawnM, at.people) << at.hour;
        EXPECT_EQ(day_clock().carSpawnM, at.cars) << at.hour;
        crowd().count();
        EXPECT_DOUBLE_EQ(crowd().civMax, crowd().civHumMax * at.people) << at.hour;
    }
    day_clock() = {};
}
