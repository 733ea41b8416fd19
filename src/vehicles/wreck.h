// The burnt-out body of a vehicle. It can't be destroyed, only pushed about; in water it sinks.
#pragma once

#include "world/entity.h"

class objCarWreck final : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;  // it begins to smoke
    void step() override;
    void touch(objAllPar& other);
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;

    void push(Vec2 way, double turn);  // it slides and turns for a while

    bool createSmoke = true;  // off for those that the world was made with

private:
    void scrape();

    double chill = 100;  // steps until it rests
    double colTmrCool = 0;
};

// What went under water: splashes, and a picture that fades into the depth.
class objDrown;
objDrown& sink(const GameObject& body, double frame);
void splash_about(const GameObject& body, int splashes);
