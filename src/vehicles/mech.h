// The walking mech: armour for one pilot, with two arm guns, a jet for dashes and a grappling hook. Its
// player's ship can carry it.
//
//     mech.cpp         set-up, one step, the pilot's controls, getting in and out, the ship
//     mech_walk.cpp    walking, dashing, and how the body follows
//     mech_damage.cpp  touches, hits, the end
#pragma once

#include "engine/audio.h"
#include "vehicles/crew.h"
#include "vehicles/energy.h"
#include "vehicles/mech_figure.h"

class objMechHook;

class objMech final : public objAllPar, public Acting, public Crew, public EnergyGauge, public MechFigure {
public:
    Acting& acting() override { return *this; }
    Crew* crew() override { return this; }

    void create() override;
    void key_press(int key) override;  // of developers: a new one, or the end of all
    void on_alarm(int number) override;
    void step() override;
    void touch(objAllPar& other);
    void touch_interactive(GameObject& other);

    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;
    double reached_from() const override { return 6; }  // its arms
    void seat_taken(GameObject& by) override;
    void feed_hud(PlayerHud& panel) override;

    void face(double dir);  // all of it, at once

    bool is_dashing() const { return dashTmr.running(); }
    double dashDir = 0;

    double cola = 0;    // flash after a hit
    double mechSz = 1;  // larger while its hook pulls it

    // ---- Its hook adds to this push, and the pilot steers in it
    Ref<objMechHook> myHook;

    Ref<GameObject> enterVeh;  // the ship that it walks into
    double enterTmr = 0;       // and for how long
    Ref<GameObject> cameFrom;  // until it has left this one, it goes into none

private:
    void work();
    void follow_controls();
    void get_out();
    void walk_into_ship();
    void shine() const;
    void smoke();

    void walk();
    void accelerate();
    void be_pulled();
    void begin_dash();
    void dash();
    void move();
    objAllPar* obstacle_at(Vec2 at) const;
    void ram(objAllPar& other);
    void turn();
    void stride();
    void tread(Vec2 at);
    void aim_guns();

    void explode_mech();
    void throw_out(const HumanRecord& pilot);

    static constexpr double maxSpd = 4, dash_pause = 30;
    bool powering = false;  // until the sound of starting up is over
    Voice powerupsnd;

    Countdown dashTmr, dashCool;

    double runStep = 0;
    Countdown stepTmr, smokeTmr;
};

inline const objMech* dashing_mech(GameObject& body) {  // null if it is anything else
    const objMech* mech = as<objMech>(&body);
    return mech && mech->is_dashing() ? mech : nullptr;
}
