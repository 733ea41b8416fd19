// What has no wheels: boats and helicopters. They glide on for long, and swing round a bend with the bow
// ahead of their way.
#pragma once

#include "vehicles/vehicle.h"

class objCraftPar : public objVehiclePar {
public:
    void create() override;
    void touch(objAllPar& other);
    void notice_boarding() override;

protected:
    // `answers`: how well it obeys the rudder, 0 to 1. `swing`: for how many steps ahead the bow turns.
    void steer(double answers, double swing);
    void coast(double slowsBy, double standstill);  // without gas; slower than that it stands
    void be_blown();                                // by the wind
};
