// What cars, the motorbike, boats and helicopters have in common: they belong to a kind, carry a crew, make
// noise and light, get dents, burn and blow up. How each of them moves is its own.
//
//     vehicle.cpp         set-up, one step, sounds, lights, gun
//     vehicle_motion.cpp  gas, brakes, the way ahead, and crashes
//     vehicle_crew.cpp    who gets in and out, and what a player does at the wheel
//     vehicle_damage.cpp  blows, hits, glass, dents, fire, the end
#pragma once

#include <functional>
#include <vector>

#include "engine/surface.h"
#include "players/prompt.h"
#include "vehicles/crew.h"
#include "vehicles/driver.h"
#include "vehicles/kinds.h"
#include "world/countdown.h"
#include "world/sfx.h"

// Cut out of the painted body, so that the floor pan shows. Placed from the middle of a body that faces
// right.
struct Dent {
    Vec2 at;
    double ind = 0, size = 1, angle = 0, alpha = 1;
};

class objVehiclePar : public objAllPar, public Acting, public Crew, public DriverMind {
public:
    Acting& acting() override { return *this; }
    Crew* crew() override { return this; }

    // Makes it one of this kind, whole and freshly painted. Who is aboard stays.
    void dress(const VehicleKind& as);
    const VehicleKind* kind = &car_adel;

    void create() override;
    void step() override;
    void on_alarm(int number) override;
    void body_picture() override;
    void destroy() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    // Its doors are at its sides, and a friend may stand before them.
    double reached_from() const override { return is_players() ? 96 : 24; }
    void seat_taken(GameObject& by) override;
    void feed_hud(PlayerHud& panel) override;

    enum Alarm : int { explode_now = 1 };

    bool parked = false;     // at the kerb, waiting for whoever comes
    bool borderDest = true;  // cleared away when its driver takes it out of sight
    Ref<objHuman> carOwner;
    Ref<GameObject> igniter;  // to be blamed for its end
    Countdown controlFreeze;  // steps for which nobody steers: racers before the start

    // ---- Driving
    double maxSpdA = 0;  // top speed in this step
    double turnspd = 0;  // degrees a step
    struct Slide {
        Countdown left;   // steps
        double turn = 0;  // how far it turns the vehicle further, in degrees a step
    } slide;
    bool handbrake = false;       // it blocks the wheels in this step
    bool handbrakeHolds = false;  // since it stopped the car
    Countdown brakeRests;         // steps before the press that stopped it drives it back
    void car_handbrake();
    bool fits(Vec2 at, double angle);       // its body, turned like this: nothing solid is there
    bool fits_past(Vec2 at, double angle);  // nor anybody on foot

    // ---- Looks
    SpriteId chassiSpr, bottomSpr;  // body and lower layer
    Color windowCol;
    double tireTurn = 0;  // of steered wheels, -1 to 1
    double bottomInd = 0;
    static constexpr double drawnSize = 1.05, bodySize = 0.95;  // it looks a little larger than it is
    double szM = 1;                                             // and larger still for its height
    std::vector<Dent> dents;
    bool is_painted() const { return surface_exists(picture_); }  // has a picture of its own, with its dents
    const Picture& picture() const { return picture_; }

    // ---- Damage
    static constexpr double harmless = aiDriveMaxSpd + 0.5;  // a blow at the pace of traffic leaves no trace
    double glassHp() const { return maxHp * 0.5; }           // below it glass breaks, and with it the lamps
    double smokeHp() const { return maxHp * 0.5; }
    double burnHp() const { return maxHp * 0.2; }
    bool on_fire() const { return exploDanger && le(hp, burnHp()); }
    bool is_down() const { return lt(z, 1); }  // not in the air: waves lift boats a little
    bool glassBroken = false;
    void glass_break();
    void add_dent(Vec2 at, double size);  // at a place in the world
    void smooth_dents();

    void occupants_flee(bool players_too);                          // Spare
    bool waits_for_crew(const objHuman* boarding = nullptr) const;  // another one is on its way back
    bool awaits(const objHuman& person);  // a friend's, or one that a quest sends him to: it stands open

    // ---- Noise
    struct Horn {
        Countdown left;  // sounds for so many steps
        double pitch = 0.9 + random(0.2);
        Loop loop;
        Ref<objHuman> answered;  // by him alone until it falls silent
    } honk;
    void sound_impatient();                                  // the driver has waited long enough
    virtual void notice_boarding() { aiBlockedAhead = 50; }  // somebody comes to a door: the driver waits
    bool sirens = false;

    // ---- Gun
    Countdown shootCool;  // steps until it fires again
    Countdown gunFlash;   // steps for which the last shot flashes, and the gun slides back
    double gunSize = 1;   // of that flash
    double aimDirA = 0;   // where the turret points
    Vec2 gun_pivot() const;

protected:
    // ---- What differs from type to type, in the order of a step
    virtual void meet_ground() {}                      // where it is: on the road, in the water, in the air
    virtual void sound_engine();                       // while somebody is inside
    virtual double revs(double load) { return load; }  // how high it sounds; boats have no gears
    virtual void follow_controls();                    // of its player, or else of its driver
    virtual void use_brakes(bool pad);
    void rest_after_braking();
    virtual void obey_controls() {}  // gas, brakes and steering change its speed
    virtual void move() {}
    virtual void throw_riders(GameObject& obstacle) { (void)obstacle; }  // it ran hard into something

    double lampByDay = 0.06;  // how brightly it shines then

    void work_instruments();
    void let_players_out(const std::function<bool(int slot)>& wants_out);
    void let_others_out(GameObject& leader);  // who are no players; whom he escorts follow him
    bool opensMenus = false;                  // its player may build and learn on board

    void gas_and_brake(double brakes = 1);
    void move_ahead();
    void drift(double pushFades, double spinFades);
    double crashSlows = 0.2;  // share of its speed that a crash takes
    struct Rammed {           // when something drives into it
        double hurts = 0.2, pushes = 3, slows = 0.1;
        bool dashThrows = true;  // by a mech that dashes into it
    } rammed;

    Vec2 rim_point(Vec2 own) const;   // of a point of the outline, in the world
    Vec2 nearest_rim(Vec2 to) const;  // the point of the body that is closest
    void lose_health(double damage);

    Emitter carEm;
    Countdown crashHurtTmr;  // steps until a crash can hurt it again
    Countdown justDecaled;   // and until one leaves a dent
    Countdown breakLightA;
    Loop squeals;

private:
    void count_down();
    void drive();
    void run_sirens();
    objHuman* who_hears_horn();  // of those who wait for players
    void call(objHuman& giver);  // by horn or siren
    Prompt prompt;               // what the horn would do
    void sound_horn();
    void fall_silent();
    void shine();
    double lamp_reach() const;
    void smoke_and_burn();
    void aim_gun();

    // One axis of a step.
    struct Bump {
        objAllPar* met = nullptr;  // what it touched there, in its way or not
        bool blocked = false;
    };
    objAllPar* obstacle_at(Vec2 at, bool only_solid) const;
    Bump move_along(Vec2 way);
    void turn_along(Vec2 free);
    void run_into(const Bump& across, const Bump& down, Vec2 blocked, bool stuck);
    double way_past(Vec2 way, double farthest) const;
    void crash(const Bump& across, const Bump& down, Vec2 blocked, double squarely);
    void feel_crash(double strength, Vec2 blocked);
    void scrape(Vec2 ahead);

    void explode_vehicle();
    void leave_wreck();
    void count_crash(GameObject& by);
    void take_blow(GameObject& by, Vec2 blow);
    double share_of_blow(const GameObject& by) const;
    double yields_to(const objVehiclePar& other) const;
    void repair_on_the_spot();
    void use_lights_and_horn();
    bool is_players() const;  // one drives it, or is about to
    int room_for_players() const;
    static void show_cars_for(int friends);
    std::string with_room(std::string deed) const;
    void tell_passenger(int slot, std::string words);
    void answer_passengers();
    void let_passengers_shoot();
    int passengerHint = 0;  // its words
    int nameShown = 0;      // as the last player got in
    void throw_out_driver(objHuman& thief);
    void jump_out();
    void get_out_frightened(int place, const GameObject& danger);

    Picture picture_;
    Color painted_in;
    bool repaint = true;
    std::size_t new_dents = 0;  // which the picture does not show yet

    Loop idles, pulls, burns, rustles;
    Repeated crashes;
    struct Siren {
        Loop loop;
        Countdown tmr;
        bool second = choose(false, true);
    } siren;
    struct Complaint {
        SoundId snd = choose_complaint();
        double pitch = 0.8 + random(0.6);
        Countdown tmr;
    } complaint;
    bool slowToggle = false;
    Countdown repairTmr, billowTmr;
    bool exploDanger = false;  // people know that it burns
    int roomWords = 0;         // over it, for friends who look for seats
    int fireWarning = 0;       // the words that tell players aboard
    static SoundId choose_complaint();

protected:
    bool has_complained() const { return complaint.tmr.running(); }  // a moment ago
    void complain();
};
