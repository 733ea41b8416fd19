// A player who has nothing but keys: walks round what stands in the way, takes cars, and drives along roads.
#pragma once
#include <functional>
#include <vector>

#include "people/human.h"
#include "vehicles/vehicle.h"

inline constexpr int second = 60;

GameObject* me();           // null: life is over
objHuman* on_foot();        // null: in a vehicle
objVehiclePar* at_wheel();  // null: on foot

std::vector<const GameObject*> enemies_in_sight();  // visitors, soldiers and what they have built, hunters

void arrive_by_car();    // in a new world, with no key down
void stand_at(Vec2 at);  // from one step to the next, with the picture
void go_to_town();       // beside a street, and lets it come to life
void hold(int key, bool down = true);
void pass(int steps = 1);  // with the keys that are held
void watch_steps(void (*after_each)());
void tap(int key);
void point_mouse_at(Vec2 place);

class Walker {
public:
    // One step of the way there. True once it is so near.
    bool go(Vec2 to, double near);
    void stop();

private:
    Vec2 goal{-1e6, 0}, last;
    int fresh = 0, stuck = 0;
    bool leaps = true, leapt = false;  // whether he tries to; whether he is in the air
    std::vector<Vec2> places;          // to go by, the nearest last
};

class Driver {
public:
    double fastest = 9, bend = 6.5;  // on a straight road, and in a bend
    bool overtakes = true;
    bool spares_police = true;  // who flees brakes for no officer

    void plan_by_road(Vec2 to, bool round_nests = false);
    void plan(std::vector<Vec2> road);
    bool arrived() const { return next >= lane.size(); }
    void drive(bool stops = true);            // one step of the plan
    void roam();                              // one on roads to anywhere, past all nests
    void steer(Vec2 to, double speed);        // one straight there
    bool go_beside(Vec2 place, double near);  // by road, then off it. True when it stands there
    void brake();

private:
    std::vector<Vec2> road, lane;
    std::size_t next = 0;
    Vec2 from;  // where it was some time ago
    int waits = 0, backs = 0, off_road = 0;
    bool left_back = false;
    double speed_ahead(bool stops) const;
    Vec2 past_others() const;
};

// The nearest car that is fit, whoever sits in it. False: none within so many steps.
bool take_car(int patience, const std::function<bool(const objVehiclePar&)>& fits);
bool any_car(const objVehiclePar& car);
void get_out();
