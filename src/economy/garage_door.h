// The door of a garage: opens for players' vehicles, repairs what stops inside and clears its name.
#pragma once

#include <string_view>

#include "environment/building.h"
#include "world/countdown.h"

class objVehiclePar;

class objGarageDoor final : public objAllPar {
public:
    void create() override;
    void step() override;

    Ref<objBuild> owner;  // image_angle leads out of it

private:
    void watch(objBuild& garage);
    void take_in(objVehiclePar& car, objBuild& garage);
    void refuse(std::string_view reason, Color bottom, double scaleShake);
    void repair_on(objBuild& garage);
    void hand_back(objVehiclePar& car, objBuild& garage);
    void greet(std::string_view text);

    static constexpr double repairTimeDef = 150, messageTmrDef = 150;
    Countdown openTime;  // steps that it stays open
    Ref<objVehiclePar> repairObj;
    Countdown repairTime;       // steps left
    std::string_view msg;       // why it refused somebody last
    Countdown messageTmr;       // until it says so again
    bool justRepaired = false;  // until it has seen a vehicle outside, or none
    bool policenear = false;    // they saw the vehicle go in
};

void hang_garage_door(objBuild& garage);  // on its front; it goes with the garage
