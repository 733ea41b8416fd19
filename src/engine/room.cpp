/*
 * Keeps the list of rooms and switches between them. Requests are only noted, and `change_rooms`
 * carries them out: first dropped rooms, then the end of the game, then a move to another room.
 * `running` points to the state in use, while the global room variables and the camera hold its
 * live values; `leave` stores these and `enter` brings them back. Packed instances wait in a state
 * of their own between two rooms.
 */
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
    std::unique_ptr<RoomState> state;  // while it runs or is kept
};
std::vector<Room> rooms;
RoomState nowhere;  // before the first room and after the last
// Never null: where no room runs it points to `nowhere`.
RoomState* running = &nowhere;
RoomState packed;  // it never runs
// Differs from the other negative numbers, which `room_of` takes for `nowhere`.
constexpr int packed_room = -2;

std::optional<RoomId> wanted;
std::vector<RoomId> dropped;
bool end_wanted = false, ended = false;

// Only awake instances are walked; sleepers stay as they are. Being `away` also tells leave_awake
// that an instance is already out of the space.
void leave() {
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
    running = &nowhere;
}

void enter(RoomState& state) {
    running = &state;
    room_width = state.width;
    room_height = state.height;
    room_speed = state.speed;
    room_persistent = state.persistent;
    camera_set_view_pos(state.view.left, state.view.top);
    camera_set_view_size(state.view.right - state.view.left, state.view.bottom - state.view.top);
    RosterWalk walk(state.by_kind[0], next_birth());
    while (Instance* instance = walk.next()) {
        instance->core.life = Life::awake;
        space_add(*instance);
    }
}

// `running` still points to the room while its Clean Ups run. Only a real room's state is freed;
// `nowhere` is static.
void end_running() {
    running->end();
    if (running->room) rooms[static_cast<std::size_t>(running->room.index)].state.reset();
    running = &nowhere;
}

// Steps into the kept room for its end and then back, so the present room has to be left and
// entered properly.
void end_kept(Room& room) {
    if (!room.state || room.state.get() == running) return;
    RoomState& present = *running;
    leave();
    enter(*room.state);  // its Clean Ups find it around them
    end_running();
    enter(present);
}

// Only a move to a different room can keep the old one. Going to the running room ends it even if
// it is persistent, so it starts afresh.
void go(RoomId to) {
    if (room_persistent && running->room && running->room != to)
        leave();
    else
        end_running();
    Room& room = rooms[static_cast<std::size_t>(to.index)];
    // A kept room goes on as it was, without `create`.
    if (room.state) return enter(*room.state);
    check_types();
    room.state = std::make_unique<RoomState>();
    room.state->room = to;
    room.state->width = room.setup.width;
    room.state->height = room.setup.height;
    room.state->speed = room.setup.speed;
    room.state->sleepers.set_size(room.setup.width, room.setup.height);
    // Must come before `create`, which has to find this room running; the sizes above must be set
    // by now, as `enter` copies them out.
    enter(*room.state);
    if (room.setup.create) room.setup.create();
}
}  // namespace

RoomState& running_room() { return *running; }

RoomState& room_of(const Instance& instance) {
    const int room = instance.core.room;
    if (room == packed_room) return packed;
    return room < 0 ? nowhere : *rooms[static_cast<std::size_t>(room)].state;
}

// The id is the index in `rooms`. States live on the heap, so `running` stays valid when the
// vector grows.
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
    ended = false;  // also after an end a new game may begin
}
void room_goto_next() {
    if (running->room.index + 1 == static_cast<int>(rooms.size())) misuse("the last room has no next one");
    room_goto(RoomId{running->room.index + 1});
}
void room_restart() { room_goto(running->room); }
void room_drop(RoomId room) { dropped.push_back(room); }
RoomId room_current() { return running->room; }

// The old room must let go first, while the instance still carries its number; `add` overwrites
// that and sets the instance awake, so `away` comes last.
void room_pack(Instance& instance) {
    room_of(instance).let_go(instance);
    packed.room.index = packed_room;
    packed.add(instance);
    instance.core.life = Life::away;
}

std::vector<Instance*> room_unpack() {
    std::vector<Instance*> unpacked;
    RosterWalk walk(packed.everything, next_birth());
    while (Instance* instance = walk.next()) {
        packed.let_go(*instance);
        // Only after `let_go`, which looks the instance up by its old birth. The walk goes from
        // old to young, so new births keep the order among them.
        instance->core.birth = new_birth();  // younger than who awaits it here
        running->add(*instance);
        space_add(*instance);
        unpacked.push_back(instance);
    }
    return unpacked;
}

void room_throw_away_packed() { packed.end(); }

void game_end() { end_wanted = true; }
bool game_ended() { return ended; }

bool change_rooms() {
    // What is asked for by a Clean Up or a Create on the way counts too, after this.
    for (const RoomId room : std::exchange(dropped, {})) {
        if (room) end_kept(rooms[static_cast<std::size_t>(room.index)]);
    }
    // The flag is cleared before any Clean Up runs. A move to another room that was asked for
    // until then is dropped below.
    if (std::exchange(end_wanted, false)) {
        end_running();
        for (Room& room : rooms) end_kept(room);
        packed.end();
        wanted.reset();
        return ended = true;
    }
    if (!wanted) return false;
    go(*std::exchange(wanted, std::nullopt));
    return true;
}
