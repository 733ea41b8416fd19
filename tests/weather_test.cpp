#include "world/weather.h"

#include <gtest/gtest.h>

// Five days: it rains at times, and only out of clouds.
TEST(WeatherTest, RainComesAndGoesWithClouds) {
    random_set_seed(1);
    Weather sky;
    int rain = 0, showers = 0;
    constexpr int days = 5, day = 24 * 1800;
    for (int step = 0; step < days * day; ++step) {
        const bool before = sky.rain;
        sky.step(1);
        rain += sky.rain;
        showers += sky.rain && !before;
        ASSERT_FALSE(sky.rain && !sky.cloud.running()) << "in step " << step;
    }
    EXPECT_GT(showers, 3 * days);
    EXPECT_GT(rain, 0.05 * days * day);
    EXPECT_LT(rain, 0.5 * days * day);
}
