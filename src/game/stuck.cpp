#include "game/stuck.h"

#include <algorithm>
#include <array>

#include "economy/dig_spot.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"
#include "economy/menus/time_skip.h"
#include "effects/camera.h"
#include "effects/world_view.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/worm.h"
#include "engine/input.h"
#include "engine/instance.h"
#include "engine/room.h"
#include "players/hud.h"
#include "ui/life_over.h"
#include "ui/main_menu.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/objectives.h"
#include "world/players.h"
#include "world/rooms.h"

namespace {

using Step = std::function<void()>;

struct Keys {
    int key, button;  // on the keyboard, and on gamepads
};
constexpr Keys leave{'E', gp::face1}, close{'Q', gp::face2}, jump{vk::space, gp::triggerr};

void hold(const Player& player, Keys keys, bool down) {
    if (player.device == Device::keyboard)
        input_key(keys.key, down);
    else
        input_gamepad_button(player.pad, keys.button, down);
}

void press(const Player& player, Keys keys, const Step& step) {
    hold(player, keys, true);
    step();
    hold(player, keys, false);
    step();
}

void steer(const Player& player, Vec2 way) {
    if (player.device == Device::keyboard) {
        input_key('A', way.x < 0);
        input_key('D', way.x > 0);
        input_key('W', way.y < 0);
        input_key('S', way.y > 0);
    } else {
        input_gamepad_axis(player.pad, gp::axislh, way.x);
        input_gamepad_axis(player.pad, gp::axislv, way.y);
    }
}

void press_key(int key, const Step& step) {
    input_key(key, true);
    step();
    input_key(key, false);
    step();
}

// In 60ths of a second, whatever the game's pace is.
void wait(double time, const Step& step) {
    for (; gt(time, 0); time -= game_speed().gsDef) step();
}

bool wait_for(double time, const Step& step, const std::function<bool()>& what) {
    for (; gt(time, 0) && !what(); time -= game_speed().gsDef) step();
    return what();
}

// True when he moves, or when there is nobody to be moved any more.
bool moves(const Player& player, const Step& step) {
    constexpr double enough = 12, while_pressed = 40;
    constexpr int tries = 16;
    constexpr std::array<Vec2, 4> ways{{{1, 0}, {0, -1}, {-1, 0}, {0, 1}}};
    for (int turn = 0; turn < tries; ++turn) {
        const GameObject* body = get(player.obj);
        if (!player.lives()) return true;
        const Vec2 start = body->position();
        steer(player, ways[static_cast<std::size_t>(turn) % ways.size()]);
        hold(player, jump, turn % 8 >= 4);  // over a fence, if there is no other way
        const bool moved = wait_for(while_pressed, step, [&] {
            return get(player.obj) != body || point_distance(body->position(), start) > enough;
        });
        steer(player, {});
        hold(player, jump, false);
        if (moved) return true;
        if (turn % 4 == 1) press(player, close, step);
        if (turn == 9) {  // helicopters come down as long as the key is held; then it lets him out
            hold(player, close, true);
            wait(200, step);
            hold(player, close, false);
            step();
            press(player, close, step);
        }
        if (turn % 4 == 3) press(player, leave, step);
    }
    return !player.lives();
}

// The first row leads into a game, from some pages by way of the last one, which leads back.
bool main_menu_answers(const Step& step) {
    const auto stays = [] { return room_current() == rooms.menu; };
    enum Row { first, last };
    const auto choose = [&](Row wanted) {
        constexpr int most = 5;
        const auto is_there = [wanted] {
            objMainMenu& menu = *instances<objMainMenu>().begin();
            return menu.chosen() == (wanted == first ? 0 : static_cast<int>(menu.rows().size()) - 1);
        };
        for (int row = 0; row < most && stays() && !is_there(); ++row) press_key(vk::up, step);
        if (stays()) press_key(vk::enter, step);
        wait(60, step);  // the words slide
    };
    for (const Row row : {first, first, first, last, first, first, first})
        if (stays()) choose(row);
    return !stays();
}

std::string place_of(const GameObject& body) {
    return std::string(body.object_name()) + " at " + std::to_string(static_cast<int>(body.x)) + ", " +
           std::to_string(static_cast<int>(body.y));
}

}  // namespace

std::string find_stuck_player(const Step& step) {
    input_release_all();
    for (const Player& player : players())
        while (player.device == Device::gamepad && !gamepad_is_connected(player.pad) &&
               input_gamepad_connect() >= 0)
            continue;
    step();
    if (room_current() == rooms.pause) {
        wait(20, step);
        press_key(vk::escape, step);
        if (!wait_for(10, step, [] { return room_current() != rooms.pause; }))
            return "the pause does not end";
    }
    if (room_current() == rooms.menu && !main_menu_answers(step)) return "the main menu does not answer";
    const auto in_a_game = [] { return room_current() == rooms.game || room_current() == rooms.base; };
    const auto anybody_lives = [] { return std::ranges::any_of(players(), &Player::lives); };
    const auto life_is_over = [] { return instance_number<objExpdFail>() > 0; };
    constexpr double arrival = 3000;  // the tour, the drive in, and the way out of the car
    if (!wait_for(arrival, step, [&] { return !in_a_game() || anybody_lives() || life_is_over(); }))
        return "nobody lives, and LIFE OVER does not come";
    if (life_is_over()) {
        for (int tries = 0; tries < 20 && life_is_over(); ++tries) {
            press_key(vk::enter, step);
            wait(30, step);
        }
        if (!wait_for(arrival, step, [&] { return !in_a_game() || anybody_lives(); }))
            return "nobody comes back after LIFE OVER";
    }
    // Whoever sleeps wakes by himself; keys that he heard then would send him to sleep again.
    wait_for(arrival, step, [] { return instance_number<objFadeTimeOfDay>() == 0; });
    for (const Player& player : players()) {
        if (!in_a_game() || !player.lives() || moves(player, step)) continue;
        return "player " + std::to_string(&player - players().slot.data() + 1) + " is stuck, " +
               place_of(*get(player.obj));
    }
    return "";
}

void LostFromPicture::step() {
    constexpr double while_it_turns = 240;
    const objCamera* eye = camera();
    if (!eye || eye->freeZoom) return;  // a developer chooses what is seen
    for (int slot = 0; slot < players().count; ++slot) {
        const Player& player = players()[slot];
        double& since = gone[static_cast<std::size_t>(slot)];
        const bool at_home = room_current() == rooms.base, in_game = at_home || room_current() == rooms.game;
        const bool plays = in_game && game_flow().spawned && !game_flow().allDead && !is_away(slot) &&
                           (player.lives() || at_home);  // where nobody stays dead
        const GameObject* body = player.lives() ? get(player.obj) : nullptr;
        if (!plays || (body && world_view().rect().contains(body->position()))) {
            since = 0;
            continue;
        }
        since += game_speed().gsDef;
        if (lost.empty() && since > while_it_turns)
            lost = "player " + std::to_string(slot + 1) +
                   (body ? " is out of the picture, " + place_of(*body) : " does not come back at home");
    }
}

std::string LostFromPicture::find() { return std::exchange(lost, {}); }

namespace {
template <class... Things>
std::string_view find_missing(std::string_view name, const std::vector<ObjectiveSpot>& spots) {
    std::vector<bool> there(spots.size());
    const auto note = [&there](const auto& things) {
        for (const auto& one : things)
            if (one.clearId >= 0 && static_cast<std::size_t>(one.clearId) < there.size())
                there[static_cast<std::size_t>(one.clearId)] = true;
    };
    (note(instances_all<Things>()), ...);
    for (std::size_t i = 0; i < spots.size(); ++i)
        if (!spots[i].done && !there[i]) return name;
    return {};
}
}  // namespace

std::string find_lost_thing() {
    if (room_current() != rooms.game || !game_flow().ready) return "";
    const Objectives& all = objectives();
    for (const std::string_view lost :
         {find_missing<objVisPearl, objVisPearlDestEf, objGigaWorm>("a pearl", all.totPearl),
          find_missing<objVisCrystal>("a crystal", all.totCrystal),
          find_missing<objDigSpot>("a dig area", all.totDig),
          find_missing<objHiddenPack>("a package", all.totHiddenPack),
          find_missing<objItemBox>("the crate of a cage", all.totPrison)})
        if (!lost.empty()) return std::string(lost) + " has been lost";
    return "";
}
