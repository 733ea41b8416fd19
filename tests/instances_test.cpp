// How instances live: birth, events in their order, alarms, loops, ends, sleep and room changes.
#include "engine/instance.h"

#include <gtest/gtest.h>

#include "engine/activation.h"
#include "engine/frame.h"
#include "engine/room.h"

namespace {
std::vector<std::string> log_lines;

struct Thing : Instance {};
struct Prey : Family<Thing> {};
struct Walker : Thing {
    std::string name;
    void create() override { set_alarm(0, 1); }
    void begin_step() override { log_lines.push_back(name + " begin"); }
    void on_alarm(int number) override { log_lines.push_back(name + " alarm " + std::to_string(number)); }
    void step() override { log_lines.push_back(name + " step"); }
    void destroy() override { log_lines.push_back(name + " destroy"); }
    void clean_up() override { log_lines.push_back(name + " clean up"); }
};

class Instances : public testing::Test {
protected:
    void SetUp() override {
        static const RoomId room = [] {
            add_family<Prey>("Prey");
            add_type<Thing, Instance>("Thing");
            add_type<Walker, Thing, Prey>("Walker");
            return add_room("instances_test", {.width = 10000, .height = 10000});
        }();
        room_goto(room);
        frame_update();
        log_lines.clear();
    }
    void TearDown() override {
        game_end();
        frame_update();
    }
};
}  // namespace

TEST_F(Instances, SmokeTest) {
    Walker& walker = instance_create<Walker>(10, 20);
    walker.name = "w";
    frame_update();
    EXPECT_EQ(instance_number<Prey>(), 1);
    instance_destroy(walker);
    EXPECT_EQ(log_lines,
              (std::vector<std::string>{"w begin", "w alarm 0", "w step", "w destroy", "w clean up"}));
}
