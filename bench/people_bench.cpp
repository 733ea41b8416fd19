// A step of a busy city street: 50 people, with and without their minds, at peace and after a shot.
#include <benchmark/benchmark.h>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/game_loop.h"
#include "making/biomes/biomes.h"
#include "people/danger.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "played_game.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

// What the people do during the timed step. The first switches their minds off; panic and hunt are
// stirred up again before each step.
enum class Mood { bodies_only, peace, panic, hunt };

void enter_street() {
    load_whole_game();
    random_fix(11);
    session().fastStart = true;
    start_game("world");
    while (!game_flow().ready) game_step();
    const WorldGrid& grid = world_grid();
    // There is no break, so the camera ends at the last city cell in the list of roads. Without
    // one it stays where it was.
    for (const auto [i, j] : grid.road)
        if (grid.at(i, j).biome == &bio_city) {
            camera()->x = cell_pos(i);
            camera()->y = cell_pos(j);
        }
    game_flow().watched = true;  // nobody arrives to play
}

// Tops the street up to count people, at free spots at least 50 units inside the view. After 1,000
// tries it gives up, so a packed street may hold fewer but cannot hang the benchmark.
template <class Person>
void fill_up(const HumanKind& kind, int count) {
    const Rect seen = world_view().rect().grown(-50);
    for (int tries = 0; instance_number<Person>() < count && tries < 1000; ++tries) {
        const Vec2 at{random_range(seen.left, seen.right), random_range(seen.top, seen.bottom)};
        if (collision_circle<objAllPar>(at.x, at.y, 24)) continue;
        auto& one = instance_create<Person>(at.x, at.y);
        human_extract(one, new_human(kind));
        one.destOutsideView = false;
    }
}

void street_step(benchmark::State& state, Mood mood) {
    enter_street();
    for (int i = 0; i < 30; ++i) game_step();
    debug_switches().aiHumans = mood != Mood::bodies_only;
    for (auto _ : state) {
        // Refilling and alarming happen with the clock stopped; what is timed is the single game
        // step. Refilling each time keeps the crowd level when people die or leave.
        state.PauseTiming();
        fill_up<objCivilian>(human_civi_suburb, 40);
        fill_up<objGov>(human_popo, 10);
        const Vec2 middle = camera()->position();
        if (mood == Mood::panic) alarm_people(middle, 2000, nullptr);
        if (mood == Mood::hunt)
            for (objCivilian& one : instances<objCivilian>()) {
                // One wanted civilian is enough, hence the break after the first.
                wanted_add(&one, 1, 1);
                break;
            }
        state.ResumeTiming();
        game_step();
    }
    state.counters["people"] = instance_number<objHuman>();
    // The switch outlives this benchmark, so it is set back for whatever runs next.
    debug_switches().aiHumans = true;
}

BENCHMARK_CAPTURE(street_step, bodies_only, Mood::bodies_only)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(street_step, peace, Mood::peace)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(street_step, panic, Mood::panic)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(street_step, hunt, Mood::hunt)->Unit(benchmark::kMillisecond);

}  // namespace
