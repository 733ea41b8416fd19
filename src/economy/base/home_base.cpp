#include "economy/base/home_base.h"

#include <algorithm>

#include "economy/base/hangar.h"
#include "economy/base/rooms.h"
#include "effects/camera.h"
#include "effects/ground_meshes.h"
#include "effects/wipes.h"
#include "engine/input.h"
#include "people/corpse.h"
#include "people/human.h"
#include "people/player_people.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/players.h"
#include "world/rooms.h"

void open_home_base() {
    begin_game(GameMode::base);
    instance_create<objBase>(0, 0);
}

void objBase::create() { set_alarm(0, 10); }

// Everybody begins behind the first ship, side by side.
void objBase::on_alarm(int) {
    const objCamera* eye = camera();
    const objBaseHatchPlat* lift = eye ? instance_nearest<objBaseHatchPlat>(eye->x, eye->y) : nullptr;
    if (!lift) return;
    start = lift->position() - Vec2{128, 0};
    for (int slot = 0; slot < players().count; ++slot)
        if (GameObject* body = get(players()[slot].obj)) {
            body->x = start.x;
            body->y = start_row(slot);
        }
}

double objBase::start_row(int slot) const { return start.y + 40 * (slot - (players().count - 1) / 2.0); }

// Who fell, or came down outside the walls, does not have to wait until his friends fall, too.
void objBase::step() {
    constexpr double soon = 120;
    for (int slot = 0; slot < players().count; ++slot) {
        const bool misses =
            game_flow().spawned && !game_flow().allDead && start != Vec2{} && !players()[slot].lives();
        double& since = gone[static_cast<std::size_t>(slot)];
        since = misses ? since + game_speed().gsDef : 0;
        if (since <= soon) continue;
        for (objHCorpse& fallen : instances_all<objHCorpse>()) instance_destroy(fallen);
        players()[slot].obj = drop_player(new_life(slot), way_in(slot));
    }
}

// Where all began, or beside a friend who has left that place.
Vec2 objBase::way_in(int slot) const {
    constexpr double far_off = 500, beside = 200;  // from what he sits in
    for (const Player& player : players()) {
        if (!player.lives()) continue;
        const Vec2 at = get(player.obj)->position();
        if (point_distance(at, start) < far_off) break;
        for (int turn = 0; turn < 360; turn += 45)
            if (const Vec2 there = at + polar(beside, turn); !world_grid().look_at(there.x, there.y).block)
                return there;
    }
    return {start.x, start_row(slot)};
}

void objBase::key_press(int key) {
    if (key == vk::enter) fade_to(rooms.game);
}

void objBase::mouse_press(int button) {
    const Vec2 there{mouse_x(), mouse_y()};
    const CellIndex cell{pos_cell(there.x), pos_cell(there.y)};
    if (button == mb_right && world_grid().inside(cell.i, cell.j)) {
        set_base_empty(cell, 0, generation().floorCol);
        build_ground_meshes({});
    }
    if (button != mb_left) return;
    const bool put = keyboard_check(vk::control);
    if (put && instance_number<objDroid>() == 0) instance_create<objDroid>(there.x, there.y);
    for (objDroid& droid : instances<objDroid>()) {
        if (put)
            droid.x = there.x, droid.y = there.y;
        else
            droid.go_to(there);
    }
}

void objDroid::go_to(Vec2 goal) {
    const auto found = mp_grid_path(world_grid().pathGrid, position(), goal, true);
    if (!found) return;
    way = *found;
    std::ranges::reverse(way);
}

void objDroid::step() {
    double left = 10 * game_speed().gs;
    while (!way.empty() && left > 0) {
        const Vec2 from = position(), corner = way.back();
        const double distance = point_distance(from, corner), stride = std::min(left, distance);
        if (distance > 0) {
            image_angle = point_direction(from, corner);
            x += (corner.x - x) * stride / distance;
            y += (corner.y - y) * stride / distance;
        }
        left -= stride;
        if (stride >= distance) way.pop_back();
    }
}
