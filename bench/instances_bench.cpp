// The cost of a step in the usual world: tens of thousands of instances, some 1,500 of them awake, 60 moving.
#include <benchmark/benchmark.h>

#include "bench_pictures.h"
#include "engine/activation.h"
#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/room.h"

namespace {
// The side of the square the controller keeps awake. It also sets how far the props spread: 1,500
// props fill exactly one such square, so a bigger world grows in area and not in crowding.
constexpr double view_side = 2600;

struct BenchEntity : Instance {
    std::array<double, 40> shared{};  // about what every world entity carries
    void create() override { sprite_index = SpriteId{irandom(bench_picture_count - 1)}; }
};
struct BenchProp final : BenchEntity {
    void create() override {
        BenchEntity::create();
        set_alarm(0, 1);
    }
    void on_alarm(int) override { image_angle = random(360); }
};
// Looks for its way and along a line of sight, moves, and is pushed out of what it hits.
struct BenchMover final : BenchEntity {
    // Speed serves here to split the direction into hspeed and vspeed. It goes back to 0 before
    // the step ends, so that no speed is left over once the mover has placed itself.
    void step() override {
        set_direction(direction() + random(20) - 10);
        if (collision_line<BenchEntity>(x, y, x + lengthdir_x(600, direction()),
                                        y + lengthdir_y(600, direction())))
            set_direction(direction() + 5);
        set_speed(2);
        // The axes are tried one after the other, so a mover blocked on one still slides along the
        // other. The second test already uses the new x.
        if (!place_meeting<BenchEntity>(x + hspeed(), y)) x += hspeed();
        if (!place_meeting<BenchEntity>(x, y + vspeed())) y += vspeed();
        set_speed(0);
        image_angle = direction();
        if (x < 100 || y < 100 || x > view_side - 100 || y > view_side - 100) x = y = view_side / 2;
    }
    // Moves away from the other's position one unit at a time and stops as soon as the two no
    // longer touch. The limit of 16 ends the loop when they are too deep in each other.
    void push_out(BenchEntity& other) {
        const Vec2 away = polar(1, point_direction(other.position(), position()));
        for (int i = 0; i < 16 && place_meeting(x, y, other); ++i) {
            x += away.x;
            y += away.y;
        }
    }
};
struct BenchController final : Instance {
    Rect view{0, 0, view_side, view_side};
    int count = 0;
    void begin_step() override {
        // The first activation comes at the ninth step; until then everything created stays awake.
        // A changed view takes effect at the next multiple of nine.
        if (++count % 9 == 0) activate_region(view);
    }
    void draw() override {  // as many passes as the world renderer has
        for (int pass = 0; pass < 10; ++pass) {
            for (const BenchEntity& entity : instances<BenchEntity>()) sum += entity.image_index;
        }
    }
    double sum = 0;
};

// As crowded as the game's land: some 1,500 of the instances lie within the view, the others sleep.
class World {
public:
    explicit World(int props) {
        // A static local, so pictures, types and the room are registered by the first World and
        // shared by the later ones.
        static const RoomId room = [] {
            load_bench_pictures();
            add_type<BenchEntity, Instance>("BenchEntity");
            add_type<BenchProp, BenchEntity>("BenchProp");
            add_type<BenchMover, BenchEntity>("BenchMover",
                                              {.collide = {on<BenchEntity, &BenchMover::push_out>}});
            add_type<BenchController, Instance>("BenchController");
            return add_room("bench", {.width = 50000, .height = 50000});
        }();
        room_goto(room);
        frame_update();
        random_set_seed(1);
        controller = &instance_create<BenchController>(0, 0);
        // Keeps the density constant: 40,000 props give 2600 * sqrt(26.7), about 13,400 units a
        // side, and 400,000 about 42,500, which still fits the room's 50,000.
        side = view_side * std::sqrt(props / 1500.0);
        for (int i = 0; i < props; ++i) instance_create<BenchProp>(random(side), random(side));
        // Movers start inside the view whatever the number of props, so their work is the same in
        // each row.
        for (int i = 0; i < 60; ++i) instance_create<BenchMover>(random(view_side), random(view_side));
    }
    ~World() {
        game_end();
        frame_update();
    }
    BenchController* controller;
    double side;
};

void step(benchmark::State& state) {
    const World world(static_cast<int>(state.range(0)));
    // Twenty updates take the controller past its activations at steps 9 and 18, so the timed
    // steps start with the crowd already asleep.
    for (int i = 0; i < 20; ++i) frame_update();
    for (auto _ : state) frame_update();
    state.counters["awake"] = instance_number<Instance>();
}
BENCHMARK(step)->Arg(1500)->Arg(40000)->Arg(400000)->Unit(benchmark::kMicrosecond);

void loops_of_a_drawing(benchmark::State& state) {
    const World world(40000);
    for (int i = 0; i < 20; ++i) frame_update();
    for (auto _ : state) frame_draw(DrawPhase::world);
}
BENCHMARK(loops_of_a_drawing)->Unit(benchmark::kMicrosecond);

void walk_across_the_world(benchmark::State& state) {
    const World world(40000);
    double left = 0;
    for (auto _ : state) {
        frame_update();
        // The view moves 10 units an update and so 90 between two activations. Past the last full
        // view it starts again at 0.
        left = left > world.side - view_side ? 0 : left + 10;
        world.controller->view = {left, 0, left + view_side, view_side};
    }
}
BENCHMARK(walk_across_the_world)->Unit(benchmark::kMicrosecond);

// Creation, everybody's alarm 0 and the first falling asleep of 40,000.
void generate_a_world(benchmark::State& state) {
    for (auto _ : state) {
        // Built and torn down inside the loop, so the destructor's work is timed as well.
        const World world(40000);
        for (int i = 0; i < 9; ++i) frame_update();
    }
}
BENCHMARK(generate_a_world)->Unit(benchmark::kMillisecond);

void all_awake(benchmark::State& state) {
    const World world(40000);
    world.controller->view = {0, 0, world.side, world.side};
    for (auto _ : state) frame_update();
}
BENCHMARK(all_awake)->Unit(benchmark::kMicrosecond);
}  // namespace
