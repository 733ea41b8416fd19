// Everything that belongs to one room while it runs, and waits with it when it is kept. For the engine's own
// sources.
#pragma once
#include <array>
#include <vector>

#include "engine/instance.h"

// The sleeping instances of a room, by cells of 256 px. What lies outside the room counts to its border.
class Sleepers {
public:
    void set_size(double width, double height);
    void add(Instance& instance);
    void remove(Instance& instance);
    void renew(Instance& instance);  // it may have been moved
    int count() const { return members; }
    // Adds all inside the region, in no particular order.
    void find(const Rect& region, std::vector<Instance*>& found) const;
    void wake(const Rect& region, std::vector<Instance*>& woken);  // and takes them out

private:
    int column(double x) const;
    int row(double y) const;
    int columns = 1, rows = 1, members = 0;
    std::vector<std::vector<Instance*>> cells = std::vector<std::vector<Instance*>>(1);
};

struct RoomState {
    RoomId room;
    double width = 0, height = 0;
    int speed = 60;
    bool persistent = false;
    Rect view{0, 0, 1920, 1080};  // the camera's

    Roster everything;                      // awake and asleep
    std::array<Roster, max_types> by_kind;  // the awake ones
    std::array<Roster, event_count> by_event;
    Roster alarmed;  // those with a running alarm
    Sleepers sleepers;
    std::vector<Instance*> destroyed;  // their memory is freed when the next frame begins

    void add(Instance& instance);                 // it was created
    void wake(std::vector<Instance*>& sleepers);  // already taken out of `sleepers`
    void put_to_sleep(Instance& instance);
    void let_go(Instance& instance);  // into no room
    void remove(Instance& instance);  // it was destroyed
    void free_destroyed();
    void end();  // runs every Clean Up and frees all. Only for the running room

private:
    void leave_awake(Instance& instance);
    bool ending = false;  // whoever is created now is dropped at once, without any event
};

void end_instance(Instance& instance, bool with_destroy);  // Clean Up runs always

Birth new_birth();

RoomState& running_room();
RoomState& room_of(const Instance& instance);
bool change_rooms();  // does what was asked for; true if another room runs now, or none

// Runs one event of an instance. After the outermost one, whoever was touched gets its new place in the room.
class RunningEvent {
public:
    RunningEvent(Instance& self, Event event);
    ~RunningEvent();
    static Instance* self();  // whose event runs; null between events

private:
    Instance* outer_self;
    Event outer_event;
};
void renew_noted_instances();
