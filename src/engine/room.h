// Rooms: the start, the menu, the game, the pause. Each has its own instances; one runs at a time.
//
// Every request here waits until the running phase of the frame is over; then the frame ends without drawing.
// Of several requests the last one wins.
#pragma once
#include <string_view>
#include <vector>

#include "engine/ids.h"

class Instance;

struct RoomSetup {
    double width = 1920, height = 1080;
    int speed = 60;              // updates a second
    void (*create)() = nullptr;  // makes the first instances
};
RoomId add_room(std::string_view name, const RoomSetup& setup);

void room_goto(RoomId room);  // to the running room: starts it again
void room_goto_next();        // in the order in which they were added
void room_restart();
void room_drop(RoomId room);  // ends a room that was kept; harmless for others
void game_end();              // runs every Clean Up, also of kept rooms
bool game_ended();

// What goes along to another room. Until it is unpacked there, or thrown away, it runs no event and nothing
// finds it, but whoever kept a Ref to it finds it again afterwards.
void room_pack(Instance& instance);
std::vector<Instance*> room_unpack();  // into the running room, in the order of their creation
void room_throw_away_packed();         // runs their Clean Up

RoomId room_current();
std::string_view room_get_name(RoomId room);

// Of the running room. What is written here stays with the room when it is kept.
extern double room_width, room_height;
extern int room_speed;
// On leaving, keep everything as it is: instances, sleepers, alarms, the view. Coming back runs no Create.
extern bool room_persistent;
