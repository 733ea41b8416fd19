// Who is aboard, and how people get in and out. Cars, boats, helicopters, the motorbike, mechs and the ship
// carry people as records; some show their riders on seats.
#pragma once

#include <vector>

#include "people/human.h"
#include "players/hud_type.h"

struct Occupant {
    HumanRecord record;
    int seat = -1;        // where it can be seen, -1 for inside
    Ref<objHuman> rider;  // who sits there, or leans out of a window
    Countdown leansOut;   // until he sits back
};

struct Seat {
    double along = 0, across = 0;  // from the middle of the vehicle, in pixels
};

struct Door {
    static const SpriteId car_leaf;

    double along = 0, across = 0;   // its hinge: ahead of the middle, and out to its side
    int side = 1;                   // 1 left, -1 right
    double xscale = 1, angAdd = 0;  // of its leaf
    SpriteId sprite = car_leaf;
};

struct Crew {
    std::vector<Occupant> human;  // in the order of boarding
    int maxHumans = 1;
    std::vector<Seat> seat;
    std::vector<Door> door;
    bool doorsLocked = false;
    bool ai = false;  // somebody drives who is no player, and can be thrown out
    HudType hudType = HudType::car;
    bool keepsOwner = false;  // stays its player's whoever leaves: mechs and the ship

    int humans() const { return static_cast<int>(human.size()); }
    bool is_full() const { return humans() >= maxHumans; }
    bool carries_players() const;
    int patients() const;                                                 // who can't walk
    int room_for_patients() const { return maxHumans - 2 - patients(); }  // paramedics need the others
    int free_seat() const;                                                // -1: none
    int player_get_human(int player) const;  // the place of this player's person, -1 if it is not aboard
};

struct DoorPlace {
    Vec2 hinge, stand;  // where people stand to get in
};
DoorPlace door_place(const GameObject& vehicle, const Door& door);

// ---- `vehicle` must be one that has a crew

// ---- Who sits on what
//
// Some vehicles show their riders. People on a seat, the others there and their vehicle are one target: none
// hides another one from those who shoot, stops a shot for it, or is hit by its shots.
bool one_target(const GameObject& one, const GameObject& other);

void take_seat(objHuman& person, GameObject& vehicle);            // has reached it, and goes aboard
void put_aboard(GameObject& vehicle, const HumanRecord& record);  // has always been there

// The one way out of a vehicle, whatever the reason: who was aboard is a person again, where it sat. A player
// goes on as this person, and another one drives on. `as`: another type than the person had.
objHuman& leave_seat(GameObject& vehicle, int place, TypeId as = {});
void fall_from_seat(objHuman& person);  // if it has one

// Who rides inside can shoot out of the window beside him.
void lean_out(GameObject& vehicle, Occupant& one);
void sit_back(GameObject& vehicle, Occupant& one);

// ---- Getting in and out

// Sends a person to the nearest door, unless it is on its way into a vehicle already. A key opens the lock,
// `force` too.
bool is_shut(GameObject& vehicle, const objHuman& person);  // its door only rattles
void hum_enterveh(objHuman& person, GameObject& vehicle, bool force = false);
// True if friends have all its seats: he reads so beside his key.
bool has_no_seat_for(objHuman& person, GameObject& vehicle, objPlayerAction& probe);

// Lets somebody out: through a door, or head over heels at more than 5 px a step.
objHuman& vehicle_human_exit(GameObject& vehicle, int place, TypeId as = {});

// All who are no players get out, but for who can't walk unless `crippled_too`. `returnVeh` of each is the
// vehicle.
std::vector<Ref<objHuman>> ai_eject_all(GameObject& vehicle, bool crippled_too = false);

// Nobody takes over for who is gone from the list but the next player aboard; an empty vehicle is off.
void forget_occupant(GameObject& vehicle, int place);

// What there is of a player who rides in whatever he has in his hands, or in a mech that it carries.
struct Aboard {
    HumanRecord* record = nullptr;  // null: he doesn't
    objHuman* rider = nullptr;      // on an open seat he is still there himself
};
Aboard aboard(int slot);

int players_on_foot();  // who play, and may want a seat

// What a player on foot may want to go back to: the vehicle that he has left, unless somebody is in it now.
const GameObject* waiting_car(int slot);

void seat_update(GameObject& vehicle, double turnspd);  // riders go along
