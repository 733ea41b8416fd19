// Boats ride the waves, throw up foam, and stop at the shore. One that lies on land grinds back. Some of
// their riders can be seen.
#pragma once

#include "vehicles/craft.h"

class objBoat final : public objCraftPar {
public:
    void create() override;
    void contact(GameObject& by) override;  // swimmers push it away

    bool onWater = true;

protected:
    void meet_ground() override;
    void use_brakes(bool pad) override;
    void obey_controls() override;
    void move() override;

private:
    void glide();
    struct Grounding {
        int parts = 0;
        Vec2 off;
    };
    Grounding grounding() const;
    void ride_waves();
    void make_foam();
    void spread_ring();
    void rush_or_grind();
    void leave_scrape();

    Countdown engineDry;  // steps for which it can't drive
    Countdown foamTmr, ringTmr, scrapeTmr;
    Loop rushes, grinds;
    double grindPitch = 1;
};

void moor_boat(double x, double y, double dir);  // of any kind, left by its owner
