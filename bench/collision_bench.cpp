// Queries in a crowded neighbourhood: 1,500 bodies near the view, 200 of them moving.
#include <benchmark/benchmark.h>

#include <random>

#include "bench_pictures.h"
#include "engine/collision_neighbours.h"
#include "engine/frame.h"
#include "engine/instance.h"
#include "engine/path_grid.h"
#include "engine/room.h"

namespace {

// Mover derives from Body, so a question about Body covers the moving ones as well as those that
// stand still.
struct Body : Instance {};
struct Mover : Body {
    int meetings = 0;
    void meet(Body&) { ++meetings; }
};

constexpr int body_count = 1500, mover_count = 200;
constexpr double width = 3400, height = 2000;  // what is awake around the view of a walking player

class Crowd : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // The library calls SetUp again for every run, but the pictures, types and room are to be
        // added once per process; the static sees to that. Body is added before Mover, which names
        // it as its parent.
        static const RoomId room = [] {
            load_bench_pictures();
            add_type<Body, Instance>("Body");
            add_type<Mover, Body>("Mover", {.collide = {on<Body, &Mover::meet>}});
            return add_room("collision_bench", {.width = width, .height = height});
        }();
        room_goto(room);
        frame_update();
        for (int i = 0; i < body_count; ++i) {
            Body& body = i < mover_count ? instance_create<Mover>(0, 0) : instance_create<Body>(0, 0);
            body.x = between(0, width);
            body.y = between(0, height);
            body.sprite_index = SpriteId{i % 4};
            // Every third body stays unturned, 500 of the 1,500. As 3 and 4 share no factor, each
            // of the four masks occurs both turned and unturned.
            body.image_angle = i % 3 ? between(0, 360) : 0;
            bodies.push_back(&body);
        }
        // Bodies are created at 0, 0 and placed afterwards, so a frame is run before anything is
        // measured.
        renew();
    }
    void TearDown(benchmark::State&) override {
        bodies.clear();
        game_end();
        frame_update();
    }

protected:
    double between(double low, double high) {
        return std::uniform_real_distribution<double>(low, high)(dice);
    }
    void renew() { frame_update(); }
    // Each mover takes a step and asks its questions; the time of one question counts.
    template <class Ask>
    void each_mover(benchmark::State& state, Ask ask) {
        for (auto _ : state) {
            for (Mover& mover : instances<Mover>()) {
                noted.clear();  // as if each did it in its own Step
                note(mover);
                mover.x += between(-5, 5);
                mover.y += between(-5, 5);
                mover.image_angle += 3;
                // Keeps the answer in use; otherwise the compiler could drop a question whose
                // result nobody reads.
                benchmark::DoNotOptimize(ask(mover));
            }
        }
        state.SetItemsProcessed(state.iterations() * mover_count);
        // The rate is questions per second, and inverting it gives seconds per question: 1,000
        // iterations in .1 s are 200,000 questions, so .5 microseconds each.
        state.counters["each"] =
            benchmark::Counter(static_cast<double>(state.iterations()) * mover_count,
                               benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
    }
    // SetUp does not reseed this, so a further run on the same fixture goes on in the sequence and
    // gets another layout.
    std::mt19937 dice{5};
    std::vector<Body*> bodies;
};

BENCHMARK_F(Crowd, OnlyMoving)(benchmark::State& state) {  // part of all the others
    each_mover(state, [](Mover& m) { return m.bbox_left(); });
}
BENCHMARK_F(Crowd, PlaceMeeting)(benchmark::State& state) {
    each_mover(state, [](Mover& m) { return m.place_meeting<Body>(m.x + 4, m.y); });
}
BENCHMARK_F(Crowd, InstancePlace)(benchmark::State& state) {
    each_mover(state, [](Mover& m) { return m.instance_place<Body>(m.x + 4, m.y); });
}
BENCHMARK_F(Crowd, Line600)(benchmark::State& state) {
    each_mover(state, [&](Mover& m) {
        // The angle grows by 3 with each pass, so the ray sweeps round and meets ever different
        // bodies.
        const Vec2 to = m.position() + polar(600, m.image_angle);
        return m.collision_line<Body>(m.x, m.y, to.x, to.y);
    });
}
BENCHMARK_F(Crowd, LineOfSight600)(benchmark::State& state) {
    each_mover(state, [&](Mover& m) {
        const Vec2 to = m.position() + polar(600, m.image_angle);
        // The filter accepts every Body: it adds the cost of the call without ruling anything out.
        return m.collision_line_blocker<Body>(m.x, m.y, to.x, to.y, {}, [](Body&) { return true; });
    });
}
BENCHMARK_F(Crowd, Circle)(benchmark::State& state) {
    each_mover(state, [](Mover& m) { return m.collision_circle<Body>(m.x, m.y, 32); });
}
BENCHMARK_F(Crowd, ThirdNearest)(benchmark::State& state) {
    each_mover(state, [](Mover& m) { return instance_nearest_nth<Body>(m.x, m.y, 3); });
}
BENCHMARK_F(Crowd, PotentialStep)(benchmark::State& state) {
    each_mover(state, [](Mover& m) {
        // The target is the middle of the room. The step moves the mover itself, so its new x
        // serves as the answer.
        m.mp_potential_step_object<Body>(1700, 1000, 2);
        return m.x;
    });
}
BENCHMARK_F(Crowd, PushOut512Places)(benchmark::State& state) {
    each_mover(state, [](Mover& m) {
        Neighbours around(m, type_of<Body>(), 128);
        int taken = 0;
        // Integer division gives offsets from 0 to 127, each asked four times, which keeps them
        // below the 128 that `around` was made with. The figure covers gathering the neighbours
        // once and all 512 questions.
        for (int i = 0; i < 512; ++i) taken += around.place_meeting(m.x + i / 4, m.y);
        return taken;
    });
}

// A whole frame in which all movers meet whom they overlap, each other included.
BENCHMARK_F(Crowd, Meetings)(benchmark::State& state) {
    for (auto _ : state) {
        for (Mover& mover : instances<Mover>()) mover.x += between(-5, 5);
        frame_update();
    }
    double meetings = 0;
    for (const Mover& mover : instances<Mover>()) meetings += mover.meetings;
    state.counters["meetings"] = meetings / static_cast<double>(state.iterations());
}

// One event that creates a crowd and asks for each newcomer whether its place was free: must grow evenly.
BENCHMARK_DEFINE_F(Crowd, CreateAndAsk)(benchmark::State& state) {
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i) {
            // Ten room heights further down, newcomers are far from the standing crowd and can
            // only meet each other. The same offset lets the clean-up below find them by y >
            // height, as the crowd itself stays within the room.
            Body& body = instance_create<Body>(between(0, width), between(0, height) + 10 * height);
            body.sprite_index = SpriteId{2};
            if (body.place_meeting<Body>(body.x, body.y)) instance_destroy(body);
        }
        // Removing the newcomers is not timed, and every iteration starts again from the same
        // crowd.
        state.PauseTiming();
        for (Body& body : instances<Body>())
            if (body.y > height) instance_destroy(body);
        frame_update();
        state.ResumeTiming();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
// Four times as many newcomers should take about four times as long, so items per second should
// stay nearly level between the two.
BENCHMARK_REGISTER_F(Crowd, CreateAndAsk)->Arg(1000)->Arg(4000);

void PathOver150Cells(benchmark::State& state) {
    PathGrid grid = mp_grid_create(0, 0, 150, 150, 256, 256);
    for (int i = 0; i < 150; ++i)
        for (int j = 0; j < 150; ++j)
            if (i % 6 && j % 6) mp_grid_add_cell(grid, i, j);  // blocks of houses, roads between
    // The grid is built once, outside the timing. Start and goal both lie on free crossings: cell
    // 0, 0 and the middle of cell 144, 144, where 144 is a multiple of 6.
    for (auto _ : state)
        benchmark::DoNotOptimize(mp_grid_path(grid, {100, 100}, {144.5 * 256, 144.5 * 256}, false));
}
BENCHMARK(PathOver150Cells);

}  // namespace
