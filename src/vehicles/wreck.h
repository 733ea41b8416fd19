// The burnt-out bodies of vehicles and ships. They can't be destroyed, only pushed about. Those of vehicles
// are cleared away once nobody sees them, but for those that the world was made with.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"

class objWreckPar : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;  // it begins to smoke

    void push(Vec2 way, double turn);  // it slides and turns for a while

    bool createSmoke = true;  // not those that the world was made with
    Countdown burning;        // steps for which it stands in flames

protected:
    void slide();                              // one step of its way
    static void return_speed(GameObject& by);  // who ran into it gets what others have stored for it

    Countdown chill = 100;  // steps until it rests
};

// Sinks in water.
class objCarWreck final : public objWreckPar {
public:
    void step() override;
    void touch(objAllPar& other);
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;

private:
    void burn();

    Countdown colTmrCool, smokeTmr;
};

// A cloud of dark smoke that drifts away and stays behind who drives on.
void billow(Vec2 from, double thick);

// What went under water: splashes, and a picture that fades into the depth.
class objDrown;
objDrown& sink(const GameObject& body, double frame);
void splash_about(const GameObject& body, int splashes, double size = 1);
