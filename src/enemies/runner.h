// It walks on two legs around its home, runs at whoever it sees and strikes with its claw. Then it backs off
// for a moment. One in three leaps aside when shots come.
#pragma once

#include "enemies/visitors.h"
#include "engine/maths.h"

class objVisRunner final : public objVisPar {
public:
    void create() override;
    void step() override;
    void touch(objAllPar& other) override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void draw_body() const override;

private:
    void look_for_prey();
    bool sees(const GameObject& one) const;
    void wander();
    void choose_wander_point();
    void pursue(const GameObject& hunted);
    void evade();
    void swing_claw();
    void strike();
    void leap_aside();
    void walk(Vec2 to, double pace);
    void turn();
    void get_run_over(GameObject& by);
    void throw_blood(double slow, int pieces);

    static constexpr double seeDis = 200, looseDis = 800, walkSpd = 2;
    const bool evades = choose(false, false, true);
    int aiCheckNo = 1;  // looks at one possible prey in each step, from the nearest on

    Vec2 home;
    Vec2 wanderTo;
    Countdown wanderTmr = 100, wanderChill;

    bool atk = false, atked = false;  // the claw swings, and has struck
    Countdown atkCool;
    Vec2 evadeFrom;  // backs away from here, seen from the prey

    Countdown dash, dashCool;
    double dashDir = 0;
    Countdown reeling;    // steps for which a hit shows
    Countdown justShged;  // steps until a vehicle can hurt it again

    double torsoInd = 0, torsoHurtInd = 1;
    double headDir = 0, torsoDir = 0, legDir = 0;
};
