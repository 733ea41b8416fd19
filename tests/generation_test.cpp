// What must hold in every world, whatever its seed.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "economy/event_trigger.h"
#include "economy/item_box.h"
#include "enemies/egg.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "engine/activation.h"
#include "engine/collision.h"
#include "engine/names.h"
#include "environment/hydrant.h"
#include "environment/tree.h"
#include "environment/wall.h"
#include "making/biomes/biomes.h"
#include "making/biomes/cell_frame.h"
#include "making/buildings/blueprints.h"
#include "making/generation/carver.h"
#include "making/generation/footing.h"
#include "ship/portal.h"
#include "sprites/world.h"
#include "vehicles/crew.h"
#include "vehicles/start_car.h"
#include "whole_game.h"
#include "world/entity.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/objectives.h"

namespace {

// The four cells that share an edge with a cell; diagonals are left out, so the searches and
// checks below go only across or straight up and down.
constexpr CellIndex neighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

// Builds a complete world for one seed and returns once the game reports it ready. The seed has to
// be set before start_game, and the tests can look at the world as soon as this returns.
void make_world(int seed) {
    load_whole_game();
    session().lvSeedWanted = seed;
    start_game("world");
    // The flag is read only after a step, so a value left over from an earlier world can't end the
    // loop before the new one has run. There is no limit on steps: a world that never gets ready
    // hangs the test.
    do game_step();
    while (!game_flow().ready);
}

// All cells that can be reached from the centre over cells that `open` lets pass.
template <class Open>
std::vector<bool> reach(Open open) {
    // A flood fill with its own stack instead of recursion, so a large grid can't exhaust the call
    // stack. The result has one entry per cell, at i * gridSz + j. If the centre itself isn't
    // open, nothing is marked.
    const WorldGrid& grid = world_grid();
    std::vector<bool> reached(static_cast<std::size_t>(grid.gridSz) * grid.gridSz);
    std::vector<CellIndex> next{{grid.midGrid, grid.midGrid}};
    while (!next.empty()) {
        const CellIndex at = next.back();
        next.pop_back();
        // The bounds test has to come first, because neighbours are pushed unchecked and may lie
        // outside the grid.
        if (!grid.inside(at.i, at.j) || !open(grid.at(at.i, at.j))) continue;
        const std::size_t index = static_cast<std::size_t>(at.i) * grid.gridSz + at.j;
        // A cell can be pushed by several neighbours before its turn comes. Marking it when it is
        // taken off the stack, and skipping it later, is what makes the search end.
        if (reached[index]) continue;
        reached[index] = true;
        for (const CellIndex by : neighbours) next.push_back({at.i + by.i, at.j + by.j});
    }
    return reached;
}

// Does it stand where cars drive?
bool is_in_traffic(const Instance& thing) {
    // In pixels from the middle line of the road, so the lane strip is 120 wide in a cell of 256.
    constexpr double half_road = 60;
    const int i = pos_cell(thing.x), j = pos_cell(thing.y);
    // The cell is fetched without a bounds check here, so the caller has to make sure that the
    // thing stands inside the grid.
    const Cell& cell = world_grid().at(i, j);
    const double right = thing.x - cell_pos(i), down = thing.y - cell_pos(j);
    // A road code is 1 if the road leads towards larger coordinates, -1 towards smaller ones, 2
    // both ways and 0 not at all. With code 1, a way of 100 passes (100 > 0) and one of -100
    // doesn't.
    const auto leads = [](int code, double way) { return code == 2 || code * way > 0; };
    const bool across = std::abs(down) < half_road, along = std::abs(right) < half_road;
    // The middle square of a road cell counts as traffic whatever its codes. Outside it, an arm
    // counts only if the road leads that way: at right = 100 and down = 20, roadH 1 or 2 means
    // traffic, but -1 doesn't.
    return cell.roadSpr >= 0 &&
           ((across && along) || (across && leads(cell.roadH, right)) || (along && leads(cell.roadV, down)));
}

// Whoever wants to go in finds the front at the street, if there is one beside the house.
template <class House>
void expect_front_at_road() {
    for (const House& house : instances_all<House>()) {
        const int i = pos_cell(house.x), j = pos_cell(house.y);
        // image_angle is taken as the direction the front faces, so the cell ahead in that
        // direction is the one that should be road.
        const CellIndex front = ahead({i, j}, static_cast<int>(house.image_angle));
        bool road = false;
        for (const CellIndex by : neighbours) road |= gget_road(i + by.i, j + by.j) > 0;
        // Reads as "if a road is beside the house, then the front is at one". A house with no road
        // on its four sides passes, whichever way it faces.
        EXPECT_TRUE(!road || gget_road(front.i, front.j) > 0)
            << house.object_name() << " at " << i << ", " << j;
    }
}

// Only the syndicate shuts people out.
int plots_without_gate() {
    // Spreads from the roads to neighbouring floor, crossing from cell to cell only where the
    // middle of the shared edge is open. What is left over next to entered ground is shut off. The
    // result counts cells, so a closed plot can add more than one.
    const WorldGrid& grid = world_grid();
    // Cells are 256 pixels wide, so 128 from the centre is the middle of the edge towards dir.
    // That is the one spot where a way through is looked for.
    const auto side = [](CellIndex at, int dir) {
        return Vec2{cell_pos(at.i), cell_pos(at.j)} + polar(128, dir);
    };
    std::set<std::pair<int, int>> entered;
    // A copy, used up as the stack. All road cells are starting points, so roads count as entered
    // without a test of their edges.
    std::vector<CellIndex> next = grid.road;
    while (!next.empty()) {
        const CellIndex at = next.back();
        next.pop_back();
        // insert tells whether the cell is new; one that was there already has had its neighbours
        // looked at.
        if (!entered.insert({at.i, at.j}).second) continue;
        for (const int dir : {0, 90, 180, 270})
            if (const CellIndex beside = ahead(at, dir);
                gget_floor(beside.i, beside.j) && is_open(side(at, dir)))
                next.push_back(beside);
    }
    // A cell counts if it is floor, isn't the syndicate's and wasn't entered, yet borders an
    // entered cell that isn't the syndicate's either. Ground that touches entered cells only
    // through syndicate land is therefore excused, and so are cells deep inside a closed plot, as
    // its rim already gives it away.
    return static_cast<int>(std::ranges::count_if(grid.area, [&](CellIndex at) {
        return gget_floor(at.i, at.j) && !grid.at(at.i, at.j).syndi && !entered.contains({at.i, at.j}) &&
               std::ranges::any_of(std::array{0, 90, 180, 270}, [&](int dir) {
                   const CellIndex beside = ahead(at, dir);
                   return entered.contains({beside.i, beside.j}) && !grid.at(beside.i, beside.j).syndi;
               });
    }));
}

// What players see of a world, as text.
std::string description() {
    // Cells come first, in a fixed order, then the instances in the order in which they are handed
    // out. Two texts are therefore equal only if the things also come in the same order, not just
    // at the same places.
    std::string text;
    const WorldGrid& grid = world_grid();
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j) {
            const Cell& cell = grid.at(i, j);
            text += std::string(cell.biome->name) + std::to_string(cell.spr + cell.xs + 10 * cell.roadSpr);
        }
    for (const Instance& thing : instances_all<Instance>())
        text +=
            std::string(thing.object_name()) + std::to_string(thing.x) + ',' + std::to_string(thing.y) + ' ';
    return text;
}

}  // namespace

// EXPECT lets the checks go on after a failure, while ASSERT leaves the whole test, later seeds
// included. ASSERT is therefore kept for what the code after it relies on, such as sizes and
// positions used as an index. The trace adds the seed to each message.
TEST(Generation, EveryWorldIsSound) {
    for (int seed = 0; seed < 200; ++seed) {
        SCOPED_TRACE(seed);
        make_world(seed);
        instance_activate_all();  // no question finds who sleeps
        const WorldGrid& grid = world_grid();

        // Four main roads leave the centre, each to another side.
        const std::size_t steps = grid.mainPath.size() / 4;
        // The main roads lie one after the other in a single list, 70 cells each. The lookup below
        // reads entries 1, 71, 141 and 211, which is only sound if the length is right.
        ASSERT_EQ(grid.mainPath.size(), 4 * 70u);
        for (const CellIndex side : neighbours) {
            const CellIndex next{grid.midGrid + side.i, grid.midGrid + side.j};
            bool found = false;
            // Entry 1 of a path is its first cell after the start. Four paths have four such
            // cells, so finding all four sides among them also proves that no two paths leave by
            // the same side.
            for (std::size_t path = 0; path < 4; ++path) found |= grid.mainPath[path * steps + 1] == next;
            EXPECT_TRUE(found);
        }

        // Both maps work by whole cells and start at the centre: one over road, the other over
        // anything but water. Walls and fences don't stop them; the shops get a finer check
        // further down.
        const std::vector<bool> by_road = reach([](const Cell& cell) { return cell.roadSpr >= 0; });
        const std::vector<bool> on_foot = reach([](const Cell& cell) { return !cell.water; });
        const auto is_in = [&](const std::vector<bool>& reached, int i, int j) {
            return grid.inside(i, j) && reached[static_cast<std::size_t>(i) * grid.gridSz + j];
        };
        for (const CellIndex at : grid.road) {
            EXPECT_TRUE(is_in(by_road, at.i, at.j)) << "no road leads to " << at.i << ", " << at.j;
            EXPECT_TRUE(grid.pathGrid.is_free(at.i, at.j));
        }

        // No two roads run side by side: joined at every cell, they would look like a ladder.
        int squares = 0;
        // Each square of two by two road cells is counted at its corner with the smallest i and j.
        // A few may arise where roads meet, but two roads side by side for six cells give five
        // squares and fail.
        for (const CellIndex at : grid.road)
            squares += gget_road(at.i + 1, at.j) > 0 && gget_road(at.i, at.j + 1) > 0 &&
                       gget_road(at.i + 1, at.j + 1) > 0;
        EXPECT_LE(squares, 4);

        // Nothing cuts a path: each of its cells is joined to the next one.
        for (const auto* path : {&grid.mainPath, &grid.sidePath})
            for (std::size_t n = 1; n < path->size(); ++n) {
                const CellIndex from = (*path)[n - 1], to = (*path)[n];
                const int right = to.i - from.i, down = to.j - from.j;
                // Several paths share one list, so a jump between two entries is the seam between
                // them and not a gap in a road.
                if (std::abs(right) + std::abs(down) != 1) continue;  // another path begins
                const Cell& cell = grid.at(from.i, from.j);
                // One of right and down is 0 here, so their sum is the step, 1 or -1. Going from
                // (10, 10) to (9, 10) gives right = -1, and roadH must then be -1 or 2. Only the
                // cell that is left gets checked, not the way back.
                const int leads = right ? cell.roadH : cell.roadV;
                EXPECT_TRUE(leads == 2 || leads == right + down) << from.i << ", " << from.j;
            }

        EXPECT_EQ(plots_without_gate(), 0) << "who wants to get there has to leap over a fence";

        for (const CellIndex at : grid.area)
            EXPECT_NE(generation().areaInfo[static_cast<std::size_t>(grid.at(at.i, at.j).myArea)].name, "");

        const Objectives& all = objectives();
        // The total in each row has to match the number of places that were really made. Cages
        // have no row in this table and are only checked for their place. The first entry spells
        // out std::pair because the braces after it take their type from it.
        for (const auto& [row, spots] : {std::pair{Objectives::pearls, &all.totPearl},
                                         {Objectives::crystals, &all.totCrystal},
                                         {Objectives::hidden_packages, &all.totHiddenPack},
                                         {Objectives::dig_areas, &all.totDig}})
            EXPECT_EQ(all.totOb[row].total, static_cast<int>(spots->size())) << all.totOb[row].label;
        // Pearls, crystals and hidden packages together must come to at least four. Cages and dig
        // areas don't help to reach that.
        EXPECT_GT(all.totPearl.size() + all.totCrystal.size() + all.totHiddenPack.size(), 3u);
        for (const auto* spots :
             {&all.totPearl, &all.totCrystal, &all.totPrison, &all.totDig, &all.totHiddenPack})
            for (const ObjectiveSpot& spot : *spots)
                EXPECT_TRUE(is_in(on_foot, pos_cell(spot.x), pos_cell(spot.y)))
                    << "nobody gets to " << spot.x << ", " << spot.y;

        // Finer than by cells: also between houses and walls.
        const Footing footing;
        for (const objEventTrigger& shop : instances_all<objEventTrigger>()) {
            // One side that can be walked to is enough. The points tried lie 24 pixels away from
            // the trigger and not on the trigger itself.
            EXPECT_TRUE(std::ranges::any_of(
                std::array{0, 90, 180, 270},
                [&](int way) { return footing.reaches(shop.position() + polar(24, way)); }))
                << "the shop at " << shop.x << ", " << shop.y;
            // Relies on each trigger in a fresh world belonging to a building that still exists;
            // the result is dereferenced without a check.
            const objBuild& house = *as<objBuild>(get(shop.building));
            EXPECT_GT(house.layers - house.layerDest, 2) << "a few stray shots raze " << house.object_name();
            // Whatever is none of the first three is taken for a hospital. A new kind of shop
            // needs its own branch here, or its sign will be compared with the hospital's.
            const Opens offers = is<objWepStore>(house)    ? Opens::weaponStore
                                 : is<objToolStore>(house) ? Opens::toolStore
                                 : is<objRestau>(house)    ? Opens::restaurant
                                                           : Opens::hospital;
            EXPECT_EQ(shop.trigger, offers) << "the sign over " << house.object_name() << " lies";
        }
        // Here and in the next loop cages are left out, as they are checked on their own below.
        // Dig areas and packages may lie beside a way in, pearls and crystals may not.
        for (const auto* spots : {&all.totPearl, &all.totCrystal, &all.totDig, &all.totHiddenPack})
            for (const ObjectiveSpot& spot : *spots) {
                const Cell cell = grid.look_at(spot.x, spot.y);
                EXPECT_TRUE(!cell.clear && cell.over < 0) << "in a car park at " << spot.x << ", " << spot.y;
            }
        for (const auto* spots : {&all.totPearl, &all.totCrystal})
            for (const ObjectiveSpot& spot : *spots)
                EXPECT_FALSE(is_beside_way_in({pos_cell(spot.x), pos_cell(spot.y)})) << spot.x;
        // Two rules, split by owner: an egg without one must keep away from a way in, and an egg
        // with one must have no treetop within 100 pixels.
        for (const objEgg& egg : instances_all<objEgg>()) {
            EXPECT_TRUE(!egg.owner.empty() || !is_beside_way_in({pos_cell(egg.x), pos_cell(egg.y)})) << egg.x;
            EXPECT_TRUE(egg.owner.empty() || !collision_circle<objTreeTop>(egg.x, egg.y, 100)) << egg.x;
        }

        for (const ObjectiveSpot& cage : all.totPrison) {
            // Within a square of 120 pixels around the middle of the cage, only item boxes may
            // stand.
            for (const objAllPar& thing :
                 collision_rectangle_list<objAllPar>(cage.x - 60, cage.y - 60, cage.x + 60, cage.y + 60))
                EXPECT_TRUE(is<objItemBox>(thing)) << thing.object_name() << " in the cage at " << cage.x;
            const Vec2 middle{cage.x, cage.y};
            for (const objSyndiWall& gate : instances_all<objSyndiWall>()) {
                const Vec2 out = gate.position() - middle;
                // Only a gate within 90 pixels of the middle belongs to this cage; the others are
                // passed over.
                if (point_distance({}, out) > 90) continue;
                int guards = 0, cards = 0;  // 125 pixels from the middle, while the gate is 80 away
                for (const objSyndi& one : instances_all<objSyndi>()) {
                    const Vec2 post = one.position() - middle;
                    // The first part keeps who is near a point 120 pixels out, beyond the gate.
                    // The second is a dot product: divided by the gate's distance of 80, it asks
                    // for more than 110 pixels in the gate's direction. With the gate at (80, 0),
                    // a post at (125, 30) gives 10000 > 8800 and counts; one at (100, 0) gives
                    // 8000 and doesn't.
                    if (point_distance(out * 1.5, post) >= 80 || out.x * post.x + out.y * post.y <= 80 * 110)
                        continue;
                    ++guards;
                    cards += one.keyCard;
                }
                EXPECT_EQ(guards, 4) << "outside the gate of the cage at " << cage.x;
                EXPECT_EQ(cards, 1) << "for the cage at " << cage.x;
            }
        }

        for (objAllPar& thing : instances_all<objAllPar>()) {
            // Has to stop the test, since is_in_traffic reads the cell without asking whether it
            // exists.
            ASSERT_TRUE(grid.inside(pos_cell(thing.x), pos_cell(thing.y)))
                << thing.object_name() << " at " << thing.x << ", " << thing.y;
            // Leaves out people and vehicles that the computer drives. A parked vehicle without a
            // crew is still checked and must not block a road.
            if (is<objHuman>(thing) || (thing.crew() && thing.crew()->ai)) continue;  // they come and go
            EXPECT_FALSE(is_in_traffic(thing)) << thing.object_name() << " at " << thing.x << ", " << thing.y;
        }
        expect_front_at_road<objRestau>();
        expect_front_at_road<objWepStore>();
        expect_front_at_road<objToolStore>();
        expect_front_at_road<objBuildModule>();
        expect_front_at_road<objPoliceStation>();
        expect_front_at_road<objHospital>();
    }
}

// Adds up what 60 worlds hold and compares the averages with the numbers in the tables, within a
// tolerance. A deliberate change to the generator can shift these averages, and then the tables
// have to follow. The distance between shops is checked in each world on its own.
TEST(Generation, WorldsHoldWhatTheyShouldAndNoTwoShopsStandSideBySide) {
    // in_city and usual are the expected averages for one world, the city's share and the whole;
    // the two found fields are sums over all worlds and get divided only at the end.
    struct Kind {
        std::string_view name;
        double in_city, usual;  // in a world
        bool (*is_one)(const objBuild&);
        double found_in_city = 0, found = 0;
    };
    // Not every kind has a type of its own: hospitals are told by their blueprint and filling
    // stations by the sprite of their canopy.
    Kind kinds[] = {{"hospital", 13, 18, [](const objBuild& one) { return one.propScript == &bp_hospital; }},
                    {"weapon store", 15, 31, [](const objBuild& one) { return is<objWepStore>(one); }},
                    {"tool store", 15, 28, [](const objBuild& one) { return is<objToolStore>(one); }},
                    {"restaurant", 21, 37, [](const objBuild& one) { return is<objRestau>(one); }},
                    {"filling station", 14, 39,
                     [](const objBuild& one) { return one.sprite_index == spr::build_station_canopy; }},
                    {"police station", 10, 10, [](const objBuild& one) { return is<objPoliceStation>(one); }},
                    {"garage", 6, 6, [](const objBuild& one) { return is<objBuildModule>(one); }}};
    // The list is named by a pointer to member, so that it can be read anew from objectives()
    // after each world is made.
    struct Find {
        const char* name;
        double usual;  // in a world
        std::vector<ObjectiveSpot> Objectives::*spots;
        double found = 0;
    };
    Find finds[] = {{"pearls", 6.5, &Objectives::totPearl},
                    {"crystals", 6, &Objectives::totCrystal},
                    {"cages", 6.5, &Objectives::totPrison},
                    {"dig areas", 123, &Objectives::totDig},
                    {"hidden packages", 3.2, &Objectives::totHiddenPack}};
    struct Thing {
        std::string_view type;
        double usual, found = 0;
    };
    Thing things[] = {{"objTreeTop", 1244},  {"objRock", 128},        {"objBush", 532},
                      {"objBushFruit", 128}, {"objWheat", 200},       {"objCrate", 86},
                      {"objFence", 904},     {"objStreetLight", 322}, {"objWall", 530},
                      {"objBuild", 885},     {"objRoadLightC", 9.5},  {"objExplodeDecor", 198},
                      {"objEgg", 20.6},      {"objSyndi", 124},       {"objHuman", 139},
                      {"objShroom", 245},    {"objGov", 10},          {"objGarageDoor", 6}};
    // Things are measured by density and not by number, so a district that turns out larger
    // doesn't spoil the comparison. In the city, 41 in a hundred cells at 314 cells come to about
    // 129 in a world. found is keyed by object_name() and doesn't copy the names.
    struct District {
        const Biome* biome;
        double size;                                             // in cells of a world
        std::vector<std::pair<std::string_view, double>> usual;  // in a hundred cells
        std::map<std::string_view, double> found{};
        double cells = 0;
    };
    District districts[] = {
        {&bio_city,
         314,
         {{"objFloorDecor", 41},
          {"objStreetLight", 21},
          {"objFence", 10},
          {"objWall", 19},
          {"objExplodeDecor", 17},
          {"objBuildPlain", 16},
          {"objBuildTall", 13},
          {"objBush", 8.9},
          {"objRestau", 6.5},
          {"objCarPlain", 4.9},
          {"objToolStore", 4.8},
          {"objWepStore", 4.6},
          {"objHospital", 4.4}}},
        {&bio_farm,
         193,
         {{"objWheat", 104},
          {"objBuildPlain", 62},
          {"objFloorDecor", 50},
          {"objFence", 27},
          {"objTreeTop", 24},
          {"objDigSpot", 9.8}}},
        {&bio_forest,
         509,
         {{"objTreeTop", 76},
          {"objBush", 30},
          {"objRock", 25},
          {"objBushFruit", 15},
          {"objFence", 8.5},
          {"objDigSpot", 7.0},
          {"objRockBig", 5.9},
          {"objStreetLight", 4.3},
          {"objSyndi", 3.4}}},
        {&bio_forestflower,
         364,
         {{"objTreeTop", 129},
          {"objBush", 29},
          {"objFence", 11},
          {"objBushFruit", 15},
          {"objDigSpot", 6.6},
          {"objSyndi", 3.8}}},
        {&bio_industry,
         207,
         {{"objBuildPlain", 92},
          {"objCrate", 42},
          {"objBuildTall", 24},
          {"objFence", 12},
          {"objWall", 27},
          {"objExplodeDecor", 19}}},
        {&bio_rich,
         235,
         {{"objFence", 175},
          {"objBuildPlain", 50},
          {"objBush", 50},
          {"objStreetLight", 34},
          {"objFloorDecor", 35},
          {"objExplodeDecor", 23},
          {"objBasketGoal", 21},
          {"objWall", 18},
          {"objHydrant", 5.0}}},
        {&bio_ruined_city,
         220,
         {{"objFloorDecor", 49},
          {"objVisRunner", 38},
          {"objStreetLight", 33},
          {"objTreeTop", 30},
          {"objCarWreck", 23},
          {"objBuildPlain", 20},
          {"objFence", 8.0},
          {"objDigSpot", 11},
          {"objEgg", 9.4}}},
        {&bio_suburb,
         268,
         {{"objFloorDecor", 66},
          {"objFence", 54},
          {"objStreetLight", 31},
          {"objBuildPlain", 22},
          {"objWall", 20},
          {"objExplodeDecor", 19},
          {"objTreeTop", 14},
          {"objBasketGoal", 11},
          {"objRestau", 6.1},
          {"objWepStore", 6.1},
          {"objCarPlain", 5.2},
          {"objToolStore", 4.9}}},
        {&bio_swamp,
         331,
         {{"objShroom", 74},
          {"objTreeTop", 73},
          {"objBush", 39},
          {"objFence", 12},
          {"objDigSpot", 6.0},
          {"objSyndi", 4.0}}},
        {&bio_syndi,
         216,
         {{"objFence", 54},
          {"objSyndi", 34},
          {"objWall", 27},
          {"objBuildPlain", 24},
          {"objSyndiTurrStation", 23},
          {"objSyndiTower", 23},
          {"objFenceTop", 10}}},
    };
    double boxes = 0, in_boxes = 0;
    constexpr int worlds = 60;
    // Index 0 is for streets that lead across, 1 for upright ones.
    double road[2] = {}, hydrants[2] = {};  // of streets across and upright
    for (int seed = 0; seed < worlds; ++seed) {
        make_world(seed);
        for (Kind& kind : kinds) {
            // Starts empty for each kind in each world. Every house is compared with those of its
            // kind found before it, so each pair is looked at once, and must be more than 512
            // pixels, two cells, away. Shops of different kinds may be neighbours.
            std::vector<Vec2> places;
            for (const objBuild& house : instances_all<objBuild>()) {
                if (!kind.is_one(house)) continue;
                for (const Vec2 other : places)
                    EXPECT_GT(point_distance(house.position(), other), 2 * 256) << seed << ' ' << kind.name;
                places.push_back(house.position());
                kind.found_in_city += world_grid().look_at(house.x, house.y).biome == &bio_city;
            }
            kind.found += static_cast<double>(places.size());
        }
        // Must come before the counts below, which would otherwise miss whoever sleeps.
        instance_activate_all();
        for (const objItemBox& box : instances<objItemBox>()) {
            ++boxes;
            in_boxes += static_cast<double>(box.item.size());
        }
        for (Thing& thing : things) thing.found += instance_number(asset_get_index<TypeId>(thing.type));
        const WorldGrid& grid = world_grid();
        // Gives the end of the table for a biome that isn't listed, so callers have to compare
        // before they use the result.
        const auto district_at = [&](int i, int j) {
            return std::ranges::find(districts, grid.look(i, j).biome, &District::biome);
        };
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j)
                if (const auto here = district_at(i, j); here != std::end(districts)) {
                    ++here->cells;
                    // Holds in one direction only: ground of the syndicate's biome must be marked
                    // as its own, but marked cells may also lie in another biome.
                    EXPECT_TRUE(grid.at(i, j).syndi || here->biome != &bio_syndi) << "it guards its ground";
                }
        for (const objAllPar& thing : instances_all<objAllPar>())
            if (const auto here = district_at(pos_cell(thing.x), pos_cell(thing.y));
                here != std::end(districts))
                ++here->found[thing.object_name()];
        for (Find& find : finds) find.found += static_cast<double>((objectives().*find.spots).size());
        for (const CellIndex at : world_grid().road) {
            const Cell& cell = world_grid().at(at.i, at.j);
            // Keeps city cells whose road runs along one axis only. roadH = 2 with roadV = 0
            // stays; a bend or crossing, where both are set, is skipped, because it belongs to
            // neither direction.
            if (cell.biome != &bio_city || (cell.roadH != 0) == (cell.roadV != 0)) continue;
            const int upright = cell.roadV != 0;
            ++road[upright];
            // Adds one if there is a hydrant within 135 pixels, however many there are. The
            // quotient at the end is thus the share of street cells that have one.
            hydrants[upright] += collision_circle<objHydrant>(cell_pos(at.i), cell_pos(at.j), 135) != nullptr;
        }
    }
    for (const Kind& kind : kinds) {
        // For hospitals this allows 14.4 to 21.6 in a world, and 9.75 to 16.25 in the city, where
        // the smaller numbers get a wider margin.
        EXPECT_NEAR(kind.found / worlds, kind.usual, kind.usual * 0.2) << kind.name;
        EXPECT_NEAR(kind.found_in_city / worlds, kind.in_city, kind.in_city * 0.25) << kind.name;
    }
    EXPECT_NEAR(in_boxes / boxes, 3, 0.01);
    for (const Thing& thing : things)
        EXPECT_NEAR(thing.found / worlds, thing.usual, thing.usual * 0.2) << thing.type;
    // Not const, because looking up a type in found adds a zero if it was never seen. Such a type
    // then fails the comparison with a density of 0.
    for (District& district : districts) {
        EXPECT_NEAR(district.cells / worlds, district.size, district.size * 0.25) << district.biome->name;
        for (const auto& [type, usual] : district.usual)
            EXPECT_NEAR(100 * district.found[type] / district.cells, usual, usual * 0.2)
                << type << " in " << district.biome->name;
    }
    for (const Find& find : finds)
        EXPECT_NEAR(find.found / worlds, find.usual, find.usual * 0.2) << find.name;
    // Each direction is checked by itself: if only streets across got hydrants, the upright ones
    // would come out at 0 and miss the range of 0.06 to 0.14.
    for (const int way : {0, 1}) EXPECT_NEAR(hydrants[way] / road[way], 0.1, 0.04);
}

// The world of seed 8 in between does two jobs: it shows that the text really depends on the seed,
// and that nothing it leaves behind changes the next world.
TEST(Generation, SameSeedGivesTheSameWorld) {
    make_world(7);
    const std::string first = description();
    make_world(8);
    EXPECT_NE(first, description());
    make_world(7);
    EXPECT_EQ(first, description());
}

TEST(Generation, PathThatMeetsTheEdgeGoesOnThroughAPortal) {
    make_world(1);
    constexpr BiomeRun runs[] = {{&bio_forest, {10}, {50}, false, true, {2}, false},
                                 {&bio_city, {10}, {50}, false, false, {2}, false}};
    WorldGrid& grid = world_grid();
    grid.resize(60);
    // The path begins only four cells from the left edge and is sent that way, so it has to meet
    // the edge early.
    Carver(runs).main_path({4, 30}, 60, 180, {});

    // Portals come in pairs, one for each way, so an odd number means that one has no counterpart.
    // The second check keeps the loop below from passing with nothing to look at.
    ASSERT_EQ(instance_number<objPortalTo>() % 2, 0);
    ASSERT_GT(instance_number<objPortalTo>(), 0);
    for (const objPortalTo& portal : instances<objPortalTo>()) {
        EXPECT_FALSE(grid.look_at(portal.x, portal.y).block);
        EXPECT_FALSE(grid.look_at(portal.goal.x, portal.goal.y).block);
    }
    EXPECT_GT(grid.mainPath.size(), 40u);
}

TEST(Generation, AMazeIsClosedOnBothSidesOfItsCorridor) {
    make_world(1);
    constexpr BiomeRun runs[] = {{&bio_forest, {10}, {50}, false, true, {2}, false},
                                 {&bio_city, {10}, {50}, false, false, {2}, false}};
    WorldGrid& grid = world_grid();
    grid.resize(100);
    Carver carver(runs);
    carver.main_path({20, 20}, 5, 0, {});
    carver.maze_path({60, 60}, 15, 90, 2, {3, 2}, 0);

    int cells = 0;
    for (int i = 0; i < 100; ++i)
        for (int j = 0; j < 100; ++j) {
            if (!grid.at(i, j).syndi) continue;
            ++cells;
            // A cell in a corridor has two open sides and so two walls, a dead end has three.
            // Fewer than two would be a gap in the maze, and four would shut the cell in. A wall
            // is looked for within 4 pixels of the middle of each edge.
            int walls = 0;
            for (const int side : {0, 90, 180, 270}) {
                const Vec2 place = Vec2{cell_pos(i), cell_pos(j)} + polar(128, side);
                walls += collision_circle<objWall>(place.x, place.y, 4) != nullptr;
            }
            EXPECT_GE(walls, 2) << i << ", " << j;
            EXPECT_LE(walls, 3) << i << ", " << j << " is shut in";
        }
    // Makes sure that there was a maze to check at all.
    EXPECT_GT(cells, 8);
}

// A plus of land around (10, 10), with a road to the right.
TEST(Generation, CellsKnowWhatLiesBesideThem) {
    WorldGrid& grid = world_grid();
    grid.resize(20);
    for (const auto& [i, j] : {std::pair{10, 10}, {9, 10}, {11, 10}, {10, 9}, {10, 11}}) {
        grid.at(i, j).block = grid.at(i, j).water = false;
        grid.at(i, j).biome = &bio_forest;
    }
    // This cell is road and city while the rest of the plus is forest, so the checks of biomes
    // below have one neighbour that differs.
    grid.at(11, 10).roadSpr = 0;
    grid.at(11, 10).biome = &bio_city;

    // Sides has a fixed slot for each of 180, 0, 90 and 270, with -1 where the question is
    // answered with no. The inverse check names the sides where land lies, the plain one those
    // where it ends: (11, 10) has land only to its left, so the other three remain.
    EXPECT_EQ(gen_wall_check_inv(10, 10), (Sides{180, 0, 90, 270}));
    EXPECT_EQ(gen_wall_check_inv(12, 10), (Sides{180, -1, -1, -1}));
    EXPECT_EQ(gen_wall_check_inv(0, 0), (Sides{-1, -1, -1, -1}));
    EXPECT_EQ(gen_wall_check(11, 10), (Sides{-1, 0, 90, 270}));
    grid.at(11, 10).shoreSpr = spr::shore_grass;
    EXPECT_EQ(gen_wall_check(11, 10), (Sides{-1, -1, -1, -1})) << "a beach needs no walls";
    EXPECT_EQ(gen_bio_check(10, 10, bio_forest), (Sides{-1, 0, -1, -1}));
    EXPECT_EQ(gen_bio_check_inv(10, 10, bio_forest), (Sides{180, -1, 90, 270}));

    // A single open cell away from the plus. The line from (14, 3) to the right meets it; the same
    // line with i and j swapped must not.
    grid.at(16, 3).block = false;
    EXPECT_TRUE(gcheck_line_for_floor(14, 3, 0, 3));
    EXPECT_FALSE(gcheck_line_for_floor(3, 14, 270, 3)) << "across and down are not the same";
    EXPECT_TRUE(gcheck_line_for_road(10, 10, 0, 1));
    EXPECT_FALSE(gcheck_line_for_road(10, 10, 90, 5));
    EXPECT_TRUE(gcheck_line_for_road(2, 10, 180, 3)) << "the edge of the world";
    EXPECT_FALSE(gcheck_rect_for_floor(0, 0, 5, 5));
    EXPECT_TRUE(gcheck_rect_for_floor(-1, 0, 5, 5)) << "the edge of the world";
    EXPECT_TRUE(gcheck_rect_for_floor(6, 6, 9, 10));
    // The line runs along j = 12 as far as i = 10, and the foot of the plus at (10, 11) lies one
    // cell beside it. In the next check the line ends at i = 8, one short of the land at 9, and
    // the width must not make it longer.
    EXPECT_TRUE(gcheck_thickline_for_floor(5, 12, 0, 5, 1)) << "land beside the line";
    EXPECT_FALSE(gcheck_thickline_for_floor(5, 10, 0, 3, 1)) << "not before it";

    game_flow().ready = false;
    EXPECT_EQ(gget_block_pos(cell_pos(10), cell_pos(10)), -1) << "the world is not complete";
    // With the world marked as ready, 0 stands for open ground and 1 for blocked. A place outside
    // the grid gives -1, just as any place does before the world is ready.
    game_flow().ready = true;
    EXPECT_EQ(gget_block_pos(cell_pos(10), cell_pos(10)), 0);
    EXPECT_EQ(gget_block_pos(cell_pos(15), cell_pos(10)), 1);
    EXPECT_EQ(gget_block_pos(-10, 100), -1);
    game_flow().ready = false;

    set_grid_floor(10, 10, 7, c_red);
    set_grid_floor(20, 10, 7, c_red);  // outside: nothing happens
    EXPECT_EQ(grid.at(10, 10).spr, 7);
    EXPECT_EQ(grid.at(10, 10).col, c_red);
    // Brings the grid back to 150 cells a side, so that the small one doesn't stay behind for
    // tests that run later.
    grid.resize(150);
}

// A street with a side street at its far end, and another one that leads nowhere near.
TEST(Generation, ASearchAlongTheRoadFindsTheCellNearestToAPlace) {
    WorldGrid& grid = world_grid();
    grid.resize(20);
    for (const auto& [i, j] : {std::pair{2, 10}, {3, 10}, {4, 10}, {5, 10}, {6, 10}, {6, 9}, {6, 8}, {9, 7}})
        grid.at(i, j).roadSpr = 0;
    // The place lies at (9, 8). The cell (9, 7) is only one cell from it, but no road joins it to
    // the start. Of those that can be reached, (6, 8) is nearest, three cells or 768 pixels away;
    // the corner at (6, 10) is farther.
    const RoadCell found = road_nearest_to_obj(2, 10, cell_pos(9), cell_pos(8));
    EXPECT_EQ(found.cell, (CellIndex{6, 8})) << "and not the street that it can't reach";
    EXPECT_EQ(found.distance, 3 * 256);
    // A search that starts on a lone piece of road has only that cell to offer, and a start that
    // isn't on a road gives (-1, -1), which callers must not use as an index.
    EXPECT_EQ(road_nearest_to_obj(9, 7, cell_pos(2), cell_pos(7)).cell, (CellIndex{9, 7}));
    EXPECT_EQ(road_nearest_to_obj(0, 0, 0, 0).cell, (CellIndex{-1, -1}));
    grid.resize(150);
}
