#include "world/day_clock.h"

#include <gtest/gtest.h>

#include <cmath>

#include "effects/camera.h"
#include "engine/room.h"
#include "people/crowd.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"

// 12 minutes are a day. The night begins at 22 and ends at 5, whatever was in between. From noon on it only
// gets darker and emptier, until the morning lighter and fuller, and the sun goes round once.
TEST(DayClock, ADayHasItsNight) {
    load_whole_game();
    start_in_yard();
    DayClock& day = day_clock();
    day = {};
    tod_step();
    EXPECT_EQ(day.elight, (Tint{0.2, 0.6, 0.5, 0.4}));  // the first light is there at once
    EXPECT_EQ(day.edark, (Tint{0, 0, 0, 0.7}));
    std::string nights;
    for (int step = 0; step < 900; ++step) tod_step();
    for (int hour = 0; hour < 24; ++hour) {
        const DayClock before = day;
        for (int minute = 0; minute < 60; ++minute) {
            const double dark = day.darkAm;
            for (int step = 0; step < 30; ++step) tod_step();
            EXPECT_LT(std::abs(day.darkAm - dark), 0.01) << "it dawns slowly: " << day._hour;
        }
        if (day.night) nights += std::to_string(day._hour) + ' ';
        const double evening = day._hour == 0 || day._hour > 12 ? 1 : -1;
        EXPECT_GT((day.darkAm - before.darkAm) * evening, -0.01) << day._hour;
        EXPECT_GT(day.blackwhite, 0.44) << "nights keep their colours";
        if (day._hour != 1 && day._hour != 16 && day._hour != 17) {  // when people drive home
            EXPECT_LE((day.humanSpawnM - before.humanSpawnM) * evening, 0) << day._hour;
            EXPECT_LE((day.carSpawnM - before.carSpawnM) * evening, 0) << day._hour;
        }
        EXPECT_NEAR(angle_difference(day.shadowDir, before.shadowDir), -15, 0.5) << day._hour;
        const double sun = point_direction(camera()->position(), {day.elightX, day.elightY});
        EXPECT_NEAR(std::abs(angle_difference(sun, day.shadowDir)), 180, 1) << "shadows fall away from it";
    }
    EXPECT_EQ(nights, "22 23 0 1 2 3 4 ");
    EXPECT_EQ(day._hour, 11);
    day = {};
    game_end();
    game_step();
}

TEST(DayClock, RunsAsFastAtEveryFrameRateAndSlowsDownWithTheWorld) {
    load_whole_game();
    for (const auto& [hz, factor] : {std::pair{30, 1.0}, {60, 1.0}, {144, 1.0}, {60, 0.1}}) {
        game_speed().set_hz(hz);
        game_speed().gs = game_speed().gsDef * factor;
        tod_set(12);
        DayClock& day = day_clock();
        day.darkAm = 1;
        day.awake = 630;
        const auto seconds = [hz](int count) {
            while (count-- > 0)
                for (int step = 0; step < hz; ++step) tod_step();
        };
        seconds(10);
        EXPECT_NEAR(day._min + day._sec / 60, 20 * factor, 0.5) << hz;
        EXPECT_NEAR(day.darkAm, 0.05, 0.01) << "it is light soon, but not at once, at " << hz;
        EXPECT_TRUE(day.awake.running());
        seconds(1);
        EXPECT_FALSE(day.awake.running()) << "who waits for sleep waits in his own time";
    }
    game_speed() = {};
    day_clock() = {};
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
    for (const Streets at : {Streets{2, 0.5, 0.5}, {12, 1, 1}, {16, 1, 1.5}, {23, 0.6, 0.6}}) {
        tod_set(at.hour);
        EXPECT_EQ(day_clock().humanSpawnM, at.people) << at.hour;
        EXPECT_EQ(day_clock().carSpawnM, at.cars) << at.hour;
        crowd().count();
        EXPECT_DOUBLE_EQ(crowd().civMax, crowd().civHumMax * at.people) << at.hour;
    }
    day_clock() = {};
}
