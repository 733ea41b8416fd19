// whole_worlds [--from SEED] [--games N] [--jobs N]: makes N new worlds, tells what stands in their
// districts, and whether all that is counted there exists and can be reached. Names the seeds that fail.
#include <cmath>
#include <cstdio>

#include "economy/dig_spot.h"
#include "economy/event_trigger.h"
#include "economy/hidden_pack.h"
#include "enemies/crystal.h"
#include "enemies/pearl_fort.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "engine/activation.h"
#include "engine/game_loop.h"
#include "environment/building_parts.h"
#include "environment/plants.h"
#include "environment/rock.h"
#include "environment/shroom.h"
#include "environment/street_light.h"
#include "environment/tree.h"
#include "making/biomes/cell_frame.h"
#include "making/buildings/blueprints.h"
#include "making/generation/footing.h"
#include "many_games.h"
#include "people/human.h"
#include "sprites/world.h"
#include "vehicles/wreck.h"
#include "world/game_flow.h"
#include "world/objectives.h"

namespace {

// ---- What stands where

struct World {
    struct Row {
        const char* words;
        double wanted, found, of;  // per `of`, if that isn't 1
    };
    // One world fills 24 of these 32 rows: 12 from count_shops(), 10 from count_wilds() and 2 from
    // look_for_objectives(). tell() doesn't check the limit, so raise it before adding more than
    // eight.
    Row rows[32] = {};
    int count = 0;
    // Holds this text until a Check is made, so a world that never got that far counts as failed.
    char fault[160] = "was not made";

    // Each world must tell the same rows in the same order, because main() adds up the worlds by
    // row number.
    void tell(const char* words, double wanted, double found, double of = 1) {
        rows[count++] = {words, wanted, found, of};
    }
};

// Positions turned into cells index these tables directly, so they must lie in 0 to 149.
constexpr int side = 150;
using Cells = std::array<std::array<bool, side>, side>;

// Marks the cell of each thing's own position, for all the listed types in one table. A wide thing
// marks one cell, and several things in a cell count once.
template <class... Things>
Cells cells_with() {
    Cells cells{};
    const auto note = [&cells](const Instance& one) { cells[pos_cell(one.x)][pos_cell(one.y)] = true; };
    const auto note_all = [&note](const auto& things) {
        for (const Instance& one : things) note(one);
    };
    (note_all(instances<Things>()), ...);
    return cells;
}

void count_shops(World& world) {
    struct Kind {
        // A null text leaves out that row. Apartments and offices have no `words`, so they don't
        // count among the shops either.
        const char *words, *words_in_city;
        double usual, in_city;  // of 225 plots
        bool (*is_one)(const objBuild&);
    };
    constexpr double none = 0;
    constexpr Kind kinds[] = {
        {"restaurants", "restaurants on 225 city plots", 38, 21,
         [](const objBuild& one) { return is<objRestau>(one); }},
        {"hospitals", "hospitals on 225 city plots", 18, 13,
         [](const objBuild& one) { return one.propScript == &bp_hospital; }},
        {"weapon stores", "weapon stores on 225 city plots", 32, 15,
         [](const objBuild& one) { return is<objWepStore>(one); }},
        {"tool stores", "tool stores on 225 city plots", 28, 15,
         [](const objBuild& one) { return is<objToolStore>(one); }},
        {"filling stations", nullptr, 40, none,
         [](const objBuild& one) { return one.sprite_index == spr::build_station_canopy; }},
        {nullptr, "apartments and offices on 225 city plots", none, 43,
         [](const objBuild& one) {
             return one.propScript == &bp_appartment || one.sprite_index == spr::build_office_1 ||
                    one.sprite_index == spr::build_office_2;
         }},
    };
    const WorldGrid& grid = world_grid();
    const Cells built = cells_with<objBuild>();
    int plots = 0, empty = 0;
    for (const CellIndex at : grid.area) {
        const Cell& cell = grid.at(at.i, at.j);
        // A plot is a city cell without a path.
        if (cell.biome != &bio_city || cell.path > 0) continue;
        ++plots;
        // Both tests are needed: `built` knows just the one cell where a building has its
        // position, so cell.over has its say on the others.
        empty += !built[at.i][at.j] && cell.over < 0;
    }
    double shops = 0, seen_together = 0;
    for (const Kind& kind : kinds) {
        int all = 0, in_city = 0;
        std::vector<CellIndex> places;
        for (const objBuild& house : instances<objBuild>()) {
            if (!kind.is_one(house)) continue;
            ++all;
            places.push_back({pos_cell(house.x), pos_cell(house.y)});
            in_city += grid.look_at(house.x, house.y).biome == &bio_city;
        }
        if (kind.words) {
            world.tell(kind.words, kind.usual, all);
            shops += all;
            // Counts the shops that have another of their kind at most 4 cells away in i and 2 in
            // j. Shops at (10, 10) and (14, 12) both count; with the second at (15, 10) neither
            // does. Two in the same cell don't see each other.
            seen_together += static_cast<double>(std::ranges::count_if(places, [&places](CellIndex at) {
                return std::ranges::any_of(places, [at](CellIndex other) {
                    return other != at && std::abs(other.i - at.i) < 5 && std::abs(other.j - at.j) < 3;
                });
            }));
        }
        // Scales to 225 plots: 30 restaurants on 450 city plots are 30 per 2, so 15.
        if (kind.words_in_city) world.tell(kind.words_in_city, kind.in_city, in_city, plots / 225.0);
    }
    world.tell("% of shops with their like in the picture", 21, 100 * seen_together, shops);
    world.tell("empty ones of 225 city plots", 49, empty, plots / 225.0);
}

void count_wilds(World& world) {
    const WorldGrid& grid = world_grid();
    const Cells trees = cells_with<objTreeTop>(), rocks = cells_with<objRock>(),
                boulders = cells_with<objRockBig>(), shrooms = cells_with<objShroom>(),
                bushes = cells_with<objBush, objBushFruit>();
    // `kinds` comes last, so its value is the number of growths and sizes the arrays below.
    enum Growth { tree, boulder, rock, shroom, bush, pond, nothing, kinds };
    double forest[kinds] = {}, swamp[kinds] = {}, forests = 0, swamps = 0, roads = 0;
    for (int i = 0; i < side; ++i)
        for (int j = 0; j < side; ++j) {
            const CellFrame at(i, j);
            roads += &at.biome == &bio_ruined_city && at.on_road();
            const bool in_forest = &at.biome == &bio_forest;
            // Roads and cells with two or more blocks are left out of both the counts and the
            // totals, so the shares speak of open ground.
            if ((!in_forest && &at.biome != &bio_swamp) || at.on_road() || at.blocks() >= 2) continue;
            // Each cell counts for one growth, the first that fits in this order. A cell with a
            // tree and a bush counts as a tree, so the wanted share of bushes means cells with
            // nothing earlier in the list.
            const Growth held = at.cell.water    ? pond
                                : trees[i][j]    ? tree
                                : boulders[i][j] ? boulder
                                : rocks[i][j]    ? rock
                                : shrooms[i][j]  ? shroom
                                : bushes[i][j]   ? bush
                                                 : nothing;
            ++(in_forest ? forest : swamp)[held];
            ++(in_forest ? forests : swamps);
        }
    // Dividing the totals by 100 turns found / of into a percentage: 310 tree cells among 1000
    // forest cells give 310 / 10 = 31.
    forests /= 100;
    swamps /= 100;
    world.tell("% of forests with trees", 31, forest[tree], forests);
    world.tell("% of forests with bushes", 25, forest[bush], forests);
    world.tell("% of forests with rocks", 25, forest[rock], forests);
    world.tell("% of forests with boulders", 12.5, forest[boulder], forests);
    world.tell("small rocks", 131, instance_number<objRock>());
    world.tell("% of swamps with trees", 22, swamp[tree], swamps);
    world.tell("% of swamps with mushrooms", 22, swamp[shroom], swamps);
    world.tell("% of swamps with bushes", 22, swamp[bush], swamps);
    world.tell("% of swamps with ponds", 33, swamp[pond], swamps);

    double wrecks = 0;
    for (const objCarWreck& wreck : instances<objCarWreck>())
        wrecks += grid.look_at(wreck.x, wreck.y).biome == &bio_ruined_city;
    world.tell("wrecks on 100 cells of ruined streets", 75, wrecks, roads / 100);
}

// ---- What players are asked to find

class Check {
public:
    // Make it once the world is ready, since `footing` is built along with it. Clearing the fault
    // here means that from now on an empty text stands for a good world.
    explicit Check(World& world) : world(world) { world.fault[0] = 0; }

    // As many as are counted, and each so near to a place that people get to.
    template <class Thing>
    void all_there(const char* name, std::size_t counted, double within) {
        // On a wrong count the two numbers in the message aren't a place but how many there are
        // and how many were counted. Too many also fails.
        if (const auto there = static_cast<std::size_t>(instance_number<Thing>()); there != counted)
            fail(name, "is missing", {double(there), double(counted)});
        for (const Thing& one : instances<Thing>()) can_be_reached(name, one.position(), within);
    }
    // Tries rings 20 px apart in eight directions around the place, and one reached point is
    // enough. Within 60 that means rings at 0, 20, 40 and 60; within 130 the last ring is at 120.
    void can_be_reached(const char* name, Vec2 at, double within) {
        for (double off = 0; off <= within; off += 20)
            for (int way = 0; way < 360; way += 45)
                if (footing.reaches(at + polar(off, way))) return;
        fail(name, "can't be reached", at);
    }
    // The first one counts.
    void fail(const char* name, const char* what, Vec2 at) {
        // Later faults are dropped, so the order of the checks decides which one is named.
        // snprintf cuts a text that is too long for the buffer.
        if (!world.fault[0])
            std::snprintf(world.fault, sizeof world.fault, "a %s %s, %.0f %.0f", name, what, at.x, at.y);
    }

    const Footing footing{true};

private:
    World& world;
};

// Traffic, races and rides go along the roads.
void look_for_closed_roads(Check& check) {
    for (objVisPearlVine& vine : instances<objVisPearlVine>()) vine.on_alarm(0);  // it may be asleep
    constexpr double lanes = 100;  // to each side of the middle
    // Looks at a square of 200 by 200 px around each road cell. Whatever has `vis` set and isn't
    // an objVisPar closes the road.
    for (const CellIndex road : world_grid().road) {
        const double x = cell_pos(road.i), y = cell_pos(road.j);
        for (const objAllPar& one :
             collision_rectangle_list<objAllPar>(x - lanes, y - lanes, x + lanes, y + lanes, {.exact = true}))
            if (one.vis && !is<objVisPar>(one)) check.fail("nest", "closes a road", {x, y});
    }
}

void look_for_objectives(World& world) {
    const Objectives& all = objectives();
    Check check(world);
    check.all_there<objVisPearl>("pearl", all.totPearl.size(), 200);
    check.all_there<objVisCrystal>("crystal", all.totCrystal.size(), 130);
    check.all_there<objHiddenPack>("package", all.totHiddenPack.size(), 60);
    // One road cell must be near enough along both axes at once: 1000 px off in x and 1100 in y is
    // too far.
    for (const ObjectiveSpot& pack : all.totHiddenPack)
        if (std::ranges::none_of(world_grid().road, [&pack](CellIndex road) {
                constexpr double shown = 1060;  // on the small map
                return std::abs(cell_pos(road.i) - pack.x) < shown &&
                       std::abs(cell_pos(road.j) - pack.y) < shown;
            }))
            check.fail("package", "can't be found from any road", {pack.x, pack.y});
    check.all_there<objDigSpot>("dig area", all.totDig.size(), 60);
    check.all_there<objSyndiWall>("cage", all.totPrison.size(), 60);  // its gate
    for (const objSyndiTower& gun : instances<objSyndiTower>())
        check.can_be_reached("tower", gun.position(), 800);
    for (const objSyndiTurrStation& gun : instances<objSyndiTurrStation>())
        check.can_be_reached("turret", gun.position(), 800);
    for (const objEventTrigger& shop : instances<objEventTrigger>()) {
        check.can_be_reached("shop", shop.position(), 60);
        // `way` points 100 px from the inside out through the door. With the inside at (500, 300)
        // and the door at (500, 400), the line searched for lamps runs on to (500, 500).
        const Vec2 door = shop.position(),
                   way = polar(100, point_direction(shop.inside.x, shop.inside.y, door.x, door.y));
        if (collision_line<objStreetLight>(door.x, door.y, door.x + way.x, door.y + way.y))
            check.fail("shop", "has a lamp before its door", door);
    }
    look_for_closed_roads(check);

    const Vec2 arrival = start_point() + Vec2{92, 250};
    // Starts just above the limit of 700, so a giver farther off than that is treated like none at
    // all.
    double away = 701;
    bool lost = false;
    // Someone with a quest whom the player can't walk to doesn't count as a giver.
    for (const objHuman& person : instances<objHuman>())
        if (person.quest != QuestKind::none && check.footing.reaches(person.position())) {
            away = std::min(away, point_distance(arrival, person.position()));
            lost |= person.quest == QuestKind::lostItem;
        }
    if (away > 700) check.fail("first giver", "is missing", {});
    // Each world gives 0 or 100, so the mean over the worlds is a percentage: 49 of 50 worlds make
    // 98.
    world.tell("% with the first giver within 350 px", 98, away < 351 ? 100 : 0);
    world.tell("% whose first giver has lost something", 100, lost ? 100 : 0);
}

World look_at_new_world() {
    World world;
    start_game("world");
    do game_step();
    while (!game_flow().ready);
    for (int steps = 0; steps < 5; ++steps) game_step();
    // Loops over instances pass by the deactivated ones, so everything has to be awake before
    // counting. No step may follow, as it could put things to sleep again.
    instance_activate_all();
    count_shops(world);
    count_wilds(world);
    // Comes last because it runs the vines' alarms and so changes the world that the counts
    // describe.
    look_for_objectives(world);
    return world;
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "whole_worlds");
    // World{} has no rows and the fault "was not made", so a world left like that adds nothing to
    // the sums below but still fails.
    const std::vector<World> worlds = all.play(World{}, look_at_new_world);
    bool good = true;
    // Texts and wanted values are taken from the first world that has rows. If there is none, no
    // table is printed.
    const auto made = std::ranges::find_if(worlds, [](const World& world) { return world.count > 0; });
    for (int row = 0; made != worlds.end() && row < made->count; ++row) {
        const World::Row& told = made->rows[row];
        double found = 0, of = 0;
        // Divides the sums rather than averaging each world's ratio, so big worlds weigh more: 10
        // per 2 and 30 per 3 give 40 / 5 = 8, not 7.5.
        for (const World& world : worlds) {
            found += world.rows[row].found;
            of += world.rows[row].of;
        }
        const double mean = found / of;
        // Within 15% of the wanted value, which must not be zero: 38 allows about 32.3 to 43.7. If
        // `of` adds up to 0, the mean is no finite number and the row doesn't fit.
        const bool fits = std::fabs(mean / told.wanted - 1) < 0.15;
        std::printf("%-44s %6.1f, wanted %g%s\n", told.words, mean, told.wanted, fits ? "" : "   <--");
        good &= fits;
    }
    // Besides handing over each world's text, this lets one fault spoil the exit code, even when
    // all the means fit.
    all.tell_ends(worlds, [&good](const World& world) {
        good &= !world.fault[0];
        return std::string(world.fault);
    });
    return good ? 0 : 1;
}
