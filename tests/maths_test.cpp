// Motion fields, angles, chance and the edges of plain numbers.
#include "engine/maths.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/motion.h"

// Each case replays its setter calls in order on a fresh Motion and then compares all four fields,
// so a setter that forgets to update the other pair shows up.
TEST(Motion, FieldsFollowEachOther) {
    using Write = void (Motion::*)(double);
    const Write speed = &Motion::set_speed, direction = &Motion::set_direction, h = &Motion::set_hspeed,
                v = &Motion::set_vspeed;
    struct Case {
        const char* what;
        std::vector<std::pair<Write, double>> writes;
        double speed, direction, hspeed, vspeed;
    };
    // Angles run counterclockwise while y grows downwards: 90 with speed 5 gives vspeed -5. In the
    // last case speed -3 at direction 0 is hspeed -3; vspeed 4 then makes the length 5 and points
    // down to the left, 180 + 53.13.
    const Case cases[] = {
        {"up is a negative vspeed", {{direction, 90}, {speed, 5}}, 5, 90, 0, -5},
        {"directions fold", {{speed, 2}, {direction, -180}}, 2, 180, -2, 0},
        {"a hair below 0 is 0", {{direction, -1e-17}}, 0, 0, 0, 0},
        {"a negative speed keeps the direction", {{direction, 180}, {speed, -3}}, -3, 180, 3, 0},
        {"stopped by speed, it keeps its direction", {{direction, 45}, {speed, 5}, {speed, 0}}, 0, 45, 0, 0},
        {"and an equal hspeed changes nothing",
         {{direction, 45}, {speed, 5}, {speed, 0}, {h, 0}, {v, 0}},
         0,
         45,
         0,
         0},
        {"stopped by its parts, it faces 0", {{direction, 90}, {speed, 5}, {v, 0}}, 0, 0, 0, 0},
        {"parts make length and direction", {{h, -3}, {v, -3}}, std::sqrt(18), 135, -3, -3},
        {"parts make a negative speed positive", {{speed, -3}, {v, 4}}, 5, 180 + 53.13010235415598, -3, 4},
    };
    for (const Case& one : cases) {
        Motion motion;
        for (const auto& [write, value] : one.writes) (motion.*write)(value);
        EXPECT_DOUBLE_EQ(motion.speed(), one.speed) << one.what;
        EXPECT_NEAR(motion.direction(), one.direction, 1e-12) << one.what;
        EXPECT_NEAR(motion.hspeed(), one.hspeed, 1e-12) << one.what;
        EXPECT_NEAR(motion.vspeed(), one.vspeed, 1e-12) << one.what;
    }
}

TEST(Maths, AnglesAreRightToTheLastDigits) {
    constexpr double degrees = std::numbers::pi / 180;
    // Steps of 0.37 over four full turns reach odd angles, negative ones and ones beyond 360.
    for (double a = -720; a <= 720; a += 0.37) {
        EXPECT_NEAR(dsin(a), std::sin(a * degrees), 3e-15) << a;
        EXPECT_NEAR(dcos(a), std::cos(a * degrees), 3e-15) << a;
        // The sine is subtracted because y grows downwards; so this point lies at angle a, 5 px
        // from {7, 3}.
        const Vec2 to{7 + 5 * std::cos(a * degrees), 3 - 5 * std::sin(a * degrees)};
        EXPECT_NEAR(angle_difference(point_direction({7, 3}, to), a), 0, 1e-12) << a;
        EXPECT_NEAR(polar(1, std::floor(a)).x, lx(std::floor(a)), 1e-15) << a;
    }
    EXPECT_EQ(lengthdir_x(256, 90), 0);
    EXPECT_EQ(lengthdir_y(256, 90), -256);
    EXPECT_EQ(lengthdir_x(100.00005, 0), 100);  // snaps: results are cut to cell indices
    EXPECT_EQ(point_direction(4, 4, 4, 4), 0);
    EXPECT_EQ(point_direction(0, 0, 0, 1), 270);
    EXPECT_EQ(angle_difference(10, 350), 20);
    // First minus second, folded into -180 up to but not including 180: a half turn comes out
    // negative, and 0 - 810 becomes -90.
    EXPECT_EQ(angle_difference(180, 0), -180);
    EXPECT_EQ(angle_difference(0, 720 + 90), -90);
}

TEST(Maths, NumbersKeepTheirEdges) {
    double climbing = 0;
    // 0.05 has no exact binary form, so twenty of them may miss 1 in the last digits; the
    // comparisons have to allow for that.
    for (int i = 0; i < 20; ++i) climbing += 0.05;
    EXPECT_TRUE(eq(climbing, 1) && ge(climbing, 1) && le(climbing, 1) && !lt(climbing, 1) &&
                !gt(climbing, 1));
    // With the limits swapped the last argument wins.
    EXPECT_EQ(clamp(5, 10, 2), 2);
    // Halves go to the even neighbour: 2.5 to 2, but 3.5 to 4.
    EXPECT_EQ(round_even(2.5), 2);
    EXPECT_EQ(round_even(3.5), 4);
    EXPECT_EQ(round_even(-0.5), 0);
    EXPECT_EQ(round_even(-2.6), -3);
    EXPECT_EQ(string(3), "3");
    EXPECT_EQ(string(-2.345), "-2.35");
}

TEST(Chance, IsFairRepeatableAndKeepsToItsRange) {
    random_set_seed(7);
    std::set<int> whole, negative;
    int heavy = 0;
    for (int i = 0; i < 10000; ++i) {
        const double below = random(-3), above = random(3);
        ASSERT_TRUE(below > -3 && below <= 0 && above >= 0 && above < 3);
        whole.insert(irandom(3.9));
        negative.insert(irandom(-2));
        // Two of three options are 1, hence about 6667 of 10000.
        heavy += choose(1, 1, 0.5) == 1;
    }
    EXPECT_EQ(whole, (std::set{0, 1, 2, 3}));
    EXPECT_EQ(negative, (std::set{-2, -1, 0}));
    EXPECT_NEAR(heavy, 6667, 300);
    EXPECT_EQ(random(0), 0);

    // The same numbers on every machine and in every version: worlds are known by their seed.
    random_set_seed(1);
    EXPECT_EQ(game_random().next(), 12966619160104079557u);
    // The second number after seeding, as next() took the first. The check below meets it again if
    // a choice from one option uses up a number.
    const double next = random(1);
    random_set_seed(1);
    EXPECT_EQ(std::string(choose("only")), "only");  // draws a number too
    EXPECT_EQ(random(1), next);
}
