#include "engine/room.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/room_state.h"
#include "engine/spatial.h"
#include "engine/view.h"

double room_width = 0, room_height = 0;
int room_speed = 60;
bool room_persistent = false;

namespace {
struct Room {
    std::string name;
    RoomSetup setup;
    std::unique_ptr<RoomState> kept;  // waits to be entered again
};
std::vector<Room> rooms;
std::unique_ptr<RoomState> running =
    std::make_unique<RoomState>();  // before the first room: one without a name

std::optional<RoomId> wanted;
std::vector<RoomId> dropped;
bool end_wanted = false, ended = false;

// The running room's state goes out of force, its instances wait.
std::unique_ptr<RoomState> leave() {
    running->width = room_width;
    running->height = room_height;
    running->speed = room_speed;
    running->persistent = room_persistent;
    const double x = camera_get_view_x(), y = camera_get_view_y();
    running->view = {x, y, x + camera_get_view_width(), y + camera_get_view_height()};
    renew_noted_instances();
    RosterWalk walk(running->by_kind[0], next_birth());
    while (Instance* instance = walk.next()) {
        space_remove(*instance);
        instance->core.life = Life::away;
    }
    return std::exchange(running, std::make_unique<RoomState>());
}

void enter(std::unique_ptr<RoomState> state) {
    running = std::move(state);
    room_width = running->width;
    room_height = running->height;
    room_speed = running->speed;
    room_persistent = running->persistent;
    const Rect& view = running->view;
    camera_set_view_pos(view.left, view.top);
    camera_set_view_size(view.right - view.left, view.bottom - view.top);
    RosterWalk walk(running->by_kind[0], next_birth());
    while (Instance* instance = walk.next()) {
        instance->core.life = Life::awake;
        space_add(*instance);
    }
}

void end_running() {
    running->end();
    running = std::make_unique<RoomState>();
}

void end_kept(Room& room) {
    if (!room.kept) return;
    std::unique_ptr<RoomState> present = leave();
    enter(std::move(room.kept));
    end_running();
    enter(std::move(present));
}

void start(RoomId id) {
    const RoomSetup& setup = rooms[static_cast<std::size_t>(id.index)].setup;
    auto state = std::make_unique<RoomState>();
    state->room = id;
    state->width = setup.width;
    state->height = setup.height;
    state->speed = setup.speed;
    state->sleepers.set_size(setup.width, setup.height);
    enter(std::move(state));
    if (setup.create) setup.create();
}

void go(RoomId to) {
    Room& target = rooms[static_cast<std::size_t>(to.index)];
    if (room_persistent && running->room && running->room != to) {
        Room& left = rooms[static_cast<std::size_t>(running->room.index)];
        left.kept = leave();
    } else {
        end_running();
    }
    if (target.kept)
        enter(std::move(target.kept));
    else
        start(to);
}
}  // namespace

RoomState& running_room() { return *running; }

RoomState& room_of(const Instance& instance) {
    if (instance.core.room == running->room.index) return *running;
    return *rooms[static_cast<std::size_t>(instance.core.room)].kept;
}

RoomId add_room(std::string_view name, const RoomSetup& setup) {
    rooms.push_back({std::string(name), setup, nullptr});
    return RoomId{static_cast<int>(rooms.size()) - 1};
}

std::string_view room_get_name(RoomId room) {
    return room ? std::string_view(rooms[static_cast<std::size_t>(room.index)].name) : "";
}

void room_goto(RoomId room) {
    if (!room) misuse("room_goto needs a room");
    wanted = room;
}
void room_goto_next() {
    if (running->room.index + 1 == static_cast<int>(rooms.size())) misuse("the last room has no next one");
    wanted = RoomId{running->room.index + 1};
}
void room_restart() { room_goto(running->room); }
void room_drop(RoomId room) { dropped.push_back(room); }
RoomId room_current() { return running->room; }

void game_end() { end_wanted = true; }
bool game_ended() { return ended; }

bool change_rooms() {
    // What is asked for by a Clean Up or a Create on the way counts too, after this.
    for (const RoomId room : std::exchange(dropped, {})) {
        if (room) end_kept(rooms[static_cast<std::size_t>(room.index)]);
    }
    if (std::exchange(end_wanted, false)) {
        wanted.reset();
        end_running();
        for (Room& room : rooms) end_kept(room);
        return ended = true;
    }
    if (!wanted) return false;
    ended = false;
    go(*std::exchange(wanted, std::nullopt));
    return true;
}
