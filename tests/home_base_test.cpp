// The home base: its rooms, its doors, the lifts in its hangar.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "economy/base/hangar.h"
#include "economy/base/home_base.h"
#include "economy/base/pieces.h"
#include "economy/base/side_panel.h"
#include "economy/event_trigger.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/view.h"
#include "people/persons.h"
#include "players/controls.h"
#include "players/profiles.h"
#include "ship/custom/mod_menu.h"
#include "ship/custom/parts.h"
#include "ship/ship.h"
#include "sprites/people.h"
#include "vehicles/mech.h"
#include "vehicles/paint.h"
#include "whole_game.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/rooms.h"

namespace {

class HomeBaseTest : public WholeGame {
protected:
    // Sets up a fresh base for the given number of players. A test may call it several times to go
    // through different counts, as the loops over {1, 4} do.
    static void begin(int count) {
        input_reset();
        // A fixed seed gives every run the same random numbers, which the exact expectations below
        // rely on.
        random_fix(4);
        game_speed() = {};
        // Round brackets matter here: they make count copies of the device, where braces would
        // make a list of two numbers.
        choose_players(std::vector<int>(static_cast<std::size_t>(count), keyboard_and_mouse));
        start_game("base");
        // One step runs in any case, even if spawned is already set; the loop then waits until the
        // players are there.
        game_step();
        while (!game_flow().spawned) game_step();
    }
    // The key goes up only after the step, so that step sees it held and the release falls into
    // the next one.
    static void press(int key) {
        input_key(key, true);
        game_step();
        input_key(key, false);
    }
};

}  // namespace

TEST_F(HomeBaseTest, RoomsAreDugOutForEveryPlayer) {
    for (const int count : {1, 4}) {
        begin(count);
        const WorldGrid& grid = world_grid();
        // The expected plan: rows 24 to 26, one column each for embarking and the corridor, then a
        // hangar that grows with the players. One player gets columns 27 to 29, four get 27 to 32.
        const auto is_room = [&](int i, int j) {
            const bool embark = i == 25, corridor = i == 26, hangar = i >= 27 && i < 29 + count;
            return j >= 24 && j <= 26 && (embark || corridor || hangar);
        };
        // Goes over the whole grid and not just the rooms, so a cell that was dug out by mistake
        // fails too.
        for (int i = 0; i < grid.gridSz; ++i)
            for (int j = 0; j < grid.gridSz; ++j) {
                EXPECT_EQ(!grid.at(i, j).block, is_room(i, j)) << i << ", " << j;
                const bool rock = collision_point<objBaseRock>(cell_pos(i), cell_pos(j));
                EXPECT_FALSE(rock && is_room(i, j)) << i << ", " << j;
            }
        EXPECT_EQ(instance_number<objBaseHatchPlat>(), count);
        // Three triggers for one player, nine for four.
        EXPECT_EQ(instance_number<objEventTrigger>(), 1 + 2 * count);
        for (const objMech& mech : instances_all<objMech>()) EXPECT_EQ(mech.maxHumans, 0) << "only on show";
        steps(10);
        for (const Player& player : players())
            EXPECT_DOUBLE_EQ(get(player.obj)->x, cell_pos(28) - 128) << "beside the first ship";
        // Compares neighbours only, so the players stand in a column by slot, 40 apart; with one
        // player there is no pair to compare.
        for (int slot = 1; slot < count; ++slot)
            EXPECT_NEAR(get(players()[slot].obj)->y - get(players()[slot - 1].obj)->y, 40, 1);
    }
}

TEST_F(HomeBaseTest, DoorsOpenForWhoeverStandsBetweenTheirLeaves) {
    begin(1);
    steps(3);
    const double door_x = cell_pos(25) + 120, door_y = cell_pos(25);
    auto& visitor = instance_create<objCivilian>(door_x - 99, door_y);
    // Puts the visitor back before each step, so that nothing which moves him during a step adds
    // up over the count.
    const auto hold = [&](double x, int count) {
        while (count-- > 0) {
            visitor.x = x;
            visitor.y = door_y;
            game_step();
        }
    };
    // The scale of the leaf above the middle of the door: 1 is shut, 0.1 is open.
    const auto leaf = [&] { return instance_nearest<objBaseDoor>(door_x, door_y - 64)->image_xscale; };
    // The door's reach lies between these two distances: at 90 it has opened within 30 steps, at
    // 110 it has shut again.
    hold(door_x - 90, 30);
    EXPECT_NEAR(leaf(), 0.1, 0.01);
    hold(door_x - 110, 30);
    EXPECT_NEAR(leaf(), 1, 0.01);
}

// On foot from the start, without an elbow in a wall or a foot on a crate.
TEST_F(HomeBaseTest, AllThatPlayersUseCanBeReached) {
    for (const int count : {1, 4}) {
        begin(count);
        steps(10);
        auto& walker = instance_create<objCivilian>(get(players()[0].obj)->x - 20, get(players()[0].obj)->y);
        walker.mask_index = spr::mask_human;
        // Asks whether the walker would overlap something solid at a place, without moving him
        // there. Things without typeCollision don't stop him.
        const auto stands_in = [&walker](const auto& things, Vec2 at) {
            for (const auto& thing : things)
                if (thing.typeCollision && walker.place_meeting(at.x, at.y, thing)) return true;
            return false;
        };
        constexpr int stride = 16;
        std::set<std::pair<int, int>> reached;
        // Places are kept as whole strides from the walker's start, so they compare exactly in the
        // set. This list is the stack of those still to be tried.
        std::vector<std::pair<int, int>> next{{0, 0}};
        const auto place = [&](const std::pair<int, int>& at) {
            return walker.position() + Vec2(at.first, at.second) * stride;
        };
        // A flood fill. A place may be on the stack more than once, so it is checked when taken
        // off; leaving out those already reached is what ends the loop.
        while (!next.empty()) {
            const auto [right, down] = next.back();
            next.pop_back();
            const Vec2 at = place({right, down});
            const bool in_rock = world_grid().at(pos_cell(at.x), pos_cell(at.y)).block;
            // Sleeping things count as well: instances_all finds them, while instances would let
            // the walker through whatever lies far from the view.
            if (in_rock || reached.contains({right, down}) || stands_in(instances_all<objBaseWall>(), at) ||
                stands_in(instances_all<objBaseRock>(), at) || stands_in(instances_all<objBaseDecor>(), at) ||
                stands_in(instances_all<objShip>(), at) || stands_in(instances_all<objMech>(), at))
                continue;
            reached.insert({right, down});
            // Only straight neighbours, so the fill can't slip diagonally between two corners that
            // touch.
            next.insert(next.end(),
                        {{right + 1, down}, {right - 1, down}, {right, down + 1}, {right, down - 1}});
        }
        const auto is_reached = [&](Vec2 goal, double near) {
            return std::ranges::any_of(
                reached, [&](const auto& at) { return point_distance(place(at), goal) < near; });
        };
        // The allowed distance grows with the trigger: 66 at a scale of 1, 116 at a scale of 2.
        for (const objEventTrigger& spot : instances_all<objEventTrigger>())
            EXPECT_TRUE(is_reached(spot.position(), 16 + 50 * spot.image_xscale)) << spot.x << ", " << spot.y;
        for (const int row : {24, 26})
            EXPECT_TRUE(is_reached({cell_pos(26), cell_pos(row)}, 60)) << "rooms that are still being dug";
        const double face = 27 * 256 + 16;  // of the wall between the hangar and the corridor
        // The counter-check: the wall must hold the walker back. If he could pass through walls,
        // the checks above would succeed without meaning anything.
        EXPECT_FALSE(is_reached({face + 10, cell_pos(24)}, 16));
        instance_destroy(walker);
    }
}

// Whoever walks into it or lands on it ends up beside it.
TEST_F(HomeBaseTest, ShipsOnShowAreSolid) {
    begin(1);
    steps(3);
    const objShip& ship = *instance_nearest<objShip>(0, 0);
    for (const double off : {-40, 0, 40}) {
        // Starts out overlapping the ship or close to it, and must have been moved clear within
        // five steps.
        auto& visitor = instance_create<objCivilian>(ship.x + off, ship.y);
        steps(5);
        EXPECT_FALSE(visitor.place_meeting(visitor.x, visitor.y, ship)) << off;
        instance_destroy(visitor);
    }
}

TEST_F(HomeBaseTest, LiftsGoDownCloseAndComeUpAgain) {
    begin(2);
    press('T');
    press('Y');  // busy: nobody launches
    // Takes the lift that has gone furthest, so the test needn't know whose lift the key moves.
    // With no lift awake it returns 99, which fails the checks.
    const auto least = [](auto value) {
        double found = 99;
        for (const auto& one : instances<objBaseHatchPlat>()) found = std::min(found, value(one));
        return found;
    };
    const auto size = [](const objBaseHatchPlat& lift) { return lift.image_xscale; };
    steps(40);
    EXPECT_NEAR(least(size), 0.495, 0.001);
    steps(60);
    EXPECT_NEAR(least(size), 0.75, 0.02);
    // A hundred steps later the base is still there, so the early key press was dropped and not
    // kept for later.
    EXPECT_EQ(room_current(), rooms.base);
    press('Y');
    steps(200);
    EXPECT_EQ(room_current(), rooms.game);
}

TEST_F(HomeBaseTest, TheActionKeyClosesTheMapAndEnterLeavesTheBase) {
    begin(1);
    open_side_panel<objMEmbark>(0);
    steps(30);
    press(control_key(0, Control::action));
    steps(30);
    EXPECT_EQ(instance_number<objMEmbark>(), 0);
    press(vk::enter);
    // Waits for the room to change, but for 300 steps at most, so a failure ends in the check
    // below and not in an endless loop.
    for (int i = 0; i < 300 && room_current() == rooms.base; ++i) game_step();
    EXPECT_EQ(room_current(), rooms.game);
}

// The second player does: the first one's ship stays as it is.
TEST_F(HomeBaseTest, PlayersFitOutTheirOwnShip) {
    begin(2);
    // The test writes into the profiles, so they are set up anew here and once more at its end.
    prof_init();
    steps(3);
    // Sorted by the player of each lift, not by the order in which the lifts are found. These
    // pointers are used to the end, so a ship must be fitted out in place and not replaced.
    std::array<const objShip*, 2> shown{};
    for (const objBaseHatchPlat& lift : instances<objBaseHatchPlat>())
        shown[static_cast<std::size_t>(lift.player)] = as<objShip>(get(lift.ship));
    // Presses keys of the second player only, one after the other, with 15 steps for the panel to
    // follow each.
    const auto choose = [](std::initializer_list<Control> controls) {
        for (const Control one : controls) press(control_key(1, one)), steps(15);
    };
    using enum Control;
    // A reference into the profile, so each choice made in the panel shows up here at once.
    ShipSetup& ship = profile_of(1).profShip;
    // Something other than the first row, or choosing that row would change nothing.
    ship.turret = 1;
    open_side_panel<objMModShip>(1);
    steps(40);
    EXPECT_TRUE(is_held(1));
    EXPECT_FALSE(is_held(0));
    choose({action});
    EXPECT_EQ(ship.turret, 0);
    choose({up, action});
    EXPECT_EQ(ship.turret, 1) << "the next rows lie above";
    choose({boost, right, right, action});
    EXPECT_EQ(ship.turretCol, 2);
    ship.chassiCol = {9, 9};
    choose({unequip, right, right, boost, up, right, down, right, action});
    EXPECT_EQ(ship.chassiCol[0], 9);
    EXPECT_NE(ship.chassiCol[1], 9) << "a hull has two colours";
    steps(200);  // the lift has brought up what was chosen before

    const Color others = shown[0]->chassicol2;
    // Changed behind the panel's back: if the first ship were fitted out again too, it would take
    // on this colour and fail the last check.
    profile_of(0).profShip.chassiCol = {3, 3};
    choose({unequip});  // closes the palette
    steps(200);
    EXPECT_EQ(shown[1]->chassicol1, get_custom_col(9));
    EXPECT_EQ(shown[1]->chassicol2, get_custom_col(ship.chassiCol[1]));
    EXPECT_EQ(shown[0]->chassicol2, others);

    choose({up, up, action});
    EXPECT_EQ(ship.chassi, 2);

    // One slot taken, one free and one closed. In a slot, -1 means that it is empty.
    ship.modules = {{{.module = 5}, {}, {.module = -1, .open = 0}}};
    const auto fitted = [&ship] {
        return std::array{ship.modules[0].module, ship.modules[1].module, ship.modules[2].module};
    };
    choose({right, action});
    EXPECT_EQ(fitted(), (std::array{5, 0, -1})) << "into the free slot";
    choose({action});
    EXPECT_EQ(fitted(), (std::array{5, -1, -1})) << "out again";
    choose({action});
    // Looks for the next row above the first that isn't locked. The loop moves before it asks,
    // since the first row is fitted already.
    int row = 0;
    do choose({up}), ++row;
    while (ship_part(1, PartList::modules, row).locked);
    // With both open slots taken, the new module replaces the one in the first slot, and the
    // closed slot stays empty.
    choose({action});
    EXPECT_EQ(fitted(), (std::array{row, 0, -1})) << "only two are open";
    prof_init();
}

TEST_F(HomeBaseTest, TheDroidGoesWhereRockWasDugOut) {
    begin(1);
    steps(3);
    // Turns a cell into a pointer position: the middle of the cell, less the corner of the view,
    // divided by the zoom. With a view twice as wide as the picture, a point 512 from its left
    // edge is at 256.
    const auto click = [](int button, double column, double row) {
        // The pointer in the picture, for a place in the world.
        const double zoom = camera_get_view_width() / gui_width;
        input_mouse_move((column * 256 + 128 - camera_get_view_x()) / zoom,
                         (row * 256 + 128 - camera_get_view_y()) / zoom);
        input_mouse_button(button, true);
        game_step();
        input_mouse_button(button, false);
        game_step();
    };
    click(mb_right, 27, 24);
    click(mb_right, 28, 24);
    EXPECT_FALSE(world_grid().at(28, 24).block);
    // With control held, the left button makes a droid; without it, the same button sends the
    // droid to the cell.
    input_key(vk::control, true);
    click(mb_left, 27, 24);
    input_key(vk::control, false);
    ASSERT_EQ(instance_number<objDroid>(), 1);
    click(mb_left, 28, 24);
    steps(40);
    EXPECT_EQ(pos_cell(instance_nearest<objDroid>(0, 0)->x), 28);
    // Nothing is checked afterwards: it is enough that both steps get through.
    click(mb_right, 100, 100);  // there is no such cell
}

// What is far from the view falls asleep, in some steps only.
TEST_F(HomeBaseTest, PanelsStayAwakeWheneverTheyOpen) {
    begin(1);
    // Opens one panel in every step, so that whichever step sends things to sleep, some panel has
    // just opened. The count must take in all the earlier ones too.
    for (int open = 1; open <= 60; ++open) {
        open_side_panel<objMEmbark>(0);
        game_step();
        ASSERT_EQ(instance_number(type_of<objMEmbark>()), open);
    }
}
