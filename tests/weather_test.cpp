/*
 * Steps the weather on and compares its numbers with what rain and clouds should do over time. The
 * first test drives the shared weather() through rain_step() in a running game and forces the rain
 * on or off. The other two step a Weather of their own, which needs no game around it.
 */
#include "world/weather.h"

#include <gtest/gtest.h>

#include "environment/weather_effects.h"
#include "whole_game.h"

// It takes a while to get wet, and longer to dry. The last drops fall when the shower is over.
TEST(WeatherTest, RainSwellsAndFades) {
    load_whole_game();
    start_in_yard();
    Weather& sky = weather();
    // Sets the rain anew before each step, so that each one starts from the wanted weather, and
    // gives the strength of the rain after the last.
    const auto after = [&sky](bool rain, int seconds) {
        for (int i = 0; i < 60 * seconds; ++i) {
            sky.rain = rain;
            rain_step();
        }
        return sky.rainA;
    };
    EXPECT_NEAR(after(true, 2), 0.45, 0.02);
    EXPECT_LT(sky.wet, 0.4);
    EXPECT_GT(after(true, 15), 0.98);
    EXPECT_GT(sky.wet, 0.98);
    EXPECT_NEAR(after(false, 2), 0.4, 0.02);
    EXPECT_EQ(after(false, 2), 0);
    EXPECT_GT(sky.wet, 0.8);
    EXPECT_GT(sky.falls(), 0.1);
    EXPECT_EQ(after(false, 12), 0);
    EXPECT_EQ(sky.falls(), 0);
    EXPECT_GT(sky.wet, 0.1);
    after(false, 10);
    EXPECT_EQ(sky.wet, 0);
    // weather() is shared, so the tests after this one must find it as new.
    sky = {};
}

TEST(WeatherTest, ACloudComesPassesAndGoes) {
    Weather sky;
    sky.noCloud = 10000;
    sky.cloud = 300;
    const Vec2 from{sky.cloudx, sky.cloudy};
    const auto shade_after = [&sky](int steps) {
        while (steps-- > 0) sky.step(1);
        return sky.cloudA;
    };
    EXPECT_NEAR(shade_after(180), 0.12, 0.01);
    EXPECT_NEAR(point_distance(from.x, from.y, sky.cloudx, sky.cloudy), 51, 2);
    // 180 steps and 120 more use up the cloud's 300. 40 steps later its shade is still fading.
    EXPECT_NEAR(shade_after(120 + 40), 0.075, 0.01);
    EXPECT_LE(shade_after(60), 0);
}

// A month: it is cloudy for two fifths of the time, rains at times, and only out of clouds.
TEST(WeatherTest, RainComesAndGoesWithClouds) {
    random_set_seed(1);
    Weather sky;
    int rain = 0, showers = 0, clouds = 0, cloudy = 0, clear = 0, began = 0;
    constexpr int days = 30, day = 24 * 1800;
    for (int step = 0; step < days * day; ++step) {
        const bool rained = sky.rain, had_cloud = sky.cloud.running();
        sky.step(1);
        rain += sky.rain;
        showers += sky.rain && !rained;
        if (sky.rain && !rained) began = step;
        ASSERT_FALSE(rained && !sky.rain && step - began < 890) << "a shower lasts a while";
        cloudy += sky.cloud.running();
        clouds += sky.cloud.running() && !had_cloud;
        // Counts the steps since the last cloud. Its shade must be gone when 110 have passed.
        clear = sky.cloud.running() ? 0 : clear + 1;
        ASSERT_TRUE(clear < 110 || le(sky.cloudA, 0)) << "clouds don't stay, in step " << step;
        ASSERT_FALSE(sky.rain && !sky.cloud.running()) << "in step " << step;
    }
    EXPECT_NEAR(clouds / double(days), 17, 1);
    EXPECT_NEAR(cloudy / double(days * day), 0.41, 0.03);
    EXPECT_NEAR(showers / double(days), 6, 1);
    EXPECT_NEAR(rain / double(days * day), 0.12, 0.015);
}
