// How instances live: birth, the order of events, alarms, loops, ends, sleep and room changes.
#include "engine/instance.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <stdexcept>

#include "engine/activation.h"
#include "engine/frame.h"
#include "engine/input.h"
#include "engine/room.h"

namespace {
using Lines = std::vector<std::string>;
// Shared by all actors, so the order of its lines is the order of events across instances.
Lines heard;

struct Thing : Instance {};
// A family stands beside the chain of types: PreyActor is registered both as an Actor and as Prey,
// and loops over either find it.
struct Prey : Family<Thing> {};

// Writes down each of its events as "name event", and does what the test hangs onto that line.
struct Actor : Thing {
    // The create event comes before make can set a name, so births are heard as "new create".
    std::string name = "new";
    // The keys are events without the name, such as "alarm 0". A plan must not remove its own
    // entry while it runs.
    std::map<std::string, std::function<void()>> plan;

    void create() override { hear("create"); }
    void begin_step() override { hear("begin"); }
    void on_alarm(int number) override { hear("alarm " + std::to_string(number)); }
    void key_held(int key) override { hear("held " + std::to_string(key)); }
    void key_press(int key) override { hear("press " + std::to_string(key)); }
    void step() override { hear("step"); }
    void draw() override { hear("draw"); }
    void destroy() override { hear("destroy"); }
    void clean_up() override { hear("clean up"); }

private:
    // Writes the line first and acts afterwards, so whatever a plan sets off is heard after the
    // event that caused it.
    void hear(const std::string& event) {
        heard.push_back(name + " " + event);
        if (const auto planned = plan.find(event); planned != plan.end()) planned->second();
    }
};
struct PreyActor final : Actor {};

RoomId first_room, second_room;
// The second room calls whatever is in here when it starts, so each test can set its own without
// adding the room again.
std::function<void()> second_room_start;

class Instances : public testing::Test {
protected:
    void SetUp() override {
        // Types and rooms are added once for all tests; the room's id also serves as the mark that
        // this is done.
        if (!first_room) {
            add_family<Prey>("Prey");
            add_type<Thing, Instance>("Thing");
            add_type<Actor, Thing>("Actor");
            add_type<PreyActor, Actor, Prey>("PreyActor");
            first_room = add_room("first", {.width = 10000, .height = 10000});
            second_room = add_room("second", {.create = [] { second_room_start(); }});
        }
        second_room_start = [] {};
        input_reset();
        room_goto(first_room);
        // The change of room takes place in a frame, so one has to pass before the test begins,
        // and what it says is thrown away.
        frame_update();
        heard.clear();
    }
    void TearDown() override {
        game_end();
        frame_update();
        EXPECT_TRUE(game_ended());
    }

    template <class T = Actor>
    T& make(const std::string& name, double x = 0, double y = 0) {
        T& actor = instance_create<T>(x, y);
        actor.name = name;
        return actor;
    }
    // Forgets what was heard before, runs one frame and draws it if wanted. Lines from between two
    // frames are thus lost, such as the births in make.
    Lines frame(bool draw = false) {  // what is heard in one
        heard.clear();
        if (frame_update() && draw) frame_draw(DrawPhase::world);
        return heard;
    }
};
}  // namespace

TEST_F(Instances, AreDrawnInTheFrameOfTheirBirthAndBeginToActInTheNext) {
    Actor& parent = make("a");
    // One round for every phase in which the parent can give birth.
    for (const std::string phase : {"begin", "alarm 0", "held 84", "press 84", "step"}) {
        Ref<Actor> child;
        parent.plan[phase] = [&] {
            child = make("b");
            get(child)->set_alarm(0, 1);
        };
        parent.set_alarm(0, 1);
        input_key(84, true);
        input_begin_step();
        Lines lines = {"a begin", "a alarm 0", "a held 84", "a press 84", "a step", "a draw", "b draw"};
        // The birth is heard right after the parent's event. For "step" the line goes between "a
        // step" and "a draw".
        lines.insert(std::find(lines.begin(), lines.end(), "a " + phase) + 1, "new create");
        EXPECT_EQ(frame(true), lines) << phase;
        input_key(84, false);
        input_begin_step();
        parent.plan.clear();
        // The child's alarm of 1 rings in its first full frame: the frame of its birth didn't
        // count it down.
        EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "b alarm 0", "a step", "b step"})) << phase;
        instance_destroy(child);
    }
}

TEST_F(Instances, TheDeepestAreDrawnFirstAndTheLastOneCoversAll) {
    Actor &a = make("a"), &b = make("b"), &c = make("c");
    a.depth = -10;
    b.depth = c.depth = 5;
    // Depth orders only the drawing: equal depths go by age, and the steps keep the order of
    // creation.
    EXPECT_EQ(frame(true), (Lines{"a begin", "b begin", "c begin", "a step", "b step", "c step", "b draw",
                                  "c draw", "a draw"}));
}

TEST_F(Instances, AlarmsRunByNumberThenByAgeAndCountFrames) {
    Actor &a = make("a"), &b = make("b");
    a.set_alarm(3, 1);
    a.set_alarm(1, 2.9);  // cut to 2
    b.set_alarm(1, 1);
    b.set_alarm(0, 1);
    b.plan = {
        {"alarm 0",
         [&] {
             EXPECT_EQ(b.alarm(0), -1);
             b.set_alarm(0, 1);  // again, but not today
             a.set_alarm(2, 1);  // a later number: today
         }},
        {"alarm 1", [&] { a.set_alarm(1, 1), b.set_alarm(0, 0), b.set_alarm(11, 5), b.set_alarm(11, 2); }}};
    // Number 1 of a goes from 2 to 1 and doesn't ring. When b then sets it anew, a's turn for that
    // number is over, so it rings tomorrow.
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "b alarm 0", "b alarm 1", "a alarm 2", "a alarm 3",
                              "a step", "b step"}));
    // Set to 5 and then to 2, the later value counts. Number 11 comes after number 1, so it is
    // counted down in this very frame.
    EXPECT_EQ(b.alarm(11), 1);
    // Number 0 of b is missing: setting it to 0 called off the ring that was due.
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "a alarm 1", "b alarm 11", "a step", "b step"}));
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "a step", "b step"}));
}

TEST_F(Instances, AreGoneAtOnceWhenDestroyedWhileTheirHandlerGoesOn) {
    Actor &a = make("a"), &b = make("b"), &c = make("c");
    const Ref<Actor> ref = b;
    // Destroying it again from its own destroy event does nothing, neither by reference nor by
    // handle; the event is heard once.
    b.plan = {{"destroy", [&] { instance_destroy(b), instance_destroy(ref); }}};
    a.plan = {{"step", [&] {
                   instance_destroy(b);
                   EXPECT_FALSE(instance_exists(ref) || instance_alive(ref) || get(ref));
                   EXPECT_EQ(instance_number<Thing>(), 2);
                   // A handle to something gone must never match a newer instance.
                   EXPECT_NE(Ref<Actor>(make("d")), ref);
                   // The object itself can still be written to while the handler runs, although no
                   // handle leads to it.
                   b.name = "still here";
               }}};
    c.plan = {{"step", [&] {
                   instance_destroy(c);
                   c.set_alarm(0, 1);
                   heard.push_back(c.name + " goes on");
               }}};
    // Without "b step", since b was gone before its turn, and without a step of d, which begins to
    // act in the next frame.
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "c begin", "a step", "b destroy", "b clean up",
                              "new create", "c step", "c destroy", "c clean up", "c goes on"}));
    a.plan.clear();
    EXPECT_EQ(frame(), (Lines{"a begin", "d begin", "a step", "d step"}));
}

TEST_F(Instances, LoopsVisitInOrderOfCreationWhateverHappensInThem) {
    std::vector<Ref<Actor>> all;
    for (int i = 0; i < 200; ++i) {
        const std::string name = std::to_string(i);
        // Even numbers are prey, and each actor stands at the x of its number, so regions can be
        // read as ranges of numbers.
        all.push_back(i % 2 ? make(name, i) : make<PreyActor>(name, i));
    }
    Actor& controller = make("controller", 1e6);
    controller.plan = {{"begin", [&] { activate_region({50, -1, 99, 1}); }}};
    frame();

    // Seen from 60: 50 to 59 are visited already. 70 falls, 100 to 119 wake, 90 to 99 fall asleep.
    Lines visited;
    // The loop must cope with births, ends, waking and sleeping in its own body.
    for (Actor& actor : instances<Actor>()) {
        visited.push_back(actor.name);
        make("newborn");
        if (actor.name != "60") continue;
        instance_destroy(all[70]);
        activate_region({40, -1, 89, 1});
        activate_region({40, -1, 119, 1});
        // The list wakes instances wherever they are. 110 and the controller lie ahead and will be
        // visited; 5 is awake as well, but its turn has passed.
        activate_region({40, -1, 89, 1}, {all[110], all[5], actor, controller});
    }
    Lines expected;
    // Neither 40 to 49, woken behind the loop, nor any newborn is visited.
    for (int i = 50; i < 90; ++i) {
        if (i != 70) expected.push_back(std::to_string(i));
    }
    expected.insert(expected.end(), {"110", "controller"});
    EXPECT_EQ(visited, expected);

    int prey = 0;
    for (Thing& thing : instances<Prey>()) prey += is<PreyActor>(thing) && !as<Prey>(get(all[41]));
    EXPECT_EQ(prey, 25 - 1 + 1);  // 40 to 88 without 70, and 110
    EXPECT_EQ(instance_number<Prey>(), prey);
    // 47 would be nearer, but it isn't prey.
    EXPECT_EQ(instance_nearest<Prey>(47.4, 0), get(all[48]));
    int everybody = 0;
    for ([[maybe_unused]] Thing& thing : instances_all<Thing>()) ++everybody;
    // 201 were made, one was destroyed, and each visit added a newborn. Sleepers count here.
    EXPECT_EQ(everybody, 200 + static_cast<int>(visited.size()));
}

TEST_F(Instances, SleepersWaitAsTheyWere) {
    Actor& controller = make("a");
    Actor& sleeper = make("b", 5000, 5000);
    const Ref<Actor> ref = sleeper;
    sleeper.set_alarm(0, 3);
    sleeper.set_speed(10);
    Rect region{0, 0, 100, 100};
    controller.plan = {{"begin", [&] { activate_region(region); }}};
    // The controller acts first and sends b to sleep before b's own begin event.
    EXPECT_EQ(frame(), (Lines{"a begin", "a step"}));  // within the same phase
    frame();
    EXPECT_FALSE(instance_exists(ref) || get(ref));
    EXPECT_TRUE(instance_alive(ref));
    EXPECT_EQ(sleeper.alarm(0), 3);
    EXPECT_EQ(sleeper.x, 5000);
    // A search by place finds sleepers too.
    EXPECT_EQ(instances_within({4900, 4900, 5100, 5100}), std::vector<Instance*>{&sleeper});
    EXPECT_EQ(instances_within({-1, -1, 6000, 6000}).size(), 2);

    // Moved in its sleep, it wakes by its new place.
    controller.plan["step"] = [&] { get_alive(ref)->x = 9000; };
    frame();
    controller.plan.erase("step");
    region = {8900, 4900, 9100, 5100};
    // a lies outside this region, yet it goes on acting, having asked for the region in its own
    // event.
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "a step", "b step"}));
    frame();
    // The alarm of 3 rings in the third frame awake; the frames asleep didn't count. It also moved
    // 10 in each of the three, from 9000 to 9030.
    EXPECT_EQ(frame(), (Lines{"a begin", "b begin", "b alarm 0", "a step", "b step"}));
    EXPECT_EQ(sleeper.x, 9030);

    region = {0, 0, 1, 1};
    frame();
    activate_region({8900, 4900, 9100, 5100},
                    {controller, sleeper, sleeper});  // wakes once, for whatever reasons
    EXPECT_TRUE(instance_exists(ref));
    // Awake when the frame starts, b is asleep again before its turn, as the controller still asks
    // for the small region.
    EXPECT_EQ(frame(), (Lines{"a begin", "a step"}));
    EXPECT_FALSE(instance_exists(ref));
    instance_destroy(ref);
    EXPECT_FALSE(instance_alive(ref));
    // Wakes every sleeper, but must not bring back one that was destroyed in its sleep.
    instance_activate_all();
    EXPECT_EQ(frame(), (Lines{"a begin", "a step"}));
}

TEST_F(Instances, RoomsChangeAfterThePhaseAndCleanUpBeforeTheNextBegins) {
    Actor &a = make("a"), &b = make("b", 5000), &c = make("c");
    activate_region({-1, -1, 1, 1});  // b sleeps
    // Of two requests for a room, the later one counts.
    a.plan = {{"begin", [] { room_restart(), room_goto(second_room); }},
              {"clean up", [&] { instance_destroy(c), make("dropped"); }}};
    second_room_start = [] { heard.push_back("start"); };
    // The begin phase is finished for c, but there is no step and no drawing. The sleeper is
    // cleaned up too, and "dropped" leaves no line, not even a birth.
    EXPECT_EQ(frame(true),
              (Lines{"a begin", "c begin", "a clean up", "c destroy", "c clean up", "b clean up", "start"}));
    EXPECT_EQ(room_current(), second_room);
    EXPECT_EQ(instance_number<Instance>(), 0);

    room_restart();
    EXPECT_EQ(frame(), (Lines{"start"}));
    (void)b;
}

TEST_F(Instances, AKeptRoomStandsStillUntilSomebodyComesBackOrDropsIt) {
    Actor& a = make("a");
    const Ref<Actor> ref = a;
    Ref<Actor> menu;
    a.set_alarm(2, 2);
    // Doesn't check for null, so the menu must still be there when a is cleaned up.
    a.plan = {{"clean up", [&] { get_alive(menu)->set_alarm(0, 9); }}};
    second_room_start = [&] { menu = make("menu"); };
    for (const bool dropped : {false, true}) {
        room_persistent = true;
        room_speed = 144;
        room_goto(second_room);
        frame();
        // Speed and persistence belong to each room, so the second one starts with its own.
        EXPECT_EQ(room_speed, 60);
        EXPECT_FALSE(room_persistent);
        EXPECT_FALSE(instance_exists(ref));
        EXPECT_TRUE(instance_alive(ref));
        EXPECT_EQ(frame(), (Lines{"menu begin", "menu step"}));
        if (dropped) room_drop(first_room);
        room_goto(first_room);
        // room_drop only marks the room: the cleaning up is heard in the next frame, before that
        // of the room being left.
        EXPECT_EQ(frame(), dropped ? (Lines{"a clean up", "menu clean up"}) : (Lines{"menu clean up"}));
        EXPECT_EQ(room_speed, dropped ? 60 : 144);
        EXPECT_EQ(instance_exists(ref), !dropped);
        if (dropped) break;
        EXPECT_EQ(frame(), (Lines{"a begin", "a step"}));
        // The alarm was set to 2 before leaving and rings in the second frame after the return, so
        // no time passed for it.
        EXPECT_EQ(frame(), (Lines{"a begin", "a alarm 2", "a step"}));
    }
}

TEST_F(Instances, MistakesNameWhoMadeThem) {
    Actor& a = make("a");
    // Alarm numbers end at 11.
    a.plan = {{"step", [&] { a.set_alarm(12, 1); }}};
    try {
        frame();
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "Actor, Step: there is no such alarm");
    }
    // A family only groups types, so nothing can be created from it.
    EXPECT_THROW(instance_create(type_of<Prey>(), 0, 0), std::logic_error);
}
