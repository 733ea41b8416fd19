// The players' ship. It glides over the ground in any direction, whatever way its hull points, and carries
// two people and two mechs. The energy gun fires along the aim; the turret charges while its trigger is held.
//
//     ship.cpp          set-up, fittings, looks
//     ship_flight.cpp   one step: controls, thrust, crashes, landing, flights between portals
//     ship_damage.cpp   hits and the end
//     turrets.cpp       what can be fitted on top
#pragma once

#include <optional>

#include "engine/audio.h"
#include "engine/particles.h"
#include "engine/surface.h"
#include "vehicles/crew.h"
#include "vehicles/energy.h"
#include "vehicles/mech_record.h"
#include "world/countdown.h"
#include "world/sfx.h"

struct ShipTurret;

class objShip final : public objAllPar, public Acting, public Crew, public MechBays, public EnergyGauge {
public:
    Acting& acting() override { return *this; }
    Crew* crew() override { return this; }
    MechBays* mech_bays() override { return this; }

    void create() override;
    void on_alarm(int number) override;
    void key_press(int key) override;
    void step() override;
    void body_picture() override;
    void clean_up() override;
    void touch(objAllPar& other);
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    double reached_from() const override { return 36; }  // nose and gun
    void seat_taken(GameObject& by) override;
    void feed_hud(PlayerHud& panel) override;

    enum Alarm : int { fit_out_now };

    bool spawnInitMech = true;  // it comes with a mech of its player

    // ---- Flight
    void stand_still();      // on the ground, switched off
    void fly_to(Vec2 goal);  // rises, waits for the ships of all players, and crosses everything
    enum class Level : unsigned char { low, mid, top } level = Level::mid;  // of the picture
    double size = 1;                                                        // it looks smaller on the ground
    double height = 8;                      // how far away its shadow falls, in pixels
    static constexpr double body_size = 1;  // of what collides

    // ---- Looks
    SpriteId chassi;
    Color chassicol1, chassicol2;
    double turrDir = 0;
    double cola = 0;                 // flash after a hit
    double shield = 0, shieldA = 0;  // takes hits before the hull does; how strongly it shows
    double shieldSz = shieldSzDef;   // it bulges when it is hit
    const Picture& picture() const { return picture_; }
    static constexpr double looming = 1.35;  // it is drawn larger than what collides
    double drawn_size() const {
        return looming * size * image_xscale / body_size;
    }                             // lifts shrink and swell it
    void face(double direction);  // hull and guns

    // ---- Turret
    static constexpr int turrLv = 3;  // charge levels
    int turrUseLv = 0;                // the present one, 0 while it rests
    Countdown turrCool;               // steps until it works again
    Ref<Instance> myTurrEf;           // glow or shield before its muzzle

private:
    static constexpr double shieldSzDef = 1.3, shieldADef = 0.2;

    int owner_slot() const;
    void fit_out();
    void fit_weapons();

    void fly();
    void use_controls();
    void thrust();
    void sink_and_land();
    Vec2 hatch() const;
    void release_crew();
    void let_passengers_out();
    void move();
    objAllPar* move_along(Vec2 way);
    void crash(objAllPar* across, objAllPar* down, Vec2 blocked);
    void turn_guns();
    void burn_engine(double speed, ParticleSystem& system);
    void blow_ground();
    double engine_reach() const;  // so far behind the middle
    void change_height(double size_goal, double height_goal);
    void spare_bystanders();
    void board(MechRecord& one);  // the first person aboard moves into it
    void shine();
    void smoke();

    void follow_flight();
    void cruise();
    void end_flight();
    void report_ready(bool ready);

    void work_turret(bool released);
    void raise_charge(double amount, double pause);
    void drop_charge();

    void hit_shield(GameObject& by);
    void hit_hull(GameObject& by);
    void eject_crew();

    const ShipTurret* turret = nullptr;
    int curTur = 0;  // rows of the part tables
    int curRep = 0;
    Color turrcol, repcol;
    Picture picture_;

    double turrCharge = 0;  // on the way to the next level, up to 100
    Voice chargeSnd;

    double boostAdd = 0;     // of its top speed, in this step
    double chassiDirG = 0;   // where its hull turns to
    double engine_glow = 0;  // of this step
    Countdown crashHurtTmr, smokeTmr, billowTmr, engineEfTmr, gustTmr;
    std::optional<Vec2> flyTo;
    bool all_ready = false;  // nothing stops the flight any more
    double flySpd = 0;

    Emitter shipEm;
    Loop thrusts;
    Repeated crashes;
};
