// Mask geometry against the plainest possible reading: a mask is the set of points that it covers.
#include "engine/mask.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/sprite_data.h"

namespace {

// The list must not be longer than MaskPolygon::corners has room for, as nothing counts here.
MaskPolygon polygon(std::initializer_list<MaskPoint> corners) {
    MaskPolygon result;
    for (const MaskPoint corner : corners) result.corners[result.corner_count++] = corner;
    return result;
}

// A box carries its outline as a polygon as well, with the corners going round from the upper left
// to the lower left.
MaskShape box(float left, float top, float right, float bottom) {
    return {MaskShape::Kind::box,
            left,
            top,
            right,
            bottom,
            {polygon({{left, top}, {right, top}, {right, bottom}, {left, bottom}})}};
}

const MaskShape full = box(-32, -16, 32, 16);
const MaskShape disc{MaskShape::Kind::circle, -20, -20, 20, 20, {}};
// Its middle is at (10, 0) and not at the origin, so turning or mirroring the mask moves the disc
// as a whole. The centred one would hide mistakes there.
const MaskShape off_centre_disc{MaskShape::Kind::circle, 0, -10, 20, 10, {}};
// A garage, open to the right: two side walls and a back wall.
const MaskShape garage{MaskShape::Kind::polygons,
                       -40,
                       -40,
                       40,
                       40,
                       {polygon({{-40, -40}, {40, -40}, {40, -25}, {-40, -25}}),
                        polygon({{-40, 25}, {40, 25}, {40, 40}, {-40, 40}}),
                        polygon({{-40, -25}, {-30, -25}, {-30, 25}, {-40, 25}})}};
// Not symmetric from left to right, so a mirrored or half turned wedge covers other points.
const MaskShape wedge{
    MaskShape::Kind::polygons, -20, -15, 25, 15, {polygon({{-20, -15}, {25, 0}, {-20, 15}})}};

// The shape is handed over by its address, so the tests pass shapes that have a name and live as
// long as the mask.
TurnedMask turned(const MaskShape& shape, double xscale = 1, double yscale = 1, double angle = 0) {
    TurnedMask mask;
    mask.set(&shape, xscale, yscale, angle);
    return mask;
}

// The offset is where the second mask lies as seen from the first: a point p of the first is
// common if the second covers p - offset.
bool overlap(const TurnedMask& a, const TurnedMask& b, Vec2 offset) {
    return MaskOutline(a).overlaps(MaskOutline(b), offset);
}

TEST(Mask, EdgesAreHalfOpenAtEveryQuarterTurnAndScale) {
    for (const double angle : {0.0, 180.0, -180.0, 540.0})
        for (const double scale : {1.0, -1.0, 1.05}) {
            const TurnedMask mask = turned(full, scale, scale, angle);
            // Half the width after scaling, 33.6 at a scale of 1.05. Half the height is 16 to 32
            // of that, so reach / 2 serves for top and bottom. Left and top belong to the mask,
            // right and bottom do not, and this goes by the screen, even when the mask is mirrored
            // or upside down.
            const double reach = 32 * std::abs(scale);
            EXPECT_TRUE(mask.covers({-reach, 0})) << angle << ' ' << scale;
            EXPECT_FALSE(mask.covers({reach, 0})) << angle << ' ' << scale;
            EXPECT_TRUE(mask.covers({0, -reach / 2})) << angle << ' ' << scale;
            EXPECT_FALSE(mask.covers({0, reach / 2})) << angle << ' ' << scale;
            // At twice the reach the two masks merely touch, which is no overlap. A hundredth of a
            // pixel closer is one. The circles below follow the same rule.
            EXPECT_FALSE(overlap(mask, mask, {2 * reach, 0}));
            EXPECT_TRUE(overlap(mask, mask, {2 * reach - 0.01, 0}));
            EXPECT_FALSE(mask.meets_circle({reach + 5, 0}, 5));
            EXPECT_TRUE(mask.meets_circle({reach + 5, 0}, 5.01));
        }
    const TurnedMask upright = turned(full, 1, 1, 90);
    // Upright, width and height change places: the top is at -32 and the right edge at 16. The
    // last check puts two masks 16 + 32 = 48 apart, where they just touch.
    EXPECT_DOUBLE_EQ(upright.box().top, -32);
    EXPECT_FALSE(upright.covers({16, 0}));
    EXPECT_FALSE(overlap(upright, turned(full), {48, 0}));
}

// Neighbours that share an edge, whatever its angle: each point of it belongs to exactly one of them, and the
// two do not overlap.
TEST(Mask, SharedEdgesBelongToOneNeighbour) {
    const MaskShape left = box(-30, -10, 0, 10), right = box(0, -10, 30, 10);
    for (int angle = 0; angle < 360; angle += 15) {
        const TurnedMask a = turned(left, 1, 1, angle), b = turned(right, 1, 1, angle);
        EXPECT_FALSE(overlap(a, b, {})) << angle;
        // Stops one pixel short of the ends at 10, where the corners lie and other edges have a
        // say.
        for (int along = -9; along <= 9; ++along) {
            const Vec2 on_edge = polar(along, angle + 90);
            EXPECT_NE(a.covers(on_edge), b.covers(on_edge)) << angle << ' ' << along;
        }
        // A line that runs exactly along the shared edge must meet one of the two neighbours, just
        // like a single point on it.
        const Vec2 from = polar(5, angle + 90), to = polar(-5, angle + 90);
        EXPECT_NE(a.meets_line(from, to), b.meets_line(from, to)) << angle;
    }
}

TEST(Mask, NothingOverlapsWithoutAShapeOrASize) {
    const MaskShape none;
    const TurnedMask whole = turned(full);
    // No shape, no width, no height, a scale or an angle that is no usable number, and a mask that
    // was not set at all. Each must count as empty and answer no to everything, on either side of
    // an overlap.
    for (const TurnedMask& mask : {turned(none), turned(full, 0, 1), turned(disc, 1, 0),
                                   turned(full, 1, 1, NAN), turned(full, INFINITY, 1), TurnedMask()}) {
        EXPECT_TRUE(mask.empty());
        EXPECT_FALSE(mask.covers({}));
        EXPECT_FALSE(mask.meets_circle({}, 10));
        EXPECT_FALSE(mask.meets_line({-5, 0}, {5, 0}));
        EXPECT_FALSE(overlap(mask, whole, {}));
        EXPECT_FALSE(overlap(whole, mask, {}));
    }
}

// Every test must agree with the points that the masks cover, up to half a pixel at the edges.
TEST(Mask, AllTestsAgreeWithTheCoveredPoints) {
    std::mt19937 dice(7);
    const auto between = [&](double low, double high) {
        return std::uniform_real_distribution<double>(low, high)(dice);
    };
    const MaskShape* shapes[] = {&full, &disc, &off_centre_disc, &garage, &wedge};
    const auto random_mask = [&] {
        const double scales[] = {1, -1, 0.7, -1.3, 1.6};
        return turned(*shapes[dice() % 5], scales[dice() % 5], scales[dice() % 5], between(-720, 720));
    };
    // Tells whether the test still holds at eight places 0.7 pixels around p. Points half a pixel
    // apart can miss a hit that is mere contact, but such a hit must vanish for at least one of
    // these moves.
    const auto holds_around = [](Vec2 p, auto test) {
        for (int angle = 0; angle < 360; angle += 45)
            if (!test(p + polar(0.7, angle))) return false;
        return true;
    };
    int overlaps = 0, circles = 0, lines = 0;
    for (int round = 0; round < 400; ++round) {
        const TurnedMask a = random_mask(), b = random_mask();
        const Vec2 offset{between(-70, 70), between(-70, 70)};
        const Vec2 centre{between(-60, 60), between(-60, 60)};
        const double radius = between(1, 30);
        const Vec2 from{between(-80, 80), between(-80, 80)}, to{between(-80, 80), between(-80, 80)};
        const bool meets = overlap(a, b, offset), meets_circle = a.meets_circle(centre, radius),
                   meets_line = a.meets_line(from, to);
        // Seen from the other mask the offset is reversed, and the answer must be the same. So it
        // must be for a line from its other end.
        EXPECT_EQ(meets, overlap(b, a, Vec2{} - offset));
        EXPECT_EQ(meets_line, a.meets_line(to, from));

        bool common = false, in_circle = false, on_line = false;
        for (double y = -90; y <= 90; y += 0.5)
            for (double x = -90; x <= 90; x += 0.5) {
                const Vec2 p{x, y};
                if (!a.covers(p)) continue;
                // The box has to enclose each covered point. The small margin allows for rounding
                // after a turn.
                ASSERT_TRUE(a.box().grown(0.001).contains(p));
                common = common || b.covers(p - offset);
                in_circle = in_circle || point_distance(p, centre) < radius;
            }
        // 1001 points with both ends included. The longest possible line is about 226 pixels, so
        // they are less than a quarter of a pixel apart.
        for (int i = 0; i <= 1000; ++i) on_line = on_line || a.covers(from + (to - from) * (i / 1000.0));
        // A common point proves the hit. Without one the hit may be a mere scratch, which a short move ends.
        EXPECT_TRUE(!common || meets);
        EXPECT_TRUE(!in_circle || meets_circle);
        EXPECT_TRUE(!on_line || meets_line);
        EXPECT_TRUE(common || !meets || !holds_around(offset, [&](Vec2 p) { return overlap(a, b, p); }));
        // For the circle a smaller radius does what the move does for the others: a hit without a
        // common point must end when 0.7 is taken off.
        EXPECT_TRUE(in_circle || !meets_circle || !a.meets_circle(centre, radius - 0.7));
        EXPECT_TRUE(on_line || !meets_line ||
                    !holds_around(from, [&](Vec2 p) { return a.meets_line(p, p + to - from); }));
        overlaps += meets, circles += meets_circle, lines += meets_line;
    }
    // Both answers must be frequent, between a fifth and four fifths of the 400 rounds, or the
    // comparison would try one side only. The limits are wide because the standard does not fix
    // what uniform_real_distribution makes of the same dice.
    for (const int hits : {overlaps, circles, lines}) EXPECT_TRUE(hits > 80 && hits < 320) << hits;
}

}  // namespace
