// The kinds of vehicles, as constant rows: how each one drives and looks.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/color.h"
#include "vehicles/crew.h"

class objVehiclePar;
struct HumanKind;  // people/kinds.h

enum class VehType : unsigned char { car, moto, armedcar, tank, boat, heli };

// Both wheels of an axle. Places along the body are shares of its length, measured from its middle.
struct Axle {
    static const SpriteId car_tyre;

    double along = 0;
    double xs = 1, ys = 1;  // size
    bool steers = false;
    SpriteId sprite = car_tyre;
};

// A colour of the list, mixed with white and black by chance, up to these shares.
struct Paint {
    std::vector<Color> colours;
    double white = 0, black = 0;
    Color mix() const;
};

struct Turret {
    SpriteId sprite;          // if it is no frame of the body
    double dir = 0, dis = 0;  // its place, from the middle of the body
    double reach = 0;         // from there to the muzzle
    double turnRate = 0;      // share of the way to the aim that a step makes
    bool forPlayers = false;  // they fire it too, a shot for each press
    bool hasShadow = false;
    void (*shoot)(objVehiclePar& vehicle, Vec2 muzzle, double dir) = nullptr;  // if it has cooled down
};

// Of a boat.
struct Hull {
    double bow = 0.4;   // where it meets the waves, from the middle, as a share of the length
    double splash = 1;  // size of what flies up
    double rush = 0.2;  // how loud the water is along it
    int ring = 0;       // frame of the ring that it sends out
};

struct Rotor {
    double along = 0;  // its hub, from the middle, in pixels
    int ind = 1;
};

TypeId plain_car();

struct VehicleKind {
    static const SoundId car_engine, car_throttle, siren_a, siren_b;

    std::string_view name;     // in saved levels
    std::string_view carName;  // as players read it
    // On duty, with its own crew. Parked and in private hands all cars are plain.
    TypeId (*type)() = plain_car;
    const HumanKind* crew = nullptr;  // null: whoever lives where it drives
    std::vector<int> crewSize;        // one of these
    VehType vehType = VehType::car;
    SpriteId body;                     // also its mask
    int chassiInd = 1, bottomInd = 0;  // frames: the painted body, and the floor pan with the glass. The
                                       // one after the body is the wreck
    SpriteId bottom;                   // the lower layer, if it is no frame of the body
    std::vector<Axle> tires;
    std::vector<Door> doors;  // along and across as shares of the body's length and width
    std::vector<Seat> seats;
    Paint paint;
    Color windowCol = c_white, brokenCol = make_colour_rgb(64, 64, 64);  // of whole and of broken glass
    Color carNameCol1 = c_white, carNameCol2 = c_black;  // of its name; a black one stands for the paint

    // Speeds in pixels a step, turns in degrees a step
    double maxSpd = 10, maxRevSpd = 4;
    double acc = 0.1, brakeacc = 0.3;
    double hbrake = 0.01;                // share of the speed that the handbrake takes
    double maxTurn = 2, turnAcc = 0.08;  // at most, and how quickly it answers the wheel
    double turn_rate(double spd) const;  // with the wheel fully turned: less the faster it goes
    double slideMMax = 1,
           slideMSpd = 0.05;   // how far a slide turns it further, and how quickly it gets there
    double engineAlong = 0.4;  // where smoke and fire come from, as a share of the length
    double weightM = 1;        // how far a blow throws it: the lighter, the more
    double crashWeightM = 1;   // how hard it rams others
    double maxHpM = 1;         // times 60
    int maxHumans = 4;
    Team team = Team::civil;

    SoundId engineSound = car_engine, gasSound = car_throttle;
    double gasSndM = 1;        // its loudness
    bool typeJumpOver = true;  // low enough to leap over
    bool policeCar = false, hasSirens = false, doorsLocked = false;
    SoundId sirenSnd1 = siren_a, sirenSnd2 = siren_b;
    Color sirenCol1 = c_red, sirenCol2 = c_blue;
    int aiEjectStay = 0;  // so many stay aboard when the others get out
    Turret turret;
    Hull hull;
    std::vector<Rotor> rotors;

    bool is_car() const { return vehType <= VehType::tank && vehType != VehType::moto; }
    // That open. Who sits outside needs none.
    bool has_windows() const { return seats.empty() && vehType != VehType::tank && vehType != VehType::heli; }

    struct Listed {
        explicit Listed(const VehicleKind* kind);
    } listed{this};  // each row joins the lists below by itself
};

extern const VehicleKind car_oso, car_vann, car_lorry, car_adel, car_trav, car_taxi, car_vus, car_vengine,
    car_lux, car_eraser;
extern const VehicleKind car_popo, car_enforcer, car_mili, car_panzer, car_ambu;
extern const VehicleKind mc_moto;
extern const VehicleKind boat_jet, boat_shoss;
extern const VehicleKind heli_normo, heli_caryer;

// Seen from above, by its middle, as large as there is room.
void draw_kind(const VehicleKind& kind, Vec2 middle, Vec2 room, double alpha);

const std::vector<const VehicleKind*>& car_kinds();       // all but motorbikes, boats and helicopters
const VehicleKind* vehicle_kind(std::string_view name);   // null: there is none
const VehicleKind* vehicle_kind(const GameObject& body);  // null: it is none of these

// A new one of this kind, empty and switched off.
objVehiclePar& put_vehicle(const VehicleKind& kind, Vec2 at, double angle);
// One that drives by itself, with the crew of its kind or else with people like `who`.
objVehiclePar& put_manned_vehicle(const VehicleKind& kind, Vec2 at, double angle, const HumanKind* who);

// For the developers' list: cars, motorbikes, boats and helicopters, in this order.
struct VehicleToPlace {
    std::string name;
    const VehicleKind* kind;
    std::function<void(Vec2 at)> place;
};
std::vector<VehicleToPlace> all_vehicles();
