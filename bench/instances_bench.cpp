// The cost of a step in the usual world: tens of thousands of instances, some 1,500 of them awake, 60 moving.
#include <benchmark/benchmark.h>

#include <memory>

#include "engine/activation.h"
#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/room.h"

namespace {
struct BenchEntity : Instance {
    std::array<double, 40> shared{};  // about what every world entity carries
};
struct BenchProp final : BenchEntity {
    void create() override { set_alarm(0, 1); }
    void on_alarm(int) override { image_angle = random(360); }
};
struct BenchMover final : BenchEntity {
    void step() override {
        set_direction(direction() + random(20) - 10);
        set_speed(2);
        x += hspeed();
        y += vspeed();
        set_speed(0);
        if (x < 100 || y < 100 || x > 2500 || y > 2500) x = y = 1300;
    }
};
struct BenchController final : Instance {
    int count = 0;
    void begin_step() override {
        if (++count % 9 == 0) activate_region(view);
    }
    Rect view{0, 0, 2560, 2560};
};

// Instances spread evenly over a square of 38,400 px; about 1,500 of 40,000 lie within the view.
class World {
public:
    explicit World(int props, double side) {
        static const bool added = [] {
            add_type<BenchEntity, Instance>("BenchEntity");
            add_type<BenchProp, BenchEntity>("BenchProp");
            add_type<BenchMover, BenchEntity>("BenchMover");
            add_type<BenchController, Instance>("BenchController");
            return true;
        }();
        static const RoomId room = add_room("bench", {.width = 38400, .height = 38400});
        benchmark::DoNotOptimize(added);
        room_goto(room);
        frame_update();
        random_set_seed(1);
        controller = &instance_create<BenchController>(0, 0);
        controller->view = {0, 0, side, side};
        for (int i = 0; i < props; ++i) instance_create<BenchProp>(random(38400), random(38400));
        for (int i = 0; i < 60; ++i) instance_create<BenchMover>(random(2500), random(2500));
    }
    ~World() {
        game_end();
        frame_update();
    }
    BenchController* controller;
};

void step(benchmark::State& state) {
    const double side = 38400 * std::sqrt(1500.0 / static_cast<double>(state.range(0)));
    const World world(static_cast<int>(state.range(0)), side);
    for (int i = 0; i < 20; ++i) frame_update();
    for (auto _ : state) frame_update();
    state.counters["awake"] = instance_number<Instance>();
}
BENCHMARK(step)->Arg(1500)->Arg(40000)->Arg(400000)->Unit(benchmark::kMicrosecond);

void walk_across_the_world(benchmark::State& state) {
    const World world(40000, 7400);
    for (auto _ : state) {
        frame_update();
        world.controller->view = {world.controller->view.left + 10, 0, world.controller->view.right + 10,
                                  7400};
        if (world.controller->view.left > 30000) world.controller->view = {0, 0, 7400, 7400};
    }
}
BENCHMARK(walk_across_the_world)->Unit(benchmark::kMicrosecond);

void generate_a_world(benchmark::State& state) {
    for (auto _ : state) {
        const World world(40000, 7400);
        for (int i = 0; i < 9; ++i) frame_update();
    }
}
BENCHMARK(generate_a_world)->Unit(benchmark::kMillisecond);

void all_awake(benchmark::State& state) {
    const World world(40000, 38400);
    for (auto _ : state) frame_update();
}
BENCHMARK(all_awake)->Unit(benchmark::kMicrosecond);

void loop_over_movers(benchmark::State& state) {
    const World world(40000, 7400);
    for (int i = 0; i < 20; ++i) frame_update();
    double sum = 0;
    for (auto _ : state) {
        for (const BenchMover& mover : instances<BenchMover>()) sum += mover.x;
        noted.clear();
    }
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(loop_over_movers)->Unit(benchmark::kNanosecond);
}  // namespace
