// A press belongs to one taker until it is released: whatever works a menu does nothing to the body of its
// player.
#include <map>

#include "economy/construction/delivery.h"
#include "players/controls.h"
#include "players/hud.h"
#include "ship/ship.h"
#include "sounds/economy.h"
#include "ui/menu_input.h"
#include "vehicles/mech.h"
#include "vehicles_world.h"
#include "world/developer_keys.h"
#include "world/rooms.h"
#include "world/sfx.h"

class ControlsTest : public VehiclesWorld {
protected:
    // Held for a while, as by people.
    static void press(int key) {
        input_key(key, true);
        steps(10);
        input_key(key, false);
        steps(10);
    }

    // On foot, or in everything else that has menus.
    GameObject& take_body(int number) {
        const Vec2 at = me->position() + Vec2{0, 50};
        GameObject* body = me;
        if (number == 1) body = &put_vehicle(boat_jet, at, 0);
        if (number == 2) body = &put_vehicle(boat_shoss, at, 0);
        if (number == 3) body = &put_vehicle(heli_normo, at, 0);
        if (number == 4) body = &park_mech(mech_load(0), at, 0);
        if (number == 5) body = &instance_create<objShip>(at.x, at.y);
        steps(1);
        if (body != me) hum_enterveh(*me, *body);
        for (int i = 0; i < 300 && get(players()[0].obj) != body; ++i) game_step();
        steps(150);  // a mech starts up, a ship rises
        return *body;
    }
};

TEST_F(ControlsTest, OrderingSomethingLeavesPlayersWhereTheyAre) {
    for (int number = 0; number <= 5; ++number) {
        begin(60);
        me->wep = Weapon::pistol;
        GameObject& body = take_body(number);
        ASSERT_EQ(get(players()[0].obj), &body) << body.object_name();
        for (const int key : {'Z', 'W', 'D', 'E', 'E'}) press(key);  // an air strike, and its place
        EXPECT_EQ(instance_number<objOrderAirStrike>(), 1) << body.object_name();
        press('X');
        press('Q');
        steps(60);
        EXPECT_EQ(hud()[0].hudMenuG, HudMenu::none) << body.object_name();
        EXPECT_EQ(get(players()[0].obj), &body) << body.object_name();
        if (&body != me) continue;
        EXPECT_FALSE(me->wepEquip) << "the key that closes a menu draws no weapon";
        press('Q');
        EXPECT_TRUE(me->wepEquip) << "the next press does";
    }
}

TEST_F(ControlsTest, NoKeyHasTwoUses) {
    std::map<int, std::string> uses;
    const auto take = [&uses](int key, const std::string& use) {
        const auto [known, fresh] = uses.emplace(key, use);
        EXPECT_TRUE(fresh || key == 0) << "one key for " << known->second << " and for " << use;
    };
    for (int i = 0; i < static_cast<int>(Control::count); ++i)
        take(control_key(0, static_cast<Control>(i)), "control " + std::to_string(i));
    for (const ToolKey& tool : tool_keys) take(tool.key, std::string(tool.does));
}

// The second player's keys are there for who shares a keyboard.
TEST_F(ControlsTest, KeysMeanNothingToAFriendWithAGamepad) {
    begin(60, 2);
    for (int i = 0; i < static_cast<int>(Control::count); ++i) {
        const auto control = static_cast<Control>(i);
        for (const int slot : {0, 1}) {
            const int key = control_key(slot, control);
            if (key == 0) continue;
            input_reset();
            input_key(key, true);
            input_begin_step();
            EXPECT_EQ(control_held(slot, control), slot == 0) << i;
            EXPECT_EQ(control_pressed(slot, control), slot == 0) << i;
            EXPECT_EQ(control_key_held(slot, control), slot == 0) << i;
            EXPECT_EQ(control_key_pressed(slot, control), slot == 0) << i;
            input_key(key, false);
            input_begin_step();
            EXPECT_EQ(control_released(slot, control), slot == 0) << i;
        }
    }
}

TEST_F(ControlsTest, MenusObeyThePlayersAndEveryGamepadOfWhoPlaysAlone) {
    for (const auto& [count, pad, obeys] :
         {std::tuple{1, 0, true}, {1, 1, true}, {2, 0, true}, {2, 1, false}}) {
        begin(60, count);
        const int connected[] = {input_gamepad_connect(), input_gamepad_connect()};
        input_gamepad_button(connected[pad], gp::face1, true);
        input_begin_step();
        MenuInput input;
        input.read();
        EXPECT_EQ(input.confirm, obeys) << count << " players, gamepad " << pad;
        input_reset();
    }
}

// Until he has left it alone for a while.
TEST_F(ControlsTest, WhoOpensAMenuLeadsIt) {
    begin(60, 2);
    const int pad = players()[1].pad = input_gamepad_connect();
    const auto push = [pad](int button) {
        for (const bool down : {true, false}) {
            input_gamepad_button(pad, button, down);
            steps(3);
        }
    };
    push(gp::start);
    ASSERT_EQ(room_current(), rooms.pause);
    seconds(1);
    press('E');
    EXPECT_EQ(room_current(), rooms.pause) << "the first player has not paused it";
    push(gp::face1);  // Resume
    EXPECT_EQ(room_current(), rooms.game);

    MenuInput menu;
    const auto confirms = [&menu](const auto& press) {
        press(true);
        input_begin_step();
        menu.read();
        const bool answer = menu.confirm;
        press(false);
        input_begin_step();
        return answer;
    };
    const auto first = [](bool down) { input_key('E', down); };
    const auto second = [pad](bool down) { input_gamepad_button(pad, gp::face1, down); };
    EXPECT_TRUE(confirms(second));
    EXPECT_FALSE(confirms(first));
    players()[1].quiet = 21 * 60;
    EXPECT_TRUE(confirms(first));
}

TEST_F(ControlsTest, EachButtonOfAGamepadHasItsUse) {
    begin(60, 2);
    const int pad = players()[1].pad = input_gamepad_connect();
    for (const auto& [button, control] : {std::pair{gp::face1, Control::action},
                                          {gp::face2, Control::unequip},
                                          {gp::face3, Control::reload},
                                          {gp::face4, Control::swap},
                                          {gp::triggerr, Control::boost},
                                          {gp::shoulderr, Control::shoot1},
                                          {gp::shoulderl, Control::shoot2},
                                          {gp::stickl, Control::run},
                                          {gp::stickr, Control::map},
                                          {gp::padl, Control::itemLeft},
                                          {gp::padr, Control::itemRight},
                                          {gp::padu, Control::buildMenu},
                                          {gp::padd, Control::skillMenu},
                                          {gp::start, Control::pause}}) {
        input_gamepad_button(pad, button, true);
        input_begin_step();
        EXPECT_TRUE(control_pressed(1, control)) << control_name(1, control);
        EXPECT_FALSE(control_pressed(0, control)) << control_name(1, control);
        input_gamepad_button(pad, button, false);
    }
    GameObject& body = *get(players()[1].obj);
    for (const double push : {-0.9, 0.0}) {
        input_gamepad_axis(pad, gp::axisrv, push);
        input_begin_step();
        control_step(body, false);
        EXPECT_NEAR(body.acting().aimDir, 90, 1e-6) << "let go of, the stick changes no aim";
    }
    for (const bool is_mended : {false, true}) {
        if (is_mended) body.acting().repair = body;
        input_gamepad_axis(pad, gp::axislh, 0.5);
        input_gamepad_axis(pad, gp::axislv, -0.75);
        input_begin_step();
        control_step(body, false);
        EXPECT_EQ(body.acting().hmove, is_mended ? 0 : 0.5);
        EXPECT_EQ(body.acting().vmove, is_mended ? 0 : -0.75);
    }
    input_gamepad_axis(pad, gp::axislh, 0);
    MenuInput menu;
    for (const double push : {0.9, -0.9}) {
        for (const double now : {0.0, push}) {
            input_gamepad_axis(pad, gp::axislv, now);
            input_begin_step();
        }
        menu.read(true);
        EXPECT_EQ(menu.down, push > 0);
        EXPECT_EQ(menu.up, push < 0);
    }
}

TEST_F(ControlsTest, GoingOnAfterThePauseDoesNoMore) {
    objVehiclePar& car = car_for_me();
    const Voice call = sfx_play(car.x, car.y, snd::quest_accept);
    press(vk::escape);
    ASSERT_EQ(room_current(), rooms.pause);
    seconds(5);
    EXPECT_TRUE(audio_is_playing(call)) << "what sounds in the world waits";
    press('E');  // Resume
    ASSERT_EQ(room_current(), rooms.game);
    seconds(5);
    EXPECT_FALSE(audio_is_playing(call)) << "and goes on with it";
    EXPECT_EQ(get(players()[0].obj), &car);
    press('E');
    EXPECT_NE(get(players()[0].obj), &car) << "the next press does";
}
