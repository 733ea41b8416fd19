// Queries, collision events and steering, in rooms full of bodies that change all the time. What a query must
// find is worked out by asking every instance.
#include "engine/collision.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <random>

#include "engine/activation.h"
#include "engine/collision_neighbours.h"
#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/mask.h"
#include "engine/path_grid.h"
#include "engine/room.h"
#include "engine/sprite_data.h"
#include "test_folder.h"

namespace {

struct Body : Instance {};
struct Solid : Family<Body> {};
struct Wall : Body {};
struct Crate : Body {};

std::vector<std::string> meetings;

// Writes down whom it meets, and does something about it.
struct Mover : Body {
    std::string name;
    std::function<void(Body&)> answer = [](Body&) {};
    Vec2 goal;
    void step() override {
        if (!(goal == Vec2())) mp_potential_step_object<Solid>(goal.x, goal.y, 4);
    }
    void meet_body(Body& other) {
        meetings.push_back(name + " meets " + std::to_string(static_cast<int>(other.xstart)));
        answer(other);
    }
    void meet_wall(Wall&) { meetings.push_back(name + " meets a wall"); }
};
struct QuietMover : Mover {
    void meet_body(Body&) { meetings.push_back(name + " says nothing"); }
};

// A blast lives for one step after that of its birth, and throws a splinter on its first hit.
struct Blast : Body {
    std::string name = "splinter";
    int life = 1;
    void step() override {
        if (life-- == 0) instance_destroy(*this);
    }
    void hit(Wall&) {
        meetings.push_back(name);
        if (name == "blast" && life == 1) instance_create<Blast>(x, y);
    }
};
struct Gunner : Body {
    void step() override {
        if (instance_number<Blast>() == 0) instance_create<Blast>(x, y).name = "blast";
    }
};

enum Picture { square, disc, bar, corner, two_frames, empty, picture_count };
SpriteId sprite(Picture picture) { return {picture}; }

MaskShape box_shape(float width, float height) {
    const float x = width / 2, y = height / 2;
    return {MaskShape::Kind::box, -x, -y, x, y, {{4, {{{-x, -y}, {x, -y}, {x, y}, {-x, y}}}}}};
}

void load_pictures() {
    SpriteTable table;
    const auto add = [&](std::string name, std::vector<MaskShape> frames) {
        SpriteInfo& info = table.sprites.emplace_back();
        info.name = std::move(name);
        info.width = info.height = 32;
        for (MaskShape& mask : frames) info.frames.push_back({{}, std::move(mask)});
    };
    add("square", {box_shape(32, 32)});
    add("disc", {{MaskShape::Kind::circle, -30, -30, 30, 30, {}}});
    add("bar", {box_shape(300, 8)});
    add("corner", {{MaskShape::Kind::polygons,
                    -40,
                    -40,
                    40,
                    40,
                    {{4, {{{-40, -40}, {40, -40}, {40, -30}, {-40, -30}}}},
                     {4, {{{-40, -30}, {-30, -30}, {-30, 40}, {-40, 40}}}}}}});
    add("two_frames", {box_shape(10, 10), box_shape(400, 10)});
    add("empty", {{}});
    const auto& folder = test_folder();
    write_sprite_table(folder, table);
    load_sprite_data(folder);
}

class Collision : public testing::Test {
protected:
    void SetUp() override {
        static const RoomId room = [] {
            add_family<Solid>("Solid");
            add_type<Body, Instance>("Body");
            add_type<Wall, Body, Solid>("Wall", {.sprite = sprite(square)});
            add_type<Crate, Body>("Crate", {.sprite = sprite(square)});
            add_type<Mover, Body>("Mover",
                                  {.sprite = sprite(square),
                                   .collide = {on<Body, &Mover::meet_body>, on<Wall, &Mover::meet_wall>}});
            add_type<QuietMover, Mover>(
                "QuietMover", {.sprite = sprite(square), .collide = {on<Body, &QuietMover::meet_body>}});
            add_type<Blast, Body>("Blast", {.sprite = sprite(square), .collide = {on<Wall, &Blast::hit>}});
            add_type<Gunner, Body>("Gunner");
            return add_room("collision_test", {.width = 10000, .height = 10000});
        }();
        load_pictures();
        room_goto(room);
        frame_update();
        meetings.clear();
    }
    void TearDown() override {
        room_restart();  // empty again
        frame_update();
    }

    std::mt19937 dice{11};
    double between(double low, double high) {
        return std::uniform_real_distribution<double>(low, high)(dice);
    }
    int below(int count) { return static_cast<int>(dice() % static_cast<unsigned>(count)); }

    void rearrange(Body& body) {
        switch (below(6)) {
            case 0:
                body.x += between(-900, 900);
                break;
            case 1:
                body.y = between(-1500, 1500);
                break;
            case 2:
                body.image_angle = between(-400, 400);
                break;
            case 3:
                body.image_xscale = between(-3, 3);
                break;
            case 4:
                body.sprite_index = sprite(static_cast<Picture>(below(picture_count)));
                break;
            case 5:
                body.image_index = below(4);
                break;
        }
    }
};

TurnedMask plain_mask(const Instance& body) {
    TurnedMask mask;
    mask.set(
        &sprite_frame(sprite_info(body.mask_index ? body.mask_index : body.sprite_index), body.image_index)
             .mask,
        body.image_xscale, body.image_yscale, body.image_angle);
    return mask;
}

// All that pass the test, asked one by one.
template <class T, class Test>
std::vector<Instance*> everybody(const Instance* but, Test test) {
    std::vector<Instance*> result;
    RosterWalk walk(awake_of_kind(type_of<T>()), next_birth());
    while (Instance* one = walk.next())
        if (one != but && test(plain_mask(*one), one->position())) result.push_back(one);
    return result;
}

template <class T>
std::vector<Instance*> members(const Hits<T>& hits) {
    std::vector<Instance*> result;
    for (Member<T>& one : hits) result.push_back(&one);
    return result;
}

Instance* first(const std::vector<Instance*>& list) { return list.empty() ? nullptr : list.front(); }

TEST_F(Collision, QueriesFindWhatAskingEverybodyFinds) {
    std::vector<Ref<Body>> bodies;
    int hits = 0;
    for (int round = 0; round < 3000; ++round) {
        Body* body = bodies.empty()
                         ? nullptr
                         : get(bodies[static_cast<std::size_t>(below(static_cast<int>(bodies.size())))]);
        if (bodies.size() < 250 || !body) {
            const double x = between(-1500, 1500), y = between(-1500, 1500);
            body =
                below(2) ? static_cast<Body*>(&instance_create<Wall>(x, y)) : &instance_create<Crate>(x, y);
            bodies.push_back(*body);
        }
        rearrange(*body);
        if (round % 7 == 0)
            instance_destroy(bodies[static_cast<std::size_t>(below(static_cast<int>(bodies.size())))]);
        if (round % 500 == 0) activate_region({-1200, -1200, 1200, 1200});
        if (!instance_exists(*body)) continue;

        const double x = between(-1500, 1500), y = between(-1500, 1500), x2 = between(-1500, 1500),
                     y2 = between(-1500, 1500), radius = between(0, 200);
        const TurnedMask mine = plain_mask(*body);
        const auto touches_me = [&](const TurnedMask& mask, Vec2 place) {
            return MaskOutline(mine).overlaps(MaskOutline(mask), place - Vec2{x, y});
        };
        const auto in_place = everybody<Solid>(body, touches_me);
        ASSERT_EQ(members(body->instance_place_list<Solid>(x, y)), in_place);
        ASSERT_EQ(body->instance_place<Solid>(x, y), first(in_place));
        ASSERT_EQ(body->place_meeting<Solid>(x, y), !in_place.empty());
        ASSERT_EQ(
            Neighbours(*body, type_of<Solid>(), point_distance(body->position(), {x, y})).place_meeting(x, y),
            !in_place.empty());

        const auto in_circle = everybody<Body>(nullptr, [&](const TurnedMask& mask, Vec2 place) {
            return mask.meets_circle(Vec2{x, y} - place, radius);
        });
        ASSERT_EQ(members(collision_circle_list<Body>(x, y, radius)), in_circle);
        ASSERT_EQ(collision_circle<Body>(x, y, radius), first(in_circle));

        const auto at_point = everybody<Body>(body, [&](const TurnedMask& mask, Vec2 place) {
            return mask.covers(Vec2{x, y} - place);
        });
        ASSERT_EQ(body->collision_point<Body>(x, y), first(at_point));

        const auto on_line = everybody<Crate>(body, [&](const TurnedMask& mask, Vec2 place) {
            return mask.meets_line(Vec2{x, y} - place, Vec2{x2, y2} - place);
        });
        ASSERT_EQ(members(body->collision_line_list<Crate>(x, y, x2, y2)), on_line);
        const auto box_on_line = everybody<Crate>(body, [&](const TurnedMask& mask, Vec2 place) {
            return !mask.empty() && box_meets_line(mask.box(), Vec2{x, y} - place, Vec2{x2, y2} - place);
        });
        ASSERT_EQ(members(body->collision_line_list<Crate>(x, y, x2, y2, {.exact = false})), box_on_line);
        // The test of a blocker may ask a question itself.
        const auto in_a_crowd = [](Instance& one) { return one.place_meeting<Body>(one.x, one.y); };
        const Instance* blocker = body->collision_line_blocker<Crate>(x, y, x2, y2, {}, in_a_crowd);
        ASSERT_EQ(blocker != nullptr, std::any_of(on_line.begin(), on_line.end(),
                                                  [&](Instance* one) { return in_a_crowd(*one); }));

        const auto in_rectangle = everybody<Body>(nullptr, [&](const TurnedMask& mask, Vec2 place) {
            const Rect area{std::min(x, x2), std::min(y, y2), std::max(x, x2), std::max(y, y2)};
            return !mask.empty() && boxes_overlap(mask.box().moved(place), area);
        });
        ASSERT_EQ(members(collision_rectangle_list<Body>(x, y, x2, y2)), in_rectangle);
        hits += !in_place.empty() + !at_point.empty();

        std::vector<std::pair<double, Birth>> distances;
        RosterWalk walk(awake_of_kind(type_of<Wall>()), next_birth());
        while (Instance* one = walk.next())
            distances.push_back({one->distance_to_point(x, y), one->core.birth});
        std::sort(distances.begin(), distances.end());
        const int rank = below(8);
        const Wall* nth = instance_nearest_nth<Wall>(x, y, rank);
        ASSERT_EQ(nth == nullptr, distances.empty());
        if (nth) {
            const int last = static_cast<int>(distances.size()) - 1;
            ASSERT_EQ(nth->core.birth,
                      distances[static_cast<std::size_t>(std::clamp(rank - 1, 0, last))].second);
        }
    }
    EXPECT_GT(hits, 300);
}

// A loop that moves its members and asks for each: they are found where they are now, not where they were.
TEST_F(Collision, ALoopMayMoveItsMembersAndAskForEach) {
    for (int i = 0; i < 500; ++i) instance_create<Crate>(i * 40, 0);
    Mover& probe = instance_create<Mover>(-500, -500);
    for (Crate& crate : instances<Crate>()) {
        const double old_x = crate.x;
        EXPECT_EQ(probe.instance_place<Crate>(old_x, 0), &crate);
        crate.y += 3000;
        EXPECT_EQ(probe.instance_place<Crate>(old_x, 0), nullptr);
        EXPECT_EQ(probe.instance_place<Crate>(old_x, 3000), &crate);
    }
}

TEST_F(Collision, NobodyFindsItselfUnlessItAsksByName) {
    Crate& crate = instance_create<Crate>(100, 100);
    EXPECT_FALSE(crate.place_meeting<Crate>(100, 100));
    EXPECT_FALSE(crate.place_meeting(100, 100, crate));
    EXPECT_EQ(crate.collision_point<Crate>(100, 100), nullptr);
    EXPECT_EQ(crate.collision_point<Crate>(100, 100, {.not_me = false}), &crate);
    EXPECT_TRUE(crate.collision_point(84, 84, crate));
    EXPECT_FALSE(crate.collision_point(116, 100, crate));
    EXPECT_EQ(collision_point<Crate>(100, 100), &crate);

    Crate& twin = instance_create<Crate>(131, 100);
    EXPECT_TRUE(crate.place_meeting(100, 100, twin));
    EXPECT_FALSE(crate.place_meeting(99, 100, twin));
    instance_destroy(twin);
    EXPECT_FALSE(crate.place_meeting(100, 100, twin));
}

TEST_F(Collision, ALoopOverHitsSkipsWhoEndedMeanwhile) {
    for (int i = 0; i < 4; ++i) instance_create<Crate>(i, 0);
    int visited = 0;
    const Hits<Crate> hits = collision_circle_list<Crate>(0, 0, 50);
    for (Crate& crate : hits) {
        ++visited;
        instance_destroy(crate);
        instance_destroy(hits[2]);
    }
    EXPECT_EQ(hits.size(), 4);
    EXPECT_EQ(visited, 3);
}

TEST_F(Collision, ALockFindsTheFirstFitAlongTheWay) {
    Mover& eye = instance_create<Mover>(0, 0);
    instance_create<Crate>(900, 0);
    Crate& near = instance_create<Crate>(500, 70);
    Crate& beside = instance_create<Crate>(300, 200);
    const auto any = [](Body&) { return true; };
    EXPECT_EQ(eye.collision_circle_along<Body>(0, 0, 64, 0, 16, 128, any), &near);
    const auto far = [](Body& body) { return body.x > 600; };
    EXPECT_EQ(eye.collision_circle_along<Body>(0, 0, 64, 0, 16, 128, far)->x, 900);
    EXPECT_EQ(eye.collision_circle_along<Body>(0, 0, 64, 0, 16, 20, any), nullptr);
    EXPECT_EQ(eye.collision_circle_along<Body>(0, 0, 64, point_direction(0, 0, 300, 200), 16, 128, any),
              &beside);
}

TEST_F(Collision, BothSidesOfAMeetingHearOfItOnceTheOlderFirst) {
    instance_create<Crate>(3, 0);
    Mover& a = instance_create<Mover>(1, 0);
    Mover& b = instance_create<Mover>(2, 0);
    instance_create<Wall>(4, 0);
    instance_create<Wall>(0, 32);              // touches, no more
    Mover& c = instance_create<Mover>(33, 0);  // touches a, overlaps the others
    a.name = "a";
    b.name = "b";
    c.name = "c";
    using List = std::vector<std::string>;
    frame_update();
    EXPECT_EQ(meetings, (List{"a meets 3", "a meets 2", "b meets 1", "a meets 4", "a meets a wall",  //
                              "b meets 3", "b meets 4", "b meets a wall", "b meets 33", "c meets 2",
                              "c meets 3", "c meets 4", "c meets a wall"}));

    // Whom the first event throws away still hears of it, and meets nobody else there.
    meetings.clear();
    a.answer = [](Body& other) { other.x += 5000 + 100 * other.xstart; };
    frame_update();
    EXPECT_EQ(meetings, (List{"a meets 3", "a meets 2", "b meets 1", "a meets 4", "a meets a wall"}));

    // Who ends hears nothing.
    meetings.clear();
    b.x = 0;
    a.answer = [](Body& other) { instance_destroy(other); };
    frame_update();
    EXPECT_EQ(meetings, (List{"a meets 2"}));

    // Whose turn is over can still be run into, and hears of it first.
    meetings.clear();
    instance_create<Crate>(500, 0);
    instance_create<Mover>(1000, 0).name = "d";
    Mover& jumper = instance_create<Mover>(501, 0);
    jumper.name = "e";
    jumper.answer = [&](Body&) { jumper.x = 1001; };
    frame_update();
    EXPECT_EQ(meetings, (List{"e meets 500", "d meets 501", "e meets 1000"}));
}

TEST_F(Collision, ABlastOfOneStepHurtsTwiceAndItsSplintersWaitForTheNextFrame) {
    instance_create<Wall>(5, 0);
    instance_create<Gunner>(0, 0);
    frame_update();
    EXPECT_EQ(meetings, (std::vector<std::string>{"blast"}));
    frame_update();
    EXPECT_EQ(meetings, (std::vector<std::string>{"blast", "blast", "splinter"}));
    frame_update();
    EXPECT_EQ(meetings, (std::vector<std::string>{"blast", "blast", "splinter"}));
}

TEST_F(Collision, AChildReplacesOnlyTheHandlerAgainstTheSameKind) {
    QuietMover& quiet = instance_create<QuietMover>(0, 0);
    quiet.name = "q";
    instance_create<Wall>(5, 0);
    frame_update();
    EXPECT_EQ(meetings, (std::vector<std::string>{"q says nothing", "q meets a wall"}));
}

TEST_F(Collision, ABodyBlocksTheGridCellsThatItReachesInto) {
    const auto blocked = [](const PathGrid& grid) {
        std::string cells;
        for (int row = 0; row < grid.rows; ++row)
            for (int column = 0; column < grid.columns; ++column)
                if (!grid.is_free(column, row)) cells += std::to_string(row) + std::to_string(column) + ' ';
        return cells;
    };
    PathGrid grid = mp_grid_create(0, 0, 5, 5, 32, 32);
    Wall& wall = instance_create<Wall>(48, 80);
    wall.image_xscale = 2;
    wall.x += 16;  // its right edge touches the fourth column
    mp_grid_add_instances(grid, wall);
    EXPECT_EQ(blocked(grid), "21 22 ");

    grid = mp_grid_create(0, 0, 5, 5, 32, 32);
    wall.x = wall.y = 80;
    wall.image_xscale = 3;
    wall.image_yscale = 0.1;
    wall.image_angle = 45;  // from the lower left to the upper right: the other corners of its box stay free
    mp_grid_add_instances(grid, wall);
    EXPECT_EQ(blocked(grid), "12 13 21 22 23 31 32 ");
}

TEST_F(Collision, AWalkerGetsRoundACorner) {
    // A long wall between the walker and its goal, with a hook at the end that catches who turns both ways.
    for (int i = 0; i < 12; ++i) instance_create<Wall>(300, 100 + i * 32);
    for (int i = 0; i < 4; ++i) instance_create<Wall>(268 - i * 32, 100);
    Mover& walker = instance_create<Mover>(150, 250);
    walker.goal = {500, 250};
    int steps = 0;
    while (steps < 3000 && !(walker.position() == walker.goal)) {
        frame_update();
        ++steps;
        ASSERT_FALSE(walker.place_meeting<Solid>(walker.x, walker.y));
        ASSERT_LE(point_distance(walker.position(), {walker.xprevious, walker.yprevious}), 4.001);
    }
    EXPECT_LT(steps, 3000);
    EXPECT_EQ(walker.speed(), 0);
}

TEST_F(Collision, AStepTurnsOnlySoFarAndBacksAwayWithANegativeLength) {
    Mover& walker = instance_create<Mover>(0, 0);
    walker.mp_potential_step_object<Solid>(0, 100, 5);  // the goal is below, but it looks to the right
    EXPECT_EQ(walker.direction(), 330);
    EXPECT_EQ(walker.position(), polar(5, 330));
    Wall& wall = instance_create<Wall>(walker.x, walker.y);  // no way out: it turns on the spot
    walker.mp_potential_step_object<Solid>(0, 100, 5);
    EXPECT_EQ(walker.direction(), 0);
    EXPECT_EQ(walker.position(), polar(5, 330));
    instance_destroy(wall);

    walker.x = walker.y = 0;
    walker.set_direction(0);
    walker.mp_potential_step_object<Solid>(100, 0, -5);
    EXPECT_EQ(walker.position(), (Vec2{-5, 0}));
    walker.mp_potential_step_object<Solid>(-5, 0, 5);
    EXPECT_EQ(walker.position(), (Vec2{-5, 0}));
    walker.mp_potential_step_object<Solid>(-2, 0, 5);
    EXPECT_EQ(walker.position(), (Vec2{-2, 0}));
}

}  // namespace
