#include "world/weather.h"

#include <gtest/gtest.h>

#include "environment/weather_effects.h"
#include "whole_game.h"

// It takes a while to get wet, and to dry.
TEST(WeatherTest, RainSwellsAndFades) {
    load_whole_game();
    start_in_yard();
    Weather& sky = weather();
    const auto after = [&sky](bool rain, int seconds) {
        for (int i = 0; i < 60 * seconds; ++i) {
            sky.rain = rain;
            rain_step();
        }
        return sky.rainA;
    };
    EXPECT_NEAR(after(true, 2), 0.45, 0.02);
    EXPECT_GT(after(true, 15), 0.98);
    EXPECT_NEAR(after(false, 2), 0.4, 0.02);
    EXPECT_EQ(after(false, 2), 0);
    sky = {};
}

// Five days: it rains at times, and only out of clouds.
TEST(WeatherTest, RainComesAndGoesWithClouds) {
    random_set_seed(1);
    Weather sky;
    int rain = 0, showers = 0, clear = 0;
    constexpr int days = 5, day = 24 * 1800;
    for (int step = 0; step < days * day; ++step) {
        const bool before = sky.rain;
        sky.step(1);
        rain += sky.rain;
        clear = sky.cloud.running() ? 0 : clear + 1;
        ASSERT_TRUE(clear < 700 || le(sky.cloudA, 0)) << "clouds don't stay, in step " << step;
        showers += sky.rain && !before;
        ASSERT_FALSE(sky.rain && !sky.cloud.running()) << "in step " << step;
    }
    EXPECT_GT(showers, 3 * days);
    EXPECT_GT(rain, 0.05 * days * day);
    EXPECT_LT(rain, 0.5 * days * day);
}
